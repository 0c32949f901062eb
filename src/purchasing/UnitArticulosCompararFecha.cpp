#include "purchasing/UnitArticulosCompararFecha.h"

#include "common/Txt.h"
#include "common/fechas_escritas.h"

using namespace ui;

static constexpr const char* CASILLAS[] = {"CheckBoxStock", "CheckBoxCosteMedio", "CheckBoxUltimoCoste",
                                           "CheckBoxPrecioVenta"};

TFormArticulosCompararFechaConfigurar::TFormArticulosCompararFechaConfigurar()
    : TVentana("FormArticulosCompararFechaConfigurar", St(10331))
{
  Componer(
      Columna{
          Parrafo("LabelExplicacion",
                  "Lets you get the stock value of the items shown as they were in a past date, and its difference "
                  "from his current stock. It also permits display values to average cost, last cost, price, etc."),
          Check("CheckBoxComparar", St(10331)),
          Formulario{
              {"Date to compare:", Fila{Fecha("DateTimePickerFecha"), "at", Edit("DateTimePickerHora", 6), Relleno()}}},
          Grupo("GroupBoxDatos", "Data to show",
                Columna{Check(CASILLAS[STOCK], "Stock"), Check(CASILLAS[COSTE_MEDIO], "Average cost value (AC)"),
                        Check(CASILLAS[ULTIMO_COSTE], "Last cost value (LC)"),
                        Check(CASILLAS[PRECIO_VENTA], "Sale price value (SP)")}),
      },
      {Boton("Button1", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  PonerTexto("DateTimePickerFecha", tiempo_sistema_dd_mm_aaaa());
  Control<TFecha>("DateTimePickerFecha")->Pasada();
  PonerTexto("DateTimePickerHora", tiempo_sistema_hh_mm());
  Marcar("CheckBoxStock");
  Marcar("CheckBoxCosteMedio");
  for (const char* control : {"DateTimePickerFecha", "DateTimePickerHora", "GroupBoxDatos"})
    HabilitarSi(control, [this] { return Marcado("CheckBoxComparar"); });
}

void TFormArticulosCompararFechaConfigurar::FormShow()
{
  Marcar("CheckBoxComparar");
  Control<QCheckBox>("CheckBoxComparar")->setText(St(comparando ? 10330 : 10331));
  AjustarAlContenido();
  AplicarReglas();
  Foco("DateTimePickerFecha");
}

int TFormArticulosCompararFechaConfigurar::MomentoElegido() const
{
  return texto_fecha_hora_a_n(Texto("DateTimePickerFecha") + u' ' + Texto("DateTimePickerHora"));
}

void TFormArticulosCompararFechaConfigurar::ButtonAceptarClick()
{
  if (!ComprobarEscrito()) return;
  if (Marcado("CheckBoxComparar")) {
    const QTime hora = leer_hora_escrita(Texto("DateTimePickerHora"));
    if (!hora.isValid()) {
      Rechazar("DateTimePickerHora", "Please enter a time of day, such as 14:30.");
      return;
    }
    PonerTexto("DateTimePickerHora", hora.toString("HH:mm"));
    if (MomentoElegido() > tiempo_sistema_n_minutos()) {
      Rechazar("DateTimePickerFecha", St(10332));
      return;
    }
    if (std::ranges::none_of(CASILLAS, [this](const char* casilla) { return Marcado(casilla); })) {
      Rechazar("CheckBoxStock", St(10333));
      return;
    }
  }
  comparando = Marcado("CheckBoxComparar");
  for (size_t i = 0; i < m_datos.size(); ++i) m_datos[i] = Marcado(CASILLAS[i]);
  m_momento = MomentoElegido();
  m_fecha = FechaAInterfaz(Texto("DateTimePickerFecha"));
  accept();
}
