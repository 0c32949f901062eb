#include "documents/documento.h"

#include "common/Txt.h"

namespace
{
struct TParte {
  const char* nombre;     // null: only purchase orders have it
  const char* en_pedido;  // null: purchase orders have none
  QString TDocumentoComercial::*texto;
};
constexpr const char* IGUAL = "";
const TParte partes[] = {
    {"Código", IGUAL, &TDocumentoComercial::codigo},
    {"Código Cliente", "Codigo Proveedor", &TDocumentoComercial::codigo_socio},
    {"Cliente", "Nombre Proveedor", &TDocumentoComercial::socio},
    {"Fecha Emisión", "Fecha Pedido", &TDocumentoComercial::fecha},
    {"Estado", IGUAL, &TDocumentoComercial::estado},
    {"Cód. Forma Pago", IGUAL, &TDocumentoComercial::forma_pago},
    {"Descripción", IGUAL, &TDocumentoComercial::descripcion_pago},
    {"Vencimiento", IGUAL, &TDocumentoComercial::vencimiento},
    {"Dias pago", IGUAL, &TDocumentoComercial::dias_pago},
    {"Nuestra cuenta", IGUAL, &TDocumentoComercial::nuestra_cuenta},
    {"Numero Cuenta", IGUAL, &TDocumentoComercial::numero_cuenta},
    {"Anticipo", IGUAL, &TDocumentoComercial::anticipo},
    {"Referencia", IGUAL, &TDocumentoComercial::referencia},
    {"Observaciones", IGUAL, &TDocumentoComercial::observaciones},
    {"Transportista", IGUAL, &TDocumentoComercial::transportista},
    {"Atributos", IGUAL, &TDocumentoComercial::atributos},
    {"Info Interna", nullptr, &TDocumentoComercial::info_interna},
    {"% Descuento", nullptr, &TDocumentoComercial::p_descuento},
    {"% IVA", IGUAL, &TDocumentoComercial::p_iva},
    {"% IRPF", nullptr, &TDocumentoComercial::p_irpf},
    {nullptr, "Gastos", &TDocumentoComercial::gastos},
};

struct TTotal {
  const char* nombre;
  const char* en_pedido;
  double TImportesDocumento::*importe;
};
const TTotal totales[] = {
    {"Suma importes", IGUAL, &TImportesDocumento::suma},
    {"Importe Descuento", nullptr, &TImportesDocumento::descuento},
    {"Base Imponible", IGUAL, &TImportesDocumento::base},
    {"Importe IVA", IGUAL, &TImportesDocumento::iva},
    {"Importe IRPF", nullptr, &TImportesDocumento::irpf},
    {"Importe Total", IGUAL, &TImportesDocumento::total},
};

// Null: that document has no such part.
template <class T>
QString nombre_en(const T& parte, bool pedido)
{
  return QString::fromUtf8(pedido && (!parte.en_pedido || *parte.en_pedido) ? parte.en_pedido : parte.nombre);
}

QString de_linea(const char* parte, int n)
{
  return QLatin1String(parte) + u' ' + QString::number(n);
}

// ---- The letters of a line: "FD N(1-00000123)" ----

// A company's code inside N() may hold letters too.
void leer_atributos(QString atributos, TLineaDocumento& linea)
{
  linea.otro_documento = leer_parametro_funcion(atributos, QStringLiteral("N"));
  borrar_parametro_funcion(atributos, QStringLiteral("N"));
  atributos = mayusculas(atributos);
  linea.facturada = atributos.contains(u'F');
  linea.sale_con_otro = atributos.contains(u'D');
  linea.otras_letras = atributos.remove(u'F').remove(u'D').trimmed();
}

QString componer_atributos(const TLineaDocumento& linea, bool albaran)
{
  QString atributos = linea.otras_letras;
  // What is not billed leaves with the delivery note itself.
  if (linea.sale_con_otro && linea.EsArticulo() && (linea.facturada || !albaran)) atributos.prepend(u'D');
  if (linea.facturada && albaran) atributos.prepend(u'F');
  if (!linea.otro_documento.isEmpty() && (linea.facturada || !albaran))
    atributos += QStringLiteral(" N(") + linea.otro_documento + u')';
  return atributos;
}

// ---- Lines ----

TLineaDocumento leer_linea(trelacion r, const tvalor& v, int n, bool pedido)
{
  const auto texto = [&](const QString& parte) { return r_lvp_por_nombre(v, r, parte); };
  TLineaDocumento linea;
  linea.ranura = n;
  linea.codigo = texto(de_linea(pedido ? "Codigo Articulo" : "Codigo", n));
  linea.cantidad = texto(de_linea(pedido ? "Cantidad Pedida" : "Cantidad", n));
  const QString descripcion = de_linea("Descripcion", n);
  linea.descripcion = CuatroLineasAString(texto(descripcion + " 1"), texto(descripcion + " 2"),
                                          texto(descripcion + " 3"), texto(descripcion + " 4"));
  const double cantidad = textoan(linea.cantidad);
  if (pedido) {
    linea.tipo = QStringLiteral("A");
    linea.precio = texto(de_linea("Precio", n));
    linea.cantidad_servida = texto(de_linea("Cantidad Servida", n));
    linea.importe = TextoImporte(std::max(cantidad, textoan(linea.cantidad_servida)) * textoan(linea.precio));
    return linea;
  }
  linea.tipo = mayusculas(texto(de_linea("Tipo Linea", n)));
  linea.importe = texto(de_linea("Importe", n));
  if (cantidad != 0) linea.precio = realat_precio_unitario(textoan(linea.importe) / cantidad);
  leer_atributos(texto(de_linea("Atributos", n)), linea);
  return linea;
}

// Here no line is rounded.
TImportesDocumento importes_pedido(const TDocumentoComercial& d)
{
  TImportesDocumento i;
  for (const TLineaDocumento& linea : d.lineas) i.suma += textoan(d.CantidadValorada(linea)) * textoan(linea.precio);
  i.base = RedondearImporte(textoan(d.gastos) + i.suma);
  i.iva = RedondearImporte(textoan(d.p_iva) * i.base / 100);
  i.total = i.base + i.iva;
  return i;
}

void escribir_linea(TRegistro& registro, int n, const TLineaDocumento& linea, TClaseDocumento clase)
{
  QString cuatro[4];
  StringACuatroLineas(linea.descripcion, maximo_longitud_parte, cuatro[0], cuatro[1], cuatro[2], cuatro[3]);
  for (int i = 0; i < 4; ++i) registro.poner(de_linea("Descripcion", n) + u' ' + QString::number(i + 1), cuatro[i]);
  if (clase == TClaseDocumento::PEDIDO) {
    registro.poner(de_linea("Codigo Articulo", n), linea.codigo);
    registro.poner(de_linea("Cantidad Pedida", n), linea.cantidad);
    registro.poner(de_linea("Precio", n), linea.precio);
    registro.poner(de_linea("Cantidad Servida", n), linea.cantidad_servida);
    return;
  }
  registro.poner(de_linea("Tipo Linea", n), linea.tipo);
  registro.poner(de_linea("Codigo", n), linea.tipo == "L" ? QString() : linea.codigo);
  registro.poner(de_linea("Cantidad", n), linea.cantidad);
  registro.poner(de_linea("Importe", n), linea.importe);
  registro.poner(de_linea("Atributos", n), componer_atributos(linea, clase == TClaseDocumento::ALBARAN));
}
}

// ---- The document ----

double TLineaDocumento::Pendiente() const
{
  return std::max(0.0, suma_cantidades(textoan(cantidad) - textoan(cantidad_servida)));
}

trelacion TDocumentoComercial::Relacion() const
{
  return EsAlbaran() ? ral : EsFactura() ? rfa : rpe;
}

TImportesDocumento TDocumentoComercial::Calcular() const
{
  std::vector<double> importes_lineas;
  if (clase == TClaseDocumento::PEDIDO) return importes_pedido(*this);
  for (const TLineaDocumento& linea : lineas) importes_lineas.push_back(textoan(linea.importe));
  return CalcularImportes(importes_lineas, {textoan(p_descuento), textoan(p_iva), textoan(p_irpf)});
}

TImportesDocumento TDocumentoComercial::CalcularDesde(const TDocumentoComercial& antes) const
{
  const TImportesDocumento calculados = Calcular();
  return antes.importes.total != 0 && antes.Calcular() == calculados ? antes.importes : calculados;
}

QString TDocumentoComercial::CantidadValorada(const TLineaDocumento& linea) const
{
  const bool recibido = estado == "C" || estado == "P" || estado == "G";
  if (!recibido && textoan(linea.cantidad_servida) <= textoan(linea.cantidad)) return linea.cantidad;
  return linea.cantidad_servida.isEmpty() ? QStringLiteral("0") : linea.cantidad_servida;
}

double TDocumentoComercial::ValorPedido() const
{
  double valor = 0;
  for (const TLineaDocumento& linea : lineas) valor += textoan(linea.cantidad) * textoan(linea.precio);
  return valor;
}

double TDocumentoComercial::ValorServido() const
{
  double valor = 0;
  for (const TLineaDocumento& linea : lineas) valor += textoan(linea.cantidad_servida) * textoan(linea.precio);
  return valor;
}

QDate TDocumentoComercial::Emision() const
{
  const QDate emision = QDate::fromString(fecha, QStringLiteral("d/M/yyyy"));
  return emision.isValid() ? emision : QDate::currentDate();  // a record from elsewhere may have none
}

std::optional<std::vector<TPlazoPago>> TDocumentoComercial::Plazos() const
{
  const double pagado = textoan(quitar_blancos(anticipo));
  // Nothing is left to be paid. An order without prices still waits for them.
  if (RedondearImporte(importes.total - pagado) == 0 && (EsFactura() || pagado != 0)) return std::vector<TPlazoPago>{};
  return CalcularPlazos(forma_pago, {Emision(), vencimiento, dias_pago, importes.total, pagado});
}

bool TDocumentoComercial::SacaArticulos() const
{
  return clase != TClaseDocumento::PEDIDO && estado == "E" &&
         std::ranges::any_of(lineas, [](const TLineaDocumento& l) { return l.EsArticulo() && !l.sale_con_otro; });
}

TDocumentoComercial LeerDocumento(trelacion r, const tvalor& v)
{
  TDocumentoComercial d;
  const bool pedido = r == rpe;
  d.clase = r == ral ? TClaseDocumento::ALBARAN : pedido ? TClaseDocumento::PEDIDO : TClaseDocumento::FACTURA;
  for (const TParte& p : partes)
    if (const QString nombre = nombre_en(p, pedido); !nombre.isNull()) d.*p.texto = r_lvp_por_nombre(v, r, nombre);
  for (const TTotal& t : totales)
    if (const QString nombre = nombre_en(t, pedido); !nombre.isNull())
      d.importes.*t.importe = textoan(r_lvp_por_nombre(v, r, nombre));
  if (r_lvp_por_nombre(v, r, QStringLiteral("Suma importes")).isEmpty()) d.importes.suma = d.importes.base;
  d.estado = mayusculas(d.estado);
  if (!d.EsFactura())
    d.valorado = SiNo_a_boolean(
        r_lvp_por_nombre(v, r, pedido ? QStringLiteral("Pedido valorado") : QStringLiteral("Albaran valorado")));
  const int primera = indice_parte_relacion_por_nombre(r, de_linea(pedido ? "Codigo Articulo" : "Tipo Linea", 1)),
            segunda = indice_parte_relacion_por_nombre(r, de_linea(pedido ? "Codigo Articulo" : "Tipo Linea", 2));
  for (int n = 1; n <= maximo_lineas_documento; ++n)
    if (!v.vacio(primera + (n - 1) * (segunda - primera))) d.lineas.push_back(leer_linea(r, v, n, pedido));
  return d;
}

void EscribirTotales(const TDocumentoComercial& d, TRegistro& registro)
{
  EscribirTotales(d, d.Calcular(), registro);
}

void EscribirTotales(const TDocumentoComercial& d, const TImportesDocumento& importes, TRegistro& registro)
{
  const bool pedido = d.clase == TClaseDocumento::PEDIDO;
  for (const TTotal& t : totales)
    if (const QString nombre = nombre_en(t, pedido); !nombre.isNull())
      registro.poner(nombre, TextoImporte(importes.*t.importe));
  if (!pedido) return;
  registro.poner("Suma Pedido", TextoImporte(d.ValorPedido()));
  registro.poner("Suma Entregado", TextoImporte(d.ValorServido()));
}

void EscribirDocumento(const TDocumentoComercial& d, TRegistro& registro)
{
  const bool pedido = d.clase == TClaseDocumento::PEDIDO;
  for (const TParte& p : partes)
    if (const QString nombre = nombre_en(p, pedido);
        !nombre.isNull() && (!d.EsFactura() || p.texto != &TDocumentoComercial::transportista))
      registro.poner(nombre, d.*p.texto);
  if (!d.EsFactura())
    registro.poner(pedido ? QStringLiteral("Pedido valorado") : QStringLiteral("Albaran valorado"),
                   booleanaSN(d.valorado));
  EscribirTotales(d, registro);

  std::array<const TLineaDocumento*, maximo_lineas_documento + 1> ranuras{};
  int siguiente = 0;
  for (const TLineaDocumento& linea : d.lineas) {
    siguiente = linea.ranura > siguiente ? linea.ranura : siguiente + 1;
    if (siguiente > maximo_lineas_documento) throw ErrorES(St(10447) + QString::number(maximo_lineas_documento));
    ranuras[size_t(siguiente)] = &linea;
  }
  static const TLineaDocumento libre;
  for (int n = 1; n <= maximo_lineas_documento; ++n)
    escribir_linea(registro, n, ranuras[size_t(n)] ? *ranuras[size_t(n)] : libre, d.clase);
}

QString DescripcionQueCabe(const QString& texto)
{
  QString cuatro[4];
  StringACuatroLineas(texto, maximo_longitud_parte, cuatro[0], cuatro[1], cuatro[2], cuatro[3]);
  return CuatroLineasAString(cuatro[0], cuatro[1], cuatro[2], cuatro[3]);
}

void EscribirAtributosLinea(const TLineaDocumento& linea, TRegistro& registro)
{
  registro.poner(de_linea("Atributos", linea.ranura), componer_atributos(linea, registro.relacion() == ral));
}

bool CambiarOTDeLineas(TRegistro& registro, const QString& antes, const QString& ahora)
{
  bool alguna = false;
  for (const TLineaDocumento& linea : LeerDocumento(registro).lineas) {
    if (!linea.EsOT() || !misma_clave(linea.codigo, antes)) continue;
    registro.poner(de_linea("Codigo", linea.ranura), ahora);
    alguna = true;
  }
  return alguna;
}

// ---- Codes ----

QString EmpresaDocumento(const QString& codigo)
{
  const qsizetype guion = codigo.lastIndexOf(u'-');
  return guion < 0 ? QString() : codigo.left(guion);
}

QString NumeroDocumento(const QString& codigo)
{
  return codigo.mid(codigo.lastIndexOf(u'-') + 1);
}

QString SinCeros(QString numero)
{
  while (numero.size() > 1 && numero.startsWith(u'0')) numero.remove(0, 1);
  return numero;
}

QString CodigoDeImpreso(trelacion r, const QString& parte, const QString& escrito)
{
  const QString codigo = escrito.trimmed(), sin_ceros = SinCeros(codigo);
  return sin_ceros != codigo && !TRegistro(r, parte, codigo) && TRegistro(r, parte, sin_ceros) ? sin_ceros : codigo;
}

QString NumeroSinCeros(const QString& codigo)
{
  return SinCeros(NumeroDocumento(codigo));
}

QString NumeroCortoDocumento(const QString& codigo)
{
  const QString numero = NumeroSinCeros(codigo);
  return numero.size() > 6 && numero.startsWith(QStringLiteral("20")) ? SinCeros(numero.mid(4)) : numero;
}
