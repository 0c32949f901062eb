// The wizard's page of the press sheet and the press.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"

using namespace ui;

namespace
{
const QString PLIEGO = "ComboBoxDimensionesImpresion", MAQUINA = "ComboBoxMaquinaImpresion";

// An empty size is one still to be proposed, or without a known limit, and can't be too large.
bool cabe(const QString& pieza, const QString& hoja)  // what is open fits
{
  return pieza.isEmpty() || hoja.isEmpty() || !a_dimensiones_mayores(pieza, hoja);
}
}

TFormAsistenteNuevoPresupuesto5::TFormAsistenteNuevoPresupuesto5(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto5", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Press"),
      Parrafo("LabelParrafo1",
              "Indicate the format that enters the press, and the press. With <Propose> the program "
              "looks for the lowest cost and shows you what it has found."),
      Hueco(1),
      Formulario{{"Size of press format:", Combo(PLIEGO, {}, 16)}, {"Printing machine:", ComboLista(MAQUINA, {}, 28)}},
      Parrafo("LabelContinuoPlotter", "(Remember that you can not use <Propose> with rolls)"),
  });
  // Another format changes which presses can hold it, so the list is made again at once.
  AlCambiar(PLIEGO, [this] { RellenarMaquinas(); });
  // Lets RellenarMaquinas() keep this press as long as it is still offered, instead of putting its
  // own proposal.
  AlCambiar(MAQUINA, [this] { m_maquina_elegida = true; });
}

// A roll is printed in a format that only the user knows.
bool TFormAsistenteNuevoPresupuesto5::ContinuoPlotter() const
{
  // Wider than ContinuoMaquina(): large format counts whatever its media. In both cases format and
  // press must be given, as Aceptar() demands.
  return asistente.Trabajo() == TTrabajoNuevo::GranFormato || ContinuoMaquina();
}
bool TFormAsistenteNuevoPresupuesto5::ContinuoMaquina() const
{
  const TTrabajoNuevo t = asistente.Trabajo();
  // Large format and pads are left out even if the paper page still holds a roll.
  return t != TTrabajoNuevo::GranFormato && t != TTrabajoNuevo::Talonario && asistente.papel->EsBobina();
}

// Offers the formats larger than the finished one in both dimensions and selects the first. For
// sheets that is the entry that asks for a proposal, put at the head of the list.
void TFormAsistenteNuevoPresupuesto5::InicializarCombos()
{
  const QString acabado = asistente.formato->Formato();
  QStringList pliegos{St(602)};
  for (const QString& p : FormPrincipal->ListaFormatosImpresion)
    if (a_ambas_dimensiones_mayores(p, acabado)) pliegos << FormatoAInterfaz(p);
  if (ContinuoMaquina()) {  // a roll is printed in the formats of the presses
    // There can be no proposal for a roll, so its entry goes.
    pliegos.removeFirst();
    for (const QString& codigo : ListaMaquinasImpresion()) {
      const tdatos_operacion m = a_leer_datos_operacion(codigo);
      // A press with no stated maximum has no format to offer.
      if (m.tipo != TTipoMaquina::OffsetContinuo || m.maxima.vacia()) continue;
      const QString maxima = TextoMedida(m.maxima);
      if (a_ambas_dimensiones_mayores(maxima, acabado)) pliegos << FormatoAInterfaz(maxima);
    }
    pliegos.removeDuplicates();
    // Sorted upwards and then reversed, so the largest format comes first and is the one selected.
    std::ranges::stable_sort(pliegos, a_dimensiones_menores);
    std::ranges::reverse(pliegos);
  }
  PonerTexto(PLIEGO, {});
  PonerElementos(PLIEGO, pliegos);
  PonerTexto(PLIEGO, pliegos.value(0));
}

// Whether it is the kind of press for such a job.
bool TFormAsistenteNuevoPresupuesto5::Sirve(const tdatos_operacion& maquina) const
{
  // The kind of job is tested before the paper: copies go to a copier even if the paper is a roll.
  // What remains is sheet work.
  const TTipoMaquina tipo = maquina.tipo;
  if (asistente.Trabajo() == TTrabajoNuevo::GranFormato) return tipo == TTipoMaquina::DigitalGrande;
  if (asistente.Trabajo() == TTrabajoNuevo::Reprografia) return tipo == TTipoMaquina::Reprografia;
  if (ContinuoMaquina()) return tipo == TTipoMaquina::OffsetContinuo;
  return tipo == TTipoMaquina::OffsetPliego || tipo == TTipoMaquina::DigitalPequeno || tipo == TTipoMaquina::Serigrafia;
}

// Rolls are offered every press of their kind, the narrowest that takes roll and inks first; sheets those that hold
// them. Nothing is proposed for copies: a copier that prints their inks is chosen beforehand.
void TFormAsistenteNuevoPresupuesto5::RellenarMaquinas()
{
  const QString acabado = asistente.formato->Formato(), pliego = Pliego();
  // The side with more inks decides how many printing units are needed.
  const int tintas = leer_tintas(asistente.tintas->Texto("ComboBoxTintas")).mayor();
  // The size of a roll is its width alone, so it reads as one number.
  const double bobina = textoan(asistente.papel->Dimensiones());
  const bool plotter = asistente.Trabajo() == TTrabajoNuevo::GranFormato, rollo = ContinuoPlotter(),
             copias = asistente.Trabajo() == TTrabajoNuevo::Reprografia;
  QStringList maquinas;
  QString preferida;
  double ancho = 0;
  bool alguna = false;
  for (const QString& codigo : ListaMaquinasImpresion()) {
    const tdatos_operacion m = a_leer_datos_operacion(codigo);
    if (!Sirve(m)) continue;
    // Noted before looking at sizes: it tells a shop with no such press from one whose presses are
    // all too small.
    alguna = true;
    const QString maxima = m.maxima.vacia() ? QString() : TextoMedida(m.maxima);
    const bool contiene = cabe(acabado, maxima) && cabe(pliego, maxima);
    if (rollo || contiene) maquinas << codigo;
    // For large format the roll has to fit the width, and inks are not compared; for the others
    // both the sizes and the number of inks count.
    const bool apta = plotter ? maxima.isEmpty() || m.maxima.alto >= bobina : contiene && m.cuerpos >= tintas;
    // Keeps the narrowest suitable press. For a roll of 1000, presses of 900, 1600 and 1100 are
    // seen in turn: the first is too narrow, the second is taken and the third replaces it. With
    // equal widths the first one stays.
    if ((rollo || copias) && apta && (preferida.isEmpty() || m.maxima.alto < ancho)) {
      preferida = codigo;
      ancho = m.maxima.alto;
    }
  }
  // The proposal entry is added even if no press holds the job. SinMaquina() recognises that case
  // by finding it alone in the list.
  if (alguna && !rollo && !copias) maquinas.prepend(St(602));
  if (preferida.isEmpty()) preferida = maquinas.value(0);
  const QString antes = Texto(MAQUINA);
  PonerTexto(MAQUINA, {});
  PonerElementos(MAQUINA, maquinas);
  // A choice made by the user is forgotten once its press is no longer offered, and the preferred
  // one takes its place.
  m_maquina_elegida = m_maquina_elegida && maquinas.contains(antes);
  PonerTexto(MAQUINA, m_maquina_elegida ? antes : preferida);
}

void TFormAsistenteNuevoPresupuesto5::FormShow()
{
  // A summary of the earlier answers that bear on this page. While it is the same, format and
  // press are kept as the user left them. The paper page is left out for carbonless pads, whose
  // sheets have papers of their own.
  const QString para = asistente.trabajo->Resumen() + asistente.formato->Resumen() +
                       (asistente.ConOriginales() ? asistente.tintas->Resumen() : QString()) +
                       (asistente.Copiativo() ? QString() : asistente.papel->Resumen());
  if (std::exchange(m_elegido_para, para) != para) {
    InicializarCombos();
    // These are printed in their finished format, not in a larger sheet to be cut, so it replaces
    // the first entry of the list.
    if (asistente.formato->sobre_o_bolsa || asistente.ConOriginales())
      PonerTexto(PLIEGO, FormatoAInterfaz(asistente.formato->Formato()));
    // With the field blank RellenarMaquinas() finds no earlier choice to keep and puts its
    // proposal.
    PonerTexto(MAQUINA, {});
  }
  RellenarMaquinas();
  Mostrar("LabelContinuoPlotter", ContinuoPlotter());
  Foco(PLIEGO);
}

bool TFormAsistenteNuevoPresupuesto5::Completa() const
{
  return !Texto(PLIEGO).isEmpty() && !Texto(MAQUINA).isEmpty();
}

// Only what was really chosen is named; entries left to the program are dropped.
QString TFormAsistenteNuevoPresupuesto5::Resumen() const
{
  QStringList datos{Texto(MAQUINA), Texto(PLIEGO)};
  datos.removeAll(St(602));
  return datos.isEmpty() ? QStringLiteral("The one of the lowest cost") : datos.join(QStringLiteral(", "));
}

// Empty when the format is left to the program. Otherwise the dimensions are taken out of the text
// and converted to the stored form, the one comparisons need.
QString TFormAsistenteNuevoPresupuesto5::Pliego() const
{
  return FormatoADisco(extraer_dimensiones(texto_quizas_vacio(Texto(PLIEGO))));
}
QString TFormAsistenteNuevoPresupuesto5::Maquina() const
{
  return texto_quizas_vacio(Texto(MAQUINA));
}

// The sizes must nest: 210x297 in a press sheet of 450x640, and that in a paper of 650x900. At the
// first that does not fit the user is told and the page is kept.
bool TFormAsistenteNuevoPresupuesto5::CabenAcabadoYPliego()
{
  const QString acabado = asistente.formato->Formato(), pliego = Pliego();
  const TPaginaAsistente& papel = *asistente.papel;
  // Left empty, which counts as fitting, for a roll, since it has just a width, and for carbonless
  // sets, which don't use this paper page.
  const QString soporte =
      asistente.papel->EsBobina() || asistente.Copiativo() ? QString() : asistente.papel->Dimensiones();
  if (!cabe(acabado, pliego)) {
    h_mensaje_key(St(851) + " (" + FormatoAInterfaz(acabado) + " > " + Texto(PLIEGO) + ").");
    if (!medidas_pulgadas && a_dimensiones_mayores_del_doble(acabado, pliego)) h_mensaje_key(St(1007));
  } else if (!cabe(pliego, soporte))
    h_mensaje_key(St(853) + " (" + Texto(PLIEGO) + " > " + papel.Texto("ComboBoxDimensionesSoporte") + ").");
  else
    return true;
  // Sheets go back to the proposal. A roll has none, so the format stays for the user to correct.
  // The presses are then listed again for what the field now holds.
  if (!ContinuoPlotter()) PonerTexto(PLIEGO, ElCombo(PLIEGO)->itemText(0));
  RellenarMaquinas();
  return Rechazar(PLIEGO);
}

// None of the presses holds the job.
bool TFormAsistenteNuevoPresupuesto5::SinMaquina()
{
  // Only the proposal entry is left, so every press of the right kind was too small.
  if (ElCombo(MAQUINA)->Elementos() != QStringList{St(602)}) return false;
  const QString acabado = asistente.formato->Formato();
  // If a format was given it may be to blame: it is put back to the proposal and the presses are
  // listed again. Without one, the finished format itself is too large, and changing this page
  // would not help.
  if (!Pliego().isEmpty()) {
    h_mensaje_key(St(10033));
    PonerTexto(PLIEGO, ElCombo(PLIEGO)->itemText(0));
    RellenarMaquinas();
  } else {
    h_mensaje_key(FormatoAInterfaz(acabado) + ": " + St(10033));
    if (!medidas_pulgadas && a_dimensiones_mayores(acabado, "200x200"))
      h_mensaje_key(FormatoAInterfaz(acabado) + ": " + St(1007));
  }
  Foco(PLIEGO);
  return true;
}

// From the cheapest check to the dearest, each relying on those before: the format must be
// readable before it is compared, and the press must exist before its inks are. One that fails
// stops the rest, so the user gets one problem at a time.
bool TFormAsistenteNuevoPresupuesto5::Aceptar()
{
  AnadirASecuencia("Dimensiones impresion: " + Texto(PLIEGO));
  AnadirASecuencia("Maquina: " + Texto(MAQUINA));
  if (!texto_quizas_vacio(Texto(PLIEGO)).isEmpty() && !a_dimensiones_validas(Pliego())) {
    h_mensaje_key(Texto(PLIEGO) + ": " + St(10965));
    if (!ContinuoPlotter()) PonerTexto(PLIEGO, ElCombo(PLIEGO)->itemText(0));
    return Rechazar(PLIEGO);
  }
  if (ContinuoPlotter()) {
    if (Pliego().isEmpty()) return Rechazar(PLIEGO, Texto("LabelContinuoPlotter") + u'.');
    if (Maquina().isEmpty()) return Rechazar(MAQUINA, St(10042));
  }
  // The press may have been chosen before the paper became a roll.
  if (ContinuoMaquina() && a_leer_datos_operacion(Maquina()).tipo != TTipoMaquina::OffsetContinuo)
    return Rechazar(MAQUINA, St(986));
  return CabenAcabadoYPliego() && !SinMaquina() && ImprimeTintas();
}

bool TFormAsistenteNuevoPresupuesto5::ImprimeTintas()
{
  // A press still to be proposed has nothing to be checked against.
  if (Maquina().isEmpty()) return true;
  const tdatos_operacion maquina = a_leer_datos_operacion(Maquina());
  QStringList tintas{asistente.tintas->Texto("ComboBoxTintas")};
  // Each sheet of a carbonless set has its own inks, in combos numbered from 1, and one press must
  // print them all: the first sheet it can't print rejects it.
  if (asistente.Copiativo()) {
    tintas.clear();
    for (int hoja = 1; hoja <= asistente.copiativo->Hojas(); ++hoja)
      tintas << asistente.copiativo->Texto(Num("ComboBoxTintas", hoja));
  }
  for (const QString& t : std::as_const(tintas))
    if (const QString motivo = MotivoTintas(maquina, t); !motivo.isEmpty()) return Rechazar(MAQUINA, motivo);
  return true;
}
