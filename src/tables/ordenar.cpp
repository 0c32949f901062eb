/*
 * Builds a sorted copy of a table. The names of the parts become criteria, a record's values under
 * them become one string of bytes, and plain comparison of those strings gives the order, whatever
 * the types. The ways in set `ok` to false and `nueva` to 0, check the source and end in one
 * routine, which reads the source, sorts the keys and writes the copy. The source keeps its
 * records, but a sort leaves its cursor on the first one.
 */
#include "common/Txt.h"
#include "tables/pasadas.h"

#include <bit>

// Sorting: keys are made once a record and sorted in memory; the records are copied once, in their new order.

QChar marca_orden_descendente = QChar(30);

namespace
{
struct tcriterio {
  int parte;
  tdescriptor_parte definicion;
  bool descendente;
};

// Eight bytes that sort as the numbers do.
QByteArray clave_de_numero(double numero)
{
  // Minus zero becomes plus zero, as the two are equal but differ in their sign bit.
  const quint64 bits = std::bit_cast<quint64>(numero == 0 ? 0.0 : numero);
  constexpr quint64 signo = quint64(1) << 63;
  QByteArray clave(8, Qt::Uninitialized);
  // Positive numbers get the sign bit, negative ones have all their bits turned over, so that the
  // larger magnitude sorts lower; big endian puts the heaviest byte first. 1.0 goes from 3FF0...
  // to BFF0..., and -1.0 from BFF0... to 400F..., which comes before it.
  qToBigEndian(bits & signo ? ~bits : bits | signo, clave.data());
  return clave;
}

QByteArray clave_de_valor(const tcriterio& criterio, const tvalor& v)
{
  QString valor = v.texto(criterio.parte);
  switch (criterio.definicion.tipo) {
    case ttipo_parte::ENTERO:
      return clave_de_numero(textoae(valor));
    case ttipo_parte::REAL:
      return clave_de_numero(textoan(valor));
    case ttipo_parte::FECHA:
    case ttipo_parte::FECHA_HORA:
      return ' ' + TextoABytes(texto_fecha_hora_a_aammddhhmm(valor));
    case ttipo_parte::DIA_SEMANA_HORA:
      return ' ' + TextoABytes(texto_dia_semana_hora_a_dhhmm(valor));
    case ttipo_parte::DIA_MES:
      return ' ' + TextoABytes(texto_dia_mes_a_mmdd(valor));
    default:
      return ' ' + clave_comparacion(valor);
  }
}

QByteArray clave_de_registro(const std::vector<tcriterio>& criterios, const tvalor& v)
{
  QByteArray clave;
  for (const auto& criterio : criterios) {
    QByteArray trozo = clave_de_valor(criterio, v);
    // Turned over byte by byte, the same key sorts the other way, so parts in either direction fit
    // in one string.
    if (criterio.descendente)
      for (char& c : trozo) c = char(~c);
    clave += trozo;
    clave += '\0';  // a text that begins another comes first, whatever part follows
  }
  return clave;
}

bool leer_criterios(trelacion r, const QString& partes, std::vector<tcriterio>& criterios)
{
  for (const QString& trozo : partes.left(LARGO_CORTO).split(separador_partes, Qt::SkipEmptyParts)) {
    const bool descendente = trozo.startsWith(marca_orden_descendente);
    // The flag serves as the number of characters to skip: one for the mark, none without it.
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

// The records stay in memory while they are sorted if they fit; a record then costs no second read.
constexpr qint64 maximo_en_memoria = 256 << 20;

void ordenar(trelacion& nueva, trelacion origen, const std::vector<tcriterio>& criterios, bool& ok)
{
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return d_track("Eve 224767");
  const int total = r_cardinal(origen);
  // An empty source gives an empty copy, with `ok` still true.
  if (total == 0) return;
  struct telemento {
    QByteArray clave;
    int registro;
  };
  std::vector<telemento> elementos;
  elementos.reserve(size_t(total));
  const bool en_memoria = qint64(total) * r_descriptor(origen)->tamano_registro() <= maximo_en_memoria;
  std::vector<tvalor> valores;
  // Reading and writing count as `total` steps each, so the second pass goes on from where the
  // first ended.
  tavance_pasada avance(origen, 10291, 2 * total);
  tvalor v;
  r_reset(origen);
  for (int i = 0; i < total && r_leer_siguiente_valor(origen, v); ++i) {
    avance.paso(i);
    elementos.push_back({clave_de_registro(criterios, v), i});
    if (en_memoria) valores.push_back(v);
  }
  r_close(origen);
  ok = !r_fallo(origen);
  // Stable: records with equal keys stay in the source's order.
  std::stable_sort(elementos.begin(), elementos.end(),
                   [](const telemento& a, const telemento& b) { return a.clave < b.clave; });

  r_rewrite(nueva);
  for (size_t i = 0; ok && i < elementos.size(); ++i) {
    avance.paso(total + int(i));
    const int registro = elementos[i].registro;
    if (!en_memoria) {
      r_seek(origen, registro);
      ok = r_leer_valor_apuntado(origen, v);
    }
    if (ok) r_write_valor(nueva, en_memoria ? valores[size_t(registro)] : v, ok);
  }
  r_close(nueva);
  ok = ok && !r_fallo(nueva);
  r_apuntar_primer_valor(origen);
  if (ok) return r_apuntar_primer_valor(nueva);
  d_track("Eve 224751");
  // The caller's variable is cleared as the unfinished copy is deleted, so it does not go on
  // naming a relation that is gone.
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
