#include "production/extraccion.h"

#include "common/Txt.h"
#include "estimation/catalogo.h"
#include "estimation/lineas.h"
#include "estimation/medidas.h"

namespace
{
constexpr int PACIENCIA = 700;  // milliseconds before the user is shown how far it has come

// One line under construction: what it gets stands in the component's record under the same name, or under another.
class TLineaExtraida
{
public:
  explicit TLineaExtraida(trelacion r) : m_relacion(r) {}
  void poner(const char* parte, const QString& texto)
  {
    r_evp_por_nombre(valor, m_relacion, QString::fromUtf8(parte), texto);
  }
  void copiar(const tvalor& de, std::initializer_list<const char*> partes)
  {
    for (const char* parte : partes) copiar(de, parte, parte);
  }
  void copiar(const tvalor& de, const char* parte, const char* en)
  {
    poner(en, r_lvp_por_nombre(de, rot, QString::fromUtf8(parte)));
  }
  tvalor valor;

private:
  trelacion m_relacion;
};

TLineaExtraida datos_comunes(trelacion r, const QString& ot, const tvalor& primera, const tvalor& componente)
{
  TLineaExtraida linea(r);
  const auto trabajo = [](const tvalor& v) { return r_lvp_por_nombre(v, rot, "Trabajo"); };
  linea.poner("Nº OT", ot);
  linea.copiar(primera, "Fecha", "Fecha OT");
  linea.copiar(primera, "Compr.", "Compr. OT");
  linea.copiar(primera, {"Cliente", "Producto", "Trabajo 2", "Trabajo 3", "Trabajo 4"});
  linea.poner("Trabajo", trabajo(primera).section(u'[', 0, 0).trimmed());
  linea.poner("Componente", coger_funcion(trabajo(componente), u'[', u']'));
  return linea;
}

// `lineas` adds those of one component to what the job has in common.
template <class F>
std::vector<tvalor> extraer(trelacion r, const QStringList& ots, F lineas)
{
  const TCursorGuardado cursor(rot);
  TCatalogoCosteo catalogo;  // each press, operation and article is read once
  std::vector<tvalor> todas;
  QElapsedTimer reloj;
  reloj.start();
  bool con_espera = false;
  const auto acabar = qScopeGuard([&] {
    if (con_espera) h_espere_out();
  });
  for (int i = 0; i < ots.size(); ++i) {
    if (i % 20 == 0 && reloj.elapsed() > PACIENCIA) {
      h_espere(St(10284), double(i + 1) / double(ots.size()));
      con_espera = true;
    }
    if (!ApuntarTrabajo(rot, ots.at(i))) continue;
    TComponentesConjunto trabajo;
    if (!LeerComponentesTrabajoApuntado(rot, rot2, false, trabajo)) throw ErrorES(St(901) + ' ' + ots.at(i));
    const tvalor& primera = trabajo.componente.front().principal;
    for (const TComponente& componente : trabajo.componente)
      lineas(componente, datos_comunes(r, ots.at(i), primera, componente.principal), catalogo, todas);
  }
  return todas;
}

QString cifra(double x)
{
  return realat(0, 2, x);
}

bool es_cero(const QString& importe)
{
  return textoan(importe) == 0;
}

// "-": counted by the engine, which remembers what it counted.
QString unidades(const TLineaOperacion& linea)
{
  return linea.unidades.trimmed() == "-" ? linea.cantidad_defecto : linea.unidades;
}

// The make-ready of what is costed per unit is money, and no hours.
void poner_horas(TLineaExtraida& e, const TLineaOperacion& linea)
{
  const double preparacion = textoan_sufijos(linea.preparacion), produccion = textoan_sufijos(linea.produccion);
  e.poner("Horas Preparacion", linea.preparacion);
  e.poner("Horas Produccion", linea.produccion);
  e.poner("Horas Total", cifra(preparacion + produccion) + " h");
  if (produccion != 0) e.poner("Velocidad", cifra(textoan(unidades(linea)) / produccion));
}

void poner_aumento(TLineaExtraida& e, const tvalor& componente)
{
  const double impresas = textoan(r_lvp_por_nombre(componente, rot, "Cant. Impr."));
  e.copiar(componente, {"Aumento"});
  if (impresas != 0)
    e.poner("% Aumento", cifra(textoan(r_lvp_por_nombre(componente, rot, "Aumento")) * 100 / impresas));
}

void poner_papel(TLineaExtraida& e, const tvalor& componente)
{
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(componente, rot, QString::fromUtf8(nombre)); };
  e.copiar(componente, {"Proveedor", "Tipo Soporte", "Nº Resmas"});
  const QString peso = medidas_usa ? parte("Peso") : QString();
  e.poner("Gr", peso.isEmpty() ? PesoDesdeGramaje(parte("Tipo Soporte"), parte("Gr")) : peso);
  e.poner("Dim. Soporte", FormatoAInterfaz(parte("Dim. Soporte")));
}
}

std::vector<tvalor> ExtraerOperaciones(const QStringList& ots)
{
  return extraer(
      ropots, ots,
      [](const TComponente& componente, const TLineaExtraida& comun, TCatalogoCosteo&, std::vector<tvalor>& todas) {
        for (const TLineaOperacion& linea : LeerLineasOperacion(componente.paralelo, rot2, 1)) {
          if (es_cero(linea.importe)) continue;
          const tdatos_operacion tarjeta = TarjetaDeLinea(rot2, componente.paralelo, linea.operacion);
          TLineaExtraida e = comun;
          e.poner("Operacion", linea.operacion);
          e.poner("Cantidad", unidades(linea));
          e.poner("Atributos", tarjeta.atributos);
          e.poner("Coste", linea.importe);
          if (tarjeta.por_unidades())
            e.poner("Coste Unitario", linea.produccion);
          else
            poner_horas(e, linea);
          if (tarjeta.es_maquina()) poner_aumento(e, componente.principal);
          todas.push_back(e.valor);
        }
      });
}

std::vector<tvalor> ExtraerMateriales(const QStringList& ots)
{
  return extraer(rarots, ots,
                 [](const TComponente& componente, const TLineaExtraida& comun, TCatalogoCosteo& catalogo,
                    std::vector<tvalor>& todas) {
                   for (const TLineaMaterial& linea : LeerLineasMaterial(componente.principal, rot, 1, true)) {
                     if (es_cero(linea.importe)) continue;
                     TLineaExtraida e = comun;
                     e.poner("Articulo", linea.articulo);
                     // A buyer orders what he reads: in the article's own unit, as the work order says it.
                     e.poner("Cantidad", UnidadesAInterfaz(linea.cantidad, linea.unidad));
                     e.poner("Precio", CosteAInterfaz(linea.coste, linea.unidad));
                     e.poner("Importe", linea.importe);
                     if (linea.clase == TLineaMaterial::PAPEL)
                       poner_papel(e, componente.principal);
                     else if (linea.clase == TLineaMaterial::TINTA || linea.clase == TLineaMaterial::OTRO)
                       e.poner("Proveedor", catalogo.articulo(linea.articulo).proveedor);
                     todas.push_back(e.valor);
                   }
                 });
}
