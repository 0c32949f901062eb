#pragma once
// Look-ups that leave every table's current record where it was: cards and windows rely on that.
#include "tables/search/recorrido.h"
#include "tables/relacion.h"

class TCursorGuardado
{
public:
  explicit TCursorGuardado(trelacion relacion) : r(relacion), n(r_ordinal_valor_apuntado(relacion)) {}
  ~TCursorGuardado()
  {
    try {
      r_seek(r, n);
    } catch (const ErrorES&) {  // the disk is away: the next read tells
    }
  }
  TCursorGuardado(const TCursorGuardado&) = delete;
  TCursorGuardado& operator=(const TCursorGuardado&) = delete;

private:
  trelacion r;
  int n;
};

// A temporary relation with the records whose part has the value. False: there is none to use.
inline bool extraer_registros(trelacion r, const QString& parte, const QString& valor, trelacion& nueva)
{
  const TCursorGuardado cursor(r);
  bool ok = false;
  if (r_cardinal(r) <= 50) {  // read through: working copies have no index
    r_copiar_vacia(nueva, r, ok);
    const int k = indice_parte_relacion_por_nombre(r, parte);
    const bool leidos = ok && r_recorrer(r, QString(), [&](int, const tvalor& v) {
                          if (misma_clave(v.texto(k), valor)) r_anadir_valor(nueva, v, ok);
                          return ok;
                        });
    if (ok && !leidos) r_eliminar(nueva);
    ok = ok && leidos;
  } else
    r_copiar_por_valor_parte_igual(nueva, r, parte, valor, ok);
  if (!ok) nueva = 0;
  return ok;
}

// The first record whose part has the value. False: there is none. Throws ErrorES when it could not look.
inline bool leer_registro(trelacion r, const QString& parte, const QString& valor, tvalor& v)
{
  if (valor.isEmpty() || !r_creada(r)) return false;
  const TCursorGuardado cursor(r);
  bool ok = false;
  apuntar_sin_reintento = true;
  r_apuntar_por_valor_parte_igual(r, parte, valor, ok);
  if (ok && r_ninguno(r)) return false;
  if (!ok || !r_leer_valor_apuntado(r, v)) throw ErrorES(St(901));
  return true;
}

// Every record in order, until the function answers false. Throws ErrorES when one could not be read.
template <class F>
void leer_registros(trelacion r, F tratar)
{
  if (!r_creada(r)) return;
  const TCursorGuardado cursor(r);
  if (!r_recorrer(r, QString(), [&](int, const tvalor& v) { return tratar(v); })) throw ErrorES(St(901));
}

// Name of a job's description file, below the data folder and without its ending. A job that bears none has the one of
// its own number.
QString TxtTrabajo(trelacion r, const tvalor& v);

// Points the partner of a job's header record (pr2 or ot2) at its record and reads it.
bool leer_paralelo(trelacion principal, const tvalor& v, trelacion paralela, tvalor& d);
// Writes a job's header record after a window has waited: it is sought again, other workstations may have moved it.
bool reemplazar_cabecera(trelacion principal, const tvalor& v);
