/*
 * Drives the new-quote wizard the way a user would, by typing into named controls and pressing
 * buttons, then checks which records the finished answers leave in the tables. The tests hand
 * their steps to a window handler that runs while the wizard is open; the answers then go to
 * CrearPresupuestoDesdeAsistente, and fields are read back from whichever record a relation
 * currently points at. Tables, configuration and press dialog are set up afresh for each fixture
 * test, while the forms and flags held in globals have to be put back by the test that changes
 * them. A few tests skip part of this road: they build the answers by hand, start from
 * CrearPresupuesto, or only parse numbers.
 */
#include "admin/admin.h"
#include "estimation/pru.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/quotes.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
// Each test gets its own instance, so the wizard, the simulated user with his messages, and the
// photo counter start empty. Relations are globals, which is why they are filled before and
// emptied after every test.
class Asistente : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    bool ok;
    a_leer_configuracion(ok);
    FormPrincipal->CargarListas();
    dialogo_motor = {};
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  // Answers the wizard, each page by its window; then takes what it made.
  bool preguntar(std::function<void()> acciones)
  {
    // A new wizard forgets earlier answers. Tests about remembered answers therefore call
    // asistente->Preguntar again instead of this method. The handler refers to acciones, which
    // dies with this call, so a new handler must be registered before asking again.
    asistente = std::make_unique<TFormAsistenteNuevoPresupuestoFondo>();
    usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana&) { acciones(); });
    return asistente->Preguntar(false);
  }
  void crear(std::function<void()> acciones)
  {
    // ASSERT_TRUE needs a function returning void, and on failure it leaves only crear: the checks
    // after it in the test body still run, on whatever is there.
    ASSERT_TRUE(preguntar(std::move(acciones))) << mensajes();
    ASSERT_TRUE(CrearPresupuestoDesdeAsistente(asistente->Respuestas())) << mensajes();
    // Making the job must also give back the lock on rpr1, or other sessions could not write
    // quotes.
    EXPECT_FALSE(RelacionBloqueadaEstaSesion(rpr1));
  }
  std::string mensajes() const { return usuario.mensajes().join('|').toStdString(); }

  // Looked up on every call because the current page changes with each step; a reference kept
  // across seguir would still mean the page left behind.
  TVentana& pagina() { return *static_cast<TVentana*>(asistente->findChild<QStackedWidget*>()->currentWidget()); }
  void responder(const QString& control, const QString& texto) { pagina().ComoUsuario(control, texto); }
  void marcar(const QString& opcion) { pagina().ComoUsuario(opcion); }
  // The page must be the expected one, as its user would see it.
  void seguir(const QString& esperada)
  {
    // The name is that of the page being left, not of the one that follows. A mismatch is recorded
    // but does not stop the run, so the button is pressed anyway and later steps may fail in its
    // wake.
    EXPECT_EQ(pagina().objectName(), "FormAsistenteNuevoPresupuesto" + esperada) << mensajes();
    if (!foto.isEmpty()) Fotografiar(*asistente, foto + "_" + QString::number(++fotos) + "_" + esperada);
    asistente->ComoUsuario(esperada == "6" ? "ButtonFinalizar" : "ButtonSiguiente");
  }
  static QString parte(const QString& nombre, trelacion r = rpr1)
  {
    tvalor v;
    // "(nothing)" tells a relation that points at no record from a field that is merely empty;
    // without it, checks for "" would pass on a missing job.
    return r_leer_valor_apuntado(r, v) ? r_lvp_por_nombre(v, r, nombre) : QString("(nothing)");
  }
  // Last numbers given out: quote, work order, set.
  static QString contadores()
  {
    // Points rcf at its first record before reading, because parte reads only what is pointed at.
    // Reading "2/0/1" means two quotes, no work order and one set so far.
    r_apuntar_primer_valor(rcf);
    return parte("Nº Presupuesto", rcf) + "/" + parte("Nº OT", rcf) + "/" + parte("Nº Conjunto", rcf);
  }
  // Belongs to the record rpr1 points at now, so in a job of several records it changes with each
  // r_apuntar_siguiente_valor.
  static double total() { return textoan(parte("TOTAL NETO")); }

  std::unique_ptr<TFormAsistenteNuevoPresupuestoFondo> asistente;
  TUsuario usuario;
  // Empty means no photos. Once set, seguir numbers them through fotos, so a page visited twice
  // gets two names.
  QString foto;
  int fotos = 0;
};
}

TEST_F(Asistente, LeafletWithEnterOnly)
{
  crear([&] {
    for (const char* p : {"1", "2", "3", "4", "5", "6"}) {
      EXPECT_EQ(pagina().objectName(), QString("FormAsistenteNuevoPresupuesto") + p);
      Fotografiar(*asistente, QString("leaflet_") + p);
      asistente->show();
      QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
      // The key goes to whichever widget has the focus, so this also proves that every page gives
      // the focus to something that passes Enter on, and that the proposed answers are acceptable
      // as they stand.
      QApplication::sendEvent(asistente->focusWidget(), &enter);
    }
  });
  EXPECT_EQ(r_cardinal(rpr1), 1);
  EXPECT_EQ(r_cardinal(rpr2), 1);
  EXPECT_EQ(parte("Número") + "/" + parte("Variante"), "1/1");
  EXPECT_EQ(LeerParte(rpr2, "1/1", "txt", "Presupuesto"), "Txt\\1");
  // A job of one component forms no set: the field stays empty and the third counter stays at 0.
  EXPECT_EQ(parte("Conjunto nº"), "");
  EXPECT_EQ(contadores(), "1/0/0");
  EXPECT_EQ(parte("Caracteristicas"), "PGE");
  EXPECT_EQ(parte("Cant. Acabado"), "1000");
  EXPECT_EQ(parte("Dim. Acabado"), "21x29.7");
  EXPECT_EQ(parte("Registro bloqueado por"), "");
  EXPECT_EQ(parte("Impr."), "OFF52-4");
  EXPECT_EQ(parte("Margen Int. %"), "40");
  EXPECT_DOUBLE_EQ(total(), 162.82);
  EXPECT_EQ(mensajes(), "");
}

TEST_F(Asistente, BrochureWithCover)
{
  foto = "brochure";
  crear([&] {
    marcar("RadioButtonPaginado");
    seguir("1");
    responder("ComboBoxNumeroPaginas", "32");
    for (const char* p : {"ComponentePaginado", "2", "3", "4", "5"}) seguir(p);
    marcar("RadioButtonMasComponentes");
    // Saying yes to more components leads through the same pages again. What is answered from here
    // on, such as the weight of 300, belongs to the second component.
    for (const char* p : {"PreguntarMasComponentes", "ComponentePaginado", "2", "3"}) seguir(p);
    responder("ComboBoxGramaje", "300");
    for (const char* p : {"4", "5"}) seguir(p);
    marcar("RadioButtonNoMasComponentes");
    seguir("PreguntarMasComponentes");
    // This press must leave the wizard open on page 6, which the next seguir checks, and must add
    // no message, which the last line of the test checks.
    asistente->ComoUsuario("ButtonFinalizar");  // the product is not chosen yet
    responder("ComboBoxProducto", "MAGAZINE");
    seguir("6");
  });
  EXPECT_EQ(r_cardinal(rpr1), 2);
  EXPECT_EQ(contadores(), "2/0/1");
  EXPECT_EQ(parte("Trabajo"), "Magazine[Printing]");
  EXPECT_EQ(parte("Caracteristicas"), "PPOE");
  // 32 pages are 16 leaves with two pages each, for each of 1000 copies.
  EXPECT_EQ(parte("Cant. Acabado"), "1000x16");
  EXPECT_EQ(parte("Conjunto nº"), "1");
  // Has to be kept before the pointer moves on, as total() would then give the price of the cover.
  const double interior = total();
  r_apuntar_siguiente_valor(rpr1);
  // A cover is printed open.
  EXPECT_EQ(parte("Trabajo"), "Magazine[Cover]");
  EXPECT_EQ(parte("Caracteristicas"), "PGE");
  EXPECT_EQ(parte("Cant. Acabado"), "1000");
  // Opened out, the 21 side counts twice: 2 x 21 = 42, by 29.7. It is a single leaf, so the
  // quantity above has no "x16".
  EXPECT_EQ(parte("Dim. Acabado"), "29.7x42");
  EXPECT_EQ(parte("Conjunto nº"), "1");
  EXPECT_EQ(parte("Gr"), "300");
  EXPECT_DOUBLE_EQ(interior, 1297.56);
  EXPECT_DOUBLE_EQ(total(), 335.31);  // on a paper size of its own
  EXPECT_EQ(mensajes(), "");
}

TEST_F(Asistente, CarbonlessPad)
{
  foto = "pad";
  crear([&] {
    marcar("RadioButtonTalonario");
    seguir("1");
    marcar("RadioButtonCopiativo");
    for (const char* p : {"Talonario", "2"}) seguir(p);
    responder("ComboBoxHojasPorJuego", "3");
    for (const char* p : {"TalonarioCopiativo", "5", "6"}) seguir(p);
  });
  // One record for each of the three sheets in a set. The loop below steps through exactly that
  // many, so a different count ends the test here.
  ASSERT_EQ(r_cardinal(rpr1), 3);
  // Taken from the first sheet so that the others can be compared with it: one plate can serve all
  // three only on the same press and the same printed size.
  const QString maquina = parte("Impr."), pliego = parte("Dim. Impresión");
  EXPECT_EQ(parte("Producto"), "FORM-PAD");
  for (const char* hoja : {"White Top", "Yellow Middle", "Pink Bottom"}) {
    // Only the first sheet carries the plate and the trailing "O"; the test tells it by the
    // initial of "White Top".
    const bool primera = hoja[0] == 'W';
    EXPECT_EQ(parte("Tipo Soporte"), hoja);
    EXPECT_EQ(parte("Caracteristicas"), primera ? "PTH(3)O" : "PTH(3)");
    EXPECT_EQ(parte("Cant. Acabado"), "100x50");
    EXPECT_EQ(parte("Impr."), maquina);
    EXPECT_EQ(parte("Dim. Impresión"), pliego);
    EXPECT_EQ(parte("Planchas"), primera ? "1" : "0");  // all sheets are printed with the same plate
    EXPECT_GT(total(), 100);
    r_apuntar_siguiente_valor(rpr1);
  }
}

TEST_F(Asistente, Poster)
{
  foto = "poster";
  crear([&] {
    marcar("RadioButtonPlotter");
    seguir("1");
    responder("ComboBoxFormatoAcabado", "70x100");
    for (const char* p : {"2", "3"}) seguir(p);
    responder("ComboBoxTipoSoporte", "Photo paper");
    for (const char* p : {"4", "5"}) seguir(p);
    responder("ComboBoxOriginales", "3");
    // With this option the run counts for each original: 3 originals x 1000 copies = 3000. "1.000"
    // is read as a thousand, not as one.
    marcar("RadioButtonPorOriginal");
    responder("ComboBoxTirada", "1.000");
    seguir("6");
  });
  EXPECT_EQ(parte("Caracteristicas"), "CLE");
  EXPECT_EQ(parte("Cant. Acabado"), "3000");
  EXPECT_EQ(parte("Numero Originales"), "3");
  EXPECT_EQ(parte("Impr."), "PLOT160");
  EXPECT_EQ(parte("Dim. Impresión"), "70x100");
  EXPECT_EQ(parte("Producto"), "POSTER");
  EXPECT_EQ(mensajes(), "");
}

TEST_F(Asistente, FewerCopiesThanOriginalsAreOfEach)
{
  crear([&] {
    marcar("RadioButtonReprografia");
    for (const char* p : {"1", "2", "3", "4", "5"}) seguir(p);
    responder("ComboBoxOriginales", "20");
    // 1 copy is less than 20 originals, so the run is taken for each of them without the option
    // being marked: 20 x 1 = 20.
    responder("ComboBoxTirada", "1");
    seguir("6");
  });
  EXPECT_EQ(parte("Cant. Acabado"), "20");
}

TEST_F(Asistente, OnlyAPaperSizeThatWasChosenStays)
{
  preguntar([&] {
    for (const char* p : {"1", "2", "3"}) seguir(p);
    // Changes the weight and returns the paper size the page then shows, without leaving the page.
    const auto medida = [&](const QString& gramaje) {
      responder("ComboBoxGramaje", gramaje);
      return pagina().Texto("ComboBoxDimensionesSoporte");
    };
    responder("ComboBoxTipoSoporte", "Coated matt");
    EXPECT_EQ(medida("115"), "70x100");  // there is no other
    // The 70x100 seen at 115 was filled in by the page, so it goes when the weight changes. Once
    // the user has entered it himself, below, the same size survives both changes.
    EXPECT_EQ(medida("300"), St(602));
    responder("ComboBoxDimensionesSoporte", "70x100");
    EXPECT_EQ(medida("115"), "70x100");
    EXPECT_EQ(medida("300"), "70x100");
  });
}

TEST_F(Asistente, AProductWhoseTemplateWasDeletedSaysSo)
{
  TRegistro producto(rpro, "Codigo", "CARD");
  // Only the template reference is broken. The job must still be made, since crear asserts it, and
  // the first message must name the template.
  producto.poner("Plantilla", "GONE");
  TOperacion cambio({rpro});
  cambio.escribir(producto);
  cambio.confirmar();
  crear([&] {
    for (const char* p : {"1", "2", "3", "4", "5"}) seguir(p);
    responder("ComboBoxProducto", "CARD");
    seguir("6");
  });
  EXPECT_TRUE(usuario.mensajes().value(0).contains("\"GONE\"")) << mensajes();
}

TEST_F(Asistente, AFormatByItsNameAndLettersOfTheirOwn)
{
  EXPECT_FALSE(preguntar([&] {
    for (TVentana* pagina : asistente->findChildren<TVentana*>()) {
      QHash<QChar, QString> letras;
      QList<QAbstractButton*> botones = pagina->findChildren<QAbstractButton*>();
      // The four wizard buttons are visible beside every page, so their letters must differ from
      // those of each page as well as from each other.
      for (const char* boton : {"ButtonCancelar", "ButtonAnterior", "ButtonSiguiente", "ButtonFinalizar"})
        botones << asistente->Control<QAbstractButton>(boton);
      for (const QAbstractButton* boton : std::as_const(botones))
        if (const qsizetype i = boton->text().indexOf('&'); i >= 0) {
          // The letter after '&' is the keyboard shortcut. Upper case makes "&s" and "&S" count as
          // the same one.
          const QChar letra = boton->text().at(i + 1).toUpper();
          EXPECT_FALSE(letras.contains(letra)) << (letras[letra] + " / " + boton->text()).toStdString();
          letras[letra] = boton->text();
        }
    }
    seguir("1");
    responder("ComboBoxFormatoAcabado", "a5");
    seguir("2");
    EXPECT_EQ(asistente->formato->Formato(), "14.8x21");
    asistente->reject();
  }));
  EXPECT_EQ(mensajes(), "");
}

TEST_F(Asistente, CustomersOfOtherAgentsAreNotTaken)
{
  // The guard restores both globals however the test ends, so that later tests see all customers
  // again.
  const auto restaurar = qScopeGuard([] {
    usuario_solo_sus_clientes = false;
    codigo_agente_usuario.clear();
  });
  usuario_solo_sus_clientes = true;
  codigo_agente_usuario = "TOM";
  EXPECT_FALSE(preguntar([&] {
    marcar("RadioButtonConceptoLibre");
    seguir("1");
    responder("ComboBoxCodigoCliente", "2");  // Anna's
    // Joining the two fields checks that both were cleared, the code as well as the name.
    EXPECT_EQ(pagina().Texto("ComboBoxCodigoCliente") + pagina().Texto("ComboBoxCliente"), "");
    responder("ComboBoxCliente", "Harbour View Hotel");
    // A name typed directly is refused too: the wizard stays on page 6 with the fields emptied.
    // Code 4 is accepted and brings its name.
    seguir("6");
    EXPECT_EQ(pagina().Texto("ComboBoxCodigoCliente") + pagina().Texto("ComboBoxCliente"), "");
    responder("ComboBoxCodigoCliente", "4");
    EXPECT_EQ(pagina().Texto("ComboBoxCliente"), "Town Museum");
    asistente->reject();
  }));
}

TEST_F(Asistente, AnUnknownCustomerCodeIsNobodys)
{
  EXPECT_FALSE(preguntar([&] {
    marcar("RadioButtonConceptoLibre");
    seguir("1");
    responder("ComboBoxCodigoCliente", "39");
    // Pressed twice because a refusal that worked only once would let the unknown code through on
    // the second try. The code stays in its field for the user to correct.
    for (int veces = 0; veces < 2; ++veces) seguir("6");
    EXPECT_EQ(pagina().Texto("ComboBoxCodigoCliente") + pagina().Texto("ComboBoxCliente"), "39");
    asistente->reject();
  }));
  EXPECT_TRUE(usuario.mensajes().value(0).contains("39")) << mensajes();
}

// An envelope has the size and the code of the article; a free concept takes nothing over from it.
TEST_F(Asistente, EnvelopeThenFreeConcept)
{
  foto = "envelope";
  crear([&] {
    seguir("1");
    // The format is given as the text St(30) rather than a size; the size checked below comes with
    // the envelope chosen later.
    responder("ComboBoxFormatoAcabado", St(30));
    seguir("2");
    responder("ComboBoxTintas", "4+0");
    seguir("3");
    responder("ComboBoxTipoSoporte", "Envelope C5");
    for (const char* p : {"4", "5"}) seguir(p);
    EXPECT_EQ(pagina().Texto("ComboBoxProducto"), "");  // general work would be cut
    responder("ComboBoxProducto", "ENVELOPE");
    seguir("6");
  });
  EXPECT_EQ(parte("Art."), "ENV-C5");
  EXPECT_EQ(parte("Dim. Acabado"), "16.2x22.9");
  EXPECT_GT(total(), 40);

  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana&) {
    marcar("RadioButtonConceptoLibre");
    seguir("1");
    // This name comes from lista_ots.buscado, which must therefore be set before Preguntar is
    // called.
    EXPECT_EQ(pagina().Texto("ComboBoxCliente"), "Old Mill Restaurant");
    responder("ComboBoxCliente", "Museum");  // part of a name is enough
    seguir("6");
  });
  lista_ots.buscado = [] { return QString("Old Mill Restaurant"); };
  ASSERT_TRUE(asistente->Preguntar(true));
  ASSERT_TRUE(CrearPresupuestoDesdeAsistente(asistente->Respuestas()));
  lista_ots = {};
  // The work order takes a quote number as well: the envelope used 1, this job uses 2, and the
  // work order counter goes from 0 to 1.
  EXPECT_EQ(contadores(), "2/1/0");
  EXPECT_EQ(parte("Cliente", rot), "Town Museum");
  EXPECT_EQ(parte("Caracteristicas", rot), "PC");
  EXPECT_EQ(parte("Art.", rot) + parte("Impr.", rot) + parte("Dim. Acabado", rot), "");
  EXPECT_DOUBLE_EQ(textoan(parte("TOTAL", rot)), 0);
  EXPECT_EQ(parte("txt", rot), "Txt\\2");
  // None of the values from here on was typed in the wizard; only part of the customer's name was.
  EXPECT_EQ(parte("Codigo Cliente", rot), "4");
  EXPECT_EQ(parte("Codigo Agente", rot), "TOM");
  EXPECT_EQ(parte("Com. Agente %", rot), "3");
  EXPECT_EQ(parte("Margen Int. %", rot), "25");
}

// The wizard keeps its answers for the next quote, but the format of a leaflet would lay a brochure on its side.
TEST_F(Asistente, ABrochureAfterALeafletStandsUpright)
{
  preguntar([&] {
    for (const char* p : {"1", "2"}) seguir(p);
  });
  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana&) {
    marcar("RadioButtonPaginado");
    seguir("1");
    responder("ComboBoxNumeroPaginas", "32");
    seguir("ComponentePaginado");
    EXPECT_EQ(pagina().Texto("ComboBoxFormatoAcabado"), "A4 29.7x21");
  });
  // Must be the same wizard object, which still holds the A4 leaflet. Going through preguntar
  // would build a new one with nothing to remember.
  asistente->Preguntar(false);
}

TEST_F(Asistente, NothingIsStoredBeforeTheLastAnswer)
{
  EXPECT_FALSE(preguntar([&] {
    for (const char* p : {"1", "2", "3", "4"}) seguir(p);
    responder("ComboBoxMaquinaImpresion", "OFF102-4");
    seguir("5");
    // Going back must show what was entered, page by page, before the cancel throws it all away.
    asistente->ComoUsuario("ButtonAnterior");
    EXPECT_EQ(pagina().Texto("ComboBoxMaquinaImpresion"), "OFF102-4");
    asistente->ComoUsuario("ButtonAnterior");
    EXPECT_EQ(pagina().Texto("ComboBoxTipoSoporte"), "Coated matt");
    asistente->ComoUsuario("ButtonCancelar");
  }));
  EXPECT_EQ(contadores(), "0/0/0");

  // Others can work while the press is chosen.
  int elecciones = 0;
  // Called while a press is being chosen. At that moment there must be no lock on rpr1, no open
  // operation and no record in either table; the proposed press is returned unchanged.
  dialogo_motor.elegir = [&](int elegida, bool) {
    ++elecciones;
    EXPECT_FALSE(RelacionBloqueadaEstaSesion(rpr1) || TOperacion::abierta());
    EXPECT_EQ(r_cardinal(rpr1) + r_cardinal(rpr2), 0);
    return elegida;
  };
  TRespuestasAsistente r;
  r.trabajo = TTrabajoNuevo::Talonario;
  r.copiativo = true;
  r.ejemplares = 10;
  r.componentes.assign(2, {"Sheet", 0, "50", "21x29.7", "1", {}, {}, "White Top", {}, {}, {}});
  EXPECT_TRUE(CrearPresupuestoDesdeAsistente(r));
  // Without at least one call, the checks inside the callback would have proved nothing.
  EXPECT_GT(elecciones, 0);
  EXPECT_EQ(contadores(), "2/0/1");
  // Two sheets give two records in each table.
  EXPECT_EQ(r_cardinal(rpr1) + r_cardinal(rpr2), 4);
}

// The disk was full, say: his answers stay before the user, who finishes once more.
TEST_F(Asistente, AnswersStayUntilTheJobIsMade)
{
  // Only builds the wizard; the real questions follow with a handler that finishes twice.
  preguntar([] {});
  int veces = 0;
  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana&) {
    for (const char* p : {"1", "2", "3", "4", "5"}) seguir(p);
    responder("ComboBoxTirada", "4321");
    seguir("6");
    EXPECT_TRUE(asistente->isVisible());
    EXPECT_EQ(pagina().Texto("ComboBoxTirada"), "4321");
    seguir("6");
  });
  EXPECT_TRUE(asistente->Preguntar(false, [&](const TRespuestasAsistente& r) {
    EXPECT_EQ(r.ejemplares, 4321);
    // Returns false the first time and true the second. On false the wizard stays open with its
    // answers; Preguntar returns true only after the second finish.
    return ++veces == 2;
  }));
  EXPECT_EQ(veces, 2);
}

// From "New quote" to the stored job; and given up on the sheet, which leaves nothing.
TEST_F(Asistente, OpensTheSheet)
{
  // Giving up comes first, while the tables are empty, so that 0 records and "0/0/0" can be
  // expected. Here CrearPresupuesto makes the wizard itself and asistente is null, so the steps
  // use the window passed in and not pagina() or seguir.
  for (const bool guardar : {false, true}) {
    usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana& v) {
      for (int pagina = 1; pagina <= 5; ++pagina) v.ComoUsuario("ButtonSiguiente");
      v.ComoUsuario("ButtonFinalizar");
    });
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
      EXPECT_EQ(v.Texto("ComboBoxNumeroEjemplares"), "1000");
      Fotografiar(v, "sheet");
      if (!guardar) return;
      // The first ButtonAceptar brings up the operations window, so its handler must be registered
      // beforehand; the second one stores the job.
      usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& o) { o.ComoUsuario("Button1"); });
      v.ComoUsuario("ButtonAceptar");
      v.ComoUsuario("ButtonAceptar");
    });
    CrearPresupuesto();
    EXPECT_EQ(r_cardinal(rpr1), guardar ? 1 : 0) << mensajes();
    EXPECT_EQ(r_cardinal(rpr2), guardar ? 1 : 0);
    EXPECT_EQ(contadores(), guardar ? "1/0/0" : "0/0/0");
  }
  EXPECT_EQ(parte("Registro bloqueado por"), "");
  EXPECT_GT(total(), 100);
  delete std::exchange(FormPresupuestos, nullptr);
}

// Rolls go to the web press, in one of its formats.
TEST_F(Asistente, Roll)
{
  crear([&] {
    for (const char* p : {"1", "2", "3"}) seguir(p);
    responder("ComboBoxTipoSoporte", "Web offset");
    seguir("4");
    // Set only now, so the photos start with page 5: "roll_1_5" and "roll_2_6".
    foto = "roll";
    seguir("5");
    responder("ComboBoxTirada", "100000");
    seguir("6");
  });
  EXPECT_EQ(parte("Impr."), "WEB52-4");
  EXPECT_GT(total(), 1000);
  EXPECT_EQ(mensajes(), "");
}

TEST(NumerosAsistente, OnlyGroupsOfThreeDigitsAreThousands)
{
  // 0 stands for text that is no usable number, including one too large for an int. A negative
  // number does come through, and the pages have to refuse it themselves.
  const std::pair<const char*, int> casos[] = {
      {"1.000", 1000}, {"1,000", 1000}, {"1.250.000", 1250000}, {" 24 ", 24}, {"-8", -8},
      {"2.5", 0},      {"1000.50", 0},  {"12 pages", 0},        {"", 0},      {"99999999999", 0}};
  for (const auto& [escrito, numero] : casos) EXPECT_EQ(NumeroAsistente(escrito), numero) << escrito;
  EXPECT_EQ(SinMillares("1.000"), "1000");
  EXPECT_EQ(SinMillares("2.5"), "2.5");
}

// What the pages refuse, and what they put in its place.
TEST_F(Asistente, PagesCorrect)
{
  // Types a text, tries to go on, and expects to be held on the same page with the given text in
  // the field. Messages are counted from just before, so earlier refusals do not disturb the
  // count.
  const auto corregir = [&](const char* control, const char* texto, const char* corregido, int mensajes_nuevos) {
    const auto antes = usuario.mensajes().size();
    const QString aqui = pagina().objectName();
    responder(control, texto);
    asistente->ComoUsuario("ButtonSiguiente");
    EXPECT_EQ(pagina().objectName(), aqui) << texto;
    EXPECT_EQ(pagina().Texto(control), corregido) << texto;
    EXPECT_EQ(usuario.mensajes().size() - antes, mensajes_nuevos) << texto;
  };
  const auto rechazar = [&](const char* control, const char* texto) { corregir(control, texto, texto, 1); };
  preguntar([&] {
    marcar("RadioButtonPaginado");
    seguir("1");
    for (const char* paginas : {"abc", "7", "-8"}) rechazar("ComboBoxNumeroPaginas", paginas);
    responder("ComboBoxNumeroPaginas", "24");
    seguir("ComponentePaginado");
    rechazar("ComboBoxFormatoAcabado", "29.7");
    // A decimal comma, capitals, "POR" and a unit are all accepted in a format.
    responder("ComboBoxFormatoAcabado", "29,7 POR 21 CM");
    seguir("2");
    rechazar("ComboBoxTintas", "60+50");
    responder("ComboBoxTintas", "4+4");
    seguir("3");
    const QString tipo = pagina().Texto("ComboBoxTipoSoporte");
    rechazar("ComboBoxTipoSoporte", "Coatd");
    responder("ComboBoxTipoSoporte", tipo.toUtf8().constData());
    rechazar("ComboBoxGramaje", "abc");
    responder("ComboBoxGramaje", "150");
    responder("ComboBoxDimensionesSoporte", "20x20");
    // This size is only warned about: the first press gives the message and stays, and the
    // seguir("4") below gets past with the same text.
    asistente->ComoUsuario("ButtonSiguiente");
    EXPECT_TRUE(usuario.mensajes().last().startsWith(St(993))) << mensajes();
    seguir("4");
    corregir("ComboBoxDimensionesImpresion", "20x20", "<Propose>", 1);
    corregir("ComboBoxDimensionesImpresion", "72x102", "<Propose>", 1);  // larger than the paper
    corregir("ComboBoxDimensionesImpresion", "SRA3", "<Propose>", 1);    // nobody's size
    seguir("5");
    marcar("RadioButtonMasComponentes");
    seguir("PreguntarMasComponentes");
    corregir("EditNombreComponente", "printing", "printing2", 1);
    asistente->ComoUsuario("ButtonAnterior");  // the finished component stays
    EXPECT_EQ(asistente->ComponentesAsistente.size(), 1u);
  });
}
