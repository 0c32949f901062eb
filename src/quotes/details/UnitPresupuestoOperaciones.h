#pragma once
#include "estimation/lineas.h"
#include "quotes/details/ventana_lineas.h"

// The operations of a job: which are done, and what the engine is told of each of them.
class TFormPresupuestoOperaciones : public TVentanaLineas
{
  Q_OBJECT
public:
  explicit TFormPresupuestoOperaciones(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_ = {});

  void LeerOperaciones();
  void EscribirOperaciones();
  // Every operation that is done has what its costing needs; otherwise the user is told and led there.
  bool CamposCompletos();
  void FormShow() override;
  void FormClose() override { EscribirOperaciones(); }

  bool MostrarConsejoAlCerrar = false;  // the sheet has opened the window by itself

protected:
  void CambiadoCodigo(int fila) override { GestionarCambioOperacion(fila); }
  bool SeLeenLineas() override;

private:
  struct TFila {
    tdatos_operacion tarjeta;
    TLineaOperacion leida;  // what the row was filled with
  };

  ui::Pieza ComponerFila(int i);
  void InicializarCombosOperaciones();
  void GestionarCambioOperacion(int i);  // the row starts anew from the operation's card
  void GestionarClickCheck(int i);
  void PonerListas(int i);
  void PonerLinea(int i, const TLineaOperacion& linea);
  TLineaOperacion LeerFila(int i) const;
  void MostrarCajas(int i);
  bool PuedeDetallar(const tdatos_operacion& t) const;

  QString Falta(int i, QString& control) const;  // what the row lacks; empty: nothing
  void GestionarOperacionIncompleta(int i, const QString& motivo);
  bool CabenOperaciones();
  int Lugar(int componente) const;  // slots left by the lines that the window does not show
  void Recalcular();
  void Cerrar();

  std::vector<TFila> m_filas;              // [1..filas]
  std::vector<TLineaOperacion> m_ocultas;  // kept behind those shown
  QStringList m_leido;                     // Textos() when the window was filled
  bool m_recalculo_pendiente = false;
  int m_fila_incompleta = 0;
  QString m_motivo_incompleto;
};
