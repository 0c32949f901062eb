// The pages of articles and free concepts: a few rows that are typed.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "invoicing/wizard/asistente_documentos.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
constexpr int filas_conceptos = 5, filas_articulos = 9, maximo_descripcion = 390;
const QString DESCRIPCION = "EditDescripcion", CANTIDAD = "EditCantidad", IMPORTE = "EditImporte",
              PRECIO = "EditCosteUnitario", ARTICULO = "ComboBoxArticulo";

QLineEdit* descripcion(int fila)
{
  QLineEdit* edit = Edit(Num(DESCRIPCION, fila));
  edit->setMaxLength(maximo_descripcion);
  edit->setMinimumWidth(estilo::ancho_letras(24));  // narrow screens scroll
  return edit;
}
}

QString TPaginaLineas::Resumen() const
{
  double suma = 0;
  const std::vector<TLineaDocumento> lineas = Lineas();
  for (const TLineaDocumento& linea : lineas) suma += textoan(linea.importe);
  return QString::number(lineas.size()) + St(633) + realat_total(suma);
}

bool TPaginaLineas::CabenDescripciones()
{
  for (const TLineaDocumento& linea : Lineas())
    if (!CabeDescripcion(linea.descripcion)) return Rechazar(Num(DESCRIPCION, linea.ranura), descripcion_larga);
  return true;
}

// ---- 50: free concepts ----

TFormAsistenteNuevaFacturaConceptoLibre::TFormAsistenteNuevaFacturaConceptoLibre(TFormAsistenteNuevaFactura& a)
    : TPaginaLineas("FormAsistenteNuevaFacturaConceptoLibre", a)
{
  Rejilla rejilla{{"Concept", "Quantity", "Amount"}};
  for (int i = 1; i <= filas_conceptos; ++i)
    rejilla.Anadir({descripcion(i), Edit(Num(CANTIDAD, i), 10), Edit(Num(IMPORTE, i), 12)});
  rejilla.Estirar(0);
  Componer(Columna{Titulo("LabelTitulo", "Free concepts"), Hueco(1), rejilla, Parrafo("LabelMas", {}), Relleno()});
  for (int i = 1; i <= filas_conceptos; ++i) {
    TomaNumero(Num(CANTIDAD, i), tnumero::CUENTA);
    TomaNumero(Num(IMPORTE, i), tnumero::TOTAL);
  }
}

void TFormAsistenteNuevaFacturaConceptoLibre::FormShow()
{
  PonerTexto("LabelMas", St(asistente.EsAlbaran() ? 10485 : 10486));
  Foco(Num(DESCRIPCION, 1));
}

void TFormAsistenteNuevaFacturaConceptoLibre::Vaciar()
{
  for (int i = 1; i <= filas_conceptos; ++i)
    for (const QString& caja : {DESCRIPCION, CANTIDAD, IMPORTE}) PonerTexto(Num(caja, i), {});
}

bool TFormAsistenteNuevaFacturaConceptoLibre::Completa() const
{
  for (int i = 1; i <= filas_conceptos; ++i)
    if (!Texto(Num(IMPORTE, i)).isEmpty()) return true;
  return false;
}

void TFormAsistenteNuevaFacturaConceptoLibre::IrALoQueFalta()
{
  Foco(Num(Texto(Num(DESCRIPCION, 1)).isEmpty() ? DESCRIPCION : IMPORTE, 1));
}

// A row is a line by its amount. Nothing that was typed is left out in silence.
bool TFormAsistenteNuevaFacturaConceptoLibre::Aceptar()
{
  for (int i = 1; i <= filas_conceptos; ++i)
    if (Texto(Num(IMPORTE, i)).isEmpty() && !(Texto(Num(DESCRIPCION, i)) + Texto(Num(CANTIDAD, i))).trimmed().isEmpty())
      return Rechazar(Num(IMPORTE, i), "Please enter the amount of this concept, or 0.");
  return CabenDescripciones();
}

std::vector<TLineaDocumento> TFormAsistenteNuevaFacturaConceptoLibre::Lineas() const
{
  std::vector<TLineaDocumento> lineas;
  for (int i = 1; i <= filas_conceptos; ++i) {
    TLineaDocumento linea;
    linea.ranura = i;
    linea.tipo = "L";
    linea.descripcion = Texto(Num(DESCRIPCION, i)).trimmed();
    linea.cantidad = Texto(Num(CANTIDAD, i));
    linea.importe = Texto(Num(IMPORTE, i));
    if (!linea.importe.isEmpty()) lineas.push_back(linea);
  }
  return lineas;
}

// ---- 60: articles ----

TFormAsistenteNuevaFacturaArticulos::TFormAsistenteNuevaFacturaArticulos(TFormAsistenteNuevaFactura& a)
    : TPaginaLineas("FormAsistenteNuevaFacturaArticulos", a)
{
  Rejilla rejilla{{"Article", "Description", "Units", "Unit price"}};
  for (int i = 1; i <= filas_articulos; ++i)
    rejilla.Anadir(
        {Combo(Num(ARTICULO, i), {}, 16), descripcion(i), Edit(Num(CANTIDAD, i), 10), Edit(Num(PRECIO, i), 10)});
  rejilla.Estirar(1);
  Componer(Columna{Titulo("LabelTitulo", "Articles by reference"), Hueco(1), rejilla, Relleno()});
  for (int i = 1; i <= filas_articulos; ++i) {
    TomaNumero(Num(CANTIDAD, i), tnumero::CUENTA);
    TomaNumero(Num(PRECIO, i));
    AlElegir(Num(ARTICULO, i), [this, i] { GestionarCambioArticulo(i); });
  }
}

void TFormAsistenteNuevaFacturaArticulos::FormShow()
{
  for (int i = 1; i <= filas_articulos; ++i)
    PonerElementos(Num(ARTICULO, i), QStringList(QString()) + FormPrincipal->ListaCodigosArticulos);
  Foco(Num(ARTICULO, 1));
}

void TFormAsistenteNuevaFacturaArticulos::Vaciar()
{
  for (int i = 1; i <= filas_articulos; ++i)
    for (const QString& caja : {ARTICULO, DESCRIPCION, CANTIDAD, PRECIO}) PonerTexto(Num(caja, i), {});
}

bool TFormAsistenteNuevaFacturaArticulos::Existe(int fila) const
{
  return FormPrincipal->ListaCodigosArticulos.contains(Texto(Num(ARTICULO, fila)).trimmed(), Qt::CaseInsensitive);
}

void TFormAsistenteNuevaFacturaArticulos::GestionarCambioArticulo(int fila)
{
  const QString codigo = Texto(Num(ARTICULO, fila)).trimmed();
  if (codigo.isEmpty()) {
    for (const QString& caja : {DESCRIPCION, CANTIDAD, PRECIO}) PonerTexto(Num(caja, fila), {});
    return;
  }
  if (!Existe(fila)) return;
  TPrecioArticulo articulo;
  if (!a_precio_articulo(codigo, articulo)) return;
  TomaNumero(Num(CANTIDAD, fila), TipoDeCantidad(articulo.unidad));
  PonerTexto(Num(DESCRIPCION, fila), articulo.descripcion);
  PonerTexto(Num(PRECIO, fila), a_precio_articulo_venta(codigo));
}

bool TFormAsistenteNuevaFacturaArticulos::Completa() const
{
  bool alguno = false;
  for (int i = 1; i <= filas_articulos; ++i) {
    if (Texto(Num(ARTICULO, i)).isEmpty()) continue;
    if (Texto(Num(PRECIO, i)).isEmpty() || Texto(Num(CANTIDAD, i)).isEmpty()) return false;
    alguno = true;
  }
  return alguno;
}

void TFormAsistenteNuevaFacturaArticulos::IrALoQueFalta()
{
  for (int i = 1; i <= filas_articulos; ++i)
    for (const QString& caja : {ARTICULO, CANTIDAD, PRECIO})
      if (Texto(Num(caja, i)).isEmpty()) return Foco(Num(caja, i));
}

bool TFormAsistenteNuevaFacturaArticulos::Aceptar()
{
  for (int i = 1; i <= filas_articulos; ++i) {
    const QString codigo = Texto(Num(ARTICULO, i)).trimmed();
    const bool escrita =
        !(codigo + Texto(Num(DESCRIPCION, i)) + Texto(Num(CANTIDAD, i)) + Texto(Num(PRECIO, i))).trimmed().isEmpty();
    if (escrita && !Existe(i))
      return Rechazar(Num(ARTICULO, i), codigo.isEmpty() ? "Please choose the article of this line."
                                                         : codigo + ": there is no such article.");
  }
  return CabenDescripciones();
}

std::vector<TLineaDocumento> TFormAsistenteNuevaFacturaArticulos::Lineas() const
{
  std::vector<TLineaDocumento> lineas;
  for (int i = 1; i <= filas_articulos; ++i) {
    TLineaDocumento linea;
    linea.ranura = i;
    linea.tipo = "A";
    linea.codigo = Texto(Num(ARTICULO, i)).trimmed();
    linea.descripcion = Texto(Num(DESCRIPCION, i)).trimmed();
    linea.cantidad = Texto(Num(CANTIDAD, i));
    linea.precio = Texto(Num(PRECIO, i));
    linea.importe = TextoImporte(textoan(linea.cantidad) * textoan(linea.precio));
    if (!linea.codigo.isEmpty()) lineas.push_back(linea);
  }
  return lineas;
}
