// What a quote costs after its user has changed it: no price of another quantity, paper or customer stays behind.
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <random>

#include "printing/contenido_oferta.h"
#include "printing/opciones_oferta.h"
#include "quotes/hoja.h"

class PreciosHoja : public HojaAbierta
{
protected:
  // For 1000, 2000 and 5000 copies.
  void escalar(const QString& importe_5000 = {})
  {
    abrir([&](TFormPresupuestos& h) {
      usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& e) {
        e.ComoUsuario("EditCantidad2", "2000");
        e.ComoUsuario("EditCantidad3", "5000");
        e.ComoUsuario("ButtonCalcular");
        if (!importe_5000.isEmpty()) e.ComoUsuario("EditImporte3", importe_5000);
        e.ComoUsuario("ButtonCerrar");
      });
      h.ComoUsuario("LinkLabelVariasCantidades");
      aceptar(h);
    });
  }
  // What the letter says for one of the quantities.
  double ofrecido(int fila) const
  {
    topciones_oferta opciones;
    LeerOpcionesOferta("ENGLISH", opciones);
    TTrabajoOferta t;
    return LeerTrabajoOferta(enteroat(ultimo) + "/1", opciones, {}, t)
               ? textoan(t.cantidades.value(fila).importe.section(' ', 0, 0))
               : 0;
  }
};

// ---- Scaled quantities ----

TEST_F(PreciosHoja, AChosenQuantityWithOtherInksHasItsOwnPrice)
{
  folleto({{"Tintas", "1+0"}});
  escalar();
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxTintas1", "4+4");
    h.ComoUsuario("ComboBoxGramaje1", "300");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    aceptar(h);
  });
  EXPECT_NEAR(numero("TOTAL NETO"), numero("TOTAL") * 1.4, 0.01);
}

TEST_F(PreciosHoja, AChosenQuantityThatIsLaminatedHasItsOwnPrice)
{
  folleto();
  escalar();
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) {
      int i = 1;
      while (!o.Texto(Num("ComboOperacion", i)).isEmpty()) ++i;
      o.ComoUsuario(Num("ComboOperacion", i), "LAMINATING");
      o.ComoUsuario("Button1");
    });
    h.ComoUsuario("LinkLabelEditarOperaciones");
    EXPECT_GT(textoan(h.Texto("EditImporteTotal")), textoan(h.Texto("EditCosteTotal")));
  });
}

TEST_F(PreciosHoja, AnOperationAddedInALineOfItsOwnFollowsTheCopiesLikeAnOfferedOne)
{
  QStringList totales;
  for (const bool ofrecida : {true, false}) {
    folleto();
    abrir([&](TFormPresupuestos& h) {
      usuario.AlAbrir("FormPresupuestoOperaciones", [=](TVentana& o) {
        int i = 1;
        while (o.Texto(Num("ComboOperacion", i)) != (ofrecida ? "LAMINATING" : "")) ++i;
        ofrecida ? o.ComoUsuario(Num("CheckBox", i)) : o.ComoUsuario(Num("ComboOperacion", i), "LAMINATING");
        o.ComoUsuario("Button1");
      });
      h.ComoUsuario("LinkLabelEditarOperaciones");
      h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
      aceptar(h);
    });
    totales << leer("TOTAL NETO");
  }
  EXPECT_EQ(totales[0], totales[1]);
}

TEST_F(PreciosHoja, TheOfferSaysThePriceTypedForAChosenQuantity)
{
  for (const auto& [caja, texto, total] :
       {std::tuple{"EditImporteTotal", "350", 350.}, {"EditCosteUnitario", "0,08", 400.}}) {
    folleto();
    escalar();
    abrir([caja = caja, texto = texto](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
      h.ComoUsuario(caja, texto);
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL NETO"), total) << caja;
    EXPECT_EQ(ofrecido(2), total) << caja;
  }
}

TEST_F(PreciosHoja, AnAmountTypedForAnotherQuantityStaysInTheOffer)
{
  folleto();
  escalar("333");
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("EditImporteTotal", "170");
    aceptar(h);
  });
  EXPECT_EQ(ofrecido(0), 170);
  EXPECT_EQ(ofrecido(2), 333);
}

TEST_F(PreciosHoja, WhatWasTypedForTheJobsOwnCopiesComesBackWithThem)
{
  for (const auto& [caja, suyo] : {std::pair{"EditImporteTotal", "350,00"}, {"ComboBoxMaquina1", "OFF102-4"}}) {
    folleto();
    escalar();
    abrir([caja = caja, suyo = suyo](TFormPresupuestos& h) {
      h.ComoUsuario(caja, suyo);
      for (const char* copias : {"5000", "1000"}) h.ComoUsuario("ComboBoxNumeroEjemplares", copias);
      EXPECT_EQ(h.Texto(caja), suyo);
    });
  }
}

// A paper that was only tried costs nothing, nor does another notation.
TEST_F(PreciosHoja, ATypedAmountStaysWhenTheJobIsTypedAgain)
{
  const std::pair<const char*, QStringList> casos[] = {{"ComboBoxTintas1", {"1/1", "4/4"}},
                                                       {"ComboBoxPorcentajeMargen", {"40,0"}},
                                                       {"ComboBoxFabricante1", {"Print Supplies", "Riverside Paper"}},
                                                       {"ComboBoxDimensionesSoporte1", {"65x90", "70x100"}}};
  for (const auto& [caja, textos] : casos) {
    folleto();
    escalar("333");
    abrir([&, caja = caja, textos = textos](TFormPresupuestos& h) {
      for (const QString& texto : textos) h.ComoUsuario(caja, texto);
      h.Recalcular();
      aceptar(h);
    });
    EXPECT_EQ(ofrecido(2), 333) << caja;
  }
}

// ---- Paper and inks ----

TEST_F(PreciosHoja, AChangedPaperCostsWhatANewQuoteDoes)
{
  folleto({{"Cant. Acabado", "5000"}, {"Gr", "150"}});
  const QString nuevo = leer("TOTAL NETO");
  folleto({{"Cant. Acabado", "5000"}});
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "150");  // comes in another size
    h.Recalcular();
    EXPECT_EQ(h.Texto("EditImporteTotal"), nuevo);
  });
}

TEST_F(PreciosHoja, APaperThatWasOnlyTriedLeavesTheJobAsItWas)
{
  for (const char* medida : {"", "65x90", "70x100"})  // one that he has chosen
    for (const auto& [caja, otro, suyo] : {std::tuple{"ComboBoxTipoSoporte1", "Coated gloss", "Coated matt"},
                                           {"ComboBoxGramaje1", "115", "300"},
                                           {"ComboBoxFabricante1", "Print Supplies", "Riverside Paper"}}) {
      if (QLatin1String(caja) == "ComboBoxFabricante1" && medida[0]) continue;  // whose sizes are his own
      folleto({{"Gr", "300"}, {"Dim. Soporte", medida}});
      const QString antes = leer("TOTAL NETO"), papel = leer("Art.");
      abrir([&, caja = caja, otro = otro, suyo = suyo](TFormPresupuestos& h) {
        for (const char* valor : {otro, suyo}) {
          h.ComoUsuario(caja, valor);
          h.Recalcular();
        }
        aceptar(h);
      });
      EXPECT_EQ(leer("Art."), papel) << caja << medida;
      EXPECT_EQ(leer("TOTAL NETO"), antes) << caja << medida;
    }
}

// An envelope brings its size and a press for it.
TEST_F(PreciosHoja, AnEnvelopeOrPressSheetThatWasOnlyTriedLeavesTheJobAsItWas)
{
  for (const auto& [caja, otro] :
       {std::pair{"ComboBoxCodigoArticulo1", "ENV-C5"}, {"ComboBoxDimensionesPliego1", "35x50"}}) {
    folleto({{"Cant. Acabado", "50000"}});
    ASSERT_EQ(leer("Impr."), "OFF102-4");
    abrir([caja = caja, otro = otro](TFormPresupuestos& h) {
      const QString antes = h.Texto("EditImporteTotal");
      for (const QString& texto : {QString(otro), h.Texto(caja)}) {
        h.ComoUsuario(caja, texto);
        h.Recalcular();
      }
      EXPECT_EQ(h.Texto("EditImporteTotal"), antes) << caja;
    });
  }
}

TEST_F(PreciosHoja, AfterATriedEnvelopeOtherCopiesGetTheirOwnPress)
{
  QStringList totales;
  for (const bool probado : {false, true}) {
    folleto({{"Cant. Acabado", "50000"}});
    abrir([&](TFormPresupuestos& h) {
      const QString suyo = h.Texto("ComboBoxCodigoArticulo1");
      for (const QString& papel : probado ? QStringList{"ENV-C5", suyo} : QStringList()) {
        h.ComoUsuario("ComboBoxCodigoArticulo1", papel);
        h.Recalcular();
      }
      h.ComoUsuario("ComboBoxNumeroEjemplares", "500");
      h.Recalcular();
      totales << h.Texto("EditImporteTotal");
    });
  }
  EXPECT_EQ(totales[1], totales[0]);
}

TEST_F(PreciosHoja, AWeightInPoundsFindsThePaperWhoseCardIsInGrams)
{
  folleto();
  const QScopedValueRollback libras(medidas_usa, true);
  abrir([](TFormPresupuestos& h) {
    const QString suyo = h.Texto("ComboBoxGramaje1");
    for (const auto& [peso, papel] :
         {std::pair{PesoDesdeGramaje("Coated matt", "150"), "MAT150-65"}, {suyo, "MAT115-70"}}) {
      h.ComoUsuario("ComboBoxGramaje1", peso);
      EXPECT_TRUE(h.Recalcular());
      EXPECT_EQ(h.Texto("ComboBoxCodigoArticulo1"), papel);
    }
  });
}

TEST_F(PreciosHoja, PlatesAndInkCostAgainWhenTheInksAreBack)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    const QString antes = h.Texto("EditImporteTotal");
    for (const char* tintas : {"0+0", "4+4"}) {
      h.ComoUsuario("ComboBoxTintas1", tintas);
      h.Recalcular();
    }
    EXPECT_EQ(h.Texto("EditImporteTotal"), antes);
  });
}

TEST_F(PreciosHoja, ATypedPaperCostKeepsItsPaper)
{
  folleto({{"Gr", "300"}});  // comes in two sizes
  const QString papel = leer("Art.");
  cambiar(rpr1, {{"Coste Un.", "2.5"}});
  for (int vez = 0; vez < 2; ++vez) {
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(leer("Art."), papel);
    EXPECT_EQ(numero("Coste Un."), 2.5);
  }
}

// ---- Sent offers ----

TEST_F(PreciosHoja, OtherCopiesOfASentOfferArePricedWhenTheUserSaysSo)
{
  folleto({{"Estado", "L"}});
  const double enviado = numero("TOTAL NETO");
  for (const bool si : {false, true}) {
    usuario.Responder(si);
    abrir([&](TFormPresupuestos& h) {
      h.ComoUsuario("ComboBoxNumeroEjemplares", si ? "10000" : "2000");
      aceptar(h);
    });
    EXPECT_EQ(numero("TOTAL NETO") > enviado, si);
  }
}

TEST_F(PreciosHoja, ASentOfferWhoseCopiesAreBackIsOnItsPressAgain)
{
  folleto();
  const QString maquina = leer("Impr."), coste = leer("TOTAL");
  abrir([&](TFormPresupuestos& h) {
    usuario.AlAbrir("FormPresupuestoEscalado", [](TVentana& e) {
      e.ComoUsuario("EditCantidad1", "5000");  // in place of its own
      e.ComoUsuario("ButtonCalcular");
      e.ComoUsuario("ButtonCerrar");
    });
    h.ComoUsuario("LinkLabelVariasCantidades");
    aceptar(h);
  });
  cambiar(rpr1, {{"Estado", "L"}});
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    h.Recalcular();
    EXPECT_NE(h.Texto("ComboBoxMaquina1"), maquina);
    h.ComoUsuario("ComboBoxNumeroEjemplares", "1000");
    aceptar(h);
  });
  EXPECT_EQ(leer("Impr."), maquina);
  EXPECT_EQ(leer("TOTAL"), coste);
}

TEST_F(PreciosHoja, TheSentPriceOfAChosenQuantityStaysWhenTheUserSaysSo)
{
  folleto();
  escalar();
  cambiar(rpr1, {{"Estado", "L"}});
  const QString enviado = leer("Info Escalado 2").section('/', 2, 2);
  abrir([](TFormPresupuestos& h) { aceptar(h); });  // nothing to ask
  EXPECT_EQ(usuario.mensajes(), QStringList());
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    h.ComoUsuario("ComboBoxGramaje1", "300");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(leer("TOTAL NETO"), enviado);
  EXPECT_EQ(ofrecido(2), textoan(enviado));
}

TEST_F(PreciosHoja, OfAnOfferWhosePriceStaysTheOtherQuantitiesStayToo)
{
  folleto();
  escalar();
  cambiar(rpr1, {{"Estado", "L"}});
  const QString enviado = leer("Info Escalado 2").section('/', 2, 2);
  const double coste = numero("TOTAL");
  usuario.Responder(false);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    aceptar(h);
  });
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1) << "asked once";
  EXPECT_EQ(leer("TOTAL NETO"), enviado);
  EXPECT_GT(numero("TOTAL"), coste);
}

TEST_F(PreciosHoja, AChosenQuantityThatCouldNotBePricedIsPricedOnceItCan)
{
  folleto();
  escalar();
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5000");
    h.ComoUsuario("ComboBoxPorcentajeMargen", "80");
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "300x300");
    EXPECT_FALSE(h.Recalcular());
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "21x29.7");
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO"), 365.42);
}

TEST_F(PreciosHoja, TheOnlyScaledQuantityIsNotOfferedForNothingWhenTheJobChanges)
{
  folleto();
  abrir([&](TFormPresupuestos& h) {
    usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& e) {
      e.ComoUsuario("EditCantidad1", "5000");
      e.ComoUsuario("ButtonCerrar");
    });
    h.ComoUsuario("LinkLabelVariasCantidades");
    h.ComoUsuario("ComboBoxTintas1", "1+0");
    aceptar(h);
  });
  EXPECT_GT(ofrecido(0), numero("TOTAL NETO"));
}

TEST_F(PreciosHoja, ASentOfferWhoseCopiesAreTypedAgainStays)
{
  folleto({{"Estado", "L"}});
  const QString enviado = leer("TOTAL NETO");
  abrir([](TFormPresupuestos& h) {
    for (const char* copias : {"10", "1000"}) h.ComoUsuario("ComboBoxNumeroEjemplares", copias);
    aceptar(h);
  });
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_EQ(leer("TOTAL NETO"), enviado);
}

// ---- Whatever is changed, and in whatever order ----

// A user goes through a quote by chance. Each time he keeps it, sheet, stored quote and offer name one price, and it is
// that of a new quote on the same presses, unless he has agreed another one.
class PaseoHoja : public PreciosHoja
{
protected:
  static constexpr unsigned PASEOS = 6;
  struct TTrabajo {
    const char* plantilla;
    std::vector<TPartes> componentes;
    QStringList formatos, papeles;
  };

  void crear(const TTrabajo& t)
  {
    for (const TPartes& partes : t.componentes) {
      presupuesto({{"Trabajo", "Job"}, {"Estado", "E"}, {"Acep.", "N"}}, t.plantilla);
      if (t.componentes.size() > 1) cambiar(rpr1, {{"Conjunto nº", enteroat(conjunto)}});
      cambiar(rpr1, partes);
    }
    ++conjunto;
    clave = enteroat(ultimo + 1 - int(t.componentes.size())) + "/1";
    TTrabajoAbierto trabajo;
    ASSERT_TRUE(trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR));
    ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar()) << usuario.mensajes().join('|').toStdString();
  }

  int azar(int n) { return int(numeros() % unsigned(n)); }
  QString uno_de(const QStringList& lista) { return lista[azar(int(lista.size()))]; }
  void hacer(TFormPresupuestos& h, const char* caja, const QString& texto)
  {
    pasos << QString(caja) + "=" + texto;
    h.ComoUsuario(caja, texto);
  }
  void escalar_y_redondear(TFormPresupuestos& h)
  {
    const bool redondear = azar(2);
    pasos << (redondear ? "scale and round" : "scale");
    usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& e) {
      for (int i : {2, 3}) e.ComoUsuario(Num("EditCantidad", i), copias[i]);
      e.ComoUsuario("ButtonCalcular");
      if (redondear) e.ComoUsuario("ButtonRedondear");
      e.ComoUsuario("ButtonCerrar");
    });
    h.ComoUsuario("LinkLabelVariasCantidades");
  }
  void plastificar(TFormPresupuestos& h)
  {
    pasos << "laminate or not";
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) {
      int i = 1;
      while (!o.Texto(Num("ComboOperacion", i)).isEmpty() && !o.Texto(Num("ComboOperacion", i)).startsWith("LAMIN"))
        ++i;
      if (o.Texto(Num("ComboOperacion", i)).isEmpty())
        o.ComoUsuario(Num("ComboOperacion", i), "LAMINATING");
      else
        o.ComoUsuario(Num("CheckBox", i));
      o.ComoUsuario("Button1");
    });
    h.ComoUsuario("LinkLabelEditarOperaciones");
  }
  void paso(TFormPresupuestos& h, const TTrabajo& t)
  {
    switch (azar(10)) {
      case 9:
        return hacer(h, "ComboBoxEstado", uno_de({St(607), St(607), St(609)}));
      case 0:
      case 1:
        return hacer(h, "ComboBoxNumeroEjemplares", uno_de(copias));
      case 2:
        return hacer(h, "ComboBoxTintas1", uno_de({"4+4", "1+0", "0+0"}));
      case 3:
        return hacer(h, "ComboBoxDimensionesAcabado1", uno_de(t.formatos));
      case 4:
        return t.papeles.isEmpty() ? void() : hacer(h, "ComboBoxGramaje1", uno_de(t.papeles));
      case 5:
        return plastificar(h);
      case 6:
        return escalar_y_redondear(h);
      case 7:
        return azar(3) ? void() : hacer(h, "EditImporteTotal", enteroat(300 + azar(900)));
      default:
        pasos << "recalculate";
        EXPECT_TRUE(h.Recalcular());
    }
  }

  // The stored job as somebody would ask for it today, on the same presses.
  double precio_nuevo()
  {
    TTrabajoAbierto viejo;
    if (!viejo.Abrir(rpr1, clave)) return -1;
    double total = 0;
    const int de = ultimo + 1;
    for (int i = 1; i <= viejo.NumeroComponentes(); ++i) {
      TPartes partes;
      for (const char* parte : {"Cant. Acabado", "Dim. Acabado", "Tintas", "Impr.", "Tipo Soporte", "Gr",
                                "Margen Int. %", "Caracteristicas"})
        partes.push_back({parte, viejo.Parte(i, parte)});
      if (viejo.EsConjunto()) partes.push_back({"Conjunto nº", enteroat(conjunto)});
      presupuesto(partes);
      const int primera = indice_parte_relacion_por_nombre(rpr2, "Operacion 1");
      int linea = 0;
      for (int n = 0; n < 15; ++n) {
        const tvalor& v = viejo.Componente(i).paralelo;
        const QString codigo = v.texto(primera + 7 * n);
        if (codigo.isEmpty() || codigo == viejo.Parte(i, "Impr.") || textoan(v.texto(primera + 7 * n + 6)) == 0)
          continue;
        poner_linea(linea++, {codigo, "#"});
      }
    }
    ++conjunto;
    TTrabajoAbierto nuevo;
    if (!nuevo.Abrir(rpr1, enteroat(de) + "/1", TTrabajoAbierto::CAMBIAR) || !nuevo.Calcular()) return -1;
    total = nuevo.Suma("TOTAL NETO");
    return total;
  }
  // What the letter says for the job's own copies; nothing when it names other quantities only.
  std::optional<double> en_la_oferta()
  {
    topciones_oferta opciones;
    LeerOpcionesOferta("ENGLISH", opciones);
    TTrabajoOferta t;
    TTrabajoAbierto trabajo;
    if (!LeerTrabajoOferta(clave, opciones, {}, t) || !trabajo.Abrir(rpr1, clave)) return -1;
    const auto leido = [&](QString texto) {
      static const QRegularExpression cifras("[0-9.,]+");
      texto = cifras.match(texto).captured().remove(opciones.SEPARADOR_MILLARES);
      return texto.replace(opciones.SEPARADOR_DECIMAL, ".").toDouble();
    };
    for (const TFilaOferta& fila : t.cantidades)
      if (leido(fila.copias) == textoan(trabajo.Copias())) return leido(fila.importe);
    for (const TDatoOferta& dato : t.importes)
      if (dato.es_total) return leido(dato.valor);
    return {};
  }

  void comprobar()
  {
    TTrabajoAbierto trabajo;
    ASSERT_TRUE(trabajo.Abrir(rpr1, clave));
    bool acordado = false;
    for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
      acordado |= TotalFueEscrito(rpr1, trabajo.Componente(i).principal);
    const double total = trabajo.Suma("TOTAL NETO");
    pasos << QString("[%1%2]").arg(total).arg(acordado ? " agreed" : "");
    EXPECT_DOUBLE_EQ(en_la_oferta().value_or(total), total) << "offer";
    const bool sin_imprimir = trabajo.Parte(1, "Tintas") == "0+0";  // whose press sheet the user names
    if (!acordado && !sin_imprimir) EXPECT_NEAR(precio_nuevo(), total, 0.02) << "new quote";
  }

  void pasear(const TTrabajo& t, unsigned semilla)
  {
    numeros.seed(semilla);
    pasos.clear();
    crear(t);
    for (int sesion = 0; sesion < 4 && !HasFailure(); ++sesion) {
      ASSERT_TRUE(ApuntarTrabajo(rpr1, clave));
      abrir([&](TFormPresupuestos& h) {
        for (int n = 0; n < 3; ++n) paso(h, t);
        usuario.Responder(true);  // a sent quote asks whether to price it anew
        pasos << "OK";
        aceptar(h);
      });
      comprobar();
    }
    EXPECT_FALSE(HasFailure()) << semilla << ": " << pasos.join("; ").toStdString() << "\n"
                               << usuario.mensajes().join('|').toStdString();
  }

  const QStringList copias{"1000", "1500", "2000", "5000"};
  std::mt19937 numeros;
  QStringList pasos;
  QString clave;
  int conjunto = 1;
};

TEST_F(PaseoHoja, ALeaflet)
{
  const TTrabajo folleto{"GENERAL",
                         {{{"Cant. Acabado", "1000"},
                           {"Dim. Acabado", "21x29.7"},
                           {"Tintas", "4+4"},
                           {"Tipo Soporte", "Coated matt"},
                           {"Gr", "115"}}},
                         {"21x29.7", "14.8x21", "10x15"},
                         {"115", "150", "300"}};
  for (unsigned semilla = 1; semilla <= PASEOS && !HasFailure(); ++semilla) pasear(folleto, semilla);
}

TEST_F(PaseoHoja, AStitchedMagazineWithItsCover)
{
  const TTrabajo revista{"BROCHURE",
                         {{{"Cant. Acabado", "1000x2"},
                           {"Dim. Acabado", "29.7x21"},
                           {"Tintas", "4+4"},
                           {"Tipo Soporte", "Coated matt"},
                           {"Gr", "300"},
                           {"Caracteristicas", "PPO"},
                           {"Trabajo", "Magazine[Cover]"}},
                          {{"Cant. Acabado", "1000x16"},
                           {"Dim. Acabado", "29.7x21"},
                           {"Tintas", "4+4"},
                           {"Tipo Soporte", "Coated matt"},
                           {"Gr", "115"},
                           {"Caracteristicas", "PP"},
                           {"Trabajo", "Magazine[Inside]"}}},
                         {"29.7x21", "21x14.8"},
                         {"150", "300"}};
  for (unsigned semilla = 1; semilla <= PASEOS && !HasFailure(); ++semilla) pasear(revista, semilla);
}

TEST_F(PaseoHoja, APad)
{
  const TTrabajo talonario{"GENERAL",
                           {{{"Cant. Acabado", "1000x50"},
                             {"Dim. Acabado", "21x14.8"},
                             {"Tintas", "1+0"},
                             {"Tipo Soporte", "Offset"},
                             {"Gr", "80"},
                             {"Caracteristicas", "PN"}}},
                           {"21x14.8", "14.8x10.5"},
                           {}};
  for (unsigned semilla = 1; semilla <= PASEOS && !HasFailure(); ++semilla) pasear(talonario, semilla);
}
