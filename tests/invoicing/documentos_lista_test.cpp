#include "invoicing/UnitFacturasAlbaranesLista.h"

#include "admin/admin.h"
#include "fixture_libros.h"
#include "support/documentos.h"
#include "support/otra_sesion.h"
#include "support/ventanas.h"

namespace
{
class DocumentosLista : public Libros
{
protected:
  // An invoice of two instalments, printed unless it shall stay issued.
  static void poner(const QString& codigo, const QString& cliente, const char* fecha, const char* total,
                    const char* estado)
  {
    anadir(rfa, {{"Código", codigo},
                 {"Código Cliente", cliente == "Town Museum" ? "7" : "8"},
                 {"Cliente", cliente},
                 {"Fecha Emisión", fecha},
                 {"Importe Total", total},
                 {"Vencimiento", "30 60"},
                 {"Estado", "E"}});
    if (*estado != 'E') ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
    if (*estado == 'C') ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), TResultadoDocumento::HECHO);
  }
  void SetUp() override
  {
    Libros::SetUp();
    anadir(rcl, {{"Código", "8"}, {"Nombre", "Baker"}, {"Codigo Agente", "TOM"}});
    poner("1-00000001", "Town Museum", "03/02/2026", "100,00", "L");
    poner("1-00000002", "Baker", "02/03/2026", "50,50", "E");
    poner("1-00000003", "Town Museum", "02/03/2026", "-40,00", "C");
    FormPrincipal->CargarListas();
    FormPrincipal->MarcarListasModificadas();
  }
  TUsuario usuario;
  static QStringList filas(const TVentanaLista& lista, const QString& columna = "Código")
  {
    QStringList textos;
    for (int i = 0; i < lista.ListView->Filas(); ++i) textos << lista.ListView->Texto(i, columna).right(8);
    return textos;
  }
  void abrir_por_otro(trelacion r, const char* parte, const QString& valor)
  {
    ASSERT_TRUE(ApuntarPorParte(r, parte, valor));
    marta.Abrir(r);
  }
  TOtraSesion marta;
};

TEST_F(DocumentosLista, CancelledInvoicesAreNoTurnover)
{
  poner("1-00000004", "Baker", "03/03/2026", "900,00", "E");
  ASSERT_EQ(PasarDocumento(rfa, "1-00000004", TPasoDocumento::ANULADO), TResultadoDocumento::HECHO);
  TFormFacturasAlbaranesLista lista(rfa);
  lista.MostrarModal();
  EXPECT_EQ(lista.Texto("LabelTotales"),
            "Sum of amounts: 110,50  |  Average Amount: 36,83  |  Cancelled, not summed: 1");
  // Paper tells the sum of the rows that it shows, whatever is selected.
  QStringList totales;
  const QScopedValueRollback listar(servicios_ventanas.listar);
  servicios_ventanas.listar = [&](TLista&, const TListado& listado, bool&) {
    totales = {listado.totales_de(false), listado.totales_de(true)};
  };
  lista.ListView->SeleccionarId("1-00000002");
  lista.ComoUsuario("ButtonListar");
  EXPECT_EQ(totales, QStringList({lista.Texto("LabelTotales"),
                                  "Items selected: 1  |  Sum of amounts: 50,50  |  Average Amount: 50,5"}));
  lista.ListView->SeleccionarId("1-00000004");
  lista.ListView->Seleccionar(lista.ListView->Seleccionada() == 0 ? 1 : 0, true);
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Items selected: 2  |")) << "the cancelled one too";
  lista.PonerTexto("ComboBoxBuscar", "1-00000004");
  bool ok;
  lista.RellenarLista(ok);
  EXPECT_EQ(lista.Texto("LabelTotales"), "Sum of amounts: 900,00  |  Average Amount: 900");
}

TEST_F(DocumentosLista, ShowsSearchesSortsAndSums)
{
  TFormFacturasAlbaranesLista lista(rfa);
  lista.MostrarModal();
  EXPECT_EQ(filas(lista), QStringList({"00000001", "00000002", "00000003"}));
  EXPECT_EQ(lista.Texto("LabelTotales"), "Sum of amounts: 110,50  |  Average Amount: 36,83");
  lista.ListView->Ordenar("Estado");
  EXPECT_EQ(filas(lista, "Estado"), QStringList({"Issued", "Listed", "Charged"}));
  lista.ListView->Ordenar("Cliente", 1);
  EXPECT_EQ(filas(lista), QStringList({"00000002", "00000003", "00000001"})) << "equal customers: the newest first";
  lista.ListView->Seleccionar(0);
  lista.ListView->Seleccionar(1, true);
  EXPECT_EQ(lista.Texto("LabelTotales"), "Items selected: 2  |  Sum of amounts: 10,50  |  Average Amount: 5,25");

  lista.ComoUsuario("ComboBoxEstado", "Charged");
  EXPECT_EQ(filas(lista), QStringList({"00000003"}));
  lista.ComoUsuario("ComboBoxEstado", "<All>");
  lista.PonerTexto("ComboBoxBuscar", "baker");
  lista.Buscar("baker");
  EXPECT_EQ(filas(lista), QStringList({"00000002"}));
  {
    const QScopedValueRollback<QString> punto(separador_decimal, ".");
    lista.PonerTexto("ComboBoxBuscar", "50.50");
    lista.Buscar("50.50");
    EXPECT_EQ(filas(lista, "Importe Total"), QStringList("50.50")) << "stored before the company chose \".\"";
  }
  lista.PonerTexto("ComboBoxBuscar", "baker");

  lista.MostrarColumnas(true, true);
  EXPECT_EQ(lista.ListView->Texto(0, "Código Cliente"), "8");

  usuario_solo_sus_clientes = true;
  codigo_agente_usuario = "ANNA";
  lista.Buscar("baker");
  EXPECT_EQ(filas(lista), QStringList()) << "an agent sees his own customers' documents";
  usuario_solo_sus_clientes = false;
  codigo_agente_usuario.clear();
}

TEST_F(DocumentosLista, ChargesCancelsAndDeletes)
{
  TFormFacturasAlbaranesLista lista(rfa), de_cliente(rfa, "Town Museum");
  lista.MostrarModal();
  de_cliente.MostrarModal();
  EXPECT_EQ(filas(de_cliente), QStringList({"00000001", "00000003"}));
  const auto estado = [&](const TVentanaLista& l) { return l.ListView->Texto(0, "Estado"); };

  lista.ListView->Seleccionar(0);
  abrir_por_otro(rrec, "Código Factura", "1-00000001");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCobrar");
  EXPECT_EQ(usuario.mensajes().last(), St(10681));
  EXPECT_EQ(estado(lista), "Listed");
  marta.Cerrar(rrec);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCobrar");
  EXPECT_EQ(estado(lista), "Charged");
  EXPECT_EQ(estado(de_cliente), "Charged");
  EXPECT_EQ(leer(rrec, "Código Factura", "1-00000001", "Estado"), "C");
  EXPECT_FALSE(lista.Control("ButtonCobrar")->isEnabled());

  EXPECT_EQ(lista.Texto("ButtonBorrar"), "Cancel invoice");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().last().endsWith("\n100,00 of it has been charged."));
  EXPECT_EQ(estado(lista), "Cancelled");
  EXPECT_EQ(lista.Texto("ButtonBorrar"), "Delete invoice");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().last().endsWith("\n100,00 of it has been charged."));
  EXPECT_EQ(filas(lista), QStringList({"00000002", "00000003"}));
  EXPECT_EQ(filas(de_cliente), QStringList({"00000003"}));
  EXPECT_FALSE(TRegistro(rrec, "Código Factura", "1-00000001"));

  abrir_por_otro(rfa, "Código", "1-00000003");
  lista.ListView->SeleccionarTodas();
  EXPECT_EQ(lista.Texto("ButtonBorrar"), "Delete");
  usuario.Responder(true);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().join(u' ').contains("delete the 2 items selected."));
  EXPECT_EQ(filas(lista), QStringList({"00000003"})) << "a colleague has it open";
}

TEST_F(DocumentosLista, ChargingTellsWhatIsInNoReceipt)
{
  TFormFacturasAlbaranesLista lista(rfa);
  lista.MostrarModal();
  const auto preguntado = [&](const char* estado, const char* total, const char* cobrado) {
    cambiar(rfa, "Código", "1-00000001", {{"Estado", estado}, {"Importe Total", total}});
    cambiar(rrec, "Código Factura", "1-00000001", {{"Importe Cobrado", cobrado}, {"Fecha Vencimiento", "1/1/2027"}});
    lista.RefrescarLista();
    lista.ListView->SeleccionarId("1-00000001");
    usuario.Responder(false);
    lista.ComoUsuario("ButtonCobrar");
    return usuario.mensajes().last().mid(St(10680).size()).toStdString();
  };
  EXPECT_EQ(preguntado("L", "100,00", "20,00"), "") << "its dates no longer matter";
  EXPECT_EQ(preguntado("E", "130,00", "20,00"),
            " 20,00 has come in, so the receipts stay at 100,00 of 130,00. Correct them on their cards.");
  EXPECT_EQ(preguntado("E", "130,00", ""), "") << "new ones are made";
}

TEST_F(DocumentosLista, LooksCalm)
{
  TEmpresaConDocumentos::Llenar(rfa, 300);
  TEmpresaConDocumentos::Llenar(ral, 30);
  TFormFacturasAlbaranesLista facturas(rfa), notas(ral);
  for (TFormFacturasAlbaranesLista* lista : {&facturas, &notas}) {
    usuario.AlAbrir("FormFacturasAlbaranesLista", [](TVentana& v) {
      auto& l = dynamic_cast<TFormFacturasAlbaranesLista&>(v);
      l.ListView->Seleccionar(2);
      Fotografiar(v, l.windowTitle(), {1280, 720});
      l.MostrarColumnas(true, true);
      l.ListView->Seleccionar(2);
      l.ListView->Seleccionar(4, true);
      Fotografiar(v, l.windowTitle() + " columns", {1280, 720});
    });
    lista->MostrarModal();
  }
}
}

TEST_F(DocumentosLista, WhoWasRenamedFindsWhatHeHadBefore)
{
  cambiar(rcl, "Código", "7", {{"Nombre", "City Museum Ltd"}});
  anadir(rcl, {{"Código", "9"}, {"Nombre", "Town Museum"}});  // another one has the old name now
  FormPrincipal->CargarListas();
  FormPrincipal->MarcarListasModificadas();
  for (const auto& [nombre, cuantas] : {std::pair("City Museum Ltd", 2), {"Town Museum", 0}, {"Baker", 1}}) {
    TFormFacturasAlbaranesLista lista(rfa, nombre);
    lista.MostrarModal();
    EXPECT_EQ(lista.ListView->Filas(), cuantas) << nombre;
  }
}

TEST_F(DocumentosLista, TheQuestionSaysWhatGoesAlong)
{
  anadir(rot, {{"Nº OT", "903"}, {"Estado", "F"}, {"TOTAL NETO", "145,38"}, {"Fact.", "1-00000005"}});
  poner("1-00000005", "Town Museum", "03/04/2026", "0", "E");
  const auto preguntado = [&](trelacion r, const QStringList& codigos) {
    TFormFacturasAlbaranesLista lista(r == ral ? ral : rfa);
    lista.MostrarModal();
    lista.ListView->clearSelection();
    for (const QString& codigo : codigos) lista.ListView->Seleccionar(lista.ListView->Fila(codigo), true);
    usuario.Responder(false);
    lista.ComoUsuario("ButtonBorrar");
    return usuario.mensajes().last().section("\n\n", 1).toStdString();
  };
  const struct {
    TPartes partes;  // changed once more each time
    const char* pregunta;
  } casos[] = {
      {{{"Tipo Linea 1", "O"}, {"Codigo 1", "903"}, {"Importe 1", "145,38"}, {"% IVA", "18"}},
       ""},  // the next is alike
      {{{"Anticipo", "300"}}, "300,00 has been paid in advance: enter that on the next one."},
      {{{"Anticipo", ""}, {"Importe 1", "130"}, {"% Descuento", "5"}},
       "Billed again, it comes to 171,55 instead of 145,73, by the work orders and the customer's card."},
      {{{"% Descuento", ""}, {"Codigo 1", "999"}},
       "130,00 of it will not be offered again: the work order or delivery note was deleted."},
      {{{"Tipo Linea 2", "O"}, {"Codigo 2", "903"}, {"Importe 2", "100"}},
       "130,00 of it will not be offered again: the work order or delivery note was deleted.\n"
       "Billed again, the rest comes to 171,55 instead of 118,00, by the work orders and the customer's card."},
  };
  for (const auto& [partes, pregunta] : casos) {
    cambiar(rfa, "Código", "1-00000005", partes);
    EXPECT_EQ(preguntado(rfa, {"1-00000005"}), pregunta);
  }
  EXPECT_EQ(preguntado(rfa, {"1-00000002", "1-00000005"}), "") << "both are given back";
  EXPECT_EQ(
      preguntado(rfa, {"1-00000001", "1-00000002"}),
      "Listed already: 1, for 100,00. Works would stay billed and receipts open. Cancelling one by one lets the works "
      "be billed again.");

  // Of a delivery note the goods go with it, and what was paid for it, unless an invoice has taken that off.
  const QString nota = crear(ALBARAN, "9", linea("L", "", "Design", "1", "300")),
                otra = crear(ALBARAN, "10", linea("L", "", "Design", "1", "20"));
  EXPECT_EQ(preguntado(ral, {nota}), "");
  cambiar(ral, "Código", nota, {{"Anticipo", "50"}, {"Estado", "L"}});
  EXPECT_EQ(preguntado(ral, {nota}), "50,00 has been paid in advance: enter that on the next one.");
  EXPECT_EQ(
      preguntado(ral, {nota, otra}),
      "50,00 has been paid in advance: enter that on the next one.\n"
      "Listed already: 1, with goods and free concepts for 300,00 that nobody could bill any more. Cancelling one "
      "by one brings the goods back.");
  cambiar(ral, "Código", nota, {{"Atributos 1", "F N(1-00000001)"}});
  cambiar(rfa, "Código", "1-00000001", {{"Anticipo", "50"}});
  EXPECT_EQ(preguntado(ral, {nota}), "");
}

TEST_F(DocumentosLista, ASearchForAMonthFindsWhatIsDatedInIt)
{
  poner("1-00000009", "Baker", "01/01/2000", "10", "E");  // entered today
  TFormFacturasAlbaranesLista lista(rfa);
  lista.MostrarModal();
  lista.Marcar("CheckBoxBusquedaRapida", false);
  for (const QString& mes : {QDate::currentDate().toString("MM/yyyy"), QString("01/2000")}) {
    lista.PonerTexto("ComboBoxBuscar", mes);
    lista.Buscar(mes);
    EXPECT_EQ(filas(lista).contains("00000009"), mes == "01/2000") << mes.toStdString();
  }
  for (const auto& [fecha, hallada] : {std::pair("1/1", true), {"1/1/00", true}, {"1/00", true}, {"2/1", false}}) {
    lista.PonerTexto("ComboBoxBuscar", fecha);
    lista.Buscar(fecha);
    EXPECT_EQ(filas(lista).contains("00000009"), hallada) << fecha;
  }
}
