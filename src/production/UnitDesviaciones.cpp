#include "production/UnitDesviaciones.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/production.h"
#include "ui/impresora.h"
#include "ui/servicios.h"

using namespace ui;

TFormDesviaciones::TFormDesviaciones(const QString& ot, const TInformeDesviacion& informe)
    : TVentana("FormDesviaciones", "Deviation analysis"), m_ot(ot)
{
  using enum TColumna::TTipo;
  ListView = Lista("ListView", {{"concepto", "Operation / Article", 190},
                                {"cantidad_presupuesto", "Quote: quantity", 100, NUMERO},
                                {"coste_presupuesto", "Hours / UC", 80, NUMERO},
                                {"importe_presupuesto", "Cost", 80, NUMERO},
                                {"cantidad_ot", "WO: quantity", 90, NUMERO},
                                {"coste_ot", "Hours / UC", 80, NUMERO},
                                {"importe_ot", "Cost", 80, NUMERO},
                                {"desviacion", St(10899), 80, NUMERO},
                                {"porcentaje", "%", 60, NUMERO}});
  m_totales = St(962) + ": " + realat_total(informe.presupuesto) + "  |  " + St(801) + ": " + realat_total(informe.ot) +
              "  |  " + St(10899) + ": " + realat_total(informe.desviacion);
  if (informe.presupuesto != 0)
    m_totales += " (" + realat(0, 1, informe.desviacion / informe.presupuesto * 100) + " %)";
  Componer(Columna{Titulo("LabelTitulo", St(955) + ' ' + St(801) + ' ' + ot),
                   Parrafo("LabelExplicacion",
                           "Shows the operations and / or articles where there was a deviation of cost or time between "
                           "the quoted and actual costs of the work order. Lists first operations / articles with "
                           "greater deviation."),
                   Estirar(ListView), Etiqueta("LabelTotales", m_totales)},
           {Boton("ButtonImprimir", "Print", "imprimir", [this] { ButtonImprimirClick(); }), Relleno(),
            BotonPrincipal("ButtonCerrar", "Close", [this] { accept(); })});
  const auto coste = [](const QString& texto) {
    return texto.isEmpty() || texto.endsWith(u'h', Qt::CaseInsensitive) ? texto : realat(0, 4, textoan(texto));
  };
  ListView->Empezar();
  for (const TLineaDesviacion& l : informe.lineas)
    ListView->Anadir(QString::number(ListView->Filas()),
                     {l.concepto, l.presupuesto.cantidad, coste(l.presupuesto.coste), l.presupuesto.importe,
                      l.ot.cantidad, coste(l.ot.coste), l.ot.importe, realat_total(l.desviacion), l.porcentaje});
  ListView->Terminar();
}

bool TFormDesviaciones::Imprimir() const
{
  return ImprimirListView(ListView, St(955) + ' ' + St(801) + ' ' + m_ot, m_totales);
}

void TFormDesviaciones::ButtonImprimirClick()
{
  if (!servicios_ventanas.listar) return;
  TListado listado;
  listado.nombre = St(955);
  listado.subtitulo = St(801) + ' ' + m_ot;
  listado.totales = m_totales;
  bool ok;
  servicios_ventanas.listar(*ListView, listado, ok);
}

bool ImprimirInformeDesviacion(const QString& ot)
{
  TInformeDesviacion informe;
  if (!AnalizarDesviacion(ot, informe)) return false;
  if (!PrepararImpresora(QApplication::activeWindow(), St(955) + u' ' + ot)) return false;
  return TFormDesviaciones(ot, informe).Imprimir();
}

void MostrarInformeDesviacion(const QString& ot)
{
  TInformeDesviacion informe;
  if (AnalizarDesviacion(ot, informe)) TFormDesviaciones(ot, informe).MostrarModal();
}
