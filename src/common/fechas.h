#pragma once
#include <QDateTime>
#include <QString>
#include <array>

// Dates and times are texts: d/m/yyyy, d/m/yyyy hh:mm, hh:mm. Their arithmetic is done in minute numbers, counted
// from 1 January 1980 in a calendar where every fourth year is a leap year. Invalid texts give "" or 0.

extern const std::array<int, 13> dias_mes;        // 1 January .. 12 December, February 29
extern const std::array<int, 13> dias_antes_mes;  // in a common year
extern const std::array<QString, 13> nombres_meses_ingles;

// How the user's system writes dates; set once at start-up.
extern bool fecha_interfaz_mes_primero;
extern bool fecha_interfaz_anno_primero;
extern QString separador_fecha_interfaz;
extern bool orden_fecha_interfaz;  // shown dates must be converted

// Validators: they bring the text into its stored form and return its sort key, or return "" and leave it alone.
QString texto_fecha_a_aammdd(QString& texto);
QString texto_fecha_a_aaaammdd(const QString& texto);  // key only
QString texto_fecha_hora_a_aammddhhmm(QString& texto);
QString texto_hora_a_hhmm(QString& texto);
QString texto_dia_semana_hora_a_dhhmm(QString& texto);
QString texto_dia_mes_a_mmdd(QString& texto);
QString texto_aaaammdd_a_dd_mm_aaaa(const QString& clave);

// Layouts
QString texto_fecha_a_aaaa_mm_dd_con_ceros(const QString& fecha);
QString texto_fecha_a_mm_dd_aaaa_con_ceros(const QString& fecha);
QString texto_fecha_a_ddmmaaaa_con_ceros(const QString& fecha);
QString texto_fecha_a_ddmmaa_con_guiones(const QString& fecha);
QString texto_fecha_a_aammdd_con_guiones_sin_dos_puntos(const QString& fecha);  // for file names
QString texto_fecha_a_ddmmaa_interfaz(const QString& fecha);
QString texto_fecha_a_mm_aaaa(const QString& fecha);
QString FechaAInterfaz(const QString& fecha);
QString FechaDesdeInterfaz(const QString& fecha);

// Names and words
QString texto_fecha_a_dia_semana_largo(const QString& fecha);
int texto_fecha_a_dia_semana_numero(const QString& fecha);  // 1 Monday .. 7 Sunday
QString texto_fecha_a_dia_semana_dia(const QString& fecha);
QString texto_fecha_a_dia_semana_largo_dia(const QString& fecha);
QString texto_fecha_a_dd_mes_corto(const QString& fecha);
QString texto_mm_aaaa_a_nombre_mes_aaaa(const QString& mes);
QString texto_mm_aaaa_a_nombre_mes_corto_aaaa(const QString& mes);
QString texto_nombre_mes_corto_aaaa_a_dd_mm_aaaa(const QString& mes);
QString texto_fecha_a_letras(const QString& fecha);
QString texto_fecha_a_letras_ingles(const QString& fecha);
int nombre_mes_a_numero(const QString& nombre);
int nombre_mes_corto_a_numero(const QString& nombre);
QString FechaALargo(const QString& fecha);
QString FechaALargoFormatoImpreso(int formato, const QString& fecha);
QString TextoRelacionFechas(const QString& referencia, const QString& fecha);

// Limits of periods
QString texto_fecha_a_primer_dia_mes(const QString& fecha);
QString texto_fecha_a_ultimo_dia_mes(const QString& fecha);
int DiasMes(int mes, int anno);
QString texto_fecha_a_primer_dia_semestre(const QString& fecha);
QString texto_fecha_a_primer_dia_trimestre(const QString& fecha);
QString texto_fecha_a_ultimo_dia_trimestre(const QString& fecha);
QString texto_fecha_a_primer_dia_anno(const QString& fecha);
QString texto_fecha_a_ultimo_dia_anno(const QString& fecha);
QString texto_fecha_a_primer_dia_semana(const QString& fecha);
QString texto_fecha_a_ultimo_dia_semana(const QString& fecha);

// Minute numbers
int texto_fecha_hora_a_n(const QString& fecha);
QString n_a_texto_fecha_hora(int n);
// Periods: 1 year, 2 half-year, 3 quarter, 4 month, 5 week; 6 day, 7 hour, 8 five minutes: the next after now;
// 9 in a minute.
void calcular_siguiente_periodo(int& n, int periodo);

// Days since 30 December 1899, the time of day as the fraction
double DateTimeDe(const QDate& fecha, const QTime& hora = QTime(0, 0));
QDateTime DateTimeAQt(double fecha);
double texto_fecha_hora_a_date_time(const QString& fecha);
double texto_fecha_hora_a_date_time_interfaz(const QString& fecha);
QString date_a_texto_fecha(double fecha);
QString date_time_a_texto_fecha_hora(double fecha);
QString time_a_texto_hora(double hora);

double texto_hora_a_decimal(const QString& hora);
QString texto_horas_decimal_a_hhmm(double horas);

// Clock
int tiempo_sistema_n();  // hundredths of a second since midnight
int tiempo_sistema_n_minutos();
QString tiempo_sistema_aaaammddhhmmss();
QString tiempo_sistema_hh_mm_ss_cc();
QString tiempo_sistema_dd_mm_aaaa();
QString tiempo_sistema_hh_mm();
QString tiempo_sistema_dd_mm_aaaa_hh_mm();
QString tiempo_sistema_ds_hh_mm();
