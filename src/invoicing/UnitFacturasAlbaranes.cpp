#include "invoicing/UnitFacturasAlbaranes.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "invoicing/libros.h"
#include "invoicing/perdidas.h"
#include "invoicing/recibos.h"
#include "invoicing/ventanas.h"
#include "partners/partners.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"
#include "ui/lista.h"
#include "ui/ortografia.h"
#include "ui/series.h"

using namespace ui;

namespace
{
const QString CODIGO = "ComboBoxCodigoCliente", NOMBRE = "ComboBoxNombreCliente", ESTADO = "ComboBoxEstado",
              DESCUENTO = "ComboBoxDescuento", IVA = "ComboBoxPorcentajeIVA", IRPF = "ComboBoxIRPF";

// Whole amounts with their decimals, so that those of a column stand under each other.
QString alineado(const QString& importe)
{
  const QString total = realat_total(textoan(importe));
  return textoan(total) == textoan(importe) ? total : importe;
}

// The state box offers them all but the last, which only the list's command gives.
TEstados estados(bool albaran)
{
  return EstadosConTexto(albaran ? "ELFA" : "ELCA",
                         [=](const QString& letra) { return estado_factura_albaran_largo(albaran, letra); });
}

TConversion numero_o_nada()
{
  TConversion conversion = como::vacio(626);
  conversion.a_disco = [](const QString& texto) { return texto_quizas_vacio(como::porcentaje.a_disco(texto)); };
  conversion.es_numero = true;
  return conversion;
}
}

TFormFacturasAlbaranes::TFormFacturasAlbaranes(const trelacion& documentos)
    : TFichaDocumento("FormFacturasAlbaranes", {}, documentos, documentos == ral ? tarea::AL : tarea::FA,
                      documentos == ral ? "albaran" : "factura")
{
  ComponerFicha(Columna{
      Cabecera(),
      Estirar(GrupoLineas({"Items covered", "Add", "Edit", "Remove"}, {{"codigo", "Reference", 85},
                                                                       {"descripcion", "Description", 280},
                                                                       {"cantidad", "Quantity", 70, TColumna::NUMERO},
                                                                       {"precio", "Unit price", 70, TColumna::NUMERO},
                                                                       {"importe", "Amount", 80, TColumna::NUMERO},
                                                                       {"marca", St(EsAlbaran() ? 611 : 10600), 45},
                                                                       {"otro", St(EsAlbaran() ? 10131 : 616), 85}})),
      Pestanas("PageControl", {{"TabSheetImportes", "Total Amount", PaginaImportes()},
                               {"TabSheetFormaPago", "Method of payment", TCamposPago::Renglones()},
                               {"TabSheetObservaciones", St(10339), PaginaObservaciones()}})});
  m_pago.Preparar();
  PonerCampos();
  PonerReglas();
}

// ---- Layout ----

Pieza TFormFacturasAlbaranes::Cabecera()
{
  const auto ver_cliente = [this] {
    if (FormPrincipal->ficha_abierta_bajo_lista) return h_mensaje_key(St(909));
    const TRegistro cliente(rcl, "Código", Texto(CODIGO));
    if (!cliente) return h_mensaje_key(St(10594) + Texto(CODIGO));
    if (!VeRegistro(rcl, cliente.valor)) return h_mensaje_key(St(10216));
    EditarCliente(Texto(CODIGO));
  };
  return Formulario{
      {"Customer:",
       Fila{Combo(CODIGO, {}, 9), Estirar(Combo(NOMBRE)), Enlace("LabelFichaCliente", "View tab", ver_cliente)}},
      {"Issue date:",
       Fila{FechaDocumento("DateTimePickerFechaEmision"), Hueco(4),
            "State:", ComboLista(ESTADO, TextosEstados(estados(EsAlbaran())).mid(0, 3), 14), Relleno(),
            Check("CheckBoxAlbaranValorado", "Delivery note valued (print the amounts and form of payment)")}},
  };
}

Pieza TFormFacturasAlbaranes::PaginaImportes()
{
  return Fila{Rejilla{{"Sum:", {}, {}, CajaImporte("EditSuma")},
                      {"Discount:", Combo(DESCUENTO, Serie(St(626), "1:10 15 20 25"), 8), "%",
                       CajaImporte("EditImporteDescuento")},
                      {"Taxable base:", {}, {}, CajaImporte("EditBaseImponible")}},
              Hueco(8),
              Rejilla{{nombre_iva + ':', Combo(IVA, Serie({}, "0:4 4.5 5:17 17.5 18 19 19.6 20:25"), 8), "%",
                       CajaImporte("EditImporteIVA")},
                      {"Withholding:", Combo(IRPF, Serie("0 -1 -15 -18 -35"), 8), "%", CajaImporte("EditImporteIRPF")},
                      {"Total amount:", {}, {}, CajaImporte("EditImporteTotal", true)}},
              Relleno()};
}

Pieza TFormFacturasAlbaranes::PaginaObservaciones()
{
  const auto revisar = [this] {
    QString texto = Texto("EditObservaciones");
    if (RevisarOrtografia(texto)) PonerTexto("EditObservaciones", texto);
  };
  return Formulario{
      {"Carrier:", Combo("ComboBoxTransportista")},
      {"Reference:", Edit("EditReferencia")},
      {"Observations:", Edit("EditObservaciones")},
      {{},
       Fila{Enlace("LabelOrtografia", "Check spelling", revisar),
            Enlace("LabelTraducir", "Translate", [this] { MostrarPaginaTranslate(Texto("EditObservaciones")); }),
            Relleno()}}};
}

void TFormFacturasAlbaranes::PonerCampos()
{
  campos.Poner({
      {CODIGO, "Código Cliente"},
      {NOMBRE, "Cliente"},
      {"DateTimePickerFechaEmision", "Fecha Emisión", como::fecha},
      {ESTADO, "Estado", como::opciones(estados(EsAlbaran()))},
      {DESCUENTO, "% Descuento", numero_o_nada()},
      {IVA, "% IVA", como::porcentaje},
      {IRPF, "% IRPF", como::porcentaje},
      {"EditReferencia", "Referencia"},
      {"EditObservaciones", "Observaciones", como::recortado},
  });
  TomaRetencion(IRPF);
  if (EsAlbaran())
    campos.Poner(
        {{"ComboBoxTransportista", "Transportista"}, {"CheckBoxAlbaranValorado", "Albaran valorado", como::si_no}});
  for (const char* texto : {"EditReferencia", "EditObservaciones"})
    Control<QLineEdit>(texto)->setMaxLength(maximo_longitud_parte);
}

void TFormFacturasAlbaranes::PonerReglas()
{
  AlElegir(CODIGO, [this] { CodigoClienteCambiado(); });
  AlElegir(NOMBRE, [this] { NombreClienteCambiado(); });
  for (const QString& cliente : {CODIGO, NOMBRE}) {
    const auto confirmar = [this] {
      if (isVisible()) ConfirmarCliente();
    };
    AlSalir(cliente, [this, confirmar] { AlQuedarDelante(this, confirmar, true); });
    HabilitarSi(cliente, [this] { return EsAlbaran() || estado_factura_albaran_corto(Texto(ESTADO)) == "E"; });
  }
  HabilitarSi("LabelFichaCliente", [this] { return !Texto(CODIGO).isEmpty(); });
  for (const QString& porcentaje : {DESCUENTO, IVA, IRPF}) AlCambiar(porcentaje, [this] { MostrarImportes(); });
  PonerReglasLineas();
  for (const char* de_albaran : {"CheckBoxAlbaranValorado", "ComboBoxTransportista"})
    MostrarSi(de_albaran, [this] { return EsAlbaran(); });
  for (const char* enlace : {"LabelOrtografia", "LabelTraducir"})
    HabilitarSi(enlace, [this] { return !Texto("EditObservaciones").trimmed().isEmpty(); });
}

// ---- Reading and storing ----

QString TFormFacturasAlbaranes::Rotulo() const
{
  return EsAlbaran() ? St(10590) + CodigoApuntado + St(10591) : St(10592) + CodigoApuntado;
}

void TFormFacturasAlbaranes::Preparar()
{
  m_inicio_carga = tiempo_sistema_n();
  PonerElementos(CODIGO, FormPrincipal->ListaCodigosClientes);
  PonerElementos(NOMBRE, FormPrincipal->ListaNombresClientes);
  PonerElementos("ComboBoxTransportista", FormPrincipal->ListaNombresProveedores);
  m_pago.RellenarElementos();
}

void TFormFacturasAlbaranes::ValorLeido()
{
  m_leido = valor;
  m_documento = LeerDocumento(relacion, valor);
  m_codigo_cliente = m_pago.codigo_socio = Texto(CODIGO);
  m_cliente = Texto(NOMBRE);
  m_pago.Leer(m_documento);
  MostrarLineas(-1);
  PonerImportes(m_documento.importes);  // as stored
  auto* paginas = Control<QTabWidget>("PageControl");
  paginas->setTabText(2, St(m_documento.observaciones.trimmed().isEmpty() ? 10339 : 10514));
  paginas->setCurrentIndex(0);
}

void TFormFacturasAlbaranes::FormShow()
{
  AnotarCarga(EsAlbaran() ? 2 : 3, m_inicio_carga);
  AplicarReglas();
  if (!Control(CODIGO)->isEnabled()) Foco("DateTimePickerFechaEmision");
}

// A charged invoice may be set back by its state box; a cancelled document is what it is.
bool TFormFacturasAlbaranes::PuedeCambiar() const
{
  return !SoloLectura && m_documento.estado != "A" &&
         (m_documento.estado != "C" || Texto(ESTADO) != estado_factura_albaran_largo(false, "C"));
}

bool TFormFacturasAlbaranes::Comprobar()
{
  if (FaltaCliente()) return Rechazar(CODIGO, St(11170));
  ConfirmarCliente();
  return PuedeCambiar() && m_pago.Comprobar();
}

bool TFormFacturasAlbaranes::Guardar()
{
  const auto permitir = [this](const tvalor& guardado, tvalor& nuevo) {
    if (PisaCambios(relacion, m_leido, guardado, nuevo)) return false;
    bool sellado = false;
    RegistrarModificacionValor(relacion, nuevo, sellado);
    valor = nuevo;
    return true;
  };
  const TDocumentoComercial documento = Documento();
  const TResultadoDocumento resultado = GuardarDocumento(documento, permitir, &m_sin_completar);
  Aceptado = resultado == TResultadoDocumento::HECHO;
  if (!Aceptado && motivo.isEmpty()) motivo = MotivoDocumento(resultado, documento.clase);
  return Aceptado;
}

void TFormFacturasAlbaranes::Reciente(QString& texto, QString& codigo) const
{
  const TDocumentoComercial guardado = LeerDocumento(relacion, valor);
  codigo = guardado.codigo;
  texto = TextoReciente(EsAlbaran() ? 163 : 165, NumeroSinCeros(codigo),
                        {guardado.socio, PonerSimboloMoneda(realat_total(guardado.importes.total))});
}

void TFormFacturasAlbaranes::ActualizarLista()
{
  DocumentoCambiado(relacion, CodigoApuntado);
  if (!m_sin_completar.isEmpty()) h_mensaje_key(TextoSinCompletar(m_sin_completar));
  if (EsAlbaran()) return;
  const TDocumentoComercial antes = LeerDocumento(relacion, m_leido), ahora = LeerDocumento(relacion, valor);
  const QString avisos = AnticipoDeAlbaranesQuitados(antes, ahora) + "\n\n" + recibos_clientes.TrasCambio(antes, ahora);
  if (!avisos.trimmed().isEmpty()) h_mensaje_key(avisos.trimmed());
}

void TFormFacturasAlbaranes::Cerrada()
{
  PonerIniciales(m_cliente);
}

// ---- Customer ----

void TFormFacturasAlbaranes::CodigoClienteCambiado()
{
  const TRegistro cliente(rcl, "Código", Texto(CODIGO));
  if (cliente && VeRegistro(rcl, cliente.valor)) return PonerTexto(NOMBRE, cliente.texto("Nombre"));
  // A name without a card was typed freely, and may have any code.
  if (!Texto(CODIGO).isEmpty() && TRegistro(rcl, "Nombre", Texto(NOMBRE))) PonerTexto(NOMBRE, {});
}

void TFormFacturasAlbaranes::NombreClienteCambiado()
{
  // A code of one's own: the customer has no card, and any name is right that is not another's.
  if (Texto(NOMBRE).isEmpty() || (!Texto(CODIGO).isEmpty() && !TRegistro(rcl, "Código", Texto(CODIGO)) &&
                                  !TRegistro(rcl, "Nombre", Texto(NOMBRE))))
    return;
  const TRegistro cliente(rcl, "Código", CodigoPorNombre(rcl, Texto(NOMBRE)));
  const bool visible = cliente && VeRegistro(rcl, cliente.valor);
  PonerTexto(CODIGO, visible ? cliente.texto("Código") : QString());
  if (visible) PonerTexto(NOMBRE, cliente.texto("Nombre"));
}

bool TFormFacturasAlbaranes::FaltaCliente() const
{
  return Texto(CODIGO) != m_codigo_cliente && !Texto(CODIGO).isEmpty() && Texto(NOMBRE).trimmed().isEmpty();
}

// Of a delivery note: who will be billed for its works, when it is not the customer that it names.
QStringList TFormFacturasAlbaranes::ClientesDeSusOTs() const
{
  QStringList nombres;
  for (const TLineaDocumento& linea : m_documento.lineas) {
    const TRegistro ot(rot, "Nº OT", EsAlbaran() && linea.EsOT() ? linea.codigo : QString());
    if (!ot || ot.texto("Estado") == "F" || misma_clave(ot.texto("Codigo Cliente"), Texto(CODIGO))) continue;
    const TRegistro cliente(rcl, "Código", ot.texto("Codigo Cliente"));
    const QString nombre = cliente ? cliente.texto("Nombre") : ot.texto("Cliente");
    if (!nombre.isEmpty() && !nombres.contains(nombre)) nombres << nombre;
  }
  return nombres;
}

void TFormFacturasAlbaranes::ConfirmarCliente()
{
  if (FaltaCliente() || (Texto(CODIGO) == m_codigo_cliente && Texto(NOMBRE) == m_cliente)) return;
  const QStringList otros = ClientesDeSusOTs();
  const QString aviso = otros.isEmpty() ? QString()
                                        : QStringLiteral("Its work orders stay with %1, who gets the invoice.\n")
                                              .arg(otros.join(QStringLiteral(" and ")));
  const QString pregunta = St(10602) + "\n\n" + aviso + QuedaDelOtroCliente(Documento(), m_codigo_cliente);
  if (h_pregunta(St(10601), St(10601), pregunta.trimmed())) {
    if (Texto(CODIGO) != m_codigo_cliente) m_pago.CambiarSocio(Texto(CODIGO));  // a receipt is drawn on his account
    m_codigo_cliente = Texto(CODIGO);
    m_cliente = Texto(NOMBRE);
  } else {
    PonerTexto(CODIGO, m_codigo_cliente);
    PonerTexto(NOMBRE, m_cliente);
  }
}

// ---- Lines ----

void TFormFacturasAlbaranes::MostrarLineas(int elegida)
{
  // Of a work, the work itself knows whether it is billed, and on which documents it stands.
  std::vector<TLineaDocumento> lineas = m_documento.lineas;
  for (TLineaDocumento& l : lineas)
    if (const TRegistro ot(rot, "Nº OT", l.EsOT() ? l.codigo : QString()); ot) {
      l.facturada = l.facturada || ot.texto("Estado") == "F";
      l.otro_documento = EsAlbaran() ? ot.texto("Fact.") : AlbaranDeOT(ot);
    }
  TLista* lista = Lineas();
  lista->Empezar();
  for (size_t i = 0; i < lineas.size(); ++i) {
    const TLineaDocumento& l = lineas[i];
    const QString marca = EsAlbaran()      ? booleanaSiNo(l.facturada)
                          : l.EsArticulo() ? booleanaSiNo(l.sale_con_otro)
                                           : QString();
    lista->Anadir(QString::number(i), {l.tipo == "L" ? St(10446) : l.codigo, l.descripcion, l.cantidad, l.precio,
                                       alineado(l.importe), marca, l.otro_documento});
  }
  lista->Terminar();
  lista->Seleccionar(std::min(elegida, lista->Filas() - 1));
  AplicarReglas();
}

void TFormFacturasAlbaranes::MostrarImportes()
{
  PonerImportes(Documento().CalcularDesde(LeerDocumento(relacion, m_leido)));
}

void TFormFacturasAlbaranes::PonerImportes(const TImportesDocumento& importes)
{
  const std::pair<const char*, double> cajas[] = {
      {"EditSuma", importes.suma},          {"EditImporteDescuento", importes.descuento},
      {"EditBaseImponible", importes.base}, {"EditImporteIVA", importes.iva},
      {"EditImporteIRPF", importes.irpf},   {"EditImporteTotal", importes.total}};
  for (const auto& [caja, importe] : cajas) PonerTexto(caja, TextoImporte(importe));
}

// ---- The door ----

bool EditarDocumento(trelacion r, const QString& codigo)
{
  if (!ApuntarPorParte(r, "Código", codigo)) {
    h_mensaje_key(St(10120) + ": " + codigo + ".");
    return false;
  }
  if (r == rpe) return EditarPedidoApuntado();
  TFormFacturasAlbaranes ficha(r == ral ? ral : rfa);
  ficha.EditarApuntado();
  return ficha.Aceptado;
}
