#include "common/numeros.h"

#include <cstdio>

#include "common/decimal.h"
#include "common/letras.h"
#include "common/numeros_impresos.h"
#include "common/pagina_codigos.h"
#include "common/textos.h"

namespace
{

QString corto(QString texto)
{
  texto.truncate(LARGO_CORTO);
  return texto;
}

QString escrito(const TextoFijo& fijo)
{
  return fijo.valido() ? corto(fijo.texto(separador_decimal)) : QString();
}

// The digits of negative keys are complemented, so that a larger magnitude sorts first.
QChar complemento(QChar c)
{
  return CaracterDeCodigo(uchar(105 - CodigoDeCaracter(c)));
}

double leer_numero(QStringView texto);

double leer_clave_negativa(QStringView texto)
{
  QChar numero[LARGO_CORTO];
  numero[0] = u'-';
  std::transform(texto.begin() + 1, texto.end(), numero + 1, complemento);
  return leer_numero({numero, texto.size()});
}

// "3/2", "2-3/4"
double leer_fraccion(QStringView texto, qsizetype barra)
{
  if (texto.indexOf(u'/', barra + 1) >= 0) return 0;
  const double denominador = leer_numero(texto.mid(barra + 1));
  if (denominador == 0) return 0;
  double entero = 0;
  qsizetype principio = 0;
  const auto guion = texto.left(barra).indexOf(u'-');
  if (guion >= 0) {
    entero = leer_numero(texto.left(guion));
    principio = guion + 1;
  }
  const double x = entero + leer_numero(texto.mid(principio, barra - principio)) / denominador;
  return std::isfinite(x) ? x : 0;
}

double leer_numero(QStringView texto)
{
  double x;
  if (leer_decimal(texto, true, x)) return x;
  if (texto.isEmpty()) return 0;
  if (texto[0] == u'*') return leer_clave_negativa(texto);
  if (const auto barra = texto.indexOf(u'/'); barra >= 0) return leer_fraccion(texto, barra);
  if (const auto puntos = texto.indexOf(u':'); puntos >= 0) {
    return leer_numero(texto.left(puntos)) + leer_numero(texto.mid(puntos + 1)) / 60;
  }
  return 0;
}

}  // namespace

QString enteroat(qint64 n)
{
  return QString::number(n);
}

QString enteroat_ceros(int n, int ancho)
{
  if (n < 0) {
    QString clave = QString::number(-qint64(n)).rightJustified(ancho - 1, u' ');
    std::transform(clave.begin(), clave.end(), clave.begin(), complemento);
    return corto(u'*' + clave);
  }
  QString clave = QString::number(n);
  // A date of this century in a key that is too narrow for it goes without its year.
  if (ancho > 0 && clave.size() > ancho && clave.size() > 4 && clave.startsWith(u"20")) clave.remove(0, 4);
  return corto(clave.rightJustified(ancho, u'0'));
}

QString realat(int ancho, int decimales, double x)
{
  TextoFijo fijo(ancho, decimales, x);
  fijo.quitar_ceros();
  if (fijo.vista() == u"-0") fijo.quitar_signo();
  return escrito(fijo);
}

QString realat_ceros(int ancho, int decimales, double x)
{
  TextoFijo fijo(ancho, decimales, x);
  if (fijo.vista() == u"-0.00") fijo.quitar_signo();
  return escrito(fijo);
}

QString realat_subtotal(double x)
{
  return realat(0, decimales_subtotales, x);
}

QString realat_total(double x)
{
  return realat_ceros(0, decimales_totales, x);
}

QString realat_precio_unitario(double x)
{
  return realat(0, decimales_precio_unitario, x);
}

QString realat_precio_unitario_dejando_decimales(double x)
{
  return escrito(TextoFijo(0, decimales_precio_unitario, x));
}

QString realat_limpio(double x)
{
  TextoFijo fijo(0, 10, x);
  fijo.quitar_ceros();
  return escrito(fijo);
}

double suma_cantidades(double x)
{
  constexpr double un_pelo = 1e-5;
  return std::fabs(x) < un_pelo ? 0 : textoan(realat_limpio(x));
}

QString realat_limpio_separador(double x)
{
  return realat_limpio(x);
}

QString realat_significativos(int significativos, int maximo_decimales, double x)
{
  if (x == 0) return QStringLiteral("0");
  const double magnitud = std::fabs(x);
  if (magnitud < 1) return realat(0, maximo_decimales, x);
  int cifras_enteras = 1;
  for (double limite = 10; magnitud >= limite && std::isfinite(limite); limite *= 10) ++cifras_enteras;
  return realat(0, std::min(maximo_decimales, std::max(0, significativos - cifras_enteras)), x);
}

QString porcentaje_limpio(double porcentaje, double base)
{
  return realat(0, base >= 100 ? 2 : 1, porcentaje);
}

QString texto_numero_con_separadores(const QString& numero, const QString& millares, const QString& decimal)
{
  QStringView resto = vista_corta(numero);
  QString resultado;
  if (resto.startsWith(u'-')) {
    resultado += u'-';
    resto = resto.mid(1);
  }
  const auto es_punto = [](QChar c) { return c == u'.' || c == u',' || c == u'\''; };
  const auto punto = std::find_if(resto.begin(), resto.end(), es_punto) - resto.begin();
  for (qsizetype i = 0; i < punto; ++i) {
    resultado += resto[i];
    const auto quedan = punto - i - 1;
    if (quedan > 0 && quedan % 3 == 0) resultado += millares;
  }
  if (punto + 1 < resto.size()) {
    resultado += decimal;
    for (const QChar c : resto.mid(punto + 1)) resultado += es_punto(c) ? QChar(u'.') : c;
  }
  return corto(resultado);
}

QString con_separador_decimal(const QString& numero)
{
  if (separador_decimal.isEmpty() || numero.contains(separador_decimal) ||
      (!numero.contains(u'.') && !numero.contains(u',')))
    return numero;
  static const QRegularExpression con_decimales(QStringLiteral("^(-?\\d*)[.,](\\d+)$"));
  const auto partes = con_decimales.match(numero);
  return partes.hasMatch() ? partes.captured(1) + separador_decimal + partes.captured(2) : numero;
}

QString texto_numero_a_puntos(const QString& numero)
{
  return texto_numero_con_separadores(numero, separador_millares, separador_decimal);
}

QString texto_numero_a_la_derecha(const QString& numero, int ancho, int decimales)
{
  QStringView texto = vista_corta(numero);
  double x = 0;
  if (!texto.isEmpty()) {
    while (texto.startsWith(u' ')) texto = texto.mid(1);
    if (!leer_decimal(texto, false, x)) return QStringLiteral(" ");
  }
  return corto(TextoFijo(ancho, decimales, x).vista().toString());
}

QString NumeroPulgadasAFraccional(double pulgadas)
{
  static constexpr struct {
    int numerador, denominador;
  } FRACCIONES[] = {{1, 16}, {1, 8},   {3, 16}, {1, 4},   {5, 16}, {3, 8},   {7, 16}, {1, 2}, {9, 16},
                    {5, 8},  {11, 16}, {3, 4},  {13, 16}, {7, 8},  {15, 16}, {1, 3},  {2, 3}};
  constexpr double TOLERANCIA = 0.001;

  const double entero = std::trunc(pulgadas);
  const double resto = pulgadas - entero;
  if (!(std::fabs(entero) < 1e18)) return realat(0, 3, pulgadas);
  if (std::fabs(resto) <= TOLERANCIA) return enteroat(qint64(entero));
  for (const auto& f : FRACCIONES) {
    if (std::fabs(resto - double(f.numerador) / f.denominador) > TOLERANCIA) continue;
    const QString fraccion = QString::number(f.numerador) + u'/' + QString::number(f.denominador);
    return entero == 0 ? fraccion : enteroat(qint64(entero)) + u'-' + fraccion;
  }
  return realat(0, 3, pulgadas);
}

double textoan(const QString& texto)
{
  return leer_numero(vista_corta(texto));
}

double textoan_sufijos(const QString& texto)
{
  for (const QChar sufijo : {u'%', u'h', u'H'}) {
    const auto i = texto.indexOf(sufijo);
    if (i >= 0) return textoan(QString(texto).remove(i, 1));
  }
  return textoan(texto);
}

double textoan_o_porcentaje(const QString& texto)
{
  return textoan(restar_texto(texto, QStringLiteral("%")));
}

int textoae(const QString& texto)
{
  const double x = std::nearbyint(textoan(texto));  // ties to even
  return int(std::clamp(x, double(std::numeric_limits<int>::min()), double(std::numeric_limits<int>::max())));
}

double real_total(double x)
{
  return redondear_fijo(decimales_totales, x);
}

QString texto_complementario(const QString& texto)
{
  QString clave = texto.left(LARGO_CORTO);
  for (QChar& c : clave) c = CaracterDeCodigo(uchar(286 - CodigoDeCaracter(c)));
  return clave;
}

QString texto_numero_complementario(const QString& numero)
{
  QStringView texto = vista_corta(numero);
  if (texto.startsWith(u'-')) texto = texto.mid(1);
  QString clave;
  clave.reserve(texto.size());
  for (const QChar c : texto) {
    if (c != u'.') clave += c == u' ' ? QChar(u'9') : complemento(c);
  }
  return clave;
}

double signo(double x)
{
  return x > 0 ? 1 : x < 0 ? -1 : 0;
}

int minimo(int a, int b)
{
  return std::min(a, b);
}

int maximo(int a, int b)
{
  return std::max(a, b);
}

void swapr(double& a, double& b)
{
  std::swap(a, b);
}

void swape(int& a, int& b)
{
  std::swap(a, b);
}

void campana()
{
  std::fputc('\a', stdout);
  std::fflush(stdout);
}
