#pragma once
// What the copies and extracts share: reading one relation from end to end and writing another.

#include "tables/avance.h"
#include "tables/relacion.h"

// The lock and the hourglass of an operation, given back on every way out.
class ttrabajo_bloqueado
{
public:
  explicit ttrabajo_bloqueado(trelacion r) : m_bloqueo(r) { CursorEsperar(); }
  ~ttrabajo_bloqueado() { CursorNormal(); }
  ttrabajo_bloqueado(const ttrabajo_bloqueado&) = delete;
  ttrabajo_bloqueado& operator=(const ttrabajo_bloqueado&) = delete;

private:
  const TBloqueo m_bloqueo;
};

enum class teleccion { dejar, copiar, parar };
using telegir = std::function<teleccion(tvalor&)>;  // may change what is copied

// Writes the records chosen to `nueva`, an empty relation, which is deleted when anything fails.
void r_copiar_pasada(trelacion& nueva, trelacion origen, int desde, TAvance& avance, const telegir& elegir,
                     const char* codigo, bool& ok);

// Removes records from a table whose files other sessions read: it is written anew and put in the old one's place in
// one step. numeros[old number] is the record's new one, -1 for those that go.
bool r_quitar_registros(trelacion r, const std::vector<int>& numeros, TAvance& avance);
