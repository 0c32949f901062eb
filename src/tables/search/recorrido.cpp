#include "tables/search/recorrido.h"

#include "common/errores.h"

TCursorGuardado::TCursorGuardado(trelacion r) : m_relacion(r), m_apuntado(r_ordinal_valor_apuntado(r)) {}

TCursorGuardado::~TCursorGuardado()
{
  try {
    r_seek(m_relacion, m_apuntado);
  } catch (const ErrorES&) {  // the disk is away: the next read tells
  }
}
