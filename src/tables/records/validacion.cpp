/*
 * Decides whether the text of a part is acceptable. tvalor_parte_valido is the way in: tipo_valido
 * checks the type and may tidy the text, which goes back into the record, and formato_valido then
 * applies mask, enumeration, limits and lookup in another relation, as far as the part's formato
 * names them. The first refusal ends the checks and is traced. Empty text passes before any of
 * this, so these checks never demand a value.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// Checks of a typed value against the type of its part and the checks of its format text.

bool mensaje_si_no_es_numero = false;

bool entero_valido(QString& texto)
{
  // Changes the caller's text even when it is then refused: "1 200" becomes "1200".
  texto = texto.left(maximo_longitud_parte).remove(u' ');
  static const QRegularExpression forma("^[+-]?([0-9]+|(\\$|0[xX])[0-9A-Fa-f]+)$");
  const auto encontrado = forma.match(texto);
  if (!encontrado.hasMatch()) return false;
  // Group 2 is the prefix $ or 0x, captured only for hexadecimal numbers.
  const bool hexadecimal = encontrado.capturedLength(2) > 0;
  QString numero = texto;
  bool cabe = false;
  // "-$1F" becomes "-1F" and is read in base 16 as -31. A number beyond 64 bits matches the form
  // but leaves cabe false.
  numero.remove(QRegularExpression("\\$|0[xX]")).toLongLong(&cabe, hexadecimal ? 16 : 10);
  return cabe;
}

bool rheal_valido(const QString& texto)
{
  QString t = texto.left(maximo_longitud_parte).replace(u',', u'.').remove(u' ');
  // Both signs must stand behind the first character, so "3/4" and "-3/4" go on to the form below
  // and are refused. A mixed fraction that reads as 0 is refused too.
  if (t.indexOf(u'/') > 0 && t.indexOf(u'-') > 0) return textoan(t) != 0;  // 1-3/4
  static const QRegularExpression forma("^[+-]?([0-9]+\\.?[0-9]*|\\.[0-9]+)([eE][+-]?[0-9]+)?$");
  return forma.match(t).hasMatch();
}

bool rheal_valido_o_sufijo(const QString& texto)
{
  QString t = texto.left(maximo_longitud_parte);
  // One sign at most is taken out: "50%" is tested as "50", but "8h%" still has its h and fails.
  for (const QChar sufijo : {u'%', u'h', u'H'})
    if (const auto i = t.indexOf(sufijo); i >= 0) {
      t.remove(i, 1);
      break;
    }
  return rheal_valido(t);
}

static bool caracter_vale(QChar caracter, QChar mascara)
{
  // 9 stands for a digit and X for any character; a character without a case here stands for
  // itself.
  switch (mascara.unicode()) {
    case u'9':
      return caracter >= u'0' && caracter <= u'9';
    case u'X':
      return true;
    case u'Z':
      return caracter >= u'A' && caracter <= u'z';
    default:
      return caracter == mascara;
  }
}

bool mascara_valido(const QString& texto, const QString& mascara)
{
  const QString t = texto.left(maximo_longitud_parte), m = mascara.left(maximo_longitud_parte);
  for (int i = 0; i < t.size() && i < m.size() && m[i] != u'*'; ++i)
    if (!caracter_vale(t[i], m[i])) return false;
  // "99*" accepts "12" and "12abc" but not "1", which is shorter than the 2 places before the
  // star. Without a star at the end the lengths must be equal.
  return m.endsWith(u'*') ? t.size() >= m.size() - 1 : t.size() == m.size();
}

bool fecha_valido(QString& texto)
{
  return !texto_fecha_a_aammdd(texto).isEmpty();
}

bool hora_valido(QString& texto)
{
  return !texto_hora_a_hhmm(texto).isEmpty();
}

bool fecha_hora_valido(QString& texto)
{
  return !texto_fecha_hora_a_aammddhhmm(texto).isEmpty();
}

bool dia_semana_hora_valido(QString& texto)
{
  return !texto_dia_semana_hora_a_dhhmm(texto).isEmpty();
}

bool dia_mes_valido(QString& texto)
{
  return !texto_dia_mes_a_mmdd(texto).isEmpty();
}

bool fecha_hora_valido_solo_lectura(const QString& texto)
{
  // The check takes its text by reference; the copy keeps the caller's as it was.
  QString copia = texto.left(250);
  return fecha_hora_valido(copia);
}

QString argumento_formato(const QString& formato, const QString& palabra)
{
  const auto lugar = formato.indexOf(palabra, 0, Qt::CaseInsensitive);
  const auto inicio = lugar < 0 ? -1 : formato.indexOf(u'(', lugar);
  if (inicio < 0) return {};
  const auto fin = formato.indexOf(u')', inicio);
  // Without a closing bracket the argument runs to the end of the format.
  return formato.mid(inicio + 1, fin < 0 ? -1 : fin - inicio - 1);
}

static bool tipo_valido(ttipo_parte tipo, QString& texto)
{
  switch (tipo) {
    case ttipo_parte::ENTERO:
      return entero_valido(texto);
    case ttipo_parte::REAL:
      return rheal_valido(texto);
    case ttipo_parte::CARACTERES:
      return true;
    case ttipo_parte::FECHA:
      return fecha_valido(texto);
    case ttipo_parte::HORA:
      return hora_valido(texto);
    case ttipo_parte::FECHA_HORA:
      return fecha_hora_valido(texto);
    case ttipo_parte::DIA_SEMANA_HORA:
      return dia_semana_hora_valido(texto);
    case ttipo_parte::DIA_MES:
      return dia_mes_valido(texto);
    case ttipo_parte::FICHERO:
      // A name without a point is tested with ".txt" added, but texto itself stays as typed.
      return es_nombre_fichero(texto.contains(u'.') ? texto : texto + ".txt");
  }
  return false;
}

// Below 0: the value comes before the limit.
static int comparar_con_limite(ttipo_parte tipo, QString valor, QString limite)
{
  const auto comparar = [](const QString& a, const QString& b) { return a < b ? -1 : int(b < a); };
  switch (tipo) {
    case ttipo_parte::ENTERO:
    case ttipo_parte::REAL: {
      const double a = textoan(valor), b = textoan(limite);
      return a < b ? -1 : int(b < a);
    }
    case ttipo_parte::FECHA:
    case ttipo_parte::FECHA_HORA:
      return comparar(texto_fecha_hora_a_aammddhhmm(valor), texto_fecha_hora_a_aammddhhmm(limite));
    case ttipo_parte::DIA_SEMANA_HORA:
      return comparar(texto_dia_semana_hora_a_dhhmm(valor), texto_dia_semana_hora_a_dhhmm(limite));
    case ttipo_parte::DIA_MES:
      return comparar(texto_dia_mes_a_mmdd(valor), texto_dia_mes_a_mmdd(limite));
    default: {
      const QByteArray a = clave_comparacion(valor), b = clave_comparacion(limite);
      return a < b ? -1 : int(b < a);
    }
  }
}

// "!relation/part": the value must exist there. A relation that cannot be asked refuses nothing.
static bool existe_en_relacion(const QString& consulta, const QString& valor)
{
  if (!consulta.startsWith(u'!')) return true;
  // A missing field reads as empty text through value().
  const QStringList campos = consulta.mid(1).split(separador_partes);
  trelacion r = 0;
  bool ok;
  r_cargar(r, campos.value(0), ok);
  if (!ok) {
    d_track("Eve 440293");
    d_track("[Err Cargar]");
    return true;
  }
  r_apuntar_por_valor_parte_igual(r, campos.value(1), valor, ok);
  // A failed search accepts the value. r_ninguno has to be asked before r_descargar, which may
  // release r.
  const bool existe = !ok || !r_ninguno(r);
  if (!ok) d_track("Eve 502490");
  if (!existe) d_track("[Inexistente]");
  r_descargar(r);
  return existe;
}

static bool formato_valido(const tdescriptor_parte& parte, const QString& valor)
{
  const auto rechazar = [](const QString& motivo) {
    d_track("[" + motivo + "]");
    return false;
  };
  const QString mascara = argumento_formato(parte.formato, "mascara");
  if (!mascara.isEmpty() && !mascara_valido(valor, mascara)) return rechazar(mascara);
  const QString enumerado = mayusculas(argumento_formato(parte.formato, "enumerado"));
  // The blanks at both ends make whole words match: "ROJO VERDE" accepts "verde" but not "ver".
  if (!enumerado.isEmpty() && !(" " + enumerado + " ").contains(" " + mayusculas(valor) + " "))
    return rechazar(enumerado);
  const QString mayor = argumento_formato(parte.formato, "menor_que");
  // The limit itself is allowed: menor_que(10) accepts 10 and refuses 11. mayor_que works the same
  // way from below.
  if (!mayor.isEmpty() && comparar_con_limite(parte.tipo, valor, mayor) > 0) return rechazar("<=" + mayor);
  const QString menor = argumento_formato(parte.formato, "mayor_que");
  if (!menor.isEmpty() && comparar_con_limite(parte.tipo, valor, menor) < 0) return rechazar(">=" + menor);
  return existe_en_relacion(argumento_formato(parte.formato, "F2"), valor);
}

bool tvalor_parte_valido(trelacion r, int parte, tvalor& v)
{
  // Taken back before any return, so even an empty value or a wrong part number uses up the
  // request.
  const bool explicar = std::exchange(mensaje_si_no_es_numero, false);
  const auto* d = r_descriptor(r);
  if (!d || parte < 1 || parte > d->numero_partes()) return false;
  QString texto = v.texto(parte);
  if (texto.isEmpty()) return true;
  const auto& p = d->parte(parte);
  bool valido = tipo_valido(p.tipo, texto);
  // Stored even when the type check failed, so the record then holds the text as that check left
  // it.
  v.poner(parte, texto);
  if (!valido) {
    d_track("[Es " + tipos_at(p.tipo) + "]");
    if (explicar && p.tipo == ttipo_parte::ENTERO) h_mensaje_key(St(1012));
  }
  valido = valido && formato_valido(p, texto);
  if (!valido) campana();
  return valido;
}
