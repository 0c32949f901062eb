/*
 * Checks how a new record gets its key, its contents and its place in the table. A callback put in
 * dialogos.input plays the user, and can also change the proposed key or cancel. Creation has two
 * steps: r_apl_nuevo_valor asks for the key and prepares the value in memory, and
 * r_guardar_nuevo_valor stores it. The helper nuevo runs both, while one test calls them apart to
 * let a colleague step in between. The last test, on article codes, needs no table.
 */
#include "mesa_indices.h"
#include "tables/records/codigo_articulo.h"
#include "tables/sharing/compartida.h"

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
    // vez counts the questions from 1 and starts again with each call of mientras_pregunta.
    // Returning false cancels; changing valor is what the user types.
    dialogos.input = [f, vez = 0](const QString&, const QString&, const QString&, const QString&, const QStringList*,
                                  QString& valor, int) mutable { return f(valor, ++vez); };
  }
  void TearDown() override
  {
    // These are globals, so a proposal or callback left here would reach the next test.
    dialogos = {};
    valor_clave_propuesto.clear();
    usar_codigo_soporte = false;
    mesa::TearDown();
  }
  QString nuevo(trelacion r, bool copiar, bool& ok)
  {
    QString id;
    tnuevo_valor v;
    r_apl_nuevo_valor(r, copiar, "cliente", v, id, ok);
    // Saves only if the key was accepted; on a cancel ok stays false and the table is untouched.
    if (ok) ok = r_guardar_nuevo_valor(r, v);
    return id;
  }
};
}

TEST_F(altas, TheNextFreeNumberIsProposedAndAcceptedAsItIs)
{
  const trelacion r = cargar("cl");
  // Out of order, so that the proposal has to follow the highest code and not the last record.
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

// Invoices may still name the customer who bore it.
TEST_F(altas, TheNumberOfADeletedRecordIsNotProposedAgain)
{
  ASSERT_TRUE(ReemplazarArchivo("config.cfg", QByteArray("X=1\r\n")));
  const trelacion r = cargar("cl");
  for (const char* codigo : {"2", "3", "A5"}) anadir(r, {{"Código", codigo}});
  const auto borrar = [&](const QStringList& codigos) {
    // Codes are noted as deleted whether or not the table holds them; the loop then removes those
    // it does hold. That lets the test below note thousands without adding them first.
    r_recordar_borrados(r, codigos);
    for (const QString& codigo : codigos) {
      bool ok = ApuntarPorParte(r, "Código", codigo);
      if (ok) r_eliminar_valor_apuntado(r, ok);
    }
  };
  const auto propuesto = [&] {
    QString p;
    mientras_pregunta([&](QString& valor, int) {
      p = valor;
      return false;
    });
    bool ok;
    nuevo(r, false, ok);
    return p;
  };
  EXPECT_EQ(propuesto(), "A6");
  borrar({"A5", "3"});
  // Only 2 is left, but 3 has been used, so 4 comes next.
  EXPECT_EQ(propuesto(), "4") << "after the only customer left";
  borrar({"4"});
  // After 2 come 3 and 4, both deleted, and 5 is passed over too, which only A5 had borne.
  EXPECT_EQ(propuesto(), "6");
  borrar({"2"});
  EXPECT_EQ(propuesto(), "1");
  QStringList muchos;
  // The codes 10, 30, 50 up to 39990 have no neighbours, so they cannot be joined into ranges; the
  // note in config.cfg must still stay within 250 characters.
  for (int i = 1; i < 4000; i += 2) muchos << QString::number(i * 10);
  borrar(muchos);
  EXPECT_LE(var_read("config.cfg", "BORRADOS_CL").size(), 250);
  anadir(r, {{"Código", "39989"}});
  // 39990 is the highest of the deleted codes and is still remembered after the shortening.
  EXPECT_EQ(propuesto(), "39991");
  borrar({"39989"});
  ASSERT_TRUE(ReemplazarArchivo("config.cfg", QByteArray(" BORRADOS_CL = 1-98765432\r\n")));  // codes were tax numbers
  anadir(r, {{"Código", "12345678"}});
  // The note holds a range, first to last. The proposal must jump from 12345678 to the end of it
  // instead of trying over 86 million numbers one by one.
  EXPECT_EQ(propuesto(), "98765433") << "at once";
}

TEST_F(altas, ACopyTakesTheModelButNotItsNameStockOrAuthor)
{
  const trelacion r = cargar("ar");
  anadir(r, {{"Código", "A1"}, {"Descripción", "Ink"}, {"Stock", "7"}, {"Registro creado por", "LUIS"}});
  anadir(r, {{"Código", "B1"}});
  // The pointed record is the model for the copy, and its own code is the first proposal.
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
  // Existing codes are compared without regard to case, so b1 clashes with B1 and is asked for
  // again. Blanks around the answer are cut off; the id comes back in capitals while the record
  // keeps c1 as typed.
  EXPECT_EQ(nuevo(r, true, ok), "C1");
  ASSERT_TRUE(ok);
  EXPECT_EQ(dialogos_sin_ventanas.mensajes, QStringList(St(947) + " b1."));
  EXPECT_EQ(leer(r, "Código"), "c1");
  EXPECT_EQ(leer(r, "Descripción"), "Ink");
  EXPECT_EQ(leer(r, "Stock"), "");
  EXPECT_EQ(leer(r, "Registro creado por"), "ANA");
  comprobar_indices(r);
}

// Whoever looked at it last may go on with a new one.
TEST_F(altas, ANewRecordDoesNotNeedTheOneThatAColleagueHasDeleted)
{
  const trelacion r = cargar("cl");
  for (const char* codigo : {"1", "2", "3"}) anadir(r, {{"Código", codigo}});
  ASSERT_TRUE(ApuntarPorParte(r, "Código", "2"));
  const auto apuntado = r_descriptor(r)->apuntado_por;
  bool ok;
  r_eliminar_valor_apuntado(r, ok);
  r_descriptor(r)->apuntado_por = apuntado;  // as it stands in a session that had no part in that
  ++r_compartida(r)->ajenos;
  mientras_pregunta([](QString&, int) { return true; });
  // Codes 1 and 3 remain, hence 4. Without copying, nothing has to be read from the record pointed
  // at, so its absence must not matter.
  EXPECT_EQ(nuevo(r, false, ok), "4");
  EXPECT_TRUE(ok);
}

TEST_F(altas, NothingIsStoredBeforeTheCardIsAccepted)
{
  const trelacion r = cargar("ar");
  for (const char* codigo : {"A", "B"}) anadir(r, {{"Código", codigo}});
  r_seek(r, 1);
  mientras_pregunta([&](QString& valor, int vez) {
    // The same callback serves three questions: C for the new record, D for the renaming, and a
    // cancel for the last attempt.
    valor = vez == 1 ? "C" : "D";
    return vez < 3;
  });
  tnuevo_valor v;
  QString id;
  bool ok;
  r_apl_nuevo_valor(r, false, "articulo", v, id, ok);
  EXPECT_TRUE(ok);
  EXPECT_EQ(columna(r, "Código"), QStringList({"A", "B"}));

  anadir(r, {{"Código", "C"}});  // a colleague's
  // The key was free when it was asked for, so it has to be checked again on saving. After the
  // refusal v is still whole and needs only a new key.
  EXPECT_FALSE(r_guardar_nuevo_valor(r, v));
  EXPECT_TRUE(r_renombrar_nuevo_valor(r, "articulo", v, id));
  EXPECT_EQ(id, "D");
  EXPECT_TRUE(r_guardar_nuevo_valor(r, v));
  EXPECT_EQ(columna(r, "Código"), QStringList({"A", "B", "C", "D"}));
  EXPECT_EQ(leer(r, "Código"), "D");
  comprobar_indices(r);

  // Cancelled: the one shown before is pointed.
  r_seek(r, 1);
  r_apl_nuevo_valor(r, false, "articulo", v, id, ok);
  EXPECT_FALSE(ok);
  EXPECT_TRUE(r_escape(r));
  EXPECT_EQ(leer(r, "Código"), "B");
}

TEST_F(altas, ATemplateGetsItsOtherHalf)
{
  const trelacion r = cargar("ti"), r2 = cargar("ti2");
  anadir(r, {{"Tipo", "BOOK"}, {"Descripcion", "Books"}});
  anadir(r2, {{"Tipo", "BOOK"}, {"Operacion 2", "FOLDING"}});
  r_seek(r, 0);
  // Takes the place of the model's code as the proposal, for one record only: it is empty again
  // afterwards.
  valor_clave_propuesto = "PAD";
  mientras_pregunta([](QString&, int) { return true; });
  bool ok;
  EXPECT_EQ(nuevo(r, true, ok), "PAD");
  ASSERT_TRUE(ok);
  EXPECT_EQ(valor_clave_propuesto, "");
  EXPECT_EQ(columna(r, "Descripcion"), QStringList({"Books", "Books"}));
  EXPECT_EQ(columna(r2, "Tipo"), QStringList({"BOOK", "PAD"}));
  // The row in ti2 that belongs to BOOK is copied too, under the new key.
  EXPECT_EQ(columna(r2, "Operacion 2"), QStringList({"FOLDING", "FOLDING"}));
}

TEST(codigo_articulo, TellsThePaper)
{
  const struct {
    // A width of 70 or 65 is completed to 70x100 or 65x90, while 90 and 115-64 stay as written.
    // PC55-64 and SOBRE begin much like known codes but must yield nothing.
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
    // A part that was not returned reads as empty here, so the table above does not tell a missing
    // part from an empty one.
    EXPECT_EQ(partes.value("Tipo Soporte"), caso.tipo) << caso.codigo;
    EXPECT_EQ(partes.value("Gramaje"), caso.gramaje) << caso.codigo;
    EXPECT_EQ(partes.value("Dim. Soporte"), caso.medida) << caso.codigo;
    EXPECT_EQ(partes.value("Atributos"), caso.atributos) << caso.codigo;
  }
}
