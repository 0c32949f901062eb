#pragma once
#include "reports/management/informes_gestion.h"
#include "ui/ventana.h"

// The first and last day of a period, by its place in the window's list, as seen from a day. Neither: all time.
std::pair<QDate, QDate> FechasPeriodo(int posicion, QDate hoy);

// What a management report is about: its period, and one customer, product or medium.
class TFormInformesConfigurar : public TVentana
{
  Q_OBJECT
public:
  struct TPregunta {
    QString parte, rotulo;  // what it is narrowed by; none: nothing
    QStringList valores;
    bool con_todos = false;  // all of them may be chosen too
    bool con_orden = false;  // groups and their order are asked for
  };
  TFormInformesConfigurar();

  bool Preguntar(const TPregunta& pregunta);  // false: the user gave up
  TFiltroInforme Filtro() const;
  QString Agrupar() const;  // "Cliente" or "Producto"
  bool PorImporte() const;

private:
  TPregunta m_pregunta;
};
