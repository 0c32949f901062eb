#pragma once
#include "printing/layouts/ventana_diseno.h"
#include "printing/oferta.h"
#include "ui/texto_compartido.h"

// The windows of an offer's version read its settings as the offer does.
class TVentanaOferta : public TVentanaDiseno
{
protected:
  TVentanaOferta(const QString& nombre, const QString& rotulo, const QString& version)
      : TVentanaDiseno(nombre, rotulo, SeccionOferta(version), ClavesConDefecto(TablaOpcionesOferta()))
  {
  }
  QString Guardado(const QString& clave, const QString& defecto) const override
  {
    return LeerOpcionOferta(SeccionLeida(), clave, defecto);
  }
};

// The layout of one version of the customer's offer, beside its first page.
class TFormImprimirPresupuestoConfigurar : public TVentanaOferta
{
  Q_OBJECT
public:
  explicit TFormImprimirPresupuestoConfigurar(const QString& version);

protected:
  void PintarMuestra() override;

private:
  ui::Pagina PaginaCliente();
  ui::Pagina PaginaTextos();
  ui::Pagina PaginaDatos();

  const QString m_version;
};

// The words and letters of a version.
class TFormImprimirPresupuestoConfigurarTextos : public TVentanaOferta
{
  Q_OBJECT
public:
  explicit TFormImprimirPresupuestoConfigurarTextos(const QString& version);

protected:
  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;

private:
  ui::Pagina PaginaTexto(const QString& titulo, const QString& texto, const ui::Pieza& encima = {});

  const QString m_version;
  QStringList m_textos;  // the free ones, by the name of their file
  QHash<QString, TTextoCompartido> m_editados;
};

// What a version tells of each quote.
class TFormImprimirPresupuestoConfigurarDatos : public TVentanaOferta
{
  Q_OBJECT
public:
  explicit TFormImprimirPresupuestoConfigurarDatos(const QString& version);
};

// Opens the layout of a version, for those who may read the settings.
void ConfigurarOferta(const QString& version);
