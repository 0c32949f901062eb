#include "purchasing/UnitArticulosLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/UnitPapelesEntradaStock.h"
#include "purchasing/stock.h"
#include "ui/interfaz.h"

using namespace ui;

TFormArticulosLista::TFormArticulosLista() : TVentanaLista("FormArticulosLista", "Other items", rar, tarea::AR)
{
  PonerFicha(&ficha_articulo);
  maximizada = true;
  textos.nombre = St(778);
  textos.nuevo = "Add a new article";
  textos.copiar = St(10384);
  textos.copiar_elegida = St(10383);
  textos.existentes = St(10379);
  textos.borrar_titulo = St(10381);
  textos.borrar_pregunta = St(10382);
  ListView->PonerColumnas({
      {"Código", "Article ID", 100},
      TColumna("Proveedor", "Supplier", 140).Desempata("Código"),
      {"Descripción", "Description", 220},
      TColumna("Unidad Medida", "Unit", 60).Desempata("Coste Medio"),
      {"Coste Medio", "Unit cost", 90, TColumna::NUMERO},
      {"Ultima Compra", "Costs date", 100},
  });
  // The first click shows the costs that were not renewed for longest.
  ListView->PonerCriterios("Ultima Compra", {[this](int fila) {
                             const QString texto = ListView->Texto(fila, "Ultima Compra");
                             return texto.isEmpty() ? 0 : texto_fecha_hora_a_date_time_interfaz(texto);
                           }});
  ComponerLista(
      BUSCAR | NUEVO | COPIAR | LISTAR | EXPORTAR,
      "Articles apart from the paper or print media: boxes, dies, inks, or any item whose cost is to be "
      "credited on a quote, and finished goods (produced).",
      {Boton("ButtonEntrada", "Entry ...", "almacen", [this] { ButtonEntradaClick(false); }),
       Boton("ButtonProduccion", St(833), "produccion", [this] { ButtonEntradaClick(true); }),
       EnlaceManual("LabelAyuda", "How to handle partial deliveries of a job", "ManualEntregasParciales.htm")});
  Control("ComboBoxBuscar")->setToolTip(St(10388));
}

// Every showing begins unsorted and, unless something was searched, with the table as it is.
bool TFormArticulosLista::Linea(const tvalor& valor, QStringList& celdas, int& estado) const
{
  return r_lvp_por_nombre(valor, rar, "Tipo Soporte").isEmpty() && TVentanaLista::Linea(valor, celdas, estado);
}

QString TFormArticulosLista::Celda(int columna, const tvalor& valor) const
{
  const QString texto = TVentanaLista::Celda(columna, valor), id = ListView->Columnas().at(columna).id;
  if (id == "Coste Medio") return CosteAInterfaz(texto, r_lvp_por_nombre(valor, rar, "Unidad Medida"));
  if (id == "Unidad Medida") return a_texto_unidad_medida_a_texto_interfaz(texto);
  return id == "Ultima Compra" ? texto_fecha_a_ddmmaa_interfaz(texto) : texto;
}

QStringList TFormArticulosLista::ElementosBusqueda() const
{
  return FormPrincipal->ListaNombresProveedores;
}

bool TFormArticulosLista::ConfirmarBorrado(int numero)
{
  if (!ArticuloEnPlantilla(ListView->IdSeleccionada())) return TVentanaLista::ConfirmarBorrado(numero);
  h_mensaje_key(St(10380));
  return false;
}

QString TFormArticulosLista::PerdidoAlBorrar()
{
  return AvisoBorrarArticulos({ListView->IdSeleccionada()});
}

void TFormArticulosLista::ListViewChange()
{
  TVentanaLista::ListViewChange();
  for (const char* accion : {"ButtonEntrada", "ButtonProduccion"})
    Habilitar(accion, ListView->NumeroSeleccionadas() == 1);
}

void TFormArticulosLista::ButtonEntradaClick(bool produccion)
{
  const QString codigo = ListView->IdSeleccionada();
  if (codigo.isEmpty() || !AbrirEntradaStock(area, codigo, produccion)) return;
  if (ApuntarPorParte(rar, clave, codigo)) ActualizarLineaSeleccionada();
}
