#include "costing_data/UnitProductosLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"

TFormProductosLista::TFormProductosLista()
    : TVentanaLista("FormProductosLista", "Product Definition", rpro, tarea::PRO, "Codigo")
{
  PonerFicha(&m_ficha);
  partes_busqueda = "Codigo/Descripcion/Plantilla";
  textos.nombre = St(783);
  textos.nuevo = "Add new product";
  textos.copiar = St(11321);
  textos.copiar_elegida = St(11320);
  textos.existentes = St(11319);
  textos.borrar_titulo = St(11326);
  textos.borrar_pregunta = St(11327);
  textos.borrar_varios_titulo = St(11322);
  textos.borrar_varios[1] = St(11323);
  textos.borrar_seguro[1] = St(11325);
  textos.borrando = St(11328);
  ListView->PonerColumnas({
      {"Codigo", "Product ID", 120},
      TColumna("Descripcion", "Description", 280).Desempata("Codigo"),
      TColumna("Plantilla", "Template operations", 150).Desempata("Codigo"),
      {"Fecha Alta", "Date added", 90, TColumna::FECHA},
  });
  ComponerLista(BUSCAR | NUEVO | COPIAR | LISTAR, {});
}

QStringList TFormProductosLista::ElementosBusqueda() const
{
  return ListaValoresParte(rti, "Tipo", true, 0, true, false);
}

void AbrirProductosLista()
{
  TFormProductosLista lista;
  lista.MostrarModal();
}
