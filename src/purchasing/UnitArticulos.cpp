#include "purchasing/UnitArticulos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "ui/series.h"

using namespace ui;

namespace
{
const QString PORCENTAJES = QStringLiteral("0:5 10:50:5 60:100:10 150:500:50");
const QString PRECIOS =
    QStringLiteral("0 0.01 0.02 0.05 0.1 0.2 0.5 1 2 5 10 20 50 100 200 500 1000 2000 5000 10000 20000 50000");
}

TFormArticulos::TFormArticulos() : TFichaArticulo("FormArticulos", "Item Tab", tarea::AR, "articulo")
{
  rotulo_ficha = St(10322);
  ComponerFicha(Columna{
      GrupoProveedor(),
      Grupo("GroupBoxDescripcion", "Item description", Edit("EditDescripcion"),
            Check("CheckBoxTinta", "This article is an ink, toner, etc. (and can be the usual ink of your presses)"),
            Parrafo("LabelTinta", "DO NOT CHECK if it is a special ink (not the usual ink of a machine)."),
            Check("CheckBoxCosteFijo",
                  "Fixed cost: the consumption of this article does not increase with the number of copies")),
      Pestanas("PageControl", {{"TabSheetCoste", "Unit cost", CamposCoste()},
                               {"TabSheetPrecio", "Price", PaginaPrecio()},
                               {"TabSheetStock", "Item stock", PaginaExistencias()},
                               {"TabSheetDetalles", "Optional item details", PaginaDetalles()}}),
  });
  TConversion beneficio = como::vacio(627);
  beneficio.es_numero = true;
  const auto con_precio = [this] { return Marcado("RadioButtonFijarPrecioVenta"); };
  const auto con_porcentaje = [this] { return !Marcado("RadioButtonFijarPrecioVenta"); };
  campos.Poner({
      {"EditDescripcion", "Descripción"},
      {"CheckBoxTinta", "Atributos:N", como::si_no},
      {"CheckBoxCosteFijo", "Atributos:F", como::si_no},
      {"RadioButtonUltimoCoste", "Atributos:I", como::si_no},
      {"RadioButtonFijarPrecioVenta", "Atributos:E", como::si_no},
      Campo("ComboBoxPorcentajeBeneficio", "% Beneficio", beneficio).EscritoSi(con_porcentaje),
      CampoCoste("ComboBoxPrecioVenta", "Precio Venta").Mensaje(1012).EscritoSi(con_precio),
  });
  PonerCamposComunes();

  for (const char* control : {"ComboBoxPorcentajeBeneficio", "LabelPorcentaje", "RadioButtonCosteMedio",
                              "RadioButtonUltimoCoste", "BitBtnCalculadora"})
    HabilitarSi(control, con_porcentaje);
  HabilitarSi("ComboBoxPrecioVenta", con_precio);
  for (const char* control : {"ComboBoxPorcentajeBeneficio", "RadioButtonCosteMedio", "RadioButtonUltimoCoste"})
    AlCambiar(control, [this] { PorcentajeCambiado(); });
  AlCambiar("ComboBoxPrecioVenta", [this] { PrecioCambiado(); });
  for (const char* porcentaje : {"ComboBoxCoste", "ComboBoxVenta"}) {
    TomaNumero(porcentaje);
    QLineEdit* linea = ElCombo(porcentaje)->lineEdit();
    linea->setAlignment(Qt::AlignRight);
    // Enter goes on to the window, which would close without what was reckoned here.
    connect(linea, &QLineEdit::returnPressed, this, [this, porcentaje] {
      const bool otro = SeLee(porcentaje) && Numero("ComboBoxCoste") != textoan(PorcentajeBeneficio());
      if (otro) ComoUsuario("BitBtnCalculadora");
    });
  }
  AlCambiar("ComboBoxCoste", [this] { CosteAVenta(); });
  AlCambiar("ComboBoxVenta", [this] { VentaACoste(); });
  AlCambiar("CheckBoxTinta", [this] {
    if (Marcado("CheckBoxTinta")) MostrarSugerencia(Texto("LabelTinta"), false);
  });
}

Pieza TFormArticulos::PaginaPrecio()
{
  return Columna{
      Fila{Estirar(Columna{
               Panel("PanelModo",
                     Formulario{
                         {Radio("RadioButtonFijarPorcentajeBeneficio", "Setting the % of profit:")},
                         {"% Profit:", Combo("ComboBoxPorcentajeBeneficio", Serie(St(627), PORCENTAJES), 12)},
                         {Etiqueta("LabelPorcentaje", "Implemented on:"),
                          Panel("PanelBase", Fila{Radio("RadioButtonCosteMedio", "The average cost"),
                                                  Radio("RadioButtonUltimoCoste", "The last cost"), Relleno()})},
                         {Radio("RadioButtonFijarPrecioVenta", "Setting a sale price:")},
                         {"Unit price:", Combo("ComboBoxPrecioVenta", QStringList{""} + Serie(PRECIOS), 12)},
                     })}),
           Grupo("GroupBoxEquivalencia", "Percentage on cost and on price",
                 Formulario{{"% On cost:", Combo("ComboBoxCoste", Serie(PORCENTAJES), 10)},
                            {"% On the selling price:", Combo("ComboBoxVenta", Serie("0:5 10:90:5"), 10)}},
                 Boton("BitBtnCalculadora", "Copy to the % of profit", "copiar", [this] { CopiarPorcentaje(); }))},
      Parrafo("LabelNotaPrecio",
              "The selling price can also be altered on each delivery note or invoice. <General> uses the default "
              "percentage of \"Currency and options\", tab \"Percentages\"."),
  };
}

void TFormArticulos::ValorLeido()
{
  TFichaArticulo::ValorLeido();
  Marcar("RadioButtonFijarPorcentajeBeneficio", !Marcado("RadioButtonFijarPrecioVenta"));
  Marcar("RadioButtonCosteMedio", !Marcado("RadioButtonUltimoCoste"));
  CosteCambiado();
}

// ---- Sale price ----

double TFormArticulos::CosteBase() const
{
  return textoan(Texto(Marcado("RadioButtonUltimoCoste") ? "ComboBoxUltimoCoste" : "ComboBoxCosteMedio"));
}

void TFormArticulos::CosteCambiado()
{
  Marcado("RadioButtonFijarPrecioVenta") ? PrecioCambiado() : PorcentajeCambiado();
}

QString TFormArticulos::PorcentajeBeneficio() const
{
  const QString elegido = texto_quizas_vacio(Texto("ComboBoxPorcentajeBeneficio"));
  return elegido.isEmpty() ? porcentaje_beneficio_articulos : elegido;
}

void TFormArticulos::PorcentajeCambiado()
{
  const QString porcentaje = PorcentajeBeneficio();
  PonerTexto("ComboBoxCoste", porcentaje);
  CosteAVenta();
  PonerTexto("ComboBoxPrecioVenta", realat(0, 6, CosteBase() * (1 + textoan(porcentaje) / 100)));
}

void TFormArticulos::PrecioCambiado()
{
  const double base = CosteBase();
  const QString porcentaje =
      base == 0 ? QString() : realat(0, 6, (textoan(Texto("ComboBoxPrecioVenta")) / base - 1) * 100);
  PonerTexto("ComboBoxPorcentajeBeneficio", porcentaje);
  PonerTexto("ComboBoxCoste", porcentaje);
  CosteAVenta();
}

// 50 % on the cost are 33.33 % of the selling price.
void TFormArticulos::CosteAVenta()
{
  const double coste = Numero("ComboBoxCoste");
  if (coste < -100) {
    h_mensaje_key(St(10328));
    return Foco("ComboBoxCoste");
  }
  PonerTexto("ComboBoxVenta", coste == -100 ? QString() : realat(0, 2, coste / (coste + 100) * 100));
}

void TFormArticulos::VentaACoste()
{
  const double venta = Numero("ComboBoxVenta");
  if (venta >= 100) {
    h_mensaje_key(St(10329));
    return Foco("ComboBoxVenta");
  }
  PonerTexto("ComboBoxCoste", realat(0, 2, 100 * venta / (100 - venta)));
}

void TFormArticulos::CopiarPorcentaje()
{
  if (!ComprobarNumero("ComboBoxCoste") || !ComprobarNumero("ComboBoxVenta")) return;
  PonerTexto("ComboBoxPorcentajeBeneficio", Texto("ComboBoxCoste"));
  PorcentajeCambiado();
}

// ---- After OK ----

void TFormArticulos::Escrito()
{
  TFichaArticulo::Escrito();
  if (EsNuevo) FormPrincipal->AnadirALista(FormPrincipal->ListaCodigosOtrosArticulos, CodigoApuntado);
}

void TFormArticulos::Reciente(QString& texto, QString& codigo) const
{
  codigo = CodigoApuntado;
  texto = St(196) + CodigoApuntado;
  const QString descripcion = r_lvp_por_nombre(valor, rar, "Descripción");
  if (!mayusculas(texto).contains(mayusculas(descripcion))) texto += ": " + descripcion;
}
