#pragma once
// For how long this session may rely on what it saw of files that others write too: a millisecond, and across the
// taking of a lock only where the table's generation tells that nobody has changed it. So a walk over a table does not
// ask the disk at every record whether it has changed.

#include <QtCore>
#include <chrono>

class tvigencia
{
public:
  // Everything is to be looked at again: this session has written something.
  static void caducar_todas() { ++epoca; }
  // A lock was taken: others may have written before.
  static void caducar_estados() { ++tomas; }

  bool vale() const { return m_tomas == tomas && vale_si_nadie_escribe(); }
  bool vale_si_nadie_escribe() const { return m_epoca == epoca && ahora() - m_momento < 1000000; }
  void ver()
  {
    m_epoca = epoca;
    m_tomas = tomas;
    m_momento = ahora();
  }
  void caducar() { m_epoca = 0; }

private:
  static qint64 ahora() { return std::chrono::steady_clock::now().time_since_epoch().count(); }
  static inline quint64 epoca = 1, tomas = 1;
  quint64 m_epoca = 0, m_tomas = 0;
  qint64 m_momento = 0;
};
