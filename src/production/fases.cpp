#include "production/fases.h"

#include "production/partes.h"
#include "ui/estilo.h"

TFilaAspecto AspectoFase(int fase, bool abierto)
{
  TFilaAspecto aspecto;
  if (fase == tparte_produccion::INCIDENCIA && abierto) {
    aspecto.fondo = estilo::aviso();
    aspecto.texto = Qt::white;
    aspecto.negrita = true;
    return aspecto;
  }
  const QColor colores[] = {QColor(0x2F, 0x6D, 0xA8), estilo::exito(), QColor(0xD9, 0xB4, 0x10),
                            QColor(0x1F, 0x8A, 0x8A), estilo::atencion()};
  aspecto.fondo = colores[std::clamp(fase, 1, 5) - 1];
  aspecto.fondo.setAlphaF(abierto ? 0.28F : 0.1F);  // over the list's own ground, light or dark
  return aspecto;
}
