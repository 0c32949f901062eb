#pragma once
// For how long this session may rely on what it saw of files that others write too: a millisecond, on a slow disk as
// long as some twenty looks take, and across the taking of a lock only where the table's generation tells that nobody
// has changed it. So a walk over a table does not ask the disk at every record whether it has changed.

#include <QtCore>
#include <chrono>

class tvigencia
{
public:
  // Everything is to be looked at again: this session has written something.
  static void caducar_todas() { ++epoca; }
  // A lock was taken: others may have written before.
  static void caducar_estados() { ++tomas; }
  // How long the disk took to answer a look. The quickest of the last ones counts: any may have waited for the
  // processor.
  static void ha_tardado(std::chrono::nanoseconds mirada)
  {
    miradas[siguiente++ % miradas.size()] = mirada.count();
    plazo = std::clamp(20 * *std::ranges::min_element(miradas), plazo_minimo, plazo_maximo);
  }

  bool vale() const { return m_tomas == tomas && vale_si_nadie_escribe(); }
  bool vale_si_nadie_escribe() const
  {
    if (m_epoca != epoca) return false;
    const quint64 p = pulso();
    if (p - m_pulso < pocos_pulsos) return true;
    if (ahora() - m_momento >= plazo) return false;
    m_pulso = p;
    return true;
  }
  void ver()
  {
    m_epoca = epoca;
    m_tomas = tomas;
    m_momento = ahora();
    m_pulso = pulso();
  }
  void caducar() { m_epoca = 0; }

private:
  // The processor's own count, some 0.1 ms at most: asked for every record, the system's clock would cost more than the
  // record.
  static constexpr quint64 pocos_pulsos = 100000;
  static quint64 pulso()
  {
#ifdef __x86_64__
    return __builtin_ia32_rdtsc();
#else
    return quint64(ahora());
#endif
  }
  static qint64 ahora()
  {
    return std::chrono::steady_clock::now().time_since_epoch().count();
  }
  static constexpr qint64 plazo_minimo = 1000000, plazo_maximo = 50000000;  // nanoseconds
  static inline std::array<qint64, 8> miradas{};
  static inline size_t siguiente = 0;
  static inline qint64 plazo = plazo_minimo;
  static inline quint64 epoca = 1, tomas = 1;
  quint64 m_epoca = 0, m_tomas = 0;
  qint64 m_momento = 0;
  mutable quint64 m_pulso = 0;
};
