#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "partners/partners.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "shell/enlaces.h"

namespace
{

// The kinds of recent items. Codes repeat between tables, so the beginning of the text tells the kind; for the cards
// of customers, suppliers and papers the code's prefix does.
struct tclase_reciente {
  std::vector<int> textos;  // numbers of the texts that begin it
  QString prefijo_codigo;
  trelacion relacion;
  QString parte;                // holds the code
  std::function<void()> abrir;  // edits the record that the table points at
};

std::vector<tclase_reciente> clases()
{
  return {
      {{192}, {}, rpr1, "Número", EditarPresupuestoApuntado},
      {{191}, {}, rot, "Nº OT", [] { EditarOTApuntada(); }},
      {{190}, {}, rop, "Operación", EditarMaquinaApuntada},
      {{189}, {}, rop, "Operación", EditarOperacionApuntada},
      {{}, "CL ", rcl, "Código", EditarClienteApuntado},
      {{}, "PR ", rpr, "Código", EditarProveedorApuntado},
      {{}, "PA ", rar, "Código", EditarPapelApuntado},
      {{196}, {}, rar, "Código", EditarOtroArticuloApuntado},
  };
}

const tclase_reciente* clase_de(const std::vector<tclase_reciente>& todas, const QString& texto, const QString& codigo)
{
  for (const tclase_reciente& clase : todas) {
    if (!clase.prefijo_codigo.isEmpty() && codigo.startsWith(clase.prefijo_codigo)) return &clase;
    for (int numero : clase.textos)
      if (texto.startsWith(St(numero))) return &clase;
  }
  return nullptr;
}

// An agent who sees only his own customers does not open another agent's records from here either.
bool de_otro_agente(trelacion r)
{
  if (!usuario_solo_sus_clientes) return false;
  tvalor v;
  r_leer_valor_apuntado(r, v);
  if (indice_parte_relacion_por_nombre(r, "Codigo Agente"))
    return r_lvp_por_nombre(v, r, "Codigo Agente") != codigo_agente_usuario;
  for (const char* parte : {"Código Cliente", "Codigo Cliente"})
    if (indice_parte_relacion_por_nombre(r, parte))
      return r_valor_parte_por_valor_parte_igual(rcl, "Código", r_lvp_por_nombre(v, r, parte), "Codigo Agente") !=
             codigo_agente_usuario;
  return false;
}

}

void AbrirElementoReciente(const QString& texto, const QString& codigo)
{
  const auto todas = clases();
  const tclase_reciente* clase = clase_de(todas, texto, codigo);
  if (!clase) return;
  const QString clave = codigo.mid(clase->prefijo_codigo.size());
  bool ok;
  r_apuntar_por_valor_parte_igual(clase->relacion, clase->parte, clave, ok);
  if (!ok || r_ninguno(clase->relacion)) {
    h_mensaje_key(St(10120) + ": " + clave + ".");
    return;
  }
  if (de_otro_agente(clase->relacion)) {
    h_mensaje_key(St(10216));
    return;
  }
  clase->abrir();
}
