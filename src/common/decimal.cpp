#include "common/decimal.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace
{

__extension__ typedef unsigned __int128 entero128;

constexpr auto POTENCIAS = [] {
  std::array<quint64, 20> p{1};
  for (size_t i = 1; i < p.size(); ++i) p[i] = p[i - 1] * 10;
  return p;
}();

// Powers of ten that a double holds exactly.
constexpr double POTENCIAS_REALES[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                       1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
constexpr int MAXIMA_POTENCIA_REAL = 22;
constexpr quint64 MAXIMO_ENTERO_EXACTO = quint64(1) << 53;
constexpr double LIMITE_18_CIFRAS = 1e18;

// The magnitude (below 10^18) in 18 digits, exactly rounded, ties to even: cifras / 10^escala. Below 10 there are
// 17 decimals.
quint64 dieciocho_cifras(double magnitud, int& escala)
{
  escala = 17;
  while (escala > 0 && magnitud >= POTENCIAS_REALES[18 - escala]) --escala;

  int exponente;
  const double fraccion = std::frexp(magnitud, &exponente);
  const auto mantisa = quint64(std::ldexp(fraccion, 53));
  const int bits = 53 - exponente;  // magnitude = mantisa / 2^bits
  if (bits <= 0) return quint64(magnitud) * POTENCIAS[escala];
  if (bits >= 128) return 0;

  const entero128 producto = entero128(mantisa) * POTENCIAS[escala];
  const entero128 resto = producto & ((entero128(1) << bits) - 1);
  const entero128 mitad = entero128(1) << (bits - 1);
  auto cifras = quint64(producto >> bits);
  if (resto > mitad || (resto == mitad && (cifras & 1))) ++cifras;
  return cifras;
}

// The magnitude times 10^decimales, halves of its 18-digit form rounded up. `decimales` comes down to the digits
// there are.
quint64 cifras_redondeadas(double magnitud, int& decimales)
{
  int escala;
  const quint64 cifras = dieciocho_cifras(magnitud, escala);
  if (decimales >= escala) {
    decimales = escala;
    return cifras;
  }
  const quint64 divisor = POTENCIAS[escala - decimales];
  return cifras / divisor + (cifras % divisor >= divisor / 2 ? 1 : 0);
}

// What the short way of leer_decimal cannot hold exactly.
bool leer_largo(QStringView texto, double& x)
{
  char limpio[256];
  int n = 0;
  for (const QChar c : texto) {
    if (c == u' ' || c == u'%' || (c == u'+' && n == 0)) continue;
    if (n == int(sizeof limpio)) return false;
    limpio[n++] = (c == u',' || c == u'\'') ? '.' : char(c.unicode());
  }
  return std::from_chars(limpio, limpio + n, x).ec == std::errc();
}

}  // namespace

TextoFijo::TextoFijo(int ancho, int decimales, double x)
{
  if (!std::isfinite(x)) return;
  decimales = std::clamp(decimales, 0, MAXIMO_DECIMALES);
  const double magnitud = std::fabs(x);
  if (magnitud < LIMITE_18_CIFRAS) {
    int hay = decimales;
    const quint64 cifras = cifras_redondeadas(magnitud, hay);
    for (int i = hay; i < decimales; ++i) poner(u'0');
    if (hay == 0 && decimales > 0) poner(u'.');
    escribir(cifras, hay);
  } else {
    escribir_enorme(magnitud, decimales);
  }
  if (std::signbit(x)) poner(u'-');
  for (int i = FINAL - principio_; i < std::min(ancho, MAXIMO_ANCHO); ++i) poner(u' ');
}

void TextoFijo::escribir(quint64 cifras, int decimales)
{
  for (int i = 0; i < decimales; ++i, cifras /= 10) poner(char16_t(u'0' + cifras % 10));
  if (decimales > 0) poner(u'.');
  do {
    poner(char16_t(u'0' + cifras % 10));
    cifras /= 10;
  } while (cifras > 0);
}

void TextoFijo::escribir_enorme(double magnitud, int decimales)
{
  char forma[32];  // d.ddddddddddddddddde+xx
  std::snprintf(forma, sizeof forma, "%.17e", magnitud);
  const int exponente = std::atoi(forma + 20);
  for (int i = 0; i < decimales; ++i) poner(u'0');
  if (decimales > 0) poner(u'.');
  for (int i = 17; i < exponente; ++i) poner(u'0');
  for (int i = 18; i > 1; --i) poner(char16_t(forma[i]));
  poner(char16_t(forma[0]));
}

void TextoFijo::quitar_ceros()
{
  if (!vista().contains(u'.')) return;
  while (texto_[fin_ - 1] == u'0') --fin_;
  if (texto_[fin_ - 1] == u'.') --fin_;
}

QString TextoFijo::texto(const QString& punto) const
{
  QString resultado(reinterpret_cast<const QChar*>(texto_ + principio_), fin_ - principio_);
  const auto i = resultado.indexOf(u'.');
  if (i >= 0) {
    if (punto.size() == 1) {
      resultado[i] = punto[0];
    } else {
      resultado.replace(i, 1, punto);
    }
  }
  return resultado;
}

double redondear_fijo(int decimales, double x)
{
  const double magnitud = std::fabs(x);
  if (!(magnitud < LIMITE_18_CIFRAS)) return std::isfinite(x) ? x : 0;
  int hay = std::clamp(decimales, 0, MAXIMO_DECIMALES);
  const quint64 cifras = cifras_redondeadas(magnitud, hay);
  if (cifras == 0) return 0;
  double redondeado = double(cifras) / POTENCIAS_REALES[hay];
  if (cifras > MAXIMO_ENTERO_EXACTO) leer_decimal(TextoFijo(0, decimales, magnitud).vista(), false, redondeado);
  return std::copysign(redondeado, x);
}

double redondear(double x, int decimales)
{
  const double factor = POTENCIAS_REALES[std::clamp(decimales, 0, 9)], resto = 1e-9 + std::fabs(x) * 1e-15;
  return std::round((x + (x < 0 ? -resto : resto)) * factor) / factor;
}

bool leer_decimal(QStringView texto, bool tolerante, double& x)
{
  x = 0;
  quint64 cifras = 0;
  int escala = 0;
  int exponente = 0;
  bool negativo = false;
  bool alguna = false;
  bool punto = false;
  bool largo = false;
  bool porcentaje = false;
  enum { PRINCIPIO, NUMERO, TRAS_E, SIGNO_E, CIFRAS_E } estado = PRINCIPIO;

  for (const QChar qc : texto) {
    const char16_t c = qc.unicode();
    if (c >= u'0' && c <= u'9') {
      const int cifra = c - u'0';
      if (estado >= TRAS_E) {
        estado = CIFRAS_E;
        exponente = std::min(exponente * 10 + cifra, 99999);
        largo = true;
        continue;
      }
      estado = NUMERO;
      alguna = true;
      if (cifras >= POTENCIAS[18]) {
        largo = true;
      } else {
        cifras = cifras * 10 + unsigned(cifra);
        if (punto) ++escala;
      }
    } else if (c == u'.' || c == u',' || c == u'\'') {
      if (punto || estado >= TRAS_E) return false;
      punto = true;
      estado = NUMERO;
    } else if (tolerante && c == u' ') {
      continue;
    } else if (tolerante && c == u'%' && !porcentaje) {
      porcentaje = true;
    } else if (c == u'-' || c == u'+') {
      if (estado == PRINCIPIO) {
        negativo = c == u'-';
        estado = NUMERO;
      } else if (estado == TRAS_E) {
        estado = SIGNO_E;
      } else {
        return false;
      }
    } else if ((c == u'e' || c == u'E') && alguna && estado == NUMERO) {
      estado = TRAS_E;
    } else {
      return false;
    }
  }

  if (estado == TRAS_E || estado == SIGNO_E) return false;
  if (!alguna) return punto;  // a lone point reads as 0
  if (cifras == 0) return true;
  if (largo || cifras > MAXIMO_ENTERO_EXACTO || escala > MAXIMA_POTENCIA_REAL) {
    if (leer_largo(texto, x)) return true;
    x = 0;
    return false;
  }
  x = double(cifras) / POTENCIAS_REALES[escala];
  if (negativo) x = -x;
  return true;
}
