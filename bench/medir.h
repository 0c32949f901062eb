#pragma once
// One line a measurement: name, our time, the peer's, ours as a part of it.
#include <QtCore>
#include <cstdio>
#include <functional>

inline double milisegundos(const std::function<void()>& trabajo)
{
  QElapsedTimer reloj;
  reloj.start();
  trabajo();
  return double(reloj.nsecsElapsed()) / 1e6;
}

// The best of several rounds, both sides in turn, so that what else the machine does counts little.
inline void comparar(const char* nombre, int rondas, const std::function<void()>& nuestro,
                     const std::function<void()>& otro)
{
  // BENCH_ONLY=text measures only what holds it in its name, BENCH_ROUNDS=n more often: for a profiler
  if (!QByteArray(nombre).contains(qgetenv("BENCH_ONLY"))) return;
  rondas = qMax(rondas, qEnvironmentVariableIntValue("BENCH_ROUNDS"));
  double a = 1e300, b = 1e300;
  for (int i = 0; i < rondas; ++i) {
    a = qMin(a, milisegundos(nuestro));
    if (otro) b = qMin(b, milisegundos(otro));
  }
  if (otro)
    std::printf("%-28s %10.2f %10.2f %6.2f\n", nombre, a, b, a / b);
  else
    std::printf("%-28s %10.2f %10s %6s\n", nombre, a, "-", "-");
  std::fflush(stdout);
}
