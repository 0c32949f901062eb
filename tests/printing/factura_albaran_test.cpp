// Invoices, delivery notes and purchase orders on paper.
#include <gtest/gtest.h>

#include "admin/admin.h"
#include "invoicing/invoicing.h"
#include "printing/documents/documento_impreso.h"
#include "printing/printing.h"
#include "support/papel.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class FacturaImpresa : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    bool ok = false;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    TOperacion cambio({rcl});
    TRegistro cliente(rcl, "Código", "2");
    cliente.poner("Direccion", "14 Harbour Road");
    cliente.poner("CIF", "GB 123 4567 89");
    cambio.escribir(cliente);
    cambio.confirmar();
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static TLineaDocumento linea(const char* tipo, const QString& codigo, const QString& descripcion,
                               const QString& cantidad, const QString& importe)
  {
    TLineaDocumento l;
    l.tipo = tipo, l.codigo = codigo, l.descripcion = descripcion, l.cantidad = cantidad, l.importe = importe;
    return l;
  }

  static TDocumentoComercial factura(int lineas)
  {
    TDocumentoComercial d;
    d.codigo = "1-00000123";
    d.codigo_socio = "2", d.socio = "Harbour View Hotel";
    d.fecha = "25/12/2026", d.estado = "E";
    d.forma_pago = "2", d.descripcion_pago = "Bank transfer", d.vencimiento = "30", d.nuestra_cuenta = "1";
    d.p_iva = "21";
    d.referencia = "PO 4711";
    const TLineaDocumento muestras[] = {
        linea("O", "1001", "Brochure \"Season 2027\", 32 pages and cover, stapled", "5000", "2450"),
        linea("A", "OFF80-64", "Offset paper 80 g/m², 64 x 88 cm", "12.5", "31.25"),
        linea("L", "", "Transport", "", "45")};
    for (int i = 0; i < lineas; ++i) d.lineas.push_back(muestras[i % 3]);
    return d;
  }

  // Stores the document and lays out what its record tells.
  using TCambio = std::function<void(topciones_factura_albaran&)>;
  static TPaginas imprimir(const TDocumentoComercial& d, const QString& foto, const TCambio& cambio = {})
  {
    const trelacion r = d.Relacion();
    TOperacion alta({r});
    TRegistro registro = TRegistro::nuevo(r);
    EscribirDocumento(d, registro);
    alta.anadir(registro);
    alta.confirmar();
    return paginas(r, d.codigo, foto, cambio);
  }
  static TPaginas paginas(trelacion r, const QString& codigo, const QString& foto, const TCambio& cambio = {})
  {
    TDatosDocumento datos;
    EXPECT_TRUE(LeerDatosDocumento(r, codigo, datos));
    const int tipo = TipoImpresoDocumento(datos.documento);
    topciones_factura_albaran o;
    LeerOpcionesFacturaAlbaran(tipo, VersionImpresoPorDefecto(tipo), o);
    if (cambio) cambio(o);
    datos.membrete = QImage(RutaReal(o.ARCHIVO_MEMBRETE));
    const QSizeF hoja = HojaDeFormato(o.FORMATO_PAGINA);
    TPaginas p(DocumentoFacturaAlbaran(ComponerContenido(datos, tipo, o), o, hoja));
    if (!foto.isEmpty()) FotografiarPapel(p, foto);
    for (int pagina = 1; pagina <= p.Numero(); ++pagina) {
      if (o.IMPRIMIR_RECUADRO) EXPECT_EQ(TextosEncimados(p, pagina), QStringList()) << foto.toStdString();
      for (const TEscrito& e : LeerPagina(p, pagina))
        EXPECT_TRUE(e.x > 5 && e.derecha() < hoja.width() - 5 && e.y > 5 && e.y < hoja.height() - 5)
            << foto.toStdString() << ' ' << pagina << ' ' << e.texto.toStdString();
    }
    return p;
  }

  static void pedido()
  {
    TOperacion alta({rpe, rar});
    TRegistro papel(rar, "Código", "OFF80-70");
    papel.poner("Ref. Proveedor", "RP-4711");
    alta.escribir(papel);
    TRegistro p = TRegistro::nuevo(rpe);
    const std::pair<const char*, const char*> partes[] = {{"Código", "57"},
                                                          {"Codigo Proveedor", "1"},
                                                          {"Nombre Proveedor", "Riverside Paper"},
                                                          {"Fecha Pedido", "1/12/2026"},
                                                          {"Codigo Articulo 1", "OFF80-70"},
                                                          {"Descripcion 1 1", "Offset 80 g/m², 70 x 100 cm"},
                                                          {"Cantidad Pedida 1", "250"},
                                                          {"Precio 1", "1.05"},
                                                          {"Codigo Articulo 3", "PLATE"},
                                                          {"Descripcion 3 1", "Offset plates 52"},
                                                          {"Cantidad Pedida 3", "100"},
                                                          {"Precio 3", "3.2"},
                                                          {"Observaciones", "Please deliver before 10 o'clock."},
                                                          {"Base Imponible", "582.5"},
                                                          {"% IVA", "21"},
                                                          {"Importe IVA", "122.33"},
                                                          {"Importe Total", "704.83"},
                                                          {"Descripción", "Bank transfer"},
                                                          {"Vencimiento", "30"},
                                                          {"Cód. Forma Pago", "2"},
                                                          {"Pedido valorado", "S"}};
    for (const auto& [parte, texto] : partes) p.poner(parte, texto);
    alta.anadir(p);
    alta.confirmar();
  }

  TUsuario usuario;
};
}

// The next customer may get the code of a deleted one: his address and tax number are not those of old invoices.
TEST_F(FacturaImpresa, ACodeGivenAgainDoesNotChangeEarlierInvoices)
{
  const auto direccion = [](const char* nombre, const char* entrada) {
    TOperacion cambio({rcl});
    TRegistro cliente(rcl, "Código", "2");
    cliente.poner("Nombre", nombre);
    cliente.poner("Registro creado el", entrada);
    cambio.escribir(cliente);
    cambio.confirmar();
    TDatosDocumento datos;
    LeerDatosDocumento(rfa, "1-00000123", datos);
    return datos.socio.direccion;
  };
  imprimir(factura(1), {});
  EXPECT_EQ(direccion("Harbour View Hotel", "26/12/2026 10:00"), "14 Harbour Road");
  EXPECT_EQ(direccion("Harbour Palace", "3/2/2020 10:00"), "14 Harbour Road");  // renamed since
  EXPECT_EQ(direccion("Harbour View Inn", "26/12/2026 10:00"), "14 Harbour Road") << "corrected";
  EXPECT_EQ(direccion("Somebody Else", "26/12/2026 10:00"), "");
  r_recordar_borrados(rcl, {"2"});
  EXPECT_EQ(direccion("Harbour View Inn", "26/12/2026 10:00"), "") << "another house, since the first was deleted";
  EXPECT_EQ(direccion("Harbour View Hotel", "26/12/2026 10:00"), "14 Harbour Road");
}

TEST_F(FacturaImpresa, OurOwnAccountIsPrintedInFullThoughItsCodeIsGone)
{
  TDocumentoComercial d = factura(1);
  d.nuestra_cuenta.clear();
  d.numero_cuenta = "ES9121000418450200051332";
  EXPECT_TRUE(TextosPagina(imprimir(d, {}), 1).join('|').contains("1332")) << "a transfer";
  d.codigo = "1-00000124", d.forma_pago = "no method";
  EXPECT_FALSE(TextosPagina(imprimir(d, {}), 1).join('|').contains("1332")) << "the customer's, perhaps";
}

// Whatever is long, wide or many: nothing leaves the sheet, totals and due dates stand on the last page.
TEST_F(FacturaImpresa, FromOneLineToEighty)
{
  TDocumentoComercial una = factura(1), ochenta = factura(80), todo = factura(3), albaran = factura(3);
  ochenta.codigo = "1-00000124", todo.codigo = "1-00000125";
  todo.p_descuento = "10", todo.p_irpf = "-15", todo.anticipo = "200";
  todo.descripcion_pago = "Bank transfer", todo.vencimiento.clear();
  for (int i = 1; i <= 24; ++i) todo.vencimiento += QString::number(i * 30) + " ";
  albaran.clase = TClaseDocumento::ALBARAN;
  albaran.valorado = false, albaran.transportista = "Fast Parcel";

  EXPECT_EQ(imprimir(una, "factura_1").Numero(), 1);
  const TPaginas larga = imprimir(ochenta, "factura_80");
  EXPECT_GT(larga.Numero(), 2);
  for (int pagina = 1; pagina <= larga.Numero(); ++pagina) {
    const QStringList textos = TextosPagina(larga, pagina);
    EXPECT_TRUE(textos.contains("Description")) << pagina;
    EXPECT_EQ(textos.contains("Total"), pagina == larga.Numero()) << pagina;
    EXPECT_EQ(textos.contains(QString("Invoice No. 00124 (Page %1)").arg(pagina)), pagina > 1);
  }

  const TPaginas plazos = imprimir(todo, "factura_24");
  ASSERT_EQ(plazos.Numero(), 1);
  const QStringList textos = TextosPagina(plazos, 1);
  for (const char* texto :
       {"2.526,25 €", "-252,63 €", "2.273,62 €", "477,46 €", "-341,04 €", "2.410,04 €", "2.210,04 €"})
    EXPECT_TRUE(textos.contains(QString(texto))) << texto;
  EXPECT_EQ(textos.filter(QRegularExpression("^25/\\d\\d/202[78]$")).size(), 24);
  double derecha = 0;
  for (const TEscrito& e : LeerPagina(plazos, 1)) {
    if (e.texto != "2.450,00 €" && e.texto != "2.410,04 €") continue;
    if (derecha > 0) EXPECT_NEAR(e.derecha(), derecha, 0.3) << "amounts and total end at one edge";
    derecha = e.derecha();
  }

  const QStringList sin_precios = TextosPagina(imprimir(albaran, "albaran"), 1);
  EXPECT_TRUE(sin_precios.contains("Carrier: Fast Parcel"));
  EXPECT_EQ(sin_precios.filter("€"), QStringList());
  albaran.codigo = "1-00000126", albaran.valorado = true;
  imprimir(albaran, "albaran_valorado");
}

TEST_F(FacturaImpresa, AHighPriceStandsApartFromItsQuantity)
{
  TDocumentoComercial d = factura(0);
  d.lineas = {linea("L", "", "Sign", "1", "1250000"), linea("L", "", "Leaflets", "3000", "256000")};
  double cantidad = 0, precio = 0;
  for (const TEscrito& e : LeerPagina(imprimir(d, "factura_precio_alto"), 1)) {
    if (e.texto == "1") cantidad = e.derecha();
    if (e.texto.startsWith("1.250.000,0000")) precio = e.x;
  }
  EXPECT_GT(precio, cantidad + 0.5) << "not 11.250.000";
}

// However many lines there are, and on a small sheet too: totals stay whole, with a line above them.
TEST_F(FacturaImpresa, TotalsAreNeverBroken)
{
  TDocumentoComercial d = factura(1);
  d.anticipo = "200";
  imprimir(d, {});
  TDatosDocumento datos;
  LeerDatosDocumento(rfa, d.codigo, datos);
  topciones_factura_albaran o;
  LeerOpcionesFacturaAlbaran(impreso::FACTURA, "ENGLISH", o);
  for (int lineas = 0; lineas <= 50; ++lineas) {
    datos.documento.lineas = factura(lineas).lineas;
    const TPaginas p(DocumentoFacturaAlbaran(ComponerContenido(datos, impreso::FACTURA, o), o, {210, 297}));
    const QStringList ultima = TextosPagina(p, p.Numero());
    for (const char* texto : {"Taxable base", "Total", "Remaining", "Due date"})
      EXPECT_TRUE(ultima.contains(QString(texto))) << lineas << texto;
    if (lineas > 0) EXPECT_GT(ultima.indexOf("Payment"), ultima.indexOf("Amount") + 1) << lineas;
  }
  datos.documento.vencimiento = QString("30 ").repeated(24);
  d = factura(3);
  o.X_DESCRIPCION = 30, o.ANCHURA_DESCRIPCION = 30, o.X_IMPORTE = 95, o.Y_INICIO_CUERPO = 80, o.X_NUMERO = 20;
  o.X_CANTIDAD = 72, o.INCLUIR_PRECIO_UNITARIO = o.INCLUIR_CONCEPTO = false;
  datos.documento.lineas = d.lineas;
  const TPaginas pequena(DocumentoFacturaAlbaran(ComponerContenido(datos, impreso::FACTURA, o), o, {105, 148.5}));
  FotografiarPapel(pequena, "factura_a6");
  int plazos = 0;
  for (int pagina = 1; pagina <= pequena.Numero(); ++pagina)
    for (const TEscrito& e : LeerPagina(pequena, pagina)) {
      EXPECT_LT(e.y, 148.5);
      plazos += e.texto == "25/01/2027";
    }
  EXPECT_EQ(plazos, 24);
}

// In the layout that the program brings and in one from before it; `imprimir` looks at what covers what.
TEST_F(FacturaImpresa, ALongCustomerMakesRoom)
{
  TOperacion cambio({rcl});
  TRegistro cliente(rcl, "Código", "2");
  cliente.poner("Razón Social", "Harbour View Hospitality Group (Holding) Company Limited by Shares");
  cliente.poner("Direccion",
                "Business Park The Old Shipyard, Building 14 B, third floor, door 27, 114 Harbour Road W.");
  cliente.poner("Poblacion", "NE12 4XY Newcastle upon the Very Long River");
  cliente.poner("Provincia", "Northumberland");
  cambio.escribir(cliente);
  cambio.confirmar();
  TDocumentoComercial d = factura(3);
  d.socio = "International Association of Harbour View Hotels and Restaurants of the Northern Coast, Ltd.";
  d.referencia = "Order 4711 of 12 December by Mrs Featherstonehaugh, cost centre 998877, building 14 B";
  d.vencimiento = "30 60";
  imprimir(d, "factura_cliente_largo");
  d.codigo = "1-00000124";
  const TPaginas antigua = imprimir(d, "factura_antigua", [](topciones_factura_albaran& o) {
    LeerOpcionesImpreso(TablaOpcionesFacturaAlbaran(impreso::FACTURA), o,
                        [](const QString&, const QString& defecto) { return defecto; });
  });
  EXPECT_TRUE(TextosPagina(antigua, 1).contains(St(764))) << "Expirations, as they are";
}

// On a preprinted sheet each value stands at its millimetre, on the last page; the frame never breaks a page.
TEST_F(FacturaImpresa, OnAPreprintedSheetValuesStandAtTheirPlaces)
{
  const auto preimpresa = [](topciones_factura_albaran& o) {
    LeerOpcionesImpreso(TablaOpcionesFacturaAlbaran(impreso::FACTURA), o,
                        [](const QString&, const QString& defecto) { return defecto; });
    o.IMPRIMIR_RECUADRO = o.IMPRIMIR_RECUADRO_CLIENTE = false;
    o.ARCHIVO_MEMBRETE.clear();
    o.Y_CLIENTE = o.Y_FINAL_CUERPO - 1;  // a block at the body's end
  };
  TDocumentoComercial d = factura(40);
  d.p_irpf = "-15", d.vencimiento = "30 60";
  const TPaginas p = imprimir(d, "factura_preimpresa", preimpresa);
  const int ultima = p.Numero();
  ASSERT_GT(ultima, 1);
  topciones_factura_albaran o;
  preimpresa(o);
  const double subida = SubidaLetra(o.FONT);
  const auto donde = [&](int pagina, const QString& texto) {
    for (const TEscrito& e : LeerPagina(p, pagina))
      if (e.texto == texto) return e;
    return TEscrito{};
  };
  const TImportesDocumento importes = d.Calcular();
  const auto importe = [](double x) { return texto_numero_a_puntos(realat_total(x)) + " €"; };
  const TEscrito base = donde(ultima, importe(importes.base)), total = donde(ultima, importe(importes.total)),
                 linea = donde(1, "1001");
  EXPECT_NEAR(base.x, o.X_BASE_IMPONIBLE, 0.1);
  EXPECT_NEAR(base.y, o.Y_BASE_IMPONIBLE + subida, 0.1);
  EXPECT_NEAR(total.derecha(), o.X_TOTAL_NETO, 0.3);
  EXPECT_NEAR(linea.x, o.X_CONCEPTO, 0.1);
  EXPECT_NEAR(linea.y, o.Y_INICIO_CUERPO + subida, 0.1);
  EXPECT_EQ(donde(1, base.texto).texto, "");
  EXPECT_EQ(donde(1, "Description").texto, "");

  // More due dates than their place holds go below the lines.
  d = factura(3);
  d.codigo = "1-00000124", d.vencimiento = QString("30 ").repeated(24);
  const TPaginas muchos = imprimir(d, "factura_preimpresa_24", preimpresa);
  int plazos = 0;
  for (int pagina = 1; pagina <= muchos.Numero(); ++pagina)
    plazos += int(TextosPagina(muchos, pagina).filter("25/01/2027").size());
  EXPECT_EQ(plazos, 24);
}

TEST_F(FacturaImpresa, AnOrderSpeaksToTheSupplier)
{
  pedido();
  QStringList textos = TextosPagina(paginas(rpe, "57", "pedido"), 1);
  for (const char* texto : {"Order No. 00057", "Your reference: RP-4711", "250 Kgs", "262,50 €", "704,83 €"})
    EXPECT_TRUE(textos.contains(QString(texto))) << texto << "\n" << textos.join('|').toStdString();
  EXPECT_TRUE(textos.join(' ').contains("8,93 reams, 4.464 sheets."));
  EXPECT_TRUE(textos.filter("TIN").isEmpty());

  // Stored in kilograms, ordered in pounds.
  TOperacion cambio({rpe, rar});
  TRegistro papel(rar, "Código", "OFF80-70"), orden(rpe, "Código", "57");
  papel.poner("Unidad Medida", "LIBRA");
  orden.poner("Pedido valorado", "N");
  cambio.escribir(papel);
  cambio.escribir(orden);
  cambio.confirmar();
  medidas_usa = medidas_pulgadas = true;
  textos = TextosPagina(paginas(rpe, "57", "pedido_libras"), 1);
  medidas_usa = medidas_pulgadas = false;
  EXPECT_TRUE(textos.contains("551,16 Pounds")) << textos.join('|').toStdString();
  EXPECT_EQ(textos.filter("€"), QStringList());
}

// What a total holds stands above it.
TEST_F(FacturaImpresa, TheExpensesOfAnOrderStandAboveItsBase)
{
  pedido();
  TOperacion cambio({rpe});
  TRegistro orden(rpe, "Código", "57");
  orden.poner("Gastos", "12.5");
  orden.poner("Base Imponible", "595");
  cambio.escribir(orden);
  cambio.confirmar();
  for (const bool con_recuadros : {true, false}) {
    const QStringList textos = TextosPagina(paginas(rpe, "57", con_recuadros ? "pedido_gastos" : "pedido_preimpreso",
                                                    [=](auto& o) { o.IMPRIMIR_RECUADRO = con_recuadros; }),
                                            1);
    EXPECT_EQ(textos.filter("Expenses").size(), 1) << textos.join('|').toStdString();
    EXPECT_TRUE(textos.contains("12,50 €"));
    EXPECT_TRUE(textos.contains("595,00 €"));
  }
}

// 200 of 250 kilograms came, and more plates than ordered.
TEST_F(FacturaImpresa, TheLinesOfAReceivedOrderAddUpToItsBase)
{
  pedido();
  TOperacion cambio({rpe});
  TRegistro orden(rpe, "Código", "57");
  orden.poner("Cantidad Servida 1", "200");
  orden.poner("Cantidad Servida 3", "110");
  for (const auto& [estado, papel] : {std::pair("L", "262,50 €"), {"P", "210,00 €"}}) {
    orden.poner("Estado", estado);
    EscribirTotales(LeerDocumento(orden), orden);
    cambio.escribir(orden);
    const QStringList textos = TextosPagina(paginas(rpe, "57", {}), 1);
    for (const char* texto : {papel, "110", "352,00 €", *estado == 'L' ? "614,50 €" : "562,00 €"})
      EXPECT_TRUE(textos.contains(QString(texto))) << texto << "\n" << textos.join('|').toStdString();
  }
  cambio.confirmar();
}

TEST_F(FacturaImpresa, OwnLabelsStayAsTheyAreAndInTheirColumn)
{
  TDocumentoComercial d = factura(3);
  d.vencimiento = "30 60 90", d.dias_pago = "15";
  const TPaginas p = imprimir(d, "factura_alemana", [](topciones_factura_albaran& o) {
    o.NOMBRE_REFERENCIA = "Referenznummer", o.NOMBRE_DESCRIPCION = "Beschreibung";
    o.NOMBRE_CANTIDAD = "Stückzahl / Menge", o.NOMBRE_VENCIMIENTOS = "Fälligkeit";
    o.NOMBRE_TOTAL_NETO = "Gesamtbetrag einschließlich Steuer";
  });
  const QStringList textos = TextosPagina(p, 1);
  for (const char* texto : {"Bank transfer 30 60 90, 15", "Fälligkeit"})
    EXPECT_TRUE(textos.contains(QString(texto))) << texto << textos.join('|').toStdString();
  topciones_factura_albaran o;
  LeerOpcionesFacturaAlbaran(impreso::FACTURA, "ENGLISH", o);
  for (const TEscrito& e : LeerPagina(p, 1)) {
    if (e.texto == "Referenznummer") EXPECT_LT(e.derecha(), o.X_DESCRIPCION);
    if (e.texto == "Stückzahl / Menge") EXPECT_GT(e.x, o.X_DESCRIPCION + o.ANCHURA_DESCRIPCION);
  }
  d.codigo = "1-00000124";
  EXPECT_TRUE(TextosPagina(imprimir(d, {}), 1).contains("Due dates"));
}

// File, width and place go together, whoever they come from.
TEST_F(FacturaImpresa, TheLetterheadIsThatOfTheOffersUntilAnotherIsChosen)
{
  const auto ofertas = [](const QString& archivo, const char* ancho) {
    EscribirVariableConfiguracionLocal("OFERTA_ENGLISH", "ARCHIVO_MEMBRETE", archivo);
    EscribirVariableConfiguracion("OFERTA_ENGLISH", "ANCHO_MEMBRETE", ancho);
  };
  const auto factura = [] {
    topciones_factura_albaran o;
    LeerOpcionesFacturaAlbaran(impreso::FACTURA, "ENGLISH", o);
    return QString("%1 %2 %3 %4").arg(o.ARCHIVO_MEMBRETE).arg(o.ANCHO_MEMBRETE).arg(o.X_MEMBRETE).arg(o.Y_MEMBRETE);
  };
  const auto en_su_ventana = [this](const std::function<void(TVentana&)>& cambio) {
    usuario.AlAbrir("FormImprimirFacturaAlbaranConfigurar", [&](TVentana& v) {
      cambio(v);
      v.ComoUsuario("ButtonAceptar");
    });
    ConfigurarFacturaAlbaran(impreso::FACTURA, "ENGLISH");
  };
  ofertas("square.bmp", "30");
  EXPECT_EQ(factura(), "square.bmp 30 25 8");
  en_su_ventana([](TVentana& v) {
    EXPECT_EQ(v.Texto("ANCHO_MEMBRETE"), "30");
    v.ComoUsuario("X_CLIENTE", "30");
  });
  ofertas("wide.bmp", "160");
  EXPECT_EQ(factura(), "wide.bmp 160 25 8") << "another setting was changed";
  en_su_ventana([](TVentana& v) { v.ComoUsuario("X_MEMBRETE", "40"); });
  ofertas("square.bmp", "30");
  EXPECT_EQ(factura(), "wide.bmp 160 40 8");
  en_su_ventana([](TVentana& v) { v.ComoUsuario("ButtonDefectos"); });
  EXPECT_EQ(factura(), "square.bmp 30 25 8");
  ofertas("wide.bmp", "150");
  EXPECT_EQ(factura(), "wide.bmp 150 25 8");
  ofertas({}, "150");  // printed letter paper
  EXPECT_TRUE(factura().startsWith(' ')) << factura().toStdString();

  // Placed by its user in former times, when width and place were stored alone.
  EscribirVariableConfiguracion("FACTURA_OLD", "ANCHO_MEMBRETE", "90");
  EscribirVariableConfiguracion("FACTURA_OLD", "X_MEMBRETE", "60");
  EscribirVariableConfiguracion("FACTURA_OLD", "Y_MEMBRETE", "12");
  ofertas("wide.bmp", "150");
  topciones_factura_albaran o;
  LeerOpcionesFacturaAlbaran(impreso::FACTURA, "OLD", o);
  EXPECT_EQ(o.ANCHO_MEMBRETE, 90);
  EXPECT_EQ(o.ARCHIVO_MEMBRETE, "wide.bmp");
}

TEST_F(FacturaImpresa, ItLeavesOrTheUserIsToldWhyNot)
{
  imprimir(factura(80), {});
  const QString archivo = carpeta_puesto() + "/factura.pdf";
  QElapsedTimer reloj;
  reloj.start();
  EXPECT_TRUE(ImprimirFacturaAlbaran({.relacion = rfa, .codigo = "1-00000123", .archivo = archivo}));
  printf("PDF %lld ms\n", reloj.elapsed());
  EXPECT_GT(QFileInfo(archivo).size(), 10000);
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_FALSE(ImprimirFacturaAlbaran({.relacion = rfa, .codigo = "1-00000009", .archivo = archivo}));
  EXPECT_FALSE(ImprimirFacturaAlbaran(
      {.relacion = rfa, .codigo = "1-00000123", .archivo = carpeta_puesto() + "/missing/factura.pdf"}));
  EXPECT_EQ(usuario.mensajes().size(), 2);
  EXPECT_EQ(TRegistro(rfa, "Código", "1-00000123").texto("Estado"), "E") << "the books are not its business";
}

TEST_F(FacturaImpresa, ItsWindowStoresWhatIsChanged)
{
  const auto guardadas = [] {
    topciones_factura_albaran o;
    LeerOpcionesFacturaAlbaran(impreso::FACTURA, "ENGLISH", o);
    return o;
  };
  EscribirVariableConfiguracionLocal("OFERTA_ENGLISH", "ARCHIVO_MEMBRETE", "ours.bmp");
  EXPECT_EQ(guardadas().ARCHIVO_MEMBRETE, "ours.bmp") << "that of the offers, until there is one of its own";
  EscribirVariableConfiguracionLocal("OFERTA_ENGLISH", "ARCHIVO_MEMBRETE", "LetterheadExample.BMP");
  const QString ventana = "FormImprimirFacturaAlbaranConfigurar";
  usuario.AlAbrir(ventana, [&](TVentana& v) {
    FotografiarPaginas(v, "PageControl");
    Fotografiar(v, "disenar_factura", QSize(1264, 680));
    v.ComoUsuario("X_CLIENTE", "30");
    v.ComoUsuario("NOMBRE_FACTURA_ALBARAN", "Invoice/Bill");
    v.ComoUsuario("ButtonAceptar");  // a file could not bear that name
    v.ComoUsuario("NOMBRE_FACTURA_ALBARAN", "Bill");
    v.ComoUsuario("COLOR_RECUADRO", "Navy");
    v.ComoUsuario("IMPRIMIR_RECUADRO");
    v.PonerTexto("MemoCuerpo", "Here it is.");
    Fotografiar(v, "disenar_factura_preimpresa", QSize(1264, 680));
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarFacturaAlbaran(impreso::FACTURA, "ENGLISH");
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(guardadas().X_CLIENTE, 30);
  EXPECT_EQ(guardadas().NOMBRE_FACTURA_ALBARAN, "Bill");
  EXPECT_EQ(guardadas().COLOR_RECUADRO, 8388608);
  EXPECT_FALSE(guardadas().IMPRIMIR_RECUADRO);
  QString texto;
  EXPECT_TRUE(LeerMensajeDocumento(impreso::FACTURA, "ENGLISH", texto));
  EXPECT_EQ(texto, "Here it is.");

  // Defaults are shown, and stored by OK alone. A text that cannot be read is not written over.
  const QString mensaje = RutaReal(carpeta_puesto() + "/CuerpoFactura_ENGLISH.tu");
  QFile::remove(mensaje);
  QFile::link("/proc/self/mem", mensaje);
  for (const char* boton : {"ButtonCancelar", "ButtonAceptar"}) {
    EXPECT_EQ(guardadas().X_CLIENTE, 30);
    usuario.AlAbrir(ventana, [&](TVentana& v) {
      v.ComoUsuario("ButtonDefectos");
      v.ComoUsuario(boton);
    });
    ConfigurarFacturaAlbaran(impreso::FACTURA, "ENGLISH");
  }
  EXPECT_EQ(guardadas().X_CLIENTE, 25);
  EXPECT_EQ(usuario.mensajes().size(), 3);
  EXPECT_EQ(QFile::symLinkTarget(mensaje), "/proc/self/mem");

  // The other kinds fit their window too, also for those who think in inches.
  medidas_pulgadas = true;
  for (int tipo = impreso::ALBARAN_VALORADO; tipo < impreso::FACTURA; ++tipo) {
    usuario.AlAbrir(ventana, [&](TVentana& v) {
      FotografiarPaginas(v, "PageControl");
      Fotografiar(v, QString("disenar_%1").arg(tipo), QSize(1264, 680));
      v.ComoUsuario("EditPulgadas", "8-1/2");
      EXPECT_EQ(v.Texto("EditMilimetros"), "215,9");
    });
    ConfigurarFacturaAlbaran(tipo, "ENGLISH");
  }
  medidas_pulgadas = false;
}
