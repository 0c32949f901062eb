/*
 * Builds the windows from which the management reports on production and on quotes are opened.
 * Each report is a button with a function that receives the window's one TFormInformesConfigurar,
 * puts its question and, unless the user gives up, passes the resulting filter to the generator
 * inside MostrarInforme. The filter is read from the controls of that dialog, so Preguntar has to
 * come before Filtro, Agrupar and PorImporte.
 */
#include "reports/management/UnitInformes.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "reports/reports.h"
#include "tables/relacion.h"

using namespace ui;

TFormInformes::TFormInformes(const QString& nombre, const QString& rotulo, int area, const QString& nota,
                             const QList<TInforme>& informes)
    : TVentana(nombre, rotulo)
{
  Columna contenido{Titulo("LabelTitulo", rotulo)};
  // The button's function takes a copy of the report, because it runs long after this loop and the
  // caller's list may be gone by then.
  for (const TInforme& informe : informes)
    contenido.Anadir(Grupo("", "",
                           Columna{Enlace(informe.boton, informe.rotulo, "analizar",
                                          [this, informe, area] {
                                            // Rights are looked up when the button is pressed:
                                            // reading for every report, prices only for those that
                                            // show amounts. Without them no question is put.
                                            if (!TienePermiso(area, derecho::LEER)) return;
                                            if (informe.con_importes && !TienePermiso(area, derecho::PRECIOS))
                                              return h_mensaje_key(St(10217));
                                            informe.abrir(m_configurar);
                                          }),
                                   Parrafo("", informe.explicacion)}));
  contenido.Anadir(Parrafo("LabelNota", nota));
  Componer(contenido, {Boton("ButtonCancelar", "Close", [this] { reject(); })});
}

namespace
{
// What there is to choose from; of work orders, frequent values (in a hundred) are repeated on top. An agent finds the
// values of his own customers' jobs only.
QStringList valores(trelacion r, const QString& parte)
{
  const double frecuentes = r == rot ? 1 : 0;
  // Users who may see all customers take the ready list of values; the records are gone through
  // one by one only for the others.
  if (!usuario_solo_sus_clientes) return ListaValoresParte(r, parte, true, frecuentes, true, false);
  QStringList lista;
  const int buscada = indice_parte_relacion_por_nombre(r, parte);
  Recorrer(r, [&](const tvalor& v) {
    // Records outside the user's own customers are passed over, and so are those with nothing in
    // this field, which would give an empty choice.
    if (VeRegistro(r, v) && !v.vacio(buscada)) lista << v.texto(buscada);
  });
  // One entry was added per record, so a customer with ten jobs stands there ten times until now.
  OrdenarListaSinRepetidos(lista);
  return lista;
}
}

void AbrirInformesProduccion()
{
  // Serves two buttons. Without a customer the question stays empty, so only the period is asked
  // and the filter covers everyone; the list of customers is not even gathered.
  const auto resultados = [](TFormInformesConfigurar& configurar, bool de_un_cliente) {
    TFormInformesConfigurar::TPregunta pregunta;
    if (de_un_cliente) pregunta = {.parte = "Cliente", .rotulo = St(10534), .valores = valores(rot, "Cliente")};
    if (!configurar.Preguntar(pregunta)) return;
    // The function refers to the parameters of this call, so it has to run before the call ends.
    MostrarInforme("iResulCl", St(920), [&] {
      a_generar_informe_resultados("iResulCl", configurar.Filtro(), de_un_cliente);
      return true;
    });
  };
  // The window is a temporary that lives until MostrarModal returns. The chosen period goes with
  // it, so it is kept between reports of one opening but not until the next.
  TFormInformes(
      "FormInformesProduccion", "Production reports", tarea::OT,
      "Many more reports are found in the analysis tool: open it from the list of work orders.",
      {{"Button3", "General Performance Report", "Amount, profit and deviation of each customer, the largest first.",
        true, [=](TFormInformesConfigurar& c) { resultados(c, false); }},
       {"Button1", "Report results of a customer", "Amount, profit and deviation of one customer, month by month.",
        true, [=](TFormInformesConfigurar& c) { resultados(c, true); }},
       {"Button2", "Report consumption of paper and other media", "Sheets and kilograms used in each month.", false,
        [](TFormInformesConfigurar& configurar) {
          if (!configurar.Preguntar({.parte = "Tipo Soporte",
                                     .rotulo = St(10780),
                                     .valores = valores(rot, "Tipo Soporte"),
                                     .con_todos = true}))
            return;
          MostrarInforme("iSop", St(932), [&] {
            // The generator tells whether there was anything to report. If not, the user gets a
            // message, and the same answer is passed on to MostrarInforme.
            const bool hay = a_generar_informe_papel("iSop", configurar.Filtro());
            if (!hay) h_mensaje_key(St(10143));
            return hay;
          });
        }}})
      .MostrarModal();
}

void AbrirInformesPresupuestos()
{
  const QString nombre = St(914);
  // The same field serves for the list of values and for the filter, so "Cliente" or "Producto" is
  // all that tells the two reports apart, beside the numbers of their texts.
  const auto detalle = [nombre](TFormInformesConfigurar& configurar, const QString& parte, int rotulo, int titulo) {
    if (!configurar.Preguntar({.parte = parte, .rotulo = St(rotulo), .valores = valores(rpr1, parte)})) return;
    MostrarInforme(nombre, St(titulo), [&] {
      a_generar_informe_aceptacion_presupuestos_detalle(nombre, configurar.Filtro());
      return true;
    });
  };
  TFormInformes("FormInformesPresupuestos", "Quotes reports", tarea::PRE,
                "Many more reports are found in the analysis tool: open it from the list of quotes.",
                {{"Button3", "Report of general acceptance",
                  "How much of what was quoted has been accepted, by customer or product.", true,
                  [nombre](TFormInformesConfigurar& configurar) {
                    // No field is named, so no value is asked for; instead the user chooses the
                    // grouping and the order, which are handed over beside the filter.
                    if (!configurar.Preguntar({.con_orden = true})) return;
                    MostrarInforme(nombre, St(915), [&] {
                      a_generar_informe_aceptacion_presupuestos(nombre, configurar.Filtro(), configurar.Agrupar(),
                                                                configurar.PorImporte());
                      return true;
                    });
                  }},
                 {"Button1", "Acceptance report for a customer", "His accepted quotes one by one, with averages.", true,
                  [=](TFormInformesConfigurar& c) { detalle(c, "Cliente", 10534, 920); }},
                 {"Button2", "Report product acceptance", "The accepted quotes of one product, with averages.", true,
                  [=](TFormInformesConfigurar& c) { detalle(c, "Producto", 10773, 931); }}})
      .MostrarModal();
}
