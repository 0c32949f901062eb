#include "admin/configuracion.h"

#include "tables/relacion.h"

QString titulo_programa = QStringLiteral("Quorvex 2017");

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

int registro_mostrar = 0;
bool control_acceso = false;

namespace
{

// A flat key of the shared settings; an empty value counts as missing.
QString clave(const char* nombre, const QString& defecto = {})
{
  const QString valor = var_read(QStringLiteral("config.cfg"), QLatin1String(nombre));
  return valor.isEmpty() ? defecto : valor;
}

bool si_no(const char* nombre, bool defecto)
{
  return SiNo_a_boolean(clave(nombre, defecto ? QStringLiteral("S") : QStringLiteral("N")));
}

QString secreto(const char* nombre)
{
  const QString valor = clave(nombre);
  return todo_letras(valor) ? s_desencriptar_linea_letras(valor) : s_desencriptar_linea(valor);
}

void leer_registro(const tvalor& v)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rcf, QString(nombre)); };
  const QString decimales = parte("Decimales P-U");
  decimales_precio_unitario = decimales.isEmpty() ? 4 : textoae(decimales);
  moneda_primaria = leer_texto_quizas_vacio(parte("Moneda Primaria"), QStringLiteral("Euros"));
  moneda_secundaria = parte("Moneda Secundaria");
  paridad = textoan(parte("Paridad"));
  usar_codigo_soporte = mayusculas(parte("Usar Código Soporte")) == QStringLiteral("S");
  albaranes_valorados = SiNo_a_boolean(leer_texto_quizas_vacio(parte("Albaran Valorado"), QStringLiteral("S")));
}

void leer_numeros_y_moneda()
{
  if (const QString d = clave("DECIMALES_TOTALES"); !d.isEmpty()) decimales_totales = textoae(d);
  if (const QString d = clave("DECIMALES_SUBTOTALES"); !d.isEmpty()) decimales_subtotales = textoae(d);
  separador_decimal = clave("SEPARADOR_DECIMAL_GLOBAL", QStringLiteral(","));
  separador_millares = clave("SEPARADOR_MILLARES_GLOBAL", QStringLiteral("."));
  simbolo_moneda_primaria = clave("SIMBOLO_MONEDA_PRIMARIA", QStringLiteral("€"));
  prefijo_simbolo = si_no("PREFIJO_SIMBOLO", false);
  espacio_simbolo = si_no("ESPACIO_SIMBOLO", true);
  nombre_centimos = clave("NOMBRE_CENTIMOS", QStringLiteral("céntimos"));
  medidas_pulgadas = medidas_usa = clave("SISTEMA_MEDIDAS") == QStringLiteral("1");
}

void leer_porcentajes()
{
  nombre_iva = clave("NOMBRE_IVA", St(763));
  rotulo_porcentaje_iva = QStringLiteral("% ") + nombre_iva;
  porcentaje_iva = clave("PORCENTAJE_IVA", QStringLiteral("18"));
  porcentaje_beneficio = clave("PORCENTAJE_BENEFICIO", QStringLiteral("40"));
  porcentaje_beneficio_articulos = clave("PORCENTAJE_BENEFICIO_ARTICULOS", porcentaje_beneficio);
}

void leer_documentos()
{
  producto_defecto = clave("PRODUCTO_DEFECTO", QStringLiteral("GENERAL"));
  pedidos_valorados = si_no("PEDIDOS_VALORADOS", false);
  pedidos_incluir_ots = si_no("PEDIDOS_INCLUIR_OTS", true);
  carpeta_documentos = clave("CARPETA_DOCUMENTOS");
  anadir_ot_carpeta_documentos = !carpeta_documentos.isEmpty() && si_no("ANADIR_OT_CARPETA_DOCUMENTOS", false);
  insertar_plantilla_descripcion_ampliada = si_no("INSERTAR_PLANTILLA_DESCRIPCION_AMPLIADA", false);
}

void leer_correo_y_control()
{
  riesgo_permitir = clave("RiesgoPermitir", QStringLiteral("A")).at(0).toUpper();
  comprobar_riesgo_presupuestos = si_no("ComprobarRiesgoPresupuestos", true);
  comprobar_riesgo_ots = si_no("ComprobarRiesgoOTs", true);

  nombre_servidor_correo = clave("NOMBRE_SERVIDOR_CORREO");
  puerto_servidor_correo = clave("PUERTO_SERVIDOR_CORREO");
  usuario_servidor_correo = secreto("USUARIO_SERVIDOR_CORREO");
  contrasena_servidor_correo = secreto("CONTRASENA_SERVIDOR_CORREO");

  const bool cuenta_espanola = mayusculas(ObtenerPaisUsuarioIngles()) == QStringLiteral("SPAIN") &&
                               mayusculas(moneda_primaria).contains(QStringLiteral("EUR"));
  mascara_cuenta_bancaria_pais = cuenta_espanola ? QStringLiteral("NN99-9999-9999-99-9999999999;_") : QString();
  mascara_cuenta_bancaria = si_no("CUENTAS_SIN_MASCARA", false) ? QString() : mascara_cuenta_bancaria_pais;

  registro_mostrar = si_no("REGISTRO_MOSTRAR_CREACION_MODIFICACION", false) ? 2
                     : si_no("REGISTRO_MOSTRAR_CREACION", false)            ? 1
                                                                            : 0;
  control_acceso = si_no("CONTROL_ACCESO", false);
}

}

void a_leer_configuracion(bool& ok)
{
  ok = false;
  const TBloqueo bloqueo(rcf);
  tvalor v;
  r_apuntar_primer_valor(rcf);
  if (r_vacia(rcf) || !r_leer_valor_apuntado(rcf, v)) return;
  leer_registro(v);
  leer_numeros_y_moneda();
  leer_porcentajes();
  leer_documentos();
  leer_correo_y_control();
  ok = true;
}
