#include "admin/listado_impreso.h"

#include "common/Txt.h"
#include "ui/impresora.h"

namespace
{
constexpr double margen = 12, texto_largo = 40, separacion_estrecha = 1.5, letra_minima = 4.5;
constexpr int muestra = 500;  // rows that tell how wide a column is

// More columns than the sheet has room for get smaller letters, and each the share that its texts need.
void hacer_caber(TListadoImpreso& listado, double sitio)
{
  const TLetra normal{.puntos = listado.letra}, negrita = normal.Negrita();
  QList<double> anchos;
  for (int c = 0; c < listado.columnas.size(); ++c) {
    double ancho = 0;
    for (const QString& palabra : listado.columnas[c].titulo.split(u' '))
      ancho = std::max(ancho, AnchoTexto(palabra, negrita));
    for (int fila = 0; fila < std::min(listado.filas, muestra); ++fila)
      ancho = std::max(ancho, std::min(texto_largo, AnchoTexto(listado.celda(fila, c), normal)));
    anchos << ancho + 0.3;  // what rounding takes away
  }
  const double textos = std::accumulate(anchos.begin(), anchos.end(), 0.0), columnas = double(anchos.size());
  if (textos + columnas * listado.separacion <= sitio) return;
  listado.separacion = separacion_estrecha;
  const double factor = std::clamp((sitio - columnas * listado.separacion) / textos, letra_minima / listado.letra, 1.0);
  listado.letra *= factor;
  for (int c = 0; c < anchos.size(); ++c)
    listado.columnas[c].ancho = int((anchos[c] * factor + listado.separacion) * 100);
}
}

TDocumento DocumentoListado(const TListadoImpreso& pedido, const QSizeF& hoja)
{
  TListadoImpreso listado = pedido;
  hacer_caber(listado, hoja.width() - 2 * margen);
  const TLetra normal{.puntos = listado.letra};
  const TLetra negrita = normal.Negrita(), grande = negrita.De(listado.letra * 1.6);

  TDocumento documento;
  documento.titulo = listado.titulo;
  documento.hoja = hoja;
  const double arriba = margen + AltoLetra(grande) * 1.5;
  documento.cuerpo = QRectF(QPointF(margen, arriba), QPointF(hoja.width() - margen, hoja.height() - margen));
  documento.marco = [=, titulo = listado.titulo, fecha = FechaAInterfaz(tiempo_sistema_dd_mm_aaaa())](
                        TLienzo& lienzo, int pagina, int paginas) {
    const QString derecha =
        fecha + QStringLiteral("    ") + St(604) + QStringLiteral("%1 / %2").arg(pagina).arg(paginas);
    const double sitio = hoja.width() - 2 * margen - AnchoTexto(derecha, normal) - 4;
    lienzo.Texto({margen, margen}, TextoRecortado(titulo, grande, sitio), grande);
    const double y = margen + SubidaLetra(grande) - SubidaLetra(normal);
    lienzo.Texto({hoja.width() - margen, y}, derecha, normal, TAlineacion::DERECHA);
  };

  TFlujo& flujo = documento.flujo;
  if (!listado.explicacion.isEmpty()) {
    flujo.Texto(listado.explicacion, normal);
    flujo.Espacio(2);
  }
  if (listado.grafico) {
    flujo.Dibujo(std::min(documento.cuerpo.width() * 0.35, documento.cuerpo.height() * 0.4), listado.grafico);
    flujo.Espacio(4);
  }
  TTablaImpresa tabla;
  for (const auto& columna : listado.columnas)
    tabla.columnas +=
        {columna.titulo, double(columna.ancho), columna.derecha ? TAlineacion::DERECHA : TAlineacion::IZQUIERDA};
  tabla.filas = listado.filas;
  tabla.celda = listado.celda;
  tabla.letra = normal;
  tabla.letra_titulos = negrita;
  tabla.partir = false;
  tabla.separacion = listado.separacion;
  flujo.Tabla(tabla);
  if (!listado.totales.isEmpty()) {
    TFlujo totales;
    totales.Espacio(1);
    totales.Raya();
    totales.Espacio(1);
    totales.Texto(listado.totales, negrita);
    flujo.Entero(totales);
  }
  return documento;
}

bool ImprimirListado(const TListadoImpreso& listado, bool apaisado)
{
  return Imprimir(TPaginas(DocumentoListado(listado, HojaImpresora(apaisado))));
}
