// The wizard's page of papers and media: offers what the company keeps, and a new paper where nothing fits.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "tables/relacion.h"

using namespace ui;

namespace
{
// The pages keep their answers in the controls, so these names are the keys by which the page's
// methods read and write them. The lists narrow in this order: type, then grammage, then
// dimensions.
const QString TIPO = "ComboBoxTipoSoporte", GRAMAJE = "ComboBoxGramaje", DIMENSIONES = "ComboBoxDimensionesSoporte";

// Entries such as "<->" stand for an answer left open. An empty text is not one of them, so
// callers that care about an empty box test for it separately.
bool es_propuesta(const QString& texto)
{
  return texto.startsWith(u'<');
}
}

TFormAsistenteNuevoPresupuesto4::TFormAsistenteNuevoPresupuesto4(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto4", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Paper or media"),
      Parrafo("LabelParrafo1",
              "Indicate the paper or media to print on. What is left to search or to propose is chosen "
              "for the lowest cost."),
      Hueco(1),
      Formulario{
          {Etiqueta("LabelPapel", "Type of paper or media:"), Combo(TIPO, {}, 28)},
          {Etiqueta("LabelGramaje", "Grammage:"), Combo(GRAMAJE, {}, 12)},
          {Etiqueta("LabelDimensiones", "Dimensions as bought:"), Combo(DIMENSIONES, {}, 16)},
      },
      Parrafo("LabelBobina", "(Remember to choose a coil support)"),
      Parrafo("LabelContinuo", "(For continuous printing choose a coil support)"),
  });
  AlElegir(TIPO, [this] { RellenarGramajesFormatos(); });
  AlSalir(TIPO, [this] {
    // Not while the user presses a button: Next has its own answer, and Cancel needs none.
    if (ElCombo(GRAMAJE)->hasFocus() || ElCombo(DIMENSIONES)->hasFocus()) OfrecerTipoNuevo();
  });
  AlElegir(GRAMAJE, [this] { RellenarFormatos(); });
  // The mark lets RellenarFormatos tell a size that was answered from one that it only proposed
  // itself.
  AlCambiar(DIMENSIONES, [this] { m_formato_elegido = true; });
}

// Used when the kind of job changes. With the type empty RellenarTipos proposes one anew, and with
// the dimensions empty FormShow builds the other two lists again.
void TFormAsistenteNuevoPresupuesto4::Vaciar()
{
  for (const QString& combo : {TIPO, GRAMAJE, DIMENSIONES}) PonerTexto(combo, {});
  m_tipo_rellenado.clear();
}

// Type and grammage stay. The empty box is what makes FormShow refill the lists on the next visit.
void TFormAsistenteNuevoPresupuesto4::OlvidarFormato()
{
  PonerTexto(DIMENSIONES, {});
}

// ---- What there is ----

// The papers whose type contains what was typed. Large format is printed from rolls.
QList<TPapelOfrecido> TFormAsistenteNuevoPresupuesto4::DelTipo() const
{
  // Case and outer blanks do not count. An empty type is contained in every other, so it gives all
  // papers.
  const QString tipo = mayusculas(Texto(TIPO).trimmed());
  QList<TPapelOfrecido> papeles;
  for (const TPapelOfrecido& p : m_papeles)
    if (mayusculas(p.tipo) == tipo) papeles << p;
  // Parts of a name count only when no type matches in full: with "Offset" and "Offset cream"
  // kept, "offset" gives the first alone, while "offs" gives both.
  if (papeles.isEmpty())
    for (const TPapelOfrecido& p : m_papeles)
      if (mayusculas(p.tipo).contains(tipo)) papeles << p;
  // The filter runs after the search, so a full match without the attribute 'C' leaves the list
  // empty and does not fall back on partial matches.
  if (asistente.Trabajo() == TTrabajoNuevo::GranFormato)
    papeles.removeIf([](const TPapelOfrecido& p) { return !p.atributos.contains(u'C'); });
  return papeles;
}

// A paper without grammage fits whatever is asked, and an open answer accepts every paper.
// Otherwise the texts must be equal character by character, as no number is compared here.
bool TFormAsistenteNuevoPresupuesto4::DelGramaje(const TPapelOfrecido& papel) const
{
  const QString gramaje = Texto(GRAMAJE);
  return papel.gramaje.isEmpty() || es_propuesta(gramaje) || papel.gramaje == gramaje;
}

void TFormAsistenteNuevoPresupuesto4::RellenarTipos()
{
  const TFormPrincipalBase& p = *FormPrincipal;
  QStringList tipos;
  // The exchange stores the new state and hands back the old one, so a switch to or from envelopes
  // is noticed once, on the first visit after it.
  const bool sobre = asistente.formato->sobre_o_bolsa, antes_sobre = std::exchange(m_tipos_de_sobre, sobre);
  if (sobre)
    tipos = p.ListaTiposUnidad;
  else if (asistente.Trabajo() == TTrabajoNuevo::GranFormato)
    tipos = p.ListaTiposBobina;
  else {
    tipos = p.ListaTiposHoja;
    // The dashes only part sheets from coils. They can still be picked from the list, which is why
    // Aceptar refuses a type that begins with a dash.
    if (!tipos.isEmpty() && !p.ListaTiposBobina.isEmpty()) tipos << "-------------";
    tipos << p.ListaTiposBobina;
  }
  // Nothing chosen yet: the type that the company keeps most sorts of.
  QString texto = Texto(TIPO);
  // A type already in the box survives, even one that is not in the list, unless the job has just
  // changed to or from envelopes.
  if (texto.isEmpty() || (sobre != antes_sobre && !tipos.contains(texto))) {
    QHash<QString, int> clases;
    for (const TPapelOfrecido& papel : std::as_const(m_papeles)) ++clases[papel.tipo];
    texto.clear();
    // The comparison is strict, so the first of equals wins: with 3, 5 and 5 sorts the second type
    // is proposed. A type without papers is never picked.
    for (const QString& tipo : std::as_const(tipos))
      if (clases.value(tipo) > clases.value(texto)) texto = tipo;
  }
  TCombo* combo = ElCombo(TIPO);
  combo->PonerElementos(tipos);
  combo->PonerTexto(texto);
}

void TFormAsistenteNuevoPresupuesto4::RellenarGramajesFormatos()
{
  // Remembered so that FormShow can tell whether the lists still belong to the type in the box.
  m_tipo_rellenado = Texto(TIPO);
  QStringList gramajes;
  bool sin_gramaje = false;
  const auto papeles = DelTipo();
  for (const TPapelOfrecido& p : papeles) {
    sin_gramaje |= p.gramaje.isEmpty();
    if (!p.gramaje.isEmpty()) gramajes << p.gramaje;
  }
  gramajes.removeDuplicates();
  // Sorted as numbers, since as text "115" would come before "90".
  std::ranges::stable_sort(gramajes, {}, [](const QString& g) { return textoan(g); });
  const QString antes = Texto(GRAMAJE);
  // Decided while the list holds just the grammages of these papers: the former answer if one of
  // them has it, otherwise the lightest, or St(605) when there is none.
  const QString gramaje = gramajes.contains(antes) ? antes : gramajes.value(0, St(605));
  // A paper without grammage fits any, so the general list is offered in place of the few
  // grammages found.
  if (sin_gramaje || gramajes.isEmpty())
    gramajes = QStringList{St(605)} + (medidas_usa ? FormPrincipal->ListaPesos : FormPrincipal->ListaGramajes) +
               QStringList{"<->"};
  PonerElementos(GRAMAJE, gramajes);
  PonerTexto(GRAMAJE, gramaje);
  // Has to come after the grammage is written, because DelGramaje reads it from the box.
  RellenarFormatos();
}

void TFormAsistenteNuevoPresupuesto4::RellenarFormatos()
{
  QStringList dimensiones;
  const auto papeles = DelTipo();
  for (const TPapelOfrecido& p : papeles)
    if (DelGramaje(p) && !p.dimensiones.isEmpty()) dimensiones << p.dimensiones;
  dimensiones.removeDuplicates();
  // A single size is proposed as it stands. With none or several, the open answer St(602) goes
  // first and so becomes the proposal.
  if (dimensiones.size() != 1) dimensiones.prepend(St(602));
  // What was only proposed for another paper is proposed anew.
  const QString antes = Texto(DIMENSIONES);
  // An answered size is kept only while the new list has it. Otherwise the mark falls and the
  // first entry is proposed.
  m_formato_elegido = m_formato_elegido && dimensiones.contains(antes);
  const QString texto = m_formato_elegido ? antes : dimensiones.first();
  PonerTexto(DIMENSIONES, {});
  PonerElementos(DIMENSIONES, dimensiones);
  PonerTexto(DIMENSIONES, texto);
}

void TFormAsistenteNuevoPresupuesto4::FormShow()
{
  // The papers are read on each visit and before RellenarTipos, which counts them to propose a
  // type.
  m_papeles = ListaPapeles();
  RellenarTipos();
  // Coming back with the same type and a size in the box leaves the lists and the answers as they
  // were.
  if (Texto(TIPO) != m_tipo_rellenado || Texto(DIMENSIONES).isEmpty()) RellenarGramajesFormatos();
  PonerTexto("LabelGramaje", medidas_pulgadas ? St(10500) : QStringLiteral("Grammage:"));
  const bool gran_formato = asistente.Trabajo() == TTrabajoNuevo::GranFormato;
  Mostrar("LabelBobina", gran_formato);
  Mostrar("LabelContinuo",
          !gran_formato && asistente.Trabajo() != TTrabajoNuevo::Reprografia && !asistente.formato->sobre_o_bolsa);
  Foco(TIPO);
}

// Open answers count as given, since only an empty box holds the user back.
bool TFormAsistenteNuevoPresupuesto4::Completa() const
{
  return !Texto(TIPO).isEmpty() && !Texto(GRAMAJE).isEmpty() && !Texto(DIMENSIONES).isEmpty();
}

// ---- The answers ----

QString TFormAsistenteNuevoPresupuesto4::Resumen() const
{
  // Open answers are left out: type "Offset", grammage "90" and an open size give "Offset, 90".
  QStringList datos{Texto(TIPO)};
  for (const QString& combo : {GRAMAJE, DIMENSIONES})
    if (!es_propuesta(Texto(combo))) datos << Texto(combo);
  return datos.join(QStringLiteral(", "));
}

QString TFormAsistenteNuevoPresupuesto4::Dimensiones() const
{
  return FormatoADisco(extraer_dimensiones(texto_quizas_vacio(Texto(DIMENSIONES))));
}

QString TFormAsistenteNuevoPresupuesto4::Gramaje() const
{
  const QString gramaje = texto_quizas_vacio(Texto(GRAMAJE));
  // The type takes part because the same weight in pounds means different grammages for different
  // kinds of paper.
  return medidas_usa && !gramaje.isEmpty() ? GramajeDesdePeso(Texto(TIPO), gramaje) : gramaje;
}

// Only envelope jobs name an article. It is the first paper that fits type, grammage and exact
// size, and stays empty if none does.
QString TFormAsistenteNuevoPresupuesto4::Articulo() const
{
  if (!asistente.formato->sobre_o_bolsa) return {};
  const auto papeles = DelTipo();
  for (const TPapelOfrecido& p : papeles)
    if (DelGramaje(p) && p.dimensiones == Texto(DIMENSIONES)) return p.codigo;
  return {};
}

bool TFormAsistenteNuevoPresupuesto4::EsBobina() const
{
  const QString dimensiones = Texto(DIMENSIONES);
  // Empty and open answers are ruled out first, so that a missing width is not taken for a coil.
  return !dimensiones.isEmpty() && !es_propuesta(dimensiones) && AnchoFormato(dimensiones).isEmpty();
}

// ---- Next ----

bool TFormAsistenteNuevoPresupuesto4::ExisteAlgunPapel() const
{
  // One paper must meet everything at once. If a type is kept as 90 in 64x88 and as 115 in 70x100,
  // asking for 115 in 64x88 finds nothing.
  const auto papeles = DelTipo();
  return std::any_of(papeles.begin(), papeles.end(), [this](const TPapelOfrecido& p) {
    const QString dimensiones = Texto(DIMENSIONES);
    return DelGramaje(p) && (es_propuesta(dimensiones) || p.dimensiones.compare(dimensiones, Qt::CaseInsensitive) == 0);
  });
}

// Envelopes, open sizes and coils pass without comparison. For the rest, a finished format larger
// than the paper is reported and the first entry of the size list is proposed.
bool TFormAsistenteNuevoPresupuesto4::CabeAcabado()
{
  const QString acabado = asistente.formato->Formato(), soporte = Dimensiones();
  if (asistente.formato->sobre_o_bolsa || soporte.isEmpty() || EsBobina() || !a_dimensiones_mayores(acabado, soporte))
    return true;
  h_mensaje_key(St(993) + " (" + asistente.formato->Texto("ComboBoxFormatoAcabado") + " > " + Texto(DIMENSIONES) +
                ").");
  if (!medidas_pulgadas && a_dimensiones_mayores_del_doble(acabado, soporte)) {
    h_mensaje_key(St(1007));
    recordatorio_centimetros = true;
  }
  return Corregir(DIMENSIONES, ElCombo(DIMENSIONES)->itemText(0));
}

// An only paper that is an envelope makes the job one.
bool TFormAsistenteNuevoPresupuesto4::AceptarSobre()
{
  const auto papeles = DelTipo();
  const auto es_unidad = [](const TPapelOfrecido& p) { return p.atributos.contains(u'U'); };
  // A reference to the format page's own flag: setting it here also changes what that page's
  // Formato returns and what it shows on the next visit.
  bool& sobre = asistente.formato->sobre_o_bolsa;
  if (papeles.size() == 1 && es_unidad(papeles.first())) sobre = true;
  if (!sobre) return true;
  // Taking the first paper relies on the list not being empty, which Aceptar ensures by calling
  // this only after ExisteAlgunPapel.
  if (!es_unidad(papeles.first())) return Rechazar(TIPO, St(10495));
  if (!es_propuesta(Texto(DIMENSIONES))) return true;
  // With several sizes entry 0 is the open answer, so entry 1 is the first real size.
  return Corregir(DIMENSIONES, ElCombo(DIMENSIONES)->itemText(1));  // its size is that of the job
}

// A type that the company does not keep yet.
void TFormAsistenteNuevoPresupuesto4::OfrecerTipoNuevo()
{
  if (Texto(TIPO).trimmed().isEmpty() || !DelTipo().isEmpty()) return;
  if (!OfrecerPapel()) return Foco(TIPO);
  tvalor papel;
  // The type is taken from the record that rar points to, so that the box shows it as it was
  // stored.
  if (r_leer_valor_apuntado(rar, papel)) PonerTexto(TIPO, r_lvp_por_nombre(papel, rar, "Tipo Soporte"));
  RellenarGramajesFormatos();
  Foco(GRAMAJE);
}

// True only when a paper was created. By then the papers and the list of types have been read
// again, so callers can go on with them.
bool TFormAsistenteNuevoPresupuesto4::OfrecerPapel()
{
  TPapelPropuesto nuevo;
  nuevo.tipo = Texto(TIPO);
  nuevo.gramaje = Gramaje();
  nuevo.dimensiones = Dimensiones();
  // At most six letters of the type and then the grammage: "Offset" with 90 gives "Offset90".
  nuevo.codigo = dejar_solo_letras(nuevo.tipo).left(6) + nuevo.gramaje;
  nuevo.continuo = asistente.Trabajo() == TTrabajoNuevo::GranFormato;
  QStringList descripcion{nuevo.tipo};
  for (const QString& combo : {GRAMAJE, DIMENSIONES})
    if (!es_propuesta(Texto(combo))) descripcion << Texto(combo);
  const QString cual = descripcion.join(QStringLiteral(", ")) + ". ";
  // The question comes last, so it is not asked when working in inches or without the right to
  // create papers. Those cases get the plain message, as does a "no".
  if (medidas_pulgadas || !TienePermisoCallado(tarea::PA, derecho::CREAR) ||
      !h_pregunta(St(10244), St(10244), cual + St(1006))) {
    h_mensaje_key(cual + St(985));
    return false;
  }
  if (!CrearPapel(nuevo)) return false;
  m_papeles = ListaPapeles();
  RellenarTipos();
  return true;
}

bool TFormAsistenteNuevoPresupuesto4::Aceptar()
{
  AnadirASecuencia("Tipo papel o soporte: " + Texto(TIPO));
  AnadirASecuencia("Gramaje: " + Texto(GRAMAJE));
  AnadirASecuencia("Dimensiones soporte: " + Texto(DIMENSIONES));
  const QString tipo = mayusculas(Texto(TIPO).trimmed());
  // Checked against all papers and not through DelTipo, so a type kept only in sheets gets past
  // this point in a large format job and is answered further down.
  if (tipo.startsWith(u'-') || std::none_of(m_papeles.begin(), m_papeles.end(),
                                            [&](const TPapelOfrecido& p) { return mayusculas(p.tipo).contains(tipo); }))
    return Rechazar(TIPO, "There is no paper or media of the type \"" + Texto(TIPO).trimmed() + "\".");
  const QString gramaje = Texto(GRAMAJE), dimensiones = Texto(DIMENSIONES);
  // A plain "0" is a valid grammage, but other text that reads as zero is refused.
  if (!es_propuesta(gramaje) && gramaje != "0" && textoan(gramaje) == 0) return RechazarNumero(GRAMAJE);
  // Besides a full format a lone positive number is accepted, as a coil has just one measure,
  // unless EnOtraUnidad objects to it.
  if (!es_propuesta(dimensiones) && !a_dimensiones_validas(dimensiones) &&
      (textoan(dimensiones) <= 0 || EnOtraUnidad(dimensiones)))
    return Rechazar(DIMENSIONES, dimensiones + ": " + St(10965));
  if (!CabeAcabado()) return false;
  if (ExisteAlgunPapel()) return AceptarSobre();

  if (asistente.Trabajo() == TTrabajoNuevo::GranFormato)
    h_mensaje_key(St(10014));
  else if (OfrecerPapel())
    return true;
  // The user has already been told why, so the page only goes back to the first grammage, renews
  // the sizes that depend on it and rejects without a text.
  PonerTexto(GRAMAJE, ElCombo(GRAMAJE)->itemText(0));
  RellenarFormatos();
  return Rechazar(GRAMAJE);
}
