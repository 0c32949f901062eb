#include "purchasing/ventanas_almacen.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"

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

// A pack of paper holds sheets, also when these are counted by their weight.
QString TextoLote(const TRegistro& articulo)
{
  const QString unidad = articulo.texto("Unidad Medida"), lote = LoteAInterfaz(articulo.texto("Lote"), unidad);
  if (lote.isEmpty()) return {};
  const QString de_que = KgsPorResma(articulo.valor) > 0 ? minusculas(St(861))
                         : CuentanIgual(unidad, "M/L")   ? plural(a_texto_unidad_medida_a_texto_interfaz(unidad))
                                                         : QString();
  return (St(882) + u' ' + lote + u' ' + de_que).trimmed();
}

QLabel* LoteArticulo(const TRegistro& articulo)
{
  return ui::Etiqueta("LabelLote", TextoLote(articulo));
}

int LargoComentario()
{
  return usuario_actual.isEmpty() ? 50 : std::max(10, 48 - int(usuario_actual.size()));
}
