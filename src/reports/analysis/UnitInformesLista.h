#pragma once
#include "reports/analysis/graficos.h"
#include "ui/lista.h"
#include "ui/ventana.h"

// The chart of a report at its real size. Nothing is worked out when it is painted.
class TVistaGrafico : public QWidget
{
  Q_OBJECT
public:
  TVistaGrafico();
  void Poner(const TResultadoInforme& resultado);
  TAspectoGrafico Aspecto() const;

  TAspectoGrafico::TColores colores = TAspectoGrafico::VERDES;
  TOpcionesGrafico opciones;

protected:
  void paintEvent(QPaintEvent* evento) override;

private:
  TResultadoInforme m_resultado;
};

// Analysis and reporting: any list as sums, averages, numbers, evolutions and distributions.
class TFormInformesLista : public TVentana
{
  Q_OBJECT
public:
  // de_informe: opened over the result of a report, to see how its values are distributed.
  explicit TFormInformesLista(bool de_informe = false);
  void Abrir(const TLista& lista, const TAnalisis& analisis, const TAperturaAnalisis& apertura);

  TLista* ListView;
  const TResultadoInforme& Resultado() const { return m_resultado; }
  bool Elegir(const TInforme& informe);  // false: the list has no such report

protected:
  void FormShow() override;

private:
  QWidget* Opciones();
  void PrepararArbol();
  void ConectarOpciones();
  void PonerAmbito(int elegidas);
  void RellenarArbol();
  void ElegirPrimero(const TAperturaAnalisis& apertura);
  const TInforme* Elegido() const;
  void Generar(double tramo = 0);
  void PonerResultado();
  void PonerOpciones();
  void PonerMediasMoviles();
  void Repintar();
  bool PuedenSerAnuales() const;
  QString Alcance() const;  // which records the report covers
  void ButtonImprimirClick();
  void ButtonDistribucionClick();

  const bool m_de_informe;
  QTreeWidget* m_arbol;
  TVistaGrafico* m_grafico;
  TFilasAnalisis m_filas;
  TAnalisis m_analisis;
  QString m_alcance;           // which records the list shows
  QList<TInforme> m_informes;  // those of the tree, in its order
  TResultadoInforme m_resultado;
  TInforme m_ultimo;
  QList<double> m_tramos;  // the widths behind the five buttons
  QString m_abierto;       // what it was opened on last: a period chosen there stays
  bool m_preparando = false, m_faltan_columnas = false;
};
