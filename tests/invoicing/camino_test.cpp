// The whole road of finished work: delivered, billed, on paper, changed, printed again and cancelled. On a new
// installation with the sample company, by its windows.
#include <QTest>

#include <sys/wait.h>

#include "admin/empresa_prueba.h"
#include "estimation/pru.h"
#include "invoicing/invoicing.h"
#include "printing/versiones_iniciales.h"
#include "production/production.h"
#include "quotes/wizard/asistente.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/ventana_lista.h"

namespace
{
// Gives the tests a finished brochure ready to bill: SetUp loads the sample company, makes one
// work order with two components, completes it and adds up its price. The tests drive the windows
// through scripts registered on `usuario` before the call that opens them, then read the tables
// again to see what was stored.
class CaminoDocumentos : public empresa
{
protected:
  void SetUp() override
  {
    empresa::SetUp();
    // The counter is static and outlives the fixture object, while the quotes start again with the
    // company. Without this a second test in the same process would begin at 3 or higher and look
    // for a quote that is not there.
    presupuesto = 1;
    bool ok;
    CargarEmpresaEjemplo(true, ok);
    ASSERT_TRUE(ok);
    CrearVersionesIniciales();
    FormPrincipal->CargarListas();
    papel = carpeta + "/paper.pdf";
    // Stands in for the file dialog, so printing never waits for a person. The same path is given
    // each time, and that is where imprimir looks for the result.
    ElegirArchivoNuevo = [this](QWidget*, const QString&, const QString&, const QString&) { return papel; };
    ot = folleto();
    ASSERT_EQ(CompletarOT(ot), TResultadoOT::HECHO);
    // The order number leads to one record only; its "Conjunto nº" is what cover and inside share,
    // so the price of the brochure has to be summed over the set.
    const QList<TRegistro> componentes =
        TRegistro::todos(rot, "Conjunto nº", TRegistro(rot, "Nº OT", ot).texto("Conjunto nº"));
    ASSERT_EQ(componentes.size(), 2);
    for (const TRegistro& c : componentes) precio += c.numero("TOTAL NETO");
    ASSERT_GT(precio, 100);
  }

  // A work order for cover and inside
  static QString folleto()
  {
    TRespuestasAsistente r;
    r.trabajo = TTrabajoNuevo::Paginado;
    r.ejemplares = 1000;
    r.cliente = "Town Museum", r.codigo_cliente = "4";
    r.componentes = {{"Cover", 4, "", "14.8x21", "4+4", "", "OFF52-4", "Coated matt", "300", "", {}},
                     {"Inside", 16, "", "14.8x21", "4+4", "", "OFF52-4", "Coated matt", "115", "", {}}};
    EXPECT_TRUE(CrearPresupuestoDesdeAsistente(r));
    // The order is made from the quote noted here and takes no number itself, so this has to come
    // first. SetUp uses quote 1; a test that calls folleto twice more uses 3 and then 5.
    EXPECT_TRUE(ApuntarTrabajo(rpr1, QString::number(presupuesto) + "/1"));
    presupuesto += 2;  // each component has a number
    QString numero;
    EXPECT_EQ(a_crear_ot_desde_presupuesto_apuntado(numero), TOrdenCreada::SI);
    return numero;
  }

  // ---- The wizard, page by page ----
  static TVentana& pagina(TVentana& v)
  {
    // Looks up the page that is on top at this moment. Call it again after each seguir, because a
    // reference kept from before still means the page that was left.
    return *static_cast<TVentana*>(v.findChild<QStackedWidget*>()->currentWidget());
  }
  static void seguir(TVentana& v)
  {
    // The last page shows ButtonFinalizar, so the same call both turns pages and ends the wizard.
    v.ComoUsuario(v.Visible("ButtonFinalizar") ? "ButtonFinalizar" : "ButtonSiguiente");
  }
  static void elegir_museo(TVentana& v, const char* contenido)
  {
    pagina(v).ComoUsuario(contenido);
    pagina(v).ComoUsuario("EditBuscar", "museum");
    seguir(v);
  }

  static void asistente(void (*crear)())
  {
    // The windows open within this call, so what the user does in them must have been registered
    // with AlAbrir beforehand.
    crear();
    QCoreApplication::processEvents();  // its list opens
  }

  // Prints as often as asked, with "Yes" to that many questions.
  void imprimir(trelacion r, const QString& cual, int preguntas)
  {
    // The answers are queued first because the questions come up while ImprimirDocumentoConDialogo
    // is still running.
    for (int i = 0; i < preguntas; ++i) usuario.Responder(true);
    usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); });
    EXPECT_TRUE(ImprimirDocumentoConDialogo(r, cual)) << mensajes();
    EXPECT_GT(QFileInfo(papel).size(), 1000);
  }
  double recibos() const
  {
    double suma = 0;
    // Counts only receipts in state "E", so charged ones and those of a cancelled invoice add
    // nothing. It reads the table anew on each call and can be compared before and after a step.
    for (const TRegistro& r : TRegistro::todos(rrec, "Código Factura", codigo))
      if (r.texto("Estado") == "E") suma += r.numero("Importe");
    return suma;
  }

  // An invoice of the brochure with two receipts
  void facturar()
  {
    TNuevoDocumento n;
    n.documento.codigo_socio = "4", n.documento.socio = "Town Museum";
    // Two terms make two receipts, "1/2" and "2/2". They come into being with the step to IMPRESO
    // below, not with the invoice itself.
    n.documento.vencimiento = "30 60";
    n.empresa = "1";
    n.pendientes = PendientesDe({"4", "Town Museum"}, TClaseDocumento::FACTURA, false, false);
    ASSERT_EQ(CrearDocumento(n).codigo, codigo);
    ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
  }

  // What each of four workstations answers that do their work in the same moment; `preparar` makes it of its number.
  using TTrabajo = std::function<TResultadoDocumento()>;
  // Forks one process per workstation and holds them all at a gate made of two pipes: `listo`
  // carries one byte from each child that is ready, and closing `salida` lets them go together.
  // The result of each comes back as its exit status.
  QList<TResultadoDocumento> a_la_vez(const std::function<TTrabajo(int)>& preparar)
  {
    // Closed before the fork and opened again in each child, because descriptors inherited through
    // fork would share one file position among the processes.
    cerrar();
    constexpr int puestos = 4;
    int listo[2], salida[2];
    EXPECT_EQ(pipe(listo) + pipe(salida), 0);
    for (int i = 0; i < puestos; ++i)
      if (fork() == 0) {
        // A read on `salida` reaches its end only when no process holds the writing side any more.
        // A child that kept its own copy would wait for itself for ever.
        close(salida[1]);
        abrir();
        // Set after the fork, so the locks are switched on in the child's copy only and the
        // parent's settings stay as they were.
        bloqueos_activos = marcas_bloqueo_activas = true;
        // Prepared before reporting ready, so that all four have read the same state of the tables
        // before one of them changes it. Moved behind the gate, a late child could find the work
        // already billed and there would be no race.
        const TTrabajo trabajo = preparar(i);
        char todos = 0;
        // Reports ready with one byte and then blocks. Nothing is ever written to `salida`, so the
        // right answer is 0, end of file; anything else ends the child with 99.
        if (::write(listo[1], &todos, 1) != 1 || ::read(salida[0], &todos, 1) != 0) _exit(99);
        const TResultadoDocumento resultado = trabajo();
        r_finalizar();
        // Leaves without the exit handlers and destructors inherited from the test process, which
        // belong to the parent. That is why r_finalizar is called by hand just before.
        _exit(int(resultado));
      }
    char uno;
    for (int i = 0; i < puestos; ++i) EXPECT_EQ(::read(listo[0], &uno, 1), 1);
    for (const int extremo : {listo[0], listo[1], salida[0], salida[1]}) close(extremo);  // all may go
    QList<TResultadoDocumento> resultados;
    for (int i = 0, fin = 0; i < puestos; ++i) {
      // Children are collected in the order they end, not by their number, so callers can count
      // the results but not tell whose they are. A child killed by a signal counts as 99.
      wait(&fin);
      resultados << TResultadoDocumento(WIFEXITED(fin) ? WEXITSTATUS(fin) : 99);
    }
    abrir();
    return resultados;
  }
  static double total(const TDocumentoComercial& d) { return d.importes.total; }
  TDocumentoComercial factura() const { return LeerDocumento(TRegistro(rfa, "Código", codigo)); }
  static QString estado(trelacion r, const QString& cual) { return parte(r, "Código", cual, "Estado"); }
  static QString stock(const char* articulo) { return parte(rar, "Código", articulo, "Stock"); }
  std::string mensajes() const { return usuario.mensajes().join('|').toStdString(); }

  // The number the first invoice of company 1 gets; it holds only while a test has made no other
  // invoice before.
  const QString codigo = "1-00000001";
  QString ot, papel;
  double precio = 0;                  // of the whole brochure
  static inline int presupuesto = 1;  // the number of the next one
};
}

TEST_F(CaminoDocumentos, FromTheFinishedBrochureToTheCancelledInvoice)
{
  // Three delivery notes in one go.
  usuario.AlAbrir("FormAsistenteNuevaFactura", [&](TVentana& v) {
    elegir_museo(v, "RadioButtonOrdenesTrabajo");
    EXPECT_EQ(pagina(v).findChild<TLista*>()->Filas(), 1) << "one line for cover and inside";
    seguir(v), seguir(v);
    // Stays ticked through the second round, which goes on without touching it. The click in the
    // third round takes it off, and so the wizard ends after three notes.
    pagina(v).ComoUsuario("CheckBoxMas");
    seguir(v);
    elegir_museo(v, "RadioButtonArticulos");
    pagina(v).ComoUsuario("ComboBoxArticulo1", "ENV-C5");
    pagina(v).ComoUsuario("EditCantidad1", "500");
    pagina(v).ComoUsuario("EditCosteUnitario1", "0,10");
    seguir(v), seguir(v);
    seguir(v);
    elegir_museo(v, "RadioButtonConceptosLibres");
    pagina(v).ComoUsuario("EditDescripcion1", "Delivery to three branches");
    pagina(v).ComoUsuario("EditImporte1", "1.250,00");
    seguir(v), seguir(v);
    pagina(v).ComoUsuario("CheckBoxMas");  // no more
    seguir(v);
  });
  asistente(CrearAlbaran);
  ASSERT_EQ(r_cardinal(ral), 3) << mensajes();
  const QStringList notas{"1-00000001", "1-00000002", "1-00000003"};
  // The note carries VAT but no discount or withholding, so its total is the net price of both
  // components times one plus the rate.
  EXPECT_NEAR(total(LeerDocumento(TRegistro(ral, "Código", notas[0]))), precio * (1 + textoan(porcentaje_iva) / 100),
              0.01);
  imprimir(ral, notas[1], 1);
  EXPECT_EQ(stock("ENV-C5"), "4500");

  // The invoice takes all of it, and goes to paper from the last page.
  usuario.AlAbrir("FormAsistenteNuevaFactura", [&](TVentana& v) {
    elegir_museo(v, "RadioButtonOrdenesTrabajo");
    // One line for each delivery note: the brochure, the envelopes and the free concept.
    EXPECT_EQ(pagina(v).findChild<TLista*>()->Filas(), 3);
    seguir(v);
    // These four values feed the sums checked below: three terms give three receipts, the advance
    // of 100 is taken off what they add up to, and 5 % discount and -15 % IRPF change the total.
    pagina(v).ComoUsuario("ComboBoxVencimiento", "30 60 90");
    pagina(v).ComoUsuario("ComboBoxAnticipo", "100");
    pagina(v).ComoUsuario("ComboBoxDescuento", "5");
    pagina(v).ComoUsuario("ComboBoxIRPF", "-15");
    seguir(v);
    // Answer and inner script must be in place before ButtonImprimir is pressed, since the print
    // window opens within that click.
    usuario.Responder(true);
    usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& i) { i.ComoUsuario("ButtonImprimir"); });
    pagina(v).ComoUsuario("ButtonImprimir");
    seguir(v);
  });
  asistente(CrearFactura);
  // With the variable set to a folder, the printed invoice is kept there to be looked at.
  // QFile::copy does not overwrite, so a road.pdf from an earlier run stays.
  if (const QString fotos = qEnvironmentVariable("QUORVEX_FOTOS"); !fotos.isEmpty())
    QFile::copy(papel, fotos + "/road.pdf");
  ASSERT_EQ(estado(rfa, codigo), "L") << mensajes();
  for (const QString& nota : notas) EXPECT_EQ(estado(ral, nota), "F");
  for (const TRegistro& componente : TRegistro::todos(rot, "Estado", "F")) EXPECT_EQ(componente.texto("Fact."), codigo);
  EXPECT_EQ(TRegistro::todos(rot, "Estado", "F").size(), 2);
  // The sum is taken before the discount: the brochure, 500 envelopes at 0,10, which is 50, and
  // the delivery at 1250.
  EXPECT_NEAR(factura().importes.suma, precio + 50 + 1250, 0.005);
  EXPECT_NEAR(recibos(), total(factura()) - 100, 0.005);
  EXPECT_EQ(stock("ENV-C5"), "4500") << "once";

  // Another line, an article this time; set back, and printed again.
  const double antes = total(factura());
  usuario.AlAbrir("FormFacturasAlbaranesConcepto", [](TVentana& v) {
    v.ComoUsuario("ComboBoxArticulo", "BOX-A4");
    v.ComoUsuario("EditCantidad", "10");
    v.ComoUsuario("EditPrecioUnitario", "2");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    v.ComoUsuario("ButtonAnadirConcepto");
    v.ComoUsuario("ComboBoxEstado", St(608));
    v.ComoUsuario("ButtonAceptar");
  });
  ASSERT_TRUE(EditarDocumento(rfa, codigo)) << mensajes();
  // Ten boxes at 2 are 20, less 5 % is 19, then VAT is added and 15 % withheld. At a VAT of 21 %
  // that is 19 × 1.06 = 20.14. The tolerance leaves room for a cent of rounding.
  EXPECT_NEAR(total(factura()), antes + 20 * 0.95 * (1 + textoan(factura().p_iva) / 100 - 0.15), 0.011);
  EXPECT_NEAR(recibos(), antes - 100, 0.005) << "as they are";
  imprimir(rfa, codigo, 2);
  // Receipts follow the new total only when the invoice is printed again. There are still three,
  // so the old ones do not remain beside the new.
  EXPECT_NEAR(recibos(), total(factura()) - 100, 0.005);
  EXPECT_EQ(TRegistro::todos(rrec, "Código Factura", codigo).size(), 3);
  EXPECT_EQ(stock("ENV-C5") + ' ' + stock("BOX-A4"), "4500 -10");

  // Cancelled from the list: all of it is offered again.
  usuario.AlAbrir("FormFacturasAlbaranesLista", [&](TVentana& v) {
    v.findChild<TLista*>()->SeleccionarId(codigo);
    usuario.Responder(true);
    v.ComoUsuario("ButtonBorrar");
  });
  AbrirFacturasLista();
  EXPECT_EQ(estado(rfa, codigo), "A") << mensajes();
  EXPECT_EQ(recibos(), 0);
  // The notes leave "F" and return to where each was before billing: the second, which was
  // printed, to "L", the other two to "E".
  EXPECT_EQ(estado(ral, notas[0]) + estado(ral, notas[1]) + estado(ral, notas[2]), "ELE")
      << "only one has been printed";
  EXPECT_EQ(parte(rot, "Nº OT", ot, "Estado"), "L");
  // Only what the invoice itself took out comes back. The ten boxes were a line of the invoice;
  // the envelopes left with their delivery note, which still stands.
  EXPECT_EQ(stock("ENV-C5") + ' ' + stock("BOX-A4"), "4500 0") << "the envelopes are still with the customer";
  usuario.AlAbrir("FormAsistenteNuevaFactura", [&](TVentana& v) {
    elegir_museo(v, "RadioButtonOrdenesTrabajo");
    EXPECT_EQ(pagina(v).findChild<TLista*>()->Filas(), 3);
    v.ComoUsuario("ButtonCancelar");
  });
  asistente(CrearFactura);
}

TEST_F(CaminoDocumentos, AJobInProductionIsCompletedByWizardAndTabAlike)
{
  // Bills the order in one of two ways. The wizard way takes it from the pending work, passing
  // true because it is launched but not completed; the tab way makes an invoice with a plain line,
  // to which the order is added later by hand.
  const auto facturar_uno = [](const QString& numero, bool en_pestana) {
    TNuevoDocumento n;
    n.documento.codigo_socio = "4", n.documento.socio = "Town Museum";
    n.empresa = "1";
    if (en_pestana) {
      n.documento.lineas = {{.tipo = "L", .descripcion = "Design", .cantidad = "1", .importe = "30"}};
    } else {
      n.pendientes = PendientesDe({"4", "Town Museum"}, TClaseDocumento::FACTURA, true, false);
      // The brochure finished in SetUp belongs to the same customer and is pending too, so
      // everything but this order is dropped.
      std::erase_if(n.pendientes, [&](const TPendiente& p) { return p.linea.codigo != numero; });
    }
    return CrearDocumento(n).codigo;
  };
  QString como_fue;
  for (const bool en_pestana : {false, true}) {
    const QString numero = folleto();
    const auto parte_de = [&](const char* nombre) { return parte(rot, "Nº OT", numero, nombre); };
    QStringList sin_reservar;
    ASSERT_EQ(LanzarOT(numero, sin_reservar), TResultadoOT::HECHO);
    const QString soporte = parte_de("Art.");
    EXPECT_NE(parte(rar, "Código", soporte, "OTs Reservas"), "");
    const double antes = textoan(parte(rar, "Código", soporte, "Stock"));
    const QString suya = facturar_uno(numero, en_pestana);
    if (en_pestana) {
      usuario.AlAbrir("FormFacturasAlbaranesConcepto", [&](TVentana& v) {
        v.ComoUsuario("EditOT", numero);
        v.ComoUsuario("EditDescripcion", "Brochure");
        v.ComoUsuario("ButtonAceptar");
      });
      usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
        v.ComoUsuario("ButtonAnadirConcepto");
        v.ComoUsuario("ButtonAceptar");
      });
      ASSERT_TRUE(EditarDocumento(rfa, suya)) << mensajes();
    }
    // State and invoice number are joined into one text, so a single comparison covers both.
    EXPECT_EQ(parte_de("Estado") + parte_de("Fact."), "F" + suya) << mensajes();
    EXPECT_EQ(parte(rar, "Código", soporte, "OTs Reservas"), "");
    const double salido = antes - textoan(parte(rar, "Código", soporte, "Stock"));
    EXPECT_GT(salido, 0);
    // Paper taken from stock, end date and cost in one text. The first round, by wizard, is
    // compared with itself and kept in `como_fue`; the second, by tab, has to give the same.
    const QString es = QStringList{QString::number(salido, 'f', 2), parte_de("Fin"), parte_de("TOTAL")}.join(' ');
    EXPECT_EQ(es, en_pestana ? como_fue : es);
    como_fue = es;
  }
}

TEST_F(CaminoDocumentos, AFreeConceptIsBilledWithTheKeyboardAlone)
{
  usuario.AlAbrir("FormAsistenteNuevaFactura", [&](TVentana& v) {
    v.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&v));
    // Asks for the focused widget at each key, because Tab and Return move the focus. This is why
    // the window has to be active before the first key.
    const auto tecla = [](Qt::Key k) { QTest::keyClick(QApplication::focusWidget(), k); };
    const auto escribir = [&](const char* texto) { QTest::keyClicks(QApplication::focusWidget(), texto); };
    tecla(Qt::Key_Right), tecla(Qt::Key_Right);  // from works to free concepts
    tecla(Qt::Key_Tab), escribir("museum"), tecla(Qt::Key_Return);
    escribir("Design"), tecla(Qt::Key_Tab), tecla(Qt::Key_Tab), escribir("1.250,00");
    // One Return for each of the pages 2 to 4; the last one finishes the wizard and closes it.
    for (int pagina = 2; pagina <= 4; ++pagina) tecla(Qt::Key_Return);
    EXPECT_FALSE(v.isVisible());
  });
  asistente(CrearFactura);
  EXPECT_EQ(parte(rfa, "Código", codigo, "Importe 1"), "1250,00") << mensajes();
}

TEST_F(CaminoDocumentos, WorkstationsBillTheSameWorkInTheSameSecond)
{
  const QList<TResultadoDocumento> resultados = a_la_vez([](int i) {
    TNuevoDocumento n;
    n.documento.codigo_socio = "4", n.documento.socio = "Town Museum";
    // Workstations 0 and 2 ask for number 8, 1 and 3 for number 7. They compete for a number
    // within each pair and for the same work across the pairs.
    n.empresa = "1", n.numero = i % 2 ? "7" : "8";
    n.pendientes = PendientesDe({"4", "Town Museum"}, TClaseDocumento::FACTURA, false, false);
    // Takes the document by value, since the local one is gone by the time the gate opens.
    return [n] { return CrearDocumento(n).resultado; };
  });
  EXPECT_EQ(resultados.count(TResultadoDocumento::HECHO), 1);
  // Which of the two refusals a workstation gets depends on who came first, so only their sum is
  // certain.
  EXPECT_EQ(resultados.count(TResultadoDocumento::YA_INCLUIDO) + resultados.count(TResultadoDocumento::NUMERO_USADO),
            resultados.size() - 1);
  EXPECT_EQ(r_cardinal(rfa), 1);
  EXPECT_EQ(TRegistro::todos(rot, "Estado", "F").size(), 2);
}

// From the figure on the main window to the receipt, its customer and its invoice, and from the customer to his
// receipts
TEST_F(CaminoDocumentos, AReceiptPaidInParts)
{
  facturar();
  const auto parte_de = [this](const char* nombre) { return recibos_clientes.Uno({codigo, "1/2"}).texto(nombre); };
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana&) {});
  // The inner script for FormRecibosLista is registered only when the customer card opens. By then
  // the outer list is already running its own script under the same name, and the two do not get
  // mixed up.
  usuario.AlAbrir("FormClientes", [this](TVentana& cliente) {
    usuario.AlAbrir("FormRecibosLista",
                    [](TVentana& v) { EXPECT_EQ(dynamic_cast<TVentanaLista&>(v).ListView->Filas(), 2); });
    cliente.ComoUsuario("LabelRecibosCliente");
  });
  usuario.AlAbrir("FormCobrosPagos", [](TVentana& recibo) {
    recibo.ComoUsuario("LabelVerFacturaPedido");
    recibo.ComoUsuario("LinkLabelFichaCliente");
    // A part payment leaves the receipt in state "E"; the button in the list then charges the rest
    // and moves it to "C".
    recibo.ComoUsuario("EditImporteCobrado", "50,00");
    recibo.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormRecibosLista", [&](TVentana& v) {
    auto& lista = dynamic_cast<TVentanaLista&>(v);
    ASSERT_TRUE(lista.ListView->SeleccionarId(codigo + " 1/2"));
    lista.EditarSeleccionado();
    EXPECT_EQ(parte_de("Importe Cobrado"), "50,00");
    EXPECT_EQ(parte_de("Estado"), "E");
    usuario.Responder(true);
    lista.ComoUsuario("ButtonCobrar");
  });
  AbrirRecibosPendientes();
  EXPECT_EQ(parte_de("Importe Cobrado"), parte_de("Importe"));
  EXPECT_EQ(parte_de("Estado"), "C");
  EXPECT_EQ(usuario.ventanas(), QStringList({"FormRecibosLista", "FormCobrosPagos", "FormFacturasAlbaranes",
                                             "FormClientes", "FormRecibosLista"}));
}

TEST_F(CaminoDocumentos, WorkstationsChargeTheLastReceiptsInTheSameSecond)
{
  facturar();
  const QList<TResultadoDocumento> resultados = a_la_vez([this](int i) {
    // Two workstations go for each receipt, 1 and 3 for "1/2", 0 and 2 for "2/2". One of each pair
    // succeeds and the other finds the state already changed.
    return [this, i] { return recibos_clientes.Pagar({codigo, i % 2 ? "1/2" : "2/2"}, true); };
  });
  EXPECT_EQ(resultados.count(TResultadoDocumento::HECHO), 2) << "each once";
  EXPECT_EQ(resultados.count(TResultadoDocumento::OTRO_ESTADO), resultados.size() - 2);
  // The two receipts are charged by different processes. Whichever comes last must see the other's
  // charge, or the invoice would stay uncharged with nothing left to pay.
  EXPECT_EQ(estado(rfa, codigo), "C");
  EXPECT_EQ(recibos(), 0);
}
