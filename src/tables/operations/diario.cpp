#include "tables/operations/diario.h"

#include "common/Txt.h"
#include "tables/sharing/cerrojo_tabla.h"
#include "tables/sharing/sesion.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

static QDataStream& operator<<(QDataStream& s, const tdiario::ttabla& t)
{
  return s << t.fichero << t.principal << t.generacion;
}
static QDataStream& operator>>(QDataStream& s, tdiario::ttabla& t)
{
  return s >> t.fichero >> t.principal >> t.generacion;
}
static QDataStream& operator<<(QDataStream& s, const tdiario::tentrada& e)
{
  return s << quint8(e.tipo) << e.fichero << e.posicion << e.bytes;
}
static QDataStream& operator>>(QDataStream& s, tdiario::tentrada& e)
{
  quint8 tipo = 0;
  s >> tipo >> e.fichero >> e.posicion >> e.bytes;
  e.tipo = tdiario::tentrada::ttipo(tipo);
  return s;
}

namespace
{
const QByteArray marca = "QUORVEX OPERATION 1\n";
using tentrada = tdiario::tentrada;
using ttabla = tdiario::ttabla;

[[noreturn]] void lanzar(const QString& fichero)
{
  d_track("Eve 5438280 " + fichero + ' ' + enteroat(errno));
  throw ErrorES(St(901) + " (" + enteroat(errno) + ").");
}
void exigir(bool bien, const QString& fichero)
{
  if (!bien) lanzar(fichero);
}

// Workstations see the data folder under names of their own.
QString relativo(const QString& fichero)
{
  return !path_servidor.isEmpty() && fichero.startsWith(path_servidor) ? fichero.mid(path_servidor.size()) : fichero;
}
QString real(const QString& fichero)
{
  const bool absoluto = fichero.startsWith(u'/') || fichero.startsWith(u'\\') || fichero.indexOf(u':') == 1;
  return RutaCierta(absoluto ? fichero : path_servidor + fichero);
}
QByteArray cerrojo_de(const QString& fichero)
{
  return QFile::encodeName(real(fichero + ".vab")).chopped(4) + ".lck";
}

QByteArray suma_de(const QByteArray& cuerpo)
{
  return QCryptographicHash::hash(cuerpo, QCryptographicHash::Sha1);
}

// Those in which a file lies, but never the data folder itself: while that is away, another one in its place would take
// what belongs there.
void hacer_carpetas(const QString& fichero)
{
  QString nombre = fichero;
  nombre.replace(u'\\', u'/');
  for (qsizetype i = nombre.indexOf(u'/', 1); i > 0; i = nombre.indexOf(u'/', i + 1))
    QDir().mkdir(real(nombre.left(i)));
}

// After a file was not found: it has gone, and the data folder has not gone with it.
void exigir_que_falte(const QString& fichero)
{
  exigir(errno == ENOENT, fichero);
  const QString datos = path_servidor.isEmpty() ? carpeta_puesto() : RutaEscritura(path_servidor);
  exigir(access(QFile::encodeName(datos).constData(), F_OK) == 0, fichero);
}

// A file that takes several entries one after the other is opened once.
class tescritor
{
public:
  void hacer(const tentrada& e)
  {
    struct stat estado;
    switch (e.tipo) {
      case tentrada::ESCRIBIR:
        abrir(e.fichero);
        exigir(m_fichero.seek(e.posicion) && m_fichero.write(e.bytes) == e.bytes.size(), e.fichero);
        break;
      case tentrada::ACORTAR:
        abrir(e.fichero);
        exigir(fstat(m_fichero.handle(), &estado) == 0, e.fichero);
        exigir(estado.st_size <= e.posicion || m_fichero.resize(e.posicion), e.fichero);
        break;
      case tentrada::SUSTITUIR: {
        m_fichero.close();
        const QByteArray nuevo = QFile::encodeName(real(QString::fromUtf8(e.bytes)));
        if (rename(nuevo, QFile::encodeName(real(e.fichero))) == 0) break;
        exigir(errno == ENOENT, e.fichero);
        if (access(nuevo, F_OK) != 0) {  // not there any more: it has taken its place
          exigir_que_falte(e.fichero);
          break;
        }
        hacer_carpetas(e.fichero);
        exigir(rename(nuevo, QFile::encodeName(real(e.fichero))) == 0, e.fichero);
        break;
      }
      case tentrada::BORRAR:
        if (unlink(QFile::encodeName(real(e.fichero))) != 0) exigir_que_falte(e.fichero);
        break;
    }
  }

private:
  void abrir(const QString& fichero)
  {
    if (m_fichero.isOpen() && m_fichero.fileName() == real(fichero)) return;
    m_fichero.close();
    m_fichero.setFileName(real(fichero));
    exigir(m_fichero.open(QIODevice::ReadWrite | QIODevice::Unbuffered), fichero);
  }
  QFile m_fichero;
};

void llevar_a_cabo(const QList<tentrada>& entradas)
{
  tescritor escritor;
  for (const tentrada& e : entradas) escritor.hacer(e);
}

void al_disco(const QList<tentrada>& entradas)
{
  QStringList hechos;
  for (const tentrada& e : entradas) {
    if (e.tipo > tentrada::ACORTAR || hechos.contains(e.fichero)) continue;
    hechos << e.fichero;
    QFile fichero(real(e.fichero));
    if (!fichero.open(QIODevice::ReadWrite | QIODevice::ExistingOnly) || fdatasync(fichero.handle()) != 0)
      lanzar(e.fichero);
  }
}
}

// Away with a journal, and with what it would have put in place.
static bool quitar_diario(const QString& nombre)
{
  if (unlink(QFile::encodeName(nombre).constData()) != 0 && errno != ENOENT) return false;
  try {
    for (const QString& nuevo : BuscarArchivos(nombre + ".*")) QFile::remove(nuevo);
  } catch (const ErrorES&) {  // without the journal nobody takes them for anything
  }
  return true;
}

// A journal as it is found on the disk.
struct tresto {
  explicit tresto(const QString& nombre) : fichero(nombre), cerrojo(QFile::encodeName(nombre)) {}

  // False: it is gone, or was not written whole. Throws ErrorES when it cannot be read: it may be all that is left of
  // an operation that counts as done.
  bool leer()
  {
    QFile f(fichero);
    if (!f.open(QIODevice::ReadOnly)) return exigir(errno == ENOENT, fichero), false;
    QByteArray todo;
    for (QByteArray mas; !(mas = f.readAll()).isEmpty();) todo += mas;
    exigir(f.error() == QFileDevice::NoError, fichero);
    const QByteArray cuerpo = todo.mid(marca.size() + 20);
    if (!todo.startsWith(marca) || todo.mid(marca.size(), 20) != suma_de(cuerpo)) return false;
    QDataStream s(cuerpo);
    tablas.clear();
    s >> tablas >> entradas;
    return s.status() == QDataStream::Ok;
  }
  void quitar() const { quitar_diario(fichero); }

  QString fichero;
  tcerrojo_tabla cerrojo;
  QList<ttabla> tablas;
  QList<tentrada> entradas;
};

static QStringList diarios()
{
  return BuscarArchivos(path_servidor + "op*.dia");
}

tdiario::tdiario() = default;

tdiario::~tdiario()
{
  if (m_cerrojo && !m_guardado) quitar_diario(m_nombre);  // otherwise finished, or left to others
}

// False: somebody else keeps it.
static bool esperar(tcerrojo_tabla& cerrojo, const QString& fichero)
{
  for (int i = 0; !cerrojo.tomar(); ++i) {
    exigir(cerrojo.disponible(), fichero);
    if (i > 3000) return false;
    usleep(1000);
  }
  return true;
}

// A name that was left behind by an operation still to be completed is not used again. A session that starts may be
// looking at the new file, and take it away: the lock then moves on to another one of that name.
void tdiario::empezar()
{
  if (m_cerrojo) return;
  for (int n = 1; m_nombre.isEmpty() || access(QFile::encodeName(m_nombre).constData(), F_OK) == 0; ++n)
    m_nombre = real("op" + enteroat(numero_sesion) + (n > 1 ? u'_' + enteroat(n) : QString()) + ".dia");
  exigir(errno == ENOENT, m_nombre);
  m_cerrojo = std::make_unique<tcerrojo_tabla>(QFile::encodeName(m_nombre));
  exigir(esperar(*m_cerrojo, m_nombre), m_nombre);
}

void tdiario::tabla(const QString& fichero, const QString& principal, quint64 generacion)
{
  m_tablas.append({relativo(fichero), relativo(principal), generacion});
}

void tdiario::escribir(const QString& fichero, qint64 posicion, const QByteArray& bytes)
{
  m_entradas.append({tentrada::ESCRIBIR, relativo(fichero), posicion, bytes});
}

void tdiario::acortar(const QString& fichero, qint64 tamano)
{
  m_entradas.append({tentrada::ACORTAR, relativo(fichero), tamano, {}});
}

void tdiario::sustituir(const QString& fichero, const std::function<bool(QIODevice&)>& contenido)
{
  empezar();
  QFile nuevo(m_nombre + '.' + enteroat(m_entradas.size()));
  const QString nombre = relativo(path_servidor + QFileInfo(nuevo).fileName());
  m_entradas.append({tentrada::SUSTITUIR, relativo(fichero), 0, nombre.toUtf8()});
  exigir(nuevo.open(QIODevice::WriteOnly) && contenido(nuevo) && nuevo.flush() && fdatasync(nuevo.handle()) == 0,
         nombre);
}

void tdiario::borrar(const QString& fichero)
{
  m_entradas.append({tentrada::BORRAR, relativo(fichero), 0, {}});
}

// Room for what the data files will grow by: a full disk is to be noticed before anything has happened.
void tdiario::reservar() const
{
  for (const tentrada& e : m_entradas) {
    if (e.tipo != tentrada::ESCRIBIR) continue;
    QFile f(real(e.fichero));
    if (!f.open(QIODevice::ReadWrite)) lanzar(e.fichero);
    const qint64 crece = e.posicion + e.bytes.size() - f.size();
    if (crece > 0 && fallocate(f.handle(), FALLOC_FL_KEEP_SIZE, f.size(), crece) != 0 && errno == ENOSPC)
      lanzar(e.fichero);
  }
}

void tdiario::preparar()
{
  reservar();
  empezar();
}

void tdiario::guardar()
{
  QByteArray cuerpo;
  QDataStream s(&cuerpo, QIODevice::WriteOnly);
  s << m_tablas << m_entradas;
  QFile f(m_nombre);
  const bool bien = f.open(QIODevice::ReadWrite | QIODevice::Unbuffered) && f.size() == 0 &&
                    f.write(marca + suma_de(cuerpo) + cuerpo) == marca.size() + 20 + cuerpo.size() &&
                    fdatasync(f.handle()) == 0;
  if (!bien) {
    const int error = errno;
    if (f.isOpen()) f.resize(0);
    errno = error;
    lanzar(m_nombre);
  }
  m_guardado = true;
}

bool tdiario::abandonar()
{
  m_guardado = !quitar_diario(m_nombre);
  return !m_guardado;
}

void tdiario::realizar()
{
  llevar_a_cabo(m_entradas);
}

void tdiario::terminar()
{
  al_disco(m_entradas);
  QFile::remove(m_nombre);
}

namespace
{
quint64 generacion_de(const ttabla& t)
{
  return tcerrojo_tabla(cerrojo_de(t.fichero)).estado().generacion;
}

void completar(const tresto& resto)
{
  d_track("Suc 5438281 " + resto.fichero);
  llevar_a_cabo(resto.entradas);
  al_disco(resto.entradas);
}
}

void completar_operacion(const QString& tabla, quint64 generacion)
{
  const QString nombre = relativo(tabla);
  for (const QString& fichero : diarios()) {
    tresto resto(fichero);
    const auto es_de_la_tabla = [&] {
      return resto.leer() && std::ranges::any_of(resto.tablas, [&](const ttabla& t) { return t.fichero == nombre; });
    };
    if (!es_de_la_tabla()) continue;
    // Its own session held the table's lock until the end: it is dead.
    exigir(esperar(resto.cerrojo, fichero), fichero);
    // The other tables need no locks: who has one of them sees the same mark, and waits here before touching it.
    if (es_de_la_tabla() && std::ranges::all_of(resto.tablas, [&](const ttabla& t) {
          return (t.fichero == nombre ? generacion : generacion_de(t)) == t.generacion + 1;
        }))
      completar(resto);
    resto.quitar();
  }
}

void completar_operaciones()
{
  for (const QString& fichero : diarios()) {
    tresto resto(fichero);
    if (resto.cerrojo.de_otro()) continue;
    const bool entero = resto.leer();
    // Tables before journals, as everybody takes them.
    std::map<QString, tcerrojo_tabla> cerrojos;
    const bool libres = std::ranges::all_of(resto.tablas, [&](const ttabla& t) {
      return esperar(cerrojos.try_emplace(t.principal, cerrojo_de(t.principal)).first->second, t.principal);
    });
    if (!libres) continue;  // whoever has them will complete it
    if (!resto.cerrojo.tomar()) {
      exigir(resto.cerrojo.disponible(), fichero);
      continue;
    }
    // After a power cut the marks may be missing or older, though some of the changes are there.
    if (entero && resto.leer() &&
        std::ranges::all_of(resto.tablas, [](const ttabla& t) { return generacion_de(t) <= t.generacion + 1; })) {
      for (const ttabla& t : resto.tablas) {
        tcerrojo_tabla tabla(cerrojo_de(t.fichero));
        exigir(tabla.poner_estado({t.generacion + 1, 0, 0, tabla.estado().recolocaciones + 1}), t.fichero);
      }
      completar(resto);
    }
    resto.quitar();
  }
}
