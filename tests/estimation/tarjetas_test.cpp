// Cards that lack something, are changed or are deleted while jobs use them.
#include "empresa.h"

#include "admin/admin.h"

namespace
{
class Tarjetas : public Empresa
{
protected:
  static void tarjeta(trelacion r, const QString& codigo, const TPartes& partes)
  {
    TRegistro t(r, r == rop ? "Operación" : "Código", codigo);
    ASSERT_TRUE(bool(t)) << codigo.toStdString();
    t.apuntar();
    cambiar(r, partes);
  }
  static void borrar(trelacion r, const QString& codigo)
  {
    TRegistro t(r, r == rop ? "Operación" : "Código", codigo);
    ASSERT_TRUE(bool(t)) << codigo.toStdString();
    t.apuntar();
    bool ok = false;
    r_eliminar_valor_apuntado(r, ok);
    ASSERT_TRUE(ok);
  }
  void folleto(const TPartes& partes = {})
  {
    presupuesto({{"Cant. Acabado", "1000"},
                 {"Dim. Acabado", "21x29.7"},
                 {"Tintas", "4+4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"},
                 {"Impr.", "OFF52-4"}},
                "GENERAL");
    cambiar(rpr1, partes);
  }
  // Done with what was typed for it; empty: as the card says.
  static void hacer(const QString& operacion, const QString& unidades, const QString& produccion)
  {
    tvalor v;
    ASSERT_TRUE(r_leer_valor_apuntado(rpr2, v));
    for (int i = 0; i < 15; ++i)
      if (v.texto(1 + 7 * i) == operacion) return poner_linea(i, {operacion, operacion, unidades, "-", produccion});
    FAIL() << operacion.toStdString();
  }
  QString calcular()  // with what the user is told
  {
    dialogos_sin_ventanas.mensajes.clear();
    EXPECT_TRUE(calcular_apuntado());
    return dialogos_sin_ventanas.mensajes.join('|');
  }
};
}

TEST_F(Tarjetas, APaperWithoutACostIsTakenOnlyWhereNoOtherFitsAndTheUserIsTold)
{
  folleto();
  EXPECT_EQ(calcular(), "");
  const QString papel = leer("Art."), total = leer("TOTAL");
  anadir(rar, {{"Código", "NEW"},
               {"Tipo Soporte", "Coated matt"},
               {"Gramaje", "115"},
               {"Dim. Soporte", "100x140"},
               {"Unidad Medida", "KG"}});
  EXPECT_EQ(calcular(), "");
  EXPECT_EQ(leer("Art.") + ' ' + leer("TOTAL"), papel + ' ' + total);

  // The others are too small for it.
  const QString aviso = "Indicate the unit cost of the article: NEW.";
  folleto({{"Dim. Acabado", "70x110"}, {"Dim. Impresión", "74x114"}, {"Impr.", "SCREEN100"}, {"Tintas", "1+0"}});
  tarjeta(rop, "SCREEN100", {{"Caracteristicas 2", "dma(100x140) dmi(35x50)"}});
  EXPECT_EQ(calcular(), aviso);
  EXPECT_EQ(calcular(), aviso);  // and again
  EXPECT_EQ(leer("Art."), "NEW");
  const double sin_papel = numero("TOTAL");
  cambiar(rpr1, {{"Coste Un.", "0"}});  // the customer brings it
  EXPECT_EQ(calcular(), "");
  cambiar(rpr1, {{"Coste Un.", ""}});
  tarjeta(rar, "NEW", {{"Coste Medio", "1.1"}});
  EXPECT_EQ(calcular(), "");
  EXPECT_NEAR(numero("TOTAL"), sin_papel + 1.1 * numero("Nº Kgs"), 0.01);
}

TEST_F(Tarjetas, ACostTypedForAKilogramOfPaperIsNoneOfASheet)
{
  folleto({{"Art.", "MAT115-70"}});
  calcular();
  cambiar(rpr1, {{"Coste Un.", "2.5"}});
  calcular();
  EXPECT_EQ(numero("Coste Un."), 2.5);
  tarjeta(rar, "MAT115-70", {{"Unidad Medida", "HOJA"}, {"Coste Medio", "0.09"}});
  calcular();
  EXPECT_EQ(numero("Coste Un."), 0.09);
}

// 2 hours are no unit cost of 2.
TEST_F(Tarjetas, ACardChangedBetweenHoursAndUnitsCountsAsItSaysNow)
{
  const TPartes por_copia{
      {"Atributos", "JUX"}, {"Cantidad Hasta 1", ""}, {"Cantidad Hasta 2", ""}, {"Precio 1", "0.02"}},
      por_trabajo{{"Atributos", "3UF"}, {"Precio 1", "60"}}, a_mano{{"Atributos", "ZF"}, {"Precio 1", "1"}},
      prensa_por_pasada{
          {"Tipo Costes", "PASADAS"}, {"Cantidad Hasta 1", ""}, {"Cantidad Hasta 2", ""}, {"Precio 1", "0.03"}};
  struct {
    const char *operacion, *unidades, *produccion;
    TPartes tarjeta;
    const char *importe, *aviso;
  } const casos[] = {
      {"DESIGN", "1", "2h", por_trabajo, "60,00", ""},
      {"FOLDING", "-", "3h", por_copia, "20,00", ""},
      {"DELIVERY", "1", "15", a_mano, "0,00", "Indicate production hours of operation: DELIVERY."},
      {"OFF52-4", "-", "2h", prensa_por_pasada, nullptr, ""},
  };
  for (const auto& c : casos) {
    SCOPED_TRACE(c.operacion);
    folleto();
    calcular();
    hacer(c.operacion, c.unidades, c.produccion);
    EXPECT_EQ(calcular(), "");
    tarjeta(rop, c.operacion, c.tarjeta);
    for (int vez = 0; vez < 2; ++vez) {
      EXPECT_EQ(calcular(), c.aviso);
      if (c.importe) EXPECT_EQ(linea(c.operacion, 6), c.importe);
    }
    if (!c.importe) EXPECT_NEAR(textoan(linea(c.operacion, 6)), 0.03 * textoan(linea(c.operacion, 2)), 12);
  }
  // What is typed for the card as it is now stays.
  hacer("FOLDING", "-", "0.05");
  calcular();
  EXPECT_EQ(linea("FOLDING", 6), "50,00");
  tarjeta(rop, "FOLDING", {{"Atributos", "7UX"}});
  calcular();
  EXPECT_NEAR(textoan(linea("FOLDING", 6)), 0.02 * 62.37, 0.01);  // of a copy, not of a square metre
}

TEST_F(Tarjetas, ADeletedInkOrMaterialCostsWhatItLastDid)
{
  folleto({{"Variable 1", "BOX-A4"}, {"Cantidad 1", "200"}});
  calcular();
  const QString total = leer("TOTAL");
  EXPECT_GT(numero("TI I"), 0);
  borrar(rar, "BOX-A4");
  borrar(rar, "INK-PROC");
  for (int vez = 0; vez < 2; ++vez) {
    EXPECT_EQ(
        calcular(),
        "The card of the machine OFF52-4 names the ink INK-PROC, which does not exist. Choose another one there.");
    EXPECT_EQ(leer("TOTAL"), total);
  }
  anadir(rar, {{"Código", "INK-PROC"}, {"Unidad Medida", "KG"}, {"Coste Medio", "28"}, {"Atributos", "N"}});
  EXPECT_EQ(calcular(), "");
  EXPECT_EQ(textoan(leer("TI P")), 28);
}

TEST_F(Tarjetas, ADeletedOperationStaysInItsJobsAndOnTheirPapers)
{
  folleto();
  hacer("LAMINATING", "-", "-");
  calcular();
  const QString importe = linea("LAMINATING", 6), total = leer("TOTAL"), neto = leer("TOTAL NETO");
  const auto acabados = [] {
    tvalor v;
    bool varios = false;
    r_leer_valor_apuntado(rpr1, v);
    return extraer_acabados(v, rpr1, rpr2, varios);
  };
  const QString antes = acabados();
  EXPECT_TRUE(antes.contains("amin", Qt::CaseInsensitive)) << antes.toStdString();
  borrar(rop, "LAMINATING");
  EXPECT_EQ(acabados(), antes);
  for (int vez = 0; vez < 2; ++vez) {
    EXPECT_EQ(calcular(), St(10049) +
                              "LAMINATING. It keeps the cost that it had, also for other copies. "
                              "Choose another one in its place, or none.");
    EXPECT_EQ(linea("LAMINATING", 6), importe);
    EXPECT_EQ(leer("TOTAL") + ' ' + leer("TOTAL NETO"), total + ' ' + neto);
  }
  EXPECT_EQ(acabados(), antes);
}

TEST_F(Tarjetas, AnotherPressTakesTheLineOfADeletedOne)
{
  folleto({{"Impr.", "OFF102-4"}});
  calcular();
  const QString total = leer("TOTAL");
  folleto();
  calcular();
  borrar(rop, "OFF52-4");
  dialogos_sin_ventanas.mensajes.clear();
  EXPECT_FALSE(calcular_apuntado());
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList{St(10049) + "OFF52-4."});
  cambiar(rpr1, {{"Impr.", "OFF102-4"}});
  EXPECT_EQ(calcular(), "");
  EXPECT_EQ(linea("OFF52-4", 0), "(no line)");
  EXPECT_EQ(leer("TOTAL"), total);
}

TEST_F(Tarjetas, ADeletedOperationOfATemplateThatIsAlwaysDoneIsTold)
{
  borrar(rop, "GUILLOTINE");
  borrar(rop, "FOLDING");  // only offered
  folleto();
  EXPECT_EQ(calcular(), St(10049) + "GUILLOTINE. It costs nothing. Choose another one in its place, or none.");
}

TEST_F(Tarjetas, ThePressTakesTheLineOfAnOperationThatIsOnlyOffered)
{
  folleto();
  const auto llenar = [](const QString& marca) {
    for (int i = 0; i < 15; ++i) {
      const QString codigo = "OP" + enteroat(i + 1);
      if (!TRegistro(rop, "Operación", codigo))
        anadir(rop, {{"Operación", codigo}, {"Atributos", "3U"}, {"Precio 1", "1"}});
      poner_linea(i, {codigo, codigo + (i < 14 ? "#" : marca), "", "", "", "", ""});
    }
  };
  llenar("");
  EXPECT_EQ(calcular(), "");
  EXPECT_GT(textoan(linea("OFF52-4", 6)), 0);
  EXPECT_EQ(linea("OP14", 6), "1,00");

  folleto({{"Impr.", ""}});
  llenar("#");
  ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
  dialogos_sin_ventanas.mensajes.clear();
  EXPECT_FALSE(calcular_apuntado());
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList{St(11168)});
}
