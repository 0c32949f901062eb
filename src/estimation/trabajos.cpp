#include "estimation/trabajos.h"

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"

namespace
{
const QString NUMERO = QStringLiteral("Número"), VARIANTE = QStringLiteral("Variante"), OT = QStringLiteral("Nº OT"),
              CONJUNTO = QStringLiteral("Conjunto nº"), PRESUPUESTO = QStringLiteral("Presupuesto"),
              TXT = QStringLiteral("txt"), TRABAJO = QStringLiteral("Trabajo");

bool es_ot(trelacion r)
{
  return indice_parte_relacion_por_nombre(r, OT) > 0;
}

QString archivo_texto(const QString& txt)
{
  return path_servidor + txt + QStringLiteral(".txt");
}

// Imported jobs name any file: only those below the folder of the descriptions are theirs.
bool es_descripcion(const QString& txt)
{
  const QStringList pasos = QString(txt).replace(u'\\', u'/').split(u'/');
  return pasos.size() > 1 && pasos[0].compare(TXT, Qt::CaseInsensitive) == 0 && !pasos.contains(QStringLiteral(".."));
}
}

QString TxtTrabajo(trelacion r, const tvalor& v)
{
  if (const QString txt = r_lvp_por_nombre(v, r, TXT); es_descripcion(txt)) return txt;
  return es_ot(r) ? QStringLiteral("Txt\\OT") + r_lvp_por_nombre(v, r, OT)
                  : QStringLiteral("txt\\") + r_lvp_por_nombre(v, r, NUMERO);
}

QString a_leer_presupuesto_variante(trelacion r, const tvalor& v)
{
  return r_lvp_por_nombre(v, r, NUMERO) + u'/' + r_lvp_por_nombre(v, r, VARIANTE);
}

bool a_apuntar_rpr1_presupuesto_variante(trelacion r, const QString& clave)
{
  const QString variante = clave.contains(u'/') ? clave.section(u'/', 1, 1) : QStringLiteral("1");
  bool ok = false;
  r_apuntar_por_clave_otro_campo(r, NUMERO, VARIANTE, clave.section(u'/', 0, 0), variante, ok);
  return ok;
}

bool a_apuntar_rpr2_presupuesto_variante(trelacion r, const QString& clave)
{
  bool ok = false;
  r_apuntar_por_valor_parte_igual(r, PRESUPUESTO, clave.contains(u'/') ? clave : clave + QStringLiteral("/1"), ok);
  return ok;
}

bool leer_paralelo(trelacion principal, const tvalor& v, trelacion paralela, tvalor& d)
{
  bool ok = false;
  if (es_ot(principal))
    r_apuntar_por_valor_parte_igual(paralela, OT, r_lvp_por_nombre(v, principal, OT), ok);
  else
    ok = a_apuntar_rpr2_presupuesto_variante(paralela, a_leer_presupuesto_variante(principal, v));
  return ok && !r_ninguno(paralela) && r_leer_valor_apuntado(paralela, d);
}

QString ConvertirNumeroPaginas(const QString& numero, QChar tipo_anterior, QChar tipo)
{
  const bool antes = tipo_anterior.toUpper() == u'P', ahora = tipo.toUpper() == u'P';
  const int n = textoae(numero);
  if (antes == ahora || n <= 0) return numero;
  return enteroat(ahora ? 2 * n : (n + 1) / 2);
}

bool reemplazar_cabecera(trelacion principal, const tvalor& v)
{
  const TBloqueo bloqueo(principal);
  bool ok = false;
  if (es_ot(principal))
    r_apuntar_por_valor_parte_igual(principal, OT, r_lvp_por_nombre(v, principal, OT), ok);
  else
    ok = a_apuntar_rpr1_presupuesto_variante(principal, a_leer_presupuesto_variante(principal, v));
  if (!ok || r_ninguno(principal)) return false;
  r_reemplazar_valor_apuntado(principal, v, ok);
  return ok;
}

void MensajePresupuestoOTIncompleto(bool ot)
{
  h_mensaje_key(St(ot ? 10191 : 10192));
}

// ---- Copies ----

bool a_numero_nuevo(const QString& contador, trelacion r, const QString& parte, QString& numero)
{
  const TBloqueo bloqueo(rcf);
  r_apuntar_primer_valor(rcf);
  tvalor cf;
  if (!r_leer_valor_apuntado(rcf, cf)) return false;
  int n = textoae(r_lvp_por_nombre(cf, rcf, contador));
  tvalor ocupado;
  do numero = enteroat(++n);
  while (leer_registro(r, parte, numero, ocupado));
  bool ok = false;
  r_evp_por_nombre(cf, rcf, contador, numero);
  r_reemplazar_valor_apuntado(rcf, cf, ok);
  return ok;
}

namespace
{
// A temporary relation with one record.
trelacion relacion_con(trelacion modelo, const tvalor& v)
{
  trelacion r = 0;
  bool ok = false;
  r_copiar_vacia(r, modelo, ok);
  if (!ok) return 0;
  r_anadir_valor(r, v, ok);
  if (ok) return r;
  r_eliminar(r);
  return 0;
}

void renovar_sellos(trelacion r, tvalor& v)
{
  for (const char* parte : {"Registro creado por", "Registro creado el", "Registro modificado por",
                            "Registro modificado el", "Registro bloqueado por", "Registro bloqueado el"})
    if (const int i = indice_parte_relacion_por_nombre(r, QString::fromLatin1(parte)); i > 0) v.poner(i, {});
  const int autor = indice_parte_relacion_por_nombre(r, QStringLiteral("Registro creado por"));
  if (autor <= 0) return;
  v.poner(autor, usuario_actual);
  v.poner(indice_parte_relacion_por_nombre(r, QStringLiteral("Registro creado el")), tiempo_sistema_dd_mm_aaaa_hh_mm());
}

bool copiar_descripcion(const QString& origen, const QString& destino)
{
  const QString archivo = archivo_texto(destino), fuente = archivo_texto(origen);
  if (fexiste(archivo)) eliminar_fichero_por_nombre(archivo);
  return !fexiste(fuente) || CopiarFicheroComprobado(fuente, archivo);
}

// Appends both halves of a job, or neither.
bool anadir_trabajo(trelacion principal, const tvalor& v, trelacion paralela, const tvalor& d, const QString& parte,
                    const QString& clave)
{
  const TBloqueo bloqueo(principal);
  bool ok = false;
  r_anadir_valor(principal, v, ok);
  if (!ok) return false;
  r_anadir_valor(paralela, d, ok);
  if (ok) return true;
  r_comprobar_y_eliminar_ultimo_valor_con_indices(principal, parte, clave, ok);
  return false;
}

void estrenar(trelacion r, tvalor& v, const QString& conjunto, const char* estado)
{
  r_evp_por_nombre(v, r, CONJUNTO, conjunto);
  r_evp_por_nombre(v, r, QStringLiteral("Fecha"), tiempo_sistema_dd_mm_aaaa());
  r_evp_por_nombre(v, r, QStringLiteral("Estado"), QString::fromLatin1(estado));
  // Only where it fits: the end of the line may be the name of the component.
  const QString trabajo = St(912) + u' ' + r_lvp_por_nombre(v, r, TRABAJO);
  if (trabajo.size() <= maximo_longitud_parte) r_evp_por_nombre(v, r, TRABAJO, trabajo);
  renovar_sellos(r, v);
}

bool leer_mitades(trelacion principal, trelacion paralela, tvalor& v, tvalor& d)
{
  if (!r_leer_valor_apuntado(principal, v)) return false;
  if (leer_paralelo(principal, v, paralela, d)) return true;
  MensajePresupuestoOTIncompleto(es_ot(principal));
  return false;
}

bool copia_de_trabajo(trelacion principal, const tvalor& v, trelacion paralela, const tvalor& d, TCopia& copia)
{
  copia.principal = relacion_con(principal, v);
  copia.paralela = relacion_con(paralela, d);
  if (copia.principal && copia.paralela) return true;
  if (copia.principal) r_eliminar(copia.principal);
  if (copia.paralela) r_eliminar(copia.paralela);
  copia = {};
  return false;
}
}

bool a_crear_copia_presupuesto_apuntado(trelacion principal, trelacion paralela, const TOpcionesCopia& o, TCopia& copia)
{
  copia = {};
  tvalor v, d;
  if (!leer_mitades(principal, paralela, v, d)) return false;
  const bool de_trabajo = !o.clave_nueva.isEmpty();
  QString numero = o.clave_nueva.section(u'/', 0, 0);
  if (!de_trabajo && !a_numero_nuevo(QStringLiteral("Nº Presupuesto"), principal, NUMERO, numero)) return false;
  const QString variante = o.clave_nueva.contains(u'/') ? o.clave_nueva.section(u'/', 1, 1) : QStringLiteral("1");
  const QString txt = QStringLiteral("txt\\") + numero, clave = numero + u'/' + variante;
  if (o.copiar_texto && !copiar_descripcion(TxtTrabajo(principal, v), txt)) return false;
  r_evp_por_nombre(v, principal, NUMERO, numero);
  r_evp_por_nombre(v, principal, VARIANTE, variante);
  r_evp_por_nombre(v, principal, TXT, txt);
  r_evp_por_nombre(d, paralela, PRESUPUESTO, clave);
  r_evp_por_nombre(d, paralela, TXT, txt);
  copia.clave = clave;
  if (de_trabajo) {
    const bool hecha = copia_de_trabajo(principal, v, paralela, d, copia);
    if (hecha) copia.clave = clave;
    return hecha;
  }
  estrenar(principal, v, o.numero_conjunto, "E");
  r_evp_por_nombre(v, principal, QStringLiteral("Acep."), QStringLiteral("N"));
  return anadir_trabajo(principal, v, paralela, d, NUMERO, numero);
}

namespace
{
void estrenar_ot(trelacion r, tvalor& v, const QString& conjunto)
{
  estrenar(r, v, conjunto, "A");
  r_evp_por_nombre(v, r, QStringLiteral("Liquidado"), QStringLiteral("N"));
  for (const char* parte :
       {"Compr.", "Pres.", "Alb.", "Fact.", "DESV.", "Desviacion Real", "% Merma Global", "Ejemplares Previstos",
        "% Desviacion Ejemplares", "% Desviacion Efectiva", "Importe Desviacion Efectiva", "Coste Total Previsto",
        "% Desviacion Real", "% Desviacion Presupuesto", "Fin", "Plazo Entrega", "Dias Retraso", "Service Level"})
    r_evp_por_nombre(v, r, QString::fromLatin1(parte), {});
}

bool copiar_ot_nueva(trelacion principal, trelacion paralela, const QString& conjunto, TCopia& copia)
{
  tvalor v, d;
  QString numero;
  if (!leer_mitades(principal, paralela, v, d) || !a_numero_nuevo(OT, principal, OT, numero)) return false;
  const QString txt = QStringLiteral("Txt\\OT") + numero;
  if (!copiar_descripcion(TxtTrabajo(principal, v), txt)) return false;
  estrenar_ot(principal, v, conjunto);
  for (const auto& [r, valor] : {std::pair<trelacion, tvalor*>{principal, &v}, {paralela, &d}}) {
    r_evp_por_nombre(*valor, r, OT, numero);
    r_evp_por_nombre(*valor, r, TXT, txt);
  }
  copia.clave = numero;
  return anadir_trabajo(principal, v, paralela, d, OT, numero);
}
}

bool a_crear_copia_ot_apuntada(trelacion principal, trelacion paralela, const TOpcionesCopia& o, TCopia& copia)
{
  copia = {};
  if (o.clave_nueva.isEmpty()) return copiar_ot_nueva(principal, paralela, o.numero_conjunto, copia);
  tvalor v, d;
  if (!leer_mitades(principal, paralela, v, d)) return false;
  r_evp_por_nombre(v, principal, TXT, TxtTrabajo(principal, v));  // edited in place, also under the copy's number
  r_evp_por_nombre(v, principal, OT, o.clave_nueva);
  r_evp_por_nombre(d, paralela, OT, o.clave_nueva);
  if (!copia_de_trabajo(principal, v, paralela, d, copia)) return false;
  copia.clave = o.clave_nueva;
  return true;
}

bool a_crear_copia_ot_apuntada_conjunto(trelacion principal, trelacion paralela, const TOpcionesCopia& o, TCopia& copia)
{
  copia = {};
  tvalor apuntada;
  if (!r_leer_valor_apuntado(principal, apuntada)) return false;
  const QString conjunto = r_lvp_por_nombre(apuntada, principal, CONJUNTO),
                numero = r_lvp_por_nombre(apuntada, principal, OT);
  if (conjunto.isEmpty()) return false;
  trelacion miembros = 0;
  if (!extraer_registros(principal, CONJUNTO, conjunto, miembros)) return false;
  bool ok = false;

  if (!o.numero_conjunto.isEmpty()) {  // a working copy: every member under its own number
    r_copiar_vacia(copia.paralela, paralela, ok);
    Recorrer(miembros, [&](const tvalor& v) {
      tvalor d;
      ok = ok && leer_paralelo(principal, v, paralela, d);
      if (ok) r_anadir_valor(copia.paralela, d, ok);
      return ok;
    });
    copia.principal = miembros;
    copia.clave = numero;
    if (ok) return true;
    MensajePresupuestoOTIncompleto(true);
    r_eliminar(miembros);
    if (copia.paralela) r_eliminar(copia.paralela);
    copia = {};
    return false;
  }

  QString nuevo;
  ok = a_numero_nuevo(QStringLiteral("Nº Conjunto"), principal, CONJUNTO, nuevo);
  QStringList numeros;
  Recorrer(miembros, [&](const tvalor& v) {
    numeros << r_lvp_por_nombre(v, miembros, OT);
    return true;
  });
  r_eliminar(miembros);
  for (const QString& n : numeros) {
    if (!ok) break;
    r_apuntar_por_valor_parte_igual(principal, OT, n, ok);
    TCopia una;
    ok = ok && !r_ninguno(principal) && copiar_ot_nueva(principal, paralela, nuevo, una);
    if (ok && n == numero) copia.clave = una.clave;
  }
  return ok;
}

// ---- Components ----

bool LeerComponentesTrabajoApuntado(trelacion principal, trelacion paralela, bool con_datos, TComponentesConjunto& c,
                                    trelacion* conjunto)
{
  c.componente.clear();
  if (conjunto) *conjunto = 0;
  tvalor apuntado;
  if (!r_leer_valor_apuntado(principal, apuntado)) return false;
  const TCursorGuardado cursor(principal), cursor_paralela(paralela);
  const QString numero = r_lvp_por_nombre(apuntado, principal, CONJUNTO);
  TCatalogoCosteo catalogo;
  const auto anadir = [&](const tvalor& v) {
    TComponente k;
    k.principal = v;
    if (!leer_paralelo(principal, v, paralela, k.paralelo)) {
      c.componente.clear();
      return false;
    }
    k.nombre = coger_funcion(r_lvp_por_nombre(v, principal, TRABAJO), u'[', u']');
    if (k.nombre.isEmpty()) k.nombre = St(830);
    if (con_datos) k.datos = datos_de_componente(principal, paralela, k.principal, k.paralelo);
    c.componente.push_back(std::move(k));
    return c.componente.size() < 8;
  };
  if (numero.isEmpty()) {
    anadir(apuntado);
    return !c.componente.empty();
  }
  trelacion miembros = 0;
  if (!extraer_registros(principal, CONJUNTO, numero, miembros)) return false;
  Recorrer(miembros, anadir);
  if (conjunto && !c.componente.empty())
    *conjunto = miembros;
  else
    r_eliminar(miembros);
  return !c.componente.empty();
}

// ---- Templates ----

bool a_actualizar_con_tipo_trabajo_valor_pasado(trelacion r, tvalor& valor, const QString& tipo, bool detalle)
{
  const trelacion plantillas = detalle ? rti2 : rti;
  const QString clave = QStringLiteral("Tipo");
  tvalor plantilla;
  if (!leer_registro(plantillas, clave, tipo, plantilla) &&
      !leer_registro(plantillas, clave, QStringLiteral("GENERAL"), plantilla)) {
    h_mensaje_key(St(10120) + tipo + St(10121) + St(784) + St(10122));
    return false;
  }
  const int primera = detalle ? indice_parte_relacion_por_nombre(r, QStringLiteral("Operacion 1")) : 0;
  const auto vaciar = [&](int linea) {
    for (int campo = 0; campo < 7; ++campo) valor.poner(primera + 7 * linea + campo, {});
  };
  for (int linea = 0; detalle && linea < 15; ++linea) vaciar(linea);
  const tdescriptor_relacion* d = r_descriptor(plantillas);
  for (int i = 1; i <= d->numero_partes(); ++i) {
    const QString& nombre = d->parte(i).nombre;
    if (plantilla.vacio(i) || nombre.startsWith(QStringLiteral("Registro "))) continue;
    if (indice_parte_relacion_por_nombre(r, nombre) > 0) r_evp_por_nombre(valor, r, nombre, plantilla.texto(i));
  }
  TCatalogoCosteo catalogo;
  for (int linea = 0; detalle && linea < 15; ++linea)
    if (!catalogo.operacion(valor.texto(primera + 7 * linea)).encontrada) vaciar(linea);
  return true;
}

// ---- Texts ----

QString LeerDescripcionTrabajo(const tvalor& valor, trelacion r, const QString& separador)
{
  QString primera = r_lvp_por_nombre(valor, r, TRABAJO);
  // The component's name stands behind it, in brackets.
  if (!r_lvp_por_nombre(valor, r, CONJUNTO).isEmpty()) primera = primera.section(u'[', 0, 0).trimmed();
  QStringList lineas{primera};
  for (int i = 2; i <= 4; ++i) lineas << r_lvp_por_nombre(valor, r, TRABAJO + u' ' + enteroat(i));
  lineas.removeAll(QString());
  return lineas.join(separador);
}

QString extraer_acabados(const tvalor& valor, trelacion principal, trelacion paralela, bool& varios)
{
  QStringList acabados;
  const TCursorGuardado cursor(paralela);
  TCatalogoCosteo catalogo;
  tvalor d;
  const int primera = indice_parte_relacion_por_nombre(paralela, QStringLiteral("Operacion 1"));
  const bool leido = leer_paralelo(principal, valor, paralela, d);
  for (int i = 0; leido && i < 15; ++i) {
    const int parte = primera + 7 * i;
    if (d.vacio(parte) || textoan(d.texto(parte + 6)) <= 0) continue;
    const tdatos_operacion& t = catalogo.operacion(d.texto(parte));
    if (!t.es('X')) continue;
    QString descripcion = d.texto(parte + 1).remove(QRegularExpression(QStringLiteral("\\{[^}]*\\}"))).trimmed();
    if (descripcion.isEmpty()) descripcion = t.descripcion;
    acabados << (t.es('Y') ? descripcion : t.codigo);
  }
  varios = acabados.size() > 1;
  return acabados.join(QStringLiteral(", "));
}
