#include "costing_data/UnitMaquinas.h"
#include "costing_data/UnitMaquinasEscalado.h"
#include "costing_data/catalogo.h"

namespace
{
struct TFila {
  const char *hasta, *valor;
};

class Escalado : public Catalogo
{
protected:
  // Types the sections as the user does, the last one open, and presses OK.
  bool aceptar(TClaseEscalado::TCoste coste, const std::vector<TFila>& filas)
  {
    valor = {};
    dialogos_sin_ventanas.mensajes.clear();
    TFormMaquinasEscalado v(valor, {coste, true});
    v.show();
    for (int i = 1; i <= int(filas.size()); i++) {
      const TFila& fila = filas[size_t(i - 1)];
      if (i > 1) {
        auto* condicion = v.ElCombo(Num("ComboBoxCondicion", i));
        v.ComoUsuario(condicion->objectName(), condicion->itemText(*fila.hasta ? 2 : 1));
      }
      v.ComoUsuario(Num("ComboBoxHasta", i), fila.hasta);
      v.ComoUsuario(Num("ComboBoxProductividad", i), fila.valor);
    }
    v.ComoUsuario("ButtonAceptar");
    return v.result() == QDialog::Accepted;
  }
  QString parte(const char* nombre) { return r_lvp_por_nombre(valor, rop, nombre); }
  tvalor valor;
};

TEST_F(Escalado, SectionsAreCheckedBeforeTheyAreWritten)
{
  using C = TClaseEscalado;
  const struct {
    C::TCoste coste;
    std::vector<TFila> filas;
    const char* mensaje;  // none: accepted
  } casos[] = {
      {C::GOLPES, {{"100", "5"}, {"1000", "3"}, {"", "3"}}, ""},
      {C::HORAS, {{"500", "800"}, {"1000", "1000"}, {"", "1000"}}, ""},
      {C::GOLPES, {{"10", "2"}, {"15", "2"}, {"", "2"}}, ""},
      {C::GOLPES, {{"100", "5"}, {"", "5"}}, "at least 3 sections"},
      {C::GOLPES, {{"500", "0.10"}, {"1000", "0.04"}, {"", "0.04"}}, "reduce the difference"},
      {C::GOLPES, {{"1000", "2"}, {"500", "1"}, {"", "1"}}, "must be greater"},
      {C::GOLPES, {{"100", "5"}, {"1000", ""}, {"", ""}}, "[>0]"},
      {C::GOLPES, {{"100", "5"}, {"1000", "3"}, {"10,000", "2"}, {"", "2"}}, "without a thousands separator"},
      {C::HORAS, {{"500", "800"}, {"1000", "1000"}, {"", "1500"}}, "Do you want to correct it now?"},
  };
  for (const auto& caso : casos) {
    EXPECT_EQ(aceptar(caso.coste, caso.filas), !*caso.mensaje) << caso.mensaje;
    EXPECT_TRUE(usuario.mensajes().join("|").contains(caso.mensaje)) << usuario.mensajes().join("|").toStdString();
    EXPECT_EQ(parte("Precio 1").isEmpty(), *caso.mensaje != 0) << "nothing is written before every check passes";
  }
}

TEST_F(Escalado, AScaleIsStoredWithTheCardOnly)
{
  const auto cambiar = [&](TVentana& card) {
    card.ComoUsuario("RadioButtonVariasProductividades", "S");
    usuario.AlAbrir("FormMaquinasEscalado", [](TVentana& v) {
      EXPECT_EQ(v.Texto("ComboBoxHasta2"), "5000");
      EXPECT_EQ(v.Texto("ComboBoxCondicion4"), "From 20000...");
      v.ComoUsuario("ComboBoxProductividad1", "7000");
      v.ComoUsuario("ButtonAceptar");
    });
    card.ComoUsuario("ButtonConfigurarProductividades");
  };
  editar<TFormMaquinas>("Operación", "OFF52-4", [&](TVentana& v) {
    cambiar(v);
    v.Habilitar("ButtonAceptar", false);
  });
  EXPECT_EQ(op("OFF52-4", "Precio 1"), "6000");
  editar<TFormMaquinas>("Operación", "OFF52-4", cambiar);
  EXPECT_EQ(op("OFF52-4", "Precio 1"), "7000");
  EXPECT_EQ(op("OFF52-4", "Cantidad Hasta 3"), "20000");
  EXPECT_TRUE(op("OFF52-4", "Atributos").contains("N"));
  editar<TFormMaquinas>("Operación", "OFF52-4", [](TVentana& v) {
    v.ComoUsuario("RadioButtonProductividadUnica", "S");
    v.ComoUsuario("ComboBoxProductividadUnica", "8000");
  });
  EXPECT_EQ(op("OFF52-4", "Precio 1"), "8000");
  EXPECT_EQ(op("OFF52-4", "Cantidad Hasta 1"), "");
}

TEST_F(Escalado, RowsOpenOneAfterTheOther)
{
  tvalor v;
  TFormMaquinasEscalado ventana(v, {TClaseEscalado::METROS2, true});
  ventana.show();
  EXPECT_TRUE(ventana.Visible("ComboBoxUnidadPlotters"));
  EXPECT_FALSE(ventana.Control("ComboBoxCondicion2")->isEnabled());
  ventana.ComoUsuario("ComboBoxHasta1", "10");
  ventana.ComoUsuario("ComboBoxCondicion2", "From 10 until:");
  EXPECT_EQ(ventana.ElCombo("ComboBoxHasta2")->itemText(0), "20");
  EXPECT_TRUE(ventana.Control("ComboBoxCondicion3")->isEnabled());
  ventana.ComoUsuario("ComboBoxCondicion2", "From 10...");
  EXPECT_FALSE(ventana.Control("ComboBoxHasta2")->isEnabled());
  EXPECT_TRUE(ventana.Control("ComboBoxProductividad2")->isEnabled());
  EXPECT_FALSE(ventana.Control("ComboBoxCondicion3")->isEnabled());
}
}
