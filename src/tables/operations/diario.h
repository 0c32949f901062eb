#pragma once
// The journal of one operation: every write that it is going to make, in one small file beside the tables.
//
// Once the journal is on the disk, the operation counts as done: this session carries it out, or whoever next touches
// one of its tables. Each entry says what stands where afterwards, so that doing it again does no harm. An incomplete
// journal is dropped, and nothing has happened.
//
// Its session marks the tables (cambios.h) before writing it, and unmarks them after the last change. So it is to be
// carried out as long as every table bears the mark of that very change, and whoever looks at one of them comes across
// it: an operation never shows up later than its tables are next read.

#include <QtCore>
#include <functional>
#include <memory>

class tcerrojo_tabla;

class tdiario
{
public:
  tdiario();
  ~tdiario();
  tdiario(const tdiario&) = delete;
  tdiario& operator=(const tdiario&) = delete;

  // File names as r_fichero and its like compose them.
  // Without extension: the table, the one whose lock covers it, and the even generation before the change.
  void tabla(const QString& fichero, const QString& principal, quint64 generacion);
  void escribir(const QString& fichero, qint64 posicion, const QByteArray& bytes);
  void acortar(const QString& fichero, qint64 tamano);
  void sustituir(const QString& fichero, const std::function<bool(QIODevice&)>& contenido);  // whole; written now
  void borrar(const QString& fichero);
  bool vacio() const { return m_entradas.isEmpty(); }

  void preparar();   // room on the disk; throws ErrorES
  void guardar();    // throws ErrorES: it may have arrived all the same, so it is to be abandoned
  bool abandonar();  // before anything was carried out. False: it could not be removed
  void realizar();   // throws ErrorES: others will finish it
  void terminar();   // all is written: to the disk with it, and away with the journal

  struct ttabla {
    QString fichero, principal;
    quint64 generacion;
  };
  struct tentrada {
    enum ttipo : quint8 { ESCRIBIR, ACORTAR, SUSTITUIR, BORRAR } tipo;
    QString fichero;
    qint64 posicion;
    QByteArray bytes;
  };

private:
  friend struct tresto;
  void empezar();
  void reservar() const;

  QString m_nombre;                           // new contents of whole files stand beside it, as <name>.1 ...
  std::unique_ptr<tcerrojo_tabla> m_cerrojo;  // held as long as its session works on it
  bool m_guardado = false;
  QList<ttabla> m_tablas;
  QList<tentrada> m_entradas;
};

// Carries out what a dead session left of an operation on this table, whose lock the caller holds and whose generation
// is odd. Throws ErrorES when that cannot be done now.
void completar_operacion(const QString& tabla, quint64 generacion);
// All that dead sessions left, before any table is opened.
void completar_operaciones();
