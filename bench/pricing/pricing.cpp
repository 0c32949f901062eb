#include <QCoreApplication>
#include <QTemporaryDir>

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"
#include "medir.h"

// What an estimator waits for with the sample company: a component priced, its press proposed, eight quantities.
// Each is told twice: as the program does it, and with the tables already read.

namespace
{
void cargar_empresa()
{
  const std::pair<const char*, trelacion*> tablas[] = {{"op", &rop},   {"ar", &rar}, {"pr1", &rpr1},
                                                       {"pr2", &rpr2}, {"ti", &rti}, {"ti2", &rti2}};
  for (const auto& [nombre, relacion] : tablas) {
    bool ok = false;
    r_cargar(*relacion, QString::fromLatin1(nombre), ok);
    for (const char* carpeta : {"inicial", "ejemplo"}) {
      const QString archivo =
          carpeta_recursos() + u'/' + QLatin1String(carpeta) + u'/' + QLatin1String(nombre) + ".csv";
      int escritos = 0;
      QStringList desconocidos;
      if (ok && QFile::exists(archivo))
        ImportarPorNombres(*relacion, archivo, IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok);
    }
    if (!ok) qFatal("%s", nombre);
  }
}

void anadir_folleto()
{
  tvalor v, d;
  const std::pair<const char*, const char*> partes[] = {
      {"Número", "1"},    {"Variante", "1"},          {"Cant. Acabado", "5000"},       {"Dim. Acabado", "21x29.7"},
      {"Tintas", "4+4"},  {"Caracteristicas", "PGE"}, {"Tipo Soporte", "Coated matt"}, {"Gr", "150"},
      {"% Mancha", "30"}, {"Margen Int. %", "40"}};
  for (const auto& [parte, texto] : partes)
    r_evp_por_nombre(v, rpr1, QString::fromUtf8(parte), QString::fromUtf8(texto));
  a_actualizar_con_tipo_trabajo_valor_pasado(rpr2, d, "GENERAL", true);
  r_evp_por_nombre(d, rpr2, "Presupuesto", "1/1");
  bool ok = false;
  r_anadir_valor(rpr1, v, ok);
  r_anadir_valor(rpr2, d, ok);
  if (!ok) qFatal("the quote could not be written");
}

// As the program does it, and with the tables read before.
void medir(const char* nombre, int veces, const std::function<void()>& trabajo)
{
  const auto repetir = [&] {
    for (int i = 0; i < veces; ++i) trabajo();
  };
  comparar(nombre, 5, repetir, {});
  const TCatalogoCosteo leido;
  trabajo();
  comparar((std::string(nombre) + ", tables read").c_str(), 5, repetir, {});
}
}

int main(int argc, char** argv)
{
  QTemporaryDir carpeta;
  qputenv("QUORVEX_PUESTO", carpeta.path().toUtf8());
  qputenv("QUORVEX_RECURSOS", QUORVEX_SOURCE_RESOURCES);
  const QCoreApplication programa(argc, argv);
  cargar_empresa();
  anadir_folleto();

  tvalor v, d;
  r_leer_valor_apuntado(rpr1, v);
  r_leer_valor_apuntado(rpr2, d);
  medir("press search", 1, [&] {
    TCatalogoCosteo catalogo;
    TComponenteCosteo c(rpr1, rpr2, v, d, catalogo);
    if (!proponer_maquina(c, catalogo, TPropuestaEn::SIN_VENTANA)) qFatal("no press");
  });

  a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1);
  tdatos_impresion datos;
  medir("100 components", 100, [&] {
    if (!a_calcular_pr_valor_apuntado(rpr1, rpr2, {}, datos)) qFatal("not priced");
  });

  TEscalado escalado;
  escalado.cantidades = "500/1000/2000/5000/10000/20000/50000/100000";
  escalado.optimizar_maquinas = true;
  std::vector<tfila_escalado> filas;
  medir("8 quantities", 1, [&] {
    if (!a_calcular_escalado_valor_apuntado(rpr1, rpr2, escalado, filas)) qFatal("not scaled");
  });

  r_leer_valor_apuntado(rpr1, v);
  r_leer_valor_apuntado(rpr2, d);
  TCatalogoCosteo catalogo;
  const TComponenteCosteo componente(rpr1, rpr2, v, d, catalogo);
  double total = 0;
  comparar("1000 bare calculations", 5,
           [&] {
             for (int i = 0; i < 1000; ++i) total += calcular(componente.entrada).total;
           },
           {});
  if (total <= 0) qFatal("nothing calculated");
}
