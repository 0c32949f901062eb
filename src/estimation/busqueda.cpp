#include "estimation/busqueda.h"

#include "common/Txt.h"
#include "estimation/propuesta.h"
#include "estimation/registros.h"

namespace
{
// Papers of the wanted kind that the press can take, cheapest last decided by the calculation.
std::vector<const TArticuloCosteo*> papeles_posibles(const TComponenteCosteo& f, TCatalogoCosteo& catalogo)
{
  const QString tipo = mayusculas(f.texto("Tipo Soporte")), fabricante = mayusculas(f.texto("Proveedor"));
  const TMedida medida = LeerMedida(f.texto("Dim. Soporte"));
  const double gramaje = textoan(f.texto("Gr"));
  const bool web = f.maquina && f.maquina->continua();
  const bool plotter = f.maquina && f.maquina->tipo == TTipoMaquina::DigitalGrande;
  std::vector<const TArticuloCosteo*> posibles;
  const auto filtrar = [&](auto cumple) {
    std::erase_if(posibles, [&](const TArticuloCosteo* a) { return !cumple(*a); });
  };

  for (const TArticuloCosteo* a : catalogo.papeles())
    if (mayusculas(a->tipo) == tipo) posibles.push_back(a);
  if (posibles.empty())
    for (const TArticuloCosteo* a : catalogo.papeles())
      if (mayusculas(a->tipo).contains(tipo)) posibles.push_back(a);

  if (gramaje > 0) {
    double margen = 1e-6;
    const auto pesa = [&](const TArticuloCosteo* a) { return std::abs(a->papel.gramaje - gramaje) <= margen; };
    const auto alguno = [&] { return std::any_of(posibles.begin(), posibles.end(), pesa); };
    if (medidas_usa && !alguno()) margen = 0.02 * gramaje;  // pounds are rounded, and their grams a little off
    const bool hay = alguno();
    filtrar([&](const TArticuloCosteo& a) { return hay ? pesa(&a) : a.papel.gramaje == 0; });
  }
  if (medida.alto > 0)
    filtrar([&](const TArticuloCosteo& a) {
      return a.papel.bobina ? std::abs(a.papel.medida.ancho - medida.alto) < 1e-6
                            : misma_medida(a.papel.medida, medida);
    });
  if (!fabricante.isEmpty()) {
    const auto exacto = [&](const TArticuloCosteo* a) { return mayusculas(a->proveedor) == fabricante; };
    const bool alguno = std::any_of(posibles.begin(), posibles.end(), exacto);
    filtrar(
        [&](const TArticuloCosteo& a) { return alguno ? exacto(&a) : mayusculas(a.proveedor).contains(fabricante); });
  }
  filtrar([&](const TArticuloCosteo& a) {
    const bool por_peso = a.papel.unidad == TUnidad::Kg || a.papel.unidad == TUnidad::Libra;
    if (por_peso && a.papel.gramaje == 0 && gramaje == 0) return false;
    if (a.papel.tal_cual && !f.entrada.acabado.vacia() && !misma_medida(f.entrada.acabado, a.papel.medida))
      return false;
    if (!f.maquina) return true;
    if (web) return a.papel.bobina;
    if (plotter)
      return !a.papel.bobina || a.papel.medida.ancho <= f.maquina->maxima.alto + 1e-6 || f.maquina->maxima.alto == 0;
    return !a.papel.bobina;
  });
  // A plotter prints on rolls; on boards when there is nothing else, or when one is named.
  if (plotter &&
      std::any_of(posibles.begin(), posibles.end(), [](const TArticuloCosteo* a) { return a->papel.bobina; }))
    filtrar([](const TArticuloCosteo& a) { return a.papel.bobina; });
  return posibles;
}

// A further sheet of a carbonless set that is printed like the first uses the first one's plates.
bool comparte_planchas(const TComponenteCosteo& f)
{
  if (f.entrada.tipo != 'T' || !f.es_conjunto || f.primera || !f.maquina) return false;
  tvalor v;
  if (f.primer_componente)
    v = *f.primer_componente;
  else if (!leer_registro(f.rp, QStringLiteral("Conjunto nº"), f.texto("Conjunto nº"), v))
    return false;
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(v, f.rp, QString::fromUtf8(parte)); };
  if (!leer_letras(leer("Caracteristicas").mid(2)).test('O')) return false;
  const TTintas tintas = leer_tintas(leer("Tintas"));
  return misma_clave(leer("Impr."), f.maquina->codigo) && tintas.cara == f.entrada.tintas_cara &&
         tintas.dorso == f.entrada.tintas_dorso && misma_medida(LeerMedida(leer("Dim. Acabado")), f.entrada.acabado) &&
         misma_medida(LeerMedida(leer("Dim. Impresión")), f.entrada.impresion);
}

TParada elegir_papel_y_pliego(TComponenteCosteo& f, TCatalogoCosteo& catalogo, const std::function<bool()>& probar)
{
  TEntrada& e = f.entrada;
  std::vector<const TArticuloCosteo*> articulos;
  if (f.articulo)
    articulos.push_back(f.articulo);
  else if (!f.texto("Tipo Soporte").trimmed().isEmpty())
    articulos = papeles_posibles(f, catalogo);
  const bool con_papel = f.articulo || !f.texto("Tipo Soporte").trimmed().isEmpty();
  if (con_papel && articulos.empty()) return TParada::PapelNoEncontrado;

  const auto proponer = [&] {
    std::vector<TPapel> papeles;
    for (const TArticuloCosteo* a : articulos) {
      f.poner_papel(*a);
      papeles.push_back(e.papel);
    }
    return proponer_papel_y_pliego(e, papeles, probar);
  };
  // A paper whose card says no cost is not the cheapest: it is taken where no other fits.
  const auto sin_coste =
      std::stable_partition(articulos.begin(), articulos.end(), [](const TArticuloCosteo* a) { return !a->sin_coste; });
  std::vector<const TArticuloCosteo*> otros(sin_coste, articulos.end());
  if (sin_coste != articulos.begin()) articulos.erase(sin_coste, articulos.end());
  TPropuesta p = proponer();
  if (!p.hay && !otros.empty() && articulos != otros) {
    articulos = std::move(otros);
    p = proponer();
  }
  if (p.hay) {
    if (p.papel >= 0) f.poner_papel(*articulos[size_t(p.papel)]);
    e.impresion = p.impresion;
    return TParada::Ninguna;
  }
  const TMedida pliego = e.impresion.vacia() ? f.maquina->maxima : e.impresion;
  if (pliego.vacia()) return TParada::FaltaImpresion;
  TEntrada sin_papel = e;
  sin_papel.papel = {};
  sin_papel.impresion = {pliego.menor(), pliego.mayor()};
  if (!e.impresion.vacia()) sin_papel.impresion = e.impresion;
  TResultado r;
  calcular_impresion(sin_papel, r);
  e.impresion = sin_papel.impresion;  // the user is told what does not fit
  if (r.fallo == TFallo::NoCabeAcabado) return TParada::NoCabeAcabado;
  if (r.fallo == TFallo::DemasiadasPasadas) return TParada::DemasiadasPiezas;
  return f.articulo ? TParada::NoCabePliego : TParada::PapelNoEncontrado;
}
}

TParada resolver(TComponenteCosteo& f, TCatalogoCosteo& catalogo, TResultado& r, const std::function<bool()>& probar)
{
  TEntrada& e = f.entrada;
  if (e.tipo != 'C') {
    constexpr double maximo_piezas = 5e8;  // sheets and passes are counted in whole numbers
    if (e.copias * e.hojas + std::abs(e.aumento.valor) > maximo_piezas || e.originales > maximo_piezas)
      return TParada::DemasiadasPiezas;
    if (!a_tintas_validas(f.texto("Tintas"))) return TParada::TintasIlegibles;
    const bool tal_cual = f.articulo && f.articulo->papel.tal_cual;
    if (!e.sin_imprimir()) {
      if (e.acabado.vacia() && !tal_cual) return TParada::FaltaAcabado;
      if (f.linea_prensa < 0) return TParada::SinLineas;
      if (!f.maquina) {  // none can be proposed for a paper that does not exist
        const bool sin_papel = !f.articulo && !f.texto("Tipo Soporte").trimmed().isEmpty() && f.texto("Art.").isEmpty();
        return sin_papel && papeles_posibles(f, catalogo).empty() ? TParada::PapelNoEncontrado : TParada::FaltaMaquina;
      }
      if (e.impresion.vacia() && f.maquina->continua()) return TParada::FaltaImpresion;
    }
    if (const QString codigo = f.texto("Art."); !f.articulo && !codigo.isEmpty()) return TParada::ArticuloDesconocido;
    const bool abierto = e.impresion.vacia() || (!f.articulo && !f.texto("Tipo Soporte").trimmed().isEmpty());
    if (abierto && !tal_cual && f.maquina && e.copias > 0)
      if (const TParada parada = elegir_papel_y_pliego(f, catalogo, probar); parada != TParada::Ninguna) return parada;
    e.planchas_compartidas = comparte_planchas(f);
  }
  r = calcular(e);
  // Of sheets that the user has distributed, or on a press that takes many passes
  if (r.pliegos_netos > 1e9 || r.fallo == TFallo::DemasiadasPasadas) return TParada::DemasiadasPiezas;
  return r.fallo == TFallo::Ninguno         ? TParada::Ninguna
         : r.fallo == TFallo::NoCabeAcabado ? TParada::NoCabeAcabado
                                            : TParada::NoCabePliego;
}
