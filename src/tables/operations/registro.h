#pragma once
// One record by its key, apart from the table's cursor: that stays where it was.
//
//   const TRegistro cliente(rcl, "Código", codigo);  // throws ErrorES when it could not look
//   if (!cliente) return h_mensaje_key(St(10120));   // there is none
//   if (cliente.numero("% Margen") > 20) ...
//
// To change one, see operacion.h.

#include "tables/search/recorrido.h"
#include "tables/tipos.h"

class TRegistro
{
public:
  using TClave = std::pair<QString, QString>;  // part, value

  // An empty value belongs to no record.
  TRegistro(trelacion r, const QString& parte, const QString& valor);
  TRegistro(trelacion r, std::initializer_list<TClave> claves);  // all of them; the first is the one with an index
  static QList<TRegistro> todos(trelacion r, const QString& parte, const QString& valor);  // in the table's order
  static TRegistro apuntado(trelacion r);  // the one that the table points at
  static TRegistro nuevo(trelacion r);     // with its initial values, for TOperacion::anadir

  explicit operator bool() const { return m_numero >= 0; }
  // Again, as it is now; what was put is gone. False: it is not there any more.
  bool leer();

  QString texto(const QString& parte) const;
  double numero(const QString& parte) const;
  int entero(const QString& parte) const;
  void poner(const QString& parte, const QString& texto);

  trelacion relacion() const { return m_relacion; }
  void apuntar() const;  // the table's cursor, for the routines that go by it
  // For the reading of the pointed record, which `v` is: when it was found by a key and others have moved it since, the
  // cursor follows. False: it has gone, and another is not to be taken for it.
  static bool seguir(trelacion r, tvalor& v);

  tvalor valor;  // the record, for the routines that work on one

private:
  friend class TOperacion;
  explicit TRegistro(trelacion r) : m_relacion(r) {}
  bool buscar();
  static QList<TRegistro> reunir(trelacion r, const QString& parte, const QString& valor);
  bool es(const tvalor& v) const;
  void guardado(int numero);  // `valor` stands there
  bool igual(const tvalor& a, const tvalor& b) const;

  trelacion m_relacion;
  QList<TClave> m_claves;  // none: known by its place and contents
  int m_numero = -1;       // where it stands
  tvalor m_leido;          // as it was read
};

// The first record whose part has the value; false: there is none. Throws ErrorES when it could not look.
bool leer_registro(trelacion r, const QString& parte, const QString& valor, tvalor& v);

// Points the table at that record; false: there is none.
bool ApuntarPorParte(trelacion r, const QString& parte, const QString& valor);
