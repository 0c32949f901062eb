#include "invoicing/UnitBancos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "tables/relacion.h"

using namespace ui;

TFormBancos::TFormBancos() : TFicha("FormBancos", "Bank account", rba, tarea::BA, "banco")
{
  rotulo_ficha = St(10501);
  ComponerFicha(Grupo("GroupBoxCuenta", "Account",
                      Formulario{{"Financial institution:", Combo("ComboBoxBanco", {}, 34)},
                                 TCampoCuenta::Renglon("Account Number:"),
                                 {"Comment (optional):", Edit("EditDescripcion", 44)}}));
  Control("ComboBoxBanco")->setToolTip("Supplier Name");
  campos.Poner({
      Campo("ComboBoxBanco", "Banco").Elementos([] { return ListaValoresParte(rpr, "Nombre", true, 0, true, false); }),
      {"MaskEditCuenta", "Numero Cuenta", {{}, NumeroCuentaQuizasVacio}},
      {"EditDescripcion", "Descripcion"},
  });
  m_cuenta.Preparar();
}

void TFormBancos::Preparar()
{
  campos.RellenarElementos();
}

void TFormBancos::ValorLeido()
{
  m_cuenta.Leido();
}

void TFormBancos::Escrito()
{
  m_cuenta.Escribir();
}

// ---- The list ----

TFormBancosLista::TFormBancosLista() : TVentanaLista("FormBancosLista", St(777), rba, tarea::BA)
{
  PonerFicha(&m_ficha);
  textos.nombre = St(777);
  textos.nuevo = "Add a new bank account";
  textos.borrar_titulo = St(10503);
  textos.borrar_pregunta = St(10504);
  ListView->PonerColumnas({{"Código", "ID", 90},
                           {"Banco", "Financial institution", 200},
                           {"Numero Cuenta", "Account No.", 200},
                           {"Descripcion", "Comment", 220}});
  ListView->PonerSeleccion(TLista::UNA);
  ListView->PonerOrdenable(false);
  ComponerLista(NUEVO | LISTAR, {});
}

QString TFormBancosLista::PerdidoAlBorrar()
{
  QStringList formas;
  for (const TRegistro& forma : TRegistro::todos(rfp, "Nuestra Cuenta", ListView->IdSeleccionada()))
    formas << forma.texto("Código");
  if (formas.isEmpty()) return {};
  return "These payment methods use it, and their invoices would name no account any more: " + formas.join(", ") + ".";
}

void AbrirBancosLista()
{
  TFormBancosLista().MostrarModal();
}
