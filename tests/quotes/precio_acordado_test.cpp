// What the customer has agreed to pay stays, whatever becomes of the job; its costs are always those of the job.
#include <QScopedValueRollback>

#include "admin/permisos.h"
#include "estimation/registros.h"
#include "printing/oferta.h"
#include "quotes/hoja.h"

class PrecioAcordado : public HojaAbierta
{
protected:
  void SetUp() override
  {
    HojaAbierta::SetUp();
    lista_de_ots = std::exchange(lista_ots, {});
    bool ok = false;
    r_cargar(rpt, "pt", ok);
    r_cargar(rpth, "pth", ok);
    anadir(rcl, {{"Código", "1"}, {"Nombre", "Bookshop"}});
  }
  void TearDown() override
  {
    lista_ots = lista_de_ots;
    HojaAbierta::TearDown();
  }
  void enviado(const TPartes& partes = {})
  {
    folleto(partes);
    cambiar(rpr1, {{"Estado", "L"}, {"Codigo Cliente", "1"}});
  }
  // The work order of a leaflet for which 350.00 was agreed.
  void orden()
  {
    enviado();
    abrir([](TFormPresupuestos& h) {
      h.ComoUsuario("EditImporteTotal", "350");
      aceptar(h);
    });
    QString numero;
    ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero), TOrdenCreada::SI);
    ASSERT_TRUE(ApuntarTrabajo(rot, numero));
  }
  void abrir_ot(const std::function<void(TFormPresupuestos&)>& acciones)
  {
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) { acciones(static_cast<TFormPresupuestos&>(v)); });
    EditarOTApuntada();
  }
  // Cost, paper and price that a new quote has, on the press of the pointed one.
  struct TNuevo {
    double coste, papel, total;
  };
  TNuevo nuevo(const TPartes& partes)
  {
    const TRegistro apuntado = TRegistro::apuntado(rpr1);
    TPartes todas = partes;
    todas.push_back({"Impr.", apuntado.texto("Impr.")});
    folleto(todas);
    const TNuevo n{numero("TOTAL"), numero("Soporte"), numero("TOTAL NETO")};
    apuntado.apuntar();
    return n;
  }
  void laminar(TFormPresupuestos& h)
  {
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) {
      int i = 1;
      while (!o.Texto(Num("ComboOperacion", i)).startsWith("LAMIN")) ++i;
      o.ComoUsuario(Num("CheckBox", i));
      o.ComoUsuario("Button1");
    });
    h.ComoUsuario("LinkLabelEditarOperaciones");
  }
  void opcion(TFormPresupuestos& h, const char* control)
  {
    usuario.AlAbrir("FormPresupuestoOpciones", [=](TVentana& o) {
      o.ComoUsuario(control);
      o.ComoUsuario("ButtonAceptar");
    });
    h.ComoUsuario("LinkLabelMasOpciones1");
  }

  void escalar(TFormPresupuestos& h, const QStringList& cantidades, const std::function<void(TVentana&)>& luego = {})
  {
    usuario.AlAbrir("FormPresupuestoEscalado", [=](TVentana& e) {
      for (qsizetype i = 0; i < cantidades.size(); ++i) e.ComoUsuario(Num("EditCantidad", int(i) + 1), cantidades[i]);
      e.ComoUsuario("ButtonCalcular");
      if (luego) luego(e);
      e.ComoUsuario("ButtonCerrar");
    });
    h.ComoUsuario("LinkLabelVariasCantidades");
  }
  void encarecer(const QString& papel)
  {
    const TRegistro tarjeta(rar, "Código", papel);
    tarjeta.apuntar();
    cambiar(rar, {{"Coste Medio", realat_limpio(tarjeta.numero("Coste Medio") * 1.3)}});
  }
  // The letter leaves; what it has named for several quantities.
  QString enviar()
  {
    topciones_oferta opciones;
    LeerOpcionesOferta("ENGLISH", opciones);
    TTrabajoOferta t;
    EXPECT_TRUE(LeerTrabajoOferta(enteroat(ultimo) + "/1", opciones, {}, t));
    EXPECT_TRUE(MarcarPresupuestosListados({t}));
    return t.importes_escalados;
  }

  // An offered quantity, on a paper that does not exist; that is taken back, and 500 copies are priced.
  static void probar_sin_precio(TFormPresupuestos& h, const QString& gramaje)
  {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");
    h.ComoUsuario(gramaje, "777");
    aceptar(h);
    h.ComoUsuario(gramaje, "115");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "500");
    h.ComoUsuario("ButtonRecalcular");
    aceptar(h);
  }

  TListaTrabajos lista_de_ots;
};

TEST_F(PrecioAcordado, AfterNoTheShopGetsThePaperOfTheChangedJob)
{
  enviado();
  const QString precio = leer("TOTAL NETO");
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "10000");
    h.ComoUsuario("ComboBoxPorcentajeAgente", "10");
    aceptar(h);
  });
  EXPECT_EQ(leer("TOTAL NETO"), precio);
  ASSERT_EQ(usuario.mensajes().size(), 1);
  EXPECT_TRUE(usuario.mensajes()[0].contains(precio + ", below the cost of " + leer("TOTAL")))
      << usuario.mensajes()[0].toStdString();
  EXPECT_NEAR(numero("Com. Agente"), textoan(precio) / 10, 0.01);
  const TNuevo n = nuevo({{"Cant. Acabado", "10000"}});
  EXPECT_EQ(numero("TOTAL"), n.coste);
  EXPECT_EQ(numero("Soporte"), n.papel);
}

TEST_F(PrecioAcordado, YesAfterAnEarlierNoSellsAtTheMarginOfTheJob)
{
  enviado({{"Cant. Acabado", "5000"}});
  for (const bool si : {false, true}) {
    usuario.Responder(si);
    abrir([&](TFormPresupuestos& h) {
      h.ComoUsuario(si ? "ComboBoxNumeroEjemplares" : "ComboBoxGramaje1", si ? "6000" : "300");
      aceptar(h);
    });
    EXPECT_EQ(leer("Margen Int. %"), "40");
  }
  EXPECT_EQ(numero("TOTAL NETO"), nuevo({{"Cant. Acabado", "6000"}, {"Gr", "300"}}).total);
}

TEST_F(PrecioAcordado, RecalculateAfterNoMakesANewPrice)
{
  enviado();
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    aceptar(h);
  });
  abrir([](TFormPresupuestos& h) {
    EXPECT_TRUE(h.Recalcular());
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(numero("TOTAL NETO"), nuevo({{"Gr", "300"}}).total);
}

TEST_F(PrecioAcordado, EnterInASentQuotePricesNothingAnew)
{
  for (const bool enviado_ya : {false, true}) {
    folleto({{"Estado", enviado_ya ? "L" : "E"}});
    abrir([&](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxAumento1", "500");
      EXPECT_EQ(h.Control<QPushButton>("ButtonAceptar")->isDefault(), enviado_ya);
      h.ComoUsuario("ComboBoxPorcentajeMargen", "35");  // he wants to see what that makes
      EXPECT_TRUE(h.Control<QPushButton>("ButtonRecalcular")->isDefault());
    });
  }
}

TEST_F(PrecioAcordado, TheWindowsOfTheSheetLeaveTheSentPriceToTheUser)
{
  for (const bool si : {false, true}) {
    enviado();
    const QString precio = leer("TOTAL NETO");
    const double coste = numero("TOTAL");
    abrir([&](TFormPresupuestos& h) {
      laminar(h);
      EXPECT_EQ(h.Texto("EditImporteTotal"), precio);
      usuario.Responder(si);
      aceptar(h);
    });
    EXPECT_GT(numero("TOTAL"), coste);
    if (si)
      EXPECT_EQ(numero("TOTAL NETO"), 225.27);
    else
      EXPECT_EQ(leer("TOTAL NETO"), precio);
  }
  EXPECT_EQ(usuario.mensajes().size(), 2);
}

TEST_F(PrecioAcordado, AWorkOrderChangedInAWindowIsPricedAnewAfterYes)
{
  orden();
  usuario.Responder(true);
  abrir_ot([this](TFormPresupuestos& h) {
    laminar(h);
    EXPECT_EQ(h.Texto("EditImporteTotal"), "350,00");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_GT(numero("TOTAL NETO", rot), 400);
}

TEST_F(PrecioAcordado, AJobThatWasChangedBackIsNoQuestion)
{
  enviado();
  const QString precio = leer("TOTAL NETO"), coste = leer("TOTAL");
  abrir([this](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) { o.ComoUsuario("Button1"); });
    h.ComoUsuario("LinkLabelEditarOperaciones");  // has it calculated
    h.ComoUsuario("ComboBoxGramaje1", "115");
    for (int vez = 0; vez < 2; ++vez) laminar(h);
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(leer("TOTAL NETO"), precio);
  EXPECT_EQ(leer("TOTAL"), coste);
}

TEST_F(PrecioAcordado, ANewPriceThatWasOnlyTriedLeavesWhatTheLetterSays)
{
  const struct {
    const char *caja, *otro, *suyo;
  } cambios[] = {{"ComboBoxNumeroEjemplares", "2000", "1000"}, {"ComboBoxGramaje1", "300", "115"}};
  for (const bool encarecido : {false, true})
    for (const auto& cambio : cambios) {
      folleto({{"Codigo Cliente", "1"}});
      abrir([this](TFormPresupuestos& h) {
        escalar(h, {"1000", "5000"});
        aceptar(h);
      });
      const QString carta = enviar(), precio = leer("TOTAL NETO");
      if (encarecido) encarecer(leer("Art."));
      abrir([&](TFormPresupuestos& h) {
        h.ComoUsuario(cambio.caja, cambio.otro);
        EXPECT_TRUE(h.Recalcular());
        EXPECT_NE(h.Texto("EditImporteTotal"), precio);
        h.ComoUsuario(cambio.caja, cambio.suyo);
        aceptar(h);
      });
      EXPECT_EQ(leer("TOTAL NETO"), precio) << cambio.caja;
      EXPECT_EQ(enviar(), carta) << cambio.caja;
      if (!encarecido) EXPECT_EQ(usuario.mensajes(), QStringList());
    }
}

TEST_F(PrecioAcordado, APriceThatWasTypedForOtherCopiesIsTheirs)
{
  for (const bool vuelve : {false, true}) {
    enviado();
    const QString precio = leer("TOTAL NETO");
    abrir([&](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
      h.ComoUsuario("EditImporteTotal", "185");
      EXPECT_TRUE(h.Recalcular());
      vuelve ? h.ComoUsuario("ComboBoxNumeroEjemplares", "1000") : h.ComoUsuario("ComboBoxGramaje1", "150");
      aceptar(h);
    });
    EXPECT_EQ(leer("TOTAL NETO"), vuelve ? precio : "185,00");
  }
}

TEST_F(PrecioAcordado, ANewPriceThatCouldNotBeMadeIsNoneForTheJobBefore)
{
  enviado();
  const QString precio = leer("TOTAL NETO");
  encarecer(leer("Art."));
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "300x300");
    EXPECT_FALSE(h.Recalcular());
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "21x29.7");
    aceptar(h);
  });
  EXPECT_EQ(leer("TOTAL NETO"), precio);
}

TEST_F(PrecioAcordado, NoAfterAJobThatCouldNotBePricedKeepsWhatWasSentNotWhatWasTried)
{
  enviado({{"Impr.", "OFF102-4"}});
  const QString precio = leer("TOTAL NETO");
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxTintas1", "1+0");
    EXPECT_TRUE(h.Recalcular());
    const QString aumento = h.Texto("ComboBoxAumento1");
    for (const QString& otro : {QString("999999999"), aumento}) {
      h.ComoUsuario("ComboBoxAumento1", otro);
      aceptar(h);
    }
  });
  EXPECT_EQ(usuario.mensajes().size(), 2);
  EXPECT_EQ(leer("TOTAL NETO"), precio);
}

TEST_F(PrecioAcordado, APressThatOnlyAnotherOfferedQuantityHadIsNotTheUsersChoice)
{
  folleto({{"Cant. Acabado", "500"}});
  const QString nuevo = leer("TOTAL NETO");
  folleto({{"Codigo Cliente", "1"}, {"Cant. Acabado", "20000"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "20000"});
    aceptar(h);
  });
  enviar();
  abrir([](TFormPresupuestos& h) { probar_sin_precio(h, "ComboBoxGramaje1"); });
  EXPECT_EQ(leer("TOTAL NETO"), nuevo);
}

TEST_F(PrecioAcordado, OneComponentThatCouldNotBePricedLeavesTheOthersNoPressAndNoTotal)
{
  const auto libro = [this](const QString& copias) {
    const QString conjunto = enteroat(ultimo + 7);
    for (const char* gramaje : {"300", "115"})
      folleto({{"Conjunto nº", conjunto},
               {"Trabajo", "Leaflet[" + QString(gramaje) + "]"},
               {"Codigo Cliente", "1"},
               {"Cant. Acabado", copias},
               {"Gr", gramaje}});
  };
  libro("500");
  const double nuevo = ImporteTrabajo(TRegistro::apuntado(rpr1));
  for (const char* copias : {"100", "20000"}) {
    libro(copias);
    abrir([&](TFormPresupuestos& h) {
      escalar(h, {"100", "1000", "20000"});
      aceptar(h);
    });
    enviar();
    abrir([](TFormPresupuestos& h) { probar_sin_precio(h, "ComboBoxGramaje2"); });
    EXPECT_NEAR(ImporteTrabajo(TRegistro::apuntado(rpr1)), nuevo, 0.02) << copias;
  }
}

TEST_F(PrecioAcordado, ANewPriceStaysWhereTheJobIsOnlyCalculatedAgain)
{
  orden();
  usuario.Responder(true);
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    EXPECT_TRUE(h.Recalcular());
    const QString nuevo = h.Texto("EditImporteTotal");
    EXPECT_NE(nuevo, "350,00");
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(h.Texto("EditImporteTotal"), nuevo);
  });
}

TEST_F(PrecioAcordado, AnOrderCostsWhatItIsAfterNoAndBackAgain)
{
  using TCambios = QMap<QString, QString>;
  for (const TCambios& cambios : {TCambios{{"ComboBoxTintas1", "1+1"}},
                                  {{"ComboBoxAumento1", "900"}},
                                  {{"ComboBoxAumento1", "900"}, {"ComboBoxNumeroEjemplares", "2000"}}}) {
    orden();
    const QString coste = leer("TOTAL", rot), planchas = leer("Planchas", rot), hojas = leer("Cant. Impr.", rot);
    usuario.Responder(false);
    abrir_ot([&](TFormPresupuestos& h) {
      TCambios antes;
      for (const auto& [caja, otro] : cambios.asKeyValueRange()) {
        antes[caja] = h.Texto(caja);
        h.ComoUsuario(caja, otro);
      }
      h.ComoUsuario("ButtonRecalcular");
      for (const auto& [caja, suyo] : antes.asKeyValueRange()) h.ComoUsuario(caja, suyo);
      aceptar(h);
    });
    const std::string caso = cambios.firstKey().toStdString();
    EXPECT_EQ(leer("TOTAL", rot), coste) << caso;
    EXPECT_EQ(leer("Planchas", rot), planchas) << caso;
    EXPECT_EQ(leer("Cant. Impr.", rot), hojas) << caso;
  }
  EXPECT_EQ(usuario.mensajes().size(), 3);
}

TEST_F(PrecioAcordado, ANewPriceTriedWithThePaperOfTheCustomerLeavesTheOrderItsPressSheet)
{
  orden();
  const QString coste = leer("TOTAL", rot), pliego = leer("Dim. Impresión", rot);
  usuario.Responder(true);
  abrir_ot([this](TFormPresupuestos& h) {
    opcion(h, "CheckBoxPapelSinCoste");
    h.ComoUsuario("ButtonRecalcular");
    for (int vez = 0; vez < 2; ++vez) laminar(h);
    opcion(h, "CheckBoxPapelSinCoste");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(leer("Dim. Impresión", rot), pliego);
  EXPECT_EQ(leer("TOTAL", rot), coste);
  EXPECT_EQ(numero("TOTAL NETO", rot), 350);
}

TEST_F(PrecioAcordado, AnOptionThatWasOnlyTriedIsNoQuestion)
{
  orden();
  const QString coste = leer("TOTAL", rot);
  for (const auto& [otra, suya] : {std::pair{"RadioButtonAFibra", "RadioButtonFibraAutomatico"},
                                   {"RadioButtonSinTiroRetiro", "RadioButtonTiroRetiroAutomatico"},
                                   {"CheckBoxFondosLisos", "CheckBoxFondosLisos"}})
    abrir_ot([&, otra = otra, suya = suya](TFormPresupuestos& h) {
      for (const char* control : {otra, suya}) opcion(h, control);
      aceptar(h);
    });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(leer("TOTAL", rot), coste);
}

TEST_F(PrecioAcordado, PaperThatIsTheCustomersNoMoreIsCutWithoutWaste)
{
  double coste = 0;
  for (const bool del_cliente : {false, true}) {
    orden();
    usuario.Responder(false);
    abrir_ot([&](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxGramaje1", "300");
      for (int vez = 0; del_cliente && vez < 2; ++vez) opcion(h, "CheckBoxPapelSinCoste");
      aceptar(h);
    });
    if (del_cliente) EXPECT_EQ(numero("TOTAL", rot), coste);
    coste = numero("TOTAL", rot);
  }
}

TEST_F(PrecioAcordado, ThePressThatWasChosenAfterANewPriceWasTriedStays)
{
  orden();
  const QString coste = leer("TOTAL", rot), prensa = leer("Impr.", rot);
  usuario.Responder(false);
  usuario.Responder(true);
  abrir_ot([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxMaquina1", "OFF102-4");
    h.ComoUsuario("ButtonRecalcular");
    h.ComoUsuario("ComboBoxTintas1", "1+1");
    h.ComoUsuario("ButtonRecalcular");
    h.ComoUsuario("ComboBoxTintas1", "4+4");
    h.ComoUsuario("ComboBoxMaquina1", prensa);
    aceptar(h);
  });
  EXPECT_EQ(leer("Impr.", rot), prensa);
  EXPECT_EQ(leer("TOTAL", rot), coste);
}

TEST_F(PrecioAcordado, AnOrderThatIsBackIsNoQuestionWithAPriceOfItsOwnAndAfterItsCompletion)
{
  orden();
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("EditImporteTotal", "400");
    aceptar(h);
  });
  for (const bool completada : {false, true}) {
    const double coste = numero("TOTAL", rot), real = completada ? 25 : 0;
    if (completada)
      cambiar(rot, {{"Estado", "C"},
                    {"Desviacion Real", "25,00"},
                    {"TOTAL", realat_total(coste + real)},
                    {"MARGEN", realat_total(400 - coste - real)}});
    usuario.Responder(false);
    abrir_ot([](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxEstado", St(610));
      h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
      h.ComoUsuario("ButtonRecalcular");
      h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL", rot), coste);
    EXPECT_EQ(numero("TOTAL NETO", rot), 400);
  }
  EXPECT_EQ(usuario.mensajes().size(), 2);
}

TEST_F(PrecioAcordado, AnotherAgentIsNoQuestion)
{
  anadir(rag, {{"Código", "TOM"}, {"Nombre", "Tom"}, {"% Comision", "5"}});
  for (const bool recalcular : {false, true}) {
    enviado();
    const QString precio = leer("TOTAL NETO"), coste = leer("TOTAL");
    abrir([&](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxCodigoAgente", "TOM");
      if (recalcular) h.ComoUsuario("ButtonRecalcular");
      aceptar(h);
    });
    EXPECT_EQ(usuario.mensajes(), QStringList());
    EXPECT_EQ(leer("TOTAL NETO"), precio);
    EXPECT_EQ(leer("TOTAL"), coste);
    EXPECT_NEAR(numero("Com. Agente"), textoan(precio) / 20, 0.01);
  }
}

TEST_F(PrecioAcordado, WhatWasTypedLastIsThePrice)
{
  for (const auto& [primero, segundo, total] :
       {std::tuple{std::pair{"EditCosteUnitario", "0,08"}, std::pair{"EditImporteTotal", "177"}, 177.},
        {std::pair{"EditImporteTotal", "177"}, std::pair{"EditCosteUnitario", "0,08"}, 80.}}) {
    enviado();
    abrir([&, primero = primero, segundo = segundo](TFormPresupuestos& h) {
      for (const auto& [caja, texto] : {primero, segundo}) h.ComoUsuario(caja, texto);
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL NETO"), total);
  }
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(PrecioAcordado, AWorkOrderKeepsThePriceOfItsQuote)
{
  orden();
  const double coste = numero("TOTAL", rot);
  for (const auto& [caja, texto] :
       {std::pair{"ComboBoxAumento1", "500"}, {"ComboBoxMaquina1", "OFF102-4"}, {"ComboBoxTintas1", "1+0"}}) {
    usuario.Responder(false);
    abrir_ot([caja = caja, texto = texto](TFormPresupuestos& h) {
      h.ComoUsuario(caja, texto);
      h.Recalcular();
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL NETO", rot), 350) << caja;
    EXPECT_NE(numero("TOTAL", rot), coste) << caja;
    EXPECT_EQ(numero("DESV.", rot), redondear(numero("TOTAL", rot) - coste, 2)) << caja;
  }
  EXPECT_EQ(usuario.mensajes().size(), 3);
  usuario.Responder(true);
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
    aceptar(h);
  });
  EXPECT_NE(numero("TOTAL NETO", rot), 350);
}

TEST_F(PrecioAcordado, RecalculateTakesNewCostsIntoAnUnchangedWorkOrder)
{
  orden();
  const double coste = numero("TOTAL", rot);
  encarecer(leer("Art.", rot));
  const auto recalcular = [](TFormPresupuestos& h) {
    h.ComoUsuario("ButtonRecalcular");
    aceptar(h);
  };
  cambiar(rot, {{"Estado", "C"}});
  abrir_ot(recalcular);
  EXPECT_EQ(numero("TOTAL", rot), coste) << "settled";
  cambiar(rot, {{"Estado", "R"}});
  abrir_ot(recalcular);
  EXPECT_GT(numero("TOTAL", rot), coste);
  EXPECT_EQ(numero("TOTAL NETO", rot), 350);
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(PrecioAcordado, ACompletedWorkOrderThatIsSetBackKeepsIt)
{
  orden();
  usuario.Responder(false);
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxMaquina1", "OFF102-4");
    aceptar(h);
  });
  cambiar(rot, {{"Estado", "C"}, {"Desviacion Real", "25,00"}, {"TOTAL", realat_total(numero("TOTAL", rot) + 25)}});
  encarecer(leer("Art.", rot));
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxEstado", St(610));
    aceptar(h);
  });
  EXPECT_EQ(leer("Estado", rot), "R");
  EXPECT_EQ(numero("TOTAL NETO", rot), 350);
  EXPECT_EQ(usuario.mensajes().size(), 1);
}

TEST_F(PrecioAcordado, AComponentTakesItsAmountWithIt)
{
  for (const bool otro_papel : {false, true}) {
    for (const char* nombre : {"Leaflet[One]", "Leaflet[Two]"}) {
      folleto({{"Conjunto nº", otro_papel ? "8" : "7"}, {"Trabajo", nombre}, {"Estado", "L"}});
      cambiar(rpr1, {{"TOTAL NETO", "200,00"}});  // agreed
    }
    TTrabajoAbierto trabajo;
    ASSERT_TRUE(trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR));
    if (otro_papel) trabajo.PonerParte(2, "Gr", "300");
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(trabajo.Suma("TOTAL NETO"), 400);
    ASSERT_TRUE(trabajo.BorrarComponente(1) && trabajo.Calcular());
    EXPECT_EQ(trabajo.Suma("TOTAL NETO"), 200);
    EXPECT_EQ(trabajo.PrecioPorDecidir(), otro_papel);
  }
}

TEST_F(PrecioAcordado, AWorkOrderIsPricedAnewWithAllItsComponents)
{
  for (const char* nombre : {"Leaflet[One]", "Leaflet[Two]"})
    folleto({{"Conjunto nº", "7"}, {"Trabajo", nombre}, {"Codigo Cliente", "1"}});
  QString numero_ot;
  ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero_ot), TOrdenCreada::SI);
  TTrabajoAbierto trabajo;
  ASSERT_TRUE(trabajo.Abrir(rot, numero_ot, TTrabajoAbierto::CAMBIAR));
  const double acordado = trabajo.Suma("TOTAL NETO");
  const auto cambiar_y_decidir = [&](int i, const char* parte, const char* texto, bool de_nuevo) {
    trabajo.PonerParte(i, parte, texto);
    ASSERT_TRUE(trabajo.Calcular());
    trabajo.DecidirPrecio(de_nuevo);
    ASSERT_TRUE(trabajo.Calcular());
  };
  cambiar_y_decidir(1, "Aumento", "3000", false);
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), acordado);
  cambiar_y_decidir(2, "Numero Originales", "2", true);  // costs nothing
  EXPECT_NEAR(trabajo.Suma("TOTAL NETO"), trabajo.Suma("TOTAL") * 1.4, 0.02);
}

TEST_F(PrecioAcordado, AnUnlinkedWorkOrderIsPricedLikeAnyOther)
{
  orden();
  usuario.Responder(false);
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxAumento1", "500");
    aceptar(h);
  });
  usuario.Responder(true);  // unlink it
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("LabelDesvincularPresupuesto");
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO", rot), 350) << "nothing of the job has changed";
  abrir_ot([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 2);
  EXPECT_GT(numero("TOTAL NETO", rot), 350);
}

TEST_F(PrecioAcordado, WhoMayNotSeePricesIsNotAskedForThem)
{
  orden();
  bool ok = false;
  r_cargar(rus, "us", ok);
  r_cargar(rper, "per", ok);
  anadir(rus, {{"Nombre", "EVA"}, {"Perfil", "SHOP"}});
  anadir(rper, {{"Código", "SHOP"}, {"Permisos 7", "SNSSSN"}});
  const QScopedValueRollback control(control_acceso, true);
  const QScopedValueRollback quien(usuario_actual, QString("EVA"));
  LeerPermisos();
  const double coste = numero("TOTAL", rot);
  abrir_ot([](TFormPresupuestos& h) {
    EXPECT_TRUE(h.Control("LabelDesvincularPresupuesto")->isHidden());
    h.ComoUsuario("ComboBoxMaquina1", "OFF102-4");
    h.Recalcular();
    h.ComoUsuario("ComboBoxAumento1", "500");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(numero("TOTAL NETO", rot), 350);
  EXPECT_GT(numero("TOTAL", rot), coste);
}

// ---- Several quantities ----

TEST_F(PrecioAcordado, EveryQuantityKeepsTheAmountThatTheLetterHasNamed)
{
  folleto({{"Codigo Cliente", "1"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000", "5000"});
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    laminar(h);
    aceptar(h);
  });
  const QString carta = enviar();
  EXPECT_EQ(carta, "225,27/404,97/559,86");
  encarecer(leer("Art."));
  EXPECT_EQ(enviar(), carta) << "printed again";
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "3000");
    EXPECT_EQ(h.Texto("EditImporteTotal"), "404,97");
    h.Recalcular();  // Enter
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(leer("TOTAL NETO"), "404,97");
  EXPECT_EQ(leer("Margen Int. %"), "40");
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");
    aceptar(h);
  });
  EXPECT_EQ(leer("TOTAL NETO"), "225,27");
  EXPECT_EQ(enviar(), carta);
  usuario.Responder(true);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxTintas1", "1+0");
    aceptar(h);
  });
  const QStringList nuevos = enviar().split('/');
  ASSERT_EQ(nuevos.size(), 3);
  EXPECT_EQ(textoan(nuevos[0]), numero("TOTAL NETO"));
  EXPECT_NE(nuevos[2], "559,86");
}

TEST_F(PrecioAcordado, AnAmountThatWasTypedIsSoWhenItsQuantityIsEnteredAgain)
{
  folleto({{"Codigo Cliente", "1"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000"}, [](TVentana& e) { e.ComoUsuario("EditImporte2", "180"); });
    aceptar(h);
  });
  enviar();
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000"});
    h.ComoUsuario("ComboBoxEstado", St(607));  // not sent
    aceptar(h);
  });
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "3000");
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(h.Texto("EditImporteTotal"), "180,00");
  });
}

TEST_F(PrecioAcordado, AWorkOrderTakesAnotherOfferedQuantityAtItsAmount)
{
  folleto({{"Codigo Cliente", "1"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000", "5000"}, [](TVentana& e) { e.ComoUsuario("EditImporte2", "180"); });
    aceptar(h);
  });
  enviar();
  const double de_1000 = numero("TOTAL NETO");
  QString numero_ot;
  ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero_ot), TOrdenCreada::SI);
  ASSERT_TRUE(ApuntarTrabajo(rot, numero_ot));
  for (const auto& [copias, importe] : {std::pair{"3000", 180.}, {"1000", de_1000}}) {
    abrir_ot([copias = copias](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", copias);
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL NETO", rot), importe);
  }
  EXPECT_EQ(usuario.mensajes(), QStringList());
  for (const char* copias : {"4000", "3000"}) {  // priced anew it is no longer the job that was offered
    usuario.Responder(true);
    abrir_ot([copias](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", copias);
      aceptar(h);
    });
    EXPECT_GT(numero("TOTAL NETO", rot), 180);
  }
  EXPECT_EQ(usuario.mensajes().size(), 2);
}

TEST_F(PrecioAcordado, AnOfferedQuantityThatDoesNotPayAChangedOrderIsAQuestion)
{
  const auto cambiar_ot = [this](const char* caja, const char* texto) {
    usuario.Responder(false);
    abrir_ot([=](TFormPresupuestos& h) {
      h.ComoUsuario(caja, texto);
      aceptar(h);
    });
    return usuario.mensajes().size();
  };
  for (const bool otro_papel : {false, true}) {
    folleto({{"Codigo Cliente", "1"}});
    abrir([&](TFormPresupuestos& h) {
      escalar(h, {"1000", "5000"}, [&](TVentana& e) { e.ComoUsuario("EditImporte2", otro_papel ? "250" : "50"); });
      aceptar(h);
    });
    enviar();
    QString numero_ot;
    ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero_ot), TOrdenCreada::SI);
    ASSERT_TRUE(ApuntarTrabajo(rot, numero_ot));
    if (otro_papel) EXPECT_EQ(cambiar_ot("ComboBoxGramaje1", "300"), 1);
    for (int vez = 0; vez < 2; ++vez) {
      EXPECT_EQ(cambiar_ot("ComboBoxNumeroEjemplares", "5000"), otro_papel ? 2 : 0);
      EXPECT_LT(numero("TOTAL NETO", rot), numero("TOTAL", rot));
    }
  }
  EXPECT_TRUE(usuario.mensajes().back().contains("250,00, below the cost of " + leer("TOTAL", rot)));
}

TEST_F(PrecioAcordado, ScaledAmountsThatWereTypedStayWhereNothingElseCostsMoney)
{
  for (const char* gramaje : {"115", "300"})
    folleto({{"Conjunto nº", "7"}, {"Trabajo", "Leaflet[" + QString(gramaje) + "]"}, {"Gr", gramaje}});
  anadir(rag, {{"Código", "TOM"}, {"Nombre", "Tom"}, {"% Comision", "5"}});
  const auto cortar = [this](TFormPresupuestos& h, const char* texto) {
    usuario.AlAbrir("FormPresupuestoOperaciones", [=](TVentana& o) {
      int i = 1;
      while (o.Texto(Num("ComboOperacion", i)) != "GUILLOTINE") ++i;
      o.ComoUsuario(Num("EditOperacion", i), texto);
      if (!o.Marcado("CheckBox1")) o.ComoUsuario("ComboOperacion1", "");  // only offered
      o.ComoUsuario("Button1");
    });
    h.ComoUsuario("LinkLabelEditarOperaciones");
  };
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000"}, [](TVentana& e) {
      e.ComoUsuario("EditImporte1", "360");
      e.ComoUsuario("EditImporte2", "560");
    });
    h.ComoUsuario("ComboBoxCodigoAgente", "TOM");
    h.ComoUsuario("ButtonRecalcular");
    cortar(h, "Cutting to size");
    EXPECT_EQ(h.Texto("EditImporteComision"), "18,00");
    aceptar(h);
  });
  EXPECT_EQ(enviar(), "360,00/560,00");
  cambiar(rpr1, {{"Estado", "E"}});
  abrir([&](TFormPresupuestos& h) {
    cortar(h, "{50}Cutting by hand");  // a speed
    EXPECT_GT(textoan(h.Texto("EditImporteTotal")), 1000);
  });
}

TEST_F(PrecioAcordado, AScaledQuantityThatNobodyWasOfferedFollowsTheCards)
{
  const struct {
    int subidas;  // of the paper
    bool recalcular, otro_precio;
  } casos[] = {{1, false, false}, {1, true, true}, {8, false, true}};
  for (const auto& [subidas, recalcular, otro_precio] : casos) {
    folleto();
    abrir([&](TFormPresupuestos& h) {
      escalar(h, {"1000", "3000"});
      aceptar(h);
    });
    const QString escalado = leer("Info Escalado 2").section('/', 1);
    for (int i = 0; i < subidas; ++i) encarecer(leer("Art."));
    abrir([&, recalcular = recalcular](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", "3000");
      EXPECT_EQ(h.Texto("EditImporteTotal"), escalado);
      if (recalcular) h.ComoUsuario("ButtonRecalcular");
      aceptar(h);
    });
    EXPECT_EQ(leer("Margen Int. %"), "40");
    const TNuevo n = nuevo({{"Cant. Acabado", "3000"}});
    EXPECT_EQ(numero("TOTAL"), n.coste);
    EXPECT_EQ(numero("TOTAL NETO"), otro_precio ? n.total : textoan(escalado));
    EXPECT_EQ(leer("Info Escalado 2").isEmpty(), otro_precio) << "the letter prices the others anew";
  }
}

TEST_F(PrecioAcordado, AnotherOfferedQuantityIsOrderedOnThePressForWhichItWasOffered)
{
  for (const char* total : {"", "60"}) {  // another price for the hundred: the letter prices the others anew
    folleto({{"Codigo Cliente", "1"}, {"Cant. Acabado", "100"}});
    const QString prensa = leer("Impr.");
    abrir([&](TFormPresupuestos& h) {
      escalar(h, {"100", "20000"});
      if (*total) h.ComoUsuario("EditImporteTotal", total);
      aceptar(h);
    });
    enviar();
    const QString de_20000 = leer("Info Escalado 3").section(u'/', 1, 1);
    ASSERT_NE(de_20000, prensa);
    QString numero_ot;
    ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero_ot), TOrdenCreada::SI);
    ASSERT_TRUE(ApuntarTrabajo(rot, numero_ot));
    for (const auto& [copias, suya] : {std::pair{"20000", de_20000}, {"100", prensa}}) {
      abrir_ot([copias = copias](TFormPresupuestos& h) {
        h.ComoUsuario("ComboBoxNumeroEjemplares", copias);
        aceptar(h);
      });
      EXPECT_EQ(leer("Impr.", rot), suya);
      EXPECT_GT(numero("TOTAL NETO", rot), numero("TOTAL", rot));
    }
  }
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(PrecioAcordado, LastYearsQuoteRecalculatedCostsWhatNewOnesDo)
{
  folleto({{"Codigo Cliente", "1"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000", "5000"});
    aceptar(h);
  });
  encarecer(leer("Art."));
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");  // its own
    h.ComoUsuario("ButtonRecalcular");
    aceptar(h);
  });
  QStringList nuevos;
  const QString carta = enviar();
  for (const char* copias : {"1000", "3000", "5000"}) {
    folleto({{"Cant. Acabado", copias}});
    nuevos << leer("TOTAL NETO");
  }
  EXPECT_EQ(carta, nuevos.join('/'));
}

TEST_F(PrecioAcordado, ATypedAmountThatTheScalingHasCalculatedAnewFollowsTheCards)
{
  folleto();
  abrir([&](TFormPresupuestos& h) {
    QString total = h.Texto("EditImporteTotal");
    escalar(h, {"1000", "3000"}, [&](TVentana& e) { e.ComoUsuario("EditImporte1", total); });  // as calculated
    for (const bool escalando : {true, false}) {
      encarecer(leer("Art."));
      escalando ? escalar(h, {"1000", "3000"}) : h.ComoUsuario("ButtonRecalcular");
      EXPECT_NE(std::exchange(total, h.Texto("EditImporteTotal")), h.Texto("EditImporteTotal"));
    }
  });
}

TEST_F(PrecioAcordado, OnlyTheScaledAmountThatWasTypedStaysWhenTheJobIsRecalculated)
{
  folleto();
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "3000", "5000"}, [](TVentana& e) { e.ComoUsuario("EditImporte2", "180"); });
    aceptar(h);
  });
  for (int i = 0; i < 3; ++i) encarecer(leer("Art."));
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "3000");
    for (int i = 0; i < 2; ++i) h.ComoUsuario("ButtonRecalcular");
    EXPECT_EQ(h.Texto("EditImporteTotal"), "180,00");
    escalar(h, {"1000", "3000", "5000"});  // other amounts are calculated anew, the job's own stays
    h.ComoUsuario("ButtonRecalcular");
    EXPECT_EQ(h.Texto("EditImporteTotal"), "180,00");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    h.ComoUsuario("ButtonRecalcular");
    aceptar(h);
  });
  const QStringList carta = enviar().split('/');
  ASSERT_EQ(carta.size(), 3);
  EXPECT_EQ(carta[1], "180,00");
  for (const auto& [fila, copias] : {std::pair{0, "1000"}, {2, "5000"}}) {
    folleto({{"Cant. Acabado", copias}});
    EXPECT_EQ(carta[fila], leer("TOTAL NETO"));
  }
}

TEST_F(PrecioAcordado, ComponentsShareAScaledAmountByWhatTheyCostThen)
{
  for (const char* gramaje : {"115", "300"})
    folleto({{"Conjunto nº", "7"}, {"Trabajo", "Leaflet[" + QString(gramaje) + "]"}, {"Gr", gramaje}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "10000"});
    h.ComoUsuario("ComboBoxNumeroEjemplares", "10000");
    aceptar(h);
  });
  for (const TRegistro& c : ComponentesTrabajo(TRegistro::apuntado(rpr1)))
    EXPECT_NEAR(c.numero("TOTAL NETO"), c.numero("TOTAL") * 1.4, 0.02);
}

TEST_F(PrecioAcordado, ScalingASentQuotePricesOnlyWhatWasNotOffered)
{
  enviado();
  const QString precio = leer("TOTAL NETO"), papel = leer("Art.");
  encarecer(papel);
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "2000"});
    aceptar(h);
  });
  const QString ofrecido = leer("Info Escalado 2").section('/', 1);
  EXPECT_GT(textoan(ofrecido), textoan(precio));
  encarecer(papel);
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "2000", "5000"});
    aceptar(h);
  });
  EXPECT_TRUE(leer("Info Escalado 2").startsWith(precio + "/" + ofrecido + "/"))
      << leer("Info Escalado 2").toStdString();
  EXPECT_EQ(leer("TOTAL NETO"), precio);
  EXPECT_EQ(usuario.mensajes(), QStringList());
  abrir([&](TFormPresupuestos& h) {  // rounding is the user's word
    escalar(h, {"1000", "2000", "5000"}, [](TVentana& e) {
      e.ComoUsuario("ComboBoxMultiplo", "100");
      e.ComoUsuario("ButtonRedondear");
    });
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO"), 200);
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(PrecioAcordado, CopiesThatWereNotOfferedAreAskedAboutWhateverTheWayThere)
{
  folleto({{"Codigo Cliente", "1"}});
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"2000", "5000"});  // not for its own thousand
    aceptar(h);
  });
  enviar();
  const QString precio = leer("TOTAL NETO"), de_2000 = leer("Info Escalado 2").section('/', 0, 0);
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
    h.Recalcular();
    EXPECT_EQ(h.Texto("EditImporteTotal"), de_2000);
    h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(leer("TOTAL NETO"), precio);
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "4000");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(leer("TOTAL NETO"), precio);
}

TEST_F(PrecioAcordado, ScalingWithoutPrintingLeavesTheMargin)
{
  folleto({{"Tintas", "0+0"}, {"Dim. Impresión", "32x44"}});
  const QString total = leer("TOTAL NETO");
  abrir([&](TFormPresupuestos& h) {
    escalar(h, {"1000", "2000"});
    aceptar(h);
  });
  EXPECT_EQ(leer("Margen Int. %"), "40");
  EXPECT_EQ(leer("TOTAL NETO"), total);
}
