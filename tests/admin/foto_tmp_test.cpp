#include "admin/UnitUsuarios.h"
#include "admin/UnitPerfiles.h"
#include "admin/UnitLogin.h"
#include "empresa_prueba.h"
#include "ui/estilo.h"
#include "ui/lista.h"
TEST_F(empresa, fotos)
{
  AplicarEstilo(*qApp);
  ConectarServiciosVentanas();
  bool ok; CargarEmpresaEjemplo(true, ok); FormPrincipal->CargarListas();
  const auto foto = [](TVentana& v) { Fotografiar(v, v.objectName()); };
  usuario.AlAbrir("FormConfiguracion", [&](TVentana& v) {
    auto* p = v.Control<QTabWidget>("PageControl");
    for (int i = 0; i < p->count(); ++i) { p->setCurrentIndex(i); Fotografiar(v, QString("conf%1").arg(i)); }
  });
  EditarConfiguracion();
  for (const char* w : {"FormCalendario", "FormServiceLevel", "FormEmpresasLista", "FormConfigurarUsuariosPerfiles", "FormConfigurarInstalacionEnRed", "FormCopiasSeguridad", "FormMantenimiento", "FormEmpresas", "FormUsuarios", "FormPerfiles", "FormLogin", "FormListarListView", "FormExportarListViewConfigurar"})
    usuario.AlAbrir(w, foto);
  EditarCalendario(); EditarNivelServicio(); EditarUsuariosPerfiles(); EditarInstalacionEnRed(); EditarCopiasSeguridad(); AbrirMantenimiento();
  r_apuntar_por_valor_parte_igual(rus, "Nombre", "ANNA", ok); TFormUsuarios().EditarApuntado();
  r_apuntar_por_valor_parte_igual(rper, "Código", "SALES", ok); TFormPerfiles().EditarApuntado();
  TFormLogin().MostrarModal();
  usuario.AlAbrir("FormEmpresasLista", [&](TVentana& v) { v.Control<TLista>("ListView")->Seleccionar(0); Fotografiar(v, "emplista"); v.ComoUsuario("ButtonEditar"); v.ComoUsuario("ButtonListar"); v.ComoUsuario("ButtonExportar"); });
  usuario.AlAbrir("FormEmpresasLista", [&](TVentana& v) { v.Control<TLista>("ListView")->Seleccionar(0); v.ComoUsuario("ButtonEditar"); v.ComoUsuario("ButtonListar"); v.ComoUsuario("ButtonExportar"); });
  EditarEmpresas(); EditarEmpresas();
}
