#include "admin/UnitListarListView.h"

#include "admin/listas.h"
#include "admin/textos_listado.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/impresora.h"

using namespace ui;

namespace
{
const QString seccion = QStringLiteral("LISTADOS");
const QString orientaciones = QStringLiteral("AVH");
}

TFormListarListView::TFormListarListView(const TLista* lista, const QString& nombre, int opciones)
    : TVentana(QStringLiteral("FormListarListView"),
               opciones & opcion_listado::INFORME ? QStringLiteral("Print report") : QStringLiteral("Print list"))
{
  Columna contenido{Radio("RadioButtonTodos", RotuloTodos(lista, opciones)),
                    Radio("RadioButtonSeleccionados", RotuloSeleccionados(lista, opciones)),
                    Parrafo("LabelNota", NotaOrdenListado(nombre, opciones)), Hueco()};
  if (opciones & opcion_listado::GRAFICO) contenido.Anadir(Check("CheckBoxGrafico", "Include chart"));
  if (opciones & opcion_listado::TOTAL) contenido.Anadir(Check("CheckBoxTotal", "Include total"));
  if (opciones & opcion_listado::EXPLICACION) contenido.Anadir(Check("CheckBoxExplicacion", "Include explanation"));
  contenido.Anadir(Formulario{
      {"Orientation:", ComboLista("ComboBoxOrientacion", {"Automatic", "Upright", "Across"}, 14)},
      {"Letter size:", ComboLista("ComboBoxLetra", {"6", "7", "8", "9", "10", "12"}, 14)},
  });
  Componer(contenido, {Boton("ButtonImpresora", "Printer ...", [this] { ElegirImpresora(this); }), Relleno(),
                       Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
                       BotonPrincipal("ButtonAceptar", "Print", [this] { accept(); })});

  const int seleccionadas = lista->NumeroSeleccionadas();
  Habilitar("RadioButtonSeleccionados", seleccionadas > 0);
  Marcar(seleccionadas > 1 ? "RadioButtonSeleccionados" : "RadioButtonTodos");
  for (const char* control : {"CheckBoxGrafico", "CheckBoxTotal", "CheckBoxExplicacion"})
    if (Existe(control)) Marcar(control);
  const QString orientacion = LeerVariableConfiguracion(seccion, QStringLiteral("ORIENTACION"), QStringLiteral("A"));
  ElCombo("ComboBoxOrientacion")->setCurrentIndex(std::max<int>(0, int(orientaciones.indexOf(orientacion))));
  PonerTexto("ComboBoxLetra", LeerVariableConfiguracion(seccion, QStringLiteral("TAMANO_LETRA"), QStringLiteral("8")));
}

TOpcionesListado TFormListarListView::Opciones() const
{
  TOpcionesListado o;
  const auto marcado = [this](const char* control) { return !Existe(control) || Marcado(control); };
  o.solo_seleccionados = Marcado("RadioButtonSeleccionados");
  o.grafico = marcado("CheckBoxGrafico");
  o.total = marcado("CheckBoxTotal");
  o.explicacion = marcado("CheckBoxExplicacion");
  o.orientacion = TOpcionesListado::TOrientacion(ElCombo("ComboBoxOrientacion")->currentIndex());
  o.letra = std::max(5, textoae(Texto("ComboBoxLetra")));
  return o;
}
