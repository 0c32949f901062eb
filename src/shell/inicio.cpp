#include "shell/inicio.h"

#include "admin/admin.h"
#include "admin/datos_inicio.h"
#include "printing/printing.h"
#include "shell/enlaces.h"
#include "shell/splash.h"

namespace
{

void contar_sesion()
{
  numero_sesiones_programa = textoae(var_read_local("Splash.cfg", "NUMERO_SESIONES")) + 1;
  var_write_local("Splash.cfg", "NUMERO_SESIONES", QString::number(numero_sesiones_programa));
}

void ofrecer_empresa_ejemplo()
{
  if (!h_pregunta(St(12002), St(12002), St(12003))) return;
  bool ok;
  CursorEsperar();
  CargarEmpresaEjemplo(true, ok);
  CursorNormal();
}

}

void a_inicializar(bool& ok)
{
  TSplash splash;
  inicio_sesion_centesimas = tiempo_sistema_n();
  inicio_sesion_minutos = tiempo_sistema_n_minutos();
  contar_sesion();

  bool motor_iniciado, nueva;
  AbrirDatos([&](double fraccion, const QString& texto) { splash.Paso(fraccion, texto); }, motor_iniciado, nueva, ok);
  if (!ok) {
    if (motor_iniciado) r_finalizar();
    return;
  }
  CargarForms();
  CrearVersionesIniciales();
  LeerVersionesImpreso(0);
  if (nueva) {
    splash.hide();
    ofrecer_empresa_ejemplo();
  }
  FormPrincipal->CargarListas();
}
