#include "printing/documents/datos_documento.h"

#include "common/Txt.h"
#include "estimation/articulos.h"

using namespace Qt::StringLiterals;

namespace
{
// A corrected name keeps a word: "Town Museum" is "City Museum Ltd" now.
bool comparten_palabra(const QString& uno, const QString& otro)
{
  constexpr qsizetype minima = 4;
  const QStringList palabras = otro.split(u' ', Qt::SkipEmptyParts);
  const auto esta = [&](const QString& palabra) {
    return palabra.size() >= minima &&
           std::ranges::any_of(palabras, [&](const QString& otra) { return misma_clave(otra, palabra); });
  };
  return std::ranges::any_of(uno.split(u' ', Qt::SkipEmptyParts), esta);
}

// The code of a deleted partner may be given to another: entered after the document, and under another name.
bool es_posterior(const TRegistro& ficha, const TDocumentoComercial& d)
{
  for (const QString& nombre : {ficha.texto(u"Nombre"_s), ficha.texto(u"Razón Social"_s)})
    if (misma_clave(nombre, d.socio) || comparten_palabra(nombre, d.socio)) return false;
  const QString entrada = ficha.texto(u"Registro creado el"_s).section(u' ', 0, 0);
  return !entrada.isEmpty() && texto_fecha_a_aaaammdd(entrada) > texto_fecha_a_aaaammdd(d.fecha);
}

// By its code, or by its name where the document has none.
TRegistro ficha_socio(const TDocumentoComercial& d)
{
  const trelacion r = d.clase == TClaseDocumento::PEDIDO ? rpr : rcl;
  if (!d.codigo_socio.isEmpty())
    if (const TRegistro ficha(r, u"Código"_s, d.codigo_socio); !ficha || !es_posterior(ficha, d)) return ficha;
  const TRegistro por_razon(r, u"Razón Social"_s, d.socio);
  return por_razon ? por_razon : TRegistro(r, u"Nombre"_s, d.socio);
}

TSocioImpreso leer_socio(const TDocumentoComercial& d)
{
  TSocioImpreso s;
  s.nombre = d.socio;
  if (d.socio.isEmpty()) return s;
  const TRegistro ficha = ficha_socio(d);
  if (!ficha) return s;
  s.razon_social = ficha.texto(u"Razón Social"_s);
  s.direccion = ficha.texto(u"Direccion"_s);
  s.poblacion = ficha.texto(u"Poblacion"_s);
  s.provincia = ficha.texto(u"Provincia"_s);
  s.fax = ficha.texto(u"Fax"_s);
  s.id = ficha.texto(u"Código"_s);
  if (d.clase == TClaseDocumento::PEDIDO) return s;
  s.cif = ficha.texto(u"CIF"_s);
  const QString envio = ficha.texto(u"Direcc. Envio"_s);
  if (d.EsAlbaran() && !envio.isEmpty() && envio != s.direccion) {
    s.direccion = envio;
    s.poblacion = ficha.texto(u"Pobl. Envio"_s);
    s.provincia = ficha.texto(u"Provincia Envio"_s);
  }
  return s;
}

TArticuloImpreso leer_articulo(const QString& codigo)
{
  const TRegistro ficha(rar, u"Código"_s, codigo);
  if (!ficha) return {};
  return {ficha.texto(u"Unidad Medida"_s), ficha.texto(u"Ref. Proveedor"_s), KgsPorResma(ficha.valor)};
}
}

bool LeerDatosDocumento(trelacion r, const QString& codigo, TDatosDocumento& datos)
{
  const TRegistro registro(r, u"Código"_s, codigo);
  if (!registro) return false;
  datos = {};
  datos.documento = LeerDocumento(registro);
  datos.socio = leer_socio(datos.documento);
  if (datos.documento.clase == TClaseDocumento::PEDIDO)
    for (const TLineaDocumento& linea : datos.documento.lineas)
      datos.articulos.insert(linea.codigo, leer_articulo(linea.codigo));
  if (!datos.documento.nuestra_cuenta.isEmpty()) {
    datos.cuenta = TRegistro(rba, u"Código"_s, datos.documento.nuestra_cuenta).texto(u"Numero Cuenta"_s);
    if (datos.cuenta.isEmpty()) datos.cuenta = datos.documento.numero_cuenta;  // ours too, and deleted since
  }
  return true;
}
