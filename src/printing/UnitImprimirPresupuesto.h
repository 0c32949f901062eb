#pragma once
#include "printing/propuesta_oferta.h"
#include "printing/oferta.h"
#include "ui/ventana.h"

// How the offer of some quotes goes on paper (version, VAT, sum), and the internal report of the last of them.
class TFormImprimirPresupuesto : public TVentana
{
  Q_OBJECT
public:
  TFormImprimirPresupuesto(const QStringList& presupuestos, const TPropuestaOferta& propuesta);
  void FormShow() override;
  bool Impreso = false;

private:
  void PonerIva();
  TOferta Oferta() const;
  void ButtonImprimirClick();
  void ButtonVistaPreviaClick();
  void ButtonConfigurarOfertaClick();

  const QStringList m_presupuestos;
  const TPropuestaOferta& m_propuesta;
  bool m_iva_elegido = false;  // by the user; else it follows the version
};

// The quotes by their keys. True when they have been printed, and read "Listed" now.
bool ImprimirOferta(const QStringList& presupuestos);
// The same into a PDF file that the user names; nothing else is asked.
bool GenerarPdfOferta(const QStringList& presupuestos);
