#include "costing_data/UnitMaquinasLista.h"
#include "costing_data/catalogo.h"
#include "costing_data/costing_data.h"
#include "support/otra_sesion.h"

namespace
{
const char* const TIPO[] = {"Offset sheetfed (and gravure and other techniques)",
                            "Offset continuous (and flexography, gravure and other techniques)",
                            "Digital printing",
                            "Large format digital printing (plotters)",
                            "Reprographics in B / W and color",
                            "Silkscreen, pad printing, transfer. Marking in general"};

class Maquinas : public Catalogo
{
protected:
  void editar(const char* codigo, const std::function<void(TVentana&)>& acciones)
  {
    Catalogo::editar<TFormMaquinas>("Operación", codigo, acciones);
  }
  static QStringList registro()
  {
    tvalor v;
    r_leer_valor_apuntado(rop, v);
    QStringList partes;
    for (const tdescriptor_parte& p : r_descriptor(rop)->partes) {
      if (p.nombre.startsWith("Registro") || p.nombre == "Caracteristicas" || p.nombre == "Fecha Costes") continue;
      const QString texto = r_lvp_por_nombre(v, rop, p.nombre);
      partes << p.nombre + "=" + (texto == "0" ? QString() : texto);
    }
    for (const char* dentro : {"(tmp)", "(cmp)", ":E", ":F", ":U", ":K", ":L"})
      partes << dentro + leer_en_parte(v, rop, QString("Caracteristicas") + dentro);
    return partes;
  }
};

// Whatever the units shown, a card that is opened and confirmed stores what was there.
TEST_F(Maquinas, OkWithoutChangesKeepsEveryFigure)
{
  for (const int medidas : {0, 1, 2})
    for (const char* codigo : {"OFF52-2", "OFF102-4", "WEB52-4", "DIG-COL", "DIG-BW", "PLOT160", "PLOT320", "COPY-COL",
                               "SCREEN70", "SCREEN100"}) {
      medidas_pulgadas = medidas > 0;
      medidas_usa = medidas > 1;
      ApuntarPorParte(rop, "Operación", codigo);
      const QStringList antes = registro();
      editar(codigo, [](TVentana&) {});
      ApuntarPorParte(rop, "Operación", codigo);
      EXPECT_EQ(registro(), antes) << codigo << " " << medidas;
    }
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(Maquinas, TheCardTakesTheShapeOfThePress)
{
  const struct {
    int tipo;
    const char *medidas, *maxima, *velocidad, *coste;
    int bases;
    bool cuerpos, propuesta;
  } casos[] = {
      {0, "Dimensions specification", "Maximum dimensions (cm):", "Passes / Hour", "Calculation of costs per hours", 4,
       true, true},
      {1, "Step x Width", "Maximum dimensions (cm):", "Meters / minute", "Calculation of costs per hours", 4, true,
       false},
      {2, "Dimensions specification", "Maximum dimensions (cm):", "Passes / Hour",
       "Calculation of costs per machine pass (per click)", 4, false, true},
      {3, "Width", "Maximum width (cm):", "Sq.m / hour", "Calculation of costs per square meter", 1, false, false},
      {4, "Measures", "Maximum dimensions (cm):", "Copies / Hour", "Calculation of costs by copy or machine pass", 1,
       false, false},
      {5, "Screen size", "Maximum dimensions (cm):", "Passes / Hour", "Calculation of costs per hours", 4, true, true},
  };
  for (const auto& caso : casos)
    editar("OFF52-4", [&](TVentana& v) {
      v.ComoUsuario("ComboBoxTipoMaquina", TIPO[caso.tipo]);
      EXPECT_EQ(v.Texto("GroupBoxMedidas"), caso.medidas);
      EXPECT_EQ(v.EtiquetaDe("ComboBoxDimensionesMaximas")->text(), caso.maxima);
      EXPECT_EQ(v.Texto("LabelVelocidad"), caso.velocidad);
      EXPECT_EQ(v.Texto("ComboBoxTipoCostes"), caso.coste);
      EXPECT_EQ(v.ElCombo("ComboBoxTipoCostes")->count(), caso.bases) << caso.tipo;
      EXPECT_EQ(v.Visible("GroupBoxCuerpos"), caso.cuerpos);
      EXPECT_NE(v.Visible("GroupBoxColor"), caso.cuerpos);
      EXPECT_EQ(v.Visible("PanelHoras"), QString(caso.coste).endsWith("hours"));
      EXPECT_EQ(v.Marcado("CheckBoxProponer"), caso.propuesta);
      v.reject();
      v.Habilitar("ButtonAceptar", false);
    });
  // From a plotter to a sheet-fed press: no longer by the square metre.
  editar("PLOT160", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxDimensionesMaximas"), "160");
    v.ComoUsuario("ComboBoxTipoMaquina", TIPO[0]);
    EXPECT_TRUE(v.Texto("ComboBoxTipoCostes").contains("press stroke"));
    v.Habilitar("ButtonAceptar", false);
  });
}

TEST_F(Maquinas, ASpeedIsNeverTakenForAUnitCost)
{
  for (const char* codigo : {"OFF52-4", "SCREEN100"}) {
    const QString velocidad = op(codigo, "Precio 1"), hasta = op(codigo, "Cantidad Hasta 1");
    editar(codigo, [](TVentana& v) {
      v.ComoUsuario("ComboBoxTipoCostes", St(10819));
      EXPECT_TRUE(v.Marcado("RadioButtonCosteUnico"));
      EXPECT_EQ(v.Texto("ComboBoxCosteUnico"), "");
      v.ComoUsuario("ComboBoxTipoCostes", St(10818));
    });
    EXPECT_EQ(op(codigo, "Precio 1"), velocidad);
    EXPECT_EQ(op(codigo, "Cantidad Hasta 1"), hasta);
  }
  editar("OFF52-4", [](TVentana& v) {
    v.ComoUsuario("ComboBoxTipoCostes", St(10819));
    v.ComoUsuario("ComboBoxCosteUnico", "0.01");
    v.ComoUsuario("ComboBoxCostePreparacionPlancha", "5");
  });
  EXPECT_EQ(op("OFF52-4", "Precio 1"), "0.01");
  EXPECT_EQ(op("OFF52-4", "Precio 2"), "");
}

TEST_F(Maquinas, UnitsTurningAndColoursAreOneText)
{
  editar("OFF52-4", [](TVentana& v) {
    v.ComoUsuario("CheckBoxVolteo", "S");
    EXPECT_EQ(v.Texto("ComboBoxVolteo"), "3");
    v.ComoUsuario("ComboBoxVolteo", "2");
  });
  EXPECT_EQ(op("OFF52-4", "Conf. Cuerpos"), "1+3");
  editar("OFF52-4", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxCuerpos"), "4");
    EXPECT_EQ(v.Texto("ComboBoxVolteo"), "2");
    v.ComoUsuario("ComboBoxCuerpos", "1");
    EXPECT_FALSE(v.Marcado("CheckBoxVolteo"));
    EXPECT_FALSE(v.Control("CheckBoxVolteo")->isEnabled());
  });
  EXPECT_EQ(op("OFF52-4", "Conf. Cuerpos"), "1");
  editar("DIG-COL", [](TVentana& v) { v.ComoUsuario("CheckBoxCaraDorso", "S"); });
  EXPECT_EQ(op("DIG-COL", "Conf. Cuerpos"), "4+4");
}

TEST_F(Maquinas, OldRecordsWithoutATypeTakeItFromTheirLetters)
{
  cambiar_op("WEB52-4", {{"Tipo Maquina", ""}, {"Tipo Costes", ""}, {"Atributos", "ICU"}, {"Coste Preparacion", "0"}});
  editar("WEB52-4", [](TVentana&) {});
  EXPECT_EQ(op("WEB52-4", "Tipo Maquina"), "OFFSET-CON");
  EXPECT_EQ(op("WEB52-4", "Tipo Costes"), "GOLPES");
}

TEST_F(Maquinas, TypedInchesAndPoundsAreStoredMetric)
{
  medidas_pulgadas = medidas_usa = true;
  editar("OFF52-4", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxMetrosTinta"), "1709");
    v.ComoUsuario("ComboBoxDimensionesMaximas", "20x26");
    v.ComoUsuario("ComboBoxPinza", "half");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(v.result(), 0) << "words are no margin, in inches either";
    v.ComoUsuario("ComboBoxPinza", "1/2");
    v.ComoUsuario("ComboBoxSalida", "1 1/4");
    v.ComoUsuario("ComboBoxConsumoMinimo", "1");
    v.ComoUsuario("ComboBoxMetrosTinta", "1700");
  });
  EXPECT_TRUE(op("OFF52-4", "Caracteristicas 2").contains("dma(50.8x66.04)"));
  EXPECT_EQ(op("OFF52-4", "Margenes"), "1.27/3.175/0.5/0.5/0.4");
  EXPECT_NEAR(textoan(op("OFF52-4", "Consumo Tinta Min.")), 0.45359, 1e-4);
  EXPECT_NEAR(textoan(op("OFF52-4", "Metros-Unid. Tinta")), 348.2, 0.2);
  editar("OFF52-4", [](TVentana& v) { v.ComoUsuario("ComboBoxMetrosTinta", "0"); });
  EXPECT_EQ(op("OFF52-4", "Metros-Unid. Tinta"), "350") << "square metres, whatever is shown";
}

TEST_F(Maquinas, MinutesAndOptionalFigures)
{
  separador_decimal = ",";
  editar("OFF52-4", [](TVentana& v) {
    v.ComoUsuario("ComboBoxTiempoMinimo", "90");
    v.ComoUsuario("ComboBoxCosteHoraPreparacion", "0");
    v.ComoUsuario("ComboBoxTiempoMinimoPor", "Per plate");
    v.ComoUsuario("CheckBoxProponer", "N");
  });
  EXPECT_TRUE(op("OFF52-4", "Caracteristicas").contains("tmp(1,5)"));
  EXPECT_TRUE(op("OFF52-4", "Caracteristicas").contains("L"));
  EXPECT_TRUE(op("OFF52-4", "Atributos").contains("R"));
  EXPECT_EQ(op("OFF52-4", "Coste Hora Prep."), "");
  editar("OFF52-4", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxTiempoMinimo"), "90");
    EXPECT_EQ(v.Texto("ComboBoxCosteHoraPreparacion"), "<Like production>");
    v.ComoUsuario("CheckBoxTiempoMinimo", "N");
    EXPECT_EQ(v.Texto("ComboBoxTiempoMinimo"), "");
  });
  EXPECT_TRUE(op("OFF52-4", "Caracteristicas").contains("tmp()"));
}

TEST_F(Maquinas, WhatCannotStayKeepsTheCardOpen)
{
  const struct {
    const char *maquina, *control, *texto, *mensaje;
  } casos[] = {
      {"OFF52-4", "ComboBoxDimensionesMaximas", "", "You must fill"},
      {"OFF52-4", "ComboBoxDimensionesMaximas", "50", "format of the maximum"},
      {"OFF52-4", "ComboBoxDimensionesMaximas", "19-1/2x25", "centimeters"},
      {"PLOT160", "ComboBoxDimensionesMaximas", "wide", "You must fill"},
      {"OFF52-4", "ComboBoxDimensionesMinimas", "20", "format of the minimum"},
      {"OFF52-4", "ComboBoxDimensionesMinimas", "80x120", "less than the maximum"},
      {"OFF52-4", "ComboBoxCuerpos", "0", "You must fill"},
      {"OFF102-4", "ComboBoxCuerpos", "2", "You must fill"},
      {"WEB52-4", "RadioButtonVariasProductividades", "S", "Configure the sections"},
      {"OFF52-4", "ComboBoxCosteHoraProduccion", "1,250", "without a thousands separator"},
      {"WEB52-4", "ComboBoxProductividadUnica", "0", "You must fill"},
      {"OFF52-4", "ComboBoxTiempoPreparacionPlancha", "-5", "You must fill"},
      {"PLOT320", "ComboBoxCosteUnico", "cheap", "You must fill"},
      {"OFF52-4", "ComboBoxCosteHoraProduccion", "", "You must fill"},
      {"OFF52-4", "ComboBoxTiempoPreparacionPlancha", "", "You must fill"},
      {"PLOT320", "ComboBoxCostePreparacionPlancha", "", "You must fill"},
      {"SCREEN70", "ComboBoxCostePlancha", "", "You must fill"},
  };
  for (const auto& caso : casos) {
    dialogos_sin_ventanas.mensajes.clear();
    editar(caso.maquina, [&](TVentana& v) {
      v.ComoUsuario(caso.control, caso.texto);
      v.ComoUsuario("ButtonAceptar");
      EXPECT_EQ(v.result(), 0) << caso.control << " " << caso.texto;
      EXPECT_TRUE(v.Control(caso.control)->isVisible()) << "its page is in front: " << caso.control;
      v.Habilitar("ButtonAceptar", false);
    });
    EXPECT_TRUE(usuario.mensajes().value(0).contains(caso.mensaje))
        << caso.control << usuario.mensajes().join("|").toStdString();
  }
  // The sides may be turned; "0" is a cost.
  dialogos_sin_ventanas.mensajes.clear();
  editar("OFF52-4", [](TVentana& v) {
    v.ComoUsuario("ComboBoxDimensionesMinimas", "52x37");
    v.ComoUsuario("ComboBoxCostePlancha", "0");
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(op("OFF52-4", "Coste Plancha"), "0");
  // Free ink is not refused, but told.
  editar("OFF52-4", [](TVentana& v) { v.ComoUsuario("ComboBoxArticuloTinta", "INK-PORC"); });
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("INK-PORC: There is no such article"));
  EXPECT_EQ(op("OFF52-4", "Articulo Tinta"), "INK-PORC");
}

TEST_F(Maquinas, AnOpenCardMarksItsRecord)
{
  marcas_bloqueo_activas = bloqueos_activos = true;
  usuario_actual = "ANA";
  editar("OFF52-4", [&](TVentana& v) {
    EXPECT_EQ(op("OFF52-4", "Registro bloqueado por"), "ANA");
    // Another workstation deletes an earlier press meanwhile: positions move, the card's record stays its own.
    bool ok;
    ApuntarPorParte(rop, "Operación", "OFF52-2");
    r_eliminar_valor_apuntado(rop, ok);
    ApuntarPorParte(rop, "Operación", "WEB52-4");
    v.ComoUsuario("EditModelo", "New press");
  });
  EXPECT_EQ(op("OFF52-4", "Descripción"), "New press");
  EXPECT_EQ(op("OFF52-4", "Registro bloqueado por"), "");
  EXPECT_EQ(op("WEB52-4", "Descripción"), "Web offset, 4+4 colours");

  TOtraSesion luis("LUIS");
  TFormMaquinasLista lista;
  usuario.AlAbrir("FormMaquinasLista", [&](TVentana&) {
    ApuntarPorParte(rop, "Operación", "OFF52-4");
    luis.Abrir(rop);
    usuario.Responder(true);
    lista.ListView->SeleccionarId("OFF52-4");
    lista.ButtonBorrarClick();
    EXPECT_TRUE(usuario.mensajes().last().contains("will not be erased"));
    usuario.AlAbrir("FormMaquinas", [](TVentana& v) { EXPECT_FALSE(v.Control("ButtonAceptar")->isEnabled()); });
    lista.EditarSeleccionado();
  });
  lista.MostrarModal();
  EXPECT_EQ(op("OFF52-4", "Registro bloqueado por"), "LUIS");
  marcas_bloqueo_activas = bloqueos_activos = false;
}

TEST_F(Maquinas, TheListShowsPressesAndMakesCopiesAndDeletesThem)
{
  TFormMaquinasLista lista;
  usuario.AlAbrir("FormMaquinasLista", [&](TVentana& ventana) {
    EXPECT_EQ(lista.ListView->Filas(), 13);
    EXPECT_EQ(ventana.Texto("LabelNumero"), "13 tabs");
    EXPECT_EQ(lista.ListView->Texto(lista.ListView->Fila("PLOT160"), "Caracteristicas 2"), "160");

    lista.ListView->SeleccionarId("DIG-COL");
    usuario.Escribir("DIG-NEW");
    usuario.AlAbrir("FormMaquinas", [](TVentana& v) {
      EXPECT_EQ(v.Texto("EditModelo"), "Digital colour press");
      v.ComoUsuario("EditModelo", "Faster");
      v.ComoUsuario("ButtonAceptar");
    });
    lista.LabelCopiarClick();
    EXPECT_EQ(lista.ListView->IdSeleccionada(), "DIG-NEW");
    EXPECT_EQ(op("DIG-NEW", "Descripción"), "Faster");
    EXPECT_TRUE(op("DIG-NEW", "Caracteristicas 2").contains("dma(33x48)"));

    usuario.Escribir("GIVEN-UP");
    usuario.AlAbrir("FormMaquinas", [](TVentana& v) {
      EXPECT_EQ(v.Texto("ComboBoxMetrosTinta"), "350") << "its jobs use ink";
      v.reject();
    });
    lista.LabelNuevoClick();
    EXPECT_EQ(op("GIVEN-UP", "Descripción"), "(no record)");

    usuario.Responder(true);
    lista.ListView->SeleccionarId("DIG-NEW");
    lista.ButtonBorrarClick();
    EXPECT_EQ(op("DIG-NEW", "Descripción"), "(no record)");
    EXPECT_EQ(lista.ListView->Filas(), 13);
  });
  lista.MostrarModal();
}
}
