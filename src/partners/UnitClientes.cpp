#include "partners/UnitClientes.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "production/production.h"
#include "quotes/quotes.h"
#include "reports/reports.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/series.h"

using namespace ui;

QString TFormClientes::ultimo_leido;

namespace
{
const QStringList TAMANOS{"0-4",     "5-9",       "10-19",     "20-49",     "50-99",       "100-199", "200-499",
                          "500-999", "1000-1999", "2000-4999", "5000-9999", "10000-19999", "20000-"};
const QString RIESGOS = QStringLiteral(
    "0 1000 2000 5000 10000 20000 50000 100000 200000 500000 1000000 2000000 5000000 10000000 20000000 50000000 "
    "100000000 200000000");

// When an alert is shown: letters of its part, in the order in which they are stored.
const QList<std::pair<QChar, QString>> MOMENTOS_ALERTA{{u'P', "CheckBoxPresupuestosAlerta"},
                                                       {u'O', "CheckBoxOTsAlerta"},
                                                       {u'F', "CheckBoxFacturasAlerta"},
                                                       {u'A', "CheckBoxAlbaranesAlerta"},
                                                       {u'N', "CheckBoxNoRepetirAlerta"}};
constexpr int ALERTAS = 3;

TConversion numero_o(int st, tnumero tipo = tnumero::REAL)
{
  TConversion conversion = como::vacio(st);
  conversion.es_numero = true;
  conversion.tipo = tipo;
  return conversion;
}
}

TFormClientes::TFormClientes()
    : TFichaSocio(rcl, {"FormClientes", "Customer tab", "cliente", "Cl", "web", "Ultima Venta", tarea::CL})
{
  rotulo_ficha = St(10506);
  prefijo_reciente = "CL ";
  texto_reciente = 195;
  ComponerFicha(Columna{
      Cabecera({Enlace("LabelImagenes", "Search images", "buscar", [this] { BuscarImagenes(); })}),
      SusListas(),
      Pestanas(
          "PageControl",
          {{"TabSheetContacto", "Contact",
            PaginaContacto(Formulario{{"Commercial agent:", Combo("ComboBoxCodigoAgente", {}, 20)}})},
           {"TabSheetContacto2", "Other contacts", OtrosContactos(5, 9)},
           {"TabSheetDirecciones", "Addresses", PaginaDirecciones()},
           {"TabSheetFacturacion", "Billing",
            PaginaFacturacion("0:4 4.5 5:17 17.5 18 19 19.6 20:25",
                              {{"% Withholding:", Combo("ComboBoxIRPF", Serie(St(627), "0 -1 -15 -18 -35"), 12)}})},
           {"TabSheetRiesgo", "Risk management",
            Formulario{{"Maximum risk:", Combo("ComboBoxRiesgoMaximo", Serie(St(77), RIESGOS), 16)},
                       {Enlace("LabelOpcionesRiesgo", "Set actions when risk exceeds", "ajustes",
                               [] { EditarConfiguracion(pagina_configuracion::RIESGO); })},
                       {Enlace("ButtonInformeRiesgo", "Risk report", "analizar",
                               [this] { MostrarInformeRiesgo(CodigoApuntado); })}}},
           {"TabSheetCaracteristicas", "Features", PaginaCaracteristicas()},
           {"TabSheetAlertas", St(10513), PaginaAlertas()},
           {"TabSheetObservaciones", St(10339), Estirar(Memo("MemoObservaciones", 10))}}),
  });
  HabilitarSi("ButtonInformeRiesgo", [this] { return !EsNuevo; });
  PonerCamposSocio(9);
  PonerCampos();
  CompletarProvincia(*this, "ComboBoxPoblacion", "ComboBoxProvincia");
  CompletarProvincia(*this, "ComboBoxPoblacionEnvio", "ComboBoxProvinciaEnvio");
  CompletarPais(*this, "ComboBoxProvincia", "ComboBoxPais");
  for (const char* control : {"EditDireccionEnvio", "ComboBoxPoblacionEnvio", "ComboBoxProvinciaEnvio"})
    HabilitarSi(control, [this] { return Marcado("RadioButtonOtraDireccion"); });
  AlCambiar("RadioButtonMismaDireccion", [this] { PonerMismaDireccion(); });
  HabilitarSi("LabelImagenes", [this] { return Texto("EditNombre").trimmed().size() > 2; });
  for (const char* enlace : {"LabelPresupuestosCliente", "LabelOTsCliente", "LabelAlbaranesCliente",
                             "LabelFacturasCliente", "LabelRecibosCliente"})
    HabilitarSi(enlace, [this] { return !EsNuevo && !Texto("EditNombre").trimmed().isEmpty(); });
  LeerTamano();
}

// All that he has had.
Pieza TFormClientes::SusListas()
{
  const auto lista = [this](const char* nombre, const char* rotulo, const char* icono, int area_lista,
                            void (*abrir)(const QString& cliente)) {
    return Enlace(nombre, rotulo, icono, [this, area_lista, abrir] {
      if (!TienePermiso(area_lista, derecho::LEER)) return;
      const QScopedValueRollback abierta(FormPrincipal->ficha_abierta_bajo_lista, true);
      abrir(Texto("EditNombre"));
    });
  };
  return Fila{
      lista("LabelPresupuestosCliente", "View customer quotes", "presupuesto", tarea::PRE, AbrirPresupuestosCliente),
      lista("LabelOTsCliente", "View the customer work orders", "orden", tarea::OT, AbrirOrdenesTrabajoCliente),
      lista("LabelAlbaranesCliente", "View delivery notes of the customer", "albaran", tarea::AL,
            [](const QString& cliente) { AbrirDocumentosCliente(ral, cliente); }),
      lista("LabelFacturasCliente", "View customer invoices", "factura", tarea::FA,
            [](const QString& cliente) { AbrirDocumentosCliente(rfa, cliente); }),
      lista("LabelRecibosCliente", "View customer receipts", "dinero", tarea::FA, AbrirRecibosCliente),
      Relleno()};
}

Pieza TFormClientes::PaginaDirecciones()
{
  return Fila{Estirar(Columna{Grupo("GroupBoxDireccion", "Primary address",
                                    Formulario{{"Address:", Edit("EditDireccion")},
                                               {"Town:", Combo("ComboBoxPoblacion")},
                                               {"Province:", Combo("ComboBoxProvincia")},
                                               {"Country:", Combo("ComboBoxPais")},
                                               {EnlaceMapa(this, "LabelPlano")}})}),
              Estirar(Columna{Grupo("GroupBoxDireccionEnvio", "Address to send the work",
                                    Fila{Radio("RadioButtonMismaDireccion", "Same as primary address"),
                                         Radio("RadioButtonOtraDireccion", "A different address:"), Relleno()},
                                    Formulario{{"Address:", Edit("EditDireccionEnvio")},
                                               {"Town:", Combo("ComboBoxPoblacionEnvio")},
                                               {"Province:", Combo("ComboBoxProvinciaEnvio")},
                                               {EnlaceMapa(this, "LabelPlanoEnvio", "Envio")}})})};
}

Pieza TFormClientes::PaginaCaracteristicas()
{
  return Fila{Estirar(Columna{Grupo(
                  "GroupBoxPrecios", "Quotes",
                  Formulario{{"% Margin:", Combo("ComboBoxPorcentajeMargen", Serie(St(627), "2 5 10 12 15:100:5"), 12)},
                             {"% Discount:", Combo("ComboBoxDescuento", Serie(St(626), "1:10 15:25:5"), 12)},
                             {"Version of the offer:", Combo("ComboBoxVersionOferta", {}, 20)},
                             {Check("CheckBoxIncluirIVA", "Include TAX / VAT in their quotes")}})}),
              Estirar(Columna{Grupo("GroupBoxClasificacion", "Classification",
                                    Formulario{{"Sector:", Combo("ComboBoxSector")},
                                               {"Size (employees):", Combo("ComboBoxTamano", TAMANOS, 14)},
                                               {"Geographic area:", Combo("ComboBoxZonaGeografica")},
                                               {"Category:", Combo("ComboBoxCategoria")}})})};
}

Pieza TFormClientes::PaginaAlertas()
{
  Columna pagina{Parrafo("LabelExplicacionAlertas", "An alert is shown when a document is created for the customer.")};
  const QStringList rotulos{"Quotes", "Work orders", "Invoices", "Delivery notes", "Do not repeat in the same session"};
  for (int i = 1; i <= ALERTAS; i++) {
    Fila momentos;
    for (int m = 0; m < MOMENTOS_ALERTA.size(); m++)
      momentos.Anadir(Check(Num(MOMENTOS_ALERTA[m].second, i), rotulos[m]));
    momentos.Anadir(Relleno());
    pagina.Anadir(Grupo(Num("GroupBoxAlerta", i), "Alert " + QString::number(i), Edit(Num("EditAlerta", i)), momentos));
  }
  return pagina;
}

void TFormClientes::PonerCampos()
{
  const auto compartida = [](QStringList TFormPrincipalBase::*cual) { return [cual] { return FormPrincipal->*cual; }; };
  using P = TFormPrincipalBase;
  campos.Poner({
      Campo("ComboBoxCodigoAgente", "Codigo Agente").Elementos([] {
        return ListaValoresParte(rag, "Código", false, 0, true, false);
      }),
      {"EditDireccion", "Dirección"},
      Campo("ComboBoxPoblacion", "Población").Elementos(compartida(&P::ListaPoblaciones)),
      Campo("ComboBoxProvincia", "Provincia").Elementos(compartida(&P::ListaProvincias)),
      Campo("ComboBoxPais", "Pais").Elementos(compartida(&P::ListaPaises)),
      {"EditDireccionEnvio", "Direcc. Envío"},
      Campo("ComboBoxPoblacionEnvio", "Pobl. Envío").Elementos(compartida(&P::ListaPoblaciones)),
      Campo("ComboBoxProvinciaEnvio", "Provincia Envío").Elementos(compartida(&P::ListaProvincias)),
      {"ComboBoxIRPF", "% IRPF", numero_o(627)},
      {"ComboBoxRiesgoMaximo", "Riesgo Maximo", numero_o(77, tnumero::CUENTA)},  // "10.000" is never ten
      {"ComboBoxPorcentajeMargen", "% Margen", numero_o(627)},
      {"ComboBoxDescuento", "% Descuento", numero_o(626)},
      Campo("ComboBoxVersionOferta", "Version Oferta").Elementos([] { return LeerVersionesImpreso(0); }),
      {"CheckBoxIncluirIVA", "Carta con IVA", como::si_no},
      Campo("ComboBoxSector", "Sector").Elementos(compartida(&P::ListaSectores)),
      {"ComboBoxTamano", "Tamano"},
      Campo("ComboBoxZonaGeografica", "Zona Geografica").Elementos(compartida(&P::ListaZonas)),
      Campo("ComboBoxCategoria", "Categoria").Elementos(compartida(&P::ListaCategoriasClientes)),
  });
  TomaRetencion("ComboBoxIRPF");
  for (int i = 1; i <= ALERTAS; i++) {
    campos.Poner({{Num("EditAlerta", i), Num("Alerta ", i)}});
    for (const auto& [letra, control] : MOMENTOS_ALERTA)
      campos.Poner({Campo(Num(control, i), Num("Atributos Alerta ", i) + ':' + letra, como::si_no).SoloLeer()});
  }
}

// ---- Opening ----

bool TFormClientes::CrearPropuesto(const QString& nombre)
{
  m_nombre_propuesto = nombre;
  mostrar_al_crear = nombre.isEmpty();
  CrearNuevo();
  m_nombre_propuesto.clear();
  mostrar_al_crear = true;
  return Aceptado;
}

void TFormClientes::ValorLeido()
{
  if (EsNuevo && !m_nombre_propuesto.isEmpty()) PonerTexto("EditNombre", m_nombre_propuesto);
  if (EsNuevo && usuario_es_agente && !codigo_agente_usuario.isEmpty())
    PonerTexto("ComboBoxCodigoAgente", codigo_agente_usuario);
  TFichaSocio::ValorLeido();
  Marcar(Texto("EditDireccionEnvio").isEmpty() ? "RadioButtonMismaDireccion" : "RadioButtonOtraDireccion");
  bool alertas = false;
  for (int i = 1; i <= ALERTAS; i++) alertas |= !Texto(Num("EditAlerta", i)).isEmpty();
  PonerTituloPagina("TabSheetAlertas", St(alertas ? 10512 : 10513));
}

void TFormClientes::PonerMismaDireccion()
{
  for (const char* control : {"EditDireccionEnvio", "ComboBoxPoblacionEnvio", "ComboBoxProvinciaEnvio"})
    PonerTexto(control, {});
}

void TFormClientes::BuscarImagenes()
{
  MostrarPagina("https://duckduckgo.com/?ia=images&iax=images&q=" +
                QString::fromLatin1(QUrl::toPercentEncoding('"' + Texto("EditNombre").trimmed() + '"')));
}

// ---- After OK ----

// Documents and this card take the other address by its street.
bool TFormClientes::Comprobar()
{
  const auto falta = [this](const char* control) { return Texto(control).trimmed().isEmpty(); };
  if (Marcado("RadioButtonOtraDireccion") && falta("EditDireccionEnvio") &&
      !(falta("ComboBoxPoblacionEnvio") && falta("ComboBoxProvinciaEnvio")))
    return Rechazar("EditDireccionEnvio", St(982));
  return TFichaSocio::Comprobar();
}

void TFormClientes::AntesDeEscribir()
{
  TFichaSocio::AntesDeEscribir();
  const QString razon = r_lvp_por_nombre(valor, rcl, "Razón Social");
  if (razon == NombreSocio()) r_evp_por_nombre(valor, rcl, "Razón Social", {});
  for (int i = 1; i <= ALERTAS; i++) {
    QString letras;
    for (const auto& [letra, control] : MOMENTOS_ALERTA)
      if (Marcado(Num(control, i))) letras += letra;
    r_evp_por_nombre(valor, rcl, Num("Atributos Alerta ", i), letras);
  }
}

void TFormClientes::Escrito()
{
  TFichaSocio::Escrito();
  TFormPrincipalBase& p = *FormPrincipal;
  if (campos.Modificado("EditNombre")) p.ActualizarListas();  // nobody has the old name any more
  p.AnadirALista(p.ListaCodigosClientes, CodigoApuntado);
  p.AnadirALista(p.ListaNombresClientes, NombreSocio());
  p.AnadirALista(p.ListaPoblaciones, Texto("ComboBoxPoblacion"));
  p.AnadirALista(p.ListaProvincias, Texto("ComboBoxProvincia"));
  p.AnadirALista(p.ListaPaises, Texto("ComboBoxPais"));
  p.AnadirALista(p.ListaSectores, Texto("ComboBoxSector"));
  p.AnadirALista(p.ListaZonas, Texto("ComboBoxZonaGeografica"));
  p.AnadirALista(p.ListaCategoriasClientes, Texto("ComboBoxCategoria"));
}

void TFormClientes::Cerrada()
{
  TFichaSocio::Cerrada();
  if (Aceptado || !EsNuevo) ultimo_leido = NombreSocio();
  const QString iniciales = ExtraerInicialesEmpresa(NombreSocio());
  FormPrincipal->LabelInicialesClientes.setText(!iniciales.isEmpty()      ? iniciales
                                                : IdiomaEjecutable() == 2 ? "CM"
                                                                          : "CL");
}

// ---- Size: as the user left it on this workstation ----

void TFormClientes::LeerTamano()
{
  const auto leer = [](const char* dato, const char* defecto) {
    return LeerVariableConfiguracionLocal("VARIA", dato, defecto);
  };
  if (!SiNo_a_boolean(leer("MEDIDAS_FIJADAS_VENTANA_CLIENTE", "N"))) return;
  maximizada = SiNo_a_boolean(leer("VENTANA_CLIENTE_MAXIMIZADA", "N"));
  resize(textoae(leer("ANCHO_VENTANA_CLIENTE", "802")), textoae(leer("ALTO_VENTANA_CLIENTE", "580")));
}

void TFormClientes::showEvent(QShowEvent* evento)
{
  TFichaSocio::showEvent(evento);
  if (!m_tamano.isValid()) m_tamano = size();
}

void TFormClientes::FormClose()
{
  TFichaSocio::FormClose();
  if (!m_tamano.isValid() || size() == m_tamano) return;
  m_tamano = size();
  const TBloqueo bloqueo(rcf);
  const auto escribir = [](const char* dato, const QString& texto) {
    EscribirVariableConfiguracionLocal("VARIA", dato, texto);
  };
  escribir("MEDIDAS_FIJADAS_VENTANA_CLIENTE", "S");
  escribir("VENTANA_CLIENTE_MAXIMIZADA", booleanaSN(isMaximized()));
  if (isMaximized()) return;
  escribir("ANCHO_VENTANA_CLIENTE", QString::number(width()));
  escribir("ALTO_VENTANA_CLIENTE", QString::number(height()));
}
