#include "printing/textos_trabajo.h"

#include <QRegularExpression>

#include "common/Txt.h"
#include "estimation/pru.h"
#include "printing/contenido_oferta.h"

using namespace Qt::StringLiterals;

QString ConvertirTextoObservacionesTrabajo(const QString& observaciones, const topciones_oferta& o)
{
  static const QRegularExpression juegos(u"^(\\d+) Juegos de (\\d+) Hojas$"_s), hojas(u"^(\\d+) Hojas$"_s),
      paginas(u"^(\\d+) Págs\\.$"_s);
  const QString texto = observaciones.trimmed();
  if (const auto m = juegos.match(texto); m.hasMatch()) {
    const QString de = o.TEXTO_JUEGOS_DE + u' ' + m.captured(2) + u' ' + o.TEXTO_HOJAS;
    return m.captured(1) == u"1"_s ? de : m.captured(1) + u' ' + de;
  }
  if (const auto m = hojas.match(texto); m.hasMatch()) return m.captured(1) + u' ' + o.TEXTO_HOJAS;
  if (const auto m = paginas.match(texto); m.hasMatch()) return m.captured(1) + u' ' + o.TEXTO_PAGINAS;
  return observaciones;
}

QString a_descripcion_componente_conjunto(trelacion r, const tvalor& componente, const topciones_oferta& opciones)
{
  QString texto = coger_funcion(r_lvp_por_nombre(componente, r, u"Trabajo"_s), u'[', u']');
  const QString observaciones = r_lvp_por_nombre(componente, r, u"Obs."_s);
  if (!observaciones.isEmpty() && TipoTrabajo(r, componente) != u'T')
    texto += u' ' + ConvertirTextoObservacionesTrabajo(observaciones, opciones);
  return texto.trimmed();
}

QString LeerDescripcionExtendidaTrabajo(const QString& version, trelacion r, trelacion paralela, const tvalor& trabajo)
{
  topciones_oferta opciones;
  LeerOpcionesOferta(version.isEmpty() ? VersionImpresoPorDefecto(impreso::OFERTA) : version, opciones);
  return DescripcionExtendida(opciones, r, paralela, trabajo);
}

QString DescripcionExtendida(const topciones_oferta& opciones, trelacion r, trelacion paralela, const tvalor& trabajo)
{
  QString texto;
  const auto anadir = [&](const tvalor& v) {
    for (const TDatoOferta& dato : DatosTrabajo(r, paralela, v, opciones))
      texto += dato.nombre + u": "_s + dato.valor + u". "_s;
  };
  const QString conjunto = r_lvp_por_nombre(trabajo, r, u"Conjunto nº"_s);
  if (conjunto.isEmpty()) anadir(trabajo);
  for (const TRegistro& componente : TRegistro::todos(r, u"Conjunto nº"_s, conjunto)) {
    const QString nombre = a_descripcion_componente_conjunto(r, componente.valor, opciones);
    if (!nombre.isEmpty()) texto += nombre + u". "_s;
    anadir(componente.valor);
  }
  return texto;
}

QChar TipoTrabajo(trelacion r, const tvalor& trabajo)
{
  const QString letras = r_lvp_por_nombre(trabajo, r, u"Caracteristicas"_s);
  return letras.size() > 1 ? letras[1].toUpper() : QChar(u'G');
}
