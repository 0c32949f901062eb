#include "estimation/calculo.h"

#include <algorithm>
#include <cmath>

TTintas leer_tintas(const QString& texto)
{
  TTintas t;
  int* lado = &t.cara;
  for (const QChar c : texto) {
    if (QStringLiteral("+/-xX").contains(c)) lado = &t.dorso;
    if (c >= u'0' && c <= u'9' && *lado < 100) *lado = *lado * 10 + c.unicode() - '0';
  }
  return t;
}

double valor_segun_tabla(double cantidad, const TTarjeta& tarjeta, bool* escrito)
{
  const auto& escala = tarjeta.escala;
  size_t i = 0;
  while (i < escala.size() - 1 && escala[i].acotado && escala[i].hasta < cantidad) ++i;
  if (escrito) *escrito = escala[i].escrito;
  if (i == 0 || !escala[i].acotado || (tarjeta.es('U') && !tarjeta.es('N'))) return escala[i].valor;
  const TTramo &antes = escala[i - 1], &aqui = escala[i];
  if (aqui.hasta == antes.hasta) return 0;
  return antes.valor + (aqui.valor - antes.valor) * (cantidad - antes.hasta) / (aqui.hasta - antes.hasta);
}

namespace
{
int cociente_exceso(int a, int b)
{
  return b > 0 ? (a + b - 1) / b : 0;
}

// Hours are shown with two decimals; work that takes any time at all takes a hundredth.
double horas(double x)
{
  return x > 0 ? std::max(0.01, redondear(x, 2)) : 0;
}
}

bool es_trabajo_comun(const TTarjeta& t)
{
  const char letra = unidad_operacion(t.letras).letra;
  return !t.es_maquina() && (t.horas_a_mano || letra == SIN_UNIDAD || letra == 'J' || letra == '3');
}

void TCosteEspecial::sumar(const TTarjeta& t, double importe)
{
  if (t.es_maquina() || !t.es('E') || !t.con_margen_especial) return;
  coste += importe;
  margen += importe * t.margen_especial / 100;
}

double margen_del_precio(double total_neto, double coste, const TCosteEspecial& especial)
{
  return redondear(((total_neto - especial.coste - especial.margen) / (coste - especial.coste) - 1) * 100, 7);
}

int pasadas_pliego(const TTarjeta& maquina, int cara, int dorso)
{
  if (cara + dorso == 0) return 0;
  if (maquina.digital()) return cara && dorso && maquina.cuerpos_vuelta == 0 ? 2 : 1;
  const int a = maquina.cuerpos, b = maquina.cuerpos_vuelta, todos = a + b;
  int mejor = cociente_exceso(cara, todos) + cociente_exceso(dorso, todos);
  // Each pass that turns the sheet prints a colours on the front and b on the back.
  for (int vueltas = 1; b > 0 && vueltas < mejor; ++vueltas)
    mejor = std::min(mejor, vueltas + cociente_exceso(std::max(0, cara - vueltas * a), todos) +
                                cociente_exceso(std::max(0, dorso - vueltas * b), todos));
  return mejor;
}

int pasadas_tiro_retiro(const TTarjeta& maquina, int tintas)
{
  return 2 * cociente_exceso(tintas, maquina.cuerpos + maquina.cuerpos_vuelta);
}

namespace
{
// Press sheets that are printed alike.
struct TTirada {
  double pliegos = 0;  // net
  int cara = 0, dorso = 0;
  bool tiro_retiro = false;
  int planchas = 0;

  int pasadas(const TTarjeta& m) const
  {
    return tiro_retiro ? pasadas_tiro_retiro(m, std::max(cara, dorso)) : pasadas_pliego(m, cara, dorso);
  }
  int golpes() const { return tiro_retiro ? 2 * std::max(cara, dorso) : cara + dorso; }
};

// Every different sheet of a paginated component, in the order of the sheets window.
template <class F>
void recorrer_planas(const tdatos_planas& p, F visitar)
{
  enum { COMPLETO, MEDIO, DUPLICADO, OTRO };
  for (const tgrupo_planas& g : p.completos)
    if (g.numero > 0) visitar(COMPLETO, g.numero, 1, leer_tintas(g.tintas));
  for (int i = 1; i <= 7; ++i)
    if (p.tr_medios[i] > 0) visitar(MEDIO, p.tr_medios[i], 2, TTintas{i, i});
  for (int i = 1; i <= 7; ++i)
    if (p.tr_duplicados[i] > 0) visitar(DUPLICADO, p.tr_duplicados[i], 4, TTintas{i, i});
  if (p.repeticiones > 0)
    visitar(OTRO, 1, p.repeticiones, leer_tintas(p.tintas_otro.isEmpty() ? p.completos[0].tintas : p.tintas_otro));
}

void proponer_planas(const TEntrada& e, int paginas_cara, tdatos_planas& p)
{
  const QString tintas = QString::number(e.tintas_cara) + u'+' + QString::number(e.tintas_dorso);
  const int adicionales = p.planchas_adicionales;
  p = {};
  p.planchas_adicionales = adicionales;
  const int paginas = 2 * e.hojas, pliego = 2 * paginas_cara, i = std::max(e.tintas_cara, e.tintas_dorso);
  int resto = paginas % pliego;
  p.completos[0] = {paginas / pliego, tintas};
  const bool voltea = e.tintas_dorso > 0 && i <= 7 && e.maquina && !e.maquina->digital() && !e.maquina->continua();
  if (voltea && paginas_cara % 2 == 0 && resto >= paginas_cara) {
    ++p.tr_medios[i];
    resto -= paginas_cara;
  }
  if (voltea && paginas_cara % 4 == 0 && resto >= paginas_cara / 2) {
    ++p.tr_duplicados[i];
    resto -= paginas_cara / 2;
  }
  if (resto > 0) {
    const int veces = pliego / resto;
    if (veces >= 2) {
      p.repeticiones = veces;
      p.tintas_otro = tintas;
    } else {
      ++p.completos[0].numero;
    }
  }
  if (p.completos[0].numero == 0) p.completos[0] = {};
}
}

void a_calcular_totales_datos_pliegos(tdatos_planas& p, int copias)
{
  p.completo = p.medio = p.duplicado = p.otro = p.total = {};
  p.total_pliegos = 0;
  tresumen_planas* const resumenes[] = {&p.completo, &p.medio, &p.duplicado, &p.otro};
  recorrer_planas(p, [&](int clase, int numero, int parte, const TTintas& t) {
    p.total_pliegos += numero;
    const bool tiro_retiro = clase == 1 || clase == 2;
    const tresumen_planas suma{numero * (tiro_retiro ? t.mayor() : t.suma()), double(numero) / parte,
                               copias > 0 ? numero * cociente_exceso(copias, parte) : 0};
    for (tresumen_planas* r : {resumenes[clase], &p.total}) {
      r->planchas += suma.planchas;
      r->pliegos_ejemplar += suma.pliegos_ejemplar;
      r->pliegos_trabajo += suma.pliegos_trabajo;
    }
  });
  p.total.planchas = std::max(0, p.total.planchas + p.planchas_adicionales);
}

namespace
{
class TCalculo
{
public:
  TCalculo(const TEntrada& entrada, TResultado& resultado) : e(entrada), r(resultado), d(resultado.datos) {}
  void impresion();
  void operaciones();
  void precio();
  int paginas_por_cara();

private:
  // Geometry
  bool colocar_piezas();
  bool colocar_paginas();
  bool cortar_soporte();
  bool cortar_bobina();
  bool cortar_hojas();
  // Quantities
  void tiradas_sueltas();
  void tiradas_paginadas();
  void aumento();
  double netas(const TTarjeta& m) const;
  double golpes() const;
  // Costs
  void planchas();
  void papel();
  void tintas();
  TResultadoLinea linea_prensa(const TLinea& linea, const TTarjeta& m, bool propia);
  TResultadoLinea linea_operacion(const TLinea& linea, const TTarjeta& t) const;
  bool unidades_por_defecto(const TTarjeta& t, double& unidades) const;
  double contar(char letra, const TTarjeta& t) const;
  double unidades_area(char letra) const;
  double preparacion(const TLinea& linea, TResultadoLinea& l, double tarjeta, double coste, bool por_horas) const;

  double dinero(double x) const { return redondear(x, e.decimales); }
  double con_aumento(double neto) const
  {
    return r.pliegos_netos > 0 ? neto * r.cantidad_impresa / r.pliegos_netos : 0;
  }
  bool sin_planchas() const { return !maquina || maquina->digital() || e.tipo == 'L' || e.tipo == 'R'; }
  double hojas_copia() const { return e.tipo == 'N' || e.tipo == 'T' || e.tipo == 'P' ? std::max(1, e.hojas) : 1; }
  double paginas() const
  {
    if (e.tipo == 'P') return 2 * hojas_copia();
    if (e.tipo == 'L' || e.tipo == 'R') return std::max(1, e.originales);
    return hojas_copia();
  }

  const TEntrada& e;
  TResultado& r;
  tdatos_impresion& d;
  const TTarjeta* maquina = nullptr;  // none: nothing is printed
  TMedida pliego, acabado;
  tmargenes margenes;
  bool simetrico = false;
  std::array<TTirada, 24> tiradas;
  int numero_tiradas = 0;
  int planchas_tiro_retiro = 0;
};

// ---- Geometry ----

bool TCalculo::colocar_piezas()
{
  unsigned permitido = ENCAJE_LIBRE;
  const bool exacto = e.tipo == 'L' || e.tipo == 'R';  // the press sheet is the piece: nothing to place
  if (!exacto && (e.imagen == 'C' || e.imagen == 'F')) {
    const bool ancha = acabado.ancho >= acabado.alto;
    permitido = acabado.ancho == acabado.alto || ancha == (e.imagen == 'C') ? ENCAJE_DERECHO : ENCAJE_GIRADO;
  }
  const double g = margenes.calle;
  const TEncaje encaje = encajar(pliego.alto - margenes.pinza - margenes.salida + g,
                                 pliego.ancho - margenes.escuadra - margenes.contraescuadra + g, acabado, g, permitido);
  r.impreso_de = encaje.piezas;
  simetrico = encaje.simetrico;
  d.orientacion_pliego = QChar(encaje.orientacion);
  d.imposicion[0] = encaje.arreglo;
  d.imposicion[1] = encaje.cuenta1;
  d.imposicion[2] = encaje.cuenta2;
  return encaje.piezas > 0;
}

bool TCalculo::colocar_paginas()
{
  const bool entera = e.pliego.vacia() || !cabe_en(e.pliego, pliego) || misma_medida(e.pliego, pliego);
  const TMedida plegado = entera ? pliego : e.pliego;
  const double g = margenes.calle;
  const TRejilla rejilla =
      rejilla_paginas(plegado.alto - margenes.pinza - margenes.salida + g,
                      plegado.ancho - margenes.escuadra - margenes.contraescuadra + g, acabado, g, e.plegados);
  TEncaje encaje{1, 'S', 1, 0, 0, false};
  if (!entera) encaje = encajar(pliego.alto, pliego.ancho, plegado, 0, ENCAJE_DERECHO | ENCAJE_GIRADO);
  r.impreso_de = encaje.piezas * rejilla.paginas;
  r.hojas_sueltas = rejilla.paginas == 1 && e.hojas > 1;
  r.pliegos_plegados = encaje.piezas;  // of a whole press sheet, until the sheets are distributed
  d.orientacion_pliego = QChar(encaje.orientacion);
  d.pieza_alto = rejilla.medida.alto;
  d.pieza_ancho = rejilla.medida.ancho;
  return r.impreso_de > 0;
}

int TCalculo::paginas_por_cara()
{
  pliego = e.impresion;
  acabado = e.acabado;
  margenes = e.margenes;
  return colocar_paginas() ? r.impreso_de : 0;
}

// The web of a press takes one sheet across; a large-format roll as many as fit, in the position that needs less.
bool TCalculo::cortar_bobina()
{
  const double util = e.papel.medida.ancho - 2 * margenes.desbarbado;
  if (util <= 0) return false;
  const double hojas = r.cantidad_impresa;
  double menor = -1;
  const auto probar = [&](const TMedida& p, char orientacion) {
    if (p.vacia()) return;
    const int caben = parte_entera(util / p.ancho), tiras = caben ? 1 : entero_por_exceso(p.ancho / util);
    const int a_lo_ancho = maquina && maquina->continua() ? 1 : std::max(1, caben);
    const double metros = entero_por_exceso(hojas / a_lo_ancho) * tiras * p.alto / 100;
    if (menor >= 0 && (metros >= menor - 1e-9 || tiras > 1)) return;
    menor = metros;
    r.por_partes = tiras > 1;
    d.cortes = a_lo_ancho * 100 / p.alto / tiras;
    d.papel_alto = p.alto;
    d.orientacion_precorte = QChar(orientacion);
    const double usado = std::min(1.0, a_lo_ancho * p.ancho / e.papel.medida.ancho);
    r.metros = redondear(e.papel.solo_ancho ? metros * usado : metros, 2);
  };
  d.papel_ancho = e.papel.medida.ancho;
  if (maquina && maquina->continua()) {
    if (pliego.ancho > util + 1e-6) return false;
    probar(pliego, 'S');
    return true;
  }
  // Strips side by side only when the sheet fits in neither position.
  const bool cabe_derecho = pliego.ancho <= util + 1e-6, cabe_girado = pliego.alto <= util + 1e-6;
  if (cabe_derecho || !cabe_girado) probar(pliego, 'S');
  if (cabe_girado || !cabe_derecho) probar(pliego.girada(), 'N');
  return menor >= 0;
}

bool TCalculo::cortar_hojas()
{
  const double borde = 2 * margenes.desbarbado;
  const TMedida hoja{e.papel.medida.alto - borde, e.papel.medida.ancho - borde};
  const unsigned permitido = e.fibra == 'S' ? ENCAJE_DERECHO : e.fibra == 'N' ? ENCAJE_GIRADO : ENCAJE_LIBRE;
  const TEncaje corte = encajar(hoja.alto, hoja.ancho, pliego, 0, permitido);
  d.papel_alto = e.papel.medida.alto;
  d.papel_ancho = e.papel.medida.ancho;
  d.cortes = corte.piezas;
  d.orientacion_precorte = QChar(corte.orientacion);
  d.precorte[0] = corte.arreglo;
  d.precorte[1] = corte.cuenta1;
  d.precorte[2] = corte.cuenta2;
  if (corte.piezas == 0 && e.tipo == 'L' && !hoja.vacia()) {  // printed in panels
    const auto tableros = [&](const TMedida& p) {
      return entero_por_exceso(p.alto / hoja.alto) * entero_por_exceso(p.ancho / hoja.ancho);
    };
    r.por_partes = true;
    d.cortes = 1.0 / std::min(tableros(pliego), tableros(pliego.girada()));
  }
  return d.cortes > 0;
}

bool TCalculo::cortar_soporte()
{
  if (!e.papel.hay || e.papel.tal_cual) {
    d.papel_alto = pliego.alto;
    d.papel_ancho = pliego.ancho;
    return true;
  }
  return e.papel.bobina ? cortar_bobina() : cortar_hojas();
}

// ---- Quantities ----

void TCalculo::tiradas_sueltas()
{
  r.pliegos_netos = entero_por_exceso(e.copias * hojas_copia() / r.impreso_de);
  TTirada t{r.pliegos_netos, e.tintas_cara, e.tintas_dorso, false, e.tintas_cara + e.tintas_dorso};
  if (maquina && !maquina->digital() && !maquina->continua() && e.tintas_dorso > 0 && simetrico &&
      e.tiro_retiro == 'S') {
    t.tiro_retiro = true;
    t.planchas = std::max(t.cara, t.dorso);
  }
  tiradas[0] = t;
  numero_tiradas = 1;
  r.pliegos_plegados = hojas_copia();
}

void TCalculo::tiradas_paginadas()
{
  const int doblados = int(r.pliegos_plegados);  // of a whole press sheet
  d.planas = e.planas;
  if (d.planas.automatico) proponer_planas(e, r.impreso_de, d.planas);
  // Sheets without inks of their own are printed in those of the job.
  const QString tintas = QString::number(e.tintas_cara) + u'+' + QString::number(e.tintas_dorso);
  for (tgrupo_planas& g : d.planas.completos)
    if (g.numero > 0 && g.tintas.isEmpty()) g.tintas = tintas;
  if (d.planas.tintas_otro.isEmpty()) d.planas.tintas_otro = tintas;
  a_calcular_totales_datos_pliegos(d.planas, int(e.copias));
  r.pliegos_plegados = 0;
  recorrer_planas(d.planas, [&](int clase, int numero, int parte, const TTintas& t) {
    const bool tiro_retiro = clase == 1 || clase == 2;
    const double pliegos = double(numero) * entero_por_exceso(e.copias / parte);
    r.pliegos_netos += pliegos;
    r.pliegos_plegados += numero * cociente_exceso(doblados, parte);
    if (numero_tiradas < int(tiradas.size()))
      tiradas[size_t(numero_tiradas++)] = {pliegos, t.cara, t.dorso, tiro_retiro,
                                           numero * (tiro_retiro ? t.mayor() : t.suma())};
  });
  r.pliegos_distintos = std::max(1, d.planas.total_pliegos);
}

void TCalculo::aumento()
{
  if (maquina && r.pliegos_netos > 0) {
    // A share of a few banners is no whole banner more.
    const double parte = r.pliegos_netos * maquina->porcentaje_aumento / 100;
    r.aumento_automatico = maquina->aumento_fijo * r.pliegos_distintos +
                           (e.tipo == 'L' ? int(std::lround(parte)) : entero_por_exceso(parte));
  }
  r.aumento = std::max(0, int(std::lround(e.aumento.vigente(r.aumento_automatico, e.copias * hojas_copia()))));
  if (r.pliegos_netos <= 0) r.aumento = 0;
  r.cantidad_impresa = int(r.pliegos_netos) + r.aumento;
  d.planas.pliegos_aumento = r.aumento;
}

double TCalculo::netas(const TTarjeta& m) const
{
  double suma = 0;
  for (int i = 0; i < numero_tiradas; ++i) suma += tiradas[size_t(i)].pliegos * tiradas[size_t(i)].pasadas(m);
  return suma;
}

double TCalculo::golpes() const
{
  double suma = 0;
  for (int i = 0; i < numero_tiradas; ++i) suma += tiradas[size_t(i)].pliegos * tiradas[size_t(i)].golpes();
  return suma;
}

// ---- Press, plates, paper, ink ----

void TCalculo::planchas()
{
  int total = 0;
  for (int i = 0; i < numero_tiradas; ++i) {
    const TTirada& t = tiradas[size_t(i)];
    total += t.planchas;
    if (t.tiro_retiro) planchas_tiro_retiro += t.planchas;
    d.tiro_retiro |= t.tiro_retiro;
  }
  if (e.tipo == 'P') total = std::max(0, total + e.planas.planchas_adicionales);
  if (sin_planchas() || e.planchas_compartidas) total = planchas_tiro_retiro = 0;
  r.planchas_defecto = total;
  r.planchas = sin_planchas() ? 0 : e.planchas.vigente(total, 0);
  r.coste_plancha = e.coste_plancha.vigente(maquina ? maquina->coste_plancha : 0, 0);
  r.importe_planchas = dinero(r.planchas * r.coste_plancha);
}

void TCalculo::papel()
{
  if (!e.papel.hay) return;
  const double gramaje = e.papel.gramaje;
  if (e.papel.bobina) {
    r.kgs = redondear(r.metros * e.papel.medida.ancho / 100 * gramaje / 1000, 2);
    if (e.papel.unidad == TUnidad::Hoja || e.papel.unidad == TUnidad::Unidad)
      r.hojas = e.papel.lote > 0 ? redondear(r.metros / e.papel.lote, 2) : r.metros;
  } else {
    const double m2 = d.papel_alto * d.papel_ancho / 10000;
    r.hojas = entero_por_exceso(r.cantidad_impresa / d.cortes);
    r.kgs = redondear(r.hojas * m2 * gramaje / 1000, 2);
    r.resmas = e.papel.unidad == TUnidad::Unidad ? 0 : redondear(r.hojas / 500, 2);
    d.kgs_resma = 500 * m2 * gramaje / 1000;
  }
  switch (e.papel.unidad) {
    case TUnidad::Kg:
    case TUnidad::Libra:
      r.cantidad_papel = r.kgs;
      break;
    case TUnidad::Metro:
    case TUnidad::Pie:
      r.cantidad_papel = r.metros;
      break;
    default:
      r.cantidad_papel = r.hojas;
  }
  r.importe_papel = dinero(r.cantidad_papel * e.papel.coste * (1 + e.margen_papel / 100));
}

void TCalculo::tintas()
{
  if (maquina && maquina->metros_unidad_tinta > 0 && r.cantidad_impresa > 0) {
    const double por_pliego = pliego.m2() * e.mancha / 100 / maquina->metros_unidad_tinta;
    const int colores = e.tintas_cara + e.tintas_dorso;
    if (e.tipo == 'P') {
      r.tinta_defecto = std::max(std::round(con_aumento(golpes())) * por_pliego, colores * maquina->consumo_tinta_min);
    } else {
      r.tinta_defecto = colores * std::max(r.cantidad_impresa * por_pliego, maquina->consumo_tinta_min);
    }
    r.tinta_defecto = redondear(r.tinta_defecto, 3);
  }
  r.tinta = redondear(e.tinta.vigente(r.tinta_defecto, e.copias * hojas_copia()), 3);
  r.coste_tinta = e.coste_tinta.vigente(maquina ? maquina->coste_tinta : 0, 0);
  r.importe_tinta = dinero(r.tinta * r.coste_tinta);
}

// Make-ready of a line: hours or money, as the line is costed. Gives the money.
double TCalculo::preparacion(const TLinea& linea, TResultadoLinea& l, double tarjeta, double coste,
                             bool por_horas) const
{
  l.preparacion_defecto = tarjeta;
  l.preparacion = linea.preparacion.vigente(tarjeta, 0);
  if (por_horas) l.preparacion = horas(l.preparacion);
  l.importe_preparacion = dinero(l.preparacion * coste);
  return l.preparacion * coste;
}

TResultadoLinea TCalculo::linea_prensa(const TLinea& linea, const TTarjeta& m, bool propia)
{
  TResultadoLinea l;
  const double impresiones = golpes();
  const double pasadas = netas(m), m2 = pliego.m2();
  const auto en_unidades = [&](double pases, double veces) {
    if (m.tipo == TTipoMaquina::DigitalGrande && m.costes == TBaseCoste::Horas) return redondear(m2 * pases, 2);
    switch (m.costes) {
      case TBaseCoste::Golpes:
        return veces;
      case TBaseCoste::Metros2:
        return redondear(m2 * pases, 2);
      case TBaseCoste::Pies2:
        return redondear(m2 * pases * PIES2_METRO2, 2);
      default:
        return pases;
    }
  };
  const double todas = std::round(con_aumento(pasadas)), todos_golpes = std::round(con_aumento(impresiones));
  const double pases = m.es('A') ? todas : pasadas;
  l.unidades_defecto = en_unidades(pases, m.es('A') ? todos_golpes : impresiones);
  l.unidades = redondear(linea.unidades.vigente(l.unidades_defecto, l.unidades_defecto), 2);
  if (propia) {
    const double impresion = std::round(en_unidades(todas, todos_golpes));
    if (std::max(todas, impresion) > std::numeric_limits<int>::max()) {
      r.fallo = TFallo::DemasiadasPasadas;
      return l;
    }
    d.pasadas = int(todas);
    d.cantidad_impresion = int(impresion);
  }

  const bool por_superficie = m.costes == TBaseCoste::Metros2 || m.costes == TBaseCoste::Pies2;
  double tramo = por_superficie && !m.es('M') ? pases : l.unidades;
  if (e.tipo == 'P' && !m.digital()) tramo /= r.pliegos_distintos;
  const double minimos = m.puede('L') ? std::max(1.0, r.planchas_defecto) : 1;
  const double puestas =
      m.digital() ? e.tintas_cara + e.tintas_dorso : r.planchas_defecto + (m.es('5') ? planchas_tiro_retiro / 2.0 : 0);
  double importe = 0;
  if (m.costes == TBaseCoste::Horas) {
    const double velocidad = m.factor_velocidad * (linea.velocidad > 0 ? linea.velocidad : valor_segun_tabla(tramo, m));
    if (velocidad > 0 && l.unidades > 0) {
      const double trabajo = m.continua() ? l.unidades * pliego.alto / 100 / (velocidad * 60) : l.unidades / velocidad;
      l.produccion_defecto = horas(std::max(trabajo, m.tiempo_minimo * minimos));
    } else if (l.unidades > 0 && !linea.produccion.puesto) {
      l.aviso = TAviso::SinVelocidad;
    }
    l.produccion = horas(linea.produccion.vigente(l.produccion_defecto, l.unidades_defecto));
    importe = l.produccion * m.coste_hora_prod;
    importe +=
        preparacion(linea, l, horas(puestas * m.tiempo_preparacion + m.tiempo_prep_impreso), m.coste_hora_prep, true);
  } else {
    bool escrito = true;
    l.produccion_defecto = valor_segun_tabla(tramo, m, &escrito);
    l.sin_coste = !escrito;
    if (l.sin_coste && !linea.produccion.puesto) l.aviso = TAviso::SinCoste;
    l.produccion = linea.produccion.vigente(l.produccion_defecto, 0);
    if (l.unidades > 0) importe = std::max(l.unidades * l.produccion, m.coste_minimo * minimos);
    importe += preparacion(linea, l, dinero(puestas * m.coste_preparacion + m.coste_prep_impreso), 1, false);
  }
  l.importe = dinero(importe);
  return l;
}

void TCalculo::impresion()
{
  const bool imprime = !e.sin_imprimir();
  maquina = imprime ? e.maquina : nullptr;
  pliego = e.papel.hay && e.papel.tal_cual ? e.papel.medida : e.impresion;
  acabado = e.papel.hay && e.papel.tal_cual ? e.papel.medida : e.acabado;
  margenes = e.margenes;
  d.tipo = QChar(e.tipo);
  d.gran_formato = e.tipo == 'L';
  d.reprografia = e.tipo == 'R';
  d.articulo_u = e.papel.hay && e.papel.tal_cual;
  d.digital_pf = maquina && maquina->tipo == TTipoMaquina::DigitalPequeno;
  d.continuo = maquina && (maquina->tipo == TTipoMaquina::DigitalGrande || maquina->es('C'));
  d.mancha = e.mancha;
  if (d.gran_formato || d.reprografia || d.articulo_u)
    margenes.pinza = margenes.salida = margenes.escuadra = margenes.contraescuadra = margenes.calle = 0;
  d.margenes = margenes;
  r.importe_fotolitos = dinero(e.fotolitos * e.coste_fotolito);
  if (e.tipo == 'C' || e.copias <= 0 || pliego.vacia() || (!imprime && !e.papel.hay)) return;

  d.pieza_alto = acabado.alto;
  d.pieza_ancho = acabado.ancho;
  const bool paginado = e.tipo == 'P' && !d.articulo_u;
  if (d.articulo_u) {
    r.impreso_de = 1;
  } else if (!(paginado ? colocar_paginas() : colocar_piezas())) {
    r.fallo = TFallo::NoCabeAcabado;
    return;
  }
  paginado ? tiradas_paginadas() : tiradas_sueltas();
  aumento();
  if (!cortar_soporte()) {
    r.fallo = TFallo::NoCabePliego;
    return;
  }
  papel();
  if (!imprime) {  // no sketch
    d.papel_alto = d.papel_ancho = d.pieza_alto = d.pieza_ancho = 0;
    return;
  }
  d.pliego_alto = pliego.alto;
  d.pliego_ancho = pliego.ancho;
  d.acabado_alto = acabado.alto;
  d.acabado_ancho = acabado.ancho;
  planchas();
  if (!maquina) return;
  tintas();
  r.prensa = linea_prensa(e.prensa, *maquina, true);
  if (!e.prensa.se_hace) r.prensa.importe = r.prensa.importe_preparacion = 0;
}

// ---- Operations ----

double TCalculo::unidades_area(char letra) const
{
  const double hojas = r.pliegos_netos, copias = e.copias;
  const double placas = r.planchas > 0 ? r.planchas : 1;
  const double cm2 = acabado.alto * acabado.ancho;
  switch (letra) {
    case 'K':
      return hojas * pliego.m2() * e.papel.gramaje / 1000;
    case 'M':
      return hojas * pliego.m2();
    case '2':
      return pliego.alto * pliego.ancho * placas;
    case '1':
      return pliego.mayor() * placas;
    case '4':
      return cm2;
    case '6':
      return cm2 * paginas();
    case '7':  // the copies of several originals are those of all together
      return copias * cm2 / 10000 * (e.tipo == 'L' || e.tipo == 'R' ? 1 : paginas());
    case '/':
      return unidades_area('K') * LIBRAS_KG;
    case '|':
      return unidades_area('M') * PIES2_METRO2;
    case '@':
      return unidades_area('2') / CM2_PULGADA2;
    case '#':
      return unidades_area('1') / CM_PULGADA;
    case '$':
      return unidades_area('4') / CM2_PULGADA2;
    case '%':
      return unidades_area('6') / CM2_PULGADA2;
    case '&':
      return unidades_area('7') * PIES2_METRO2;
    default:
      return 0;
  }
}

// Which quantity of the job a card counts. False: none, the user says how many.
bool TCalculo::unidades_por_defecto(const TTarjeta& t, double& unidades) const
{
  const TUnidadOperacion& u = unidad_operacion(t.letras);
  if (u.letra == SIN_UNIDAD) return false;
  unidades = u.con_decimales ? redondear(unidades_area(u.letra), 2) : std::round(contar(u.letra, t));
  return true;
}

double TCalculo::contar(char letra, const TTarjeta& t) const
{
  const double copias = e.copias, sueltas = copias * hojas_copia();
  switch (letra) {
    case '3':
      return 1;
    case 'L':
      return r.planchas;
    case 'J':
      return copias;
    case 'O':
      return maquina ? netas(*maquina) : 0;
    case 'R':
      return golpes();
    case 'G':
      return paginas();
    case 'Q':
      return std::max(1, e.originales);
    case 'B':
      return e.tipo == 'P' ? copias * r.pliegos_distintos : sueltas;
    case 'H':
      return e.tipo == 'P' ? copias * r.pliegos_plegados : sueltas;
    case 'T':
      return e.tintas_cara + e.tintas_dorso;
    default:
      break;
  }
  // Sheets, halved until the machine takes them.
  double hojas = r.pliegos_netos;
  TMedida hoja = pliego;
  while (!t.maxima.vacia() && !hoja.vacia() && !cabe_en(hoja, t.maxima) && hoja.mayor() > 1) {
    (hoja.alto > hoja.ancho ? hoja.alto : hoja.ancho) /= 2;
    hojas *= 2;
  }
  return hojas;
}

TResultadoLinea TCalculo::linea_operacion(const TLinea& linea, const TTarjeta& t) const
{
  TResultadoLinea l;
  const bool con_base = unidades_por_defecto(t, l.unidades_defecto);
  if (!con_base) l.unidades_defecto = e.copias;
  l.unidades = redondear(linea.unidades.vigente(con_base ? l.unidades_defecto : 0, l.unidades_defecto), 2);
  const bool por_unidades = t.es('U');
  double importe = 0;
  if (t.horas_a_mano) {
    l.unidades = 1;
    l.produccion = horas(linea.produccion.vigente(0, l.unidades_defecto));
    l.sin_coste = true;
    if (!linea.produccion.puesto) l.aviso = TAviso::SinVelocidad;
    if (l.produccion <= 0) return l;
    importe = l.produccion * t.coste_hora_prod;
  } else if (por_unidades) {
    bool escrito = true;
    l.produccion_defecto = valor_segun_tabla(l.unidades, t, &escrito);
    l.produccion = linea.produccion.vigente(l.produccion_defecto, 0);
    if (!con_base && l.unidades <= 0) {
      if (!linea.unidades.puesto) l.aviso = TAviso::SinUnidades;
      return l;
    }
    importe = std::max(l.unidades * l.produccion, t.coste_minimo);
    // Some are charged by their minimum or make-ready alone.
    l.sin_coste = !escrito;
    if (l.sin_coste && !linea.produccion.puesto && l.unidades > 0 && importe <= 0 && t.coste_preparacion <= 0)
      l.aviso = TAviso::SinCoste;
  } else {
    const double velocidad = linea.velocidad > 0 ? linea.velocidad : valor_segun_tabla(l.unidades, t);
    if (velocidad > 0 && l.unidades > 0)
      l.produccion_defecto = horas(std::max(l.unidades / velocidad, t.tiempo_minimo));
    else if (l.unidades > 0 && !linea.produccion.puesto)
      l.aviso = TAviso::SinVelocidad;
    l.produccion = horas(linea.produccion.vigente(l.produccion_defecto, l.unidades_defecto));
    if (l.produccion <= 0) return l;
    importe = l.produccion * t.coste_hora_prod;
  }
  const bool exenta = t.unidades_max_prep > 0 && l.unidades >= t.unidades_max_prep;
  const double de_tarjeta = exenta ? 0 : por_unidades ? t.coste_preparacion : t.tiempo_preparacion;
  importe += preparacion(linea, l, de_tarjeta, por_unidades ? 1 : t.coste_hora_prep, !por_unidades);
  l.importe = dinero(importe);
  return l;
}

void TCalculo::operaciones()
{
  const bool nada = e.copias <= 0;  // then only fixed lines are costed
  for (size_t i = 0; i < e.lineas.size(); ++i) {
    const TLinea& linea = e.lineas[i];
    if (!linea.se_hace || !linea.tarjeta || (nada && !linea.tarjeta->es('F'))) continue;
    const TTarjeta& t = *linea.tarjeta;
    if (t.es_maquina() && !maquina) continue;
    TResultadoLinea& l = r.lineas[i];
    if (linea.conservada)
      l.importe = linea.importe;
    else
      l = t.es_maquina() ? linea_prensa(linea, t, false) : linea_operacion(linea, t);
    (t.es('E') && !t.es_maquina() ? r.externo : r.interno) += l.importe;
    r.fijo += t.es('F') && !t.es_maquina() ? l.importe : l.importe_preparacion;
  }
  r.interno += r.prensa.importe;
  for (size_t i = 0; i < e.otros.size(); ++i) {
    const TOtroArticulo& a = e.otros[i];
    if (!a.usado || (nada && !a.fijo)) continue;
    r.otros[i].cantidad = redondear(a.cantidad.vigente(0, e.copias * hojas_copia()), 5);
    r.otros[i].importe = dinero(r.otros[i].cantidad * a.coste);
    r.material += r.otros[i].importe;
    if (a.fijo) r.fijo += r.otros[i].importe;
  }
  r.material += r.importe_papel + r.importe_planchas + r.importe_tinta + r.importe_fotolitos;
  r.fijo += r.importe_planchas + r.importe_fotolitos + r.prensa.importe_preparacion;
  for (double* x : {&r.material, &r.interno, &r.externo, &r.fijo}) *x = dinero(*x);
  r.total = dinero(r.material + r.interno + r.externo);
  r.variable = dinero(r.total - r.fijo);
}

// ---- Price ----

void TCalculo::precio()
{
  TCosteEspecial especial;
  for (size_t i = 0; i < e.lineas.size(); ++i)
    if (e.lineas[i].tarjeta) especial.sumar(*e.lineas[i].tarjeta, r.lineas[i].importe);
  const double base = dinero(r.total - especial.coste);  // what the job's margin is put on
  const double formula = dinero(base * (1 + e.margen / 100) + especial.coste + especial.margen);
  r.margen = e.margen;
  // Without such a cost no margin leads to the typed price.
  if (e.precio == TModoPrecio::Forzado || (base == 0 && (e.total_neto != 0 || e.precio == TModoPrecio::Escrito))) {
    r.total_neto = e.total_neto;
  } else if (e.precio == TModoPrecio::Escrito) {
    r.total_neto = e.total_neto;
    if (r.total_neto != formula) r.margen = margen_del_precio(e.total_neto, r.total, especial);
  } else {
    r.total_neto = formula;
  }
  r.margen_externo = dinero(especial.margen + (r.externo - especial.coste) * r.margen / 100);
  r.margen_interno = dinero(r.total_neto - r.total - r.margen_externo);
  r.comision = dinero(r.total_neto * e.comision / 100);
}
}

void calcular_pliegos_libro_revista(const TEntrada& entrada, tdatos_planas& planas)
{
  if (!planas.automatico) return;
  TResultado r;
  if (const int paginas = TCalculo(entrada, r).paginas_por_cara()) proponer_planas(entrada, paginas, planas);
}

void calcular_impresion(const TEntrada& entrada, TResultado& r)
{
  r = {};
  TCalculo(entrada, r).impresion();
}

TEntrada para_elegir(TEntrada e)
{
  const auto calculada = [](TLinea& l) {
    l.unidades = l.preparacion = {};
    if (l.tarjeta && !l.tarjeta->por_unidades()) l.produccion = {};
  };
  calculada(e.prensa);
  for (TLinea& l : e.lineas) calculada(l);
  e.planchas = {};
  e.planchas_compartidas = false;  // the sheets of a set that share them are turned alike
  return e;
}

// Paginated jobs say it sheet by sheet.
static bool puede_voltearse(const TEntrada& e)
{
  return e.tipo != 'P' && e.tintas_cara > 0 && e.tintas_dorso > 0 && e.maquina && !e.maquina->digital() &&
         !e.maquina->continua();
}

TResultado calcular_elegido(const TEntrada& elegir)
{
  if (elegir.tiro_retiro != 'A' || !puede_voltearse(elegir)) return calcular(elegir);
  TEntrada e = elegir;
  e.tiro_retiro = 'S';
  TResultado con = calcular(e);
  if (con.fallo == TFallo::Ninguno && !con.datos.tiro_retiro) return con;
  e.tiro_retiro = 'N';
  TResultado sin = calcular(e);
  const bool conviene = con.fallo == TFallo::Ninguno && (sin.fallo != TFallo::Ninguno || con.total <= sin.total);
  return conviene ? con : sin;
}

TResultado calcular(const TEntrada& entrada)
{
  if (entrada.tiro_retiro == 'A' && puede_voltearse(entrada)) {
    TEntrada e = entrada;
    e.tiro_retiro = calcular_elegido(para_elegir(entrada)).datos.tiro_retiro ? 'S' : 'N';
    return calcular(e);
  }
  TResultado r;
  TCalculo calculo(entrada, r);
  calculo.impresion();
  if (r.fallo != TFallo::Ninguno) return r;
  calculo.operaciones();
  calculo.precio();
  return r;
}
