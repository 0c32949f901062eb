#include "tables/exchange/valores_escritos.h"

#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "common/numeros_escritos.h"
#include "tables/records/partes.h"

using namespace Qt::StringLiterals;

namespace
{
int mes_llamado(const QString& palabra)
{
  for (const QLocale& idioma : {QLocale::c(), QLocale::system()})
    for (int mes = 1; mes <= 12; ++mes)
      if (idioma.monthName(mes).startsWith(palabra, Qt::CaseInsensitive)) return mes;
  return 0;
}

// "26-Dec-2026 8:15" and "2026-12-26" as the files hold them: they cannot be misread. Other texts stay.
QString con_dia_primero(const QString& texto)
{
  static const QRegularExpression nombrado(u"^([0-3]?\\d)[. -]+(\\p{L}{3,})\\.?(?:[. -]+(\\d\\d|\\d{4}))?(\\s.*)?$"_s),
      iso(u"^(\\d{4})-(\\d\\d)-(\\d\\d)(\\s.*)?$"_s);
  if (const auto f = iso.match(texto); f.hasMatch())
    return f.captured(3) + u'/' + f.captured(2) + u'/' + f.captured(1) + f.captured(4);
  const auto f = nombrado.match(texto);
  const int mes = f.hasMatch() ? mes_llamado(f.captured(2)) : 0;
  return mes == 0 ? texto : f.captured(1) + u'/' + QString::number(mes) + u'/' + f.captured(3) + f.captured(4);
}

bool leer_fecha(const tdescriptor_parte& parte, QString& texto, TOrdenFechas fechas)
{
  QString con_dia = con_dia_primero(texto);
  const bool segura = con_dia != texto || EsMomento(parte, texto);
  const bool dia_primero = fecha_hora_valido(con_dia);
  const QDate leida = leer_fecha_escrita(texto, QDate::currentDate());
  const bool dos = leida.day() <= 12 && leida.day() != leida.month();  // 5/3 is a day in March and one in May
  if (fechas == TOrdenFechas::DUDOSO && dos && !segura) return false;
  texto = dia_primero && (segura || fechas != TOrdenFechas::COMO_LAS_CAJAS) ? con_dia : leida.toString(u"dd/MM/yyyy"_s);
  return !texto.isEmpty();
}
}

bool LeerValorEscrito(const tdescriptor_parte& parte, QString& texto, TOrdenFechas fechas)
{
  if (texto.trimmed().isEmpty()) return true;
  const bool cuenta = parte.atributos & atributo_parte::CUENTA, total = parte.atributos & atributo_parte::TOTAL;
  if (parte.tipo == ttipo_parte::FECHA || parte.tipo == ttipo_parte::FECHA_HORA)
    return leer_fecha(parte, texto, fechas);
  if (!cuenta && parte.tipo != ttipo_parte::REAL && parte.tipo != ttipo_parte::ENTERO) return true;
  const TNumeroEscrito leido = leer_numero_escrito(texto, cuenta                              ? tnumero::CUENTA
                                                          : total                             ? tnumero::TOTAL
                                                          : parte.tipo == ttipo_parte::ENTERO ? tnumero::ENTERO
                                                                                              : tnumero::REAL);
  const bool marcado = texto.trimmed().startsWith(u'\'');  // by a spreadsheet, as a text
  texto = leido.texto;
  if (parte.nombre.startsWith(u'%')) texto.remove(u'%');
  return leido.valido && !marcado;
}

bool EsMomento(const tdescriptor_parte& parte, QString texto)
{
  return (parte.tipo == ttipo_parte::FECHA_HORA || parte.longitud > 10) && fecha_hora_valido(texto);
}

bool MismoValor(const tdescriptor_parte& parte, QString guardado, QString escrito)
{
  if (escrito == guardado || (parte.tipo == ttipo_parte::REAL && escrito == con_separador_decimal(guardado)))
    return true;
  if (guardado.isEmpty() || escrito.isEmpty()) return false;
  if (parte.tipo == ttipo_parte::FECHA || parte.tipo == ttipo_parte::FECHA_HORA) {
    const QString momento = texto_fecha_hora_a_aammddhhmm(guardado);
    const QTime hora = QLocale::c().toTime(escrito.section(u' ', 1), u"h:mm AP"_s);  // of an American spreadsheet
    if (hora.isValid()) escrito = escrito.section(u' ', 0, 0) + hora.toString(u" hh:mm"_s);
    escrito = con_dia_primero(escrito);
    const QString clave = texto_fecha_hora_a_aammddhhmm(escrito);
    return !clave.isEmpty() && momento.startsWith(clave);  // some spreadsheets drop the time
  }
  // Numbers come back with grouped thousands, and texts without zeros.
  const TNumeroEscrito leido = leer_numero_escrito(escrito, tnumero::CUENTA);
  return leido.valido && rheal_valido(guardado) && leido.valor == textoan(guardado) &&
         (parte.tipo != ttipo_parte::CARACTERES || escrito.size() < guardado.size());
}

bool ComaPerdida(const tdescriptor_parte& parte, const QString& guardado, const QString& escrito)
{
  static const QRegularExpression tres_decimales(u"^-?\\d*[.,]\\d{3,}$"_s), entero(u"^-?\\d+([.,]\\d{3})*$"_s),
      signos(u"[.,]"_s);
  const auto cifras = [](QString numero) { return textoan(numero.remove(signos)); };
  return tres_decimales.match(guardado).hasMatch() && entero.match(escrito).hasMatch() &&
         cifras(escrito) == cifras(guardado) &&
         (parte.tipo != ttipo_parte::CARACTERES || escrito.size() < guardado.size());
}

bool EstropeadoPorHoja(const QString& guardado, const QString& escrito, bool sin_fechas)
{
  static const QRegularExpression numero_o_formula(u"^(\\d([.,]\\d+)?E\\+\\d+|#[¿¡]?[\\p{L}/0]+[?!]|#N/A)$"_s),
      fecha(u"^([0-3]?\\d|\\d{4})([./-])[0-3]?\\d\\2(\\d\\d|\\d{4})$"_s), dos_cifras(u"^\\d{1,2}[./-]\\d{1,4}$"_s),
      dia_y_mes(u"^(\\d{1,2}(-|\\. )\\p{L}{3,4}|\\p{L}{3,4}-\\d\\d)$"_s);  // in whatever language
  const bool como_fecha = dos_cifras.match(guardado).hasMatch();
  return numero_o_formula.match(escrito).hasMatch() || (como_fecha && dia_y_mes.match(escrito).hasMatch()) ||
         ((sin_fechas || como_fecha) && (fecha.match(escrito).hasMatch() || con_dia_primero(escrito) != escrito));
}
