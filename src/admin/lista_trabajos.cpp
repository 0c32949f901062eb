#include "admin/lista_trabajos.h"

#include "admin/admin.h"
#include "admin/conjuntos.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "tables/search/buscador.h"
#include "ui/columnas_adicionales.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"

QList<TVentanaTrabajos*> TVentanaTrabajos::listas;

namespace
{
constexpr int ULTIMOS = 100;             // shown as "<Last ...>"
constexpr int MUCHOS = 500;              // from here on all are shown only when the user insists
constexpr int COPIA_TRABAJO = 99800000;  // numbers above are working copies
constexpr int PACIENCIA = 700;           // milliseconds before a filling shows how far it has come
const QString CONJUNTO = QStringLiteral("Conjunto nº"), ESTADO = QStringLiteral("Estado");
}

// ---- The window ----

TVentanaTrabajos::TVentanaTrabajos(const QString& nombre, const QString& rotulo, const trelacion& relacion_, int area_,
                                   const QString& clave_, const TPalabras& palabras, const QString& cliente)
    : TVentanaLista(nombre, rotulo, relacion_, area_, clave_), m_palabras(palabras), m_cliente(cliente)
{
  maximizada = cliente.isEmpty();
  textos.nombre = cliente.isEmpty() ? rotulo : rotulo + " · " + cliente;
  listas << this;
}

TVentanaTrabajos::~TVentanaTrabajos()
{
  listas.removeOne(this);
}

void TVentanaTrabajos::ComponerTrabajos(const QString& explicacion, std::initializer_list<ui::Pieza> enlaces,
                                        std::initializer_list<ui::Pieza> pie, const ui::Pieza& debajo)
{
  using namespace ui;
  Fila totales{Etiqueta("LabelTotales"), Relleno()};
  for (const Pieza& pieza : pie) totales.Anadir(pieza);
  totales.Anadir(Enlace("LabelColumnasAdicionales", St(10912), [this] { LabelColumnasAdicionalesClick(); }));
  Fila busqueda{Check("CheckBoxBusquedaRapida", "Express search"), Hueco(2)};
  const auto estados = Estados();
  if (!estados.isEmpty()) {
    QStringList nombres;
    for (const auto& estado : estados) nombres << estado.first;
    busqueda.Anadir(Combo("ComboBoxEstado", nombres, 15));
  }
  Columna abajo{totales};
  if (!debajo.vacia()) abajo.Anadir(debajo);
  ComponerLista(BUSCAR | NUEVO | COPIAR | LISTAR | EXPORTAR | ANALIZAR | COLORES, explicacion, enlaces, {abajo},
                {busqueda});
  Control("CheckBoxBusquedaRapida")
      ->setToolTip("Looks only at number, customer and job. Uncheck it to search everything that a job holds.");
  if (!estados.isEmpty()) {
    PonerTexto("ComboBoxEstado", estados.first().first);
    AlCambiar("ComboBoxEstado", [this] { ComboBoxBuscarChange(); });
  }
  Mostrar("LabelTotales", TienePermiso(area, derecho::PRECIOS));
  PonerColumnas();
}

void TVentanaTrabajos::FormShow()
{
  if (FormPrincipal->TocaActualizarListas(MomentoListas)) CargarComboBuscar();
  if (!Cargada) {
    const bool ultimos = m_cliente.isEmpty() && Letras().isEmpty() && r_cardinal(relacion) > ULTIMOS;
    Marcar("CheckBoxBusquedaRapida", r_cardinal(relacion) > MUCHOS);
    PonerTexto("ComboBoxBuscar", !m_cliente.isEmpty() ? m_cliente : St(ultimos ? m_palabras.ultimos : 600));
    PonerControlesBusqueda();
    bool ok;
    RellenarLista(ok);
    if (ultimos) ListView->Ordenar(clave, -1);
    if (textoae(TiempoAcumuladoSesionesEfectivo()) > 10) MostrarSugerencia(St(1079), false);
  } else if (r_generacion(relacion) != generacion)
    RefrescarLista();
  if (!m_por_elegir.isEmpty()) ListView->SeleccionarId(std::exchange(m_por_elegir, {}));
  Mostrar("LabelTotales", TienePermiso(area, derecho::PRECIOS));
  ListViewChange();
  PonerFoco(Control("ComboBoxBuscar"));
}

// ---- Columns ----

void TVentanaTrabajos::PonerColumnas()
{
  ListView->PonerColumnas(Columnas());
  const auto numero = [this](int a, int b) {
    const TLineaTrabajo &x = Cifras(a), &y = Cifras(b);
    return x.numero != y.numero ? (x.numero < y.numero ? -1 : 1) : x.variante - y.variante;
  };
  ListView->PonerComparacion(clave, numero);
  for (const QString fecha : {"Fecha", "Compr."})
    if (ListView->Columna(fecha) >= 0)
      ListView->PonerComparacion(fecha, [this, fecha, numero](int a, int b) {
        const int orden = ListView->Comparar(fecha, a, b);
        return orden ? orden : numero(a, b);
      });
  OrdenarColumnas();
}

void TVentanaTrabajos::OrdenarPorFecha(const QString& columna, int sentido)
{
  ListView->PonerComparacion(columna, [this, columna, sentido](int a, int b) {
    const int orden = ListView->Comparar(columna, a, b) * sentido;
    return orden ? orden : ListView->Comparar("Fecha", b, a);
  });
}

void TVentanaTrabajos::MostrarColumnas(bool propias, bool del_cliente)
{
  columnas_propias = propias;
  columnas_cliente = del_cliente;
  PonerTexto("LabelColumnasAdicionales", St(propias || del_cliente ? 10911 : 10912));
  const QString orden = ListView->ColumnaOrden(), elegida = ListView->IdSeleccionada();
  const int sentido = ListView->SentidoOrden();
  PonerColumnas();
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
  bool ok;
  RellenarLista(ok);
  ListView->SeleccionarId(elegida);
}

void TVentanaTrabajos::LabelColumnasAdicionalesClick()
{
  TFormColumnasAdicionales::TGrupo propias{St(m_palabras.columnas_titulo), St(m_palabras.columnas_propias),
                                           columnas_propias},
      cliente{St(10711), St(10931), columnas_cliente};
  if (ElegirColumnasAdicionales(propias, cliente)) MostrarColumnas(propias.puesto, cliente.puesto);
}

// ---- Searching ----

void TVentanaTrabajos::CargarComboBuscar()
{
  MomentoListas = FormPrincipal->ContadorListas();
  m_clientes = FormPrincipal->ListaNombresClientes;
  if (!m_cliente.isEmpty() && !m_clientes.contains(m_cliente)) m_clientes.prepend(m_cliente);
  QStringList elementos{St(600)};
  if (r_cardinal(relacion) > ULTIMOS) elementos.prepend(St(m_palabras.ultimos));
  PonerElementos("ComboBoxBuscar", elementos + m_clientes);
}

bool TVentanaTrabajos::EsEspecial(const QString& texto) const
{
  return texto == St(600) || texto == St(m_palabras.ultimos);
}

QString TVentanaTrabajos::Busqueda() const
{
  const QString texto = Texto("ComboBoxBuscar").trimmed();
  return texto == St(600) ? QString() : texto;
}

QString TVentanaTrabajos::Letras() const
{
  for (const auto& [nombre, letras] : Estados())
    if (nombre == Texto("ComboBoxEstado")) return letras;
  return {};
}

void TVentanaTrabajos::PonerControlesBusqueda()
{
  const QString texto = Texto("ComboBoxBuscar");
  const bool todos = EsEspecial(texto) && Letras().isEmpty();
  PonerTexto("ButtonBuscar", St(todos ? 10385 : 10387));
  Control("ButtonBuscar")->setToolTip(St(todos ? m_palabras.actualizar : m_palabras.buscar));
  Habilitar("ButtonBuscar", !todos || bloqueos_activos);
  Habilitar("CheckBoxBusquedaRapida", !EsEspecial(texto) && textoan(texto) == 0);
}

// Whatever is chosen shows at once; a typed text waits for "Search".
void TVentanaTrabajos::ComboBoxBuscarChange()
{
  if (Texto("ComboBoxBuscar") == St(600) && Letras().isEmpty() && r_cardinal(relacion) > MUCHOS &&
      !h_pregunta(windowTitle(), windowTitle(), St(1076)))
    PonerTexto("ComboBoxBuscar", St(m_palabras.ultimos));
  PonerControlesBusqueda();
  bool ok;
  if (EsEspecial(Texto("ComboBoxBuscar"))) RellenarLista(ok);
}

void TVentanaTrabajos::Buscar(const QString& texto)
{
  if (texto.trimmed().isEmpty())
    PonerTexto("ComboBoxBuscar", St(r_cardinal(relacion) > MUCHOS ? m_palabras.ultimos : 600));
  PonerControlesBusqueda();
  AnadirASecuencia("[Busqueda expres = " + booleanaSiNo(Marcado("CheckBoxBusquedaRapida")) + "]");
  if (EsEspecial(Texto("ComboBoxBuscar")))
    RefrescarLista();
  else {
    bool ok;
    RellenarLista(ok);
  }
  PonerFoco(Control("ComboBoxBuscar"));
}

// ---- Filling ----

// A component stands for its whole set.
void TVentanaTrabajos::RecorrerNumero(const QString& numero, TUnirConjuntos& trabajos) const
{
  const QString letras = Letras();
  QStringList conjuntos;
  for (const TRegistro& r : TRegistro::todos(relacion, clave, numero)) {
    if (!VeRegistro(relacion, r.valor) || (!letras.isEmpty() && !letras.contains(r.texto(ESTADO)))) continue;
    const QString conjunto = r.texto(CONJUNTO);
    if (conjunto.isEmpty())
      trabajos.Anadir(r.valor);
    else if (!conjuntos.contains(conjunto))
      conjuntos << conjunto;
  }
  for (const QString& conjunto : std::as_const(conjuntos))
    for (const TRegistro& r : TRegistro::todos(relacion, CONJUNTO, conjunto)) trabajos.Anadir(r.valor);
}

// Where the last ones of those states begin; no letters: of all.
static int principio_ultimos(trelacion r, int parte_estado, const QByteArray& letras)
{
  int i = r_cardinal(r);
  if (letras.isEmpty() || i == 0) return std::max(0, i - ULTIMOS);
  tvalor v;
  r_seek(r, i - 1);
  r_reset_en_valor_apuntado(r);
  for (int faltan = ULTIMOS; faltan > 0 && i > 0 && r_leer_anterior_valor(r, v); --i)
    if (!v.vacio(parte_estado) && letras.contains(v.bytes(parte_estado))) --faltan;
  r_close(r);
  return i;
}

void TVentanaTrabajos::RecorrerBusqueda(const QString& busqueda, TUnirConjuntos& trabajos) const
{
  if (textoan(busqueda) > 0) return RecorrerNumero(busqueda.section(u'/', 0, 0), trabajos);
  const bool ultimos = busqueda == St(m_palabras.ultimos);
  std::optional<TBuscador> buscador;
  if (!busqueda.isEmpty() && !ultimos) {
    const char* partes = m_clientes.contains(busqueda)       ? "Cliente"
                         : Marcado("CheckBoxBusquedaRapida") ? "Cliente/Trabajo/Trabajo 2/Trabajo 3/Trabajo 4"
                                                             : "";
    bool ok;
    buscador.emplace(relacion, partes, busqueda, ok);
  }
  const int parte_agente = indice_parte_relacion_por_nombre(relacion, "Codigo Agente"),
            parte_estado = indice_parte_relacion_por_nombre(relacion, ESTADO);
  const QByteArray letras = Letras().toLatin1();

  const TBloqueo bloqueo(relacion);
  const int total = r_cardinal(relacion), desde = ultimos ? principio_ultimos(relacion, parte_estado, letras) : 0;
  if (total == 0) return;
  QElapsedTimer reloj;
  reloj.start();
  bool con_espera = false;
  r_seek(relacion, desde);
  r_reset_en_valor_apuntado(relacion);
  tvalor v;
  for (int i = desde; i < total && r_leer_siguiente_valor(relacion, v); i++) {
    if (i % 256 == 0 && reloj.elapsed() > PACIENCIA) {
      h_espere(St(10515), double(i + 1) / total);
      con_espera = true;
    }
    const bool en_estado = letras.isEmpty() || (!v.vacio(parte_estado) && letras.contains(v.bytes(parte_estado)));
    trabajos.Anadir(v, en_estado && VeAgente(v.texto(parte_agente)) && (!buscador || buscador->Acepta(v)));
  }
  r_close(relacion);
  if (con_espera) h_espere_out();
}

void TVentanaTrabajos::RellenarLista(bool& ok)
{
  ok = false;
  generacion = r_generacion(relacion);
  const QString busqueda = Busqueda();
  const bool ultimos = busqueda == St(m_palabras.ultimos), libre = !busqueda.isEmpty() && !ultimos;
  CursorEsperar();
  {
    const auto cursor = qScopeGuard([] { CursorNormal(); });
    const TCursorGuardado apuntado(relacion);
    const int inicio = tiempo_sistema_n();
    m_cifras.clear();
    ListView->Empezar();
    const auto terminar = qScopeGuard([this] { ListView->Terminar(); });
    const TLector leer = Lector();
    TUnirConjuntos trabajos(relacion, [&](const tvalor& trabajo) {
      const TLineaTrabajo linea = leer(trabajo);
      if (linea.numero <= COPIA_TRABAJO) ListView->Anadir(linea.clave, linea.celdas, Guardar(linea));
    });
    RecorrerBusqueda(busqueda, trabajos);
    trabajos.Terminar();
    if (const int tiempo = tiempo_sistema_n() - inicio; libre && tiempo > 0) {
      testadistica_busqueda& e = estadistica_busquedas[estadisticas];
      (e.numero++ == 0 ? e.primera : e.siguientes) += tiempo;
    }
  }
  Cargada = true;
  PonerTexto("LabelResultado",
             ultimos ? St(m_palabras.ultimos_resultado).remove(u':') : St(libre ? 10348 : m_palabras.existentes));
  Mostrar("LabelNumero", !ultimos);
  PonerNumero();
  ListViewChange();
  ok = true;
}

int TVentanaTrabajos::Guardar(const TLineaTrabajo& cifras)
{
  m_cifras.push_back(cifras);
  m_cifras.back().celdas.clear();
  return int(m_cifras.size()) - 1;
}

// ---- Totals and buttons ----

void TVentanaTrabajos::PonerNumero()
{
  const int n = ListView->Filas();
  PonerTexto("LabelNumero", componer_singular_plural(St(m_palabras.cuantos), n));
  Habilitar("ButtonListar", n > 0);
  Habilitar("ButtonExportar", n > 0);
}

QString TVentanaTrabajos::Media(double suma, int filas, int decimales)
{
  return realat(0, decimales, suma / filas);
}

// Of the whole list, or of the selected rows when there are several.
void TVentanaTrabajos::PonerTotales()
{
  const QList<int> filas = ListView->Seleccionadas();
  const bool seleccion = filas.size() > 1;
  const int n = seleccion ? int(filas.size()) : ListView->Filas();
  if (n == 0) return PonerTexto("LabelTotales", {});
  TLineaTrabajo suma;
  for (int i = 0; i < n; i++) {
    const TLineaTrabajo& c = Cifras(seleccion ? filas.at(i) : i);
    suma.importe += c.importe;
    suma.ejemplares += c.ejemplares;
    suma.porcentaje += c.porcentaje;
    suma.otro += c.otro;
  }
  PonerTexto("LabelTotales", Totales(suma, n, seleccion));
}

void TVentanaTrabajos::ListViewChange()
{
  TVentanaLista::ListViewChange();
  PonerTotales();
}

// ---- One row ----

void TVentanaTrabajos::ApuntarSeleccionado(bool& ok)
{
  const QString elegida = ListView->IdSeleccionada();
  ok = !elegida.isEmpty() && Apuntar(elegida);
  if (!ok && !elegida.isEmpty()) h_mensaje_key(St(10120) + ": " + elegida.section(u'/', 0, 0) + ".");
}

bool TVentanaTrabajos::LeerApuntado(TLineaTrabajo& linea) const
{
  const TRegistro apuntado = TRegistro::apuntado(relacion);
  if (!apuntado) return false;
  const TLector leer = Lector();
  bool leida = false;
  TUnirConjuntos trabajos(relacion, [&](const tvalor& trabajo) {
    linea = leer(trabajo);
    leida = true;
  });
  const QString conjunto = apuntado.texto(CONJUNTO);
  if (conjunto.isEmpty())
    trabajos.Anadir(apuntado.valor);
  else
    for (const TRegistro& componente : TRegistro::todos(relacion, CONJUNTO, conjunto))
      trabajos.Anadir(componente.valor);
  trabajos.Terminar();
  return leida;
}

// The first component of a set may have changed: the set number finds it then.
int TVentanaTrabajos::FilaDe(const TLineaTrabajo& linea) const
{
  const int fila = ListView->Fila(linea.clave);
  if (fila >= 0 || linea.conjunto == 0) return fila;
  for (int i = 0; i < ListView->Filas(); i++)
    if (Cifras(i).conjunto == linea.conjunto) return i;
  return -1;
}

void TVentanaTrabajos::PonerLinea(int fila, const TLineaTrabajo& linea)
{
  if (ListView->Id(fila) == linea.clave) {
    m_cifras[size_t(ListView->Estado(fila))] = linea;
    ListView->Cambiar(fila, linea.celdas);
    return;
  }
  const bool elegida = ListView->Seleccionadas().contains(fila);
  ListView->Borrar(fila);
  ListView->Insertar(fila, linea.clave, linea.celdas, Guardar(linea));
  if (elegida) ListView->Seleccionar(fila, true);
}

void TVentanaTrabajos::SeleccionarApuntado()
{
  TLineaTrabajo linea;
  if (LeerApuntado(linea))
    if (const int fila = FilaDe(linea); fila >= 0) ListView->Seleccionar(fila);
}

void TVentanaTrabajos::ActualizarLineaSeleccionada()
{
  const int fila = ListView->Seleccionada();
  bool ok;
  ApuntarSeleccionado(ok);
  TLineaTrabajo linea;
  if (!ok || !LeerApuntado(linea)) return;
  PonerLinea(fila, linea);
  ListViewChange();
}

void TVentanaTrabajos::AnadirLineaConValorApuntado()
{
  TLineaTrabajo linea;
  if (!LeerApuntado(linea)) return;
  if (const int fila = FilaDe(linea); fila >= 0)
    PonerLinea(fila, linea);
  else {
    const QString orden = ListView->ColumnaOrden();
    const bool primera = (orden == clave || orden == "Fecha") && ListView->SentidoOrden() < 0;
    ListView->Insertar(primera ? 0 : ListView->Filas(), linea.clave, linea.celdas, Guardar(linea));
  }
  PonerNumero();
  ListViewChange();
}

void TVentanaTrabajos::BorrarLineasSeleccionadas()
{
  TVentanaLista::BorrarLineasSeleccionadas();
  ListViewChange();
}

void TVentanaTrabajos::BorrarUno()
{
  const QString elegida = ListView->IdSeleccionada();
  QStringList borradas;
  if (Apuntar(elegida)) {
    CursorEsperar();
    const auto cursor = qScopeGuard([] { CursorNormal(); });
    Eliminar({elegida}, borradas);
  } else {
    h_mensaje_key(St(10120) + ": " + elegida.section(u'/', 0, 0) + ".");
    borradas << elegida;
  }
  if (borradas.isEmpty()) return h_mensaje_key(St(10321));
  BorrarLineasSeleccionadas();
}

void TVentanaTrabajos::BorrarVarios()
{
  QStringList borradas;
  {
    CursorEsperar();
    h_espere(St(10289));
    const auto acabar = qScopeGuard([] {
      h_espere_out();
      CursorNormal();
    });
    Eliminar(ListView->IdsSeleccionadas(), borradas);
  }
  ListView->Borrar(borradas);
  PonerNumero();
}

// ---- Jobs that others make and change ----

void TVentanaTrabajos::TrabajoCreado(trelacion r, TVentanaTrabajos* principal)
{
  bool a_la_vista = false;
  for (TVentanaTrabajos* lista : std::as_const(listas)) {
    if (lista->relacion != r) continue;
    a_la_vista = a_la_vista || lista->isVisible();
    if (!lista->Cargada) continue;
    lista->AnadirLineaConValorApuntado();
    lista->SeleccionarApuntado();
  }
  TLineaTrabajo linea;
  if (a_la_vista || !principal || !principal->LeerApuntado(linea)) return;
  principal->m_por_elegir = linea.clave;
  // Once the sheet has closed, so that it is free for what the user opens from the list.
  AlTerminarOperacion(principal, [principal] {
    if (!principal->isVisible()) principal->MostrarModal();
  });
}

void TVentanaTrabajos::TrabajoCambiado(trelacion r)
{
  for (TVentanaTrabajos* lista : std::as_const(listas)) {
    TLineaTrabajo linea;
    if (lista->relacion != r || !lista->Cargada || !lista->LeerApuntado(linea)) continue;
    const int fila = lista->FilaDe(linea);
    if (fila < 0) continue;
    lista->PonerLinea(fila, linea);
    lista->ListViewChange();
  }
}

// ---- Paper and files ----

void TVentanaTrabajos::ButtonListarClick()
{
  if (!servicios_ventanas.listar) return;
  TListado listado;
  listado.nombre = textos.nombre;
  QStringList subtitulo{texto_quizas_vacio(Texto("ComboBoxBuscar"))};
  if (!Letras().isEmpty()) subtitulo << "State: " + Texto("ComboBoxEstado");
  subtitulo.removeAll(QString());
  listado.subtitulo = subtitulo.join(" - ");
  listado.totales = TienePermiso(area, derecho::PRECIOS) ? Texto("LabelTotales") : QString();
  listado.opciones = opcion_listado::TOTAL;
  bool ok;
  servicios_ventanas.listar(*ListView, listado, ok);
}

void TVentanaTrabajos::ButtonExportarClick()
{
  if (!TienePermiso(area, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  TVentanaLista::ButtonExportarClick();
}

// ---- The customer behind a job ----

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
