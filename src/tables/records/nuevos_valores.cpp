/*
 * Fills a new record part by part from the system clock, the part's default or the record before
 * it, and translates the keywords of definitions to and from their enumerations. The keyword
 * tables are indexed by the numeric value of the enumeration, so both must keep the same order. An
 * unknown keyword is reported and replaced by a usable value. The previous record is whichever one
 * the relation points at, so callers have to place the pointer first.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// What a new record starts with; the keywords of definitions.

static const std::array<QString, 9> nombres_tipos = {
    "entero", "real", "caracteres", "fecha", "hora", "fecha_hora", "dia_semana_hora", "dia_mes", "fichero"};
static const std::array<QString, 4> nombres_valores_iniciales = {"defecto", "anterior", "siguiente", "sistema"};

QString tipos_at(ttipo_parte tipo)
{
  // Only the low seven bits choose the name; a higher bit in the value is ignored.
  const size_t i = size_t(tipo) & 0x7f;
  return i < nombres_tipos.size() ? nombres_tipos[i] : "** Error: tipo parte no definido";
}

ttipo_parte tipos_dt(const QString& texto)
{
  const auto i = std::find(nombres_tipos.begin(), nombres_tipos.end(), mayusculas(texto.left(80)).toLower());
  if (i != nombres_tipos.end()) return ttipo_parte(i - nombres_tipos.begin());
  campana();
  d_track("Eve 77463");
  d_track("[Tipo Erroneo]");
  d_track(texto);
  delay(1000);
  return ttipo_parte::ENTERO;
}

QString valores_iniciales_at(tvalor_inicial valor)
{
  const size_t i = size_t(valor);
  return i < nombres_valores_iniciales.size() ? nombres_valores_iniciales[i] : "** Error: valor inicial no definido";
}

tvalor_inicial valores_iniciales_dt(const QString& texto)
{
  // Unlike the types, these keywords must match in case.
  const auto i = std::find(nombres_valores_iniciales.begin(), nombres_valores_iniciales.end(), texto.left(80));
  if (i != nombres_valores_iniciales.end()) return tvalor_inicial(i - nombres_valores_iniciales.begin());
  campana();
  d_track("Eve: Valor inicial Erroneo " + texto);
  return tvalor_inicial::defecto;
}

// A-0099.B gives A-100.B, OT gives OT2: the number at the end of the part before the first ".".
QString siguiente_numero(const QString& texto)
{
  const QString t = texto.left(maximo_longitud_parte);
  const auto punto = t.indexOf(u'.') < 0 ? t.size() : t.indexOf(u'.');
  // Goes back from the point over the digits; inicio stays at the point when there are none.
  auto inicio = punto;
  while (inicio > 0 && t[inicio - 1] >= u'0' && t[inicio - 1] <= u'9') --inicio;

  // A text without a number counts as number 1, so its successor is 2.
  QString numero = inicio == punto ? "1" : t.mid(inicio, punto - inicio);
  // Adds one on the text itself, so long numbers cannot overflow. Trailing nines become zeros and
  // the digit before them goes up: 0099 turns into 0100 and then loses its leading zero. If all
  // were nines, a 1 goes in front: 999 gives 1000.
  auto i = numero.size();
  while (i > 0 && numero[i - 1] == u'9') numero[--i] = u'0';
  if (i > 0)
    numero[i - 1] = QChar(numero[i - 1].unicode() + 1);
  else
    numero.prepend(u'1');
  while (numero.size() > 1 && numero[0] == u'0') numero.remove(0, 1);
  return t.left(inicio) + numero + t.mid(punto);
}

static QString valor_del_sistema(ttipo_parte tipo)
{
  // Types without a clock value give an empty text, and the part is then left empty.
  switch (tipo) {
    case ttipo_parte::FECHA:
      return tiempo_sistema_dd_mm_aaaa();
    case ttipo_parte::FECHA_HORA:
      return tiempo_sistema_dd_mm_aaaa_hh_mm();
    case ttipo_parte::HORA:
      return tiempo_sistema_hh_mm();
    default:
      return {};
  }
}

// What follows the pointed record.
static void inicializar(trelacion r, tvalor& v, bool hay_anterior)
{
  v = tvalor();
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 288366");
  tvalor anterior;
  // If the previous record cannot be read, parts that depend on it get their defaults, as in an
  // empty table.
  hay_anterior = hay_anterior && r_leer_valor_apuntado(r, anterior);
  for (int i = 1; i <= d->numero_partes(); ++i) {
    auto& parte = d->parte(i);
    QString texto;
    if (parte.valor_inicial == tvalor_inicial::sistema)
      texto = valor_del_sistema(parte.tipo);
    else if (parte.valor_inicial == tvalor_inicial::defecto || !hay_anterior)
      texto = parte.defecto;
    else if (parte.valor_inicial == tvalor_inicial::anterior)
      texto = anterior.texto(i);
    else
      texto = siguiente_numero(anterior.texto(i));
    if (!texto.isEmpty()) v.poner(i, texto.left(parte.longitud));
    // Set for parts left empty too, so the whole record counts as changed.
    parte.modificado = true;
  }
  if (indice_parte_relacion_por_nombre(r, "Registro creado por") > 0) {
    r_evp_por_nombre(v, r, "Registro creado por", usuario_actual);
    r_evp_por_nombre(v, r, "Registro creado el", tiempo_sistema_dd_mm_aaaa_hh_mm());
  }
}

void r_inicializar_valor_pasado(trelacion r, tvalor& v)
{
  // The new record is not in the table yet, so one existing record is enough to have a previous
  // one.
  inicializar(r, v, r_cardinal(r) >= 1);
}

void r_inicializar_valor_apuntado(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 88366");
  // The new record is already in the table and pointed at. The pointer steps back to read the one
  // before it.
  const int nuevo = d->registro;
  r_apuntar_anterior_valor(r);
  tvalor v;
  inicializar(r, v, r_cardinal(r) >= 2);  // itself and another
  // Must come before the replacement, which writes where the pointer stands and would otherwise
  // overwrite the previous record.
  d->registro = nuevo;
  bool ok;
  r_reemplazar_valor_apuntado(r, v, ok);
  if (!ok) d_track("Eve 484248");
}
