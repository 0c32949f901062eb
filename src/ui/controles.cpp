#include "ui/controles.h"

#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "ui/estilo.h"

bool SeReemplaza(const QLineEdit& linea)
{
  return linea.hasSelectedText() || (linea.hasFocus() && linea.text().isEmpty());
}

TCombo::TCombo(QWidget* padre) : QComboBox(padre)
{
  PermitirEscribir(true);
  setInsertPolicy(NoInsert);
  setMaxVisibleItems(20);
  setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon);
  setMinimumContentsLength(6);
  setFocusPolicy(Qt::StrongFocus);  // not by the wheel
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
  connect(this, &QComboBox::activated, this, [this] {
    if (isEditable() && hasFocus()) lineEdit()->selectAll();  // what is typed next is another choice
  });
}

void TCombo::PermitirEscribir(bool si)
{
  const QSignalBlocker silencio(this);
  const QString antes = currentText();
  setEditable(si);
  if (completer()) completer()->setCompletionMode(QCompleter::PopupCompletion);
  const int indice = findText(antes, Qt::MatchFixedString);
  setCurrentIndex(indice);
  if (si) setEditText(antes);
}

void TCombo::PonerTexto(const QString& texto)
{
  const QSignalBlocker silencio(this);
  setProperty(TEXTO_SABIDO, texto);
  const bool elegido = isEditable() && SeReemplaza(*lineEdit());
  int indice = findText(texto, Qt::MatchFixedString);
  if (indice < 0 && !texto.isEmpty()) {
    addItem(texto);
    indice = count() - 1;
  }
  setCurrentIndex(indice);
  if (!isEditable()) return;
  setEditText(texto);
  if (!hasFocus()) lineEdit()->setCursorPosition(0);  // 77,437 must not look like 7,437
  if (elegido) lineEdit()->selectAll();
}

void TCombo::PonerElementos(const QStringList& elementos)
{
  if (elementos == Elementos()) return;
  const QSignalBlocker silencio(this);
  const QString antes = currentText();
  const QVariant sabido = property(TEXTO_SABIDO);
  const bool elegido = isEditable() && SeReemplaza(*lineEdit());  // also behind the window that brings the new ones
  clear();
  addItems(elementos);
  PonerTexto(antes);
  if (elegido) lineEdit()->selectAll();
  setProperty(TEXTO_SABIDO, sabido);
}

QStringList TCombo::Elementos() const
{
  QStringList lista;
  lista.reserve(count());
  for (int i = 0; i < count(); i++) lista << itemText(i);
  return lista;
}

// In front of the filters that a list has already; installed again, ours is moved there.
static void atender(QWidget* lista, QObject* caja)
{
  lista->removeEventFilter(caja);
  lista->installEventFilter(caja);
}

void TCombo::focusInEvent(QFocusEvent* evento)
{
  if (completer()) atender(completer()->popup(), this);
  QComboBox::focusInEvent(evento);
}

// Its choices are numbers; a word such as "<General>" or a line may stand between them.
static bool de_numeros(const QComboBox& combo)
{
  bool numeros = false;
  for (int i = 0; i < combo.count(); i++) {
    const QString texto = combo.itemText(i);
    if (texto.isEmpty() || texto[0] == u'<' || texto[0] == u'-') continue;
    if (!texto[0].isDigit()) return false;
    numeros = true;
  }
  return numeros;
}

// Numbers are typed, not completed: the list that opens under a "6" covers the next field, and a click there would
// make "60" of it. That is seen as they are typed, since the choices may have come when the box had the focus already.
// An open list of proposals passes its keys on, and is still needed.
void TCombo::keyPressEvent(QKeyEvent* evento)
{
  if (completer() && !completer()->popup()->isVisible() && de_numeros(*this)) setCompleter(nullptr);
  QComboBox::keyPressEvent(evento);
}

// A click beside an open list or calendar is meant for what is there: it closes the list and does its work as well. It
// goes by the window, at once: the release that follows finds the same control. In the box itself only `texto` takes
// it: the arrow that has opened the list closes it.
static bool pasar_clic(QWidget* lista, QWidget* caja, const QWidget* texto, const QMouseEvent& clic)
{
  const QPoint sitio = clic.globalPosition().toPoint();
  const auto dentro = [sitio](const QWidget* w) { return w && w->rect().contains(w->mapFromGlobal(sitio)); };
  if (dentro(lista)) return false;
  if (auto* combo = qobject_cast<QComboBox*>(caja)) combo->hidePopup();
  lista->hide();  // once closed, it would lose the release of a quick click
  QWidget* ventana = caja->window();
  if (!dentro(ventana) || (dentro(caja) && !dentro(texto))) return true;
  QMouseEvent igual(clic.type(), ventana->mapFromGlobal(sitio), sitio, clic.button(), clic.buttons(), clic.modifiers());
  QCoreApplication::sendEvent(ventana->windowHandle(), &igual);
  return true;
}

// While its list is open, a box is not told that the mouse has left it.
static void mirar_raton(QWidget* caja)
{
  caja->setAttribute(Qt::WA_UnderMouse, caja->rect().contains(caja->mapFromGlobal(QCursor::pos())));
  caja->update();
}

// The mark stands on what the box shows, and nowhere when that was typed: Enter would put back the choice of before.
void TCombo::showPopup()
{
  QComboBox::showPopup();
  if (isEditable()) view()->setCurrentIndex(model()->index(findText(currentText(), Qt::MatchFixedString), 0));
  m_marcada = false;
  atender(view()->window(), this);
  atender(view(), this);
  if (isEditable()) QGuiApplication::inputMethod()->update(Qt::ImEnabled);
}

static bool es_letra(const QKeyEvent& tecla)
{
  return !tecla.text().isEmpty() && tecla.text().front().isPrint() &&
         !(tecla.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
}

static bool escribe(const QKeyEvent& tecla)
{
  return es_letra(tecla) || tecla.key() == Qt::Key_Backspace || tecla.key() == Qt::Key_Delete ||
         tecla.matches(QKeySequence::Paste);
}

// While the list is open, too, typing is meant for the box, and Tab leaves it, with the entry marked by keys. What the
// pointer has passed over is not chosen.
bool TCombo::TeclaEnLista(QKeyEvent& evento)
{
  const int tecla = evento.key(), marcada = view()->currentIndex().row();
  const bool intro = tecla == Qt::Key_Return || tecla == Qt::Key_Enter;
  const bool sale = tecla == Qt::Key_Tab || tecla == Qt::Key_Backtab;
  if (!sale && !(isEditable() && escribe(evento)) && (!intro || marcada >= 0)) {
    m_marcada |= es_letra(evento) || (tecla >= Qt::Key_Home && tecla <= Qt::Key_PageDown);  // the keys that move about
    return false;
  }
  hidePopup();
  if (sale && m_marcada && marcada >= 0 && itemText(marcada) != currentText()) Elegir(marcada);
  if (intro) return true;
  QKeyEvent igual(QEvent::KeyPress, tecla, evento.modifiers(), evento.text());
  QCoreApplication::sendEvent(this, &igual);
  return true;
}

// An accented letter made of two keys does not come as a key. The list takes it for the box, which it closes for once
// the letter is whole.
bool TCombo::LetraCompuesta(QEvent& evento)
{
  if (!isEditable()) return false;
  if (evento.type() == QEvent::InputMethodQuery) return QCoreApplication::sendEvent(lineEdit(), &evento);
  if (evento.type() != QEvent::InputMethod) return false;
  const QString letra = static_cast<QInputMethodEvent&>(evento).commitString();
  if (letra.isEmpty()) return true;
  hidePopup();
  QInputMethodEvent igual;
  igual.setCommitString(letra);
  return QCoreApplication::sendEvent(lineEdit(), &igual);
}

void TCombo::Elegir(int indice)
{
  setCurrentIndex(indice);
  if (isEditable()) setEditText(itemText(indice));
  Q_EMIT activated(indice);
}

// Tab and Enter take the entry chosen in the open list, or its only one. Escape keeps what was typed.
bool TCombo::eventFilter(QObject* objeto, QEvent* evento)
{
  if (objeto == view() && evento->type() == QEvent::KeyPress && TeclaEnLista(*static_cast<QKeyEvent*>(evento)))
    return true;
  if (objeto == view() && LetraCompuesta(*evento)) return true;
  const bool propuestas = completer() && objeto == completer()->popup();
  if (!propuestas && objeto != view()->window()) return QComboBox::eventFilter(objeto, evento);
  if (evento->type() == QEvent::Hide) {
    mirar_raton(this);
    if (!propuestas && isEditable()) lineEdit()->selectAll();  // what is typed after a look at the list replaces
  }
  if (evento->type() == QEvent::MouseButtonPress)
    return pasar_clic(static_cast<QWidget*>(objeto), this, propuestas ? this : static_cast<QWidget*>(lineEdit()),
                      *static_cast<QMouseEvent*>(evento));
  if (!propuestas || evento->type() != QEvent::KeyPress) return QComboBox::eventFilter(objeto, evento);
  const int tecla = static_cast<QKeyEvent*>(evento)->key();
  const bool intro = tecla == Qt::Key_Return || tecla == Qt::Key_Enter;
  if (!intro && tecla != Qt::Key_Tab) return false;
  if (TomarPropuesta()) return intro;  // Tab goes on to the next control
  if (!intro || toma_propuesta) return false;
  // What was typed is what is searched for: Enter reaches the window, as without a list.
  completer()->popup()->hide();
  QKeyEvent igual(QEvent::KeyPress, tecla, Qt::NoModifier);
  QCoreApplication::sendEvent(lineEdit(), &igual);
  return true;
}

bool TCombo::TomarPropuesta()
{
  static const QRegularExpression medida(QStringLiteral("\\dx\\d"));  // whole as typed: 8.5x5 is not 8.5x5.5
  QAbstractItemView* lista = completer()->popup();
  QModelIndex elegida = lista->currentIndex();
  if (!elegida.isValid() && toma_propuesta && completer()->completionCount() == 1 && !currentText().contains(medida))
    elegida = lista->model()->index(0, 0);
  if (!elegida.isValid()) return false;
  const int indice = findText(elegida.data().toString(), Qt::MatchFixedString | Qt::MatchCaseSensitive);
  if (indice < 0) return false;
  lista->hide();
  Elegir(indice);
  return true;
}

// Scrolling over a window must not change its values, least of all the one that has just been typed.
void TCombo::wheelEvent(QWheelEvent* evento)
{
  evento->ignore();
}

namespace
{
const QDate SIN_FECHA(1900, 1, 1);  // stands for no date

QString FormatoInterfaz()
{
  const QString s = separador_fecha_interfaz.isEmpty() ? QStringLiteral("/") : separador_fecha_interfaz;
  if (fecha_interfaz_anno_primero) return "yyyy" + s + "MM" + s + "dd";
  if (fecha_interfaz_mes_primero) return "MM" + s + "dd" + s + "yyyy";
  return "dd" + s + "MM" + s + "yyyy";
}
}

// It is typed like any text, and read when the box is left.
TFecha::TFecha(bool puede_faltar, QWidget* padre) : QDateEdit(padre), m_puede_faltar(puede_faltar)
{
  setKeyboardTracking(false);
  // Qt's own way of typing goes from day to month by itself, and drops what it finds too much.
  disconnect(lineEdit(), &QLineEdit::cursorPositionChanged, this, nullptr);
  setDisplayFormat(FormatoInterfaz());
  setCalendarPopup(true);
  setMinimumDate(SIN_FECHA);
  setFocusPolicy(Qt::StrongFocus);
  setSpecialValueText(QStringLiteral(" "));
  const QSignalBlocker silencio(this);
  setDate(m_puede_faltar ? SIN_FECHA : QDate::currentDate());
}

bool TFecha::Hay() const
{
  return date() > SIN_FECHA;
}

void TFecha::Quitar()
{
  const QSignalBlocker silencio(this);
  setDate(SIN_FECHA);
}

QString TFecha::Texto() const
{
  const QDate fecha = lineEdit()->isModified() && SeLee() ? Leida(Escrito()) : date();
  return fecha > SIN_FECHA ? fecha.toString(QStringLiteral("dd/MM/yyyy")) : QString();
}

static QDate guardada(const QString& fecha)
{
  const QDate leida = QDate::fromString(fecha.section(u' ', 0, 0), QStringLiteral("d/M/yyyy"));
  return leida.isValid() && leida > SIN_FECHA ? leida : SIN_FECHA;
}

void TFecha::PonerTexto(const QString& fecha)
{
  const QSignalBlocker silencio(this);
  setDate(guardada(fecha));
}

void TFecha::Cercana(const QString& sigue_a)
{
  m_desde = guardada(sigue_a).addMonths(-1);
}

void TFecha::mousePressEvent(QMouseEvent* evento)
{
  TomarEscrito();
  m_sin_fecha = !Hay() && !isReadOnly();
  if (m_sin_fecha) PonerTexto(propuesta.isEmpty() ? tiempo_sistema_dd_mm_aaaa() : propuesta);
  QDateEdit::mousePressEvent(evento);
  lineEdit()->selectAll();  // beside the text
  if (!calendarWidget() || !calendarWidget()->isVisible()) return SinElegir();
  atender(calendarWidget()->window(), this);
  calendarWidget()->setDateEditEnabled(false);  // it would make another date of 1/5/27
  atender(calendarWidget()->findChild<QAbstractItemView*>(), this);
  connect(calendarWidget()->window(), SIGNAL(hidingCalendar(QDate)), this, SLOT(SinElegir()), Qt::UniqueConnection);
  for (const auto elegida : {&QCalendarWidget::clicked, &QCalendarWidget::activated})
    connect(calendarWidget(), elegida, this, &TFecha::Elegir, Qt::UniqueConnection);
  for (const auto& [boton, icono] :
       {std::pair("qt_calendar_prevmonth", "izquierda"), {"qt_calendar_nextmonth", "derecha"}})
    if (auto* mes = calendarWidget()->findChild<QToolButton*>(boton))
      mes->setIcon(estilo::icono(icono, palette().color(QPalette::HighlightedText)));
}

// An empty box shows where its calendar begins, and is empty again when that closes. A chosen date comes afterwards.
void TFecha::SinElegir()
{
  if (m_sin_fecha) Quitar();
}
void TFecha::Elegir(QDate fecha)
{
  SinElegir();
  setDate(fecha);
  lineEdit()->selectAll();  // what is typed next is another date
}

bool TFecha::eventFilter(QObject* objeto, QEvent* evento)
{
  if (objeto != calendarWidget()->window()) {  // what is typed into the open calendar is meant for the box
    if (evento->type() != QEvent::KeyPress || !escribe(*static_cast<QKeyEvent*>(evento))) return false;
    calendarWidget()->window()->close();
    const auto* tecla = static_cast<QKeyEvent*>(evento);
    QKeyEvent igual(QEvent::KeyPress, tecla->key(), tecla->modifiers(), tecla->text());
    QCoreApplication::sendEvent(this, &igual);
    return true;
  }
  if (evento->type() == QEvent::Hide) {
    mirar_raton(this);
    SinElegir();
    lineEdit()->selectAll();
  }
  if (evento->type() != QEvent::MouseButtonPress) return QDateEdit::eventFilter(objeto, evento);
  return pasar_clic(static_cast<QWidget*>(objeto), this, lineEdit(), *static_cast<QMouseEvent*>(evento));
}

QDate TFecha::Leida(const QString& texto) const
{
  if (texto.trimmed().isEmpty()) return m_puede_faltar || !Hay() ? SIN_FECHA : QDate();
  const QDate antes = Hay() ? date() : QDate::currentDate();
  if (m_pasada) {
    const QDate hace_un_anno = QDate::currentDate().addYears(-1).addDays(1);
    return leer_fecha_escrita(texto, antes, antes < hace_un_anno ? QDate(antes.year(), 1, 1) : hace_un_anno);
  }
  if (m_comienzo && m_comienzo->Hay()) {
    // Next year only soon after it began: 31/5 typed before its 1/5 is this May, and 10/6 to 9/6 a mistake.
    const QDate comienzo = m_comienzo->date(), fin = leer_fecha_escrita(texto, antes, comienzo);
    const bool lejos = fin.year() > QDate::currentDate().year() && fin > comienzo.addMonths(3);
    return lejos ? leer_fecha_escrita(texto, antes, {comienzo.year(), 1, 1}) : fin;
  }
  return leer_fecha_escrita(texto, antes, m_desde.isValid() ? std::max(m_desde, Cerca().addMonths(-10)) : QDate());
}

// 1/6 corrected to 6/1 is near the date that stood there first, as if it had been typed at once.
QDate TFecha::Cerca() const
{
  const QDate fecha = Hay() ? date() : QDate::currentDate();
  return fecha == m_escrita ? m_cerca : fecha;
}

bool TFecha::SeLee() const
{
  const QDate fecha = Leida(Escrito());
  return !lineEdit()->isModified() || (fecha.isValid() && fecha >= minimumDate() && fecha <= maximumDate());
}

QValidator::State TFecha::validate(QString& texto, int&) const
{
  return Leida(texto).isValid() ? QValidator::Acceptable : QValidator::Intermediate;
}

QDateTime TFecha::dateTimeFromText(const QString& texto) const
{
  return {Leida(texto), time()};
}

// A text that is no date stays, for whoever typed it to see, until the window refuses it.
void TFecha::TomarEscrito()
{
  if (!lineEdit()->isModified() || !SeLee()) return;
  const QDate fecha = Leida(Escrito());
  m_cerca = leer_fecha_escrita(Escrito()).isValid() ? fecha : Cerca();
  m_escrita = fecha;
  lineEdit()->setModified(false);
  setDate(fecha);
}

// Qt's own would select the day alone.
void TFecha::focusInEvent(QFocusEvent* evento)
{
  QAbstractSpinBox::focusInEvent(evento);
}

void TFecha::focusOutEvent(QFocusEvent* evento)
{
  const QString escrito = Escrito();
  const bool mal = !SeLee(), elegido = SeReemplaza(*lineEdit());
  const QSignalBlocker silencio(this), silencio_linea(lineEdit());
  QDateEdit::focusOutEvent(evento);
  if (!mal) return;
  lineEdit()->setText(escrito);
  lineEdit()->setModified(true);
  if (elegido && evento->reason() == Qt::ActiveWindowFocusReason) lineEdit()->selectAll();  // behind its refusal
}

// Qt's own would put back the date of before.
void TFecha::hideEvent(QHideEvent* evento)
{
  QWidget::hideEvent(evento);
}

// By days, months or years, as the cursor stands.
void TFecha::Mover(int pasos)
{
  TomarEscrito();
  if (!Hay() || isReadOnly() || !SeLee()) return;
  const int sitio = lineEdit()->hasSelectedText() ? lineEdit()->selectionStart() : lineEdit()->cursorPosition();
  const QChar parte = displayFormat().at(std::min(sitio, int(displayFormat().size()) - 1));
  setDate(parte == u'y' ? date().addYears(pasos) : parte == u'M' ? date().addMonths(pasos) : date().addDays(pasos));
  lineEdit()->setCursorPosition(sitio);
}

void TFecha::keyPressEvent(QKeyEvent* evento)
{
  switch (evento->key()) {
    case Qt::Key_Up:
      return Mover(1);
    case Qt::Key_Down:
      return Mover(-1);
    case Qt::Key_PageUp:
      return Mover(10);
    case Qt::Key_PageDown:
      return Mover(-10);
    case Qt::Key_Return:
    case Qt::Key_Enter:
      return evento->ignore();  // its window takes what was written
    default:
      QAbstractSpinBox::keyPressEvent(evento);
  }
}

void TFecha::wheelEvent(QWheelEvent* evento)
{
  evento->ignore();
}

// Tab goes to the next control, as everywhere; arrows lead from day to month.
bool TFecha::focusNextPrevChild(bool siguiente)
{
  return QWidget::focusNextPrevChild(siguiente);
}

TEnlace::TEnlace(const QString& rotulo, QWidget* padre) : QToolButton(padre)
{
  setText(rotulo);
  setAutoRaise(true);
  setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
  setCursor(Qt::PointingHandCursor);
  setFocusPolicy(Qt::TabFocus);
  setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

// Enter opens the link that has the focus, not the window's main button.
void TEnlace::keyPressEvent(QKeyEvent* evento)
{
  if (evento->key() != Qt::Key_Return && evento->key() != Qt::Key_Enter) return QToolButton::keyPressEvent(evento);
  if (!evento->isAutoRepeat()) click();
}
