#include "purchasing/UnitPedidos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "invoicing/invoicing.h"
#include "partners/partners.h"
#include "purchasing/purchasing.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/lista.h"
#include "ui/operacion.h"
#include "ui/series.h"

using namespace ui;

namespace
{
const QString CODIGO = "ComboBoxCodigoProveedor", NOMBRE = "ComboBoxNombreProveedor", ESTADO = "ComboBoxEstado",
              GASTOS = "EditGastos", IVA = "ComboBoxPorcentajeIVA";

TEstados estados()
{
  return EstadosConTexto("ELCPG", estado_pedido_largo);
}
}

TFormPedidos::TFormPedidos() : TFichaDocumento("FormPedidos", "Order to supplier", rpe, tarea::PE, "pedido")
{
  ComponerFicha(Columna{Cabecera(),
                        Estirar(GrupoLineas({"Articles", "Add Article", "Edit Article", "Remove item"},
                                            {{"codigo", "Reference", 95},
                                             {"descripcion", "Description", 290},
                                             {"cantidad", "Quantity", 75, TColumna::NUMERO},
                                             {"precio", "Unit price", 75, TColumna::NUMERO},
                                             {"importe", "Amount", 85, TColumna::NUMERO},
                                             {"servida", "Delivered", 75, TColumna::NUMERO}})),
                        Pestanas("PageControl", {{"TabSheetImportes", "Total Amount", PaginaImportes()},
                                                 {"TabSheetFormaPago", "Method of payment", TCamposPago::Renglones()},
                                                 {"TabSheetObservaciones", St(10339),
                                                  Formulario{{"Carrier:", Combo("ComboBoxTransportista")},
                                                             {"Reference:", Edit("EditReferencia")},
                                                             {"Observations:", Edit("EditObservaciones")}}}})});
  m_pago.de_proveedor = true;
  m_pago.Preparar();
  PonerCampos();
  PonerReglas();
}

// ---- Layout ----

Pieza TFormPedidos::Cabecera()
{
  const auto ver_proveedor = [this] {
    if (!TRegistro(rpr, "Código", Texto(CODIGO))) return h_mensaje_key(St(10327));
    if (EditarProveedor(Texto(CODIGO))) CodigoProveedorCambiado();
  };
  return Formulario{
      {"Supplier:", Fila{Combo(CODIGO, {}, 9), Estirar(Combo(NOMBRE)),
                         Enlace("LinkLabelFichaProveedor", "View tab", "proveedor", ver_proveedor)}},
      {"Date:", Fila{FechaDocumento("DateTimePickerFechaEmision"), Hueco(4),
                     "State:", ComboLista(ESTADO, TextosEstados(estados()), 16), Relleno(),
                     Check("CheckBoxAlbaranValorado", "Valued order (print prices, amounts, and payment method)")}},
  };
}

Pieza TFormPedidos::PaginaImportes()
{
  return Fila{Rejilla{{"Ordered:", CajaImporte("EditValorPedido")},
                      {"Delivered:", CajaImporte("EditValorEntregado")},
                      {"Difference:", CajaImporte("EditValorDiferencia")}},
              Hueco(8),
              Rejilla{{"Expenses:", Edit(GASTOS, 14), {}, {}},
                      {"Taxable base:", CajaImporte("EditBaseImponible"), {}, {}},
                      {nombre_iva + ':', CajaImporte("EditImporteIVA"),
                       Combo(IVA, Serie({}, "0:4 4.5 5:17 17.5 18 19 19.6 20:25"), 8), "%"}},
              Hueco(8),
              Rejilla{{"Total amount:", CajaImporte("EditImporteTotal", true)}},
              Relleno()};
}

void TFormPedidos::PonerCampos()
{
  campos.Poner({
      {CODIGO, "Codigo Proveedor"},
      {NOMBRE, "Nombre Proveedor"},
      {"DateTimePickerFechaEmision", "Fecha Pedido", como::fecha},
      {ESTADO, "Estado", como::opciones(estados())},
      Campo(GASTOS, "Gastos", como::importe).Mensaje(1012),
      {IVA, "% IVA", como::porcentaje},
      {"CheckBoxAlbaranValorado", "Pedido valorado", como::si_no},
      {"ComboBoxTransportista", "Transportista"},
      {"EditReferencia", "Referencia"},
      {"EditObservaciones", "Observaciones", como::recortado},
  });
  for (const char* texto : {"EditReferencia", "EditObservaciones"})
    Control<QLineEdit>(texto)->setMaxLength(maximo_longitud_parte);
}

void TFormPedidos::PonerReglas()
{
  AlElegir(CODIGO, [this] { CodigoProveedorCambiado(); });
  AlElegir(NOMBRE, [this] { NombreProveedorCambiado(); });
  for (const QString& caja : {GASTOS, IVA, ESTADO}) AlCambiar(caja, [this] { MostrarImportes(); });
  HabilitarSi("LinkLabelFichaProveedor", [this] { return !Texto(CODIGO).isEmpty(); });
  PonerReglasLineas();
}

// ---- New orders ----

void TFormPedidos::CrearNuevo(bool copia)
{
  valor_clave_propuesto = ProponerNumeroPedido();
  TFicha::CrearNuevo(copia);
  valor_clave_propuesto.clear();
  m_preparado.reset();
}

void TFormPedidos::CrearNuevoDesdeArticulos(const QStringList& codigos)
{
  const TPedidoPreparado preparado = PrepararPedido(codigos);
  if (preparado.sin_sitio) h_mensaje_key(St(11065) + QString::number(maximo_lineas_documento) + St(11066));
  m_preparado = preparado.pedido;
  if (preparado.con_necesidades) AlVerse(this, [] { MostrarSugerencia(St(11067), true); });
  CrearNuevo(false);
}

TDocumentoComercial TFormPedidos::NuevoSegun(const TDocumentoComercial& leido) const
{
  TDocumentoComercial nuevo = m_preparado ? *m_preparado : EsCopia ? CopiaPedido(leido) : NuevoPedido();
  nuevo.codigo = leido.codigo;
  if (nuevo.p_iva.isEmpty()) nuevo.p_iva = porcentaje_iva;
  return nuevo;
}

// ---- Reading and storing ----

QString TFormPedidos::Rotulo() const
{
  return St(11063) + CodigoApuntado;
}

void TFormPedidos::Preparar()
{
  PonerElementos(CODIGO, FormPrincipal->ListaCodigosProveedores);
  PonerElementos(NOMBRE, FormPrincipal->ListaNombresProveedores);
  PonerElementos("ComboBoxTransportista", FormPrincipal->ListaNombresProveedores);
  m_pago.RellenarElementos();
}

void TFormPedidos::ValorLeido()
{
  m_leido = m_documento = LeerDocumento(rpe, valor);
  if (EsNuevo) {
    m_documento = NuevoSegun(m_leido);
    TRegistro propuesto = TRegistro::nuevo(rpe);
    propuesto.valor = valor;
    EscribirDocumento(m_documento, propuesto);
    campos.Leer(propuesto.valor, rpe);
  }
  m_pago.codigo_socio = m_documento.codigo_socio;
  m_pago.Leer(m_documento);
  MostrarLineas(-1);
  MostrarImportes();
  Control<QTabWidget>("PageControl")->setCurrentIndex(0);
}

void TFormPedidos::FormShow()
{
  AplicarReglas();
  const bool sin_cantidad =
      std::ranges::any_of(m_documento.lineas, [](const auto& linea) { return textoan(linea.cantidad) == 0; });
  Foco(Texto(CODIGO).isEmpty()      ? CODIGO
       : m_documento.lineas.empty() ? "ButtonAnadirConcepto"
       : sin_cantidad               ? "ButtonEditarConcepto"
                                    : "ButtonAceptar");
}

// A paid order may be set back by its state box.
bool TFormPedidos::PuedeCambiar() const
{
  return !SoloLectura && Texto(ESTADO) != estado_pedido_largo("G");
}

bool TFormPedidos::Comprobar()
{
  // A code that nobody has
  if (Texto(CODIGO) != m_leido.codigo_socio && !Texto(CODIGO).isEmpty() && Texto(NOMBRE).trimmed().isEmpty())
    return Rechazar(CODIGO, St(10327));
  return PuedeCambiar() && m_pago.Comprobar();
}

// The order and what its articles have on order.
bool TFormPedidos::Guardar()
{
  TOperacion todo({rpe, rpa, rar});
  const bool guardado = TFicha::Guardar();
  Aceptado = false;
  if (!guardado) return false;
  todo.confirmar();
  return Aceptado = true;
}

void TFormPedidos::EscribirApuntado(bool& ok)
{
  TOperacion cambio({rpe, rpa, rar});
  const TResultadoDocumento resultado = GuardarPedido(Documento(), &m_leido);
  ok = resultado == TResultadoDocumento::HECHO;
  if (!ok) {
    motivo = MotivoDocumento(resultado, TClaseDocumento::PEDIDO);
    return;
  }
  TRegistro guardado(rpe, "Código", CodigoApuntado);
  if (bool sellado; !EsNuevo) {
    RegistrarModificacionValor(rpe, guardado.valor, sellado);
    cambio.escribir(guardado);
  }
  valor = guardado.valor;
  cambio.confirmar();
}

void TFormPedidos::Escrito()
{
  if (EsNuevo) MostrarSugerencia(St(11064), true);
}

void TFormPedidos::Reciente(QString& texto, QString& codigo) const
{
  const TDocumentoComercial guardado = LeerDocumento(rpe, valor);
  codigo = guardado.codigo;
  texto = TextoReciente(188, codigo, {guardado.socio, PonerSimboloMoneda(realat_total(guardado.importes.total))});
}

void TFormPedidos::ActualizarLista()
{
  EsNuevo ? DocumentoCreado(rpe, CodigoApuntado) : DocumentoCambiado(rpe, CodigoApuntado);
  const QString pagos = pagos_proveedores.TrasCambio(m_leido, LeerDocumento(rpe, valor));
  if (!pagos.isEmpty()) h_mensaje_key(pagos);
}

void TFormPedidos::Cerrada()
{
  PonerIniciales(Texto(NOMBRE));
}

// ---- Supplier ----

void TFormPedidos::CodigoProveedorCambiado()
{
  // A name without a card was typed freely, and may have any code.
  if (const QString codigo = Texto(CODIGO);
      !codigo.isEmpty() && !TRegistro(rpr, "Código", codigo) && TRegistro(rpr, "Nombre", Texto(NOMBRE)))
    PonerTexto(NOMBRE, {});
  TomarDeProveedor();
}

void TFormPedidos::TomarDeProveedor()
{
  const QString forma_antes = TRegistro(rpr, "Código", m_pago.codigo_socio).texto("Cód. Forma Pago");
  const bool otro = !misma_clave(m_pago.codigo_socio, Texto(CODIGO));
  m_pago.CambiarSocio(Texto(CODIGO));
  TDocumentoComercial suyo;
  suyo.clase = TClaseDocumento::PEDIDO;
  if (!PonerProveedor(suyo, Texto(CODIGO))) return;
  if (!suyo.socio.isEmpty()) PonerTexto(NOMBRE, suyo.socio);
  PonerTexto(IVA, suyo.p_iva);
  if (!suyo.forma_pago.isEmpty())
    m_pago.ElegirFormaDelSocio(suyo.forma_pago);
  else if (otro && !forma_antes.isEmpty() && misma_clave(Texto("ComboBoxCodigoFormaPago"), forma_antes))
    m_pago.ElegirForma({});  // those terms were agreed with the one before
  MostrarImportes();
}

// A code of one's own belongs to any name.
void TFormPedidos::NombreProveedorCambiado()
{
  const QString nombre = Texto(NOMBRE), codigo = Texto(CODIGO);
  if (nombre.isEmpty() || (!codigo.isEmpty() && !TRegistro(rpr, "Código", codigo) && !TRegistro(rpr, "Nombre", nombre)))
    return;
  const QString hallado = CodigoPorNombre(rpr, nombre);
  if (!hallado.isEmpty()) PonerTexto(NOMBRE, TRegistro(rpr, "Código", hallado).texto("Nombre"));
  if (misma_clave(hallado, codigo)) return;
  PonerTexto(CODIGO, hallado);
  if (!hallado.isEmpty()) TomarDeProveedor();
}

// ---- Lines ----

void TFormPedidos::MostrarLineas(int elegida)
{
  TLista* lista = Lineas();
  lista->Empezar();
  for (const TLineaDocumento& l : m_documento.lineas) {
    const QString unidad = TRegistro(rar, "Código", l.codigo).texto("Unidad Medida");
    const double cantidad = std::max(textoan(l.cantidad), textoan(l.cantidad_servida));
    lista->Anadir(QString::number(lista->Filas()),
                  {l.codigo, l.descripcion, UnidadesAInterfaz(l.cantidad, unidad), CosteAInterfaz(l.precio, unidad),
                   TextoImporte(cantidad * textoan(l.precio)), UnidadesAInterfaz(l.cantidad_servida, unidad)});
  }
  lista->Terminar();
  lista->Seleccionar(std::min(elegida, lista->Filas() - 1));
  AplicarReglas();
}

void TFormPedidos::MostrarImportes()
{
  const TDocumentoComercial d = Documento();
  const TImportesDocumento i = d.Calcular();
  const double pedido = RedondearImporte(d.ValorPedido()), servido = RedondearImporte(d.ValorServido());
  const std::pair<const char*, double> cajas[] = {
      {"EditValorPedido", pedido},   {"EditValorEntregado", servido}, {"EditValorDiferencia", servido - pedido},
      {"EditBaseImponible", i.base}, {"EditImporteIVA", i.iva},       {"EditImporteTotal", i.total}};
  for (const auto& [caja, importe] : cajas) PonerTexto(caja, realat_total(importe));
}
