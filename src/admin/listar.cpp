#include "admin/UnitListarListView.h"
#include "admin/listado_impreso.h"
#include "admin/listas.h"
#include "admin/textos_listado.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/impresora.h"
#include "ui/servicios.h"

namespace
{

constexpr int ancho_apaisado = 700;  // pixels of columns on screen from which the sheet is turned

void recordar(const TOpcionesListado& o)
{
  const QString seccion = QStringLiteral("LISTADOS");
  const auto poner = [&](const QString& clave, const QString& valor) {
    if (LeerVariableConfiguracion(seccion, clave, {}) == valor) return;
    const TBloqueo bloqueo(rcf);
    EscribirVariableConfiguracion(seccion, clave, valor);
  };
  poner(QStringLiteral("ORIENTACION"), QStringLiteral("AVH").mid(o.orientacion, 1));
  poner(QStringLiteral("TAMANO_LETRA"), QString::number(o.letra));
}

QString titulo(const QString& nombre, const QString& subtitulo, int opciones)
{
  QString t = opciones & opcion_listado::INFORME ? nombre : St(701) + minusculas(nombre);
  if (!subtitulo.isEmpty()) t += QStringLiteral(" - ") + subtitulo;
  if (opciones & opcion_listado::SELECCION) t += QStringLiteral(" (%1)").arg(St(318));
  return t;
}

bool apaisado(const TLista* lista, TOpcionesListado::TOrientacion orientacion)
{
  if (orientacion != TOpcionesListado::AUTOMATICA) return orientacion == TOpcionesListado::HORIZONTAL;
  int ancho = 0;
  for (int columna : ColumnasVisibles(lista)) ancho += lista->Columnas()[columna].ancho;
  return ancho > ancho_apaisado;
}

bool imprimir(const TLista* lista, TListadoImpreso& listado, const TOpcionesListado& elegido)
{
  const QList<int> columnas = ColumnasVisibles(lista), filas = FilasListado(lista, elegido.solo_seleccionados);
  for (int columna : columnas) {
    const TColumna& c = lista->Columnas()[columna];
    listado.columnas +=
        {c.titulo, lista->columnWidth(columna), c.tipo == TColumna::NUMERO || c.tipo == TColumna::ENTERO};
  }
  listado.filas = int(filas.size());
  listado.celda = [&](int fila, int columna) { return lista->Texto(filas[fila], columnas[columna]); };
  return ImprimirListado(listado, apaisado(lista, elegido.orientacion));
}

}

void ListarListView(TLista* lista, const TListado& pedido, bool& ok)
{
  ok = false;
  TFormListarListView dialogo(lista, pedido.nombre, pedido.opciones);
  if (!dialogo.MostrarModal()) return;
  const TOpcionesListado elegido = dialogo.Opciones();
  recordar(elegido);

  TListadoImpreso listado;
  listado.titulo = titulo(pedido.nombre, pedido.subtitulo, pedido.opciones);
  if (elegido.explicacion) listado.explicacion = pedido.explicacion;
  if (elegido.total)
    listado.totales = pedido.totales_de ? pedido.totales_de(elegido.solo_seleccionados) : pedido.totales;
  if (elegido.grafico) listado.grafico = pedido.grafico;
  listado.letra = elegido.letra;
  if (!PrepararImpresora(lista, listado.titulo)) return;
  CursorEsperar();
  ok = imprimir(lista, listado, elegido);
  CursorNormal();
}

bool ImprimirListView(const TLista* lista, const QString& titulo, const QString& totales)
{
  TListadoImpreso listado;
  listado.titulo = titulo;
  listado.totales = totales;
  return imprimir(lista, listado, {});
}
