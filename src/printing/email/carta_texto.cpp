#include "printing/email/carta_texto.h"

#include "admin/configuracion.h"
#include "estimation/medidas.h"
#include "ui/texto_marcado.h"

using namespace Qt::StringLiterals;

namespace
{
class TEscritor
{
public:
  TEscritor(const TCartaOferta& carta, const topciones_oferta& opciones) : m_carta(carta), o(opciones) {}

  QStringList escribir()
  {
    texto(m_carta.saludo);
    for (const TTrabajoOferta& t : m_carta.trabajos) trabajo(t);
    raya();
    if (m_carta.con_suma) {
      m_lineas << RotuloSuma(m_carta, o);
      datos(SumaOferta(suma(), o, m_carta.iva));
      datos(EnMonedaSecundaria(suma() * (1 + m_carta.iva.fraccion()), o));
      raya();
    }
    texto(m_carta.despedida);
    m_lineas << QString();
    texto(m_carta.pie);
    while (!m_lineas.isEmpty() && m_lineas.last().isEmpty()) m_lineas.removeLast();
    return m_lineas;
  }

private:
  void trabajo(const TTrabajoOferta& t)
  {
    raya();
    m_lineas << o.NOMBRE_PRESUPUESTO + u' ' + t.numero;
    texto(t.descripcion);
    texto(t.ampliada);
    for (const TComponenteOferta& c : t.componentes) {
      if (!c.nombre.isEmpty()) m_lineas << u"- "_s + c.nombre;
      datos(c.datos + c.detalladas + c.importes);
      texto(c.desglose.join(u'\n'));
    }
    datos(t.importes);
    for (const TFilaOferta& fila : t.cantidades) m_lineas << cantidad(fila);
    datos(t.moneda_secundaria);
  }

  // "1.000 Copies: 50,00 € + VAT 10,50 € = 60,50 € (Unit price: 0,0605 €)"
  QString cantidad(const TFilaOferta& fila) const
  {
    const auto dinero = [](const QString& x) { return simbolo_moneda_primaria.isEmpty() ? PonerMoneda(x) : x; };
    QString linea = fila.copias + u' ' + o.TEXTO_EJEMPLARES + u": "_s + dinero(fila.importe);
    if (m_carta.iva.incluir) linea += u" + "_s + o.TEXTO_IVA + u' ' + dinero(fila.iva) + u" = "_s + dinero(fila.total);
    if (o.LISTAR_PRECIO_UNITARIO_ESCALADO && !fila.precio_unitario.isEmpty())
      linea += u" ("_s + o.TEXTO_PRECIO_UNITARIO + u": "_s + dinero(fila.precio_unitario) + u')';
    return linea;
  }

  void datos(const QList<TDatoOferta>& lista)
  {
    for (const TDatoOferta& dato : lista) m_lineas << dato.nombre + u": "_s + dato.valor;
    if (!lista.isEmpty()) m_lineas << QString();
  }
  void texto(const QString& parrafos)
  {
    if (parrafos.trimmed().isEmpty()) return;
    m_lineas << TextoSinMarcas(parrafos).split(u'\n') << QString();
  }
  void raya()
  {
    if (!m_lineas.isEmpty() && !m_lineas.last().isEmpty()) m_lineas << QString();
    m_lineas << QString(40, u'-');
  }
  double suma() const
  {
    double neto = 0;
    for (const TTrabajoOferta& t : m_carta.trabajos) neto += t.neto;
    return neto;
  }

  const TCartaOferta& m_carta;
  const topciones_oferta& o;
  QStringList m_lineas;
};
}

QStringList CartaEnTexto(const TCartaOferta& carta, const topciones_oferta& opciones)
{
  return TEscritor(carta, opciones).escribir();
}
