// Every page of every card, for each kind of press: no text is cut. QUORVEX_FOTOS names a folder for the pictures.
#include "costing_data/UnitMaquinasEscalado.h"
#include "costing_data/UnitMaquinasLista.h"
#include "costing_data/UnitOperacionesLista.h"
#include "costing_data/UnitOperacionesProductividad.h"
#include "costing_data/UnitPlantillasLista.h"
#include "costing_data/UnitPresupuestosBusquedaMaquina.h"
#include "costing_data/UnitProductosLista.h"
#include "costing_data/catalogo.h"

namespace
{
class Fotos : public Catalogo
{
protected:
  // A text, a button or a group that has less room than it needs.
  static void comprobar_entera(const TVentana& v, const QString& nombre)
  {
    for (const QWidget* w : v.findChildren<QWidget*>()) {
      const bool texto = qobject_cast<const QLabel*>(w) || qobject_cast<const QAbstractButton*>(w) ||
                         qobject_cast<const QGroupBox*>(w);
      if (!texto || w->objectName().startsWith("qt_") || !w->isVisibleTo(&v)) continue;
      EXPECT_GE(w->width(), w->minimumSizeHint().width()) << (nombre + " " + w->objectName()).toStdString();
    }
  }
  static void fotografiar_paginas(TVentana& v, const QString& nombre)
  {
    auto* paginas = v.findChild<QTabWidget*>();
    for (int i = 0; paginas && i < paginas->count(); i++) {
      paginas->setCurrentIndex(i);
      Fotografiar(v, nombre + "-" + QString::number(i + 1));
      comprobar_entera(v, nombre);
    }
    if (paginas) return;
    Fotografiar(v, nombre);
    comprobar_entera(v, nombre);
  }
  template <class TCard>
  void ficha(const char* clave, const char* codigo)
  {
    TCard f;
    ASSERT_TRUE(ApuntarPorParte(ficha_relacion(clave), QString::fromUtf8(clave), codigo));
    usuario.AlAbrir(f.objectName(),
                    [&](TVentana& v) { fotografiar_paginas(v, v.objectName() + "-" + QString(codigo)); });
    f.EditarApuntado();
  }
  template <class TList>
  void lista()
  {
    TList l;
    usuario.AlAbrir(l.objectName(), [&](TVentana& v) {
      l.ListView->Seleccionar(1);
      Fotografiar(v, v.objectName(), {1280, 720});
    });
    l.MostrarModal();
  }
};

TEST_F(Fotos, WindowsAreWhole)
{
  for (const char* maquina : {"OFF102-4", "WEB52-4", "DIG-COL", "PLOT320", "COPY-BW", "SCREEN100"})
    ficha<TFormMaquinas>("Operación", maquina);
  for (const char* operacion : {"FOLDING", "LAMINATING", "GUILLOTINE"}) ficha<TFormOperaciones>("Operación", operacion);
  ficha<TFormPlantillas>("Tipo", "BROCHURE");
  ficha<TFormProductos>("Codigo", "MAGAZINE");
  lista<TFormMaquinasLista>();
  lista<TFormOperacionesLista>();
  lista<TFormPlantillasLista>();
  lista<TFormProductosLista>();

  tvalor v;
  ApuntarPorParte(rop, "Operación", "OFF102-4");
  r_leer_valor_apuntado(rop, v);
  TFormMaquinasEscalado escalado(v, {TClaseEscalado::HORAS, true});
  fotografiar_paginas(escalado, "escalado");
  ApuntarPorParte(rop, "Operación", "FOLDING");
  r_leer_valor_apuntado(rop, v);
  TFormOperacionesProductividad productividad(v);
  fotografiar_paginas(productividad, "productividad");

  TFormPresupuestosBusquedaMaquina busqueda;
  busqueda.Abrir("cover");
  busqueda.Paso("Cost analysis completed", {{"OFF52-4", "35x50", "70x100", "COAT150-70", 152.3},
                                            {"DIG-COL", "33x48", "33x48", "COAT150-33", 190}});
  busqueda.Elegir(0, false);
  fotografiar_paginas(busqueda, "busqueda");
}
}
