#include "admin/configuracion.h"

QString titulo_programa = QStringLiteral("Quorvex 2017");

QString moneda_primaria = QStringLiteral("Euros");
QString moneda_secundaria;
double paridad = 0;
QString simbolo_moneda_primaria = QStringLiteral("€");
bool prefijo_simbolo = false;
bool espacio_simbolo = true;
QString nombre_centimos = QStringLiteral("céntimos");

QString nombre_iva = QStringLiteral("VAT");
QString rotulo_porcentaje_iva = QStringLiteral("% VAT");
QString porcentaje_iva = QStringLiteral("18");
QString porcentaje_beneficio = QStringLiteral("40");
QString porcentaje_beneficio_articulos = porcentaje_beneficio;

bool albaranes_valorados = true;
bool pedidos_valorados = false;
bool pedidos_incluir_ots = true;
QString carpeta_documentos;
bool anadir_ot_carpeta_documentos = false;
bool insertar_plantilla_descripcion_ampliada = false;
QString producto_defecto = QStringLiteral("GENERAL");

bool medidas_pulgadas = false;
bool medidas_usa = false;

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
