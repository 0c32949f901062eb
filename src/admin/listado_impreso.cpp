#include "admin/listado_impreso.h"

#include "common/Txt.h"
#include "ui/impresora.h"

namespace
{
constexpr double margen = 12, texto_largo = 40, separacion_estrecha = 1.5, letra_minima = 4.5;
constexpr int muestra = 500;  // rows that tell how wide a column is

struct TAnchoColumna {
  double bastante = 0;  // its numbers whole, names up to a length
  double completo = 0;  // for all its texts
};

TAnchoColumna medir_columna(const TListadoImpreso& listado, int c, const TLetra& normal)
{
  double titulo = 0, textos = 0;
  for (const QString& palabra : listado.columnas[c].titulo.split(u' '))
    titulo = std::max(titulo, AnchoTexto(palabra, normal.Negrita()));
  const bool numeros = listado.columnas[c].derecha;
  qsizetype largo = 0;
  for (int fila = 0; fila < (numeros ? listado.filas : std::min(listado.filas, muestra)); ++fila) {
    const QString texto = listado.celda(fila, c);
    if (numeros && texto.size() < largo) continue;  // digits are all of one width
    largo = texto.size();
    textos = std::max(textos, AnchoTexto(texto, normal));
  }
  constexpr double redondeo = 0.3;  // what rounding takes away
  return {std::max(titulo, numeros ? textos : std::min(textos, texto_largo)) + redondeo,
          std::max(titulo, textos) + redondeo};
}

// Room to spare goes to long names, and then to the columns as on screen. Where there is too little the letters get
// smaller, and then the names are cut.
void hacer_caber(TListadoImpreso& listado, double sitio)
{
  const TLetra normal{.puntos = listado.letra};
  QList<TAnchoColumna> anchos;
  double textos = 0, numeros = 0, faltan = 0, en_pantalla = 0;
  for (int c = 0; c < listado.columnas.size(); ++c) {
    const TAnchoColumna ancho = medir_columna(listado, c, normal);
    textos += ancho.bastante;
    if (listado.columnas[c].derecha) numeros += ancho.bastante;
    faltan += ancho.completo - ancho.bastante;
    en_pantalla += listado.columnas[c].ancho;
    anchos << ancho;
  }
  const auto columnas = double(anchos.size());
  double factor = 1, factor_nombres = 1, sobra = sitio - textos - columnas * listado.separacion;
  if (sobra < 0) {
    listado.separacion = separacion_estrecha;
    const double queda = sitio - columnas * listado.separacion;
    factor = std::clamp(queda / textos, letra_minima / listado.letra, 1.0);
    listado.letra *= factor;
    sobra = queda - textos * factor;
    if (sobra < 0 && textos > numeros) factor_nombres = std::max(0.2, 1 + sobra / ((textos - numeros) * factor));
  }
  const double a_nombres = faltan > 0 ? std::clamp(sobra / faltan, 0.0, 1.0) : 0,
               a_todas = en_pantalla > 0 ? std::max(0.0, sobra - faltan * a_nombres) / en_pantalla : 0;
  for (int c = 0; c < anchos.size(); ++c) {
    TListadoImpreso::TColumnaImpresa& columna = listado.columnas[c];
    const double ancho = anchos[c].bastante * factor * (columna.derecha ? 1 : factor_nombres) +
                         (anchos[c].completo - anchos[c].bastante) * a_nombres + columna.ancho * a_todas;
    columna.ancho = int((ancho + listado.separacion) * 100);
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
    // Smaller rather than cut: its end says which records these are.
    const TLetra letra = grande.De(std::max(normal.puntos, LetraQueCabe(titulo, grande, sitio).puntos));
    const auto alto = [&](const TLetra& l) { return margen + SubidaLetra(grande) - SubidaLetra(l); };
    lienzo.Texto({margen, alto(letra)}, TextoRecortado(titulo, letra, sitio), letra);
    lienzo.Texto({hoja.width() - margen, alto(normal)}, derecha, normal, TAlineacion::DERECHA);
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
  return EntregarDocumento(TPaginas(DocumentoListado(listado, HojaImpresora(apaisado))), {},
                           "The printer did not take the list.");
}
