#include "production/production.h"

#include <gtest/gtest.h>

#include "estimation/pru.h"
#include "production/partes.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "support/tablas.h"
#include "tables/relacion.h"

namespace
{
using TPartes = std::map<QString, QString>;

class OrdenesTrabajo : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    anadir(rcl, {{"Código", "7"}, {"Nombre", "Town Museum"}});
    anadir(rar, {{"Código", "MAT90"}, {"Unidad Medida", "HOJA"}, {"Stock", "5000"}});
    anadir(rar, {{"Código", "BOX"}, {"Unidad Medida", "UNID"}, {"Stock", "100"}});
    anadir(rop,
           {{"Operación", "COLLATING"}, {"Precio 1", "500"}, {"Coste Hora Prod.", "40"}, {"Coste Hora Prep.", "30"}});
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void anadir(trelacion r, const TPartes& partes)
  {
    TOperacion alta({r});
    TRegistro nuevo = TRegistro::nuevo(r);
    for (const auto& [parte, texto] : partes) nuevo.poner(parte, texto);
    alta.anadir(nuevo);
    alta.confirmar();
  }
  // Planned with 1,000 copies and a cost of 1,000.00; now 1,050 copies at 1,080.00.
  static void orden(const QString& numero, TPartes partes = {})
  {
    TPartes todas{{"Nº OT", numero},          {"Estado", "A"},        {"Codigo Cliente", "7"},
                  {"Cliente", "Town Museum"}, {"Fecha", "1/12/2026"}, {"Cant. Acabado", "1000"},
                  {"TOTAL", "1000"},          {"MARGEN", "300"},      {"Art.", "MAT90"},
                  {"Nº Hojas", "500"},        {"Coste Un.", "0.05"},  {"Variable 1", "BOX"}};
    for (const auto& [parte, texto] : partes) todas[parte] = texto;
    anadir(rot, todas);
    cambiar(numero, {}, 2, "3");
    TOperacion alta({rot});
    tvalor d;
    r_evp_por_nombre(d, rot2, "Nº OT", numero);
    const int primera = indice_parte_relacion_por_nombre(rot2, "Operacion 1");
    const QStringList linea{"COLLATING", "Binding", "1000", "0.25", "2h", "1000", "82.50"};
    for (int i = 0; i < linea.size(); ++i) d.poner(primera + i, linea[i]);
    alta.anadir(rot2, d);
    alta.confirmar();
  }
  static void cambiar(const QString& numero, const TPartes& partes, int tras_variable = 0, const QString& texto = {})
  {
    TOperacion cambio({rot});
    TRegistro ot(rot, "Nº OT", numero);
    for (const auto& [parte, valor] : partes) ot.poner(parte, valor);
    if (tras_variable) ot.valor.poner(indice_parte_relacion_por_nombre(rot, "Variable 1") + tras_variable, texto);
    cambio.escribir(ot);
    cambio.confirmar();
  }
  static void parte(const QString& id, const QString& ot, const QString& fase, const QString& tiempo,
                    const QString& estado = "C")
  {
    anadir(rpt, {{"ID", id},
                 {"Nº OT", ot},
                 {"Cod. Operacion", "COLLATING"},
                 {"Tipo", fase},
                 {"Tiempo", tiempo},
                 {"Estado", estado}});
  }
  static QString leer(trelacion r, const char* clave, const QString& valor, const QString& parte)
  {
    return TRegistro(r, clave, valor).texto(parte);
  }
  static QString ot(const QString& numero, const QString& parte) { return leer(rot, "Nº OT", numero, parte); }
  static QString articulo(const QString& codigo, const QString& parte) { return leer(rar, "Código", codigo, parte); }

  QStringList sin_reservar;
};
}

TEST_F(OrdenesTrabajo, LaunchReservesWhatTheJobNeedsAndCompletionSettlesItOnce)
{
  const int movimientos = r_cardinal(rarm);
  orden("701");
  EXPECT_EQ(LanzarOT("701", sin_reservar), TResultadoOT::HECHO);
  EXPECT_EQ(LanzarOT("701", sin_reservar), TResultadoOT::HECHO) << "a second sheet changes nothing";
  EXPECT_EQ(ot("701", "Estado"), "R");
  EXPECT_EQ(ot("701", "Ejemplares Previstos"), "1000");
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "701(500)");
  EXPECT_EQ(articulo("BOX", "OTs Reservas"), "701(3)");
  EXPECT_EQ(articulo("MAT90", "Stock"), "5000");

  cambiar("701", {{"Cant. Acabado", "1050"}, {"TOTAL", "1080"}, {"MARGEN", "220"}});
  parte("1", "701", "2", "2:00");
  parte("2", "701", "1", "0:30");
  parte("3", "701", "3", "0:15", "A");
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::PARTE_ABIERTO);
  {
    TOperacion cierre({rpt});
    TRegistro abierto(rpt, "ID", "3");
    abierto.poner("Estado", "C");
    cierre.escribir(abierto);
    cierre.confirmar();
  }
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::OTRO_ESTADO);
  const std::pair<const char*, double> cifras[] = {{"TOTAL", 1100},
                                                   {"MARGEN", 200},
                                                   {"Desviacion Real", 100},
                                                   {"% Desviacion Real", 10},
                                                   {"% Desviacion Ejemplares", 5},
                                                   {"% Desviacion Efectiva", 5}};
  for (const auto& [parte, valor] : cifras) EXPECT_DOUBLE_EQ(textoan(ot("701", parte)), valor) << parte;
  EXPECT_EQ(ot("701", "Estado"), "C");
  EXPECT_EQ(ot("701", "Fin"), tiempo_sistema_dd_mm_aaaa());
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "");
  EXPECT_EQ(articulo("MAT90", "Stock"), "4500");
  EXPECT_EQ(articulo("BOX", "Stock"), "97");
  EXPECT_EQ(r_cardinal(rarm), movimientos + 2);
  EXPECT_EQ(r_cardinal(rpt), 0);
  EXPECT_EQ(r_cardinal(rpth), 3);
  EXPECT_EQ(leer(rcl, "Código", "7", "Ultima Venta"), tiempo_sistema_dd_mm_aaaa());
  EXPECT_EQ(LeerPartesOT("701").size(), 3u);

  // Set back by hand, changed and completed again: only the difference leaves the stock, and what is billed stays so.
  cambiar("701", {{"Estado", "R"}, {"Nº Hojas", "600"}, {"Fact.", "1-00000001"}});
  ActualizarReservasOT("701", sin_reservar);
  EXPECT_EQ(articulo("MAT90", "OTs Reservas") + articulo("BOX", "OTs Reservas"), "701(100)") << "500 have left already";
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_EQ(ot("701", "Estado"), "F");
  EXPECT_EQ(articulo("MAT90", "Stock"), "4400");
  EXPECT_EQ(articulo("BOX", "Stock"), "97");
  cambiar("701", {{"Estado", "R"}, {"Fin", ""}, {"Art.", ""}});  // it was another paper
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_EQ(articulo("MAT90", "Stock"), "5000");
}

// He brings the paper of the job, but not the sheets of the same kind among its materials.
TEST_F(OrdenesTrabajo, OnlyThePaperThatTheCustomerBringsStaysInTheStore)
{
  orden("702", {{"Margen Soporte %", "-100"}, {"Variable 1", "MAT90"}});
  EXPECT_EQ(LanzarOT("702", sin_reservar), TResultadoOT::HECHO);
  EXPECT_EQ(CompletarOT("702"), TResultadoOT::HECHO);
  EXPECT_EQ(articulo("MAT90", "Stock"), "4997");
}

TEST_F(OrdenesTrabajo, AnotherPaperTakesTheReservationAlong)
{
  anadir(rar, {{"Código", "GLOSS"}, {"Unidad Medida", "KG"}});
  orden("701", {{"Art.", "MAT90"}, {"Nº Kgs", "40"}});
  LanzarOT("701", sin_reservar);
  cambiar("701", {{"Art.", "GLOSS"}});
  ActualizarReservasOT("701", sin_reservar);
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "");
  EXPECT_EQ(articulo("GLOSS", "OTs Reservas"), "701(40)");
  EXPECT_EQ(sin_reservar, QStringList());
}

TEST_F(OrdenesTrabajo, DocumentsMarkTheWholeSetAndNothingElse)
{
  orden("701", {{"Conjunto nº", "9"}, {"Estado", "C"}});
  orden("702", {{"Conjunto nº", "9"}, {"Estado", "F"}});
  orden("703", {{"Estado", "C"}});
  EXPECT_TRUE(MarcarOTComoIncluidaEnAlbaran("702", "1", "00000012"));
  EXPECT_EQ(ot("701", "Estado"), "L");
  EXPECT_EQ(ot("702", "Estado"), "F") << "already billed";
  EXPECT_EQ(ot("702", "Alb."), "00000012");
  EXPECT_EQ(ot("703", "Alb."), "");
  EXPECT_TRUE(MarcarOTComoFacturada("701", "F-31"));
  EXPECT_EQ(ot("702", "Fact."), "F-31");
  EXPECT_TRUE(DesmarcarOTComoFacturada("701"));
  EXPECT_EQ(ot("701", "Estado") + ot("702", "Estado"), "LL");
  EXPECT_TRUE(DesmarcarOTComoIncluidaEnAlbaran("701"));
  EXPECT_EQ(ot("702", "Estado") + ot("702", "Alb."), "C");
  EXPECT_FALSE(MarcarOTComoFacturada("999", "F-31"));

  orden("704", {{"Estado", "A"}});
  LanzarOT("704", sin_reservar);
  MarcarOTComoIncluidaEnAlbaran("704", "1", "00000013");  // delivered before it was completed
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "");
  cambiar("704", {{"Estado", "R"}});  // set back
  DesmarcarOTComoIncluidaEnAlbaran("704");
  EXPECT_EQ(ot("704", "Estado") + ot("704", "Alb."), "R") << "it is still in production";
}

TEST_F(OrdenesTrabajo, AJobBilledBeforeItWasCompletedGoesBackIntoProduction)
{
  orden("701", {{"Conjunto nº", "9"}});
  orden("702", {{"Conjunto nº", "9"}, {"Atrib.", "P"}});
  LanzarOT("701", sin_reservar);
  cambiar("701", {{"Estado", "A"}});
  MarcarOTComoIncluidaEnAlbaran("701", "1", "00000013");
  MarcarOTComoFacturada("701", "1-00000031");
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "");
  DesmarcarOTComoFacturada("701");
  EXPECT_EQ(ot("701", "Estado") + ot("702", "Estado"), "LL") << "still delivered";
  DesmarcarOTComoIncluidaEnAlbaran("701");
  EXPECT_EQ(ot("701", "Estado") + ot("702", "Estado"), "AR");
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "702(500)");
  EXPECT_EQ(ot("702", "Atrib."), "P");

  // Billed again, and completed meanwhile.
  MarcarOTComoFacturada("701", "1-00000032");
  cambiar("701", {{"Estado", "R"}});
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_EQ(articulo("MAT90", "Stock"), "4000");
  DesmarcarOTComoFacturada("701");
  EXPECT_EQ(ot("701", "Estado") + ot("702", "Estado"), "CC");
  EXPECT_EQ(articulo("MAT90", "Stock"), "4000");
}

TEST_F(OrdenesTrabajo, WithoutReportsACompletedJobShowsHowFarItIsFromItsQuote)
{
  orden("701", {{"Pres.", "1500/1"}, {"Total Presupuesto", "800"}});
  LanzarOT("701", sin_reservar);
  cambiar("701", {{"% Merma Global", "12"}, {"Importe Desviacion Efectiva", "77"}});  // of a report that was deleted
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1000);
  EXPECT_EQ(ot("701", "% Desviacion Efectiva"), "25");
  EXPECT_DOUBLE_EQ(textoan(ot("701", "Importe Desviacion Efectiva")), 200);
  EXPECT_EQ(ot("701", "% Merma Global"), "");
}

TEST_F(OrdenesTrabajo, WhenComponentsGoOrChangeTheirNamesTheRestOfTheJobKeepsItsReports)
{
  orden("701", {{"Conjunto nº", "9"}, {"Trabajo", "Guide[Cover]"}, {"Pres.", "1500/1"}});
  orden("702", {{"Conjunto nº", "9"}, {"Trabajo", "Guide[Body]"}, {"Pres.", "1501/1"}});
  orden("703", {{"Conjunto nº", "9"}, {"Trabajo", "Guide[Map]"}});
  anadir(rpr1, {{"Número", "1500"}, {"Variante", "1"}, {"Conjunto nº", "3"}, {"Acep.", "701"}});
  anadir(rpr1, {{"Número", "1501"}, {"Variante", "1"}, {"Conjunto nº", "3"}, {"Acep.", "702"}});
  anadir(ral, {{"Código", "1-00000005"}, {"Estado", "L"}, {"Tipo Linea 2", "O"}, {"Codigo 2", "701"}});
  LanzarOT("701", sin_reservar);
  for (const auto& [id, nombre] : {std::pair("1", ""), {"2", "Body"}, {"3", "Map"}}) {
    parte(id, "701", "2", "2:00");
    TOperacion cambio({rpt});
    TRegistro registro(rpt, "ID", id);
    registro.poner("Componente", nombre);
    cambio.escribir(registro);
    cambio.confirmar();
  }
  TTrabajoAbierto trabajo;
  ASSERT_TRUE(trabajo.Abrir(rot, "702", TTrabajoAbierto::CAMBIAR));
  trabajo.Renombrar(3, "Plan");
  ASSERT_TRUE(trabajo.Guardar());
  EXPECT_EQ(leer(rpt, "ID", "3", "Componente"), "Plan");
  trabajo.Cerrar();
  cambiar("701", {{"Alb.", "00000005"}, {"Codigo Empresa", "1"}, {"Documento 1", "guide.pdf"}});
  ASSERT_TRUE(trabajo.Abrir(rot, "702", TTrabajoAbierto::CAMBIAR));
  const double coste = trabajo.Suma("TOTAL"), previsto = textoan(ot("702", "Coste Total Previsto"));
  ASSERT_TRUE(trabajo.BorrarComponente(1));
  EXPECT_EQ(leer(ral, "Código", "1-00000005", "Codigo 2"), "702");
  EXPECT_EQ(ot("702", "Documento 1"), "guide.pdf");
  const double queda = textoan(ot("702", "TOTAL")) + textoan(ot("703", "TOTAL"));
  EXPECT_LT(queda, coste);
  EXPECT_NEAR(textoan(ot("702", "Coste Total Previsto")) - queda, previsto - coste, 0.01)
      << "as far from plan as before";
  QStringList partes;
  for (const tparte_produccion& p : LeerPartesOT("702")) partes << p.componente;
  EXPECT_EQ(partes, QStringList({"Cover", "", "Plan"})) << "the body is the first one now, whose reports bear no name";
  EXPECT_EQ(articulo("MAT90", "OTs Reservas"), "702(500) 703(500)");
  EXPECT_EQ(leer(rpr1, "Número", "1500", "Acep."), "702");
  trabajo.Cerrar();
  anadir(rpr1, {{"Número", "1502"}, {"Variante", "1"}, {"Acep.", "704"}});
  orden("704");  // was unlinked from it
  QStringList eliminadas;
  EliminarOTs({"704"}, eliminadas);
  EXPECT_EQ(leer(rpr1, "Número", "1502", "Acep."), "S");
  EliminarOTs({"702"}, eliminadas);
  EXPECT_EQ(leer(rpr1, "Número", "1500", "Acep.") + leer(rpr1, "Número", "1501", "Acep."), "SS");
}

TEST_F(OrdenesTrabajo, AnOperationThatStandsInAJobTwiceCostsOnce)
{
  orden("701");
  TOperacion cambio({rot});
  TRegistro detalle(rot2, "Nº OT", "701");
  const int primera = indice_parte_relacion_por_nombre(rot2, "Operacion 1");
  for (int i = 0; i < 7; ++i) detalle.valor.poner(primera + 7 + i, detalle.valor.texto(primera + i));
  cambio.escribir(detalle);
  cambio.confirmar();
  LanzarOT("701", sin_reservar);
  parte("1", "701", "2", "5:00");  // 200.00, where twice 82.50 was expected
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1035);
  EXPECT_TRUE(TRegistro(rpth, "ID", "1"));

  TTrabajoAbierto trabajo;
  ASSERT_TRUE(trabajo.Abrir(rot, "701", TTrabajoAbierto::CAMBIAR));
  trabajo.PonerParte(1, "Estado", "R");
  ASSERT_TRUE(trabajo.Guardar());
  EXPECT_TRUE(TRegistro(rpt, "ID", "1")) << "set back: its reports can be corrected";
  EXPECT_FALSE(TRegistro(rpth, "ID", "1"));
}

TEST_F(OrdenesTrabajo, HoursCountAfterTheJobHasGotAnotherPressOrLostAComponent)
{
  orden("701");
  LanzarOT("701", sin_reservar);
  parte("1", "701", "2", "5:00");
  parte("2", "701", "2", "1:00");
  TOperacion cambio({rot, rpt});
  TRegistro suelto(rpt, "ID", "2"), detalle(rot2, "Nº OT", "701");
  suelto.poner("Componente", "Map");
  cambio.escribir(suelto);
  detalle.poner("Operacion 1", "GUILLOTINE");
  cambio.escribir(detalle);
  cambio.confirmar();
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1240);
  EXPECT_DOUBLE_EQ(textoan(ot("701", "MARGEN")), 60);
}

TEST_F(OrdenesTrabajo, AnIncidentImputedToThePreparationCostsAsMuchAsThat)
{
  orden("701");
  LanzarOT("701", sin_reservar);
  parte("1", "701", "2", "1:00");
  parte("2", "701", "5", "3:00");
  parte("3", "701", "5", "2:00");
  TOperacion cambio({rpt});
  TRegistro imputado(rpt, "ID", "3");
  imputado.poner("Atributos", "P");
  cambio.escribir(imputado);
  cambio.confirmar();
  EXPECT_EQ(CompletarOT("701"), TResultadoOT::HECHO);
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1000 + 40 + 2 * 30 - 82.50);
}

TEST_F(OrdenesTrabajo, AReportClosedAfterTheDeliveryNoteCountsAsIfItHadBeenClosedInTime)
{
  const QDateTime inicio = QDateTime::currentDateTime().addSecs(-5 * 3600);
  for (const bool tarde : {false, true}) {
    const QString numero = tarde ? "702" : "701";
    // Listed with its cost in its parts, from which a settlement begins.
    orden(numero, {{"Material", "400"}, {"Oper. Int.", "600"}});
    LanzarOT(numero, sin_reservar);
    parte(tarde ? "20" : "10", numero, "1", "1:00");
    tparte_produccion p{
        .ot = numero, .operacion = "COLLATING", .fase = tparte_produccion::PRODUCCION, .inicio = inicio};
    ASSERT_EQ(AbrirParte(p), TResultadoParte::HECHO);
    p.fin = inicio.addSecs(4 * 3600);
    if (tarde) EXPECT_EQ(CompletarOT(numero, true), TResultadoOT::HECHO);
    EXPECT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
    if (!tarde) EXPECT_EQ(CompletarOT(numero), TResultadoOT::HECHO);
    for (const auto& [nombre, valor] : {std::pair("TOTAL", 1107.50), {"MARGEN", 192.50}, {"Desviacion Real", 107.50}})
      EXPECT_DOUBLE_EQ(textoan(ot(numero, nombre)), valor) << nombre << (tarde ? ", late" : "");
  }
}

TEST_F(OrdenesTrabajo, WhatIsDoneOnItsSheetLeavesACompletedJobTheCostOfItsReports)
{
  orden("701", {{"Material", "400"}, {"Oper. Int.", "600"}});
  LanzarOT("701", sin_reservar);
  parte("1", "701", "2", "5:00");  // 200.00 in place of 82.50
  tparte_produccion tardio{.ot = "701",
                           .operacion = "COLLATING",
                           .fase = tparte_produccion::PRODUCCION,
                           .inicio = QDateTime::currentDateTime().addSecs(-3600)};
  ASSERT_EQ(AbrirParte(tardio), TResultadoParte::HECHO);
  const auto guardar = [](
                           const char* parte, const char* texto, const std::function<void()>& mientras = [] {}) {
    TTrabajoAbierto trabajo;
    ASSERT_TRUE(trabajo.Abrir(rot, "701", TTrabajoAbierto::CAMBIAR));
    trabajo.PonerParte(1, parte, texto);
    mientras();
    EXPECT_TRUE(trabajo.Guardar()) << parte;
  };
  guardar("Estado", "C");
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1117.50) << "completed there";
  EXPECT_TRUE(TRegistro(rpth, "ID", "1"));
  guardar("Trabajo 2", "Second edition", [&] {
    tardio.fin = tardio.inicio.addSecs(3600);
    EXPECT_EQ(CerrarParte(tardio, tardio), TResultadoParte::HECHO);
  });
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1157.50) << "a report closed beside the open sheet";
  TOperacion cambio({rop});
  TRegistro tarjeta(rop, "Operación", "COLLATING");
  tarjeta.poner("Coste Hora Prod.", "80");
  cambio.escribir(tarjeta);
  cambio.confirmar();
  guardar("Trabajo 2", "Third edition");
  EXPECT_DOUBLE_EQ(textoan(ot("701", "TOTAL")), 1157.50) << "at the rates of its day";
  EXPECT_DOUBLE_EQ(textoan(ot("701", "MARGEN")), 142.50);

  // Set back, and completed again before it was stored: it has cost nothing more than planned, but not all was good.
  orden("702");
  LanzarOT("702", sin_reservar);
  anadir(rpt,
         {{"ID", "9"}, {"Nº OT", "702"}, {"Cod. Operacion", "COLLATING"}, {"Conforme", "90"}, {"No Conforme", "10"}});
  ASSERT_EQ(CompletarOT("702"), TResultadoOT::HECHO);
  ASSERT_EQ(ot("702", "% Merma Global"), "10");
  TTrabajoAbierto vuelto;
  ASSERT_TRUE(vuelto.Abrir(rot, "702", TTrabajoAbierto::CAMBIAR));
  vuelto.OlvidarCierre(1);
  EXPECT_TRUE(vuelto.Guardar());
  EXPECT_EQ(ot("702", "% Merma Global"), "10");
}

// 31 posters are 21.7 m2, though presses count whole units elsewhere.
TEST_F(OrdenesTrabajo, WhatWasPrintedAsPlannedCostsWhatWasPlanned)
{
  TComponentesConjunto trabajo;
  TComponente poster;
  poster.datos.gran_formato = true;
  poster.datos.cantidad_impresion = 22;
  r_evp_por_nombre(poster.principal, rot, "Cant. Impr.", "31");
  const int primera = indice_parte_relacion_por_nombre(rot2, "Operacion 1");
  const QStringList linea{"PLOT160", "", "-", "4", "8.415", "21.7", "186.61"};
  for (int i = 0; i < linea.size(); ++i) poster.paralelo.poner(primera + i, linea[i]);
  trabajo.componente.push_back(poster);
  tparte_produccion parte;
  parte.operacion = "PLOT160";
  parte.conformes = 31;
  EXPECT_NEAR(CalcularDatosReales(trabajo, {parte}).desviacion, 0, 0.01);
}
