#include "shell/shell.h"

#include <QImageReader>

#include "admin/UnitMantenimiento.h"
#include "admin/admin.h"
#include "costing_data/costing_data.h"
#include "estimation/pru.h"
#include "printing/printing.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "reports/reports.h"
#include "shell/UnitPrincipal.h"
#include "shell/aplicacion.h"
#include "ui/estilo.h"
#include "ui/mensajes.h"
#include "ui/servicios.h"

namespace
{

// The workstation's folder becomes the current one; the read-only resources must be there.
bool preparar_carpetas()
{
  const QString puesto = carpeta_puesto();
  QString falta;
  const bool existia = QDir(puesto).exists();
  if (!QDir().mkpath(puesto) || !QDir::setCurrent(puesto))
    falta = puesto;
  else if (!QFile::exists(carpeta_recursos() + "/strings.tsv"))
    falta = carpeta_recursos();
  if (!existia) QFile::setPermissions(puesto, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  if (falta.isEmpty()) return true;
  QMessageBox::critical(nullptr, titulo_programa, "The program cannot work in this folder: " + falta);
  return false;
}

}

int EjecutarQuorvex(int& argc, char** argv)
{
  TAplicacion aplicacion(argc, argv);
  QApplication::setApplicationName("quorvex");
  QApplication::setQuitOnLastWindowClosed(false);
  QImageReader::setAllocationLimit(512);  // MB: a letterhead for the whole sheet at 600 dpi takes 140
  if (!preparar_carpetas()) return 1;
  inicializar_txt();
  AplicarEstilo(aplicacion);
  QApplication::setWindowIcon(estilo::icono("quorvex", estilo::acento()));
  IniciarVentanas();
  ConectarServiciosVentanas();
  servicios_ventanas.analizar = AnalizarLista;
  IniciarMedidasVentanas();
  IniciarPropuestaMaquinas();
  importar_articulos = ImportarArticulos;
  ventanas_documentos = {
      .diseno = {{impreso::OFERTA, ConfigurarOferta}, {impreso::ORDEN_TRABAJO, ConfigurarOrdenTrabajo}},
      .plantilla_descripcion = EditarPlantillaDescripcionAmpliada};
  for (int tipo = impreso::ALBARAN_VALORADO; tipo <= impreso::FACTURA; ++tipo)
    ventanas_documentos.diseno[tipo] = [tipo](const QString& version) { ConfigurarFacturaAlbaran(tipo, version); };

  TFormPrincipal principal;
  bool ok = false;
  try {
    principal.FormShow(ok);
  } catch (...) {  // no window is there yet that would hear of it
    TFormPrincipal::MyExceptionHandler(std::current_exception());
  }
  if (!ok) return 1;
  if (!principal.SoloRecogida()) principal.show();
  QMetaObject::invokeMethod(&principal, &TFormPrincipal::FormActivate, Qt::QueuedConnection);
  return QApplication::exec();
}
