#include "invoicing/UnitCobrosPagosLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/invoicing.h"
#include "reports/reports.h"
#include "ui/interfaz.h"
#include "ui/ventana_sesion.h"

namespace
{
constexpr int MAXIMO_PAGADOS = 10;  // at once

// Numbers of the string table that differ between the two lists.
struct TRotulos {
  int cartera, pagar, no_pagar;
  int pagar_titulo, pagar_pregunta, no_pagar_pregunta, en_uso;
  TVentanaRegistros::TPalabras palabras;
};
const TRotulos recibos{.cartera = 936,
                       .pagar = 11345,
                       .no_pagar = 11346,
                       .pagar_titulo = 11348,
                       .pagar_pregunta = 11349,
                       .no_pagar_pregunta = 11347,
                       .en_uso = 11350,
                       .palabras = {.ultimos = 11342,
                                    .ultimos_resultado = 11340,
                                    .existentes = 11339,
                                    .cuantos = 11341,
                                    .actualizar = 11352,
                                    .buscar = 11353}};
const TRotulos pagos{.cartera = 942,
                     .pagar = 10942,
                     .no_pagar = 10943,
                     .pagar_titulo = 10945,
                     .pagar_pregunta = 10946,
                     .no_pagar_pregunta = 10944,
                     .en_uso = 10947,
                     .palabras = {.ultimos = 10939,
                                  .ultimos_resultado = 10937,
                                  .existentes = 10936,
                                  .cuantos = 10938,
                                  .actualizar = 10949,
                                  .buscar = 10950}};
const TRotulos& rotulos_de(const TClaseCobrosPagos& clase)
{
  return &clase == &clase_recibos ? recibos : pagos;
}

// Rows: "1-00000012 2/3".
QString id_de(const TClaveVencimiento& clave)
{
  return clave.first + u' ' + clave.second;
}
TClaveVencimiento clave_de(const QString& id)
{
  const qsizetype blanco = id.lastIndexOf(u' ');
  return {id.left(blanco), id.mid(blanco + 1)};
}
QString nombre_de(const TClaveVencimiento& clave)
{
  return clave.first + " - " + clave.second;
}
}

TFormCobrosPagosLista::TFormCobrosPagosLista(const TClaseCobrosPagos& clase, const QString& socio)
    : TVentanaRegistros(clase.ventana, St(clase.titulo), clase.vencimientos.relacion, clase.area,
                        clase.vencimientos.documento, rotulos_de(clase).palabras, socio),
      m_clase(clase),
      m_ficha(clase)
{
  using namespace ui;
  textos.nombre = St(clase.nombre);
  parte_socio = clase.socio;
  parte_fecha = "Fecha Vencimiento";
  partes_busqueda = QString(clase.vencimientos.documento) + '/' + clase.socio +
                    "/Importe/Cód. Forma Pago/Descripción/Nuestra cuenta/Numero Cuenta";
  textos.borrar_titulo = St(10381);
  textos.borrar_pregunta = St(10382);
  textos.borrar_varios_titulo = "Delete";
  textos.borrar_varios[1] = St(1084);
  textos.borrar_seguro[1] = St(1085);
  ComponerRegistros(
      {},
      {Boton("ButtonCobrar", St(rotulos_de(clase).pagar), "dinero", [this] { ButtonCobrarClick(); }), Hueco(2),
       Enlace(
           "LabelCartera",
           EsRecibos() ? "Generate report with the receipts portfolio" : "Generate report with the payments portfolio",
           [this] { Cartera(false); }),
       Hueco(2),
       Enlace("LabelCobrosPagos", "Generate report jointly with the portfolio of receipts and payments",
              [this] { Cartera(true); })},
      {Enlace("LabelFormasPago", "Set up payment methods", "forma_pago", AbrirFormasPagoLista)});
  // Wide enough for both of its captions, so that what stands beside it does not move with the selection.
  auto* cobrar = Control<QPushButton>("ButtonCobrar");
  cobrar->ensurePolished();
  for (const int rotulo : {rotulos_de(clase).no_pagar, rotulos_de(clase).pagar}) {
    PonerTexto("ButtonCobrar", St(rotulo));
    cobrar->setMinimumWidth(std::max(cobrar->minimumWidth(), cobrar->sizeHint().width()));
  }
  PonerTexto("ButtonEditar", EsRecibos() ? "View receipt" : "See payment");
}

// ---- Rows ----

QList<std::pair<QString, QString>> TFormCobrosPagosLista::Estados() const
{
  if (EsRecibos()) return {{St(600), {}}, {St(607), "E"}, {St(619), "C"}, {St(613), "A"}};
  return {{St(600), {}}, {St(607), "E"}, {St(618), "P"}};
}

const QStringList& TFormCobrosPagosLista::Socios() const
{
  return EsRecibos() ? FormPrincipal->ListaNombresClientes : FormPrincipal->ListaNombresProveedores;
}

QList<TColumna> TFormCobrosPagosLista::Columnas() const
{
  using enum TColumna::TTipo;
  return {{m_clase.vencimientos.documento, EsRecibos() ? "Invoice" : "Ordered", 90},
          {"Fracción", "Frac.", 44},
          {"Fecha Emisión", "Issue", 70, FECHA},
          {"Fecha Vencimiento", "Expiration", 90, FECHA},
          {m_clase.socio, EsRecibos() ? "Customer" : "Supplier", 150},
          {"Descripción", "Payment", 130},
          {"Estado", "State", 70},
          {"Importe", "Amount", 74, NUMERO},
          {m_clase.vencimientos.abonado, EsRecibos() ? "Charged" : "Paid", 74, NUMERO},
          TColumna("Numero Cuenta", "Account No.", 120).Entera(),
          {"Observaciones", "Observations", 90}};
}

namespace
{
// The instalments of a document follow each other and say nearly the same: what the one before has said is not read
// again.
class TLectorCobrosPagos
{
public:
  TLectorCobrosPagos(const TClaseCobrosPagos& clase, const QList<TColumna>& columnas)
      : m_documento(LugarColumna(columnas, clase.vencimientos.documento)),
        m_fraccion(LugarColumna(columnas, "Fracción")),
        m_estado(LugarColumna(columnas, "Estado")),
        m_importe(LugarColumna(columnas, "Importe"))
  {
    for (const TColumna& c : columnas)
      m_columnas.push_back({indice_parte_relacion_por_nombre(clase.vencimientos.relacion, c.id), c.tipo, {}});
    for (const QChar letra : clase.letras) m_estados.insert(letra, clase.estado(letra));
  }

  TLineaRegistro Leer(const tvalor& v)
  {
    const bool primero = m_linea.celdas.isEmpty();
    for (size_t i = 0; i < m_columnas.size(); ++i) {
      auto& [parte, tipo, anterior] = m_columnas[i];
      const QByteArray bytes = v.bytes(parte);
      if (primero)
        m_linea.celdas << QString();
      else if (bytes == anterior)
        continue;
      anterior.resize(0);  // keeps its room
      anterior.append(bytes.constData(), bytes.size());
      Poner(int(i), v.texto(parte), tipo);
    }
    m_linea.clave = id_de({m_linea.celdas.at(m_documento), m_linea.celdas.at(m_fraccion)});
    return m_linea;
  }

private:
  void Poner(int columna, const QString& texto, TColumna::TTipo tipo)
  {
    QString& celda = m_linea.celdas[columna];
    if (tipo == TColumna::FECHA)
      celda = texto_fecha_a_ddmmaa_interfaz(texto);
    else if (tipo == TColumna::NUMERO)
      celda = texto.isEmpty() ? QString() : realat_total(textoan(texto));
    else
      celda = texto;
    if (columna == m_documento) m_linea.otro = textoan(texto);
    if (columna == m_importe) m_linea.importe = textoan(celda);
    if (columna != m_estado) return;
    const QString letra = texto.left(1).toUpper();
    m_linea.estado = letra.isEmpty() ? QChar() : letra.front();
    m_linea.anulado = m_linea.estado == u'A';
    celda = m_estados.value(letra);
  }

  struct TParte {
    int parte;
    TColumna::TTipo tipo;
    QByteArray anterior;  // as it stood in the record before
  };
  const int m_documento, m_fraccion, m_estado, m_importe;  // columns
  std::vector<TParte> m_columnas;
  QHash<QString, QString> m_estados;
  TLineaRegistro m_linea;
};
}

TVentanaRegistros::TLector TFormCobrosPagosLista::Lector() const
{
  const auto lector = std::make_shared<TLectorCobrosPagos>(m_clase, Columnas());
  return [lector](const tvalor& v) { return lector->Leer(v); };
}

// The number of an order may be an amount as well, or a part of an account, unless it has the zeros of its paper.
bool TFormCobrosPagosLista::VaPorIndice(const QString& busqueda) const
{
  return EsRecibos() ? TVentanaRegistros::VaPorIndice(busqueda)
                     : CodigoDeImpreso(relacion, clave, busqueda) != busqueda;
}

void TFormCobrosPagosLista::RecorrerIndice(const QString& busqueda, TUnirConjuntos& registros) const
{
  TVentanaRegistros::RecorrerIndice(EsRecibos() ? busqueda : CodigoDeImpreso(relacion, clave, busqueda), registros);
}

QString TFormCobrosPagosLista::Nombre(const QString& id) const
{
  return nombre_de(clave_de(id));
}

void TFormCobrosPagosLista::OrdenarColumnas()
{
  for (const QString& columna : {QString("Fracción"), QString(m_clase.socio), QString("Descripción"),
                                 QString("Numero Cuenta"), QString("Observaciones")})
    OrdenarPorFecha(columna);
  OrdenarPorEstado(m_clase.letras, 1);
  // Orders are numbers, invoices have a company in front.
  QList<TCriterio> documento{clave};
  if (!EsRecibos()) documento.prepend([this](int fila) { return Cifras(fila).otro; });
  ListView->PonerCriterios(clave, documento);
  for (const char* fecha : {"Fecha Emisión", "Fecha Vencimiento"})
    ListView->PonerCriterios(fecha, QList<TCriterio>{fecha} + documento);
}

// Payments come in the order in which they were made, until a column is chosen.
void TFormCobrosPagosLista::RellenarLista(bool& ok)
{
  if (!EsRecibos() && !Refrescando()) ListView->Ordenar({});
  TVentanaRegistros::RellenarLista(ok);
}

void TFormCobrosPagosLista::OrdenarFilas(bool ultimos)
{
  if (ultimos)
    ListView->Ordenar(clave, -1);
  else if (EsRecibos())
    ListView->Ordenar(parte_fecha, 1);
}

QString TFormCobrosPagosLista::Totales(const TCifrasRegistro& suma, int n, int elegidas) const
{
  return SumaYMedia(suma, n, elegidas);
}

// ---- Buttons ----

bool TFormCobrosPagosLista::EstaPagado(int fila) const
{
  return QString(m_clase.vencimientos.pagado) == Cifras(fila).estado;
}

// Several go together when all of them are in the same state.
bool TFormCobrosPagosLista::PuedePagarse() const
{
  const int elegidas = ListView->NumeroSeleccionadas();
  if (elegidas == 0 || elegidas > (EsRecibos() ? 1 : MAXIMO_PAGADOS)) return false;
  const QList<int> filas = ListView->Seleccionadas();
  const QChar estado = Cifras(filas.first()).estado;
  return estado != u'A' && std::ranges::all_of(filas, [&](int fila) { return Cifras(fila).estado == estado; });
}

void TFormCobrosPagosLista::ListViewChange()
{
  TVentanaRegistros::ListViewChange();
  const bool pueden = PuedePagarse(), pagado = pueden && EstaPagado(ListView->Seleccionada());
  Habilitar("ButtonCobrar", pueden);
  PonerTexto("ButtonCobrar", St(pagado ? rotulos_de(m_clase).no_pagar : rotulos_de(m_clase).pagar));
}

// ---- Commands ----

bool TFormCobrosPagosLista::Apuntar(const QString& id) const
{
  const TRegistro vencimiento = m_clase.vencimientos.Uno(clave_de(id));
  if (vencimiento) vencimiento.apuntar();
  return bool(vencimiento);
}

void TFormCobrosPagosLista::EditarSeleccionado()
{
  if (ListView->NumeroSeleccionadas() == 1) m_ficha.Editar(clave_de(ListView->IdSeleccionada()));
}

void TFormCobrosPagosLista::ButtonCobrarClick()
{
  if (!PuedePagarse()) return;
  if (!TienePermiso(area, derecho::MODIFICAR)) return h_mensaje_key(St(10217));
  const TRotulos& r = rotulos_de(m_clase);
  const TVencimientos& v = m_clase.vencimientos;
  const QStringList elegidos = ListView->IdsSeleccionadas();
  const bool si = !EstaPagado(ListView->Seleccionada());
  const QString titulo = St(si ? r.pagar_titulo : r.no_pagar);
  const QString cuantos = EsRecibos() ? QString() : QString(" [%1]").arg(elegidos.size());
  const QString pagado = si ? QString() : v.YaPagado(Elegidos());
  if (!h_pregunta(titulo, titulo + cuantos,
                  St(si ? r.pagar_pregunta : r.no_pagar_pregunta) + pagado +
                      (pagado.isEmpty() ? QString() : QStringLiteral(" That becomes 0."))) ||
      !SonLosElegidos())
    return;

  QStringList cambiados, borrados;  // by others meanwhile
  for (const QString& id : elegidos) {
    const TClaveVencimiento clave_id = clave_de(id);
    const TResultadoDocumento resultado = v.Pagar(clave_id, si);
    if (resultado == TResultadoDocumento::EN_USO) {
      h_mensaje_key(St(r.en_uso) + "$" + nombre_de(clave_id) + ": " + v.QuienTiene(clave_id) + ".");
      break;
    }
    if (resultado == TResultadoDocumento::NO_ESTA) {
      borrados << nombre_de(clave_id);
      RegistrosBorrados(relacion, {id});
      continue;
    }
    if (resultado != TResultadoDocumento::HECHO) cambiados << nombre_de(clave_id);
    VencimientoCambiado(v, clave_id);
  }
  if (!borrados.isEmpty()) h_mensaje_key(St(10120) + ": " + borrados.join(", ") + ".");
  if (!cambiados.isEmpty())
    h_mensaje_key("Somebody else has changed this meanwhile, so it was left as it is: " + cambiados.join(", ") + ".");
  ListViewChange();
}

QList<TRegistro> TFormCobrosPagosLista::Elegidos() const
{
  QList<TRegistro> elegidos;
  for (const QString& id : ListView->IdsSeleccionadas())
    if (const TRegistro vencimiento = m_clase.vencimientos.Uno(clave_de(id)); vencimiento) elegidos << vencimiento;
  return elegidos;
}

QString TFormCobrosPagosLista::PerdidoAlBorrar()
{
  return m_clase.vencimientos.YaPagado(Elegidos());
}

void TFormCobrosPagosLista::Eliminar(const QStringList& ids, QStringList& borradas)
{
  QList<TClaveVencimiento> claves, borrados;
  for (const QString& id : ids) claves << clave_de(id);
  m_clase.vencimientos.Borrar(claves, borrados);
  for (const TClaveVencimiento& borrado : std::as_const(borrados)) borradas << id_de(borrado);
}

// ---- The portfolio ----

void TFormCobrosPagosLista::Cartera(bool todo)
{
  if (todo && !(TienePermiso(tarea::FA, derecho::LEER) && TienePermiso(tarea::PE, derecho::LEER))) return;
  const QString nombre = "Cart";
  MostrarInforme(nombre, St(todo ? 941 : rotulos_de(m_clase).cartera), [&] {
    bool ok;
    p_escribir_informe_cobros_pagos(rcl, todo || !EsRecibos() ? rpa : 0, rpr, nombre, todo || EsRecibos() ? rrec : 0,
                                    ok);
    if (!ok) throw ErrorES(St(901));
    return true;
  });
}

// ---- The door ----

namespace
{
TFormCobrosPagosLista& lista_de(const TClaseCobrosPagos& clase)
{
  static TFormCobrosPagosLista *lista_recibos = nullptr, *lista_pagos = nullptr;
  return VentanaSesion(&clase == &clase_recibos ? lista_recibos : lista_pagos, clase);
}
}

void AbrirRecibosLista()
{
  lista_de(clase_recibos).MostrarModal();
}

void AbrirRecibosPendientes()
{
  TFormCobrosPagosLista lista(clase_recibos);
  lista.PonerTexto("ComboBoxEstado", St(607));
  lista.MostrarModal();
}

void AbrirRecibosCliente(const QString& nombre)
{
  TFormCobrosPagosLista lista(clase_recibos, nombre);
  lista.MostrarModal();
}

void AbrirPagosLista()
{
  lista_de(clase_pagos).MostrarModal();
}

void VencimientoCambiado(const TVencimientos& clase, const TClaveVencimiento& clave)
{
  for (const TRegistro& registro : {clase.Uno(clave), TRegistro(clase.documentos, "Código", clave.first)}) {
    if (!registro) continue;
    const TCursorGuardado cursor(registro.relacion());
    registro.apuntar();
    TVentanaRegistros::RegistroCambiado(registro.relacion());
  }
}
