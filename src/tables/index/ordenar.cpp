#include "common/Txt.h"
#include "tables/index/fichero_indice.h"
#include "tables/records/pasadas.h"

#include <bit>
#include <cstring>

// Sorting: keys are made once a record and sorted in memory; the records are copied once, in their new order.

QChar marca_orden_descendente = QChar(30);

namespace
{
struct tcriterio {
  int parte;
  tdescriptor_parte definicion;
  bool descendente;
  QHash<QByteArray, QByteArray> fechas = {};  // keys of those already met
};

// Eight bytes that sort as the numbers do.
void anadir_numero(QByteArray& clave, double numero)
{
  const quint64 bits = std::bit_cast<quint64>(numero == 0 ? 0.0 : numero);
  constexpr quint64 signo = quint64(1) << 63;
  char bytes[8];
  qToBigEndian(bits & signo ? ~bits : bits | signo, bytes);
  clave.append(bytes, 8);
}

QString clave_de_fecha(ttipo_parte tipo, QString valor)
{
  switch (tipo) {
    case ttipo_parte::DIA_SEMANA_HORA:
      return texto_dia_semana_hora_a_dhhmm(valor);
    case ttipo_parte::DIA_MES:
      return texto_dia_mes_a_mmdd(valor);
    default:
      return texto_fecha_hora_a_aammddhhmm(valor);
  }
}

void anadir_valor(QByteArray& clave, tcriterio& criterio, const tvalor& v)
{
  const QByteArray valor = v.bytes(criterio.parte);
  switch (criterio.definicion.tipo) {
    case ttipo_parte::ENTERO:
      return anadir_numero(clave, textoae(BytesATexto(valor)));
    case ttipo_parte::REAL:
      return anadir_numero(clave, textoan(BytesATexto(valor)));
    case ttipo_parte::FECHA:
    case ttipo_parte::FECHA_HORA:
    case ttipo_parte::DIA_SEMANA_HORA:
    case ttipo_parte::DIA_MES: {
      // Most dates come again and again
      auto conocida = criterio.fechas.constFind(valor);
      if (conocida == criterio.fechas.constEnd())
        conocida = criterio.fechas.insert(QByteArray(valor.constData(), valor.size()),
                                          TextoABytes(clave_de_fecha(criterio.definicion.tipo, BytesATexto(valor))));
      clave += *conocida;
      return;
    }
    default:
      anadir_mayusculas(clave, valor);
  }
}

void anadir_clave(QByteArray& clave, std::vector<tcriterio>& criterios, const tvalor& v)
{
  for (auto& criterio : criterios) {
    const auto inicio = clave.size();
    anadir_valor(clave, criterio, v);
    if (criterio.descendente)
      for (auto i = inicio; i < clave.size(); ++i) clave[i] = char(~clave[i]);
    clave += '\0';  // a text that begins another comes first, whatever part follows
  }
}

// The records of a table without the room that their values leave: a small part of it, as a rule.
class trecogidos
{
public:
  explicit trecogidos(std::shared_ptr<const ttrazado> trazado)
      : m_trazado(std::move(trazado)), m_registro(m_trazado->tamano, '\0')
  {
  }

  void recoger(const tvalor& v)
  {
    m_inicios.push_back(m_datos.size());
    for (int parte = 1; size_t(parte) <= m_trazado->partes.size(); ++parte) {
      const QByteArray valor = v.bytes(parte);
      m_datos += char(valor.size());
      m_datos.append(valor.constData(), valor.size());
    }
    m_datos += char(v.marcas);
  }

  tvalor registro(int numero)
  {
    const char* origen = m_datos.constData() + m_inicios[size_t(numero)];
    m_registro.fill('\0');
    char* destino = m_registro.data();
    for (const auto& parte : m_trazado->partes) {
      const auto n = uchar(*origen) + 1;
      std::memcpy(destino + parte.inicio, origen, size_t(n));
      origen += n;
    }
    destino[m_trazado->tamano - 1] = *origen;
    return tvalor::de_registro(m_registro, 0, m_trazado);
  }

private:
  std::shared_ptr<const ttrazado> m_trazado;
  QByteArray m_datos;
  std::vector<qsizetype> m_inicios;
  QByteArray m_registro;
};

// Where the key of a record lies among all keys. Its first bytes stand beside it: they decide most comparisons.
struct telemento {
  quint64 principio;
  qsizetype inicio;
  int largo;
  int registro;
};

void ordenar_elementos(std::vector<telemento>& elementos, const QByteArray& claves)
{
  std::sort(elementos.begin(), elementos.end(), [&](const telemento& a, const telemento& b) {
    if (a.principio != b.principio) return a.principio < b.principio;
    const int orden =
        std::memcmp(claves.constData() + a.inicio, claves.constData() + b.inicio, size_t(qMin(a.largo, b.largo)));
    if (orden != 0) return orden < 0;
    return a.largo != b.largo ? a.largo < b.largo : a.registro < b.registro;
  });
}

quint64 principio_de(const QByteArray& claves, qsizetype inicio)
{
  char bytes[8] = {};
  std::memcpy(bytes, claves.constData() + inicio, size_t(qMin<qsizetype>(8, claves.size() - inicio)));
  return qFromBigEndian<quint64>(bytes);
}

bool leer_criterios(trelacion r, const QString& partes, std::vector<tcriterio>& criterios)
{
  for (const QString& trozo : partes.left(LARGO_CORTO).split(separador_partes, Qt::SkipEmptyParts)) {
    const bool descendente = trozo.startsWith(marca_orden_descendente);
    const QString nombre = trozo.mid(descendente).left(40);
    const int parte = indice_parte_relacion_por_nombre(r, nombre);
    if (parte == 0) {
      d_track("Eve 882471");
      d_track("[" + nombre + "]");
      return false;
    }
    criterios.push_back({parte, r_descriptor(r)->parte(parte), descendente});
  }
  return !criterios.empty();
}

void ordenar(trelacion& nueva, trelacion origen, std::vector<tcriterio> criterios, bool& ok)
{
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return d_track("Eve 224767");
  const int total = r_cardinal(origen);
  if (total == 0) return;
  std::vector<telemento> elementos;
  elementos.reserve(size_t(total));
  QByteArray claves;
  trecogidos recogidos(r_descriptor(origen)->trazado);
  TAvance avance(St(10291), 2 * total);
  r_reset(origen);
  for (int i = 0; ok && i < total; ++i) {
    avance.paso(i);
    tvalor v;
    ok = r_leer_siguiente_valor(origen, v);
    if (!ok) break;
    const auto inicio = claves.size();
    anadir_clave(claves, criterios, v);
    elementos.push_back({principio_de(claves, inicio), inicio, int(claves.size() - inicio), i});
    recogidos.recoger(v);
  }
  r_close(origen);
  ok = ok && !r_fallo(origen);
  ordenar_elementos(elementos, claves);

  r_rewrite(nueva);
  for (size_t i = 0; ok && i < elementos.size(); ++i) {
    avance.paso(total + int(i));
    r_write_valor(nueva, recogidos.registro(elementos[i].registro), ok);
  }
  r_close(nueva);
  ok = ok && !r_fallo(nueva);
  r_apuntar_primer_valor(origen);
  if (ok) return r_apuntar_primer_valor(nueva);
  d_track("Eve 224751");
  r_eliminar(std::exchange(nueva, 0));
}
}

void r_ordenar_por_partes(trelacion& nueva, trelacion origen, const QString& partes, bool& ok)
{
  ok = false;
  nueva = 0;
  const auto* d = r_descriptor(origen);
  if (!d) return d_track("Eve 254452");
  if (!d->disco || !d->binario) return d_track("Eve 207714");
  d_ft("Quick Sort:  " + d->nombre + "." + partes);
  std::vector<tcriterio> criterios;
  if (leer_criterios(origen, partes, criterios)) ordenar(nueva, origen, criterios, ok);
}

void r_ordenar_por_parte(trelacion& nueva, trelacion origen, const QString& parte, bool& ok)
{
  ok = false;
  nueva = 0;
  const auto* d = r_descriptor(origen);
  if (!d) return d_track("Eve 38332");
  if (!d->disco || !d->binario) return d_track("Eve 02314");
  const int k = indice_parte_relacion_por_nombre(origen, parte.left(40));
  if (k == 0) return d_track("Eve 87324");
  d_track("[Ordenando]");
  ordenar(nueva, origen, {{k, d->parte(k), false}}, ok);
}

void r_ordenar_quick_sort(trelacion& nueva, trelacion origen, const QString& partes, bool& ok)
{
  r_ordenar_por_partes(nueva, origen, partes, ok);
}
