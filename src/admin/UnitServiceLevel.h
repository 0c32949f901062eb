#pragma once
#include "admin/ventana_ajustes.h"

// How good a delivery still counts that is late: one percentage for each day.
class TFormServiceLevel : public TVentanaAjustes
{
  Q_OBJECT
public:
  TFormServiceLevel();

protected:
  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;

private:
  QHash<int, QString> m_leidos;  // by day
};
