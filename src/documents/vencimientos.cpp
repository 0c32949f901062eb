#include "documents/vencimientos.h"

#include "common/Txt.h"

namespace
{
void poner_pagado(const TVencimientos& clase, TRegistro& vencimiento, bool si)
{
  vencimiento.poner("Estado", si ? clase.pagado : "E");
  vencimiento.poner(clase.abonado, si ? vencimiento.texto("Importe") : QStringLiteral("0"));
}

// What they say of their terms: "Receipt 30 60 days. 5 20".
QString descripcion_plazos(const TRegistro& documento)
{
  QString texto = documento.texto("Descripción");
  if (texto.isEmpty()) return texto;
  if (const QString dias = documento.texto("Vencimiento"); !dias.isEmpty())
    texto += u' ' + (texto.back() > u'Z' ? minusculas(dias) : dias);
  if (const QString dias = documento.texto("Dias pago"); !dias.isEmpty()) texto += QStringLiteral(". ") + dias;
  return texto.left(maximo_longitud_parte);
}

double suma(const QList<TRegistro>& vencimientos, const char* parte)
{
  double total = 0;
  for (const TRegistro& v : vencimientos) total += v.numero(parte);
  return RedondearImporte(total);
}

QStringList textos_fechas(std::vector<QDate> fechas)
{
  std::ranges::sort(fechas);
  QStringList textos;
  for (const QDate& fecha : fechas) textos << FechaAInterfaz(fecha.toString(QStringLiteral("dd/MM/yyyy")));
  return textos;
}

QStringList fechas_plazos(const TDocumentoComercial& doc)
{
  std::vector<QDate> fechas;
  for (const TPlazoPago& plazo : doc.Plazos().value_or(std::vector<TPlazoPago>())) fechas.push_back(plazo.fecha);
  return textos_fechas(fechas);
}

double por_pagar(const TDocumentoComercial& doc)
{
  return RedondearImporte(doc.importes.total - textoan(quitar_blancos(doc.anticipo)));
}
}

// ---- What the user learns ----

QString TVencimientos::Diferencia(const TDocumentoComercial& doc, bool con_fechas) const
{
  QList<TRegistro> suyos = De(doc.codigo);
  suyos.removeIf([](const TRegistro& v) { return v.texto("Estado") == "A"; });
  if (suyos.isEmpty()) return {};
  TDocumentoComercial d = doc;
  if (d.clase == TClaseDocumento::PEDIDO) d.fecha = suyos.first().texto("Fecha Emisión");  // the day of the receipt
  std::vector<QDate> fechas;
  for (const TRegistro& v : std::as_const(suyos))
    fechas.push_back(QDate::fromString(v.texto("Fecha Vencimiento"), QStringLiteral("d/M/yyyy")));
  const QStringList vencen = textos_fechas(fechas), vencerian = fechas_plazos(d);
  const double importe = suma(suyos, "Importe"), movido = suma(suyos, abonado);
  QStringList diferencias;
  if (importe != por_pagar(d))
    diferencias << QStringLiteral("at %1 of %2").arg(realat_total(importe), realat_total(por_pagar(d)));
  if (con_fechas && !vencerian.isEmpty() && vencen != vencerian)
    diferencias << QStringLiteral("due on %1 instead of %2").arg(vencen.join(", "), vencerian.join(", "));
  if (diferencias.isEmpty()) return {};
  const QString quedan = QStringLiteral("the %1 stay %2. ").arg(palabras.todos, diferencias.join(", "));
  const QString causa = movido != 0 ? QStringLiteral("%1 %2, so ").arg(realat_total(movido), palabras.movido) + quedan
                                    : 'T' + quedan.mid(1);
  return causa + (HayDinero(doc.codigo) ? QStringLiteral("Correct them on their cards.")
                                        : palabras.otra_vez + QStringLiteral(" That makes them anew."));
}

QString TVencimientos::DiferenciaAlPagar(const TDocumentoComercial& doc) const
{
  const bool se_hacen_otros = doc.estado == "E" && !HayDinero(doc.codigo);
  return se_hacen_otros ? QString() : Diferencia(doc, false);
}

QString TVencimientos::TrasCambio(const TDocumentoComercial& antes, const TDocumentoComercial& ahora) const
{
  const bool otro_estado = ahora.estado != antes.estado,
             recibido = ahora.estado == "C" || ahora.estado == documento_abierto;
  QList<TRegistro> abiertos = De(ahora.codigo);
  const bool hay = !abiertos.isEmpty();
  abiertos.removeIf([this](const TRegistro& v) { return v.texto("Estado") == pagado || v.texto("Estado") == "A"; });
  if (ahora.estado == documento_pagado) {
    const double falta = RedondearImporte(suma(abiertos, "Importe") - suma(abiertos, abonado));
    if (!otro_estado) return {};
    const QString faltan =
        falta == 0
            ? QString()
            : QStringLiteral("%1 of its %2 is not %3 yet. ").arg(realat_total(falta), palabras.todos, palabras.pagado);
    return (faltan + Diferencia(ahora, false)).trimmed();  // a line added with the same OK is in none of them
  }
  const bool se_hacen = !fechas_plazos(ahora).isEmpty();
  if (!hay && antes.estado == documento_pagado && por_pagar(antes) != 0 && se_hacen)  // a sale for cash
    return QStringLiteral("%1 %2 already, without %3. Once they are made, mark them as %4.")
        .arg(realat_total(por_pagar(antes)), palabras.movido, palabras.todos, palabras.pagado);
  if (!recibido) return {};
  if (!hay)
    return (otro_estado || por_pagar(antes) == 0) && por_pagar(ahora) != 0 && se_hacen
               ? QStringLiteral("No %1 have been made. ").arg(palabras.todos) + palabras.otra_vez
               : QString();
  const bool otros_plazos = por_pagar(ahora) != por_pagar(antes) || fechas_plazos(ahora) != fechas_plazos(antes);
  // Who only takes a payment back may have agreed on other dates.
  return otro_estado || otros_plazos ? Diferencia(ahora, otros_plazos || antes.estado != documento_pagado) : QString();
}

QString TVencimientos::YaPagado(const QList<TRegistro>& vencimientos) const
{
  const double movido = suma(vencimientos, abonado);
  return movido == 0 ? QString() : QStringLiteral(" %1 of it has been %2.").arg(realat_total(movido), palabras.pagado);
}

// ---- One by one, and with their document ----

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
    const QString antes = doc.texto("Estado");
    doc.poner("Estado", si ? documento_pagado : documento_abierto);
    pago.escribir(doc);
    al_seguir(pago, LeerDocumento(doc), antes);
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
    nuevo.poner("Descripción", descripcion_plazos(doc));
    nuevo.poner("Estado", "E");
    completar(nuevo);
    operacion.anadir(nuevo);
  }
}

void TVencimientos::PagarTodos(TOperacion& operacion, const QString& codigo_documento) const
{
  for (TRegistro& vencimiento : De(codigo_documento)) {
    if (vencimiento.texto("Estado") == pagado) continue;  // with what really came, which may have been less
    poner_pagado(*this, vencimiento, true);
    operacion.escribir(vencimiento);
  }
}

void TVencimientos::Quitar(TOperacion& operacion, const QString& codigo_documento) const
{
  QList<TRegistro> vencimientos = De(codigo_documento);
  if (!vencimientos.isEmpty()) operacion.quitar(vencimientos);
}
