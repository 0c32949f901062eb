#pragma once
// What the engine, and everyone above it, says to the user and asks of him.
// The windows are those of src/ui: they fill `dialogos` at start-up. Until then nothing is shown, texts are kept in
// `dialogos_sin_ventanas` and questions take their answers from there.

#include <QtCore>
#include <deque>
#include <functional>

void h_espere(const QString& mensaje, double fraccion, bool& ok);  // fraction done, 0 to 1; 0: none
void h_espere_out();
// A text may hold a second paragraph behind "$".
void h_mensaje_key(const QString& mensaje, bool& ok);
void h_mensaje_box(const QString& titulo, const QString& mensaje, bool& ok);
bool MostrarSugerencia(const QString& texto, bool es_nota);
bool h_pregunta(const QString& rotulo, const QString& titulo, const QString& texto);
// With a third answer, which Escape gives as well.
bool h_pregunta_o_cancelar(const QString& rotulo, const QString& titulo, const QString& texto, bool& cancelado);
void h_input(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues, QString& valor,
             int longitud);
void h_input_combo(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues,
                   const QStringList& lista, QString& valor, int longitud);
// A folder that the user chooses; empty when he gives up.
QString h_carpeta(const QString& titulo, const QString& propuesta);
void v_input(const QString& parte, const QString& texto, int longitud, int lugar, bool& ok);
// The same where nobody looks at the flag.
inline void h_espere(const QString& mensaje, double fraccion = 0)
{
  bool ok;
  h_espere(mensaje, fraccion, ok);
}
inline void h_mensaje_key(const QString& mensaje)
{
  bool ok;
  h_mensaje_key(mensaje, ok);
}

// Results of the last call
extern bool input_aceptado;       // h_input, h_input_combo: closed with OK
extern bool sugerencia_mostrada;  // MostrarSugerencia

// One-shot options: set right before a call, cleared by it whatever happens.
extern bool espere_forzar_refresco, espere_forzar_mostrar;
extern QString titulo_mensaje;
extern bool mensaje_es_sugerencia, mensaje_imagen_bienvenida, mensaje_sin_secuencia, mensaje_sin_control_repeticion,
    mensaje_sin_reinicio_repeticion;
extern bool sugerencia_frecuente, sugerencia_sin_fecha, sugerencia_una_vez, sugerencia_forzada,
    sugerencia_sin_intervalo;

// State of the windows
extern int espere_ultimo_refresco;
extern QString espere_ultimo_mensaje;
extern bool espere_en_curso;
extern QString ultimo_mensaje_key;
extern int repeticiones_mensaje, hora_ultimo_mensaje_key, episodios_bucle, hora_ultimo_mensaje;
extern bool usuario_bucleado;

// Names of the keys in definition files.
QString v_teclas_textos_estandar(int tecla);
int v_teclas_texto_a_estandar(const QString& texto);

// Reports of old versions, called around the booking of stock. They say nothing.
inline void h_mensaje_definido_informe_rewrite() {}
inline void h_mensaje_definido_informe_close() {}
inline void h_mensaje_definido_informe(int, const QString&) {}

struct tdialogos {
  std::function<void(const QString& mensaje, double fraccion)> espere;
  std::function<void()> espere_out;
  std::function<void(const QString& mensaje)> mensaje_key;
  std::function<bool(const QString& texto, bool es_nota)> sugerencia;
  std::function<bool(const QString& rotulo, const QString& titulo, const QString& texto, bool& cancelado)> pregunta;
  bool se_puede_cancelar = false;  // the question has a third answer
  // True when accepted; no list: a field to type in.
  std::function<bool(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues,
                     const QStringList* lista, QString& valor, int longitud)>
      input;
  std::function<QString(const QString& titulo, const QString& carpeta)> carpeta;
};
extern tdialogos dialogos;

struct tdialogos_sin_ventanas {
  QStringList mensajes;          // every message, question and input text, in order
  std::deque<bool> respuestas;   // to questions, first in first out; none left: No
  std::deque<QString> entradas;  // to inputs; none left: not accepted
  int esperes = 0;               // calls of h_espere
};
extern tdialogos_sin_ventanas dialogos_sin_ventanas;
