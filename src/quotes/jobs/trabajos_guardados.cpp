/*
 * Copies, replaces and deletes stored jobs, each made of a header record, a detail record in a
 * parallel relation and a description file. The work starts from the record the header relation
 * points at; since searching moves that pointer, routines read the key or set number first and
 * point again by key before they write. For sets, the keys of the members are collected beforehand
 * and a single-job routine then runs once per key. Quotes and work orders share the helpers and
 * differ mainly in how their key is read and searched. A working copy carries its own relations in
 * TCopia, while zero there means that the copy lives in the tables.
 */
#include "quotes/jobs/trabajos_guardados.h"

#include "common/Txt.h"
#include "estimation/registros.h"
#include "tables/relacion.h"

namespace
{
const QString NUMERO = QStringLiteral("Número"), VARIANTE = QStringLiteral("Variante"), OT = QStringLiteral("Nº OT"),
              CONJUNTO = QStringLiteral("Conjunto nº"), PRESUPUESTO = QStringLiteral("Presupuesto"),
              TXT = QStringLiteral("txt"), PRES = QStringLiteral("Pres."), ESTADO = QStringLiteral("Estado");

// Returning false lets a failing branch be a single return, or mark a running result as failed
// inside a loop that goes on.
bool fallo(const char* codigo)
{
  d_track(QString::fromLatin1(codigo));
  return false;
}

// ---- Records by the key of a job: quotes and work orders differ in nothing else here ----

bool es_ot(trelacion principal)
{
  // An index of 0 means that the relation has no such part. The second test keeps a relation that
  // has both parts on the quote side.
  return indice_parte_relacion_por_nombre(principal, OT) > 0 &&
         indice_parte_relacion_por_nombre(principal, NUMERO) == 0;
}

bool apuntar_por_parte(trelacion r, const QString& parte, const QString& valor)
{
  // An empty key is refused before the search, so it can't land on a record whose part is blank.
  if (valor.isEmpty()) return false;
  bool ok = false;
  r_apuntar_por_valor_parte_igual(r, parte, valor, ok);
  return ok && !r_ninguno(r);
}

// Counterpart of ApuntarTrabajo for the details. The kind is passed in because es_ot judges by the
// parts of a header relation.
bool apuntar_paralela(trelacion r, const QString& clave, bool ot)
{
  if (ot) return apuntar_por_parte(r, OT, clave);
  return a_apuntar_rpr2_presupuesto_variante(r, clave) && !r_ninguno(r);
}

// Overwrites whatever record is pointed at, so it has to follow a successful pointing; the
// returned result lets both be joined with &&.
bool reemplazar(trelacion r, const tvalor& v)
{
  bool ok = false;
  r_reemplazar_valor_apuntado(r, v, ok);
  return ok;
}

// Keys of the records that bear the set number, in their order.
bool claves_conjunto(trelacion principal, const QString& conjunto, QStringList& claves)
{
  claves.clear();
  trelacion miembros = 0;
  if (!extraer_registros(principal, CONJUNTO, conjunto, miembros)) return false;
  const bool leidos = r_recorrer(miembros, QString(), [&](int, const tvalor& v) {
    claves << LeerClaveTrabajo(miembros, v);
    return true;
  });
  // The extracted relation belongs to this function and goes even when the walk failed; the keys
  // are already held as strings.
  r_eliminar(miembros);
  // A set without members counts as a failure, so after true there is at least one key.
  return leidos && !claves.isEmpty();
}

// Empty both for a job outside any set and for a record that can't be read, so callers can't tell
// the two apart by this result.
QString conjunto_apuntado(trelacion principal)
{
  tvalor v;
  return r_leer_valor_apuntado(principal, v) ? r_lvp_por_nombre(v, principal, CONJUNTO) : QString();
}

// ---- Description files ----

QString archivo_descripcion(const QString& txt)
{
  // The value already carries its folder: "txt\1500" becomes the server path followed by
  // "txt\1500.txt".
  return path_servidor + txt + QStringLiteral(".txt");
}

QString archivo_descripcion(trelacion r, const tvalor& v)
{
  return archivo_descripcion(TxtTrabajo(r, v));
}

bool mismo_archivo(const QString& a, const QString& b)
{
  // Both names go through RutaEscritura and are compared without regard to case, so two spellings
  // of one file count as the same.
  return RutaEscritura(a).compare(RutaEscritura(b), Qt::CaseInsensitive) == 0;
}

bool copiar_descripcion(const QString& origen, const QString& destino)
{
  // Source and destination can be one file, for instance when one variant replaces another of the
  // same quote; that counts as done without copying.
  return mismo_archivo(origen, destino) || CopiarFicheroComprobado(origen, destino);
}

// Work orders name the file of the quote they came from, and variants of a quote share theirs.
bool descripcion_en_uso(const QString& txt)
{
  tvalor v;
  // Both header relations are searched, whichever kind of job is being deleted.
  for (const trelacion r : {rpr1, rot})
    if (leer_registro(r, TXT, txt, v)) return true;
  return false;
}

// ---- Replacing one component ----

struct TMitades {
  // Holds both halves of a copy in memory, so the relations can be pointed elsewhere before the
  // halves are written.
  tvalor principal, paralelo;
};

// Leaves the relations pointing at the copy. When the copy lives in the tables these are the
// relations to be written, so the caller must point back at the stored job.
bool leer_copia(trelacion principal, trelacion paralela, const QString& clave, bool ot, TMitades& m)
{
  return ApuntarTrabajo(principal, clave) && r_leer_valor_apuntado(principal, m.principal) &&
         apuntar_paralela(paralela, clave, ot) && r_leer_valor_apuntado(paralela, m.paralelo);
}

using TReemplazo = bool (*)(trelacion, trelacion, const TCopia&);

// Pairs new and stored components by position and hands each pair to reemplazar_uno.
bool reemplazar_conjunto(trelacion principal, trelacion paralela, const TCopia& copia, TReemplazo reemplazar_uno)
{
  const QString guardado = conjunto_apuntado(principal);
  if (guardado.isEmpty() || copia.clave.isEmpty()) return fallo("Eve A418039");
  QStringList nuevas, guardadas;
  // A copy in the tables is looked up by its own set number, in copia.clave. A working copy is
  // looked up in its own relation under the number of the stored set.
  const bool en_tablas = copia.principal == 0;
  if (!claves_conjunto(en_tablas ? principal : copia.principal, en_tablas ? copia.clave : guardado, nuevas))
    return fallo("Eve A432324");
  if (!claves_conjunto(principal, guardado, guardadas)) return fallo("Eve A422324");
  // With three stored components and two new ones, two are replaced, the third stays as it was and
  // the result is false.
  bool todos = nuevas.size() >= guardadas.size();
  for (int i = 0; i < std::min(nuevas.size(), guardadas.size()); ++i) {
    TCopia uno = copia;
    // The single-job routine expects the key of a component here, not the set number that arrived
    // in copia.clave.
    uno.clave = nuevas[i];
    // A failed pair is remembered but doesn't stop the rest from being replaced.
    if (!ApuntarTrabajo(principal, guardadas[i]) || !reemplazar_uno(principal, paralela, uno))
      todos = fallo("Eve A1714247");
  }
  return todos;
}
}

QString LeerClaveTrabajo(trelacion principal, const tvalor& v)
{
  return es_ot(principal) ? r_lvp_por_nombre(v, principal, OT) : a_leer_presupuesto_variante(principal, v);
}

bool ApuntarTrabajo(trelacion r, const QString& clave)
{
  if (es_ot(r)) return apuntar_por_parte(r, OT, clave);
  return a_apuntar_rpr1_presupuesto_variante(r, clave) && !r_ninguno(r);
}

bool a_apuntar_primer_componente_conjunto(trelacion principal)
{
  const QString conjunto = conjunto_apuntado(principal);
  if (conjunto.isEmpty()) return true;
  // Walks back while the neighbour bears the same number, which relies on the members standing
  // together. With the set at ordinals 4 to 6 and the pointer on 6, it goes to 5, 4 and 3, finds
  // another number and steps forward to 4. A set that begins at ordinal 0 ends the loop by its
  // condition.
  while (r_ordinal_valor_apuntado(principal) > 0) {
    r_apuntar_anterior_valor(principal);
    if (conjunto_apuntado(principal) == conjunto) continue;
    r_apuntar_siguiente_valor(principal);
    break;
  }
  return conjunto_apuntado(principal) == conjunto;
}

// ---- Copies of quote sets ----

namespace
{
// On failure, whatever was already made stays in copia, and the caller deletes it.
bool copia_de_trabajo_conjunto(trelacion principal, trelacion paralela, const QString& conjunto, TCopia& copia)
{
  if (!extraer_registros(principal, CONJUNTO, conjunto, copia.principal)) return fallo("Eve A433324");
  bool ok = false;
  r_copiar_vacia(copia.paralela, paralela, ok);
  if (!ok) {
    // Zero tells the caller's cleanup that there is no detail relation to delete.
    copia.paralela = 0;
    return fallo("Eve A008254");
  }
  // Walking the extracted headers adds the details in the same order as their headers.
  const bool leidos = r_recorrer(copia.principal, QString(), [&](int, const tvalor& v) {
    tvalor detalle;
    ok = leer_paralelo(principal, v, paralela, detalle);
    if (!ok) {
      MensajePresupuestoOTIncompleto(false);
      return fallo("Eve A272210");
    }
    r_anadir_valor(copia.paralela, detalle, ok);
    return ok;
  });
  // With no headers ok would still be true from making the empty relation, so the count is needed
  // to refuse an empty set.
  return leidos && ok && r_cardinal(copia.principal) > 0;
}

bool copiar_como_conjunto_nuevo(trelacion principal, trelacion paralela, const QStringList& claves, TCopia& copia)
{
  QString nuevo;
  // One number is taken for the whole set before the loop, and every copy gets it through
  // opciones.
  if (!a_numero_nuevo(QStringLiteral("Nº conjunto"), principal, CONJUNTO, nuevo)) return false;
  bool todos = true;
  for (const QString& clave : claves) {
    TOpcionesCopia opciones;
    opciones.numero_conjunto = nuevo;
    // copia.clave stays empty until a copy succeeds, so if the first quote fails the text is
    // copied with the next one.
    opciones.copiar_texto = copia.clave.isEmpty();  // the set has one description, that of its first quote
    TCopia una;
    if (!ApuntarTrabajo(principal, clave) || !a_crear_copia_presupuesto_apuntado(principal, paralela, opciones, una))
      todos = fallo("Suc A491247");
    else if (copia.clave.isEmpty())
      copia.clave = una.clave;
  }
  return todos;
}
}

bool a_crear_copia_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela,
                                                 const TOpcionesCopia& opciones, TCopia& copia)
{
  copia = {};
  const QString conjunto = conjunto_apuntado(principal);
  if (conjunto.isEmpty()) return fallo("Eve A498039");
  // No set number asks for a new set written to the tables; otherwise a working copy is made, and
  // its relations pass to the caller on success.
  if (opciones.numero_conjunto.isEmpty()) {
    QStringList claves;
    return claves_conjunto(principal, conjunto, claves) &&
           copiar_como_conjunto_nuevo(principal, paralela, claves, copia);
  }
  if (copia_de_trabajo_conjunto(principal, paralela, conjunto, copia)) {
    copia.clave = opciones.numero_conjunto;
    return true;
  }
  // A copy made halfway is deleted here, and clearing copia afterwards leaves the caller no
  // handles to deleted relations.
  if (copia.principal) r_eliminar(copia.principal);
  if (copia.paralela) r_eliminar(copia.paralela);
  copia = {};
  return false;
}

// ---- Replacement ----

bool a_reemplazar_presupuesto_apuntado(trelacion principal, trelacion paralela, const TCopia& copia)
{
  tvalor guardado;
  if (!r_leer_valor_apuntado(principal, guardado)) return fallo("Eve A214570");
  // The identity of the stored quote is saved before the search for the copy moves the pointer.
  // The file is named by the number alone, so 1500 and 1500/2 share "txt\1500".
  const QString clave = a_leer_presupuesto_variante(principal, guardado),
                txt = QStringLiteral("txt\\") + r_lvp_por_nombre(guardado, principal, NUMERO);
  TMitades m;
  if (!leer_copia(copia.principal ? copia.principal : principal, copia.paralela ? copia.paralela : paralela,
                  copia.clave, false, m))
    return fallo("Eve A503423");
  // Must be read before TXT is overwritten below, or it would name the destination instead of the
  // copy's file.
  const QString descripcion = archivo_descripcion(principal, m.principal);
  // Contents come from the copy, identity from the stored record: if 1620 replaces 1500/2 of set
  // 40, the result is still 1500, variant 2, set 40.
  for (const QString& parte : {NUMERO, VARIANTE, CONJUNTO})
    r_evp_por_nombre(m.principal, principal, parte, r_lvp_por_nombre(guardado, principal, parte));
  r_evp_por_nombre(m.principal, principal, TXT, txt);
  r_evp_por_nombre(m.paralelo, paralela, PRESUPUESTO, clave);

  // leer_copia may have moved both pointers to the copy; without this the copy's own records would
  // be overwritten.
  if (!ApuntarTrabajo(principal, clave) || !apuntar_paralela(paralela, clave, false)) return fallo("Eve A513422");
  if (!reemplazar(principal, m.principal)) return fallo("Eve A211502");
  if (!reemplazar(paralela, m.paralelo)) return fallo("Eve A211522");
  if (fexiste(descripcion)) return copiar_descripcion(descripcion, archivo_descripcion(txt));
  // The copy has no description, so the old text must not remain beside the new contents.
  if (fexiste(archivo_descripcion(txt))) eliminar_fichero_por_nombre(archivo_descripcion(txt));
  return true;
}

bool a_reemplazar_ot_apuntada(trelacion principal, trelacion paralela, const TCopia& copia)
{
  tvalor guardado;
  if (!r_leer_valor_apuntado(principal, guardado)) return fallo("Eve A311411");
  const QString clave = r_lvp_por_nombre(guardado, principal, OT);
  TMitades m;
  if (!leer_copia(copia.principal ? copia.principal : principal, copia.paralela ? copia.paralela : paralela,
                  copia.clave, true, m))
    return fallo("Eve A528423");
  // Both paths are worked out while the two values are still as they were read.
  const QString descripcion = archivo_descripcion(principal, m.principal),
                destino = archivo_descripcion(principal, guardado);
  r_evp_por_nombre(m.principal, principal, OT, clave);
  r_evp_por_nombre(m.principal, principal, CONJUNTO, r_lvp_por_nombre(guardado, principal, CONJUNTO));
  // An emptied quote number means that the order was separated from its quote.
  if (!r_lvp_por_nombre(m.principal, principal, PRES).isEmpty())
    r_evp_por_nombre(m.principal, principal, PRES, r_lvp_por_nombre(guardado, principal, PRES));
  r_evp_por_nombre(m.paralelo, paralela, OT, clave);

  // Points back at the stored order, for the same reason as with quotes.
  if (!ApuntarTrabajo(principal, clave) || !apuntar_paralela(paralela, clave, true)) return fallo("Eve A500423");
  bool ok = false;
  if (r_lvp_por_nombre(m.principal, principal, ESTADO) != r_lvp_por_nombre(guardado, principal, ESTADO))
    r_reemplazar_valor_apuntado_con_indices(principal, m.principal, ok);
  else
    r_reemplazar_valor_apuntado(principal, m.principal, ok);
  if (!ok) return fallo("Eve A211501");
  if (!reemplazar(paralela, m.paralelo)) return fallo("Eve A214322");
  // Unlike with quotes, a copy without a description leaves the stored order's file alone.
  return !fexiste(descripcion) || copiar_descripcion(descripcion, destino);
}

bool a_reemplazar_presupuesto_apuntado_conjunto(trelacion principal, trelacion paralela, const TCopia& copia)
{
  return reemplazar_conjunto(principal, paralela, copia, a_reemplazar_presupuesto_apuntado);
}

bool a_reemplazar_ot_apuntada_conjunto(trelacion principal, trelacion paralela, const TCopia& copia)
{
  return reemplazar_conjunto(principal, paralela, copia, a_reemplazar_ot_apuntada);
}

bool a_reemplazar_rpr1_segun_presupuesto_variante(trelacion r, const tvalor& valor)
{
  // The key comes out of the value itself; if no record bears it, pointing fails and nothing is
  // written.
  return ApuntarTrabajo(r, a_leer_presupuesto_variante(r, valor)) && reemplazar(r, valor);
}

bool a_reemplazar_rpr2_segun_presupuesto_variante(trelacion r, const tvalor& valor)
{
  // A detail record of a quote holds the whole key in one part, so it needn't be put together from
  // number and variant.
  return apuntar_paralela(r, r_lvp_por_nombre(valor, r, PRESUPUESTO), false) && reemplazar(r, valor);
}

bool a_reemplazar_rot_segun_numero_ot(trelacion r, const tvalor& valor)
{
  return apuntar_por_parte(r, OT, r_lvp_por_nombre(valor, r, OT)) && reemplazar(r, valor);
}

bool a_reemplazar_rot2_segun_numero_ot(trelacion r, const tvalor& valor)
{
  return apuntar_por_parte(r, OT, r_lvp_por_nombre(valor, r, OT)) && reemplazar(r, valor);
}

// ---- Deletion ----

namespace
{
bool eliminar_registro(trelacion principal)
{
  bool ok = false;
  r_eliminar_valor_apuntado(principal, ok);  // with its half in the parallel relation
  return ok;
}

bool eliminar_trabajo(trelacion principal, trelacion paralela, bool con_espera, const QString& espera,
                      bool (*eliminar_uno)(trelacion, trelacion))
{
  const QString conjunto = conjunto_apuntado(principal);
  // A job outside a set shows no waiting notice and takes no lock here.
  if (conjunto.isEmpty()) return eliminar_uno(principal, paralela);
  QStringList claves;
  // Keys are collected before the first deletion, since they stay valid while positions shift.
  if (!claves_conjunto(principal, conjunto, claves)) return fallo("Eve A433324");
  if (con_espera) h_espere(espera);
  bool todos = true;
  for (int i = int(claves.size()) - 1; i >= 0; --i) {  // from the end: less to move in the files
    BloquearRelacion(principal);                       // every deletion releases it
    if (!ApuntarTrabajo(principal, claves[i]) || !eliminar_uno(principal, paralela)) todos = fallo("Eve A491241");
  }
  // The lock can still be held here if the last component couldn't be pointed at, because then no
  // deletion released it.
  if (RelacionBloqueadaEstaSesion(principal)) LiberarRelacion(principal);
  if (con_espera) h_espere_out();
  return todos;
}
}

bool a_eliminar_presupuesto_apuntado_simple(trelacion principal, trelacion)
{
  tvalor v;
  if (!r_leer_valor_apuntado(principal, v)) return fallo("Eve A541023");
  // The file name is taken from the record while it still exists.
  const QString txt = TxtTrabajo(principal, v), archivo = archivo_descripcion(txt);
  if (!eliminar_registro(principal)) return fallo("Eve A541023");
  // The record is already gone, so only other users count: deleting 1500 keeps the file while
  // 1500/2 names it, and deleting 1500/2 then removes it unless a work order still names it.
  if (fexiste(archivo) && !descripcion_en_uso(txt)) eliminar_fichero_por_nombre(archivo);
  return true;
}

bool a_eliminar_ot_apuntada_simple(trelacion principal, trelacion)
{
  return eliminar_registro(principal) || fallo("Eve A141023");
}

bool a_eliminar_presupuesto_apuntado(trelacion principal, trelacion paralela, bool con_espera)
{
  return eliminar_trabajo(principal, paralela, con_espera, St(10193), a_eliminar_presupuesto_apuntado_simple);
}

bool a_eliminar_ot_apuntada(trelacion principal, trelacion paralela, bool con_espera)
{
  return eliminar_trabajo(principal, paralela, con_espera, St(10194), a_eliminar_ot_apuntada_simple);
}

bool a_quitar_de_copia(trelacion principal, trelacion paralela, const QString& clave)
{
  const bool ot = es_ot(principal);
  // Both halves must be found before either is removed, so a missing one leaves the copy
  // untouched.
  if (!ApuntarTrabajo(principal, clave) || !apuntar_paralela(paralela, clave, ot)) return fallo("Eve A218514");
  bool ok = false;
  r_eliminar_valor_apuntado_interna(principal, ok);
  // Here each half is removed by its own call, the detail only once the header is out.
  if (ok) r_eliminar_valor_apuntado_interna(paralela, ok);
  r_apuntar_primer_valor(principal);
  return ok;
}
