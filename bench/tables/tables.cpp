#include "common/Txt.h"
#include "medir.h"
#include "sqlite.h"
#include "tables/relacion.h"

// 50,000 quotes and 200,000 stock movements, as a company has them after some years. The peer keeps the same parts in
// columns of its own, with the same indexes, numbers as numbers and dates in a form that sorts.

namespace
{
constexpr int presupuestos = 50000;
constexpr int movimientos = 200000;
constexpr int articulos = 1000;

trelacion cargar(const QString& nombre)
{
  trelacion r = 0;
  bool ok = false;
  r_cargar(r, nombre, ok);
  if (!ok) qFatal("%s", qPrintable(nombre));
  return r;
}

struct tpresupuesto {
  QStringList textos;  // of the parts below, in order
};
const QStringList partes_presupuesto = {"Número", "Conjunto nº", "Variante", "Codigo Cliente", "Trabajo",
                                        "Fecha",  "Estado",      "Nombre",   "TOTAL",          "Info Interna"};

QStringList presupuesto(int i)
{
  return {QString::number(i + 1),
          QString::number(i / 3 + 1),
          "1",
          QString::number(i % 700),
          "Folleto de 16 paginas a 4 colores " + QString::number(i),
          "12/3/2016",
          "E",
          "Cliente " + QString::number(i % 700),
          QString::number(100 + i % 9000),
          "Entregar en el almacen del cliente"};
}

QDate dia_de(int i)
{
  return QDate(2012, 1, 1).addDays(qint64(i) * 1800 / movimientos);
}

// Only parts that the table has: names differ between versions of the definition.
QList<std::pair<int, int>> columnas(trelacion r)
{
  QList<std::pair<int, int>> lista;
  for (int i = 0; i < partes_presupuesto.size(); ++i)
    if (const int parte = indice_parte_relacion_por_nombre(r, partes_presupuesto[i])) lista << std::pair(parte, i);
  return lista;
}

tvalor valor_presupuesto(const QList<std::pair<int, int>>& partes, const QStringList& textos)
{
  tvalor v;
  for (const auto& [parte, i] : partes) v.poner(parte, textos[i]);
  return v;
}

void llenar(trelacion pr1, trelacion arm, tbase& base)
{
  bool ok;
  const auto partes = columnas(pr1);
  r_rewrite(pr1);
  for (int i = 0; i < presupuestos; ++i) r_write_valor(pr1, valor_presupuesto(partes, presupuesto(i)), ok);
  r_close(pr1);
  r_indice_rehacer(pr1, {}, ok);

  base.ejecutar("BEGIN");
  base.ejecutar(
      "CREATE TABLE pr1(numero INTEGER, conjunto INTEGER, variante, cliente, trabajo, fecha, estado, nombre, total, "
      "info)");
  for (int i = 0; i < presupuestos; ++i) base.pedir("INSERT INTO pr1 VALUES(?,?,?,?,?,?,?,?,?,?)", presupuesto(i));
  base.ejecutar("CREATE INDEX pr1_1 ON pr1(numero)");
  base.ejecutar("CREATE INDEX pr1_3 ON pr1(conjunto)");
  base.ejecutar("CREATE TABLE arm(codigo, fecha, tipo, cantidad REAL, stock REAL, documento, coste REAL)");

  const int codigo = indice_parte_relacion_por_nombre(arm, "Codigo"),
            fecha = indice_parte_relacion_por_nombre(arm, "Fecha"),
            tipo = indice_parte_relacion_por_nombre(arm, "Tipo"),
            cantidad = indice_parte_relacion_por_nombre(arm, "Cantidad"),
            stock = indice_parte_relacion_por_nombre(arm, "Stock"),
            documento = indice_parte_relacion_por_nombre(arm, "Documento"),
            coste = indice_parte_relacion_por_nombre(arm, "Ultimo Coste");
  r_rewrite(arm);
  for (int i = 0; i < movimientos; ++i) {
    const QString c = "ART" + QString::number(i * 7919LL % articulos), u = QString::number(i % 997),
                  s = QString::number(i % 5000), d = "Albaran " + QString::number(i / 4);
    const QDate dia = dia_de(i);
    tvalor v;
    v.poner(codigo, c);
    v.poner(fecha, QString("%1/%2/%3 10:30").arg(dia.day()).arg(dia.month()).arg(dia.year()));
    v.poner(tipo, i % 3 ? "S" : "E");
    v.poner(cantidad, u);
    v.poner(stock, s);
    v.poner(documento, d);
    v.poner(coste, "12,5");
    r_write_valor(arm, v, ok);
    base.pedir("INSERT INTO arm VALUES(?,?,?,?,?,?,?)",
               {c, dia.toString(Qt::ISODate) + " 10:30", i % 3 ? "S" : "E", u, s, d, "12.5"});
  }
  r_close(arm);
  r_indice_rehacer(arm, {}, ok);
  base.ejecutar("CREATE INDEX arm_1 ON arm(codigo)");
  base.ejecutar("COMMIT");
}

void exigir(bool ok, const char* que)
{
  if (!ok) qFatal("%s", que);
}

void medir(trelacion pr1, trelacion arm, tbase& base)
{
  bool ok;
  qint64 nuestro = 0, otro = 0;  // both must have seen the same
  const int trabajo = indice_parte_relacion_por_nombre(pr1, "Trabajo"),
            codigo = indice_parte_relacion_por_nombre(arm, "Codigo"),
            documento = indice_parte_relacion_por_nombre(arm, "Documento");

  comparar(
      "seek by key x 10000", 3,
      [&] {
        nuestro = 0;
        tvalor v;
        for (int i = 0; i < 10000; ++i) {
          r_apuntar_por_valor_parte_igual(pr1, "Número", QString::number(i * 7919LL % presupuestos + 1), ok);
          exigir(ok && !r_ninguno(pr1) && r_leer_valor_apuntado(pr1, v), "seek");
          nuestro += v.texto(trabajo).size();
        }
      },
      [&] {
        otro = 0;
        for (int i = 0; i < 10000; ++i)
          base.pedir("SELECT * FROM pr1 WHERE numero=?", {QString::number(i * 7919LL % presupuestos + 1)},
                     [&](auto* fila) { otro += tbase::texto(fila, 4).size(); });
      });
  exigir(nuestro == otro, "seek by key");

  comparar(
      "read all in order", 3,
      [&] {
        nuestro = 0;
        tvalor v;
        r_reset(arm);
        for (int i = 0; i < movimientos && r_leer_siguiente_valor(arm, v); ++i)
          nuestro += v.texto(codigo).size() + v.texto(documento).size();
        r_close(arm);
      },
      [&] {
        otro = 0;
        base.pedir("SELECT * FROM arm ORDER BY rowid", {},
                   [&](auto* fila) { otro += tbase::texto(fila, 0).size() + tbase::texto(fila, 5).size(); });
      });
  exigir(nuestro == otro, "read all");

  comparar(
      "read by index order", 3,
      [&] {
        nuestro = 0;
        tvalor v;
        r_indice_apuntar_primero(arm, codigo, ok);
        for (int i = 0; i < movimientos && r_leer_valor_apuntado(arm, v); ++i) {
          nuestro += v.texto(codigo).size() + v.texto(documento).size();
          r_indice_apuntar_siguiente(arm, codigo, ok);
        }
      },
      [&] {
        otro = 0;
        base.pedir("SELECT * FROM arm INDEXED BY arm_1 ORDER BY codigo", {},
                   [&](auto* fila) { otro += tbase::texto(fila, 0).size() + tbase::texto(fila, 5).size(); });
      });
  exigir(nuestro == otro, "read by index");

  const auto partes = columnas(pr1);
  int a = presupuestos, b = presupuestos;
  comparar(
      "append with indexes x 2000", 3,
      [&] {
        for (int i = 0; i < 2000; ++i) {
          r_anadir_valor(pr1, valor_presupuesto(partes, presupuesto(a++)), ok);
          exigir(ok, "append");
        }
      },
      [&] {
        for (int i = 0; i < 2000; ++i) base.pedir("INSERT INTO pr1 VALUES(?,?,?,?,?,?,?,?,?,?)", presupuesto(b++));
      });

  comparar(
      "replace x 2000", 3,
      [&] {
        tvalor v;
        for (int i = 0; i < 2000; ++i) {
          r_apuntar_por_valor_parte_igual(pr1, "Número", QString::number(i * 7919LL % presupuestos + 1), ok);
          exigir(r_leer_valor_apuntado(pr1, v), "read");
          v.poner(trabajo, "Otro trabajo " + QString::number(i));
          r_reemplazar_valor_apuntado_con_indices(pr1, v, ok);
          exigir(ok, "replace");
        }
      },
      [&] {
        for (int i = 0; i < 2000; ++i)
          base.pedir("UPDATE pr1 SET trabajo=? WHERE numero=?",
                     {"Otro trabajo " + QString::number(i), QString::number(i * 7919LL % presupuestos + 1)});
      });

  const auto extracto = [&](trelacion x, bool bien) {
    exigir(bien, "extract");
    nuestro += r_cardinal(x);
    r_eliminar(x);
  };
  const auto tabla_temporal = [&](const QByteArray& seleccion, const QStringList& valores = {}) {
    base.pedir("CREATE TEMP TABLE x AS " + seleccion, valores);
    base.pedir("SELECT count(*) FROM x", {}, [&](auto* fila) { otro += sqlite3_column_int(fila, 0); });
    base.ejecutar("DROP TABLE x");
  };
  trelacion x;
  comparar(
      "extract by value x 200", 3,
      [&] {
        nuestro = 0;
        for (int i = 0; i < 200; ++i) {
          r_copiar_por_valor_parte_igual(x, arm, "Codigo", "ART" + QString::number(i), ok);
          extracto(x, ok);
        }
      },
      [&] {
        otro = 0;
        for (int i = 0; i < 200; ++i) tabla_temporal("SELECT * FROM arm WHERE codigo=?", {"ART" + QString::number(i)});
      });
  exigir(nuestro == otro, "extract by value");

  comparar(
      "extract by expression", 3,
      [&] {
        nuestro = 0;
        r_copiar_por_expresion(x, arm, "(Tipo = E) y (Cantidad > 900)", ok);
        extracto(x, ok);
      },
      [&] {
        otro = 0;
        tabla_temporal("SELECT * FROM arm WHERE tipo='E' AND cantidad>900");
      });
  exigir(nuestro == otro, "extract by expression");

  comparar(
      "sort by two parts", 3,
      [&] {
        nuestro = 0;
        r_ordenar_por_partes(x, arm, "Codigo/Fecha", ok);
        extracto(x, ok);
      },
      [&] {
        otro = 0;
        tabla_temporal("SELECT * FROM arm NOT INDEXED ORDER BY codigo, fecha");
      });
  exigir(nuestro == otro, "sort");

  comparar(
      "sum by month", 3,
      [&] {
        nuestro = 0;
        r_apl_partir_y_sumar_por_periodo(x, arm, "Fecha", "Cantidad", 2, ok);
        extracto(x, ok);
      },
      [&] {
        otro = 0;
        tabla_temporal("SELECT substr(fecha,1,7) AS mes, sum(cantidad) FROM arm GROUP BY mes");
      });
  exigir(nuestro == otro, "sum by month");

  comparar(
      "rebuild all indexes", 3,
      [&] {
        r_indice_rehacer(pr1, {}, ok);
        r_indice_rehacer(arm, {}, ok);
      },
      [&] { base.ejecutar("REINDEX"); });
}
}

int main(int argc, char** argv)
{
  QCoreApplication app(argc, argv);
  const QTemporaryDir carpeta;
  qputenv("QUORVEX_PUESTO", carpeta.path().toUtf8());
  qputenv("QUORVEX_RECURSOS", QUORVEX_SOURCE_RESOURCES);
  bool ok;
  r_inicializar(ok);
  const trelacion pr1 = cargar("pr1"), arm = cargar("arm");
  tbase base(carpeta.filePath("peer.db"));
  llenar(pr1, arm, base);
  medir(pr1, arm, base);
}
