#include "mesa_indices.h"

#include <signal.h>
#include <sys/wait.h>

#include "tables/sharing/compartida.h"

// Index files: seeks and walks against a table sorted the slow way.

namespace
{
class indices : public mesa
{
};

// Where the callers' books say that a seek ends: see the last entry below a value that is not there.
void comprobar_busqueda(trelacion r, const QString& parte, const QString& buscado)
{
  const auto entradas = indice_esperado(r, parte);
  const int k = indice_parte_relacion_por_nombre(r, parte);
  const bool numero = r_descriptor(r)->parte(k).tipo == ttipo_parte::ENTERO;
  const auto menor = [&](const tentrada_esperada& e) {
    return numero ? textoan(e.clave) < textoan(buscado) : TextoABytes(e.clave) < TextoABytes(buscado);
  };
  const auto n = int(entradas.size());
  const auto por_debajo = int(std::count_if(entradas.begin(), entradas.end(), menor));
  const auto iguales =
      int(std::count_if(entradas.begin(), entradas.end(), [&](const auto& e) { return e.clave == buscado; }));

  bool ok;
  int registro = -7, posicion = -7;
  r_indice_apuntar_interna(r, k, buscado, registro, posicion, ok);
  ASSERT_TRUE(ok);
  if (iguales > 0) {
    EXPECT_TRUE(posicion >= por_debajo && posicion < por_debajo + iguales) << posicion;
    EXPECT_EQ(registro, entradas[size_t(posicion)].registro);
  } else {
    EXPECT_EQ(posicion, por_debajo == n ? n : por_debajo - 1);
    EXPECT_EQ(registro, entradas[size_t(qMin(por_debajo, n - 1))].registro);
  }

  r_indice_apuntar_primero_valor(r, parte, buscado, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(r_ninguno(r), iguales == 0);
  std::vector<int> recorridos;
  while (iguales > 0 && (recorridos.empty() || r_igual(r))) {
    recorridos.push_back(r_ordinal_valor_apuntado(r));
    r_indice_apuntar_siguiente(r, k, ok);
  }
  std::vector<int> esperados;
  for (int i = 0; i < iguales; ++i) esperados.push_back(entradas[size_t(por_debajo + i)].registro);
  EXPECT_EQ(recorridos, esperados) << buscado.toStdString();
}

void recorrer_entero(trelacion r, const QString& parte)
{
  const auto entradas = indice_esperado(r, parte);
  const int k = indice_parte_relacion_por_nombre(r, parte), n = int(entradas.size());
  bool ok;
  r_indice_apuntar_primero(r, k, ok);
  ASSERT_TRUE(ok);
  for (int i = 0; i < n; ++i) {
    EXPECT_EQ(r_ordinal_valor_apuntado(r), entradas[size_t(i)].registro);
    r_indice_apuntar_siguiente(r, k, ok);
    EXPECT_EQ(r_igual(r), i + 1 < n && entradas[size_t(i)].clave == entradas[size_t(i) + 1].clave);
  }
  EXPECT_EQ(r_ordinal_valor_apuntado(r), entradas[0].registro) << "the walk wraps round to the first entry";
  r_indice_apuntar_anterior(r, k, ok);
  EXPECT_EQ(r_ordinal_valor_apuntado(r), entradas[size_t(n) - 1].registro);
  EXPECT_FALSE(r_igual(r));
}

void cambiar_al_azar(trelacion r, QRandomGenerator& azar)
{
  const auto clave = [&] { return azar.bounded(6) == 0 ? QString() : QString::number(azar.bounded(1, 30)); };
  bool ok = true;
  const int n = r_cardinal(r);
  const int que = n < 5 ? 0 : azar.bounded(10);
  if (n > 0) r_seek(r, azar.bounded(n));
  if (que < 5) {
    anadir(r, {{"Número", clave()}, {"Conjunto nº", clave()}});
  } else if (que < 8) {
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(r, v));
    r_evp_por_nombre(v, r, que == 7 ? "Conjunto nº" : "Número", clave());
    if (que == 5)
      r_reemplazar_valor_apuntado(r, v, ok);
    else
      r_reemplazar_valor_apuntado_con_indices(r, v, ok);
  } else {
    r_eliminar_valor_apuntado(r, ok);
  }
  ASSERT_TRUE(ok);
}
}

TEST_F(indices, AgreeWithTheSortedTableAfterAnyChange)
{
  const trelacion r = cargar("pr1");
  QRandomGenerator azar(20170101);
  for (int vuelta = 0; vuelta < 60; ++vuelta) {
    for (int i = 0; i < 8; ++i) cambiar_al_azar(r, azar);
    comprobar_indices(r);
    for (const QString& parte : {QString("Número"), QString("Conjunto nº")}) {
      for (int i = 0; i < 4; ++i) comprobar_busqueda(r, parte, QString::number(azar.bounded(0, 33)));
      recorrer_entero(r, parte);
    }
    if (HasFailure()) break;
  }
}

TEST_F(indices, TextsCompareWithoutCaseAndAccents)
{
  const trelacion r = cargar("cl");
  for (const char* codigo : {"zaragoza", "Ávila", "AB", "ABC", "10", "9"}) anadir(r, {{"Código", codigo}});
  comprobar_indices(r);
  EXPECT_EQ(indice_guardado(r, "Código").front().clave, "10");
  for (const QString buscado : {"AVILA", "ávila", "Zaragoza"}) {
    bool ok;
    r_indice_apuntar(r, "Código", buscado, ok);
    EXPECT_TRUE(ok && !r_ninguno(r)) << buscado.toStdString();
  }
}

TEST_F(indices, ARebuildGivesRecordsTheKeyTheyLack)
{
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "A"}});
  anadir(r, {{"Nombre", "without a code"}});
  bool ok;
  ASSERT_TRUE(QFile::remove(RutaReal(r_fichero(r, ".1"))));
  EXPECT_TRUE(r_indice_falta_algun_fichero(r));
  r_indice_rehacer(r, {}, ok);
  EXPECT_TRUE(ok);
  EXPECT_TRUE(columna(r, "Código")[1].startsWith("RND"));
  comprobar_indices(r);
}

TEST_F(indices, AValueThatTheIndexLostIsFoundAndTheIndexMended)
{
  const trelacion r = cargar("cl");
  for (int i = 1; i <= 20; ++i) anadir(r, {{"Código", QString::number(i)}});
  r_indices_incompletos(r);  // as a table brought from elsewhere is
  bool ok;
  ASSERT_TRUE(ReemplazarArchivo(r_fichero(r, ".1"), LeerArchivo(r_fichero(r, ".1"), ok).left(19 * 5)));
  QThread::msleep(5);  // what a session has just seen of a file counts for about a millisecond
  EXPECT_TRUE(r_indice_tamano_indice_incorrecto_diferencia(r, 1, 10));
  r_apuntar_por_valor_parte_igual(r, "Código", "7", ok);
  EXPECT_TRUE(ok && !r_ninguno(r));
  EXPECT_EQ(leer(r, "Código"), "7");
  comprobar_indices(r);
}

TEST_F(indices, WhatAPowerCutLeftIsMendedByWhoeverOpensTheDataNext)
{
  bool ok;
  r_inicializar(ok);
  trelacion r = cargar("cl");
  for (int i = 1; i <= 5; ++i) anadir(r, {{"Código", QString::number(i)}});
  const int tamano = r_descriptor(r)->tamano_registro();
  r_finalizar();

  QFile datos(RutaReal("cl.vab")), indice(RutaReal("cl.1"));
  ASSERT_TRUE(datos.open(QIODevice::Append) && indice.open(QIODevice::ReadWrite));
  datos.write(QByteArray(2 * tamano, '\0'));  // records that never arrived
  datos.close();
  indice.resize(19 * 3);
  indice.close();
  for (const char* fichero : {"RT4.sis", "RT4.lck"}) ASSERT_TRUE(ReemplazarArchivo(fichero, QByteArray()));

  r_inicializar(ok);
  r = cargar("cl");
  EXPECT_EQ(columna(r, "Código"), QStringList({"1", "2", "3", "4", "5"}));
  comprobar_indices(r);
  r_finalizar();
}

TEST_F(indices, APartThatIsIndexedSinceThisVersionGetsAnIndexOfAllRecords)
{
  bool ok;
  r_inicializar(ok);
  trelacion r = cargar("rec");
  const QString indice = r_fichero(r, "." + QString::number(indice_parte_relacion_por_nombre(r, "Estado")));
  for (const char* estado : {"C", "E", "C"}) anadir(r, {{"Código Factura", "1-1"}, {"Estado", estado}});
  r_finalizar();
  ASSERT_TRUE(QFile::remove(RutaReal(indice)));
  const QByteArray definicion = LeerArchivo("rec.dft", ok);
  ASSERT_TRUE(ReemplazarArchivo(carpeta_puesto() + "/rec.dft",
                                QByteArray(definicion).replace("CARACTERES [INDICE]", "CARACTERES")));

  r_inicializar(ok);
  r = cargar("rec");
  anadir(r, {{"Código Factura", "1-2"}, {"Estado", "E"}});
  comprobar_indices(r);
  r_finalizar();
}

// Both tables are damaged behind the program's back: the one that the dead session had written is looked through.
TEST_F(indices, AfterABreakOnlyTablesWrittenSinceTheirLastFlushAreLookedThrough)
{
  bool ok;
  r_inicializar(ok);
  trelacion cl = cargar("cl"), pr = cargar("pr");
  for (int i = 1; i <= 5; ++i) {
    anadir(cl, {{"Código", QString::number(i)}});
    anadir(pr, {{"Código", QString::number(i)}});
  }
  RenovarSesion();
  anadir(cl, {{"Código", "6"}});
  const QString sesion = prefijo_sesion + QString::number(numero_sesion);
  const QByteArray fecha = LeerArchivo(sesion + ".sis", ok), notas = LeerArchivo(sesion + ".lck", ok);
  EXPECT_EQ(notas, "TABLES\ncl\n");
  r_finalizar();

  const auto romper = [&] {
    for (const char* indice : {"cl.1", "pr.1"}) {
      QFile fichero(RutaReal(indice));
      ASSERT_TRUE(fichero.open(QIODevice::ReadWrite) && fichero.resize(19 * 3));
    }
  };
  const auto entradas = [](trelacion r) { return r_fichero_indice(r, 1)->numero(); };
  // One loading of a hundred rebuilds the indexes by chance.
  const QScopedValueRollback sin_azar(indices_rehechos_en_sesion, true);
  const struct {
    QByteArray notas;
    int de_pr;
  } casos[] = {{notas, 3}, {"TABLES\nc", 5}};  // cut short: nobody knows which
  for (const auto& caso : casos) {
    romper();
    ASSERT_TRUE(ReemplazarArchivo("RT4.sis", fecha) && ReemplazarArchivo("RT4.lck", caso.notas));
    r_inicializar(ok);
    cl = cargar("cl");
    pr = cargar("pr");
    EXPECT_EQ(entradas(cl), 6);
    EXPECT_EQ(entradas(pr), caso.de_pr);
    r_finalizar();
  }
}

// Another program changes states without end while this one reads the index without the lock.
TEST_F(indices, EveryValueIsGivenOnceWhileOthersChangeTheTable)
{
  bool ok;
  r_inicializar(ok);
  trelacion r = cargar("rec");
  constexpr int cuantos = 8000, cambiados = 5;
  r_append(r);
  for (int i = 0; i < cuantos; ++i)
    r_write_valor(r, valor(r, {{"Código Factura", QString::number(i)}, {"Estado", i < cambiados ? "A" : "M"}}), ok);
  r_close(r);
  r_indice_rehacer(r, {}, ok);
  ASSERT_TRUE(ok);

  const pid_t otro = fork();
  if (otro == 0) {
    r_vaciar_tabla_relaciones();  // its locks are no longer those of this program
    r_inicializar(ok);
    r = cargar("rec");
    for (int i = 0;; ++i) {
      r_seek(r, i % cambiados);
      tvalor v;
      r_leer_valor_apuntado(r, v);
      r_evp_por_nombre(v, r, "Estado", i / cambiados % 2 ? "A" : "Z");
      r_reemplazar_valor_apuntado(r, v, ok);
    }
  }
  const int estado = indice_parte_relacion_por_nombre(r, "Estado");
  int malas = 0;
  QElapsedTimer reloj;
  reloj.start();
  while (reloj.elapsed() < 1000) {
    std::vector<int> veces(cuantos);
    if (!r_recorrer_claves(r, estado, [&](QByteArrayView, int i) { ++veces[size_t(i)]; })) continue;
    malas += std::any_of(veces.begin() + cambiados, veces.end(), [](int n) { return n != 1; });
  }
  kill(otro, SIGKILL);
  waitpid(otro, nullptr, 0);
  EXPECT_EQ(malas, 0);
  r_finalizar();
}

TEST_F(indices, AChangeCutShortIsMendedByTheNextSession)
{
  const trelacion r = cargar("cl");
  for (int i = 1; i <= 5; ++i) anadir(r, {{"Código", QString::number(i)}, {"Nombre", "old"}});
  r_seek(r, 2);
  tvalor nuevo;
  ASSERT_TRUE(r_leer_valor_apuntado(r, nuevo));
  r_evp_por_nombre(nuevo, r, "Código", "X");
  QByteArray registro(r_descriptor(r)->tamano_registro(), '\0');
  nuevo.a_registro(*r_descriptor(r)->trazado, registro.data());
  {
    // A session that dies while it overwrites the third record
    tcerrojo_tabla muerta(QFile::encodeName(RutaReal("cl.lck")));
    ASSERT_TRUE(muerta.tomar());
    const quint64 generacion = muerta.estado().generacion + 1;
    muerta.poner_estado({generacion, 1});
    muerta.anotar(generacion, {qint64(2) * registro.size(), false, registro});
    QFile datos(RutaReal(r_fichero(r, ".vab")));
    ASSERT_TRUE(datos.open(QIODevice::ReadWrite) && datos.seek(qint64(2) * registro.size()));
    datos.write(registro.left(10));
  }
  bool ok;
  r_apuntar_por_valor_parte_igual(r, "Código", "X", ok);
  EXPECT_TRUE(ok && !r_ninguno(r));
  EXPECT_EQ(columna(r, "Código"), QStringList({"1", "2", "X", "4", "5"}));
  comprobar_indices(r);
}
