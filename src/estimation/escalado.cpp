#include "estimation/escalado.h"

#include <QScopeGuard>

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"
#include "estimation/trabajos.h"

QString PliegoEscalado(const TMedida& m)
{
  if (!medidas_pulgadas) return TextoMedida(m);
  return realat(0, 2, m.alto / CM_PULGADA) + u'x' + realat(0, 2, m.ancho / CM_PULGADA);
}

QString ListaEscalada(const QStringList& valores)
{
  QString texto = valores.join(u'/');
  if (texto.size() == valores.size() - 1) return {};  // nothing but separators
  if (texto.size() > maximo_longitud_parte) texto = texto.left(texto.lastIndexOf(u'/', maximo_longitud_parte));
  return texto;
}

static constexpr int MAXIMO_CANTIDADES = 20;

bool LeerCantidadesEscaladas(const QString& texto, std::vector<double>& cantidades)
{
  if (texto.contains(u'#')) {
    const double inicio = textoan(texto.section(u'@', 0, 0)), paso = textoan(texto.section(u'#', 1, 1));
    const double fin = textoan(texto.section(u'@', 1, 1).section(u'#', 0, 0));
    if (inicio < 0 || fin <= 0 || paso <= 0 || fin <= inicio) {
      d_track(QStringLiteral("[Error cantidades]"));
      return false;
    }
    if ((fin - inicio) / paso >= MAXIMO_CANTIDADES) {
      h_mensaje_key(QStringLiteral("Demasiados pasos"));
      return false;
    }
    for (double q = inicio; q <= fin + 1e-9; q += paso) cantidades.push_back(q);
  } else {
    for (const QString& t : texto.split(u'/', Qt::SkipEmptyParts)) cantidades.push_back(textoan(t));
    if (cantidades.size() > MAXIMO_CANTIDADES) {
      h_mensaje_key(QStringLiteral("Demasiados pasos"));
      return false;
    }
  }
  return !cantidades.empty();
}

namespace
{
bool sigue_a_las_copias(const TComponenteCosteo& f, double copias)
{
  return f.maquina && f.entrada.tipo != 'T' && copias != f.entrada.copias &&
         LeerMemoriaMaquina(f.rp, f.principal).propuesta && !f.prensa_a_medida();
}

// primero: header of the first component as it is printed in this quantity; the first one leaves it there.
bool costear_cantidad(const TComponenteCosteo& modelo, double cantidad, const TEscalado& e, TCatalogoCosteo& catalogo,
                      int componente, tvalor& primero, tfila_escalado& fila)
{
  TComponenteCosteo f = modelo;
  f.entrada.copias = cantidad;
  f.primer_componente = &primero;
  f.entrada.precio = TModoPrecio::Calculado;
  const bool sirve = f.entrada.sin_imprimir() || !f.maquina || f.imprime_tintas(),
             otra = e.optimizar_maquinas || (e.como_la_hoja && sigue_a_las_copias(modelo, cantidad));
  if (!otra && sirve) {
    f.renovar_propuestas();
  } else if (!f.entrada.sin_imprimir()) {
    f.quitar_maquina();
    if (!proponer_maquina(f, catalogo, e.permitir_eleccion ? TPropuestaEn::ESCALADO : TPropuestaEn::SIN_VENTANA))
      return false;
  }
  TResultado r;
  if (resolver(f, catalogo, r) != TParada::Ninguna) return false;
  if (f.primera) {
    f.escribir_eleccion(r);
    primero = f.principal;
  }
  fila.importe += r.total_neto;
  fila.coste += r.total;
  fila.avisos += f.avisos(r);
  if (componente >= 1 && componente <= 8 && !f.entrada.sin_imprimir()) {
    fila.maquina[componente] = f.maquina ? f.maquina->codigo : QString();
    fila.pliego[componente] = PliegoEscalado({r.datos.pliego_alto, r.datos.pliego_ancho});
  }
  return true;
}

// The job's own copies cost what it says, on its own press; that press may be chosen anew unless the user has typed the
// price.
bool vale_el_suyo(const std::vector<TComponenteCosteo>& componentes, double cantidad, const TEscalado& e)
{
  const auto escrito = [](const TComponenteCosteo& f) { return TotalFueEscrito(f.rp, f.principal); };
  const auto sin_precio = [](const TComponenteCosteo& f) { return f.texto("TOTAL NETO").isEmpty(); };
  return e.con_su_precio && cantidad == componentes.front().entrada.copias &&
         std::ranges::none_of(componentes, sin_precio) &&
         (!e.optimizar_maquinas || std::ranges::any_of(componentes, escrito));
}

bool escalar(const std::vector<TComponenteCosteo>& componentes, const TEscalado& e, TCatalogoCosteo& catalogo,
             std::vector<tfila_escalado>& filas)
{
  std::vector<double> cantidades;
  if (!LeerCantidadesEscaladas(e.cantidades, cantidades)) return false;
  const auto acabar = qScopeGuard([] { h_espere_out(); });
  QString hecho;
  for (const double q : cantidades) {
    h_espere(St(10058) + realat(0, 2, q) + hecho, (double(filas.size()) + 0.5) / double(cantidades.size()));
    tfila_escalado fila;
    fila.cantidad = q;
    tvalor primero;
    TEscalado como = e;
    const bool suyo = vale_el_suyo(componentes, q, e);
    como.optimizar_maquinas = e.optimizar_maquinas && !suyo;
    for (size_t i = 0; i < componentes.size(); ++i) {
      const int numero =
          componentes.size() > 1 ? int(i) + 1 : (e.componente >= 1 && e.componente <= 8 ? e.componente : 1);
      if (!costear_cantidad(componentes[i], q, como, catalogo, numero, primero, fila)) {
        filas.clear();
        return false;
      }
    }
    if (suyo) {
      fila.importe = 0;
      for (const TComponenteCosteo& f : componentes) fila.importe += textoan(f.texto("TOTAL NETO"));
    }
    if (fila.importe < 0) fila.importe = fila.coste;  // as in the job itself
    fila.iva = redondear(fila.importe * e.porcentaje_iva / 100, decimales_totales);
    fila.total = fila.importe + fila.iva;
    fila.precio_unitario = q > 0 ? fila.importe / q : 0;
    filas.push_back(fila);
    hecho = St(10057) + realat(0, 2, q);
  }
  return true;
}
}

bool a_calcular_escalado_valor_apuntado(trelacion principal, trelacion paralela, const TEscalado& e,
                                        std::vector<tfila_escalado>& filas)
{
  filas.clear();
  tvalor v, d;
  if (!r_leer_valor_apuntado(principal, v) || !leer_paralelo(principal, v, paralela, d)) return false;
  TCatalogoCosteo catalogo;
  const std::vector<TComponenteCosteo> componentes{TComponenteCosteo(principal, paralela, v, d, catalogo)};
  const TComponenteCosteo& f = componentes.front();
  if (f.es_conjunto) {
    h_mensaje_key(St(10056));
    return false;
  }
  if (f.entrada.copias <= 0 || (f.entrada.sin_imprimir() && f.entrada.tipo != 'C')) return true;
  if (!escalar(componentes, e, catalogo, filas)) return false;
  r_evp_por_nombre(v, principal, QStringLiteral("Info Escalado"), e.cantidades);
  return reemplazar_cabecera(principal, v);
}

bool CalcularEscalado(trelacion principal, trelacion paralela, const std::vector<TComponente>& componentes,
                      const TEscalado& e, std::vector<tfila_escalado>& filas)
{
  filas.clear();
  TCatalogoCosteo catalogo;
  std::vector<TComponenteCosteo> fichas;
  for (const TComponente& c : componentes) fichas.emplace_back(principal, paralela, c.principal, c.paralelo, catalogo);
  if (fichas.empty() || !escalar(fichas, e, catalogo, filas)) return false;
  QStringList avisados = e.avisados;
  for (const tfila_escalado& fila : filas) AvisarTarjetas(fila.avisos, avisados);
  return true;
}

bool a_calcular_escalado_conjunto_valores_pasados(trelacion componentes, trelacion paralela, const TEscalado& e,
                                                  std::vector<tfila_escalado>& filas)
{
  std::vector<TComponente> leidos;
  bool ok = true;
  Recorrer(componentes, [&](const tvalor& v) {
    leidos.push_back({v, {}, {}, {}});
    ok = leer_paralelo(componentes, v, paralela, leidos.back().paralelo);
    return ok && leidos.size() < 8;
  });
  filas.clear();
  return ok && CalcularEscalado(componentes, paralela, leidos, e, filas);
}

bool a_calcular_conjunto_creando_valor_valor_apuntado(trelacion co, trelacion pr1, trelacion& componentes)
{
  componentes = 0;
  const QString CONJUNTO = QStringLiteral("Conjunto nº");
  tvalor v;
  if (!r_leer_valor_apuntado(pr1, v)) return false;
  const QString numero = r_lvp_por_nombre(v, pr1, CONJUNTO);
  bool ok = !numero.isEmpty() && extraer_registros(pr1, CONJUNTO, numero, componentes);
  if (!ok || r_vacia(componentes)) {
    if (ok) r_eliminar(componentes);
    componentes = 0;
    h_mensaje_key(St(10067) + a_leer_presupuesto_variante(pr1, v) + St(10068));
    return false;
  }
  static constexpr std::array partes{"Material",    "Oper. Int.",  "Oper. Ext.",  "TOTAL",
                                     "Margen Int.", "Margen Ext.", "Com. Agente", "TOTAL NETO"};
  std::array<double, partes.size()> sumas{};
  QString copias;
  Recorrer(componentes, [&](const tvalor& c) {
    for (size_t i = 0; i < partes.size(); ++i)
      sumas[i] += textoan(r_lvp_por_nombre(c, componentes, QString::fromLatin1(partes[i])));
    if (copias.isEmpty()) copias = CopiasDe(r_lvp_por_nombre(c, componentes, QStringLiteral("Cant. Acabado")));
    return true;
  });
  r_eliminar_valores(co, ok);
  tvalor resumen;
  r_evp_por_nombre(resumen, co, CONJUNTO, numero);
  r_evp_por_nombre(resumen, co, QStringLiteral("Nº Ejemplares"), copias);
  for (size_t i = 0; i < partes.size(); ++i)
    r_evp_por_nombre(resumen, co, QString::fromLatin1(partes[i]), realat_total(sumas[i]));
  if (const double n = textoan(copias); n > 0)
    r_evp_por_nombre(resumen, co, QStringLiteral("P-U"), realat_precio_unitario(sumas.back() / n));
  r_anadir_valor(co, resumen, ok);
  return ok;
}

// ---- Stored amounts ----

std::vector<TCantidadOfrecida> CantidadesOfrecidas(const QString& presupuesto)
{
  const QList<TRegistro> trabajo = ComponentesTrabajo(LeerTrabajo(rpr1, presupuesto));
  if (trabajo.isEmpty()) return {};
  const auto lista = [](const TRegistro& c, const char* parte) {
    return c.texto(QString::fromUtf8(parte)).split(u'/');
  };
  const TRegistro& primero = trabajo.first();
  std::vector<TCantidadOfrecida> ofrecidas{
      {CopiasDe(primero.texto(QStringLiteral("Cant. Acabado"))), realat_total(ImporteTrabajo(primero)), {}}};
  for (const TRegistro& c : trabajo) ofrecidas.front().maquinas << c.texto(QStringLiteral("Impr."));
  const QStringList copias = lista(primero, "Info Escalado"), importes = lista(primero, "Info Escalado 2");
  for (qsizetype i = 0; i < copias.size(); ++i) {
    if (importes.value(i).isEmpty() || copias[i] == ofrecidas.front().copias) continue;
    ofrecidas.push_back({copias[i], realat_total(textoan(importes[i])), {}});
    for (const TRegistro& c : trabajo) ofrecidas.back().maquinas << lista(c, "Info Escalado 3").value(i);
  }
  return ofrecidas;
}

// Beside the operations that an offer details: "do(NNS)es(NSN)".
QString ImportesEscaladosEscritos(trelacion paralela, const tvalor& detalle)
{
  return coger_parametro_funcion(r_lvp_por_nombre(detalle, paralela, QStringLiteral("Info Interna")),
                                 QStringLiteral("es"));
}

void MarcarImportesEscalados(trelacion paralela, tvalor& detalle, const QString& escritos)
{
  static const QString INFO = QStringLiteral("Info Interna"), MARCAS = QStringLiteral("es(%1)");
  QString info = r_lvp_por_nombre(detalle, paralela, INFO);
  info.remove(MARCAS.arg(ImportesEscaladosEscritos(paralela, detalle)));
  r_evp_por_nombre(detalle, paralela, INFO, escritos.contains(u'S') ? info + MARCAS.arg(escritos) : info);
}
