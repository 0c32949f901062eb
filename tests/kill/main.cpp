// The programs of ./test kill: see tests/kill/run.
//   prepare <data>                       a company with the sample's articles and quote 1/1
//   work <data> <diary> <name> <seconds> a session
//   check <data> <diaries>               afterwards
#include <QApplication>

#include "admin/datos_inicio.h"
#include "common/Txt.h"
#include "diario.h"
#include "tables/relacion.h"

QString LeerMarca(trelacion r, const tvalor& v, const QStringList& partes)
{
  const QString primera = r_lvp_por_nombre(v, r, partes.first()), ultima = r_lvp_por_nombre(v, r, partes.last());
  return primera == ultima ? primera : "torn " + primera + "|" + ultima;
}

static bool AbrirSesion(const QString& datos)
{
  inicializar_txt();
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", datos + "/");
  bool motor = false, nueva = false, ok = false;
  AbrirDatos({}, motor, nueva, ok);
  bloqueos_activos = marcas_bloqueo_activas = true;
  return ok;
}

static bool preparar(const QString& datos)
{
  bool ok = false;
  inicializar_txt();
  PrepararCarpetaDatos(datos, ok);
  if (!ok || !AbrirSesion(datos)) return false;
  CargarEmpresaEjemplo(true, ok);
  tvalor cabecera, detalle;
  for (const auto& [parte, texto] : {std::pair{"Número", "1"}, {"Variante", "1"}, {"Estado", "L"}, {"txt", "txt\\1"}})
    r_evp_por_nombre(cabecera, rpr1, parte, texto);
  r_evp_por_nombre(detalle, rpr2, "Presupuesto", "1/1");
  for (const QString& parte : marcas_pr1) r_evp_por_nombre(cabecera, rpr1, parte, marca_modelo);
  for (const QString& parte : marcas_pr2) r_evp_por_nombre(detalle, rpr2, parte, marca_modelo);
  if (ok) r_anadir_valor(rpr1, cabecera, ok);
  if (ok) r_anadir_valor(rpr2, detalle, ok);
  ok = ok && ReemplazarArchivo(path_servidor + "txt\\1.txt", marca_modelo.toLatin1());
  r_finalizar();
  return ok;
}

int main(int argc, char** argv)
{
  qputenv("QT_QPA_PLATFORM", "offscreen");
  const QApplication app(argc, argv);
  const QStringList a = QCoreApplication::arguments();
  const QString que = a.value(1), datos = a.value(2);
  const QTemporaryDir puesto;
  qputenv("QUORVEX_PUESTO", puesto.path().toUtf8());
  QDir::setCurrent(puesto.path());
  try {
    if (que == "prepare") return preparar(datos) ? 0 : 2;
    if (!AbrirSesion(datos)) return 3;
    int codigo = 0;
    if (que == "work") {
      TDiario diario(a.value(3));
      Trabajar(a.value(4), diario, a.value(5).toDouble());
    } else {
      codigo = Comprobar(a.value(3)) ? 0 : 1;
    }
    r_finalizar();
    return codigo;
  } catch (const ErrorPrograma& error) {
    fprintf(stderr, "%s\n", error.what());
    return 3;
  }
}
