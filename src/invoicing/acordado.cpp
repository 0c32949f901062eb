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
