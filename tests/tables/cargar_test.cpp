#include "mesa_datos.h"

#include <thread>

// Definition files, loading, parallel and history relations, sessions.

class carga : public mesa_datos
{
protected:
  static bool carga_bien(const QString& nombre)
  {
    trelacion r;
    bool ok;
    r_cargar(r, nombre, ok);
    return ok;
  }
};

TEST_F(carga, DefinitionsSayEverythingOfATable)
{
  ASSERT_TRUE(ReemplazarArchivo(
      "prueba.dft", TextoABytes("Prueba\r\nTabla de pruebas\r\n1 2 3 4\r\n5 6 7 8 300 0.5 "
                                "[Femenina Tiene_historico VERSION_BASE_DATOS(2014)]\r\nposiciones fijas\r\n"
                                "disco\r\nbinario\r\n{ comentario\r\n$deposito\r\n#TECLAS_BEGIN\r\n"
                                "Definir_relacion_paralela/otra/Enlace/Código/Tipo\r\n#TECLAS_END\r\n"
                                "Código\r\n14 largo\r\nCARACTERES [INDICE CLAVE_UNICA ENUMERADO(A;B;C)]\r\n"
                                "siguiente\r\nA1\r\n1 2 3 4\r\n"
                                "Tipo\r\n5\r\nentero [INDICECLAVE]\r\ndefecto\r\n\r\n1 2 3 4\r\n")));
  const trelacion r = cargar("prueba");
  const auto* d = r_descriptor(r);
  EXPECT_EQ(d->ventana, (std::array<int, 9>{1, 2, 3, 4, 5, 6, 7, 8, 300 & 255}));
  EXPECT_EQ(d->escala, 1.3);
  EXPECT_EQ(d->atributos, quint32(atributo_relacion::FEMENINA | atributo_relacion::TIENE_HISTORICO));
  EXPECT_EQ(d->deposito, "$DEPOSITO ");
  ASSERT_EQ(d->numero_partes(), 8);
  EXPECT_EQ(d->parte(1).atributos, quint32(atributo_parte::INDICE | atributo_parte::CLAVE_UNICA));
  EXPECT_EQ(d->parte(1).formato, "enumerado(A;B;C)");
  EXPECT_EQ(d->parte(1).defecto, "A1");
  EXPECT_EQ(d->parte(2).atributos, 0u);
  EXPECT_EQ(d->parte(2).tipo, ttipo_parte::ENTERO);
  EXPECT_EQ(d->parte(3).nombre, "Registro bloqueado por");
  EXPECT_EQ(d->parte(6).longitud, 16);
  EXPECT_EQ(d->parte(6).valor_inicial, tvalor_inicial::sistema);
  EXPECT_TRUE(d->teclas[56]);

  escribir_definicion("otra", parte("Enlace", 20));
  const trelacion directa = cargar("otra");
  for (const char* enlace : {"A/1", "B/2"}) anadir(directa, {enlace});
  for (const char* codigo : {"B", "C"}) anadir(r, {codigo, "2"});
  r_seek(r, 0);
  trelacion paralela;
  bool ok;
  r_cargar_y_apuntar_valor_paralela(paralela, r, r, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(paralela, directa);
  EXPECT_EQ(leido(paralela), "B/2");
  EXPECT_EQ(r_descriptor(directa)->referencias, 2);
}

TEST_F(carga, FaultyDefinitionsAreRefused)
{
  const std::vector<std::pair<const char*, QStringList>> malas = {
      {"blank line at the end", parte("A", 5) + QStringList("")},
      {"length above 100", parte("A", 101)},
      {"length that is no number", QStringList{"A", "x", "REAL", "defecto", ""}},
      {"index above 14", parte("A", 15, "CARACTERES [INDICE]")},
      {"next number of a date", parte("A", 10, "FECHA", "siguiente")},
      {"ends too early", QStringList{"A", "5", "REAL", "defecto"}},
  };
  for (const auto& [fallo, partes] : malas) {
    escribir_definicion("mala", partes);
    EXPECT_FALSE(carga_bien("mala")) << fallo;
  }
  EXPECT_EQ(r_indice_relacion_por_nombre("mala"), 0);
  escribir_definicion("buena", parte("A", 5));
  ASSERT_TRUE(QFile::rename("buena.dft", "mala2.dft"));
  EXPECT_FALSE(carga_bien("mala2"));  // the name inside is another
}

TEST_F(carga, ScrambledDefinitionsAreReadAndTheirPlainCopyGoes)
{
  escribir_definicion("prueba", parte("A", 5));
  bool ok;
  QByteArray definicion = LeerArchivo("prueba.dft", ok);
  // The scrambled form raises every byte by one constant: found from the unscrambler itself.
  ASSERT_TRUE(ReemplazarArchivo("cero.det", QByteArray(1, '\0')));
  s_desencriptar_corto("cero.txt", "cero.det", ok);
  ASSERT_TRUE(ok);
  const char paso = LeerArchivo("cero.txt", ok)[0];
  for (char& c : definicion) c = char(c - paso);
  ASSERT_TRUE(ReemplazarArchivo("prueba.det", definicion));
  eliminar_fichero_por_nombre("prueba.dft");
  cargar("prueba");
  EXPECT_FALSE(fexiste("prueba.dft"));
  EXPECT_TRUE(fexiste("prueba.det"));
  ASSERT_TRUE(ReemplazarArchivo("cero.det", QByteArray(20001, 'a')));
  s_desencriptar_corto("cero.txt", "cero.det", ok);
  EXPECT_FALSE(ok);
}

TEST_F(carga, DataThatDoNotFitTheDefinition)
{
  const QString datos = CarpetaPuestoNueva() + "/datos/";
  ASSERT_TRUE(QDir().mkpath(datos));
  path_servidor = datos;
  escribir_definicion("prueba", parte("A", 9));
  anadir(cargar("prueba"), {"uno"});
  r_vaciar_tabla_relaciones();
  bool ok;
  const QByteArray entero = LeerArchivo(datos + "prueba.vab", ok);
  ASSERT_EQ(entero.size(), 11);
  ASSERT_TRUE(ReemplazarArchivo(datos + "prueba.vab", entero + "\3do"));

  // Written with another definition, as far as anybody knows.
  EXPECT_FALSE(carga_bien("prueba"));
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList(St(10300) + "PRUEBA" + St(10301)));

  // Written with this one: an append was cut short.
  CopiarFichero("prueba.dft", datos + "prueba.dft");
  const trelacion r = cargar("prueba");
  EXPECT_EQ(leido(r), "uno");
  EXPECT_EQ(LeerArchivo(datos + "prueba.vab", ok), entero);
}

// 40 records may be as long as 35 of another definition.
TEST_F(carga, DataOfAnotherDefinitionAreRefusedWhateverTheirLength)
{
  const QString datos = CarpetaPuestoNueva() + "/datos/";
  ASSERT_TRUE(QDir().mkpath(datos));
  path_servidor = datos;
  const QStringList a = parte("A", 9), b = parte("B", 4);
  escribir_definicion("prueba", a + b);
  const trelacion nueva = cargar("prueba");
  for (int i = 0; i < 210; ++i) anadir(nueva, {"uno", "dos"});
  CopiarFichero("prueba.dft", datos + "prueba.dft");
  const struct {
    const char* cambio;
    QStringList partes;
    bool abre;
  } casos[] = {
      {"a new part", a + b + parte("C", 5), false},
      {"another length", parte("A", 8) + parte("B", 5), false},
      {"another name", a + parte("D", 4), false},
      {"another order", b + a, false},
      {"another kind", a + parte("B", 4, "REAL"), false},
      {"another default, an index", parte("A", 9, "CARACTERES [INDICE]") + parte("B", 4, "CARACTERES", "anterior", "x"),
       true},
  };
  for (const auto& caso : casos) {
    r_vaciar_tabla_relaciones();
    dialogos_sin_ventanas = {};
    escribir_definicion("prueba", caso.partes);
    EXPECT_EQ(carga_bien("prueba"), caso.abre) << caso.cambio;
    EXPECT_EQ(dialogos_sin_ventanas.mensajes.size(), caso.abre ? 0 : 1) << caso.cambio;
  }
  r_vaciar_tabla_relaciones();
  escribir_definicion("prueba", a + parte("D", 4));
  eliminar_fichero_por_nombre(datos + "prueba.dft");
  EXPECT_TRUE(carga_bien("prueba")) << "nobody knows better";
}

TEST_F(carga, RelationsAreSharedAndHaveHistories)
{
  escribir_definicion("pt9", parte("A", 9), "[TIENE_HISTORICO FEMENINA]");
  const trelacion r = cargar("pt9");
  EXPECT_EQ(cargar("PT9"), r);
  EXPECT_EQ(r_descriptor(r)->referencias, 2);
  trelacion historico;
  bool ok;
  r_crear_relacion_historico(historico, r, ok);
  ASSERT_TRUE(ok);
  const auto* d = r_descriptor(historico);
  EXPECT_EQ(d->nombre, "pt9h");
  EXPECT_EQ(d->descripcion, "Pruebas históricas");
  EXPECT_TRUE(d->atributos & atributo_relacion::ES_HISTORICO);
  EXPECT_FALSE(d->atributos & atributo_relacion::TIENE_HISTORICO);
  EXPECT_EQ(QDir(carpeta_puesto()).entryList({"*_*.vab"}), QStringList());
}

TEST_F(carga, SessionsNumberThemselvesAndCleanUp)
{
  const QString datos = carpeta_puesto() + "/datos";
  ASSERT_TRUE(QDir().mkpath(datos));
  for (const char* f : {"cl.dft", "cl.vab", "RT1.sis", "RT2.sis"})
    ASSERT_TRUE(ReemplazarArchivo(datos + "/" + f, QByteArray()));
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", datos);
  bool ok;
  r_inicializar(ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(path_servidor, datos + "/");
  EXPECT_FALSE(modo_local);
  EXPECT_EQ(numero_sesion, 3);
  EXPECT_EQ(LeerArchivo(datos + "/RT3.sis", ok), TextoABytes(tiempo_sistema_dd_mm_aaaa_hh_mm()));
  EXPECT_TRUE(fexiste("st3.t"));

  ASSERT_TRUE(
      ReemplazarArchivo(datos + "/RT2.sis", TextoABytes(n_a_texto_fecha_hora(tiempo_sistema_n_minutos() - 60))));
  // By this clock it began long ago; its lock tells that it lives.
  ASSERT_TRUE(ReemplazarArchivo(datos + "/RT4.sis", QByteArray("1/1/2001 10:00")));
  tcerrojo_tabla viva(QFile::encodeName(datos + "/RT4.lck"));
  ASSERT_TRUE(viva.tomar());
  for (const auto& [nombre, dias] : {std::pair{"pr1_12.VAB", 8}, {"pr1_13.VAB", 6}, {"viejo.vab", 90}}) {
    QFile fichero(nombre);
    ASSERT_TRUE(fichero.open(QIODevice::WriteOnly));
    fichero.setFileTime(QDateTime::currentDateTime().addDays(-dias), QFileDevice::FileModificationTime);
  }
  secuencia_pasos = QString(250, u'x');
  r_finalizar();
  EXPECT_FALSE(fexiste(datos + "/RT1.sis"));  // without a date it is forgotten
  EXPECT_TRUE(fexiste(datos + "/RT2.sis"));
  EXPECT_TRUE(fexiste(datos + "/RT4.sis"));
  EXPECT_FALSE(fexiste(datos + "/RT3.sis"));
  EXPECT_FALSE(fexiste("pr1_12.VAB"));
  EXPECT_TRUE(fexiste("pr1_13.VAB"));
  EXPECT_TRUE(fexiste("viejo.vab"));
  const QStringList traza = LeerLineas("st3.t", ok);
  EXPECT_TRUE(traza.contains(QString(10, u'x')));

  // A folder that is no database: the workstation's own data serve when the user wants them.
  for (const char* f : {"cf.vab", "cl.vab"}) ASSERT_TRUE(ReemplazarArchivo(f, QByteArray("x")));
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", datos + "/nada");
  dialogos_sin_ventanas = {};
  dialogos_sin_ventanas.respuestas = {false, true};
  r_inicializar(ok);
  EXPECT_TRUE(ok);
  EXPECT_TRUE(modo_local);
  EXPECT_EQ(path_servidor, "");
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, (QStringList{St(10306) + datos + "/nada/. " + St(12061), St(12062)}));
  r_finalizar();
  EXPECT_TRUE(QDir(carpeta_puesto()).entryList({"*.sis"}).isEmpty());
  numero_sesion = 1;
}

// One that takes its number at that moment is not to lose it.
TEST_F(carga, ASessionThatEndsWaitsForOneThatStarts)
{
  bool ok;
  r_inicializar(ok);
  ASSERT_TRUE(ok);
  auto empezando = std::make_unique<tcerrojo_tabla>(QFile::encodeName(RutaEscritura("RT.lck")));
  ASSERT_TRUE(empezando->tomar());
  std::thread otra([&] {
    QThread::msleep(30);
    ReemplazarArchivo("RT7.sis", TextoABytes(tiempo_sistema_dd_mm_aaaa_hh_mm()));
    empezando.reset();
  });
  r_finalizar();
  EXPECT_TRUE(fexiste("RT7.sis"));
  otra.join();
  numero_sesion = 1;
}

TEST_F(carga, NoSessionBeginsWhileTheDataAreBeingReplaced)
{
  bool ok;
  r_inicializar(ok);
  ASSERT_TRUE(ok);
  auto reserva = r_reservar_datos();
  ASSERT_TRUE(reserva);
  EXPECT_FALSE(r_reservar_datos()) << "somebody else is at it";
  r_finalizar();

  r_inicializar(ok);
  EXPECT_FALSE(ok);
  EXPECT_TRUE(dialogos_sin_ventanas.mensajes.value(0).endsWith(St(12061)));
  reserva.reset();
  r_inicializar(ok);
  EXPECT_TRUE(ok);
  r_finalizar();
}

TEST_F(carga, AnEmptyWorkstationOpensEveryTableOfTheProgram)
{
  bool ok;
  r_inicializar(ok);
  ASSERT_TRUE(ok);
  QElapsedTimer reloj;
  reloj.start();
  int tablas = 0;
  for (const QString& definicion : QDir(carpeta_recursos()).entryList({"*.dft"})) {
    const trelacion r = cargar(QFileInfo(definicion).baseName());
    ASSERT_GT(r, 0);
    ++tablas;
    EXPECT_TRUE(r_vacia(r));
    EXPECT_EQ(r_descriptor(r)->parte(r_descriptor(r)->numero_partes()).nombre,
              definicion == "arm.dft" ? r_descriptor(r)->partes.back().nombre : "Registro modificado el");
  }
  EXPECT_GE(tablas, 33);
  std::cout << tablas << " tables: " << reloj.elapsed() << " ms\n";
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList());
  r_finalizar();
}
