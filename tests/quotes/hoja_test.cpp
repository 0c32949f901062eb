// The quote sheet: a job is opened on a working copy, changed, priced and put back.
#include <QTest>

#include "costing_data/costing_data.h"
#include "quotes/hoja.h"
#include "support/otra_sesion.h"
#include "ui/elegir.h"
#include "ui/lista.h"

class Hoja : public HojaAbierta
{
protected:
  // A set: cover, body, insert ...
  void conjunto(int componentes)
  {
    const char* nombres[] = {"Cover", "Body", "Insert", "Map", "Card", "Band", "Leaf", "Index", "Ninth"};
    for (int i = 0; i < componentes; ++i)
      folleto({{"Conjunto nº", "7"},
               {"Trabajo", QString("Guide [%1]").arg(nombres[i])},
               {"Caracteristicas", "PP"},
               {"Cant. Acabado", "1000x2"}});
  }
  // Nothing scrolls on a screen of 1280 x 720.
  static void cabe(TVentana& v, const QString& foto)
  {
    Fotografiar(v, foto, QSize(1264, 680));
    const auto* marco = v.findChild<QScrollArea*>({}, Qt::FindDirectChildrenOnly);
    EXPECT_EQ(marco->horizontalScrollBar()->maximum() + marco->verticalScrollBar()->maximum(), 0) << foto.toStdString();
    v.show();
  }
  static void teclear(TFormPresupuestos& h, const char* caja, const QString& texto)
  {
    h.Foco(caja);
    h.ElCombo(caja)->lineEdit()->selectAll();
    QTest::keyClicks(h.ElCombo(caja), texto);
  }
  void apuntar(const QString& clave) { ASSERT_TRUE(ApuntarTrabajo(rpr1, clave)); }
  static void escribir_archivo(const QString& nombre, const QByteArray& texto)
  {
    QDir().mkpath(RutaEscritura("txt"));
    QFile archivo(RutaEscritura(nombre));
    ASSERT_TRUE(archivo.open(QIODevice::WriteOnly));
    archivo.write(texto);
  }
  static QByteArray archivo(const QString& nombre)
  {
    QFile f(RutaEscritura(nombre));
    return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray("(none)");
  }
};

TEST_F(Hoja, OKKeepsWhatWasChangedAndCancelNothing)
{
  folleto();
  const double antes = numero("TOTAL NETO");
  escribir_archivo("txt\\1.txt", "Deliver on Monday");
  abrir([&](TFormPresupuestos& h) {
    cabe(h, "hoja");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5.000");
    h.ComoUsuario("ButtonRecalcular");
    EXPECT_GT(textoan(h.Texto("EditImporteTotal")), antes);
    for (const char* caja : {"ComboBoxNumeroEjemplares", "EditImporteTotal", "ComboBoxAumento1"}) {
      const QString bueno = h.Texto(caja);
      h.ComoUsuario(caja, "many");
      aceptar(h);
      EXPECT_TRUE(h.isVisible());
      EXPECT_EQ(h.Texto(caja), "many");
      h.ComoUsuario(caja, bueno);
    }
    usuario.Responder(true);
    h.reject();  // Escape asks first: Yes keeps the work
    EXPECT_TRUE(h.isVisible());
    h.ComoUsuario("ButtonCancelar");
    EXPECT_FALSE(h.isVisible());
  });
  EXPECT_EQ(leer("Cant. Acabado"), "1000");
  EXPECT_EQ(numero("TOTAL NETO"), antes);

  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "5.000");
    h.ComoUsuario("ComboBoxDescripcion", "Leaflet [A4]\nfolded twice");
    aceptar(h);
  });
  EXPECT_EQ(leer("Cant. Acabado"), "5000");
  EXPECT_GT(numero("TOTAL NETO"), antes);
  EXPECT_EQ(leer("Trabajo"), "Leaflet [A4]");
  EXPECT_EQ(leer("Trabajo 2"), "folded twice");
  EXPECT_EQ(archivo("txt\\1.txt"), "Deliver on Monday");
  EXPECT_EQ(archivo("txt\\99800001.txt"), "(none)");
  abrir([&](TFormPresupuestos& h) { EXPECT_EQ(h.Texto("ComboBoxDescripcion"), "Leaflet [A4]\nfolded twice"); });
  EXPECT_EQ(usuario.mensajes().size(), 4);
}

// Whoever only looks finds the same prices afterwards, even when cards have changed since.
TEST_F(Hoja, OKWithoutAChangeKeepsThePrice)
{
  folleto();
  const QString antes = leer("TOTAL NETO");
  tvalor maquina;
  bool ok;
  r_apuntar_por_valor_parte_igual(rop, "Operación", leer("Impr."), ok);
  cambiar(rop, {{"Coste Hora Prod.", "900"}});
  abrir(aceptar);
  EXPECT_EQ(leer("TOTAL NETO"), antes);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxAumento1", "75");
    aceptar(h);
  });
  EXPECT_GT(numero("TOTAL NETO"), textoan(antes));
}

TEST_F(Hoja, ATypedPriceStaysAndTheMarginFollows)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("EditCosteUnitario", "0.25");
    h.ComoUsuario("ButtonRecalcular");
    EXPECT_EQ(textoan(h.Texto("EditImporteTotal")), 250);
    const double coste = textoan(h.Texto("EditCosteTotal"));
    EXPECT_NEAR(textoan(h.Texto("ComboBoxPorcentajeMargen")), (250 / coste - 1) * 100, 0.1);
    h.ComoUsuario("EditImporteTotal", "1.250,50");
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO"), 1250.5);
  EXPECT_NEAR(numero("P-U"), 1.2505, 1e-9);
}

TEST_F(Hoja, ATypedTotalOfASetIsMetToTheCent)
{
  conjunto(3);
  apuntar("2/1");
  abrir([](TFormPresupuestos& h) {
    cabe(h, "conjunto");
    EXPECT_EQ(h.trabajo.NumeroComponentes(), 3);
    EXPECT_EQ(h.Texto("ComboBoxDescripcion"), "Guide");
    h.ComoUsuario("EditImporteTotal", "1000.01");
    aceptar(h);
  });
  double total = 0;
  for (const char* clave : {"1/1", "2/1", "3/1"}) {
    apuntar(clave);
    total += numero("TOTAL NETO");
  }
  EXPECT_NEAR(total, 1000.01, 1e-6);
  EXPECT_EQ(leer("Trabajo"), "Guide[Insert]");
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(Hoja, AComponentIsDeletedAtOnceAndTheOthersKeepWhatWasTyped)
{
  conjunto(4);
  abrir([&](TFormPresupuestos& h) {
    h.Control<QTabWidget>("PageControlImpresion")->setCurrentIndex(3);  // the last one
    usuario.Responder(true);
    h.ComoUsuario("LabelBorrarComponente");
    EXPECT_EQ(h.trabajo.NumeroComponentes(), 3);
    h.ComoUsuario("ComboBoxTintas3", "1+1");
    h.Control<QTabWidget>("PageControlImpresion")->setCurrentIndex(1);
    usuario.Responder(true);
    h.ComoUsuario("LabelBorrarComponente");
    EXPECT_EQ(h.trabajo.NumeroComponentes(), 2);
    EXPECT_EQ(h.trabajo.Componente(2).nombre, "Insert");
    EXPECT_EQ(h.Texto("ComboBoxTintas2"), "1+1");
    aceptar(h);
  });
  EXPECT_EQ(r_cardinal(rpr1), 2);
  EXPECT_EQ(r_cardinal(rpr2), 2);
  apuntar("3/1");
  EXPECT_EQ(leer("Tintas"), "1+1");
  apuntar("1/1");
  EXPECT_EQ(leer("Tintas"), "4+4");
}

TEST_F(Hoja, AFailedSaveIsToldAndTheSheetStaysOpen)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    bool ok;
    r_eliminar_valor_apuntado(rpr1, ok);  // another session deletes the quote
    h.ComoUsuario("EditImporteTotal", "300");
    aceptar(h);
    EXPECT_TRUE(h.isVisible());
    EXPECT_EQ(textoan(h.Texto("EditImporteTotal")), 300);
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
}

// No job is stored with the price of another one.
TEST_F(Hoja, OKStaysWhereAPriceIsMissing)
{
  folleto();
  const QString antes = leer("TOTAL NETO");
  abrir([&](TFormPresupuestos& h) {
    const auto palido = [&] {
      return h.Control("EditImporteTotal")->palette().color(QPalette::Text) != h.palette().color(QPalette::Text);
    };
    EXPECT_FALSE(palido());
    h.ComoUsuario("ComboBoxNumeroEjemplares", "0");
    aceptar(h);
    EXPECT_EQ(h.Texto("ComboBoxNumeroEjemplares"), "0") << "refused, not replaced";
    h.ComoUsuario("ComboBoxNumeroEjemplares", "");  // gives way to the number before
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "300x300");
    aceptar(h);
    EXPECT_TRUE(h.isVisible());
    EXPECT_TRUE(palido());
    EXPECT_EQ(h.Texto("ComboBoxNumeroEjemplares"), "1000");
    ASSERT_TRUE(h.focusWidget());
    EXPECT_EQ(h.focusWidget()->objectName(), "ComboBoxDimensionesAcabado1");
    h.ComoUsuario("EditImporteTotal", "300");
    aceptar(h);
    EXPECT_TRUE(h.isVisible());
    EXPECT_EQ(textoan(h.Texto("EditImporteTotal")), 300);  // what was typed stays
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "21x29.7");
    aceptar(h);
    EXPECT_FALSE(h.isVisible());
  });
  EXPECT_FALSE(usuario.mensajes().isEmpty());
  EXPECT_EQ(numero("TOTAL NETO"), 300);
  EXPECT_EQ(leer("Cant. Acabado"), "1000");
}

TEST_F(Hoja, WhatWasTypedHasNoPriceYetUntilItIsTakenBack)
{
  const struct {
    const char *tipo, *caja, *otro;
  } casos[] = {{"PP", "ComboBoxNumeroPaginas1", "32"},
               {"PP", "ComboBoxDimensionesPliego1", "<Propose>"},
               {"PG", "ComboBoxCodigoArticulo1", "ENV-C5"},
               {"PL", "ComboBoxOriginales1", "32"},
               {"PL", "ComboBoxGramaje1", "170"}};
  for (const auto& [tipo, caja, otro] : casos) {
    folleto({{"Caracteristicas", tipo}, {"Cant. Acabado", "1000x08"}, {"Numero Originales", "16"}});  // as imported
    abrir([caja = caja, otro = otro](TFormPresupuestos& h) {
      const QString suyo = h.Texto(caja);
      for (const bool cambiado : {false, true, false}) {
        h.ComoUsuario(caja, cambiado ? otro : suyo);
        EXPECT_EQ(h.Control<QPushButton>("ButtonRecalcular")->isDefault(), cambiado) << caja;
      }
    });
  }
}

TEST_F(Hoja, EscapeAsksBeforeWorkIsLost)
{
  conjunto(2);
  usuario.Escribir("Pages");
  abrir([&](TFormPresupuestos& h) {
    h.Control<QTabWidget>("PageControlOperacionesMateriales")->setCurrentIndex(1);
    h.reject();  // nothing to lose
    EXPECT_FALSE(h.isVisible());
    h.show();
    h.ComoUsuario("LabelRenombrarComponente");
    usuario.Responder(true);
    h.reject();
    EXPECT_TRUE(h.isVisible());
    aceptar(h);
  });
  EXPECT_EQ(leer("Trabajo"), "Guide[Pages]");
  TFormPresupuestos::TSesion sesion;
  sesion.recien_creado = true;
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
    usuario.Responder(true);
    v.reject();
    EXPECT_TRUE(v.isVisible());
  });
  EditarTrabajoApuntado(sesion);
  EXPECT_EQ(usuario.mensajes().size(), 3);
}

TEST_F(Hoja, AQuoteWithItsWorkOrderIsTriedOutWithoutQuestions)
{
  folleto({{"Acep.", "12"}});
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "3000");
    EXPECT_FALSE(h.Control("ButtonAceptar")->isEnabled());
    h.reject();
    EXPECT_FALSE(h.isVisible());
  });
  EXPECT_TRUE(usuario.mensajes().isEmpty()) << usuario.mensajes().join('\n').toStdString();
}

TEST_F(Hoja, AJobThatCannotBeReadWholeIsNotWritten)
{
  conjunto(9);
  apuntar("1/1");
  abrir([](TFormPresupuestos& h) {
    EXPECT_FALSE(h.Control("ButtonAceptar")->isEnabled());
    EXPECT_FALSE(h.trabajo.Guardar());
  });
  EXPECT_EQ(usuario.mensajes().size(), 1);
}

TEST_F(Hoja, AnotherUsersJobIsOnlyShown)
{
  conjunto(2);
  marcas_bloqueo_activas = bloqueos_activos = true;
  apuntar("1/1");
  TOtraSesion otra("ANOTHER");
  otra.Abrir(rpr1);
  apuntar("2/1");
  abrir([](TFormPresupuestos& h) {
    EXPECT_TRUE(h.trabajo.SoloLectura());
    EXPECT_FALSE(h.Control("ButtonAceptar")->isEnabled());
    EXPECT_FALSE(h.Control("LabelBorrarComponente")->isEnabled());
  });
  apuntar("1/1");
  EXPECT_EQ(leer("Registro bloqueado por"), "ANOTHER");

  otra.Cerrar(rpr1);
  apuntar("2/1");
  int filas_renovadas = 0;
  lista_presupuestos.cambiado = [&](const QString&) { ++filas_renovadas; };
  abrir([&](TFormPresupuestos& h) {
    EXPECT_FALSE(h.trabajo.SoloLectura());
    apuntar("1/1");
    EXPECT_EQ(leer("Registro bloqueado por"), usuario_actual);
    usuario.Responder(true);
    h.ComoUsuario("LabelBorrarComponente");  // the one with the mark
    apuntar("2/1");
    EXPECT_EQ(leer("Registro bloqueado por"), usuario_actual);
  });
  EXPECT_EQ(filas_renovadas, 1) << "left with Cancel, which does not bring the component back";
  lista_presupuestos = {};
  apuntar("2/1");
  EXPECT_EQ(leer("Registro bloqueado por"), "");
}

// A card on the sheet opens a list, and that another quote: each keeps its own description.
TEST_F(Hoja, SheetsOverSheetsDoNotMix)
{
  folleto();
  folleto();
  escribir_archivo("txt\\1.txt", "First");
  escribir_archivo("txt\\2.txt", "Second");
  apuntar("1/1");
  abrir([&](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxDescripcion", "Poster");
    apuntar("2/1");
    abrir([&](TFormPresupuestos& otra) {
      EXPECT_NE(&otra, &h);
      otra.ComoUsuario("ComboBoxDescripcion", "Card");
      aceptar(otra);
    });
    aceptar(h);
  });
  EXPECT_EQ(archivo("txt\\1.txt"), "First");
  EXPECT_EQ(archivo("txt\\2.txt"), "Second");
  apuntar("1/1");
  EXPECT_EQ(leer("Trabajo"), "Poster");
  apuntar("2/1");
  EXPECT_EQ(leer("Trabajo"), "Card");
}

// The wizard's job that is not wanted leaves nothing behind, not even a gap in the numbers.
TEST_F(Hoja, AnAbandonedNewJobIsDeleted)
{
  conjunto(2);
  r_apuntar_primer_valor(rcf);
  cambiar(rcf, {{"Nº Presupuesto", "2"}});
  apuntar("1/1");
  TFormPresupuestos::TSesion sesion;
  sesion.recien_creado = true;
  usuario.AlAbrir("FormPresupuestos", [](TVentana& v) { v.reject(); });
  EXPECT_FALSE(EditarTrabajoApuntado(sesion));
  EXPECT_EQ(r_cardinal(rpr1), 0);
  r_apuntar_primer_valor(rcf);
  EXPECT_EQ(leer("Nº Presupuesto", rcf), "0");
}

// Jobs that name no description file do not share one.
TEST_F(Hoja, AJobWithoutDescriptionFileGetsItsOwn)
{
  folleto({{"txt", ""}, {"Conjunto nº", "7"}, {"Trabajo", "Guide [Cover]"}});
  folleto({{"txt", ""}});
  escribir_archivo(".txt", "Of nobody");
  apuntar("1/1");
  usuario.AlAbrir("FormPresupuestoDescripcionAmpliada", [](TVentana& v) {
    EXPECT_EQ(v.Texto("MemoComun"), "");
    v.PonerTexto("MemoComun", "On Monday");
    v.ComoUsuario("Button1");
  });
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("LinkLabelDescripcionAmpliada");
    aceptar(h);
  });
  EXPECT_EQ(archivo("txt\\1.txt"), "On Monday\r\n");
  apuntar("2/1");
  abrir([](TFormPresupuestos& h) {
    EXPECT_FALSE(h.Texto("LinkLabelDescripcionAmpliada").contains('*'));
    aceptar(h);
  });
  EXPECT_EQ(archivo("txt\\2.txt"), "(none)");
  EXPECT_TRUE(a_eliminar_presupuesto_apuntado(rpr1, rpr2, false));
  EXPECT_EQ(archivo("txt\\1.txt"), "On Monday\r\n");
  EXPECT_EQ(archivo(".txt"), "Of nobody");
}

TEST_F(Hoja, DeletingAQuoteKeepsADescriptionThatOthersName)
{
  folleto();
  folleto({{"txt", "txt\\1"}});
  escribir_archivo("txt\\1.txt", "Shared");
  apuntar("1/1");
  EXPECT_TRUE(a_eliminar_presupuesto_apuntado(rpr1, rpr2, false));
  EXPECT_EQ(archivo("txt\\1.txt"), "Shared");
  apuntar("2/1");
  EXPECT_TRUE(a_eliminar_presupuesto_apuntado(rpr1, rpr2, false));
  EXPECT_EQ(archivo("txt\\1.txt"), "(none)");
  EXPECT_EQ(r_cardinal(rpr2), 0);
}

TEST_F(Hoja, EverythingIsInSight)
{
  conjunto(3);
  abrir([&](TFormPresupuestos& h) {
    for (const char* enlace : {"LinkLabelAmpliarImpresion1", "LinkLabelAmpliarPrecorte1", "LinkLabelInfoSoporte1",
                               "LabelAmpliarBeneficio"}) {
      const auto foto = [&](TVentana& v) { Fotografiar(v, v.objectName()); };
      for (const char* ventana : {"FormPresupuestoCroquisImpresion", "FormPresupuestoCroquisPrecorte",
                                  "FormPresupuestoInformacionSoporte", "FormPresupuestoInformacionBeneficio"})
        usuario.AlAbrir(ventana, foto);
      h.ComoUsuario(enlace);
    }
    h.Control<QTabWidget>("PageControlOperacionesMateriales")->setCurrentIndex(1);
    h.ComoUsuario("ComboBoxTintas2", "1+1");
    Fotografiar(h, "materiales");
  });
}

TEST_F(Hoja, AWorkOrderKeepsItsDatesAndNeedsACustomer)
{
  folleto();
  tvalor v, d, ot, ot2;
  ASSERT_TRUE(r_leer_valor_apuntado(rpr1, v));
  a_apuntar_rpr2_presupuesto_variante(rpr2, "1/1");
  ASSERT_TRUE(r_leer_valor_apuntado(rpr2, d));
  bool ok;
  r_copiar_valor_partes_por_nombres(ot, v, rot, rpr1, ok);
  r_copiar_valor_partes_por_nombres(ot2, d, rot2, rpr2, ok);
  escribir(rot, ot,
           {{"Nº OT", "12"}, {"Estado", "A"}, {"Pres.", "1"}, {"Plazo Entrega", "5"}, {"Service Level", "90"}});
  escribir(rot2, ot2, {{"Nº OT", "12"}});
  r_anadir_valor(rot, ot, ok);
  r_anadir_valor(rot2, ot2, ok);
  ASSERT_TRUE(ApuntarTrabajo(rot, "12"));
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& h) {
    cabe(h, "ot");
    for (const bool ocultos : {true, false}) {
      h.ComoUsuario("CheckBoxSinCostes");
      EXPECT_EQ(h.Visible("CheckBoxLiquidadoAgente"), !ocultos);
    }
    h.ComoUsuario("DateTimePickerComprometida", "03/04/2026");
    aceptar(h);
    EXPECT_TRUE(h.isVisible());  // the customer has no card
    tvalor cliente;
    r_apuntar_primer_valor(rcl);
    r_leer_valor_apuntado(rcl, cliente);
    h.ComoUsuario("ComboBoxCodigoCliente", r_lvp_por_nombre(cliente, rcl, "Código"));
    EXPECT_EQ(h.Texto("ComboBoxCliente"), r_lvp_por_nombre(cliente, rcl, "Nombre"));
    aceptar(h);
  });
  EditarOTApuntada();
  EXPECT_EQ(leer("Compr.", rot), "03/04/2026");
  EXPECT_EQ(leer("Fin", rot), "");
  EXPECT_EQ(leer("Pres.", rot), "1");

  // While it runs, each save tells the list how far it is from its quote.
  r_cargar(rpt, "pt", ok);
  r_cargar(rpth, "pth", ok);
  const double coste = textoan(leer("TOTAL", rot));
  cambiar(rot, {{"Estado", "R"}, {"Total Presupuesto", realat_total(coste / 1.25)}, {"Ejemplares Previstos", "800"}});
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& h) {
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2500");
    h.ComoUsuario("ButtonRecalcular");
    h.ComoUsuario("LabelInformeDesviacion");
    EXPECT_TRUE(usuario.mensajes().last().contains("store your changes"))
        << "the report would tell of the stored order";
    h.ComoUsuario("ButtonCancelar");
  });
  EditarOTApuntada();
  usuario.AlAbrir("FormPresupuestos", aceptar);
  EditarOTApuntada();
  EXPECT_EQ(leer("% Desviacion Ejemplares", rot), "25");
  EXPECT_NEAR(textoan(leer("% Desviacion Efectiva", rot)), 0, 0.05);
  EXPECT_NEAR(textoan(leer("Importe Desviacion Efectiva", rot)), coste / 5, 0.02);
  EXPECT_NEAR(textoan(leer("Coste Total Previsto", rot)), coste, 0.01) << "nobody has launched it";

  // A billed one is opened again only after its question; otherwise its state stays in the box, too.
  cambiar(rot, {{"Estado", "F"}});
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& h) {
    for (const bool si : {false, true}) {
      usuario.Responder(si);
      h.ComoUsuario("ComboBoxEstado", St(610));
      EXPECT_EQ(h.Texto("ComboBoxEstado"), St(si ? 610 : 612));
      EXPECT_EQ(h.Control("ButtonAceptar")->isEnabled(), si);
    }
  });
  EditarOTApuntada();
}

TEST_F(Hoja, DocumentsOfAWorkOrderAreChosenOpenedAndKept)
{
  folleto({{"Codigo Cliente", "1"}});
  tvalor v, ot, ot2;
  ASSERT_TRUE(r_leer_valor_apuntado(rpr1, v));
  bool ok;
  r_copiar_valor_partes_por_nombres(ot, v, rot, rpr1, ok);
  escribir(rot, ot, {{"Nº OT", "12"}, {"Estado", "A"}, {"Documento 3", "/plans/fold.pdf"}});
  escribir(rot2, ot2, {{"Nº OT", "12"}});
  r_anadir_valor(rot, ot, ok);
  r_anadir_valor(rot2, ot2, ok);
  QTemporaryDir documentos;
  ASSERT_TRUE(QDir(documentos.path()).mkdir("12"));
  const auto elegir = std::exchange(ElegirArchivo, {});
  const auto abrir = std::exchange(AbrirArchivo, {});
  const auto deshacer = qScopeGuard([&] {
    ElegirArchivo = elegir;
    AbrirArchivo = abrir;
    carpeta_documentos.clear();
    anadir_ot_carpeta_documentos = false;
  });
  carpeta_documentos = documentos.path();
  anadir_ot_carpeta_documentos = true;
  QStringList carpetas, abiertos;
  QString elegido = "/plans/" + QString(100, 'x');
  ElegirArchivo = [&](QWidget*, const QString&, const QString& carpeta, const QString&) {
    carpetas << carpeta;
    return elegido;
  };
  AbrirArchivo = [&](const QString& archivo) { abiertos << archivo; };

  usuario.AlAbrir("FormDocumentos", [&](TVentana& d) {
    Fotografiar(d, "documentos");
    const auto se_abre = [&](int i) { return d.Control("ButtonAbrir" + QString::number(i))->isEnabled(); };
    EXPECT_FALSE(se_abre(1));
    d.ComoUsuario("ButtonAbrir3");
    d.ComoUsuario("EditDocumento3", "");
    EXPECT_FALSE(se_abre(3));
    d.ComoUsuario("ButtonExaminar1");
    EXPECT_EQ(d.Texto("EditDocumento1"), "");  // too long to be kept whole
    elegido = "/plans/cover.jpg";
    d.ComoUsuario("ButtonExaminar1");
    d.ComoUsuario("ButtonExaminar1");
    EXPECT_TRUE(se_abre(1));
    d.ComoUsuario("Button1");
  });
  ASSERT_TRUE(ApuntarTrabajo(rot, "12"));
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& h) {
    EXPECT_EQ(h.Texto("LinkLabelDocumentos"), "Image/Docs *");
    h.ComoUsuario("LinkLabelDocumentos");
    tvalor cliente;
    r_apuntar_primer_valor(rcl);
    r_leer_valor_apuntado(rcl, cliente);
    h.ComoUsuario("ComboBoxCodigoCliente", r_lvp_por_nombre(cliente, rcl, "Código"));
    aceptar(h);
  });
  EditarOTApuntada();
  EXPECT_EQ(carpetas, QStringList({documentos.path() + "/12", documentos.path() + "/12", "/plans"}));
  EXPECT_EQ(abiertos, QStringList("/plans/fold.pdf"));
  EXPECT_EQ(leer("Documento 1", rot), "/plans/cover.jpg");
  EXPECT_EQ(leer("Documento 3", rot), "");
}

// The customer has the offer: its prices change only when the user asks for it or types another one.
TEST_F(Hoja, AListedQuoteKeepsItsPriceAndTakesATypedOneWhole)
{
  folleto({{"Estado", "L"}});
  const QString antes = leer("TOTAL NETO");
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxTintas1", "1+0");
    aceptar(h);
  });
  EXPECT_EQ(leer("Tintas"), "1+0");
  EXPECT_EQ(leer("TOTAL NETO"), antes);
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("EditImporteTotal", "200");
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO"), 200);
  EXPECT_NEAR(numero("P-U"), 0.2, 1e-9);
}

TEST_F(Hoja, AScaledQuantityBringsItsPriceAndPress)
{
  folleto({{"Info Escalado", "500/1000/2000"},
           {"Info Escalado 2", "111/150/222"},
           {"Info Escalado 3", "OFF52-2/OFF52-2/OFF102-4"},
           {"Info Escalado 4", "35x50/35x50/50x70"}});
  cambiar(rpr2, {{"Info Interna", "es(S)"}});  // typed
  abrir([](TFormPresupuestos& h) {
    EXPECT_EQ(h.ElCombo("ComboBoxNumeroEjemplares")->Elementos().mid(0, 3), (QStringList{"500", "1000", "2000"}));
    const QString antes = h.Texto("EditImporteTotal"), maquina = h.Texto("ComboBoxMaquina1");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
    EXPECT_EQ(h.Texto("EditImporteTotal"), "222");
    h.ComoUsuario("ComboBoxNumeroEjemplares", "20001");  // that was the price of another quantity
    EXPECT_EQ(h.Texto("EditImporteTotal"), antes);
    EXPECT_EQ(h.Texto("ComboBoxMaquina1"), maquina);
    h.ComoUsuario("ComboBoxNumeroEjemplares", "2000");
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(textoan(h.Texto("EditImporteTotal")), 222);
    EXPECT_EQ(h.Texto("ComboBoxMaquina1"), "OFF102-4");
    EXPECT_EQ(h.Texto("ComboBoxDimensionesPliego1"), "50x70");
    aceptar(h);
  });
  EXPECT_EQ(numero("TOTAL NETO"), 222);
  EXPECT_EQ(leer("Info Escalado 2"), "111/150/222");
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxMaquina1", "OFF52-4");
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(h.Texto("ComboBoxDimensionesPliego1"), "35x50");  // the other one was never the user's
  });
}

TEST_F(Hoja, ACustomerBringsHisMarginAndAgent)
{
  anadir(rag, {{"Código", "A7"}, {"% Comision", "3"}});
  anadir(rcl, {{"Código", "C90"}, {"Nombre", "Harbour Theatre"}, {"% Margen", "55"}, {"Codigo Agente", "A7"}});
  folleto({{"Cliente", ""}});
  abrir([](TFormPresupuestos& h) {
    h.Foco("ComboBoxCliente");
    h.ComoUsuario("ComboBoxCodigoCliente", "C90");
    QTest::keyClick(h.Control("ComboBoxCliente"), Qt::Key_Tab);
    EXPECT_EQ(h.focusWidget(), h.Control("ComboBoxDescripcion")) << "what is typed next is the job";
    EXPECT_EQ(h.Texto("ComboBoxCliente"), "Harbour Theatre");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), "55");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeAgente"), "3");
    aceptar(h);
  });
  EXPECT_EQ(numero("Margen Int. %"), 55);
  EXPECT_GT(numero("Com. Agente"), 0);

  cambiar(rpr1, {{"Cliente", ""}, {"Codigo Cliente", ""}});
  abrir([](TFormPresupuestos& h) {
    teclear(h, "ComboBoxCliente", "harbour t");  // and Enter, within the box
    aceptar(h);
  });
  EXPECT_EQ(leer("Codigo Cliente"), "C90");

  // Somebody without a card keeps his quote, whoever has got one under a longer name since.
  cambiar(rpr1, {{"Cliente", "Harbour"}, {"Codigo Cliente", ""}});
  abrir([](TFormPresupuestos& h) { aceptar(h); });
  EXPECT_EQ(leer("Cliente") + leer("Codigo Cliente"), "Harbour");
}

// The paper boxes hold together: another weight asks for another article, an article names all of them.
TEST_F(Hoja, PaperBoxesHoldTogether)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "300");
    EXPECT_EQ(h.Texto("ComboBoxCodigoArticulo1"), "");
    EXPECT_EQ(h.Texto("ComboBoxFabricante1"), St(602));
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(h.Texto("ComboBoxCodigoArticulo1"), "MAT300-65");
    h.ComoUsuario("ComboBoxCodigoArticulo1", "MAT150-65");
    EXPECT_EQ(h.Texto("ComboBoxGramaje1"), "150");
    EXPECT_EQ(h.Texto("ComboBoxDimensionesSoporte1"), "65x90");
    h.ComoUsuario("ComboBoxTipoSoporte1", "Offset");
    EXPECT_EQ(h.Texto("ComboBoxGramaje1"), St(605));
  });
  medidas_pulgadas = true;
  FormPrincipal->MarcarListasModificadas();
  abrir([](TFormPresupuestos& h) {
    const QStringList medidas = h.ElCombo("ComboBoxDimensionesSoporte1")->Elementos();
    EXPECT_TRUE(medidas.contains(FormatoAInterfaz("65x90")) && !medidas.contains("65x90")) << "no centimetres";
    h.ComoUsuario("ComboBoxCodigoArticulo1", "MAT300-70");
    h.ComoUsuario("ComboBoxDimensionesSoporte1", FormatoAInterfaz("65x90"));
    EXPECT_EQ(h.Texto("ComboBoxGramaje1"), "300");  // there is such a paper
  });
  medidas_pulgadas = false;
}

// A press sheet that was proposed for one press is no choice of the user for another one.
TEST_F(Hoja, AnotherPressGetsItsOwnSheet)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    const auto pliego = [&](const QString& maquina) {
      h.ComoUsuario("ComboBoxMaquina1", maquina);
      EXPECT_TRUE(h.Recalcular());
      return h.Texto("ComboBoxDimensionesPliego1");
    };
    const QString digital = pliego("DIG-COL"), offset = pliego("OFF102-4");
    EXPECT_TRUE(a_dimensiones_menores(digital, offset)) << digital.toStdString() << " " << offset.toStdString();
    EXPECT_EQ(pliego("DIG-COL"), digital);
    h.ComoUsuario("ComboBoxDimensionesPliego1", "32x44");
    EXPECT_EQ(pliego("OFF52-4"), "32x44");
    EXPECT_EQ(pliego("OFF102-4"), "32x44");
  });
}

TEST_F(Hoja, AnotherWeightOrTypeIsAnotherPaper)
{
  anadir(rar, {{"Código", "OFF180"},
               {"Tipo Soporte", "Offset"},
               {"Gramaje", "180"},
               {"Dim. Soporte", "70x100"},
               {"Unidad Medida", "KG"},
               {"Coste Medio", "1.2"}});
  anadir(rar, {{"Código", "COAT115"},
               {"Tipo Soporte", "Coated"},
               {"Gramaje", "115"},
               {"Dim. Soporte", "70x100"},
               {"Unidad Medida", "KG"},
               {"Coste Medio", "3"}});
  folleto({{"Tipo Soporte", "Offset"}, {"Gr", "80"}});
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxGramaje1", "180");
    h.Recalcular();
    EXPECT_EQ(h.Texto("ComboBoxGramaje1"), "180");
    EXPECT_EQ(h.Texto("ComboBoxCodigoArticulo1"), "OFF180");
  });
  folleto();
  abrir([](TFormPresupuestos& h) {
    h.ComoUsuario("ComboBoxTipoSoporte1", "Coated");
    h.Recalcular();
    EXPECT_EQ(h.Texto("ComboBoxCodigoArticulo1"), "COAT115");
  });
}

TEST_F(Hoja, ATypedCodeBringsNobodyElsesData)
{
  anadir(rcl, {{"Código", "12"}, {"Nombre", "Twelve Ltd"}});
  anadir(rar, {{"Código", "BOARD-500"},
               {"Tipo Soporte", "Grey board"},
               {"Gramaje", "500"},
               {"Dim. Soporte", "70x100"},
               {"Unidad Medida", "KG"},
               {"Coste Medio", "1"}});
  folleto({{"Cliente", ""}});
  abrir([](TFormPresupuestos& h) {
    teclear(h, "ComboBoxCodigoCliente", "12");
    h.Foco("ComboBoxDescripcion");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), "40");  // customer 1 has 30
    teclear(h, "ComboBoxCodigoCliente", "39");
    h.Foco("ComboBoxDescripcion");
    EXPECT_EQ(h.Texto("ComboBoxCliente"), "");
    teclear(h, "ComboBoxCodigoArticulo1", "BOARD-500");
    h.Foco("ComboBoxDescripcion");
    EXPECT_EQ(h.Texto("ComboBoxDimensionesAcabado1"), "21 x 29.7");  // BOARD-50 is printed as it comes
  });
}

// What a customer has brought leaves with him; what was typed stays.
TEST_F(Hoja, AMarginLeavesWithItsCustomer)
{
  folleto({{"Cliente", ""}});
  abrir([](TFormPresupuestos& h) {
    const QString antes = h.Texto("ComboBoxPorcentajeMargen");
    h.ComoUsuario("ComboBoxCliente", "Town Museum");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), "25");
    h.Recalcular();
    h.ComoUsuario("ComboBoxCodigoCliente", "2");  // has none
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), antes);
    h.ComoUsuario("ComboBoxCliente", "Town Museum");
    EXPECT_NE(h.Texto("ComboBoxCodigoAgente"), "");
    h.ComoUsuario("ComboBoxCodigoCliente", "");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), antes);
    EXPECT_EQ(h.Texto("ComboBoxCodigoAgente") + h.Texto("ComboBoxPorcentajeAgente") + h.Texto("ComboBoxCliente"), "");
    h.ComoUsuario("ComboBoxCliente", "Town Museum");
    h.ComoUsuario("ComboBoxPorcentajeMargen", "33");
    h.ComoUsuario("ComboBoxCodigoCliente", "2");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), "33");
  });
}

TEST_F(Hoja, AMarginFromTheWizardLeavesWithItsCustomer)
{
  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [](TVentana& v) {
    for (int pagina = 1; pagina < 6; ++pagina) v.ComoUsuario("ButtonSiguiente");
    static_cast<TVentana*>(v.findChild<QStackedWidget*>()->currentWidget())->ComoUsuario("ComboBoxCodigoCliente", "4");
    v.ComoUsuario("ButtonFinalizar");
  });
  usuario.AlAbrir("FormPresupuestos", [](TVentana& h) {
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), "25");
    h.ComoUsuario("ComboBoxCodigoCliente", "2");
    EXPECT_EQ(h.Texto("ComboBoxPorcentajeMargen"), porcentaje_beneficio);
  });
  CrearPresupuesto();
}

TEST_F(Hoja, WhatWouldBePricedAsSomethingElseIsRefused)
{
  folleto();
  abrir([](TFormPresupuestos& h) {
    const QString codigo = h.Texto("ComboBoxCodigoArticulo1"), pasadas = h.Texto("LabelPasadas1");
    for (const QString& articulo : {QString("MAT999"), codigo}) {
      h.ComoUsuario("ComboBoxCodigoArticulo1", articulo);
      EXPECT_EQ(h.Recalcular(), articulo == codigo);
    }
    EXPECT_EQ(h.Texto("LabelPasadas1"), pasadas);
    h.ComoUsuario("ComboBoxTintas1", "");
    EXPECT_FALSE(h.Recalcular());
    h.ComoUsuario("ComboBoxTintas1", "4+4");
    h.ComoUsuario("ComboBoxDimensionesAcabado1", "a5");
    EXPECT_TRUE(h.Recalcular());
    EXPECT_EQ(h.Texto("ComboBoxDimensionesAcabado1"), "14.8x21");
    h.ComoUsuario("ComboBoxGramaje1", "777");
    h.ComoUsuario("ComboBoxMaquina1", St(602));
    EXPECT_FALSE(h.Recalcular());
  });
  ASSERT_EQ(usuario.mensajes().size(), 3) << usuario.mensajes().join('|').toStdString();
  EXPECT_TRUE(usuario.mensajes()[0].contains("MAT999"));
  EXPECT_TRUE(usuario.mensajes()[2].endsWith(St(1006)));  // to make the paper
  conjunto(2);
  abrir([](TFormPresupuestos& h) {
    for (const char* paginas : {"33", "0"}) {
      h.ComoUsuario("ComboBoxNumeroPaginas1", paginas);
      EXPECT_FALSE(h.Recalcular()) << paginas;
    }
  });
  folleto();
  cambiar(rpr1, {{"Caracteristicas", "PN"}, {"Cant. Acabado", "1000x0"}});  // as imported
  abrir([](TFormPresupuestos& h) { EXPECT_TRUE(h.Recalcular()); });
}

TEST_F(Hoja, HiddenCostsLeaveNoTrace)
{
  folleto({{"Codigo Agente", "ANN"}, {"Com. Agente %", "5"}});
  abrir([](TFormPresupuestos& h) {
    const QString rotulo = h.Control<QCheckBox>("CheckBoxSinCostes")->text();
    h.ComoUsuario("CheckBoxSinCostes");
    QString textos;
    for (const QLabel* l : h.findChildren<QLabel*>())
      if (l->isVisible()) textos += l->text() + '|';
    for (const QAbstractButton* b : h.findChildren<QAbstractButton*>())
      if (b->isVisible()) textos += b->text() + '|';
    for (const char* palabra : {"cost", "Agent", "Margin:", "%", "Profit", "Commission"})
      EXPECT_FALSE(textos.remove('&').contains(palabra)) << palabra << ": " << textos.toStdString();
    EXPECT_FALSE(h.Visible("ComboBoxPorcentajeAgente"));
    EXPECT_FALSE(h.Visible("LabelPartes")) << "those of a work order";
    EXPECT_EQ(h.Control<TLista>("ListViewOperaciones")->Columnas()[1].titulo, "-");
    EXPECT_FALSE(MostrarCostesPropuesta(false));
    h.ComoUsuario("CheckBoxSinCostes");
    EXPECT_EQ(h.Control<QCheckBox>("CheckBoxSinCostes")->text(), rotulo);
    h.ComoUsuario("CheckBoxSinCostes");  // and so he closes it
  });
  abrir(
      [](TFormPresupuestos& h) { EXPECT_EQ(h.Control<TLista>("ListViewOperaciones")->Columnas()[1].titulo, "Cost"); });
}

TEST_F(Hoja, TheLineBelowTheScaledQuantitiesIsNoQuantity)
{
  folleto({{"Info Escalado", "1000/2000"}});
  abrir([](TFormPresupuestos& h) {
    const auto* copias = h.Control<QComboBox>("ComboBoxNumeroEjemplares");
    const int raya = copias->findText(St(11154));
    ASSERT_EQ(raya, 2);
    EXPECT_FALSE(copias->model()->flags(copias->model()->index(raya, 0)) & Qt::ItemIsSelectable &&
                 copias->model()->flags(copias->model()->index(raya, 0)) & Qt::ItemIsEnabled);
    EXPECT_TRUE(copias->model()->flags(copias->model()->index(1, 0)) & Qt::ItemIsEnabled);
  });
}

TEST_F(Hoja, TheWizardShowsTheAlertsOfItsCustomer)
{
  TRegistro cliente(rcl, "Código", "4");
  cliente.poner("Alerta 1", "Pays late: ask for half in advance");
  cliente.poner("Atributos Alerta 1", "P");
  {
    TOperacion o({rcl});
    o.escribir(cliente);
    o.confirmar();
  }
  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [](TVentana& v) {
    for (int pagina = 1; pagina < 6; ++pagina) v.ComoUsuario("ButtonSiguiente");
    static_cast<TVentana*>(v.findChild<QStackedWidget*>()->currentWidget())->ComoUsuario("ComboBoxCodigoCliente", "4");
    v.ComoUsuario("ButtonFinalizar");
  });
  CrearPresupuesto();
  EXPECT_EQ(usuario.mensajes().count("Pays late: ask for half in advance"), 1);
  MostrarAlertas("4", tarea::PRE);
  EXPECT_EQ(usuario.mensajes().count("Pays late: ask for half in advance"), 2) << "each time";
}

// The card says now what a copy costs: the hours that were typed before are no longer shown, nor stored again.
TEST_F(Hoja, TheOperationsWindowFollowsACardChangedFromHoursToUnits)
{
  folleto();
  const auto operaciones = [&](const std::function<void(TVentana&, int)>& en_plegado) {
    abrir([&](TFormPresupuestos& h) {
      usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& o) {
        int i = 1;
        while (o.Texto(Num("ComboOperacion", i)) != "FOLDING") ++i;
        en_plegado(o, i);
        o.ComoUsuario("ButtonRecalcular");
        o.ComoUsuario("Button1");
      });
      h.ComoUsuario("LinkLabelEditarOperaciones");
      aceptar(h);
    });
  };
  operaciones([](TVentana& o, int i) {
    o.ComoUsuario(Num("CheckBox", i));
    o.ComoUsuario(Num("ComboHorasProduccion", i), "3 h");
  });
  EXPECT_EQ(linea("FOLDING", 4), "3h");
  const TRegistro tarjeta(rop, "Operación", "FOLDING");
  tarjeta.apuntar();
  cambiar(rop, {{"Atributos", "JUX"}, {"Cantidad Hasta 1", ""}, {"Cantidad Hasta 2", ""}, {"Precio 1", "0.02"}});
  operaciones([](TVentana& o, int i) {
    EXPECT_EQ(o.Texto(Num("ComboCosteUnitario", i)), St(697));
    o.ComoUsuario(Num("EditOperacion", i), "Folded once");
  });
  EXPECT_EQ(linea("FOLDING", 6), "20,00");
  operaciones([](TVentana& o, int i) { o.ComoUsuario(Num("ComboCosteUnitario", i), "0.05"); });
  EXPECT_EQ(linea("FOLDING", 6), "50,00");
}

TEST_F(Hoja, ADashLeavesMakeReadyAndHoursToTheCalculation)
{
  folleto();
  const auto plegado = [&](const QString& texto) {
    abrir([&](TFormPresupuestos& h) {
      usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& o) {
        int i = 1;
        while (o.Texto(Num("ComboOperacion", i)) != "FOLDING") ++i;
        if (!o.Marcado(Num("CheckBox", i))) o.ComoUsuario(Num("CheckBox", i));
        for (const char* caja : {"ComboHorasPreparacion", "ComboHorasProduccion"}) o.ComoUsuario(Num(caja, i), texto);
        o.ComoUsuario("Button1");
      });
      h.ComoUsuario("LinkLabelEditarOperaciones");
      aceptar(h);
    });
    return linea("FOLDING", 6);
  };
  const QString calculado = plegado("");
  EXPECT_GT(textoan(calculado), 0);
  EXPECT_NE(plegado("3"), calculado);
  EXPECT_EQ(plegado("-"), calculado);
}

TEST_F(Hoja, WithoutItsFirstComponentAJobTellsOnceWhatItsCardsLack)
{
  conjunto(3);
  anadir(rar, {{"Código", "RIBBON"}, {"Descripción", "Ribbon"}, {"Unidad Medida", "UNIDAD"}});
  apuntar("2/1");
  cambiar(rpr1, {{"Variable 1", "RIBBON"}, {"Cantidad 1", "10"}});
  apuntar("1/1");
  abrir([&](TFormPresupuestos& h) {
    usuario.Responder(true);
    h.ComoUsuario("LabelBorrarComponente");
    EXPECT_EQ(usuario.mensajes().count("Indicate the unit cost of the article: RIBBON."), 1);
    aceptar(h);
  });
}
