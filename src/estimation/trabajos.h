#pragma once
// Jobs as records: their keys, copies, components, templates and texts.
#include "estimation/calculo.h"
#include "tables/relacion.h"

struct TComponente {
  tvalor principal, paralelo;
  tdatos_impresion datos;
  QString nombre;
};
struct TComponentesConjunto {
  std::vector<TComponente> componente;  // at most 8; component 1 = [0]
};

QString a_leer_presupuesto_variante(trelacion r, const tvalor& valor);  // "1234/1"
bool a_apuntar_rpr1_presupuesto_variante(trelacion r, const QString& clave);
bool a_apuntar_rpr2_presupuesto_variante(trelacion r, const QString& clave);
// The same for quotes and work orders: "1500/2", or the work order's number. Throws ErrorES when it could not look.
QString LeerClaveTrabajo(trelacion principal, const tvalor& valor);
QString NumeroPresupuesto(const QString& clave);  // as people read it: "1500", "1500/2"
TRegistro LeerTrabajo(trelacion principal, const QString& clave);
bool ApuntarTrabajo(trelacion principal, const QString& clave);
// All components of the job that this one belongs to, in order; none where it is not there.
QList<TRegistro> ComponentesTrabajo(const TRegistro& componente);
bool TrabajoEnUso(const QList<TRegistro>& componentes);  // somebody else has one of them open

// ---- New jobs (trabajos_nuevos.cpp) ----
// The one way to take a number: the next of a counter in "cf" that no record of `r` bears in `parte` yet, with as many
// behind it as asked for. Within an operation that names rcf, it is taken when that is confirmed, and not before.
QString a_numero_nuevo(const QString& contador, trelacion r, const QString& parte, int seguidos = 1);
// Gives numbers back, unless others have taken the next.
void a_devolver_numero(const QString& contador, int numero, int seguidos);
// Gives the components of a new job their numbers and their description files. Within an operation.
void NumerarTrabajo(trelacion principal, trelacion paralela, std::vector<TComponente>& componentes, bool conjunto);
// What the completion of a work order has settled: no cost of its copy, nor of the order itself when it goes on.
void OlvidarDesviacion(tvalor& ot);
// Copies the pointed component, or its whole set, as a new job whose (first) key is left in `clave`. All of it is
// stored, or nothing; false: the job is incomplete, and the user has been told.
bool a_crear_copia_presupuesto_apuntado(trelacion principal, trelacion paralela, QString& clave);
bool a_crear_copia_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela, QString& clave);
bool a_crear_copia_ot_apuntada(trelacion principal, trelacion paralela, QString& clave);
bool a_crear_copia_ot_apuntada_conjunto(trelacion principal, trelacion paralela, QString& clave);

// The work order of the pointed quote, one for each component of its set; `numero` is the first. All of them, their
// numbers and the quotes' "Acep." are stored together, or nothing is.
enum class TOrdenCreada { SI, YA_EXISTE, EN_USO, INCOMPLETO, NO_ESTA };  // YA_EXISTE: `numero` tells which
TOrdenCreada a_crear_ot_desde_presupuesto_apuntado(QString& numero);

// The components of the pointed job, whichever of them is pointed. `conjunto`, when asked, receives a temporary
// relation with the headers of a set (0 for a single job), which the caller removes.
bool LeerComponentesTrabajoApuntado(trelacion principal, trelacion paralela, bool con_datos,
                                    TComponentesConjunto& componentes, trelacion* conjunto = nullptr);
void MensajePresupuestoOTIncompleto(bool es_ot);
// The first component of a set bears the work that is done once for the whole job, such as binding. When it goes
// (`de`), the next takes that over, with what was typed there.
void HeredarTrabajoComun(trelacion principal, trelacion paralela, TComponente& de, TComponente& a);
// Applies a template to the record of a new job; detalle: its operation lines.
bool a_actualizar_con_tipo_trabajo_valor_pasado(trelacion r, tvalor& valor, const QString& tipo, bool detalle);
// In a set, brackets stand around the component's name only. Others become round ones.
QString SinCorchetes(QString texto);
QString LeerDescripcionTrabajo(const tvalor& valor, trelacion r, const QString& separador = QStringLiteral("\n"));
// The finishing operations that offers show.
QString extraer_acabados(const tvalor& valor, trelacion principal, trelacion paralela, bool& varios);
