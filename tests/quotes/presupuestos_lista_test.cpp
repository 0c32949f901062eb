#include "admin/admin.h"
#include "estimation/pru.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"
#include "support/presupuestos.h"
#include "support/otra_sesion.h"
#include "support/tablas.h"
#include "support/ventanas.h"
#include "tables/search/recorrido.h"

namespace
{
using tpartes = std::map<QString, QString>;

class PresupuestosLista : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"pr1", "pr2", "ot", "ot2", "cl", "cf", "ag"});
    anadir("1500", "1", {{"Cliente", "Town Museum"}, {"Trabajo", "Leaflet"}, {"TOTAL NETO", "150,00"}});
    anadir("1500", "2", {{"Cliente", "Town Museum"}, {"Trabajo", "Leaflet"}, {"TOTAL NETO", "180,00"}});
    for (const char* componente : {"Cover", "Inside", "Insert"})
      anadir(QString::number(numero_conjunto++), "1",
             {{"Cliente", "Baker"},
              {"Trabajo", "Brochure [" + QString(componente) + "]"},
              {"Conjunto nº", "9"},
              {"TOTAL NETO", "100,10"}});
    anadir("1504", "1", {{"Cliente", "Baker"}, {"Trabajo", "Poster"}, {"Acep.", "701"}, {"Fecha", "3/2/2016"}});
    anadir("99800001", "1", {{"Cliente", "Baker"}});
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  void anadir(const QString& numero, const QString& variante, const tpartes& partes)
  {
    tvalor v, d;
    bool ok;
    tpartes todas{{"Número", numero},       {"Variante", variante},   {"Fecha", "1/2/2016"},       {"Estado", "E"},
                  {"TOTAL", "100,00"},      {"TOTAL NETO", "120,00"}, {"Cant. Acabado", "1000x2"}, {"Acep.", "N"},
                  {"txt", "txt\\" + numero}};
    for (const auto& [parte, texto] : partes) todas[parte] = texto;
    for (const auto& [parte, texto] : todas) r_evp_por_nombre(v, rpr1, parte, texto);
    r_anadir_valor(rpr1, v, ok);
    ASSERT_TRUE(ok);
    r_evp_por_nombre(d, rpr2, "Presupuesto", numero + "/" + variante);
    r_anadir_valor(rpr2, d, ok);
    ASSERT_TRUE(ok);
  }
  // As a colleague's session does it.
  static void cambiar(const QString& clave, const char* parte, const QString& texto)
  {
    ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, clave));
    tvalor v;
    bool ok;
    ASSERT_TRUE(r_leer_valor_apuntado(rpr1, v));
    r_evp_por_nombre(v, rpr1, parte, texto);
    r_reemplazar_valor_apuntado(rpr1, v, ok);
    ASSERT_TRUE(ok);
  }
  void abrir_por_otro(const QString& clave)
  {
    ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, clave));
    marta.Abrir(rpr1);
  }
  static QStringList claves(trelacion r, const char* parte)
  {
    QStringList lista;
    r_recorrer(r, {}, [&](int, const tvalor& v) {
      lista << r_lvp_por_nombre(v, r, parte);
      return true;
    });
    return lista;
  }
  QStringList filas() const
  {
    QStringList ids;
    for (int i = 0; i < lista.ListView->Filas(); i++) ids << lista.ListView->Id(i);
    return ids;
  }
  QString celda(const QString& clave, const char* columna) const
  {
    return lista.ListView->Texto(lista.ListView->Fila(clave), columna);
  }
  void buscar(const QString& texto, bool rapida = true)
  {
    lista.Marcar("CheckBoxBusquedaRapida", rapida);
    lista.PonerTexto("ComboBoxBuscar", texto);
    lista.Buscar(texto);
  }
  void elegir(const QStringList& elegidas)
  {
    lista.ListView->clearSelection();
    for (const QString& clave : elegidas) lista.ListView->Seleccionar(lista.ListView->Fila(clave), true);
  }

  int numero_conjunto = 1501;
  TUsuario usuario;
  TOtraSesion marta;
  TFormPresupuestosLista lista;
};
}

TEST_F(PresupuestosLista, OneRowAJobWithTheSumsOfItsSet)
{
  lista.MostrarModal();
  EXPECT_EQ(filas(), QStringList({"1500", "1500/2", "1501", "1504"}));
  EXPECT_EQ(lista.Texto("LabelNumero"), "4 Quotes");
  EXPECT_EQ(celda("1501", "Trabajo"), "Brochure");
  EXPECT_EQ(celda("1501", "TOTAL NETO"), "300,30");
  EXPECT_EQ(celda("1501", "% PRF."), "0,1");
  EXPECT_EQ(celda("1500", "Cant. Acabado"), "1000");
  EXPECT_EQ(celda("1504", "OT"), "701");
  EXPECT_EQ(celda("1504", "Acep."), booleanaSiNo(true));
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Total amounts: 750,30  |  Avrg. Amount: 187,5"));
  EXPECT_TRUE(lista.Texto("LabelTotales").endsWith("% ACCEP.: 25 %"));
}

TEST_F(PresupuestosLista, SearchFindsWholeJobs)
{
  const std::tuple<QString, bool, QStringList> busquedas[] = {{"1500", true, {"1500", "1500/2"}},
                                                              {"1500/2", true, {"1500", "1500/2"}},
                                                              {"1502", true, {"1501"}},
                                                              {"baker insert", true, {"1501"}},
                                                              {"701", false, {}},
                                                              {"'town museum' LEAF", true, {"1500", "1500/2"}},
                                                              {"3/2/2016 poster", true, {}},
                                                              {"3/2/2016 poster", false, {"1504"}},
                                                              {"nobody", true, {}},
                                                              {St(600), true, {"1500", "1500/2", "1501", "1504"}}};
  for (const auto& [texto, rapida, esperadas] : busquedas) {
    buscar(texto, rapida);
    EXPECT_EQ(filas(), esperadas) << texto.toStdString();
  }
  buscar("insert");
  EXPECT_EQ(celda("1501", "TOTAL NETO"), "300,30") << "not only the component that was found";
}

TEST_F(PresupuestosLista, AnAgentFindsHisOwnJobsByEveryRoad)
{
  cambiar("1504", "Codigo Agente", "ANNA");
  anadir("1505", "1", {{"Cliente", "No card"}, {"Trabajo", "Menu"}, {"Codigo Agente", "anna"}});
  const QScopedValueRollback restringido(usuario_solo_sus_clientes, true);
  const QScopedValueRollback codigo(codigo_agente_usuario, QString("ANNA"));
  const std::pair<QString, QStringList> busquedas[] = {
      {St(600), {"1504", "1505"}}, {"1500", {}}, {"1501", {}}, {"1505", {"1505"}}, {"baker", {"1504"}}};
  for (const auto& [texto, esperadas] : busquedas) {
    buscar(texto);
    EXPECT_EQ(filas(), esperadas) << texto.toStdString();
  }
}

TEST_F(PresupuestosLista, SortsAsUsersReadIt)
{
  lista.MostrarModal();
  const auto ordenar = [&](const char* columna) {
    lista.ListView->Ordenar(columna);
    return filas();
  };
  EXPECT_EQ(ordenar("Número"), QStringList({"1500", "1500/2", "1501", "1504"}));
  EXPECT_EQ(ordenar("Número"), QStringList({"1504", "1501", "1500/2", "1500"}));
  EXPECT_EQ(ordenar("Fecha").first(), "1504");
  EXPECT_EQ(ordenar("Cliente").mid(0, 2), QStringList({"1504", "1501"})) << "the newest of a customer first";
  EXPECT_EQ(ordenar("TOTAL NETO"), QStringList({"1501", "1500/2", "1500", "1504"}));
}

TEST_F(PresupuestosLista, TotalsFollowTheSelectionEditsAndDeletions)
{
  lista.MostrarModal();
  elegir({"1500", "1501", "1504"});
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Select.: 3  |  Total amounts: 570,3  |"));
  EXPECT_TRUE(lista.Texto("LabelTotales").endsWith("% ACCEP.: 33,33 %"));
  elegir({"1500"});
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Total amounts: 750,30"));

  // A colleague's change shows with the row, and for the other rows when the list is opened again.
  cambiar("1502/1", "TOTAL NETO", "200,10");
  cambiar("1500/2", "Cliente", "Clinic");
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1501"));
  TVentanaTrabajos::RegistroCambiado(rpr1);
  EXPECT_EQ(celda("1501", "TOTAL NETO"), "400,30");
  EXPECT_EQ(celda("1500/2", "Cliente"), "Town Museum");
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Total amounts: 850,30"));
  anadir("1505", "1", {{"Cliente", "Clinic"}});
  lista.MostrarModal();
  EXPECT_EQ(celda("1500/2", "Cliente"), "Clinic");
  EXPECT_EQ(filas().last(), "1505");
  EXPECT_EQ(lista.ListView->IdsSeleccionadas(), QStringList{"1500"});

  elegir({"1504", "1505"});
  lista.BorrarLineasSeleccionadas();
  EXPECT_TRUE(lista.Texto("LabelTotales").startsWith("Total amounts: 730,30"));
  EXPECT_TRUE(lista.Texto("LabelTotales").endsWith("% ACCEP.: 0 %"));
}

TEST_F(PresupuestosLista, FirstQuoteOfASetMayGo)
{
  lista.MostrarModal();
  elegir({"1501"});
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1501"));
  bool ok;
  r_eliminar_valor_apuntado(rpr1, ok);
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1502"));
  TVentanaTrabajos::RegistroCambiado(rpr1);
  EXPECT_EQ(filas(), QStringList({"1500", "1500/2", "1502", "1504"}));
  EXPECT_EQ(lista.ListView->IdSeleccionada(), "1502");
}

TEST_F(PresupuestosLista, DeletesOneJobWhole)
{
  lista.MostrarModal();
  elegir({"1501"});
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(claves(rpr1, "Número"), QStringList({"1500", "1500", "1504", "99800001"}));
  EXPECT_EQ(claves(rpr2, "Presupuesto"), QStringList({"1500/1", "1500/2", "1504/1", "99800001/1"}));
  elegir({"1500/2"});
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(claves(rpr2, "Presupuesto"), QStringList({"1500/1", "1504/1", "99800001/1"}));

  abrir_por_otro("1504");
  elegir({"1504"});
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(usuario.mensajes().last(), St(10321));
  EXPECT_EQ(filas(), QStringList({"1500", "1504"}));
}

TEST_F(PresupuestosLista, DeletesSeveralButNotWhatOthersHaveOpen)
{
  lista.MostrarModal();
  // What an earlier deletion left marked when it was broken off must stay.
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1500"));
  bool ok;
  r_marcar_valor_apuntado_on(rpr1, marca_general, ok);
  abrir_por_otro("1504");
  elegir({"1500/2", "1501", "1504"});
  usuario.Responder(true);
  lista.ButtonBorrarClick();  // the second question is refused
  EXPECT_EQ(r_cardinal(rpr1), 7);
  usuario.Responder(true);
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(filas(), QStringList({"1500", "1504"}));
  EXPECT_EQ(claves(rpr1, "Número").mid(0, 2), QStringList({"1500", "1504"}));
  EXPECT_EQ(claves(rpr2, "Presupuesto").mid(0, 2), QStringList({"1500/1", "1504/1"}));
  EXPECT_EQ(lista.ListView->IdsSeleccionadas(), QStringList{"1504"});
}

TEST_F(PresupuestosLista, CopiesJobsUnderNewNumbers)
{
  lista.MostrarModal();
  for (const char* clave : {"1504", "1501"}) {
    elegir({clave});
    usuario.Responder(true);
    lista.LabelCopiarClick();
  }
  const QStringList todas = filas();
  ASSERT_EQ(todas.size(), 6);
  const QString poster = todas.at(4), folleto = todas.at(5);
  EXPECT_EQ(lista.ListView->IdSeleccionada(), folleto);
  EXPECT_EQ(celda(poster, "Trabajo"), "Copy of Poster");
  EXPECT_EQ(celda(poster, "Acep."), booleanaSiNo(false));
  EXPECT_EQ(celda(folleto, "TOTAL NETO"), "300,30");
  EXPECT_EQ(celda("1501", "TOTAL NETO"), "300,30");
  EXPECT_TRUE(usuario.mensajes().last().contains("Quote number " + folleto + " created."));
  EXPECT_EQ(r_cardinal(rpr1), 11);
}

TEST_F(PresupuestosLista, AnAcceptedQuoteBecomesOneWorkOrderForEachComponent)
{
  const int antes = r_cardinal(rot);
  const QString primera = a_numero_nuevo("Nº OT", rot, "Nº OT");
  const auto ot = [&](int i) { return LeerTrabajo(rot, enteroat(textoae(primera) + i)); };
  lista.MostrarModal();
  lista.ListView->SeleccionarId("1501");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonPrepararOT");
  EXPECT_EQ(r_cardinal(rot), antes + 3);
  EXPECT_EQ(r_cardinal(rot2), antes + 3);
  EXPECT_EQ(ot(1).texto("Trabajo"), "Brochure [Cover]");
  EXPECT_EQ(ot(2).texto("Pres."), "1502/1");
  EXPECT_EQ(ot(3).texto("Conjunto nº"), "9");
  EXPECT_EQ(ot(1).texto("Estado"), "A");
  EXPECT_DOUBLE_EQ(ot(1).numero("MARGEN"), 0.1);
  EXPECT_EQ(ot(1).texto("txt"), "Txt\\OT" + ot(1).texto("Nº OT")) << "production does not write into the offer";
  EXPECT_EQ(celda("1501", "OT"), ot(1).texto("Nº OT"));
  EXPECT_TRUE(usuario.mensajes().last().contains("Work order No. " + ot(1).texto("Nº OT") + " created"));
  EXPECT_FALSE(lista.Control("ButtonPrepararOT")->isEnabled());

  // A colleague was quicker, or has the quote open.
  lista.ListView->SeleccionarId("1500");
  cambiar("1500/1", "Acep.", "888");
  lista.ComoUsuario("ButtonPrepararOT");
  EXPECT_TRUE(usuario.mensajes().last().contains("888"));
  lista.ListView->SeleccionarId("1500/2");
  abrir_por_otro("1500/2");
  usuario.Responder(true);
  lista.ComoUsuario("ButtonPrepararOT");
  EXPECT_TRUE(usuario.mensajes().last().contains(St(10678)));
  EXPECT_EQ(r_cardinal(rot), antes + 3);
}

TEST_F(PresupuestosLista, WhereSeveralQuantitiesWereOfferedTheQuestionNamesTheOneOrdered)
{
  cambiar("1501/1", "Info Escalado", "1000/2000");
  cambiar("1501/1", "Info Escalado 2", "300,30/450,00");
  lista.MostrarModal();
  for (const char* quote : {"1500", "1501"}) {
    usuario.Responder(false);
    lista.ListView->SeleccionarId(quote);
    lista.ComoUsuario("ButtonPrepararOT");
  }
  ASSERT_EQ(usuario.mensajes().size(), 2);
  EXPECT_FALSE(usuario.mensajes()[0].contains("1000"));
  EXPECT_TRUE(usuario.mensajes()[1].contains("for 1000 copies for 300,30.")) << usuario.mensajes()[1].toStdString();
}

TEST_F(PresupuestosLista, NewQuoteBringsItsListToTheScreen)
{
  IniciarPresupuestosLista();
  bool vista = false;
  usuario.AlAbrir("FormPresupuestosLista", [&](TVentana&) {
    vista = true;
    EXPECT_EQ(FormPresupuestosLista->ListView->IdSeleccionada(), "1504");
  });
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1504"));
  lista_presupuestos.creado();
  EXPECT_FALSE(vista) << "not under the sheet";
  QCoreApplication::processEvents();
  EXPECT_TRUE(vista);

  // Also when it still shows what was sought before.
  FormPresupuestosLista->PonerTexto("ComboBoxBuscar", "Poster");
  FormPresupuestosLista->Buscar("Poster");
  anadir("1700", "1", {{"Cliente", "Town Museum"}});
  ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, "1700"));
  usuario.AlAbrir("FormPresupuestosLista", [&](TVentana&) {
    EXPECT_EQ(FormPresupuestosLista->ListView->IdSeleccionada(), "1700");
    EXPECT_EQ(FormPresupuestosLista->ListView->Filas(), 2);
  });
  lista_presupuestos.creado();
  QCoreApplication::processEvents();
  EXPECT_EQ(usuario.ventanas().size(), 2);
  delete std::exchange(FormPresupuestosLista, nullptr);
}

TEST_F(PresupuestosLista, WhoComesBackToItFindsWhatOthersHaveDone)
{
  const auto volver = [&] {
    QEvent activada(QEvent::WindowActivate);
    QCoreApplication::sendEvent(&lista, &activada);
    QCoreApplication::processEvents();
  };
  lista.show();
  buscar(St(600), false);
  lista.ListView->SeleccionarId("1504");
  cambiar("1504/1", "Trabajo", "Banner");
  anadir("1600", "1", {{"Cliente", "Baker"}});
  volver();
  EXPECT_EQ(celda("1504", "Trabajo"), "Banner");
  EXPECT_TRUE(filas().contains("1600"));
  EXPECT_EQ(lista.ListView->IdSeleccionada(), "1504");

  buscar("Banner", false);
  cambiar("1504/1", "Trabajo", "Flag");
  volver();
  EXPECT_EQ(filas(), QStringList("1504")) << "the searched row that was changed is still at hand";
}

TEST_F(PresupuestosLista, Pictures)
{
  const QString escala = qEnvironmentVariable("QT_SCALE_FACTOR", "1");
  const auto foto = [&](TFormPresupuestosLista& l, const QString& nombre) {
    for (const QSize tamano : {QSize(1280, 720), QSize(1920, 1080)}) {
      if (escala != "1" && tamano.width() > 1280) continue;
      Fotografiar(l, QString("presupuestos_%1_%2_x%3").arg(nombre).arg(tamano.width()).arg(escala), tamano);
    }
  };
  const auto abrir = [&](int registros, const QString& nombre, bool todos) {
    if (registros)
      TEmpresaConPresupuestos::Llenar(registros);
    else {
      r_rewrite(rpr1);
      r_close(rpr1);
    }
    TFormPresupuestosLista l;
    l.MostrarModal();
    if (todos) l.PonerTexto("ComboBoxBuscar", St(600)), l.Buscar(St(600));
    if (registros) l.ListView->Seleccionar(3);
    foto(l, nombre);
    if (registros != 30) return;
    l.MostrarColumnas(true, false);
    l.ListView->Seleccionar(5, true);
    foto(l, nombre + "_agente");
  };
  abrir(0, "vacia", false);
  abrir(30, "30", false);
  if (qEnvironmentVariableIsSet("QUORVEX_FOTOS")) {
    abrir(50000, "ultimos", false);
    abrir(50000, "50000", true);
  }
}
