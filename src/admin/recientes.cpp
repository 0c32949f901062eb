#include "admin/recientes.h"

#include "admin/servicios.h"
#include "common/Txt.h"
#include "common/ajustes.h"

namespace
{

constexpr int maximo_elementos = 30;

QString archivo()
{
  return QStringLiteral("Items.rec");
}
QString seccion()
{
  return QStringLiteral("ULTIMOS_ELEMENTOS");
}

QString leer(const QString& clave)
{
  bool ok;
  return LeerClaveSeccion(archivo(), seccion(), clave, {}, ok);
}

// Long texts end at a word; wide screens show more of them.
QString acortar(const QString& texto)
{
  const int ancho = servicios_interfaz.ancho_pantalla ? servicios_interfaz.ancho_pantalla() : 1280;
  const int hasta = ancho >= 1280 ? 170 : 100;
  return texto.size() <= hasta + 5 ? texto : left_palabras_completas(texto, hasta) + QStringLiteral("...");
}

// What stands before the code in the text tells items of one number apart, such as a quote and a work order. Texts of
// delivery notes and invoices show their number without series and zeros: there the first word does.
QString clase(const QString& texto, const QString& codigo)
{
  const qsizetype numero = texto.indexOf(codigo);
  if (numero >= 0) return texto.left(numero);
  return codigo.at(0).isDigit() ? texto.section(u' ', 0, 0) : QString();
}

}

QList<telemento_reciente> LeerUltimosElementos()
{
  QList<telemento_reciente> elementos;
  for (int i = 1; i <= maximo_elementos; ++i) {
    const QString linea = leer(QStringLiteral("ULTIMO_%1").arg(i));
    if (linea.isEmpty()) break;
    elementos += {QDate::fromString(linea.left(10), QStringLiteral("dd/MM/yyyy")), linea.mid(11),
                  leer(QStringLiteral("CODIGO_%1").arg(i))};
  }
  return elementos;
}

void UltimosElementosAnadir(const QString& texto, const QString& codigo)
{
  auto elementos = LeerUltimosElementos();
  elementos.removeIf([&](const telemento_reciente& e) {
    return e.codigo == codigo && clase(e.texto, codigo) == clase(texto, codigo);
  });
  elementos.prepend({QDate::currentDate(), acortar(texto), codigo});
  elementos.resize(std::min<qsizetype>(elementos.size(), maximo_elementos));

  const TEscriturasJuntas juntas;
  for (int i = 0; i < elementos.size(); ++i) {
    const telemento_reciente& e = elementos[i];
    const QString linea = e.fecha.toString(QStringLiteral("dd/MM/yyyy")) + u' ' + e.texto;
    EscribirClaveSeccion(archivo(), seccion(), QStringLiteral("ULTIMO_%1").arg(i + 1), linea);
    EscribirClaveSeccion(archivo(), seccion(), QStringLiteral("CODIGO_%1").arg(i + 1), e.codigo);
  }
}

QString TextoReciente(int tipo, const QString& codigo, QStringList datos)
{
  datos.removeAll(QString());
  return St(tipo) + codigo + (datos.isEmpty() ? QString() : QStringLiteral(": ") + datos.join(QStringLiteral(" - ")));
}
