#pragma once
// The file <name>.lck beside a table: the operating system's lock that owns it, and the state of its files.

#include <QtCore>

class tcerrojo_tabla
{
public:
  explicit tcerrojo_tabla(const QByteArray& ruta) : m_ruta(ruta) {}
  ~tcerrojo_tabla();
  tcerrojo_tabla(const tcerrojo_tabla&) = delete;
  tcerrojo_tabla& operator=(const tcerrojo_tabla&) = delete;

  // The lock. It falls with the process, however that ends.
  bool tomar();  // without waiting; false: another session has it, or the file cannot be made (see disponible)
  void soltar();
  bool mio() const { return m_mio; }
  bool de_otro();
  bool disponible();  // false on a disk where nothing may be written

  struct testado {
    quint64 generacion = 0;  // odd while somebody changes the table's files
    quint64 completos = 0;   // 1: every value stands in its index, so what an index lacks is not in the table
    quint64 arranque = 0;    // the start of the data folder in which the files were last found whole, see sesion.h
    // Grows whenever records are about to take other places in the file where they stand, see PasadaEntera.
    quint64 recolocaciones = 0;
    quint64 marcas = 0;  // how much of the generation is due to records marked "in use", and free again
  };
  testado estado();
  testado estado_del_disco();  // opens the file anew: network disks keep what they read before for a while
  // The bytes about to be overwritten in the data file, so that whoever comes after a crash can write them again.
  struct tnota {
    qint64 posicion = -1;
    bool es_final = false;  // the file ends behind them
    QByteArray bytes;
  };
  bool poner_estado(const testado& estado, const tnota* nota = nullptr);  // both in one write
  bool anotar(quint64 generacion, const tnota& nota);
  tnota nota(quint64 generacion);

private:
  bool abrir(bool crear = true);
  bool sigue_siendo() const;

  QByteArray m_ruta;
  int m_fd = -1;
  quint64 m_dispositivo = 0, m_nodo = 0;
  bool m_mio = false;
};
