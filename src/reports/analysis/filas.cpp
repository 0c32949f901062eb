/*
 * Reads the text cells of a list as numbers, groups or dates, and keeps each column it has read.
 * Each result has one entry per row in the order of the rows, so one row number serves them all.
 * The methods are const yet fill these stores, so calls on the same object from several threads
 * need a lock. Sin gives a smaller set of rows with stores of its own.
 */
#include "reports/analysis/filas.h"

#include "common/Txt.h"
#include "common/decimal.h"

namespace
{
QDate leer_fecha(const QString& texto)
{
  const double fecha = texto_fecha_hora_a_date_time_interfaz(texto);
  // Zero or less counts as no date and gives an invalid one.
  return fecha > 0 ? DateTimeAQt(fecha).date() : QDate();
}

// Numbers are one group however they are written: "4.5" and "4,50".
QString nombre_grupo(const QString& texto, TColumna::TTipo tipo)
{
  double x = 0;
  const bool numero = (tipo == TColumna::NUMERO || tipo == TColumna::ENTERO) && leer_decimal(texto, true, x);
  // Case folding makes one group of "Madrid" and "MADRID"; the shortest form of a number drops its
  // trailing zeros.
  return numero ? QString::number(x, 'g', QLocale::FloatingPointShortest) : texto.toCaseFolded();
}
}

TFilasAnalisis::TFilasAnalisis(const QList<TColumna>& columnas, const QList<QStringList>& filas,
                               const QList<int>& elegidas)
    : m_columnas(columnas), m_filas(filas), m_elegidas(elegidas)
{
}

int TFilasAnalisis::Lugar(const QString& columna) const
{
  for (int i = 0; i < m_columnas.size(); ++i)
    if (m_columnas.at(i).id == columna) return i;
  return -1;
}

QString TFilasAnalisis::Titulo(const QString& columna) const
{
  const int lugar = Lugar(columna);
  return lugar < 0 ? QString() : m_columnas.at(lugar).titulo;
}

const TFilasAnalisis& TFilasAnalisis::Sin(const QString& columna, const QString& texto) const
{
  const int lugar = Lugar(columna);
  if (lugar < 0) return *this;
  // A reference into the map, which does not move its entries, so filling it below stores the
  // result for the next call.
  std::shared_ptr<TFilasAnalisis>& sin = m_sin[{columna, texto}];
  if (sin) return *sin;
  QList<QStringList> filas;
  QList<int> elegidas;
  auto elegida = m_elegidas.cbegin();
  for (int i = 0; i < m_filas.size(); ++i) {
    // The selection is walked in step with the rows, so m_elegidas must be in ascending order
    // without repeats.
    const bool esta = elegida != m_elegidas.cend() && *elegida == i;
    if (esta) ++elegida;
    if (m_filas.at(i).value(lugar) == texto) continue;
    // The size before the row is added is its new number. If rows 1 and 3 were selected and row 0
    // goes, they become 0 and 2.
    if (esta) elegidas << int(filas.size());
    filas << m_filas.at(i);
  }
  sin = std::make_shared<TFilasAnalisis>(m_columnas, filas, elegidas);
  return *sin;
}

const TFilasAnalisis::TNumeros& TFilasAnalisis::Numeros(const QString& columna) const
{
  // The entry is made first and filled afterwards; one that was there already is complete and is
  // returned as it is.
  const auto [hecha, nueva] = m_numeros.try_emplace(columna);
  if (!nueva) return hecha->second;
  const int lugar = Lugar(columna);
  TNumeros& numeros = hecha->second;
  numeros.valores.reserve(size_t(m_filas.size()));
  numeros.vacios.reserve(size_t(m_filas.size()));
  for (const QStringList& fila : m_filas) {
    // value() gives an empty text for a place outside the row, so an unknown column or a short row
    // reads as empty.
    const QString texto = fila.value(lugar);
    numeros.valores.push_back(texto.isEmpty() ? 0 : textoan_sufijos(texto));
    numeros.vacios.push_back(texto.isEmpty());
  }
  return numeros;
}

const TFilasAnalisis::TGrupos& TFilasAnalisis::Grupos(const QString& columna) const
{
  const auto [hecha, nueva] = m_grupos.try_emplace(columna);
  if (!nueva) return hecha->second;
  const int lugar = Lugar(columna);
  const TColumna::TTipo tipo = lugar < 0 ? TColumna::TEXTO : m_columnas.at(lugar).tipo;
  TGrupos& grupos = hecha->second;
  // The exact text is looked up first, so each spelling is normalised only once. The empty text is
  // there from the start and leads to -1.
  QHash<QString, int> por_texto{{QString(), -1}}, por_nombre;
  grupos.de_fila.reserve(size_t(m_filas.size()));
  for (const QStringList& fila : m_filas) {
    const QString texto = fila.value(lugar);
    auto grupo = por_texto.constFind(texto);
    if (grupo == por_texto.cend()) {
      const QString nombre = nombre_grupo(texto, tipo);
      // An unknown name gets the next free number, which equals the size of the list, and that is
      // how a new group is told below. If "Madrid" opened group 0, "MADRID" finds 0 and adds no
      // name.
      const int numero = por_nombre.value(nombre, int(grupos.nombres.size()));
      if (numero == grupos.nombres.size()) {
        grupos.nombres << texto;
        por_nombre.insert(nombre, numero);
      }
      grupo = por_texto.insert(texto, numero);
    }
    grupos.de_fila.push_back(*grupo);
  }
  return grupos;
}

const std::vector<QDate>& TFilasAnalisis::Fechas(const QString& columna) const
{
  const auto [hecha, nueva] = m_fechas.try_emplace(columna);
  if (!nueva) return hecha->second;
  const int lugar = Lugar(columna);
  std::vector<QDate>& fechas = hecha->second;
  QHash<QString, QDate> leidas{{QString(), QDate()}};
  fechas.reserve(size_t(m_filas.size()));
  for (const QStringList& fila : m_filas) {
    const QString texto = fila.value(lugar);
    auto fecha = leidas.constFind(texto);
    // Repeated dates are parsed once. A text that cannot be read is kept as an invalid date, so it
    // is not tried again either.
    if (fecha == leidas.cend()) fecha = leidas.insert(texto, leer_fecha(texto));
    fechas.push_back(*fecha);
  }
  return fechas;
}
