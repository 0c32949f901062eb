/*
 * Holds the company's settings as globals and fills them from the configuration record in rcf and
 * the shared config.cfg. a_leer_configuracion first makes sure that both can be read, then runs
 * the readers group by group. a_renovar_configuracion compares marks of the two sources with those
 * of its last successful reading and reads again what has changed.
 */
#include "admin/configuracion.h"

#include "admin/claves.h"
#include "tables/relacion.h"
#include "ui/ventana_lista.h"

QString titulo_programa = QStringLiteral("Quorvex 2017");
int numero_sesiones_programa = 0;

QString moneda_primaria = QStringLiteral("Euros");
QString moneda_secundaria;
double paridad = 0;

QString nombre_iva = QStringLiteral("VAT");
QString rotulo_porcentaje_iva = QStringLiteral("% VAT");
QString porcentaje_iva = QStringLiteral("18");
QString porcentaje_beneficio = QStringLiteral("40");
QString porcentaje_beneficio_articulos = QStringLiteral("40");

bool albaranes_valorados = true;
bool pedidos_valorados = false;
bool pedidos_incluir_ots = true;
QString carpeta_documentos;
bool anadir_ot_carpeta_documentos = false;
bool insertar_plantilla_descripcion_ampliada = false;
QString producto_defecto = QStringLiteral("GENERAL");

QChar riesgo_permitir = u'A';
bool comprobar_riesgo_presupuestos = true;
bool comprobar_riesgo_ots = true;

QString nombre_servidor_correo;
QString puerto_servidor_correo;
QString usuario_servidor_correo;
QString contrasena_servidor_correo;

QString mascara_cuenta_bancaria_pais;
QString mascara_cuenta_bancaria;

bool medidas_en_uso = false;
int registro_mostrar = 0;
bool control_acceso = false;

namespace
{

bool si_no(const char* clave)
{
  return SiNo_a_boolean(LeerClaveGeneral(clave));
}

QString secreto(const char* clave)
{
  const QString valor = LeerClaveGeneral(clave);
  // Secrets can be stored in two forms; the one made of letters alone has a decryption of its own.
  return todo_letras(valor) ? s_desencriptar_linea_letras(valor) : s_desencriptar_linea(valor);
}

// Sets the globals that come from the record; on an empty table or a failed read it returns before
// touching one.
bool leer_registro()
{
  // The lock is taken before the cursor guard and, as locals end in reverse order, released after
  // it.
  const TBloqueo bloqueo(rcf);
  const TCursorGuardado cursor(rcf);
  tvalor v;
  r_apuntar_primer_valor(rcf);
  if (r_vacia(rcf) || !r_leer_valor_apuntado(rcf, v)) return false;
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rcf, nombre); };
  const QString decimales = parte("Decimales P-U");
  // An empty part means 4 decimals, so it must not reach textoae as a number.
  decimales_precio_unitario = decimales.isEmpty() ? 4 : textoae(decimales);
  moneda_primaria = leer_texto_quizas_vacio(parte("Moneda Primaria"), QStringLiteral("Euros"));
  moneda_secundaria = parte("Moneda Secundaria");
  paridad = textoan(parte("Paridad"));
  usar_codigo_soporte = mayusculas(parte("Usar Código Soporte")) == QStringLiteral("S");
  albaranes_valorados = SiNo_a_boolean(leer_texto_quizas_vacio(parte("Albaran Valorado"), QStringLiteral("S")));
  return true;
}

void leer_numeros_y_moneda()
{
  // Without these no amount could be read or written: empty ones have their usual values.
  const auto clave = [](const char* nombre, const char* vacia) {
    return leer_texto_quizas_vacio(LeerClaveGeneral(nombre), vacia);
  };
  decimales_totales = textoae(clave("DECIMALES_TOTALES", "2"));
  decimales_subtotales = textoae(clave("DECIMALES_SUBTOTALES", "2"));
  separador_decimal = clave("SEPARADOR_DECIMAL_GLOBAL", ",");
  separador_millares = clave("SEPARADOR_MILLARES_GLOBAL", ".");
  simbolo_moneda_primaria = LeerClaveGeneral("SIMBOLO_MONEDA_PRIMARIA");
  prefijo_simbolo = si_no("PREFIJO_SIMBOLO");
  espacio_simbolo = si_no("ESPACIO_SIMBOLO");
  nombre_centimos = LeerClaveGeneral("NOMBRE_CENTIMOS");
  if (!medidas_en_uso) medidas_pulgadas = medidas_usa = LeerClaveGeneral("SISTEMA_MEDIDAS") == QStringLiteral("1");
}

void leer_porcentajes()
{
  nombre_iva = leer_texto_quizas_vacio(LeerClaveGeneral("NOMBRE_IVA"), St(763));
  rotulo_porcentaje_iva = QStringLiteral("% ") + nombre_iva;
  porcentaje_iva = LeerClaveGeneral("PORCENTAJE_IVA");
  porcentaje_beneficio = LeerClaveGeneral("PORCENTAJE_BENEFICIO");
  // Falls back on the percentage just read above, so the two lines cannot be swapped.
  porcentaje_beneficio_articulos =
      leer_texto_quizas_vacio(LeerClaveGeneral("PORCENTAJE_BENEFICIO_ARTICULOS"), porcentaje_beneficio);
}

void leer_documentos()
{
  producto_defecto = LeerClaveGeneral("PRODUCTO_DEFECTO");
  pedidos_valorados = si_no("PEDIDOS_VALORADOS");
  pedidos_incluir_ots = si_no("PEDIDOS_INCLUIR_OTS");
  carpeta_documentos = LeerClaveGeneral("CARPETA_DOCUMENTOS");
  // Without a documents folder the option is off whatever its key says.
  anadir_ot_carpeta_documentos = !carpeta_documentos.isEmpty() && si_no("ANADIR_OT_CARPETA_DOCUMENTOS");
  insertar_plantilla_descripcion_ampliada = si_no("INSERTAR_PLANTILLA_DESCRIPCION_AMPLIADA");
}

void leer_correo_y_riesgo()
{
  // The added A gives at(0) a character even when the key is empty: nothing becomes A, "s" becomes
  // S.
  riesgo_permitir = (LeerClaveGeneral("RiesgoPermitir") + 'A').at(0).toUpper();
  comprobar_riesgo_presupuestos = si_no("ComprobarRiesgoPresupuestos");
  comprobar_riesgo_ots = si_no("ComprobarRiesgoOTs");

  nombre_servidor_correo = LeerClaveGeneral("NOMBRE_SERVIDOR_CORREO");
  puerto_servidor_correo = LeerClaveGeneral("PUERTO_SERVIDOR_CORREO");
  usuario_servidor_correo = secreto("USUARIO_SERVIDOR_CORREO");
  contrasena_servidor_correo = secreto("CONTRASENA_SERVIDOR_CORREO");

  const bool cuenta_espanola = mayusculas(ObtenerPaisUsuarioIngles()) == QStringLiteral("SPAIN") &&
                               mayusculas(moneda_primaria).contains(QStringLiteral("EUR"));
  mascara_cuenta_bancaria_pais = cuenta_espanola ? QStringLiteral("NN99-9999-9999-99-9999999999;_") : QString();
  // CUENTAS_SIN_MASCARA empties just this mask; mascara_cuenta_bancaria_pais keeps the country's.
  mascara_cuenta_bancaria = si_no("CUENTAS_SIN_MASCARA") ? QString() : mascara_cuenta_bancaria_pais;

  // The key for creation and editing is asked first, so it wins when both are set.
  registro_mostrar = si_no("REGISTRO_MOSTRAR_CREACION_MODIFICACION") ? 2 : si_no("REGISTRO_MOSTRAR_CREACION") ? 1 : 0;
}
}

bool ControlAccesoGuardado()
{
  return si_no("CONTROL_ACCESO");
}

void a_leer_configuracion(bool& ok)
{
  // The file is checked first because leer_registro already sets globals: the other way round, a
  // missing file would leave half of them new.
  ok = HayClavesGenerales() && leer_registro();
  if (!ok) return;
  const QString decimal = separador_decimal;
  leer_numeros_y_moneda();
  leer_porcentajes();
  leer_documentos();
  leer_correo_y_riesgo();
  if (separador_decimal != decimal) TVentanaLista::OlvidarFilas();
}

void a_renovar_configuracion()
{
  static int claves = 0;
  static quint64 registro = 0;
  // Both marks are taken before reading, so a change that arrives meanwhile still differs at the
  // next call.
  const int claves_ahora = LecturaAjustes(path_servidor + "config.cfg");
  const quint64 registro_ahora = r_generacion(rcf);
  bool ok = true;
  // Changed keys call for the full reading, which includes the record; a change of the record
  // alone rereads just that.
  if (claves != claves_ahora)
    a_leer_configuracion(ok);
  else if (registro != registro_ahora)  // its counters change all day
    ok = leer_registro();
  if (!ok) return;  // all stay as they are until they can be read
  // Remembered only after success, so a failed reading is tried again at the next call.
  claves = claves_ahora;
  registro = registro_ahora;
}
