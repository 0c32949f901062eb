/*
 * Edits the companies of the user, with a card for one company and a list of them all. Plain
 * fields are tied to parts of the record through campos; the e-mail addresses and the next
 * document numbers need conversion and are handled by hand. ValorLeido turns the record into
 * control texts, Comprobar tests the numbers, and AntesDeEscribir turns the texts back into parts.
 * The record holds the last number used, while the card shows the next one.
 */
#include "admin/UnitEmpresas.h"

#include "admin/admin.h"
#include "admin/numeracion.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/interfaz.h"
#include "ui/lista.h"

using namespace ui;

namespace
{

constexpr int correos = 20;

// The first part carries no number: 1 gives "e-mail", 2 gives "e-mail 2", and so on up to "e-mail
// 20".
QString parte_correo(int i)
{
  return i == 1 ? QStringLiteral("e-mail") : QStringLiteral("e-mail %1").arg(i);
}

// Whether a document of the company exists: its codes are "company-number". What cannot be read may be one.
bool tiene_documentos(trelacion documentos, const QString& empresa)
{
  const int codigo = indice_parte_relacion_por_nombre(documentos, "Código");
  bool hallado = false;
  const bool leidos = r_recorrer(
      documentos, {},
      [&](int, const tvalor& v) {
        // The hyphen belongs to the comparison: company "1" matches "1-25" but not "12-3".
        // Returning false ends the pass at the first hit.
        hallado = v.texto(codigo).startsWith(empresa + '-');
        return !hallado;
      },
      codigo);
  return hallado || !leidos;
}

}

// Each counter ties a combo box to the part with its last number and to the relation whose
// documents it numbers, so the methods below treat delivery notes and invoices alike.
TFormEmpresas::TFormEmpresas()
    : TFicha("FormEmpresas", "Own company ", rem, tarea::EM, "empresa"),
      m_contadores{{{"ComboBoxNumeroAlbaran", "Nº Albarán", ral}, {"ComboBoxNumeroFactura", "Nº Factura", rfa}}}
{
  ComponerFicha(Fila{Columna{Grupo("GroupBoxEmpresa", "Company",
                                   {Formulario{{"Name:", Edit("EditNombre", 32)},
                                               {"Registered name:", Edit("EditRazonSocial", 32)},
                                               {"Tax number:", Edit("EditCIF", 18)},
                                               {"Address:", Edit("EditDireccion", 32)},
                                               {"Town:", Combo("ComboBoxPoblacion", {}, 32)},
                                               {"Province:", Combo("ComboBoxProvincia", {}, 32)},
                                               {"Telephone:", Edit("EditTelefono", 18)},
                                               {"Fax:", Edit("EditFax", 18)}}}),
                             Grupo("GroupBoxNumeros", "Next numbers",
                                   {Formulario{{"Delivery note:", Combo("ComboBoxNumeroAlbaran", {}, 12)},
                                               {"Invoice:", Combo("ComboBoxNumeroFactura", {}, 12)}}})},
                     Grupo("GroupBoxCorreos", "E-mail addresses, one a line", {Estirar(Memo("MemoCorreos", 8))})});
  campos =
      TCampos(this, {Campo("EditNombre", "Nombre").Obligatorio(),
                     {"EditRazonSocial", "Razón Social"},
                     {"EditCIF", "CIF"},
                     {"EditDireccion", "Dirección"},
                     Campo("ComboBoxPoblacion", "Población").Elementos([] { return FormPrincipal->ListaPoblaciones; }),
                     Campo("ComboBoxProvincia", "Provincia").Elementos([] { return FormPrincipal->ListaProvincias; }),
                     {"EditTelefono", "Teléfono"},
                     {"EditFax", "Fax"}});
  for (const TContador& c : m_contadores) TomaNumero(c.control, tnumero::ENTERO);
  AlSalir("ComboBoxPoblacion",
          [this] { GestionarCambioPoblacion(ElCombo("ComboBoxPoblacion"), ElCombo("ComboBoxProvincia")); });
}

// Empty address parts are skipped, so gaps in the record do not show as blank lines. A stored last
// number of 41 is shown as 42 and also remembered in m_propuestos, which later tells whether the
// user changed it. The number is put in after the choices, so that it is what the box shows.
void TFormEmpresas::ValorLeido()
{
  QStringList cuentas;
  for (int i = 1; i <= correos; ++i) cuentas += r_lvp_por_nombre(valor, rem, parte_correo(i));
  cuentas.removeAll(QString());
  Control<QPlainTextEdit>("MemoCorreos")->setPlainText(cuentas.join('\n'));
  for (const TContador& c : m_contadores) {
    m_propuestos[c.control] = QString::number(textoae(r_lvp_por_nombre(valor, rem, c.parte)) + 1);
    PonerElementos(c.control, ListaHuecosParteFacturaAlbaran(c.documentos, "Código", CodigoApuntado));
    PonerTexto(c.control, m_propuestos[c.control]);
  }
}

bool TFormEmpresas::Comprobar()
{
  // Stops at the first number that fails, so the invoice number is not examined while the delivery
  // note number is refused.
  return std::ranges::all_of(m_contadores, [this](const TContador& c) {
    return ComprobarNumeroSiguiente(*this, c.control, m_propuestos[c.control]);
  });
}

void TFormEmpresas::AntesDeEscribir()
{
  QStringList cuentas = Control<QPlainTextEdit>("MemoCorreos")->toPlainText().split('\n');
  // Trimming comes before the removal of empty entries, so that a line of blanks disappears too.
  for (QString& cuenta : cuentas) cuenta = TextoDePagina(cuenta.trimmed());
  cuentas.removeAll(QString());
  // All the parts are written each time: value() gives an empty text beyond the end of the list,
  // so with three addresses parts 4 to 20 are cleared and deleted ones do not linger.
  for (int i = 1; i <= correos; ++i) r_evp_por_nombre(valor, rem, parte_correo(i), cuentas.value(i - 1));
  for (const TContador& c : m_contadores) {
    const QString siguiente = Texto(c.control).trimmed();
    // A number left as proposed is not written, so this step does not touch its counter. An
    // entered 100 is stored as 99, the last one used; an entry that is not above zero changes
    // nothing.
    if (siguiente != m_propuestos[c.control] && textoae(siguiente) > 0)
      r_evp_por_nombre(valor, rem, c.parte, QString::number(textoae(siguiente) - 1));
  }
}

TFormEmpresasLista::TFormEmpresasLista() : TVentanaLista("FormEmpresasLista", "Own companies", rem, tarea::EM)
{
  textos.nombre = "Own companies";
  textos.nuevo = "New company";
  textos.existentes = "Existing companies: ";
  textos.borrar_titulo = "Delete company";
  textos.borrar_pregunta = "Are you sure you want to delete the selected company?";
  textos.opciones_listado = opcion_listado::FEMENINO;
  ListView->PonerColumnas({{"Código", "ID", 60, TColumna::ENTERO},
                           {"Nombre", "Name", 200},
                           {"Población", "Town", 140},
                           {"CIF", "Tax number", 100},
                           {"Teléfono", "Telephone", 100}});
  // One row at a time, since MotivoDeQuedarse judges a single company, the one the relation points
  // at.
  ListView->PonerSeleccion(TLista::UNA);
  ComponerLista(NUEVO | LISTAR | EXPORTAR, {});
  PonerFicha(&m_ficha);
}

// An empty text means the company may be deleted. The relation must already point at the company
// in question. The count is tested first, so the documents are not searched when only one company
// is left.
QString TFormEmpresasLista::MotivoDeQuedarse() const
{
  const QString codigo = TRegistro::apuntado(rem).texto("Código");
  if (r_cardinal(rem) > 1 && !tiene_documentos(ral, codigo) && !tiene_documentos(rfa, codigo)) return {};
  return "The last company, and a company with delivery notes or invoices, cannot be deleted.";
}

void EditarEmpresas()
{
  if (TienePermiso(tarea::EM, derecho::LEER)) TFormEmpresasLista().MostrarModal();
}
