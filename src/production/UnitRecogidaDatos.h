#pragma once
#include "estimation/pru.h"
#include "production/partes.h"
#include "ui/operacion.h"
#include "ui/ventana.h"

// One job report: opened, closed, corrected or only looked at. Used standing, at a cheap screen.
class TFormRecogidaDatos : public TVentana
{
  Q_OBJECT
public:
  enum TModo { ABRIR, CERRAR, CORREGIR, VER };
  explicit TFormRecogidaDatos(TModo modo, const tparte_produccion& parte = {.fase = 0});

protected:
  void FormShow() override;

private:
  struct TOpcion {
    QString operacion;
    int componente = 1;
    bool impresion = false;
  };

  void PonerSello();
  void LeerParteEnCurso();
  void Proponer();  // at the same job and press, what usually comes next
  void PonerEmpezado();
  void ComboBoxOTChange();
  void ComboBoxOperacionChange();
  void ComboBoxTipoChange();
  void MostrarAnteriores();
  QString Productividad(double buenas, double horas) const;
  void Calcular();
  void PreguntarFinal();  // of a report that was forgotten
  void ButtonAceptarClick();

  bool ConFinal() const { return m_modo != ABRIR; }
  bool AcabaAhora() const { return m_modo == CERRAR && !m_olvidado; }
  bool Modificable() const { return m_modo != VER; }
  int Fase() const;
  const TOpcion* Opcion() const;
  QDateTime Momento(const char* hora, const char* fecha) const;
  QDateTime Final() const;
  QString Falta(QString& control) const;  // what has not been chosen yet
  tparte_produccion Leido() const;

  const TModo m_modo;
  bool m_olvidado = false;  // its end is written, not the clock's
  tparte_produccion m_parte;
  TComponentesConjunto m_trabajo;
  QList<TOpcion> m_opciones;
  TPartesProduccion m_anteriores;  // of the chosen job
  QString m_titulo_trabajo, m_producto;
  QDateTime m_ahora;  // of a report that is being closed
  TTemporizador m_reloj;
};
