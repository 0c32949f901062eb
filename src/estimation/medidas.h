#pragma once
// Sizes, units and money as texts: stored metric values and what the user sees of them.
#include <QString>

#include "common/formatos.h"
#include "common/numeros_escritos.h"
#include "estimation/geometria.h"

// ---- Quantities: copies, and the leaves or sets of each where it has any: "1000x16" ----

QString CopiasDe(const QString& cantidad);
QString HojasDe(const QString& cantidad);  // empty: it has none
QString TextoCantidad(const QString& copias, const QString& hojas);

// The letter says that a figure is hours; between two it parts hours from minutes: "1h30" is "1:30". What is written
// otherwise stays as it is.
QString HorasSinLetra(const QString& texto);

// ---- Sizes: "height x width" in cm; the height runs along the sheet's travel. Widths of rolls are one number ----

QString extraer_dimensiones(const QString& medida);
QString AltoFormato(const QString& medida);
QString AnchoFormato(const QString& medida);
TMedida LeerMedida(const QString& medida);
QString TextoMedida(const TMedida& medida);
bool a_dimensiones_validas(const QString& medida);
bool EnOtraUnidad(const QString& medida);  // "8x11 in" where sizes are typed in centimetres, or the other way round
bool a_ambas_dimensiones_menores(const QString& p, const QString& q);  // p fits in q
bool a_ambas_dimensiones_mayores(const QString& p, const QString& q);  // p holds q
bool a_dimensiones_mayores(const QString& p, const QString& q);        // p does not fit in q
bool a_dimensiones_mayores_del_doble(const QString& p, const QString& q);
bool a_dimensiones_menores(const QString& p, const QString& q);  // by area
bool a_alguna_dimension_mayor_que(const QString& medida, double limite);
bool a_dimensiones_muy_grandes(const QString& medida);
bool a_dimensiones_muy_pequenas(const QString& medida);
QString a_tintas_normales(const QString& tintas);  // "4/1", "4-1" and "4x1" become "4+1"
bool a_tintas_validas(const QString& tintas);
int a_suma_tintas(const QString& tintas);

// ---- Stored metric values and what the user sees ----

QString FormatoAInterfaz(const QString& medida);
QString FormatoADisco(const QString& medida);
// The same on paper, with the company's decimal separator or a document's own: "29,7x21".
QString FormatoImpreso(const QString& medida, const QString& decimal = separador_decimal);
QString MetrosAInterfaz(const QString& metros);
QString KgsAInterfaz(const QString& kgs);
QString KgsADisco(const QString& peso);
QString MetrosCuadradosAInterfaz(const QString& superficie);
QString MetrosCuadradosADisco(const QString& superficie);
QString UnidadesAInterfaz(const QString& cantidad, const QString& unidad);
QString CantidadADisco(const QString& cantidad, const QString& unidad);
QString CosteAInterfaz(const QString& coste, const QString& unidad);
QString CosteADisco(const QString& coste, const QString& unidad);
// A lot: metres of a reel, stored like the stock of the article. Sheets and units stay.
QString LoteAInterfaz(const QString& lote, const QString& unidad);
QString GramajeDesdePeso(const QString& grado, const QString& libras);
QString PesoDesdeGramaje(const QString& grado, const QString& gramaje);
int a_texto_a_unidad_medida(const QString& unidad);  // TUnidad as a number
// Stored quantities mean the same in both: kilograms and pounds, metres and feet, sheets and units.
bool CuentanIgual(const QString& unidad, const QString& otra);
tnumero TipoDeCantidad(const QString& unidad);  // how a typed quantity is read: sheets and pieces are counted
QString a_texto_unidad_medida_a_texto_interfaz(const QString& unidad);
QString a_texto_interfaz_a_texto_unidad_medida(const QString& palabra);
QString UnidadEscrita(const QString& escrita);  // "KG" of "Kgs"; empty: no unit is called so

// Lets the fields of every window show and store measures through these. Called once, at start-up.
void IniciarMedidasVentanas();

QString PonerSimboloMoneda(const QString& importe);
QString PonerMoneda(const QString& importe);
QString PonerMonedaSecundaria(const QString& importe);
QString a_paso_a_moneda_secundaria(const QString& importe);
