#include "common/Txt.h"
#include "estimation/catalogo.h"
#include "estimation/lineas.h"
#include "estimation/registros.h"
#include "estimation/trabajos.h"

namespace
{
const QString LETRAS = QStringLiteral("Caracteristicas");
constexpr int lineas = 15, campos = 7;

struct TDetalle {
  tvalor& v;
  trelacion r;
  int primera = indice_parte_relacion_por_nombre(r, QStringLiteral("Operacion 1"));

  int parte(int linea, int campo = 0) const { return primera + campos * linea + campo; }
  int memoria(int linea) const
  {
    return indice_parte_relacion_por_nombre(r, QStringLiteral("Calculo ") + enteroat(linea + 1));
  }
  bool se_hace(int linea) const
  {
    return SeHaceOperacion(v.texto(parte(linea, 1)), v.texto(parte(linea, 2)), v.texto(parte(linea, 4)),
                           v.texto(parte(linea, 6)));
  }
  // The line that offers the operation, or a free one; -1: it is done already, or there is no room.
  int sitio(const QString& operacion) const
  {
    int libre = -1;
    for (int i = lineas - 1; i >= 0; --i) {
      const QString codigo = v.texto(parte(i));
      if (codigo.isEmpty()) libre = i;
      if (misma_clave(codigo, operacion)) return se_hace(i) ? -1 : i;
    }
    return libre;
  }
};
}

void HeredarTrabajoComun(trelacion principal, trelacion paralela, TComponente& de, TComponente& a)
{
  const tdescriptor_relacion* d = r_descriptor(principal);
  for (int i = 1; i <= d->numero_partes(); ++i)
    if (const QString& parte = d->parte(i).nombre;
        parte.startsWith(QStringLiteral("Documento ")) || parte == QStringLiteral("Info Escalado"))
      a.principal.poner(i, de.principal.texto(i));
  const QString letras = r_lvp_por_nombre(a.principal, principal, LETRAS);
  if (!leer_letras(r_lvp_por_nombre(de.principal, principal, LETRAS).mid(2)).test('O') ||
      leer_letras(letras.mid(2)).test('O'))
    return;
  r_evp_por_nombre(a.principal, principal, LETRAS, letras + u'O');
  const TDetalle origen{de.paralelo, paralela}, destino{a.paralelo, paralela};
  double heredado = 0;
  for (int i = 0; i < lineas; ++i) {
    const QString operacion = origen.v.texto(origen.parte(i));
    if (operacion.isEmpty() || !origen.se_hace(i)) continue;
    if (!es_trabajo_comun(TarjetaDeLinea(paralela, de.paralelo, operacion))) continue;
    const int sitio = destino.sitio(operacion);
    if (sitio < 0) continue;
    for (int campo = 0; campo < campos; ++campo)
      destino.v.poner(destino.parte(sitio, campo), origen.v.texto(origen.parte(i, campo)));
    if (origen.memoria(i) > 0) destino.v.poner(destino.memoria(sitio), origen.v.texto(origen.memoria(i)));
    heredado += textoan(origen.v.texto(origen.parte(i, 6)));
  }
  // A work order is compared with what its quote expected: that has the inherited work too.
  if (const int parte = parte_trabajo::es_ot(principal)
                            ? indice_parte_relacion_por_nombre(principal, QStringLiteral("Total Presupuesto"))
                            : 0;
      parte && !a.principal.vacio(parte))
    a.principal.poner(parte, realat_total(textoan(a.principal.texto(parte)) + heredado));
}
