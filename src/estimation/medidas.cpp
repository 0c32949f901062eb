#include "estimation/medidas.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/calculo.h"
#include "estimation/registros.h"
#include "ui/campos.h"
#include "ui/servicios.h"

namespace
{
// "A4 297x210": the name in front and the size behind it.
QString nombre_formato(const QString& texto, QString& medida)
{
  medida = texto.trimmed();
  if (medida.isEmpty() || !medida.front().isLetter()) return {};
  const qsizetype blanco = medida.indexOf(u' ');
  const QString nombre = blanco < 0 ? medida : medida.left(blanco);
  medida = blanco < 0 ? QString() : medida.mid(blanco + 1).trimmed();
  return nombre;
}

// The part before (0) or after (1) the first "x".
QString lado(const QString& texto, int cual)
{
  const QString medida = extraer_dimensiones(texto);
  const qsizetype x = medida.indexOf(u'x', 0, Qt::CaseInsensitive);
  if (x < 0) return cual ? QString() : medida;
  return (cual ? medida.mid(x + 1) : medida.left(x)).trimmed();
}

bool sin_convertir(const QString& texto, bool activo)
{
  return !activo || texto.trimmed().isEmpty() || texto.contains(u'<');
}

// Sizes shown in inches come back exactly as they were stored, though sixteenths of an inch are coarser.
QHash<QString, QString>& medidas_mostradas()
{
  static QHash<QString, QString> mostradas;
  return mostradas;
}

QString pulgadas(double cm)
{
  const double x = cm / CM_PULGADA, dieciseisavos = std::round(x * 16) / 16;
  return std::abs(x - dieciseisavos) <= 0.005 ? NumeroPulgadasAFraccional(dieciseisavos) : realat(0, 2, x);
}

template <class F>
QString convertir_lados(const QString& texto, F convertir)
{
  QString medida;
  const QString nombre = nombre_formato(texto, medida);
  if (medida.isEmpty()) return texto;
  const QString alto = AltoFormato(medida), ancho = AnchoFormato(medida);
  QString r = convertir(textoan(alto));
  if (!ancho.isEmpty()) r += u'x' + convertir(textoan(ancho));
  return nombre.isEmpty() ? r : nombre + u' ' + r;
}
}

// ---- Quantities ----

QString CopiasDe(const QString& cantidad)
{
  return cantidad.section(u'x', 0, 0, QString::SectionCaseInsensitiveSeps).trimmed();
}
QString HojasDe(const QString& cantidad)
{
  return cantidad.section(u'x', 1, -1, QString::SectionCaseInsensitiveSeps).trimmed();
}
QString TextoCantidad(const QString& copias, const QString& hojas)
{
  return hojas.isEmpty() ? copias : copias + u'x' + hojas;
}

QString HorasSinLetra(const QString& texto)
{
  static const QRegularExpression horas(QStringLiteral("^([^hH]*\\d)\\s*[hH]\\s*(\\d{1,2})?$"));
  const auto hallada = horas.match(texto.trimmed());
  if (!hallada.hasMatch()) return texto;
  return hallada.captured(2).isEmpty() ? hallada.captured(1) : hallada.captured(1) + u':' + hallada.captured(2);
}

// ---- Sizes ----

QString extraer_dimensiones(const QString& texto)
{
  QString medida;
  nombre_formato(texto, medida);
  for (const char* por : {"POR", "PER", "BY"})
    medida.replace(QLatin1String(por), QStringLiteral("x"), Qt::CaseInsensitive);
  for (const char* unidad : {"CM", "IN", "\""}) medida.remove(QLatin1String(unidad), Qt::CaseInsensitive);
  // "8 1/2" is eight and a half: a number by itself would lose the blank.
  static const QRegularExpression hueco_de_fraccion(QStringLiteral("(\\d) +(?=\\d+/\\d)"));
  return medida.replace(hueco_de_fraccion, QStringLiteral("\\1-")).trimmed();
}

QString AltoFormato(const QString& medida)
{
  return lado(medida, 0);
}
QString AnchoFormato(const QString& medida)
{
  return lado(medida, 1);
}
TMedida LeerMedida(const QString& texto)
{
  return {textoan(lado(texto, 0)), textoan(lado(texto, 1))};
}
QString TextoMedida(const TMedida& m)
{
  return realat(0, 4, m.alto) + u'x' + realat(0, 4, m.ancho);
}

bool a_dimensiones_validas(const QString& medida)
{
  return !EnOtraUnidad(medida) && !LeerMedida(medida).vacia();
}
bool EnOtraUnidad(const QString& medida)
{
  static const QRegularExpression pulgadas(QStringLiteral("\\d\\s*(in\\b|\")"),
                                           QRegularExpression::CaseInsensitiveOption),
      centimetros(QStringLiteral("\\d\\s*cm\\b"), QRegularExpression::CaseInsensitiveOption);
  return medida.contains(medidas_pulgadas ? centimetros : pulgadas);
}
bool a_ambas_dimensiones_menores(const QString& p, const QString& q)
{
  return cabe_en(LeerMedida(p), LeerMedida(q));
}
bool a_ambas_dimensiones_mayores(const QString& p, const QString& q)
{
  return cabe_en(LeerMedida(q), LeerMedida(p));
}
bool a_dimensiones_mayores(const QString& p, const QString& q)
{
  return !a_ambas_dimensiones_menores(p, q);
}

bool a_dimensiones_mayores_del_doble(const QString& p, const QString& q)
{
  const TMedida a = LeerMedida(p), b = LeerMedida(q);
  return !a.vacia() && !b.vacia() && (a.menor() > 2 * b.menor() || a.mayor() > 2 * b.mayor());
}

bool a_dimensiones_menores(const QString& p, const QString& q)
{
  const TMedida a = LeerMedida(p), b = LeerMedida(q);
  if (a.ancho == 0) return b.ancho != 0 || a.alto < b.alto;
  return a.alto * a.ancho < b.alto * b.ancho;
}

bool a_alguna_dimension_mayor_que(const QString& medida, double limite)
{
  return LeerMedida(medida).mayor() > limite;
}
bool a_dimensiones_muy_grandes(const QString& medida)
{
  return a_alguna_dimension_mayor_que(medida, 500);
}
bool a_dimensiones_muy_pequenas(const QString& medida)
{
  const TMedida m = LeerMedida(medida);
  return (m.alto != 0 && m.alto < 5) || (m.ancho != 0 && m.ancho < 5);
}

int a_suma_tintas(const QString& tintas)
{
  return leer_tintas(tintas).suma();
}
QString a_tintas_normales(const QString& tintas)
{
  static const QRegularExpression separador(QStringLiteral("(?<=\\d)\\s*[/xX-]\\s*(?=\\d)"));
  return QString(tintas).replace(separador, QStringLiteral("+"));
}
bool a_tintas_validas(const QString& escritas)
{
  const QString tintas = a_tintas_normales(escritas);
  const auto permitido = [](QChar c) { return c == u' ' || c == u'+' || (c >= u'0' && c <= u'9'); };
  return std::all_of(tintas.begin(), tintas.end(), permitido) && tintas.count(u'+') <= 1 &&
         a_suma_tintas(tintas) <= 100;
}

QString FormatoAInterfaz(const QString& medida)
{
  if (sin_convertir(medida, medidas_pulgadas)) return medida;
  const QString mostrada = convertir_lados(medida, pulgadas);
  medidas_mostradas()[mostrada] = medida;
  return mostrada;
}

QString FormatoADisco(const QString& medida)
{
  if (sin_convertir(medida, medidas_pulgadas)) return medida;
  static const QRegularExpression por(QStringLiteral("(?<=\\d)\\s*[xX]\\s*(?=\\d)"));
  const auto conocida = medidas_mostradas().constFind(QString(medida).replace(por, QStringLiteral("x")).trimmed());
  if (conocida != medidas_mostradas().constEnd()) return *conocida;
  // Five decimals hold a sixteenth of an inch exactly, so that two halves still fit into the whole.
  return convertir_lados(medida, [](double x) { return realat(0, 5, x * CM_PULGADA); });
}

QString FormatoImpreso(const QString& medida, const QString& decimal)
{
  static const QRegularExpression punto(QStringLiteral("(?<=\\d)[.,'](?=\\d)"));
  return FormatoAInterfaz(medida).replace(punto, decimal);
}

// ---- Lengths, weights, areas ----

namespace
{
QString convertir(const QString& texto, bool activo, double factor, int decimales)
{
  return sin_convertir(texto, activo) ? texto : realat(0, decimales, textoan(texto) * factor);
}

enum class TImperial { No, Libra, Pie };
TImperial unidad_imperial(const QString& unidad)
{
  const auto es = [&](const QString& nombre) { return misma_clave(unidad, nombre); };
  if (es(QStringLiteral("LIBRA")) || es(QStringLiteral("POUND")) || es(St(10959))) return TImperial::Libra;
  if (es(QStringLiteral("PIE")) || es(QStringLiteral("FOOT")) || es(St(10962))) return TImperial::Pie;
  return TImperial::No;
}
// Shown units in one stored unit: pounds in a kilogram, feet in a metre.
double por_unidad_guardada(const QString& unidad)
{
  switch (unidad_imperial(unidad)) {
    case TImperial::Libra:
      return LIBRAS_KG;
    case TImperial::Pie:
      return PIES_METRO;
    default:
      return 1;
  }
}
}

QString MetrosAInterfaz(const QString& metros)
{
  return convertir(metros, medidas_pulgadas, PIES_METRO, 2);
}
QString KgsAInterfaz(const QString& kgs)
{
  return convertir(kgs, medidas_usa, LIBRAS_KG, 2);
}
QString KgsADisco(const QString& peso)
{
  return convertir(peso, medidas_usa, 1 / LIBRAS_KG, 5);
}
QString MetrosCuadradosAInterfaz(const QString& s)
{
  return convertir(s, medidas_pulgadas, PIES2_METRO2, 2);
}
QString MetrosCuadradosADisco(const QString& s)
{
  return convertir(s, medidas_pulgadas, 1 / PIES2_METRO2, 5);
}

QString UnidadesAInterfaz(const QString& cantidad, const QString& unidad)
{
  const double factor = por_unidad_guardada(unidad), x = textoan(cantidad);
  return factor == 1 || x == 0 ? con_separador_decimal(cantidad) : realat(0, 2, x * factor);
}
QString CantidadADisco(const QString& cantidad, const QString& unidad)
{
  const double factor = por_unidad_guardada(unidad), x = textoan(cantidad);
  return factor == 1 || x == 0 ? cantidad : realat(0, 8, x / factor);
}
QString CosteAInterfaz(const QString& coste, const QString& unidad)
{
  const double factor = por_unidad_guardada(unidad), x = textoan(coste);
  return factor == 1 || x == 0 ? con_separador_decimal(coste) : realat_significativos(8, 7, x / factor);
}
QString CosteADisco(const QString& coste, const QString& unidad)
{
  const double factor = por_unidad_guardada(unidad), x = textoan(coste);
  return factor == 1 || x == 0 ? coste : realat(0, 8, x * factor);
}
QString LoteAInterfaz(const QString& lote, const QString& unidad)
{
  return unidad_imperial(unidad) == TImperial::Pie ? UnidadesAInterfaz(lote, unidad) : lote;
}

namespace
{
// Area of the sheet whose ream gives a grade its basis weight, in m2.
double superficie_resma_base(const QString& grado)
{
  const QString base_corriente = QStringLiteral("24x36");
  QString medida = base_corriente;
  const QString buscado = mayusculas(grado);
  int mejor = 0;  // 1 the grade's name stands in the paper's, 2 the reverse, 3 equal
  Recorrer(rgp, [&](const tvalor& v) {
    const QString nombre = mayusculas(r_lvp_por_nombre(v, rgp, QStringLiteral("Nombre")));
    if (nombre.isEmpty() || buscado.isEmpty()) return true;
    const int parecido = nombre == buscado ? 3 : nombre.contains(buscado) ? 2 : buscado.contains(nombre) ? 1 : 0;
    if (parecido <= mejor) return true;
    mejor = parecido;
    medida = r_lvp_por_nombre(v, rgp, QStringLiteral("Dim. Resma Base"));
    return mejor < 3;
  });
  // "White Top" names a sheet of a carbonless set by its colour and place alone.
  if (mejor == 0 && !buscado.isEmpty()) {
    QString resto = grado, color, posicion;
    ExtraerColorTipoHojaCopiativo(resto, color, posicion);
    if (!posicion.isEmpty())
      Recorrer(rgp, [&](const tvalor& v) {
        if (!mayusculas(r_lvp_por_nombre(v, rgp, QStringLiteral("Atributos"))).contains(u'A')) return true;
        medida = r_lvp_por_nombre(v, rgp, QStringLiteral("Dim. Resma Base"));
        return false;
      });
  }
  const double m2 = LeerMedida(medida).m2();
  return (m2 > 0 ? m2 : LeerMedida(base_corriente).m2()) * CM_PULGADA * CM_PULGADA;
}
}

QString GramajeDesdePeso(const QString& grado, const QString& libras)
{
  const double peso = textoan(libras),
               m2 = sin_convertir(libras, medidas_usa) || peso == 0 ? 0 : superficie_resma_base(grado);
  return m2 > 0 ? realat(0, 2, peso * GRAMOS_LIBRA / 500 / m2) : libras;
}
QString PesoDesdeGramaje(const QString& grado, const QString& gramaje)
{
  const double gr = textoan(gramaje),
               m2 = sin_convertir(gramaje, medidas_usa) || gr == 0 ? 0 : superficie_resma_base(grado);
  return m2 > 0 ? realat(0, 2, gr * 500 * m2 / GRAMOS_LIBRA) : gramaje;
}

// ---- Units of measure ----

namespace
{
const QStringList& unidades()
{
  static const QStringList u{QStringLiteral("KG"),  QStringLiteral("HOJA"),  QStringLiteral("UNID"),
                             QStringLiteral("M/L"), QStringLiteral("LIBRA"), QStringLiteral("PIE")};
  return u;
}
QString palabra_unidad(int unidad)
{
  constexpr int textos[] = {0, 10960, 10961, 831, 10959, 10962};
  return unidad == 0 ? QStringLiteral("Kg") : St(textos[unidad]);
}
}

int a_texto_a_unidad_medida(const QString& unidad)
{
  const int i = int(unidades().indexOf(mayusculas(unidad.trimmed())));
  return i < 0 ? int(TUnidad::Unidad) : i;
}
bool CuentanIgual(const QString& unidad, const QString& otra)
{
  const auto guardada = [](const QString& u) {
    switch (const auto i = TUnidad(a_texto_a_unidad_medida(u)); i) {
      case TUnidad::Libra:
        return TUnidad::Kg;
      case TUnidad::Pie:
        return TUnidad::Metro;
      case TUnidad::Hoja:
        return TUnidad::Unidad;
      default:
        return i;
    }
  };
  return guardada(unidad) == guardada(otra);
}
tnumero TipoDeCantidad(const QString& unidad)
{
  const int i = a_texto_a_unidad_medida(unidad);
  return i == int(TUnidad::Hoja) || i == int(TUnidad::Unidad) ? tnumero::CUENTA : tnumero::REAL;
}
QString a_texto_unidad_medida_a_texto_interfaz(const QString& unidad)
{
  return palabra_unidad(a_texto_a_unidad_medida(unidad));
}
QString a_texto_interfaz_a_texto_unidad_medida(const QString& palabra)
{
  const QString unidad = UnidadEscrita(palabra);
  return unidad.isEmpty() ? unidades()[int(TUnidad::Unidad)] : unidad;
}
QString UnidadEscrita(const QString& escrita)
{
  const QString buscada = escrita.trimmed();
  for (int i = 0; i < unidades().size(); ++i)
    for (const QString& palabra : {unidades()[i], palabra_unidad(i), plural(palabra_unidad(i))})
      if (misma_clave(buscada, palabra)) return unidades()[i];
  return {};
}

void IniciarMedidasVentanas()
{
  servicios_ventanas.medida_a_interfaz = FormatoAInterfaz;
  servicios_ventanas.medida_a_disco = FormatoADisco;
  servicios_ventanas.peso_a_interfaz = KgsAInterfaz;
  servicios_ventanas.peso_a_disco = KgsADisco;
  servicios_ventanas.area_a_interfaz = MetrosCuadradosAInterfaz;
  servicios_ventanas.area_a_disco = MetrosCuadradosADisco;
}

// ---- Money ----

namespace
{
QString con_moneda(const QString& importe, const QString& moneda, bool espacio)
{
  if (importe.isEmpty() || moneda.isEmpty()) return importe;
  const QString hueco = espacio ? QStringLiteral(" ") : QString();
  return prefijo_simbolo ? moneda + hueco + importe : importe + hueco + moneda;
}
}

QString PonerSimboloMoneda(const QString& importe)
{
  return con_moneda(importe, simbolo_moneda_primaria, espacio_simbolo);
}
QString PonerMoneda(const QString& importe)
{
  return con_moneda(importe, moneda_primaria, true);
}
QString PonerMonedaSecundaria(const QString& importe)
{
  return con_moneda(importe, moneda_secundaria, true);
}
QString a_paso_a_moneda_secundaria(const QString& importe)
{
  return paridad == 0 ? QString() : realat_total(textoan(importe) * paridad);
}
