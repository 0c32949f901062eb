/*
 * Holds the table of relations and the basic questions about each one. A trelacion is the number
 * of a slot, and r_descriptor turns it into the descriptor, or nullptr, so that a bad number ends
 * in a trace or a neutral answer. The cursor is the descriptor's registro, counted from 0 with -1
 * for no record; the functions that move it first drop apuntado_por and take their bounds from
 * r_cardinal. That count comes from the list in memory or from the data file.
 */
#include "tables/relacion.h"

#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/sharing/compartida.h"

// One element more than the maximum, so that the number is the index. Slot 0 is not handed out,
// which leaves 0 free to mean no relation.
static std::array<std::unique_ptr<tdescriptor_relacion>, maximo_relaciones + 1> relaciones;

bool h_espere_activo = false;

// Defined here because unique_ptr needs the complete tarchivo_datos to create and destroy it.
tdescriptor_relacion::tdescriptor_relacion() : archivo(std::make_unique<tarchivo_datos>()) {}
tdescriptor_relacion::~tdescriptor_relacion() = default;

tdescriptor_relacion* r_descriptor(trelacion r)
{
  if (r < 1 || r > maximo_relaciones) return nullptr;
  tdescriptor_relacion* d = relaciones[size_t(r)].get();
  // A slot that is filled but not en_uso counts as no relation.
  return d && d->en_uso ? d : nullptr;
}

bool r_creada(trelacion r)
{
  return r_descriptor(r) != nullptr;
}

void r_crear(trelacion& r, bool& ok)
{
  ok = false;
  // The lowest free slot is taken, so a released number comes back: a trelacion kept after
  // r_liberar may later name another relation.
  const auto libre = std::find(relaciones.begin() + 1, relaciones.end(), nullptr);
  if (libre == relaciones.end()) {
    r = 0;
    d_track("Eve 94882");
    d_track("Max. Nº Rel.");
    return;
  }
  *libre = std::make_unique<tdescriptor_relacion>();
  r = trelacion(libre - relaciones.begin());
  ok = true;
}

void r_liberar(trelacion r)
{
  if (r >= 1 && r <= maximo_relaciones) relaciones[size_t(r)].reset();
}

void r_vaciar_tabla_relaciones()
{
  for (auto& relacion : relaciones) relacion.reset();
  olvidar_escrituras();
}

void r_descripcion(trelacion r, const QString& texto)
{
  if (auto* d = r_descriptor(r)) d->descripcion = texto.left(80);
}

void r_atributos_relacion(trelacion r, quint32 atributos)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 78370");
  // The mode travels in the same word as the bits. ANADIR is tested first and wins if both are
  // given; with neither, the word replaces the old one.
  if (atributos & atributo_relacion::ANADIR)
    d->atributos |= atributos;
  else if (atributos & atributo_relacion::QUITAR)
    d->atributos &= ~atributos;
  else
    d->atributos = atributos;
  if (atributos & atributo_relacion::SIN_FORMATOS) {
    d->atributos &= ~quint32(0x40000 | 0x80000 | 0x200);
    for (auto& parte : d->partes) parte.formato.clear();
  }
}

void r_teclas_base(trelacion r, const tteclas& teclas)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 278370");
  // Both sets change alike. Key 2 in teclas means add, key 3 means remove, and neither means
  // replace; 2 is tested first.
  for (tteclas* juego : {&d->teclas_base, &d->teclas}) {
    if (teclas[2])
      *juego |= teclas;
    else if (teclas[3])
      *juego &= ~teclas;
    else
      *juego = teclas;
  }
}

void r_h_espere_on()
{
  h_espere_activo = true;
}

void r_h_espere_off()
{
  h_espere_activo = false;
}

bool r_escape(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d && d->escape;
}

int r_tecla(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d ? d->tecla : 0;
}

bool r_ninguno(trelacion r)
{
  const auto* d = r_descriptor(r);
  return !d || d->ninguno;
}

bool r_igual(trelacion r)
{
  const auto* d = r_descriptor(r);
  return d && d->igual;
}

// Gives a pointer into the descriptor's parts, so it must not be kept once the relation is
// released. The caller's codigo shows in the trace which function asked.
static tdescriptor_parte* parte_por_nombre(trelacion r, const QString& parte, const char* codigo)
{
  const int i = indice_parte_relacion_por_nombre(r, parte);
  if (i > 0) return &r_descriptor(r)->parte(i);
  d_track(codigo);
  d_track(parte);
  return nullptr;
}

bool r_valor_parte_modificado(trelacion r, const QString& parte)
{
  const auto* p = parte_por_nombre(r, parte, "Eve 74773");
  return p && p->modificado;
}

void r_marcar_valor_parte_como_modificado(trelacion r, const QString& parte)
{
  if (auto* p = parte_por_nombre(r, parte, "Eve 65773")) p->modificado = true;
}

void r_marcar_valor_parte_como_no_modificado(trelacion r, const QString& parte)
{
  if (auto* p = parte_por_nombre(r, parte, "Eve 65773")) p->modificado = false;
}

void r_marcar_todos_los_valores_parte_como_no_modificados(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 2438370");
  for (auto& parte : d->partes) parte.modificado = false;
}

int r_cardinal_ram(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (d) return int(d->valores_ram.size());
  d_track("Eve 09096");
  return 0;
}

int nregs_registro_disco(trelacion r, const QString& fichero)
{
  const auto* d = r_descriptor(r);
  if (!d || d->tamano_registro() == 0) return 0;
  // A partial record at the end is not counted: 1050 bytes in records of 100 give 10. A negative
  // size counts as 0.
  return int(qMax<qint64>(0, fsize_por_nombre(fichero)) / d->tamano_registro());
}

int r_cardinal(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) {
    d_track("Eve 88374");
    return 0;
  }
  if (!d->disco) return int(d->valores_ram.size());
  if (!d->trazado) return 0;
  return r_archivo(r).registros();
}

bool r_vacia(trelacion r)
{
  return !r_creada(r) || r_cardinal(r) == 0;
}

int r_ordinal_valor_apuntado(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (d) return d->registro;
  d_track("Eve 33374");
  return -1;
}

int r_apuntador_disco(trelacion r)
{
  const auto* d = r_descriptor(r);
  if (d && !d->disco) d_track("Eve 39338");
  return d ? d->registro : -1;
}

void r_apuntar_primer_valor(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 4347934");
  d->apuntado_por.olvidar();
  d->registro = r_vacia(r) ? -1 : 0;
}

void r_apuntar_ultimo_valor(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 3347934");
  d->apuntado_por.olvidar();
  // An empty relation gives -1 without a case of its own.
  d->registro = r_cardinal(r) - 1;
}

void r_apuntar_siguiente_valor(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 7347934");
  d->apuntado_por.olvidar();
  const int n = r_cardinal(r);
  // Goes round: of 5 records, 4 is followed by 0, and -1 also leads to 0. A loop must therefore
  // count its steps, as no end is ever reported.
  d->registro = d->registro < n - 1 ? d->registro + 1 : (n > 0 ? 0 : -1);
}

void r_apuntar_anterior_valor(trelacion r)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 5347934");
  d->apuntado_por.olvidar();
  d->registro = d->registro > 0 ? d->registro - 1 : r_cardinal(r) - 1;
}

void r_seek(trelacion r, int numero)
{
  auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 47934");
  d->apuntado_por.olvidar();
  const int ultimo = r_cardinal(r) - 1;
  // Out of range, the two kinds differ: with 5 records, seeking 9 goes to 4 in memory but leaves
  // the cursor where it was on disk.
  if (!d->disco)
    d->registro = qBound(-1, numero, ultimo);
  else if (numero >= -1 && numero <= ultimo)
    d->registro = numero;
}

bool r_es_marcado_valor(const tvalor& v, int marcas)
{
  // Each of the bits asked for must be set, not just one of them.
  return (v.marcas & marcas) == marcas;
}

bool r_es_marcado_valor_apuntado(trelacion r, int marcas)
{
  // The lock is not read from the marks of the record but asked separately. Other marks are looked
  // up only on disk; in memory the answer is false.
  if (marcas == marca_bloqueo) return ModificandoValorApuntado(r);
  const auto* d = r_descriptor(r);
  tvalor v;
  return d && d->disco && r_leer_valor_apuntado(r, v) && r_es_marcado_valor(v, marcas);
}

void r_reset_valor(tvalor& v)
{
  v = tvalor();
}
