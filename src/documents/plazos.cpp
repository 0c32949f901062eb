#include "documents/plazos.h"

#include <QRegularExpression>

#include "common/Txt.h"
#include "documents/importes.h"
#include "tables/relacion.h"

namespace
{
QStringList palabras(const QString& texto)
{
  static const QRegularExpression entre_cifras(QStringLiteral("(?<=\\d)[/,](?=\\d)"));
  return texto.trimmed().replace(entre_cifras, QStringLiteral(" ")).split(u' ');
}

// Two blanks in a row end the list.
std::vector<int> numeros(const QString& texto)
{
  std::vector<int> lista;
  for (const QString& palabra : palabras(texto)) {
    if (palabra.isEmpty()) break;
    if (const int n = textoae(palabra); n >= 1) lista.push_back(std::min(n, maximo_dias_plazo));
  }
  return lista;
}

// A day and a month that need not go together yet: the 31st of February.
struct TDia {
  int dia, mes, ano;

  explicit TDia(const QDate& d) : dia(d.day()), mes(d.month()), ano(d.year()) {}
  void mas_meses(int n)
  {
    mes += n;
    while (mes > 12) {
      mes -= 12;
      ++ano;
    }
  }
  QDate fecha() const { return {ano, mes, std::min(dia, QDate(ano, mes, 1).daysInMonth())}; }
};

// The first day on which the customer pays, from where whole months are counted.
TDia dia_base(const QDate& emision, int primero, int segundo, int plazo)
{
  TDia base(emision);
  if (primero == 0) return base;
  const int resto = plazo % 30, desde = resto == 15 ? base.dia + 15 : resto == 0 ? base.dia : (base.dia + resto) % 30;
  if (primero < desde && segundo >= desde) primero = segundo;
  if ((resto == 15 ? desde : base.dia) > primero) base.mas_meses(1);
  base.dia = primero;
  return base;
}

// Whether the term is simply counted from the issue: where the customer has no pay days, and where it is one, from the
// 10th on. An earlier one is paid in the next month.
bool cuenta_desde_emision(const QDate& emision, const TDia& base, bool con_dias)
{
  return base.dia == emision.day() && base.fecha() == emision && (!con_dias || base.dia >= 10);
}

QDate vencimiento(const QDate& emision, const TDia& base, int plazo, bool con_dias)
{
  TDia dia = base;
  if (plazo % 30 == 0) {
    dia.mas_meses(plazo / 30);
  } else if (plazo % 30 == 15) {
    dia.mas_meses(plazo / 30);
    if (dia.dia + 15 > dias_mes[size_t(dia.mes)]) {
      dia.mas_meses(1);
      dia.dia = std::max(1, dia.dia - 15);
    } else
      dia.dia += 15;
  } else {
    if (cuenta_desde_emision(emision, base, con_dias)) return emision.addDays(plazo);
    while (emision.daysTo(dia.fecha()) < plazo) dia.mas_meses(1);
  }
  return dia.fecha();
}

bool es_dia_pago(const QDate& fecha, const std::vector<int>& dias)
{
  return std::any_of(dias.begin(), dias.end(), [&](int d) { return std::min(d, fecha.daysInMonth()) == fecha.day(); });
}

// The first pay day from a date on.
QDate siguiente_dia_pago(QDate fecha, const std::vector<int>& dias)
{
  while (!es_dia_pago(fecha, dias)) fecha = fecha.addDays(1);
  return fecha;
}
}

bool SeLeenDias(const QString& texto, int maximo)
{
  static const QRegularExpression cifra(QStringLiteral("\\d")), entero(QStringLiteral("^\\d{1,6},?$"));
  const QStringList lista = palabras(texto.simplified());
  return texto.trimmed().isEmpty() || (texto.contains(cifra) && std::ranges::all_of(lista, [&](const QString& palabra) {
                                         return !palabra.contains(cifra) ||
                                                (entero.match(palabra).hasMatch() && textoae(palabra) <= maximo);
                                       }));
}

std::optional<std::vector<TPlazoPago>> CalcularPlazos(const TTerminosPago& t)
{
  const std::vector<int> plazos = numeros(t.vencimiento);
  if (plazos.size() > maximo_plazos) {
    d_track("[Nº Plazos]");
    return {};
  }
  std::vector<int> dias = numeros(t.dias_pago.simplified());
  std::erase_if(dias, [](int d) { return d > 31; });
  if (dias.size() > 2) dias.resize(2);
  std::sort(dias.begin(), dias.end());
  const TDia base = dia_base(t.emision, dias.empty() ? 0 : dias[0], dias.size() > 1 ? dias[1] : 0,
                             plazos.empty() ? 0 : plazos.front());
  std::vector<TPlazoPago> lista;
  for (const int plazo : plazos) {
    QDate fecha = vencimiento(t.emision, base, plazo, !dias.empty());
    // Half months from a pay day may miss every pay day.
    if (!dias.empty() && plazo % 30 == 15 && !es_dia_pago(fecha, dias))
      fecha = siguiente_dia_pago(t.emision.addDays(plazo), dias);
    lista.push_back({fecha, 0});
  }
  if (lista.empty()) lista.push_back({t.emision, 0});
  const double neto = t.total - t.anticipo, cada = RedondearImporte(neto / double(lista.size()));
  for (TPlazoPago& plazo : lista) plazo.importe = cada;
  lista.back().importe = RedondearImporte(neto - cada * double(lista.size() - 1));
  return lista;
}

std::optional<std::vector<TPlazoPago>> CalcularPlazos(const QString& forma_pago, const TTerminosPago& terminos)
{
  const TRegistro forma(rfp, "Código", forma_pago);
  if (forma && mayusculas(forma.texto("Atributos")).contains(u'G')) return std::vector<TPlazoPago>{};
  return CalcularPlazos(terminos);
}
