#include "admin/admin.h"
#include "partners/UnitClientesLista.h"
#include "partners/UnitProveedoresLista.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Socios : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"cl", "pr", "ag", "fp", "cf", "ar", "pr1", "gp", "fa", "rec", "ot", "pe", "pa", "us", "per"});
    FormPrincipal->CargarListas();
    modo_local = true;
  }
  void TearDown() override
  {
    usuario_es_agente = usuario_solo_sus_clientes = false;
    codigo_agente_usuario.clear();
    r_vaciar_tabla_relaciones();
  }

  template <class F>
  void editar(TFicha& ficha, const QString& codigo, F acciones)
  {
    ASSERT_TRUE(ApuntarPorParte(ficha.objectName() == "FormClientes" ? rcl : rpr, "Código", codigo));
    usuario.AlAbrir(ficha.objectName(), [acciones](TVentana& v) {
      acciones(v);
      v.ComoUsuario("ButtonAceptar");
    });
    ficha.EditarApuntado();
  }
  static QString cliente(const QString& codigo, const QString& parte) { return LeerParte(rcl, codigo, parte); }
  static QString notas(const QString& carpeta, const QString& codigo)
  {
    return path_servidor + carpeta + '/' + codigo + ".txt";
  }
  TUsuario usuario;
};
}

TEST_F(Socios, UntouchedCardsStoreWhatTheyRead)
{
  TFormClientes cliente_;
  TFormProveedores proveedor;
  for (TFicha* ficha : {static_cast<TFicha*>(&cliente_), static_cast<TFicha*>(&proveedor)}) {
    const trelacion r = ficha == &cliente_ ? rcl : rpr;
    tvalor antes, despues;
    ApuntarPorParte(r, "Código", "2");
    r_leer_valor_apuntado(r, antes);
    r_evp_por_nombre(antes, r, "NC", "DE89 3704 0044 0532 0130 00");  // no format of this country
    r_evp_por_nombre(antes, r, "Fecha Alta", "07/03/2015");
    bool ok;
    r_reemplazar_valor_apuntado(r, antes, ok);
    mascara_cuenta_bancaria_pais = "NN99-9999-9999-99-9999999999;_";
    editar(*ficha, "2", [](TVentana& v) {
      EXPECT_EQ(v.focusWidget(), v.Control("EditNombre")) << "at \"OK\", a blank would close the card";
      EXPECT_FALSE(v.Control<QLineEdit>("EditNombre")->hasSelectedText())
          << "a key pressed by mistake would replace it";
    });
    mascara_cuenta_bancaria_pais.clear();
    ASSERT_TRUE(ficha->Aceptado) << usuario.mensajes().join('|').toStdString();
    ApuntarPorParte(r, "Código", "2");
    r_leer_valor_apuntado(r, despues);
    for (int i = 1; i <= r_descriptor(r)->numero_partes(); i++) {
      const QString parte = r_descriptor(r)->parte(i).nombre;
      if (parte.startsWith("Registro") || parte == "Carta con IVA" || (r == rpr && parte == "Razón Social")) continue;
      EXPECT_EQ(despues.texto(i), antes.texto(i)) << parte.toStdString();
    }
  }
}

TEST_F(Socios, CustomerCardStoresItsChoices)
{
  TFormClientes ficha;
  const QScopedValueRollback rotulo(rotulo_porcentaje_iva, QString("% GST"));  // renamed since the card was made
  editar(ficha, "1", [](TVentana& v) {
    EXPECT_EQ(v.EtiquetaDe("ComboBoxIVA")->text(), "% GST:");
    v.ComoUsuario("ComboBoxIVA", "abc");
    v.ComoUsuario("ButtonAceptar");  // refused, on its page
    EXPECT_EQ(v.Control<QTabWidget>("PageControl")->currentWidget()->objectName(), "TabSheetFacturacion");
    v.ComoUsuario("ComboBoxIVA", "0");
    v.ComoUsuario("ComboBoxTamano", "About twenty people");
    v.ComoUsuario("ButtonAceptar");  // refused: the part would hold "About twenty"
    EXPECT_TRUE(v.isVisible());
    EXPECT_EQ(v.Control<QTabWidget>("PageControl")->currentWidget()->objectName(), "TabSheetCaracteristicas");
    v.ComoUsuario("ComboBoxTamano", "20-49");
    v.ComoUsuario("ComboBoxRiesgoMaximo", "10.000");
    v.ComoUsuario("EditNombre", "Northfield College");
    v.ComoUsuario("EditAlerta1", "Ask for the order number");
    v.ComoUsuario("CheckBoxNoRepetirAlerta1", "S");
    v.ComoUsuario("CheckBoxPresupuestosAlerta1", "S");
    v.ComoUsuario("CheckBoxFacturasAlerta2", "S");
    v.Marcar("RadioButtonOtraDireccion");
    v.ComoUsuario("RadioButtonOtraDireccion", "S");
    v.ComoUsuario("ComboBoxPoblacionEnvio", "10030 Riverside");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible()) << "a town alone is no address";
    v.ComoUsuario("EditDireccionEnvio", "Mill Lane 3");
    v.ComoUsuario("EditContacto9", "Ida");
  });
  EXPECT_EQ(cliente("1", "% IVA"), "0");
  EXPECT_EQ(cliente("1", "Tamano"), "20-49");
  EXPECT_EQ(cliente("1", "Riesgo Maximo"), "10000");
  EXPECT_EQ(cliente("1", "Razón Social"), "");
  EXPECT_EQ(cliente("1", "Atributos Alerta 1"), "PN");
  EXPECT_EQ(cliente("1", "Atributos Alerta 2"), "F");
  EXPECT_EQ(cliente("1", "Direcc. Envío"), "Mill Lane 3");
  EXPECT_EQ(cliente("1", "Contacto 9"), "Ida");
  EXPECT_TRUE(FormPrincipal->ListaNombresClientes.contains("Northfield College"));
  EXPECT_FALSE(FormPrincipal->ListaNombresClientes.contains("Northfield School"));  // nobody is called that any more
  EXPECT_EQ(TFormClientes::ultimo_leido, "Northfield College");
  editar(ficha, "1", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("CheckBoxPresupuestosAlerta1"));
    EXPECT_FALSE(v.Marcado("CheckBoxOTsAlerta1"));
    v.Marcar("RadioButtonMismaDireccion");
    v.ComoUsuario("RadioButtonMismaDireccion", "S");
  });
  EXPECT_EQ(cliente("1", "Direcc. Envío"), "");

  // A supplier keeps his company name even when it is the same.
  TFormProveedores proveedor;
  editar(proveedor, "1", [](TVentana&) {});
  EXPECT_EQ(LeerParte(rpr, "1", "Razón Social"), "Riverside Paper");
  editar(ficha, "1", [](TVentana& v) { v.ComoUsuario("ComboBoxIVA", "10%"); });
  EXPECT_EQ(cliente("1", "% IVA"), "10");
}

TEST_F(Socios, AWithholdingAboveZeroIsNotTypedAndStaysWhereItIsStored)
{
  TFormClientes ficha;
  const auto retencion = [&](const char* escrita) {
    editar(ficha, "2", [&, escrita](TVentana& v) {
      if (escrita) v.ComoUsuario("ComboBoxIRPF", escrita);
      v.ComoUsuario("ButtonAceptar");
      if (v.isVisible()) v.ComoUsuario("ComboBoxIRPF", "-15");
    });
    return cliente("2", "% IRPF");
  };
  EXPECT_EQ(retencion("15"), "-15");
  EXPECT_EQ(usuario.mensajes(), QStringList("A withholding is deducted: enter -15."));
  TRegistro registro(rcl, "Código", "2");
  registro.poner("% IRPF", "15");
  TOperacion cambio({rcl});
  cambio.escribir(registro);
  cambio.confirmar();
  EXPECT_EQ(retencion(nullptr), "15") << "it may be a surcharge";
}

TEST_F(Socios, NotesStayInTheirFolderAndWithTheirRecord)
{
  TFormClientesLista lista;
  usuario.Escribir("../1");
  usuario.AlAbrir("FormClientes", [](TVentana& v) {
    v.ComoUsuario("EditNombre", "Dotted");
    v.ComoUsuario("MemoObservaciones", "First\nSecond");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(lista.ficha_cliente.CrearPropuesto("Dotted"));
  EXPECT_FALSE(fexiste(path_servidor + "1.txt"));
  editar(lista.ficha_cliente, "../1", [](TVentana& v) { EXPECT_EQ(v.Texto("MemoObservaciones"), "First\nSecond"); });

  editar(lista.ficha_cliente, "3", [](TVentana& v) { v.ComoUsuario("MemoObservaciones", "Pays late"); });
  EXPECT_TRUE(fexiste(notas("Cl", "3")));
  bool ok;
  ApuntarPorParte(rcl, "Código", "3");
  r_eliminar_valor_apuntado(rcl, ok);
  usuario.Escribir("3");  // somebody else under the same code
  usuario.AlAbrir("FormClientes", [](TVentana& v) {
    EXPECT_EQ(v.Texto("MemoObservaciones"), "");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(lista.ficha_cliente.CrearPropuesto("New Three"));
  EXPECT_FALSE(fexiste(notas("Cl", "3")));
  EXPECT_EQ(cliente("3", "Nombre"), "New Three");
}

TEST_F(Socios, NotesThatAColleagueWroteMeanwhileStay)
{
  TFormClientes ficha;
  editar(ficha, "2", [](TVentana& v) { v.ComoUsuario("MemoObservaciones", "Pays late"); });
  editar(ficha, "2", [](TVentana& v) {
    ASSERT_TRUE(ReemplazarArchivo(notas("Cl", "2"), QByteArray("Pays late\r\nCalled him\r\n")));
    v.ComoUsuario("EditNombre", "Northfield");
    v.ComoUsuario("MemoObservaciones", "Pays now");
  });
  EXPECT_FALSE(ficha.Aceptado);
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("Somebody else has changed this text"));
  EXPECT_NE(cliente("2", "Nombre"), "Northfield");
  editar(ficha, "2", [](TVentana& v) {
    EXPECT_EQ(v.Texto("MemoObservaciones"), "Pays late\nCalled him");
    v.ComoUsuario("MemoObservaciones", "");
  });
  EXPECT_FALSE(fexiste(notas("Cl", "2")));
}

TEST_F(Socios, TownFillsProvinceOnlyWhenItWasChanged)
{
  bool ok;
  tvalor v1;
  ApuntarPorParte(rcl, "Código", "1");
  r_leer_valor_apuntado(rcl, v1);
  r_evp_por_nombre(v1, rcl, "Provincia", "North");
  r_reemplazar_valor_apuntado(rcl, v1, ok);
  TFormClientes ficha;
  const auto dejar = [](TVentana& v) {
    QFocusEvent salida(QEvent::FocusOut, Qt::TabFocusReason);
    QApplication::sendEvent(v.ElCombo("ComboBoxPoblacion")->lineEdit(), &salida);
    QCoreApplication::processEvents();
  };
  editar(ficha, "4", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxPoblacion", "10001 Northfield");
    dejar(v);
    EXPECT_EQ(v.Texto("ComboBoxProvincia"), "North");
    v.ComoUsuario("ComboBoxProvincia", "Corrected");
    dejar(v);
    EXPECT_EQ(v.Texto("ComboBoxProvincia"), "Corrected");
    v.ComoUsuario("ComboBoxPoblacion", "10001 Northfield");
    dejar(v);
    EXPECT_EQ(v.Texto("ComboBoxProvincia"), "Corrected") << "typed by him";
  });
  EXPECT_EQ(cliente("4", "Provincia"), "Corrected");
}

TEST_F(Socios, ACopyHasNoPastAndADeletedOneIsOfferedNoMore)
{
  TRegistro modelo(rcl, "Código", "3");
  modelo.poner("Fecha Alta", "07/03/2015");
  modelo.poner("Ultima Venta", "11/09/2016");
  TOperacion cambio({rcl});
  cambio.escribir(modelo);
  cambio.confirmar();
  TFormClientesLista lista;
  usuario.AlAbrir("FormClientesLista", [&](TVentana&) {
    lista.ListView->SeleccionarId("3");
    usuario.Escribir("30");
    usuario.AlAbrir("FormClientes", [](TVentana& v) {
      v.ComoUsuario("EditNombre", "Second House");
      v.ComoUsuario("ButtonAceptar");
    });
    lista.LabelCopiarClick();
    EXPECT_EQ(texto_fecha_hora_a_n(cliente("30", "Fecha Alta")), texto_fecha_hora_a_n(tiempo_sistema_dd_mm_aaaa()));
    EXPECT_EQ(cliente("30", "Ultima Venta"), "");
    EXPECT_EQ(cliente("3", "Ultima Venta"), "11/09/2016");
    EXPECT_TRUE(FormPrincipal->ListaNombresClientes.contains("Second House"));
    usuario.Responder(true);
    lista.ButtonBorrarClick();
    EXPECT_FALSE(FormPrincipal->ListaNombresClientes.contains("Second House"));
    EXPECT_FALSE(FormPrincipal->ListaCodigosClientes.contains("30"));
  });
  lista.MostrarModal();
}

TEST_F(Socios, WhoeverDeletesACardReadsWhatItsDocumentsLose)
{
  using TPartes = std::map<QString, QString>;
  const auto anadir = [](trelacion r, const TPartes& partes) {
    TOperacion alta({r});
    TRegistro nuevo = TRegistro::nuevo(r);
    for (const auto& [parte, texto] : partes) nuevo.poner(parte, texto);
    alta.anadir(nuevo);
    alta.confirmar();
  };
  TFormClientesLista clientes;
  TFormProveedoresLista proveedores;
  const auto preguntado = [&](TVentanaLista& lista, const QStringList& codigos) {
    lista.RefrescarLista();
    lista.ListView->clearSelection();
    for (const QString& codigo : codigos) lista.ListView->Seleccionar(lista.ListView->Fila(codigo), true);
    usuario.Responder(false);
    lista.ButtonBorrarClick();
    return usuario.mensajes().last().section("\n\n", 1).toStdString();
  };
  const struct {
    TVentanaLista& lista;
    trelacion socios, documentos, vencimientos;
    const char *codigo, *nombre, *codigo_vencimiento;
    std::string pierden, debe, algo;
  } casos[] = {
      {clientes, rcl, rfa, rrec, "Código Cliente", "Cliente", "Código Cliente",
       "2 invoices would be left without address and tax number.", "\n605,00 is still to be billed or charged.",
       "\nSomething is still to be billed or charged."},
      {proveedores, rpr, rpe, rpa, "Codigo Proveedor", "Nombre Proveedor", "Código Proveedor",
       "2 orders would be left without address.", "\n605,00 is still to be paid.", "\nSomething is still to be paid."}};
  anadir(rus, {{"Nombre", "EVA"}, {"Perfil", "DESK"}});
  anadir(rper, {{"Código", "DESK"}, {"Permisos 0", "SSSSS"}, {"Permisos 1", "SSSSS"}});
  bool ok;
  for (const auto& c : casos) {
    c.lista.MostrarModal();
    anadir(c.socios, {{"Código", "70"}, {"Nombre", "Corner House"}, {"Dirección", "Mill Lane 3"}, {"CIF", "B1"}});
    EXPECT_EQ(preguntado(c.lista, {"70"}), "") << "nothing is lost";
    anadir(c.socios, {{"Código", "69"}, {"Nombre", "Mill House"}, {"Población", "Northfield"}});
    anadir(c.documentos, {{"Código", "1-00000004"}, {c.codigo, "69"}, {c.nombre, "Mill House"}});
    EXPECT_TRUE(preguntado(c.lista, {"69"}).ends_with("would be left without address.")) << "it has no tax number";
    anadir(c.documentos, {{"Código", "1-00000001"}, {c.codigo, "70"}, {c.nombre, "Corner House"}});
    anadir(c.documentos, {{"Código", "1-00000002"}, {c.codigo, "70"}, {c.nombre, "Corner House"}});
    anadir(c.documentos, {{"Código", "1-00000003"}, {c.codigo, "1"}, {c.nombre, "Somebody else"}});
    EXPECT_EQ(preguntado(c.lista, {"70"}), c.pierden);
    anadir(c.vencimientos, {{c.codigo_vencimiento, "70"},
                            {"Importe", "705,00"},
                            {"Estado", "E"},
                            {c.socios == rcl ? "Importe Cobrado" : "Importe Pagado", "100"}});
    EXPECT_EQ(preguntado(c.lista, {"70"}), c.pierden + c.debe);

    {  // who sees neither prices nor orders reads no sums
      const QScopedValueRollback control(control_acceso, true);
      const QScopedValueRollback quien(usuario_actual, QString("EVA"));
      LeerPermisos();
      EXPECT_EQ(preguntado(c.lista, {"70"}), c.pierden + c.algo);
    }

    // Another card of the name: its documents find that, until both go at once.
    anadir(c.socios, {{"Código", "71"}, {"Nombre", "Corner House"}, {"CIF", "B1"}});
    EXPECT_TRUE(preguntado(c.lista, {"70"}).ends_with("would be left without address." + c.debe));
    TRegistro otra(c.socios, "Código", "71");
    TOperacion cambio({c.socios});
    otra.poner("Dirección", "Mill Lane 3");
    cambio.escribir(otra);
    cambio.confirmar();
    EXPECT_EQ(preguntado(c.lista, {"70"}), "");
    EXPECT_NE(preguntado(c.lista, {"70", "71"}), "");
    ApuntarPorParte(c.socios, "Código", "70");
    r_eliminar_valor_apuntado(c.socios, ok);
    EXPECT_EQ(preguntado(c.lista, {"71"}).substr(0, 8), c.pierden.substr(0, 8))
        << "those of the deleted card live by it";
  }
}

TEST_F(Socios, TheListThatFollowsANewRecordOpensItsCards)
{
  TFormClientesLista lista;
  usuario.Escribir("30");
  usuario.AlAbrir("FormClientes", [](TVentana& v) {
    v.ComoUsuario("EditNombre", "Second House");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormClientesLista", [&](TVentana&) {
    EXPECT_EQ(lista.ListView->IdSeleccionada(), "30");
    usuario.AlAbrir("FormClientes", [](TVentana& v) { EXPECT_EQ(v.Texto("EditNombre"), "Northfield School"); });
    lista.ListView->SeleccionarId("1");
    lista.EditarSeleccionado();
  });
  EXPECT_TRUE(lista.ficha_cliente.CrearPropuesto({}));
  EXPECT_EQ(usuario.ventanas(), QStringList({"FormClientes", "FormClientesLista", "FormClientes"}));
}

TEST_F(Socios, TheAddressesOfTheChosenRowsAreCopied)
{
  for (const auto& [codigo, correo] :
       {std::pair("1", "a@north.example"), {"2", "b@x.example, c@x.example"}, {"3", "no"}}) {
    TRegistro socio(rcl, "Código", codigo);
    socio.poner("e-mail", correo);
    TOperacion cambio({rcl});
    cambio.escribir(socio);
    cambio.confirmar();
  }
  TFormClientesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  const auto copiar = [&](const QString& cuales) {
    usuario.AlAbrir("FormExportarListViewConfigurar", [cuales](TVentana& v) {
      v.Marcar(cuales);
      v.ComoUsuario("ButtonCorreos");
    });
    lista.ButtonExportarClick();
    return QGuiApplication::clipboard()->text();
  };
  ConectarServiciosVentanas();
  EXPECT_EQ(copiar("RadioButtonTodos"), "a@north.example, b@x.example, c@x.example");
  lista.ListView->SeleccionarId("2");
  EXPECT_EQ(copiar("RadioButtonSeleccionados"), "b@x.example, c@x.example");
  EXPECT_EQ(usuario.mensajes().last(), St(1108));
  lista.ListView->SeleccionarId("3");
  EXPECT_EQ(copiar("RadioButtonSeleccionados"), "b@x.example, c@x.example") << "there are none: the clipboard stays";
}

TEST_F(Socios, ASupplierIsOfferedBeforeThereIsAPaperOfHis)
{
  TFormProveedores ficha;
  editar(ficha, "2", [](TVentana& v) { v.ComoUsuario("EditNombre", "Fine Papers"); });
  FormPrincipal->CargarListas();  // as the main window does whenever tables have changed
  EXPECT_TRUE(FormPrincipal->ListaProveedoresArticulos.contains("Fine Papers"));
}

TEST_F(Socios, AgentSeesHisOwnCustomersOnly)
{
  TFormClientesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  EXPECT_EQ(lista.ListView->Filas(), 4);
  usuario_es_agente = usuario_solo_sus_clientes = true;
  codigo_agente_usuario = "ANNA";
  lista.RellenarLista(ok);
  EXPECT_EQ(lista.ListView->Filas(), 2);
  lista.Buscar("Museum");
  EXPECT_EQ(lista.ListView->Filas(), 0);
}

TEST_F(Socios, EveryPageFitsASmallScreen)
{
  TFormClientes cliente_;
  TFormProveedores proveedor;
  for (TFicha* ficha : {static_cast<TFicha*>(&cliente_), static_cast<TFicha*>(&proveedor)})
    editar(*ficha, "1", [](TVentana& v) { FotografiarPaginas(v, "PageControl"); });
}

TEST_F(Socios, SizesSortByNumberAndEqualTownsByName)
{
  TFormClientesLista lista;
  for (const auto& [codigo, tamano] : {std::pair("1", "10-19"), std::pair("2", "5-9"), std::pair("3", "20000-")}) {
    tvalor v;
    bool ok;
    ApuntarPorParte(rcl, "Código", codigo);
    r_leer_valor_apuntado(rcl, v);
    r_evp_por_nombre(v, rcl, "Tamano", tamano);
    r_reemplazar_valor_apuntado(rcl, v, ok);
  }
  bool ok;
  lista.RellenarLista(ok);
  lista.ListView->Ordenar("Tamano", 1);
  EXPECT_EQ(lista.ListView->Texto(1, "Tamano"), "5-9");
  EXPECT_EQ(lista.ListView->Texto(3, "Tamano"), "20000-");
  lista.ListView->Ordenar("Población", 1);
  EXPECT_EQ(lista.ListView->Texto(0, "Nombre"), "Northfield School");
  EXPECT_EQ(lista.ListView->Texto(1, "Nombre"), "Old Mill Restaurant");
}
