#include "printing/propuesta_oferta.h"

#include "admin/admin.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "reports/reports.h"

using namespace Qt::StringLiterals;

bool suma_oferta_elegida = false;

namespace
{
void leer_primero(const tvalor& v, TPropuestaOferta& p)
{
  const auto parte = [&](const QString& nombre) { return r_lvp_por_nombre(v, rpr1, nombre); };
  p.cliente = parte(u"Cliente"_s);
  p.codigo_cliente = CodigoConFicha(rcl, parte(u"Codigo Cliente"_s), p.cliente);
  p.trabajo = LeerDescripcionTrabajo(v, rpr1);
  p.numero = NumeroPresupuesto(LeerClaveTrabajo(rpr1, v));
  p.emitido = parte(u"Estado"_s) == u"E"_s;
}

void leer_cliente(TPropuestaOferta& p)
{
  p.versiones = LeerVersionesImpreso(impreso::OFERTA);
  p.version = VersionImpresoPorDefecto(impreso::OFERTA);
  p.iva.porcentaje = PorcentajeIVAClienteOGeneral(p.codigo_cliente);
  tvalor cliente;
  const bool hay = leer_registro(rcl, u"Código"_s, p.codigo_cliente, cliente);
  const QString version = hay ? r_lvp_por_nombre(cliente, rcl, u"Version Oferta"_s) : QString();
  if (p.versiones.contains(version, Qt::CaseInsensitive)) p.version = version;
  p.iva.incluir = OfertaConIva(p.version, p.codigo_cliente);
}
}

bool OfertaConIva(const QString& version, const QString& codigo_cliente)
{
  topciones_oferta opciones;
  LeerOpcionesOferta(version, opciones);
  constexpr int como_el_cliente = 2;
  if (opciones.INCLUIR_IVA != como_el_cliente) return opciones.INCLUIR_IVA == 0;
  tvalor cliente;
  return leer_registro(rcl, u"Código"_s, codigo_cliente, cliente) &&
         SiNo_a_boolean(r_lvp_por_nombre(cliente, rcl, u"Carta con IVA"_s));
}

bool ProponerOferta(const QStringList& presupuestos, TPropuestaOferta& p)
{
  p = {};
  p.puede_sumar = presupuestos.size() > 1;
  for (const QString& clave : presupuestos) {
    const TRegistro presupuesto = LeerTrabajo(rpr1, clave);
    if (!presupuesto) {
      h_mensaje_key(St(10067) + clave + St(10068));
      return false;
    }
    if (p.numero.isEmpty()) leer_primero(presupuesto.valor, p);
    p.importe += ImporteTrabajo(presupuesto);
    p.puede_sumar = p.puede_sumar && presupuesto.texto(u"Info Escalado"_s).isEmpty();
  }
  leer_cliente(p);
  return !presupuestos.isEmpty();
}

bool RiesgoOfertaAceptable(const TPropuestaOferta& p)
{
  return !comprobar_riesgo_presupuestos || !p.emitido || RiesgoAceptable(p.codigo_cliente, p.importe);
}
