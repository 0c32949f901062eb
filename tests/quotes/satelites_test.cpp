#include <QtTest>

#include "admin/admin.h"
#include "quotes/details/UnitPresupuestoArticulos.h"
#include "quotes/details/UnitPresupuestoDescripcionAmpliada.h"
#include "quotes/details/UnitPresupuestoEscalado.h"
#include "quotes/details/UnitPresupuestoOpciones.h"
#include "quotes/details/UnitPresupuestoOperaciones.h"
#include "quotes/quotes.h"
#include "quotes/details/satelites.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
using TPartes = std::vector<std::pair<const char*, QString>>;

struct TTablas {
  TTablas()
  {
    CargarTablas();
    FormPrincipal->CargarListas();
  }
  ~TTablas() { r_vaciar_tabla_relaciones(); }
};

// A sheet on records of its own tables, priced by the engine.
class Satelites : public TTablas, public testing::Test
{
protected:
  ~Satelites() override { medidas_usa = medidas_pulgadas = false; }

  void componente(const QString& numero, const QString& plantilla, const TPartes& partes)
  {
    tvalor v, d;
    ASSERT_TRUE(a_actualizar_con_tipo_trabajo_valor_pasado(rpr2, d, plantilla, true));
    const TPartes comunes{{"Número", numero}, {"Variante", "1"}, {"Caracteristicas", "PG"}, {"Margen Int. %", "40"}};
    for (const auto& [parte, texto] : comunes) r_evp_por_nombre(v, rpr1, QString::fromUtf8(parte), texto);
    for (const auto& [parte, texto] : partes) r_evp_por_nombre(v, rpr1, QString::fromUtf8(parte), texto);
    r_evp_por_nombre(d, rpr2, "Presupuesto", numero + "/1");
    bool ok;
    r_anadir_valor(rpr1, v, ok);
    r_anadir_valor(rpr2, d, ok);
    ASSERT_TRUE(ok);
  }
  void folleto()
  {
    componente("1", "GENERAL",
               {{"Cant. Acabado", "5000"},
                {"Dim. Acabado", "29.7x21"},
                {"Tintas", "4+4"},
                {"Impr.", "OFF52-4"},
                {"Tipo Soporte", "Coated matt"},
                {"Gr", "115"},
                {"Art.", "MAT115-70"},
                {"Trabajo", "Leaflet"}});
    calcular();
  }
  void revista()
  {
    const TPartes comun{{"Conjunto nº", "7"}, {"Dim. Acabado", "29.7x21"}, {"Tintas", "4+4"}, {"Impr.", "OFF52-4"}};
    TPartes cubierta = comun, tripa = comun;
    cubierta.insert(cubierta.end(), {{"Cant. Acabado", "2000"},
                                     {"Dim. Acabado", "29.7x42"},
                                     {"Caracteristicas", "PGO"},
                                     {"Art.", "MAT300-70"},
                                     {"Trabajo", "Magazine[Cover]"}});
    tripa.insert(tripa.end(), {{"Cant. Acabado", "2000x16"},
                               {"Caracteristicas", "PP"},
                               {"Art.", "MAT115-70"},
                               {"Trabajo", "Magazine[Body]"}});
    componente("1", "BROCHURE", cubierta);
    componente("2", "BROCHURE", tripa);
    calcular();
  }
  void calcular()
  {
    ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1", TTrabajoAbierto::CAMBIAR));
    ASSERT_TRUE(trabajo.Calcular()) << usuario.mensajes().join("|").toStdString();
  }

  QStringList todo() const
  {
    QStringList textos;
    for (size_t k = 1; k <= size_t(trabajo.NumeroComponentes()); ++k) {
      for (int i = 1; i <= r_descriptor(rpr1)->numero_partes(); ++i)
        textos << trabajo.Componente(int(k)).principal.texto(i);
      for (int i = 1; i <= r_descriptor(rpr2)->numero_partes(); ++i)
        textos << trabajo.Componente(int(k)).paralelo.texto(i);
    }
    return textos;
  }
  // Field of the n-th operation slot, from 0.
  QString slot(int k, int n, int campo) const { return trabajo.Componente(int(k)).paralelo.texto(1 + 7 * n + campo); }
  int slot_de(int k, const QString& operacion) const
  {
    for (int n = 0; n < 15; ++n)
      if (slot(k, n, 0) == operacion) return n;
    return -1;
  }
  static int parte_articulo() { return indice_parte_relacion_por_nombre(rpr1, "Variable 1"); }
  static void articulo(const QString& codigo, const QString& unidad, const QString& coste)
  {
    tvalor v;
    r_evp_por_nombre(v, rar, "Código", codigo);
    r_evp_por_nombre(v, rar, "Unidad Medida", unidad);
    r_evp_por_nombre(v, rar, "Coste Medio", coste);
    bool ok;
    r_anadir_valor(rar, v, ok);
    r_indice_rehacer(rar, {}, ok);
    FormPrincipal->CargarListas();
  }
  // The row that shows a code; 0: none.
  static int buscar(const TVentana& v, const QString& caja, const QString& codigo)
  {
    for (int i = 1; v.Existe(Num(caja, i)); ++i)
      if (v.Texto(Num(caja, i)) == codigo) return i;
    return 0;
  }
  static int primera_libre(const TVentana& v) { return buscar(v, "ComboArticulo", ""); }

  TUsuario usuario;
  TTrabajoAbierto trabajo;
};
}

TEST_F(Satelites, LookingChangesNothing)
{
  revista();
  const QStringList antes = todo();
  TFormPresupuestoOperaciones(trabajo).MostrarModal();
  TFormPresupuestoArticulos(trabajo).MostrarModal();
  TFormPresupuestoOpciones(trabajo).MostrarModal();
  TFormPresupuestoEscalado(trabajo).MostrarModal();
  EXPECT_EQ(todo(), antes);
  EXPECT_FALSE(trabajo.FaltaPrecio());
}

// Every change rewrites the slots of all components: what the user has not touched must come back as it was.
TEST_F(Satelites, OperationsThereAndBackOverComponents)
{
  revista();
  trabajo.PonerParteParalela(1, "Info Interna", "do(NSNNNNNNNNNNNNNNNNNN)");
  const auto slots_de = [&](int k) {
    QMap<QString, QStringList> operaciones;
    for (int n = 0; n < 15; ++n)
      if (const QString codigo = slot(k, n, 0); !codigo.isEmpty())
        for (int i = 1; i < 7; ++i) operaciones[codigo] << slot(k, n, i);
    return operaciones;
  };
  int parte = 1 + 7 * 13;  // an operation that is no longer in the catalogue
  for (const char* campo : {"GONE", "Old work", "5", "1", "2.5", "", "13.50"})
    trabajo.Componente(1).paralelo.poner(parte++, campo);
  auto cubierta = slots_de(1);
  const auto tripa = slots_de(2);
  ASSERT_TRUE(tripa.contains("DESIGN"));  // offered by the template, and not shown

  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    const int fila = buscar(v, "ComboOperacion", "PREPRESS");
    EXPECT_EQ(fila, 2);
    v.ComoUsuario("ComboOperacion1", "<Clear>");
    v.ComoUsuario("EditOperacion2", "Check {all} [twice]");
    v.ComoUsuario("Button1");
  });
  TFormPresupuestoOperaciones(trabajo).MostrarModal();
  EXPECT_EQ(slot(1, 0, 0), "PREPRESS");
  cubierta.remove("DESIGN");
  cubierta["PREPRESS"][0] = "Check {all} [twice]";
  EXPECT_EQ(slots_de(1), cubierta);
  EXPECT_EQ(slots_de(2), tripa);
  // The price shown in the offer is still that of the same operation. Here it may not be shown at all.
  EXPECT_TRUE(trabajo.ParteParalela(1, "Info Interna").startsWith("do(N"));
  EXPECT_TRUE(trabajo.FaltaPrecio());
}

TEST_F(Satelites, WhatOperationBoxesMean)
{
  folleto();
  struct TCaso {
    const char *operacion, *caja, *texto;
    int campo;
    const char* guardado;
  };
  const TCaso casos[] = {
      {"GUILLOTINE", "ComboCantidad", "<Calculate>", 2, "-"},
      {"GUILLOTINE", "ComboHorasProduccion", "<Calculate>", 4, ""},
      {"GUILLOTINE", "ComboHorasProduccion", "1:30", 4, "1:30h"},
      {"GUILLOTINE", "ComboHorasProduccion", "2 H", 4, "2h"},
      {"GUILLOTINE", "ComboHorasPreparacion", "<Tab>", 3, ""},
      {"GUILLOTINE", "ComboProductividad", "2500", 1, "{2500}Cutting"},
      {"PREPRESS", "ComboCosteUnitario", "<Tab>", 4, "-"},
      {"PREPRESS", "ComboCosteUnitario", "3.5", 4, "3,5"},
      {"PREPRESS", "ComboCantidad", "12", 2, "12"},
      {"PREPRESS", "ComboCantidad", "1.250", 2, "1250"},
  };
  for (const TCaso& caso : casos) {
    usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
      v.ComoUsuario(Num(caso.caja, buscar(v, "ComboOperacion", caso.operacion)), caso.texto);
      v.ComoUsuario("Button1");
    });
    TFormPresupuestoOperaciones(trabajo).MostrarModal();
    const int n = slot_de(1, caso.operacion);
    EXPECT_EQ(slot(1, n, caso.campo), caso.guardado) << caso.operacion << " " << caso.caja;
  }
  // What was stored shows again as it was chosen.
  TFormPresupuestoOperaciones v(trabajo);
  v.FormShow();
  const int fila = buscar(v, "ComboOperacion", "GUILLOTINE");
  EXPECT_EQ(v.Texto(Num("ComboProductividad", fila)), "2500");
  EXPECT_EQ(v.Texto(Num("EditOperacion", fila)), "Cutting");
}

TEST_F(Satelites, TickedOperationIsPricedAndUntickedIsNot)
{
  folleto();
  const double antes = textoan(trabajo.Parte(1, "TOTAL"));
  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    const int fila = buscar(v, "ComboOperacion", "FOLDING");
    EXPECT_FALSE(v.Marcado(Num("CheckBox", fila)));
    v.ComoUsuario(Num("CheckBox", fila));
    v.ComoUsuario("ButtonRecalcular");
    EXPECT_GT(textoan(v.Texto(Num("EditImporte", fila))), 0);
    EXPECT_GT(textoan(trabajo.Parte(1, "TOTAL")), antes);
    v.ComoUsuario(Num("CheckBox", fila));
    v.ComoUsuario("ButtonRecalcular");
    EXPECT_FALSE(v.Marcado(Num("CheckBox", fila)));
    EXPECT_DOUBLE_EQ(textoan(trabajo.Parte(1, "TOTAL")), antes);
    v.ComoUsuario(Num("CheckBox", fila));
    v.ComoUsuario("Button1");
  });
  EditarOperaciones(trabajo);
  EXPECT_TRUE(trabajo.FaltaPrecio());
  EXPECT_TRUE(trabajo.Calcular());
  EXPECT_GT(textoan(trabajo.Parte(1, "TOTAL")), antes);
}

TEST_F(Satelites, IncompleteOperationKeepsTheWindowOpen)
{
  folleto();
  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    const int fila = buscar(v, "ComboOperacion", "DESIGN");  // its hours are typed
    v.ComoUsuario(Num("CheckBox", fila));
    v.ComoUsuario("Button1");
    EXPECT_EQ(usuario.mensajes().last(), St(11148) + "DESIGN.");
    EXPECT_NE(v.result(), QDialog::Accepted);
    usuario.Responder(true);
    v.ComoUsuario("Button1");  // asked whether to leave it out
    EXPECT_EQ(usuario.mensajes().last(), St(1011));
    EXPECT_FALSE(v.Marcado(Num("CheckBox", fila)));
    v.ComoUsuario("Button1");
    EXPECT_EQ(v.result(), QDialog::Accepted);
  });
  TFormPresupuestoOperaciones(trabajo).MostrarModal();
}

TEST_F(Satelites, ABeginningOfACodeIsEnough)
{
  folleto();
  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    v.activateWindow();
    v.Foco("ComboOperacion8");
    QTest::keyClicks(v.Control("ComboOperacion8"), "stit");
    QTest::keyClick(v.Control("ComboOperacion8"), Qt::Key_Tab);
    EXPECT_EQ(v.Texto("ComboOperacion8"), "STITCHING");
    EXPECT_EQ(v.Texto("EditOperacion8"), "Wire stitching");
    EXPECT_TRUE(v.Visible("ComboOperacion9"));
    v.Foco("ComboOperacion2");
    QTest::keyClicks(v.Control("ComboOperacion2"), "nothing like it");
    QTest::keyClick(v.Control("ComboOperacion2"), Qt::Key_Tab);
    EXPECT_EQ(v.Texto("ComboOperacion2"), "PREPRESS");
    EXPECT_EQ(v.Texto("ComboCantidad2"), "4");
  });
  TFormPresupuestoOperaciones(trabajo).MostrarModal();
}
TEST_F(Satelites, SixteenthOperationDestroysNone)
{
  folleto();
  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    for (int fila = 8; fila <= 16; ++fila) {
      v.ComoUsuario(Num("ComboOperacion", fila), "DELIVERY");
      v.ComoUsuario(Num("ComboCantidad", fila), QString::number(fila));
    }
    v.ComoUsuario("Button1");
    EXPECT_EQ(usuario.mensajes().last(), St(11168));
    EXPECT_NE(v.result(), QDialog::Accepted);
  });  // closed by its frame
  TFormPresupuestoOperaciones(trabajo).MostrarModal();
  EXPECT_EQ(slot(1, 14, 2), "15");
  EXPECT_EQ(slot(1, 0, 0), "DESIGN");
}

// Plates for other languages come on top; a second ink is used besides the press's own.
TEST_F(Satelites, MaterialsAddUp)
{
  folleto();
  const double planchas = textoan(trabajo.Parte(1, "Planchas")), importe = textoan(trabajo.Parte(1, "PC I"));
  usuario.AlAbrir("FormPresupuestoArticulos", [&](TVentana& v) {
    const int fila = primera_libre(v);
    v.ComoUsuario(Num("ComboArticulo", fila), St(180));
    v.ComoUsuario(Num("ComboCantidad", fila), "2");
    v.ComoUsuario(Num("ComboArticulo", fila + 1), "INK-SCR");
    v.ComoUsuario(Num("ComboCantidad", fila + 1), "0.5");
    v.ComoUsuario("Button4");
  });
  TFormPresupuestoArticulos(trabajo).MostrarModal();
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(textoan(trabajo.Parte(1, "Planchas")), planchas + 2);
  EXPECT_NEAR(textoan(trabajo.Parte(1, "PC I")), importe * (planchas + 2) / planchas, 0.01);
  EXPECT_EQ(trabajo.Parte(1, "Articulo Tinta"), "INK-PROC");
  EXPECT_EQ(trabajo.Componente(1).principal.texto(parte_articulo()), "INK-SCR");
  EXPECT_EQ(trabajo.Componente(1).principal.texto(parte_articulo() + 4), "11,00");
}

TEST_F(Satelites, WhatIsNoNumberStaysAtItsBox)
{
  folleto();
  const QStringList antes = todo();
  const struct {
    const char *ventana, *caja, *texto;
  } casos[] = {{"FormPresupuestoOperaciones", "ComboCantidad", "many"},
               {"FormPresupuestoOperaciones", "ComboHorasPreparacion", "some h"},
               {"FormPresupuestoArticulos", "ComboCosteUnitario", "1x"}};
  for (const auto& c : casos) {
    usuario.AlAbrir(c.ventana, [&](TVentana& v) {
      const QString nombre =
          Num(c.caja, buscar(v, "ComboOperacion", "GUILLOTINE") + buscar(v, "ComboArticulo", "MAT115-70"));
      const QString leido = v.Texto(nombre);
      v.ComoUsuario(nombre, c.texto);
      for (const char* boton : {"ButtonRecalcular", "Button1", "Button4"})
        if (v.Existe(boton)) v.ComoUsuario(boton);
      v.reject();
      EXPECT_EQ(v.Texto(nombre), c.texto);
      EXPECT_TRUE(usuario.mensajes().last().startsWith(c.texto)) << usuario.mensajes().last().toStdString();
      v.ComoUsuario(nombre, leido);
      v.reject();
    });
    TFormPresupuestoOperaciones operaciones(trabajo);
    TFormPresupuestoArticulos articulos(trabajo);
    (qstrcmp(c.ventana, "FormPresupuestoOperaciones") ? static_cast<TVentana&>(articulos) : operaciones).MostrarModal();
  }
  EXPECT_EQ(todo(), antes);
}

// Quantities and costs are stored in metric units whatever the user sees, and stay as they are when he leaves them.
TEST_F(Satelites, MaterialsInPoundsAndFeet)
{
  articulo("GLUE", "LIBRA", "10");
  articulo("TAPE", "PIE", "2");
  folleto();
  const auto otro = [&](int n, int i) { return trabajo.Componente(1).principal.texto(parte_articulo() + 5 * n + i); };
  usuario.AlAbrir("FormPresupuestoArticulos", [&](TVentana& v) {
    const int fila = primera_libre(v);
    v.ComoUsuario(Num("ComboArticulo", fila), "GLUE");
    EXPECT_EQ(v.Texto(Num("EditUnidad", fila)), St(10959));
    v.ComoUsuario(Num("ComboCantidad", fila), "22.0462262");
    v.ComoUsuario(Num("ComboArticulo", fila + 1), "TAPE");
    v.ComoUsuario(Num("ComboCantidad", fila + 1), "32.808399");
    v.ComoUsuario("ButtonRecalcular");
    EXPECT_NEAR(textoan(v.Texto(Num("EditImporte", fila))), 100, 0.01);
    EXPECT_NEAR(textoan(v.Texto(Num("EditImporte", fila + 1))), 20, 0.01);
  });
  TFormPresupuestoArticulos(trabajo).MostrarModal();
  EXPECT_NEAR(textoan(otro(0, 2)), 10, 1e-5);
  EXPECT_NEAR(textoan(otro(1, 2)), 10, 1e-5);
  EXPECT_NEAR(textoan(otro(0, 3)), 10, 1e-5);
  const QStringList guardado{otro(0, 2), otro(0, 3), otro(1, 2), otro(1, 3)};
  for (int veces = 0; veces < 3; ++veces) {
    usuario.AlAbrir("FormPresupuestoArticulos",
                    [&](TVentana& v) { v.ComoUsuario("ComboCosteUnitario1", QString::number(1 + veces)); });
    TFormPresupuestoArticulos(trabajo).MostrarModal();
  }
  EXPECT_EQ((QStringList{otro(0, 2), otro(0, 3), otro(1, 2), otro(1, 3)}), guardado);
  EXPECT_EQ(trabajo.Parte(1, "Coste Un."), "3");
}

TEST_F(Satelites, MaterialsPackedLimitedAndTakenOut)
{
  folleto();
  const auto codigos = [&] {
    QStringList lista;
    for (int n = 0; n < 7; ++n) lista << trabajo.Componente(1).principal.texto(parte_articulo() + 5 * n);
    return lista;
  };
  usuario.AlAbrir("FormPresupuestoArticulos", [&](TVentana& v) {
    const int fila = primera_libre(v);
    for (int i = 0; i < 8; ++i) {
      v.ComoUsuario(Num("ComboArticulo", fila + i), i % 2 ? "EYELET" : "BOX-A4");
      v.ComoUsuario(Num("ComboCantidad", fila + i), QString::number(i + 1));
    }
  });
  TFormPresupuestoArticulos(trabajo).MostrarModal();
  EXPECT_FALSE(usuario.mensajes().isEmpty());
  EXPECT_EQ(trabajo.Componente(1).principal.texto(parte_articulo() + 5 * 6 + 2), "7");  // and not the eighth

  usuario.AlAbrir("FormPresupuestoArticulos", [&](TVentana& v) {
    v.ComoUsuario(Num("ComboArticulo", buscar(v, "ComboArticulo", "BOX-A4")), "<Clear>");
    v.ComoUsuario(Num("ComboArticulo", buscar(v, "ComboArticulo", "INK-PROC")), "<Clear>");
    v.ComoUsuario("ButtonRecalcular");
    EXPECT_EQ(buscar(v, "ComboArticulo", "INK-PROC"), 0);
  });
  TFormPresupuestoArticulos(trabajo).MostrarModal();
  EXPECT_EQ(codigos(), (QStringList{"EYELET", "BOX-A4", "EYELET", "BOX-A4", "EYELET", "BOX-A4", ""}));
}

TEST_F(Satelites, OptionsStoreWhatWasChanged)
{
  folleto();
  const QString margenes = trabajo.Parte(1, "Margenes");
  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    v.ComoUsuario("RadioButtonSinTiroRetiro");
    v.ComoUsuario("CheckBoxNumerado");
    v.ComoUsuario("ComboBoxMancha", "55");
    v.ComoUsuario("CheckBoxPapelSinCoste");
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo).MostrarModal();
  EXPECT_EQ(trabajo.Parte(1, "Caracteristicas"), "PGU");
  EXPECT_EQ(trabajo.Parte(1, "Tiro/Retiro"), "N");
  EXPECT_FALSE(trabajo.Parte(1, "Atrib.").contains('P'));
  EXPECT_EQ(trabajo.Parte(1, "% Mancha"), "55");
  EXPECT_EQ(trabajo.Parte(1, "Margen Soporte %"), "-100");
  EXPECT_EQ(trabajo.Parte(1, "Margenes"), margenes);  // still those of the machine

  trabajo.PonerParte(1, "Margen Soporte %", "15");
  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxDesbarbado", "0.5");  // which is the paper's
    for (int vez = 0; vez < 2; ++vez) v.ComoUsuario("CheckBoxPapelSinCoste");
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo).MostrarModal();
  EXPECT_EQ(trabajo.Parte(1, "Margen Soporte %"), "15");
  trabajo.PonerParte(1, "Impr.", "OFF102-4");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(a_leer_margenes(trabajo.Componente(1).principal, rpr1).pinza, 1.2);
  EXPECT_EQ(a_leer_margenes(trabajo.Componente(1).principal, rpr1).desbarbado, 0.5);

  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    const std::pair<const char*, const char*> valores[] = {{"ComboBoxPinza", "1"},    {"ComboBoxSalida", "0.5"},
                                                           {"ComboBoxEscuadra", "0"}, {"ComboBoxContraescuadra", "0"},
                                                           {"ComboBoxCalle", "1.5"},  {"ComboBoxDesbarbado", "0.5"}};
    for (const auto& [caja, texto] : valores) v.ComoUsuario(caja, texto);
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo).MostrarModal();
  const tmargenes m = a_leer_margenes(trabajo.Componente(1).principal, rpr1);
  EXPECT_EQ((std::array{m.pinza, m.salida, m.escuadra, m.contraescuadra, m.calle, m.desbarbado}),
            (std::array{1.0, 0.5, 0.0, 0.0, 1.5, 0.5}));
}

// The press sheets follow the number of pages until the user sets them.
TEST_F(Satelites, PressSheetsOfABrochure)
{
  revista();
  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxMancha", "40");
    v.ComoUsuario("EditPlegadosPosibles", "4 8");
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo, 2).MostrarModal();
  EXPECT_TRUE(trabajo.Parte(2, "Planas 1").startsWith("S/"));
  EXPECT_EQ(trabajo.Parte(2, "Caracteristicas"), "PP A(4 8)");

  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxCompletos1", "0");
    v.ComoUsuario("ComboBoxCompletos2", "3");
    v.ComoUsuario("ComboBoxTintasCompletos2", "CMYK");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    v.ComoUsuario("ComboBoxTintasCompletos2", "4/4");
    v.ComoUsuario("ComboBoxMedios4", "1");
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo, 2).MostrarModal();
  EXPECT_EQ(trabajo.Parte(2, "Planas 1"), "N///3/4+4//");
  EXPECT_EQ(trabajo.Parte(2, "Planas 3"), "0/0/0/0/0/1/0/0/0");

  usuario.AlAbrir("FormPresupuestoOpciones", [&](TVentana& v) {
    v.ComoUsuario("ButtonProponer");
    EXPECT_NE(v.Texto("ComboBoxCompletos1"), "");
    v.ComoUsuario("ButtonAceptar");
  });
  TFormPresupuestoOpciones(trabajo, 2).MostrarModal();
  EXPECT_TRUE(trabajo.Parte(2, "Planas 1").startsWith("S/"));
}

TEST_F(Satelites, ScalingPricesRoundsAndStores)
{
  folleto();
  usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& v) {
    EXPECT_EQ(v.Texto("EditCantidad1"), "5000");
    EXPECT_FALSE(v.Control("ButtonCalcular")->isEnabled());
    v.show();
    v.Foco("EditCantidad1");
    for (const Qt::Key tecla : {Qt::Key_Return, Qt::Key_2, Qt::Key_Tab, Qt::Key_3}) {  // quantities one by one
      QKeyEvent pulsada(QEvent::KeyPress, tecla, Qt::NoModifier, tecla < 128 ? QString(QChar(tecla)) : QString());
      QApplication::sendEvent(v.focusWidget(), &pulsada);
    }
    EXPECT_EQ(v.Texto("EditCantidad2") + "/" + v.Texto("EditCantidad3"), "2/3");
    v.ComoUsuario("EditCantidad3", "");
    v.ComoUsuario("EditCantidad2", "1.000.000");
    v.ComoUsuario("ButtonCalcular");
    EXPECT_EQ(v.Texto("EditCantidad2"), "1000000");
    EXPECT_GT(textoan(v.Texto("EditImporte2")), textoan(v.Texto("EditImporte1")));
    EXPECT_NE(v.Texto("EditMaquina1"), "");

    v.ComoUsuario("EditImporte1", "1234.56");
    v.ComoUsuario("EditImporte2", "1225");
    v.Foco("EditImporte1");
    QTest::keyClick(v.focusWidget(), Qt::Key_Return);
    EXPECT_EQ(v.focusWidget(), v.Control("EditImporte2"));
    EXPECT_DOUBLE_EQ(textoan(v.Texto("EditImporte1")), 1234.56) << "a typed amount was calculated anew";
    v.ComoUsuario("ComboBoxMultiplo", "10");
    EXPECT_DOUBLE_EQ(textoan(v.Texto("ComboBoxRestar")), 0.5);
    v.Marcar("CheckBoxRedondeoSuperior", true);
    v.Marcar("CheckBoxPreciosSicologicos", true);
    v.ComoUsuario("ButtonRedondear");
    EXPECT_DOUBLE_EQ(textoan(v.Texto("EditImporte1")), 1239.5);
    v.ComoUsuario("EditImporte2", "1225");
    v.Marcar("CheckBoxRedondeoSuperior", false);
    v.Marcar("CheckBoxPreciosSicologicos", false);
    v.Foco("ComboBoxMultiplo");
    QTest::keyClick(v.focusWidget(), Qt::Key_Return);
    EXPECT_DOUBLE_EQ(textoan(v.Texto("EditImporte2")), 1220);
  });
  TFormPresupuestoEscalado(trabajo).MostrarModal();
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado"), "5000/1000000");
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado 2").count('/'), 1);

  usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& v) {
    EXPECT_DOUBLE_EQ(textoan(v.Texto("EditImporte2")), 1220);
    v.ComoUsuario("EditCantidad2", "2000");
    EXPECT_EQ(v.Texto("EditImporte2"), "");  // it was the price of another quantity
    v.ComoUsuario("ButtonBorrar");
  });
  TFormPresupuestoEscalado(trabajo).MostrarModal();
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado"), "");
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado 2"), "");
}

TEST_F(Satelites, ScalingKeepsWhatWasTyped)
{
  folleto();
  const QString maquina = trabajo.Parte(1, "Impr."), pliego = trabajo.Parte(1, "Dim. Impresión");
  const auto escalar = [&](const std::function<void(TVentana&)>& usar) {
    usuario.AlAbrir("FormPresupuestoEscalado", usar);
    EditarEscalado(trabajo);
    ASSERT_TRUE(trabajo.Calcular());
  };
  trabajo.PonerTotal("960");
  ASSERT_TRUE(trabajo.Calcular());
  escalar([&](TVentana& v) {
    v.ComoUsuario("EditCantidad2", "500");
    v.ComoUsuario("ButtonCalcular");
    EXPECT_EQ(v.Texto("EditMaquina1"), maquina);
    EXPECT_NE(v.Texto("EditMaquina2"), maquina);  // better on another press
    v.ComoUsuario("ButtonCerrar");
  });
  EXPECT_EQ(trabajo.Parte(1, "TOTAL NETO"), "960,00");
  EXPECT_EQ(trabajo.Parte(1, "Impr."), maquina);
  EXPECT_EQ(trabajo.Parte(1, "Dim. Impresión"), pliego);

  // Amounts stay as typed; a quantity that was not calculated is.
  escalar([&](TVentana& v) {
    v.ComoUsuario("EditImporte1", "900");
    v.ComoUsuario("EditImporte2", "300");
    v.ComoUsuario("EditCantidad3", "10.000");
    v.ComoUsuario("ButtonCerrar");
  });
  EXPECT_EQ(trabajo.Parte(1, "TOTAL NETO"), "900,00");
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado"), "5000/500/10000");
  const QStringList importes = trabajo.Parte(1, "Info Escalado 2").split('/');
  EXPECT_EQ(importes.mid(0, 2), (QStringList{"900,00", "300,00"}));
  EXPECT_GT(textoan(importes.value(2)), 900);

  // The same quantities again, after everything was cleared.
  escalar([&](TVentana& v) {
    v.ComoUsuario("ButtonBorrar");
    v.ComoUsuario("EditCantidad2", "500");
    v.ComoUsuario("ButtonCalcular");
    v.ComoUsuario("ButtonCerrar");
  });
  EXPECT_FALSE(trabajo.Parte(1, "Info Escalado 2").isEmpty());
  const QString escalado = trabajo.Parte(1, "Info Escalado 2");

  escalar([&](TVentana& v) {  // what is no number stays at its box
    for (const char* texto : {"many", "0", "-5"}) {
      v.ComoUsuario("EditCantidad2", texto);
      v.ComoUsuario("ButtonCerrar");
      EXPECT_EQ(v.result(), QDialog::Rejected) << texto;
    }
    v.ComoUsuario("EditCantidad2", "500");
    v.ComoUsuario("EditImporte2", "abc");
    v.ComoUsuario("ButtonCerrar");
    EXPECT_TRUE(usuario.mensajes().last().startsWith("abc")) << usuario.mensajes().last().toStdString();
    v.ComoUsuario("EditImporte2", escalado.section('/', 1));
    v.ComoUsuario("ButtonCerrar");
  });

  // Other copies leave the amounts of theirs; other inks do not.
  trabajo.PonerParte(1, "Cant. Acabado", "7000");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado 2"), escalado);
  trabajo.PonerParte(1, "Tintas", "4+0");
  ASSERT_TRUE(trabajo.Calcular());
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado 2"), "");
}

// Long lists end with a whole entry, and press sheets in inches hold no "/".
TEST_F(Satelites, ScalingOfASetInInches)
{
  medidas_pulgadas = medidas_usa = true;
  revista();
  usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& v) {
    for (int i = 1; i <= 8; ++i) v.ComoUsuario(Num("EditCantidad", i), QString::number(1000 * i));
    v.ComoUsuario("ButtonCalcular");
    EXPECT_TRUE(v.Texto("EditMaquina8").contains(" / "));
  });
  TFormPresupuestoEscalado(trabajo).MostrarModal();
  for (int k : {1, 2}) {
    EXPECT_EQ(trabajo.Parte(k, "Info Escalado 3").split('/').size(), 8);
    for (const QString& pliego : trabajo.Parte(k, "Info Escalado 4").split('/'))
      EXPECT_TRUE(a_dimensiones_validas(pliego)) << pliego.toStdString();
  }
}

TEST(DescripcionAmpliada, TextsComeBackAsTyped)
{
  CarpetaPuestoNueva();
  const TDescripcionAmpliada casos[] = {
      {"See [note] below\nand go on", "A", "B\n\nlast"},
      {"", "Only [cliente] inside", ""},
      {"[cliente]", "x", "[produccion]\ny"},  // typed as a line of its own
      {"\nfirst line empty", "", "p"},
  };
  const auto sin_relleno = [](QString texto) { return texto.replace("] \n", "]\n").trimmed(); };
  for (const TDescripcionAmpliada& d : casos) {
    ASSERT_TRUE(EscribirDescripcionAmpliada("txt\\1500.txt", d));
    TDescripcionAmpliada leida;
    ASSERT_TRUE(LeerDescripcionAmpliada("txt\\1500.txt", leida));
    EXPECT_EQ(sin_relleno(leida.comun), d.comun.trimmed());
    EXPECT_EQ(leida.cliente, d.cliente);
    EXPECT_EQ(sin_relleno(leida.produccion), d.produccion.trimmed());
  }
  ASSERT_TRUE(EscribirDescripcionAmpliada("txt\\1500.txt", {}));
  EXPECT_FALSE(fexiste("txt\\1500.txt"));
}

TEST(DescripcionAmpliada, ReadOnlyKeepsTheTextAndTemplatesAdd)
{
  CarpetaPuestoNueva();
  TUsuario usuario;
  TDescripcionAmpliada d{"", "Dear Ann", ""};
  usuario.AlAbrir("FormPresupuestoDescripcionAmpliada", [](TVentana& v) {
    EXPECT_FALSE(v.Control("Button1")->isEnabled());
    v.ComoUsuario("Button1");
  });
  EXPECT_FALSE(EditarDescripcionAmpliada(d, true));
  usuario.AlAbrir("FormPresupuestoDescripcionAmpliada", [](TVentana& v) {
    v.ComoUsuario("ButtonInsertarPlantillaCliente");
    v.ComoUsuario("Button1");
  });
  EXPECT_TRUE(EditarDescripcionAmpliada(d));
  EXPECT_TRUE(d.cliente.startsWith("Dear Ann\n"));
  EXPECT_GT(d.cliente.size(), 10);
}

TEST_F(Satelites, EightComponentsShowAndKeepAllLines)
{
  for (int i = 1; i <= 8; ++i)
    componente(QString::number(i), "BROCHURE",
               {{"Conjunto nº", "7"},
                {"Cant. Acabado", "2000"},
                {"Dim. Acabado", "29.7x21"},
                {"Tintas", "4+4"},
                {"Impr.", "OFF52-4"},
                {"Art.", "MAT115-70"},
                {"Trabajo", QString("Calendar[Sheet No %1]").arg(i)}});
  calcular();
  const QStringList antes = todo();
  TFormPresupuestoOperaciones o(trabajo);
  o.FormShow();
  const int ultima = buscar(o, "ComboOperacion", "") - 1;
  EXPECT_EQ(o.Texto(Num("ComboComponente", ultima)), "Sheet No 8");
  o.ComoUsuario(Num("EditOperacion", ultima), "Last");
  o.EscribirOperaciones();
  TFormPresupuestoArticulos a(trabajo);
  a.FormShow();
  const int tinta = buscar(a, "ComboArticulo", "") - 1;
  a.ComoUsuario(Num("ComboCosteUnitario", tinta), "20");
  a.EscribirArticulos();
  QStringList cambiados = todo().filter(QRegularExpression("^(?!do\\()"));  // lines may change places
  for (const QString& texto : antes) cambiados.removeOne(texto);
  EXPECT_EQ(cambiados, (QStringList{"20", "Last"}));
  Fotografiar(o, "operaciones_ocho", QSize(1264, 680));
}

// The whole way: a stored set is opened, changed through its windows, and kept.
TEST_F(Satelites, ChangesReachTheStoredJob)
{
  revista();
  const double antes = trabajo.Suma("TOTAL");
  ASSERT_TRUE(trabajo.Guardar());
  trabajo.Cerrar();
  usuario.AlAbrir("FormPresupuestoOperaciones", [&](TVentana& v) {
    v.ComoUsuario(Num("CheckBox", buscar(v, "ComboOperacion", "LAMINATING")));
    v.ComoUsuario("Button1");
  });
  usuario.AlAbrir("FormPresupuestoArticulos", [&](TVentana& v) {
    const int fila = primera_libre(v);
    v.ComoUsuario(Num("ComboArticulo", fila), "BOX-A4");
    v.ComoUsuario(Num("ComboComponente", fila), "Body");
    v.ComoUsuario(Num("ComboCantidad", fila), "20");
    v.ComoUsuario("Button4");
  });
  double escalado = 0;
  usuario.AlAbrir("FormPresupuestoEscalado", [&](TVentana& v) {
    v.ComoUsuario("EditCantidad2", "4000");
    v.ComoUsuario("ButtonCalcular");
    escalado = textoan(v.Texto("EditImporte1"));
    EXPECT_GT(textoan(v.Texto("EditImporte2")), textoan(v.Texto("EditImporte1")));
    v.ComoUsuario("ButtonCerrar");
  });
  double mostrado = 0;
  usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) {
    v.ComoUsuario("LinkLabelEditarOperaciones");
    v.ComoUsuario("LinkLabelEditarMateriales");
    mostrado = textoan(v.Texto("EditCosteTotal"));
    EXPECT_GT(mostrado, antes);
    v.ComoUsuario("LinkLabelVariasCantidades");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(v.result(), QDialog::Accepted) << usuario.mensajes().join(" | ").toStdString();
  });
  r_apuntar_primer_valor(rpr1);
  EditarPresupuestoApuntado();
  ASSERT_TRUE(trabajo.Abrir(rpr1, "1/1"));
  // The scaling has found cheaper presses for the sheet's own copies too.
  EXPECT_LT(trabajo.Suma("TOTAL"), mostrado);
  EXPECT_NEAR(trabajo.Suma("TOTAL NETO"), escalado, 0.001);
  EXPECT_EQ(trabajo.Parte(1, "Margen Int. %"), "40");
  EXPECT_EQ(trabajo.Componente(2).principal.texto(parte_articulo()), "BOX-A4");
  EXPECT_EQ(trabajo.Parte(1, "Info Escalado"), "2000/4000");
}

// Nothing scrolls on a screen of 1280 x 720 but the list of lines.
TEST_F(Satelites, WindowsFitASmallScreen)
{
  revista();
  trabajo.PonerParte(1, "Info Escalado", "1000/2000/5000/10000");
  const auto mirar = [](TVentana& v, const QString& nombre, const char* pagina = nullptr) {
    if (pagina) v.Foco(pagina);
    Fotografiar(v, nombre, QSize(1264, 680));
    const auto* marco = v.findChild<QScrollArea*>({}, Qt::FindDirectChildrenOnly);
    EXPECT_EQ(marco->verticalScrollBar()->maximum(), 0) << nombre.toStdString();
    EXPECT_EQ(marco->horizontalScrollBar()->maximum(), 0) << nombre.toStdString();
  };
  TFormPresupuestoOperaciones operaciones(trabajo);
  TFormPresupuestoArticulos articulos(trabajo);
  TFormPresupuestoEscalado escalado(trabajo);
  TFormPresupuestoOpciones opciones(trabajo, 2);
  operaciones.FormShow();
  articulos.FormShow();
  escalado.FormShow();
  opciones.FormShow();
  escalado.ComoUsuario("ButtonCalcular");
  mirar(operaciones, "operaciones");
  mirar(articulos, "materiales");
  mirar(escalado, "escalado");
  mirar(opciones, "opciones_general", "RadioButtonImpresoGeneral");
  mirar(opciones, "opciones_margenes", "ComboBoxPinza");
  mirar(opciones, "opciones_planas", "ComboBoxCompletos1");
  TFormPresupuestoDescripcionAmpliada descripcion, plantilla(true);
  mirar(descripcion, "descripcion");
  mirar(plantilla, "descripcion_plantilla");
}
