/*
 * Runs the list of receipts and payments, and the card behind it, against a small set of invoices
 * and purchase orders. One window class serves both sides, told apart by `clase_recibos` or
 * `clase_pagos`. The tests select rows, queue the user's answer, press a button and then compare
 * three things: the rows shown, the stored records and the state of the invoice or order they
 * belong to. A second session, `marta`, holds records open or changes come from behind the list,
 * to check that it reports them and leaves other records alone.
 */
#include "invoicing/UnitCobrosPagosLista.h"

#include "admin/admin.h"
#include "fixture_libros.h"
#include "invoicing/UnitFacturasAlbaranesLista.h"
#include "purchasing/purchasing.h"
#include "support/otra_sesion.h"
#include "support/vencimientos.h"
#include "support/ventanas.h"

namespace
{
class CobrosPagosLista : public Libros
{
protected:
  void SetUp() override
  {
    Libros::SetUp();
    anadir(rfp, {{"Código", "TR"}, {"Descripcion", "Bank transfer"}});
    // The first invoice is split into 33,33, 33,33 and 33,34, the last receipt taking the odd
    // cent. The second has a single receipt of 50,00, due 15 days after issue and so ahead of the
    // others.
    for (const auto& [codigo, total, vencimiento] :
         {std::tuple{"1-00000001", "100,00", "90 120 150"}, {"1-00000002", "50,00", "15"}}) {
      anadir(rfa, {{"Código", codigo},
                   {"Código Cliente", "7"},
                   {"Cliente", "Town Museum"},
                   {"Fecha Emisión", "03/02/2026"},
                   {"Importe Total", total},
                   {"Descripción", "Receipt"},
                   {"Vencimiento", vencimiento},
                   {"Estado", "E"}});
      // The receipts are made by this step; the invoices were put in the table directly and have
      // none until then.
      ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
    }
    // Codes of different length, so that sorting them as text and as numbers gives different
    // results.
    for (const char* pedido : {"9", "10"}) {
      anadir(rpe, {{"Código", pedido}, {"Estado", "P"}});
      for (const char* fraccion : {"1/2", "2/2"})
        anadir(rpa, {{"Código Pedido", pedido},
                     {"Fracción", fraccion},
                     {"Proveedor", "Paper Mill"},
                     {"Importe", "80,00"},
                     {"Estado", "E"}});
    }
  }
  // Reads the column as shown, from top to bottom, so comparing the result checks the order of the
  // rows as well.
  static QStringList filas(const TVentanaLista& lista, const QString& columna)
  {
    QStringList textos;
    for (int i = 0; i < lista.ListView->Filas(); ++i) textos << lista.ListView->Texto(i, columna);
    return textos;
  }
  void abrir_por_otro(const TRegistro& registro, bool abierto = true)
  {
    // The other session acts on the current record of a table, so the record has to be pointed at
    // first, for closing as much as for opening.
    registro.apuntar();
    abierto ? marta.Abrir(registro.relacion()) : marta.Cerrar(registro.relacion());
  }
  void cobrar(TVentanaLista& lista, const QString& id)
  {
    // The same button charges a receipt or takes the charge back, depending on the state of the
    // selected row. The "Yes" is queued beforehand because the question appears within the click.
    ASSERT_TRUE(lista.ListView->SeleccionarId(id)) << id.toStdString();
    usuario.Responder(true);
    lista.ComoUsuario("ButtonCobrar");
  }
  TUsuario usuario;
  TOtraSesion marta;
};

TEST_F(CobrosPagosLista, AnInvoiceIsChargedWithItsLastReceipt)
{
  TFormCobrosPagosLista lista(clase_recibos);
  lista.MostrarModal();
  EXPECT_EQ(filas(lista, "Importe"), QStringList({"50,00", "33,33", "33,33", "33,34"}))
      << "the earliest due date first";
  TFormFacturasAlbaranesLista facturas(rfa);
  facturas.MostrarModal();
  // Read from the open invoice list and not from the table, which shows that the second window
  // follows what is done in the first.
  const auto en_facturas = [&] { return facturas.ListView->Texto(facturas.ListView->Fila("1-00000001"), "Estado"); };
  cobrar(lista, "1-00000001 1/3");
  cobrar(lista, "1-00000001 3/3");
  EXPECT_EQ(factura("1-00000001"), "L");
  EXPECT_EQ(lista.Texto("ButtonCobrar"), "Receipt not charged");
  cobrar(lista, "1-00000001 2/3");
  EXPECT_EQ(factura("1-00000001"), "C");
  EXPECT_EQ(en_facturas(), St(619));
  cobrar(lista, "1-00000001 1/3");
  EXPECT_TRUE(usuario.mensajes().last().endsWith(" 33,33 of it has been charged. That becomes 0."));
  EXPECT_EQ(factura("1-00000001"), "L");
  EXPECT_NE(en_facturas(), St(619));
  // Deletion is declined, so nothing may change. The amount named is that of 2/3 and 3/3 still
  // charged, 33,33 + 33,34 = 66,67; 1/3 was just set back and adds nothing.
  lista.ListView->SeleccionarTodas();
  usuario.Responder(false);
  lista.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().last().endsWith("\n66,67 of it has been charged."));
  EXPECT_EQ(filas(lista, "Estado"), QStringList({"Issued", "Issued", "Charged", "Charged"}));
  EXPECT_EQ(recibos_clientes.Uno({"1-00000001", "1/3"}).numero("Importe Cobrado"), 0) << "owed again";

  // What others do meanwhile
  for (const TRegistro& suyo : {recibos_clientes.Uno({"1-00000002", "1/1"}), TRegistro(rfa, "Código", "1-00000002")}) {
    abrir_por_otro(suyo);
    cobrar(lista, "1-00000002 1/1");
    EXPECT_TRUE(usuario.mensajes().last().contains("MARTA")) << usuario.mensajes().last().toStdString();
    EXPECT_EQ(recibos_clientes.Uno({"1-00000002", "1/1"}).texto("Estado"), "E");
    abrir_por_otro(suyo, false);
  }
  QList<TClaveVencimiento> borrados;
  // Deleted behind the list, which still shows the row. Charging it has to report the loss and
  // drop the row, without acting on another receipt instead.
  recibos_clientes.Borrar({{"1-00000001", "1/3"}}, borrados);
  cobrar(lista, "1-00000001 1/3");
  EXPECT_EQ(usuario.mensajes().last(), St(10120) + ": 1-00000001 - 1/3.");
  EXPECT_EQ(filas(lista, "Fracción"), QStringList({"1/1", "2/3", "3/3"}));
  EXPECT_EQ(recibos_clientes.Uno({"1-00000001", "2/3"}).texto("Estado"), "C") << "no other receipt is touched";
  ASSERT_EQ(PasarDocumento(rfa, "1-00000002", TPasoDocumento::ANULADO), TResultadoDocumento::HECHO);
  lista.RefrescarLista();
  lista.ListView->Seleccionar(0);
  EXPECT_FALSE(lista.Control("ButtonCobrar")->isEnabled());
}

TEST_F(CobrosPagosLista, ADateIsFoundAsTheListShowsIt)
{
  TFormCobrosPagosLista lista(clase_recibos);
  lista.MostrarModal();
  // 03/02 plus 15 days is 18/02. The list shows the year with two digits, and the search has to
  // accept that form.
  const QString vence = lista.ListView->Texto(lista.ListView->Fila("1-00000002 1/1"), "Fecha Vencimiento");
  EXPECT_EQ(vence, "18/02/26");
  lista.PonerTexto("ComboBoxBuscar", vence);
  lista.Buscar(vence);
  EXPECT_EQ(filas(lista, "Importe"), QStringList("50,00"));
}

TEST_F(CobrosPagosLista, PaymentsOfSeveralOrdersArePaidTogether)
{
  TFormCobrosPagosLista lista(clase_pagos);
  lista.MostrarModal();
  // Sorted by number: as text, "10" would come before "9".
  lista.ListView->Ordenar("Código Pedido", 1);
  EXPECT_EQ(filas(lista, "Código Pedido"), QStringList({"9", "9", "10", "10"}));
  // The first row replaces the selection and the next ones add to it. Both payments of order 9 and
  // the first of order 10 are chosen, so only order 9 becomes fully paid.
  for (int i = 0; i < 3; ++i) lista.ListView->Seleccionar(i, i > 0);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCobrar");
  EXPECT_EQ(leer(rpe, "Código", "9", "Estado"), "G");
  EXPECT_EQ(leer(rpe, "Código", "10", "Estado"), "P");
  EXPECT_EQ(filas(lista, "Importe Pagado"), QStringList({"80,00", "80,00", "80,00", ""}));
  lista.ListView->SeleccionarTodas();
  EXPECT_FALSE(lista.Control("ButtonCobrar")->isEnabled()) << "different states";

  // A colleague has paid one back and has another open: what was done is shown, and both are named.
  pagos_proveedores.Pagar({"9", "1/2"}, false);
  abrir_por_otro(pagos_proveedores.Uno({"10", "1/2"}));
  for (int i = 0; i < 3; ++i) lista.ListView->Seleccionar(i, i > 0);
  usuario.Responder(true);
  lista.ComoUsuario("ButtonCobrar");
  const QStringList dicho = usuario.mensajes().last(2);
  EXPECT_TRUE(dicho.at(0).contains("10 - 1/2: MARTA")) << dicho.at(0).toStdString();
  EXPECT_TRUE(dicho.at(1).contains("9 - 1/2")) << dicho.at(1).toStdString();
  EXPECT_EQ(filas(lista, "Estado"), QStringList({"Issued", "Issued", "Paid", "Issued"}));
  EXPECT_EQ(leer(rpe, "Código", "9", "Estado"), "P");

  anadir(rpa, {{"Código Pedido", "80"}, {"Fracción", "1/1"}, {"Importe", "5,00"}, {"Estado", "E"}});
  lista.PonerTexto("ComboBoxBuscar", "80");
  lista.Buscar("80");
  // "80" matches the code of the new order, whose amount is 5,00, and the 80,00 of the four older
  // payments.
  EXPECT_EQ(filas(lista, "Código Pedido"), QStringList({"9", "9", "10", "10", "80"})) << "orders and amounts";
}

TEST_F(CobrosPagosLista, TheCardCorrectsAndNeverChangesTheState)
{
  TFormCobrosPagosLista lista(clase_recibos);
  lista.MostrarModal();
  const TClaveVencimiento clave{"1-00000001", "2/3"};
  ASSERT_TRUE(lista.ListView->SeleccionarId("1-00000001 2/3"));
  usuario.AlAbrir("FormCobrosPagos", [&](TVentana& v) {
    EXPECT_EQ(v.Texto("EditFraccion"), "2/3");
    Fotografiar(v, "receipt card");
    // An amount that cannot be read is refused with a message and the card stays open, so the
    // script can go on in the same window.
    v.ComoUsuario("EditImporteCobrado", "abc");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(usuario.mensajes().last(), "abc: " + St(1012));
    v.ComoUsuario("EditImporteCobrado", "0,00");
    // Declining the question about the changed amount puts the old one back in the box. The second
    // attempt is answered with "Yes" and is the one that gets stored.
    usuario.Responder(false);
    v.PonerTexto("EditImporte", "12,00");
    v.ComoUsuario("ButtonAceptar");  // by Enter, within the box
    EXPECT_EQ(v.Texto("EditImporte"), "33,33");
    usuario.Responder(true);
    v.ComoUsuario("EditImporte", "1.250,00");
    v.ComoUsuario("DateTimePickerFechaVencimiento", "01/12/2026");
    v.ComoUsuario("ComboBoxCodigoFormaPago", "TR");
    EXPECT_EQ(v.Texto("EditDescripcionFormaPago"), "Bank transfer");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.EditarSeleccionado();
  const TRegistro recibo = recibos_clientes.Uno(clave);
  EXPECT_EQ(recibo.numero("Importe"), 1250);
  EXPECT_EQ(recibo.texto("Fecha Vencimiento"), "01/12/2026");
  EXPECT_EQ(recibo.texto("Estado"), "E");
  EXPECT_EQ(recibos_clientes.Uno({"1-00000001", "1/3"}).texto("Importe"), "33,33") << "the others stay";
  EXPECT_EQ(factura("1-00000001", "Importe Total"), "100,00");
  EXPECT_EQ(lista.ListView->Texto(lista.ListView->Fila("1-00000001 2/3"), "Importe"), "1250,00");

  // Deleted while it is open: the next one, which has taken its place in the table, stays as it is, its mark too.
  usuario.AlAbrir("FormCobrosPagos", [&](TVentana& v) {
    QList<TClaveVencimiento> borrados;
    recibos_clientes.Borrar({clave}, borrados);
    // MARTA's mark on the neighbour is the evidence: had the card saved by position, it would have
    // overwritten the remarks or the mark of 3/3.
    abrir_por_otro(recibos_clientes.Uno({"1-00000001", "3/3"}));
    v.ComoUsuario("EditObservaciones", "Late");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(usuario.mensajes().last().startsWith(St(10120))) << usuario.mensajes().last().toStdString();
    // Saving was refused and the card is still open, so it has to be closed here for
    // EditarSeleccionado to return.
    v.reject();
  });
  lista.EditarSeleccionado();
  const TRegistro siguiente = recibos_clientes.Uno({"1-00000001", "3/3"});
  EXPECT_EQ(siguiente.texto("Observaciones"), "");
  EXPECT_EQ(siguiente.texto("Registro bloqueado por"), "MARTA");
}

TEST_F(CobrosPagosLista, ThePortfolioOpensAsAReport)
{
  // Follows a link of the list and brings back the text of the report it opens, with runs of white
  // space reduced to one blank so that layout does not matter.
  const auto informe = [&](TVentanaLista& lista, const char* enlace) {
    QString texto;
    usuario.AlAbrir("FormInformesMostrar",
                    [&](TVentana& v) { texto = v.Control<QTextEdit>("Memo")->toPlainText().simplified(); });
    lista.ComoUsuario(enlace);
    return texto;
  };
  TFormCobrosPagosLista recibos(clase_recibos), pagos(clase_pagos);
  // "LabelCartera" reports only the side its list is for, "LabelCobrosPagos" both customers and
  // suppliers.
  const QString cobrar = informe(recibos, "LabelCartera"), todo = informe(pagos, "LabelCobrosPagos");
  EXPECT_TRUE(cobrar.contains("Town Museum") && !cobrar.contains("Paper Mill")) << cobrar.toStdString();
  EXPECT_TRUE(todo.contains("Town Museum") && todo.contains("Paper Mill")) << todo.toStdString();
  r_rewrite(rpa);
  EXPECT_TRUE(informe(pagos, "LabelCartera").contains(St(413))) << "an empty portfolio says so";
}

TEST_F(CobrosPagosLista, LooksCalm)
{
  LlenarVencimientos(recibos_clientes, 240);
  LlenarVencimientos(pagos_proveedores, 40);
  TFormCobrosPagosLista recibos(clase_recibos), pagos(clase_pagos);
  for (TFormCobrosPagosLista* lista : {&recibos, &pagos}) {
    usuario.AlAbrir(lista->objectName(), [](TVentana& v) {
      dynamic_cast<TVentanaLista&>(v).ListView->Seleccionar(2);
      Fotografiar(v, v.windowTitle(), {1280, 720});
    });
    lista->MostrarModal();
  }
  // The list stops at 100 rows although 240 receipts were filled in; the 40 payments are below
  // that and all appear.
  EXPECT_EQ(recibos.ListView->Filas(), 100);
  EXPECT_EQ(pagos.ListView->Filas(), 40);
}
}
