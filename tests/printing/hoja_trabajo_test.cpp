// Job sheets of real jobs, as the wizard makes them.
#include <gtest/gtest.h>

#include "admin/admin.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/jobsheet/documento_hoja.h"
#include "printing/printing.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "quotes/wizard/asistente.h"
#include "support/papel.h"
#include "support/tablas.h"
#include "support/ventanas.h"
#include "ui/elegir.h"
#include "ui/impresora.h"

namespace
{
class HojaTrabajo : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    bool ok;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    LeerOpcionesOrdenTrabajo("ENGLISH", opciones);
    dialogo_motor = {};
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  // Makes the job and tells its key.
  QString crear(TRespuestasAsistente r, bool ot = true)
  {
    r.es_ot = ot;
    if (r.cliente.isEmpty()) r.cliente = "Harbour View Hotel";
    if (const TRegistro cliente(rcl, "Nombre", r.cliente); cliente) r.codigo_cliente = cliente.texto("Código");
    EXPECT_TRUE(CrearPresupuestoDesdeAsistente(r)) << usuario.mensajes().join('|').toStdString();
    const trelacion tabla = ot ? rot : rpr1;
    return LeerClaveTrabajo(tabla, TRegistro::apuntado(tabla).valor);
  }
  static TRespuestasAsistente folleto()
  {
    TRespuestasAsistente r;
    r.ejemplares = 5000;
    r.producto = "LEAFLET";
    r.componentes = {{.acabado = "21x10", .tintas = "4+4", .tipo_soporte = "COATED GLOSS", .gramaje = "135"}};
    return r;
  }
  static TRespuestasAsistente revista(int interiores)
  {
    TRespuestasAsistente r = folleto();
    r.trabajo = TTrabajoNuevo::Paginado;
    r.producto = "MAGAZINE";
    r.componentes = {{.nombre = "Cover",
                      .paginas = 4,
                      .acabado = "29.7x21",
                      .tintas = "4+4",
                      .tipo_soporte = "Coated matt",
                      .gramaje = "300"}};
    for (int i = 1; i <= interiores; ++i)
      r.componentes.push_back({.nombre = "Inside " + QString::number(i),
                               .paginas = 16,
                               .acabado = "29.7x21",
                               .tintas = i % 2 ? "4+4" : "1+1",
                               .tipo_soporte = "Coated matt",
                               .gramaje = "115"});
    return r;
  }
  static TRespuestasAsistente talonario()
  {
    TRespuestasAsistente r = folleto();
    r.trabajo = TTrabajoNuevo::Talonario;
    r.copiativo = true;
    r.producto = "FORM-PAD";
    r.ejemplares = 100;
    r.componentes.clear();
    for (const auto& [papel, gramaje] : {std::pair{"White Top", "55"}, {"Yellow Middle", "53"}, {"Pink Bottom", "55"}})
      r.componentes.push_back({.nombre = QString("Sheet ") + papel,
                               .por_talonario = "50",
                               .acabado = "29.7x21",
                               .tintas = "1+0",
                               .tipo_soporte = papel,
                               .gramaje = gramaje});
    return r;
  }
  static TRespuestasAsistente cartel()
  {
    TRespuestasAsistente r = folleto();
    r.trabajo = TTrabajoNuevo::GranFormato;
    r.producto = "POSTER";
    r.ejemplares = 20;
    r.componentes = {{.acabado = "100x70", .tintas = "4+0", .tipo_soporte = "Banner", .gramaje = "440"}};
    return r;
  }

  static void poner(trelacion r, const QString& clave, const QString& parte, const QString& texto)
  {
    TOperacion cambio({r});
    TRegistro trabajo = LeerTrabajo(r, clave);
    trabajo.poner(parte, texto);
    cambio.escribir(trabajo);
    cambio.confirmar();
  }
  TPaginas hoja(const QString& clave, TListadoTrabajo listado, const QString& foto, QSizeF papel = {210, 297},
                trelacion r = rot)
  {
    THojaTrabajo h;
    EXPECT_TRUE(LeerHojaTrabajo(r, clave, listado, opciones, h));
    const TPaginas paginas(DocumentoHojaTrabajo(h, opciones, papel));
    FotografiarPapel(paginas, foto);
    return paginas;
  }
  static QString todo(const TPaginas& paginas)
  {
    QStringList textos;
    for (int i = 1; i <= paginas.Numero(); ++i) textos += TextosPagina(paginas, i);
    return textos.join('|');
  }

  TUsuario usuario;
  topciones_orden_trabajo opciones;
};

constexpr auto RUTA = TListadoTrabajo::HojaRuta, INTERNO = TListadoTrabajo::Interno;
const QSizeF a4(210, 297), letter(215.9, 279.4);
}

TEST_F(HojaTrabajo, TheShopReadsNoPriceAndTheOfficeEveryCost)
{
  const QString ot = crear(folleto());
  poner(rot, ot, "Compr.", "24/12/2026");
  ASSERT_TRUE(EscribirDescripcionAmpliada(ArchivoTrabajo(rot, LeerTrabajo(rot, ot).valor),
                                          {"Corners [rounded]", "Dear customer", "Pack by 100"}));
  const QString ruta = todo(hoja(ot, RUTA, "leaflet_route")), informe = todo(hoja(ot, INTERNO, "leaflet_internal"));
  for (const char* texto : {"Corners [rounded]", "Pack by 100", "5.000"}) EXPECT_TRUE(ruta.contains(texto)) << texto;
  EXPECT_TRUE(ruta.contains(St(243) + FechaAInterfaz("24/12/2026"))) << ruta.toStdString();
  EXPECT_FALSE(ruta.contains("Dear customer"));
  EXPECT_TRUE(informe.contains("Dear customer"));

  const TRegistro orden = LeerTrabajo(rot, ot);
  for (const char* parte : {"TOTAL", "TOTAL NETO", "MARGEN", "Soporte"}) {
    const QString importe = texto_numero_a_puntos(realat_total(orden.numero(parte)));
    EXPECT_GT(orden.numero(parte), 0) << parte;
    EXPECT_TRUE(informe.contains(importe)) << parte;
    EXPECT_FALSE(ruta.contains(importe)) << parte;
  }
  hoja(ot, RUTA, "leaflet_route_letter", letter);
}

TEST_F(HojaTrabajo, WhatWasDeletedSinceStaysOnTheSheetsOfItsJobs)
{
  const QString ot = crear(folleto());
  poner(rot, ot, "Variable 1", "BOX-A4");
  poner(rot, ot, "Cantidad 1", "200");
  for (const auto& [r, codigo] : {std::pair{rop, QString("GUILLOTINE")}, {rar, "BOX-A4"}}) {
    TOperacion baja({r});
    TRegistro tarjeta(r, r == rop ? "Operación" : "Código", codigo);
    baja.quitar(tarjeta);
    baja.confirmar();
  }
  for (const auto listado : {RUTA, INTERNO}) {
    const QString texto = todo(hoja(ot, listado, {}));
    EXPECT_TRUE(texto.contains("GUILLOTINE")) << texto.toStdString();
    EXPECT_TRUE(texto.contains("BOX-A4")) << texto.toStdString();
  }
}

TEST_F(HojaTrabajo, OtherJobs)
{
  const QString pad = crear(talonario()), poster = crear(cartel());
  for (const auto& [nombre, ot] : {std::pair{"brochure", crear(revista(4))}, {"pad", pad}, {"poster", poster}})
    for (const bool pulgadas : {false, true}) {
      medidas_pulgadas = medidas_usa = pulgadas;
      const QString foto = nombre + QString(pulgadas ? "_inches_" : "_");
      hoja(ot, RUTA, foto + "route", pulgadas ? letter : a4);
      hoja(ot, INTERNO, foto + "internal", pulgadas ? letter : a4);
    }
  hoja(crear(folleto(), false), INTERNO, "quote_internal_inches", letter, rpr1);
  medidas_pulgadas = medidas_usa = false;
  const QString texto = todo(hoja(pad, RUTA, {}));
  EXPECT_TRUE(texto.contains(" (x 3" + St(245))) << texto.toStdString();
  EXPECT_EQ(texto.count(St(267)), 1) << "equal sheets are told once";
  EXPECT_EQ(usuario.mensajes(), QStringList());
}

TEST_F(HojaTrabajo, EveryPageThatAnotherFollowsSaysSo)
{
  const QString ot = crear(revista(4));
  for (const int margen : {15, 0}) {
    opciones.MARGEN_INFERIOR = margen;
    for (const TListadoTrabajo listado : {RUTA, INTERNO}) {
      const TPaginas paginas = hoja(ot, listado, QString("continued_%1_%2").arg(margen).arg(int(listado)));
      ASSERT_GT(paginas.Numero(), 1);
      for (int i = 1; i <= paginas.Numero(); ++i) {
        EXPECT_EQ(TextosPagina(paginas, i).contains(St(10060)), i < paginas.Numero()) << i;
        double continua = 297, ultima = 0;
        for (const TEscrito& e : LeerPagina(paginas, i)) (e.texto == St(10060) ? continua : ultima) = e.y;
        EXPECT_GT(continua, ultima + 3);
      }
    }
  }
}

// Stored sizes and margins as the user typed them, or as they were worked out.
// Upright A5 has no room for drawings beside the data, nor for all columns in full size.
TEST_F(HojaTrabajo, WordsStayWholeOnASmallSheet)
{
  const QString clave = crear(revista(2));
  for (const TListadoTrabajo listado : {RUTA, INTERNO}) {
    const TPaginas paginas = hoja(clave, listado, listado == RUTA ? "a5_route" : "a5_report", {148.5, 210});
    EXPECT_LE(paginas.Numero(), 7);
    for (int i = 1; i <= paginas.Numero(); ++i) EXPECT_EQ(TextosEncimados(paginas, i), QStringList()) << i;
    const QString textos = u'|' + todo(paginas) + u'|';
    for (const char* palabra : {"|GUILLOTINE|", "|OFF52-4|"})
      EXPECT_TRUE(textos.contains(palabra)) << qPrintable(textos);
  }
}

TEST_F(HojaTrabajo, OneNotationOnOneSheet)
{
  const QString clave = crear(folleto(), false);
  poner(rpr1, clave, "Dim. Acabado", "29.7x21");
  poner(rpr1, clave, "Dim. Impresión", "32,5x45");
  poner(rpr1, clave, "Margen Int. %", "37.4198875");
  const QString texto = todo(hoja(clave, INTERNO, "notation", a4, rpr1));
  for (const char* parte : {"|29,7x21 Cm", "|32,5x45 Cm", "(37,42%) "})
    EXPECT_TRUE(texto.contains(parte)) << parte << texto.toStdString();
}

TEST_F(HojaTrabajo, LetterheadAndImage)
{
  const QString ot = crear(cartel());
  QImage cuadro(800, 600, QImage::Format_RGB32);
  cuadro.fill(Qt::darkCyan);
  ASSERT_TRUE(cuadro.save(carpeta_puesto() + "/art.jpg"));
  poner(rot, ot, "Documento 1", "art.jpg");
  opciones.ARCHIVO_MEMBRETE = MembreteDeEjemplo();
  const QList<TEscrito> escritos = LeerPagina(hoja(ot, RUTA, "letterhead"), 1);
  EXPECT_GT(escritos.first().y, 25) << "the title begins below the letterhead";
  hoja(ot, INTERNO, "letterhead_internal", letter);
  poner(rot, ot, "Documento 1", "gone.jpg");
  opciones.ARCHIVO_MEMBRETE.clear();
  EXPECT_FALSE(todo(hoja(ot, RUTA, "image_gone")).contains(St(877)));
  EXPECT_EQ(usuario.mensajes(), QStringList{St(878) + "gone.jpg"});
}

TEST_F(HojaTrabajo, FirstThePaperThenTheLaunch)
{
  const QString ot = crear(revista(1)), segunda = enteroat(textoae(ot) + 1);
  const auto estados = [&] { return LeerTrabajo(rot, ot).texto("Estado") + LeerTrabajo(rot, segunda).texto("Estado"); };
  THojaAImprimir ruta{.principal = rot, .clave = ot, .version = "ENGLISH", .listado = RUTA};
  const QString pdf = carpeta_puesto() + "/ot.pdf";

  ruta.archivo = pdf;
  usuario.Responder(false);
  EXPECT_FALSE(a_listar_presupuesto_valor_apuntado(ruta));
  EXPECT_FALSE(QFile::exists(pdf));
  ruta.archivo = carpeta_puesto() + "/missing/ot.pdf";
  usuario.Responder(true);
  EXPECT_FALSE(a_listar_presupuesto_valor_apuntado(ruta));
  ruta.listado = INTERNO;
  ruta.archivo = pdf;
  EXPECT_TRUE(a_listar_presupuesto_valor_apuntado(ruta));
  EXPECT_EQ(estados(), "AA");

  ruta.listado = RUTA;
  usuario.Responder(true);
  EXPECT_TRUE(a_listar_presupuesto_valor_apuntado(ruta));
  EXPECT_EQ(estados(), "RR");
  const qsizetype preguntas = usuario.mensajes().size();
  EXPECT_TRUE(a_listar_presupuesto_valor_apuntado(ruta));
  EXPECT_EQ(CompletarOT(ot), TResultadoOT::HECHO);
  EXPECT_TRUE(a_listar_presupuesto_valor_apuntado(ruta));
  EXPECT_EQ(estados(), "CC");
  EXPECT_EQ(usuario.mensajes().size(), preguntas) << usuario.mensajes().join('|').toStdString();
}

// From the list to paper, and what the dialog asks for again after a failure.
TEST_F(HojaTrabajo, FromTheListToPaper)
{
  const QString ot = crear(folleto());
  QString archivo = carpeta_puesto() + "/missing/sheet.pdf";
  ElegirArchivoNuevo = [&](QWidget*, const QString&, const QString&, const QString&) { return archivo; };
  Impresora().setOutputFormat(QPrinter::PdfFormat);
  usuario.AlAbrir("FormImprimirOrdenTrabajo", [&](TVentana& d) {
    EXPECT_EQ(d.Texto("ComboBoxVersion"), "ENGLISH");
    d.ComoUsuario("CheckBoxInformeInterno");
    Fotografiar(d, "print_order");
    usuario.Responder(true);
    d.ComoUsuario("ButtonImprimir");
    EXPECT_NE(d.result(), QDialog::Accepted);
    EXPECT_EQ(LeerTrabajo(rot, ot).texto("Estado"), "A");
    archivo = carpeta_puesto() + "/sheet.pdf";
    usuario.Responder(true);
    d.ComoUsuario("ButtonImprimir");
    EXPECT_EQ(d.result(), QDialog::Accepted);
  });
  TFormOrdenesTrabajoLista lista;
  usuario.AlAbrir("FormOrdenesTrabajoLista", [&](TVentana&) {
    lista.ListView->Seleccionar(0);
    lista.ComoUsuario("ButtonImprimir");
    EXPECT_EQ(lista.ListView->Texto(0, "Estado"), St(610));
  });
  lista.MostrarModal();
  EXPECT_EQ(LeerTrabajo(rot, ot).texto("Estado"), "R");
  EXPECT_GT(QFileInfo(archivo).size(), 10000);
}

TEST_F(HojaTrabajo, ItsLayoutIsSetBesideItsPage)
{
  usuario.AlAbrir("FormImprimirOrdenTrabajoConfigurar", [&](TVentana& v) {
    Fotografiar(v, "layout_order", QSize(1100, 660));
    FotografiarPaginas(v, "PageControlOpciones");
    v.ComoUsuario("MARGEN_IZQUIERDO", "25");
    v.ComoUsuario("NOMBRE", "Job");
    v.ComoUsuario("IMPRIMIR_IMAGEN");
    EXPECT_FALSE(v.Control("IMAGEN_GRANDE")->isEnabled());
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarOrdenTrabajo("ENGLISH");
  LeerOpcionesOrdenTrabajo("ENGLISH", opciones);
  EXPECT_EQ(opciones.MARGEN_IZQUIERDO, 25);
  EXPECT_EQ(opciones.NOMBRE, "Job");
  EXPECT_FALSE(opciones.IMPRIMIR_IMAGEN);
  EXPECT_TRUE(opciones.IMAGEN_GRANDE);
}

TEST_F(HojaTrabajo, TheQuoteDialogPrintsTheReportAlone)
{
  const QString clave = crear(folleto(), false), archivo = carpeta_puesto() + "/report.pdf";
  ElegirArchivoNuevo = [&](QWidget*, const QString&, const QString& propuesto, const QString&) {
    EXPECT_EQ(QFileInfo(propuesto).fileName(), "REPORT Quote No. 1.pdf") << "the offer's name is another";
    return archivo;
  };
  Impresora().setOutputFormat(QPrinter::PdfFormat);
  usuario.AlAbrir("FormImprimirPresupuesto", [](TVentana& d) {
    d.ComoUsuario("CheckBoxOfertaCliente");
    EXPECT_FALSE(d.Control("ButtonImprimir")->isEnabled());
    d.ComoUsuario("CheckBoxInformeInterno");
    EXPECT_EQ(d.Texto("ComboBoxVersionInformeInterno"), "ENGLISH");
    Fotografiar(d, "print_quote");
    d.ComoUsuario("ButtonImprimir");
    EXPECT_EQ(d.result(), QDialog::Accepted);
  });
  EXPECT_FALSE(ImprimirOferta({clave}));
  EXPECT_EQ(LeerTrabajo(rpr1, clave).texto("Estado"), "E") << "no offer has left";
  EXPECT_GT(QFileInfo(archivo).size(), 10000);
  EXPECT_EQ(usuario.mensajes(), QStringList());
}
