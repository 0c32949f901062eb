/*
 * Checks the settings kept in config.cfg, both flat lines and sections, and the versions of
 * printed documents that are derived from them and from text files. The fixture points
 * path_servidor at a subfolder, so that a test can tell the files of the data folder from those
 * beside it.
 */
#include "mesa_indices.h"

namespace
{
class variables : public mesa
{
protected:
  void SetUp() override
  {
    mesa::SetUp();
    crear_directorio_por_nombre("datos");
    path_servidor = carpeta_puesto() + "/datos/";
  }
};
}

TEST_F(variables, FlatLinesAndSectionsShareTheFileOfTheDataFolder)
{
  EXPECT_EQ(var_read("config.cfg", "NOMBRE_IVA"), "");
  EXPECT_EQ(var_read_o_defecto("config.cfg", "NOMBRE_IVA", "VAT"), "VAT");
  EscribirVariableConfiguracion("OFERTA", "PORCENTAJE_IVA", "9");
  EscribirVariableConfiguracionBoolean("OFERTA", "NEGRITA", true);
  // Same name as the setting in the section above, yet both keep their own value. The flat one is
  // found whatever its case, loses its leading blank and keeps the "=" inside.
  var_write("config.cfg", "porcentaje_iva", " 21 = *");
  EXPECT_EQ(var_read("config.cfg", "PORCENTAJE_IVA"), "21 = *");
  EXPECT_EQ(LeerVariableConfiguracionEntero("oferta", "Porcentaje_Iva", "0"), 9);
  EXPECT_TRUE(LeerVariableConfiguracionBoolean("OFERTA", "NEGRITA", "N"));
  EXPECT_EQ(LeerVariableConfiguracion("OFERTA", "X", "7"), "7");
  EXPECT_TRUE(fexisteInterna("datos/config.cfg"));
  EXPECT_FALSE(fexisteInterna("config.cfg"));
}

TEST_F(variables, TheFirstVersionOfADocumentIsMadeOnce)
{
  ASSERT_TRUE(ReemplazarArchivo("Presenta.tu", "Dear sirs"));
  // A setting without a version: asking for the versions makes CASTELLANO, which takes over this
  // 11 and the text of Presenta.tu.
  EscribirVariableConfiguracion("OFERTA", "SIZE_FONT", "11");
  EXPECT_EQ(LeerVersionesImpreso(0), QStringList("CASTELLANO"));
  EXPECT_EQ(LeerVariableConfiguracion("OFERTA_CASTELLANO", "SIZE_FONT", ""), "11");
  bool ok;
  EXPECT_EQ(LeerArchivo("datos/Presenta_CASTELLANO.tu", ok), "Dear sirs");

  // Settings in a section with another ending are enough to make ENGLISH a version.
  EscribirVariableConfiguracion("OFERTA_ENGLISH", "SIZE_FONT", "12");
  EXPECT_EQ(LeerVersionesImpreso(0), QStringList({"CASTELLANO", "ENGLISH"}));
  EXPECT_EQ(VersionImpresoPorDefecto(0), "CASTELLANO");
  var_write("config.cfg", "OFERTA_DEFECTO", "ENGLISH");
  EXPECT_EQ(VersionImpresoPorDefecto(0), "ENGLISH");
  EXPECT_EQ(TipoImpresoANombre(7), "");

  // Letters that the user wrote stay, even while there are no settings of the version yet.
  ASSERT_TRUE(ReemplazarArchivo("datos/CuerpoFACTURA_CASTELLANO.tu", "Mine"));
  ASSERT_TRUE(ReemplazarArchivo("CuerpoFACTURA.tu", "Standard"));
  EXPECT_EQ(PrimeraVersionImpreso(6), "CASTELLANO");
  EXPECT_EQ(LeerArchivo("datos/CuerpoFACTURA_CASTELLANO.tu", ok), "Mine");
}
