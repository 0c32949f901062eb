#include "costing_data/UnitMaquinasLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/pru.h"

using namespace ui;

TFormMaquinasLista::TFormMaquinasLista()
    : TVentanaLista("FormMaquinasLista", "Printing machinery", rop, tarea::MA, "Operación")
{
  PonerFicha(&m_ficha);
  textos.nombre = St(774);
  textos.nuevo = "Add a new machine";
  textos.copiar = St(10869);
  textos.copiar_elegida = St(10868);
  textos.existentes = "Printing machines available in the company:";
  textos.borrar_titulo = St(10866);
  textos.borrar_pregunta = St(10867);
  textos.opciones_listado = opcion_listado::FEMENINO;
  ListView->PonerColumnas({
      {"Operación", "Machine ID", 110},
      {"Descripción", "Manufacturer and model", 300},
      {"Caracteristicas 2", "Maximum size", 110},
      {"Conf. Cuerpos", "Colors", 70},
      {"Fecha Costes", "Costs date", 90, TColumna::FECHA},
  });
  ListView->PonerSeleccion(TLista::UNA);
  ListView->PonerOrdenable(false);
  ComponerLista(
      NUEVO | COPIAR | LISTAR, {},
      {Enlace("LabelUsuarios", "Configure operators / users", "usuario",
              [] { FormPrincipal->AbrirEnlace("LabelUsuarios"); }),
       Enlace("LabelConfiguracion", "Configure currency and options", "ajustes", [] { EditarConfiguracion(); })});
}

// The table holds the operations before and after printing too.
bool TFormMaquinasLista::Linea(const tvalor& valor, QStringList& celdas, int& estado) const
{
  return leer_en_parte(valor, rop, "Atributos:I") == "S" && TVentanaLista::Linea(valor, celdas, estado);
}

QString TFormMaquinasLista::Celda(int columna, const tvalor& valor) const
{
  if (ListView->Columnas().at(columna).id != "Caracteristicas 2") return TVentanaLista::Celda(columna, valor);
  const QString medida = leer_en_parte(valor, rop, "Caracteristicas 2(dma)");
  const bool solo_ancho = tipo_prensa(r_lvp_por_nombre(valor, rop, "Tipo Maquina")).es(TTipoPrensa::PLOTTER);
  return FormatoAInterfaz(solo_ancho ? AltoFormato(medida) : medida);
}

void AbrirMaquinasLista()
{
  TFormMaquinasLista lista;
  lista.MostrarModal();
}
