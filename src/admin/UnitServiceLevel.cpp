/*
 * Shows, checks and stores a percentage for each of 20 days of delay, kept together in one record
 * of rsl. Leer fills the fields and remembers in m_leidos what it read; Comprobar refuses what is
 * no percentage; Escribir reads the record afresh and changes just the days whose text differs
 * from m_leidos.
 */
#include "admin/UnitServiceLevel.h"

#include "admin/admin.h"
#include "tables/relacion.h"

using namespace ui;

namespace
{

constexpr int dias = 20;
constexpr int por_columna = 5;

// Gives the part names of the table: reading and writing both go through here, so the spelling has
// to match the table's.
QString parte(int dia)
{
  return dia == 1 ? QStringLiteral("1 día") : QStringLiteral("%1 días").arg(dia);
}

// The table holds one record.
TRegistro guardado()
{
  r_apuntar_primer_valor(rsl);
  return TRegistro::apuntado(rsl);
}

}

TFormServiceLevel::TFormServiceLevel() : TVentanaAjustes("FormServiceLevel", "Service level", tarea::CF)
{
  Fila columnas;
  // Columns start at days 1, 6, 11 and 16, so dias has to stay a multiple of por_columna.
  for (int primero = 1; primero <= dias; primero += por_columna) {
    Formulario columna;
    for (int dia = primero; dia < primero + por_columna; ++dia)
      columna.Anadir({dia == 1 ? QString("1 day late:") : QStringLiteral("%1 days late:").arg(dia),
                      Edit(Num("EditDia", dia), 5), "%"});
    if (primero > 1) columnas.Anadir(Hueco(4));
    columnas.Anadir(columna);
  }
  ComponerAjustes(
      Columna{Parrafo("LabelExplicacion", "What a delivery is worth when it comes late."), columnas, Relleno()});
  for (int dia = 1; dia <= dias; ++dia) TomaNumero(Num("EditDia", dia), tnumero::ENTERO);
}

void TFormServiceLevel::Leer()
{
  const TRegistro nivel = guardado();
  for (int dia = 1; dia <= dias; ++dia) PonerTexto(Num("EditDia", dia), m_leidos[dia] = nivel.texto(parte(dia)));
}

bool TFormServiceLevel::Comprobar()
{
  for (int dia = 1; dia <= dias; ++dia) {
    bool entero;
    // An empty field or 12.5 makes entero false, so both are refused.
    const int porcentaje = Texto(Num("EditDia", dia)).trimmed().toInt(&entero);
    if (!entero || porcentaje < 0 || porcentaje > 100)
      return Rechazar(Num("EditDia", dia), "Each day needs a whole percentage from 0 to 100.");
  }
  return true;
}

void TFormServiceLevel::Escribir(bool& ok)
{
  // Opened before the record is read again, so that the reading and the writing belong to one
  // operation.
  TOperacion cambio({rsl});
  TRegistro nivel = guardado();
  const bool nuevo = !nivel;
  for (int dia = 1; dia <= dias; ++dia)  // the others may have been changed elsewhere meanwhile
    if (const QString valor = Texto(Num("EditDia", dia)).trimmed(); valor != m_leidos[dia])
      nivel.poner(parte(dia), valor);
  nuevo ? cambio.anadir(nivel) : cambio.escribir(nivel);
  cambio.confirmar();
  ok = true;
}

void EditarNivelServicio()
{
  TFormServiceLevel().Editar();
}
