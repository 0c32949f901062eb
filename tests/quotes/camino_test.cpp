// The whole road of a quote: asked for, priced, changed, kept, and found again by another session.
#include "admin/admin.h"
#include "estimation/pru.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/list/UnitPresupuestosLista.h"
#include "quotes/quotes.h"
#include "support/tablas.h"
#include "support/ventanas.h"

TEST(Camino, FromTheWizardToTheListOfAnotherSession)
{
  CargarTablas();
  bool ok;
  // Order matters: configuration and lists are read from the tables loaded just before, and the
  // services and the list are connected before any job is made.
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
    // Shown explicitly so that the isVisible() checks below can tell whether ButtonAceptar closed
    // the sheet.
    v.show();
    const double antes = textoan(v.Texto("EditImporteTotal"));
    v.ComoUsuario("ComboBoxGramaje1", "300");
    // A new weight must change the price and itself survive the recalculation.
    EXPECT_TRUE(hoja.Recalcular());
    EXPECT_NE(textoan(v.Texto("EditImporteTotal")), antes);
    EXPECT_EQ(v.Texto("ComboBoxGramaje1"), "300");
    usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) { Fotografiar(o, "camino_operaciones"); });
    v.ComoUsuario("ButtonAceptar");  // first shows the operations of a new job
    EXPECT_TRUE(v.isVisible());
    // Entered after the operations have been shown, so the second ButtonAceptar has to store the
    // typed price and not the calculated one.
    v.ComoUsuario("EditImporteTotal", "500");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_FALSE(v.isVisible());
    total = v.Texto("EditImporteTotal");
  });
  usuario.AlAbrir("FormPresupuestosLista", [](TVentana& v) {
    EXPECT_EQ(static_cast<TFormPresupuestosLista&>(v).ListView->IdSeleccionada(), "1");
  });
  CrearPresupuesto();
  // The list opens through the event queue, so without this call it would not yet be the last
  // window.
  QCoreApplication::processEvents();  // the list follows the sheet
  EXPECT_EQ(usuario.ventanas().last(), "FormPresupuestosLista");
  EXPECT_EQ(usuario.mensajes(), QStringList());

  // Empties what this session holds in memory and loads the relations again by name. Whatever the
  // second half finds must therefore have been stored, not just remembered.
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
  // Replaces the handler of the first half: this time the single row is selected and opened, and
  // the sheet must show the typed 500 as "500,00" and the weight 300.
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
  // Proves that the sheet really opened; otherwise the checks in its handler would have been
  // skipped unnoticed.
  EXPECT_EQ(usuario.ventanas().last(), "FormPresupuestos");
  delete std::exchange(FormPresupuestos, nullptr);
  delete std::exchange(FormPresupuestosLista, nullptr);
  r_vaciar_tabla_relaciones();
}

// Every usual kind of job: asked for, scaled, changed, kept, opened again and copied.
namespace
{
// Answers are looked up by page, so a case lists only the pages where it departs from the
// proposals. The press is compared by how its code begins: "OFF" accepts "OFF52-4".
struct TCaso {
  const char* nombre;
  QHash<QString, QList<std::pair<QString, QString>>> respuestas;  // by page; an empty text: a button
  const char* maquina;                                            // that fits
};
// Common beginning of the page names. Cutting it off turns
// "FormAsistenteNuevoPresupuestoTalonario" into "Talonario", the key used in the answers.
const QString P = QStringLiteral("FormAsistenteNuevoPresupuesto");

void contestar(TVentana& v, const TCaso& caso)
{
  // The limit of 30 steps keeps a refused answer from looping forever; the check after the loop
  // then names the page where the wizard got stuck. A page without answers is simply passed.
  for (int i = 0; i < 30 && v.isVisible(); ++i) {
    auto& pagina = *static_cast<TVentana*>(v.findChild<QStackedWidget*>()->currentWidget());
    const QString esta = pagina.objectName();
    for (const auto& [control, texto] : caso.respuestas.value(esta.mid(P.size())))
      texto.isEmpty() ? pagina.ComoUsuario(control) : pagina.ComoUsuario(control, texto);
    v.ComoUsuario(esta == P + "6" ? "ButtonFinalizar" : "ButtonSiguiente");
  }
  EXPECT_FALSE(v.isVisible()) << v.findChild<QStackedWidget*>()->currentWidget()->objectName().toStdString();
}
}

TEST(Camino, EveryUsualJobKeepsWhatWasTyped)
{
  const TCaso casos[] = {
      {"leaflet", {{"2", {{"ComboBoxFormatoAcabado", "A5"}}}}, "DIG"},
      {"brochure",
       {{"1", {{"RadioButtonPaginado", ""}}},
        {"ComponentePaginado", {{"ComboBoxNumeroPaginas", "32"}}},
        {"PreguntarMasComponentes", {{"RadioButtonNoMasComponentes", ""}}},
        {"6", {{"ComboBoxProducto", "BROCHURE"}}}},
       "OFF"},
      {"pad", {{"1", {{"RadioButtonTalonario", ""}}}, {"Talonario", {{"RadioButtonNoCopiativo", ""}}}}, "OFF"},
      {"poster",
       {{"1", {{"RadioButtonPlotter", ""}}},
        {"2", {{"ComboBoxFormatoAcabado", "70x100"}}},
        {"4", {{"ComboBoxTipoSoporte", "Photo paper"}}},
        {"6", {{"ComboBoxTirada", "30"}}}},
       "PLOT"},
      {"sign",
       {{"1", {{"RadioButtonImpresoGeneral", ""}}},
        {"2", {{"ComboBoxFormatoAcabado", "50x70"}}},
        {"3", {{"ComboBoxTintas", "4+0"}}},
        {"4", {{"ComboBoxTipoSoporte", "Foam board"}}},
        {"6", {{"ComboBoxTirada", "30"}, {"ComboBoxProducto", "SIGN"}}}},
       "SCREEN"},
  };
  CargarTablas();
  bool ok;
  a_leer_configuracion(ok);
  FormPrincipal->CargarListas();
  ConectarServiciosVentanas();
  IniciarPresupuestosLista();
  TUsuario usuario;
  // The jobs pile up in the same tables from one case to the next, so counts are compared with the
  // value just before and not with fixed numbers.
  for (const TCaso& caso : casos) {
    SCOPED_TRACE(caso.nombre);
    QString precio, escalado;
    usuario.AlAbrir("FormAsistenteNuevoPresupuestoFondo", [&](TVentana& v) { contestar(v, caso); });
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
      auto& h = static_cast<TFormPresupuestos&>(v);
      Fotografiar(v, QString("job_") + caso.nombre);
      v.show();
      precio = v.Texto("EditImporteTotal");
      const int copias = int(v.Numero("ComboBoxNumeroEjemplares"));
      EXPECT_GT(textoan(precio), 20);
      EXPECT_TRUE(h.trabajo.Parte(1, "Impr.").startsWith(caso.maquina)) << h.trabajo.Parte(1, "Impr.").toStdString();
      usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& e) {
        e.ComoUsuario("EditCantidad2", QString::number(copias * 10));
        e.ComoUsuario("ButtonCalcular");
        Fotografiar(e, QString("scaling_") + caso.nombre);
        e.show();
        EXPECT_GT(e.Numero("EditImporte2"), textoan(precio));
        // Ten times the copies must cost more, but not more than ten times the price; the extra
        // 0.01 leaves room for rounding.
        EXPECT_LT(e.Numero("EditImporte2"), textoan(precio) * 10.01);
        e.ComoUsuario("ButtonCerrar");
      });
      v.ComoUsuario("LinkLabelVariasCantidades");
      // Looking at other quantities must not touch the job on the sheet.
      EXPECT_EQ(v.Texto("EditImporteTotal"), precio);
      v.ComoUsuario("ComboBoxNumeroEjemplares", QString::number(copias * 2));
      EXPECT_TRUE(h.Recalcular());
      EXPECT_GT(textoan(v.Texto("EditImporteTotal")), textoan(precio));
      v.ComoUsuario("ComboBoxNumeroEjemplares", QString::number(copias));
      EXPECT_TRUE(h.Recalcular());
      // Doubling the copies and going back must give exactly the same price, so recalculating
      // leaves no trace.
      EXPECT_EQ(v.Texto("EditImporteTotal"), precio);
      // A point for thousands and a comma for decimals: the text means 1777.5.
      v.ComoUsuario("EditImporteTotal", "1.777,5");
      usuario.AlAbrir("FormPresupuestoOperaciones", [](TVentana& o) { o.ComoUsuario("Button1"); });
      v.ComoUsuario("ButtonAceptar");
      if (v.isVisible()) v.ComoUsuario("ButtonAceptar");
      EXPECT_FALSE(v.isVisible());
      precio = "1777,50";
    });
    CrearPresupuesto();
    QCoreApplication::processEvents();
    EXPECT_EQ(usuario.mensajes(), QStringList());
    QString copia;
    const int antes = r_cardinal(rpr1);
    ASSERT_TRUE(a_crear_copia_presupuesto_apuntado_conjunto(rpr1, rpr2, copia));
    EXPECT_GT(r_cardinal(rpr1), antes);
    // Points rpr1 at the copy, which is what EditarPresupuestoApuntado opens; otherwise the
    // original could be checked instead.
    ASSERT_TRUE(ApuntarTrabajo(rpr1, copia));
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
      EXPECT_EQ(textoan(v.Texto("EditImporteTotal")), 1777.5);
      // A typed price must outlast both the copying and a recalculation.
      EXPECT_TRUE(static_cast<TFormPresupuestos&>(v).Recalcular());
      EXPECT_EQ(textoan(v.Texto("EditImporteTotal")), 1777.5);
    });
    EditarPresupuestoApuntado();
  }
  // The forms are shared by all cases, so they are deleted once after the loop, and before the
  // tables are emptied.
  delete std::exchange(FormPresupuestos, nullptr);
  delete std::exchange(FormPresupuestosLista, nullptr);
  r_vaciar_tabla_relaciones();
}
