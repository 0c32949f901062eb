#include "shell/UnitPrincipal.h"

#include "admin/recientes.h"
#include "shell/inicio.h"
#include "shell/piezas_principal.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/diseno.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/mensajes.h"
#include "ui/operacion.h"
#include "ui/servicios.h"

using namespace estilo;

namespace
{

constexpr int minuto = 60000;
constexpr int intervalo_estado = 5 * minuto;
constexpr int intervalo_fondo = 10000;
constexpr int calma = 300;  // hundredths of a second without a step before figures are counted again
constexpr int dias_recientes = 5;

struct tgrupo {
  TGrupoEnlaces cual;
  const char *nombre, *titulo, *icono;
};
constexpr tgrupo grupos[] = {
    {TGrupoEnlaces::PRESUPUESTOS, "GroupBoxPresupuestos", "Quotes", "presupuesto"},
    {TGrupoEnlaces::ORDENES_TRABAJO, "GroupBoxOrdenesTrabajo", "Work orders", "orden"},
    {TGrupoEnlaces::FACTURAS, "GroupBoxFacturas", "Invoices and delivery notes", "factura"},
    {TGrupoEnlaces::SOCIOS, "GroupBoxClientes", "Customers and suppliers", "socios"},
    {TGrupoEnlaces::MATERIALES, "GroupBoxPapeles", "Papers and materials", "papel"},
    {TGrupoEnlaces::AJUSTES, "GroupBoxConfiguracion", "Settings", "ajustes"},
};
constexpr int columnas_grupos = 3;

}

TFormPrincipal::TFormPrincipal()
{
  setObjectName("FormPrincipal");
  setWindowTitle(titulo_programa);
  FormPrincipal = this;
  for (const QString& fuente : QDir(carpeta_recursos() + "/fonts").entryList(QDir::Files))
    QFontDatabase::addApplicationFont(carpeta_recursos() + "/fonts/" + fuente);
  inicio_sesion_centesimas = tiempo_sistema_n();
  inicio_sesion_minutos = tiempo_sistema_n_minutos();
  IniciarTemporizadoresEspera(this);
}

TFormPrincipal::~TFormPrincipal()
{
  static TFormPrincipalBase sin_ventana;
  FormPrincipal = &sin_ventana;
}

void TFormPrincipal::FormShow(bool& ok)
{
  a_inicializar(ok);
  m_datos_abiertos = ok;
  if (!ok) return;
  Componer();
}

bool TFormPrincipal::SoloRecogida() const
{
  return modo_recogida_datos && RecogidaDatos();
}

void TFormPrincipal::FormActivate()
{
  marcas_bloqueo_activas = true;
  bloqueos_activos = true;
  esquema_colores = textoae(LeerVariableConfiguracionLocal("VARIA", "ColorListas", "1"));
  LeerColorListas();
  m_fondo->PonerFondo(textoae(LeerVariableConfiguracionLocal("VARIA", "FondoActual", "1")));
  if (!UsuarioValido()) {
    close();
    return;
  }
  if (SoloRecogida()) {
    RecogidaDatos()();
    close();
    return;
  }
  Refrescar();
  setFocus();
  m_reloj_estado = new TTemporizador(
      intervalo_estado, [this] { RefrescoEstado(); }, this);
  m_reloj_fondo = new TTemporizador(
      intervalo_fondo,
      [this] {
        if (isActiveWindow()) m_fondo->Mover();
      },
      this);
  m_reloj_estado->Empezar();
  m_reloj_fondo->Empezar();
}

void TFormPrincipal::MyExceptionHandler(std::exception_ptr error)
{
  TratarExcepcion(error);
}

// --- Composition

void TFormPrincipal::Componer()
{
  m_fondo = new TFondo;
  auto* cuerpo = new QWidget;
  auto* fila = new QHBoxLayout(cuerpo);
  fila->setContentsMargins(0, 0, 0, 0);
  fila->setSpacing(paso(4));
  fila->addWidget(CrearGrupos(), 3);
  fila->addWidget(CrearRecientes(), 1);
  auto* todo = new QVBoxLayout(m_fondo);
  todo->setContentsMargins(paso(6), paso(4), paso(6), paso(5));
  todo->setSpacing(paso(4));
  todo->addWidget(CrearCabecera());
  todo->addWidget(CrearEstado());
  todo->addWidget(cuerpo, 1);
  todo->addStretch();

  auto* marco = new QScrollArea;
  marco->setFrameShape(QFrame::NoFrame);
  marco->setWidgetResizable(true);
  marco->setFocusPolicy(Qt::NoFocus);
  marco->setWidget(m_fondo);
  auto* ventana = new QVBoxLayout(this);
  ventana->setContentsMargins(0, 0, 0, 0);
  ventana->addWidget(marco);

  // Cards keep near their links on tall screens.
  cuerpo->setMaximumHeight(std::max(cuerpo->sizeHint().height() * 5 / 4, 360));

  PonerInsignias();
  setFocusPolicy(Qt::StrongFocus);
  const QSize pantalla = screen()->availableSize();
  setMinimumSize(QSize(800, 560).boundedTo(pantalla - QSize(16, 40)));  // room for its frame, or its foot is hidden
  resize(pantalla.boundedTo(QSize(1360, 820)));
  if (pantalla.width() < 1500) setWindowState(Qt::WindowMaximized);
}

QWidget* TFormPrincipal::CrearCabecera()
{
  m_empresa = ui::Titulo("LabelEmpresa", {});
  m_usuario = ui::Parrafo("LabelUsuario", {});
  m_usuario->setWordWrap(false);
  const ui::Fila titulo{m_empresa, m_usuario, ui::Relleno(),
                        ui::Enlace("LabelCambiarFondo", "Change background", "color", [this] { CambiarFondo(); })};
  const QString ajenos = !carpeta_datos_ausente.isEmpty() ? carpeta_datos_ausente
                         : modo_local ? LeerVariableConfiguracionLocal("SERVIDOR", "CARPETA_DEJADA", {})
                                      : QString();
  if (ajenos.isEmpty()) return titulo.como_control();
  QLabel* aviso = ui::Parrafo("LabelDatosLocales", St(12063) + ajenos);
  PonerLetra(aviso, letra::destacada);
  QPalette colores = aviso->palette();
  colores.setColor(QPalette::WindowText, estilo::aviso());
  aviso->setPalette(colores);
  return ui::Columna{titulo, aviso}.como_control();
}

QWidget* TFormPrincipal::CrearEstado()
{
  m_estado = new TTarjetaGrupo("GroupBoxEstado", "State of production and billing", "estado");
  m_estado->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
  auto* fila = new QHBoxLayout;
  fila->setSpacing(paso(2));
  fila->setContentsMargins(paso(4), 0, 0, 0);  // figures begin below the heading
  static const std::pair<const char*, int> cifras[] = {{"LabelEmitidas", 694},
                                                       {"LabelTerminadas", 615},
                                                       {"LabelAlbaran", 616},
                                                       {"LabelSinFacturar", 696},
                                                       {"LabelRecibosPendientes", 12026}};
  for (const auto& [nombre, texto] : cifras) {
    auto* cifra = new TCifra(nombre, St(texto));
    const bool recibos = texto == 12026;
    cifra->PonerAbrible(recibos ? bool(EnlacesEstado().recibos_pendientes) : bool(EnlacesEstado().ordenes_trabajo));
    connect(cifra, &QAbstractButton::clicked, this, [this, recibos, estado = St(texto)] {
      const auto& enlaces = EnlacesEstado();
      if (recibos && enlaces.recibos_pendientes && TienePermiso(tarea::FA, derecho::LEER))
        Trabajar(enlaces.recibos_pendientes);
      if (!recibos && enlaces.ordenes_trabajo) Trabajar([&] { enlaces.ordenes_trabajo(estado); });
    });
    m_cifras.push_back(cifra);
    fila->addWidget(cifra);
  }
  m_grafico = new TGraficoMeses("ChartFacturacion");
  m_grafico->PonerAbrible(bool(EnlacesEstado().clientes));
  connect(m_grafico, &QAbstractButton::clicked, this, [this] {
    if (EnlacesEstado().clientes && TienePermiso(tarea::CL, derecho::LEER)) Trabajar(EnlacesEstado().clientes);
  });
  fila->addStretch();
  m_estado->Contenido()->addLayout(fila);
  m_estado->PonerAlLado(m_grafico);
  return m_estado;
}

QWidget* TFormPrincipal::CrearGrupos()
{
  auto* panel = new QWidget;
  auto* rejilla = new QGridLayout(panel);
  rejilla->setContentsMargins(0, 0, 0, 0);
  rejilla->setSpacing(paso(4));
  int lugar = 0;
  for (const tgrupo& grupo : grupos) {
    auto* tarjeta = new TTarjetaGrupo(grupo.nombre, grupo.titulo, grupo.icono);
    bool alguno = false;
    for (const tenlace& enlace : EnlacesPrincipales()) {
      if (enlace.grupo != grupo.cual || !enlace.abrir) continue;
      tarjeta->Contenido()->addWidget(
          ui::Enlace(enlace.nombre, enlace.rotulo, enlace.icono, [this, &enlace] { Abrir(enlace); }));
      alguno = true;
    }
    tarjeta->Contenido()->addStretch();
    if (!alguno) {
      delete tarjeta;
      continue;
    }
    m_grupos.insert(int(grupo.cual), tarjeta);
    rejilla->addWidget(tarjeta, lugar / columnas_grupos, lugar % columnas_grupos);
    rejilla->setColumnStretch(lugar % columnas_grupos, 1);
    ++lugar;
  }
  for (int fila = 0; fila < rejilla->rowCount(); ++fila) rejilla->setRowStretch(fila, 1);
  return panel;
}

QWidget* TFormPrincipal::CrearRecientes()
{
  m_recientes = new TTarjetaGrupo("GroupBoxUltimos", "Recent items", "tiempo");
  m_lista_recientes = new QListWidget;
  m_lista_recientes->setObjectName("ListViewUltimos");
  m_lista_recientes->setFrameShape(QFrame::NoFrame);
  m_lista_recientes->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  m_lista_recientes->setTextElideMode(Qt::ElideRight);
  m_lista_recientes->setMouseTracking(true);
  connect(m_lista_recientes, &QListWidget::itemClicked, this, &TFormPrincipal::AbrirReciente);
  connect(m_lista_recientes, &QListWidget::itemActivated, this, &TFormPrincipal::AbrirReciente);
  m_sin_recientes = ui::Parrafo("LabelSinUltimos", "The tabs that you work with appear here.");
  m_sin_recientes->setContentsMargins(paso(2), 0, 0, 0);  // where the rows of the list begin
  m_recientes->Contenido()->addWidget(m_sin_recientes);
  m_recientes->Contenido()->addWidget(m_lista_recientes, 1);
  return m_recientes;
}

// The initials of the customer last worked with appear beside the group; recent items name theirs themselves.
void TFormPrincipal::PonerInsignias()
{
  const auto unir = [this](TInsignia& insignia, TGrupoEnlaces grupo) {
    if (TTarjetaGrupo* tarjeta = m_grupos.value(int(grupo)))
      insignia.al_cambiar = [tarjeta](const QString& texto) { tarjeta->PonerInsignia(texto); };
  };
  unir(LabelInicialesClientes, TGrupoEnlaces::SOCIOS);
  unir(LabelInicialesPresupuesto, TGrupoEnlaces::PRESUPUESTOS);
  unir(LabelInicialesOT, TGrupoEnlaces::ORDENES_TRABAJO);
  unir(LabelInicialesFacturaAlbaran, TGrupoEnlaces::FACTURAS);
  LabelInicialesOT.setText({});
}

void TFormPrincipal::PonerRotulo()
{
  r_apuntar_primer_valor(rem);
  const QString empresa = TRegistro::apuntado(rem).texto("Nombre");
  m_empresa->setText(empresa.isEmpty() ? titulo_programa : empresa);
  m_usuario->setText(control_acceso ? usuario_actual : QString());
  QStringList partes{titulo_programa, empresa, control_acceso ? usuario_actual : QString()};
  partes.removeAll(QString());
  setWindowTitle(partes.join(" - "));
}

// --- Links

void TFormPrincipal::AbrirEnlace(const QString& nombre)
{
  for (const tenlace& enlace : EnlacesPrincipales())
    if (enlace.nombre == nombre) return Abrir(enlace);
  d_track("Eve enlace " + nombre);
}

void TFormPrincipal::Abrir(const tenlace& enlace)
{
  if (!enlace.abrir) return;
  if (enlace.area != LO_PIDE_LA_VENTANA && !TienePermiso(enlace.area, enlace.derecho)) return;
  Trabajar(enlace.abrir);
}

void TFormPrincipal::Trabajar(const std::function<void()>& accion)
{
  if (ocupada) return;
  RenovarAjustes();
  ActualizarListas();
  accion();
  if (!m_cerrada) Refrescar();
}

void TFormPrincipal::Refrescar()
{
  try {
    PonerRotulo();
    ActualizarListaUltimos();
    RellenarGrupoEstado();
  } catch (const ErrorES& error) {  // the data folder is away: what stands here stays, and the work itself is done
    CursorEsperarOn();
    d_track("Suc estado " + error.mensaje());
  }
}

// --- State of production and billing

void TFormPrincipal::RellenarGrupoEstado()
{
  const bool ordenes = TienePermisoCallado(tarea::OT, derecho::LEER),
             facturas = TienePermisoCallado(tarea::FA, derecho::LEER);
  for (size_t i = 0; i < m_cifras.size(); ++i) m_cifras[i]->setVisible(i + 1 < m_cifras.size() ? ordenes : facturas);
  m_grafico->setVisible(facturas);
  m_estado->setVisible(ordenes || facturas);

  const QScopedValueRollback trabajando(ocupada, true);
  CursorEsperarOff();
  if (ordenes) {
    const tcuenta emitidas = ContarTrabajos("A/R"), terminadas = ContarTrabajos("C"), albaran = ContarTrabajos("L");
    m_cifras[0]->PonerCifra(emitidas.texto());
    m_cifras[1]->PonerCifra(terminadas.texto());
    m_cifras[2]->PonerCifra(albaran.texto());
    m_cifras[3]->PonerCifra((emitidas + terminadas + albaran).texto());
  }
  if (facturas) {
    m_cifras[4]->PonerCifra(ContarRecibosPendientes().texto());
    m_grafico->PonerMeses(FacturacionUltimosMeses());
  }
  CursorEsperarOn();
}

// Tables have one cursor each: nothing is counted while anything else may be reading them.
bool TFormPrincipal::PuedeRefrescar() const
{
  return !ocupada && ::PuedeRefrescar(this, calma);
}

void TFormPrincipal::RefrescoEstado()
{
  RenovarSesion();
  if (PuedeRefrescar())
    Refrescar();
  else
    QTimer::singleShot(minuto, this, [this] {
      if (PuedeRefrescar()) Refrescar();
    });
}

// --- Recent items

void TFormPrincipal::ActualizarListaUltimos()
{
  if (!m_lista_recientes) return;
  m_lista_recientes->clear();
  const QDate hoy = QDate::currentDate();
  QDate dia;
  for (const telemento_reciente& e : LeerUltimosElementos()) {
    if (!e.fecha.isValid() || e.fecha.daysTo(hoy) > dias_recientes || !VeElementoReciente(e.texto, e.codigo)) continue;
    if (e.fecha != dia) {
      dia = e.fecha;
      const QString fecha = dia.toString("dd/MM/yyyy");
      auto* cabecera = new QListWidgetItem(dia == hoy ? "Today"
                                           : dia == hoy.addDays(-1)
                                               ? "Yesterday"
                                               : texto_fecha_a_dia_semana_largo(fecha) + ' ' + FechaAInterfaz(fecha));
      cabecera->setFlags(Qt::NoItemFlags);
      cabecera->setFont(fuente(letra::nota));
      m_lista_recientes->addItem(cabecera);
    }
    auto* elemento = new QListWidgetItem(e.texto, m_lista_recientes);
    elemento->setData(Qt::UserRole, e.codigo);
    elemento->setToolTip(e.texto);
  }
  m_sin_recientes->setVisible(m_lista_recientes->count() == 0);
}

void TFormPrincipal::AbrirReciente(QListWidgetItem* elemento)
{
  const QString texto = elemento->text(), codigo = elemento->data(Qt::UserRole).toString();
  if (codigo.isEmpty()) return;
  AnadirASecuencia(texto);
  // The list is made anew by what opens: it must not happen inside its own signal.
  AlTerminarOperacion(this, [=, this] { Trabajar([&] { AbrirElementoReciente(texto, codigo); }); });
}

// --- Look

void TFormPrincipal::CambiarFondo()
{
  m_fondo->PonerFondo(m_fondo->Fondo() % TFondo::numero_fondos + 1);
  EscribirVariableConfiguracionLocal("VARIA", "FondoActual", QString::number(m_fondo->Fondo()));
  EscribirVariableConfiguracionLocal("VARIA", "AlgunCambioFondo", "S");
}

// Up and down walk through the links as Tab does.
void TFormPrincipal::keyPressEvent(QKeyEvent* evento)
{
  if (evento->key() == Qt::Key_Down)
    focusNextChild();
  else if (evento->key() == Qt::Key_Up)
    focusPreviousChild();
  else
    QWidget::keyPressEvent(evento);
}

// --- End

void TFormPrincipal::closeEvent(QCloseEvent* evento)
{
  if (ocupada || (FormMessageEspere && FormMessageEspere->isVisible())) {
    evento->ignore();
    return;
  }
  if (!m_cerrada) FormClose();
  QCoreApplication::quit();
}

void TFormPrincipal::TerminarSinCierre()
{
  m_cerrada = true;
  m_datos_abiertos = false;
  QCoreApplication::quit();
}

void TFormPrincipal::FormClose()
{
  m_cerrada = true;
  for (TTemporizador* reloj : {m_reloj_estado, m_reloj_fondo})
    if (reloj) reloj->Parar();
  if (!m_datos_abiertos) return;
  var_write_local("Splash.cfg", "DURACION_SESIONES", TiempoAcumuladoSesiones());
  var_write_local("Splash.cfg", "DURACION_SESIONES_EFECTIVO", TiempoAcumuladoSesionesEfectivo());
  QString sesion, procesos;
  TextoTiemposSesion(sesion);
  TextoTiemposProceso(procesos);
  d_ft(sesion + procesos);
  // What fails here, such as a data folder that is gone, is told; the program ends all the same.
  for (const auto paso : {a_finalizar, r_finalizar}) try {
      paso();
    } catch (...) {
      MyExceptionHandler(std::current_exception());
    }
}
