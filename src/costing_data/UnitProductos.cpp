#include "costing_data/UnitProductos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "costing_data/elecciones.h"
#include "tables/relacion.h"

using namespace ui;
using eleccion::con_primera;
using eleccion::numeros;

namespace
{
// What "Atributos" is made of, in its order.
const QList<QPair<QString, QString>> ATRIBUTOS{{"ID", "CheckBoxIncluirDescripcion"}, {"IG", "CheckBoxGeneral"},
                                               {"IP", "CheckBoxPaginado"},           {"TA", "CheckBoxTalonario"},
                                               {"GF", "CheckBoxGranFormato"},        {"RE", "CheckBoxReprografia"}};
const QString MANCHA = QStringLiteral("10");
}

TFormProductos::TFormProductos() : TFicha("FormProductos", "Products", rpro, tarea::PRO, "producto", "Codigo")
{
  rotulo_ficha = St(11317);
  ComponerFicha(Columna{
      Grupo("GroupBoxProducto", "Product",
            Formulario{
                {"Description:", Edit("EditDescripcion", 50)},
                {Check("CheckBoxIncluirDescripcion", "Include the description in new quotes and work orders")},
                {"Date added:", Fecha("DateTimePickerFechaAlta")},
            }),
      Grupo(
          "GroupBoxDefecto", "New jobs begin with",
          Formulario{
              {"Template of operations:", Combo("ComboBoxPlantilla", {}, 20),
               Enlace("LinkLabelFichaPlantilla", "View Template tab", "plantilla",
                      [this] { LinkLabelFichaPlantillaClick(); })},
              {"Profit margin:", Combo("ComboBoxPorcentajeMargen", con_primera(St(802), numeros("5:100:5")), 26), "%"},
              {"Ink coverage:", Combo("ComboBoxMancha", numeros("1 2 5:30:5 40:100:10"), 8), "%"},
          }),
      Grupo("GroupBoxTrabajos", "Offered for", Check("CheckBoxGeneral", "General printing"),
            Check("CheckBoxPaginado", "Paginated printing"), Check("CheckBoxTalonario", "Pads and checkbooks"),
            Check("CheckBoxGranFormato", "Large format"), Check("CheckBoxReprografia", "Reprographics")),
  });
  TConversion margen = como::vacio(802);
  margen.es_numero = true;
  const TConversion mancha{[](const QString& t) { return t.isEmpty() ? MANCHA : t; },
                           [](const QString& t) { return textoan(t) == 0 && t != "0" && !t.isEmpty() ? MANCHA : t; }};
  campos.Poner({
      {"EditDescripcion", "Descripcion"},
      {"DateTimePickerFechaAlta", "Fecha Alta", como::fecha},
      Campo("ComboBoxPlantilla", "Plantilla").Elementos([] {
        return ListaValoresParte(rti, "Tipo", true, 0, true, false);
      }),
      {"ComboBoxPorcentajeMargen", "% Margen", margen},
      {"ComboBoxMancha", "% Mancha", mancha},
      Campo("CheckBoxIncluirDescripcion", "Atributos:ID", como::si_no).SoloLeer(),
      Campo("CheckBoxGeneral", "Atributos:IG", como::si_no).SoloLeer(),
      Campo("CheckBoxPaginado", "Atributos:IP", como::si_no).SoloLeer(),
      Campo("CheckBoxTalonario", "Atributos:TA", como::si_no).SoloLeer(),
      Campo("CheckBoxGranFormato", "Atributos:GF", como::si_no).SoloLeer(),
      Campo("CheckBoxReprografia", "Atributos:RE", como::si_no).SoloLeer(),
  });
  HabilitarSi("LinkLabelFichaPlantilla", [this] { return !Texto("ComboBoxPlantilla").trimmed().isEmpty(); });
}

// A product for no kind of work would be offered nowhere.
void TFormProductos::ValorLeido()
{
  if (EsNuevo && r_lvp_por_nombre(valor, rpro, "Atributos").isEmpty()) Marcar("CheckBoxGeneral");
}

void TFormProductos::AntesDeEscribir()
{
  QString atributos;
  for (const auto& [codigo, control] : ATRIBUTOS)
    if (Marcado(control)) atributos += codigo;
  r_evp_por_nombre(valor, rpro, "Atributos", atributos);
}

void TFormProductos::LinkLabelFichaPlantillaClick()
{
  if (!ApuntarPorParte(rti, "Tipo", Texto("ComboBoxPlantilla"))) return h_mensaje_key(St(11318));
  EditarPlantillaApuntada();
}
