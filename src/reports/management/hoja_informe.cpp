/*
 * Lays out the lines of a plain text page for a text control and for the printer. es_raya and
 * es_destacada judge a line from its own text and its neighbours, and both PonerHojaInforme and
 * DocumentoInforme follow their verdict, so that a page has the same rules and bold lines on
 * screen and on paper.
 */
#include "reports/management/hoja_informe.h"

#include "tables/relacion.h"
#include "ui/estilo.h"
#include "ui/impresora.h"

namespace
{
constexpr int columnas = 80;

bool es_raya(const QString& linea, QChar signo)
{
  const QString texto = linea.trimmed();
  // More than 20 signs and nothing else between the outer blanks: a short "-----" in a cell stays
  // text.
  return texto.size() > 20 && texto.count(signo) == texto.size();
}
bool es_raya(const QString& linea)
{
  return es_raya(linea, u'-') || es_raya(linea, u'=');
}

// The page's head, those of its tables and their totals: what a reader looks for.
bool es_destacada(const QStringList& lineas, qsizetype i)
{
  if (lineas[i].trimmed().isEmpty() || es_raya(lineas[i])) return false;
  // With only blank lines above it, this is the first line with text, the page's title.
  if (std::all_of(lineas.begin(), lineas.begin() + i, [](const QString& l) { return l.trimmed().isEmpty(); }))
    return true;
  // value() gives an empty string outside the list, so i - 3 and i + 1 need no check of their own.
  const auto raya = [&](qsizetype linea, QChar signo) { return es_raya(lineas.value(linea), signo); };
  if (raya(i - 1, u'-')) return raya(i + 1, u'=') || raya(i + 1, u'-');
  // Below a double rule stands a total, unless the rule is the one under the table's head.
  return raya(i - 1, u'=') && raya(i + 1, u'-') && !raya(i - 3, u'-');
}

QFont letra_pantalla()
{
  QFont letra(FamiliaInstalada("Courier New"));
  letra.setStyleHint(QFont::Monospace);
  letra.setPointSizeF(estilo::fuente(estilo::letra::normal).pointSizeF() + 1);
  return letra;
}
}

int AnchoHojaInforme()
{
  // Two characters more than the 80 columns, plus the document margin that PonerHojaInforme sets
  // on both sides; the two uses of paso(6) must stay equal.
  return QFontMetrics(letra_pantalla()).horizontalAdvance(QString(columnas + 2, u'x')) + 2 * estilo::paso(6);
}

void PonerHojaInforme(QTextEdit& hoja, const QStringList& lineas)
{
  hoja.clear();
  hoja.document()->setDocumentMargin(estilo::paso(6));
  QTextCursor cursor(hoja.document());
  for (qsizetype i = 0; i < lineas.size(); ++i) {
    QTextBlockFormat bloque;
    QTextCharFormat letra;
    letra.setFont(letra_pantalla());
    letra.setFontWeight(es_destacada(lineas, i) ? QFont::Bold : QFont::Normal);
    const bool raya = es_raya(lineas[i]);
    if (raya) {
      bloque.setProperty(QTextFormat::BlockTrailingHorizontalRulerWidth,
                         QTextLength(QTextLength::PercentageLength, 100));
      letra.setFontPointSize(3);
    }
    // A cleared document still holds one empty block. The first line takes it over, as inserting
    // another would leave a blank line on top.
    if (i == 0) {
      cursor.setBlockFormat(bloque);
      cursor.setBlockCharFormat(letra);
    } else {
      cursor.insertBlock(bloque, letra);
    }
    if (!raya) cursor.insertText(lineas[i], letra);
  }
  hoja.moveCursor(QTextCursor::Start);
}

TDocumento DocumentoInforme(const QList<QStringList>& paginas, const QString& titulo)
{
  constexpr int renglones = 60;
  TDocumento documento;
  documento.titulo = titulo;
  documento.hoja = HojaImpresora(false);
  documento.cuerpo = QRectF({}, documento.hoja).adjusted(15, 12, -15, -12);
  documento.flujo.interlineado = 1;
  TLetra letra{QStringLiteral("Courier New"), 10};
  qsizetype altura = qMax(renglones, lineas_por_pagina_listados);
  for (const QStringList& pagina : paginas) altura = qMax(altura, pagina.size());
  // One size serves all pages: the type shrinks until 80 columns and the longest page fit, and it
  // does not grow beyond 10 points. If the longest page needs 1.25 times the height, the factor is
  // 0.8 and the size 8.
  letra.puntos *= qMin(1.0, qMin(documento.cuerpo.width() / AnchoTexto(QString(columnas, u'x'), letra),
                                 documento.cuerpo.height() / (AltoLetra(letra) * double(altura))));
  const double alto = AltoLetra(letra);
  for (const QStringList& lineas : paginas) {
    if (&lineas != &paginas.first()) documento.flujo.PaginaNueva();
    for (qsizetype i = 0; i < lineas.size(); ++i) {
      const QString linea = lineas[i];
      const bool destacada = es_destacada(lineas, i), doble = es_raya(linea, u'=');
      // Captured by value, so that the drawing does not depend on the loop's variables.
      documento.flujo.Dibujo(alto, [=](TLienzo& lienzo, const QRectF& lugar) {
        if (!es_raya(linea)) return lienzo.Texto(lugar.topLeft(), linea, letra.Negrita(destacada));
        const double ancho = AnchoTexto(QString(1, u'x'), letra), y = lugar.center().y();
        // The blanks before the signs stay free: 5 blanks and 70 signs give a stroke from column 5
        // to column 75.
        const qsizetype margen = linea.size() - linea.trimmed().size();
        lienzo.Raya({lugar.left() + double(margen) * ancho, y}, {lugar.left() + double(linea.size()) * ancho, y},
                    doble ? 0.3 : 0.1);
      });
    }
  }
  return documento;
}
