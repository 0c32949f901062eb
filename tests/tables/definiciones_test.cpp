#include "mesa_indices.h"

// Other code reaches these parts by their number, or counts on how long they are.

namespace
{
const QStringList tablas = {"cl", "op", "pr1", "pr2", "ot",  "ot2", "ar", "arm",   "pt",    "pth", "pr",
                            "al", "fa", "rec", "pe",  "pa",  "fp",  "ba", "cf",    "ca",    "sl",  "em",
                            "ag", "co", "ti",  "ti2", "pro", "per", "us", "opots", "arots", "gp",  "de"};

class definiciones : public mesa
{
protected:
  static const tdescriptor_relacion& tabla(const QString& nombre) { return *r_descriptor(cargar(nombre)); }

  // The same parts, one after the other, from a given place on.
  static void comprobar_seguidas(const tdescriptor_relacion& d, int desde, const QStringList& nombres)
  {
    for (int i = 0; i < nombres.size(); ++i)
      EXPECT_EQ(d.parte(desde + i).nombre, nombres[i]) << d.nombre.toStdString() << " " << desde + i;
  }
  static int lugar(const tdescriptor_relacion& d, const QString& parte)
  {
    for (int i = 1; i <= d.numero_partes(); ++i)
      if (d.parte(i).nombre == parte) return i;
    ADD_FAILURE() << d.nombre.toStdString() << " lacks " << parte.toStdString();
    return 0;
  }
  // Slots of a fixed number of parts: "name n" stands every `paso` parts.
  static void comprobar_casillas(const tdescriptor_relacion& d, const QString& primera, int cuantas, int paso)
  {
    const int desde = lugar(d, primera + " 1");
    for (int n = 1; n <= cuantas; ++n)
      EXPECT_EQ(lugar(d, primera + " " + QString::number(n)), desde + (n - 1) * paso) << d.nombre.toStdString();
  }
  static void comprobar_iguales(const tdescriptor_relacion& a, int desde_a, const tdescriptor_relacion& b, int desde_b,
                                int cuantas)
  {
    for (int i = 0; i < cuantas; ++i) {
      const tdescriptor_parte &pa = a.parte(desde_a + i), &pb = b.parte(desde_b + i);
      EXPECT_TRUE(pa.nombre == pb.nombre && pa.tipo == pb.tipo && pa.longitud == pb.longitud)
          << a.nombre.toStdString() << " " << pa.nombre.toStdString() << " / " << pb.nombre.toStdString();
    }
  }
};
}

TEST_F(definiciones, EveryTableLoadsWithItsRecordKeepingParts)
{
  for (const QString& nombre : tablas) {
    const auto& d = tabla(nombre);
    EXPECT_EQ(d.nombre, nombre);
    if (nombre == "arm") {
      EXPECT_EQ(d.numero_partes(), 10);
      continue;
    }
    const int n = d.numero_partes();
    EXPECT_LE(n, maximo_partes);
    comprobar_seguidas(d, n - 5,
                       {"Registro bloqueado por", "Registro bloqueado el", "Registro creado por", "Registro creado el",
                        "Registro modificado por", "Registro modificado el"});
    EXPECT_EQ(d.parte(n).longitud, 16) << nombre.toStdString();
  }
}

TEST_F(definiciones, KeysStandWhereTheyAreSought)
{
  const struct {
    const char *tabla, *parte;
    int lugar, longitud;  // 0: wherever it stands
    bool indice;
  } casos[] = {
      {"cl", "Código", 1, 14, true},    {"pr1", "Número", 1, 10, true},      {"pr1", "Conjunto nº", 0, 10, true},
      {"ot", "Estado", 0, 1, true},     {"ot", "Nº OT", 0, 10, true},        {"al", "Código", 1, 14, true},
      {"fa", "Código", 1, 14, true},    {"al", "Estado", 0, 1, true},        {"fa", "Estado", 0, 1, true},
      {"pe", "Código", 1, 14, true},    {"em", "Código", 1, 4, false},       {"ar", "Código", 1, 14, true},
      {"arm", "Codigo", 1, 14, true},   {"pr2", "Presupuesto", 0, 14, true}, {"ot2", "Nº OT", 0, 10, true},
      {"op", "Operación", 1, 40, false}};
  for (const auto& caso : casos) {
    const auto& d = tabla(caso.tabla);
    const auto& parte = d.parte(caso.lugar > 0 ? caso.lugar : lugar(d, caso.parte));
    EXPECT_EQ(parte.nombre, caso.parte) << caso.tabla;
    EXPECT_EQ(parte.longitud, caso.longitud) << caso.tabla << " " << caso.parte;
    EXPECT_EQ(bool(parte.atributos & atributo_parte::INDICE), caso.indice) << caso.tabla << " " << caso.parte;
  }
  EXPECT_GE(tabla("us").parte(2).longitud, 80) << "a password's hash";
}

TEST_F(definiciones, SlotsAndBlocksThatAreWalkedByNumber)
{
  const auto &pr1 = tabla("pr1"), &ot = tabla("ot");
  for (const QString nombre : {"pr2", "ot2"}) {
    comprobar_seguidas(tabla(nombre), 1,
                       {"Operacion 1", "Descripcion 1", "Cantidad 1", "Horas Preparacion 1", "Horas Produccion 1",
                        "Cantidad Defecto 1", "Importe 1"});
    comprobar_casillas(tabla(nombre), "Operacion", 15, 7);
  }
  comprobar_casillas(tabla("ti2"), "Operacion", 15, 6);
  comprobar_casillas(tabla("ti"), "Variable", 7, 1);
  for (const auto* d : {&pr1, &ot}) {
    comprobar_casillas(*d, "Variable", 7, 5);
    comprobar_seguidas(*d, lugar(*d, "Fotolitos"),
                       {"Fotolitos", "FB P", "FB I", "Planchas", "PC P", "PC I", "Tinta", "TI P", "TI I"});
  }
  const int cliente = lugar(pr1, "Cliente");
  comprobar_iguales(pr1, cliente, ot, lugar(ot, "Cliente"), lugar(pr1, "TOTAL NETO") - cliente + 1);
  comprobar_iguales(tabla("al"), 1, tabla("fa"), 1, 754);
  comprobar_iguales(tabla("pt"), 1, tabla("pth"), 1, tabla("pt").numero_partes());

  // A set's summary is told by the parts that it has and lacks.
  const trelacion co = cargar("co");
  EXPECT_GT(indice_parte_relacion_por_nombre(co, "Nº Ejemplares"), 0);
  EXPECT_EQ(indice_parte_relacion_por_nombre(co, "Cant. Acabado"), 0);
  EXPECT_EQ(indice_parte_relacion_por_nombre(cargar("pr1"), "Descripcion"), 0);
}
