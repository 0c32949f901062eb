#pragma once
#include "tables/relacion.h"

// Records that others can only look at while somebody has them in a wizard.
class TRegistrosEnUso
{
public:
  TRegistrosEnUso() = default;
  ~TRegistrosEnUso();
  TRegistrosEnUso(const TRegistrosEnUso&) = delete;
  TRegistrosEnUso& operator=(const TRegistrosEnUso&) = delete;

  void Tomar(trelacion r, const QString& clave, const QString& valor);
  void Soltar();

private:
  struct TMarcado {
    trelacion relacion;
    QString clave, valor;
  };
  QList<TMarcado> m_marcados;
};
