/*
 * Makes new relations without records that take attributes, parts and layout from an existing one.
 * r_copiar_vacia creates the relation, finds it a free name and copies the descriptor;
 * r_copiar_vacia_por_nombres_partes starts from that result, puts a chosen list of parts in place
 * of the whole one and computes the layout again. copiar_definicion_entera is shared by both and
 * lasts for one copy: r_copiar_vacia clears it as soon as it starts.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// New relations with the design of others.

static bool copiar_definicion_entera = false;

void r_copiar_definicion_entera_on()
{
  copiar_definicion_entera = true;
}

void r_copiar_definicion_entera_off()
{
  copiar_definicion_entera = false;
}

void r_crear_primer_nodo(trelacion r, bool& ok)
{
  ok = r_creada(r);
  if (!ok) d_track("Eve 282720");
}

// Each part takes one byte more than its length, and the record one more at its end: parts of 10
// and 4 start at 0 and 11, and the record has 17 bytes. It has to run again after a change of the
// parts. The layout is built as a new object because r_copiar_vacia lets source and copy share
// one.
void r_calcular_tamano_registro(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return;
  auto trazado = std::make_shared<ttrazado>();
  for (const auto& parte : d->partes) {
    const bool relleno = parte.nombre == "Fill" || parte.nombre.startsWith("Fill ");
    trazado->partes.push_back({trazado->tamano, quint8(parte.longitud), relleno});
    trazado->con_relleno = trazado->con_relleno || relleno;
    trazado->tamano += parte.longitud + 1;
  }
  trazado->tamano += 1;
  d->trazado = std::move(trazado);
}

static QString quitar_mascara(const QString& formato)
{
  const auto inicio = formato.indexOf("mascara(", 0, Qt::CaseInsensitive);
  if (inicio < 0) return formato;
  const auto fin = formato.indexOf(u')', inicio);
  return formato.left(inicio) + (fin < 0 ? QString() : formato.mid(fin + 1));
}

// A free name for a copy. Its data file is made at once, so that no other program takes the same name. False when
// all names are taken.
static bool dar_nombre_copia(trelacion r, tdescriptor_relacion& origen)
{
  auto* d = r_descriptor(r);
  const auto barra = qMax(origen.nombre.lastIndexOf(u'\\'), origen.nombre.lastIndexOf(u'/'));
  d->nombre = origen.nombre.left(barra + 1);
  const QString carpeta = r_fichero(r, "");
  const QString ruta = carpeta.isEmpty() ? carpeta_puesto() + "/" : RutaEscritura(carpeta);
  const QString raiz = origen.nombre.mid(barra + 1, 4) + "_";
  for (int intento = 0; intento < 1000; ++intento) {
    origen.contador_copias = origen.contador_copias >= 999 ? 1 : origen.contador_copias + 1;
    const QString nombre = raiz + QString::number(origen.contador_copias);
    QFile fichero(ruta + nombre + ".vab");
    // NewOnly makes test and creation one step: the open fails when the file is there. A failure
    // without such a file means that the folder takes no files, so other names are not tried.
    if (d->disco ? fichero.open(QIODevice::WriteOnly | QIODevice::NewOnly) : !fichero.exists()) {
      d->nombre += nombre;
      return true;
    }
    if (!fichero.exists()) break;
  }
  return false;
}

void r_copiar_vacia(trelacion& nueva, trelacion origen, bool& ok)
{
  using namespace atributo_relacion;
  const bool entera = std::exchange(copiar_definicion_entera, false);
  ok = false;
  auto* o = r_descriptor(origen);
  if (!o) {
    nueva = 0;
    return d_track("Eve 34452");
  }
  trelacion creada;  // `nueva` and `origen` may be one variable
  r_crear(creada, ok);
  nueva = creada;
  if (!ok) return d_track("Eve 66320");
  auto* d = r_descriptor(creada);

  // Attributes and disco come before the name: LOCAL decides whether r_fichero puts the server
  // path in front, and disco whether the name is held by a file.
  d->atributos = o->atributos & ~quint32(TIENE_HISTORICO | 0x1000 | 0x2000 | 0x4000);
  if (!entera) d->atributos = (d->atributos & ~quint32(MOSTRAR_EDITAR | NUEVO_EN_SERIE | MODIFICAR_EN_SERIE)) | LOCAL;
  d->disco = o->disco;
  d->binario = o->binario;
  ok = dar_nombre_copia(creada, *o);
  if (!ok) {
    r_liberar(creada);
    nueva = 0;
    return d_track("Eve 66321");
  }
  d->partes = o->partes;
  for (auto& parte : d->partes) {
    parte.defecto.clear();
    if (!entera) parte.formato = quitar_mascara(parte.formato);
    parte.modificado = parte.reindexado_al_apuntar = false;
    parte.cursor_indice = 0;
  }
  if (entera) d->descripcion = o->descripcion;
  d->ventana = o->ventana;
  d->escala = o->escala;
  d->posiciones_fijas = o->posiciones_fijas;
  d->trazado = o->trazado;
  d->numeros = o->numeros;
  d->contador_copias = o->contador_copias + 1;
  if (d->atributos & SIN_FORMATOS) r_atributos_relacion(creada, ANADIR | SIN_FORMATOS);
  r_apuntar_primer_valor(origen);
  r_apuntar_primer_valor(creada);
}

void r_copiar_vacia_por_nombres_partes(trelacion& nueva, trelacion origen, const QString& nombres, int opciones,
                                       bool& ok)
{
  // Has to be read before r_copiar_vacia, which resets it.
  const bool entera = copiar_definicion_entera;
  const trelacion fuente = origen;
  r_copiar_vacia(nueva, fuente, ok);
  if (!ok) return d_track("Eve 002254");
  auto* d = r_descriptor(nueva);
  d->posiciones_fijas = false;
  if (!entera) d->atributos &= ~quint32(atributo_relacion::DOS_COLUMNAS | atributo_relacion::JUNTAR_EN_UNA_FILA);

  std::vector<tdescriptor_parte> partes;
  for (QString nombre : nombres.split(separador_partes)) {
    while (nombre.startsWith(u' ')) nombre.remove(0, 1);
    const int i = indice_parte_relacion_por_nombre(fuente, nombre);
    if (i == 0) {
      d_track(nombre);
      d_track("Eve 99348");
      r_eliminar(nueva);
      nueva = 0;
      ok = false;
      return;
    }
    tdescriptor_parte parte = d->parte(i);
    // Lengths up to 96 grow by 4, so widening reaches 100 at most; longer parts stay as they are.
    if (opciones & opcion_ensanchar_partes && parte.longitud <= 96) parte.longitud += 4;
    if (!entera)
      parte.atributos &= ~quint32(atributo_parte::DERECHA | atributo_parte::NOMBRE_OCULTO | atributo_parte::INDICE);
    partes.push_back(std::move(parte));
  }
  // Replaced after the loop, since the loop still takes parts from the old list by their source
  // number.
  d->partes = std::move(partes);
  d->numeros.clear();
  r_calcular_tamano_registro(nueva);
}
