#include "invoicing/acordado.h"

#include <set>

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/vinculos.h"
#include "printing/printing.h"
#include "production/production.h"

namespace
{
double deposito(const TDocumentoComercial& albaran)
{
  return std::max(0.0, textoan(quitar_blancos(albaran.anticipo)));
}

// What is left of the deposits of these delivery notes. An invoice may bill several of them, and each may stand on
// several invoices: all that hang together are set against each other.
double quedan_de_depositos(std::vector<TDocumentoComercial> por_ver, const QString& salvo_factura)
{
  double quedan = 0;
  std::set<std::pair<trelacion, QString>> vistos{{rfa, salvo_factura}};
  while (!por_ver.empty()) {
    const TDocumentoComercial d = por_ver.back();
    por_ver.pop_back();
    const double suyo = deposito(d);
    if (suyo == 0 || d.estado == "A" || !vistos.insert({d.Relacion(), d.codigo}).second) continue;
    quedan += d.EsAlbaran() ? suyo : -suyo;
    for (const TLineaDocumento& linea : d.lineas) {
      const TRegistro ot(rot, "Nº OT", linea.EsOT() ? linea.codigo : QString());
      const QString otro = !ot ? linea.otro_documento : d.EsAlbaran() ? FacturaDeOT(ot) : AlbaranDeOT(ot);
      if (const TRegistro registro(d.EsAlbaran() ? rfa : ral, "Código", otro); registro)
        por_ver.push_back(LeerDocumento(registro));
    }
  }
  return quedan;
}
}

// ---- Delivery notes and their invoice ----

std::optional<QString> PorcentajeDicho(const TDocumentoComercial& albaran, QString TDocumentoComercial::*parte)
{
  const QString texto = albaran.*parte;
  const bool cero = textoan(texto) == 0;
  if (!albaran.valorado) return {};
  if (parte == &TDocumentoComercial::p_descuento) return cero ? QString() : texto;  // the full price was agreed
  if (texto.isEmpty() || (cero && parte == &TDocumentoComercial::p_iva)) return {};
  return texto;
}

QString PagoDicho(const TDocumentoComercial& albaran)
{
  QStringList pago{albaran.descripcion_pago};
  if (!albaran.descripcion_pago.contains(albaran.vencimiento)) pago << albaran.vencimiento + " days";  // or "30 days"
  if (!albaran.dias_pago.isEmpty()) pago << "on the " + albaran.dias_pago;
  pago.removeAll(QString());
  return albaran.valorado ? pago.join(u' ') : QString();
}

TAlbaranesFacturados::TAlbaranesFacturados(const QStringList& de_cada_linea)
{
  for (const QString& codigo : de_cada_linea) {
    if (std::ranges::find(m_albaranes, codigo, &TDocumentoComercial::codigo) != m_albaranes.end()) continue;
    if (const TRegistro albaran(ral, "Código", codigo); albaran)
      m_albaranes.push_back(LeerDocumento(albaran));
    else
      m_todas = false;
  }
}

std::optional<QString> TAlbaranesFacturados::Todos(
    const std::function<QString(const TDocumentoComercial&)>& texto) const
{
  if (!m_todas || m_albaranes.empty()) return {};
  const QString suyo = texto(m_albaranes.front());
  if (std::ranges::any_of(m_albaranes, [&](const auto& albaran) { return texto(albaran) != suyo; })) return {};
  return suyo;
}

std::optional<QString> TAlbaranesFacturados::Porcentaje(QString TDocumentoComercial::*parte) const
{
  const auto lo_dice = [=](const auto& albaran) { return PorcentajeDicho(albaran, parte).has_value(); };
  if (!std::ranges::all_of(m_albaranes, lo_dice)) return {};
  return Todos([=](const TDocumentoComercial& albaran) { return *PorcentajeDicho(albaran, parte); });
}

double TAlbaranesFacturados::Anticipo(const QString& salvo_factura) const
{
  double suyos = 0;
  for (const TDocumentoComercial& albaran : m_albaranes) suyos += deposito(albaran);
  return RedondearImporte(std::clamp(quedan_de_depositos(m_albaranes, salvo_factura), 0.0, suyos));
}

void ProponerPorcentajes(TDocumentoComercial& d, const TAlbaranesFacturados& albaranes)
{
  const TRegistro cliente(rcl, "Código", d.codigo_socio);
  d.p_descuento = cliente.texto("% Descuento");
  d.p_iva = PorcentajeIVAClienteOGeneral(d.codigo_socio);
  d.p_irpf = cliente.texto("% IRPF");
  if (d.p_irpf.isEmpty()) {
    const int tipo = TipoImpresoDocumento(d);
    topciones_factura_albaran opciones;
    LeerOpcionesFacturaAlbaran(tipo, VersionImpresoPorDefecto(tipo), opciones);
    if (opciones.PORCENTAJE_IRPF) d.p_irpf = QString::number(opciones.PORCENTAJE_IRPF);
  }
  for (const auto parte :
       {&TDocumentoComercial::p_descuento, &TDocumentoComercial::p_iva, &TDocumentoComercial::p_irpf})
    if (const auto suyo = albaranes.Porcentaje(parte)) d.*parte = *suyo;
}

// ---- What a question adds ----

QString AvisoAlAnular(const TDocumentoComercial& d)
{
  QString aviso;
  TDocumentoComercial otra = d;
  QStringList albaranes;
  double perdido = 0;
  if (d.EsFactura())
    for (TLineaDocumento& linea : otra.lineas) {
      const TRegistro ot(rot, "Nº OT", linea.EsOT() ? linea.codigo : QString());
      albaranes << (linea.EsOT() ? AlbaranDeOT(ot) : linea.otro_documento);
      if (ot)
        linea.importe = LineaDeOT(ot).importe;
      else if (linea.EsOT() || (!linea.otro_documento.isEmpty() && !TRegistro(ral, "Código", linea.otro_documento)))
        perdido += textoan(linea.importe);
    }
  const TAlbaranesFacturados suyos(albaranes);
  if (const double anticipo = RedondearImporte(textoan(d.anticipo) - suyos.Anticipo(d.codigo));
      anticipo > 0 && d.estado != "F")
    aviso +=
        QStringLiteral(" %1 of it has been paid in advance: enter that on the next one.").arg(realat_total(anticipo));
  if (!d.EsFactura()) return aviso;
  if (perdido != 0)
    aviso += QStringLiteral(" %1 of it will not be offered again, since the work order or delivery note was deleted.")
                 .arg(realat_total(perdido));
  ProponerPorcentajes(otra, suyos);
  if (const double total = otra.Calcular().total; total != d.Calcular().total)
    aviso += QStringLiteral(" Billed anew, by the work orders and the customer's card, it comes to %1 instead of %2.")
                 .arg(realat_total(total), realat_total(d.Calcular().total));
  return aviso;
}

QString AvisoAlBorrar(trelacion r, const QStringList& codigos)
{
  int listados = 0;
  double importe = 0;
  for (const QString& codigo : codigos) {
    const TRegistro registro(r, "Código", codigo);
    if (registro.texto("Estado") != "L") continue;
    const TDocumentoComercial d = LeerDocumento(registro);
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
  if (listados == 0) return {};
  const QString quedan = r == ral ? QStringLiteral("goods and free concepts for %2 will never be billed")
                                  : QStringLiteral("the works stay billed and the receipts stay, %2");
  return (QStringLiteral(" Of those listed already (%1) ") + quedan + ". Cancel them one by one to bill them again.")
      .arg(QString::number(listados), realat_total(importe));
}

QString AvisoOtroCliente(const TDocumentoComercial& d, const QString& codigo)
{
  if (!d.valorado || !TRegistro(rcl, "Código", codigo)) return {};
  TDocumentoComercial suyo = d;
  suyo.codigo_socio = codigo;
  ProponerPorcentajes(suyo);
  QStringList quedan;
  const auto comparar = [&](const QString& que, const QString& aqui, const QString& ficha) {
    if (textoan(aqui) != textoan(ficha))
      quedan << QStringLiteral("%1 %2 % (%3 %)").arg(que, realat(0, 2, textoan(aqui)), realat(0, 2, textoan(ficha)));
  };
  comparar("discount", d.p_descuento, suyo.p_descuento);
  comparar(nombre_iva, d.p_iva, suyo.p_iva);
  comparar("withholding", d.p_irpf, suyo.p_irpf);
  const QString forma = TRegistro(rcl, "Código", codigo).texto("Cód. Forma Pago");
  if (!forma.isEmpty() && !misma_clave(d.forma_pago, forma))
    quedan << QStringLiteral("payment %1 (%2)")
                  .arg(leer_texto_quizas_vacio(d.descripcion_pago, "-"),
                       leer_texto_quizas_vacio(TRegistro(rfp, "Código", forma).texto("Descripcion"), forma));
  if (quedan.isEmpty()) return {};
  return " These stay as they are, with what the customer's card says in brackets: " + quedan.join(", ") + '.';
}
