// A store with 20,000 articles, 200,000 movements and 5,000 purchase orders: what the storeman waits for.
#include "lista.h"
#include "puesto.h"
#include "purchasing/UnitPapelesLista.h"
#include "purchasing/UnitPedidosLista.h"
#include "purchasing/pasado.h"

namespace
{
constexpr int articulos = 20000, movimientos = 200000, pedidos = 5000, lineas = 80;

using TPartes = std::vector<std::pair<const char*, QString>>;
void anadir(trelacion r, const TPartes& partes)
{
  tvalor v;
  bool ok;
  for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, r, parte, texto);
  r_write_valor(r, v, ok);
}
void cerrar(trelacion r)
{
  bool ok;
  r_close(r);
  r_indice_rehacer(r, {}, ok);
}

QString articulo(int n)
{
  return "PAPER-" + QString::number(n);
}

void llenar()
{
  CargarTablas({{"ar", &rar},
                {"arm", &rarm},
                {"pe", &rpe},
                {"pa", &rpa},
                {"pr", &rpr},
                {"cl", &rcl},
                {"ot", &rot},
                {"fp", &rfp},
                {"ba", &rba},
                {"gp", &rgp},
                {"cf", &rcf},
                {"ti", &rti},
                {"us", &rus}});
  for (const trelacion r : {rpr, rar, rarm, rpe}) r_rewrite(r);
  anadir(rpr, {{"Código", "1"}, {"Nombre", "Riverside Paper"}});
  cerrar(rpr);
  for (int n = 0; n < articulos; ++n)
    anadir(rar, {{"Código", articulo(n)},
                 {"Tipo Soporte", "Offset"},
                 {"Gramaje", "80"},
                 {"Dim. Soporte", "70x100"},
                 {"Cód. Proveedor", "1"},
                 {"Proveedor", "Riverside Paper"},
                 {"Unidad Medida", "KG"},
                 {"Stock", "500"},
                 {"Coste Medio", "1.05"},
                 {"Ultimo Coste", "1.05"}});
  cerrar(rar);
  // Two years, up to yesterday
  const QDate hoy = QDate::currentDate();
  for (int n = 0; n < movimientos; ++n)
    anadir(rarm, {{"Codigo", articulo(n % articulos)},
                  {"Fecha", hoy.addDays(-730 + n / (movimientos / 729)).toString("d/M/yyyy") + " 10:30"},
                  {"Tipo", n % 3 ? "I" : "C"},
                  {"Cantidad", n % 3 ? "-50" : "100"},
                  {"Stock", QString::number(400 + n % 7 * 20)},
                  {"Ultimo Coste", "1.05"},
                  {"Coste Medio", "1.04"},
                  {"Precio Venta", "1.5"}});
  cerrar(rarm);
  for (int n = 1; n <= pedidos; ++n) {
    TPartes partes{{"Código", QString::number(n)},          {"Codigo Proveedor", "1"},
                   {"Nombre Proveedor", "Riverside Paper"}, {"Fecha Pedido", "1/12/2026"},
                   {"Importe Total", QString::number(n)},   {"Estado", n <= 20 ? "L" : "G"}};
    // The first ones are to be received, with all their lines.
    QList<QByteArray> nombres;  // alive until they are written
    for (int i = 1; i <= (n <= 20 ? lineas : 3); ++i) {
      const auto poner = [&](const char* parte, const QString& texto) {
        nombres << parte + QByteArray::number(i);
        partes.emplace_back(nombres.last().constData(), texto);
      };
      poner("Codigo Articulo ", articulo(n <= 20 ? n * lineas + i : n * 3 + i));
      poner("Cantidad Pedida ", "100");
      poner("Precio ", "1.20");
    }
    anadir(rpe, partes);
  }
  cerrar(rpe);
}
}

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  llenar();
  {
    TFormPedidosLista lista;
    TListaMedida medida(lista);
    medida.Empezar(pedidos, {"Código", "Fecha Pedido", "Nombre Proveedor", "Importe Total", "p_diferencia"});
    medida.Encontrar("express search", "riverside 2500");
    medida.Encontrar("search everything", "paper-2500", false);
  }
  bool ok;
  TFormPapelesLista papeles;
  comparar("papers list", 3, [&] { papeles.RellenarLista(ok); }, {});
  TVentana::al_mostrar_modal = [](TVentana& comparacion) {
    comparacion.PonerTexto("DateTimePickerFecha", QDate::currentDate().addDays(-365).toString("d/M/yyyy"));
    comparacion.ComoUsuario("ButtonAceptar");
    return true;
  };
  comparar("papers list compared", 3, [&] { papeles.ComoUsuario("LabelCompararInventario"); }, {});
  comparar("evolution of the inventory", 3,
           [] {
             const auto todos = [](const QString&) { return true; };
             if (TPasado().Evolucion(todos, 0, tiempo_sistema_n_minutos()).size() < 730) qFatal("too short");
           },
           {});
  int pedido = 0;
  comparar("receiving 80 lines", 5,
           [&] {
             if (CompletarPedido(QString::number(++pedido), true) != TResultadoDocumento::HECHO) qFatal("not received");
           },
           {});
  return 0;
}
