#include <gtest/gtest.h>

#include "admin/admin.h"
#include "production/UnitRecogidaDatos.h"
#include "production/UnitRecogidaDatosAbrirCerrar.h"
#include "production/captura.h"
#include "production/production.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Partes : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    usuario_actual = "PETER";
    for (const char* numero : {"701", "702"}) {
      TOperacion alta({rot});
      TRegistro ot = TRegistro::nuevo(rot);
      for (const auto& [parte, texto] :
           {std::pair("Nº OT", numero), {"Estado", "R"}, {"Trabajo", "Leaflet"}, {"Cant. Acabado", "1000"}})
        ot.poner(parte, texto);
      alta.anadir(ot);
      tvalor d;
      r_evp_por_nombre(d, rot2, "Nº OT", QString(numero));
      const int primera = indice_parte_relacion_por_nombre(rot2, "Operacion 1");
      int i = 0;
      for (const char* operacion : {"OFF52-2", "GUILLOTINE"}) {
        d.poner(primera + 7 * i, operacion);
        d.poner(primera + 7 * i++ + 6, "50");
      }
      alta.anadir(rot2, d);
      alta.confirmar();
    }
  }
  void TearDown() override
  {
    usuario_actual.clear();
    r_vaciar_tabla_relaciones();
  }

  static tparte_produccion abrir(const QString& ot = "701")
  {
    tparte_produccion p;
    p.ot = ot;
    p.operacion = "OFF52-2";
    p.fase = tparte_produccion::PRODUCCION;
    p.inicio = QDateTime::currentDateTime().addSecs(-7200);
    EXPECT_EQ(AbrirParte(p), TResultadoParte::HECHO);
    return p;
  }

  TUsuario usuario;
};
}

TEST_F(Partes, NumbersAreNeverGivenTwiceAndClosedFiguresStay)
{
  {
    TOperacion alta({rpth});
    for (const char* id : {"57", "12"}) {  // history is filled in the order of completion
      TRegistro viejo = TRegistro::nuevo(rpth);
      viejo.poner("ID", id);
      alta.anadir(viejo);
    }
    alta.confirmar();
  }
  tparte_produccion p = abrir();
  EXPECT_EQ(p.id, "58");
  p.fin = QDateTime::currentDateTime();
  p.conformes = 900;
  EXPECT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
  p.conformes = 5;
  EXPECT_EQ(CerrarParte(p, p), TResultadoParte::YA_CERRADO);
  EXPECT_EQ(LeerPartesOT("701").front().conformes, 900);
  EXPECT_NEAR(LeerPartesOT("701").front().horas, 2, 0.02);

  // Its job was billed meanwhile: the report belongs to history.
  tparte_produccion tardio = abrir("702");
  EXPECT_EQ(CompletarOT("702", true), TResultadoOT::HECHO);
  EXPECT_EQ(CerrarParte(tardio, tardio), TResultadoParte::HECHO);
  EXPECT_TRUE(TRegistro(rpth, "ID", tardio.id));
  EXPECT_FALSE(TRegistro(rpt, "ID", tardio.id));
  EXPECT_EQ(AbrirParte(tardio), TResultadoParte::OT_NO_LISTADA);

  // Those of a job that was deleted do not stay among the running ones.
  tardio = abrir("701");
  QStringList eliminadas;
  EliminarOTs({"701"}, eliminadas);
  EXPECT_TRUE(TRegistro(rpth, "ID", p.id));
  EXPECT_EQ(CerrarParte(tardio, tardio), TResultadoParte::HECHO);
  EXPECT_EQ(r_cardinal(rpt), 0);
}

TEST_F(Partes, TheNightOfTheClocksLastsAsLongAsItDid)
{
  const QDate noche(2026, 10, 25);
  tparte_produccion p = abrir();
  p.inicio = QDateTime(noche, QTime(1, 30), QTimeZone(7200));
  p.fin = QDateTime(noche, QTime(2, 30), QTimeZone(3600));
  ASSERT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
  EXPECT_EQ(LeerPartesOT("701").front().horas, 2);
  tparte_produccion corregido = LeerPartesOT("701").front();
  corregido.observaciones = "Long night";
  ASSERT_EQ(CorregirParte(LeerPartesOT("701").front(), corregido), TResultadoParte::HECHO);
  EXPECT_EQ(LeerPartesOT("701").front().horas, 2);
  corregido = LeerPartesOT("701").front();
  corregido.fin = corregido.fin.addDays(2);
  ASSERT_EQ(CorregirParte(LeerPartesOT("701").front(), corregido), TResultadoParte::HECHO);
  // By the clocks of this place: 50 hours where they are put back that night.
  const QDateTime desde(noche, QTime(1, 30)), hasta(noche.addDays(2), QTime(2, 30));
  EXPECT_EQ(LeerPartesOT("701").front().horas, double(desde.secsTo(hasta)) / 3600);
}

TEST_F(Partes, TheOperatorOpensAndClosesAReportAndTheNextOneIsProposed)
{
  TFormRecogidaDatosAbrirCerrar pantalla;
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxOT", "701");
    v.ComoUsuario("ComboBoxOperacion", St(900));
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(usuario.mensajes().last().contains(St(759))) << "no operation yet";
    v.ComoUsuario("ComboBoxOperacion", "OFF52-2");
    v.ComoUsuario("ComboBoxTipo", St(294));
    Fotografiar(v, "parte_abrir", {1024, 768});
    v.ComoUsuario("ButtonAceptar");
  });
  pantalla.MostrarModal();
  pantalla.ComoUsuario("ButtonContinuar");
  ASSERT_EQ(TRegistro::todos(rpt, "Estado", "A").size(), 1);
  EXPECT_TRUE(pantalla.Marcado("RadioButtonCerrar"));
  Fotografiar(pantalla, "partes_elegir", {1024, 768});

  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("EditConformes", "12a");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_FALSE(TRegistro::todos(rpt, "Estado", "A").isEmpty());
    v.ComoUsuario("EditConformes", "900");
    v.ComoUsuario("EditNoConformes", "100");
    EXPECT_EQ(v.Texto("LabelMerma"), "10 %");
    Fotografiar(v, "parte_cerrar", {1024, 768});
    v.ComoUsuario("ButtonAceptar");
  });
  pantalla.ComoUsuario("ButtonContinuar");
  EXPECT_TRUE(TRegistro::todos(rpt, "Estado", "A").isEmpty());

  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxOT") + v.Texto("ComboBoxOperacion") + v.Texto("ComboBoxTipo"), "701OFF52-2" + St(1028));
    v.ComoUsuario("ButtonAceptar");
  });
  pantalla.ComoUsuario("ButtonContinuar");
  EXPECT_EQ(TRegistro::todos(rpt, "Estado", "A").size(), 1);
}

TEST_F(Partes, OfTwoCorrectionsTheSecondIsNotStoredOverTheFirst)
{
  tparte_produccion p = abrir();
  p.fin = QDateTime::currentDateTime();
  p.conformes = 900;
  ASSERT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    const tparte_produccion leido = LeerPartesOT("701").front();
    tparte_produccion suyo = leido;
    suyo.conformes = 950;
    EXPECT_EQ(CorregirParte(leido, suyo), TResultadoParte::HECHO);
    v.ComoUsuario("EditObservaciones", "Counted twice");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    EXPECT_EQ(v.Texto("EditObservaciones"), "Counted twice");
  });
  EXPECT_FALSE(EditarParte(p.id, true));
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("Somebody else has changed this job report"));
  EXPECT_EQ(LeerPartesOT("701").front().conformes, 950);

  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("EditObservaciones", "Counted twice");
    v.ComoUsuario("ButtonAceptar");
  });
  tparte_produccion con_cifras = LeerPartesOT("701").front();
  con_cifras.productividad = "1234";  // of the job as it was then
  ASSERT_EQ(CorregirParte(LeerPartesOT("701").front(), con_cifras), TResultadoParte::HECHO);
  EXPECT_TRUE(EditarParte(p.id, true));
  EXPECT_EQ(LeerPartesOT("701").front().observaciones, "Counted twice");
  EXPECT_EQ(LeerPartesOT("701").front().productividad, "1234");
}

TEST_F(Partes, ATimeThatCannotBeReadIsRefused)
{
  tparte_produccion p = abrir();
  p.fin = QDateTime::currentDateTime();
  ASSERT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("EditInicio", "9:30 pm");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    EXPECT_EQ(v.Texto("EditInicio"), "9:30 pm");
    v.ComoUsuario("EditInicio", "0.05");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EditarParte(p.id, true));
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("Please write the time"));
  EXPECT_EQ(LeerPartesOT("701").front().inicio.time(), QTime(0, 5));
}

TEST_F(Partes, OfAForgottenReportTheOperatorWritesWhenTheWorkEnded)
{
  tparte_produccion p{.ot = "701", .operacion = "OFF52-2", .fase = tparte_produccion::LIMPIEZA};
  p.inicio = QDateTime(QDate::currentDate().addDays(-3), QTime(16, 0));
  ASSERT_EQ(AbrirParte(p), TResultadoParte::HECHO);
  usuario.Responder(true);
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(usuario.mensajes().last().contains("Was it forgotten?"));
    for (const char* hora : {"15:30", "17:30"}) {
      ASSERT_TRUE(v.isVisible()) << hora;
      v.ComoUsuario("EditFinal", hora);
      v.ComoUsuario("ButtonAceptar");
    }
    EXPECT_EQ(usuario.mensajes().last(), "The report ends before it begins.");
  });
  TFormRecogidaDatos(TFormRecogidaDatos::CERRAR, LeerParte(TRegistro(rpt, "ID", p.id))).MostrarModal();
  EXPECT_EQ(LeerPartesOT("701").front().horas, 1.5);
}

TEST_F(Partes, AReportOfAPressThatTheJobHasNoMoreIsCorrectedLikeAnyOther)
{
  tparte_produccion p = abrir();
  p.fin = p.inicio.addSecs(3600);
  p.conformes = 900;
  p.no_conformes = 100;
  ASSERT_EQ(CerrarParte(p, p), TResultadoParte::HECHO);
  TOperacion cambio({rot2});
  TRegistro lineas(rot2, "Nº OT", "701");
  lineas.poner("Operacion 1", "OFF102-4");
  cambio.escribir(lineas);
  cambio.confirmar();
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) {
    v.ComoUsuario("EditNoConformes", "300");
    v.ComoUsuario("ComboBoxPlanchas", "8");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EditarParte(p.id, true));
  const tparte_produccion corregido = LeerPartesOT("701").front();
  EXPECT_EQ(corregido.merma + ' ' + corregido.productividad, "25 900");
  EXPECT_EQ(corregido.planchas, 8);
}
