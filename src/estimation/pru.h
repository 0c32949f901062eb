#pragma once
// The estimation engine: what windows, lists and documents ask of a priced job.
//
// Headers of a job are the records of pr1 (quote) or ot (work order), one per printed component; "principal" means
// that relation, "paralela" its partner pr2 or ot2. A routine that answers bool tells whether it could do its work.
#include "estimation/calculo.h"
#include "tables/relacion.h"

// ---- Costing ----

// A card of `op`, parsed; see TTarjeta for its figures.
struct tdatos_operacion : TTarjeta {
  bool encontrada = false;
  QString codigo, descripcion, atributos, caracteristicas;  // letters upper-cased
  QString tipo_maquina, articulo_tinta;
  double coste_unitario = 0;  // for the units asked
};
struct TComponente {
  tvalor principal, paralelo;
  tdatos_impresion datos;
  QString nombre;
};
struct TComponentesConjunto {
  std::vector<TComponente> componente;  // at most 8; component 1 = [0]
};
// recalculo false: only the print data are filled, nothing is written or shown.
struct TOpcionesCalculo {
  bool recalculo = true, total_forzado = false, es_ot = false;
  int componente = 1;
};
struct tfila_escalado {
  double cantidad = 0, importe = 0, iva = 0, total = 0, precio_unitario = 0;
  QString maquina[9], pliego[9];  // [1..8] by component; sheets in display units
};
// cantidades: "500/1000/2000", or start@end#step.
struct TEscalado {
  QString cantidades;
  double porcentaje_iva = 0;
  int componente = 1;
  bool permitir_eleccion = false, optimizar_maquinas = false;
};
struct TCantidadesBase {
  double copias = 0, tintas = 0, pliegos = 0, planchas = 0, paginas = 0, originales = 0, m2 = 0;
};

extern std::vector<tfila_escalado> tabla_escalado;  // of the offer being printed, at most 20 rows
extern int componente_error_calculo;                // component whose costing stopped on a missing field, 0 = none
extern bool falta_formato_acabado, falta_maquina, falta_formato_impresion;
extern bool escalado_en_curso, escalado_sin_parar;  // both set: machine proposals are not shown
extern bool recordatorio_centimetros;               // the wizard has just reminded of centimetres
extern QString maquina_elegida_propuesta;           // press last accepted in the proposal window

// Prices the pointed component and writes its records.
bool a_calcular_pr_valor_apuntado(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones,
                                  tdatos_impresion& datos);
// Proposes the press of the pointed component when it has none.
bool a_buscar_operacion_impresion_idonea(trelacion principal, trelacion paralela, bool es_ot, int componente);
bool a_calcular_escalado_valor_apuntado(trelacion principal, trelacion paralela, const TEscalado& escalado,
                                        std::vector<tfila_escalado>& filas);
bool a_calcular_escalado_conjunto_valores_pasados(trelacion componentes, trelacion paralela, const TEscalado& escalado,
                                                  std::vector<tfila_escalado>& filas);
// Summary of the pointed quote's set as the only record of `co`; the caller removes `componentes`.
bool a_calcular_conjunto_creando_valor_valor_apuntado(trelacion co, trelacion pr1, trelacion& componentes);
TCantidadesBase a_memorizar_cantidades_proporcionales(trelacion principal);
std::array<double, 15> a_memorizar_cantidades_defecto_valor_apuntado(trelacion paralela);

tdatos_operacion a_leer_datos_operacion(const QString& codigo, const QString& descripcion = {}, double unidades = 0);
double calcular_productividad_precio_segun_tabla(double cantidad, const tdatos_operacion& operacion);
bool EsOperacionImpresion(const QString& codigo);
// Sum of the external operations with a margin of their own, and of that margin.
double CosteExternoConMargenEspecial(trelacion paralela, const tvalor& valor);
double MargenExternoConMargenEspecial(trelacion paralela, const tvalor& valor);
// Selling price of an operation's amount. An empty card: the quote's margin.
double calcular_precio_operacion(const tvalor& presupuesto, const tvalor& tarjeta, bool con_iva, double porcentaje_iva,
                                 double importe);

// Parts "Planas 1" to "Planas 4"
tdatos_planas a_leer_campos_internos(const std::array<QString, 4>& planas);
inline tdatos_planas LeerDatosPlanas(const std::array<QString, 4>& planas)
{
  return a_leer_campos_internos(planas);
}

tmargenes a_leer_margenes(const tvalor& valor, trelacion r);
void a_escribir_margenes(tvalor& valor, trelacion r, const tmargenes& margenes);
void a_quitar_margenes(tmargenes& margenes);  // all but the trim
bool algun_margen_definido(const tvalor& valor, trelacion r);

// ---- The proposal window, filled in at start-up. Until then the cheapest press is taken ----

struct TCandidata {
  QString maquina, pliego, papel, articulo;  // sizes as stored
  double coste = 0;
};
struct TDialogoMotor {
  std::function<void(const QString& componente)> abrir_propuesta;  // empties the window and shows it, not modal
  // One more press was costed. False: the user has cancelled.
  std::function<bool(const QString& estado, const std::vector<TCandidata>&)> paso;
  std::function<int(int preseleccion, bool modal)> elegir;  // index chosen, -1 none
};
extern TDialogoMotor dialogo_motor;

// ---- Sizes: "height x width" in cm; the height runs along the sheet's travel. Widths of rolls are one number ----

QString extraer_dimensiones(const QString& medida);
QString AltoFormato(const QString& medida);
QString AnchoFormato(const QString& medida);
TMedida LeerMedida(const QString& medida);
QString TextoMedida(const TMedida& medida);
bool a_dimensiones_validas(const QString& medida);
bool a_ambas_dimensiones_menores(const QString& p, const QString& q);  // p fits in q
bool a_ambas_dimensiones_mayores(const QString& p, const QString& q);  // p holds q
bool a_dimensiones_mayores(const QString& p, const QString& q);        // p does not fit in q
bool a_dimensiones_mayores_del_doble(const QString& p, const QString& q);
bool a_dimensiones_menores(const QString& p, const QString& q);  // by area
bool a_alguna_dimension_mayor_que(const QString& medida, double limite);
bool a_dimensiones_muy_grandes(const QString& medida);
bool a_dimensiones_muy_pequenas(const QString& medida);
bool a_tintas_validas(const QString& tintas);
int a_suma_tintas(const QString& tintas);

// ---- Stored metric values and what the user sees ----

QString FormatoAInterfaz(const QString& medida);
QString FormatoADisco(const QString& medida);
QString MetrosAInterfaz(const QString& metros);
QString KgsAInterfaz(const QString& kgs);
QString KgsADisco(const QString& peso);
QString MetrosCuadradosAInterfaz(const QString& superficie);
QString MetrosCuadradosADisco(const QString& superficie);
QString UnidadesAInterfaz(const QString& cantidad, const QString& unidad);
QString CantidadADisco(const QString& cantidad, const QString& unidad);
QString CosteAInterfaz(const QString& coste, const QString& unidad);
QString CosteADisco(const QString& coste, const QString& unidad);
QString GramajeDesdePeso(const QString& grado, const QString& libras);
QString PesoDesdeGramaje(const QString& grado, const QString& gramaje);
int a_texto_a_unidad_medida(const QString& unidad);  // TUnidad as a number
QString a_texto_unidad_medida_a_texto_interfaz(const QString& unidad);
QString a_texto_interfaz_a_texto_unidad_medida(const QString& palabra);

// Lets the fields of every window show and store measures through these. Called once, at start-up.
void IniciarMedidasVentanas();

QString PonerSimboloMoneda(const QString& importe);
QString PonerMoneda(const QString& importe);
QString PonerMonedaSecundaria(const QString& importe);
QString a_paso_a_moneda_secundaria(const QString& importe);

// ---- Articles and papers ----

struct TPrecioArticulo {
  QString unidad, descripcion;
  double coste = 0;
};
bool a_precio_articulo(const QString& codigo, TPrecioArticulo& precio);
QString a_precio_articulo_venta(const QString& codigo);
QString a_precio_articulo_venta_valor(const tvalor& articulo);
QString descripcion_articulo_soporte(trelacion r, const tvalor& valor);
bool ExisteTipoPapelGramaje(const QString& tipo, const QString& gramaje);
bool ExisteTipoPapelGramajeFabricante(const QString& tipo, const QString& gramaje, const QString& fabricante);
bool ExisteTipoPapelGramajeDimensiones(const QString& tipo, const QString& gramaje, const QString& dimensiones);
QStringList ListaArticulosProveedor(const QString& codigo);

// ---- Jobs: keys, copies, sets, templates, texts ----

QString a_leer_presupuesto_variante(trelacion r, const tvalor& valor);  // "1234/1"
bool a_apuntar_rpr1_presupuesto_variante(trelacion r, const QString& clave);
bool a_apuntar_rpr2_presupuesto_variante(trelacion r, const QString& clave);

// Takes the next number of a counter of the configuration record that no record of `r` bears in `parte` yet.
bool a_numero_nuevo(const QString& contador, trelacion r, const QString& parte, QString& numero);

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

// ---- Calendar, service level, alerts ----

int a_dias_trabajo_entre_fechas(const QString& desde, const QString& hasta, bool* ok = nullptr);
int a_service_level(int dias);
// Fills "Plazo Entrega", "Dias Retraso" and "Service Level" of a work order's record.
void calcular_datos_plazo_entrega(trelacion r, tvalor& valor);

extern int momento_ultimas_alertas;  // tiempo_sistema_n when MostrarAlertas last showed something
// contexto: 6 quote, 7 work order, 9 delivery note, 10 invoice
void MostrarAlertas(const QString& cliente, int contexto);
