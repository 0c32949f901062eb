#include "printing/versiones_iniciales.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

namespace
{
QString traida(const QString& archivo)
{
  return carpeta_recursos() + u"/impresos/"_s + archivo;
}

// A document is laid out for the paper of its country.
QString adaptado(const QString& clave, const QString& valor)
{
  if (QLocale::system().measurementSystem() != QLocale::ImperialUSSystem) return valor;
  // A letter sheet is 6 mm wider and 17 mm lower.
  static const QStringList hasta_la_derecha{u"ANCHO_MEMBRETE"_s, u"POSICION_FECHA_X"_s,  u"ANCHURA_DESCRIPCION"_s,
                                            u"X_CANTIDAD"_s,     u"X_PRECIO_UNITARIO"_s, u"X_IMPORTE"_s};
  static const QStringList al_pie{u"POSICION_POSTDATA_Y"_s, u"Y_FINAL_CUERPO"_s};
  if (clave == u"FORMATO_PAGINA"_s) return u"Letter 279.4 x 215.9"_s;
  if (hasta_la_derecha.contains(clave)) return QString::number(valor.toInt() + 6);
  return al_pie.contains(clave) ? QString::number(valor.toInt() - 17) : valor;
}

// The section comes last: it tells that the version is there.
bool crear(const QString& nombre, const QString& seccion)
{
  const QString version = seccion.mid(nombre.size() + 1);
  for (const QString& texto : QDir(traida({})).entryList({u"*_"_s + version + u".tu"_s}, QDir::Files))
    if (!EstaEnDisco(path_servidor + texto) && !CopiarFicheroComprobado(traida(texto), path_servidor + texto))
      return false;
  TEscriturasJuntas juntas;
  for (const QString& clave : ClavesSeccion(traida(u"config.cfg"_s), seccion))
    EscribirVariableConfiguracion(seccion, clave, ValorInicialImpreso(seccion, clave, {}));
  if (var_read(u"config.cfg"_s, nombre + u"_DEFECTO"_s).isEmpty())
    var_write(u"config.cfg"_s, nombre + u"_DEFECTO"_s, version);
  return juntas.Terminar();
}
}

QString ValorInicialImpreso(const QString& seccion, const QString& clave, const QString& defecto)
{
  const QString archivo = traida(u"config.cfg"_s);
  if (!ClavesSeccion(archivo, seccion).contains(clave)) return defecto;
  bool ok = false;
  return adaptado(clave, LeerClaveSeccion(archivo, seccion, clave, defecto, ok));
}

void CrearVersionesIniciales()
{
  const TBloqueo bloqueo(rcf);
  const QStringList presentes = LeerNombresSeccionesConfiguracion();
  for (const QString& seccion : SeccionesArchivo(traida(u"config.cfg"_s)))
    for (int tipo = 0; tipo <= 6; ++tipo) {
      const QString nombre = TipoImpresoANombre(tipo);
      const auto es_suya = [&](const QString& s) { return s == nombre || s.startsWith(nombre + u'_'); };
      if (!es_suya(seccion) || std::any_of(presentes.begin(), presentes.end(), es_suya)) continue;
      if (!crear(nombre, seccion)) d_track(u"First version not written: "_s + seccion);
    }
}
