#pragma once
#include "documents/documento.h"
#include "ui/ventana.h"

// The boxes that tell how a document is paid, alike in the wizard and on the tab.
class TCamposPago
{
public:
  explicit TCamposPago(TVentana& ventana) : m_ventana(ventana) {}
  static ui::Formulario Renglones();
  void Preparar();  // once the window is composed
  void RellenarElementos();

  void ElegirForma(const QString& codigo);  // with its terms and its account; empty: none
  // That of his card. One that has been deleted is told, since without terms a document is due at once.
  void ElegirFormaDelSocio(const QString& codigo);
  // As it stands: its terms may have been changed by hand.
  void Leer(const TDocumentoComercial& documento);
  void LeerPlazos(const TDocumentoComercial& documento);  // its terms, with the account numbers of today
  void Escribir(TDocumentoComercial& documento) const;
  bool Comprobar();  // false: told, at the box

  // Whose account takes part: a bank receipt is drawn on a customer's, a transfer goes to a supplier's.
  void CambiarSocio(const QString& codigo);
  QString codigo_socio;                                // of the customer or the supplier
  bool de_proveedor = false;                           // the document is a purchase order
  std::function<bool()> en_uso = [] { return true; };  // false: the boxes are disabled

private:
  enum TCuenta { NINGUNA, NUESTRA, DEL_SOCIO };
  void LeerCuenta();
  void PonerCuentaSocio();
  void CuentaElegida();
  void DescripcionElegida();
  void PonerCuenta(const QString& cuenta);

  TVentana& m_ventana;
  TCuenta m_cuenta = NINGUNA;  // that the payment method uses
};

// The values of a part, sorted, for the choices of a box.
QStringList ValoresEnUso(trelacion r, const char* parte);
