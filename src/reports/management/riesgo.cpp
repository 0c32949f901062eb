/*
 * Adds up what customers owe: the uncollected part of their receipts and the net amount of their
 * orders that are not yet billed. leer_riesgo gathers both lists while it holds both tables
 * locked, with TDeudores deciding which records belong to the customers. RiesgoCliente and
 * RiesgoClientes return just the total, a_generar_informe_riesgo_cliente also writes the lists as
 * a report, and RiesgoAceptable compares the total and a new amount with the customer's limit.
 */
#include "reports/reports.h"

#include "admin/admin.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "reports/management/informe_texto.h"
#include "tables/relacion.h"

using namespace Qt::StringLiterals;

namespace
{
// The order of the letters is the order of the orders in the report.
constexpr QStringView ESTADOS_SIN_FACTURAR = u"ARCL";  // of work orders: all but billed

struct TDeuda {
  // Of an order, textos[3] is the state, by which escribir_ordenes groups; moving the columns
  // would break that.
  QStringList textos;  // as in the report's columns, the observations last
  // cobrado stays 0 for orders, whose whole net amount counts.
  double importe = 0, cobrado = 0;
};
struct TRiesgo {
  std::vector<TDeuda> recibos, ordenes;
  double Recibos() const
  {
    double suma = 0;
    // A receipt of 500 with 200 collected adds 300.
    for (const TDeuda& r : recibos) suma += r.importe - r.cobrado;
    return suma;
  }
  double Ordenes() const
  {
    double suma = 0;
    for (const TDeuda& o : ordenes) suma += o.importe;
    return suma;
  }
  double Total() const { return Recibos() + Ordenes(); }
};

struct TDeudores {
  QSet<QString> codigos, nombres;
  explicit TDeudores(const QStringList& clientes)
  {
    for (const QString& codigo : clientes) {
      codigos << mayusculas(codigo);
      // The name comes from the customer's record, to find documents that do not carry one of the
      // codes.
      nombres << mayusculas(TRegistro(rcl, u"Código"_s, codigo).texto(u"Nombre"_s));
    }
  }
  bool Debe(const QString& codigo, const QString& nombre) const
  {
    // The code alone is enough. Otherwise the name must be one of the customers', and the code
    // that CodigoConFicha finds for it must be among theirs as well. Testing the name first spares
    // that search for records with other names.
    return codigos.contains(mayusculas(codigo)) ||
           (nombres.contains(mayusculas(nombre)) && codigos.contains(mayusculas(CodigoConFicha(rcl, codigo, nombre))));
  }
};

// Charged or cancelled receipts are not owed.
std::vector<TDeuda> recibos_pendientes(const TDeudores& clientes)
{
  const auto parte = [](const QString& nombre) { return indice_parte_relacion_por_nombre(rrec, nombre); };
  const int codigo = parte(u"Código Cliente"_s), nombre = parte(u"Cliente"_s), estado = parte(u"Estado"_s),
            importe = parte(u"Importe"_s), cobrado = parte(u"Importe Cobrado"_s), factura = parte(u"Codigo Factura"_s),
            emision = parte(u"Fecha Emision"_s), fraccion = parte(u"Fraccion"_s),
            vencimiento = parte(u"Fecha Vencimiento"_s), observaciones = parte(u"Observaciones"_s);
  std::vector<TDeuda> recibos;
  Recorrer(rrec, [&](const tvalor& v) {
    // In capitals, so that a state in small letters is recognised too.
    const QString letra = v.texto(estado).toUpper();
    if (letra == u"C"_s || letra == u"A"_s || !clientes.Debe(v.texto(codigo), v.texto(nombre))) return;
    recibos.push_back({{v.texto(factura), FechaAInterfaz(v.texto(emision)), v.texto(fraccion),
                        FechaAInterfaz(v.texto(vencimiento)), ImporteInforme(textoan(v.texto(importe))),
                        ImporteInforme(textoan(v.texto(cobrado))), letra, v.texto(observaciones)},
                       textoan(v.texto(importe)),
                       textoan(v.texto(cobrado))});
  });
  return recibos;
}

// Few of many orders are still to be billed: the index of their states leads to them.
std::vector<TDeuda> ordenes_sin_facturar(const TDeudores& clientes)
{
  std::vector<TDeuda> lista;
  for (const QChar estado : ESTADOS_SIN_FACTURAR) {
    trelacion ordenes = 0;
    if (!extraer_registros(rot, u"Estado"_s, estado, ordenes)) throw ErrorES(St(901));
    // Set once the extraction has succeeded, it removes the extracted records however this turn of
    // the loop ends, also by an exception.
    const auto fin = qScopeGuard([&] { r_eliminar(ordenes); });
    Recorrer(ordenes, [&](const tvalor& v) {
      const auto texto = [&v](const QString& parte) { return r_lvp_por_nombre(v, rot, parte); };
      // Numbers from primera_copia_de_trabajo upwards are not counted as debt.
      if (textoae(texto(u"Nº OT"_s)) >= primera_copia_de_trabajo ||
          !clientes.Debe(texto(u"Código Cliente"_s), texto(u"Cliente"_s)))
        return;
      const QString neto = texto(u"TOTAL NETO"_s);
      lista.push_back({{texto(u"Nº OT"_s), FechaAInterfaz(texto(u"Fecha"_s)), texto(u"Trabajo"_s), estado,
                        ImporteInforme(textoan(neto)), texto(u"Obs."_s)},
                       textoan(neto)});
    });
  }
  return lista;
}

TRiesgo leer_riesgo(const QStringList& codigos)
{
  const TDeudores clientes(codigos);
  // An order that is billed or changes its state meanwhile would count twice or not at all.
  const TBloqueo recibos(rrec), ordenes(rot);
  // Both lists are complete before the locks are released, as locals are destroyed after the
  // result is built.
  return {recibos_pendientes(clientes), ordenes_sin_facturar(clientes)};
}

// ---- The report ----

void escribir_recibos(TInformeTexto& informe, const std::vector<TDeuda>& recibos)
{
  if (recibos.empty()) return;
  const auto linea = [&](const QStringList& t) {
    // The widths add up to the report's 70. The eighth text, the observations, does not fit in the
    // row and gets a line of its own below.
    informe.Linea({{t[0], 12}, {t[1], 11}, {t[2], 8}, {t[3], 11}, {t[4], 12, true}, {t[5], 12, true}, {t[6], 4, true}});
  };
  informe.Linea();
  informe.Centrada(St(10130));
  informe.Raya();
  linea({St(10131), St(10132), St(10133), St(10134), St(10089), St(619), u"E"_s});
  informe.Raya(u'=');
  for (const TDeuda& r : recibos) {
    linea(r.textos);
    if (!r.textos.last().isEmpty()) informe.Linea(QString(10, u' ') + St(760) + u' ' + r.textos.last());
  }
  informe.Raya();
}

void escribir_ordenes(TInformeTexto& informe, const std::vector<TDeuda>& ordenes)
{
  if (ordenes.empty()) return;
  const auto linea = [&](const QStringList& t) {
    informe.Linea({{t[0], 10}, {t[1], 12}, {t[2], 32}, {t[3], 2}, {t[4], 14, true}});
  };
  informe.Linea();
  informe.Centrada(St(10135));
  informe.Raya();
  linea({St(10136), St(10137), St(10138), u"E"_s, St(10139)});
  informe.Raya(u'=');
  for (const TDeuda& o : ordenes) {
    linea(o.textos);
    // 22 blanks are the first two columns, 10 + 12, so the observations stand under the job's
    // name.
    if (!o.textos.last().isEmpty()) informe.Linea(QString(22, u' ') + o.textos.last());
  }
  informe.Raya();

  std::vector<std::pair<QString, double>> estados;  // the orders come state by state
  for (const TDeuda& o : ordenes) {
    // A new sum begins where the state changes, which is enough because equal states are adjacent:
    // A 100, A 50, R 200 give A 150 and R 200.
    if (estados.empty() || estados.back().first != o.textos[3]) estados.emplace_back(o.textos[3], 0);
    estados.back().second += o.importe;
  }
  // One state alone would repeat the total, and one order per state would repeat the rows above.
  if (estados.size() < 2 || estados.size() == ordenes.size()) return;
  informe.Linea({{St(10140), 54}, {u"E"_s, 2}, {St(10139), 14, true}});
  informe.Raya(u'=');
  for (const auto& [estado, suma] : estados) informe.Linea({{{}, 54}, {estado, 2}, {ImporteInforme(suma), 14, true}});
  informe.Raya();
}

QString con_moneda(const QString& importe)
{
  return PonerSimboloMoneda(texto_numero_a_puntos(importe));
}

// "Is exceeded in 500,00 € (50%) the maximum risk assigned to the customer (1.000 €)" behind its first words.
QString texto_exceso(double exceso, const QString& maximo)
{
  const double limite = textoan(maximo);
  QString texto = con_moneda(realat_total(exceso));
  // The share is of the limit, not of the debt; with a limit of 0 there is none to state.
  if (limite > 0) texto += u" ("_s + QString::number(std::nearbyint(exceso / limite * 100)) + u"%)"_s;
  return u' ' + texto + u' ' + St(905) + u" ("_s + con_moneda(maximo) + u')';
}
}

double RiesgoCliente(const QString& codigo)
{
  return RiesgoClientes({codigo});
}

double RiesgoClientes(const QStringList& codigos)
{
  // Without customers the tables are neither locked nor read.
  return codigos.isEmpty() ? 0 : leer_riesgo(codigos).Total();
}

double a_generar_informe_riesgo_cliente(const QString& codigo, const QString& nombre)
{
  const TRegistro cliente(rcl, "Código", codigo);
  const TRiesgo riesgo = leer_riesgo({codigo});
  TInformeTexto informe(nombre, St(10126) + cliente.texto("Nombre"), 70, 5);
  const auto cifra = [&](int rotulo, double importe) {
    informe.Linea({{St(rotulo), 40}, {ImporteInforme(importe), 30, true}});
  };
  informe.Linea();
  informe.Raya();
  cifra(10127, riesgo.Total());
  informe.Raya(u'=');
  cifra(10128, riesgo.Recibos());
  cifra(10129, riesgo.Ordenes());
  informe.Raya();
  escribir_recibos(informe, riesgo.recibos);
  escribir_ordenes(informe, riesgo.ordenes);
  informe.Terminar();
  // The total comes from the same reading as the report, so the two agree.
  return riesgo.Total();
}

void MostrarInformeRiesgo(const QString& codigo)
{
  // It names the customer's jobs, and what he owes.
  if (!TienePermiso(tarea::OT, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  if (!TienePermiso(tarea::FA, derecho::LEER)) return;
  if (!TRegistro(rcl, "Código", codigo)) return h_mensaje_key(St(10120));
  const QString nombre = u"iRiesgo"_s;
  MostrarInforme(nombre, St(603), [&] {
    a_generar_informe_riesgo_cliente(codigo, nombre);
    // Shown even when nothing is owed; the report then has only its three figures.
    return true;
  });
}

bool RiesgoAceptable(const QString& cliente, double importe)
{
  apuntar_sin_reintento = true;
  const QString maximo = r_valor_parte_por_valor_parte_igual(rcl, u"Código"_s, cliente, u"Riesgo Maximo"_s).trimmed();
  // An empty field reads as 0 as well, but means no limit, whereas "0" is a real limit that any
  // debt exceeds.
  if (textoan(maximo) == 0 && maximo != u"0") return true;  // no limit
  // With 1200 owed, a new amount of 300 and a limit of 1000, the excess is 500. Rounding keeps
  // tiny remainders of floating point from counting as an excess.
  const double exceso = redondear(RiesgoCliente(cliente) + importe - textoan(maximo), decimales_totales);
  if (exceso <= 0) return true;
  // With 'S' every user may decide to go on, with 'A' only an administrator, and the answer is the
  // result. Otherwise the user is just told, and the amount is refused.
  if (riesgo_permitir == u'S' || (riesgo_permitir == u'A' && usuario_administrador))
    return h_pregunta(St(907), St(907), St(908) + texto_exceso(exceso, maximo) + u". "_s + St(906));
  h_mensaje_key(St(904) + texto_exceso(exceso, maximo) + u'.');
  return false;
}
