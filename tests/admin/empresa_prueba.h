#pragma once
#include <gtest/gtest.h>

#include "admin/admin.h"
#include "admin/datos_inicio.h"
#include "admin/tablas_programa.h"
#include "support/entorno.h"
#include "support/mostrar.h"
#include "support/ventanas.h"

// A new installation in a folder of its own, opened as the program opens it.
class empresa : public testing::Test
{
protected:
  void SetUp() override
  {
    carpeta = CarpetaPuestoNueva();
    abrir();
  }
  void TearDown() override { cerrar(); }

  void abrir()
  {
    bool motor, ok;
    AbrirDatos({}, motor, nueva, ok);
    abierta = motor;
    ASSERT_TRUE(ok);
  }
  void cerrar()
  {
    if (std::exchange(abierta, false)) r_finalizar();
  }

  static void anadir(trelacion r, const QList<QPair<QString, QString>>& partes)
  {
    tvalor v;
    r_inicializar_valor_pasado(r, v);
    for (const auto& [parte, texto] : partes) ASSERT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << qPrintable(parte);
    bool ok;
    r_anadir_valor(r, v, ok);
    ASSERT_TRUE(ok);
  }
  static QString parte(trelacion r, const QString& clave, const QString& codigo, const QString& cual)
  {
    return r_valor_parte_por_valor_parte_igual(r, clave, codigo, cual);
  }

  QString carpeta;
  bool nueva = false, abierta = false;
  TUsuario usuario;
};
