// The quote list of a company with 50,000 quotes: what a user waits for. The window is shown where no one sees it.
#include "empresa.h"
#include "medir.h"
#include "quotes/list/UnitPresupuestosLista.h"

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  CargarPresupuestos();

  TFormPresupuestosLista lista;
  lista.resize(1280, 720);
  lista.ListView->setFocus();
  const auto medir = [&](const char* nombre, const std::function<void()>& trabajo, int rondas = 5) {
    comparar(nombre, rondas, [&] { trabajo(), Pintar(lista); }, {});
  };
  const auto buscar = [&](const QString& texto, bool rapida = true) {
    lista.Marcar("CheckBoxBusquedaRapida", rapida);
    lista.PonerTexto("ComboBoxBuscar", texto);
    lista.Buscar(texto);
  };

  medir("open on the last quotes", [&] {
    lista.Cargada = false;
    lista.MostrarModal();
  });
  lista.show();
  medir("show all 50000", [&] { buscar(St(600)); });
  buscar(St(600));
  if (lista.ListView->Filas() < 40000) qFatal("rows missing");
  for (const char* columna : {"Número", "Fecha", "Cliente", "Trabajo", "TOTAL NETO", "% PRF."})
    medir(qPrintable(QString("sort by %1").arg(lista.ListView->Columnas().at(lista.ListView->Columna(columna)).titulo)),
          [&] { lista.ListView->Ordenar(columna); });
  medir("select all", [&] {
    lista.ListView->clearSelection();
    lista.ListView->SeleccionarTodas();
  });
  medir("select one", [&] { lista.ListView->Seleccionar(25000); });
  medir("update a row", [&] { lista.ActualizarLineaSeleccionada(); });
  medir("search a number", [&] { buscar("25000"); });
  medir("express search", [&] {
    buscar("annual theatre");
    if (lista.ListView->Filas() == 0) qFatal("nothing found");
  });
  medir("search everything", [&] { buscar("annual theatre", false); });
  medir("search with a number", [&] { buscar("brochure 32", false); });
  buscar(St(600));
  comparar("delete 1000", 1,
           [&] {
             for (int i = 0; i < 1000; i++) lista.ListView->Seleccionar(i * 20, i > 0);
             dialogos_sin_ventanas.respuestas = {true, true};
             lista.ButtonBorrarClick();
           },
           {});
  if (lista.ListView->NumeroSeleccionadas() > 0) qFatal("not deleted");
  lista.hide();
}
