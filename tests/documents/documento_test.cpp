#include "documents/documento.h"
#include "support/tablas.h"

namespace
{
void guardar(trelacion r, const std::function<void(TRegistro&)>& poner)
{
  TOperacion alta({r});
  TRegistro nuevo = TRegistro::nuevo(r);
  poner(nuevo);
  alta.anadir(nuevo);
  alta.confirmar();
}

TLineaDocumento linea(const char* tipo, const char* codigo, const QString& descripcion, const char* cantidad,
                      const char* importe, int ranura = 0)
{
  TLineaDocumento l;
  l.ranura = ranura, l.tipo = tipo, l.codigo = codigo;
  l.descripcion = descripcion, l.cantidad = cantidad, l.importe = importe;
  return l;
}
}

TEST(Documento, ADocumentIsReadAsItWasWritten)
{
  CargarTablas({"al"});
  TDocumentoComercial d;
  d.clase = TClaseDocumento::ALBARAN;
  d.codigo = "1-00000123";
  d.socio = "Town Museum";
  d.valorado = false;
  d.p_descuento = "10", d.p_iva = "21", d.p_irpf = "-15";
  d.lineas = {linea("A", "BOX", QString("a long description ").repeated(15).trimmed(), "4", "100", 3),
              linea("L", "", "Transport", "", "50"), linea("O", "901", "Guide", "500", "0", 80)};
  d.lineas[0].facturada = d.lineas[0].sale_con_otro = true;
  d.lineas[0].otro_documento = "FD-00000009";
  d.lineas[1].otro_documento = "FD-00000009";
  guardar(ral, [&](TRegistro& nuevo) { EscribirDocumento(d, nuevo); });
  const TRegistro guardado(ral, "Código", "1-00000123");
  EXPECT_EQ(guardado.texto("Importe Total"), "143,10");
  EXPECT_EQ(guardado.texto("Importe IRPF"), "-20,25");

  const TDocumentoComercial leido = LeerDocumento(guardado);
  ASSERT_EQ(leido.lineas.size(), 3u);
  EXPECT_FALSE(leido.valorado);
  EXPECT_EQ(leido.lineas[0].ranura, 3);
  EXPECT_EQ(leido.lineas[0].descripcion, d.lineas[0].descripcion);
  EXPECT_EQ(leido.lineas[0].precio, "25");
  EXPECT_TRUE(leido.lineas[0].facturada && leido.lineas[0].sale_con_otro);
  EXPECT_EQ(leido.lineas[0].otro_documento, "FD-00000009");
  EXPECT_EQ(leido.lineas[1].ranura, 4);
  EXPECT_EQ(leido.lineas[1].otro_documento, "") << "a line that is not billed names no invoice";
  EXPECT_EQ(leido.lineas[2].ranura, 80);
  EXPECT_FALSE(leido.lineas[2].facturada);
  EXPECT_DOUBLE_EQ(leido.importes.total, 143.10);
  r_vaciar_tabla_relaciones();
}

TEST(Documento, APurchaseOrderIsADocumentToo)
{
  CargarTablas({"pe"});
  guardar(rpe, [](TRegistro& nuevo) {
    for (const auto& [parte, texto] : {std::pair{"Código", "12"},
                                       {"Nombre Proveedor", "Paper Mill"},
                                       {"Fecha Pedido", "1/12/2026"},
                                       {"Importe Total", "30"},
                                       {"Codigo Articulo 2", "BOX"},
                                       {"Cantidad Pedida 2", "20"},
                                       {"Precio 2", "1.5"}})
      nuevo.poner(parte, QString(texto));
  });
  const TDocumentoComercial d = LeerDocumento(TRegistro(rpe, "Código", "12"));
  EXPECT_EQ(d.socio, "Paper Mill");
  EXPECT_EQ(d.fecha, "1/12/2026");
  ASSERT_EQ(d.lineas.size(), 1u);
  EXPECT_EQ(d.lineas[0].importe, "30,00");
  EXPECT_EQ(d.importes.total, 30);
  r_vaciar_tabla_relaciones();
}

TEST(CodigosDocumento, AreSplitAtTheLastHyphen)
{
  EXPECT_EQ(EmpresaDocumento("A-B-00000012"), "A-B");
  EXPECT_EQ(NumeroDocumento("A-B-00000012"), "00000012");
  const std::pair<const char*, const char*> cortos[] = {
      {"1-00000123", "123"}, {"1-2026000123", "123"}, {"1-20261234", "1234"}, {"1-00000000", "0"}, {"15", "15"}};
  for (const auto& [codigo, corto] : cortos) EXPECT_EQ(NumeroCortoDocumento(codigo), corto) << codigo;
}
