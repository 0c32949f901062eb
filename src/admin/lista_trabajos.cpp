#include "admin/lista_trabajos.h"

#include "admin/admin.h"
#include "admin/conjuntos.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{
const QString CONJUNTO = QStringLiteral("Conjunto nº");
}

TVentanaTrabajos::TVentanaTrabajos(const QString& nombre, const QString& rotulo, const trelacion& relacion_, int area_,
                                   const QString& clave_, const TPalabras& palabras, const QString& cliente)
    : TVentanaRegistros(nombre, rotulo, relacion_, area_, clave_, palabras, cliente)
{
  partes_busqueda = QStringLiteral("Cliente/Trabajo/Trabajo 2/Trabajo 3/Trabajo 4");
  sugerencia_rapida =
      QStringLiteral("Looks only at number, customer and job. Uncheck it to search everything that a job holds.");
}

bool TVentanaTrabajos::VePrecios() const
{
  return TienePermiso(area, derecho::PRECIOS);
}

bool TVentanaTrabajos::SeMuestra(const TLineaRegistro& linea) const
{
  return linea.numero < primera_copia_de_trabajo;
}

// ---- Order ----

void TVentanaTrabajos::OrdenarColumnas()
{
  const auto numero = [this](int fila) { return double(Cifras(fila).numero); };
  const auto variante = [this](int fila) { return double(Cifras(fila).variante); };
  ListView->PonerCriterios(clave, {numero, variante});
  for (const char* fecha : {"Fecha", "Compr."}) ListView->PonerCriterios(fecha, {fecha, numero, variante});
}

void TVentanaTrabajos::OrdenarFilas(bool ultimos)
{
  if (ultimos) ListView->Ordenar(clave, -1);
}

// ---- One job by its number ----

bool TVentanaTrabajos::VaPorIndice(const QString& busqueda) const
{
  return textoan(busqueda) > 0;
}

// A component stands for its whole set.
void TVentanaTrabajos::RecorrerIndice(const QString& busqueda, TUnirConjuntos& trabajos) const
{
  QStringList conjuntos;
  for (const TRegistro& r : TRegistro::todos(relacion, clave, busqueda.section(u'/', 0, 0))) {
    if (!SeAdmite(r)) continue;
    const QString conjunto = r.texto(CONJUNTO);
    if (conjunto.isEmpty())
      trabajos.Anadir(r.valor);
    else if (!conjuntos.contains(conjunto))
      conjuntos << conjunto;
  }
  for (const QString& conjunto : std::as_const(conjuntos))
    for (const TRegistro& r : TRegistro::todos(relacion, CONJUNTO, conjunto)) trabajos.Anadir(r.valor);
}
