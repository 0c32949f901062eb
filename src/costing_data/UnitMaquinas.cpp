/*
 * Edits the card of a printing press: features, costs, ink, margins and spoilage. The constructor
 * lays out the pages, PonerCampos ties controls to parts of the record in valor, and PonerReglas
 * decides what is shown, enabled and recalculated. The type of press governs the list of cost
 * bases, the labels and the sizes offered; the basis in turn decides whether the panel per hour or
 * the one per unit counts. Several controls share one stored part, so the field definitions also
 * settle which of them may write it.
 */
#include "costing_data/UnitMaquinas.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/ayuda.h"
#include "costing_data/costing_data.h"
#include "costing_data/elecciones.h"
#include "estimation/pru.h"
#include "ui/interfaz.h"

using namespace ui;
using eleccion::con_primera;
using eleccion::numeros;

TFormMaquinas::TFormMaquinas() : TFicha("FormMaquinas", "Printing machine", rop, tarea::MA, "maquina", "Operación")
{
  rotulo_ficha = St(10784);
  valor_compartido = true;  // with the window of the scale
  ComponerFicha(
      Columna{
          Grupo("GroupBoxDescripcion", "Machine description",
                Formulario{
                    {"Manufacturer and model:", Edit("EditModelo")},
                    {"Date of costs:", Fecha("DateTimePickerFechaCostes")},
                }),
          Pestanas(
              "PageControl",
              {{"TabSheetCaracteristicas", "Machine Features", PaginaCaracteristicas()},
               {"TabSheetCostes", "Machine Costs", PaginaCostes()},
               {"TabSheetPlancha", "Plate/Screen",
                Formulario{{"Average cost of the plate or screen:",
                            Combo("ComboBoxCostePlancha", con_primera("0", numeros(eleccion::COSTES_HORA)), 10),
                            simbolo_moneda_primaria}}},
               {"TabSheetTinta", "Ink Consumption", PaginaTinta()},
               {"TabSheetMargenes", "Margins", PaginaMargenes()},
               {"TabSheetAumento", "Increase",
                Formulario{
                    {"Fixed additional sheets (optional):",
                     Combo("ComboBoxAumentoFijo", con_primera({}, numeros("0:5 10 20 50 100:1000:100")), 8), "sheets"},
                    {"% Of job sheets (optional):",
                     Combo("ComboBoxPorcentajeAumento", con_primera({}, numeros("0:5:0.5 6:10 15 20")), 8), "%"},
                }},
               {"TabSheetPropuestas", "Machine Proposals",
                Columna{Check("CheckBoxProponer", "Include in the machine proposals")}}}),
      },
      {EnlaceManual("LabelAyuda", "How to set the presses", "ManualConfigurarMaquinas.htm")});
  // Fields and rules find their controls by name, so both come after ComponerFicha has created
  // them.
  PonerCampos();
  PonerReglas();
}

// --- The pages

Pieza TFormMaquinas::PaginaCaracteristicas()
{
  // Must keep the order and the length of tipos_prensa(): Tipo() takes the position in this list
  // as the index in that table, so sorting or filtering here would pick another press.
  QStringList tipos;
  for (const TTipoPrensa& tipo : tipos_prensa()) tipos << tipo.rotulo;
  return Columna{
      Formulario{{"Printing press type (Select):", ComboLista("ComboBoxTipoMaquina", tipos)}},
      Fila{
          Estirar(Columna{
              Grupo("GroupBoxMedidas", St(10812),
                    Formulario{
                        {St(10814), Combo("ComboBoxDimensionesMaximas", {}, 16)},
                        {St(10816), Combo("ComboBoxDimensionesMinimas", {St(635)}, 16)},
                    }),
              EnElMismoSitio({Grupo("GroupBoxCuerpos", "Printing units",
                                    Formulario{
                                        {"Number of units:", Combo("ComboBoxCuerpos", numeros("1:16"), 6)},
                                        {"Can reverse the sheet:", Check("CheckBoxVolteo", "")},
                                        {"Before unit No:", Combo("ComboBoxVolteo", {}, 6)},
                                    }),
                              Grupo("GroupBoxColor", "Color or black and white",
                                    Fila{Radio("RadioButtonColor", "Color"), Hueco(),
                                         Radio("RadioButtonBlancoNegro", "White and black"), Relleno()},
                                    Check("CheckBoxCaraDorso", "Prints face and back on the same course"))}),
          }),
          Estirar(Columna{
              Grupo("GroupBoxCapacidades", "Suitable work",
                    Check("CheckBoxCuatricromia", "Print in four colors (CMYK printing)"),
                    Check("CheckBoxFondos", "Print with plain backgrounds"),
                    Check("CheckBoxNumeracion", "Print with numbering"),
                    Check("CheckBoxCalidad", "Work marked as special quality in the quote / WO")),
              Formulario{{"Associated resource (optional):", Combo("ComboBoxRecurso", {}, 14)}},
          }),
      },
  };
}

Pieza TFormMaquinas::PaginaCostes()
{
  // Both panels are built and occupy the same place; PonerReglas shows the one that fits the basis
  // chosen. Their fields exist all the time, which is why PonerCampos limits when they are
  // written.
  return Columna{
      Formulario{{"Select calculation of costs:", ComboLista("ComboBoxTipoCostes")}},
      EnElMismoSitio({Panel("PanelHoras", CostesPorHora()), Panel("PanelUnidades", CostesPorUnidad())}),
  };
}

static TCombo* por_plancha(const char* nombre)
{
  // These two texts are also the labels in minimo_por(), which turns them into S and N. Change
  // them in both places.
  return ComboLista(nombre, {"Per plate", "Global"}, 12);
}

Pieza TFormMaquinas::CostesPorHora()
{
  const QStringList horas = numeros(eleccion::COSTES_HORA), minutos = numeros("0:60:5");
  // The same handler serves the button of the other panel; it asks Base() which scale to open.
  const auto configurar = [this] { ButtonConfigurarProductividadesClick(); };
  return Fila{
      Estirar(Grupo("GroupBoxProduccion", "Production",
                    Formulario{
                        {Radio("RadioButtonProductividadUnica", "An average speed"),
                         Combo("ComboBoxProductividadUnica", eleccion::velocidades(), 9), Etiqueta("LabelVelocidad")},
                        {Radio("RadioButtonVariasProductividades", "Several speeds, depending on the press run"),
                         Fila{Boton("ButtonConfigurarProductividades", "Configure ...", configurar), Relleno()}},
                        {"Cost of the hour:", Combo("ComboBoxCosteHoraProduccion", horas, 9), simbolo_moneda_primaria},
                        {Check("CheckBoxTiempoMinimo", "Minimum time:"),
                         Fila{Combo("ComboBoxTiempoMinimo", con_primera({}, numeros("5:30:5 40 50 60 90 120")), 6),
                              "minutes", por_plancha("ComboBoxTiempoMinimoPor"), Relleno()}},
                        {Check("CheckBoxAumentoTiempo", "Include the additional sheets in the production time")},
                        {AyudaCosteHora()},
                    })),
      Estirar(
          Grupo("GroupBoxPreparacionTiempo", "Make-ready",
                Formulario{
                    {St(10823) + ":", Combo("ComboBoxTiempoPreparacionPlancha", minutos, 9), "minutes"},
                    {"Additional, per print job:", Combo("ComboBoxTiempoPreparacionImpreso", minutos, 9), "minutes"},
                    {"Cost of the hour:", Combo("ComboBoxCosteHoraPreparacion", con_primera(St(658), horas), 16),
                     simbolo_moneda_primaria},
                    {Check("CheckBoxTiroRetiroTiempo", "Add 50% on work-and-turn plates")},
                })),
  };
}

Pieza TFormMaquinas::CostesPorUnidad()
{
  // The combos below take this one list from different starting points: mid(5) leaves out its
  // first five values for the minimum cost, mid(1) only the first for the cost per print job.
  const QStringList costes = numeros(eleccion::COSTES);
  const auto configurar = [this] { ButtonConfigurarProductividadesClick(); };
  return Fila{
      Estirar(Grupo("GroupBoxCoste", "Production",
                    Formulario{
                        {Radio("RadioButtonCosteUnico", "An average cost"),
                         Combo("ComboBoxCosteUnico", eleccion::costes_unitarios(), 9), Etiqueta("LabelCosteUnico")},
                        {Radio("RadioButtonVariosCostes", "Several costs, depending on the press run"),
                         Fila{Boton("ButtonConfigurarCostes", "Configure ...", configurar), Relleno()}},
                        {Check("CheckBoxCosteMinimo", "Minimum cost:"),
                         Fila{Combo("ComboBoxCosteMinimo", costes.mid(5), 6), simbolo_moneda_primaria,
                              por_plancha("ComboBoxCosteMinimoPor"), Relleno()}},
                        {Check("CheckBoxAumentoCoste", "Include the additional sheets in the production cost")},
                        {AyudaCosteGolpe()},
                    })),
      Estirar(Grupo("GroupBoxPreparacionCoste", "Make-ready",
                    Formulario{
                        {St(10823) + ":", Combo("ComboBoxCostePreparacionPlancha", costes, 9), simbolo_moneda_primaria},
                        {"Additional, per print job:", Combo("ComboBoxCostePreparacionImpreso", costes.mid(1), 9),
                         simbolo_moneda_primaria},
                        {Check("CheckBoxTiroRetiroCoste", "Add 50% on work-and-turn plates")},
                    })),
  };
}

Pieza TFormMaquinas::PaginaTinta()
{
  // Two settings are at work: medidas_usa chooses the question and the unit of weight,
  // medidas_pulgadas the unit of area. The figures themselves are converted by
  // rendimiento_tinta().
  const QString kilos = medidas_usa ? St(740) : "Kg";
  return Formulario{
      {medidas_usa ? St(945) : "In a 100% spot, each kilogram of ink can print an average of:",
       Combo("ComboBoxMetrosTinta", numeros("100:500:50"), 9), medidas_pulgadas ? St(946) : "m²"},
      {"Minimum consumption (opt.):", Combo("ComboBoxConsumoMinimo", numeros("0:0.5:0.05"), 9), kilos + " per color"},
      {"Regular ink:", Combo("ComboBoxArticuloTinta", {}, 18)},
  };
}

Pieza TFormMaquinas::PaginaMargenes()
{
  // Only the label depends on the setting here; margen() does the conversion, and the record keeps
  // centimetres.
  const QString unidad = medidas_pulgadas ? St(706) : "cm";
  return Formulario{
      {"Gripper:", Combo("ComboBoxPinza", eleccion::margenes(), 8), unidad},
      {"Exit:", Combo("ComboBoxSalida", eleccion::margenes(), 8), unidad},
      {"Square (left):", Combo("ComboBoxEscuadraIzquierda", eleccion::margenes(), 8), unidad},
      {"Square (right):", Combo("ComboBoxEscuadraDerecha", eleccion::margenes(), 8), unidad},
      {"Gutter:", Combo("ComboBoxCalle", eleccion::calle(), 8), unidad},
  };
}

// --- The fields

namespace
{
// Follows the convention of Comprobar: an empty result accepts the entry, any other text is the
// message that rejects it.
QString mayor_que_cero(const QString& texto)
{
  return textoan(texto) > 0 ? QString() : St(982);
}

// "2+2": units before and after the turning mechanism. Digital presses: colours of the face, and of the back when both
// are printed at once.
struct TCuerpos {
  // "5+3" gives cara 5 and dorso 3. Without a plus sign, as in "4", the second section is empty
  // and the readers below, which test dorso > 0, take it as no turning or no back.
  int cara, dorso;
  explicit TCuerpos(const QString& texto)
      : cara(textoae(texto.section(u'+', 0, 0))), dorso(textoae(texto.section(u'+', 1, 1)))
  {
    // A blank part counts as one unit, so that a new card starts with a number that passes
    // mayor_que_cero.
    if (texto.trimmed().isEmpty()) cara = 1;
  }
};

template <class F>
TConversion de_cuerpos(F mostrar)
{
  // The way back to the record is left empty, so a field with this conversion has to be SoloLeer.
  // ConfiguracionCuerpos() composes the stored text for all of them.
  return {[mostrar](const QString& texto) { return mostrar(TCuerpos(texto)); }, {}};
}

const QString RENDIMIENTO_USUAL = QStringLiteral("350");  // m2 a kilogram

TConversion rendimiento_tinta()
{
  // The yield is an area per weight, so the weight is a divisor and its conversion runs against
  // that of the area: KgsADisco when showing, KgsAInterfaz when storing. Making the two look alike
  // would apply the factor of the weight the wrong way round. What is shown is rounded to a whole
  // number.
  return {[](const QString& m2) { return enteroat(std::llround(textoan(KgsADisco(MetrosCuadradosAInterfaz(m2))))); },
          [](const QString& mostrado) {
            // An entry that reads as 0 stores the usual 350, so the yield is not written as zero.
            return textoan(mostrado) == 0 ? RENDIMIENTO_USUAL : KgsAInterfaz(MetrosCuadradosADisco(mostrado));
          },
          true, true, tnumero::ENTERO};
}

TConversion margen()
{
  // The part is kept in centimetres. With inches both directions go through the format
  // conversions; otherwise the number is only read and written again in its clean form.
  return {[](const QString& cm) { return FormatoAInterfaz(realat_limpio(textoan(cm))); },
          [](const QString& t) { return medidas_pulgadas ? FormatoADisco(t) : realat_limpio(textoan(t)); }, true, true};
}

TConversion si_vacio(const QString& defecto)
{
  // Acts on showing only: an empty part puts the default on screen, and no special conversion
  // applies when storing.
  return {[defecto](const QString& t) { return t.isEmpty() ? defecto : t; }, {}};
}

const TConversion& minimo_por()
{
  // Built at the first call and shared afterwards, so the reference stays valid for the two fields
  // that use it.
  static const TConversion c = como::opciones({{"S", "Per plate"}, {"N", "Global"}});
  return c;
}
}

// A record without a code gets one from "Atributos:C": S means OFFSET-CON, anything else
// OFFSET-PLI. tipo_prensa returns some type whatever it is given, hence the comparison of codes:
// an unknown code shows an empty text and not the label of another press. Storing ignores the text
// and takes the code of Tipo(), which goes by position.
TConversion TFormMaquinas::TipoMaquina() const
{
  return {[this](QString codigo) {
            if (codigo.isEmpty())
              codigo = leer_en_parte(valor, rop, "Atributos:C") == "S" ? "OFFSET-CON" : "OFFSET-PLI";
            const TTipoPrensa& tipo = tipo_prensa(codigo);
            return misma_clave(codigo, tipo.codigo) ? QString(tipo.rotulo) : QString();
          },
          [this](const QString&) { return QString(Tipo().codigo); }};
}

// Without a code, "Atributos:U" decides: S gives GOLPES, anything else HORAS. The label also
// depends on Tipo(), so the type of press has to be on screen before this field is shown. An
// unknown code yields a null base and an empty text.
TConversion TFormMaquinas::TipoCostes() const
{
  return {[this](QString codigo) {
            if (codigo.isEmpty()) codigo = leer_en_parte(valor, rop, "Atributos:U") == "S" ? "GOLPES" : "HORAS";
            const TBaseCosteMaquina* base = base_coste(codigo);
            return base ? rotulo_base_coste(*base, Tipo()) : QString();
          },
          [this](const QString&) { return QString(Base().codigo); }};
}

// Of a plotter only the width is shown: its length has no limit.
TConversion TFormMaquinas::MedidaMaxima() const
{
  return {[this](const QString& cm) {
            return Tipo().es(TTipoPrensa::PLOTTER) ? FormatoAInterfaz(AltoFormato(cm)) : FormatoAInterfaz(cm);
          },
          [this](const QString& medida) {
            // The second dimension of a plotter is a fixed 100000, which keeps the part in the
            // form of two measures: a width of 160 is stored as "160x100000", and only the width
            // is taken out again for the screen.
            const QString cm = texto_quizas_vacio(FormatoADisco(medida));
            return Tipo().es(TTipoPrensa::PLOTTER) ? cm + "x100000" : cm;
          },
          false, true};
}

void TFormMaquinas::PonerCampos()
{
  // These four decide who writes the parts shared by both panels. "Precio 1", for instance, is a
  // speed when it comes from ComboBoxProductividadUnica and a cost when it comes from
  // ComboBoxCosteUnico; without the conditions the hidden panel could overwrite the visible one.
  // With several speeds or costs neither writes it, so the first price of the scale stays as it
  // is.
  const auto por_horas = [this] { return PorHoras(); };
  const auto por_unidades = [this] { return !PorHoras(); };
  const auto una_velocidad = [this] { return PorHoras() && Marcado("RadioButtonProductividadUnica"); };
  const auto un_coste = [this] { return !PorHoras() && Marcado("RadioButtonCosteUnico"); };
  // Starts from the usual conversion of a size and replaces both directions, so that a press
  // without a minimum shows St(635) and that text is not stored as if it were a size.
  TConversion medida_minima = como::medida;
  medida_minima.a_pantalla = [](const QString& cm) { return leer_texto_quizas_vacio(FormatoAInterfaz(cm), St(635)); };
  medida_minima.a_disco = [](const QString& medida) { return texto_quizas_vacio(FormatoADisco(medida)); };

  // Six controls read "Conf. Cuerpos", but only ComboBoxCuerpos writes it, and it does so with the
  // whole text from ConfiguracionCuerpos(), not with its own number. The others are SoloLeer, as
  // are the check boxes of the minimums and the radio buttons for one or several speeds or costs.
  // A new control on a shared part needs SoloLeer or EscritoSi too.
  campos.Poner({
      {"EditModelo", "Descripción"},
      {"DateTimePickerFechaCostes", "Fecha Costes", como::fecha},

      {"ComboBoxTipoMaquina", "Tipo Maquina", TipoMaquina()},
      {"ComboBoxTipoCostes", "Tipo Costes", TipoCostes()},
      Campo("ComboBoxDimensionesMaximas", "Caracteristicas 2(dma)", MedidaMaxima())
          .Obligatorio()
          .Comprobar([this](const QString& t) { return RechazoMaxima(t); }),
      Campo("ComboBoxDimensionesMinimas", "Caracteristicas 2(dmi)", medida_minima).Comprobar([this](const QString& t) {
        return RechazoMinima(t);
      }),
      Campo("ComboBoxCuerpos", "Conf. Cuerpos",
            {[](const QString& t) { return enteroat(TCuerpos(t).cara + TCuerpos(t).dorso); },
             [this](const QString&) { return ConfiguracionCuerpos(); }, true, false, tnumero::ENTERO})
          .Comprobar(mayor_que_cero),
      Campo("CheckBoxVolteo", "Conf. Cuerpos", de_cuerpos([](TCuerpos c) { return booleanaSN(c.dorso > 0); }))
          .SoloLeer(),
      Campo("ComboBoxVolteo", "Conf. Cuerpos", de_cuerpos([](TCuerpos c) { return enteroat(c.cara + 1); })).SoloLeer(),
      Campo("RadioButtonColor", "Conf. Cuerpos", de_cuerpos([](TCuerpos c) { return booleanaSN(c.cara > 1); }))
          .SoloLeer(),
      Campo("RadioButtonBlancoNegro", "Conf. Cuerpos", de_cuerpos([](TCuerpos c) { return booleanaSN(c.cara <= 1); }))
          .SoloLeer(),
      Campo("CheckBoxCaraDorso", "Conf. Cuerpos", de_cuerpos([](TCuerpos c) { return booleanaSN(c.dorso > 0); }))
          .SoloLeer(),
      {"CheckBoxCuatricromia", "Caracteristicas:E", como::si_no},
      {"CheckBoxFondos", "Caracteristicas:F", como::si_no},
      {"CheckBoxNumeracion", "Caracteristicas:U", como::si_no},
      {"CheckBoxCalidad", "Caracteristicas:K", como::si_no},
      Campo("ComboBoxRecurso", "Cód. Recurso").Elementos([] {
        return ListaValoresParte(rop, "Cód. Recurso", true, 0, true, false);
      }),

      Campo("RadioButtonProductividadUnica", "Cantidad Hasta 1", como::no_hay).SoloLeer(),
      Campo("RadioButtonVariasProductividades", "Cantidad Hasta 1", como::hay).SoloLeer(),
      Campo("ComboBoxProductividadUnica", "Precio 1", como::cantidad)
          .EscritoSi(una_velocidad)
          .Comprobar(mayor_que_cero),
      Campo("ComboBoxCosteHoraProduccion", "Coste Hora Prod.", como::cantidad).Obligatorio(),
      Campo("CheckBoxTiempoMinimo", "Caracteristicas(tmp)", como::no_cero).SoloLeer(),
      {"ComboBoxTiempoMinimo", "Caracteristicas(tmp)", como::sin_cero(como::minutos)},
      Campo("ComboBoxTiempoMinimoPor", "Caracteristicas:L", minimo_por()).EscritoSi(por_horas),
      Campo("CheckBoxAumentoTiempo", "Atributos:A", como::si_no).EscritoSi(por_horas),
      Campo("ComboBoxTiempoPreparacionPlancha", "Tiempo Preparación", como::minutos)
          .Obligatorio()
          .Comprobar(eleccion::no_negativo),
      {"ComboBoxTiempoPreparacionImpreso", "Tiempo Prep. Impreso", como::sin_cero(como::minutos)},
      {"ComboBoxCosteHoraPreparacion", "Coste Hora Prep.", eleccion::como_produccion()},
      Campo("CheckBoxTiroRetiroTiempo", "Atributos:5", como::si_no).EscritoSi(por_horas),

      Campo("RadioButtonCosteUnico", "Cantidad Hasta 1", como::no_hay).SoloLeer(),
      Campo("RadioButtonVariosCostes", "Cantidad Hasta 1", como::hay).SoloLeer(),
      Campo("ComboBoxCosteUnico", "Precio 1", como::numero).EscritoSi(un_coste).Obligatorio(),
      Campo("CheckBoxCosteMinimo", "Caracteristicas(cmp)", como::no_cero).SoloLeer(),
      {"ComboBoxCosteMinimo", "Caracteristicas(cmp)", como::sin_cero(como::cantidad)},
      Campo("ComboBoxCosteMinimoPor", "Caracteristicas:L", minimo_por()).EscritoSi(por_unidades),
      Campo("CheckBoxAumentoCoste", "Atributos:A", como::si_no).EscritoSi(por_unidades),
      Campo("ComboBoxCostePreparacionPlancha", "Coste Preparacion", como::cantidad).Obligatorio(),
      {"ComboBoxCostePreparacionImpreso", "Coste Prep. Impreso", como::sin_cero(como::cantidad)},
      Campo("CheckBoxTiroRetiroCoste", "Atributos:5", como::si_no).EscritoSi(por_unidades),

      Campo("ComboBoxCostePlancha", "Coste Plancha", como::cantidad).Comprobar([this](const QString& t) {
        // Only a blank is refused, and only for presses of the PLANCHAS kind. A cost of 0 is a
        // valid answer and heads the list of the combo.
        return Tipo().es(TTipoPrensa::PLANCHAS) && t.trimmed().isEmpty() ? St(982) : QString();
      }),
      {"ComboBoxMetrosTinta", "Metros-Unid. Tinta", rendimiento_tinta()},
      {"ComboBoxConsumoMinimo", "Consumo Tinta Min.", como::sin_cero(como::peso)},
      Campo("ComboBoxArticuloTinta", "Articulo Tinta", si_vacio(St(708))).Elementos(ArticulosTinta),
      {"ComboBoxPinza", "Margenes/1", margen()},
      {"ComboBoxSalida", "Margenes/2", margen()},
      {"ComboBoxEscuadraIzquierda", "Margenes/3", margen()},
      {"ComboBoxEscuadraDerecha", "Margenes/4", margen()},
      {"ComboBoxCalle", "Margenes/5", margen()},
      {"ComboBoxAumentoFijo", "Aumento Fijo", como::sin_cero(como::entero)},
      {"ComboBoxPorcentajeAumento", "% Aumento", como::sin_cero(como::porcentaje)},
      {"CheckBoxProponer", "Atributos:R", como::no_si},
  });
}

void TFormMaquinas::PonerReglas()
{
  // The conditions returned by both helpers keep the bare pointer to the name, so pass string
  // literals, which outlive them.
  const auto marcado = [this](const char* nombre) { return [this, nombre] { return Marcado(nombre); }; };
  const auto no_cero = [this](const char* nombre) { return [this, nombre] { return textoan(Texto(nombre)) != 0; }; };
  // The two groups share one place on the page, so their conditions must be exact opposites; the
  // same holds for the two panels below.
  MostrarSi("GroupBoxCuerpos", [this] { return !Tipo().es(TTipoPrensa::DIGITAL); });
  MostrarSi("GroupBoxColor", [this] { return Tipo().es(TTipoPrensa::DIGITAL); });
  MostrarSi("PanelHoras", [this] { return PorHoras(); });
  MostrarSi("PanelUnidades", [this] { return !PorHoras(); });
  // With a single unit there is nothing to turn between.
  UsarSi("CheckBoxVolteo", [this] { return textoae(Texto("ComboBoxCuerpos")) > 1; });
  UsarSi("ComboBoxVolteo", marcado("CheckBoxVolteo"));
  TomaNumero("ComboBoxVolteo", tnumero::ENTERO);
  ElCombo("ComboBoxVolteo")->lineEdit()->setAlignment(Qt::AlignRight);
  UsarSi("ComboBoxProductividadUnica", marcado("RadioButtonProductividadUnica"));
  HabilitarSi("ButtonConfigurarProductividades", marcado("RadioButtonVariasProductividades"));
  UsarSi("ComboBoxCosteUnico", marcado("RadioButtonCosteUnico"));
  HabilitarSi("ButtonConfigurarCostes", marcado("RadioButtonVariosCostes"));
  UsarSi("ComboBoxTiempoMinimo", marcado("CheckBoxTiempoMinimo"));
  HabilitarSi("ComboBoxTiempoMinimoPor", marcado("CheckBoxTiempoMinimo"));
  UsarSi("ComboBoxCosteMinimo", marcado("CheckBoxCosteMinimo"));
  HabilitarSi("ComboBoxCosteMinimoPor", marcado("CheckBoxCosteMinimo"));
  // The 50% is added to the make-ready of the plate, so the box is of no use while that time is 0.
  UsarSi("CheckBoxTiroRetiroTiempo", no_cero("ComboBoxTiempoPreparacionPlancha"));
  UsarSi("CheckBoxTiroRetiroCoste", no_cero("ComboBoxCostePreparacionPlancha"));

  AlCambiar("ComboBoxTipoMaquina", [this] { ComboBoxTipoMaquinaChange(); });
  // The labels follow any change of basis; the stored scale is exchanged only when the change
  // crosses between hours and units.
  AlCambiar("ComboBoxTipoCostes", [this] {
    PonerTextosTipo();
    SepararVelocidadesDeCostes();
  });
  AlCambiar("ComboBoxCuerpos", [this] { ComboBoxCuerposChange(); });
  AlCambiar("CheckBoxVolteo", [this] { CheckBoxVolteoClick(); });
}

// --- Kind of press and basis of its costs

const TTipoPrensa& TFormMaquinas::Tipo() const
{
  // The index is -1 while nothing is chosen; the first type stands in then, so callers always get
  // a valid reference.
  return tipos_prensa()[std::max(Control<QComboBox>("ComboBoxTipoMaquina")->currentIndex(), 0)];
}

const TBaseCosteMaquina& TFormMaquinas::Base() const
{
  // Goes by the label, since the positions in the list vary with the type of press. The start is
  // enough because rotulo_base_coste builds the label with the type in view and may add to it. An
  // empty or unknown text falls through to HORAS.
  const QString rotulo = Texto("ComboBoxTipoCostes");
  for (const char* codigo : {"GOLPES", "PASADAS", "METROS2", "PIES2", "COPIAS"})
    if (rotulo.startsWith(St(base_coste(codigo)->rotulo))) return *base_coste(codigo);
  return *base_coste("HORAS");
}

void TFormMaquinas::PonerTextosTipo()
{
  const TTipoPrensa& tipo = Tipo();
  // Used as a number as well: the text for inches stands just before the one for centimetres.
  const int pulgadas = medidas_pulgadas ? 1 : 0;
  PonerTexto("GroupBoxMedidas", St(tipo.medidas));
  for (const auto& [combo, i] : {std::pair{"ComboBoxDimensionesMaximas", 0}, {"ComboBoxDimensionesMinimas", 1}}) {
    // With a maxima of 10814, centimetres take 10814 for the largest size and 10816 for the
    // smallest; inches take 10813 and 10815. New texts have to keep this interleaved order.
    EtiquetaDe(combo)->setText(St(tipo.maxima + 2 * i - pulgadas));
    Control(combo)->setToolTip(St(tipo.ayuda + i));
  }
  // A plotter is offered widths alone, in line with MedidaMaxima(), which stores and shows just
  // the width.
  PonerElementos("ComboBoxDimensionesMaximas",
                 tipo.es(TTipoPrensa::PLOTTER) ? eleccion::anchos_plotter() : eleccion::pliegos());
  PonerTexto("LabelVelocidad", St(pulgadas ? tipo.velocidad_pulgadas : tipo.velocidad));
  for (const char* combo : {"ComboBoxTiempoPreparacionPlancha", "ComboBoxCostePreparacionPlancha"})
    EtiquetaDe(combo)->setText(St(tipo.preparacion) + ":");
  PonerTexto("LabelCosteUnico", simbolo_moneda_primaria + " " + (PorHoras() ? QString() : St(Base().unidad).toLower()));
}

void TFormMaquinas::PonerBasesCoste()
{
  QStringList rotulos;
  // The labels have to come from rotulo_base_coste, as in TipoCostes(): otherwise the text of the
  // record would not be found in the list.
  for (const TBaseCosteMaquina& base : bases_coste(Tipo())) rotulos << rotulo_base_coste(base, Tipo());
  PonerElementos("ComboBoxTipoCostes", rotulos);
}

void TFormMaquinas::ComboBoxTipoMaquinaChange()
{
  // Kept before the list is rebuilt, because the basis survives a change of press if the new type
  // offers it too.
  const QString antes = Texto("ComboBoxTipoCostes");
  PonerTexto("ComboBoxTipoCostes", {});
  PonerBasesCoste();
  TCombo* costes = ElCombo("ComboBoxTipoCostes");
  // findText gives -1 for a basis the new type lacks; the first of its list is taken then.
  QString elegida = costes->findText(antes) >= 0 ? antes : costes->itemText(0);
  const QString tipo = Tipo().codigo;
  // This type goes to PASADAS at each change, even if the previous basis is still on offer.
  if (tipo == "DIGITAL-PF") elegida = rotulo_base_coste(*base_coste("PASADAS"), Tipo());
  if (tipo == "OFFSET-PLI" && (elegida == St(10821) || elegida == St(10822))) elegida = St(10819);
  PonerTexto("ComboBoxTipoCostes", elegida);
  // Happens at the change of type only; the box stays enabled and can be ticked again.
  if (Tipo().es(TTipoPrensa::SIN_PROPONER)) Marcar("CheckBoxProponer", false);
  // Both calls read the basis, so they come after the final text has been put in the combo.
  PonerTextosTipo();
  SepararVelocidadesDeCostes();
}

// 8000 passes an hour must not become 8000 a pass.
void TFormMaquinas::SepararVelocidadesDeCostes()
{
  // m_por_horas tells which kind of figure valor holds now. From GOLPES to PASADAS both are costs
  // per unit, so nothing moves.
  if (PorHoras() == m_por_horas) return;
  m_por_horas = PorHoras();
  // An exchange and not a deletion: the scale of the other side waits in m_escalado_apartado, so
  // going from hours to units and back recovers the speeds.
  IntercambiarEscalado(valor, m_escalado_apartado);
}

// --- Units and turning

void TFormMaquinas::ComboBoxCuerposChange()
{
  // The turning mechanism can stand before the second unit at the earliest and before the last at
  // the latest: with 8 units the list runs from 2 to 8. It stops at 20 however large the number
  // typed.
  PonerElementos("ComboBoxVolteo", numeros("2:" + enteroat(std::min(textoae(Texto("ComboBoxCuerpos")), 20))));
}

void TFormMaquinas::CheckBoxVolteoClick()
{
  ComboBoxCuerposChange();
  // Proposes the middle: with 8 units it gives 5, that is "4+4"; with 5 units, whole division
  // gives 3, that is "2+3".
  PonerTexto("ComboBoxVolteo", enteroat(textoae(Texto("ComboBoxCuerpos")) / 2 + 1));
}

QString TFormMaquinas::ConfiguracionCuerpos() const
{
  // A digital press stores colours in place of units: "4" or "1" for the face alone, "4+4" or
  // "1+1" with the back on the same course.
  if (Tipo().es(TTipoPrensa::DIGITAL)) {
    const QString colores = Marcado("RadioButtonColor") ? "4" : "1";
    return Marcado("CheckBoxCaraDorso") ? colores + "+" + colores : colores;
  }
  const int cuerpos = textoae(Texto("ComboBoxCuerpos")), volteo = textoae(Texto("ComboBoxVolteo"));
  // Units from the turning position on count as behind: 8 units turned before the fifth leave 8 -
  // 5 + 1 = 4, so "4+4". A position out of range means no turning. This matters on rereading: a
  // stored "4" puts 5 in ComboBoxVolteo, which is beyond the 4 units, and so it is written as "4"
  // again.
  const int detras = volteo > 1 && volteo <= cuerpos ? cuerpos - volteo + 1 : 0;
  return enteroat(cuerpos - detras) + (detras ? "+" + enteroat(detras) : QString());
}

void TFormMaquinas::ButtonConfigurarProductividadesClick()
{
  // The window works on the same valor as the card, so its scale is there for RechazoSinEscalado
  // when the card is checked.
  TFormMaquinasEscalado(valor, {Base().escalado, true, Tipo().es(TTipoPrensa::CONTINUA)}).MostrarModal();
}

// --- The cycle of the card

void TFormMaquinas::ValorLeido()
{
  // The lists and labels depend on the type, basis and units just read, so they are redone for
  // each record.
  PonerBasesCoste();
  PonerTextosTipo();
  ComboBoxCuerposChange();
  if (EsNuevo) Marcar("CheckBoxCuatricromia");
  if (EsNuevo && !EsCopia && Numero("ComboBoxMetrosTinta") == 0)  // without a yield its jobs would use no ink
    PonerTexto("ComboBoxMetrosTinta", rendimiento_tinta().a_pantalla(RENDIMIENTO_USUAL));
  // Taken from the record just read, and with the scale set aside emptied: otherwise the first
  // change of basis could bring in figures of the press edited before.
  m_por_horas = PorHoras();
  m_escalado_apartado.clear();
  // Both panels have read the same "Precio 1" and "Cantidad Hasta 1", so the hidden one now shows
  // a speed as a cost or the reverse. It is put back to a single, blank figure.
  Marcar(m_por_horas ? "RadioButtonCosteUnico" : "RadioButtonProductividadUnica");
  PonerTexto(m_por_horas ? "ComboBoxCosteUnico" : "ComboBoxProductividadUnica", {});
}

QString TFormMaquinas::RechazoMaxima(const QString& medida) const
{
  // Only a width is typed for a plotter, so it is checked as a number; the test for two dimensions
  // would not fit it.
  if (Tipo().es(TTipoPrensa::PLOTTER)) return mayor_que_cero(medida);
  if (!a_dimensiones_validas(medida))
    return medida + ": " + St(10785) + (Tipo().es(TTipoPrensa::CONTINUA) ? " (" + St(10787) + ")." : QString());
  // A hyphen or a slash, as in "12-1/2", suggests fractions of an inch. Where sizes are in
  // centimetres it is refused even though it could be read as a size.
  const bool parecen_pulgadas = !medidas_pulgadas && (medida.contains(u'-') || medida.contains(u'/'));
  return parecen_pulgadas ? medida + ": " + St(848) : QString();
}

QString TFormMaquinas::RechazoMinima(const QString& medida) const
{
  // The minimum is optional: blank or the text for none passes, and a plotter is not checked at
  // all.
  if (Tipo().es(TTipoPrensa::PLOTTER) || texto_quizas_vacio(medida).isEmpty()) return {};
  if (!a_dimensiones_validas(medida)) return St(10786);
  // Compared with the maximum on screen at this moment, not with the stored one.
  return a_ambas_dimensiones_menores(medida, Texto("ComboBoxDimensionesMaximas")) ? QString() : St(911);
}

// What the card could only store as something else.
bool TFormMaquinas::Comprobar()
{
  // ConfiguracionCuerpos() would silently store no turning for a position outside 2 to the number
  // of units, so the card is held back here while the box is ticked. A digital press hides the
  // group and skips the check.
  const int volteo = textoae(Texto("ComboBoxVolteo"));
  if (Visible("GroupBoxCuerpos") && Marcado("CheckBoxVolteo") &&
      (volteo < 2 || volteo > textoae(Texto("ComboBoxCuerpos"))))
    return Rechazar("ComboBoxVolteo", St(982));
  // Counts only if the button for several figures is marked on the side in use; the marks of the
  // hidden panel are ignored.
  const QString sin_escalado = RechazoSinEscalado(valor);
  if (Marcado(PorHoras() ? "RadioButtonVariasProductividades" : "RadioButtonVariosCostes") && !sin_escalado.isEmpty())
    return Rechazar(PorHoras() ? "ButtonConfigurarProductividades" : "ButtonConfigurarCostes", sin_escalado);
  // Last, so that advice appears only when nothing has been refused.
  Aconsejar();
  return true;
}

// They stop nothing. Those about sizes are for who has not made many presses yet.
void TFormMaquinas::Aconsejar()
{
  const QString tinta = Texto("ComboBoxArticuloTinta").trimmed();
  // A blank article is not looked up, so it brings no message.
  if (!tinta.isEmpty() && !TRegistro(rar, "Código", tinta))
    h_mensaje_key(tinta + ": There is no such article, so the ink of this press costs nothing.");
  const QString maxima = Texto("ComboBoxDimensionesMaximas");
  const bool plotter = Tipo().es(TTipoPrensa::PLOTTER);
  // In the first ten sessions a dimension above 999 brings its own message. The test on very large
  // or very small sizes is the alternative branch, so one check gives at most one message about
  // sizes.
  const int sesiones = textoae(var_read_local("Splash.cfg", "NUMERO_SESIONES"));
  if (!plotter && !Tipo().es(TTipoPrensa::CONTINUA) && sesiones < 10 && a_alguna_dimension_mayor_que(maxima, 999))
    h_mensaje_key(maxima + ": " + St(1008));
  else if (!plotter && !medidas_pulgadas && textoan(TiempoAcumuladoSesionesEfectivo()) < 1000 &&
           (a_dimensiones_muy_grandes(maxima) || a_dimensiones_muy_pequenas(maxima)))
    h_mensaje_key(maxima + ": " + St(848));
}

void TFormMaquinas::AntesDeEscribir()
{
  escribir_en_parte(valor, rop, "Atributos:I", "S");
  // This and the next attribute repeat the basis and the type in the form that TipoCostes() and
  // TipoMaquina() fall back on when a record has no code, so the two forms stay in agreement.
  escribir_en_parte(valor, rop, "Atributos:U", booleanaSN(!PorHoras()));
  escribir_en_parte(valor, rop, "Atributos:C", booleanaSN(Tipo().es(TTipoPrensa::CONTINUA)));
  // An empty "Cantidad Hasta 1" is what marks a single figure on the next reading. The radio
  // buttons write nothing themselves, so without this a press changed from several speeds to one
  // would come back with several.
  if (Marcado(PorHoras() ? "RadioButtonProductividadUnica" : "RadioButtonCosteUnico"))
    r_evp_por_nombre(valor, rop, "Cantidad Hasta 1", {});
}

void TFormMaquinas::Reciente(QString& texto, QString& codigo) const
{
  codigo = CodigoApuntado;
  texto = St(190) + codigo;
  const QString modelo = Texto("EditModelo");
  // The model is added only if the text does not contain it already, whatever the case and
  // accents: code "P2" with model "p2" is not named twice.
  if (!tenm(modelo, texto)) texto += ": " + modelo;
}

void EditarMaquinaApuntada()
{
  // A card for this one call: it is destroyed on return, together with any scale it had set aside.
  TFormMaquinas ficha;
  ficha.EditarApuntado();
}
