#include "support/papel.h"

#include <QPaintEngine>

namespace
{
class TLector : public QPaintEngine
{
public:
  TLector() : QPaintEngine(AllFeatures) {}
  bool begin(QPaintDevice*) override { return true; }
  bool end() override { return true; }
  void updateState(const QPaintEngineState& estado) override
  {
    if (estado.state() & DirtyTransform) m_a_mm = estado.transform();
  }
  void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
  void drawPath(const QPainterPath&) override {}
  void drawPolygon(const QPointF*, int, PolygonDrawMode) override {}
  void drawTextItem(const QPointF& lugar, const QTextItem& texto) override
  {
    const QPointF p = m_a_mm.map(lugar);
    escritos.append({texto.text(), p.x(), p.y(), texto.width() * m_a_mm.m11(), texto.font()});
  }
  Type type() const override { return User; }
  QList<TEscrito> escritos;

private:
  QTransform m_a_mm;
};

class TPapel : public QPaintDevice
{
public:
  QPaintEngine* paintEngine() const override { return &lector; }
  int metric(PaintDeviceMetric medida) const override
  {
    return medida == PdmDepth                    ? 32
           : medida == PdmDevicePixelRatio       ? 1
           : medida == PdmDevicePixelRatioScaled ? 65536
                                                 : 1000;
  }
  mutable TLector lector;
};
}

QList<TEscrito> LeerPagina(const TPaginas& paginas, int pagina)
{
  TPapel papel;
  QPainter pintor(&papel);
  TLienzo lienzo(pintor, 1);
  paginas.Pintar(lienzo, pagina);
  return papel.lector.escritos;
}

QStringList TextosPagina(const TPaginas& paginas, int pagina)
{
  QStringList textos;
  for (const TEscrito& escrito : LeerPagina(paginas, pagina)) textos << escrito.texto;
  return textos;
}

QStringList TextosEncimados(const TPaginas& paginas, int pagina)
{
  QStringList encimados;
  QList<std::pair<QRectF, QString>> vistos;
  for (const TEscrito& e : LeerPagina(paginas, pagina)) {
    const double alto = e.letra.pixelSize() / unidades_por_mm;
    const QRectF lugar(e.x, e.y - alto * 0.7, e.ancho, alto * 0.8);  // of small letters, with a little below the line
    for (const auto& [otro, texto] : vistos)
      if (otro.intersects(lugar)) encimados << texto + " / " + e.texto;
    vistos.append({lugar, e.texto});
  }
  return encimados;
}

void FotografiarPapel(const TPaginas& paginas, const QString& nombre)
{
  const QString carpeta = qEnvironmentVariable("QUORVEX_FOTOS");
  constexpr double por_mm = 100 / 25.4;
  for (int pagina = 1; !carpeta.isEmpty() && pagina <= paginas.Numero(); ++pagina) {
    QImage foto((paginas.Hoja() * por_mm).toSize(), QImage::Format_RGB32);
    foto.fill(Qt::white);
    QPainter pintor(&foto);
    {
      TLienzo lienzo(pintor, por_mm);
      paginas.Pintar(lienzo, pagina);
    }
    foto.save(QStringLiteral("%1/%2-%3.png").arg(carpeta, nombre).arg(pagina));
  }
}
