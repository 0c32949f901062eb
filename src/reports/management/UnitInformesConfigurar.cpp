/*
 * Asks for the period and the subject of a management report and turns the answers into a filter.
 * The window is built once and adapted by Preguntar to each question, which is kept because Filtro
 * needs it to read the controls rightly. Periods are known by their position in the list, from
 * which the dates are worked out at the moment the filter is read.
 */
#include "reports/management/UnitInformesConfigurar.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace ui;

namespace
{
// The order is part of the code: FechasPeriodo and meses_periodo go by these positions, and the
// last entry is the one chosen at first. A period added or moved must be changed there too.
const QStringList periodos{"Today",         "Yesterday",      "Current week",    "Previous Week",
                           "Current month", "Previous month", "Current quarter", "Previous quarter",
                           "Current year",  "Previous year",  "Whole period"};

// Asked only for positions 4 to 9, which come in pairs of current and previous: month, quarter,
// year.
int meses_periodo(int posicion)
{
  return posicion < 6 ? 1 : posicion < 8 ? 3 : 12;
}

QDate lunes(QDate dia)
{
  // Qt counts Monday as 1 and Sunday as 7, so a Sunday goes back six days and belongs to the week
  // that ends with it.
  return dia.addDays(1 - dia.dayOfWeek());
}

// Of the month, the quarter or the year in which the day lies.
QDate primer_dia(QDate dia, int meses)
{
  // The whole division drops the months already begun in the block: for August and 3, 7 / 3 * 3 +
  // 1 is 7, so the quarter starts in July.
  return {dia.year(), (dia.month() - 1) / meses * meses + 1, 1};
}
}

// Current periods end on the given day, previous ones are complete.
std::pair<QDate, QDate> FechasPeriodo(int posicion, QDate hoy)
{
  switch (posicion) {
    case 0:
      return {hoy, hoy};
    case 1:
      return {hoy.addDays(-1), hoy.addDays(-1)};
    case 2:
      return {lunes(hoy), hoy};
    case 3:
      return {lunes(hoy).addDays(-7), lunes(hoy).addDays(-1)};
    case 4:
    case 6:
    case 8:
      return {primer_dia(hoy, meses_periodo(posicion)), hoy};
    case 5:
    case 7:
    case 9: {
      // The day before the current period is the last of the previous one, and its own first day
      // is then looked up. On 15 February 2024 the previous quarter ends on 31 December 2023 and
      // starts on 1 October, so the change of year needs no case of its own.
      const QDate ultimo = primer_dia(hoy, meses_periodo(posicion)).addDays(-1);
      return {primer_dia(ultimo, meses_periodo(posicion)), ultimo};
    }
    // Two invalid dates stand for no limit; "Whole period" ends here, and so does a text not found
    // in the list, with -1.
    default:
      return {};
  }
}

TFormInformesConfigurar::TFormInformesConfigurar() : TVentana("FormInformesConfigurar", "Set report")
{
  Componer(
      Columna{
          Grupo("GroupBoxPeriodo", "Period",
                Formulario{
                    {Radio("RadioButtonPeriodos", "Period:"), ComboLista("ComboBoxPeriodos", periodos, 22)},
                    {Radio("RadioButtonRangoFechas", "Dates:"),
                     Fila{Fecha("DateTimePickerFechaDesde"), Etiqueta("LabelA", St(954)),
                          Fecha("DateTimePickerFechaHasta"), Relleno()}},
                }),
          Panel("PanelVariable", Formulario{{Etiqueta("LabelVariable1"), ComboLista("ComboBoxVariable1")}}),
          Grupo("GroupBoxOrden", "Add and manage",
                Formulario{{"Add by:", ComboLista("ComboBoxAgregar", {St(10774), St(10775)}, 22)},
                           {"Sort by:", ComboLista("ComboBoxOrdenar", {St(10778), St(10779)}, 22)}}),
      },
      {Boton("Button1", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] {
         if (!ComprobarEscrito()) return;
         // The order of the dates matters only while they are the ones in use. The same day twice
         // is accepted, as a period of one day.
         if (Marcado("RadioButtonRangoFechas") &&
             Control<TFecha>("DateTimePickerFechaDesde")->date() > Control<TFecha>("DateTimePickerFechaHasta")->date())
           return void(Rechazar("DateTimePickerFechaHasta", "The period ends before it begins."));
         accept();
       })});
  Marcar("RadioButtonPeriodos");
  PonerTexto("ComboBoxPeriodos", periodos.last());
  for (const char* fecha : {"DateTimePickerFechaDesde", "DateTimePickerFechaHasta"}) {
    PonerTexto(fecha, tiempo_sistema_dd_mm_aaaa());
    Control<TFecha>(fecha)->setMinimumDate({2000, 1, 1});
    HabilitarSi(fecha, [this] { return Marcado("RadioButtonRangoFechas"); });
  }
  auto* desde = Control<TFecha>("DateTimePickerFechaDesde");
  desde->Pasada();
  Control<TFecha>("DateTimePickerFechaHasta")->Termina(desde);
  HabilitarSi("ComboBoxPeriodos", [this] { return Marcado("RadioButtonPeriodos"); });
}

bool TFormInformesConfigurar::Preguntar(const TPregunta& pregunta)
{
  m_pregunta = pregunta;
  Mostrar("PanelVariable", !pregunta.parte.isEmpty());
  Mostrar("GroupBoxOrden", pregunta.con_orden);
  PonerTexto("LabelVariable1", pregunta.rotulo);
  // The entry for all goes first and is therefore the one chosen below; an empty list gives an
  // empty text there.
  const QStringList valores = pregunta.con_todos ? QStringList{St(10781)} + pregunta.valores : pregunta.valores;
  PonerElementos("ComboBoxVariable1", valores);
  PonerTexto("ComboBoxVariable1", valores.value(0));
  // Grouping and order go back to their first entries at each question, while the period is left
  // as the user last set it.
  for (const char* lista : {"ComboBoxAgregar", "ComboBoxOrdenar"}) PonerTexto(lista, ElCombo(lista)->itemText(0));
  AjustarAlContenido();
  return MostrarModal();
}

TFiltroInforme TFormInformesConfigurar::Filtro() const
{
  TFiltroInforme filtro;
  if (Marcado("RadioButtonRangoFechas"))
    std::tie(filtro.desde, filtro.hasta) = std::pair{Control<TFecha>("DateTimePickerFechaDesde")->date(),
                                                     Control<TFecha>("DateTimePickerFechaHasta")->date()};
  else
    std::tie(filtro.desde, filtro.hasta) =
        FechasPeriodo(int(periodos.indexOf(Texto("ComboBoxPeriodos"))), QDate::currentDate());
  // The whole period has no dates and so adds nothing to the description.
  if (filtro.desde.isValid()) {
    const auto texto = [](QDate dia) { return FechaAInterfaz(dia.toString("dd/MM/yyyy")); };
    filtro.descripcion = filtro.desde == filtro.hasta
                             ? St(107) + ": " + texto(filtro.desde)
                             : St(916) + ": " + texto(filtro.desde) + " - " + texto(filtro.hasta);
  }
  const QString valor = Texto("ComboBoxVariable1");
  // Without a field, or with the entry for all chosen, the filter keeps only its period.
  if (m_pregunta.parte.isEmpty() || (m_pregunta.con_todos && valor == St(10781))) return filtro;
  filtro.parte = m_pregunta.parte;
  filtro.valor = valor;
  // The dash is needed only after a period; for the whole period the description is the value
  // alone.
  filtro.descripcion += (filtro.descripcion.isEmpty() ? "" : "   - ") + valor;
  return filtro;
}

QString TFormInformesConfigurar::Agrupar() const
{
  // Compared with the text that the constructor put into the list, so both must use the same
  // number; anything else counts as the product.
  return Texto("ComboBoxAgregar") == St(10774) ? "Cliente" : "Producto";
}

bool TFormInformesConfigurar::PorImporte() const
{
  return Texto("ComboBoxOrdenar") == St(10778);
}
