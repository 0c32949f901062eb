/*
 * Paints a series of values per period as a line chart. The figures are taken from the result
 * first, the value axis is worked out from them, and both meet in a plane that turns an index and
 * a value into a place on the canvas. The grid with its labels is painted before the line, so the
 * line, its dots and the moving average lie on top. At least two points are expected, since the
 * distance between them divides the width by their number less one.
 */
#include "common/Txt.h"
#include "reports/analysis/graficos.h"
#include "ui/estilo.h"

namespace
{
constexpr size_t MUCHOS_PUNTOS = 200;

// The value axis. Both ends are whole multiples of the step, and the end lies above the beginning,
// on which the heights in TPlano depend.
struct TEscala {
  double desde = 0, hasta = 1, paso = 1;
};

// The figures along the line. An empty period of an average keeps the one before; of a sum or a count it is 0.
std::vector<double> valores(const TResultadoInforme& r)
{
  std::vector<double> v;
  // An average of 4, nothing and 6 gives 4, 4, 6. Empty periods at the very start have nothing to
  // keep and take their own value.
  for (const auto& p : r.puntos) v.push_back(p.vacio && r.promedio && !v.empty() ? v.back() : p.valor);
  return v;
}

// The list must not be empty. Values from 12 to 47 span 35, which gives steps of 10 and an axis
// from 10 to 50; with the base at zero it runs from 0 to 50.
TEscala escala(const std::vector<double>& v, bool base_cero)
{
  const auto [menor, mayor] = std::minmax_element(v.cbegin(), v.cend());
  const double minimo = base_cero && *menor > 0 ? 0 : *menor;
  TEscala e;
  // When all values are equal there is no span, so the step comes from the value itself: 500
  // throughout gives steps of 100.
  e.paso = DeterminarEscala(3, *mayor == minimo ? std::abs(*mayor) : *mayor - minimo);
  e.desde = std::floor(minimo / e.paso) * e.paso;
  e.hasta = std::ceil(*mayor / e.paso) * e.paso;
  // Equal values that fall on a step, such as that 500, would leave an axis without height and a
  // division by zero in Y; it becomes 500 to 600.
  if (e.hasta <= e.desde) e.hasta = e.desde + e.paso;
  return e;
}

// Thousands apart, so that a glance is enough.
QString cifra(double x)
{
  QString texto = realat(0, 2, x);
  qsizetype fin = 0;
  while (fin < texto.size() && (texto.at(fin).isDigit() || texto.at(fin) == u'-')) ++fin;
  // From the right to the left, so that the places still to come do not shift. The limit of 1 for
  // negatives keeps a gap from following the minus sign: -123456 is split once only.
  for (qsizetype i = fin - 3; i > (x < 0 ? 1 : 0); i -= 3) texto.insert(i, QChar(0x202F));
  return texto;
}

// Which beginnings get a label.
enum TNivel { DIAS, SEMANAS, MESES, TRIMESTRES, SEMESTRES, ANNOS };

// Works because the two enums run in opposite directions, from years to days and from days to
// years: MES is 3 and DIA 5, which gives 2, MESES. A new value in either must keep this.
TNivel nivel_minimo(TPeriodo periodo)
{
  return TNivel(int(TPeriodo::DIA) - int(periodo));
}

bool comienza(const QDate& desde, TPeriodo periodo, TNivel nivel)
{
  if (nivel <= nivel_minimo(periodo)) return true;
  if (nivel == SEMANAS) return desde.dayOfWeek() == 1;
  // Weeks rarely start on the first of a month, so the one that starts within its first seven days
  // stands for it: that of 5 March does, that of 12 March does not.
  if (desde.day() > (periodo == TPeriodo::SEMANA ? 7 : 1)) return false;
  // Indexed by TNivel; the first two entries only fill the places of days and weeks, which have
  // returned by now. July begins a semester, as 6 % 6 is 0, but no year, as 6 % 12 is not.
  const int meses[] = {1, 1, 1, 3, 6, 12};
  return (desde.month() - 1) % meses[nivel] == 0;
}

QString rotulo(const QDate& desde, TNivel nivel, bool con_anno)
{
  const QString fecha = desde.toString(QStringLiteral("d/M/yyyy"));
  if (nivel == DIAS) return texto_fecha_a_dia_semana_dia(fecha);
  if (nivel == SEMANAS) return texto_fecha_a_dd_mes_corto(fecha);
  if (nivel == ANNOS) return QString::number(desde.year());
  const QString mes = texto_mm_aaaa_a_nombre_mes_corto_aaaa(texto_fecha_a_mm_aaaa(fecha));
  return con_anno ? mes : mes.section(u' ', 0, 0);
}

struct TMarca {
  size_t punto;
  QString texto;
  bool anno;
};

// None when there are more than could ever find room.
std::vector<TMarca> marcas(const TResultadoInforme& r, TNivel nivel, size_t limite)
{
  std::vector<TMarca> lista;
  for (size_t i = 0; i < r.puntos.size(); ++i) {
    const QDate& desde = r.puntos[i].desde;
    if (!comienza(desde, r.periodo, nivel)) continue;
    // The empty list tells the caller to try a coarser level, and spares measuring hundreds of
    // texts.
    if (lista.size() == limite) return {};
    const bool anno = comienza(desde, r.periodo, ANNOS);
    // The year is written on the first mark and wherever a year begins; the months between go
    // without it.
    lista.push_back({i, rotulo(desde, nivel, anno || lista.empty()), anno});
  }
  return lista;
}

// The finest labels that do not touch; years, if they still do, become fewer.
std::vector<TMarca> marcas_que_caben(const TResultadoInforme& r, const TLetra& letra, double paso)
{
  const double aire = AltoLetra(letra);
  // Each label is taken to need at least a letter's height for itself and as much for the gap.
  // With 100 points 2 mm apart and letters of 4 mm that is 200 / 8 + 2 = 27.
  const size_t limite = size_t(paso * double(r.puntos.size()) / (2 * aire)) + 2;
  const auto caben = [&](const std::vector<TMarca>& lista) {
    double fin = -1e9;
    for (const TMarca& m : lista) {
      const double medio = paso * double(m.punto), mitad = AnchoTexto(m.texto, letra) / 2;
      if (medio - mitad < fin) return false;
      fin = medio + mitad + aire;
    }
    return true;
  };
  for (int nivel = nivel_minimo(r.periodo); nivel <= ANNOS; ++nivel)
    if (auto lista = marcas(r, TNivel(nivel), limite); !lista.empty() && caben(lista)) return lista;
  for (const int cada : {2, 5, 10, 20, 50, 100}) {
    // With the number of points as the limit the list is never given up; it is thinned to the
    // years that divide evenly, such as 2010 and 2020 for 10.
    auto lista = marcas(r, ANNOS, r.puntos.size());
    std::erase_if(lista, [&](const TMarca& m) { return r.puntos[m.punto].desde.year() % cada != 0; });
    if (caben(lista)) return lista;
  }
  return {};
}

struct TPlano {
  QRectF lugar;
  TEscala escala;
  double paso;
  QPointF Punto(size_t i, double valor) const { return {lugar.left() + paso * double(i), Y(valor)}; }
  double Y(double valor) const
  {
    // Heights grow downwards on the canvas, so values are measured up from the bottom: on an axis
    // from 10 to 50, 20 lies a quarter of the way up.
    return lugar.bottom() - (valor - escala.desde) / (escala.hasta - escala.desde) * lugar.height();
  }
};

void ejes(TLienzo& lienzo, const TPlano& plano, const TResultadoInforme& r, const TAspectoGrafico& a)
{
  const TLetra letra = a.letra.Color(a.Suave(0.75));
  const double alto = AltoLetra(letra);
  // Rounded, since a quotient of broken steps may fall just short of the whole number and lose the
  // top line.
  const int cuantas = int(std::lround((plano.escala.hasta - plano.escala.desde) / plano.escala.paso));
  const int cada = plano.lugar.height() / std::max(1, cuantas) < alto ? 2 : 1;
  for (int i = 0; i <= cuantas; ++i) {
    const double v = plano.escala.desde + i * plano.escala.paso, y = a.EnPunto(plano.Y(v));
    // Adding up broken steps may miss zero by a trace. It is then still drawn as the stronger zero
    // line and written as a plain 0.
    const bool cero = std::abs(v) < plano.escala.paso / 100;
    lienzo.Raya({plano.lugar.left(), y}, {plano.lugar.right(), y}, a.Fina(), a.Suave(cero ? 0.5 : 0.14));
    if (i % cada || (r.solo_enteros && std::abs(v - std::round(v)) > 1e-6)) continue;
    lienzo.Texto({plano.lugar.left() - alto * 0.5, y - alto / 2}, cifra(cero ? 0 : v), letra, TAlineacion::DERECHA);
  }
  for (const TMarca& m : marcas_que_caben(r, a.letra.Negrita(), plano.paso)) {
    const double x = a.EnPunto(plano.Punto(m.punto, 0).x());
    // When every period is a year, each mark begins one and none should stand out.
    const bool fuerte = m.anno && r.periodo != TPeriodo::ANNO;
    lienzo.Raya({x, plano.lugar.top()}, {x, plano.lugar.bottom() + alto * 0.5}, a.Fina(), a.Suave(fuerte ? 0.4 : 0.14));
    lienzo.Texto({x, plano.lugar.bottom() + alto * 0.6}, m.texto, letra.Negrita(fuerte), TAlineacion::CENTRO);
  }
}

// Each point is the mean of itself and n / 2 neighbours on either side, so the first and last n /
// 2 periods have none: with n = 5 and 12 points it runs from index 2 to 9.
void media_movil(TLienzo& lienzo, const TPlano& plano, const std::vector<double>& v, int n, const QColor& color)
{
  const size_t mitad = size_t(n) / 2;
  QPainterPath media;
  const size_t salto = std::max<size_t>(1, size_t(0.8 / plano.paso));  // it is smooth: closer points only cost time
  for (size_t i = mitad; i + mitad < v.size(); i += salto) {
    const double suma = std::accumulate(v.begin() + qsizetype(i - mitad), v.begin() + qsizetype(i + mitad + 1), 0.0);
    const QPointF punto = plano.Punto(i, suma / double(2 * mitad + 1));
    i == mitad ? media.moveTo(punto) : media.lineTo(punto);
  }
  lienzo.Trazado(media, QPen(color, 1.4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}
}

bool PuedeBaseCero(const TResultadoInforme& r)
{
  // Offered only if the axis would otherwise begin above zero, as the option changes nothing
  // elsewhere. The count comes first because escala cannot take an empty list.
  return r.puntos.size() > 1 && escala(valores(r), false).desde > 0;
}

void graficos::Evolucion(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a,
                         const TOpcionesGrafico& opciones)
{
  const std::vector<double> v = valores(r);
  TPlano plano{lugar, escala(v, opciones.base_cero), 0};
  const double alto = AltoLetra(a.letra);
  const double cifras =
      std::max(AnchoTexto(cifra(plano.escala.hasta), a.letra), AnchoTexto(cifra(plano.escala.desde), a.letra));
  plano.lugar.adjust(cifras + alto, alto * 0.6, -alto * 2, -alto * 1.6);
  // Only now, after the margins for the figures and dates are taken off: the first point lies on
  // the left edge and the last on the right.
  plano.paso = plano.lugar.width() / double(v.size() - 1);
  ejes(lienzo, plano, r, a);

  const QColor color = estilo::mezcla(a.Serie(), a.texto, 0.6);
  const double grosor = v.size() < 20 ? 0.7 : v.size() < 100 ? 0.5 : 0.35;
  QPainterPath linea, supuesta;  // the second leads to periods without a value of their own
  linea.moveTo(plano.Punto(0, v[0]));
  for (size_t i = 1; i < v.size(); ++i) {
    QPainterPath& camino = r.promedio && r.puntos[i].vacio ? supuesta : linea;
    const QPointF antes = plano.Punto(i - 1, v[i - 1]);
    // Segments that follow on from each other stay joined; a path starts anew only where the other
    // one had taken over.
    if (camino.elementCount() == 0 || camino.currentPosition() != antes) camino.moveTo(antes);
    camino.lineTo(plano.Punto(i, v[i]));
  }
  if (v.size() < MUCHOS_PUNTOS)
    lienzo.Trazado(linea, QPen(color, grosor, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  else  // one by one they are painted ten times as fast, and nobody sees how they join
    for (int i = 1; i < linea.elementCount(); ++i)
      if (linea.elementAt(i).isLineTo()) lienzo.Raya(linea.elementAt(i - 1), linea.elementAt(i), grosor, color);
  lienzo.Trazado(supuesta, QPen(color, 0.25, Qt::DashLine));
  if (plano.paso > 5)
    for (size_t i = 0; i < v.size(); ++i) {
      if (r.promedio && r.puntos[i].vacio) continue;
      QPainterPath punto;
      punto.addEllipse(plano.Punto(i, v[i]), 1, 1);
      lienzo.Trazado(punto, QPen(color, 0.4), a.fondo);
    }
  if (opciones.media_movil > 0 && size_t(opciones.media_movil) < v.size()) {
    QColor ligera = a.Serie(2);
    ligera.setAlphaF(0.75F);
    media_movil(lienzo, plano, v, opciones.media_movil, ligera);
  }
}
