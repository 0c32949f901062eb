#include "mesa_indices.h"

// Tables in and out of delimited text.

namespace
{
class importar : public mesa
{
protected:
  int escritos = 0;
  QStringList desconocidos;

  bool importar_texto(trelacion r, const QString& texto, int modo)
  {
    EXPECT_TRUE(ReemplazarArchivo("lista.csv", TextoABytes(texto)));
    bool ok = false;
    ImportarPorNombres(r, "lista.csv", modo, escritos, desconocidos, ok);
    return ok;
  }
  static QString campo(trelacion r, const QString& clave, const QString& parte)
  {
    return r_valor_parte_por_valor_parte_igual(r, r_descriptor(r)->parte(1).nombre, clave, parte);
  }
};
}

TEST_F(importar, ANewInstallationAndTheSampleCompanyLoadWhole)
{
  for (const QString carpeta : {"inicial", "ejemplo"}) {
    const QDir dir(carpeta_recursos() + "/" + carpeta);
    const QStringList archivos = dir.entryList({"*.csv"}, QDir::Files);
    ASSERT_FALSE(archivos.isEmpty());
    for (const QString& archivo : archivos) {
      const trelacion r = cargar(archivo.section('.', 0, 0));
      bool ok = false, leido = false;
      const int antes = r_cardinal(r), lineas = int(LeerLineas(dir.filePath(archivo), leido).size()) - 1;
      ImportarPorNombres(r, dir.filePath(archivo), IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok);
      EXPECT_TRUE(ok) << archivo.toStdString();
      EXPECT_EQ(desconocidos, QStringList()) << archivo.toStdString();
      EXPECT_GE(r_cardinal(r), std::max(antes, lineas));
      comprobar_indices(r);
    }
  }
  const trelacion ti2 = cargar("ti2"), cf = cargar("cf");
  EXPECT_EQ(r_cardinal(ti2), 7) << "the general template is filled, not doubled";
  EXPECT_EQ(campo(ti2, "GENERAL", "Descripcion 2"), "File check and plate imposition#");
  EXPECT_EQ(leer(cf, "Moneda Primaria"), "Euros");
  const trelacion op = cargar("op");
  EXPECT_EQ(campo(op, "OFF52-2", "Fecha Costes"), tiempo_sistema_dd_mm_aaaa());
  EXPECT_EQ(campo(op, "OFF52-2", "Precio 4"), "7500");
  EXPECT_EQ(r_cardinal(cargar("arm")), 19);
}

// What spreadsheets of today write. "Müller" became "MÃ¼ller", and a file that says that it is Unicode had no key.
TEST_F(importar, UnicodeFilesAreReadAsSuch)
{
  const trelacion r = cargar("ar");
  const QString lista = QStringLiteral("Código;Descripción\r\n%1;Müller 5 €\r\n");
  QStringEncoder utf16(QStringConverter::Utf16LE, QStringConverter::Flag::WriteBom);
  const std::pair<const char*, QByteArray> archivos[] = {{"A1", lista.arg("A1").toUtf8()},
                                                         {"A2", "\xEF\xBB\xBF" + lista.arg("A2").toUtf8()},
                                                         {"A3", utf16(lista.arg("A3"))},
                                                         {"A4", TextoABytes(lista.arg("A4"))}};
  for (const auto& [clave, contenido] : archivos) {
    ASSERT_TRUE(ReemplazarArchivo("lista.csv", contenido));
    bool ok = false;
    ImportarPorNombres(r, "lista.csv", IMPORTAR_SOLO_NUEVOS, escritos, desconocidos, ok);
    EXPECT_TRUE(ok) << clave;
    EXPECT_EQ(campo(r, clave, "Descripción"), "Müller 5 €") << clave;
  }

  // A spreadsheet that took our letters for Unicode has none of them left, and as our letters it saves "?".
  const trelacion ti2 = cargar("ti2");  // whose headings are without
  anadir(ti2, {{"Tipo", "B"}, {"Descripcion 1", "Diseño"}});
  const std::tuple<trelacion, const char*, QByteArray> perdidos[] = {
      {ti2, "another template", QStringLiteral("Tipo;Descripcion 1\r\nA;Dise\uFFFDo\r\n").toUtf8()},
      {ti2, "one that we have", "Tipo;Descripcion 1\r\nB;Dise?o\r\n"},
      {r, "a heading", "C?digo;Coste Medio\r\nA1;2\r\n"}};
  for (const auto& [tabla, que, contenido] : perdidos) {
    ASSERT_TRUE(ReemplazarArchivo("lista.csv", contenido));
    bool ok = true;
    TDetalleImportacion detalle;
    ImportarPorNombres(tabla, "lista.csv", IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok, &detalle);
    EXPECT_TRUE(!ok && detalle.letras_perdidas) << que;
  }
  EXPECT_EQ(campo(ti2, "B", "Descripcion 1"), "Diseño");
  bool ok;
  r_exportar_a_texto_delimitado(ti2, "ti2.csv", 0, ";", ok);
  const QString exportado = LeerLineas("ti2.csv", ok).join('\n').replace("Diseño", "Dise?o");
  EXPECT_TRUE(importar_texto(ti2, exportado, IMPORTAR_NUEVOS_Y_EXISTENTES))
      << "corrected on its card after the export, which no spreadsheet has saved";
}

TEST_F(importar, ModesDecideWhatHappensToKnownAndNewKeys)
{
  const trelacion r = cargar("ar");
  const QString lista =
      "Código;\"Coste Medio\";Descripción\r\nA1;2,5;\"Ink \"\"X\"\"; red\"\r\nb2;x;Glue\r\n\r\na1;3;\r\n";
  EXPECT_TRUE(importar_texto(r, lista, IMPORTAR_SOLO_EXISTENTES));
  EXPECT_EQ(escritos, 0);
  EXPECT_EQ(desconocidos, QStringList({"A1", "b2", "a1"}));
  EXPECT_EQ(r_cardinal(r), 0);

  EXPECT_TRUE(importar_texto(r, lista, IMPORTAR_SOLO_NUEVOS));
  EXPECT_EQ(escritos, 2);
  EXPECT_EQ(campo(r, "A1", "Descripción"), "Ink \"X\"; red");
  EXPECT_EQ(campo(r, "A1", "Coste Medio"), "2,5");
  EXPECT_EQ(campo(r, "B2", "Coste Medio"), "");
  EXPECT_EQ(desconocidos, QStringList("b2, Coste Medio: x"));

  EXPECT_TRUE(importar_texto(r, "Coste Medio;Código\n4;A1\n5;C3\n", IMPORTAR_SOLO_EXISTENTES));
  EXPECT_EQ(escritos, 1);
  EXPECT_EQ(desconocidos, QStringList("C3"));
  EXPECT_TRUE(importar_texto(r, "Coste Medio;Código\n0,00;A1\n0;B2\n", IMPORTAR_SOLO_EXISTENTES));
  EXPECT_EQ(desconocidos, QStringList("A1, Coste Medio: 0,00")) << "a gap of the price list";
  EXPECT_EQ(campo(r, "B2", "Coste Medio"), "") << "not known yet";
  EXPECT_TRUE(importar_texto(r, "Descripción;Código\n0;A1\n", IMPORTAR_SOLO_EXISTENTES)) << "one of its texts";
  EXPECT_EQ(campo(r, "A1", "Coste Medio"), "4");
  EXPECT_EQ(campo(r, "A1", "Descripción"), "Ink \"X\"; red");
  EXPECT_EQ(campo(r, "A1", "Registro modificado por"), usuario_actual);

  EXPECT_FALSE(importar_texto(r, "Código;Colour\r\nD4;red\r\n", IMPORTAR_SOLO_NUEVOS));
  EXPECT_FALSE(importar_texto(r, "Descripción\r\nred\r\n", IMPORTAR_SOLO_NUEVOS)) << "no key";
  EXPECT_EQ(r_cardinal(r), 2);
  comprobar_indices(r);
}

// A file says what the same text would say on the card, where points or commas group thousands.
TEST_F(importar, WhatPeopleWriteIsReadAsTheCardReadsIt)
{
  const trelacion cl = cargar("cl"), rec = cargar("rec");
  anadir(cl, {{"Código", "7"}, {"Nombre", "Town Museum"}, {"Riesgo Maximo", "500"}, {"% IVA", "10"}});
  const auto con_punto = [](bool punto) {
    separador_decimal = punto ? "." : ",";
    separador_millares = punto ? "," : ".";
  };
  const struct {
    bool punto;
    const char *escrito, *guardado;
  } casos[] = {
      {false, "10.000", "10000"}, {false, "1.250,50", "1250,50"}, {false, "75,5", "75,5"}, {true, "10,000", "10000"},
      {true, "10.000", "500"},    {true, "few", "500"},           {true, "'45", "500"},    {true, "", "500"}};
  for (const auto& c : casos) {
    SCOPED_TRACE(c.escrito);
    con_punto(c.punto);
    const bool admitido = textoan(c.guardado) != 500 || !*c.escrito;
    EXPECT_TRUE(importar_texto(cl, "Código;Riesgo Maximo\n7;500\n", IMPORTAR_SOLO_EXISTENTES));
    EXPECT_TRUE(importar_texto(cl, QString("Código;Riesgo Maximo;Nombre;% IVA\n7;%1;;\n").arg(c.escrito),
                               IMPORTAR_SOLO_EXISTENTES));
    EXPECT_EQ(campo(cl, "7", "Riesgo Maximo"), c.guardado);
    EXPECT_EQ(desconocidos, admitido ? QStringList() : QStringList(QString("7, Riesgo Maximo: ") + c.escrito));
    EXPECT_EQ(campo(cl, "7", "Nombre") + campo(cl, "7", "% IVA"), "Town Museum10")
        << "an empty cell takes nothing away";
  }
  con_punto(false);
  fecha_interfaz_mes_primero = true;
  EXPECT_TRUE(importar_texto(
      rec, "Código Factura;Importe;Fecha Vencimiento\n1;1.250;05/12/2026\n2;x;2026-12-31\n3;1;31/12/2026\n",
      IMPORTAR_NUEVOS_Y_EXISTENTES));
  fecha_interfaz_mes_primero = false;
  EXPECT_EQ(columna(rec, "Importe"), QStringList({"1250,00", "", "1,00"}));
  EXPECT_EQ(columna(rec, "Fecha Vencimiento"), QStringList({"12/5/2026", "31/12/2026", ""}));
  EXPECT_EQ(desconocidos, QStringList({"2, Importe: x", "3, Fecha Vencimiento: 31/12/2026"}));
}

// A supplier's list has blanks around its codes and signs behind its figures. Between commas 1,25 is two fields: the
// price would be 1.
TEST_F(importar, ASuppliersListIsReadOrItsRowIsNamed)
{
  const trelacion r = cargar("ar");
  const auto leer = [&](const QString& separador, const QString& coste) {
    QString lista = "Código;Coste Medio ;% Beneficio\nA1 ;?;15 %\n A1;?;\n;;\n";
    lista.replace(';', separador).replace('?', coste);
    EXPECT_TRUE(importar_texto(r, lista, IMPORTAR_NUEVOS_Y_EXISTENTES));
    return columna(r, "Código") + columna(r, "Coste Medio") + columna(r, "% Beneficio");
  };
  EXPECT_EQ(leer(";", "1,25"), QStringList({"A1", "1,25", "15"}));
  EXPECT_EQ(leer("\t", "1,26"), QStringList({"A1", "1,26", "15"}));
  EXPECT_EQ(leer(",", "\"1,27\""), QStringList({"A1", "1,27", "15"}));
  EXPECT_EQ(desconocidos, QStringList());
  EXPECT_EQ(leer(",", "1,28"), QStringList({"A1", "1,27", "15"}));
  EXPECT_EQ(desconocidos.size(), 2);
  EXPECT_EQ(r_cardinal(r), 1);
}

TEST_F(importar, ACellOfSeveralLinesAndACodeThatIsTooLongLoseNoRow)
{
  const trelacion r = cargar("ar");
  EXPECT_TRUE(importar_texto(r,
                             "Código;Descripción;Coste Medio\r\nA1;\"New price\r\nsee \"\"letter\"\"\";1,35\r\n"
                             "A2;\"24 inch;2\r\nA3;\"Box\";3\r\nGLOSS-135-70x100;Gloss;few\r\n",
                             IMPORTAR_NUEVOS_Y_EXISTENTES));
  EXPECT_EQ(columna(r, "Código"), QStringList({"A1", "A2", "A3"}));
  EXPECT_EQ(campo(r, "A1", "Descripción") + campo(r, "A1", "Coste Medio"), "New price see \"letter\"1,35");
  EXPECT_EQ(campo(r, "A3", "Coste Medio"), "3");
  EXPECT_EQ(desconocidos, QStringList("Código: GLOSS-135-70x100 (longer than 14 characters)"));
}

// Who changes a cell of an export in a spreadsheet has changed that cell, and the others are what they were.
TEST_F(importar, AnExportThatASpreadsheetHasSavedBringsOnlyWhatWasTyped)
{
  const trelacion cl = cargar("cl");
  QStringList nombres;
  for (const auto& parte : r_descriptor(cl)->partes) nombres << parte.nombre;
  const struct {
    const char *parte, *guardado, *de_hoja, *leido;
  } casos[] = {{"Riesgo Maximo", "10000,50", "10.000,5", "10000,50"},
               {"Riesgo Maximo", "10", "10.000", "10000"},
               {"% IVA", "1250", "1.250", "1250"},
               {"% IVA", "0,075", "75", "0,075"},
               {"% IVA", "1.125", "1,125", "1.125"},
               {"% IVA", "1,0625", "10,625", "1,0625"},
               {"% IVA", "0,125", "1,25", "1,25"},
               {"CIF", "08001", "8001", "08001"},
               {"Alerta 1", "4/4", "4-Apr", "4/4"},
               {"Alerta 1", "4/4", "04/04/2026", "4/4"},
               {"Alerta 1", "1.5", "01. Mai", "1.5"},
               {"Alerta 1", "3/50", "Mar-50", "3/50"},
               {"Alerta 1", "3/50", "12 boxes", "12 boxes"},
               {"Alerta 1", "+34 1", "#NAME?", "+34 1"},
               {"Alerta 1", "x", "", ""},
               {"Ultima Venta", "5/3/2026", "05/03/2026", "5/3/2026"}};
  for (const auto& c : casos) {
    SCOPED_TRACE(QString("%1: %2").arg(c.parte, c.de_hoja).toStdString());
    r_rewrite(cl);
    r_close(cl);
    anadir(cl, {{"Código", "7"}, {c.parte, c.guardado}});
    QStringList campos(nombres.size());
    campos[0] = "7", campos[nombres.indexOf(c.parte)] = c.de_hoja;
    EXPECT_TRUE(importar_texto(cl, CabeceraDelimitada(cl).join(';') + '\n' + campos.join(';') + '\n',
                               IMPORTAR_NUEVOS_Y_EXISTENTES));
    EXPECT_EQ(campo(cl, "7", c.parte), c.leido);
  }

  // Exports begin their dates with the day. Where people write the month first, what they typed among them may be both.
  const auto filas = [&](const QStringList& fechas) {
    QString texto = CabeceraDelimitada(cl).join(',') + '\n' + QString(nombres.size() - 1, ',') + '\n';
    for (const QString& fecha : fechas) {
      QStringList campos(nombres.size());
      campos[0] = "C" + QString::number(fechas.indexOf(fecha)), campos[nombres.indexOf("Ultima Venta")] = fecha;
      texto += campos.join(',') + '\n';
    }
    return texto;
  };
  fecha_interfaz_mes_primero = true;
  EXPECT_TRUE(importar_texto(cl, filas({"25/3/2026", "12/31/2026", "5/12/2026", "2026-12-05"}), IMPORTAR_SOLO_NUEVOS));
  EXPECT_EQ(columna(cl, "Ultima Venta").mid(1), QStringList({"25/3/2026", "31/12/2026", "", "5/12/2026"}));
  EXPECT_EQ(desconocidos, QStringList("C2, Ultima Venta: 5/12/2026"));
  r_rewrite(cl);
  r_close(cl);
  EXPECT_TRUE(importar_texto(cl, filas({"12/31/2026", "5/12/2026"}), IMPORTAR_SOLO_NUEVOS));
  fecha_interfaz_mes_primero = false;
  EXPECT_EQ(columna(cl, "Ultima Venta"), QStringList({"31/12/2026", "12/5/2026"}));
  EXPECT_TRUE(importar_texto(cl, filas({"12/31/26", "05/12/26"}), IMPORTAR_NUEVOS_Y_EXISTENTES));
  EXPECT_EQ(columna(cl, "Ultima Venta"), QStringList({"31/12/2026", "12/5/2026"})) << "of an American spreadsheet";

  anadir(cl, {{"Código", "008"},
              {"Teléfono", "0034934567891"},
              {"Fax", "+34934567890"},
              {"Población", "08001"},
              {"Alerta 1", "3/4"}});
  const int clientes = r_cardinal(cl);
  EXPECT_TRUE(importar_texto(cl,
                             "Código;Teléfono;Fax;Población;Alerta 1;% IVA\n"
                             "8;34934567891;34934567890;8001;03/04/2026;10\n",
                             IMPORTAR_NUEVOS_Y_EXISTENTES));
  EXPECT_EQ(campo(cl, "008", "Teléfono") + campo(cl, "008", "Fax") + campo(cl, "008", "Población") +
                campo(cl, "008", "Alerta 1"),
            "0034934567891+34934567890080013/4")
      << "also without the columns that he has taken out";
  EXPECT_EQ(campo(cl, "008", "% IVA"), "10");
  EXPECT_TRUE(importar_texto(cl, "Código;% IVA\n1-Mar;10\n", IMPORTAR_NUEVOS_Y_EXISTENTES));
  EXPECT_EQ(r_cardinal(cl), clientes) << "no second one called 8, nor one of the first of March";
  EXPECT_TRUE(importar_texto(cl, "Código;% IVA\n008;11\n8;12\n64-88-115;13\n", IMPORTAR_NUEVOS_Y_EXISTENTES));
  EXPECT_EQ(r_cardinal(cl), clientes + 2) << "one called 8 beside 008, and a code that is no date";
  EXPECT_EQ(campo(cl, "008", "% IVA") + campo(cl, "8", "% IVA"), "1112");

  anadir(cl, {{"Código", "9"}, {"Registro creado el", "05/12/2026 14:59"}});
  for (const auto& [momento, igual] : {std::pair{"05/12/26 02:59 PM", true}, {"05/12/26 03:00 PM", false}}) {
    EXPECT_TRUE(
        importar_texto(cl, QString("Código;Registro creado el\n9;%1\n").arg(momento), IMPORTAR_NUEVOS_Y_EXISTENTES));
    EXPECT_EQ(desconocidos.isEmpty(), igual) << momento;
    EXPECT_EQ(campo(cl, "9", "Registro creado el"), "05/12/2026 14:59");
  }
}

TEST_F(importar, AnExportedTableReadsBackTheSame)
{
  const trelacion r = cargar("ag");
  anadir(r, {{"Código", "A"}, {"Nombre", "Núñez \"Pepe\"; S.A."}, {"Población", "Cádiz €"}});
  anadir(r, {{"Código", "B"}, {"% Comision", "2.5"}});
  bool ok;
  r_exportar_a_texto_delimitado(r, "ag.csv", 0, ";", ok);
  ASSERT_TRUE(ok);
  trelacion copia;
  r_copiar_vacia(copia, r, ok);
  r_importar_de_texto_delimitado_flexible(copia, "ag.csv", ok);
  ASSERT_TRUE(ok);
  for (const auto& parte : r_descriptor(r)->partes)
    if (parte.tipo != ttipo_parte::REAL)
      EXPECT_EQ(columna(copia, parte.nombre), columna(r, parte.nombre)) << parte.nombre.toStdString();
  EXPECT_EQ(columna(copia, "% Comision").last(), "2,5") << "with the sign of today, which its spreadsheet reads";

  ASSERT_TRUE(ReemplazarArchivo("libre.txt", QByteArray("C;Carla;;\r\nD")));
  r_importar_de_texto_delimitado_flexible(copia, "libre.txt", ok);
  EXPECT_EQ(columna(copia, "Código"), QStringList({"A", "B", "C", "D"}));
  EXPECT_EQ(columna(copia, "Nombre").mid(2), QStringList({"Carla", ""}));
}

TEST_F(importar, AnotherInstallationsTableTakesThePlaceOfOurs)
{
  const trelacion r = cargar("cl");
  anadir(r, {{"Código", "OLD"}});
  bool ok;
  trelacion otra;
  r_copiar_vacia_por_nombres_partes(otra, r, "Nombre/Código", 0, ok);
  ASSERT_TRUE(ok);
  anadir(otra, {{"Código", "1"}, {"Nombre", "Ana"}});
  anadir(otra, {{"Código", "2"}, {"Nombre", "Luis"}});
  r_importar_desde_otra_relacion_por_nombres_partes(r, otra, {}, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(columna(r, "Nombre"), QStringList({"Ana", "Luis"}));
  comprobar_indices(r);
}
