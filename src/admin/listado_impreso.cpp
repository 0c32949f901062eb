#include "admin/listado_impreso.h"

#include "common/Txt.h"
#include "ui/impresora.h"

TDocumento DocumentoListado(const TListadoImpreso& listado, const QSizeF& hoja)
{
  constexpr double margen = 12;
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
