/*
 * Passes each message, question and input to the handler in `dialogos` if there is one, and
 * otherwise records it and answers from the queues of `dialogos_sin_ventanas`. Questions go
 * through preguntar and inputs through pedir, so both variants of each share one behaviour.
 * One-shot options are cleared here only when no handler takes the call; a handler has to clear
 * them itself.
 */
#include "tables/relacion.h"

tdialogos dialogos;
tdialogos_sin_ventanas dialogos_sin_ventanas;

bool input_aceptado = false;
bool sugerencia_mostrada = false;

bool espere_forzar_refresco = false, espere_forzar_mostrar = false;
QString titulo_mensaje;
bool mensaje_es_sugerencia = false, mensaje_imagen_bienvenida = false, mensaje_sin_secuencia = false,
     mensaje_sin_control_repeticion = false, mensaje_sin_reinicio_repeticion = false;
bool sugerencia_frecuente = false, sugerencia_sin_fecha = false, sugerencia_una_vez = false, sugerencia_forzada = false,
     sugerencia_sin_intervalo = false;

int espere_ultimo_refresco = 0;
QString espere_ultimo_mensaje;
bool espere_en_curso = false;
QString ultimo_mensaje_key;
int repeticiones_mensaje = 0, hora_ultimo_mensaje_key = 0, episodios_bucle = 0, hora_ultimo_mensaje = 0;
bool usuario_bucleado = false;

void h_espere(const QString& mensaje, double fraccion, bool& ok)
{
  ok = true;
  if (dialogos.espere) return dialogos.espere(mensaje, fraccion);
  dialogos_sin_ventanas.esperes++;
  espere_forzar_refresco = espere_forzar_mostrar = false;
}

void h_espere_out()
{
  if (dialogos.espere_out) dialogos.espere_out();
}

void h_mensaje_key(const QString& mensaje, bool& ok)
{
  ok = true;
  if (dialogos.mensaje_key) return dialogos.mensaje_key(mensaje);
  dialogos_sin_ventanas.mensajes << mensaje;
  titulo_mensaje.clear();
  mensaje_es_sugerencia = mensaje_imagen_bienvenida = mensaje_sin_secuencia = mensaje_sin_control_repeticion =
      mensaje_sin_reinicio_repeticion = false;
}

void h_mensaje_box(const QString& titulo, const QString& mensaje, bool& ok)
{
  // Left in the global for h_mensaje_key, which has no title of its own; it holds for this one
  // message.
  titulo_mensaje = titulo.left(250);
  h_mensaje_key(mensaje, ok);
}

bool MostrarSugerencia(const QString& texto, bool es_nota)
{
  if (dialogos.sugerencia) return dialogos.sugerencia(texto, es_nota);
  mensaje_es_sugerencia = sugerencia_mostrada = false;
  sugerencia_frecuente = sugerencia_sin_fecha = sugerencia_una_vez = sugerencia_forzada = sugerencia_sin_intervalo =
      false;
  return false;
}

static bool preguntar(const QString& rotulo, const QString& titulo, const QString& texto, bool& cancelado)
{
  cancelado = false;
  if (dialogos.pregunta) return dialogos.pregunta(rotulo, titulo, texto, cancelado);
  dialogos_sin_ventanas.mensajes << texto;
  auto& respuestas = dialogos_sin_ventanas.respuestas;
  // With no answer queued the question counts as cancelled and also returns No, so h_pregunta,
  // which drops the flag, sees a plain No.
  cancelado = respuestas.empty();
  if (respuestas.empty()) return false;
  const bool respuesta = respuestas.front();
  respuestas.pop_front();
  return respuesta;
}

bool h_pregunta(const QString& rotulo, const QString& titulo, const QString& texto)
{
  bool cancelado;
  return preguntar(rotulo, titulo, texto, cancelado);
}

bool h_pregunta_o_cancelar(const QString& rotulo, const QString& titulo, const QString& texto, bool& cancelado)
{
  // Holds only while this question is open; the earlier value returns on leaving, even by an
  // exception, so later questions do not offer a third answer.
  const QScopedValueRollback<bool> tercera(dialogos.se_puede_cancelar, true);
  return preguntar(rotulo, titulo, texto, cancelado);
}

static void pedir(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues,
                  const QStringList* lista, QString& valor, int longitud)
{
  if (dialogos.input) {
    // The handler works on a copy, so an input that is not accepted leaves the caller's value
    // intact. An accepted one is cut to 250 characters.
    QString nuevo = valor;
    input_aceptado = dialogos.input(tipo, titulo, antes, despues, lista, nuevo, longitud);
    if (input_aceptado) valor = nuevo.left(250);
    return;
  }
  dialogos_sin_ventanas.mensajes << antes;
  auto& entradas = dialogos_sin_ventanas.entradas;
  // An empty queue means not accepted, and valor keeps what it held.
  input_aceptado = !entradas.empty();
  if (!input_aceptado) return;
  valor = entradas.front();
  entradas.pop_front();
}

void h_input(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues, QString& valor,
             int longitud)
{
  pedir(tipo, titulo, antes, despues, nullptr, valor, longitud);
}

void h_input_combo(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues,
                   const QStringList& lista, QString& valor, int longitud)
{
  pedir(tipo, titulo, antes, despues, &lista, valor, longitud);
}

QString h_carpeta(const QString& titulo, const QString& propuesta)
{
  if (dialogos.carpeta) return dialogos.carpeta(titulo, propuesta);
  QString elegida;
  // Without a folder window the path is asked for as ordinary text, with the title as prompt too.
  // If it is not accepted, elegida stays empty, which callers read as giving up.
  pedir({}, titulo, titulo, {}, nullptr, elegida, 0);
  return elegida;
}

void v_input(const QString&, const QString&, int, int, bool& ok)
{
  ok = true;
}
