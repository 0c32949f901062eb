/*
 * Exercises the reading and writing of config.cfg, which mixes flat lines such as " KEY = value"
 * with sections of "key=value" lines. The tests put raw bytes into the file with Poner, go through
 * the flat functions or those for sections, and compare the whole file through Contenido, so that
 * damage to neighbouring lines shows as well. The later tests check that a write takes effect
 * whole or not at all: on a full disk, when writes are held together by TEscriturasJuntas, when
 * several processes write at once and when the file vanishes meanwhile.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "common/Txt.h"
#include "support/mostrar.h"
#include "support/entorno.h"

using namespace Qt::StringLiterals;

namespace
{
const QString CFG = u"config.cfg"_s;

struct Ajustes : testing::Test {
  // Google Test builds a new fixture object for each test, so relative names such as CFG lead into
  // a fresh folder each time.
  QString puesto = CarpetaPuestoNueva();
  void Poner(const QByteArray& contenido) { ASSERT_TRUE(ReemplazarArchivo(CFG, contenido)); }
  QByteArray Contenido()
  {
    bool ok = false;
    // Line ends are reduced to \n, so the expected texts need not care which kind was written.
    return LeerArchivo(CFG, ok).replace("\r\n", "\n");
  }
};
}

TEST_F(Ajustes, AFlatKeyBeginsItsLine)
{
  Poner(
      " NOMBRE_IVA = VAT\r\n// IVA = 1\r\n  iva=a = b * c \r\n IVA = segunda\r\n"
      "[FACTURA_X]\r\nPORCENTAJE=115\r\nSOLO=7\r\n PORCENTAJE = 21\r\n");
  // The key is compared whole and in any case, so NOMBRE_IVA and the line after // are passed
  // over. The first of two equal keys wins, and the value is what follows the first "=", with the
  // blanks around it removed.
  EXPECT_EQ(var_read_local(CFG, u"Iva"_s), u"a = b * c"_s);
  EXPECT_EQ(var_read_local(CFG, u"PORCENTAJE"_s), u"21"_s);  // misplaced, yet a flat line
  // SOLO stands in the section alone. A flat read falls back on such a line, but a flat line with
  // its leading blank goes first, as PORCENTAJE shows.
  EXPECT_EQ(var_read_local(CFG, u"SOLO"_s), u"7"_s);
  EXPECT_EQ(var_read_local(CFG, u"NOMBRE"_s), QString());
  EXPECT_EQ(var_read_local(u"ninguno.cfg"_s, u"IVA"_s), QString());
  EXPECT_EQ(LeerVariableConfiguracionLocal(u"factura_x"_s, u"porcentaje"_s, {}), u"115"_s);
}

TEST_F(Ajustes, WritingKeepsWhatIsOthers)
{
  // A foreign line of over 1000 bytes, with one byte outside ASCII, has to come through each
  // rewrite unchanged.
  const QByteArray larga = "; " + QByteArray(1000, 'x') + "\xF1\n";
  Poner(larga + " UNO = 1\n\n[A]\nk=1\n\n[B]\nz=2\n");
  var_write_local(CFG, u"dos"_s, u"2"_s);
  // The line break becomes two blanks; otherwise "[X]" would start a line and open a section.
  var_write_local(CFG, u"UNO"_s, u"uno\r\n[X]"_s);  // a value is one line whatever it holds
  EscribirVariableConfiguracionLocal(u"a"_s, u"nueva"_s, u" v "_s);
  EscribirVariableConfiguracionLocal(u"A"_s, u"K"_s, u"3"_s);
  EscribirVariableConfiguracionLocal(u"C"_s, u"c"_s, {});
  // New entries join their own group: DOS follows the last flat line, nueva the last key of [A],
  // both before the blank line, and [C] goes to the end. An existing key keeps its place but takes
  // the spelling of the last write, K for k.
  EXPECT_EQ(Contenido(), larga + " UNO = uno  [X]\n DOS = 2\n\n[A]\nK=3\nnueva= v \n\n[B]\nz=2\n[C]\nc=\n");
  EXPECT_EQ(LeerVariableConfiguracionLocal(u"A"_s, u"nueva"_s, u"x"_s), u"v"_s);
  // A key that is present but empty gives an empty text, not the default.
  EXPECT_EQ(LeerVariableConfiguracionLocal(u"C"_s, u"c"_s, u"x"_s), QString());
}

TEST_F(Ajustes, WritingAFlatKeyLeavesThatOfASectionAlone)
{
  // A flat read would fall back on this line, but a flat write must not take it for its own: it
  // has to add a new line and leave the 115 to the section.
  Poner("[FACTURA]\nPORCENTAJE_IVA=115\n");
  var_write_local(CFG, u"PORCENTAJE_IVA"_s, u"21"_s);
  EXPECT_EQ(var_read_local(CFG, u"PORCENTAJE_IVA"_s), u"21"_s);
  EXPECT_EQ(LeerVariableConfiguracionLocal(u"FACTURA"_s, u"PORCENTAJE_IVA"_s, {}), u"115"_s);
}

TEST_F(Ajustes, DeletingASectionLeavesTheFlatLines)
{
  // The last line stands below the section, but its leading blank makes it flat. It is therefore
  // not listed among the section's keys, and it survives the deletion by moving to the top of the
  // file.
  Poner("[OTRA]\na=1\n[EXPORTACION_Z]\nCOLUMNA_1=Yes\n FRECUENCIA_MONITOR = 5\n");
  EXPECT_EQ(ClavesSeccion(CFG, u"EXPORTACION_Z"_s), QStringList(u"COLUMNA_1"_s));
  BorrarSeccionConfiguracionLocal(u"Exportacion_z"_s);
  EXPECT_EQ(Contenido(), " FRECUENCIA_MONITOR = 5\n[OTRA]\na=1\n");
  EXPECT_FALSE(ExisteSeccionConfiguracionLocal(u"EXPORTACION_Z"_s));
  EXPECT_TRUE(ExisteSeccionConfiguracionLocal(u"OTRA"_s));
  // A heading without keys does not count as a section.
  Poner("[VACIA]\n");
  EXPECT_FALSE(ExisteSeccionConfiguracionLocal(u"VACIA"_s));
}

TEST_F(Ajustes, WhatAnotherWorkstationWritesIsSeen)
{
  Poner(" A = 1\n");
  EXPECT_EQ(var_read_local(CFG, u"A"_s), u"1"_s);
  Poner(" A = 2\n");
  EXPECT_EQ(var_read_local(CFG, u"A"_s), u"2"_s);
  Poner(" A = 3\n B = 4\n");
  // The write has to start from the file as it now is. Working from the lines last read would
  // bring back A = 2 and lose B.
  var_write_local(CFG, u"C"_s, u"5"_s);
  EXPECT_EQ(Contenido(), " A = 3\n B = 4\n C = 5\n");
}

TEST_F(Ajustes, AFailureLeavesTheFormerFile)
{
  crear_directorio_por_nombre(CFG);  // neither readable nor replaceable
  // The two ways of writing report failure differently: the one for sections throws,
  // EscribirClaveLlana returns false.
  EXPECT_THROW(EscribirVariableConfiguracionLocal(u"A"_s, u"a"_s, u"1"_s), ErrorES);
  EXPECT_FALSE(EscribirClaveLlana(CFG, u"a"_s, u"1"_s));
  EXPECT_EQ(LeerVariableConfiguracionLocal(u"A"_s, u"a"_s, u"defecto"_s), u"defecto"_s);
  EXPECT_TRUE(directorio_existe(CFG));
}

TEST_F(Ajustes, AFullDiskLeavesTheFormerFile)
{
  const QByteArray anterior = " A = 1\n[S]\nk=" + QByteArray(2000, 'x') + "\n";
  Poner(anterior);
  rlimit antes{};
  getrlimit(RLIMIT_FSIZE, &antes);
  // Passing the size limit raises SIGXFSZ, which would end the process. With the signal ignored
  // the write merely fails, as on a full disk.
  const auto senal = std::signal(SIGXFSZ, SIG_IGN);
  // The file has over 2000 bytes, so a limit of 1000 breaks the write off halfway.
  const rlimit lleno{1000, antes.rlim_max};
  setrlimit(RLIMIT_FSIZE, &lleno);
  const bool escrito = EscribirClaveLlana(CFG, u"A"_s, u"2"_s);
  // The limit holds for the whole process, so it is lifted before the checks.
  setrlimit(RLIMIT_FSIZE, &antes);
  std::signal(SIGXFSZ, senal);
  EXPECT_FALSE(escrito);
  EXPECT_EQ(Contenido(), anterior);
  EXPECT_EQ(var_read_local(CFG, u"A"_s), u"1"_s);
  // One match means that no half-written copy was left beside the file.
  EXPECT_EQ(NumeroArchivos(u"config.cfg*"_s), 1);
}

TEST_F(Ajustes, SeveralWritesGoTogether)
{
  Poner(" A = 1\n");
  {
    TEscriturasJuntas juntas;
    EscribirVariableConfiguracionBooleanLocal(u"S"_s, u"k"_s, true);
    var_write_local(CFG, u"A"_s, u"2"_s);
    EXPECT_EQ(var_read_local(CFG, u"A"_s), u"2"_s);
    // Inside the block a read through the functions already sees the 2, while the file itself
    // still holds the 1. Both writes reach it when juntas goes out of scope.
    EXPECT_EQ(Contenido(), " A = 1\n");
  }
  EXPECT_EQ(Contenido(), " A = 2\n[S]\nk=Yes\n");
  EXPECT_TRUE(LeerVariableConfiguracionBooleanLocal(u"S"_s, u"k"_s, {}));
  EXPECT_TRUE(LeerVariableConfiguracionBooleanLocal(u"S"_s, u"otra"_s, u"S"_s));
}

TEST_F(Ajustes, WorkstationsThatWriteAtOnceUndoNothingOfEachOther)
{
  constexpr int puestos = 4, claves = 40;
  Poner(" A = 1\n");
  std::vector<pid_t> hijos;
  for (int p = 0; p < puestos; ++p) {
    // The parent receives the child's number and goes on to the next fork. The child receives 0,
    // falls through to the writing and must leave by _exit, or it would run the rest of the tests
    // as well.
    if (const pid_t hijo = fork()) {
      hijos.push_back(hijo);
      continue;
    }
    for (int i = 0; i < claves; i += 2) {
      TEscriturasJuntas juntas;
      for (int j : {i, i + 1}) EscribirClaveLlana(CFG, u"K%1_%2"_s.arg(p).arg(j), u"1"_s);
      if (!juntas.Terminar()) _exit(1);
    }
    if (p == 0) raise(SIGKILL);  // holds nobody up
    _exit(0);
  }
  for (const pid_t hijo : hijos) {
    int fin = 0;
    waitpid(hijo, &fin, 0);
    // This is the raw status of waitpid: the bare signal number for a killed process and 0 for one
    // that left with _exit(0). A child whose Terminar failed would show here as another value.
    EXPECT_EQ(fin, hijo == hijos[0] ? SIGKILL : 0);
  }
  // 4 processes with 40 keys each, plus the line of A, make 161 lines. A write based on an
  // outdated reading would lose lines of another process.
  EXPECT_EQ(Contenido().count('\n'), puestos * claves + 1);
}

TEST_F(Ajustes, AFileThatVanishesIsNotMadeAnewByHalves)
{
  Poner(" A = 1\n B = 2\n");
  TEscriturasJuntas juntas;
  var_write_local(CFG, u"A"_s, u"3"_s);
  // The file disappears while a write is held back. Writing now would create a file with A alone
  // and hide the loss of B, so Terminar has to refuse.
  eliminar_fichero_por_nombre(CFG);
  EXPECT_FALSE(juntas.Terminar());
  EXPECT_FALSE(fexiste(CFG));
}

TEST_F(Ajustes, SessionsAddUpTheirTime)
{
  inicio_sesion_centesimas = tiempo_sistema_n();
  inicio_sesion_minutos = tiempo_sistema_n_minutos();
  EXPECT_TRUE(TiempoAcumuladoSesiones().endsWith(u's'));
  var_write_local(u"Splash.cfg"_s, u"DURACION_SESIONES_EFECTIVO"_s, u"50"_s);
  var_write_local(u"Splash.cfg"_s, u"DURACION_SESIONES"_s, u"120"_s);
  inicio_sesion_minutos -= 15;
  minutos_descansos = 5;
  // 120 stored minutes and 15 of this session make 135. The difference on the right absorbs a
  // minute that may turn while the test runs.
  EXPECT_EQ(TiempoAcumuladoSesiones().toInt() - 135, DuracionSesionMinutos() - 15);
  // Breaks are deducted here: 50 + 15 - 5 = 60.
  EXPECT_EQ(TiempoAcumuladoSesionesEfectivo().toInt() - 60, DuracionSesionMinutos() - 15);
  // A session of more than 1000 minutes is not believed, so the stored 120 stand alone.
  inicio_sesion_minutos -= 1000;
  EXPECT_EQ(TiempoAcumuladoSesiones(), u"120"_s);
  minutos_descansos = 0;
}
