#include <gtest/gtest.h>

#include "admin/admin.h"
#include "production/UnitDesviaciones.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/production.h"
#include "support/tablas.h"
#include "support/ventanas.h"
#include "ui/elegir.h"
#include "ui/impresora.h"

namespace
{
class ListaOT : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    r_rewrite(rot);
    r_close(rot);
    orden("701", {{"Conjunto nº", "9"}, {"Trabajo", "Brochure [Cover]"}, {"Estado", "R"}, {"DESV.", "2"}});
    orden("702", {{"Conjunto nº", "9"}, {"Trabajo", "Brochure [Inside]"}, {"Estado", "R"}, {"DESV.", "3"}});
    orden("703", {{"Estado", "F"}, {"Cliente", "Baker"}});
    orden("704", {{"Estado", "A"}, {"Pres.", "1500/1"}});
    orden("99800001", {});
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void orden(const QString& numero, const std::map<QString, QString>& partes)
  {
    std::map<QString, QString> todas{{"Nº OT", numero},      {"Cliente", "Town Museum"},  {"Trabajo", "Leaflet"},
                                     {"Fecha", "1/12/2026"}, {"Cant. Acabado", "1000x2"}, {"TOTAL NETO", "120"},
                                     {"MARGEN", "20"},       {"Liquidado", "N"}};
    for (const auto& [parte, texto] : partes) todas[parte] = texto;
    TOperacion alta({rot});
    TRegistro nuevo = TRegistro::nuevo(rot);
    for (const auto& [parte, texto] : todas) nuevo.poner(parte, texto);
    alta.anadir(nuevo);
    tvalor d;
    r_evp_por_nombre(d, rot2, "Nº OT", numero);
    alta.anadir(rot2, d);
    alta.confirmar();
  }
  QStringList filas() const
  {
    QStringList ids;
    for (int i = 0; i < lista.ListView->Filas(); ++i) ids << lista.ListView->Id(i);
    ids.sort();
    return ids;
  }
  QString celda(const QString& id, const QString& columna) const
  {
    return lista.ListView->Texto(lista.ListView->Fila(id), columna);
  }

  TUsuario usuario;
  TFormOrdenesTrabajoLista lista;
};
}

TEST_F(ListaOT, ASetIsOneRowWithItsSumsAndStatesNarrowTheList)
{
  lista.MostrarModal();
  EXPECT_EQ(filas(), QStringList({"701", "703", "704"}));
  EXPECT_EQ(textoan(celda("701", "TOTAL NETO")), 240);
  EXPECT_EQ(textoan(celda("701", "DESV.")), 5);
  EXPECT_EQ(celda("701", "Trabajo"), "Brochure");
  lista.ComoUsuario("ComboBoxEstado", St(694));
  EXPECT_EQ(filas(), QStringList({"701", "704"}));
  EXPECT_EQ(textoan(celda("701", "TOTAL NETO")), 240);
  lista.PonerTexto("ComboBoxBuscar", "702");
  lista.Buscar("702");
  EXPECT_EQ(filas(), QStringList({"701"})) << "found by any of its numbers";
  lista.MostrarColumnas(true, true);
  EXPECT_EQ(celda("701", "Liquidado"), booleanaSiNo(false));
  Fotografiar(lista, "ordenes_trabajo", {1280, 720});
}

TEST_F(ListaOT, IssuedOrdersAreSummedAndCanBeCompleted)
{
  lista.MostrarModal();
  EXPECT_TRUE(lista.Texto("LabelTotales").contains("480")) << "\"A\" is no cancelled document here";
  for (const auto& [id, puede] : {std::pair("704", true), {"703", false}}) {
    lista.ListView->SeleccionarId(id);
    EXPECT_EQ(lista.Control("ButtonCompletar")->isEnabled(), puede) << id;
  }
}

TEST_F(ListaOT, AStateIsShownWholeHoweverOldItsOrders)
{
  for (int i = 0; i < 120; ++i) orden(QString::number(800 + i), {{"Estado", "F"}});
  lista.PonerTexto("ComboBoxEstado", St(696));
  lista.MostrarModal();
  EXPECT_EQ(filas(), QStringList({"701", "704"})) << "older than the last hundred";
  lista.ComoUsuario("ComboBoxEstado", St(612));
  EXPECT_EQ(lista.ListView->Filas(), 121);
  lista.ComoUsuario("ComboBoxBuscar", St(10401));
  EXPECT_EQ(lista.ListView->Filas(), 100);
  lista.ComoUsuario("ComboBoxEstado", St(608));
  EXPECT_EQ(filas(), QStringList("704"));
}

TEST_F(ListaOT, DeviationNamesWhatDiffersFromTheQuoteTheLargestFirst)
{
  {
    TOperacion alta({rpr1});
    TRegistro presupuesto = TRegistro::nuevo(rpr1);
    for (const auto& [parte, texto] : {std::pair("Número", "1500"), {"Variante", "1"}, {"Soporte", "40"}})
      presupuesto.poner(parte, texto);
    alta.anadir(presupuesto);
    const int primera = indice_parte_relacion_por_nombre(rpr2, "Operacion 1");
    const auto operaciones = [&](trelacion r, tvalor& v, const QStringList& importes) {
      for (int i = 0; i < importes.size(); ++i) {  // the same operation twice
        v.poner(indice_parte_relacion_por_nombre(r, "Operacion 1") + 7 * i, "CUT");
        v.poner(indice_parte_relacion_por_nombre(r, "Operacion 1") + 7 * i + 6, importes[i]);
      }
    };
    ASSERT_GT(primera, 0);
    tvalor d;
    r_evp_por_nombre(d, rpr2, "Presupuesto", "1500/1");
    operaciones(rpr2, d, {"10", "20"});
    alta.anadir(rpr2, d);
    alta.confirmar();
    TOperacion cambio({rot});
    TRegistro ot(rot, "Nº OT", "704"), detalle(rot2, "Nº OT", "704");
    ot.poner("Soporte", "45");
    operaciones(rot2, detalle.valor, {"10", "32"});
    cambio.escribir(ot);
    cambio.escribir(detalle);
    cambio.confirmar();
  }
  TInformeDesviacion informe;
  ASSERT_TRUE(AnalizarDesviacion("704", informe));
  ASSERT_EQ(informe.lineas.size(), 2u);
  EXPECT_EQ(informe.lineas[0].concepto, "CUT");
  EXPECT_EQ(informe.lineas[0].desviacion, 12);
  EXPECT_EQ(informe.lineas[0].porcentaje, "60%");
  EXPECT_EQ(informe.lineas[1].desviacion, 5);
  Fotografiar(*std::make_unique<TFormDesviaciones>("704", informe), "desviaciones");
  const QString archivo = carpeta_puesto() + "/deviation.pdf";
  ElegirArchivoNuevo = [&](QWidget*, const QString&, const QString&, const QString&) { return archivo; };
  Impresora().setOutputFormat(QPrinter::PdfFormat);
  EXPECT_TRUE(ImprimirInformeDesviacion("704"));
  EXPECT_TRUE(QFile::exists(archivo));
  if (const QString fotos = qEnvironmentVariable("QUORVEX_FOTOS"); !fotos.isEmpty())
    QFile::copy(archivo, fotos + "/deviation.pdf");
  EXPECT_FALSE(AnalizarDesviacion("703", informe));
  EXPECT_TRUE(usuario.mensajes().last().contains(St(10147)));
}

TEST_F(ListaOT, CommandsFollowTheStateAndTheirRow)
{
  lista.MostrarModal();
  lista.ListView->SeleccionarId("703");
  EXPECT_FALSE(lista.Control("ButtonCompletar")->isEnabled());
  lista.ListView->SeleccionarId("701");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCompletar");
  EXPECT_EQ(celda("701", "Estado"), St(615));
  EXPECT_EQ(LeerParte(rot, "702", "Estado", "Nº OT"), "C");

  usuario.Responder(true);
  lista.ComoUsuario("LabelCopiar");
  EXPECT_EQ(lista.ListView->Filas(), 4);
  EXPECT_EQ(celda(lista.ListView->IdSeleccionada(), "Trabajo"), "Copy of Brochure");

  lista.ListView->SeleccionarId("701");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_EQ(lista.ListView->Filas(), 3);
  EXPECT_TRUE(LeerParte(rot, "702", "Estado", "Nº OT").isNull());

  orden("705", {{"Estado", "L"}});
  lista.RefrescarLista();
  lista.ListView->SeleccionarId("705");
  usuario.Responder(false);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().last().endsWith("\nCompleted work for 120,00 has not been billed."));
}
