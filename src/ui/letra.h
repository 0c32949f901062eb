#pragma once
#include <QColor>
#include <QFont>
#include <QString>

// Letters on paper and their measures, in millimetres. They are the same for every printer, PDF file and screen, so a
// line breaks at the same word everywhere.

struct TLetra {
  QString nombre = QStringLiteral("Arial");
  double puntos = 9;
  QColor color = Qt::black;
  bool negrita = false, italica = false;

  TLetra De(double otros_puntos) const;  // the same in another size
  TLetra Negrita(bool si = true) const;
  TLetra Color(const QColor& otro) const;
};

// The font itself if it is installed, else the one whose letters are as wide.
QString FamiliaInstalada(const QString& nombre);

// A font to paint with while the painter counts in these units; `TLienzo` does so.
constexpr double unidades_por_mm = 20 * 72 / 25.4;
QFont FuenteImpresa(const TLetra& letra);

double AnchoTexto(const QString& texto, const TLetra& letra);
QString TextoRecortado(const QString& texto, const TLetra& letra, double ancho);  // ends in "..." if it is longer
TLetra LetraQueCabe(const QString& texto, const TLetra& letra, double ancho);     // smaller, if it is longer
double AltoLetra(const TLetra& letra);    // from the top of its tallest character to the bottom of the lowest
double SubidaLetra(const TLetra& letra);  // from there to the line on which it stands
