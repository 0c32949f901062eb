#include "tables/search/recorrido.h"

#include "common/errores.h"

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
