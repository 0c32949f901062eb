#pragma once
// What the tests of shared tables need: a table in a fresh folder, and what its indexes must hold.
#include "common/Txt.h"
#include "support/entorno.h"
#include "tables/relacion.h"

#include <gtest/gtest.h>

inline trelacion cargar(const QString& nombre)
{
  trelacion r = 0;
  bool ok = false;
  r_cargar(r, nombre, ok);
  EXPECT_TRUE(ok) << nombre.toStdString();
  return r;
}

inline tvalor valor(trelacion r, const std::vector<std::pair<QString, QString>>& partes)
{
  tvalor v;
  for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto));
  return v;
}

inline void anadir(trelacion r, const std::vector<std::pair<QString, QString>>& partes)
{
  bool ok = false;
  r_anadir_valor(r, valor(r, partes), ok);
  ASSERT_TRUE(ok);
}

inline QString leer(trelacion r, const QString& parte)
{
  tvalor v;
  return r_leer_valor_apuntado(r, v) ? r_lvp_por_nombre(v, r, parte) : QString("(nothing)");
}

inline QStringList columna(trelacion r, const QString& parte)
{
  QStringList valores;
  for (int i = 0; i < r_cardinal(r); ++i) {
    r_seek(r, i);
    valores << leer(r, parte);
  }
  return valores;
}

struct tentrada_esperada {
  QString clave;
  int registro;
  bool operator==(const tentrada_esperada&) const = default;
};

// The slow reference: every record that has a value, sorted by it, equal ones in the order of the table.
inline std::vector<tentrada_esperada> indice_esperado(trelacion r, const QString& parte)
{
  std::vector<tentrada_esperada> entradas;
  const QStringList valores = columna(r, parte);
  for (int i = 0; i < valores.size(); ++i)
    if (!valores[i].isEmpty()) entradas.push_back({mayusculas(valores[i]), i});
  const auto tipo = r_descriptor(r)->parte(indice_parte_relacion_por_nombre(r, parte)).tipo;
  std::stable_sort(entradas.begin(), entradas.end(), [&](const auto& a, const auto& b) {
    return tipo == ttipo_parte::ENTERO ? textoan(a.clave) < textoan(b.clave)
                                       : TextoABytes(a.clave) < TextoABytes(b.clave);
  });
  return entradas;
}

// What stands in the index file.
inline std::vector<tentrada_esperada> indice_guardado(trelacion r, const QString& parte)
{
  bool ok;
  const int k = indice_parte_relacion_por_nombre(r, parte);
  const QByteArray bytes = LeerArchivo(r_fichero(r, "." + QString::number(k)), ok);
  EXPECT_EQ(bytes.size() % 19, 0);
  std::vector<tentrada_esperada> entradas;
  for (qsizetype i = 0; i < bytes.size(); i += 19)
    entradas.push_back(
        {BytesATexto(bytes.mid(i + 1, bytes[i])), qFromLittleEndian<qint32>(bytes.constData() + i + 15)});
  return entradas;
}

inline void PrintTo(const tentrada_esperada& e, std::ostream* salida)
{
  *salida << e.clave.toStdString() << "->" << e.registro;
}

inline QStringList partes_con_indice(trelacion r)
{
  QStringList nombres;
  for (const auto& parte : r_descriptor(r)->partes)
    if (parte.atributos & atributo_parte::INDICE) nombres << parte.nombre;
  return nombres;
}

inline void comprobar_indices(trelacion r)
{
  for (const QString& parte : partes_con_indice(r))
    EXPECT_EQ(indice_guardado(r, parte), indice_esperado(r, parte)) << parte.toStdString();
}

// A fresh data folder that is also the workstation's.
class mesa : public testing::Test
{
protected:
  void SetUp() override
  {
    CarpetaPuestoNueva();
    r_vaciar_tabla_relaciones();
    path_servidor.clear();
    bloqueos_activos = marcas_bloqueo_activas = false;
    arranque_datos = 0;
    dialogos_sin_ventanas = {};
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }
};
