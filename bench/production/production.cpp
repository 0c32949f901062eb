// A company with 50,000 work orders, whose lines are those of the quote list, 5,000 running and 100,000 past job
// reports: what office and shop wait for.
#include "empresa.h"
#include "medir.h"
#include "production/UnitLineasExtraidas.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/UnitPartesCursoLista.h"
#include "production/UnitRecogidaDatos.h"
#include "production/extraccion.h"
#include "production/production.h"

namespace
{
// Six operations and four articles.
void poner_lineas(tvalor& ot, tvalor& detalle)
{
  static const int operacion = indice_parte_relacion_por_nombre(rot2, "Operacion 1"),
                   articulo = indice_parte_relacion_por_nombre(rot, "Variable 1");
  const auto poner = [](tvalor& v, int desde, const QStringList& textos) {
    for (int i = 0; i < textos.size(); ++i) v.poner(desde + i, textos.at(i));
  };
  for (int i = 0; i < 6; ++i)
    poner(detalle, operacion + 7 * i, {"OP" + QString::number(i), "Work", "1000", "0.25h", "2h", "1000", "82.50"});
  for (int i = 0; i < 4; ++i) poner(ot, articulo + 5 * i, {"AR" + QString::number(i), "Box", "10", "1.5", "15"});
}

void llenar_partes(trelacion r, int desde, int cuantos)
{
  const QList<int> partes = [r] {
    QList<int> numeros;
    for (const char* parte : {"ID", "Nº OT", "Trabajo", "Cod. Operacion", "Cod. Operario", "Tipo", "Fecha Inicio",
                              "Inicio", "Tiempo", "Conforme", "Estado"})
      numeros << indice_parte_relacion_por_nombre(r, QString::fromUtf8(parte));
    return numeros;
  }();
  for (int n = desde; n < desde + cuantos; ++n) {
    const QStringList textos{QString::number(n),
                             QString::number(n % 50000),
                             "Leaflet A5, 4 colours",
                             "OP" + QString::number(n % 6),
                             "PETER",
                             QString::number(1 + n % 5),
                             "1/12/2026",
                             "08:15",
                             "1.5",
                             "900",
                             n % 100 ? "C" : "A"};
    tvalor v;
    bool ok;
    for (int i = 0; i < partes.size(); ++i) v.poner(partes.at(i), textos.at(i));
    r_write_valor(r, v, ok);
  }
  bool ok;
  r_close(r);
  r_indice_rehacer(r, {}, ok);
}

void llenar()
{
  CargarTablas({{"pr1", &rpr1},
                {"pr2", &rpr2},
                {"ot", &rot},
                {"ot2", &rot2},
                {"cl", &rcl},
                {"cf", &rcf},
                {"op", &rop},
                {"ar", &rar},
                {"arm", &rarm},
                {"pt", &rpt},
                {"pth", &rpth},
                {"pe", &rpe},
                {"pr", &rpr},
                {"ca", &rca},
                {"sl", &rsl},
                {"gp", &rgp},
                {"us", &rus},
                {"opots", &ropots},
                {"arots", &rarots}});
  TEmpresaConPresupuestos::Llenar(50000);
  r_rewrite(rot2);
  bool ok;
  LlenarOrdenes([&](tvalor& ot, int numero) {
    tvalor detalle;
    r_evp_por_nombre(ot, rot, "Estado", QString("ARCLF").mid(numero % 5, 1));
    r_evp_por_nombre(detalle, rot2, "Nº OT", QString::number(numero));
    poner_lineas(ot, detalle);
    r_write_valor(rot2, detalle, ok);
  });
  r_close(rot2);
  r_indice_rehacer(rot2, {}, ok);
  r_rewrite(rpth);
  llenar_partes(rpth, 1, 100000);
  r_rewrite(rpt);
  llenar_partes(rpt, 100001, 5000);
  bloqueos_activos = marcas_bloqueo_activas = true;
}
}

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  llenar();

  TFormOrdenesTrabajoLista lista;
  lista.resize(1280, 720);
  const auto medir = [&](const char* nombre, const std::function<void()>& trabajo) {
    comparar(nombre, 5, [&] { trabajo(), lista.repaint(), QCoreApplication::processEvents(); }, {});
  };
  const auto buscar = [&](const QString& texto) {
    lista.Marcar("CheckBoxBusquedaRapida", true);
    lista.PonerTexto("ComboBoxBuscar", texto);
    lista.Buscar(texto);
  };
  medir("open on the last orders", [&] {
    lista.Cargada = false;
    lista.MostrarModal();
  });
  lista.show();
  medir("show all 50000", [&] { buscar(St(600)); });
  medir("search a number", [&] { buscar("25000"); });
  medir("express search", [&] { buscar("annual theatre"); });
  buscar(St(600));
  int ot = 1001;  // of every five one is listed
  medir("complete an order", [&] {
    if (CompletarOT(QString::number(ot += 5)) != TResultadoOT::HECHO) qFatal("not completed: %d", ot);
  });

  lista.hide();
  medir("open the capture window", [] { TFormRecogidaDatos(TFormRecogidaDatos::ABRIR).MostrarModal(); });
  TFormPartesCursoLista monitor;
  monitor.MostrarModal();
  const auto refrescar = [&] {
    monitor.RefrescarLista();
    monitor.repaint();
  };
  medir("refill the monitor", refrescar);
  monitor.ComoUsuario("RadioButtonCompletadas");
  medir("refill its last 500", refrescar);
  QStringList mil;
  for (int i = 1; i <= 1000; ++i) mil << QString::number(i * 40);
  medir("extract 1000 jobs", [&] {
    if (ExtraerOperaciones(mil).size() < 6000) qFatal("operations missing");
  });
  medir("extract their materials", [&] { (void)ExtraerMateriales(mil); });
}
