#include "tables/sharing/variables.h"

#include "common/Txt.h"
#include "tables/sharing/bloqueos.h"
#include "tables/sharing/sesion.h"
#include "tables/definition/tablas.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int maximo_texto = 250;

QString compartido(const QString& fichero)
{
  return path_servidor + fichero.left(maximo_texto);
}

QString config_compartida()
{
  return compartido(u"config.cfg"_s);
}

// Another workstation may hold the file for a moment: four tries, then the failure is traced.
bool con_reintentos(const QString& codigo, const QString& clave, const std::function<bool()>& operacion)
{
  struct {
    int minimo, azar;
  } const esperas[] = {{2, 2}, {5, 5}, {10, 10}};
  for (const auto& espera : esperas) {
    if (operacion()) return true;
    delay(espera.minimo + QRandomGenerator::global()->bounded(espera.azar));
  }
  if (operacion()) return true;
  d_track(codigo + clave);
  return false;
}

// `leer` is false while the file cannot be read. What the company has set is unknown then, and no default stands for
// it.
void leer_compartida(const QString& clave, const std::function<bool()>& leer)
{
  if (!con_reintentos(u"Suc 2575182 "_s, clave, leer)) throw ErrorES(St(901));
}

void copiar_si_falta(const QString& origen, const QString& destino)
{
  if (fexiste(origen) && !EstaEnDisco(path_servidor + destino)) CopiarFichero(origen, path_servidor + destino);
}

// An installation without versions: its settings and letters become the first one. Letters that are there already
// stay, because the user may have written them.
void crear_primera_version(int tipo, const QString& version)
{
  const QString nombre = TipoImpresoANombre(tipo);
  CopiarSeccionConfiguracion(nombre, nombre + u'_' + version);
  if (tipo == 0)
    for (const QString& carta : {u"Presenta"_s, u"Despedid"_s, u"Posdata"_s})
      copiar_si_falta(carta + u".tu"_s, carta + u'_' + version + u".tu"_s);
  const QString cuerpo = u"Cuerpo"_s + TipoImpresoANombreSinValorar(tipo);
  copiar_si_falta(cuerpo + u".tu"_s, cuerpo + u'_' + version + u".tu"_s);
}
}  // namespace

QString var_read(const QString& fichero, const QString& clave)
{
  return var_read_o_defecto(fichero, clave, {});
}

QString var_read_o_defecto(const QString& fichero, const QString& clave, const QString& defecto)
{
  QString valor;
  leer_compartida(clave, [&] {
    bool ok = false, legible = false;
    valor = LeerClaveLlana(compartido(fichero), clave.left(maximo_texto), ok, &legible);
    if (!ok) valor = defecto.left(maximo_texto);
    return legible;
  });
  return valor;
}

void var_write(const QString& fichero, const QString& clave, const QString& valor)
{
  EscribirClaveLlana(compartido(fichero), clave.left(maximo_texto), valor.left(maximo_texto));
}

QString LeerVariableConfiguracion(const QString& seccion, const QString& clave, const QString& defecto)
{
  QString valor;
  leer_compartida(clave, [&] {
    bool ok = false;
    valor = LeerClaveSeccion(config_compartida(), seccion.left(maximo_texto), clave.left(maximo_texto),
                             defecto.left(maximo_texto), ok);
    return ok;
  });
  return quitar_blancos_en_principio_y_final_funcion(valor.left(maximo_texto));
}

int LeerVariableConfiguracionEntero(const QString& seccion, const QString& clave, const QString& defecto)
{
  return textoae(LeerVariableConfiguracion(seccion, clave, defecto));
}

bool LeerVariableConfiguracionBoolean(const QString& seccion, const QString& clave, const QString& defecto)
{
  return SiNo_a_boolean(LeerVariableConfiguracion(seccion, clave, defecto));
}

void EscribirVariableConfiguracion(const QString& seccion, const QString& clave, const QString& valor)
{
  con_reintentos(u"Suc 2577482 "_s, clave, [&] {
    return EscribirClaveSeccion(config_compartida(), seccion.left(maximo_texto), clave.left(maximo_texto),
                                valor.left(maximo_texto));
  });
}

void EscribirVariableConfiguracionBoolean(const QString& seccion, const QString& clave, bool valor)
{
  EscribirVariableConfiguracion(seccion, clave, booleanaSiNo(valor));
}

void BorrarVariableConfiguracion(const QString& seccion, const QString& clave)
{
  con_reintentos(u"Suc 2577483 "_s, clave, [&] { return BorrarClaveSeccion(config_compartida(), seccion, clave); });
}

static QStringList claves_compartidas(const QString& seccion)
{
  QStringList claves;
  leer_compartida(seccion, [&] {
    bool legible;
    claves = ClavesSeccion(config_compartida(), seccion, &legible);
    return legible;
  });
  return claves;
}

bool ExisteVariableConfiguracion(const QString& seccion, const QString& clave)
{
  return claves_compartidas(seccion).contains(clave, Qt::CaseInsensitive);
}

bool ExisteSeccionConfiguracion(const QString& seccion)
{
  return !claves_compartidas(seccion).isEmpty();
}

QStringList LeerNombresSeccionesConfiguracion()
{
  QStringList secciones;
  leer_compartida({}, [&] {
    bool legible;
    secciones = SeccionesArchivo(config_compartida(), &legible);
    return legible;
  });
  return secciones;
}

void BorrarSeccionConfiguracion(const QString& seccion)
{
  BorrarSeccionArchivo(config_compartida(), seccion);
}

void CopiarSeccionConfiguracion(const QString& desde, const QString& hasta)
{
  TBloqueo bloqueo(rcf);
  TEscriturasJuntas juntas;
  const QStringList claves = claves_compartidas(desde);
  for (const QString& clave : claves)
    EscribirVariableConfiguracion(hasta, clave, LeerVariableConfiguracion(desde, clave, {}));
}

QString TipoImpresoANombre(int tipo)
{
  static const QStringList nombres{
      u"OFERTA"_s,          u"ORDEN_TRABAJO"_s,      u"ALBARAN_VALORADO"_s, u"ALBARAN_NO_VALORADO"_s,
      u"PEDIDO_VALORADO"_s, u"PEDIDO_NO_VALORADO"_s, u"FACTURA"_s};
  return nombres.value(tipo);
}

QString TipoImpresoANombreSinValorar(int tipo)
{
  static const QStringList nombres{u"OFERTA"_s, u"ORDEN_TRABAJO"_s, u"ALBARAN"_s, u"ALBARAN"_s,
                                   u"PEDIDO"_s, u"PEDIDO"_s,        u"FACTURA"_s};
  return nombres.value(tipo);
}

QStringList LeerVersionesImpreso(int tipo)
{
  const QString principio = TipoImpresoANombre(tipo) + u'_';
  QStringList versiones;
  const QStringList secciones = LeerNombresSeccionesConfiguracion();
  for (const QString& seccion : secciones)
    if (ten_string(principio, seccion)) versiones << restar_texto(seccion, principio);
  if (!versiones.isEmpty()) return versiones;

  const QString primera = u"CASTELLANO"_s;
  crear_primera_version(tipo, primera);
  return {primera};
}

QString PrimeraVersionImpreso(int tipo)
{
  return LeerVersionesImpreso(tipo).value(0);
}

QString VersionImpresoPorDefecto(int tipo)
{
  const QString version = var_read(u"config.cfg"_s, TipoImpresoANombre(tipo) + u"_DEFECTO"_s);
  return version.isEmpty() ? PrimeraVersionImpreso(tipo) : version;
}
