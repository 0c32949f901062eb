// The whole road of a quote: asked for, priced, changed, kept, and found again by another session.
#include "admin/admin.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"
#include "support/tablas.h"
#include "support/ventanas.h"

TEST(Camino, FromTheWizardToTheListOfAnotherSession)
{
  CargarTablas();
  bool ok;
  a_leer_configuracion(ok);
  FormPrincipal->CargarListas();
  ConectarServiciosVentanas();
  IniciarPresupuestosLista();
  TUsuario usuario;
  QString total;

  usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [](TVentana& v) {
    for (int pagina = 1; pagina < 6; ++pagina) v.ComoUsuario("ButtonSiguiente");
    v.ComoUsuario("ButtonFinalizar");
  });
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
    auto& hoja = static_cast<TFormPresupuestos&>(v);
    Fotografiar(v, "camino_hoja");
    v.show();
    const double antes = textoan(v.Texto("EditImporteTotal"));
    v.ComoUsuario("ComboBoxGramaje1", "300");
    EXPECT_TRUE(hoja.Recalcular());
    EXPECT_NE(textoan(v.Texto("EditImporteTotal")), antes);
    EXPECT_EQ(v.Texto("ComboBoxGramaje1"), "300");
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) { Fotografiar(o, "camino_operaciones"); });
    v.ComoUsuario("ButtonAceptar");  // first shows the operations of a new job
    EXPECT_TRUE(v.isVisible());
    v.ComoUsuario("EditImporteTotal", "500");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_FALSE(v.isVisible());
    total = v.Texto("EditImporteTotal");
  });
  usuario.AlAbrir("FormPresupuestosLista", [](TVentana& v) {
    EXPECT_EQ(static_cast<TFormPresupuestosLista&>(v).ListView->IdSeleccionada(), "1");
  });
  CrearPresupuesto();
  QCoreApplication::processEvents();  // the list follows the sheet
  EXPECT_EQ(usuario.ventanas().last(), "FormPresupuestosLista");
  EXPECT_EQ(usuario.mensajes(), QStringList());

  r_vaciar_tabla_relaciones();
  for (const auto& [nombre, relacion] : {std::pair{"pr1", &rpr1},
                                         {"pr2", &rpr2},
                                         {"op", &rop},
                                         {"ar", &rar},
                                         {"cl", &rcl},
                                         {"cf", &rcf},
                                         {"ag", &rag}}) {
    r_cargar(*relacion, nombre, ok);
    ASSERT_TRUE(ok) << nombre;
  }
  usuario.AlAbrir("FormPresupuestosLista", [&](TVentana& v) {
    auto& lista = static_cast<TFormPresupuestosLista&>(v);
    Fotografiar(v, "camino_lista");
    v.show();
    ASSERT_EQ(lista.ListView->Filas(), 1);
    lista.ListView->Seleccionar(0);
    usuario.AlAbrir("FormPresupuestos", [](TVentana& h) {
      EXPECT_EQ(h.Texto("EditImporteTotal"), "500,00");
      EXPECT_EQ(h.Texto("ComboBoxGramaje1"), "300");
    });
    lista.EditarSeleccionado();
  });
  AbrirPresupuestosLista();
  EXPECT_EQ(usuario.ventanas().last(), "FormPresupuestos");
  delete std::exchange(FormPresupuestos, nullptr);
  delete std::exchange(FormPresupuestosLista, nullptr);
  r_vaciar_tabla_relaciones();
}
