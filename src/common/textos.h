/*
 * Declares the text helpers that work on QString: searching, replacing, cutting, aligning and
 * removing blanks. Those with a result return it and leave their arguments alone, while the void
 * ones deliver through a non-const reference, so the caller's own variable changes. A text split
 * into words is handed over in a tlista_palabras that the caller supplies and then reads with
 * numero and palabra.
 */
#pragma once
// Finding, replacing, cutting and padding. Positions count from 1.
#include <QString>
#include <QStringList>

bool ten(const QString& parte, const QString& texto);
bool ten_string(const QString& parte, const QString& texto);
bool tenm(const QString& parte, const QString& texto);  // whatever the case and accents
bool ten_aproximadamente(const QString& patron, const QString& texto);
bool ten_fichero(const QString& texto, const QString& fichero);
int numero_ocurrencias_texto(const QString& buscado, const QString& texto);  // long
int t_numero_lineas_fichero(const QString& fichero);

bool es_caracter_separador(QChar caracter);
bool algun_caracter_separador(const QString& texto);  // long
bool es_nombre_fichero(const QString& texto);
bool NombreArchivoValido(const QString& texto);
bool valor_si(const QString& texto);

QString sustituir_texto(const QString& texto, const QString& buscado, const QString& sustituto);
QString sustituir_texto_string(const QString& texto, const QString& buscado, const QString& sustituto);
// Changes texto in place, so it needs a variable; the two functions above take a const text and
// return the result instead.
void sustituir_texto_procedure(QString& texto, const QString& buscado, const QString& sustituto);
QString restar_texto(const QString& texto, const QString& parte);
QString restar_texto_string(const QString& texto, const QString& parte);
QString restar_texto_string_mayusculas(const QString& texto, const QString& parte);

QString left(const QString& texto, int n);
QString right(const QString& texto, int n);
QString left_string(const QString& texto, int n);
QString right_string(const QString& texto, int n);
QString left_palabras_completas(const QString& texto, int n);
QString right_palabras_completas(const QString& texto, int n);

// The words of a text; `palabra` counts from 1 and gives the empty text beyond the last.
struct tlista_palabras {
  QStringList palabras;
  int numero() const { return int(palabras.size()); }
  // The list counts from 0 and callers from 1, hence i - 1. With two words palabra(2) reads index
  // 1; palabra(3) and palabra(0) fall outside the list, where QStringList::value gives an empty
  // text and an index operator would not.
  QString palabra(int i) const { return palabras.value(i - 1); }
};
void extraer_palabras_string(const QString& texto, tlista_palabras& lista);

// Alignment: 0 left, 1 right, 2 right with zeros, 3 centred.
QString Format(const QString& texto, int ancho, int alineacion);
QString texto_centrado(const QString& texto, int ancho);
QString repetir_texto(const QString& texto, int n);
QString repetir_texto_string(const QString& texto, int n);

QString quitar_blancos(const QString& texto);
QString quitar_dobles_blancos(const QString& texto);
QString blancos_por_ceros(const QString& texto);
void quitar_blancos_en_principio_y_final(QString& texto);
void quitar_blancos_en_principio_y_final_string(QString& texto);
QString quitar_blancos_en_principio_y_final_funcion(const QString& texto);
QString quitar_blancos_en_principio_funcion(const QString& texto);
QString quitar_blancos_en_principio_y_final_funcion_string(const QString& texto);

QString texto_quizas_vacio(const QString& texto);  // "<None>" and its like give the empty text
// The machine card pairs it with texto_quizas_vacio: this one puts St(635) on screen for a minimum
// size, the other is applied on the way back to the record.
QString leer_texto_quizas_vacio(const QString& texto, const QString& sustituto);
QString texto_quizas_cero(const QString& texto);

QString DejarCalleNumero(const QString& direccion);    // long
QString QuitarCodigoPostal(const QString& poblacion);  // long
