// The tab of a delivery note or invoice.
#include "admin/admin.h"
#include "common/Txt.h"
#include "fixture_libros.h"
#include "invoicing/ventanas.h"
#include "support/ventanas.h"
#include "ui/lista.h"

namespace
{
class FichaDocumento : public Libros
{
protected:
  void SetUp() override
  {
    Libros::SetUp();
    anadir(rfp, {{"Código", "30"}, {"Descripcion", "Transfer"}, {"Vencimiento", "30"}});
    TDocumentoComercial cabecera;
    cabecera.forma_pago = "30";
    cabecera.vencimiento = "45";  // agreed for this one
    crear(FACTURA, "5", linea("L", "", "Design of the cover", "1", "100"), cabecera);
    cambiar(rot, "Nº OT", "902", {{"TOTAL NETO", "51"}});
  }

  static inline const QString codigo = "1-00000005";
  TUsuario usuario;
};
}

TEST_F(FichaDocumento, AnotherLineChangesTheTotalAndNothingElse)
{
  usuario.AlAbrir("FormFacturasAlbaranesConcepto", [](TVentana& v) {
    v.ComoUsuario("EditOT", "901");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxVencimiento"), "45");
    v.ComoUsuario("ButtonAnadirConcepto");
    EXPECT_EQ(v.Texto("EditImporteTotal"), "303,71");
    FotografiarPaginas(v, "PageControl");
    v.show();
    v.ComoUsuario("ButtonAceptar");
  });
  ASSERT_TRUE(EditarDocumento(rfa, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(factura(codigo, "Importe Total"), "303,71");
  EXPECT_EQ(factura(codigo, "Vencimiento"), "45");
  EXPECT_EQ(factura(codigo), "E");
  EXPECT_EQ(ot("902"), "F");

  // Taken out again, it is free.
  usuario.Responder(true);
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    v.Control<TLista>("ListViewLineas")->Seleccionar(1);
    v.ComoUsuario("ButtonBorrarConcepto");
    v.ComoUsuario("ComboBoxDescuento", "abc");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    v.ComoUsuario("ComboBoxDescuento", "10");
    v.ComoUsuario("ButtonAceptar");
  });
  ASSERT_TRUE(EditarDocumento(rfa, codigo)) << usuario.mensajes().join('|').toStdString();
  EXPECT_EQ(factura(codigo, "Importe Total"), "108,90");
  EXPECT_EQ(ot("902"), "C");
}

TEST_F(FichaDocumento, TheUserLearnsWhereReceiptsStay)
{
  // What he reads after this change of the tab.
  const auto cambiada = [&](const QString& caja, const QString& texto) {
    const qsizetype dichos = usuario.mensajes().size();
    usuario.AlAbrir("FormFacturasAlbaranes", [&](TVentana& v) {
      v.ComoUsuario(caja, texto);
      v.ComoUsuario("ButtonAceptar");
    });
    EXPECT_TRUE(EditarDocumento(rfa, codigo));
    return usuario.mensajes().mid(dichos).join('|').toStdString();
  };
  EXPECT_EQ(cambiada("ComboBoxEstado", "Listed"),
            "No receipts have been made. Set it back to \"Issued\" and print it.");
  EXPECT_EQ(cambiada("ComboBoxEstado", "Issued"), "");
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), TResultadoDocumento::HECHO);  // a sale for cash
  EXPECT_EQ(cambiada("ComboBoxEstado", "Issued"),
            "121,00 has come in already, without receipts. Once they are made, mark them as charged.");
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);

  EXPECT_EQ(cambiada("EditReferencia", "A 7"), "");
  EXPECT_EQ(cambiada("ComboBoxDescuento", "10"),
            "The receipts stay at 121,00 of 108,90. Set it back to \"Issued\" and print it. That makes them anew.");
  EXPECT_EQ(cambiada("EditReferencia", "A 8"), "") << "he knows";
  EXPECT_EQ(cambiada("ComboBoxAnticipo", "108,90").substr(0, 37), "The receipts stay at 121,00 of 0,00. ");
  EXPECT_EQ(cambiada("ComboBoxEstado", "Issued"), "");
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
  EXPECT_FALSE(TRegistro(rrec, "Código Factura", codigo)) << "nothing is left to be charged";
  EXPECT_EQ(cambiada("ComboBoxAnticipo", "8,90"),
            "No receipts have been made. Set it back to \"Issued\" and print it.");
  EXPECT_EQ(cambiada("ComboBoxEstado", "Issued"), "");
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);

  cambiar(rrec, "Código Factura", codigo, {{"Importe Cobrado", "40,00"}});
  EXPECT_EQ(cambiada("ComboBoxVencimiento", "50"),
            "40,00 has come in, so the receipts stay due on 25/02/2026 instead of 01/03/2026. Correct them on their "
            "cards.");
  cambiar(rrec, "Código Factura", codigo, {{"Fecha Vencimiento", "1/3/2026"}});
  EXPECT_EQ(cambiada("ComboBoxEstado", "Charged"), "60,00 of its receipts is not charged yet.");
  EXPECT_EQ(cambiada("ComboBoxEstado", "Listed"), "") << "sums and dates agree";

  // A charged one is set back for a forgotten line, and is charged by hand again.
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), TResultadoDocumento::HECHO);
  cambiar(rrec, "Código Factura", codigo, {{"Fecha Vencimiento", "5/3/2026"}});
  EXPECT_EQ(cambiada("ComboBoxEstado", "Listed"), "") << "another date was agreed on";
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    v.ComoUsuario("ComboBoxDescuento", "0");
    v.ComoUsuario("ComboBoxEstado", "Charged");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EditarDocumento(rfa, codigo));
  EXPECT_EQ(usuario.mensajes().last().toStdString(),
            "100,00 has come in, so the receipts stay at 100,00 of 112,10. Correct them on their cards.");
}

TEST_F(FichaDocumento, AnotherCustomerIsConfirmed)
{
  anadir(rcl, {{"Código", "8"}, {"Nombre", "Harbour Theatre"}});
  const auto cambiar_cliente = [](TVentana& v) {
    v.ComoUsuario("ComboBoxNombreCliente", "Harbour Theatre");
    EXPECT_EQ(v.Texto("ComboBoxCodigoCliente"), "8");
    Fotografiar(v, "delivery_note");
    v.show();
    v.ComoUsuario("ButtonAceptar");
  };
  const QString nota = crear(ALBARAN, "9", linea("L", "", "Design of the cover", "1", "100"));
  cambiar(rcl, "Código", "8", {{"% IVA", "21"}});
  for (const bool si : {false, true}) {
    usuario.Responder(si);
    usuario.AlAbrir("FormFacturasAlbaranes", cambiar_cliente);
    ASSERT_TRUE(EditarDocumento(ral, nota));
    EXPECT_EQ(albaran(nota, "Código Cliente"), si ? "8" : "7");
  }
  EXPECT_EQ(usuario.mensajes().last(), St(10602)) << "his card says the same";
  const QString con_ot = crear(ALBARAN, "10", linea("O", "901", "Guide", "500", "150.50"));
  usuario.Responder(true);
  usuario.AlAbrir("FormFacturasAlbaranes", cambiar_cliente);
  ASSERT_TRUE(EditarDocumento(ral, con_ot));
  EXPECT_TRUE(usuario.mensajes().last().contains("stay with Town Museum, who gets the invoice"));

  cambiar(rcl, "Código", "8", {{"% IVA", "4"}, {"Cód. Forma Pago", "30"}});
  usuario.Responder(true);
  usuario.AlAbrir("FormFacturasAlbaranes", cambiar_cliente);
  ASSERT_TRUE(EditarDocumento(rfa, codigo));
  EXPECT_TRUE(usuario.mensajes().last().endsWith("It keeps VAT 21 %. The customer's card says VAT 4 %."))
      << usuario.mensajes().last().toStdString();
}

TEST_F(FichaDocumento, WhatAColleagueHasChangedIsNotUndone)
{
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    v.ComoUsuario("EditReferencia", "PO 7");
    cambiar(rfa, "Código", codigo, {{"Observaciones", "Call first"}});
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
  });
  EXPECT_FALSE(EditarDocumento(rfa, codigo));
  EXPECT_EQ(factura(codigo, "Observaciones"), "Call first");
  EXPECT_EQ(factura(codigo, "Referencia"), "");

  cambiar(rfa, "Código", codigo, {{"Estado", "A"}});
  usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxEstado"), St(860));
    EXPECT_FALSE(v.Control("ButtonAceptar")->isEnabled());
  });
  EXPECT_FALSE(EditarDocumento(rfa, codigo));
}

// The customer holds an invoice on which 21 % of 10.50 was rounded down.
TEST_F(FichaDocumento, TotalsStayUntilAnAmountChanges)
{
  const QString nota = crear(FACTURA, "9", linea("L", "", "Proofs", "1", "10.50"));
  cambiar(rfa, "Código", nota, {{"Importe IVA", "2,20"}, {"Importe Total", "12,70"}});
  const struct {
    const char *referencia, *iva, *total;
  } casos[] = {{"PO 7", "21 %", "12,70"}, {"PO 8", "10", "11,55"}};
  for (const auto& c : casos) {
    usuario.AlAbrir("FormFacturasAlbaranes", [&](TVentana& v) {
      v.ComoUsuario("EditReferencia", c.referencia);
      v.ComoUsuario("ComboBoxPorcentajeIVA", c.iva);
      EXPECT_EQ(v.Texto("EditImporteTotal"), c.total);
      v.ComoUsuario("ButtonAceptar");
    });
    ASSERT_TRUE(EditarDocumento(rfa, nota));
    EXPECT_EQ(factura(nota, "Importe Total"), c.total);
    EXPECT_FALSE(factura(nota, "% IVA").contains('%')) << "paper adds its own";
  }
}
