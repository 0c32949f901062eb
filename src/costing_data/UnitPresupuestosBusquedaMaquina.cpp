#include "costing_data/UnitPresupuestosBusquedaMaquina.h"

#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "ui/estilo.h"
#include "ui/lista.h"

using namespace ui;

TFormPresupuestosBusquedaMaquina::TFormPresupuestosBusquedaMaquina()
    : TVentana("FormPresupuestosBusquedaMaquina", St(10025)), ListView(new TLista)
{
  ListView->PonerColumnas({{"Maquina", "Machine", 180},
                           {"Coste", "Cost", 90, TColumna::NUMERO},
                           {"Pliego", "Press format", 120},
                           {"Papel", "Paper or media", 130},
                           {"Articulo", "Media ID", 130}});
  ListView->PonerSeleccion(TLista::UNA);
  ListView->PonerOrdenable(false);
  ListView->setMinimumSize(estilo::ancho_letras(86), estilo::ancho_letras(30));
  Componer(Columna{Etiqueta("LabelMaquinaActual", "Calculating ..."),
                   Estirar(Grupo("GroupBoxAnalisis", "Cost analysis", Estirar(ListView))),
                   Grupo("GroupBoxElegida", St(10031),
                         Fila{ComboLista("ComboBoxElegida", {}, 40), Hueco(),
                              Parrafo("LabelConsejo", "To choose another machine, select it from the dropdown list."),
                              Relleno()})},
           {Boton("ButtonCancelar", "Cancel", [this] { ButtonCancelarClick(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  // The rows and the choices below are the same presses in the same order.
  connect(ListView, &TLista::SeleccionCambiada, this, [this] {
    if (m_puede_cerrar && ListView->Seleccionada() >= 0)
      ElCombo("ComboBoxElegida")->setCurrentIndex(ListView->Seleccionada());
  });
  AlCambiar("ComboBoxElegida", [this] { ListView->Seleccionar(ElCombo("ComboBoxElegida")->currentIndex()); });
  estilo::PonerLetra(Control("LabelMaquinaActual"), estilo::letra::apartado);
  static_cast<QLabel*>(Control("LabelConsejo"))->setWordWrap(false);
}

static bool con_costes = true;

bool MostrarCostesPropuesta(bool si)
{
  return std::exchange(con_costes, si);
}

static QString entre_parentesis(const QString& componente)
{
  return componente.isEmpty() ? QString() : " (" + componente + ")";
}

void TFormPresupuestosBusquedaMaquina::Abrir(const QString& componente)
{
  m_componente = componente;
  m_cancelada = m_puede_cerrar = false;
  setWindowTitle(St(10025) + entre_parentesis(componente));
  PonerTexto("LabelMaquinaActual", "Calculating ...");
  ListView->Ocultar("Coste", !con_costes);
  RellenarListView({});
  Habilitar("ButtonAceptar", false);
  Habilitar("GroupBoxElegida", false);
  Mostrar("LabelConsejo", false);
  setWindowModality(Qt::ApplicationModal);  // no other window acts during the search
  CursorEsperar();
  if (al_mostrar_modal) return;
  PonerDelante();
  show();
}

bool TFormPresupuestosBusquedaMaquina::Paso(const QString& estado, const std::vector<TCandidata>& candidatas)
{
  PonerTexto("LabelMaquinaActual", estado);
  RellenarListView(candidatas);
  QCoreApplication::processEvents();
  return !m_cancelada;
}

void TFormPresupuestosBusquedaMaquina::RellenarListView(const std::vector<TCandidata>& candidatas)
{
  auto* elegida = Control<QComboBox>("ComboBoxElegida");
  elegida->clear();
  ListView->Empezar();
  for (const TCandidata& c : candidatas) {
    ListView->Anadir(c.maquina, {c.maquina, realat_total(c.coste), FormatoAInterfaz(c.pliego),
                                 FormatoAInterfaz(c.papel), c.articulo});
    elegida->addItem(c.maquina);
  }
  ListView->Terminar();
}

void TFormPresupuestosBusquedaMaquina::PonerEleccion(int preseleccion)
{
  auto* elegida = Control<QComboBox>("ComboBoxElegida");
  const bool varias = elegida->count() > 1;
  elegida->setCurrentIndex(preseleccion);
  ListView->Seleccionar(preseleccion);
  Habilitar("GroupBoxElegida", elegida->count() > 0);
  Habilitar("ButtonAceptar");
  Mostrar("LabelConsejo", varias);
  PonerTexto("GroupBoxElegida", St(varias ? 10032 : 10031) + entre_parentesis(m_componente));
}

int TFormPresupuestosBusquedaMaquina::Elegir(int preseleccion, bool modal)
{
  CursorNormal();
  PonerEleccion(preseleccion);
  m_puede_cerrar = true;
  if (modal)
    MostrarModal();  // the window stays on the screen and becomes the question
  else
    hide();
  m_puede_cerrar = false;
  return Control<QComboBox>("ComboBoxElegida")->currentIndex();
}

void TFormPresupuestosBusquedaMaquina::ButtonAceptarClick()
{
  maquina_elegida_propuesta = Texto("ComboBoxElegida");
  AnadirASecuencia("Nº Maquinas busqueda: " + QString::number(ListView->Filas()));
  accept();
}

void TFormPresupuestosBusquedaMaquina::ButtonCancelarClick()
{
  m_cancelada = true;
  if (m_puede_cerrar) reject();
}

void TFormPresupuestosBusquedaMaquina::reject()
{
  if (m_puede_cerrar) TVentana::reject();
}

// Made with the first proposal; gone before the application is.
static TFormPresupuestosBusquedaMaquina* la_ventana()
{
  static TFormPresupuestosBusquedaMaquina* ventana = nullptr;
  if (!ventana) {
    ventana = new TFormPresupuestosBusquedaMaquina;
    qAddPostRoutine([] { delete std::exchange(ventana, nullptr); });
  }
  return ventana;
}

void IniciarPropuestaMaquinas()
{
  dialogo_motor.abrir_propuesta = [](const QString& componente) { la_ventana()->Abrir(componente); };
  dialogo_motor.paso = [](const QString& estado, const std::vector<TCandidata>& candidatas) {
    return la_ventana()->Paso(estado, candidatas);
  };
  dialogo_motor.elegir = [](int preseleccion, bool modal) { return la_ventana()->Elegir(preseleccion, modal); };
}
