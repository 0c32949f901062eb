#pragma once
#include "purchasing/purchasing.h"
#include "support/tablas.h"

// The sample company's store, with orders and work orders made as a test needs them.
class Almacen : public testing::Test
{
protected:
  using TPartes = std::vector<std::pair<const char*, QString>>;

  void SetUp() override
  {
    CargarTablas({"ar", "arm", "pe", "al", "fa", "pr", "cl", "ot", "ot2", "gp", "cf", "ti", "ti2", "fp", "ba", "pa",
                  "pr1", "pr2"});
    usuario_actual.clear();
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void anadir(trelacion r, const TPartes& partes)
  {
    tvalor v;
    for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << parte;
    bool ok;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static void cambiar(trelacion r, const QString& codigo, const TPartes& partes, const QString& clave = "Código")
  {
    tvalor v;
    bool ok;
    r_apuntar_por_valor_parte_igual(r, clave, codigo, ok);
    ASSERT_TRUE(ok && !r_ninguno(r) && r_leer_valor_apuntado(r, v)) << codigo.toStdString();
    for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << parte;
    r_reemplazar_valor_apuntado(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static QString articulo(const QString& codigo, const QString& parte) { return LeerParte(rar, codigo, parte); }
  static double numero(const QString& codigo, const QString& parte) { return textoan(articulo(codigo, parte)); }
  static QString ultimo_movimiento(const QString& parte)
  {
    r_apuntar_ultimo_valor(rarm);
    tvalor v;
    r_leer_valor_apuntado(rarm, v);
    return r_lvp_por_nombre(v, rarm, parte);
  }
};
