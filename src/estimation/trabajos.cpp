#include "estimation/trabajos.h"

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"

using namespace parte_trabajo;

namespace
{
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

QString ArchivoTrabajo(trelacion r, const tvalor& v)
{
  return path_servidor + TxtTrabajo(r, v) + QStringLiteral(".txt");
}

QString LeerClaveTrabajo(trelacion principal, const tvalor& v)
{
  return es_ot(principal) ? r_lvp_por_nombre(v, principal, OT) : a_leer_presupuesto_variante(principal, v);
}

QString NumeroPresupuesto(const QString& clave)
{
  return clave.endsWith(QStringLiteral("/1")) ? clave.chopped(2) : clave;
}

TRegistro LeerTrabajo(trelacion principal, const QString& clave)
{
  if (es_ot(principal)) return {principal, OT, clave};
  const QString variante = clave.section(u'/', 1, 1);
  return {principal,
          {{NUMERO, clave.section(u'/', 0, 0)}, {VARIANTE, variante.isEmpty() ? QStringLiteral("1") : variante}}};
}

bool ApuntarTrabajo(trelacion principal, const QString& clave)
{
  const TRegistro trabajo = LeerTrabajo(principal, clave);
  if (trabajo) trabajo.apuntar();
  return bool(trabajo);
}

QList<TRegistro> ComponentesTrabajo(const TRegistro& componente)
{
  if (!componente) return {};
  const QString conjunto = componente.texto(CONJUNTO);
  return conjunto.isEmpty() ? QList<TRegistro>{componente}
                            : TRegistro::todos(componente.relacion(), CONJUNTO, conjunto);
}

double ImporteTrabajo(const TRegistro& componente)
{
  double suma = 0;
  for (const TRegistro& c : ComponentesTrabajo(componente)) suma += c.numero(QStringLiteral("TOTAL NETO"));
  return suma;
}

bool TrabajoEnUso(const QList<TRegistro>& componentes)
{
  return std::ranges::any_of(componentes, [](const TRegistro& componente) {
    const TCursorGuardado cursor(componente.relacion());
    componente.apuntar();
    return ValorApuntadoEnUso(componente.relacion());
  });
}

QString a_leer_presupuesto_variante(trelacion r, const tvalor& v)
{
  return r_lvp_por_nombre(v, r, NUMERO) + u'/' + r_lvp_por_nombre(v, r, VARIANTE);
}

bool a_apuntar_rpr1_presupuesto_variante(trelacion r, const QString& clave)
{
  return ApuntarTrabajo(r, clave);
}

bool a_apuntar_rpr2_presupuesto_variante(trelacion r, const QString& clave)
{
  return ApuntarPorParte(r, PRESUPUESTO, clave.contains(u'/') ? clave : clave + QStringLiteral("/1"));
}

bool leer_paralelo(trelacion principal, const tvalor& v, trelacion paralela, tvalor& d)
{
  const QString clave = LeerClaveTrabajo(principal, v);
  const TRegistro detalle(paralela, es_ot(principal) ? OT : PRESUPUESTO, clave);
  if (!detalle) return false;
  detalle.apuntar();
  d = detalle.valor;
  return true;
}

bool reemplazar_cabecera(trelacion principal, const tvalor& v)
{
  const TBloqueo bloqueo(principal);
  bool ok = ApuntarTrabajo(principal, LeerClaveTrabajo(principal, v));
  if (ok) r_reemplazar_valor_apuntado(principal, v, ok);
  return ok;
}

void MensajePresupuestoOTIncompleto(bool ot)
{
  h_mensaje_key(St(ot ? 10191 : 10192));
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
  // Of a deleted operation that is always done the user is told when the job is priced.
  TCatalogoCosteo catalogo;
  for (int linea = 0; detalle && linea < 15; ++linea) {
    const QString codigo = valor.texto(primera + 7 * linea);
    const bool se_hace = !codigo.isEmpty() && valor.texto(primera + 7 * linea + 1).contains(u'#');
    if (!se_hace && !catalogo.operacion(codigo).encontrada) vaciar(linea);
  }
  return true;
}

// ---- Texts ----

QString SinCorchetes(QString texto)
{
  return texto.replace(u'[', u'(').replace(u']', u')');
}

// The text is stored in lines of one part each. A line that ended only because its next word had no room goes on.
QString LeerDescripcionTrabajo(const tvalor& valor, trelacion r, const QString& separador)
{
  QString anterior = r_lvp_por_nombre(valor, r, TRABAJO);
  // The component's name stands behind it, in brackets.
  const bool en_conjunto = !r_lvp_por_nombre(valor, r, CONJUNTO).isEmpty();
  QString texto = en_conjunto ? anterior.section(u'[', 0, 0).trimmed() : anterior;
  for (int i = 2; i <= 4; ++i) {
    const QString linea = r_lvp_por_nombre(valor, r, TRABAJO + u' ' + enteroat(i));
    if (linea.isEmpty()) continue;
    const bool palabra_cortada = anterior.size() == maximo_longitud_parte && !anterior.contains(u' ');
    const bool sin_sitio = anterior.size() + 1 + linea.section(u' ', 0, 0).size() > maximo_longitud_parte;
    if (!texto.isEmpty() && !palabra_cortada) texto += sin_sitio ? QStringLiteral(" ") : separador;
    texto += linea;
    anterior = linea;
  }
  return texto;
}

QString extraer_acabados(const tvalor& valor, trelacion principal, trelacion paralela, bool& varios)
{
  QStringList acabados;
  const TCursorGuardado cursor(paralela);
  TCatalogoCosteo catalogo;  // read once
  tvalor d;
  const int primera = indice_parte_relacion_por_nombre(paralela, QStringLiteral("Operacion 1"));
  const bool leido = leer_paralelo(principal, valor, paralela, d);
  for (int i = 0; leido && i < 15; ++i) {
    const int parte = primera + 7 * i;
    if (d.vacio(parte) || textoan(d.texto(parte + 6)) <= 0) continue;
    const QString codigo = d.texto(parte);
    const tdatos_operacion t = TarjetaDeLinea(paralela, d, codigo);
    // Jobs priced long ago do not say what a deleted card was: better named than left out.
    const bool se_ignora = !t.encontrada && t.atributos.isEmpty() &&
                           !misma_clave(codigo, r_lvp_por_nombre(valor, principal, QStringLiteral("Impr.")));
    if (!t.es('X') && !se_ignora) continue;
    QString descripcion = d.texto(parte + 1).remove(QRegularExpression(QStringLiteral("\\{[^}]*\\}"))).trimmed();
    if (descripcion.isEmpty()) descripcion = t.descripcion;
    acabados << (t.es('Y') && !descripcion.isEmpty() ? descripcion : t.encontrada ? t.codigo : codigo);
  }
  varios = acabados.size() > 1;
  return acabados.join(QStringLiteral(", "));
}
