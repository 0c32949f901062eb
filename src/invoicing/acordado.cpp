#include "invoicing/acordado.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "printing/printing.h"
#include "production/production.h"

// ---- Delivery notes and their invoice ----

TAlbaranesFacturados::TAlbaranesFacturados(const QStringList& de_cada_linea)
{
  for (const QString& codigo : de_cada_linea) {
    const TRegistro albaran(ral, "Código", codigo);
    if (!albaran) m_todas = false;
    if (albaran && std::ranges::find(m_albaranes, codigo, &TDocumentoComercial::codigo) == m_albaranes.end())
      m_albaranes.push_back(LeerDocumento(albaran));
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

std::optional<QString> TAlbaranesFacturados::Valorados(QString TDocumentoComercial::*parte) const
{
  if (!std::ranges::all_of(m_albaranes, &TDocumentoComercial::valorado)) return {};
  return Todos([parte](const TDocumentoComercial& albaran) { return albaran.*parte; });
}

double TAlbaranesFacturados::Anticipo(const QString& salvo_factura) const
{
  const auto facturada = [&](const TLineaDocumento& linea) {
    const QString factura = linea.EsOT()      ? FacturaDeOT(TRegistro(rot, "Nº OT", linea.codigo))
                            : linea.facturada ? linea.otro_documento
                                              : QString();
    return !factura.isEmpty() && factura != salvo_factura;
  };
  double anticipo = 0;
  for (const TDocumentoComercial& albaran : m_albaranes)
    if (std::ranges::none_of(albaran.lineas, facturada)) anticipo += textoan(albaran.anticipo);
  return RedondearImporte(anticipo);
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
    if (const auto suyo = albaranes.Valorados(parte);
        suyo && !suyo->isEmpty() && (textoan(*suyo) != 0 || parte != &TDocumentoComercial::p_iva))  // net prices only
      d.*parte = *suyo;
}
