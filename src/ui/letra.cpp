/*
 * Turns a description of letters into a Qt font sized in twentieths of a point, and measures texts
 * with it in millimetres. The measures take the same font that is meant for painting, so a width
 * found here is the width drawn. Installed families are looked up once per name and then
 * remembered.
 */
#include "ui/letra.h"

#include <QFontDatabase>
#include <QFontMetricsF>
#include <QHash>

using namespace Qt::StringLiterals;

TLetra TLetra::De(double otros_puntos) const
{
  TLetra letra = *this;
  letra.puntos = otros_puntos;
  return letra;
}

TLetra TLetra::Negrita(bool si) const
{
  TLetra letra = *this;
  letra.negrita = si;
  return letra;
}

// Like De and Negrita it changes a copy, so calls can be chained and the letter they start from
// stays as it was.
TLetra TLetra::Color(const QColor& otro) const
{
  TLetra letra = *this;
  letra.color = otro;
  return letra;
}

// What the system would pick differs from machine to machine.
QString FamiliaInstalada(const QString& nombre)
{
  static QHash<QString, QString> halladas;
  // Spaces and capitals make no difference: " Arial" and "arial" share one entry.
  const QString clave = nombre.trimmed().toLower();
  if (const auto hallada = halladas.constFind(clave); hallada != halladas.constEnd()) return *hallada;

  static const QHash<QString, QString> parecidas = {
      {u"times new roman"_s, u"Liberation Serif"_s},
      {u"courier new"_s, u"Liberation Mono"_s},
      {u"verdana"_s, u"DejaVu Sans"_s},
      {u"tahoma"_s, u"DejaVu Sans"_s},
  };
  const QString familia =
      QFontDatabase::hasFamily(nombre.trimmed()) ? nombre.trimmed() : parecidas.value(clave, u"Liberation Sans"_s);
  halladas.insert(clave, familia);
  return familia;
}

QFont FuenteImpresa(const TLetra& letra)
{
  QFont fuente(FamiliaInstalada(letra.nombre));
  // A unit is a twentieth of a point, so 9 points become 180 pixels. Qt refuses a size of 0, hence
  // the least of 1.
  fuente.setPixelSize(qMax(1, qRound(letra.puntos * 20)));
  fuente.setBold(letra.negrita);
  fuente.setItalic(letra.italica);
  // Hinting would fit the letters to a grid of dots, and their widths would then depend on it.
  fuente.setHintingPreference(QFont::PreferNoHinting);
  return fuente;
}

double AnchoTexto(const QString& texto, const TLetra& letra)
{
  return QFontMetricsF(FuenteImpresa(letra)).horizontalAdvance(texto) / unidades_por_mm;
}

QString TextoRecortado(const QString& texto, const TLetra& letra, double ancho)
{
  return QFontMetricsF(FuenteImpresa(letra)).elidedText(texto, Qt::ElideRight, ancho * unidades_por_mm);
}

TLetra LetraQueCabe(const QString& texto, const TLetra& letra, double ancho)
{
  // From 9 points it tries 8.75, 8.5 and so on. At 4 it stops, even if the text is still too wide.
  constexpr double minimo = 4;
  TLetra menor = letra;
  while (menor.puntos > minimo && AnchoTexto(texto, menor) > ancho) menor.puntos -= 0.25;
  return menor;
}

double AltoLetra(const TLetra& letra)
{
  return QFontMetricsF(FuenteImpresa(letra)).height() / unidades_por_mm;
}

double SubidaLetra(const TLetra& letra)
{
  return QFontMetricsF(FuenteImpresa(letra)).ascent() / unidades_por_mm;
}
