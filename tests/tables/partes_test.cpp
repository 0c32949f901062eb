#include "mesa_datos.h"

// Parts by name, typed values, initial values, copies of definitions.

class partes : public mesa_datos
{
};

TEST_F(partes, AreFoundByNameWhateverCaseAndAccents)
{
  escribir_definicion("prueba", parte("Código", 10) + parte("Precio", 5, "REAL") + parte("codigo", 3));
  const trelacion r = cargar("prueba");
  EXPECT_EQ(indice_parte_relacion_por_nombre(r, "CODIGO"), 1);
  EXPECT_EQ(indice_parte_relacion_por_nombre(r, "Código"), 1);
  EXPECT_EQ(indice_parte_relacion_por_nombre(r, "precio"), 2);
  EXPECT_EQ(indice_parte_relacion_por_nombre(r, "otro"), 0);
  const QScopedValueRollback misspelt(oyente_traza, {});

  tvalor v;
  QString texto = "antes";
  bool ok;
  r_lvp_por_nombre(v, r, "otro", texto, ok);
  EXPECT_FALSE(ok);
  EXPECT_EQ(texto, "antes");
  EXPECT_FALSE(r_evp_por_nombre(v, r, "otro", "x"));

  EXPECT_TRUE(r_evp_por_nombre(v, r, "Precio", "12.50."));
  EXPECT_EQ(v.texto(2), "12.50");
  EXPECT_TRUE(r_valor_parte_modificado(r, "Precio"));
  r_evp_por_nombre(v, r, "Precio", "12.50");
  EXPECT_FALSE(r_valor_parte_modificado(r, "Precio"));
  r_evp_por_nombre(v, r, "Precio", "1234.5");
  EXPECT_EQ(v.texto(2), "1234");
  r_evp_por_nombre(v, r, "Código", "日本");  // what the files cannot hold shows
  EXPECT_EQ(v.texto(1), "??");
}

TEST_F(partes, KeysOfDefinitionsHaveNumbers)
{
  EXPECT_EQ(v_teclas_texto_a_estandar("esc"), 5);
  EXPECT_EQ(v_teclas_texto_a_estandar("?"), 12);
  EXPECT_EQ(v_teclas_texto_a_estandar("ningúna"), 0);
  EXPECT_EQ(v_teclas_textos_estandar(117), "Esc. Común");
}

TEST_F(partes, NextNumbers)
{
  const std::vector<std::pair<QString, QString>> casos = {
      {"A-0099.B", "A-100.B"}, {"12", "13"}, {"OT", "OT2"}, {"", "2"}, {"0099", "100"}, {"A12.3", "A13.3"}, {"0", "1"}};
  for (const auto& [antes, despues] : casos) EXPECT_EQ(siguiente_numero(antes), despues) << antes.toStdString();
}

TEST_F(partes, TypedTexts)
{
  QString t = "1 234";
  EXPECT_TRUE(entero_valido(t));
  EXPECT_EQ(t, "1234");
  for (const char* bueno : {"$1F", "0x1f", "-5", "+7", "9223372036854775807"}) EXPECT_TRUE(entero_valido(t = bueno));
  for (const char* malo : {"", "1.5", "-", "12a", "9223372036854775808"}) EXPECT_FALSE(entero_valido(t = malo)) << malo;
  for (const char* bueno : {"1,5", "1.5e3", "1-1/2", "-.5", "5."}) EXPECT_TRUE(rheal_valido(bueno)) << bueno;
  for (const char* malo : {"1/2", "0-0/1", "", "-", "1.2.3"}) EXPECT_FALSE(rheal_valido(malo)) << malo;
  EXPECT_TRUE(rheal_valido_o_sufijo("15%"));
  EXPECT_TRUE(rheal_valido_o_sufijo("2 h"));
  const std::vector<std::tuple<const char*, const char*, bool>> mascaras = {
      {"12/05", "99/99", true}, {"1/05", "99/99", false},     {"12", "99*", true},          {"12345", "99*", true},
      {"1", "99*", false},      {"AB-1234", "ZZ-9999", true}, {"AB-123", "ZZ-9999", false}, {"a?", "XX", true}};
  for (const auto& [texto, mascara, vale] : mascaras) EXPECT_EQ(mascara_valido(texto, mascara), vale) << texto;
}

TEST_F(partes, ValuesPassTheirTypeAndChecks)
{
  escribir_definicion("otra", parte("Clave", 10));
  anadir(cargar("otra"), {"Uno"});
  escribir_definicion("prueba", parte("Fecha", 10, "FECHA") + parte("Letra", 5, "CARACTERES [ENUMERADO(A B Ñ)]") +
                                    parte("Ficha", 9, "CARACTERES [MASCARA(99*)]") +
                                    parte("Otra", 10, "CARACTERES [F2(!otra/Clave)]") + parte("N", 5, "ENTERO"));
  const trelacion r = cargar("prueba");
  r_descriptor(r)->parte(5).formato = "menor_que(20)mayor_que(5)";
  struct tcaso {
    int parte;
    const char *texto, *queda;
    bool vale;
  };
  for (const tcaso& c : {tcaso{1, "5-3-24", "5/3/2024", true},
                         {1, "31/2/2024", "31/2/2024", false},
                         {1, "", "", true},
                         {2, "ñ", "ñ", true},
                         {2, "A B", "A B", true},
                         {2, "C", "C", false},
                         {3, "123", "123", true},
                         {3, "1", "1", false},
                         {4, "uno", "uno", true},
                         {4, "dos", "dos", false},
                         {5, "20", "20", true},
                         {5, "21", "21", false},
                         {5, "5", "5", true},
                         {5, "4", "4", false},
                         {5, "x", "x", false}}) {
    tvalor v;
    v.poner(c.parte, c.texto);
    EXPECT_EQ(tvalor_parte_valido(r, c.parte, v), c.vale) << c.texto;
    EXPECT_EQ(v.texto(c.parte), c.queda);
  }
  tvalor v;
  v.poner(5, "x");
  mensaje_si_no_es_numero = true;
  tvalor_parte_valido(r, 5, v);
  tvalor_parte_valido(r, 5, v);
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList(St(1012)));
}

TEST_F(partes, NewRecordsStartWithTheirInitialValues)
{
  escribir_definicion("prueba",
                      parte("ID", 10, "CARACTERES", "siguiente", "A1") +
                          parte("Tipo", 10, "CARACTERES", "anterior", "x") + parte("Día", 10, "FECHA", "sistema") +
                          parte("Nota", 10, "CARACTERES", "defecto", "hola"),
                      "VERSION_BASE_DATOS(2014)");
  const trelacion r = cargar("prueba");
  anadir(r, {});
  r_inicializar_valor_apuntado(r);
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(r, v));
  EXPECT_EQ((QStringList{v.texto(1), v.texto(2), v.texto(3), v.texto(4)}),
            (QStringList{"A1", "x", tiempo_sistema_dd_mm_aaaa(), "hola"}));
  EXPECT_EQ(r_lvp_por_nombre(v, r, "Registro creado por"), usuario_actual);
  v.poner(1, "A09");
  v.poner(2, "y");
  bool ok;
  r_reemplazar_valor_apuntado(r, v, ok);
  anadir(r, {});
  r_inicializar_valor_apuntado(r);
  EXPECT_EQ(leido(r, 1), "A10");
  EXPECT_EQ(leido(r, 2), "y");
  EXPECT_EQ(r_ordinal_valor_apuntado(r), 1);
}

TEST_F(partes, CopiesKeepTheDefinitionAndTakeFreeNames)
{
  escribir_definicion("prueba", parte("Código", 14, "CARACTERES [INDICE DERECHA MASCARA(99*) ENUMERADO(1 2)]") +
                                    parte("Nota", 99, "CARACTERES", "defecto", "hola") + parte("Tipo", 4));
  const trelacion r = cargar("prueba");
  ASSERT_TRUE(ReemplazarArchivo("prue_1.vab", QByteArray("x")));
  trelacion copia, corta, nada;
  bool ok;
  r_copiar_vacia(copia, r, ok);
  ASSERT_TRUE(ok);
  const auto* d = r_descriptor(copia);
  EXPECT_EQ(d->nombre, "prue_2");
  EXPECT_EQ(d->parte(1).formato, "enumerado(1 2)");
  EXPECT_EQ(d->parte(2).defecto, "");
  EXPECT_TRUE(d->atributos & atributo_relacion::LOCAL);

  r_copiar_vacia_por_nombres_partes(corta, r, "Tipo/ codigo", opcion_ensanchar_partes, ok);
  ASSERT_TRUE(ok);
  d = r_descriptor(corta);
  EXPECT_EQ(d->numero_partes(), 2);
  EXPECT_EQ(d->parte(1).longitud, 8);
  EXPECT_EQ(d->parte(2).atributos, 0u);
  EXPECT_EQ(d->tamano_registro(), 9 + 19 + 1);
  r_copiar_vacia_por_nombres_partes(nada, r, "Tipo/Falta", 0, ok);
  EXPECT_FALSE(ok);

  int creadas = 0;
  while (r_crear(nada, ok), ok) ++creadas;
  EXPECT_EQ(creadas, 200 - 3);
}
