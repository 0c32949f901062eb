/*
 * Breaks what an unprinted job costs into priced lines of text. Articles come from numbered fields
 * of the quote itself and operations from its parallel record; both become the same kind of item,
 * so that one loop can spread the net total over them in proportion to their cost. Costless items
 * have to be gone before that loop starts, because the item at the end of the list takes what is
 * left of the total.
 */
#include "printing/email/desglose_oferta.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int ARTICULOS = 7, OPERACIONES = 15;

struct TPartida {
  QString cantidad, nombre;
  double coste = 0;
  QStringList explicacion;
};

QString parte(const tvalor& v, trelacion r, const QString& nombre, int numero)
{
  return r_lvp_por_nombre(v, r, nombre + u' ' + QString::number(numero));
}

// An article that is no longer there keeps its ID as its name.
QList<TPartida> articulos(const tvalor& v)
{
  QList<TPartida> partidas;
  for (int i = 1; i <= ARTICULOS; ++i) {
    const QString codigo = parte(v, rpr1, u"Variable"_s, i);
    tvalor articulo;
    // A gap among the numbered fields does not end the search: later articles are still read.
    if (codigo.isEmpty()) continue;
    const bool hay = leer_registro(rar, u"Código"_s, codigo, articulo);
    partidas.append({parte(v, rpr1, u"Cantidad"_s, i),
                     hay ? r_lvp_por_nombre(articulo, rar, u"Descripción"_s) : codigo,
                     textoan(parte(v, rpr1, u"Importe"_s, i)),
                     {}});
  }
  return partidas;
}

// The lines of the job's description file that stand under "[operation]".
QStringList explicacion(const tvalor& v, const QString& operacion, bool& ok)
{
  const QString archivo = path_servidor + TxtTrabajo(rpr1, v) + u".txt"_s;
  QStringList lineas;
  bool dentro = false, leido = false;
  for (const QString& linea : LeerLineas(archivo, leido)) {
    // A heading decides anew whether the lines after it count, so a section ends where the next
    // one begins.
    if (linea.startsWith(u'['))
      dentro = misma_clave(coger_funcion(linea, u'[', u']'), operacion);
    else if (dentro)
      lineas << linea;
  }
  // No file at all just means no explanations. A file that is there but cannot be read makes the
  // whole breakdown fail.
  ok = ok && (leido || !EstaEnDisco(archivo));
  return lineas;
}

QList<TPartida> operaciones(const tvalor& v, bool& ok)
{
  tvalor d;
  ok = leer_paralelo(rpr1, v, rpr2, d);
  QList<TPartida> partidas;
  for (int i = 1; ok && i <= OPERACIONES; ++i) {
    const QString operacion = parte(d, rpr2, u"Operacion"_s, i);
    TPartida partida{parte(d, rpr2, u"Cantidad"_s, i),
                     operacion.isEmpty() ? QString() : parte(d, rpr2, u"Descripcion"_s, i),
                     textoan(parte(d, rpr2, u"Importe"_s, i)),
                     {}};
    tvalor tarjeta;
    if (leer_registro(rop, u"Operacion"_s, operacion, tarjeta) &&
        r_lvp_por_nombre(tarjeta, rop, u"Atributos"_s).contains(u'D', Qt::CaseInsensitive))
      partida.explicacion = explicacion(v, operacion, ok);
    partidas << partida;
  }
  return partidas;
}
}

bool LeerDesglose(const tvalor& v, const TNumerosOferta& numeros, QStringList& lineas)
{
  const auto texto = [&](const char* nombre) { return r_lvp_por_nombre(v, rpr1, QString::fromUtf8(nombre)); };
  // Such jobs have no breakdown, which is no failure: lineas stays as it was.
  if (a_suma_tintas(texto("Tintas")) != 0 || !texto("Atrib.").contains(u'S', Qt::CaseInsensitive)) return true;
  bool ok = true;
  QList<TPartida> partidas = articulos(v);
  partidas << operaciones(v, ok);
  // An item without cost at the end would otherwise receive the rounding difference as its price.
  partidas.removeIf([](const TPartida& partida) { return partida.coste == 0; });

  // The price of each is its share of the total; rounding leaves something over, which the last one takes.
  const double total = textoan(texto("TOTAL NETO")), coste = textoan(texto("Oper. Int.")) + textoan(texto("Material"));
  double repartido = 0;
  for (const TPartida& partida : partidas) {
    // The last item is known by its address, so the loop has to go by reference and not by copy.
    const bool ultima = &partida == &partidas.constLast();
    const double precio =
        ultima ? total - repartido : redondear(coste == 0 ? 0 : partida.coste * total / coste, decimales_totales);
    // The price is counted before the item can be skipped, so an item without name or quantity
    // keeps its share and the last one does not swallow it. Three items of equal cost in a total
    // of 100 get 33.33, 33.33 and 33.34 with two decimals.
    repartido += precio;
    const double cantidad = textoan(partida.cantidad);
    if (partida.nombre.isEmpty() || cantidad == 0) continue;
    lineas << numeros.Numero(partida.cantidad) + u' ' + partida.nombre + u": "_s + numeros.Importe(precio) + u" ("_s +
                  numeros.Unitario(precio / cantidad) + u')';
    lineas << partida.explicacion;
  }
  return ok;
}
