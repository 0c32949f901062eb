#include "mesa_indices.h"

namespace
{
class listados : public mesa
{
protected:
  bool ok = false;
  static QStringList pagina(const QString& fichero)
  {
    bool leido;
    QStringList lineas = LeerLineas(fichero, leido);
    if (!lineas.isEmpty() && lineas.last().isEmpty()) lineas.removeLast();
    return leido ? lineas : QStringList("(no file)");
  }
  void abrir(const QString& nombre, int lineas, int ancho, int margen_superior, int banderas)
  {
    r_listado_inicializar(nombre, "Results", {}, lineas, ancho, margen_superior, 1, banderas, 1, ok);
    ASSERT_TRUE(ok);
  }
  void TearDown() override
  {
    r_listado_finalizar(ok);
    mesa::TearDown();
  }
};
}

TEST_F(listados, PagesHoldMarginHeadingHeadersAndLines)
{
  for (const char* vieja : {"INF.1", "INF.2", "INF.4"}) ASSERT_TRUE(ReemplazarArchivo(vieja, "old"));
  abrir("Inf", 8, 70, 2, bandera_listado::ENCABEZAMIENTO);
  r_listado_cabecera("Name", ok);
  r_listado_linea("", ok);  // no page begins with an empty line
  for (int i = 1; i <= 4; ++i) r_listado_linea("Line " + QString::number(i), ok);
  r_listado_finalizar(ok);
  const QString hoy = tiempo_sistema_dd_mm_aaaa();
  const QString titulo = hoy + QString(31 - hoy.size(), ' ') + "Results" + QString(26, ' ');
  EXPECT_EQ(pagina("INF.1"),
            QStringList({" ", " ", " " + titulo + St(604) + "1", " ", " Name", " Line 1", " Line 2", " Line 3"}));
  EXPECT_EQ(pagina("INF.2").last(), " Line 4");
  EXPECT_EQ(pagina("INF.2").size(), 6);
  EXPECT_EQ(r_listado_numero_paginas("inf"), 2);
  EXPECT_TRUE(fexiste("INF.4"));
  r_listado_eliminar("inf", ok);
  EXPECT_EQ(r_listado_numero_paginas("inf"), 0);
}

TEST_F(listados, ParagraphsAndPositions)
{
  abrir("P", 9999, 10, 0, bandera_listado::LINEAS_VACIAS);
  for (int i = 0; i < 5; ++i) r_listado_cabecera("", ok);
  r_listado_cabecera("sixth", ok);
  EXPECT_FALSE(ok);
  r_listado_saltar_pagina();
  r_listado_parrafo("one two three-four abcdefghijklm", ok);
  r_listado_goto_linea(3, ok);
  EXPECT_TRUE(ok);
  const int linea = r_listado_numero_linea();
  r_listado_goto_linea(linea + 3, ok);
  r_listado_linea("end", ok);
  r_listado_finalizar(ok);
  EXPECT_EQ(pagina("P.1").mid(5),
            QStringList({" one two ", " three-", " four ", " a", " b", " c", " defghijklm", "  ", "  ", " end"}));
  r_listado_linea("closed", ok);
  EXPECT_FALSE(ok);

  cargar("cl");
  r_listado_inicializar("cl", "", {}, 60, 80, 0, 0, 1, 1, ok);
  EXPECT_FALSE(ok) << "its pages would be called like the indexes of the table";
}

TEST_F(listados, SectionsOfAText)
{
  ASSERT_TRUE(
      ReemplazarArchivo("desc.txt", "general\r\n[Cliente]\r\n[x] for you\r\nsecond\r\n[produccion]\r\ncut\r\n"));
  const struct {
    const char* secciones;
    int banderas;
    QStringList lineas;
  } casos[] = {{"[cliente]", bandera_listado::SIN_TEXTO_GENERAL, {"[x] for you", "second"}},
               {"", 0, {"general"}},
               {"[PRODUCCION]", 0, {"general", "cut"}},
               {"[listar_todo]", 0, {"general", "[Cliente]", "[x] for you", "second", "[produccion]", "cut"}}};
  for (const auto& caso : casos) {
    r_listado_copiar_partes_fichero("copia.txt", "desc", caso.secciones, 0, caso.banderas, ok);
    EXPECT_TRUE(ok);
    EXPECT_EQ(pagina("copia.txt"), caso.lineas) << caso.secciones;
    abrir("S", 9999, 80, 0, 0);
    r_listado_listar_partes_fichero("desc", caso.secciones, 0, 0, caso.banderas, ok);
    EXPECT_TRUE(listado_actual->partes_listadas);
    r_listado_finalizar(ok);
    EXPECT_EQ(pagina("S.1").size(), caso.lineas.size());
  }
  r_listado_copiar_partes_fichero("copia.txt", "missing", "", 0, 0, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(pagina("copia.txt"), QStringList());
}

TEST_F(listados, ThePrinterGetsItsControlCodes)
{
  var_write("printer.txt", "INICIALIZACION", "27/64");
  var_write("printer.txt", "MODO_81", "'B'");
  var_write("printer.txt", "FINALIZACION", "27/255");
  puerto_impresora = "impresora";
  ASSERT_TRUE(ReemplazarArchivo("impresora", ""));
  abrir("Impresora", 2, 81, 0, 0);
  for (const char* linea : {"a", "ñ", "c"}) r_listado_linea(linea, ok);
  r_listado_finalizar(ok);
  puerto_impresora = "LPT1";
  bool leido;
  EXPECT_EQ(LeerArchivo("impresora", leido), QByteArray("\x1b@\r\nB\r\n a\r\n \xf1\r\n\f\r\n c\r\n\x1b\xff\r\n"));
}

TEST_F(listados, APrinterThatTakesNothingIsNoSuccess)
{
  puerto_impresora = "/dev/full";
  abrir("/dev/full", 2, 80, 0, 0);
  r_listado_linea("a", ok);
  r_listado_finalizar(ok);
  puerto_impresora = "LPT1";
  EXPECT_FALSE(ok);
}
