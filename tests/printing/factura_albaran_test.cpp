// Invoices, delivery notes and purchase orders on paper.
#include <gtest/gtest.h>

#include "admin/admin.h"
#include "invoicing/invoicing.h"
#include "printing/documents/documento_impreso.h"
#include "printing/printing.h"
#include "support/papel.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class FacturaImpresa : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    bool ok = false;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    TOperacion cambio({rcl});
    TRegistro cliente(rcl, "Código", "2");
    cliente.poner("Direccion", "14 Harbour Road");
    cliente.poner("CIF", "GB 123 4567 89");
    cambio.escribir(cliente);
    cambio.confirmar();
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static TLineaDocumento linea(const char* tipo, const QString& codigo, const QString& descripcion,
                               const QString& cantidad, const QString& importe)
  {
    TLineaDocumento l;
    l.tipo = tipo, l.codigo = codigo, l.descripcion = descripcion, l.cantidad = cantidad, l.importe = importe;
    return l;
  }

  static TDocumentoComercial factura(int lineas)
  {
    TDocumentoComercial d;
    d.codigo = "1-00000123";
    d.codigo_socio = "2", d.socio = "Harbour View Hotel";
    d.fecha = "25/12/2026", d.estado = "E";
    d.forma_pago = "2", d.descripcion_pago = "Bank transfer 30 days", d.vencimiento = "30", d.nuestra_cuenta = "1";
    d.p_iva = "21";
    d.referencia = "PO 4711";
    const TLineaDocumento muestras[] = {
        linea("O", "1001", "Brochure \"Season 2027\", 32 pages and cover, stapled", "5000", "2450"),
        linea("A", "OFF80-64", "Offset paper 80 g/m², 64 x 88 cm", "12.5", "31.25"),
        linea("L", "", "Transport", "", "45")};
    for (int i = 0; i < lineas; ++i) d.lineas.push_back(muestras[i % 3]);
    return d;
  }

  // Stores the document and lays out what its record tells.
  using TCambio = std::function<void(topciones_factura_albaran&)>;
  static TPaginas imprimir(const TDocumentoComercial& d, const QString& foto, const TCambio& cambio = {})
  {
    const trelacion r = d.Relacion();
    TOperacion alta({r});
    TRegistro registro = TRegistro::nuevo(r);
    EscribirDocumento(d, registro);
    alta.anadir(registro);
    alta.confirmar();
    return paginas(r, d.codigo, foto, cambio);
  }
  static TPaginas paginas(trelacion r, const QString& codigo, const QString& foto, const TCambio& cambio = {})
  {
    TDatosDocumento datos;
    EXPECT_TRUE(LeerDatosDocumento(r, codigo, datos));
    const int tipo = TipoImpresoDocumento(datos.documento);
    topciones_factura_albaran o;
    LeerOpcionesFacturaAlbaran(tipo, VersionImpresoPorDefecto(tipo), o);
    if (cambio) cambio(o);
    datos.membrete = QImage(RutaReal(o.ARCHIVO_MEMBRETE));
    const QSizeF hoja = HojaDeFormato(o.FORMATO_PAGINA);
    TPaginas p(DocumentoFacturaAlbaran(ComponerContenido(datos, tipo, o), o, hoja));
    FotografiarPapel(p, foto);
    return p;
  }

  static void pedido(bool valorado)
  {
    TOperacion alta({rpe, rar});
    TRegistro papel(rar, "Código", "OFF80-70");
    papel.poner("Ref. Proveedor", "RP-4711");
    alta.escribir(papel);
    TRegistro p = TRegistro::nuevo(rpe);
    const std::pair<const char*, const char*> partes[] = {{"Código", "57"},
                                                          {"Codigo Proveedor", "1"},
                                                          {"Nombre Proveedor", "Riverside Paper"},
                                                          {"Fecha Pedido", "1/12/2026"},
                                                          {"Codigo Articulo 1", "OFF80-70"},
                                                          {"Descripcion 1 1", "Offset 80 g/m², 70 x 100 cm"},
                                                          {"Cantidad Pedida 1", "250"},
                                                          {"Precio 1", "1.05"},
                                                          {"Codigo Articulo 3", "PLATE"},
                                                          {"Descripcion 3 1", "Offset plates 52"},
                                                          {"Cantidad Pedida 3", "100"},
                                                          {"Precio 3", "3.2"},
                                                          {"Observaciones", "Please deliver before 10 o'clock."},
                                                          {"Base Imponible", "582.5"},
                                                          {"% IVA", "21"},
                                                          {"Importe IVA", "122.33"},
                                                          {"Importe Total", "704.83"},
                                                          {"Descripción", "Bank transfer 30 days"},
                                                          {"Vencimiento", "30"},
                                                          {"Cód. Forma Pago", "2"}};
    for (const auto& [parte, texto] : partes) p.poner(parte, texto);
    p.poner("Pedido valorado", valorado ? "S" : "N");
    alta.anadir(p);
    alta.confirmar();
  }

  TUsuario usuario;
};
}

TEST_F(FacturaImpresa, casos)
{
  imprimir(factura(1), "factura_1");
  TDocumentoComercial d = factura(80);
  d.codigo = "1-00000124";
  imprimir(d, "factura_80");
  d = factura(3);
  d.codigo = "1-00000125";
  d.p_descuento = "10", d.p_irpf = "-15", d.anticipo = "200";
  for (int i = 1; i <= 24; ++i) d.vencimiento += " " + QString::number(i * 30);
  d.vencimiento = d.vencimiento.mid(3);
  d.descripcion_pago = "Bank transfer";
  imprimir(d, "factura_24");
  d = factura(3);
  d.clase = TClaseDocumento::ALBARAN;
  d.valorado = false;
  d.transportista = "Fast Parcel";
  imprimir(d, "albaran");
  d.codigo = "1-00000200", d.valorado = true;
  imprimir(d, "albaran_valorado");
  const auto antiguo = [](topciones_factura_albaran& o) {
    LeerOpcionesImpreso(TablaOpcionesFacturaAlbaran(impreso::FACTURA), o,
                        [](const QString&, const QString& defecto) { return defecto; });
  };
  d = factura(3);
  d.codigo = "1-00000300", d.p_descuento = "5", d.p_irpf = "-15", d.anticipo = "100";
  imprimir(d, "factura_fabrica", antiguo);
  paginas(rfa, d.codigo, "factura_preimpresa", [&](topciones_factura_albaran& o) {
    antiguo(o);
    o.IMPRIMIR_RECUADRO = o.IMPRIMIR_RECUADRO_CLIENTE = false;
    o.ARCHIVO_MEMBRETE.clear();
  });
}

TEST_F(FacturaImpresa, pedidos)
{
  pedido(true);
  paginas(rpe, "57", "pedido");
}
TEST_F(FacturaImpresa, pedidos_en_libras)
{
  pedido(false);
  medidas_usa = medidas_pulgadas = true;
  TOperacion cambio({rar});
  TRegistro papel(rar, "Código", "OFF80-70");
  papel.poner("Unidad Medida", "LIBRA");
  cambio.escribir(papel);
  cambio.confirmar();
  paginas(rpe, "57", "pedido_libras");
  medidas_usa = medidas_pulgadas = false;
}

TEST_F(FacturaImpresa, ventana)
{
  for (int tipo = impreso::ALBARAN_VALORADO; tipo <= impreso::FACTURA; ++tipo) {
    usuario.AlAbrir("FormImprimirFacturaAlbaranConfigurar", [&](TVentana& v) {
      auto* pestanas = v.Control<QTabWidget>("PageControl");
      for (int i = 0; i < pestanas->count(); i++) {
        pestanas->setCurrentIndex(i);
        Fotografiar(v, QString("ventana_%1_%2").arg(tipo).arg(i), QSize(1264, 680));
      }
      FotografiarPaginas(v, "PageControl");
    });
    ConfigurarFacturaAlbaran(tipo, "ENGLISH");
  }
}
