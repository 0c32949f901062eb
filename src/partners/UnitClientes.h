#pragma once
#include "partners/ficha_socio.h"

class TFormClientes : public TFichaSocio
{
  Q_OBJECT
public:
  TFormClientes();

  // A new customer whom another window already calls by his name.
  bool CrearPropuesto(const QString& nombre);
  static QString ultimo_leido;  // name of the customer read last

protected:
  void FormClose() override;
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;
  void Escrito() override;
  void Cerrada() override;
  void showEvent(QShowEvent* evento) override;

private:
  ui::Pieza PaginaDirecciones();
  ui::Pieza PaginaCaracteristicas();
  ui::Pieza PaginaAlertas();
  void PonerCampos();
  void PonerMismaDireccion();
  ui::Pieza SusListas();
  void BuscarImagenes();
  void LeerTamano();

  QString m_nombre_propuesto;
  QSize m_tamano;  // at the last showing
};
