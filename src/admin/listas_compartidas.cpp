// The lists behind the combo boxes of all windows.
#include "admin/permisos.h"
#include "admin/principal.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

// Only this many of the last records of rpr1 are counted, so what stands on top of a list follows
// recent work and not the whole history.
constexpr int presupuestos_recientes = 500;
constexpr int umbral_frecuentes = 5;

// Distinct values as they come along, and how often each came.
class TValores
{
public:
  void anadir(const QString& valor)
  {
    // Empty texts stop here, so no list made from these values holds an empty entry. A new value
    // starts at 0 in the hash and becomes 1.
    if (!valor.isEmpty()) ++m_veces[valor];
  }
  QStringList lista() const
  {
    // A QHash gives its keys in no fixed order; without the sort the list could change its order
    // from one run to the next.
    QStringList valores = m_veces.keys();
    OrdenarListaSinRepetidos(valores);
    return valores;
  }
  QStringList por_numero() const
  {
    QStringList valores = m_veces.keys();
    // Compares the numbers and not the texts: "90" comes before "100", which as text would be the
    // other way round.
    std::ranges::sort(valores, {}, [](const QString& v) { return textoan(v); });
    return valores;
  }
  const QHash<QString, int>& veces() const { return m_veces; }

private:
  QHash<QString, int> m_veces;
};

// Works on its own copy of the list, which DestacarFrecuentes changes in place, so the caller's
// counts and values stay as they were.
QStringList frecuentes_primero(QStringList lista, const QHash<QString, int>& veces)
{
  DestacarFrecuentes(lista, veces, umbral_frecuentes);
  return lista;
}

int parte(trelacion r, const char* nombre)
{
  return indice_parte_relacion_por_nombre(r, QString(nombre));
}

// "70x100" by its area; what is no size goes last.
double superficie(const QString& dimensiones)
{
  // For "70x100" the x is at 2: "70" stands before it and "100" from 3 on, which gives 7000. A
  // capital X separates as well.
  const qsizetype x = dimensiones.indexOf(u'x', 0, Qt::CaseInsensitive);
  const double ancho = textoan(x < 0 ? dimensiones : dimensiones.left(x));
  return x < 0 ? ancho : ancho * textoan(dimensiones.mid(x + 1));
}

QStringList por_superficie(QStringList dimensiones)
{
  // The text is the second key, so equal areas keep a fixed order: 50x70 and 70x50 both give 3500,
  // and "50x70" comes first.
  std::ranges::sort(dimensiones, {}, [](const QString& d) { return std::pair(superficie(d), d); });
  return dimensiones;
}

struct tpresupuestos_recientes {
  TValores clientes, codigos_clientes, acabados, impresiones;
};

// One walk over the recent quotes fills all four counts. The customers serve only to rank lists
// read from rcl; the two formats become lists themselves.
tpresupuestos_recientes leer_presupuestos()
{
  tpresupuestos_recientes p;
  const int cliente = parte(rpr1, "Cliente"), codigo = parte(rpr1, "Codigo Cliente"),
            acabado = parte(rpr1, "Dim. Acabado"), impresion = parte(rpr1, "Dim. Impresión");
  RecorrerUltimos(rpr1, presupuestos_recientes, [&](const tvalor& v) {
    p.clientes.anadir(v.texto(cliente));
    p.codigos_clientes.anadir(v.texto(codigo));
    p.acabados.anadir(v.texto(acabado));
    p.impresiones.anadir(v.texto(impresion));
  });
  return p;
}

// Formats quoted often enough come first, the most used on top, then the standard ones not named
// yet. With counts of 12, 5 and 4 the first two lead and the third is left out, unless it is a
// standard format.
QStringList formatos_acabado(const TValores& usados)
{
  // What the sheet offers before anything was quoted: ISO A and the usual leaflets, or the letter sizes.
  static const QStringList metricos{QStringLiteral("29.7x42"), QStringLiteral("21x29.7"),   QStringLiteral("14.8x21"),
                                    QStringLiteral("10x21"),   QStringLiteral("10.5x14.8"), QStringLiteral("8.5x5.5")};
  static const QStringList pulgadas{QStringLiteral("27.94x43.18"), QStringLiteral("21.59x27.94"),
                                    QStringLiteral("13.97x21.59"), QStringLiteral("8.89x5.08")};
  QStringList formatos;
  for (const QString& f : usados.lista())
    if (usados.veces().value(f) >= umbral_frecuentes) formatos += f;
  // The sort has to be stable: formats used equally often keep the order that lista() gave them.
  std::ranges::stable_sort(formatos, std::ranges::greater{}, [&](const QString& f) { return usados.veces().value(f); });
  for (const QString& f : medidas_pulgadas ? pulgadas : metricos)
    if (!formatos.contains(f)) formatos += f;
  formatos += St(11264);
  return formatos;
}

// Merges the sectors found in the customers with a fixed set, so the box offers something even
// while the table is empty. The parameter is a copy because the fixed ones are added to it.
QStringList sectores(TValores usados)
{
  for (const char* sector :
       {"Advertising", "Banking and insurance", "Construction", "Education", "Food and drink", "Health", "Industry",
        "Public administration", "Publishing", "Retail", "Tourism and catering", "Transport"})
    usados.anadir(QString(sector));
  return usados.lista();
}

// Towns and provinces are only collected here. The caller makes their lists after the suppliers
// have added theirs to the same two objects.
void cargar_clientes(TFormPrincipalBase& p, const tpresupuestos_recientes& recientes, TValores& poblaciones,
                     TValores& provincias)
{
  const int codigo = parte(rcl, "Código"), nombre = parte(rcl, "Nombre"), agente = parte(rcl, "Codigo Agente"),
            sector = parte(rcl, "Sector"), categoria = parte(rcl, "Categoria"), zona = parte(rcl, "Zona Geografica"),
            pais = parte(rcl, "Pais"), poblacion = parte(rcl, "Población"), provincia = parte(rcl, "Provincia");
  TValores nombres, codigos, usados, categorias, zonas, paises;
  Recorrer(rcl, [&](const tvalor& v) {
    usados.anadir(v.texto(sector));
    categorias.anadir(v.texto(categoria));
    zonas.anadir(v.texto(zona));
    paises.anadir(v.texto(pais));
    poblaciones.anadir(v.texto(poblacion));
    provincias.anadir(v.texto(provincia));
    // Everything above is gathered from all customers; names and codes only from those the user
    // may see. Moving this line up would shorten the lists of sectors, zones and towns for a
    // restricted agent.
    if (!VeAgente(v.texto(agente))) return;
    nombres.anadir(v.texto(nombre));
    codigos.anadir(v.texto(codigo));
  });
  p.ListaNombresClientes = frecuentes_primero(nombres.lista(), recientes.clientes.veces());
  p.ListaCodigosClientes = frecuentes_primero(codigos.lista(), recientes.codigos_clientes.veces());
  p.ListaSectores = sectores(std::move(usados));
  p.ListaCategoriasClientes = categorias.lista();
  p.ListaZonas = zonas.lista();
  p.ListaPaises = paises.lista();
}

// Has to run before cargar_articulos, which checks its suppliers against the
// ListaNombresProveedores filled here.
void cargar_proveedores(TFormPrincipalBase& p, TValores& poblaciones, TValores& provincias)
{
  const int codigo = parte(rpr, "Código"), nombre = parte(rpr, "Nombre"), categoria = parte(rpr, "Categoria"),
            poblacion = parte(rpr, "Población"), provincia = parte(rpr, "Provincia");
  TValores nombres, codigos, categorias;
  Recorrer(rpr, [&](const tvalor& v) {
    nombres.anadir(v.texto(nombre));
    codigos.anadir(v.texto(codigo));
    categorias.anadir(v.texto(categoria));
    poblaciones.anadir(v.texto(poblacion));
    provincias.anadir(v.texto(provincia));
  });
  p.ListaNombresProveedores = nombres.lista();
  p.ListaCodigosProveedores = codigos.lista();
  p.ListaCategoriasProveedores = categorias.lista();
}

// Sorts the articles into papers and others by "Tipo Soporte" and fills the lists of both in one
// walk. The former ListaProveedoresArticulos is not simply replaced: names in it that are still
// suppliers are put back.
void cargar_articulos(TFormPrincipalBase& p)
{
  const int codigo = parte(rar, "Código"), tipo = parte(rar, "Tipo Soporte"), atributos = parte(rar, "Atributos"),
            proveedor = parte(rar, "Proveedor"), gramaje = parte(rar, "Gramaje"), peso = parte(rar, "Peso"),
            familia = parte(rar, "Familia"), almacen = parte(rar, "Almacen"), ubicacion = parte(rar, "Ubicación"),
            dimensiones = parte(rar, "Dim. Soporte");
  TValores papeles, otros, todos, tipos, hojas, bobinas, unidades, proveedores, gramajes, pesos, familias, almacenes,
      ubicaciones, medidas;
  Recorrer(rar, [&](const tvalor& v) {
    todos.anadir(v.texto(codigo));
    familias.anadir(v.texto(familia));
    almacenes.anadir(v.texto(almacen));
    ubicaciones.anadir(v.texto(ubicacion));
    const QString soporte = v.texto(tipo);
    // An article without this type is no paper. It has already given its code, family, store and
    // location, and must not reach the lists of weights and sizes below.
    if (soporte.isEmpty()) {
      otros.anadir(v.texto(codigo));
      return;
    }
    papeles.anadir(v.texto(codigo));
    proveedores.anadir(v.texto(proveedor));
    gramajes.anadir(v.texto(gramaje));
    pesos.anadir(v.texto(peso));
    medidas.anadir(v.texto(dimensiones));
    tipos.anadir(soporte);
    // C is asked before U, so "CU" counts as C, and neither letter means a sheet. A type can stand
    // in several lists when its articles carry different letters.
    const QString letras = v.texto(atributos);
    (letras.contains(u'C') ? bobinas : letras.contains(u'U') ? unidades : hojas).anadir(soporte);
  });
  p.ListaCodigosPapeles = papeles.lista();
  p.ListaCodigosOtrosArticulos = otros.lista();
  p.ListaCodigosArticulos = todos.lista();
  // Here the papers themselves are the measure: a type counts once for each paper that has it.
  p.ListaTiposSoporte = frecuentes_primero(tipos.lista(), tipos.veces());
  p.ListaTiposHoja = hojas.lista();
  p.ListaTiposBobina = bobinas.lista();
  p.ListaTiposUnidad = unidades.lista();
  // A supplier whose card was stored is offered before there is a paper of his.
  for (const QString& nombre : std::exchange(p.ListaProveedoresArticulos, proveedores.lista()))
    if (p.ListaNombresProveedores.contains(nombre)) p.AnadirALista(p.ListaProveedoresArticulos, nombre);
  p.ListaGramajes = gramajes.por_numero();
  p.ListaPesos = pesos.por_numero();
  p.ListaFamilias = familias.lista();
  p.ListaAlmacenes = almacenes.lista();
  p.ListaUbicaciones = ubicaciones.lista();
  p.ListaDimensiones = por_superficie(medidas.lista());
  // The loop below appends, so the sizes of the previous load have to go first.
  p.ListaDimensionesFrecuentes.clear();
  for (const QString& d : std::as_const(p.ListaDimensiones))
    if (medidas.veces().value(d) > 4) p.ListaDimensionesFrecuentes += d;
  // Fewer than five sizes with at least five papers each make too short a choice; then all sizes
  // are offered, still ordered by area.
  if (p.ListaDimensionesFrecuentes.size() < 5) p.ListaDimensionesFrecuentes = p.ListaDimensiones;
}

}

void TFormPrincipalBase::CargarListas()
{
  // An emptied entry differs from any generation that has a value, so such tables are read again
  // even when nothing has changed.
  m_generaciones.fill({});
  ActualizarListas();
}

// Articles change with every delivery, the long table of customers seldom: each is read for itself.
void TFormPrincipalBase::ActualizarListas()
{
  // Taken before anything is read. If another workstation writes during the load, the older number
  // is kept and the next call reads that table again.
  const std::array<std::optional<quint64>, 4> ahora{r_generacion_firme(rcl), r_generacion_firme(rpr),
                                                    r_generacion_firme(rar), r_generacion_firme(rgp)};
  const auto cambiada = [&](size_t tabla) { return m_generaciones[tabla] != ahora[tabla]; };
  // Towns and provinces mix both tables, so a change in either reads both. The counts from the
  // quotes are renewed on this occasion too; a new quote alone does not lead here.
  if (cambiada(0) || cambiada(1)) {
    const tpresupuestos_recientes recientes = leer_presupuestos();
    TValores poblaciones, provincias;
    cargar_clientes(*this, recientes, poblaciones, provincias);
    cargar_proveedores(*this, poblaciones, provincias);
    ListaPoblaciones = poblaciones.lista();
    ListaProvincias = provincias.lista();
    ListaFormatosAcabado = formatos_acabado(recientes.acabados);
    ListaFormatosImpresion = por_superficie(recientes.impresiones.lista());
  }
  // Suppliers matter here because the papers' supplier list is checked against their names. It has
  // to follow the block above, which renews those names.
  if (cambiada(1) || cambiada(2)) cargar_articulos(*this);
  // Called for a change in any of the four tables, not just the grades: it also raises the counter
  // that tells windows to copy their lists again.
  if (m_generaciones != ahora) CargarListaGradosPapel();
  m_generaciones = ahora;
}

void TFormPrincipalBase::CargarListaGradosPapel()
{
  ListaGradosPapel = ListaValoresParte(rgp, QStringLiteral("Nombre"), true, 0, true, false);
  ListaGradosPapel.removeAll(QString());
  MarcarListasModificadas();
}

void TFormPrincipalBase::AnadirALista(QStringList& lista, const QString& texto)
{
  // Duplicates are compared with their case, while the place below is found without it: "Roma" and
  // "ROMA" can both stand in the list.
  if (texto.isEmpty() || lista.contains(texto)) return;
  const auto raya = std::ranges::find_if(lista, [](const QString& t) { return t.startsWith("---"); });
  const auto primera = raya == lista.end() ? lista.begin() : raya + 1;  // frequent values keep their place on top
  const QString clave = mayusculas(texto);
  // Goes before the first entry that sorts after it. In "Zeta", "---", "Alfa", "Mar" the search
  // for "Beta" starts at "Alfa" and stops at "Mar", so it lands between them.
  lista.insert(std::find_if(primera, lista.end(), [&](const QString& t) { return clave < mayusculas(t); }), texto);
  MarcarListasModificadas();
}
