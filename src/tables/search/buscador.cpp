#include "tables/search/buscador.h"

#include "common/Txt.h"
#include "tables/index/fichero_indice.h"
#include "tables/records/copias.h"

namespace
{
QStringList palabras_buscadas(const QString& texto)
{
  QStringList palabras;
  const QString limpio = mayusculas(quitar_dobles_blancos(texto.trimmed()));
  for (qsizetype i = 0; i < limpio.size() && palabras.size() < 100;) {
    const QChar c = limpio[i];
    const bool frase = c == u'"' || c == u'\'';
    const qsizetype inicio = frase ? i + 1 : i;
    qsizetype fin = limpio.indexOf(frase ? c : QChar(u' '), inicio);
    if (fin < 0) fin = limpio.size();
    if (fin == inicio) break;
    palabras << limpio.mid(inicio, fin - inicio);
    i = fin + (frase ? 2 : 1);
  }
  return palabras;
}
}

TBuscador::TBuscador(trelacion r, const QString& partes, const QString& busqueda, bool& ok)
{
  int cuantas;
  r_sacar_indices_partes(r, partes, m_partes, cuantas, ok);
  const QString escrita = busqueda.left(LARGO_CORTO);
  for (const QString& palabra : palabras_buscadas(escrita)) m_palabras << TextoABytes(palabra);
  if (ContieneNumeros(escrita)) m_normales = palabras_buscadas(NormalizarNumerosTelefono(escrita));
}

int TBuscador::UltimaParte() const
{
  return m_partes.isEmpty() ? 0 : *std::max_element(m_partes.cbegin(), m_partes.cend());
}

bool TBuscador::Acepta(const tvalor& v)
{
  m_texto.resize(0);
  const auto& claves = claves_de_bytes();
  for (const int parte : m_partes) {
    const QByteArray bytes = v.bytes(parte);
    if (bytes.isEmpty()) continue;
    const qsizetype desde = m_texto.size();
    m_texto.resize(desde + 1 + bytes.size());
    char* destino = m_texto.data() + desde;
    *destino++ = '|';
    for (const char c : bytes) *destino++ = claves[uchar(c)];
  }
  const auto esta = [this](const QByteArray& palabra) { return m_texto.contains(palabra); };
  if (std::all_of(m_palabras.cbegin(), m_palabras.cend(), esta)) return true;
  if (m_normales.isEmpty()) return false;
  const QString texto = NormalizarNumerosTelefono(BytesATexto(m_texto));
  return std::all_of(m_normales.cbegin(), m_normales.cend(), [&](const QString& p) { return texto.contains(p); });
}
