#include "production/UnitPartesCursoLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "production/captura.h"
#include "production/fases.h"
#include "production/partes.h"
#include "production/production.h"
#include "tables/relacion.h"
#include "tables/search/buscador.h"
#include "ui/campos.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
constexpr int CALMA = 1000;           // hundredths of a second without any sign of the user
constexpr int INTERVALO = 10 * 1000;  // a look that was put off is made up for soon
constexpr int MINIMO_ULTIMOS = 200;

QString ultimos(int cuantos)
{
  return St(1057) + ' ' + QString::number(cuantos) + '>';
}

bool es_ultimos(const QString& texto)
{
  return texto.startsWith(St(1057));
}

int cuantos_ultimos(QString texto)
{
  return std::max(MINIMO_ULTIMOS, textoae(texto.remove(St(1057)).remove(u'>').trimmed()));
}

bool es_numero(const QString& texto)
{
  bool numero;
  return texto.toInt(&numero) > 0 && numero;
}

// The reports of a set stand under the number of its first work order.
QString PrimeraOT(const QString& numero)
{
  const QList<TRegistro> trabajo = ComponentesTrabajo(TRegistro(rot, "Nº OT", numero));
  return trabajo.isEmpty() ? numero : trabajo.first().texto("Nº OT");
}

QList<TColumna> columnas()
{
  using enum TColumna::TTipo;
  QList<TColumna> todas{{"ID", "ID", 48, ENTERO},
                        {"Fecha Inicio", "Date", 82, FECHA},
                        {"Inicio", "Start", 56},
                        {"Fin", "End", 56},
                        {"Tiempo", "Hours", 50, NUMERO},
                        {"Nº OT", "WO", 52, ENTERO},
                        {"Trabajo", "Job", 130},
                        {"Cod. Operacion", "Operation", 100},
                        {"Componente", "Comp.", 60},
                        {"Cod. Operario", "Operator", 70},
                        {"Tipo", "Phase", 176},
                        {"Tipo Incidencia", "Incident", 120},
                        {"Conforme", "Conforming", 72, NUMERO},
                        {"Productividad", "Productivity", 78, NUMERO},
                        {"% Merma", "% Loss", 52, NUMERO},
                        {"No Conforme", "Not conforming", 96, NUMERO},
                        {"Cod. Recurso", "Resource", 66},
                        {"Producto", "Product", 64},
                        {"Estado", "State", 52},
                        {"Observaciones", "Observations", 110}};
  for (TColumna& c : todas)
    if (c.id != "ID") c.Desempata("ID");
  return todas;
}
}

TFormPartesCursoLista::TFormPartesCursoLista(const QString& busqueda, bool completadas)
    : TVentanaLista("FormPartesCursoLista", "Job reports (Shop floor data collection)", rpt, tarea::PT, "ID"),
      m_reloj(
          INTERVALO, [this] { Mirar(); }, this)
{
  maximizada = true;
  textos.nombre = St(1039);
  textos.borrar_titulo = St(1051);
  textos.borrar_pregunta = St(1052);
  textos.borrar_varios_titulo = St(1048);
  textos.borrar_varios[1] = St(1049);
  textos.borrar_seguro[1] = St(1050);
  ListView->PonerColumnas(columnas());
  ListView->Ordenar("ID", -1);
  ListView->aspecto = [this](int fila) {
    const int estado = ListView->Estado(fila);
    return AspectoFase(estado / 2, estado % 2 != 0);
  };

  PonerAnalisis({.nombre = St(1039),
                 .agrupar = {"Nº OT", "Cod. Operacion", "Componente", "Cod. Operario", "Tipo", "Tipo Incidencia",
                             "Cod. Recurso", "Producto"},
                 .fechas = {"Fecha Inicio"},
                 .sumar = {"Tiempo", "Conforme", "No Conforme"},
                 .promediar = {"Tiempo", "Conforme", "No Conforme", "Productividad", "% Merma"},
                 .informes = {
                     TInforme::Promedio("Productividad", "Cod. Operacion").Como("Average of productivity by operation"),
                     TInforme::Promedio("% Merma", "Cod. Operacion").Como("Average of % Loss by operation"),
                     TInforme::Suma("Tiempo", "Tipo").Como("Show proportion between incidents and production"),
                     TInforme::Suma("Tiempo", "Cod. Recurso").Como("Show the total hours of each machine"),
                     TInforme::Suma("Tiempo", "Cod. Operario").Como("Show the total hours per operator"),
                     TInforme::Evolucion("Tiempo", "Fecha Inicio").Como("Show the evolution of the workload"),
                     TInforme::EvolucionPromedio("% Merma", "Fecha Inicio")
                         .Como("Show the evolution of the percentage of losses"),
                 }});
  ComponerLista(
      BUSCAR | LISTAR | EXPORTAR | ANALIZAR, {},
      {Estirar(Columna{Fila{Boton("LabelNuevo", "Open and close job reports from the office", "produccion",
                                  [this] { LabelNuevoClick(); }),
                            Hueco(4), Radio("RadioButtonCurso", "Show job reports of IN PROGRESS WOs"), Hueco(2),
                            Radio("RadioButtonCompletadas", "Show job reports of COMPLETED WOs"), Relleno()},
                       Titulo("LabelIncidencias", {})},
               1000)},
      {Fila{Etiqueta("LabelCada", "Update every:"),
            Enlace("LabelActualizar", "", [this] { LabelConfiguracionClick(true); }), Hueco(4),
            Enlace("LabelConfiguracion", "Production configuration", "ajustes",
                   [this] { LabelConfiguracionClick(false); }),
            Enlace("LabelUsuarios", "Configure operators / users", "usuario", [] { EditarUsuariosPerfiles(); }),
            Relleno()}},
      {"Work order, operation, etc.:"});
  auto* incidencias = Control<QLabel>("LabelIncidencias");
  QPalette paleta = incidencias->palette();
  paleta.setColor(QPalette::Window, estilo::aviso());
  paleta.setColor(QPalette::WindowText, Qt::white);
  incidencias->setPalette(paleta);
  incidencias->setAutoFillBackground(true);
  incidencias->setMargin(estilo::paso(2));
  Marcar(completadas ? "RadioButtonCompletadas" : "RadioButtonCurso");
  PonerTexto("ComboBoxBuscar", !busqueda.isEmpty() ? busqueda : completadas ? ultimos(500) : St(600));
  for (const char* radio : {"RadioButtonCurso", "RadioButtonCompletadas"})
    AlCambiar(radio, [this] { RadioButtonClick(); });
  for (const char* control : {"LabelCada", "LabelActualizar"}) MostrarSi(control, [this] { return !Completadas(); });
  ListView->viewport()->installEventFilter(this);
}

// ---- Which reports ----

trelacion TFormPartesCursoLista::Tabla() const
{
  return Completadas() ? rpth : rpt;
}

void TFormPartesCursoLista::ElegirTabla(bool completadas)
{
  Marcar(completadas ? "RadioButtonCompletadas" : "RadioButtonCurso");
  QStringList elementos{St(600)};
  if (completadas)
    for (const int n : {5000, 2000, 1000, 500, 200}) elementos.prepend(ultimos(n));
  else
    elementos += OTsEnProduccion();
  PonerElementos("ComboBoxBuscar", elementos);
  AplicarReglas();
}

void TFormPartesCursoLista::RadioButtonClick()
{
  ElegirTabla(Completadas());
  Buscar(Completadas() ? ultimos(500) : QString());
}

void TFormPartesCursoLista::BuscarTablaDeOT(const QString& numero)
{
  const QString ot = PrimeraOT(numero);
  const auto hay = [&](trelacion r) { return !TRegistro::todos(r, "Nº OT", ot).isEmpty(); };
  if (!hay(Tabla()) && hay(Completadas() ? rpt : rpth)) ElegirTabla(!Completadas());
}

QString TFormPartesCursoLista::Ambito() const
{
  return Completadas() ? "Completed WOs" : "WOs in progress";
}

// Of what is chosen from the list, nobody need press "Search" as well.
void TFormPartesCursoLista::ComboBoxBuscarChange()
{
  TVentanaLista::ComboBoxBuscarChange();
  bool ok;
  if (const QString texto = Texto("ComboBoxBuscar"); es_ultimos(texto) && texto.endsWith(u'>')) RellenarLista(ok);
}

// ---- Filling ----

std::vector<TFormPartesCursoLista::TFila> TFormPartesCursoLista::Leer(const QString& busqueda) const
{
  const trelacion r = Tabla();
  const QList<TColumna>& columnas = ListView->Columnas();
  QList<int> partes;
  for (const TColumna& c : columnas) partes << indice_parte_relacion_por_nombre(r, c.id);
  const int parte_fase = indice_parte_relacion_por_nombre(r, "Tipo"),
            parte_estado = indice_parte_relacion_por_nombre(r, "Estado");
  std::vector<TFila> filas;
  const auto anadir = [&](const tvalor& v) {
    const int fase = textoae(v.texto(parte_fase));
    const QString estado = v.texto(parte_estado);
    TFila fila{v.texto(partes.first()), {}, fase * 2 + int(mayusculas(estado) == "A")};
    fila.celdas.reserve(partes.size());
    for (int i = 0; i < partes.size(); ++i) {
      const QString texto = v.texto(partes.at(i));
      const auto tipo = columnas.at(i).tipo;
      fila.celdas << (partes.at(i) == parte_fase     ? tipo_parte_largo(fase)
                      : partes.at(i) == parte_estado ? estado_parte_largo(estado)
                      : tipo == TColumna::FECHA      ? texto_fecha_a_ddmmaa_interfaz(texto)
                      : tipo == TColumna::NUMERO     ? con_separador_decimal(texto)
                                                     : texto);
    }
    filas.push_back(std::move(fila));
  };
  if (es_numero(busqueda)) {
    for (const TRegistro& parte : TRegistro::todos(r, "Nº OT", PrimeraOT(busqueda))) anadir(parte.valor);
  } else if (es_ultimos(busqueda)) {
    RecorrerUltimos(r, cuantos_ultimos(busqueda), anadir);
  } else {
    bool ok;
    TBuscador buscador(r, {}, busqueda, ok);
    Recorrer(r, [&](const tvalor& v) {
      if (busqueda.isEmpty() || buscador.Acepta(v)) anadir(v);
    });
  }
  return filas;
}

void TFormPartesCursoLista::RellenarLista(bool& ok)
{
  ok = false;
  const QString busqueda = Busqueda();
  if (es_numero(busqueda)) BuscarTablaDeOT(busqueda);
  const TEspera cursor;
  const quint64 leida = r_generacion(Tabla());
  const std::vector<TFila> filas = Leer(busqueda);  // until then the list stays: it may be out of reach
  ListView->Empezar();
  for (const TFila& fila : filas) ListView->Anadir(fila.id, fila.celdas, fila.estado);
  ListView->Terminar();
  generacion = leida;
  m_ultima_mirada.start();
  buscado = busqueda;
  Cargada = true;
  PonerTexto("LabelResultado",
             !busqueda.isEmpty() && !es_ultimos(busqueda) ? St(10348) : St(Completadas() ? 1056 : 1023));
  PonerNumero();
  PonerIncidencias();
  ListViewChange();
  ok = true;
}

void TFormPartesCursoLista::PonerNumero()
{
  TVentanaLista::PonerNumero();
  PonerTexto("LabelNumero", componer_singular_plural(St(1024), ListView->Filas()));
}

// What stands still is read from across the room.
void TFormPartesCursoLista::PonerIncidencias()
{
  QStringList paradas;
  for (int i = 0; i < ListView->Filas(); ++i)
    if (ListView->Estado(i) == tparte_produccion::INCIDENCIA * 2 + 1)
      paradas << (ListView->Texto(i, "Cod. Operacion") + ' ' + ListView->Texto(i, "Nº OT")).trimmed();
  Mostrar("LabelIncidencias", !paradas.isEmpty());
  PonerTexto("LabelIncidencias", St(1044) + ' ' + paradas.join("  |  "));
}

// ---- By itself ----

void TFormPartesCursoLista::FormShow()
{
  AlVerse(this, [this] { AconsejarPantalla(); });
  LeerFrecuencia();
  ElegirTabla(Completadas());
  Buscar(Texto("ComboBoxBuscar"));
  m_ultimo_raton.start();
  m_reloj.Empezar();
  if (ListView->SeleccionarId(std::exchange(m_por_elegir, {}))) return ListView->setFocus();
  Control("ComboBoxBuscar")->setFocus();
}

bool TFormPartesCursoLista::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::MouseMove || evento->type() == QEvent::Wheel) m_ultimo_raton.start();
  return TVentanaLista::eventFilter(objeto, evento);
}

void TFormPartesCursoLista::LeerFrecuencia()
{
  m_minutos = MinutosMonitor();
  PonerTexto("LabelActualizar", componer_singular_plural(St(1054), m_minutos));
}

void TFormPartesCursoLista::Mirar()
{
  if (!isVisible() || Completadas() || m_ultima_mirada.elapsed() < m_minutos * 60000 ||
      m_ultimo_raton.elapsed() < CALMA * 10 || !PuedeRefrescar(this, CALMA))
    return;
  m_ultima_mirada.start();
  try {
    if (r_generacion(rpt) != generacion) RefrescarLista();
  } catch (const ErrorES&) {  // nobody asked for it: the next look may find the data again
    d_track("Eve monitor");
  }
}

// ---- Commands ----

void TFormPartesCursoLista::ListViewChange()
{
  TVentanaLista::ListViewChange();
  const int fila = ListView->Seleccionada();
  const bool corrige = fila >= 0 && !Completadas() && ListView->Estado(fila) % 2 == 0;
  PonerTexto("ButtonEditar", St(corrige ? 1059 : 1060));
}

// A closed report of a running job can be corrected, any other only looked at.
void TFormPartesCursoLista::EditarSeleccionado()
{
  const QString id = ListView->IdSeleccionada();
  if (id.isEmpty()) return;
  if (!TienePermiso(area, derecho::MODIFICAR)) return h_mensaje_key(St(10217));
  const TRegistro en_curso(rpt, "ID", id);
  if (EditarParte(id, en_curso && mayusculas(en_curso.texto("Estado")) != "A")) RefrescarLista();
  ListView->setFocus();
}

void TFormPartesCursoLista::BorrarVarios()
{
  const QStringList ids = ListView->IdsSeleccionadas();
  {
    const TEspera cursor;
    EliminarPartes(Tabla(), ids);
  }
  RefrescarLista();
  if (std::any_of(ids.begin(), ids.end(), [this](const QString& id) { return ListView->Fila(id) >= 0; }))
    h_mensaje_key(St(10321));
}

void TFormPartesCursoLista::LabelNuevoClick()
{
  AbrirCerrarPartes();
  if (r_generacion(Tabla()) != generacion) RefrescarLista();
}

void TFormPartesCursoLista::LabelConfiguracionClick(bool pagina_monitor)
{
  ConfigurarProduccion(pagina_monitor);
  LeerFrecuencia();
}

// ---- The door ----

void AbrirMonitorProduccion(const QString& busqueda, const QString& parte)
{
  if (!PermisoVentana(tarea::PT, derecho::LEER)) return;
  TFormPartesCursoLista monitor(busqueda);
  monitor.Elegir(parte);
  monitor.MostrarModal();
}

void AbrirPartesCompletadas(const QString& ot)
{
  if (PermisoVentana(tarea::PT, derecho::LEER)) TFormPartesCursoLista(ot, true).MostrarModal();
}
