// The list of work orders of a company with 50,000 of them; its lines are those of the quote list.
#include <QApplication>

#include "admin/admin.h"
#include "medir.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/production.h"
#include "support/presupuestos.h"
#include "ui/estilo.h"

namespace
{
void llenar()
{
  const std::pair<const char*, trelacion*> tablas[] = {{"pr1", &rpr1}, {"pr2", &rpr2}, {"ot", &rot},   {"ot2", &rot2},
                                                       {"cl", &rcl},   {"cf", &rcf},   {"op", &rop},   {"ar", &rar},
                                                       {"arm", &rarm}, {"pt", &rpt},   {"pth", &rpth}, {"pe", &rpe},
                                                       {"pr", &rpr},   {"ca", &rca},   {"sl", &rsl},   {"gp", &rgp}};
  for (const auto& [nombre, relacion] : tablas) {
    bool ok = false;
    r_cargar(*relacion, nombre, ok);
    if (!ok) qFatal("%s", nombre);
  }
  TEmpresaConPresupuestos::Llenar(50000);
  r_rewrite(rot);
  r_rewrite(rot2);
  int numero = 0;
  Recorrer(rpr1, [&](const tvalor& v) {
    tvalor ot, detalle;
    bool ok;
    r_copiar_valor_partes_por_nombres(ot, v, rot, rpr1, ok);
    r_evp_por_nombre(ot, rot, "Nº OT", QString::number(++numero));
    r_evp_por_nombre(ot, rot, "Estado", QString("ARCLF").mid(numero % 5, 1));
    r_evp_por_nombre(detalle, rot2, "Nº OT", QString::number(numero));
    r_anadir_valor(rot, ot, ok);
    r_anadir_valor(rot2, detalle, ok);
  });
  for (const trelacion r : {rot, rot2}) {
    bool ok;
    r_close(r);
    r_indice_rehacer(r, {}, ok);
  }
  bloqueos_activos = marcas_bloqueo_activas = true;
}
}

int main(int argc, char** argv)
{
  QTemporaryDir carpeta;
  qputenv("QUORVEX_PUESTO", carpeta.path().toUtf8());
  qputenv("QUORVEX_RECURSOS", QUORVEX_SOURCE_RESOURCES);
  QDir::setCurrent(carpeta.path());
  QApplication programa(argc, argv);
  inicializar_txt();
  AplicarEstilo(programa);
  llenar();

  TFormOrdenesTrabajoLista lista;
  lista.resize(1280, 720);
  TVentana::al_mostrar_modal = [](TVentana& v) {
    v.setWindowModality(Qt::NonModal);
    v.show();
    QCoreApplication::processEvents();
    return false;
  };
  const auto medir = [&](const char* nombre, const std::function<void()>& trabajo) {
    comparar(nombre, 5, [&] { trabajo(), lista.repaint(), QCoreApplication::processEvents(); }, {});
  };
  const auto buscar = [&](const QString& texto) {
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
    QStringList ninguna;
    if (CompletarOT(QString::number(ot += 5)) != TResultadoOT::HECHO) qFatal("not completed: %d", ot);
  });
}
