/*
 * Draws one bar per section, scaled so that the largest share fills the height. It first measures
 * all names and shares, then decides how many names fit below the axis, and only then draws. With
 * room for all names the bars can carry their shares; otherwise just the largest is labelled above
 * its bar.
 */
#include "reports/analysis/graficos.h"

void graficos::Distribucion(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& r, const TAspectoGrafico& a)
{
  // One line is kept below the bars for the names and one above for the shares.
  const double linea = AltoLetra(a.letra) * 1.25, base = lugar.bottom() - linea, alto = base - lugar.top() - linea;
  // A bar takes at most a quarter of the width, so two sections fill only the middle half.
  const double paso = std::min(lugar.width() / double(r.puntos.size()), lugar.width() / 4);
  const double izquierda = lugar.center().x() - paso * double(r.puntos.size()) / 2;
  // Among equal shares this is the first one, so a single bar gets the label below, though all of
  // them get the strong colour.
  const auto mayor = std::max_element(r.puntos.cbegin(), r.puntos.cend(),
                                      [](const auto& x, const auto& y) { return x.parte < y.parte; });
  double maximo = 0, ancho_nombre = 0, ancho_parte = 0;
  const auto parte = [](const TResultadoInforme::TPunto& p) { return QString::number(std::lround(p.parte)) + " %"; };
  for (const auto& p : r.puntos) {
    maximo = std::max(maximo, p.parte);
    ancho_nombre = std::max(ancho_nombre, AnchoTexto(p.nombre, a.letra));
    ancho_parte = std::max(ancho_parte, AnchoTexto(parte(p), a.letra));
  }

  // Every bar is named while there is room, then every second, fifth, tenth ...
  size_t cada = 1;
  // Each value is tried against the last one kept. With bars 10 wide and 45 needed, 1 and 2 are
  // too few and 5 is enough, so the larger ones change nothing.
  for (const size_t n : {2, 5, 10, 20, 50, 100, 200, 500, 1000, 10000, 100000})
    if (paso * double(cada) < ancho_nombre + linea) cada = n;

  for (size_t i = 0; i < r.puntos.size(); ++i) {
    const auto& p = r.puntos[i];
    const double x = izquierda + paso * double(i), hasta = base - alto * p.parte / maximo;
    // Very narrow bars touch, as a gap would eat them up.
    const double hueco = paso > 8 * a.Fina() ? paso * 0.08 : 0;
    if (p.parte > 0)
      lienzo.Caja({QPointF(x + hueco, hasta), QPointF(x + paso - hueco, base)}, 0, {},
                  a.Serie(p.parte == maximo ? 0 : 3));
    const double encima = hasta - AltoLetra(a.letra);
    if (cada == 1 && p.parte > 0 && ancho_parte < paso)
      lienzo.Texto({x + paso / 2, encima}, parte(p), a.letra.Negrita(p.parte == maximo), TAlineacion::CENTRO);
    if (cada > 1 && &p == &*mayor) {  // what is usual is always named
      const QString usual = p.nombre + ":  " + parte(p);
      // Moved to the left where the text would run over the right edge.
      lienzo.Texto({std::min(x, lugar.right() - AnchoTexto(usual, a.letra.Negrita())), encima}, usual,
                   a.letra.Negrita());
    }
    if (i % cada) continue;
    const double medio = a.EnPunto(x + paso / 2);
    if (cada > 1) lienzo.Raya({medio, base}, {medio, base + linea * 0.2}, a.Fina(), a.Suave(0.5));
    // The names at the ends stay within the chart.
    const double mitad = AnchoTexto(p.nombre, a.letra) / 2;
    // The inner std::max keeps the upper limit from falling below the lower one when a name is
    // wider than the chart, which std::clamp does not allow.
    lienzo.Texto({std::clamp(medio, lugar.left() + mitad, std::max(lugar.left() + mitad, lugar.right() - mitad)),
                  base + linea * 0.2},
                 p.nombre, a.letra, TAlineacion::CENTRO);
  }
  // Drawn last, so that the axis lies over the feet of the bars.
  lienzo.Raya({lugar.left(), a.EnPunto(base)}, {lugar.right(), a.EnPunto(base)}, a.Fina(), a.Suave(0.5));
}
