/*
 * Sends bytes unchanged to a printer through one QIODevice, which is either an open device file or
 * the input of an lp process. abrir chooses between them, escribir treats both alike, and cerrar
 * tells them apart again because each ends differently. Without a successful abrir, escribir
 * returns false.
 */
#include "tables/exchange/puerto_impresora.h"

#include "common/rutas.h"

using namespace Qt::StringLiterals;

namespace
{
// In milliseconds: how long cerrar waits for lp to end.
constexpr int espera_cola = 30000;

std::unique_ptr<QIODevice> abrir_dispositivo(const QString& nombre)
{
  auto archivo = std::make_unique<QFile>(nombre);
  if (!archivo->open(QIODevice::WriteOnly)) return nullptr;
  return archivo;
}

std::unique_ptr<QIODevice> abrir_cola()
{
  auto proceso = std::make_unique<QProcess>();
  proceso->setStandardOutputFile(QProcess::nullDevice());
  proceso->setStandardErrorFile(QProcess::nullDevice());
  proceso->start(u"lp"_s, {u"-o"_s, u"raw"_s});
  if (!proceso->waitForStarted()) return nullptr;
  return proceso;
}
}  // namespace

TPuertoImpresora::~TPuertoImpresora()
{
  cerrar();
}

bool TPuertoImpresora::abrir(const QString& puerto)
{
  static const QRegularExpression paralelo(u"^LPT([1-9])$"_s, QRegularExpression::CaseInsensitiveOption);
  const auto encontrado = paralelo.match(puerto);
  if (!encontrado.hasMatch()) {
    m_salida = abrir_dispositivo(RutaEscritura(puerto));
    return bool(m_salida);
  }
  // Device numbers start at 0: LPT1 tries /dev/usb/lp0, then /dev/lp0, and then the queue.
  const QString numero = QString::number(encontrado.captured(1).toInt() - 1);
  for (const QString& dispositivo : {u"/dev/usb/lp"_s + numero, u"/dev/lp"_s + numero})
    if (QFile::exists(dispositivo) && (m_salida = abrir_dispositivo(dispositivo))) return true;
  m_salida = abrir_cola();
  return bool(m_salida);
}

bool TPuertoImpresora::escribir(const QByteArray& bytes)
{
  return m_salida && m_salida->write(bytes) == bytes.size();
}

bool TPuertoImpresora::cerrar()
{
  // Closing twice does no harm, which the destructor relies on.
  if (!m_salida) return true;
  bool ok = true;
  if (auto* cola = qobject_cast<QProcess*>(m_salida.get())) {
    // lp reads until its input ends; without this the wait below would run out.
    cola->closeWriteChannel();
    ok = cola->waitForFinished(espera_cola) && cola->exitStatus() == QProcess::NormalExit && cola->exitCode() == 0;
  } else if (auto* archivo = qobject_cast<QFile*>(m_salida.get())) {
    ok = archivo->flush();
  }
  m_salida.reset();
  return ok;
}
