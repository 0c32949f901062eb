/*
 * Prints the sheet of a job or writes it into a file and, for a route sheet, launches production.
 * The launch comes last, after permission, question, reading and delivery, so that giving up or
 * failing on the way leaves the order as it was. The state of the order is read before the
 * question and again when launching, because another workstation may change it in between.
 */
#include "printing/jobsheet/hoja_trabajo.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "printing/carta_oferta.h"
#include "printing/jobsheet/documento_hoja.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "ui/impresora.h"

using namespace Qt::StringLiterals;

namespace
{
// The first order of a set tells the state of the job.
QString estado_ot(const QString& clave)
{
  // Looking up the job moves the current record of rot, on which the callers may depend. A job
  // that is not found gives an empty state, which matches none.
  const TCursorGuardado cursor(rot);
  return ApuntarTrabajo(rot, clave) && a_apuntar_primer_componente_conjunto(rot)
             ? mayusculas(TRegistro::apuntado(rot).texto("Estado"))
             : QString();
}

bool preguntar_lanzamiento(const QString& clave)
{
  if (!PuedeEmitir(tarea::OT)) return false;
  {
    // The block ends before the question, so the cursor is not kept away while the user thinks.
    const TCursorGuardado cursor(rot);
    if (ApuntarTrabajo(rot, clave) && a_apuntar_primer_componente_conjunto(rot) && ValorApuntadoEnUso(rot)) {
      h_mensaje_key(St(10062));
      return false;
    }
  }
  return h_pregunta(St(217), St(217), St(218));
}

// The sheet is out. emitida: the user has agreed to launch the order.
bool lanzar(const QString& clave, bool emitida)
{
  QStringList sin_reservar;
  bool lanzada_por_otro = false;
  TResultadoOT resultado;
  {
    h_espere(St(219));
    const auto espera = qScopeGuard([] { h_espere_out(); });
    // What LanzarOT writes is kept only if confirmed. The messages wait until the block has closed
    // the operation and the wait notice, so no dialog holds them open.
    TOperacion lanzamiento({rot, rar});
    // Has to be read before LanzarOT, which may change the state itself.
    lanzada_por_otro = emitida && estado_ot(clave) == u"R"_s;
    resultado = LanzarOT(clave, sin_reservar);
    if (resultado == TResultadoOT::HECHO) lanzamiento.confirmar();
  }
  if (resultado == TResultadoOT::OTRO_ESTADO && !emitida) return true;  // a copy of what has long been done
  if (resultado != TResultadoOT::HECHO)
    h_mensaje_key(u"The sheet was printed, but production was not launched. "_s + MotivoOT(resultado));
  else if (lanzada_por_otro)
    h_mensaje_key(u"Another workstation has launched this work order meanwhile."_s);
  if (!sin_reservar.isEmpty()) AvisarSinReservar(sin_reservar);
  return resultado == TResultadoOT::HECHO;
}
}

bool a_listar_presupuesto_valor_apuntado(const THojaAImprimir& hoja)
{
  const bool ruta = hoja.listado == TListadoTrabajo::HojaRuta;
  // Only a route sheet in this state asks first; in other states it is printed without a question.
  const bool emitida = ruta && estado_ot(hoja.clave) == u"A"_s;
  if (emitida && !preguntar_lanzamiento(hoja.clave)) return false;
  topciones_orden_trabajo opciones;
  LeerOpcionesOrdenTrabajo(hoja.version, opciones);
  // The report must not take the place of the offer or the route sheet in a file.
  const QString nombre =
      ruta ? St(801) + u' ' + hoja.clave
           : TituloHojaTrabajo(hoja.principal, hoja.principal == rot ? hoja.clave : NumeroPresupuesto(hoja.clave),
                               hoja.listado, opciones);
  if (hoja.archivo.isEmpty() && !PrepararImpresora(QApplication::activeWindow(), nombre)) return false;
  const TEspera cursor;
  THojaTrabajo contenido;
  if (!LeerHojaTrabajo(hoja.principal, hoja.clave, hoja.listado, opciones, contenido)) return false;
  // Asked after the printer has been chosen, as the sheet takes its page size from it.
  const QSizeF papel = HojaDeSalida(opciones.FORMATO_PAGINA, hoja.archivo);
  TDocumento documento = DocumentoHojaTrabajo(contenido, opciones, papel);
  // The frame has its own copy of the title, so this prefix does not appear on the pages.
  documento.titulo = u"Quorvex - "_s + contenido.titulo;  // the printer's queue shows it
  if (!EntregarDocumento(TPaginas(documento), hoja.archivo, u"The printer did not take the job sheet."_s)) return false;
  return !ruta || lanzar(hoja.clave, emitida);
}
