#include "production/fases.h"

#include "production/partes.h"
#include "ui/estilo.h"

namespace
{
const QColor azul(0x2F, 0x6D, 0xA8), amarillo(0xD9, 0xB4, 0x10), turquesa(0x1F, 0x8A, 0x8A);
}

TFilaAspecto AspectoEstadoOT(const QString& estado)
{
  const QColor colores[] = {azul, estilo::exito(), amarillo, turquesa};
  TFilaAspecto aspecto;
  if (const auto i = QStringLiteral("ARCL").indexOf(estado); i >= 0 && !estado.isEmpty()) {
    aspecto.fondo = colores[i];
    aspecto.fondo.setAlphaF(0.1F);  // over the list's own ground, light or dark
  }
  return aspecto;
}

TFilaAspecto AspectoFase(int fase, bool abierto)
{
  TFilaAspecto aspecto;
  if (fase == tparte_produccion::INCIDENCIA && abierto) {
    aspecto.fondo = estilo::aviso();
    aspecto.texto = Qt::white;
    aspecto.negrita = true;
    return aspecto;
  }
  const QColor colores[] = {azul, estilo::exito(), amarillo, turquesa, estilo::atencion()};
  aspecto.fondo = colores[std::clamp(fase, 1, 5) - 1];
  aspecto.fondo.setAlphaF(abierto ? 0.28F : 0.1F);  // over the list's own ground, light or dark
  return aspecto;
}
