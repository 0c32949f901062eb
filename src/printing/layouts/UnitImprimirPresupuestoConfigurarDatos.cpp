/*
 * Builds the window that chooses which details of a quote the offer tells, such as paper, inks,
 * finishes, unit prices and tax; everything else is left to its base classes.
 */
#include "common/Txt.h"
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"

using namespace ui;

TFormImprimirPresupuestoConfigurarDatos::TFormImprimirPresupuestoConfigurarDatos(const QString& version)
    : TVentanaOferta("FormImprimirPresupuestoConfigurarDatos", St(10763) + version, version)
{
  // The code is what the key INCLUIR_IVA stores and the label is what the combo shows. Both the
  // list and the conversion come from these pairs, so a label can be reworded without touching
  // stored settings.
  const QList<QPair<QString, QString>> iva = {{"0", "Include TAX/VAT per default"},
                                              {"1", "Not include TAX/VAT per default"},
                                              {"2", "According to the tab of the customer (recommended)"}};
  QStringList opciones_iva;
  for (const auto& [codigo, rotulo] : iva) opciones_iva << rotulo;
  ComponerAjustes(
      Columna{Check("LISTAR_DIMENSIONES", "Show dimensions of the printing"),
              Check("LISTAR_TIPO_SOPORTE", "Show type of paper or media"), Check("LISTAR_GRAMAJE", "Show weight"),
              Check("LISTAR_TINTAS", "Show inks"), Check("LISTAR_ACABADOS", "Show finishes"),
              Check("LISTAR_PRECIO_UNITARIO", "Display U / P in quotes with no scaling"),
              Check("LISTAR_PRECIO_UNITARIO_ESCALADO", "Display U / P in quotes with several amounts (scaling)"),
              Check("LISTAR_DATOS_COMPONENTES", "Display data of each component (type of paper or media, inks, etc.)"),
              Fila{Hueco(6), Check("LISTAR_DATOS_COMPONENTES_COPIATIVOS", "Also carbonless stubs printing"), Relleno()},
              Hueco(), Formulario{{"TAX / VAT:", ComboLista("INCLUIR_IVA", opciones_iva)}}, Relleno()});
  // The carbonless option only refines the data of each component, so it depends on that check.
  UsarSi("LISTAR_DATOS_COMPONENTES_COPIATIVOS", [this] { return Marcado("LISTAR_DATOS_COMPONENTES"); });
  UnirClaves({{"INCLUIR_IVA", como::opciones(iva)}});
}
