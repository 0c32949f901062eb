#include "admin/traslado.h"

#include <filesystem>

#include "admin/tablas_programa.h"

namespace
{

// Stands in a folder until all data have come there.
const QString a_medias = "/traslado.parcial";
const QString ajustes = "/config.cfg", primera_tabla = "/cl.dft";

// A stick that was pulled out, or a network disk that is away, leaves an empty folder: nothing is missing there.
void asegurar_origen(const QString& origen)
{
  if (!EstaEnDisco(origen + ajustes) && !EstaEnDisco(origen + primera_tabla)) throw ErrorES(St(901) + ": " + origen);
}

bool tiene(const QString& origen, const QString& nombre)
{
  if (EstaEnDisco(origen + nombre)) return true;
  asegurar_origen(origen);
  return EstaEnDisco(origen + nombre);  // it may have been away just then
}

bool copiar(const QString& origen, const QString& destino)
{
  // What stands there already is replaced in one step. The rest is flushed by whoever has copied it all.
  std::error_code error;
  const bool hay = std::filesystem::exists(destino.toStdU16String(), error) || error;
  if (!hay) return CopiarFicheroDirecto(origen, destino);
  return CopiarFicheroComprobado(origen, destino) && QFileInfo(origen).size() == QFileInfo(destino).size();
}

// Whoever could write the file that stood there can write this one.
bool mover(const QString& origen, const QString& destino)
{
  const std::filesystem::path nuevo = origen.toStdU16String(), lugar = destino.toStdU16String();
  std::error_code error;
  if (const auto presente = std::filesystem::status(lugar, error); exists(presente))
    permissions(nuevo, presente.permissions(), error);
  rename(nuevo, lugar, error);
  if (error == std::errc::cross_device_link) return copiar(origen, destino);  // a link leads to a larger disk
  return !error;
}

bool llevar(const QString& origen, const QString& destino, const ttraslado& como)
{
  return como.mover ? mover(origen, destino) : copiar(origen, destino);
}

// The names that a folder holds already, read once: there may be a file for each job of ten years. What comes takes the
// place of one whose name differs in case alone.
class TPresentes
{
public:
  explicit TPresentes(const QStringList& nombres)
  {
    for (const QString& nombre : nombres) m_nombres[nombre.toCaseFolded()] += nombre;
  }
  QString Lugar(const QString& nombre)
  {
    const auto suyos = m_nombres.find(nombre.toCaseFolded());
    if (suyos == m_nombres.end() || suyos->isEmpty()) return nombre;
    return suyos->takeAt(qMax(0, suyos->indexOf(nombre)));
  }
  QStringList Sobrantes() const
  {
    QStringList sobrantes;
    for (const QStringList& nombres : m_nombres) sobrantes += nombres;
    return sobrantes;
  }

private:
  QHash<QString, QStringList> m_nombres;
};

bool llevar_archivos(const QString& origen, const QStringList& archivos, const QString& destino,
                     const QStringList& presentes, const ttraslado& como)
{
  const QDir desde(origen), hasta(destino);
  TPresentes alli(presentes);
  return std::ranges::all_of(archivos,
                             [&](const QString& archivo) {
                               return llevar(desde.filePath(archivo), hasta.filePath(alli.Lugar(archivo)), como);
                             }) &&
         (!como.sustituir || std::ranges::all_of(alli.Sobrantes(), [&](const QString& archivo) {
           return QFile::remove(hasta.filePath(archivo));
         }));
}

bool llevar_carpeta(const QString& origen, const QString& destino, const ttraslado& como)
{
  if (!QDir().mkpath(destino)) return false;
  const TContenidoCarpeta suyo = ContenidoCarpeta(origen), presente = ContenidoCarpeta(destino);
  if (!llevar_archivos(origen, suyo.archivos, destino, presente.archivos, como)) return false;
  TPresentes alli(presente.carpetas);
  for (const QString& carpeta : suyo.carpetas)
    if (!llevar_carpeta(origen + '/' + carpeta, destino + '/' + alli.Lugar(carpeta), como)) return false;
  return !como.sustituir || std::ranges::all_of(alli.Sobrantes(), [&](const QString& carpeta) {
    return QDir(destino + '/' + carpeta).removeRecursively();
  });
}

// A table without records had no data file yet. Definitions stay: the program needs them.
bool llevar_tablas(const QString& origen, const QString& destino, const ttraslado& como)
{
  for (const ttabla_programa& tabla : TablasPrograma()) {
    if (tabla.local) continue;
    for (const QString extension : {".vab", ".vat", ".dft"}) {
      const QString archivo = '/' + tabla.nombre() + extension;
      const bool presente = EstaEnDisco(destino + archivo);
      const QString lugar = presente ? RutaReal(destino + archivo) : destino + archivo;
      if (tiene(origen, archivo)) {
        if (!llevar(RutaReal(origen + archivo), lugar, como)) return false;
      } else if (presente && extension != ".dft" && !QFile::remove(lugar)) {
        return false;
      }
    }
  }
  return true;
}

bool llevar_textos(const QString& origen, const QString& destino, const ttraslado& como)
{
  bool completos = false;
  for (const QString& nombre : carpetas_textos) {
    const QString carpeta = '/' + nombre;
    if (!tiene(origen, carpeta)) continue;
    completos = true;
    if (!llevar_carpeta(RutaReal(origen + carpeta), RutaCierta(destino + carpeta), como)) return false;
  }
  const QStringList suyos = TextosSueltos(origen);
  asegurar_origen(origen);
  ttraslado sueltos = como;
  sueltos.sustituir = como.sustituir && completos;
  return llevar_archivos(origen, suyos, destino, TextosSueltos(destino), sueltos);
}

bool llevar_ajustes(const QString& origen, const QString& destino, const ttraslado& como)
{
  if (como.otra_version && !tiene(origen, ajustes)) return true;
  return llevar(RutaReal(origen + ajustes), RutaCierta(destino + ajustes), como);
}

}

const QStringList carpetas_textos{"txt", "cl", "pr", "ti"};

QStringList TextosSueltos(const QString& carpeta)
{
  return ContenidoCarpeta(carpeta).archivos.filter(
      QRegularExpression(R"(\.tu$|^printer\.txt$)", QRegularExpression::CaseInsensitiveOption));
}

bool TrasladarDatos(const QString& origen, const QString& destino, ttraslado como)
{
  return (como.solo_textos || llevar_tablas(origen, destino, como)) && llevar_textos(origen, destino, como) &&
         (como.solo_textos || llevar_ajustes(origen, destino, como)) && LlevarDiscoEntero(destino);
}

bool HayDatos(const QString& carpeta)
{
  return (EstaEnDisco(carpeta + "/CL.DFT") || EstaEnDisco(carpeta + "/PR1.DFT")) && !EstaEnDisco(carpeta + a_medias);
}

bool EstrenarDatos(const QString& origen, const QString& destino)
{
  const QString traidos = destino + a_medias;
  auto quitar = qScopeGuard([&] { QDir(traidos).removeRecursively(); });
  QDir(traidos).removeRecursively();  // of one that broke off
  if (!QDir().mkpath(traidos) || !TrasladarDatos(origen, traidos)) return false;
  quitar.dismiss();
  return TrasladarDatos(traidos, destino, {.mover = true}) && QDir(traidos).removeRecursively();
}
