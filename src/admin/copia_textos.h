#pragma once
// The folders of letters, notes and descriptions of a company at work, copied while others go on writing.
#include <QDateTime>
#include <QHash>
#include <QStringList>

class TCopiaTextos
{
public:
  TCopiaTextos(const QString& origen, const QString& destino, const QStringList& carpetas);

  // Copies what is new or has changed since the last time, and removes what has gone.
  bool PonerAlDia();
  // A text is never written where it stands, a new file takes its place: the time of its folder tells.
  bool HanCambiado() const;

private:
  using TVersion = std::pair<QDateTime, qint64>;
  struct TCarpeta {
    QDateTime momento;  // none: to be read
    QHash<QString, TVersion> archivos;
    QStringList carpetas;
  };
  QDateTime Momento(const QString& carpeta) const;
  bool CopiarCarpeta(const QString& carpeta);
  bool CopiarArchivos(const QString& carpeta, TCarpeta& copiada);

  QString m_origen, m_destino;
  QStringList m_raices;
  QHash<QString, TCarpeta> m_copiadas;
};
