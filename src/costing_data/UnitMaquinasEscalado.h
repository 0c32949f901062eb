#pragma once
#include "tables/tipos.h"
#include "ui/ventana.h"

// What the values of a scale are: speeds for what is costed per hour, unit costs for the rest.
struct TClaseEscalado {
  enum TCoste { HORAS, GOLPES, PASADAS, METROS2, PIES2, COPIAS, UNIDADES } coste = HORAS;
  bool maquina = false, continua = false;
};

// Speeds and unit costs stand in the same parts of a record. A card that changes from one to the other sets aside what
// it has and takes up what was set aside before.
void IntercambiarEscalado(tvalor& valor, QStringList& apartado);

// Why "several, depending on the quantity" cannot be stored with this record; empty: it can.
QString RechazoSinEscalado(const tvalor& valor);

// Up to ten sections of the quantity of a job, each with its own speed or unit cost. It works on the record of the card
// that opens it; the scale is stored when that card is.
class TFormMaquinasEscalado : public TVentana
{
  Q_OBJECT
public:
  TFormMaquinasEscalado(tvalor& valor, const TClaseEscalado& clase);

  void LeerEscalado();
  void EscribirEscalado();
  void Limpiar(int primera);  // this row and those below
  double calcular_productividad_precio_segun_tabla(double cantidad) const;

protected:
  void FormShow() override;

private:
  enum TCondicion { SIN_USO, ABIERTA, ACOTADA };  // as they stand in the list of a row

  ui::Pieza Filas();
  void PonerCondiciones(int fila);
  void ElegirCondicion(int fila, TCondicion condicion);
  void CondicionCambiada(int fila);
  void CantidadCambiada(int fila);
  void HabilitarFila(int fila, bool cantidad, bool valor);
  int Hasta(int fila) const;
  double Valor(int fila) const;
  int FilaAbierta() const;  // the first without an up-to quantity; 10 when all have one
  bool Comprobar();
  bool ComprobarUltima(int abierta);
  bool ComprobarTramos(int acotadas);
  bool TotalesCrecen(int fila) const;
  void ButtonAceptarClick();

  tvalor& m_valor;
  const TClaseEscalado m_clase;
};
