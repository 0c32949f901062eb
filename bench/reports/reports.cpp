// Analysis and reporting over a list of 50,000 quotes: from the click to the painted window.
#include "empresa.h"
#include "medir.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "reports/analysis/UnitInformesLista.h"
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
}
