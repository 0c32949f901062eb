#include "admin/listado_impreso.h"

#include "common/Txt.h"
#include "ui/impresora.h"

namespace
{
constexpr double margen = 12, texto_largo = 40, separacion_estrecha = 1.5, letra_minima = 4.5;
constexpr int muestra = 500;  // rows that tell how wide a column is

// What a column needs: its numbers whole, other texts up to a length.
double ancho_necesario(const TListadoImpreso& listado, int c, const TLetra& normal)
{
  double ancho = 0;
  for (const QString& palabra : listado.columnas[c].titulo.split(u' '))
    ancho = std::max(ancho, AnchoTexto(palabra, normal.Negrita()));
  const bool numeros = listado.columnas[c].derecha;
  qsizetype largo = 0;
  for (int fila = 0; fila < (numeros ? listado.filas : std::min(listado.filas, muestra)); ++fila) {
    const QString texto = listado.celda(fila, c);
    if (numeros && texto.size() < largo) continue;  // digits are all of one width
    largo = texto.size();
    ancho = std::max(ancho, numeros ? AnchoTexto(texto, normal) : std::min(texto_largo, AnchoTexto(texto, normal)));
  }
  return ancho + 0.3;  // what rounding takes away
}

// Room to spare goes to the columns as on screen. Where there is too little the letters get smaller, and then the names
// are cut.
void hacer_caber(TListadoImpreso& listado, double sitio)
{
  const qsizetype n = listado.columnas.size();
  const TLetra normal{.puntos = listado.letra};
  QList<double> anchos;
  double textos = 0, numeros = 0, en_pantalla = 0;
  for (int c = 0; c < n; ++c) {
    anchos << ancho_necesario(listado, c, normal);
    textos += anchos.last();
    if (listado.columnas[c].derecha) numeros += anchos.last();
    en_pantalla += listado.columnas[c].ancho;
  }
  double factor = 1, factor_nombres = 1, sobra = sitio - textos - double(n) * listado.separacion;
  if (sobra < 0) {
    listado.separacion = separacion_estrecha;
    const double queda = sitio - double(n) * listado.separacion;
    factor = std::clamp(queda / textos, letra_minima / listado.letra, 1.0);
    listado.letra *= factor;
    sobra = queda - textos * factor;
    if (sobra < 0 && textos > numeros) factor_nombres = std::max(0.2, 1 + sobra / ((textos - numeros) * factor));
  }
  for (int c = 0; c < n; ++c) {
    TListadoImpreso::TColumnaImpresa& columna = listado.columnas[c];
    const double de_mas = sobra > 0 && en_pantalla > 0 ? sobra * columna.ancho / en_pantalla : 0;
    const double ancho = anchos[c] * factor * (columna.derecha ? 1 : factor_nombres);
    columna.ancho = int((ancho + de_mas + listado.separacion) * 100);
  }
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
