#include "invoicing/recibos.h"

#include "common/Txt.h"

namespace
{
QList<TRegistro> recibos_de(const QString& factura)
{
  return TRegistro::todos(rrec, "Código Factura", factura);
}

bool con_cobro(const TRegistro& recibo)
{
  return recibo.texto("Estado") == "C" || recibo.numero("Importe Cobrado") != 0;
}

bool cobrados_todos(const QString& factura)
{
  return std::ranges::all_of(recibos_de(factura), [](const TRegistro& r) { return r.texto("Estado") == "C"; });
}

void cobrar(TRegistro& recibo, bool cobrado)
{
  recibo.poner("Estado", cobrado ? "C" : "E");
  recibo.poner("Importe Cobrado", cobrado ? recibo.texto("Importe") : QStringLiteral("0"));
}
}

QString DescripcionPlazos(const TRegistro& documento)
{
  QString texto = documento.texto("Descripción");
  if (texto.isEmpty()) return texto;
  if (const QString dias = documento.texto("Vencimiento"); !dias.isEmpty())
    texto += u' ' + (texto.back() > u'Z' ? minusculas(dias) : dias);
  if (const QString dias = documento.texto("Dias pago"); !dias.isEmpty()) texto += QStringLiteral(". ") + dias;
  return texto.left(maximo_longitud_parte);
}

bool RegistroEnUso(const TRegistro& registro)
{
  const TCursorGuardado cursor(registro.relacion());
  registro.apuntar();
  return ValorApuntadoEnUso(registro.relacion());
}

void EmitirRecibos(TOperacion& operacion, const TRegistro& factura, const std::vector<TPlazoPago>& plazos)
{
  const QString codigo = factura.texto("Código");
  if (TieneCobros(codigo)) return;
  QuitarRecibos(operacion, codigo);
  for (size_t k = 0; k < plazos.size(); ++k) {
    TRegistro recibo = TRegistro::nuevo(rrec);
    recibo.poner("Código Factura", codigo);
    recibo.poner("Fracción", QStringLiteral("%1/%2").arg(k + 1).arg(plazos.size()));
    for (const char* parte : {"Código Cliente", "Cliente", "Código Albarán", "Fecha Emisión", "Cód. Forma Pago",
                              "Nuestra cuenta", "Numero Cuenta", "Observaciones", "Atributos"})
      recibo.poner(parte, factura.texto(parte));
    recibo.poner("Fecha Vencimiento", plazos[k].fecha.toString(QStringLiteral("dd/MM/yyyy")));
    recibo.poner("Importe", realat_total(plazos[k].importe));
    recibo.poner("Importe Cobrado", {});
    recibo.poner("Descripción", DescripcionPlazos(factura));
    recibo.poner("Estado", "E");
    operacion.anadir(recibo);
  }
}

bool TieneCobros(const QString& factura)
{
  return std::ranges::any_of(recibos_de(factura), con_cobro);
}

bool RecibosEnUso(const QString& factura)
{
  return std::ranges::any_of(recibos_de(factura), RegistroEnUso);
}

void CobrarRecibos(TOperacion& operacion, const QString& factura)
{
  for (TRegistro& recibo : recibos_de(factura)) {
    cobrar(recibo, true);
    operacion.escribir(recibo);
  }
}

void AnularRecibos(TOperacion& operacion, const QString& factura)
{
  for (TRegistro& recibo : recibos_de(factura)) {
    recibo.poner("Estado", "A");
    operacion.escribir(recibo);
  }
}

void QuitarRecibos(TOperacion& operacion, const QString& factura)
{
  QList<TRegistro> recibos = recibos_de(factura);
  if (!recibos.isEmpty()) operacion.quitar(recibos);
}

TResultadoDocumento CobrarRecibo(const QString& codigo, const QString& fraccion, bool cobrado)
{
  TOperacion cobro({rfa, rrec});
  TRegistro recibo(rrec, {{"Código Factura", codigo}, {"Fracción", fraccion}}), factura(rfa, "Código", codigo);
  if (!recibo) return TResultadoDocumento::NO_ESTA;
  if (RegistroEnUso(recibo) || (factura && RegistroEnUso(factura))) return TResultadoDocumento::EN_USO;
  const QString estado = recibo.texto("Estado");
  if (estado == "A" || (estado == "C") == cobrado) return TResultadoDocumento::OTRO_ESTADO;
  cobrar(recibo, cobrado);
  cobro.escribir(recibo);
  if (factura && factura.texto("Estado") != "A" &&
      (cobrado ? cobrados_todos(codigo) : factura.texto("Estado") == "C")) {
    factura.poner("Estado", cobrado ? "C" : "L");
    cobro.escribir(factura);
  }
  cobro.confirmar();
  return TResultadoDocumento::HECHO;
}

void BorrarRecibos(const QList<TClaveRecibo>& recibos, QList<TClaveRecibo>& borrados)
{
  TOperacion borrado({rrec});
  QList<TRegistro> quitados;
  for (const TClaveRecibo& clave : recibos) {
    const TRegistro recibo(rrec, {{"Código Factura", clave.first}, {"Fracción", clave.second}});
    if (recibo && RegistroEnUso(recibo)) continue;
    borrados << clave;
    if (recibo) quitados << recibo;
  }
  if (!quitados.isEmpty()) borrado.quitar(quitados);
  borrado.confirmar();
}

QString MotivoDocumento(TResultadoDocumento resultado, TClaseDocumento clase)
{
  const bool albaran = clase == TClaseDocumento::ALBARAN;
  switch (resultado) {
    case TResultadoDocumento::HECHO:
      break;
    case TResultadoDocumento::NO_ESTA:
      return St(10120) + u'.';
    case TResultadoDocumento::EN_USO:
      return St(10681);
    case TResultadoDocumento::OTRO_ESTADO:
      return "Its state has changed meanwhile.";
    case TResultadoDocumento::NUMERO_NO_VALIDO:
      return St(albaran ? 10456 : 10457);
    case TResultadoDocumento::NUMERO_USADO:
      return St(albaran ? 10458 : 10459);
    case TResultadoDocumento::YA_INCLUIDO:
      return "Another document has included this meanwhile, or it was changed. Nothing has been created.";
    case TResultadoDocumento::SIN_LINEAS:
      return "There is nothing to include.";
    case TResultadoDocumento::DEMASIADAS_LINEAS:
      return St(10447) + St(albaran ? 10636 : 10641) + QStringLiteral(" (%1).").arg(maximo_lineas_documento);
    case TResultadoDocumento::DEMASIADOS_PLAZOS:
      return QStringLiteral("There can be no more than %1 due dates.").arg(maximo_plazos);
  }
  return {};
}
