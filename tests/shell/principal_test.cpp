#include <gtest/gtest.h>

#include <fcntl.h>
#include <unistd.h>

#include "admin/configuracion.h"
#include "admin/permisos.h"
#include "admin/servicios.h"
#include "invoicing/invoicing.h"
#include "printing/printing.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"
#include "shell/UnitPrincipal.h"
#include "shell/estado_empresa.h"
#include "support/entorno.h"
#include "support/mostrar.h"
#include "support/ventanas.h"
#include "tables/relacion.h"
#include "ui/estilo.h"

namespace
{

class principal : public testing::Test
{
protected:
  void SetUp() override
  {
    CarpetaPuestoNueva();
    usuario.Responder(true);  // the sample company
    ventana = std::make_unique<TFormPrincipal>();
    bool ok;
    ventana->FormShow(ok);
    ASSERT_TRUE(ok);
    ventana->resize(1280, 690);
    ventana->show();
    ventana->FormActivate();
  }
  void TearDown() override
  {
    EscribirVariableConfiguracion("CopiasSeguridad", "AUTOMATICA", "N");
    ventana->close();
  }
  static void orden(const QString& numero, const QString& estado, const QString& conjunto = {},
                    const QString& agente = {})
  {
    tvalor v;
    r_inicializar_valor_pasado(rot, v);
    r_evp_por_nombre(v, rot, "Nº OT", numero);
    r_evp_por_nombre(v, rot, "Estado", estado);
    r_evp_por_nombre(v, rot, "Conjunto nº", conjunto);
    r_evp_por_nombre(v, rot, "Codigo Agente", agente);
    bool ok;
    r_anadir_valor(rot, v, ok);
  }
  QString cifra(const QString& nombre) const { return ventana->findChild<QWidget*>(nombre)->accessibleName(); }

  TUsuario usuario;
  std::unique_ptr<TFormPrincipal> ventana;
};

}

TEST_F(principal, JobsAreCountedAndNotComponents)
{
  orden("1", "A");
  orden("2", "R", "7", "ANNA");
  orden("3", "R", "7", "ANNA");
  orden("4", "C");
  orden("99800011", "A");  // a working copy
  ventana->RellenarGrupoEstado();
  EXPECT_EQ(cifra("LabelEmitidas"), St(694) + ": 2");
  EXPECT_EQ(cifra("LabelTerminadas"), St(615) + ": 1");
  EXPECT_EQ(cifra("LabelSinFacturar"), St(696) + ": 3");

  const QScopedValueRollback restringido(usuario_solo_sus_clientes, true);
  const QScopedValueRollback codigo(codigo_agente_usuario, QString("ANNA"));
  ventana->RellenarGrupoEstado();
  EXPECT_EQ(cifra("LabelSinFacturar"), St(696) + ": 1") << "an agent counts what he sees in the lists";
}

TEST_F(principal, JobsAreCountedUpTo200)
{
  for (int i = 1; i <= 200; ++i) orden(QString::number(i), "C");
  ventana->RellenarGrupoEstado();
  EXPECT_EQ(cifra("LabelTerminadas"), St(615) + ": 200");
  orden("201", "C");
  ventana->RellenarGrupoEstado();
  EXPECT_EQ(cifra("LabelTerminadas"), St(615) + ": 200+");
}

TEST_F(principal, ReceiptsAreCountedAgainWhenTheyChange)
{
  const auto recibos_vistos = [this] { return cifra("LabelRecibosPendientes").section(u' ', -1); };
  const auto recibos = [&] {
    ventana->RellenarGrupoEstado();
    return recibos_vistos();
  };
  const QString antes = recibos();
  TOperacion alta({rrec});
  TRegistro recibo = TRegistro::nuevo(rrec);
  recibo.poner("Código Factura", "1-00000001");
  recibo.poner("Estado", "E");
  alta.anadir(recibo);
  alta.confirmar();
  EXPECT_EQ(recibos(), QString::number(antes.toInt() + 1));
  TOperacion cobro({rrec});
  recibo.poner("Estado", "C");
  cobro.escribir(recibo);
  cobro.confirmar();
  EXPECT_EQ(recibos(), antes);

  // In the list that opens by itself after a new invoice.
  TOperacion nueva({rfa});
  TRegistro factura = TRegistro::nuevo(rfa);
  factura.poner("Código", "1-00000001");
  nueva.anadir(factura);
  nueva.confirmar();
  usuario.AlAbrir("FormFacturasAlbaranesLista", [&](TVentana& v) {
    TOperacion devuelto({rrec});
    recibo.poner("Estado", "E");
    devuelto.escribir(recibo);
    devuelto.confirmar();
    v.ComoUsuario("ButtonCerrar");
  });
  DocumentoCreado(rfa, "1-00000001");
  QCoreApplication::processEvents();
  EXPECT_EQ(recibos_vistos(), QString::number(antes.toInt() + 1));
}

TEST_F(principal, AListClosesInPeaceWhileTheDataFolderIsAway)
{
  const QString carpeta = carpeta_puesto(), aparte = carpeta + ".away", rotulo = ventana->windowTitle();
  usuario.AlAbrir("FormClientesLista", [&](TVentana& v) {
    ASSERT_TRUE(QFile::rename(carpeta, aparte));
    v.ComoUsuario("ButtonCerrar");
    EXPECT_FALSE(v.isVisible());
  });
  const auto dichos = usuario.mensajes();
  EXPECT_NO_THROW(ventana->AbrirEnlace("LabelClientes"));
  ASSERT_TRUE(QFile::rename(aparte, carpeta));
  EXPECT_EQ(usuario.mensajes(), dichos);
  EXPECT_EQ(ventana->windowTitle(), rotulo);
}

// The file can be written but not read for a moment, as when a network drops.
TEST_F(principal, BillingThatCouldNotBeReadIsReadAgain)
{
  TOperacion alta({rfa});
  TRegistro factura = TRegistro::nuevo(rfa);
  for (const auto& [parte, texto] : {std::pair{"Código", "1-1"}, {"Estado", "L"}, {"Base Imponible", "100"}})
    factura.poner(parte, texto);
  factura.poner("Fecha Emisión", QDate::currentDate().toString("dd/MM/yyyy"));
  alta.anadir(factura);
  alta.confirmar();
  const double real = FacturacionUltimosMeses().last().importe;
  EXPECT_GE(real, 100);

  TOperacion cambio({rfa});
  factura.poner("Base Imponible", "150");
  cambio.escribir(factura);
  cambio.confirmar();
  const QByteArray datos = QFile::encodeName(RutaReal(r_fichero(rfa, ".vab")));
  std::vector<std::pair<int, int>> abiertos;
  for (const QFileInfo& fd : QDir("/proc/self/fd").entryInfoList(QDir::Files | QDir::System))
    if (fd.symLinkTarget() == QFile::decodeName(datos)) abiertos.push_back({fd.fileName().toInt(), 0});
  ASSERT_FALSE(abiertos.empty());
  const int ilegible = open(datos.constData(), O_WRONLY);
  for (auto& [fd, copia] : abiertos) {
    copia = dup(fd);
    dup2(ilegible, fd);
  }
  FacturacionUltimosMeses();
  for (const auto& [fd, copia] : abiertos) {
    dup2(copia, fd);
    close(copia);
  }
  close(ilegible);
  EXPECT_EQ(FacturacionUltimosMeses().last().importe, real + 50);
}

TEST_F(principal, CustomersOfOtherWorkstationsAreOffered)
{
  tvalor v;
  r_inicializar_valor_pasado(rcl, v);
  r_evp_por_nombre(v, rcl, "Código", "98765");
  r_evp_por_nombre(v, rcl, "Nombre", "New Bakery");
  bool ok;
  r_anadir_valor(rcl, v, ok);
  usuario.AlAbrir("FormConfiguracion", [](TVentana& f) { f.ComoUsuario("ButtonCancelar"); });
  ventana->findChild<QAbstractButton*>("LabelOpciones")->click();
  EXPECT_TRUE(ventana->ListaNombresClientes.contains("New Bakery"));
}

TEST_F(principal, RecentWorkIsShownAndLinksOpenWindows)
{
  UltimosElementosAnadir("Quote 12 Harbour View Hotel", "12/1");
  usuario.AlAbrir("FormConfiguracion", [](TVentana& v) { v.ComoUsuario("ButtonCancelar"); });
  ventana->findChild<QAbstractButton*>("LabelOpciones")->click();
  EXPECT_TRUE(usuario.ventanas().contains("FormConfiguracion"));
  auto* recientes = ventana->findChild<QListWidget*>("ListViewUltimos");
  ASSERT_EQ(recientes->count(), 2);
  EXPECT_EQ(recientes->item(0)->text(), "Today");
  Fotografiar(*ventana, "principal");
}

// The administrator has looked at quotes; then somebody logs in who may not see prices, nor read purchase orders.
TEST_F(principal, AnotherUserDoesNotSeeWhatTheLastOneWasShown)
{
  const auto anadir = [](trelacion r, const QMap<QString, QString>& partes) {
    tvalor v;
    r_inicializar_valor_pasado(r, v);
    for (const auto& [parte, texto] : partes.asKeyValueRange()) r_evp_por_nombre(v, r, parte, texto);
    bool ok;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  };
  anadir(rpr1, {{"Número", "7"}, {"Variante", "1"}, {"Estado", "E"}, {"TOTAL", "300"}, {"TOTAL NETO", "377,99"}});
  anadir(rper, {{"Código", "QUOTES"}, {"Permisos 6", "SNNNNN"}});
  anadir(rus, {{"Nombre", "EVA"}, {"Perfil", "QUOTES"}});
  UltimosElementosAnadir("Order 1: Papeles del Turia - 999,46 EUR", "1");
  UltimosElementosAnadir("Quote 7: Leaflet", "7");
  QString textos;
  const auto leer = [&](TVentana& v) {
    TLista& lista = *static_cast<TVentanaLista&>(v).ListView;
    ASSERT_EQ(lista.Filas(), 1);
    textos.clear();
    for (const TColumna& columna : lista.Columnas()) textos += lista.Texto(0, columna.id) + '|';
    if (v.Control("LabelTotales")->isVisible()) textos += v.Texto("LabelTotales");
  };
  usuario.AlAbrir("FormPresupuestosLista", leer);
  AbrirPresupuestosLista();
  EXPECT_TRUE(textos.contains("377,99")) << textos.toStdString();

  const QScopedValueRollback control(control_acceso, true);
  const QScopedValueRollback quien(usuario_actual, QString("EVA"));
  LeerPermisos();
  usuario.AlAbrir("FormPresupuestosLista", leer);
  AbrirPresupuestosLista();
  EXPECT_TRUE(textos.contains("|-|")) << textos.toStdString();
  EXPECT_FALSE(textos.contains("377,99")) << textos.toStdString();
  ventana->ActualizarListaUltimos();
  const auto* recientes = ventana->findChild<QListWidget*>("ListViewUltimos");
  ASSERT_EQ(recientes->count(), 2);
  EXPECT_EQ(recientes->item(1)->text(), "Quote 7: Leaflet");
}

// Who is refused at one door does not get in by another.
TEST_F(principal, ARightThatIsMissingIsMissingEverywhere)
{
  const QScopedValueRollback control(control_acceso, true);
  const QScopedValueRollback quien(usuario_actual, QString("EVA"));
  orden("1", "R");
  const auto con_derechos = [](const QMap<QString, QString>& permisos) {
    for (const trelacion r : {rper, rus}) {
      tvalor v;
      r_inicializar_valor_pasado(r, v);
      for (const auto& [parte, texto] : permisos.asKeyValueRange())
        if (r == rper) r_evp_por_nombre(v, r, parte, texto);
      r_evp_por_nombre(v, r, r == rper ? "Código" : "Nombre", "EVA");
      if (r == rus) r_evp_por_nombre(v, r, "Perfil", "EVA");
      bool ok;
      r_rewrite(r);
      r_anadir_valor(r, v, ok);
      ASSERT_TRUE(ok);
    }
    LeerPermisos();
  };

  con_derechos({{"Permisos 7", "SNNNNN"}, {"Permisos 11", "SNNNNN"}, {"Permisos 6", "NNNSNN"}});
  usuario.AlAbrir("FormOrdenesTrabajoLista", [](TVentana& v) {
    static_cast<TVentanaLista&>(v).ListView->Seleccionar(0);
    v.ComoUsuario("ButtonCompletar");
  });
  AbrirOrdenesTrabajoLista();
  EXPECT_EQ(usuario.mensajes().last(), St(10217));
  EXPECT_EQ(TRegistro(rot, "Nº OT", "1").texto("Estado"), "R");

  usuario.AlAbrir("FormPagosLista", [](TVentana& v) { v.ComoUsuario("LabelCobrosPagos"); });
  AbrirPagosLista();
  EXPECT_EQ(usuario.mensajes().last(), St(10216)) << "receipts";

  const auto abiertas = usuario.ventanas();
  CrearPresupuesto();
  EXPECT_EQ(usuario.mensajes().last(), St(10216)) << "the new quote would not open";
  EXPECT_EQ(usuario.ventanas(), abiertas);

  // The first print changes a document, and with it the stock.
  con_derechos(
      {{"Permisos 2", "SNNNNN"}, {"Permisos 6", "SSNNNN"}, {"Permisos 7", "SNNNNN"}, {"Permisos 10", "SNNNNN"}});
  const auto emitido = [](trelacion r, const char* clave) {
    TOperacion alta({r});
    TRegistro nuevo = TRegistro::nuevo(r);
    nuevo.poner(clave, "9");
    nuevo.poner("Estado", r == rot ? "A" : "E");
    if (r == rpr1) nuevo.poner("Variante", "1");
    alta.anadir(nuevo);
    alta.confirmar();
  };
  emitido(rot, "Nº OT");
  emitido(rpr1, "Número");
  emitido(rfa, "Código");
  const auto imprimir = [](TVentana& v) { v.ComoUsuario("ButtonImprimir"); };
  const std::tuple<const char*, std::function<void()>, trelacion, const char*> impresos[] = {
      {"FormImprimirOrdenTrabajo", [] { ImprimirOrdenTrabajo("9"); }, rot, "Nº OT"},
      {"FormImprimirPresupuesto", [] { ImprimirOferta({"9/1"}); }, rpr1, "Número"},
      {"FormImprimirFacturaAlbaran", [] { ImprimirDocumentoConDialogo(rfa, "9"); }, rfa, "Código"}};
  for (const auto& [ventana_impresion, abrir, r, clave] : impresos) {
    SCOPED_TRACE(ventana_impresion);
    const auto antes = usuario.mensajes().size();
    usuario.AlAbrir(ventana_impresion, imprimir);
    abrir();
    EXPECT_EQ(usuario.mensajes().mid(antes), QStringList{St(10217)});
    EXPECT_EQ(TRegistro(r, clave, "9").texto("Estado"), r == rot ? "A" : "E");
  }

  usuario.AlAbrir("FormPapelesLista", [](TVentana& v) {
    v.ComoUsuario("CheckBoxIncluirOtrosArticulos");
    EXPECT_FALSE(v.Marcado("CheckBoxIncluirOtrosArticulos"));
  });
  AbrirPapelesLista();
  EXPECT_EQ(usuario.mensajes().last(), St(10216)) << "other items";
}
