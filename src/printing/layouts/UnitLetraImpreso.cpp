/*
 * Lets the user pick a font and gives it back as a list of five stored values. ElegirLetra fills a
 * modal window from the list, and Valores reads the controls back in the same order: name, points,
 * colour, bold, italic. The sample is drawn from those same values, so it follows what would be
 * stored. ComboColor and ConversionColor share one table of colours, which keeps the names in the
 * box and the stored codes in step.
 */
#include "printing/layouts/UnitLetraImpreso.h"

#include "common/Txt.h"
#include "printing/opciones_impreso.h"
#include "ui/campos.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
// The codes hold red in the lowest byte, so 255 is red and 16711680 (0xFF0000) is blue.
const QList<QPair<QString, QString>>& colores()
{
  static const QList<QPair<QString, QString>> lista = {
      {u"0"_s, u"Black"_s},         {u"6316128"_s, u"Dark gray"_s}, {u"8421504"_s, u"Gray"_s},
      {u"12632256"_s, u"Silver"_s}, {u"128"_s, u"Maroon"_s},        {u"255"_s, u"Red"_s},
      {u"32768"_s, u"Green"_s},     {u"32896"_s, u"Olive"_s},       {u"8388608"_s, u"Navy"_s},
      {u"16711680"_s, u"Blue"_s},   {u"8421376"_s, u"Teal"_s},      {u"8388736"_s, u"Purple"_s},
      {u"16777215"_s, u"White"_s}};
  return lista;
}
}

TCombo* ComboColor(const QString& nombre)
{
  QStringList nombres;
  for (const auto& [codigo, color] : colores()) nombres << color;
  return ComboLista(nombre, nombres, 12);
}

// A colour without a name is shown as the web writes it.
TConversion ConversionColor()
{
  const TConversion con_nombre = como::opciones(colores());
  // A code outside the table becomes "#rrggbb": 26367 is 0x0066FF, blue 00, green 66, red FF, and
  // shows as "#ff6600". On the way back the "#" tells such a text from a name.
  return {[con_nombre](const QString& codigo) {
            const QString nombre = con_nombre.a_pantalla(codigo);
            return nombre.isEmpty() ? ColorGuardado(EnteroGuardado(codigo)).name() : nombre;
          },
          [con_nombre](const QString& mostrado) {
            return mostrado.startsWith(u'#') ? QString::number(ColorAGuardar(QColor(mostrado)))
                                             : con_nombre.a_disco(mostrado);
          }};
}

namespace
{
class TFormLetraImpreso : public TVentana
{
public:
  TFormLetraImpreso() : TVentana("FormLetraImpreso", "Font")
  {
    // Those that every document may name come first, whether installed or not.
    QStringList letras{u"Arial"_s, u"Times New Roman"_s, u"Courier New"_s, u"Verdana"_s, u"Tahoma"_s};
    for (const QString& familia : QFontDatabase::families())
      if (!letras.contains(familia)) letras << familia;
    QStringList tamanos;
    for (const int puntos : {6, 7, 8, 9, 10, 11, 12, 14, 16, 18, 20, 24, 28, 36}) tamanos << QString::number(puntos);
    Componer(
        Columna{Formulario{{"Font:", Combo("ComboBoxLetra", letras, 24)},
                           {"Size:", Combo("ComboBoxTamano", tamanos, 5), "points"},
                           {"Color:", ComboColor("ComboBoxColor")},
                           {"", Fila{Check("CheckBoxNegrita", "Bold"), Hueco(), Check("CheckBoxItalica", "Italic")}}},
                Etiqueta("LabelMuestra", "The quick brown fox, 1.234,50 €")},
        {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
         BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});
    Control("LabelMuestra")->setMinimumHeight(48);
    TomaNumero("ComboBoxTamano", tnumero::ENTERO);
  }

  // Reads by position; `value` gives an empty string past the end, so a shorter list does no harm.
  // Without `con_estilo` the two style boxes are hidden, yet Valores still returns five entries.
  void Leer(const QStringList& valores, bool con_estilo)
  {
    PonerTexto("ComboBoxLetra", valores.value(0));
    PonerTexto("ComboBoxTamano", valores.value(1));
    PonerTexto("ComboBoxColor", ConversionColor().a_pantalla(valores.value(2)));
    Marcar("CheckBoxNegrita", SiNoGuardado(valores.value(3)));
    Marcar("CheckBoxItalica", SiNoGuardado(valores.value(4)));
    Mostrar("CheckBoxNegrita", con_estilo);
    Mostrar("CheckBoxItalica", con_estilo);
    // Draws the sample once all the controls are filled.
    AplicarReglas();
  }

  QStringList Valores() const
  {
    return {Texto("ComboBoxLetra").trimmed(), Texto("ComboBoxTamano"),
            ConversionColor().a_disco(Texto("ComboBoxColor")), booleanaSN(Marcado("CheckBoxNegrita")),
            booleanaSN(Marcado("CheckBoxItalica"))};
  }

  void AplicarReglas() override
  {
    TVentana::AplicarReglas();
    // Goes through the stored form, so that the sample passes the same conversions as the result.
    const TLetra letra = LetraGuardada(Valores());
    QFont fuente(FamiliaInstalada(letra.nombre));
    // The limits hold for the sample alone: 72 points are drawn at 36, while Valores still returns
    // 72.
    fuente.setPointSizeF(qBound(4.0, letra.puntos, 36.0));
    fuente.setBold(letra.negrita);
    fuente.setItalic(letra.italica);
    auto* muestra = Control<QLabel>("LabelMuestra");
    muestra->setFont(fuente);
    muestra->setStyleSheet(u"color:"_s + letra.color.name());
  }
};
}

// `valores` is replaced only after OK; on giving up it stays as the caller passed it.
bool ElegirLetra(QStringList& valores, bool con_estilo)
{
  TFormLetraImpreso ventana;
  ventana.Leer(valores, con_estilo);
  if (!ventana.MostrarModal()) return false;
  valores = ventana.Valores();
  return true;
}
