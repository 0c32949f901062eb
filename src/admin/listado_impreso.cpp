#include "admin/listado_impreso.h"

#include "common/Txt.h"

namespace
{

// Lays a list out on pages. The same pass, without a painter, counts them first.
class TPaginador
{
public:
  TPaginador(QPagedPaintDevice& papel, const TListadoImpreso& listado)
      : m_papel(papel), m_listado(listado), m_normal(QGuiApplication::font())
  {
    m_normal.setPointSizeF(listado.letra);
    m_negrita = m_normal;
    m_negrita.setBold(true);
    m_grande = m_negrita;
    m_grande.setPointSizeF(listado.letra * 1.6);
    m_alto = int(medidas(m_normal).height() * 1.25);
    repartir_anchos();
  }

  int contar()
  {
    m_pintor = nullptr;
    recorrer();
    return m_pagina;
  }
  bool pintar(QPainter& pintor, int paginas)
  {
    m_pintor = &pintor;
    m_paginas = paginas;
    return recorrer();
  }

private:
  QFontMetrics medidas(const QFont& fuente) const { return QFontMetrics(fuente, &m_papel); }

  void repartir_anchos()
  {
    int suma = 0;
    for (const auto& columna : m_listado.columnas) suma += columna.ancho;
    double x = 0;
    for (const auto& columna : m_listado.columnas) {
      m_x.push_back(int(x));
      x += double(columna.ancho) * m_papel.width() / std::max(suma, 1);
    }
    m_x.push_back(m_papel.width());
  }

  void texto(const QRect& donde, int alineacion, const QString& t, const QFont& fuente)
  {
    if (!m_pintor) return;
    m_pintor->setFont(fuente);
    m_pintor->drawText(donde, alineacion | Qt::AlignVCenter | Qt::TextSingleLine,
                       medidas(fuente).elidedText(t, Qt::ElideRight, donde.width()));
  }

  void linea_celdas(const std::function<QString(int)>& celda, const QFont& fuente)
  {
    const int separacion = m_alto / 3;
    for (int c = 0; m_pintor && c < m_listado.columnas.size(); ++c) {
      const QRect donde(m_x[size_t(c)], m_y, m_x[size_t(c) + 1] - m_x[size_t(c)] - separacion, m_alto);
      texto(donde, m_listado.columnas[c].derecha ? Qt::AlignRight : Qt::AlignLeft, celda(c), fuente);
    }
    m_y += m_alto;
  }

  bool pagina_nueva()
  {
    if (m_pagina > 0 && m_pintor && !m_papel.newPage()) return false;
    ++m_pagina;
    const int ancho = m_papel.width(), alto_titulo = int(medidas(m_grande).height() * 1.3);
    const QString pie = FechaAInterfaz(tiempo_sistema_dd_mm_aaaa()) + QStringLiteral("    ") + St(604) +
                        QStringLiteral("%1 / %2").arg(m_pagina).arg(m_paginas);
    const int ancho_pie = medidas(m_normal).horizontalAdvance(pie) + m_alto;
    texto({0, 0, ancho - ancho_pie, alto_titulo}, Qt::AlignLeft, m_listado.titulo, m_grande);
    texto({ancho - ancho_pie, 0, ancho_pie, alto_titulo}, Qt::AlignRight, pie, m_normal);
    m_y = alto_titulo;
    if (m_pagina == 1 && !m_listado.explicacion.isEmpty()) explicar();
    m_y += m_alto / 2;
    linea_celdas([this](int c) { return m_listado.columnas[c].titulo; }, m_negrita);
    raya(m_y);
    m_y += m_alto / 4;
    return true;
  }

  void explicar()
  {
    const QRect hueco(0, m_y, m_papel.width(), m_papel.height() / 3);
    const int alto = medidas(m_normal).boundingRect(hueco, Qt::TextWordWrap, m_listado.explicacion).height();
    if (m_pintor) {
      m_pintor->setFont(m_normal);
      m_pintor->drawText(hueco, Qt::TextWordWrap, m_listado.explicacion);
    }
    m_y += std::min(alto, hueco.height());
  }

  void raya(int y)
  {
    if (m_pintor) m_pintor->drawLine(0, y, m_papel.width(), y);
  }

  bool cabe(int alto) const { return m_y + alto <= m_papel.height(); }

  bool recorrer()
  {
    m_pagina = 0;
    if (!pagina_nueva()) return false;
    for (int fila = 0; fila < m_listado.filas; ++fila) {
      if (!cabe(m_alto) && !pagina_nueva()) return false;
      linea_celdas([this, fila](int c) { return m_listado.celda(fila, c); }, m_normal);
    }
    return totales() && grafico();
  }

  bool totales()
  {
    if (m_listado.totales.isEmpty()) return true;
    if (!cabe(2 * m_alto) && !pagina_nueva()) return false;
    m_y += m_alto / 4;
    raya(m_y);
    m_y += m_alto / 4;
    texto({0, m_y, m_papel.width(), m_alto}, Qt::AlignLeft, m_listado.totales, m_negrita);
    m_y += m_alto;
    return true;
  }

  bool grafico()
  {
    if (m_listado.grafico.isNull()) return true;
    m_y += m_alto;
    QSize medida = m_listado.grafico.size().scaled(m_papel.width(), m_papel.height(), Qt::KeepAspectRatio);
    if (!cabe(medida.height())) {
      if (!pagina_nueva()) return false;
      medida.scale(m_papel.width(), m_papel.height() - m_y, Qt::KeepAspectRatio);
    }
    if (m_pintor) m_pintor->drawPixmap(QRect({0, m_y}, medida), m_listado.grafico);
    m_y += medida.height();
    return true;
  }

  QPagedPaintDevice& m_papel;
  const TListadoImpreso& m_listado;
  QPainter* m_pintor = nullptr;
  QFont m_normal, m_negrita, m_grande;
  std::vector<int> m_x;
  int m_alto = 0, m_y = 0, m_pagina = 0, m_paginas = 0;
};

}

bool ImprimirListado(QPagedPaintDevice& papel, const TListadoImpreso& listado)
{
  QPainter pintor;
  if (!pintor.begin(&papel)) return false;
  TPaginador paginador(papel, listado);
  const int paginas = paginador.contar();
  const bool pintado = paginador.pintar(pintor, paginas);
  return pintor.end() && pintado;
}
