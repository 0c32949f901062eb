#include "production/UnitRecogidaDatosAbrirCerrar.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/UnitRecogidaDatos.h"
#include "production/captura.h"
#include "ui/estilo.h"
#include "ui/servicios.h"

using namespace ui;

TFormRecogidaDatosAbrirCerrar::TFormRecogidaDatosAbrirCerrar()
    : TVentana("FormRecogidaDatosAbrirCerrar", titulo_programa + " - " + St(1025))
{
  ListView = Lista(
      "ListView",
      {{"ot", "WO", 110}, {"operacion", "Operation", 220}, {"operario", "Operator", 160}, {"fase", "Phase", 180}});
  ListView->PonerSeleccion(TLista::UNA);
  Componer(Columna{Titulo("LabelTitulo", "Open and close job reports"), Hueco(2),
                   Radio("RadioButtonAbrir", "Open a new job report"), Hueco(2), Radio("RadioButtonCerrar", St(1031)),
                   Estirar(ListView), Etiqueta("LabelInfo")},
           {Boton("ButtonCancelar", "Exit", [this] { reject(); }), Relleno(),
            BotonPrincipal("ButtonContinuar", "Next >>", [this] { ButtonContinuarClick(); })});
  estilo::Ampliar(this);
  for (const char* eleccion : {"RadioButtonAbrir", "RadioButtonCerrar"}) {
    Control(eleccion)->installEventFilter(this);
    AlCambiar(eleccion, [this] { Elegir(Marcado("RadioButtonCerrar")); });
  }
  connect(ListView, &TLista::SeleccionCambiada, this, [this] {
    if (ListView->NumeroSeleccionadas() == 1) Elegir(true);
  });
  connect(ListView, &TLista::Abierta, this, [this] { ButtonContinuarClick(); });
}

// Twice on a choice goes on with it, as on a report.
bool TFormRecogidaDatosAbrirCerrar::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::MouseButtonDblClick && qobject_cast<QRadioButton*>(objeto)) {
    ButtonContinuarClick();
    return true;
  }
  return TVentana::eventFilter(objeto, evento);
}

void TFormRecogidaDatosAbrirCerrar::FormShow()
{
  RellenarListView();
  Foco("ButtonContinuar");
}

void TFormRecogidaDatosAbrirCerrar::RellenarListView()
{
  const bool todos = TienePermiso(tarea::PT, derecho::MODIFICAR);
  ListView->Empezar();
  for (const TRegistro& r : TRegistro::todos(rpt, "Estado", "A")) {
    const tparte_produccion p = LeerParte(r);
    if (todos || misma_clave(p.operario, usuario_actual))
      ListView->Anadir(p.id, {p.ot.isEmpty() ? St(944) : p.ot, OperacionConComponente(p.operacion, p.componente),
                              p.operario, tipo_parte_largo(p.fase)});
  }
  ListView->Terminar();
  const bool alguno = ListView->Filas() > 0;
  Habilitar("RadioButtonCerrar", alguno);
  if (ListView->Filas() == 1) ListView->Seleccionar(0);
  Elegir(alguno);
}

void TFormRecogidaDatosAbrirCerrar::Elegir(bool cerrar)
{
  Marcar(cerrar ? "RadioButtonCerrar" : "RadioButtonAbrir", true);
  if (!cerrar) ListView->clearSelection();
  if (cerrar && ListView->Filas() == 1 && ListView->NumeroSeleccionadas() == 0) ListView->Seleccionar(0);
  const bool uno = cerrar && ListView->NumeroSeleccionadas() == 1;
  PonerRotulo("RadioButtonCerrar", St(uno ? 1032 : 1031));
  PonerTituloTrabajo(*this, uno ? TRegistro(rpt, "ID", ListView->IdSeleccionada()).texto("Trabajo") : QString(),
                     "ListView");
  Habilitar("ButtonContinuar", uno || !cerrar);
}

void TFormRecogidaDatosAbrirCerrar::ButtonContinuarClick()
{
  if (!Control("ButtonContinuar")->isEnabled() || !PermisoVentana(tarea::PT, derecho::CREAR)) return;
  if (!Marcado("RadioButtonCerrar"))
    TFormRecogidaDatos(TFormRecogidaDatos::ABRIR).MostrarModal();
  else if (const TRegistro parte(rpt, "ID", ListView->IdSeleccionada()); parte)
    TFormRecogidaDatos(TFormRecogidaDatos::CERRAR, LeerParte(parte)).MostrarModal();
  else
    h_mensaje_key(MotivoParte(TResultadoParte::NO_ESTA));
  RellenarListView();
}

void AbrirCerrarPartes()
{
  TFormRecogidaDatosAbrirCerrar().MostrarModal();
}
