/*
 * Builds window contents from nested pieces. Factory functions create controls without a parent, a
 * piece carries a pointer to a control or a layout, and columns, rows, forms and grids put such
 * pieces into Qt layouts. Ownership passes to Qt when a layout is set on its widget; until then a
 * piece deletes nothing. Copies of a piece share the same control or layout, so each belongs in
 * one place only. Forms also tie label and unit to their field, and buttons and links connect
 * their common handler before the caller's action.
 */
#include "ui/diseno.h"

#include "common/Txt.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/servicios.h"

using estilo::paso;

namespace
{
// Label and unit of a control are hidden, shown and disabled with it. A check box or radio button in front of it stays
// usable: it is what enables the control.
class TAcompanar : public QObject
{
public:
  // The filter is a child of the companion and ends with it. The guide may be deleted first, which
  // is why it is held by a QPointer.
  TAcompanar(QWidget* guia, QWidget* acompanante) : QObject(acompanante), m_guia(guia), m_acompanante(acompanante)
  {
    // A guide hidden before its row is built, as EnlaceManual may do, sends no further event, so
    // its state is taken over here. A new widget also counts as hidden; the attribute tells an
    // explicit hide() from that.
    guia->installEventFilter(this);
    // Never shown from here: what has no parent yet would appear as a window of its own.
    if (guia->isHidden() && guia->testAttribute(Qt::WA_WState_ExplicitShowHide)) acompanante->hide();
  }
  bool eventFilter(QObject* objeto, QEvent* evento) override
  {
    if (objeto != m_guia) return false;
    // ShowToParent and HideToParent also arrive while the window or tab around the guide is not
    // visible, when Show and Hide would not.
    if (evento->type() == QEvent::ShowToParent && m_acompanante->parentWidget()) m_acompanante->show();
    if (evento->type() == QEvent::HideToParent) m_acompanante->hide();
    // Only the guide's own state is asked for. When a whole group is disabled, the companion gets
    // that from its own parent.
    if (evento->type() == QEvent::EnabledChange && !qobject_cast<QAbstractButton*>(m_acompanante))
      m_acompanante->setEnabled(!m_guia->parentWidget() || m_guia->isEnabledTo(m_guia->parentWidget()));
    return false;
  }

private:
  QPointer<QWidget> m_guia;
  QWidget* m_acompanante;
};

// Its title, which is bolder than the font that Qt measures, is never cut.
class TGrupo : public QGroupBox
{
public:
  using QGroupBox::QGroupBox;
  QSize minimumSizeHint() const override
  {
    const QFontMetrics letra(estilo::fuente(estilo::letra::destacada));
    // expandedTo takes the larger value of each side, so the 0 leaves the height as Qt measured
    // it.
    return QGroupBox::minimumSizeHint().expandedTo({letra.horizontalAdvance(title()) + paso(7), 0});
  }
};

// Opens wide enough for all its tabs, but can be made narrower: then they scroll.
class TPestanas : public QTabWidget
{
public:
  QSize sizeHint() const override
  {
    // Only the preferred width grows. The minimum stays Qt's, which is what lets the window become
    // narrower.
    return QTabWidget::sizeHint().expandedTo({tabBar()->sizeHint().width() + paso(2), 0});
  }
};

// Searches depth first, so a row of two combo boxes yields the first. A container such as a group
// box is returned itself, not what is inside it. Spacers and empty layouts are passed over, and
// null means that no control was found.
QWidget* primer_control(const ui::Pieza& pieza)
{
  if (pieza.control()) return pieza.control();
  if (!pieza.capa()) return nullptr;
  for (int i = 0; i < pieza.capa()->count(); i++) {
    QLayoutItem* item = pieza.capa()->itemAt(i);
    if (item->widget()) return item->widget();
    if (item->layout())
      if (QWidget* dentro = primer_control(ui::Pieza(item->layout()))) return dentro;
  }
  return nullptr;
}

void meter(QBoxLayout* capa, const ui::Pieza& pieza)
{
  // The gap is looked at first: negative is a stretch, positive a fixed space. An empty piece adds
  // nothing.
  if (pieza.m_hueco < 0)
    capa->addStretch(1);
  else if (pieza.m_hueco > 0)
    capa->addSpacing(pieza.m_hueco);
  else if (pieza.control())
    capa->addWidget(pieza.control(), pieza.estirar);
  else if (pieza.capa())
    capa->addLayout(pieza.capa(), pieza.estirar);
}

void meter(QGridLayout* capa, const ui::Pieza& pieza, int fila, int columna, int columnas = 1)
{
  // In a grid a gap becomes the minimum height of its whole row. Relleno and empty pieces put
  // nothing in, but the caller still counts their cell. The share in `estirar` is not used here:
  // columns have their own stretch.
  if (pieza.control())
    capa->addWidget(pieza.control(), fila, columna, 1, columnas);
  else if (pieza.capa())
    capa->addLayout(pieza.capa(), fila, columna, 1, columnas);
  else if (pieza.m_hueco > 0)
    capa->setRowMinimumHeight(fila, pieza.m_hueco);
}

template <class T>
T* nombrado(T* control, const QString& nombre)
{
  control->setObjectName(nombre);
  return control;
}

constexpr int letras_texto = 16;  // from here on fields hold texts, and end where combo boxes of their length end

template <class T>
T* de_letras(T* control, int letras, int sobra)
{
  // Zero leaves the width free. A fixed width makes minimum and maximum equal, and by that
  // Formulario::Anadir recognises a narrow field.
  if (letras > 0) control->setFixedWidth(estilo::ancho_letras(letras) + sobra);
  return control;
}

// What stands alone in a container begins at its top; lists and texts still take all the room.
void contener(QWidget* contenedor, const ui::Pieza& pieza, int margen)
{
  QLayout* capa = pieza.capa();
  // The temporary column may go at once: its layout stays and passes to the container in
  // setLayout.
  if (!capa) capa = ui::Columna{pieza}.capa();
  capa->setContentsMargins(margen, margen, margen, margen);
  contenedor->setLayout(capa);
}
}

namespace ui
{
// Text becomes an unnamed label, so that a form can treat "kg" like any other control and tie it
// to its field.
Pieza::Pieza(const QString& texto) : m_control(Etiqueta(QString(), texto)) {}

QWidget* Pieza::como_control() const
{
  if (m_control) return m_control;
  // The new panel takes over the layout, so a piece that holds a layout is converted only once.
  auto* panel = new QWidget;
  contener(panel, *this, 0);
  return panel;
}

static QBoxLayout* caja(QBoxLayout::Direction direccion)
{
  auto* capa = new QBoxLayout(direccion);
  // Nested layouts keep these zero margins; contener sets those of the one that ends up on a
  // widget.
  capa->setContentsMargins(0, 0, 0, 0);
  capa->setSpacing(direccion == QBoxLayout::TopToBottom ? paso(3) : paso(2));
  if (direccion == QBoxLayout::TopToBottom) capa->setAlignment(Qt::AlignTop);
  return capa;
}

Columna::Columna(std::initializer_list<Pieza> piezas) : Pieza(caja(QBoxLayout::TopToBottom))
{
  for (const Pieza& pieza : piezas) Anadir(pieza);
}

Columna& Columna::Anadir(const Pieza& pieza)
{
  // The constructor made this layout, so the cast holds. Pieces can still be added after the
  // column has been placed in a window, because copies point to the same layout.
  meter(static_cast<QBoxLayout*>(capa()), pieza);
  return *this;
}

Fila::Fila(std::initializer_list<Pieza> piezas) : Pieza(caja(QBoxLayout::LeftToRight))
{
  for (const Pieza& pieza : piezas) Anadir(pieza);
}

Fila& Fila::Anadir(const Pieza& pieza)
{
  meter(static_cast<QBoxLayout*>(capa()), pieza);
  return *this;
}

static QGridLayout* rejilla()
{
  auto* capa = new QGridLayout;
  capa->setContentsMargins(0, 0, 0, 0);
  capa->setHorizontalSpacing(paso(2));
  capa->setVerticalSpacing(paso(2));
  capa->setAlignment(Qt::AlignTop);
  return capa;
}

Formulario::Formulario(std::initializer_list<Renglon> renglones) : Pieza(rejilla())
{
  // Column 0 holds labels, 1 the fields and 2 what stands behind them. The free width goes to the
  // fields.
  static_cast<QGridLayout*>(capa())->setColumnStretch(1, 1);
  for (const Renglon& renglon : renglones) Anadir(renglon);
}

Formulario& Formulario::Anadir(const Renglon& r)
{
  auto* capa_ = static_cast<QGridLayout*>(capa());
  // Copies of a form share the layout but each has its own counter, so rows are added through one
  // object; otherwise two would land in the same row.
  const int fila = m_renglones++;
  if (r.todo_el_ancho) {
    meter(capa_, r.campo, fila, 0, 3);
    return *this;
  }
  QWidget* guia = primer_control(r.campo);
  auto* etiqueta = qobject_cast<QLabel*>(r.etiqueta.control());
  // The label's shortcut moves the focus to its buddy. A composed control receives it through its
  // proxy, so that one is named.
  if (etiqueta && guia) etiqueta->setBuddy(guia->focusProxy() ? guia->focusProxy() : guia);
  meter(capa_, r.etiqueta, fila, 0);
  // Beside a field that grows in height, such as a memo, the label stands at the top instead of in
  // the middle. The alignment can only be set once the label is in the layout.
  if (etiqueta && guia && guia->sizePolicy().expandingDirections() & Qt::Vertical) {
    capa_->setAlignment(etiqueta, Qt::AlignTop);
    etiqueta->setContentsMargins(0, paso(1), 0, 0);
  }
  // A control of fixed width stays at the left of its cell, with its unit right behind it.
  const bool estrecho = r.campo.control() && r.campo.control()->minimumWidth() == r.campo.control()->maximumWidth();
  // Edit("EditPeso", 8) with "kg" becomes one row across columns 1 and 2: field, unit, free room.
  // In a column of its own the unit would stand at the far right, behind the stretched column.
  if (estrecho)
    meter(capa_, Fila{r.campo, r.detras, Relleno()}, fila, 1, 2);
  else {
    // With nothing behind it, a wide field takes column 2 as well.
    meter(capa_, r.campo, fila, 1, r.detras.vacia() ? 2 : 1);
    meter(capa_, r.detras, fila, 2);
  }
  // Only the first control of a field leads: hiding the second of two combo boxes leaves the
  // label. A label or unit that is itself a layout is not followed.
  if (guia && r.etiqueta.control()) new TAcompanar(guia, r.etiqueta.control());
  if (guia && r.detras.control()) new TAcompanar(guia, r.detras.control());
  return *this;
}

void Alinear(std::initializer_list<Formulario> formularios)
{
  const auto capa = [](const Formulario& formulario) { return static_cast<QGridLayout*>(formulario.capa()); };
  // With widest labels of 60 and 95, both forms get a label column of at least 95. Rows added
  // later are not measured, so this is called once the forms are complete.
  int ancho = 0;
  for (const Formulario& f : formularios)
    for (int fila = 0; fila < capa(f)->rowCount(); ++fila) {
      QLayoutItem* item = capa(f)->itemAtPosition(fila, 0);
      // A row across the full width has the same item in columns 0 and 1. It is left out, or a
      // wide group would push all fields to the right.
      const bool es_etiqueta = item && item->widget() && item != capa(f)->itemAtPosition(fila, 1);
      if (es_etiqueta) ancho = std::max(ancho, item->widget()->sizeHint().width());
    }
  for (const Formulario& f : formularios) capa(f)->setColumnMinimumWidth(0, ancho);
}

Rejilla::Rejilla(std::initializer_list<std::initializer_list<Pieza>> filas) : Pieza(rejilla())
{
  for (const auto& fila : filas) Anadir(fila);
}

Rejilla& Rejilla::Anadir(std::initializer_list<Pieza> fila)
{
  int columna = 0;
  for (const Pieza& pieza : fila) {
    meter(static_cast<QGridLayout*>(capa()), pieza, m_filas, columna, pieza.columnas);
    // After Ocupar(a, 2) in column 0 the next piece goes to column 2. An empty piece still uses up
    // its cell.
    columna += pieza.columnas;
  }
  m_filas++;
  return *this;
}

Rejilla& Rejilla::Estirar(int columna, int parte)
{
  static_cast<QGridLayout*>(capa())->setColumnStretch(columna, parte);
  return *this;
}

QGroupBox* Grupo(const QString& nombre, const QString& titulo, std::initializer_list<Pieza> piezas)
{
  auto* grupo = nombrado(new TGrupo(titulo), nombre);
  // A single piece gives its own layout to the group, without another column around it. Turning
  // the column into a plain Pieza loses nothing, as it has no fields of its own.
  contener(grupo, piezas.size() == 1 ? *piezas.begin() : Columna(piezas), paso(3));
  return grupo;
}

QWidget* Panel(const QString& nombre, const Pieza& pieza)
{
  auto* panel = nombrado(new QWidget, nombre);
  contener(panel, pieza, 0);
  return panel;
}

Pieza EnElMismoSitio(std::initializer_list<QWidget*> paneles)
{
  auto* capa = new QGridLayout;
  for (QWidget* panel : paneles) {
    // The policy is read first because setSizePolicy replaces all of it. Hidden panels keep their
    // room in the shared cell, so the window does not jump when they change; hiding all but one is
    // up to the caller.
    QSizePolicy sitio = panel->sizePolicy();
    sitio.setRetainSizeWhenHidden(true);
    panel->setSizePolicy(sitio);
    capa->addWidget(panel, 0, 0);
  }
  return capa;
}

QTabWidget* Pestanas(const QString& nombre, const QList<Pagina>& paginas)
{
  auto* pestanas = nombrado(new TPestanas, nombre);
  pestanas->tabBar()->setExpanding(false);
  pestanas->tabBar()->setDrawBase(false);
  for (const Pagina& pagina : paginas) {
    auto* hoja = nombrado(new QWidget, pagina.nombre);
    contener(hoja, pagina.contenido, paso(4));
    pestanas->addTab(hoja, pagina.titulo);
  }
  return pestanas;
}

QTabWidget* Pestanas(const QString& nombre, std::initializer_list<Pagina> paginas)
{
  // Without the explicit QList this overload would call itself.
  return Pestanas(nombre, QList<Pagina>(paginas));
}

Pieza Estirar(Pieza pieza, int parte)
{
  // Works on a copy that shares the control or layout. Shares are relative: pieces with 1 and 2
  // divide the free room one to two. Columns and rows use it, grids do not.
  pieza.estirar = parte;
  return pieza;
}

Pieza Ocupar(Pieza pieza, int columnas)
{
  pieza.columnas = columnas;
  return pieza;
}

Pieza Relleno()
{
  Pieza pieza;
  // Any negative gap means a stretch, so the piece is not empty although it holds no control.
  pieza.m_hueco = -1;
  return pieza;
}

Pieza Hueco(int pasos)
{
  Pieza pieza;
  pieza.m_hueco = paso(pasos);
  return pieza;
}

QWidget* Linea()
{
  auto* linea = new QFrame;
  linea->setFixedHeight(1);
  // The line is nothing but its background, filled with a palette role so that it follows the
  // colours of the window.
  linea->setAutoFillBackground(true);
  linea->setBackgroundRole(QPalette::Mid);
  return linea;
}

namespace
{
// Its tip is the text, where that is longer than the box.
class TEditFijo : public QLineEdit
{
protected:
  bool event(QEvent* evento) override
  {
    // A tip that was set explicitly goes first.
    if (evento->type() != QEvent::ToolTip || !toolTip().isEmpty()) return QLineEdit::event(evento);
    QStyleOptionFrame opcion;
    initStyleOption(&opcion);
    // If the style gives 100 pixels for the contents, 96 count: a text 97 wide shows its tip, one
    // of 96 does not.
    const int sitio = style()->subElementRect(QStyle::SE_LineEditContents, &opcion, this).width() - 4;
    if (fontMetrics().horizontalAdvance(text()) > sitio)
      QToolTip::showText(static_cast<QHelpEvent*>(evento)->globalPos(), text(), this);
    // Handled even when the text fits, or Qt would go on to ask the parent for a tip.
    return true;
  }
};

QLineEdit* con_letras(QLineEdit* edit, int letras)
{
  // The minimum comes first because a fixed width replaces it: a field of 3 characters may be
  // narrower than this, while one of free width never is.
  edit->setMinimumWidth(estilo::ancho_letras(5));
  // 15 characters get paso(5) more, 16 get paso(9), the same as Combo adds.
  return de_letras(edit, letras, letras < letras_texto ? paso(5) : paso(9));
}
}

QLineEdit* Edit(const QString& nombre, int letras)
{
  return con_letras(nombrado(new QLineEdit, nombre), letras);
}

QLineEdit* EditFijo(const QString& nombre, int letras)
{
  auto* edit = nombrado(new TEditFijo, nombre);
  edit->setReadOnly(true);
  // Tab passes over the field, but a click still lets its text be selected and copied.
  edit->setFocusPolicy(Qt::ClickFocus);
  return con_letras(edit, letras);
}

QPlainTextEdit* Memo(const QString& nombre, int renglones)
{
  auto* memo = nombrado(new QPlainTextEdit, nombre);
  memo->setTabChangesFocus(true);
  // At a line spacing of 18 pixels, 4 lines ask for 72 plus paso(4). This is only the least
  // height.
  memo->setMinimumHeight(renglones * QFontMetrics(memo->font()).lineSpacing() + paso(4));
  return memo;
}

TCombo* Combo(const QString& nombre, const QStringList& elementos, int letras)
{
  auto* combo = nombrado(new TCombo, nombre);
  combo->PonerElementos(elementos);
  return de_letras(combo, letras, paso(9));
}

TCombo* ComboLista(const QString& nombre, const QStringList& elementos, int letras)
{
  TCombo* combo = Combo(nombre, elementos, letras);
  combo->setEditable(false);
  // A QComboBox selects its first item when it is filled; this comes afterwards, so that nothing
  // is chosen until someone does.
  combo->setCurrentIndex(-1);
  return combo;
}

TFecha* Fecha(const QString& nombre)
{
  // The same width as in FechaOpcional, so that date fields of both kinds end at one edge.
  return de_letras(nombrado(new TFecha, nombre), 11, paso(9));
}
TFecha* FechaOpcional(const QString& nombre)
{
  return de_letras(nombrado(new TFecha(true), nombre), 11, paso(9));
}
TFecha* FechaDocumento(const QString& nombre)
{
  TFecha* fecha = Fecha(nombre);
  fecha->Cercana();
  return fecha;
}
QCheckBox* Check(const QString& nombre, const QString& rotulo)
{
  return nombrado(new QCheckBox(rotulo), nombre);
}
QRadioButton* Radio(const QString& nombre, const QString& rotulo)
{
  return nombrado(new QRadioButton(rotulo), nombre);
}

namespace
{
// Enter presses the button that was reached by keys, "No" too, and otherwise the window's main one. Where "un_clic" is
// set, a double click counts once.
class TBoton : public QPushButton
{
public:
  using QPushButton::QPushButton;

protected:
  void focusInEvent(QFocusEvent* evento) override
  {
    // Coming back from another window or a closed popup does not move the focus, so the flag
    // stays: after Tab to "No" and a switch of windows, Enter still presses "No".
    const Qt::FocusReason motivo = evento->reason();
    if (motivo != Qt::ActiveWindowFocusReason && motivo != Qt::PopupFocusReason)
      m_por_teclado = motivo == Qt::TabFocusReason || motivo == Qt::BacktabFocusReason;
    QPushButton::focusInEvent(evento);
  }
  void mousePressEvent(QMouseEvent* evento) override
  {
    // A click on a button that already has the focus brings no focus event, so the flag is cleared
    // here too.
    m_por_teclado = false;
    QPushButton::mousePressEvent(evento);
  }
  void mouseDoubleClickEvent(QMouseEvent* evento) override
  {
    // Qt treats the second press of a double click as another press. Dropped here, its release
    // finds no button held down and clicks nothing.
    if (!property("un_clic").toBool()) QPushButton::mouseDoubleClickEvent(evento);
  }
  void keyPressEvent(QKeyEvent* evento) override
  {
    const bool entrar = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
    // Unless this button is the default one, QPushButton leaves Enter unhandled and it travels up
    // to the dialog, which presses its default button.
    if (!entrar || !m_por_teclado) return QPushButton::keyPressEvent(evento);
    // Holding the key down presses once; the repeats are swallowed.
    if (!evento->isAutoRepeat()) click();
  }

private:
  bool m_por_teclado = false;
};
}

QPushButton* Boton(const QString& nombre, const QString& rotulo, const QString& icono, taccion al_pulsar)
{
  QPushButton* boton = nombrado(new TBoton(rotulo), nombre);
  if (!icono.isEmpty()) boton->setIcon(estilo::icono(icono));
  // In a dialog Qt makes push buttons auto-default, and the focused one would then take Enter from
  // the main button.
  boton->setAutoDefault(false);
  // Slots run in the order in which they were connected, so this must stay ahead of the caller's
  // action.
  QObject::connect(boton, &QPushButton::clicked, boton, [boton] {
    ClicBoton(boton);
    RenovarAjustes();
  });
  // An empty function is not connected, since calling it would throw.
  if (al_pulsar) QObject::connect(boton, &QPushButton::clicked, boton, std::move(al_pulsar));
  return boton;
}

QPushButton* Boton(const QString& nombre, const QString& rotulo, taccion al_pulsar)
{
  return Boton(nombre, rotulo, QString(), std::move(al_pulsar));
}

QPushButton* BotonPrincipal(const QString& nombre, const QString& rotulo, taccion al_pulsar)
{
  QPushButton* boton = Boton(nombre, rotulo, std::move(al_pulsar));
  boton->setProperty("principal", true);
  // A dialog has one default button, and a later setDefault(true) elsewhere takes its place.
  boton->setDefault(true);
  return boton;
}

TEnlace* Enlace(const QString& nombre, const QString& rotulo, const QString& icono, taccion al_pulsar)
{
  auto* enlace = nombrado(new TEnlace(rotulo), nombre);
  if (!icono.isEmpty()) enlace->setIcon(estilo::icono(icono));
  // Connected before the caller's action for the same reason as in Boton.
  QObject::connect(enlace, &TEnlace::clicked, enlace, [enlace] {
    SalirOver(enlace);
    RenovarAjustes();
  });
  if (al_pulsar) QObject::connect(enlace, &TEnlace::clicked, enlace, std::move(al_pulsar));
  return enlace;
}

TEnlace* Enlace(const QString& nombre, const QString& rotulo, taccion al_pulsar)
{
  return Enlace(nombre, rotulo, QString(), std::move(al_pulsar));
}

TEnlace* EnlaceManual(const QString& nombre, const QString& rotulo, const QString& pagina)
{
  TEnlace* enlace = Enlace(nombre, rotulo, "ayuda", [pagina] { MostrarPaginaManual(pagina); });
  // Asked once, when the link is made. Since this hide is explicit, showing the window does not
  // bring the link back, and a form hides its label as well.
  if (!HayPaginaManual(pagina)) enlace->hide();
  return enlace;
}

QLabel* Etiqueta(const QString& nombre, const QString& texto)
{
  auto* etiqueta = nombrado(new QLabel(texto), nombre);
  // By default QLabel guesses the format, and data that looks like HTML would be shown as markup.
  etiqueta->setTextFormat(Qt::PlainText);
  return etiqueta;
}

QLabel* Parrafo(const QString& nombre, const QString& texto)
{
  QLabel* parrafo = Etiqueta(nombre, texto);
  parrafo->setWordWrap(true);
  estilo::PonerLetra(parrafo, estilo::letra::nota);
  return parrafo;
}

QLabel* Titulo(const QString& nombre, const QString& texto)
{
  QLabel* titulo = Etiqueta(nombre, texto);
  estilo::PonerLetra(titulo, estilo::letra::titulo);
  return titulo;
}

QLabel* Imagen(const QString& nombre, const QString& icono, int tamano)
{
  QLabel* imagen = Etiqueta(nombre);
  // The pixmap is drawn now, in the present accent colour; a later change of accent does not reach
  // it.
  imagen->setPixmap(estilo::icono(icono, estilo::acento()).pixmap(tamano, tamano));
  imagen->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
  return imagen;
}
}
