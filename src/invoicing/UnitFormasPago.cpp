#include "invoicing/UnitFormasPago.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/campos_pago.h"
#include "invoicing/invoicing.h"
#include "documents/plazos.h"
#include "tables/relacion.h"

using namespace ui;

TFormFormasPago::TFormFormasPago() : TFicha("FormFormasPago", "Payment method", rfp, tarea::FP, "forma pago")
{
  rotulo_ficha = St(10713);
  ComponerFicha(Columna{
      Grupo("GroupBoxPago", "Payment",
            Formulario{{"Description:", Combo("ComboBoxDescripcion", {}, 40)},
                       {"Expiration:", Combo("ComboBoxVencimiento", {}, 20), "days after the issue, such as 30 60 90"},
                       {"Paydays:", Combo("ComboBoxDiasPago", {}, 20), "days of the month, such as 5 20"},
                       {Check("CheckBoxGenerar", "This payment method will generate receipts / payments")}}),
      Grupo("GroupBoxTipo", "Payment Type",
            Columna{Radio("RadioButtonRecibo", "Bank receipt"), Radio("RadioButtonTransferencia", "Bank transfer"),
                    Radio("RadioButtonOtra", "Another form of payment (check, cash, etc.)")}),
      EnElMismoSitio(
          {Grupo("GroupBoxCuenta", "Associated account",
                 Columna{Fila{Etiqueta("LabelNuestraCuenta"), Combo("ComboBoxNuestraCuenta", {}, 14), Relleno()},
                         Etiqueta("LabelOtraCuenta")})}),
  });
  const TConversion dias{{}, [](const QString& t) { return t.simplified(); }};  // two blanks would end the list
  const auto hasta = [](int maximo) {
    return [maximo](const QString& t) { return SeLeenDias(t, maximo) ? QString() : t + ": " + St(1012); };
  };
  campos.Poner({
      Campo("ComboBoxDescripcion", "Descripcion").Elementos([] { return ValoresEnUso(rfp, "Descripcion"); }),
      Campo("ComboBoxVencimiento", "Vencimiento", dias).Comprobar(hasta(maximo_dias_plazo)).Elementos([] {
        return ValoresEnUso(rfp, "Vencimiento");
      }),
      Campo("ComboBoxDiasPago", "Dias pago", dias).Comprobar(hasta(31)).Elementos([] {
        return ValoresEnUso(rfp, "Dias pago");
      }),
      Campo("ComboBoxNuestraCuenta", "Nuestra cuenta").Elementos([] { return ValoresEnUso(rba, "Código"); }),
  });
  for (const char* tipo : {"RadioButtonRecibo", "RadioButtonTransferencia", "RadioButtonOtra"})
    AlCambiar(tipo, [this] { TipoCambiado(); });
  AlCambiar("ComboBoxDescripcion", [this] { DescripcionCambiada(); });
}

void TFormFormasPago::Preparar()
{
  campos.RellenarElementos();
}

void TFormFormasPago::ValorLeido()
{
  const QString letras = mayusculas(r_lvp_por_nombre(valor, rfp, "Atributos"));
  Marcar("CheckBoxGenerar", !letras.contains(u'G'));
  Marcar(letras.contains(u'T')   ? "RadioButtonTransferencia"
         : letras.contains(u'R') ? "RadioButtonRecibo"
                                 : "RadioButtonOtra");
  TipoCambiado();
}

void TFormFormasPago::TipoCambiado()
{
  const bool recibo = Marcado("RadioButtonRecibo");
  Mostrar("GroupBoxCuenta", !Marcado("RadioButtonOtra"));
  PonerTexto("LabelNuestraCuenta", St(recibo ? 10714 : 10716));
  PonerTexto("LabelOtraCuenta", St(recibo ? 10715 : 10717));
}

void TFormFormasPago::DescripcionCambiada()
{
  const QString descripcion = mayusculas(Texto("ComboBoxDescripcion"));
  if (descripcion.contains("REC"))
    Marcar("RadioButtonRecibo");
  else if (descripcion.contains("TRANS"))
    Marcar("RadioButtonTransferencia");
  TipoCambiado();
}

void TFormFormasPago::AntesDeEscribir()
{
  QString letras = mayusculas(r_lvp_por_nombre(valor, rfp, "Atributos"));
  letras = ActualizarAtributo(letras, "G", !Marcado("CheckBoxGenerar"));
  letras = ActualizarAtributo(letras, "R", Marcado("RadioButtonRecibo"));
  letras = ActualizarAtributo(letras, "T", Marcado("RadioButtonTransferencia"));
  r_evp_por_nombre(valor, rfp, "Atributos", letras);
}

// ---- The list ----

TFormFormasPagoLista::TFormFormasPagoLista() : TVentanaLista("FormFormasPagoLista", St(787), rfp, tarea::FP)
{
  PonerFicha(&m_ficha);
  textos.nombre = St(787);
  textos.nuevo = "Add a new payment method";
  textos.borrar_titulo = St(10718);
  textos.borrar_pregunta = St(10719);
  ListView->PonerColumnas({{"Código", "ID", 90},
                           {"Descripcion", "Description", 260},
                           {"Vencimiento", "Expiration", 110},
                           {"Dias pago", "Paydays", 90}});
  ListView->PonerSeleccion(TLista::UNA);
  ComponerLista(NUEVO | LISTAR, {}, {Enlace("LabelBancos", "Set up bank accounts", "banco", [] {
                  if (TienePermiso(tarea::BA, derecho::LEER)) AbrirBancosLista();
                })});
}

void AbrirFormasPagoLista()
{
  if (TienePermiso(tarea::FP, derecho::LEER)) TFormFormasPagoLista().MostrarModal();
}
