// The wizard's first pages: kind of job, finished format, inks.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "ui/estilo.h"

using namespace ui;

// ---- 1: kind of job ----

namespace
{
// One row holds everything the page needs for a kind of job: its value, the name and label of its
// button, the explanation below it and the text recorded in the sequence of steps.
struct TOpcionTrabajo {
  TTrabajoNuevo trabajo;
  const char *control, *rotulo, *explicacion, *paso;
};
// The order here is the order on the page. The constructor, Trabajo, Resumen and Aceptar all walk
// through this table, so a new kind of job gets its button and its answers by adding a row.
const TOpcionTrabajo OPCIONES[] = {
    {TTrabajoNuevo::General, "RadioButtonImpresoGeneral", "General printing",
     "Leaflets, letterheads, envelopes, cards, posters, labels, packaging, screen printing, printing on objects",
     "Impreso general"},
    {TTrabajoNuevo::Paginado, "RadioButtonPaginado", "Magazines, books and other paginated printings",
     "Brochures, catalogues, notebooks: inside pages, cover and inserts, each on its own paper", "Impreso paginado"},
    {TTrabajoNuevo::Talonario, "RadioButtonTalonario", "Checkbook or set of sheets",
     "Pads and books of forms, carbonless or not", "Impreso talonario"},
    {TTrabajoNuevo::GranFormato, "RadioButtonPlotter", "Large format digital printing (plotter)",
     "Posters, banners and signs, printed from a roll", "Impreso plotter"},
    {TTrabajoNuevo::Reprografia, "RadioButtonReprografia", "Copying B / W and color",
     "Copies and short runs from the copier", "Impreso reprografia"},
    {TTrabajoNuevo::Libre, "RadioButtonConceptoLibre", "Free concept", "Design, finishing or goods, without printing",
     "Impreso concepto libre"},
};
}

TFormAsistenteNuevoPresupuesto1::TFormAsistenteNuevoPresupuesto1(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto1", a)
{
  Columna paginas{Titulo("LabelTitulo", St(24)), Parrafo("LabelParrafo1", St(25)), Hueco(1)};
  for (const TOpcionTrabajo& o : OPCIONES) {
    auto* explicacion = Parrafo(QString(), o.explicacion);
    explicacion->setIndent(estilo::paso(6));
    Columna opcion{Radio(o.control, o.rotulo), explicacion};
    opcion.capa()->setSpacing(estilo::paso(1) / 2);
    // Radio buttons exclude each other among those of one parent.
    paginas.Anadir(opcion);
  }
  Componer(paginas);
  // Marked before the handlers are attached, so that this first choice does not reach for the
  // other pages.
  Marcar("RadioButtonImpresoGeneral");
  for (const TOpcionTrabajo& o : OPCIONES)
    AlCambiar(o.control, [this] {
      // Paper, inks and print run are proposed according to the kind of job, so what was entered
      // for the former kind is replaced as soon as another is chosen.
      asistente.papel->Vaciar();
      asistente.tintas->ProponerTintas();
      asistente.cierre->ProponerTirada();
    });
}

void TFormAsistenteNuevoPresupuesto1::FormShow()
{
  PonerTexto("LabelTitulo", St(asistente.ModoOrdenTrabajo ? 10490 : 24));
  PonerTexto("LabelParrafo1", St(asistente.ModoOrdenTrabajo ? 10491 : 25));
  // The focus goes to the marked button, so returning to the page lands on the choice made before.
  for (const TOpcionTrabajo& o : OPCIONES)
    if (Marcado(o.control)) Foco(o.control);
}

TTrabajoNuevo TFormAsistenteNuevoPresupuesto1::Trabajo() const
{
  for (const TOpcionTrabajo& o : OPCIONES)
    if (Marcado(o.control)) return o.trabajo;
  // General printing is also the answer when no button is marked.
  return TTrabajoNuevo::General;
}

QString TFormAsistenteNuevoPresupuesto1::Resumen() const
{
  for (const TOpcionTrabajo& o : OPCIONES)
    if (o.trabajo == Trabajo()) return o.rotulo;
  return {};
}

bool TFormAsistenteNuevoPresupuesto1::Aceptar()
{
  // Going on from this page starts the list of components afresh, even when the kind of job has
  // not changed.
  asistente.VaciarComponentes();
  for (const TOpcionTrabajo& o : OPCIONES)
    if (o.trabajo == Trabajo()) AnadirASecuencia(o.paso);
  return true;
}

// ---- 2: finished format ----

TFormAsistenteNuevoPresupuesto2::TFormAsistenteNuevoPresupuesto2(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto2", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Finished format"),
      Parrafo("LabelParrafo1", St(28)),
      Hueco(1),
      Formulario{{Etiqueta("LabelFormato", St(29)), Combo("ComboBoxFormatoAcabado", {}, 24)}},
      Parrafo("LabelUnidades", St(848)),
      Parrafo("LabelOrientacion", "Height x width: 29.7x21 is an upright A4 page, 21x29.7 lies on its side."),
      Hueco(1),
      Parrafo("LabelSobres", "To print envelopes, bags or objects select value <Envelope or bag>."),
  });
}

void TFormAsistenteNuevoPresupuesto2::FormShow()
{
  const bool paginado = asistente.Trabajo() == TTrabajoNuevo::Paginado;
  const bool general = asistente.Trabajo() == TTrabajoNuevo::General;
  QStringList formatos;
  // Entries in angle brackets are choices and not sizes, so they are taken over untouched. Two
  // sizes may get the same text once named, hence the removal of duplicates afterwards.
  for (const QString& f : FormPrincipal->ListaFormatosAcabado)
    formatos << (f.startsWith(u'<') ? f : FormatoConNombre(f, paginado));
  formatos.removeDuplicates();
  if (general) formatos.prepend(St(30));
  // The paper page can turn a job into an envelope while this box still shows a size, so the text
  // is brought into line with the flag here. For other kinds of job it is emptied, and a standard
  // size is proposed below.
  if (sobre_o_bolsa) PonerTexto("ComboBoxFormatoAcabado", general ? St(30) : QString());
  // The combo still holds the list of the last visit, which is what the next test needs. It must
  // therefore come before PonerElementos. A size typed by hand is not in that list and survives
  // the change.
  TCombo* combo = ElCombo("ComboBoxFormatoAcabado");
  QString texto = combo->Texto();
  // A page stands upright, a leaflet lies: what was chosen from the list for one is not meant for the other.
  if (std::exchange(m_paginado, paginado) != paginado && combo->Elementos().contains(texto)) texto.clear();
  // A4 is proposed, or US letter when working in inches. Besides an empty box this replaces a
  // bracketed entry where the job does not allow one.
  if (texto.isEmpty() || (texto.startsWith(u'<') && !general))
    texto = FormatoConNombre(medidas_pulgadas ? "21.59x27.94" : "21x29.7", paginado);
  combo->PonerElementos(formatos);
  combo->PonerTexto(texto);

  PonerTexto("LabelTitulo", paginado ? "Page format" : "Finished format");
  PonerTexto("LabelParrafo1", St(paginado ? 26 : 28));
  PonerTexto("LabelFormato", St(paginado ? 27 : 29));
  PonerTexto("LabelUnidades", St(medidas_pulgadas ? 849 : 848));
  Mostrar("LabelOrientacion", paginado && !medidas_pulgadas);
  Mostrar("LabelSobres", general);
  Foco("ComboBoxFormatoAcabado");
}

bool TFormAsistenteNuevoPresupuesto2::Completa() const
{
  const QString texto = Texto("ComboBoxFormatoAcabado");
  // Of the bracketed entries only the envelope counts as an answer.
  return !texto.trimmed().isEmpty() && (!texto.contains(u'<') || texto.contains(St(30)));
}

bool TFormAsistenteNuevoPresupuesto2::Aceptar()
{
  // A known name is turned into its measure and written back in the usual form. It uses
  // m_paginado, set by FormShow, so that the name is read the same way as the list was written.
  if (const QString medida = MedidaPorNombre(Texto("ComboBoxFormatoAcabado"), m_paginado); !medida.isEmpty())
    PonerTexto("ComboBoxFormatoAcabado", FormatoConNombre(medida, m_paginado));
  const QString texto = Texto("ComboBoxFormatoAcabado");
  AnadirASecuencia("Acabado: " + texto);
  // Set from the text each time, so accepting a normal size here also undoes an envelope mark made
  // by the paper page. An envelope needs no valid measure yet, as its size comes with the paper.
  sobre_o_bolsa = texto.contains(St(30));
  if (sobre_o_bolsa || a_dimensiones_validas(texto)) return true;
  return Rechazar("ComboBoxFormatoAcabado", texto + ": " + St(10965));
}

QString TFormAsistenteNuevoPresupuesto2::Resumen() const
{
  return Texto("ComboBoxFormatoAcabado");
}

// An envelope is finished as it was bought.
QString TFormAsistenteNuevoPresupuesto2::Formato() const
{
  if (sobre_o_bolsa) return asistente.papel->Dimensiones();
  return FormatoADisco(extraer_dimensiones(Texto("ComboBoxFormatoAcabado")));
}

// ---- 3: inks ----

TFormAsistenteNuevoPresupuesto3::TFormAsistenteNuevoPresupuesto3(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto3", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Inks"),
      Parrafo("LabelParrafo1", "Indicate the number of inks of the front and of the back:"),
      Hueco(1),
      Formulario{{"Inks:", Combo("ComboBoxTintas", ListaTintas(), 12)}},
      Parrafo("LabelExplicacion", St(10494)),
      Parrafo("LabelOtras", "If desired inks are not on the list, write directly into the box. For example: \"5+4\""),
      Parrafo("LabelPantone", "May later enter Pantone or other details in the extended job description."),
  });
  PonerTexto("ComboBoxTintas", "4+4");
}

// What a plotter or copier prints has one side, as a rule; a leaflet has two.
void TFormAsistenteNuevoPresupuesto3::ProponerTintas()
{
  // Called by the first page whenever the kind of job changes, so it overwrites inks entered
  // before. Pads are proposed with a printed front only, too.
  const bool una_cara = asistente.ConOriginales() || asistente.Trabajo() == TTrabajoNuevo::Talonario;
  PonerTexto("ComboBoxTintas", una_cara ? "4+0" : "4+4");
}

void TFormAsistenteNuevoPresupuesto3::FormShow()
{
  const bool digital = asistente.ConOriginales();
  // Jobs with originals are offered four combinations and no hint about writing others. Aceptar
  // does not restrict them to these and takes any text that a_tintas_validas accepts.
  PonerElementos("ComboBoxTintas", digital ? QStringList{"1+0", "4+0", "1+1", "4+4"} : ListaTintas());
  PonerTexto("LabelExplicacion", St(digital ? 10493 : 10494));
  Mostrar("LabelOtras", !digital);
  Mostrar("LabelPantone", !digital);
  Foco("ComboBoxTintas");
}

bool TFormAsistenteNuevoPresupuesto3::Completa() const
{
  return !Texto("ComboBoxTintas").isEmpty();
}

bool TFormAsistenteNuevoPresupuesto3::Aceptar()
{
  // The sequence keeps the inks as they were entered, before they are brought into their normal
  // form.
  AnadirASecuencia("Tintas: " + Texto("ComboBoxTintas"));
  if (a_tintas_validas(Texto("ComboBoxTintas"))) {
    // Put into normal form only after the check, so a rejected text stays in the box as typed and
    // can be corrected.
    PonerTexto("ComboBoxTintas", a_tintas_normales(Texto("ComboBoxTintas")));
    return true;
  }
  return Rechazar("ComboBoxTintas", Texto("ComboBoxTintas") + ": " + St(10494));
}
