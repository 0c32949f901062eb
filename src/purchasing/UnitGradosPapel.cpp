#include "purchasing/UnitGradosPapel.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"

using namespace ui;

TFormGradosPapel::TFormGradosPapel()
    : TFicha("FormGradosPapel", "Tab of paper type (grade)", rgp, tarea::PA, "grado papel")
{
  rotulo_ficha = St(10720);
  ComponerFicha(Formulario{
      {"Name of the type of paper (grade):", Edit("EditNombre", 34)},
      {"Base ream dimensions:", Combo("ComboDimensionesResmaBase", {}, 18), "inches"},
      {Check("CheckBoxAutocopiativo", "It is a carbonless paper")},
  });
  campos.Poner({
      {"EditNombre", "Nombre"},
      Campo("ComboDimensionesResmaBase", "Dim. Resma Base").Comprobar([](const QString& medida) {
        return medida.trimmed().isEmpty() || LeerMedida(medida).m2() > 0 ? QString() : medida + ": " + St(10965);
      }),
      {"CheckBoxAutocopiativo", "Atributos:A", como::si_no},
  });
}

void TFormGradosPapel::Preparar()
{
  constexpr int bastantes = 5;  // whoever has more grades than that has his own sizes
  const TCursorGuardado cursor(rgp);
  PonerElementos("ComboDimensionesResmaBase", r_cardinal(rgp) > bastantes
                                                  ? ListaValoresParte(rgp, "Dim. Resma Base", true, 0, true, false)
                                                  : QStringList{"17x22", "20x26", "24x36", "25x38", "25-1/2 x 30-1/2"});
}

void TFormGradosPapel::Escrito()
{
  FormPrincipal->CargarListaGradosPapel();
}

TFormGradosPapelLista::TFormGradosPapelLista()
    : TVentanaLista("FormGradosPapelLista", "Types of paper or media (grades)", rgp, tarea::PA)
{
  PonerFicha(&m_ficha);
  textos.nombre = St(781);
  textos.nuevo = "Add a new type of paper (grade)";
  textos.borrar_titulo = St(10721);
  textos.borrar_pregunta = St(10722);
  ListView->PonerSeleccion(TLista::UNA);
  ListView->PonerColumnas(
      {{"Código", "ID", 100}, {"Nombre", "Name", 300}, {"Dim. Resma Base", "Base ream format", 180}});
  ComponerLista(NUEVO | LISTAR, {});
}

QString TFormGradosPapelLista::PerdidoAlBorrar()
{
  const QString tipo = TRegistro(rgp, clave, ListView->IdSeleccionada()).texto("Nombre");
  if (!medidas_usa || !FormPrincipal->ListaTiposSoporte.contains(tipo, Qt::CaseInsensitive)) return {};
  return "The weights in pounds of its papers would then be read by the ream of another type.";
}

void TFormGradosPapelLista::Borradas(const QStringList&)
{
  FormPrincipal->CargarListaGradosPapel();
}
