#include "purchasing/UnitPapelesEntradaStock.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/ventanas_almacen.h"

using namespace ui;

namespace
{
constexpr double hojas_resma = 500;

double ancho_rollo(const TRegistro& articulo)
{
  const QString medida = articulo.texto("Dim. Soporte");
  return misma_clave(articulo.texto("Unidad Medida"), "M/L") && rheal_valido(medida) ? textoan(medida) : 0;
}
}

TFormPapelesEntradaStock::TFormPapelesEntradaStock(const TRegistro& articulo, bool produccion)
    : TVentana("FormPapelesEntradaStock", St(produccion ? 10976 : 10982)),
      m_articulo(articulo),
      m_produccion(produccion),
      m_unidad(articulo.texto("Unidad Medida")),
      m_ancho(ancho_rollo(articulo))
{
  const QString unidad = a_texto_unidad_medida_a_texto_interfaz(m_unidad);
  const QString documento = St(produccion ? 10980 : 10986);  // "No. WO (optional):"
  Componer(Columna{RotuloArticulo(articulo),
                   Grupo("GroupBoxEntrada", {},
                         Formulario{
                             {St(produccion ? 10978 : 10984), Edit("EditCantidad", 12),
                              Fila{plural(unidad), Hueco(3), LoteArticulo(articulo)}},
                             {"Current stock:", EditFijo("EditStock", 12), plural(unidad)},
                             {"Unit cost:", Edit("EditCosteUnitario", 12), St(832) + u' ' + unidad},
                             {St(258), Edit("EditCosteResma", 12)},
                             {St(1014), Edit("EditCosteM2", 12)},
                             {documento.section(u'(', 0, 0).trimmed() + u':', Edit("EditDocumento", 16),
                              documento.section(u'(', 1).section(u')', 0, 0)},
                             {"Comment:", Edit("EditObservaciones")},
                         }),
                   m_calculadora.Grupo()},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control<QLineEdit>("EditDocumento")->setMaxLength(50);
  Control<QLineEdit>("EditObservaciones")->setMaxLength(LargoComentario());
  for (const char* caja : {"EditCantidad", "EditCosteUnitario", "EditCosteResma", "EditCosteM2"}) TomaNumero(caja);
  TomaNumero("EditCantidad", TipoDeCantidad(m_unidad));
  for (const char* caja : {"EditCantidad", "EditStock", "EditCosteUnitario", "EditCosteResma", "EditCosteM2"})
    Control<QLineEdit>(caja)->setAlignment(Qt::AlignRight);
  Control("EditCantidad")->setToolTip(St(produccion ? 10979 : 10985));
  m_calculadora.Preparar();
  AlCambiar("EditCantidad", [this] { m_calculadora.CantidadCambiada(); });
  AlCambiar("EditCosteUnitario", [this] { CosteCambiado(); });
  AlCambiar("EditCosteResma", [this] { RepartirCoste(Numero("EditCosteResma") / hojas_resma); });
  AlCambiar("EditCosteM2", [this] { RepartirCoste(Numero("EditCosteM2") * m_ancho / 100); });
  MostrarSi("EditCosteResma", [this] { return misma_clave(m_unidad, "HOJA"); });
  MostrarSi("EditCosteM2", [this] { return m_ancho > 0; });

  PonerTexto("EditStock", UnidadesAInterfaz(articulo.texto("Stock"), m_unidad));
  PonerTexto("EditCosteUnitario", CosteAInterfaz(CosteConocido(articulo.valor), m_unidad));
  m_calculadora.PonerArticulo(articulo);
  CosteCambiado();
  AplicarReglas();
  Foco("EditCantidad");
}

void TFormPapelesEntradaStock::CosteCambiado()
{
  const double coste = Numero("EditCosteUnitario");
  PonerTexto("EditCosteResma", coste == 0 ? QString() : realat_significativos(7, 5, coste * hojas_resma));
  PonerTexto("EditCosteM2",
             coste == 0 || m_ancho == 0 ? QString() : realat_significativos(7, 5, coste / m_ancho * 100));
}

void TFormPapelesEntradaStock::RepartirCoste(double coste)
{
  if (coste != 0) PonerTexto("EditCosteUnitario", realat_significativos(7, 7, coste));
}

void TFormPapelesEntradaStock::ButtonAceptarClick()
{
  if (!ComprobarEscrito()) return;
  TEntradaAlmacen entrada;
  entrada.articulo = m_articulo.texto("Código");
  entrada.produccion = m_produccion;
  entrada.cantidad = textoan(CantidadADisco(Texto("EditCantidad"), m_unidad));
  entrada.documento = Texto("EditDocumento").trimmed();
  entrada.coste = CosteADisco(Texto("EditCosteUnitario"), m_unidad);
  entrada.comentario = Texto("EditObservaciones").trimmed();
  if (entrada.cantidad == 0) {
    Rechazar("EditCantidad", St(10988) + Texto("EditCantidad"));
    return;
  }
  if (const QString motivo = MotivoEntrada(entrada); !motivo.isEmpty()) {
    Rechazar("EditDocumento", motivo);
    return;
  }
  entrada.exceso_admitido = ExcesoEntrada(entrada);
  if (entrada.exceso_admitido > 0 &&
      !h_pregunta(St(10993), St(10993),
                  St(10994) + UnidadesAInterfaz(realat_limpio(entrada.exceso_admitido), m_unidad) + St(10995)))
    return Foco("EditCantidad");
  if (const QString motivo = AnotarEntrada(entrada); !motivo.isEmpty()) return h_mensaje_key(motivo);
  accept();
}

bool AbrirEntradaStock(int area, const QString& codigo, bool produccion)
{
  const TRegistro articulo = ArticuloParaMover(area, codigo);
  return articulo && TFormPapelesEntradaStock(articulo, produccion).MostrarModal();
}
