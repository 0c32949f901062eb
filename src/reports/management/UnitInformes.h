#pragma once
#include "reports/management/UnitInformesConfigurar.h"

// The management reports of one subject: a button for each. It asks what the report is about and shows it.
class TFormInformes : public TVentana
{
  Q_OBJECT
public:
  struct TInforme {
    QString boton, rotulo, explicacion;
    bool con_importes;  // needs the right to prices
    std::function<void(TFormInformesConfigurar&)> abrir;
  };
  TFormInformes(const QString& nombre, const QString& rotulo, int area, const QString& nota,
                const QList<TInforme>& informes);

private:
  TFormInformesConfigurar m_configurar;  // keeps the period from one report to the next
};
