#include "purchasing/UnitArticulosEvolucionStock.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "purchasing/pasado.h"

using namespace ui;

// ---- Which articles and days ----

namespace
{
// In the order of the choices.
struct TPeriodoConocido {
  const char* rotulo;
  QString (*primer_dia)(const QString&);
};
const TPeriodoConocido periodos[] = {{"Current week", texto_fecha_a_primer_dia_semana},
                                     {"Current month", texto_fecha_a_primer_dia_mes},
                                     {"Current quarter", texto_fecha_a_primer_dia_trimestre},
                                     {"Current year", texto_fecha_a_primer_dia_anno},
                                     {"Whole period", [](const QString&) { return QStringLiteral("1/1/1980"); }}};
}

TFormArticulosEvolucionStockConfigurar::TFormArticulosEvolucionStockConfigurar(TLista& articulos)
    : TVentana("FormArticulosEvolucionStockConfigurar", "View inventory evolution"), alcance(*this, articulos)
{
  QStringList rotulos;
  for (const auto& p : periodos) rotulos << p.rotulo;
  Componer(
      Columna{
          Parrafo("LabelExplicacion", "This report shows the evolution of inventory value every day."),
          Grupo("GroupBoxArticulos", "Items to include in the inventory", alcance.Opciones()),
          Grupo("GroupBoxFechas", "Range of dates to consider",
                Rejilla{{Radio("RadioButtonPeriodos", "Period:"), ComboLista("ComboBoxPeriodos", rotulos, 18)},
                        {Radio("RadioButtonRangoFechas", "From:"),
                         Fila{Fecha("DateTimePickerFechaDesde"), "to", Fecha("DateTimePickerFechaHasta"), Relleno()}}}),
      },
      {Boton("Button1", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});
  Marcar("RadioButtonPeriodos");
  PonerTexto("ComboBoxPeriodos", rotulos.last());
  const QString hoy = tiempo_sistema_dd_mm_aaaa();
  PonerTexto("DateTimePickerFechaDesde",
             n_a_texto_fecha_hora(texto_fecha_hora_a_n(texto_fecha_a_primer_dia_anno(hoy))));
  PonerTexto("DateTimePickerFechaHasta", hoy);
  auto* desde = Control<TFecha>("DateTimePickerFechaDesde");
  desde->Pasada();
  Control<TFecha>("DateTimePickerFechaHasta")->Termina(desde);
  HabilitarSi("ComboBoxPeriodos", [this] { return Marcado("RadioButtonPeriodos"); });
  for (const char* fecha : {"DateTimePickerFechaDesde", "DateTimePickerFechaHasta"})
    HabilitarSi(fecha, [this] { return Marcado("RadioButtonRangoFechas"); });
}

void TFormArticulosEvolucionStockConfigurar::FormShow()
{
  alcance.Preparar({10376, 10377, 10378}, false);
  AjustarAlContenido();
  AplicarReglas();
}

TFormArticulosEvolucionStockConfigurar::TPeriodo TFormArticulosEvolucionStockConfigurar::Periodo() const
{
  QString desde = Texto("DateTimePickerFechaDesde"), hasta = Texto("DateTimePickerFechaHasta");
  if (Marcado("RadioButtonPeriodos")) {
    hasta = tiempo_sistema_dd_mm_aaaa();
    desde = periodos[std::max(0, ElCombo("ComboBoxPeriodos")->currentIndex())].primer_dia(hasta);
  }
  return {texto_fecha_hora_a_n(desde), texto_fecha_hora_a_n(hasta)};
}

// ---- The days ----

TFormArticulosEvolucionStock::TFormArticulosEvolucionStock()
    : TVentanaLista("FormArticulosEvolucionStock", "Evolution of the inventory", rarm, tarea::PA)
{
  maximizada = true;
  textos.nombre = St(10375);
  QList<TColumna> columnas{{"numero", "#", 45, TColumna::ENTERO}, {"fecha", St(10137), 90, TColumna::FECHA}};
  const QStringList valores{"medio", "ultimo", "venta", "medio_actual", "ultimo_actual", "venta_actual"};
  QList<TInforme> informes;
  for (int i = 0; i < valores.size(); ++i) {
    columnas << TColumna(valores[i], St(795 + i), 170, TColumna::NUMERO);
    informes << TInforme::EvolucionPromedio(valores[i], "fecha");
  }
  ListView->PonerColumnas(columnas);
  PonerAnalisis({.nombre = St(459),
                 .agrupar = {},
                 .fechas = {"fecha"},
                 .sumar = {},
                 .promediar = valores,
                 .informes = informes,
                 .femenino = true});
  ComponerLista(LISTAR | EXPORTAR | ANALIZAR,
                "The value of the inventory at the end of each day: at the costs and prices of that day, and at the "
                "present ones.");
  TVentanaLista::Mostrar("ButtonBorrar", false);
  TVentanaLista::Mostrar("ButtonEditar", false);
}

void TFormArticulosEvolucionStock::Mostrar(const TFormArticulosEvolucionStockConfigurar& eleccion)
{
  m_periodo = eleccion.Periodo();
  m_todos = eleccion.alcance.Todos();
  m_codigos.clear();
  if (!m_todos)
    for (const QString& codigo : eleccion.alcance.Articulos()) m_codigos << mayusculas(codigo);
  Cargada = false;
  MostrarModal();
}

void TFormArticulosEvolucionStock::RellenarLista(bool& ok)
{
  const TEspera cursor;
  generacion = r_generacion(relacion);
  const auto incluido = [this](const QString& codigo) { return m_todos || m_codigos.contains(mayusculas(codigo)); };
  ListView->Empezar();
  for (const TPasado::TDia& dia : TPasado().Evolucion(incluido, m_periodo.desde, m_periodo.hasta)) {
    const QString numero = QString::number(ListView->Filas() + 1);
    QStringList celdas{numero, FechaAInterfaz(n_a_texto_fecha_hora(dia.momento).section(u' ', 0, 0))};
    for (const auto& valores : {dia.entonces, dia.ahora})
      for (const double valor : valores) celdas << realat_total(valor);
    ListView->Anadir(numero, celdas);
  }
  ListView->Terminar();
  Cargada = true;
  PonerNumero();
  ok = true;
}

QString TFormArticulosEvolucionStock::Ambito() const
{
  return m_todos ? QString() : m_codigos.size() == 1 ? *m_codigos.begin() : enteroat(m_codigos.size()) + " items";
}

void TFormArticulosEvolucionStock::PonerNumero()
{
  TVentanaLista::PonerNumero();
  PonerTexto("LabelNumero", componer_singular_plural(St(10137), ListView->Filas()));
}
