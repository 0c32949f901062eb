#include "purchasing/UnitPedidosLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "purchasing/datos_proveedor.h"
#include "purchasing/purchasing.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/ventana_sesion.h"

using namespace ui;

namespace
{
constexpr TVentanaRegistros::TPalabras palabras{.ultimos = 11077,
                                                .ultimos_resultado = 11073,
                                                .existentes = 11072,
                                                .cuantos = 11074,
                                                .actualizar = 10684,
                                                .buscar = 11089,
                                                .columnas = 10645,
                                                .columnas_titulo = 11094,
                                                .columnas_propias = 11095,
                                                .columnas_cliente = 10374,
                                                .columnas_titulo_socio = 10373};
const QString FECHA_PEDIDO = "Fecha Pedido", PROVEEDOR = "Nombre Proveedor", IMPORTE = "Importe Total";
}

TFormPedidosLista::TFormPedidosLista()
    : TListaDocumentos("FormPedidosLista", "Orders to suppliers", rpe, tarea::PE, "Código", palabras, {})
{
  parte_fecha = FECHA_PEDIDO;
  parte_socio = PROVEEDOR;
  registros_largos = true;
  partes_busqueda =
      "Código/Nombre Proveedor/Fecha Pedido/Importe Total/Descripción/Vencimiento/Referencia/Observaciones";
  sugerencia_rapida = "Looks only at what the list shows. Uncheck it to search the articles of the orders as well.";
  textos.nombre = St(11088);
  textos.nuevo = "Prepare a new order";
  textos.copiar = St(11083);
  textos.copiar_elegida = St(11082);
  textos.borrar_titulo = St(11080);
  textos.borrar_pregunta = St(11081);
  PonerAnalisis({.nombre = St(461),
                 .agrupar = {PROVEEDOR, "Descripción", "Vencimiento", "Estado", "% IVA", "Transportista", "Provincia",
                             "Población", "sin_cp", "Categoria"},
                 .fechas = {FECHA_PEDIDO},
                 .sumar = {IMPORTE, "diferencia", "Base Imponible", "Importe IVA"},
                 .promediar = {IMPORTE, "diferencia", "p_diferencia", "% IVA"},
                 .informes = {TInforme::Suma(IMPORTE, PROVEEDOR), TInforme::Evolucion(IMPORTE, FECHA_PEDIDO),
                              TInforme::Numero(PROVEEDOR), TInforme::Distribucion(IMPORTE)},
                 .adicionales = {"Base Imponible", "Categoria"}});
  ComponerRegistros(
      {},
      {Hueco(2), Boton("ButtonImprimir", "Print ...", "imprimir", [this] { Entregar(ImprimirDocumentoConDialogo); }),
       Boton("ButtonGenerarPDF", "PDF ...", "pdf", [this] { Entregar(GenerarPdfDocumento); }),
       Boton("ButtonEnviarEMail", "Send by e-mail ...", "correo", [this] { Entregar(EnviarDocumentoPorCorreo); }),
       Hueco(2), Boton("ButtonCompletado", "Completed", "aceptar", [this] { ButtonCompletadoClick(); }),
       Boton("ButtonPagado", "Paid", "dinero", [this] { ButtonPagadoClick(); })},
      {EnlaceManual("LabelAyuda", "Tutorial on purchase orders and warehouse", "ManualPedidosAlmacen.htm"),
       Enlace("LabelFormasPago", "Set up payment methods",
              [] {
                if (TienePermiso(tarea::FP, derecho::LEER)) AbrirFormasPagoLista();
              }),
       Hueco(2)});
  PonerTexto("ButtonEditar", "View Order");
  consejos = {1094};
}

// ---- Rows ----

QList<std::pair<QString, QString>> TFormPedidosLista::Estados() const
{
  return {{St(600), {}},  {St(607), "E"}, {St(609), "L"},      {"Issued or listed", "EL"},
          {St(617), "P"}, {St(618), "G"}, {"Not paid", "ELCP"}};
}

const QStringList& TFormPedidosLista::Socios() const
{
  return FormPrincipal->ListaNombresProveedores;
}

QList<TColumna> TFormPedidosLista::Columnas() const
{
  using enum TColumna::TTipo;
  QList<TColumna> columnas{{"Código", "Nº", 70, ENTERO},
                           {FECHA_PEDIDO, St(10137), 70, TColumna::FECHA},
                           {PROVEEDOR, St(10342), 140},
                           {IMPORTE, St(10089), 75, NUMERO},
                           {"Suma Pedido", St(11003), 70, NUMERO},
                           {"Suma Entregado", St(11069), 70, NUMERO},
                           {"diferencia", St(11070), 70, NUMERO},
                           {"p_diferencia", St(11071), 50, NUMERO},
                           {"Descripción", St(10616), 110},
                           {"Vencimiento", St(10134), 70},
                           {"Estado", St(10617), 95},
                           {"Observaciones", St(10339), 100}};
  if (columnas_propias)
    columnas += {{"Base Imponible", St(10618), 70, NUMERO},
                 {"% IVA", rotulo_porcentaje_iva, 55, NUMERO},
                 {"Importe IVA", St(109) + nombre_iva, 75, NUMERO},
                 {"Descripcion 1 1", St(10626), 200},
                 {"Transportista", St(10627), 80},
                 {"Referencia", St(10086), 100}};
  if (columnas_cliente) columnas += TDatosProveedor::Columnas() << TColumna("sin_cp", St(10633), 120);
  return columnas;
}

namespace
{
class TLectorPedidos
{
public:
  TLectorPedidos(const QList<TColumna>& columnas, bool proveedor)
      : m_con_proveedor(proveedor),
        m_codigo(LugarColumna(columnas, "Código")),
        m_importe(LugarColumna(columnas, IMPORTE)),
        m_pedido(LugarColumna(columnas, "Suma Pedido")),
        m_entregado(LugarColumna(columnas, "Suma Entregado")),
        m_diferencia(LugarColumna(columnas, "diferencia")),
        m_p_diferencia(LugarColumna(columnas, "p_diferencia")),
        m_estado(LugarColumna(columnas, "Estado")),
        m_observaciones(LugarColumna(columnas, "Observaciones"))
  {
    const auto de_tabla = [](const QString& id) {
      const auto& partes = r_descriptor(rpe)->partes;
      return std::ranges::any_of(partes, [&](const tdescriptor_parte& p) { return misma_clave(p.nombre, id); });
    };
    const qsizetype propias = columnas.size() - (proveedor ? TDatosProveedor::Columnas().size() + 1 : 0);
    for (const TColumna& columna : columnas.first(propias))
      m_columnas.push_back(
          {de_tabla(columna.id) ? indice_parte_relacion_por_nombre(rpe, columna.id) : 0, columna.tipo});
  }

  TLineaRegistro Leer(const tvalor& v)
  {
    TLineaRegistro linea;
    linea.celdas.reserve(qsizetype(m_columnas.size()));
    for (const auto& [parte, tipo] : m_columnas) {
      const QString texto = parte ? v.texto(parte) : QString();
      linea.celdas << (tipo == TColumna::FECHA ? texto_fecha_a_ddmmaa_interfaz(texto) : texto);
    }
    QStringList& c = linea.celdas;
    linea.clave = c[m_codigo];
    linea.importe = textoan(c[m_importe]);
    const double pedido = textoan(c[m_pedido]), diferencia = textoan(c[m_entregado]) - pedido;
    c[m_diferencia] = realat_total(diferencia);
    if (pedido != 0) c[m_p_diferencia] = realat(0, 2, diferencia / pedido * 100);
    linea.estado = c[m_estado].isEmpty() ? QChar() : c[m_estado].front().toUpper();
    c[m_estado] = estado_pedido_largo(c[m_estado]);
    c[m_observaciones] = c[m_observaciones].trimmed();
    if (m_con_proveedor) {
      const QStringList& datos = m_proveedores.Leer(v.texto(m_codigo_proveedor));
      c += datos;
      c << QuitarCodigoPostal(datos.last());
    }
    return linea;
  }

private:
  const bool m_con_proveedor;
  const int m_codigo, m_importe, m_pedido, m_entregado, m_diferencia, m_p_diferencia, m_estado,
      m_observaciones;  // columns
  const int m_codigo_proveedor = indice_parte_relacion_por_nombre(rpe, "Codigo Proveedor");
  std::vector<std::pair<int, TColumna::TTipo>> m_columnas;  // part 0: worked out
  TDatosProveedor m_proveedores;
};
}

TVentanaRegistros::TLector TFormPedidosLista::Lector() const
{
  const auto lector = std::make_shared<TLectorPedidos>(ListView->Columnas(), columnas_cliente);
  return [lector](const tvalor& v) { return lector->Leer(v); };
}

void TFormPedidosLista::OrdenarColumnas()
{
  OrdenarDocumentos({PROVEEDOR, "Descripción", "Vencimiento", "Observaciones"}, "ELCPG");
}

void TFormPedidosLista::OrdenarFilas(bool ultimos)
{
  if (ultimos) ListView->Ordenar(clave, -1);
}

// Suppliers write the number as it stands on the order: "00012".
bool TFormPedidosLista::VaPorIndice(const QString& busqueda) const
{
  return TListaDocumentos::VaPorIndice(CodigoDeImpreso(rpe, clave, busqueda));
}

void TFormPedidosLista::RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const
{
  TListaDocumentos::RecorrerIndice(CodigoDeImpreso(rpe, clave, busqueda), registros);
}

// ---- Buttons ----

void TFormPedidosLista::ListViewChange()
{
  TListaDocumentos::ListViewChange();
  const bool uno = ListView->NumeroSeleccionadas() == 1;
  for (const char* entrega : {"ButtonEnviarEMail", "ButtonImprimir", "ButtonGenerarPDF"}) Habilitar(entrega, uno);
  const QChar estado = EstadoElegido();
  Habilitar("ButtonCompletado", estado == u'E' || estado == u'L');
  Habilitar("ButtonPagado", estado == u'P');
}

// ---- Commands ----

void TFormPedidosLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok) EditarPedidoApuntado();
}

void TFormPedidosLista::LabelNuevoClick()
{
  MostrarSugerencia(St(11079), true);
  CrearPedido();
}

void TFormPedidosLista::LabelCopiarClick()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok) CrearPedido(true);
}

bool TFormPedidosLista::PuedeModificar() const
{
  if (TienePermiso(area, derecho::MODIFICAR)) return true;
  h_mensaje_key(St(10217));
  return false;
}

void TFormPedidosLista::ButtonCompletadoClick()
{
  const QString codigo = ListView->IdSeleccionada();
  if (codigo.isEmpty() || !PuedeModificar()) return;
  const TRegistro registro(rpe, clave, codigo);
  if (!registro) return Avisar(TResultadoDocumento::NO_ESTA, codigo);
  const TDocumentoComercial pedido = LeerDocumento(registro);
  const QStringList sin_ficha = ArticulosSinFicha(pedido);
  if (!h_pregunta(St(11098), St(11098),
                  St(11099) + (pedido.gastos.isEmpty() ? St(729) : QString()) +
                      (sin_ficha.isEmpty() ? QString()
                                           : " These articles have no tab, so they will not enter the stock unless you "
                                             "create it first: " +
                                                 sin_ficha.join(", ") + ".")))
    return;
  const bool entrar = TienePendiente(pedido) && h_pregunta(St(11096), St(11096), St(11097));
  if (!SonLosElegidos()) return;
  const auto resultado = [&] {
    const TEspera cursor;
    return CompletarPedido(codigo, entrar);
  }();
  Avisar(resultado, codigo);
  if (resultado != TResultadoDocumento::HECHO) return;
  if (const QString aviso = pagos_proveedores.Diferencia(LeerDocumento(TRegistro(rpe, clave, codigo)));
      !aviso.isEmpty())
    h_mensaje_key(aviso);
}

void TFormPedidosLista::ButtonPagadoClick()
{
  const QString codigo = ListView->IdSeleccionada();
  if (codigo.isEmpty() || !PuedeModificar()) return;
  const QString aviso = pagos_proveedores.DiferenciaAlPagar(LeerDocumento(TRegistro(rpe, clave, codigo)));
  if (!h_pregunta(St(11086), St(11086), (St(11087) + u' ' + aviso).trimmed()) || !SonLosElegidos()) return;
  Avisar(PagarPedido(codigo), codigo);
}

bool TFormPedidosLista::ConfirmarBorrado(int numero)
{
  if (!TListaDocumentos::ConfirmarBorrado(numero)) return false;
  const QList<TRegistro> pagos = pagos_proveedores.De(ListView->IdSeleccionada());
  bool cancelado = false;  // the order stays as well
  m_con_pagos = !pagos.isEmpty() &&
                h_pregunta_o_cancelar(St(11092), St(11092), St(11093) + pagos_proveedores.YaPagado(pagos), cancelado);
  return !cancelado;
}

// Payments are made when an order is completed.
QString TFormPedidosLista::PerdidoAlBorrar()
{
  const TRegistro pedido(rpe, clave, ListView->IdSeleccionada());
  const double recibido = pedido.numero("Suma Entregado");
  if (pedido.texto("Estado") != "L" || recibido == 0 || !pagos_proveedores.De(pedido.texto(clave)).isEmpty()) return {};
  return QStringLiteral("Goods for %1 have come in on it, and no payment will ever be made for them.")
      .arg(realat_total(recibido));
}

void TFormPedidosLista::Eliminar(const QStringList& claves, QStringList& borradas)
{
  BorrarPedidos(claves, m_con_pagos, borradas);
}

void AbrirPedidosLista()
{
  static TFormPedidosLista* lista = nullptr;
  VentanaSesion(lista).MostrarModal();
}
