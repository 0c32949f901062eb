/*
 * Works on data files as a whole: loads them into memory, writes a pending record out, renames a
 * relation's files and puts a rewritten file in the place of another. A loaded relation holds its
 * records in valores_ram and no longer counts as one on disk. A load that meets a bad record
 * empties that list, so a partial table is not left behind. Renaming and replacing close the files
 * involved before they touch them.
 */
#include "tables/relacion.h"

#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/sharing/compartida.h"

// Whole data files: into memory, under another name, in the place of another.

void r_eliminar_ultimo_valor_ram(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 77422");
  if (d->valores_ram.isEmpty()) return d_track("Eve 55411");
  d->valores_ram.removeLast();
  // A disk relation keeps its pointer, because only a record waiting in memory has gone.
  if (!d->disco) r_apuntar_primer_valor(r);
}

void r_salvar(trelacion r, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d || !d->disco || d->valores_ram.isEmpty()) return d_track("Eve 554625");
  // Only the last record in memory is written. The list is then emptied even if writing failed, so
  // the caller cannot simply try again.
  r_anadir_valor_disco(r, d->valores_ram.last(), ok);
  if (!ok) d_track("Eve 554625");
  d->valores_ram.clear();
  r_apuntar_primer_valor(r);
}

static void terminar_carga(tdescriptor_relacion& d)
{
  d.salvada = true;
  d.disco = false;
}

void r_read_binario(trelacion r, bool& ok)
{
  auto* d = r_descriptor(r);
  ok = d != nullptr;
  // A relation on disk needs no loading, and that counts as success.
  if (!d || d->disco) return;
  tarchivo_datos& archivo = r_archivo(r);
  archivo.empezar_lectura();
  const int total = archivo.registros();
  int inicio = 0;
  for (int i = 0; i < total && ok; ++i) {
    // The block can hold several records; inicio receives where this one begins in it.
    const QByteArray* bloque = archivo.bloque(i, false, inicio);
    if (bloque) {
      d->valores_ram << tvalor::de_registro(*bloque, inicio, d->trazado);
    } else {
      d_track("[Err Read]");
      d_track("Eve 88398");
      d->valores_ram.clear();
      ok = false;
    }
  }
  archivo.cerrar();
  terminar_carga(*d);
  r_apuntar_primer_valor(r);
}

void r_read_texto(trelacion r, const QString& nombre, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d || d->disco || d->binario) return d_track("Eve 22983");
  // A missing text file means an empty relation and not an error.
  if (!EstaEnDisco(nombre + ".vat")) {
    d->ninguno = ok = true;
    return;
  }
  const QStringList lineas = LeerLineas(nombre + ".vat", ok);
  if (!ok) return d_track("Eve 87453");
  const int partes = d->numero_partes();
  for (qsizetype i = 0; i < lineas.size(); i += partes + 1) {
    tvalor v;
    for (int parte = 1; parte <= partes; ++parte)
      v.poner(parte, lineas.value(i + parte - 1).left(d->parte(parte).longitud));
    if (!lineas.value(i + partes).startsWith(u'.')) {
      campana();
      d_track("read " + d->nombre + " esperado punto separador de registros.");
      d_track(v.texto(1));
      d->valores_ram.clear();
      ok = false;
      return;
    }
    d->valores_ram << v;
  }
  terminar_carga(*d);
  d->registro = -1;
}

void r_renombrar(trelacion r, const QString& nombre, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 81330");
  const QString nuevo = nombre.left(250);
  const QString cambio = "Renombrar " + d->nombre + "->" + nuevo;
  d_ft(cambio);
  const QString antes = r_fichero(r, ""), despues = path_servidor + nuevo;
  // Refuses a name already in use before anything is closed or moved.
  if (EstaEnDisco(despues + (d->binario ? ".vab" : ".vat"))) return d_track("Eve 82200 " + cambio);

  d->archivo->terminar_pasada();
  d->archivo->cerrar();
  QStringList extensiones{".vab", ".vat"};
  for (int i = 1; i <= d->numero_partes(); ++i) extensiones << "." + QString::number(i);
  // Index files are named by part number and need not exist, so just those present are renamed.
  extensiones.removeIf([&](const QString& extension) { return !EstaEnDisco(antes + extension); });
  for (const QString& extension : std::as_const(extensiones)) MiRename(antes + extension, despues + extension);
  d->nombre = nuevo;
  // The new name lies under the server's path, so the relation is no longer local.
  d->atributos &= ~quint32(atributo_relacion::LOCAL);
  ok = true;
}

void r_sustituir_datos(trelacion r, trelacion copia, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  auto* c = r_descriptor(copia);
  // The file is moved as it is, without converting records, so both must have the same record
  // size.
  if (!d || !c || !d->disco || !c->disco || d->tamano_registro() != c->tamano_registro()) return d_track("Eve 82210");
  // Both passes are closed first, as c->fallo is final only then; a copy with a failure must not
  // replace good data.
  r_close(copia);
  r_close(r);
  if (c->fallo) return d_track("Eve 82211 " + c->nombre);
  TCambio cambio(r);
  cambio.olvidar_nota();
  ++r_compartida(r)->recolocaciones;

  const QString origen = RutaEscritura(r_fichero(copia, ".vab")), destino = RutaEscritura(r_fichero(r, ".vab"));
  c->archivo->cerrar();
  ok = tarchivo_datos::mover_encima(origen, destino);
  if (!ok) return d_track("Eve 82212 " + d->nombre);
  r_apuntar_primer_valor(copia);
  d->registro_ilegible = -1;
  // The new file may be shorter. A pointer at 99 goes to 39 when 40 records remain, and to -1 when
  // none do.
  d->registro = qMin(d->registro, r_cardinal(r) - 1);
}
