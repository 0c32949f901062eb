#pragma once
#include "printing/email/envio_documento.h"
#include "ui/ventana.h"

class TFormEnviarMensaje : public TVentana
{
  Q_OBJECT
public:
  explicit TFormEnviarMensaje(const TEnvioDocumento& envio);
  void FormShow() override;
  void AplicarReglas() override;
  bool Enviado = false;

private:
  ui::Pieza Opciones();
  ui::Pieza Adjunto();
  void PonerReglas();
  bool ComoPdf() const { return Marcado("CheckBoxPDF"); }
  void PonerIva();
  TCartaElegida Carta() const;

  void ButtonVistaPreviaClick();
  void ButtonAceptarClick();
  bool ComprobarDirecciones();
  void GuardarEleccion();
  bool EnviarPdf();
  bool AbrirComoTexto();

  const TEnvioDocumento& m_envio;
  bool m_iva_elegido = false;  // by the user; else it follows the version
};
