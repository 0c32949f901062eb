#pragma once
// What an open operation has changed of one data file and not yet written. The data file (records/archivo_datos) asks
// here first, so that everything that reads the table within the operation sees it as it is going to be.

#include <QtCore>
#include <map>
#include <vector>

class tdiario;

class tpendientes
{
public:
  // Of a data file, by its path; nullptr when no operation holds it.
  static tpendientes* de(const QByteArray& ruta);
  static void abrir(const QByteArray& ruta);
  static void cerrar(const QByteArray& ruta);
  static quint64 cambios() { return total_cambios; }  // grows with every change

  bool hay() const { return m_tamano > 0; }
  void empezar(int registros, int tamano);  // before the first change: what the file holds

  bool recoloca() const { return m_movidos; }  // records take other places
  int registros() const { return m_movidos ? int(m_orden.size()) : m_en_disco + int(m_nuevos); }
  const QByteArray* leer(int registro) const;  // null: as it stands in the file, under the number that follows
  int en_disco(int registro) const { return identidad(registro); }

  void reemplazar(int registro, const QByteArray& bytes);
  int anadir(const QByteArray& bytes);
  void quitar_ultimo();                          // the one just added
  void quitar(const std::vector<int>& numeros);  // numeros[old number] is the new one, -1 for those that go

  // What is to be written, in the journal's terms. Throws ErrorES when the data file cannot be read.
  void apuntar(tdiario& diario, const QString& fichero) const;

private:
  // A record keeps its identity when others are removed: its number in the file, or beyond those the new ones.
  int identidad(int registro) const { return m_movidos ? m_orden[size_t(registro)] : registro; }
  bool escribir_desde(int registro, const QString& fichero, QIODevice& destino) const;

  static inline std::map<QByteArray, tpendientes> abiertos;
  static inline quint64 total_cambios = 0;
  int m_en_disco = 0, m_tamano = 0;
  int m_nuevos = 0;
  bool m_movidos = false;
  std::vector<int> m_orden;  // identities, once one was removed
  QHash<int, QByteArray> m_contenido;
};
