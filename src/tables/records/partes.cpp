/*
 * Turns the name of a part into its number, counted from 1, and reads or writes a record's text by
 * that number. The functions that take a name go through indice_parte_relacion_por_nombre, which
 * keeps its answers in the descriptor's numeros; writing ends in r_evp_por_indice. An unknown part
 * is number 0, ok false or an empty text, with a trace.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

int indice_parte_relacion_por_nombre(trelacion r, const QString& parte)
{
  const auto* d = r_descriptor(r);
  if (!d) {
    d_track("Eve 30484");
    return 0;
  }
  // Known spellings first: most callers name a part as the definition does.
  if (const auto i = d->numeros.constFind(parte); i != d->numeros.constEnd()) return *i;
  // Filled on the first miss, with upper-case names. A spelling found that way is added below as a
  // key of its own, so asking for it again ends at the first lookup. Whoever renumbers the parts
  // must empty numeros, or the old numbers go on being answered.
  if (d->numeros.isEmpty())
    for (int i = d->numero_partes(); i >= 1; --i) {  // backwards: the first of equal names wins
      d->numeros.insert(mayusculas(d->parte(i).nombre), i);
    }
  const int numero = d->numeros.value(mayusculas(parte.left(40)));
  if (numero > 0) d->numeros.insert(parte, numero);
  return numero;
}

void r_lvp_por_nombre(const tvalor& v, trelacion r, const QString& parte, QString& texto, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) {
    d_track("Eve 232842");
    return d_track(parte);
  }
  const int i = indice_parte_relacion_por_nombre(r, parte);
  if (i == 0) return d_track("Eve 43842 " + parte + " " + d->nombre);
  texto = v.texto(i);
  ok = true;
}

QString r_lvp_por_nombre(const tvalor& v, trelacion r, const QString& parte)
{
  QString texto;
  bool ok;
  r_lvp_por_nombre(v, r, parte, texto, ok);
  return texto;
}

void r_evp_por_indice(tvalor& v, trelacion r, int parte, const QString& texto, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 238370");
  if (parte < 1 || parte > d->numero_partes()) {
    d_track("Eve 540247");
    return d_track(QString::number(parte));
  }
  auto& p = d->parte(parte);
  const QString entero = TextoDePagina(texto.left(maximo_longitud_parte));
  // The flag belongs to the descriptor, not to the record, and tells of the last write only:
  // writing the same text again clears it.
  p.modificado = entero != v.texto(parte);
  QString guardado = entero.left(p.longitud);
  // A cut can end on the decimal point: "12.50" in a part of length 3 becomes "12." and is stored
  // as "12".
  if (p.tipo == ttipo_parte::REAL && guardado.endsWith(u'.')) guardado.chop(1);
  v.poner(parte, guardado);
  ok = true;
}

void r_evp_por_nombre(tvalor& v, trelacion r, const QString& parte, const QString& texto, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 238370");
  const int i = indice_parte_relacion_por_nombre(r, parte);
  if (i > 0) return r_evp_por_indice(v, r, i, texto, ok);
  d_track("Eve 00247 " + parte + " " + d->nombre);
  d_track(parte + " " + d->nombre);
}

bool r_evp_por_nombre(tvalor& v, trelacion r, const QString& parte, const QString& texto)
{
  bool ok;
  r_evp_por_nombre(v, r, parte, texto, ok);
  return ok;
}
