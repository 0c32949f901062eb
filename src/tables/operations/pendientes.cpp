#include "tables/operations/pendientes.h"

#include "common/Txt.h"
#include "tables/operations/diario.h"

#include <numeric>
#include <unistd.h>

static constexpr int pieza = 1 << 20;

// What stands behind a removed record goes into the journal, and so is written twice; or else the whole data file is
// written anew beside it.
static bool conviene_fichero_nuevo(qint64 final, qint64 fichero)
{
  return final > (fichero < 2 * final ? 4 : 16) * qint64(1 << 20);
}

tpendientes* tpendientes::de(const QByteArray& ruta)
{
  if (abiertos.empty()) return nullptr;
  const auto lugar = abiertos.find(ruta);
  return lugar == abiertos.end() ? nullptr : &lugar->second;
}

void tpendientes::abrir(const QByteArray& ruta)
{
  abiertos[ruta];
}

void tpendientes::cerrar(const QByteArray& ruta)
{
  abiertos.erase(ruta);
}

void tpendientes::empezar(int registros, int tamano)
{
  if (hay()) return;
  m_en_disco = registros;
  m_tamano = tamano;
}

const QByteArray* tpendientes::leer(int registro) const
{
  const auto lugar = m_contenido.constFind(identidad(registro));
  return lugar == m_contenido.constEnd() ? nullptr : &*lugar;
}

void tpendientes::reemplazar(int registro, const QByteArray& bytes)
{
  ++total_cambios;
  m_contenido[identidad(registro)] = bytes;
}

int tpendientes::anadir(const QByteArray& bytes)
{
  ++total_cambios;
  const int nueva = m_en_disco + m_nuevos++;
  m_contenido[nueva] = bytes;
  if (m_movidos) m_orden.push_back(nueva);
  return registros() - 1;
}

void tpendientes::quitar_ultimo()
{
  m_contenido.remove(m_en_disco + --m_nuevos);
  if (m_movidos) m_orden.pop_back();
}

void tpendientes::quitar(const std::vector<int>& numeros)
{
  ++total_cambios;
  if (!m_movidos) {
    m_orden.resize(size_t(registros()));
    std::iota(m_orden.begin(), m_orden.end(), 0);
    m_movidos = true;
  }
  size_t quedan = 0;
  for (size_t i = 0; i < m_orden.size(); ++i) {
    if (numeros[i] >= 0)
      m_orden[quedan++] = m_orden[i];
    else
      m_contenido.remove(m_orden[i]);
  }
  m_orden.resize(quedan);
}

// From where the one file stands to where the other does, on the server itself where it can do so: hundreds of
// megabytes would else cross the network twice.
static bool llevar_tramo(QFile& origen, QIODevice& destino, qint64 bytes)
{
  if (auto* fichero = qobject_cast<QFile*>(&destino); fichero && fichero->flush()) {
    off64_t desde = origen.pos(), hasta = fichero->pos();
    while (bytes > 0) {
      const auto llevados = copy_file_range(origen.handle(), &desde, fichero->handle(), &hasta, size_t(bytes), 0);
      if (llevados <= 0) break;  // this disk cannot, or it fails below as well
      bytes -= llevados;
    }
    if (!origen.seek(desde) || !fichero->seek(hasta)) return false;
  }
  while (bytes > 0) {
    const QByteArray leidos = origen.read(qMin<qint64>(bytes, pieza));
    if (leidos.isEmpty() || destino.write(leidos) != leidos.size()) return false;
    bytes -= leidos.size();
  }
  return true;
}

// The records from one on, as they are going to stand. Those that the operation leaves alone go over in large pieces: a
// network disk answers each after a while.
bool tpendientes::escribir_desde(int registro, const QString& fichero, QIODevice& destino) const
{
  QFile actual(RutaEscritura(fichero));
  if (m_en_disco > 0 && !actual.open(QIODevice::ReadOnly | QIODevice::Unbuffered)) return false;
  for (int i = registro, siguiente; i < registros(); i = siguiente) {
    siguiente = i + 1;
    if (const QByteArray* cambiado = leer(i)) {
      if (destino.write(*cambiado) != m_tamano) return false;
      continue;
    }
    while (siguiente < registros() && !leer(siguiente) && en_disco(siguiente) == en_disco(i) + siguiente - i)
      ++siguiente;
    if (!actual.seek(qint64(en_disco(i)) * m_tamano) ||
        !llevar_tramo(actual, destino, qint64(siguiente - i) * m_tamano))
      return false;
  }
  return true;
}

void tpendientes::apuntar(tdiario& diario, const QString& fichero) const
{
  const int total = registros();
  // Up to the first removed record, each stands where it stood.
  int iguales = qMin(total, m_en_disco);
  for (int i = 0; m_movidos && i < iguales; ++i)
    if (m_orden[size_t(i)] != i) iguales = i;
  if (iguales < m_en_disco && conviene_fichero_nuevo(qint64(total - iguales) * m_tamano, qint64(total) * m_tamano))
    return diario.sustituir(fichero, [&](QIODevice& nuevo) { return escribir_desde(0, fichero, nuevo); });
  for (int i = 0; i < iguales; ++i)
    if (const QByteArray* bytes = leer(i)) diario.escribir(fichero, qint64(i) * m_tamano, *bytes);
  QBuffer final;
  final.open(QIODevice::WriteOnly);
  if (iguales < total && !escribir_desde(iguales, fichero, final)) {
    d_track("Eve 5438299 " + fichero);
    throw ErrorES(St(901));
  }
  if (final.size() > 0) diario.escribir(fichero, qint64(iguales) * m_tamano, final.data());
  if (total < m_en_disco) diario.acortar(fichero, qint64(total) * m_tamano);
}
