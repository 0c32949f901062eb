#include "common/cifrado_linea.h"

#include "common/Txt.h"

namespace
{
// Stored texts were written with these values: they never change.
constexpr int A = 37, B = 5813, C = 11, D = 23, M = 7919;
constexpr int MODULO_LETRA = 11;

int Semilla(int longitud)
{
  return (longitud + A) * longitud + B;
}
int Desplazamiento(int semilla, int posicion)
{
  return (((posicion - C) * posicion + semilla) % M + D * posicion) & 255;
}
int DesplazamientoLetra(int semilla, int posicion)
{
  return Desplazamiento(semilla, posicion) % MODULO_LETRA;
}

QString DesplazarBytes(const QString& entrada, int sentido)
{
  QString texto = entrada.left(250);
  const int semilla = Semilla(int(texto.size()));
  for (int i = 0; i < texto.size(); ++i)
    texto[i] = CaracterDeCodigo(uchar(CodigoDeCaracter(texto[i]) + sentido * Desplazamiento(semilla, i + 1)));
  return texto;
}
}

QString s_encriptar_linea(const QString& texto)
{
  return DesplazarBytes(texto, 1);
}
QString s_desencriptar_linea(const QString& texto)
{
  return DesplazarBytes(texto, -1);
}

QString s_encriptar_linea_letras(const QString& texto)
{
  // The length counts: only what fits is scrambled, so that it can be read back.
  const QString entrada = texto.left(125);
  const int semilla = Semilla(2 * int(entrada.size()));
  QString letras;
  for (int i = 0; i < entrada.size(); ++i) {
    const int codigo = CodigoDeCaracter(entrada[i]);
    letras += QChar(u'A' + (codigo >> 4) + DesplazamientoLetra(semilla, 2 * i + 1));
    letras += QChar(u'A' + (codigo & 15) + DesplazamientoLetra(semilla, 2 * i + 2));
  }
  return letras;
}

QString s_desencriptar_linea_letras(const QString& texto)
{
  const QString letras = texto.left(250);
  const int semilla = Semilla(int(letras.size()));
  QString resultado;
  for (int i = 1; i < letras.size(); i += 2) {
    const int alto = letras[i - 1].unicode() - u'A' - DesplazamientoLetra(semilla, i);
    const int bajo = letras[i].unicode() - u'A' - DesplazamientoLetra(semilla, i + 1);
    resultado += CaracterDeCodigo(uchar(alto * 16 + bajo));
  }
  return resultado;
}

bool todo_letras(const QString& texto)
{
  return std::all_of(texto.begin(), texto.end(), [](QChar c) { return c >= u'A' && c <= u'Z'; });
}
