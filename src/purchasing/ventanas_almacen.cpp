#include "purchasing/ventanas_almacen.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"

TRegistro ArticuloParaMover(int area, const QString& codigo)
{
  const TRegistro ninguno(rar, "Código", {});
  if (!TienePermiso(area, derecho::CREAR)) return ninguno;
  const TRegistro articulo(rar, "Código", codigo);
  if (!articulo) {
    h_mensaje_key(St(10120) + ": " + codigo + u'.');
    return ninguno;
  }
  const bool papel = !articulo.texto("Tipo Soporte").isEmpty();
  if (TienePermiso(papel ? tarea::PA : tarea::AR, derecho::MODIFICAR)) return articulo;
  h_mensaje_key(St(10217));  // that refusal is a silent one
  return ninguno;
}

QLabel* RotuloArticulo(const TRegistro& articulo)
{
  const QString descripcion = articulo.texto("Tipo Soporte").isEmpty()
                                  ? articulo.texto("Descripción")
                                  : descripcion_articulo_soporte(rar, articulo.valor);
  return ui::Titulo("LabelArticulo", St(834) + u' ' + articulo.texto("Código") + " - " + descripcion);
}

QLabel* LoteArticulo(const TRegistro& articulo)
{
  const QString lote = articulo.texto("Lote");
  return ui::Etiqueta("LabelLote", lote.isEmpty() ? QString() : St(882) + u' ' + lote);
}

int LargoComentario()
{
  return usuario_actual.isEmpty() ? 50 : std::max(10, 48 - int(usuario_actual.size()));
}
