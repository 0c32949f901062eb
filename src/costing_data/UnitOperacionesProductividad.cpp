#include "costing_data/UnitOperacionesProductividad.h"

#include "common/Txt.h"
#include "costing_data/UnitMaquinasEscalado.h"
#include "costing_data/elecciones.h"
#include "tables/relacion.h"

using namespace ui;
using eleccion::con_primera;
using eleccion::numeros;

TFormOperacionesProductividad::TFormOperacionesProductividad(tvalor& valor)
    : TVentana("FormOperacionesProductividad", "Set the automatic calculation of production hours"), m_valor(valor)
{
  Componer(
      Columna{
          Grupo("GroupBoxProductividad", "Productivity",
                Formulario{
                    {Radio("RadioButtonProductividadUnica", "An average productivity:"),
                     Combo("ComboBoxProductividadUnica", eleccion::productividades(), 9), "units / hour"},
                    {Radio("RadioButtonVariasProductividades", "Several productivities, depending on the quantity"),
                     Boton("ButtonVariasProductividades", "Configure ...",
                           [this] { ButtonVariasProductividadesClick(); })},
                }),
          Grupo("GroupBoxMinimo", "Short runs",
                Formulario{{Check("CheckBoxTiempoMinimo", "Establish a minimum of production:"),
                            Combo("ComboBoxTiempoMinimo", con_primera({}, numeros("5:30:5 40 50 60 90 120")), 9),
                            "minutes"}}),
      },
      {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  const auto una = [this] { return Marcado("RadioButtonProductividadUnica"); };
  campos.Poner({
      Campo("RadioButtonProductividadUnica", "Cantidad Hasta 1", como::no_hay).SoloLeer(),
      Campo("RadioButtonVariasProductividades", "Cantidad Hasta 1", como::hay).SoloLeer(),
      Campo("ComboBoxProductividadUnica", "Precio 1", como::cantidad).EscritoSi(una).Obligatorio(),
      Campo("CheckBoxTiempoMinimo", "Caracteristicas(tmp)", como::no_cero).SoloLeer(),
      Campo("ComboBoxTiempoMinimo", "Caracteristicas(tmp)", como::minutos).Obligatorio(),
  });
  UsarSi("ComboBoxProductividadUnica", una);
  HabilitarSi("ButtonVariasProductividades", [this] { return Marcado("RadioButtonVariasProductividades"); });
  UsarSi("ComboBoxTiempoMinimo", [this] { return Marcado("CheckBoxTiempoMinimo"); });
  Leer();
}

void TFormOperacionesProductividad::FormShow()
{
  Foco(Marcado("RadioButtonProductividadUnica") ? "ComboBoxProductividadUnica" : "ButtonVariasProductividades");
}

void TFormOperacionesProductividad::Leer()
{
  campos.Leer(m_valor, rop);
}

void TFormOperacionesProductividad::Escribir()
{
  campos.Escribir(m_valor, rop);
  if (Marcado("RadioButtonProductividadUnica")) r_evp_por_nombre(m_valor, rop, "Cantidad Hasta 1", {});
  if (!Marcado("CheckBoxTiempoMinimo")) escribir_en_parte(m_valor, rop, "Caracteristicas(tmp)", "0");
}

void TFormOperacionesProductividad::ButtonVariasProductividadesClick()
{
  TFormMaquinasEscalado(m_valor, {TClaseEscalado::HORAS}).MostrarModal();
}

void TFormOperacionesProductividad::ButtonAceptarClick()
{
  if (!campos.Comprobar()) return;
  Escribir();
  accept();
}
