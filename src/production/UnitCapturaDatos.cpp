#include "production/UnitCapturaDatos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/lineas.h"
#include "production/UnitRecogidaDatos.h"
#include "production/captura.h"
#include "ui/servicios.h"

using namespace ui;

namespace
{
// The first three are phases, the others incidents of that name.
const QStringList TIPOS{
    "Preparation",         "Production", "Scheduled maintenance", "Breakdown / Repair", "Lack of material",
    "Lack of customer OK", "Other"};

int fase(const QString& tipo)
{
  switch (TIPOS.indexOf(tipo)) {
    case 0:
      return tparte_produccion::PREPARACION;
    case 1:
      return tparte_produccion::PRODUCCION;
    case 2:
      return tparte_produccion::MANTENIMIENTO;
    default:
      return tparte_produccion::INCIDENCIA;
  }
}

QStringList operaciones(const QString& ot)
{
  QStringList nombres;
  TComponentesConjunto trabajo;
  const TCursorGuardado cursor(rot);
  if (!ApuntarPorParte(rot, "Nº OT", ot) || !LeerComponentesTrabajoApuntado(rot, rot2, false, trabajo)) return nombres;
  for (const TComponente& c : trabajo.componente)
    for (const TLineaOperacion& linea : LeerLineasOperacion(c.paralelo, rot2, 1))
      if (textoan(linea.importe) != 0 && !nombres.contains(linea.operacion)) nombres << linea.operacion;
  return nombres;
}
}

TFormCapturaDatos::TFormCapturaDatos()
    : TVentana("FormCapturaDatos", titulo_programa + " - Data capture (under construction)")
{
  Componer(Columna{Titulo("LabelTitulo", St(897)),
                   Formulario{
                       {"Type of job report:", ComboLista("ComboBoxTipo", QStringList{St(900)} + TIPOS, 24)},
                       {"Work order (WO):", ComboLista("ComboBoxOT", {St(900)}, 14)},
                       {"Operation:", ComboLista("ComboBoxOperacion", {St(900)}, 24)},
                       {"Resource:", ComboLista("ComboBoxRecurso", {St(900), "DPT. DISEÑO", "PLEGADORA"}, 24)},
                       {"Observations:", Edit("EditObservaciones", 40)},
                   },
                   Enlace("LabelLimpiarCampos", "Clean fields", [this] { LabelLimpiarCamposClick(); }), Relleno()},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }), Relleno(),
            BotonPrincipal("ButtonAceptar", St(894), [this] { ButtonAceptarClick(); })});
  AlCambiar("ComboBoxTipo", [this] { ComboBoxTipoChange(); });
  AlCambiar("ComboBoxOT", [this] { ComboBoxOTChange(); });
  HabilitarSi("ComboBoxOT", [this] { return Elegido("ComboBoxTipo"); });
  HabilitarSi("ComboBoxOperacion", [this] { return Elegido("ComboBoxOT"); });
  HabilitarSi("ComboBoxRecurso", [this] { return Elegido("ComboBoxOperacion"); });
  HabilitarSi("LabelLimpiarCampos", [this] { return Elegido("ComboBoxTipo"); });
}

bool TFormCapturaDatos::Elegido(const char* caja) const
{
  return !texto_quizas_vacio(Texto(caja)).isEmpty();
}

void TFormCapturaDatos::FormShow()
{
  LabelLimpiarCamposClick();
}

void TFormCapturaDatos::LabelLimpiarCamposClick()
{
  for (const char* caja : {"ComboBoxTipo", "ComboBoxRecurso"}) PonerTexto(caja, St(900));
  PonerTexto("EditObservaciones", {});
  ComboBoxTipoChange();
  Foco("ComboBoxTipo");
}

void TFormCapturaDatos::ComboBoxTipoChange()
{
  const QStringList ots = Elegido("ComboBoxTipo") ? OTsEnProduccion() : QStringList();
  const QString antes = Texto("ComboBoxOT");
  PonerElementos("ComboBoxOT", QStringList{St(900)} + ots);
  PonerTexto("ComboBoxOT", ots.contains(antes) ? antes : ots.size() == 1 ? ots.first() : St(900));
  ComboBoxOTChange();
}

void TFormCapturaDatos::ComboBoxOTChange()
{
  const QStringList nombres = operaciones(texto_quizas_vacio(Texto("ComboBoxOT")));
  const QString antes = Texto("ComboBoxOperacion");
  PonerElementos("ComboBoxOperacion", QStringList{St(900)} + nombres);
  PonerTexto("ComboBoxOperacion", nombres.contains(antes) ? antes : nombres.size() == 1 ? nombres.first() : St(900));
  AplicarReglas();
}

void TFormCapturaDatos::ButtonAceptarClick()
{
  if (!PermisoVentana(tarea::PT, derecho::CREAR)) return;
  tparte_produccion parte;
  const QString tipo = texto_quizas_vacio(Texto("ComboBoxTipo"));
  parte.fase = tipo.isEmpty() ? 0 : fase(tipo);
  if (parte.fase == tparte_produccion::INCIDENCIA) parte.tipo_incidencia = tipo;
  parte.ot = texto_quizas_vacio(Texto("ComboBoxOT"));
  parte.operacion = texto_quizas_vacio(Texto("ComboBoxOperacion"));
  parte.recurso = texto_quizas_vacio(Texto("ComboBoxRecurso"));
  parte.observaciones = Texto("EditObservaciones");
  if (TFormRecogidaDatos(TFormRecogidaDatos::ABRIR, parte).MostrarModal()) accept();
}

void CapturarDatos()
{
  TFormCapturaDatos().MostrarModal();
}
