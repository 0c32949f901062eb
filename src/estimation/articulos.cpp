#include "estimation/articulos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/medidas.h"
#include "estimation/registros.h"

namespace
{
QString parte(const tvalor& v, const char* nombre)
{
  return r_lvp_por_nombre(v, rar, QString::fromUtf8(nombre));
}

bool buscar_articulo(const QString& codigo, tvalor& v)
{
  if (leer_registro(rar, QStringLiteral("Código"), codigo, v)) return true;
  h_mensaje_key(St(10018) + codigo + St(10019));
  return false;
}
}

bool a_precio_articulo(const QString& codigo, TPrecioArticulo& precio)
{
  precio = {};
  tvalor v;
  if (!buscar_articulo(codigo, v)) return false;
  precio.unidad = parte(v, "Unidad Medida");
  precio.coste = textoan(parte(v, "Coste Medio"));
  precio.sin_coste = parte(v, "Coste Medio").trimmed().isEmpty();
  precio.descripcion =
      parte(v, "Tipo Soporte").isEmpty() ? parte(v, "Descripción") : descripcion_articulo_soporte(rar, v);
  return true;
}

QString CosteConocido(const tvalor& articulo)
{
  for (const char* nombre : {"Ultimo Coste", "Coste Medio"})
    if (const QString coste = parte(articulo, nombre); textoan(coste) != 0) return coste;
  return {};
}

QString a_precio_articulo_venta(const QString& codigo)
{
  tvalor v;
  if (!buscar_articulo(codigo, v)) return {};
  return CosteAInterfaz(a_precio_articulo_venta_valor(v), parte(v, "Unidad Medida"));
}

QString a_precio_articulo_venta_valor(const tvalor& v)
{
  const QString atributos = mayusculas(parte(v, "Atributos"));
  if (atributos.contains(u'E')) return parte(v, "Precio Venta");
  QString beneficio = parte(v, "% Beneficio");
  if (beneficio.isEmpty()) beneficio = porcentaje_beneficio_articulos;
  QString coste = atributos.contains(u'I') ? CosteConocido(v) : QString();
  if (coste.isEmpty()) coste = parte(v, "Coste Medio");
  if (coste.trimmed().isEmpty()) return {};  // nobody knows it: that is no 0
  return realat(0, 6, textoan(coste) * (1 + textoan(beneficio) / 100));
}

// "Offset 90 Gr 64x88 Cm (Gloss White)"
QString descripcion_articulo_soporte(trelacion r, const tvalor& v)
{
  const auto leer = [&](const char* nombre) { return r_lvp_por_nombre(v, r, QString::fromUtf8(nombre)); };
  const bool es_articulo = indice_parte_relacion_por_nombre(r, QStringLiteral("Gramaje")) > 0;
  const QString gramaje = leer(es_articulo ? "Gramaje" : "Gr"), peso = leer("Peso"), medida = leer("Dim. Soporte");
  QString texto = leer("Tipo Soporte");
  if (medidas_usa && !peso.isEmpty()) texto += u' ' + peso + u'#';
  if (!gramaje.isEmpty() && gramaje != QStringLiteral("0"))
    texto += u' ' + texto_numero_a_puntos(gramaje) + (medidas_usa ? QStringLiteral(" GSM") : QStringLiteral(" Gr"));
  if (!medida.isEmpty())
    texto += u' ' + FormatoImpreso(medida) + (medidas_pulgadas ? u' ' + St(706) : QStringLiteral(" Cm"));
  const QString descripcion = es_articulo ? leer("Descripción") : QString();
  return descripcion.isEmpty() ? texto : texto + QStringLiteral(" (") + descripcion + u')';
}

double KgsPorResma(const tvalor& v)
{
  const QString unidad = mayusculas(parte(v, "Unidad Medida"));
  if ((unidad != QStringLiteral("KG") && unidad != QStringLiteral("LIBRA")) || parte(v, "Tipo Soporte").isEmpty())
    return 0;
  return 500 * LeerMedida(parte(v, "Dim. Soporte")).m2() * textoan(parte(v, "Gramaje")) / 1000;
}

QStringList ListaArticulosProveedor(const QString& codigo)
{
  QStringList codigos;
  Recorrer(rar, [&](const tvalor& v) {
    if (misma_clave(parte(v, "Cód. Proveedor"), codigo)) codigos << parte(v, "Código");
    return true;
  });
  codigos.sort(Qt::CaseInsensitive);
  return codigos;
}

// ---- Which papers exist: asked at every key typed ----

namespace
{
struct TPapelConocido {
  QString tipo, fabricante;  // comparison keys
  double gramaje = 0;
  TMedida medida;
};

const std::vector<TPapelConocido>& papeles_conocidos()
{
  static std::vector<TPapelConocido> papeles;
  static int momento = -1;
  if (!FormPrincipal->TocaActualizarListas(momento) && !papeles.empty()) return papeles;
  momento = FormPrincipal->ContadorListas();
  papeles.clear();
  Recorrer(rar, [&](const tvalor& v) {
    const QString tipo = parte(v, "Tipo Soporte");
    if (!tipo.isEmpty())
      papeles.push_back({mayusculas(tipo), mayusculas(parte(v, "Proveedor")), textoan(parte(v, "Gramaje")),
                         LeerMedida(parte(v, "Dim. Soporte"))});
    return true;
  });
  return papeles;
}

template <class F>
bool existe_papel(const QString& tipo, const QString& gramaje, F cumple)
{
  const QString clave = mayusculas(tipo);
  const double gr = textoan(GramajeDesdePeso(tipo, gramaje));
  return std::any_of(papeles_conocidos().begin(), papeles_conocidos().end(), [&](const TPapelConocido& p) {
    // Basis weights are whole pounds: what they give in grams is a little off the stored grammage.
    const bool mismo = p.gramaje == 0 || std::abs(p.gramaje - gr) <= (medidas_usa ? 0.02 * gr : 1e-6);
    return mismo && p.tipo == clave && cumple(p);
  });
}
}

bool ExisteTipoPapelGramaje(const QString& tipo, const QString& gramaje)
{
  return existe_papel(tipo, gramaje, [](const TPapelConocido&) { return true; });
}
bool ExisteTipoPapelGramajeFabricante(const QString& tipo, const QString& gramaje, const QString& fabricante)
{
  const QString clave = mayusculas(fabricante);
  return existe_papel(tipo, gramaje, [&](const TPapelConocido& p) { return p.fabricante == clave; });
}
bool ExisteTipoPapelGramajeDimensiones(const QString& tipo, const QString& gramaje, const QString& dimensiones)
{
  const TMedida medida = LeerMedida(FormatoADisco(dimensiones));
  return existe_papel(tipo, gramaje, [&](const TPapelConocido& p) { return misma_medida(p.medida, medida); });
}
