#pragma once
#include "admin/cuenta_bancaria.h"
#include "ui/ficha.h"
#include "ui/texto_compartido.h"

// What the cards of customers and suppliers share: names, people to talk to, bank account and payment, and a file of
// free notes beside the record.
class TFichaSocio : public TFicha
{
  Q_OBJECT
protected:
  struct TClase {
    QString nombre, rotulo, entidad;
    QString carpeta_notas;            // below the data folder
    QString parte_web, parte_ultima;  // parts with names of their own: website, day of the last sale or purchase
    int area;
  };
  TFichaSocio(const trelacion& relacion, const TClase& clase);

  // Pieces of the layout
  ui::Pieza Cabecera(std::initializer_list<ui::Pieza> enlaces = {});
  ui::Pieza PaginaContacto(const ui::Pieza& mas = {});
  ui::Pieza OtrosContactos(int desde, int hasta);  // numbered lines of people
  ui::Pieza PaginaFacturacion(const QString& porcentajes_iva, std::initializer_list<ui::Renglon> mas = {});
  void PonerCamposSocio(int contactos);  // after the window is composed

  void PonerTituloPagina(const QString& pagina, const QString& titulo);
  QString NombreSocio() const;  // as read or stored last

  void Preparar() override;
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;
  void Escrito() override;
  void Reciente(QString& texto, QString& codigo) const override;
  void Cerrada() override;
  void Creada() override;

  QString prefijo_reciente;      // "CL "
  int texto_reciente = 0;        // St of what stands for a missing name
  bool mostrar_al_crear = true;  // the list follows a new record on the screen

private:
  QString ArchivoNotas() const;
  QString NotasGuardadas(bool& ok) const;
  void LeerNotas();
  void MostrarFormaPago();
  void MismoNombre();

  TClase m_clase;
  TTextoCompartido m_notas;
  TCampoCuenta m_cuenta{*this};
};

// The map of an address whose controls end in `sufijo`: EditDireccion, ComboBoxPoblacion, ComboBoxProvincia.
TEnlace* EnlaceMapa(TVentana* ventana, const QString& nombre, const QString& sufijo = {});

// Leaving a changed town fills in its province, and a changed province its country.
void CompletarProvincia(TVentana& ventana, const QString& poblacion, const QString& provincia);
void CompletarPais(TVentana& ventana, const QString& provincia, const QString& pais);
