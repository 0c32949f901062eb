#include "tables/relacion.h"

#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/sharing/cambios.h"

bool importando_otra_version = false;
bool indices_rehechos_en_sesion = false;

// Finds "<name>.dft". A lone "<name>.det" is unscrambled into it; `temporal`: that file is to be deleted again.
static bool encontrar_definicion(const QString& nombre, bool& temporal)
{
  const QString dft = nombre + ".dft", det = nombre + ".det";
  temporal = false;
  for (int intento = 0; intento < 5; ++intento) {
    if (fexiste(dft)) return true;
    if (fexiste(det)) {
      s_desencriptar_corto(dft, det, temporal);
      if (!temporal) d_track("Eve 84711");
      return temporal;
    }
    delay(500);
  }
  d_track("Eve 437638");
  d_track("[Abrir dft]");
  d_track("[" + nombre + "]");
  if (nombre.size() < 10) h_mensaje_key(St(10298) + mayusculas(nombre) + St(10299));
  return false;
}

static bool es_local(const QString& nombre)
{
  static const QStringList locales = {"OPOTS", "AROTS", "CO", "DE"};
  return locales.contains(mayusculas(nombre));
}

static bool rechazar_datos(const QString& nombre)
{
  h_mensaje_key(St(10300) + mayusculas(nombre) + St(10301));
  return false;
}

// Records of the right size? The remains of an interrupted append are cut off: that record was never reported as
// saved.
static bool datos_correctos(trelacion r, const QString& nombre, tdefinicion_guardada guardada)
{
  const auto* d = r_descriptor(r);
  bool ok;
  r_reparar(r, ok);
  if (!ok) d_track("Eve 87469 " + d->nombre);
  r_read_binario(r, ok);
  if (!ok) return false;
  tarchivo_datos& archivo = r_archivo(r);
  const auto revisada = [r] {
    bool bien;
    r_revisar_tras_corte(r, bien);
    if (!bien) d_track("Eve 87467 " + r_descriptor(r)->nombre);
    return bien;
  };
  if (!archivo.hay_resto()) return revisada();
  d_track("Eve 87468");
  const QString fichero = r_fichero(r, ".vab");
  d_track(fichero + " Tam. registro erroneo, espera: " + QString::number(d->tamano_registro()) + " FileSize es " +
          QString::number(fsize_por_nombre(fichero)));
  if (guardada == tdefinicion_guardada::NINGUNA) return rechazar_datos(nombre);
  archivo.quitar_resto();
  return revisada();
}

// Reads definition and data. The new relation bears the name that it is loaded under.
static bool crear_relacion(trelacion& r, const QString& nombre, tdefinicion_guardada& guardada)
{
  bool ok, temporal;
  if (!encontrar_definicion(nombre, temporal)) return false;
  r_read_definicion_texto(r, nombre, ok);
  if (temporal) eliminar_fichero_por_nombre(nombre + ".dft");
  if (!ok) {
    d_track("Eve 39834");
    return false;
  }
  auto* d = r_descriptor(r);
  r_calcular_tamano_registro(r);
  if (d->tamano_registro() > maximo_tamano_registro) {
    d_track("Eve 93847");
    return false;
  }
  if (!nombre.contains(u'\\') && !nombre.contains(u'/') && !misma_clave(d->nombre, nombre)) {
    d_track(nombre);
    d_track("[iNombre]");
    d_track("Eve 93846");
    return false;
  }
  if (es_local(d->nombre)) d->atributos |= atributo_relacion::LOCAL;
  d->nombre = nombre;
  // Another installation's tables, loaded with their folder, are read by the definition that lies beside them.
  const QString prefijo = r_prefijo(r);
  guardada = r_comparar_definicion((prefijo.isEmpty() ? carpeta_puesto() + "/" : prefijo) + nombre, nombre);
  if (guardada == tdefinicion_guardada::OTRA) {
    d_track("Eve 87466 " + nombre);
    return rechazar_datos(nombre);
  }
  if (!d->binario) {
    r_read_texto(r, r_fichero(r, ""), ok);
    if (!ok) d_track("Eve 77462");
    return ok;
  }
  const TBloqueo bloqueo(r);
  return datos_correctos(r, nombre, guardada);
}

static void rehacer_indices(trelacion r, bool& ok)
{
  h_espere_activo = r_cardinal(r) > 100;
  r_indice_rehacer(r, {}, ok);
  r_h_espere_off();
}

static bool completar_indices(trelacion r, const QString& nombre, tdefinicion_guardada guardada)
{
  if (importando_otra_version || r_vacia(r)) return true;
  // A new index must not begin with the next record: it would pass for complete.
  const bool nuevo =
      guardada == tdefinicion_guardada::OTROS_INDICES && r_indice_falta_algun_fichero(r, atributo_parte::INDICE);
  if (!nuevo && (!r_indice_falta_algun_fichero(r) || RelacionBloqueadaOtraSesion(r))) return true;
  bool ok;
  rehacer_indices(r, ok);
  if (!ok) {
    d_track("Eve 992281");
    return false;
  }
  procesos_largos += "· IndCargarFaltaIndice: " + nombre + " ";
  AnadirASecuencia("Redindexado por faltar indice completo: " + nombre);
  return true;
}

static bool indices_sospechosos(trelacion r, const QString& nombre, int n)
{
  struct tmedida {
    const char* nombre;
    int parte;
    int tolerancia;  // 0: the general one
  };
  static const tmedida medidas[] = {{"ot", 4, 2},  {"ot", 5, 0}, {"pr1", 1, 0}, {"al", 1, 0},
                                    {"al", 25, 2}, {"fa", 1, 0}, {"cl", 1, 0}};
  int tolerancia = modo_local ? 5 : 20;
  for (const int limite : {5000, 10000, 20000, 40000})
    if (n > limite) tolerancia *= 2;

  const auto medida = [&](const tmedida& m) {
    return nombre == m.nombre &&
           r_indice_tamano_indice_incorrecto_diferencia(r, m.parte, m.tolerancia ? m.tolerancia : tolerancia);
  };
  if (std::none_of(std::begin(medidas), std::end(medidas), [&](const tmedida& m) { return nombre == m.nombre; }) ||
      RelacionBloqueadaEstaSesion(r) || RelacionBloqueadaOtraSesion(r))
    return false;
  const QFileInfo datos(RutaReal(r_fichero(r, ".vab")));
  return datos.lastModified().secsTo(QDateTime::currentDateTime()) >= 30 * 60 &&
         std::any_of(std::begin(medidas), std::end(medidas), medida);
}

static bool toca_rehacer_al_azar(trelacion r, int n)
{
  int divisor = modo_local ? 200 : 400;
  if (n > 1000) divisor *= 2;
  if (n < 100) divisor /= 2;
  return QRandomGenerator::global()->bounded(1000000) % divisor == 7 && n <= (modo_local ? 2000 : 1000) &&
         !RelacionBloqueadaOtraSesion(r);
}

// Indexes drift when a workstation is switched off in the middle of its work; loading is the moment to notice.
static void revisar_indices(trelacion r, const QString& nombre)
{
  if (importando_otra_version || indices_rehechos_en_sesion || nombre == "arm" || nombre == "pth" ||
      !r_indice_alguna_parte(r))
    return;
  const int n = r_cardinal(r);
  const bool por_tamano = indices_sospechosos(r, nombre, n);
  if (!por_tamano && !toca_rehacer_al_azar(r, n)) return;
  AnadirASecuencia((por_tamano ? "Redindexado por cardinales indices: " : "Redindexado aleatorio: ") + nombre);
  if (n >= 1000)
    procesos_largos += (por_tamano ? "· IndCargarPorCardinales: " : "· IndCargarAleatorio: ") + nombre + " ";
  CursorEsperar();
  bool ok;
  rehacer_indices(r, ok);
  if (!ok) d_track("Eve 992281");
  CursorNormal();
  if (n >= 100) indices_rehechos_en_sesion = true;
}

// "quorvex REVISION" rebuilds all indexes and takes off forgotten record locks.
static bool revision_pedida(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d->disco && !(d->atributos & atributo_relacion::ES_HISTORICO) && QCoreApplication::instance() &&
         mayusculas(QCoreApplication::arguments().value(1)).contains("REVISION");
}

static bool hacer_revision(trelacion r)
{
  bool ok;
  r_indice_rehacer(r, {}, ok);
  if (!ok) {
    d_track("Eve 543281");
    return false;
  }
  r_marcar_valores_off(r, marca_bloqueo, {}, ok);
  if (!ok) d_track("Eve 543832");
  return true;
}

static void situar_en_primero(trelacion r)
{
  const auto* d = r_descriptor(r);
  const int parte =
      d->atributos & atributo_relacion::MOSTRAR_POR_INDICE_INICIAL ? r_indice_primera_parte_con_indice(r) : 0;
  bool ok = false;
  if (parte > 0) {
    r_indice_apuntar_primero(r, parte, ok);
    if (!ok) d_track("Suc 242020");
  }
  if (!ok) r_apuntar_primer_valor(r);
}

static trelacion ya_cargada(const QString& nombre)
{
  const trelacion r = r_indice_relacion_por_nombre(nombre);
  return r == 0 && misma_clave(nombre, "rmem") ? r_indice_relacion_por_nombre("rmem" + QString::number(numero_sesion))
                                               : r;
}

static bool cargar_nueva(trelacion& r, const QString& nombre)
{
  auto guardada = tdefinicion_guardada::NINGUNA;
  if (!crear_relacion(r, nombre, guardada)) return false;
  if (misma_clave(nombre, "rmem")) {
    bool ok;
    r_nombre(r, "rmem" + QString::number(numero_sesion), ok);
    if (!ok) {
      d_track("Eve 909934");
      return false;
    }
  }
  r_h_espere_off();
  if (!completar_indices(r, nombre, guardada)) return false;
  revisar_indices(r, nombre);
  if (!paralela_definida(nombre).isEmpty()) {
    tteclas con_paralela;
    con_paralela.set(2).set(56);
    r_teclas_base(r, con_paralela);
  }
  if (revision_pedida(r) && !hacer_revision(r)) return false;
  situar_en_primero(r);
  return true;
}

void r_cargar(trelacion& r, const QString& nombre, bool& ok)
{
  const QString n = nombre.left(LARGO_CORTO);
  ok = false;
  r = 0;
  if (servicios_interfaz.procesar_mensajes) servicios_interfaz.procesar_mensajes();
  if (misma_clave(n, "ST")) return d_track("Eve 326552");
  r = ya_cargada(n);
  if (r > 0) {
    ++r_descriptor(r)->referencias;
    ok = true;
    return;
  }
  trelacion nueva = 0;
  const auto soltar = qScopeGuard([&] {  // also when the disk fails: it would pass for loaded the next time
    if (!ok) r_liberar(nueva);
  });
  ok = cargar_nueva(nueva, n);
  r = ok ? nueva : 0;
}

void r_nombre(trelacion r, const QString& nombre, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 81550");
  d->nombre = nombre.left(LARGO_CORTO);
  if (r_indice_alguna_parte(r) && r_indice_faltan_todos_ficheros(r)) {
    r_indice_rehacer(r, {}, ok);
    if (!ok) return d_track("Eve 652281");
  }
  r_apuntar_primer_valor(r);
  ok = true;
}

void r_volcar_valores_binario(trelacion r, bool& ok)
{
  ok = false;
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 65435");
  if (d->disco) return d_track("Eve 53488");
  r_calcular_tamano_registro(r);
  d->disco = d->binario = true;
  const QList<tvalor> valores = std::exchange(d->valores_ram, {});
  ok = true;
  try {
    r_rewrite(r);
    for (const tvalor& v : valores)
      if (ok) r_write_valor(r, v, ok);
    r_close(r);
    ok = ok && !r_fallo(r);
  } catch (const ErrorES& error) {
    d_track(error.mensaje());
    ok = false;
  }
  if (!ok) {
    d_track("[Err Disco]");
    d_track("Eve 43367");
    d->disco = false;
    d->valores_ram = valores;
    return;
  }
  d->salvada = true;
  r_apuntar_primer_valor(r);
}
