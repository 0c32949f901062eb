#pragma once
#include "tables/relacion.h"

// Parts by which the records of jobs are known.
namespace parte_trabajo
{
inline const QString NUMERO = QStringLiteral("Número"), VARIANTE = QStringLiteral("Variante"),
                     OT = QStringLiteral("Nº OT"), CONJUNTO = QStringLiteral("Conjunto nº"),
                     PRESUPUESTO = QStringLiteral("Presupuesto"), TXT = QStringLiteral("txt"),
                     TRABAJO = QStringLiteral("Trabajo");

inline bool es_ot(trelacion r)
{
  return indice_parte_relacion_por_nombre(r, OT) > 0;
}
}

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

// Name of a job's description file, below the data folder and without its ending. A job that bears none has the one of
// its own number.
QString TxtTrabajo(trelacion r, const tvalor& v);
QString ArchivoTrabajo(trelacion r, const tvalor& v);  // its whole path

// Net price of the whole job that a stored component belongs to: those of a set share it.
double ImporteTrabajo(const TRegistro& componente);

// Points the partner of a job's header record (pr2 or ot2) at its record and reads it.
bool leer_paralelo(trelacion principal, const tvalor& v, trelacion paralela, tvalor& d);
// Writes a job's header record after a window has waited: it is sought again, other workstations may have moved it.
bool reemplazar_cabecera(trelacion principal, const tvalor& v);
