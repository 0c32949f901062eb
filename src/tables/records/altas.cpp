/*
 * Makes new records in two steps: one call works out the starting values and asks for the
 * identifier, and a later one adds the result to the table. In between the caller holds the
 * record, together with its other half if a parallel relation is defined for the table. The second
 * step looks again whether the identifier is taken; if so it adds nothing, and a third routine
 * asks for another one. Numbers of deleted records are kept as ranges in the settings, so that a
 * proposed number passes over them.
 */
#include "tables/records/altas.h"

#include "common/Txt.h"
#include "tables/sharing/bloqueos.h"
#include "tables/search/buscar.h"
#include "tables/sharing/cambios.h"
#include "tables/definition/cargar.h"
#include "tables/records/codigo_articulo.h"
#include "tables/records/copias.h"
#include "tables/records/datos.h"
#include "tables/dialogos.h"
#include "tables/index/indices.h"
#include "tables/operations/operacion.h"
#include "tables/records/partes.h"
#include "tables/records/reemplazar.h"
#include "tables/records/relaciones.h"
#include "tables/sharing/sesion.h"
#include "tables/definition/tablas.h"
#include "tables/sharing/variables.h"

using namespace Qt::StringLiterals;

// Taken by the next r_apl_nuevo_valor that asks for an identifier, before a proposal of its own,
// and emptied there, so it serves once.
QString valor_clave_propuesto;

namespace
{
using namespace atributo_parte;

constexpr int tecla_escape = 27;
constexpr quint32 sin_preguntar = atributo_relacion::SIN_PREGUNTAR_CLAVE | 0x400;

// Nine digits follow; the keys that a rebuild of the indexes gives to records without one have fewer.
const QString principio_provisional = u"RND"_s;

int parte_con_atributo(const tdescriptor_relacion& d, quint32 atributo)
{
  for (int i = 1; i <= d.numero_partes(); i++)
    if (d.parte(i).atributos & atributo) return i;
  return 0;
}

bool es_de_registro(const QString& parte)
{
  return parte.startsWith(u"Registro "_s) && (parte.endsWith(u" por"_s) || parte.endsWith(u" el"_s));
}

// What the model hands on: neither its name nor who made it. The new record keeps its own author and date.
void copiar_modelo(trelacion r, tvalor& v, const tvalor& modelo, quint32 menos)
{
  // Parts go by number, so both records must belong to `r`. Those with an attribute in `menos`,
  // and the keys, keep what `v` already held.
  const tdescriptor_relacion& d = *r_descriptor(r);
  for (int i = 1; i <= d.numero_partes(); i++)
    if (!(d.parte(i).atributos & (menos | CLAVE | CLAVE_UNICA)) && !es_de_registro(d.parte(i).nombre))
      v.poner(i, modelo.texto(i));
}

// ---- Numbers of deleted records ----
// The settings keep them as "57 60-95".

using TTramo = std::pair<qint64, qint64>;

QString clave_borrados(trelacion r)
{
  return u"BORRADOS_"_s + mayusculas(r_descriptor(r)->nombre);
}

// The one that siguiente_numero raises.
QRegularExpressionMatch hallar_numero(const QString& clave)
{
  // The digits must end at the first dot or at the end of the text: "A-57" and "57.3" give 57,
  // "57B" gives nothing. Eighteen digits still fit in a qint64.
  static const QRegularExpression numero(u"^[^.]*?(\\d{1,18})(?:\\.|$)"_s);
  return numero.match(clave);
}

std::vector<TTramo> leer_borrados(trelacion r)
{
  // A single number has no hyphen, so both sections give it: "57" becomes 57 to 57, "60-95"
  // becomes 60 to 95.
  std::vector<TTramo> tramos;
  for (const QString& tramo : var_read(u"config.cfg"_s, clave_borrados(r)).split(u' ', Qt::SkipEmptyParts))
    tramos.emplace_back(tramo.section(u'-', 0, 0).toLongLong(), tramo.section(u'-', -1).toLongLong());
  return tramos;
}

QString texto_de(const std::vector<TTramo>& tramos)
{
  QStringList textos;
  for (const auto& [desde, hasta] : tramos)
    textos << QString::number(desde) + (hasta > desde ? u'-' + QString::number(hasta) : QString());
  return textos.join(u' ');
}

// Joins those that leave no more than so many numbers between them.
void unir(std::vector<TTramo>& tramos, qint64 hueco)
{
  // Once sorted, a range needs comparing with the last one kept and no other. With `hueco` 0, 57
  // and 58 join but 57 and 59 do not; with 1 they do, and 58 then counts as deleted too.
  std::ranges::sort(tramos);
  std::vector<TTramo> unidos;
  for (const TTramo& tramo : tramos)
    if (!unidos.empty() && tramo.first - unidos.back().second <= hueco + 1)
      unidos.back().second = std::max(unidos.back().second, tramo.second);
    else
      unidos.push_back(tramo);
  tramos = unidos;
}

// The key itself, or the one that follows the deleted ones that it is among: there may be millions.
QString tras_borrados(const QString& clave, const std::vector<TTramo>& borrados)
{
  const auto hallado = hallar_numero(clave);
  // -1 lies in no range, so a key without a number comes back as it is. With 57-95 deleted, "A60"
  // moves on from "A95".
  const qint64 n = hallado.hasMatch() ? hallado.captured(1).toLongLong() : -1;
  for (const auto& [desde, hasta] : borrados)
    if (desde <= n && n <= hasta)
      return siguiente_numero(clave.first(hallado.capturedStart(1)) + QString::number(hasta) +
                              clave.sliced(hallado.capturedEnd(1)));
  return clave;
}

// Asks for the identifier of a new record.
class TNombre
{
public:
  TNombre(trelacion r, const QString& tipo)
      : m_r(r), m_d(*r_descriptor(r)), m_tipo(tipo), m_clave(parte_con_atributo(m_d, CLAVE_UNICA))
  {
  }

  bool preguntar(QString propuesta, tnuevo_valor& nuevo, QString& identificador)
  {
    m_inicial = libre(nuevo.valor.texto(m_clave));
    if (propuesta.isEmpty()) propuesta = m_inicial;
    for (;;) {
      QString texto = propuesta;
      h_input(m_tipo, m_d.descripcion, parte().nombre, {}, texto, parte().longitud);
      if (!input_aceptado) return false;
      quitar_blancos_en_principio_y_final(texto);
      if (!aceptable(texto, propuesta)) continue;
      identificador = mayusculas(texto);
      nuevo.valor.poner(m_clave, texto);
      poner_partes_del_codigo(nuevo.valor, identificador);
      return true;
    }
  }

private:
  const tdescriptor_parte& parte() const { return m_d.parte(m_clave); }
  bool existe(const QString& clave) const { return bool(TRegistro(m_r, parte().nombre, clave)); }

  // The next number may be taken when codes were not typed in order, or was that of a deleted record.
  QString libre(QString clave) const
  {
    if (clave.isEmpty() || parte().valor_inicial != tvalor_inicial::siguiente) return clave;
    const std::vector<TTramo> borrados = leer_borrados(m_r);
    // Each turn first leaps over the deleted numbers and then looks in the table; a number that
    // has outgrown the part ends the search with the key it began with.
    for (QString otra = clave;; otra = siguiente_numero(otra)) {
      otra = tras_borrados(otra, borrados);
      if (otra.size() > parte().longitud) return clave;
      if (!existe(otra)) return otra;
    }
  }

  // Brings the text into its stored form, or says why not and proposes another.
  bool aceptable(QString& texto, QString& propuesta)
  {
    propuesta = m_inicial;
    if (texto.isEmpty()) return !(parte().atributos & NO_VACIO);
    if (numera_documentos() && std::ranges::any_of(texto, [](QChar c) { return c < u'0' || c > u'9'; })) {
      h_mensaje_key(u"The ID of a company is a number, because it begins the codes of its documents."_s);
      return false;
    }
    // Checked in a scratch record, so a refused text leaves the new record untouched; what comes
    // back is the stored form, which is the one to look for in the table.
    tvalor v;
    v.poner(m_clave, texto.left(parte().longitud));
    mensaje_si_no_es_numero = true;
    if (!tvalor_parte_valido(m_r, m_clave, v)) return false;
    texto = v.texto(m_clave);
    if (texto.isEmpty() || !existe(texto)) return true;
    h_mensaje_key(St(947) + u' ' + texto + u'.');
    propuesta = texto;
    return false;
  }

  bool numera_documentos() const { return misma_clave(m_d.nombre, u"EM"_s); }

  void poner_partes_del_codigo(tvalor& v, const QString& codigo)
  {
    constexpr int espanol = 0;
    if (!usar_codigo_soporte || IdiomaEjecutable() != espanol || mayusculas(m_d.nombre) != u"AR"_s) return;
    for (const auto& [nombre, valor] : PartesDesdeCodigoArticulo(codigo)) r_evp_por_nombre(v, m_r, nombre, valor);
  }

  trelacion m_r;
  // Declared before m_clave, which is initialised through it: members are initialised in the order
  // of their declaration.
  const tdescriptor_relacion& m_d;
  QString m_tipo;
  int m_clave;  // the part that names a record
  QString m_inicial;
};

// The relation that holds the other half of each record, and how the two are linked; often there is none.
class TParalela
{
public:
  explicit TParalela(trelacion r) : principal(r)
  {
    // relation/linking part/parts of the principal that make the link
    const QStringList enlace = paralela_definida(r_descriptor(r)->nombre).split(separador_partes);
    // Fewer than three pieces make no link: `relacion` stays 0, and that is the sign for no other
    // half.
    if (enlace.size() < 3) return;
    bool ok = false;
    r_cargar(relacion, enlace[0], ok);
    if (!ok) throw ErrorES(St(901));
    parte = enlace[1];
    partes = enlace.mid(2);
  }
  ~TParalela()
  {
    if (relacion) r_descargar(relacion);
  }
  // A copy would unload the same relation a second time.
  TParalela(const TParalela&) = delete;
  TParalela& operator=(const TParalela&) = delete;

  tvalor nueva() const { return relacion ? TRegistro::nuevo(relacion).valor : tvalor(); }
  // Needs a loaded relation: the caller tests `relacion` first, which nueva and copiar do
  // themselves.
  void enlazar(tvalor& mitad, const tvalor& v) const { r_evp_por_nombre(mitad, relacion, parte, enlace_de(v)); }
  void copiar(tvalor& mitad, const tvalor& modelo) const
  {
    if (!relacion) return;
    const TRegistro otra(relacion, parte, enlace_de(modelo));
    if (otra) copiar_modelo(relacion, mitad, otra.valor, OUTPUT | CAMPO_OCULTO);
  }

  trelacion relacion = 0;

private:
  QString enlace_de(const tvalor& v) const
  {
    QStringList textos;
    for (const QString& nombre : partes) textos << r_lvp_por_nombre(v, principal, nombre);
    return textos.join(separador_partes);
  }
  trelacion principal;
  QString parte;
  QStringList partes;
};
}  // namespace

// Three signs together: a provisional identifier, such as "RND123456789", nobody noted as having
// modified it, and more than 1440 minutes since its creation. A creation date that gives 0 or less
// does not count as old.
bool es_alta_abandonada(trelacion r, const tvalor& v)
{
  static const QRegularExpression provisional(u"^(%1|-)[1-9][0-9]{8}$"_s.arg(principio_provisional));
  constexpr int minutos_un_dia = 1440;
  const int clave = parte_con_atributo(*r_descriptor(r), CLAVE_UNICA);
  if (clave == 0 || !provisional.match(v.texto(clave)).hasMatch()) return false;
  if (!r_lvp_por_nombre(v, r, u"Registro modificado por"_s).isEmpty()) return false;
  const int creado = texto_fecha_hora_a_n(r_lvp_por_nombre(v, r, u"Registro creado el"_s));
  return creado > 0 && tiempo_sistema_n_minutos() - creado > minutos_un_dia;
}

void r_recordar_borrados(trelacion r, const QStringList& claves)
{
  constexpr qsizetype maximo = 250;  // of a setting
  const tdescriptor_relacion& d = *r_descriptor(r);
  const int clave = parte_con_atributo(d, CLAVE_UNICA);
  // A missing file of settings is not begun anew by this one.
  if (!clave || d.parte(clave).valor_inicial != tvalor_inicial::siguiente ||
      !EstaEnDisco(path_servidor + u"config.cfg"_s))
    return;
  std::vector<TTramo> tramos = leer_borrados(r);
  for (const QString& codigo : claves)
    if (const auto hallado = hallar_numero(codigo); hallado.hasMatch())
      tramos.emplace_back(hallado.captured(1).toLongLong(), hallado.captured(1).toLongLong());
  unir(tramos, 0);
  // Too long a text is shortened by joining over gaps of 1, 2, 4 and so on. "57 60" becomes
  // "57-60" with a gap of 2, and 58 and 59 then pass for deleted, so they are no longer proposed.
  for (qint64 hueco = 1; texto_de(tramos).size() > maximo; hueco *= 2) unir(tramos, hueco);
  var_write(u"config.cfg"_s, clave_borrados(r), texto_de(tramos));
}

bool r_pudo_borrarse(trelacion r, const QString& clave)
{
  // Could have been, no more: a key without a number tells nothing, and joined ranges may hold
  // numbers that were not deleted.
  return !hallar_numero(clave).hasMatch() || tras_borrados(clave, leer_borrados(r)) != clave;
}

void r_apl_nuevo_valor(trelacion r, bool copiar, const QString& tipo, tnuevo_valor& nuevo, QString& identificador,
                       bool& ok)
{
  ok = false;
  identificador.clear();
  nuevo = {};
  if (!r_creada(r)) return d_track(u"Eve 229933"_s);
  tdescriptor_relacion& d = *r_descriptor(r);
  d.escape = false;
  d.tecla = 0;
  const int clave = d.atributos & sin_preguntar ? 0 : parte_con_atributo(d, CLAVE_UNICA);
  // No table is named by several parts together, and there is no way to ask for them.
  if (clave == 0 && !(d.atributos & sin_preguntar) && parte_con_atributo(d, CLAVE)) return d_track(u"Eve 499070"_s);

  // Only a copy reads it: a colleague may have deleted the record that was looked at last.
  tvalor modelo;
  if (copiar) {
    const TRegistro apuntado = TRegistro::apuntado(r);
    if (!apuntado) return;
    modelo = apuntado.valor;
  }
  const TParalela paralela(r);
  nuevo = {TRegistro::nuevo(r).valor, paralela.nueva()};
  if (copiar && !(d.atributos & sin_preguntar)) copiar_modelo(r, nuevo.valor, modelo, clave ? NO_COPIAR : 0);
  if (copiar) paralela.copiar(nuevo.mitad, modelo);
  if (clave) {
    const bool numera =
        d.parte(clave).tipo == ttipo_parte::ENTERO && d.parte(clave).valor_inicial == tvalor_inicial::siguiente;
    // A copy proposes its model's identifier for editing; left empty, the proposal becomes the
    // free number or initial value that TNombre works out.
    QString propuesta = copiar && !numera ? modelo.texto(clave) : QString();
    if (!valor_clave_propuesto.isEmpty()) propuesta = std::exchange(valor_clave_propuesto, QString());
    if (!TNombre(r, tipo).preguntar(propuesta, nuevo, identificador)) {
      // `ok` is still false here; these two tell a cancelled question from a failure.
      d.escape = true;
      d.tecla = tecla_escape;
      return;
    }
  }
  d.parte(1).modificado = true;
  ok = true;
}

bool r_guardar_nuevo_valor(trelacion r, const tnuevo_valor& nuevo)
{
  const TParalela paralela(r);
  TOperacion alta({r, paralela.relacion});
  const int clave = parte_con_atributo(*r_descriptor(r), CLAVE_UNICA);
  // Looked for again, because a colleague may have taken the identifier since it was typed. False
  // comes before anything is added, and the caller can go on with r_renombrar_nuevo_valor.
  if (clave && TRegistro(r, r_descriptor(r)->parte(clave).nombre, nuevo.valor.texto(clave))) return false;
  TRegistro principal = TRegistro::nuevo(r);
  principal.valor = nuevo.valor;
  alta.anadir(principal);
  if (paralela.relacion) {
    tvalor mitad = nuevo.mitad;
    // Linked only now, for a renaming may have changed the parts that make the link.
    paralela.enlazar(mitad, nuevo.valor);
    alta.anadir(paralela.relacion, mitad);
  }
  // Both halves are added before the one confirmation, so that they go in as a single operation.
  alta.confirmar();
  principal.apuntar();
  return true;
}

bool r_renombrar_nuevo_valor(trelacion r, const QString& tipo, tnuevo_valor& nuevo, QString& identificador)
{
  const int clave = parte_con_atributo(*r_descriptor(r), CLAVE_UNICA);
  h_mensaje_key(St(947) + u' ' + nuevo.valor.texto(clave) + u'.');
  // No proposal of its own: TNombre starts from the identifier in `nuevo`, and moves it to the
  // next free number where the part counts up.
  return TNombre(r, tipo).preguntar({}, nuevo, identificador);
}
