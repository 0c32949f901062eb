#include "printing/bloque_marco.h"

TBloqueMarco::TBloqueMarco(const QPointF& esquina, double ancho, double interlineado, TAlineacion lado)
    : m_esquina(esquina), m_ancho(ancho), m_lado(lado)
{
  m_lineas.interlineado = interlineado;
}

void TBloqueMarco::Poner(const QString& texto, const TLetra& letra)
{
  if (texto.trimmed().isEmpty()) return;
  m_lineas.Texto(texto, letra, m_lado);
  m_ocupado = qMin(m_ancho, qMax(m_ocupado, AnchoTexto(texto, letra)));
}

QRectF TBloqueMarco::Lugar() const
{
  const double sobra = m_ancho - m_ocupado;
  const double x = m_lado == TAlineacion::IZQUIERDA ? 0 : m_lado == TAlineacion::CENTRO ? sobra / 2 : sobra;
  return {m_esquina + QPointF(x, 0), QSizeF(m_ocupado, m_lineas.Alto(m_ancho))};
}
