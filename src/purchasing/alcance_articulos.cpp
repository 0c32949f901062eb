#include "purchasing/alcance_articulos.h"

#include "common/Txt.h"
#include "tables/relacion.h"

using namespace ui;

static constexpr const char *TODOS = "RadioButtonTodos", *MOSTRADOS = "RadioButtonMostrados",
                            *SELECCIONADOS = "RadioButtonSeleccionados";

Pieza TAlcanceArticulos::Opciones() const
{
  return Columna{Radio(TODOS, {}), Radio(MOSTRADOS, {}), Radio(SELECCIONADOS, {})};
}

void TAlcanceArticulos::Preparar(const TRotulos& rotulos, bool uno_basta)
{
  const int hay = r_cardinal(rar), mostrados = m_lista.Filas(), elegidos = m_lista.NumeroSeleccionadas();
  const auto rotular = [this](const char* opcion, int rotulo, int numero) {
    m_ventana.Control<QRadioButton>(opcion)->setText(St(rotulo) + QString::number(numero) + u')');
  };
  rotular(TODOS, rotulos.todos, hay);
  rotular(MOSTRADOS, rotulos.mostrados, mostrados);
  rotular(SELECCIONADOS, rotulos.seleccionados, elegidos);
  m_ventana.Habilitar(MOSTRADOS, mostrados > 0 && mostrados < hay);
  m_ventana.Habilitar(SELECCIONADOS, elegidos > 0);
  const bool sigue = m_ventana.Marcado(MOSTRADOS) && m_ventana.Control(MOSTRADOS)->isEnabled();
  const char* elegida = elegidos > (uno_basta ? 0 : 1) ? SELECCIONADOS : sigue ? MOSTRADOS : TODOS;
  m_ventana.Marcar(elegida);
  m_ventana.Foco(elegida);
}

bool TAlcanceArticulos::Todos() const
{
  return m_ventana.Marcado(TODOS);
}

QStringList TAlcanceArticulos::Articulos() const
{
  if (m_ventana.Marcado(SELECCIONADOS)) return m_lista.IdsSeleccionadas();
  QStringList mostrados;
  for (int fila = 0; fila < m_lista.Filas(); ++fila) mostrados << m_lista.Id(fila);
  return mostrados;
}
