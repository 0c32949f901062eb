#include "estimation/pru.h"

std::vector<tfila_escalado> tabla_escalado;
int componente_error_calculo = 0;
bool falta_formato_acabado = false, falta_maquina = false, falta_formato_impresion = false;
bool escalado_en_curso = false, escalado_sin_parar = false;
bool recordatorio_centimetros = false;
QString maquina_elegida_propuesta;
TDialogoMotor dialogo_motor;
