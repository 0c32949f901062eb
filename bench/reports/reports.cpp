// What 50,000 quotes and as many work orders answer: analysis and reporting over their list, and the management
// reports. From the click to the painted window.
#include "empresa.h"
#include "medir.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "reports/analysis/UnitInformesLista.h"
#include "reports/management/informes_gestion.h"
#include "reports/reports.h"
#include "ui/servicios.h"

namespace
{
void medir_opciones(TFormInformesLista& v)
{
  const auto medir = [&](const char* nombre, const std::function<void()>& trabajo) {
    comparar(nombre, 5, [&] { trabajo(), Pintar(v); }, {});
  };
  const auto informe = [&](const TInforme& i) {
    if (!v.Elegir(i)) qFatal("no such report");
  };
  const TInforme suma = TInforme::Suma("TOTAL NETO", "Cliente"), evolucion = TInforme::Evolucion("TOTAL NETO", "Fecha");
  medir("another sum", [&] {
    informe(TInforme::Suma("TOTAL NETO", "Producto"));
    informe(suma);
  });
  medir("sums and averages", [&] {
    informe(TInforme::SumasPromedios("Cliente"));
    informe(suma);
  });
  medir("evolution", [&] {
    informe(evolucion);
    informe(suma);
  });
  medir("distribution", [&] {
    informe(TInforme::Distribucion("TOTAL NETO"));
    informe(suma);
  });
  medir("only selected and back", [&] {
    v.ComoUsuario("RadioButtonSeleccionados");
    v.ComoUsuario("RadioButtonTodos");
  });
  informe(evolucion);
  medir("by days and by months", [&] {
    v.ComoUsuario("ComboBoxPeriodo", St(381));
    v.ComoUsuario("ComboBoxPeriodo", St(383));
  });
  medir("moving average", [&] { v.ComoUsuario("CheckBoxMediasMoviles"); });
  medir("resize", [&] {
    v.resize(v.width() ^ 64, v.height());
    QCoreApplication::processEvents();
  });
}

// Of the orders, the last thousand are not billed yet.
void medir_informes_gestion()
{
  CargarTablas({{"ot", &rot}, {"rec", &rrec}});
  LlenarOrdenes([](tvalor& ot, int numero) {
    const std::pair<const char*, QString> partes[] = {{"Estado", numero > 49000 ? "C" : "F"},
                                                      {"MARGEN", QString::number(numero % 90)},
                                                      {"Nº Hojas", "1250"},
                                                      {"Nº Kgs", "32,5"}};
    for (const auto& [parte, texto] : partes) r_evp_por_nombre(ot, rot, parte, texto);
  });

  const auto medir = [](const char* nombre, const std::function<void(const QString&)>& generar) {
    const QString listado = "iMedido";
    comparar(nombre, 5,
             [&] {
               MostrarInforme(listado, nombre, [&] {
                 generar(listado);
                 return true;
               });
             },
             {});
  };
  const TFiltroInforme todo, cliente{.parte = "Cliente", .valor = "Town Museum"},
      un_anno{.desde = QDate::currentDate().addYears(-1), .hasta = QDate::currentDate()};
  medir("results by customers", [&](const QString& l) { a_generar_informe_resultados(l, todo, false); });
  medir("results of a customer", [&](const QString& l) { a_generar_informe_resultados(l, cliente, true); });
  medir("paper of a year", [&](const QString& l) { a_generar_informe_papel(l, un_anno); });
  medir("accepted quotes",
        [&](const QString& l) { a_generar_informe_aceptacion_presupuestos(l, todo, "Cliente", true); });
  medir("accepted of a customer",
        [&](const QString& l) { a_generar_informe_aceptacion_presupuestos_detalle(l, cliente); });
  medir("risk of a customer", [&](const QString& l) { a_generar_informe_riesgo_cliente("4", l); });
}
}

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  CargarPresupuestos();
  TFormPresupuestosLista lista;
  lista.PonerTexto("ComboBoxBuscar", St(600));
  lista.Buscar(St(600));
  if (lista.ListView->Filas() < 40000) qFatal("rows missing");
  for (int i = 0; i < 1000; ++i) lista.ListView->Seleccionar(i * 20, i > 0);

  // A new window each time: nothing of an earlier opening helps.
  std::unique_ptr<TFormInformesLista> ventana;
  servicios_ventanas.analizar = [&](TLista& l, const TAnalisis& analisis, const TAperturaAnalisis& apertura) {
    ventana = std::make_unique<TFormInformesLista>();
    ventana->resize(1280, 720);
    ventana->Abrir(l, analisis, apertura);
  };
  comparar("open on the first report", 5, [&] { lista.AbrirAnalisis(); }, {});

  const auto cerrar = TVentana::al_mostrar_modal;
  TVentana::al_mostrar_modal = [&](TVentana& v) {
    cerrar(v);
    medir_opciones(*ventana);
    return false;
  };
  lista.AbrirAnalisis();

  TVentana::al_mostrar_modal = cerrar;
  medir_informes_gestion();
}
