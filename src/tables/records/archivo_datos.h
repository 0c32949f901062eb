#pragma once
// The data file of one relation: kept open, read in blocks, safe with other sessions that append or replace.

#include "tables/sharing/vigencia.h"

class tpendientes;

class tarchivo_datos
{
public:
  ~tarchivo_datos();

  // Turns to the file that bears this name now; another session may have replaced it. During a pass it stays the
  // file that it was. `ajenos` changes with every change by others, see tcompartida.
  void situar(const QByteArray& ruta, int tamano_registro, quint64 ajenos = 0);
  bool existe() const { return m_fd >= 0; }
  int registros();  // whole ones, those still to be written included
  void cerrar();

  // One record: the bytes that hold it, from `inicio` on; null when it is not there. Where many are read, their
  // neighbours are kept for as long as the generation of the table is the same; an odd one is never kept.
  // These throw ErrorES when the disk refuses.
  const QByteArray* leer(int registro, quint64 generacion, int& inicio);
  bool recien_leido() const { return m_recien_leido; }  // the last one came from the disk, not from memory
  void reemplazar(int registro, const QByteArray& datos, int desde, int bytes);  // only those differ
  int anadir(const QByteArray& datos);                                           // returns the number of the new record
  void quitar_ultimo(int registro) noexcept;                                     // takes back the one just added
  // Within an operation (tables/operations): records leave together with its other changes. numeros[old] is the new
  // number, -1 for those that go. False: there is none, they are to be removed from the file.
  bool quitar(const std::vector<int>& numeros);
  // What an append cut short (a power cut, a kill) leaves behind the last whole record. The next one overwrites it.
  bool hay_resto();
  void quitar_resto();
  bool quitar_ceros();  // records of zeros at the end: what a power cut leaves where their bytes were still to come

  // Passes over the whole file, until terminar_pasada.
  // bytes: of each record, when only its beginning is wanted. Beginnings are kept for as long as the generation of the
  // table is the same; an odd one is never kept.
  void empezar_lectura(int bytes = 0, quint64 generacion = 1);
  // The block of records that holds one, and where in it; null when it cannot be read. Backwards the block ends there.
  const QByteArray* bloque(int registro, bool atras, int& inicio);
  bool leido(int registro) const { return registro >= m_primero && registro < m_primero + m_cuantos; }
  // Makes the file anew: where it stands, or beside the old one, which terminar_pasada then replaces.
  void empezar_de_nuevo(bool en_su_sitio);
  void empezar_detras();
  char* sitio_para_escribir();  // room for the next record; null when the disk refuses
  bool terminar_pasada();       // false when something was not written
  bool en_pasada() const { return m_en_pasada; }
  bool escribe() const { return m_en_pasada && (m_posicion >= 0 || m_usados > 0); }

  // Puts a finished file over another in one step, also from another disk.
  static bool mover_encima(const QString& origen, const QString& destino);

private:
  bool abrir(int opciones);
  tpendientes* pendientes() const;  // with changes
  tpendientes* aplazar();           // to take one; null: it goes to the file
  int registros_en_disco();
  const QByteArray* bloque_pendiente(int registro, bool atras, int& inicio);
  bool leer_bloque(int cuantos);
  bool leer_bloque_de(int registro, bool atras, int total);
  bool recordar_bloque(int registro);
  void exigir(bool crear);
  void recordar_nodo();
  bool sigue_siendo();
  qint64 tamano();
  void escrito();
  bool escribir_al_final(const char* datos, qsizetype n, qint64& posicion);
  bool vaciar_pendientes();

  QByteArray m_ruta;
  int m_fd = -1;
  quint64 m_dispositivo = 0, m_nodo = 0;
  int m_tamano = 1;        // of a record
  bool m_existia = false;  // seen under this name
  bool m_en_pasada = false;
  tvigencia m_vista;  // of the file behind the name
  quint64 m_ajenos = 0;
  qint64 m_bytes = 0;  // its size then

  QByteArray m_suelto;  // the last record read by itself
  int m_numero_suelto = -1;
  int m_sueltos = 0;  // how many were since anything changed
  bool m_recien_leido = false;
  QHash<int, QByteArray> m_bloques;
  quint64 m_generacion = 0;  // that they belong to

  QByteArray m_bloque;                           // read ahead
  int m_primero = 0, m_cuantos = 0, m_paso = 1;  // from one record to the next
  int m_principio = 0;                           // bytes that the pass wants of each; 0: all
  QMap<int, QByteArray> m_principios;            // blocks of beginnings, by their first record
  quint64 m_generacion_principios = 1;           // that they belong to
  int m_paso_principios = 0;

  QByteArray m_pendientes;  // not yet in the file
  qsizetype m_usados = 0;
  qint64 m_posicion = -1;   // where they go; -1: to the end, wherever that is by then
  QByteArray m_ruta_nueva;  // of the file that is to take the place of the old one
  bool m_fallo = false;
};
