// An open job, without any window.
#include "admin/admin.h"
#include "estimation/empresa.h"
#include "estimation/lineas.h"
#include "production/production.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "estimation/trabajos_guardados.h"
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
  // Another set, of pages, bound together.
  void guia(const QStringList& componentes, const QString& cantidad)
  {
    for (const QString& nombre : componentes)
      presupuesto({{"Cant. Acabado", cantidad},
                   {"Caracteristicas", nombre == "Cover" ? "PPO" : "PP"},
                   {"Dim. Acabado", "21x29.7"},
                   {"Tintas", "4+4"},
                   {"Tipo Soporte", "Coated matt"},
                   {"Gr", "115"},
                   {"Conjunto nº", "9"},
                   {"Trabajo", "Guide[" + nombre + "]"}},
                  "BOOK");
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

// A calculation that the disk has ended leaves the price due: the next one does not find everything done.
TEST_F(Trabajo, APriceIsDueUntilOneHasSucceeded)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  const double antes = trabajo.Suma("TOTAL NETO");
  for (int i = 1; i <= 3; ++i) trabajo.PonerParte(i, "Cant. Acabado", "20000");
  trabajo.PonerParte(2, "Dim. Acabado", "");  // two of three can be priced
  EXPECT_FALSE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Falta().componente, 2);
  EXPECT_EQ(trabajo.Falta().motivo, TParada::FaltaAcabado);
  EXPECT_TRUE(trabajo.FaltaPrecio());
  trabajo.PonerParte(2, "Dim. Acabado", "21x29.7");

  r_apuntar_primer_valor(rar);
  cambiar(rar, {{"Stock", "7"}});  // so that the papers are read again
  const QString articulos = RutaReal("ar.vab");
  ASSERT_TRUE(QFile::rename(articulos, articulos + "x"));
  EXPECT_THROW(trabajo.Calcular(), ErrorES);
  ASSERT_TRUE(QFile::rename(articulos + "x", articulos));
  EXPECT_TRUE(trabajo.FaltaPrecio());
  EXPECT_TRUE(trabajo.Calcular());
  EXPECT_GT(trabajo.Suma("TOTAL NETO"), 4 * antes);
}

TEST_F(Trabajo, WhatDoesNotMakeThePriceLeavesItAlone)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "2/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  trabajo.PonerParte(1, "Cliente", "Town Museum");
  EXPECT_TRUE(trabajo.PonerDescripcion("Guide to the museum"));
  trabajo.Renombrar(2, "Pages");
  EXPECT_FALSE(trabajo.PonerDescripcion(QString("much too long ").repeated(30)));
  EXPECT_FALSE(trabajo.FaltaPrecio());
  EXPECT_TRUE(trabajo.Cambiado());
  EXPECT_EQ(trabajo.Parte(2, "Trabajo"), "Guide to the museum[Pages]");
}

TEST_F(Trabajo, ALongDescriptionBreaksOnlyWhereItsUserBrokeIt)
{
  const QString largo = "A guide of 1.250,00 words " + QString("through the museum, ").repeated(7).trimmed(),
                palabra = QString("x").repeated(130);
  for (const char* clave : {"1/1", "2/1"}) {
    ASSERT_TRUE(trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR));
    for (const QString& texto :
         QStringList{largo, largo + "\nSecond edition", "Guide\n" + largo, "First\nSecond", palabra}) {
      EXPECT_TRUE(trabajo.PonerDescripcion(texto));
      EXPECT_EQ(trabajo.Descripcion(), texto) << clave;
    }
  }
}

TEST_F(Trabajo, ATypedTotalOfASetOutlivesANewCalculation)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  trabajo.PonerParte(1, "Cant. Acabado", "700");  // together with a change
  for (const char* total : {"1000,01", "1000,02", "1000,03"}) {
    trabajo.PonerTotal(total);
    ASSERT_TRUE(trabajo.Calcular());
    trabajo.PedirPrecio();
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_EQ(realat_total(trabajo.Suma("TOTAL NETO")).toStdString(), total);
  }
  trabajo.PonerMargen("50");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_NEAR(trabajo.Suma("TOTAL NETO"), 1.5 * trabajo.Suma("TOTAL"), 0.02);
}

TEST_F(Trabajo, WhoeverSavesLastDoesNotUndoTheOther)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "2/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  ASSERT_TRUE(ApuntarTrabajo(rpr1, "3/1"));
  cambiar(rpr1, {{"Tintas", "1+1"}});  // another workstation
  trabajo.PonerParte(1, "Tintas", "2+2");
  EXPECT_FALSE(trabajo.Guardar());
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(trabajo.Parte(1, "Tintas"), "2+2");  // still there
  EXPECT_EQ(guardado("1/1", "Tintas"), "4+4");
  EXPECT_EQ(leer("Tintas"), "4+4");
  trabajo.Cerrar();
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  EXPECT_EQ(trabajo.Parte(3, "Tintas"), "1+1");
  EXPECT_TRUE(trabajo.Calcular() && trabajo.Guardar());
  EXPECT_TRUE(trabajo.Guardar());  // its own changes are no other's
}

TEST_F(Trabajo, OpenedOverItselfCanOnlyBeRead)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "2/1", TTrabajoAbierto::CAMBIAR));
  TTrabajoAbierto otra, otro;
  ASSERT_TRUE(otra.Abrir(rpr1, "3/1", TTrabajoAbierto::CAMBIAR));
  EXPECT_TRUE(otra.SoloLectura());
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_FALSE(otra.Guardar());
  ASSERT_TRUE(otro.Abrir(rpr1, "4/1", TTrabajoAbierto::CAMBIAR));
  EXPECT_FALSE(otro.SoloLectura());
  trabajo.Cerrar();
  ASSERT_TRUE(otra.Abrir(rpr1, "3/1", TTrabajoAbierto::CAMBIAR));
  EXPECT_FALSE(otra.SoloLectura());
}

TEST_F(Trabajo, TheDescriptionIsSavedWithTheJobAndPassesToTheNextComponent)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  TDescripcionAmpliada d;
  ASSERT_TRUE(trabajo.LeerAmpliada(d));
  d.cliente = "On Monday";
  trabajo.PonerAmpliada(d);
  EXPECT_TRUE(trabajo.TieneAmpliada());
  EXPECT_FALSE(fexiste("txt\\1.txt"));
  ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar());
  EXPECT_TRUE(fexiste("txt\\1.txt"));
  d.cliente = "On Tuesday";
  trabajo.PonerAmpliada(d);
  ASSERT_TRUE(EscribirDescripcionAmpliada("txt\\1.txt", {"", "On Monday", "Two parcels"}));  // another workstation
  EXPECT_FALSE(trabajo.Guardar());
  ASSERT_TRUE(trabajo.BorrarComponente(1));
  trabajo.Cerrar();  // a deletion is not taken back
  ASSERT_TRUE(trabajo.Abrir(rpr1, "2/1"));
  EXPECT_EQ(trabajo.NumeroComponentes(), 2);
  ASSERT_TRUE(trabajo.LeerAmpliada(d));
  EXPECT_EQ(d.cliente + d.produccion, "On MondayTwo parcels");
}

// Binding is done once for the whole job, and stands with its first component.
TEST_F(Trabajo, WithoutItsFirstComponentAJobIsStillBound)
{
  guia({"Cover", "Body"}, "1000x16");
  const auto encuadernacion = [](const TTrabajoAbierto& t, int i) {
    for (const TLineaOperacion& l : LeerLineasOperacion(t.Componente(i).paralelo, rpr2, i))
      if (l.operacion == "BINDING") return textoan(l.importe);
    return -1.0;
  };
  ASSERT_TRUE(trabajo.Abrir(rpr1, "5/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar());
  const double antes = encuadernacion(trabajo, 1);
  EXPECT_GT(antes, 0);
  EXPECT_EQ(encuadernacion(trabajo, 2), 0);
  ASSERT_TRUE(trabajo.BorrarComponente(1));
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(encuadernacion(trabajo, 1), antes);
  EXPECT_FALSE(trabajo.Cambiado());
  const double total = trabajo.Suma("TOTAL NETO");
  trabajo.Cerrar();  // without saving
  ASSERT_TRUE(trabajo.Abrir(rpr1, "6/1"));
  EXPECT_EQ(encuadernacion(trabajo, 1), antes);
  EXPECT_EQ(trabajo.Suma("TOTAL NETO"), total);
}

// A page has two sides: a leaf of a pad is two pages of a brochure.
TEST_F(Trabajo, AnotherKindKeepsItsLeaves)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "4/1", TTrabajoAbierto::CAMBIAR));
  trabajo.PonerParte(1, "Caracteristicas", "PP");
  trabajo.PonerParte(1, "Cant. Acabado", "1000x50");
  trabajo.PonerTipo(1, u'N');
  EXPECT_EQ(trabajo.Parte(1, "Caracteristicas"), "PN");
  EXPECT_EQ(trabajo.Parte(1, "Cant. Acabado"), "1000x50");
  trabajo.PonerTipo(1, u'G');
  EXPECT_EQ(trabajo.Parte(1, "Cant. Acabado"), "1000");
  trabajo.PonerTipo(1, u'P');
  EXPECT_EQ(trabajo.Parte(1, "Cant. Acabado"), "1000x1");
}

TEST_F(Trabajo, AKindThatThePressCannotDoBringsAnother)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "4/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  const QString offset = trabajo.Parte(1, "Impr.");
  trabajo.PonerTipo(1, u'N');
  EXPECT_EQ(trabajo.Parte(1, "Impr."), offset);
  trabajo.PonerTipo(1, u'L');
  EXPECT_TRUE(trabajo.Calcular());
  EXPECT_TRUE(PuedeImprimirTipo(a_leer_datos_operacion(trabajo.Parte(1, "Impr.")), u'L'));
}

// Brackets stand around the name of a component: those of the user must not be taken for it.
TEST_F(Trabajo, BracketsInADescriptionMakeNoComponent)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.PonerDescripcion("Box [red] for pens"));
  EXPECT_TRUE(trabajo.Renombrar(2, "In[2]"));
  ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar());
  trabajo.Cerrar();
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1"));
  EXPECT_EQ(trabajo.Descripcion(), "Box (red) for pens");
  EXPECT_EQ(trabajo.Componente(1).nombre, "Cover");
  EXPECT_EQ(trabajo.Componente(2).nombre, "In(2)");
}

TEST_F(Trabajo, ANameThatHasNoRoomIsRefused)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.PonerDescripcion(QString("x").repeated(392)));
  EXPECT_FALSE(trabajo.Renombrar(2, "Inside123"));
  EXPECT_EQ(trabajo.Componente(2).nombre, "Body");
  EXPECT_TRUE(trabajo.Renombrar(2, "Main"));
}

// 2147483647 copies had a negative price.
TEST_F(Trabajo, MoreCopiesThanCanBeCountedHaveNoPrice)
{
  for (const char* copias : {"2147483647", "999999999999999", "100000x2000000"}) {
    ASSERT_TRUE(trabajo.Abrir(rpr1, "4/1", TTrabajoAbierto::CAMBIAR));
    trabajo.PonerParte(1, "Cant. Acabado", copias);
    EXPECT_FALSE(trabajo.Calcular()) << copias;
    EXPECT_EQ(trabajo.Falta().motivo, TParada::DemasiadasPiezas);
  }
  trabajo.PonerParte(1, "Cant. Acabado", "400000000");
  EXPECT_TRUE(trabajo.Calcular());
  EXPECT_GT(trabajo.Suma("TOTAL NETO"), 1e6);
}

TEST_F(Trabajo, WhateverComponentGoesTheRestLosesTheScaledAmountsOfTheWhole)
{
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
  ASSERT_TRUE(trabajo.Calcular());
  trabajo.PonerParte(1, "Info Escalado", "500/1000");
  trabajo.PonerParte(1, "Info Escalado 2", "900/1500");
  trabajo.MarcarImportesEscritos("NS");
  ASSERT_TRUE(trabajo.Guardar());
  for (const int i : {2, 1}) {
    SCOPED_TRACE(i);
    ASSERT_TRUE(trabajo.BorrarComponente(i));
    const QString clave = i == 2 ? "1/1" : "3/1";
    EXPECT_EQ(guardado(clave, "Info Escalado"), "500/1000");
    EXPECT_EQ(guardado(clave, "Info Escalado 2"), "");
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_FALSE(trabajo.Cambiado()) << "all of it is stored";
    EXPECT_FALSE(trabajo.ImporteEscrito("1000"));
    EXPECT_EQ(trabajo.ImporteEscalado(trabajo.Copias()), "");
  }
  EXPECT_FALSE(trabajo.PuedeBorrarComponente()) << "the last one";
}

TEST_F(Trabajo, ARunningOrderIsAsFarFromItsQuoteAsWhatIsLeftOfIt)
{
  for (const int borrado : {1, 2, 3}) {
    SCOPED_TRACE(borrado);
    CargarTablas();
    const QString primero = enteroat(ultimo + 1) + "/1";
    guia({"Cover", "Inside", "Insert"}, "2000x16");
    ASSERT_TRUE(trabajo.Abrir(rpr1, primero, TTrabajoAbierto::CAMBIAR));
    ASSERT_TRUE(trabajo.Calcular() && trabajo.Guardar());
    trabajo.Cerrar();
    ASSERT_TRUE(ApuntarTrabajo(rpr1, primero));
    QString ot;
    ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(ot), TOrdenCreada::SI);
    QStringList sin_reservar;
    ASSERT_EQ(LanzarOT(ot, sin_reservar), TResultadoOT::HECHO);
    ASSERT_TRUE(trabajo.Abrir(rot, ot, TTrabajoAbierto::CAMBIAR));
    const double antes = trabajo.Suma("TOTAL");
    ASSERT_TRUE(trabajo.BorrarComponente(borrado));
    const QString queda = trabajo.Clave();
    ASSERT_TRUE(trabajo.Calcular());
    EXPECT_FALSE(trabajo.Cambiado());
    trabajo.Cerrar();  // without saving
    ASSERT_TRUE(trabajo.Abrir(rot, queda));
    EXPECT_LT(trabajo.Suma("TOTAL"), antes);
    EXPECT_NEAR(trabajo.Suma("Total Presupuesto"), trabajo.Suma("TOTAL"), 0.05);
    EXPECT_NEAR(textoan(trabajo.Parte(1, "Coste Total Previsto")), trabajo.Suma("TOTAL"), 0.05);
    EXPECT_NEAR(textoan(trabajo.Parte(1, "% Desviacion Efectiva")), 0, 0.01);
    trabajo.Cerrar();
  }
}
