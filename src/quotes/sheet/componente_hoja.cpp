#include "quotes/sheet/componente_hoja.h"

#include "common/Txt.h"
#include "quotes/sheet/listas_trabajo.h"
#include "quotes/details/vista_croquis.h"

using namespace ui;

TComponenteHoja::TComponenteHoja(int numero) : n(numero)
{
  const Columna todo{Fila{Estirar(Impresion(), 5), Hueco(3), Estirar(Papel(), 5), Hueco(3), Croquis()}, Resultado()};
  todo.capa()->setContentsMargins(0, 0, 0, 0);
  setLayout(todo.capa());
}

Pieza TComponenteHoja::Impresion() const
{
  const auto combo = [this](const char* nombre, const char* ayuda, const QStringList& elementos = {}, int letras = 0) {
    TCombo* c = Combo(Num(nombre, n), elementos, letras);
    c->setToolTip(QString::fromUtf8(ayuda));
    return c;
  };
  return Formulario{
      {Etiqueta(Num("LabelDimensionesAcabado", n), St(172)),
       combo("ComboBoxDimensionesAcabado", "Finish format (cut, but without bending)")},
      {Etiqueta(Num("LabelPaginas", n), St(168)), combo("ComboBoxNumeroPaginas", "", ListaNumeroPaginas(), 6)},
      {Etiqueta(Num("LabelOriginales", n), "Originals:"), combo("ComboBoxOriginales", "Number of originals", {}, 6)},
      {"Inks:", combo("ComboBoxTintas", "Front and back inks, such as 4+0", ListaTintas()),
       Enlace(Num("LabelTinta", n), "Spot")},
      {"Press:", combo("ComboBoxMaquina", "Printing press"), Enlace(Num("LabelFichaMaquina", n), "View tab")},
      {"Press format:", combo("ComboBoxDimensionesPliego", "Size of press format"),
       Enlace(Num("LabelMargenes", n), "Margins")},
      {"Increase:", combo("ComboBoxAumento", "Overs: sheets printed beyond the job", {}, 6)},
  };
}

Pieza TComponenteHoja::Papel() const
{
  const auto combo = [this](const char* nombre, const char* ayuda, int letras = 0) {
    TCombo* c = Combo(Num(nombre, n), {}, letras);
    c->setToolTip(QString::fromUtf8(ayuda));
    return c;
  };
  return Formulario{
      {"Paper:", combo("ComboBoxTipoSoporte", "Type of paper or media")},
      {"Weight:", combo("ComboBoxGramaje", "Paper or media weight")},
      {"Dimensions:", combo("ComboBoxDimensionesSoporte", "Original dimensions of the paper or media (uncut)")},
      {"Manufacturer:", combo("ComboBoxFabricante", "Manufacturer of paper or media")},
      {"Paper ID:", combo("ComboBoxCodigoArticulo", "Paper or media ID"),
       Enlace(Num("LabelFichaArticulo", n), "View tab")},
      {"Amount:", Etiqueta(Num("LabelResmasKgs", n)), Enlace(Num("LinkLabelInfoSoporte", n), "Details")},
  };
}

Pieza TComponenteHoja::Croquis() const
{
  const auto croquis = [this](const char* imagen, const char* enlace, const char* rotulo) {
    auto* vista = new TVistaCroquis(Num(imagen, n), {132, 92});
    TEnlace* ampliar = Enlace(Num(enlace, n), rotulo);
    QObject::connect(vista, &TVistaCroquis::Pulsada, ampliar, &QAbstractButton::click);
    return Columna{vista, ampliar};
  };
  Columna columna{croquis("ImagePliegoImpresion", "LinkLabelAmpliarImpresion", "Press sheet"),
                  croquis("ImagePrecorte", "LinkLabelAmpliarPrecorte", "Precut")};
  return columna;
}

Pieza TComponenteHoja::Resultado() const
{
  return Fila{
      Etiqueta(Num("LabelPliegos", n)),
      Hueco(2),
      Etiqueta(Num("LabelPasadas", n)),
      Hueco(2),
      Etiqueta(Num("LabelPlanchas", n)),
      Hueco(2),
      Etiqueta(Num("LabelTiroRetiro", n), "Work and turn"),
      Relleno(),
      Enlace(Num("LinkLabelPlanas", n), "Sheets"),
      Enlace(Num("LinkLabelMasOpciones", n), "More options"),
  };
}
