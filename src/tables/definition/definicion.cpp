/*
 * Turns the text of a definition file into a relation descriptor: the header, then parts, deposits
 * and keys as they come, and last the parts that keep track of each record. One cursor walks the
 * lines and the order of the reads is the file format, so a read added or dropped shifts all that
 * follow. Unacceptable input is thrown as tdefinicion_rechazada and caught by both callers:
 * loading traces it and frees the relation, comparing answers NINGUNA. Version and parallel
 * relation wait in the reader, and loading publishes them only after a complete read.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// Carried from one load to the next: a definition that names no version takes that of the last one
// loaded, so the order of loading matters.
QString version_base_datos;

namespace
{
struct tpalabra {
  const char* palabra;
  quint32 bit;
};

// Looked up as plain substrings of the flags text. No word here lies inside another, and a new one
// must keep it so, or both bits would be set.
const tpalabra palabras_relacion[] = {
    {"FEMENINA", 0x1},
    {"ES_HISTORICO", 0x4},
    {"TIENE_HISTORICO", 0x8},
    {"MOSTRAR_EDITAR", 0x20},
    {"NUEVO_EN_SERIE", 0x40},
    {"MODIFICAR_EN_SERIE", 0x80},
    {"SIN_NUEVO_AUTOMATICO", 0x8000},
    {"CON_NUEVO_COPIAR", 0x10000},
    {"SIN_PREGUNTAR_CLAVE", 0x20000},
    {"VENTANA_ABAJO", 0x100000},
    {"VENTANA_ARRIBA", 0x200000},
    {"VENTANA_ESQUINA_SUPERIOR_IZQUIERDA", 0x400000},
    {"ESTILO_VESTIDO_0", 0x800000},
    {"DOS_COLUMNAS", 0x1000000},
    {"JUNTAR_EN_UNA_FILA", 0x2000000},
    {"MOSTRAR_POR_INDICE_INICIAL", 0x4000000},
    {"CON_NUEVO_AUTOMATICO", 0x8000000},
    {"NO_CONFIRMAR_ABANDONAR", 0x10000000},
};

// Unlike the words of a relation, these match only between blanks, because CLAVE is also the
// beginning of CLAVE_UNICA.
const tpalabra palabras_parte[] = {
    {"ENCRIPTADO", 0x1},
    {"OUTPUT", 0x2},
    {"DERECHA", 0x4},
    {"REPETIDO", 0x8},
    {"EXACTO", 0x10},
    {"CAMPO_OCULTO", 0x20},
    {"CAMPO_FILL", 0x40},
    {"NOMBRE_OCULTO", 0x80},
    {"VALOR_OCULTO", 0x100},
    {"INDICE", 0x200},
    {"CLAVE_UNICA", 0x400},
    {"CLAVE", 0x800},
    {"ANCHURA40", 0x1000},
    {"ANCHURA50", 0x2000},
    {"ANCHURA55", 0x4000},
    {"ANCHURA60", 0x8000},
    {"ANCHURA65", 0x10000},
    {"ANCHURA70", 0x20000},
    {"ANCHURA75", 0x40000},
    {"FONT_DEFAULT", 0x800000},
    {"SMALL_FONT", 0x1000000},
    {"NO_VACIO", 0x2000000},
    {"NO_COPIAR", 0x4000000},
    {"SELECCION_EXAUSTIVA", 0x8000000},
    {"COLOR_NOMBRE", 0x10000000},
    {"INTRO_ABAJO", 0x20000000},
    {"CUENTA", 0x80000},
    {"TOTAL", 0x100000},
};

constexpr int longitud_maxima_indice = 14;
// Position of "Definir_relacion_paralela" in the list of teclas.cpp; the two must change together.
constexpr int tecla_relacion_paralela = 11;

// What stops the reading of a definition; the lines go to the trace.
struct tdefinicion_rechazada {
  QStringList traza;
  bool grave = false;  // with the bell and a pause, so that whoever edits definitions notices
};

[[noreturn]] void rechazar(const QStringList& traza, bool grave = false)
{
  throw tdefinicion_rechazada{traza, grave};
}

class tlector_definicion
{
public:
  tlector_definicion(tdescriptor_relacion& relacion, const QStringList& lineas) : d(relacion), m_lineas(lineas) {}

  void leer()
  {
    leer_cabecera();
    while (!fin()) {
      const QString linea = siguiente({"Eve 75435"});
      // Comments are skipped only here and among the keys. Between the lines of one part, a line
      // with "{" would be taken as a value.
      if (linea.startsWith(u'{')) continue;
      if (linea.startsWith(u'$'))
        anadir_deposito(linea);
      else if (mayusculas(linea).contains("#TECLAS_BEGIN"))
        leer_teclas();
      else
        leer_parte(linea);
    }
    // Must come last: it depends on the version read in the header, and its parts stand behind
    // those of the file.
    anadir_partes_de_registro();
  }

  QString version = version_base_datos;
  std::optional<QString> paralela;

private:
  bool fin() const { return m_linea >= m_lineas.size(); }
  QString siguiente(const QStringList& traza)
  {
    if (fin()) rechazar(traza);
    return m_lineas[m_linea++].left(LARGO_CORTO);
  }

  void leer_cabecera();
  void leer_ventana();
  void anadir_deposito(const QString& linea);
  void leer_teclas();
  void leer_parte(const QString& nombre);
  void leer_tipo(tdescriptor_parte& parte, const QString& linea);
  void anadir_partes_de_registro();

  tdescriptor_relacion& d;
  const QStringList& m_lineas;
  qsizetype m_linea = 0;
};

void tlector_definicion::leer_cabecera()
{
  d.nombre = siguiente({"Eve 74755"});
  d.descripcion = siguiente({"Eve 74755"}).left(80);
  leer_ventana();
  // Only the exact word departs from the usual case. Any other text means free positions, on disk
  // and binary.
  d.posiciones_fijas = mayusculas(siguiente({"Eve 74715"})) == "POSICIONES FIJAS";
  d.disco = mayusculas(siguiente({"Eve 74752"})) != "RAM";
  d.binario = mayusculas(siguiente({"Eve 74754"})) != "TEXTO";
}

// Nine whole numbers, perhaps over several lines, the scale, and the flags behind it.
void tlector_definicion::leer_ventana()
{
  const QStringList traza = {"Eve 66665", "[def" + d.nombre + "]"};
  QString resto;
  // Takes the next number off the front of resto and fetches a line only when nothing is left.
  // What follows the last number therefore stays in resto, which is how the flags are found; they
  // must share the line of the scale.
  const auto numero = [&] {
    while ((resto = resto.trimmed()).isEmpty()) resto = siguiente(traza);
    const auto blanco = resto.indexOf(u' ');
    const QString texto = resto.left(blanco < 0 ? resto.size() : blanco);
    resto.remove(0, texto.size());
    bool leido = false;
    const double valor = texto.toDouble(&leido);
    if (!leido) rechazar(traza);
    return valor;
  };
  // Keeps the low byte only: 300 becomes 44 and -1 becomes 255.
  for (int& n : d.ventana) n = int(numero()) & 0xff;
  d.escala = qMax(1.3, numero());

  const QString atributos = mayusculas(resto);
  for (const tpalabra& p : palabras_relacion)
    if (atributos.contains(QLatin1String(p.palabra))) d.atributos |= p.bit;
  // Taken from resto and not from atributos, so that the version keeps its upper and lower case.
  if (atributos.contains("VERSION_BASE_DATOS")) version = coger_parametro_funcion(resto, "VERSION_BASE_DATOS");
}

void tlector_definicion::anadir_deposito(const QString& linea)
{
  const QString texto = d.deposito + mayusculas(linea) + " ";
  // The one character of tolerance is the closing blank, which left() then drops. Text that would
  // lose more than that is refused, not shortened.
  if (texto.size() > LARGO_CORTO + 1) {
    d_track("Eve 808337");
    d_ft(linea);
    rechazar({"Eve 83473"});
  }
  d.deposito = texto.left(LARGO_CORTO);
}

void tlector_definicion::leer_teclas()
{
  while (!fin()) {
    const QString linea = m_lineas[m_linea++].left(LARGO_CORTO).trimmed();
    // The end mark is not compulsory: without it, the rest of the file is read as keys and no part
    // follows.
    if (mayusculas(linea).contains("#TECLAS_END")) return;
    if (linea.isEmpty() || linea.startsWith(u'{')) continue;
    if (v_teclas_texto_a_estandar(linea.section(u'/', 0, 0)) == tecla_relacion_paralela)
      paralela = linea.section(u'/', 1);
  }
}

// A part takes five lines: name, length, type with attributes, initial value and default. With
// fixed positions there is a sixth, with four numbers. The part is appended only when all of them
// have been accepted.
void tlector_definicion::leer_parte(const QString& nombre)
{
  if (nombre.isEmpty())
    rechazar({"Eve 267372", d.nombre + ".dft Linea en blanco (espera nombre campo), posible fin de fichero"}, true);
  if (d.numero_partes() == maximo_partes)
    rechazar({"Eve Max: read " + d.nombre + " superado el máximo número de partes. " +
                  QString::number(maximo_partes + 1) + " " + QString::number(maximo_partes),
              "Eve 74735"},
             true);
  tdescriptor_parte parte;
  parte.nombre = nombre.left(40);
  const QStringList cortada = {"Eve 65355", parte.nombre};

  bool leida = false;
  // Only the first word counts, so the line may carry a remark behind the length.
  parte.longitud = siguiente(cortada).trimmed().section(u' ', 0, 0).toInt(&leida);
  if (!leida) rechazar({("Eve 56355 - " + parte.nombre).left(52), parte.nombre});
  if (parte.longitud < 0 || parte.longitud > maximo_longitud_parte)
    rechazar({("Eve 5643355 - " + parte.nombre).left(54), parte.nombre});
  leer_tipo(parte, siguiente(cortada));

  parte.valor_inicial = valores_iniciales_dt(siguiente(cortada));
  // A next value in sequence is accepted for these three types only.
  if (parte.valor_inicial == tvalor_inicial::siguiente && parte.tipo != ttipo_parte::ENTERO &&
      parte.tipo != ttipo_parte::CARACTERES && parte.tipo != ttipo_parte::FICHERO) {
    campana();
    rechazar({"Eve Siguiente en tipo incorrecto " + d.nombre});
  }
  // The default may be blank, but its line must exist. Tested before siguiente, whose own refusal
  // would come without bell or pause.
  if (fin()) rechazar({"Eve: read " + d.nombre + " definicion incompleta.", parte.nombre}, true);
  parte.defecto = siguiente(cortada).left(maximo_longitud_parte);
  if (d.posiciones_fijas) {
    const QStringList numeros = siguiente(cortada).split(u' ', Qt::SkipEmptyParts);
    if (numeros.size() < 4) rechazar(cortada);
    for (int i = 0; i < 4; ++i) parte.posicion[size_t(i)] = numeros[i].toInt();
  }
  d.partes.push_back(std::move(parte));
}

// "ENTERO [INDICE CLAVE_UNICA]"
void tlector_definicion::leer_tipo(tdescriptor_parte& parte, const QString& linea)
{
  const auto blanco = linea.indexOf(u' ');
  parte.tipo = tipos_dt(linea.left(blanco < 0 ? linea.size() : blanco));
  const QString resto = blanco < 0 ? QString() : linea.mid(blanco);
  const auto abre = resto.indexOf(u'['), cierra = resto.indexOf(u']', abre);
  QString atributos = abre < 0 ? QString() : resto.mid(abre + 1, cierra < 0 ? -1 : cierra - abre - 1);
  // Attributes may also stand without brackets; then all that follows the type is searched.
  if (atributos.isEmpty()) atributos = resto;
  // The added blanks let the first and last words match too. " INDICE CLAVE_UNICA " gives 0x200
  // and 0x400, together 0x600, and leaves CLAVE at 0x800 unset.
  atributos = " " + atributos + " ";

  const QString palabras = mayusculas(atributos);
  for (const tpalabra& p : palabras_parte)
    if (palabras.contains(" " + QLatin1String(p.palabra) + " ")) parte.atributos |= p.bit;
  // Formats are joined in the order of this list, whatever their order in the line. The bracket in
  // the search keeps "F2(" apart from "F2@(".
  for (const char* funcion : {"enumerado", "mascara", "F2", "F2@"}) {
    if (!palabras.contains(" " + QString(funcion).toUpper() + "(")) continue;
    const QString nombre = funcion;
    const QString comprobacion = nombre + "(" + argumento_formato(atributos, nombre + "(") + ")";
    if (parte.formato.size() + comprobacion.size() > 81) {
      d_track("Eve 288337");
      d_ft(comprobacion);
      rechazar({"Eve 38372"});
    }
    parte.formato = (parte.formato + comprobacion).left(80);
  }
  // An indexed part of 14 is accepted, one of 15 refused. This can be tested only now, since the
  // length was read a line earlier than the attributes.
  if (parte.atributos & atributo_parte::INDICE && parte.longitud > longitud_maxima_indice)
    rechazar({"Eve 002221", "[Tam. Ind.]"});
}

// Who made and changed each record, and who has it open.
void tlector_definicion::anadir_partes_de_registro()
{
  // Versions are compared as text, character by character, which suits names that begin with a
  // four-digit year. The relation "arm" never gets these parts.
  if (version < "2011" || misma_clave(d.nombre, "arm")) return;
  // Part of the record layout: "2013" gives dates of 15, "2014" dates of 16.
  const int fecha = version <= "2013" ? 15 : 16;
  const auto anadir = [&](const char* nombre, int longitud, ttipo_parte tipo, tvalor_inicial inicial) {
    tdescriptor_parte parte;
    parte.nombre = nombre;
    parte.longitud = longitud;
    parte.tipo = tipo;
    parte.valor_inicial = inicial;
    d.partes.push_back(std::move(parte));
  };
  for (const char* hecho : {"bloqueado", "creado", "modificado"}) {
    const QString registro = QString("Registro ") + hecho;
    anadir((registro + " por").toUtf8(), maximo_longitud_parte, ttipo_parte::CARACTERES, tvalor_inicial::defecto);
    // Only "Registro creado el" starts with the system value; the other five parts start with
    // their default.
    anadir((registro + " el").toUtf8(), fecha, ttipo_parte::FECHA,
           qstrcmp(hecho, "creado") == 0 ? tvalor_inicial::sistema : tvalor_inicial::defecto);
  }
  // The six added parts count towards the maximum, so from "2011" on a definition has room for six
  // fewer of its own.
  if (d.numero_partes() > maximo_partes)
    rechazar({"Eve Max: read " + d.nombre +
                  " superado el máximo número de partes incluidos los campos automaticos para la gestion de "
                  "registros. " +
                  QString::number(d.numero_partes()) + " " + QString::number(maximo_partes),
              "Eve 7473325"},
             true);
}
}

void r_read_definicion_texto(trelacion& r, const QString& nombre, bool& ok)
{
  // A missing file leaves r as it was; a refused definition frees the new relation and sets r to
  // 0. In both cases ok is false.
  ok = false;
  const QString fichero = nombre.left(LARGO_CORTO) + ".dft";
  if (!fexiste(fichero)) {
    d_track("Eve 22377");
    return d_track(fichero);
  }
  bool leido;
  const QStringList lineas = LeerLineas(fichero, leido);
  r_crear(r, ok);
  if (!ok) return d_track("Eve 99582");
  try {
    // Thrown inside the try, and after r_crear, so that an unreadable file frees the relation by
    // the same path as a bad definition.
    if (!leido) rechazar({"Eve 74755"});
    tlector_definicion lector(*r_descriptor(r), lineas);
    lector.leer();
    version_base_datos = lector.version;
    // Filed under the name written inside the definition, not under the file name. A definition
    // without that key leaves an earlier entry alone.
    if (lector.paralela) paralela_definida(r_descriptor(r)->nombre) = *lector.paralela;
  } catch (const tdefinicion_rechazada& motivo) {
    if (motivo.grave) campana();
    for (const QString& linea : motivo.traza) d_track(linea);
    if (motivo.grave) delay(1000);
    r_liberar(r);
    r = 0;
    ok = false;
  }
}

tdefinicion_guardada r_comparar_definicion(const QString& guardada, const QString& actual)
{
  const QString antes = guardada + ".dft", ahora = actual + ".dft";
  if (!EstaEnDisco(antes)) return tdefinicion_guardada::NINGUNA;
  bool leida_antes, leida_ahora;
  // Identical contents settle the matter without interpreting either file. Otherwise only what
  // affects the records or their indexes counts, so a change of description or default still ends
  // in IGUAL.
  const bool iguales = LeerArchivo(antes, leida_antes) == LeerArchivo(ahora, leida_ahora);
  if (!leida_antes || !leida_ahora) throw ErrorES(St(901));
  if (iguales) return tdefinicion_guardada::IGUAL;

  tdescriptor_relacion d_antes, d_ahora;
  try {
    // The reader holds a reference to the list, a temporary that lives until the end of the
    // statement; leer() must be called in this same one.
    tlector_definicion(d_antes, LeerLineas(antes, leida_antes)).leer();
    tlector_definicion(d_ahora, LeerLineas(ahora, leida_ahora)).leer();
  } catch (const tdefinicion_rechazada&) {
    return tdefinicion_guardada::NINGUNA;
  }
  const auto igual = [](const tdescriptor_parte& a, const tdescriptor_parte& b) {
    return misma_clave(a.nombre, b.nombre) && a.tipo == b.tipo && a.longitud == b.longitud;
  };
  // The added record parts are compared as well: with "2013" saved and "2014" now, the dates
  // differ in length, 15 against 16, and the answer is OTRA.
  if (!std::ranges::equal(d_antes.partes, d_ahora.partes, igual)) return tdefinicion_guardada::OTRA;
  const auto con_indice = [](const tdescriptor_parte& parte) { return parte.atributos & atributo_parte::INDICE; };
  // The order of the parts is already known to agree, so indexes are compared in pairs; one gained
  // or lost gives OTROS_INDICES.
  return std::ranges::equal(d_antes.partes, d_ahora.partes, {}, con_indice, con_indice)
             ? tdefinicion_guardada::IGUAL
             : tdefinicion_guardada::OTROS_INDICES;
}

// Scrambled definitions: every byte raised by this.
constexpr uchar desplazamiento_det = 67;

void s_desencriptar_corto(const QString& destino, const QString& origen, bool& ok)
{
  ok = false;
  if (!fexiste(origen)) return d_track("Eve S8485");
  if (fsize_por_nombre(origen) > 20000) return d_track("Eve S9543");
  QByteArray datos = LeerArchivo(origen, ok);
  if (!ok) return d_track("Eve S7785");
  // Subtracts modulo 256: 132 becomes 65, and 10 wraps round to 199. The destination is written
  // only after the whole text has been converted in memory.
  for (char& c : datos) c = char(uchar(c) - desplazamiento_det);
  ok = ReemplazarArchivo(destino, datos);
  if (!ok) d_track("Eve S9534");
}
