/*
 * Checks the text helpers: keys without case or accents, searching and replacing, fields between
 * delimiters, cutting, filling, trimming, and searching in files. Many helpers come in pairs that
 * differ in one detail, such as a length limit or which blanks they remove, and the cases put the
 * pair side by side. Bytes of the older character codes enter through BytesATexto. The file test
 * writes lineas.txt itself and replaces it halfway, so its steps depend on their order.
 */
#include <gtest/gtest.h>

#include "common/archivos.h"
#include "common/campos.h"
#include "common/letras.h"
#include "common/pagina_codigos.h"
#include "common/textos.h"
#include "support/mostrar.h"

TEST(Letras, KeysIgnoreCaseAndAccents)
{
  // Accents are dropped from small letters, but Ñ stays a letter of its own; without that, ano and
  // año would share a key.
  EXPECT_EQ(mayusculas("Ñandú"), "ÑANDU");
  EXPECT_EQ(mayusculas("crêpe"), "CREPE");
  // This variant leaves ê untouched, so its result cannot stand in for a key made with mayusculas.
  EXPECT_EQ(mayusculas_string("crêpe"), "CRêPE");
  EXPECT_EQ(mayusculas("ÀÜ 5€"), "ÀÜ 5€");
  // The literals are split because a hexadecimal escape takes in every hexadecimal digit that
  // follows: the a after A4 would become part of it.
  EXPECT_EQ(mayusculas(BytesATexto("Espa\xA4"
                                   "a m\xA0s")),
            BytesATexto("ESPA\xA5"
                        "A MAS"));
  // mayusculas cuts its result at 250 characters; mayusculas_string does not.
  EXPECT_EQ(mayusculas(QString(300, u'a')), QString(250, u'A'));
  EXPECT_EQ(mayusculas_string(QString(300, u'a')).size(), 300);

  QByteArray todos(256, '\0');
  for (int i = 0; i < 256; ++i) todos[i] = char(i);
  // The 256 byte values go in two halves because a single text would pass the limit of 250
  // characters and lose its end.
  for (const QString& texto : {BytesATexto(todos.left(128)), BytesATexto(todos.mid(128)), QString("Camión €")}) {
    // clave_comparacion has to agree byte for byte with the text from mayusculas, or keys made in
    // the two ways would not match.
    EXPECT_EQ(clave_comparacion(texto), TextoABytes(mayusculas(texto)));
    EXPECT_TRUE(misma_clave(texto, mayusculas(texto)));
  }
  EXPECT_FALSE(misma_clave("ano", "año"));
}

TEST(Letras, TitlesBeginWithCapitals)
{
  // Abbreviations, short groups of capitals and texts beginning with a symbol must come back
  // unchanged.
  for (const char* igual : {"Base Imp.", "H. Máquina", "% IVA", "DT", "DTs", "SL"}) EXPECT_EQ(minusculas(igual), igual);
  // In a title of mixed case only the first word changes. A title all in capitals is lowered
  // whole, as CANTIDAD ÚNICA shows.
  EXPECT_EQ(minusculas("Valor Pedido"), "valor Pedido");
  EXPECT_EQ(minusculas("Importes Totales"), "importes Totales");
  EXPECT_EQ(minusculas("CANTIDAD ÚNICA"), "cantidad única");
  EXPECT_EQ(primera_mayuscula("áREA Útil"), "Area útil");
  // quitar_acentos keeps ñ, while quitar_simbolos turns it into n and º into o.
  EXPECT_EQ(quitar_acentos("Ágil pingüino, niño"), "Agil pinguino, niño");
  EXPECT_EQ(quitar_simbolos("Año 2º"), "Año 2o");
  EXPECT_EQ(quitar_simbolos("Niño"), "Nino");
  EXPECT_EQ(dejar_solo_letras("Año-2, S.L."), "Año2SL");
  EXPECT_EQ(texto_a_word(BytesATexto("Espa\xA4"
                                     "a")),
            "España");
}

TEST(Textos, TextsAreFoundInOthers)
{
  // An empty text is found in any text. ten respects case, while tenm ignores case and accents.
  EXPECT_TRUE(ten("", "abc"));
  EXPECT_FALSE(ten("A", "abc"));
  EXPECT_TRUE(tenm("año", "EL AÑO"));
  EXPECT_TRUE(tenm("camión", "dos CAMIONES"));
  EXPECT_FALSE(tenm("camiones", "camión"));
  // One exchange of neighbours or one missing letter is forgiven, but only when comparing the
  // whole texts: a near match inside a longer one does not count, nor does a swap in a text of two
  // letters.
  EXPECT_TRUE(ten_aproximadamente("imprenta", "imprenat"));
  EXPECT_TRUE(ten_aproximadamente("papel", "pape"));
  EXPECT_FALSE(ten_aproximadamente("imprenta", "la imprneta nueva"));
  EXPECT_FALSE(ten_aproximadamente("ab", "ba"));
  EXPECT_EQ(numero_ocurrencias_texto(",", "1,2,3"), 2);
  EXPECT_EQ(numero_ocurrencias_texto(",", ""), 0);
  EXPECT_TRUE(valor_si("oui") && valor_si("Sí") && valor_si("yes"));
  EXPECT_FALSE(valor_si("no") || valor_si(""));
  EXPECT_TRUE(es_nombre_fichero("DATOS.TXT"));
  // A valid name needs something before its point, just one point and no blanks.
  for (const char* malo : {".TXT", "A.B.C", "A B", ""}) EXPECT_FALSE(es_nombre_fichero(malo)) << malo;
  EXPECT_FALSE(NombreArchivoValido("a?b"));
}

TEST(Textos, TextsAreReplaced)
{
  EXPECT_EQ(sustituir_texto("a,b,c", ",", ";"), "a;b;c");
  // When the new text contains the old one, only the first occurrence is replaced, since repeating
  // the search would find the inserted comma again.
  EXPECT_EQ(sustituir_texto("x,y,z", ",", ",,"), "x,,y,z");
  EXPECT_EQ(sustituir_texto("abc", "", "x"), "abc");
  EXPECT_EQ(sustituir_texto("aabbc", "ab", ""), "c");  // the removal joins another "ab"
  // The search is repeated until nothing is left to replace, so four blanks shrink to one.
  EXPECT_EQ(sustituir_texto("a    b", "  ", " "), "a b");
  EXPECT_LT(sustituir_texto_string("abab", "ab", "bbaa").size(), 100);  // would never end
  // Only the first occurrence is taken away.
  EXPECT_EQ(restar_texto("a-b-c", "-"), "ab-c");
  EXPECT_EQ(restar_texto("abc", "x"), "abc");
  EXPECT_EQ(restar_texto_string_mayusculas("El Camión Rojo", "camion "), "El Rojo");
}

TEST(Campos, FieldsStandBetweenDelimiters)
{
  // The field runs from the first opening delimiter to the next closing one. An asterisk stands
  // for the beginning of the text as opening and for its end as closing. If a real opening
  // delimiter is absent, the field is empty.
  EXPECT_EQ(coger_funcion("12/05/2024", '/', '/'), "05");
  EXPECT_EQ(coger_funcion("12/05/2024", '*', '/'), "12");
  EXPECT_EQ(coger_funcion("12/05/2024", '/', '*'), "05/2024");
  EXPECT_EQ(coger_funcion("abc", '/', '*'), "");
  // Letters used as delimiters match in either case.
  EXPECT_EQ(coger_funcion("10X20", '*', 'x'), "10");
  // From the right, the last delimiter opens the field; when there is none, the whole text is
  // returned.
  EXPECT_EQ(coger_funcion_por_la_derecha("a/b/c", '/', '*'), "c");
  EXPECT_EQ(coger_funcion_por_la_derecha("abc", '/', '*'), "abc");
  EXPECT_EQ(coger_parametro_funcion("suma(3) Área(12,5) x", "area"), "12,5");
  EXPECT_EQ(coger_valor_variable_string("x DESDE: 12 HASTA: 30", "desde"), "12");
  EXPECT_EQ(coger_valor_variable_string("DESDE: 12", "DESDE"), "");
  EXPECT_EQ(coger_n("abcdef", -2, 3), "abc");
  EXPECT_EQ(coger_n("abcdef", 4, 3), "");

  QStringList campos;
  QString campo;
  // Positions count from 1 and coger moves the position past each field it takes. The text has
  // eight characters, so the loop ends once the position passes 8.
  for (int posicion = 1; posicion <= 8;) {
    coger("uno;dos;", campo, '*', ';', posicion);
    campos += campo;
  }
  EXPECT_EQ(campos, QStringList({"uno", "dos"}));
  // A start beyond the end empties the field and leaves the position as it was.
  int posicion = 5;
  coger_string("abc", campo, '*', ';', posicion);
  EXPECT_EQ(campo, "");
  EXPECT_EQ(posicion, 5);
}

TEST(Textos, TextsAreCutAndFilled)
{
  EXPECT_EQ(left("abc", -1), "");
  EXPECT_EQ(right("abc", 2), "bc");
  // Six characters would cut dos in half, so the text goes back to the last whole word. If not
  // even the first word fits, nothing remains.
  EXPECT_EQ(left_palabras_completas("uno, dos tres", 6), "uno,");
  EXPECT_EQ(left_palabras_completas("uno dos", 3), "uno");
  EXPECT_EQ(left_palabras_completas("abcdef", 3), "");
  EXPECT_EQ(left_palabras_completas("ab ", 3), "ab ");
  EXPECT_EQ(right_palabras_completas("uno dos tres", 6), "tres");
  EXPECT_EQ(right_palabras_completas("uno dos tres", 8), "dos tres");

  // Alignment 0 fills on the right, 1 on the left, 2 on the left with zeros and 3 on both sides; 7
  // shows that an unknown value gives an empty text.
  const std::pair<int, const char*> FORMATOS[] = {{0, "abc  "}, {1, "  abc"}, {2, "00abc"}, {3, " abc "}, {7, ""}};
  for (const auto& [alineacion, texto] : FORMATOS) EXPECT_EQ(Format("abc", 5, alineacion), texto);
  EXPECT_EQ(Format("abcdef", 3, 1), "abc");
  EXPECT_EQ(Format("abc", 0, 0), "");
  // Five blanks are shared out as two before and three after.
  EXPECT_EQ(texto_centrado("ab", 7), "  ab   ");
  // The result stops at 255 characters, even in the middle of a repetition.
  EXPECT_EQ(repetir_texto("ab", 1000).size(), 255);

  tlista_palabras lista;
  extraer_palabras_string("  uno,  dos.tres  ", lista);
  // A comma separates words and disappears, while a point ends a word and stays with it.
  EXPECT_EQ(lista.palabras, QStringList({"uno", "dos.", "tres"}));
  EXPECT_EQ(lista.palabra(4), "");
  // A dash at the start leaves an empty first word, but one at the end adds none.
  extraer_palabras_string("-uno-", lista);
  EXPECT_EQ(lista.palabras, QStringList({"", "uno"}));
}

TEST(Textos, BlanksAreTakenOut)
{
  EXPECT_EQ(quitar_dobles_blancos("a   b  "), "a b ");
  // This one removes only blanks, so the tab stops it; the _string variant also removes tabs and
  // line ends.
  EXPECT_EQ(quitar_blancos_en_principio_y_final_funcion(" \ta "), "\ta");
  EXPECT_EQ(quitar_blancos_en_principio_y_final_funcion_string(" \ta\r\n "), "a");
  EXPECT_EQ(quitar_blancos_en_principio_funcion("  a "), "a ");
  EXPECT_EQ(quitar_blancos_en_principio_y_final_funcion("   "), "");
  EXPECT_EQ(quitar_blancos_en_principio_y_final_funcion_string("   "), "");
  EXPECT_EQ(texto_quizas_vacio("<None>"), "");
  EXPECT_EQ(texto_quizas_cero("0"), "");
  EXPECT_EQ(texto_quizas_cero("0,0"), "0,0");
  EXPECT_EQ(QuitarCodigoPostal("  12345 - Villanueva "), "Villanueva");
  EXPECT_EQ(QuitarCodigoPostal(" Villanueva del Río "), "Villanueva del Río");
  EXPECT_EQ(QuitarCodigoPostal("12345"), "");
}

TEST(Textos, TextsAreFoundInFiles)
{
  // A file that does not exist has no lines and contains nothing, without an error.
  EXPECT_EQ(t_numero_lineas_fichero("no hay.txt"), 0);
  EXPECT_FALSE(ten_fichero("a", "no hay"));
  ASSERT_TRUE(ReemplazarArchivo("lineas.txt", QByteArray("a\r\nCami\xF3n\r\n")));
  EXPECT_EQ(t_numero_lineas_fichero("lineas.txt"), 2);
  // ten_fichero takes the name without its extension, and the search ignores accents: the byte F3
  // is the ó of Camión.
  EXPECT_TRUE(ten_fichero("camion", "lineas"));
  EXPECT_FALSE(ten_fichero("barco", "lineas"));
  ASSERT_TRUE(ReemplazarArchivo("lineas.txt", QByteArray("a\r\nb\r\n\r\n")));
  EXPECT_EQ(t_numero_lineas_fichero("lineas.txt"), 4);
}
