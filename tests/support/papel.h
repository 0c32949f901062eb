#pragma once
#include "ui/documento.h"

// What a page says, read back from its painting, in the order in which it was drawn.
struct TEscrito {
  QString texto;
  double x, y, ancho;  // mm; y is the line on which it stands
  QFont letra;
  double derecha() const { return x + ancho; }
};
QList<TEscrito> LeerPagina(const TPaginas& paginas, int pagina);
QStringList TextosPagina(const TPaginas& paginas, int pagina);
// Texts of a page that cover one another.
QStringList TextosEncimados(const TPaginas& paginas, int pagina);
// A picture of each page, "name-1.png" ..., in the folder that QUORVEX_FOTOS names; nothing without it.
void FotografiarPapel(const TPaginas& paginas, const QString& nombre);
