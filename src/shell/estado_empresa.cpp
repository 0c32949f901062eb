#include "shell/estado_empresa.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

constexpr int meses_mostrados = 12;
constexpr int antiguas_seguidas = 50;  // invoices older than that in a row: the rest is older too

// The records in one of the states that the user may see, through a copy that gives up when there are too many.
template <class F>
tcuenta contar(trelacion r, const QString& estados, F&& cuenta)
{
  trelacion copia = 0;
  bool ok;
  copia_limitada_200 = !usuario_solo_sus_clientes;  // those of other agents would count as well
  r_copiar_por_valor_parte_incluye(copia, r, "Estado", estados, ok);
  tcuenta total;
  total.superada = copia_limite_superado;
  total.leida = ok;
  TVisibles visibles(r);
  if (ok && !total.superada) Recorrer(copia, [&](const tvalor& v) { total.numero += visibles.Ve(v) ? cuenta(v) : 0; });
  if (copia > 0) r_eliminar(copia);
  return total;
}

QList<tmes_facturado> leer_facturacion()
{
  const QDate hoy = QDate::currentDate();
  const QDate primero = QDate(hoy.year(), hoy.month(), 1).addMonths(1 - meses_mostrados);
  QList<tmes_facturado> meses;
  for (int i = 0; i < meses_mostrados; ++i) meses += {primero.addMonths(i)};

  const int fecha = indice_parte_relacion_por_nombre(rfa, "Fecha Emisión"),
            estado = indice_parte_relacion_por_nombre(rfa, "Estado"),
            base = indice_parte_relacion_por_nombre(rfa, "Base Imponible");
  const int numero = r_cardinal(rfa);
  if (numero == 0) return meses;
  tvalor v;
  int antiguas = 0;
  r_apuntar_ultimo_valor(rfa);
  r_reset_en_valor_apuntado(rfa);
  for (int i = 0; i < numero && antiguas < antiguas_seguidas && r_leer_anterior_valor(rfa, v); ++i) {
    const QDate dia = QDate::fromString(texto_fecha_a_aaaammdd(v.texto(fecha)).replace(u' ', u'0'), "yyyyMMdd");
    const int mes = (dia.year() - primero.year()) * 12 + dia.month() - primero.month();
    antiguas = dia.isValid() && mes < 0 ? antiguas + 1 : 0;
    if (dia.isValid() && mes >= 0 && mes < meses_mostrados && v.texto(estado) != QStringLiteral("A"))
      meses[mes].importe += textoan(v.texto(base));
  }
  r_close(rfa);
  return meses;
}

}

tcuenta ContarTrabajos(const QString& estados)
{
  const int numero = indice_parte_relacion_por_nombre(rot, "Nº OT"),
            conjunto = indice_parte_relacion_por_nombre(rot, "Conjunto nº");
  QSet<QString> conjuntos;
  return contar(rot, estados, [&](const tvalor& v) {
    if (textoae(v.texto(numero)) >= primera_copia_de_trabajo) return 0;
    const QString c = v.texto(conjunto);
    if (c.isEmpty()) return 1;
    const bool visto = conjuntos.contains(c);
    conjuntos.insert(c);
    return visto ? 0 : 1;
  });
}

tcuenta ContarRecibosPendientes()
{
  return contar(rrec, "E", [](const tvalor&) { return 1; });
}

const QList<tmes_facturado>& FacturacionUltimosMeses()
{
  static QList<tmes_facturado> meses;
  static quint64 generacion = 0;
  static QDate leida;
  const quint64 actual = r_generacion(rfa);
  if (meses.isEmpty() || actual != generacion || leida != QDate::currentDate()) {
    meses = leer_facturacion();
    generacion = actual;
    leida = QDate::currentDate();
  }
  return meses;
}
