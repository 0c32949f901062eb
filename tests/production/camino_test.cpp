// The whole road of a work order through the shop: each time it costs what is left of its plan, and what its reports
// tell beyond that. On a new installation with the sample company.
#include "admin/empresa_prueba.h"
#include "estimation/pru.h"
#include "invoicing/creacion.h"
#include "production/captura.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "quotes/wizard/asistente.h"
#include "reports/management/informe_texto.h"
#include "reports/management/informes_gestion.h"
#include "ui/lista.h"

namespace
{
constexpr double OFF102 = 130, OFF52 = 75;  // an hour

class CaminoTaller : public empresa
{
protected:
  void SetUp() override
  {
    empresa::SetUp();
    bool ok;
    CargarEmpresaEjemplo(true, ok);
    ASSERT_TRUE(ok);
    FormPrincipal->CargarListas();
    TRespuestasAsistente r;
    r.es_ot = true;
    r.trabajo = TTrabajoNuevo::Paginado;
    r.ejemplares = 1000;
    r.cliente = "Town Museum", r.codigo_cliente = "4";
    r.componentes = {{"Cover", 4, "", "29.7x21", "4+4", "", "OFF52-4", "Coated matt", "300", "", {}},
                     {"Inside", 32, "", "29.7x21", "4+4", "", "OFF102-4", "Coated matt", "115", "", {}}};
    ASSERT_TRUE(CrearPresupuestoDesdeAsistente(r));
    QStringList sin_reservar;
    ASSERT_EQ(LanzarOT("1", sin_reservar), TResultadoOT::HECHO);
  }

  static tparte_produccion abrir_parte(const QString& operacion, const QString& componente)
  {
    tparte_produccion p{.ot = "1",
                        .operacion = operacion,
                        .componente = componente,
                        .fase = tparte_produccion::PRODUCCION,
                        .inicio = QDateTime::currentDateTime().addSecs(-11 * 3600)};
    EXPECT_EQ(AbrirParte(p), TResultadoParte::HECHO);
    return p;
  }
  static void cerrar_parte(const tparte_produccion& leido, int horas)
  {
    tparte_produccion p = leido;
    p.fin = p.inicio.addSecs(horas * 3600);
    EXPECT_EQ(CerrarParte(leido, p), TResultadoParte::HECHO);
  }
  void en_la_hoja(const QString& ot, const char* control, const QString& texto = {})
  {
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
      texto.isEmpty() ? v.ComoUsuario(control) : v.ComoUsuario(control, texto);
      v.ComoUsuario("ButtonAceptar");
      EXPECT_FALSE(v.isVisible()) << usuario.mensajes().join('|').toStdString();
    });
    ASSERT_TRUE(ApuntarTrabajo(rot, ot));
    EditarOTApuntada();
  }
  // Of the whole job, on its records and in the general report.
  static void cuesta(double coste, const char* cuando)
  {
    double total = 0, neto = 0;
    for (const TRegistro& c : ComponentesTrabajo(TRegistro(rot, "Nº OT", "2"))) {
      total += c.numero("TOTAL");
      neto += c.numero("TOTAL NETO");
    }
    EXPECT_NEAR(total, coste, 0.005) << cuando;
    a_generar_informe_resultados("results", {}, false);
    bool ok;
    const QStringList suma = LeerLineas("results.1", ok).filter("TOTAL").value(0).simplified().split(u' ');
    EXPECT_EQ(suma.value(2), ImporteInforme(neto - coste)) << cuando;
  }
};
}

TEST_F(CaminoTaller, EachHourCountsOnceWhateverBecomesOfTheJob)
{
  cuesta(219.74 + 834.35, "as planned");
  cerrar_parte(abrir_parte("OFF102-4", "Inside"), 5);
  cerrar_parte(abrir_parte("OFF52-4", {}), 10);
  en_la_hoja("1", "ComboBoxMaquina2", "OFF52-4");
  cuesta(219.74 + 1342.64, "on the other press");
  const tparte_produccion tardio = abrir_parte("OFF52-4", "Inside");
  usuario.Responder(true);
  en_la_hoja("1", "LabelBorrarComponente");
  cuesta(1342.64, "without its cover");

  TNuevoDocumento n;
  n.documento.clase = TClaseDocumento::ALBARAN;
  n.documento.codigo_socio = "4", n.documento.socio = "Town Museum";
  n.empresa = "1";
  n.pendientes = PendientesDe({"4", "Town Museum"}, TClaseDocumento::ALBARAN, true, false);
  EXPECT_EQ(CrearDocumento(n).codigo, "1-00000001");
  const double retirado = 5 * OFF102 + 10 * OFF52;
  cuesta(1342.64 + retirado, "delivered while the printer works");
  cerrar_parte(tardio, 4);  // of its window, which knew the job with its cover
  cuesta(1342.64 + retirado + 4 * OFF52 - 591, "and when he has finished");

  en_la_hoja("2", "ComboBoxEstado", St(610));
  cuesta(1342.64, "set back");
  usuario.AlAbrir("FormRecogidaDatos", [](TVentana& v) {
    const QDateTime fin = LeerParte(TRegistro(rpt, "ID", "1")).inicio.addSecs(4 * 3600);
    v.ComoUsuario("DateTimePickerFechaFinal", fin.toString("d/M/yyyy"));
    v.ComoUsuario("EditFinal", fin.toString("HH:mm"));
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_TRUE(EditarParte("1", true));
  EXPECT_EQ(CompletarOT("2"), TResultadoOT::HECHO);
  cuesta(1342.64 + retirado - OFF102 + 4 * OFF52 - 591, "corrected by an hour and completed again");
}

TEST_F(CaminoTaller, ARenamedComponentKeepsItsReports)
{
  cerrar_parte(abrir_parte("OFF102-4", "Inside"), 5);
  const auto desviacion = [] { return TRegistro(rot, "Nº OT", "1").texto("Importe Desviacion Efectiva"); };
  en_la_hoja("1", "ButtonRecalcular");
  const QString antes = desviacion();
  usuario.Escribir("Body");
  usuario.AlAbrir("FormPresupuestos", [](TVentana& v) {
    v.Control<QTabWidget>("PageControlImpresion")->setCurrentIndex(1);
    v.ComoUsuario("LabelRenombrarComponente");
    v.ComoUsuario("ButtonAceptar");
  });
  EditarOTApuntada();
  EXPECT_EQ(TRegistro(rpt, "ID", "1").texto("Componente"), "Body");
  EXPECT_EQ(desviacion(), antes);
}

TEST_F(CaminoTaller, TheSheetShowsReportsThatWereTypedBesideIt)
{
  const tparte_produccion parte = abrir_parte("OFF102-4", "Inside");
  usuario.AlAbrir("FormPartesCursoLista", [&](TVentana&) { cerrar_parte(parte, 5); });
  usuario.AlAbrir("FormPresupuestos", [](TVentana& v) {
    const auto* lista = v.Control<TLista>("ListViewDesviaciones");
    const int antes = lista->Filas();
    v.ComoUsuario("LabelPartes");
    EXPECT_GT(lista->Filas(), antes) << "the actual cost";
  });
  ASSERT_TRUE(ApuntarTrabajo(rot, "1"));
  EditarOTApuntada();
}
