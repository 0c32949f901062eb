/*
 * Lays out the contents of a job's sheet as a paged document: one flow of texts, tables, boxes and
 * drawings, and a frame painted on each page. The page bodies are fixed first, because the
 * compositor needs their width; it then builds the flow in the order of the paper, and the picture
 * comes last. Blocks that must not be split are built in a flow of their own and handed over
 * whole, the others may break between pages. Route sheet and internal report share the code and
 * differ in letter sizes, grouping and columns.
 */
#include "printing/jobsheet/documento_hoja.h"

#include "common/Txt.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double interlineado = 1.2;
constexpr double borde_sin_imprimir = 5;  // which printers leave blank
constexpr double ancho_nombres = 44, ancho_croquis = 38, ancho_margenes = 31, ancho_casilla = 17, hueco = 5;
const QColor linea_fina(0xB0, 0xB0, 0xB0), gris(0x60, 0x60, 0x60);

// Keeps a reference to the contents, so it must not outlive them. The flows are painted after it
// is gone, so each drawing lambda captures copies, never this object.
class TCompositor
{
public:
  TCompositor(const THojaTrabajo& hoja, double ancho)
      : h(hoja), m_ancho(ancho), m_ruta(hoja.listado == TListadoTrabajo::HojaRuta)
  {
    // The shop floor reads it at arm's length.
    normal.puntos = m_ruta ? 10 : 9;
    // The other letters are derived from normal, whose size has to be set before.
    nombres = normal.Color(gris);
    clave = normal.Negrita().De(m_ruta ? 13 : 9.5);
    titulos = normal.Negrita().De(m_ruta ? 12 : 11);
  }

  // The order of the calls is the order on the paper. The picture is not included, since its size
  // depends on the page height, which the caller knows.
  TFlujo Componer() const
  {
    TFlujo todo = nuevo();
    titular(todo);
    datos(todo, h.cabecera);
    for (const auto& [titulo, texto] : h.ampliada) {
      todo.Espacio(3);
      if (!titulo.isEmpty()) {
        todo.Texto(titulo, normal.Negrita());
        todo.ConSiguiente();
      }
      todo.Texto(texto, normal);
    }
    componentes(todo);
    materiales(todo);
    operaciones(todo);
    // Costs stand beside the totals: without totals they are left out too.
    if (!h.totales.isEmpty()) resumen(todo);
    return todo;
  }

  // The height is chosen first and the width follows from the picture's proportions, up to the
  // width of the body. A large picture of 4000 x 3000 would be 200 wide at 150 high; on a body 180
  // wide it becomes 180 x 135. The 20 taken off the page height leave room for the heading.
  // Without a picture the flow stays empty, heading included.
  TFlujo Imagen(bool grande, double alto_pagina) const
  {
    TFlujo flujo = nuevo();
    if (h.imagen.isNull()) return flujo;
    encabezar(flujo, h.titulo_imagen);
    const double alto = grande ? qMin(150.0, alto_pagina - 20) : 30;
    flujo.Imagen(h.imagen, qMin(m_ancho, alto * h.imagen.width() / h.imagen.height()));
    return flujo;
  }

  TLetra normal, nombres, clave, titulos;

private:
  static TFlujo nuevo()
  {
    TFlujo flujo;
    flujo.interlineado = interlineado;
    return flujo;
  }

  void titular(TFlujo& todo) const
  {
    const TLetra grande = normal.Negrita().De(m_ruta ? 20 : 15), entrega = normal.Negrita().De(m_ruta ? 15 : 11);
    // The date is measured in its own letter and the title gets what is left, less 1, so that they
    // do not overlap.
    todo.Dato(h.titulo, grande, m_ancho - AnchoTexto(h.entrega, entrega) - 1, h.entrega, entrega, TAlineacion::DERECHA);
    todo.Espacio(1);
    todo.Raya(0.4, Qt::black);
    todo.Espacio(2);
  }

  static void encabezar(TFlujo& flujo, const QString& titulo, const TLetra& letra)
  {
    flujo.Espacio(5);
    flujo.Texto(titulo, letra);
    // Tied twice, after the text and after the rule, so that neither is left alone at the foot of
    // a page.
    flujo.ConSiguiente();
    flujo.Raya(0.15, linea_fina);
    flujo.ConSiguiente();
    flujo.Espacio(1.5);
  }
  void encabezar(TFlujo& flujo, const QString& titulo) const { encabezar(flujo, titulo, titulos); }

  void datos(TFlujo& flujo, const QList<TDatoHoja>& lineas) const
  {
    for (const TDatoHoja& dato : lineas) {
      const TLetra& letra = dato.clave ? clave : normal;
      if (dato.casilla) {
        // The box stands 3 after the value: with a value 20 wide it goes from 67 to 84. It is
        // drawn with height 0, so it takes no room of its own, and is tied to the line that
        // follows, which would otherwise be able to move to the next page without it.
        const QRectF casilla(ancho_nombres + AnchoTexto(dato.valor, letra) + 3, -0.3, ancho_casilla,
                             AltoLetra(letra) + 0.6);
        flujo.Dibujo(0, [casilla](TLienzo& lienzo, const QRectF& lugar) {
          lienzo.Caja(casilla.translated(lugar.topLeft()), 0.2);
        });
        flujo.ConSiguiente();
      }
      flujo.Dato(dato.nombre, nombres, ancho_nombres, dato.valor, letra);
    }
  }

  // The right one, of that width, beside the left one, or below it on a narrow sheet; on one page if they fit.
  void lado_a_lado(TFlujo& todo, const TFlujo& izquierda, const TFlujo& derecha, double ancho_derecha) const
  {
    const auto pintar = [derecha, ancho_derecha](TLienzo& lienzo, const QRectF& lugar) {
      derecha.Pintar(lienzo, {lugar.right() - ancho_derecha, lugar.top()}, ancho_derecha);
    };
    constexpr double ancho_valores = 10;
    // Below this width the values would get less than 10 beside their names. A sketch alone (38)
    // needs a body of 97, margins and sketch together (74) one of 133.
    if (m_ancho - ancho_derecha - hueco < ancho_nombres + ancho_valores) {
      TFlujo debajo = izquierda;
      debajo.Dibujo(derecha.Alto(ancho_derecha), pintar);
      return todo.Entero(debajo);
    }
    TFlujo flujo = nuevo();
    // The right side is painted with height 0 at the top, and the indent then keeps the left
    // side's lines out of it. The indent must be taken back afterwards.
    flujo.Dibujo(0, pintar);
    flujo.sangria_derecha = ancho_derecha + hueco;
    flujo.Flujo(izquierda);
    flujo.sangria_derecha = 0;
    // The flow has only grown by the left side. If that is 30 high and the right one 50, an empty
    // drawing adds the missing 20; without it, what follows would be printed over the right side.
    const double falta = derecha.Alto(ancho_derecha) - izquierda.Alto(m_ancho - ancho_derecha - hueco);
    if (falta > 0) flujo.Dibujo(falta, [](TLienzo&, const QRectF&) {});
    todo.Entero(flujo);
  }

  // At the press, a component's paper and its print are on one page.
  void componentes(TFlujo& todo) const
  {
    // The route sheet relies on the sections coming in pairs, paper and then print. An odd last
    // one makes a group by itself, as mid() stops at the end of the list.
    const qsizetype juntas = m_ruta ? 2 : 1;
    for (qsizetype i = 0; i < h.secciones.size(); i += juntas) {
      TFlujo flujo = nuevo();
      for (const TSeccionHoja& s : h.secciones.mid(i, juntas)) seccion(flujo, s);
      m_ruta ? todo.Entero(flujo) : todo.Flujo(flujo);
    }
  }

  void seccion(TFlujo& todo, const TSeccionHoja& s) const
  {
    encabezar(todo, s.titulo);
    const TLetra nota = nombres.De(8);
    TFlujo izquierda = nuevo(), croquis = nuevo(), margenes = nuevo();
    datos(izquierda, s.datos);
    if (!s.rotulo_croquis.isEmpty()) croquis.Texto(s.rotulo_croquis, nota.Negrita(), TAlineacion::DERECHA);
    if (!s.croquis.hoja.isEmpty()) {
      // The sketch keeps its proportions: a sheet 700 wide and 1000 high is drawn about 54 high.
      // The test for an empty sheet also keeps the division from zero.
      const double alto = ancho_croquis * s.croquis.hoja.height() / s.croquis.hoja.width();
      croquis.Dibujo(alto, [dibujo = s.croquis](TLienzo& lienzo, const QRectF& lugar) {
        DibujarCroquisPrecorte(lienzo, lugar, dibujo, true);
      });
    }
    if (!s.titulo_margenes.isEmpty()) margenes.Texto(s.titulo_margenes, nota.Negrita());
    for (const TDatoHoja& margen : s.margenes)
      margenes.Dato(margen.nombre, nota, ancho_margenes * 0.6, margen.valor, nota.Color(Qt::black),
                    TAlineacion::DERECHA);
    if (margenes.Vacio()) return lado_a_lado(todo, izquierda, croquis, ancho_croquis);
    TFlujo derecha = nuevo();
    // Margins and sketch become one drawing as high as the taller of them, 31 + 5 + 38 = 74 wide,
    // so that lado_a_lado can treat them as a single right side.
    derecha.Dibujo(qMax(margenes.Alto(ancho_margenes), croquis.Alto(ancho_croquis)),
                   [margenes, croquis](TLienzo& lienzo, const QRectF& lugar) {
                     margenes.Pintar(lienzo, lugar.topLeft(), ancho_margenes);
                     croquis.Pintar(lienzo, {lugar.right() - ancho_croquis, lugar.top()}, ancho_croquis);
                   });
    lado_a_lado(todo, izquierda, derecha, ancho_margenes + hueco + ancho_croquis);
  }

  // ---- Lists ----

  using TColumna = TTablaImpresa::TColumna;

  // Codes are as wide as the longest of them, descriptions get the rest; where too little is left, all gets smaller. A
  // short list is not torn apart.
  void lista(TFlujo& todo, const QString& titulo, const QList<TPartidaHoja>& partidas, const QList<TColumna>& cifras,
             double entera_hasta = 90) const
  {
    if (partidas.isEmpty()) return;
    constexpr double separacion = 4, descripcion = 30;
    double codigos = 20;
    // Measured in bold, as the codes are printed in bold in every row.
    for (const TPartidaHoja& p : partidas) codigos = qMax(codigos, AnchoTexto(p.codigo, normal.Negrita()) + separacion);
    codigos = qMin(codigos, m_ancho / 3);
    double resto = m_ancho - codigos;
    for (const TColumna& columna : cifras) resto -= columna.ancho;
    // With a body of 120, codes at 40 and figures taking 74, only 6 are left for a description
    // that needs 30. The columns then add up to 144, the scale is 120 / 144, and a letter of 9
    // points goes down to about 7.3. The separation of 4 is not scaled, so the codes shrink a
    // little more than the columns. With 30 or more left the scale is 1.
    const double escala = m_ancho / (m_ancho + qMax(0.0, descripcion - resto));
    const TLetra letra = normal.De(normal.puntos * (codigos * escala - separacion) / (codigos - separacion));
    TTablaImpresa tabla;
    tabla.columnas = QList<TColumna>{{u""_s, codigos}, {u""_s, qMax(resto, descripcion)}} + cifras;
    tabla.filas = int(partidas.size());
    tabla.celda = [partidas](int fila, int columna) {
      const TPartidaHoja& p = partidas[fila];
      // value() gives an empty text past the end, so an item with fewer figures than columns
      // leaves the rest blank.
      return columna == 0 ? p.codigo : columna == 1 ? p.descripcion : p.cifras.value(columna - 2);
    };
    tabla.letra = letra;
    tabla.letra_titulos = nombres.De(letra.puntos);
    tabla.letra_celda = [letra, partidas](int fila, int columna) {
      return letra.Negrita(columna == 0 || partidas[fila].clave);
    };
    TFlujo filas = nuevo(), flujo = nuevo();
    if (m_ruta) filas.interlineado = 1.5;  // room to write in
    filas.Tabla(tabla);
    flujo.Espacio(5);
    flujo.Texto(titulo, titulos);
    flujo.ConSiguiente();
    flujo.Flujo(filas);
    // Measured with its heading, at the full width. A longer list may break between pages.
    flujo.Alto(m_ancho) < entera_hasta ? todo.Entero(flujo) : todo.Flujo(flujo);
  }

  void materiales(TFlujo& todo) const
  {
    // The columns must keep the order of the figures in TPartidaHoja::cifras, which differs
    // between the two listings. A box column is 3 wider than the box.
    const auto derecha = TAlineacion::DERECHA;
    lista(todo, St(285), h.materiales,
          m_ruta ? QList<TColumna>{{St(286), 28, derecha}, {u""_s, ancho_casilla + 3, derecha, true}}
                 : QList<TColumna>{{St(286), 24, derecha}, {St(287), 24, derecha}, {St(288), 26, derecha}});
  }

  void operaciones(TFlujo& todo) const
  {
    // The route sheet's figures take 103, so with the narrowest codes the letter starts to shrink
    // on a body under 153.
    const auto derecha = TAlineacion::DERECHA;
    const TColumna casilla{u""_s, ancho_casilla + 3, derecha, true};
    lista(
        todo, St(289), h.operaciones,
        m_ruta
            ? QList<TColumna>{{St(290), 17, derecha}, {St(294), 21, derecha}, casilla, {St(292), 25, derecha}, casilla}
            : QList<TColumna>{{St(290), 22, derecha},
                              {St(291), 24, derecha},
                              {St(292), 22, derecha},
                              {St(293), 24, derecha}},
        m_ruta ? 180 : 90);  // the shop floor fills it in, on one page if possible
  }

  void resumen(TFlujo& todo) const
  {
    encabezar(todo, St(295));
    // On a body of 180 the totals get 82.5 and the costs the other 92.5, after the gap of 5.
    const double ancho = (m_ancho - 3 * hueco) / 2;
    const auto columna = [&](const QList<TDatoHoja>& lineas, double valores) {
      TFlujo flujo = nuevo();
      for (const TDatoHoja& dato : lineas) {
        const TLetra letra = dato.clave ? clave : normal;
        if (dato.clave) flujo.Espacio(1.5);
        if (dato.valor.isEmpty())
          flujo.Texto(dato.nombre, normal.Negrita());
        else
          flujo.Dato(dato.nombre, dato.clave ? letra : nombres, valores, dato.valor, letra, TAlineacion::DERECHA);
      }
      return flujo;
    };
    lado_a_lado(todo, columna(h.costes, ancho * 0.55), columna(h.totales, ancho * 0.6), ancho);
  }

  const THojaTrabajo& h;
  const double m_ancho;
  const bool m_ruta;
};

// Within the margins, unless they leave no room.
QRectF cuerpo_de(const topciones_orden_trabajo& o, const QSizeF& papel)
{
  const QRectF cuerpo(QPointF(o.MARGEN_IZQUIERDO, o.MARGEN_SUPERIOR),
                      QPointF(papel.width() - o.MARGEN_DERECHO, papel.height() - o.MARGEN_INFERIOR));
  // With side margins of 40 on paper 148 wide only 68 would remain, so the body goes from 10 to
  // 138 instead.
  return cuerpo.width() < 80 || cuerpo.height() < 60 ? QRectF(QPointF(), papel).adjusted(10, 10, -10, -10) : cuerpo;
}

// The title begins below a letterhead that reaches into its lines. One that fills the sheet stays behind the text.
double bajo_membrete(const QRectF& membrete, const QRectF& cuerpo)
{
  constexpr double alto_titulo = 12;
  const bool estorba = membrete.top() < cuerpo.top() + alto_titulo && membrete.bottom() > cuerpo.top();
  // With a body from 15 to 282, a letterhead from 0 to 35 moves the title to 39. One that ends at
  // 14 or begins at 30 is not in the way, and one that reaches down to 200 passes the middle, so
  // the title stays at 15.
  return estorba && membrete.bottom() < cuerpo.center().y() ? membrete.bottom() + 4 : cuerpo.top();
}
}

TDocumento DocumentoHojaTrabajo(const THojaTrabajo& h, const topciones_orden_trabajo& o, const QSizeF& papel)
{
  TDocumento documento;
  documento.titulo = h.titulo;
  documento.hoja = papel;
  QRectF cuerpo = cuerpo_de(o, papel);
  const TCompositor compositor(h, cuerpo.width());
  const TLetra letra = compositor.normal.Negrita();
  // Below the body, in its margin, stands that the sheet goes on.
  const double y_continua = qMin(cuerpo.bottom() + 1, papel.height() - borde_sin_imprimir - AltoLetra(letra));
  cuerpo.setBottom(qMin(cuerpo.bottom(), y_continua - 1));
  documento.cuerpo = documento.cuerpo_siguientes = cuerpo;
  // Later pages start lower, to leave room for the title and date that the frame repeats there.
  documento.cuerpo_siguientes.setTop(cuerpo.top() + AltoLetra(letra) + 4);
  QRectF membrete;
  if (!h.membrete.isNull() && o.ANCHO_MEMBRETE > 0) {
    membrete = {double(o.X_MEMBRETE), double(o.Y_MEMBRETE), double(o.ANCHO_MEMBRETE),
                double(o.ANCHO_MEMBRETE) * h.membrete.height() / h.membrete.width()};
    documento.cuerpo.setTop(bajo_membrete(membrete, cuerpo));
  }
  // Called for each page once the number of pages is known, and after this function has returned,
  // hence the copies. The letterhead is for the first page only.
  documento.marco = [=, titulo = h.titulo, entrega = h.entrega, imagen = h.membrete](TLienzo& lienzo, int pagina,
                                                                                     int paginas) {
    if (pagina < paginas) lienzo.Texto({cuerpo.right(), y_continua}, St(10060), letra, TAlineacion::DERECHA);
    if (pagina > 1) {
      lienzo.Texto(cuerpo.topLeft(), titulo + St(10061) + QString::number(pagina) + u')', letra);
      lienzo.Texto({cuerpo.right(), cuerpo.top()}, entrega, letra, TAlineacion::DERECHA);
    } else if (!membrete.isEmpty())
      lienzo.Imagen(membrete, imagen);
  };
  documento.flujo = compositor.Componer();
  // Measured against the later pages, since the picture moves to one of them when the first has no
  // room left.
  documento.flujo.Entero(compositor.Imagen(o.IMAGEN_GRANDE, documento.cuerpo_siguientes.height()));
  return documento;
}
