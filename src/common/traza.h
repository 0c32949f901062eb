#pragma once
#include <QPointer>
#include <QString>
#include <array>
#include <functional>

class QObject;

// The trace files (st<session>.t and st.tt) and the step sequence of the session. Nothing here throws or shows
// anything; a line that cannot be written is lost.
void d_track(const QString& mensaje);  // coded messages "Suc ..." and "Eve ..."
void d_ft(const QString& mensaje);     // any line
void d_ftt(const QString& mensaje);    // common trace only
void AnadirASecuencia(const QString& paso);

void ClicBoton(QObject* control);
void CursorEsperar();
void CursorNormal();
// The hourglass as long as it lives.
class TEspera
{
public:
  TEspera() { CursorEsperar(); }
  ~TEspera() { CursorNormal(); }
  TEspera(const TEspera&) = delete;
  TEspera& operator=(const TEspera&) = delete;
};
void CursorEsperarOff();
void CursorEsperarOn();
void QuitarCursorOver();
void DeshabilitarControles(QObject* contenedor);
void HabilitarControles(QObject* contenedor);

extern int numero_sesion;  // 1 until the engine has taken its number
extern QString secuencia_pasos;
extern int tiempo_ultimo_paso;  // tiempo_sistema_n; 0 none yet
extern int numero_descansos;
extern bool hubo_evento_interno;
extern QString ultimo_mensaje_track;
extern bool cursor_espera_desactivado;
extern bool ventana_espera_visible;
extern QPointer<QObject> formulario_deshabilitado;  // by CursorEsperar
extern int inicio_espera;                           // tiempo_sistema_n; 0 no wait is timed
extern int inicio_ventana_espera;                   // the same of the wait window
extern QString procesos_largos;

// Times of the waits, in all and by bands: under 1, 2, 5, 10, 20, 50 seconds, and longer.
struct testadistica_procesos {
  double segundos = 0;
  int numero = 0;
  std::array<double, 7> segundos_banda{};
  std::array<int, 7> numero_banda{};
  void Anadir(double segundos_proceso);
};
extern testadistica_procesos estadistica_procesos;

// What the routines above need of the windows. `ui` fills it at start-up; an empty function does nothing.
struct TServiciosInterfaz {
  enum TCursor { FLECHA, RELOJ };
  std::function<void()> procesar_mensajes;  // pending paints and events
  std::function<void(TCursor)> poner_cursor;
  std::function<bool()> cursor_es_enlace;                // the hand of link labels is shown
  std::function<QObject*()> ventana_activa;              // its objectName is the window's name; null when none
  std::function<QString(QObject*)> texto_control;        // caption
  std::function<void(QObject*)> deshabilitar_controles;  // of a container, remembering those already disabled
  std::function<void(QObject*)> habilitar_controles;     // all but the remembered ones
  std::function<int()> ancho_pantalla;                   // pixels; without it a wide screen is taken
};
extern TServiciosInterfaz servicios_interfaz;

extern std::function<void(const QString& mensaje)> oyente_traza;  // tests fail on what only a programmer can cause
