/*
 * Writes a text report line by line through the r_listado functions and composes its columns. The
 * constructor begins the report, the line methods add to it through Linea, and Terminar must be
 * the last call. If it is not reached, as when an exception passes through, the destructor closes
 * the report and deletes it.
 */
#include "reports/management/informe_texto.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "common/decimal.h"
#include "documents/importes.h"
#include "tables/relacion.h"

TInformeTexto::TInformeTexto(const QString& nombre, const QString& titulo, int ancho, int margen)
    : m_nombre(nombre), m_ancho(ancho)
{
  constexpr int margen_superior = 2;
  bool ok;
  r_listado_inicializar(nombre, titulo, {}, lineas_por_pagina_listados, ancho, margen_superior, margen,
                        bandera_listado::ENCABEZAMIENTO | bandera_listado::LINEAS_VACIAS, 604, ok);
  if (!ok) throw ErrorES(St(901));
}

TInformeTexto::~TInformeTexto()
{
  if (m_terminado) return;
  try {
    bool ok;
    r_listado_finalizar(ok);
    r_listado_eliminar(m_nombre, ok);
  } catch (const ErrorES&) {  // on the way out of a first failure, which the user is told about
  }
}

void TInformeTexto::Linea(const QString& texto)
{
  bool ok;
  r_listado_linea(texto.left(m_ancho), ok);
  if (!ok) throw ErrorES(St(901));
}

void TInformeTexto::Linea(const QList<TCelda>& celdas)
{
  Linea(ComponerColumnas(celdas));
}

void TInformeTexto::Raya(QChar signo)
{
  Linea(QString(m_ancho, signo));
}

void TInformeTexto::Centrada(const QString& texto)
{
  Linea(texto_centrado(texto, m_ancho));
}

void TInformeTexto::Terminar()
{
  bool ok;
  r_listado_finalizar(ok);
  if (!ok) throw ErrorES(St(901));
  // Set only after success: if closing fails, the destructor still deletes the pages.
  m_terminado = true;
}

QString ComponerColumnas(const QList<TInformeTexto::TCelda>& celdas)
{
  QString linea;
  int tomados = 0;  // blanks that the column at the right needs of this one
  // From right to left, because a number that is too wide takes blanks from the column before it.
  // With "Cliente Uno" in 10 columns and "1234567" in 5, the number and its blank need 8, so 3 are
  // taken and the name is cut to 7: "Cliente 1234567", still 15 wide.
  for (qsizetype i = celdas.size() - 1; i >= 0; --i) {
    const TInformeTexto::TCelda& celda = celdas[i];
    const int ancho = std::max(celda.ancho - tomados, 0);
    QString texto = celda.texto;
    if (celda.derecha) {
      if (i > 0) texto.prepend(u' ');
      tomados = std::max(int(texto.size()) - ancho, 0);
      texto = texto.rightJustified(ancho);
    } else {
      // What this column is too narrow to give is asked of the next one to the left.
      tomados = std::max(tomados - celda.ancho, 0);
      // A text that is cut keeps off the text beside it; numbers bring their own blank.
      const bool junto = i + 1 < celdas.size() && !celdas[i + 1].derecha && texto.size() >= ancho;
      texto = texto.left(junto ? ancho - 1 : ancho).leftJustified(ancho);
    }
    linea.prepend(texto);
  }
  return linea;
}

QString ImporteInforme(double importe)
{
  return texto_numero_a_puntos(TextoImporte(importe));
}

QString NumeroInforme(double valor)
{
  return texto_numero_a_puntos(realat(0, 2, redondear(valor, 2)));
}
