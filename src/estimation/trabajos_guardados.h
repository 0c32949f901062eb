#pragma once
#include "estimation/pru.h"
#include "estimation/descripcion_ampliada.h"

// Jobs as they are stored: header record, detail record and description file of each component. Whatever happens to
// them here happens as a whole. "principal" is the relation of the headers (pr1 or ot), "paralela" that of the details
// (pr2 or ot2). Disk errors are thrown; false: the job was not as expected, and nothing has changed.

// The first component of the pointed record's set; a single job stays as it is.
bool a_apuntar_primer_componente_conjunto(trelacion principal);

// Puts the components, and the extended description when there is one, in the place of the stored ones.
bool GuardarTrabajo(trelacion principal, trelacion paralela, std::vector<TComponente>& componentes,
                    const TDescripcionAmpliada* ampliada);

// Delete the pointed job, with its whole set.
bool a_eliminar_presupuesto_apuntado(trelacion principal, trelacion paralela, bool con_espera);
bool a_eliminar_ot_apuntada(trelacion principal, trelacion paralela, bool con_espera);
// Only the pointed component. The description of a set passes to the component that becomes its first.
bool a_eliminar_presupuesto_apuntado_simple(trelacion principal, trelacion paralela);
bool a_eliminar_ot_apuntada_simple(trelacion principal, trelacion paralela);
// The jobs of these keys, each with its whole set.
void EliminarTrabajos(trelacion principal, trelacion paralela, const QStringList& claves);
