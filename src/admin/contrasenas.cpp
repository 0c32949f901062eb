#include "admin/contrasenas.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>

#include "common/Txt.h"

// "$q1$" iterations "$" salt "$" hash, both in base64: 80 characters.
namespace
{

const QString marca = QStringLiteral("$q1$");
constexpr int iteraciones = 100000;

QByteArray derivar(const QString& contrasena, const QByteArray& sal, int veces)
{
  return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, contrasena.toUtf8(), sal, veces, 32);
}

// Takes as long wherever the difference lies.
bool iguales(const QByteArray& a, const QByteArray& b)
{
  if (a.size() != b.size()) return false;
  int diferencia = 0;
  for (qsizetype i = 0; i < a.size(); ++i) diferencia |= a[i] ^ b[i];
  return diferencia == 0;
}

}

QString CifrarContrasena(const QString& contrasena)
{
  std::array<quint32, 4> azar;
  QRandomGenerator::system()->fillRange(azar.data(), azar.size());
  const QByteArray sal(reinterpret_cast<const char*>(azar.data()), sizeof azar);
  return marca + QString::number(iteraciones) + '$' + sal.toBase64() + '$' +
         derivar(contrasena, sal, iteraciones).toBase64();
}

TContrasena ComprobarContrasena(const QString& guardada, const QString& contrasena)
{
  if (guardada.isEmpty()) return TContrasena::INCORRECTA;
  if (!guardada.startsWith(marca))
    return s_desencriptar_linea(guardada) == contrasena ? TContrasena::CORRECTA_ANTIGUA : TContrasena::INCORRECTA;
  const QStringList campos = guardada.mid(marca.size()).split('$');
  if (campos.size() != 3) return TContrasena::INCORRECTA;
  const QByteArray sal = QByteArray::fromBase64(campos[1].toLatin1()),
                   hash = QByteArray::fromBase64(campos[2].toLatin1());
  const int veces = std::clamp(campos[0].toInt(), 1, 10 * iteraciones);
  return iguales(derivar(contrasena, sal, veces), hash) ? TContrasena::CORRECTA : TContrasena::INCORRECTA;
}
