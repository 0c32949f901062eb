#include "costing_data/UnitPlantillasLista.h"
#include "costing_data/UnitPresupuestosBusquedaMaquina.h"
#include "costing_data/UnitProductosLista.h"
#include "costing_data/catalogo.h"
#include "costing_data/costing_data.h"

namespace
{
class Plantillas : public Catalogo
{
protected:
  static QString linea(const char* tipo, const char* nombre) { return parte(rti2, "Tipo", tipo, nombre); }
};

TEST_F(Plantillas, LinesAreStoredWithTheirMark)
{
  ApuntarPorParte(rti2, "Tipo", "PAD");
  cambiar(rti2, {{"Operacion 5", "GONE"}, {"Descripcion 5", "No longer done"}});
  editar<TFormPlantillas>("Tipo", "PAD", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("CheckBox1"));
    EXPECT_EQ(v.Texto("EditOperacion1"), "File check and plate imposition");
    EXPECT_EQ(v.Texto("ComboOperacion5"), "");
    EXPECT_EQ(v.Texto("EditOperacion5"), "No longer done");
    v.ComoUsuario("ComboOperacion2", "FOLDING");
    EXPECT_EQ(v.Texto("EditOperacion2"), "Folding");
    v.ComoUsuario("CheckBox6", "S");
    v.ComoUsuario("EditDescripcion", "Pads");
    v.ComoUsuario("EditOperacion3", "Folder #2");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(v.result(), 0) << "it would be charged by default from now on";
    v.ComoUsuario("EditOperacion3", "Folder 2");
  });
  EXPECT_EQ(parte(rti, "Tipo", "PAD", "Descripcion"), "Pads");
  EXPECT_EQ(linea("PAD", "Operacion 2"), "FOLDING");
  EXPECT_EQ(linea("PAD", "Descripcion 1"), "File check and plate imposition#");
  EXPECT_EQ(linea("PAD", "Descripcion 6"), "#");
  EXPECT_EQ(linea("PAD", "Operacion 5"), "");
}

// Lines move with their mark: otherwise new jobs would be charged for other operations.
TEST_F(Plantillas, AMovedLineKeepsItsMark)
{
  const auto elegir = [](TVentana& v, const QString& caja, const QString& orden) {
    QTimer::singleShot(0, &v, [orden] {
      auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
      ASSERT_TRUE(menu);
      for (QAction* accion : menu->actions())
        if (accion->text() == orden) accion->trigger();
      menu->close();
    });
    Q_EMIT v.Control(caja)->customContextMenuRequested({});
  };
  const QString antes = linea("BROCHURE", "Descripcion 2"), marcada = linea("BROCHURE", "Descripcion 3");
  editar<TFormPlantillas>("Tipo", "BROCHURE",
                          [&](TVentana& v) { elegir(v, "ComboOperacion1", "Delete current line and bottom up"); });
  EXPECT_EQ(linea("BROCHURE", "Descripcion 1"), antes);
  EXPECT_EQ(linea("BROCHURE", "Descripcion 2"), marcada);
  EXPECT_TRUE(marcada.endsWith('#'));
  editar<TFormPlantillas>("Tipo", "BROCHURE", [&](TVentana& v) { elegir(v, "ComboOperacion2", "Insert blank line"); });
  EXPECT_EQ(linea("BROCHURE", "Descripcion 2"), "");
  EXPECT_EQ(linea("BROCHURE", "Descripcion 3"), marcada);
}

TEST_F(Plantillas, OneAndSeveralAreDeletedWithTheirLines)
{
  TFormPlantillasLista lista;
  usuario.AlAbrir("FormPlantillasLista", [&](TVentana&) {
    TLista& filas = *lista.ListView;
    EXPECT_EQ(filas.Texto(filas.Fila("COPIES"), "Operaciones"), "GUILLOTINE STITCHING");
    filas.SeleccionarId("COPIES");
    usuario.Responder(true);
    lista.ButtonBorrarClick();
    filas.Seleccionar(filas.Fila("PAD"));
    filas.Seleccionar(filas.Fila("BOOK"), true);
    filas.Seleccionar(filas.Fila("GENERAL"), true);  // stays: every job needs it
    usuario.Responder(true);
    usuario.Responder(true);
    lista.ButtonBorrarClick();
    EXPECT_EQ(filas.Filas(), 4);
  });
  lista.MostrarModal();
  for (const char* tipo : {"COPIES", "PAD", "BOOK"}) {
    EXPECT_EQ(parte(rti, "Tipo", tipo, "Tipo"), "(no record)");
    EXPECT_EQ(linea(tipo, "Tipo"), "(no record)");
  }
  EXPECT_EQ(linea("GENERAL", "Tipo"), "GENERAL");
}

TEST_F(Plantillas, ProductsKeepTheirDefaults)
{
  const auto pro = [](const char* nombre) { return parte(rpro, "Codigo", "CARD", nombre); };
  editar<TFormProductos>("Codigo", "CARD", [&](TVentana& v) {
    v.ComoUsuario("ComboBoxMancha", "much");
    v.ComoUsuario("ComboBoxPorcentajeMargen", "half");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(v.result(), 0);
    v.ComoUsuario("ComboBoxPorcentajeMargen", St(802));
    v.ComoUsuario("CheckBoxPaginado", "S");
    usuario.AlAbrir("FormPlantillas", [](TVentana& p) { EXPECT_TRUE(p.windowTitle().contains("GENERAL")); });
    v.ComoUsuario("LinkLabelFichaPlantilla");
  });
  EXPECT_EQ(pro("% Margen"), "");
  EXPECT_EQ(pro("% Mancha"), "10");
  EXPECT_EQ(pro("Atributos"), "IDIGIP");
  EXPECT_EQ(usuario.ventanas().count("FormPlantillas"), 1);

  TFormProductosLista lista;
  usuario.AlAbrir("FormProductosLista", [&](TVentana&) {
    lista.Buscar("brochure");
    EXPECT_EQ(lista.ListView->Filas(), 1);
    EXPECT_EQ(lista.ListView->Id(0), "MAGAZINE");
  });
  lista.MostrarModal();
}

TEST_F(Plantillas, TheProposalOfPressesIsConfirmedOrChanged)
{
  maquina_elegida_propuesta.clear();
  IniciarPropuestaMaquinas();
  const auto proponer = [&](const std::function<void(TVentana&)>& acciones) {
    presupuesto({{"Cant. Acabado", "1000"}, {"Dim. Acabado", "21x29.7"}, {"Tintas", "4+0"}});
    usuario.AlAbrir("FormPresupuestosBusquedaMaquina", acciones);
    calcular_apuntado();
    return leer("Impr.");
  };
  QString barata;
  EXPECT_EQ(proponer([&](TVentana& v) {
              barata = v.Texto("ComboBoxElegida");
              EXPECT_GT(v.ElCombo("ComboBoxElegida")->count(), 1);
              EXPECT_TRUE(v.Texto("LabelMaquinaActual").startsWith("Cost analysis completed"));
              v.ComoUsuario("ButtonAceptar");
            }),
            barata);
  EXPECT_EQ(maquina_elegida_propuesta, barata);
  QString otra;
  EXPECT_EQ(proponer([&](TVentana& v) {
              otra = v.ElCombo("ComboBoxElegida")->itemText(1);
              v.ComoUsuario("ComboBoxElegida", otra);
              v.ComoUsuario("ButtonAceptar");
            }),
            otra);
  EXPECT_EQ(proponer([&](TVentana& v) {
              v.Control<TLista>("ListView")->Seleccionar(0);  // a click on its row does the same
              otra = v.ElCombo("ComboBoxElegida")->itemText(0);
              v.ComoUsuario("ButtonAceptar");
            }),
            otra);
  dialogo_motor = {};
}
}
