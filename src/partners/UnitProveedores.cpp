#include "partners/UnitProveedores.h"

#include "admin/admin.h"
#include "common/Txt.h"

using namespace ui;

TFormProveedores::TFormProveedores()
    : TFichaSocio(rpr, {"FormProveedores", "Supplier", "proveedor", "Pr", "Web", "Ultima Compra", tarea::PR})
{
  rotulo_ficha = St(10603);
  prefijo_reciente = "PR ";
  texto_reciente = 197;
  ComponerFicha(Columna{
      Cabecera(),
      Pestanas("PageControl",
               {{"TabSheetContacto", "Contact", PaginaContacto()},
                {"TabSheetDireccion", "Address",
                 Formulario{{"Address:", Edit("EditDireccion"), EnlaceMapa(this, "LabelPlano")},
                            {"Town:", Combo("ComboBoxPoblacion", {}, 40)},
                            {"Province:", Combo("ComboBoxProvincia", {}, 40)}}},
                {"TabSheetFacturacion", "Billing", PaginaFacturacion("0 4 4.5 5 7 8 16 20")},
                {"TabSheetCaracteristicas", "Features", Formulario{{"Category:", Combo("ComboBoxCategoria", {}, 30)}}},
                {"TabSheetObservaciones", St(10339), Estirar(Memo("MemoObservaciones", 10))}}),
  });
  PonerCamposSocio(4);
  campos.Poner({
      {"EditDireccion", "Dirección"},
      Campo("ComboBoxPoblacion", "Población").Elementos([] { return FormPrincipal->ListaPoblaciones; }),
      Campo("ComboBoxProvincia", "Provincia").Elementos([] { return FormPrincipal->ListaProvincias; }),
      Campo("ComboBoxCategoria", "Categoria").Elementos([] { return FormPrincipal->ListaCategoriasProveedores; }),
  });
  CompletarProvincia(*this, "ComboBoxPoblacion", "ComboBoxProvincia");
}

void TFormProveedores::Escrito()
{
  TFichaSocio::Escrito();
  TFormPrincipalBase& p = *FormPrincipal;
  if (campos.Modificado("EditNombre")) p.ActualizarListas();  // nobody has the old name any more
  p.AnadirALista(p.ListaNombresProveedores, NombreSocio());
  p.AnadirALista(p.ListaCodigosProveedores, CodigoApuntado);
  p.AnadirALista(p.ListaProveedoresArticulos, NombreSocio());
  p.AnadirALista(p.ListaCategoriasProveedores, Texto("ComboBoxCategoria"));
}
