// Makes the records of a new quote or work order from the answers of the wizard.
#include <optional>

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "quotes/wizard/asistente.h"

namespace
{
const QString NUMERO = QStringLiteral("Número"), OT = QStringLiteral("Nº OT"), TXT = QStringLiteral("txt"),
              CODIGO = QStringLiteral("Codigo"), PRESUPUESTO = QStringLiteral("Presupuesto");

struct TFalloAlta {
  const char* codigo;
};
void exigir(bool ok, const char* codigo)
{
  if (!ok) throw TFalloAlta{codigo};
}

QString buscar(trelacion r, const QString& clave, const QString& valor, const char* parte)
{
  if (valor.isEmpty()) return {};
  apuntar_sin_reintento = true;
  return r_valor_parte_por_valor_parte_igual(r, clave, valor, QString::fromUtf8(parte));
}

bool existe(trelacion r, const QString& parte, int numero)
{
  tvalor ocupado;
  return leer_registro(r, parte, enteroat(numero), ocupado);
}

class TAltaTrabajo
{
public:
  explicit TAltaTrabajo(const TRespuestasAsistente& respuestas)
      : a(respuestas),
        principal(respuestas.es_ot ? rot : rpr1),
        paralela(respuestas.es_ot ? rot2 : rpr2),
        cuantos(int(respuestas.componentes.size()))
  {
  }

  void crear()
  {
    leer_producto_y_cliente();
    tomar_numeros();
    bloqueo.emplace(principal);
    for (int n = 1; n <= cuantos; ++n) anadir(n);
    for (int n = 1; n <= cuantos; ++n) costear(n);
    for (int n = cuantos; n >= 1; --n) {  // ends on the first
      apuntar(n);
      bool ok = false;
      r_marcar_valor_apuntado_off(principal, marca_bloqueo, ok);
      exigir(ok, "Eve A322343");
    }
    bloqueo.reset();
  }

  // Takes back what has been stored. The numbers stay used.
  void deshacer()
  {
    if (anadidos > 0 && !bloqueo) bloqueo.emplace(principal);
    for (int n = 1; n <= anadidos; ++n) {
      for (const trelacion r : {principal, paralela}) {
        bool ok = false;
        if (buscar_componente(r, n)) r_eliminar_valor_apuntado(r, ok);
      }
      if (const QString texto = archivo_texto(n); fexiste(texto)) eliminar_fichero_por_nombre(texto);
    }
    bloqueo.reset();
  }

private:
  void leer_producto_y_cliente()
  {
    producto_descripcion.clear();
    const auto de_producto = [&](const char* parte) { return buscar(rpro, CODIGO, a.producto, parte); };
    if (mayusculas(de_producto("Atributos")).contains(QStringLiteral("ID")))
      producto_descripcion = de_producto("Descripcion");
    plantilla = de_producto("Plantilla");
    if (plantilla.isEmpty()) plantilla = producto_defecto;
    mancha = de_producto("% Mancha");
    if (mancha.isEmpty()) mancha = QStringLiteral("10");

    const bool por_codigo = !a.codigo_cliente.isEmpty();
    const auto de_cliente = [&](const char* parte) {
      return por_codigo ? buscar(rcl, QStringLiteral("Código"), a.codigo_cliente, parte)
                        : buscar(rcl, QStringLiteral("Nombre"), a.cliente, parte);
    };
    margen = de_producto("% Margen");
    if (margen.isEmpty()) margen = de_cliente("% Margen");
    if (margen.isEmpty()) margen = porcentaje_beneficio;
    agente = codigo_agente_usuario.isEmpty() ? de_cliente("Codigo Agente") : codigo_agente_usuario;
    comision = buscar(rag, QStringLiteral("Código"), agente, "% Comision");
  }

  // The configuration record holds the last numbers given out.
  void tomar_numeros()
  {
    const TBloqueo numeros(rcf);
    r_apuntar_primer_valor(rcf);
    tvalor cf;
    exigir(r_leer_valor_apuntado(rcf, cf), "Eve A121243");
    const auto tomar = [&](const QString& contador, int numero_de_ellos, trelacion r, const QString& parte) {
      int ultimo = textoae(r_lvp_por_nombre(cf, rcf, contador));
      for (int n = 1; n <= numero_de_ellos; ++n)
        if (existe(r, parte, ultimo + n)) {  // a restored counter lags behind the jobs
          ultimo += n;
          n = 0;
        }
      exigir(r_evp_por_nombre(cf, rcf, contador, enteroat(ultimo + numero_de_ellos)), "Eve A121243");
      return ultimo;
    };
    if (a.es_conjunto())
      conjunto = enteroat(tomar(QStringLiteral("Nº Conjunto"), 1, principal, QStringLiteral("Conjunto nº")) + 1);
    ultimo_presupuesto = tomar(QStringLiteral("Nº Presupuesto"), cuantos, rpr1, NUMERO);
    if (a.es_ot) ultima_ot = tomar(OT, cuantos, rot, OT);
    bool ok = false;
    r_reemplazar_valor_apuntado(rcf, cf, ok);
    exigir(ok, "Eve A121243");
  }

  QString presupuesto(int n) const { return enteroat(ultimo_presupuesto + n); }
  QString orden(int n) const { return enteroat(ultima_ot + n); }
  QString texto(int n) const { return QStringLiteral("Txt\\") + presupuesto(n); }
  QString archivo_texto(int n) const { return path_servidor + texto(n) + QStringLiteral(".txt"); }

  bool buscar_componente(trelacion r, int n)
  {
    bool ok = false;
    if (a.es_ot)
      r_apuntar_por_valor_parte_igual(r, OT, orden(n), ok);
    else
      ok = r == principal ? a_apuntar_rpr1_presupuesto_variante(r, presupuesto(n))
                          : a_apuntar_rpr2_presupuesto_variante(r, presupuesto(n));
    return ok && !r_ninguno(r);
  }
  void apuntar(int n) { exigir(buscar_componente(principal, n) && buscar_componente(paralela, n), "Eve A435543"); }

  // The components of a set must stand next to each other.
  void anadir(int n)
  {
    tvalor v, d;
    r_inicializar_valor_pasado(principal, v);
    r_inicializar_valor_pasado(paralela, d);
    rellenar(v, n);
    rellenar_detalle(d, n);
    anadidos = n;
    bool ok = false;
    r_anadir_valor(principal, v, ok);
    exigir(ok, "Eve A435543");
    r_marcar_valor_apuntado_on(principal, marca_bloqueo, ok);
    exigir(ok, "Eve A412343");
    r_anadir_valor(paralela, d, ok);
    exigir(ok, "Eve A5543");
  }

  void rellenar(tvalor& v, int n)
  {
    const TComponenteAsistente& c = a.componentes[size_t(n - 1)];
    const auto poner = [&](const char* parte, const QString& valor) {
      return r_evp_por_nombre(v, principal, QString::fromUtf8(parte), valor);
    };
    poner("Tipo", plantilla);
    exigir(plantilla.isEmpty() || a_actualizar_con_tipo_trabajo_valor_pasado(principal, v, plantilla, false),
           "Eve A225543");
    exigir(a.es_ot ? poner("Nº OT", orden(n)) : poner("Número", presupuesto(n)) && poner("Variante", "1"),
           "Eve A556443");
    exigir(poner("Conjunto nº", conjunto), "Eve A554154");
    exigir(poner("txt", texto(n)), "Eve A5543");
    exigir(poner("Producto", a.producto) && poner("Cliente", a.cliente), "Eve A255123");
    poner("Codigo Cliente", a.codigo_cliente);
    if (!agente.isEmpty()) {
      poner("Codigo Agente", agente);
      poner("Com. Agente %", comision);
    }
    exigir(poner("Trabajo", descripcion(c)), "Eve A245343");
    if (!margen.isEmpty()) exigir(poner("Margen Int. %", margen), "Eve A155443");
    exigir(poner("% Mancha", mancha), "Eve A155213");
    poner("Cant. Acabado", cantidad(c));
    if (con_originales()) poner("Numero Originales", enteroat(a.originales));
    poner("Caracteristicas", caracteristicas(c, n));
    if (a.trabajo == TTrabajoNuevo::Libre) {
      poner("Tintas", "0");
      for (const char* parte : {"Dim. Acabado", "Dim. Impresión", "Impr.", "Gr", "Tipo Soporte", "Dim. Soporte"})
        poner(parte, {});
      return;
    }
    poner("Dim. Acabado", acabado(c));
    poner("Tintas", c.tintas);
    poner("Dim. Impresión", c.impresion);
    poner("Impr.", c.maquina);
    poner("Gr", c.gramaje);
    poner("Tipo Soporte", c.tipo_soporte);
    poner("Dim. Soporte", c.soporte);
    poner("Articulo Tinta", buscar(rop, QStringLiteral("Operación"), c.maquina, "Articulo Tinta"));
    if (!c.articulo.isEmpty()) poner("Art.", c.articulo);
  }

  void rellenar_detalle(tvalor& d, int n)
  {
    // The sheet of a free concept shows no operations: their cost would be hidden in its price.
    exigir(plantilla.isEmpty() || a.trabajo == TTrabajoNuevo::Libre ||
               a_actualizar_con_tipo_trabajo_valor_pasado(paralela, d, plantilla, true),
           "Eve A225743");
    exigir(a.es_ot ? r_evp_por_nombre(d, paralela, OT, orden(n))
                   : r_evp_por_nombre(d, paralela, PRESUPUESTO, presupuesto(n) + QStringLiteral("/1")),
           "Eve A25543");
    exigir(r_evp_por_nombre(d, paralela, TXT, texto(n)), "Eve A15543");
    if (const QString modelo = QStringLiteral("PlanDesc.tu");
        insertar_plantilla_descripcion_ampliada && fexiste(modelo))
      copiar_fichero_texto(modelo, archivo_texto(n));
  }

  // In a set, the product's description and the component's name: "Magazine[Cover]". The name is never cut.
  QString descripcion(const TComponenteAsistente& c) const
  {
    if (!a.es_conjunto()) return producto_descripcion;
    return producto_descripcion.left(98 - int(c.nombre.size())) + u'[' + c.nombre + u']';
  }

  bool con_originales() const
  {
    return a.trabajo == TTrabajoNuevo::GranFormato || a.trabajo == TTrabajoNuevo::Reprografia;
  }
  // Up to 6 pages are printed open: a sheet, a leaflet, a brochure of three panels.
  bool plano(const TComponenteAsistente& c) const { return a.trabajo == TTrabajoNuevo::Paginado && c.paginas < 8; }

  QString cantidad(const TComponenteAsistente& c) const
  {
    const QString copias = enteroat(a.ejemplares);
    if (a.trabajo == TTrabajoNuevo::Paginado) return plano(c) ? copias : copias + u'x' + enteroat(c.paginas / 2);
    if (a.trabajo == TTrabajoNuevo::Talonario) return copias + u'x' + c.por_talonario;
    return con_originales() && a.por_original ? enteroat(a.ejemplares * a.originales) : copias;
  }
  QString acabado(const TComponenteAsistente& c) const
  {
    const int paneles = c.paginas / 2;
    if (!plano(c) || paneles < 2) return c.acabado;
    return AltoFormato(c.acabado) + u'x' + realat(0, 2, textoan(AnchoFormato(c.acabado)) * paneles);
  }
  QString caracteristicas(const TComponenteAsistente& c, int n) const
  {
    QString letras = QStringLiteral("P");
    switch (a.trabajo) {
      case TTrabajoNuevo::Paginado:
        letras += plano(c) ? u'G' : u'P';
        break;
      case TTrabajoNuevo::Talonario:
        letras += a.copiativo ? QStringLiteral("TH(%1)").arg(cuantos) : QStringLiteral("N");
        break;
      case TTrabajoNuevo::GranFormato:
        letras += u'L';
        break;
      case TTrabajoNuevo::Reprografia:
        letras += u'R';
        break;
      case TTrabajoNuevo::Libre:
        letras += u'C';
        break;
      default:
        letras += u'G';
    }
    if (n == 1 && a.es_conjunto()) letras += u'O';
    if (a.trabajo != TTrabajoNuevo::Libre && leer_tintas(c.tintas).mayor() >= 4) letras += u'E';
    return letras;
  }

  void costear(int n)
  {
    ActualizarPorcentajeBloqueoRelacion(principal, double(n) / cuantos);
    if (a.trabajo != TTrabajoNuevo::Libre && a.componentes[size_t(n - 1)].maquina.isEmpty()) elegir_maquina(n);
    apuntar(n);
    r_marcar_todos_los_valores_parte_como_no_modificados(principal);
    r_marcar_todos_los_valores_parte_como_no_modificados(paralela);
    tdatos_impresion datos;
    if (!a_calcular_pr_valor_apuntado(principal, paralela, {true, a.es_ot, n}, datos))
      d_track("Suc A470047");  // the sheet shows what is missing
  }

  // The sheets of a carbonless set share the press chosen for the first.
  void elegir_maquina(int n)
  {
    apuntar(n);
    if (n > 1 && a.trabajo == TTrabajoNuevo::Talonario && !maquina_elegida_propuesta.isEmpty()) {
      tvalor v;
      bool ok = false;
      exigir(r_leer_valor_apuntado(principal, v), "Eve A5523235");
      r_evp_por_nombre(v, principal, "Impr.", maquina_elegida_propuesta);
      r_evp_por_nombre(v, principal, "Articulo Tinta",
                       buscar(rop, QStringLiteral("Operación"), maquina_elegida_propuesta, "Articulo Tinta"));
      r_reemplazar_valor_apuntado(principal, v, ok);
      exigir(ok, "Eve A5523235");
      return;
    }
    bloqueo.reset();  // others need not wait for the user's choice
    exigir(a_buscar_operacion_impresion_idonea(principal, paralela, a.es_ot, n), "Eve A422102");
    bloqueo.emplace(principal);
  }

  const TRespuestasAsistente& a;
  const trelacion principal, paralela;
  const int cuantos;
  int anadidos = 0, ultimo_presupuesto = 0, ultima_ot = 0;
  QString conjunto, producto_descripcion, plantilla, mancha, margen, agente, comision;
  std::optional<TBloqueo> bloqueo;
};
}

bool CrearPresupuestoDesdeAsistente(const TRespuestasAsistente& respuestas)
{
  maquina_elegida_propuesta.clear();
  escalado_en_curso = escalado_sin_parar = false;
  CursorEsperar();
  TAltaTrabajo alta(respuestas);
  const auto acabar = [] {
    h_espere_out();
    CursorNormal();
  };
  try {
    alta.crear();
    acabar();
    return true;
  } catch (const TFalloAlta& fallo) {
    d_track(fallo.codigo);
    alta.deshacer();
    acabar();
    h_mensaje_key(respuestas.es_ot ? QStringLiteral("The work order could not be made. Nothing was stored.")
                                   : QStringLiteral("The quote could not be made. Nothing was stored."));
    return false;
  } catch (...) {  // a disk error, or the user gave up waiting for another workstation
    alta.deshacer();
    acabar();
    throw;
  }
}
