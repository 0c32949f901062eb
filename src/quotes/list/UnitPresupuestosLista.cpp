/*
 * Presents the stored quotes as a list window on top of TVentanaTrabajos, which receives its
 * texts, analysis settings, buttons and columns from here. Lector supplies the function that turns
 * a header record of rpr1 into a row, and Columnas must describe the cells of that row in the same
 * order. Actions on a chosen quote first point rpr1 at its record and then work on the pointed
 * record. The window exists once for the session, with hooks that report created and changed
 * quotes to it, and can also be opened briefly for one customer.
 */
#include "quotes/list/UnitPresupuestosLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "printing/printing.h"
#include "quotes/quotes.h"
#include "ui/ventana_sesion.h"

// Null until IniciarPresupuestosLista has run; code that may run without the window has to test
// it.
TFormPresupuestosLista* FormPresupuestosLista = nullptr;

// The numbers are text identifiers for the base window. Designated initializers must keep the
// order in which the structure declares its members.
TFormPresupuestosLista::TFormPresupuestosLista(const QString& cliente)
    : TVentanaTrabajos("FormPresupuestosLista", St(11204), rpr1, tarea::PRE, "Número",
                       {.ultimos = 11182,
                        .ultimos_resultado = 11179,
                        .existentes = 11178,
                        .cuantos = 10747,
                        .actualizar = 11200,
                        .buscar = 11201,
                        .columnas = 10912,
                        .columnas_titulo = 11202,
                        .columnas_propias = 11203,
                        .columnas_cliente = 10931},
                       cliente)
{
  using namespace ui;
  textos.nuevo = "Prepare a new quote";
  textos.copiar = St(11190);
  textos.copiar_elegida = St(11189);
  textos.borrar_titulo = St(11186);
  textos.borrar_pregunta = St(11187);
  textos.borrar_varios_titulo = St(11183);
  textos.borrar_varios[1] = St(11184);
  textos.borrar_seguro[1] = St(11185);
  // Fields are named by column identifier, not by heading, so renaming a column in Columnas means
  // changing it here too. Some of them, such as "Com. Agente", are columns that Columnas adds only
  // on request.
  PonerAnalisis(
      {.nombre = St(462),
       .agrupar = QStringList{"Cliente", "Producto", "Codigo Agente", "Com. Agente %"} + TDatosCliente::Ids(),
       .fechas = {"Fecha"},
       .sumar = {"TOTAL NETO", "Com. Agente"},
       .promediar = {"TOTAL NETO", "% PRF.", "Com. Agente %", "Com. Agente"},
       .precios = {"TOTAL NETO", "% PRF.", "Com. Agente %", "Com. Agente"},
       .informes = {TInforme::Suma("Com. Agente", "Codigo Agente"), TInforme::Suma("TOTAL NETO", "Cliente"),
                    TInforme::EvolucionNumero("Fecha"),
                    TInforme::Numero("Cliente").Como("Show distribution per customer"),
                    TInforme::EvolucionPromedio("Cant. Acabado", "Fecha").Como("Show evolution of number of copies"),
                    TInforme::Evolucion("TOTAL NETO", "Fecha").Como("Show evolution of amount"),
                    TInforme::Numero("Producto").Como("Show distribution per product")},
       .ejemplares = "Cant. Acabado",
       .adicionales = {"Codigo Agente", "Sector"}});
  // Wraps a delivery function as a button handler. The function pointer is captured by copy,
  // because the parameter no longer exists when the button is pressed.
  const auto entregar = [this](bool (*entrega)(const QStringList&)) { return [=, this] { EntregarOferta(entrega); }; };
  // ListViewChange enables these buttons by the same names, so both places must change together.
  ComponerRegistros({},
                    {Boton("ButtonImprimir", "Print ...", "imprimir", entregar(ImprimirOferta)),
                     Boton("ButtonGenerarPDF", "PDF ...", "pdf", entregar(GenerarPdfOferta)),
                     Boton("ButtonEnviarEMail", "Send by e-mail ...", "correo", entregar(EnviarOferta)),
                     Boton("ButtonPrepararOT", "Prepare WO", [this] { ButtonPrepararOTClick(); })},
                    {Enlace("LabelConfiguracion", "Configure currency and documents", "ajustes",
                            [] { EditarConfiguracion(pagina_configuracion::DOCUMENTOS); }),
                     Hueco(2)});
  PonerTexto("ButtonEditar", "View quote");
}

// ---- Rows ----

QList<TColumna> TFormPresupuestosLista::Columnas() const
{
  using enum TColumna::TTipo;
  // The order must match linea.celdas in TLectorPresupuestos::Leer, which fills cells by position:
  // eleven fixed ones, then the agent's, then the customer's.
  QList<TColumna> columnas{
      {"Número", "Nº", 64, ENTERO},
      {"Fecha", St(10137), 70, FECHA},
      {"Cliente", St(10615), 150},
      {"Producto", St(10897), 70},
      {"Trabajo", St(10138), 190},
      {"Cant. Acabado", St(10898), 64, NUMERO},
      {"TOTAL NETO", St(10089), 72, NUMERO},
      {"Estado", St(10617), 50},
      {"Acep.", St(11177), 50},
      {"OT", St(801), 50, NUMERO},
      {"% PRF.", St(10394), 54, NUMERO},
  };
  // The optional groups are governed by the same two flags that Lector passes to the reader, so
  // headings and cells grow together.
  if (columnas_propias)
    columnas += {{"Codigo Agente", St(10900), 70},
                 {"Com. Agente %", St(10901), 60, NUMERO},
                 {"Com. Agente", St(10902), 76, NUMERO}};
  if (columnas_cliente) columnas += TDatosCliente::Columnas();
  return columnas;
}

void TFormPresupuestosLista::OrdenarColumnas()
{
  // The base goes first, so that the criteria below are set after its own.
  TVentanaTrabajos::OrdenarColumnas();
  for (const QString columna : {"Cliente", "Trabajo", "Acep."}) OrdenarPorFecha(columna);
  OrdenarPorFecha("Estado", -1);
  // Quotes with the same product are ordered among themselves by job title.
  ListView->PonerCriterios("Producto", {"Producto", "Trabajo"});
}

namespace
{
// Makes the lines of one filling: what all of them need is looked up once.
class TLectorPresupuestos
{
public:
  // Permission and the yes and no texts are the same for every row, so they are fetched once here
  // rather than in Leer.
  TLectorPresupuestos(bool agente, bool cliente)
      : m_agente(agente),
        m_cliente(cliente),
        m_precios(TienePermiso(tarea::PRE, derecho::PRECIOS)),
        m_si(booleanaSiNo(true)),
        m_no(booleanaSiNo(false))
  {
    // Ties each index member to the name of its part, and the loop below fills them in. A new
    // field needs a member and a line here; left out, its index would stay uninitialized.
    const std::pair<int*, const char*> partes[] = {{&m_numero, "Número"},
                                                   {&m_variante, "Variante"},
                                                   {&m_conjunto, "Conjunto nº"},
                                                   {&m_fecha, "Fecha"},
                                                   {&m_nombre, "Cliente"},
                                                   {&m_producto, "Producto"},
                                                   {&m_trabajo, "Trabajo"},
                                                   {&m_copias, "Cant. Acabado"},
                                                   {&m_neto, "TOTAL NETO"},
                                                   {&m_total, "TOTAL"},
                                                   {&m_estado, "Estado"},
                                                   {&m_aceptado, "Acep."},
                                                   {&m_codigo_agente, "Codigo Agente"},
                                                   {&m_comision, "Com. Agente %"},
                                                   {&m_importe_comision, "Com. Agente"},
                                                   {&m_codigo_cliente, "Codigo Cliente"}};
    for (const auto& [parte, nombre] : partes) *parte = indice_parte_relacion_por_nombre(rpr1, QString(nombre));
  }

  // Fills both the numbers of the row, used for sums, and the texts of its cells. The value must
  // come from rpr1, because the indices were looked up there.
  TLineaRegistro Leer(const tvalor& v)
  {
    static const QString oculto = QStringLiteral("-");
    TLineaRegistro linea;
    const QString variante = v.texto(m_variante), conjunto = v.texto(m_conjunto), aceptado = v.texto(m_aceptado);
    linea.clave = v.texto(m_numero);
    linea.numero = textoae(linea.clave);
    // Variant 1 isn't written: number 1500 with variant 2 gives "1500/2", with variant 1 or none
    // just "1500".
    if (variante != u"1" && !variante.isEmpty()) {
      linea.clave += u'/' + variante;
      linea.variante = textoae(variante);
    }
    linea.conjunto = textoae(conjunto);

    const QString copias = CopiasDe(v.texto(m_copias));
    const double coste = textoan(v.texto(m_total));
    QString importe = v.texto(m_neto), porcentaje;
    linea.importe = textoan(importe);
    linea.ejemplares = std::nearbyint(textoan(copias));
    // For a component of a set the amount is formatted again from its number; other quotes show
    // the text as stored.
    if (!conjunto.isEmpty()) importe = realat_total(linea.importe);
    // The percentage is the margin over the total: net 1200 on a total of 1000 gives (1200 - 1000)
    // / 1000 * 100 = 20. A total of zero can't be divided by, so the cell stays empty.
    if (coste != 0) {
      linea.porcentaje = (linea.importe - coste) / coste * 100;
      porcentaje = porcentaje_limpio(linea.porcentaje, coste);
    }
    // The part holds a work order number or a plain yes. Only a number fills the OT cell, while
    // both count as accepted.
    const bool con_ot = textoan(aceptado) > 0, si = PresupuestoAceptado(aceptado);
    linea.otro = si;

    const QString letra = v.texto(m_estado), trabajo = v.texto(m_trabajo);
    // The long name of each status is looked up once per letter and then taken from the hash. The
    // iterator is used before anything else is inserted, so it stays valid.
    auto estado = m_estados.constFind(letra);
    if (estado == m_estados.cend()) estado = m_estados.insert(letra, estado_presupuesto_largo(letra));
    // Cells go by position, as Columnas lists them. The title of a component is cut at the first
    // bracket: "Book [Cover]" shows as "Book".
    linea.celdas = {linea.clave,
                    texto_fecha_a_ddmmaa_interfaz(v.texto(m_fecha)),
                    v.texto(m_nombre),
                    v.texto(m_producto),
                    conjunto.isEmpty() ? trabajo : trabajo.section(u'[', 0, 0).trimmed(),
                    copias,
                    m_precios ? importe : oculto,
                    *estado,
                    si ? m_si : m_no,
                    con_ot ? aceptado : QString(),
                    m_precios ? porcentaje : oculto};
    if (m_agente) {
      const double comision = textoan(v.texto(m_importe_comision));
      // A missing price permission comes before the value: the dash appears even when there is no
      // commission, whereas with permission a zero commission leaves the cell empty.
      linea.celdas << v.texto(m_codigo_agente) << (m_precios ? v.texto(m_comision) : oculto)
                   << (!m_precios      ? oculto
                       : comision != 0 ? realat_total(comision)
                                       : QString());
    }
    if (m_cliente) linea.celdas += m_clientes.Leer(v.texto(m_codigo_cliente));
    return linea;
  }

private:
  bool m_agente, m_cliente, m_precios;
  int m_numero, m_variante, m_conjunto, m_fecha, m_nombre, m_producto, m_trabajo, m_copias, m_neto, m_total, m_estado,
      m_aceptado, m_codigo_agente, m_comision, m_importe_comision, m_codigo_cliente;
  QString m_si, m_no;
  QHash<QString, QString> m_estados;
  TDatosCliente m_clientes;
};
}

TVentanaTrabajos::TLector TFormPresupuestosLista::Lector() const
{
  // The function returned may be copied, and the shared pointer makes its copies use one reader
  // with its cached texts and keeps it alive. The column flags are read now, so changing the
  // columns calls for a new reader.
  const auto lector = std::make_shared<TLectorPresupuestos>(columnas_propias, columnas_cliente);
  return [lector](const tvalor& trabajo) { return lector->Leer(trabajo); };
}

// ---- Totals and buttons ----

QString TFormPresupuestosLista::Totales(const TCifrasRegistro& suma, int n, int elegidas) const
{
  // With rows selected the text opens with their count and amount, otherwise with the amount
  // alone.
  const bool seleccion = elegidas > 0;
  const QString principio = seleccion ? St(10362) + QString::number(elegidas) + St(10363) + realat(0, 2, suma.importe)
                                      : St(10349) + realat_total(suma.importe);
  // The last figure is the share of accepted quotes, as otro adds one for each: 3 out of 12 gives
  // 300 / 12 = 25 %.
  return principio + St(10907) + Media(suma.importe, n) + St(seleccion ? 10928 : 10909) + Media(suma.ejemplares, n, 0) +
         St(10910) + Media(suma.porcentaje, n) + " %" + St(11180) + Media(suma.otro * 100.0, n) + " %";
}

void TFormPresupuestosLista::ListViewChange()
{
  TVentanaTrabajos::ListViewChange();
  for (const char* boton : {"ButtonImprimir", "ButtonGenerarPDF", "ButtonEnviarEMail"}) Habilitar(boton, UnaOferta());
  // A work order is prepared from exactly one quote that has none yet. The count is tested first,
  // so first() is never called on an empty selection.
  Habilitar("ButtonPrepararOT",
            ListView->NumeroSeleccionadas() == 1 && ListView->Texto(ListView->Seleccionadas().first(), "OT").isEmpty());
}

// ---- Opening ----

bool PresupuestoAceptado(const QString& aceptado)
{
  // A work order number such as "845" means accepted by being above zero; other texts are accepted
  // only if valor_si takes them as a yes.
  return textoan(aceptado) > 0 || valor_si(aceptado);
}

// Moves the pointer of the shared relation rpr1, so whatever was pointed at before is lost.
bool TFormPresupuestosLista::Apuntar(const QString& clave_) const
{
  return ApuntarTrabajo(rpr1, clave_);
}

void TFormPresupuestosLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  // The editor opens the record rpr1 points at, so it must not open after a failed pointing, or
  // another quote could appear.
  if (ok) EditarPresupuestoApuntado();
}

void TFormPresupuestosLista::LabelNuevoClick()
{
  CrearPresupuesto();
}

// ---- The door ----

void IniciarPresupuestosLista()
{
  // Makes repeated calls harmless: window and hooks are set up only while there is no window.
  if (FormPresupuestosLista) return;
  VentanaSesion(FormPresupuestosLista);
  lista_presupuestos.creado = [] { TVentanaTrabajos::RegistroCreado(rpr1, FormPresupuestosLista); };
  lista_presupuestos.cambiado = [](const QString&) { TVentanaTrabajos::RegistroCambiado(rpr1); };
  // The hook can be called when the window is gone, hence the test; it then answers with an empty
  // search.
  lista_presupuestos.buscado = [] { return FormPresupuestosLista ? FormPresupuestosLista->Busqueda() : QString(); };
}

void AbrirPresupuestosLista()
{
  // Ensures that the window exists before the pointer is used below.
  IniciarPresupuestosLista();
  FormPresupuestosLista->MostrarModal();
}

void AbrirPresupuestosCliente(const QString& nombre)
{
  // A separate window that lives only until MostrarModal returns; the session's list and its hooks
  // are left as they are.
  TFormPresupuestosLista lista(nombre);
  lista.MostrarModal();
}
