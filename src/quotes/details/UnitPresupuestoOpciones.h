#pragma once
#include "quotes/details/satelites.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/ventana.h"

// What steers the pricing of one component beyond the sheet's own boxes: kind of printing, margins, paper, ink,
// press sheets and folding.
class TFormPresupuestoOpciones : public TVentana
{
  Q_OBJECT
public:
  explicit TFormPresupuestoOpciones(TTrabajoAbierto& trabajo_, int componente_ = 1);

  void LeerOpcionesAdicionales();
  // Only what the user has changed: everything else stays as it is stored, and the engine's proposals stay proposals.
  void EscribirOpcionesAdicionales();
  void FormShow() override { LeerOpcionesAdicionales(); }

private:
  ui::Pieza PaginaGeneral();
  ui::Pieza PaginaMargenes();
  ui::Pieza PaginaPapel();
  ui::Pieza PaginaTinta();
  ui::Pieza PaginaPrestaciones();
  ui::Pieza PaginaPlanas();
  ui::Pieza PaginaPlegado();

  void LeerPlanas();
  void EscribirImpreso();
  void EscribirMargenes();
  void EscribirPlanas();
  void GestionarTipoImpreso();
  bool SeLee();  // what was typed; what is not is refused at its box
  void Recalcular();
  void Proponer();

  QString Parte(const char* parte) const { return trabajo.Parte(componente, QString::fromUtf8(parte)); }
  void PonerParte(const char* parte, const QString& texto)
  {
    trabajo.PonerParte(componente, QString::fromUtf8(parte), texto);
  }
  QStringList Controles() const;
  bool Cambiado(const QString& control) const { return Texto(control) != m_leidos.value(control); }
  bool AlgunoCambiado(const QStringList& controles) const;
  // The checked one of several radio buttons, by what it stands for.
  QChar Eleccion(const QList<QPair<QString, QChar>>& opciones) const;
  void Elegir(const QList<QPair<QString, QChar>>& opciones, QChar cual);

  TTrabajoAbierto& trabajo;
  const int componente;
  QHash<QString, QString> m_leidos;  // by control
};
