#include "costing_data/elecciones.h"

#include "common/Txt.h"
#include "ui/series.h"

namespace eleccion
{
const char* const COSTES_HORA = "1:5:0.5 6:10 20 30 40 50 100 200 500 1000 2000 5000 10000 20000 50000";
const char* const COSTES = "0:10 20 50 100 200 500 1000 2000 5000 10000 20000 50000";
const char* const CANTIDADES =
    "5 10 20 50 100 200 500 1000 2000 5000 10000 20000 50000 100000 200000 500000 1000000 2000000 5000000";

QString no_negativo(const QString& texto)
{
  return textoan(texto) < 0 ? St(982) : QString();
}

TConversion como_produccion()
{
  TConversion conversion = como::vacio(658);
  conversion.tipo = tnumero::CUENTA;
  return como::sin_cero(conversion);
}

QStringList numeros(const QString& serie)
{
  return ui::Serie(serie);
}

QStringList con_primera(const QString& primera, QStringList resto)
{
  resto.prepend(primera);
  return resto;
}

static QStringList textos(int desde, int hasta)
{
  QStringList lista;
  for (int i = desde; i <= hasta; i++) lista << St(i);
  return lista;
}

static QStringList pliegos_metricos()
{
  return QStringLiteral(
             "18x30 25x35 35x50 36x60 42x56 46x64 50x70 52x70 52x74 50x80 55x90 70x100 72x102 80x125 100x140 102x145 "
             "120x180 140x200")
      .split(u' ');
}

QStringList pliegos()
{
  return medidas_pulgadas ? textos(10793, 10811) : pliegos_metricos();
}

QStringList pliegos_operacion()
{
  return medidas_pulgadas ? textos(10793, 10798) + textos(10800, 10808) : pliegos_metricos();
}

QStringList anchos_plotter()
{
  return numeros(medidas_pulgadas ? "10:40:5 50:100:10 120:200:20 250:400:50"
                                  : "20:100:10 120 150 200:700:50 800:1000:100");
}

static QStringList fracciones_pulgada()
{
  return QStringLiteral("0 1/8 1/4 3/8 1/2 5/8 3/4 7/8 1 1-1/8 1-1/4 1-3/8 1-1/2").split(u' ');
}

QStringList margenes()
{
  return medidas_pulgadas ? fracciones_pulgada() : numeros("0:3:0.5");
}

QStringList calle()
{
  return medidas_pulgadas ? fracciones_pulgada() : numeros("0:1:0.1 1.5:3:0.5");
}

QStringList costes_unitarios()
{
  return numeros(
      "0.005:0.045:0.005 0.05:0.09:0.01 0.1:0.45:0.05 0.5:0.9:0.1 1:5:0.5 6:10 20 50 100 200 500 1000 2000 "
      "5000 10000 20000 50000");
}

QStringList velocidades()
{
  return numeros("50:200:25 250:500:50 750 1000:5000:500 6000:10000:1000 12000:20000:2000");
}

QStringList productividades()
{
  return numeros("100:1000:100 1500:4000:500 5000:10000:1000 12000:20000:2000 30000 40000 50000");
}
}
