#include "purchasing/datos_proveedor.h"

#include "common/Txt.h"
#include "tables/relacion.h"

QList<TColumna> TDatosProveedor::Columnas()
{
  return {{"Categoria", St(10343), 70}, {"Provincia", St(10344), 90}, {"Población", St(10345), 120}};
}

const QStringList& TDatosProveedor::Leer(const QString& codigo)
{
  const auto conocido = m_proveedores.constFind(codigo);
  if (conocido != m_proveedores.cend()) return *conocido;
  const TRegistro proveedor(rpr, "Código", codigo);
  QStringList datos;
  for (const TColumna& columna : Columnas()) datos << (proveedor ? proveedor.texto(columna.id) : QString(""));
  return *m_proveedores.insert(codigo, datos);
}
