#include "common/Txt.h"
#include "tables/sharing/compartida.h"
#include "tables/relacion.h"

// Seeks through the index of a part, with the repair of an index that misleads, and the look-ups built on them.
// Seeks that read record after record are in recorrer.cpp.

bool apuntar_sin_reintento = false;

namespace
{
void d_track_parte(const char* codigo, trelacion r, const QString& parte)
{
  d_track(codigo);
  d_track("[" + parte.left(40) + "]");
  d_track("[" + r_descriptor(r)->nombre + "]");
}

int minutos_sin_escribir(trelacion r)
{
  const QString fecha = LeerFechaArchivoUltimaEscritura(r_fichero(r, ".vab"));
  return tiempo_sistema_n_minutos() - texto_fecha_hora_a_n(fecha);
}

// Whether an index that missed a record is worth rebuilding at once. Large tables are left to quieter moments.
bool conviene_rehacer(trelacion r, int parte)
{
  const int n = r_cardinal(r);
  if (n > (modo_local ? 10000 : 2000)) return false;
  if (!RelacionBloqueadaEstaSesion(RelacionPrincipal(r)) && !RelacionBloqueadaOtraSesion(r) &&
      minutos_sin_escribir(r) >= 30 && !r_indice_tamano_indice_incorrecto_diferencia(r, parte, modo_local ? 10 : 20))
    return false;
  const int suerte = modo_local ? 1000 : 250;
  return n <= suerte || QRandomGenerator::global()->bounded(n) < suerte;
}

void rehacer_al_apuntar(trelacion r, int parte)
{
  const int apuntado = r_ordinal_valor_apuntado(r);
  CursorEsperar();
  r_h_espere_on();
  bool ok;
  r_indice_rehacer(r, {}, ok);
  if (!ok) d_track("Suc 5438370");
  auto* d = r_descriptor(r);
  d->parte(parte).reindexado_al_apuntar = true;
  procesos_largos += "· IndApuntar: " + d->nombre + " ";
  AnadirASecuencia("Reindexado al r_apuntar: " + d->nombre);
  r_h_espere_off();
  CursorNormal();
  r_seek(r, apuntado);
}

// Whether what the index of a part lacks is not in the table either.
bool indice_completo(trelacion r, int parte)
{
  const auto* indice = r_fichero_indice(r, parte);
  if (!indice || !indice->ordenado()) return false;
  bool entera;
  r_reparar(r, entera);
  return entera && (r_compartida(r)->completos || (r_cardinal(r) > 500 && indice->numero() == r_cardinal(r)));
}

// The index has no such value. Unless it is known to hold them all, the records themselves are asked, and an index
// that they contradict is rebuilt. ok false: they could not be read, so the value may be there all the same.
void comprobar_fallo(trelacion r, int parte, const QString& nombre_parte, const QString& valor, bool& ok)
{
  auto* d = r_descriptor(r);
  if (indice_completo(r, parte)) return d_track("Suc 5438271");
  d_track("Suc 5438321");
  // Extracts begin without indexes. One that is searched gets them.
  if (d->atributos & atributo_relacion::LOCAL && r_cardinal(r) > 500 && construir_indices(r, {}))
    return r_indice_apuntar(r, nombre_parte, valor, ok);
  r_apuntar_por_valor_parte_igual_sin_indice(r, nombre_parte, valor, ok);
  if (!ok) return d_track("Suc 3832170");
  if (d->ninguno || d->parte(parte).reindexado_al_apuntar || ReindexandoRelacion(r)) return;
  if (!conviene_rehacer(r, parte)) return;
  rehacer_al_apuntar(r, parte);
  d->ninguno = false;
}

using tbusqueda = void (*)(trelacion, const QString&, const QString&, bool&);

struct tcodigos_consulta {
  const char *muerta, *fallo, *parte;
};

QString consultar(trelacion r, const QString& parte_a, const QString& valor, const QString& parte_b, tbusqueda busqueda,
                  const tcodigos_consulta& codigos)
{
  const auto responder = [](const char* codigo) {
    d_track(codigo);
    return QString();
  };
  if (!r_creada(r)) return responder(codigos.muerta);
  bool ok;
  busqueda(r, parte_a, valor, ok);
  if (!ok) return responder(codigos.fallo);
  if (r_ninguno(r)) {
    if (busqueda != r_apuntar_por_valor_parte_igual) {
      d_track("Suc 64534");
      d_track("[" + valor + "]");
    }
    return {};
  }
  const int parte = indice_parte_relacion_por_nombre(r, parte_b);
  tvalor v;
  if (parte == 0 || !r_leer_valor_apuntado(r, v)) return responder(codigos.parte);
  return v.texto(parte);
}
}

bool r_recorrer_claves(trelacion r, int parte, const std::function<void(QByteArrayView clave, int registro)>& tratar)
{
  if (!(r_descriptor(r)->parte(parte).atributos & atributo_parte::INDICE)) return false;
  auto& tabla = *r_compartida(r);
  for (int intento = 0; intento < 20 && indice_completo(r, parte); ++intento) {
    const auto& [indice, generacion] = tabla.indices.at(parte);
    // Others may have been writing the file while it was read: then once more.
    if (generacion != tabla.generacion || tabla.ha_cambiado()) continue;
    for (int i = 0; i < indice.numero(); ++i) tratar(indice.texto(i), indice.registro(i));
    return true;
  }
  return false;
}

// Others may change the table between the look into the index and the reading of the record: then once more.
static void apuntar_por_indice(trelacion r, const QString& parte, const QString& buscado, bool& ok)
{
  const auto* d = r_descriptor(r);
  for (int intento = 0; intento < 100; ++intento) {
    const quint64 generacion = r_generacion(r);
    r_indice_apuntar(r, parte, buscado, ok);
    if (!ok || !d->ninguno || buscado.isEmpty() || r_vacia(r)) return;
    // Some network disks show changes late.
    if (!r_compartida(r)->mirar_de_nuevo() && r_generacion(r) == generacion) return;
  }
}

static void apuntar_por_parte(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  ok = false;
  const bool sin_reintento = std::exchange(apuntar_sin_reintento, false);
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 543284");
  const int k = indice_parte_relacion_por_nombre(r, parte);
  if (k == 0) return d_track_parte("Eve 543337", r, parte);
  if (!(d->parte(k).atributos & atributo_parte::INDICE) || !d->disco || !d->binario) {
    r_apuntar_por_valor_parte_igual_sin_indice(r, parte, valor, ok);
    if (!ok) d_track("Suc 3835170");
    return;
  }
  const QString buscado = mayusculas(valor.left(maximo_longitud_parte));
  apuntar_por_indice(r, parte, buscado, ok);
  if (!ok) return d_track("Eve 38370");
  if (d->ninguno && !sin_reintento && !buscado.isEmpty() && !r_vacia(r)) comprobar_fallo(r, k, parte, buscado, ok);
}

void r_apuntar_por_valor_parte_igual(trelacion r, const QString& parte, const QString& valor, bool& ok)
{
  apuntar_por_parte(r, parte, valor, ok);
  auto* d = r_descriptor(r);
  if (ok && !d->ninguno && d->disco) d->apuntado_por = {{{parte, valor}}, r_compartida(r)->ajenos};
}

void r_apuntar_por_clave_otro_campo(trelacion r, const QString& parte_clave, const QString& otra_parte,
                                    const QString& clave, const QString& otro_valor, bool& ok)
{
  r_indice_apuntar_primero_valor(r, parte_clave, clave, ok);
  if (!ok) return d_track("Eve 3463410");
  if (r_ninguno(r)) {
    ok = false;
    return d_track("Eve 2544127");
  }
  auto* d = r_descriptor(r);
  const int k = indice_parte_relacion_por_nombre(r, parte_clave);
  const int otra = indice_parte_relacion_por_nombre(r, otra_parte);
  tvalor v;
  do {
    ok = r_leer_valor_apuntado(r, v);
    d->ninguno = !ok || v.texto(otra) != otro_valor;
    if (!ok || !d->ninguno) return;
    r_indice_apuntar_siguiente(r, k, ok);
    if (!ok) return d_track("Eve 540220");
  } while (d->igual);
  d->ninguno = true;
}

QString r_valor_parte_por_valor_parte_igual(trelacion r, const QString& parte_a, const QString& valor,
                                            const QString& parte_b)
{
  return consultar(r, parte_a, valor, parte_b, r_apuntar_por_valor_parte_igual,
                   {"Eve 88370", "Eve 59934", "Eve 59434"});
}

QString r_valor_parte_por_valor_parte_en(trelacion r, const QString& parte_a, const QString& texto,
                                         const QString& parte_b)
{
  return consultar(r, parte_a, texto, parte_b, r_apuntar_por_valor_parte_en, {"Eve 65470", "Eve 65334", "Eve 56344"});
}

QString r_valor_parte_por_valor_parte_contiene(trelacion r, const QString& parte_a, const QString& texto,
                                               const QString& parte_b)
{
  return consultar(r, parte_a, texto, parte_b, r_apuntar_por_valor_parte_contiene,
                   {"Eve 65470", "Eve 65334", "Eve 56344"});
}

void r_crear_nuevo_valor(trelacion r, bool& ok)
{
  ok = false;
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 48488");
  const TCambio cambio(r);
  r_anadir_valor_ram(r, tvalor(), ok);
  if (!ok) return d_track("Eve 87465");
  if (d->disco) r_salvar(r, ok);
  if (!ok) return d_track("Eve 77922");
  r_apuntar_ultimo_valor(r);
  r_inicializar_valor_apuntado(r);
  r_marcar_todos_los_valores_parte_como_no_modificados(r);
  r_marcar_valor_apuntado_off(r, marca_general, ok);
  if (!ok) return d_track("Eve 00922");
  r_reset_cursor_campo(r);
}

QString pasar_a_string(const QString& texto)
{
  if (texto.startsWith(u'"') || texto.startsWith(u'\'')) return texto.mid(1, texto.size() - 2).left(LARGO_CORTO);
  QString resultado;
  for (const QString& codigo : texto.left(LARGO_CORTO).split(separador_partes)) {
    if (codigo.trimmed().isEmpty() || resultado.size() == LARGO_CORTO) break;
    resultado += CaracterDeCodigo(uchar(qint64(std::nearbyint(textoan(codigo)))));
  }
  return resultado;
}
