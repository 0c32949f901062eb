#include "invoicing/UnitFacturasAlbaranesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "invoicing/perdidas.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/ventana_sesion.h"

namespace
{
// Numbers of the string table that differ between the two lists.
struct TRotulos {
  int titulo, nombre, nuevo, ver, imprimir, pdf, correo, borrar_sugerencia;
  int anular, anular_pregunta, borrar, borrar_pregunta, borrar_varios;
  TVentanaRegistros::TPalabras palabras;
};
const TRotulos albaranes{.titulo = 10653,
                         .nombre = 10682,
                         .nuevo = 10638,
                         .ver = 10658,
                         .imprimir = 10660,
                         .pdf = 10661,
                         .correo = 10662,
                         .borrar_sugerencia = 10664,
                         .anular = 10663,
                         .anular_pregunta = 10672,
                         .borrar = 10674,
                         .borrar_pregunta = 10675,
                         .borrar_varios = 1083,
                         .palabras = {.ultimos = 10651,
                                      .ultimos_resultado = 10635,
                                      .existentes = 10634,
                                      .cuantos = 10636,
                                      .actualizar = 10684,
                                      .buscar = 10685,
                                      .columnas = 10645,
                                      .columnas_titulo = 10707,
                                      .columnas_propias = 10709,
                                      .columnas_cliente = 10712}};
const TRotulos facturas{.titulo = 10654,
                        .nombre = 10683,
                        .nuevo = 10643,
                        .ver = 10666,
                        .imprimir = 10667,
                        .pdf = 10668,
                        .correo = 10669,
                        .borrar_sugerencia = 10671,
                        .anular = 10670,
                        .anular_pregunta = 10673,
                        .borrar = 10676,
                        .borrar_pregunta = 10677,
                        .borrar_varios = 1082,
                        .palabras = {.ultimos = 10652,
                                     .ultimos_resultado = 10640,
                                     .existentes = 10639,
                                     .cuantos = 10641,
                                     .actualizar = 10684,
                                     .buscar = 10685,
                                     .columnas = 10645,
                                     .columnas_titulo = 10708,
                                     .columnas_propias = 10710,
                                     .columnas_cliente = 10712}};
const TRotulos& rotulos_de(trelacion r)
{
  return r == ral ? albaranes : facturas;
}

QList<TInforme> informes(bool de_albaranes)
{
  const QString importe = "Importe Total", fecha = "Fecha Emisión";
  QList<TInforme> lista{TInforme::Suma(importe, "Cliente"), TInforme::Suma(importe, "Estado"),
                        TInforme::Numero("Cliente"), TInforme::Numero("Estado")};
  if (!de_albaranes)
    lista += {TInforme::Evolucion(importe, fecha), TInforme::Distribucion(importe),
              TInforme::Suma(importe, "Descripción"), TInforme::EvolucionNumero(fecha)};
  return lista;
}
}

TFormFacturasAlbaranesLista::TFormFacturasAlbaranesLista(const trelacion& r, const QString& cliente)
    : TListaDocumentos("FormFacturasAlbaranesLista", St(rotulos_de(r).titulo), r, r == ral ? tarea::AL : tarea::FA,
                       "Código", rotulos_de(r).palabras, cliente)
{
  using namespace ui;
  const TRotulos& t = rotulos_de(r);
  parte_fecha = "Fecha Emisión";
  registros_largos = true;
  partes_busqueda = "Cliente/Fecha Emisión/Código/Importe Total/Cód. Forma Pago/Descripción/Vencimiento/Observaciones";
  sugerencia_rapida = "Looks only at what the list shows. Uncheck it to search the lines of the documents as well.";
  textos.nombre = St(t.nombre);
  textos.nuevo = St(t.nuevo);
  textos.borrar_varios_titulo = St(t.borrar_varios);
  textos.borrar_varios[1] = St(1084);
  textos.borrar_seguro[1] = St(1085);
  PonerAnalisis({.nombre = St(EsAlbaranes() ? 466 : 467),
                 .agrupar = QStringList{"Cliente", "Descripción", "Vencimiento", "Estado", "% IVA", "% IRPF",
                                        "% Descuento", "Transportista"} +
                            TDatosCliente::Ids(),
                 .fechas = {"Fecha Emisión"},
                 .sumar = {"Importe Total", "Base Imponible", "Importe IVA", "Importe IRPF", "Importe Descuento"},
                 .promediar = {"Importe Total", "Base Imponible", "% IVA", "% IRPF", "% Descuento"},
                 .informes = informes(EsAlbaranes()),
                 .adicionales = {"Base Imponible", "Sector"},
                 .estado = "Estado",
                 .anulado = estado_factura_albaran_largo(EsAlbaranes(), "A"),
                 .femenino = !EsAlbaranes()});
  const auto entregar = [this](const char* nombre, const QString& rotulo, const char* icono, int sugerencia,
                               bool (*entrega)(trelacion, const QString&)) {
    auto* boton = Boton(nombre, rotulo, icono, [this, entrega] { Entregar(entrega); });
    boton->setToolTip(St(sugerencia));
    return boton;
  };
  auto* cobrar = Boton("ButtonCobrar", St(10593), [this] { ButtonCobrarClick(); });
  cobrar->setVisible(!EsAlbaranes());
  auto* ayuda = Enlace("LabelAyuda", "Managing partial deliveries",
                       [] { MostrarPaginaManual(QStringLiteral("ManualEntregasParciales.htm")); });
  ayuda->setVisible(EsAlbaranes());
  ComponerRegistros(
      {},
      {entregar("ButtonImprimir", St(10659), "imprimir", t.imprimir, ImprimirDocumentoConDialogo),
       entregar("ButtonGenerarPDF", "PDF ...", "pdf", t.pdf, GenerarPdfDocumento),
       entregar("ButtonEnviarEMail", "Send by e-mail ...", "correo", t.correo, EnviarDocumentoPorCorreo), cobrar},
      {ayuda, Enlace("LabelFormasPago", "Set up payment methods", "forma_pago", AbrirFormasPagoLista), Hueco(2)});
  PonerTexto("ButtonEditar", St(t.ver));
  if (EsAlbaranes()) consejos << 1094;
  Control("ButtonBorrar")->setToolTip(St(t.borrar_sugerencia));
}

// ---- Rows ----

QList<std::pair<QString, QString>> TFormFacturasAlbaranesLista::Estados() const
{
  if (EsAlbaranes()) return {{St(600), {}}, {St(607), "E"}, {St(609), "L"}, {St(611), "F"}};
  return {{St(600), {}}, {St(608), "E"}, {St(610), "L"}, {St(10593), "C"}};
}

QList<TColumna> TFormFacturasAlbaranesLista::Columnas() const
{
  using enum TColumna::TTipo;
  QList<TColumna> columnas{{"Código", "Nº", 90},
                           {"Fecha Emisión", St(10137), 70, FECHA},
                           {"Cliente", St(10615), 150},
                           {"Importe Total", St(10089), 70, NUMERO},
                           {"Descripción", St(10616), 100},
                           {"Vencimiento", St(10134), 80},
                           {"Estado", St(10617), 74},
                           {"Observaciones", St(10339), 130}};
  if (columnas_propias) {
    columnas += {{"Base Imponible", St(10618), 70, NUMERO},
                 {"% IVA", rotulo_porcentaje_iva, 55, NUMERO},
                 {"Importe IVA", St(109) + nombre_iva, 75, NUMERO},
                 {"% IRPF", St(10621), 60, NUMERO},
                 {"Importe IRPF", St(10622), 80, NUMERO},
                 {"% Descuento", St(10623), 55, NUMERO},
                 {"Importe Descuento", St(10624), 80, NUMERO},
                 {"Código Cliente", St(10625), 80},
                 {"Descripcion 1 1", St(10626), 200}};
    if (EsAlbaranes()) columnas << TColumna("Transportista", St(10627), 80);
  }
  if (columnas_cliente)
    columnas += QList<TColumna>{{"CIF", "CIF", 70}, {"Razon Social", St(10628), 150}} + TDatosCliente::Columnas();
  return columnas;
}

namespace
{
class TLectorDocumentos
{
public:
  TLectorDocumentos(trelacion r, const QList<TColumna>& columnas, bool cliente)
      : m_albaranes(r == ral),
        m_cliente(cliente),
        m_codigo_cliente(indice_parte_relacion_por_nombre(r, "Código Cliente")),
        m_codigo(LugarColumna(columnas, "Código")),
        m_importe(LugarColumna(columnas, "Importe Total")),
        m_estado(LugarColumna(columnas, "Estado")),
        m_observaciones(LugarColumna(columnas, "Observaciones"))
  {
    const qsizetype propias = columnas.size() - (cliente ? 2 + TDatosCliente::Columnas().size() : 0);
    for (const TColumna& columna : columnas.first(propias))
      m_columnas.push_back({indice_parte_relacion_por_nombre(r, columna.id), columna.tipo});
  }

  TLineaRegistro Leer(const tvalor& v)
  {
    TLineaRegistro linea;
    linea.celdas.reserve(qsizetype(m_columnas.size()));
    for (const auto& [parte, tipo] : m_columnas) {
      const QString texto = v.texto(parte);
      linea.celdas << (tipo == TColumna::FECHA ? texto_fecha_a_ddmmaa_interfaz(texto) : texto);
    }
    linea.clave = linea.celdas.at(m_codigo);
    linea.importe = textoan(linea.celdas.at(m_importe));
    linea.estado = linea.celdas.at(m_estado).isEmpty() ? QChar() : linea.celdas.at(m_estado).front().toUpper();
    linea.anulado = linea.estado == u'A';
    linea.celdas[m_estado] = Estado(linea.celdas.at(m_estado));
    linea.celdas[m_observaciones] = linea.celdas.at(m_observaciones).trimmed();
    if (m_cliente) linea.celdas += Cliente(v.texto(m_codigo_cliente));
    return linea;
  }

private:
  const QString& Estado(const QString& letra)
  {
    auto estado = m_estados.constFind(letra);
    if (estado == m_estados.cend()) estado = m_estados.insert(letra, estado_factura_albaran_largo(m_albaranes, letra));
    return *estado;
  }
  const QStringList& Cliente(const QString& codigo)
  {
    if (const auto conocido = m_datos.constFind(codigo); conocido != m_datos.cend()) return *conocido;
    const TRegistro cliente(rcl, "Código", codigo);
    return *m_datos.insert(codigo,
                           QStringList{cliente.texto("CIF"), cliente.texto("Razon Social")} + m_clientes.Leer(codigo));
  }

  bool m_albaranes, m_cliente;
  int m_codigo_cliente;
  int m_codigo, m_importe, m_estado, m_observaciones;  // columns
  std::vector<std::pair<int, TColumna::TTipo>> m_columnas;
  QHash<QString, QString> m_estados;
  QHash<QString, QStringList> m_datos;
  TDatosCliente m_clientes;
};
}

TVentanaRegistros::TLector TFormFacturasAlbaranesLista::Lector() const
{
  const auto lector = std::make_shared<TLectorDocumentos>(relacion, ListView->Columnas(), columnas_cliente);
  return [lector](const tvalor& v) { return lector->Leer(v); };
}

void TFormFacturasAlbaranesLista::OrdenarColumnas()
{
  OrdenarDocumentos({"Cliente", "Descripción", "Vencimiento", "Observaciones"}, "ELFCA");
}

void TFormFacturasAlbaranesLista::OrdenarFilas(bool ultimos)
{
  if (ultimos) ListView->Ordenar(parte_fecha, -1);
}

// ---- Buttons ----

void TFormFacturasAlbaranesLista::ListViewChange()
{
  TListaDocumentos::ListViewChange();
  const bool una = ListView->NumeroSeleccionadas() == 1;
  const QChar estado = EstadoElegido();
  for (const char* boton : {"ButtonEditar", "ButtonImprimir", "ButtonGenerarPDF", "ButtonEnviarEMail"})
    Habilitar(boton, una);
  Habilitar("ButtonCobrar", estado == u'E' || estado == u'L');
  const TRotulos& t = rotulos_de(relacion);
  PonerTexto("ButtonBorrar", St(ListView->NumeroSeleccionadas() > 1 ? t.borrar_varios
                                : estado == u'A'                    ? t.borrar
                                                                    : t.anular));
}

// ---- Commands ----

void TFormFacturasAlbaranesLista::EditarSeleccionado()
{
  if (ListView->NumeroSeleccionadas() == 1) EditarDocumento(relacion, ListView->IdSeleccionada());
}

void TFormFacturasAlbaranesLista::LabelNuevoClick()
{
  EsAlbaranes() ? CrearAlbaran() : CrearFactura();
}

void TFormFacturasAlbaranesLista::ButtonCobrarClick()
{
  const QString codigo = ListView->IdSeleccionada();
  if (codigo.isEmpty()) return;
  if (!TienePermiso(area, derecho::MODIFICAR)) return h_mensaje_key(St(10217));
  QString pregunta = St(10680);
  if (const TRegistro registro(relacion, clave, codigo); registro) {
    const TDocumentoComercial factura = LeerDocumento(registro);
    if (factura.SacaArticulos()) pregunta += ' ' + St(965);
    pregunta += ' ' + recibos_clientes.DiferenciaAlPagar(factura);
  }
  if (!h_pregunta(St(10679), St(10679), pregunta.trimmed()) || !SonLosElegidos()) return;
  Avisar(PasarDocumento(relacion, codigo, TPasoDocumento::COBRADO), codigo);
}

bool TFormFacturasAlbaranesLista::ConfirmarBorrado(int numero)
{
  if (numero == 1) {
    const TRotulos& t = rotulos_de(relacion);
    const bool anulado = EstadoElegido() == u'A';
    textos.borrar_titulo = St(anulado ? t.borrar : t.anular);
    textos.borrar_pregunta = St(anulado ? t.borrar_pregunta : t.anular_pregunta);
  }
  return TListaDocumentos::ConfirmarBorrado(numero);
}

QString TFormFacturasAlbaranesLista::PerdidoAlBorrar()
{
  const TEspera cursor;
  const QStringList codigos = ListView->IdsSeleccionadas();
  if (codigos.size() > 1) return PerdidoAlBorrarVarios(relacion, codigos);
  const QString cobrado = EsAlbaranes() ? QString() : recibos_clientes.YaPagado(recibos_clientes.De(codigos[0]));
  const TRegistro registro(relacion, clave, codigos[0]);
  if (!registro || registro.texto("Estado") == "A") return cobrado;
  return cobrado + '\n' + PerdidoAlAnular(LeerDocumento(registro));
}

// Cancels it first; what is cancelled already goes.
void TFormFacturasAlbaranesLista::BorrarUno()
{
  if (!SonLosElegidos()) return;
  const QString codigo = ListView->IdSeleccionada();
  const bool borrar = EstadoElegido() == u'A';
  const auto resultado = [&] {
    const TEspera cursor;
    return borrar ? BorrarDocumento(relacion, codigo) : PasarDocumento(relacion, codigo, TPasoDocumento::ANULADO);
  }();
  if (borrar && resultado == TResultadoDocumento::HECHO) return DocumentoBorrado(relacion, codigo);
  Avisar(resultado, codigo);
}

void TFormFacturasAlbaranesLista::Eliminar(const QStringList& claves, QStringList& borradas)
{
  BorrarDocumentos(relacion, claves, borradas);
}

// ---- The door ----

namespace
{
TFormFacturasAlbaranesLista& lista_de(const trelacion& r)
{
  static TFormFacturasAlbaranesLista *lista_albaranes = nullptr, *lista_facturas = nullptr;
  return VentanaSesion(r == ral ? lista_albaranes : lista_facturas, r);
}
}

void AbrirAlbaranesLista()
{
  lista_de(ral).MostrarModal();
}

void AbrirFacturasLista()
{
  lista_de(rfa).MostrarModal();
}

void AbrirDocumentosCliente(trelacion r, const QString& nombre)
{
  TFormFacturasAlbaranesLista lista(r == ral ? ral : rfa, nombre);
  lista.MostrarModal();
}

// The row itself, and the lists of what hangs together with documents.
namespace
{
void avisar(trelacion r, const QString& codigo, void (*aviso)(trelacion))
{
  const TCursorGuardado cursor(r);
  if (ApuntarPorParte(r, "Código", codigo)) aviso(r);
  for (const trelacion otra : {ral, rfa, rrec, rot, rpa})
    if (otra != r) TVentanaRegistros::RefrescarVisibles(otra);
}
}

void DocumentoCreado(trelacion r, const QString& codigo)
{
  avisar(r, codigo, [](trelacion documentos) {
    const bool pedido = documentos == rpe;
    TVentanaRegistros::RegistroCreado(documentos, pedido ? nullptr : &lista_de(documentos == ral ? ral : rfa));
  });
}

void DocumentoCambiado(trelacion r, const QString& codigo)
{
  avisar(r, codigo, TVentanaRegistros::RegistroCambiado);
}

void DocumentoBorrado(trelacion r, const QString& codigo)
{
  TVentanaRegistros::RegistrosBorrados(r, {codigo});
  TVentanaRegistros::RefrescarVisibles(r == rpe ? rpa : rrec);
}
