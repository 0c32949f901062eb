#include "shell/estado_empresa.h"

#include "admin/permisos.h"
#include "admin/registros_estado.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

constexpr int meses_mostrados = 12;
constexpr int muchos = 200;            // more are not told one by one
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

// Those in one of the states that the user may see: whose they are, only the records tell.
template <class F>
tcuenta contar_visibles(trelacion r, const QString& estados, F&& cuenta)
{
  const QByteArray letras = estados.toLatin1();
  const int estado = indice_parte_relacion_por_nombre(r, "Estado");
  const TCursorGuardado cursor(r);
  TVisibles visibles(r);
  tcuenta total;
  try {
    RecorrerRegistros(r, RegistrosEnEstado(r, letras), 0, [&](int, const tvalor& v) {
      if (!v.vacio(estado) && letras.contains(v.bytes(estado)) && visibles.Ve(v) && cuenta(v)) ++total.numero;
    });
  } catch (const ErrorES& error) {
    d_track("Suc cifra " + error.mensaje());
    total.leida = false;
  }
  return total;
}

tcuenta contar_trabajos(const QString& estados)
{
  if (!usuario_solo_sus_clientes)
    if (const auto cuenta = contar_por_indices(estados)) return *cuenta;
  const int numero = indice_parte_relacion_por_nombre(rot, "Nº OT"),
            conjunto = indice_parte_relacion_por_nombre(rot, "Conjunto nº");
  QSet<QString> conjuntos;
  tcuenta total = contar_visibles(rot, estados, [&](const tvalor& v) {
    if (textoae(v.texto(numero)) >= primera_copia_de_trabajo) return false;
    const QString c = v.texto(conjunto);
    if (!c.isEmpty() && conjuntos.contains(c)) return false;
    conjuntos.insert(c);
    return true;
  });
  total.superada = !usuario_solo_sus_clientes && total.numero > muchos;
  return total;
}

tcuenta contar_recibos()
{
  tcuenta total;
  const auto contar = [&](QByteArrayView letra, int) { total.numero += letra == "E"; };
  if (usuario_solo_sus_clientes || !r_recorrer_claves(rrec, indice_parte_relacion_por_nombre(rrec, "Estado"), contar))
    total = contar_visibles(rrec, "E", [](const tvalor&) { return true; });
  total.superada = total.numero > muchos;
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
