/*
 * Works the list of agents and their card as a user would, and then checks the records stored in
 * rag. A test first tells usuario what to do when a window opens and which answers to give, and
 * only then calls what opens it, since that call returns when the window is closed. Somebody else
 * at work is played by marta, who holds a record open, and by helpers that write to the table past
 * the card.
 */
#include "admin/admin.h"
#include "partners/UnitAgentes.h"
#include "partners/UnitAgentesLista.h"
#include "support/otra_sesion.h"
#include "support/tablas.h"
#include "support/ventanas.h"

namespace
{
class Agentes : public testing::Test
{
protected:
  // Two agents are loaded, ANNA and TOM; the counts in the tests start from these.
  void SetUp() override { CargarTablas({"ag", "cl", "pr", "cf"}); }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static void apuntar(const QString& codigo) { ASSERT_TRUE(ApuntarPorParte(rag, "Código", codigo)); }

  void marcar_por_otro(const QString& codigo)
  {
    // marta opens the record that is pointed at, so apuntar has to come first. The record then
    // bears her name as the one who has it in use.
    apuntar(codigo);
    marta.Abrir(rag);
  }
  static void renombrar_por_otro(const QString& codigo, const QString& nombre)
  {
    apuntar(codigo);
    tvalor v;
    bool ok;
    // The whole value is read and written back with only the name changed, so the other parts stay
    // as they were.
    r_leer_valor_apuntado(rag, v);
    r_evp_por_nombre(v, rag, "Nombre", nombre);
    r_reemplazar_valor_apuntado_con_indices(rag, v, ok);
    EXPECT_TRUE(ok);
  }
  static void borrar(const QString& codigo)
  {
    apuntar(codigo);
    bool ok;
    r_eliminar_valor_apuntado(rag, ok);
    EXPECT_TRUE(ok);
  }

  TUsuario usuario;
  TOtraSesion marta;
};
}

TEST_F(Agentes, NewAgentIsStoredAndListed)
{
  TFormAgentesLista lista;
  usuario.AlAbrir("FormAgentesLista", [&](TVentana& v) {
    EXPECT_EQ(lista.ListView->Filas(), 2);
    // The code is queued before LabelNuevo asks for it, and so is the handler of the card that
    // opens next.
    usuario.Escribir("LUIS");
    usuario.AlAbrir("FormAgentes", [](TVentana& f) {
      f.ComoUsuario("EditNombre", "Luis Prado");
      f.ComoUsuario("ComboBoxPorcentajeComision", "");
      f.ComoUsuario("ButtonAceptar");  // refused without a commission
      f.ComoUsuario("ComboBoxPorcentajeComision", "0");
      f.ComoUsuario("ButtonAceptar");
    });
    v.ComoUsuario("LabelNuevo");
    // Rows count from 0, so the third agent is in row 2.
    EXPECT_EQ(lista.ListView->Fila("LUIS"), 2);
    EXPECT_EQ(v.Texto("LabelNumero"), "3 tabs");
  });
  lista.MostrarModal();
  EXPECT_EQ(LeerParte(rag, "LUIS", "Nombre"), "Luis Prado");
  EXPECT_EQ(LeerParte(rag, "LUIS", "Registro bloqueado por"), "");
  EXPECT_TRUE(usuario.mensajes().contains(St(982)));
}

TEST_F(Agentes, CancelledNewAgentLeavesNothing)
{
  TFormAgentes ficha;
  // No handler is set for the card, so nobody accepts it, and the code already typed must leave no
  // record.
  usuario.Escribir("LUIS");
  ficha.CrearNuevo();
  EXPECT_TRUE(usuario.ventanas().contains("FormAgentes"));
  EXPECT_EQ(r_cardinal(rag), 2);
  EXPECT_TRUE(LeerParte(rag, "LUIS", "Nombre").isNull());
}

TEST_F(Agentes, RecordInUseOpensReadOnlyAndStays)
{
  marcar_por_otro("ANNA");
  TFormAgentesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  lista.ListView->SeleccionarId("ANNA");
  usuario.AlAbrir("FormAgentes", [](TVentana& f) {
    f.ComoUsuario("EditNombre", "Other");
    EXPECT_FALSE(f.Control("ButtonAceptar")->isEnabled());
    f.accept();  // even so nothing may be written
  });
  lista.EditarSeleccionado();
  EXPECT_EQ(LeerParte(rag, "ANNA", "Nombre"), "Anna Field");
  EXPECT_EQ(LeerParte(rag, "ANNA", "Registro bloqueado por"), "MARTA");

  // The user says yes to the deletion, and it is still refused because MARTA has the record.
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(r_cardinal(rag), 2);
  EXPECT_EQ(lista.ListView->Filas(), 2);
  EXPECT_EQ(usuario.mensajes().last(), St(10321));
}

TEST_F(Agentes, PositionsMayShiftWhileTheCardIsOpen)
{
  TFormAgentes ficha;
  apuntar("TOM");
  usuario.AlAbrir("FormAgentes", [](TVentana& f) {
    // Deleting ANNA may move TOM to another position while his card is open. A card that wrote to
    // the position it had read at the start could miss his record.
    borrar("ANNA");
    f.ComoUsuario("EditNombre", "Tom R.");
    f.ComoUsuario("ButtonAceptar");
  });
  ficha.EditarApuntado();
  EXPECT_TRUE(ficha.Aceptado);
  EXPECT_EQ(LeerParte(rag, "TOM", "Nombre"), "Tom R.");
  EXPECT_EQ(LeerParte(rag, "TOM", "Registro bloqueado por"), "");
}

TEST_F(Agentes, RecordDeletedMeanwhileIsReportedAndNoOtherTouched)
{
  TFormAgentes ficha;
  apuntar("TOM");
  usuario.AlAbrir("FormAgentes", [](TVentana& f) {
    borrar("TOM");
    f.ComoUsuario("EditNombre", "Lost");
    f.ComoUsuario("ButtonAceptar");
  });
  ficha.EditarApuntado();
  EXPECT_FALSE(ficha.Aceptado);
  EXPECT_EQ(usuario.mensajes().last(), St(10120) + ": TOM.");
  EXPECT_EQ(LeerParte(rag, "ANNA", "Nombre"), "Anna Field");

  // The same for deleting a row whose record is gone: the first record of the table must survive.
  TFormAgentesLista lista;
  bool ok;
  lista.RellenarLista(ok);
  // The row is put in by hand, as in a list filled before TOM was deleted. Of the two agents only
  // ANNA is left, hence the 1 below.
  lista.ListView->Anadir("TOM", {"TOM", "", "", ""});
  lista.ListView->SeleccionarId("TOM");
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(r_cardinal(rag), 1);
}

// Two workstations under one user name: the mark "in use" does not keep them apart.
TEST_F(Agentes, WhatSomebodyElseChangedMeanwhileIsNotUndone)
{
  TFormAgentes ficha;
  apuntar("ANNA");
  usuario.AlAbrir("FormAgentes", [](TVentana& v) {
    // The other change comes between opening and accepting. The card must refuse to save and stay
    // open with the 555 typed, so that the user does not lose it, and the other's name must stand.
    renombrar_por_otro("ANNA", "Anna Ruiz");
    v.ComoUsuario("EditTelefono1", "555");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    EXPECT_EQ(v.Texto("EditTelefono1"), "555");
  });
  ficha.EditarApuntado();
  EXPECT_FALSE(ficha.Aceptado);
  EXPECT_TRUE(usuario.mensajes().value(0).startsWith("Somebody else has changed this record"));
  EXPECT_EQ(LeerParte(rag, "ANNA", "Nombre"), "Anna Ruiz");
  EXPECT_EQ(LeerParte(rag, "ANNA", "Registro bloqueado por"), "");
}

TEST_F(Agentes, ACardCalledWhileItIsOpenKeepsItsRecord)
{
  TFormAgentes ficha;
  apuntar("ANNA");
  usuario.AlAbrir("FormAgentes", [&](TVentana& v) {
    v.ComoUsuario("EditNombre", "Anna Ruiz");
    // Both calls on the open card are refused, each with message 909. apuntar has moved the
    // table's pointer to TOM by then, and the button must still save to ANNA.
    ficha.CrearNuevo();
    apuntar("TOM");
    ficha.EditarApuntado();
    v.ComoUsuario("ButtonAceptar");
  });
  ficha.EditarApuntado();
  EXPECT_EQ(usuario.mensajes(), QStringList({St(909), St(909)}));
  EXPECT_EQ(LeerParte(rag, "ANNA", "Nombre"), "Anna Ruiz");
  EXPECT_EQ(r_cardinal(rag), 2);
}

TEST_F(Agentes, EscapeAsksBeforeItDropsWhatWasTyped)
{
  TFormAgentes ficha;
  apuntar("ANNA");
  usuario.AlAbrir("FormAgentes", [&](TVentana& v) {
    // Nothing has been typed, so the card closes without a question.
    v.reject();
    EXPECT_FALSE(v.isVisible()) << "nothing to lose";
  });
  ficha.EditarApuntado();
  EXPECT_TRUE(usuario.mensajes().isEmpty());
  usuario.AlAbrir("FormAgentes", [&](TVentana& v) {
    v.ComoUsuario("EditNombre", "Anna Ruiz");
    // With this answer the card stays open. The cancel button then closes it without asking, so
    // there is one message in all.
    usuario.Responder(true);
    v.reject();
    EXPECT_TRUE(v.isVisible());
    v.ComoUsuario("ButtonCancelar");
    EXPECT_FALSE(v.isVisible()) << "which says it all";
  });
  ficha.EditarApuntado();
  EXPECT_EQ(usuario.mensajes().size(), 1);
  EXPECT_EQ(LeerParte(rag, "ANNA", "Registro bloqueado por"), "");
}

TEST_F(Agentes, AListKeptOpenShowsWhatOthersChanged)
{
  struct TLista_ : TVentanaLista {
    TLista_() : TVentanaLista("FormLista", "Agents", rag, tarea::AG)
    {
      ListView->PonerColumnas({{"Código", "ID"}, {"Nombre", "Name"}});
      ComponerLista(TODO, {});
    }
    // Counts how often the list is filled: still 1 after the second showing, and 2 once a record
    // has changed. Order and selection must outlive the new filling.
    void Rellenada() override { veces++; }
    int veces = 0;
  } lista;
  lista.MostrarModal();
  lista.ListView->Ordenar("Código", -1);
  lista.ListView->SeleccionarId("ANNA");
  lista.MostrarModal();
  EXPECT_EQ(lista.veces, 1) << "nothing has changed";
  renombrar_por_otro("ANNA", "Anna Ruiz");
  lista.MostrarModal();
  EXPECT_EQ(lista.veces, 2);
  EXPECT_EQ(lista.ListView->Texto(lista.ListView->Fila("ANNA"), "Nombre"), "Anna Ruiz");
  EXPECT_EQ(lista.ListView->IdSeleccionada(), "ANNA");
  EXPECT_EQ(lista.ListView->SentidoOrden(), -1);
}

TEST_F(Agentes, DeletingSeveralLeavesWhatOthersHaveOpen)
{
  bool ok;
  tvalor v;
  for (const char* codigo : {"A1", "A2", "A3"}) {
    r_evp_por_nombre(v, rag, "Código", codigo);
    r_anadir_valor(rag, v, ok);
  }
  // The records were added without their indices. They are rebuilt here because marcar_por_otro
  // looks A2 up by its code.
  r_indice_rehacer(rag, {}, ok);
  marcar_por_otro("A2");
  TFormAgentesLista lista;
  lista.ListView->PonerSeleccion(TLista::VARIAS);
  lista.RellenarLista(ok);
  lista.ListView->SeleccionarId("A1");
  lista.ListView->Seleccionar(lista.ListView->Fila("A2"), true);
  lista.ListView->Seleccionar(lista.ListView->Fila("A3"), true);
  // Two questions are expected, so two answers are queued. Of the 2 + 3 agents A1 and A3 go, which
  // leaves 3, and A2 stays selected because marta has it open.
  usuario.Responder(true);
  usuario.Responder(true);
  lista.ButtonBorrarClick();
  EXPECT_EQ(r_cardinal(rag), 3);
  EXPECT_EQ(lista.ListView->Filas(), 3);
  EXPECT_EQ(lista.ListView->IdsSeleccionadas(), QStringList{"A2"});
}

TEST_F(Agentes, Pictures)
{
  TFormAgentes f;
  apuntar("ANNA");
  // Fills the card from the record without showing it as a dialog, so no handler is needed. The
  // test checks nothing itself; it only takes the pictures.
  f.LeerApuntado();
  Fotografiar(f, "agente");
  TFormAgentesLista l;
  bool ok;
  l.RellenarLista(ok);
  Fotografiar(l, "agentes");
}
