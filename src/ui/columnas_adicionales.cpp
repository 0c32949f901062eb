#include "ui/columnas_adicionales.h"

using namespace ui;

TFormColumnasAdicionales::TFormColumnasAdicionales(const TGrupo& directas, const TGrupo& indirectas)
    : TVentana("FormColumnasAdicionales", "Additional columns to show")
{
  Componer(
      Columna{
          Parrafo("Label35",
                  "Allows you to display additional columns in the list. Besides completing the information, "
                  "additional columns can offer more reports in the analysis tool."),
          Grupo("GroupBoxSoporte1", "Check or uncheck the additional columns",
                Columna{Etiqueta("LabelColumnasDirectas", directas.titulo),
                        Check("CheckBoxColumnasDirectas", directas.casilla), Hueco(2),
                        Etiqueta("LabelColumnasIndirectas", indirectas.titulo),
                        Check("CheckBoxColumnasIndirectas", indirectas.casilla)}),
      },
      {Boton("Button3", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});
  Marcar("CheckBoxColumnasDirectas", directas.puesto);
  Marcar("CheckBoxColumnasIndirectas", indirectas.puesto);
}

bool ElegirColumnasAdicionales(TFormColumnasAdicionales::TGrupo& directas, TFormColumnasAdicionales::TGrupo& indirectas)
{
  TFormColumnasAdicionales ventana(directas, indirectas);
  if (!ventana.MostrarModal()) return false;
  directas.puesto = ventana.Marcado("CheckBoxColumnasDirectas");
  indirectas.puesto = ventana.Marcado("CheckBoxColumnasIndirectas");
  return true;
}
