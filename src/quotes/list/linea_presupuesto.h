#pragma once
#include "tables/relacion.h"
#include "ui/lista.h"

// A job as the quote list shows it: its cells, and the figures behind them for totals and sorting.
struct TCifrasPresupuesto {
  int numero = 0, variante = 1, conjunto = 0;  // conjunto 0: a single job
  double importe = 0, ejemplares = 0, porcentaje = 0;
  bool aceptado = false;
};
struct TLineaPresupuesto {
  QString clave;  // "1500", or "1500/2" for a variant
  QStringList celdas;
  TCifrasPresupuesto cifras;
};

// Makes the lines of one filling: what all of them need is looked up once.
class TLineasPresupuesto
{
public:
  static QList<TColumna> Columnas(bool agente, bool cliente);

  TLineasPresupuesto(bool agente, bool cliente);
  // trabajo: a record of pr1, for a set its first with the sums of all.
  TLineaPresupuesto Leer(const tvalor& trabajo);

private:
  const QStringList& DatosCliente(const QString& codigo);

  bool m_agente, m_cliente, m_precios;
  int m_numero, m_variante, m_conjunto, m_fecha, m_nombre, m_producto, m_trabajo, m_copias, m_neto, m_total, m_estado,
      m_aceptado, m_codigo_agente, m_comision, m_importe_comision, m_codigo_cliente;
  QString m_si, m_no;
  QHash<QString, QString> m_estados;
  QHash<QString, QStringList> m_clientes;
};
