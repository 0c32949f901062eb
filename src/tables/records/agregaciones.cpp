// Sums, counts and extremes.
#include "tables/records/agregaciones.h"

#include "common/Txt.h"
#include "tables/records/copias.h"
#include "tables/records/partes.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
bool es_numerica(ttipo_parte tipo)
{
  return tipo == ttipo_parte::ENTERO || tipo == ttipo_parte::REAL;
}

bool es_fecha(ttipo_parte tipo)
{
  return tipo == ttipo_parte::FECHA || tipo == ttipo_parte::FECHA_HORA;
}

// Months counted from year 0; -1: no readable date.
int mes_de_fecha(const QString& fecha)
{
  // What follows the first blank is the time, which the month does not need.
  const QString clave = texto_fecha_a_aaaammdd(fecha.section(u' ', 0, 0));
  // The month may be padded with a blank, hence the trimming. March 2024 gives 2024 * 12 + 3 - 1 =
  // 24290, so that consecutive months are consecutive numbers, also from December to January.
  return clave.size() < 6 ? -1 : clave.left(4).toInt() * 12 + clave.mid(4, 2).trimmed().toInt() - 1;
}

// The way back: 24290 % 12 + 1 is 3 and 24290 / 12 is 2024, hence "3/2024".
QString texto_mes(int mes)
{
  return QString::number(mes % 12 + 1) + u'/' + QString::number(mes / 12);
}

// One group of records: a single record keeps its texts as they are.
struct tgrupo {
  QString valor;
  int registros = 0;
  QStringList textos;
  QList<double> sumas;

  // The first record only leaves its texts; the second turns them into the first sums before its
  // own numbers are added. With "10" and then "5", `textos` holds "10", `sumas` starts as 10 and
  // ends as 15. `partes` must be the same list in each call, because the sums go by position.
  void sumar(const tvalor& v, const QList<int>& partes)
  {
    if (registros++ == 0) {
      for (int parte : partes) textos << v.texto(parte);
      return;
    }
    if (sumas.isEmpty())
      for (const QString& texto : std::as_const(textos)) sumas << textoan(texto);
    for (int i = 0; i < partes.size(); i++) sumas[i] += textoan(v.texto(partes[i]));
  }

  tvalor registro() const
  {
    tvalor v;
    v.poner(1, valor);
    // The group's value takes part 1 and the sums follow from part 2, so the new relation must
    // list its parts in that order. With one record `sumas` is still empty and must not be read.
    for (int i = 0; i < textos.size(); i++) v.poner(i + 2, registros == 1 ? textos[i] : realat_limpio(sumas[i]));
    return v;
  }
};

// Remembers the group of each spelling of a value, so that a value is worked out only the first time it comes.
class TGrupos
{
public:
  // clave: what makes values equal; none: the value belongs to no group.
  template <typename Clave>
  tgrupo* de(const QByteArray& escrito, Clave clave)
  {
    auto conocido = m_por_escrito.constFind(escrito);
    if (conocido == m_por_escrito.constEnd()) {
      const std::optional<QByteArray> k = clave();
      // -1 is remembered as well, so a spelling without a group is not worked out again.
      int grupo = -1;
      if (k) {
        auto lugar = m_por_clave.constFind(*k);
        if (lugar == m_por_clave.constEnd()) {
          lugar = m_por_clave.insert(*k, int(lista.size()));
          lista.emplace_back();
        }
        grupo = *lugar;
      }
      // The key gets bytes of its own, because it stays in the hash after the record behind
      // `escrito` has been replaced.
      conocido = m_por_escrito.insert(QByteArray(escrito.constData(), escrito.size()), grupo);
    }
    // The pointer holds until the next new group, when `lista` may move its elements; use it at
    // once and do not keep it.
    return *conocido < 0 ? nullptr : &lista[size_t(*conocido)];
  }

  std::vector<tgrupo> lista;

private:
  QHash<QByteArray, int> m_por_escrito, m_por_clave;
};

void traza(const QString& codigo, const QString& detalle = {})
{
  d_track(codigo);
  if (!detalle.isEmpty()) d_track(detalle);
}

// Turns the names into part numbers. `trazas` needs three codes: for names that cannot be
// resolved, for an empty list and for a first part that is not numeric.
bool partes_de_suma(trelacion r, const QString& nombres, QList<int>& partes, const QStringList& trazas)
{
  int cuantas = 0;
  bool ok = false;
  r_sacar_indices_partes(r, nombres.left(LARGO_CORTO), partes, cuantas, ok);
  if (!ok) return traza(trazas[0]), false;
  if (partes.isEmpty()) return traza(trazas[1]), false;
  if (!es_numerica(r_descriptor(r)->parte(partes[0]).tipo)) return traza(trazas[2]), false;
  return true;
}

// A new table on disk with the group's value and its sums, filled from `grupos` in order.
void escribir_grupos(trelacion& nueva, trelacion origen, const QString& partes, const std::vector<tgrupo>& grupos,
                     bool& ok)
{
  r_copiar_vacia_por_nombres_partes(nueva, origen, partes, opcion_ensanchar_partes, ok);
  if (!ok) return;
  tdescriptor_relacion& d = *r_descriptor(nueva);
  d.disco = d.binario = true;
  r_rewrite(nueva);
  for (const tgrupo& grupo : grupos) {
    // The first record that cannot be written ends the loop; the relation is left for the caller
    // to remove, with `ok` false.
    r_write_valor(nueva, grupo.registro(), ok);
    if (!ok) break;
  }
  r_close(nueva);
  ok = ok && !r_fallo(nueva);
  r_apuntar_primer_valor(nueva);
}

// Expects the month's number as text in each `valor` and returns the groups by date, with "m/yyyy"
// there instead. Groups for 24290 and 24292 give "3/2024", "4/2024" and "5/2024", the middle one
// made here.
std::vector<tgrupo> todos_los_meses(std::vector<tgrupo>& grupos, int partes)
{
  QMap<int, tgrupo*> por_mes;
  for (tgrupo& grupo : grupos) por_mes[grupo.valor.toInt()] = &grupo;
  std::vector<tgrupo> meses;
  if (por_mes.isEmpty()) return meses;
  for (int mes = por_mes.firstKey(); mes <= por_mes.lastKey(); mes++) {
    tgrupo vacio;
    // Counted as one record so that registro() takes the empty texts; with 0 it would read sums
    // that do not exist.
    vacio.registros = 1;
    vacio.textos = QStringList(partes, QString());
    meses.push_back(por_mes.contains(mes) ? *por_mes[mes] : vacio);
    meses.back().valor = texto_mes(mes);
  }
  return meses;
}

void extremo_parte(trelacion r, const QString& parte, QString& valor, bool minimo_pedido)
{
  if (!r_creada(r)) return traza(minimo_pedido ? u"Eve 93270"_s : u"Eve 93440"_s);
  valor.clear();
  const int numero = indice_parte_relacion_por_nombre(r, parte);
  if (numero == 0) return traza(minimo_pedido ? u"Eve 49443"_s : u"Eve 43385"_s);
  const ttipo_parte tipo = r_descriptor(r)->parte(numero).tipo;

  // What the caller gets if no record beats the start, as in an empty table: character 255 for the
  // minimum, 0 for the maximum.
  valor = QChar(char16_t(minimo_pedido ? 0xFF : 0));
  double mejor_numero = minimo_pedido ? 9e30 : -9e30;
  QByteArray mejor_clave = es_fecha(tipo) ? QByteArray(minimo_pedido ? "99991231" : "0000 1 1")
                                          : QByteArray(1, minimo_pedido ? char(0xFF) : '\0');
  // Strict comparison: among equal values the first one read stays, in the spelling of its record.
  const auto gana = [&](const auto& nuevo, auto& mejor) {
    if (!(minimo_pedido ? nuevo < mejor : nuevo > mejor)) return false;
    mejor = nuevo;
    return true;
  };
  r_recorrer(r, St(10083), [&](int, const tvalor& v) {
    QString texto = v.texto(numero);
    if (es_numerica(tipo)
            ? gana(textoan(texto), mejor_numero)
            : gana(es_fecha(tipo) ? texto_fecha_hora_a_aammddhhmm(texto).toLatin1() : TextoABytes(texto), mejor_clave))
      valor = texto;
    return true;
  });
}
}  // namespace

void r_apl_partir_y_sumar_por_periodo(trelacion& nueva, trelacion origen, const QString& parte_fecha,
                                      const QString& partes_suma, int, bool& ok)
{
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return traza(u"Eve 33418"_s);
  if (r_vacia(origen)) {
    traza(u"Suc 77374"_s);
    ok = true;
    return;
  }
  const int fecha = indice_parte_relacion_por_nombre(origen, parte_fecha);
  if (fecha == 0) return traza(u"Eve 66548"_s, parte_fecha);
  if (!es_fecha(r_descriptor(origen)->parte(fecha).tipo)) return traza(u"Eve 65330"_s);
  QList<int> partes;
  if (!partes_de_suma(origen, partes_suma, partes, {u"Eve 127702"_s, u"Eve 224338"_s, u"Eve 6124338"_s})) return;

  TGrupos grupos;
  const bool leido = r_recorrer(origen, St(10083), [&](int, const tvalor& v) {
    int mes = -1;
    tgrupo* grupo = grupos.de(v.bytes(fecha), [&] {
      mes = mes_de_fecha(v.texto(fecha));
      return mes < 0 ? std::nullopt : std::optional(QByteArray::number(mes));
    });
    if (!grupo) return true;  // no date, or none that can be read
    // A group without records was made in this very call, so the lambda has run and `mes` is set;
    // for a spelling already known it would still be -1.
    if (grupo->registros == 0) grupo->valor = QString::number(mes);
    grupo->sumar(v, partes);
    return true;
  });
  if (!leido) return traza(u"Eve 54353"_s);
  escribir_grupos(nueva, origen, parte_fecha + separador_partes + partes_suma,
                  todos_los_meses(grupos.lista, int(partes.size())), ok);
  if (!ok) traza(u"Eve 99370"_s);
}

void r_apl_partir_y_sumar_por_valor_parte(trelacion& nueva, trelacion origen, const QString& parte,
                                          const QString& partes_suma, bool& ok)
{
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return traza(u"Eve 65418"_s);
  const int numero = indice_parte_relacion_por_nombre(origen, parte);
  if (numero == 0) return traza(u"Eve 55230"_s);
  QList<int> partes;
  if (!partes_de_suma(origen, partes_suma, partes, {u"Eve 427702"_s, u"Eve 224338"_s, u"Eve 624338"_s})) return;

  const ttipo_parte tipo = r_descriptor(origen)->parte(numero).tipo;
  TGrupos grupos;
  const bool leido = r_recorrer(origen, St(10083), [&](int, const tvalor& v) {
    // clave_igualdad decides by the part's type which spellings belong together; the group shows
    // the first one met, and the groups come out in the order in which they first appeared.
    tgrupo* grupo = grupos.de(v.bytes(numero), [&] { return clave_igualdad(v.texto(numero), tipo); });
    if (grupo->registros == 0) grupo->valor = v.texto(numero);
    grupo->sumar(v, partes);
    return true;
  });
  if (!leido) return traza(u"Eve 54353"_s);
  escribir_grupos(nueva, origen, parte + separador_partes + partes_suma, grupos.lista, ok);
  if (!ok) traza(u"Eve 63520"_s);
}

void r_apl_partir_y_contar_por_valor_parte(trelacion& nueva, trelacion origen, const QString& parte,
                                           const QString& parte_cuenta, bool& ok)
{
  ok = false;
  nueva = 0;
  if (!r_creada(origen)) return traza(u"Eve 65418"_s);
  const int numero = indice_parte_relacion_por_nombre(origen, parte);
  const int cuenta = indice_parte_relacion_por_nombre(origen, parte_cuenta);
  if (numero == 0 || cuenta == 0) return traza(u"Eve 55230"_s);

  const ttipo_parte tipo = r_descriptor(origen)->parte(numero).tipo;
  TGrupos grupos;
  const bool leido = r_recorrer(origen, St(10083), [&](int, const tvalor& v) {
    tgrupo* grupo = grupos.de(v.bytes(numero), [&] { return clave_igualdad(v.texto(numero), tipo); });
    if (grupo->registros++ == 0) grupo->valor = v.texto(numero);
    return true;
  });
  if (!leido) return traza(u"Eve 53454"_s);
  // The result has the source's own parts, with just these two filled in.
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return traza(u"Eve 63520"_s);
  r_rewrite(nueva);
  for (const tgrupo& grupo : grupos.lista) {
    tvalor v;
    v.poner(cuenta, QString::number(grupo.registros));
    // Put after the count: should both names mean the same part, the value is what stays.
    v.poner(numero, grupo.valor);
    r_write_valor(nueva, v, ok);
    if (!ok) break;
  }
  r_close(nueva);
  if (!ok) traza(u"Eve 45347"_s);
  r_apuntar_primer_valor(nueva);
}

double r_suma_parte(trelacion r, const QString& parte)
{
  // 0 is also the answer for a relation that does not exist or a part that is not found; only the
  // trace tells them apart from a true sum of 0.
  if (!r_creada(r)) return traza(u"Eve 93470"_s), 0;
  if (r_vacia(r)) return 0;
  const int numero = indice_parte_relacion_por_nombre(r, parte);
  if (numero == 0) {
    traza(u"Eve 49485"_s, parte);
    d_track(r_descriptor(r)->nombre);
    return 0;
  }
  double suma = 0;
  r_recorrer(r, St(10083), [&](int, const tvalor& v) {
    suma += textoan(v.texto(numero));
    return true;
  });
  return suma;
}

void r_minimo_parte(trelacion r, const QString& parte, QString& valor)
{
  extremo_parte(r, parte, valor, true);
}

void r_maximo_parte(trelacion r, const QString& parte, QString& valor)
{
  extremo_parte(r, parte, valor, false);
}
