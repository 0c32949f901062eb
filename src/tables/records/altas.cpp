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
#include "tables/records/partes.h"
#include "tables/records/reemplazar.h"
#include "tables/records/relaciones.h"
#include "tables/sharing/sesion.h"
#include "tables/definition/tablas.h"
#include "tables/sharing/variables.h"

using namespace Qt::StringLiterals;

QString valor_clave_propuesto;

namespace
{
using namespace atributo_parte;

constexpr int tecla_escape = 27;
constexpr int tecla_relacion_paralela = 56;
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
  const tdescriptor_relacion& d = *r_descriptor(r);
  for (int i = 1; i <= d.numero_partes(); i++)
    if (!(d.parte(i).atributos & (menos | CLAVE | CLAVE_UNICA)) && !es_de_registro(d.parte(i).nombre))
      v.poner(i, modelo.texto(i));
}

// A new record. While its user is asked for the identifier the table is free and records may move, so the new one
// is known by a key that no other record has.
class TAlta
{
public:
  TAlta(trelacion r, bool copiar, const QString& tipo) : m_r(r), m_d(*r_descriptor(r)), m_copiar(copiar), m_tipo(tipo)
  {
    if (!(m_d.atributos & sin_preguntar)) m_clave = parte_con_atributo(m_d, CLAVE_UNICA);
  }

  bool pregunta() const { return m_clave > 0; }

  bool hacer(QString& identificador)
  {
    recordar_apuntado();
    if (m_copiar && !leer_modelo()) return false;
    if (!crear()) return false;
    if (m_clave > 0 && !nombrar(identificador)) return false;
    return crear_paralela();
  }

private:
  // --- The record that was pointed, and what it hands on

  void recordar_apuntado()
  {
    m_apuntado = r_ordinal_valor_apuntado(m_r);
    tvalor v;
    if (m_clave > 0 && m_apuntado >= 0 && r_leer_valor_apuntado(m_r, v)) m_clave_apuntado = v.texto(m_clave);
  }

  void volver_al_apuntado()
  {
    bool ok = false;
    if (!m_clave_apuntado.isEmpty()) r_apuntar_por_valor_parte_igual(m_r, nombre_clave(), m_clave_apuntado, ok);
    if (!ok || r_ninguno(m_r)) r_seek(m_r, m_apuntado);
  }

  bool leer_modelo()
  {
    if (!r_leer_valor_apuntado(m_r, m_modelo)) return false;
    trelacion paralela = 0;
    bool ok = true;
    if (con_paralela()) r_cargar_y_apuntar_valor_paralela(paralela, m_r, m_r, ok);
    if (!ok) return false;
    if (paralela > 0) {
      m_hay_modelo_paralelo = !r_ninguno(paralela) && r_leer_valor_apuntado(paralela, m_modelo_paralelo);
      r_descargar(paralela);
    }
    return true;
  }

  // --- Making the record

  bool crear()
  {
    TBloqueo bloqueo(m_r);
    TCambio cambio(m_r);
    bool ok = false;
    if (cambio) r_crear_nuevo_valor(m_r, ok);
    if (!ok) return d_track(u"Eve 99000"_s), false;
    const int nuevo = r_ordinal_valor_apuntado(m_r);
    tvalor v;
    ok = r_leer_valor_apuntado(m_r, v);
    if (ok && m_clave > 0) {
      m_inicial = v.texto(m_clave);
      v.poner(m_clave, clave_provisional());
      r_reemplazar_valor_apuntado(m_r, v, ok);
      if (ok) elegir_clave_inicial(v, nuevo);
    } else if (ok && m_copiar && !(m_d.atributos & sin_preguntar)) {
      copiar_modelo(m_r, v, m_modelo, 0);
    }
    if (ok) r_reemplazar_valor_apuntado(m_r, v, ok);
    if (ok) r_indice_anadir_valor_apuntado(m_r, ok);
    if (!ok) d_track(u"Eve 990450"_s);
    return ok;
  }

  QString clave_provisional() const
  {
    const tdescriptor_parte& parte = m_d.parte(m_clave);
    const QString azar = QString::number(QRandomGenerator::global()->bounded(100000000, 1000000000));
    const bool numero = parte.tipo == ttipo_parte::ENTERO || parte.tipo == ttipo_parte::REAL;
    const QString clave = numero ? u'-' + azar : principio_provisional + azar;
    return parte.longitud < clave.size() ? azar.right(parte.longitud) : clave;
  }

  // The next number may be taken when codes were not typed in order. The new record holds its proposal when that is
  // free, so that it is offered to nobody else meanwhile.
  void elegir_clave_inicial(tvalor& v, int nuevo)
  {
    const tdescriptor_parte& parte = m_d.parte(m_clave);
    bool libre = !m_inicial.isEmpty() && !existe(m_inicial);
    while (!libre && !m_inicial.isEmpty() && parte.valor_inicial == tvalor_inicial::siguiente &&
           siguiente_numero(m_inicial).size() <= parte.longitud) {
      m_inicial = siguiente_numero(m_inicial);
      libre = !existe(m_inicial);
    }
    if (libre) v.poner(m_clave, m_inicial);
    m_guardada = v.texto(m_clave);
    r_seek(m_r, nuevo);
  }

  bool existe(const QString& clave)
  {
    bool ok;
    apuntar_sin_reintento = true;
    r_apuntar_por_valor_parte_igual(m_r, nombre_clave(), clave, ok);
    return ok && !r_ninguno(m_r);
  }

  // --- Its identifier

  bool nombrar(QString& identificador)
  {
    QString propuesta = m_inicial;
    const bool numera =
        m_d.parte(m_clave).tipo == ttipo_parte::ENTERO && m_d.parte(m_clave).valor_inicial == tvalor_inicial::siguiente;
    if (m_copiar && !numera) propuesta = m_modelo.texto(m_clave);
    if (!valor_clave_propuesto.isEmpty()) propuesta = std::exchange(valor_clave_propuesto, QString());
    for (;;) {
      QString texto = propuesta;
      h_input(m_tipo, m_d.descripcion, nombre_clave(), {}, texto, m_d.parte(m_clave).longitud);
      if (!input_aceptado) return cancelar(), false;
      quitar_blancos_en_principio_y_final(texto);
      if (!aceptable(texto, propuesta)) continue;
      const tresultado resultado = completar(texto);
      if (resultado == FALLO) return false;
      if (resultado == HECHO) {
        identificador = mayusculas(texto);
        return true;
      }
      avisar_existente(texto);
      propuesta = texto;
    }
  }

  bool es_propia(const QString& clave) const { return misma_clave(clave, m_guardada); }

  // Brings the text into its stored form, or says why not and proposes another.
  bool aceptable(QString& texto, QString& propuesta)
  {
    const bool no_vacio = m_d.parte(m_clave).atributos & NO_VACIO;
    if (texto == m_inicial && (!texto.isEmpty() || !no_vacio) && (texto.isEmpty() || es_propia(texto))) return true;
    propuesta = m_inicial;
    if (no_vacio && texto.isEmpty()) return false;
    if (numera_documentos() && std::ranges::any_of(texto, [](QChar c) { return c < u'0' || c > u'9'; })) {
      h_mensaje_key(u"The ID of a company is a number, because it begins the codes of its documents."_s);
      return false;
    }
    tvalor v;
    v.poner(m_clave, texto.left(m_d.parte(m_clave).longitud));
    mensaje_si_no_es_numero = true;
    if (!tvalor_parte_valido(m_r, m_clave, v)) return false;
    texto = v.texto(m_clave);
    if (texto.isEmpty() || es_propia(texto) || !existe(texto)) return true;
    avisar_existente(texto);
    propuesta = texto;
    return false;
  }

  bool numera_documentos() const { return misma_clave(m_d.nombre, u"EM"_s); }

  static void avisar_existente(const QString& clave) { h_mensaje_key(St(947) + u' ' + clave + u'.'); }

  void cancelar()
  {
    bool ok;
    r_comprobar_y_eliminar_ultimo_valor_con_indices(m_r, nombre_clave(), m_guardada, ok);
    if (!ok) d_track(u"Eve 499446"_s);
    tdescriptor_relacion& d = *r_descriptor(m_r);
    d.escape = true;
    d.tecla = tecla_escape;
    volver_al_apuntado();
  }

  enum tresultado { HECHO, EXISTE, FALLO };

  // Another session may have taken the identifier, or removed the record, since the user was asked.
  tresultado completar(const QString& clave)
  {
    TBloqueo bloqueo(m_r);
    if (!clave.isEmpty() && !es_propia(clave) && existe(clave)) return EXISTE;
    tvalor v;
    bool ok = false;
    r_apuntar_por_valor_parte_igual(m_r, nombre_clave(), m_guardada, ok);
    ok = ok && !r_ninguno(m_r) && r_leer_valor_apuntado(m_r, v);
    if (ok) {
      if (m_copiar) copiar_modelo(m_r, v, m_modelo, NO_COPIAR);
      v.poner(m_clave, clave);
      poner_partes_del_codigo(v, mayusculas(clave));
      r_reemplazar_valor_apuntado_con_indices(m_r, v, ok);
    }
    if (!ok) d_track(u"Eve 499000"_s);
    return ok ? HECHO : FALLO;
  }

  void poner_partes_del_codigo(tvalor& v, const QString& codigo)
  {
    constexpr int espanol = 0;
    if (!usar_codigo_soporte || IdiomaEjecutable() != espanol || mayusculas(m_d.nombre) != u"AR"_s) return;
    for (const auto& [parte, valor] : PartesDesdeCodigoArticulo(codigo)) r_evp_por_nombre(v, m_r, parte, valor);
  }

  // --- Its other half

  bool con_paralela() const { return m_d.teclas_base.test(tecla_relacion_paralela); }

  bool crear_paralela()
  {
    if (!con_paralela()) return true;
    tvalor principal;
    trelacion paralela = 0;
    bool ok = r_leer_valor_apuntado(m_r, principal);
    if (ok) r_cargar_paralela(paralela, m_r, m_r, ok);
    if (!ok) return d_track(u"Eve 077424"_s), false;
    if (paralela <= 0) return true;
    ok = escribir_paralela(paralela, principal);
    r_descargar(paralela);
    if (!ok) d_track(u"Eve 499400"_s);
    return ok;
  }

  bool escribir_paralela(trelacion paralela, const tvalor& principal)
  {
    // relation/linking part/parts of this relation that make the link
    const QStringList pareja = paralela_definida(m_d.nombre).split(separador_partes);
    QStringList enlace;
    for (const QString& parte : pareja.mid(2)) enlace << r_lvp_por_nombre(principal, m_r, parte);

    TBloqueo bloqueo(paralela);
    TCambio cambio(paralela);
    bool ok = false;
    if (cambio) r_crear_nuevo_valor(paralela, ok);
    tvalor v;
    ok = ok && r_leer_valor_apuntado(paralela, v);
    if (!ok) return false;
    if (m_hay_modelo_paralelo) copiar_modelo(paralela, v, m_modelo_paralelo, OUTPUT | CAMPO_OCULTO);
    r_evp_por_nombre(v, paralela, pareja.value(1), enlace.join(separador_partes));
    r_reemplazar_valor_apuntado(paralela, v, ok);
    if (ok) r_indice_anadir_valor_apuntado(paralela, ok);
    return ok;
  }

  const QString& nombre_clave() const { return m_d.parte(m_clave).nombre; }

  trelacion m_r;
  const tdescriptor_relacion& m_d;
  bool m_copiar;
  QString m_tipo;
  int m_clave = 0;  // the part that names a record; 0: not asked
  int m_apuntado = -1;
  QString m_clave_apuntado;
  tvalor m_modelo, m_modelo_paralelo;
  bool m_hay_modelo_paralelo = false;
  QString m_inicial;   // the initial value of the key: what is proposed
  QString m_guardada;  // the key that the new record holds while its user is asked
};
}  // namespace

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

void r_apl_nuevo_valor(trelacion r, bool copiar, const QString& tipo, QString& identificador, bool& ok)
{
  ok = false;
  identificador.clear();
  if (!r_creada(r)) return d_track(u"Eve 229933"_s);
  tdescriptor_relacion& d = *r_descriptor(r);
  d.escape = false;
  d.tecla = 0;
  // No table is named by several parts together, and there is no way to ask for them.
  const bool clave_compuesta = !parte_con_atributo(d, CLAVE_UNICA) && parte_con_atributo(d, CLAVE);
  if (clave_compuesta && !(d.atributos & sin_preguntar)) return d_track(u"Eve 499070"_s);

  for (bool otro = true; otro;) {
    TAlta alta(r, copiar, tipo);
    if (!alta.hacer(identificador)) return;
    otro = alta.pregunta() && d.atributos & atributo_relacion::NUEVO_EN_SERIE;
  }
  d.parte(1).modificado = true;
  ok = true;
}
