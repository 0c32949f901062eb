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

// A document is written as the company writes its numbers, for the paper of its country.
void adaptar(const QString& seccion)
{
  const auto poner = [&](const QString& clave, const QString& valor) {
    if (ExisteVariableConfiguracion(seccion, clave)) EscribirVariableConfiguracion(seccion, clave, valor);
  };
  poner(u"SEPARADOR_DECIMAL"_s, separador_decimal);
  poner(u"SEPARADOR_MILLARES"_s, separador_millares);
  if (QLocale::system().measurementSystem() != QLocale::ImperialUSSystem) return;
  for (const auto& [clave, valor] : {std::pair{"FORMATO_PAGINA", "Letter 279.4 x 215.9"},
                                     {"ANCHO_MEMBRETE", "166"},
                                     {"POSICION_FECHA_X", "191"},
                                     {"POSICION_POSTDATA_Y", "259"}})
    poner(QString::fromLatin1(clave), QString::fromLatin1(valor));
}

// The section comes last: it tells that the version is there.
bool crear(const QString& nombre, const QString& seccion)
{
  const QString version = seccion.mid(nombre.size() + 1);
  for (const QString& texto : QDir(traida({})).entryList({u"*_"_s + version + u".tu"_s}, QDir::Files))
    if (!fexiste(path_servidor + texto) && !CopiarFicheroComprobado(traida(texto), path_servidor + texto)) return false;
  TEscriturasJuntas juntas;
  bool ok = false;
  for (const QString& clave : ClavesSeccion(traida(u"config.cfg"_s), seccion))
    EscribirVariableConfiguracion(seccion, clave, LeerClaveSeccion(traida(u"config.cfg"_s), seccion, clave, {}, ok));
  adaptar(seccion);
  if (var_read(u"config.cfg"_s, nombre + u"_DEFECTO"_s).isEmpty())
    var_write(u"config.cfg"_s, nombre + u"_DEFECTO"_s, version);
  return juntas.Terminar();
}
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
