#include "ui/texto_marcado.h"

#include <QRegularExpression>
#include <QTextLayout>

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
const QRegularExpression& marca()
{
  static const QRegularExpression marca(u"<(/?)([BI])>"_s, QRegularExpression::CaseInsensitiveOption);
  return marca;
}

// One line as it was written: its bare text and the style of each stretch of it.
class TLineaEscrita
{
public:
  // The style at its end is that of the next line.
  TLineaEscrita(const QString& linea, TLetra& letra, bool con_marcas)
  {
    qsizetype desde = 0;
    for (auto m = marca().globalMatch(con_marcas ? linea : QString()); m.hasNext();) {
      const auto hallada = m.next();
      anadir(linea.mid(desde, hallada.capturedStart() - desde), letra);
      desde = hallada.capturedEnd();
      (hallada.captured(2).toUpper() == u"B"_s ? letra.negrita : letra.italica) = hallada.captured(1).isEmpty();
    }
    anadir(linea.mid(desde), letra);
    medir();
  }

  void partir(double ancho, QList<TLineaTexto>& lineas) const
  {
    qsizetype desde = 0;
    do {
      const qsizetype hasta = corte(desde, ancho);
      lineas << trozo(desde, hasta);
      desde = hasta;
    } while (desde < m_texto.size());
  }

private:
  void anadir(const QString& texto, const TLetra& letra)
  {
    if (texto.isEmpty()) return;
    m_estilos.append({m_texto.size(), letra});
    m_texto += texto;
  }

  // What is measured is what will be drawn: with its own styles, as one line.
  void medir()
  {
    if (m_texto.isEmpty()) return;
    QList<QTextLayout::FormatRange> formatos;
    for (qsizetype i = 0; i < m_estilos.size(); ++i) {
      QTextCharFormat formato;
      formato.setFont(FuenteImpresa(m_estilos[i].second));
      const qsizetype fin = i + 1 < m_estilos.size() ? m_estilos[i + 1].first : m_texto.size();
      formatos.append({int(m_estilos[i].first), int(fin - m_estilos[i].first), formato});
    }
    m_medida = std::make_unique<QTextLayout>(m_texto, FuenteImpresa(m_estilos.first().second));
    m_medida->setFormats(formatos);
    m_medida->beginLayout();
    m_linea = m_medida->createLine();
    m_linea.setLineWidth(1e7);
    m_medida->endLayout();
  }

  double x(qsizetype caracter) const { return m_linea.cursorToX(int(caracter)) / unidades_por_mm; }

  bool se_puede_partir_ante(qsizetype i) const
  {
    const QChar antes = m_texto[i - 1], despues = m_texto[i];
    if (!es_caracter_separador(antes) || es_caracter_separador(despues)) return false;
    if (antes == u' ') return true;
    const bool en_numero = despues.isDigit() && (i < 2 || m_texto[i - 2].isDigit() || antes == u'-');
    const bool en_unidad = antes == u'/' && (i < 3 || es_caracter_separador(m_texto[i - 3]));  // g/m2
    return !en_numero && !en_unidad;
  }

  // Where the next line begins.
  qsizetype corte(qsizetype desde, double ancho) const
  {
    const qsizetype fin = m_texto.size();
    if (fin == 0 || x(fin) - x(desde) <= ancho) return fin;
    qsizetype corte = 0, i = desde + 1;
    for (; i < fin; ++i) {
      if (se_puede_partir_ante(i)) corte = i;
      if (m_texto[i] != u' ' && x(i + 1) - x(desde) > ancho) break;
    }
    return i == fin ? fin : corte ? corte : i;
  }

  TLineaTexto trozo(qsizetype desde, qsizetype hasta) const
  {
    while (hasta > desde && m_texto[hasta - 1] == u' ' && hasta < m_texto.size()) --hasta;
    TLineaTexto linea;
    for (qsizetype i = 0; i < m_estilos.size(); ++i) {
      const qsizetype a = qMax(desde, m_estilos[i].first);
      const qsizetype b = qMin(hasta, i + 1 < m_estilos.size() ? m_estilos[i + 1].first : m_texto.size());
      if (a < b) linea.tramos.append({m_texto.mid(a, b - a), m_estilos[i].second, x(a) - x(desde)});
    }
    if (hasta > desde) linea.ancho = x(hasta) - x(desde);
    return linea;
  }

  QString m_texto;
  QList<std::pair<qsizetype, TLetra>> m_estilos;  // where each begins
  std::unique_ptr<QTextLayout> m_medida;
  QTextLine m_linea;
};
}

QString TextoSinMarcas(const QString& texto)
{
  // A mark may appear where others are taken away.
  QString limpio = texto, antes;
  do {
    antes = limpio;
    limpio.remove(marca());
  } while (limpio != antes);
  return limpio;
}

QList<TLineaTexto> PartirEnLineas(const QString& texto, const TLetra& letra, double ancho, bool con_marcas)
{
  QList<TLineaTexto> lineas;
  TLetra actual = letra;
  for (QString linea : texto.split(u'\n')) {
    linea.remove(u'\r').replace(u'\t', u"    "_s);
    if (con_marcas) linea = linea.trimmed();
    TLineaEscrita(linea, actual, con_marcas).partir(ancho, lineas);
  }
  return lineas;
}
