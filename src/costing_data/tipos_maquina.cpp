#include "costing_data/tipos_maquina.h"

#include "common/Txt.h"

using T = TTipoPrensa;

// H hours, G strokes, P passes, S surface, C copies.
const QList<TTipoPrensa>& tipos_prensa()
{
  static const QList<TTipoPrensa> tipos{
      {"OFFSET-PLI", "Offset sheetfed (and gravure and other techniques)", 10812, 10814, 10791, 10817, 10817, "HGPS",
       10823, T::PLANCHAS},
      {"OFFSET-CON", "Offset continuous (and flexography, gravure and other techniques)", 10787, 10814, 10788, 10825,
       10824, "HGPS", 10823, T::PLANCHAS | T::CONTINUA | T::SIN_PROPONER},
      {"DIGITAL-PF", "Digital printing", 10812, 10814, 10791, 10817, 10817, "HGPS", 10826, T::DIGITAL},
      {"DIGITAL-GF", "Large format digital printing (plotters)", 10827, 10829, 10832, 10835, 10834, "S", 10826,
       T::DIGITAL | T::PLOTTER | T::SIN_PROPONER},
      {"REPROGRAFIA", "Reprographics in B / W and color", 10836, 10814, 10837, 10839, 10839, "C", 10826,
       T::DIGITAL | T::SIN_PROPONER},
      {"SERIGRAFIA", "Silkscreen, pad printing, transfer. Marking in general", 10841, 10814, 10842, 10817, 10817,
       "HGPS", 10826, T::PLANCHAS},
  };
  return tipos;
}

const TTipoPrensa& tipo_prensa(const QString& codigo)
{
  for (const TTipoPrensa& tipo : tipos_prensa())
    if (misma_clave(codigo, QLatin1String(tipo.codigo))) return tipo;
  return tipos_prensa().first();
}

static const QList<TBaseCosteMaquina>& bases()
{
  using C = TClaseEscalado;
  static const QList<TBaseCosteMaquina> lista{
      {'H', "HORAS", 10818, 0, C::HORAS},         {'G', "GOLPES", 10819, 10844, C::GOLPES},
      {'P', "PASADAS", 10820, 10845, C::PASADAS}, {'S', "METROS2", 10822, 10846, C::METROS2},
      {'S', "PIES2", 10821, 10847, C::PIES2},     {'C', "COPIAS", 10840, 10845, C::COPIAS},
  };
  return lista;
}

const TBaseCosteMaquina* base_coste(const QString& codigo)
{
  for (const TBaseCosteMaquina& base : bases())
    if (misma_clave(codigo, QLatin1String(base.codigo))) return &base;
  return nullptr;
}

QString rotulo_base_coste(const TBaseCosteMaquina& base, const TTipoPrensa& tipo)
{
  const bool por_clic = base.letra == 'P' && tipo.es(T::DIGITAL);
  return St(base.rotulo) + (por_clic ? " (" + St(1097) + ")" : QString());
}

QList<TBaseCosteMaquina> bases_coste(const TTipoPrensa& tipo)
{
  QList<TBaseCosteMaquina> ofrecidas;
  for (const TBaseCosteMaquina& base : bases()) {
    const bool otra_medida = base.letra == 'S' && (base.escalado == TClaseEscalado::PIES2) != medidas_pulgadas;
    if (QString::fromLatin1(tipo.costes).contains(QLatin1Char(base.letra)) && !otra_medida) ofrecidas << base;
  }
  return ofrecidas;
}
