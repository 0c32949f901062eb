#include "invoicing/wizard/marcas_uso.h"

#include "common/Txt.h"

TRegistrosEnUso::~TRegistrosEnUso()
{
  try {
    Soltar();
  } catch (...) {  // the marks fall with this program, or after an hour
    d_track("Eve desmarca asistente");
  }
}

void TRegistrosEnUso::Tomar(trelacion r, const QString& clave, const QString& valor)
{
  if (std::ranges::any_of(m_marcados, [&](const TMarcado& m) { return m.relacion == r && m.valor == valor; })) return;
  const TCursorGuardado cursor(r);
  const TBloqueo bloqueo(r);
  bool ok = ApuntarPorParte(r, clave, valor) && !ValorApuntadoEnUso(r);
  if (ok) r_marcar_valor_apuntado_on(r, marca_bloqueo, ok);
  if (ok) m_marcados.append({r, clave, valor});
}

void TRegistrosEnUso::Soltar()
{
  for (const TMarcado& m : std::exchange(m_marcados, {})) {
    const TCursorGuardado cursor(m.relacion);
    bool ok = ApuntarPorParte(m.relacion, m.clave, m.valor);
    if (ok) r_marcar_valor_apuntado_off(m.relacion, marca_bloqueo, ok);
  }
}
