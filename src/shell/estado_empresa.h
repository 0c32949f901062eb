#pragma once
#include <QDate>
#include <QList>
#include <QString>

// The figures of the main window: jobs by state, receipts to charge, billing by month. Each is read again only after
// its tables have changed, by whomever.

struct tcuenta {
  int numero = 0;
  bool superada = false;  // more than a limited search finds
  bool leida = true;      // false: the table could not be read
  QString texto() const
  {
    return !leida ? QStringLiteral("?") : superada ? QStringLiteral("200+") : QString::number(numero);
  }
  tcuenta operator+(const tcuenta& otra) const
  {
    return {numero + otra.numero, superada || otra.superada, leida && otra.leida};
  }
};

// Jobs whose state is one of the letters, as "A/R". The components of a set are one job.
tcuenta ContarTrabajos(const QString& estados);
tcuenta ContarRecibosPendientes();

struct tmes_facturado {
  QDate mes;  // its first day
  double importe = 0;
};
// The last 12 months, the present one last.
const QList<tmes_facturado>& FacturacionUltimosMeses();
