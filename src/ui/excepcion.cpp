#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/mensajes.h"

namespace
{
constexpr qint64 disco_lleno = 1 << 20;  // with less than that even small files fail

struct terror {
  QString clase, mensaje;
  QStringList pila;
  bool callado = false;
};

terror describir(std::exception_ptr error)
{
  try {
    std::rethrow_exception(error);
  } catch (const ErrorCancelado& e) {
    return {"ErrorCancelado", {}, e.pila(), true};
  } catch (const ErrorES& e) {
    return {"ErrorES", e.mensaje(), e.pila()};
  } catch (const ErrorPrograma& e) {
    return {"ErrorPrograma", e.mensaje(), e.pila()};
  } catch (const std::exception& e) {
    return {QString::fromLatin1(typeid(e).name()), QString::fromUtf8(e.what()), {}};
  } catch (...) {
    return {"?", {}, {}};
  }
}

// Why files of the data folder fail, as far as its own state tells; empty when it looks sound.
QString mal_de_la_carpeta()
{
  const QString carpeta = path_servidor.isEmpty() ? carpeta_puesto() + u'/' : path_servidor;
  const QStorageInfo disco(carpeta);
  // A disk that cannot be asked has -1 bytes free.
  const bool ausente = disco.bytesAvailable() < 0 ||
                       (!path_servidor.isEmpty() && !fexiste(carpeta + "CL.DFT") && !fexiste(carpeta + "PR1.DFT"));
  const int texto = ausente ? 12068 : disco.isReadOnly() ? 12069 : disco.bytesAvailable() < disco_lleno ? 12070 : 0;
  return texto ? St(texto) + carpeta : QString();
}

// Once a day the message names the file that support will want to see.
QString donde_esta_la_traza()
{
  const QString hoy = tiempo_sistema_dd_mm_aaaa();
  if (var_read_local("clk.cr", "ULTIMA_EXCEPCION") == hoy) return {};
  var_write_local("clk.cr", "ULTIMA_EXCEPCION", hoy);
  return "$" + St(12006) + RutaEscritura("st" + QString::number(numero_sesion) + ".t");
}

void tratar(const terror& e)
{
  if (FormMessageEspere && FormMessageEspere->isVisible()) h_espere_out();
  CursorEsperarOn();
  CursorNormal();
  const bool ya_guardado = TBloqueosDeSuceso::guardado_antes_del_fallo();  // the events of the message change it
  const QWidget* ventana = QApplication::activeWindow();
  d_track("Eve EXCEPCION " + e.clase + ": " + e.mensaje + " | Enlace: " + ultimo_enlace +
          " | Ventana: " + (ventana ? ventana->metaObject()->className() : ""));
  for (const QString& llamada : e.pila) d_ft(llamada);
  if (e.callado) return;
  const QString texto = St(12005) + e.mensaje, mal = e.clase == "ErrorES" ? mal_de_la_carpeta() : QString();
  if (!FormMessageBox) return void(QMessageBox::warning(nullptr, QString(), texto));
  const QString guardado = "What you were storing may be there all the same: look before you do it again.";
  if (mal.isEmpty())
    h_mensaje_key(texto + (ya_guardado ? "$" + guardado : donde_esta_la_traza()));
  else
    h_mensaje_key(mal + "$" + (ya_guardado ? guardado : St(12071)));
}
}

void TratarExcepcion(std::exception_ptr error)
{
  static bool tratando = false;
  try {
    const terror e = describir(error);
    if (tratando) return d_track("Eve EXCEPCION " + e.clase + ": " + e.mensaje);
    tratando = true;
    const auto fin = qScopeGuard([] { tratando = false; });
    tratar(e);
  } catch (...) {  // telling of a failure has failed too: the program goes on all the same
  }
}
