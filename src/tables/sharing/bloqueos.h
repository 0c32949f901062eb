#pragma once
// Locks between the sessions that share a data folder, and the relation variable files that show them.
//
// A relation's lock belongs to the session that holds the operating system's lock on <name>.lck; it falls with
// its process. <name>.var only shows who works and how far the work has come.
#include "tables/tipos.h"

extern bool bloqueos_activos;         // relation locks work (from the main window's first activation on)
extern bool marcas_bloqueo_activas;   // records opened for editing are marked
extern bool desbloqueo_solo_antiguo;  // the next clearing of a record lock removes it only after 60 minutes

void VarRead(const QString& fichero, const QString& clave, QString& valor);
void VarReadInterna(const QString& fichero, const QString& clave, QString& valor, int intento);
void VarWrite(const QString& fichero, const QString& clave, const QString& valor);
void VarWriteInterna(const QString& fichero, const QString& clave, const QString& valor, int intento);

// The two halves of a split table share the lock of the first.
trelacion RelacionPrincipal(trelacion r);
bool RelacionBloqueadaEstaSesion(trelacion r);
bool RelacionBloqueadaOtraSesion(trelacion r);
bool ReindexandoRelacion(trelacion r);
void NombreUsuarioReindexandoRelacion(trelacion r, QString& usuario);
double PorcentajeSeccionExclusiva(trelacion r);
void ActualizarPorcentajeBloqueoRelacion(trelacion r, double fraccion);

// Takes the lock, waiting as long as its holder lives. When the user gives the waiting up, ErrorCancelado ends the
// operation before anything is written. Not counted: the first release frees it; see TBloqueo.
void BloquearRelacion(trelacion r);
void LiberarRelacion(trelacion r);
void Bloquear2Relaciones(trelacion a, trelacion b);
void EsperarLiberacionRelacion(trelacion r);

// Holds a relation's lock for a scope. Inside another holder's scope it neither takes nor releases.
class TBloqueo
{
public:
  explicit TBloqueo(trelacion r);
  ~TBloqueo();
  TBloqueo(const TBloqueo&) = delete;
  TBloqueo& operator=(const TBloqueo&) = delete;

private:
  trelacion relacion;  // 0: already held outside
};

// Lives while an event is handled. A lock that its handler took by BloquearRelacion and did not give back, because an
// exception ended it, would keep the other workstations waiting until this program ends.
class TBloqueosDeSuceso
{
public:
  TBloqueosDeSuceso();
  ~TBloqueosDeSuceso();
  // The event is over: what it has written reaches the disk, once. Throws ErrorES when the disk refuses.
  void terminar() const;
  // After an exception has ended an event: whether an operation was, or may have been, stored before. Whoever tells the
  // user of the failure says so, or he does it all again.
  static bool guardado_antes_del_fallo() { return guardado; }
  TBloqueosDeSuceso(const TBloqueosDeSuceso&) = delete;
  TBloqueosDeSuceso& operator=(const TBloqueosDeSuceso&) = delete;

private:
  int anterior, excepciones = std::uncaught_exceptions();
  quint64 escrituras, operaciones;
  static inline bool guardado = false;
};

// Marks of records. marca_bloqueo stands for the record lock.
void r_marcar_valor_apuntado_on(trelacion r, int marca, bool& ok);
void r_marcar_valor_apuntado_off(trelacion r, int marca, bool& ok);
void r_marcar_valor_off(trelacion r, tvalor& valor, int marca);
void r_marcar_valor_off_todas_las_mascaras(tvalor& valor);
bool ModificandoValorApuntado(trelacion r);  // by another user, who is named to this one
bool ValorApuntadoEnUso(trelacion r);        // the same without a message
