#include "purchasing/UnitArticulosMovimientos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "tables/search/buscador.h"
#include "ui/columnas_adicionales.h"

using namespace ui;

namespace
{
constexpr int ultimos = 500;
}

// ---- Which ones ----

TFormArticulosMovimientosConfigurar::TFormArticulosMovimientosConfigurar(TLista& articulos)
    : TVentana("FormArticulosMovimientosConfigurar", St(10402)), alcance(*this, articulos)
{
  Componer(Columna{alcance.Opciones(), Hueco(2), Check("CheckBoxUltimos", "See only the last 500 movements")},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});
  Marcar("CheckBoxUltimos");
  MostrarSi("CheckBoxUltimos", [] { return r_cardinal(rarm) > ultimos; });
  HabilitarSi("CheckBoxUltimos", [this] { return alcance.Todos(); });
}

void TFormArticulosMovimientosConfigurar::FormShow()
{
  alcance.Preparar({10404, 10405, 10406}, true);
  AjustarAlContenido();
  AplicarReglas();
}

bool TFormArticulosMovimientosConfigurar::SoloUltimos() const
{
  return alcance.Todos() && Visible("CheckBoxUltimos") && Marcado("CheckBoxUltimos");
}

// ---- The list ----

TFormArticulosMovimientos::TFormArticulosMovimientos()
    : TVentanaLista("FormArticulosMovimientos", St(10402), rarm, tarea::PA, "Codigo")
{
  maximizada = true;
  const QStringList sumar{"Cantidad", "beneficio", "valor_medio", "valor_ultimo", "valor_venta"},
      promediar{"Stock", "Coste Medio", "Ultimo Coste", "Precio Venta", "p_beneficio"};
  PonerAnalisis(
      {.nombre = St(465),
       .agrupar = {"Codigo", "Tipo", "familia", "proveedor", "Categoria", "Provincia", "Población"},
       .fechas = {"Fecha"},
       .sumar = sumar,
       .promediar = promediar,
       .informes = {TInforme::Numero("Tipo").Como("Number of Movements by Type"), TInforme::EvolucionNumero("Fecha"),
                    TInforme::EvolucionPromedio("Coste Medio", "Fecha"), TInforme::EvolucionPromedio("Stock", "Fecha")},
       .adicionales = {"familia", "Categoria"},
       .elegir_antes = sumar + promediar});
  ComponerLista(
      BUSCAR | LISTAR | EXPORTAR | ANALIZAR, {},
      {Enlace("LabelColumnasAdicionales", St(10400), "columnas", [this] { LabelColumnasAdicionalesClick(); })});
  TVentanaLista::Mostrar("ButtonBorrar", false);
  PonerColumnas();
}

void TFormArticulosMovimientos::Mostrar(const TFormArticulosMovimientosConfigurar& eleccion)
{
  m_todos = eleccion.alcance.Todos();
  m_ultimos = eleccion.SoloUltimos();
  m_codigos = m_todos ? QStringList() : eleccion.alcance.Articulos();
  Cargada = false;
  MostrarModal();
  ListView->Vaciar();  // it may hold the whole history
}

QString TFormArticulosMovimientos::Ambito() const
{
  if (m_ultimos) return "Latest " + QString::number(ultimos);
  return m_todos ? QString() : m_codigos.size() == 1 ? m_codigos.first() : enteroat(m_codigos.size()) + " items";
}

void TFormArticulosMovimientos::FormShow()
{
  TVentanaLista::FormShow();
  ListView->Ordenar("numero", -1);
}

void TFormArticulosMovimientos::PonerColumnas()
{
  using enum TColumna::TTipo;
  QList<TColumna> columnas{{"numero", "#", 45, ENTERO},
                           TColumna("Codigo", St(10334), 90).Entera(),
                           {"Fecha", St(10137), 120, FECHA},
                           TColumna("Tipo", St(10335), 90).Entera(),
                           {"Ultimo Coste", St(10390), 75, NUMERO},
                           {"Coste Medio", St(10391), 75, NUMERO},
                           {"Precio Venta", St(10392), 75, NUMERO},
                           {"Cantidad", St(10088), 75, NUMERO},
                           {"Stock", St(10337), 75, NUMERO},
                           TColumna("Documento", St(10338), 85).Entera(),
                           {"Comentario", St(10339), 190}};
  if (m_columnas_articulo)
    columnas += {{"beneficio", St(10393), 70, NUMERO},   {"p_beneficio", St(10394), 60, NUMERO},
                 {"valor_medio", St(10395), 75, NUMERO}, {"valor_ultimo", St(10396), 75, NUMERO},
                 {"valor_venta", St(10397), 75, NUMERO}, {"familia", St(10340), 70},
                 {"descripcion", St(10341), 150},        {"proveedor", St(10342), 100}};
  if (m_columnas_proveedor) columnas += TDatosProveedor::Columnas();
  const QString orden = ListView->ColumnaOrden();
  const int sentido = ListView->SentidoOrden();
  ListView->PonerColumnas(columnas);
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
  PonerTexto("LabelColumnasAdicionales", St(m_columnas_articulo || m_columnas_proveedor ? 10399 : 10400));
}

void TFormArticulosMovimientos::LabelColumnasAdicionalesClick()
{
  TFormColumnasAdicionales::TGrupo articulo{St(10371), St(10403), m_columnas_articulo},
      proveedor{St(10373), St(10374), m_columnas_proveedor};
  if (!ElegirColumnasAdicionales(articulo, proveedor)) return;
  m_columnas_articulo = articulo.puesto;
  m_columnas_proveedor = proveedor.puesto;
  PonerColumnas();
  bool ok;
  RellenarLista(ok);
}

// ---- Rows ----

struct TFormArticulosMovimientos::TPartesMovimiento {
  static int parte(const char* nombre) { return indice_parte_relacion_por_nombre(rarm, nombre); }
  int codigo = parte("Codigo"), fecha = parte("Fecha"), tipo = parte("Tipo"), cantidad = parte("Cantidad"),
      stock = parte("Stock"), documento = parte("Documento"), comentario = parte("Comentario"),
      ultimo = parte("Ultimo Coste"), medio = parte("Coste Medio"), venta = parte("Precio Venta");
};

// Those of chosen articles follow each other, in the order in which the articles were listed.
void TFormArticulosMovimientos::Recorrer(const std::function<void(const tvalor&)>& tratar) const
{
  if (m_ultimos) return RecorrerUltimos(rarm, ultimos, tratar);
  if (m_todos) return ::Recorrer(rarm, tratar);
  constexpr int por_indice = 50;  // from here on one pass over all is quicker
  if (m_codigos.size() <= por_indice) {
    for (const QString& codigo : m_codigos)
      for (const TRegistro& movimiento : TRegistro::todos(rarm, "Codigo", codigo)) tratar(movimiento.valor);
    return;
  }
  QHash<QString, int> orden;
  for (int i = 0; i < m_codigos.size(); ++i) orden[mayusculas(m_codigos[i])] = i;
  std::vector<std::vector<tvalor>> de_articulo(size_t(m_codigos.size()));
  const int codigo = TPartesMovimiento().codigo;
  ::Recorrer(rarm, [&](const tvalor& v) {
    if (const auto i = orden.constFind(mayusculas(v.texto(codigo))); i != orden.cend())
      de_articulo[size_t(*i)].push_back(v);
  });
  for (const auto& movimientos : de_articulo)
    for (const tvalor& v : movimientos) tratar(v);
}

void TFormArticulosMovimientos::RellenarLista(bool& ok)
{
  ok = false;
  const TEspera cursor;
  generacion = r_generacion(relacion);
  m_articulos.clear();
  m_proveedores = {};
  const QString busqueda = buscado = Busqueda();
  bool entendida = true;
  TBuscador buscador(rarm, "Codigo/Fecha/Cantidad/Stock/Documento/Comentario/Coste Medio/Ultimo Coste", busqueda,
                     entendida);
  if (!entendida) return;
  const TPartesMovimiento partes;
  int numero = 0;
  ListView->Empezar();
  Recorrer([&](const tvalor& v) {
    if (busqueda.isEmpty() || buscador.Acepta(v)) AnadirMovimiento(v, partes, ++numero);
  });
  ListView->Terminar();
  Cargada = true;
  PonerTexto("LabelResultado", St(!busqueda.isEmpty() ? 10348 : m_ultimos ? 10346 : 10347));
  PonerNumero();
  ListViewChange();
  ok = true;
}

const TFormArticulosMovimientos::TArticulo& TFormArticulosMovimientos::Articulo(const QString& codigo)
{
  const auto conocido = m_articulos.constFind(codigo);
  if (conocido != m_articulos.cend()) return *conocido;
  TArticulo datos;
  if (const TRegistro articulo(rar, "Código", codigo); articulo) {
    datos = {articulo.texto("Unidad Medida"), articulo.texto("Familia"), articulo.texto("Descripción"),
             articulo.texto("Proveedor"), articulo.texto("Cód. Proveedor")};
  }
  return *m_articulos.insert(codigo, datos);
}

void TFormArticulosMovimientos::AnadirMovimiento(const tvalor& v, const TPartesMovimiento& p, int n)
{
  const QString codigo = v.texto(p.codigo), tipo = v.texto(p.tipo);
  const TArticulo& articulo = Articulo(codigo);
  const auto coste = [&](int parte) { return CosteAInterfaz(v.texto(parte), articulo.unidad); };
  const auto cuantos = [&](int parte) { return UnidadesAInterfaz(v.texto(parte), articulo.unidad); };
  QStringList celdas{QString::number(n),
                     codigo,
                     FechaAInterfaz(v.texto(p.fecha)),
                     tipo_movimiento_largo(tipo).trimmed(),
                     coste(p.ultimo),
                     coste(p.medio),
                     coste(p.venta),
                     cuantos(p.cantidad),
                     cuantos(p.stock),
                     v.texto(p.documento),
                     v.texto(p.comentario)};
  if (m_columnas_articulo) {
    const double cantidad = textoan(v.texto(p.cantidad)), medio = textoan(v.texto(p.medio)),
                 venta = textoan(v.texto(p.venta));
    const bool sale = misma_clave(tipo, "V") || misma_clave(tipo, "I");
    celdas << (sale ? realat_subtotal((venta - medio) * -cantidad) : QString())
           << (sale && medio != 0 ? realat(0, 2, (venta - medio) * -signo(cantidad) / medio * 100) : QString())
           << realat_subtotal(cantidad * medio) << realat_subtotal(cantidad * textoan(v.texto(p.ultimo)))
           << realat_subtotal(cantidad * venta) << articulo.familia << articulo.descripcion << articulo.proveedor;
  }
  if (m_columnas_proveedor) celdas += m_proveedores.Leer(articulo.codigo_proveedor);
  ListView->Anadir(QString::number(n), celdas);
}

void TFormArticulosMovimientos::PonerNumero()
{
  TVentanaLista::PonerNumero();
  PonerTexto("LabelNumero", componer_singular_plural(St(10398), ListView->Filas()));
}

void TFormArticulosMovimientos::EditarSeleccionado()
{
  const int fila = ListView->Seleccionada();
  if (fila < 0) return;
  const QString codigo = ListView->Texto(fila, "Codigo");
  if (!ApuntarPorParte(rar, "Código", codigo)) return h_mensaje_key(St(10120) + ": " + codigo + u'.');
  EditarArticuloApuntado();
}
