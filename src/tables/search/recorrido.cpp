#include "tables/search/recorrido.h"

#include "common/Txt.h"
#include "tables/sharing/bloqueos.h"
#include "tables/sharing/compartida.h"

TCursorGuardado::TCursorGuardado(trelacion r) : m_relacion(r), m_apuntado(r_ordinal_valor_apuntado(r))
{
  if (const auto* d = r_descriptor(r)) m_apuntado_por = d->apuntado_por;
}

TCursorGuardado::~TCursorGuardado()
{
  try {
    r_seek(m_relacion, m_apuntado);
    if (auto* d = r_descriptor(m_relacion)) d->apuntado_por = m_apuntado_por;
  } catch (const ErrorES&) {  // the disk is away: the next read tells
  }
}

// With the lock for a moment: whoever was moving records has finished, and what he wrote is there for all to see. What
// a dead session left half done is mended here, and counts as moved.
static quint64 recolocaciones(trelacion r)
{
  const bool tomado = tomar_cerrojo(r);
  const auto soltar = qScopeGuard([&] {
    if (tomado) soltar_cerrojo(*r_compartida_principal(r));
  });
  return r_compartida_al_dia(r)->recolocaciones;
}

void PasadaEntera(trelacion r, const std::function<void()>& pasada)
{
  const auto* tabla = r_compartida_al_dia(r);
  const bool libre = tabla && tabla->de_varios && r_compartida_principal(r)->tomas == 0;
  if (libre && tabla->generacion % 2 == 0) {
    const quint64 antes = tabla->recolocaciones;
    bool leida = true;
    try {
      pasada();
    } catch (const ErrorES& error) {  // perhaps of a record that has gone
      d_track("Suc pasada " + error.mensaje());
      leida = false;
    }
    if (leida && recolocaciones(r) == antes) return;
  }
  const TBloqueo bloqueo(r);
  pasada();
}
