/*
 * Checks how commercial documents are read from and written to their tables, how their codes are
 * split, and what is still to be billed to a customer. Documents are compared after a full trip
 * through the table or built from records whose columns are set one by one. The lines sit in
 * numbered slots of the record, and several checks are about which slot a line gets or keeps. The
 * last test adds up pending work from both work orders and delivery notes.
 */
#include "invoicing/fixture_libros.h"

TEST_F(Libros, ADocumentIsReadAsItWasWritten)
{
  TDocumentoComercial d;
  d.clase = ALBARAN;
  d.codigo = "1-00000123";
  d.socio = "Town Museum";
  d.valorado = false;
  // Lines of 100, 50 and 0 make 150; less 10 % is 135. VAT adds 28,35 and IRPF takes off 20,25,
  // which gives 143,10.
  d.p_descuento = "10", d.p_iva = "21", d.p_irpf = "-15";
  d.lineas = {linea("A", "BOX", QString("a long description ").repeated(15).trimmed(), "4", "100", 3),
              linea("L", "", "Transport", "", "50"), linea("O", "901", "Guide", "500", "0", 80)};
  d.lineas[0].facturada = d.lineas[0].sale_con_otro = true;
  d.lineas[0].otro_documento = "FD-00000009";
  d.lineas[1].otro_documento = "FD-00000009";
  TOperacion alta({ral});
  TRegistro registro = TRegistro::nuevo(ral);
  // Only fills the record in memory; it reaches the table through the operation, and so the
  // document read below comes from there.
  EscribirDocumento(d, registro);
  alta.anadir(registro);
  alta.confirmar();
  EXPECT_EQ(albaran("1-00000123", "Importe Total"), "143,10");
  EXPECT_EQ(albaran("1-00000123", "Importe IRPF"), "-20,25");

  const TDocumentoComercial leido = LeerDocumento(TRegistro(ral, "Código", "1-00000123"));
  ASSERT_EQ(leido.lineas.size(), 3u);
  EXPECT_FALSE(leido.valorado);
  EXPECT_EQ(leido.lineas[0].ranura, 3);
  EXPECT_EQ(leido.lineas[0].descripcion, d.lineas[0].descripcion);
  // The price was never given: it is worked out from the amount and the quantity, 100 / 4.
  EXPECT_EQ(leido.lineas[0].precio, "25");
  EXPECT_TRUE(leido.lineas[0].facturada && leido.lineas[0].sale_con_otro);
  EXPECT_EQ(leido.lineas[0].otro_documento, "FD-00000009");
  // This line asked for no slot and gets the one after its predecessor's 3.
  EXPECT_EQ(leido.lineas[1].ranura, 4);
  EXPECT_EQ(leido.lineas[1].otro_documento, "") << "a line that is not billed names no invoice";
  EXPECT_EQ(leido.lineas[2].ranura, 80);
  EXPECT_FALSE(leido.lineas[2].facturada);
  EXPECT_DOUBLE_EQ(leido.importes.total, 143.10);
}

TEST_F(Libros, APurchaseOrderIsADocumentToo)
{
  anadir(rpe, {{"Código", "12"},
               {"Nombre Proveedor", "Paper Mill"},
               {"Fecha Pedido", "1/12/2026"},
               {"Importe Total", "30"},
               {"Codigo Articulo 2", "BOX"},
               {"Cantidad Pedida 2", "20"},
               {"Precio 2", "1.5"}});
  // Orders name their columns differently and have no amount here, so it is worked out as 20 ×
  // 1.5. Slot 1 is empty and gives no line.
  const TDocumentoComercial d = LeerDocumento(TRegistro(rpe, "Código", "12"));
  EXPECT_EQ(d.socio, "Paper Mill");
  EXPECT_EQ(d.fecha, "1/12/2026");
  ASSERT_EQ(d.lineas.size(), 1u);
  EXPECT_EQ(d.lineas[0].importe, "30,00");
  EXPECT_EQ(d.importes.total, 30);
}

TEST(CodigosDocumento, AreSplitAtTheLastHyphen)
{
  EXPECT_EQ(EmpresaDocumento("A-B-00000012"), "A-B");
  EXPECT_EQ(NumeroDocumento("A-B-00000012"), "00000012");
  // The short number drops leading zeros and a year in front, so 2026000123 becomes 123. All zeros
  // still leave one "0", and a code without a hyphen is taken whole.
  const std::pair<const char*, const char*> cortos[] = {
      {"1-00000123", "123"}, {"1-2026000123", "123"}, {"1-20261234", "1234"}, {"1-00000000", "0"}, {"15", "15"}};
  for (const auto& [codigo, corto] : cortos) EXPECT_EQ(NumeroCortoDocumento(codigo), corto) << codigo;
}

TEST_F(Libros, WhatACustomerHasHadAndNotBeenBilledFor)
{
  orden("903", "10", {{"Estado", "R"}});
  orden("904", "20", {{"Estado", "L"}, {"Alb.", "5"}, {"Codigo Empresa", "1"}});
  orden("905", "40", {{"Estado", "F"}});
  orden("906", "7", {{"Codigo Cliente", "8"}});  // another one of the same name
  anadir(ral, {{"Código", "1-00000005"},
               {"Código Cliente", "7"},
               {"Cliente", "Town Museum"},
               {"Tipo Linea 1", "O"},
               {"Codigo 1", "904"},
               {"Importe 1", "20"},
               {"Tipo Linea 3", "A"},
               {"Codigo 3", "BOX"},
               {"Importe 3", "5"},
               {"Tipo Linea 4", "L"},
               {"Atributos 4", "F N(1-00000001)"},
               {"Importe 4", "1000"}});
  const auto importe = [&](TClaseDocumento clase, bool en_curso) {
    const auto clientes = ClientesPendientes(clase, en_curso);
    const auto c = std::ranges::find(clientes, "7", &TClientePendiente::codigo);
    // -1 and not 0 for a customer who is not listed, so that being absent differs from having
    // nothing to pay.
    return c == clientes.end() ? -1 : c->importe;
  };
  // To deliver, there is the set of 901 at 150,50, and with work in progress also 903 at 10. 904
  // is already on a note, 905 is billed and 906 belongs to customer 8.
  EXPECT_DOUBLE_EQ(importe(ALBARAN, false), 150.50);
  EXPECT_DOUBLE_EQ(importe(ALBARAN, true), 160.50);
  // To bill, the note adds its lines of 20 and 5 to the 150,50. Its line of 1000 is marked as
  // billed and left out.
  EXPECT_DOUBLE_EQ(importe(FACTURA, false), 175.50);

  const auto lineas = PendientesDe(museo, FACTURA, false, false);
  ASSERT_EQ(lineas.size(), 3u);
  EXPECT_EQ(lineas[0].linea.codigo, "901");
  EXPECT_EQ(lineas[0].linea.importe, "150,50") << "the whole set";
  EXPECT_EQ(lineas[0].linea.cantidad, "500");
  EXPECT_EQ(lineas[0].linea.descripcion, "Guide");
  EXPECT_EQ(lineas[1].albaran, "1-00000005");
  EXPECT_EQ(lineas[2].linea.codigo, "BOX");
  EXPECT_EQ(lineas[2].linea.ranura, 3);
}
