#pragma once
#include "admin/lista_registros.h"

// What the lists of quotes and of work orders share: one row a job, the components of a set being one; a number finds
// its job at once.
class TVentanaTrabajos : public TVentanaRegistros
{
  Q_OBJECT
public:
  // cliente: the jobs of one customer, shown from his card.
  TVentanaTrabajos(const QString& nombre, const QString& rotulo, const trelacion& relacion, int area,
                   const QString& clave, const TPalabras& palabras, const QString& cliente);

protected:
  void OrdenarColumnas() override;
  void OrdenarFilas(bool ultimos) override;
  bool VePrecios() const override;
  bool SeMuestra(const TLineaRegistro& linea) const override;
  bool VaPorIndice(const QString& busqueda) const override;
  void RecorrerIndice(const QString& busqueda, TUnirConjuntos& trabajos) const override;
};
