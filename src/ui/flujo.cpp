/*
 * Builds a printed text as a list of blocks and turns it into rows only when the width is known.
 * Texto, Tabla and the rest store a function through Anadir; Componer runs them with a width and
 * strings together the rows they return. A row has a height, a painter that may be missing, and in
 * union_ how firmly it holds to the next one. Breaking into pages is not done here: the rows just
 * carry marks for it. Painters run after composing, so they keep copies of what they draw or hold
 * it by a shared pointer.
 */
#include "ui/documento.h"
#include "ui/texto_marcado.h"

namespace
{
// Into one block; those within it hold together more firmly.
void unir(TRenglones& renglones)
{
  for (size_t i = 0; i + 1 < renglones.size(); ++i) {
    int& fuerza = renglones[i].union_;
    // In nested blocks an inner link is at ENTERO already and rises by one, while a loose link
    // between the parts only reaches ENTERO. The last row is not touched, since its link leads out
    // of the block.
    if (fuerza != TRenglon::PEGADO) fuerza = fuerza < TRenglon::ENTERO ? int(TRenglon::ENTERO) : fuerza + 1;
  }
}

// No first or last line of a text stands alone on a page.
void unir_extremos(TRenglones& lineas)
{
  if (lineas.size() < 2) return;
  // Of five lines the first and the fourth are tied to the next one, so a break can fall after the
  // second or the third; three lines stay whole.
  lineas.front().union_ = lineas[lineas.size() - 2].union_ = TRenglon::PEGADO;
}

void anadir(TRenglones& destino, TRenglones otros)
{
  destino.insert(destino.end(), std::make_move_iterator(otros.begin()), std::make_move_iterator(otros.end()));
}

double principio(double ancho_linea, double ancho, TAlineacion alineacion)
{
  // Width 100 and a line of 40 leave 60: the line begins at 0, 30 or 60. With a line of 0 the
  // result is the point to align at: 0, 50 or 100.
  const double sobra = ancho - ancho_linea;
  return alineacion == TAlineacion::IZQUIERDA ? 0 : alineacion == TAlineacion::CENTRO ? sobra / 2 : sobra;
}

void pintar_linea(TLienzo& lienzo, const QPointF& lugar, const TLineaTexto& linea)
{
  for (const TTramo& tramo : linea.tramos) lienzo.Texto(lugar + QPointF(tramo.x, 0), tramo.texto, tramo.letra);
}

// Texts side by side, each wrapped into its own width: a row of a table, a name with its value.
struct TCeldaImpresa {
  QList<TLineaTexto> lineas;
  double x, ancho;
  TAlineacion alineacion;
  TLetra letra;
};

// Row n holds line n of each cell, and there are as many rows as the longest cell has lines.
// Height and base line come from the largest letter among the cells, so the rows are evenly
// spaced.
TRenglones renglones_de(QList<TCeldaImpresa> celdas, double interlineado, bool abajo = false)
{
  qsizetype cuantas = 0;
  double alto = 0, subida = 0;
  for (const TCeldaImpresa& celda : celdas) {
    cuantas = qMax(cuantas, celda.lineas.size());
    alto = qMax(alto, AltoLetra(celda.letra) * interlineado);
    subida = qMax(subida, SubidaLetra(celda.letra));
  }
  TRenglones renglones;
  for (qsizetype n = 0; n < cuantas; ++n) {
    QList<std::pair<QPointF, TLineaTexto>> puestas;
    for (const TCeldaImpresa& celda : celdas) {
      // With abajo, short cells stand at the bottom: of 3 rows, a cell of one line gets i = -2,
      // -1, 0 and so appears in the last.
      const qsizetype i = abajo ? n - (cuantas - celda.lineas.size()) : n;
      if (i < 0 || i >= celda.lineas.size()) continue;
      const TLineaTexto& linea = celda.lineas[i];
      const double x = celda.x + principio(linea.ancho, celda.ancho, celda.alineacion);
      puestas.append({QPointF(x, subida - SubidaLetra(celda.letra)), linea});  // all on one base line
    }
    renglones.push_back({alto, [puestas](TLienzo& lienzo, const QPointF& esquina) {
                           for (const auto& [lugar, linea] : puestas) pintar_linea(lienzo, esquina + lugar, linea);
                         }});
  }
  unir(renglones);
  return renglones;
}

TRenglon raya(double ancho, double grosor, const QColor& color)
{
  return {grosor, [=](TLienzo& lienzo, const QPointF& e) {
            const double y = e.y() + grosor / 2;
            lienzo.Raya({e.x(), y}, {e.x() + ancho, y}, grosor, color);
          }};
}

// Must be made by make_shared, as TFlujo::Tabla does: rows that are cut hold the table through
// shared_from_this until they are painted. With partir a row wraps into as many lines as it needs,
// measured in advance; without it each is one line, fitted when painted.
class TTabla : public std::enable_shared_from_this<TTabla>
{
public:
  TTabla(const TTablaImpresa& tabla, double ancho, double interlineado)
      : m_tabla(tabla), m_ancho(ancho), m_interlineado(interlineado)
  {
    double suma = 0, x = 0;
    for (const auto& columna : tabla.columnas) suma += columna.ancho;
    // Column widths are shares: 1 and 3 over a width of 80 give 20 and 60. If they add up to 0 the
    // columns are equal.
    for (const auto& columna : tabla.columnas) {
      m_x << x;
      x += suma > 0 ? columna.ancho / suma * ancho : ancho / double(tabla.columnas.size());
    }
    // One edge more than there are columns. ancho(c) takes separacion off each column, so it is
    // added here to let the last one reach the right border: in that example, with a separacion of
    // 2, 82 - 20 - 2 = 60.
    m_x << ancho + tabla.separacion;
    if (tabla.partir) medir_cifras();
  }

  TRenglones componer() const
  {
    TRenglones tabla;
    std::shared_ptr<const TRenglones> encabezado;
    if (m_tabla.con_titulos) {
      tabla = encabezar();
      encabezado = std::make_shared<const TRenglones>(tabla);
    }
    for (int fila = 0; fila < m_tabla.filas; ++fila) {
      TRenglones renglones = m_tabla.partir ? linea_partida(fila) : TRenglones{linea_recortada(fila)};
      if (m_tabla.raya_filas > 0) {
        renglones.push_back(raya(m_ancho, m_tabla.raya_filas, Qt::lightGray));
        renglones.push_back({m_tabla.raya_filas + AltoLetra(m_tabla.letra) * (m_interlineado - 1), {}});
        unir(renglones);
      }
      for (TRenglon& renglon : renglones) renglon.encabezado = encabezado;
      anadir(tabla, std::move(renglones));
    }
    return tabla;
  }

private:
  TRenglones encabezar() const
  {
    QList<TCeldaImpresa> celdas;
    for (int c = 0; c < m_tabla.columnas.size(); ++c)
      celdas << celda(c, m_tabla.columnas[c].titulo, m_tabla.letra_titulos);
    TRenglones titulos = renglones_de(celdas, m_interlineado, true);
    titulos.push_back({0.5, {}});
    titulos.push_back(raya(m_ancho, 0.15, Qt::gray));
    titulos.push_back({1, [](TLienzo&, const QPointF&) {}});
    // The last one too, so that the titles are tied to the first row below them.
    for (TRenglon& titulo : titulos) titulo.union_ = TRenglon::PEGADO;
    return titulos;
  }

  double ancho(int c) const { return m_x[c + 1] - m_x[c] - m_tabla.separacion; }
  TLetra letra(int fila, int c) const
  {
    const TLetra suya = m_tabla.letra_celda ? m_tabla.letra_celda(fila, c) : m_tabla.letra;
    return m_menos > 0 ? suya.De(suya.puntos - m_menos) : suya;
  }
  // Figures stand at the right. One that took two lines would read as another: all letters get smaller instead.
  void medir_cifras()
  {
    // Kept apart until the end, because letra() already takes m_menos off. A figure of 10 points
    // that fits only at 8.5 makes the cells of all rows 1.5 points smaller, though not the titles.
    double menos = 0;
    for (int fila = 0; fila < m_tabla.filas; ++fila)
      for (int c = 0; c < m_tabla.columnas.size(); ++c)
        if (m_tabla.columnas[c].alineacion == TAlineacion::DERECHA) {
          const TLetra suya = letra(fila, c);
          menos = std::max(menos, suya.puntos - LetraQueCabe(m_tabla.celda(fila, c), suya, ancho(c)).puntos);
        }
    m_menos = menos;
  }
  TCeldaImpresa celda(int c, const QString& texto, const TLetra& l) const
  {
    return {PartirEnLineas(texto, l, ancho(c), false), m_x[c], ancho(c), m_tabla.columnas[c].alineacion, l};
  }

  TRenglones linea_partida(int fila) const
  {
    QList<TCeldaImpresa> celdas;
    QList<QRectF> casillas;
    const double alto = AltoLetra(m_tabla.letra) * m_interlineado;
    for (int c = 0; c < m_tabla.columnas.size(); ++c) {
      // In a casilla column any text just means that a box is drawn; the text is not printed. The
      // box is centred on the letters: a letter height of 4 and an alto of 6 give a top of -0.6
      // and a height of 5.2.
      const QString texto = m_tabla.celda(fila, c);
      if (!m_tabla.columnas[c].casilla)
        celdas << celda(c, texto, letra(fila, c));
      else if (!texto.isEmpty())
        casillas << QRectF(m_x[c], (AltoLetra(m_tabla.letra) - alto) / 2 + 0.4, ancho(c), alto - 0.8);
    }
    TRenglones renglones = renglones_de(celdas, m_interlineado);
    if (!casillas.isEmpty() && !renglones.empty())
      renglones.front().pintar = [casillas, textos = renglones.front().pintar](TLienzo& lienzo, const QPointF& e) {
        textos(lienzo, e);
        for (const QRectF& casilla : casillas) lienzo.Caja(casilla.translated(e), 0.2);
      };
    return renglones;
  }

  // Long lists: nothing is measured before it is painted.
  TRenglon linea_recortada(int fila) const
  {
    return {AltoLetra(m_tabla.letra) * m_interlineado,
            [yo = shared_from_this(), fila](TLienzo& lienzo, const QPointF& e) { yo->pintar(lienzo, e, fila); }};
  }
  void pintar(TLienzo& lienzo, const QPointF& esquina, int fila) const
  {
    for (int c = 0; c < m_tabla.columnas.size(); ++c) {
      const TAlineacion alineacion = m_tabla.columnas[c].alineacion;
      const QPointF lugar(m_x[c] + principio(0, ancho(c), alineacion), 0);
      // The cell is asked only now, so whatever m_tabla.celda reads must last until the painting.
      const QString texto = m_tabla.celda(fila, c);
      const TLetra suya =
          alineacion == TAlineacion::DERECHA ? LetraQueCabe(texto, m_tabla.letra, ancho(c)) : m_tabla.letra;
      lienzo.Texto(esquina + lugar, TextoRecortado(texto, suya, ancho(c)), suya, alineacion);
    }
  }

  const TTablaImpresa m_tabla;
  double m_ancho, m_interlineado;
  double m_menos = 0;  // points by which all letters are smaller than asked for
  QList<double> m_x;
};
}

void TFlujo::Anadir(TBloque bloque)
{
  if (sangria == 0 && sangria_derecha == 0) {
    m_bloques.push_back(std::move(bloque));
    return;
  }
  // The indents count as they are now; a later change touches only later blocks. Width 180 with
  // indents of 10 and 5 composes at 165 and paints 10 further right.
  m_bloques.push_back([bloque = std::move(bloque), x = sangria, d = sangria_derecha](double ancho) {
    TRenglones renglones = bloque(ancho - x - d);
    for (TRenglon& renglon : renglones)
      if (renglon.pintar)
        renglon.pintar = [pintar = std::move(renglon.pintar), x](TLienzo& lienzo, const QPointF& esquina) {
          pintar(lienzo, esquina + QPointF(x, 0));
        };
    return renglones;
  });
}

void TFlujo::AnadirTexto(const QString& texto, const TLetra& letra, TAlineacion alineacion, bool con_marcas)
{
  // interlineado is copied by name: plain [=] would keep this and read the flow later, when it may
  // have changed or be gone.
  Anadir([=, interlineado = interlineado](double ancho) {
    TRenglones renglones =
        renglones_de({{PartirEnLineas(texto, letra, ancho, con_marcas), 0, ancho, alineacion, letra}}, interlineado);
    // renglones_de has tied the lines into a block; running text may break between them, except
    // near its ends.
    for (TRenglon& renglon : renglones) renglon.union_ = TRenglon::SUELTO;
    unir_extremos(renglones);
    return renglones;
  });
}

void TFlujo::Texto(const QString& texto, const TLetra& letra, TAlineacion alineacion)
{
  AnadirTexto(texto, letra, alineacion, false);
}

void TFlujo::TextoMarcado(const QString& texto, const TLetra& letra)
{
  AnadirTexto(texto, letra, TAlineacion::IZQUIERDA, true);
}

void TFlujo::Dato(const QString& nombre, const TLetra& letra_nombre, double ancho_nombre, const QString& valor,
                  const TLetra& letra_valor, TAlineacion alineacion)
{
  Anadir([=, interlineado = interlineado](double ancho) {
    const double hueco = AnchoTexto(QStringLiteral(" "), letra_nombre), ancho_valor = ancho - ancho_nombre;
    const bool cifra = alineacion == TAlineacion::DERECHA;  // never on two lines
    const TLetra suya = cifra ? LetraQueCabe(valor, letra_valor, ancho_valor) : letra_valor;
    return renglones_de(
        {{PartirEnLineas(nombre, letra_nombre, ancho_nombre - hueco, false), 0, ancho_nombre, TAlineacion::IZQUIERDA,
          letra_nombre},
         {PartirEnLineas(valor, suya, ancho_valor, false), ancho_nombre, ancho_valor, alineacion, suya}},
        interlineado);
  });
}

void TFlujo::Celdas(const QList<TCeldaTexto>& celdas)
{
  Anadir([celdas, interlineado = interlineado](double) {
    QList<TCeldaImpresa> partidas;
    for (const TCeldaTexto& c : celdas)
      partidas.append({PartirEnLineas(c.texto, c.letra, c.ancho, false), c.x, c.ancho, c.alineacion, c.letra});
    return renglones_de(partidas, interlineado);
  });
}

void TFlujo::Tabla(const TTablaImpresa& tabla)
{
  Anadir([tabla, interlineado = interlineado](double ancho) {
    return std::make_shared<TTabla>(tabla, ancho, interlineado)->componer();
  });
}

void TFlujo::Raya(double grosor, const QColor& color)
{
  Anadir([=](double ancho) { return TRenglones{raya(ancho, grosor, color)}; });
}

void TFlujo::Imagen(const QImage& imagen, double ancho)
{
  if (imagen.isNull()) return;
  // The null image has been turned away above, so the division has a width to work with. An image
  // of 400 x 200 at 60 wide gets a height of 30.
  const double alto = ancho * imagen.height() / imagen.width();
  Dibujo(alto, [=](TLienzo& lienzo, const QRectF& lugar) {
    lienzo.Imagen(QRectF(lugar.topLeft(), QSizeF(ancho, alto)), imagen);
  });
}

void TFlujo::Dibujo(double alto, std::function<void(TLienzo& lienzo, const QRectF& lugar)> dibujar)
{
  Anadir([=](double ancho) {
    return TRenglones{{alto, [=](TLienzo& lienzo, const QPointF& esquina) {
                         dibujar(lienzo, QRectF(esquina, QSizeF(ancho, alto)));
                       }}};
  });
}

void TFlujo::Espacio(double alto)
{
  Anadir([alto](double) { return TRenglones{{alto, {}}}; });
}

void TFlujo::PaginaNueva()
{
  Anadir([](double) {
    TRenglon salto;
    salto.pagina_nueva = true;
    return TRenglones{salto};
  });
}

void TFlujo::BajarHasta(double y)
{
  Anadir([y](double) {
    TRenglon bajada;
    bajada.desde = y;
    return TRenglones{bajada};
  });
}

void TFlujo::Flujo(const TFlujo& otro)
{
  Anadir([otro](double ancho) { return otro.Componer(ancho); });
}

void TFlujo::Entero(const TFlujo& otro)
{
  Anadir([otro](double ancho) {
    TRenglones renglones = otro.Componer(ancho);
    unir(renglones);
    return renglones;
  });
}

void TFlujo::ConSiguiente()
{
  UnirUltimo(TRenglon::PEGADO);
}

void TFlujo::SeguidoDe()
{
  UnirUltimo(TRenglon::SEGUIDO);
}

void TFlujo::UnirUltimo(TRenglon::TUnion fuerza)
{
  // Acts on the block added last, so the call has to follow that block at once. The old function
  // is moved into the new one before it is replaced. A block that gives no rows stays as it is;
  // the link does not pass to the one before.
  if (m_bloques.empty()) return;
  m_bloques.back() = [fuerza, bloque = std::move(m_bloques.back())](double ancho) {
    TRenglones renglones = bloque(ancho);
    if (!renglones.empty()) renglones.back().union_ = fuerza;
    return renglones;
  };
}

TRenglones TFlujo::Componer(double ancho) const
{
  TRenglones renglones;
  for (const TBloque& bloque : m_bloques) anadir(renglones, bloque(ancho));
  return renglones;
}

double TFlujo::Alto(double ancho) const
{
  double alto = 0;
  // Composes anew, as Pintar does, so it costs a full measuring. Only heights are added:
  // pagina_nueva and desde do not count.
  for (const TRenglon& renglon : Componer(ancho)) alto += renglon.alto;
  return alto;
}

void TFlujo::Pintar(TLienzo& lienzo, const QPointF& esquina, double ancho) const
{
  QPointF lugar = esquina;
  // One column without breaks: neither links nor page marks are heeded.
  for (const TRenglon& renglon : Componer(ancho)) {
    if (renglon.pintar) renglon.pintar(lienzo, lugar);
    lugar.ry() += renglon.alto;
  }
}
