/*
 * Finds, loads and points the parallel relation that belongs to a principal one. The link is a
 * text taken from the definition registered for the name of clave, or, when just pointing, from a
 * fixed table. Values of the principal's current record are joined into one key and looked up in
 * the linking part of the parallel. Callers load first and point again whenever the principal
 * moves, or use the function that does both. For a history relation, an empty history relation is
 * made from the loaded one and takes its place.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// A split table keeps the second half of each record in a parallel relation. "pr2/Presupuesto/Número/Variante" says
// where: its name, the part that links, and the parts of the principal that make the link.

QString& paralela_definida(const QString& relacion)
{
  static QHash<QString, QString> paralelas;
  // Asking for an unknown name adds an empty entry, which means that the table is not split. Use
  // the reference at once, as a later insertion can move the entries.
  return paralelas[mayusculas(relacion)];
}

namespace
{
struct tpareja {
  QString relacion, parte;
  QStringList partes_principal;
  // The first section is the relation, the second its linking part, and all from the third on are
  // parts of the principal, in the order in which their values are joined.
  explicit tpareja(const QString& valor)
      : relacion(valor.section(separador_partes, 0, 0)),
        parte(valor.section(separador_partes, 1, 1)),
        partes_principal(valor.section(separador_partes, 2).split(separador_partes))
  {
  }
};

QString pareja_de_sesion(trelacion clave)
{
  const auto* d = r_descriptor(clave);
  return d ? paralela_definida(d->nombre) : QString();
}

// For copies of the split tables, such as pr1_12.
QString pareja_fija(trelacion principal)
{
  // Takes the name up to the first underscore, so pr1_12 is treated as PR1.
  const QString nombre = mayusculas(r_descriptor(principal)->nombre.section(u'_', 0, 0));
  if (nombre == "PR1") return "pr2/Presupuesto/Número/Variante";
  if (nombre == "OT") return "ot2/Nº OT/Nº OT";
  if (nombre == "TI") return "ti2/Tipo/Tipo";
  return {};
}

void mostrar_espera()
{
  if (h_espere_activo) h_espere(St(10305));
}

void quitar_espera()
{
  if (h_espere_activo) h_espere_out();
}

void apuntar_pareja(trelacion principal, trelacion paralela, const tpareja& pareja, bool& ok)
{
  tvalor v;
  ok = r_leer_valor_apuntado(principal, v);
  if (!ok) return d_track("Eve 477425");
  QStringList valores;
  // The order of the parts matters, as the joined text is compared as one value. With / as
  // separator, number 120 and variant B look for 120/B.
  for (const QString& parte : pareja.partes_principal) valores << r_lvp_por_nombre(v, principal, parte);
  r_apuntar_por_valor_parte_igual(paralela, pareja.parte, valores.join(separador_partes).left(LARGO_CORTO), ok);
  if (!ok) d_track("Eve 477424");
}

// Loads it; for a history relation, its history half.
void cargar_pareja(trelacion& paralela, trelacion principal, const tpareja& pareja, const char* codigo,
                   const char* codigo_historico, bool& ok)
{
  r_cargar(paralela, pareja.relacion, ok);
  if (!ok) return d_track(codigo);
  r_atributos_relacion(paralela, atributo_relacion::ANADIR | atributo_relacion::PARALELA);
  if (!(r_descriptor(principal)->atributos & atributo_relacion::ES_HISTORICO)) return;
  // Keeps the loaded relation's handle, because the next call writes the new one into paralela.
  // The loaded one served as the model and is released even if that call fails.
  const trelacion actual = paralela;
  r_crear_relacion_historico(paralela, actual, ok);
  r_descargar(actual);
  if (!ok) d_track(codigo_historico);
}
}

void r_cargar_paralela(trelacion& paralela, trelacion principal, trelacion clave, bool& ok)
{
  paralela = 0;
  ok = r_creada(principal);
  if (!ok) return d_track("Eve 207346");
  const QString valor = pareja_de_sesion(clave);
  // No definition is not an error: ok stays true and paralela stays 0, so callers have to test the
  // relation before using it.
  if (valor.isEmpty()) return;
  mostrar_espera();
  cargar_pareja(paralela, principal, tpareja(valor), "Eve 417414", "Eve 134327", ok);
  quitar_espera();
}

void r_apuntar_valor_paralela(trelacion principal, trelacion clave, trelacion paralela, bool& ok)
{
  ok = false;
  if (!r_creada(principal)) return d_track("Eve 507346");
  if (!r_creada(paralela)) return d_track("Eve 707306");
  QString valor = pareja_de_sesion(clave);
  // Pointing has a second source that loading lacks: copies of split tables under other names
  // still find their link.
  if (valor.isEmpty()) valor = pareja_fija(principal);
  if (valor.isEmpty()) return d_track("Eve 783281");
  apuntar_pareja(principal, paralela, tpareja(valor), ok);
  quitar_espera();
}

void r_cargar_y_apuntar_valor_paralela(trelacion& paralela, trelacion principal, trelacion clave, bool& ok)
{
  paralela = 0;
  ok = r_creada(principal);
  if (!ok) return d_track("Eve 207346");
  const QString valor = pareja_de_sesion(clave);
  if (valor.isEmpty()) return;
  mostrar_espera();
  const tpareja pareja(valor);
  cargar_pareja(paralela, principal, pareja, "Eve 417424", "Eve 144327", ok);
  // Pointing needs the loaded relation, so it is left out after a failed load; the notice is taken
  // down in both cases.
  if (ok) apuntar_pareja(principal, paralela, pareja, ok);
  quitar_espera();
}

void r_crear_relacion_historico(trelacion& nueva, trelacion origen, bool& ok)
{
  using namespace atributo_relacion;
  const trelacion fuente = origen;
  ok = false;
  const auto* o = r_descriptor(fuente);
  if (!o) return d_track("Eve 483219");
  // The added h must still fit in a name of eight characters.
  if (o->nombre.size() > 7) return d_track("Eve 218781");
  // The source's position is kept here and restored at the end, so the caller finds it where it
  // was.
  const int apuntado = r_ordinal_valor_apuntado(fuente);
  const QString nombre = o->nombre + "h";
  r_copiar_definicion_entera_on();
  r_copiar_vacia(nueva, fuente, ok);
  if (!ok) return d_track("Eve 213299");
  auto* d = r_descriptor(nueva);
  if (d->disco) eliminar_fichero_por_nombre(r_fichero(nueva, ".vab"));  // it only kept the copy's name free
  d->nombre = nombre;
  // A history relation has no history of its own, so that attribute is dropped while the others
  // are inherited.
  d->atributos = (d->atributos & ~quint32(TIENE_HISTORICO)) | SIN_NUEVO_AUTOMATICO | ES_HISTORICO;
  if (!d->descripcion.isEmpty())
    d->descripcion = (d->descripcion + (d->atributos & FEMENINA ? " históricas" : " históricos")).left(80);
  r_seek(fuente, apuntado);
  r_apuntar_primer_valor(nueva);
}
