#include "quotes/details/informacion_componente.h"

#include "common/Txt.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/details/vista_croquis.h"

using namespace ui;

namespace
{
constexpr QSize TAMANO(460, 330);

QString con_unidad(double medida)
{
  return FormatoAInterfaz(realat_limpio(medida)) + (medidas_pulgadas ? " " + St(706) : QStringLiteral(" Cm"));
}

// Rows of a caption and a value; what is empty is left out.
Formulario valores(std::initializer_list<std::pair<QString, std::pair<const char*, QString>>> filas)
{
  Formulario formulario;
  for (const auto& [rotulo, valor] : filas)
    if (!valor.second.isEmpty()) formulario.Anadir({rotulo, Etiqueta(valor.first, valor.second)});
  return formulario;
}

// Told only where there are several.
QString componente(const TFormPresupuestos& hoja)
{
  return hoja.EsConjunto ? hoja.NombresComponentes[size_t(hoja.ComponenteActual)] : QString();
}

class TVentanaInformacion : public TVentana
{
public:
  TVentanaInformacion(const char* nombre, const QString& rotulo, const QString& componente, const Pieza& contenido)
      : TVentana(nombre, rotulo)
  {
    Columna columna;
    if (!componente.isEmpty()) columna.Anadir(Titulo("LabelComponente", componente));
    columna.Anadir(contenido);
    Componer(columna, {BotonPrincipal("Button1", "Close", [this] { accept(); })});
  }
};

TVistaCroquis* ampliado(const TCroquis& croquis)
{
  auto* vista = new TVistaCroquis("Image", TAMANO);
  vista->Poner(croquis);
  vista->setCursor(Qt::ArrowCursor);
  return vista;
}
}

void MostrarCroquisImpresion(const TFormPresupuestos& hoja)
{
  const int i = hoja.ComponenteActual;
  const tmargenes& m = hoja.DatosImpresion[size_t(i)].margenes;
  const auto medida = [&](const char* parte) { return FormatoAInterfaz(hoja.Parte(i, QString::fromUtf8(parte))); };
  AnadirASecuencia("Mostrar croquis impresion");
  TVentanaInformacion("FormPresupuestoCroquisImpresion", "Press format", componente(hoja),
                      Fila{ampliado(CroquisPliego(hoja.DatosImpresion[size_t(i)])), Hueco(4),
                           valores({{"Press format:", {"LabelDimensionesImpresion", medida("Dim. Impresión")}},
                                    {"Finish format:", {"LabelDimensionesAcabado", medida("Dim. Acabado")}},
                                    {"Folding since:", {"LabelDimensionesPlegado", medida("Dim. Pliego")}},
                                    {"Gripper:", {"LabelPinza", con_unidad(m.pinza)}},
                                    {"Exit:", {"LabelSalida", con_unidad(m.salida)}},
                                    {"Square (left):", {"LabelEscuadra", con_unidad(m.escuadra)}},
                                    {"Square (right):", {"LabelContraescuadra", con_unidad(m.contraescuadra)}},
                                    {"Gutter:", {"LabelCalle", con_unidad(m.calle)}}})})
      .MostrarModal();
}

void MostrarCroquisPrecorte(const TFormPresupuestos& hoja)
{
  const int i = hoja.ComponenteActual;
  const tdatos_impresion& datos = hoja.DatosImpresion[size_t(i)];
  AnadirASecuencia("Mostrar croquis precorte");
  TVentanaInformacion(
      "FormPresupuestoCroquisPrecorte", "Prior cut of paper or media", componente(hoja),
      Fila{
          ampliado(CroquisPrecorte(datos)), Hueco(4),
          valores({{"Original dimensions:", {"LabelDimensionesResma", FormatoAInterfaz(hoja.Parte(i, "Dim. Soporte"))}},
                   {"Press format:", {"LabelDimensionesImpresion", FormatoAInterfaz(hoja.Parte(i, "Dim. Impresión"))}},
                   {"Trimming:", {"LabelDesbarbado", con_unidad(datos.margenes.desbarbado)}}})})
      .MostrarModal();
}

void MostrarInformacionSoporte(const TFormPresupuestos& hoja)
{
  const int i = hoja.ComponenteActual;
  // An amount of 0 says nothing; in other units the stored one stands behind.
  const auto cantidad = [&](const QString& guardada, const QString& mostrada, const QString& unidad) {
    if (textoan(guardada) == 0) return QString();
    return mostrada == guardada ? guardada : mostrada + "  (" + guardada + " " + unidad + ")";
  };
  const auto parte = [&](const char* nombre) {
    const QString texto = hoja.Parte(i, QString::fromUtf8(nombre));
    return cantidad(texto, texto, {});
  };
  const QString kgs = hoja.Parte(i, "Nº Kgs"), metros = hoja.Parte(i, "Nº Metros"),
                kgs_resma = realat(0, 2, hoja.DatosImpresion[size_t(i)].kgs_resma);
  TVentanaInformacion(
      "FormPresupuestoInformacionSoporte", "Additional information on the paper or media", componente(hoja),
      valores({{"Precut sheets or units:", {"LabelNumeroHojas", parte("Nº Hojas")}},
               {"Number of reams:", {"LabelNumeroResmas", parte("Nº Resmas")}},
               {medidas_usa ? St(11128) : "No of Kgs:", {"LabelNumeroKgs", cantidad(kgs, KgsAInterfaz(kgs), "Kgs")}},
               {medidas_pulgadas ? St(11127) : "Number of lineal meters:",
                {"LabelNumeroMetros", cantidad(metros, MetrosAInterfaz(metros), "Mts")}},
               {medidas_usa ? St(11129) : "Kgs per ream:",
                {"LabelKgsResma", cantidad(kgs_resma, KgsAInterfaz(kgs_resma), St(705))}},
               {"Cost of the ream:", {"LabelCosteResma", hoja.QuizaOculto(parte("Coste Resma"))}},
               {"Sheets or units per batch / package:", {"LabelHojasPaquete", parte("Lote")}}}))
      .MostrarModal();
}

void MostrarInformacionBeneficio(const TFormPresupuestos& hoja)
{
  const auto suma = [&](const char* parte) {
    double total = 0;
    for (int i = 1; i <= hoja.NumeroComponentes; ++i) total += textoan(hoja.Parte(i, parte));
    return total;
  };
  const double externo = suma("Oper. Ext."), beneficio_externo = suma("Margen Ext."),
               interno = hoja.ModoOrdenTrabajo ? suma("Margen") - beneficio_externo : suma("Margen Int.");
  TVentanaInformacion(
      "FormPresupuestoInformacionBeneficio", "Additional information on profits", {},
      valores({{"Cost of materials and own operations:", {"LabelCosteInterno", realat_total(suma("TOTAL") - externo)}},
               {"Profit on them:", {"LabelBeneficioInterno", realat_total(interno)}},
               {"Cost of external operations:", {"LabelCosteExterno", realat_total(externo)}},
               {"Profit on them:", {"LabelBeneficioExterno", realat_total(beneficio_externo)}}}))
      .MostrarModal();
}
