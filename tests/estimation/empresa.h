/*
 * Loads sample tables before each test and gives short calls to add quotes, change them, cost them
 * and read the results back. A quote is a pair of records, one in rpr1 and its lines in rpr2, tied
 * by number and variant. The helpers work on the record each relation points at, so a costing test
 * calls presupuesto first, then cambiar or poner_linea if needed, then calcular_apuntado, and
 * reads the figures last.
 */
#pragma once
// The sample company in tables of its own, and quotes for it.
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "estimation/pru.h"
#include "support/tablas.h"

using TPartesTrabajo = std::vector<std::pair<const char*, QString>>;

class Empresa : public testing::Test
{
protected:
  using TPartes = TPartesTrabajo;

  void SetUp() override
  {
    CargarTablas({"op", "ar", "pr1", "pr2", "ot", "ot2", "cf", "ca", "sl", "ti", "ti2", "gp", "co", "cl"});
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void escribir(trelacion r, tvalor& v, const TPartes& partes)
  {
    for (const auto& [parte, texto] : partes)
      EXPECT_TRUE(r_evp_por_nombre(v, r, QString::fromUtf8(parte), texto)) << parte;
  }
  static void anadir(trelacion r, const TPartes& partes)
  {
    tvalor v;
    escribir(r, v, partes);
    bool ok = false;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }

  // A quote as the wizard leaves it before its first costing; it stays pointed. No template: no operations.
  void presupuesto(const TPartes& partes, const QString& plantilla = {})
  {
    const QString numero = enteroat(++ultimo);
    tvalor v, d;
    // An empty template short-circuits the call, so d holds nothing but what is written below.
    ASSERT_TRUE(plantilla.isEmpty() || a_actualizar_con_tipo_trabajo_valor_pasado(rpr2, d, plantilla, true));
    // Defaults go in first, so the caller's parts, written next, win where both name the same one.
    escribir(rpr1, v, {{"Número", numero}, {"Variante", "1"}, {"Caracteristicas", "PG"}, {"Margen Int. %", "40"}});
    escribir(rpr1, v, partes);
    escribir(rpr2, d, {{"Presupuesto", numero + "/1"}});
    bool ok = false;
    r_anadir_valor(rpr1, v, ok);
    ASSERT_TRUE(ok);
    r_anadir_valor(rpr2, d, ok);
    ASSERT_TRUE(ok);
    r_marcar_todos_los_valores_parte_como_no_modificados(rpr1);
  }
  // Changes the pointed quote, as its sheet does.
  static void cambiar(trelacion r, const TPartes& partes)
  {
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(r, v));
    // Marks are cleared before writing, so those of an earlier change don't mix with the parts
    // written here.
    r_marcar_todos_los_valores_parte_como_no_modificados(r);
    escribir(r, v, partes);
    bool ok = false;
    r_reemplazar_valor_apuntado(r, v, ok);
    ASSERT_TRUE(ok);
  }
  bool calcular_apuntado(TOpcionesCalculo opciones = {})
  {
    return a_calcular_pr_valor_apuntado(rpr1, rpr2, opciones, datos);
  }
  static QString leer(const char* parte, trelacion r = rpr1)
  {
    tvalor v;
    return r_leer_valor_apuntado(r, v) ? r_lvp_por_nombre(v, r, QString::fromUtf8(parte)) : QString("(nothing)");
  }
  static double numero(const char* parte, trelacion r = rpr1) { return textoan(leer(parte, r)); }
  // Field of the operation's line: 2 units, 3 make-ready, 4 hours or unit cost, 6 amount.
  static QString linea(const QString& operacion, int campo)
  {
    tvalor v;
    r_leer_valor_apuntado(rpr2, v);
    // Each line takes seven fields, counted from 1: line i = 2 starts at field 15, so its amount
    // is field 21.
    for (int i = 0; i < 15; ++i)
      if (v.texto(1 + 7 * i) == operacion) return v.texto(1 + 7 * i + campo);
    return "(no line)";
  }
  static void poner_linea(int i, const QStringList& campos)
  {
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(rpr2, v));
    // Fields past the end of campos keep their values: with i = 1 and three texts, just fields 8
    // to 10 change.
    for (int c = 0; c < campos.size(); ++c) v.poner(1 + 7 * i + c, campos[c]);
    bool ok = false;
    r_reemplazar_valor_apuntado(rpr2, v, ok);
    ASSERT_TRUE(ok);
  }

  tdatos_impresion datos;
  int ultimo = 0;
};
