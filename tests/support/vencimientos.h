/*
 * Fills the table of receipts or payments with made-up records, after emptying it. The column
 * numbers are looked up once by name, and each record then builds its texts in that same order, so
 * the two lists must stay in step. Nothing is random: only the dates depend on the day of the run.
 * A failed write ends the loop and then the program; otherwise the indexes are rebuilt once, when
 * all records are in.
 */
#pragma once
// As many receipts or payments as wanted, for tests, pictures and measurements.
#include "common/Txt.h"
#include "documents/vencimientos.h"

// Replaces those there are; each document has `plazos` of them.
inline void LlenarVencimientos(const TVencimientos& clase, int registros, int plazos = 3)
{
  static const QStringList socios{"Northfield School", "Harbour View Hotel", "Town Museum", "Baker & Sons",
                                  "Association of Friends of the Botanical Garden and Arboretum"};
  static const QStringList lugares{"Ashford",  "Brackley",  "Calder", "Dunmore",  "Elmswell", "Farnley",  "Glenfield",
                                   "Hartwell", "Inverary",  "Jarrow", "Kelso",    "Longford", "Melrose",  "Newbridge",
                                   "Otterton", "Pickering", "Quorn",  "Redcliff", "Selby",    "Thornbury"};
  const trelacion r = clase.relacion;
  const bool recibos = r == rrec;
  QList<int> partes;
  for (const char* parte : {clase.documento, "Fracción", recibos ? "Cliente" : "Proveedor", "Fecha Emisión",
                            "Fecha Vencimiento", "Importe", clase.abonado, "Descripción", "Numero Cuenta", "Estado"})
    partes << indice_parte_relacion_por_nombre(r, QString(parte));
  r_rewrite(r);
  bool ok = true;
  for (int i = 0; i < registros && ok; ++i) {
    // With 3 instalments, i = 4 is instalment 2 of document 2.
    const int documento = i / plazos + 1, k = i % plazos + 1;
    // Dates climb from 600 days ago towards today; qint64 keeps the product from overflowing with
    // many records.
    const QDate emision = QDate::currentDate().addDays(-qint64(registros - i) * 600 / registros);
    // Depends on the document alone, so its instalments are equal: document 1 gives 20 + 7919 /
    // 70, about 133.13.
    const QString importe = realat_total(20 + (documento * 7919) % 200000 / 70.0);
    // The first two thirds, which are also the oldest, are paid in full.
    const bool pagado = i < registros * 2 / 3;
    const QStringList textos{
        recibos ? QStringLiteral("1-%1").arg(documento, 8, 10, QLatin1Char('0')) : QString::number(documento),
        QStringLiteral("%1/%2").arg(k).arg(plazos),
        socios.at(documento * 31 % socios.size()) + ", " + lugares.at(documento * 7 / 5 % lugares.size()),
        emision.toString("dd/MM/yyyy"),
        emision.addDays(30 * k).toString("dd/MM/yyyy"),
        importe,
        pagado ? importe : QString(),
        "Bank receipt 30 60 90 days",
        "ES12 1234 1234 12 1234567890",
        pagado ? clase.pagado : "E"};
    tvalor v;
    for (int n = 0; n < partes.size(); ++n) v.poner(partes.at(n), textos.at(n));
    r_write_valor(r, v, ok);
  }
  r_close(r);
  if (!ok) qFatal("not written");
  r_indice_rehacer(r, {}, ok);
}
