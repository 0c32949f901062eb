#pragma once
// A quote, and its sheet as its user sees it.
#include "admin/admin.h"
#include "estimation/empresa.h"
#include "quotes/quotes.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "support/ventanas.h"
#include "ui/interfaz.h"

class HojaAbierta : public Empresa
{
protected:
  void SetUp() override
  {
    Empresa::SetUp();
    bool ok = false;
    r_cargar(rag, "ag", ok);
    r_cargar(rpro, "pro", ok);
    r_cargar(rarm, "arm", ok);
    r_cargar(rfa, "fa", ok);
    FormPrincipal->CargarListas();
    ConectarServiciosVentanas();
    lista = std::exchange(lista_presupuestos, {});
  }
  void TearDown() override
  {
    lista_presupuestos = lista;
    marcas_bloqueo_activas = bloqueos_activos = false;
    delete std::exchange(FormPresupuestos, nullptr);
    Empresa::TearDown();
  }

  void folleto(const TPartes& partes = {})
  {
    presupuesto({{"Cant. Acabado", "1000"},
                 {"Dim. Acabado", "21 x 29.7"},
                 {"Tintas", "4+4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"},
                 {"Trabajo", "Leaflet for the spring fair"},
                 {"Cliente", "Bookshop"},
                 {"txt", "txt\\" + enteroat(ultimo + 1)},
                 {"Fecha", "01/02/2026"},
                 {"Estado", "E"},
                 {"Acep.", "N"}},
                "GENERAL");
    cambiar(rpr1, partes);
    ASSERT_TRUE(a_buscar_operacion_impresion_idonea(rpr1, rpr2, false, 1));
    ASSERT_TRUE(calcular_apuntado());
  }
  // The user opens the pointed quote and acts on its sheet.
  void abrir(const std::function<void(TFormPresupuestos&)>& acciones)
  {
    usuario.AlAbrir("FormPresupuestos", [&](TVentana& v) { acciones(static_cast<TFormPresupuestos&>(v)); });
    EditarPresupuestoApuntado();
  }
  static void aceptar(TVentana& v) { v.ComoUsuario("ButtonAceptar"); }

  TUsuario usuario;
  TListaTrabajos lista;
};
