#pragma once
// A colleague at another workstation, for the marks "in use". They fall when he goes, however he does.
#include "common/Txt.h"
#include "tables/relacion.h"
#include "tables/sharing/marcas_vivas.h"

class TOtraSesion
{
public:
  explicit TOtraSesion(const QString& usuario = "MARTA") : m_usuario(usuario) {}

  void Abrir(trelacion r) { Marcar(r, r_marcar_valor_apuntado_on); }  // the record that the table points at
  void Cerrar(trelacion r) { Marcar(r, r_marcar_valor_apuntado_off); }

  tmarcas_vivas marcas;

private:
  void Marcar(trelacion r, void (*marcar)(trelacion, int, bool&))
  {
    const QString yo = std::exchange(usuario_actual, m_usuario);
    auto* mias = std::exchange(marcas_sesion, &marcas);
    const bool activas = std::exchange(marcas_bloqueo_activas, true);
    bool ok;
    marcar(r, marca_bloqueo, ok);
    if (!ok) d_track("Eve otra sesion");
    marcas_bloqueo_activas = activas;
    marcas_sesion = mias;
    usuario_actual = yo;
  }

  QString m_usuario;
};
