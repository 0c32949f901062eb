#include "printing/croquis.h"

#include "common/Txt.h"
#include "ui/estilo.h"

namespace
{
constexpr int maximo_piezas = 20000;  // more cannot be told apart: a size has been mistyped

// A band of equal pieces, in lines and columns as many as fit.
struct TBanda {
  TMedida pieza;
  int filas = 0, columnas = 0;
};

class TTrazo
{
public:
  TTrazo(const TMedida& hoja, double calle) : m_hoja(hoja), m_calle(calle) {}

  void dejar(double arriba, double abajo, double izquierda, double derecha)
  {
    m_origen = {izquierda, arriba};
    m_alto = m_hoja.alto - arriba - abajo;
    m_ancho = m_hoja.ancho - izquierda - derecha;
  }
  int a_lo_alto(double medida) const { return caben(m_alto, medida); }
  int a_lo_ancho(double medida) const { return caben(m_ancho, medida); }

  // The bands lie one above the other, or side by side, in the middle of the room there is.
  QList<QRectF> poner(const QList<TBanda>& bandas, bool apiladas) const
  {
    double largo = -m_calle, grueso = 0, cuantas = 0;
    for (const TBanda& b : bandas) cuantas += double(b.filas) * b.columnas;
    if (cuantas > maximo_piezas) return {};
    for (const TBanda& b : bandas) {
      const QSizeF s = tamano(b);
      largo += (apiladas ? s.height() : s.width()) + m_calle;
      grueso = std::max(grueso, apiladas ? s.width() : s.height());
    }
    const double x0 = (m_ancho - (apiladas ? grueso : largo)) / 2, y0 = (m_alto - (apiladas ? largo : grueso)) / 2;
    QPointF esquina = m_origen + QPointF(std::max(0.0, x0), std::max(0.0, y0));
    QList<QRectF> piezas;
    for (const TBanda& b : bandas) {
      for (int f = 0; f < b.filas; ++f)
        for (int c = 0; c < b.columnas; ++c)
          piezas << QRectF(esquina.x() + c * (b.pieza.ancho + m_calle), esquina.y() + f * (b.pieza.alto + m_calle),
                           b.pieza.ancho, b.pieza.alto);
      if (apiladas)
        esquina.ry() += tamano(b).height() + m_calle;
      else
        esquina.rx() += tamano(b).width() + m_calle;
    }
    return piezas;
  }

private:
  int caben(double largo, double medida) const
  {
    return medida > 0 ? std::max(0, parte_entera((largo + m_calle) / (medida + m_calle))) : 0;
  }
  QSizeF tamano(const TBanda& b) const
  {
    return {b.columnas * (b.pieza.ancho + m_calle) - m_calle, b.filas * (b.pieza.alto + m_calle) - m_calle};
  }

  TMedida m_hoja;
  double m_calle, m_alto = 0, m_ancho = 0;
  QPointF m_origen;
};

void colocar(TCroquis& croquis, const TTrazo& trazo, const TMedida& pieza, QString orientacion,
             const int (&disposicion)[3])
{
  const int primera = disposicion[1], segunda = disposicion[2];
  orientacion = orientacion.toUpper();
  if (orientacion == "M" && segunda <= 0) orientacion = "S";
  if (orientacion == "M" && primera <= 0) orientacion = "N";
  const TMedida girada = pieza.girada();
  croquis.mixto = orientacion == "M";
  if (!croquis.mixto) {
    const TMedida& p = orientacion == "N" ? girada : pieza;
    croquis.piezas = trazo.poner({{p, trazo.a_lo_alto(p.alto), trazo.a_lo_ancho(p.ancho)}}, true);
  } else if (disposicion[0] == 1)
    croquis.piezas = trazo.poner(
        {{pieza, primera, trazo.a_lo_ancho(pieza.ancho)}, {girada, segunda, trazo.a_lo_ancho(girada.ancho)}}, true);
  else
    croquis.piezas = trazo.poner(
        {{girada, trazo.a_lo_alto(girada.alto), primera}, {pieza, trazo.a_lo_alto(pieza.alto), segunda}}, false);
}

void plegar(TCroquis& croquis, TMedida acabado)
{
  if (croquis.piezas.isEmpty() || acabado.vacia()) return;
  const QRectF& p = croquis.piezas.first();
  const auto veces = [](double largo, double medida) { return parte_entera(largo / medida); };
  const auto partes = [&](const TMedida& a) { return double(veces(p.width(), a.ancho)) * veces(p.height(), a.alto); };
  if (partes(acabado.girada()) > partes(acabado)) acabado = acabado.girada();
  const int columnas = veces(p.width(), acabado.ancho), filas = veces(p.height(), acabado.alto);
  if (columnas > maximo_piezas || filas > maximo_piezas) return;
  const double paso_x = columnas ? p.width() / columnas : 0, paso_y = filas ? p.height() / filas : 0;
  for (int c = 1; c < columnas; ++c)
    croquis.plegados << QLineF(p.x() + c * paso_x, p.top(), p.x() + c * paso_x, p.bottom());
  for (int f = 1; f < filas; ++f)
    croquis.plegados << QLineF(p.left(), p.y() + f * paso_y, p.right(), p.y() + f * paso_y);
}

// A sheet higher than wide is turned with all that lies on it.
TCroquis apaisado(TCroquis croquis)
{
  if (croquis.hoja.height() <= croquis.hoja.width()) return croquis;
  croquis.hoja.transpose();
  for (QRectF& p : croquis.piezas) p = QRectF(p.y(), p.x(), p.height(), p.width());
  for (QLineF& l : croquis.plegados) l = QLineF(l.y1(), l.x1(), l.y2(), l.x2());
  return croquis;
}

bool faltan_medidas(const TMedida& hoja, const TMedida& pieza)
{
  if (!hoja.vacia() && !pieza.vacia()) return false;
  const TMedida& falta = hoja.vacia() ? hoja : pieza;
  AnadirASecuencia((hoja.vacia() ? "[Resma=" : "[Pliego impresion=") + realat_limpio(falta.alto) + "x" +
                   realat_limpio(falta.ancho) + "], ");
  return true;
}
}

TCroquis CroquisPrecorte(const tdatos_impresion& d)
{
  const TMedida papel{d.papel_alto, d.papel_ancho}, pliego{d.pliego_alto, d.pliego_ancho};
  if (faltan_medidas(papel, pliego)) return {};
  TCroquis croquis;
  croquis.hoja = {papel.ancho, papel.alto};
  croquis.sin_cortes = misma_medida(papel, pliego);
  TTrazo trazo(papel, 0);
  const double borde = d.margenes.desbarbado;
  trazo.dejar(borde, borde, borde, borde);
  if (!croquis.sin_cortes) colocar(croquis, trazo, pliego, d.orientacion_precorte, d.precorte);
  return apaisado(croquis);
}

TCroquis CroquisPliego(const tdatos_impresion& d)
{
  const TMedida pliego{d.pliego_alto, d.pliego_ancho}, pieza{d.pieza_alto, d.pieza_ancho};
  if (faltan_medidas(pliego, pieza)) return {};
  TCroquis croquis;
  croquis.hoja = {pliego.ancho, pliego.alto};
  TTrazo trazo(pliego, d.margenes.calle);
  trazo.dejar(d.margenes.pinza, d.margenes.salida, d.margenes.escuadra, d.margenes.contraescuadra);
  colocar(croquis, trazo, pieza, d.orientacion_pliego, d.imposicion);
  plegar(croquis, {d.acabado_alto, d.acabado_ancho});
  return apaisado(croquis);
}

bool DibujarCroquisPrecorte(TLienzo& lienzo, const QRectF& lugar, const TCroquis& croquis, bool para_imprimir)
{
  if (croquis.hoja.isEmpty() || lugar.isEmpty()) return false;
  constexpr double grosor = 0.2;
  const QRectF dentro = lugar.adjusted(grosor / 2, grosor / 2, -grosor / 2, -grosor / 2);
  const double escala = std::min(dentro.width() / croquis.hoja.width(), dentro.height() / croquis.hoja.height());
  const auto en_lienzo = [&](const QPointF& p) { return dentro.topLeft() + p * escala; };
  const auto caja = [&](const QRectF& r, const QColor& relleno) {
    const QColor linea = para_imprimir ? QColor(Qt::black) : estilo::texto_secundario();
    lienzo.Caja({en_lienzo(r.topLeft()), r.size() * escala}, grosor, linea, relleno);
  };
  caja({QPointF(), croquis.hoja}, Qt::white);
  for (const QRectF& pieza : croquis.piezas) caja(pieza, para_imprimir ? QColor(Qt::white) : estilo::acento_suave());
  QPainterPath plegados;
  for (const QLineF& l : croquis.plegados) {
    plegados.moveTo(en_lienzo(l.p1()));
    plegados.lineTo(en_lienzo(l.p2()));
  }
  lienzo.Trazado(plegados, QPen(Qt::gray, grosor, para_imprimir ? Qt::SolidLine : Qt::DashLine));
  if (croquis.sin_cortes) {
    const TLetra letra{.nombre = QStringLiteral("Tahoma"), .puntos = 8, .color = Qt::gray};
    const QPointF centro = en_lienzo({croquis.hoja.width() / 2, croquis.hoja.height() / 2});
    lienzo.Texto(centro - QPointF(0, AltoLetra(letra) / 2), St(728), letra, TAlineacion::CENTRO);
  }
  return true;
}
