#include "tables/search/buscador.h"

#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "tables/index/fichero_indice.h"
#include "tables/records/copias.h"
#include "tables/records/partes.h"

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
  // A document has a date of its own: who looks for the invoices of a month would get those changed in it too.
  if (partes.isEmpty() && (indice_parte_relacion_por_nombre(r, QStringLiteral("Fecha Emision")) ||
                           indice_parte_relacion_por_nombre(r, QStringLiteral("Fecha Pedido"))))
    for (const char* sello : {"Registro creado el", "Registro modificado el", "Registro bloqueado el"})
      m_partes.removeOne(indice_parte_relacion_por_nombre(r, QString::fromLatin1(sello)));
  QString escrita = busqueda.left(LARGO_CORTO);
  for (const QStringList& fecha : sacar_fechas(escrita)) {
    auto& formas = m_formas.emplace_back();
    for (const QString& forma : fecha) formas.emplace_back(forma.toLatin1());
  }
  // Paper groups the thousands of an amount, records do not. Where points do it, they go with those of telephones.
  static const QRegularExpression de_millares(QStringLiteral("(?<=\\d)[,'](?=\\d{3}(?:[,']\\d{3})*(?:[.,]\\d|$))"));
  for (const QString& palabra : palabras_buscadas(escrita)) {
    const QString seguida = QString(palabra).remove(de_millares);
    if (seguida == palabra || !palabra.contains(separador_millares))
      m_palabras.emplace_back(TextoABytes(palabra));
    else
      m_formas.push_back({TPalabra(TextoABytes(palabra)), TPalabra(TextoABytes(seguida))});
  }
  if (ContieneNumeros(escrita)) m_normales = palabras_buscadas(NormalizarNumerosTelefono(escrita));
}

int TBuscador::UltimaParte() const
{
  return m_partes.isEmpty() ? 0 : *std::max_element(m_partes.cbegin(), m_partes.cend());
}

// A hyphen by itself may stand between two groups of digits.
static bool ajena_a_numeros(const QByteArray& clave)
{
  constexpr QByteArrayView cifras = "0123456789", separadores = " ()-.";
  return std::ranges::none_of(clave, [&](char c) { return cifras.contains(c); }) &&
         std::ranges::any_of(clave, [&](char c) { return !separadores.contains(c); });
}

TBuscador::TPalabra::TPalabra(const QByteArray& clave) : sin_numero(ajena_a_numeros(clave)), m_clave(clave)
{
  static const QRegularExpression importe(QStringLiteral("^-?\\d+([.,])\\d+$"));
  if (const auto m = importe.match(QString::fromLatin1(clave)); m.hasMatch()) {
    m_otra = clave;
    m_otra[m.capturedStart(1)] = m.captured(1) == u'.' ? ',' : '.';
  }
  const qsizetype n = clave.size();
  const auto& claves = claves_de_bytes();
  const auto ultima_en = [n](const QByteArray& palabra, char letra) {
    return palabra.first(std::max<qsizetype>(std::min(n, palabra.size()) - 1, 0)).lastIndexOf(letra);
  };
  for (size_t c = 0; c < m_salto.size(); c++) {
    const qsizetype ultima = std::max(ultima_en(clave, char(claves[c])), ultima_en(m_otra, char(claves[c])));
    m_salto[c] = ultima < 0 ? n : n - 1 - ultima;
  }
}

bool TBuscador::TPalabra::Esta(QByteArrayView texto) const
{
  return Hallada(m_clave, texto) || (!m_otra.isEmpty() && Hallada(m_otra, texto));
}

// From its end backwards, and on by as much as the last letter looked at allows.
bool TBuscador::TPalabra::Hallada(const QByteArray& clave, QByteArrayView texto) const
{
  const auto& claves = claves_de_bytes();
  const qsizetype n = clave.size();
  if (n == 0) return true;
  for (qsizetype i = n - 1; i < texto.size(); i += m_salto[uchar(texto[i])]) {
    qsizetype k = 0;
    while (k < n && char(claves[uchar(texto[i - k])]) == clave[n - 1 - k]) ++k;
    if (k == n) return true;
  }
  return false;
}

// What is searched, one part after the other, in a buffer that stays for the next record.
QByteArrayView TBuscador::Reunir(const tvalor& v)
{
  qsizetype n = 0;
  for (const int parte : m_partes) {
    const QByteArray bytes = v.bytes(parte);
    if (bytes.isEmpty()) continue;
    if (const auto hasta = n + 1 + bytes.size(); m_texto.size() < hasta) m_texto.resize(2 * hasta);
    char* destino = m_texto.data() + n;
    *destino = '|';
    std::memcpy(destino + 1, bytes.constData(), size_t(bytes.size()));
    n += 1 + bytes.size();
  }
  return {m_texto.constData(), n};
}

bool TBuscador::Acepta(const tvalor& v)
{
  const QByteArrayView texto = Reunir(v);
  const auto esta = [texto](const TPalabra& palabra) { return palabra.Esta(texto); };
  if (!std::ranges::all_of(m_formas, [&](const auto& formas) { return std::ranges::any_of(formas, esta); }))
    return false;
  if (std::ranges::all_of(m_palabras, esta)) return true;
  if (m_normales.isEmpty()) return false;
  // However a number is written, the words beside it stand as they are.
  if (std::ranges::any_of(m_palabras, [&](const TPalabra& p) { return p.sin_numero && !p.Esta(texto); })) return false;
  QByteArray clave;
  anadir_mayusculas(clave, texto);
  const QString normal = NormalizarNumerosTelefono(BytesATexto(clave));
  return std::ranges::all_of(m_normales, [&](const QString& palabra) { return normal.contains(palabra); });
}
