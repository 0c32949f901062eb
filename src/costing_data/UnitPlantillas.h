#pragma once
#include "ui/ficha.h"

// The card of a template: the operations that a kind of work usually takes, in fifteen lines. They stand in a table of
// their own, `ti2`.
class TFormPlantillas : public TFicha
{
  Q_OBJECT
public:
  TFormPlantillas();

  void EscribirApuntado(bool& ok) override;
  void InicializarCombosOperaciones();

protected:
  void Preparar() override { InicializarCombosOperaciones(); }
  void ValorLeido() override;
  bool Comprobar() override;

private:
  ui::Pieza Lineas();
  void ComboOperacionChange(int linea);
  void MostrarMenu(int linea);
  void CopiarLinea(int desde, int hasta);
  void VaciarLinea(int linea);
  void BorrarSubiendo(int linea);
  void InsertarEnBlanco(int linea);

  TCampos lineas{this};
  tvalor valor_lineas;
};
