#include "production/panel_operaciones.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/fases.h"
#include "production/partes.h"
#include "production/production.h"
#include "tables/relacion.h"

namespace
{
constexpr int INTERVALO = 5 * 60 * 1000, CALMA = 100;
constexpr int MAXIMO_FILAS = 6;  // beyond them it scrolls
}

TPanelOperaciones::TPanelOperaciones(const QString& nombre)
    : TLista(nombre),
      m_reloj(
          INTERVALO,
          [this] {
            if (isVisible() && r_generacion(rpt) != m_generacion && PuedeRefrescar(window(), CALMA)) Rellenar();
          },
          this)
{
  PonerColumnas({{"operacion", "Operation", 150}, {"fase", "Phase", 90}});
  PonerSeleccion(UNA);
  PonerOrdenable(false);
  setHeaderHidden(true);
  setToolTip("Ongoing operations (shop floor data collection). Click for more information.");
  aspecto = [this](int fila) { return Estado(fila) ? AspectoFase(Estado(fila), true) : TFilaAspecto(); };
  const auto abrir = [this] { AbrirMonitorProduccion({}, IdSeleccionada()); };
  connect(this, &QTreeView::clicked, this, abrir);
  connect(this, &TLista::Abierta, this, abrir);
  m_reloj.Empezar();
}

// The newest first; an open incident is in sight.
void TPanelOperaciones::Rellenar()
{
  QList<TRegistro> abiertos;
  try {
    m_generacion = r_generacion(rpt);
    abiertos = TRegistro::todos(rpt, "Estado", "A");
  } catch (const ErrorES&) {  // what was shown stays
    return d_track("Eve operaciones en curso");
  }
  int incidencia = -1;
  Empezar();
  for (auto parte = abiertos.crbegin(); parte != abiertos.crend(); ++parte) {
    const int fase = parte->entero("Tipo");
    const int fila = Anadir(parte->texto("ID"), {parte->texto("Cod. Operacion"), tipo_parte_largo(fase)}, fase);
    if (fase == tparte_produccion::INCIDENCIA && incidencia < 0) incidencia = fila;
  }
  if (abiertos.isEmpty())
    for (const QString& texto : {St(1038), '(' + St(1025) + ')'}) Anadir({}, {texto, {}});
  Terminar();
  Ocultar("fase", abiertos.isEmpty());
  AjustarAltura();
  if (incidencia >= 0) scrollTo(model()->index(incidencia, 0));
}

void TPanelOperaciones::AjustarAltura()
{
  setFixedHeight(std::clamp(Filas(), 2, MAXIMO_FILAS) * std::max(sizeHintForRow(0), 16) + 2 * frameWidth());
}
