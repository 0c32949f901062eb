#include "costing_data/UnitOperacionesLista.h"
#include "costing_data/catalogo.h"
#include "costing_data/costing_data.h"

namespace
{
class Operaciones : public Catalogo
{
protected:
  void editar(const char* codigo, const std::function<void(TVentana&)>& acciones)
  {
    Catalogo::editar<TFormOperaciones>("Operación", codigo, acciones);
  }
};

TEST_F(Operaciones, HoursByHandAreOneUnitAnHour)
{
  editar("DESIGN", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("RadioButtonHorasManuales"));
    EXPECT_EQ(v.Texto("ComboBoxCantidadCorresponde"), "<Undefined>");
  });
  EXPECT_EQ(op("DESIGN", "Precio 1"), "1");
  editar("FOLDING", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("RadioButtonHorasAutomaticas"));
    v.ComoUsuario("RadioButtonHorasManuales", "S");
  });
  EXPECT_EQ(op("FOLDING", "Precio 1"), "1");
  EXPECT_EQ(op("FOLDING", "Cantidad Hasta 1"), "");
}

TEST_F(Operaciones, TheOtherBasisKeepsItsFigures)
{
  editar("FOLDING", [](TVentana& v) {
    v.ComoUsuario("RadioButtonPorUnidades", "S");
    EXPECT_TRUE(v.Visible("PanelUnidades"));
    EXPECT_FALSE(v.Visible("PanelHoras"));
    v.ComoUsuario("RadioButtonCosteUnico", "S");
    v.ComoUsuario("ComboBoxCosteUnitario", "0.05");
    v.ComoUsuario("ComboBoxCosteMinimo", "20");
  });
  EXPECT_TRUE(op("FOLDING", "Atributos").contains("U"));
  EXPECT_EQ(op("FOLDING", "Precio 1"), "0.05");
  EXPECT_TRUE(op("FOLDING", "Caracteristicas").contains("cmp(20)"));
  EXPECT_EQ(op("FOLDING", "Coste Hora Prod."), "35");
  EXPECT_EQ(op("FOLDING", "Tiempo Preparación"), "0.25");
}

TEST_F(Operaciones, AProductivityIsNeverTakenForAUnitCost)
{
  editar("NUMBERING", [](TVentana& v) {
    v.ComoUsuario("RadioButtonPorUnidades", "S");
    EXPECT_EQ(v.Texto("ComboBoxCosteUnitario"), "");
    v.ComoUsuario("RadioButtonPorHoras", "S");
  });
  EXPECT_EQ(op("NUMBERING", "Precio 1"), "4000");
  editar("FOLDING", [](TVentana& v) {
    v.ComoUsuario("RadioButtonPorUnidades", "S");
    EXPECT_EQ(v.Texto("ComboBoxCosteUnitario"), "");
  });
  EXPECT_EQ(op("FOLDING", "Precio 1"), "");
}

// Without its figures the choice would be another one when the card is opened again.
TEST_F(Operaciones, AChoiceThatNeedsFiguresIsNotStoredWithoutThem)
{
  const auto rechazada = [this](const char* codigo, const std::function<void(TVentana&)>& elegir) {
    dialogos_sin_ventanas.mensajes.clear();
    editar(codigo, [&](TVentana& v) {
      elegir(v);
      v.ComoUsuario("ButtonAceptar");
      EXPECT_EQ(v.result(), 0);
      v.Habilitar("ButtonAceptar", false);
    });
    return usuario.mensajes().value(0);
  };
  EXPECT_TRUE(rechazada("PACKING", [](TVentana& v) {
                v.ComoUsuario("RadioButtonVariosCostes", "S");
              }).startsWith("Configure the sections"));
  const auto automaticas = [](TVentana& v) { v.ComoUsuario("RadioButtonHorasAutomaticas", "S"); };
  EXPECT_TRUE(rechazada("DESIGN", automaticas).startsWith("Configure how many units"));
  editar("DESIGN", [&](TVentana& card) {
    automaticas(card);
    usuario.AlAbrir("FormOperacionesProductividad", [&](TVentana& v) {
      v.ComoUsuario("ComboBoxProductividadUnica", "3");
      v.ComoUsuario("ButtonAceptar");
    });
    card.ComoUsuario("ButtonHorasAutomaticas");
  });
  EXPECT_EQ(op("DESIGN", "Precio 1"), "3");
}

TEST_F(Operaciones, OneLetterNamesTheUnits)
{
  medidas_pulgadas = true;
  cambiar_op("FOLDING", {{"Atributos", "BHXN"}});
  editar("FOLDING", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxCantidadCorresponde"), "No. Copies x press sheets-copy");
    v.ComoUsuario("ComboBoxCantidadCorresponde", St(713));
  });
  QString atributos = op("FOLDING", "Atributos");
  std::sort(atributos.begin(), atributos.end());
  EXPECT_EQ(atributos, "%NX");
  editar("FOLDING", [](TVentana& v) { EXPECT_EQ(v.Texto("ComboBoxCantidadCorresponde"), St(713)); });
}

TEST_F(Operaciones, SheetSizesCountOnlyForSheets)
{
  medidas_pulgadas = true;
  cambiar_op("GUILLOTINE", {{"Atributos", "PN"}});
  editar("GUILLOTINE", [](TVentana& v) {
    v.ComoUsuario("ComboBoxDimensionesMaximas", "large");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_EQ(v.result(), 0);
    v.ComoUsuario("ComboBoxDimensionesMaximas", "20x26");
  });
  EXPECT_TRUE(op("GUILLOTINE", "Caracteristicas 2").contains("dma(50.8x66.04)"));
  editar("GUILLOTINE", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxDimensionesMaximas"), "20x26");
    v.ComoUsuario("ComboBoxCantidadCorresponde", St(67));
    EXPECT_FALSE(v.Visible("ComboBoxDimensionesMaximas"));
  });
  EXPECT_TRUE(op("GUILLOTINE", "Caracteristicas 2").contains("dma(50.8x66.04)"));
}

TEST_F(Operaciones, FreePreparationAndOutsideMargin)
{
  separador_decimal = ",";
  editar("FOLDING", [](TVentana& v) {
    v.ComoUsuario("ComboBoxTiempoPreparacion", "5");
    v.ComoUsuario("CheckBoxSinPreparacionHoras", "S");
    v.ComoUsuario("ComboBoxUnidadesMaximasPreparacionHoras", "500");
    v.ComoUsuario("CheckBoxExterna", "S");
    v.ComoUsuario("ComboBoxMargenBeneficio", "25");
  });
  EXPECT_EQ(op("FOLDING", "Tiempo Preparación"), "0,08");
  EXPECT_EQ(op("FOLDING", "Unidades Max. Prep."), "500");
  EXPECT_EQ(op("FOLDING", "Margen Especial %"), "25");
  editar("FOLDING", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxTiempoPreparacion"), "5");
    v.ComoUsuario("CheckBoxSinPreparacionHoras", "N");
    v.ComoUsuario("CheckBoxExterna", "N");
  });
  EXPECT_EQ(op("FOLDING", "Unidades Max. Prep."), "");
  EXPECT_EQ(op("FOLDING", "Margen Especial %"), "");
  EXPECT_FALSE(op("FOLDING", "Atributos").contains("E"));
}

TEST_F(Operaciones, ProductivityWorksOnTheCard)
{
  editar("NUMBERING", [&](TVentana& card) {
    usuario.AlAbrir("FormOperacionesProductividad", [&](TVentana& v) {
      EXPECT_EQ(v.Texto("ComboBoxProductividadUnica"), "4000");
      EXPECT_EQ(v.Texto("ComboBoxTiempoMinimo"), "15");
      v.ComoUsuario("ComboBoxProductividadUnica", "abc");
      v.ComoUsuario("ButtonAceptar");
      EXPECT_EQ(v.result(), 0);
      v.ComoUsuario("ComboBoxProductividadUnica", "5000");
      v.ComoUsuario("ComboBoxTiempoMinimo", "20");
      v.ComoUsuario("ButtonAceptar");
    });
    card.ComoUsuario("ButtonHorasAutomaticas");
  });
  EXPECT_EQ(op("NUMBERING", "Precio 1"), "5000");
  EXPECT_TRUE(op("NUMBERING", "Caracteristicas").contains("tmp(0.33)"));
}

TEST_F(Operaciones, TheListHoldsNoPressAndSortsByCost)
{
  TFormOperacionesLista lista;
  usuario.AlAbrir("FormOperacionesLista", [&](TVentana& v) {
    TLista& filas = *lista.ListView;
    EXPECT_EQ(filas.Filas(), 11);
    EXPECT_EQ(filas.Texto(filas.Fila("PACKING"), "Coste"), "0.01");
    EXPECT_EQ(filas.Texto(filas.Fila("FOLDING"), "Coste"), "35");
    filas.Ordenar("Coste", 1);
    EXPECT_EQ(filas.Id(0), "PACKING");
    filas.SeleccionarTodas();
    EXPECT_FALSE(v.Control("ButtonBorrar")->isEnabled());
    lista.Buscar("press");  // presses match, and the file check
    EXPECT_EQ(filas.Fila("DIG-COL"), -1);

    v.ComoUsuario("ComboBoxBuscar", St(600));
    EXPECT_EQ(filas.Filas(), 11);
    usuario.Escribir("VARNISH");
    usuario.AlAbrir("FormOperaciones", [](TVentana& card) {
      EXPECT_TRUE(card.Marcado("RadioButtonPorHoras"));
      EXPECT_TRUE(card.Marcado("RadioButtonHorasAutomaticas"));
      card.ComoUsuario("EditDescripcion", "Varnish");
      card.ComoUsuario("RadioButtonPorUnidades", "S");
      card.ComoUsuario("ButtonAceptar");  // an empty unit cost is accepted
    });
    lista.LabelNuevoClick();
    EXPECT_EQ(filas.IdSeleccionada(), "VARNISH");
    EXPECT_EQ(filas.Texto(filas.Fila("VARNISH"), "Clase"), "Per Unit");
    usuario.Responder(true);
    lista.ButtonBorrarClick();
    EXPECT_EQ(op("VARNISH", "Descripción"), "(no record)");
  });
  lista.MostrarModal();
}

TEST_F(Operaciones, ACodeOpensTheCardOfItsKind)
{
  EditarOperacionOMaquina("OFF52-4");
  EditarOperacionOMaquina("FOLDING");
  EXPECT_EQ(usuario.ventanas(), (QStringList{"FormMaquinas", "FormOperaciones"}));
  EditarOperacionOMaquina("NOTHING");
  EXPECT_TRUE(usuario.mensajes().last().contains("NOTHING"));
}
}
