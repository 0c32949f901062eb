#include "tables/sharing/cambios.h"

#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/operations/diario.h"
#include "tables/sharing/compartida.h"
#include "tables/sharing/sesion.h"
#include "tables/relacion.h"

#include <unistd.h>

quint64 escrituras_sesion = 0, operaciones_guardadas = 0;

static std::vector<std::shared_ptr<tcompartida>> tablas_escritas;  // since r_llevar_al_disco
static std::vector<std::shared_ptr<tcompartida>> tablas_anotadas;  // since r_asegurar_tablas

namespace
{
bool es_impar(quint64 generacion)
{
  return generacion % 2 != 0;
}

// Copies and extracts are named "pr1_7". The folder in front of a name may hold anything.
bool es_nombre_temporal(const QString& nombre)
{
  const auto barra = std::max(nombre.lastIndexOf(u'/'), nombre.lastIndexOf(u'\\'));
  return nombre.indexOf(u'_', barra + 1) >= 0;
}

std::map<QByteArray, std::weak_ptr<tcompartida>>& tablas_abiertas()
{
  static std::map<QByteArray, std::weak_ptr<tcompartida>> tablas;
  return tablas;
}

std::shared_ptr<tcompartida> abrir_compartida(trelacion r, const tdescriptor_relacion& d, const QString& prefijo)
{
  // Two relations of one name are one table, with one lock and one set of indexes.
  const QByteArray datos = QFile::encodeName(RutaCierta(r_fichero(r, ".vab"))), ruta = datos.chopped(4);
  auto& abierta = tablas_abiertas()[ruta];
  auto tabla = abierta.lock();
  if (!tabla) {
    tabla = std::make_shared<tcompartida>();
    tabla->ruta = ruta;
    tabla->datos = datos;
    tabla->cerrojo = std::make_unique<tcerrojo_tabla>(ruta + ".lck");
    abierta = tabla;
  }
  tabla->nombre = d.nombre;
  tabla->prefijo = prefijo;
  tabla->de_varios = !(d.atributos & atributo_relacion::LOCAL) && !es_nombre_temporal(d.nombre);
  return tabla;
}

// Writes again the record that its program did not live to write whole.
bool completar_registro(tcompartida& tabla, quint64 generacion)
{
  const auto nota = tabla.cerrojo->nota(generacion);
  if (nota.posicion < 0) return true;
  QFile datos(QFile::decodeName(tabla.datos));
  if (!datos.open(QIODevice::ReadWrite | QIODevice::ExistingOnly | QIODevice::Unbuffered))
    return !EstaEnDisco(datos.fileName());
  if (nota.posicion + nota.bytes.size() > datos.size()) return true;
  return datos.seek(nota.posicion) && datos.write(nota.bytes) == nota.bytes.size() &&
         (!nota.es_final || datos.resize(nota.posicion + nota.bytes.size()));
}

// Before the first change: should everything break off, the next start looks through this table.
bool anotar_tabla(tcompartida& tabla)
{
  if (tabla.anotada) return true;
  if (!anotar_tabla_escrita(tabla.nombre)) return false;
  tabla.anotada = true;
  tablas_anotadas.push_back(tabla.shared_from_this());
  return true;
}

// With the lock in hand: a generation still odd was left by a session that died.
bool reparar(trelacion r, tcompartida& tabla, bool tras_corte = false)
{
  auto estado = tabla.cerrojo->estado();
  tras_corte = tras_corte && estado.arranque != arranque_datos;
  const bool a_medias = es_impar(estado.generacion);
  if ((!a_medias && !tras_corte) || tabla.cambios > 0 || tabla.reparando) return true;
  tabla.reparando = true;
  d_track("Suc 5438272 " + tabla.nombre);
  bool ok = false;
  try {
    if (!anotar_tabla(tabla)) throw ErrorES(St(901));
    if (a_medias) completar_operacion(r_fichero(r, {}), estado.generacion);
    ok = !a_medias || completar_registro(tabla, estado.generacion);
    if (ok && tras_corte && r_indice_alguna_parte(r)) ok = r_archivo(r).quitar_ceros();
    ok = ok && construir_indices(r, {});
  } catch (const ErrorES& error) {
    d_track("Eve 5438273 " + error.mensaje());
    ok = false;
  }
  if (tras_corte) estado.arranque = arranque_datos;
  ok = ok && tabla.cerrojo->poner_estado({(estado.generacion | 1) + 1, 1, estado.arranque, estado.recolocaciones + 1});
  tabla.reparando = false;
  tabla.vista.caducar();
  return ok;
}

// A table without records and entries: from now on its indexes hold everything.
bool es_nueva(trelacion r)
{
  if (!r_vacia(r)) return false;
  const auto& d = *r_descriptor(r);
  for (int parte = 1; parte <= d.numero_partes(); ++parte) {
    if (!(d.parte(parte).atributos & atributo_parte::INDICE)) continue;
    const auto* indice = r_fichero_indice(r, parte);
    if (!indice || indice->numero() > 0) return false;
  }
  return true;
}

// By this session: the indexes that it holds go along.
bool cambiar_generacion(tcompartida& tabla, quint64 generacion, const tcerrojo_tabla::tnota* nota = nullptr)
{
  if (es_impar(generacion) && !anotar_tabla(tabla)) return false;
  if (!tabla.cerrojo->poner_estado({generacion, tabla.completos, tabla.arranque, tabla.recolocaciones, tabla.marcas},
                                   nota)) {
    tabla.vista.caducar();  // it may have arrived all the same
    return false;
  }
  const quint64 antes = std::exchange(tabla.generacion, generacion);
  for (auto& [parte, indice] : tabla.indices)
    if (indice.generacion == antes) indice.generacion = generacion;
  tabla.vista.ver();
  return true;
}

// Looks whether another session has changed the table. While one is changing it, waits the moment that takes; a long
// change, such as an import, is waited for only once.
void poner_al_dia(trelacion r, tcompartida& tabla)
{
  if (!tabla.de_varios || tabla.cambios > 0 || tabla.reparando || tabla.vista.vale()) return;
  auto estado = tabla.cerrojo->estado();
  const int intentos = estado.generacion == tabla.cambio_largo ? 1 : 1000;
  for (int intento = 0; es_impar(estado.generacion) && intento < intentos; ++intento) {
    tcompartida* principal = r_compartida_principal(r);
    if (principal->tomas > 0 || principal->cerrojo->tomar()) {
      const auto soltar = qScopeGuard([principal] {
        if (principal->tomas == 0) principal->cerrojo->soltar();
      });
      reparar(r, tabla);
      estado = tabla.cerrojo->estado();
      break;
    }
    usleep(intento < 100 ? 50 : 1000);
    estado = tabla.cerrojo->estado();
  }
  if (es_impar(estado.generacion) || estado.generacion != tabla.generacion) ++tabla.ajenos;
  tabla.generacion = estado.generacion;
  tabla.completos = estado.completos != 0;
  tabla.arranque = estado.arranque;
  tabla.recolocaciones = estado.recolocaciones;
  tabla.marcas = estado.marcas;
  tabla.cambio_largo = es_impar(estado.generacion) ? estado.generacion : 0;
  if (tabla.cambio_largo == 0) tabla.vista.ver();
}
}

// With the lock in hand.
static void preparar_cambio(trelacion r, tcompartida& tabla)
{
  poner_al_dia(r, tabla);
  if (es_impar(tabla.generacion)) throw ErrorES(St(901));  // left by a dead session, and it could not be mended
  tabla.completos = tabla.completos || es_nueva(r);
}

bool tcompartida::mirar_de_nuevo()
{
  if (!de_varios || cambios > 0 || cerrojo->estado_del_disco().generacion == generacion) return false;
  tvigencia::caducar_todas();
  return true;
}

bool tcompartida::ha_cambiado()
{
  if (!de_varios || se_mira_al_final || cambios > 0 || reparando || es_impar(generacion) || cerrojo->mio())
    return false;
  if (cerrojo->estado().generacion == generacion) return false;
  vista.caducar();
  return true;
}

tcompartida* r_compartida(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return nullptr;
  const QString prefijo = r_prefijo(r);
  if (!d->compartida || d->compartida->nombre != d->nombre || d->compartida->prefijo != prefijo)
    d->compartida = abrir_compartida(r, *d, prefijo);
  return d->compartida.get();
}

tcompartida* r_compartida_al_dia(trelacion r)
{
  auto* tabla = r_compartida(r);
  if (tabla) poner_al_dia(r, *tabla);
  return tabla;
}

tcompartida* r_compartida_principal(trelacion r)
{
  tcompartida* principal = r_compartida(RelacionPrincipal(r));
  return principal ? principal : r_compartida(r);
}

TCambio::TCambio(trelacion r, bool diferido) : relacion(r)
{
  auto* t = r_compartida(r);
  if (!t || !t->de_varios) return;
  vale = tomar_cerrojo(r);
  if (!vale) return;
  tabla = t->shared_from_this();
  principal = r_compartida_principal(r)->shared_from_this();
  try {
    if (!diferido)
      empezar();
    else if (tabla->cambios == 0)
      preparar_cambio(r, *tabla);  // mended later, it would no longer hold what was read for this change
  } catch (...) {
    soltar_cerrojo(*principal);
    throw;
  }
}

void TCambio::empezar()
{
  empezar(nullptr);
}

void TCambio::empezar(const tcerrojo_tabla::tnota* nota)
{
  if (empezado || !tabla) return;
  if (tabla->cambios == 0) {
    preparar_cambio(relacion, *tabla);
    if (!cambiar_generacion(*tabla, tabla->generacion | 1, nota)) throw ErrorES(St(901));
  }
  empezado = true;
  ++tabla->cambios;
}

TCambio::~TCambio()
{
  if (empezado) {
    if (std::uncaught_exceptions() > excepciones) tabla->rota = true;
    if (--tabla->cambios == 0) terminar();
  }
  if (principal) soltar_cerrojo(*principal);
}

void TCambio::terminar()
{
  ++escrituras_sesion;
  tabla->con_nota = false;
  if (std::exchange(tabla->solo_marca, false)) tabla->marcas += 2;
  if (!std::exchange(tabla->escrita, true)) tablas_escritas.push_back(tabla);
  // A change that could not be finished stays marked: whoever comes next mends it.
  const bool entera = !std::exchange(tabla->rota, false) && cambiar_generacion(*tabla, tabla->generacion + 1);
  if (!entera) tvigencia::caducar_todas();
}

void TCambio::marcar_solo()
{
  if (tabla && tabla->cambios == 1 && !tabla->aplazada) tabla->solo_marca = true;
}

void TCambio::romper()
{
  if (tabla) tabla->rota = true;
}

void TCambio::anotar(const tcerrojo_tabla::tnota& nota)
{
  if (!tabla) return;
  if (!empezado && tabla->cambios == 0) {  // mark and note in one write
    empezar(&nota);
  } else {
    empezar();
    if (tabla->aplazada) return;
    if (!tabla->cerrojo->anotar(tabla->generacion, nota)) throw ErrorES(St(901));
  }
  tabla->con_nota = nota.posicion >= 0;
}

void TCambio::anotar(qint64 posicion, const QByteArray& bytes)
{
  anotar({posicion, false, bytes});
}

void TCambio::anotar_final(qint64 posicion, const QByteArray& bytes)
{
  if (!tabla) return;
  empezar();
  if (tabla->aplazada) return;
  ++tabla->recolocaciones;
  const tcerrojo_tabla::tnota nota{posicion, true, bytes};
  if (!cambiar_generacion(*tabla, tabla->generacion, &nota)) throw ErrorES(St(901));
  tabla->con_nota = true;
}

void TCambio::olvidar_nota()
{
  if (empezado && tabla->con_nota) anotar({});
}

static bool llevar_si_esta(const QString& archivo)
{
  return LlevarAlDisco(archivo) || PresenciaEnDisco(archivo) == TPresencia::NO_ESTA;
}

void olvidar_escrituras()
{
  tablas_escritas.clear();
  tablas_anotadas.clear();
}

void r_llevar_al_disco()
{
  bool bien = true;
  for (const auto& tabla : std::exchange(tablas_escritas, {})) {
    tabla->escrita = false;
    // Indexes are built anew after a power cut. An old note in the lock file would bring an old record back.
    const QString ruta = QFile::decodeName(tabla->ruta);
    bien = llevar_si_esta(ruta + ".vab") && LlevarAlDisco(ruta + ".lck") && bien;
  }
  if (!bien) throw ErrorES(St(901));
}

static bool llevar_entera(const tcompartida& tabla)
{
  QStringList archivos{".vab", ".lck"};
  for (const auto& [parte, indice] : tabla.indices) archivos << u'.' + QString::number(parte);
  return std::ranges::all_of(
      archivos, [&](const QString& extension) { return llevar_si_esta(QFile::decodeName(tabla.ruta) + extension); });
}

bool r_asegurar_tablas()
{
  const auto cambia = [](const auto& tabla) { return tabla->cambios > 0; };
  if (tablas_anotadas.empty()) return true;
  if (std::ranges::any_of(tablas_anotadas, cambia)) return false;
  const QString carpeta = QFileInfo(QFile::decodeName(tablas_anotadas.front()->ruta)).path();
  const bool bien = std::ranges::all_of(tablas_anotadas, [](const auto& tabla) { return llevar_entera(*tabla); }) &&
                    LlevarAlDisco(carpeta);  // files that took another's place
  if (!bien || !olvidar_tablas_escritas()) {
    d_track("Suc 5438274");
    return false;
  }
  for (const auto& tabla : std::exchange(tablas_anotadas, {})) tabla->anotada = false;
  return true;
}

void aplazar_cambios(trelacion r)
{
  auto& tabla = *r_compartida(r);
  preparar_cambio(r, tabla);
  if (es_impar(tabla.generacion)) throw ErrorES(St(901));
  tabla.aplazada = true;
  ++tabla.cambios;
}

static void dejar_de_aplazar(tcompartida& tabla)
{
  tabla.aplazada = false;
  --tabla.cambios;
  tvigencia::caducar_todas();
}

void descartar_cambios(tcompartida& tabla)
{
  for (auto& [parte, indice] : tabla.indices) indice.fichero.descartar_aplazado();
  tabla.vista.caducar();
  dejar_de_aplazar(tabla);
}

void marcar_cambio(tcompartida& tabla)
{
  if (!cambiar_generacion(tabla, tabla.generacion | 1)) throw ErrorES(St(901));
}

bool desmarcar_cambio(tcompartida& tabla)
{
  return cambiar_generacion(tabla, (tabla.generacion | 1) + 1);
}

void terminar_cambio(tcompartida& tabla)
{
  bool bien = true;
  for (auto& [parte, indice] : tabla.indices) bien = indice.fichero.escribir_aplazado() && bien;
  if (bien) cambiar_generacion(tabla, tabla.generacion + 1);
  dejar_de_aplazar(tabla);
}

void r_indices_incompletos(trelacion r)
{
  const TCambio cambio(r);
  if (auto* tabla = r_compartida(r)) tabla->completos = false;
}

tfichero_indice* r_fichero_indice(trelacion r, int parte)
{
  auto* tabla = r_compartida(r);
  auto* d = r_descriptor(r);
  if (!tabla || parte < 1 || parte > d->numero_partes()) return nullptr;
  poner_al_dia(r, *tabla);
  auto lugar = tabla->indices.find(parte);
  if (lugar == tabla->indices.end())
    lugar =
        tabla->indices.try_emplace(parte, tabla->ruta + '.' + QByteArray::number(parte), d->parte(parte).tipo).first;
  auto& indice = lugar->second;
  if (tabla->aplazada) indice.fichero.aplazar();
  const auto lectura = indice.fichero.leer(indice.generacion != tabla->generacion);
  // What was read while somebody was changing the files is not to be relied on later.
  indice.generacion = es_impar(tabla->generacion) && tabla->cambios == 0 ? tcompartida::sin_leer : tabla->generacion;
  return lectura == tfichero_indice::ilegible ? nullptr : &indice.fichero;
}

void r_reparar(trelacion r, bool& ok)
{
  ok = r_creada(r);
  if (!ok) return;
  const auto& tabla = *r_compartida_al_dia(r);
  ok = !es_impar(tabla.generacion) || tabla.cambios > 0;
}

void r_revisar_tras_corte(trelacion r, bool& ok)
{
  ok = r_creada(r);
  if (!ok) return;
  auto& tabla = *r_compartida_al_dia(r);
  if (!tabla.de_varios || tabla.arranque == arranque_datos || !tomar_cerrojo(r)) return;
  const auto soltar = qScopeGuard([r] { soltar_cerrojo(*r_compartida_principal(r)); });
  ok = reparar(r, tabla, true);
  tvigencia::caducar_todas();
}

quint64 r_generacion(trelacion r)
{
  const auto* tabla = r_compartida_al_dia(r);
  return tabla && tabla->de_varios ? tabla->generacion : 0;
}

quint64 r_generacion_firme(trelacion r)
{
  const quint64 generacion = r_generacion(r);
  const auto* tabla = r_compartida(r);
  return es_impar(generacion) || generacion == 0 || tabla->aplazada ? 0 : generacion - tabla->marcas;
}
