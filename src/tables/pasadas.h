#pragma once
// What the copies and extracts share: reading one relation from end to end and writing another.

#include "tables/relacion.h"

// Shows how far an operation has come, and keeps the screen alive. Asked at every record, it does so now and then.
class tavance_pasada
{
public:
  tavance_pasada(trelacion origen, int texto, int total) : m_origen(origen), m_texto(texto), m_total(qMax(1, total)) {}
  ~tavance_pasada();
  void paso(int hecho)
  {
    if (hecho % 128 == 0) mostrar(hecho);
  }
  bool con_ventana = h_espere_activo;  // draws in the wait window
  bool publica = false;                // tells the sessions that wait for the source's lock
  const tprogreso* barra = nullptr;

private:
  void mostrar(int hecho);
  trelacion m_origen;
  int m_texto;
  int m_total;
  int m_porcentaje = -1;
};

// The lock and the hourglass of an operation, given back on every way out.
class ttrabajo_bloqueado
{
public:
  explicit ttrabajo_bloqueado(trelacion r, bool con_cursor = true) : m_relacion(r), m_con_cursor(con_cursor)
  {
    BloquearRelacion(r);
    if (con_cursor) CursorEsperar();
  }
  ~ttrabajo_bloqueado()
  {
    if (m_con_cursor) CursorNormal();
    LiberarRelacion(m_relacion);
  }
  ttrabajo_bloqueado(const ttrabajo_bloqueado&) = delete;
  ttrabajo_bloqueado& operator=(const ttrabajo_bloqueado&) = delete;

private:
  trelacion m_relacion;
  bool m_con_cursor;
};

enum class teleccion { dejar, copiar, parar };
using telegir = std::function<teleccion(tvalor&)>;  // may change what is copied

// Writes the records chosen to `nueva`, an empty relation, which is deleted when anything fails.
void r_copiar_pasada(trelacion& nueva, trelacion origen, int desde, tavance_pasada& avance, const telegir& elegir,
                     const char* codigo, bool& ok);

// Removes records from a table whose files other sessions read: it is written anew and put in the old one's place in
// one step. numeros[old number] is the record's new one, -1 for those that go.
bool r_quitar_registros(trelacion r, const std::vector<int>& numeros, tavance_pasada& avance);
