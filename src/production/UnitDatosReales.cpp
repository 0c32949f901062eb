#include "production/UnitDatosReales.h"

#include "common/Txt.h"
#include "production/production.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
constexpr double MUCHA_MERMA = 10, MUCHA_DESVIACION = 20;

QStringList celdas(const TOperacionReal& o, const TComponentesConjunto& trabajo)
{
  const auto horas = [](double h) { return h > 0 ? texto_horas_decimal_a_hhmm(h) : QString(); };
  const double previsto = textoan(o.linea.importe);
  const TDatosAcumulados& p = o.partes;
  return {o.linea.operacion,
          trabajo.componente.size() > 1 && !o.retirada ? trabajo.componente[size_t(o.linea.componente - 1)].nombre
                                                       : QString(),
          !p.hay                 ? QString()
          : p.incidencia_abierta ? QString("Open incident")
          : p.abierto            ? QString("In progress")
                                 : QString("Finished"),
          o.unidades != 0 ? realat_limpio(o.unidades) : QString(),
          horas(p.produccion),
          horas(p.preparacion + p.limpieza),
          o.unidades != 0 ? realat(0, 2, o.merma) : QString(),
          o.linea.importe,
          o.importe ? realat_total(*o.importe) : QString(),
          o.importe && previsto != 0 ? realat(0, 2, o.Desviacion() / previsto * 100) : QString()};
}

bool llama_la_atencion(const TOperacionReal& o)
{
  const double previsto = textoan(o.linea.importe);
  return o.partes.incidencia_abierta || o.merma >= MUCHA_MERMA || (o.retirada && o.importe) ||
         (previsto != 0 && o.Desviacion() / previsto * 100 >= MUCHA_DESVIACION);
}
}

TFormDatosReales::TFormDatosReales(const QString& ot, const TComponentesConjunto& trabajo, const TDatosReales& datos)
    : TVentana("FormDatosReales", "Actual data of the operations")
{
  using enum TColumna::TTipo;
  TLista* lista = Lista("ListView", {{"operacion", "Operation", 150},
                                     {"componente", "Component", 110},
                                     {"estado", "Reports", 100},
                                     {"unidades", "Units", 80, NUMERO},
                                     {"produccion", "Production", 80, NUMERO},
                                     {"preparacion", "Make-ready", 80, NUMERO},
                                     {"merma", "% Loss", 60, NUMERO},
                                     {"previsto", "Expected", 80, NUMERO},
                                     {"real", "Actual", 80, NUMERO},
                                     {"desviacion", "% Devt.", 70, NUMERO}});
  Componer(
      Columna{
          Titulo("LabelTitulo", St(801) + ' ' + ot),
          Parrafo(
              "LabelExplicacion",
              "What the job reports tell of each operation, beside what was expected. "
              "Marked: an open incident, much waste, a much higher cost, work on what is no longer part of the job."),
          Estirar(lista),
          Etiqueta("LabelTotales",
                   "Deviation: " + realat_total(datos.desviacion) + "  |  Loss: " + realat(0, 2, datos.merma) + " %")},
      {Enlace("LabelPartes", datos.incidencia_abierta ? St(1044) + ' ' + St(1045) : St(1045),
              datos.incidencia_abierta ? "aviso" : "produccion", [ot] { AbrirMonitorProduccion(ot); }),
       Relleno(), BotonPrincipal("ButtonCerrar", "Close", [this] { accept(); })});
  Mostrar("LabelPartes", datos.hay);
  lista->Empezar();
  for (const TOperacionReal& o : datos.operaciones) {
    lista->Anadir(QString::number(lista->Filas()), celdas(o, trabajo), llama_la_atencion(o));
  }
  lista->Terminar();
  lista->aspecto = [lista](int fila) {
    TFilaAspecto aspecto;
    if (lista->Estado(fila)) aspecto.texto = estilo::atencion();
    return aspecto;
  };
}

void MostrarDatosReales(const QString& ot, const TComponentesConjunto& trabajo, const TDatosReales& datos)
{
  TFormDatosReales(ot, trabajo, datos).MostrarModal();
}
