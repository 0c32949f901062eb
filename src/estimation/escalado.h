#pragma once
// One job priced for several numbers of copies, and the summary of a set.
#include "estimation/geometria.h"
#include "tables/relacion.h"

struct TComponente;

struct tfila_escalado {
  double cantidad = 0, coste = 0, importe = 0, iva = 0, total = 0, precio_unitario = 0;
  QString maquina[9], pliego[9];  // [1..8] by component; sheets in display units
  QStringList avisos;             // what the cards lack
};
// cantidades: "500/1000/2000", or start@end#step.
struct TEscalado {
  QString cantidades;
  double porcentaje_iva = 0;
  int componente = 1;
  bool permitir_eleccion = false, optimizar_maquinas = false;
  bool con_su_precio = true;  // the job's own copies cost what it says
  bool como_la_hoja = false;  // presses that were proposed are proposed anew for other copies; chosen ones stay
  QStringList avisados;       // what the user has just been told of the cards
};

// The quantities that such a text stands for. False: it stands for none, or too many.
bool LeerCantidadesEscaladas(const QString& texto, std::vector<double>& cantidades);

bool a_calcular_escalado_valor_apuntado(trelacion principal, trelacion paralela, const TEscalado& escalado,
                                        std::vector<tfila_escalado>& filas);
bool a_calcular_escalado_conjunto_valores_pasados(trelacion componentes, trelacion paralela, const TEscalado& escalado,
                                                  std::vector<tfila_escalado>& filas);
// A press sheet as the rows show it: they are listed with "/" between them, so inches are written with decimals.
QString PliegoEscalado(const TMedida& pliego);
// Entries between "/", as many whole ones as a part holds. What is missing is proposed anew when that quantity is
// chosen.
QString ListaEscalada(const QStringList& valores);
// All components of a job in memory, for each quantity. False: not every one could be priced.
bool CalcularEscalado(trelacion principal, trelacion paralela, const std::vector<TComponente>& componentes,
                      const TEscalado& escalado, std::vector<tfila_escalado>& filas);
// What a stored quote offers: first its own copies, then those of its scaling that have an amount.
struct TCantidadOfrecida {
  QString copias, importe;
  QStringList maquinas;  // by component
};
std::vector<TCantidadOfrecida> CantidadesOfrecidas(const QString& presupuesto);
// "S" for each of the scaled amounts ("Info Escalado 2") that the user has typed or rounded, else "N". Older jobs have
// one letter for all.
QString ImportesEscaladosEscritos(trelacion paralela, const tvalor& detalle);
void MarcarImportesEscalados(trelacion paralela, tvalor& detalle, const QString& escritos);
// Summary of the pointed quote's set as the only record of `co`; the caller removes `componentes`.
bool a_calcular_conjunto_creando_valor_valor_apuntado(trelacion co, trelacion pr1, trelacion& componentes);
