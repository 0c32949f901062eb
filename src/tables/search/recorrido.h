#pragma once
// Passes over the records of a table.

#include "common/cadenas.h"
#include "common/errores.h"
#include "common/letras.h"
#include "common/numeros.h"
#include "tables/avance.h"
#include "tables/records/datos.h"
#include "tables/records/relaciones.h"

// Equal values of a part have the same key: numbers by what they are worth, texts whatever their case and accents.
inline QByteArray clave_igualdad(const QString& texto, ttipo_parte tipo)
{
  if (tipo != ttipo_parte::ENTERO && tipo != ttipo_parte::REAL) return clave_comparacion(texto);
  const double x = textoan(texto) + 0.0;  // no negative zero
  return QByteArray(reinterpret_cast<const char*>(&x), sizeof x);
}

// Gives every record in order, with its number from 0, to `tratar` until that returns false. The result is false when
// a record could not be read. Afterwards the first record is pointed. `hasta`: the highest part needed, see r_reset.
template <typename Tratar>
bool r_recorrer(trelacion r, const QString& mensaje, Tratar tratar, int hasta = 0)
{
  const int cuantos = r_cardinal(r);
  TAvance avance(mensaje, cuantos);
  tvalor v;
  r_reset(r, hasta);
  int i = 0;
  for (; i < cuantos && r_leer_siguiente_valor(r, v); i++) {
    avance.paso(i);
    if (!tratar(i, std::as_const(v))) break;
  }
  r_close(r);
  const bool leido = !r_fallo(r) || i >= r_cardinal(r);  // another session may have removed records meanwhile
  r_apuntar_primer_valor(r);
  return leido;
}

// Leaves the table pointing where it pointed before.
class TCursorGuardado
{
public:
  explicit TCursorGuardado(trelacion r);
  ~TCursorGuardado();
  TCursorGuardado(const TCursorGuardado&) = delete;
  TCursorGuardado& operator=(const TCursorGuardado&) = delete;

private:
  trelacion m_relacion;
  int m_apuntado;
  tclave_apuntada m_apuntado_por;
};

// Every record in order; the function may answer false to end it. The cursor stays. Throws ErrorES when a record could
// not be read.
template <class F>
void Recorrer(trelacion r, F&& tratar, int hasta = 0)
{
  const TCursorGuardado cursor(r);
  const auto uno = [&](int, const tvalor& v) {
    if constexpr (std::is_same_v<decltype(tratar(v)), bool>) {
      return tratar(v);
    } else {
      tratar(v);
      return true;
    }
  };
  const bool leidos = r_recorrer(r, {}, uno, hasta);
  if (!leidos) throw ErrorES(St(901));
}

// The same for the last records only.
template <class F>
void RecorrerUltimos(trelacion r, int cuantos, F&& tratar, int hasta = 0)
{
  const TCursorGuardado cursor(r);
  const int numero = r_cardinal(r), primero = std::max(0, numero - cuantos);
  if (numero == 0) return;
  tvalor v;
  r_seek(r, primero);
  r_reset_en_valor_apuntado(r, hasta);
  for (int i = primero; i < numero && r_leer_siguiente_valor(r, v); ++i) tratar(std::as_const(v));
  r_close(r);
  if (r_fallo(r)) throw ErrorES(St(901));
}

// A whole pass over a shared table that keeps nobody from storing and misses or repeats no record. `pasada` begins anew
// each time it is called: without the table's lock and, when records took other places meanwhile, once more with it.
void PasadaEntera(trelacion r, const std::function<void()>& pasada);
