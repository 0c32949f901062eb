#include "printing/opciones_impreso.h"

#include "admin/versiones_impreso.h"
#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

QStringList ClavesLetra(const QString& bloque)
{
  return {u"NAME_FONT"_s + bloque, u"SIZE_FONT"_s + bloque, u"COLOR_FONT"_s + bloque, u"NEGRITA"_s + bloque,
          u"ITALICA"_s + bloque};
}

TLetra LetraGuardada(const QStringList& valores)
{
  TLetra letra;
  letra.nombre = valores.value(0);
  letra.puntos = std::min(EnteroGuardado(valores.value(1)), 400);
  letra.color = ColorGuardado(EnteroGuardado(valores.value(2)));
  letra.negrita = SiNoGuardado(valores.value(3));
  letra.italica = SiNoGuardado(valores.value(4));
  return letra;
}

QColor ColorGuardado(int valor)
{
  return {valor & 255, valor >> 8 & 255, valor >> 16 & 255};
}

int ColorAGuardar(const QColor& color)
{
  return color.red() | color.green() << 8 | color.blue() << 16;
}

int EnteroGuardado(const QString& texto)
{
  return textoae(texto);
}

double RealGuardado(const QString& texto)
{
  return textoan(texto);
}

bool SiNoGuardado(const QString& texto)
{
  return SiNo_a_boolean(texto);
}

namespace
{
const QString MEMBRETE = u"ARCHIVO_MEMBRETE"_s;
}

QString LeerOpcionImpreso(const QString& seccion, const QString& clave, const QString& defecto)
{
  if (clave != MEMBRETE) return LeerVariableConfiguracion(seccion, clave, defecto);
  return LeerMembretePuesto(seccion, LeerVariableConfiguracion(seccion, clave, defecto));
}

QString MembreteDeEjemplo()
{
  return IdiomaEjecutable() == 0 ? u"MembreteEjemplo.BMP"_s : u"LetterheadExample.BMP"_s;
}

void EscribirOpcionImpreso(const QString& seccion, const QString& clave, const QString& valor)
{
  if (clave == MEMBRETE) {
    PonerMembretePuesto(seccion, valor);
    if (valor == MembreteDeEjemplo() || (valor.isEmpty() && !LeerVariableConfiguracion(seccion, clave, {}).isEmpty()))
      return;
  }
  EscribirVariableConfiguracion(seccion, clave, valor);
}
