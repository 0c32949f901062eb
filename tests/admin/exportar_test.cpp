#include "admin/UnitMantenimiento.h"
#include "empresa_prueba.h"
#include "tables/exchange/campos_delimitados.h"
#include "tables/exchange/delimitados.h"
#include "ui/elegir.h"

namespace
{
using tregistros = QList<QStringList>;

tregistros registros(trelacion r)
{
  tregistros todos;
  Recorrer(r, [&](const tvalor& v) {
    QStringList partes;
    for (int i = 1; i <= r_descriptor(r)->numero_partes(); ++i) partes << v.texto(i);
    todos << partes;
  });
  return todos;
}

// Something in every part, as the program stores it.
QString valor_de(const tdescriptor_parte& parte, int numero)
{
  const QString n = QString::number(numero);
  switch (parte.tipo) {
    case ttipo_parte::ENTERO:
      return n;
    case ttipo_parte::REAL:
      return n + ",25";
    case ttipo_parte::FECHA:
      return parte.longitud > 10 ? "5/3/2026 09:05" : numero % 2 ? "05/03/2026" : "5/3/2026";
    case ttipo_parte::HORA:
      return "09:05";
    case ttipo_parte::FECHA_HORA:
      return "05/03/2026 09:05";
    case ttipo_parte::FICHERO:
      return "txt\\OT\\" + n;
    default:
      return ("Ñ" + n + " \"Pérez\"; S.A. ¿€?").left(parte.longitud);
  }
}

// As a spreadsheet saves a cell: numbers without needless zeros, dates and times in its own way, quotes where needed.
QString de_hoja(QString celda, QChar separador)
{
  static const QRegularExpression ceros("^(-?)0+(?=\\d)"), sobran("([.,]\\d*?)0+$"), numero("^-?\\d+([.,]\\d+)?$"),
      fecha("^(\\d{1,2})/(\\d{1,2})/(\\d{4})(?: (\\d{1,2}):(\\d\\d))?$");
  const auto f = fecha.match(celda);
  if (f.hasMatch())
    celda = QString("%1/%2/%3")
                .arg(f.captured(1).toInt(), 2, 10, QChar('0'))
                .arg(f.captured(2).toInt(), 2, 10, QChar('0'))
                .arg(f.captured(3)) +
            (f.hasCaptured(4) ? ' ' + QString::number(f.captured(4).toInt()) + ':' + f.captured(5) : "");
  else if (numero.match(celda).hasMatch())
    celda.replace(ceros, "\\1").replace(sobran, "\\1").remove(QRegularExpression("[.,]$"));
  if (celda.contains(separador) || celda.contains('"')) celda = '"' + celda.replace('"', "\"\"") + '"';
  return celda;
}

void guardar_en_hoja(const QString& archivo, QChar separador)
{
  bool ok;
  QStringList lineas = LeerLineas(archivo, ok);
  for (QString& linea : lineas) {
    QStringList celdas = LeerCamposDelimitados(linea, ';');
    for (QString& celda : celdas) celda = de_hoja(celda, separador);
    linea = celdas.join(separador);
  }
  ASSERT_TRUE(ok && ReemplazarArchivo(archivo, TextoABytes(lineas.join("\r\n"))));
}
}

// Whoever deletes records and imports his file again has lost nothing.
TEST_F(empresa, WhatIsExportedComesBackAsItWas)
{
  bool ok;
  CargarEmpresaEjemplo(true, ok);
  ASSERT_TRUE(ok);
  for (const ttabla_programa& tabla : TablasPrograma()) {
    if (tabla.local) continue;
    SCOPED_TRACE(tabla.codigo);
    const trelacion r = *tabla.relacion;
    const bool un_registro = r == rcf || r == rsl;
    for (int n = 1; n <= (un_registro ? 0 : 3); ++n) {
      tvalor v;
      for (int i = 1; i <= r_descriptor(r)->numero_partes(); ++i) v.poner(i, valor_de(r_descriptor(r)->parte(i), n));
      r_anadir_valor(r, v, ok);
      ASSERT_TRUE(ok);
    }
    const tregistros antes = registros(r);
    const QString archivo = carpeta + "/" + tabla.nombre() + ".csv";
    r_exportar_a_texto_delimitado(r, archivo, 0, ";", ok);
    ASSERT_TRUE(ok);

    const auto importar = [&] {
      int escritos = 0;
      QStringList desconocidos;
      ImportarPorNombres(r, archivo, IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok);
      EXPECT_TRUE(ok);
      EXPECT_EQ(desconocidos, QStringList());
      EXPECT_TRUE(registros(r) == antes);
    };
    importar();
    for (const char separador : {';', ',', '\t'}) {
      guardar_en_hoja(archivo, separador);
      importar();
      r_exportar_a_texto_delimitado(r, archivo, 0, ";", ok);
    }
    permitir_vaciar_relacion_compartida = true;
    r_eliminar_valores(r, ok);
    ASSERT_TRUE(ok && r_vacia(r));
    importar();
  }
}

TEST_F(empresa, TheSettingsOfAnotherCompanyTakeThePlaceOfOurs)
{
  const tregistros antes = registros(rsl);
  bool ok;
  r_exportar_a_texto_delimitado(rsl, carpeta + "/sl.csv", 0, ";", ok);
  ASSERT_TRUE(ok);
  tvalor v;
  r_apuntar_primer_valor(rsl);
  ASSERT_TRUE(r_leer_valor_apuntado(rsl, v));
  for (int i = 1; i <= 6; ++i) v.poner(i, "");
  r_reemplazar_valor_apuntado(rsl, v, ok);
  int escritos;
  QStringList desconocidos;
  ImportarPorNombres(rsl, carpeta + "/sl.csv", IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok);
  EXPECT_EQ(escritos, 1);
  ASSERT_EQ(r_cardinal(rsl), 1);
  EXPECT_EQ(registros(rsl)[0].mid(0, 14), antes[0].mid(0, 14));
}

// Both have the same headings.
TEST_F(empresa, DeliveryNotesTakeTheirPlaceAmongInvoicesOnlyIfSomebodyWantsThat)
{
  anadir(ral, {{"Código", "1"}, {"Cliente", "Town Museum"}});
  anadir(rfa, {{"Código", "1"}, {"Cliente", "Harbour View Hotel"}});
  bool ok;
  const QString archivo = carpeta + "/al (1).csv";
  r_exportar_a_texto_delimitado(ral, archivo, 0, ";", ok);
  ASSERT_TRUE(ok);
  const QScopedValueRollback elegir(ElegirArchivo, decltype(ElegirArchivo)([&](QWidget*, const QString&, const QString&,
                                                                               const QString&) { return archivo; }));
  TFormMantenimiento ventana;
  ventana.PonerTexto("ComboBoxTabla", "Invoices");
  for (const bool dejar : {true, false}) {
    usuario.Responder(dejar);
    ventana.findChild<QPushButton*>("ButtonImportarTabla")->click();
    EXPECT_EQ(parte(rfa, "Código", "1", "Cliente"), dejar ? "Harbour View Hotel" : "Town Museum");
  }
}
