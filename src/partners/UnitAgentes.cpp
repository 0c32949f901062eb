#include "partners/UnitAgentes.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "partners/ficha_socio.h"
#include "partners/partners.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/series.h"
#include "ui/ventana_lista.h"

using namespace ui;

TFormAgentes::TFormAgentes() : TFicha("FormAgentes", "Commercial agent", rag, tarea::AG, "agente")
{
  rotulo_ficha = St(10317);
  ComponerFicha(Columna{
      Grupo("GroupBoxDatos", "Agent",
            Formulario{
                {"Name:", Edit("EditNombre", 44)},
                {"Address:", Edit("EditDireccion", 44), EnlaceMapa(this, "LabelMapa")},
                {"Town:", Combo("ComboBoxPoblacion", {}, 30)},
                {"Province:", Combo("ComboBoxProvincia", {}, 30)},
                {"Tax ID:", Edit("EditCIF", 18)},
            }),
      Grupo("GroupBoxContacto", "Contact",
            Formulario{
                {"Telephone:", Edit("EditTelefono1", 24)},
                {"Fax:", Edit("EditFax", 24)},
                {"E-mail:", Edit("EditEMail1", 44),
                 Enlace("LabelEMail", "Write", "correo", [this] { MostrarPagina("mailto:" + Texto("EditEMail1")); })},
            }),
      Grupo(
          "GroupBoxComision", "Commission",
          Formulario{{"% Commission by default:", Combo("ComboBoxPorcentajeComision", Serie("0:5:0.5 6:20"), 6), "%"}},
          Parrafo("LabelSugerencia", St(1021))),
  });
  campos.Poner({
      {"EditNombre", "Nombre"},
      {"EditDireccion", "Dirección"},
      Campo("ComboBoxPoblacion", "Población").Elementos([] { return FormPrincipal->ListaPoblaciones; }),
      Campo("ComboBoxProvincia", "Provincia").Elementos([] { return FormPrincipal->ListaProvincias; }),
      {"EditTelefono1", "Teléfono"},
      {"EditFax", "Fax"},
      {"EditEMail1", "e-mail"},
      {"EditCIF", "CIF"},
      Campo("ComboBoxPorcentajeComision", "% Comision", como::porcentaje).Obligatorio(),
  });
  CompletarProvincia(*this, "ComboBoxPoblacion", "ComboBoxProvincia");
  HabilitarSi("LabelEMail", [this] { return EMailValido(Texto("EditEMail1")); });
}

void TFormAgentes::ActualizarLista()
{
  if (lista && lista->Cargada) lista->RefrescarLista();
}

void EditarAgenteApuntado()
{
  TFormAgentes ficha;
  ficha.EditarApuntado();
}
