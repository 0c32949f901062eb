#include "admin/copia_textos.h"

#include "common/Txt.h"

TCopiaTextos::TCopiaTextos(const QString& origen, const QString& destino, const QStringList& carpetas)
    : m_origen(origen + '/'), m_destino(destino + '/'), m_raices(carpetas)
{
}

bool TCopiaTextos::PonerAlDia()
{
  return std::ranges::all_of(m_raices, [this](const QString& carpeta) { return CopiarCarpeta(carpeta); });
}

bool TCopiaTextos::HanCambiado() const
{
  return std::any_of(m_copiadas.keyValueBegin(), m_copiadas.keyValueEnd(),
                     [this](const auto& copiada) { return copiada.second.momento != Momento(copiada.first); });
}

QDateTime TCopiaTextos::Momento(const QString& carpeta) const
{
  return QFileInfo(m_origen + carpeta).lastModified();
}

bool TCopiaTextos::CopiarCarpeta(const QString& carpeta)
{
  const QDateTime momento = Momento(carpeta);
  TCarpeta copiada = m_copiadas.take(carpeta);
  if (copiada.momento != momento && !CopiarArchivos(carpeta, copiada)) return false;
  copiada.momento = momento;
  m_copiadas.insert(carpeta, copiada);
  return std::ranges::all_of(copiada.carpetas, [&](const QString& c) { return CopiarCarpeta(carpeta + '/' + c); });
}

bool TCopiaTextos::CopiarArchivos(const QString& carpeta, TCarpeta& copiada)
{
  const QDir desde(m_origen + carpeta), hasta(m_destino + carpeta);
  if (!desde.isReadable() || !QDir().mkpath(hasta.path())) return false;
  const auto version = [](const QFileInfo& archivo) { return TVersion{archivo.lastModified(), archivo.size()}; };
  copiada.carpetas = desde.entryList(QDir::Dirs | QDir::NoDotAndDotDot | QDir::NoSymLinks);
  QHash<QString, TVersion> antes = std::exchange(copiada.archivos, {});
  for (const QFileInfo& archivo : desde.entryInfoList(QDir::Files | QDir::NoSymLinks)) {
    const QString nombre = archivo.fileName();
    const TVersion actual = version(archivo);
    if (antes.value(nombre) == actual || CopiarFicheroDirecto(archivo.filePath(), hasta.filePath(nombre))) {
      antes.remove(nombre);
      copiada.archivos.insert(nombre, actual);
    } else if (version(QFileInfo(archivo.filePath())) == actual) {
      return false;
    } else {  // replaced or removed meanwhile: the next time
      antes.insert(nombre, {});
    }
  }
  for (const QString& nombre : antes.keys()) QFile::remove(hasta.filePath(nombre));
  return true;
}
