#include "admin/copia_textos.h"

#include "common/Txt.h"

TCopiaTextos::TCopiaTextos(const QString& origen, const QString& destino, const QStringList& carpetas)
    : m_origen(origen + '/'), m_destino(destino + '/')
{
  for (const QString& carpeta : carpetas) m_raices += QFileInfo(RutaReal(m_origen + carpeta)).fileName();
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
  if (!momento.isValid()) return !EstaEnDisco(m_origen + carpeta);
  TCarpeta copiada = m_copiadas.take(carpeta);
  if (copiada.momento != momento && !CopiarArchivos(carpeta, copiada)) return false;
  copiada.momento = momento;
  m_copiadas.insert(carpeta, copiada);
  return std::ranges::all_of(copiada.carpetas, [&](const QString& c) { return CopiarCarpeta(carpeta + '/' + c); });
}

bool TCopiaTextos::CopiarArchivos(const QString& carpeta, TCarpeta& copiada)
{
  const QDir desde(m_origen + carpeta), hasta(m_destino + carpeta);
  if (!QDir().mkpath(hasta.path())) return false;
  const auto version = [&desde](const QString& nombre) {
    const QFileInfo archivo(desde.filePath(nombre));
    return TVersion{archivo.lastModified(), archivo.size()};
  };
  const TContenidoCarpeta contenido = ContenidoCarpeta(desde.path());
  copiada.carpetas = contenido.carpetas;
  QHash<QString, TVersion> antes = std::exchange(copiada.archivos, {});
  for (const QString& nombre : contenido.archivos) {
    const TVersion actual = version(nombre);
    const bool vista = actual.first.isValid();
    if ((vista && antes.value(nombre) == actual) ||
        CopiarFicheroDirecto(desde.filePath(nombre), hasta.filePath(nombre))) {
      antes.remove(nombre);
      copiada.archivos.insert(nombre, actual);
    } else if (version(nombre) == actual && (vista || EstaEnDisco(desde.filePath(nombre)))) {
      return false;
    } else {  // replaced or removed meanwhile: the next time
      antes.insert(nombre, {});
    }
  }
  for (const QString& nombre : antes.keys()) QFile::remove(hasta.filePath(nombre));
  return true;
}
