/*
 * Prepares the products of the sample company on top of the base fixture and offers helpers to
 * read, change and edit records by key. The helpers first point the relation at a record and then
 * act on the pointed record, so a later lookup in the same relation moves that pointer. Cards are
 * edited through a scripted user whose actions run when the window opens.
 */
#pragma once
// The presses, operations, products and templates of the sample company, and a user in front of their windows.
#include "estimation/empresa.h"
#include "support/mostrar.h"
#include "support/ventanas.h"
#include "ui/ficha.h"
#include "ui/ventana_lista.h"

class Catalogo : public Empresa
{
protected:
  void SetUp() override
  {
    // Goes before the base set-up and the import, so that both start with the point as decimal
    // separator.
    separador_decimal = ".";
    Empresa::SetUp();
    bool ok = false;
    r_cargar(rpro, "pro", ok);
    // A failure here leaves SetUp at once, and the test body is then not run.
    ASSERT_TRUE(ok);
    int escritos = 0;
    QStringList desconocidos;
    ImportarPorNombres(rpro, carpeta_recursos() + "/ejemplo/pro.csv", IMPORTAR_NUEVOS_Y_EXISTENTES, escritos,
                       desconocidos, ok);
    ASSERT_TRUE(ok);
    IniciarMedidasVentanas();
    simbolo_moneda_primaria = "$";
    medidas_pulgadas = medidas_usa = false;
    var_write_local("Splash.cfg", "NUMERO_SESIONES", "20");
  }
  void TearDown() override
  {
    medidas_pulgadas = medidas_usa = false;
    Empresa::TearDown();
  }

  static QString parte(trelacion r, const char* clave, const char* codigo, const char* nombre)
  {
    tvalor v;
    // A failed lookup returns a visible text, so a comparison shows it instead of an empty field.
    if (!ApuntarPorParte(r, QString::fromUtf8(clave), codigo) || !r_leer_valor_apuntado(r, v)) return "(no record)";
    return r_lvp_por_nombre(v, r, QString::fromUtf8(nombre));
  }
  static QString op(const char* codigo, const char* nombre) { return parte(rop, "Operación", codigo, nombre); }
  static void cambiar_op(const char* codigo, const TPartes& partes)
  {
    ASSERT_TRUE(ApuntarPorParte(rop, "Operación", codigo));
    cambiar(rop, partes);
  }

  // Opens the card, lets the user act and presses OK.
  template <class TCard>
  void editar(const char* clave, const char* codigo, const std::function<void(TVentana&)>& acciones)
  {
    TCard ficha;
    ASSERT_TRUE(ApuntarPorParte(ficha_relacion(clave), QString::fromUtf8(clave), codigo));
    // The actions must be registered before EditarApuntado opens the card.
    usuario.AlAbrir(ficha.objectName(), [&](TVentana& v) {
      acciones(v);
      v.ComoUsuario("ButtonAceptar");
    });
    ficha.EditarApuntado();
  }
  static trelacion ficha_relacion(const QString& clave)
  {
    // Any key other than these two is taken as one of products.
    return clave == "Operación" ? rop : clave == "Tipo" ? rti : rpro;
  }

  TUsuario usuario;
};
