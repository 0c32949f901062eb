#include "printing/documents/muestra_documento.h"

#include "admin/configuracion.h"
#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
TLineaDocumento linea(const QString& codigo, const QString& descripcion, const QString& cantidad, double precio)
{
  TLineaDocumento l;
  l.tipo = u"A"_s;
  l.codigo = codigo;
  l.descripcion = descripcion;
  l.cantidad = cantidad;
  l.precio = realat_precio_unitario(precio);
  l.importe = realat_total(textoan(cantidad) * precio);
  return l;
}
}

TDatosDocumento MuestraDocumento(int tipo, const topciones_factura_albaran& o)
{
  TDatosDocumento datos;
  TDocumentoComercial& d = datos.documento;
  d.clase = impreso::EsAlbaran(tipo)  ? TClaseDocumento::ALBARAN
            : impreso::EsPedido(tipo) ? TClaseDocumento::PEDIDO
                                      : TClaseDocumento::FACTURA;
  d.codigo = d.clase == TClaseDocumento::PEDIDO ? u"57"_s : u"1-00000123"_s;
  d.fecha = tiempo_sistema_dd_mm_aaaa();
  d.referencia = u"4711"_s;
  d.transportista = u"Fast Parcel"_s;
  d.descripcion_pago = u"Bank transfer"_s;
  d.vencimiento = u"30 60"_s;
  d.p_iva = porcentaje_iva;
  if (o.PORCENTAJE_IRPF != 0) d.p_irpf = QString::number(o.PORCENTAJE_IRPF);
  if (d.clase == TClaseDocumento::PEDIDO) {
    datos.socio = {.nombre = u"Riverside Paper"_s, .direccion = u"7 Mill Lane"_s, .poblacion = u"Riverside"_s};
    d.lineas = {linea(u"OFF80-70"_s, u"Offset 80 g/m², 70 x 100 cm"_s, u"250"_s, 1.05),
                linea(u"PLATE"_s, u"Offset plates"_s, u"100"_s, 3.2)};
    datos.articulos.insert(u"OFF80-70"_s, {u"KG"_s, u"RP-4711"_s, 28});
  } else {
    datos.socio = {
        .nombre = u"Green Valley Farms"_s, .direccion = u"12 Orchard Road"_s, .poblacion = u"Green Valley"_s};
    datos.socio.cif = u"123 4567 89"_s;
    d.lineas = {linea(u"1001"_s, u"Leaflet, four colours on both sides"_s, u"5000"_s, 0.096),
                linea(u"1002"_s, u"Brochure, 32 pages and cover, stapled"_s, u"1000"_s, 1.2)};
  }
  datos.socio.id = u"1024"_s;
  datos.socio.fax = u"555 010 020"_s;
  datos.cuenta = u"0000-0000-00-0000000001"_s;
  d.importes = d.Calcular();
  return datos;
}
