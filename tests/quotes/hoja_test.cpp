// The quote sheet: a job is opened on a working copy, changed, priced and put back.
#include "admin/admin.h"
#include "estimation/empresa.h"
#include "quotes/UnitPresupuestos.h"
#include "quotes/quotes.h"
#include "support/ventanas.h"

class Hoja : public Empresa
{
protected:
  void SetUp() override
  {
    Empresa::SetUp();
    bool ok = false;
    r_cargar(rag, "ag", ok);
    r_cargar(rpro, "pro", ok);
    FormPrincipal->CargarListas();
    ConectarServiciosVentanas();
  }
  void TearDown() override
  {
    delete std::exchange(FormPresupuestos, nullptr);
    Empresa::TearDown();
  }
  void folleto()
  {
    presupuesto({{"Cant. Acabado", "1000"},
                 {"Dim. Acabado", "21 x 29.7"},
                 {"Tintas", "4+4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"},
                 {"Trabajo", "Leaflet for the spring fair"},
                 {"Cliente", "Bookshop"},
                 {"txt", "txt\\1"},
                 {"Fecha", "01/02/2026"},
                 {"Estado", "E"}},
                "GENERAL");
    ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
    ASSERT_TRUE(calcular_apuntado());
  }
  TUsuario usuario;
};

TEST_F(Hoja, Opens)
{
  folleto();
  usuario.AlAbrir("FormPresupuestos", [](TVentana& v) {
    v.setWindowModality(Qt::NonModal);
    Fotografiar(v, "hoja");
  });
  EditarPresupuestoApuntado();
  EXPECT_EQ(usuario.ventanas(), QStringList{"FormPresupuestos"});
  EXPECT_EQ(usuario.mensajes(), QStringList());
}
