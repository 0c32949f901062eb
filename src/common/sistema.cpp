/*
 * Asks the operating system, mostly through Qt, for the user's name, the standard folders and the
 * country. Names pass through TextoDePagina, so that they hold only characters of the code page.
 */
#include "common/sistema.h"

#ifdef Q_OS_UNIX
#include <pwd.h>
#include <unistd.h>
#endif

#include "common/Txt.h"

using namespace Qt::StringLiterals;

// Set during static initialisation, before main: what UsuarioWindows calls must work without an
// application object.
QString usuario_actual = UsuarioWindows();

QString UsuarioWindowsInterna()
{
#ifdef Q_OS_UNIX
  // The account of the effective user comes first; the environment variable, which can be changed
  // freely, serves only when there is no such account.
  if (const passwd* usuario = getpwuid(geteuid()))
    return left(TextoDePagina(QString::fromLocal8Bit(usuario->pw_name)), 252);
  return left(TextoDePagina(qEnvironmentVariable("USER")), 252);
#else
  return left(TextoDePagina(qEnvironmentVariable("USERNAME")), 252);
#endif
}

QString UsuarioWindows()
{
  return UsuarioWindowsInterna();
}

QString SpecialFolder(int identificador)
{
  QString carpeta;
  switch (identificador) {
    case 0:  // the desktop, by both of its identifiers
    case 16:
      carpeta = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
      break;
    case 2:
      carpeta = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
      break;
    case 5:
      carpeta = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
      break;
    case 23:
    case 25:  // shared by all users: this system keeps what they would hold among its applications
      // The list starts with the user's own folder, so the second entry is taken; value gives an
      // empty text if there is none.
      carpeta = QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation).value(1);
      break;
    default:
      // An identifier not listed above gives the home folder.
      carpeta = QDir::homePath();
  }
  return carpeta + u'/';
}

QString DirectorioEscritorioUsuario()
{
  return SpecialFolder(0);
}
QString DirectorioEscritorioComun()
{
  return SpecialFolder(25);
}
QString DirectorioMenuInicioUsuario()
{
  return SpecialFolder(2);
}
QString DirectorioMenuInicioComun()
{
  return SpecialFolder(23);
}

QString DirectorioArchivosPrograma()
{
#ifdef Q_OS_UNIX
  return u"/usr"_s;
#else
  return qEnvironmentVariable("ProgramFiles");
#endif
}

int MAKELCID(int idioma, int orden)
{
  // The order goes above the lower 16 bits: language 10 with order 1 gives 65546.
  return (orden << 16) | idioma;
}

QString ObtenerPaisUsuarioIngles()
{
  return QLocale::territoryToString(QLocale::system().territory());
}

QString ObtenerPaisUsuarioNativo()
{
  static const QString INICIALES = u"ABCDEFGHIJKLMNOPQRSTUVWXYZÀÁÄÈÉËÌÍÏÑÒÓÖÙÚÜ"_s;
  const QString nativo = TextoDePagina(QLocale::system().nativeTerritoryName());
  // A "?" shows that the code page lacks a letter of the native name, so the English one is used.
  if (nativo.isEmpty() || nativo.contains(u'?')) return ObtenerPaisUsuarioIngles();
  // Only a to z are capitalised for the test; a name starting with a small accented letter falls
  // back to English.
  const QChar inicial = nativo[0] >= u'a' && nativo[0] <= u'z' ? nativo[0].toUpper() : nativo[0];
  return INICIALES.contains(inicial) ? nativo : ObtenerPaisUsuarioIngles();
}
