/*
 * Appends to a title who created a record and, with registro_mostrar at 2, who modified it. Each
 * half comes from mitad_sello and is empty when no user is recorded.
 */
#include "admin/configuracion.h"
#include "admin/servicios.h"

bool sello_registro_largo = false;

namespace
{

constexpr int maximo_sello = 70;

// "Created: ANNA (24/12/2026 10:31)"; empty when nobody is recorded.
QString mitad_sello(trelacion r, const tvalor& v, int texto, const QString& hecho, bool con_hora)
{
  const QString parte = QStringLiteral("Registro ") + hecho;
  const QString usuario = r_lvp_por_nombre(v, r, parte + QStringLiteral(" por"));
  if (usuario.isEmpty()) return {};
  const QStringList momento = r_lvp_por_nombre(v, r, parte + QStringLiteral(" el")).split(u' ', Qt::SkipEmptyParts);
  QString cuando = FechaAInterfaz(momento.value(0));
  if (con_hora && momento.size() > 1) cuando += u' ' + momento[1];
  QString sello = QStringLiteral(" - ") + St(texto) + usuario;
  if (!cuando.isEmpty()) sello += QStringLiteral(" (%1)").arg(cuando);
  return sello;
}

}

void CadenaDatosRegistroValor(trelacion r, const tvalor& v, QString& titulo)
{
  // Read and reset before any return, so the wish for a long stamp holds for one call only.
  const bool largo = std::exchange(sello_registro_largo, false);
  if (registro_mostrar == 0 || !indice_parte_relacion_por_nombre(r, QStringLiteral("Registro creado por"))) return;
  QString creado, modificado;
  const auto componer = [&](bool con_hora) {
    creado = mitad_sello(r, v, 752, QStringLiteral("creado"), con_hora);
    modificado = registro_mostrar == 2 ? mitad_sello(r, v, 753, QStringLiteral("modificado"), con_hora) : QString();
    return largo || creado.size() + modificado.size() <= maximo_sello;
  };
  // Shortens in steps: first the times go, then the creator. Halves of 40 and 38 exceed 70;
  // without " 10:31" in each they make 66 and both stay. A creator without a modifier is kept at
  // any length.
  if (!componer(true) && !componer(false) && !modificado.isEmpty()) creado.clear();
  titulo += creado + modificado;
}
