#include <gtest/gtest.h>

#include <QtTest>

#include "common/Txt.h"
#include "support/ventanas.h"
#include "tables/dialogos.h"
#include "ui/campos.h"
#include "ui/estilo.h"
#include "ui/mensajes.h"
#include "ui/servicios.h"

using namespace ui;

namespace
{
// A window like the harder cards: pages that change with a choice, rules between fields, units.
class TPrensa : public TVentana
{
public:
  TPrensa() : TVentana("FormPrensa", "Printing machine tab SM52")
  {
    Componer(
        Columna{
            Grupo("GroupBoxDescripcion", "Machine description",
                  {Formulario{
                      {"Manufacturer and model:", Edit("EditModelo")},
                      {"Date of costs:", Fecha("DateTimePickerFechaCostes")},
                  }}),
            Estirar(Pestanas(
                "PageControl",
                {
                    {"TabSheetFeatures", "Machine Features",
                     Columna{
                         Formulario{{"Printing press type (Select):",
                                     ComboLista("ComboBoxTipoMaquina", {"Offset sheetfed", "Digital printing"})}},
                         Fila{
                             Grupo("GroupBoxCuerpos", "Printing units",
                                   {Formulario{
                                       {"Units:", Combo("ComboBoxCuerpos", {"1", "2", "4"}, 6)},
                                       {Check("CheckBoxVolteo", "Can reverse the sheet")},
                                       {"Before unit No:", Combo("ComboBoxVolteo", {}, 6)},
                                   }}),
                             Grupo("GroupBoxColor", "Color or black and white",
                                   {Columna{Radio("RadioButtonColor", "Color"),
                                            Radio("RadioButtonBN", "White and black")}}),
                             Grupo("GroupBoxMedidas", "Dimensions specification",
                                   {Formulario{
                                       {"Maximum (cm):", Combo("ComboBoxDimensionesMaximas", {"50x70", "70x100"}, 12)},
                                       {"Minimum (cm):", Combo("ComboBoxDimensionesMinimas", {"<Undefined>"}, 12)}}}),
                         },
                         Check("CheckBoxCuatricromia", "Print in four colors (CMYK printing)"),
                     }},
                    {"TabSheetCostes", "Machine Costs",
                     Formulario{{"Passes / Hour:", Combo("ComboBoxProductividad", {"5000", "10000"}, 10), "passes"},
                                {"Make-ready time:", Edit("EditPreparacion", 8), "minutes"},
                                {"Notes:", Memo("MemoNotas")}}},
                })),
        },
        {Boton("ButtonCancelar", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] {
           if (campos.Comprobar()) accept();
         })});
    campos.Poner({
        {"EditModelo", "Descripción"},
        {"DateTimePickerFechaCostes", "Fecha Costes", como::fecha},
        {"ComboBoxTipoMaquina", "Tipo Maquina",
         como::opciones({{"OFFSET-PLI", "Offset sheetfed"}, {"DIGITAL-PF", "Digital printing"}})},
        Campo("ComboBoxCuerpos", "Cuerpos", como::numero).Obligatorio(),
        {"CheckBoxCuatricromia", "E", como::si_no},
        {"EditPreparacion", "Tiempo Preparación", como::minutos},
        {"ComboBoxDimensionesMinimas", "Min", como::vacio(635)},
    });
    const auto digital = [this] { return Texto("ComboBoxTipoMaquina") == "Digital printing"; };
    MostrarSi("GroupBoxCuerpos", [digital] { return !digital(); });
    MostrarSi("GroupBoxColor", digital);
    HabilitarSi("ComboBoxVolteo", [this] { return Marcado("CheckBoxVolteo"); });
    AlCambiar("ComboBoxTipoMaquina", [this] { cambios++; });
  }
  TCampos campos{this};
  int cambios = 0;
};
}

TEST(Ventana, FieldsFollowTheirTable)
{
  QMap<QString, QString> registro = {{"Descripción", "Heidelberg"},
                                     {"Fecha Costes", "3/2/2016"},
                                     {"Tipo Maquina", "DIGITAL-PF"},
                                     {"Cuerpos", "4"},
                                     {"E", "S"},
                                     {"Tiempo Preparación", "0,33"},
                                     {"Min", ""}};
  TPrensa v;
  v.campos.Leer([&](const QString& parte) { return registro.value(parte); });
  EXPECT_EQ(v.Texto("EditPreparacion"), "20");
  EXPECT_EQ(v.Texto("ComboBoxDimensionesMinimas"), St(635));
  EXPECT_TRUE(v.Marcado("CheckBoxCuatricromia"));
  EXPECT_EQ(v.cambios, 0) << "reading is no change by the user";
  EXPECT_TRUE(v.Visible("GroupBoxColor"));
  EXPECT_FALSE(v.Visible("GroupBoxCuerpos"));

  v.ComoUsuario("ComboBoxTipoMaquina", "Offset sheetfed");
  EXPECT_EQ(v.cambios, 1);
  EXPECT_TRUE(v.Visible("GroupBoxCuerpos"));
  EXPECT_TRUE(v.campos.Modificado("ComboBoxTipoMaquina"));
  v.campos.Escribir([&](const QString& parte, const QString& texto) { registro[parte] = texto; });
  EXPECT_EQ(registro["Tipo Maquina"], "OFFSET-PLI");
  EXPECT_EQ(registro["Tiempo Preparación"], "0,33") << "untouched: nothing is lost by rounding";
  EXPECT_EQ(registro["Min"], "");
  EXPECT_EQ(registro["Fecha Costes"], "03/02/2016");

  v.ComoUsuario("EditPreparacion", "30");
  v.campos.Escribir([&](const QString& parte, const QString& texto) { registro[parte] = texto; });
  EXPECT_EQ(textoan(registro["Tiempo Preparación"]), 0.5);
}

// Stored before the company chose another separator, or imported.
TEST(Ventana, StoredNumbersBearTheCompanysSeparator)
{
  const QScopedValueRollback<QString> decimal(separador_decimal);
  for (const QString separador : {",", "."}) {
    separador_decimal = separador;
    for (const char* guardado : {"-12.5", "-12,5"}) EXPECT_EQ(con_separador_decimal(guardado), "-12" + separador + "5");
    EXPECT_EQ(con_separador_decimal("1250"), "1250");
    EXPECT_EQ(con_separador_decimal("70x100"), "70x100");
  }
}

TEST(Ventana, RefusedFieldKeepsTheWindowOpen)
{
  TUsuario usuario;
  TPrensa v;
  v.campos.Leer([](const QString&) { return QString(); });
  usuario.AlAbrir("FormPrensa", [](TVentana& w) {
    w.ComoUsuario("ButtonAceptar");  // no printing units yet
    EXPECT_EQ(w.result(), QDialog::Rejected);
    w.ComoUsuario("ComboBoxCuerpos", "4");
    w.ComoUsuario("EditPreparacion", "abc");
    w.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(w.Control<QTabWidget>("PageControl")->currentIndex(), 1) << "its page comes to the front";
    w.accept();  // by whatever road
    EXPECT_EQ(w.result(), QDialog::Rejected);
    w.ComoUsuario("EditPreparacion", "1.250,5");
    w.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(v.MostrarModal());
  const QString no_es_numero = "abc: " + St(1012);
  EXPECT_EQ(usuario.mensajes(), QStringList({St(982), St(982), no_es_numero}));
  EXPECT_EQ(v.Control<QLineEdit>("EditPreparacion")->text(), "1250,5") << "what was read";
}

namespace
{
struct TFormPedido : TVentana {
  TFormPedido() : TVentana("FormPedido")
  {
    Componer(ui::Columna{ui::Combo("ComboBoxCliente", {"Town Hall", "Town Museum", "Village"}), ui::Edit("Edit"),
                         ui::Enlace("LabelMas", "More", [this] { enlaces++; })},
             {ui::BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});
    AlCambiar("ComboBoxCliente", [this] { elegido = Texto("ComboBoxCliente"); });
    show();
    activateWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(this));
  }
  // Types into the combo as somebody at the keyboard, and ends with that key.
  QString Escribir(const QString& texto, Qt::Key fin)
  {
    auto* combo = ElCombo("ComboBoxCliente");
    elegido.clear();
    combo->setFocus();
    combo->lineEdit()->clear();
    QTest::keyClicks(combo->lineEdit(), texto);
    QWidget* lista = combo->completer()->popup();
    EXPECT_TRUE(lista->isVisible()) << texto.toStdString();
    QTest::keyClick(lista, fin);
    EXPECT_FALSE(lista->isVisible());
    return combo->Texto();
  }
  int enlaces = 0;
  QString elegido;
};
}

TEST(Ventana, TabAndEnterTakeTheOnlyProposal)
{
  TFormPedido v;
  EXPECT_EQ(v.Escribir("town m", Qt::Key_Tab), "Town Museum");
  EXPECT_EQ(v.elegido, "Town Museum") << "it counts as chosen by the user";
  EXPECT_TRUE(v.Control("Edit")->hasFocus());
  EXPECT_EQ(v.Escribir("vil", Qt::Key_Return), "Village");
  EXPECT_TRUE(v.isVisible()) << "this Enter was the list's";
  EXPECT_EQ(v.Escribir("town", Qt::Key_Tab), "town") << "there are two";
  EXPECT_EQ(v.Escribir("vil", Qt::Key_Escape), "vil");
  v.ElCombo("ComboBoxCliente")->addItem("8.5x5.5");
  EXPECT_EQ(v.Escribir("8.5x5", Qt::Key_Tab), "8.5x5") << "a size is no beginning of another";
  v.ElCombo("ComboBoxCliente")->toma_propuesta = false;
  EXPECT_EQ(v.Escribir("vil", Qt::Key_Return), "vil");
  EXPECT_FALSE(v.isVisible()) << "where anything may be searched for, one Enter is enough";
}

// With the scaled quantities on top, 300 and Tab made 3000 copies. Proposals of a list that came later were taken away
// while they closed, and the program ended.
TEST(Ventana, NumbersAreNotCompletedWheneverTheirListComes)
{
  TFormPedido v;
  TCombo* copias = v.ElCombo("ComboBoxCliente");
  copias->setFocus();
  copias->PonerElementos({"1000", "--------", "3000"});
  QTest::keyClicks(copias, "3.5");
  EXPECT_FALSE(copias->completer());
  EXPECT_EQ(copias->Texto(), "3.5");
  // A choice among the proposals may bring the numbers, too.
  TFormPedido otra;
  copias = otra.ElCombo("ComboBoxCliente");
  copias->PonerElementos({"Ann", "50"});
  copias->setFocus();
  QObject::connect(copias, &QComboBox::activated, copias, [copias] { copias->PonerElementos({"50", "60"}); });
  QTest::keyClicks(copias, "5");
  QTest::keyClick(copias->completer()->popup(), Qt::Key_Tab);
  EXPECT_EQ(copias->Texto(), "50");
}

TEST(Ventana, EnterOpensTheFocusedLink)
{
  TFormPedido v;
  v.Control("LabelMas")->setFocus();
  QTest::keyClick(v.Control("LabelMas"), Qt::Key_Return);
  EXPECT_EQ(v.enlaces, 1);
  EXPECT_TRUE(v.isVisible());
}

// A blank or Enter after the last box must neither open a page of the internet nor throw the work away.
TEST(Ventana, TabLeadsFromTheLastBoxToTheMainButton)
{
  struct TCalle : TVentana {
    TCalle() : TVentana("FormCalle")
    {
      Componer(
          Columna{Enlace("LabelImagenes", "Images"),
                  Pestanas("PageControl", {{"TabSheet", "Address",
                                            Fila{Edit("EditCalle"), Enlace("LabelMapa", "Map"), Edit("EditPueblo")}}})},
          {Boton("ButtonCancelar", "Cancel"), Boton("ButtonAnterior", "Previous"),
           BotonPrincipal("ButtonAceptar", "OK")});
    }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  v.Foco("EditCalle");
  QStringList paradas;
  for (int i = 0; i < 6; i++) {
    QTest::keyClick(v.focusWidget(), Qt::Key_Tab);
    paradas << v.focusWidget()->objectName();
  }
  EXPECT_EQ(paradas, QStringList({"EditPueblo", "ButtonAceptar", "LabelImagenes", "LabelMapa", "ButtonAnterior",
                                  "ButtonCancelar"}))
      << paradas.join(' ').toStdString();
}

TEST(Ventana, TabReachesTheChosenOptionOfEachGroup)
{
  struct TDireccion : TVentana {
    TDireccion() : TVentana("FormDireccion")
    {
      Componer(
          Columna{Radio("RadioButtonMismoNombre", "Same"), Radio("RadioButtonOtroNombre", "Other"),
                  Grupo("GroupBox", "Address", Radio("RadioButtonMisma", "Same"), Radio("RadioButtonOtra", "Other"))},
          {BotonPrincipal("ButtonAceptar", "OK")});
    }
  } v;
  v.Marcar("RadioButtonMismoNombre");
  v.Marcar("RadioButtonOtra");
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  v.Foco("RadioButtonMismoNombre");
  QTest::keyClick(v.focusWidget(), Qt::Key_Tab);
  EXPECT_TRUE(v.Control("RadioButtonOtra")->hasFocus());
  v.ComoUsuario("RadioButtonOtroNombre");
  EXPECT_TRUE(v.Marcado("RadioButtonOtra"));
  v.PonerTexto("RadioButtonOtra", "N");
  EXPECT_FALSE(v.Marcado("RadioButtonOtra"));
}

TEST(Ventana, AClickBesideTheSuggestionsDoesItsWork)
{
  TFormPedido v;
  auto* combo = v.ElCombo("ComboBoxCliente");
  combo->setFocus();
  QTest::keyClicks(combo->lineEdit(), "town");
  QWidget* lista = combo->completer()->popup();
  ASSERT_TRUE(lista->isVisible());
  QWidget* enlace = v.Control("LabelMas");
  const QPoint sitio = enlace->mapToGlobal(enlace->rect().center());
  QTest::mousePress(lista, Qt::LeftButton, {}, lista->mapFromGlobal(sitio));
  EXPECT_FALSE(lista->isVisible());
  QTest::mouseRelease(v.windowHandle(), Qt::LeftButton, {}, v.mapFromGlobal(sitio));
  EXPECT_EQ(v.enlaces, 1);
  EXPECT_EQ(combo->Texto(), "town") << "what was typed stays";
}

// What is typed next would stand in the wrong box.
TEST(Ventana, AClickBesideAnOpenListOrCalendarDoesItsWork)
{
  struct TCliente : TVentana {
    TCliente() : TVentana("FormCliente")
    {
      Componer(Columna{Edit("Edit"), Combo("ComboBox", {"Northfield", "Eastport"}), Fecha("DateTimePicker")});
    }
  } v;
  v.show();
  auto* combo = v.ElCombo("ComboBox");
  auto* fecha = v.Control<QDateEdit>("DateTimePicker");
  const auto pulsar = [&](QWidget* lista, const QWidget* donde, QPoint sitio) {
    ASSERT_TRUE(lista->isVisible());
    QTest::mousePress(lista, Qt::LeftButton, {}, lista->mapFromGlobal(donde->mapToGlobal(sitio)));
    EXPECT_FALSE(lista->isVisible());
  };
  const auto flecha = [](const QWidget* caja) { return QPoint(caja->width() - 8, caja->height() / 2); };
  combo->setFocus();
  combo->showPopup();
  pulsar(combo->view()->window(), v.Control("Edit"), {9, 9});
  EXPECT_EQ(v.focusWidget(), v.Control("Edit"));
  combo->showPopup();
  pulsar(combo->view()->window(), combo, flecha(combo));
  fecha->setFocus();
  QTest::mousePress(fecha, Qt::LeftButton, {}, flecha(fecha));
  pulsar(fecha->calendarWidget()->window(), v.Control("Edit"), {9, 9});
  EXPECT_EQ(v.focusWidget(), v.Control("Edit"));
}

// However a date is typed, it is the one that stands there, and the next box keeps its own.
TEST(Ventana, ADateIsTypedLikeAnyText)
{
  struct TOrden : TVentana {
    TOrden() : TVentana("FormOrden")
    {
      Componer(Columna{Fecha("DateTimePickerA"), FechaOpcional("DateTimePickerB"), FechaOpcional("DateTimePickerC")});
    }
  };
  const auto formato = qScopeGuard([] { fecha_interfaz_mes_primero = fecha_interfaz_anno_primero = false; });
  const std::map<char, std::vector<const char*>> formas{
      {'d', {"05012027", "050127", "05/01/2027", "5/1/27", "05.01.2027", "2027-01-05"}},
      {'m', {"01052027", "01/05/2027", "1/5/27", "1-5-2027"}},
      {'a', {"20270105", "270105", "2027/01/05", "27-1-5"}}};
  for (const auto& [orden, escritas] : formas) {
    fecha_interfaz_mes_primero = orden == 'm';
    fecha_interfaz_anno_primero = orden == 'a';
    TOrden v;
    v.show();
    v.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
    const auto escribir = [&v](const char* texto) {
      for (const char* c = texto; *c; ++c) QTest::keyClick(v.focusWidget(), *c);
    };
    for (const char* caja : {"DateTimePickerA", "DateTimePickerB"})
      for (const char* escrita : escritas)
        for (const int clic : {-1, 3, 30, 60}) {
          SCOPED_TRACE(std::string(caja) + " " + escrita + " click " + std::to_string(clic));
          v.PonerTexto("DateTimePickerA", "25/12/2026");
          v.PonerTexto("DateTimePickerB", "");
          v.PonerTexto("DateTimePickerC", "");
          v.Control("DateTimePickerC")->setFocus(Qt::TabFocusReason);
          auto* fecha = v.Control<QDateEdit>(caja);
          if (clic < 0)
            fecha->setFocus(Qt::TabFocusReason);
          else
            QTest::mouseClick(v.windowHandle(), Qt::LeftButton, {}, fecha->mapTo(&v, QPoint(clic, 9)));
          escribir("31");  // begun wrongly
          for (int i = 0; i < 2; i++) QTest::keyClick(v.focusWidget(), Qt::Key_Backspace);
          escribir(escrita);
          EXPECT_EQ(v.Texto(caja).toStdString(), "05/01/2027");
          QTest::keyClick(v.focusWidget(), Qt::Key_Tab);
          EXPECT_NE(v.focusWidget(), fecha);
          EXPECT_EQ(fecha->date(), QDate(2027, 1, 5));
          EXPECT_EQ(v.Texto("DateTimePickerC").toStdString(), "");
        }
  }
}

TEST(Ventana, ADateThatDoesNotExistIsRefused)
{
  struct TOrden : TVentana {
    TOrden() : TVentana("FormOrden") { Componer(Columna{FechaOpcional("DateTimePicker"), Edit("Edit")}); }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  v.PonerTexto("DateTimePicker", "25/12/2026");
  v.Control("DateTimePicker")->setFocus(Qt::TabFocusReason);
  QTest::keyClicks(v.focusWidget(), "31/02/2027");
  QTest::keyClick(v.focusWidget(), Qt::Key_Tab);
  EXPECT_FALSE(v.ComprobarEscrito());
  EXPECT_EQ(v.focusWidget(), v.Control("DateTimePicker"));
  QTest::keyClicks(v.focusWidget(), "28/02");
  EXPECT_TRUE(v.ComprobarEscrito());
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "28/02/2026");
  QTest::keyClick(v.focusWidget(), Qt::Key_A, Qt::ControlModifier);
  QTest::keyClick(v.focusWidget(), Qt::Key_Delete);
  EXPECT_TRUE(v.ComprobarEscrito());
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "");
}

// In December people write the deliveries of January without their year, in January the invoices of December.
TEST(Ventana, ADateWithoutItsYearFollowsTheOneBefore)
{
  struct TOrden : TVentana {
    TOrden() : TVentana("FormOrden") { Componer(Columna{FechaOpcional("DateTimePicker")}); }
  } v;
  auto* fecha = v.Control<TFecha>("DateTimePicker");
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  struct {
    const char *sigue_a, *antes, *escrita, *leida;
  } const casos[]{
      {nullptr, "26/12/2026", "1/1", "01/01/2026"},  // a report of this year
      {"", "26/12/2026", "5/1", "05/01/2027"},       // an invoice
      {"", "26/12/2026", "1/6", "01/06/2026"},       // one that comes late
      {"", "3/1/2027", "28/12", "28/12/2026"},
      {"", "3/1/2027", "5", "05/01/2027"},
      {"", "20/12/2027", "29/2", "29/02/2028"},
      {"20/12/2026", "28/12/2026", "15/1", "15/01/2027"},  // a delivery
      {"20/12/2026", "28/12/2026", "15/3", "15/03/2027"},
      {"20/12/2026", "28/12/2026", "18/12", "18/12/2026"},
      {"20/12/2026", "28/12/2026", "15/1/26", "15/01/2026"},
      {"20/12/2026", "10/1/2027", "30/12", "30/12/2026"},
      {"20/12/2026", "20/10/2027", "25", "25/10/2027"},
      {"15/3/2026", "15/3/2027", "20/3", "20/03/2027"},  // due after a year
  };
  for (const auto& caso : casos) {
    if (caso.sigue_a) fecha->Cercana(caso.sigue_a);
    v.PonerTexto("DateTimePicker", caso.antes);
    fecha->selectAll();
    QTest::keyClicks(fecha, caso.escrita);
    EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), caso.leida) << caso.escrita << " after " << caso.antes;
  }
  fecha->Cercana();
  v.PonerTexto("DateTimePicker", "26/12/2026");
  for (const char* escrita : {"1/6", "6/1"}) {  // corrected
    fecha->selectAll();
    QTest::keyClicks(fecha, escrita);
    fecha->TomarEscrito();
  }
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "06/01/2027");
}

// In January people look back to December, and at any time to a period that crosses the year.
TEST(Ventana, ADateOfAReportWithoutItsYearIsPast)
{
  struct TInforme : TVentana {
    TInforme() : TVentana("FormInforme")
    {
      Componer(Fila{Fecha("DateTimePickerDesde"), Fecha("DateTimePickerHasta")});
      Control<TFecha>("DateTimePickerDesde")->Pasada();
      Control<TFecha>("DateTimePickerHasta")->Termina(Control<TFecha>("DateTimePickerDesde"));
    }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  const auto escribir = [&](const char* control, const QString& fecha) {
    v.Foco(control);
    v.Control<TFecha>(control)->selectAll();
    QTest::keyClicks(v.Control(control), fecha);
    QTest::keyClick(v.Control(control), Qt::Key_Tab);
    return QDate::fromString(v.Texto(control), "dd/MM/yyyy");
  };
  const QDate hoy = QDate::currentDate();
  EXPECT_EQ(escribir("DateTimePickerDesde", hoy.toString("d/M")), hoy);
  const QDate manana = hoy.addDays(1);
  if (manana.month() == 2 && manana.day() == 29) GTEST_SKIP() << "last year had no such day";
  EXPECT_EQ(escribir("DateTimePickerDesde", manana.toString("d/M")), manana.addYears(-1));
  EXPECT_EQ(escribir("DateTimePickerDesde", "1/12/2020"), QDate(2020, 12, 1));
  EXPECT_EQ(escribir("DateTimePickerHasta", "31/12"), QDate(2020, 12, 31));
  EXPECT_EQ(escribir("DateTimePickerHasta", "15/1"), QDate(2021, 1, 15));
  EXPECT_EQ(escribir("DateTimePickerDesde", "1/2"), QDate(2020, 2, 1)) << "the year that stands there";
  escribir("DateTimePickerDesde", hoy.toString("10/6/yyyy"));
  EXPECT_EQ(escribir("DateTimePickerHasta", "31/5"), QDate(hoy.year(), 5, 31)) << "typed before its beginning";
}

// A spreadsheet copies a cell with its line end.
TEST(Ventana, ALineEndIsNotPastedIntoABoxOfOneLine)
{
  struct TCliente : TVentana {
    TCliente() : TVentana("FormCliente") { Componer(Columna{Edit("Edit"), Combo("ComboBox", {"ACME"})}); }
  } v;
  v.show();
  for (const char* caja : {"Edit", "ComboBox"}) {
    QApplication::clipboard()->setText("ACME\r\n");
    v.Control(caja)->setFocus();
    QTest::keyClick(v.focusWidget(), Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(v.Texto(caja).toStdString(), "ACME");
  }
}

// By mouse and a few keys: a click into "0" and a "5" must not make 50, nor "<General>" swallow what is typed in it.
TEST(Ventana, AClickIntoANumberIsMadeToTypeAnother)
{
  struct TAgente : TVentana {
    TAgente() : TVentana("FormAgente")
    {
      Componer(Columna{Edit("Edit"), Combo("ComboBoxComision", {"0", "5"}), Combo("ComboBoxIVA", {"<General>", "21"})});
      for (const char* numero : {"ComboBoxComision", "ComboBoxIVA"}) TomaNumero(numero);
    }
  } v;
  TUsuario usuario;
  v.PonerTexto("Edit", "Ann");
  v.PonerTexto("ComboBoxComision", "0");
  v.PonerTexto("ComboBoxIVA", "<General>");
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  const auto escribir = [&](const char* caja, const char* texto) {
    auto* linea = v.ElCombo(caja) ? v.ElCombo(caja)->lineEdit() : v.Control<QLineEdit>(caja);
    QTest::mouseClick(v.windowHandle(), Qt::LeftButton, {}, linea->mapTo(&v, QPoint(3, linea->height() / 2)));
    QTest::keyClicks(v.focusWidget(), texto);
  };
  escribir("ComboBoxComision", "5");
  EXPECT_EQ(v.Texto("ComboBoxComision"), "5");
  escribir("ComboBoxComision", "1");
  EXPECT_EQ(v.Texto("ComboBoxComision"), "15") << "once there, a click goes to its place";
  v.Control("Edit")->setFocus(Qt::TabFocusReason);
  v.ElCombo("ComboBoxComision")->setFocus(Qt::TabFocusReason);
  escribir("ComboBoxComision", "3");
  EXPECT_EQ(v.Texto("ComboBoxComision"), "3") << "after Tab";
  v.Control("Edit")->setFocus(Qt::TabFocusReason);
  v.ElCombo("ComboBoxComision")->setFocus(Qt::TabFocusReason);
  QTest::keyClick(v.ElCombo("ComboBoxComision"), Qt::Key_End);
  escribir("ComboBoxComision", "1");
  EXPECT_EQ(v.Texto("ComboBoxComision"), "13") << "after Tab and End it is corrected";
  QTest::keyClick(v.ElCombo("ComboBoxComision")->lineEdit(), Qt::Key_Return);
  escribir("ComboBoxComision", "4");
  EXPECT_EQ(v.Texto("ComboBoxComision"), "4") << "after Enter";
  // Its list is renewed while another window is in front.
  v.ElCombo("ComboBoxIVA")->lineEdit()->selectAll();
  v.ElCombo("ComboBoxIVA")->PonerElementos({"<General>", "21", "23"});
  EXPECT_TRUE(v.ElCombo("ComboBoxIVA")->lineEdit()->hasSelectedText());
  v.ElCombo("ComboBoxIVA")->lineEdit()->deselect();
  escribir("ComboBoxIVA", "10");
  EXPECT_EQ(v.Texto("ComboBoxIVA"), "10");
  escribir("Edit", "Jo");
  EXPECT_EQ(v.Texto("Edit"), "JoAnn");
  v.PonerTexto("Edit", ",");
  v.Control<QLineEdit>("Edit")->setMaxLength(1);
  escribir("Edit", ".");
  EXPECT_EQ(v.Texto("Edit"), ".") << "the sign of decimals";
  // Pasted by the menu of the box, too.
  QApplication::clipboard()->setText("7,5");
  QLineEdit* comision = v.ElCombo("ComboBoxComision")->lineEdit();
  v.ElCombo("ComboBoxComision")->setFocus(Qt::MouseFocusReason);
  QContextMenuEvent menu(QContextMenuEvent::Mouse, QPoint(3, 3), comision->mapToGlobal(QPoint(3, 3)));
  QCoreApplication::sendEvent(comision, &menu);
  if (QWidget* abierto = QApplication::activePopupWidget()) abierto->close();
  comision->paste();
  EXPECT_EQ(v.Texto("ComboBoxComision"), "7,5");
  v.PonerTexto("ComboBoxIVA", "<General>");
  EXPECT_TRUE(v.ComprobarEscrito());
  v.ElCombo("ComboBoxIVA")->lineEdit()->end(false);
  QTest::keyClicks(v.ElCombo("ComboBoxIVA")->lineEdit(), "7");
  EXPECT_FALSE(v.ComprobarEscrito()) << "it would be stored as nothing";
}

TEST(Ventana, ANumberTypedIntoAWindowThatHasJustOpenedReplacesTheOldOne)
{
  struct TDocumento : TVentana {
    TDocumento() : TVentana("FormDocumento") { Componer(Columna{Combo("ComboBoxCliente", {"1", "2"}), Edit("Edit")}); }
  } v;
  v.PonerTexto("ComboBoxCliente", "1");
  v.setModal(true);
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  QTest::keyClicks(v.focusWidget(), "2");
  EXPECT_EQ(v.Texto("ComboBoxCliente"), "2");
  v.hide();
}

// The page gives its box the focus without a click or Tab: beside the old number, a "2" made 21 cm of 1.
TEST(Ventana, ANumberTypedAfterAChangeOfPageReplacesTheOldOne)
{
  struct TPrensas : TVentana {
    TPrensas() : TVentana("FormPrensas")
    {
      Componer(Columna{Edit("EditModelo"),
                       Pestanas("PageControl", {{"TabSheet1", "Ink", Combo("ComboBoxTinta", {"350", "400"})},
                                                {"TabSheet2", "Margins",
                                                 Columna{Enlace("LabelAyuda", "How to"), Edit("EditPinza")}}})});
      for (const char* numero : {"ComboBoxTinta", "EditPinza"}) TomaNumero(numero);
    }
  } v;
  v.PonerTexto("ComboBoxTinta", "350");
  v.PonerTexto("EditPinza", "1");
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  v.Foco("ComboBoxTinta");
  const auto pulsar = [&v](QLineEdit* linea, int sitio) {
    QTest::mouseClick(v.windowHandle(), Qt::LeftButton, {}, linea->mapTo(&v, QPoint(sitio, linea->height() / 2)));
  };
  auto* pinza = v.Control<QLineEdit>("EditPinza");
  for (const bool con_clic : {false, true}) {
    v.Control<QTabWidget>("PageControl")->setCurrentIndex(0);
    v.Control<QTabWidget>("PageControl")->setCurrentIndex(1);
    ASSERT_TRUE(pinza->hasFocus());
    if (con_clic) pulsar(pinza, 3);
    QTest::keyClicks(pinza, "125");
    EXPECT_EQ(v.Texto("EditPinza"), "125");
  }
  pulsar(pinza, 3);
  QTest::keyClicks(pinza, "9");
  EXPECT_EQ(v.Texto("EditPinza"), "9125") << "a click into what is being typed places the cursor";
  v.Control<QTabWidget>("PageControl")->setCurrentIndex(0);
  QTest::keyClicks(v.ElCombo("ComboBoxTinta"), "4");
  EXPECT_EQ(v.Texto("ComboBoxTinta"), "4");
  QTabBar* rotulos = v.Control<QTabWidget>("PageControl")->tabBar();
  for (QWidget* desde : {v.Control<QWidget>("EditModelo"), static_cast<QWidget*>(rotulos)}) {
    rotulos->setCurrentIndex(0);
    desde->setFocus();
    QTest::mouseClick(v.windowHandle(), Qt::LeftButton, {}, rotulos->mapTo(&v, rotulos->tabRect(1).center()));
    QTest::keyClicks(v.focusWidget(), "2");
    EXPECT_EQ(v.Texto("EditPinza"), "2") << "the page was clicked from a box above it, or from the pages' names";
    v.PonerTexto("EditPinza", "1");
  }
  rotulos->setFocus();
  QTest::keyClick(rotulos, Qt::Key_Left);
  EXPECT_EQ(v.focusWidget(), rotulos) << "the next arrow turns another page";
}

TEST(Ventana, WhatIsTypedIntoABoxWithItsListOpenReplacesTheText)
{
  struct TTirada : TVentana {
    TTirada() : TVentana("FormTirada")
    {
      Componer(Columna{Combo("ComboBoxTirada", {"100", "500", "1000"}),
                       ComboLista("ComboBoxEstado", {"Issued", "Listed"}), Edit("Edit")});
      TomaNumero("ComboBoxTirada", tnumero::ENTERO);
    }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  struct {
    const char *caja, *antes;
    QList<Qt::Key> en_lista;  // then, in the box
    const char *escrito, *queda;
    bool sigue;  // in the same box
  } const casos[] = {
      {"ComboBoxTirada", "100", {Qt::Key_7}, "50", "750", true},
      {"ComboBoxTirada", "100", {Qt::Key_Escape}, "750", "750", true},
      {"ComboBoxTirada", "100", {Qt::Key_Down, Qt::Key_Return}, "750", "750", true},
      {"ComboBoxTirada", "100", {Qt::Key_Backspace}, "", "", true},
      {"ComboBoxTirada", "100", {Qt::Key_Tab}, "", "100", false},
      {"ComboBoxTirada", "100", {Qt::Key_Down, Qt::Key_Tab}, "", "500", false},
      {"ComboBoxTirada", "100", {Qt::Key_Shift, Qt::Key_Backtab}, "", "100", false},
      {"ComboBoxEstado", "Issued", {Qt::Key_L, Qt::Key_Tab}, "", "Listed", false},
  };
  for (const auto& caso : casos) {
    SCOPED_TRACE(QString("%1 %2").arg(caso.queda).arg(caso.en_lista.first()).toStdString());
    TCombo* combo = v.ElCombo(caso.caja);
    v.PonerTexto(caso.caja, caso.antes);
    combo->setFocus(Qt::TabFocusReason);
    combo->showPopup();
    for (const Qt::Key tecla : caso.en_lista) QTest::keyClick(combo->view(), tecla);
    EXPECT_FALSE(combo->view()->isVisible());
    EXPECT_EQ(combo->hasFocus(), caso.sigue);
    QTest::keyClicks(combo, caso.escrito);
    EXPECT_EQ(v.Texto(caso.caja), caso.queda);
  }
  // What was typed is no entry: Enter in a list that was only opened does not put back the one of before.
  TCombo* tirada = v.ElCombo("ComboBoxTirada");
  v.PonerTexto("ComboBoxTirada", "500");
  tirada->setFocus(Qt::TabFocusReason);
  QTest::keyClicks(tirada, "1.250");
  tirada->showPopup();
  QTest::keyClick(tirada->view(), Qt::Key_Return);
  EXPECT_FALSE(tirada->view()->isVisible());
  EXPECT_EQ(v.Texto("ComboBoxTirada"), "1250");
  // An accent typed before its letter makes no key, but a letter that comes at once.
  tirada->showPopup();
  QInputMethodQueryEvent admite(Qt::ImEnabled);
  QCoreApplication::sendEvent(tirada->view(), &admite);
  EXPECT_TRUE(admite.value(Qt::ImEnabled).toBool());
  QInputMethodEvent letra;
  letra.setCommitString(QStringLiteral("é"));
  QCoreApplication::sendEvent(tirada->view(), &letra);
  EXPECT_FALSE(tirada->view()->isVisible());
  EXPECT_EQ(v.Texto("ComboBoxTirada"), "é");
}

// 750 copies, Enter, a look at the price, then 1000: not 7501000.
TEST(Ventana, WhatIsTypedAfterEnterReplacesTheText)
{
  struct THoja : TVentana {
    THoja() : TVentana("FormHoja")
    {
      Componer(Columna{Combo("ComboBoxTirada", {"100", "500"}), Edit("EditImporte")},
               {BotonPrincipal("ButtonRecalcular", "Recalculate", [this] {
                 for (const char* caja : {"ComboBoxTirada", "EditImporte"}) PonerTexto(caja, Texto(caja) + "0");
               })});
    }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  for (const char* caja : {"ComboBoxTirada", "EditImporte"}) {
    v.Control(caja)->setFocus(Qt::TabFocusReason);
    for (const char* escrito : {"75", "100"}) {
      QTest::keyClicks(v.focusWidget(), escrito);
      QTest::keyClick(v.focusWidget(), Qt::Key_Return);
      EXPECT_EQ(v.Texto(caja), QString(escrito) + "0");
    }
  }
}

// An order was promised for today because somebody had looked at the calendar.
TEST(Ventana, ACalendarClosedWithoutAChoiceLeavesNoDate)
{
  struct TOrden : TVentana {
    TOrden() : TVentana("FormOrden") { Componer(Columna{FechaOpcional("DateTimePicker"), Edit("Edit")}); }
  } v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  auto* fecha = v.Control<QDateEdit>("DateTimePicker");
  int cambios = 0;
  v.AlCambiar("DateTimePicker", [&] { cambios++; });
  const auto abrir = [fecha] {
    QTest::mousePress(fecha, Qt::LeftButton, {}, {fecha->width() - 8, fecha->height() / 2});
    EXPECT_TRUE(fecha->calendarWidget()->isVisible());
    return fecha->calendarWidget()->findChild<QAbstractItemView*>();
  };
  QTest::keyClick(abrir(), Qt::Key_Escape);
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "");
  QWidget* dias = abrir();
  QTest::keyClick(dias, Qt::Key_Down);
  QTest::keyClick(dias, Qt::Key_Escape);
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "");
  cambios = 0;
  QTest::keyClick(abrir(), Qt::Key_Return);
  EXPECT_FALSE(fecha->calendarWidget()->isVisible());
  EXPECT_EQ(fecha->date(), QDate::currentDate());
  EXPECT_GT(cambios, 0);
  QTest::keyClicks(v.focusWidget(), "5/1/27");
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "05/01/2027");
  // The open calendar leaves what is typed to the box.
  QTest::keyClick(abrir(), Qt::Key_6);
  EXPECT_FALSE(fecha->calendarWidget()->isVisible());
  QTest::keyClicks(v.focusWidget(), "/2/28");
  EXPECT_EQ(v.Texto("DateTimePicker").toStdString(), "06/02/2028");
}

TEST(Ventana, AltAndALetterWithoutAControlIsNoText)
{
  TFormPedido v;
  v.Control("Edit")->setFocus();
  QTest::keyClick(v.Control("Edit"), Qt::Key_R, Qt::AltModifier);
  EXPECT_EQ(v.Texto("Edit"), "");
}

TEST(Ventana, LettersThatFilesCannotHoldAreRefusedAtTheirBox)
{
  TUsuario usuario;
  TPrensa v;
  v.campos.Leer([](const QString&) { return QString("4"); });
  usuario.AlAbrir("FormPrensa", [](TVentana& w) {
    w.ComoUsuario("EditModelo", QString::fromUtf8("Łódź"));
    w.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(w.isVisible());
    w.ComoUsuario("EditModelo", QString::fromUtf8("Me\u0301zie\u200Ere"));  // composed, and with an invisible mark
    w.ComoUsuario("ButtonAceptar");
    EXPECT_FALSE(w.isVisible());
  });
  v.MostrarModal();
  ASSERT_EQ(usuario.mensajes().size(), 1);
  EXPECT_TRUE(usuario.mensajes().first().contains(QString::fromUtf8("Ł")));
}

TEST(Ventana, ALongNameShowsItsBeginningOnceItsBoxIsLeft)
{
  TFormPedido v;
  auto* edit = v.Control<QLineEdit>("Edit");
  edit->setFocus();
  QTest::keyClicks(edit, "Association of Friends");
  QTest::keyClick(edit, Qt::Key_Tab);
  EXPECT_EQ(edit->cursorPosition(), 0);
}

TEST(Ventana, EnterPressesTheButtonReachedByTab)
{
  TFormMessagePregunta v;
  v.show();
  v.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  v.Control("ButtonSi")->setFocus();
  QTest::keyClick(v.Control("ButtonSi"), Qt::Key_Tab);
  ASSERT_TRUE(v.Control("ButtonNo")->hasFocus());
  QTest::keyClick(v.Control("ButtonNo"), Qt::Key_Return);
  EXPECT_FALSE(v.isVisible());
  EXPECT_FALSE(v.respuesta);
  // Clicked, it keeps the focus; the next Enter is the window's again.
  v.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
  QTest::mousePress(v.Control("ButtonNo"), Qt::LeftButton);
  QTest::mouseRelease(v.Control("ButtonNo"), Qt::LeftButton, {}, {-5, -5});  // thought better of it
  QTest::keyClick(v.Control("ButtonNo"), Qt::Key_Return);
  EXPECT_TRUE(v.respuesta);
}

// Otherwise a question about a box would be asked again by its own window, and the answer lost.
TEST(Ventana, ABoxBehindAnotherWindowHasNotBeenLeft)
{
  TFormPedido v;
  int veces = 0;
  v.AlSalir("Edit", [&] { veces++; });
  for (const auto motivo : {Qt::ActiveWindowFocusReason, Qt::TabFocusReason}) {
    EXPECT_EQ(veces, 0);
    QFocusEvent fuera(QEvent::FocusOut, motivo);
    QCoreApplication::sendEvent(v.Control("Edit"), &fuera);
    QCoreApplication::processEvents();
  }
  EXPECT_EQ(veces, 1);
}

TEST(Ventana, AButtonWorksWhileTheDataFolderIsAway)
{
  const QScopedValueRollback<std::function<void()>> sin_carpeta(servicios_ventanas.renovar_ajustes,
                                                                [] { throw ErrorES("away"); });
  int veces = 0;
  const std::unique_ptr<QPushButton> boton(Boton("ButtonCerrar", "Close", [&] { veces++; }));
  boton->click();
  EXPECT_EQ(veces, 1);
}

TEST(Ventana, ADoubleClickPressesAButtonOnceWhereAPageWouldBePassedOver)
{
  int veces = 0;
  const std::unique_ptr<QPushButton> boton(Boton("Button", "Next", [&] { veces++; }));
  boton->show();
  boton->setProperty("un_clic", true);
  const QPointF sitio = boton->rect().center();
  for (const auto tipo : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease, QEvent::MouseButtonDblClick,
                          QEvent::MouseButtonRelease}) {
    const bool suelto = tipo == QEvent::MouseButtonRelease;
    QMouseEvent evento(tipo, sitio, boton->mapToGlobal(sitio), Qt::LeftButton, suelto ? Qt::NoButton : Qt::LeftButton,
                       Qt::NoModifier);
    QCoreApplication::sendEvent(boton.get(), &evento);
  }
  EXPECT_EQ(veces, 1);
}

TEST(Ventana, Pictures)
{
  TPrensa v;
  v.campos.Leer([](const QString& p) {
    return p == "Cuerpos" ? QString("4") : p == "Tipo Maquina" ? "OFFSET-PLI" : "";
  });
  Fotografiar(v, "prensa");
  v.Control<QTabWidget>("PageControl")->setCurrentIndex(1);
  Fotografiar(v, "prensa_costes", QSize(1280, 680));
}

TEST(Ventana, NothingAppearsWhileAWindowIsComposed)
{
  struct TAparecidas : QObject {
    bool eventFilter(QObject* objeto, QEvent* evento) override
    {
      if (evento->type() == QEvent::Show && objeto->isWidgetType() && static_cast<QWidget*>(objeto)->isWindow())
        cuantas++;
      return false;
    }
    int cuantas = 0;
  } aparecidas;
  qApp->installEventFilter(&aparecidas);
  const TPrensa prensa;
  EXPECT_EQ(aparecidas.cuantas, 0);
}

namespace
{
class TSuelta : public TVentana
{
public:
  explicit TSuelta(const Pieza& pieza) : TVentana("FormSuelta", "Window") { Componer(pieza); }
};
}

TEST(Ventana, HelpWithoutItsPageIsNotOffered)
{
  TSuelta v(Columna{EnlaceManual("LabelCostes", "Costs", "ManualCalculoCostes.htm"),
                    EnlaceManual("LabelOtra", "Another", "ManualNoSuchPage.htm")});
  v.show();
  EXPECT_TRUE(v.Visible("LabelCostes"));
  EXPECT_FALSE(v.Visible("LabelOtra"));
}

TEST(Ventana, OpensWideEnoughForItsTabs)
{
  QList<Pagina> paginas;
  for (int i = 0; i < 9; i++) paginas << Pagina{Num("TabSheet", i), "Several words", Etiqueta("", "x")};
  TSuelta v(Columna{Pestanas("PageControl", paginas)});
  v.show();
  QTabBar* titulos = v.Control<QTabWidget>("PageControl")->tabBar();
  EXPECT_GE(titulos->width(), titulos->sizeHint().width());
}

TEST(Ventana, ATextThatIsCutStandsInItsTip)
{
  struct TTotal : TVentana {
    TTotal() : TVentana("FormTotal", "Total") { Componer(EditFijo("Edit", 5)); }
  } v;
  v.show();
  auto* edit = v.Control<QLineEdit>("Edit");
  const auto consejo = [&](const QString& texto) {
    v.PonerTexto("Edit", texto);
    QHelpEvent ayuda(QEvent::ToolTip, {2, 2}, edit->mapToGlobal(QPoint(2, 2)));
    QCoreApplication::sendEvent(edit, &ayuda);
    return QToolTip::isVisible() ? QToolTip::text() : QString();
  };
  EXPECT_EQ(consejo("12"), "");
  const QString larga = QString("Association of Friends of the Botanical Garden ").repeated(20);
  EXPECT_EQ(consejo(larga), larga);
}

// Names of customers and jobs stand in tips.
TEST(Ventana, TipsShowTheirTextAsItIs)
{
  AplicarEstilo(*qApp);
  QWidget ventana;
  ventana.show();
  QToolTip::showText(QPoint(10, 10), "Smith <b>& Sons</b>", &ventana);
  QLabel* consejo = nullptr;
  for (QWidget* w : QApplication::topLevelWidgets())
    if (w->inherits("QTipLabel")) consejo = qobject_cast<QLabel*>(w);
  ASSERT_TRUE(consejo);
  EXPECT_EQ(consejo->textFormat(), Qt::PlainText);
  QToolTip::hideText();
}
