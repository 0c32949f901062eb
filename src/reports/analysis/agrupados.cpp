#include "common/Txt.h"
#include "reports/analysis/informes.h"

using namespace informes;

namespace
{
constexpr int VACIO = 369;  // "(Empty)"

// One group of rows in the making.
struct TGrupo {
  QString nombre;
  double numero = 0;
  std::vector<double> sumas;
};

// The groups that have rows, in the order of their names; the last one is that of empty cells.
template <class F>
std::vector<TGrupo> agrupar(const TFilasAnalisis& filas, const QString& columna, bool solo_elegidas, size_t sumas,
                            F anadir)
{
  const auto& grupos = filas.Grupos(columna);
  std::vector<TGrupo> todos(size_t(grupos.nombres.size()) + 1, {{}, 0, std::vector<double>(sumas)});
  for (size_t i = 0; i + 1 < todos.size(); ++i) todos[i].nombre = grupos.nombres.at(qsizetype(i));
  todos.back().nombre = St(VACIO);
  filas.Recorrer(solo_elegidas, [&](size_t fila) {
    const int grupo = grupos.de_fila[fila];
    anadir(fila, grupo < 0 ? todos.back() : todos[size_t(grupo)]);
  });
  std::erase_if(todos, [](const TGrupo& g) { return g.numero == 0; });
  return todos;
}

// The largest first sum leads, equal ones go by their names.
void ordenar(std::vector<TGrupo>& grupos)
{
  std::vector<std::pair<double, QByteArray>> claves;
  std::vector<size_t> orden(grupos.size());
  std::iota(orden.begin(), orden.end(), size_t(0));
  for (const TGrupo& g : grupos) claves.emplace_back(-dos_decimales(g.sumas.front()), clave_comparacion(g.nombre));
  std::sort(orden.begin(), orden.end(), [&](size_t a, size_t b) { return claves[a] < claves[b]; });
  std::vector<TGrupo> ordenados;
  ordenados.reserve(grupos.size());
  for (const size_t i : orden) ordenados.push_back(std::move(grupos[i]));
  grupos = std::move(ordenados);
}

// Shares and cumulative percentages are worked out from the figures as they are shown, so that they add up.
void repartir(TResultadoInforme& r, double total, bool ajustar_ultima)
{
  double acumulado = 0, mostrado = 0;
  for (size_t i = 0; i < r.puntos.size(); ++i) {
    const bool ultima = i + 1 == r.puntos.size();
    double parte = r.puntos[i].valor / total * 100;
    acumulado += parte;
    if (ultima && ajustar_ultima) parte = i == 0 ? 100 : 100 - mostrado >= 0 ? 100 - mostrado : parte;
    if (ultima) acumulado = 100;
    mostrado = dos_decimales(acumulado);
    r.puntos[i].parte = parte;
    r.filas[qsizetype(i)] << texto_cifra(parte) + " %" << texto_cifra(acumulado) + " %";
  }
}

// "80 % of the total comes from 50 % of the customers"
QString concentracion(const std::vector<TResultadoInforme::TPunto>& puntos, const QString& grupo)
{
  double acumulado = 0;
  for (size_t i = 0; i < puntos.size(); ++i) {
    if (acumulado >= 80)
      return QStringLiteral("%1 % of the total comes from %2 % of the %3")
          .arg(std::lround(acumulado))
          .arg(std::lround(double(i) / double(puntos.size()) * 100))
          .arg(minusculas(plural(grupo)));
    acumulado += puntos[i].parte;
  }
  return {};
}

QString por_cada(const QString& grupo)
{
  return St(es_femenino(grupo) ? 359 : 360) + minusculas(plural(grupo));
}

QString explicar_suma(const QString& valor, const QString& grupo)
{
  const bool varios = es_plural(valor), femenino = es_femenino(valor);
  return St(354) +
         St(varios     ? 355
            : femenino ? 356
                       : 357) +
         minusculas(valor) + St(358) + por_cada(grupo) + St(361) + (varios ? QString() : St(femenino ? 362 : 363)) +
         minusculas(valor) +
         St(tenm(St(364), valor) ? 365
            : varios             ? 366
                                 : 367) +
         St(368);
}
}

namespace informes
{
TResultadoInforme Sumar(const TInforme& informe, const TFilasAnalisis& filas, const TOpcionesInforme& opciones)
{
  const QString valor = filas.Titulo(informe.valor), grupo = filas.Titulo(informe.grupo);
  const auto& numeros = filas.Numeros(informe.valor);
  double total = 0;
  auto grupos = agrupar(filas, informe.grupo, opciones.solo_elegidas, 1, [&](size_t fila, TGrupo& g) {
    if (numeros.vacios[fila]) return;
    total += numeros.valores[fila];
    g.sumas[0] += numeros.valores[fila];
    ++g.numero;
  });
  ordenar(grupos);
  if (std::abs(total) < 1e-9) total = 0;  // what is left of amounts that cancel out

  TResultadoInforme r;
  r.columnas = {{"grupo", grupo, 200}, numero(valor, 90), numero(St(348), 90), numero(St(349), 90)};
  for (const TGrupo& g : grupos) {
    r.filas << QStringList{g.nombre, texto_cifra(g.sumas[0])};
    r.puntos.push_back({g.nombre, dos_decimales(g.sumas[0])});
  }
  if (total != 0) repartir(r, total, true);
  const bool negativos = std::any_of(r.puntos.cbegin(), r.puntos.cend(), [](const auto& p) { return p.valor < 0; });
  if (negativos)
    r.aviso = "Some of the sums are negative: they are no parts of a whole.";
  else if (total == 0)
    r.aviso =
        grupos.empty() ? SinValores(filas, valor) : QStringLiteral("The sum is 0: there is nothing to share out.");
  else {
    r.grafico = TResultadoInforme::ANILLO;
    r.concentracion = concentracion(r.puntos, grupo);
  }
  if (!grupos.empty())
    r.totales = QString::number(grupos.size()) + St(350) + valor + St(351) + texto_cifra(total) + "  |  " + valor +
                St(352) + texto_cifra(total / double(grupos.size()));
  r.explicacion = explicar_suma(valor, grupo);
  return r;
}

TResultadoInforme Contar(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                         const TOpcionesInforme& opciones)
{
  const QString grupo = filas.Titulo(informe.grupo);
  double total = 0;
  auto grupos = agrupar(filas, informe.grupo, opciones.solo_elegidas, 1, [&](size_t, TGrupo& g) {
    ++total;
    ++g.numero;
    ++g.sumas[0];
  });
  ordenar(grupos);

  TResultadoInforme r;
  r.columnas = {{"grupo", grupo, 200}, numero(St(375), 90), numero(St(348), 90), numero(St(349), 90)};
  for (const TGrupo& g : grupos) {
    r.filas << QStringList{g.nombre, texto_cifra(g.numero)};
    r.puntos.push_back({g.nombre, g.numero});
  }
  if (total > 0) {
    repartir(r, total, false);
    r.grafico = TResultadoInforme::ANILLO;
    r.concentracion = concentracion(r.puntos, grupo);
  } else
    r.aviso = St(413);
  r.totales = ContarTotales(grupos.size(), elementos, total);
  r.explicacion = St(376) + minusculas(elementos) + St(377) + por_cada(grupo) + St(378);
  return r;
}

TResultadoInforme Promediar(const TInforme& informe, const TFilasAnalisis& filas, const QString& elementos,
                            const TOpcionesInforme& opciones)
{
  const QString valor = filas.Titulo(informe.valor), grupo = filas.Titulo(informe.grupo);
  const auto& numeros = filas.Numeros(informe.valor);
  double total = 0;
  auto grupos = agrupar(filas, informe.grupo, opciones.solo_elegidas, 1, [&](size_t fila, TGrupo& g) {
    if (numeros.vacios[fila]) return;
    ++total;
    ++g.numero;
    g.sumas[0] += numeros.valores[fila];
  });
  for (TGrupo& g : grupos) g.sumas[0] /= g.numero;
  ordenar(grupos);

  TResultadoInforme r;
  r.columnas = {{"grupo", grupo, 150}, numero(St(370) + valor, 120), numero(St(371) + elementos, 120)};
  for (const TGrupo& g : grupos) {
    r.filas << QStringList{g.nombre, texto_cifra(g.sumas[0]), texto_cifra(g.numero)};
    r.puntos.push_back({g.nombre, dos_decimales(g.sumas[0])});
  }
  if (grupos.empty()) r.aviso = SinValores(filas, valor);
  r.totales = ContarTotales(grupos.size(), elementos, total);
  r.explicacion = St(455) + minusculas(valor) + St(358) + por_cada(grupo) + St(374) + minusculas(elementos) + u'.';
  return r;
}

TResultadoInforme SumarPromediar(const TInforme& informe, const TFilasAnalisis& filas, const TAnalisis& analisis,
                                 const TOpcionesInforme& opciones)
{
  const QString grupo = filas.Titulo(informe.grupo);
  std::vector<const TFilasAnalisis::TNumeros*> columnas;
  for (const QString& columna : analisis.sumar + analisis.promediar) columnas.push_back(&filas.Numeros(columna));
  const size_t n = columnas.size();
  double total = 0;
  // Behind the sums, how many values each has: an average is that of the values, as in its own report.
  auto grupos = agrupar(filas, informe.grupo, opciones.solo_elegidas, 2 * n, [&](size_t fila, TGrupo& g) {
    ++total;
    ++g.numero;
    for (size_t i = 0; i < n; ++i) {
      if (columnas[i]->vacios[fila]) continue;
      g.sumas[i] += columnas[i]->valores[fila];
      ++g.sumas[n + i];
    }
  });
  for (TGrupo& g : grupos)
    for (size_t i = size_t(analisis.sumar.size()); i < n; ++i) g.sumas[i] /= std::max(1.0, g.sumas[n + i]);
  ordenar(grupos);

  TResultadoInforme r;
  r.columnas << TColumna("grupo", grupo, 120);
  for (const QString& columna : analisis.sumar) r.columnas << numero(St(379) + filas.Titulo(columna), 100);
  for (const QString& columna : analisis.promediar) r.columnas << numero(St(370) + filas.Titulo(columna), 100);
  r.columnas << numero(St(371) + analisis.nombre, 100);
  for (const TGrupo& g : grupos) {
    QStringList fila{g.nombre};
    for (size_t i = 0; i < n; ++i)
      fila << (g.sumas[n + i] > 0 || i < size_t(analisis.sumar.size()) ? texto_cifra(g.sumas[i]) : QString());
    r.filas << (fila << texto_cifra(g.numero));
  }
  if (grupos.empty()) r.aviso = St(413);
  r.totales = ContarTotales(grupos.size(), analisis.nombre, total);
  r.explicacion = St(380) + por_cada(grupo) + St(374) + minusculas(analisis.nombre) + u'.';
  return r;
}
}
