#include "empresa_prueba.h"

TEST_F(empresa, una_instalacion_nueva_tiene_sus_primeros_registros)
{
  EXPECT_TRUE(nueva);
  for (const ttabla_programa& tabla : TablasPrograma()) EXPECT_GT(*tabla.relacion, 0) << tabla.codigo;
  for (trelacion r : {rcf, rca, rsl, rem, rper, rus, rti, rti2, rpro}) EXPECT_FALSE(r_vacia(r));
  EXPECT_EQ(moneda_primaria, "Euros");
  EXPECT_EQ(numero_copia_presupuesto, QString("%1/1").arg(99800001 + 10 * numero_sesion));

  anadir(rcl, {{"Código", "77"}, {"Nombre", "Ñandú & Cía"}});
  cerrar();
  abrir();
  EXPECT_FALSE(nueva);
  EXPECT_EQ(parte(rcl, "Código", "77", "Nombre"), "Ñandú & Cía");
}

TEST_F(empresa, una_carpeta_de_datos_perdida_abre_los_datos_locales)
{
  cerrar();
  EscribirVariableConfiguracionLocal("SERVIDOR", "PATH_SERVIDOR", carpeta + "/no_hay");
  abrir();
  EXPECT_TRUE(path_servidor.isEmpty());
  EXPECT_FALSE(usuario.mensajes().isEmpty());
  EXPECT_FALSE(r_vacia(rcf));
}

TEST_F(empresa, la_empresa_de_ejemplo_se_suma_a_los_datos)
{
  bool ok;
  CargarEmpresaEjemplo(true, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(parte(rcl, "Código", "2", "Nombre"), "Harbour View Hotel");
  FormPrincipal->CargarListas();
  EXPECT_TRUE(FormPrincipal->ListaNombresClientes.contains("Town Museum"));
  EXPECT_TRUE(FormPrincipal->ListaTiposBobina.contains("Web offset"));
  EXPECT_FALSE(FormPrincipal->ListaTiposHoja.contains("Web offset"));
  EXPECT_EQ(FormPrincipal->ListaFormatosAcabado.last(), St(11264));
}
