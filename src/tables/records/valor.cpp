#include "tables/tipos.h"

#include "common/Txt.h"

#include <cstring>

tvalor tvalor::de_registro(const QByteArray& bloque, int inicio, const std::shared_ptr<const ttrazado>& trazado)
{
  tvalor v;
  v.situar(bloque, inicio, trazado);
  return v;
}

// In a pass most records lie in the block of the one before.
void tvalor::situar(const QByteArray& bloque, int inicio, const std::shared_ptr<const ttrazado>& trazado)
{
  if (m_bloque.constData() != bloque.constData()) m_bloque = bloque;
  if (m_trazado != trazado) m_trazado = trazado;
  if (!m_escritas.isEmpty()) m_escritas.clear();
  m_inicio = inicio;
  marcas = trazado->principio ? 0 : uchar(m_bloque.constData()[inicio + trazado->tamano - 1]);
}

// The text of a part in a record of the data file. A damaged length counts as the part's own.
static QByteArrayView parte_de_registro(const ttrazado::tparte& parte, const char* registro)
{
  if (parte.relleno) return {};
  const char* texto = registro + parte.inicio;
  return {texto + 1, qMin<qsizetype>(uchar(*texto), parte.longitud)};
}

const tvalor::tescrita* tvalor::escrita(int parte) const
{
  if (m_escritas.isEmpty()) return nullptr;
  const auto lugar = std::lower_bound(m_escritas.begin(), m_escritas.end(), parte,
                                      [](const tescrita& e, int p) { return e.parte < p; });
  return lugar != m_escritas.end() && lugar->parte == parte ? &*lugar : nullptr;
}

QByteArrayView tvalor::leida(int parte) const
{
  if (!m_trazado || parte < 1) return {};
  if (size_t(parte) > m_trazado->partes.size()) {
    if (m_trazado->principio) throw ErrorPrograma("Eve 229813 " + QString::number(parte));
    return {};
  }
  return parte_de_registro(m_trazado->partes[size_t(parte) - 1], m_bloque.constData() + m_inicio);
}

QString tvalor::texto(int parte) const
{
  if (const auto* e = escrita(parte)) return e->texto;
  const QByteArrayView bytes = leida(parte);
  return bytes.isEmpty() ? QString() : BytesATexto(bytes);
}

bool tvalor::vacio(int parte) const
{
  if (const auto* e = escrita(parte)) return e->texto.isEmpty();
  return leida(parte).isEmpty();
}

QByteArray tvalor::bytes(int parte) const
{
  if (const auto* e = escrita(parte)) return TextoABytes(e->texto);
  const QByteArrayView bytes = leida(parte);
  return QByteArray::fromRawData(bytes.data(), bytes.size());
}

void tvalor::poner(int parte, const QString& texto)
{
  if (parte < 1 || parte > maximo_partes) return;
  const auto lugar = std::lower_bound(m_escritas.cbegin(), m_escritas.cend(), parte,
                                      [](const tescrita& e, int p) { return e.parte < p; });
  const auto i = lugar - m_escritas.cbegin();
  if (i < m_escritas.size() && lugar->parte == parte)
    m_escritas[i].texto = texto.left(maximo_longitud_parte);
  else
    m_escritas.insert(i, {parte, texto.left(maximo_longitud_parte)});
}

static void escribir_parte(const ttrazado::tparte& parte, QByteArrayView texto, char* registro)
{
  char* destino = registro + parte.inicio;
  const auto n = parte.relleno ? 0 : qMin<qsizetype>(texto.size(), parte.longitud);
  *destino = char(n);
  if (n > 0) std::memcpy(destino + 1, texto.data(), size_t(n));
  std::memset(destino + 1 + n, 0, size_t(parte.longitud - n));
}

void tvalor::a_registro(const ttrazado& trazado, char* registro) const
{
  if (m_trazado && m_trazado->principio) throw ErrorPrograma("Eve 229814");
  // A record that goes back to a table of the design it came from is copied whole.
  if (m_trazado.get() == &trazado && !trazado.con_relleno) {
    std::memcpy(registro, m_bloque.constData() + m_inicio, size_t(trazado.tamano));
  } else {
    for (size_t i = 0; i < trazado.partes.size(); ++i) escribir_parte(trazado.partes[i], leida(int(i) + 1), registro);
  }
  for (const tescrita& e : m_escritas)
    if (size_t(e.parte) <= trazado.partes.size())
      escribir_parte(trazado.partes[size_t(e.parte) - 1], TextoABytes(e.texto), registro);
  registro[trazado.tamano - 1] = char(marcas);
}
