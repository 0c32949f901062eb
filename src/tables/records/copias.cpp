/*
 * Copies records between relations, whole or part by part. Copies to a new relation first get it
 * from r_copiar_vacia or r_copiar_vacia_por_nombres_partes; r_copiar_pasada then reads the source
 * in order and hands each record to a function that may rewrite it and says whether to copy it,
 * leave it or stop. r_encadenar adds to an existing table instead, and r_pertenece_write looks for
 * a record in a table that is being written. Parts are matched by name, and part numbers start at
 * 1.
 */
#include "common/Txt.h"
#include "tables/records/pasadas.h"

// Whole and partial copies, joins.

void r_copiar_pasada(trelacion& nueva, trelacion origen, int desde, TAvance& avance, const telegir& elegir,
                     const char* codigo, bool& ok)
{
  // Counted once, so records that others add during the pass are not copied.
  const int total = r_cardinal(origen);
  ok = true;
  if (desde > 0) {
    r_seek(origen, desde);
    r_reset_en_valor_apuntado(origen);
  } else if (total > 0) {  // an empty table may have no file yet, and none can be made on a medium that is only read
    r_reset(origen);
  }
  r_rewrite(nueva);
  tvalor v;
  teleccion eleccion = teleccion::dejar;
  for (int i = desde; ok && i < total && eleccion != teleccion::parar; ++i) {
    avance.paso(i - desde);
    ok = r_leer_siguiente_valor(origen, v);
    eleccion = ok ? elegir(v) : teleccion::parar;
    if (eleccion == teleccion::copiar) r_write_valor(nueva, v, ok);
  }
  if (total > 0) r_close(origen);
  r_close(nueva);
  // Asked after both closes, because closing can still bring a write failure to light. An empty
  // source is left out: r_reset has not cleared its failure mark from an earlier pass.
  ok = ok && (total == 0 || !r_fallo(origen)) && !r_fallo(nueva);
  r_apuntar_primer_valor(origen);
  if (ok) return r_apuntar_primer_valor(nueva);
  d_track(codigo);
  // The caller gets 0 back instead of the number of a deleted relation.
  r_eliminar(std::exchange(nueva, 0));
}

void r_copiar(trelacion& nueva, trelacion origen, bool& ok)
{
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return d_track("Eve 33472");
  TAvance avance(St(10102), r_cardinal(origen));
  avance.con_ventana = false;
  r_copiar_pasada(
      nueva, origen, 0, avance, [](tvalor&) { return teleccion::copiar; }, "Eve 33744", ok);
}

void r_sacar_indices_partes(trelacion r, const QString& partes, QList<int>& numeros, int& cuantas, bool& ok)
{
  ok = false;
  numeros.clear();
  cuantas = 0;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 653403");
  if (partes.isEmpty()) {
    for (int parte = 1; parte <= d->numero_partes(); ++parte) numeros << parte;
  } else {
    for (const QString& trozo : partes.left(LARGO_CORTO).split(separador_partes, Qt::SkipEmptyParts)) {
      const QString nombre = quitar_blancos_en_principio_funcion(trozo).left(40);
      const int parte = indice_parte_relacion_por_nombre(r, nombre);
      if (parte == 0) {
        d_track(nombre);
        return d_track("Eve 354348");
      }
      numeros << parte;
    }
  }
  cuantas = int(numeros.size());
  ok = cuantas > 0;
  if (!ok) d_track("Eve 534992");
}

void r_copiar_partes_por_nombres(trelacion& nueva, trelacion origen, const QString& partes, bool& ok)
{
  ok = false;
  if (!r_creada(origen)) return d_track("Eve 211003");
  QList<int> numeros;
  int cuantas;
  r_sacar_indices_partes(origen, partes, numeros, cuantas, ok);
  if (!ok) return d_track("Eve 99348");
  QStringList nombres;
  for (const int parte : numeros) nombres << r_descriptor(origen)->parte(parte).nombre;
  r_copiar_vacia_por_nombres_partes(nueva, origen, nombres.join(separador_partes), 0, ok);
  if (!ok) return d_track("Eve 44799");
  TAvance avance(St(10282), r_cardinal(origen));
  const auto elegir = [&](tvalor& v) {
    tvalor nuevo;
    // With numeros {5, 2}, part 5 of the source becomes part 1 and part 2 stays part 2. A second
    // value is filled, since writing into v would overwrite parts still to be read.
    for (int k = 0; k < cuantas; ++k) nuevo.poner(k + 1, v.texto(numeros[k]));
    v = nuevo;
    return teleccion::copiar;
  };
  r_copiar_pasada(nueva, origen, 0, avance, elegir, "Eve 83632", ok);
}

// Pairs of parts of the same name: (in the source, in the target).
static std::vector<std::pair<int, int>> partes_comunes(trelacion r_destino, trelacion r_origen)
{
  std::vector<std::pair<int, int>> pares;
  const auto* d = r_descriptor(r_origen);
  for (int parte = 1; d && parte <= d->numero_partes(); ++parte)
    if (const int otra = indice_parte_relacion_por_nombre(r_destino, d->parte(parte).nombre); otra > 0)
      pares.emplace_back(parte, otra);
  return pares;
}

void r_copiar_valor_partes_por_nombres(tvalor& destino, const tvalor& origen, trelacion r_destino, trelacion r_origen,
                                       bool& ok)
{
  ok = true;
  for (const auto& [de, a] : partes_comunes(r_destino, r_origen))
    r_evp_por_indice(destino, r_destino, a, origen.texto(de), ok);
}

// Parts that are empty in the source leave the target as it is; a value containing [] empties it.
// For a FICHERO part the value names a text file, tried as given and then with .txt; its contents
// go to the file that the target part already names, and the part itself keeps its value.
void r_copiar_valor_partes_por_nombres_no_vacios(tvalor& destino, const tvalor& origen, trelacion r_destino,
                                                 trelacion r_origen, bool& ok)
{
  ok = true;
  for (const auto& [de, a] : partes_comunes(r_destino, r_origen)) {
    const QString valor = origen.texto(de);
    if (valor.isEmpty()) continue;
    if (valor.contains("[]")) {
      r_evp_por_indice(destino, r_destino, a, QString(), ok);
    } else if (r_descriptor(r_origen)->parte(de).tipo == ttipo_parte::FICHERO) {
      const QString fichero = fexiste(valor) ? valor : valor + ".txt";
      if (fexiste(fichero)) copiar_fichero_texto(fichero, destino.texto(a) + ".txt");
    } else {
      r_evp_por_indice(destino, r_destino, a, valor, ok);
    }
  }
}

void r_copiar_por_nombres_partes(trelacion& nueva, trelacion plantilla, trelacion origen, const tprogreso& barra,
                                 bool& ok)
{
  r_copiar_vacia(nueva, plantilla, ok);
  if (!ok) return d_track("Eve 33472");
  const auto pares = partes_comunes(nueva, origen);
  const bool presupuestos = r_descriptor(origen)->nombre.endsWith("pr1", Qt::CaseInsensitive);
  const int estado = presupuestos ? indice_parte_relacion_por_nombre(nueva, "Estado") : 0;
  TAvance avance(St(10283), r_cardinal(origen));
  avance.barra = &barra;
  const auto elegir = [&](tvalor& v) {
    tvalor nuevo;
    // Texts are cut to the length of the target part, which may be shorter than that of the
    // source.
    for (const auto& [de, a] : pares)
      if (!v.vacio(de)) nuevo.poner(a, v.texto(de).left(r_descriptor(nueva)->parte(a).longitud));
    if (estado > 0 && nuevo.vacio(estado)) nuevo.poner(estado, "L");
    v = nuevo;
    return teleccion::copiar;
  };
  r_copiar_pasada(nueva, origen, 0, avance, elegir, "Eve 33743", ok);
  // r_rewrite has marked the indexes incomplete and r_write_valor adds no keys, so they are built
  // here. If this fails, ok is false but nueva still exists for the caller to remove.
  if (ok) r_indice_rehacer(nueva, {}, ok);
}

void r_encadenar(trelacion destino, trelacion origen, bool& ok)
{
  ok = false;
  if (!r_creada(origen)) return d_track("Eve 77720");
  if (!r_creada(destino)) return d_track("Eve 11387");
  const int total = r_cardinal(origen);
  // Spans the whole run. r_anadir_valor keeps the indexes up with each record, so none are rebuilt
  // at the end; records added before a failure stay.
  const TCambio cambio(destino);
  TAvance avance(St(10102), total);
  ok = true;
  r_reset(origen);
  tvalor v;
  for (int i = 0; ok && i < total; ++i) {
    avance.paso(i);
    ok = r_leer_siguiente_valor(origen, v);
    if (ok) r_anadir_valor(destino, v, ok);
  }
  r_close(origen);
  ok = ok && !r_fallo(origen);
  if (!ok) d_track("Eve 74454");
}

// Everything that makes two records equal: their parts, whatever case and accents.
static QByteArray clave_de_valor(trelacion r, const tvalor& v)
{
  QByteArray clave;
  for (int parte = 1; parte <= r_descriptor(r)->numero_partes(); ++parte) {
    const QByteArray texto = clave_comparacion(v.texto(parte));
    // The length in front keeps the borders apart: ab, c gives 2ab1c and a, bc gives 1a2bc.
    clave += char(texto.size());
    clave += texto;
  }
  return clave;
}

void r_unir(trelacion& nueva, trelacion primera, trelacion segunda, bool& ok)
{
  ok = false;
  if (primera != -1 && !r_creada(primera)) return d_track("Eve 22320");
  if (!r_creada(segunda)) return d_track("Eve 11320");
  // -1 stands for no first relation: the design then comes from segunda.
  r_copiar_vacia(nueva, primera == -1 ? segunda : primera, ok);
  if (!ok) return d_track("Eve 63874");
  QSet<QByteArray> vistos;
  TAvance avance(St(10102), r_cardinal(segunda));
  avance.con_ventana = false;
  const auto elegir = [&](tvalor& v) {
    const auto antes = vistos.size();
    // The set grows just when the key is new, so of equal records the first one read is copied.
    vistos << clave_de_valor(nueva, v);
    return vistos.size() > antes ? teleccion::copiar : teleccion::dejar;
  };
  r_copiar_pasada(nueva, segunda, 0, avance, elegir, "Eve 77354", ok);
  if (!ok) return;
  r_indice_rehacer(nueva, {}, ok);
  if (ok) return r_apuntar_primer_valor(nueva);
  d_track("Eve 674564");
  r_eliminar(std::exchange(nueva, 0));
}

bool r_pertenece_write(trelacion r, const tvalor& valor)
{
  // Ends the write pass, so that the records written so far can be read back; r_append further
  // down opens it again behind the last one. Each call may read the whole table.
  r_close(r);
  if (r_vacia(r)) return false;
  const QByteArray buscado = clave_de_valor(r, valor);
  const int total = r_cardinal(r);
  bool encontrado = false;
  tvalor v;
  r_reset(r);
  for (int i = 0; !encontrado && i < total && r_leer_siguiente_valor(r, v); ++i)
    encontrado = clave_de_valor(r, v) == buscado;
  r_close(r);
  r_append(r);
  return encontrado;
}
