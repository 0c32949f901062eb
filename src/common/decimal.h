#pragma once
// The decimal forms under all number texts. Windows and business code use numeros.h.
#include <QStringView>

inline constexpr int MAXIMO_DECIMALES = 216;
inline constexpr int MAXIMO_ANCHO = 255;

// A real written with a fixed number of decimals. Its 18-digit decimal form is rounded, halves up: 0.125 gives
// "0.13", and 2.675, which is stored a little below that, "2.67". Kept on the stack, so that writing a number costs
// one allocation.
class TextoFijo
{
public:
  TextoFijo(int ancho, int decimales, double x);

  bool valido() const { return principio_ < FINAL; }  // false for what is no number
  QStringView vista() const { return {texto_ + principio_, fin_ - principio_}; }
  void quitar_ceros();  // trailing zeros of the decimals, and a point left bare
  void quitar_signo() { ++principio_; }
  QString texto(const QString& punto) const;

private:
  void poner(char16_t c) { texto_[--principio_] = c; }
  void escribir(quint64 cifras, int decimales);
  void escribir_enorme(double magnitud, int decimales);

  static constexpr int FINAL = 309 + 1 + MAXIMO_DECIMALES + 1;
  int principio_ = FINAL;
  int fin_ = FINAL;
  char16_t texto_[FINAL];
};

// x rounded to some decimals, as a number.
double redondear_fijo(int decimales, double x);

// What was worked out, an amount or an average: half a unit goes away from zero, whatever sums and multiplications have
// left of it. 21 % of 3.50 is 0.74, though the product lies a trace below 0.735.
double redondear(double x, int decimales);

// Reads a plain decimal number: sign, digits with one of . , ' among them, exponent. Tolerant: blanks anywhere and one
// "%" are skipped. False, and 0, when it is anything else.
bool leer_decimal(QStringView texto, bool tolerante, double& x);
