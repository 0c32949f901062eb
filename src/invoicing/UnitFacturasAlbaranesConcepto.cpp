#include "invoicing/UnitFacturasAlbaranesConcepto.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "common/decimal.h"
#include "documents/resultado.h"
#include "estimation/pru.h"
#include "invoicing/pendientes.h"
#include "invoicing/ventanas.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "ui/interfaz.h"
#include "ui/ortografia.h"

using namespace ui;

namespace
{
constexpr int maximo_descripcion = 390;
const QString OT = "O", ARTICULO = "A", LIBRE = "L";

// The price that is shown, unless the amount was agreed and it is only what one unit is rounded to.
double precio_sin_redondear(const TLineaDocumento& linea)
{
  const double cantidad = textoan(linea.cantidad), precio = textoan(linea.precio), importe = textoan(linea.importe);
  return cantidad == 0 || RedondearImporte(precio * cantidad) == RedondearImporte(importe) ? precio
                                                                                           : importe / cantidad;
}
}

TFormFacturasAlbaranesConcepto::TFormFacturasAlbaranesConcepto(const TDocumentoComercial& documento,
                                                               const TLineaDocumento& linea)
    : TVentanaEditable("FormFacturasAlbaranesConcepto", "Concept details"), m_documento(documento), m_linea(linea)
{
  const auto revisar = [this] {
    QString texto = Texto("EditDescripcion");
    if (RevisarOrtografia(texto)) PonerTexto("EditDescripcion", texto);
  };
  Componer(Columna{GrupoTipo(), GrupoLinea(), m_calculadora.Grupo()},
           {Enlace("LabelOrtografia", "Check spelling", revisar),
            Enlace("LabelTraducir", "Translate", [this] { MostrarPaginaTranslate(Texto("EditDescripcion")); }),
            Relleno(), Boton("ButtonCancelar", "Cancel", [this] { TVentana::reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  m_calculadora.Preparar();
  PonerReglas();
}

Pieza TFormFacturasAlbaranesConcepto::GrupoTipo()
{
  const auto ver_articulo = [this] {
    const TRegistro articulo(rar, "Código", Texto("ComboBoxArticulo"));
    if (!articulo) return h_mensaje_key(St(10040) + '[' + Texto("ComboBoxArticulo") + ']');
    articulo.apuntar();
    EditarArticuloApuntado();
  };
  TCombo* articulos = Combo("ComboBoxArticulo", {}, 16);
  articulos->setToolTip("Select item to include");
  if (EsPedido())
    return Grupo(
        "GroupBoxTipo", St(10606), Fila{articulos, Enlace("LabelVerArticulo", "View tab", ver_articulo), Relleno()},
        Check("CheckBoxSoloProveedor", "Only supplier items, or generics"), Parrafo("LabelAvisoProveedor", {}));
  QLineEdit* numero = Edit("EditOT", 16);
  numero->setToolTip("Number of WO");
  const auto ver_ot = [this] {
    const TRegistro ot(rot, "Nº OT", Texto("EditOT").trimmed());
    if (!ot) return h_mensaje_key(St(10040) + '[' + Texto("EditOT").trimmed() + ']');
    ot.apuntar();
    EditarOTApuntada();
  };
  return Grupo("GroupBoxTipo", St(10607),
               Fila{Rejilla{{Radio("RadioButtonOT", "Work order:"), numero, Enlace("LabelVerOT", "View WO", ver_ot)},
                            {Radio("RadioButtonArticulo", "Article:"), articulos,
                             Enlace("LabelVerArticulo", "View tab", ver_articulo)},
                            {Radio("RadioButtonLibre", St(10446))}},
                    Relleno()},
               Parrafo("LabelAvisoOT", {}));
}

Pieza TFormFacturasAlbaranesConcepto::GrupoLinea()
{
  return Grupo("GroupBoxLinea", {},
               Formulario{
                   {"Description:", Edit("EditDescripcion", 60)},
                   {St(10612), Edit("EditCantidad", 12), Etiqueta("LabelUnidad")},
                   {"Quantity delivered:", Edit("EditCantidadServida", 12),
                    Etiqueta("LabelServida", "Corrects the order only. Goods come in by Entry or Completed.")},
                   {"Unit price:", Edit("EditPrecioUnitario", 12)},
                   {"Amount:", Edit("EditImporte", 12)},
                   {{},
                    Fila{Check("CheckBoxFacturado", "Billed"), Check("CheckBoxStock", "Discounted Stock"),
                         Etiqueta("LabelDocumento"), Relleno()}},
               });
}

void TFormFacturasAlbaranesConcepto::PonerReglas()
{
  for (const char* caja : {"EditCantidad", "EditCantidadServida", "EditPrecioUnitario"}) TomaNumero(caja);
  TomaNumero("EditImporte", tnumero::TOTAL);
  for (const char* caja : {"EditCantidad", "EditCantidadServida", "EditPrecioUnitario", "EditImporte"})
    Control<QLineEdit>(caja)->setAlignment(Qt::AlignRight);

  if (EsPedido()) {
    AlCambiar("CheckBoxSoloProveedor", [this] { SoloProveedor(); });
    MostrarSi("LabelAvisoProveedor", [this] { return !Texto("LabelAvisoProveedor").isEmpty(); });
    HabilitarSi("CheckBoxSoloProveedor", [this] { return !m_documento.codigo_socio.isEmpty(); });
  } else {
    for (const char* tipo : {"RadioButtonOT", "RadioButtonArticulo", "RadioButtonLibre"})
      AlCambiar(tipo, [this] { TipoElegido(); });
    AlElegir("EditOT", [this] { OTCambiada(); });
    MostrarSi("LabelAvisoOT", [this] { return !Texto("LabelAvisoOT").isEmpty(); });
    AlSalir("EditOT", [this] { PonerTexto("LabelAvisoOT", Tipo() == OT ? MotivoOT() : QString()); });
    HabilitarSi("LabelVerOT", [this] { return Tipo() == OT && !Texto("EditOT").isEmpty(); });
  }
  AlElegir("ComboBoxArticulo", [this] { ArticuloCambiado(); });
  AlCambiar("EditCantidad", [this] {
    m_calculadora.CantidadCambiada();
    CantidadCambiada();
  });
  AlCambiar("EditCantidadServida", [this] { CantidadCambiada(); });
  AlCambiar("EditPrecioUnitario", [this] { PrecioCambiado(); });
  AlCambiar("EditImporte", [this] { ImporteCambiado(); });

  for (const char* caja :
       {"EditDescripcion", "EditCantidad", "EditCantidadServida", "EditPrecioUnitario", "EditImporte"})
    HabilitarSi(caja, [this] { return !EsPedido() || !Articulo().isEmpty(); });
  MostrarSi("EditCantidadServida", [this] { return EsPedido(); });
  MostrarSi("CheckBoxFacturado", [this] { return m_documento.EsAlbaran() && Tipo() != OT; });
  MostrarSi("CheckBoxStock", [this] { return m_documento.EsFactura() && Tipo() == ARTICULO; });
  HabilitarSi("CheckBoxStock", [] { return false; });
  const auto descrito = [this] { return !Texto("EditDescripcion").trimmed().isEmpty(); };
  for (const char* enlace : {"LabelOrtografia", "LabelTraducir"}) HabilitarSi(enlace, descrito);
  HabilitarSi("LabelVerArticulo", [this] { return Tipo() == ARTICULO && !Articulo().isEmpty(); });
  // A code that is still being typed brings its description and price with the click.
  HabilitarSi("ButtonAceptar", [=, this] {
    return (descrito() && !Texto("EditImporte").isEmpty()) || !Articulo().isEmpty() ||
           (!EsPedido() && !Texto("EditOT").isEmpty());
  });
}

// ---- From the line and back ----

void TFormFacturasAlbaranesConcepto::FormShow()
{
  PonerElementos("ComboBoxArticulo", FormPrincipal->ListaCodigosArticulos);
  if (!EsPedido()) {
    Marcar(m_linea.EsOT() ? "RadioButtonOT" : m_linea.EsArticulo() ? "RadioButtonArticulo" : "RadioButtonLibre");
    if (m_linea.EsOT()) PonerTexto("EditOT", m_linea.codigo);
  }
  if (Tipo() == ARTICULO) PonerTexto("ComboBoxArticulo", m_linea.codigo);
  MostrarArticulo();
  Control<QLineEdit>("EditDescripcion")->setMaxLength(std::max(maximo_descripcion, int(m_linea.descripcion.size())));
  PonerTexto("EditDescripcion", m_linea.descripcion);
  PonerTexto("EditCantidad", Mostrado(m_linea.cantidad, UnidadesAInterfaz));
  PonerTexto("EditCantidadServida", Mostrado(m_linea.cantidad_servida, UnidadesAInterfaz));
  PonerTexto("EditPrecioUnitario", Mostrado(m_linea.precio, CosteAInterfaz));
  PonerTexto("EditImporte", m_linea.importe);
  m_importe_escrito = !EsPedido() && m_linea.precio.isEmpty() && !m_linea.importe.isEmpty();
  if (!EsPedido()) m_precio = precio_sin_redondear(m_linea);
  m_calculadora.CantidadCambiada();
  Marcar("CheckBoxFacturado", m_linea.facturada);
  Marcar("CheckBoxStock", m_linea.sale_con_otro);
  if (!m_linea.otro_documento.isEmpty())
    PonerTexto("LabelDocumento", St(m_documento.EsAlbaran() ? 10595 : 10596) + m_linea.otro_documento);
  AplicarReglas();
  Foco(m_linea.EsOT() ? "EditOT" : Tipo() == ARTICULO ? "ComboBoxArticulo" : "EditDescripcion");
}

// The lines of orders hold kilograms and metres, whatever the user counts in.
QString TFormFacturasAlbaranesConcepto::Mostrado(const QString& guardado, TConversionUnidad a_interfaz) const
{
  return EsPedido() ? a_interfaz(guardado, m_unidad) : guardado;
}

QString TFormFacturasAlbaranesConcepto::Guardado(const char* caja, const QString& antes, TConversionUnidad a_interfaz,
                                                 TConversionUnidad a_disco) const
{
  const QString texto = Texto(caja);
  return !EsPedido() ? texto : texto == a_interfaz(antes, m_unidad) ? antes : a_disco(texto, m_unidad);
}

TLineaDocumento TFormFacturasAlbaranesConcepto::Linea() const
{
  TLineaDocumento linea;
  linea.tipo = Tipo();
  linea.codigo = linea.EsOT() ? Texto("EditOT").trimmed() : linea.EsArticulo() ? Articulo() : QString();
  // Another work or article owes nothing to the other document.
  if (linea.tipo == m_linea.tipo && misma_clave(linea.codigo, m_linea.codigo)) linea = m_linea;
  linea.descripcion = Texto("EditDescripcion").trimmed();
  linea.cantidad = Guardado("EditCantidad", m_linea.cantidad, UnidadesAInterfaz, CantidadADisco);
  linea.cantidad_servida = Guardado("EditCantidadServida", m_linea.cantidad_servida, UnidadesAInterfaz, CantidadADisco);
  linea.precio = Guardado("EditPrecioUnitario", m_linea.precio, CosteAInterfaz, CosteADisco);
  linea.importe = Texto("EditImporte");
  linea.facturada = Visible("CheckBoxFacturado") && Marcado("CheckBoxFacturado");
  return linea;
}

// ---- What it is ----

QString TFormFacturasAlbaranesConcepto::Tipo() const
{
  if (EsPedido() || Marcado("RadioButtonArticulo")) return ARTICULO;
  return Marcado("RadioButtonOT") ? OT : LIBRE;
}

QString TFormFacturasAlbaranesConcepto::Articulo() const
{
  return Texto("ComboBoxArticulo").trimmed();
}

void TFormFacturasAlbaranesConcepto::TipoElegido()
{
  const QString tipo = Tipo();
  if (tipo != OT) PonerTexto("EditOT", {});
  if (tipo != ARTICULO) PonerTexto("ComboBoxArticulo", {});
  PonerTexto("LabelAvisoOT", {});
  MostrarArticulo();
  Foco(tipo == OT ? "EditOT" : tipo == ARTICULO ? "ComboBoxArticulo" : "EditDescripcion");
}

QString TFormFacturasAlbaranesConcepto::MotivoOT() const
{
  const TRegistro ot(rot, "Nº OT", Texto("EditOT").trimmed());
  if (!ot) return St(10608);
  const TClientePendiente cliente{m_documento.codigo_socio, m_documento.socio};
  if (cliente.Es(ot.texto("Codigo Cliente"), ot.texto("Cliente"))) return {};
  return St(m_documento.EsAlbaran() ? 10609 : 10610);
}

void TFormFacturasAlbaranesConcepto::OTCambiada()
{
  Marcar("RadioButtonOT");
  PonerTexto("ComboBoxArticulo", {});
  PonerTexto("LabelAvisoOT", {});
  MostrarArticulo();
  if (!MotivoOT().isEmpty()) return;
  const TRegistro ot(rot, "Nº OT", Texto("EditOT").trimmed());
  const TLineaDocumento linea = LineaDeOT(ot);
  PonerTexto("EditDescripcion",
             DescripcionQueCabe((linea.descripcion + ' ' + DescripcionAmpliadaOT(ot)).left(maximo_descripcion)));
  PonerTexto("EditCantidad", linea.cantidad);
  PonerTexto("EditPrecioUnitario", linea.precio);
  PonerTexto("EditImporte", linea.importe);
  m_importe_escrito = false;  // a part of the copies costs its part
  m_precio = precio_sin_redondear(linea);
}

void TFormFacturasAlbaranesConcepto::ArticuloCambiado()
{
  if (!EsPedido()) {
    Marcar("RadioButtonArticulo");
    for (const char* de_ot : {"EditOT", "LabelAvisoOT"}) PonerTexto(de_ot, {});
  }
  MostrarArticulo();
  const TRegistro registro(rar, "Código", Articulo());
  TPrecioArticulo articulo;
  if (!registro || !a_precio_articulo(Articulo(), articulo)) return;
  const QString precio =
      EsPedido() ? CosteAInterfaz(CosteConocido(registro.valor), m_unidad) : a_precio_articulo_venta(Articulo());
  PonerTexto("EditDescripcion", articulo.descripcion);
  PonerTexto("EditPrecioUnitario", precio);
  if (precio.isEmpty()) PonerTexto("EditImporte", {});
  // What has come is what the line was for so far.
  if (EsPedido())
    PonerTexto("EditCantidadServida", misma_clave(Articulo(), m_linea.codigo)
                                          ? Mostrado(m_linea.cantidad_servida, UnidadesAInterfaz)
                                          : QString());
  PrecioCambiado();
}

// Its unit, its packs and the reckoner of papers.
void TFormFacturasAlbaranesConcepto::MostrarArticulo()
{
  const TRegistro articulo(rar, "Código", Articulo());
  m_unidad = articulo.texto("Unidad Medida");
  for (const char* caja : {"EditCantidad", "EditCantidadServida"}) TomaNumero(caja, TipoDeCantidad(m_unidad));
  QStringList unidad;
  if (!m_unidad.isEmpty() && !misma_clave(m_unidad, "UNID"))
    unidad << plural(a_texto_unidad_medida_a_texto_interfaz(m_unidad));
  if (const QString lote = TextoLote(articulo); !lote.isEmpty()) unidad << lote;
  PonerTexto("LabelUnidad", unidad.join(". "));
  m_calculadora.PonerArticulo(articulo);
  if (!EsPedido()) return;
  const bool de_otro = articulo && !m_documento.codigo_socio.isEmpty() &&
                       !misma_clave(articulo.texto("Cód. Proveedor"), m_documento.codigo_socio);
  PonerTexto("LabelAvisoProveedor", de_otro ? St(10614) : QString());
}

void TFormFacturasAlbaranesConcepto::SoloProveedor()
{
  PonerElementos("ComboBoxArticulo", Marcado("CheckBoxSoloProveedor")
                                         ? ListaArticulosProveedor(m_documento.codigo_socio)
                                         : FormPrincipal->ListaCodigosArticulos);
}

// ---- Quantity, price and amount ----

// An order is paid by what has come, once that is more than was ordered.
double TFormFacturasAlbaranesConcepto::CantidadQueCuenta() const
{
  const double cantidad = Numero("EditCantidad");
  return EsPedido() ? std::max(cantidad, Numero("EditCantidadServida")) : cantidad;
}

// Half of 100,000 labels for 1,234.56 costs half of that, whatever a single one is rounded to.
double TFormFacturasAlbaranesConcepto::PrecioUnitario() const
{
  return Texto("EditPrecioUnitario") == realat_precio_unitario(m_precio) ? m_precio : Numero("EditPrecioUnitario");
}

// Paper shows no more decimals than totals have, and its lines add up.
void TFormFacturasAlbaranesConcepto::CalcularImporte()
{
  const int decimales = std::min(decimales_subtotales, decimales_totales);
  if (!Texto("EditCantidad").isEmpty() && !Texto("EditPrecioUnitario").isEmpty())
    PonerTexto("EditImporte", realat(0, decimales, redondear(PrecioUnitario() * CantidadQueCuenta(), decimales)));
}

void TFormFacturasAlbaranesConcepto::CalcularPrecio()
{
  const double cantidad = CantidadQueCuenta();
  PonerTexto("EditPrecioUnitario",
             cantidad == 0 ? QString() : realat_precio_unitario(Numero("EditImporte") / cantidad));
}

// The amount that the user has typed stays, and the price follows.
void TFormFacturasAlbaranesConcepto::CantidadCambiada()
{
  if (m_importe_escrito)
    CalcularPrecio();
  else
    CalcularImporte();
}

void TFormFacturasAlbaranesConcepto::PrecioCambiado()
{
  m_precio = Numero("EditPrecioUnitario");
  m_importe_escrito = false;
  if (EsPedido() && Texto("EditPrecioUnitario").isEmpty()) PonerTexto("EditImporte", {});  // the supplier will say it
  CalcularImporte();
}

void TFormFacturasAlbaranesConcepto::ImporteCambiado()
{
  m_importe_escrito = !EsPedido() && !Texto("EditImporte").isEmpty();
  CalcularPrecio();
}

// ---- OK ----

void TFormFacturasAlbaranesConcepto::ButtonAceptarClick()
{
  const QString tipo = Tipo(), codigo = tipo == OT ? Texto("EditOT").trimmed() : Articulo();
  const bool otro = tipo != m_linea.tipo || !misma_clave(codigo, m_linea.codigo);
  if (tipo == OT)
    if (const QString motivo = MotivoOT(); !motivo.isEmpty()) {
      Rechazar("EditOT", motivo);
      return;
    }
  if (tipo == OT && otro && OTPorCerrar(codigo)) {
    Rechazar("EditOT", MotivoDocumento(TResultadoDocumento::OT_EN_USO, m_documento.clase));
    return;
  }
  // Without a card its goods could never leave the store.
  if (tipo == ARTICULO && otro && !TRegistro(rar, "Código", codigo)) {
    Rechazar("ComboBoxArticulo", St(10040) + '[' + codigo + ']');
    return;
  }
  QStringList necesarias{"EditDescripcion"};
  if (!EsPedido() || Texto("EditCantidad").isEmpty()) necesarias << "EditImporte";  // the supplier may say the price
  for (const QString& caja : std::as_const(necesarias))
    if (Texto(caja).trimmed().isEmpty()) {
      Rechazar(caja, "Please fill in this field.");
      return;
    }
  if (!CabeDescripcion(Texto("EditDescripcion"))) {
    Rechazar("EditDescripcion", descripcion_larga);
    return;
  }
  if (!ComprobarEscrito() || (tipo == OT && !AceptarOT())) return;
  if (EsPedido()) CalcularImporte();  // an order stores the price
  accept();
}

// A work that is billed twice is mostly an oversight, and of one that is billed in part the rest is never offered.
bool TFormFacturasAlbaranesConcepto::AceptarOT() const
{
  const TLineaDocumento linea = Linea();
  const TRegistro orden(rot, "Nº OT", linea.codigo);
  const QList<TRegistro> componentes = ComponentesTrabajo(orden);
  const auto es_suya = [&](const TLineaDocumento& l) {
    return l.EsOT() && std::ranges::any_of(componentes, [&](const TRegistro& componente) {
             return misma_clave(componente.texto("Nº OT"), l.codigo);
           });
  };
  const QString que = "The work order " + linea.codigo;
  QString aviso;
  if (!es_suya(m_linea)) {
    const QString factura = FacturaDeOT(orden);  // none: "Billed" was chosen by hand, or its invoice was deleted
    if (std::ranges::any_of(m_documento.lineas, es_suya))
      aviso = que + " is on this document already. Do you want to include it twice?";
    else if (m_documento.EsFactura() && (orden.texto("Estado") == "F" || !factura.isEmpty()))
      aviso = que + " has been billed already" + (factura.isEmpty() ? "" : ", on the invoice " + factura) +
              ". Do you want to bill it here too?";
  }
  const TLineaDocumento entera = LineaDeOT(orden);
  const double copias = textoan(entera.cantidad) - textoan(linea.cantidad),
               importe = textoan(entera.importe) - textoan(linea.importe);
  const bool parte = copias > textoan(entera.cantidad) / 10;  // a few less were printed: nobody bills those
  if (aviso.isEmpty() && m_documento.EsFactura() && linea.cantidad != m_linea.cantidad && parte && importe > 0)
    aviso = que + " counts as billed with this line. Its other " + realat(0, 0, copias) + " copies (" +
            realat_total(importe) + ") will not be offered again: bill them as a free concept. Do you want to go on?";
  return aviso.isEmpty() || h_pregunta(windowTitle(), windowTitle(), aviso);
}

std::optional<TLineaDocumento> EditarLineaDocumento(const TDocumentoComercial& documento, const TLineaDocumento& linea)
{
  TFormFacturasAlbaranesConcepto ventana(documento, linea);
  if (!ventana.MostrarModal()) return {};
  return ventana.Linea();
}
