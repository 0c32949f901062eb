/*
 * Builds the message, question, input and wait windows and fills them for each use. A dialog is
 * composed once, in its constructor, and its controls are later found by name; because it is
 * reused, FormShow fits the size to the new texts, sets the focus and, where there is an answer,
 * clears the old one. The buttons leave the answer in public fields, which stay readable after
 * closing. The wait window is a plain widget outside this cycle: it is updated while an operation
 * runs, and closing it clears the flag that marks it as visible.
 */
#include "ui/mensajes.h"

#include <QRegularExpression>

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/cubos.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"

using namespace ui;
using estilo::paso;

TFormMessageBox* FormMessageBox = nullptr;
TFormMessagePregunta* FormMessagePregunta = nullptr;
TFormMessageInput* FormMessageInput = nullptr;
TFormMessageEspere* FormMessageEspere = nullptr;

namespace
{
// Window managers leave out buttons only when the others are asked for by name.
constexpr Qt::WindowFlags solo_cerrar =
    Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
constexpr int ANCHO_TEXTO = 58;  // letters in a line of a message

QLabel* texto_largo(const QString& nombre)
{
  QLabel* texto = Etiqueta(nombre);
  // Wrapping at a fixed width means that a longer text only adds height, so the window stays
  // equally wide for every message.
  texto->setWordWrap(true);
  texto->setFixedWidth(estilo::ancho_letras(ANCHO_TEXTO));
  texto->setTextInteractionFlags(Qt::TextSelectableByMouse);
  return texto;
}

QLabel* titulo(const QString& nombre)
{
  QLabel* rotulo = Etiqueta(nombre);
  estilo::PonerLetra(rotulo, estilo::letra::titulo);
  rotulo->setWordWrap(true);
  rotulo->setFixedWidth(estilo::ancho_letras(ANCHO_TEXTO));
  return rotulo;
}

// The picture at the top left, the texts beside it.
Fila con_imagen(const QString& icono, const Columna& textos)
{
  return Fila{Columna{Imagen("Imagen", icono, 44)}, Hueco(3), textos};
}

void poner_imagen(TVentana& ventana, const QString& icono)
{
  // Finds the label by the name con_imagen gave it; the size must also stay the 44 used there, or
  // the layout shifts when the picture changes.
  ventana.Control<QLabel>("Imagen")->setPixmap(estilo::icono(icono, estilo::acento()).pixmap(44, 44));
}
}

// A "$" ends the first paragraph, unless it belongs to an amount ("$500", "500 $") or a share ("\\\\server\\c$\\").
static qsizetype fin_de_parrafo(const QString& texto)
{
  // Three cases cut: a "$" before a letter or similar sign, one before a digit if no space,
  // bracket or letter precedes it, and one before a backslash if no letter precedes it.
  // "Done.$Next" and "Done.$3 files" are cut after the full stop, "costs $500" is not.
  static const QRegularExpression corte(R"(\$(?=[^\s\d.,;:)\\])|(?<![\s(A-Za-z])\$(?=\d)|(?<![A-Za-z])\$(?=\\))");
  return texto.indexOf(corte);
}

// --- Message

TFormMessageBox::TFormMessageBox() : TVentana("FormMessageBox")
{
  setWindowFlags(solo_cerrar);
  Componer(
      con_imagen("informacion", Columna{titulo("LabelTitulo"), texto_largo("LabelTexto1"), texto_largo("LabelTexto2")}),
      {BotonPrincipal("Button", "OK", [this] { accept(); })});
}

void TFormMessageBox::Poner(const QString& titulo_, const QString& mensaje, TFigura figura)
{
  // Many begin with what was typed in a box, which may be nothing.
  const QString texto = mensaje.startsWith(QLatin1String(": ")) ? mensaje.mid(2) : mensaje;
  static const QHash<TFigura, QString> imagenes = {
      {INFORMACION, "informacion"}, {SUGERENCIA, "sugerencia"}, {FIGURA, "sugerencia"}, {DESCANSO, "descanso"}};
  setWindowTitle(titulo_);
  PonerTexto("LabelTitulo", titulo_);
  const qsizetype corte = fin_de_parrafo(texto);
  PonerTexto("LabelTexto1", corte < 0 ? texto : texto.left(corte));
  // The "$" itself is dropped: for "Done.$Next" the cut is 5, the first text is "Done." and the
  // second starts at 6. Without a cut the empty text hides the label, which may still hold the
  // paragraph of the message before.
  PonerSegundo(corte < 0 ? QString() : texto.mid(corte + 1), false);
  poner_imagen(*this, imagenes.value(figura));
}

// Poner calls this with the normal letter, so a highlighted paragraph has to be set after Poner,
// which would otherwise overwrite it.
void TFormMessageBox::PonerSegundo(const QString& parrafo, bool resaltado)
{
  PonerTexto("LabelTexto2", parrafo);
  Control("LabelTexto2")->setContentsMargins(0, paso(2), 0, 0);
  Mostrar("LabelTexto2", !parrafo.isEmpty());
  estilo::PonerLetra(Control("LabelTexto2"), resaltado ? estilo::letra::destacada : estilo::letra::normal);
}

void TFormMessageBox::FormShow()
{
  AjustarAlContenido();
  PonerFoco(Control("Button"));
}

// --- Question

TFormMessagePregunta::TFormMessagePregunta() : TVentana("FormMessagePregunta")
{
  setWindowFlags(solo_cerrar);
  // The fields are set before done() ends the dialog. "No" ends it as Rejected, just as a
  // dismissal does, so only cancelado tells the two apart.
  const auto responder = [this](bool si) {
    respuesta = si;
    cancelado = false;
    done(si ? Accepted : Rejected);
  };
  Componer(con_imagen("pregunta", Columna{titulo("LabelTitulo"), texto_largo("LabelTexto")}),
           {Boton("ButtonNo", "&No", [responder] { responder(false); }),
            BotonPrincipal("ButtonSi", "&Yes", [responder] { responder(true); })});
}

void TFormMessagePregunta::FormShow()
{
  // Assumes a dismissal until a button says otherwise; an answer from the last showing must not
  // survive into this one.
  respuesta = false;
  cancelado = true;
  AjustarAlContenido();
  PonerFoco(Control("ButtonSi"));
}

// A question of yes or no wants one of them: Escape does not answer it.
void TFormMessagePregunta::keyPressEvent(QKeyEvent* evento)
{
  if (con_escape || evento->key() != Qt::Key_Escape) TVentana::keyPressEvent(evento);
}

// --- Input

TFormMessageInput::TFormMessageInput() : TVentana("FormMessageInput")
{
  setWindowFlags(solo_cerrar);
  QLineEdit* edit = Edit("Edit");
  edit->setFont(estilo::fuente(estilo::letra::apartado));
  Componer(con_imagen("tecla", Columna{titulo("LabelTitulo"), texto_largo("LabelPreTexto"), edit,
                                       ComboLista("ComboBox"), texto_largo("LabelPostTexto")}),
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] {
              accept();
              // Taken from result() after accept() has run, so the flag follows how the dialog
              // really ended and not merely that the button was pressed.
              aceptado = result() == Accepted;
            })});
  estilo::PonerLetra(Control("LabelPostTexto"), estilo::letra::nota);
}

void TFormMessageInput::Poner(const QString& rotulo, const QString& titulo_, const QString& antes,
                              const QString& despues, const QString& icono)
{
  setWindowTitle(rotulo.isEmpty() ? titulo_ : rotulo);
  PonerTexto("LabelTitulo", titulo_);
  PonerTexto("LabelPreTexto", antes);
  PonerTexto("LabelPostTexto", despues);
  Mostrar("LabelPostTexto", !despues.isEmpty());
  poner_imagen(*this, icono);
}

void TFormMessageInput::FormShow()
{
  aceptado = false;
  AjustarAlContenido();
  // Which of the two boxes is visible must be settled before the window is shown, as the focus
  // goes by it.
  PonerFoco(Control(Visible("Edit") ? "Edit" : "ComboBox"));
}

// --- Wait

TFormMessageEspere::TFormMessageEspere()
    : QWidget(nullptr, Qt::Tool | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowStaysOnTopHint)
{
  setObjectName("FormMessageEspere");
  setWindowTitle("Processing ...");
  // Appearing must not take the keyboard focus from the window the user works in.
  setAttribute(Qt::WA_ShowWithoutActivating);
  setAutoFillBackground(true);
  setBackgroundRole(QPalette::Base);
  const auto barra = [](const char* nombre, int alto) {
    auto* b = new QProgressBar;
    b->setObjectName(nombre);
    b->setTextVisible(false);
    b->setFixedHeight(alto);
    return b;
  };
  QLabel* rotulo = Etiqueta("LabelTitulo");
  estilo::PonerLetra(rotulo, estilo::letra::apartado);
  rotulo->setWordWrap(true);
  rotulo->setFixedWidth(estilo::ancho_letras(46));
  Fila fila{new TCubos, Hueco(4), Columna{rotulo, barra("ProgressBar", 8), barra("ProgressBar2", 5)}};
  // Item 2 is the column with the title and bars, after the cubes (0) and the gap (1); anything
  // put before it changes this index.
  fila.capa()->itemAt(2)->setAlignment(Qt::AlignVCenter);
  fila.capa()->setContentsMargins(paso(5), paso(4), paso(7), paso(4));
  setLayout(fila.capa());
  PonerSegundaBarra(-1);
}

void TFormMessageEspere::Poner(const QString& titulo_, double hecho)
{
  fraccion = hecho;
  QString texto = titulo_;
  // Up to 2 % no figure is shown. With 0.256 the title gains "[26 %]" and the bar stands at 256 of
  // 1000.
  if (hecho > 0.02) texto += "  [" + QString::number(std::lround(hecho * 100)) + " %]";
  findChild<QLabel*>("LabelTitulo")->setText(texto);
  auto* barra = findChild<QProgressBar*>("ProgressBar");
  // A range from 0 to 0 is how QProgressBar shows that something is busy without a known end.
  barra->setRange(0, hecho > 0 ? 1000 : 0);
  barra->setValue(int(std::lround(hecho * 1000)));
  // Painted at once, since a running operation may not return to the event loop soon.
  if (isVisible()) barra->repaint();
}

void TFormMessageEspere::PonerSegundaBarra(double hecho)
{
  auto* barra = findChild<QProgressBar*>("ProgressBar2");
  barra->setVisible(hecho >= 0);
  barra->setRange(0, 1000);
  // A negative share falls outside the range, and QProgressBar ignores it; the bar is hidden by
  // then.
  barra->setValue(int(std::lround(hecho * 1000)));
}

bool TFormMessageEspere::HaySegundaBarra() const
{
  // isHidden() asks for the bar's own state; isVisible() would also be false while the whole
  // window is not shown.
  return !findChild<QProgressBar*>("ProgressBar2")->isHidden();
}

// One operation follows the other: see TVentana::PonerDelante.
void TFormMessageEspere::Mostrar()
{
  // Drops the native window of a hidden widget, so that show() creates a new one. One already on
  // screen is only raised.
  if (!isVisible()) destroy();
  show();
  raise();
}

void TFormMessageEspere::showEvent(QShowEvent* evento)
{
  adjustSize();
  const QWidget* activa = QApplication::activeWindow();
  const QRect sitio = activa ? TVentana::Lugar(activa) : screen()->availableGeometry();
  // The size must be settled first, for the centre depends on it. A window of 300 by 100 has its
  // centre at (149, 49), so around (500, 400) it goes to (351, 351).
  move(sitio.center() - rect().center());
  QWidget::showEvent(evento);
}

void TFormMessageEspere::closeEvent(QCloseEvent* evento)
{
  // OperacionEnCurso reads this flag, so actions that wait for the end of an operation are held
  // until it is cleared. hide() sends no close event and does not pass through here.
  ventana_espera_visible = false;
  QWidget::closeEvent(evento);
}
