#include "production/extraccion.h"

#include <gtest/gtest.h>

#include "admin/admin.h"
#include "estimation/pru.h"
#include "production/UnitLineasExtraidas.h"
#include "production/UnitOrdenesTrabajoLista.h"
#include "quotes/quotes.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
using TPartes = std::vector<std::pair<const char*, QString>>;

// A leaflet and a brochure of two components, priced by the engine.
class Extraccion : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas();
    bool ok;
    r_cargar(ropots, "opots", ok);
    r_cargar(rarots, "arots", ok);
    ASSERT_TRUE(ok);
    FormPrincipal->CargarListas();
    const TPartes comun{{"Dim. Acabado", "29.7x21"}, {"Tintas", "4+4"}, {"Impr.", "OFF52-4"}};
    orden("701", "GENERAL", comun,
          {{"Cant. Acabado", "5000"}, {"Art.", "MAT115-70"}, {"Trabajo", "Leaflet"}, {"Cliente", "Town Museum"}});
    orden("702", "BROCHURE", comun,
          {{"Cant. Acabado", "2000"},
           {"Conjunto nº", "7"},
           {"Caracteristicas", "PGO"},
           {"Art.", "MAT300-70"},
           {"Trabajo", "Magazine [Cover]"},
           {"Cliente", "Baker"}});
    orden("703", "BROCHURE", comun,
          {{"Cant. Acabado", "2000x16"},
           {"Conjunto nº", "7"},
           {"Caracteristicas", "PP"},
           {"Art.", "MAT115-70"},
           {"Trabajo", "Magazine [Body]"},
           {"Cliente", "Baker"}});
    for (const char* clave : {"701", "702"}) {
      TTrabajoAbierto trabajo;
      ASSERT_TRUE(trabajo.Abrir(rot, clave, TTrabajoAbierto::CAMBIAR));
      ASSERT_TRUE(trabajo.Calcular()) << usuario.mensajes().join('|').toStdString();
      ASSERT_TRUE(trabajo.Guardar());
    }
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void orden(const QString& numero, const QString& plantilla, TPartes partes, const TPartes& propias)
  {
    tvalor v, d;
    ASSERT_TRUE(a_actualizar_con_tipo_trabajo_valor_pasado(rot2, d, plantilla, true));
    partes.insert(partes.end(),
                  {{"Nº OT", numero}, {"Estado", "R"}, {"Caracteristicas", "PG"}, {"Fecha", "1/12/2026"}});
    partes.insert(partes.end(), propias.begin(), propias.end());
    for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, rot, QString::fromUtf8(parte), texto);
    r_evp_por_nombre(d, rot2, "Nº OT", numero);
    bool ok;
    r_anadir_valor(rot, v, ok);
    r_anadir_valor(rot2, d, ok);
    ASSERT_TRUE(ok);
  }
  static double sumar(const std::vector<tvalor>& lineas, trelacion r, const char* parte)
  {
    double suma = 0;
    for (const tvalor& v : lineas) suma += textoan(r_lvp_por_nombre(v, r, parte));
    return suma;
  }

  TUsuario usuario;
};
}

TEST_F(Extraccion, BothListsAddUpToTheCostOfTheJob)
{
  for (const QStringList& trabajo : {QStringList{"701"}, QStringList{"702", "703"}}) {
    const QStringList ot{trabajo.first()};
    double coste = 0;
    for (const QString& numero : trabajo) coste += TRegistro(rot, "Nº OT", numero).numero("TOTAL");
    const double operaciones = sumar(ExtraerOperaciones(ot), ropots, "Coste"),
                 materiales = sumar(ExtraerMateriales(ot), rarots, "Importe");
    EXPECT_GT(operaciones, 0);
    EXPECT_GT(materiales, 0);
    EXPECT_NEAR(operaciones + materiales, coste, 0.005) << ot.first().toStdString();
  }
  EXPECT_TRUE(ExtraerOperaciones({"999"}).empty()) << "gone meanwhile";
}

TEST_F(Extraccion, MaterialsAreReadInTheUnitsTheyAreBoughtIn)
{
  const auto papel = [] {
    for (const tvalor& v : ExtraerMateriales({"701"}))
      if (r_lvp_por_nombre(v, rarots, "Articulo") == "MAT115-70") return v;
    return tvalor();
  };
  const auto parte = [](const tvalor& v, const char* nombre) { return r_lvp_por_nombre(v, rarots, nombre); };
  const tvalor metrico = papel();
  EXPECT_EQ(parte(metrico, "Dim. Soporte"), "70x100");
  EXPECT_EQ(parte(metrico, "Gr"), "115");
  bool ok;
  ASSERT_TRUE(ApuntarPorParte(rar, "Código", "MAT115-70"));
  tvalor articulo;
  ASSERT_TRUE(r_leer_valor_apuntado(rar, articulo));
  r_evp_por_nombre(articulo, rar, "Unidad Medida", "LIBRA");
  r_reemplazar_valor_apuntado(rar, articulo, ok);
  medidas_usa = medidas_pulgadas = true;
  const auto medidas = qScopeGuard([] { medidas_usa = medidas_pulgadas = false; });
  const tvalor imperial = papel();
  EXPECT_NEAR(textoan(parte(imperial, "Cantidad")), textoan(parte(metrico, "Cantidad")) * 2.20462, 0.01);
  EXPECT_NEAR(textoan(parte(imperial, "Precio")), textoan(parte(metrico, "Precio")) / 2.20462, 0.001);
  EXPECT_EQ(parte(imperial, "Importe"), parte(metrico, "Importe"));
  EXPECT_EQ(parte(imperial, "Dim. Soporte"), "27-9/16x39-3/8");
}

TEST_F(Extraccion, LinesAreSearchedSortedAndLeadBackToTheirJob)
{
  TFormLineasExtraidas lista(TFormLineasExtraidas::OPERACIONES, ExtraerOperaciones({"701", "702"}));
  lista.MostrarModal();
  const int todas = lista.ListView->Filas();
  lista.Buscar("museum");
  EXPECT_GT(lista.ListView->Filas(), 0);
  EXPECT_LT(lista.ListView->Filas(), todas);
  lista.Buscar({});
  EXPECT_EQ(lista.ListView->Filas(), todas);
  lista.ListView->Ordenar("Coste", -1);
  EXPECT_GE(textoan(lista.ListView->Texto(0, "Coste")), textoan(lista.ListView->Texto(todas - 1, "Coste")));
  Fotografiar(lista, "operaciones_extraidas", {1280, 720});

  lista.ListView->Seleccionar(0);
  const QString ot = lista.ListView->Texto(0, "Nº OT");
  bool ok;
  ASSERT_TRUE(ApuntarPorParte(rot, "Nº OT", ot));
  r_eliminar_valor_apuntado(rot, ok);
  lista.EditarSeleccionado();
  EXPECT_EQ(usuario.mensajes(), QStringList(St(10120) + ": " + ot + ".")) << "no other job opens";
  EXPECT_EQ(usuario.ventanas(), QStringList("FormOperacionesExtraidas"));

  TFormLineasExtraidas materiales(TFormLineasExtraidas::MATERIALES, ExtraerMateriales({"701", "702"}));
  materiales.MostrarModal();
  Fotografiar(materiales, "materiales_extraidos", {1280, 720});
}

TEST_F(Extraccion, TheWorkOrderListAsksWhichJobs)
{
  TFormOrdenesTrabajoLista lista;
  int lineas = 0;
  const auto contar = [&](TVentana& v) { lineas = static_cast<TFormLineasExtraidas&>(v).ListView->Filas(); };
  lista.MostrarModal();
  usuario.AlAbrir("FormMaterialesExtraidos", contar);
  lista.ComoUsuario("LabelExtraerMateriales");
  EXPECT_EQ(lineas, int(ExtraerMateriales({"701", "702"}).size())) << "one selected row restricts nothing";
}
