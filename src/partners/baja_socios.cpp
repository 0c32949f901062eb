#include "partners/baja_socios.h"

#include "common/Txt.h"
#include "tables/relacion.h"

TBajaSocios ComprobarBaja(trelacion socios, const QStringList& codigos)
{
  const auto parte = [](trelacion r, const char* nombre) {
    return indice_parte_relacion_por_nombre(r, QString::fromUtf8(nombre));
  };
  const bool cliente = socios == rcl;
  const int codigo = parte(socios, "Código"), nombre = parte(socios, "Nombre"), direccion = parte(socios, "Dirección"),
            poblacion = parte(socios, "Población"), cif = parte(socios, "CIF");
  struct TFicha {
    QString codigo, nombre;
    int datos;  // 1: address, 2: tax number, which orders do not bear
  };
  QList<TFicha> bajas;
  QSet<QString> quedan;
  QMultiHash<QString, int> relevos;  // by name
  Recorrer(
      socios,
      [&](const tvalor& v) {
        const TFicha ficha{mayusculas(v.texto(codigo)), mayusculas(v.texto(nombre)),
                           (v.vacio(direccion) && v.vacio(poblacion) ? 0 : 1) + (v.vacio(cif) || !cliente ? 0 : 2)};
        if (codigos.contains(ficha.codigo, Qt::CaseInsensitive)) {
          bajas << ficha;
        } else {
          quedan << ficha.codigo;
          relevos.insert(ficha.nombre, ficha.datos);
        }
      },
      std::max({codigo, nombre, direccion, poblacion, cif}));

  TBajaSocios baja;
  QSet<QString> pierden, nombres;
  int perdidos = 0;
  for (const TFicha& ficha : std::as_const(bajas)) {
    const QList<int> otras = relevos.values(ficha.nombre);
    const int suyos = otras.size() == 1 ? ficha.datos & ~otras[0] : ficha.datos;  // on no other card
    if (otras.size() == 1 && suyos == 0) continue;
    baja.sin_relevo << ficha.codigo;
    if (suyos == 0) continue;
    pierden << ficha.codigo;
    nombres << ficha.nombre;
    perdidos |= suyos;
  }
  if (pierden.isEmpty()) return baja;

  const trelacion documentos = cliente ? rfa : rpe;
  const int de_quien = parte(documentos, cliente ? "Código Cliente" : "Codigo Proveedor"),
            llamado = parte(documentos, cliente ? "Cliente" : "Nombre Proveedor");
  int numero = 0;
  Recorrer(
      documentos,
      [&](const tvalor& v) {
        const QString suyo = mayusculas(v.texto(de_quien));  // of an earlier card: it lives by the name
        if (pierden.contains(suyo) || (!quedan.contains(suyo) && nombres.contains(mayusculas(v.texto(llamado)))))
          ++numero;
      },
      std::max(de_quien, llamado));
  const char* const datos[] = {"", "address", "tax number", "address and tax number"};
  if (numero > 0)
    baja.documentos = QStringLiteral("%1 would be left without %2.")
                          .arg(componer_singular_plural(cliente ? "invoice" : "order", numero), datos[perdidos]);
  return baja;
}
