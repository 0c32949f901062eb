/*
 * Turns one or more quotes into an offer letter, sends it to the printer or a file, and then marks
 * the quotes as listed. Permission, open quotes and the printer are settled before anything is
 * read; then the letter is gathered from texts, quotes and customer, laid out and delivered. The
 * quotes are changed only after delivery, and not for a preview. The same tests that decide what
 * has to be marked also decide whether permission is needed and whether an open quote stands in
 * the way.
 */
#include "printing/oferta.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/archivos_pdf.h"
#include "ui/impresora.h"

using namespace Qt::StringLiterals;

namespace
{
QString archivo_texto(const QString& cual, const QString& version)
{
  // No separator is added after `path_servidor`, so it has to bring its own.
  return path_servidor + cual + u'_' + version + u".tu"_s;
}

// A set is one job: it is opened, and listed, as a whole.
QList<TRegistro> componentes(const QString& clave)
{
  return ComponentesTrabajo(LeerTrabajo(rpr1, clave));
}

bool por_listar(const TRegistro& componente)
{
  return componente.texto(u"Estado"_s) == u"E"_s;
}

// Its letter calculates them.
bool sin_importes(const TRegistro& componente)
{
  const QStringList importes = componente.texto(u"Info Escalado 2"_s).split(u'/');
  const QString escalado = componente.texto(u"Info Escalado"_s);
  // Each quantity needs its amount. For "1000/2000/5000" three are expected: "120/180" is one
  // short and "120//300" has a gap, so both return true. An empty list splits into one empty part
  // and counts as a gap; without quantities the answer is false.
  return !escalado.isEmpty() && (importes.contains(QString()) || importes.size() != escalado.count(u'/') + 1);
}

// Whether the letter, once it has left, changes the quote: it is listed, and keeps what the letter has priced.
bool anotar(QList<TRegistro>& trabajo, const TTrabajoOferta& nombrado)
{
  bool cambia = false;
  for (TRegistro& componente : trabajo) {
    if (!por_listar(componente)) continue;
    componente.poner(u"Estado"_s, u"L"_s);
    cambia = true;
  }
  const QString& importes = nombrado.importes_escalados;
  // The amounts are kept only if they fit the field, the quantities are still those that the
  // letter priced, and they differ from what is stored. The emptiness of `trabajo` is tested
  // before `first()` is used.
  if (importes.isEmpty() || importes.size() > maximo_longitud_parte || trabajo.isEmpty() ||
      trabajo.first().texto(u"Info Escalado"_s) != nombrado.escalado ||
      trabajo.first().texto(u"Info Escalado 2"_s) == importes)
    return cambia;
  trabajo.first().poner(u"Info Escalado 2"_s, importes);
  for (qsizetype i = 0; i < trabajo.size() && !nombrado.escalados_ahora.empty(); ++i) {
    QStringList maquinas, pliegos;
    for (const tfila_escalado& fila : nombrado.escalados_ahora) {
      // Machines and sheets are counted from 1 and components from 0: the first component takes
      // entry 1 of every row.
      maquinas << fila.maquina[i + 1];
      pliegos << fila.pliego[i + 1];
    }
    trabajo[i].poner(u"Info Escalado 3"_s, ListaEscalada(maquinas));
    trabajo[i].poner(u"Info Escalado 4"_s, ListaEscalada(pliegos));
  }
  return true;
}

bool por_anotar(const QList<TRegistro>& trabajo)
{
  return std::ranges::any_of(trabajo, [](const TRegistro& c) { return por_listar(c) || sin_importes(c); });
}

// A quote that a colleague has open can neither become listed nor keep what the letter names.
bool alguno_abierto(const QStringList& claves)
{
  return std::ranges::any_of(claves, [](const QString& clave) {
    const QList<TRegistro> trabajo = componentes(clave);
    // A quote that the letter would leave unchanged may stay open; one that is open and has to
    // change is enough to stop the offer.
    return por_anotar(trabajo) && TrabajoEnUso(trabajo);
  });
}

void leer_cliente(const TTrabajoOferta& primero, int contacto, TCartaOferta& carta)
{
  carta.nombre = primero.cliente;
  const TRegistro cliente(rcl, u"Código"_s, CodigoConFicha(rcl, primero.codigo_cliente, primero.cliente));
  // Without a customer record the letter goes out with just the name written in the quote.
  if (!cliente) return;
  const auto parte = [&](const QString& nombre) { return cliente.texto(nombre); };
  if (!parte(u"Nombre"_s).isEmpty()) carta.nombre = parte(u"Nombre"_s);
  carta.razon_social = parte(u"Razón Social"_s);
  carta.direccion = parte(u"Direccion"_s);
  carta.poblacion = parte(u"Poblacion"_s);
  carta.provincia = parte(u"Provincia"_s);
  carta.id = parte(u"Código"_s);
  carta.telefono = parte(u"Teléfono"_s);
  carta.fax = parte(u"fax"_s);
  // Contacts 2 to 9 have numbered fields, so 3 reads "Contacto 3"; any other number falls back to
  // "Contacto".
  carta.contacto = parte(contacto >= 2 && contacto <= 9 ? u"Contacto "_s + QString::number(contacto) : u"Contacto"_s);
}

// The pointers lead into `carta`, which must outlive the result. The printed letter and the sample
// both read their texts through this list.
std::array<std::pair<QString, QString*>, 3> textos_de(TCartaOferta& carta)
{
  return {{{texto_oferta::SALUDO, &carta.saludo},
           {texto_oferta::DESPEDIDA, &carta.despedida},
           {texto_oferta::PIE, &carta.pie}}};
}

bool leer_textos(const QString& version, TCartaOferta& carta)
{
  for (const auto& [cual, texto] : textos_de(carta)) {
    if (LeerTextoVersion(cual, version, *texto)) continue;
    h_mensaje_key(u"The offer was not printed, because a text of its version cannot be read: "_s +
                  archivo_texto(cual, version));
    return false;
  }
  return true;
}

void recordar_membrete(const QString& archivo)
{
  if (!misma_clave(archivo, u"MembreteEjemplo.bmp"_s)) return;
  sugerencia_frecuente = true;
  MostrarSugerencia(St(1015), false);
}
}

bool LeerTextoVersion(const QString& cual, const QString& version, QString& texto)
{
  texto.clear();
  const QString archivo = archivo_texto(cual, version);
  bool ok = false;
  texto = LeerLineas(archivo, ok).join(u'\n');
  // A missing file means that the version has no such text, which is no failure. False is left for
  // a file that is there but cannot be read.
  return ok || !EstaEnDisco(archivo);
}

bool EscribirTextoVersion(const QString& cual, const QString& version, const QString& texto)
{
  // Expects lines parted by a bare "\n"; the copy is needed because `replace` changes the string
  // in place.
  return ReemplazarArchivo(archivo_texto(cual, version), TextoABytes(QString(texto).replace(u'\n', u"\r\n"_s)));
}

// Needs at least one quote, because customer, number and date come from the first. On false the
// letter may be half filled and should not be used.
bool LeerCartaOferta(const TOferta& oferta, const topciones_oferta& opciones, TCartaOferta& carta)
{
  carta = {};
  if (!leer_textos(oferta.version, carta)) return false;
  for (const QString& clave : oferta.presupuestos) {
    TTrabajoOferta trabajo;
    if (!LeerTrabajoOferta(clave, opciones, oferta.iva, trabajo)) {
      h_mensaje_key(u"The offer was not printed, because this quote cannot be read: "_s + clave);
      return false;
    }
    carta.trabajos << trabajo;
  }
  leer_cliente(carta.trabajos.first(), oferta.contacto, carta);
  carta.numero = carta.trabajos.first().numero;
  carta.fecha = FechaALargoFormatoImpreso(opciones.FORMATO_FECHA, carta.trabajos.first().fecha);
  carta.membrete = LeerMembrete(opciones.ARCHIVO_MEMBRETE);
  carta.con_suma = oferta.con_suma;
  carta.iva = oferta.iva;
  return true;
}

QString NombreOferta(const QStringList& presupuestos)
{
  QStringList numeros;
  for (const QString& clave : presupuestos) numeros << NumeroPresupuesto(clave);
  constexpr int bastante = 120;  // for a file's name
  return (St(10747) + u' ' + numeros.join(u", "_s)).left(bastante);
}

bool OfertaLibre(const QStringList& presupuestos)
{
  const bool libre = !alguno_abierto(presupuestos);
  if (!libre) h_mensaje_key(St(10077));
  return libre;
}

// Permission to issue is asked for only when some quote would be changed; printing again what is
// already listed and priced needs none.
bool PuedeOfrecer(const QStringList& presupuestos)
{
  return std::ranges::none_of(presupuestos, [](const QString& clave) { return por_anotar(componentes(clave)); }) ||
         PuedeEmitir(tarea::PRE);
}

bool a_imprimir_oferta_cliente(const TOferta& oferta, QList<TTrabajoOferta>* nombrados)
{
  // A preview marks nothing and so skips the permission, but the check for open quotes below still
  // applies to it.
  if (oferta.presupuestos.isEmpty() || (!oferta.vista_previa && !PuedeOfrecer(oferta.presupuestos))) return false;
  if (!OfertaLibre(oferta.presupuestos)) return false;
  const QString nombre = NombreOferta(oferta.presupuestos);
  if (oferta.archivo.isEmpty() && !PrepararImpresora(QApplication::activeWindow(), nombre)) return false;
  const TEspera espera;
  topciones_oferta opciones;
  LeerOpcionesOferta(oferta.version, opciones);
  recordar_membrete(opciones.ARCHIVO_MEMBRETE);
  TCartaOferta carta;
  if (!LeerCartaOferta(oferta, opciones, carta)) return false;
  TDocumento documento = DocumentoOferta(carta, opciones, HojaDeSalida(opciones.FORMATO_PAGINA, oferta.archivo));
  if (oferta.archivo.isEmpty()) documento.titulo = u"Quorvex - "_s + St(761);  // the printer's queue shows it
  // If delivery fails, the quotes stay unmarked and `nombrados` is not touched.
  if (!EntregarDocumento(TPaginas(documento), oferta.archivo, u"The printer did not take the offer."_s, oferta.calidad))
    return false;
  if (nombrados) *nombrados = carta.trabajos;
  // The result is not passed on: the offer has left by then, and the method tells the user itself
  // if a quote could not be marked.
  if (!oferta.vista_previa) MarcarPresupuestosListados(carta.trabajos);
  return true;
}

bool MarcarPresupuestosListados(const QList<TTrabajoOferta>& nombrados)
{
  bool todos = true;
  try {
    TOperacion listado({rpr1});
    for (const TTrabajoOferta& nombrado : nombrados) {
      // Read again rather than taken from the letter, as the records may have changed while it was
      // being made.
      QList<TRegistro> trabajo = componentes(nombrado.clave);
      todos = todos && !trabajo.isEmpty();
      const bool en_uso = TrabajoEnUso(trabajo);  // since the letter was begun: he could not save his work any more
      // A quote with nothing to change is passed over before its use counts, so an open one of
      // this kind does not spoil the result.
      if (!anotar(trabajo, nombrado)) continue;
      todos = todos && !en_uso;
      for (TRegistro& componente : trabajo)
        if (!en_uso) listado.escribir(componente);
    }
    // Quotes in use were skipped above, and the others are still confirmed together. An exception
    // before this point leaves the operation unconfirmed.
    listado.confirmar();
  } catch (const ErrorES&) {
    todos = false;
  }
  if (!todos) h_mensaje_key(u"The offer has left, but not all of its quotes could be marked as listed."_s);
  return todos;
}

// Builds the letter from invented data but with the real texts and options of the version, so it
// needs no quote. A text that cannot be read does not stop the sample.
TCartaOferta CartaDeMuestra(const QString& version, const topciones_oferta& o)
{
  TCartaOferta c;
  for (const auto& [cual, texto] : textos_de(c)) LeerTextoVersion(cual, version, *texto);
  c.nombre = u"Green Valley Farms"_s;
  c.direccion = u"12 Orchard Road"_s;
  c.poblacion = u"Green Valley"_s;
  c.id = u"1024"_s;
  c.telefono = c.fax = u"555 010 020"_s;
  c.contacto = u"Ms Taylor"_s;
  c.numero = u"1500"_s;
  c.fecha = FechaALargoFormatoImpreso(o.FORMATO_FECHA, tiempo_sistema_dd_mm_aaaa());
  c.iva = {o.INCLUIR_IVA != 1, porcentaje_iva};
  TTrabajoOferta t;
  t.numero = c.numero;
  t.descripcion = u"Leaflet, four colours on both sides"_s;
  TComponenteOferta hoja;
  const TNumerosOferta numeros(o);
  // Lines appear in the order in which they are appended, and only those that the options ask for.
  if (o.LISTAR_DIMENSIONES) hoja.datos.append({o.TEXTO_DIMENSIONES, numeros.Medida(u"21x10"_s)});
  if (o.LISTAR_TIPO_SOPORTE) hoja.datos.append({o.TEXTO_TIPO_PAPEL, u"Coated gloss"_s});
  if (o.LISTAR_GRAMAJE) hoja.datos.append({o.TEXTO_GRAMAJE, u"135 g/m²"_s});
  if (o.LISTAR_TINTAS) hoja.datos.append({o.TEXTO_TINTAS, u"4+4"_s});
  if (o.LISTAR_ACABADOS) hoja.datos.append({o.TEXTO_ACABADO, u"Folded"_s});
  // `hoja` is copied into the job here, so anything added to it later would not reach the letter.
  t.componentes << hoja;
  PonerImportes(5000, 480, o, c.iva, t);
  c.trabajos << t;
  return c;
}
