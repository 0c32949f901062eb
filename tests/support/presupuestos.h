#pragma once
// A company with as many quotes as wanted, for tests, pictures and measurements: customers of the sample company and
// others, jobs of every kind, a brochure of two or three components now and then, some variants.
#include "common/Txt.h"
#include "tables/relacion.h"

class TEmpresaConPresupuestos
{
public:
  // Replaces the quotes there are; the last one is of today.
  static void Llenar(int registros)
  {
    TEmpresaConPresupuestos empresa;
    r_rewrite(rpr1);
    r_rewrite(rpr2);
    for (int i = 0; i < registros;) i += empresa.Trabajo(i, registros);
    r_close(rpr1);
    r_close(rpr2);
    bool ok;
    for (const trelacion r : {rpr1, rpr2}) r_indice_rehacer(r, {}, ok);
  }

private:
  int Azar(int n) { return int((m_azar = m_azar * 1103515245u + 12345u) >> 16) % n; }

  // One job; how many records it took.
  int Trabajo(int i, int registros)
  {
    static const QStringList clientes{"Northfield School",  "Harbour View Hotel", "Old Mill Restaurant",
                                      "Town Museum",        "Baker & Sons",       "City Theatre",
                                      "Green Valley Farms", "Lakeside Clinic",    "Café Müller",
                                      "Riverside Press",    "Sunrise Travel",     "Oak Street Dental"};
    static const QList<std::pair<QString, QString>> trabajos{{"LEAFLET", "Leaflet A5, 4 colours both sides"},
                                                             {"CARD", "Visiting cards"},
                                                             {"GENERAL", "Poster 50 x 70"},
                                                             {"GENERAL", "Letterheads, 1 colour"},
                                                             {"BOOK", "Annual report"},
                                                             {"LEAFLET", "Folded menu, matt lamination"}};
    const int cliente = Azar(3) ? Azar(6) : Azar(int(clientes.size()));
    const bool conjunto = i > 0 && Azar(9) == 0;
    const int componentes = conjunto ? 2 + Azar(2) : 1, aceptado = Azar(5);
    const auto& [producto, trabajo] = trabajos.at(Azar(int(trabajos.size())));
    const QString fecha = QDate::currentDate().addDays(-qint64(registros - 1 - i) * 1500 / 50000).toString("d/M/yyyy");
    const QString copias = QString::number((1 + Azar(20)) * (Azar(2) ? 250 : 1000));
    const bool variante = !conjunto && i > 0 && Azar(25) == 0;
    if (!variante) m_variante = 1;
    for (int c = 0; c < componentes; c++) {
      const double coste = 40 + Azar(90000) / 50.0, neto = coste * (110 + Azar(50)) / 100;
      const QString numero = QString::number(variante ? m_numero : ++m_numero);
      static const QStringList nombres{"[Cover]", "[Inside]", "[Insert]"};
      Escribir(rpr1, m_partes,
               {numero, QString::number(variante ? ++m_variante : 1), conjunto ? QString::number(i) : QString(), fecha,
                i < registros - 300 || Azar(3) ? "L" : "E",
                aceptado == 0   ? QString::number(700 + i)
                : aceptado == 1 ? "S"
                                : "N",
                clientes.at(cliente), QString::number(cliente + 1), Azar(2) ? "ANNA" : "TOM", "5",
                realat_total(neto * 0.05), producto, conjunto ? "Brochure 32 pages " + nombres.at(c) : trabajo, copias,
                realat_total(neto), realat_total(coste), "txt\\" + numero});
      Escribir(rpr2, m_partes2, {numero + "/" + QString::number(m_variante), "GTO", "Printing"});
    }
    return componentes;
  }

  static QList<int> Partes(trelacion r, const QStringList& nombres)
  {
    QList<int> partes;
    for (const QString& nombre : nombres) partes << indice_parte_relacion_por_nombre(r, nombre);
    return partes;
  }
  static void Escribir(trelacion r, const QList<int>& partes, const QStringList& textos)
  {
    tvalor v;
    bool ok;
    for (int i = 0; i < partes.size(); i++) v.poner(partes.at(i), textos.at(i));
    r_write_valor(r, v, ok);
    if (!ok) qFatal("quote not written");
  }

  quint32 m_azar = 7;
  int m_numero = 0, m_variante = 1;
  const QList<int> m_partes = Partes(rpr1, {"Número", "Variante", "Conjunto nº", "Fecha", "Estado", "Acep.", "Cliente",
                                            "Codigo Cliente", "Codigo Agente", "Com. Agente %", "Com. Agente",
                                            "Producto", "Trabajo", "Cant. Acabado", "TOTAL NETO", "TOTAL", "txt"});
  const QList<int> m_partes2 = Partes(rpr2, {"Presupuesto", "Operacion 1", "Descripcion 1"});
};
