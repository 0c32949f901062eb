#include "production/datos_reales.h"

#include "common/Txt.h"

double TOperacionReal::Desviacion() const
{
  return Cuenta() ? *importe - textoan(linea.importe) : 0;
}

bool TOperacionReal::Cuenta() const
{
  return importe && (retirada || textoan(linea.importe) != 0);
}

namespace
{
double unidades_previstas(const TLineaOperacion& linea)
{
  const QString escritas = linea.unidades.trimmed();
  return textoan(escritas.isEmpty() || escritas == "-" ? linea.cantidad_defecto : escritas);
}

// Presses are reported by printed sheets, web presses by metres; their cards may count passes, m2 or copies.
double unidades_tarjeta(const TComponente& componente, const tdatos_operacion& t, const TLineaOperacion& linea,
                        double reportadas)
{
  const tdatos_impresion& d = componente.datos;
  if (!t.es_maquina()) {
    const bool cuenta_m2 = t.es('M') || t.es('7');
    return d.gran_formato && cuenta_m2 ? reportadas * d.pliego_alto * d.pliego_ancho / 10000 : reportadas;
  }
  const double hojas = t.continua() && d.pliego_alto > 0 ? reportadas * 100 / d.pliego_alto : reportadas;
  const double hojas_previstas = textoan(r_lvp_por_nombre(componente.principal, rot, "Cant. Impr."));
  double previstas = unidades_previstas(linea);
  if (previstas <= 0) previstas = d.cantidad_impresion;
  return hojas_previstas > 0 && previstas > 0 ? hojas * previstas / hojas_previstas : hojas;
}

// The engine's formula with the units that came out: the make-ready is what the expected amount holds besides them.
std::optional<double> coste_por_unidades(const TLineaOperacion& linea, const tdatos_operacion& t, double unidades)
{
  if (unidades == 0) return {};
  const double coste = textoan(linea.produccion), previsto = textoan(linea.importe);
  const auto tirada = [&](double n) { return n > 0 ? std::max(n * coste, t.coste_minimo) : 0; };
  const double preparacion = previsto > 0 ? std::max(0.0, previsto - tirada(unidades_previstas(linea))) : 0;
  return tirada(unidades) + preparacion;
}

std::optional<double> coste_por_horas(const tdatos_operacion& t, const TDatosAcumulados& p)
{
  const double preparacion = p.preparacion + p.limpieza;
  if (p.produccion + preparacion == 0) return {};
  return t.coste_hora_prod * p.produccion + t.coste_hora_prep * preparacion;
}

// An operation may stand in a component twice, and a report does not tell for which line it was: each takes the share
// of what it was expected to cost.
void repartir(TDatosAcumulados& p, const TLineaOperacion& linea, const std::vector<TLineaOperacion>& lineas)
{
  double suma = 0;
  int cuantas = 0;
  for (const TLineaOperacion& otra : lineas)
    if (otra.SeHace() && misma_clave(otra.operacion, linea.operacion)) {
      suma += textoan(otra.importe);
      ++cuantas;
    }
  if (cuantas < 2) return;
  const double cuota = suma != 0 ? textoan(linea.importe) / suma : 1.0 / cuantas;
  for (double* x : {&p.preparacion, &p.produccion, &p.limpieza, &p.mantenimiento, &p.incidencias, &p.conformes,
                    &p.no_conformes, &p.planchas, &p.tinta})
    *x *= cuota;
}

TOperacionReal leer_operacion(const TComponentesConjunto& trabajo, const TLineaOperacion& linea,
                              const std::vector<TLineaOperacion>& lineas, const TPartesProduccion& partes,
                              bool& impresion)
{
  const TComponente& componente = trabajo.componente[size_t(linea.componente - 1)];
  tdatos_operacion t = a_leer_datos_operacion(linea.operacion, linea.descripcion);
  if (!t.encontrada) {  // deleted: an hour costs what it was expected to
    t = TarjetaDeLinea(rot2, componente.paralelo, linea.operacion);
    const double horas = textoan_sufijos(linea.produccion) + textoan_sufijos(linea.preparacion);
    if (horas > 0) t.coste_hora_prod = t.coste_hora_prep = textoan(linea.importe) / horas;
  }
  impresion = t.es_maquina();
  TOperacionReal o{linea, {}, 0, 0, {}};
  o.partes =
      LeerDatosAcumuladosOperacion(partes, linea.operacion, linea.componente > 1 ? componente.nombre : QString());
  if (!o.partes.hay) return o;
  repartir(o.partes, linea, lineas);
  o.unidades = o.partes.conformes + o.partes.no_conformes;
  if (o.unidades != 0) o.merma = 100 * o.partes.no_conformes / o.unidades;
  const auto importe = t.por_unidades()
                           ? coste_por_unidades(linea, t, unidades_tarjeta(componente, t, linea, o.unidades))
                           : coste_por_horas(t, o.partes);
  if (importe) o.importe = textoan(realat_total(*importe));
  return o;
}

// What was worked on before the job got another press, or lost an operation or a component: nothing was expected of it,
// but its hours were paid.
std::vector<TOperacionReal> leer_retiradas(const TComponentesConjunto& trabajo, const TDatosReales& datos,
                                           TPartesProduccion partes)
{
  const auto quitar = [&](const QString& operacion, const QString& componente) {
    std::erase_if(partes, [&](const tparte_produccion& p) {
      return misma_clave(p.operacion, operacion) && misma_clave(p.componente, componente);
    });
  };
  for (const TOperacionReal& o : datos.operaciones)
    quitar(o.linea.operacion,
           o.linea.componente > 1 ? trabajo.componente[size_t(o.linea.componente - 1)].nombre : QString());
  std::vector<TOperacionReal> retiradas;
  while (!partes.empty()) {
    const QString operacion = partes.front().operacion, componente = partes.front().componente;
    TOperacionReal& o = retiradas.emplace_back();
    o.retirada = true;
    o.linea.operacion = OperacionConComponente(operacion, componente);
    o.partes = LeerDatosAcumuladosOperacion(partes, operacion, componente);
    const tdatos_operacion t = a_leer_datos_operacion(operacion);
    const auto importe = t.encontrada && !t.por_unidades() ? coste_por_horas(t, o.partes) : std::nullopt;
    if (importe) o.importe = textoan(realat_total(*importe));
    quitar(operacion, componente);
  }
  return retiradas;
}

// What is lost at one operation after another. The components of a set are lost side by side: the first stands for
// all, with the average of their presses.
double merma_total(const TDatosReales& datos, const std::vector<double>& prensas, bool conjunto)
{
  double quedan = 1;
  int componente = 0;
  for (const TOperacionReal& o : datos.operaciones) {
    if (!componente) componente = o.linea.componente;
    if (!conjunto || o.linea.componente == componente) quedan *= 1 - o.merma / 100;
  }
  if (conjunto && quedan < 1 && !prensas.empty() && prensas.front() != 100) {
    const double media = std::accumulate(prensas.begin(), prensas.end(), 0.0) / double(prensas.size());
    quedan *= (1 - media / 100) / (1 - prensas.front() / 100);
  }
  return (1 - quedan) * 100;
}
}

TDatosReales CalcularDatosReales(const TComponentesConjunto& trabajo, const TPartesProduccion& partes)
{
  TDatosReales datos;
  std::vector<double> prensas;
  const int cuantos = int(trabajo.componente.size());
  const auto anadir = [&](const TOperacionReal& o) {
    datos.operaciones.push_back(o);
    datos.hay = datos.hay || o.partes.hay;
    datos.incidencia_abierta = datos.incidencia_abierta || o.partes.incidencia_abierta;
    datos.desviacion += o.Desviacion();
  };
  for (int n = 1; n <= cuantos; ++n) {
    const auto lineas = LeerLineasOperacion(trabajo.componente[size_t(n - 1)].paralelo, rot2, n);
    for (const TLineaOperacion& linea : lineas) {
      if (!linea.SeHace()) continue;
      bool impresion = false;
      anadir(leer_operacion(trabajo, linea, lineas, partes, impresion));
      if (impresion) prensas.push_back(datos.operaciones.back().merma);
    }
  }
  for (const TOperacionReal& o : leer_retiradas(trabajo, datos, partes)) anadir(o);
  datos.merma = merma_total(datos, prensas, cuantos > 1);
  return datos;
}

TDesviacion CalcularDesviacion(const TDatosReales& datos, double coste, double previsto, double copias,
                               double copias_previstas)
{
  TDesviacion d;
  if (copias_previstas > 0) d.ejemplares = (copias - copias_previstas) / copias_previstas * 100;
  d.hay = std::ranges::any_of(datos.operaciones, &TOperacionReal::Cuenta);
  if (!d.hay) return d;
  d.con_porcentaje = previsto > 0;
  d.real = d.con_porcentaje ? coste + datos.desviacion - previsto : datos.desviacion;
  if (d.con_porcentaje) d.porcentaje = d.real / previsto * 100;
  d.efectiva = d.porcentaje - d.ejemplares;
  return d;
}

TFrentePresupuesto::TFrentePresupuesto(double presupuesto_, double coste)
    : presupuesto(presupuesto_),
      desviacion(coste - presupuesto_),
      hay(presupuesto_ != 0 && textoan(realat_total(coste - presupuesto_)) != 0)
{
}

TResumenDesviacion::TResumenDesviacion(const TDatosReales& datos, const TDesviacion& desviacion,
                                       const TFrentePresupuesto& frente)
{
  if (datos.merma > 0) merma = realat(0, 2, datos.merma);
  if (desviacion.ejemplares != 0) ejemplares = realat(0, 2, desviacion.ejemplares);
  const bool real = desviacion.hay && desviacion.con_porcentaje;
  if (real)
    efectiva = realat(0, 2, desviacion.efectiva);
  else if (frente.hay)
    efectiva = realat(0, 2, frente.Porcentaje() - desviacion.ejemplares);
  if (const double x = real ? desviacion.real : frente.hay ? frente.desviacion : 0; x != 0) importe = realat_total(x);
}

void TResumenDesviacion::Escribir(tvalor& ot) const
{
  r_evp_por_nombre(ot, rot, "% Merma Global", merma);
  r_evp_por_nombre(ot, rot, "% Desviacion Ejemplares", ejemplares);
  r_evp_por_nombre(ot, rot, "% Desviacion Efectiva", efectiva);
  r_evp_por_nombre(ot, rot, "Importe Desviacion Efectiva", importe);
}

static double suma(const TComponentesConjunto& trabajo, const char* parte)
{
  double total = 0;
  for (const TComponente& c : trabajo.componente)
    total += textoan(r_lvp_por_nombre(c.principal, rot, QString::fromUtf8(parte)));
  return total;
}

TFrentePresupuesto FrentePresupuesto(const TComponentesConjunto& trabajo)
{
  const bool sin_presupuesto = r_lvp_por_nombre(trabajo.componente.front().principal, rot, "Pres.").isEmpty();
  return {sin_presupuesto ? 0 : suma(trabajo, "Total Presupuesto"), suma(trabajo, "TOTAL")};
}

TDesviacionesOT CalcularDesviaciones(const TComponentesConjunto& trabajo, const TPartesProduccion& partes)
{
  const tvalor& primera = trabajo.componente.front().principal;
  const auto texto = [&](const char* parte) { return r_lvp_por_nombre(primera, rot, QString::fromUtf8(parte)); };
  const TDatosReales datos = CalcularDatosReales(trabajo, partes);
  const TDesviacion desviacion =
      CalcularDesviacion(datos, suma(trabajo, "TOTAL"), textoan(texto("Coste Total Previsto")),
                         textoan(CopiasDe(texto("Cant. Acabado"))), textoan(texto("Ejemplares Previstos")));
  return {datos, desviacion, {datos, desviacion, FrentePresupuesto(trabajo)}};
}
