#pragma once
#include "estimation/escalado.h"
#include "printing/opciones_oferta.h"
#include "tables/tipos.h"

// What an offer tells of a quote, in the words and numbers of its version. Letters and e-mails are made of it.

struct TDatoOferta {
  QString nombre, valor;
  bool es_total = false;  // the amount that the customer looks for
};

struct TComponenteOferta {
  QString nombre;
  QList<TDatoOferta> datos;       // size, paper, grammage, inks, finishes
  QList<TDatoOferta> detalladas;  // operations whose price the estimator wants to show
  // Told in e-mails only:
  QList<TDatoOferta> importes;  // of one of several works that share an order
  QStringList desglose;         // lines of what is not printed but sold
};

struct TFilaOferta {  // one of several quantities, as tables write money
  QString copias, importe, iva, total, precio_unitario;
};

struct TTrabajoOferta {
  QString clave;   // "1500/2"
  QString numero;  // as customers read it: "1500", "1500/2"
  QString fecha, codigo_cliente, cliente;
  QString descripcion;
  QString ampliada;  // lines that may hold marks
  QList<TComponenteOferta> componentes;
  QList<TDatoOferta> importes;  // copies to unit price; none when priced for several quantities
  QList<TFilaOferta> cantidades;
  QList<TDatoOferta> moneda_secundaria;
  QString escalado, importes_escalados;         // the same quantities and amounts, as quotes store them
  std::vector<tfila_escalado> escalados_ahora;  // priced for this letter, on their presses
  double neto = 0;  // what it adds to the sum of a letter: nothing when priced for several quantities
};

struct TIvaOferta {
  bool incluir = false;
  QString porcentaje;  // as typed
  double fraccion() const;
};

// How the version writes numbers and money.
class TNumerosOferta
{
public:
  explicit TNumerosOferta(const topciones_oferta& opciones)
      : m_millares(opciones.SEPARADOR_MILLARES), m_decimal(opciones.SEPARADOR_DECIMAL)
  {
  }
  QString Numero(const QString& numero) const;
  QString Porcentaje(const QString& porcentaje) const;  // " (21%)", also when its sign was typed
  QString Importe(double importe) const;
  QString Unitario(double precio) const;
  QString EnTabla(const QString& numero) const;  // money in a table: with the symbol, never with the currency's name
  QString Medida(const QString& medida) const;   // "21 x 29.7 cm"

private:
  QString m_millares, m_decimal;
};

// Size, paper, weight, inks and finishes of a quote or work order, as far as the version tells them.
QList<TDatoOferta> DatosTrabajo(trelacion r, trelacion paralela, const tvalor& trabajo,
                                const topciones_oferta& opciones, bool con_medida = true);

// Copies nothing into the quotes and leaves their tables where they point. False: there is no such quote any more, or
// it cannot be read or priced.
bool LeerTrabajoOferta(const QString& clave, const topciones_oferta& opciones, const TIvaOferta& iva,
                       TTrabajoOferta& trabajo);

// Its amounts, from the copies to the unit price.
void PonerImportes(int copias, double neto, const topciones_oferta& opciones, const TIvaOferta& iva,
                   TTrabajoOferta& trabajo);
// The sum of several quotes, VAT and total.
QList<TDatoOferta> SumaOferta(double neto, const topciones_oferta& opciones, const TIvaOferta& iva);
// The amount in the secondary currency; none when there is no such currency.
QList<TDatoOferta> EnMonedaSecundaria(double importe, const topciones_oferta& opciones);
