/*
 * Sends a result to the painter of its kind of chart, or writes its notice where there is none,
 * and holds what the painters share: shades of colour and the placing of fine lines. It also
 * decides which moving averages suit a number of periods.
 */
#include "reports/analysis/graficos.h"

#include "common/Txt.h"
#include "ui/estilo.h"

QColor TAspectoGrafico::Serie(int n) const
{
  // Neighbours differ in lightness too, for grey paper and for eyes that confuse colours.
  if (colores == VARIADO) return estilo::serie(n);
  // Each sector keeps 17 per cent less of the colour than the one before, down to 12 per cent,
  // which is reached at n = 6 and shared by all after it.
  return estilo::mezcla(estilo::serie(colores == AZULES ? 4 : 0), fondo, std::max(0.12, 1 - 0.17 * n));
}

QColor TAspectoGrafico::Suave(double parte) const
{
  return estilo::mezcla(texto, fondo, parte);
}

double TAspectoGrafico::EnPunto(double x) const
{
  // The middle of the dot in which x lies: with dots of 0.25, 1.1 falls in the fifth and becomes
  // 1.125.
  return punto > 0 ? (std::floor(x / punto) + 0.5) * punto : x;
}

void PintarGrafico(TLienzo& lienzo, const QRectF& lugar, const TResultadoInforme& resultado,
                   const TAspectoGrafico& aspecto, const TOpcionesGrafico& opciones)
{
  switch (resultado.grafico) {
    case TResultadoInforme::ANILLO:
      return graficos::Anillo(lienzo, lugar, resultado, aspecto);
    case TResultadoInforme::EVOLUCION:
      return graficos::Evolucion(lienzo, lugar, resultado, aspecto, opciones);
    case TResultadoInforme::DISTRIBUCION:
      return graficos::Distribucion(lienzo, lugar, resultado, aspecto);
    case TResultadoInforme::NINGUNO:
      break;
  }
  const double alto = AltoLetra(aspecto.letra);
  lienzo.Texto({lugar.center().x(), lugar.center().y() - alto / 2}, resultado.aviso, aspecto.letra,
               TAlineacion::CENTRO);
}

QList<int> MediasMoviles(size_t periodos)
{
  QList<int> medias;
  for (const int n : {3, 5, 7, 9, 11, 15, 21, 31, 47})
    if (periodos > size_t(n)) medias << n;
  return medias;
}

int MediaMovilPropuesta(size_t periodos)
{
  if (periodos <= 3) return 0;
  // The widest that fits more than ten times: 120 periods give 11, as 15 would need over 150.
  // Whatever is proposed is also in the list of MediasMoviles.
  for (const int n : {47, 31, 21, 15, 11, 9, 7, 5})
    if (periodos > size_t(n) * 10) return n;
  return 3;
}
