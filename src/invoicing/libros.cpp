#include "invoicing/libros.h"

#include "common/Txt.h"
#include "invoicing/salidas.h"
#include "invoicing/recibos.h"
#include "invoicing/vinculos.h"
#include "purchasing/purchasing.h"

namespace
{
using enum TResultadoDocumento;

void poner_estado(TOperacion& operacion, TRegistro& registro, const char* estado)
{
  registro.poner("Estado", estado);
  operacion.escribir(registro);
}

// On paper or by mail. A delivery note remembers it once nothing waits on it any more: one that was listed by a PDF
// file or by hand leaves its goods to the invoice.
void dar_salida(TOperacion& operacion, TRegistro& registro, const TDocumentoComercial& d)
{
  if (d.estado == "E") SacarArticulos(d);
  if (!d.EsAlbaran() || d.estado == "A" || TieneLetraAlbaran(d, letra_albaran::SALIDA) || EsperanArticulos(d)) return;
  PonerLetraAlbaran(registro, letra_albaran::SALIDA, true);
  operacion.escribir(registro);
}

TResultadoDocumento listar(TOperacion& operacion, TRegistro& registro, const TDocumentoComercial& d, bool en_fichero)
{
  if (!en_fichero && d.clase != TClaseDocumento::PEDIDO) dar_salida(operacion, registro, d);
  if (d.estado != "E" || (en_fichero && !d.EsAlbaran())) return HECHO;  // as often as one likes
  if (d.EsFactura()) {
    const auto plazos = d.Plazos();
    if (!plazos) return DEMASIADOS_PLAZOS;
    EmitirRecibos(operacion, registro, *plazos);
  }
  poner_estado(operacion, registro, "L");
  if (d.clase == TClaseDocumento::PEDIDO) AnotarPedidoEnArticulos(operacion, LeerDocumento(registro));
  return HECHO;
}

TResultadoDocumento cobrar(TOperacion& operacion, TRegistro& registro, const TDocumentoComercial& d)
{
  if (!d.EsFactura() || (d.estado != "E" && d.estado != "L")) return OTRO_ESTADO;
  if (RegistroEnUso(registro) || recibos_clientes.EnUso(d.codigo)) return EN_USO;
  if (d.estado == "E") {  // no print will do it any more
    SacarArticulos(d);
    if (!recibos_clientes.De(d.codigo).isEmpty()) {  // set back, and perhaps another sum by now
      const auto plazos = d.Plazos();
      if (!plazos) return DEMASIADOS_PLAZOS;
      EmitirRecibos(operacion, registro, *plazos);
    }
  }
  recibos_clientes.PagarTodos(operacion, d.codigo);
  poner_estado(operacion, registro, "C");
  return HECHO;
}

// Works, lines of delivery notes and articles are there again for another document.
void devolver(TOperacion& operacion, const TDocumentoComercial& d, const QStringList& albaranes)
{
  TVinculos vinculos(operacion, d);
  vinculos.SoltarTodo();
  vinculos.RevisarAlbaranes(albaranes);
  DevolverArticulos(d);
}

TResultadoDocumento anular(TOperacion& operacion, TRegistro& registro, const TDocumentoComercial& d,
                           const QStringList& albaranes)
{
  if (d.estado == "A" || d.clase == TClaseDocumento::PEDIDO) return OTRO_ESTADO;
  if (RegistroEnUso(registro)) return EN_USO;
  devolver(operacion, d, albaranes);
  if (d.EsFactura()) AnularRecibos(operacion, d.codigo);
  poner_estado(operacion, registro, "A");
  return HECHO;
}
}

TResultadoDocumento ComprobarImpresion(const TDocumentoComercial& d)
{
  return d.EsFactura() && d.estado == "E" && !d.Plazos() ? DEMASIADOS_PLAZOS : HECHO;
}

TResultadoDocumento PasarDocumento(trelacion r, const QString& codigo, TPasoDocumento paso)
{
  QStringList albaranes;
  if (paso == TPasoDocumento::ANULADO)
    if (const TRegistro antes(r, "Código", codigo); antes) albaranes = AlbaranesCerradosCon({LeerDocumento(antes)});
  TOperacion operacion({rfa, ral, rrec, rot, r == rpe ? rpe : 0, rar, rarm, rcl});
  TRegistro registro(r, "Código", codigo);
  if (!registro) return NO_ESTA;
  const TDocumentoComercial d = LeerDocumento(registro);
  TResultadoDocumento resultado = HECHO;
  switch (paso) {
    case TPasoDocumento::IMPRESO:
    case TPasoDocumento::EN_FICHERO:
      resultado = listar(operacion, registro, d, paso == TPasoDocumento::EN_FICHERO);
      break;
    case TPasoDocumento::COBRADO:
      resultado = cobrar(operacion, registro, d);
      break;
    case TPasoDocumento::ANULADO:
      resultado = anular(operacion, registro, d, albaranes);
      break;
  }
  if (resultado == HECHO) operacion.confirmar();
  return resultado;
}

// ---- Changes of the user ----

namespace
{
// Lines of a delivery note, as they were, that wait for the goods of their invoice and are no longer marked as billed.
std::vector<TLineaDocumento> por_facturar_otra_vez(const TDocumentoComercial& antes, const TDocumentoComercial& ahora)
{
  std::vector<TLineaDocumento> lineas = antes.lineas;
  std::erase_if(lineas, [&](const TLineaDocumento& l) {
    return !l.facturada || !l.sale_con_otro || l.otro_documento.isEmpty() ||
           std::ranges::none_of(ahora.lineas, [&](const TLineaDocumento& otra) {
             return otra.ranura == l.ranura && misma_clave(otra.codigo, l.codigo) && !otra.facturada;
           });
  });
  return lineas;
}

// A billed delivery note opens with a line more, or one that is no longer billed, and an open one closes without its
// last line to be billed: no invoice would do it any more. What the user closes or opens by its state stays so.
void seguir_facturacion(TOperacion& operacion, TRegistro& registro, const TDocumentoComercial& antes,
                        const TDocumentoComercial& ahora, bool menos_lineas)
{
  if (!ahora.EsAlbaran() || ahora.estado != antes.estado) return;
  if (antes.estado == "F" && TodoFacturado(antes)) ReabrirAlbaran(operacion, registro);
  const bool abierto = antes.estado == "E" || antes.estado == "L";
  if (abierto && menos_lineas && !ahora.lineas.empty() && TodoFacturado(ahora)) CerrarAlbaran(operacion, registro);
}
}

TResultadoDocumento GuardarDocumento(const TDocumentoComercial& documento, const TPermitirCambio& permitir,
                                     QStringList* sin_completar)
{
  if (documento.lineas.size() > maximo_lineas_documento) return DEMASIADAS_LINEAS;
  QStringList albaranes;
  if (const TRegistro guardado(documento.Relacion(), "Código", documento.codigo); guardado) {
    TDocumentoComercial sin = LeerDocumento(guardado);
    sin.lineas = LineasQueNoTiene(sin.lineas, documento.lineas);
    albaranes = AlbaranesCerradosCon({sin});
  }
  TOperacion cambio({rfa, ral, rrec, rot, rpt, rpth, rar, rarm, rcl});
  TRegistro registro(documento.Relacion(), "Código", documento.codigo);
  if (!registro) return NO_ESTA;
  const TDocumentoComercial antes = LeerDocumento(registro);
  TDocumentoComercial ahora = documento;
  ahora.atributos = antes.atributos;  // a print may have written there since
  for (TLineaDocumento& linea : ahora.lineas) linea.ranura = 0;
  const tvalor guardado = registro.valor;
  EscribirDocumento(ahora, registro);
  EscribirTotales(ahora, ahora.CalcularDesde(antes), registro);
  if (ahora.estado == "F" && antes.estado != "F") AnotarCierreAlbaran(registro, antes.estado);
  if (permitir && !permitir(guardado, registro.valor)) return OTRO_ESTADO;
  cambio.escribir(registro);
  if (ahora.EsFactura() && (ahora.codigo_socio != antes.codigo_socio || ahora.socio != antes.socio)) {
    if (recibos_clientes.EnUso(ahora.codigo)) return EN_USO;
    PasarRecibosASuCliente(cambio, registro);
  }

  TVinculos vinculos(cambio, ahora);
  const auto nuevas = LineasQueNoTiene(documento.lineas, antes.lineas),
             quitadas = LineasQueNoTiene(antes.lineas, documento.lineas);
  if (std::ranges::any_of(nuevas,
                          [](const TLineaDocumento& linea) { return linea.EsOT() && OTPorCerrar(linea.codigo); }))
    return OT_EN_USO;
  QStringList incompletas;
  for (const TLineaDocumento& linea : nuevas)
    if (linea.EsOT()) vinculos.IncluirOT(linea.codigo, incompletas);
  for (const TLineaDocumento& linea : quitadas) vinculos.Soltar(linea);
  for (const TLineaDocumento& linea : por_facturar_otra_vez(antes, documento)) vinculos.QuitarFacturada(linea);
  AjustarArticulos(antes, LeerDocumento(registro));
  seguir_facturacion(cambio, registro, antes, ahora, !quitadas.empty());
  if (!nuevas.empty() || !quitadas.empty()) vinculos.RevisarAlbaranes(albaranes);
  cambio.confirmar();
  if (sin_completar) *sin_completar = incompletas;
  return HECHO;
}

// ---- Deletion ----

TResultadoDocumento BorrarDocumento(trelacion r, const QString& codigo)
{
  TOperacion borrado({r, rrec});
  TRegistro registro(r, "Código", codigo);
  if (!registro) return NO_ESTA;
  if (registro.texto("Estado") != "A") return OTRO_ESTADO;
  if (RegistroEnUso(registro)) return EN_USO;
  borrado.quitar(registro);
  if (r == rfa) recibos_clientes.Quitar(borrado, codigo);
  borrado.confirmar();
  return HECHO;
}

void BorrarDocumentos(trelacion r, const QStringList& codigos, QStringList& borrados)
{
  std::vector<TDocumentoComercial> emitidos;
  for (const QString& codigo : codigos)
    if (const TRegistro registro(r, "Código", codigo); registro.texto("Estado") == "E")
      emitidos.push_back(LeerDocumento(registro));
  const QStringList albaranes = AlbaranesCerradosCon(emitidos);
  TOperacion borrado({rfa, ral, rrec, rot, rar, rarm, rcl});
  QList<TRegistro> quitados;
  QStringList libres;
  for (const QString& codigo : codigos) {
    const TRegistro registro(r, "Código", codigo);
    if (registro && RegistroEnUso(registro)) continue;
    libres << codigo;
    if (!registro) continue;
    quitados << registro;
    const TDocumentoComercial d = LeerDocumento(registro);
    if (d.estado != "E") continue;
    devolver(borrado, d, albaranes);
    if (d.EsFactura() && !recibos_clientes.HayDinero(codigo)) recibos_clientes.Quitar(borrado, codigo);
  }
  if (!quitados.isEmpty()) borrado.quitar(quitados);
  borrado.confirmar();
  borrados << libres;
}
