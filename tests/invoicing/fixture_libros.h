#pragma once
// A customer with works, articles and delivery notes, for the tests of the books.
#include <gtest/gtest.h>

#include "invoicing/invoicing.h"
#include "support/tablas.h"

class Libros : public testing::Test
{
protected:
  using TPartes = std::map<QString, QString>;

  void SetUp() override
  {
    CargarTablas({"cl", "ar", "arm", "ot", "ot2", "op", "pt", "pth", "pr", "al", "fa", "rec", "pe", "pa", "fp", "ba", "em", "cf"});
    usuario_actual = "Ana";  // stock movements name him
    anadir(rcl, {{"Código", "7"}, {"Nombre", "Town Museum"}});
    anadir(rar, {{"Código", "BOX"}, {"Unidad Medida", "UNID"}, {"Stock", "100"}});
    orden("901", "100", {{"Conjunto nº", "40"}, {"Trabajo", "Guide [Cover]"}, {"Cant. Acabado", "500x2"}});
    orden("902", "50.50", {{"Conjunto nº", "40"}, {"Trabajo", "Guide [Inside]"}});
  }
  void TearDown() override
  {
    usuario_actual.clear();
    r_vaciar_tabla_relaciones();
  }

  static void anadir(trelacion r, const TPartes& partes)
  {
    TOperacion alta({r});
    TRegistro nuevo = TRegistro::nuevo(r);
    for (const auto& [parte, texto] : partes) nuevo.poner(parte, texto);
    alta.anadir(nuevo);
    alta.confirmar();
  }
  static void cambiar(trelacion r, const char* clave, const QString& valor, const TPartes& partes)
  {
    TOperacion cambio({r});
    TRegistro registro(r, clave, valor);
    for (const auto& [parte, texto] : partes) registro.poner(parte, texto);
    cambio.escribir(registro);
    cambio.confirmar();
  }
  static void orden(const QString& numero, const QString& neto, TPartes partes = {})
  {
    partes.insert({{"Nº OT", numero},
                   {"Estado", "C"},
                   {"Codigo Cliente", "7"},
                   {"Cliente", "Town Museum"},
                   {"Trabajo", "Posters"},
                   {"Cant. Acabado", "1000"},
                   {"TOTAL NETO", neto}});
    anadir(rot, partes);
  }
  static QString leer(trelacion r, const char* clave, const QString& valor, const QString& parte)
  {
    return TRegistro(r, clave, valor).texto(parte);
  }
  static QString ot(const QString& numero, const QString& parte = "Estado")
  {
    return leer(rot, "Nº OT", numero, parte);
  }
  static QString albaran(const QString& codigo, const QString& parte = "Estado")
  {
    return leer(ral, "Código", codigo, parte);
  }
  static QString factura(const QString& codigo, const QString& parte = "Estado")
  {
    return leer(rfa, "Código", codigo, parte);
  }
  static TLineaDocumento linea(const char* tipo, const char* codigo, const QString& descripcion, const char* cantidad,
                               const char* importe, int ranura = 0)
  {
    TLineaDocumento l;
    l.ranura = ranura, l.tipo = tipo, l.codigo = codigo;
    l.descripcion = descripcion, l.cantidad = cantidad, l.importe = importe;
    return l;
  }
  // A document of that number with one line, for the museum.
  static QString crear(TClaseDocumento clase, const QString& numero, const TLineaDocumento& unica,
                       const TDocumentoComercial& cabecera = {})
  {
    TNuevoDocumento nuevo;
    nuevo.documento = cabecera;
    nuevo.documento.clase = clase;
    nuevo.documento.codigo_socio = "7", nuevo.documento.socio = "Town Museum";
    nuevo.documento.fecha = "10/01/2026";
    nuevo.documento.p_iva = "21";
    nuevo.documento.lineas = {unica};
    nuevo.empresa = "1", nuevo.numero = numero;
    const TDocumentoCreado creado = CrearDocumento(nuevo);
    EXPECT_EQ(creado.resultado, TResultadoDocumento::HECHO);
    return creado.codigo;
  }
  static QString stock() { return leer(rar, "Código", "BOX", "Stock"); }

  const TClientePendiente museo{"7", "Town Museum"};
  static constexpr auto ALBARAN = TClaseDocumento::ALBARAN, FACTURA = TClaseDocumento::FACTURA;
};
