/*
 * Checks the trace of a session: messages written to files in the workstation folder, a short
 * sequence of steps kept in memory, and the measuring of pauses and waits. All of it lives in
 * globals, so the fixture resets them before and after each test. Times count hundredths of a
 * second since midnight, and the tests move the stored start times back instead of waiting.
 */
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/mostrar.h"
#include "support/entorno.h"

using namespace Qt::StringLiterals;

namespace
{
struct Traza : testing::Test {
  QString puesto = CarpetaPuestoNueva();
  void SetUp() override
  {
    secuencia_pasos.clear();
    ultimo_mensaje_track.clear();
    hubo_evento_interno = false;
    tiempo_ultimo_paso = minutos_descansos = numero_descansos = 0;
    inicio_espera = inicio_ventana_espera = 0;
    estadistica_procesos = {};
    inicio_sesion_minutos = tiempo_sistema_n_minutos();
  }
  void TearDown() override
  {
    // The same reset serves at the end, so the next tests find no steps or waits from this one.
    SetUp();
    // The callbacks hold references to local variables of the test, which no longer exist at this
    // point.
    servicios_interfaz = {};
  }
  QStringList Lineas(const QString& nombre)
  {
    bool ok = false;
    return LeerLineas(nombre, ok);
  }
};
}

TEST_F(Traza, MessagesAreCoded)
{
  d_track(u"Suc A1"_s);
  d_track(u"Suc A1"_s);
  d_track(u"suc B"_s);
  d_track(u"otro"_s);
  d_track(u"Eve X Suc 1"_s);
  // A message repeated at once adds only one step, and the last two add none, yet all five are
  // written to the file.
  EXPECT_EQ(secuencia_pasos, u"[Suc A1], [suc B], "_s);
  EXPECT_EQ(Lineas(u"st1.t"_s).first(), u"D_TRACK    Suc A1"_s);
  EXPECT_EQ(Lineas(u"st1.t"_s).size(), 5);
  EXPECT_EQ(Lineas(u"st.tt"_s).first(), u"RT1 D_FT    D_TRACK    Suc A1"_s);

  secuencia_pasos.clear();
  d_track(u"Eve 1"_s);
  d_track(u"Eve 2"_s);
  EXPECT_TRUE(secuencia_pasos.startsWith(u"[Eve 1],  ******* EVENTO INTERNO *****  Duracion sesion hasta ahora: "_s));
  EXPECT_TRUE(secuencia_pasos.endsWith(u" ******* [Eve 2], "_s));
  EXPECT_FALSE(secuencia_pasos.contains(u"Sin descansos"_s));
}

TEST_F(Traza, APauseIsARest)
{
  // The clock starts again at midnight. Going back 36000, six minutes, needs a time later than
  // that, with some margin.
  if (tiempo_sistema_n() < 40000) GTEST_SKIP() << "just after midnight";
  AnadirASecuencia(u"Impresión"_s);
  tiempo_ultimo_paso = tiempo_sistema_n() - 36000;
  AnadirASecuencia(u"a@b.com"_s);
  EXPECT_TRUE(secuencia_pasos.startsWith(u"Impresion, [6 min.], "_s)) << secuencia_pasos.toStdString();
  EXPECT_EQ(minutos_descansos, 6);
  EXPECT_EQ(numero_descansos, 1);
  EXPECT_FALSE(Lineas(u"st1.t"_s).join(u' ').contains(u"a@b.com"_s));
}

TEST_F(Traza, WithoutAPlaceToWriteNothingHappens)
{
  // The folder does not exist, so nothing can be written, but the step must still reach the
  // sequence in memory.
  qputenv("QUORVEX_PUESTO", (puesto + u"/no/hay"_s).toUtf8());
  d_track(u"Suc 1"_s);
  EXPECT_EQ(secuencia_pasos, u"[Suc 1], "_s);
  CarpetaPuestoNueva();
}

TEST_F(Traza, WaitingIsMeasuredAndDisablesTheLists)
{
  if (tiempo_sistema_n() < 1000) GTEST_SKIP() << "just after midnight";
  QObject ventana;
  ventana.setObjectName(u"FormClientesLista"_s);
  QStringList hechos;
  servicios_interfaz.ventana_activa = [&] { return &ventana; };
  servicios_interfaz.deshabilitar_controles = [&](QObject*) { hechos += u"no"_s; };
  servicios_interfaz.habilitar_controles = [&](QObject*) { hechos += u"si"_s; };
  CursorEsperar();
  // Moves the start back 150 hundredths, so the wait reads as 1,5 seconds.
  inicio_espera = tiempo_sistema_n() - 150;
  CursorNormal();
  // With no wait running, a second call must neither enable the controls again nor count another
  // process.
  CursorNormal();
  EXPECT_EQ(hechos, QStringList({u"no"_s, u"si"_s}));
  EXPECT_EQ(estadistica_procesos.numero, 1);
  EXPECT_EQ(estadistica_procesos.numero_banda[1], 1);
  EXPECT_TRUE(secuencia_pasos.startsWith(u"[1,5"_s));

  ventana.setObjectName(u"FormMessageBox"_s);
  CursorEsperar();
  CursorNormal();
  // While waiting is switched off, CursorEsperar must not start the clock, so inicio_espera stays
  // at 0.
  CursorEsperarOff();
  CursorEsperar();
  EXPECT_EQ(inicio_espera, 0);
  CursorEsperarOn();
  EXPECT_EQ(hechos.size(), 2);
}
