#include "quotes/details/informacion_componente.h"

#include "common/Txt.h"
#include "quotes/details/vista_croquis.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/ventana.h"

using namespace ui;

namespace
{
constexpr QSize TAMANO(460, 330);

QString con_unidad(double medida)
{
  return FormatoAInterfaz(realat_limpio(medida)) + (medidas_pulgadas ? " " + St(706) : QStringLiteral(" Cm"));
}

// Rows of a caption and a value; what is empty is left out.
Formulario valores(std::initializer_list<std::pair<QString, std::pair<const char*, QString>>> filas,
                   Qt::Alignment lado = Qt::AlignLeft)
{
  Formulario formulario;
  for (const auto& [rotulo, valor] : filas) {
    if (valor.second.isEmpty()) continue;
    QLabel* etiqueta = Etiqueta(valor.first, valor.second);
    etiqueta->setAlignment(lado | Qt::AlignVCenter);
    formulario.Anadir({rotulo, etiqueta});
  }
  return formulario;
}

// Told only where there are several.
QString nombre(const TTrabajoAbierto& trabajo, int componente)
{
  return trabajo.EsConjunto() ? trabajo.Componente(componente).nombre : QString();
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
    setMinimumWidth(fontMetrics().horizontalAdvance(rotulo) + 140);  // the title is read whole, beside its buttons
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

void MostrarCroquisImpresion(const TTrabajoAbierto& trabajo, int i)
{
  const tmargenes& m = trabajo.Componente(i).datos.margenes;
  const auto medida = [&](const char* parte) { return FormatoAInterfaz(trabajo.Parte(i, QString::fromUtf8(parte))); };
  AnadirASecuencia("Mostrar croquis impresion");
  TVentanaInformacion("FormPresupuestoCroquisImpresion", "Press format", nombre(trabajo, i),
                      Fila{ampliado(CroquisPliego(trabajo.Componente(i).datos)), Hueco(4),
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

void MostrarCroquisPrecorte(const TTrabajoAbierto& trabajo, int i)
{
  const tdatos_impresion& datos = trabajo.Componente(i).datos;
  AnadirASecuencia("Mostrar croquis precorte");
  TVentanaInformacion(
      "FormPresupuestoCroquisPrecorte", "Prior cut of paper or media", nombre(trabajo, i),
      Fila{ampliado(CroquisPrecorte(datos)), Hueco(4),
           valores(
               {{"Original dimensions:", {"LabelDimensionesResma", FormatoAInterfaz(trabajo.Parte(i, "Dim. Soporte"))}},
                {"Press format:", {"LabelDimensionesImpresion", FormatoAInterfaz(trabajo.Parte(i, "Dim. Impresión"))}},
                {"Trimming:", {"LabelDesbarbado", con_unidad(datos.margenes.desbarbado)}}})})
      .MostrarModal();
}

void MostrarInformacionSoporte(const TTrabajoAbierto& trabajo, const TVistaTrabajo& vista)
{
  const int i = vista.componente;
  // An amount of 0 says nothing; in other units the stored one stands behind.
  const auto cantidad = [&](const QString& guardada, const QString& mostrada, const QString& unidad) {
    if (textoan(guardada) == 0) return QString();
    return mostrada == guardada ? guardada : mostrada + "  (" + guardada + " " + unidad + ")";
  };
  const auto parte = [&](const char* nombre) {
    const QString texto = trabajo.Parte(i, QString::fromUtf8(nombre));
    return cantidad(texto, texto, {});
  };
  const QString kgs = trabajo.Parte(i, "Nº Kgs"), metros = trabajo.Parte(i, "Nº Metros"),
                kgs_resma = realat(0, 2, trabajo.Componente(i).datos.kgs_resma), lote = trabajo.Parte(i, "Lote"),
                unidad = TRegistro(rar, "Código", trabajo.Parte(i, "Art.")).texto("Unidad Medida");
  TVentanaInformacion(
      "FormPresupuestoInformacionSoporte", "Additional information on the paper or media", nombre(trabajo, i),
      valores({{"Precut sheets or units:", {"LabelNumeroHojas", parte("Nº Hojas")}},
               {"Number of reams:", {"LabelNumeroResmas", parte("Nº Resmas")}},
               {medidas_usa ? St(11128) : "No of Kgs:", {"LabelNumeroKgs", cantidad(kgs, KgsAInterfaz(kgs), "Kgs")}},
               {medidas_pulgadas ? St(11127) : "Number of lineal meters:",
                {"LabelNumeroMetros", cantidad(metros, MetrosAInterfaz(metros), "Mts")}},
               {medidas_usa ? St(11129) : "Kgs per ream:",
                {"LabelKgsResma", cantidad(kgs_resma, KgsAInterfaz(kgs_resma), St(705))}},
               {"Cost of the ream:", {"LabelCosteResma", vista.costes ? parte("Coste Resma") : QString()}},
               {"Sheets or units per batch / package:",
                {"LabelHojasPaquete", cantidad(lote, LoteAInterfaz(lote, unidad), "Mts")}}}))
      .MostrarModal();
}

void MostrarInformacionBeneficio(const TTrabajoAbierto& trabajo)
{
  const double externo = trabajo.Suma("Oper. Ext."), beneficio_externo = trabajo.Suma("Margen Ext."),
               interno = trabajo.EsOT() ? trabajo.Suma("Margen") - beneficio_externo : trabajo.Suma("Margen Int.");
  TVentanaInformacion("FormPresupuestoInformacionBeneficio", "Additional information on profits", {},
                      valores({{"Cost of materials and own operations:",
                                {"LabelCosteInterno", realat_total(trabajo.Suma("TOTAL") - externo)}},
                               {"Profit on them:", {"LabelBeneficioInterno", realat_total(interno)}},
                               {"Cost of external operations:", {"LabelCosteExterno", realat_total(externo)}},
                               {"Profit on them:", {"LabelBeneficioExterno", realat_total(beneficio_externo)}}},
                              Qt::AlignRight))
      .MostrarModal();
}
