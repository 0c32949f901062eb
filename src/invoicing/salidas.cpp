#include "invoicing/salidas.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"

namespace
{
constexpr double casi_nada = 0.00006;  // movements are kept with four decimals

QString texto_salida(bool albaran)
{
  return St(albaran ? 616 : 10131);
}
QString texto_devolucion(bool albaran)
{
  return St(albaran ? 10696 : 10697).trimmed();
}

// A delivery note and an invoice can bear the same code: the comment names the kind. Old movements name the customer
// only, so they may be the other document's.
bool es_suyo(const TDocumentoComercial& d, const QString& codigo, const QString& tipo, QString comentario,
             bool antiguos = true)
{
  if (tipo != "V" || !misma_clave(codigo, d.codigo)) return false;
  if (comentario.startsWith(u'[')) comentario = comentario.mid(comentario.indexOf(u']') + 1).trimmed();
  const auto nombra = [&](bool albaran) {
    return comentario.startsWith(texto_salida(albaran)) || comentario.startsWith(texto_devolucion(albaran));
  };
  if (nombra(d.EsAlbaran())) return true;
  return antiguos && !nombra(!d.EsAlbaran()) && !d.socio.isEmpty() && comentario.contains(d.socio);
}

// What the document has moved of an article; below 0: it has left.
double movido(const TDocumentoComercial& d, const QString& articulo)
{
  double cantidad = 0;
  for (const TRegistro& m : TRegistro::todos(rarm, "Codigo", articulo))
    if (es_suyo(d, m.texto("Documento"), m.texto("Tipo"), m.texto("Comentario"))) cantidad += m.numero("Cantidad");
  return cantidad;
}

void mover(const TDocumentoComercial& d, const QString& articulo, double cantidad, const QString& precio,
           const QString& comentario)
{
  // An article whose card has been deleted has no stock, and the document goes on without it.
  if (std::abs(cantidad) < casi_nada || !TRegistro(rar, "Código", articulo)) return;
  bool ok = false;
  p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, articulo, tiempo_sistema_dd_mm_aaaa_hh_mm(), "V", cantidad, d.codigo,
                              d.codigo_socio, precio, {}, comentario, ok);
  if (!ok) throw ErrorES("The stock movement of the article \"" + articulo + "\" could not be recorded.");
}

// The line names pounds or feet where the article is counted in them; the store keeps kilograms and metres.
double cantidad_en_almacen(const TLineaDocumento& linea)
{
  return textoan(CantidadADisco(linea.cantidad, TRegistro(rar, "Código", linea.codigo).texto("Unidad Medida")));
}

bool sale(const TLineaDocumento& linea)
{
  return linea.EsArticulo() && !linea.codigo.isEmpty() && !linea.sale_con_otro;
}

// What the document takes out by itself, by article: one on several lines leaves once.
struct TSalida {
  double cantidad = 0, importe = 0;
  QString Precio() const { return cantidad == 0 ? QString() : realat(0, 6, importe / cantidad); }
};
using TSalidas = std::map<QString, TSalida>;

TSalidas salidas_de(const TDocumentoComercial& d)
{
  TSalidas salidas;
  for (const TLineaDocumento& linea : d.lineas) {
    const TRegistro articulo(rar, "Código", sale(linea) ? linea.codigo : QString());
    if (!articulo) continue;  // one whose card has been deleted has no stock
    TSalida& salida = salidas[articulo.texto("Código")];
    salida.cantidad += cantidad_en_almacen(linea);
    salida.importe += textoan(linea.importe);
  }
  return salidas;
}

bool iguales(const TSalidas& unas, const TSalidas& otras)
{
  return std::ranges::equal(unas, otras, [](const auto& una, const auto& otra) {
    return una.first == otra.first && std::abs(una.second.cantidad - otra.second.cantidad) < casi_nada;
  });
}

bool falta_algo(const TDocumentoComercial& d, const TSalidas& salidas)
{
  return std::ranges::any_of(
      salidas, [&](const auto& s) { return std::abs(s.second.cantidad + movido(d, s.first)) >= casi_nada; });
}

// A delivery note remembers it, those of old apart. Where there is nothing to take out, an invoice that is no longer
// issued has been printed; a delivery note may have been listed by a PDF file, and then its goods wait for the invoice.
bool ha_sacado(const TDocumentoComercial& d, const TSalidas& salidas)
{
  if (TieneLetraAlbaran(d, letra_albaran::SALIDA)) return d.estado != "A";
  const bool algo = std::ranges::any_of(salidas, [](const auto& s) { return s.second.cantidad != 0; });
  return (algo || (d.EsFactura() && d.estado != "E")) && !falta_algo(d, salidas);
}

struct TFuera {
  double cantidad = 0;
  QString precio;
};
std::map<QString, TFuera> fuera(const TDocumentoComercial& d, bool antiguos = true)
{
  std::map<QString, TFuera> articulos;
  const auto parte = [](const char* nombre) { return indice_parte_relacion_por_nombre(rarm, nombre); };
  const int documento = parte("Documento"), tipo = parte("Tipo"), comentario = parte("Comentario"),
            codigo = parte("Codigo"), cantidad = parte("Cantidad"), precio = parte("Precio Venta");
  Recorrer(rarm, [&](const tvalor& v) {
    if (v.vacio(documento) || !es_suyo(d, v.texto(documento), v.texto(tipo), v.texto(comentario), antiguos)) return;
    TFuera& articulo = articulos[v.texto(codigo)];
    articulo.cantidad -= textoan(v.texto(cantidad));
    articulo.precio = v.texto(precio);
  });
  std::erase_if(articulos, [](const auto& a) { return std::abs(a.second.cantidad) < casi_nada; });
  return articulos;
}
}

bool TieneLetraAlbaran(const TDocumentoComercial& d, const QString& letra)
{
  return d.EsAlbaran() && mayusculas(d.atributos).contains(letra);
}

void PonerLetraAlbaran(TRegistro& albaran, const QString& letra, bool si)
{
  albaran.poner("Atributos", ActualizarAtributo(albaran.texto("Atributos"), letra, si));
}

void SacarArticulos(const TDocumentoComercial& d)
{
  const TSalidas salidas = salidas_de(d);
  for (const auto& [articulo, s] : salidas)
    mover(d, articulo, -s.cantidad - movido(d, articulo), s.Precio(), texto_salida(d.EsAlbaran()));
  // What an earlier print took out, and is no longer on the document.
  for (const auto& antes : fuera(d, false))
    if (std::ranges::none_of(salidas, [&](const auto& ahora) { return misma_clave(ahora.first, antes.first); }))
      mover(d, antes.first, antes.second.cantidad, antes.second.precio, texto_devolucion(d.EsAlbaran()));
}

void DevolverArticulos(const TDocumentoComercial& d)
{
  for (const auto& [articulo, salida] : fuera(d))
    mover(d, articulo, salida.cantidad, salida.precio, texto_devolucion(d.EsAlbaran()));
}

void AjustarArticulos(const TDocumentoComercial& antes, const TDocumentoComercial& ahora)
{
  const TSalidas salidas = salidas_de(antes);
  if (!iguales(salidas, salidas_de(ahora)) && ha_sacado(antes, salidas)) SacarArticulos(ahora);
}

void DevolverLinea(const TDocumentoComercial& d, const TLineaDocumento& linea)
{
  const TSalida suya{cantidad_en_almacen(linea), textoan(linea.importe)};
  const double vuelve = std::min(suya.cantidad, -movido(d, linea.codigo));
  mover(d, linea.codigo, std::max(0.0, vuelve), suya.Precio(), texto_devolucion(d.EsAlbaran()));
}

bool EsperanArticulos(const TDocumentoComercial& d)
{
  return falta_algo(d, salidas_de(d));
}

bool TieneArticulosFuera(const TDocumentoComercial& d)
{
  return !fuera(d).empty();
}

bool HaSalido(const TDocumentoComercial& d, const TLineaDocumento& linea)
{
  if (!sale(linea)) return false;
  // What has left is that of the first lines: a line added after the print has not.
  double resto = -movido(d, linea.codigo);
  if (std::abs(resto) < casi_nada) return false;
  for (const TLineaDocumento& otra : d.lineas) {
    if (!sale(otra) || !misma_clave(otra.codigo, linea.codigo)) continue;
    resto -= cantidad_en_almacen(otra);
    if (otra.ranura == linea.ranura) return resto > -casi_nada;
  }
  return false;
}
