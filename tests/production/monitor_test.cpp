#include <gtest/gtest.h>

#include "admin/admin.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/UnitPartesCursoLista.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Monitor : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    for (const trelacion r : {rpt, rpth}) {
      r_rewrite(r);
      r_close(r);
    }
    parte(rpt, "21", "701", "2", "C");
    parte(rpt, "22", "701", "5", "A");
    parte(rpt, "23", "705", "2", "A");
    parte(rpth, "3", "650", "2", "C");
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void parte(trelacion r, const QString& id, const QString& ot, const QString& fase, const QString& estado)
  {
    static const QStringList operaciones{"OFF52-4", "FOLDING", "CUTTING", "OFF74-5"};
    const int n = id.toInt();
    TOperacion alta({r});
    TRegistro nuevo = TRegistro::nuevo(r);
    const std::pair<const char*, QString> partes[] = {{"ID", id},
                                                      {"Nº OT", ot},
                                                      {"Trabajo", "Leaflet A5, 4 colours"},
                                                      {"Producto", "LEAFLET"},
                                                      {"Cod. Operacion", operaciones.at(n % 4)},
                                                      {"Cod. Operario", n % 2 ? "PETER" : "ANNA"},
                                                      {"Tipo", fase},
                                                      {"Tipo Incidencia", fase == "5" ? "Lack of material" : ""},
                                                      {"Fecha Inicio", "1/12/2026"},
                                                      {"Inicio", "08:15"},
                                                      {"Fin", estado == "A" ? "" : "09:45"},
                                                      {"Tiempo", estado == "A" ? "" : "1.5"},
                                                      {"Conforme", estado == "A" ? "" : "900"},
                                                      {"No Conforme", estado == "A" ? "" : "100"},
                                                      {"% Merma", estado == "A" ? "" : "10"},
                                                      {"Estado", estado}};
    for (const auto& [nombre, texto] : partes) nuevo.poner(QString::fromUtf8(nombre), texto);
    alta.anadir(nuevo);
    alta.confirmar();
  }
  static QStringList ids(const TVentanaLista& lista)
  {
    QStringList filas;
    for (int i = 0; i < lista.ListView->Filas(); ++i) filas << lista.ListView->Id(i);
    return filas;
  }

  TUsuario usuario;
};
}

TEST_F(Monitor, AWorkOrderFindsItsReportsWhereverTheyStand)
{
  TFormPartesCursoLista monitor;
  monitor.MostrarModal();
  EXPECT_EQ(ids(monitor), QStringList({"23", "22", "21"})) << "the newest first";
  EXPECT_TRUE(monitor.Texto("LabelIncidencias").contains("701"));
  monitor.Buscar("650");
  EXPECT_EQ(ids(monitor), QStringList("3"));
  EXPECT_TRUE(monitor.Marcado("RadioButtonCompletadas"));
  monitor.Buscar("701");
  EXPECT_EQ(ids(monitor), QStringList({"22", "21"}));
  {
    TOperacion alta({rot});
    for (const char* numero : {"701", "702"}) {
      TRegistro ot = TRegistro::nuevo(rot);
      ot.poner("Nº OT", numero);
      ot.poner("Conjunto nº", "9");
      alta.anadir(ot);
    }
    alta.confirmar();
  }
  monitor.Buscar("702");
  EXPECT_EQ(ids(monitor), QStringList({"22", "21"})) << "a set reports under its first number";
  monitor.Buscar("anna");
  EXPECT_EQ(ids(monitor), QStringList("22"));
  monitor.ComoUsuario("RadioButtonCompletadas");
  EXPECT_EQ(monitor.Texto("ComboBoxBuscar"), "<Last 500>");
  EXPECT_EQ(ids(monitor), QStringList("3"));
}

TEST_F(Monitor, OnlyClosedReportsOfRunningJobsAreCorrected)
{
  TFormPartesCursoLista monitor;
  monitor.MostrarModal();
  monitor.ListView->SeleccionarId("22");
  EXPECT_EQ(monitor.Texto("ButtonEditar"), St(1060));
  monitor.ListView->SeleccionarId("21");
  EXPECT_EQ(monitor.Texto("ButtonEditar"), St(1059));
  bool modificable = false;
  usuario.AlAbrir("FormRecogidaDatos", [&](TVentana& v) { modificable = v.Control("ButtonAceptar")->isEnabled(); });
  monitor.ComoUsuario("ButtonEditar");
  EXPECT_TRUE(modificable);
}

TEST_F(Monitor, DeletesWhatIsSelectedAndNothingElse)
{
  TFormPartesCursoLista monitor;
  monitor.MostrarModal();
  monitor.ListView->SeleccionarId("21");
  ASSERT_TRUE(ApuntarPorParte(rpt, "ID", "21"));
  bool ok;
  r_eliminar_valor_apuntado(rpt, ok);  // at another workstation
  usuario.Responder(true);
  monitor.ComoUsuario("ButtonBorrar");
  EXPECT_EQ(ids(monitor), QStringList({"23", "22"}));
  monitor.ListView->SeleccionarTodas();
  usuario.Responder(true);
  usuario.Responder(true);
  monitor.ComoUsuario("ButtonBorrar");
  EXPECT_EQ(r_cardinal(rpt), 0);
  EXPECT_EQ(r_cardinal(rpth), 1);
}

TEST_F(Monitor, TheWorkOrderListShowsWhatIsGoingOnAndLeadsToIt)
{
  TFormOrdenesTrabajoLista lista;
  lista.MostrarModal();
  const auto* panel = lista.Control<TLista>("ListViewOperaciones");
  ASSERT_EQ(panel->Filas(), 2);
  EXPECT_EQ(panel->Id(0), "23");
  QString elegido;
  usuario.AlAbrir("FormPartesCursoLista",
                  [&](TVentana& v) { elegido = static_cast<TVentanaLista&>(v).ListView->IdSeleccionada(); });
  Q_EMIT const_cast<TLista*>(panel)->clicked(panel->model()->index(1, 0));
  EXPECT_EQ(elegido, "");  // nothing is selected yet: the whole monitor
  const_cast<TLista*>(panel)->Seleccionar(1);
  usuario.AlAbrir("FormPartesCursoLista",
                  [&](TVentana& v) { elegido = static_cast<TVentanaLista&>(v).ListView->IdSeleccionada(); });
  Q_EMIT const_cast<TLista*>(panel)->clicked(panel->model()->index(1, 0));
  EXPECT_EQ(elegido, "22");
}

TEST_F(Monitor, Pictures)
{
  for (int i = 30; i < 70; ++i)
    parte(rpt, QString::number(i), QString::number(700 + i % 9), QString::number(1 + i % 4), i % 7 ? "C" : "A");
  TFormPartesCursoLista monitor;
  monitor.MostrarModal();
  Fotografiar(monitor, "monitor", {1280, 720});
  Fotografiar(monitor, "monitor_1024", {1024, 720});
  TFormOrdenesTrabajoLista lista;
  lista.MostrarModal();
  Fotografiar(lista, "ordenes_operaciones", {1280, 720});
  Fotografiar(lista, "ordenes_operaciones_1024", {1024, 720});
  r_rewrite(rpt);
  r_close(rpt);
  monitor.Buscar({});
  Fotografiar(monitor, "monitor_vacio", {1280, 720});
}
