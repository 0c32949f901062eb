/*
 * Holds the rights of the current user in memory and answers from there. LeerPermisos fills the
 * matrix from the profile and has to run again when the user changes. Apart from these rights,
 * VeAgente decides whose records are seen; TVisibles applies it to records, going through the
 * customer where a table names no agent.
 */
#include "admin/permisos.h"

#include "admin/configuracion.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/ventana_lista.h"

bool usuario_administrador = true;
bool usuario_es_agente = false;
QString codigo_agente_usuario;
bool usuario_solo_sus_clientes = false;

namespace
{

using tmatriz = std::array<std::array<bool, derecho::NUMERO>, tarea::NUMERO>;
// Starts with every right refused: with the access control on, nothing is granted until
// LeerPermisos has run.
tmatriz permisos{};

void decir_rechazo(int derecho_pedido)
{
  int texto = 0;
  switch (derecho_pedido) {
    case derecho::LEER:
      texto = 10216;
      break;
    case derecho::CREAR:
      texto = 10217;
      break;
    case derecho::BORRAR:
      texto = 10218;
      break;
    default:
      return;
  }
  bool ok;
  h_mensaje_key(St(texto), ok);
}

}

bool TienePermisoCallado(int area, int derecho_pedido)
{
  if (!control_acceso) return true;
  // Numbers outside the matrix are logged and refused instead of being used as an index.
  if (area < 0 || area >= tarea::NUMERO || derecho_pedido < 0 || derecho_pedido >= derecho::NUMERO) {
    d_track(QStringLiteral("Eve permiso desconocido %1/%2").arg(area).arg(derecho_pedido));
    return false;
  }
  return permisos[size_t(area)][size_t(derecho_pedido)];
}

bool TienePermiso(int area, int derecho_pedido)
{
  const bool concedido = TienePermisoCallado(area, derecho_pedido);
  // An unknown area gets no message, as it is an error of the program and is in the log already.
  if (!concedido && area >= 0 && area < tarea::NUMERO) decir_rechazo(derecho_pedido);
  return concedido;
}

bool PuedeEmitir(int area)
{
  // The first question is silent, so somebody who may only create sees no refusal. If both fail,
  // the message is the one for creating.
  return TienePermisoCallado(area, derecho::MODIFICAR) || TienePermiso(area, derecho::CREAR);
}

bool VeAgente(const QString& codigo_agente)
{
  return !usuario_solo_sus_clientes || codigo_agente_usuario.isEmpty() ||
         misma_clave(codigo_agente, codigo_agente_usuario);
}

TVisibles::TVisibles(trelacion r)
{
  // Without the restriction both parts stay 0, and Ve answers true without reading the record.
  if (!usuario_solo_sus_clientes) return;
  m_agente = indice_parte_relacion_por_nombre(r, QStringLiteral("Codigo Agente"));
  m_cliente = indice_parte_relacion_por_nombre(r, QStringLiteral("Código Cliente"));
}

bool TVisibles::Ve(const tvalor& v)
{
  // An agent named in the record itself decides; the customer is asked only in tables without that
  // part.
  if (m_agente) return VeAgente(v.texto(m_agente));
  if (!m_cliente) return true;
  const QString codigo = v.texto(m_cliente);
  auto cliente = m_clientes.constFind(codigo);
  if (cliente == m_clientes.cend())
    cliente = m_clientes.insert(codigo, VeAgente(r_valor_parte_por_valor_parte_igual(
                                            rcl, QStringLiteral("Código"), codigo, QStringLiteral("Codigo Agente"))));
  return *cliente;
}

bool VeRegistro(trelacion r, const tvalor& v)
{
  return TVisibles(r).Ve(v);
}

std::array<QString, tarea::NUMERO> PermisosDePerfil(const QString& perfil, bool& ok)
{
  std::array<QString, tarea::NUMERO> letras;
  const TRegistro registro(rper, QStringLiteral("Código"), perfil);
  ok = bool(registro);
  // For a profile that is not found the letters stay empty, which LeerPermisos reads as no rights.
  for (int area = 0; ok && area < tarea::NUMERO; ++area)
    letras[size_t(area)] = registro.texto(QStringLiteral("Permisos %1").arg(area));
  return letras;
}

bool DerechoOfrecido(int area, int derecho)
{
  switch (derecho) {
    case derecho::PRECIOS:
      return area == tarea::PRE || area == tarea::OT;
    case derecho::CREAR:
      return area != tarea::MAN;
    case derecho::BORRAR:
      return area != tarea::CF && area != tarea::US && area != tarea::MAN;
    default:
      return derecho < derecho::RESERVADO;
  }
}

bool TodosLosDerechos(const std::array<QString, tarea::NUMERO>& letras)
{
  for (int area = 0; area < tarea::NUMERO; ++area)
    for (int d = 0; d < derecho::RESERVADO; ++d)
      if (DerechoOfrecido(area, d) && letras[size_t(area)].mid(d, 1).toUpper() != QStringLiteral("S")) return false;
  return true;
}

void LeerPermisos()
{
  permisos = {};
  const QString perfil =
      r_valor_parte_por_valor_parte_igual(rus, QStringLiteral("Nombre"), usuario_actual, QStringLiteral("Perfil"));
  bool ok;
  const auto letras = PermisosDePerfil(perfil, ok);
  // "SNS" grants LEER and MODIFICAR and refuses PRECIOS; rights beyond the end of the text give an
  // empty letter and are refused too.
  for (size_t area = 0; area < letras.size(); ++area)
    for (int d = 0; d < derecho::NUMERO; ++d)
      permisos[area][size_t(d)] = letras[area].mid(d, 1).compare(u"S", Qt::CaseInsensitive) == 0;
  usuario_administrador = !control_acceso || TodosLosDerechos(letras);
  TVentanaLista::OlvidarFilas();
}
