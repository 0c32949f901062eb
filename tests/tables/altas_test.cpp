#include "mesa_indices.h"
#include "tables/records/codigo_articulo.h"

namespace
{
class altas : public mesa
{
protected:
  void SetUp() override
  {
    mesa::SetUp();
    usuario_actual = "ANA";
  }
  // What happens on the other workstations while the user is asked.
  void mientras_pregunta(std::function<bool(QString& valor, int vez)> f)
  {
    dialogos.input = [f, vez = 0](const QString&, const QString&, const QString&, const QString&, const QStringList*,
                                  QString& valor, int) mutable { return f(valor, ++vez); };
  }
  void TearDown() override
  {
    dialogos = {};
    valor_clave_propuesto.clear();
    usar_codigo_soporte = false;
    mesa::TearDown();
  }
  QString nuevo(trelacion r, bool copiar, bool& ok)
  {
    QString id;
    r_apl_nuevo_valor(r, copiar, "cliente", id, ok);
    return id;
  }
};
}

TEST_F(altas, the_next_free_number_is_proposed_and_accepted_as_it_is)
{
  const trelacion r = cargar("cl");
  for (const char* codigo : {"1", "3", "4", "2"}) anadir(r, {{"Código", codigo}});
  QString propuesto;
  mientras_pregunta([&](QString& valor, int) {
    propuesto = valor;
    return true;
  });
  bool ok;
  EXPECT_EQ(nuevo(r, false, ok), "5");
  EXPECT_TRUE(ok);
  EXPECT_EQ(propuesto, "5");
  EXPECT_EQ(leer(r, "Código"), "5");
  EXPECT_EQ(leer(r, "Registro creado por"), "ANA");
  EXPECT_EQ(r_cardinal(r), 5);
  comprobar_indices(r);
}

TEST_F(altas, a_copy_takes_the_model_but_not_its_name_stock_or_author)
{
  const trelacion r = cargar("ar");
  anadir(r, {{"Código", "A1"}, {"Descripción", "Ink"}, {"Stock", "7"}, {"Registro creado por", "LUIS"}});
  anadir(r, {{"Código", "B1"}});
  r_seek(r, 0);
  mientras_pregunta([&](QString& valor, int vez) {
    if (vez == 1) {
      EXPECT_EQ(valor, "A1");
      valor = "b1";
    } else {
      EXPECT_EQ(valor, "b1") << "an existing one is proposed again to be mended";
      valor = " c1 ";
    }
    return true;
  });
  bool ok;
  EXPECT_EQ(nuevo(r, true, ok), "C1");
  ASSERT_TRUE(ok);
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList(St(947) + " b1."));
  EXPECT_EQ(leer(r, "Código"), "c1");
  EXPECT_EQ(leer(r, "Descripción"), "Ink");
  EXPECT_EQ(leer(r, "Stock"), "");
  EXPECT_EQ(leer(r, "Registro creado por"), "ANA");
  comprobar_indices(r);
}

TEST_F(altas, other_sessions_may_move_take_and_remove_records_meanwhile)
{
  const trelacion r = cargar("ar");
  for (const char* codigo : {"A", "B", "C"}) anadir(r, {{"Código", codigo}, {"Descripción", codigo}});
  bool ok;
  mientras_pregunta([&](QString& valor, int vez) {
    if (vez == 1) {
      r_seek(r, 0);
      r_eliminar_valor_apuntado(r, ok);
      anadir(r, {{"Código", "E"}, {"Descripción", "E"}});
    }
    valor = vez == 1 ? "E" : "D";
    return true;
  });
  EXPECT_EQ(nuevo(r, false, ok), "D");
  EXPECT_TRUE(ok);
  EXPECT_EQ(columna(r, "Código"), QStringList({"B", "C", "D", "E"}));
  EXPECT_EQ(columna(r, "Descripción"), QStringList({"B", "C", "", "E"}));
  comprobar_indices(r);

  // Cancelled: only the new record goes, and the one shown before is pointed again.
  r_seek(r, 1);
  mientras_pregunta([&](QString&, int) {
    anadir(r, {{"Código", "F"}});
    return false;
  });
  nuevo(r, false, ok);
  EXPECT_FALSE(ok);
  EXPECT_TRUE(r_escape(r));
  EXPECT_EQ(leer(r, "Código"), "C");
  EXPECT_EQ(columna(r, "Código"), QStringList({"B", "C", "D", "E", "F"}));
  comprobar_indices(r);
}

TEST_F(altas, a_template_gets_its_other_half)
{
  const trelacion r = cargar("ti"), r2 = cargar("ti2");
  anadir(r, {{"Tipo", "BOOK"}, {"Descripcion", "Books"}});
  anadir(r2, {{"Tipo", "BOOK"}, {"Operacion 2", "FOLDING"}});
  r_seek(r, 0);
  valor_clave_propuesto = "PAD";
  mientras_pregunta([](QString&, int) { return true; });
  bool ok;
  EXPECT_EQ(nuevo(r, true, ok), "PAD");
  ASSERT_TRUE(ok);
  EXPECT_EQ(valor_clave_propuesto, "");
  EXPECT_EQ(columna(r, "Descripcion"), QStringList({"Books", "Books"}));
  EXPECT_EQ(columna(r2, "Tipo"), QStringList({"BOOK", "PAD"}));
  EXPECT_EQ(columna(r2, "Operacion 2"), QStringList({"FOLDING", "FOLDING"}));
}

TEST(codigo_articulo, tells_the_paper)
{
  const struct {
    const char *codigo, *tipo, *gramaje, *medida, *atributos;
  } casos[] = {{"PEM90-70", "EST. MATE", "90", "70x100", ""},
               {"PO80-65", "OFFSET", "80", "65x90", ""},
               {"PBO80-90", "OFFSET", "80", "90", "C"},
               {"PE-115-64", "EST.", "", "115-64", ""},
               {"SO25", "SOB. REF. ", "", "", ""},
               {"BO12", "BOL. REF. ", "", "", ""},
               {"PC55-64", "", "", "", ""},
               {"SOBRE", "", "", "", ""},
               {"P-", "", "", "", ""},
               {"", "", "", "", ""}};
  for (const auto& caso : casos) {
    QMap<QString, QString> partes;
    for (const auto& [parte, valor] : PartesDesdeCodigoArticulo(caso.codigo)) partes[parte] = valor;
    EXPECT_EQ(partes.value("Tipo Soporte"), caso.tipo) << caso.codigo;
    EXPECT_EQ(partes.value("Gramaje"), caso.gramaje) << caso.codigo;
    EXPECT_EQ(partes.value("Dim. Soporte"), caso.medida) << caso.codigo;
    EXPECT_EQ(partes.value("Atributos"), caso.atributos) << caso.codigo;
  }
}
