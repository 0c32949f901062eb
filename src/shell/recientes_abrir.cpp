#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/registros.h"
#include "invoicing/invoicing.h"
#include "partners/partners.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "shell/enlaces.h"

namespace
{

// The kinds of recent items. Codes repeat between tables, and those of articles may begin like the prefix of another
// kind: both the beginning of the text and the prefix must fit.
struct tclase_reciente {
  std::vector<int> textos;  // numbers of the texts that begin it
  QString prefijo_codigo;
  int area;  // whose right to read shows it
  trelacion relacion;
  QString parte;                // holds the code
  std::function<void()> abrir;  // edits the record that the table points at
};

std::vector<tclase_reciente> clases()
{
  return {
      {{192, 198}, {}, tarea::PRE, rpr1, "Número", EditarPresupuestoApuntado},
      {{191}, {}, tarea::OT, rot, "Nº OT", [] { EditarOTApuntada(); }},
      {{190}, {}, tarea::MA, rop, "Operación", EditarMaquinaApuntada},
      {{189}, {}, tarea::OP, rop, "Operación", EditarOperacionApuntada},
      {{194, 195}, "CL ", tarea::CL, rcl, "Código", EditarClienteApuntado},
      {{194, 197}, "PR ", tarea::PR, rpr, "Código", EditarProveedorApuntado},
      {{188}, {}, tarea::PE, rpe, "Código", EditarPedidoApuntado},
      {{193}, "PA ", tarea::PA, rar, "Código", EditarPapelApuntado},
      {{196}, {}, tarea::AR, rar, "Código", EditarOtroArticuloApuntado},
      {{163}, {}, tarea::AL, ral, "Código", [] { EditarDocumento(ral, TRegistro::apuntado(ral).texto("Código")); }},
      {{165}, {}, tarea::FA, rfa, "Código", [] { EditarDocumento(rfa, TRegistro::apuntado(rfa).texto("Código")); }},
  };
}

const tclase_reciente* clase_de(const std::vector<tclase_reciente>& todas, const QString& texto, const QString& codigo)
{
  for (const tclase_reciente& clase : todas)
    if (codigo.startsWith(clase.prefijo_codigo) &&
        std::ranges::any_of(clase.textos, [&](int numero) { return texto.startsWith(St(numero)); }))
      return &clase;
  return nullptr;
}

}

bool VeElementoReciente(const QString& texto, const QString& codigo)
{
  static const auto todas = clases();
  const tclase_reciente* clase = clase_de(todas, texto, codigo);
  if (!clase) return !control_acceso;
  if (!TienePermisoCallado(clase->area, derecho::LEER)) return false;
  tvalor v;
  return !usuario_solo_sus_clientes ||
         (leer_registro(clase->relacion, clase->parte, codigo.mid(clase->prefijo_codigo.size()), v) &&
          VeRegistro(clase->relacion, v));
}

void AbrirElementoReciente(const QString& texto, const QString& codigo)
{
  const auto todas = clases();
  const tclase_reciente* clase = clase_de(todas, texto, codigo);
  if (!clase) return;
  const QString clave = codigo.mid(clase->prefijo_codigo.size());
  const TRegistro registro(clase->relacion, clase->parte, clave);
  if (!registro) return h_mensaje_key(St(10120) + ": " + clave + ".");
  if (!VeRegistro(clase->relacion, registro.valor)) return h_mensaje_key(St(10216));
  registro.apuntar();
  clase->abrir();
}
