// The rules by which messages, tips, questions and the wait window interrupt the user.
#include <QRegularExpression>

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/mensajes.h"
#include "ui/operacion.h"

namespace
{
// Age of momento in hundredths of a second: espere_out divides by 100 to get seconds, and
// toca_sugerencia takes 6000 for a minute. The absolute value keeps a clock that went back from
// giving a negative age.
int desde(int momento)
{
  return std::abs(tiempo_sistema_n() - momento);
}

QString para_secuencia(const QString& texto)
{
  return quitar_simbolos(quitar_acentos(texto));
}

// --- Wait window: an operation that is soon over never shows it.

void mostrar_espera()
{
  FormMessageEspere->Mostrar();
  ventana_espera_visible = true;
  espere_forzar_mostrar = false;
}

// Lets Qt handle events at most once in 15 ms. The timer restarts after ProcesarMensajes, so the
// time spent on the events themselves is not counted as part of the pause.
void bombear_a_ritmo()
{
  static QElapsedTimer ultimo;
  if (ultimo.isValid() && ultimo.elapsed() < 15) return;  // called for every record of a table
  ProcesarMensajes();
  ultimo.start();
}

void espere(const QString& mensaje, double fraccion)
{
  fraccion = std::min(fraccion, 1.0);
  bombear_a_ritmo();
  // Zero means that no timing is running, hence the max against a clock value of 0. A different
  // message starts the timing again only if the last refresh is more than a second old, so quick
  // changes of text count as one operation.
  if (inicio_ventana_espera == 0 || (mensaje != espere_ultimo_mensaje && desde(espere_ultimo_refresco) > 100)) {
    inicio_ventana_espera = std::max(1, tiempo_sistema_n());
    inicio_espera = 0;
    AnadirASecuencia("Mensaje: " + mensaje);
  }
  // The same message is refreshed about once a second, so of ten calls within that second one goes
  // on. A fraction of 0, a new text or espere_forzar_refresco gets through at once.
  const bool repetido = fraccion != 0 && mensaje == espere_ultimo_mensaje && desde(espere_ultimo_refresco) <= 100;
  const bool saltar = repetido && !espere_forzar_refresco;
  espere_forzar_refresco = false;
  if (saltar) return;
  espere_ultimo_refresco = tiempo_sistema_n();
  espere_ultimo_mensaje = mensaje;
  FormMessageEspere->Poner(mensaje, fraccion);
  espere_en_curso = true;
  // Half a second has passed and less than 60 percent is done: after 55 ticks the window opens at
  // 0.3, but at 0.7 the rest is expected to be short.
  const bool larga = desde(inicio_ventana_espera) > 50 && fraccion < 0.6;
  if (espere_forzar_mostrar ||
      (!FormMessageEspere->isVisible() && (larga || fraccion == 0 || FormMessageEspere->HaySegundaBarra())))
    mostrar_espera();
  if (fraccion == 1 && FormMessageEspere->isVisible()) {  // the full bar is to be seen
    FormMessageEspere->repaint();
    delay(300);
  }
  ProcesarMensajes();
}

void espere_out()
{
  const bool visible = FormMessageEspere->isVisible();
  // Stays open as long again as it has been timed: at 20 ticks the call is delay(200), ten units
  // for each tick.
  if (visible && desde(inicio_ventana_espera) < 50) {  // no mere flash
    FormMessageEspere->repaint();
    delay(desde(inicio_ventana_espera) * 10);
  }
  FormMessageEspere->close();
  ventana_espera_visible = false;
  // Without this, the next operation with the same text could be taken for a repeated call and
  // skipped.
  espere_ultimo_mensaje.clear();
  tiempo_ultimo_paso = tiempo_sistema_n();
  espere_en_curso = false;
  const int duracion = tiempo_sistema_n() - inicio_ventana_espera;
  if (inicio_ventana_espera > 0 && duracion > 0) {
    estadistica_procesos.Anadir(duracion / 100.0);
    const QString segundos = enteroat(std::lround(duracion / 100.0));
    if (duracion >= 500) {
      secuencia_pasos += " [Proceso: " + segundos + " seg], ";
      d_ft("[Proceso: " + segundos + " seg]");
    }
  }
  inicio_ventana_espera = inicio_espera = 0;
  if (visible) DescartarEntrada();  // clicks made while waiting were meant for nothing
}

// --- Messages

void olvidar_opciones_mensaje()
{
  // These options serve a single message. They are cleared here when mensaje_key drops or
  // postpones one, as otherwise the next message would inherit them.
  titulo_mensaje.clear();
  mensaje_es_sugerencia = mensaje_imagen_bienvenida = mensaje_sin_secuencia = mensaje_sin_control_repeticion =
      mensaje_sin_reinicio_repeticion = false;
}

// Reports that the article of an ink or of the plates is missing interest nobody. Only its code tells: the advice
// after it speaks of a "link", and paper may be pink, or for inkjet.
bool mensaje_inutil(const QString& mensaje)
{
  const QString inicio = St(10018);
  if (!mensaje.contains(inicio)) return false;
  // Keeps what stands between the two fixed texts, or the whole rest if the second is absent. The
  // pattern below wants whole words: "tintas" matches, "TINTADA" does not.
  const QString articulo = mensaje.section(inicio, 1).section(St(10019), 0, 0);
  for (const QString& palabra : {QString("TINTA"), St(708), QString("PLANCHAS"), St(180)})
    if (articulo.contains(QRegularExpression("\\b" + palabra + "S?\\b", QRegularExpression::CaseInsensitiveOption)))
      return true;
  return false;
}

bool puede_repetirse(const QString& mensaje)
{
  for (const int st : {10216, 10217, 10218, 10783, 1099, 1100})
    if (mensaje == St(st)) return true;
  return false;
}

// Counts how often the same text came again within 30 seconds of the message before: the first
// showing gives 0, the second 1. With mensaje_sin_reinicio_repeticion a different message does not
// end the series. Both flags are spent here, so mensaje_key must not clear them earlier.
void contar_repeticion(const QString& mensaje)
{
  if (mensaje == ultimo_mensaje_key && !mensaje_sin_control_repeticion && desde(hora_ultimo_mensaje_key) < 3000 &&
      !puede_repetirse(mensaje))
    repeticiones_mensaje++;
  else if (!mensaje_sin_reinicio_repeticion) {
    ultimo_mensaje_key = mensaje;
    repeticiones_mensaje = 0;
  }
  mensaje_sin_control_repeticion = mensaje_sin_reinicio_repeticion = false;
  hora_ultimo_mensaje_key = tiempo_sistema_n();
}

void anotar_bucle()
{
  usuario_bucleado = true;
  episodios_bucle++;
  const QString asteriscos(19, u'*');
  secuencia_pasos += " " + asteriscos + " USUARIO \"BUCLEADO\" " + asteriscos + " " +
                     " Duracion sesion hasta ahora: " + QString::number(DuracionSesionMinutos());
  if (minutos_descansos > 0)
    secuencia_pasos += " Sin descansos (" + QString::number(numero_descansos) +
                       "): " + QString::number(DuracionSesionMinutosSinDescansos());
  secuencia_pasos += " ******* ";
}

void mensaje_key(const QString& mensaje);

// Somebody who meets the same message again and again gets advice.
void aconsejar(const QString& mensaje, int repeticiones)
{
  // The advice goes through mensaje_key and so through contar_repeticion, which would put its own
  // text and count here. Both are restored so that the user's series goes on where it stood.
  const QString texto = ultimo_mensaje_key;
  const int cuenta = repeticiones_mensaje;
  if (tenm(St(735), mensaje) && r_cardinal(rar) < 25 && textoae(var_read_local("Splash.cfg", "NUMERO_SESIONES")) < 10)
    mensaje_key(St(1003));
  else if (episodios_bucle >= 3 && repeticiones == 2 && DuracionSesionMinutosSinDescansos() > 60) {
    mensaje_imagen_bienvenida = true;
    titulo_mensaje = St(1004);
    mensaje_key(St(1005));
  }
  ultimo_mensaje_key = texto;
  repeticiones_mensaje = cuenta;
}

// One window serves all messages. When one arrives while the window is open, Poner has already
// replaced its content, and it is only brought to the front; this call then returns at once, while
// the first still waits in MostrarModal.
void mostrar_mensaje()
{
  if (!FormMessageBox->isVisible()) {
    FormMessageBox->MostrarModal();
    return;
  }
  FormMessageBox->FormShow();
  FormMessageBox->raise();
  FormMessageBox->activateWindow();
}

// The global options are read and cleared before the window opens, because its event loop can
// bring another message here, which would otherwise take them over.
void mensaje_key(const QString& mensaje)
{
  if (mensaje_inutil(mensaje)) return olvidar_opciones_mensaje();
  if (ProcesandoMensajes()) {  // from a timer, in the middle of an operation
    // The title is copied into the closure because the global is cleared right away. Of the
    // options only the title travels with the message.
    AlTerminarOperacion(qApp, [mensaje, titulo = titulo_mensaje] {
      titulo_mensaje = titulo;
      mensaje_key(mensaje);
    });
    return olvidar_opciones_mensaje();
  }
  CursorNormal();
  if (!mensaje_sin_secuencia) AnadirASecuencia(para_secuencia("mensaje_key(" + mensaje + "), "));
  auto figura = TFormMessageBox::INFORMACION;
  QString titulo = St(mensaje.contains(St(1108)) ? 10726 : 10085);
  if (mensaje_es_sugerencia) {
    figura = TFormMessageBox::FIGURA;
    titulo = St(10238);
  }
  if (mensaje_imagen_bienvenida) figura = TFormMessageBox::DESCANSO;
  if (!titulo_mensaje.isEmpty()) titulo = titulo_mensaje;
  titulo_mensaje.clear();
  mensaje_es_sugerencia = mensaje_imagen_bienvenida = mensaje_sin_secuencia = false;
  hora_ultimo_mensaje = tiempo_sistema_n();

  contar_repeticion(mensaje);
  // A copy, since a message arriving while the window is open would change the global count before
  // aconsejar gets it.
  const int n = repeticiones_mensaje;
  if (n == 1) {
    anotar_bucle();
    figura = TFormMessageBox::FIGURA;
  }
  // The count starts at 0, so the third and fourth showings get the rest picture, the fourth also
  // another title, even in place of the caller's own, and the third to fifth a second text.
  if (n == 2 || n == 3) figura = TFormMessageBox::DESCANSO;
  if (n == 3) titulo = St(10237);
  FormMessageBox->Poner(titulo, mensaje, figura);
  if (n >= 2 && n <= 4) FormMessageBox->PonerSegundo(St(modo_recogida_datos ? 1064 : 997), true);
  mostrar_mensaje();
  if (usuario_bucleado) aconsejar(mensaje, n);
}

// --- Tips: at most three times, with days between

QString clave_sugerencia(const QString& texto)
{
  // Adds up each letter times its place, counted from 1: "AB" gives 65 + 132 = 197, "BA" 196.
  // Unsigned arithmetic may wrap where signed overflow would be undefined, and abs in 64 bits can
  // take the lowest 32-bit value. A changed wording gets a new key and so a new count.
  qint32 suma = 0;
  const QByteArray letras = texto.toLatin1();
  for (qsizetype i = 0; i < letras.size(); i++)
    suma = qint32(quint32(suma) + quint32(quint8(letras[i])) * quint32(i + 1));
  return "SUGERENCIA_" + QString::number(std::abs(qint64(suma)));
}

// Building one takes the global flags and sets them back to false. So sugerencia builds it first,
// before it can return, and the flags do not reach a later tip.
struct topciones_sugerencia {
  bool frecuente = std::exchange(sugerencia_frecuente, false);
  bool sin_fecha = std::exchange(sugerencia_sin_fecha, false);
  bool una_vez = std::exchange(sugerencia_una_vez, false);
  bool forzada = std::exchange(sugerencia_forzada, false);
  bool sin_intervalo = std::exchange(sugerencia_sin_intervalo, false);
  bool otra_figura = std::exchange(mensaje_es_sugerencia, false);
};

bool toca_sugerencia(const topciones_sugerencia& o, int veces, const QString& fecha)
{
  if (o.una_vez && veces >= 1) return false;
  if (veces >= 3) return false;
  if (veces >= 1) {
    const int dias = o.frecuente ? 1 : 5;
    // Both sides are in minutes: five days are 7200. With sin_fecha or no stored date, 0 takes the
    // place of the last showing.
    const int antes = fecha.isEmpty() || o.sin_fecha ? 0 : texto_fecha_hora_a_n(fecha);
    if (tiempo_sistema_n_minutos() - antes < dias * 1440) return false;
  }
  if (o.una_vez || o.sin_fecha || o.forzada || o.sin_intervalo || !hora_ultimo_mensaje) return true;
  const int uso = textoae(TiempoAcumuladoSesionesEfectivo());
  // The more accumulated use, the longer the distance from the last message: 1, 2 or 5 minutes,
  // which are 6000, 12000 or 30000 ticks.
  const int minutos = uso > 60 ? 5 : uso > 20 ? 2 : 1;
  return tiempo_sistema_n() - hora_ultimo_mensaje >= minutos * 6000;
}

bool sugerencia(const QString& texto, bool es_nota)
{
  const topciones_sugerencia o;
  sugerencia_mostrada = false;
  const QString clave = clave_sugerencia(texto);
  int veces = 0;
  QString fecha;
  if (!o.forzada) {
    veces = textoae(LeerVariableConfiguracionLocal("VARIA", clave + "_VECES", "0"));
    fecha = LeerVariableConfiguracionLocal("VARIA", clave + "_FECHA", "");
  }
  // Unlike a message, a tip that comes during an operation is not kept for later; nor is it
  // counted.
  if (ProcesandoMensajes() || !toca_sugerencia(o, veces, fecha)) return false;
  sugerencia_mostrada = true;
  veces++;
  // Works as an exclusive or: the second showing has the other figure, and otra_figura turns the
  // choice round.
  const bool figura = (veces == 2) != o.otra_figura;
  FormMessageBox->Poner(St(es_nota ? 10237 : 10238), texto,
                        figura ? TFormMessageBox::FIGURA : TFormMessageBox::SUGERENCIA);
  AnadirASecuencia("Sugerencia " + QString::number(veces) + "ª:" + texto);
  hora_ultimo_mensaje = tiempo_sistema_n();
  mostrar_mensaje();
  // Taken after the window has closed, so it is not held while the user reads; count and date are
  // written together under it.
  const TBloqueo bloqueo(rcf);
  EscribirVariableConfiguracionLocal("VARIA", clave + "_VECES", QString::number(veces));
  EscribirVariableConfiguracionLocal("VARIA", clave + "_FECHA", tiempo_sistema_dd_mm_aaaa());
  return true;
}

// --- Questions and inputs

bool pregunta(const QString& rotulo, const QString& titulo, const QString& texto, bool& cancelado)
{
  FormMessagePregunta->setWindowTitle(rotulo);
  FormMessagePregunta->PonerTexto("LabelTitulo", titulo);
  FormMessagePregunta->PonerTexto("LabelTexto", texto);
  FormMessagePregunta->con_escape = std::exchange(dialogos.se_puede_cancelar, false);
  FormMessagePregunta->MostrarModal();
  cancelado = FormMessagePregunta->cancelado;
  const bool si = FormMessagePregunta->respuesta;
  secuencia_pasos += para_secuencia("h_pregunta(" + texto + " - Respuesta: " + booleanaSiNo(si) + ")") + ", ";
  return si;
}

// A row for one kind of thing asked for. The numbers are text ids, looked up with St only when
// input runs, so the table can be constexpr.
struct ttipo_input {
  const char* tipo;
  int rotulo, titulo, antes, despues;
  const char* icono;
};
constexpr ttipo_input TIPOS_INPUT[] = {
    {"cliente", 10239, 10239, 10240, 10241, "cliente"},     {"proveedor", 10242, 10242, 10243, 10241, "proveedor"},
    {"soporte", 10244, 10244, 10245, 10246, "papel"},       {"maquina", 10247, 10247, 10248, 10249, "maquina"},
    {"operacion", 10250, 10251, 10252, 10253, "operacion"}, {"articulo", 10254, 10254, 10245, 10255, "articulo"},
    {"empresa", 10256, 10256, 10257, 10241, "empresa"},     {"forma pago", 10258, 10258, 10259, 10260, "forma_pago"},
    {"banco", 10261, 10261, 10262, 10263, "banco"},         {"producto", 10264, 10264, 10265, 10266, "producto"},
    {"plantilla", 10267, 10267, 10268, 10266, "plantilla"}, {"perfil", 10269, 10269, 10270, 10271, "perfil"},
    {"usuario", 10272, 10272, 10273, 10274, "usuario"},     {"agente", 10275, 10275, 10276, 10274, "agente"},
    {"pedido", 10277, 10277, 10278, 10241, "pedido"},       {"grado papel", 10279, 10279, 10280, 10241, "grado_papel"},
};

bool input(const QString& tipo, const QString& titulo, const QString& antes, const QString& despues,
           const QStringList* lista, QString& valor, int longitud)
{
  TFormMessageInput& ventana = *FormMessageInput;
  const auto* t = std::find_if(std::begin(TIPOS_INPUT), std::end(TIPOS_INPUT),
                               [&](const ttipo_input& i) { return tipo == QLatin1String(i.tipo); });
  if (lista)
    ventana.Poner(titulo, titulo, antes, despues, tipo == "producto" ? "producto" : "tecla");
  else if (t != std::end(TIPOS_INPUT))
    ventana.Poner(St(t->rotulo), St(t->titulo), St(t->antes), St(t->despues), t->icono);
  else
    ventana.Poner(tipo, titulo, antes, despues, "tecla");
  ventana.Mostrar("Edit", !lista);
  ventana.Mostrar("ComboBox", lista != nullptr);
  const QString control = lista ? "ComboBox" : "Edit";
  if (lista) {
    ventana.ElCombo(control)->clear();
    ventana.PonerElementos(control, *lista);
  } else
    ventana.Control<QLineEdit>(control)->setMaxLength(longitud > 0 ? longitud : 250);
  // Comes after clear(), which would wipe the proposed text from the combo box.
  ventana.PonerTexto(control, valor);
  ventana.MostrarModal();
  if (ventana.aceptado) valor = ventana.Texto(control);
  return ventana.aceptado;
}

void conectar_cursor()
{
  servicios_interfaz.procesar_mensajes = ProcesarMensajes;
  // Qt stacks override cursors. All are taken off before the hourglass goes on, so there is one at
  // most and a single call brings the normal cursor back.
  servicios_interfaz.poner_cursor = [](TServiciosInterfaz::TCursor cursor) {
    while (QApplication::overrideCursor()) QApplication::restoreOverrideCursor();
    if (cursor == TServiciosInterfaz::RELOJ) QApplication::setOverrideCursor(Qt::WaitCursor);
  };
  servicios_interfaz.cursor_es_enlace = [] { return false; };  // links change the cursor by themselves
  servicios_interfaz.ventana_activa = []() -> QObject* { return QApplication::activeWindow(); };
  servicios_interfaz.texto_control = [](QObject* control) { return control->property("text").toString().remove(u'&'); };
  // Nothing greys out: what the user clicks while the hourglass is up reaches no window, and is forgotten at its end.
  servicios_interfaz.habilitar_controles = [](QObject*) { DescartarEntrada(); };
  servicios_interfaz.ancho_pantalla = [] { return QGuiApplication::primaryScreen()->size().width(); };
}
}

// May run again: FormMessageBox stands for all four windows, which are made together once, while
// the hooks are set anew. The functions above take the windows for granted, so this comes first.
void IniciarVentanas()
{
  if (!FormMessageBox) {
    FormMessageEspere = new TFormMessageEspere;
    FormMessageBox = new TFormMessageBox;
    FormMessagePregunta = new TFormMessagePregunta;
    FormMessageInput = new TFormMessageInput;
  }
  dialogos.espere = espere;
  dialogos.espere_out = espere_out;
  dialogos.mensaje_key = mensaje_key;
  dialogos.sugerencia = sugerencia;
  dialogos.pregunta = pregunta;
  dialogos.input = input;
  dialogos.carpeta = [](const QString& titulo, const QString& propuesta) {
    return ElegirCarpeta(nullptr, titulo, propuesta);
  };
  conectar_cursor();
}

void IniciarTemporizadoresEspera(QObject* padre)
{
  auto* reloj = new QTimer(padre);
  QObject::connect(reloj, &QTimer::timeout, padre, [] {
    // A wait window that is up is raised each second, but only while the program is active and no
    // modal window is open, which it would otherwise cover.
    if (!FormMessageEspere || !FormMessageEspere->isVisible()) return;
    if (!ventana_espera_visible)
      FormMessageEspere->close();  // left behind by an operation that was broken off
    else if (QApplication::activeWindow() && !QApplication::activeModalWidget())
      FormMessageEspere->raise();
  });
  reloj->start(1000);
}
