#include "common/Txt.h"
#include "tables/relacion.h"
#include "tables/sharing/marcas_vivas.h"

// Marks of records: ordinary ones in the mark byte, the record lock in two parts of the record.

namespace
{
const QString parte_por = "Registro bloqueado por";
const QString parte_el = "Registro bloqueado el";
constexpr int minutos_bloqueo = 60;  // a lock older than that is forgotten

int minutos_desde(const QString& fecha_hora)
{
  return std::abs(tiempo_sistema_n_minutos() - texto_fecha_hora_a_n(fecha_hora));
}

// Reads the pointed record, lets it be changed and saves it. Nothing is written after a failed read.
void cambiar_apuntado(trelacion r, int marca, const char* codigo, const std::function<void(tvalor&)>& cambio, bool& ok)
{
  ok = false;
  TCambio junto(r);
  if (marca == marca_bloqueo) junto.marcar_solo();
  tvalor v;
  if (r_leer_valor_apuntado(r, v)) {
    cambio(v);
    r_reemplazar_valor_apuntado(r, v, ok);
  }
  if (!ok) d_track(codigo);
}
}

void r_marcar_valor_apuntado_on(trelacion r, int marca, bool& ok)
{
  ok = marca == marca_bloqueo && !marcas_bloqueo_activas;
  if (ok) return;
  if (!r_creada(r)) return d_track("Eve 11396");
  cambiar_apuntado(
      r, marca, "Eve 22838",
      [&](tvalor& v) {
        if (marca == marca_bloqueo) {
          r_evp_por_nombre(v, r, parte_por, usuario_actual);
          r_evp_por_nombre(v, r, parte_el, tiempo_sistema_dd_mm_aaaa_hh_mm());
        } else {
          v.marcas |= marca;
        }
      },
      ok);
  tvalor v;
  if (ok && marca == marca_bloqueo && r_leer_valor_apuntado(r, v)) marcas_sesion->tomar(marca_viva(r, v));
}

void r_marcar_valor_apuntado_off(trelacion r, int marca, bool& ok)
{
  // The clearing of old locks serves the start of the program, when marks are not yet switched on.
  const bool solo_antiguo = marca == marca_bloqueo && std::exchange(desbloqueo_solo_antiguo, false);
  ok = marca == marca_bloqueo && !marcas_bloqueo_activas && !solo_antiguo;
  if (ok) return;
  if (!r_creada(r)) return d_track("Eve 15666");
  if (solo_antiguo) {
    tvalor v;
    if (!r_leer_valor_apuntado(r, v)) return d_track("Eve 92038");
    ok = r_lvp_por_nombre(v, r, parte_por).isEmpty() ||
         minutos_desde(r_lvp_por_nombre(v, r, parte_el)) < minutos_bloqueo;
    if (ok) return;
  }
  cambiar_apuntado(
      r, marca, "Eve 92038",
      [&](tvalor& v) {
        if (marca == marca_bloqueo) marcas_sesion->soltar(marca_viva(r, v));
        r_marcar_valor_off(r, v, marca);
      },
      ok);
}

void r_marcar_valor_off(trelacion r, tvalor& valor, int marca)
{
  if (marca != marca_bloqueo) {
    valor.marcas &= ~marca;
  } else if (indice_parte_relacion_por_nombre(r, parte_por) > 0) {
    r_evp_por_nombre(valor, r, parte_por, QString());
    r_evp_por_nombre(valor, r, parte_el, QString());
  }
}

void r_marcar_valor_off_todas_las_mascaras(tvalor& valor)
{
  valor.marcas = 0;
}

// Who has had the current record open since when; an empty name when no other session has. The same user may be at
// another workstation, too.
static QString otra_sesion(trelacion r, QString& cuando)
{
  const auto* d = r_descriptor(r);
  if (!bloqueos_activos || !d || d->atributos & atributo_relacion::LOCAL) return {};
  tvalor v;
  if (indice_parte_relacion_por_nombre(r, parte_por) == 0 || !r_leer_valor_apuntado(r, v)) return {};
  const QString usuario = r_lvp_por_nombre(v, r, parte_por);
  cuando = r_lvp_por_nombre(v, r, parte_el);
  if (usuario.isEmpty() || minutos_desde(cuando) >= minutos_bloqueo) return {};
  using enum tmarcas_vivas::tduenyo;
  const auto duenyo = marcas_sesion->de_quien(marca_viva(r, v));
  return duenyo == OTRA || (duenyo == NO_SE_SABE && usuario != usuario_actual) ? usuario : QString();
}

bool ValorApuntadoEnUso(trelacion r)
{
  QString cuando;
  return !otra_sesion(r, cuando).isEmpty();
}

bool ModificandoValorApuntado(trelacion r)
{
  QString cuando;
  const QString usuario = otra_sesion(r, cuando);
  if (usuario.isEmpty()) return false;
  const QString hora = minutos_desde(cuando) >= 15 ? cuando.mid(cuando.indexOf(u' ')) : QString();
  h_mensaje_key(St(749) + usuario + hora + St(750));
  return true;
}
