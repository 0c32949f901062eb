#include "tables/records/atributos.h"

#include "common/Txt.h"
#include "tables/records/partes.h"

QString ActualizarAtributo(const QString& texto, const QString& letras, bool poner)
{
  const QString mayor = mayusculas(texto);
  const qsizetype lugar = letras.isEmpty() ? -1 : mayor.indexOf(mayusculas(letras));
  if (poner) return (lugar < 0 ? letras + texto : texto).left(maximo_longitud_parte);
  if (lugar < 0) return texto;
  return (mayor.left(lugar) + mayor.mid(lugar + letras.size())).left(maximo_longitud_parte);
}

namespace
{
// Where the item name(...) stands, its whole name: "tmp" is not found in "atmp(2)", nor order 5 in "15(2)". Only an
// item of one letter may follow other letters, as in "PTH(3)".
bool buscar_parametro(const QString& texto, const QString& nombre, qsizetype& inicio, qsizetype& fin)
{
  const QString buscado = nombre + u'(';
  for (inicio = 0; (inicio = texto.indexOf(buscado, inicio, Qt::CaseInsensitive)) >= 0; ++inicio) {
    if (inicio > 0 && texto[inicio - 1].isLetterOrNumber() && (nombre.size() > 1 || !nombre[0].isLetter())) continue;
    fin = texto.indexOf(u')', inicio);
    if (fin < 0) fin = texto.size() - 1;
    return true;
  }
  return false;
}
}

bool reemplazar_parametro_funcion(QString& texto, const QString& nombre, const QString& valor)
{
  const QString nuevo = nombre + u'(' + valor + u')';
  QString resultado = texto;
  qsizetype inicio, fin;
  if (buscar_parametro(texto, nombre, inicio, fin))
    resultado.replace(inicio, fin - inicio + 1, nuevo);
  else
    resultado += u' ' + nuevo;
  if (resultado.size() > maximo_longitud_parte) return false;
  texto = resultado;
  return true;
}

void borrar_parametro_funcion(QString& texto, const QString& nombre)
{
  qsizetype inicio, fin;
  if (buscar_parametro(texto, nombre, inicio, fin)) texto.remove(inicio, fin - inicio + 1);
}

QString leer_parametro_funcion(const QString& texto, const QString& nombre)
{
  qsizetype inicio, fin;
  if (!buscar_parametro(texto, nombre, inicio, fin)) return {};
  inicio += nombre.size() + 1;
  return texto.mid(inicio, fin - inicio);
}

namespace
{
bool tiene_letra(const QString& texto, const QString& letra)
{
  return mayusculas(texto).contains(mayusculas(letra));
}

// Letters stand behind items, whose names they would change otherwise.
QString con_letra(const QString& texto, const QString& letra, bool poner)
{
  if (!texto.contains(u'(')) return ActualizarAtributo(texto, letra, poner);
  const bool esta = tiene_letra(texto, letra);
  if (esta == poner) return texto;
  if (poner) return texto + letra;
  return QString(texto).remove(mayusculas(texto).indexOf(mayusculas(letra)), letra.size());
}

// Splits "Caracteristicas(tmp)" into the part, the kind of what is meant inside it, and its name.
QChar dentro_de(const QString& ruta, QString& parte, QString& nombre)
{
  static const QRegularExpression forma(QStringLiteral("^(.*?)([:(]|/(?=\\d+$))(.+?)\\)?$"));
  const auto hallada = forma.match(ruta);
  parte = hallada.hasMatch() ? hallada.captured(1) : ruta;
  nombre = hallada.captured(3);
  return hallada.hasMatch() ? hallada.captured(2).at(0) : QChar();
}
}

QString leer_en_parte(const tvalor& v, trelacion r, const QString& ruta)
{
  QString parte, nombre;
  const QChar clase = dentro_de(ruta, parte, nombre);
  const QString texto = r_lvp_por_nombre(v, r, parte);
  if (clase == u':') return booleanaSN(tiene_letra(texto, nombre));
  if (clase == u'(') return leer_parametro_funcion(texto, nombre);
  if (clase == u'/') return texto.section(u'/', nombre.toInt() - 1, nombre.toInt() - 1).trimmed();
  return texto;
}

bool escribir_en_parte(tvalor& v, trelacion r, const QString& ruta, const QString& nuevo)
{
  QString parte, nombre;
  const QChar clase = dentro_de(ruta, parte, nombre);
  if (clase.isNull()) return r_evp_por_nombre(v, r, parte, nuevo);
  QString texto = r_lvp_por_nombre(v, r, parte);
  if (clase == u':')
    texto = con_letra(texto, nombre, SiNo_a_boolean(nuevo));
  else if (clase == u'(') {
    if (!reemplazar_parametro_funcion(texto, nombre, nuevo)) return false;
  } else {
    QStringList valores = texto.split(u'/');
    while (valores.size() < nombre.toInt()) valores << QString();
    valores[nombre.toInt() - 1] = nuevo;
    texto = valores.join(u'/');
  }
  return r_evp_por_nombre(v, r, parte, texto);
}
