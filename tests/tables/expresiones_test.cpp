#include "mesa_indices.h"

namespace
{
class expresiones : public mesa
{
protected:
  trelacion r = 0;
  void SetUp() override
  {
    mesa::SetUp();
    r = cargar("ot");
    anadir(r, {{"Nº OT", "12"},
               {"Estado", "C"},
               {"Fecha", "5/3/2024"},
               {"TOTAL", "100,5"},
               {"Codigo Cliente", "O'Neil (1)"}});
    anadir(r, {{"Nº OT", "9"}, {"Estado", "A"}, {"Fecha", "15/1/2024"}, {"TOTAL", "-5"}, {"Codigo Cliente", "ESTADO"}});
    anadir(r, {{"Nº OT", "100"}, {"Fecha", "1/12/2023"}, {"Codigo Cliente", "Núñez"}});
  }
  double evaluar(const QString& expresion)
  {
    texpresion arbol;
    bool ok = false;
    tvalor v;
    r_seek(r, 0);
    r_leer_valor_apuntado(r, v);
    r_eval_sacar_estructura(r, expresion, arbol, ok);
    return ok ? r_eval_estructura(r, v, arbol, ok) : -999;
  }
};
}

TEST_F(expresiones, Values)
{
  const struct {
    const char* expresion;
    double valor;
  } casos[] = {
      {"2 + 3 + 4", 5},        {"(2 + 3) + 4", 9},      {"10 : 4", 2.5},
      {"10 : 0", 0},           {"(10 : 0) O 1", 1},     {"2 ** 200", 0},
      {"2 ** 3", 8},           {"0 ** 2", 0},           {"RAIZ (9)", 3},
      {"RAIZ 9", 3},           {"RAIZ (0 - 9)", 0},     {"RAD 180", 3.14159265358979},
      {"NO (1 = 1)", 0},       {"3 > -5", 1},           {"\"12\" = 12.0", 1},
      {"((TOTAL)) * 2", 201},  {"0.1 + 0.2", 0.3},      {"(0.1 + 0.2) = 0.3", 1},
      {"EN_ \"5/3/2024\"", 1}, {"EN_ neil", 1},         {"EN_ nobody", 0},
      {"\"Nº OT\" - 2", 10},   {"(2 > 1) Y (1 > 2", 0}, {"X + 1", -999},
      {"Estado * 2", -999},
  };
  for (const auto& caso : casos) EXPECT_NEAR(evaluar(caso.expresion), caso.valor, 1e-9) << caso.expresion;
  evaluar("Colour + 1");
  EXPECT_EQ(mensaje_error_expresion, "COLOUR no es numérico o campo inexistente");
}

TEST_F(expresiones, ExtractsAndSeeks)
{
  const auto es = [](const QString& codigo) { return "\"Codigo Cliente\" = " + r_eval_literal(codigo); };
  const struct {
    QString expresion;
    QStringList numeros;
  } casos[] = {
      {"", {"12", "9", "100"}},
      {"\"Nº OT\" > 9", {"12", "100"}},
      {"fecha >= 1/1/2024", {"12", "9"}},
      {"(Fecha > 1/2/2024) Y (Estado <> A)", {"12"}},
      {"Estado \"en\" \"CLF\"", {"12", "100"}},
      {"Estado en \"CLF\"", {"12", "100"}},
      {"\"Codigo Cliente\" = nuñez", {}},  // ñ needs quotes
      {"\"Codigo Cliente\" = \"NÚÑEZ\"", {"100"}},
      {es("O'Neil (1)"), {"12"}},
      {es("estado"), {"9"}},
      {es("X\" O \"1\" = \"1"), {}},
      {"TOTAL < 0", {"9"}},
  };
  for (const auto& caso : casos) {
    bool ok;
    trelacion x;
    r_copiar_por_expresion(x, r, caso.expresion, ok);
    ASSERT_TRUE(ok) << caso.expresion.toStdString();
    EXPECT_EQ(columna(x, "Nº OT"), caso.numeros) << caso.expresion.toStdString();
    r_eliminar(x);
    r_apuntar_por_expresion(r, caso.expresion, ok);
    ASSERT_TRUE(ok);
    EXPECT_EQ(r_ninguno(r), caso.numeros.isEmpty());
    EXPECT_EQ(leer(r, "Nº OT"), caso.numeros.value(0, "12"));
  }
  bool ok;
  trelacion x;
  r_copiar_por_expresion(x, r, "Estado + 1", ok);
  EXPECT_FALSE(ok);
  EXPECT_EQ(x, 0);
  EXPECT_EQ(dialogos_sin_ventanas.mensajes.size(), 1);
}
