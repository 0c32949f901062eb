#include "admin/admin.h"
#include "ui/servicios.h"

void ConectarServiciosVentanas()
{
  servicios_ventanas.tiene_permiso = &TienePermiso;
  servicios_ventanas.ve_precios = [](int area) { return TienePermisoCallado(area, derecho::PRECIOS); };
  servicios_ventanas.renovar_ajustes = &a_renovar_configuracion;
  servicios_ventanas.sello_registro = &CadenaDatosRegistroValor;
  servicios_ventanas.elemento_reciente = [](const QString& texto, const QString& codigo) {
    UltimosElementosAnadir(texto, codigo);
    FormPrincipal->ActualizarListaUltimos();
  };
  servicios_ventanas.listar = [](TLista& lista, const TListado& l, bool& ok) { ListarListView(&lista, l, ok); };
  servicios_ventanas.exportar = [](TLista& lista, const QString& nombre, int opciones, bool& ok) {
    ExportarListView(&lista, nombre, opciones, ok);
  };
}
