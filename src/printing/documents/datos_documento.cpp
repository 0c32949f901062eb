#include "printing/documents/datos_documento.h"

#include "admin/servicios.h"
#include "common/Txt.h"
#include "estimation/articulos.h"
#include "printing/documents/factura_albaran.h"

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

// The code of a deleted partner may have been typed for another: entered after the document, and under another name.
bool es_posterior(const TRegistro& ficha, const TDocumentoComercial& d)
{
  const QStringList nombres{ficha.texto(u"Nombre"_s), ficha.texto(u"Razón Social"_s)};
  if (nombres.contains(d.socio, Qt::CaseInsensitive)) return false;
  const QString entrada = ficha.texto(u"Registro creado el"_s).section(u' ', 0, 0);
  if (entrada.isEmpty() || texto_fecha_a_aaaammdd(entrada) <= texto_fecha_a_aaaammdd(d.fecha)) return false;
  return r_pudo_borrarse(ficha.relacion(), d.codigo_socio) ||
         std::ranges::none_of(nombres, [&](const QString& nombre) { return comparten_palabra(nombre, d.socio); });
}

// Also where its code is no longer known: a customer's transfer comes to us, and a supplier's receipt is drawn on us.
bool es_nuestra_cuenta(const TDocumentoComercial& d)
{
  const QChar letra = d.clase == TClaseDocumento::PEDIDO ? u'R' : u'T';
  return !d.nuestra_cuenta.isEmpty() || TRegistro(rba, u"Numero Cuenta"_s, d.numero_cuenta) ||
         mayusculas(TRegistro(rfp, u"Código"_s, d.forma_pago).texto(u"Atributos"_s)).contains(letra);
}

TSocioImpreso leer_socio(const TDocumentoComercial& d)
{
  TSocioImpreso s;
  s.nombre = d.socio;
  if (d.socio.isEmpty()) return s;
  const TRegistro ficha = FichaSocio(d);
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

TRegistro FichaSocio(const TDocumentoComercial& d)
{
  const trelacion r = d.clase == TClaseDocumento::PEDIDO ? rpr : rcl;
  const TRegistro suya(r, u"Código"_s, d.codigo_socio);
  if (suya && !es_posterior(suya, d)) return suya;
  if (const TRegistro por_razon(r, u"Razón Social"_s, d.socio); por_razon) return por_razon;  // reads the whole table
  return {r, u"Código"_s, CodigoConFicha(r, suya ? QString() : d.codigo_socio, d.socio)};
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
  const TDocumentoComercial& d = datos.documento;
  datos.cuenta = TRegistro(rba, u"Código"_s, d.nuestra_cuenta).texto(u"Numero Cuenta"_s);
  if (datos.cuenta.isEmpty() && !d.numero_cuenta.isEmpty() && es_nuestra_cuenta(d)) datos.cuenta = d.numero_cuenta;
  return true;
}
