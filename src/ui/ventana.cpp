#include "ui/ventana.h"

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/lista.h"
#include "ui/mensajes.h"
#include "ui/operacion.h"

std::function<bool(TVentana&)> TVentana::al_mostrar_modal;

namespace
{
QString sin_tecla(QString texto)
{
  texto.replace(QLatin1String("&&"), QLatin1String("\x01"));
  texto.remove(u'&');
  return texto.replace(u'\x01', u'&');
}

// A new caption keeps the Alt letter of the one before, where it has it.
QString con_tecla_de(const QString& antes, const QString& texto)
{
  static const QRegularExpression tecla(QStringLiteral("&(\\w)"));
  const auto hallada = tecla.match(antes);
  const qsizetype i = hallada.hasMatch() ? texto.indexOf(hallada.captured(1), 0, Qt::CaseInsensitive) : -1;
  return i < 0 || texto.contains(u'&') ? texto : texto.left(i) + u'&' + texto.mid(i);
}

// Tab leads from the last box to the button that the window is for, not to what throws the work away. Links wait until
// then: a blank pressed behind a street would open its map.
enum tturno { CAJAS, PRINCIPAL, ENLACES, BOTONES, CERRAR };

tturno turno(const QWidget* control, const QWidget* hoja)
{
  const QString nombre = control->objectName();
  if (control->property("principal").toBool()) return PRINCIPAL;
  if (qobject_cast<const TEnlace*>(control)) return ENLACES;
  if (nombre == QLatin1String("ButtonCancelar") || nombre == QLatin1String("ButtonCerrar")) return CERRAR;
  return hoja->isAncestorOf(control) ? CAJAS : BOTONES;
}

// The controls of a layout in the order of reading.
void en_orden(const QLayout* capa, QList<QWidget*>& controles);

void en_orden(QWidget* control, QList<QWidget*>& controles)
{
  if (control->focusPolicy() & Qt::TabFocus || qobject_cast<QRadioButton*>(control)) controles << control;
  if (auto* pestanas = qobject_cast<QTabWidget*>(control)) {
    controles << pestanas->tabBar();
    for (int i = 0; i < pestanas->count(); i++) en_orden(pestanas->widget(i), controles);
  } else if (auto* area = qobject_cast<QScrollArea*>(control)) {
    if (area->widget()) en_orden(area->widget(), controles);
  } else if (control->layout())
    en_orden(control->layout(), controles);
}

void en_orden(const QLayout* capa, QList<QWidget*>& controles)
{
  for (int i = 0; i < capa->count(); i++) {
    QLayoutItem* item = capa->itemAt(i);
    if (item->widget()) en_orden(item->widget(), controles);
    if (item->layout()) en_orden(item->layout(), controles);
  }
}

// The window that a new one is put over. While windows change, none may be active for a moment.
QWidget* ventana_delante()
{
  if (QWidget* activa = QApplication::activeWindow()) return activa;
  if (QWidget* modal = QApplication::activeModalWidget()) return modal;
  for (QWidget* ventana : QApplication::topLevelWidgets())
    if (ventana->isVisible() && ventana->windowType() == Qt::Window) return ventana;
  return nullptr;
}

// Where a box is typed into; its text is "modified" from the first key until the code sets another.
QLineEdit* linea_de(QObject* control)
{
  if (auto* combo = qobject_cast<QComboBox*>(control)) return combo->lineEdit();
  return qobject_cast<QLineEdit*>(control);
}

// Where a click leads to. A date is typed into as well, but reads itself.
QLineEdit* linea_pulsada(QObject* control)
{
  auto* fecha = qobject_cast<TFecha*>(control);
  return fecha ? fecha->lineEdit() : linea_de(control);
}

// The first one of a window or page that can be typed into.
QWidget* primera_caja(QWidget* sitio)
{
  QList<QWidget*> controles;
  en_orden(sitio, controles);
  const auto sirve = [sitio](QWidget* control) {
    const QLineEdit* linea = linea_de(control);
    return linea && !linea->isReadOnly() && control->isEnabledTo(sitio) && control->isVisibleTo(sitio);
  };
  const auto caja = std::ranges::find_if(controles, sirve);
  return caja == controles.end() ? nullptr : *caja;
}

// Nothing, or a word such as "<General>" from its list; "<General>5" is neither that nor a number.
bool sin_numero(const QLineEdit* linea)
{
  const QString texto = linea->text();
  const auto* combo = qobject_cast<const QComboBox*>(linea->parent());
  return texto.trimmed().isEmpty() || (texto.startsWith(u'<') && (!combo || combo->findText(texto) >= 0));
}

// A copied cell or line brings its line end along. A box of one line shows none, and what is stored with one is another
// code or name: nobody would find "ACME" again.
void en_una_linea(QLineEdit* linea)
{
  static const QRegularExpression saltos(QStringLiteral("[\\x00-\\x1f\\x{2028}\\x{2029}]+"));
  QString texto = linea->text();
  if (!texto.contains(saltos)) return;
  const qsizetype detras = texto.size() - linea->cursorPosition();
  texto = texto.replace(saltos, QStringLiteral(" ")).trimmed();
  linea->setText(texto);
  linea->setCursorPosition(int(std::max(texto.size() - detras, qsizetype(0))));
  linea->setModified(true);
}

// A number, a size, inks, a time: no name, in which a letter is corrected.
bool es_cifra(const QString& texto)
{
  static const QRegularExpression cifra(QStringLiteral("\\d")), palabra(QStringLiteral("\\p{L}{2}"));
  return texto.contains(cifra) && !texto.contains(palabra);
}

// Where somebody begins to type: behind a name, which is not replaced by the first key; a figure is made anew.
void empezar(QLineEdit* linea)
{
  es_cifra(linea->text()) ? linea->selectAll() : linea->end(false);
}

// Layouts within layouts, and within panels, still remember the texts of before.
void medir_de_nuevo(QWidget* hoja)
{
  for (QLayout* interior : hoja->findChildren<QLayout*>()) interior->invalidate();
  hoja->layout()->activate();
}

// Of what a box does not take.
QString motivo_sin_numero(const QString& texto)
{
  if (const QString lecturas = DosLecturas(texto); !lecturas.isEmpty()) return lecturas;
  if (!leer_numero_escrito(texto).valido) return St(1012);
  if (texto.contains(u'%')) return "Please enter a number without a percent sign in this field.";
  if (leer_numero_escrito(texto, tnumero::CUENTA).valido) return "Please enter a whole number in this field.";
  return "Please enter a number without a thousands separator in this field.";
}

QRect sitio_de_pantalla(const QWidget* ventana)
{
  // Without a display, windows are measured by the smallest screen that they must fit.
  if (QGuiApplication::platformName() == QLatin1String("offscreen")) return QRect(0, 0, 1280, 720);
  const QWidget* activa = QApplication::activeWindow();
  const QScreen* pantalla = activa ? activa->screen() : ventana->screen();
  return pantalla ? pantalla->availableGeometry() : QRect(0, 0, 1280, 720);
}
}

TVentana::TVentana(const QString& nombre, const QString& rotulo, QWidget* padre) : QDialog(padre)
{
  setObjectName(nombre);
  setWindowTitle(rotulo);
  setWindowFlags((windowFlags() | Qt::WindowMinMaxButtonsHint) & ~Qt::WindowContextHelpButtonHint);
}

void TVentana::Componer(const ui::Pieza& contenido, std::initializer_list<ui::Pieza> botones)
{
  auto* raiz = new QVBoxLayout(this);
  raiz->setContentsMargins(0, 0, 0, 0);
  raiz->setSpacing(0);

  QWidget* hoja = ui::Panel(QString(), contenido);
  hoja->layout()->setContentsMargins(estilo::paso(5), estilo::paso(4), estilo::paso(5), estilo::paso(4));
  m_marco = new QScrollArea;
  m_marco->setFrameShape(QFrame::NoFrame);
  m_marco->setWidgetResizable(true);
  m_marco->setFocusPolicy(Qt::NoFocus);
  m_marco->setWidget(hoja);
  m_marco->viewport()->setAutoFillBackground(false);
  hoja->setAutoFillBackground(false);
  raiz->addWidget(m_marco, 1);

  if (botones.size()) {
    ui::Fila fila;
    const bool con_relleno =
        std::any_of(botones.begin(), botones.end(), [](const ui::Pieza& p) { return p.m_hueco < 0; });
    if (!con_relleno) fila.Anadir(ui::Relleno());
    for (const ui::Pieza& boton : botones) fila.Anadir(boton);
    fila.capa()->setContentsMargins(estilo::paso(5), estilo::paso(3), estilo::paso(5), estilo::paso(3));
    raiz->addWidget(ui::Linea());
    raiz->addLayout(fila.capa());
  }
  Reconocer(this);
  PonerOrdenTabulador();
  PonerTeclas();
}

// Options with the same parent exclude each other, and Tab stops at the chosen one. Left to themselves they would count
// those of inner groups as well, and take them out of its way.
static void agrupar(QRadioButton* opcion)
{
  if (opcion->group()) return;
  QWidget* sitio = opcion->parentWidget();
  auto* grupo = sitio->findChild<QButtonGroup*>(QString(), Qt::FindDirectChildrenOnly);
  if (!grupo) {
    grupo = new QButtonGroup(sitio);
    QObject::connect(grupo, &QButtonGroup::buttonToggled, grupo, [grupo] {
      const QAbstractButton* elegida = grupo->checkedButton();
      for (QAbstractButton* una : grupo->buttons())
        una->setFocusPolicy(!elegida || una == elegida ? Qt::StrongFocus : Qt::ClickFocus);
    });
  }
  grupo->addButton(opcion);
}

void TVentana::Reconocer(QWidget* contenedor)
{
  for (auto* opcion : contenedor->findChildren<QRadioButton*>()) agrupar(opcion);
  for (QWidget* control : contenedor->findChildren<QWidget*>()) {
    if (control->objectName().isEmpty() || control->objectName().startsWith(QLatin1String("qt_"))) continue;
    if (m_controles.value(control->objectName()) == control) continue;
    m_controles.insert(control->objectName(), control);
    Escuchar(control);
  }
}

// Only signals that the user causes; dates and texts of several lines are silenced by PonerTexto instead.
void TVentana::Escuchar(QWidget* control)
{
  const auto cambiado = [this, control] { CambiadoPorUsuario(control); };
  if (auto* combo = qobject_cast<QComboBox*>(control)) {
    connect(combo, &QComboBox::activated, this, [this, control] {
      CambiadoPorUsuario(control);
      Elegido(control);
    });
    EscucharLinea(combo);
  } else if (auto* edit = qobject_cast<QLineEdit*>(control))
    connect(edit, &QLineEdit::textEdited, this, [this, edit] { Editado(edit, edit); });
  else if (auto* memo = qobject_cast<QPlainTextEdit*>(control))
    connect(memo, &QPlainTextEdit::textChanged, this, cambiado);
  else if (auto* fecha = qobject_cast<TFecha*>(control)) {
    connect(fecha, &TFecha::dateTimeChanged, this, cambiado);
    fecha->lineEdit()->installEventFilter(this);
  } else if (auto* boton = qobject_cast<QAbstractButton*>(control); boton && boton->isCheckable())
    connect(boton, &QAbstractButton::clicked, this, cambiado);
  // Who clicks on a page goes on there, also from a box above the pages: his number belonged to none of them.
  if (auto* paginas = qobject_cast<QTabWidget*>(control))
    connect(paginas, &QTabWidget::currentChanged, this, [this, paginas] {
      const QWidget* foco = focusWidget();                                           // Qt may have led it to a link
      const bool dentro = paginas->isAncestorOf(foco) && foco != paginas->tabBar();  // there, arrow keys turn pages
      if (dentro ? !qobject_cast<const TEnlace*>(foco) : QApplication::mouseButtons() == Qt::NoButton) return;
      if (QWidget* caja = primera_caja(paginas->currentWidget())) caja->setFocus(Qt::OtherFocusReason);
    });
  if (auto* boton = qobject_cast<QAbstractButton*>(control))
    connect(boton, &QAbstractButton::pressed, this, &TVentana::TomarEscrito);
  control->installEventFilter(this);
}

void TVentana::EscucharLinea(QComboBox* combo)
{
  if (!combo->lineEdit()) return;
  connect(combo->lineEdit(), &QLineEdit::textEdited, this, [this, combo] { Editado(combo->lineEdit(), combo); });
  combo->lineEdit()->installEventFilter(this);
}

void TVentana::Editado(QLineEdit* linea, QWidget* control)
{
  m_pulsada = nullptr;  // a click into what is being typed only places the cursor
  en_una_linea(linea);
  CambiadoPorUsuario(control);
}

void TVentana::CambiadoPorUsuario(QWidget* control)
{
  // A choice may rebuild the window's rules while they run: work on a copy.
  const auto acciones = m_al_cambiar.values(control->objectName());
  for (auto accion = acciones.crbegin(); accion != acciones.crend(); ++accion) (*accion)();
  AplicarReglas();
}

void TVentana::Elegido(QWidget* control)
{
  const auto acciones = m_al_elegir.values(control->objectName());
  const QString texto = acciones.isEmpty() ? QString() : Texto(control->objectName());
  if (acciones.isEmpty() || misma_clave(texto, control->property(TEXTO_SABIDO).toString())) return;
  control->setProperty(TEXTO_SABIDO, texto);
  for (auto accion = acciones.crbegin(); accion != acciones.crend(); ++accion) (*accion)();
  AplicarReglas();
}

void TVentana::TomarEscrito()
{
  for (TFecha* fecha : findChildren<TFecha*>()) fecha->TomarEscrito();
  // 750 and Enter, then 1000, with or without a click: the other quantity. What cannot be read is to be corrected.
  if (QLineEdit* linea = linea_pulsada(focusWidget())) {
    linea->selectAll();
    m_pulsada = SeLee(focusWidget()->objectName()) ? linea : nullptr;
  }
  for (const QString& nombre : m_al_elegir.uniqueKeys()) Elegido(Buscar(nombre));
}

// Whoever comes to a list with the keyboard stands on a row: that row is what the window's buttons are about.
static void elegir_fila(TLista* lista, Qt::FocusReason motivo)
{
  const bool con_raton = motivo == Qt::MouseFocusReason || motivo == Qt::PopupFocusReason;
  if (con_raton || lista->selectionMode() == QAbstractItemView::NoSelection || lista->Seleccionada() >= 0) return;
  if (lista->Filas()) lista->Seleccionar(std::max(0, lista->currentIndex().row()));
}

// A click into a number, or into a word such as "<General>", is made to type another: beside the old one, a "5" would
// make 50 of 0. The next click goes to the place that it points at.
void TVentana::Pulsada(QLineEdit* linea)
{
  const bool entra = std::exchange(m_pulsada, nullptr) == linea;
  const QString texto = linea->text();
  // A blank stands where there is no date; a box of one letter would take no second one.
  const bool entera = texto.trimmed().isEmpty() || texto.startsWith(u'<') || linea->maxLength() == 1;
  if (!linea->hasSelectedText() && (entera || (entra && es_cifra(texto)))) linea->selectAll();
}

// Another page focuses its first box, or the one that was left there, without a click or Tab, and so does the code. The
// box is as after Tab: what is typed replaces. A look into its list ends in the same way, also by a click into the box.
void TVentana::Entrada(QObject* control, Qt::FocusReason motivo)
{
  QLineEdit* linea = linea_pulsada(control);
  if (!linea) return;
  if (motivo == Qt::OtherFocusReason) linea->selectAll();
  const bool tras_lista = motivo == Qt::PopupFocusReason && control != linea;
  const bool entra = motivo != Qt::PopupFocusReason && motivo != Qt::ActiveWindowFocusReason;
  if (entra || tras_lista) m_pulsada = linea;
}

bool TVentana::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::FocusIn) {
    const Qt::FocusReason motivo = static_cast<QFocusEvent*>(evento)->reason();
    Entrada(objeto, motivo);
    if (auto* lista = qobject_cast<TLista*>(objeto)) elegir_fila(lista, motivo);
  }
  const bool clic =
      evento->type() == QEvent::MouseButtonRelease && static_cast<QMouseEvent*>(evento)->button() == Qt::LeftButton;
  if (clic || evento->type() == QEvent::ContextMenu)  // what is pasted by its menu replaces, too
    if (auto* linea = qobject_cast<QLineEdit*>(objeto)) Pulsada(linea);
  if (evento->type() == QEvent::KeyPress) {
    const auto* pulsada = static_cast<QKeyEvent*>(evento);
    // Alt and a letter that stands for no control at the moment is no text.
    if ((pulsada->modifiers() & ~Qt::ShiftModifier) == Qt::AltModifier && !pulsada->text().isEmpty() &&
        pulsada->text().front().isPrint())
      return true;
    const int tecla = pulsada->key();
    // Whoever types or moves about in the box corrects what is there, not he who looks at another window with Alt+Tab.
    if (!pulsada->text().isEmpty() || (tecla >= Qt::Key_Home && tecla <= Qt::Key_PageDown)) m_pulsada = nullptr;
    if (tecla == Qt::Key_Return || tecla == Qt::Key_Enter) TomarEscrito();  // before it asks whether OK may be pressed
  }
  if (evento->type() == QEvent::FocusOut && static_cast<QFocusEvent*>(evento)->reason() != Qt::PopupFocusReason) {
    QObject* control = qobject_cast<QComboBox*>(objeto->parent()) ? objeto->parent() : objeto;
    MostrarLeido(control);
    if (auto* fecha = qobject_cast<TFecha*>(objeto)) fecha->TomarEscrito();
    // Behind another window, such as a question about this very box, it has not been left. A click on OK may open that
    // question first.
    const bool sigue = static_cast<QFocusEvent*>(evento)->reason() == Qt::ActiveWindowFocusReason;
    if (!sigue && isVisible()) Elegido(static_cast<QWidget*>(control));
    if (QLineEdit* linea = linea_de(control); linea && !sigue)
      linea->setCursorPosition(0);  // a long name: its beginning
    const auto acciones = m_al_salir.values(control->objectName());
    if (!sigue && !acciones.isEmpty())
      AlQuedarDelante(this, [this, acciones] {
        if (!isVisible()) return;  // closed meanwhile: its record may be on its way to the table
        for (auto accion = acciones.crbegin(); accion != acciones.crend(); ++accion) (*accion)();
        AplicarReglas();
      });
  }
  return QDialog::eventFilter(objeto, evento);
}

QWidget* TVentana::Buscar(const QString& nombre, bool trazar) const
{
  if (const auto hallado = m_controles.constFind(nombre); hallado != m_controles.cend() && *hallado) return *hallado;
  if (auto* control = findChild<QWidget*>(nombre)) {
    m_controles.insert(nombre, control);
    return control;
  }
  if (trazar) d_track("Eve control " + objectName() + "." + nombre);
  return nullptr;
}

QString TVentana::Texto(const QString& nombre) const
{
  QWidget* control = Buscar(nombre);
  if (const auto escrito = Escrito(nombre, linea_de(control)); escrito.valido) return escrito.texto;
  if (auto* combo = qobject_cast<QComboBox*>(control)) return combo->currentText();
  if (auto* edit = qobject_cast<QLineEdit*>(control)) return edit->text();
  if (auto* memo = qobject_cast<QPlainTextEdit*>(control)) return memo->toPlainText();
  if (auto* fecha = qobject_cast<TFecha*>(control)) return fecha->Texto();
  if (auto* grupo = qobject_cast<QGroupBox*>(control)) return sin_tecla(grupo->title());
  if (auto* etiqueta = qobject_cast<QLabel*>(control))
    return etiqueta->buddy() ? sin_tecla(etiqueta->text()) : etiqueta->text();
  if (auto* boton = qobject_cast<QAbstractButton*>(control))
    return boton->isCheckable() ? booleanaSN(boton->isChecked()) : sin_tecla(boton->text());
  return {};
}

void TVentana::PonerTexto(const QString& nombre, const QString& texto)
{
  QWidget* control = Buscar(nombre);
  const QSignalBlocker silencio(control);
  if (auto* combo = qobject_cast<TCombo*>(control))
    combo->PonerTexto(texto);
  else if (auto* edit = qobject_cast<QLineEdit*>(control)) {
    const bool elegido = SeReemplaza(*edit);
    edit->setText(texto);
    edit->setCursorPosition(0);
    if (elegido) edit->selectAll();
    edit->setProperty(TEXTO_SABIDO, texto);
  } else if (auto* memo = qobject_cast<QPlainTextEdit*>(control))
    memo->setPlainText(texto);
  else if (auto* fecha = qobject_cast<TFecha*>(control))
    fecha->PonerTexto(texto);
  else if (auto* grupo = qobject_cast<QGroupBox*>(control))
    grupo->setTitle(texto);
  else if (auto* etiqueta = qobject_cast<QLabel*>(control))
    etiqueta->setText(etiqueta->buddy() ? con_tecla_de(etiqueta->text(), texto) : texto);
  else if (auto* boton = qobject_cast<QAbstractButton*>(control)) {
    if (!boton->isCheckable()) return PonerRotulo(nombre, texto);
    // The marked one of several radio buttons lets itself be cleared only while they do not exclude each other.
    const bool si = SiNo_a_boolean(texto);
    QButtonGroup* opciones = boton->group();
    if (opciones) opciones->setExclusive(si);
    boton->setChecked(si);
    if (opciones) opciones->setExclusive(true);
  }
}

void TVentana::PonerRotulo(const QString& nombre, const QString& texto)
{
  if (auto* boton = Control<QAbstractButton>(nombre)) boton->setText(con_tecla_de(boton->text(), texto));
}

bool TVentana::Marcado(const QString& nombre) const
{
  const auto* boton = Control<QAbstractButton>(nombre);
  return boton && boton->isChecked();
}

void TVentana::Marcar(const QString& nombre, bool si)
{
  if (auto* boton = Control<QAbstractButton>(nombre)) boton->setChecked(si);
}

void TVentana::PonerElementos(const QString& nombre, const QStringList& elementos)
{
  if (TCombo* combo = ElCombo(nombre)) combo->PonerElementos(elementos);
}

void TVentana::PermitirEscribir(const QString& nombre, bool si)
{
  TCombo* combo = ElCombo(nombre);
  if (!combo || combo->isEditable() == si) return;
  combo->PermitirEscribir(si);
  EscucharLinea(combo);
}

void TVentana::Habilitar(const QString& nombre, bool si)
{
  QWidget* control = Buscar(nombre);
  if (!control) return;
  // What a list's button has done may disable it: the keyboard goes back to the list, not to whatever comes next.
  if (!si && focusWidget() == control && qobject_cast<QPushButton*>(control))
    if (QWidget* lista = Buscar("ListView", false); lista && lista->isVisible()) lista->setFocus(Qt::PopupFocusReason);
  control->setEnabled(si);
}

void TVentana::Mostrar(const QString& nombre, bool si)
{
  QWidget* control = Buscar(nombre);
  if (!control) return;
  // A page of a tab widget is hidden with its tab.
  for (QWidget* padre = control->parentWidget(); padre; padre = padre->parentWidget())
    if (auto* pestanas = qobject_cast<QTabWidget*>(padre)) {
      if (const int i = pestanas->indexOf(control); i >= 0) return pestanas->setTabVisible(i, si);
      break;
    }
  control->setVisible(si);
}

bool TVentana::Visible(const QString& nombre) const
{
  const QWidget* control = Buscar(nombre);
  for (const QWidget* w = control; w && w != this; w = w->parentWidget()) {
    const auto* pestanas = w->parentWidget() ? qobject_cast<QTabWidget*>(w->parentWidget()->parentWidget()) : nullptr;
    if (const int i = pestanas ? pestanas->indexOf(const_cast<QWidget*>(w)) : -1; i >= 0) {
      if (!pestanas->isTabVisible(i)) return false;
    } else if (w->isHidden() && w->testAttribute(Qt::WA_WState_ExplicitShowHide))
      return false;
  }
  return control != nullptr;
}

void TVentana::Foco(const QString& nombre)
{
  QWidget* control = Buscar(nombre);
  for (QWidget* w = control; w && w != this; w = w->parentWidget())
    if (auto* pestanas = w->parentWidget() ? qobject_cast<QTabWidget*>(w->parentWidget()->parentWidget()) : nullptr;
        pestanas && pestanas->indexOf(w) >= 0)
      pestanas->setCurrentWidget(w);
  PonerFoco(control);
  if (control && m_marco) m_marco->ensureWidgetVisible(control);
}

void TVentana::EmpezarAEscribir()
{
  QWidget* caja = primera_caja(this);
  if (!caja) return;
  caja->setFocus(Qt::OtherFocusReason);
  m_empezada = linea_de(caja);
  empezar(m_empezada);
  if (m_marco) m_marco->ensureWidgetVisible(caja);
}

// A dialog that appears selects the whole text of its box: the first key would replace it.
void TVentana::setVisible(bool si)
{
  QDialog::setVisible(si);
  if (si) m_pulsada = linea_pulsada(focusWidget());  // a click into the box that a window begins in is the first one
  if (const QPointer<QLineEdit> linea = std::exchange(m_empezada, nullptr)) return empezar(linea);
  // A window that chooses no box begins in its first one; there, a 9 typed at once would make 91 of 1.
  if (si && isModal() && !focusWidget() && focusNextPrevChild(true))
    if (QLineEdit* linea = m_pulsada = linea_de(focusWidget())) empezar(linea);
}

QLabel* TVentana::EtiquetaDe(const QString& nombre) const
{
  const QWidget* control = Buscar(nombre);
  for (QLabel* etiqueta : findChildren<QLabel*>())
    if (control && etiqueta->buddy() == control) return etiqueta;
  return nullptr;
}

void TVentana::TomaNumero(const QString& nombre, tnumero tipo)
{
  if (linea_de(Buscar(nombre))) m_numeros.insert(nombre, tipo);
}

void TVentana::TomaRetencion(const QString& nombre)
{
  m_retenciones.insert(nombre);
}

double TVentana::Numero(const QString& nombre) const
{
  return textoan(Texto(nombre));
}

// Only what the user has typed: texts set by the code are stored ones, and read as such.
TNumeroEscrito TVentana::Escrito(const QString& nombre, const QLineEdit* linea) const
{
  const auto tipo = m_numeros.constFind(nombre);
  if (tipo == m_numeros.cend() || !linea || !linea->isModified() || sin_numero(linea)) return {};
  const TNumeroEscrito leido = leer_numero_escrito(linea->text(), *tipo);
  return m_retenciones.contains(nombre) && leido.valor > 0 ? TNumeroEscrito() : leido;
}

void TVentana::MostrarLeido(QObject* control)
{
  QLineEdit* linea = linea_de(control);
  if (!linea) return;
  const auto escrito = Escrito(control->objectName(), linea);
  if (!escrito.valido) return;
  const QSignalBlocker silencio(control), silencio_linea(linea);
  const bool elegido = SeReemplaza(*linea);
  linea->setText(escrito.texto);
  if (elegido) linea->selectAll();
}

bool TVentana::SeLee(const QString& nombre) const
{
  if (const auto* fecha = Control<TFecha>(nombre)) return fecha->SeLee();
  const QLineEdit* linea = linea_de(Buscar(nombre));
  return !linea || !linea->isModified() || !m_numeros.contains(nombre) || sin_numero(linea) ||
         Escrito(nombre, linea).valido;
}

bool TVentana::ComprobarNumero(const QString& nombre)
{
  if (SeLee(nombre)) {
    MostrarLeido(Buscar(nombre));
    return true;
  }
  const QString texto = Texto(nombre);
  if (const auto leido = leer_numero_escrito(texto, m_numeros.value(nombre));
      m_retenciones.contains(nombre) && leido.valido)
    return Rechazar(nombre, QStringLiteral("A withholding is deducted: enter -%1.").arg(leido.texto));
  return Rechazar(nombre, texto + ": " + motivo_sin_numero(texto));
}

bool TVentana::ComprobarEscrito()
{
  for (TFecha* fecha : findChildren<TFecha*>()) {
    const QString nombre = fecha->objectName(), escrito = fecha->Escrito().trimmed();
    if (fecha->SeLee() || !fecha->isEnabled() || m_controles.value(nombre) != fecha || !Visible(nombre)) continue;
    fecha->selectAll();
    return Rechazar(nombre,
                    escrito.isEmpty() ? "Please enter a date in this field." : escrito + ": There is no such date.");
  }
  const auto nombres = m_numeros.keys();
  return ComprobarLetras() && std::all_of(nombres.begin(), nombres.end(), [this](const QString& nombre) {
           return !Visible(nombre) || !Control(nombre)->isEnabled() || ComprobarNumero(nombre);
         });
}

// A letter that the files cannot hold would come back as "?".
bool TVentana::ComprobarLetras()
{
  for (const QWidget* control : findChildren<QWidget*>()) {
    const QString nombre = control->objectName();
    const QLineEdit* linea = linea_de(const_cast<QWidget*>(control));
    const auto* memo = qobject_cast<const QPlainTextEdit*>(control);
    if ((!linea && !memo) || m_controles.value(nombre) != control || !control->isEnabled() || !Visible(nombre))
      continue;
    const QString letra = LetraSinSitio(linea ? linea->text() : memo->toPlainText());
    if (!letra.isEmpty())
      return Rechazar(nombre,
                      QStringLiteral("The letter \"%1\" cannot be stored. Please write it another way.").arg(letra));
  }
  return true;
}

bool TVentana::Rechazar(const QString& nombre, const QString& motivo)
{
  Foco(nombre);
  m_pulsada = nullptr;  // to be corrected: a click goes to its place
  h_mensaje_key(motivo);
  return false;
}

void TVentana::accept()
{
  if (ComprobarEscrito()) QDialog::accept();
}

bool TVentana::SeguirTrabajando(const QString& pregunta)
{
  return h_pregunta("Close", windowTitle(),
                    pregunta.isEmpty()
                        ? "Your changes are not saved yet. Do you want to go on with them? If not, they are lost."
                        : pregunta);
}

void TVentana::AlCambiar(const QString& nombre, std::function<void()> accion)
{
  if (Buscar(nombre)) m_al_cambiar.insert(nombre, std::move(accion));
}

void TVentana::AlSalir(const QString& nombre, std::function<void()> accion)
{
  if (Buscar(nombre)) m_al_salir.insert(nombre, std::move(accion));
}

void TVentana::AlElegir(const QString& nombre, std::function<void()> accion)
{
  if (Buscar(nombre)) m_al_elegir.insert(nombre, std::move(accion));
}

void TVentana::AlPulsar(const QString& nombre, std::function<void()> accion)
{
  if (auto* boton = Control<QAbstractButton>(nombre))
    connect(boton, &QAbstractButton::clicked, this, std::move(accion));
}

void TVentana::Tecla(const QKeySequence& tecla, std::function<void()> accion)
{
  connect(new QShortcut(tecla, this), &QShortcut::activated, this, [this, accion] {
    TomarEscrito();
    accion();
  });
}

void TVentana::MostrarSi(const QString& nombre, std::function<bool()> regla)
{
  m_reglas.append({nombre, std::move(regla), TRegla::MOSTRAR});
}

void TVentana::HabilitarSi(const QString& nombre, std::function<bool()> regla)
{
  m_reglas.append({nombre, std::move(regla), TRegla::HABILITAR});
}

void TVentana::UsarSi(const QString& nombre, std::function<bool()> regla)
{
  m_reglas.append({nombre, std::move(regla), TRegla::USAR});
}

void TVentana::AplicarReglas()
{
  for (const TRegla& regla : m_reglas) {
    const bool si = regla.regla();
    if (regla.efecto == TRegla::MOSTRAR)
      Mostrar(regla.nombre, si);
    else
      Habilitar(regla.nombre, si);
    if (regla.efecto == TRegla::USAR && !si) PonerTexto(regla.nombre, {});
  }
  CrecerSiHaceFalta();
}

// What has just been shown may need more room than the window was opened with.
void TVentana::CrecerSiHaceFalta()
{
  if (!isVisible() || !m_marco || isMaximized()) return;
  m_marco->widget()->layout()->activate();
  const QSize necesario = m_marco->widget()->minimumSizeHint(), hay = m_marco->viewport()->size();
  if (necesario.width() > hay.width() || necesario.height() > hay.height()) Medir(size().expandedTo(sizeHint()));
}

void TVentana::Medir(const QSize& medida)
{
  setGeometry(QRect(Lugar(this).topLeft(), medida));
}

// Until the window manager has placed a new window, Qt reports it at 0, 0: the place that it asked for counts then.
QRect TVentana::Lugar(const QWidget* ventana)
{
  const auto* nuestra = qobject_cast<const TVentana*>(ventana);
  const QRect dicho = ventana->geometry();
  if (!nuestra || !nuestra->m_pedido || ventana->isMaximized() || !dicho.topLeft().isNull()) return dicho;
  return {*nuestra->m_pedido, dicho.size()};
}

bool TVentana::MostrarModal()
{
  if (ProcesandoMensajes()) {
    d_track("Eve modal " + objectName());
    return false;
  }
  // Who is asked or told something is not waiting any more.
  if (FormMessageEspere) FormMessageEspere->close();
  if (QApplication::overrideCursor()) CursorNormal();
  setResult(Rejected);
  setWindowModality(Qt::ApplicationModal);
  if (maximizada) setWindowState(Qt::WindowMaximized);
  FormShow();
  AplicarReglas();
  bool aceptada;
  if (al_mostrar_modal) {
    aceptada = al_mostrar_modal(*this);
    hide();
  } else {
    const QPointer<QWidget> debajo = ventana_delante();
    PonerDelante();
    aceptada = exec() == Accepted;
    // Where a question and its window close together, the window manager may leave the keyboard to nobody.
    if (debajo && debajo->isVisible() && qApp->applicationState() == Qt::ApplicationActive) debajo->activateWindow();
  }
  FormClose();
  return aceptada;
}

void TVentana::PonerDelante()
{
  constexpr int RETIRADA = 3000;  // milliseconds, on a busy machine
  if (isVisible()) return;
  // A window manager that is still taking the window away loses the request to show it again. To it, this is another.
  if (m_escondida.isValid() && m_escondida.elapsed() < RETIRADA) destroy();
  QWidget* delante = ventana_delante();
  if (!delante || delante == this) return;
  winId();  // the window must exist to be put over the one in front
  if (windowHandle() && delante->windowHandle()) windowHandle()->setTransientParent(delante->windowHandle());
}

void TVentana::hideEvent(QHideEvent* evento)
{
  if (!evento->spontaneous()) m_escondida.start();
  QDialog::hideEvent(evento);
}

QSize TVentana::sizeHint() const
{
  if (!m_marco || !m_marco->widget() || !layout()) return QDialog::sizeHint();
  const QWidget* hoja = m_marco->widget();
  QSize s = hoja->sizeHint();
  if (hoja->layout()->hasHeightForWidth()) s.setHeight(std::max(hoja->layout()->totalHeightForWidth(s.width()), 0));
  for (int i = 1; i < layout()->count(); i++) {
    s.rheight() += layout()->itemAt(i)->sizeHint().height();
    s.setWidth(std::max(s.width(), layout()->itemAt(i)->sizeHint().width()));
  }
  s += QSize(1, 1);                                                    // a scaled screen may round that much away
  return s.boundedTo(sitio_de_pantalla(this).size() - QSize(16, 40));  // room for the window's own frame
}

void TVentana::AjustarAlContenido()
{
  m_ajustada = false;
  for (QLabel* texto : findChildren<QLabel*>())
    if (texto->ensurePolished(); texto->wordWrap() && texto->minimumWidth() == texto->maximumWidth()) {
      texto->setMinimumHeight(0);  // a label never asks for less than its minimum
      if (!texto->text().isEmpty()) texto->setMinimumHeight(texto->heightForWidth(texto->minimumWidth()));
    }
  if (m_marco) medir_de_nuevo(m_marco->widget());
  setAttribute(Qt::WA_Resized, false);
  if (isVisible()) Medir(sizeHint());
}

void TVentana::showEvent(QShowEvent* evento)
{
  if (!m_ajustada && !evento->spontaneous()) {
    m_ajustada = true;
    if (!testAttribute(Qt::WA_Resized) && !(windowState() & Qt::WindowMaximized)) {
      if (m_marco) medir_de_nuevo(m_marco->widget());  // its controls have got their fonts just now
      resize(sizeHint());
      const QRect sitio = sitio_de_pantalla(this);
      const QWidget* delante = ventana_delante();
      QRect lugar(QPoint(), size());
      lugar.moveCenter(delante && delante != this ? Lugar(delante).center() : sitio.center());
      lugar.moveRight(std::min(lugar.right(), sitio.right()));
      lugar.moveBottom(std::min(lugar.bottom(), sitio.bottom()));
      lugar.moveTopLeft(QPoint(std::max(lugar.left(), sitio.left()), std::max(lugar.top(), sitio.top())));
      m_pedido = lugar.topLeft();
      setGeometry(lugar);  // without its frame, whose size is known from the second time only
    }
  }
  QDialog::showEvent(evento);
  if (evento->spontaneous()) return;
  // A tab that got a longer caption while the window was hidden would be as wide as before.
  for (QTabBar* pestanas : findChildren<QTabBar*>()) pestanas->setElideMode(pestanas->elideMode());
}

void TVentana::ComoUsuario(const QString& nombre, const QString& texto)
{
  QWidget* control = Buscar(nombre);
  if (!control || !control->isEnabled()) return;
  const QVariant sabido = control->property(TEXTO_SABIDO);
  PonerTexto(nombre, texto);
  control->setProperty(TEXTO_SABIDO, sabido);
  if (QLineEdit* linea = linea_de(control)) linea->setModified(true);
  CambiadoPorUsuario(control);
  Elegido(control);
}

void TVentana::ComoUsuario(const QString& nombre)
{
  if (auto* boton = Control<QAbstractButton>(nombre)) boton->click();
}

void TVentana::PonerOrdenTabulador()
{
  QList<QWidget*> controles;
  en_orden(layout(), controles);
  std::ranges::stable_sort(controles, {}, [this](const QWidget* c) { return turno(c, m_marco); });
  for (int i = 1; i < controles.size(); i++) setTabOrder(controles[i - 1], controles[i]);
}

// Gives captions without an access key a free letter: buttons first, then check boxes, then the labels of controls.
void TVentana::PonerTeclas()
{
  QSet<QChar> usadas(teclas_ajenas.begin(), teclas_ajenas.end());
  struct TRotulo {
    QString texto;
    std::function<void(const QString&)> poner;
  };
  QList<TRotulo> rotulos;
  for (auto* b : findChildren<QPushButton*>()) rotulos.append({b->text(), [b](const QString& t) { b->setText(t); }});
  for (auto* b : findChildren<QAbstractButton*>())
    if (b->isCheckable() && !qobject_cast<QPushButton*>(b))
      rotulos.append({b->text(), [b](const QString& t) { b->setText(t); }});
  for (auto* e : findChildren<QLabel*>())
    if (e->buddy()) rotulos.append({e->text(), [e](const QString& t) { e->setText(t); }});
  static const QRegularExpression tecla(QStringLiteral("&(\\w)"));
  for (const TRotulo& r : rotulos)
    if (const auto hallada = tecla.match(r.texto); hallada.hasMatch()) usadas << hallada.captured(1).at(0).toUpper();
  for (const TRotulo& r : rotulos) {
    if (r.texto.contains(u'&')) continue;
    for (int i = 0; i < r.texto.size(); i++) {
      const QChar letra = r.texto.at(i).toUpper();
      if (letra < u'A' || letra > u'Z' || usadas.contains(letra)) continue;
      usadas << letra;
      r.poner(r.texto.left(i) + u'&' + r.texto.mid(i));
      break;
    }
  }
}
