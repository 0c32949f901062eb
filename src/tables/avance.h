#pragma once
// How far a pass over many records has come.

#include "common/traza.h"
#include "tables/sharing/bloqueos.h"
#include "tables/dialogos.h"
#include "tables/index/indices.h"
#include "tables/records/relaciones.h"

// Shown in the wait window while bulk operations have it (h_espere_activo); otherwise the screen is only kept alive.
// Cheap enough to be told of every record.
class TAvance
{
public:
  TAvance(const QString& mensaje, int total) : m_mensaje(mensaje), m_total(std::max(total, 1)) {}
  ~TAvance()
  {
    if (m_mostrado) h_espere_out();
  }
  TAvance(const TAvance&) = delete;
  TAvance& operator=(const TAvance&) = delete;

  bool con_ventana = h_espere_activo;
  const tprogreso* barra = nullptr;  // takes the percentage
  trelacion bloqueada = 0;           // the sessions that wait for its lock see the progress too

  void paso(int hechos)
  {
    if (hechos % 64 == 0 && (!m_reloj.isValid() || m_reloj.elapsed() >= 20)) mostrar(double(hechos) / m_total);
  }

private:
  void mostrar(double fraccion)
  {
    m_reloj.start();
    fraccion = std::min(1.0, fraccion);
    if (bloqueada > 0) ActualizarPorcentajeBloqueoRelacion(bloqueada, fraccion);
    if (barra && *barra) (*barra)(qRound(fraccion * 100));
    if (con_ventana) {
      h_espere(m_mensaje, fraccion);
      m_mostrado = true;
    } else if (servicios_interfaz.procesar_mensajes) {
      servicios_interfaz.procesar_mensajes();
    }
  }

  QString m_mensaje;
  int m_total;
  bool m_mostrado = false;
  QElapsedTimer m_reloj;
};
