#pragma once
// One index file, held in memory as long as nobody else has changed it.
//
// An entry has 19 bytes: the key's length, 14 characters, the record's number. Entries stand in the order of their
// keys, as the part's type understands them, and equal keys in the order of their records.

#include "tables/tipos.h"
#include "tables/sharing/vigencia.h"

// A key made comparable once: as a number, a date or a text. Two words, compared as one.
struct torden_clave {
  quint64 alto = 0, bajo = 0;
  auto operator<=>(const torden_clave&) const = default;
};

struct tclave_indice {
  static constexpr int maximo = 14;
  std::array<char, maximo + 1> bytes{};  // length, then characters
  torden_clave orden;
  bool vacia() const { return bytes[0] == 0; }
};

// The value of a part as it stands in the data file, as a key.
tclave_indice clave_de_registro(ttipo_parte tipo, QByteArrayView valor);
// The byte of a comparison key for each byte of the files.
const std::array<char, 256>& claves_de_bytes();
// Adds a text of the data file to a key, in capitals.
void anadir_mayusculas(QByteArray& clave, QByteArrayView texto);
// A sought text of any length, already in capitals.
torden_clave orden_de_texto(ttipo_parte tipo, const QString& texto);

class tfichero_indice
{
public:
  tfichero_indice(const QByteArray& ruta, ttipo_parte tipo) : m_ruta(ruta), m_tipo(tipo) {}
  ~tfichero_indice();
  tfichero_indice(const tfichero_indice&) = delete;
  tfichero_indice& operator=(const tfichero_indice&) = delete;

  // Brings the memory up to date with the file. Everything below speaks of the file as it was then.
  enum tlectura { bien, falta, ilegible };
  tlectura leer(bool cambiado_por_otros);
  bool existe() const { return m_existe; }
  bool ordenado() const { return m_ordenado; }

  int numero() const { return int(m_orden.size()); }
  const torden_clave& orden(int i) const { return m_orden[size_t(i)]; }
  int registro(int i) const;
  QByteArrayView texto(int i) const;  // of its key
  bool misma_clave(int i, int j) const;
  int lugar(const tclave_indice& clave, int registro) const;      // where that entry goes
  int encontrar(const tclave_indice& clave, int registro) const;  // -1: it is not there
  int encontrar(int registro) const;                              // whatever its key

  // Each change reaches the file at once, unless an operation keeps it in memory until it is confirmed or given up.
  void aplazar() { m_aplazado = true; }
  bool reservar();  // room on the disk for what it will grow by; false: the disk is full
  bool escribir_aplazado();
  void descartar_aplazado();
  bool insertar(int i, const tclave_indice& clave, int registro);
  bool quitar(int i);
  // Leaves out the entries of removed records and numbers the others anew: numeros[old] is the new one, or -1.
  bool renumerar(const std::vector<int>& numeros);
  struct tentrada {
    tclave_indice clave;
    int registro;
  };
  bool escribir(std::vector<tentrada>& entradas);  // all of them, in any order
  bool borrar();

private:
  struct tidentidad {
    quint64 dispositivo = 0, nodo = 0;
    qint64 tamano = -1, segundos = 0, nanosegundos = 0;
    bool operator==(const tidentidad&) const = default;
  };
  bool identificar(tidentidad& identidad) const;
  bool abrir();
  void cerrar();
  bool grabar(int desde);  // entries from there to the end
  void ordenar_nuevas(const QByteArray& nuevo);

  QByteArray m_ruta;
  ttipo_parte m_tipo;
  int m_fd = -1;
  bool m_existe = false, m_ordenado = true, m_caducado = true;
  bool m_aplazado = false;
  int m_desde = -1;  // entries from there on are still to be written
  tidentidad m_identidad;
  tvigencia m_vista;
  QByteArray m_imagen;  // the file's bytes
  std::vector<torden_clave> m_orden;
};
