#include "mesa_indices.h"

// Extracts, sorting, joins, removal of marked records.

namespace
{
class copias : public mesa
{
protected:
  trelacion r = 0;
  void SetUp() override
  {
    mesa::SetUp();
    r = cargar("cl");
  }
  // The codes of an extract, which is deleted.
  static QStringList codigos(trelacion extracto)
  {
    if (extracto == 0) return {"(none)"};
    const QStringList lista = columna(extracto, "Código");
    r_eliminar(extracto);
    return lista;
  }
};
}

TEST_F(copias, DatesAreFoundAsTheListsShowThem)
{
  const auto formato = qScopeGuard([] { fecha_interfaz_mes_primero = false; });
  anadir(r, {{"Código", "A"}, {"Fecha Alta", "12/05/2026"}});
  anadir(r, {{"Código", "B"}, {"Fecha Alta", "05/12/2026"}});
  anadir(r, {{"Código", "C"}, {"Fecha Alta", "5/12/2026"}});
  anadir(r, {{"Código", "D"}, {"Fecha Alta", "15/12/2026"}});
  anadir(r, {{"Código", "E"}, {"Nombre", "Ref. 05-12-26"}});
  anadir(r, {{"Código", "F"}, {"Nombre", "Cards 4/4 matt"}});
  const auto buscar = [this](const char* texto) {
    bool ok;
    trelacion x;
    r_copiar_por_busqueda(x, r, "Código/Nombre/Fecha Alta", texto, ok);
    return codigos(x);
  };
  for (const char* fecha : {"05/12/26", "5/12/26", "05/12/2026"}) EXPECT_EQ(buscar(fecha), QStringList({"B", "C"}));
  EXPECT_EQ(buscar("b 05/12/26"), QStringList("B"));
  EXPECT_EQ(buscar("05-12-26"), QStringList("E"));
  EXPECT_EQ(buscar("\"cards 4/4 matt\""), QStringList("F")) << "a phrase stays whole";
  fecha_interfaz_mes_primero = true;
  EXPECT_EQ(buscar("05/12/26"), QStringList("A"));
  EXPECT_EQ(buscar("12/05/2026"), QStringList({"B", "C"}));
}

TEST_F(copias, ExtractsHoldTheRecordsAskedFor)
{
  anadir(r, {{"Código", "B"}, {"Nombre", "Imprenta Núñez"}, {"Teléfono", "93-123 45 67"}});
  anadir(r, {{"Código", "a"}, {"Nombre", "Papeles del Sur"}, {"Codigo Agente", "R"}, {"Riesgo Maximo", "1250.00"}});
  anadir(r, {{"Código", "C"}, {"Nombre", "imprenta sur"}, {"Codigo Agente", "A"}, {"Contacto", "up to 1,250.00"}});
  bool ok;
  trelacion x;
  using tcopia = void (*)(trelacion&, trelacion, const QString&, const QString&, bool&);
  const struct {
    tcopia copia;
    const char *parte, *buscado;
    QStringList codigos;
  } casos[] = {
      {r_copiar_por_valor_parte_igual, "Código", "A", {"a"}},
      {r_copiar_por_valor_parte_igual, "Nombre", "IMPRENTA SUR", {"C"}},
      {r_copiar_por_valor_parte_igual, "Código", "Z", {}},
      {r_copiar_por_valor_parte_en, "Nombre", "sur", {"a", "C"}},
      {r_copiar_por_valor_parte_en, "Nombre", "", {"B", "a", "C"}},
      {r_copiar_por_valor_parte_incluye, "Código", "C/A", {"C", "a"}},
      {r_copiar_por_valor_parte_incluye, "Codigo Agente", "A/X", {"B", "C"}},
      {r_copiar_por_busqueda, "Nombre/Código", "sur imprenta", {"C"}},
      {r_copiar_por_busqueda, "Nombre/Código", "\"del sur\"", {"a"}},
      {r_copiar_por_busqueda, "Nombre/Teléfono", "931234567", {"B"}},
      {r_copiar_por_busqueda, "Nombre/Teléfono", "93 / 123", {}},
      {r_copiar_por_busqueda, "Nombre/Teléfono", "núñez 93 (123) - 4567", {"B"}},
      {r_copiar_por_busqueda, "Contacto/Riesgo Maximo", "1,250.00", {"a", "C"}},
      {r_copiar_por_busqueda, "Nombre", "", {"B", "a", "C"}},
      {r_copiar_por_valor_parte_en, "Nombre", "núñ", {"B"}},
  };
  for (const auto& caso : casos) {
    caso.copia(x, r, caso.parte, caso.buscado, ok);
    EXPECT_TRUE(ok);
    EXPECT_EQ(codigos(x), caso.codigos) << caso.parte << ": " << caso.buscado;
  }
  separador_millares = ",";
  r_copiar_por_busqueda(x, r, "Contacto/Riesgo Maximo", "1,250", ok);
  separador_millares = ".";
  EXPECT_EQ(codigos(x), QStringList({"a", "C"})) << "an amount without decimals";
  r_copiar_ultimos_valores(x, r, 2, ok);
  trelacion de_extracto;
  r_copiar_por_valor_parte_igual(de_extracto, x, "Código", "C", ok);
  EXPECT_EQ(codigos(de_extracto), QStringList("C")) << "extracts are written without indexes";
  EXPECT_EQ(codigos(x), QStringList({"a", "C"}));
  r_copiar_ultimos_valores(x, r, 9, ok);
  EXPECT_EQ(codigos(x), QStringList({"B", "a", "C"}));
  r_copiar_por_valor_parte_igual(x, r, "No such part", "A", ok);
  EXPECT_FALSE(ok);
}

TEST_F(copias, ALimitedExtractGivesUpBeyond200)
{
  bool ok;
  trelacion x;
  for (int i = 1; i <= 201; ++i) {
    anadir(r, {{"Código", "K"}, {"Nombre", "K"}});
    if (i < 200) continue;
    for (const char* parte : {"Código", "Nombre"}) {
      copia_limitada_200 = true;
      r_copiar_por_valor_parte_igual(x, r, parte, "K", ok);
      EXPECT_TRUE(ok);
      EXPECT_EQ(copia_limite_superado, i == 201);
      EXPECT_EQ(codigos(x).size(), i == 201 ? 1 : 200) << parte;
      EXPECT_FALSE(copia_limitada_200);
    }
  }
}

TEST_F(copias, SortingFollowsTheTypesAndKeepsTheOrderOfEquals)
{
  const trelacion m = cargar("arm");
  const char* filas[][3] = {{"3", "15/1/2021", "c"}, {"-10", "1/2/2020", "a"}, {"20", "15/1/2021", "B"},
                            {"0", "1/2/2020", "b"},  {"-2", "15/1/2021", "b"}, {"2,5", "1/2/2020", "a"}};
  for (const auto& fila : filas) anadir(m, {{"Cantidad", fila[0]}, {"Fecha", fila[1]}, {"Codigo", fila[2]}});
  const QString abajo = marca_orden_descendente;
  const std::pair<QString, QStringList> casos[] = {
      {"Cantidad", {"-10", "-2", "0", "2,5", "3", "20"}},
      {abajo + "Cantidad", {"20", "3", "2,5", "0", "-2", "-10"}},
      {"Fecha", {"-10", "0", "2,5", "3", "20", "-2"}},
      {"Codigo/" + abajo + "Cantidad", {"2,5", "-10", "20", "0", "-2", "3"}},
  };
  trelacion x;
  bool ok;
  for (const auto& [partes, cantidades] : casos) {
    r_ordenar_por_partes(x, m, partes, ok);
    ASSERT_TRUE(ok);
    EXPECT_EQ(columna(x, "Cantidad"), cantidades) << partes.toStdString();
    r_eliminar(x);
  }
  r_ordenar_por_partes(x, m, "Fecha/Nothing", ok);
  EXPECT_FALSE(ok);
}

TEST_F(copias, RemovingMarkedRecordsKeepsTheOthersAndTheirIndexes)
{
  bool ok;
  for (int i = 0; i < 30; ++i) {
    anadir(r, {{"Código", QString::number(i)}});
    if (i % 3 == 0) r_marcar_valor_apuntado_on(r, marca_general, ok);
  }
  r_eliminar_valores_marcados(r, marca_general, {}, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(r_cardinal(r), 20);
  comprobar_indices(r);
  EXPECT_TRUE(fexiste("cl.vab"));

  r_eliminar_valores(r, ok);
  EXPECT_FALSE(ok) << "a shared table is not emptied by mistake";
  EXPECT_EQ(r_cardinal(r), 20);
}

TEST_F(copias, ARecordIsWithdrawnByItsKey)
{
  bool ok;
  for (const char* codigo : {"A", "B", "C"}) anadir(r, {{"Código", codigo}});
  r_comprobar_y_eliminar_ultimo_valor_con_indices(r, "Código", "", ok);
  r_comprobar_y_eliminar_ultimo_valor_con_indices(r, "Código", "nobody", ok);
  EXPECT_EQ(columna(r, "Código"), QStringList({"A", "B", "C"}));
  r_comprobar_y_eliminar_ultimo_valor_con_indices(r, "Código", "a", ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(indice_guardado(r, "Código"), (std::vector<tentrada_esperada>{{"B", 0}, {"C", 1}}));
  r_comprobar_y_eliminar_ultimo_valor_con_indices(r, "Código", "C", ok);
  EXPECT_EQ(columna(r, "Código"), QStringList("B"));
}

TEST_F(copias, JoinedRecordsAreDistinct)
{
  for (const char* codigo : {"A", "B", "a", "C", "B"}) anadir(r, {{"Código", codigo}});
  trelacion x;
  bool ok;
  r_unir(x, -1, r, ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(codigos(x), QStringList({"A", "B", "C"}));
}
