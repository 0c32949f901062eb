/*
 * Joins consecutive records of one set into one job with summed amounts. Anadir keeps the first
 * record of the current set and adds up the others; Terminar passes the finished job to the given
 * function. SumarConjuntos runs a whole table through this into a new one and hands it over only
 * if reading and writing succeeded.
 */
#include "admin/conjuntos.h"

#include "admin/servicios.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{
constexpr int registros_con_progreso = 100;
}

TUnirConjuntos::TUnirConjuntos(trelacion origen, std::function<void(const tvalor&)> tratar)
    : m_tratar(std::move(tratar)), m_conjunto(indice_parte_relacion_por_nombre(origen, QStringLiteral("Conjunto nº")))
{
  // Index 0 means that the table lacks the part, so just the present ones are summed.
  for (const char* nombre : {"TOTAL NETO", "TOTAL", "Com. Agente", "DESV.", "MARGEN"})
    if (const int parte = indice_parte_relacion_por_nombre(origen, QString::fromLatin1(nombre)))
      m_sumas.push_back({parte, 0});
}

void TUnirConjuntos::Anadir(const tvalor& v, bool admitido)
{
  const QString conjunto = m_conjunto ? v.texto(m_conjunto) : QString();
  if (conjunto.isEmpty()) {  // on its own: passed on without keeping it, so that the pass can use its block again
    Terminar();
    if (admitido) m_tratar(v);
    return;
  }
  // Only neighbours are joined: sets 1, 1, 2, 1 make three jobs.
  if (m_componentes == 0 || conjunto != m_conjunto_actual) {
    Terminar();
    m_primero = v;
    m_conjunto_actual = conjunto;
    m_admitido = admitido;
    m_componentes = 1;
    return;
  }
  // Sums start with the second record, so a set of one passes unchanged; 100, 50 and 25 give 150,
  // then 175.
  if (++m_componentes == 2)
    for (auto& [parte, suma] : m_sumas) suma = textoan(m_primero.texto(parte));
  for (auto& [parte, suma] : m_sumas) suma += textoan(v.texto(parte));
  // The sums also take in records that are not admitted.
  m_admitido = m_admitido || admitido;
}

void TUnirConjuntos::Terminar()
{
  if (m_componentes > 1)
    for (const auto& [parte, suma] : m_sumas) m_primero.poner(parte, realat_limpio(suma));
  if (m_componentes > 0 && m_admitido) m_tratar(m_primero);
  // Makes a second call do nothing until another record is kept.
  m_componentes = 0;
}

void SumarConjuntos(trelacion& destino, trelacion origen, bool& ok)
{
  destino = 0;
  std::optional<TBloqueo> bloqueo;
  if (origen == rpr1 || origen == rot) bloqueo.emplace(origen);
  trelacion nueva = 0;
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return;

  const int numero = r_cardinal(origen);
  const bool progreso = numero >= registros_con_progreso;
  int leidos = 0;
  bool escritos = true;
  TUnirConjuntos trabajos(origen, [&](const tvalor& trabajo) {
    bool escrito;
    r_write_valor(nueva, trabajo, escrito);
    escritos = escritos && escrito;
  });
  r_rewrite(nueva);
  const TCursorGuardado cursor(origen);
  const bool leido = r_recorrer(origen, {}, [&](int, const tvalor& v) {
    if (progreso && leidos % 500 == 0) h_espere(St(10206), double(leidos) / numero);
    ++leidos;
    trabajos.Anadir(v);
    return true;
  });
  // The last set is still held back here and would be missing without this.
  trabajos.Terminar();
  r_close(nueva);
  if (progreso) h_espere_out();

  ok = leido && escritos && !r_fallo(nueva);
  if (ok) {
    r_apuntar_primer_valor(nueva);
    destino = nueva;
  } else {
    // On failure destino stays 0 and the new table goes.
    r_eliminar(nueva);
  }
}
