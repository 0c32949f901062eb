#include "invoicing/perdidas.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/acordado.h"
#include "invoicing/vinculos.h"
#include "production/production.h"

namespace
{
// A work that was delivered in parts stands on several.
TAlbaranesFacturados albaranes_de(const TDocumentoComercial& factura)
{
  QStringList codigos;
  QSet<QString> ots;
  for (const TLineaDocumento& linea : factura.lineas) {
    if (linea.EsOT()) ots << linea.codigo;
    codigos << (linea.EsOT() ? AlbaranDeOT(TRegistro(rot, "Nº OT", linea.codigo)) : linea.otro_documento);
  }
  return TAlbaranesFacturados(codigos + AlbaranesAbiertosCon({factura.codigo_socio, factura.socio}, ots) +
                              AlbaranesCerradosCon({factura}));
}

// Paid in advance, and on no other document that the next one reads.
double anticipo_perdido(const TDocumentoComercial& d)
{
  const double suyo = textoan(d.anticipo);
  if (suyo <= 0) return 0;
  const double queda = d.EsAlbaran() ? std::min(suyo, TAlbaranesFacturados({d.codigo}).Anticipo())
                                     : suyo - albaranes_de(d).Anticipo(d.codigo);
  return std::max(0.0, RedondearImporte(queda));
}

void anadir_anticipo(QStringList& frases, double anticipo)
{
  if (anticipo > 0)
    frases << QStringLiteral("%1 has been paid in advance: enter that on the next one.").arg(realat_total(anticipo));
}
}

QString PerdidoAlAnular(const TDocumentoComercial& d)
{
  QStringList frases;
  anadir_anticipo(frases, anticipo_perdido(d));
  if (!d.EsFactura()) return frases.join('\n');

  const TAlbaranesFacturados albaranes = albaranes_de(d);
  TDocumentoComercial suya = d, otra = d;  // what of it can be billed again, as it is and as it will be offered
  suya.lineas.clear();
  otra.lineas.clear();
  double perdido = 0;
  for (const TLineaDocumento& linea : d.lineas) {
    const TRegistro origen =
        linea.EsOT() ? TRegistro(rot, "Nº OT", linea.codigo) : TRegistro(ral, "Código", linea.otro_documento);
    const bool propia = !linea.EsOT() && linea.otro_documento.isEmpty();
    if (!origen && !propia) {
      perdido += textoan(linea.importe);
      continue;
    }
    suya.lineas.push_back(linea);
    if (propia || linea.EsOT()) otra.lineas.push_back(propia ? linea : LineaDeOT(origen));
  }
  for (const TDocumentoComercial& albaran : albaranes.Documentos())
    std::ranges::copy_if(albaran.lineas, std::back_inserter(otra.lineas), [&](const TLineaDocumento& linea) {
      return !linea.EsOT() && misma_clave(linea.otro_documento, d.codigo);
    });
  ProponerPorcentajes(otra, albaranes);
  if (perdido != 0)
    frases << QStringLiteral("%1 of it will not be offered again: the work order or delivery note was deleted.")
                  .arg(realat_total(perdido));
  if (const double total = otra.CalcularDesde(d).total, antes = suya.CalcularDesde(d).total; total != antes)
    frases << QStringLiteral("Billed again, %1 comes to %2 instead of %3, by the work orders and the customer's card.")
                  .arg(perdido == 0 ? "it" : "the rest", realat_total(total), realat_total(antes));
  return frases.join('\n');
}

QString PerdidoAlEmitir(const TDocumentoComercial& factura)
{
  const double anticipo = textoan(quitar_blancos(factura.anticipo)), total = factura.importes.total;
  const TAlbaranesFacturados albaranes = albaranes_de(factura);
  QStringList cerrados, frases;
  for (const TDocumentoComercial& albaran : albaranes.Documentos())
    if (albaran.estado == "F") cerrados << albaran.codigo;  // an open one is billed with the rest of its deposit
  if (total >= 0 && anticipo > total)
    frases << QStringLiteral(
                  "%1 has been paid in advance, %2 more than it comes to. Lower its advance to %3 and enter "
                  "the rest on the next one.")
                  .arg(realat_total(anticipo), realat_total(anticipo - total), realat_total(total));
  if (const double olvidado = TAlbaranesFacturados(cerrados).Anticipo(); olvidado > 0)
    frases << QStringLiteral(
                  "%1 was paid in advance on its delivery notes, and no invoice takes that off yet. Enter it "
                  "as the advance of this one or the next.")
                  .arg(realat_total(olvidado));
  return frases.join('\n');
}

QString AnticipoDeAlbaranesQuitados(const TDocumentoComercial& antes, const TDocumentoComercial& ahora)
{
  const double anticipo = textoan(ahora.anticipo);
  if (anticipo <= 0 || LineasQueNoTiene(antes.lineas, ahora.lineas).empty()) return {};
  const double tenian = albaranes_de(antes).Anticipo(antes.codigo), tienen = albaranes_de(ahora).Anticipo(ahora.codigo),
               aparte = std::max(0.0, textoan(antes.anticipo) - tenian);  // paid for this invoice alone
  const double sobra = RedondearImporte(std::min(tenian, anticipo - aparte) - tienen);
  if (sobra <= 0) return {};
  return QStringLiteral(
             "%1 of the invoice's advance was paid on a delivery note that it no longer bills. The next invoice takes "
             "that off, so lower the advance of this one to %2.")
      .arg(realat_total(sobra), realat_total(anticipo - sobra));
}

QString PerdidoAlBorrarVarios(trelacion r, const QStringList& codigos)
{
  int listados = 0;
  double importe = 0, anticipo = 0;
  for (const QString& codigo : codigos) {
    const TRegistro registro(r, "Código", codigo);
    const bool listado = registro.texto("Estado") == "L";
    if (!listado && registro.texto("Estado") != "E") continue;
    const TDocumentoComercial d = LeerDocumento(registro);
    if (!listado || d.EsAlbaran()) anticipo += anticipo_perdido(d);
    if (!listado) continue;
    double suyo = d.importes.total;
    if (d.EsAlbaran()) {  // its works can be billed without it
      suyo = 0;
      for (const TLineaDocumento& linea : d.lineas)
        if (!linea.EsOT() && !linea.facturada) suyo += textoan(linea.importe);
    }
    if (suyo == 0) continue;
    ++listados;
    importe += suyo;
  }
  QStringList frases;
  anadir_anticipo(frases, anticipo);
  if (listados > 0)
    frases << (r == ral ? QStringLiteral("Listed already: %1, with goods and free concepts for %2 that nobody could "
                                         "bill any more. Cancelling one by one brings the goods back.")
                        : QStringLiteral("Listed already: %1, for %2. Works would stay billed and receipts open. "
                                         "Cancelling one by one lets the works be billed again."))
                  .arg(QString::number(listados), realat_total(importe));
  return frases.join('\n');
}

QString QuedaDelOtroCliente(const TDocumentoComercial& d, const QString& antes)
{
  if (!d.valorado || misma_clave(d.codigo_socio, antes)) return {};
  TDocumentoComercial suyo = d;
  ProponerPorcentajes(suyo);
  QStringList quedan, otros;
  const auto comparar = [&](const QString& que, const QString& aqui, const QString& ficha) {
    if (textoan(aqui) == textoan(ficha)) return;
    quedan << que + u' ' + realat(0, 2, textoan(aqui)) + " %";
    otros << que + u' ' + realat(0, 2, textoan(ficha)) + " %";
  };
  comparar("discount", d.p_descuento, suyo.p_descuento);
  comparar(nombre_iva, d.p_iva, suyo.p_iva);
  comparar("withholding", d.p_irpf, suyo.p_irpf);
  const auto forma = [](const QString& cliente) { return TRegistro(rcl, "Código", cliente).texto("Cód. Forma Pago"); };
  // A card without a method says nothing, unless the one here is that of the other customer.
  const QString suya = forma(d.codigo_socio);
  if (!misma_clave(d.forma_pago, suya) && (!suya.isEmpty() || misma_clave(d.forma_pago, forma(antes)))) {
    const auto pago = [](const QString& texto) { return texto.isEmpty() ? "no payment method" : "payment " + texto; };
    quedan << pago(d.descripcion_pago);
    otros << pago(leer_texto_quizas_vacio(TRegistro(rfp, "Código", suya).texto("Descripcion"), suya));
  }
  if (quedan.isEmpty()) return {};
  return "It keeps " + quedan.join(", ") + ". The customer's card says " + otros.join(", ") + '.';
}
