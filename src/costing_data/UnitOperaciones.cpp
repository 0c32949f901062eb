#include "costing_data/UnitOperaciones.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/UnitMaquinasEscalado.h"
#include "costing_data/UnitOperacionesProductividad.h"
#include "costing_data/ayuda.h"
#include "costing_data/costing_data.h"
#include "costing_data/elecciones.h"
#include "estimation/catalogo.h"
#include "ui/interfaz.h"

using namespace ui;
using eleccion::con_primera;
using eleccion::numeros;

namespace
{
// What the units of the operation count, as its card lists it.
bool ofrecida(const TUnidadOperacion& unidad)
{
  return unidad.cuando == TUnidadOperacion::SIEMPRE ||
         (unidad.cuando == TUnidadOperacion::PULGADAS ? medidas_pulgadas : medidas_usa);
}
constexpr int HOJAS = 69;

QString texto_unidad(const QString& atributos)
{
  return St(unidad_operacion(leer_letras(atributos)).texto);
}

QString con_unidad(QString atributos, const QString& texto)
{
  atributos = mayusculas(atributos);
  for (const TUnidadOperacion& unidad : UNIDADES_OPERACION) atributos.remove(QLatin1Char(unidad.letra));
  for (const TUnidadOperacion& unidad : UNIDADES_OPERACION)
    if (St(unidad.texto) == texto) return QLatin1Char(unidad.letra) + atributos;
  return SIN_UNIDAD + atributos;
}

QStringList unidades_ofrecidas()
{
  QStringList textos;
  for (const TUnidadOperacion& unidad : UNIDADES_OPERACION)
    if (ofrecida(unidad)) textos << St(unidad.texto);
  return textos;
}
}

TFormOperaciones::TFormOperaciones()
    : TFicha("FormOperaciones", "Operation Tab", rop, tarea::OP, "operacion", "Operación")
{
  rotulo_ficha = St(10874);
  valor_compartido = true;  // with the windows of productivity and scale
  ComponerFicha(
      Columna{
          Grupo("GroupBoxDescripcion", "Operation",
                Formulario{
                    {"Description:", Edit("EditDescripcion")},
                    {"Date of costs:", Fecha("DateTimePickerFechaCostes")},
                    {"Costs are calculated:", Fila{Radio("RadioButtonPorHoras", "Per hour"), Hueco(),
                                                   Radio("RadioButtonPorUnidades", "Per unit"), Relleno()}},
                }),
          EnElMismoSitio({Panel("PanelHoras", PorHora()), Panel("PanelUnidades", PorUnidad())}),
          Pestanas("PageControl", {{"TabSheetUnidades", "Units field filling", PaginaUnidades()},
                                   {"TabSheetCaracteristicas", "Features", PaginaCaracteristicas()},
                                   {"TabSheetOferta", "Show in the offer", PaginaOferta()}}),
      },
      {EnlaceManual("LabelAyuda", "How to set the operations", "ManualConfigurarOperaciones.htm")});
  PonerCampos();
  PonerReglas();
}

// --- Layout

static QStringList cantidades_sin_preparacion()
{
  return con_primera({}, numeros(eleccion::CANTIDADES));
}

Pieza TFormOperaciones::PorHora()
{
  const QStringList horas = con_primera(realat(0, 1, 0.5), numeros(eleccion::COSTES_HORA));
  return Fila{
      Estirar(Grupo("GroupBoxHoras", "Cost per hour",
                    Formulario{
                        {"Cost of the hour:", Combo("ComboBoxCosteHoraProduccion", horas, 9), simbolo_moneda_primaria},
                        {Radio("RadioButtonHorasManuales", "Enter the hours in every quote")},
                        {Radio("RadioButtonHorasAutomaticas", "Automatically calculate the hours:"),
                         Boton("ButtonHorasAutomaticas", "Configure ...", [this] { ButtonHorasAutomaticasClick(); })},
                        {AyudaCosteHora()},
                    })),
      Estirar(Grupo("GroupBoxPreparacionHoras", "Preparation time (optional)",
                    Formulario{
                        {"Time:", Combo("ComboBoxTiempoPreparacion", numeros("0:30:5 40 50 60"), 9), "minutes"},
                        {"Cost of the hour:", Combo("ComboBoxCosteHoraPreparacion", con_primera(St(658), horas), 16),
                         simbolo_moneda_primaria},
                        {Check("CheckBoxSinPreparacionHoras", "No charge from:"),
                         Combo("ComboBoxUnidadesMaximasPreparacionHoras", cantidades_sin_preparacion(), 9), "units"},
                    })),
  };
}

Pieza TFormOperaciones::PorUnidad()
{
  const QStringList costes = con_primera("0", con_primera(realat(0, 1, 0.5), numeros(eleccion::COSTES_HORA)));
  return Fila{
      Estirar(Grupo("GroupBoxUnidades", "Cost per unit or cycle of operation",
                    Formulario{
                        {Radio("RadioButtonCosteUnico", "One unit cost:"),
                         Combo("ComboBoxCosteUnitario", con_primera({}, eleccion::costes_unitarios()), 9),
                         simbolo_moneda_primaria},
                        {Radio("RadioButtonVariosCostes", "Several costs, depending on the quantity"),
                         Boton("ButtonVariosCostes", "Configure ...", [this] { ButtonVariosCostesClick(); })},
                        {AyudaCosteGolpe()},
                    })),
      Estirar(Grupo("GroupBoxPreparacionUnidades", "Cost of preparation and minimum production cost (optional)",
                    Formulario{
                        {"Preparation:", Combo("ComboBoxCostePreparacion", costes, 9), simbolo_moneda_primaria},
                        {Check("CheckBoxSinPreparacionCoste", "No charge from:"),
                         Combo("ComboBoxUnidadesMaximasPreparacionCoste", cantidades_sin_preparacion(), 9), "units"},
                        {"Minimum production cost:", Combo("ComboBoxCosteMinimo", costes, 9), simbolo_moneda_primaria},
                    })),
  };
}

Pieza TFormOperaciones::PaginaUnidades()
{
  return Formulario{
      {"The units of the operation are:", ComboLista("ComboBoxCantidadCorresponde", unidades_ofrecidas(), 44)},
      {medidas_pulgadas ? St(10877) : "Maximum dimensions of the sheet (cm):",
       Combo("ComboBoxDimensionesMaximas", con_primera(St(635), eleccion::pliegos_operacion()), 16),
       "Greater press sheets are cut before"},
  };
}

Pieza TFormOperaciones::PaginaCaracteristicas()
{
  return Formulario{
      {Check("CheckBoxCosteFijo", "Fixed cost: it does not grow with the number of copies")},
      {Check("CheckBoxExterna", "External operation, with a profit margin of:"),
       Combo("ComboBoxMargenBeneficio", con_primera(St(657), numeros("5:50:5 60:100:10")), 18), "%"},
      {"Associated resource (optional):", Combo("ComboBoxRecurso", {}, 18)},
  };
}

Pieza TFormOperaciones::PaginaOferta()
{
  return Columna{
      Check("CheckBoxMostrarOferta", "Show this operation in the offers to customers (finishing operations)"),
      Fila{Hueco(6), Radio("RadioButtonOfertaID", "Only its ID"), Hueco(),
           Radio("RadioButtonOfertaDescripcion", "Its full description"), Relleno()},
      Check("CheckBoxDetallarPrecio", St(10875)),
  };
}

// --- Fields and rules

// Hours that are entered in every quote are kept as one unit an hour.
bool TFormOperaciones::ManualesLeidas() const
{
  const auto parte = [this](const char* nombre) { return r_lvp_por_nombre(valor, rop, nombre); };
  return leer_en_parte(valor, rop, "Atributos:U") == "N" && parte("Cantidad Hasta 1").isEmpty() &&
         parte("Precio 1") == "1";
}

void TFormOperaciones::PonerCampos()
{
  const auto por_horas = [this] { return !PorUnidades(); };
  const auto por_unidades = [this] { return PorUnidades(); };
  const auto un_coste = [this] { return PorUnidades() && Marcado("RadioButtonCosteUnico"); };
  const auto por_hojas = [this] { return Texto("ComboBoxCantidadCorresponde") == St(HOJAS); };
  const TConversion manuales{[this](const QString&) { return booleanaSN(ManualesLeidas()); }, {}};
  const TConversion automaticas{[this](const QString&) { return booleanaSN(!ManualesLeidas()); }, {}};
  const TConversion unidad{texto_unidad, [this](const QString& texto) {
                             return con_unidad(r_lvp_por_nombre(valor, rop, "Atributos"), texto);
                           }};
  const TConversion externa{[this](const QString& letra) {
                              const QString margen = r_lvp_por_nombre(valor, rop, "Margen Especial %");
                              return booleanaSN(letra == "S" || !margen.isEmpty());
                            },
                            {}};
  TConversion margen = como::vacio(657), medida = como::vacio(635);
  margen.es_numero = medida.conserva = true;
  medida.a_pantalla = [](const QString& cm) { return leer_texto_quizas_vacio(FormatoAInterfaz(cm), St(635)); };
  medida.a_disco = [](const QString& mostrada) { return texto_quizas_vacio(FormatoADisco(mostrada)); };

  campos.Poner({
      {"EditDescripcion", "Descripción"},
      {"DateTimePickerFechaCostes", "Fecha Costes", como::fecha},
      Campo("RadioButtonPorHoras", "Atributos:U", como::no_si).SoloLeer(),
      {"RadioButtonPorUnidades", "Atributos:U", como::si_no},

      Campo("ComboBoxCosteHoraProduccion", "Coste Hora Prod.", como::cantidad).Obligatorio().EscritoSi(por_horas),
      Campo("RadioButtonHorasManuales", "Precio 1", manuales).SoloLeer(),
      Campo("RadioButtonHorasAutomaticas", "Precio 1", automaticas).SoloLeer(),
      Campo("ComboBoxTiempoPreparacion", "Tiempo Preparación", como::minutos)
          .Obligatorio()
          .Comprobar(eleccion::no_negativo)
          .EscritoSi(por_horas),
      Campo("ComboBoxCosteHoraPreparacion", "Coste Hora Prep.", eleccion::como_produccion()).EscritoSi(por_horas),
      Campo("CheckBoxSinPreparacionHoras", "Unidades Max. Prep.", como::no_cero).SoloLeer(),
      Campo("ComboBoxUnidadesMaximasPreparacionHoras", "Unidades Max. Prep.", como::entero).EscritoSi(por_horas),

      Campo("RadioButtonCosteUnico", "Cantidad Hasta 1", como::no_hay).SoloLeer(),
      Campo("RadioButtonVariosCostes", "Cantidad Hasta 1", como::hay).SoloLeer(),
      Campo("ComboBoxCosteUnitario", "Precio 1", como::numero).Mensaje(1012).EscritoSi(un_coste),
      Campo("ComboBoxCostePreparacion", "Coste Preparacion", como::cantidad).Mensaje(1012).EscritoSi(por_unidades),
      Campo("CheckBoxSinPreparacionCoste", "Unidades Max. Prep.", como::no_cero).SoloLeer(),
      Campo("ComboBoxUnidadesMaximasPreparacionCoste", "Unidades Max. Prep.", como::entero).EscritoSi(por_unidades),
      Campo("ComboBoxCosteMinimo", "Caracteristicas(cmp)", como::sin_cero(como::cantidad)).EscritoSi(por_unidades),

      {"ComboBoxCantidadCorresponde", "Atributos", unidad},
      Campo("ComboBoxDimensionesMaximas", "Caracteristicas 2(dma)", medida)
          .VisibleSi(por_hojas)
          .EscritoSi(por_hojas)
          .Comprobar([](const QString& t) {
            return texto_quizas_vacio(t).isEmpty() || a_dimensiones_validas(t) ? QString() : t + ": " + St(10785);
          }),
      {"CheckBoxCosteFijo", "Atributos:F", como::si_no},
      {"CheckBoxExterna", "Atributos:E", externa},
      {"ComboBoxMargenBeneficio", "Margen Especial %", margen},
      Campo("ComboBoxRecurso", "Cód. Recurso").Elementos([] {
        return ListaValoresParte(rop, "Cód. Recurso", true, 0, true, false);
      }),
      {"CheckBoxMostrarOferta", "Atributos:X", como::si_no},
      Campo("RadioButtonOfertaID", "Atributos:Y", como::no_si).SoloLeer(),
      {"RadioButtonOfertaDescripcion", "Atributos:Y", como::si_no},
      {"CheckBoxDetallarPrecio", "Atributos:9", como::si_no},
  });
}

void TFormOperaciones::PonerReglas()
{
  const auto marcado = [this](const char* nombre) { return [this, nombre] { return Marcado(nombre); }; };
  const auto no_cero = [this](const char* nombre) { return [this, nombre] { return textoan(Texto(nombre)) != 0; }; };
  MostrarSi("PanelHoras", [this] { return !PorUnidades(); });
  MostrarSi("PanelUnidades", [this] { return PorUnidades(); });
  HabilitarSi("ButtonHorasAutomaticas", marcado("RadioButtonHorasAutomaticas"));
  UsarSi("CheckBoxSinPreparacionHoras", no_cero("ComboBoxTiempoPreparacion"));
  UsarSi("ComboBoxUnidadesMaximasPreparacionHoras", marcado("CheckBoxSinPreparacionHoras"));
  UsarSi("ComboBoxCosteUnitario", marcado("RadioButtonCosteUnico"));
  HabilitarSi("ButtonVariosCostes", marcado("RadioButtonVariosCostes"));
  UsarSi("CheckBoxSinPreparacionCoste", no_cero("ComboBoxCostePreparacion"));
  UsarSi("ComboBoxUnidadesMaximasPreparacionCoste", marcado("CheckBoxSinPreparacionCoste"));
  UsarSi("ComboBoxMargenBeneficio", marcado("CheckBoxExterna"));
  HabilitarSi("RadioButtonOfertaID", marcado("CheckBoxMostrarOferta"));
  HabilitarSi("RadioButtonOfertaDescripcion", marcado("CheckBoxMostrarOferta"));
  for (const char* modo : {"RadioButtonPorHoras", "RadioButtonPorUnidades"})
    AlCambiar(modo, [this] {
      if (PorUnidades() != m_por_unidades) IntercambiarEscalado(valor, m_escalado_apartado);
      m_por_unidades = PorUnidades();
    });
  AlCambiar("CheckBoxExterna", [this] { PonerTexto("ComboBoxMargenBeneficio", St(657)); });
  AlCambiar("CheckBoxCosteFijo", [this] { PonerTextoDetallar(); });
}

void TFormOperaciones::PonerTextoDetallar()
{
  PonerRotulo("CheckBoxDetallarPrecio", St(Marcado("CheckBoxCosteFijo") ? 10875 : 10876));
}

void TFormOperaciones::ButtonHorasAutomaticasClick()
{
  TFormOperacionesProductividad(valor).MostrarModal();
}

void TFormOperaciones::ButtonVariosCostesClick()
{
  TFormMaquinasEscalado(valor, {TClaseEscalado::UNIDADES}).MostrarModal();
}

// --- The cycle of the card

void TFormOperaciones::ValorLeido()
{
  PonerTextoDetallar();
  if (EsNuevo && Texto("ComboBoxTiempoPreparacion").isEmpty())
    PonerTexto("ComboBoxTiempoPreparacion", "0");  // it is optional, yet must be stated
  m_por_unidades = PorUnidades();
  m_escalado_apartado.clear();
  if (m_por_unidades) return;
  Marcar("RadioButtonCosteUnico");  // a productivity is no unit cost
  PonerTexto("ComboBoxCosteUnitario", {});
}

// What would come back as the other choice when the card is opened again.
bool TFormOperaciones::Comprobar()
{
  if (PorUnidades()) {
    const QString sin_escalado = RechazoSinEscalado(valor);
    return !Marcado("RadioButtonVariosCostes") || sin_escalado.isEmpty() ||
           Rechazar("ButtonVariosCostes", sin_escalado);
  }
  return !Marcado("RadioButtonHorasAutomaticas") || !ManualesLeidas() ||
         Rechazar("ButtonHorasAutomaticas",
                  "Configure how many units are done in an hour. One unit an hour stands for hours that are entered in "
                  "every quote.");
}

void TFormOperaciones::AntesDeEscribir()
{
  const bool manuales = !PorUnidades() && Marcado("RadioButtonHorasManuales");
  if (manuales) r_evp_por_nombre(valor, rop, "Precio 1", "1");
  if (manuales || (PorUnidades() && Marcado("RadioButtonCosteUnico")))
    r_evp_por_nombre(valor, rop, "Cantidad Hasta 1", {});
}

void TFormOperaciones::Reciente(QString& texto, QString& codigo) const
{
  codigo = CodigoApuntado;
  texto = St(189) + codigo;
  const QString descripcion = Texto("EditDescripcion");
  if (!tenm(descripcion, texto)) texto += ": " + descripcion;
}

void EditarOperacionApuntada()
{
  TFormOperaciones ficha;
  ficha.EditarApuntado();
}
