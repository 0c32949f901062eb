#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "ui/lienzo.h"

// A printed document: a frame that stands on every page and a flow of blocks that fills the pages. It is laid out once,
// in millimetres, and painted alike on paper, into a PDF file and on screen (`ui/impresora.h`).
//
//   TDocumento carta;
//   carta.hoja = HojaImpresora(false);
//   carta.cuerpo = QRectF(20, 100, 170, 160);
//   carta.marco = [=](TLienzo& lienzo, int pagina, int paginas) { lienzo.Texto({20, 90}, numero, letra); };
//   carta.flujo.Texto(saludo, letra);
//   TFlujo importes;
//   importes.Dato("Total", negrita, 40, "1,250.00 €", normal);
//   carta.flujo.Entero(importes);                       // never torn apart
//   EntregarDocumento(TPaginas(carta), {}, "The printer did not take the letter.");
//
// What a document draws keeps what it needs by value: it is painted later, and more than once.

using TPintura = std::function<void(TLienzo& lienzo, const QPointF& esquina)>;

// The least that a page break leaves together, such as a line of text.
struct TRenglon {
  double alto = 0;
  TPintura pintar;  // none: a space, left out at the head of a page
  // How firmly it stays with the next one: not at all, as the end of a block that goes with the next, as part of a
  // block to keep whole (one more for each block around it), as a heading or as one of two lines that must not stand
  // alone. What is higher than a page gives way in this order.
  enum TUnion { SUELTO, SEGUIDO, ENTERO, PEGADO = 1000 };
  int union_ = SUELTO;
  bool pagina_nueva = false;                                     // it begins a page
  double desde = 0;                                              // it stands no higher on its page than here
  std::shared_ptr<const std::vector<TRenglon>> encabezado = {};  // repeated where a page begins with this one
};
using TRenglones = std::vector<TRenglon>;

struct TTablaImpresa {
  struct TColumna {
    QString titulo;
    double ancho = 0;  // share of the table's width; millimetres, when they add up to it
    TAlineacion alineacion = TAlineacion::IZQUIERDA;
    bool casilla = false;  // its cells are boxes to write in; an empty text leaves one out
  };
  QList<TColumna> columnas;
  int filas = 0;
  std::function<QString(int fila, int columna)> celda;
  TLetra letra, letra_titulos;
  std::function<TLetra(int fila, int columna)> letra_celda = {};  // where it is not `letra`
  bool partir = true;                                             // a long text takes several lines; else it is cut
  bool con_titulos = true;                                        // above a hairline, on every page
  double separacion = 3;                                          // between columns
  double raya_filas = 0;                                          // thickness of a line under each row
};

// One of several texts side by side, wrapped into its own width.
struct TCeldaTexto {
  QString texto;
  TLetra letra;
  double x = 0, ancho = 0;
  TAlineacion alineacion = TAlineacion::IZQUIERDA;
};

class TFlujo
{
public:
  // Of the blocks added from now on.
  double sangria = 0, sangria_derecha = 0;
  double interlineado = 1.15;

  void Texto(const QString& texto, const TLetra& letra, TAlineacion alineacion = TAlineacion::IZQUIERDA);
  void TextoMarcado(const QString& texto, const TLetra& letra);  // with <B> and <I>
  // A name and beside it, from that width on, its value; both wrapped.
  void Dato(const QString& nombre, const TLetra& letra_nombre, double ancho_nombre, const QString& valor,
            const TLetra& letra_valor, TAlineacion alineacion = TAlineacion::IZQUIERDA);
  void Celdas(const QList<TCeldaTexto>& celdas);  // kept on one page
  void Tabla(const TTablaImpresa& tabla);
  void Raya(double grosor = 0.1, const QColor& color = Qt::gray);
  void Imagen(const QImage& imagen, double ancho);
  void Dibujo(double alto, std::function<void(TLienzo& lienzo, const QRectF& lugar)> dibujar);
  void Espacio(double alto);
  void PaginaNueva();         // what follows begins a page
  void BajarHasta(double y);  // what follows stands there on the sheet, or lower

  void Flujo(const TFlujo& otro);   // its blocks, one after the other
  void Entero(const TFlujo& otro);  // the same, on one page if they fit
  void ConSiguiente();              // a heading: the last block is never left at the foot of a page
  void SeguidoDe();                 // the last block and the next are on one page if both fit

  bool Vacio() const { return m_bloques.empty(); }
  double Alto(double ancho) const;
  // At a fixed place, for frames and for blocks that stand side by side in a `Dibujo`.
  void Pintar(TLienzo& lienzo, const QPointF& esquina, double ancho) const;
  TRenglones Componer(double ancho) const;

private:
  using TBloque = std::function<TRenglones(double ancho)>;
  void Anadir(TBloque bloque);  // which is given the width between the indents
  void UnirUltimo(TRenglon::TUnion fuerza);
  void AnadirTexto(const QString& texto, const TLetra& letra, TAlineacion alineacion, bool con_marcas);

  std::vector<TBloque> m_bloques;
};

struct TDocumento {
  QString titulo;            // of the print job and the file
  QSizeF hoja = {210, 297};  // width and height
  QRectF cuerpo;             // where the flow goes
  QRectF cuerpo_siguientes;  // on the pages after the first, in the same width; none: as on the first
  std::function<void(TLienzo& lienzo, int pagina, int paginas)> marco;
  TFlujo flujo;
};

// The document laid out on its pages, which count from 1.
class TPaginas
{
public:
  explicit TPaginas(const TDocumento& documento);

  int Numero() const { return int(m_paginas.size()); }
  const QSizeF& Hoja() const { return m_hoja; }
  const QString& Titulo() const { return m_titulo; }
  void Pintar(TLienzo& lienzo, int pagina) const;

private:
  struct TPuesto {
    QPointF esquina;
    TPintura pintar;
  };
  class TCompaginador;

  QString m_titulo;
  QSizeF m_hoja;
  std::function<void(TLienzo&, int, int)> m_marco;
  std::vector<std::vector<TPuesto>> m_paginas;
};
