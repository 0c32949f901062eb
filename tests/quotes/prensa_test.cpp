// Press, press sheet and the distribution of a brochure's sheets: what is priced can be printed, and is paid for.
#include <QScopedValueRollback>

#include "admin/admin.h"
#include "admin/permisos.h"
#include "costing_data/costing_data.h"
#include "hoja.h"
#include "quotes/details/UnitPresupuestoOpciones.h"
#include "quotes/details/satelites.h"
#include "quotes/wizard/asistente.h"

namespace
{
class Prensa : public HojaAbierta
{
protected:
  void TearDown() override
  {
    trabajo.Cerrar();
    HojaAbierta::TearDown();
  }
  // 32 pages A4 in black, with changes.
  void folleto_paginado(const TPartes& cambios = {})
  {
    presupuesto({{"Cant. Acabado", "1000x16"},
                 {"Caracteristicas", "PPE"},
                 {"Dim. Acabado", "29.7x21"},
                 {"Tintas", "1+1"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"}},
                "BROCHURE");
    cambiar(rpr1, cambios);
    abrir_ultimo();
  }
  void abrir_ultimo()
  {
    ASSERT_TRUE(trabajo.Abrir(rpr1, enteroat(ultimo) + "/1", TTrabajoAbierto::CAMBIAR));
    ASSERT_TRUE(trabajo.Calcular()) << usuario.mensajes().join("|").toStdString();
  }
  void en_opciones(const QList<std::pair<QString, QString>>& cajas)
  {
    usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
      for (const auto& [caja, texto] : cajas) v.ComoUsuario(caja, texto);
      v.ComoUsuario("ButtonAceptar");
    });
    EditarOpciones(trabajo, 1, pagina_opciones::PLANAS);
    ASSERT_TRUE(trabajo.Calcular()) << usuario.mensajes().join("|").toStdString();
  }
  double cambiar_y_calcular(const TPartes& cambios)
  {
    for (const auto& [parte, texto] : cambios) trabajo.PonerParte(1, QString::fromUtf8(parte), texto);
    EXPECT_TRUE(trabajo.Calcular()) << usuario.mensajes().join("|").toStdString();
    return trabajo.Suma("TOTAL NETO");
  }
  double precio(const TPartes& cambios, const QList<std::pair<QString, QString>>& cajas = {})
  {
    folleto_paginado(cambios);
    if (!cajas.isEmpty()) en_opciones(cajas);
    return trabajo.Suma("TOTAL NETO");
  }

  TTrabajoAbierto trabajo;
};
}

TEST_F(Prensa, ATypedTotalStaysWhenAnOptionIsChangedAfterwards)
{
  folleto_paginado();
  trabajo.PonerTotal("553");
  en_opciones({{"ComboBoxMargenPapel", "-100"}});
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), 553);
}

TEST_F(Prensa, ABrochureIsPaidForWholeAfterItsSheetsPageWasTouched)
{
  const QList<std::pair<QString, QString>> una_plancha{{"ComboBoxPlanchasAdicionales", "1"}},
      tres{{"ComboBoxCompletos1", "3"}};
  const TPartes color{{"Tintas", "4+4"}}, mas{{"Tintas", "4+4"}, {"Cant. Acabado", "1000x32"}},
      pequena{{"Tintas", "4+4"}, {"Cant. Acabado", "1000x32"}, {"Impr.", "OFF52-4"}},
      papel{{"Tintas", "4+4"}, {"Cant. Acabado", "1000x32"}, {"Impr.", "OFF52-4"}, {"Gr", "150"}};  // of another size
  const double sin_nada = precio({});
  const double con_plancha[] = {precio(color, una_plancha), precio(mas, una_plancha), precio(pequena, una_plancha),
                                precio(papel, una_plancha)};
  const double nuevos[] = {precio(color), precio(mas), precio(pequena), precio(papel)};

  folleto_paginado();
  en_opciones(una_plancha);
  EXPECT_TRUE(trabajo.Parte(1, "Planas 1").startsWith("S/"));
  EXPECT_GT(trabajo.Suma("TOTAL NETO"), sin_nada);
  int i = 0;
  for (const TPartes& cambio : {color, mas, pequena, papel}) EXPECT_EQ(cambiar_y_calcular(cambio), con_plancha[i++]);

  i = 0;
  for (const TPartes& cambio : {color, mas, pequena, papel}) {
    folleto_paginado();
    const QString pliego = trabajo.Parte(1, "Dim. Impresión");
    en_opciones(tres);
    EXPECT_EQ(trabajo.Parte(1, "Planas 1").left(8), "N/3/1+1/");
    EXPECT_EQ(trabajo.Parte(1, "Dim. Impresión"), pliego);
    const double con_tres = trabajo.Suma("TOTAL NETO");
    EXPECT_GT(con_tres, sin_nada);
    trabajo.PedirPrecio();
    EXPECT_EQ(cambiar_y_calcular({}), con_tres);
    EXPECT_EQ(cambiar_y_calcular(cambio), nuevos[i++]);
    EXPECT_TRUE(trabajo.Parte(1, "Planas 1").startsWith("S/"));
  }
}

TEST_F(Prensa, SheetsSetByHandAreScaledOnTheirPress)
{
  folleto_paginado();
  en_opciones({{"ComboBoxCompletos1", "3"}});
  const QString maquina = trabajo.Parte(1, "Impr.");
  for (const bool optimizar : {false, true}) {
    TEscalado escalado;
    escalado.cantidades = "3000";
    escalado.optimizar_maquinas = optimizar;
    std::vector<tfila_escalado> filas;
    ASSERT_TRUE(trabajo.Escalar(escalado, filas));
    folleto_paginado({{"Cant. Acabado", "3000x16"}, {"Impr.", maquina}});
    const double solo = trabajo.Suma("TOTAL NETO");
    en_opciones({{"ComboBoxCompletos1", "3"}});
    if (filas[0].maquina[1] == maquina)
      EXPECT_EQ(filas[0].importe, trabajo.Suma("TOTAL NETO"));
    else
      EXPECT_LT(filas[0].importe, trabajo.Suma("TOTAL NETO"));
    EXPECT_GE(filas[0].importe, optimizar ? 0 : solo);
    folleto_paginado();
    en_opciones({{"ComboBoxCompletos1", "3"}});
  }
}

TEST_F(Prensa, AnotherPageSizeOrFoldingAsksForOtherSheets)
{
  for (const TPartes& cambio : {TPartes{{"Dim. Acabado", "42x29.7"}, {"Impr.", "OFF102-4"}},
                                {{"Caracteristicas", "PPE A(4)"}, {"Impr.", "OFF102-4"}}}) {
    const double nuevo = precio(cambio);
    folleto_paginado({{"Impr.", "OFF102-4"}});
    en_opciones({{"ComboBoxCompletos1", "3"}});
    EXPECT_EQ(cambiar_y_calcular(cambio), nuevo);
  }
}

TEST_F(Prensa, ColourIsNotPricedOnABlackPress)
{
  folleto({{"Cant. Acabado", "250"}, {"Tintas", "4+4"}});
  const QString color = leer("TOTAL NETO"), prensa = leer("Impr.");
  folleto({{"Cant. Acabado", "250"}, {"Tintas", "1+0"}});
  ASSERT_EQ(leer("Impr."), "DIG-BW");
  abrir([](TFormPresupuestos& hoja) {
    hoja.ComoUsuario("ComboBoxTintas1", "4+4");
    aceptar(hoja);
  });
  EXPECT_EQ(leer("Impr."), prensa);
  EXPECT_EQ(leer("TOTAL NETO"), color);

  // Chosen now, it is refused with the reason.
  abrir([&](TFormPresupuestos& hoja) {
    hoja.ComoUsuario("ComboBoxMaquina1", "DIG-BW");
    aceptar(hoja);
    EXPECT_TRUE(hoja.isVisible());
    EXPECT_TRUE(usuario.mensajes().last().startsWith("DIG-BW prints a single ink"));
    hoja.ComoUsuario("ComboBoxTintas1", "1+1");
    aceptar(hoja);
  });
  EXPECT_EQ(leer("Impr."), "DIG-BW");
}

TEST_F(Prensa, APressSheetIsNoLargerThanItsPressTakes)
{
  folleto({{"Dim. Impresión", "50x70"}});
  ASSERT_EQ(leer("Impr."), "OFF102-4");
  abrir([&](TFormPresupuestos& hoja) {
    hoja.ComoUsuario("ComboBoxMaquina1", "OFF52-4");  // the sheet that stood there gives way
    aceptar(hoja);
  });
  EXPECT_EQ(leer("Impr."), "OFF52-4");
  EXPECT_TRUE(cabe_en(LeerMedida(leer("Dim. Impresión")), {37, 52}));
  const QString total = leer("TOTAL NETO");
  abrir([&](TFormPresupuestos& hoja) {
    hoja.ComoUsuario("ComboBoxDimensionesPliego1", "50x70");
    aceptar(hoja);
    EXPECT_TRUE(hoja.isVisible());
    EXPECT_EQ(usuario.mensajes().last(), "50x70: the largest sheet of OFF52-4 is 37x52.");
    hoja.ComoUsuario("ButtonCancelar");
  });
  EXPECT_EQ(leer("TOTAL NETO"), total);
}

TEST_F(Prensa, ASizeOrWeightThatCannotBeReadIsRefusedAtItsBox)
{
  folleto();
  const QString total = leer("TOTAL NETO");
  abrir([&](TFormPresupuestos& hoja) {
    for (const char* caja : {"ComboBoxDimensionesAcabado1", "ComboBoxDimensionesPliego1", "ComboBoxDimensionesSoporte1",
                             "ComboBoxGramaje1"}) {
      const QString antes = hoja.Texto(caja);
      hoja.ComoUsuario(caja, "o5o");
      aceptar(hoja);
      EXPECT_TRUE(hoja.isVisible()) << caja;
      EXPECT_TRUE(usuario.mensajes().last().startsWith("o5o: ")) << caja;
      hoja.ComoUsuario(caja, antes);
    }
    hoja.ComoUsuario("ButtonCancelar");
  });
  EXPECT_EQ(leer("TOTAL NETO"), total);
}

TEST_F(Prensa, TheWizardsProposalHidesCostsFromWhoMayNotSeeThem)
{
  TRespuestasAsistente respuestas;
  respuestas.ejemplares = 1000;
  respuestas.componentes = {
      {.nombre = "Printing", .acabado = "21x29.7", .tintas = "4+4", .tipo_soporte = "Coated matt", .gramaje = "115"}};
  QList<bool> con_costes;
  const QScopedValueRollback<decltype(dialogo_motor.abrir_propuesta)> abrir_propuesta(
      dialogo_motor.abrir_propuesta, [&](const QString&) {
        con_costes << MostrarCostesPropuesta(true);
        MostrarCostesPropuesta(con_costes.last());
      });
  EXPECT_TRUE(CrearPresupuestoDesdeAsistente(respuestas));
  const QScopedValueRollback control(control_acceso, true);
  EXPECT_TRUE(CrearPresupuestoDesdeAsistente(respuestas));
  EXPECT_EQ(con_costes, (QList<bool>{true, false}));
  EXPECT_TRUE(MostrarCostesPropuesta(true));
}
