#pragma once
// A company with as many delivery notes or invoices as wanted, for tests, pictures and measurements.
#include "common/Txt.h"
#include "tables/relacion.h"

class TEmpresaConDocumentos
{
public:
  // Replaces those there are; the last one is of today.
  static void Llenar(trelacion r, int registros)
  {
    TEmpresaConDocumentos empresa(r);
    r_rewrite(r);
    for (int i = 0; i < registros; ++i) empresa.Documento(i, registros);
    r_close(r);
    bool ok;
    r_indice_rehacer(r, {}, ok);
  }

private:
  explicit TEmpresaConDocumentos(trelacion r) : m_r(r)
  {
    for (const char* parte :
         {"Código",          "Código Cliente", "Cliente",         "Fecha Emisión",  "Estado",      "Descripción",
          "Vencimiento",     "Observaciones",  "% IVA",           "Base Imponible", "Importe IVA", "Importe Total",
          "Tipo Linea 1",    "Codigo 1",       "Descripcion 1 1", "Cantidad 1",     "Importe 1",   "Tipo Linea 2",
          "Descripcion 2 1", "Cantidad 2",     "Importe 2"})
      m_partes << indice_parte_relacion_por_nombre(r, QString::fromUtf8(parte));
  }
  int Azar(int n) { return int((m_azar = m_azar * 1103515245u + 12345u) >> 16) % n; }

  void Documento(int i, int registros)
  {
    static const QStringList clientes{
        "Northfield School", "Harbour View Hotel", "Old Mill Restaurant",
        "Town Museum",       "Baker & Sons",       "Association of Friends of the Botanical Garden and Arboretum"};
    static const QStringList trabajos{"Leaflet A5, 4 colours both sides", "Visiting cards", "Poster 50 x 70",
                                      "Annual theatre programme"};
    static const QList<std::pair<QString, QString>> pagos{
        {"Bank receipt", "30 60 90"}, {"Bank transfer", "30"}, {"Cash", ""}};
    const int cliente = Azar(int(clientes.size()));
    const auto& [pago, dias] = pagos.at(Azar(int(pagos.size())));
    const double uno = (20 + Azar(90000)) / 50.0, otro = (20 + Azar(90000)) / 90.0,
                 base = real_total(uno) + real_total(otro);
    const QString estado = i == registros / 2 || i == registros - 3 ? "A"
                           : i < registros - 60                     ? (m_r == ral ? "F" : "C")
                                                                    : QStringList{"E", "L", "L"}.at(Azar(3));
    const QStringList textos{
        QStringLiteral("1-%1").arg(i + 1, 8, 10, QLatin1Char('0')),
        QString::number(cliente + 1),
        clientes.at(cliente),
        QDate::currentDate().addDays(-qint64(registros - 1 - i) * 1500 / 20000).toString("d/M/yyyy"),
        estado,
        pago,
        dias,
        Azar(9) ? QString() : QStringLiteral("Deliver in the morning, second floor"),
        "21",
        realat_total(base),
        realat_total(base * 0.21),
        realat_total(base * 1.21),
        "O",
        QString::number(700 + i),
        trabajos.at(Azar(int(trabajos.size()))),
        QString::number(1000 * (1 + Azar(20))),
        realat_total(uno),
        "L",
        "Delivery",
        "1",
        realat_total(otro)};
    tvalor v;
    for (int k = 0; k < m_partes.size(); ++k) v.poner(m_partes.at(k), textos.at(k));
    bool ok;
    r_write_valor(m_r, v, ok);
    if (!ok) qFatal("document not written");
  }

  trelacion m_r;
  quint32 m_azar = 7;
  QList<int> m_partes;
};
