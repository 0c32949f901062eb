#pragma once
#include "admin/ventana_ajustes.h"

// The company's calendar: the days of rest, the yearly holidays and single holidays. Delivery terms follow it.
class TFormCalendario : public TVentanaAjustes
{
  Q_OBJECT
public:
  TFormCalendario();

protected:
  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;

private:
  bool AnadirFiesta();
  void PonerFiestas();

  QList<QDate> m_fiestas, m_fiestas_leidas;
  bool m_por_anadir = false;         // a date stands in the box
  QHash<QString, QString> m_leidas;  // the other parts, as they were
};
