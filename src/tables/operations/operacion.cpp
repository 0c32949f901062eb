#include "tables/operations/operacion.h"

#include "common/Txt.h"
#include "tables/operations/diario.h"
#include "tables/operations/pendientes.h"
#include "tables/records/archivo_datos.h"
#include "tables/relacion.h"
#include "tables/sharing/compartida.h"

#include <set>

namespace
{
// The one order in which tables are locked. What is not named here comes behind, by name.
constexpr const char* orden_cerrojos[] = {"fa", "al", "rec", "pr1", "ot", "cf", "pt", "pth",
                                          "pe", "pa", "ar",  "arm", "cl", "pr", "em"};

std::pair<size_t, QString> lugar_en_orden(trelacion r)
{
  const QString nombre = mayusculas(r_descriptor(r)->nombre);
  const auto lugar =
      std::ranges::find_if(orden_cerrojos, [&](const char* n) { return nombre == mayusculas(QString::fromLatin1(n)); });
  return {size_t(lugar - std::begin(orden_cerrojos)), nombre};
}

[[noreturn]] void lanzar(const QString& suceso, const QString& mensaje = St(901))
{
  d_track(suceso);
  throw ErrorES(mensaje);
}
}

struct TOperacion::testado {
  struct ttabla {
    trelacion relacion;
    std::shared_ptr<tcompartida> tabla;
    QByteArray datos() const { return tabla->ruta + ".vab"; }
    bool cambiada() const
    {
      const auto* p = tpendientes::de(datos());
      return p && p->hay();
    }
  };
  std::vector<ttabla> tablas;
  std::vector<std::shared_ptr<tcompartida>> cerrojos;
  struct tfichero {
    QString nombre;
    std::optional<QByteArray> contenido;  // none: to be removed
  };
  QMap<QString, tfichero> ficheros;  // by real path
  quint64 cambios_ficheros = 0;
  bool fallida = false;

  quint64 cambios() const { return tpendientes::cambios() + cambios_ficheros; }
  bool tiene(trelacion r) const
  {
    return std::ranges::any_of(tablas, [r](const ttabla& t) { return t.relacion == r; });
  }
  void tomar(trelacion r);
  void soltar();
  void apuntar(tdiario& diario) const;
  void guardar(tdiario& diario) const;
  std::vector<tcompartida*> cambiadas() const;
  void realizar(tdiario& diario) const;
  static std::weak_ptr<testado> actual;
};
std::weak_ptr<TOperacion::testado> TOperacion::testado::actual;

void TOperacion::testado::tomar(trelacion r)
{
  if (r_compartida(r)->de_varios) {
    if (!tomar_cerrojo(r)) lanzar("Eve 5438291 " + r_descriptor(r)->nombre);
    cerrojos.push_back(r_compartida_principal(r)->shared_from_this());
    aplazar_cambios(r);
    tpendientes::abrir(r_compartida(r)->ruta + ".vab");
  }
  tablas.push_back({r, r_compartida(r)->shared_from_this()});
}

void TOperacion::testado::soltar()
{
  for (const ttabla& t : tablas) {
    tpendientes::cerrar(t.datos());
    if (t.tabla->aplazada) descartar_cambios(*t.tabla);
  }
  tablas.clear();
  for (const auto& cerrojo : cerrojos) soltar_cerrojo(*cerrojo);
  cerrojos.clear();
}

void TOperacion::testado::apuntar(tdiario& diario) const
{
  for (const ttabla& t : tablas) {
    if (!t.cambiada()) continue;
    for (auto& [parte, indice] : t.tabla->indices)
      if (!indice.fichero.reservar()) lanzar("Eve 5438303 " + t.tabla->nombre);
    diario.tabla(r_fichero(t.relacion, {}), r_fichero(RelacionPrincipal(t.relacion), {}), t.tabla->generacion);
    tpendientes::de(t.datos())->apuntar(diario, r_fichero(t.relacion, ".vab"));
  }
  for (const tfichero& f : ficheros) {
    if (f.contenido)
      diario.sustituir(f.nombre, [&f](QIODevice& nuevo) { return nuevo.write(*f.contenido) == f.contenido->size(); });
    else
      diario.borrar(f.nombre);
  }
}

std::vector<tcompartida*> TOperacion::testado::cambiadas() const
{
  std::vector<tcompartida*> todas;
  for (const ttabla& t : tablas)
    if (t.cambiada()) todas.push_back(t.tabla.get());
  return todas;
}

// From its return on the operation is done. When it throws, nothing has happened: the journal is gone, or one of its
// tables bears a later mark, which makes it void. Only a disk that refuses that too leaves it open
// (operaciones_guardadas).
void TOperacion::testado::guardar(tdiario& diario) const
{
  diario.preparar();
  const auto marcadas = cambiadas();
  try {
    for (tcompartida* tabla : marcadas) {
      tabla->recolocaciones += tpendientes::de(tabla->datos)->recoloca();
      marcar_cambio(*tabla);
    }
    diario.guardar();
  } catch (const ErrorES&) {
    bool deshecha = diario.abandonar();
    for (tcompartida* tabla : marcadas) deshecha = desmarcar_cambio(*tabla) || deshecha;
    if (!deshecha) ++operaciones_guardadas;
    throw;
  }
  ++operaciones_guardadas;
}

void TOperacion::testado::realizar(tdiario& diario) const
{
  const auto marcadas = cambiadas();
  diario.realizar();
  for (tcompartida* tabla : marcadas) {
    tpendientes::cerrar(tabla->ruta + ".vab");
    terminar_cambio(*tabla);
  }
  diario.terminar();
}

TOperacion::TOperacion(const std::vector<trelacion>& pedidas) : m_estado(testado::actual.lock())
{
  std::vector<trelacion> todas;
  for (const trelacion r : pedidas) {
    if (r == 0) continue;
    if (!r_creada(r)) lanzar("Eve 5438292");
    for (const trelacion mitad : {r, RelacionPrincipal(r), r == rpr1 ? rpr2 : r == rot ? rot2 : r == rti ? rti2 : r})
      if (r_creada(mitad) && std::ranges::find(todas, mitad) == todas.end()) todas.push_back(mitad);
  }
  m_exterior = !m_estado;
  if (m_exterior) {
    m_estado = std::make_shared<testado>();
    std::ranges::sort(todas, {}, [](trelacion r) { return std::pair(lugar_en_orden(RelacionPrincipal(r)), r); });
    try {
      for (const trelacion r : todas) m_estado->tomar(r);
    } catch (...) {
      m_estado->soltar();
      throw;
    }
    testado::actual = m_estado;
  } else {
    for (const trelacion r : todas)
      if (!m_estado->tiene(r)) lanzar("Eve 5438293 " + r_descriptor(r)->nombre);
  }
  m_cambios = m_estado->cambios();
}

TOperacion::~TOperacion()
{
  if (m_exterior)
    m_estado->soltar();
  else if (!m_confirmada && m_estado->cambios() != m_cambios)
    m_estado->fallida = true;
}

void TOperacion::confirmar()
{
  if (m_estado->fallida) lanzar("Eve 5438300");
  m_confirmada = true;
  if (!m_exterior) return;
  tdiario diario;
  m_estado->apuntar(diario);
  if (!diario.vacio()) {
    m_estado->guardar(diario);
    try {
      m_estado->realizar(diario);
    } catch (const ErrorES& error) {  // done all the same: whoever comes next finds the journal
      d_track("Suc 5438301 " + error.mensaje());
    }
  }
  testado::actual.reset();
  m_estado->soltar();
}

bool TOperacion::abierta()
{
  return !testado::actual.expired();
}

void TOperacion::escribir(TRegistro& registro)
{
  const trelacion r = registro.m_relacion;
  const TCursorGuardado cursor(r);
  const tvalor nuevo = registro.valor, leido = registro.m_leido;
  if (!registro.leer()) lanzar("Eve 5438294 " + r_descriptor(r)->nombre);
  registro.valor = nuevo;
  if (!registro.igual(registro.m_leido, leido))
    lanzar("Eve 5438295 " + r_descriptor(r)->nombre, "The record was changed meanwhile. Please try again.");
  registro.apuntar();
  bool ok = false;
  r_reemplazar_valor_apuntado(r, nuevo, ok);
  if (!ok) lanzar("Eve 5438296 " + r_descriptor(r)->nombre);
  registro.guardado(registro.m_numero);
}

void TOperacion::anadir(trelacion r, const tvalor& v)
{
  const TCursorGuardado cursor(r);
  bool ok = false;
  r_anadir_valor(r, v, ok);
  if (!ok) lanzar("Eve 5438297 " + r_descriptor(r)->nombre);
}

void TOperacion::anadir(TRegistro& registro)
{
  anadir(registro.m_relacion, registro.valor);
  registro.guardado(r_cardinal(registro.m_relacion) - 1);
}

void TOperacion::quitar(TRegistro& registro)
{
  QList<TRegistro> uno{registro};
  quitar(uno);
  registro.m_numero = -1;
}

static void quitar_numeros(trelacion r, const std::set<int>& quitados)
{
  const TCursorGuardado cursor(r);
  std::vector<int> numeros(size_t(r_cardinal(r)));
  int quedan = 0;
  for (int i = 0; i < int(numeros.size()); ++i) numeros[size_t(i)] = quitados.contains(i) ? -1 : quedan++;
  bool ok = true;
  if (r_descriptor(r)->disco && r_archivo(r).quitar(numeros)) {
    ok = renumerar_indices(r, numeros);
  } else {  // a table of this session alone
    for (auto i = quitados.rbegin(); ok && i != quitados.rend(); ++i) {
      r_seek(r, *i);
      r_eliminar_valor_apuntado_interna(r, ok);
    }
  }
  if (!ok) lanzar("Eve 5438298 " + r_descriptor(r)->nombre);
}

void TOperacion::quitar(QList<TRegistro>& registros)
{
  std::map<trelacion, std::set<int>> quitados;
  for (TRegistro& registro : registros) {
    if (!registro.leer()) lanzar("Eve 5438294 " + r_descriptor(registro.m_relacion)->nombre);
    quitados[registro.m_relacion].insert(std::exchange(registro.m_numero, -1));
  }
  for (const auto& [r, numeros] : quitados) quitar_numeros(r, numeros);
}

void TOperacion::escribir_fichero(const QString& fichero, const QByteArray& contenido)
{
  m_estado->ficheros[RutaEscritura(fichero)] = {fichero, contenido};
  ++m_estado->cambios_ficheros;
}

bool TOperacion::copiar_fichero(const QString& origen, const QString& destino)
{
  bool ok = false;
  const QByteArray contenido = leer_fichero(origen, ok);
  if (!ok && !m_estado->ficheros.contains(RutaEscritura(origen)) && EstaEnDisco(origen))
    lanzar("Eve 5438302 " + origen);
  if (ok) escribir_fichero(destino, contenido);
  return ok;
}

void TOperacion::quitar_fichero(const QString& fichero)
{
  const QString ruta = RutaEscritura(fichero);
  const bool esta = EstaEnDisco(fichero);
  if (m_estado->ficheros.remove(ruta) == 0 && !esta) return;
  if (esta) m_estado->ficheros[ruta] = {fichero, std::nullopt};
  ++m_estado->cambios_ficheros;
}

QByteArray TOperacion::leer_fichero(const QString& fichero, bool& ok)
{
  if (const auto estado = testado::actual.lock()) {
    const auto lugar = estado->ficheros.constFind(RutaEscritura(fichero));
    if (lugar != estado->ficheros.constEnd()) {
      ok = lugar->contenido.has_value();
      return lugar->contenido.value_or(QByteArray());
    }
  }
  return LeerArchivo(fichero, ok);
}
