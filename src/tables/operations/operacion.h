#pragma once
// Several changes that happen together or not at all, whatever ends the program, and for whoever looks.
//
//   TOperacion cobro({rfa, rrec, rcl});       // all locks, always in one order
//   if (!factura.leer()) ...                  // again, as it is now
//   factura.poner("Estado", "L");
//   cobro.escribir(factura);
//   cobro.anadir(recibo);
//   cobro.confirmar();                        // without it, nothing has happened
//
// Within an operation every routine of the tables works as always: what it changes in the named tables waits in memory
// for the confirmation, and is read back changed. No question, message or pricing belongs inside: others wait.
//
// An operation inside another is a part of it: its tables are among those of the outer one, which confirms for both.
// When an inner one has changed something and is not confirmed, neither can the outer one be.

#include "tables/operations/registro.h"

class TOperacion
{
public:
  // The second half of a table comes with it; 0 names none. Throws ErrorCancelado when the user gives up waiting for
  // another workstation, ErrorES when a table cannot be changed now.
  explicit TOperacion(const std::vector<trelacion>& tablas);
  explicit TOperacion(std::initializer_list<trelacion> tablas) : TOperacion(std::vector<trelacion>(tablas)) {}
  ~TOperacion();
  TOperacion(const TOperacion&) = delete;
  TOperacion& operator=(const TOperacion&) = delete;

  // These throw ErrorES when they fail. A record that was changed since it was read is not written.
  void escribir(TRegistro& registro);
  void anadir(TRegistro& registro);
  void anadir(trelacion r, const tvalor& v);
  void quitar(TRegistro& registro);
  void quitar(QList<TRegistro>& registros);  // of one table or several, quicker than one by one
  // Whole files beside the tables, such as a job's description
  void escribir_fichero(const QString& fichero, const QByteArray& contenido);
  bool copiar_fichero(const QString& origen, const QString& destino);  // false: there is none
  void quitar_fichero(const QString& fichero);                         // if there is one

  // Throws ErrorES when the disk refuses: then nothing has happened. Otherwise all of it has.
  void confirmar();

  static bool abierta();
  // A file as the open operation leaves it; ok: it is there and was read.
  static QByteArray leer_fichero(const QString& fichero, bool& ok);

private:
  struct testado;

  std::shared_ptr<testado> m_estado;  // of the outermost
  bool m_exterior, m_confirmada = false;
  quint64 m_cambios;  // that there were before it
};
