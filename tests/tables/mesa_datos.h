#pragma once
// Small tables of the tests' own.
#include "common/Txt.h"
#include "support/entorno.h"
#include "tables/relacion.h"

#include <gtest/gtest.h>

inline void escribir_definicion(const QString& nombre, const QStringList& partes, const QString& atributos = {},
                                const QString& lugar = "disco", const QString& forma = "binario")
{
  const QStringList lineas =
      QStringList{nombre, "Pruebas", "0 0 0 0 0 0 0 0 0 1.3 " + atributos, "Posiciones no fijas", lugar, forma} +
      partes;
  ASSERT_TRUE(ReemplazarArchivo(carpeta_puesto() + "/" + nombre + ".dft", TextoABytes(lineas.join("\r\n") + "\r\n")));
}

inline QStringList parte(const QString& nombre, int longitud, const QString& tipo = "CARACTERES",
                         const QString& inicial = "defecto", const QString& defecto = {})
{
  return {nombre, QString::number(longitud), tipo, inicial, defecto};
}

class mesa_datos : public testing::Test
{
protected:
  void SetUp() override
  {
    CarpetaPuestoNueva();
    r_vaciar_tabla_relaciones();
    path_servidor.clear();
    version_base_datos.clear();
    bloqueos_activos = marcas_bloqueo_activas = false;
    dialogos_sin_ventanas = {};
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static trelacion cargar(const QString& nombre)
  {
    trelacion r = 0;
    bool ok = false;
    r_cargar(r, nombre, ok);
    EXPECT_TRUE(ok) << nombre.toStdString();
    return r;
  }
  static void anadir(trelacion r, const QStringList& textos)
  {
    tvalor v;
    for (int i = 0; i < textos.size(); ++i) v.poner(i + 1, textos[i]);
    bool ok = false;
    r_anadir_valor(r, v, ok);
    EXPECT_TRUE(ok);
  }
  static QString leido(trelacion r, int i = 1)
  {
    tvalor v;
    return r_leer_valor_apuntado(r, v) ? v.texto(i) : QString("(nothing)");
  }
  static QByteArray bytes(trelacion r)
  {
    bool ok;
    return LeerArchivo(r_fichero(r, ".vab"), ok);
  }
};
