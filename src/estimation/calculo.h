#pragma once
// The price of one printed component from plain figures. Nothing here knows a record, a window or a setting.
// Lengths in cm, weights in kg, times in hours, money in the primary currency.
#include <QString>

#include <array>

#include "common/decimal.h"
#include "estimation/geometria.h"
#include "estimation/unidades.h"

// ---- What the sheet, the options window and the printed job sheet show of a component ----

struct tmargenes {
  double pinza = 0, salida = 0, escuadra = 0, contraescuadra = 0, calle = 0, desbarbado = 0;
};
struct tgrupo_planas {
  int numero = 0;
  QString tintas;  // "4+1"
};
struct tresumen_planas {
  int planchas = 0;
  double pliegos_ejemplar = 0;
  int pliegos_trabajo = 0;
};
// The different press sheets of a paginated component.
struct tdatos_planas {
  bool automatico = true;
  tgrupo_planas completos[7];                      // own front and back
  int tr_medios[8] = {}, tr_duplicados[8] = {};    // [1..7] by inks: half and quarter sheets with work and turn
  QString tintas_otro;                             // of the sheet with repeated pages
  int repeticiones = 0, planchas_adicionales = 0;  // one other sheet whose pages are repeated; extra plates
  tresumen_planas completo, medio, duplicado, otro, total;
  int pliegos_aumento = 0, total_pliegos = 0;  // overs; number of different sheets
};
struct tdatos_impresion {
  double papel_ancho = 0, papel_alto = 0, pliego_ancho = 0, pliego_alto = 0, pieza_ancho = 0, pieza_alto = 0,
         acabado_ancho = 0, acabado_alto = 0;
  tmargenes margenes;
  QString orientacion_precorte = QStringLiteral("S"), orientacion_pliego = QStringLiteral("S");  // "S" "N" "M"
  int precorte[3] = {1, 0, 0}, imposicion[3] = {1, 0, 0};  // arrangement 1 or 2, first count, second count
  QChar tipo = u'G';                                       // kind of job
  bool continuo = false;
  bool gran_formato = false, reprografia = false;
  bool digital_pf = false, articulo_u = false, tiro_retiro = false;
  int pasadas = 0;             // all press passes, overs included
  int cantidad_impresion = 0;  // units of the press line for all sheets, overs included
  double cortes = 1;           // press sheets per uncut sheet, or per linear metre of a roll
  double mancha = 0, kgs_resma = 0;
  tdatos_planas planas;
  bool papel_no_encontrado = false;  // with the wanted paper:
  QString papel_tipo, papel_gramaje, papel_dimensiones, papel_fabricante;
  bool papel_continuo = false;
};

// ---- What goes in ----

enum class TTipoMaquina { OffsetPliego, OffsetContinuo, DigitalPequeno, DigitalGrande, Reprografia, Serigrafia };
enum class TBaseCoste { Horas, Golpes, Pasadas, Metros2, Pies2, Copias };
enum class TUnidad { Kg, Hoja, Unidad, Metro, Libra, Pie };

struct TTramo {
  int hasta = 0;  // with acotado
  double valor = 0;
  bool acotado = false, escrito = false;  // has an upper bound; has a value, be it 0
};

// A press or an operation of the catalogue.
struct TTarjeta {
  TLetras letras, capacidades;  // "Atributos", "Caracteristicas"
  TTipoMaquina tipo = TTipoMaquina::OffsetPliego;
  TBaseCoste costes = TBaseCoste::Horas;
  int cuerpos = 1, cuerpos_vuelta = 0;  // units before and after the turning mechanism
  bool sin_escala = true, horas_a_mano = false;
  std::array<TTramo, 10> escala{};
  double factor_velocidad = 1;  // from the unit in which the speeds are stored to metres, m2 or passes
  double tiempo_preparacion = 0, tiempo_prep_impreso = 0, coste_preparacion = 0, coste_prep_impreso = 0;
  double unidades_max_prep = 0, coste_hora_prod = 0, coste_hora_prep = 0, coste_plancha = 0;
  double coste_tinta = 0, metros_unidad_tinta = 0, consumo_tinta_min = 0;
  int aumento_fijo = 0;
  double porcentaje_aumento = 0;
  bool con_margen_especial = false;
  double margen_especial = 0;
  double tiempo_minimo = 0, coste_minimo = 0;
  TMedida maxima, minima;  // 0 = no limit
  tmargenes margenes;

  bool es(char letra) const { return letras.test(size_t(letra)); }
  bool puede(char letra) const { return capacidades.test(size_t(letra)); }
  bool es_maquina() const { return es('I'); }
  bool por_unidades() const { return es_maquina() ? costes != TBaseCoste::Horas : es('U'); }
  bool digital() const
  {
    return tipo == TTipoMaquina::DigitalPequeno || tipo == TTipoMaquina::DigitalGrande ||
           tipo == TTipoMaquina::Reprografia;
  }
  bool continua() const { return tipo == TTipoMaquina::OffsetContinuo; }
};

struct TPapel {
  bool hay = false;
  bool bobina = false, tal_cual = false, solo_ancho = false;  // roll; printed as it comes; pays only the width used
  TUnidad unidad = TUnidad::Hoja;
  TMedida medida;  // of a roll only the width
  double gramaje = 0, coste = 0, lote = 0;
};

// A figure that the user may have set. With "antes", the basis he set it for, it grows as that does. Where the job has
// no such basis, as plates on a digital press, it is what he said.
struct TDato {
  bool puesto = false;
  double valor = 0, antes = 0;
  double vigente(double calculado, double base_ahora) const
  {
    if (!puesto) return calculado;
    return antes > 0 && base_ahora > 0 ? valor * base_ahora / antes : valor;
  }
};

struct TLinea {
  const TTarjeta* tarjeta = nullptr;
  bool se_hace = false;
  double velocidad = 0;                     // chosen for this job in place of the card's
  TDato unidades, preparacion, produccion;  // produccion: hours, or the unit cost
  bool conservada = false;                  // its card was deleted: it costs what it did
  double importe = 0;                       // then
};

struct TOtroArticulo {
  bool usado = false, fijo = false;
  TDato cantidad;
  double coste = 0;
};

enum class TModoPrecio { Calculado, Forzado, Escrito };

struct TEntrada {
  char tipo = 'G';
  double copias = 0;
  int hojas = 1, originales = 1;       // leaves or sets in each copy
  TMedida acabado, impresion, pliego;  // finished piece (a page when paginated), press sheet, sheet that is folded
  int tintas_cara = 0, tintas_dorso = 0;
  const TTarjeta* maquina = nullptr;
  TPapel papel;
  double margen_papel = 0;
  tmargenes margenes;
  char tiro_retiro = 'A', fibra = 'M', imagen = ' ';  // S N A; S N M; C long side across the sheet, F along it
  double mancha = 10;
  uint64_t plegados = PLEGADOS_USUALES;
  bool planchas_compartidas = false;  // a further sheet of a carbonless set, printed with the plates of the first
  tdatos_planas planas;
  TDato aumento, planchas, coste_plancha, tinta, coste_tinta;
  double fotolitos = 0, coste_fotolito = 0;
  TLinea prensa{nullptr, true, 0, {}, {}, {}};
  std::array<TLinea, 15> lineas{};
  std::array<TOtroArticulo, 7> otros{};
  double margen = 0, comision = 0;  // %
  TModoPrecio precio = TModoPrecio::Calculado;
  double total_neto = 0;  // with Forzado and Escrito
  int decimales = 2;
  bool sin_imprimir() const { return tipo == 'C' || tintas_cara + tintas_dorso == 0; }
};

// ---- What comes out ----

enum class TFallo { Ninguno, NoCabeAcabado, NoCabePliego, DemasiadasPasadas };
enum class TAviso { Ninguno, SinUnidades, SinVelocidad, SinCoste };

struct TResultadoLinea {
  double unidades_defecto = 0, preparacion_defecto = 0, produccion_defecto = 0;
  double unidades = 0, preparacion = 0, produccion = 0, importe = 0;
  double importe_preparacion = 0;
  bool sin_coste = false;  // the card does not say what a unit costs
  TAviso aviso = TAviso::Ninguno;
};
struct TResultadoArticulo {
  double cantidad = 0, importe = 0;
};

struct TResultado {
  TFallo fallo = TFallo::Ninguno;
  tdatos_impresion datos;
  int impreso_de = 0;  // pieces, or pages, on one side of a press sheet
  double pliegos_netos = 0;
  int pliegos_distintos = 1;    // in a copy
  double pliegos_plegados = 1;  // sheets through the folder for one copy
  bool hojas_sueltas = false;   // paginated on single leaves: nothing to fold or stitch
  int aumento = 0, aumento_automatico = 0, cantidad_impresa = 0;
  double planchas_defecto = 0, planchas = 0, coste_plancha = 0, importe_planchas = 0;
  double tinta_defecto = 0, tinta = 0, coste_tinta = 0, importe_tinta = 0;
  bool por_partes = false;  // strips or panels side by side make one press sheet
  double hojas = 0, kgs = 0, metros = 0, resmas = 0, cantidad_papel = 0, importe_papel = 0;
  double importe_fotolitos = 0;
  TResultadoLinea prensa;
  std::array<TResultadoLinea, 15> lineas{};
  std::array<TResultadoArticulo, 7> otros{};
  double material = 0, interno = 0, externo = 0, fijo = 0, variable = 0, total = 0;
  double margen = 0, margen_interno = 0, margen_externo = 0, comision = 0, total_neto = 0;
};

TResultado calcular(const TEntrada& entrada);
// Units, hours and plates that the user has typed were meant for the press sheet and the turn that he saw. Those are
// chosen as if he had typed none: else the choice would follow his figures, and they the choice.
TEntrada para_elegir(TEntrada entrada);
TResultado calcular_elegido(const TEntrada& elegir);  // of such a job, with the cheaper turn
// Only what depends on press and paper: geometry, sheets, press line, paper, plates and ink. Leaves "A" without turn.
void calcular_impresion(const TEntrada& entrada, TResultado& r);
inline double coste_impresion(const TResultado& r)
{
  return r.importe_papel + r.prensa.importe + r.importe_planchas + r.importe_tinta;
}

// The value of a card's scale for a quantity.
double valor_segun_tabla(double cantidad, const TTarjeta& tarjeta, bool* escrito = nullptr);
// Whether the user says how often an operation is done, and no quantity of the job.
inline bool sin_base(const TTarjeta& tarjeta)
{
  return unidad_operacion(tarjeta.letras).letra == SIN_UNIDAD;
}
// Counted by copies or by jobs, or not counted at all: done once, however many components a set has.
bool es_trabajo_comun(const TTarjeta& tarjeta);
// External operations with a margin of their own, on which the job's margin is not put.
struct TCosteEspecial {
  double coste = 0, margen = 0;
  void sumar(const TTarjeta& tarjeta, double importe);
};
// The job's margin, in %, with which this cost makes a price that was typed. Some other cost must be left.
double margen_del_precio(double total_neto, double coste, const TCosteEspecial& especial);
// Passes through a press of a sheet printed on both sides, or with work and turn.
int pasadas_pliego(const TTarjeta& maquina, int tintas_cara, int tintas_dorso);
int pasadas_tiro_retiro(const TTarjeta& maquina, int tintas);
// Proposes the press sheets of a paginated component, unless the user has set them.
void calcular_pliegos_libro_revista(const TEntrada& entrada, tdatos_planas& planas);
void a_calcular_totales_datos_pliegos(tdatos_planas& planas, int copias = 0);
// "4+1": front and back; "4" has no back. "4/1", "4-1" and "4x1" say the same.
struct TTintas {
  int cara = 0, dorso = 0;
  int mayor() const { return cara > dorso ? cara : dorso; }
  int suma() const { return cara + dorso; }
  bool cuatricromia() const { return mayor() >= 4; }
};
TTintas leer_tintas(const QString& texto);
