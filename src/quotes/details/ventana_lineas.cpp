#include "quotes/details/ventana_lineas.h"

#include "common/Txt.h"
#include "ui/estilo.h"

using namespace ui;

// ---- TComboCodigos ----

TComboCodigos::TComboCodigos(const QString& nombre, QStringListModel* codigos)
{
  setObjectName(nombre);
  setModel(codigos);
  setCurrentIndex(-1);
  completer()->setFilterMode(Qt::MatchContains);
  completer()->setCaseSensitivity(Qt::CaseInsensitive);
}

QString TComboCodigos::Codigo() const
{
  return currentText().trimmed().isEmpty() ? QString() : m_codigo;
}

void TComboCodigos::PonerCodigo(const QString& codigo)
{
  m_codigo = codigo;
  PonerTexto(codigo);
  lineEdit()->setCursorPosition(0);
}

bool TComboCodigos::Aceptar()
{
  const QString texto = currentText().trimmed();
  const int hallado = texto.isEmpty() ? -1 : findText(texto, Qt::MatchFixedString);
  if (hallado < 0) return false;
  const QString nuevo = texto_quizas_vacio(itemText(hallado));
  const bool cambiado = nuevo != m_codigo;
  PonerCodigo(nuevo);
  return cambiado;
}

void TComboCodigos::showPopup()
{
  if (al_desplegar) al_desplegar();
  TCombo::showPopup();
}

// What is left half typed becomes the first code that fits, or again what it was.
void TComboCodigos::Completar()
{
  const QString texto = currentText().trimmed();
  if (texto == m_codigo) return;
  int hallado =
      texto.isEmpty() ? findText(QStringLiteral("<"), Qt::MatchStartsWith) : findText(texto, Qt::MatchFixedString);
  if (hallado < 0 && !texto.isEmpty()) hallado = findText(texto, Qt::MatchStartsWith);
  if (hallado < 0 && !texto.isEmpty()) hallado = findText(texto, Qt::MatchContains);
  if (hallado < 0) return PonerCodigo(m_codigo);
  setCurrentIndex(hallado);
  Q_EMIT activated(hallado);
}

void TComboCodigos::focusOutEvent(QFocusEvent* evento)
{
  if (evento->reason() != Qt::PopupFocusReason) Completar();
  TCombo::focusOutEvent(evento);
}

bool TComboCodigos::focusNextPrevChild(bool siguiente)
{
  Completar();  // before the next control is sought: the row may get more of them
  return TCombo::focusNextPrevChild(siguiente);
}

void TComboCodigos::keyPressEvent(QKeyEvent* evento)
{
  if (evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter) Completar();
  TCombo::keyPressEvent(evento);
}

// ---- TVentanaLineas ----

namespace
{
constexpr int filas_a_la_vista = 14;  // so that the window keeps its size while lines are added

// As large as its rows, when the screen allows.
class TAreaFilas : public QScrollArea
{
public:
  explicit TAreaFilas(QWidget* filas)
  {
    setFrameShape(NoFrame);
    setWidgetResizable(true);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWidget(filas);
    filas->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
  }
  QSize sizeHint() const override { return medida(filas_a_la_vista); }
  QSize minimumSizeHint() const override { return {medida(0).width(), medida(0).height() / 4}; }

private:
  QSize medida(int filas) const
  {
    const int fila = QFontMetrics(font()).height() + estilo::paso(3);
    const QSize contenido = widget()->sizeHint();
    return {contenido.width() + verticalScrollBar()->sizeHint().width(), std::max(contenido.height(), filas * fila)};
  }
};
}

TVentanaLineas::TVentanaLineas(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_, const QString& nombre,
                               const QString& rotulo, const QString& combo_codigo)
    : TVentana(nombre, rotulo), trabajo(trabajo_), vista(vista_), m_combo_codigo(combo_codigo)
{
}

QWidget* TVentanaLineas::Celda(QWidget* control, int letras)
{
  if (letras) control->setFixedWidth(estilo::ancho_letras(letras) + estilo::paso(7));
  QSizePolicy reglas = control->sizePolicy();
  reglas.setRetainSizeWhenHidden(true);
  control->setSizePolicy(reglas);
  return control;
}

QLabel* TVentanaLineas::Cabecera(const QString& nombre, const QString& texto, int letras)
{
  QLabel* etiqueta = Etiqueta(nombre, texto);
  estilo::PonerLetra(etiqueta, estilo::letra::nota);
  Celda(etiqueta, letras);
  return etiqueta;
}

QLineEdit* TVentanaLineas::Cifra(const QString& nombre, int letras)
{
  QLineEdit* cifra = EditFijo(nombre);
  cifra->setFrame(false);
  cifra->setAlignment(Qt::AlignRight);
  Celda(cifra, letras);
  return cifra;
}

QLabel* TVentanaLineas::CabeceraImporte(const QString& nombre, bool visible, int letras)
{
  const QString moneda = simbolo_moneda_primaria.isEmpty() ? QString() : ", " + simbolo_moneda_primaria;
  QLabel* etiqueta = Cabecera(nombre, visible ? "Cost" + moneda : QString("-"), letras);
  etiqueta->setAlignment(Qt::AlignRight);
  etiqueta->setContentsMargins(0, 0, estilo::paso(1), 0);  // as the figures below
  return etiqueta;
}

QStringList TVentanaLineas::Decimales(QStringList numeros)
{
  return separador_decimal.isEmpty() ? numeros : numeros.replaceInStrings(".", separador_decimal);
}

QLineEdit* TVentanaLineas::Descripcion(QLineEdit* edit)
{
  edit->setMinimumWidth(estilo::ancho_letras(34));
  Celda(edit, 0);
  return edit;
}

TComboCodigos* TVentanaLineas::ComboCodigo(int fila, int letras)
{
  auto* combo = new TComboCodigos(Num(m_combo_codigo, fila), &codigos);
  Celda(combo, letras);
  return combo;
}

TCombo* TVentanaLineas::ComboComponente(int fila)
{
  QStringList nombres;
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) nombres << trabajo.Componente(i).nombre;
  TCombo* combo = ComboLista(Num("ComboComponente", fila), nombres);
  Celda(combo, letras_componente);
  return combo;
}

QLabel* TVentanaLineas::CabeceraComponente()
{
  return Cabecera("LabelComponente", "Component", letras_componente);
}

void TVentanaLineas::PonerMenu(TComboCodigos* combo, const QString& rotulo,
                               std::function<void(const QString& codigo)> ver)
{
  combo->lineEdit()->setContextMenuPolicy(Qt::NoContextMenu);  // left to the box
  combo->setContextMenuPolicy(Qt::ActionsContextMenu);
  auto* accion = new QAction(rotulo, combo);
  connect(accion, &QAction::triggered, combo, [combo, ver] {
    if (const QString codigo = combo->Codigo(); !codigo.isEmpty()) ver(codigo);
  });
  combo->addAction(accion);
}

void TVentanaLineas::ComponerLineas(const Pieza& cabecera, const std::function<Pieza(int fila)>& fila, int filas_,
                                    std::initializer_list<Pieza> botones)
{
  filas = std::max(filas_minimas, filas_);
  Columna lineas;
  lineas.capa()->setSpacing(estilo::paso(1) / 2);
  for (int i = 1; i <= filas; ++i) {
    const Pieza pieza = fila(i);
    pieza.capa()->setSpacing(estilo::paso(1));
    lineas.Anadir(Panel(Num("PanelFila", i), pieza));
  }
  cabecera.capa()->setSpacing(estilo::paso(1));
  m_area = new TAreaFilas(Panel("", lineas));
  QWidget* titulos = Panel("", cabecera);
  const Columna todo{titulos, Estirar(m_area)};
  todo.capa()->setSpacing(estilo::paso(1));
  Componer(todo, botones);
  QScrollBar* barra = m_area->verticalScrollBar();
  connect(barra, &QScrollBar::rangeChanged, this, [titulos, barra](int, int ultimo) {
    titulos->setContentsMargins(0, 0, ultimo > 0 ? barra->sizeHint().width() : 0, 0);
  });
  for (int i = 1; i <= filas; ++i)
    AlElegir(Num(m_combo_codigo, i), [this, i] {
      if (!Codigo(i)->Aceptar()) return;
      CambiadoCodigo(i);
      MostrarFilas();
    });
  // A set tells the component of each row; a single job leaves the room to the descriptions.
  for (int i = 0; i <= filas; ++i) {
    auto* control = Control(i ? Num("ComboComponente", i) : QString("LabelComponente"));
    QSizePolicy reglas = control->sizePolicy();
    reglas.setRetainSizeWhenHidden(trabajo.EsConjunto());
    control->setSizePolicy(reglas);
    control->setVisible(trabajo.EsConjunto());
  }
}

void TVentanaLineas::reject()
{
  if (SeLeenLineas()) TVentana::reject();
}

TComboCodigos* TVentanaLineas::Codigo(int fila) const
{
  return Control<TComboCodigos>(Num(m_combo_codigo, fila));
}

void TVentanaLineas::Sirve(const QString& control, int fila, bool si)
{
  QWidget* w = Control(Num(control, fila));
  w->setEnabled(si);
  w->setVisible(si);
}

void TVentanaLineas::PonerFoco(int fila, const QString& control)
{
  Foco(Num(control, fila));
  m_area->ensureWidgetVisible(Control(Num(control, fila)));
}

int TVentanaLineas::Componente(int fila) const
{
  const int lugar = trabajo.EsConjunto() ? ElCombo(Num("ComboComponente", fila))->currentIndex() + 1 : 1;
  return lugar >= 1 && lugar <= trabajo.NumeroComponentes() ? lugar : 1;
}

void TVentanaLineas::PonerComponente(int fila, int componente)
{
  const QSignalBlocker silencio(Control(Num("ComboComponente", fila)));
  ElCombo(Num("ComboComponente", fila))->setCurrentIndex(componente - 1);
}

void TVentanaLineas::MostrarFilas()
{
  int ultima = filas;
  while (ultima > 0 && Codigo(ultima)->Codigo().isEmpty()) --ultima;
  for (int i = 1; i <= filas; ++i) Mostrar(Num("PanelFila", i), i <= ultima + 1);
  m_area->widget()->layout()->invalidate();  // hidden before they were ever shown
  m_area->updateGeometry();
}

QStringList TVentanaLineas::Textos() const
{
  QStringList textos;
  for (int i = 1; i <= filas; ++i) {
    textos << Codigo(i)->Codigo();
    for (const QWidget* control : Control(Num("PanelFila", i))->findChildren<QWidget*>())
      if (const QString nombre = control->objectName(); nombre.endsWith(QString::number(i))) textos << Texto(nombre);
  }
  return textos;
}
