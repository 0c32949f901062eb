// Documents on their way out of the house: first the output, then the books.
#include "admin/admin.h"
#include "common/Txt.h"
#include "fixture_libros.h"
#include "invoicing/ventanas.h"
#include "support/servidor_correo.h"
#include "support/ventanas.h"
#include "ui/elegir.h"

namespace
{
class Emision : public Libros
{
protected:
  void SetUp() override
  {
    Libros::SetUp();
    cambiar(rcl, "Código", "7", {{"e-mail", "ann@museum.test"}});
    for (const auto clase : {ALBARAN, FACTURA}) crear(clase, "5", linea("A", "BOX", "Boxes", "10", "100"));
    nombre_servidor_correo = "localhost";
    puerto_servidor_correo = "1";  // nobody listens there
    usuario_servidor_correo = "ana";
    contrasena_servidor_correo = "secreto";
    ElegirArchivoNuevo = [this](QWidget*, const QString&, const QString&, const QString&) { return elegido; };
  }
  void TearDown() override
  {
    nombre_servidor_correo.clear();
    Libros::TearDown();
  }
  static qsizetype recibos() { return TRegistro::todos(rrec, "Código Factura", codigo).size(); }
  static std::string estado()
  {
    return (factura(codigo) + ' ' + stock()).toStdString() + ' ' + std::to_string(recibos());
  }

  static inline const QString codigo = "1-00000005";
  QString elegido;
  TUsuario usuario;
};
}

TEST_F(Emision, NothingMovesBeforeAnInvoiceIsOut)
{
  const auto imprimir = [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); };
  // "No" to either question, and a PDF or a printer file that nobody wants.
  usuario.AlAbrir("FormImprimirFacturaAlbaran", [&](TVentana& v) {
    Fotografiar(v, "print_document");
    usuario.Responder(false);
    imprimir(v);
    usuario.Responder(true), usuario.Responder(false);
    imprimir(v);
    usuario.Responder(true), usuario.Responder(true);
    imprimir(v);  // no printer, and the file dialog is cancelled
  });
  EXPECT_FALSE(ImprimirDocumentoConDialogo(rfa, codigo));
  EXPECT_FALSE(GenerarPdfDocumento(rfa, codigo));
  elegido = "missing/folder/invoice.pdf";
  EXPECT_FALSE(GenerarPdfDocumento(rfa, codigo));
  EXPECT_EQ(estado(), "E 100 0") << usuario.mensajes().join('|').toStdString();

  elegido = carpeta_puesto() + "/invoice.pdf";
  EXPECT_TRUE(GenerarPdfDocumento(rfa, codigo));
  EXPECT_EQ(estado(), "E 100 0") << "a copy";

  usuario.Responder(true), usuario.Responder(true);
  usuario.AlAbrir("FormImprimirFacturaAlbaran", imprimir);
  EXPECT_TRUE(ImprimirDocumentoConDialogo(rfa, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(estado(), "L 90 1");

  const qsizetype dichos = usuario.mensajes().size();
  usuario.AlAbrir("FormImprimirFacturaAlbaran", imprimir);
  EXPECT_TRUE(ImprimirDocumentoConDialogo(rfa, codigo));
  EXPECT_EQ(estado(), "L 90 1");
  EXPECT_EQ(usuario.mensajes().size(), dichos) << "a listed one is only printed";
}

TEST_F(Emision, ReceiptsWithMoneyAreNotPromisedAnew)
{
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
  cambiar(rrec, "Código Factura", codigo, {{"Importe Cobrado", "50,00"}});
  const auto preguntado = [&](const char* estado, const char* descuento) {
    TDocumentoComercial d = LeerDocumento(TRegistro(rfa, "Código", codigo));
    d.estado = estado, d.p_descuento = descuento;
    EXPECT_EQ(GuardarDocumento(d), TResultadoDocumento::HECHO);
    usuario.Responder(true), usuario.Responder(false);
    usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); });
    ImprimirDocumentoConDialogo(rfa, codigo);
    return usuario.mensajes().last();
  };
  EXPECT_TRUE(preguntado("E", "-10")
                  .endsWith("selected invoice? 50,00 has come in, so the receipts stay at 121,00 of 133,10. Correct "
                            "them on their cards."))
      << usuario.mensajes().last().toStdString();
  EXPECT_TRUE(preguntado("E", "0").endsWith("selected invoice?")) << "they agree";
}

TEST_F(Emision, ADepositAboveTheTotalIsNotedBeforeItGoesOut)
{
  cambiar(rfa, "Código", codigo, {{"Anticipo", "150"}});
  usuario.Responder(true), usuario.Responder(false);
  usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); });
  ImprimirDocumentoConDialogo(rfa, codigo);
  EXPECT_TRUE(
      usuario.mensajes().last().endsWith("150,00 has been paid in advance, 29,00 more than it comes to. Lower "
                                         "its advance to 121,00 and enter the rest on the next one."))
      << usuario.mensajes().last().toStdString();
}

TEST_F(Emision, AnArticleWithoutCardHoldsNothingUp)
{
  {
    TOperacion borrado({rar});
    TRegistro caja(rar, "Código", "BOX");
    borrado.quitar(caja);
    borrado.confirmar();
  }
  elegido = carpeta_puesto() + "/paper.pdf";
  usuario.Responder(true), usuario.Responder(true);
  usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); });
  EXPECT_TRUE(ImprimirDocumentoConDialogo(rfa, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(factura(codigo), "L");
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::ANULADO), TResultadoDocumento::HECHO);
}

TEST_F(Emision, AnInvoiceIsListedWhenTheServerHasTakenIt)
{
  const auto enviar = [&](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBox"), "ann@museum.test");
    Fotografiar(v, "email_invoice");
    v.show();
    v.ComoUsuario("ComboBoxRemitentePDF", "shop@print.test");
    usuario.Responder(true), usuario.Responder(true);
    v.ComoUsuario("ButtonAceptar");
  };
  usuario.AlAbrir("FormEnviarMensaje", enviar);
  EXPECT_FALSE(EnviarDocumentoPorCorreo(rfa, codigo));
  EXPECT_EQ(estado(), "E 100 0");

  TServidorCorreo servidor(false);
  puerto_servidor_correo = servidor.puerto;
  usuario.AlAbrir("FormEnviarMensaje", enviar);
  EXPECT_TRUE(EnviarDocumentoPorCorreo(rfa, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(estado(), "L 90 1");
  EXPECT_TRUE(servidor.mensaje()["texto"].toString().contains("application/pdf"));
}

TEST_F(Emision, ThePdfOfADeliveryNoteListsItAndItsGoodsStay)
{
  cambiar(rcl, "Código", "7", {{"Código", "8"}, {"Nombre", "City Library"}});
  cambiar(rcl, "Código", "4", {{"Nombre", "City Museum"}});
  elegido = carpeta_puesto() + "/note.pdf";
  usuario.Responder(false);  // the customer has no card
  EXPECT_FALSE(GenerarPdfDocumento(ral, codigo));
  EXPECT_EQ(albaran(codigo), "E");
  usuario.Responder(true);
  EXPECT_TRUE(GenerarPdfDocumento(ral, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(albaran(codigo), "L");
  EXPECT_EQ(stock(), "100");
}

TEST_F(Emision, AnOrderIsListedByPaperAndNotByItsCopy)
{
  anadir(rpr, {{"Código", "3"}, {"Nombre", "Paper Mill"}, {"e-mail", "sales@mill.test"}});
  anadir(rpe, {{"Código", "PO 12"},
               {"Estado", "E"},
               {"Codigo Proveedor", "3"},
               {"Nombre Proveedor", "Paper Mill"},
               {"Codigo Articulo 1", "BOX"},
               {"Cantidad Pedida 1", "40"},
               {"Precio 1", "1"}});
  const auto pedido = [] {
    return leer(rpe, "Código", "PO 12", "Estado") + leer(rar, "Código", "BOX", "Stock Pedido");
  };
  elegido = carpeta_puesto() + "/order.pdf";
  EXPECT_TRUE(GenerarPdfDocumento(rpe, "PO 12"));
  EXPECT_EQ(pedido(), "E");
  usuario.AlAbrir("FormImprimirFacturaAlbaran", [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); });
  EXPECT_TRUE(ImprimirDocumentoConDialogo(rpe, "PO 12")) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(pedido(), "L40");
}
