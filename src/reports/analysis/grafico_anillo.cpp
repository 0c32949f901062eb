/*
 * Draws shares as a ring with a legend at its right. sectores cuts the points down to a few
 * sectors, with their colours and emphasis, and Anillo draws both ring and legend from that one
 * list, so the two agree. The points must come largest first, and there must be at least one.
 */
#include "common/Txt.h"
#include "reports/analysis/graficos.h"

namespace
{
constexpr size_t NOMBRADOS = 6;

// Clockwise from the top; shares are per cent.
QPainterPath sector(const QPointF& centro, double radio, double hueco, double desde, double parte)
{
  const QRectF fuera(centro.x() - radio, centro.y() - radio, 2 * radio, 2 * radio);
  const QRectF dentro(centro.x() - hueco, centro.y() - hueco, 2 * hueco, 2 * hueco);
  QPainterPath s;
  // A full turn would show a seam where its ends meet. Two ellipses have none, and the default
  // odd-even fill leaves the inner one open.
  if (parte > 99.999) {
    s.addEllipse(fuera);
    s.addEllipse(dentro);
    return s;
  }
  // Qt measures angles anticlockwise from three o'clock, so the top is 90 and clockwise turns are
  // negative. One per cent is 3.6 degrees: a share of 10 after 25 starts at 0 and turns by -36.
  const double inicio = 90 - desde * 3.6, giro = -parte * 3.6;
  s.arcMoveTo(fuera, inicio);
  s.arcTo(fuera, inicio, giro);
  // Goes back along the inner edge, hence the opposite turn. arcTo joins the two arcs with a
  // straight line, and closing the path draws the other side.
  s.arcTo(dentro, inicio + giro, -giro);
  s.closeSubpath();
  return s;
}

// The first ones that stand out: each of them is followed by one half as large or less at their end.
size_t grupo_principal(const std::vector<TResultadoInforme::TPunto>& puntos)
{
  // Shares of 40, 35 and 10 give 2, as 10 is at most half of 35. No such drop among the first six
  // gives 0, and then none is stressed.
  for (size_t i = 0; i + 1 < puntos.size() && i < NOMBRADOS - 1; ++i)
    if (puntos[i + 1].parte > 0 && 2 * puntos[i + 1].parte <= puntos[i].parte) return i + 1;
  return 0;
}

struct TSector {
  QString nombre;
  double parte;
  bool principal;
  int tono;  // of the colours; -1: what is left over
};

// The largest by name; what is left over is one sector, named when the first five are most of the whole.
std::vector<TSector> sectores(const std::vector<TResultadoInforme::TPunto>& puntos)
{
  const size_t principales = grupo_principal(puntos);
  std::vector<TSector> lista;
  double acumulado = 0;
  for (size_t i = 0; i < puntos.size(); ++i) {
    const bool hay_mas = i + 1 < puntos.size();
    // If the first five hold 60 %, the sixth sector is the other 40 % under a name. If they hold
    // 50 % or less, the sixth point is still named and the rest has no name. With exactly six
    // points all are named.
    if ((i == NOMBRADOS - 1 && hay_mas && acumulado > 50) || i == NOMBRADOS) {
      // Rounded shares may add up to slightly more than 100, and a sector must not be negative.
      lista.push_back({i == NOMBRADOS ? QString() : St(414), std::max(0.0, 100 - acumulado), false, -1});
      break;
    }
    const bool palido = principales > 0 && i >= principales;  // behind those that stand out
    lista.push_back({puntos[i].nombre, puntos[i].parte, i < principales, int(i) + (palido ? 1 : 0)});
    acumulado += puntos[i].parte;
  }
  return lista;
}
}

void graficos::Anillo(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a)
{
  const auto lista = sectores(r.puntos);
  const double linea = AltoLetra(a.letra) * 1.3, diametro = std::min(lugar.height(), lugar.width() * 0.4);
  // Six lines are added to this width below for the colour box, the share and the gaps. The
  // concentration text needs only one of them, so five are taken off first.
  double ancho_nombres = AnchoTexto(r.concentracion, a.letra) - 5 * linea;
  for (const TSector& s : lista) ancho_nombres = std::max(ancho_nombres, AnchoTexto(s.nombre, a.letra.Negrita()));
  const double ancho_leyenda = std::min(lugar.width() - diametro - 3 * linea, ancho_nombres + 6 * linea);
  // Ring, gaps and legend are centred as one block.
  const double izquierda = lugar.left() + std::max(0.0, (lugar.width() - diametro - 3 * linea - ancho_leyenda) / 2);
  const QPointF centro(izquierda + diametro / 2, lugar.center().y());

  const auto color = [&](const TSector& s) { return s.tono < 0 ? a.Suave(0.1) : a.Serie(s.tono); };
  double desde = 0;
  for (size_t i = 0; i < lista.size(); ++i) {
    lienzo.Trazado(sector(centro, diametro / 2, diametro * 0.31, desde, lista[i].parte),
                   QPen(a.fondo, lista.size() > 1 ? 0.35 : 0), color(lista[i]));
    desde += lista[i].parte;
  }
  // With three points or fewer the top three would be the whole.
  if (r.puntos.size() > 3) {
    const double primeros = r.puntos[0].parte + r.puntos[1].parte + r.puntos[2].parte;
    const TLetra cifra = a.letra.De(std::max(a.letra.puntos, diametro * 0.42)).Negrita();
    const double alto = AltoLetra(cifra), y = centro.y() - (alto + linea * 0.8) / 2;
    lienzo.Texto({centro.x(), y}, QStringLiteral("Top 3"), a.letra.Color(a.Suave(0.7)), TAlineacion::CENTRO);
    lienzo.Texto({centro.x(), y + linea * 0.8}, QString::number(std::lround(primeros)) + " %", cifra,
                 TAlineacion::CENTRO);
  }

  const double x = izquierda + diametro + 2 * linea, fin = x + ancho_leyenda;
  const bool cabecera = r.puntos.size() > NOMBRADOS, por_nombre = !lista.back().nombre.isEmpty();
  // An unnamed remainder is drawn in the ring but gets no line in the legend.
  const size_t renglones = lista.size() - (por_nombre ? 0 : 1);
  // The concentration text takes 1.4 lines: its own and the gap of 0.4 above it.
  const double alto_total = (double(renglones) + (cabecera ? 1 : 0) + (r.concentracion.isEmpty() ? 0 : 1.4)) * linea;
  double y = lugar.center().y() - alto_total / 2;
  if (cabecera) {
    lienzo.Texto({x, y}, St(por_nombre ? 10769 : 10770), a.letra.Color(a.Suave(0.7)));
    y += linea;
  }
  for (size_t i = 0; i < renglones; ++i) {
    const TLetra letra = a.letra.Negrita(lista[i].principal);
    const QString parte = realat(0, 2, lista[i].parte) + " %";
    const double cuadro = linea * 0.62, alto = AltoLetra(letra);
    lienzo.Caja({x, y + (alto - cuadro) / 2, cuadro, cuadro}, a.Fina(), a.Suave(0.3), color(lista[i]));
    // Shares are aligned at the right edge, so a name may use what lies between its box and the
    // share, less one line of space.
    const double texto = x + linea, sitio = fin - texto - AnchoTexto(parte, letra) - linea;
    lienzo.Texto({texto, y}, TextoRecortado(lista[i].nombre, letra, sitio), letra);
    lienzo.Texto({fin, y}, parte, letra, TAlineacion::DERECHA);
    y += linea;
  }
  if (!r.concentracion.isEmpty())
    lienzo.Texto({x, y + linea * 0.4}, TextoRecortado(r.concentracion, a.letra, lugar.right() - x),
                 a.letra.Color(a.Suave(0.7)));
}
