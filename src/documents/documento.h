#pragma once
#include <vector>

#include "documents/importes.h"
#include "documents/plazos.h"
#include "tables/relacion.h"

// A delivery note, an invoice or a purchase order as plain data. Here alone it is read from and written to its record.
enum class TClaseDocumento { ALBARAN, FACTURA, PEDIDO };
constexpr int maximo_lineas_documento = 80;

struct TLineaDocumento {
  int ranura = 0;  // its place in the record, 1 to 80; 0: the next one
  QString tipo;    // "O" work order, "A" article, "L" free concept
  QString codigo;  // of the work order or the article
  QString descripcion, cantidad, importe;
  QString precio;              // of one unit: stored by purchase orders, worked out for the others
  QString cantidad_servida;    // purchase orders
  bool facturada = false;      // F, on a delivery note: an invoice has billed it
  bool sale_con_otro = false;  // D, an article: its goods leave with the other document
  QString otro_documento;      // N(code): the invoice that billed it, or the delivery note that it came from
  QString otras_letras;        // whatever else the record holds

  bool EsArticulo() const { return tipo == QStringLiteral("A"); }
  bool EsOT() const { return tipo == QStringLiteral("O"); }
  double Pendiente() const;  // of a purchase order: still to come
};

struct TDocumentoComercial {
  TClaseDocumento clase = TClaseDocumento::FACTURA;
  QString codigo, codigo_socio, socio;  // the customer, or the supplier of a purchase order
  QString fecha, estado;
  QString forma_pago, descripcion_pago, vencimiento, dias_pago, nuestra_cuenta, numero_cuenta, anticipo;
  QString referencia, observaciones, transportista, atributos, info_interna;
  bool valorado = true;                 // amounts and payment are printed; invoices always are
  QString p_descuento, p_iva, p_irpf;   // percentages as chosen
  QString gastos;                       // purchase orders: transport and the like, a part of the base
  std::vector<TLineaDocumento> lineas;  // those in use
  TImportesDocumento importes;          // as stored; writing works them out anew

  bool EsAlbaran() const { return clase == TClaseDocumento::ALBARAN; }
  bool EsFactura() const { return clase == TClaseDocumento::FACTURA; }
  trelacion Relacion() const;
  TImportesDocumento Calcular() const;  // from lines and percentages as they are
  // The same, but those that it had as `antes` stay until its amounts change: the customer may hold them on paper.
  TImportesDocumento CalcularDesde(const TDocumentoComercial& antes) const;
  // Purchase orders: how much of a line the base holds. Of an open order what was ordered, or has come beyond that; of
  // a received one what came.
  QString CantidadValorada(const TLineaDocumento& linea) const;
  // The value of what was ordered and of what has come.
  double ValorPedido() const;
  double ValorServido() const;
  QDate Emision() const;
  // Nothing: there are more instalments than there can be.
  std::optional<std::vector<TPlazoPago>> Plazos() const;
  // Whether the first print takes articles out of the store, which the user is asked about.
  bool SacaArticulos() const;
};

TDocumentoComercial LeerDocumento(trelacion r, const tvalor& v);
inline TDocumentoComercial LeerDocumento(const TRegistro& registro)
{
  return LeerDocumento(registro.relacion(), registro.valor);
}
// With its totals.
void EscribirDocumento(const TDocumentoComercial& documento, TRegistro& registro);
// The totals alone, worked out anew.
void EscribirTotales(const TDocumentoComercial& documento, TRegistro& registro);
void EscribirTotales(const TDocumentoComercial& documento, const TImportesDocumento& importes, TRegistro& registro);

// What of the description of a line its record has room for: four parts, which break no word.
QString DescripcionQueCabe(const QString& texto);
inline const QString descripcion_larga = QStringLiteral("This description is too long. Please shorten it a little.");
inline bool CabeDescripcion(const QString& texto)
{
  return DescripcionQueCabe(texto).simplified() == texto.simplified();
}
// The letters of one line, and nothing else.
void EscribirAtributosLinea(const TLineaDocumento& linea, TRegistro& registro);

// Its lines of the work order `antes` are those of `ahora`. False: there is none.
bool CambiarOTDeLineas(TRegistro& registro, const QString& antes, const QString& ahora);

// "1-00000123": the company before the last hyphen, the number behind it.
QString EmpresaDocumento(const QString& codigo);
QString NumeroDocumento(const QString& codigo);
QString NumeroSinCeros(const QString& codigo);  // "123"
QString SinCeros(QString numero);               // "0012" and "12" are one number
// The code of the record that papers show as "00012": that, when there is one of that very name, or else "12".
QString CodigoDeImpreso(trelacion r, const QString& parte, const QString& escrito);
// As people say it: "123", and for 2026000123 "123".
QString NumeroCortoDocumento(const QString& codigo);
