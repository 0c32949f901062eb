#include "production/UnitConfiguracionProduccion.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/captura.h"
#include "tables/relacion.h"
#include "ui/servicios.h"

using namespace ui;

namespace
{
const QString FRECUENCIA = QStringLiteral("FRECUENCIA_MONITOR");

QString archivo_tipos()
{
  return path_servidor + "TiposIncidencias.tu";
}

QStringList lineas(const QString& texto)
{
  QStringList todas = QString(texto).remove(u'\r').split(u'\n');
  if (todas.last().isEmpty()) todas.removeLast();
  return todas;
}

// Not there: the built-in ones serve. There and unreadable is an error.
bool leer_tipos(QStringList& tipos, bool& hay)
{
  hay = PresenciaEnDisco(archivo_tipos()) != TPresencia::NO_ESTA;
  QFile archivo(RutaEscritura(archivo_tipos()));
  if (!hay) return true;
  if (!archivo.open(QIODevice::ReadOnly)) return false;
  tipos = lineas(BytesATexto(archivo.readAll()));
  return archivo.error() == QFileDevice::NoError;
}
}

QStringList TiposIncidencias()
{
  QStringList tipos;
  bool hay;
  if (leer_tipos(tipos, hay) && hay) return tipos;
  return {"Breakdown / Repair", "Lack of material", "Lack of customer OK", "Other"};
}

int MinutosMonitor()
{
  const QString minutos = var_read_local("config.cfg", FRECUENCIA);
  return textoae(minutos) >= 1 ? textoae(minutos) : 5;
}

TFormConfiguracionProduccion::TFormConfiguracionProduccion(bool pagina_monitor)
    : TVentana("FormConfiguracionProduccion", "Production configuration")
{
  Componer(
      Columna{
          Parrafo("LabelExplicacion2",
                  "To install data collection sites in the shop floor, open \"Import and "
                  "Export\" > \"Network installation ...\"."),
          Pestanas("PageControl",
                   {{"TabSheetTiposIncidencias", "Types of incidents",
                     Columna{"Write a incident type per line. It is recommended to set between 4 and 20 types:",
                             Estirar(Memo("MemoTiposIncidencias"))}},
                    {"TabSheetMonitorProduccion", "Produccion monitor ",
                     Columna{Formulario{{"Update every:",
                                         ComboLista("ComboBoxFrecuencia", {"1", "2", "5", "10", "20", "30", "60"}, 6),
                                         "minute(s)"}},
                             Relleno()}}})},
      {Boton("ButtonCancelar", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] {
         if (ComprobarEscrito() && Escribir()) accept();
       })});
  Leer();
  Habilitar("ButtonAceptar", TienePermiso(tarea::CF, derecho::MODIFICAR));
  Foco(pagina_monitor ? "ComboBoxFrecuencia" : "MemoTiposIncidencias");
}

void TFormConfiguracionProduccion::Leer()
{
  QStringList tipos;
  bool hay;
  Habilitar("MemoTiposIncidencias", leer_tipos(tipos, hay));
  m_tipos.Poner(*this, "MemoTiposIncidencias", tipos.join(u'\n'));
  const QString minutos = enteroat(MinutosMonitor());
  auto* frecuencia = Control<QComboBox>("ComboBoxFrecuencia");
  if (frecuencia->findText(minutos) < 0) frecuencia->addItem(minutos);
  PonerTexto("ComboBoxFrecuencia", minutos);
}

bool TFormConfiguracionProduccion::Escribir()
{
  // Left empty where there was no file, the operators keep the built-in types.
  if (m_tipos.Cambiado()) {
    const QString texto = Texto("MemoTiposIncidencias");
    QStringList ahora;
    bool hay;
    if (!leer_tipos(ahora, hay)) {
      h_mensaje_key("The types of incidents could not be saved.");
      return false;
    }
    if (!m_tipos.Comprobar(ahora.join(u'\n'))) return false;
    const TBloqueo bloqueo(rcf);
    QByteArray bytes;
    for (const QString& linea : lineas(texto + u'\n')) bytes += TextoABytes(linea) + "\r\n";
    if (!ReemplazarArchivo(archivo_tipos(), texto.isEmpty() ? QByteArray() : bytes)) {
      h_mensaje_key("The types of incidents could not be saved.");
      return false;
    }
  }
  TEscriturasJuntas juntas;
  var_write_local("config.cfg", FRECUENCIA, Texto("ComboBoxFrecuencia"));
  if (juntas.Terminar()) return true;
  h_mensaje_key(St(12013) + QFileInfo(RutaEscritura("config.cfg")).path());
  return false;
}

void ConfigurarProduccion(bool pagina_monitor)
{
  if (PermisoVentana(tarea::CF, derecho::LEER)) TFormConfiguracionProduccion(pagina_monitor).MostrarModal();
}
