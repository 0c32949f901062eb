// Articles from a text file, beside what the store knows: another stock in the file is a count, and orders and
// reservations are never taken from it.
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/pasado.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "tables/exchange/delimitados.h"
#include "tables/relacion.h"

namespace
{
bool es(const QString& parte, std::initializer_list<const char*> nombres)
{
  return std::ranges::any_of(nombres, [&](const char* nombre) { return misma_clave(parte, nombre); });
}

// Who has made, changed or opened the record is known here, too.
bool es_de_la_casa(const QString& parte)
{
  return es(parte, {"Stock Reservado", "Stock Pedido"}) || parte.startsWith(items_articulo::RESERVAS) ||
         parte.startsWith(items_articulo::PEDIDOS) || parte.startsWith(QLatin1String("Registro "));
}

std::pair<double, double> costes_de(const tvalor& articulo)
{
  const TExistencias e = LeerExistencias(articulo);
  return {e.coste_medio, e.ultimo_coste};
}

class TArticulosImportados
{
public:
  // sin_movimientos: the company moves here. It brings its stock as it is, and its movements next.
  explicit TArticulosImportados(bool sin_movimientos)
      : m_stock(indice_parte_relacion_por_nombre(rar, "Stock")), m_sin_movimientos(sin_movimientos)
  {
  }

  bool Admitir(const tvalor& articulo, int numero_parte, QString& texto, bool nuevo, bool como_esta)
  {
    if (numero_parte != m_stock && texto == articulo.texto(numero_parte)) return false;
    const QString& parte = r_descriptor(rar)->parte(numero_parte).nombre;
    const QString codigo = r_lvp_por_nombre(articulo, rar, "Código");
    const bool tal_cual = como_esta && (nuevo || m_sin_movimientos);
    if (!tal_cual && !leer_escrito(articulo, parte, texto)) return false;
    // Quantities and costs of a refused unit are others.
    if (m_sin_unidad.contains(codigo) &&
        es(parte, {"Coste Medio", "Ultimo Coste", "Precio Venta", "Stock", "Stock Maximo", "Stock Minimo", "Lote"}))
      return false;
    if (m_sin_movimientos) {
      if (!es(parte, {"Stock"}) || tal_cual || texto.trimmed().isEmpty()) return true;
      if (!leer_stock(articulo, texto)) return false;
      contar(codigo, texto);
      return true;
    }
    if (nuevo) {  // it begins with nothing, and the store had none of it yesterday
      if (!es(parte, {"Stock"})) return true;
      if (!texto.trimmed().isEmpty() && (como_esta || leer_stock(articulo, texto))) contar(codigo, texto);
      return false;
    }
    if (es_de_la_casa(parte)) return false;
    if (es(parte, {"Unidad Medida"}) && !MotivoOtraUnidad(articulo, texto).isEmpty()) {
      m_otra_unidad << codigo;
      m_sin_unidad << codigo;
      return false;
    }
    if (es(parte, {"Coste Medio", "Ultimo Coste"}) && !m_costes.contains(codigo))
      m_costes.insert(codigo, costes_de(articulo));
    if (!es(parte, {"Stock"})) return true;
    if (!texto.trimmed().isEmpty() && (texto == articulo.texto(m_stock) || leer_stock(articulo, texto)))
      contar(codigo, texto);
    return false;
  }

  // Counts and changed costs become movements.
  void Anotar(const QString& comentario)
  {
    for (const QString& codigo : std::as_const(m_repetidos)) m_recuentos.remove(codigo);
    QSet<QString> articulos(m_costes.keyBegin(), m_costes.keyEnd());
    articulos.unite(QSet<QString>(m_recuentos.keyBegin(), m_recuentos.keyEnd()));
    for (const QString& codigo : std::as_const(articulos)) {
      const TRegistro articulo(rar, "Código", codigo);
      if (!articulo) continue;  // its key was refused
      const double habia = articulo.numero("Stock"),
                   diferencia = textoan(realat(0, 4, m_recuentos.value(codigo, habia) - habia));
      const bool otro_coste = m_costes.contains(codigo) && m_costes[codigo] != costes_de(articulo.valor);
      if (diferencia == 0 && !otro_coste) continue;
      bool ok;
      p_hacer_movimiento_articulo(rar, rarm, 0, 0, codigo, tiempo_sistema_dd_mm_aaaa_hh_mm(),
                                  diferencia != 0 ? "R" : "M", diferencia, {}, {}, {}, {}, comentario, ok);
      if (!ok) throw ErrorES(MotivoMovimientoFallido(codigo) + QStringLiteral(" Nothing has been imported."));
      if (diferencia != 0) ++m_stocks;
    }
  }

  QString Aviso() const
  {
    QStringList frases;
    if (!m_sin_movimientos) frases << QStringLiteral("Stocks changed: %1.").arg(m_stocks);
    if (!m_dudosos.isEmpty())
      frases << QStringLiteral(
                    "These stocks, units and sizes cannot be read for certain and stay as they were, with "
                    "a unit also its stock and costs: %1.")
                    .arg(nombrados(m_dudosos));
    if (!m_repetidos.isEmpty())
      frases << QStringLiteral("These articles stand there with several stocks and have to be counted: %1.")
                    .arg(nombrados(m_repetidos));
    if (!m_otra_unidad.isEmpty())
      frases << QStringLiteral(
                    "These articles are in stock, reserved, on order or on a document that is not printed yet, so they "
                    "keep their unit, stock and costs: %1.")
                    .arg(nombrados(m_otra_unidad));
    return frases.join(u'\n');
  }

private:
  // Units in the words of the screen; sheets of paper in millimetres would cost next to nothing.
  bool leer_escrito(const tvalor& articulo, const QString& parte, QString& texto)
  {
    bool leido = true;
    if (es(parte, {"Unidad Medida"}) && !texto.trimmed().isEmpty()) {
      const QString unidad = UnidadEscrita(texto);
      leido = !unidad.isEmpty();
      if (leido)
        texto = unidad;
      else
        m_sin_unidad << r_lvp_por_nombre(articulo, rar, "Código");
    } else if (es(parte, {"Lote"})) {
      texto = CifraDelLote(texto);
    } else if (es(parte, {"Dim. Soporte"})) {
      leido = LeerMedida(texto).vacia() || !a_dimensiones_muy_grandes(texto);  // of a reel only its width is told
    }
    if (!leido) dudar(articulo, texto);
    return leido;
  }

  // An article on two shelves: adding them up would be a guess.
  void contar(const QString& codigo, const QString& texto)
  {
    const double contado = textoan(texto);
    if (m_recuentos.value(codigo, contado) != contado && !m_repetidos.contains(codigo)) m_repetidos << codigo;
    m_recuentos.insert(codigo, contado);
  }

  void dudar(const tvalor& articulo, const QString& escrito)
  {
    m_dudosos << r_lvp_por_nombre(articulo, rar, "Código") + QStringLiteral(" (%1)").arg(escrito);
  }

  // As the boxes of the store read it. They show at once that "1.250" kg are 1,25; in a file it may be a thousand.
  bool leer_stock(const tvalor& articulo, QString& texto)
  {
    const TNumeroEscrito leido = leer_numero_escrito(texto,
                                                     TipoDeCantidad(r_lvp_por_nombre(articulo, rar, "Unidad Medida"))),
                         contado = leer_numero_escrito(texto, tnumero::CUENTA);
    const bool seguro = leido.valido && (!contado.valido || contado.valor == leido.valor);
    if (seguro)
      texto = leido.texto;
    else
      dudar(articulo, texto);
    return seguro;
  }

  static QString nombrados(const QStringList& articulos)
  {
    constexpr int caben = 20;
    return articulos.mid(0, caben).join(", ") + (articulos.size() > caben ? " ..." : "");
  }

  QHash<QString, double> m_recuentos;                  // by article: what was counted
  QHash<QString, std::pair<double, double>> m_costes;  // what it cost before
  QStringList m_otra_unidad, m_dudosos, m_repetidos;
  QSet<QString> m_sin_unidad;  // the file counts them in one that was refused
  int m_stock;                 // the part
  bool m_sin_movimientos;
  int m_stocks = 0;
};
}

void ImportarArticulos(const QString& archivo, int modo, int& escritos, QStringList& desconocidos, bool& ok,
                       TDetalleImportacion& detalle)
{
  const TBloqueo articulos(rar), movimientos(rarm);
  const bool sin_movimientos = r_vacia(rarm);
  std::optional<TOperacion> importacion;  // no cost changes without its movement
  if (!sin_movimientos) importacion.emplace(std::initializer_list<trelacion>{rar, rarm});
  TArticulosImportados importados(sin_movimientos);
  ImportarPorNombres(rar, archivo, modo, escritos, desconocidos, ok, &detalle,
                     [&](const tvalor& articulo, int parte, QString& texto, bool nuevo, bool como_esta) {
                       return importados.Admitir(articulo, parte, texto, nuevo, como_esta);
                     });
  if (!ok) return;
  if (importacion) {
    importados.Anotar("Import: " + QFileInfo(archivo).fileName());
    importacion->confirmar();
  }
  detalle.aviso = importados.Aviso();
}
