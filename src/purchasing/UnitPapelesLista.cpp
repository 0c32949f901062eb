#include "purchasing/UnitPapelesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/UnitGradosPapel.h"
#include "purchasing/UnitPapelesEntradaStock.h"
#include "purchasing/UnitPapelesRegularizarStock.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "tables/sharing/cambios.h"
#include "ui/columnas_adicionales.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"

using namespace ui;

namespace
{
const QList<TColumna> NECESIDADES{{"Stock Maximo", "Maximum", 50, TColumna::NUMERO},
                                  {"Alto", "High", 33},
                                  {"Stock Minimo", "Minimum", 48, TColumna::NUMERO},
                                  {"Bajo", "Low", 33},
                                  {"Necesidad", "Need", 85, TColumna::NUMERO}};
const QList<TColumna> ADICIONALES{{"Ultimo Coste", "Last cost", 65, TColumna::NUMERO},
                                  {"Valor UC", "LC Value", 65, TColumna::NUMERO},
                                  {"Precio Venta", "Sale price", 65, TColumna::NUMERO},
                                  {"Valor PV", "SP Value", 65, TColumna::NUMERO},
                                  {"Almacen", "Store", 70},
                                  {"Ubicación", "Location", 80},
                                  {"Ultima Compra", "Last purchase", 80, TColumna::FECHA}};
QList<TColumna> columnas_base()
{
  return {{"Código", "Article ID", 100},
          {"Familia", "Family", 45},
          {"Proveedor", "Supplier", 84},
          {"Tipo Soporte", "Type of paper or media", 96},
          {"Gramaje", medidas_usa ? St(10998) : "Grammage", medidas_usa ? 72 : 55, TColumna::ENTERO},
          {"Dim. Soporte", "Dimensions", medidas_pulgadas ? 99 : 60},
          {"Unidad Medida", "Unit", 47},
          {"Coste Medio", "Average cost", 62, TColumna::NUMERO},
          {"Stock", "Stock", 52, TColumna::NUMERO},
          {"Valor", "Value", 66, TColumna::NUMERO},
          {"Stock Reservado", "Reserved", 55, TColumna::NUMERO},
          {"Stock Pedido", "Ordered", 52, TColumna::NUMERO},
          {"Balance", "Balance", 52, TColumna::NUMERO}};
}

// What an article was at another moment, and what has come since.
struct TComparada {
  TFormArticulosCompararFechaConfigurar::TDato dato;
  const char* entonces;
  int titulo;
  const char* diferencia;
  int titulo_diferencia;
  double TExistencias::*coste;  // null: the stock itself
};
constexpr TComparada COMPARADAS[] = {
    {TFormArticulosCompararFechaConfigurar::STOCK, "stock_fecha", 119, "stock_diferencia", 11015, nullptr},
    {TFormArticulosCompararFechaConfigurar::COSTE_MEDIO, "medio_fecha", 131, "medio_diferencia", 11016,
     &TExistencias::coste_medio},
    {TFormArticulosCompararFechaConfigurar::ULTIMO_COSTE, "ultimo_fecha", 133, "ultimo_diferencia", 11017,
     &TExistencias::ultimo_coste},
    {TFormArticulosCompararFechaConfigurar::PRECIO_VENTA, "venta_fecha", 135, "venta_diferencia", 11018,
     &TExistencias::precio_venta},
};

// What decides between rows that are equal in a column, in this order.
const QList<QStringList> DESEMPATES{
    {"Familia", "Proveedor"},
    {"Proveedor", "Tipo Soporte", "Gramaje"},
    {"Tipo Soporte", "Gramaje"},
    {"Gramaje", "Tipo Soporte", "Dim. Soporte"},
    {"Dim. Soporte", "Tipo Soporte", "Gramaje"},
    {"Unidad Medida", "Coste Medio"},
    {"Coste Medio", "Gramaje", "Tipo Soporte", "Dim. Soporte"},
    {"Stock", "Tipo Soporte", "Dim. Soporte"},
    {"Valor", "Tipo Soporte", "Dim. Soporte"},
    {"Stock Reservado", "Tipo Soporte", "Dim. Soporte"},
    {"Stock Pedido", "Tipo Soporte", "Dim. Soporte"},
    {"Balance", "Tipo Soporte", "Dim. Soporte"},
};

// Sizes compare by their area, which stands in the row's state as tenths of a square centimetre.
int superficie(const QString& dimensiones)
{
  const TMedida medida = LeerMedida(dimensiones);
  return int(std::min(1e9, std::round(medida.alto * std::max(medida.ancho, 1.0) * 10)));
}

QString importe(double cantidad, double precio)
{
  return cantidad == 0 ? QString() : TextoImporte(cantidad * precio);
}

QString si_no(double limite, bool pasado)
{
  return limite <= 0 ? QString() : booleanaSiNo(pasado);
}
}

TFormPapelesLista::TFormPapelesLista() : TVentanaLista("FormPapelesLista", "Paper and print media", rar, tarea::PA)
{
  PonerFicha(&ficha_papel);
  maximizada = true;
  textos.nombre = St(776);
  textos.nuevo = "Add a new paper or media";
  textos.copiar = St(11032);
  textos.copiar_elegida = St(11031);
  textos.borrar_titulo = St(11028);
  textos.borrar_pregunta = St(11029);
  textos.borrar_varios_titulo = St(11024);
  textos.borrar_varios[1] = St(11025);
  textos.borrar_seguro[1] = St(11026);
  textos.borrando = St(11030);
  textos.opciones_listado = opcion_listado::TOTAL;
  QStringList comparadas;
  for (const TComparada& c : COMPARADAS) comparadas << c.entonces << c.diferencia;
  PonerAnalisis({.nombre = St(458),
                 .agrupar = {"Familia", "Proveedor", "Tipo Soporte", "Gramaje", "Dim. Soporte", "Unidad Medida",
                             "Almacen", "Categoria", "Provincia", "Población"},
                 .sumar = QStringList{"Valor", "Stock", "Stock Reservado", "Stock Pedido", "Balance", "Necesidad",
                                      "Valor UC", "Valor PV"} +
                          comparadas,
                 .promediar = QStringList{"Coste Medio", "Stock", "Valor", "Ultimo Coste", "Valor UC", "Precio Venta",
                                          "Valor PV"} +
                              comparadas,
                 .informes = {TInforme::Suma("Valor", "Familia"), TInforme::Suma("Valor", "Proveedor"),
                              TInforme::Suma("Valor", "Gramaje"), TInforme::Numero("Familia")},
                 .adicionales = {"Almacen", "Categoria"},
                 .elegir_antes = {"Coste Medio", "Stock", "Stock Reservado", "Stock Pedido", "Balance", "Necesidad",
                                  "stock_fecha", "stock_diferencia"}});
  ComponerLista(TODO & ~COLORES, {}, {Acciones()},
                {Fila{Etiqueta("LabelTotales"), Relleno(),
                      Enlace("LabelGradosPapel", "Set types of paper (grades)",
                             [] {
                               if (TienePermiso(tarea::PA, derecho::LEER)) TFormGradosPapelLista().MostrarModal();
                             }),
                      Hueco(2), Check("CheckBoxIncluirOtrosArticulos", "Also show 'Other items'")},
                 Vistas()});
  AlCambiar("CheckBoxIncluirOtrosArticulos", [this] {
    if (TienePermiso(tarea::AR, derecho::LEER)) return CambiarGrupos();
    Marcar("CheckBoxIncluirOtrosArticulos", false);
  });
  MostrarSi("LabelGradosPapel", [] { return medidas_pulgadas; });
  Control("ComboBoxBuscar")->setToolTip(St(11037));
  AplicarReglas();
  PonerColumnas();
  ListView->viewport()->installEventFilter(this);
}

Pieza TFormPapelesLista::Acciones()
{
  return Fila{
      Hueco(2),
      Boton("ButtonPedido", "Prepare order ...", "pedido", [this] { ButtonPedidoClick(); }),
      Boton("ButtonEntrada", "Entry ...", "almacen", [this] { ButtonEntradaClick(false); }),
      Boton("ButtonProduccion", St(833), "produccion", [this] { ButtonEntradaClick(true); }),
      Boton("ButtonRegularizar", "Regulating ...", "recalcular", [this] { ButtonRegularizarClick(); }),
      Boton("ButtonModificarCoste", St(11038), "dinero", [this] { ButtonModificarCosteClick(); }),
  };
}

Pieza TFormPapelesLista::Vistas()
{
  return Fila{
      Enlace("LabelMaximosMinimos", St(11052), [this] { LabelMaximosMinimosClick(); }),
      Enlace("LabelCompararInventario", St(10331), [this] { LabelCompararInventarioClick(); }),
      Enlace("LabelColumnasAdicionales", St(10400), [this] { LabelColumnasAdicionalesClick(); }),
      Enlace("LabelExtraerMovimientos", "View articles movements", [this] { LabelExtraerMovimientosClick(); }),
      Enlace("LabelEvolucionInventario", "View inventory evolution", [this] { LabelEvolucionInventarioClick(); }),
      Relleno(),
      Enlace("LabelPedidosAutomaticos", "Automatic orders", [] { h_mensaje_key(St(1075)); }),
      EnlaceManual("LabelAyuda", "Tutorial", "ManualPedidosAlmacen.htm"),
  };
}

// ---- Columns ----

void TFormPapelesLista::PonerColumnas()
{
  QList<TColumna> columnas = columnas_base();
  if (m_necesidades) columnas += NECESIDADES;
  if (m_adicionales) columnas += ADICIONALES;
  for (const TComparada& c : COMPARADAS)
    if (m_comparar.Muestra(c.dato))
      columnas << TColumna(c.entonces, St(c.titulo) + u' ' + m_comparar.TextoFecha(), 105, TColumna::NUMERO)
               << TColumna(c.diferencia, St(c.titulo_diferencia), 90, TColumna::NUMERO);
  if (Marcado("CheckBoxIncluirOtrosArticulos")) columnas << TColumna("Descripción", "Description", 160);
  if (m_proveedor) columnas += TDatosProveedor::Columnas();
  const QString orden = ListView->ColumnaOrden();
  const int sentido = ListView->SentidoOrden();
  ListView->PonerColumnas(columnas);
  const auto medida = [this](int fila) { return double(ListView->Estado(fila)); };
  for (const QStringList& partes : DESEMPATES) {
    QList<TCriterio> criterios;
    for (const QString& parte : partes)
      criterios << (parte == QLatin1String("Dim. Soporte") ? TCriterio(medida) : TCriterio(parte));
    ListView->PonerCriterios(partes.first(), criterios);
  }
  for (const char* limite : {"Alto", "Bajo"})  // those that pass it come first
    ListView->PonerCriterios(limite, {{limite, -1}});
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
  HacerSitio();
}

// Whoever looks for what runs short, or compares, sees an article and its figures at once, also on a narrow screen:
// columns that have no part in that give way, one after the other.
void TFormPapelesLista::HacerSitio()
{
  const QStringList sin_necesidad{"Valor", "Coste Medio", "Familia"},
      sin_comparar{"Stock Reservado", "Stock Pedido", "Balance", "Coste Medio", "Familia"};
  const auto ocultar = [this](const QStringList& columnas, bool si) {
    for (const QString& columna : columnas) ListView->Ocultar(columna, si);
  };
  const auto cabe = [this] { return ListView->header()->length() <= ListView->viewport()->width(); };
  ocultar(sin_necesidad + sin_comparar, false);
  const QStringList ceden = m_necesidades ? sin_necesidad : m_comparar.comparando ? sin_comparar : QStringList();
  for (const QString& columna : ceden)
    if (!cabe()) ListView->Ocultar(columna);
  if (!cabe()) ocultar(ceden, false);  // with more groups of columns the list scrolls anyway
}

bool TFormPapelesLista::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::Resize) HacerSitio();
  return TVentanaLista::eventFilter(objeto, evento);
}

void TFormPapelesLista::CambiarGrupos()
{
  const QString elegida = ListView->IdSeleccionada();
  PonerColumnas();
  bool ok;
  RellenarLista(ok);
  ListView->SeleccionarId(elegida);
}

void TFormPapelesLista::LabelMaximosMinimosClick()
{
  m_necesidades = !m_necesidades;
  PonerTexto("LabelMaximosMinimos", St(m_necesidades ? 11051 : 11052));
  CambiarGrupos();
  ListView->Ordenar(m_necesidades ? "Necesidad" : "Valor", -1);
  if (m_necesidades && ListView->Filas() > 0)  // on a narrow screen the column stands outside
    ListView->scrollTo(ListView->model()->index(0, ListView->Columna("Necesidad")));
  if (m_necesidades)
    AlVerse(this, [this] {
      if (m_necesidades) MostrarSugerencia(St(QRandomGenerator::global()->bounded(100) < 70 ? 11053 : 11054), true);
    });
}

void TFormPapelesLista::LabelColumnasAdicionalesClick()
{
  TFormColumnasAdicionales::TGrupo articulo{St(11047), St(11048), m_adicionales},
      proveedor{St(10373), St(10374), m_proveedor};
  if (!ElegirColumnasAdicionales(articulo, proveedor)) return;
  m_adicionales = articulo.puesto;
  m_proveedor = proveedor.puesto;
  PonerTexto("LabelColumnasAdicionales", St(m_adicionales || m_proveedor ? 10399 : 10400));
  CambiarGrupos();
}

void TFormPapelesLista::LabelCompararInventarioClick()
{
  if (!m_comparar.MostrarModal()) return;
  PonerTexto("LabelCompararInventario", St(m_comparar.comparando ? 11022 : 10331));
  CambiarGrupos();
}

// ---- Rows ----

// Quantities and costs as the article is counted: a pound is a pound in every column.
bool TFormPapelesLista::Linea(const tvalor& v, QStringList& celdas, int& estado) const
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rar, nombre); };
  const auto numero = [&](const char* nombre) { return textoan(parte(nombre)); };
  const QString tipo = parte("Tipo Soporte"), dimensiones = parte("Dim. Soporte"), unidad = parte("Unidad Medida");
  if (tipo.isEmpty() && !Marcado("CheckBoxIncluirOtrosArticulos")) return false;
  const auto o_generico = [](const QString& texto) { return leer_texto_quizas_vacio(texto, St(10954)); };
  const auto cuantos = [&](const QString& cantidad) { return UnidadesAInterfaz(cantidad, unidad); };
  const auto coste = [&](const QString& guardado) { return CosteAInterfaz(guardado, unidad); };
  estado = superficie(dimensiones);
  const double stock = numero("Stock"),
               balance = suma_cantidades(stock - numero("Stock Reservado") + numero("Stock Pedido"));
  celdas = {parte("Código"),
            parte("Familia"),
            parte("Proveedor"),
            tipo,
            o_generico(parte(medidas_usa ? "Peso" : "Gramaje")),
            o_generico(FormatoAInterfaz(dimensiones)),
            a_texto_unidad_medida_a_texto_interfaz(unidad),
            coste(parte("Coste Medio")),
            cuantos(parte("Stock")),
            importe(stock, numero("Coste Medio")),
            cuantos(parte("Stock Reservado")),
            cuantos(parte("Stock Pedido")),
            stock == 0 && balance == 0 ? QString() : cuantos(realat_limpio(balance))};
  if (m_necesidades) {
    const double maximo = numero("Stock Maximo"), minimo = numero("Stock Minimo"),
                 falta = suma_cantidades(minimo - balance);
    celdas << cuantos(parte("Stock Maximo")) << si_no(maximo, suma_cantidades(balance - maximo) > 0)
           << cuantos(parte("Stock Minimo")) << si_no(minimo, falta > 0)
           << (falta > 0 ? cuantos(realat_limpio(falta)) : QString());
  }
  if (m_adicionales) {
    const QString precio = a_precio_articulo_venta_valor(v);
    celdas << coste(parte("Ultimo Coste")) << importe(stock, numero("Ultimo Coste")) << coste(precio)
           << importe(stock, textoan(precio)) << parte("Almacen") << parte("Ubicación")
           << texto_fecha_a_ddmmaa_interfaz(parte("Ultima Compra"));
  }
  if (m_comparar.comparando) celdas += Comparacion(v);
  if (Marcado("CheckBoxIncluirOtrosArticulos")) celdas << parte("Descripción");
  if (m_proveedor) celdas += m_proveedores.Leer(parte("Cód. Proveedor"));
  return true;
}

QStringList TFormPapelesLista::Comparacion(const tvalor& v) const
{
  const QString unidad = r_lvp_por_nombre(v, rar, "Unidad Medida");
  const TExistencias ahora = LeerExistencias(v);
  TExistencias entonces;
  m_pasado->En(r_lvp_por_nombre(v, rar, "Código"), m_comparar.Momento(), ahora, entonces);
  QStringList celdas;
  for (const TComparada& c : COMPARADAS) {
    if (!m_comparar.Muestra(c.dato)) continue;
    const auto valor = [&](const TExistencias& e) {
      return c.coste ? e.stock * e.*c.coste : textoan(UnidadesAInterfaz(realat_limpio(e.stock), unidad));
    };
    const double antes = valor(entonces);
    if (antes == 0 && r_lvp_por_nombre(v, rar, "Stock").isEmpty())
      celdas << QString() << QString();
    else
      celdas << realat_total(antes) << realat_total(valor(ahora) - antes);
  }
  return celdas;
}

void TFormPapelesLista::LeerPasado()
{
  if (!m_comparar.comparando) return m_pasado.reset();
  if (m_pasado && r_generacion(rarm) == m_movimientos_leidos) return;
  m_movimientos_leidos = r_generacion(rarm);
  m_pasado = std::make_unique<TPasado>();
}

void TFormPapelesLista::RellenarLista(bool& ok)
{
  m_proveedores = {};
  textos.existentes = St(Marcado("CheckBoxIncluirOtrosArticulos") ? 11019 : 11020);
  LeerPasado();
  TVentanaLista::RellenarLista(ok);
}

void TFormPapelesLista::Rellenada()
{
  HacerSitio();
  SumarValor();
  const bool hay = ListView->Filas() > 0;
  Habilitar("LabelMaximosMinimos", hay || m_necesidades);
  Habilitar("LabelCompararInventario", hay || m_comparar.comparando);
  for (const char* vista : {"LabelExtraerMovimientos", "LabelEvolucionInventario"}) Habilitar(vista, hay);
  if (textoan(TiempoAcumuladoSesionesEfectivo()) > 10) AlVerse(this, [] { MostrarSugerencia(St(1079), true); });
}

void TFormPapelesLista::ActualizarLineaSeleccionada()
{
  LeerPasado();
  TVentanaLista::ActualizarLineaSeleccionada();
  SumarValor();
}

void TFormPapelesLista::AnadirLineaConValorApuntado()
{
  LeerPasado();
  TVentanaLista::AnadirLineaConValorApuntado();
  SumarValor();
}

void TFormPapelesLista::Borradas(const QStringList&)
{
  SumarValor();
}

// ---- Totals ----

void TFormPapelesLista::SumarValor()
{
  m_valor = 0;
  const int columna = ListView->Columna("Valor");
  for (int i = 0; i < ListView->Filas(); i++) m_valor += textoan(ListView->Texto(i, columna));
  ListViewChange();
}

void TFormPapelesLista::ListViewChange()
{
  TVentanaLista::ListViewChange();
  const int elegidas = ListView->NumeroSeleccionadas();
  for (const char* accion : {"ButtonEntrada", "ButtonProduccion", "ButtonRegularizar"})
    Habilitar(accion, elegidas == 1);
  for (const char* accion : {"ButtonPedido", "ButtonModificarCoste"}) Habilitar(accion, elegidas >= 1);
  PonerTexto("LabelTotales", TextoTotales(elegidas > 1));
}

QString TFormPapelesLista::TextoTotales(bool seleccion) const
{
  if (seleccion)
    return St(11049) + QString::number(ListView->NumeroSeleccionadas()) + St(11050) +
           realat_total(SumaSubitemItemsSelectedListView(ListView, "Valor"));
  return ListView->Filas() ? St(11021) + realat_total(m_valor) : QString();
}

void TFormPapelesLista::ButtonListarClick()
{
  TListado listado;
  listado.nombre = textos.nombre;
  listado.subtitulo = buscado;
  listado.totales_de = [this](bool solo_seleccionados) { return TextoTotales(solo_seleccionados); };
  listado.opciones = textos.opciones_listado;
  bool ok;
  if (servicios_ventanas.listar) servicios_ventanas.listar(*ListView, listado, ok);
}

// ---- The store ----

void TFormPapelesLista::Refrescar(const QString& codigo)
{
  if (ApuntarPorParte(rar, clave, codigo)) ActualizarLineaSeleccionada();
}

// One supplier is the rule; articles without any go with every other.
void TFormPapelesLista::ButtonPedidoClick()
{
  const QStringList codigos = ItemsSelectedListView(ListView);
  if (codigos.isEmpty() || !TienePermiso(tarea::PE, derecho::CREAR)) return;
  QSet<QString> proveedores;
  for (const int fila : ListView->Seleccionadas()) proveedores << mayusculas(ListView->Texto(fila, "Proveedor"));
  proveedores.remove(QString());
  if (proveedores.size() > 1 && !h_pregunta(St(11055), St(11056), St(11057))) return;
  CrearPedidoDesdeArticulos(codigos);
  RefrescarLista();
}

void TFormPapelesLista::ButtonEntradaClick(bool produccion)
{
  const QString codigo = ListView->IdSeleccionada();
  if (!codigo.isEmpty() && AbrirEntradaStock(area, codigo, produccion)) Refrescar(codigo);
}

void TFormPapelesLista::ButtonRegularizarClick()
{
  const QString codigo = ListView->IdSeleccionada();
  if (!codigo.isEmpty() && AbrirRegularizarStock(area, codigo)) Refrescar(codigo);
}

void TFormPapelesLista::ButtonModificarCosteClick()
{
  if (!TienePermiso(area, derecho::CREAR)) return;
  if (m_costes.Cambiar(ItemsSelectedListView(ListView))) RefrescarLista();
}

void TFormPapelesLista::LabelExtraerMovimientosClick()
{
  if (!m_elegir_movimientos.MostrarModal()) return;
  if (!m_movimientos) m_movimientos = std::make_unique<TFormArticulosMovimientos>();
  m_movimientos->Mostrar(m_elegir_movimientos);
}

void TFormPapelesLista::LabelEvolucionInventarioClick()
{
  if (!m_elegir_evolucion.MostrarModal()) return;
  if (!m_evolucion) m_evolucion = std::make_unique<TFormArticulosEvolucionStock>();
  m_evolucion->Mostrar(m_elegir_evolucion);
}

// ---- Records ----

QStringList TFormPapelesLista::ElementosBusqueda() const
{
  return FormPrincipal->ListaProveedoresArticulos;
}

void TFormPapelesLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  tvalor v;
  if (!ok || !r_leer_valor_apuntado(rar, v)) return;
  if (!r_lvp_por_nombre(v, rar, "Tipo Soporte").isEmpty()) return TVentanaLista::EditarSeleccionado();
  EditarOtroArticuloApuntado();
  if (ApuntarPorParte(rar, clave, r_lvp_por_nombre(v, rar, clave))) ActualizarLineaSeleccionada();
}

// Rows of other articles need the right for those too.
bool TFormPapelesLista::ConfirmarBorrado(int numero)
{
  for (const int fila : ListView->Seleccionadas())
    if (ListView->Texto(fila, "Tipo Soporte").isEmpty()) {
      if (!TienePermiso(tarea::AR, derecho::BORRAR)) return false;
      break;
    }
  return TVentanaLista::ConfirmarBorrado(numero);
}

QString TFormPapelesLista::PerdidoAlBorrar()
{
  return AvisoBorrarArticulos(ListView->IdsSeleccionadas());
}
