#include "purchasing/ficha_articulo.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "partners/partners.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "purchasing/stock.h"
#include "ui/series.h"

using namespace ui;

namespace
{
const QString COSTES =
    QStringLiteral("0.005 0.01 0.02 0.05 0.1 0.2 0.5 1 2 5 10 20 50 100 200 500 1000 2000 5000 10000 20000 50000");

constexpr const char* COMBOS_COSTE[] = {"ComboBoxCosteMedio", "ComboBoxUltimoCoste"};

QStringList unidades()
{
  QStringList codigos{"KG", "HOJA", "UNID"};
  if (medidas_usa) codigos.prepend("LIBRA");
  if (medidas_pulgadas) codigos << "PIE";
  codigos << "M/L";
  QStringList palabras;
  for (const QString& codigo : codigos) palabras << a_texto_unidad_medida_a_texto_interfaz(codigo);
  return palabras;
}

// Feet are stored as metres, like the stock.
QString lote_a_disco(const QString& escrito, const QString& unidad)
{
  const QString cuantas = CifraDelLote(escrito), de_que = escrito.simplified().mid(cuantas.size()).trimmed();
  const TNumeroEscrito leido = leer_numero_escrito(cuantas, tnumero::CUENTA);
  const QString lote = leido.valido ? leido.texto : cuantas, pie = QStringLiteral("PIE");
  const bool otra_cosa = de_que.startsWith(QLatin1String("sheets")) || de_que.startsWith(QLatin1String("meters"));
  const bool pies = de_que.startsWith(QLatin1String("feet")) || (misma_clave(unidad, pie) && !otra_cosa);
  return pies ? CantidadADisco(lote, pie) : lote;
}

// "1,000" metres where a comma is the decimal sign: one, or a thousand?
QString motivo_lote(const QString& escrito)
{
  const QString cuantas = CifraDelLote(escrito);
  const bool numero = leer_numero_escrito(cuantas).valido || !DosLecturas(cuantas).isEmpty();
  return numero && !leer_numero_escrito(cuantas, tnumero::CUENTA).valido
             ? cuantas + ": Please enter a number without a thousands separator in this field."
             : QString();
}

const TConversion unidad{a_texto_unidad_medida_a_texto_interfaz, a_texto_interfaz_a_texto_unidad_medida};

// "1201 (50), 1202 (20), others (300)": the first ones by name. total: of all, which may be more than the list has room
// for.
QString texto_items(const TItemsArticulo& items, double total, const QString& contado_en, qsizetype con_nombre)
{
  QStringList textos;
  const auto anadir = [&](const QString& documento, double cantidad) {
    textos << documento + " (" + UnidadesAInterfaz(realat_limpio(cantidad), contado_en) + u')';
    total -= cantidad;
  };
  for (const auto& [documento, cantidad] : items.first(std::min(con_nombre, items.size()))) anadir(documento, cantidad);
  if (textoan(realat(0, 4, total)) > 0) anadir("others", total);
  return textos.join(", ");
}
}

QString CifraDelLote(const QString& escrito)
{
  static const QRegularExpression palabras(QStringLiteral("\\s+(?=\\D)"));
  return escrito.simplified().section(palabras, 0, 0);
}

TFichaArticulo::TFichaArticulo(const QString& nombre, const QString& rotulo, int area_, const QString& entidad_)
    : TFicha(nombre, rotulo, rar, area_, entidad_)
{
}

Pieza TFichaArticulo::GrupoProveedor()
{
  return Grupo(
      "GroupBoxProveedor", "Supplier",
      Fila{Estirar(Combo("ComboBoxNombreProveedor")), Etiqueta("", "ID:"), Combo("ComboBoxCodigoProveedor", {}, 8),
           Enlace("LinkLabelFichaProveedor", "View tab", "proveedor", [this] { VerProveedor(); }), Hueco(3),
           Etiqueta("", "Last purchase:"), FechaOpcional("DateTimePickerFechaUltimaCompra")});
}

Pieza TFichaArticulo::CamposCoste(std::initializer_list<Renglon> mas)
{
  Formulario formulario{
      {"Unit used:", ComboLista("ComboBoxUnidad", unidades(), 10)},
      {"Average cost:", Combo("ComboBoxCosteMedio", Serie(COSTES), 10)},
      {"Last cost:", Combo("ComboBoxUltimoCoste", Serie("0 " + COSTES), 10)},
  };
  for (const Renglon& renglon : mas) formulario.Anadir(renglon);
  return Fila{
      formulario, Hueco(4),
      Estirar(Columna{Parrafo("LabelExplicacionCostes",
                              "The average cost shows the average cost of all units of this item in stock. The last "
                              "cost corresponds with the unit cost in the last purchase.\n\nNo direct change of costs "
                              "is recommended: they are updated automatically whenever an input of the article is "
                              "done.")})};
}

Pieza TFichaArticulo::PaginaExistencias()
{
  return Columna{
      Fila{Formulario{{"Current stock:", EditFijo("ComboBoxStock", 12), Etiqueta("LabelUnidadStock")},
                      {"Stock reserved:", EditFijo("ComboBoxStockReservado", 12)},
                      {"Stock ordered:", EditFijo("ComboBoxStockPedido", 12)},
                      {"Balance:", EditFijo("ComboBoxStockDisponible", 12)}},
           Hueco(4),
           Estirar(Columna{Parrafo("LabelReservas", {}), Parrafo("LabelPedidos", {}),
                           Parrafo("LabelExplicacionStock",
                                   "The reserved stock is the amount provided for the current work orders. The stock "
                                   "ordered is the amount ordered due to receive.")})},
      Check("CheckBoxNoInventariable", "Article not inventoried (no stock movements are generated)"),
  };
}

Pieza TFichaArticulo::PaginaDetalles()
{
  return Formulario{
      {"Family:", Combo("ComboBoxFamilia")},
      {"Lot size:", Combo("ComboBoxLote"), Etiqueta("LabelUnidadLote")},
      {"Store:", Combo("ComboBoxAlmacen")},
      {"Store location:", Combo("ComboBoxUbicacion")},
      {"Item reference for supplier:", Edit("ComboBoxReferenciaProveedor")},
      {"Observations:", Edit("EditObservaciones")},
  };
}

void TFichaArticulo::PonerCamposComunes()
{
  const TConversion lote{[this](const QString& t) { return LoteAInterfaz(t, UnidadLeida()); },
                         [this](const QString& t) { return lote_a_disco(t, Unidad()); }};
  campos.Poner({
      Campo("ComboBoxCodigoProveedor", "Cód. Proveedor").Elementos([] {
        return FormPrincipal->ListaCodigosProveedores;
      }),
      Campo("ComboBoxNombreProveedor", "Proveedor").Elementos([] { return FormPrincipal->ListaNombresProveedores; }),
      Campo("DateTimePickerFechaUltimaCompra", "Ultima Compra", como::fecha).EscritoSi([this] {
        return campos.Modificado("DateTimePickerFechaUltimaCompra");
      }),
      {"ComboBoxUnidad", "Unidad Medida", unidad},
      CampoCoste("ComboBoxCosteMedio", "Coste Medio"),
      CampoCoste("ComboBoxUltimoCoste", "Ultimo Coste"),
      CampoCantidad("ComboBoxStock", "Stock", como::numero).SoloLeer(),
      CampoCantidad("ComboBoxStockReservado", "Stock Reservado", como::numero).SoloLeer(),
      CampoCantidad("ComboBoxStockPedido", "Stock Pedido", como::numero).SoloLeer(),
      {"CheckBoxNoInventariable", "Atributos:V", como::si_no},
      Campo("ComboBoxFamilia", "Familia").Elementos([] { return FormPrincipal->ListaFamilias; }),
      Campo("ComboBoxLote", "Lote", lote)
          .Comprobar(
              [this](const QString& t) { return campos.Modificado("ComboBoxLote") ? motivo_lote(t) : QString(); })
          .EscritoSi([this] { return OtraCantidad("ComboBoxLote"); }),
      Campo("ComboBoxAlmacen", "Almacen").Elementos([] { return FormPrincipal->ListaAlmacenes; }),
      Campo("ComboBoxUbicacion", "Ubicación").Elementos([] { return FormPrincipal->ListaUbicaciones; }),
      {"ComboBoxReferenciaProveedor", "Ref. Proveedor"},
      {"EditObservaciones", "Observaciones"},
  });
  Control<QLineEdit>("EditObservaciones")->setMaxLength(maximo_longitud_parte);
  Control<QLineEdit>("ComboBoxStockDisponible")->setAlignment(Qt::AlignRight);

  HabilitarSi("LinkLabelFichaProveedor", [this] { return !Texto("ComboBoxCodigoProveedor").isEmpty(); });
  AlElegir("ComboBoxCodigoProveedor", [this] {
    const QString codigo = Texto("ComboBoxCodigoProveedor");
    apuntar_sin_reintento = true;
    if (!codigo.isEmpty())
      PonerTexto("ComboBoxNombreProveedor", r_valor_parte_por_valor_parte_igual(rpr, "Código", codigo, "Nombre"));
  });
  AlElegir("ComboBoxNombreProveedor", [this] { BuscarCodigoProveedor(); });
  AlCambiar("ComboBoxUnidad", [this] { RotularUnidad(); });
  for (const char* control : COMBOS_COSTE) AlCambiar(control, [this] { CosteCambiado(); });
}

// ---- Supplier ----

void TFichaArticulo::BuscarCodigoProveedor()
{
  const QString nombre = Texto("ComboBoxNombreProveedor");
  if (!nombre.isEmpty()) PonerTexto("ComboBoxCodigoProveedor", CodigoPorNombre(rpr, nombre));
}

void TFichaArticulo::VerProveedor()
{
  if (EditarProveedor(Texto("ComboBoxCodigoProveedor"))) campos.RellenarElementos();
}

// ---- The record ----

QString TFichaArticulo::UnidadLeida() const
{
  return r_lvp_por_nombre(valor, rar, "Unidad Medida");
}

// What the user left alone keeps what others have made of it meanwhile.
Campo TFichaArticulo::CampoCoste(const QString& control, const QString& parte)
{
  const TConversion coste{[this](const QString& t) { return CosteAInterfaz(t, UnidadLeida()); },
                          [this](const QString& t) { return CosteADisco(t, Unidad()); }, true};
  return Campo(control, parte, coste).EscritoSi([=, this] { return CosteModificado(control); });
}

Campo TFichaArticulo::CampoCantidad(const QString& control, const QString& parte, const TConversion& conversion)
{
  TConversion c = conversion;
  c.a_pantalla = [=, this](const QString& t) {
    const QString cantidad = UnidadesAInterfaz(t, UnidadLeida());
    return conversion.a_pantalla ? conversion.a_pantalla(cantidad) : cantidad;
  };
  c.a_disco = [=, this](const QString& t) {
    return CantidadADisco(conversion.a_disco ? conversion.a_disco(t) : t, Unidad());
  };
  return Campo(control, parte, c).EscritoSi([=, this] { return OtraCantidad(control); });
}

// The same figure in another unit is another quantity.
bool TFichaArticulo::OtraCantidad(const QString& control) const
{
  return campos.Modificado(control) || Unidad() != m_unidad_leida;
}

QString TFichaArticulo::Unidad() const
{
  return a_texto_interfaz_a_texto_unidad_medida(Texto("ComboBoxUnidad"));
}

// The card shows what is reserved and ordered now.
void TFichaArticulo::Preparar()
{
  tvalor v;
  if (EsNuevo || !r_leer_valor_apuntado(rar, v)) return;
  const TBloqueo pedidos(rpe), articulos(rar);
  if (ApuntarPorParte(rar, clave, r_lvp_por_nombre(v, rar, clave))) ActualizarReservasPedidosArticuloApuntado();
}

// Beside every quantity that may be typed or compared
void TFichaArticulo::RotularUnidad()
{
  const QString unidades = plural(Texto("ComboBoxUnidad"));
  for (const char* rotulo : {"LabelUnidadMaximo", "LabelUnidadMinimo"})
    if (Existe(rotulo)) PonerTexto(rotulo, unidades);
  // What is there stands in the unit that the article has had so far.
  PonerTexto("LabelUnidadStock", EsNuevo ? unidades : plural(a_texto_unidad_medida_a_texto_interfaz(UnidadLeida())));
  PonerTexto("LabelUnidadLote", CuentanIgual(Unidad(), "M/L") ? unidades : QString());
}

void TFichaArticulo::ValorLeido()
{
  RotularUnidad();
  for (const char* control : COMBOS_COSTE) m_costes_leidos[control] = Texto(control);
  m_unidad_leida = Unidad();
  MostrarExistencias();
}

void TFichaArticulo::MostrarExistencias()
{
  const auto numero = [&](const char* parte) { return textoan(r_lvp_por_nombre(valor, rar, parte)); };
  const double stock = numero("Stock");
  PonerTexto("ComboBoxStockDisponible",
             stock == 0
                 ? QString()
                 : UnidadesAInterfaz(
                       realat_limpio(suma_cantidades(stock - numero("Stock Reservado") + numero("Stock Pedido"))),
                       UnidadLeida()));
  MostrarItems("LabelReservas", items_articulo::RESERVAS, numero("Stock Reservado"), 10323, 10324);
  MostrarItems("LabelPedidos", items_articulo::PEDIDOS, numero("Stock Pedido"), 10325, 10326);
  Mostrar("LabelExplicacionStock", Texto("LabelReservas").isEmpty() && Texto("LabelPedidos").isEmpty());
}

void TFichaArticulo::MostrarItems(const char* rotulo, const QString& lista, double total, int varios, int uno)
{
  constexpr qsizetype caben = 10;
  const TItemsArticulo items = LeerItemsArticulo(valor, lista);
  const auto texto = [&](qsizetype con_nombre) {
    return items.isEmpty() ? QString()
                           : St(items.size() > 1 ? varios : uno) + texto_items(items, total, UnidadLeida(), con_nombre);
  };
  PonerTexto(rotulo, texto(caben));
  Control(rotulo)->setToolTip(items.size() > caben ? texto(items.size()) : QString());
  Mostrar(rotulo, !items.isEmpty());
}

// The same figure for another unit is another cost.
bool TFichaArticulo::CosteModificado(const QString& control) const
{
  const QString coste = Texto(control);
  return textoan(coste) != textoan(m_costes_leidos.value(control)) ||
         textoan(CosteADisco(coste, Unidad())) != textoan(CosteADisco(coste, m_unidad_leida));
}

QString TFichaArticulo::MotivoUnidad() const
{
  const TRegistro guardado(rar, clave, EsNuevo ? QString() : CodigoApuntado);
  return guardado ? MotivoOtraUnidad(guardado.valor, Unidad()) : QString();
}

bool TFichaArticulo::Comprobar()
{
  const QString motivo_unidad = MotivoUnidad();
  return motivo_unidad.isEmpty() || Rechazar("ComboBoxUnidad", motivo_unidad);
}

// Goods may have come in since the check.
void TFichaArticulo::EscribirApuntado(bool& ok)
{
  ok = false;
  motivo = MotivoUnidad();
  if (motivo.isEmpty()) TFicha::EscribirApuntado(ok);
}

void TFichaArticulo::AntesDeEscribir()
{
  m_costes_modificados =
      std::any_of(std::begin(COMBOS_COSTE), std::end(COMBOS_COSTE), [this](auto c) { return CosteModificado(c); });
  const QString nombre = r_lvp_por_nombre(valor, rar, "Proveedor");
  if (!nombre.isEmpty() && r_lvp_por_nombre(valor, rar, "Cód. Proveedor").isEmpty())
    r_evp_por_nombre(valor, rar, "Cód. Proveedor", CodigoPorNombre(rpr, nombre));
}

void TFichaArticulo::Escrito()
{
  FormPrincipal->AnadirALista(FormPrincipal->ListaFamilias, r_lvp_por_nombre(valor, rar, "Familia"));
  FormPrincipal->AnadirALista(FormPrincipal->ListaAlmacenes, r_lvp_por_nombre(valor, rar, "Almacen"));
  FormPrincipal->AnadirALista(FormPrincipal->ListaUbicaciones, r_lvp_por_nombre(valor, rar, "Ubicación"));
  if (EsNuevo) {
    FormPrincipal->AnadirALista(FormPrincipal->ListaCodigosArticulos, CodigoApuntado);
    ContarPedidosArticulo(CodigoApuntado);
    ReservarArticulo(CodigoApuntado);
  }
  if (!m_costes_modificados) return;
  bool ok;
  p_hacer_movimiento_articulo(rar, rarm, 0, 0, CodigoApuntado, tiempo_sistema_dd_mm_aaaa_hh_mm(), "M", 0, {}, {}, {},
                              {}, "Cost changed on its card", ok);
  if (!ok) AvisarMovimientoFallido(CodigoApuntado);
}
