#pragma once
#include "estimation/lineas.h"
#include "quotes/details/ventana_lineas.h"

// The materials of a job: paper, plates, films, ink and other articles.
class TFormPresupuestoArticulos : public TVentanaLineas
{
  Q_OBJECT
public:
  explicit TFormPresupuestoArticulos(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_ = {});

  void LeerArticulos();
  void EscribirArticulos();
  void FormShow() override { LeerArticulos(); }
  void FormClose() override { EscribirArticulos(); }

protected:
  void CambiadoCodigo(int fila) override;

private:
  // What a row was filled with: a text that the user leaves alone is stored as it was, whatever its units.
  struct TFila {
    TLineaMaterial linea;
    QString cantidad, coste;  // as shown
    bool fija = false;        // paper and plates belong to the printing
  };

  ui::Pieza ComponerFila(int i);
  void GestionarCambioArticulo(int i);  // the row starts anew from the article's card
  void PonerLinea(int i, const TLineaMaterial& linea);
  TLineaMaterial LeerFila(int i) const;
  void MostrarCajas(int i);
  std::vector<TLineaMaterial> LineasComponente(int componente) const;
  void Recalcular();

  std::vector<TFila> m_filas;             // [1..filas]
  std::vector<TLineaMaterial> m_ocultas;  // kept behind those shown
  QStringList m_leido;                    // Textos() when the window was filled
};
