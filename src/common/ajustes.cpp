#include "common/ajustes.h"

#ifdef Q_OS_UNIX
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#endif

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
// One state of a file on the disk. A replaced file differs at least in its number.
struct TEstado {
  qint64 momento = -1, tamano = -1, numero = -1;
  bool operator==(const TEstado&) const = default;
};

// TEstado() when there is no such file, nothing when it could not look.
std::optional<TEstado> EstadoDe(const QString& ruta)
{
#ifdef Q_OS_UNIX
  struct stat s;
  if (stat(QFile::encodeName(ruta).constData(), &s) != 0)
    return errno == ENOENT || errno == ENOTDIR ? std::optional(TEstado()) : std::nullopt;
  return TEstado{qint64(s.st_mtim.tv_sec) * 1000000000 + s.st_mtim.tv_nsec, qint64(s.st_size), qint64(s.st_ino)};
#else
  const QFileInfo info(ruta);
  return info.exists() ? TEstado{info.lastModified().toMSecsSinceEpoch(), info.size(), 0} : TEstado();
#endif
}

QString Cabecera(const QString& linea)  // name of the section that a line begins, or null
{
  const QString recortada = linea.trimmed();
  const qsizetype fin = recortada.lastIndexOf(u']');
  return recortada.startsWith(u'[') && fin > 0 ? recortada.mid(1, fin - 1).trimmed() : QString();
}

// The form in which flat lines are written; keys of sections are written without blanks.
bool TieneFormaLlana(const QString& linea)
{
  const qsizetype igual = linea.indexOf(u'=');
  return linea.startsWith(u' ') && igual > 1 && linea[igual - 1] == u' ' &&
         (igual + 1 == linea.size() || linea[igual + 1] == u' ');
}

bool EsComentario(QStringView recortada)
{
  return recortada.startsWith(u"//"_s) || recortada.startsWith(u';');
}

QString ClaveDe(const QString& linea)
{
  return linea.left(linea.indexOf(u'=')).trimmed();
}
QString ValorDe(const QString& linea)
{
  const qsizetype igual = linea.indexOf(u'=');
  return igual < 0 ? QString() : linea.mid(igual + 1).trimmed();
}
QString EnUnaLinea(QString texto)
{
  return texto.replace(u'\r', u' ').replace(u'\n', u' ');
}

// Other programs that change settings files of the same folder wait: whoever reads, changes and replaces one undoes
// nothing. The lock falls with its program.
class TTurno
{
public:
  explicit TTurno(const QString& archivo)
  {
#ifdef Q_OS_UNIX
    const QString ruta = QFileInfo(archivo).path() + u"/config.lck"_s;
    m_fd = open(QFile::encodeName(ruta).constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
    struct flock c {
    };
    c.l_type = F_WRLCK;
    c.l_whence = SEEK_SET;
    c.l_len = 1;
    for (int i = 0; i < 5000 && m_fd >= 0; ++i, usleep(1000)) {
      if (fcntl(m_fd, F_OFD_SETLK, &c) == 0) return;
      if (errno != EAGAIN && errno != EACCES && errno != EINTR) return;  // a disk without locks
    }
    m_mio = m_fd < 0;  // where nothing can be made, the write itself tells
#endif
  }
  ~TTurno()
  {
#ifdef Q_OS_UNIX
    if (m_fd >= 0) close(m_fd);
#endif
  }
  TTurno(const TTurno&) = delete;
  TTurno& operator=(const TTurno&) = delete;
  bool Mio() const
  {
    return m_mio;
  }

private:
  int m_fd = -1;
  bool m_mio = true;
};

// A settings file in memory.
class TAjustes
{
public:
  using TCambio = std::function<void(TAjustes&)>;
  bool Leer(const QString& archivo);
  void Cambiar(const TCambio& cambio);
  bool Guardar(const QString& archivo);
  void Olvidar();

  int Llana(const QString& clave) const;  // line numbers, -1 when missing
  int Clave(const QString& seccion, const QString& clave) const
  {
    return claves_.value({seccion.toCaseFolded(), clave.trimmed().toCaseFolded()}, -1);
  }
  const QString& linea(int i) const { return lineas_[i]; }
  QStringList Claves(const QString& seccion) const;
  const QStringList& secciones() const { return secciones_; }

  void PonerLlana(const QString& clave, const QString& valor);
  void PonerClave(const QString& seccion, const QString& clave, const QString& valor);
  void BorrarClave(const QString& seccion, const QString& clave);
  void BorrarSeccion(const QString& seccion);

  TEstado estado;
  int lectura = 0;
  bool legible = false;  // what the file holds is known, if not of this moment
  bool cambiado = false;

private:
  void Indexar();
  QByteArray Contenido() const;
  void InsertarLlana(const QString& linea);
  void Cambiar(int i, const QString& linea);

  QString leido_;                 // the file: one of the program's, as long as the workstation has none
  std::vector<TCambio> cambios_;  // not in the file yet
  QStringList lineas_, leidas_;   // with those changes, and without them
  QStringList secciones_;
  int primera_cabecera_ = -1;
  QHash<QString, int> llanas_;        // flat lines wherever they stand
  QHash<QString, int> en_secciones_;  // keys of any section, for readers of a flat key without a flat line
  QHash<std::pair<QString, QString>, int> claves_;  // (section, key)
};

// False while the file cannot be read: then what was known of it stays.
bool TAjustes::Leer(const QString& archivo)
{
  const QString ruta = RutaReal(archivo);
  const auto presente = EstadoDe(ruta);
  // Gone together with its folder: that is away, and no settings were deleted.
  bool ok = presente && (*presente != TEstado() || lineas_.isEmpty() || QFileInfo(ruta).dir().exists());
  const QStringList lineas = ok && *presente != TEstado() ? LeerLineas(ruta, ok) : QStringList();
  estado = ok ? *presente : TEstado();
  if (!ok) return false;
  leido_ = ruta;
  legible = true;
  static int lecturas = 0;
  lectura = ++lecturas;
  cambiado = false;
  cambios_.clear();
  lineas_ = leidas_ = lineas;
  Indexar();
  return true;
}

void TAjustes::Cambiar(const TCambio& cambio)
{
  const bool antes = std::exchange(cambiado, false);
  cambio(*this);
  if (cambiado) cambios_.push_back(cambio);
  cambiado = cambiado || antes;
}

// Into the file as others have left it meanwhile.
bool TAjustes::Guardar(const QString& archivo)
{
  const TTurno turno(archivo);
  const TPresencia suyo = PresenciaEnDisco(archivo);
  TAjustes presente;
  if (!turno.Mio() || suyo == TPresencia::NO_SE_SABE || !presente.Leer(suyo == TPresencia::ESTA ? archivo : leido_))
    return false;
  // The folder may be away: a new file would hold the changed keys alone.
  if (presente.estado == TEstado() && estado != TEstado()) return false;
  for (const TCambio& cambio : cambios_) cambio(presente);
  const QByteArray contenido = presente.Contenido();
  if (presente.cambiado &&
      !(suyo == TPresencia::ESTA ? ReemplazarArchivo(archivo, contenido) : EstrenarArchivo(archivo, contenido)))
    return false;
  *this = presente;
  leidas_ = lineas_;
  cambiado = false;
  estado = TEstado();  // the next reader takes what is there then
  return true;
}

// The changes that the file did not take. What it held counts until it can be read again.
void TAjustes::Olvidar()
{
  lineas_ = leidas_;
  cambios_.clear();
  cambiado = false;
  estado = TEstado();
  lectura = 0;
  Indexar();
}

QByteArray TAjustes::Contenido() const
{
  QString texto;
  for (const QString& linea : lineas_) texto += linea + u"\r\n"_s;
  return TextoABytes(texto);
}

void TAjustes::Indexar()
{
  secciones_.clear();
  llanas_.clear();
  en_secciones_.clear();
  claves_.clear();
  primera_cabecera_ = -1;
  QString seccion;
  for (int i = 0; i < lineas_.size(); ++i) {
    const QString& linea = lineas_[i];
    const QString cabecera = Cabecera(linea);
    if (!cabecera.isNull()) {
      if (primera_cabecera_ < 0) primera_cabecera_ = i;
      seccion = cabecera.toCaseFolded();
      if (!secciones_.contains(cabecera, Qt::CaseInsensitive)) secciones_ += cabecera;
      continue;
    }
    const QString clave = ClaveDe(linea);
    if (clave.isEmpty() || EsComentario(clave)) continue;
    const bool llana = primera_cabecera_ < 0 || TieneFormaLlana(linea);
    QHash<QString, int>& indice = llana ? llanas_ : en_secciones_;
    const QString llave = mayusculas(clave);
    if (!indice.contains(llave)) indice.insert(llave, i);
    const std::pair llave_seccion(seccion, clave.toCaseFolded());
    if (!llana && !claves_.contains(llave_seccion)) claves_.insert(llave_seccion, i);
  }
}

int TAjustes::Llana(const QString& clave) const
{
  const QString llave = mayusculas(clave.trimmed());
  return llanas_.value(llave, en_secciones_.value(llave, -1));
}

QStringList TAjustes::Claves(const QString& seccion) const
{
  std::vector<int> numeros;
  for (auto it = claves_.begin(); it != claves_.end(); ++it)
    if (it.key().first == seccion.toCaseFolded()) numeros.push_back(it.value());
  std::sort(numeros.begin(), numeros.end());
  QStringList claves;
  for (const int i : numeros) claves += ClaveDe(lineas_[i]);
  return claves;
}

void TAjustes::Cambiar(int i, const QString& linea)
{
  if (lineas_[i] == linea) return;
  lineas_[i] = linea;
  cambiado = true;
}

// A new flat line stands before the sections, so that erasing a section cannot take it along.
void TAjustes::InsertarLlana(const QString& linea)
{
  int i = primera_cabecera_ < 0 ? int(lineas_.size()) : primera_cabecera_;
  if (primera_cabecera_ >= 0)
    while (i > 0 && lineas_[i - 1].trimmed().isEmpty()) --i;
  lineas_.insert(i, linea);
  cambiado = true;
  Indexar();
}

void TAjustes::PonerLlana(const QString& clave, const QString& valor)
{
  const QString llave = mayusculas(clave.trimmed());
  const QString linea = EnUnaLinea(u' ' + llave + u" = "_s + valor);
  const int i = llanas_.value(llave, -1);
  if (i >= 0)
    Cambiar(i, linea);
  else
    InsertarLlana(linea);
}

void TAjustes::PonerClave(const QString& seccion, const QString& clave, const QString& valor)
{
  const QString linea = EnUnaLinea(clave.trimmed() + u'=' + valor);
  const int existente = Clave(seccion, clave);
  if (existente >= 0) return Cambiar(existente, linea);

  cambiado = true;
  int i = 0;
  while (i < lineas_.size() && Cabecera(lineas_[i]).compare(seccion, Qt::CaseInsensitive) != 0) ++i;
  if (i == lineas_.size()) {
    lineas_ << EnUnaLinea(u'[' + seccion + u']') << linea;
  } else {
    ++i;
    while (i < lineas_.size() && Cabecera(lineas_[i]).isNull()) ++i;
    while (lineas_[i - 1].trimmed().isEmpty()) --i;
    lineas_.insert(i, linea);
  }
  Indexar();
}

void TAjustes::BorrarClave(const QString& seccion, const QString& clave)
{
  const int i = Clave(seccion, clave);
  if (i < 0) return;
  lineas_.removeAt(i);
  cambiado = true;
  Indexar();
}

void TAjustes::BorrarSeccion(const QString& seccion)
{
  QStringList quedan, llanas;
  bool dentro = false;
  for (int i = 0; i < lineas_.size(); ++i) {
    const QString cabecera = Cabecera(lineas_[i]);
    if (!cabecera.isNull()) dentro = cabecera.compare(seccion, Qt::CaseInsensitive) == 0;
    if (!dentro)
      quedan += lineas_[i];
    else if (cabecera.isNull() && TieneFormaLlana(lineas_[i]) && llanas_.value(mayusculas(ClaveDe(lineas_[i]))) == i)
      llanas += lineas_[i];
  }
  if (quedan.size() == lineas_.size()) return;
  lineas_ = quedan;
  cambiado = true;
  Indexar();
  for (const QString& linea : llanas) InsertarLlana(linea);
}

QHash<QString, TAjustes> ajustes;  // by path
int escrituras_juntas = 0;
bool escritura_perdida = false;  // one of those together met a file that cannot be read

const TAjustes& AjustesLeidos(const QString& archivo)
{
  const QString ruta = RutaReal(archivo);
  auto it = ajustes.find(ruta);
  if (it == ajustes.end()) it = ajustes.insert(ruta, TAjustes());
  if (!it->cambiado && (it->estado == TEstado() || it->estado != EstadoDe(ruta))) it->Leer(ruta);
  return *it;
}

template <class Cambio>
bool Escribir(const QString& archivo, Cambio cambio)
{
  const QString ruta = RutaEscritura(archivo);
  TAjustes& a = ajustes[ruta];
  // Whatever was read before may be out of date by now: the change goes into the present file.
  if (!a.cambiado && !a.Leer(RutaReal(archivo))) {
    escritura_perdida = true;
    return false;
  }
  a.Cambiar(cambio);
  if (!a.cambiado || escrituras_juntas > 0) return true;
  if (a.Guardar(ruta)) return true;
  a.Olvidar();
  return false;
}
}

int LecturaAjustes(const QString& archivo)
{
  return AjustesLeidos(archivo).lectura;
}

QString LeerClaveLlana(const QString& archivo, const QString& clave, bool& ok, bool* legible)
{
  const TAjustes& a = AjustesLeidos(archivo);
  if (legible) *legible = a.legible;
  const int i = a.Llana(clave);
  ok = i >= 0;
  return ok ? ValorDe(a.linea(i)) : QString();
}

bool EscribirClaveLlana(const QString& archivo, const QString& clave, const QString& valor)
{
  return Escribir(archivo, [=](TAjustes& a) { a.PonerLlana(clave, valor); });
}

QString LeerClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave, const QString& defecto,
                         bool& ok)
{
  const TAjustes& a = AjustesLeidos(archivo);
  ok = a.legible;
  const int i = a.Clave(seccion, clave);
  return i >= 0 ? ValorDe(a.linea(i)) : defecto;
}

bool EscribirClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave, const QString& valor)
{
  return Escribir(archivo, [=](TAjustes& a) { a.PonerClave(seccion, clave, valor); });
}

bool BorrarClaveSeccion(const QString& archivo, const QString& seccion, const QString& clave)
{
  return Escribir(archivo, [=](TAjustes& a) { a.BorrarClave(seccion, clave); });
}

QStringList ClavesSeccion(const QString& archivo, const QString& seccion, bool* legible)
{
  const TAjustes& a = AjustesLeidos(archivo);
  if (legible) *legible = a.legible;
  return a.Claves(seccion);
}

QStringList SeccionesArchivo(const QString& archivo, bool* legible)
{
  const TAjustes& a = AjustesLeidos(archivo);
  if (legible) *legible = a.legible;
  return a.secciones();
}

bool BorrarSeccionArchivo(const QString& archivo, const QString& seccion)
{
  return Escribir(archivo, [=](TAjustes& a) { a.BorrarSeccion(seccion); });
}

TEscriturasJuntas::TEscriturasJuntas() : excepciones_(std::uncaught_exceptions())
{
  if (escrituras_juntas++ == 0) escritura_perdida = false;
}

TEscriturasJuntas::~TEscriturasJuntas()
{
  if (!terminada_ && std::uncaught_exceptions() > excepciones_) Descartar();
  if (!Terminar()) d_track(u"Eve 2577483"_s);
}

void TEscriturasJuntas::Descartar()
{
  for (TAjustes& a : ajustes)
    if (a.cambiado) a.Olvidar();
}

bool TEscriturasJuntas::Terminar()
{
  if (terminada_) return true;
  terminada_ = true;
  if (--escrituras_juntas > 0) return true;
  bool ok = !escritura_perdida;
  for (auto it = ajustes.begin(); it != ajustes.end(); ++it) {
    if (!it->cambiado || it->Guardar(it.key())) continue;
    it->Olvidar();
    ok = false;
  }
  return ok;
}
