#include "admin/UnitCalendario.h"

#include "admin/admin.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/lista.h"

using namespace ui;

namespace
{

constexpr int dias_semana = 7;
constexpr int maximo_fiestas = 20;
const QString formato = QStringLiteral("d/M/yyyy");

TRegistro calendario()
{
  return {rca, "Código", "1"};
}

QList<QDate> fiestas_de(const TRegistro& calendario)
{
  QList<QDate> fiestas;
  for (int i = 1; i <= maximo_fiestas; ++i)
    if (const QDate dia = QDate::fromString(calendario.texto(QStringLiteral("Fiesta %1").arg(i)), formato);
        dia.isValid())
      fiestas += dia;
  return fiestas;
}
}

TFormCalendario::TFormCalendario() : TVentanaAjustes("FormCalendario", "Calendar", tarea::CF)
{
  Columna descanso;
  for (int dia = 0; dia < dias_semana; ++dia)
    descanso.Anadir(Check(Num("CheckBoxDescanso", dia), nombres_dias_semana[size_t((dia + 1) % dias_semana)]));
  TLista* fiestas = Lista("ListViewFiestas", {{"Fecha", "Date", 100, TColumna::FECHA}, {"Dia", "Day", 100}});
  ComponerAjustes(
      Fila{Grupo("GroupBoxDescanso", "Days of rest", {descanso, Relleno()}),
           Columna{Grupo("GroupBoxVacaciones", "Holidays",
                         {Fila{"from", FechaOpcional("DateTimePickerDesde"), "to", FechaOpcional("DateTimePickerHasta"),
                               Relleno()}}),
                   Grupo("GroupBoxFiestas", "Public holidays",
                         {Fila{Fecha("DateTimePickerFiesta"), Boton("ButtonAnadir", "Add", [this] { AnadirFiesta(); }),
                               Boton("ButtonQuitar", "Remove",
                                     [this, fiestas] {
                                       const int fila = fiestas->Seleccionada();
                                       if (fila < 0) return;
                                       m_fiestas.removeAll(QDate::fromString(fiestas->Id(fila), Qt::ISODate));
                                       PonerFiestas();
                                     }),
                               Relleno()},
                          Estirar(fiestas)})}});
  Control<TFecha>("DateTimePickerHasta")->Termina(Control<TFecha>("DateTimePickerDesde"));
  AlCambiar("DateTimePickerFiesta", [this] { m_por_anadir = true; });
}

void TFormCalendario::PonerFiestas()
{
  auto* lista = Control<TLista>("ListViewFiestas");
  std::ranges::sort(m_fiestas);
  lista->Empezar();
  for (const QDate& dia : std::as_const(m_fiestas)) {
    const QString fecha = dia.toString(formato);
    lista->Anadir(dia.toString(Qt::ISODate), {FechaAInterfaz(fecha), texto_fecha_a_dia_semana_largo(fecha)});
  }
  lista->Terminar();
}

bool TFormCalendario::AnadirFiesta()
{
  if (!ComprobarEscrito()) return false;
  m_por_anadir = false;
  const QDate dia = QDate::fromString(Texto("DateTimePickerFiesta"), formato);
  if (!dia.isValid() || m_fiestas.contains(dia)) return true;
  if (m_fiestas.size() >= maximo_fiestas)
    return Rechazar("DateTimePickerFiesta", "There is room for 20 public holidays. Remove one that is over first.");
  m_fiestas += dia;
  PonerFiestas();
  return true;
}

void TFormCalendario::Leer()
{
  const TRegistro guardado = calendario();
  for (const char* parte : {"Descanso semanal", "Vacaciones Desde", "Vacaciones hasta"})
    m_leidas[parte] = guardado.texto(parte);
  const QStringList descanso = m_leidas["Descanso semanal"].split(' ', Qt::SkipEmptyParts);
  for (int dia = 0; dia < dias_semana; ++dia)
    Marcar(Num("CheckBoxDescanso", dia), descanso.contains(QString::number(dia)));
  PonerTexto("DateTimePickerDesde", m_leidas["Vacaciones Desde"]);
  PonerTexto("DateTimePickerHasta", m_leidas["Vacaciones hasta"]);
  m_fiestas = m_fiestas_leidas = fiestas_de(guardado);
  PonerFiestas();
}

bool TFormCalendario::Comprobar()
{
  if (m_por_anadir && !AnadirFiesta()) return false;  // Enter after a date closes the window
  const QString desde = Texto("DateTimePickerDesde"), hasta = Texto("DateTimePickerHasta");
  if (desde.isEmpty() && hasta.isEmpty()) return true;
  if (!desde.isEmpty() && !hasta.isEmpty() && texto_fecha_a_aaaammdd(desde) <= texto_fecha_a_aaaammdd(hasta))
    return true;
  Foco(desde.isEmpty() ? "DateTimePickerDesde" : "DateTimePickerHasta");
  h_mensaje_key("The holidays need a first and a last day, in this order.");
  return false;
}

void TFormCalendario::Escribir(bool& ok)
{
  TOperacion cambio({rca});
  TRegistro guardado = calendario();
  const bool nuevo = !guardado;
  if (nuevo) {
    guardado = TRegistro::nuevo(rca);
    guardado.poner("Código", "1");
  }
  QStringList descanso;
  for (int dia = 0; dia < dias_semana; ++dia)
    if (Marcado(Num("CheckBoxDescanso", dia))) descanso += QString::number(dia);
  // Only what was changed here: a colleague may have changed the rest meanwhile.
  const auto poner = [&](const QString& parte, const QString& valor) {
    if (valor != m_leidas[parte]) guardado.poner(parte, valor);
  };
  poner("Descanso semanal", descanso.join(' '));
  poner("Vacaciones Desde", Texto("DateTimePickerDesde"));
  poner("Vacaciones hasta", Texto("DateTimePickerHasta"));
  QList<QDate> fiestas = fiestas_de(guardado);
  fiestas.removeIf([this](const QDate& dia) { return m_fiestas_leidas.contains(dia) && !m_fiestas.contains(dia); });
  for (const QDate& dia : std::as_const(m_fiestas))
    if (!m_fiestas_leidas.contains(dia) && !fiestas.contains(dia)) fiestas += dia;
  std::ranges::sort(fiestas);
  ok = fiestas.size() <= maximo_fiestas;
  if (!ok) return;
  for (int i = 0; i < maximo_fiestas; ++i)
    guardado.poner(QStringLiteral("Fiesta %1").arg(i + 1),
                   i < fiestas.size() ? fiestas[i].toString(formato) : QString());
  nuevo ? cambio.anadir(guardado) : cambio.escribir(guardado);
  cambio.confirmar();
}

void EditarCalendario()
{
  TFormCalendario().Editar();
}
