#include "tables/index/fichero_indice.h"

#include "common/Txt.h"

#include <bit>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
constexpr int tamano_entrada = 19;
constexpr int tamano_clave = tclave_indice::maximo + 1;

bool es_numero(ttipo_parte tipo)
{
  return tipo == ttipo_parte::ENTERO || tipo == ttipo_parte::REAL;
}

torden_clave orden_de_numero(double n)
{
  const quint64 bits = std::bit_cast<quint64>(n == 0 ? 0.0 : n);
  constexpr quint64 signo = quint64(1) << 63;
  return {bits & signo ? ~bits : bits | signo, 0};
}

torden_clave orden_de_bytes(QByteArrayView texto)
{
  std::array<char, 16> b{};
  std::memcpy(b.data(), texto.data(), size_t(qMin<qsizetype>(texto.size(), 16)));
  return {qFromBigEndian<quint64>(b.data()), qFromBigEndian<quint64>(b.data() + 8)};
}

QString clave_de_fecha(ttipo_parte tipo, QString texto)
{
  switch (tipo) {
    case ttipo_parte::DIA_SEMANA_HORA:
      return texto_dia_semana_hora_a_dhhmm(texto);
    case ttipo_parte::DIA_MES:
      return texto_dia_mes_a_mmdd(texto);
    default:
      return texto_fecha_hora_a_aammddhhmm(texto);
  }
}

bool se_compara_como_texto(ttipo_parte tipo)
{
  return tipo == ttipo_parte::CARACTERES || tipo == ttipo_parte::HORA || tipo == ttipo_parte::FICHERO;
}

torden_clave orden_de_clave(ttipo_parte tipo, QByteArrayView clave)
{
  if (se_compara_como_texto(tipo)) return orden_de_bytes(clave);
  if (es_numero(tipo)) {
    // Nearly every number is digits only
    qint64 n = 0;
    for (const char c : clave) {
      if (c < '0' || c > '9') return orden_de_numero(textoan(BytesATexto(clave)));
      n = n * 10 + (c - '0');
    }
    return orden_de_numero(double(n));
  }
  return orden_de_bytes(TextoABytes(clave_de_fecha(tipo, BytesATexto(clave))));
}

void poner_entrada(char* destino, const std::array<char, tamano_clave>& clave, int registro)
{
  std::memcpy(destino, clave.data(), tamano_clave);
  qToLittleEndian<qint32>(registro, destino + tamano_clave);
}

// Same length and same characters; what stands behind them means nothing.
bool misma_clave_guardada(const char* a, const char* b)
{
  return *a == *b && std::memcmp(a + 1, b + 1, size_t(qMin<int>(uchar(*a), tclave_indice::maximo))) == 0;
}
}

const std::array<char, 256>& claves_de_bytes()
{
  static const auto tabla = [] {
    std::array<char, 256> t;
    for (int i = 0; i < 256; ++i) t[size_t(i)] = clave_comparacion(QString(CaracterDeCodigo(uchar(i)))).at(0);
    return t;
  }();
  return tabla;
}

tclave_indice clave_de_registro(ttipo_parte tipo, QByteArrayView valor)
{
  tclave_indice clave;
  const int n = int(qMin<qsizetype>(valor.size(), tclave_indice::maximo));
  const auto& mayuscula = claves_de_bytes();
  clave.bytes[0] = char(n);
  for (int i = 0; i < n; ++i) clave.bytes[size_t(i) + 1] = mayuscula[uchar(valor[i])];
  if (n > 0) clave.orden = orden_de_clave(tipo, QByteArrayView(clave.bytes.data() + 1, n));
  return clave;
}

void anadir_mayusculas(QByteArray& clave, QByteArrayView texto)
{
  const auto& mayuscula = claves_de_bytes();
  const auto inicio = clave.size();
  clave.resize(inicio + texto.size());
  char* destino = clave.data() + inicio;
  for (const char c : texto) *destino++ = mayuscula[uchar(c)];
}

torden_clave orden_de_texto(ttipo_parte tipo, const QString& texto)
{
  if (es_numero(tipo)) return orden_de_numero(textoan(texto));
  if (se_compara_como_texto(tipo)) return orden_de_bytes(clave_comparacion(texto));
  return orden_de_bytes(TextoABytes(clave_de_fecha(tipo, texto)));
}

tfichero_indice::~tfichero_indice()
{
  cerrar();
}

void tfichero_indice::cerrar()
{
  if (m_fd >= 0) close(m_fd);
  m_fd = -1;
}

bool tfichero_indice::identificar(tidentidad& identidad) const
{
  struct stat datos;
  if (stat(m_ruta.constData(), &datos) != 0) return false;
  identidad = {datos.st_dev, datos.st_ino, datos.st_size, datos.st_mtim.tv_sec, datos.st_mtim.tv_nsec};
  return true;
}

bool tfichero_indice::abrir()
{
  if (m_fd < 0) m_fd = open(m_ruta.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
  return m_fd >= 0;
}

tfichero_indice::tlectura tfichero_indice::leer(bool cambiado_por_otros)
{
  if (m_desde >= 0) return bien;
  if (!cambiado_por_otros && m_vista.vale_si_nadie_escribe() && (!m_existe || !m_caducado))
    return m_existe ? bien : falta;
  tidentidad identidad;
  m_vista.caducar();
  if (!identificar(identidad)) {
    const bool sin_fichero = errno == ENOENT || errno == ENOTDIR;
    const QByteArray carpeta = m_ruta.left(m_ruta.lastIndexOf('/'));  // when that has gone too, it is away
    if (!sin_fichero || access(carpeta.constData(), F_OK) != 0) return m_caducado = true, ilegible;
    m_vista.ver();
    cerrar();
    m_existe = false;
    m_ordenado = m_caducado = true;
    m_imagen.clear();
    m_orden.clear();
    return falta;
  }
  if (m_existe && !m_caducado && !cambiado_por_otros && identidad == m_identidad) return m_vista.ver(), bien;
  if (identidad.nodo != m_identidad.nodo || identidad.dispositivo != m_identidad.dispositivo) cerrar();
  m_caducado = true;
  QFile fichero(QFile::decodeName(m_ruta));
  if (!fichero.open(QIODevice::ReadOnly | QIODevice::Unbuffered)) return ilegible;
  QByteArray nuevo = fichero.readAll();
  if (fichero.error() != QFileDevice::NoError) return ilegible;
  nuevo.truncate(nuevo.size() / tamano_entrada * tamano_entrada);
  ordenar_nuevas(nuevo);
  m_imagen = nuevo;
  m_identidad = identidad;
  m_existe = true;
  m_caducado = false;
  m_vista.ver();
  return bien;
}

// Most of a changed index is as it was: only the keys between the equal beginning and the equal end are worked out.
void tfichero_indice::ordenar_nuevas(const QByteArray& nuevo)
{
  const char* antes = m_imagen.constData();
  const char* ahora = nuevo.constData();
  const qsizetype n_antes = qsizetype(m_orden.size()), n = nuevo.size() / tamano_entrada;
  const auto igual = [&](qsizetype i, qsizetype j) {
    return std::memcmp(antes + i * tamano_entrada, ahora + j * tamano_entrada, tamano_clave) == 0;
  };
  const qsizetype comunes = qMin(n_antes, n);
  qsizetype principio = 0, final = 0;
  while (principio < comunes && igual(principio, principio)) ++principio;
  while (final < comunes - principio && igual(n_antes - 1 - final, n - 1 - final)) ++final;

  std::vector<torden_clave> medio(size_t(n - principio - final));
  for (size_t i = 0; i < medio.size(); ++i) {
    const char* entrada = ahora + (principio + qsizetype(i)) * tamano_entrada;
    medio[i] = orden_de_clave(m_tipo, {entrada + 1, qMin<qsizetype>(uchar(*entrada), tclave_indice::maximo)});
  }
  m_orden.erase(m_orden.begin() + principio, m_orden.end() - final);
  m_orden.insert(m_orden.begin() + principio, medio.begin(), medio.end());
  m_ordenado = std::is_sorted(m_orden.begin(), m_orden.end());
}

int tfichero_indice::registro(int i) const
{
  return qFromLittleEndian<qint32>(m_imagen.constData() + qsizetype(i) * tamano_entrada + tamano_clave);
}

QByteArrayView tfichero_indice::texto(int i) const
{
  const char* entrada = m_imagen.constData() + qsizetype(i) * tamano_entrada;
  return {entrada + 1, qMin<qsizetype>(uchar(*entrada), tclave_indice::maximo)};
}

bool tfichero_indice::misma_clave(int i, int j) const
{
  if (es_numero(m_tipo)) return orden(i) == orden(j);
  const char* imagen = m_imagen.constData();
  return misma_clave_guardada(imagen + qsizetype(i) * tamano_entrada, imagen + qsizetype(j) * tamano_entrada);
}

int tfichero_indice::lugar(const tclave_indice& clave, int registro_nuevo) const
{
  const auto [primero, ultimo] = std::equal_range(m_orden.begin(), m_orden.end(), clave.orden);
  int desde = int(primero - m_orden.begin()), hasta = int(ultimo - m_orden.begin());
  while (desde < hasta) {
    const int medio = desde + (hasta - desde) / 2;
    if (registro(medio) < registro_nuevo)
      desde = medio + 1;
    else
      hasta = medio;
  }
  return desde;
}

int tfichero_indice::encontrar(const tclave_indice& clave, int buscado) const
{
  const int i = lugar(clave, buscado);
  if (i < numero() && orden(i) == clave.orden && registro(i) == buscado) return i;
  // Indexes written by earlier versions may hold equal keys in another order.
  const auto [primero, ultimo] = std::equal_range(m_orden.begin(), m_orden.end(), clave.orden);
  for (auto p = primero; p != ultimo; ++p)
    if (registro(int(p - m_orden.begin())) == buscado) return int(p - m_orden.begin());
  return -1;
}

int tfichero_indice::encontrar(int buscado) const
{
  for (int i = 0; i < numero(); ++i)
    if (registro(i) == buscado) return i;
  return -1;
}

bool tfichero_indice::reservar()
{
  const qint64 crece = m_imagen.size() - m_identidad.tamano;
  return m_desde < 0 || crece <= 0 || !abrir() ||
         fallocate(m_fd, FALLOC_FL_KEEP_SIZE, qMax<qint64>(0, m_identidad.tamano), crece) == 0 || errno != ENOSPC;
}

bool tfichero_indice::escribir_aplazado()
{
  m_aplazado = false;
  const int desde = std::exchange(m_desde, -1);
  return desde < 0 || grabar(desde);
}

void tfichero_indice::descartar_aplazado()
{
  m_aplazado = false;
  if (std::exchange(m_desde, -1) < 0) return;
  m_caducado = true;
  m_vista.caducar();
}

bool tfichero_indice::grabar(int desde)
{
  if (m_aplazado) {
    m_desde = m_desde < 0 ? desde : qMin(m_desde, desde);
    m_existe = true;
    return true;
  }
  m_caducado = true;
  m_vista.caducar();
  if (!abrir()) return false;
  qsizetype posicion = qsizetype(desde) * tamano_entrada;
  while (posicion < m_imagen.size()) {
    const auto escritos = pwrite(m_fd, m_imagen.constData() + posicion, size_t(m_imagen.size() - posicion), posicion);
    if (escritos < 0 && errno == EINTR) continue;
    if (escritos <= 0) return false;
    posicion += escritos;
  }
  struct stat datos;
  if (fstat(m_fd, &datos) != 0) return false;
  if (datos.st_size > m_imagen.size() && (ftruncate(m_fd, m_imagen.size()) != 0 || fstat(m_fd, &datos) != 0))
    return false;
  m_identidad = {datos.st_dev, datos.st_ino, datos.st_size, datos.st_mtim.tv_sec, datos.st_mtim.tv_nsec};
  m_existe = true;
  m_caducado = false;
  m_vista.ver();
  return true;
}

bool tfichero_indice::insertar(int i, const tclave_indice& clave, int registro_nuevo)
{
  std::array<char, tamano_entrada> entrada;
  poner_entrada(entrada.data(), clave.bytes, registro_nuevo);
  m_imagen.insert(qsizetype(i) * tamano_entrada, entrada.data(), tamano_entrada);
  m_orden.insert(m_orden.begin() + i, clave.orden);
  return grabar(i);
}

bool tfichero_indice::quitar(int i)
{
  m_imagen.remove(qsizetype(i) * tamano_entrada, tamano_entrada);
  m_orden.erase(m_orden.begin() + i);
  return grabar(i);
}

bool tfichero_indice::renumerar(const std::vector<int>& numeros)
{
  char* imagen = m_imagen.data();
  qsizetype quedan = 0;
  for (int i = 0; i < numero(); ++i) {
    const int antes = registro(i);
    const int ahora = antes >= 0 && size_t(antes) < numeros.size() ? numeros[size_t(antes)] : -1;
    if (ahora < 0) continue;
    char* destino = imagen + quedan * tamano_entrada;
    std::memmove(destino, imagen + qsizetype(i) * tamano_entrada, tamano_clave);
    qToLittleEndian<qint32>(ahora, destino + tamano_clave);
    m_orden[size_t(quedan)] = m_orden[size_t(i)];
    ++quedan;
  }
  m_imagen.truncate(quedan * tamano_entrada);
  m_orden.resize(size_t(quedan));
  return grabar(0);
}

bool tfichero_indice::escribir(std::vector<tentrada>& entradas)
{
  const auto antes = [](const tentrada& a, const tentrada& b) {
    const auto orden = a.clave.orden <=> b.clave.orden;
    return orden != 0 ? orden < 0 : a.registro < b.registro;
  };
  if (!std::is_sorted(entradas.begin(), entradas.end(), antes)) std::sort(entradas.begin(), entradas.end(), antes);
  m_imagen = QByteArray(qsizetype(entradas.size()) * tamano_entrada, Qt::Uninitialized);
  m_orden.resize(entradas.size());
  char* destino = m_imagen.data();
  for (size_t i = 0; i < entradas.size(); ++i, destino += tamano_entrada) {
    poner_entrada(destino, entradas[i].clave.bytes, entradas[i].registro);
    m_orden[i] = entradas[i].clave.orden;
  }
  m_ordenado = true;
  return grabar(0);
}

bool tfichero_indice::borrar()
{
  if (m_aplazado) {
    m_imagen.clear();
    m_orden.clear();
    return grabar(0);
  }
  cerrar();
  if (unlink(m_ruta.constData()) != 0 && errno != ENOENT) return false;
  m_existe = false;
  m_caducado = true;
  m_identidad = {};
  m_imagen.clear();
  m_orden.clear();
  return true;
}
