#pragma once
// The price of a component, from its records and back into them.
#include "estimation/calculo.h"
#include "tables/relacion.h"

struct TComponente;

// recalculo false: only the print data are filled, nothing is written or shown.
// precio: whether "TOTAL NETO" was typed, and is to become a margin (Escrito) or just to stay (Forzado).
struct TOpcionesCalculo {
  bool recalculo = true, es_ot = false;
  int componente = 1;
  TModoPrecio precio = TModoPrecio::Calculado;
  bool precio_unitario_escrito = false;  // "P-U" stays as typed
  const tvalor* primera = nullptr;       // first component of its set, where that is not the stored one
  QStringList* avisados = nullptr;       // see AvisarTarjetas
};

// Why a component cannot be priced.
enum class TParada {
  Ninguna,
  TintasIlegibles,
  FaltaAcabado,
  FaltaMaquina,
  FaltaImpresion,
  ArticuloDesconocido,
  PapelNoEncontrado,
  NoCabeAcabado,
  NoCabePliego,
  SinLineas,
  DemasiadasPiezas
};

extern int componente_error_calculo;  // component whose costing stopped on a missing field, 0 = none
extern bool falta_formato_acabado, falta_maquina, falta_formato_impresion;
extern bool recordatorio_centimetros;  // the wizard has just reminded of centimetres

// Press sheet and paper that were proposed for one press are proposed anew for another. What the user typed stays.
void OlvidarPropuestas(trelacion principal, tvalor& v);
// What a component remembers of its press. It counts while that press stands there: another one is the user's choice.
struct TMemoriaMaquina {
  bool propuesta = false;  // the program has put it there
  QString en_espera;       // the press that it stands in for, which cannot print these inks
  bool en_espera_propuesta = false;
};
TMemoriaMaquina LeerMemoriaMaquina(trelacion principal, const tvalor& v);
void EscribirMemoriaMaquina(trelacion principal, tvalor& v, const TMemoriaMaquina& memoria);
// The same costs and margins make the same price, to the cent to which the user has typed that of a set.
void ConservarPrecio(trelacion principal, tvalor& v, const tvalor& antes);
// Whether the user has typed the net total of a component, or the one of its set, and not the margin.
bool TotalFueEscrito(trelacion principal, const tvalor& v);
void OlvidarTotalEscrito(trelacion principal, tvalor& v);

// Tells the user what the cards of a job lack. What he has been told already stays in avisados, and is not repeated.
void AvisarTarjetas(const QStringList& avisos, QStringList& avisados);

// Prices the pointed component and writes its records.
bool a_calcular_pr_valor_apuntado(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones,
                                  tdatos_impresion& datos);

// Prices a component in memory. `principal` and `paralela` (pr1 and pr2, or ot and ot2) only name its parts. The user
// is told what is wrong, but for a paper that does not exist: c.datos describes it. The records then stay as they were.
TParada CalcularComponente(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones, TComponente& c);
