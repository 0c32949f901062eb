#pragma once
#include "quotes/details/satelites.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/ventana.h"

// One quote priced for up to eight numbers of copies, and the rounding of those prices.
class TFormPresupuestoEscalado : public TVentana
{
  Q_OBJECT
public:
  explicit TFormPresupuestoEscalado(TTrabajoAbierto& trabajo_);

  void LeerCantidadesEscalado();
  void EscribirCantidadesEscalado();
  void FormShow() override;
  void FormClose() override;
  void accept() override;
  void reject() override;

protected:
  void keyPressEvent(QKeyEvent* evento) override;

private:
  static constexpr int filas = 8;
  struct TFila {
    std::array<QString, 9> maquina, pliego;  // [1..8] by component
    bool escrito = false;                    // the user has typed or rounded the amount
  };

  ui::Pieza Cantidades();
  ui::Pieza Redondeo();
  void BorrarResultado(int i);
  void PonerResultado(int i, const tfila_escalado& resultado);
  void MostrarPrensa(int i);
  void PonerPrecioUnitario(int i);
  bool Escalar(const QStringList& cantidades, bool elegir, std::vector<tfila_escalado>& filas_);
  bool CantidadesValidas();
  bool CalcularPendientes();
  bool CalcularFilas(const QList<int>& cuales, bool elegir);
  bool ExtenderSerie();
  QString Ofrecido(int i) const;
  void PonerOfrecidos();
  void LlevarAHoja(int i, bool acordado);

  void Calcular();
  void Redondear();
  void Borrar();
  void ProponerMultiplo();
  void CambiadoMultiplo();
  bool PuedeOptimizar() const;  // the machines of some kinds of printing are not proposed

  QString Cantidad(int i) const;
  double Numero(const char* caja, int i = 0) const;
  QStringList Textos() const;

  TTrabajoAbierto& trabajo;
  std::array<TFila, filas + 1> m_filas;  // from 1
  QStringList m_leido;                   // Textos() when the window was filled
  bool m_calculado = false;
  bool m_borrado = false;  // the user has cleared the scaling: what was offered counts no longer
};
