#pragma once
// One component between its two records and the plain figures of the calculation.
//
// After a costing, figures typed by the user and figures calculated look alike. So the records remember what the
// engine would have proposed (parts "Calculo ..."): a figure that equals its remembered proposal is calculated again,
// any other one is the user's and stays; it grows with the job when it is still exactly as the last costing wrote it.
// A press sheet and a paper that were proposed are remembered likewise, to be proposed again. So is a typed total.
#include "estimation/catalogo.h"

class TComponenteCosteo
{
public:
  TComponenteCosteo(trelacion cabecera, trelacion lineas, const tvalor& principal, const tvalor& paralelo,
                    TCatalogoCosteo& c);

  void poner_maquina(const tdatos_operacion& m);
  void poner_papel(const TArticuloCosteo& a);
  // What the user is told of a priced component: its price must not look right while a card lacks what it is made of.
  QStringList avisos(const TResultado& r) const;
  bool prensa_a_medida() const;  // the user has typed for it what another one would lose
  void quitar_maquina();         // press, and what was proposed for it, are proposed anew
  // Only press sheet and paper, as far as they were proposed. False: the user has typed the press sheet.
  bool olvidar_propuestas(bool con_pliego = true);
  // A quote costs what a new one would: its proposals are made anew each time. The plates of a work order may be there
  // already; its proposals last until it gets another paper or size.
  void renovar_propuestas();
  // Writes the results into both value records.
  void escribir(const TResultado& r);
  // Only the press, press sheet and paper that a proposal has chosen.
  void escribir_eleccion(const TResultado& r);

  QString texto(const char* parte) const;
  void poner(const char* parte, const QString& texto);  // leaves the marks of changed parts alone
  QString nombre_componente() const;
  bool imprime_tintas() const { return PuedeImprimirTintas(*maquina, {entrada.tintas_cara, entrada.tintas_dorso}); }

  trelacion rp, rd;
  tvalor principal, paralelo;
  TEntrada entrada;
  const tdatos_operacion* maquina = nullptr;
  const TArticuloCosteo* articulo = nullptr;  // the paper
  bool es_ot = false, es_conjunto = false, primera = false;
  const tvalor* primer_componente = nullptr;  // header of the first one of the set; none: as it is stored
  bool impresion_automatica = false;          // the press sheet is proposed
  bool maquina_automatica = false;            // so is the press, and nobody has chosen another one
  bool precio_unitario_escrito = false;
  int linea_prensa = -1;  // slot of the press, from 0; -1: all operations are done

private:
  struct TMemoria {
    QString texto;  // as stored; empty: none
    double defecto = 0, preparacion = 0, produccion = 0;
    QString unidades, escrita;  // as written; see recordar_dato
    QString tarjeta;            // see recordar_tarjeta
  };

  bool coste_papel_escrito() const;
  QStringList avisos_operaciones(const TResultado& r) const;
  void recordar_propuestas(QStringList& recuerdo) const;
  void leer_cabecera();
  void leer_planas();
  void proponer_pliego();
  void leer_materiales();
  void leer_otros_articulos();
  void leer_lineas();
  void quitar_trabajo_comun();
  void buscar_linea_prensa();
  TMemoria memoria_de(const QString& codigo, int linea);
  TLinea leer_linea(int linea, const tdatos_operacion& t, const TMemoria& m) const;
  TDato leer_material(const char* parte, int campo, TUnidad unidad) const;

  QString slot_texto(int linea, int campo) const { return paralelo.texto(primera_linea + 7 * linea + campo); }
  void poner_slot(int linea, int campo, const QString& t) { paralelo.poner(primera_linea + 7 * linea + campo, t); }

  void escribir_impresion(const TResultado& r);
  void escribir_pliego(const TResultado& r);
  void escribir_cantidades(const TResultado& r);
  void escribir_papel(const TResultado& r);
  void escribir_materiales(const TResultado& r);
  void escribir_linea(int linea, const tdatos_operacion& t, const TLinea& dato, const TResultadoLinea& l,
                      QString& memoria);
  void escribir_lineas(const TResultado& r);
  void escribir_totales(const TResultado& r);

  TCatalogoCosteo& catalogo;
  int primera_linea = 0, primer_articulo = 0;               // part numbers of "Operacion 1", "Variable 1"
  QStringList memoria, memoria_costes, memoria_cantidades;  // "Calculo", "Calculo 2", "Calculo 3"
  std::array<TMemoria, 15> memorias;
  std::array<bool, 15> memoria_usada{};
  std::array<double, 7> coste_articulo{};  // as proposed; none: not a number
  std::array<bool, 7> articulo_sin_coste{};
  TPlanasPara planas_para;        // of a distribution that the user has set and that still is the job's
  bool papel_automatico = false;  // the engine chose the paper among all of its kind
  bool margenes_automaticos = false, aumento_automatico = false, tinta_automatica = false,
       tiro_retiro_automatico = false, prensa_cambiada = false;
  double coste_papel = 0, coste_tinta = 0, coste_fotolito = 0;  // as the engine proposes them
  bool papel_sin_coste = false;                                 // neither its card nor the user says
  bool tinta_borrada = false;                                   // the press's ink costs what it last did
  TDato coste_tinta_escrito;
  QString articulo_tinta;
};
