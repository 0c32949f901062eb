#include "purchasing/UnitPapelesModificarCoste.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "purchasing/operaciones_almacen.h"

using namespace ui;

namespace
{
QStringList porcentajes()
{
  QStringList lista;
  for (int medios = 20; medios >= -20; --medios)
    if (medios != 0) lista << realat(0, 1, medios / 2.0);
  return lista;
}
}

TFormPapelesModificarCoste::TFormPapelesModificarCoste() : TVentana("FormPapelesModificarCoste", St(11041))
{
  Componer(
      Columna{
          Titulo("LabelTitulo", {}),
          Formulario{
              {Radio("RadioButtonPorcentaje", "Increase / decrease a percentage:"),
               Fila{Combo("ComboBoxPorcentaje", porcentajes(), 7), "%", Relleno()}},
              {{}, Fila{"Let the resulting costs to:", ComboLista("ComboBoxDecimales", {}, 4), "decimals", Relleno()}},
              {Radio("RadioButtonCosteFijo", "Set an average cost of:"),
               Fila{Edit("EditCoste", 12), Etiqueta("LabelUnidad"), Relleno()}},
          },
      },
      {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  QStringList decimales;
  for (int n = 0; n <= 7; ++n) decimales << QString::number(n);
  PonerElementos("ComboBoxDecimales", decimales);
  PonerTexto("ComboBoxDecimales", "4");
  Marcar("RadioButtonPorcentaje");
  TomaNumero("ComboBoxPorcentaje");
  TomaNumero("EditCoste");
  const auto porcentaje = [this] { return Marcado("RadioButtonPorcentaje"); };
  HabilitarSi("ComboBoxPorcentaje", porcentaje);
  HabilitarSi("ComboBoxDecimales", porcentaje);
  HabilitarSi("EditCoste", [this] { return Marcado("RadioButtonCosteFijo"); });
  HabilitarSi("RadioButtonCosteFijo", [this] { return !m_unidad.isEmpty(); });
  AlCambiar("RadioButtonPorcentaje", [this] { Foco("ComboBoxPorcentaje"); });
  AlCambiar("RadioButtonCosteFijo", [this] { Foco("EditCoste"); });
}

// One value is for articles that are counted alike; a cost that they share is proposed.
void TFormPapelesModificarCoste::FormShow()
{
  QSet<QString> unidades, costes;
  for (const QString& codigo : std::as_const(m_articulos)) {
    const TRegistro articulo(rar, "Código", codigo);
    if (!articulo) continue;
    const QString unidad = mayusculas(articulo.texto("Unidad Medida"));
    unidades << unidad;
    costes << realat_limpio(textoan(CosteAInterfaz(articulo.texto("Coste Medio"), unidad)));
  }
  m_unidad = unidades.size() == 1 ? *unidades.begin() : QString();
  PonerTexto("LabelTitulo", St(11059) + QString::number(m_articulos.size()) + u')');
  PonerTexto("EditCoste", !m_unidad.isEmpty() && costes.size() == 1 ? *costes.begin() : QString());
  PonerTexto("LabelUnidad", m_unidad.isEmpty() ? "They are counted in different units."
                                               : St(832) + u' ' + a_texto_unidad_medida_a_texto_interfaz(m_unidad));
  if (m_unidad.isEmpty()) Marcar("RadioButtonPorcentaje");
  AplicarReglas();
  Foco(Marcado("RadioButtonPorcentaje") ? "ComboBoxPorcentaje" : "EditCoste");
}

void TFormPapelesModificarCoste::ButtonAceptarClick()
{
  const bool porcentaje = Marcado("RadioButtonPorcentaje");
  const char* caja = porcentaje ? "ComboBoxPorcentaje" : "EditCoste";
  if (!ComprobarNumero(caja)) return;
  if (Texto(caja).trimmed().isEmpty()) {
    Rechazar(caja, St(porcentaje ? 11060 : 11061));
    return;
  }
  if (porcentaje && Numero(caja) < -100) return void(Rechazar(caja, Texto(caja) + " %: " + St(1012)));
  TCambioCostes cambio;
  cambio.decimales = textoae(Texto("ComboBoxDecimales"));
  if (porcentaje)
    cambio.porcentaje = Texto(caja);
  else
    cambio.coste = CosteADisco(Texto(caja), m_unidad);
  if (m_articulos.size() > 1 &&
      !h_pregunta(St(11041), St(11041), St(11042) + QString::number(m_articulos.size()) + ")?"))
    return;
  QStringList en_uso;
  if (const QString motivo = CambiarCostes(m_articulos, cambio, en_uso); !motivo.isEmpty())
    return h_mensaje_key(motivo);
  accept();
  if (en_uso.isEmpty()) return h_mensaje_key(St(11046));
  h_mensaje_key(en_uso.size() == 1
                    ? St(11044) + en_uso.first() + St(11045)
                    : QStringLiteral("These articles are open at another workstation and keep their cost: %1.")
                          .arg(en_uso.join(", ")));
}

bool TFormPapelesModificarCoste::Cambiar(const QStringList& articulos)
{
  m_articulos = articulos;
  return !articulos.isEmpty() && MostrarModal();
}
