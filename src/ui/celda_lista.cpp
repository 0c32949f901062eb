#include "ui/celda_lista.h"

#include "ui/estilo.h"
#include "ui/modelo_lista.h"

void TCeldaLista::paint(QPainter* pintor, const QStyleOptionViewItem& opcion, const QModelIndex& indice) const
{
  const TFilaAspecto& aspecto = m_modelo.Aspecto(indice.row());
  if (indice.column() == 0 && (m_modelo.con_marcas || !aspecto.icono.isEmpty()))
    return QStyledItemDelegate::paint(pintor, opcion, indice);

  const bool elegida = opcion.state & QStyle::State_Selected;
  const auto grupo = !(opcion.state & QStyle::State_Enabled)  ? QPalette::Disabled
                     : !(opcion.state & QStyle::State_Active) ? QPalette::Inactive
                                                              : QPalette::Normal;
  if (elegida)
    pintor->fillRect(opcion.rect, opcion.palette.brush(grupo, QPalette::Highlight));
  else if (aspecto.fondo.isValid())
    pintor->fillRect(opcion.rect, aspecto.fondo);

  const QString& texto = m_modelo.Texto(indice.row(), indice.column());
  const int margen = opcion.widget->style()->pixelMetric(QStyle::PM_FocusFrameHMargin, &opcion, opcion.widget) + 1;
  const QRect donde = opcion.rect.adjusted(margen, 0, -margen, 0);
  if (texto.isEmpty() || donde.width() <= 0) return;

  const QFont letra = aspecto.negrita ? estilo::fuente(estilo::letra::destacada) : opcion.font;
  if (opcion.font != m_letra) {
    m_textos.clear();
    m_letra = opcion.font;
  }
  const TTexto cual{texto, donde.width(), aspecto.negrita};
  QStaticText* forma = m_textos.object(cual);
  if (!forma) {
    const QFontMetrics medida(letra);
    forma = new QStaticText(medida.elidedText(QString(texto).replace(u'\n', u' '), opcion.textElideMode, cual.ancho));
    forma->setTextFormat(Qt::PlainText);
    forma->setPerformanceHint(QStaticText::AggressiveCaching);
    forma->prepare(pintor->transform(), letra);
    m_textos.insert(cual, forma);
  }
  const auto color = elegida                   ? opcion.palette.color(grupo, QPalette::HighlightedText)
                     : aspecto.texto.isValid() ? aspecto.texto
                                               : opcion.palette.color(grupo, QPalette::Text);
  const QSizeF ocupa = forma->size();
  const bool derecha = m_modelo.ALaDerecha(indice.column());
  pintor->setPen(color);
  pintor->setFont(letra);
  pintor->drawStaticText(QPointF(derecha ? donde.right() + 1 - ocupa.width() : donde.left(),
                                 donde.top() + (donde.height() - int(ocupa.height())) / 2),
                         *forma);
}
