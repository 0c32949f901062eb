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

// Takes the next number of a counter of the configuration record that no record of `r` bears in `parte` yet.
bool a_numero_nuevo(const QString& contador, trelacion r, const QString& parte, QString& numero);

// The number that the sheet shows beside the copies counts pages of paginated work, leaves of a pad: what it becomes
// when the kind of job changes (second letter of "Caracteristicas").
QString ConvertirNumeroPaginas(const QString& numero, QChar tipo_anterior, QChar tipo);

// clave_nueva given: a working copy in temporary relations under that key. Empty: a new stored job.
struct TOpcionesCopia {
  QString clave_nueva, numero_conjunto;
  bool copiar_texto = false;
};
struct TCopia {
  trelacion principal = 0, paralela = 0;
  QString clave;
};
bool a_crear_copia_presupuesto_apuntado(trelacion principal, trelacion paralela, const TOpcionesCopia& opciones,
                                        TCopia& copia);
bool a_crear_copia_ot_apuntada(trelacion principal, trelacion paralela, const TOpcionesCopia& opciones, TCopia& copia);
bool a_crear_copia_ot_apuntada_conjunto(trelacion principal, trelacion paralela, const TOpcionesCopia& opciones,
                                        TCopia& copia);
// The components of the pointed job, whichever of them is pointed. `conjunto`, when asked, receives a temporary
// relation with the headers of a set (0 for a single job), which the caller removes.
bool LeerComponentesTrabajoApuntado(trelacion principal, trelacion paralela, bool con_datos,
                                    TComponentesConjunto& componentes, trelacion* conjunto = nullptr);
void MensajePresupuestoOTIncompleto(bool es_ot);
// Applies a template to the record of a new job; detalle: its operation lines.
bool a_actualizar_con_tipo_trabajo_valor_pasado(trelacion r, tvalor& valor, const QString& tipo, bool detalle);
QString LeerDescripcionTrabajo(const tvalor& valor, trelacion r, const QString& separador = QStringLiteral("\n"));
// The finishing operations that offers show.
QString extraer_acabados(const tvalor& valor, trelacion principal, trelacion paralela, bool& varios);
