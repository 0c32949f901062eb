// An open job, without any window.
#include "admin/admin.h"
#include "estimation/empresa.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "support/ventanas.h"

class Trabajo : public Empresa
{
protected:
  void SetUp() override
  {
    Empresa::SetUp();
    FormPrincipal->CargarListas();
    for (const char* nombre : {"Cover", "Body", "Insert"}) pieza(nombre);
    pieza("");
  }
  void TearDown() override
  {
    trabajo.Cerrar();
    Empresa::TearDown();
  }
  // Quotes 1 to 3 are a set, 4 is a leaflet.
  void pieza(const QString& nombre)
  {
    presupuesto({{"Cant. Acabado", "1000"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", "4+4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"},
                 {"Conjunto nº", nombre.isEmpty() ? "" : "7"},
                 {"Trabajo", nombre.isEmpty() ? "Leaflet" : "Guide[" + nombre + "]"}},
                "GENERAL");
  }
  static QString guardado(const QString& clave, const char* parte)
  {
    TTrabajoAbierto leido;
    return leido.Abrir(rpr1, clave) ? leido.Parte(1, QString::fromUtf8(parte)) : QString("(none)");
  }

  TUsuario usuario;
  TTrabajoAbierto trabajo;
};

TEST_F(Trabajo, IsOpenedChangedPricedAndSaved)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "4/1", TTrabajoAbierto::CAMBIAR));
  EXPECT_TRUE(trabajo.FaltaPrecio());  // it never had one
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_FALSE(trabajo.FaltaPrecio());
  const double antes = trabajo.Suma("TOTAL NETO");
  trabajo.PonerParte(1, "Tintas", "1+0");
  EXPECT_TRUE(trabajo.FaltaPrecio());
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_LT(trabajo.Suma("TOTAL NETO"), antes);
  EXPECT_EQ(guardado("4/1", "Tintas"), "4+4");
  ASSERT_TRUE(trabajo.Guardar());
  EXPECT_FALSE(trabajo.Cambiado());
  EXPECT_EQ(guardado("4/1", "Tintas"), "1+0");

  trabajo.PonerTotal("300");
  ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar());
  EXPECT_EQ(textoan(guardado("4/1", "TOTAL NETO")), 300);
  EXPECT_EQ(usuario.mensajes(), QStringList());
}
