// The hourglass of long operations, and the time they take.
#include "common/Txt.h"

using namespace Qt::StringLiterals;

bool cursor_espera_desactivado = false;
bool ventana_espera_visible = false;
QPointer<QObject> formulario_deshabilitado;
int inicio_espera = 0;
int inicio_ventana_espera = 0;
testadistica_procesos estadistica_procesos;
TServiciosInterfaz servicios_interfaz;

namespace
{
void ProcesarMensajes()
{
  if (servicios_interfaz.procesar_mensajes) servicios_interfaz.procesar_mensajes();
}

void PonerCursor(TServiciosInterfaz::TCursor cursor)
{
  if (servicios_interfaz.poner_cursor) servicios_interfaz.poner_cursor(cursor);
  ProcesarMensajes();
}

QObject* VentanaActiva()
{
  return servicios_interfaz.ventana_activa ? servicios_interfaz.ventana_activa() : nullptr;
}

// Windows whose controls start long operations: a second click must not start another.
bool SeDeshabilita(const QString& ventana)
{
  return ventana == u"FormPrincipal"_s || ventana.contains(u"Lista"_s) || ventana == u"FormHerramientas"_s ||
         ventana == u"FormRecogidaDatos"_s;
}

void HabilitarFormulario()
{
  if (formulario_deshabilitado) HabilitarControles(formulario_deshabilitado);
  formulario_deshabilitado = nullptr;
}

void AnotarEspera(double segundos)
{
  if (segundos <= 0 || segundos >= 100) return;
  estadistica_procesos.Anadir(segundos);
  if (segundos < 1) return;
  const QString paso = u'[' + realat(0, 2, segundos) + u" seg]"_s;
  secuencia_pasos += paso + u", "_s;
  d_ft(paso);
}
}

void testadistica_procesos::Anadir(double segundos_proceso)
{
  static constexpr std::array<double, 6> LIMITES = {1, 2, 5, 10, 20, 50};
  const auto banda = std::upper_bound(LIMITES.begin(), LIMITES.end(), segundos_proceso) - LIMITES.begin();
  segundos += segundos_proceso;
  ++numero;
  segundos_banda[banda] += segundos_proceso;
  ++numero_banda[banda];
}

void ClicBoton(QObject* control)
{
  ProcesarMensajes();
  if (!control) return;
  QString paso = servicios_interfaz.texto_control ? servicios_interfaz.texto_control(control) : QString();
  if (const QObject* ventana = VentanaActiva()) paso = ventana->objectName() + u'.' + paso;
  d_ft(u"Boton: "_s + paso);
  AnadirASecuencia(paso);
}

void CursorEsperar()
{
  if (cursor_espera_desactivado || ventana_espera_visible) return;
  PonerCursor(TServiciosInterfaz::FLECHA);
  PonerCursor(TServiciosInterfaz::RELOJ);
  HabilitarFormulario();
  QObject* ventana = VentanaActiva();
  if (ventana && SeDeshabilita(ventana->objectName())) {
    formulario_deshabilitado = ventana;
    DeshabilitarControles(ventana);
  }
  inicio_espera = tiempo_sistema_n();
  ProcesarMensajes();
}

void CursorNormal()
{
  if (cursor_espera_desactivado || ventana_espera_visible) return;
  PonerCursor(TServiciosInterfaz::FLECHA);
  HabilitarFormulario();
  if (inicio_espera > 0 && inicio_ventana_espera == 0) AnotarEspera((tiempo_sistema_n() - inicio_espera) / 100.0);
  inicio_espera = 0;
  ProcesarMensajes();
}

void CursorEsperarOff()
{
  cursor_espera_desactivado = true;
}
void CursorEsperarOn()
{
  cursor_espera_desactivado = false;
}

void QuitarCursorOver()
{
  if (servicios_interfaz.cursor_es_enlace && servicios_interfaz.cursor_es_enlace())
    PonerCursor(TServiciosInterfaz::FLECHA);
  else
    ProcesarMensajes();
}

void DeshabilitarControles(QObject* contenedor)
{
  if (servicios_interfaz.deshabilitar_controles) servicios_interfaz.deshabilitar_controles(contenedor);
}

void HabilitarControles(QObject* contenedor)
{
  if (servicios_interfaz.habilitar_controles) servicios_interfaz.habilitar_controles(contenedor);
}
