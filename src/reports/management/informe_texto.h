#pragma once
#include <QList>
#include <QString>

// A report of plain text, written line by line into its page files. Only a finished one leaves any: those of an earlier
// report are gone as soon as it begins. Throws ErrorES when it cannot be written.
class TInformeTexto
{
public:
  TInformeTexto(const QString& nombre, const QString& titulo, int ancho, int margen);
  ~TInformeTexto();
  TInformeTexto(const TInformeTexto&) = delete;
  TInformeTexto& operator=(const TInformeTexto&) = delete;

  struct TCelda {
    QString texto;
    int ancho;
    bool derecha = false;  // numbers: never cut, they take blanks from the column at their left
  };
  void Linea(const QString& texto = {});
  void Linea(const QList<TCelda>& celdas);
  void Raya(QChar signo = u'-');
  void Centrada(const QString& texto);
  void Terminar();

private:
  QString m_nombre;
  int m_ancho;
  bool m_terminado = false;
};

// The columns of a line, one after the other.
QString ComponerColumnas(const QList<TInformeTexto::TCelda>& celdas);
// With separators: money with all its decimals, so that they stand under each other; other numbers with at most two.
QString ImporteInforme(double importe);
QString NumeroInforme(double valor);
