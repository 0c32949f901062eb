#include <gtest/gtest.h>

#include "invoicing/UnitBancos.h"
#include "invoicing/UnitFormasPago.h"
#include "invoicing/invoicing.h"
#include "support/tablas.h"
#include "support/ventanas.h"

TEST(FormasPago, TheCardKeepsKindAndAccount)
{
  CargarTablas();
  TUsuario usuario;
  ASSERT_TRUE(ApuntarPorParte(rfp, "Código", "2"));
  TFormFormasPagoLista lista;
  lista.MostrarModal();
  lista.ListView->SeleccionarId("2");
  usuario.AlAbrir("FormFormasPago", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("RadioButtonTransferencia"));
    v.ComoUsuario("ComboBoxDescripcion", "Receipt at 60 days");
    EXPECT_TRUE(v.Marcado("RadioButtonRecibo"));
    v.ComoUsuario("ComboBoxVencimiento", "60");
    v.ComoUsuario("ComboBoxNuestraCuenta", "1");
    v.ComoUsuario("CheckBoxGenerar");
    Fotografiar(v, "forma_pago");
    v.ComoUsuario("ButtonAceptar");
  });
  lista.EditarSeleccionado();
  EXPECT_EQ(LeerParte(rfp, "2", "Atributos"), "RG");
  EXPECT_EQ(LeerParte(rfp, "2", "Nuestra cuenta"), "1");
  EXPECT_TRUE(CalcularPlazos("2", {QDate(2024, 1, 1), "30", "", 100, 0})->empty());
  Fotografiar(lista, "formas_pago");
  TFormBancosLista bancos;
  bancos.MostrarModal();
  bancos.ListView->SeleccionarId("1");
  usuario.AlAbrir("FormBancos", [](TVentana& v) {
    Fotografiar(v, "banco");
    v.ComoUsuario("EditDescripcion", "Receipts only");
    v.ComoUsuario("ButtonAceptar");
  });
  bancos.EditarSeleccionado();
  EXPECT_EQ(LeerParte(rba, "1", "Descripcion"), "Receipts only");
  usuario.Responder(false);
  bancos.ComoUsuario("ButtonBorrar");
  EXPECT_TRUE(usuario.mensajes().last().contains("payment methods use it")) << "2 does";
  r_vaciar_tabla_relaciones();
}
