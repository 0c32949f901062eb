#include "purchasing/UnitPapelesRegularizarStock.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/operaciones_almacen.h"
#include "purchasing/ventanas_almacen.h"

using namespace ui;

TFormPapelesRegularizarStock::TFormPapelesRegularizarStock(const TRegistro& articulo)
    : TVentana("FormPapelesRegularizarStock", "Regulating the stock of an item"),
      m_articulo(articulo),
      m_unidad(articulo.texto("Unidad Medida"))
{
  Componer(Columna{RotuloArticulo(articulo),
                   Grupo("GroupBoxRecuento", {},
                         Formulario{
                             {"Current stock:", Edit("EditStock", 12),
                              Fila{Etiqueta("LabelUnidad1", plural(a_texto_unidad_medida_a_texto_interfaz(m_unidad))),
                                   Hueco(3), LoteArticulo(articulo)}},
                             {"Comment:", Edit("EditObservaciones")},
                         }),
                   m_calculadora.Grupo()},
           {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
            BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control<QLineEdit>("EditObservaciones")->setMaxLength(LargoComentario());
  TomaNumero("EditStock", TipoDeCantidad(m_unidad));
  Control<QLineEdit>("EditStock")->setAlignment(Qt::AlignRight);
  m_calculadora.Preparar();
  AlCambiar("EditStock", [this] { m_calculadora.CantidadCambiada(); });
  PonerTexto("EditStock", UnidadesAInterfaz(articulo.texto("Stock"), m_unidad));
  m_calculadora.PonerArticulo(articulo);
  AplicarReglas();
  Foco("EditStock");
}

void TFormPapelesRegularizarStock::ButtonAceptarClick()
{
  if (!ComprobarEscrito()) return;
  const QString mostrado = UnidadesAInterfaz(m_articulo.texto("Stock"), m_unidad), contado = Texto("EditStock");
  if (contado.trimmed().isEmpty()) {
    Rechazar("EditStock", St(1012));
    return;
  }
  // Left as it was shown, it is the same, whatever the conversion has rounded.
  const double diferencia =
      textoan(contado) == textoan(mostrado)
          ? 0
          : textoan(realat(0, 4, textoan(CantidadADisco(contado, m_unidad)) - m_articulo.numero("Stock")));
  const QString motivo = AnotarRecuento(m_articulo.texto("Código"), diferencia, Texto("EditObservaciones").trimmed());
  if (!motivo.isEmpty()) return h_mensaje_key(motivo);
  accept();
}

bool AbrirRegularizarStock(int area, const QString& codigo)
{
  const TRegistro articulo = ArticuloParaMover(area, codigo);
  return articulo && TFormPapelesRegularizarStock(articulo).MostrarModal();
}
