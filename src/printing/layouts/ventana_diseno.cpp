/*
 * Keeps the settings of a printed document in a map while a window edits them. PonerValores fills
 * the map and then the controls; after each change AplicarReglas copies the controls back into the
 * map and has the sample painted from it. Escribir compares the map with what Leer found and
 * stores what is needed. Fonts have no control of their own and live in the map alone. A derived
 * window composes its controls first and then calls UnirClaves, which finds them by the names of
 * their keys.
 */
#include "printing/layouts/ventana_diseno.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "printing/carta_oferta.h"
#include "printing/layouts/UnitLetraImpreso.h"
#include "printing/versiones_iniciales.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/estilo.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
// Width in pixels of the strip at the right end. Painting, the text margin and the mouse all count
// on the same strip.
constexpr int ancho_flechas = 16;

// A letterhead in the program's own folder is stored by its name alone.
QString membrete_a_disco(const QString& archivo)
{
  const QString carpeta = QFileInfo(archivo).path();
  // A file from either folder loses its path, so each machine can look for it in its own; from
  // elsewhere the full path is kept.
  for (const QString& propia : {carpeta_puesto(), carpeta_recursos()})
    if (carpeta.compare(propia, Qt::CaseInsensitive) == 0) return QFileInfo(archivo).fileName();
  return archivo;
}

class TEditFlechas : public QLineEdit
{
public:
  explicit TEditFlechas(int maximo) : m_maximo(maximo) { setTextMargins(0, 0, ancho_flechas - 4, 0); }

protected:
  void paintEvent(QPaintEvent* evento) override
  {
    // The base class paints first, or its background would cover the arrows.
    QLineEdit::paintEvent(evento);
    QPainter pintor(this);
    pintor.setRenderHint(QPainter::Antialiasing);
    pintor.setPen(QPen(isEnabled() ? estilo::texto_secundario() : estilo::texto_desactivado(), 1.4));
    const QPointF centro(width() - ancho_flechas / 2.0 - 1, height() / 2.0);
    for (const int sentido : {-1, 1}) {
      // The tip lies 7 pixels above or below the centre and the two ends 3 pixels nearer to it, so
      // -1 draws the upper arrow and 1 the lower.
      const QPointF punta = centro + QPointF(0, sentido * 7.0), base(0, -sentido * 3.0);
      pintor.drawPolyline(QPolygonF{punta + base - QPointF(3, 0), punta, punta + base + QPointF(3, 0)});
    }
  }
  void mousePressEvent(QMouseEvent* evento) override
  {
    // Left of the strip the click belongs to the text; within it the upper half adds one and the
    // lower half takes one away.
    if (evento->position().x() < width() - ancho_flechas) return QLineEdit::mousePressEvent(evento);
    setFocus(Qt::MouseFocusReason);
    sumar(evento->position().y() < height() / 2.0 ? 1 : -1);
  }
  void mouseMoveEvent(QMouseEvent* evento) override
  {
    setCursor(evento->position().x() < width() - ancho_flechas ? Qt::IBeamCursor : Qt::ArrowCursor);
    QLineEdit::mouseMoveEvent(evento);
  }
  void keyPressEvent(QKeyEvent* evento) override
  {
    if (evento->key() == Qt::Key_Up || evento->key() == Qt::Key_Down)
      sumar(evento->key() == Qt::Key_Up ? 1 : -1);
    else
      QLineEdit::keyPressEvent(evento);
  }

private:
  void sumar(int paso)
  {
    // The limits act on the result of a step: with a maximum of 210, a typed 500 drops to 210 at
    // the first arrow, and 0 stays 0 on the way down.
    setText(QString::number(qBound(0, textoae(text()) + paso, m_maximo)));
    // `setText` does not emit `textEdited`, so it is emitted here for a step to count like typing.
    Q_EMIT textEdited(text());
  }

  int m_maximo;
};

const TConversion& entero()
{
  static const TConversion conversion = [] {
    TConversion c;
    c.es_numero = true;
    c.tipo = tnumero::ENTERO;
    return c;
  }();
  return conversion;
}
}

TVistaPagina::TVistaPagina(const QString& nombre)
{
  setObjectName(nombre);
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

// The pages are laid out here once and kept, so that repainting or resizing does not lay them out
// again.
void TVistaPagina::Poner(const TDocumento& documento)
{
  m_paginas = std::make_unique<const TPaginas>(documento);
  update();
}

void TVistaPagina::paintEvent(QPaintEvent*)
{
  if (!m_paginas || m_paginas->Hoja().isEmpty()) return;
  const QSizeF hoja = m_paginas->Hoja();
  QPainter pintor(this);
  pintor.setFont(estilo::fuente(estilo::letra::nota));
  const int nota = pintor.fontMetrics().height() + 4;
  // Pixels per millimetre, the smaller of both fits, with a line of notes kept free above and
  // below. In 380 x 540 pixels with notes of 20, an A4 sheet allows 378 / 210 = 1.8 across but 500
  // / 297 = 1.68 down, so 1.68 is used.
  const double por_mm = qMin((width() - 2) / hoja.width(), (height() - 2.0 * nota) / hoja.height());
  const QSizeF tamano = hoja * por_mm;
  // From here on the origin is the sheet's upper left corner, which is why the first note is drawn
  // at a negative height.
  pintor.translate((width() - tamano.width()) / 2, (height() - tamano.height()) / 2);
  // Where positions are counted from, and how far they go.
  const QString hasta = u"X = "_s + realat(0, 1, hoja.width()) + u", Y = "_s + realat(0, 1, hoja.height());
  pintor.setPen(estilo::texto_secundario());
  pintor.drawText(QRectF(0, -nota, tamano.width(), nota - 2), Qt::AlignLeft | Qt::AlignBottom, u"X = 0, Y = 0"_s);
  pintor.drawText(QRectF(0, tamano.height() + 2, tamano.width(), nota), Qt::AlignRight | Qt::AlignTop, hasta);
  pintor.setPen(estilo::borde());
  pintor.setBrush(Qt::white);
  pintor.drawRect(QRectF(QPointF(), tamano));
  // What a setting pushes off the sheet is cut here, as it would be on paper.
  pintor.setClipRect(QRectF(QPointF(), tamano));
  TLienzo lienzo(pintor, por_mm);
  m_paginas->Pintar(lienzo, 1);
}

TVentanaDiseno::TVentanaDiseno(const QString& nombre, const QString& rotulo, const QString& seccion,
                               const TClaves& claves)
    : TVentanaAjustes(nombre, rotulo, tarea::CF), m_seccion(seccion), m_claves(claves)
{
}

// Needs the controls to exist already: a key without one is passed over and keeps its value in the
// map. The later cases win, so a check box or a field with arrows gets its own conversion even if
// the caller gave another.
void TVentanaDiseno::UnirClaves(const QHash<QString, TConversion>& conversiones)
{
  if (Existe("EditPulgadas")) UnirConversor();
  for (const auto& [clave, defecto] : m_claves) {
    if (!Existe(clave)) continue;
    TConversion conversion = conversiones.value(clave);
    // Converts on the way to disk only; the box shows the stored name as it is.
    if (clave == u"ARCHIVO_MEMBRETE"_s) conversion = {{}, membrete_a_disco};
    if (Control<QCheckBox>(clave)) conversion = como::si_no;
    if (dynamic_cast<TEditFlechas*>(Control(clave))) conversion = entero();
    m_campos.Poner({Campo(clave, clave, conversion)});
  }
}

// Registers the block too, which makes its font keys belong to this window for EsPropia and
// Escribir.
QPushButton* TVentanaDiseno::Letra(const QString& bloque, const QString& rotulo, const QString& consejo)
{
  m_bloques << bloque;
  QPushButton* boton = Boton(u"ButtonLetra"_s + bloque, rotulo, [this, bloque] {
    QStringList valores;
    for (const QString& clave : ClavesLetra(bloque)) valores << m_valores.value(clave);
    // The fourth key is bold. A section without it has no styles for this block, and the window
    // then hides them.
    const bool con_estilo = m_valores.contains(ClavesLetra(bloque)[3]);
    if (!ElegirLetra(valores, con_estilo)) return;
    // Without styles only name, points and colour go back. Writing all five would add keys that
    // the section does not have, and Escribir would then store them.
    for (int i = 0; i < (con_estilo ? 5 : 3); ++i) m_valores[ClavesLetra(bloque)[i]] = valores[i];
    AplicarReglas();
  });
  boton->setToolTip(consejo);
  if (rotulo.size() == 1) boton->setFixedWidth(estilo::paso(10));
  return boton;
}

QPushButton* TVentanaDiseno::BotonDefectos()
{
  QPushButton* boton = Boton("ButtonDefectos", "Restore defaults", [this] {
    // Keys that this window does not change keep their present value, so restoring here leaves the
    // work of other windows alone.
    PonerValores([this](const QString& clave, const QString& defecto) {
      return EsPropia(clave) ? ValorInicial(clave, defecto) : m_valores.value(clave);
    });
  });
  boton->setToolTip("Shows the values that the program came with. Only OK stores them.");
  return boton;
}

QString TVentanaDiseno::ValorInicial(const QString& clave, const QString& defecto) const
{
  return ValorInicialImpreso(m_seccion, clave, defecto);
}

// ---- Sheet and letterhead ----

QStringList TVentanaDiseno::HojasDocumento()
{
  // Height comes before width, and the names ending in H have the two exchanged.
  return {"A6 148.5 x 105",
          "A6H 105 x 148.5",
          "A5 210 x 148.5",
          "A5H 148.5 x 210",
          "A4 297 x 210",
          "Letter 279.4 x 215.9",
          "Statement 215.9 x 139.7",
          "StatementH 139.7 x 215.9",
          "Executive 266.7 x 184.2",
          "<Other (type in)>"};
}

Pieza TVentanaDiseno::HojaYMembrete(const QStringList& hojas)
{
  const auto hay = [this] { return !Texto("ARCHIVO_MEMBRETE").isEmpty(); };
  const Pieza hoja =
      Formulario{{"Sheet size (mm):", Combo("FORMATO_PAGINA", hojas, 22)},
                 {"Letterhead / logo:",
                  Fila{EditFijo("ARCHIVO_MEMBRETE", 22), Boton("ButtonMembrete", "...", [this] { ElegirMembrete(); }),
                       Boton("ButtonQuitarMembrete", "Delete",
                             [this] {
                               PonerTexto("ARCHIVO_MEMBRETE", {});
                               // The map learns of the empty name here, and the sample is painted
                               // without the picture.
                               AplicarReglas();
                             })}},
                 {"Width:", Fila{EditFlechas("ANCHO_MEMBRETE", maximo_ancho_hoja), Etiqueta({}, "X:"),
                                 EditFlechas("X_MEMBRETE", maximo_ancho_hoja), Etiqueta({}, "Y:"),
                                 EditFlechas("Y_MEMBRETE", maximo_alto_hoja), Relleno()}}};
  for (const char* control : {"ButtonQuitarMembrete", "ANCHO_MEMBRETE", "X_MEMBRETE", "Y_MEMBRETE"})
    HabilitarSi(control, hay);
  return hoja;
}

// Positions are millimetres wherever they stand.
Pieza TVentanaDiseno::Conversor()
{
  return Fila{Etiqueta({}, "Inches <> mm:"), Edit("EditPulgadas", 8), Edit("EditMilimetros", 8), Relleno()};
}

// Each box fills the other: 8.5 inches give 8.5 * 25.4 = 215.9 mm, and 215.9 mm give 8.5 again.
void TVentanaDiseno::UnirConversor()
{
  for (const char* caja : {"EditPulgadas", "EditMilimetros"}) TomaNumero(caja);
  AlCambiar("EditPulgadas",
            [this] { PonerTexto("EditMilimetros", realat(0, 1, textoan(Texto("EditPulgadas")) * 25.4)); });
  AlCambiar("EditMilimetros", [this] {
    // Rounds to hundredths of an inch before the number is written out: 100 mm are 3.937 inches
    // and become 3.94.
    const double pulgadas = qRound(textoan(Texto("EditMilimetros")) / 25.4 * 100) / 100.0;
    PonerTexto("EditPulgadas", NumeroPulgadasAFraccional(pulgadas));
  });
}

void TVentanaDiseno::ElegirMembrete()
{
  const QString archivo = ElegirArchivo(this, "Select the file on the letterhead (extension BMP)", {}, "*.bmp *.BMP");
  if (archivo.isEmpty()) return;
  // The ending is checked again after the dialog, whatever its case; with another one the box
  // keeps its former file.
  if (QFileInfo(archivo).suffix().compare(u"bmp", Qt::CaseInsensitive) != 0) {
    h_mensaje_key(St(10758));
    return;
  }
  PonerTexto("ARCHIVO_MEMBRETE", membrete_a_disco(archivo));
  AplicarReglas();
}

// The picture is loaded only when the name in the map differs from the last one loaded, since the
// sample may ask for it after every change. No name gives a null image.
const QImage& TVentanaDiseno::Membrete()
{
  if (m_membrete != m_valores.value("ARCHIVO_MEMBRETE")) {
    m_membrete = m_valores.value("ARCHIVO_MEMBRETE");
    m_imagen = m_membrete.isEmpty() ? QImage() : QImage(RutaReal(m_membrete));
  }
  return m_imagen;
}

// ---- Values ----

void TVentanaDiseno::PonerValores(const std::function<QString(const QString&, const QString&)>& valor)
{
  // The map must be filled first and the controls from it; only then may AplicarReglas copy the
  // controls back, or their old contents would overwrite the new values.
  for (const auto& [clave, defecto] : m_claves) m_valores[clave] = valor(clave, defecto);
  m_campos.Leer([this](const QString& clave) { return m_valores.value(clave); });
  AplicarReglas();
}

void TVentanaDiseno::Leer()
{
  PonerValores([this](const QString& clave, const QString& defecto) { return Guardado(clave, defecto); });
  // Taken after the values have been through the controls, so that a mere difference in writing,
  // which the conversions even out, does not count as a change.
  m_leidos = m_valores;
  // When the values come from another section, Escribir has to store them here even if nobody
  // touched them.
  m_sin_guardar = SeccionLeida() != m_seccion;
}

QString TVentanaDiseno::Guardado(const QString& clave, const QString& defecto) const
{
  return LeerOpcionImpreso(SeccionLeida(), clave, defecto);
}

bool TVentanaDiseno::EsPropia(const QString& clave) const
{
  return Existe(clave) || std::any_of(m_bloques.begin(), m_bloques.end(),
                                      [&](const QString& bloque) { return ClavesLetra(bloque).contains(clave); });
}

// Changes made in this window and not yet stored survive, because its own keys are left out.
void TVentanaDiseno::ReleerAjenas()
{
  const TBloqueo bloqueo(rcf);
  for (const auto& [clave, defecto] : m_claves)
    if (!EsPropia(clave)) m_valores[clave] = Guardado(clave, defecto);
  AplicarReglas();
}

void TVentanaDiseno::AplicarReglas()
{
  TVentanaAjustes::AplicarReglas();
  // Until PonerValores has run the controls hold nothing worth keeping, and there is nothing to
  // paint.
  if (m_valores.isEmpty()) return;
  m_campos.Escribir([this](const QString& clave, const QString& texto) { m_valores[clave] = texto; });
  PintarMuestra();
}

// Reads the map at each call, so it gives the present values, and it must not outlive the window.
// The default serves only for a key that the map lacks.
TLectorOpciones TVentanaDiseno::Lector() const
{
  return [this](const QString& clave, const QString& defecto) { return m_valores.value(clave, defecto); };
}

bool TVentanaDiseno::Comprobar()
{
  if (Existe("FORMATO_PAGINA") && LeerHojaDeFormato(Texto("FORMATO_PAGINA")).isEmpty())
    return Rechazar("FORMATO_PAGINA", "The sheet needs its height and its width in millimetres, such as 297 x 210.");
  return m_campos.Comprobar();
}

void TVentanaDiseno::Escribir(bool& ok)
{
  // What this window leaves as it was may have been changed elsewhere meanwhile. What was a mere default is stored: a
  // section tells by its keys how old it is.
  const bool juntas = std::ranges::any_of(m_juntas, [this](const QString& clave) { return Cambiada(clave); });
  const auto escribir = [&](const QString& clave) {
    // Keys in `m_juntas` are stored all together or not at all, even when the section lacks them,
    // so that they go on following other settings. Any other key is stored if it was changed, came
    // from another section or is missing from this one.
    const bool si = m_juntas.contains(clave)
                        ? juntas
                        : Cambiada(clave) || m_sin_guardar || !ExisteVariableConfiguracion(m_seccion, clave);
    if (si) EscribirOpcionImpreso(m_seccion, clave, m_valores.value(clave));
  };
  for (const Campo& campo : m_campos.Lista()) escribir(campo.parte);
  // Font keys have no control and so are not in the list of fields; those that the section does
  // not have are skipped.
  for (const QString& bloque : m_bloques)
    for (const QString& clave : ClavesLetra(bloque))
      if (m_valores.contains(clave)) escribir(clave);
  ok = true;
}

// Returns a plain QLineEdit, but UnirClaves recognises the inner class and treats the value as a
// whole number.
QLineEdit* EditFlechas(const QString& nombre, int maximo)
{
  auto* edit = new TEditFlechas(maximo);
  edit->setObjectName(nombre);
  edit->setFixedWidth(estilo::ancho_letras(4) + ancho_flechas + estilo::paso(4));
  return edit;
}

TCombo* ComboAlineacion(const QString& nombre)
{
  return ComboLista(nombre, {u"Left"_s, u"Center"_s, u"Right"_s});
}

// The names must be the same as in ComboAlineacion, since the text of the box is what gets looked
// up.
TConversion ConversionAlineacion()
{
  return como::opciones({{u"0"_s, u"Left"_s}, {u"1"_s, u"Center"_s}, {u"2"_s, u"Right"_s}});
}
