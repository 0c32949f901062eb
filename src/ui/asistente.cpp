#include "ui/asistente.h"

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/estilo.h"
#include "ui/operacion.h"

using namespace ui;

TMarcoAsistente::TMarcoAsistente(const QString& nombre) : TVentana(nombre), m_pila(new QStackedWidget)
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
           {Boton("ButtonCancelar", "Cancel", [this] { TVentana::reject(); }), Relleno(),
            Boton("ButtonAnterior", "Previous", "izquierda", [this] { Anterior(); }),
            BotonPrincipal("ButtonSiguiente", "Next", [this] { Siguiente(); }),
            BotonPrincipal("ButtonFinalizar", "Finish", [this] { Siguiente(); })});
  // A double click passes over no page, and the focus stays where one is filled in.
  for (const char* boton : {"ButtonAnterior", "ButtonSiguiente", "ButtonFinalizar"}) {
    Control(boton)->setProperty("un_clic", true);
    Control(boton)->setFocusPolicy(Qt::TabFocus);
  }
}

// The pages hold controls of equal names: they come after the window has learned its own.
void TMarcoAsistente::Meter(int numero, TPaginaMarco* pagina)
{
  m_paginas[numero] = pagina;
  m_pila->addWidget(pagina);
  PonerOrdenTabulador();
}

bool TMarcoAsistente::Preguntar()
{
  m_terminado = false;
  MostrarPagina(1);
  return MostrarModal() && m_terminado;
}

// ---- From page to page ----

void TMarcoAsistente::Siguiente()
{
  TPaginaMarco* pagina = Pagina(m_pagina);
  pagina->TomarEscrito();
  if (!pagina->Completa()) return pagina->IrALoQueFalta();
  if (!pagina->ComprobarEscrito() || !pagina->Aceptar()) return ActualizarEstado();
  Aceptada(m_pagina);
  if (const int siguiente = PaginaSiguiente(m_pagina)) return MostrarPagina(siguiente);
  m_terminado = true;
  accept();
}

void TMarcoAsistente::Anterior()
{
  if (const int anterior = PaginaAnterior(m_pagina)) MostrarPagina(anterior);
}

void TMarcoAsistente::MostrarPagina(int pagina)
{
  m_pagina = pagina;
  m_pila->setCurrentWidget(Pagina(pagina));
  Pagina(pagina)->FormShow();
  Pagina(pagina)->AplicarReglas();
}

void TMarcoAsistente::ActualizarEstado()
{
  if (m_pagina == 0) return;
  const bool completa = Pagina(m_pagina)->Completa(), ultima = !PaginaSiguiente(m_pagina);
  Habilitar("ButtonAnterior", PaginaAnterior(m_pagina) != 0);
  Mostrar("ButtonCancelar", SePuedeCancelar());
  Mostrar("ButtonSiguiente", !ultima);
  Mostrar("ButtonFinalizar", ultima);
  Control<QPushButton>(ultima ? "ButtonFinalizar" : "ButtonSiguiente")->setDefault(true);
  Habilitar("ButtonSiguiente", completa);
  Habilitar("ButtonFinalizar", completa);
  PonerTexto("LabelResumen", Resumen());
}

// Enter goes on; while something is missing it goes there.
void TMarcoAsistente::keyPressEvent(QKeyEvent* evento)
{
  const bool entrar = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
  if (entrar && m_pagina != 0) Pagina(m_pagina)->TomarEscrito();
  if (entrar && m_pagina != 0 && !Pagina(m_pagina)->Completa()) return Pagina(m_pagina)->IrALoQueFalta();
  TVentana::keyPressEvent(evento);
}

// ---- What has been answered ----

QString TMarcoAsistente::LineaResumen(const QString& titulo, const QString& texto)
{
  if (titulo.isEmpty() || texto.isEmpty()) return {};
  return QStringLiteral("<p style='margin:0 0 10px 0'><span style='color:%1'>%2</span><br>%3</p>")
      .arg(estilo::texto_secundario().name(), titulo.toHtmlEscaped(), texto.toHtmlEscaped());
}

QString TMarcoAsistente::ResumenPaginas(int primera) const
{
  QString html;
  for (int p = primera; p != 0 && p != m_pagina; p = PaginaSiguiente(p))
    html += LineaResumen(Pagina(p)->TituloResumen(), Pagina(p)->Resumen());
  return html;
}

QString TMarcoAsistente::Resumen() const
{
  return ResumenPaginas(1);
}

// ---- What all pages share ----

TPaginaMarco::TPaginaMarco(const QString& nombre, TMarcoAsistente& marco) : TVentana(nombre), m_marco(marco)
{
  setWindowFlags(Qt::Widget);
  teclas_ajenas = "CPNF";  // Cancel, Previous, Next, Finish
}

void TPaginaMarco::AplicarReglas()
{
  TVentana::AplicarReglas();
  m_marco.ActualizarEstado();
}

void TPaginaMarco::IrALoQueFalta()
{
  if (auto* opcion = qobject_cast<QRadioButton*>(m_marco.focusWidget())) return opcion->click();
  for (TCombo* combo : findChildren<TCombo*>())
    if (combo->isEnabled() && combo->isVisible() && combo->Texto().trimmed().isEmpty()) {
      Foco(combo->objectName());
      if (combo->count() > 0) combo->showPopup();
      return;
    }
}

// Enter, Escape and the size belong to the frame.
void TPaginaMarco::keyPressEvent(QKeyEvent* evento)
{
  evento->ignore();
}
void TPaginaMarco::showEvent(QShowEvent* evento)
{
  QWidget::showEvent(evento);
}

bool TPaginaMarco::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::MouseButtonDblClick && qobject_cast<QRadioButton*>(objeto)) {
    AlTerminarOperacion(&m_marco, [this] { m_marco.Siguiente(); });
    return true;
  }
  return TVentana::eventFilter(objeto, evento);
}

bool TPaginaMarco::Corregir(const QString& control, const QString& texto)
{
  PonerTexto(control, texto);
  return Rechazar(control);
}

bool TPaginaMarco::Rechazar(const QString& control, const QString& mensaje)
{
  if (!mensaje.isEmpty()) return TVentana::Rechazar(control, mensaje);
  Foco(control);
  return false;
}

bool TPaginaMarco::RechazarNumero(const QString& control)
{
  return Rechazar(control, Texto(control) + ": " + St(1012));
}

bool TPaginaMarco::Marcada(const QStringList& opciones) const
{
  return std::any_of(opciones.begin(), opciones.end(), [this](const QString& o) { return Marcado(o); });
}
