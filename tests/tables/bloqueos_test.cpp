/*
 * Checks that sessions sharing a table wait for each other, see each other's changes and are not
 * held up by one that has died. The other session is played by a second tcerrojo_tabla on the same
 * .lck file, by a TOtraSesion for marks on single records, or by a forked process where the change
 * must come from outside. Two things are kept apart: the lock of a whole table, and the mark that
 * a record is in use. The last tests clear old marks and the leftovers that go with them.
 */
#include "mesa_indices.h"

#include <sys/wait.h>

#include "support/otra_sesion.h"
#include "tables/operations/operacion.h"
#include "tables/sharing/compartida.h"

// Locks between sessions. Another session is another holder of the lock file.

namespace
{
class bloqueos : public mesa
{
protected:
  void SetUp() override
  {
    mesa::SetUp();
    bloqueos_activos = marcas_bloqueo_activas = true;
    usuario_actual = "ANA";
    espera_sin_avance = 30;
  }
  void TearDown() override
  {
    // A callback set by a test refers to its local variables and must not be called once they are
    // gone.
    servicios_interfaz.procesar_mensajes = {};
    mesa::TearDown();
  }
  static QString variable(const QString& fichero, const QString& clave)
  {
    QString texto;
    VarRead(fichero, clave, texto);
    return texto;
  }
};
}

TEST_F(bloqueos, HalvesOfATableShareOneLock)
{
  rpr1 = cargar("pr1");
  rpr2 = cargar("pr2");
  BloquearRelacion(rpr2);
  // The lock of either half is held under pr1, so asking about pr2 says no even though it was pr2
  // that was locked.
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(rpr1));
  EXPECT_FALSE(RelacionBloqueadaEstaSesion(rpr2));
  EXPECT_EQ(variable("pr1.var", "EN_SECCION_EXCLUSIVA"), "Si");
  {
    const TBloqueo dentro(rpr1);
  }
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(rpr1)) << "a nested scope leaves the lock to the outer one";
  // Locked twice and released once, the table is free. Code that may run inside another lock
  // should therefore use TBloqueo, which releases only what it took itself.
  BloquearRelacion(rpr1);
  LiberarRelacion(rpr1);
  EXPECT_FALSE(RelacionBloqueadaEstaSesion(rpr1)) << "the lock is not counted";
  EXPECT_EQ(variable("pr1.var", "EN_SECCION_EXCLUSIVA"), "No");
  rpr1 = rpr2 = 0;
}

TEST_F(bloqueos, AProgramThatStartsLeavesAloneWhatAnotherIsWriting)
{
  bloqueos_activos = false;
  rpr1 = cargar("pr1");
  const trelacion antes = cargar("pr2");
  anadir(antes, {{"Operacion 1", "PRINT"}});
  // Unloaded so that the later cargar opens the table afresh, as a starting program would.
  r_descargar(antes);
  tcerrojo_tabla otra(QFile::encodeName(RutaReal("pr1.lck"))), escribiendo(QFile::encodeName(RutaReal("pr2.lck")));
  ASSERT_TRUE(otra.tomar());
  // Setting the lowest bit makes the generation odd whatever it was, 6 becoming 7; here that
  // stands for a change under way. Opening the table must not put it right while its writer is
  // alive.
  const auto generacion = escribiendo.estado().generacion | 1;
  escribiendo.poner_estado({generacion, 1});
  cargar("pr2");  // its variable is filled only afterwards
  EXPECT_EQ(escribiendo.estado().generacion, generacion);
  rpr1 = 0;
}

TEST_F(bloqueos, ASessionWaitsForAnotherAndMayGiveUp)
{
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "1"}});
  tcerrojo_tabla otra(QFile::encodeName(RutaReal("cl.lck")));
  ASSERT_TRUE(otra.tomar());
  EXPECT_TRUE(RelacionBloqueadaOtraSesion(r));

  // The other holder never lets go, so the wait has to end by itself, with an exception and before
  // anything is written.
  EXPECT_THROW(BloquearRelacion(r), ErrorCancelado);
  EXPECT_THROW(anadir(r, {{"Código", "2"}}), ErrorCancelado);
  EXPECT_EQ(r_cardinal(r), 1) << "nothing was written";

  int avisos = 0;
  servicios_interfaz.procesar_mensajes = [&] {
    // The wait calls this again and again, so the lock can be let go from inside it, at the fifth
    // call, without a second thread.
    if (++avisos == 5) otra.soltar();
  };
  BloquearRelacion(r);
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(r));
  EXPECT_FALSE(otra.tomar());
  LiberarRelacion(r);
  EXPECT_TRUE(otra.tomar());
}

TEST_F(bloqueos, AnOperationLeavesTheLockToWhoeverHeldIt)
{
  const trelacion r = cargar("cl");
  for (const char* codigo : {"1", "2", "3"}) anadir(r, {{"Código", codigo}});
  bool ok;
  // Deleting and reindexing take the lock for themselves too, and must not release it when they
  // end, since it was held before.
  const TBloqueo bloqueo(r);
  r_seek(r, 0);
  r_eliminar_valor_apuntado(r, ok);
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(r));
  r_indice_rehacer(r, {}, ok);
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(r));
  EXPECT_EQ(variable("cl.var", "EN_SECCION_EXCLUSIVA"), "Si");
}

TEST_F(bloqueos, LocksEndWithTheEventThatTookThem)
{
  const trelacion r = cargar("cl"), otra = cargar("ag");
  const TBloqueo de_fuera(otra);
  {
    const TBloqueosDeSuceso suceso;
    BloquearRelacion(r);
    // Locked again inside the event, yet it belongs to de_fuera, which was there first; only the
    // lock on cl ends with the event.
    BloquearRelacion(otra);
  }
  EXPECT_FALSE(RelacionBloqueadaEstaSesion(r));
  EXPECT_TRUE(RelacionBloqueadaEstaSesion(otra)) << "an event inside another keeps what that one holds";
}

TEST_F(bloqueos, ALongChangeOfAnotherSessionDoesNotSlowEveryRead)
{
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "1"}});
  tcerrojo_tabla otra(QFile::encodeName(RutaReal("cl.lck")));
  ASSERT_TRUE(otra.tomar());
  auto estado = otra.estado();
  // The other session holds the lock with a change begun and not finished, for the whole test.
  ++estado.generacion;
  otra.poner_estado(estado);
  // Makes this session check the table again instead of relying on what it checked a moment ago.
  tvigencia::caducar_todas();
  EXPECT_EQ(leer(r, "Código"), "1");
  QElapsedTimer reloj;
  reloj.start();
  for (int i = 0; i < 20; ++i) EXPECT_EQ(leer(r, "Código"), "1");
  // Twenty waits of a second would take 20 seconds, twice the limit. The first read, before the
  // clock starts, is allowed its wait.
  EXPECT_LT(reloj.elapsed(), 10000) << "each read would wait a second";
}

// Each change comes from another program, in the middle of the pass.
TEST_F(bloqueos, APassWithoutTheLockMissesNoRecordAndRepeatsNone)
{
  const trelacion r = cargar("cl");
  constexpr int cuantos = 600;  // several blocks
  for (int i = 0; i < cuantos; ++i) anadir(r, {{"Código", QString::number(i)}, {"Nombre", "old"}});
  // The table must exceed 1 MiB, which with 600 records takes at least 1748 bytes each; otherwise
  // a single block might hold it all and the change would come too late to be noticed.
  ASSERT_GT(qint64(cuantos) * r_descriptor(r)->tamano_registro(), 1 << 20);
  const struct {
    const char* que;
    std::function<void()> cambio;
    int pasadas;
  } casos[] = {
      {"a record is changed and another added",
       [&] {
         bool ok;
         // Record 300 is still ahead of the reader, who is at the fifth. A change in place and an
         // addition at the end move no record, so one pass is enough.
         r_seek(r, cuantos / 2);
         tvalor v;
         r_leer_valor_apuntado(r, v);
         r_evp_por_nombre(v, r, "Nombre", "new");
         r_reemplazar_valor_apuntado(r, v, ok);
         r_evp_por_nombre(v, r, "Código", "ADDED");
         r_anadir_valor(r, v, ok);
       },
       1},
      {"one is removed by itself",
       [&] {
         bool ok;
         // This record has already been read and its removal shifts those behind it, so the pass
         // must be run again.
         r_seek(r, 3);
         r_eliminar_valor_apuntado(r, ok);
       },
       2},
      {"one is removed and one added by an operation",
       [&] {
         // One goes and one comes, so the number of records stays the same and cannot be what
         // gives the change away.
         TOperacion op({r});
         TRegistro uno(r, "Código", "7");
         op.quitar(uno);
         op.anadir(r, valor(r, {{"Código", "LAST"}}));
         op.confirmar();
       },
       2},
  };
  for (const auto& caso : casos) {
    int pasadas = 0;
    QStringList vistos;
    PasadaEntera(r, [&] {
      ++pasadas;
      // PasadaEntera may run its body more than once, so whatever the body gathers has to start
      // empty each time.
      vistos.clear();
      Recorrer(r, [&](const tvalor& v) {
        vistos << r_lvp_por_nombre(v, r, "Código");
        // The change is made once per case, at the fifth record of the first pass; a second one
        // would disturb the repetition too.
        if (pasadas > 1 || vistos.size() != 5) return;
        const pid_t otro = fork();
        if (otro == 0) {
          // A forked child shares open files with its parent, read position included, so it closes
          // the table before changing it.
          r_close(r);
          caso.cambio();
          // Leaves without the exit handlers and destructors of the test program, which belong to
          // the parent.
          _exit(0);
        }
        // The change is complete before the parent reads its sixth record.
        waitpid(otro, nullptr, 0);
      });
    });
    tvigencia::caducar_todas();
    QStringList hay = columna(r, "Código");
    if (caso.pasadas == 1) hay.removeLast();  // it came after the pass had begun
    EXPECT_EQ(vistos, hay) << caso.que;
    EXPECT_EQ(pasadas, caso.pasadas) << caso.que;
  }
}

TEST_F(bloqueos, AFlagLeftByADeadSessionHoldsNobodyUp)
{
  const trelacion r = cargar("cl");
  VarWrite("cl.var", "EN_SECCION_EXCLUSIVA", "Si");
  VarWrite("cl.var", "REHACIENDO_INDICES", "Si");
  // The words in cl.var say busy, but nobody holds the lock file, and that is what decides.
  EXPECT_FALSE(RelacionBloqueadaOtraSesion(r));
  EXPECT_FALSE(ReindexandoRelacion(r));
}

TEST_F(bloqueos, WhoOpensARecordMakesNobodyReadTheTableAgain)
{
  bloqueos_activos = marcas_bloqueo_activas = true;
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "1"}});
  bool ok;
  // The first number stands still when a record is only marked or unmarked; the second moves with
  // that too. Whoever compares the first need not read the table again because a colleague opened
  // a card.
  const quint64 firme = r_generacion_firme(r), generacion = r_generacion(r);
  r_marcar_valor_apuntado_on(r, marca_bloqueo, ok);
  r_marcar_valor_apuntado_off(r, marca_bloqueo, ok);
  EXPECT_NE(r_generacion(r), generacion);
  EXPECT_EQ(r_generacion_firme(r), firme);
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(r, v) && r_evp_por_nombre(v, r, "Nombre", "Bookshop"));
  r_reemplazar_valor_apuntado(r, v, ok);
  const quint64 cambiada = r_generacion_firme(r);
  EXPECT_NE(cambiada, firme);
  EXPECT_EQ(tcerrojo_tabla(QFile::encodeName(RutaReal("cl.lck"))).estado().marcas, 4u);
}

TEST_F(bloqueos, ARecordInUseIsRefusedForAnHour)
{
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "1"}});
  bool ok;
  r_marcar_valor_apuntado_on(r, marca_bloqueo, ok);
  EXPECT_TRUE(ok);
  EXPECT_FALSE(ModificandoValorApuntado(r)) << "one's own record";
  r_marcar_valor_apuntado_off(r, marca_bloqueo, ok);

  // Of the same name, at another workstation; the mark is renewed with every moment below.
  std::optional<TOtraSesion> otra("ANA");
  const struct {
    int minutos;
    // Under an hour the record counts as in use, and the message names the user; from the
    // 20-minute case on it gives the time as well. At 61 minutes the record is free although the
    // other session still holds its mark.
    bool en_uso, con_hora;
  } casos[] = {{5, true, false}, {20, true, true}, {59, true, true}, {61, false, false}};
  for (const auto& caso : casos) {
    const QString cuando = n_a_texto_fecha_hora(tiempo_sistema_n_minutos() - caso.minutos);
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(r, v));
    r_evp_por_nombre(v, r, "Registro bloqueado por", "ANA");
    r_evp_por_nombre(v, r, "Registro bloqueado el", cuando);
    r_reemplazar_valor_apuntado(r, v, ok);
    otra->marcas.tomar(marca_viva(r, v));
    dialogos_sin_ventanas.mensajes.clear();
    EXPECT_EQ(ModificandoValorApuntado(r), caso.en_uso) << caso.minutos;
    const QString dicho = dialogos_sin_ventanas.mensajes.join("");
    EXPECT_EQ(dicho.contains("ANA"), caso.en_uso) << caso.minutos;
    EXPECT_EQ(dicho.contains(cuando.section(' ', 1)), caso.con_hora) << dicho.toStdString();
  }

  otra->Abrir(r);
  EXPECT_TRUE(ValorApuntadoEnUso(r));
  // Destroying the other session lets go of its marks, as when a program breaks off, so the record
  // is free at once without waiting out the hour.
  otra.reset();
  EXPECT_FALSE(ValorApuntadoEnUso(r)) << "its session broke off";

  // The clearing of all old locks works before marks are switched on.
  marcas_bloqueo_activas = false;
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(r, v));
  r_evp_por_nombre(v, r, "Registro bloqueado el", n_a_texto_fecha_hora(tiempo_sistema_n_minutos() - 61));
  r_reemplazar_valor_apuntado(r, v, ok);
  r_marcar_valores_off(r, marca_bloqueo, {}, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(leer(r, "Registro bloqueado por"), "");
}

TEST_F(bloqueos, ClearingLocksRemovesNewRecordsThatWereNeverNamed)
{
  const trelacion r = cargar("ag");
  const QString clave = r_descriptor(r)->parte(1).nombre,
                ayer = n_a_texto_fecha_hora(tiempo_sistema_n_minutos() - 1500);
  const QString ahora = tiempo_sistema_dd_mm_aaaa_hh_mm();
  anadir(r, {{clave, "RND123456789"}, {"Registro creado el", ayer}});
  anadir(r, {{clave, "RND123456780"}, {"Registro creado el", ahora}});  // its user may still be typing
  anadir(r, {{clave, "RND12345678"}, {"Registro creado el", ayer}});    // a record that had lost its key
  bool ok;
  r_marcar_valores_off(r, marca_bloqueo, {}, ok);
  EXPECT_TRUE(ok);
  // A record goes only if its key is RND with nine digits and it is old as well: the second is too
  // recent, the third has eight digits.
  EXPECT_EQ(columna(r, clave), QStringList({"RND123456780", "RND12345678"}));
}

TEST_F(bloqueos, ClearingLocksRemovesForgottenWorkingCopiesOnly)
{
  const trelacion r = cargar("pr1");
  for (const char* numero : {"1", "99807744", "2", "3"}) anadir(r, {{"Número", numero}});
  bool ok;
  // The working copy stands second, so position 2 holds number 2. Once the copy is removed that
  // record moves to position 1, where it is looked for below.
  r_seek(r, 2);
  r_marcar_valor_apuntado_on(r, marca_general, ok);
  r_marcar_valores_off(r, marca_bloqueo, {}, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(columna(r, "Número"), QStringList({"1", "2", "3"}));
  r_seek(r, 1);
  // Clearing the locks takes away this other mark as well.
  EXPECT_FALSE(r_es_marcado_valor_apuntado(r, marca_general));
  comprobar_indices(r);
}
