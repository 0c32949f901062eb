/*
 * Checks messages, questions, inputs, tips and the wait window, and what becomes of timers and
 * mouse clicks while an operation runs. A test first tells usuario what to do when a window of a
 * given name opens and then makes the call that opens it, because the answer has to come from
 * inside that call. The wait window and the time of the last message outlive a single call, so the
 * fixture resets them around each test.
 */
#include <QtTest>

#include "support/tablas.h"
#include "support/ventanas.h"
#include "ui/mensajes.h"
#include "ui/operacion.h"

namespace
{
class Mensajes : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"cf", "ar"});
    IniciarVentanas();
    hora_ultimo_mensaje = 0;
  }
  void TearDown() override
  {
    h_espere_out();
    r_vaciar_tabla_relaciones();
  }
  // Title, text and second paragraph of the message that the call brings.
  QStringList leer(const std::function<void()>& llamada)
  {
    // Stays empty if no message opens, which is how a test sees that one was held back. Reading it
    // with value() then gives an empty text instead of failing.
    QStringList textos;
    usuario.AlAbrir("FormMessageBox", [&](TVentana& v) {
      for (const char* parte : {"LabelTitulo", "LabelTexto1", "LabelTexto2"}) textos << v.Texto(parte);
      v.ComoUsuario("Button");
    });
    llamada();
    return textos;
  }
  TUsuario usuario;
};
}

TEST_F(Mensajes, WhoeverMeetsTheSameMessageAgainGetsHelp)
{
  // The "$" divides the two paragraphs. The first two times the message comes as it is, the third
  // brings the help text and the fourth another title; by the sixth it is the plain message again.
  const auto repetir = [&] { return leer([] { h_mensaje_key("No paper$Choose one"); }); };
  EXPECT_EQ(repetir(), QStringList({St(10085), "No paper", "Choose one"}));
  EXPECT_EQ(repetir().value(2), "Choose one");
  EXPECT_TRUE(usuario_bucleado);
  EXPECT_EQ(repetir().value(2), St(997));
  EXPECT_EQ(repetir().value(0), St(10237));
  repetir();
  EXPECT_EQ(repetir().value(2), "Choose one");
  bool ok;
  EXPECT_EQ(leer([&] { h_mensaje_box("Backup", "Done", ok); }).value(0), "Backup");
  // A different message gets the usual title, so the repetitions before it have no effect on it.
  EXPECT_EQ(leer([] { h_mensaje_key("Other"); }).value(0), St(10085));
}

TEST_F(Mensajes, AMissingPaperIsToldAMissingInkIsNot)
{
  const auto falta = [&](const char* articulo) {
    // The name of the article stands between two fixed texts, and it alone decides here whether
    // the message is shown.
    return leer([&] { h_mensaje_key(St(10018) + articulo + St(10019)); });
  };
  for (const char* papel : {"MAT999", "CARD-PINK", "INKJET180"})
    EXPECT_TRUE(falta(papel).value(1).contains(papel)) << papel;
  for (const char* otro : {"INKS", "TINTA", "Plates 52"}) EXPECT_EQ(falta(otro), QStringList()) << otro;
}

TEST_F(Mensajes, ADollarSignBesideAnAmountEndsNoParagraph)
{
  for (const char* texto : {"Exceeded in $500.00 (50%).", "Exceeded in 500 $ (50%), not (1,000 $).", "500$.", "US$ 500",
                            "No file \\\\srv\\c$\\a.pdf"})
    EXPECT_EQ(leer([&] { h_mensaje_key(texto); }).mid(1), QStringList({texto, ""}));
  // The first "$" belongs to the amount. The second follows the end of a sentence and divides,
  // although a digit comes after it.
  EXPECT_EQ(leer([] { h_mensaje_key("Costs $5.$1201: ana."); }).mid(1), QStringList({"Costs $5.", "1201: ana."}));
}

// Repeating what is stored already would make a second quote.
TEST_F(Mensajes, AfterAFailureTheUserHearsWhetherHisWorkIsStored)
{
  for (const bool guardado : {false, true}) {
    const QStringList mensaje = leer([guardado] {
      try {
        // Stands for one action of the user. What is confirmed within it, before the failure, must
        // lead to the advice to look first; without a confirmed operation that advice must not
        // appear.
        const TBloqueosDeSuceso suceso;
        if (guardado) {
          TOperacion operacion({rar});
          operacion.anadir(rar, {});
          operacion.confirmar();
        }
        throw ErrorES("The list cannot be read");
      } catch (...) {
        TratarExcepcion(std::current_exception());
      }
    });
    EXPECT_TRUE(mensaje.value(1).contains("The list cannot be read"));
    EXPECT_EQ(mensaje.value(2).contains("look before you do it again"), guardado) << mensaje.value(2).toStdString();
  }
}

TEST_F(Mensajes, TipsComeThreeTimesWithDaysBetween)
{
  const auto ofrecer = [] { return MostrarSugerencia("abc", false); };
  EXPECT_TRUE(ofrecer());
  EXPECT_EQ(LeerVariableConfiguracionLocal("VARIA", "SUGERENCIA_590_VECES", ""), "1");
  // Lifts the wait after another message for one call only, so it is set again before each call
  // that needs it. Here the refusal must therefore come from the date.
  sugerencia_sin_intervalo = true;
  EXPECT_FALSE(ofrecer()) << "not twice on one day";
  // An old date stands in for the days that have to pass.
  EscribirVariableConfiguracionLocal("VARIA", "SUGERENCIA_590_FECHA", "1/2/2020");
  sugerencia_sin_intervalo = true;
  EXPECT_TRUE(ofrecer());
  EscribirVariableConfiguracionLocal("VARIA", "SUGERENCIA_590_FECHA", "1/2/2020");
  EXPECT_FALSE(ofrecer()) << "not right after another message";
  sugerencia_sin_fecha = true;
  EXPECT_TRUE(ofrecer());
  // Neither date nor wait stands in the way now: the tip was shown three times above, and the
  // count alone refuses it.
  sugerencia_sin_fecha = true;
  EXPECT_FALSE(ofrecer()) << "never a fourth time";
}

TEST_F(Mensajes, QuestionsAndInputsTellTheirAnswer)
{
  bool cancelado;
  // Answers one opening only; the second question below finds no answer and is closed, which has
  // to count as cancelled.
  usuario.AlAbrir("FormMessagePregunta", [](TVentana& v) { v.ComoUsuario("ButtonSi"); });
  EXPECT_TRUE(h_pregunta_o_cancelar("a", "b", "Sure?", cancelado));
  EXPECT_FALSE(cancelado);
  EXPECT_FALSE(h_pregunta_o_cancelar("a", "b", "Sure?", cancelado)) << "closed without an answer";
  EXPECT_TRUE(cancelado);
  QString valor = "12";
  // Closed without being accepted, so valor must still be "12" when the box opens again.
  h_input("cliente", {}, {}, {}, valor, 20);
  EXPECT_FALSE(input_aceptado);
  usuario.AlAbrir("FormMessageInput", [](TVentana& v) {
    EXPECT_EQ(v.Texto("LabelTitulo"), St(10239));
    EXPECT_EQ(v.Texto("Edit"), "12");
    v.ComoUsuario("Edit", "13");
    v.ComoUsuario("ButtonAceptar");
  });
  h_input("cliente", {}, {}, {}, valor, 20);
  EXPECT_EQ(valor, "13");
}

TEST_F(Mensajes, ShortOperationsShowNoWaitWindowAndTimersWait)
{
  int veces = 0;
  TTemporizador reloj(1, [&] { veces++; });
  reloj.Empezar();
  for (const double hecho : {0.1, 0.5, 0.9}) h_espere("Arranging...", hecho);
  EXPECT_FALSE(FormMessageEspere->isVisible());
  h_espere("Other work");  // nobody knows how long it takes
  EXPECT_TRUE(FormMessageEspere->isVisible());
  // Longer than the 1 ms of the timer, so it is due when the messages are processed and only the
  // running operation holds it back.
  delay(5);
  ProcesarMensajes();
  EXPECT_EQ(veces, 0) << "no timer works in the middle of an operation";
  h_espere_out();
  // Starts a new operation, which must not inherit the visible window of the one before.
  h_espere("The next one, at once", 0.3);
  EXPECT_FALSE(FormMessageEspere->isVisible());
  h_espere_out();
  EXPECT_FALSE(FormMessageEspere->isVisible());
  EXPECT_FALSE(OperacionEnCurso());
}

// A tip that opens inside an operation lets no input through, and nobody can close it.
TEST_F(Mensajes, NoWindowOpensFromATimerDuringAnOperation)
{
  QStringList orden;
  TVentana ventana("FormOtra");
  // Fires within ProcesarMensajes() below, in the middle of the operation. The modal window is
  // refused outright, while the message is kept for later.
  QTimer::singleShot(0, [&] {
    const QScopedValueRollback provoked(oyente_traza, {});
    EXPECT_FALSE(ventana.MostrarModal());
    h_mensaje_key("From a timer");
    orden << "timer";
  });
  AlTerminarOperacion(&ventana, [&] { orden << "put off"; });
  h_espere("Arranging...");
  delay(2);
  ProcesarMensajes();
  EXPECT_EQ(usuario.ventanas(), QStringList());
  EXPECT_EQ(orden, QStringList("timer"));
  h_espere_out();
  // Both the work that was put off and the message need the event loop after the operation has
  // ended, hence the waiting.
  EXPECT_TRUE(QTest::qWaitFor([&] { return orden.size() == 2 && !usuario.ventanas().isEmpty(); }, 2000));
  EXPECT_EQ(usuario.ventanas(), QStringList("FormMessageBox")) << "the message was only put off";
}

// Leaving a box may start a calculation between press and release of the mouse.
TEST_F(Mensajes, AClickThatAnOperationInterruptsStillCounts)
{
  QPushButton boton("Scaling");
  boton.show();
  int clics = 0;
  bool dentro = false;
  // A click delivered while the input is being discarded would count 100, so a total of 1 proves
  // that it came once and afterwards.
  QObject::connect(&boton, &QPushButton::clicked, [&] { clics += dentro ? 100 : 1; });
  const QPointF punto(5, 5);
  const auto enviar = [&](QEvent::Type tipo, Qt::MouseButtons botones) {
    QCoreApplication::postEvent(
        &boton, new QMouseEvent(tipo, punto, boton.mapToGlobal(punto), Qt::LeftButton, botones, Qt::NoModifier));
  };
  enviar(QEvent::MouseButtonPress, Qt::LeftButton);
  QCoreApplication::processEvents();
  // Only the release is still in the queue when the input is discarded. Its press was already
  // delivered, so dropping it would leave the button pressed and lose the click.
  enviar(QEvent::MouseButtonRelease, Qt::NoButton);
  dentro = true;
  DescartarEntrada();
  dentro = false;
  EXPECT_TRUE(QTest::qWaitFor([&] { return clics == 1; }, 2000));
  enviar(QEvent::MouseButtonPress, Qt::LeftButton);  // while waiting: meant for nothing
  enviar(QEvent::MouseButtonRelease, Qt::NoButton);
  DescartarEntrada();
  QTest::qWait(50);
  EXPECT_EQ(clics, 1);
}

TEST_F(Mensajes, LongQuestionsAreWholeAndNobodySeesAnHourglass)
{
  const QString larga = QString("Many words before it comes to the point. ").repeated(20) + "Delete?";
  usuario.AlAbrir("FormMessagePregunta", [&](TVentana& v) {
    EXPECT_EQ(v.Texto("LabelTexto"), larga);
    EXPECT_FALSE(QApplication::overrideCursor());
    EXPECT_FALSE(FormMessageEspere->isVisible());
  });
  // The hourglass and the wait window are both set before the question, and the handler above
  // checks that they are gone while it is open.
  CursorEsperar();
  h_espere("Deleting");
  h_pregunta("a", "b", larga);
}

TEST_F(Mensajes, Pictures)
{
  FormMessageBox->Poner(St(10085), St(985), TFormMessageBox::INFORMACION);
  FormMessageBox->FormShow();
  Fotografiar(*FormMessageBox, "mensaje");
  FormMessageEspere->Poner("Arranging...", 0.42);
  Fotografiar(*FormMessageEspere, "espere");
}

TEST_F(Mensajes, EachMessageIsAsTallAsItsOwnText)
{
  const auto alto = [](const QString& texto) {
    FormMessageBox->Poner(St(10085), texto, TFormMessageBox::INFORMACION);
    FormMessageBox->FormShow();
    FormMessageBox->show();
    const int puntos = FormMessageBox->height();
    FormMessageBox->hide();
    return puntos;
  };
  // The same box is measured short, long and short again: a height that only ever grew would pass
  // the first comparison and fail the last.
  const int corto = alto("Short.");
  EXPECT_GT(alto(QString("Long text. ").repeated(30)), corto);
  EXPECT_EQ(alto("Short."), corto);
}
