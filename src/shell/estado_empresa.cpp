#include "shell/estado_empresa.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

constexpr int meses_mostrados = 12;
constexpr int antiguas_seguidas = 50;  // invoices older than that in a row: the rest is older too

// A figure stands as long as its tables do, and for one user: every window that is closed asks for all of them.
template <class T>
class TFigura
{
public:
  template <class F>
  const T& Leer(std::initializer_list<trelacion> tablas, F leer)
  {
    QString sello = QDate::currentDate().toString(Qt::ISODate);
    if (usuario_solo_sus_clientes) sello += u'|' + codigo_agente_usuario;
    bool firmes = true;
    for (const trelacion r : tablas) {
      const quint64 generacion = r_generacion_firme(r);
      firmes = firmes && generacion != 0;
      sello += u'|' + QString::number(generacion);
    }
    if (firmes && sello == m_sello) return m_valor;
    m_sello.clear();  // also when reading throws
    m_valor = leer();
    if (firmes) m_sello = sello;
    return m_valor;
  }
  void Olvidar() { m_sello.clear(); }

private:
  T m_valor;
  QString m_sello;
};

tcuenta contada(TFigura<tcuenta>& figura, std::initializer_list<trelacion> tablas, const std::function<tcuenta()>& leer)
{
  const tcuenta cuenta = figura.Leer(tablas, leer);
  if (!cuenta.leida) figura.Olvidar();
  return cuenta;
}

// The jobs in one of the states, by the indexes of the work orders alone. None: they do not tell.
std::optional<tcuenta> contar_por_indices(const QString& estados)
{
  constexpr int muchos = 200;  // in one state
  const auto recorrer = [](const QString& parte, const auto& tratar) {
    return r_recorrer_claves(rot, indice_parte_relacion_por_nombre(rot, parte), tratar);
  };
  const QByteArray letras = estados.toLatin1();
  QSet<int> ordenes;
  QHash<char, int> en_estado;
  bool superada = false;
  const bool leidos = recorrer("Estado", [&](QByteArrayView letra, int orden) {
    if (superada || !letras.contains(letra)) return;
    ordenes.insert(orden);
    superada = ++en_estado[letra.front()] > muchos;
  });
  if (!leidos) return {};
  if (superada) return tcuenta{.superada = true};
  QSet<QByteArray> conjuntos;
  const auto contar_una_vez = [&](QByteArrayView conjunto, int orden) {
    if (!ordenes.contains(orden)) return;
    const QByteArray c = conjunto.toByteArray();
    if (conjuntos.contains(c)) ordenes.remove(orden);
    conjuntos.insert(c);
  };
  const auto quitar_copia = [&](QByteArrayView numero, int orden) {
    if (numero.toInt() >= primera_copia_de_trabajo) ordenes.remove(orden);
  };
  if (!recorrer("Nº OT", quitar_copia) || !recorrer("Conjunto nº", contar_una_vez)) return {};
  return tcuenta{.numero = int(ordenes.size())};
}

// Those that the user may see, through a copy that gives up when there are too many.
tcuenta contar_trabajos(const QString& estados)
{
  if (!usuario_solo_sus_clientes)
    if (const auto cuenta = contar_por_indices(estados)) return *cuenta;
  trelacion copia = 0;
  bool ok;
  copia_limitada_200 = !usuario_solo_sus_clientes;  // those of other agents would count as well
  r_copiar_por_valor_parte_incluye(copia, rot, "Estado", estados, ok);
  const auto fin = qScopeGuard([&] {
    if (copia > 0) r_eliminar(copia);
  });
  tcuenta total;
  total.superada = copia_limite_superado;
  total.leida = ok;
  if (!ok || total.superada) return total;
  const int numero = indice_parte_relacion_por_nombre(rot, "Nº OT"),
            conjunto = indice_parte_relacion_por_nombre(rot, "Conjunto nº");
  TVisibles visibles(rot);
  QSet<QString> conjuntos;
  Recorrer(copia, [&](const tvalor& v) {
    if (textoae(v.texto(numero)) >= primera_copia_de_trabajo || !visibles.Ve(v)) return;
    const QString c = v.texto(conjunto);
    if (!c.isEmpty() && conjuntos.contains(c)) return;
    conjuntos.insert(c);
    ++total.numero;
  });
  return total;
}

// By the index, or from the last one on where each has to be seen: those that are open are among the last.
tcuenta contar_recibos()
{
  constexpr int muchos = 200;
  const int estado = indice_parte_relacion_por_nombre(rrec, "Estado");
  if (!usuario_solo_sus_clientes) {
    int abiertos = 0;
    const auto contar = [&](QByteArrayView letra, int) { abiertos += letra == "E"; };
    if (r_recorrer_claves(rrec, estado, contar)) return {.numero = abiertos, .superada = abiertos > muchos};
  }
  const TCursorGuardado cursor(rrec);
  TVisibles visibles(rrec);
  tcuenta total;
  const int recibos = r_cardinal(rrec);
  if (recibos == 0) return total;
  r_apuntar_ultimo_valor(rrec);
  r_reset_en_valor_apuntado(rrec, estado);
  tvalor v;
  int leidos = 0;
  for (; leidos < recibos && !total.superada && r_leer_anterior_valor(rrec, v); ++leidos) {
    total.numero += v.texto(estado) == u"E" && visibles.Ve(v);
    total.superada = total.numero > muchos;
  }
  r_close(rrec);
  total.leida = total.superada || leidos >= std::min(recibos, r_cardinal(rrec));
  return total;
}

QList<tmes_facturado> leer_facturacion(bool& leida)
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
  r_reset_en_valor_apuntado(rfa, std::max({fecha, estado, base}));
  for (int i = 0; i < numero && antiguas < antiguas_seguidas && r_leer_anterior_valor(rfa, v); ++i) {
    const QDate dia = QDate::fromString(texto_fecha_a_aaaammdd(v.texto(fecha)).replace(u' ', u'0'), "yyyyMMdd");
    const int mes = (dia.year() - primero.year()) * 12 + dia.month() - primero.month();
    antiguas = dia.isValid() && mes < 0 ? antiguas + 1 : 0;
    if (dia.isValid() && mes >= 0 && mes < meses_mostrados && v.texto(estado) != QStringLiteral("A"))
      meses[mes].importe += textoan(v.texto(base));
  }
  r_close(rfa);
  leida = !r_fallo(rfa);
  return meses;
}

}

tcuenta ContarTrabajos(const QString& estados)
{
  static QHash<QString, TFigura<tcuenta>> figuras;
  return contada(figuras[estados], {rot}, [&] { return contar_trabajos(estados); });
}

tcuenta ContarRecibosPendientes()
{
  static TFigura<tcuenta> figura;
  // Whose customer it is tells his card.
  return contada(figura, {rrec, usuario_solo_sus_clientes ? rcl : rrec}, contar_recibos);
}

const QList<tmes_facturado>& FacturacionUltimosMeses()
{
  static TFigura<QList<tmes_facturado>> figura;
  bool leida = true;
  const auto& meses = figura.Leer({rfa}, [&] { return leer_facturacion(leida); });
  if (!leida) figura.Olvidar();
  return meses;
}
