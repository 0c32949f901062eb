#include <gtest/gtest.h>

#include "admin/admin.h"
#include "printing/printing.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class ConfigurarOferta_ : public testing::Test
{
protected:
  void SetUp() override
  {
    CargarTablas({"cf", "us"});
    QFile::copy(carpeta_recursos() + "/inicial/config.cfg", carpeta_puesto() + "/config.cfg");
    bool ok;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }
  static topciones_oferta guardadas()
  {
    topciones_oferta o;
    LeerOpcionesOferta("ENGLISH", o);
    return o;
  }

  TUsuario usuario;
};
}

TEST_F(ConfigurarOferta_, WhatIsChangedIsStoredAndDefaultsComeBack)
{
  usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [&](TVentana& v) {
    Fotografiar(v, "disenar_oferta", QSize(1200, 660));
    v.ComoUsuario("POSICION_CLIENTE_X", "110");
    v.ComoUsuario("INCLUIR_TELEFONO");
    usuario.AlAbrir("FormLetraImpreso", [](TVentana& l) {
      l.ComoUsuario("ComboBoxTamano", "18");
      l.ComoUsuario("ComboBoxColor", "Navy");
      Fotografiar(l, "disenar_letra");
      l.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonLetra_NUMERO");
    Fotografiar(v, "disenar_oferta_cambiada", QSize(1200, 660));
    FotografiarPaginas(v, "PageControlOpciones");
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarOferta("ENGLISH");
  EXPECT_EQ(usuario.mensajes(), QStringList());
  topciones_oferta o = guardadas();
  EXPECT_EQ(o.POSICION_CLIENTE_X, 110);
  EXPECT_TRUE(o.INCLUIR_TELEFONO);
  EXPECT_EQ(o.FONT_NUMERO.puntos, 18);
  EXPECT_TRUE(o.FONT_NUMERO.negrita);
  EXPECT_EQ(o.FONT_NUMERO.color, QColor(0, 0, 128));
  EXPECT_EQ(o.TEXTO_IVA, "VAT") << "what the window does not show stays";

  // The factory's values: shown at once, stored by OK alone.
  for (const char* boton : {"ButtonCancelar", "ButtonAceptar"}) {
    EXPECT_EQ(guardadas().POSICION_CLIENTE_X, 110);
    usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [&](TVentana& v) {
      v.ComoUsuario("ButtonDefectos");
      EXPECT_EQ(v.Texto("POSICION_CLIENTE_X"), "25");
      v.ComoUsuario(boton);
    });
    ConfigurarOferta("ENGLISH");
  }
  EXPECT_EQ(guardadas().POSICION_CLIENTE_X, 25);
  EXPECT_EQ(guardadas().FONT_NUMERO.puntos, 14);
  EXPECT_EQ(guardadas().TEXTO_IVA, "VAT");
}

// A layout from before there was an alignment stays as it is when its window is closed with OK.
TEST_F(ConfigurarOferta_, AnOldLayoutStaysAsItIs)
{
  EscribirVariableConfiguracion("OFERTA_OLD", "POSICION_CLIENTE_X", "20");
  usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ALINEACION_CLIENTE"), "Left");
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarOferta("OLD");
  topciones_oferta o;
  LeerOpcionesOferta("OLD", o);
  EXPECT_EQ(o.ALINEACION_CLIENTE, 0);
}

// One that begins with the defaults is stored whole: its alignment is not taken for that of an old one.
TEST_F(ConfigurarOferta_, ANewLayoutStoresUntouchedValuesToo)
{
  usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [](TVentana& v) {
    EXPECT_EQ(v.Texto("ALINEACION_CLIENTE"), "Right");
    v.ComoUsuario("POSICION_CLIENTE_X", "150");
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarOferta("NEW");
  topciones_oferta o;
  LeerOpcionesOferta("NEW", o);
  EXPECT_EQ(o.POSICION_CLIENTE_X, 150);
  EXPECT_EQ(o.ALINEACION_CLIENTE, 2);
}

TEST_F(ConfigurarOferta_, WhatAnotherWorkstationChangesMeanwhileStays)
{
  usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [&](TVentana& v) {
    EscribirVariableConfiguracion(SeccionOferta("ENGLISH"), "POSICION_CLIENTE_Y", "77");
    usuario.AlAbrir("FormImprimirPresupuestoConfigurarTextos", [](TVentana& t) {
      EXPECT_TRUE(EscribirTextoVersion(texto_oferta::SALUDO, "ENGLISH", "Hello"));
      t.ComoUsuario("MemoPosdata", "Bye");
      t.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonTextos");
    v.ComoUsuario("POSICION_CLIENTE_X", "110");
    v.ComoUsuario("ButtonAceptar");
  });
  ConfigurarOferta("ENGLISH");
  EXPECT_EQ(guardadas().POSICION_CLIENTE_X, 110);
  EXPECT_EQ(guardadas().POSICION_CLIENTE_Y, 77);
  QString saludo;
  EXPECT_TRUE(LeerTextoVersion(texto_oferta::SALUDO, "ENGLISH", saludo));
  EXPECT_EQ(saludo, "Hello");
}

TEST_F(ConfigurarOferta_, SeparatorsAreTheCompanysUntilOthersAreChosen)
{
  const auto empresa = [](const char* decimal, const char* millares) {
    var_write("config.cfg", "SEPARADOR_DECIMAL_GLOBAL", decimal);
    var_write("config.cfg", "SEPARADOR_MILLARES_GLOBAL", millares);
    bool ok;
    a_leer_configuracion(ok);
  };
  const auto en_textos = [this](const char* control, const char* texto) {
    usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [&](TVentana& v) {
      usuario.AlAbrir("FormImprimirPresupuestoConfigurarTextos", [&](TVentana& t) {
        EXPECT_EQ(t.Texto("SEPARADOR_DECIMAL"), separador_decimal);
        t.ComoUsuario(control, texto);
        t.ComoUsuario("ButtonAceptar");
      });
      v.ComoUsuario("ButtonTextos");
      v.ComoUsuario("ButtonAceptar");
    });
    ConfigurarOferta("ENGLISH");
    return guardadas().SEPARADOR_DECIMAL + guardadas().SEPARADOR_MILLARES;
  };
  empresa(".", ",");
  EXPECT_EQ(en_textos("TEXTO_IVA", "Tax"), ".,");
  empresa(",", "'");
  EXPECT_EQ(en_textos("TEXTO_IVA", "VAT"), ",'") << "an OK that left them alone is no choice";
  EXPECT_EQ(en_textos("SEPARADOR_DECIMAL", "."), ".,");
  empresa(".", "'");
  EXPECT_EQ(guardadas().SEPARADOR_DECIMAL + guardadas().SEPARADOR_MILLARES, ".,");
  empresa(",", ".");
}

TEST_F(ConfigurarOferta_, TextsAndDataAreStored)
{
  const QString pie = carpeta_puesto() + "/Posdata_ENGLISH.tu";
  QFile::remove(pie);
  QFile::link("/proc/self/mem", pie);
  usuario.AlAbrir("FormImprimirPresupuestoConfigurar", [&](TVentana& v) {
    usuario.AlAbrir("FormImprimirPresupuestoConfigurarTextos", [&](TVentana& t) {
      EXPECT_FALSE(t.Control("MemoPosdata")->isEnabled());
      Fotografiar(t, "disenar_textos");
      t.ComoUsuario("NOMBRE_PRESUPUESTO", "Offer/Quote");
      t.ComoUsuario("ButtonAceptar");
      t.ComoUsuario("NOMBRE_PRESUPUESTO", "Offer No.");
      t.ComoUsuario("SEPARADOR_DECIMAL", ".");
      EXPECT_EQ(t.Texto("SEPARADOR_MILLARES"), ",");
      t.PonerTexto("MemoPresenta", "Dear <b>customer</b>,\nhere it is:");
      t.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonTextos");
    usuario.AlAbrir("FormImprimirPresupuestoConfigurarDatos", [&](TVentana& d) {
      Fotografiar(d, "disenar_datos");
      d.ComoUsuario("LISTAR_DATOS_COMPONENTES");
      d.ComoUsuario("INCLUIR_IVA", "Not include TAX/VAT per default");
      d.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("ButtonDatos");
    Fotografiar(v, "disenar_oferta_otra", QSize(1200, 660));
    v.ComoUsuario("ButtonCancelar");
  });
  ConfigurarOferta("ENGLISH");
  EXPECT_EQ(usuario.mensajes().size(), 2) << usuario.mensajes().join('|').toStdString();
  const topciones_oferta o = guardadas();
  EXPECT_EQ(o.NOMBRE_PRESUPUESTO, "Offer No.");
  EXPECT_FALSE(o.LISTAR_DATOS_COMPONENTES || o.LISTAR_DATOS_COMPONENTES_COPIATIVOS);
  EXPECT_EQ(o.INCLUIR_IVA, 1);
  QString saludo;
  EXPECT_TRUE(LeerTextoVersion(texto_oferta::SALUDO, "ENGLISH", saludo));
  EXPECT_EQ(saludo, "Dear <b>customer</b>,\nhere it is:");
  EXPECT_EQ(QFile::symLinkTarget(pie), "/proc/self/mem") << "a text that could not be read is not written over";
}
