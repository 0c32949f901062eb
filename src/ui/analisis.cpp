#include "ui/analisis.h"

#include "common/Txt.h"
#include "ui/lista.h"
#include "ui/servicios.h"

namespace
{
const TColumna* buscar(const QList<TColumna>& columnas, const QString& id)
{
  const auto columna = std::find_if(columnas.cbegin(), columnas.cend(), [&](const TColumna& c) { return c.id == id; });
  return columna == columnas.cend() ? nullptr : &*columna;
}

QString titulo_columna(const QList<TColumna>& columnas, const QString& id)
{
  const TColumna* columna = buscar(columnas, id);
  return columna ? columna->titulo : QString();
}

// The string table has a wording for plural, feminine and masculine titles, in this order.
QString segun(const QString& titulo, int primero)
{
  return St(es_plural(titulo) ? primero : es_femenino(titulo) ? primero + 1 : primero + 2);
}
}

TAnalisis TAnalisis::Visible(const QList<TColumna>& columnas) const
{
  TAnalisis v = *this;
  const bool con_precios = precios.isEmpty() || !servicios_ventanas.ve_precios || servicios_ventanas.ve_precios(area);
  const auto falta = [&](const QString& id) { return !buscar(columnas, id) || (!con_precios && precios.contains(id)); };
  for (QStringList* ids : {&v.agrupar, &v.fechas, &v.sumar, &v.promediar, &v.adicionales}) ids->removeIf(falta);
  if (falta(ejemplares)) v.ejemplares.clear();
  v.informes.removeIf([&](const TInforme& i) {
    return (!i.grupo.isEmpty() && !v.agrupar.contains(i.grupo)) ||
           (!i.fecha.isEmpty() && !v.fechas.contains(i.fecha)) || (!i.valor.isEmpty() && falta(i.valor));
  });
  return v;
}

QString TAnalisis::Titulo(const TInforme& informe, const QList<TColumna>& columnas) const
{
  const QString valor = titulo_columna(columnas, informe.valor);
  const QString por = informe.grupo.isEmpty() ? QString() : St(324) + titulo_columna(columnas, informe.grupo);
  const bool de_ejemplares = !ejemplares.isEmpty() && informe.valor == ejemplares;
  switch (informe.tipo) {
    case TInforme::SUMA:
      return St(323) + valor + por;
    case TInforme::NUMERO:
      return St(340) + minusculas(nombre) + por;
    case TInforme::PROMEDIO:
      return de_ejemplares ? St(345) : segun(valor, 331) + valor + por;
    case TInforme::SUMAS_PROMEDIOS:
      return St(339) + titulo_columna(columnas, informe.grupo);
    case TInforme::EVOLUCION_SUMA:
      return segun(valor, 325) + valor;
    case TInforme::EVOLUCION_PROMEDIO:
      return de_ejemplares ? St(1040)
                           : segun(valor, 325) + valor + (sumar.contains(informe.valor) ? St(334) : QString());
    case TInforme::EVOLUCION_NUMERO:
      return St(341) + minusculas(nombre);
    case TInforme::DISTRIBUCION:
      if (de_informe || es_plural(valor)) return St(328) + valor;
      return segun(valor, 328) + plural(valor);
  }
  return {};
}
