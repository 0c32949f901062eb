#include "admin/UnitMantenimiento.h"

#include "admin/admin.h"
#include "admin/datos_inicio.h"
#include "admin/tablas_programa.h"
#include "ui/controles.h"
#include "ui/elegir.h"

using namespace ui;

decltype(importar_articulos) importar_articulos;

namespace
{

const QString filtro = QStringLiteral("Delimited text (*.csv *.CSV *.txt);;All files (*)");
constexpr int codigos_mostrados = 40;
constexpr size_t rotulos_mostrados = 6;
constexpr int letras_mostradas = 400;

// Passwords leave the program in no file.
bool exportable(const ttabla_programa& tabla)
{
  return !tabla.local && tabla.relacion != &rus;
}

bool importable(const ttabla_programa& tabla)
{
  return exportable(tabla) && tabla.relacion != &rper;
}

QStringList descripciones(bool (*cual)(const ttabla_programa&))
{
  QStringList lista;
  for (const ttabla_programa& tabla : TablasPrograma())
    if (cual(tabla)) lista += tabla.descripcion();
  lista.sort(Qt::CaseInsensitive);
  return lista;
}

bool exportar(const ttabla_programa& tabla, const QString& archivo)
{
  bool ok;
  r_exportar_a_texto_delimitado(*tabla.relacion, archivo, 0, ";", ok);
  return ok;
}

// Of another table with the same headings: delivery notes would take the place of the invoices of their numbers.
QString tabla_parecida(const ttabla_programa& tabla, const QString& archivo)
{
  static const QRegularExpression numerado(QStringLiteral("\\W"));  // "al (1).csv"
  const QString nombre = QFileInfo(archivo).completeBaseName().section(numerado, 0, 0);
  for (const ttabla_programa& otra : TablasPrograma())
    if (&otra != &tabla && misma_clave(nombre, otra.nombre()) &&
        CabeceraDelimitada(*otra.relacion) == CabeceraDelimitada(*tabla.relacion))
      return otra.descripcion();
  return {};
}

// Why a file was not imported, as far as its first line tells.
QString motivo(const ttabla_programa& tabla, const TDetalleImportacion& detalle)
{
  if (detalle.letras_perdidas)
    return "\nIts accented letters are lost. Open the original in the spreadsheet as \"Western Europe "
           "(Windows-1252)\", and save it again.";
  if (detalle.rotulos_sin_parte.isEmpty() && !detalle.falta_clave) return {};
  QString desconocidos = detalle.rotulos_sin_parte.mid(0, codigos_mostrados).join(';');
  if (std::ranges::any_of(desconocidos, [](QChar letra) { return letra < u' ' && letra != u'\t'; }))
    return "\nIt is no text. Of a spreadsheet, save the sheet as CSV first.";
  if (desconocidos.size() > letras_mostradas) desconocidos = desconocidos.left(letras_mostradas) + " ...";
  const auto& partes = r_descriptor(*tabla.relacion)->partes;
  QStringList esperados;
  if (tabla.relacion == &rar)
    esperados = {"Código", "Coste Medio"};
  else if (tabla.relacion == &rop)
    esperados = {"Operación", "Coste Hora Prod."};
  else
    for (size_t i = 0; i < partes.size() && i < rotulos_mostrados; ++i) esperados += partes[i].nombre;
  return (detalle.rotulos_sin_parte.isEmpty() ? "\nIts first line lacks the heading that tells the records apart."
                                              : "\nUnknown headings in its first line: " + desconocidos + '.') +
         "\nExpected are names such as " + esperados.join(';') + ", separated by \";\".";
}

QString nota_tarifa()
{
  const QString nota =
      "Changes the named parts of existing records only. An empty cell leaves what is there, and so does a 0.";
  if (!medidas_usa && !medidas_pulgadas) return nota;
  return nota + " Costs are per kilogram or metre and sizes in centimetres, whatever the cards show.";
}

// What other windows keep of the tables is read again.
void datos_cambiados()
{
  FormPrincipal->CargarListas();
}

}

TFormMantenimiento::TFormMantenimiento() : TVentana("FormMantenimiento", "Import and Export")
{
  Componer(
      Fila{
          Columna{Grupo("GroupBoxTabla", "One table",
                        {ComboLista("ComboBoxTabla", descripciones(exportable), 30),
                         Fila{Boton("ButtonExportarTabla", "Export table ...", [this] { ExportarTabla(); }),
                              Boton("ButtonImportarTabla", "Import table ...", [this] { ImportarTabla(); }), Relleno()},
                         Parrafo("LabelNotaTabla",
                                 "The first line of an imported file names the parts. Records with a "
                                 "known key are replaced, others are added. Another stock of an article is taken "
                                 "for a count.")}),
                  Grupo("GroupBoxTarifa", "Price list",
                        {Fila{ComboLista("ComboBoxTarifa",
                                         {rar ? r_descriptor(rar)->descripcion : QString(),
                                          rop ? r_descriptor(rop)->descripcion : QString()},
                                         24),
                              Boton("ButtonTarifa", "Import price list ...", [this] { ImportarTarifa(); }), Relleno()},
                         Parrafo("LabelNotaTarifa", nota_tarifa())}),
                  Grupo("GroupBoxTodas", "All tables",
                        {Fila{Boton("ButtonExportarTodas", "Export all tables ...", [this] { ExportarTodas(); }),
                              Boton("ButtonIndices", "Rebuild indexes", [this] { RehacerIndices(); }), Relleno()}}),
                  Relleno()},
          Columna{Grupo("GroupBoxInstalacion", "Installation",
                        {Enlace("LabelCopias", "Backups ...", [] { EditarCopiasSeguridad(); }),
                         Enlace("LabelRed", "Network installation ...", [] { EditarInstalacionEnRed(); }),
                         Enlace("LabelOtraInstalacion", "Import from another installation ...",
                                [this] { ImportarInstalacion(); }),
                         Enlace("LabelEjemplo", "Install sample data", [this] { InstalarEjemplo(); })}),
                  Relleno()}},
      {BotonPrincipal("ButtonCerrar", "Close", [this] { accept(); })});
  for (const char* combo : {"ComboBoxTabla", "ComboBoxTarifa"}) ElCombo(combo)->setCurrentIndex(0);
  HabilitarSi("ButtonImportarTabla", [this] {
    const ttabla_programa* tabla = Tabla();
    return tabla && importable(*tabla) && TienePermiso(tarea::MAN, derecho::MODIFICAR);
  });
}

void TFormMantenimiento::Editar()
{
  if (!TienePermiso(tarea::MAN, derecho::LEER)) return;
  const bool modificar = TienePermiso(tarea::MAN, derecho::MODIFICAR);
  for (const char* control : {"ButtonTarifa", "ButtonIndices", "LabelOtraInstalacion", "LabelEjemplo"})
    Habilitar(control, modificar);
  AplicarReglas();
  MostrarModal();
}

const ttabla_programa* TFormMantenimiento::Tabla() const
{
  for (const ttabla_programa& tabla : TablasPrograma())
    if (tabla.descripcion() == Texto("ComboBoxTabla")) return &tabla;
  return nullptr;
}

void TFormMantenimiento::ExportarTodas()
{
  const QString carpeta = ElegirCarpeta(this, "Export all tables", {});
  if (carpeta.isEmpty()) return;
  const auto& tablas = TablasPrograma();
  QString fallida;
  for (size_t i = 0; i < tablas.size() && fallida.isEmpty(); ++i) {
    if (!exportable(tablas[i])) continue;
    h_espere(tablas[i].descripcion(), double(i + 1) / double(tablas.size()));
    const QString archivo = carpeta + '/' + tablas[i].nombre() + ".csv";
    if (!exportar(tablas[i], archivo)) fallida = archivo;
  }
  h_espere_out();
  h_mensaje_key(fallida.isEmpty() ? St(10215) : St(10213) + fallida + St(10214));
}

void TFormMantenimiento::ExportarTabla()
{
  const ttabla_programa* tabla = Tabla();
  if (!tabla) return;
  const QString archivo = ElegirArchivoNuevo(this, "Export table", tabla->nombre() + ".csv", filtro);
  if (archivo.isEmpty()) return;
  h_mensaje_key(exportar(*tabla, archivo) ? St(10215) : St(10213) + archivo + St(10214));
}

void TFormMantenimiento::ImportarTabla()
{
  if (const ttabla_programa* tabla = Tabla()) Importar(*tabla, IMPORTAR_NUEVOS_Y_EXISTENTES);
}

void TFormMantenimiento::ImportarTarifa()
{
  const trelacion* elegida = ElCombo("ComboBoxTarifa")->currentIndex() == 1 ? &rop : &rar;
  for (const ttabla_programa& tabla : TablasPrograma())
    if (tabla.relacion == elegida) Importar(tabla, IMPORTAR_SOLO_EXISTENTES);
}

void TFormMantenimiento::Importar(const ttabla_programa& tabla, int modo)
{
  const QString archivo = ElegirArchivo(this, "Import " + tabla.descripcion(), {}, filtro);
  if (archivo.isEmpty()) return;
  if (const QString otra = tabla_parecida(tabla, archivo);
      !otra.isEmpty() &&
      h_pregunta("Import table", "Import table",
                 QStringLiteral(
                     "This file is called like an export of \"%1\". They would take the place of the \"%2\" with the "
                     "same numbers. Do you want to leave everything as it is?")
                     .arg(otra, tabla.descripcion())))
    return;
  CursorEsperar();
  int escritos = 0;
  QStringList desconocidos;
  TDetalleImportacion detalle;
  bool ok;
  if (tabla.relacion == &rar && importar_articulos)
    importar_articulos(archivo, modo, escritos, desconocidos, ok, detalle);
  else
    ImportarPorNombres(*tabla.relacion, archivo, modo, escritos, desconocidos, ok, &detalle);
  h_espere_out();
  CursorNormal();
  if (!ok && escritos == 0) return h_mensaje_key("The file could not be imported: " + archivo + motivo(tabla, detalle));
  if (detalle.solo_vacia)
    return h_mensaje_key("Nothing has been imported: this table takes records from a file only while it is empty.");
  const qsizetype otros = desconocidos.size() - codigos_mostrados;
  h_mensaje_key(
      (modo == IMPORTAR_SOLO_EXISTENTES ? QString() : "Records added: " + QString::number(detalle.anadidos) + ". ") +
      St(12023) + QString::number(escritos - detalle.anadidos) +
      (desconocidos.isEmpty() ? St(12024) + '0'
                              : ". Not found or not taken: " + desconocidos.mid(0, codigos_mostrados).join("; ")) +
      (otros > 0 ? QStringLiteral(" and %1 more").arg(otros) : QString()) +
      (detalle.aviso.isEmpty() ? QString() : ".\n" + detalle.aviso));
  datos_cambiados();
}

void TFormMantenimiento::RehacerIndices()
{
  CursorEsperar();
  QStringList fallidas;
  for (const ttabla_programa& tabla : TablasPrograma()) {
    const TBloqueo bloqueo(*tabla.relacion);
    const auto progreso = [&](int porcentaje) { h_espere(tabla.descripcion(), porcentaje / 100.0); };
    bool rehechos, desmarcados;
    r_indice_rehacer(*tabla.relacion, progreso, rehechos);
    r_marcar_valores_off(*tabla.relacion, marca_bloqueo, {}, desmarcados);
    if (!rehechos || !desmarcados) fallidas += tabla.descripcion();
  }
  h_espere_out();
  CursorNormal();
  h_mensaje_key(fallidas.isEmpty() ? QString("The indexes have been rebuilt.")
                                   : "These indexes could not be rebuilt: " + fallidas.join(", "));
}

void TFormMantenimiento::InstalarEjemplo()
{
  if (!h_pregunta(St(12002), St(12002), "Add the records of the sample company? Your own records stay as they are."))
    return;
  CursorEsperar();
  bool ok;
  CargarEmpresaEjemplo(false, ok);
  CursorNormal();
  datos_cambiados();
}

void TFormMantenimiento::ImportarInstalacion()
{
  const QString carpeta = ElegirCarpeta(this, "Data folder of the other installation", {});
  if (carpeta.isEmpty()) return;
  bool ok;
  FormPrincipal->ImportarBaseDatosDesdeOtraVersion(carpeta, ok);
}

void AbrirMantenimiento()
{
  TFormMantenimiento().Editar();
}
