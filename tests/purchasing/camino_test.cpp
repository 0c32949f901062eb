// The whole road of a paper: ordered, received in part, counted, used by a job, and then counted in another unit. In a
// metric company and in one with pounds and inches, by its windows.
#include "admin/empresa_prueba.h"
#include "estimation/pru.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "quotes/wizard/asistente.h"
#include "tables/relacion.h"
#include "ui/ventana_lista.h"

namespace
{
class CaminoPapel : public empresa, public testing::WithParamInterface<bool>
{
protected:
  void SetUp() override
  {
    empresa::SetUp();
    medidas_usa = medidas_pulgadas = GetParam();
    if (GetParam()) separador_decimal = ".", separador_millares = ",";
    bool ok;
    CargarEmpresaEjemplo(true, ok);
    ASSERT_TRUE(ok);
    FormPrincipal->CargarListas();
  }
  void TearDown() override
  {
    medidas_usa = medidas_pulgadas = false;
    separador_decimal = ",", separador_millares = ".";
    empresa::TearDown();
  }
  static void en_lista(TUsuario& usuario, const char* nombre, void (*abrir)(), const QString& clave, const char* boton)
  {
    usuario.AlAbrir(nombre, [=](TVentana& v) {
      EXPECT_TRUE(dynamic_cast<TVentanaLista&>(v).ListView->SeleccionarId(clave)) << nombre;
      v.ComoUsuario(boton);
    });
    abrir();
  }
  // Types into the window that the button of the list opens.
  void escribir(const char* boton, const char* ventana, const QList<std::pair<const char*, const char*>>& cajas)
  {
    usuario.AlAbrir(ventana, [=](TVentana& v) {
      for (const auto& [caja, texto] : cajas) v.ComoUsuario(caja, texto);
      v.ComoUsuario("ButtonAceptar");
    });
    en_lista(usuario, "FormPapelesLista", AbrirPapelesLista, PAPEL, boton);
  }
  bool contar_en(const char* unidad)
  {
    escribir("ButtonEditar", "FormPapeles", {{"ComboBoxUnidad", unidad}});
    return papel("Unidad Medida") == a_texto_interfaz_a_texto_unidad_medida(unidad);
  }
  static QString papel(const char* cual) { return parte(rar, "Código", PAPEL, cual); }
  static double mostrado(const char* cual) { return textoan(UnidadesAInterfaz(papel(cual), papel("Unidad Medida"))); }
  static QString lanzar_trabajo()
  {
    TRespuestasAsistente r;
    r.trabajo = TTrabajoNuevo::Paginado;
    r.ejemplares = 1000;
    r.cliente = "Town Museum", r.codigo_cliente = "4";
    r.componentes = {{"Inside", 16, "", "14.8x21", "4+4", "", "OFF52-4", "Coated matt", "115", "", {}}};
    QString ot;
    QStringList sin_reservar;
    EXPECT_TRUE(CrearPresupuestoDesdeAsistente(r) && ApuntarTrabajo(rpr1, "1"));
    EXPECT_EQ(a_crear_ot_desde_presupuesto_apuntado(ot), TOrdenCreada::SI);
    EXPECT_EQ(LanzarOT(ot, sin_reservar), TResultadoOT::HECHO);
    return ot;
  }
  static inline const QString PAPEL = "MAT115-70";
};
}

TEST_P(CaminoPapel, OrderedReceivedCountedUsedAndThenInAnotherUnit)
{
  ASSERT_TRUE(contar_en(GetParam() ? "Pound" : "Kg")) << "they count alike";
  escribir("ButtonEditar", "FormPapeles", {{"ComboBoxStockMinimo", "2000"}});
  usuario.Escribir("1");
  usuario.AlAbrir("FormFacturasAlbaranesConcepto", [](TVentana& v) {
    v.ComoUsuario("EditCantidad", "1250");
    v.ComoUsuario("ButtonAceptar");
  });
  usuario.AlAbrir("FormPedidos", [](TVentana& v) {
    v.Control<TLista>("ListViewLineas")->Seleccionar(0);
    v.ComoUsuario("ButtonEditarConcepto");
    v.ComoUsuario("ComboBoxEstado", "Listed");
    v.ComoUsuario("ButtonAceptar");
  });
  en_lista(usuario, "FormPapelesLista", AbrirPapelesLista, PAPEL, "ButtonPedido");
  escribir("ButtonEntrada", "FormPapelesEntradaStock", {{"EditCantidad", "500"}, {"EditDocumento", "00001"}});
  EXPECT_EQ(mostrado("Stock Pedido"), 750);
  escribir("ButtonRegularizar", "FormPapelesRegularizarStock", {{"EditStock", "900.5"}});
  EXPECT_EQ(mostrado("Stock"), 900.5);
  const QString ot = lanzar_trabajo();
  const double usa = mostrado("Stock Reservado");
  EXPECT_GT(usa, 40);

  EXPECT_FALSE(contar_en("Sheet"));
  EXPECT_TRUE(usuario.mensajes().last().contains(GetParam() ? "900.5 Pounds are in stock" : "900,5 Kgs are in stock"))
      << usuario.mensajes().last().toStdString();
  ASSERT_EQ(CompletarOT(ot), TResultadoOT::HECHO);
  usuario.Responder(true), usuario.Responder(true);
  en_lista(usuario, "FormPedidosLista", AbrirPedidosLista, "1", "ButtonCompletado");
  EXPECT_NEAR(mostrado("Stock"), 900.5 - usa + 750, 0.02);
  EXPECT_EQ(papel("Stock Pedido") + papel("Stock Reservado"), "");
  EXPECT_FALSE(contar_en("Sheet"));
  escribir("ButtonRegularizar", "FormPapelesRegularizarStock", {{"EditStock", "0"}});
  EXPECT_TRUE(contar_en("Sheet")) << usuario.mensajes().last().toStdString();
}

INSTANTIATE_TEST_SUITE_P(Medidas, CaminoPapel, testing::Bool());
