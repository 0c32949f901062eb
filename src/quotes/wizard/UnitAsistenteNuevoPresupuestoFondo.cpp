#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "ui/estilo.h"
#include "ui/operacion.h"

using namespace ui;

TFormAsistenteNuevoPresupuestoFondo::TFormAsistenteNuevoPresupuestoFondo()
    : TVentana("FormAsistenteNuevoPresupuestoFondo"), m_pila(new QStackedWidget)
{
  auto* resumen = Etiqueta("LabelResumen");
  resumen->setTextFormat(Qt::RichText);
  resumen->setWordWrap(true);
  resumen->setAlignment(Qt::AlignTop | Qt::AlignLeft);
  resumen->setFixedWidth(estilo::ancho_letras(28));
  auto* separador = new QFrame;
  separador->setFixedWidth(1);
  separador->setAutoFillBackground(true);
  separador->setBackgroundRole(QPalette::Mid);
  Componer(Fila{Estirar(m_pila), separador, Hueco(1), resumen},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }), Relleno(),
            Boton("ButtonAnterior", "Previous", "izquierda", [this] { Anterior(); }),
            BotonPrincipal("ButtonSiguiente", "Next", [this] { Siguiente(); }),
            BotonPrincipal("ButtonFinalizar", "Finish", [this] { Siguiente(); })});

  // The pages hold controls of equal names: they come after the window has learned its own.
  const auto anadir = [this](int codigo, auto* pagina) {
    m_paginas[codigo] = pagina;
    m_pila->addWidget(pagina);
    return pagina;
  };
  trabajo = anadir(1, new TFormAsistenteNuevoPresupuesto1(*this));
  formato = anadir(2, new TFormAsistenteNuevoPresupuesto2(*this));
  tintas = anadir(3, new TFormAsistenteNuevoPresupuesto3(*this));
  papel = anadir(4, new TFormAsistenteNuevoPresupuesto4(*this));
  prensa = anadir(5, new TFormAsistenteNuevoPresupuesto5(*this));
  cierre = anadir(6, new TFormAsistenteNuevoPresupuesto6(*this));
  paginado = anadir(21, new TFormAsistenteNuevoPresupuestoComponentePaginado(*this));
  mas_componentes = anadir(29, new TFormAsistenteNuevoPresupuestoPreguntarMasComponentes(*this));
  talonario = anadir(31, new TFormAsistenteNuevoPresupuestoTalonario(*this));
  copiativo = anadir(35, new TFormAsistenteNuevoPresupuestoTalonarioCopiativo(*this));
  no_copiativo = anadir(45, new TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo(*this));
}

bool TFormAsistenteNuevoPresupuestoFondo::Preguntar(bool es_ot)
{
  ModoOrdenTrabajo = es_ot;
  AsistenteTerminado = false;
  ComponentesAsistente.clear();
  prensa->OlvidarEleccion();
  cierre->OlvidarCliente();
  setWindowTitle(St(es_ot ? 10489 : 10492));
  MostrarPagina(1);
  return MostrarModal() && AsistenteTerminado;
}

TRespuestasAsistente TFormAsistenteNuevoPresupuestoFondo::Respuestas() const
{
  TRespuestasAsistente r;
  r.es_ot = ModoOrdenTrabajo;
  r.trabajo = Trabajo();
  r.copiativo = Copiativo();
  r.componentes = ComponentesAsistente;
  if (r.trabajo == TTrabajoNuevo::Libre) r.componentes.assign(1, {});
  cierre->Leer(r);
  return r;
}

bool TFormAsistenteNuevoPresupuestoFondo::ConOriginales() const
{
  return Trabajo() == TTrabajoNuevo::GranFormato || Trabajo() == TTrabajoNuevo::Reprografia;
}

bool TFormAsistenteNuevoPresupuestoFondo::Copiativo() const
{
  return Trabajo() == TTrabajoNuevo::Talonario && talonario->Marcado("RadioButtonCopiativo");
}

// The answers of the pages become those of one component; of all sheets of a carbonless set.
void TFormAsistenteNuevoPresupuestoFondo::GuardarComponente()
{
  TComponenteAsistente c;
  c.acabado = formato->Formato();
  c.impresion = prensa->Pliego();
  c.maquina = prensa->Maquina();
  if (Trabajo() != TTrabajoNuevo::Paginado) ComponentesAsistente.clear();
  if (Copiativo()) {
    for (int hoja = 1; hoja <= copiativo->Hojas(); ++hoja) {
      c.nombre = St(10496) + enteroat(hoja);
      c.por_talonario = copiativo->Texto("ComboBoxJuegosPorTalonario");
      c.tintas = copiativo->Texto(Num("ComboBoxTintas", hoja));
      c.tipo_soporte = copiativo->TipoPapel(hoja);
      c.gramaje = copiativo->Gramaje(hoja);
      ComponentesAsistente.push_back(c);
    }
    return;
  }
  if (Trabajo() == TTrabajoNuevo::Paginado) {
    c.nombre = paginado->Texto("EditNombreComponente");
    c.paginas = textoae(paginado->Texto("ComboBoxNumeroPaginas"));
  } else {
    c.nombre = St(10497);
    if (Trabajo() == TTrabajoNuevo::Talonario) c.por_talonario = no_copiativo->Texto("ComboBoxHojasPorTalonario");
  }
  c.tintas = tintas->Texto("ComboBoxTintas");
  c.tipo_soporte = papel->Texto("ComboBoxTipoSoporte");
  c.gramaje = papel->Gramaje();
  c.soporte = papel->Dimensiones();
  c.articulo = papel->Articulo();
  ComponentesAsistente.push_back(c);
}

// ---- From page to page ----

int TFormAsistenteNuevoPresupuestoFondo::PaginaSiguiente(int pagina) const
{
  const TTrabajoNuevo t = Trabajo();
  switch (pagina) {
    case 1:
      return t == TTrabajoNuevo::Paginado ? 21 : t == TTrabajoNuevo::Talonario ? 31 : t == TTrabajoNuevo::Libre ? 6 : 2;
    case 21:
    case 31:
      return 2;
    case 2:
      return t != TTrabajoNuevo::Talonario ? 3 : Copiativo() ? 35 : 45;
    case 35:
      return 5;
    case 45:
      return 3;
    case 5:
      return t == TTrabajoNuevo::Paginado && ComponentesAsistente.size() < MAXIMO_COMPONENTES ? 29 : 6;
    case 29:
      return mas_componentes->Marcado("RadioButtonMasComponentes") ? 21 : 6;
    default:
      return pagina + 1;
  }
}

int TFormAsistenteNuevoPresupuestoFondo::PaginaAnterior(int pagina) const
{
  const TTrabajoNuevo t = Trabajo();
  switch (pagina) {
    case 21:  // the components that are finished stay
      return ComponentesAsistente.empty() ? 1 : 29;
    case 31:
    case 35:
    case 45:
      return pagina == 31 ? 1 : 2;
    case 2:
      return t == TTrabajoNuevo::Paginado ? 21 : t == TTrabajoNuevo::Talonario ? 31 : 1;
    case 3:
      return t == TTrabajoNuevo::Talonario ? 45 : 2;
    case 5:
      return Copiativo() ? 35 : 4;
    case 6:
      return t == TTrabajoNuevo::Libre ? 1 : 5;
    default:
      return pagina - 1;
  }
}

void TFormAsistenteNuevoPresupuestoFondo::Siguiente()
{
  if (!Pagina(m_pagina)->Completa()) return Pagina(m_pagina)->IrALoQueFalta();
  if (!Pagina(m_pagina)->Aceptar()) return ActualizarEstado();
  if (m_pagina == 5) GuardarComponente();
  if (m_pagina != 6) return MostrarPagina(PaginaSiguiente(m_pagina));
  AsistenteTerminado = true;
  accept();
}

void TFormAsistenteNuevoPresupuestoFondo::Anterior()
{
  MostrarPagina(PaginaAnterior(m_pagina));
}

void TFormAsistenteNuevoPresupuestoFondo::MostrarPagina(int pagina)
{
  m_pagina = pagina;
  m_pila->setCurrentWidget(Pagina(pagina));
  Pagina(pagina)->FormShow();
  Pagina(pagina)->AplicarReglas();
  Control<QPushButton>(pagina == 6 ? "ButtonFinalizar" : "ButtonSiguiente")->setDefault(true);
}

void TFormAsistenteNuevoPresupuestoFondo::ActualizarEstado()
{
  if (m_pagina == 0) return;
  const bool paginado_guardado = Trabajo() == TTrabajoNuevo::Paginado && (m_pagina == 29 || m_pagina == 6);
  Habilitar("ButtonAnterior", m_pagina != 1 && !paginado_guardado);
  Mostrar("ButtonSiguiente", m_pagina != 6);
  Mostrar("ButtonFinalizar", m_pagina == 6);
  Habilitar("ButtonSiguiente", Pagina(m_pagina)->Completa());
  Habilitar("ButtonFinalizar", Pagina(m_pagina)->Completa());
  PonerTexto("LabelResumen", Resumen());
}

// Enter goes on; while something is missing it goes there.
void TFormAsistenteNuevoPresupuestoFondo::keyPressEvent(QKeyEvent* evento)
{
  const bool entrar = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
  if (entrar && m_pagina != 0 && !Pagina(m_pagina)->Completa()) return Pagina(m_pagina)->IrALoQueFalta();
  TVentana::keyPressEvent(evento);
}

QString TFormAsistenteNuevoPresupuestoFondo::Resumen() const
{
  QString html;
  const auto linea = [&](const QString& titulo, const QString& texto) {
    if (titulo.isEmpty() || texto.isEmpty()) return;
    html += QStringLiteral("<p style='margin:0 0 10px 0'><span style='color:%1'>%2</span><br>%3</p>")
                .arg(estilo::texto_secundario().name(), titulo.toHtmlEscaped(), texto.toHtmlEscaped());
  };
  linea(trabajo->TituloResumen(), m_pagina == 1 ? QString() : trabajo->Resumen());
  const bool por_componentes = Trabajo() == TTrabajoNuevo::Paginado;
  if (por_componentes)
    for (const TComponenteAsistente& c : ComponentesAsistente) {
      QStringList datos{enteroat(c.paginas) + QStringLiteral(" pages"), FormatoAInterfaz(c.acabado), c.tintas,
                        QString(c.tipo_soporte + u' ' + c.gramaje).trimmed()};
      linea(c.nombre, datos.join(QStringLiteral(", ")));
    }
  if (m_pagina == 1 || (por_componentes && (m_pagina == 29 || m_pagina == 6))) return html;
  for (int p = PaginaSiguiente(1); p != m_pagina && p < 100; p = PaginaSiguiente(p))
    linea(Pagina(p)->TituloResumen(), Pagina(p)->Resumen());
  return html;
}

// ---- What all pages share ----

TPaginaAsistente::TPaginaAsistente(const QString& nombre, TFormAsistenteNuevoPresupuestoFondo& asistente_)
    : TVentana(nombre), asistente(asistente_)
{
  setWindowFlags(Qt::Widget);
  teclas_ajenas = "CPNF";  // Cancel, Previous, Next, Finish
}

void TPaginaAsistente::AplicarReglas()
{
  TVentana::AplicarReglas();
  asistente.ActualizarEstado();
}

void TPaginaAsistente::IrALoQueFalta()
{
  if (auto* opcion = qobject_cast<QRadioButton*>(asistente.focusWidget())) return opcion->click();
  for (TCombo* combo : findChildren<TCombo*>())
    if (combo->isEnabled() && combo->isVisible() && combo->Texto().trimmed().isEmpty()) {
      Foco(combo->objectName());
      if (combo->count() > 0) combo->showPopup();
      return;
    }
}

// Enter, Escape and the size belong to the frame.
void TPaginaAsistente::keyPressEvent(QKeyEvent* evento)
{
  evento->ignore();
}
void TPaginaAsistente::showEvent(QShowEvent* evento)
{
  QWidget::showEvent(evento);
}

bool TPaginaAsistente::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::MouseButtonDblClick && qobject_cast<QRadioButton*>(objeto)) {
    AlTerminarOperacion(&asistente, [this] { asistente.Siguiente(); });
    return true;
  }
  return TVentana::eventFilter(objeto, evento);
}

bool TPaginaAsistente::Corregir(const QString& control, const QString& texto)
{
  PonerTexto(control, texto);
  return Rechazar(control);
}

bool TPaginaAsistente::Rechazar(const QString& control, const QString& mensaje)
{
  if (!mensaje.isEmpty()) h_mensaje_key(mensaje);
  Foco(control);
  return false;
}

bool TPaginaAsistente::Marcada(const QStringList& opciones) const
{
  return std::any_of(opciones.begin(), opciones.end(), [this](const QString& o) { return Marcado(o); });
}
