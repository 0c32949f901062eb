#pragma once
#include <QString>
#include <array>

// The string table (strings.tsv of the resources): every text that the user sees, by number.
QString St(int numero);

// Fills the tables below from the string table. Called once, before any date or list is shown.
void inicializar_txt();

extern std::array<QString, 7> nombres_dias_semana;         // 0 Sunday .. 6 Saturday
extern std::array<QString, 7> nombres_dias_semana_cortos;  // two letters
extern std::array<QString, 13> nombres_meses;              // 1 January .. 12 December
extern std::array<QString, 13> nombres_meses_cortos;       // three letters
extern int tamano_letra_listas;                            // points
extern int segundos_maximo_bucle;                          // limit of the search loops of the estimation

// Language of the string table: 0 Spanish, 1 Portuguese, 2 English, 3 Italian, 4 French, 6 Romanian.
inline constexpr int IDIOMA_ESPANOL = 0;
inline constexpr int IDIOMA_INGLES = 2;
int IdiomaEjecutable();

QString booleanaSN(bool valor);
QString booleanaSiNo(bool valor);
bool SiNo_a_boolean(const QString& texto);
