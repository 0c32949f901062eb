#include "tables/operations/registro.h"

#include "common/Txt.h"
#include "tables/relacion.h"
#include "tables/sharing/compartida.h"

namespace
{
[[noreturn]] void lanzar(trelacion r, const QString& que)
{
  const auto* d = r_descriptor(r);
  d_track("Eve 5438290 " + (d ? d->nombre : QString()) + ' ' + que);
  throw ErrorES(St(901));
}

tvalor leer_apuntado(trelacion r)
{
  tvalor v;
  if (!r_leer_valor_apuntado(r, v)) lanzar(r, {});
  return v;
}

QByteArray bytes_de(trelacion r, const tvalor& v)
{
  const auto& trazado = r_descriptor(r)->trazado;
  if (!trazado) return {};
  QByteArray bytes(trazado->tamano, Qt::Uninitialized);
  v.a_registro(*trazado, bytes.data());
  return bytes;
}
}

TRegistro::TRegistro(trelacion r, const QString& parte, const QString& valor_parte)
    : TRegistro(r, {{parte, valor_parte}})
{
}

TRegistro::TRegistro(trelacion r, std::initializer_list<TClave> claves) : m_relacion(r), m_claves(claves)
{
  leer();
}

TRegistro TRegistro::apuntado(trelacion r)
{
  TRegistro registro(r);
  if (r_vacia(r) || r_ordinal_valor_apuntado(r) < 0) return registro;
  registro.valor = leer_apuntado(r);
  registro.guardado(r_ordinal_valor_apuntado(r));
  return registro;
}

TRegistro TRegistro::nuevo(trelacion r)
{
  const TCursorGuardado cursor(r);
  TRegistro registro(r);
  r_apuntar_ultimo_valor(r);
  r_inicializar_valor_pasado(r, registro.valor);
  return registro;
}

// Known from now on by the keys that it bears.
void TRegistro::guardado(int numero)
{
  m_numero = numero;
  m_leido = valor;
  if (m_claves.isEmpty()) {
    const auto& partes = r_descriptor(m_relacion)->partes;
    const auto unica =
        std::ranges::find_if(partes, [](const auto& p) { return p.atributos & atributo_parte::CLAVE_UNICA; });
    if (unica != partes.end())
      m_claves = {{unica->nombre, {}}};
    else if (indice_parte_relacion_por_nombre(m_relacion, "Variante") > 0)
      m_claves = {{"Número", {}}, {"Variante", {}}};
  }
  for (auto& [parte, contenido] : m_claves) contenido = texto(parte);
}

bool TRegistro::leer()
{
  const TCursorGuardado cursor(m_relacion);
  if (!buscar()) {
    m_numero = -1;
    return false;
  }
  valor = leer_apuntado(m_relacion);
  guardado(r_ordinal_valor_apuntado(m_relacion));
  return true;
}

// Points the table at it.
bool TRegistro::buscar()
{
  auto* d = r_descriptor(m_relacion);
  if (!d) lanzar(m_relacion, {});
  if (m_claves.isEmpty()) {
    if (m_numero < 0 || m_numero >= r_cardinal(m_relacion)) return false;
    r_seek(m_relacion, m_numero);
    return r_cardinal(m_relacion) == 1 || igual(leer_apuntado(m_relacion), m_leido);
  }
  const auto& [parte, buscado] = m_claves.first();
  if (buscado.isEmpty()) return false;
  bool ok = false;
  r_apuntar_por_valor_parte_igual(m_relacion, parte, buscado, ok);
  if (!ok) lanzar(m_relacion, buscado);
  if (d->ninguno || m_claves.size() == 1) return !d->ninguno;

  for (const TRegistro& otro : todos(m_relacion, parte, buscado))
    if (es(otro.valor)) {
      otro.apuntar();
      return true;
    }
  return false;
}

QList<TRegistro> TRegistro::todos(trelacion r, const QString& parte, const QString& valor)
{
  // Others may change the table meanwhile: then once more.
  for (int intento = 1;; ++intento) {
    const quint64 generacion = r_generacion(r);
    const QList<TRegistro> lista = [&] {
      const QScopedValueRollback una_mirada(r_compartida(r)->se_mira_al_final, true);
      return reunir(r, parte, valor);
    }();
    if (intento == 20 || (r_generacion(r) == generacion && !r_compartida(r)->ha_cambiado())) return lista;
  }
}

QList<TRegistro> TRegistro::reunir(trelacion r, const QString& parte, const QString& valor)
{
  QList<TRegistro> lista;
  TRegistro buscado(r);
  buscado.m_claves = {{parte, valor}};
  const TCursorGuardado cursor(r);
  if (!buscado.buscar()) return lista;
  const auto ver = [&](int numero, const tvalor& v) {
    if (!buscado.es(v)) return;
    TRegistro uno(r);
    uno.valor = v;
    uno.guardado(numero);
    lista << uno;
  };
  const int k = indice_parte_relacion_por_nombre(r, parte);
  const auto* d = r_descriptor(r);
  bool ok = false;
  if (d->disco && d->parte(k).atributos & atributo_parte::INDICE) r_indice_apuntar_primero_valor(r, parte, valor, ok);
  if (ok && !d->ninguno) {
    do {
      ver(r_ordinal_valor_apuntado(r), leer_apuntado(r));
      r_indice_apuntar_siguiente(r, k, ok);
    } while (ok && d->igual);
    std::ranges::sort(lista, {}, &TRegistro::m_numero);
  } else {
    ok = r_recorrer(r, {}, [&](int i, const tvalor& v) {
      ver(i, v);
      return true;
    });
  }
  if (!ok) lanzar(r, valor);
  return lista;
}

bool TRegistro::igual(const tvalor& a, const tvalor& b) const
{
  return bytes_de(m_relacion, a) == bytes_de(m_relacion, b);
}

bool TRegistro::es(const tvalor& v) const
{
  return std::ranges::all_of(m_claves, [&](const TClave& clave) {
    const auto tipo = r_descriptor(m_relacion)->parte(indice_parte_relacion_por_nombre(m_relacion, clave.first)).tipo;
    return clave_igualdad(r_lvp_por_nombre(v, m_relacion, clave.first), tipo) == clave_igualdad(clave.second, tipo);
  });
}

void TRegistro::apuntar() const
{
  r_seek(m_relacion, m_numero);
  auto* d = r_descriptor(m_relacion);
  if (d->disco && m_numero >= 0) d->apuntado_por = {m_claves, r_compartida(m_relacion)->ajenos};
}

bool TRegistro::seguir(trelacion r, tvalor& v)
{
  auto& d = *r_descriptor(r);
  const quint64 ajenos = r_compartida(r)->ajenos;
  if (d.apuntado_por.claves.isEmpty() || d.apuntado_por.ajenos == ajenos) return true;
  const tclave_apuntada apuntado = std::exchange(d.apuntado_por, {});
  TRegistro buscado(r);
  buscado.m_claves = apuntado.claves;
  if (buscado.es(v)) {
    d.apuntado_por = {apuntado.claves, ajenos};
    return true;
  }
  const int registro = d.registro;
  const bool ninguno = d.ninguno, sigue = buscado.buscar();
  d.ninguno = ninguno;
  if (sigue) return r_leer_valor_apuntado(r, v);
  d_track("Suc 2267212 " + d.nombre);
  d.registro = d.registro_ilegible = registro;
  d.apuntado_por = apuntado;
  return false;
}

QString TRegistro::texto(const QString& parte) const
{
  return r_lvp_por_nombre(valor, m_relacion, parte);
}

double TRegistro::numero(const QString& parte) const
{
  return textoan(texto(parte));
}

int TRegistro::entero(const QString& parte) const
{
  return textoae(texto(parte));
}

void TRegistro::poner(const QString& parte, const QString& texto)
{
  // Whether the user has changed a part of the record on the screen is another matter.
  const int i = indice_parte_relacion_por_nombre(m_relacion, parte);
  const bool modificado = i > 0 && r_descriptor(m_relacion)->parte(i).modificado;
  r_evp_por_nombre(valor, m_relacion, parte, texto);
  if (i > 0) r_descriptor(m_relacion)->parte(i).modificado = modificado;
}

bool leer_registro(trelacion r, const QString& parte, const QString& valor, tvalor& v)
{
  const TRegistro registro(r, parte, valor);
  if (registro) v = registro.valor;
  return bool(registro);
}

bool ApuntarPorParte(trelacion r, const QString& parte, const QString& valor)
{
  const TRegistro registro(r, parte, valor);
  if (registro) registro.apuntar();
  return bool(registro);
}
