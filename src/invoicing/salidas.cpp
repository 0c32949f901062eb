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

void SacarArticulos(const TDocumentoComercial& d)
{
  struct TSalida {
    double cantidad = 0, importe = 0;
  };
  std::map<QString, TSalida> salidas;  // an article on several lines leaves once
  for (const TLineaDocumento& linea : d.lineas) {
    if (!sale(linea)) continue;
    TSalida& salida = salidas[linea.codigo];
    salida.cantidad += cantidad_en_almacen(linea);
    salida.importe += textoan(linea.importe);
  }
  for (const auto& [articulo, s] : salidas) {
    const QString precio = s.cantidad == 0 ? QString() : realat(0, 6, s.importe / s.cantidad);
    mover(d, articulo, -s.cantidad - movido(d, articulo), precio, texto_salida(d.EsAlbaran()));
  }
  // What an earlier print took out, and the user has taken off the document since.
  for (const auto& antes : fuera(d, false))
    if (std::ranges::none_of(salidas, [&](const auto& ahora) { return misma_clave(ahora.first, antes.first); }))
      mover(d, antes.first, antes.second.cantidad, antes.second.precio, texto_devolucion(d.EsAlbaran()));
}

void DevolverArticulos(const TDocumentoComercial& d)
{
  for (const auto& [articulo, salida] : fuera(d))
    mover(d, articulo, salida.cantidad, salida.precio, texto_devolucion(d.EsAlbaran()));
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
  for (const TLineaDocumento& otra : d.lineas) {
    if (!sale(otra) || !misma_clave(otra.codigo, linea.codigo)) continue;
    resto -= cantidad_en_almacen(otra);
    if (otra.ranura == linea.ranura) return resto > -casi_nada;
  }
  return false;
}
