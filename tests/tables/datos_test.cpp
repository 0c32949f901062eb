#include "mesa_datos.h"
#include "tables/search/buscador.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

// Data files to the byte, the cursor, passes over a table, and what a crash or another session may do meanwhile.

class datos : public mesa_datos
{
protected:
  trelacion tabla()
  {
    escribir_definicion("prueba", parte("Código", 10) + parte("Fill 1", 3) + parte("Tipo", 1));
    return cargar("prueba");
  }
  trelacion tabla_larga()
  {
    QStringList partes = parte("Código", 10) + parte("Cliente", 40);
    for (int i = 1; i <= 400; ++i) partes += parte("Línea " + QString::number(i), 90);
    escribir_definicion("larga", partes);
    return cargar("larga");
  }
};

// As another workstation would: what a session has just seen of a file counts for about a millisecond.
bool otra_sesion_escribe(trelacion r, const QByteArray& contenido)
{
  const bool escrito = ReemplazarArchivo(r_fichero(r, ".vab"), contenido);
  QThread::msleep(5);
  return escrito;
}

TEST_F(datos, RecordsAreStoredToTheByte)
{
  const trelacion r = tabla();
  anadir(r, {"Peña", "xx", "S"});
  tvalor v;
  EXPECT_TRUE(r_leer_valor_apuntado(r, v));
  EXPECT_EQ(v.texto(1), "Peña");
  EXPECT_EQ(v.texto(2), "");
  v.marcas = marca_general;
  bool ok;
  r_reemplazar_valor_apuntado(r, v, ok);
  EXPECT_TRUE(ok);
  EXPECT_TRUE(r_es_marcado_valor_apuntado(r, marca_general));
  EXPECT_EQ(bytes(r), QByteArray("\4Pe\xf1"
                                 "a\0\0\0\0\0\0"
                                 "\0\0\0\0"
                                 "\1S"
                                 "\1",
                                 18));
  // Lengths that a damaged file makes too long end at the part's own.
  QByteArray danado = bytes(r);
  danado[0] = char(200);
  ASSERT_TRUE(otra_sesion_escribe(r, danado));
  EXPECT_EQ(leido(r).size(), 10);
}

TEST_F(datos, TheCursorGoesRoundAndFallsBackToTheLastRecord)
{
  const trelacion r = tabla();
  tvalor v;
  EXPECT_FALSE(r_leer_valor_apuntado(r, v));
  r_apuntar_siguiente_valor(r);
  EXPECT_EQ(r_ordinal_valor_apuntado(r), -1);
  for (const char* c : {"A", "B", "C"}) anadir(r, {c});
  EXPECT_EQ(leido(r), "C");
  r_apuntar_siguiente_valor(r);
  EXPECT_EQ(leido(r), "A");
  r_apuntar_anterior_valor(r);
  EXPECT_EQ(leido(r), "C");
  r_seek(r, 1);
  r_seek(r, 3);  // beyond the end: stays
  EXPECT_EQ(leido(r), "B");
  r_apuntar_ultimo_valor(r);
  ASSERT_TRUE(otra_sesion_escribe(r, bytes(r).left(36)));  // another session removes the last
  EXPECT_EQ(leido(r), "B");
  EXPECT_EQ(r_cardinal(r), 2);
}

TEST_F(datos, PassesReadForwardsAndBackwardsAndSurviveAReplacedFile)
{
  const trelacion r = tabla();
  r_rewrite(r);
  bool ok;
  for (int i = 0; i < 30000; ++i) {
    tvalor v;
    v.poner(1, QString::number(i));
    r_write_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }
  EXPECT_EQ(r_cardinal(r), 30000);
  r_close(r);
  EXPECT_FALSE(r_fallo(r));
  r_reset(r);
  tvalor v;
  for (int i = 0; i < 30000; ++i) {
    if (i == 20000) {
      ASSERT_TRUE(otra_sesion_escribe(r, bytes(r).left(18)));
    }
    ASSERT_TRUE(r_leer_siguiente_valor(r, v));
    ASSERT_EQ(v.texto(1), QString::number(i));
  }
  EXPECT_FALSE(r_leer_siguiente_valor(r, v));
  r_close(r);
  EXPECT_TRUE(r_fallo(r));
  EXPECT_EQ(r_cardinal(r), 1);

  for (const char* c : {"B", "C", "D"}) anadir(r, {c});
  r_seek(r, 2);
  r_reset_en_valor_apuntado(r);
  QStringList vistos;
  while (r_leer_anterior_valor(r, v)) vistos << v.texto(1);
  r_close(r);
  EXPECT_EQ(vistos, (QStringList{"C", "B", "0"}));
  EXPECT_FALSE(r_fallo(r));
}

TEST_F(datos, WhatAnInterruptedAppendLeftIsOverwritten)
{
  const trelacion r = tabla();
  anadir(r, {"A"});
  ASSERT_TRUE(otra_sesion_escribe(r, bytes(r) + "\5abcd"));
  EXPECT_EQ(r_cardinal(r), 1);
  anadir(r, {"B"});
  EXPECT_EQ(bytes(r).size(), 36);
  EXPECT_EQ(leido(r), "B");
}

TEST_F(datos, ATableWhoseFolderIsAwayIsNotEmpty)
{
  const trelacion r = tabla();
  anadir(r, {"A"});
  const QString fichero = carpeta_puesto() + "/prueba.vab";
  ASSERT_TRUE(QFile::rename(fichero, fichero + "x"));
  QThread::msleep(5);
  for (int vez = 0; vez < 2; ++vez) EXPECT_THROW(r_cardinal(r), ErrorES);
  EXPECT_THROW(anadir(r, {"B"}), ErrorES);
  EXPECT_FALSE(QFile::exists(fichero));
  ASSERT_TRUE(QFile::rename(fichero + "x", fichero));
  EXPECT_EQ(leido(r), "A");
}

TEST_F(datos, AFullDiskLeavesTheTableAsItWas)
{
  const trelacion r = tabla();
  for (int i = 0; i < 2; ++i) anadir(r, {"A"});
  const QByteArray antes = bytes(r);
  signal(SIGXFSZ, SIG_IGN);
  rlimit limite;
  getrlimit(RLIMIT_FSIZE, &limite);
  const rlimit corto{43, limite.rlim_max};  // two records, or the state of the lock
  setrlimit(RLIMIT_FSIZE, &corto);
  bool ok = true, lanzado = false;
  tvalor v;
  v.poner(1, "B");
  try {
    r_anadir_valor_disco(r, v, ok);
  } catch (const ErrorES&) {
    lanzado = true;
  }
  r_rewrite(r);
  for (int i = 0; i < 3; ++i) r_write_valor(r, v, ok);
  r_close(r);
  const bool fallo = r_fallo(r);
  setrlimit(RLIMIT_FSIZE, &limite);
  EXPECT_TRUE(lanzado);
  EXPECT_TRUE(fallo);
  EXPECT_EQ(bytes(r), antes);
}

TEST_F(datos, SessionsAppendingAtTheSameTimeLoseNothing)
{
  const trelacion r = tabla();
  std::vector<pid_t> hijos;
  for (int h = 0; h < 4; ++h) {
    hijos.push_back(fork());
    if (hijos.back() != 0) continue;
    r_vaciar_tabla_relaciones();  // files opened before the fork would share their locks
    const trelacion propia = cargar("prueba");
    bool ok = true;
    for (int i = 0; i < 500 && ok; ++i) {
      tvalor v;
      v.poner(1, QString::number(h * 500 + i));
      r_anadir_valor_disco(propia, v, ok);
    }
    _exit(ok ? 0 : 1);
  }
  for (const pid_t hijo : hijos) {
    int estado = -1;
    waitpid(hijo, &estado, 0);
    EXPECT_EQ(estado, 0);
  }
  std::set<int> vistos;
  r_reset(r);
  tvalor v;
  for (int i = r_cardinal(r); i > 0; --i)
    if (r_leer_siguiente_valor(r, v)) vistos.insert(v.texto(1).toInt());
  r_close(r);
  EXPECT_EQ(r_cardinal(r), 2000);
  EXPECT_EQ(vistos.size(), 2000u);
}

// A colleague deletes a customer while this session has another one in hand.
TEST_F(datos, ARecordFoundByItsKeyIsFollowedWhenOthersMoveIt)
{
  escribir_definicion("socios", parte("Código", 10) + parte("Nombre", 10));
  const trelacion r = cargar("socios");
  for (const char* c : {"A", "B", "C", "D"}) anadir(r, {c});
  const auto otro_borra = [](const char* codigo) {
    const pid_t hijo = fork();
    if (hijo == 0) {
      r_vaciar_tabla_relaciones();
      const trelacion propia = cargar("socios");
      bool ok;
      r_apuntar_por_valor_parte_igual(propia, "Código", codigo, ok);
      if (ok) r_eliminar_valor_apuntado(propia, ok);
      _exit(ok ? 0 : 1);
    }
    int estado = -1;
    waitpid(hijo, &estado, 0);
    QThread::msleep(5);
    return estado == 0;
  };
  bool ok;
  r_apuntar_por_valor_parte_igual(r, "Código", "C", ok);
  ASSERT_TRUE(otro_borra("A"));
  EXPECT_EQ(leido(r), "C");
  ASSERT_TRUE(otro_borra("C"));
  EXPECT_EQ(leido(r), "(nothing)") << "not the one that stands in its place";
  r_eliminar_valor_apuntado(r, ok);
  EXPECT_FALSE(ok);
  EXPECT_EQ(r_cardinal(r), 2);
}

TEST_F(datos, ACopyTakesThePlaceOfTheRecords)
{
  const trelacion r = tabla();
  for (const char* c : {"A", "B", "C"}) anadir(r, {c});
  trelacion copia;
  bool ok;
  r_copiar_vacia(copia, r, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(r_descriptor(copia)->nombre, "prue_1");
  r_rewrite(copia);
  tvalor v;
  v.poner(1, "Z");
  r_write_valor(copia, v, ok);
  r_sustituir_datos(r, copia, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(r_cardinal(r), 1);
  EXPECT_EQ(leido(r), "Z");
  EXPECT_EQ(r_descriptor(r)->nombre, "prueba");
  EXPECT_EQ(r_cardinal(copia), 0);
}

TEST_F(datos, TextFilesFillTablesInMemory)
{
  escribir_definicion("lista", parte("Nombre", 10) + parte("Valor", 5), {}, "RAM", "texto");
  ASSERT_TRUE(ReemplazarArchivo("lista.vat", QByteArray("uno\r\n1\r\n.\r\ndos\r\n2\r\n. fin\r\n")));
  const trelacion r = cargar("lista");
  EXPECT_EQ(r_cardinal(r), 2);
  r_apuntar_ultimo_valor(r);
  EXPECT_EQ(leido(r, 2), "2");
  r_seek(r, 99);
  EXPECT_EQ(leido(r), "dos");
  r_seek(r, -5);
  EXPECT_EQ(r_ordinal_valor_apuntado(r), -1);

  bool ok;
  r_volcar_valores_binario(r, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(bytes(r).size(), 2 * 18);
  EXPECT_EQ(leido(r), "uno");

  ASSERT_TRUE(ReemplazarArchivo("lista.vat", QByteArray("uno\r\n1\r\nmal\r\n")));
  r_vaciar_tabla_relaciones();
  trelacion mala;
  r_cargar(mala, "lista", ok);
  EXPECT_FALSE(ok);
}

// Documents with all their lines: a list reads how they begin.
TEST_F(datos, APassReadsOnlyTheBeginningOfLongRecords)
{
  const trelacion r = tabla_larga();
  r_rewrite(r);
  bool ok;
  for (int i = 0; i < 3000; ++i) {
    tvalor v;
    v.poner(1, QString::number(i));
    v.poner(2, i % 100 == 7 ? "Peña e hijos" : "Otro");
    v.poner(402, "fin");
    r_write_valor(r, v, ok);
  }
  r_close(r);

  TBuscador buscador(r, "Cliente/Código", "peña", ok);
  QElapsedTimer reloj;
  reloj.start();
  int vistos = 0, encontrados = 0;
  tvalor ultimo;
  const auto leer = [&](int i, const tvalor& v) {
    vistos += v.texto(1) == QString::number(i);
    encontrados += buscador.Acepta(v);
    ultimo = v;
    return true;
  };
  EXPECT_TRUE(r_recorrer(r, {}, leer, buscador.UltimaParte()));
  std::cout << "3,000 records of " << r_descriptor(r)->tamano_registro() << " bytes: " << reloj.elapsed() << " ms\n";
  EXPECT_EQ(vistos, 3000);
  EXPECT_EQ(encontrados, 30);
  // What was not read is neither empty nor written over the rest of a record.
  EXPECT_THROW(ultimo.texto(402), ErrorPrograma);
  EXPECT_THROW(r_reemplazar_valor_apuntado(r, ultimo, ok), ErrorPrograma);
  EXPECT_EQ(leido(r, 402), "fin");
  RecorrerUltimos(
      r, 2, [&](const tvalor& v) { ultimo = v; }, 1);
  EXPECT_EQ(ultimo.texto(1), "2999");
  EXPECT_THROW(ultimo.texto(2), ErrorPrograma);
}

// Beginnings of records are kept in memory, until anybody changes the table.
TEST_F(datos, WhatAnotherSessionHasChangedIsReadAgain)
{
  const trelacion r = tabla_larga();
  bool ok;
  const auto con_codigo = [](const QString& codigo) {
    tvalor v;
    v.poner(1, codigo);
    return v;
  };
  for (const char* clave : {"1", "2", "3"}) r_anadir_valor(r, con_codigo(clave), ok);
  const auto claves = [r] {
    QStringList todas;
    Recorrer(
        r, [&](const tvalor& v) { todas << v.texto(1); }, 1);
    return todas.join(' ');
  };
  EXPECT_EQ(claves(), "1 2 3");
  EXPECT_EQ(claves(), "1 2 3");
  const pid_t otra = fork();
  if (otra == 0) {
    const TBloqueo bloqueo(r);
    r_seek(r, 1);
    r_reemplazar_valor_apuntado(r, con_codigo("20"), ok);
    r_anadir_valor(r, con_codigo("4"), ok);
    LiberarRelacion(r);
    _exit(ok ? 0 : 1);
  }
  int final = 0;
  waitpid(otra, &final, 0);
  EXPECT_EQ(final, 0);
  QThread::msleep(5);  // what was seen counts for a moment
  EXPECT_EQ(claves(), "1 20 3 4");
}

// A wide table as the quotes are, read from end to end by a caller that looks at five parts.
TEST_F(datos, AWideTableIsReadInNoTime)
{
  QStringList partes;
  for (int i = 1; i <= 300; ++i) partes += parte("Parte " + QString::number(i), i % 10 == 0 ? 40 : 10);
  escribir_definicion("ancha", partes);
  const trelacion r = cargar("ancha");
  tvalor v;
  for (int i = 1; i <= 300; ++i) v.poner(i, "texto " + QString::number(i));
  bool ok;
  r_anadir_valor(r, v, ok);
  ASSERT_TRUE(r_leer_valor_apuntado(r, v));
  r_rewrite(r);
  for (int i = 0; i < 50000; ++i) r_write_valor(r, v, ok);
  r_close(r);
  ASSERT_FALSE(r_fallo(r));

  QElapsedTimer reloj;
  reloj.start();
  qsizetype letras = 0;
  r_reset(r);
  for (int i = r_cardinal(r); i > 0; --i) {
    r_leer_siguiente_valor(r, v);
    for (const int p : {1, 60, 120, 180, 300}) letras += v.texto(p).size();
  }
  r_close(r);
  std::cout << "50,000 records of " << r_descriptor(r)->tamano_registro() << " bytes: " << reloj.elapsed() << " ms\n";
  EXPECT_EQ(letras, 50000 * 42);
  EXPECT_LT(reloj.elapsed(), 3000);  // far above what it takes: machines are busy
}
