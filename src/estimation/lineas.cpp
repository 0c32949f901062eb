#include "estimation/lineas.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "tables/operations/registro.h"

namespace
{
constexpr int partes_operacion = 7, partes_articulo = 5;

void poner(tvalor& v, trelacion r, int parte, const QString& texto)
{
  bool ok;
  r_evp_por_indice(v, r, parte, texto, ok);
}
bool es_cero(const QString& texto)
{
  return textoan(texto) == 0;
}
}

// ---- Operations ----

bool SonHoras(const QString& texto)
{
  return texto.contains(u'h', Qt::CaseInsensitive);
}

bool SeHaceOperacion(const QString& descripcion, const QString& unidades, const QString& produccion,
                     const QString& importe)
{
  return !es_cero(importe) || descripcion.contains(u'#') || !unidades.trimmed().isEmpty() || SonHoras(produccion);
}

bool TLineaOperacion::SeHace() const
{
  return SeHaceOperacion(descripcion, unidades, produccion, importe);
}

bool TLineaOperacion::EsDeHoras() const
{
  return SonHoras(preparacion + produccion);
}

// The offer looks up the letter of a slot, so the letters follow the slots and each component has its own.
static QString letras_detalle(const tvalor& detalle, trelacion r)
{
  if (indice_parte_relacion_por_nombre(r, "Info Interna") < 1) return {};  // a work order
  return coger_parametro_funcion(r_lvp_por_nombre(detalle, r, "Info Interna"), "do");
}

std::vector<TLineaOperacion> LeerLineasOperacion(const tvalor& detalle, trelacion r, int componente)
{
  const int primera = indice_parte_relacion_por_nombre(r, "Operacion 1");
  const QString letras = letras_detalle(detalle, r);
  std::vector<TLineaOperacion> lineas;
  for (int n = 0; n < maximo_operaciones && primera > 0; ++n) {
    const auto campo = [&](int i) { return detalle.texto(primera + partes_operacion * n + i); };
    if (campo(0).trimmed().isEmpty()) continue;
    lineas.push_back({componente, campo(0), campo(1), campo(2), campo(3), campo(4), campo(5), campo(6),
                      n < letras.size() && letras[n].toUpper() == u'S'});
  }
  return lineas;
}

void EscribirLineasOperacion(tvalor& detalle, trelacion r, const std::vector<TLineaOperacion>& lineas)
{
  const int primera = indice_parte_relacion_por_nombre(r, "Operacion 1");
  if (primera < 1) return;
  QString letras(20, u'N');
  for (int n = 0; n < maximo_operaciones; ++n) {
    const TLineaOperacion linea = n < int(lineas.size()) ? lineas[size_t(n)] : TLineaOperacion();
    if (linea.detallar) letras[n] = u'S';
    int parte = primera + partes_operacion * n;
    for (const QString& campo : {linea.operacion, linea.descripcion, linea.unidades, linea.preparacion,
                                 linea.produccion, linea.cantidad_defecto, linea.importe})
      poner(detalle, r, parte++, campo);
  }
  if (indice_parte_relacion_por_nombre(r, "Info Interna") > 0) {
    const QString importes = ImportesEscaladosEscritos(r, detalle);
    r_evp_por_nombre(detalle, r, "Info Interna", "do(" + letras + ")");
    MarcarImportesEscalados(r, detalle, importes);
  }
}

void DejarLoQueCuesta(tvalor& detalle, trelacion r)
{
  std::vector<TLineaOperacion> lineas = LeerLineasOperacion(detalle, r, 1);
  std::erase_if(lineas, [](const TLineaOperacion& linea) { return !linea.SeHace(); });
  for (TLineaOperacion& linea : lineas)
    linea.descripcion = realat_limpio(textoan(coger_funcion(linea.descripcion, u'{', u'}')));
  EscribirLineasOperacion(detalle, r, lineas);
}

// ---- Materials ----

std::vector<TLineaMaterial> LeerLineasMaterial(const tvalor& cabecera, trelacion r, int componente, bool con_planchas)
{
  using TMaterial = TLineaMaterial;
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(cabecera, r, QString::fromUtf8(parte)); };
  const auto unidad = [](const QString& codigo) {
    return codigo.isEmpty() ? QString() : TRegistro(rar, "Código", codigo).texto("Unidad Medida");
  };
  std::vector<TMaterial> lineas;
  const auto anadir = [&](TMaterial::TClase clase, const QString& articulo, const QString& medida, const char* cantidad,
                          const char* coste, const char* importe) {
    lineas.push_back({componente, clase, articulo, {}, medida, leer(cantidad), leer(coste), leer(importe)});
  };

  if (const QString papel = leer("Art."); !papel.isEmpty()) {
    const QString u = unidad(papel);
    const int medida = a_texto_a_unidad_medida(u);
    const char* cantidad = medida == int(TUnidad::Hoja) || medida == int(TUnidad::Unidad) ? "Nº Hojas"
                           : medida == int(TUnidad::Metro) || medida == int(TUnidad::Pie) ? "Nº Metros"
                                                                                          : "Nº Kgs";
    anadir(TMaterial::PAPEL, papel, u, cantidad, "Coste Un.", "Soporte");
  }
  if (!es_cero(leer("FB I"))) anadir(TMaterial::FOTOLITOS, "Fotolitos", "UNID", "Fotolitos", "FB P", "FB I");
  if (con_planchas) anadir(TMaterial::PLANCHAS, St(180), "UNID", "Planchas", "PC P", "PC I");
  if (!es_cero(leer("TI I"))) {
    const QString tinta = leer("Articulo Tinta");
    const QString u = unidad(tinta);
    anadir(TMaterial::TINTA, tinta.isEmpty() ? St(708) : tinta, u.isEmpty() ? "KG" : u, "Tinta", "TI P", "TI I");
  }
  const int primera = indice_parte_relacion_por_nombre(r, "Variable 1");
  for (int n = 0; n < maximo_otros_articulos && primera > 0; ++n) {
    const auto campo = [&](int i) { return cabecera.texto(primera + partes_articulo * n + i); };
    if (!campo(0).isEmpty())
      lineas.push_back(
          {componente, TMaterial::OTRO, campo(0), campo(1), unidad(campo(0)), campo(2), campo(3), campo(4)});
  }
  return lineas;
}

// Two lines for one thing, such as plates for other languages, are one: what they need together, at what it costs.
static TLineaMaterial sumar(TLineaMaterial a, const TLineaMaterial& b)
{
  const double de_a = textoan(a.cantidad), de_b = textoan(b.cantidad), todo = de_a + de_b;
  if (a.coste.isEmpty())
    a.coste = b.coste;
  else if (!b.coste.isEmpty() && textoan(b.coste) != textoan(a.coste) && todo != 0)
    a.coste = realat(0, 8, (de_a * textoan(a.coste) + de_b * textoan(b.coste)) / todo);
  a.cantidad = realat(0, 5, todo);
  return a;
}

static std::vector<TLineaMaterial> juntar(const std::vector<TLineaMaterial>& lineas)
{
  std::vector<TLineaMaterial> juntas;
  for (const TLineaMaterial& linea : lineas) {
    const auto igual = std::find_if(juntas.begin(), juntas.end(), [&](const TLineaMaterial& otra) {
      return linea.clase != TLineaMaterial::OTRO && linea.clase == otra.clase;
    });
    if (igual == juntas.end())
      juntas.push_back(linea);
    else
      *igual = sumar(*igual, linea);
  }
  return juntas;
}

void EscribirLineasMaterial(tvalor& cabecera, trelacion r, const std::vector<TLineaMaterial>& lineas)
{
  using TMaterial = TLineaMaterial;
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(cabecera, r, QString::fromUtf8(parte)); };
  const auto escribir = [&](const char* parte, const QString& texto) {
    r_evp_por_nombre(cabecera, r, QString::fromUtf8(parte), texto);
  };
  const int primera = indice_parte_relacion_por_nombre(r, "Variable 1");
  bool fotolitos = false, tinta = false;
  int otros = 0;
  for (const TMaterial& linea : juntar(lineas)) switch (linea.clase) {
      case TMaterial::PAPEL:
        escribir("Coste Un.", linea.coste);
        break;
      case TMaterial::PLANCHAS:
        escribir("Planchas", linea.cantidad);
        escribir("PC P", linea.coste);
        break;
      case TMaterial::FOTOLITOS:
        fotolitos = true;
        escribir("Fotolitos", linea.cantidad);
        escribir("FB P", linea.coste);
        break;
      case TMaterial::TINTA:
        tinta = true;
        // The generic name stands for a press without an ink of its own.
        if (!(leer("Articulo Tinta").isEmpty() && linea.articulo == St(708)))
          escribir("Articulo Tinta", linea.articulo);
        escribir("Tinta", linea.cantidad);
        escribir("TI P", linea.coste);
        break;
      case TMaterial::OTRO: {
        if (otros == maximo_otros_articulos || primera < 1) break;
        int parte = primera + partes_articulo * otros++;
        for (const QString& campo : {linea.articulo, linea.tipo, linea.cantidad, linea.coste, linea.importe})
          poner(cabecera, r, parte++, campo);
        break;
      }
    }
  if (!fotolitos && !es_cero(leer("FB I"))) escribir("Fotolitos", {});
  if (!tinta && !es_cero(leer("TI I"))) escribir("Tinta", "0");
  for (; otros < maximo_otros_articulos && primera > 0; ++otros)
    for (int i = 0; i < partes_articulo; ++i) poner(cabecera, r, primera + partes_articulo * otros + i, {});
}
