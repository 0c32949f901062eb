#include "reports/riesgo.h"

#include "admin/admin.h"
#include "estimation/pru.h"
#include "estimation/registros.h"

using namespace Qt::StringLiterals;

namespace
{
// What `importe` says of the customer's records, without those in one of the states given.
template <class F>
double sumar_pendiente(trelacion r, const QString& cliente, const QString& saldados, F&& importe)
{
  const int parte_cliente = indice_parte_relacion_por_nombre(r, u"Código Cliente"_s),
            parte_estado = indice_parte_relacion_por_nombre(r, u"Estado"_s);
  double suma = 0;
  Recorrer(r, [&](const tvalor& v) {
    const QString estado = v.texto(parte_estado);
    const bool saldado = !estado.isEmpty() && saldados.contains(estado, Qt::CaseInsensitive);
    if (!saldado && misma_clave(v.texto(parte_cliente), cliente)) suma += importe(v);
    return true;
  });
  return suma;
}

QString con_moneda(const QString& importe)
{
  return PonerSimboloMoneda(texto_numero_a_puntos(importe));
}

// "Is exceeded in 500,00 € (50%) the maximum risk assigned to the customer (1.000 €)" behind its first words.
QString texto_exceso(double exceso, const QString& maximo)
{
  const double limite = textoan(maximo);
  QString texto = con_moneda(realat_total(exceso));
  if (limite > 0) texto += u" ("_s + QString::number(std::nearbyint(exceso / limite * 100)) + u"%)"_s;
  return u' ' + texto + u' ' + St(905) + u" ("_s + con_moneda(maximo) + u')';
}
}

double RiesgoCliente(const QString& codigo)
{
  const int importe = indice_parte_relacion_por_nombre(rrec, u"Importe"_s),
            cobrado = indice_parte_relacion_por_nombre(rrec, u"Importe Cobrado"_s),
            neto = indice_parte_relacion_por_nombre(rot, u"TOTAL NETO"_s);
  // Charged or cancelled receipts are not owed; billed orders have their receipts.
  return sumar_pendiente(rrec, codigo, u"CA"_s,
                         [&](const tvalor& v) { return textoan(v.texto(importe)) - textoan(v.texto(cobrado)); }) +
         sumar_pendiente(rot, codigo, u"F"_s, [&](const tvalor& v) { return textoan(v.texto(neto)); });
}

bool RiesgoAceptable(const QString& cliente, double importe)
{
  apuntar_sin_reintento = true;
  const QString maximo = r_valor_parte_por_valor_parte_igual(rcl, u"Código"_s, cliente, u"Riesgo Maximo"_s).trimmed();
  if (textoan(maximo) == 0 && maximo != u"0") return true;  // no limit
  double exceso = 0;
  try {
    exceso = redondear(RiesgoCliente(cliente) + importe - textoan(maximo), decimales_totales);
  } catch (const ErrorES&) {
    d_track(u"Eve A0921232"_s);
  }
  if (exceso <= 0) return true;
  if (riesgo_permitir == u'S' || (riesgo_permitir == u'A' && usuario_administrador))
    return h_pregunta(St(907), St(907), St(908) + texto_exceso(exceso, maximo) + u". "_s + St(906));
  h_mensaje_key(St(904) + texto_exceso(exceso, maximo) + u'.');
  return false;
}
