// The header of the new document, and the last page.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "invoicing/ventanas.h"
#include "invoicing/vinculos.h"
#include "invoicing/wizard/asistente_documentos.h"
#include "printing/printing.h"
#include "ui/campos.h"

using namespace ui;

namespace
{
const QString EMPRESA = "ComboBoxEmpresa", NUMERO = "ComboBoxNumero", FECHA = "DateTimePickerFechaEmision",
              VALORADO = "RadioButtonValorado", NO_VALORADO = "RadioButtonNoValorado",
              TRANSPORTISTA = "ComboBoxTransportista", DESCUENTO = "ComboBoxDescuento", IVA = "ComboBoxIVA",
              IRPF = "ComboBoxIRPF", TOTAL = "EditImporteTotal", REFERENCIA = "EditReferencia",
              OBSERVACIONES = "EditObservaciones", ANTICIPO = "ComboBoxAnticipo",
              AMPLIADA = "CheckBoxDescripcionAmpliada", CON_ALBARAN = "CheckBoxAlbaran";

// The layout of a kind of document in its default version.
topciones_factura_albaran opciones(int tipo)
{
  topciones_factura_albaran o;
  LeerOpcionesFacturaAlbaran(tipo, VersionImpresoPorDefecto(tipo), o);
  return o;
}

QStringList porcentajes(QStringList lista)
{
  for (QString& p : lista) p = con_separador_decimal(p);
  return lista;
}
}

TFormAsistenteNuevaFactura3::TFormAsistenteNuevaFactura3(TFormAsistenteNuevaFactura& a)
    : TPaginaDocumento("FormAsistenteNuevaFactura3", a)
{
  QLineEdit *referencia = Edit(REFERENCIA), *observaciones = Edit(OBSERVACIONES);
  for (QLineEdit* edit : {referencia, observaciones}) edit->setMaxLength(maximo_longitud_parte);
  const QStringList descuentos{"", "0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "15", "20", "25"},
      ivas{"0", "5", "9", "10", "12", "13", "15", "17.5", "16", "19", "19.6", "20", "21", "22", "25"};
  const Formulario documento{
      {"Company code:", ComboLista(EMPRESA, {}, 8)},
      {Etiqueta("LabelNumero", St(10451)), Combo(NUMERO, {}, 12)},
      {"Issue date:", FechaDocumento(FECHA)},
      {"Carrier:", Combo(TRANSPORTISTA)},
      {Fila{Radio(VALORADO, "Delivery note valued"), Radio(NO_VALORADO, "Delivery note not valued"), Relleno()}},
  };
  const Formulario pago = TCamposPago::Renglones(), notas{{"Reference:", referencia}, {"Comment:", observaciones}};
  Alinear({documento, pago, notas});
  Componer(Columna{
      Titulo("LabelTitulo", {}),
      Fila{Estirar(documento), Hueco(6),
           Formulario{
               {"Disc %:", Combo(DESCUENTO, descuentos, 10)},
               {Etiqueta("LabelIVA", "% VAT:"), Combo(IVA, porcentajes(ivas), 10)},
               {"PIT %:", Combo(IRPF, {"0", "-1", "-15", "-18", "-35"}, 10)},
               {"Total amount:", EditFijo(TOTAL, 14)},
           }},
      Linea(),
      pago,
      Linea(),
      notas,
      Fila{Check(AMPLIADA, "Include extended description"), Check(CON_ALBARAN, "Include the delivery note No"),
           Relleno()},
      Parrafo("LabelAlbaranes", {}),
      Relleno(),
  });
  Marcar(AMPLIADA);
  Marcar(CON_ALBARAN);
  m_pago.en_uso = [this] { return ConImportes(); };
  m_pago.Preparar();
  for (const QString& caja : {DESCUENTO, IVA, IRPF}) {
    TomaNumero(caja);
    AlCambiar(caja, [this] { PonerTotal(); });
  }
  TomaRetencion(IRPF);
  for (const QString& caja : {DESCUENTO, IVA, IRPF, TOTAL}) HabilitarSi(caja, [this] { return ConImportes(); });
  AlCambiar(EMPRESA, [this] {
    m_empresa = Texto(EMPRESA);
    ProponerNumero();
    PonerTotal();
  });
  for (const QString& caja : {VALORADO, NO_VALORADO, TRANSPORTISTA})
    MostrarSi(caja, [this] { return asistente.EsAlbaran(); });
  MostrarSi("LabelAlbaranes", [this] { return !Texto("LabelAlbaranes").isEmpty(); });
  MostrarSi(AMPLIADA, [this] { return asistente.Contenido() == TContenidoNuevo::TRABAJOS; });
  MostrarSi(CON_ALBARAN,
            [this] { return !asistente.EsAlbaran() && asistente.Contenido() == TContenidoNuevo::TRABAJOS; });
}

bool TFormAsistenteNuevaFactura3::ConImportes() const
{
  return !asistente.EsAlbaran() || Marcado(VALORADO);
}

void TFormAsistenteNuevaFactura3::FormShow()
{
  const bool albaran = asistente.EsAlbaran();
  PonerTexto("LabelTitulo", St(albaran ? 10450 : 10453));
  PonerTexto("LabelNumero", St(albaran ? 10451 : 10454));
  PonerTexto("LabelIVA", rotulo_porcentaje_iva + u':');
  Control(EMPRESA)->setToolTip(St(albaran ? 10452 : 10455));
  PonerElementos(TRANSPORTISTA, FormPrincipal->ListaNombresProveedores);
  PonerTotal();
  Foco(NUMERO);
}

// ---- What is proposed ----

// Several documents in a row mostly bear the same date, carrier and remarks.
void TFormAsistenteNuevaFactura3::Empezar()
{
  PonerTexto(FECHA, tiempo_sistema_dd_mm_aaaa());
  PonerTexto(TRANSPORTISTA, {});
  PonerTexto(OBSERVACIONES, {});
  Marcar(albaranes_valorados ? VALORADO : NO_VALORADO);
}

void TFormAsistenteNuevaFactura3::Olvidar()
{
  m_preparada = false;
}

// What was typed for this customer stays when he comes back to the page; the rest follows the delivery notes that he
// bills now.
void TFormAsistenteNuevaFactura3::Preparar()
{
  const TClientePendiente& cliente = asistente.cliente;
  const QStringList albaranes = m_codigos_albaranes;
  LeerAlbaranes();
  const bool mismo = m_preparada && m_cliente.codigo == cliente.codigo && m_cliente.nombre == cliente.nombre;
  if (mismo && m_codigos_albaranes == albaranes) return;
  TNuevoDocumento antes;
  Leer(antes);
  m_preparada = true;
  m_cliente = cliente;
  m_rotulo_albaran = opciones(impreso::ALBARAN_NO_VALORADO).NOMBRE_FACTURA_ALBARAN;
  m_pago.RellenarElementos();
  const QStringList empresas = ValoresEnUso(rem, "Código");
  PonerElementos(EMPRESA, empresas);
  const auto suya = m_albaranes.Todos([](const TDocumentoComercial& d) { return EmpresaDocumento(d.codigo); });
  for (const QString& empresa : {empresas.value(0), m_empresa, suya.value_or(QString())})
    if (empresas.contains(empresa)) PonerTexto(EMPRESA, empresa);
  if (empresas.isEmpty()) h_mensaje_key(St(10448));
  PonerTexto(REFERENCIA, m_albaranes.Todos(&TDocumentoComercial::referencia).value_or(QString()));
  if (!mismo) {
    m_anticipo_propuesto.clear();
    PonerTexto(ANTICIPO, {});
  }
  LeerCliente(!mismo);
  const TNuevoDocumento propuesto = std::exchange(m_propuesto, {});
  Leer(m_propuesto);
  if (mismo) ReponerEscrito(antes, propuesto);
  const QString numero = antes.numero == m_numero_propuesto ? QString() : antes.numero;
  ProponerNumero();
  if (mismo && antes.empresa == Texto(EMPRESA) && !numero.isEmpty()) PonerTexto(NUMERO, numero);
}

void TFormAsistenteNuevaFactura3::ReponerEscrito(const TNuevoDocumento& antes, const TNuevoDocumento& propuesto)
{
  const TDocumentoComercial& d = antes.documento;
  const auto escrito = [&](QString TDocumentoComercial::*parte) { return d.*parte != propuesto.documento.*parte; };
  if (antes.empresa != propuesto.empresa) PonerTexto(EMPRESA, antes.empresa);
  for (const auto& [caja, parte] : {std::pair(DESCUENTO, &TDocumentoComercial::p_descuento),
                                    {IVA, &TDocumentoComercial::p_iva},
                                    {IRPF, &TDocumentoComercial::p_irpf},
                                    {REFERENCIA, &TDocumentoComercial::referencia}})
    if (escrito(parte)) PonerTexto(caja, d.*parte);
  for (const auto parte :
       {&TDocumentoComercial::forma_pago, &TDocumentoComercial::descripcion_pago, &TDocumentoComercial::vencimiento,
        &TDocumentoComercial::dias_pago, &TDocumentoComercial::nuestra_cuenta, &TDocumentoComercial::numero_cuenta})
    if (escrito(parte)) return m_pago.Leer(d);  // they belong together
}

// A work that was delivered in parts stands on several.
void TFormAsistenteNuevaFactura3::LeerAlbaranes()
{
  QStringList de_cada_linea;
  QSet<QString> entregadas;
  if (!asistente.EsAlbaran())
    for (const TPendiente& p : asistente.Respuestas().pendientes) {
      de_cada_linea << p.albaran;
      if (p.EsOT() && !p.albaran.isEmpty()) entregadas << p.linea.codigo;
    }
  m_albaranes = TAlbaranesFacturados(de_cada_linea + AlbaranesAbiertosCon(asistente.cliente, entregadas));
  m_anticipo_pendiente = m_albaranes.Anticipo();
  m_codigos_albaranes.clear();
  for (const TDocumentoComercial& albaran : m_albaranes.Documentos()) m_codigos_albaranes << albaran.codigo;
}

void TFormAsistenteNuevaFactura3::ProponerNumero()
{
  m_numero_propuesto = ProponerNumeroDocumento(asistente.clase, Texto(EMPRESA));
  PonerTexto(NUMERO, {});  // the one proposed before is offered no more
  PonerElementos(NUMERO, {m_numero_propuesto});
  PonerTexto(NUMERO, m_numero_propuesto);
}

void TFormAsistenteNuevaFactura3::LeerCliente(bool avisar)
{
  TClientePendiente& elegido = asistente.cliente;
  TRegistro cliente(rcl, "Código", elegido.codigo);
  for (const char* parte : {"Nombre", "Razón Social"})
    if (!cliente && elegido.codigo.isEmpty()) cliente = TRegistro(rcl, parte, elegido.nombre);
  if (!cliente) h_mensaje_key(St(10449) + elegido.nombre);
  const auto suyo = [&](const char* parte) { return cliente ? cliente.texto(parte) : QString(); };
  if (cliente) m_cliente.codigo = elegido.codigo = suyo("Código");

  m_pago.codigo_socio = elegido.codigo;
  m_pago.ElegirFormaDelSocio(suyo("Cód. Forma Pago"));
  if (const auto pago = m_albaranes.Todos(PagoDicho); pago && !pago->isEmpty())
    m_pago.LeerPlazos(m_albaranes.Documentos().front());
  TDocumentoComercial propuesto;
  propuesto.clase = asistente.clase;
  propuesto.valorado = albaranes_valorados;
  propuesto.codigo_socio = elegido.codigo;
  ProponerPorcentajes(propuesto, m_albaranes);
  PonerTexto(DESCUENTO, propuesto.p_descuento);
  PonerTexto(IVA, propuesto.p_iva);
  PonerTexto(IRPF, propuesto.p_irpf);
  if (cliente && avisar) MostrarAlertas(elegido.codigo, asistente.EsAlbaran() ? tarea::AL : tarea::FA);
}

void TFormAsistenteNuevaFactura3::PonerTotal()
{
  const double total = asistente.Total();
  PonerTexto(TOTAL, PonerSimboloMoneda(realat_total(total)));
  if (Texto(ANTICIPO) != m_anticipo_propuesto) return;                   // typed
  const double anticipo = std::clamp(total, 0.0, m_anticipo_pendiente);  // no invoice owes the customer by a deposit
  m_anticipo_propuesto = anticipo == 0 ? QString() : realat_total(anticipo);
  PonerTexto(ANTICIPO, m_anticipo_propuesto);
}

void TFormAsistenteNuevaFactura3::AplicarReglas()
{
  PonerTexto("LabelAlbaranes", OtrosDatosDeAlbaranes());
  TPaginaDocumento::AplicarReglas();
}

// What a delivery note has told the customer and the invoice is about to say otherwise.
QString TFormAsistenteNuevaFactura3::OtrosDatosDeAlbaranes() const
{
  constexpr int maximo_avisos = 3;
  if (m_albaranes.Documentos().empty()) return {};
  const TNuevoDocumento nuevo = asistente.Respuestas();
  const TDocumentoComercial& factura = nuevo.documento;
  QHash<QString, TLineaDocumento> trabajos;
  for (const TPendiente& p : nuevo.pendientes)
    if (p.EsOT()) trabajos.insert(p.linea.codigo, p.linea);
  QStringList avisos;
  for (const TDocumentoComercial& albaran : m_albaranes.Documentos()) {
    QStringList otros;
    const auto comparar = [&](const QString& que, QString TDocumentoComercial::*parte) {
      if (const auto suyo = PorcentajeDicho(albaran, parte); suyo && textoan(*suyo) != textoan(factura.*parte))
        otros << que + ' ' + con_separador_decimal(suyo->isEmpty() ? "0" : *suyo) + " %";
    };
    if (EmpresaDocumento(albaran.codigo) != nuevo.empresa) otros << "company " + EmpresaDocumento(albaran.codigo);
    if (!albaran.referencia.isEmpty() && albaran.referencia != factura.referencia)
      otros << "reference " + albaran.referencia;
    comparar("discount", &TDocumentoComercial::p_descuento);
    comparar(nombre_iva, &TDocumentoComercial::p_iva);
    comparar("withholding", &TDocumentoComercial::p_irpf);
    if (const QString pago = PagoDicho(albaran); !pago.isEmpty() && pago != PagoDicho(factura))
      otros << "payment " + pago;
    for (const TLineaDocumento& l : albaran.lineas) {
      const auto trabajo = trabajos.constFind(l.EsOT() && albaran.valorado ? l.codigo : QString());
      if (trabajo != trabajos.cend() && textoan(l.importe) != textoan(trabajo->importe) &&
          textoan(l.cantidad) >= textoan(trabajo->cantidad))  // a part of the copies has its part of the price
        otros << "work order " + l.codigo + ' ' + l.importe;
    }
    if (!otros.isEmpty()) avisos << "The delivery note " + albaran.codigo + " says: " + otros.join(", ") + '.';
  }
  if (const qsizetype mas = avisos.size() - maximo_avisos; mas > 0) {
    avisos.resize(maximo_avisos);
    avisos << componer_singular_plural_indicado("more differs.", "more differ.", double(mas));
  }
  if (const double queda = RedondearImporte(m_anticipo_pendiente - Numero(ANTICIPO)); queda > 0)
    avisos << QStringLiteral("Of the %1 paid in advance, %2 is left after this invoice.")
                  .arg(realat_total(m_anticipo_pendiente), realat_total(queda));
  return avisos.join(' ');
}

// ---- What was answered ----

void TFormAsistenteNuevaFactura3::Leer(TNuevoDocumento& nuevo) const
{
  TDocumentoComercial& d = nuevo.documento;
  const bool trabajos = asistente.Contenido() == TContenidoNuevo::TRABAJOS;
  nuevo.empresa = Texto(EMPRESA);
  nuevo.numero = Texto(NUMERO).trimmed();
  nuevo.descripcion_ampliada = trabajos && Marcado(AMPLIADA);
  if (trabajos && d.EsFactura() && Marcado(CON_ALBARAN)) nuevo.rotulo_albaran = m_rotulo_albaran;
  d.fecha = Texto(FECHA);
  d.valorado = ConImportes();
  if (d.EsAlbaran()) d.transportista = Texto(TRANSPORTISTA).trimmed();
  const auto porcentaje = [this](const QString& caja) { return como::porcentaje.a_disco(Texto(caja)); };
  d.p_descuento = porcentaje(DESCUENTO);
  d.p_iva = porcentaje(IVA);
  d.p_irpf = porcentaje(IRPF);
  d.referencia = Texto(REFERENCIA).trimmed();
  d.observaciones = Texto(OBSERVACIONES).trimmed();
  m_pago.Escribir(d);
  nuevo.albaranes = m_codigos_albaranes;
  nuevo.anticipo_pendiente = m_anticipo_pendiente;
}

bool TFormAsistenteNuevaFactura3::Aceptar()
{
  const auto numero_vale = [this](TResultadoDocumento resultado) {
    if (resultado != TResultadoDocumento::NUMERO_USADO && resultado != TResultadoDocumento::NUMERO_NO_VALIDO)
      return true;
    Rechazar(NUMERO, MotivoDocumento(resultado, asistente.clase));
    if (Texto(NUMERO) == m_numero_propuesto) ProponerNumero();  // taken at another workstation meanwhile
    return false;
  };
  if (Texto(EMPRESA).isEmpty()) return Rechazar(EMPRESA, St(10448));
  // An empty number is none: only the program's callers leave its choice to the counter.
  if (!numero_vale(ComprobarNumeroDocumento(asistente.clase, Texto(EMPRESA), Texto(NUMERO)))) return false;
  if (!m_pago.Comprobar()) return false;
  asistente.Crear();
  return numero_vale(asistente.creado.resultado);
}

QString TFormAsistenteNuevaFactura3::TituloResumen() const
{
  return St(asistente.EsAlbaran() ? 163 : 165) + NumeroCortoDocumento(asistente.creado.codigo);
}
QString TFormAsistenteNuevaFactura3::Resumen() const
{
  return asistente.creado.codigo.isEmpty() ? QString() : Texto(TOTAL);
}

// ---- Created ----

TFormAsistenteNuevaFactura4::TFormAsistenteNuevaFactura4(TFormAsistenteNuevaFactura& a)
    : TPaginaDocumento("FormAsistenteNuevaFactura4", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", {}),
      Parrafo("LabelParrafo", {}),
      Parrafo("LabelSinCompletar", {}),
      Fila{Boton("ButtonImprimir", St(10471), "imprimir",
                 [this] { ImprimirDocumentoConDialogo(asistente.Relacion(), asistente.creado.codigo); }),
           Boton("ButtonEnviar", "Send by e-mail ...", "correo",
                 [this] { EnviarDocumentoPorCorreo(asistente.Relacion(), asistente.creado.codigo); }),
           Relleno()},
      Hueco(3),
      Parrafo("LabelMas", {}),
      Check("CheckBoxMas", St(10473)),
      Hueco(1),
      Parrafo("LabelSiguiente", {}),
      Relleno(),
  });
  for (const char* control : {"ButtonImprimir", "ButtonEnviar", "LabelMas", "CheckBoxMas"})
    MostrarSi(control, [this] { return !asistente.creado.codigo.isEmpty(); });
  MostrarSi("LabelSinCompletar", [this] { return !asistente.creado.sin_completar.isEmpty(); });
}

void TFormAsistenteNuevaFactura4::FormShow()
{
  const bool albaran = asistente.EsAlbaran();
  const TDocumentoCreado& creado = asistente.creado;
  if (!creado.codigo.isEmpty()) {
    PonerTexto("LabelTitulo", St(albaran ? 10462 : 10469));
    PonerTexto("LabelParrafo", St(albaran ? 10463 : 10470));
    PonerTexto("ButtonImprimir", St(albaran ? 10464 : 10471));
    PonerTexto("LabelMas", St(albaran ? 10465 : 10472));
    PonerRotulo("CheckBoxMas", St(albaran ? 10466 : 10473));
    Foco("CheckBoxMas");  // Enter ends the wizard
  } else {
    PonerTexto("LabelTitulo", St(albaran ? 10467 : 10474));
    const QString motivo = MotivoDocumento(creado.resultado, asistente.clase);
    PonerTexto("LabelParrafo", St(albaran ? 10468 : 10475) + u'\n' +
                                   (creado.falta.isEmpty() ? motivo : creado.falta + QStringLiteral(": ") + motivo));
  }
  PonerTexto("LabelSinCompletar", TextoSinCompletar(creado.sin_completar));
}

void TFormAsistenteNuevaFactura4::AplicarReglas()
{
  PonerTexto("LabelSiguiente", St(Marcado("CheckBoxMas") ? 10443 : 10477));
  TPaginaDocumento::AplicarReglas();
}
