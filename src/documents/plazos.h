#pragma once
#include <QDate>
#include <QString>

#include <optional>
#include <vector>

// When and in which instalments a document is paid.
struct TTerminosPago {
  QDate emision;
  QString vencimiento;  // days after the issue, one number for each instalment: "30 60 90", "30/60" or "30,60"
  QString dias_pago;    // up to two days of the month on which the customer pays: "5 20"
  double total = 0, anticipo = 0;
};
struct TPlazoPago {
  QDate fecha;
  double importe = 0;
};
constexpr int maximo_plazos = 24, maximo_dias_plazo = 3650;

// Whether each number of such a list can be read and is not greater. "30-60" or "90d" would be due at once.
bool SeLeenDias(const QString& texto, int maximo);

// None: more instalments were asked for than there can be.
std::optional<std::vector<TPlazoPago>> CalcularPlazos(const TTerminosPago& terminos);
// The same by the payment method, which may generate no receipts or payments at all.
std::optional<std::vector<TPlazoPago>> CalcularPlazos(const QString& forma_pago, const TTerminosPago& terminos);
