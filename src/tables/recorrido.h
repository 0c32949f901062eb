#pragma once
// Passes over the records of a table, and their progress.

#include "common/letras.h"
#include "common/numeros.h"
#include "common/traza.h"
#include "tables/datos.h"
#include "tables/dialogos.h"
#include "tables/relaciones.h"

// Shown in the wait window while bulk operations have it (h_espere_activo); otherwise pending window messages are
// processed. Cheap enough to be told of every record.
class TAvance
{
public:
  TAvance(const QString& mensaje, int total)
      : m_mensaje(mensaje), m_total(std::max(total, 1)), m_visible(h_espere_activo)
  {
    m_reloj.start();
    if (m_visible) h_espere(m_mensaje, 0);
  }
  ~TAvance()
  {
    if (m_visible) h_espere_out();
  }
  TAvance(const TAvance&) = delete;
  TAvance& operator=(const TAvance&) = delete;

  void paso(int hechos)
  {
    if (hechos % 64 != 0 || m_reloj.elapsed() < 20) return;
    m_reloj.restart();
    if (m_visible)
      h_espere(m_mensaje, std::min(1.0, double(hechos) / m_total));
    else if (servicios_interfaz.procesar_mensajes)
      servicios_interfaz.procesar_mensajes();
  }

private:
  QString m_mensaje;
  int m_total;
  bool m_visible;
  QElapsedTimer m_reloj;
};

// Equal values of a part have the same key: numbers by what they are worth, texts whatever their case and accents.
inline QByteArray clave_igualdad(const QString& texto, ttipo_parte tipo)
{
  if (tipo != ttipo_parte::ENTERO && tipo != ttipo_parte::REAL) return clave_comparacion(texto);
  const double x = textoan(texto) + 0.0;  // no negative zero
  return QByteArray(reinterpret_cast<const char*>(&x), sizeof x);
}

// Gives every record in order, with its number from 0, to `tratar` until that returns false. The result is false when
// a record could not be read. Afterwards the first record is pointed.
template <typename Tratar>
bool r_recorrer(trelacion r, const QString& mensaje, Tratar tratar)
{
  const int cuantos = r_cardinal(r);
  TAvance avance(mensaje, cuantos);
  tvalor v;
  r_reset(r);
  for (int i = 0; i < cuantos && r_leer_siguiente_valor(r, v); i++) {
    avance.paso(i);
    if (!tratar(i, std::as_const(v))) break;
  }
  r_close(r);
  const bool leido = !r_fallo(r);
  r_apuntar_primer_valor(r);
  return leido;
}
