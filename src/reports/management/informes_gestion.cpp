/*
 * Builds the management reports from the tables of work orders and quotes. Each generator looks up
 * the positions of the parts it needs, then lets recorrer pass the admitted records to a callback,
 * which adds them up by name in TSumas, by month in TMeses, or by quote in a list of TOferta. Only
 * when the pass is complete is a TInformeTexto created, so writing works on final sums; Terminar
 * closes it at the end. Whatever a callback fills must also be reset in the empezar given to
 * recorrer, or a repeated pass would count records twice.
 */
#include "reports/management/informes_gestion.h"

#include "admin/admin.h"
#include "admin/conjuntos.h"
#include "common/Txt.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "reports/management/informe_texto.h"
#include "tables/relacion.h"

namespace
{
// 20260309 for "9/3/2026"; 0: no date, or one that nobody has meant, such as "9/3/206".
int clave_fecha(const QString& fecha)
{
  // Reads "9/3/2026" as 9, 3, 2026 and gives 20260309, so that keys compare as dates do. A year
  // below 80 belongs to 2000 and one from 80 to 99 to 1900: "9/3/26" is 2026, "9/3/95" is 1995.
  // The year 206 is taken as it stands and falls outside 1900 to 2200.
  std::array<int, 3> campos{};  // day, month, year
  size_t campo = 0;
  for (const QChar c : fecha) {
    // The limit keeps a long run of digits from overflowing: after five digits, the next one ends
    // the reading. So does a third slash, before campos could be read past its end, or any other
    // sign, so that text behind the year does no harm.
    if (c.isDigit() && campos[campo] < 10000)
      campos[campo] = campos[campo] * 10 + c.digitValue();
    else if (c != u'/' || ++campo > 2)
      break;
  }
  const int siglo = campos[2] >= 100 ? 0 : campos[2] < 80 ? 2000 : 1900;  // as everywhere
  const int dia = campos[0], mes = campos[1], anno = siglo + campos[2];
  return campo < 2 || mes < 1 || mes > 12 || anno < 1900 || anno > 2200 ? 0 : anno * 10000 + mes * 100 + dia;
}
int clave_fecha(const QDate& fecha)
{
  return fecha.isValid() ? fecha.year() * 10000 + fecha.month() * 100 + fecha.day() : 0;
}

// The records that the filter and the user's rights admit. `empezar` drops what was summed: the pass may begin anew.
template <class E, class F>
void recorrer(trelacion r, const TFiltroInforme& filtro, E empezar, F tratar)
{
  const auto parte = [r](const QString& nombre) { return indice_parte_relacion_por_nombre(r, nombre); };
  // The two tables call their number differently; the other parts have the same names in both.
  const int numero = parte(r == rot ? "Nº OT" : "Número"), fecha = parte("Fecha"), agente = parte("Codigo Agente"),
            filtrada = filtro.parte.isEmpty() ? 0 : parte(filtro.parte);
  const int desde = clave_fecha(filtro.desde), hasta = clave_fecha(filtro.hasta);
  const auto sumar = [&](const tvalor& v) {
    // Numbers from primera_copia_de_trabajo upwards are left out, as are records of agents that
    // this user may not see.
    if (textoae(v.texto(numero)) >= primera_copia_de_trabajo || !VeAgente(v.texto(agente))) return;
    if (filtrada > 0 && !misma_clave(v.texto(filtrada), filtro.valor)) return;
    // As soon as one limit is set, a record without a usable date is dropped; with no limits it
    // counts. From 1/3/2026 without an end, the key 20260228 is below 20260301 and falls out,
    // while 20260301 stays.
    if (desde > 0 || hasta > 0) {
      const int dia = clave_fecha(v.texto(fecha));
      if (dia == 0 || dia < desde || (hasta > 0 && dia > hasta)) return;
    }
    tratar(v);
  };
  PasadaEntera(r, [&] {
    empezar();
    Recorrer(r, sumar);
  });
}

// Sums by a name, in the order in which the names came.
template <int N>
class TSumas
{
public:
  struct TGrupo {
    QString nombre;
    std::array<double, N> sumas{};
  };
  std::vector<TGrupo> grupos;
  std::array<double, N> total{};

  void Sumar(const QString& nombre, const std::array<double, N>& valores)
  {
    // Names with the same comparison key share one group, which keeps the spelling that came
    // first.
    const QByteArray clave = clave_comparacion(nombre);
    auto lugar = m_lugares.constFind(clave);
    if (lugar == m_lugares.cend()) {
      // The place is the size before the group is added. An index is kept rather than a pointer,
      // because the vector may move its elements as it grows.
      lugar = m_lugares.insert(clave, grupos.size());
      grupos.push_back({nombre});
    }
    for (int i = 0; i < N; ++i) {
      grupos[*lugar].sumas[size_t(i)] += valores[size_t(i)];
      total[size_t(i)] += valores[size_t(i)];
    }
  }
  void PorImporte()  // equal amounts by name
  {
    // Largest first by the first sum only. The sort does not keep the order of equals, so the name
    // decides; no two groups share a key, which makes the result definite.
    std::ranges::sort(grupos, [](const TGrupo& a, const TGrupo& b) {
      return a.sumas[0] != b.sumas[0] ? a.sumas[0] > b.sumas[0] : antes(a.nombre, b.nombre);
    });
  }
  void PorNombre()
  {
    std::ranges::sort(grupos, [](const TGrupo& a, const TGrupo& b) { return antes(a.nombre, b.nombre); });
  }

private:
  static bool antes(const QString& a, const QString& b) { return clave_comparacion(a) < clave_comparacion(b); }
  // Index in grupos for each comparison key. Sorting moves the groups but not these indexes, so
  // every Sumar must come before PorImporte or PorNombre; assigning a new TSumas resets both
  // together.
  QHash<QByteArray, size_t> m_lugares;
};

// Sums of every month from the first to the last, also of those without a record.
template <int N>
class TMeses
{
public:
  std::array<double, N> total{};

  void Sumar(const QString& fecha, const std::array<double, N>& valores)
  {
    // Months are counted through from year 0, so that neighbours differ by one across a year's
    // end: 20260309 gives 2026 * 12 + 3 - 1 = 24314, and December 2025 gives 24311.
    const int dia = clave_fecha(fecha), mes = dia / 10000 * 12 + dia / 100 % 100 - 1;
    for (int i = 0; i < N; ++i) {
      total[size_t(i)] += valores[size_t(i)];
      // A record without a usable date enters the total but no month, so the months can add up to
      // less than the total.
      if (dia > 0) m_meses[mes][size_t(i)] += valores[size_t(i)];
    }
  }
  template <class F>
  void Recorrer(F tratar) const
  {
    // An empty map has no first or last month to read.
    if (m_meses.empty()) return;
    for (int mes = m_meses.begin()->first; mes <= m_meses.rbegin()->first; ++mes) {
      // A month without records is passed on as zeros. It is looked up with find, as operator[]
      // would insert it and cannot be used in a const method. 24314 turns back into month 24314 %
      // 12 + 1 = 3 and year 24314 / 12 = 2026.
      const auto suma = m_meses.find(mes);
      tratar(texto_mm_aaaa_a_nombre_mes_aaaa(QStringLiteral("%1/%2").arg(mes % 12 + 1).arg(mes / 12)),
             suma == m_meses.end() ? std::array<double, N>{} : suma->second);
    }
  }

private:
  // Ordered by month number: Recorrer takes its range from the first and last key.
  std::map<int, std::array<double, N>> m_meses;
};

void escribir_descripcion(TInformeTexto& informe, const TFiltroInforme& filtro)
{
  if (filtro.descripcion.isEmpty()) return;
  informe.Centrada(filtro.descripcion);
  informe.Linea();
}

QString porcentaje(double parte, double todo)
{
  // 500 accepted of 2000 quoted make 25. With nothing quoted the cell stays empty, which also
  // avoids a division by zero.
  return todo == 0 ? QString() : realat(0, 2, parte / todo * 100) + " %";
}
}

// ---- Work orders ----

void a_generar_informe_resultados(const QString& nombre, const TFiltroInforme& filtro, bool por_meses)
{
  const auto parte = [](const char* texto) { return indice_parte_relacion_por_nombre(rot, texto); };
  const int neto = parte("TOTAL NETO"), margen = parte("MARGEN"), desviacion = parte("DESV."), fecha = parte("Fecha"),
            cliente = parte("Cliente"), por_ciento = parte("% Desviacion Efectiva"),
            efectiva = parte("Importe Desviacion Efectiva");
  TSumas<3> clientes;
  TMeses<3> meses;
  // The filtered orders do not come here directly: they go to TUnirConjuntos, which is given this
  // function. The three sums are net amount, margin and deviation, in the order of the report's
  // columns.
  const auto sumar = [&](const tvalor& v) {
    const std::array importes{textoan(v.texto(neto)), textoan(v.texto(margen)),
                              DesviacionOT(v.texto(desviacion), v.texto(por_ciento), v.texto(efectiva))};
    if (por_meses)
      meses.Sumar(v.texto(fecha), importes);
    else
      clientes.Sumar(v.texto(cliente), importes);
  };
  // Optional, because each start of the pass builds a new one; what an interrupted pass had
  // gathered goes with the old one.
  std::optional<TUnirConjuntos> trabajos;
  const auto empezar = [&] {
    trabajos.emplace(rot, sumar);
    clientes = {};
    meses = {};
  };
  recorrer(rot, filtro, empezar, [&](const tvalor& v) { trabajos->Anadir(v); });
  // Must come before the sums are sorted and written, as they are fed only through this object.
  trabajos->Terminar();
  clientes.PorImporte();

  TInformeTexto informe(nombre, St(920), 76, 1);
  const auto linea = [&](const QString& rotulo, const std::array<double, 3>& importes) {
    // The widths add up to the report's 76: 34 + 3 * 14.
    informe.Linea({{rotulo, 34},
                   {ImporteInforme(importes[0]), 14, true},
                   {ImporteInforme(importes[1]), 14, true},
                   {ImporteInforme(importes[2]), 14, true}});
  };
  escribir_descripcion(informe, filtro);
  informe.Raya();
  informe.Linea({{St(por_meses ? 390 : 101), 34}, {St(89), 14, true}, {St(94), 14, true}, {St(95), 14, true}});
  informe.Raya(u'=');
  // Only one of the two was filled, according to por_meses; the other one is empty and writes
  // nothing.
  meses.Recorrer(linea);
  for (const auto& grupo : clientes.grupos) linea(grupo.nombre, grupo.sumas);
  informe.Raya(u'=');
  linea(St(364), por_meses ? meses.total : clientes.total);
  informe.Raya();
  informe.Terminar();
}

bool a_generar_informe_papel(const QString& nombre, const TFiltroInforme& filtro)
{
  const auto parte = [](const char* texto) { return indice_parte_relacion_por_nombre(rot, texto); };
  const int hojas = parte("Nº Hojas"), kilos = parte("Nº Kgs"), fecha = parte("Fecha");
  TMeses<2> meses;
  bool hay = false;
  const auto empezar = [&] {
    meses = {};
    hay = false;
  };
  recorrer(rot, filtro, empezar, [&](const tvalor& v) {
    // Any admitted record sets this, even one with no sheets or kilograms.
    hay = true;
    meses.Sumar(v.texto(fecha), {textoan(v.texto(hojas)), textoan(v.texto(kilos))});
  });
  // Leaves before TInformeTexto is created, so no new report is begun under this name.
  if (!hay) return false;

  TInformeTexto informe(nombre, St(932).toUpper(), 70, 5);
  const auto linea = [&](const QString& rotulo, const std::array<double, 2>& consumo) {
    // 30 + 25 + 15 make the report's width of 70.
    informe.Linea({{rotulo, 30}, {NumeroInforme(consumo[0]), 25, true}, {NumeroInforme(consumo[1]), 15, true}});
  };
  escribir_descripcion(informe, filtro);
  informe.Raya();
  informe.Linea({{St(390), 30}, {St(933), 25, true}, {St(934), 15, true}});
  informe.Raya(u'=');
  meses.Recorrer(linea);
  informe.Raya();
  linea(St(935), meses.total);
  informe.Raya();
  informe.Terminar();
  return true;
}

// ---- Quotes ----

void a_generar_informe_aceptacion_presupuestos(const QString& nombre, const TFiltroInforme& filtro,
                                               const QString& agrupar, bool por_importe)
{
  const auto parte = [](const QString& texto) { return indice_parte_relacion_por_nombre(rpr1, texto); };
  // agrupar is itself the name of the part in the table, so it must be spelt as there.
  const int neto = parte("TOTAL NETO"), aceptado = parte("Acep."), grupo = parte(agrupar);
  TSumas<2> sumas;  // quoted, accepted
  recorrer(
      rpr1, filtro, [&] { sumas = {}; },
      [&](const tvalor& v) {
        const double importe = textoan(v.texto(neto));
        // An accepted quote adds its amount to both sums, any other only to the first. PorImporte
        // therefore sorts by what was quoted, not by what was accepted.
        sumas.Sumar(v.texto(grupo), {importe, PresupuestoAceptado(v.texto(aceptado)) ? importe : 0});
      });
  if (por_importe)
    sumas.PorImporte();
  else
    sumas.PorNombre();

  TInformeTexto informe(nombre, St(915), 76, 1);
  const auto linea = [&](const QString& rotulo, const QString& ofertado, const QString& admitido,
                         const QString& tanto) {
    informe.Linea({{rotulo, 36}, {ofertado, 15, true}, {admitido, 15, true}, {tanto, 10, true}});
  };
  // Only a symbol of one character goes into the headings; a longer one is left out.
  const QString moneda = simbolo_moneda_primaria.size() == 1 ? ' ' + simbolo_moneda_primaria : QString();
  escribir_descripcion(informe, filtro);
  informe.Raya();
  linea(St(agrupar == "Cliente" ? 101 : 10773).remove(u':'), St(917) + moneda, St(918) + moneda, "Acept. %");
  informe.Raya(u'=');
  for (const auto& g : sumas.grupos)
    linea(g.nombre, ImporteInforme(g.sumas[0]), g.sumas[1] == 0 ? QString() : ImporteInforme(g.sumas[1]),
          porcentaje(g.sumas[1], g.sumas[0]));
  informe.Raya();
  // Without a quoted amount, both the total and its closing rule are left out, so that the table
  // ends in a single rule.
  if (sumas.total[0] != 0) {
    linea(St(919), ImporteInforme(sumas.total[0]), ImporteInforme(sumas.total[1]),
          porcentaje(sumas.total[1], sumas.total[0]));
    informe.Raya();
  }
  informe.Terminar();
}

namespace
{
// A quote, or the whole set of which it is a component.
struct TOferta {
  QString fecha, trabajo, cantidad;
  // ofertado takes in every component read, aceptado only the accepted ones. A set with 300
  // accepted and 200 not accepted has 500 and 300, and es_aceptada is true: one accepted component
  // is enough.
  double ofertado = 0, aceptado = 0;
  bool es_aceptada = false, es_conjunto = false;
};

std::vector<TOferta> leer_ofertas(const TFiltroInforme& filtro)
{
  const auto parte = [](const QString& texto) { return indice_parte_relacion_por_nombre(rpr1, texto); };
  const int neto = parte("TOTAL NETO"), aceptado = parte("Acep."), conjunto = parte("Conjunto nº"),
            fecha = parte("Fecha"), trabajo = parte("Trabajo"), cantidad = parte("Cant. Acabado");
  std::vector<TOferta> ofertas;
  // Index in ofertas of each set by its number; both are cleared together when the pass starts.
  QHash<QString, size_t> conjuntos;
  const auto empezar = [&] {
    ofertas.clear();
    conjuntos.clear();
  };
  recorrer(rpr1, filtro, empezar, [&](const tvalor& v) {
    const QString numero = v.texto(conjunto);
    // A quote without a set number is never looked up, so each one becomes an entry of its own.
    auto lugar = numero.isEmpty() ? conjuntos.cend() : conjuntos.constFind(numero);
    // Decided before the insertion, which may invalidate lugar; below, lugar is read only when
    // nothing was inserted.
    const bool nueva = lugar == conjuntos.cend();
    if (nueva && !numero.isEmpty()) conjuntos.insert(numero, ofertas.size());
    // The first component met gives the set its date and quantity. Its name loses what follows the
    // bracket: "Caja [tapa]" becomes "Caja".
    if (nueva)
      ofertas.push_back(
          {.fecha = v.texto(fecha),
           .trabajo = numero.isEmpty() ? v.texto(trabajo) : v.texto(trabajo).section(u'[', 0, 0).trimmed(),
           .cantidad = CopiasDe(v.texto(cantidad)),
           .es_conjunto = !numero.isEmpty()});
    TOferta& oferta = nueva ? ofertas.back() : ofertas[*lugar];
    const double importe = textoan(v.texto(neto));
    oferta.ofertado += importe;
    if (!PresupuestoAceptado(v.texto(aceptado))) return;
    oferta.aceptado += importe;
    oferta.es_aceptada = true;
  });
  return ofertas;
}

void escribir_aceptadas(TInformeTexto& informe, const std::vector<TOferta>& ofertas, bool conjuntos)
{
  const auto sale = [&](const TOferta& o) { return o.es_aceptada && o.es_conjunto == conjuntos; };
  // With nothing to list, the heading is left out too.
  if (std::ranges::none_of(ofertas, sale)) return;
  const auto linea = [&](const QString& fecha, const QString& trabajo, const QString& cantidad,
                         const QString& importe) {
    // 15 + 36 + 10 + 15 make the report's width of 76.
    informe.Linea({{fecha, 15}, {trabajo, 36}, {cantidad, 10, true}, {importe, 15, true}});
  };
  if (conjuntos) informe.Linea();
  informe.Linea(St(conjuntos ? 922 : 921));
  informe.Linea();
  linea(St(107), St(10138), St(286), St(89));
  informe.Raya(u'=');
  for (const TOferta& o : ofertas)
    if (sale(o))
      linea(FechaAInterfaz(o.fecha), o.trabajo, texto_numero_a_puntos(o.cantidad), ImporteInforme(o.aceptado));
  informe.Raya();
}
}

void a_generar_informe_aceptacion_presupuestos_detalle(const QString& nombre, const TFiltroInforme& filtro)
{
  const std::vector<TOferta> ofertas = leer_ofertas(filtro);
  double ofertado = 0, aceptado = 0;
  int aceptadas = 0;
  for (const TOferta& o : ofertas) {
    ofertado += o.ofertado;
    aceptado += o.aceptado;
    // A bool adds 1 or 0; a set adds one at most, however many components were accepted.
    aceptadas += o.es_aceptada;
  }
  const int numero = int(ofertas.size());

  TInformeTexto informe(nombre, St(943), 76, 1);
  escribir_descripcion(informe, filtro);
  escribir_aceptadas(informe, ofertas, false);
  escribir_aceptadas(informe, ofertas, true);

  const auto dato = [&](int rotulo, const QString& valor) {
    informe.Linea({{St(rotulo), 40}, {valor, 18, true}});
    informe.Linea();
  };
  const auto apartado = [&] {
    informe.Raya();
    informe.Linea();
  };
  for (int i = 0; i < 3; ++i) informe.Linea();
  apartado();
  dato(923, ImporteInforme(ofertado));
  dato(924, ImporteInforme(aceptado));
  // porcentaje would only leave the value empty; the check leaves out the whole line.
  if (ofertado != 0) dato(925, porcentaje(aceptado, ofertado));
  apartado();
  dato(926, NumeroInforme(numero));
  dato(927, NumeroInforme(aceptadas));
  if (numero > 0) dato(928, porcentaje(aceptadas, numero));
  apartado();
  // The averages are per entry of ofertas: two quotes of 1000 and 500 and a set of 900 in two
  // components make 2400 / 3 = 800. The checks keep the divisors from being zero.
  if (numero > 0) dato(929, ImporteInforme(ofertado / numero));
  if (aceptadas > 0) dato(930, ImporteInforme(aceptado / aceptadas));
  informe.Raya();
  informe.Terminar();
}
