#include <gmock/gmock.h>

#include "support/tablas.h"
#include "tables/operations/diario.h"
#include "tables/operations/operacion.h"
#include "tables/sharing/cerrojo_tabla.h"

#include <thread>

// Several tables changed together.

namespace
{
QStringList codigos(trelacion r, const QString& parte = "Código")
{
  QStringList todos;
  Recorrer(r, [&](const tvalor& v) { todos << r_lvp_por_nombre(v, r, parte); });
  return todos;
}

tvalor con(trelacion r, std::initializer_list<std::pair<const char*, QString>> partes)
{
  tvalor v;
  for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, r, QString::fromUtf8(parte), texto);
  return v;
}

class operaciones : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"cl", "fa", "rec", "ar"});
    antes = codigos(rcl);
    ASSERT_GE(antes.size(), 4);
  }
  QStringList antes;
};
}

TEST_F(operaciones, ARecordIsFoundOrThereIsNone)
{
  r_seek(rcl, 1);
  TRegistro cliente(rcl, "Código", antes[2]);
  ASSERT_TRUE(cliente);
  EXPECT_EQ(cliente.texto("Código"), antes[2]);
  EXPECT_FALSE(TRegistro(rcl, "Código", "NOBODY"));
  EXPECT_FALSE(TRegistro(rcl, "Código", ""));
  EXPECT_EQ(r_ordinal_valor_apuntado(rcl), 1);
  EXPECT_THROW(TRegistro(0, "Código", "1"), ErrorES);
}

// So much stands behind the removed record that the file is written anew.
TEST_F(operaciones, AnOldRecordLeavesALargeTable)
{
  const int cuantos = (20 << 20) / r_descriptor(rfa)->tamano_registro();
  bool ok;
  r_append(rfa);
  for (int i = 0; i < cuantos; ++i) r_write_valor(rfa, con(rfa, {{"Código", QString::number(1000 + i)}}), ok);
  r_close(rfa);
  r_indice_rehacer(rfa, {}, ok);
  QStringList quedan = codigos(rfa);
  {
    TOperacion op({rfa});
    TRegistro vieja(rfa, "Código", "1001"), otra(rfa, "Código", "1200");
    ASSERT_TRUE(vieja && otra);
    op.quitar(vieja);
    otra.poner("Cliente", "Changed");
    op.escribir(otra);
    op.anadir(rfa, con(rfa, {{"Código", "NEW"}}));
    op.confirmar();
  }
  quedan.removeOne("1001");
  EXPECT_EQ(codigos(rfa), quedan << "NEW");
  EXPECT_EQ(TRegistro(rfa, "Código", "1200").texto("Cliente"), "Changed");
  EXPECT_EQ(TRegistro(rfa, "Código", "1201").texto("Cliente"), "");
}

TEST_F(operaciones, NothingHappensWithoutConfirmation)
{
  const quint64 generacion = r_generacion(rcl);
  {
    TOperacion op({rcl, rfa});
    TRegistro cliente(rcl, "Código", antes[0]);
    cliente.poner("Nombre", "Changed");
    op.escribir(cliente);
    op.anadir(rcl, con(rcl, {{"Código", "NEW"}, {"Nombre", "New"}}));
    TRegistro otro(rcl, "Código", antes[1]);
    op.quitar(otro);
    op.escribir_fichero("nota.txt", "text");

    // Read back changed, by every road
    EXPECT_EQ(TRegistro(rcl, "Código", antes[0]).texto("Nombre"), "Changed");
    EXPECT_EQ(TRegistro(rcl, "Nombre", "New").texto("Código"), "NEW");
    EXPECT_FALSE(TRegistro(rcl, "Código", antes[1]));
    EXPECT_EQ(codigos(rcl), QStringList(antes.mid(0, 1) + antes.mid(2) + QStringList{"NEW"}));
    bool ok;
    EXPECT_EQ(TOperacion::leer_fichero("nota.txt", ok), "text");
    EXPECT_FALSE(fexiste("nota.txt"));
  }
  EXPECT_EQ(r_generacion(rcl), generacion);
  EXPECT_EQ(codigos(rcl), antes);
  EXPECT_NE(TRegistro(rcl, "Código", antes[0]).texto("Nombre"), "Changed");
  EXPECT_FALSE(TRegistro(rcl, "Nombre", "New"));
}

TEST_F(operaciones, EverythingHappensWithIt)
{
  {
    TOperacion op({rrec, rcl, rfa});
    TRegistro cliente(rcl, "Código", antes[3]), quitado(rcl, "Código", antes[1]);
    cliente.poner("Nombre", "Changed");
    op.escribir(cliente);
    op.quitar(quitado);
    op.escribir(cliente);  // it has moved up
    op.anadir(rfa, con(rfa, {{"Código", "F1"}}));
    op.anadir(rfa, con(rfa, {{"Código", "F2"}}));
    op.escribir_fichero("nota.txt", "text");
    op.confirmar();
  }
  for (int sesion = 1; sesion <= 2; ++sesion) {
    EXPECT_EQ(codigos(rcl), QStringList(antes.mid(0, 1) + antes.mid(2)));
    EXPECT_EQ(codigos(rfa), QStringList({"F1", "F2"}));
    EXPECT_EQ(TRegistro(rcl, "Nombre", "Changed").texto("Código"), antes[3]);
    EXPECT_TRUE(TRegistro(rfa, "Código", "F2"));
    EXPECT_FALSE(TRegistro(rcl, "Código", antes[1]));
    EXPECT_EQ(ArchivoAString("nota.txt").trimmed(), "text");
    EXPECT_THAT(BuscarArchivos("*.dia"), testing::IsEmpty());
    // Another session reads what is on the disk
    bool ok;
    r_vaciar_tabla_relaciones();
    r_cargar(rcl, "cl", ok);
    r_cargar(rfa, "fa", ok);
  }
}

TEST_F(operaciones, ARecordChangedSinceItWasReadIsNotOverwritten)
{
  TRegistro mio(rcl, "Código", antes[0]), suyo = mio;
  {
    TOperacion op({rcl});
    suyo.poner("Nombre", "Theirs");
    op.escribir(suyo);
    op.confirmar();
  }
  mio.poner("Teléfono", "1");
  TOperacion op({rcl});
  EXPECT_THROW(op.escribir(mio), ErrorES);
  ASSERT_TRUE(mio.leer());
  EXPECT_EQ(mio.texto("Nombre"), "Theirs");
  mio.poner("Nombre", "Mine");
  op.escribir(mio);
}

// What was read of single records before is not what the table holds now.
TEST_F(operaciones, APassWithinOneSeesWhatTheLastOneStored)
{
  {
    TOperacion op({rcl});
    TRegistro cliente(rcl, "Código", antes[0]);
    cliente.poner("Nombre", "Changed");
    op.escribir(cliente);
    op.confirmar();
  }
  TOperacion op({rcl});
  op.anadir(rcl, con(rcl, {{"Código", "NEW"}, {"Nombre", "New"}}));
  const QStringList nombres = codigos(rcl, "Nombre");
  EXPECT_EQ(nombres.first(), "Changed");
  EXPECT_EQ(nombres.last(), "New");
}

TEST_F(operaciones, Nest)
{
  const auto anadir = [&](const QString& codigo, bool confirmar) {
    TOperacion op({rcl});
    op.anadir(rcl, con(rcl, {{"Código", codigo}}));
    if (confirmar) op.confirmar();
  };
  {
    TOperacion op({rcl, rfa});
    anadir("A", true);
    EXPECT_THROW(TOperacion({rar}), ErrorES) << "not among the tables of the outer one";
    EXPECT_EQ(codigos(rcl).last(), "A");
    op.confirmar();
  }
  EXPECT_EQ(codigos(rcl).last(), "A");
  TOperacion op({rcl});
  anadir("B", false);
  EXPECT_THROW(op.confirmar(), ErrorES);
}

// It looks through the journals for what others left undone, and removes those that nobody holds.
TEST_F(operaciones, ASessionThatStartsMayLookAtTheNewJournal)
{
  const QString diario = RutaEscritura(path_servidor + "op" + QString::number(numero_sesion) + ".dia");
  std::atomic<bool> fin = false;
  std::thread otra([&] {
    while (!fin) {
      if (!QFile::exists(diario)) continue;
      tcerrojo_tabla cerrojo(QFile::encodeName(diario));
      if (cerrojo.tomar()) QFile::remove(diario);
    }
  });
  int hechas = 0;
  for (int i = 0; i < 300; ++i) try {
      TOperacion op({rcl});
      op.anadir(rcl, con(rcl, {{"Código", "N" + QString::number(i)}}));
      op.confirmar();
      ++hechas;
    } catch (const ErrorES&) {
    }
  fin = true;
  otra.join();
  EXPECT_EQ(hechas, 300);
  EXPECT_EQ(codigos(rcl).size(), antes.size() + 300);
}

// All that is left of a stored operation is its journal: while that cannot be read, the table is not declared whole.
TEST_F(operaciones, AJournalThatCannotBeReadForAMomentIsCarriedOutLater)
{
  const QString vab = r_fichero(rcl, ".vab"), diario = RutaEscritura(path_servidor + "op77.dia");
  const QByteArray cerrojo = QFile::encodeName(RutaEscritura(r_fichero(rcl, ".lck")));
  bool ok;
  const int tamano = r_descriptor(rcl)->tamano_registro();
  const QByteArray primero = LeerArchivo(vab, ok).left(tamano);
  const quint64 generacion = r_generacion(rcl);
  {
    const QScopedValueRollback sesion(numero_sesion, 77);
    tdiario muerto;
    muerto.tabla(r_fichero(rcl, {}), r_fichero(rcl, {}), generacion);
    muerto.escribir(vab, qint64(antes.size()) * tamano, primero);
    muerto.preparar();
    auto estado = tcerrojo_tabla(cerrojo).estado();
    estado.generacion = generacion + 1;
    ASSERT_TRUE(tcerrojo_tabla(cerrojo).poner_estado(estado));
    muerto.guardar();
  }
  ASSERT_TRUE(QFile::rename(diario, diario + "x") && QFile::link("/proc/self/mem", diario));  // reads fail with EIO
  EXPECT_THROW(TOperacion({rcl}), ErrorES);
  ASSERT_TRUE(QFile::remove(diario) && QFile::rename(diario + "x", diario));
  EXPECT_EQ(codigos(rcl), antes + antes.mid(0, 1));
}
