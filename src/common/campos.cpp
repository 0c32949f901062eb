#include "common/campos.h"

#include "common/letras.h"

namespace
{

constexpr QChar CUALQUIERA = u'*';

// A field runs from the index `i` (from 0) to its end character, which is compared by its key.
QString campo(const QString& texto, qsizetype i, QChar fin, int& posicion)
{
  const auto principio = i;
  if (fin == CUALQUIERA) {
    i = std::max(i, texto.size());
  } else {
    const QChar clave_fin = mayuscula_simple(fin);
    while (i < texto.size() && clave_caracter(texto[i]) != clave_fin) ++i;
  }
  posicion = int(i) + 2;
  return texto.mid(principio, i - principio);
}

}  // namespace

void coger_string(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion)
{
  if (texto.size() < posicion) {
    resultado.clear();
    return;
  }
  qsizetype i = std::max(posicion, 1) - 1;
  if (inicio != CUALQUIERA) {
    const QChar clave_inicio = mayuscula_simple(inicio);
    while (i < texto.size() && clave_caracter(texto[i]) != clave_inicio) ++i;
    ++i;
  }
  resultado = campo(texto, i, fin, posicion);
}

void coger(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion)
{
  const QString corto = texto.left(LARGO_CORTO);
  if (corto.size() >= posicion) {
    coger_string(corto, resultado, inicio, fin, posicion);
  } else {
    resultado.clear();
    ++posicion;
  }
}

QString coger_funcion(const QString& texto, QChar inicio, QChar fin)
{
  return coger_funcion_string(texto.left(LARGO_CORTO), inicio, fin);
}

QString coger_funcion_string(const QString& texto, QChar inicio, QChar fin)
{
  QString resultado;
  int posicion = 1;
  coger_string(texto, resultado, inicio, fin, posicion);
  return resultado;
}

void coger_por_la_derecha(const QString& texto, QString& resultado, QChar inicio, QChar fin, int& posicion)
{
  const QString corto = texto.left(LARGO_CORTO);
  qsizetype i = std::max(posicion, 1) - 1;
  if (inicio != CUALQUIERA && posicion > 0) {
    const QChar clave_inicio = mayuscula_simple(inicio);
    i = std::min<qsizetype>(posicion, corto.size());
    while (i > 0 && clave_caracter(corto[i - 1]) != clave_inicio) --i;
  }
  resultado = campo(corto, i, fin, posicion);
}

QString coger_funcion_por_la_derecha(const QString& texto, QChar inicio, QChar fin)
{
  QString resultado;
  int posicion = int(std::min<qsizetype>(texto.size(), LARGO_CORTO));
  coger_por_la_derecha(texto, resultado, inicio, fin, posicion);
  return resultado;
}

QString coger_n(const QString& texto, int primera, int ultima)
{
  primera = std::max(primera, 1);
  return ultima < primera ? QString() : texto.mid(primera - 1, ultima - primera + 1);
}

QString coger_parametro_funcion(const QString& texto, const QString& nombre)
{
  const auto i = mayusculas(texto).indexOf(mayusculas(nombre));
  if (i < 0) return {};
  QString resultado;
  int posicion = int(i) + 1;
  coger(texto, resultado, u'(', u')', posicion);
  return resultado;
}

QString coger_valor_variable_string(const QString& texto, const QString& nombre)
{
  const QString clave = mayusculas_string(u' ' + nombre + u':');
  auto i = mayusculas_string(texto).indexOf(clave);
  if (i < 0) return {};
  i += clave.size();
  if (i < texto.size() && texto[i] == u' ') ++i;
  const auto fin = texto.indexOf(u' ', i);
  return texto.mid(i, fin < 0 ? -1 : fin - i).trimmed();
}
