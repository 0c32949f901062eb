// Every record that was reported saved is there, once and whole, and nothing else is.
#include "common/Txt.h"
#include "diario.h"
#include "quotes/quotes.h"
#include "tables/relacion.h"
#include "admin/tablas_programa.h"
#include "tables/search/recorrido.h"

namespace
{
// What a record may be after all that its session was told: the last state reported done, and what was begun since.
struct tpromesa {
  QStringList estados{"-"};
  bool cumplida_por(const QString& estado) const { return estados.contains(estado); }
};
using tpromesas = QHash<QString, tpromesa>;  // by key

struct tdiarios {
  QHash<QString, tpromesas> promesas;  // by kind
  int hechas = 0, fallidas = 0;
  int nuevos_a_medias = 0;               // quotes begun whose number nobody was told
  int fichas = 0, fichas_empezadas = 0;  // changes of the common customer: done, and perhaps done
};

std::map<QString, QStringList> faltas;
void faltar(const QString& que, const QString& cual)
{
  faltas[que] << cual;
}

tdiarios leer_diarios(const QString& carpeta)
{
  tdiarios d;
  for (const QFileInfo& fichero : QDir(carpeta).entryInfoList(QDir::Files)) {
    bool ok;
    int sin_numero = 0;
    const QStringList lineas = QString::fromUtf8(LeerArchivo(fichero.filePath(), ok)).split('\n', Qt::SkipEmptyParts);
    for (const QString& linea : lineas) {
      const QStringList l = linea.split('\t');
      const QChar fase = l[0][0];
      const QString clave = l.value(2), estado = l.value(3);
      if (fase == '!') faltar("shown to a session: " + l.value(1), clave + " " + estado);
      if (fase == '!' || fase == 'x') {
        d.fallidas += fase == 'x';
        continue;
      }
      d.hechas += fase == '+';
      if (l[1] == "card") {
        ++(fase == '+' ? d.fichas : d.fichas_empezadas);
        continue;
      }
      if (clave.isEmpty() || l[1] == "quote")
        sin_numero += clave.isEmpty() ? 1 : fase == '+' && estado == marca_modelo ? -1 : 0;
      if (clave.isEmpty()) continue;
      QStringList& estados = d.promesas[l[1]][clave].estados;
      if (fase == '+') estados.clear();
      estados << estado;
    }
    d.nuevos_a_medias += sin_numero;
  }
  return d;
}

// `hay`: the states found by key, one for each record.
void comparar(const QString& que, const tpromesas& promesas, QHash<QString, QStringList> hay)
{
  for (auto i = promesas.begin(); i != promesas.end(); ++i) {
    const QStringList halladas = hay.take(i.key());
    const QString lado = i.key() + ": " + halladas.join(" + ") + " instead of " + i->estados.join(" or ");
    if (halladas.size() > 1)
      faltar("DOUBLED " + que, lado);
    else if (!i->cumplida_por(halladas.value(0, "-")))
      faltar((halladas.isEmpty() ? "LOST " : "MIXED ") + que, lado);
  }
  for (auto i = hay.begin(); i != hay.end(); ++i) faltar(que + " that nobody made", i.key() + ": " + i->join(" + "));
}

QHash<QString, QStringList> marcas(trelacion r, const QString& parte_clave, const QStringList& partes)
{
  QHash<QString, QStringList> hay;
  const bool leida = r_recorrer(r, {}, [&](int, const tvalor& v) {
    const QString clave = r == rpr1 ? LeerClaveTrabajo(r, v) : r_lvp_por_nombre(v, r, parte_clave);
    hay[clave] << LeerMarca(r, v, partes);
    return true;
  });
  if (!leida) faltar("LOST table", r_descriptor(r)->nombre);
  return hay;
}

void comprobar_clientes(const tpromesas& promesas)
{
  auto hay = marcas(rcl, "Código", marcas_cl);
  for (const QString& clave : hay.keys())
    if (!clave.contains('.')) hay.remove(clave);  // the sample company's
  comparar("customer", promesas, hay);
}

// A quote's state is that of its header, its operations and its description together.
void comprobar_presupuestos(const tdiarios& d)
{
  auto hay = marcas(rpr1, {}, marcas_pr1);
  auto detalles = marcas(rpr2, "Presupuesto", marcas_pr2);
  for (auto i = hay.begin(); i != hay.end(); ++i) {
    TDescripcionAmpliada descripcion;
    LeerDescripcionAmpliada(path_servidor + "txt\\" + i.key().section('/', 0, 0) + ".txt", descripcion);
    const QString texto = descripcion.comun.trimmed();
    const QString operaciones = detalles.take(i.key()).join(" + ");
    if (i->join(" + ") != operaciones || operaciones != texto)
      faltar("HALF quote", i.key() + ": header " + i->join(" + ") + ", operations " + operaciones + ", text " + texto);
  }
  for (const QString& clave : detalles.keys()) faltar("HALF quote", clave + ": operations without header");
  hay.remove("1/1");
  const tpromesas promesas = d.promesas["quote"];
  int desconocidos = 0;
  for (const QString& clave : hay.keys())
    if (!promesas.contains(clave) && ++desconocidos <= d.nuevos_a_medias) hay.remove(clave);
  comparar("quote", promesas, hay);
}

void comprobar_movimientos(const tpromesas& promesas)
{
  QHash<QString, QStringList> hay;
  QHash<QString, double> stock;
  r_recorrer(rarm, {}, [&](int, const tvalor& v) {
    const auto parte = [&v](const char* nombre) { return r_lvp_por_nombre(v, rarm, nombre); };
    const QString articulo = parte("Codigo"), documento = parte("Documento");
    if (!articulos_movidos.contains(articulo) || !documento.contains('.')) return true;
    const double cantidad = textoan(parte("Cantidad")), queda = textoan(parte("Stock"));
    hay[articulo + ' ' + documento] << QString::number(cantidad);
    if (stock.contains(articulo) && std::abs(stock[articulo] + cantidad - queda) > 0.01)
      faltar("STOCK is not the sum of its movements", articulo + " " + documento);
    stock[articulo] = queda;
    return true;
  });
  comparar("movement", promesas, hay);
  for (auto i = stock.begin(); i != stock.end(); ++i)
    if (std::abs(textoan(r_valor_parte_por_valor_parte_igual(rar, "Código", i.key(), "Stock")) - i.value()) > 0.01)
      faltar("STOCK is not the sum of its movements", i.key());
}

void comprobar_ajustes(const tpromesas& promesas)
{
  QHash<QString, QStringList> hay;
  for (const QString& clave : promesas.keys()) {
    bool ok;
    const QString valor = LeerClaveLlana(path_servidor + "config.cfg", clave, ok);
    if (ok) hay[clave] << valor;
  }
  comparar("setting", promesas, hay);
}

void comprobar_ficha_comun(const tdiarios& d)
{
  const int veces = TRegistro(rcl, "Código", "1").entero(parte_comun);
  if (veces < d.fichas || veces > d.fichas_empezadas)
    faltar("CARD changed by two at once", QString("%1 changes of %2").arg(veces).arg(d.fichas));
}

// As they stand in the files, and as a rebuild makes them.
void comprobar_indices()
{
  const auto leer = [](trelacion r) {
    QByteArrayList indices;
    for (int parte = 1; parte <= r_descriptor(r)->numero_partes(); ++parte) {
      bool ok;
      const QByteArray bytes = LeerArchivo(r_fichero(r, "." + QString::number(parte)), ok);
      QByteArray entradas;  // what stands behind a key's characters means nothing
      for (qsizetype i = 0; i + 19 <= bytes.size(); i += 19)
        entradas += bytes.mid(i + 1, bytes[i]) + '\0' + bytes.mid(i + 15, 4);
      indices << entradas;
    }
    return indices;
  };
  for (const ttabla_programa& tabla : TablasPrograma()) {
    const trelacion r = *tabla.relacion;
    if (tabla.local || !r_indice_alguna_parte(r)) continue;
    bool ok;
    r_reparar(r, ok);
    const QByteArrayList antes = leer(r);
    if (ok) r_indice_rehacer(r, {}, ok);
    if (!ok || leer(r) != antes) faltar("INDEX misleads", tabla.nombre());
  }
}
}  // namespace

bool Comprobar(const QString& diarios)
{
  const tdiarios d = leer_diarios(diarios);
  comprobar_clientes(d.promesas["customer"]);
  comprobar_presupuestos(d);
  comprobar_movimientos(d.promesas["movement"]);
  comprobar_ajustes(d.promesas["setting"]);
  comprobar_ficha_comun(d);
  comprobar_indices();
  for (const auto& [que, cuales] : faltas)
    printf("%5d %s\n        %s\n", int(cuales.size()), qPrintable(que),
           qPrintable(cuales.mid(0, 8).join("\n        ")));
  printf("%s: %d commands reported done, %d failed\n", faltas.empty() ? "KEPT" : "FAULTS", d.hechas, d.fallidas);
  return faltas.empty();
}
