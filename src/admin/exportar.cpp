#include "admin/UnitExportarListViewConfigurar.h"
#include "admin/listas.h"
#include "admin/textos_listado.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/interfaz.h"

namespace
{

QString seccion(const QString& nombre)
{
  return QStringLiteral("EXPORTACION_") + nombre;
}

// The columns in the order stored for lists of this name: unknown ones are dropped, new ones follow, ticked.
TExportacion leer_exportacion(const TLista* lista, const QString& nombre, bool recordada)
{
  QStringList titulos;
  for (int columna : ColumnasVisibles(lista)) titulos += lista->Columnas()[columna].titulo;
  TExportacion e;
  if (recordada && ExisteSeccionConfiguracionLocal(seccion(nombre))) {
    const auto leer = [&](const QString& clave) { return LeerVariableConfiguracionLocal(seccion(nombre), clave, {}); };
    for (int i = 1;; ++i) {
      const QString titulo = leer(QStringLiteral("COLUMNA_%1").arg(i));
      if (titulo.isEmpty()) break;
      if (titulos.removeOne(titulo))
        e.columnas += {titulo, SiNo_a_boolean(leer(QStringLiteral("COLUMNA_CHECKED_%1").arg(i)))};
    }
    e.incluir_nombres = LeerVariableConfiguracionBooleanLocal(
        seccion(nombre), QStringLiteral("INCLUIR_NOMBRES_COLUMNAS"), QStringLiteral("S"));
  }
  for (const QString& titulo : std::as_const(titulos)) e.columnas += {titulo, true};
  e.solo_seleccionados = lista->NumeroSeleccionadas() > 1;
  return e;
}

void recordar_exportacion(const QString& nombre, const TExportacion& e)
{
  const TBloqueo bloqueo(rcf);
  const TEscriturasJuntas juntas;
  BorrarSeccionConfiguracionLocal(seccion(nombre));
  for (int i = 0; i < e.columnas.size(); ++i) {
    EscribirVariableConfiguracionLocal(seccion(nombre), QStringLiteral("COLUMNA_%1").arg(i + 1), e.columnas[i].titulo);
    EscribirVariableConfiguracionBooleanLocal(seccion(nombre), QStringLiteral("COLUMNA_CHECKED_%1").arg(i + 1),
                                              e.columnas[i].incluida);
  }
  EscribirVariableConfiguracionBooleanLocal(seccion(nombre), QStringLiteral("INCLUIR_NOMBRES_COLUMNAS"),
                                            e.incluir_nombres);
}

QByteArray linea_delimitada(const QStringList& campos, QChar separador)
{
  QStringList entrecomillados;
  for (const QString& campo : campos)
    entrecomillados += u'"' + QString(campo).replace(u'"', QStringLiteral("\"\"")) + u'"';
  return TextoABytes(entrecomillados.join(separador)) + "\r\n";
}

bool escribir_archivo(const QString& archivo, const TLista* lista, const TExportacion& e)
{
  QList<int> columnas;
  QStringList titulos;
  for (const auto& exportada : e.columnas) {
    if (!exportada.incluida) continue;
    const auto& todas = lista->Columnas();
    const auto columna = std::ranges::find(todas, exportada.titulo, &TColumna::titulo);
    if (columna == todas.end()) continue;
    columnas += int(columna - todas.begin());
    titulos += exportada.titulo;
  }
  return ReemplazarArchivo(archivo, [&](QIODevice& salida) {
    bool escrito = !e.incluir_nombres || salida.write(linea_delimitada(titulos, e.separador)) >= 0;
    for (int fila : FilasListado(lista, e.solo_seleccionados)) {
      QStringList campos;
      for (int columna : std::as_const(columnas)) campos += lista->Texto(fila, columna);
      escrito = escrito && salida.write(linea_delimitada(campos, e.separador)) >= 0;
    }
    return escrito;
  });
}

void copiar_correos(const TLista* lista, bool clientes, bool solo_seleccionados)
{
  const bool hay = ExportarMailsClientesProveedores(lista, clientes, solo_seleccionados) > 0;
  h_mensaje_key(hay ? St(1108) : QStringLiteral("There are no e-mail addresses in these tabs."));
}

}

void ExportarListView(TLista* lista, const QString& nombre, int opciones, bool& ok)
{
  ok = false;
  const bool recordada = !(opciones & opcion_listado::INFORME);
  TFormExportarListViewConfigurar dialogo(lista, opciones, leer_exportacion(lista, nombre, recordada));
  if (!dialogo.MostrarModal()) return;
  const TExportacion exportacion = dialogo.Exportacion();
  if (dialogo.solo_correos)
    return copiar_correos(lista, opciones & opcion_listado::CORREO_CLIENTES, exportacion.solo_seleccionados);
  if (recordada) recordar_exportacion(nombre, exportacion);

  const QString propuesto =
      QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + u'/' + St(788) + QStringLiteral(".CSV");
  const QString archivo = ElegirArchivoNuevo(lista, QStringLiteral("Export data"), propuesto,
                                             QStringLiteral("CSV (*.CSV *.csv);;All files (*)"));
  if (archivo.isEmpty()) return;
  ok = escribir_archivo(archivo, lista, exportacion);
  mensaje_sin_secuencia = true;
  h_mensaje_key(ok ? St(10215) : St(10213) + archivo + St(10214));
}
