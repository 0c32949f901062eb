#include "production/partes.h"

#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{
tparte_produccion leer_parte(const TRegistro& r)
{
  tparte_produccion p;
  p.id = r.texto("ID");
  p.operacion = r.texto("Cod. Operacion");
  p.componente = r.texto("Componente");
  const int fase = r.entero("Tipo");
  p.fase = fase >= tparte_produccion::PRODUCCION && fase <= tparte_produccion::INCIDENCIA
               ? fase
               : int(tparte_produccion::PREPARACION);
  p.abierto = mayusculas(r.texto("Estado")) == "A";
  p.horas = r.numero("Tiempo");
  p.conformes = r.numero("Conforme");
  p.no_conformes = r.numero("No Conforme");
  p.planchas = r.numero("Planchas");
  p.tinta = r.numero("Tinta");
  return p;
}
}

TPartesProduccion LeerPartesOT(const QString& numero)
{
  TPartesProduccion partes;
  QSet<QString> leidos;
  for (const trelacion r : {rpt, rpth})
    for (const TRegistro& registro : TRegistro::todos(r, "Nº OT", numero))
      if (const QString id = registro.texto("ID"); !leidos.contains(id)) {
        leidos << id;
        partes.push_back(leer_parte(registro));
      }
  return partes;
}

bool AlgunParteAbierto(const TPartesProduccion& partes)
{
  return std::any_of(partes.begin(), partes.end(), [](const tparte_produccion& p) { return p.abierto; });
}

TDatosAcumulados LeerDatosAcumuladosOperacion(const TPartesProduccion& partes, const QString& operacion,
                                              const QString& componente)
{
  TDatosAcumulados suma;
  double* const horas[] = {&suma.preparacion, &suma.produccion, &suma.limpieza, &suma.mantenimiento, &suma.incidencias};
  for (const tparte_produccion& p : partes) {
    if (!misma_clave(p.operacion, operacion) || !misma_clave(p.componente, componente)) continue;
    suma.hay = true;
    suma.abierto = suma.abierto || p.abierto;
    suma.incidencia_abierta = suma.incidencia_abierta || (p.abierto && p.fase == tparte_produccion::INCIDENCIA);
    *horas[p.fase - 1] += p.horas;
    suma.conformes += p.conformes;
    suma.no_conformes += p.no_conformes;
    suma.planchas += p.planchas;
    suma.tinta += p.tinta;
  }
  return suma;
}
