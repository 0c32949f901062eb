// The wizard for new delivery notes and invoices, driven as its user does.
#include "admin/admin.h"
#include "estimation/pru.h"
#include "invoicing/fixture_libros.h"
#include "invoicing/libros.h"
#include "invoicing/perdidas.h"
#include "invoicing/ventanas.h"
#include "invoicing/wizard/asistente_documentos.h"
#include "support/otra_sesion.h"
#include "support/ventanas.h"

namespace
{
class AsistenteDocumentos : public Libros
{
protected:
  void SetUp() override
  {
    Libros::SetUp();
    bool ok;
    a_leer_configuracion(ok);
    FormPrincipal->CargarListas();
    cambiar(rcl, "Código", "7", {{"Cód. Forma Pago", "2"}, {"% IVA", "21"}, {"% Descuento", "10"}});
  }
  // Answers the wizard, each page in its turn; then gives the code of what it made.
  QString crear(TClaseDocumento clase, std::function<void()> acciones)
  {
    asistente = std::make_unique<TFormAsistenteNuevaFactura>();
    usuario.AlAbrir("FormAsistenteNuevaFactura", [&](TVentana&) { acciones(); });
    return asistente->Preguntar(clase).join(' ');
  }
  TVentana& pagina() { return *static_cast<TVentana*>(asistente->findChild<QStackedWidget*>()->currentWidget()); }
  void poner(const QString& control, const QString& texto) { pagina().ComoUsuario(control, texto); }
  void marcar(const QString& opcion) { pagina().ComoUsuario(opcion); }
  void seguir(const QString& esperada, const char* foto = nullptr)
  {
    EXPECT_EQ(pagina().objectName(), "FormAsistenteNuevaFactura" + esperada) << mensajes();
    if (foto) Fotografiar(*asistente, QString("documento_%1_%2").arg(foto, esperada));
    asistente->ComoUsuario(asistente->Visible("ButtonFinalizar") ? "ButtonFinalizar" : "ButtonSiguiente");
  }
  TLista& lista() { return *pagina().findChild<TLista*>(); }
  std::string mensajes() const { return usuario.mensajes().join('|').toStdString(); }
  // Takes the first line off an invoice on its tab; gives what the user is then told.
  std::string quitar_linea(const QString& factura)
  {
    usuario.Responder(true);
    usuario.AlAbrir("FormFacturasAlbaranes", [](TVentana& v) {
      v.Control<TLista>("ListViewLineas")->Seleccionar(0);
      v.ComoUsuario("ButtonBorrarConcepto");
      v.ComoUsuario("ButtonAceptar");
    });
    EXPECT_TRUE(EditarDocumento(rfa, factura));
    return usuario.mensajes().last().toStdString();
  }

  std::unique_ptr<TFormAsistenteNuevaFactura> asistente;
  TUsuario usuario;
};
}

TEST_F(AsistenteDocumentos, FromTheWorksToTheInvoice)
{
  orden("903", "80");
  const QString codigo = crear(FACTURA, [&] {
    seguir("1", "works");  // the only customer with something open
    EXPECT_EQ(lista().Filas(), 2) << "the set is one line";
    EXPECT_EQ(ot("903", "Registro bloqueado por"), usuario_actual) << "others only look at it meanwhile";
    seguir("2", "works");
    poner("ComboBoxDescripcionFormaPago", "2");  // its code, typed in the box beside
    EXPECT_EQ(pagina().Texto("ComboBoxDescripcionFormaPago"), "Bank transfer");
    EXPECT_EQ(pagina().Texto("EditImporteTotal"), PonerSimboloMoneda("251,01"));
    seguir("3", "works");
    seguir("4", "works");
  });
  EXPECT_EQ(codigo, "1-00000001");
  EXPECT_EQ(factura(codigo, "Importe Total"), "251,01");
  EXPECT_EQ(factura(codigo, "Vencimiento"), "30");
  EXPECT_EQ(ot("902"), "F");
  EXPECT_EQ(mensajes(), "");
}

TEST_F(AsistenteDocumentos, ArticlesOnADeliveryNoteAndAFreeConceptInvoicedAfterIt)
{
  EXPECT_EQ(crear(ALBARAN,
                  [&] {
                    marcar("RadioButtonArticulos");
                    lista().SeleccionarId("4");
                    seguir("1", "articles");
                    poner("ComboBoxArticulo1", "BOX");
                    poner("EditCantidad1", "3");
                    poner("EditCosteUnitario1", "2,50");
                    seguir("Articulos", "articles");
                    seguir("3", "articles");
                    marcar("CheckBoxMas");
                    EXPECT_TRUE(asistente->Control<QPushButton>("ButtonSiguiente")->isDefault()) << "Enter goes on";
                    seguir("4", "articles");
                    marcar("RadioButtonConceptosLibres");
                    lista().Seleccionar(0);
                    seguir("1", "concept");
                    poner("EditDescripcion2", "Transport");
                    poner("EditImporte2", "1.250,00");
                    usuario.Responder(true);
                    asistente->reject();
                    EXPECT_TRUE(usuario.mensajes().join('|').contains("not saved yet")) << "Escape asks";
                    seguir("ConceptoLibre", "concept");
                    seguir("3", "concept");
                    marcar("CheckBoxMas");
                    seguir("4");
                  }),
            "1-00000001 1-00000002");
  EXPECT_EQ(albaran("1-00000001", "Importe 1"), "7,50");
  EXPECT_EQ(albaran("1-00000002", "Tipo Linea 2"), "L");
  EXPECT_EQ(albaran("1-00000002", "Importe 2"), "1250,00");
}

TEST_F(AsistenteDocumentos, TheTermsOfOneCustomerAreNotThoseOfTheNext)
{
  anadir(rcl, {{"Código", "8"}, {"Nombre", "Harbour Theatre"}, {"Cód. Forma Pago", "gone"}});
  const auto concepto = [&](const char* cliente) {
    marcar("RadioButtonConceptosLibres");
    for (int fila = 0; fila < lista().Filas(); ++fila)
      if (lista().Texto(fila, 0) == cliente) lista().Seleccionar(fila);
    seguir("1");
    poner("EditImporte1", "30");
    seguir("ConceptoLibre");
  };
  const QStringList codigos = crear(FACTURA, [&] {
                                concepto("Town Museum");
                                EXPECT_EQ(pagina().Texto("ComboBoxVencimiento"), "30");
                                seguir("3");
                                marcar("CheckBoxMas");
                                seguir("4");
                                concepto("Harbour Theatre");
                                EXPECT_EQ(pagina().Texto("ComboBoxVencimiento"), "");
                                seguir("3");
                                marcar("CheckBoxMas");
                                seguir("4");
                              }).split(' ');
  ASSERT_EQ(codigos.size(), 2) << mensajes();
  EXPECT_EQ(factura(codigos[1], "Descripción"), "");
}

TEST_F(AsistenteDocumentos, AnotherWorkstationBillsTheSameWorkAndTakesTheNumber)
{
  const auto otro_puesto = [&](TLineaDocumento linea) {
    TNuevoDocumento n;
    n.documento.codigo_socio = "7", n.documento.socio = "Town Museum", n.empresa = "1";
    if (linea.tipo.isEmpty())
      n.pendientes = PendientesDe(museo, FACTURA, false, false);
    else
      n.documento.lineas = {linea};
    EXPECT_FALSE(CrearDocumento(n).codigo.isEmpty());
  };
  orden("903", "80");
  EXPECT_EQ(crear(FACTURA,
                  [&] {
                    seguir("1");
                    seguir("2");
                    otro_puesto(linea("L", "", "Transport", "1", "30"));
                    seguir("3");
                    EXPECT_EQ(mensajes(), St(10459).toStdString());
                    EXPECT_EQ(pagina().Texto("ComboBoxNumero"), "2");
                    EXPECT_EQ(pagina().ElCombo("ComboBoxNumero")->Elementos(), QStringList("2")) << "1 is taken";
                    otro_puesto({});
                    poner("ComboBoxNumero", "3");
                    seguir("3");
                    EXPECT_EQ(pagina().Texto("LabelTitulo"), St(10474));
                    EXPECT_TRUE(pagina().Texto("LabelParrafo").contains("901: ")) << "names what was taken";
                    EXPECT_FALSE(pagina().Visible("ButtonImprimir"));
                    asistente->ComoUsuario("ButtonAnterior");
                    EXPECT_EQ(lista().Filas(), 0) << "nothing is left";
                    EXPECT_FALSE(asistente->Control("ButtonSiguiente")->isEnabled());
                  }),
            "");
  EXPECT_EQ(factura("1-00000002", "Estado"), "E");
  EXPECT_EQ(ot("901", "Registro bloqueado por"), "") << "others may open it again";
}

TEST_F(AsistenteDocumentos, RunningWorksAreAskedForAnewInEachWizard)
{
  crear(FACTURA, [&] { marcar("CheckBoxTodas"); });
  usuario.AlAbrir("FormAsistenteNuevaFactura",
                  [&](TVentana&) { EXPECT_FALSE(pagina().Marcado("CheckBoxTodas")) << "of the next customer too"; });
  asistente->Preguntar(ALBARAN);
}

TEST_F(AsistenteDocumentos, AWithholdingIsDeductedHoweverItWasMeant)
{
  cambiar(rcl, "Código", "7", {{"% IRPF", "15"}, {"% Descuento", ""}});
  const auto total = [&] { return pagina().Texto("EditImporteTotal"); };
  const QString codigo = crear(FACTURA, [&] {
    marcar("RadioButtonConceptosLibres");
    lista().SeleccionarId(QString::number(lista().Filas() - 1));
    seguir("1");
    poner("EditImporte1", "100");
    seguir("ConceptoLibre");
    EXPECT_EQ(total(), PonerSimboloMoneda("136,00")) << "a surcharge that his card has";
    poner("ComboBoxIRPF", "19");
    seguir("3");
    EXPECT_EQ(mensajes(), "A withholding is deducted: enter -19.");
    poner("ComboBoxIRPF", "-19");
    seguir("3");
    seguir("4");
  });
  EXPECT_EQ(factura(codigo, "Importe Total"), "102,00");
}

TEST_F(AsistenteDocumentos, CustomersWithRunningWorksNeedNoScrollBar)
{
  for (const char* numero : {"901", "902"}) cambiar(rot, "Nº OT", numero, {{"Estado", "R"}});
  crear(FACTURA, [&] {
    asistente->show();
    EXPECT_EQ(lista().Filas(), 0);
    marcar("CheckBoxTodas");
    EXPECT_EQ(lista().Filas(), 1);
    QCoreApplication::processEvents();
    for (const QScrollArea* marco : asistente->findChildren<QScrollArea*>())
      EXPECT_FALSE(marco->isVisible() && marco->verticalScrollBar()->isVisible());
  });
}

TEST_F(AsistenteDocumentos, AnInvoiceSaysWhatItsDeliveryNotesHaveSaid)
{
  for (const char* numero : {"901", "902"}) cambiar(rot, "Nº OT", numero, {{"Estado", "F"}});
  anadir(rem, {{"Código", "2"}, {"Nombre", "Second Press Ltd"}});
  const auto nota = [](const char* numero, const char* iva, const char* anticipo) {
    const QString codigo = Libros::crear(ALBARAN, numero, linea("L", "", "Books", "1", "1000"));
    cambiar(ral, "Código", codigo,
            {{"Código", QString("2-0000000") + numero},
             {"Albaran valorado", "S"},
             {"% IVA", iva},
             {"% Descuento", "5"},
             {"Vencimiento", "90"},
             {"Referencia", "PO-77"},
             {"Anticipo", anticipo},
             {"Tipo Linea 2", "L"},
             {"Descripcion 2 1", "Transport"},
             {"Importe 2", "30"}});
  };
  const auto cabecera = [&] {
    QStringList textos;
    for (const char* caja : {"ComboBoxEmpresa", "ComboBoxIVA", "ComboBoxDescuento", "ComboBoxVencimiento",
                             "EditReferencia", "ComboBoxAnticipo", "LabelAlbaranes"})
      textos << pagina().Texto(caja);
    return textos.join('/').toStdString();
  };
  nota("5", "4", "50");
  crear(FACTURA, [&] {
    seguir("1");
    lista().Marcar(1, false);
    seguir("2");
    EXPECT_EQ(cabecera(), "2/4/5/90/PO-77/50,00/");
    seguir("3");
    seguir("4");
  });
  nota("6", "21", "20");
  crear(FACTURA, [&] {
    seguir("1");
    seguir("2");
    EXPECT_EQ(cabecera(), "2/21/5/90/PO-77/20,00/The delivery note 2-00000005 says: VAT 4 %.") << "50.00 was taken off";
    Fotografiar(*asistente, "documento_notes_differ");
    asistente->ComoUsuario("ButtonAnterior");
    lista().Marcar(1, false);
    lista().Marcar(2, false);
    seguir("2");
    EXPECT_EQ(cabecera(), "2/4/5/90/PO-77//");
    poner("ComboBoxIVA", "10");
    poner("ComboBoxVencimiento", "45");
    asistente->ComoUsuario("ButtonAnterior");
    lista().Marcar(1, true);
    seguir("2");
    EXPECT_TRUE(cabecera().starts_with("2/10/5/45/PO-77/20,00/")) << cabecera() << ": what was typed stays";
  });
}

TEST_F(AsistenteDocumentos, WhatAColleagueHasOpenIsSeenToBeMissing)
{
  orden("903", "80");
  TOtraSesion marta;
  TRegistro(rot, "Nº OT", "903").apuntar();
  marta.Abrir(rot);
  crear(FACTURA, [&] {
    seguir("1");
    EXPECT_EQ(lista().Filas(), 1);
    EXPECT_TRUE(pagina().Texto("LabelNumero").endsWith("open at another workstation: 1"));
    lista().Marcar(0, false);
    asistente->ComoUsuario("ButtonAnterior");
    TRegistro(rot, "Nº OT", "903").apuntar();
    marta.Cerrar(rot);
    seguir("1");
    EXPECT_EQ(lista().Filas(), 2) << "she has closed it meanwhile";
    EXPECT_EQ(lista().NumeroMarcadas(), 1) << "the other was unchecked";
  });
}

TEST_F(AsistenteDocumentos, AJobIsBilledAsItsDeliveryNotesHaveSaidInOnePartOrTwo)
{
  anadir(rem, {{"Código", "2"}, {"Nombre", "Second Press Ltd"}});
  const auto cabecera = [&](const char* anticipo) {
    for (const auto& [caja, texto] : {std::pair("ComboBoxEmpresa", "2"),
                                      {"ComboBoxDescuento", "5"},
                                      {"ComboBoxIVA", "4"},
                                      {"ComboBoxVencimiento", "90"},
                                      {"ComboBoxAnticipo", anticipo},
                                      {"EditReferencia", "PO-77"}})
      poner(caja, texto);
    marcar("RadioButtonValorado");
    seguir("3");
    seguir("4");
  };
  const auto facturar = [&] {
    const QString codigo = crear(FACTURA, [&] {
      seguir("1");
      seguir("2");
      EXPECT_EQ(pagina().Texto("LabelAlbaranes"), "");
      seguir("3");
      seguir("4");
    });
    EXPECT_EQ(PasarDocumento(rfa, codigo, TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);
    const TRegistro recibo(rrec, "Código Factura", codigo);
    return QStringList{codigo, factura(codigo, "Importe Total"), factura(codigo, "Vencimiento"),
                       factura(codigo, "Referencia"), recibo.texto("Importe")}
        .join(' ');
  };
  const QString nota = crear(ALBARAN, [&] {
    seguir("1");
    seguir("2");
    cabecera("50");
  });
  EXPECT_EQ(albaran(nota, "Importe Total"), "148,69");  // 150.50 less 5 %, and 4 %
  EXPECT_EQ(facturar(), "2-00000001 148,69 90 PO-77 98,69");
  EXPECT_EQ(PasarDocumento(rfa, "2-00000001", TPasoDocumento::ANULADO), TResultadoDocumento::HECHO);

  // 200 of the 500 were in the van, the others follow.
  const QString resto = crear(ALBARAN, [&] {
    marcar("RadioButtonConceptosLibres");
    lista().SeleccionarId(QString::number(lista().Filas() - 1));
    seguir("1");
    poner("EditDescripcion1", "Guide");
    poner("EditImporte1", "0");
    seguir("ConceptoLibre");
    cabecera("");
  });
  for (const auto& [codigo, parte] : {std::pair(nota, linea("O", "901", "Guide", "200", "60.20")),
                                      {resto, linea("O", "901", "Guide", "300", "90.30")}}) {
    TDocumentoComercial d = LeerDocumento(TRegistro(ral, "Código", codigo));
    d.lineas = {parte};
    EXPECT_EQ(GuardarDocumento(d), TResultadoDocumento::HECHO);
  }
  EXPECT_EQ(ot("901", "Alb."), "00000002");
  EXPECT_EQ(facturar(), "2-00000002 148,69 90 PO-77 98,69");
  EXPECT_EQ(albaran(nota) + albaran(resto), "FF");
  EXPECT_EQ(PerdidoAlAnular(LeerDocumento(TRegistro(rfa, "Código", "2-00000002"))), "")
      << "cancelled, it opens both again, and their deposit is free";
  EXPECT_EQ(
      quitar_linea("2-00000002"),
      "50,00 of the invoice's advance was paid on a delivery note that it no longer bills. The next invoice takes "
      "that off, so lower the advance of this one to 0,00.\n\nThe receipts stay at 98,69 of -50,00. Set it back to "
      "\"Issued\" and print it. That makes them anew.")
      << "the deposit stands on the first one";
  EXPECT_EQ(facturar(), "2-00000003 148,69 90 PO-77 98,69");
}

TEST_F(AsistenteDocumentos, ADepositIsTakenOffOnceHoweverItsDeliveryNoteIsBilled)
{
  for (const char* numero : {"901", "902"}) cambiar(rot, "Nº OT", numero, {{"Estado", "F"}});
  const QString nota = Libros::crear(ALBARAN, "5", linea("L", "", "Books", "1", "100"));
  cambiar(ral, "Código", nota,
          {{"Anticipo", "150"},
           {"Tipo Linea 2", "L"},
           {"Descripcion 2 1", "Cards"},
           {"Importe 2", "40"},
           {"Tipo Linea 3", "L"},
           {"Descripcion 3 1", "Transport"},
           {"Importe 3", "10"}});
  // Bills the line of that text alone; gives what was taken off.
  const auto facturar = [&](const char* texto, std::function<void()> antes_de_crear = {}) {
    const QString codigo = crear(FACTURA, [&] {
      seguir("1");
      for (int fila = 0; fila < lista().Filas(); ++fila)
        lista().Marcar(fila, lista().Texto(fila, "Descripcion") == texto);
      seguir("2");
      if (antes_de_crear) antes_de_crear();
      seguir("3");
      seguir("4");
    });
    return codigo + ' ' + factura(codigo, "Anticipo");
  };
  EXPECT_EQ(facturar("Cards",
                     [&] {
                       EXPECT_EQ(pagina().Texto("LabelAlbaranes"),
                                 "Of the 150,00 paid in advance, 101,60 is left after this invoice.");
                       Fotografiar(*asistente, "documento_deposit");
                     }),
            "1-00000001 48,40")
      << "no more than its own total";
  EXPECT_EQ(PasarDocumento(rfa, "1-00000001", TPasoDocumento::IMPRESO), TResultadoDocumento::HECHO);

  // A colleague bills the books while the transport is being billed.
  EXPECT_EQ(facturar("Transport",
                     [&] {
                       EXPECT_EQ(pagina().Texto("ComboBoxAnticipo"), "12,10");
                       TNuevoDocumento suyo;
                       suyo.documento.codigo_socio = "7", suyo.documento.socio = "Town Museum";
                       suyo.documento.p_iva = "21", suyo.documento.anticipo = "95,00", suyo.empresa = "1";
                       suyo.pendientes = PendientesDe(museo, FACTURA, false, false);
                       std::erase_if(suyo.pendientes,
                                     [](const TPendiente& p) { return p.linea.descripcion != "Books"; });
                       EXPECT_EQ(CrearDocumento(suyo).codigo, "1-00000002");
                       poner("ComboBoxNumero", "3");
                       seguir("3");
                       EXPECT_TRUE(pagina().Texto("LabelParrafo").contains("Deposit")) << "nothing is created";
                       asistente->ComoUsuario("ButtonAnterior");
                       seguir("2");
                     }),
            "1-00000003 6,60");

  EXPECT_EQ(PasarDocumento(rfa, "1-00000001", TPasoDocumento::ANULADO), TResultadoDocumento::HECHO);
  EXPECT_EQ(facturar("Cards"), "1-00000004 48,40") << "its share is free again";
  const auto perdido = [] { return PerdidoAlEmitir(LeerDocumento(TRegistro(rfa, "Código", "1-00000004"))); };
  EXPECT_EQ(perdido(), "");
  cambiar(rfa, "Código", "1-00000004", {{"Anticipo", "8,40"}});
  EXPECT_TRUE(perdido().startsWith("40,00 was paid in advance on its delivery notes")) << perdido().toStdString();

  cambiar(rfa, "Código", "1-00000004", {{"Anticipo", "58,40"}});  // 10,00 came for this invoice alone
  EXPECT_EQ(
      quitar_linea("1-00000004"),
      "48,40 of the invoice's advance was paid on a delivery note that it no longer bills. The next invoice takes "
      "that off, so lower the advance of this one to 10,00.");
}
