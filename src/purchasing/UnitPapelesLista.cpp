#include "purchasing/UnitPapelesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "ui/interfaz.h"

using namespace ui;

namespace
{
const QList<TColumna> NECESIDADES{{"Stock Maximo", "Maximum", 60, TColumna::NUMERO},
                                  {"Alto", "High", 40},
                                  {"Stock Minimo", "Minimum", 60, TColumna::NUMERO},
                                  {"Bajo", "Low", 40},
                                  {"Necesidad", "Need", 65, TColumna::NUMERO}};
const QList<TColumna> ADICIONALES{{"Ultimo Coste", "Last cost", 65, TColumna::NUMERO},
                                  {"Valor UC", "LC Value", 65, TColumna::NUMERO},
                                  {"Precio Venta", "Sale price", 65, TColumna::NUMERO},
                                  {"Valor PV", "SP Value", 65, TColumna::NUMERO},
                                  {"Almacen", "Store", 70},
                                  {"Ubicación", "Location", 80},
                                  {"Ultima Compra", "Last purchase", 80, TColumna::FECHA}};
const QList<TColumna> PROVEEDOR{
    {"Categoria", "Category", 70}, {"Provincia", "Province", 80}, {"Población", "Town", 100}};

QList<TColumna> columnas_base()
{
  return {{"Código", "Article ID", 90},
          {"Familia", "Family", 55},
          {"Proveedor", "Supplier", 90},
          {"Tipo Soporte", "Type of paper or media", 110},
          {"Gramaje", medidas_usa ? St(10998) : "Grammage", 55, TColumna::ENTERO},
          {"Dim. Soporte", "Dimensions", 65},
          {"Unidad Medida", "Unit", 40},
          {"Coste Medio", "Average cost", 65, TColumna::NUMERO},
          {"Stock", "Stock", 60, TColumna::NUMERO},
          {"Valor", "Value", 65, TColumna::NUMERO},
          {"Stock Reservado", "Reserved", 60, TColumna::NUMERO},
          {"Stock Pedido", "Ordered", 55, TColumna::NUMERO},
          {"Balance", "Balance", 60, TColumna::NUMERO}};
}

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
  return cantidad == 0 ? QString() : realat_total(cantidad * precio);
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
  textos.borrar_varios[0] = St(10518);
  textos.borrar_varios[1] = St(11025);
  textos.borrar_seguro[0] = St(10520);
  textos.borrar_seguro[1] = St(11026);
  textos.borrando = St(11030);
  textos.opciones_listado = opcion_listado::TOTAL;
  const auto cambiar = [this] { CambiarGrupos(); };
  PonerAnalisis(
      {.nombre = St(458),
       .agrupar = {"Familia", "Proveedor", "Tipo Soporte", "Gramaje", "Dim. Soporte", "Unidad Medida", "Almacen",
                   "Categoria", "Provincia", "Población"},
       .sumar = {"Valor", "Stock", "Stock Reservado", "Stock Pedido", "Balance", "Necesidad", "Valor UC", "Valor PV"},
       .promediar = {"Coste Medio", "Stock", "Valor", "Ultimo Coste", "Valor UC", "Precio Venta", "Valor PV"},
       .informes = {TInforme::Suma("Valor", "Familia"), TInforme::Suma("Valor", "Proveedor"),
                    TInforme::Suma("Valor", "Gramaje"), TInforme::Numero("Familia")},
       .adicionales = {"Almacen", "Categoria"},
       .elegir_antes = {"Coste Medio", "Stock", "Stock Reservado", "Stock Pedido", "Balance", "Necesidad"}});
  ComponerLista(
      TODO, {},
      {Enlace("LabelMaximosMinimos", St(11052), "almacen", [this] { LabelMaximosMinimosClick(); }),
       EnlaceManual("LabelAyuda", "Tutorial", "ManualPedidosAlmacen.htm")},
      {Fila{Etiqueta("LabelTotales"), Relleno(), Check("CheckBoxIncluirOtrosArticulos", "Also show 'Other items'"),
            Hueco(3), Check("CheckBoxColumnasAdicionales", "Last cost, sale price and store"), Hueco(3),
            Check("CheckBoxColumnasProveedor", "Details of the supplier")}});
  for (const char* grupo :
       {"CheckBoxIncluirOtrosArticulos", "CheckBoxColumnasAdicionales", "CheckBoxColumnasProveedor"})
    AlCambiar(grupo, cambiar);
  Control("ComboBoxBuscar")->setToolTip(St(11037));
  PonerColumnas();
}

// ---- Columns ----

void TFormPapelesLista::PonerColumnas()
{
  QList<TColumna> columnas = columnas_base();
  if (m_necesidades) columnas += NECESIDADES;
  if (Marcado("CheckBoxColumnasAdicionales")) columnas += ADICIONALES;
  if (Marcado("CheckBoxIncluirOtrosArticulos")) columnas << TColumna("Descripción", "Description", 160);
  if (Marcado("CheckBoxColumnasProveedor")) columnas += PROVEEDOR;
  const QString orden = ListView->ColumnaOrden();
  const int sentido = ListView->SentidoOrden();
  ListView->PonerColumnas(columnas);
  for (const QStringList& partes : DESEMPATES)
    ListView->PonerComparacion(partes.first(), [this, partes](int a, int b) {
      for (const QString& parte : partes) {
        const int c = parte == QLatin1String("Dim. Soporte") ? ListView->Estado(a) - ListView->Estado(b)
                                                             : ListView->Comparar(parte, a, b);
        if (c != 0) return c;
      }
      return 0;
    });
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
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
}

// ---- Rows ----

bool TFormPapelesLista::Linea(const tvalor& v, QStringList& celdas, int& estado) const
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(v, rar, nombre); };
  const auto numero = [&](const char* nombre) { return textoan(parte(nombre)); };
  const auto o_generico = [](const QString& texto) { return leer_texto_quizas_vacio(texto, St(10954)); };
  const QString tipo = parte("Tipo Soporte"), dimensiones = parte("Dim. Soporte");
  if (tipo.isEmpty() && !Marcado("CheckBoxIncluirOtrosArticulos")) return false;
  estado = superficie(dimensiones);
  const double stock = numero("Stock"), balance = stock - numero("Stock Reservado") + numero("Stock Pedido");
  celdas = {parte("Código"),
            parte("Familia"),
            parte("Proveedor"),
            tipo,
            o_generico(parte(medidas_usa ? "Peso" : "Gramaje")),
            o_generico(FormatoAInterfaz(dimensiones)),
            a_texto_unidad_medida_a_texto_interfaz(parte("Unidad Medida")),
            parte("Coste Medio"),
            parte("Stock"),
            importe(stock, numero("Coste Medio")),
            parte("Stock Reservado"),
            parte("Stock Pedido"),
            stock == 0 && balance == 0 ? QString() : realat_limpio(balance)};
  if (m_necesidades) {
    const double maximo = numero("Stock Maximo"), minimo = numero("Stock Minimo");
    celdas << parte("Stock Maximo") << si_no(maximo, maximo < balance) << parte("Stock Minimo")
           << si_no(minimo, minimo > balance) << (balance < minimo ? realat_limpio(minimo - balance) : QString());
  }
  if (Marcado("CheckBoxColumnasAdicionales")) {
    const QString precio = a_precio_articulo_venta_valor(v);
    celdas << parte("Ultimo Coste") << importe(stock, numero("Ultimo Coste")) << precio
           << importe(stock, textoan(precio)) << parte("Almacen") << parte("Ubicación")
           << texto_fecha_a_ddmmaa_interfaz(parte("Ultima Compra"));
  }
  if (Marcado("CheckBoxIncluirOtrosArticulos")) celdas << parte("Descripción");
  if (Marcado("CheckBoxColumnasProveedor")) celdas += DatosProveedor(parte("Cód. Proveedor"));
  return true;
}

const QStringList& TFormPapelesLista::DatosProveedor(const QString& codigo) const
{
  const auto conocido = m_proveedores.constFind(codigo);
  if (conocido != m_proveedores.cend()) return *conocido;
  QStringList datos{"", "", ""};
  tvalor v;
  if (!codigo.isEmpty() && ApuntarPorParte(rpr, "Código", codigo) && r_leer_valor_apuntado(rpr, v))
    datos = {r_lvp_por_nombre(v, rpr, "Categoria"), r_lvp_por_nombre(v, rpr, "Provincia"),
             r_lvp_por_nombre(v, rpr, "Población")};
  return *m_proveedores.insert(codigo, datos);
}

void TFormPapelesLista::RellenarLista(bool& ok)
{
  m_proveedores.clear();
  textos.existentes = St(Marcado("CheckBoxIncluirOtrosArticulos") ? 11019 : 11020);
  TVentanaLista::RellenarLista(ok);
}

void TFormPapelesLista::Rellenada()
{
  SumarValor();
  Habilitar("LabelMaximosMinimos", m_necesidades || ListView->Filas() > 0);
}

void TFormPapelesLista::ActualizarLineaSeleccionada()
{
  TVentanaLista::ActualizarLineaSeleccionada();
  SumarValor();
}

void TFormPapelesLista::AnadirLineaConValorApuntado()
{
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
  if (elegidas > 1)
    PonerTexto("LabelTotales", St(11049) + QString::number(elegidas) + St(11050) +
                                   realat_total(SumaSubitemItemsSelectedListView(ListView, "Valor")));
  else
    PonerTexto("LabelTotales", ListView->Filas() ? St(11021) + realat_total(m_valor) : QString());
}

void TFormPapelesLista::ButtonListarClick()
{
  TListado listado;
  listado.nombre = textos.nombre;
  listado.subtitulo = Busqueda();
  listado.totales = Texto("LabelTotales");
  listado.opciones = textos.opciones_listado;
  bool ok;
  if (servicios_ventanas.listar) servicios_ventanas.listar(*ListView, listado, ok);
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
