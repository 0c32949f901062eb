#include "admin/lista_registros.h"

#include "admin/admin.h"
#include "admin/conjuntos.h"
#include "admin/registros_estado.h"
#include "common/Txt.h"
#include "common/decimal.h"
#include "common/fechas_escritas.h"
#include "tables/relacion.h"
#include "tables/search/buscador.h"
#include "ui/campos.h"
#include "ui/columnas_adicionales.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"

QList<TVentanaRegistros*> TVentanaRegistros::listas;

namespace
{
constexpr int ULTIMOS = 100;    // shown as "<Last ...>"
constexpr int MUCHOS = 500;     // from here on all are shown only when the user insists
constexpr int LIGERO = 5;       // hundredths of a second that a filling may take when nobody asked for it
constexpr int SOPORTABLE = 50;  // the same, for a list that is opened again: a longer search stays as it was
constexpr int PACIENCIA = 700;  // milliseconds before a filling shows how far it has come
const QString CONJUNTO = QStringLiteral("Conjunto nº"), ESTADO = QStringLiteral("Estado");

// The set to which a record belongs; empty: none, or the table has no sets.
QString conjunto_de(trelacion r, const tvalor& v)
{
  const int parte = indice_parte_relacion_por_nombre(r, CONJUNTO);
  return parte ? v.texto(parte) : QString();
}
}

void TCifrasRegistro::Sumar(const TCifrasRegistro& otras, int signo)
{
  importe += signo * otras.importe;
  ejemplares += signo * otras.ejemplares;
  porcentaje += signo * otras.porcentaje;
  otro += signo * otras.otro;
}

void TSumaRegistros::Sumar(const TCifrasRegistro& registro, int signo)
{
  (registro.anulado ? anulados : vivos).Sumar(registro, signo);
  (registro.anulado ? numero_anulados : numero_vivos) += signo;
}

// ---- The window ----

TVentanaRegistros::TVentanaRegistros(const QString& nombre, const QString& rotulo, const trelacion& relacion_,
                                     int area_, const QString& clave_, const TPalabras& palabras, const QString& socio)
    : TVentanaLista(nombre, rotulo, relacion_, area_, clave_), m_palabras(palabras), m_socio(socio)
{
  maximizada = socio.isEmpty();
  const auto olvidar = [this] { m_suma.reset(); };
  connect(ListView->model(), &QAbstractItemModel::modelReset, this, olvidar);
  connect(ListView->model(), &QAbstractItemModel::rowsInserted, this, olvidar);
  connect(ListView->model(), &QAbstractItemModel::rowsRemoved, this, olvidar);
  listas << this;
}

TVentanaRegistros::~TVentanaRegistros()
{
  listas.removeOne(this);
}

void TVentanaRegistros::ComponerRegistros(const QString& explicacion, std::initializer_list<ui::Pieza> enlaces,
                                          std::initializer_list<ui::Pieza> pie, const ui::Pieza& debajo)
{
  using namespace ui;
  QLabel* sumas = Etiqueta("LabelTotales");
  // Long sums take a second line, never a wider window; its room is kept, so that the rows stay where they are.
  sumas->setWordWrap(true);
  sumas->setMinimumHeight(2 * sumas->fontMetrics().lineSpacing());
  QSizePolicy sitio = sumas->sizePolicy();
  sitio.setRetainSizeWhenHidden(true);  // from who sees no prices: the links keep their place
  sumas->setSizePolicy(sitio);
  Fila totales{Estirar(sumas)};
  for (const Pieza& pieza : pie) totales.Anadir(pieza);
  if (m_palabras.columnas)
    totales.Anadir(
        Enlace("LabelColumnasAdicionales", St(m_palabras.columnas), [this] { LabelColumnasAdicionalesClick(); }));
  Fila busqueda;
  if (!sugerencia_rapida.isEmpty()) {
    auto* rapida = Check("CheckBoxBusquedaRapida", "Express search");
    rapida->setToolTip(sugerencia_rapida);
    busqueda.Anadir(rapida);
    busqueda.Anadir(Hueco(2));
  }
  const auto estados = Estados();
  if (!estados.isEmpty()) {
    QStringList nombres;
    for (const auto& estado : estados) nombres << estado.first;
    busqueda.Anadir(ComboLista("ComboBoxEstado", nombres, 22));
  }
  Columna abajo{totales};
  if (!debajo.vacia()) abajo.Anadir(debajo);
  const int opciones = (textos.nuevo.isEmpty() ? 0 : NUEVO) | (textos.copiar_elegida.isEmpty() ? 0 : COPIAR);
  ComponerLista(BUSCAR | LISTAR | EXPORTAR | ANALIZAR | COLORES | opciones, explicacion, enlaces, {abajo}, {busqueda});
  if (!estados.isEmpty()) {
    PonerTexto("ComboBoxEstado", estados.first().first);
    AlCambiar("ComboBoxEstado", [this] { ComboBoxBuscarChange(); });
  }
  Mostrar("LabelTotales", VePrecios());
  PonerColumnas();
}

void TVentanaRegistros::FormShow()
{
  if (FormPrincipal->TocaActualizarListas(MomentoListas)) CargarComboBuscar();
  if (!Cargada) {
    // Whoever opens the list on a state wants all that are in it.
    const bool ultimos = m_socio.isEmpty() && Letras().isEmpty() && r_cardinal(relacion) > ULTIMOS;
    if (Existe("CheckBoxBusquedaRapida")) Marcar("CheckBoxBusquedaRapida", r_cardinal(relacion) > MUCHOS);
    PonerTexto("ComboBoxBuscar", !m_socio.isEmpty() ? m_socio : St(ultimos ? m_palabras.ultimos : 600));
    PonerControlesBusqueda();
    bool ok;
    RellenarLista(ok);
    AlVerse(this, [this] { MostrarConsejo(); });
  } else if (m_tardanza <= SOPORTABLE && r_generacion(relacion) != generacion)
    RefrescarLista();
  ElegirNuevo();
  Mostrar("LabelTotales", VePrecios());
  ListViewChange();
  PonerFoco(Control("ComboBoxBuscar"));
}

// One at a time, to whoever has got to know the program a little.
void TVentanaRegistros::MostrarConsejo()
{
  if (textoae(TiempoAcumuladoSesionesEfectivo()) <= 10) return;
  for (int consejo : consejos)
    if (MostrarSugerencia(St(consejo), false)) return;
}

// Who comes back to the list, from a sheet or from another program, finds what others have done meanwhile.
bool TVentanaRegistros::event(QEvent* evento)
{
  if (evento->type() == QEvent::WindowActivate && Cargada)
    AlQuedarDelante(
        this, [this] { TraerCambiosAjenos(); }, true);
  return TVentanaLista::event(evento);
}

// Searched rows stay until the user searches again: the one that he has just changed may fit no more.
void TVentanaRegistros::TraerCambiosAjenos()
{
  const QString busqueda = Busqueda();
  const bool libre = !busqueda.isEmpty() && busqueda != St(m_palabras.ultimos);
  if (!isVisible() || libre || busqueda != buscado || !Letras().isEmpty() || m_tardanza > LIGERO ||
      ListView->NumeroSeleccionadas() > 1)
    return;
  try {
    if (r_generacion(relacion) == generacion) return;
    const QString elegida = ListView->IdSeleccionada();
    RefrescarLista();
    if (ListView->IdSeleccionada() != elegida) ListView->Seleccionar(-1);  // deleted: nobody has chosen its neighbour
  } catch (const ErrorES&) {                                               // nobody asked for it: what was shown stays
    d_track("Eve cambios ajenos");
  }
}

// ---- Columns ----

void TVentanaRegistros::PonerColumnas()
{
  ListView->PonerColumnas(Columnas());
  OrdenarColumnas();
}

void TVentanaRegistros::OrdenarPorFecha(const QString& columna, int sentido)
{
  ListView->PonerCriterios(columna, {{columna, sentido}, {parte_fecha, -1}});
}

void TVentanaRegistros::OrdenarPorEstado(const QString& letras, int sentido)
{
  const auto lugar = [this, letras](int fila) { return double(letras.indexOf(Cifras(fila).estado)); };
  ListView->PonerCriterios(ESTADO, {lugar, {parte_fecha, sentido}});
}

void TVentanaRegistros::MostrarColumnas(bool propias, bool del_cliente)
{
  columnas_propias = propias;
  columnas_cliente = del_cliente;
  PonerTexto("LabelColumnasAdicionales", St(m_palabras.columnas) + (propias || del_cliente ? " *" : ""));
  const QString orden = ListView->ColumnaOrden(), elegida = ListView->IdSeleccionada();
  const int sentido = ListView->SentidoOrden();
  PonerColumnas();
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
  bool ok;
  RellenarLista(ok);
  ListView->SeleccionarId(elegida);
}

void TVentanaRegistros::LabelColumnasAdicionalesClick()
{
  TFormColumnasAdicionales::TGrupo propias{St(m_palabras.columnas_titulo), St(m_palabras.columnas_propias),
                                           columnas_propias},
      cliente{St(m_palabras.columnas_titulo_socio), St(m_palabras.columnas_cliente), columnas_cliente};
  if (ElegirColumnasAdicionales(propias, cliente)) MostrarColumnas(propias.puesto, cliente.puesto);
}

// ---- Searching ----

const QStringList& TVentanaRegistros::Socios() const
{
  return FormPrincipal->ListaNombresClientes;
}

void TVentanaRegistros::CargarComboBuscar()
{
  MomentoListas = FormPrincipal->ContadorListas();
  m_socios = Socios();
  if (!m_socio.isEmpty() && !m_socios.contains(m_socio)) m_socios.prepend(m_socio);
  QStringList elementos{St(600)};
  if (r_cardinal(relacion) > ULTIMOS) elementos.prepend(St(m_palabras.ultimos));
  PonerElementos("ComboBoxBuscar", elementos + m_socios);
}

bool TVentanaRegistros::EsEspecial(const QString& texto) const
{
  return texto == St(600) || texto == St(m_palabras.ultimos);
}

QString TVentanaRegistros::Busqueda() const
{
  const QString texto = Texto("ComboBoxBuscar").trimmed();
  return texto == St(600) ? QString() : texto;
}

QString TVentanaRegistros::Ambito() const
{
  return m_ambito;
}

QString TVentanaRegistros::Letras() const
{
  for (const auto& [nombre, letras] : Estados())
    if (nombre == Texto("ComboBoxEstado")) return letras;
  return {};
}

void TVentanaRegistros::PonerControlesBusqueda()
{
  const QString texto = Texto("ComboBoxBuscar");
  const bool todos = EsEspecial(texto) && Letras().isEmpty();
  PonerTexto("ButtonBuscar", St(todos ? 10385 : 10387));
  Control("ButtonBuscar")->setToolTip(St(todos ? m_palabras.actualizar : m_palabras.buscar));
  Habilitar("ButtonBuscar", !todos || bloqueos_activos);
  if (Existe("CheckBoxBusquedaRapida")) Habilitar("CheckBoxBusquedaRapida", !EsEspecial(texto) && !VaPorIndice(texto));
}

// Whatever is chosen shows at once; a typed text waits for "Search".
void TVentanaRegistros::ComboBoxBuscarChange()
{
  if (m_cambiando) return;  // the question takes the focus away from the box, which tells of its text once more
  const QScopedValueRollback cambiando(m_cambiando, true);
  if (Texto("ComboBoxBuscar") == St(600) && Letras().isEmpty() && r_cardinal(relacion) > MUCHOS &&
      !h_pregunta(windowTitle(), windowTitle(), St(1076)))
    PonerTexto("ComboBoxBuscar", St(m_palabras.ultimos));
  PonerControlesBusqueda();
  bool ok;
  if (!EsEspecial(Texto("ComboBoxBuscar"))) return;
  RellenarLista(ok);
  ListView->scrollToTop();
}

void TVentanaRegistros::Buscar(const QString& texto)
{
  if (texto.trimmed().isEmpty())
    PonerTexto("ComboBoxBuscar", St(r_cardinal(relacion) > MUCHOS ? m_palabras.ultimos : 600));
  PonerControlesBusqueda();
  if (Existe("CheckBoxBusquedaRapida"))
    AnadirASecuencia("[Busqueda expres = " + booleanaSiNo(Marcado("CheckBoxBusquedaRapida")) + "]");
  if (const QString antes = buscado; EsEspecial(Texto("ComboBoxBuscar")) && Busqueda() == antes)
    RefrescarLista();
  else {
    bool ok;
    RellenarLista(ok);
    ListView->scrollToTop();
  }
  PonerFoco(Control("ComboBoxBuscar"));
}

// ---- Filling ----

namespace
{
// The pass shows how far it has come once the user has waited a while.
class TPaciencia
{
public:
  TPaciencia() { m_reloj.start(); }
  ~TPaciencia()
  {
    if (m_espera) h_espere_out();
  }
  void Paso(int i, int total)
  {
    if (i % 256 != 0 || m_reloj.elapsed() <= PACIENCIA) return;
    h_espere(St(10515), double(i + 1) / total);
    m_espera = true;
  }

private:
  QElapsedTimer m_reloj;
  bool m_espera = false;
};
}

// By state and agent.
bool TVentanaRegistros::SeAdmite(const TRegistro& registro) const
{
  const QString letras = Letras();
  return VeRegistro(relacion, registro.valor) && (letras.isEmpty() || letras.contains(registro.texto(ESTADO)));
}

bool TVentanaRegistros::VaPorIndice(const QString& busqueda) const
{
  return bool(TRegistro(relacion, clave, busqueda));
}

void TVentanaRegistros::RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const
{
  for (const TRegistro& registro : TRegistro::todos(relacion, clave, busqueda))
    if (SeAdmite(registro)) registros.Anadir(registro.valor);
}

// How far a pass has to read into each record, 0: to its end.
int TVentanaRegistros::UltimaParte() const
{
  if (!registros_largos) return 0;
  int ultima = 0;
  QStringList partes{ESTADO, "Código Cliente"};
  for (const TColumna& columna : ListView->Columnas()) partes << columna.id;
  for (const QString& parte : std::as_const(partes))
    ultima = std::max(ultima, indice_parte_relacion_por_nombre(relacion, parte));
  return ultima;
}

// From which record on the last ones are that the list would show, whole sets.
int TVentanaRegistros::PrimeroDeUltimos(const std::function<bool(const tvalor&)>& admite) const
{
  int desde = r_cardinal(relacion);
  if (desde == 0) return 0;
  tvalor v;
  r_seek(relacion, desde - 1);
  r_reset_en_valor_apuntado(relacion, UltimaParte());
  for (int faltan = ULTIMOS; faltan > 0 && desde > 0 && r_leer_anterior_valor(relacion, v); --desde)
    if (admite(v)) --faltan;
  r_close(relacion);
  if (!indice_parte_relacion_por_nombre(relacion, CONJUNTO)) return desde;
  const auto conjunto = [this, &v](int i) {
    r_seek(relacion, i);
    return r_leer_valor_apuntado(relacion, v) ? conjunto_de(relacion, v) : QString();
  };
  while (desde > 0 && !conjunto(desde).isEmpty() && conjunto(desde) == conjunto(desde - 1)) desde--;
  return desde;
}

// Where there is no other search than the express one, it finds the dates that the list shows as well.
QString TVentanaRegistros::PartesBuscadas(QString busqueda) const
{
  if (Existe("CheckBoxBusquedaRapida")) return Marcado("CheckBoxBusquedaRapida") ? partes_busqueda : QString();
  QStringList partes{partes_busqueda};
  if (partes_busqueda.isEmpty() || sacar_fechas(busqueda).isEmpty()) return partes_busqueda;
  for (const TColumna& columna : ListView->Columnas())
    if (columna.tipo == TColumna::FECHA && indice_parte_relacion_por_nombre(relacion, columna.id)) partes << columna.id;
  return partes.join(u'/');
}

namespace
{
// Who is chosen by his name is he alone: "Hotel Sol" is not "Hotel Sol y Mar". What he had before he was renamed is
// his, by his code.
class TSusRegistros
{
public:
  TSusRegistros(trelacion r, const QString& parte_socio, const QString& nombre)
      : m_fichas(parte_socio.contains("Proveedor") ? rpr : rcl),
        m_parte_nombre(indice_parte_relacion_por_nombre(r, parte_socio)),
        m_parte_codigo(indice_parte_relacion_por_nombre(r, m_fichas == rpr ? "Código Proveedor" : "Código Cliente")),
        m_nombre(nombre)
  {
    for (const TRegistro& ficha : TRegistro::todos(m_fichas, "Nombre", nombre))
      m_codigos << mayusculas(ficha.texto("Código"));
  }
  int UltimaParte() const { return std::max(m_parte_nombre, m_parte_codigo); }
  bool Son(const tvalor& v) const
  {
    const QString codigo = mayusculas(v.texto(m_parte_codigo));
    if (m_codigos.contains(codigo)) return true;
    return misma_clave(v.texto(m_parte_nombre).trimmed(), m_nombre) &&
           (codigo.isEmpty() || !TRegistro(m_fichas, "Código", codigo));
  }

private:
  const trelacion m_fichas;
  const int m_parte_nombre, m_parte_codigo;
  const QString m_nombre;
  QSet<QString> m_codigos;
};
}

void TVentanaRegistros::Recorrer(const QString& busqueda, TUnirConjuntos& registros) const
{
  if (VaPorIndice(busqueda)) return RecorrerIndice(busqueda, registros);
  const bool ultimos = busqueda == St(m_palabras.ultimos);
  std::optional<TBuscador> buscador;
  std::optional<TSusRegistros> elegido;
  if (m_socios.contains(busqueda)) elegido.emplace(relacion, parte_socio, busqueda);
  if (!busqueda.isEmpty() && !ultimos && !elegido) {
    bool ok;
    buscador.emplace(relacion, PartesBuscadas(busqueda), busqueda, ok);
  }
  const int parte_estado = indice_parte_relacion_por_nombre(relacion, ESTADO);
  const QByteArray letras = Letras().toLatin1();
  TVisibles visibles(relacion);
  const auto admite = [&](const tvalor& v) {
    const bool en_estado = letras.isEmpty() || (!v.vacio(parte_estado) && letras.contains(v.bytes(parte_estado)));
    return en_estado && visibles.Ve(v) && (!elegido || elegido->Son(v)) && (!buscador || buscador->Acepta(v));
  };

  int hasta = UltimaParte();
  if (hasta && elegido) hasta = std::max(hasta, elegido->UltimaParte());
  if (hasta && buscador) hasta = buscador->UltimaParte() ? std::max(hasta, buscador->UltimaParte()) : 0;

  const std::vector<int> numeros =
      ultimos ? RegistrosDesde(relacion, PrimeroDeUltimos(admite)) : RegistrosEnEstado(relacion, letras);
  const int total = r_cardinal(relacion);
  TPaciencia paciencia;
  int anterior = -1;
  RecorrerRegistros(relacion, numeros, hasta, [&](int i, const tvalor& v) {
    paciencia.Paso(i, total);
    if (i != anterior + 1) registros.Terminar();  // as if those between had been read
    anterior = i;
    registros.Anadir(v, admite(v));
  });
}

void TVentanaRegistros::RellenarLista(bool& ok)
{
  ok = false;
  generacion = r_generacion(relacion);
  const auto otra_vez = qScopeGuard([&] {
    if (!ok) generacion = 0;
  });
  const QString busqueda = Busqueda();
  const bool ultimos = busqueda == St(m_palabras.ultimos), libre = !busqueda.isEmpty() && !ultimos;
  {
    const TEspera cursor;
    const TCursorGuardado apuntado(relacion);
    const int inicio = tiempo_sistema_n();
    const auto terminar = qScopeGuard([this] { ListView->Terminar(); });
    const TLector leer = LectorMostrado();
    auto cifras = std::move(m_cifras);
    auto reponer = qScopeGuard([&] { m_cifras = std::move(cifras); });  // with their rows, when it fails
    PasadaEntera(relacion, [&] {
      m_cifras.clear();
      ListView->Empezar();
      TUnirConjuntos registros(relacion, [&](const tvalor& v) {
        const TLineaRegistro linea = leer(v);
        if (SeMuestra(linea)) ListView->Anadir(linea.clave, linea.celdas, Guardar(linea));
      });
      Recorrer(busqueda, registros);
      registros.Terminar();
    });
    reponer.dismiss();
    m_tardanza = tiempo_sistema_n() - inicio;
    if (const int tiempo = m_tardanza; libre && tiempo > 0 && estadisticas >= 0) {
      testadistica_busqueda& e = estadistica_busquedas[estadisticas];
      (e.numero++ == 0 ? e.primera : e.siguientes) += tiempo;
    }
  }
  buscado = busqueda;
  m_ambito = Letras().isEmpty() ? QString() : "State: " + Texto("ComboBoxEstado");
  if (!m_refrescando) OrdenarFilas(ultimos && !Cargada);
  Cargada = true;
  PonerTexto("LabelResultado",
             ultimos ? St(m_palabras.ultimos_resultado).remove(u':') : St(libre ? 10348 : m_palabras.existentes));
  Mostrar("LabelNumero", !ultimos);
  PonerNumero();
  ListViewChange();
  ok = true;
}

// What others have changed comes in; the order that the user sees stays.
void TVentanaRegistros::RefrescarLista()
{
  const QScopedValueRollback refrescando(m_refrescando, true);
  TVentanaLista::RefrescarLista();
}

int TVentanaRegistros::Guardar(const TCifrasRegistro& cifras)
{
  m_cifras.push_back(cifras);
  return int(m_cifras.size()) - 1;
}

// ---- Totals and buttons ----

void TVentanaRegistros::PonerNumero()
{
  const int n = ListView->Filas();
  PonerTexto("LabelNumero", componer_singular_plural(St(m_palabras.cuantos), n));
  Habilitar("ButtonListar", n > 0);
  Habilitar("ButtonExportar", n > 0);
}

QString TVentanaRegistros::Media(double suma, int filas, int decimales)
{
  return realat(0, decimales, redondear(suma / filas, decimales));
}

QString TVentanaRegistros::SumaYMedia(const TCifrasRegistro& suma, int filas, int elegidas)
{
  return (elegidas > 0 ? St(10686) + QString::number(elegidas) + St(10687) : St(10644)) + realat_total(suma.importe) +
         St(10364) + Media(suma.importe, filas);
}

// Of the whole list, or of the selected rows.
QString TVentanaRegistros::TextoTotales(bool seleccion)
{
  const int elegidas = ListView->NumeroSeleccionadas(), todas = ListView->Filas();
  if (todas == 0) return {};
  TSumaRegistros suma;
  if (seleccion && elegidas < todas) {
    for (const int fila : ListView->Seleccionadas()) suma.Sumar(Cifras(fila));
  } else {
    if (!m_suma) {
      m_suma.emplace();
      for (int fila = 0; fila < todas; fila++) m_suma->Sumar(Cifras(fila));
    }
    suma = *m_suma;
  }
  const int de_elegidas = seleccion ? elegidas : 0;
  if (suma.numero_vivos == 0)  // who looks at cancelled ones alone wants their sum
    return Totales(suma.anulados, suma.numero_anulados, de_elegidas);
  QString texto = Totales(suma.vivos, suma.numero_vivos, de_elegidas);
  if (suma.numero_anulados > 0) texto += QStringLiteral("  |  Cancelled, not summed: %1").arg(suma.numero_anulados);
  return texto;
}

void TVentanaRegistros::PonerTotales()
{
  PonerTexto("LabelTotales", TextoTotales(ListView->NumeroSeleccionadas() > 1));
}

void TVentanaRegistros::ListViewChange()
{
  TVentanaLista::ListViewChange();
  PonerTotales();
}

// ---- One row ----

void TVentanaRegistros::ApuntarSeleccionado(bool& ok)
{
  const QString elegida = ListView->IdSeleccionada();
  ok = !elegida.isEmpty() && Apuntar(elegida);
  if (!ok && !elegida.isEmpty()) h_mensaje_key(St(10120) + ": " + Nombre(elegida) + ".");
}

// Records keep the separator that was the company's when they were written; all rows show the present one.
TVentanaRegistros::TLector TVentanaRegistros::LectorMostrado() const
{
  QList<qsizetype> numeros;
  const QList<TColumna> columnas = ListView->Columnas();
  for (qsizetype i = 0; i < columnas.size(); ++i)
    if (columnas[i].tipo == TColumna::NUMERO) numeros << i;
  return [leer = Lector(), numeros](const tvalor& v) {
    TLineaRegistro linea = leer(v);
    for (const qsizetype i : numeros)
      if (i < linea.celdas.size()) linea.celdas[i] = con_separador_decimal(linea.celdas[i]);
    return linea;
  };
}

bool TVentanaRegistros::LeerApuntado(TLineaRegistro& linea) const
{
  const TRegistro apuntado = TRegistro::apuntado(relacion);
  if (!apuntado) return false;
  const TLector leer = LectorMostrado();
  bool leida = false;
  TUnirConjuntos registros(relacion, [&](const tvalor& v) {
    linea = leer(v);
    leida = true;
  });
  const QString conjunto = conjunto_de(relacion, apuntado.valor);
  if (conjunto.isEmpty())
    registros.Anadir(apuntado.valor);
  else
    for (const TRegistro& componente : TRegistro::todos(relacion, CONJUNTO, conjunto))
      registros.Anadir(componente.valor);
  registros.Terminar();
  return leida;
}

// The first component of a set may have changed: the set number finds it then.
int TVentanaRegistros::FilaDe(const TLineaRegistro& linea) const
{
  const int fila = ListView->Fila(linea.clave);
  if (fila >= 0 || linea.conjunto == 0) return fila;
  for (int i = 0; i < ListView->Filas(); i++)
    if (Cifras(i).conjunto == linea.conjunto) return i;
  return -1;
}

void TVentanaRegistros::PonerLinea(int fila, const TLineaRegistro& linea)
{
  if (ListView->Id(fila) == linea.clave) {
    TCifrasRegistro& cifras = m_cifras[size_t(ListView->Estado(fila))];
    if (m_suma) {
      m_suma->Sumar(cifras, -1);
      m_suma->Sumar(linea);
    }
    cifras = linea;
    ListView->Cambiar(fila, linea.celdas);
    return;
  }
  const bool elegida = ListView->Seleccionadas().contains(fila);
  ListView->Borrar(fila);
  ListView->Insertar(fila, linea.clave, linea.celdas, Guardar(linea));
  if (elegida) ListView->Seleccionar(fila, true);
}

bool TVentanaRegistros::SonLosElegidos()
{
  const TCursorGuardado cursor(relacion);
  const auto cambiado = [this](const TLineaRegistro& ahora, int fila) {
    if (ahora.importe != Cifras(fila).importe) return true;
    return std::ranges::any_of(QStringList{parte_socio, parte_fecha}, [&](const QString& columna) {
      const int c = ListView->Columna(columna);
      return c >= 0 && ahora.celdas.at(c) != ListView->Texto(fila, columna);
    });
  };
  QStringList otros;
  for (const QString& id : ListView->IdsSeleccionadas()) {
    TLineaRegistro linea;
    const int fila = ListView->Fila(id);
    if (!Apuntar(id) || !LeerApuntado(linea) || !cambiado(linea, fila)) continue;
    PonerLinea(fila, linea);
    otros << Nombre(id);
  }
  if (otros.isEmpty()) return true;
  ListViewChange();
  h_mensaje_key("Somebody else has changed this meanwhile: " + otros.join(", ") +
                ". Its partner, date or amount is not the one that the list showed, so nothing was done. The list is "
                "up to date now.");
  return false;
}

void TVentanaRegistros::SeleccionarApuntado()
{
  TLineaRegistro linea;
  if (LeerApuntado(linea))
    if (const int fila = FilaDe(linea); fila >= 0) ListView->Seleccionar(fila);
}

void TVentanaRegistros::ActualizarLineaSeleccionada()
{
  const int fila = ListView->Seleccionada();
  bool ok;
  ApuntarSeleccionado(ok);
  TLineaRegistro linea;
  if (!ok || !LeerApuntado(linea)) return;
  PonerLinea(fila, linea);
  ListViewChange();
}

void TVentanaRegistros::AnadirLineaConValorApuntado()
{
  TLineaRegistro linea;
  if (!LeerApuntado(linea)) return;
  if (const int fila = FilaDe(linea); fila >= 0)
    PonerLinea(fila, linea);
  else {
    const QString orden = ListView->ColumnaOrden();
    const bool primera = (orden == clave || orden == parte_fecha) && ListView->SentidoOrden() < 0;
    ListView->Insertar(primera ? 0 : ListView->Filas(), linea.clave, linea.celdas, Guardar(linea));
  }
  PonerNumero();
  ListViewChange();
}

void TVentanaRegistros::BorrarLineasSeleccionadas()
{
  TVentanaLista::BorrarLineasSeleccionadas();
  ListViewChange();
}

void TVentanaRegistros::BorrarUno()
{
  if (!SonLosElegidos()) return;
  const QString elegida = ListView->IdSeleccionada();
  QStringList borradas;
  if (Apuntar(elegida)) {
    const TEspera cursor;
    Eliminar({elegida}, borradas);
  } else {
    h_mensaje_key(St(10120) + ": " + Nombre(elegida) + ".");
    borradas << elegida;
  }
  if (borradas.isEmpty()) return h_mensaje_key(St(10321));
  BorrarLineasSeleccionadas();
  RegistrosBorrados(relacion, borradas);
}

void TVentanaRegistros::BorrarVarios()
{
  if (!SonLosElegidos()) return;
  const QStringList elegidas = ListView->IdsSeleccionadas();
  QStringList borradas;
  {
    CursorEsperar();
    h_espere(St(10289));
    const auto acabar = qScopeGuard([] {
      h_espere_out();
      CursorNormal();
    });
    Eliminar(elegidas, borradas);
  }
  RegistrosBorrados(relacion, borradas);
  if (borradas.size() < elegidas.size()) h_mensaje_key(St(10321));
}

// ---- What becomes of records elsewhere ----

void TVentanaRegistros::RegistroCreado(trelacion r, TVentanaRegistros* principal)
{
  bool a_la_vista = false;
  for (TVentanaRegistros* lista : std::as_const(listas)) {
    if (lista->relacion != r) continue;
    a_la_vista = a_la_vista || lista->isVisible();
    if (!lista->Cargada) continue;
    lista->AnadirLineaConValorApuntado();
    lista->SeleccionarApuntado();
  }
  TLineaRegistro linea;
  if (a_la_vista || !principal || !TienePermisoCallado(principal->area, derecho::LEER) ||
      !principal->LeerApuntado(linea))
    return;
  principal->por_elegir = linea.clave;
  // Once the sheet has closed, so that it is free for what the user opens from the list.
  AlTerminarOperacion(principal, [principal] {
    if (principal->isVisible()) return;
    principal->MostrarModal();
    if (!QApplication::activeModalWidget()) FormPrincipal->Refrescar();  // or else it will be, after that window
  });
}

void TVentanaRegistros::RegistroCambiado(trelacion r)
{
  for (TVentanaRegistros* lista : std::as_const(listas)) {
    TLineaRegistro linea;
    if (lista->relacion != r || !lista->Cargada || !lista->LeerApuntado(linea)) continue;
    const int fila = lista->FilaDe(linea);
    if (fila < 0) continue;
    lista->PonerLinea(fila, linea);
    lista->ListViewChange();
  }
}

void TVentanaRegistros::RegistrosBorrados(trelacion r, const QStringList& claves)
{
  for (TVentanaRegistros* lista : std::as_const(listas)) {
    const auto muestra = [lista](const QString& clave) { return lista->ListView->Fila(clave) >= 0; };
    if (lista->relacion != r || !lista->Cargada || std::ranges::none_of(claves, muestra)) continue;
    lista->ListView->Borrar(claves);
    lista->PonerNumero();
    lista->ListViewChange();
  }
}

void TVentanaRegistros::RefrescarVisibles(trelacion r)
{
  for (TVentanaRegistros* lista : std::as_const(listas))
    if (lista->relacion == r && lista->Cargada && lista->isVisible() && r_generacion(r) != lista->generacion)
      lista->RefrescarLista();
}

// ---- Paper and files ----

void TVentanaRegistros::ButtonListarClick()
{
  if (!servicios_ventanas.listar) return;
  TListado listado;
  listado.nombre = textos.nombre;
  listado.subtitulo = ConAmbito(texto_quizas_vacio(buscado));
  if (VePrecios()) listado.totales_de = [this](bool solo_seleccionados) { return TextoTotales(solo_seleccionados); };
  listado.opciones = opcion_listado::TOTAL;
  bool ok;
  servicios_ventanas.listar(*ListView, listado, ok);
}

void TVentanaRegistros::ButtonExportarClick()
{
  if (!VePrecios()) return h_mensaje_key(St(10217));
  TVentanaLista::ButtonExportarClick();
}

// ---- The customer behind a record ----

QList<TColumna> TDatosCliente::Columnas()
{
  return {{"Sector", St(10629), 150},         {"Tamano", St(10630), 70}, {"Categoria", St(10343), 70},
          {"Zona Geografica", St(10631), 70}, {"Pais", St(10632), 100},  {"Provincia", St(10344), 100},
          {"Población", St(10345), 150},      {"Sin CP", St(10633), 150}};
}

QStringList TDatosCliente::Ids()
{
  QStringList ids;
  for (const TColumna& columna : Columnas()) ids << columna.id;
  return ids;
}

const QStringList& TDatosCliente::Leer(const QString& codigo)
{
  if (const auto conocido = m_clientes.constFind(codigo); conocido != m_clientes.cend()) return *conocido;
  QStringList datos(8);
  if (const TRegistro cliente(rcl, "Código", codigo); cliente) {
    int i = 0;
    for (const char* parte : {"Sector", "Tamano", "Categoria", "Zona Geografica", "Pais", "Provincia", "Población"})
      datos[i++] = cliente.texto(parte);
    datos[i] = QuitarCodigoPostal(datos[i - 1]);
  }
  return *m_clientes.insert(codigo, datos);
}
