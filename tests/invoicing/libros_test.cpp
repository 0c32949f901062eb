// The way of works, articles and money through delivery notes and invoices.
#include "invoicing/fixture_libros.h"

#include "purchasing/purchasing.h"
#include "support/otra_sesion.h"

namespace
{
using enum TResultadoDocumento;

class LibrosDocumentos : public Libros
{
protected:
  TNuevoDocumento nuevo(TClaseDocumento clase, const QString& numero = {}) const
  {
    TNuevoDocumento n;
    n.documento.clase = clase;
    n.documento.codigo_socio = "7", n.documento.socio = "Town Museum";
    n.documento.fecha = "1/12/2026";
    n.documento.p_iva = "21";
    n.documento.descripcion_pago = "Receipt", n.documento.vencimiento = "30 60";
    n.empresa = "1", n.numero = numero;
    return n;
  }
  // With all that the customer has open, and what is typed.
  QString crear(TClaseDocumento clase, std::vector<TLineaDocumento> lineas = {})
  {
    TNuevoDocumento n = nuevo(clase);
    if (lineas.empty()) n.pendientes = PendientesDe(museo, clase, false, false);
    n.documento.lineas = std::move(lineas);
    const TDocumentoCreado creado = CrearDocumento(n);
    EXPECT_EQ(creado.resultado, HECHO);
    return creado.codigo;
  }
  static TLineaDocumento cajas(const char* cantidad = "10") { return linea("A", "BOX", "Boxes", cantidad, "25"); }
  static QStringList recibos(const QString& codigo)
  {
    QStringList lista;
    for (const TRegistro& r : TRegistro::todos(rrec, "Código Factura", codigo))
      lista << r.texto("Fracción") + ' ' + r.texto("Fecha Vencimiento") + ' ' + r.texto("Importe") + ' ' +
                   r.texto("Estado");
    return lista;
  }
  static TLineaDocumento linea_de(trelacion r, const QString& codigo, size_t n)
  {
    return LeerDocumento(TRegistro(r, "Código", codigo)).lineas.at(n);
  }
};
}

TEST_F(LibrosDocumentos, FromTheDeliveryNoteToThePaidInvoiceAndBack)
{
  orden("903", "10", {{"Estado", "C"}});
  const QString obra = crear(ALBARAN), material = crear(ALBARAN, {cajas(), linea("L", "", "Transport", "1", "30")});
  EXPECT_EQ(obra, "1-00000001");
  EXPECT_EQ(material, "1-00000002");
  EXPECT_EQ(ot("902"), "L") << "the whole set";
  EXPECT_EQ(ot("902", "Alb."), "00000001");
  EXPECT_EQ(PasarDocumento(ral, material, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(PasarDocumento(ral, material, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(stock(), "90");

  TNuevoDocumento n = nuevo(FACTURA);
  n.pendientes = PendientesDe(museo, FACTURA, false, false);
  ASSERT_EQ(n.pendientes.size(), 4u);
  n.rotulo_albaran = "Delivery note";
  const QString codigo = CrearDocumento(n).codigo;
  EXPECT_EQ(factura(codigo, "Importe Total"), "260,76");  // 150.50 + 10 + 25 + 30, and 21 %
  EXPECT_EQ(factura(codigo, "Fecha Emisión"), "01/12/2026");
  EXPECT_EQ(linea_de(rfa, codigo, 0).descripcion, "Guide (Delivery note 1)");
  EXPECT_EQ(albaran(obra), "F");
  EXPECT_EQ(albaran(material), "F");
  EXPECT_EQ(ot("901"), "F");
  EXPECT_EQ(ot("902", "Fact."), codigo);
  EXPECT_TRUE(PendientesDe(museo, FACTURA, false, false).empty());

  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::EN_FICHERO), HECHO);
  EXPECT_EQ(factura(codigo), "E") << "a copy in a file changes nothing";
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(factura(codigo), "L");
  EXPECT_EQ(stock(), "90") << "the boxes have left with the delivery note";
  EXPECT_EQ(recibos(codigo), QStringList({"1/2 01/01/2027 130,38 E", "2/2 01/02/2027 130,38 E"}));
  EXPECT_EQ(leer(rrec, "Código Factura", codigo, "Descripción"), "Receipt 30 60");

  EXPECT_EQ(recibos_clientes.Pagar({codigo, "1/2"}, true), HECHO);
  EXPECT_EQ(factura(codigo), "L");
  EXPECT_EQ(recibos_clientes.Pagar({codigo, "2/2"}, true), HECHO);
  EXPECT_EQ(factura(codigo), "C");
  EXPECT_EQ(recibos_clientes.Pagar({codigo, "1/2"}, false), HECHO);
  EXPECT_EQ(factura(codigo), "L");
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), HECHO);
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), OTRO_ESTADO);
  EXPECT_EQ(leer(rrec, "Código Factura", codigo, "Importe Cobrado"), "130,38");

  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(albaran(obra), "E") << "it has never been printed";
  EXPECT_EQ(albaran(material), "L");
  EXPECT_EQ(stock(), "90");
  EXPECT_EQ(ot("901"), "L");
  EXPECT_EQ(PendientesDe(museo, FACTURA, false, false).size(), 4u) << "all of it is offered again";
  EXPECT_EQ(recibos(codigo).join(' ').count('A'), 2);
  EXPECT_EQ(recibos_clientes.Pagar({codigo, "1/2"}, true), OTRO_ESTADO);

  EXPECT_EQ(PasarDocumento(ral, material, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(stock(), "100");
  EXPECT_EQ(PasarDocumento(ral, obra, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(ot("901"), "C");
  EXPECT_EQ(BorrarDocumento(rfa, codigo), HECHO);
  EXPECT_TRUE(recibos(codigo).isEmpty());
}

TEST_F(LibrosDocumentos, GoodsLeaveOnceWithWhicheverDocumentIsPrintedFirst)
{
  // Both bear the code 1-00000001.
  const QString nota = crear(ALBARAN, {cajas(), cajas("5")});
  EXPECT_EQ(PasarDocumento(ral, nota, TPasoDocumento::EN_FICHERO), HECHO);
  EXPECT_EQ(albaran(nota), "L");
  EXPECT_EQ(stock(), "100") << "a PDF file takes nothing out";
  TNuevoDocumento n = nuevo(FACTURA);
  n.pendientes = PendientesDe(museo, FACTURA, false, false);
  std::erase_if(n.pendientes, [](const TPendiente& p) { return p.EsOT(); });
  const QString codigo = CrearDocumento(n).codigo;
  EXPECT_EQ(codigo, nota);
  EXPECT_TRUE(linea_de(ral, nota, 0).sale_con_otro);
  EXPECT_FALSE(linea_de(rfa, codigo, 0).sale_con_otro);
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(stock(), "85");

  // Set back and printed again: a new set of receipts, the goods stay where they are.
  cambiar(rfa, "Código", codigo, {{"Estado", "E"}, {"Vencimiento", "30"}});
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(stock(), "85");
  EXPECT_EQ(recibos(codigo).size(), 1);
  // Money has come in: the old set stays.
  EXPECT_EQ(recibos_clientes.Pagar({codigo, "1/1"}, true), HECHO);
  cambiar(rfa, "Código", codigo, {{"Estado", "E"}, {"Vencimiento", "30 60 90"}});
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(recibos(codigo).size(), 1);

  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(stock(), "100");
  EXPECT_FALSE(linea_de(ral, nota, 0).facturada || linea_de(ral, nota, 0).sale_con_otro);
}

// The line names pounds, the store keeps kilograms.
TEST_F(LibrosDocumentos, PoundsLeaveAsPounds)
{
  cambiar(rar, "Código", "BOX", {{"Unidad Medida", "LIBRA"}});
  const QString nota = crear(ALBARAN, {cajas("100")});
  EXPECT_EQ(PasarDocumento(ral, nota, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_NEAR(textoan(stock()), 100 - 45.3592, 1e-3);
  EXPECT_NEAR(textoan(leer(rar, "Código", "BOX", "Precio Venta")), 0.25 * 2.20462, 1e-4);
  cambiar(ral, "Código", nota, {{"Estado", "E"}});
  EXPECT_EQ(PasarDocumento(ral, nota, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_NEAR(textoan(stock()), 100 - 45.3592, 1e-3) << "once";
}

// Its receipts follow as if it had been printed again; one that was never printed has none.
TEST_F(LibrosDocumentos, AnInvoiceSetBackIsChargedWithWhatItSaysNow)
{
  const QString codigo = crear(FACTURA, {cajas()}), sin_imprimir = crear(FACTURA, {cajas()});
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  TDocumentoComercial d = LeerDocumento(TRegistro(rfa, "Código", codigo));
  d.estado = "E";
  d.lineas.push_back(linea("L", "", "Transport", "1", "75"));
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  for (const QString& cual : {codigo, sin_imprimir})
    EXPECT_EQ(PasarDocumento(rfa, cual, TPasoDocumento::COBRADO), HECHO);
  double cobrado = 0;
  for (const TRegistro& recibo : TRegistro::todos(rrec, "Código Factura", codigo))
    cobrado += recibo.numero("Importe Cobrado");
  EXPECT_DOUBLE_EQ(cobrado, 121);
  EXPECT_TRUE(recibos(sin_imprimir).isEmpty());
}

TEST_F(LibrosDocumentos, ACodeInSmallLettersIsTheSameArticle)
{
  TLineaDocumento otras = cajas("5");
  otras.codigo = "box";
  const QString nota = crear(ALBARAN, {cajas(), otras});
  EXPECT_EQ(PasarDocumento(ral, nota, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(stock(), "85");
}

TEST_F(LibrosDocumentos, NothingIsBilledTwiceAndNoNumberServesTwice)
{
  // Two workstations have chosen the same before either of them creates.
  const auto elegido = PendientesDe(museo, FACTURA, false, false);
  TNuevoDocumento una = nuevo(FACTURA, "7"), otra = nuevo(FACTURA, "8");
  una.pendientes = otra.pendientes = elegido;
  EXPECT_EQ(CrearDocumento(una).codigo, "1-00000007");
  const TDocumentoCreado segunda = CrearDocumento(otra);
  EXPECT_EQ(segunda.resultado, YA_INCLUIDO);
  EXPECT_EQ(segunda.falta, St(153) + "901");
  EXPECT_FALSE(TRegistro(rfa, "Código", "1-00000008"));
  EXPECT_EQ(leer(rem, "Código", "1", "Nº Factura"), "7");

  const std::tuple<const char*, const char*, TResultadoDocumento> numeros[] = {{"1", "7", NUMERO_USADO},
                                                                               {"1", "0007", NUMERO_USADO},
                                                                               {"1", "0", NUMERO_NO_VALIDO},
                                                                               {"1", "abc", NUMERO_NO_VALIDO},
                                                                               {"1", "-3", NUMERO_NO_VALIDO},
                                                                               {"1", "12345678901", NUMERO_NO_VALIDO},
                                                                               {"1", "2026000001", HECHO},
                                                                               {"ABCD", "2026000001", NUMERO_NO_VALIDO},
                                                                               {"1", "3", HECHO}};
  for (const auto& [empresa, numero, resultado] : numeros)
    EXPECT_EQ(ComprobarNumeroDocumento(FACTURA, empresa, numero), resultado) << empresa << ' ' << numero;
  otra.pendientes.clear();
  EXPECT_EQ(CrearDocumento(otra).resultado, SIN_LINEAS);
  otra.documento.lineas = {linea("L", "", "Transport", "1", "30")};
  EXPECT_EQ(CrearDocumento(otra).codigo, "1-00000008");
  otra.numero = "7";
  EXPECT_EQ(CrearDocumento(otra).resultado, NUMERO_USADO);

  // Moved on while taken.
  cambiar(rem, "Código", "1", {{"Nº Factura", "6"}});
  EXPECT_EQ(ProponerNumeroDocumento(FACTURA, "1"), "9");
}

TEST_F(LibrosDocumentos, ALateInvoiceOfTheOldYearLeavesTheNumbersOfTheNewOneAlone)
{
  const auto facturar = [&](const char* numero, const char* fecha) {
    TNuevoDocumento n = nuevo(FACTURA, numero);
    n.documento.fecha = fecha;
    n.documento.lineas = {linea("L", "", "Transport", "1", "30")};
    EXPECT_EQ(CrearDocumento(n).resultado, HECHO);
    return ProponerNumeroDocumento(FACTURA, "1");
  };
  facturar("20270001", "04/01/2027");
  EXPECT_EQ(facturar("20270002", "05/01/2027"), "20270003");
  EXPECT_EQ(facturar("11", "31/12/2026"), "20270003");
  ASSERT_EQ(PasarDocumento(rfa, "1-20270002", TPasoDocumento::ANULADO), HECHO);
  ASSERT_EQ(BorrarDocumento(rfa, "1-20270002"), HECHO);
  EXPECT_EQ(facturar("12", "31/12/2026"), "20270003") << "the last one was deleted";
  EXPECT_EQ(facturar("13", "05/01/2027"), "14") << "a new start";
}

TEST_F(LibrosDocumentos, DeliveryNotesCloseWhenAllIsBilledAndOpenWhenItIsNotAnyMore)
{
  // A work delivered in two parts stands on two notes; the first one does not know of the second.
  orden("903", "80", {{"Estado", "L"}, {"Alb.", "2"}, {"Codigo Empresa", "1"}});
  for (const char* codigo : {"1-00000001", "1-00000002"})
    anadir(ral, {{"Código", codigo},
                 {"Estado", "L"},
                 {"Código Cliente", "7"},
                 {"Cliente", "Town Museum"},
                 {"Tipo Linea 1", "O"},
                 {"Codigo 1", "903"}});
  const QString codigo = crear(FACTURA);
  EXPECT_EQ(albaran("1-00000001"), "F");
  EXPECT_EQ(albaran("1-00000002"), "F");

  // The user takes the work out of the invoice and puts it back.
  TDocumentoComercial d = LeerDocumento(TRegistro(rfa, "Código", codigo));
  const auto todas = d.lineas;
  std::erase_if(d.lineas, [](const TLineaDocumento& l) { return l.codigo == "903"; });
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  EXPECT_EQ(ot("903"), "L");
  EXPECT_EQ(ot("901"), "F") << "one that stays is not touched";
  EXPECT_EQ(albaran("1-00000001"), "L");
  EXPECT_EQ(factura(codigo, "Base Imponible"), "150,50");
  d.lineas = todas;
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  EXPECT_EQ(ot("903", "Fact."), codigo);
  EXPECT_EQ(albaran("1-00000001"), "F");
  EXPECT_EQ(albaran("1-00000002"), "F");
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(albaran("1-00000001"), "L");
}

TEST_F(LibrosDocumentos, DeletingIssuedDocumentsFreesWhatTheyHeld)
{
  crear(ALBARAN, {linea("L", "", "Transport", "1", "30")});
  const QString emitida = crear(FACTURA), listada = crear(FACTURA, {cajas()});
  EXPECT_EQ(PasarDocumento(rfa, listada, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(BorrarDocumento(rfa, emitida), OTRO_ESTADO);
  QStringList borrados;
  BorrarDocumentos(rfa, {emitida, listada}, borrados);
  EXPECT_EQ(borrados, QStringList({emitida, listada}));
  EXPECT_EQ(r_cardinal(rfa), 0);
  EXPECT_EQ(PendientesDe(museo, FACTURA, false, false).size(), 2u);
  EXPECT_EQ(stock(), "90") << "of a listed one only the document goes";
  EXPECT_EQ(ComprobarNumeroDocumento(FACTURA, "1", "1"), HECHO);
  EXPECT_EQ(ComprobarNumeroDocumento(FACTURA, "1", "2"), NUMERO_USADO) << "its goods are still outside";
}

TEST_F(LibrosDocumentos, WhatCannotBeDoneChangesNothing)
{
  TNuevoDocumento n = nuevo(FACTURA);
  n.documento.lineas = {cajas()};
  n.documento.vencimiento = QString("30 ").repeated(25);
  const QString codigo = CrearDocumento(n).codigo;
  EXPECT_EQ(ComprobarImpresion(LeerDocumento(TRegistro(rfa, "Código", codigo))), DEMASIADOS_PLAZOS);
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), DEMASIADOS_PLAZOS);
  EXPECT_EQ(factura(codigo), "E");
  EXPECT_EQ(stock(), "100");
  EXPECT_EQ(PasarDocumento(rfa, "1-00000099", TPasoDocumento::IMPRESO), NO_ESTA);

  // A job without its operations cannot be completed; it is billed all the same, and named.
  orden("904", "60", {{"Estado", "R"}});
  n = nuevo(FACTURA);
  n.pendientes = PendientesDe(museo, FACTURA, true, false);
  const TDocumentoCreado creado = CrearDocumento(n);
  EXPECT_EQ(creado.resultado, HECHO);
  EXPECT_EQ(creado.sin_completar, QStringList("904"));
  EXPECT_EQ(ot("904"), "F");

  std::vector<TLineaDocumento> muchas(81, linea("L", "", "Transport", "1", "30"));
  n.pendientes.clear();
  n.documento.lineas = muchas;
  EXPECT_EQ(CrearDocumento(n).resultado, DEMASIADAS_LINEAS);
  muchas.pop_back();
  n.documento.lineas = muchas;
  EXPECT_EQ(LeerDocumento(TRegistro(rfa, "Código", CrearDocumento(n).codigo)).lineas.size(), 80u);
}

TEST_F(LibrosDocumentos, TheLineThatWasTakenOffIsTheOneThatIsBilledAgain)
{
  TNuevoDocumento n = nuevo(ALBARAN);
  n.documento.lineas = {linea("L", "", "Design", "1", "100"), linea("L", "", "Transport", "1", "30"), cajas("10"),
                        cajas("20")};
  EXPECT_EQ(CrearDocumento(n).resultado, HECHO);
  n = nuevo(FACTURA);
  n.pendientes = PendientesDe(museo, FACTURA, false, false);
  std::erase_if(n.pendientes, [](const TPendiente& p) { return p.EsOT(); });
  const QString codigo = CrearDocumento(n).codigo;
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  EXPECT_EQ(stock(), "70");

  TDocumentoComercial d = LeerDocumento(TRegistro(rfa, "Código", codigo));
  d.lineas = {d.lineas[1], d.lineas[2]};
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  const auto libres = PendientesDe(museo, FACTURA, false, false);
  ASSERT_EQ(libres.size(), 3u);  // and the set of works
  EXPECT_EQ(libres[1].linea.descripcion, "Design");
  EXPECT_EQ(libres[2].linea.cantidad, "20");

  // Printed again, the store has back what is no longer on it.
  for (const char* queda : {"90", "100"}) {
    cambiar(rfa, "Código", codigo, {{"Estado", "E"}});
    EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
    EXPECT_EQ(stock(), queda);
    d.lineas.pop_back();
    EXPECT_EQ(GuardarDocumento(d), HECHO);
  }
}

TEST_F(LibrosDocumentos, ADeliveryNoteThatTheUserHasClosedStaysClosed)
{
  orden("903", "80");
  const QString nota = crear(ALBARAN);
  cambiar(ral, "Código", nota, {{"Estado", "F"}});
  TNuevoDocumento n = nuevo(FACTURA);
  n.pendientes = {PendientesDe(museo, FACTURA, false, false).front()};
  EXPECT_EQ(CrearDocumento(n).resultado, HECHO);
  EXPECT_EQ(albaran(nota), "F");
}

TEST_F(LibrosDocumentos, TakingOffTheLastLineToBeBilledClosesADeliveryNote)
{
  const QString nota = crear(ALBARAN, {linea("L", "", "Transport", "1", "30"), linea("L", "", "Proofs", "1", "10")});
  TNuevoDocumento n = nuevo(FACTURA);
  for (const TPendiente& p : PendientesDe(museo, FACTURA, false, false))
    if (p.linea.descripcion == "Transport") n.pendientes = {p};
  EXPECT_EQ(CrearDocumento(n).resultado, HECHO);
  EXPECT_EQ(albaran(nota), "E");
  TDocumentoComercial d = LeerDocumento(TRegistro(ral, "Código", nota));
  std::erase_if(d.lineas, [](const TLineaDocumento& l) { return l.descripcion == "Proofs"; });
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  EXPECT_EQ(albaran(nota), "F");
}

TEST_F(LibrosDocumentos, TheNumberOfTheDeliveryNoteStaysBehindALongText)
{
  crear(ALBARAN, {linea("L", "", QString("a long description ").repeated(21).left(395).trimmed(), "1", "30")});
  TNuevoDocumento n = nuevo(FACTURA);
  n.rotulo_albaran = "DELIVERY NOTE No.";
  n.pendientes = PendientesDe(museo, FACTURA, false, false);
  std::erase_if(n.pendientes, [](const TPendiente& p) { return p.EsOT(); });
  const QString codigo = CrearDocumento(n).codigo;
  EXPECT_TRUE(linea_de(rfa, codigo, 0).descripcion.endsWith("... (DELIVERY NOTE No. 1)"))
      << linea_de(rfa, codigo, 0).descripcion.toStdString();
}

// It could not be completed, and its materials would stay in the store.
TEST_F(LibrosDocumentos, AWorkThatAColleagueHasOpenedSinceItsLineWasTypedIsNotTaken)
{
  orden("904", "60", {{"Estado", "R"}});
  TDocumentoComercial d = LeerDocumento(TRegistro(ral, "Código", crear(ALBARAN, {cajas()})));
  d.lineas.push_back(linea("O", "904", "Posters", "1", "60"));
  marcas_bloqueo_activas = true;
  TOtraSesion marta;
  ASSERT_TRUE(ApuntarPorParte(rot, "Nº OT", "904"));
  marta.Abrir(rot);
  EXPECT_EQ(GuardarDocumento(d), OT_EN_USO);
  EXPECT_EQ(ot("904"), "R");
  marta.Cerrar(rot);
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  EXPECT_EQ(ot("904"), "L");
}

TEST_F(LibrosDocumentos, ReceiptsFollowTheirInvoiceToAnotherCustomer)
{
  const QString codigo = crear(FACTURA, {cajas()});
  EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  const QStringList antes = recibos(codigo);
  ASSERT_EQ(antes.size(), 2);
  TDocumentoComercial d = LeerDocumento(TRegistro(rfa, "Código", codigo));
  d.codigo_socio = "8", d.socio = "Harbour Theatre", d.numero_cuenta = "ES8";
  marcas_bloqueo_activas = true;
  TOtraSesion marta;
  ASSERT_TRUE(ApuntarPorParte(rrec, "Código Factura", codigo));
  marta.Abrir(rrec);
  EXPECT_EQ(GuardarDocumento(d), EN_USO);
  EXPECT_EQ(factura(codigo, "Cliente"), "Town Museum");
  marta.Cerrar(rrec);
  EXPECT_EQ(GuardarDocumento(d), HECHO);
  for (const TRegistro& r : TRegistro::todos(rrec, "Código Factura", codigo))
    EXPECT_EQ(r.texto("Código Cliente") + r.texto("Cliente") + r.texto("Numero Cuenta"), "8Harbour TheatreES8");
  EXPECT_EQ(recibos(codigo), antes);
  marcas_bloqueo_activas = false;
}

TEST_F(LibrosDocumentos, ABilledJobThatIsSetBackIsNotBilledAgain)
{
  const QString codigo = crear(FACTURA);
  for (const char* numero : {"901", "902"}) cambiar(rot, "Nº OT", numero, {{"Estado", "R"}});
  EXPECT_TRUE(ClientesPendientes(FACTURA, true).empty());
  EXPECT_TRUE(PendientesDe(museo, FACTURA, true, false).empty());
  EXPECT_EQ(PendientesDe(museo, ALBARAN, true, false).size(), 1u) << "it may still be delivered";
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::ANULADO), HECHO);
  EXPECT_EQ(PendientesDe(museo, FACTURA, true, false).size(), 1u);
}

TEST_F(LibrosDocumentos, WhatCameInOnAReceiptStaysWhenTheInvoiceIsCharged)
{
  const QString codigo = crear(FACTURA);
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), HECHO);
  cambiar(rrec, "Código Factura", codigo, {{"Estado", "C"}, {"Importe Cobrado", "89,23"}});  // paid early
  ASSERT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::COBRADO), HECHO);
  QStringList cobrado;
  for (const TRegistro& r : recibos_clientes.De(codigo)) cobrado << r.texto("Importe Cobrado");
  EXPECT_EQ(cobrado, QStringList({"89,23", "91,05"}));
}
