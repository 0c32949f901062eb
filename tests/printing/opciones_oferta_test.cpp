#include <gtest/gtest.h>

#include "common/Txt.h"
#include "printing/opciones_impreso.h"
#include "printing/printing.h"
#include "support/tablas.h"
#include "tables/relacion.h"

TEST(opciones_oferta, EachKeyFillsItsField)
{
  CarpetaPuestoNueva();
  const auto poner = [](const char* clave, const char* valor) {
    EscribirVariableConfiguracion("OFERTA_ENGLISH", clave, valor);
  };
  topciones_oferta o;
  LeerOpcionesOferta("ENGLISH", o);
  EXPECT_EQ(o.ARCHIVO_MEMBRETE, MembreteDeEjemplo());
  EXPECT_EQ(o.ALINEACION_CLIENTE, 2);
  EXPECT_EQ(o.FONT_DESCRIPCION.color, QColor(0, 128, 0));
  EXPECT_EQ(o.TEXTO_PAGINAS, QStringLiteral("Págs."));

  poner("POSICION_CLIENTE_X", "20");
  poner("SIZE_FONT", "12.6");
  poner("NEGRITA_DATOS", "Si");
  poner("COLOR_FONT_NUMERO", "255");
  poner("LISTAR_TINTAS", "non");
  LeerOpcionesOferta("ENGLISH", o);
  EXPECT_EQ(o.ALINEACION_CLIENTE, 0) << "a section from before there were alignments";
  EXPECT_EQ(o.FONT.puntos, 13);
  EXPECT_TRUE(o.FONT_DATOS.negrita);
  EXPECT_EQ(o.FONT_NUMERO.color, QColor(Qt::red));
  EXPECT_FALSE(o.LISTAR_TINTAS);

  // Every key but those of the general font's style: the windows and "Restore defaults" go by this list.
  EXPECT_EQ(ClavesConDefecto(TablaOpcionesOferta()).size(), 3 + 12 * 5 + 69);
}

// A second workstation must not write to customers under the sample's name.
TEST(opciones_oferta, ALetterheadCountsForWorkstationsWithoutAnother)
{
  const QString puesto = CarpetaPuestoNueva(), compartida = puesto + "/shared/";
  ASSERT_TRUE(QDir().mkpath(compartida) && ReemplazarArchivo(compartida + "config.cfg", "A=1\r\n") &&
              ReemplazarArchivo(compartida + "logo.bmp", "BM"));
  const QScopedValueRollback datos(path_servidor, compartida);
  const QString seccion = "OFERTA_ENGLISH", clave = "ARCHIVO_MEMBRETE";
  const auto leido = [&] { return LeerOpcionImpreso(seccion, clave, "sample"); };
  EscribirOpcionImpreso(seccion, clave, compartida + "logo.bmp");
  BorrarSeccionConfiguracionLocal(seccion);  // another workstation
  EXPECT_EQ(leido(), compartida + "logo.bmp");
  EscribirOpcionImpreso(seccion, clave, {});  // it has printed paper
  EXPECT_EQ(leido(), "");
  BorrarSeccionConfiguracionLocal(seccion);
  EXPECT_EQ(leido(), compartida + "logo.bmp");
  QFile::remove(compartida + "logo.bmp");
  EXPECT_EQ(leido(), compartida + "logo.bmp");
  BorrarVariableConfiguracion(seccion, clave);
  EXPECT_EQ(leido(), "sample");
  EscribirOpcionImpreso(seccion, clave, {});
  BorrarSeccionConfiguracionLocal(seccion);
  EXPECT_EQ(leido(), "");
}

TEST(opciones_oferta, AVersionWithoutALetterheadBearsThatOfTheFirstThatHasOne)
{
  CarpetaPuestoNueva();
  const QString clave = "ARCHIVO_MEMBRETE";
  for (const char* version : {"OFERTA_ENGLISH", "OFERTA_FRANCAIS"})
    EscribirVariableConfiguracion(version, "ANCHO_MEMBRETE", "160");
  const auto membrete = [](const QString& version) {
    topciones_oferta o;
    LeerOpcionesOferta(version, o);
    return o.ARCHIVO_MEMBRETE;
  };
  EXPECT_EQ(membrete("FRANCAIS"), MembreteDeEjemplo());
  EscribirOpcionImpreso("OFERTA_ENGLISH", clave, "shop.png");
  EXPECT_EQ(membrete("FRANCAIS"), "shop.png");
  EscribirOpcionImpreso("OFERTA_FRANCAIS", clave, {});  // printed paper
  EXPECT_EQ(membrete("FRANCAIS"), "");
  EXPECT_EQ(membrete("ENGLISH"), "shop.png");
}
