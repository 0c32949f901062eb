/*
 * Checks the table of numbered texts, the yes/no reading and the line cipher, whose two forms are
 * taken there and back.
 */
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/mostrar.h"

using namespace Qt::StringLiterals;

TEST(Cadenas, TheTableOfTextsIsRead)
{
  EXPECT_EQ(St(36), u"Sunday"_s);
  EXPECT_EQ(St(53), u"Last "_s);
  // A number without a text shows itself instead of an empty string.
  EXPECT_EQ(St(103), u"st(103)"_s);
  EXPECT_EQ(St(-1), u"st(-1)"_s);
  EXPECT_EQ(IdiomaEjecutable(), 2);
  inicializar_txt();
  EXPECT_EQ(nombres_meses_cortos[2], u"Feb"_s);
  EXPECT_EQ(nombres_meses_cortos[0], QString());
  for (const QString& no : {u""_s, u"No"_s, u"non"_s, u"Não"_s}) EXPECT_FALSE(SiNo_a_boolean(no));
  // " N" counts as yes: the blank in front is not skipped, so the text does not begin with N.
  for (const QString& si : {u"S"_s, u"Yes"_s, u" N"_s}) EXPECT_TRUE(SiNo_a_boolean(si));
}

TEST(CifradoLinea, TheTextComesBack)
{
  QString todos;
  // 7 and 256 share no factor, so these are 250 different codes.
  for (int i = 0; i < 250; ++i) todos += CaracterDeCodigo(uchar(i * 7));
  for (int n = 0; n <= 250; ++n) {
    const QString texto = todos.left(n);
    ASSERT_EQ(s_desencriptar_linea(s_encriptar_linea(texto)), texto);
    const QString letras = s_encriptar_linea_letras(texto);
    ASSERT_TRUE(todo_letras(letras));
    // Each character takes two letters and a line ends at 250, so 125 characters come back.
    ASSERT_EQ(letras.size(), std::min(250, 2 * n));
    ASSERT_EQ(s_desencriptar_linea_letras(letras), texto.left(125));
  }
  EXPECT_NE(s_encriptar_linea(u"secreto"_s), u"secreto"_s);
}
