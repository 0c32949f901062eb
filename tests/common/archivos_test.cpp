/*
 * Exercises the file functions beneath the rest of the program: turning bytes of the code page
 * into text and back, finding paths whatever their case and slashes, and replacing, renaming,
 * copying and deleting. The fixture gives each test a new folder, in which relative names are
 * resolved, and the helpers Escribir and Leer pass through the functions under test themselves.
 * Much of it concerns failure: a former file must survive a failed write, and a look that fails
 * must not be taken for an absent file.
 */
#include <gtest/gtest.h>

#include <sys/resource.h>
#include <unistd.h>

#include "common/Txt.h"
#include "support/mostrar.h"
#include "support/entorno.h"

using namespace Qt::StringLiterals;

namespace
{
void Escribir(const QString& nombre, const QByteArray& contenido)
{
  ASSERT_TRUE(ReemplazarArchivo(nombre, contenido));
}
QByteArray Leer(const QString& nombre)
{
  bool ok = false;
  return LeerArchivo(nombre, ok);
}
struct Archivos : testing::Test {
  QString puesto = CarpetaPuestoNueva();
};
}

TEST(PaginaCodigos, EveryByteComesBack)
{
  QByteArray todos;
  // Covers all 256 byte values, zero included. 0x81 has no character in Windows-1252 and becomes
  // the control character of the same number; without that the way back would lose it.
  for (int i = 0; i < 256; ++i) todos += char(i);
  const QString texto = BytesATexto(todos);
  EXPECT_EQ(TextoABytes(texto), todos);
  EXPECT_EQ(texto[0x80], u'€');
  EXPECT_EQ(texto[0x81], QChar(0x81));
  EXPECT_EQ(texto[0x9F], u'Ÿ');
  EXPECT_EQ(texto[0xF1], u'ñ');
}

TEST(PaginaCodigos, WhatIsMissingIsSeen)
{
  EXPECT_EQ(TextoABytes(u"a→b"_s), "a?b");
  // This character takes two units in a QString but must yield a single question mark.
  EXPECT_EQ(TextoABytes(u"x\U0001F600y"_s), "x?y");
  EXPECT_EQ(TextoABytes(u"e\u0301"_s), "\xE9");           // composed from two characters
  EXPECT_EQ(TextoDePagina(u"10\u202FPM"_s), u"10 PM"_s);  // any kind of blank
}

TEST_F(Archivos, PathsAreFoundInAnyCaseAndWithAnySlash)
{
  crear_directorio_por_nombre(u"Txt"_s);
  Escribir(u"Txt\\Nota.TU"_s, "x");
  const QString real = puesto + u"/Txt/Nota.TU"_s;
  EXPECT_EQ(RutaReal(u"txt\\nota.tu"_s), real);
  EXPECT_EQ(RutaReal(u"TXT/NOTA.TU"_s), real);
  EXPECT_EQ(RutaReal(puesto + u"\\txt\\nota.tu"_s), real);
  // A closing slash is kept, so the result still reads as a folder.
  EXPECT_EQ(RutaReal(u"txt\\"_s), puesto + u"/Txt/"_s);
  // The part that exists takes its spelling from the disk; the rest stays as written, with its
  // slashes turned.
  EXPECT_EQ(RutaReal(u"txt\\otra\\Nueva.tu"_s), puesto + u"/Txt/otra/Nueva.tu"_s);
  EXPECT_EQ(RutaReal({}), QString());
}

// Names are kept while their folder does not change, but not those of a folder that could not be read.
TEST_F(Archivos, AFolderThatCannotBeReadDoesNotStayEmpty)
{
  ASSERT_TRUE(ReemplazarArchivo("Carpeta.txt", QByteArray("x")));
  ASSERT_TRUE(fexiste("carpeta.TXT"));
  delay(2100);
  rlimit limite;
  ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &limite), 0);
  // dup returns the lowest free descriptor. Once it is closed, its number serves as the limit, so
  // nothing more can be opened and reading the folder fails.
  const int siguiente = dup(0);
  close(siguiente);
  const rlimit corto{rlim_t(siguiente), limite.rlim_max};
  setrlimit(RLIMIT_NOFILE, &corto);
  EXPECT_TRUE(fexiste("carpeta.TXT"));  // by the names that it had
  setrlimit(RLIMIT_NOFILE, &limite);
  // The folder is readable again. Had the failed reading been kept as an empty list, the file
  // would now seem to be missing.
  EXPECT_TRUE(fexiste("carpeta.TXT"));
}

TEST_F(Archivos, ResourcesAreOnlyRead)
{
  const QString recursos = carpeta_recursos();
  // A bare name is read from the resources, but a write to the same name goes to the workstation's
  // folder.
  EXPECT_EQ(RutaReal(u"STRINGS.tsv"_s), recursos + u"/strings.tsv"_s);
  EXPECT_EQ(RutaEscritura(u"strings.tsv"_s), puesto + u"/strings.tsv"_s);
  Escribir(u"CL.DFT"_s, "x");
  EXPECT_EQ(RutaReal(u"CL.DFT"_s), recursos + u"/cl.dft"_s);  // the program's own definitions win
  // A full path is taken at its word and does not lead to the resources.
  EXPECT_EQ(RutaReal(puesto + u"/cl.dft"_s), puesto + u"/CL.DFT"_s);
  // Deletion by a bare name must aim at the workstation's folder as well, so the resource is still
  // there afterwards.
  eliminar_fichero_por_nombre(u"strings.tsv"_s);
  EXPECT_TRUE(fexiste(recursos + u"/strings.tsv"_s));
}

TEST_F(Archivos, AFailedWriteLeavesTheFormerFile)
{
  Escribir(u"datos.cfg"_s, "viejo");
  // The writer gives up after its first bytes. Those must not reach datos.cfg, and the count of
  // one file below shows that no temporary copy stays behind.
  EXPECT_FALSE(ReemplazarArchivo(u"datos.cfg"_s, [](QIODevice& salida) {
    salida.write("a medias");
    return false;
  }));
  EXPECT_EQ(Leer(u"datos.cfg"_s), "viejo");
  EXPECT_EQ(NumeroArchivos(u"*.*"_s), 1);
  EXPECT_FALSE(ReemplazarArchivo(u"no\\hay\\datos.cfg"_s, "x"));
}

TEST_F(Archivos, RenamingNeverLosesTheTarget)
{
  Escribir(u"a.txt"_s, "a");
  Escribir(u"b.txt"_s, "b");
  // The source is named in another case and without its extension, and a target that exists is
  // replaced.
  renombrar_fichero_por_nombre(u"A"_s, u"b.txt"_s);
  EXPECT_EQ(Leer(u"b.txt"_s), "a");
  EXPECT_FALSE(fexiste(u"a.txt"_s));
  // Both names mean the same file. Clearing the target first would destroy the source; instead the
  // file stays, with the spelling it had.
  renombrar_fichero_por_nombre(u"b.txt"_s, u"B.TXT"_s);
  EXPECT_EQ(BuscarArchivos(u"*.TXT"_s), QStringList(puesto + u"/b.txt"_s));

  // A missing source and a target that cannot be replaced both leave everything as it was.
  crear_directorio_por_nombre(u"carpeta"_s);
  Escribir(u"carpeta\\c.txt"_s, "c");
  EXPECT_THROW(MiRename(u"nada.txt"_s, u"b.txt"_s), ErrorES);
  // Here the failure passes without an exception, unlike MiRename with a missing source, so the
  // contents are what shows it.
  renombrar_fichero_por_nombre(u"b.txt"_s, u"carpeta"_s);
  EXPECT_EQ(Leer(u"b.txt"_s), "a");
  EXPECT_EQ(Leer(u"carpeta\\c.txt"_s), "c");
}

TEST_F(Archivos, RenamingNotesEachTry)
{
  // The log of steps is global, so it is emptied first; otherwise older entries would spoil
  // startsWith.
  secuencia_pasos.clear();
  try {
    MiRename(u"nada.txt"_s, u"b.txt"_s);
    FAIL();
  } catch (const ErrorES& error) {
    EXPECT_EQ(error.mensaje(), u"There has been a disk failure (2)."_s);
  }
  EXPECT_TRUE(secuencia_pasos.startsWith(u"[Suc 5343152 b.txt], [Suc 5343153 b.txt], "_s));
  // Looked for anywhere in the log, since the number of tries before it is not fixed here.
  EXPECT_TRUE(secuencia_pasos.contains(u"[Eve 5343151 b.txt]"_s));
}

TEST_F(Archivos, TextsAreFoundWithoutTheirExtension)
{
  crear_directorio_por_nombre(u"datos.v2"_s);  // a point in a folder is no extension
  Escribir(u"datos.v2\\notas.txt"_s, "  uno \r\n  dos  \r\ntres");
  // The three lines become one text whose words stay apart, and the blanks that open the first
  // line are kept.
  EXPECT_EQ(ArchivoAString(u"datos.v2\\notas"_s), u"  uno  dos tres"_s);
  EXPECT_TRUE(fexiste_fichero_texto(u"datos.v2\\notas"_s));
  copiar_fichero_texto(u"datos.v2\\notas"_s, u"copia.txt"_s);
  EXPECT_EQ(Leer(u"copia.txt"_s), Leer(u"datos.v2/notas.txt"_s));
  eliminar_fichero_por_nombre(u"copia"_s);
  EXPECT_FALSE(fexiste(u"copia.txt"_s));
  // A name with an extension of its own must not fall back on .txt, or this would delete
  // notas.txt.
  eliminar_fichero_por_nombre(u"datos.v2\\notas.dat"_s);
  EXPECT_TRUE(fexiste(u"datos.v2\\notas.txt"_s));
}

TEST_F(Archivos, SizesAndEmptyFiles)
{
  // Blanks and line ends alone count as empty, and so does a missing file. One visible character
  // is enough to make a file full.
  Escribir(u"blancos"_s, "  \r\n   \r\n");
  Escribir(u"lleno"_s, "\r\n x");
  EXPECT_TRUE(fichero_vacio(u"blancos"_s));
  EXPECT_TRUE(fichero_vacio(u"ninguno"_s));
  EXPECT_FALSE(fichero_vacio(u"lleno"_s));
  EXPECT_EQ(fsize_por_nombre(u"lleno"_s), 4);
  // The size -1 tells a missing file from an empty one, while an empty name gives 0.
  EXPECT_EQ(fsize_por_nombre(u"ninguno"_s), -1);
  EXPECT_EQ(fsize_por_nombre({}), 0);
  EXPECT_FALSE(fexiste(puesto));
  EXPECT_TRUE(directorio_existe(puesto));
}

TEST_F(Archivos, DeletingAFolderFollowsNoLinks)
{
  crear_directorio_por_nombre(u"fuera"_s);
  Escribir(u"fuera\\queda"_s, "x");
  crear_directorio_por_nombre(u"dentro"_s);
  ASSERT_TRUE(QFile::link(puesto + u"/fuera"_s, puesto + u"/dentro/enlace"_s));
  ASSERT_TRUE(QFile::link(puesto + u"/fuera"_s, puesto + u"/otro"_s));
  eliminar_directorio_por_nombre(u"dentro"_s);
  // With a closing slash the system would follow the link into fuera. The link itself has to go
  // and its target has to stay.
  eliminar_directorio_por_nombre(u"otro\\"_s);
  EXPECT_FALSE(directorio_existe(u"dentro"_s));
  EXPECT_FALSE(directorio_existe(u"otro"_s));
  EXPECT_TRUE(fexiste(u"fuera\\queda"_s));
}

TEST_F(Archivos, ALookThatFailsIsNoAnswer)
{
  crear_directorio_por_nombre(u"Datos"_s);
  Escribir(u"Datos/CL.VAB"_s, "x");
  EXPECT_TRUE(EstaEnDisco(u"datos\\cl.vab"_s));
  EXPECT_FALSE(EstaEnDisco(u"datos\\ar.vab"_s));
  // A missing folder is a certain answer too: the file is not there, and nothing is thrown.
  EXPECT_FALSE(EstaEnDisco(u"otros/cl.vab"_s));
  EXPECT_EQ(BuscarArchivos(u"datos\\*.vab"_s), QStringList{puesto + u"/Datos/CL.VAB"_s});
  EXPECT_TRUE(BuscarArchivos(u"otros/*.vab"_s).isEmpty());
  QFile::link(u"circulo"_s, puesto + u"/circulo"_s);  // leads to itself
  // A link to itself cannot be resolved, so the look yields neither yes nor no. PresenciaEnDisco
  // says so, and the other two throw, lest the caller take the failure for an absence.
  EXPECT_EQ(PresenciaEnDisco(u"circulo/cl.vab"_s), TPresencia::NO_SE_SABE);
  EXPECT_THROW(EstaEnDisco(u"circulo/cl.vab"_s), ErrorES);
  EXPECT_THROW(BuscarArchivos(u"circulo/*.vab"_s), ErrorES);
}
