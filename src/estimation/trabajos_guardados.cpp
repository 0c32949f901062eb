#include "estimation/trabajos_guardados.h"

#include <QScopeGuard>

#include "common/Txt.h"
#include "estimation/registros.h"

using namespace parte_trabajo;

namespace
{
TRegistro leer_detalle(trelacion principal, trelacion paralela, const tvalor& cabecera)
{
  return {paralela, es_ot(principal) ? OT : PRESUPUESTO, LeerClaveTrabajo(principal, cabecera)};
}
}

bool a_apuntar_primer_componente_conjunto(trelacion principal)
{
  const TRegistro apuntado = TRegistro::apuntado(principal);
  if (!apuntado) return false;
  ComponentesTrabajo(apuntado).first().apuntar();
  return true;
}

// ---- Saving ----

// A quote has a description file of its own. One that came from elsewhere may name that of another.
static void separar_descripcion(TOperacion& guardado, trelacion principal, tvalor& v)
{
  const QString antes = ArchivoTrabajo(principal, v), txt = "txt\\" + r_lvp_por_nombre(v, principal, NUMERO);
  if (misma_clave(TxtTrabajo(principal, v), txt)) return;
  v.poner(indice_parte_relacion_por_nombre(principal, TXT), txt);
  guardado.copiar_fichero(antes, ArchivoTrabajo(principal, v));
}

bool GuardarTrabajo(trelacion principal, trelacion paralela, std::vector<TComponente>& componentes,
                    const TDescripcionAmpliada* ampliada)
{
  TOperacion guardado({principal, paralela});
  for (TComponente& c : componentes) {
    TRegistro cabecera = LeerTrabajo(principal, LeerClaveTrabajo(principal, c.principal)),
              detalle = leer_detalle(principal, paralela, c.principal);
    if (!cabecera || !detalle) return false;
    if (!es_ot(principal)) separar_descripcion(guardado, principal, c.principal);
    cabecera.valor = c.principal;
    guardado.escribir(cabecera);
    detalle.valor = c.paralelo;
    guardado.escribir(detalle);
  }
  if (ampliada) {
    const QString archivo = ArchivoTrabajo(principal, componentes.front().principal);
    if (!ampliada->Vacia())
      guardado.escribir_fichero(archivo, ContenidoDescripcionAmpliada(*ampliada));
    else
      guardado.quitar_fichero(archivo);
  }
  guardado.confirmar();
  return true;
}

// ---- Deletion ----

namespace
{
// Names of description files that other jobs use too: work orders name that of the quote they came from.
QSet<QString> txt_de_otros(trelacion principal, const QSet<QString>& claves, const QSet<QString>& nombres)
{
  QSet<QString> usados;
  for (const trelacion r : {rpr1, rot}) {
    if (nombres.isEmpty() || !r_creada(r)) continue;
    const int parte = indice_parte_relacion_por_nombre(r, TXT);
    Recorrer(r, [&](const tvalor& v) {
      const QString nombre = mayusculas(v.texto(parte));
      if (nombres.contains(nombre) && !(r == principal && claves.contains(LeerClaveTrabajo(r, v)))) usados << nombre;
    });
  }
  return usados;
}

void quitar(TOperacion& borrado, trelacion paralela, QList<TRegistro> cabeceras)
{
  const trelacion principal = cabeceras.first().relacion();
  QSet<QString> claves, nombres;
  QHash<QString, QString> archivos;
  QList<TRegistro> registros = cabeceras;
  for (const TRegistro& cabecera : cabeceras) {
    claves << LeerClaveTrabajo(principal, cabecera.valor);
    const TRegistro detalle = leer_detalle(principal, paralela, cabecera.valor);
    if (detalle) registros << detalle;
    const QString archivo = ArchivoTrabajo(principal, cabecera.valor);
    if (es_ot(principal) || !EstaEnDisco(archivo)) continue;
    nombres << mayusculas(TxtTrabajo(principal, cabecera.valor));
    archivos[mayusculas(TxtTrabajo(principal, cabecera.valor))] = archivo;
  }
  const QSet<QString> sobran = nombres - txt_de_otros(principal, claves, nombres);
  borrado.quitar(registros);
  for (const QString& nombre : sobran) borrado.quitar_fichero(archivos[nombre]);
}

bool eliminar_apuntado(trelacion principal, trelacion paralela, int espera)
{
  const auto fin = qScopeGuard([espera] {
    if (espera) h_espere_out();
  });
  if (espera) h_espere(St(espera));
  TOperacion borrado({principal, paralela});
  const TRegistro apuntado = TRegistro::apuntado(principal);
  if (!apuntado) return false;
  quitar(borrado, paralela, ComponentesTrabajo(apuntado));
  borrado.confirmar();
  return true;
}

// The sheet shows the description of the first component as that of the whole job.
void ceder_descripcion(TOperacion& borrado, const TRegistro& cabecera)
{
  const trelacion r = cabecera.relacion();
  const QList<TRegistro> conjunto = ComponentesTrabajo(cabecera);
  const QString archivo = ArchivoTrabajo(r, cabecera.valor);
  if (conjunto.size() < 2 || LeerClaveTrabajo(r, conjunto.first().valor) != LeerClaveTrabajo(r, cabecera.valor)) return;
  const QString heredero = ArchivoTrabajo(r, conjunto[1].valor);
  if (RutaEscritura(archivo) != RutaEscritura(heredero)) borrado.copiar_fichero(archivo, heredero);
}

bool eliminar_componente(trelacion principal, trelacion paralela)
{
  TOperacion borrado({principal, paralela});
  const TRegistro apuntado = TRegistro::apuntado(principal);
  if (!apuntado) return false;
  ceder_descripcion(borrado, apuntado);
  quitar(borrado, paralela, {apuntado});
  borrado.confirmar();
  return true;
}
}

bool a_eliminar_presupuesto_apuntado(trelacion principal, trelacion paralela, bool con_espera)
{
  return eliminar_apuntado(principal, paralela, con_espera ? 10193 : 0);
}

bool a_eliminar_ot_apuntada(trelacion principal, trelacion paralela, bool con_espera)
{
  return eliminar_apuntado(principal, paralela, con_espera ? 10194 : 0);
}

bool a_eliminar_presupuesto_apuntado_simple(trelacion principal, trelacion paralela)
{
  return eliminar_componente(principal, paralela);
}

bool a_eliminar_ot_apuntada_simple(trelacion principal, trelacion paralela)
{
  return eliminar_componente(principal, paralela);
}

void EliminarTrabajos(trelacion principal, trelacion paralela, const QStringList& claves)
{
  TOperacion borrado({principal, paralela});
  QList<TRegistro> cabeceras;
  for (const QString& clave : claves)
    if (const TRegistro cabecera = LeerTrabajo(principal, clave)) cabeceras += ComponentesTrabajo(cabecera);
  if (cabeceras.isEmpty()) return;
  quitar(borrado, paralela, cabeceras);
  borrado.confirmar();
}
