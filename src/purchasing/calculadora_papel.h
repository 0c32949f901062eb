#pragma once
#include "tables/operations/registro.h"
#include "ui/ventana.h"

// Kilograms, reams and sheets of a paper that is counted in kilograms: whichever is typed gives the others. A part of
// the windows that take a quantity; hidden for other articles.
class TCalculadoraPapel
{
public:
  // The window's box that it reads and fills; `copiado` is called after it has been filled.
  TCalculadoraPapel(TVentana& ventana, const QString& cantidad, std::function<void()> copiado = {})
      : m_ventana(ventana), m_cantidad(cantidad), m_copiado(std::move(copiado))
  {
  }
  ui::Pieza Grupo();
  void Preparar();  // once the window is composed
  void PonerArticulo(const TRegistro& articulo);
  void CantidadCambiada();

private:
  void Copiar();
  void DesdeKgs();
  void DesdeResmas();
  void DesdeHojas();
  void Poner(const char* caja, double valor, int decimales);

  TVentana& m_ventana;
  const QString m_cantidad;
  const std::function<void()> m_copiado;
  double m_kgs_resma = 0;
};
