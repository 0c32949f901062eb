#pragma once
#include "purchasing/alcance_articulos.h"
#include "purchasing/datos_proveedor.h"
#include "tables/operations/registro.h"
#include "ui/ventana_lista.h"

// Which movements are to be shown.
class TFormArticulosMovimientosConfigurar : public TVentana
{
  Q_OBJECT
public:
  explicit TFormArticulosMovimientosConfigurar(TLista& articulos);

  TAlcanceArticulos alcance;
  bool SoloUltimos() const;

protected:
  void FormShow() override;
};

// The stock movements of one, several or all articles. It only reads.
class TFormArticulosMovimientos : public TVentanaLista
{
  Q_OBJECT
public:
  TFormArticulosMovimientos();
  void Mostrar(const TFormArticulosMovimientosConfigurar& eleccion);

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override;
  void ButtonBorrarClick() override {}  // movements stay

protected:
  void FormShow() override;
  QString Ambito() const override;
  void PonerNumero() override;

private:
  struct TArticulo {
    QString unidad, familia, descripcion, proveedor, codigo_proveedor;
  };
  struct TPartesMovimiento;

  void PonerColumnas();
  void LabelColumnasAdicionalesClick();
  void Recorrer(const std::function<void(const tvalor&)>& tratar) const;
  void AnadirMovimiento(const tvalor& v, const TPartesMovimiento& partes, int numero);
  const TArticulo& Articulo(const QString& codigo);

  bool m_todos = true, m_ultimos = false;
  QStringList m_codigos;
  bool m_columnas_articulo = false, m_columnas_proveedor = false;
  QHash<QString, TArticulo> m_articulos;
  TDatosProveedor m_proveedores;
};
