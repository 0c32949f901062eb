// Offers of real quotes, as the wizard makes them.
#include <gtest/gtest.h>

#include "admin/admin.h"
#include "estimation/pru.h"
#include "printing/printing.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"
#include "quotes/wizard/asistente.h"
#include "support/papel.h"
#include "support/otra_sesion.h"
#include "support/tablas.h"
#include "support/ventanas.h"
#include "ui/elegir.h"
#include "ui/impresora.h"

namespace
{
class Oferta : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    QFile::copy(carpeta_recursos() + "/inicial/config.cfg", carpeta_puesto() + "/config.cfg");
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    LeerOpcionesOferta("ENGLISH", opciones);
    dialogo_motor = {};
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static TRespuestasAsistente folleto()
  {
    TRespuestasAsistente r;
    r.cliente = "Harbour View Hotel";
    r.ejemplares = 1000;
    r.producto = "LEAFLET";
    r.componentes = {{.acabado = "21x10", .tintas = "4+4", .tipo_soporte = "COATED GLOSS", .gramaje = "135"}};
    return r;
  }
  static TRespuestasAsistente revista()
  {
    TRespuestasAsistente r = folleto();
    r.trabajo = TTrabajoNuevo::Paginado;
    r.producto = "MAGAZINE";
    r.componentes = {{.nombre = "Inside",
                      .paginas = 32,
                      .acabado = "29.7x21",
                      .tintas = "4+4",
                      .tipo_soporte = "Coated matt",
                      .gramaje = "115"},
                     {.nombre = "Cover",
                      .paginas = 4,
                      .acabado = "29.7x21",
                      .tintas = "4+4",
                      .tipo_soporte = "Coated matt",
                      .gramaje = "300"}};
    return r;
  }
  // Makes the quote and tells its key.
  QString crear(const TRespuestasAsistente& respuestas)
  {
    EXPECT_TRUE(CrearPresupuestoDesdeAsistente(respuestas)) << usuario.mensajes().join('|').toStdString();
    tvalor v;
    r_leer_valor_apuntado(rpr1, v);
    return a_leer_presupuesto_variante(rpr1, v);
  }
  static void poner(const QString& clave, const QString& parte, const QString& texto)
  {
    tvalor v;
    bool ok = a_apuntar_rpr1_presupuesto_variante(rpr1, clave) && r_leer_valor_apuntado(rpr1, v);
    r_evp_por_nombre(v, rpr1, parte, texto);
    r_reemplazar_valor_apuntado(rpr1, v, ok);
    ASSERT_TRUE(ok);
  }
  static QString parte(const QString& clave, const QString& nombre)
  {
    tvalor v;
    a_apuntar_rpr1_presupuesto_variante(rpr1, clave);
    return r_leer_valor_apuntado(rpr1, v) ? r_lvp_por_nombre(v, rpr1, nombre) : QString();
  }
  TPaginas carta(const QStringList& claves, const QString& foto, bool suma = false, QSizeF hoja = {210, 297})
  {
    TCartaOferta c;
    EXPECT_TRUE(LeerCartaOferta({.presupuestos = claves, .version = "ENGLISH", .iva = {true, "21%"}, .con_suma = suma},
                                opciones, c));
    const TPaginas paginas(DocumentoOferta(c, opciones, hoja));
    FotografiarPapel(paginas, foto);
    return paginas;
  }

  TUsuario usuario;
  topciones_oferta opciones;
  bool ok = false;
};
}

TEST_F(Oferta, TheLetterSaysWhatTheSheetSays)
{
  const QString clave = crear(folleto());
  const QStringList textos = TextosPagina(carta({clave}, "leaflet"), 1);
  const TNumerosOferta numeros(opciones);
  const double neto = textoan(parte(clave, "TOTAL NETO"));
  for (const QString& texto : {QString("Quote No. 1"), QString("1.000"), numeros.Importe(neto), QString("135 g/m²"),
                               QString("21 x 10 cm"), opciones.TEXTO_IVA + " (21%)"})
    EXPECT_TRUE(textos.contains(texto)) << texto.toStdString() << "\n" << textos.join('|').toStdString();
}

TEST_F(Oferta, ASetIsOneJob)
{
  const QString clave = crear(revista());
  const TPaginas paginas = carta({clave}, "brochure");
  const QString letra =
      "A rather long paragraph tells what the customer gets for his money, <b>in bold</b> here and there. ";
  poner(clave, "Trabajo", "Magazine for the annual meeting of all friends of the theatre[Inside]");
  QFile::remove(path_servidor + "txt");
  EXPECT_TRUE(
      EscribirDescripcionAmpliada(path_servidor + "txt/1.txt", {letra.repeated(40), letra.repeated(5), "secret"}));
  carta({clave}, "long");
}

TEST_F(Oferta, OtherKindsOfJobsAreDescribed)
{
  TRespuestasAsistente talonario = folleto();
  talonario.trabajo = TTrabajoNuevo::Talonario;
  talonario.copiativo = true;
  talonario.producto = "FORM-PAD";
  talonario.ejemplares = 100;
  talonario.componentes.clear();
  for (const char* papel : {"White Top", "Yellow Middle", "Pink Bottom"})
    talonario.componentes.push_back({.nombre = QString("Sheet ") + papel,
                                     .por_talonario = "50",
                                     .acabado = "29.7x21",
                                     .tintas = "1+0",
                                     .tipo_soporte = papel,
                                     .gramaje = "55"});
  const QString pad = crear(talonario);
  carta({pad}, "pad");
  TRespuestasAsistente libre = folleto();
  libre.trabajo = TTrabajoNuevo::Libre;
  libre.producto = "GENERAL";
  libre.componentes = {{}};
  const QString concepto = crear(libre);
  poner(concepto, "Trabajo", "Design of the brochure, two drafts");
  poner(concepto, "TOTAL NETO", "350,00");
  carta({concepto}, "free");

  const QString clave = crear(folleto());
  poner(clave, "Info Escalado", "500/1000/2000/3000/5000/10000/20000/50000");
  carta({clave}, "scaled");
  poner(clave, "Info Escalado", "");
  carta({clave, concepto, pad}, "sum", true);
  carta({clave, concepto, pad}, "sum_letter", true, {215.9, 279.4});
}

// Sheets on which the price does not fit beside what it is for.
TEST_F(Oferta, OnASmallSheetThePriceStaysWhole)
{
  const QString clave = crear(folleto());
  TCartaOferta c;
  ASSERT_TRUE(LeerCartaOferta({.presupuestos = {clave}, .version = "ENGLISH", .iva = {true, "21"}}, opciones, c));
  opciones.POSICION_POSTDATA_Y = 190;
  for (int detalladas = 0; detalladas < 12; ++detalladas) {
    const TPaginas paginas(DocumentoOferta(c, opciones, {148.5, 210}));
    if (detalladas == 3) FotografiarPapel(paginas, "a5");
    for (int i = 1; i <= paginas.Numero(); ++i) {
      const QStringList textos = TextosPagina(paginas, i);
      EXPECT_EQ(textos.contains("Copies"), textos.contains("Unit price")) << detalladas << ' ' << i;
    }
    for (const TEscrito& e : LeerPagina(paginas, 1))
      if (e.texto == c.fecha) EXPECT_LT(e.derecha(), 148.5) << "it ended beyond the sheet";
    c.trabajos[0].componentes[0].detalladas.append(TDatoOferta{"Folding", "12,50 € (included)"});
  }
}

TEST_F(Oferta, WithoutASymbolTheQuantitiesBearFiguresAlone)
{
  const QString clave = crear(folleto());
  poner(clave, "Info Escalado", "1000/2000");
  poner(clave, "Info Escalado 2", "150.16/200");
  const QScopedValueRollback<QString> simbolo(simbolo_moneda_primaria, ""), moneda(moneda_primaria, "Swiss francs");
  const QStringList textos = TextosPagina(carta({clave}, "scaled_no_symbol"), 1);
  EXPECT_TRUE(textos.contains("150,16")) << textos.join('|').toStdString();
  EXPECT_EQ(textos.filter("Swiss"), QStringList());
}

TEST_F(Oferta, AmountsThatAQuoteHasStayAsTheyWereTyped)
{
  const QString clave = crear(folleto());
  for (const auto& [cual, texto] :
       {std::pair("Estado", "L"), {"Info Escalado", "1000/2000"}, {"Info Escalado 2", "150.16/200"}})
    poner(clave, cual, texto);
  const QScopedValueRollback<bool> bloqueos(bloqueos_activos, true);
  ASSERT_TRUE(ApuntarTrabajo(rpr1, clave));
  TOtraSesion ana("ana");
  ana.Abrir(rpr1);
  EXPECT_TRUE(a_imprimir_oferta_cliente(
      {.presupuestos = {clave}, .version = "ENGLISH", .archivo = carpeta_puesto() + "/again.pdf"}));
  EXPECT_EQ(usuario.mensajes(), QStringList()) << "nothing was to be recorded";
  EXPECT_EQ(parte(clave, "Info Escalado 2"), "150.16/200");
}

// A customer with a long name and address, in the layout that the program brings and in one from before it.
TEST_F(Oferta, NothingCoversALongCustomer)
{
  const QString clave = crear(folleto());
  TCartaOferta c;
  ASSERT_TRUE(LeerCartaOferta({.presupuestos = {clave}, .version = "ENGLISH", .iva = {true, "21"}}, opciones, c));
  c.nombre = "International Association of Harbour View Hotels and Restaurants of the Northern Coast, Ltd.";
  c.razon_social = "Harbour View Hospitality Group (Holding) Company Limited by Shares";
  c.direccion = "Business Park The Old Shipyard, Building 14 B, third floor, door 27, 114 Harbour Road West";
  c.poblacion = "NE12 4XY Newcastle upon the Very Long River", c.provincia = "Northumberland";
  c.contacto = "Mrs Alexandra Featherstonehaugh-Cholmondeley", c.telefono = c.fax = "+44 191 555 010 020", c.id = "2";
  topciones_oferta antiguas;
  LeerOpcionesOferta("OLD", antiguas);
  for (const topciones_oferta& o : {opciones, antiguas}) {
    const TPaginas paginas(DocumentoOferta(c, o, {210, 297}));
    FotografiarPapel(paginas, "long_customer");
    EXPECT_EQ(TextosEncimados(paginas, 1), QStringList());
  }
}

TEST_F(Oferta, FirstTheDocumentThenTheState)
{
  const QString clave = crear(revista()), archivo = carpeta_puesto() + "/oferta.pdf";
  TOferta oferta{.presupuestos = {clave}, .version = "ENGLISH", .iva = {true, "21"}, .archivo = archivo};

  oferta.vista_previa = true;
  EXPECT_TRUE(a_imprimir_oferta_cliente(oferta));
  EXPECT_EQ(parte(clave, "Estado"), "E");
  oferta.vista_previa = false;
  oferta.archivo = carpeta_puesto() + "/missing/oferta.pdf";
  EXPECT_FALSE(a_imprimir_oferta_cliente(oferta));
  EXPECT_EQ(parte(clave, "Estado"), "E");
  oferta.archivo = archivo;

  // A text that is there and cannot be read stops the letter; the earlier file stays.
  const QByteArray antes = QCryptographicHash::hash(LeerArchivo(archivo, ok), QCryptographicHash::Md5);
  const QString saludo = carpeta_puesto() + "/Presenta_ENGLISH.tu";
  QFile::remove(saludo);
  QFile::link("/proc/self/mem", saludo);
  EXPECT_FALSE(a_imprimir_oferta_cliente(oferta));
  QFile::remove(saludo);
  EXPECT_EQ(QCryptographicHash::hash(LeerArchivo(archivo, ok), QCryptographicHash::Md5), antes);

  oferta.presupuestos << "77/1";
  EXPECT_FALSE(a_imprimir_oferta_cliente(oferta));
  EXPECT_EQ(parte(clave, "Estado"), "E");
  oferta.presupuestos = {clave};
  EXPECT_EQ(usuario.mensajes().size(), 3);

  // A colleague has the set open, at its first component: no letter; one that has left meanwhile leaves his work alone.
  bloqueos_activos = true;
  ASSERT_TRUE(ApuntarTrabajo(rpr1, "1/1"));
  TOtraSesion ana("ana");
  ana.Abrir(rpr1);
  oferta.presupuestos = {"2/1"};
  EXPECT_FALSE(a_imprimir_oferta_cliente(oferta));
  EXPECT_TRUE(usuario.mensajes().last().startsWith(St(10077)));
  EXPECT_FALSE(MarcarPresupuestosListados({{.clave = "2/1"}}));
  EXPECT_EQ(parte("2/1", "Estado"), "E");
  bloqueos_activos = false;
  oferta.presupuestos = {clave};

  EXPECT_TRUE(a_imprimir_oferta_cliente(oferta));
  EXPECT_EQ(parte(clave, "Estado"), "L");
  EXPECT_EQ(parte("2/1", "Estado"), "L") << "both components";
  if (const QString fotos = qEnvironmentVariable("QUORVEX_FOTOS"); !fotos.isEmpty())
    QFile::copy(archivo, fotos + "/oferta.pdf");
}

// From the list to paper: two quotes in one letter.
TEST_F(Oferta, FromTheListToPaper)
{
  crear(folleto());
  crear(folleto());
  ElegirArchivoNuevo = [](QWidget*, const QString&, const QString&, const QString&) {
    return carpeta_puesto() + "/carta.pdf";
  };
  Impresora().setOutputFormat(QPrinter::PdfFormat);
  TFormPresupuestosLista lista;
  usuario.AlAbrir("FormPresupuestosLista", [&](TVentana&) {
    lista.ListView->Seleccionar(0);
    lista.ListView->Seleccionar(1, true);
    Fotografiar(lista, "lista_ofertas", QSize(1264, 680));
    usuario.AlAbrir("FormImprimirPresupuesto", [](TVentana& d) {
      EXPECT_EQ(d.Texto("ComboBoxVersion"), "ENGLISH");
      d.ComoUsuario("CheckBoxSumarTotal");
      Fotografiar(d, "imprimir_oferta");
      d.ComoUsuario("ButtonImprimir");
    });
    lista.ComoUsuario("ButtonImprimir");
    for (int fila : {0, 1}) EXPECT_EQ(lista.ListView->Texto(fila, "Estado"), "Listed");
  });
  lista.MostrarModal();
  EXPECT_EQ(usuario.mensajes(), QStringList());
  EXPECT_GT(QFileInfo(carpeta_puesto() + "/carta.pdf").size(), 10000);
}
