/*
 * Edits the words of an offer's version: the short labels, the number separators and the longer
 * free texts. Labels and separators are layout keys that the base window reads and writes, while
 * each free text is stored on its own and followed by a TTextoCompartido. PaginaTexto registers
 * every free text in m_textos, and Leer, Comprobar and Escribir walk that list, so the pages must
 * be built before any of them runs.
 */
#include "common/Txt.h"
#include "tables/relacion.h"
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"
#include "ui/ortografia.h"

using namespace ui;
using namespace Qt::StringLiterals;

TFormImprimirPresupuestoConfigurarTextos::TFormImprimirPresupuestoConfigurarTextos(const QString& version)
    : TVentanaOferta("FormImprimirPresupuestoConfigurarTextos", St(10764) + version, version), m_version(version)
{
  constexpr int letras = 16;
  const auto dos = [](const char* una, const char* otra) { return Fila{Edit(una, letras), Edit(otra, letras)}; };
  const Formulario izquierda{{"Quote number:", Edit("NOMBRE_PRESUPUESTO", letras)},
                             {"Copies:", Edit("TEXTO_EJEMPLARES", letras)},
                             {"Dimensions:", Edit("TEXTO_DIMENSIONES", letras)},
                             {"Type of paper or media:", Edit("TEXTO_TIPO_PAPEL", letras)},
                             {"Grammage / Weight:", Edit("TEXTO_GRAMAJE", letras)},
                             {"Inks:", Edit("TEXTO_TINTAS", letras)},
                             {"Pages:", Edit("TEXTO_PAGINAS", letras)},
                             {"Sheets:", Edit("TEXTO_HOJAS", letras)},
                             {"Sets of:", Edit("TEXTO_JUEGOS_DE", letras)}};
  const Formulario derecha{
      {"Amount:", Edit("TEXTO_IMPORTE", letras)},
      {"TAX / VAT:", Edit("TEXTO_IVA", letras)},
      {"Total amount:", Edit("TEXTO_IMPORTE_CON_IVA", letras)},
      {"Unit price:", Edit("TEXTO_PRECIO_UNITARIO", letras)},
      {"Finish / es:", dos("TEXTO_ACABADO", "TEXTO_ACABADOS")},
      {"(Already included):", Edit("TEXTO_DETALLAR", letras)},
      {"Contact / Customer ID:", dos("TEXTO_CONTACTO", "TEXTO_ID_CLIENTE")},
      {"Phone / Fax:", dos("TEXTO_TELEFONO", "TEXTO_FAX")},
      {"Secondary currency / Change:", dos("TEXTO_MONEDA_SECUNDARIA_EN", "TEXTO_MONEDA_SECUNDARIA_CAMBIO")}};
  const Fila separadores{Etiqueta({}, "Decimal separator:"),
                         ComboLista("SEPARADOR_DECIMAL", {",", "."}, 3),
                         Hueco(),
                         Etiqueta({}, "1000s:"),
                         ComboLista("SEPARADOR_MILLARES", {".", ","}, 3),
                         Relleno()};
  // The subject is an ordinary key that merely stands above the text of the message, so it is
  // saved with the labels.
  const Fila asunto{Etiqueta({}, "Subject:"), Edit("TEXTO_ASUNTO"), Enlace("LabelOrtografiaAsunto", "Spelling", [this] {
                      QString texto = Texto("TEXTO_ASUNTO");
                      if (RevisarOrtografia(texto)) PonerTexto("TEXTO_ASUNTO", texto);
                    })};
  ComponerAjustes(Columna{
      Fila{izquierda, Hueco(4), derecha, Relleno()}, separadores,
      Estirar(Pestanas(
          "PageControlTextos",
          {PaginaTexto("Greeting", texto_oferta::SALUDO), PaginaTexto("Farewell", texto_oferta::DESPEDIDA),
           PaginaTexto("Footer", texto_oferta::PIE), PaginaTexto("Sending PDF", texto_oferta::CUERPO, asunto)})),
      Parrafo("LabelMarcas", "<b> and </b> around a text make it bold, <i> and </i> italic.")});
  // The two always differ.
  const auto cambiar = [this](const char* este, const char* otro) {
    // Choosing "." for decimals sets "," for thousands. If that sets off the other handler, it
    // asks for "." in decimals, which is already there, and the exchange ends.
    AlCambiar(este, [=, this] { PonerTexto(otro, Texto(este) == "." ? "," : "."); });
  };
  cambiar("SEPARADOR_DECIMAL", "SEPARADOR_MILLARES");
  cambiar("SEPARADOR_MILLARES", "SEPARADOR_DECIMAL");
  // Stored as a pair: if only one were written, the other could later come from a default and both
  // might be equal.
  GuardarJuntas({"SEPARADOR_DECIMAL", "SEPARADOR_MILLARES"});
  UnirClaves();
}

Pagina TFormImprimirPresupuestoConfigurarTextos::PaginaTexto(const QString& titulo, const QString& texto,
                                                             const Pieza& encima)
{
  // Registering the text here is what gets it read, checked and written. The same name forms the
  // memo's name, so it must be unique among the pages.
  m_textos << texto;
  const QString caja = u"Memo"_s + texto;
  Columna pagina;
  if (!encima.vacia()) pagina.Anadir(encima);
  auto* memo = Memo(caja, 5);
  memo->setFixedHeight(memo->minimumHeight());  // five lines: the words above must stay in sight
  pagina.Anadir(memo);
  pagina.Anadir(Fila{Relleno(), Enlace(u"LabelOrtografia"_s + texto, "Check spelling", [this, caja] {
                       QString revisado = Texto(caja);
                       // The memo changes only if RevisarOrtografia returns true.
                       if (RevisarOrtografia(revisado)) PonerTexto(caja, revisado);
                     })});
  return {u"TabSheet"_s + texto, titulo, pagina};
}

void TFormImprimirPresupuestoConfigurarTextos::Leer()
{
  TVentanaDiseno::Leer();
  QStringList ilegibles;
  for (const QString& cual : m_textos) {
    QString texto;
    const bool leido = LeerTextoVersion(cual, m_version, texto);
    // The entry in m_editados is created here on first use, before Comprobar and Escribir look it
    // up.
    m_editados[cual].Poner(*this, u"Memo"_s + cual, texto);
    // A text that could not be read is locked, so that an empty box cannot replace what is stored.
    // The others stay editable, and the failures are gathered into a single message.
    Habilitar(u"Memo"_s + cual, leido);
    if (!leido) ilegibles << cual + u'_' + m_version + u".tu"_s;
  }
  if (!ilegibles.isEmpty()) h_mensaje_key("These texts cannot be read and stay as they are: " + ilegibles.join(", "));
}

bool TFormImprimirPresupuestoConfigurarTextos::Comprobar()
{
  if (!NombreArchivoValido(Texto("NOMBRE_PRESUPUESTO"))) return Rechazar("NOMBRE_PRESUPUESTO", St(10765));
  const auto sigue = [this](const QString& cual) {
    QString texto;
    // A text that cannot be read now does not block saving. Otherwise its present content is
    // passed to the entry that was filled on loading.
    return !LeerTextoVersion(cual, m_version, texto) || m_editados[cual].Comprobar(texto);
  };
  // The first refusal ends the walk, so neither the later texts nor the base check run after it.
  return std::ranges::all_of(m_textos, sigue) && TVentanaDiseno::Comprobar();
}

void TFormImprimirPresupuestoConfigurarTextos::Escribir(bool& ok)
{
  for (const QString& cual : m_textos) {
    // Unchanged texts are skipped. The first one that fails to be written stops everything: those
    // before it are already stored, those after it and the layout keys are not.
    if (!m_editados[cual].Cambiado() || EscribirTextoVersion(cual, m_version, Texto(u"Memo"_s + cual))) continue;
    ok = false;
    return;
  }
  // Success is not reported in the loop; ok is left as it came for the base to settle.
  TVentanaDiseno::Escribir(ok);
}
