#include "invoicing/vencimientos.h"

#include "invoicing/salidas.h"
#include "purchasing/purchasing.h"

const TVencimientos recibos_clientes{.relacion = rrec,
                                     .documentos = rfa,
                                     .documento = "Código Factura",
                                     .abonado = "Importe Cobrado",
                                     .pagado = "C",
                                     .documento_pagado = "C",
                                     .documento_abierto = "L"};
const TVencimientos pagos_proveedores{.relacion = rpa,
                                      .documentos = rpe,
                                      .documento = "Código Pedido",
                                      .abonado = "Importe Pagado",
                                      .pagado = "P",
                                      .documento_pagado = "G",
                                      .documento_abierto = "P"};

namespace
{
void poner_pagado(const TVencimientos& clase, TRegistro& vencimiento, bool si)
{
  vencimiento.poner("Estado", si ? clase.pagado : "E");
  vencimiento.poner(clase.abonado, si ? vencimiento.texto("Importe") : QStringLiteral("0"));
}
}

QList<TRegistro> TVencimientos::De(const QString& codigo_documento) const
{
  return TRegistro::todos(relacion, documento, codigo_documento);
}

TRegistro TVencimientos::Uno(const TClaveVencimiento& clave) const
{
  return TRegistro(relacion, {{documento, clave.first}, {"Fracción", clave.second}});
}

bool TVencimientos::HayDinero(const QString& codigo_documento) const
{
  return std::ranges::any_of(De(codigo_documento), [this](const TRegistro& v) {
    return v.texto("Estado") == pagado || v.numero(abonado) != 0;
  });
}

bool TVencimientos::EnUso(const QString& codigo_documento) const
{
  return std::ranges::any_of(De(codigo_documento), RegistroEnUso);
}

QString TVencimientos::QuienTiene(const TClaveVencimiento& clave) const
{
  for (const TRegistro& registro : {Uno(clave), TRegistro(documentos, "Código", clave.first)})
    if (registro && RegistroEnUso(registro)) return registro.texto("Registro bloqueado por");
  return {};
}

TResultadoDocumento TVencimientos::Pagar(const TClaveVencimiento& clave, bool si) const
{
  const bool de_pedido = documentos == rpe;
  TOperacion pago({documentos, relacion, rar, rarm, rcl});
  TRegistro vencimiento = Uno(clave), doc(documentos, "Código", clave.first);
  if (!vencimiento) return TResultadoDocumento::NO_ESTA;
  if (RegistroEnUso(vencimiento) || (doc && RegistroEnUso(doc))) return TResultadoDocumento::EN_USO;
  const QString estado = vencimiento.texto("Estado");
  if (estado == "A" || (estado == pagado) == si) return TResultadoDocumento::OTRO_ESTADO;
  poner_pagado(*this, vencimiento, si);
  pago.escribir(vencimiento);
  const auto pagados_todos = [&] {
    return std::ranges::all_of(De(clave.first), [this](const TRegistro& v) { return v.texto("Estado") == pagado; });
  };
  if (doc && doc.texto("Estado") != "A" && (si ? pagados_todos() : doc.texto("Estado") == documento_pagado)) {
    const bool emitido = doc.texto("Estado") == "E";
    doc.poner("Estado", si ? documento_pagado : documento_abierto);
    pago.escribir(doc);
    if (de_pedido)
      AnotarPedidoEnArticulos(pago, LeerDocumento(doc));  // it may have been set back to "Listed"
    else if (emitido)
      SacarArticulos(LeerDocumento(doc));  // no print will do it any more
  }
  pago.confirmar();
  return TResultadoDocumento::HECHO;
}

void TVencimientos::Borrar(const QList<TClaveVencimiento>& claves, QList<TClaveVencimiento>& borrados) const
{
  TOperacion borrado({relacion});
  QList<TRegistro> quitados;
  for (const TClaveVencimiento& clave : claves) {
    const TRegistro vencimiento = Uno(clave);
    if (vencimiento && RegistroEnUso(vencimiento)) continue;
    borrados << clave;
    if (vencimiento) quitados << vencimiento;
  }
  if (!quitados.isEmpty()) borrado.quitar(quitados);
  borrado.confirmar();
}

void TVencimientos::Emitir(TOperacion& operacion, const TRegistro& doc, const std::vector<TPlazoPago>& plazos,
                           const std::function<void(TRegistro& vencimiento)>& completar) const
{
  const QString codigo = doc.texto("Código");
  if (HayDinero(codigo)) return;
  Quitar(operacion, codigo);
  for (size_t k = 0; k < plazos.size(); ++k) {
    TRegistro nuevo = TRegistro::nuevo(relacion);
    nuevo.poner(documento, codigo);
    nuevo.poner("Fracción", QStringLiteral("%1/%2").arg(k + 1).arg(plazos.size()));
    for (const char* parte : {"Cód. Forma Pago", "Nuestra cuenta", "Numero Cuenta", "Observaciones", "Atributos"})
      nuevo.poner(parte, doc.texto(parte));
    nuevo.poner("Fecha Vencimiento", plazos[k].fecha.toString(QStringLiteral("dd/MM/yyyy")));
    nuevo.poner("Importe", realat_total(plazos[k].importe));
    nuevo.poner(abonado, {});
    nuevo.poner("Descripción", DescripcionPlazos(doc));
    nuevo.poner("Estado", "E");
    completar(nuevo);
    operacion.anadir(nuevo);
  }
}

void TVencimientos::PagarTodos(TOperacion& operacion, const QString& codigo_documento) const
{
  for (TRegistro& vencimiento : De(codigo_documento)) {
    poner_pagado(*this, vencimiento, true);
    operacion.escribir(vencimiento);
  }
}

void TVencimientos::Quitar(TOperacion& operacion, const QString& codigo_documento) const
{
  QList<TRegistro> vencimientos = De(codigo_documento);
  if (!vencimientos.isEmpty()) operacion.quitar(vencimientos);
}
