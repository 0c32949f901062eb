// The wizard's pages for what jobs are made of: components of paginated work, pads, sets of carbonless sheets.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"

using namespace ui;

// ---- 21: a component ----

static const QString PAGINAS = "ComboBoxNumeroPaginas", NOMBRE = "EditNombreComponente";

TFormAsistenteNuevoPresupuestoComponentePaginado::TFormAsistenteNuevoPresupuestoComponentePaginado(
    TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuestoComponentePaginado", a)
{
  QLineEdit* nombre = Edit(NOMBRE, 12);
  // Aceptar counts on this limit: the name it proposes for a repeated one has at most 9
  // characters.
  nombre->setMaxLength(9);
  Componer(Columna{
      Titulo("LabelTitulo", "Component"),
      Parrafo("LabelParrafo1",
              "Whatever has its own paper or inks is a component: the inside pages, the cover, an "
              "insert. Begin with the inside pages; you can add the cover afterwards."),
      Hueco(1),
      Formulario{{"Name of the component:", nombre}, {"Number of pages:", Combo(PAGINAS, ListaNumeroPaginas(), 10)}},
      Parrafo("LabelParrafo2", "Every leaf has 2 pages. A cover has 4."),
  });
  PonerTexto(NOMBRE, St(10497));
  AlSalir(PAGINAS, [this] { PonerTexto(PAGINAS, SinMillares(Texto(PAGINAS))); });
}

// Compares with the components already added to the job, ignoring case, so "cover" repeats
// "Cover".
bool TFormAsistenteNuevoPresupuestoComponentePaginado::Repetido(const QString& nombre) const
{
  const auto& componentes = asistente.ComponentesAsistente;
  return std::any_of(componentes.begin(), componentes.end(),
                     [&](const TComponenteAsistente& c) { return c.nombre.compare(nombre, Qt::CaseInsensitive) == 0; });
}

void TFormAsistenteNuevoPresupuestoComponentePaginado::FormShow()
{
  // After the inside pages comes the cover, as a rule.
  const QString cubierta = QStringLiteral("Cover");
  // The box still holds the name of the component just added, so finding it repeated means that
  // another one is being entered. Once there is a cover too, the name is left alone and Aceptar
  // proposes a numbered one.
  if (Repetido(Texto(NOMBRE)) && !Repetido(cubierta)) {
    PonerTexto(NOMBRE, cubierta);
    PonerTexto(PAGINAS, "4");
  } else if (asistente.ComponentesAsistente.empty() && Texto(NOMBRE) == cubierta) {  // left by the job before
    PonerTexto(NOMBRE, St(10497));
    PonerTexto(PAGINAS, {});
  }
  // The cursor goes to the number of pages while that is missing, and otherwise to the name, which
  // is then the likelier thing to change.
  Foco(Texto(PAGINAS).isEmpty() ? PAGINAS : NOMBRE);
}

bool TFormAsistenteNuevoPresupuestoComponentePaginado::Completa() const
{
  return !Texto(PAGINAS).isEmpty() && !Texto(NOMBRE).trimmed().isEmpty();
}

bool TFormAsistenteNuevoPresupuestoComponentePaginado::Aceptar()
{
  AnadirASecuencia("Nombre componente: " + Texto(NOMBRE));
  AnadirASecuencia("Paginas: " + Texto(PAGINAS));
  const int paginas = NumeroAsistente(Texto(PAGINAS));
  if (paginas <= 0) return RechazarNumero(PAGINAS);
  // A leaf has two pages, so an odd number cannot be bound: 7 is refused, 8 passes.
  if (paginas % 2 != 0) return Rechazar(PAGINAS, Texto(PAGINAS) + ": " + St(10498));
  // The number is written back in its plain form, which is also what Resumen shows.
  PonerTexto(PAGINAS, enteroat(paginas));
  QString nombre = SinCorchetes(Texto(NOMBRE).trimmed());
  // The cleaned name goes back into the box before the check for repeats, so that what is shown is
  // what is compared and later used.
  PonerTexto(NOMBRE, nombre);
  if (!Repetido(nombre)) return true;
  h_mensaje_key(nombre + ": " + St(10499));
  // "Insert" becomes "Insert2", and that becomes "Insert3", up to a final 5. Any other ending has
  // a 2 added after at most 8 characters: "Brochures" gives "Brochure2", which still fits the box.
  // Whether the new name is free is found out on the next Aceptar.
  if (nombre.back() >= u'2' && nombre.back() <= u'4')
    nombre.back() = QChar(nombre.back().unicode() + 1);
  else
    nombre = nombre.left(8) + u'2';
  return Corregir(NOMBRE, nombre);
}

QString TFormAsistenteNuevoPresupuestoComponentePaginado::Resumen() const
{
  return Texto(NOMBRE) + ", " + Texto(PAGINAS) + " pages";
}

// ---- 29: more components? ----

TFormAsistenteNuevoPresupuestoPreguntarMasComponentes::TFormAsistenteNuevoPresupuestoPreguntarMasComponentes(
    TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuestoPreguntarMasComponentes", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "More components"),
      Parrafo("LabelParrafo1", "Does the job have more printed components, such as a cover or an insert?"),
      Hueco(1),
      Radio("RadioButtonMasComponentes", "Yes, I want to add more printed components"),
      Radio("RadioButtonNoMasComponentes", "No, this was the last component"),
  });
}

void TFormAsistenteNuevoPresupuestoPreguntarMasComponentes::FormShow()
{
  // Reset on each visit, because the question is asked again after every component and the last
  // answer must not pass for the new one.
  for (const char* opcion : {"RadioButtonMasComponentes", "RadioButtonNoMasComponentes"}) PonerTexto(opcion, "N");
  Foco("RadioButtonMasComponentes");
}

bool TFormAsistenteNuevoPresupuestoPreguntarMasComponentes::Completa() const
{
  return Marcada({"RadioButtonMasComponentes", "RadioButtonNoMasComponentes"});
}

// ---- 31: pads ----

TFormAsistenteNuevoPresupuestoTalonario::TFormAsistenteNuevoPresupuestoTalonario(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuestoTalonario", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Pad"),
      Parrafo("LabelParrafo1",
              "Are the sheets carbonless, so that what is written on the first appears on the others?"),
      Hueco(1),
      Radio("RadioButtonCopiativo", "Checkbook carbonless (sets of sheets)"),
      Radio("RadioButtonNoCopiativo", "Book No carbonless"),
      Hueco(1),
      Parrafo("LabelParrafo2",
              "Notepads and books with a printed cover are paginated printings: enter the body as first "
              "component, and change its kind of printing in the additional options of the quote."),
  });
}

bool TFormAsistenteNuevoPresupuestoTalonario::Completa() const
{
  return Marcada({"RadioButtonCopiativo", "RadioButtonNoCopiativo"});
}

QString TFormAsistenteNuevoPresupuestoTalonario::Resumen() const
{
  // With neither button marked this also says not carbonless. Completa asks for a choice first.
  return Marcado("RadioButtonCopiativo") ? "Carbonless" : "Not carbonless";
}

// ---- 35: carbonless sets ----

static const QString HOJAS = "ComboBoxHojasPorJuego", JUEGOS = "ComboBoxJuegosPorTalonario", COLOR = "ComboBoxColor",
                     TINTAS = "ComboBoxTintas", GRAMAJE = "ComboBoxGramaje";

TFormAsistenteNuevoPresupuestoTalonarioCopiativo::TFormAsistenteNuevoPresupuestoTalonarioCopiativo(
    TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuestoTalonarioCopiativo", a)
{
  // St(605) leads the list and is the starting value of each sheet. After it come the weights from
  // 10 to 22 pounds, or a short list of usual grammages.
  QStringList gramajes{St(605)};
  if (medidas_usa)
    for (int libras = 10; libras <= 22; ++libras) gramajes << enteroat(libras);
  else
    gramajes << QStringList{"56", "57", "58", "60", "90"};
  // The text also serves as a label on the paper page. Its last character is dropped for use as a
  // heading.
  Rejilla hojas{{QString(), "Paper colour", "Inks", medidas_usa ? St(10500).chopped(1) : QStringLiteral("Grammage")}};
  // Rows for the largest possible set are built once. Changing the number of sheets only shows or
  // hides them, so what was entered in a hidden row is still there when it returns.
  for (int i = 1; i <= MAXIMO_COMPONENTES; ++i)
    hojas.Anadir(
        {Etiqueta(Num("LabelHoja", i), St(10496) + enteroat(i)), Combo(Num(COLOR, i), {}, 14),
         Combo(Num(TINTAS, i), {"1", "2", "3", "4", "5", "6", "7", "1+1", "2+2", "2+1", "3+3", "3+1", "4+4", "4+1"}, 8),
         Combo(Num(GRAMAJE, i), gramajes, 10)});
  hojas.Estirar(4);
  Componer(Columna{
      Titulo("LabelTitulo", "Carbonless sets"),
      Parrafo("LabelParrafo1",
              "A set is what is written at once: the original and its copies. With 1 set per pad the sets "
              "are delivered loose."),
      Formulario{
          {"Sheets per set:", ComboLista(HOJAS, {"2", "3", "4", "5", "6", "7", "8"}, 8)},
          {"Sets per pad:",
           Combo(JUEGOS, {"1", "10", "20", "30", "40", "50", "60", "70", "80", "90", "100", "150", "200"}, 8)},
      },
      hojas,
  });
  // The starting values go in before the handlers below are attached. Otherwise setting the number
  // of sheets would call ProponerHojas while m_papeles has not been read yet.
  PonerTexto(HOJAS, "2");
  PonerTexto(JUEGOS, "50");
  for (int i = 1; i <= MAXIMO_COMPONENTES; ++i) {
    PonerTexto(Num(TINTAS, i), "1");
    PonerTexto(Num(GRAMAJE, i), St(605));
    // The number of the row is captured by value, since each condition is evaluated long after the
    // loop has ended. With 3 sheets rows 1 to 3 show and the rest are hidden.
    for (const QString& control : {QStringLiteral("LabelHoja"), COLOR, TINTAS, GRAMAJE})
      MostrarSi(Num(control, i), [this, i] { return i <= Hojas(); });
  }
  AlCambiar(HOJAS, [this] { ProponerHojas(); });
  AlCambiar(Num(TINTAS, 1), [this] {
    // The inks of the first sheet are carried over to the others and replace what they had. An
    // empty text is not carried over, so clearing the first box to type anew does not wipe the
    // rest.
    for (int i = 2; i <= Hojas() && !Texto(Num(TINTAS, 1)).isEmpty(); ++i)
      PonerTexto(Num(TINTAS, i), Texto(Num(TINTAS, 1)));
  });
  AlSalir(JUEGOS, [this] { PonerTexto(JUEGOS, SinMillares(Texto(JUEGOS))); });
}

int TFormAsistenteNuevoPresupuestoTalonarioCopiativo::Hojas() const
{
  return textoae(Texto(HOJAS));
}

// "White Top": papers of a set differ by the place of the sheet.
QString TFormAsistenteNuevoPresupuestoTalonarioCopiativo::TipoPapel(int hoja, const QString& color) const
{
  // The three words stand for the first, the middle and the last sheet. Unless exactly three
  // remain after dropping the empty ones, the figures 1, 2 and 3 take their place.
  QStringList palabras = LeerTiposHojaCopiativos();
  palabras.removeAll(QString());
  if (palabras.size() != 3) palabras = QStringList{"1", "2", "3"};
  // In a set of 4, sheet 1 takes the first word, sheets 2 and 3 the second and sheet 4 the third.
  // A set of 2 has no middle sheet and uses the first and the third.
  const QString& palabra = palabras.at(hoja == 1 ? 0 : hoja == Hojas() ? 2 : 1);
  // A colour passed in lets callers try one out without touching the box. Left empty, the colour
  // chosen for that sheet is used.
  return (color.isEmpty() ? Texto(Num(COLOR, hoja)) : color) + u' ' + palabra;
}

QString TFormAsistenteNuevoPresupuestoTalonarioCopiativo::Gramaje(int hoja) const
{
  const QString gramaje = texto_quizas_vacio(Texto(Num(GRAMAJE, hoja)));
  // The weight is converted for this sheet's own paper type, as sheets of one set can differ in
  // type.
  return medidas_usa && !gramaje.isEmpty() ? GramajeDesdePeso(TipoPapel(hoja), gramaje) : gramaje;
}

// The type only has to occur within the paper's type, and a missing grammage on either side fits
// anything. The search runs to the end because it also reports, in hallado, the grammage of the
// last paper of that type that has one, even when the result is false. Kept in 57 and then 60, a
// request for 90 gives false and "60".
bool TFormAsistenteNuevoPresupuestoTalonarioCopiativo::ExistePapelCopiativo(const QString& tipo, const QString& gramaje,
                                                                            QString& hallado) const
{
  hallado.clear();
  bool existe = false;
  for (const TPapelOfrecido& p : m_papeles) {
    if (!p.tipo.contains(tipo, Qt::CaseInsensitive)) continue;
    existe |= gramaje.isEmpty() || p.gramaje.isEmpty() || p.gramaje == gramaje;
    if (!p.gramaje.isEmpty()) hallado = p.gramaje;
  }
  return existe;
}

QString TFormAsistenteNuevoPresupuestoTalonarioCopiativo::ProponerColorCopiativoExistentes(int hoja) const
{
  QString gramaje;
  // The order of the colours decides: the first with a paper for this place in the set wins,
  // whatever its grammage. Empty means that no colour has one.
  for (const QString& color : LeerColoresCopiativos())
    if (ExistePapelCopiativo(TipoPapel(hoja, color), {}, gramaje)) return color;
  return {};
}

// A sheet without a paper of its colour in its place gets one that the company keeps.
void TFormAsistenteNuevoPresupuestoTalonarioCopiativo::ProponerHojas()
{
  // Only receives what ExistePapelCopiativo reports. The grammage plays no part in this choice.
  QString gramaje;
  // The number of sheets matters even for rows already filled: when a set grows from 2 to 3, sheet
  // 2 turns from last into middle and may need another colour.
  for (int i = 1; i <= Hojas(); ++i)
    if (Texto(Num(COLOR, i)).isEmpty() || !ExistePapelCopiativo(TipoPapel(i), {}, gramaje))
      if (const QString color = ProponerColorCopiativoExistentes(i); !color.isEmpty()) PonerTexto(Num(COLOR, i), color);
}

void TFormAsistenteNuevoPresupuestoTalonarioCopiativo::FormShow()
{
  // ProponerHojas searches these papers, so they are read first, and again on each visit.
  m_papeles = ListaPapeles();
  // Hidden rows get their colours as well, since they can appear without another FormShow.
  for (int i = 1; i <= MAXIMO_COMPONENTES; ++i) PonerElementos(Num(COLOR, i), LeerColoresCopiativos());
  ProponerHojas();
  Foco(JUEGOS);
}

// Only the sheets in use are looked at. A grammage is not asked for, because an empty one is taken
// as any.
bool TFormAsistenteNuevoPresupuestoTalonarioCopiativo::Completa() const
{
  for (int i = 1; i <= Hojas(); ++i)
    if (Texto(Num(COLOR, i)).isEmpty() || Texto(Num(TINTAS, i)).isEmpty()) return false;
  return Hojas() > 0 && !Texto(JUEGOS).isEmpty();
}

bool TFormAsistenteNuevoPresupuestoTalonarioCopiativo::Aceptar()
{
  AnadirASecuencia("Hojas por juego: " + Texto(HOJAS));
  AnadirASecuencia("Juegos por talonario: " + Texto(JUEGOS));
  // Papers come first and one sheet at a time: the first without a paper ends the check, and the
  // next is reached when the user tries again.
  for (int i = 1; i <= Hojas(); ++i) {
    const QString tipo = TipoPapel(i), gramaje = texto_quizas_vacio(Texto(Num(GRAMAJE, i)));
    QString hallado;
    if (ExistePapelCopiativo(tipo, gramaje, hallado)) continue;
    h_mensaje_key(tipo + (gramaje.isEmpty() ? QString() : ", " + gramaje) + ". " + St(985));
    // If the type is kept in another grammage, that one is proposed and the colour stays. Only
    // when hallado is empty is another colour proposed, and then the grammage is opened again, as
    // the old one may not exist in it.
    if (!hallado.isEmpty())
      PonerTexto(Num(GRAMAJE, i), hallado);
    else if (const QString color = ProponerColorCopiativoExistentes(i); !color.isEmpty()) {
      PonerTexto(Num(COLOR, i), color);
      PonerTexto(Num(GRAMAJE, i), St(605));
    }
    // Rejected even though the boxes now hold a proposal, so that the user sees the change before
    // it is accepted.
    return Rechazar(Num(COLOR, i));
  }
  const int juegos = NumeroAsistente(Texto(JUEGOS));
  if (juegos <= 0) return RechazarNumero(JUEGOS);
  PonerTexto(JUEGOS, enteroat(juegos));
  // Inks are checked just for the sheets in use, so a wrong entry in a hidden row does not hold up
  // the page.
  for (int i = 1; i <= Hojas(); ++i)
    if (const QString caja = Num(TINTAS, i); !a_tintas_validas(Texto(caja)))
      return Rechazar(caja, Texto(caja) + ": " + St(10494));
  return true;
}

QString TFormAsistenteNuevoPresupuestoTalonarioCopiativo::Resumen() const
{
  return Texto(HOJAS) + " sheets, " + Texto(JUEGOS) + " sets per pad";
}

// ---- 45: pads of single sheets ----

TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo::TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo(
    TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuestoTalonarioNoCopiativo", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Sheets per pad"),
      Parrafo("LabelParrafo1", "Indicate how many sheets each pad has:"),
      Hueco(1),
      Formulario{{"Sheets per pad:", Combo("ComboBoxHojasPorTalonario",
                                           {"10", "20", "30", "40", "50", "60", "70", "80", "90", "100", "150", "200",
                                            "300", "400", "500"},
                                           10)}},
  });
  PonerTexto("ComboBoxHojasPorTalonario", "50");
  AlSalir("ComboBoxHojasPorTalonario",
          [this] { PonerTexto("ComboBoxHojasPorTalonario", SinMillares(Texto("ComboBoxHojasPorTalonario"))); });
}

void TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo::FormShow()
{
  Foco("ComboBoxHojasPorTalonario");
}

bool TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo::Completa() const
{
  return !Texto("ComboBoxHojasPorTalonario").isEmpty();
}

bool TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo::Aceptar()
{
  // Taken without thousands separators here as well, so that the number is read correctly even if
  // the box was not left before Next.
  const QString hojas = SinMillares(Texto("ComboBoxHojasPorTalonario"));
  AnadirASecuencia("Hojas por talonario: " + hojas);
  if (NumeroAsistente(hojas) <= 0) return RechazarNumero("ComboBoxHojasPorTalonario");
  // Resumen reads the box directly, so the plain number has to be put back.
  PonerTexto("ComboBoxHojasPorTalonario", enteroat(NumeroAsistente(hojas)));
  return true;
}

QString TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo::Resumen() const
{
  return Texto("ComboBoxHojasPorTalonario") + " sheets per pad";
}
