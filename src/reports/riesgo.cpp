#include "reports/riesgo.h"

#include "admin/admin.h"
#include "estimation/pru.h"
#include "estimation/registros.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr QStringView ESTADOS_SIN_FACTURAR = u"ARCL";  // of work orders: all but billed

// Charged or cancelled receipts are not owed.
double recibos_pendientes(const QString& cliente)
{
  const auto parte = [](const QString& nombre) { return indice_parte_relacion_por_nombre(rrec, nombre); };
  const int codigo = parte(u"Código Cliente"_s), estado = parte(u"Estado"_s), importe = parte(u"Importe"_s),
            cobrado = parte(u"Importe Cobrado"_s);
  double suma = 0;
  Recorrer(rrec, [&](const tvalor& v) {
    const QString letra = v.texto(estado).toUpper();
    if (letra != u"C"_s && letra != u"A"_s && misma_clave(v.texto(codigo), cliente))
      suma += textoan(v.texto(importe)) - textoan(v.texto(cobrado));
  });
  return suma;
}

// Few of many orders are still to be billed: the index of their states leads to them.
double ordenes_sin_facturar(const QString& cliente)
{
  double suma = 0;
  for (const QChar estado : ESTADOS_SIN_FACTURAR) {
    trelacion ordenes = 0;
    if (!extraer_registros(rot, u"Estado"_s, estado, ordenes)) throw ErrorES(St(901));
    const auto fin = qScopeGuard([&] { r_eliminar(ordenes); });
    Recorrer(ordenes, [&](const tvalor& v) {
      if (misma_clave(r_lvp_por_nombre(v, rot, u"Código Cliente"_s), cliente))
        suma += textoan(r_lvp_por_nombre(v, rot, u"TOTAL NETO"_s));
    });
  }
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
  return recibos_pendientes(codigo) + ordenes_sin_facturar(codigo);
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
