#include "quotes/details/UnitPresupuestoArticulos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "purchasing/purchasing.h"
#include "quotes/details/satelites.h"

using namespace ui;

namespace
{
constexpr int SEGUN_FICHA = 697, PLANCHAS = 180, TINTA = 708;
constexpr int letras_articulo = 14, letras_cantidad = 9, letras_unidad = 3, letras_coste = 9, letras_importe = 9;

const QStringList cantidades{"0",     "0.25",  "0.5",   "0.75",   "1",      "2",      "3",       "4",      "5",
                             "10",    "20",    "50",    "100",    "200",    "500",    "1000",    "2000",   "5000",
                             "10000", "20000", "50000", "100000", "200000", "500000", "1000000", "2000000"};
const QStringList costes{"0.01", "0.02", "0.05", "0.1", "0.2",  "0.5",  "1",    "2",     "5",     "10",   "20",
                         "50",   "100",  "200",  "500", "1000", "2000", "5000", "10000", "20000", "50000"};

// A cost per pound or foot has no end of decimals. They are kept with the line, not shown.
QString coste_mostrado(const QString& coste, const QString& unidad)
{
  const QString convertido = CosteAInterfaz(coste, unidad);
  return convertido == coste ? coste : realat_significativos(4, 7, textoan(convertido));
}

TLineaMaterial::TClase clase_de(const QString& codigo)
{
  if (misma_clave(codigo, St(PLANCHAS))) return TLineaMaterial::PLANCHAS;
  if (misma_clave(codigo, "Fotolitos")) return TLineaMaterial::FOTOLITOS;
  const bool tinta =
      misma_clave(codigo, St(TINTA)) ||
      r_valor_parte_por_valor_parte_igual(rar, "Código", codigo, "Atributos").contains(u'N', Qt::CaseInsensitive);
  return tinta ? TLineaMaterial::TINTA : TLineaMaterial::OTRO;
}
}

TFormPresupuestoArticulos::TFormPresupuestoArticulos(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_)
    : TVentanaLineas(trabajo_, vista_, "FormPresupuestoArticulos", "Working Materials", "ComboArticulo")
{
  codigos.setStringList(QStringList{St(11119), St(PLANCHAS)} + FormPrincipal->ListaCodigosArticulos);
  const bool con_costes = vista.costes;
  size_t lineas = 0;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k) lineas += LineasComponente(k).size();
  ComponerLineas(
      Fila{Cabecera("LabelArticulo", "Article", letras_articulo),
           Estirar(Cabecera("LabelDescripcion", "Description", 0)), CabeceraComponente(),
           Cabecera("LabelCantidad", "Quantity", letras_cantidad), Cabecera("LabelUnidad", "Unit", letras_unidad),
           Cabecera("Label8", con_costes ? "Unit cost" : "-", letras_coste),
           CabeceraImporte("Label6", con_costes, letras_importe)},
      [this](int i) { return ComponerFila(i); }, int(lineas) + 6,
      {Boton("ButtonRecalcular", "Recalculate  (F5)", "recalcular", [this] { Recalcular(); }), Relleno(),
       BotonPrincipal("Button4", "Close", [this] { accept(); })});
  m_filas.resize(size_t(filas) + 1);
  for (int i = 1; i <= filas; ++i) TomaNumero(Num("ComboCosteUnitario", i));
  Tecla(Qt::Key_F5, [this] { Recalcular(); });
}

Pieza TFormPresupuestoArticulos::ComponerFila(int i)
{
  TComboCodigos* articulo = ComboCodigo(i, letras_articulo);
  PonerMenu(articulo, "View article details", [](const QString& codigo) {
    apuntar_sin_reintento = true;
    if (ApuntarPorParte(rar, "Código", codigo)) EditarArticuloApuntado();
  });
  QLineEdit* descripcion = EditFijo(Num("EditArticulo", i));
  descripcion->setFrame(false);
  return Fila{
      articulo,
      Estirar(Descripcion(descripcion)),
      ComboComponente(i),
      Celda(Combo(Num("ComboCantidad", i), Decimales(cantidades)), letras_cantidad),
      Cabecera(Num("EditUnidad", i), "", letras_unidad),
      Celda(Combo(Num("ComboCosteUnitario", i), QStringList{St(SEGUN_FICHA)} + Decimales(costes)), letras_coste),
      Cifra(Num("EditImporte", i), letras_importe)};
}

void TFormPresupuestoArticulos::MostrarCajas(int i)
{
  const bool usada = !Codigo(i)->Codigo().isEmpty(), con_costes = vista.costes;
  const TFila& fila = m_filas[size_t(i)];
  TomaNumero(Num("ComboCantidad", i), TipoDeCantidad(fila.linea.unidad));
  Mostrar(Num("EditArticulo", i), usada);
  if (trabajo.EsConjunto()) Mostrar(Num("ComboComponente", i), usada);
  Habilitar(Num("ComboComponente", i), !fila.fija);
  // How much paper is needed follows from the job.
  Mostrar(Num("ComboCantidad", i), usada);
  Habilitar(Num("ComboCantidad", i), usada && fila.linea.clase != TLineaMaterial::PAPEL);
  Mostrar(Num("EditUnidad", i), usada);
  Sirve("ComboCosteUnitario", i, usada && con_costes);
  Sirve("EditImporte", i, usada && con_costes);
}

void TFormPresupuestoArticulos::CambiadoCodigo(int i)
{
  TFila& fila = m_filas[size_t(i)];
  if (fila.fija) return Codigo(i)->PonerCodigo(fila.linea.articulo);  // another paper is chosen in the sheet
  GestionarCambioArticulo(i);
}

void TFormPresupuestoArticulos::GestionarCambioArticulo(int i)
{
  const QString codigo = Codigo(i)->Codigo();
  TFila& fila = m_filas[size_t(i)];
  fila = {};
  QString descripcion;
  if (codigo.isEmpty())
    PonerComponente(i, 0);
  else {
    fila.linea.articulo = codigo;
    fila.linea.clase = clase_de(codigo);
    if (trabajo.EsConjunto() && ElCombo(Num("ComboComponente", i))->currentIndex() < 0) PonerComponente(i, 1);
    if (fila.linea.clase == TLineaMaterial::PLANCHAS) {
      fila.linea.unidad = "UNID";
      descripcion = St(trabajo.EsConjunto() ? 698 : 699);
    } else if (fila.linea.clase == TLineaMaterial::FOTOLITOS &&
               !codigos.stringList().contains(codigo, Qt::CaseInsensitive)) {
      fila.linea.unidad = "UNID";  // films need no card
      descripcion = St(179);
    } else {
      TPrecioArticulo precio;
      a_precio_articulo(codigo, precio);
      fila.linea.unidad = precio.unidad;
      descripcion = precio.descripcion;
      if (!precio.sin_coste) fila.linea.coste = realat_limpio(precio.coste);
      fila.coste = coste_mostrado(fila.linea.coste, precio.unidad);
    }
  }
  PonerTexto(Num("EditArticulo", i), descripcion);
  PonerTexto(Num("EditUnidad", i),
             codigo.isEmpty() ? QString() : a_texto_unidad_medida_a_texto_interfaz(fila.linea.unidad));
  PonerTexto(Num("ComboCosteUnitario", i), fila.coste);
  PonerTexto(Num("ComboCantidad", i), {});
  PonerTexto(Num("EditImporte", i), {});
  MostrarCajas(i);
}

void TFormPresupuestoArticulos::PonerLinea(int i, const TLineaMaterial& linea)
{
  Codigo(i)->PonerCodigo(linea.articulo);
  PonerComponente(i, linea.componente);
  GestionarCambioArticulo(i);
  const bool fija = linea.clase == TLineaMaterial::PAPEL || linea.clase == TLineaMaterial::PLANCHAS;
  m_filas[size_t(i)] = {linea, UnidadesAInterfaz(linea.cantidad, linea.unidad),
                        coste_mostrado(linea.coste, linea.unidad), fija};
  PonerTexto(Num("ComboCantidad", i), m_filas[size_t(i)].cantidad);
  PonerTexto(Num("ComboCosteUnitario", i), m_filas[size_t(i)].coste);
  PonerTexto(Num("EditImporte", i), texto_quizas_cero(linea.importe));
  MostrarCajas(i);
}

TLineaMaterial TFormPresupuestoArticulos::LeerFila(int i) const
{
  const TFila& fila = m_filas[size_t(i)];
  TLineaMaterial linea = fila.linea;
  linea.componente = Componente(i);
  if (const QString cantidad = Texto(Num("ComboCantidad", i)); cantidad != fila.cantidad)
    linea.cantidad = CantidadADisco(texto_quizas_vacio(cantidad), linea.unidad);
  if (const QString coste = Texto(Num("ComboCosteUnitario", i)); coste != fila.coste)
    linea.coste = coste.trimmed() == u'-' ? QString() : CosteADisco(texto_quizas_vacio(coste), linea.unidad);
  return linea;
}

std::vector<TLineaMaterial> TFormPresupuestoArticulos::LineasComponente(int componente) const
{
  const tdatos_impresion& datos = trabajo.Componente(componente).datos;
  const bool con_planchas =
      !datos.gran_formato && !datos.reprografia && !datos.digital_pf && trabajo.Tipo(componente) != u'C';
  return LeerLineasMaterial(trabajo.Componente(componente).principal, trabajo.Principal(), componente, con_planchas);
}

void TFormPresupuestoArticulos::LeerArticulos()
{
  m_ocultas.clear();
  int i = 0;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k)
    for (const TLineaMaterial& linea : LineasComponente(k))
      if (i < filas)
        PonerLinea(++i, linea);
      else
        m_ocultas.push_back(linea);
  while (++i <= filas) {
    Codigo(i)->PonerCodigo({});
    GestionarCambioArticulo(i);
  }
  MostrarFilas();
  m_leido = Textos();
}

void TFormPresupuestoArticulos::EscribirArticulos()
{
  const QStringList textos = Textos();
  if (textos == m_leido) return;  // looking changes nothing
  m_leido = textos;
  std::array<std::vector<TLineaMaterial>, 9> lineas;
  std::array<int, 9> otros{};
  for (const TLineaMaterial& oculta : m_ocultas)
    otros[size_t(oculta.componente)] += oculta.clase == TLineaMaterial::OTRO;
  bool sobran = false;
  for (int i = 1; i <= filas; ++i) {
    if (Codigo(i)->Codigo().isEmpty()) continue;
    TLineaMaterial linea = LeerFila(i);
    const auto k = size_t(linea.componente);
    // The press prints with one ink article; a second one is used besides.
    if (linea.clase == TLineaMaterial::TINTA &&
        std::any_of(lineas[k].begin(), lineas[k].end(), [&](const TLineaMaterial& otra) {
          return otra.clase == TLineaMaterial::TINTA && !misma_clave(otra.articulo, linea.articulo);
        }))
      linea.clase = TLineaMaterial::OTRO;
    if (linea.clase != TLineaMaterial::OTRO || otros[k]++ < maximo_otros_articulos)
      lineas[k].push_back(linea);
    else
      sobran = true;
  }
  for (const TLineaMaterial& oculta : m_ocultas) lineas[size_t(oculta.componente)].push_back(oculta);
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k)
    EscribirLineasMaterial(trabajo.Componente(k).principal, trabajo.Principal(), lineas[size_t(k)]);
  if (sobran) h_mensaje_key("A component can hold 7 other articles. The last ones chosen were left out.");
}

void TFormPresupuestoArticulos::Recalcular()
{
  if (!SeLeenLineas()) return;
  CursorEsperar();
  EscribirArticulos();
  trabajo.PedirPrecio();
  trabajo.Calcular();
  LeerArticulos();
  CursorNormal();
}

void EditarMateriales(TTrabajoAbierto& trabajo, const TVistaTrabajo& vista)
{
  CursorEsperar();
  TFormPresupuestoArticulos ventana(trabajo, vista);
  CursorNormal();
  ventana.MostrarModal();
}
