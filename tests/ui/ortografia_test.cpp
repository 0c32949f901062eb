#include "ui/ortografia.h"

#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/entorno.h"
#include "support/mostrar.h"
#include "support/ventanas.h"

TEST(Ortografia, WordsAreChangedOneByOneOrAllAtOnce)
{
  CarpetaPuestoNueva();
  TUsuario usuario;
  QString texto = "Teh paper";
  EXPECT_FALSE(RevisarOrtografia(texto));  // no dictionary yet, or one that knows better
  const QString carpeta = carpeta_puesto() + "/diccionarios";
  ASSERT_TRUE(QDir().mkpath(carpeta));
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/en_US.aff", "SET UTF-8\nTRY eht\n"));
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/en_US.dic", "5\nthe\npaper\nof\nis\nwhite\n"));

  texto = "the papr of teh papr\nis white, teh Riverside papr";
  const auto responder = [&](const char* palabra, const char* boton) {
    usuario.AlAbrir("FormOrtografia", [=](TVentana& v) {
      if (palabra) v.ComoUsuario("EditPalabra", palabra);
      v.ComoUsuario(boton);
    });
  };
  responder("paper", "ButtonCambiarTodas");
  responder(nullptr, "ButtonCambiar");  // the first suggestion
  responder("THE", "ButtonCambiar");
  usuario.AlAbrir("FormOrtografia", [](TVentana& v) {
    Fotografiar(v, "ortografia", {620, 440});
    v.ComoUsuario("ButtonOmitir");
  });
  EXPECT_TRUE(RevisarOrtografia(texto));
  EXPECT_EQ(texto, "the paper of the paper\nis white, THE Riverside paper");

  texto = "papr papr";
  responder("paper", "ButtonCambiar");
  responder(nullptr, "ButtonTerminar");
  EXPECT_TRUE(RevisarOrtografia(texto));
  EXPECT_EQ(texto, "paper papr");
}
