#include "costing_data/UnitPlantillasLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"

TFormPlantillasLista::TFormPlantillasLista()
    : TVentanaLista("FormPlantillasLista", "Defining operations templates", rti, tarea::TI, "Tipo")
{
  PonerFicha(&m_ficha);
  partes_busqueda = "Tipo/Descripcion";
  textos.nombre = St(784);
  textos.nuevo = "Add a new operations template";
  textos.copiar = St(11112);
  textos.copiar_elegida = St(11111);
  textos.existentes = St(11110);
  textos.borrar_titulo = St(11116);
  textos.borrar_pregunta = St(11117);
  textos.borrar_varios_titulo = St(11113);
  textos.borrar_varios[1] = St(11114);
  textos.borrar_seguro[1] = St(11115);
  textos.borrando = St(11118);
  textos.opciones_listado = opcion_listado::FEMENINO;
  ListView->PonerColumnas({
      {"Tipo", "Template ID", 120},
      TColumna("Descripcion", "Description", 240).Desempata("Tipo"),
      {"Operaciones", "Operations", 480},
  });
  ListView->conserva_sentido = true;
  ComponerLista(BUSCAR | NUEVO | COPIAR | LISTAR, {});
}

QString TFormPlantillasLista::Celda(int columna, const tvalor& valor) const
{
  if (ListView->Columnas().at(columna).id != "Operaciones") return TVentanaLista::Celda(columna, valor);
  apuntar_sin_reintento = true;
  const TRegistro lineas(rti2, "Tipo", r_lvp_por_nombre(valor, rti, "Tipo"));
  QStringList operaciones;
  for (int i = 1; i <= 15; i++) operaciones << lineas.texto(Num("Operacion ", i));
  operaciones.removeAll(QString());
  return operaciones.join(u' ');
}

QString TFormPlantillasLista::MotivoDeQuedarse() const
{
  if (!misma_clave(TRegistro::apuntado(rti).texto("Tipo"), "GENERAL")) return {};
  return "The template GENERAL cannot be deleted: new jobs begin with its operations.";
}

// Deleting several templates leaves their lines behind, where a later template of the same ID would find them.
void TFormPlantillasLista::Borradas(const QStringList& codigos)
{
  const TBloqueo bloqueo(rti2);
  for (const QString& codigo : codigos) {
    apuntar_sin_reintento = true;
    if (!ApuntarPorParte(rti2, "Tipo", codigo)) continue;
    bool ok;
    r_eliminar_valor_apuntado(rti2, ok);
    if (!ok) d_track("Eve borrar lineas plantilla " + codigo);
  }
}

void AbrirPlantillasLista()
{
  TFormPlantillasLista lista;
  lista.MostrarModal();
}
