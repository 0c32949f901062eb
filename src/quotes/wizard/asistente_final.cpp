// The wizard's last page: customer, product and copies.
#include "admin/admin.h"
#include "common/Txt.h"
#include "partners/partners.h"
#include "quotes/quotes.h"
#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"
#include "tables/relacion.h"

using namespace ui;

namespace
{
// The controls are created and later found by these names, so both must use the same constant.
const QString CODIGO = "ComboBoxCodigoCliente", CLIENTE = "ComboBoxCliente", PRODUCTO = "ComboBoxProducto",
              TIRADA = "ComboBoxTirada", ORIGINALES = "ComboBoxOriginales";

// Reads one field of the customer whose field clave holds valor. Blank when there is none, so
// callers test whether a code exists by asking for the code itself.
QString de_cliente(const QString& clave, const QString& valor, const QString& parte)
{
  if (valor.isEmpty()) return {};
  apuntar_sin_reintento = true;
  return r_valor_parte_por_valor_parte_igual(rcl, clave, valor, parte);
}

// The product list to offer for a kind of job. A free concept has none of its own and shares the
// general one.
int productos_de(TTrabajoNuevo trabajo)
{
  switch (trabajo) {
    case TTrabajoNuevo::Paginado:
      return tipo_trabajo::PAGINADO;
    case TTrabajoNuevo::Talonario:
      return tipo_trabajo::TALONARIOS;
    case TTrabajoNuevo::GranFormato:
      return tipo_trabajo::GRAN_FORMATO;
    case TTrabajoNuevo::Reprografia:
      return tipo_trabajo::REPROGRAFIA;
    default:
      return tipo_trabajo::GENERAL;
  }
}
}

TFormAsistenteNuevoPresupuesto6::TFormAsistenteNuevoPresupuesto6(TFormAsistenteNuevoPresupuestoFondo& a)
    : TPaginaAsistente("FormAsistenteNuevoPresupuesto6", a)
{
  Componer(Columna{
      Titulo("LabelTitulo", "Customer and copies"),
      Parrafo("LabelParrafo1", St(43)),
      Hueco(1),
      Formulario{
          {"Customer Name:", Combo(CLIENTE, {}, 36)},
          {"Customer ID:", Combo(CODIGO, {}, 12)},
          {"Product Type:", ComboLista(PRODUCTO, {}, 24)},
          {"Originals:", Combo(ORIGINALES, {"1", "2", "3", "4", "5", "10", "20", "50"}, 8)},
          {Etiqueta("LabelTirada", St(49)), Combo(TIRADA, {}, 12), Etiqueta("LabelNumero", St(50))},
          {Fila{Radio("RadioButtonPorOriginal", "For original"), Radio("RadioButtonEnTotal", "Global"), Relleno()}},
      },
      Parrafo("LabelProducto", "The product type brings the operations of the job, such as folding and binding."),
      Parrafo("LabelEscalado",
              "Later, you can change this quantity, or even calculate the work for several quantities "
              "automatically (Scaling)."),
      Parrafo("LabelParrafo2", St(44)),
  });
  // The starting values are put before the handlers are connected; FormShow() writes the labels
  // that depend on them.
  PonerTexto(TIRADA, "1000");
  PonerTexto(ORIGINALES, "1");
  Marcar("RadioButtonEnTotal");
  // Goes both ways: the name gives the code, and the code then gives the full name back. With no
  // code found, CodigoCambiado() returns at once and the name stays as typed.
  AlElegir(CLIENTE, [this] {
    NombreCambiado();
    CodigoCambiado();  // part of a name was enough: shows whose it is
  });
  AlElegir(CODIGO, [this] { CodigoCambiado(); });
  for (const QString& combo : {TIRADA, ORIGINALES}) {
    AlCambiar(combo, [this] { RotularTirada(); });
    // Captures the name by value, because the loop variable is gone by the time the user leaves
    // the field.
    AlSalir(combo, [this, combo] { PonerTexto(combo, SinMillares(Texto(combo))); });
  }
  // With a single original both options come to the same quantity, so there is nothing to ask.
  for (const char* opcion : {"RadioButtonPorOriginal", "RadioButtonEnTotal"})
    MostrarSi(opcion, [this] { return ConOriginales() && NumeroAsistente(Texto(ORIGINALES)) > 1; });
}

bool TFormAsistenteNuevoPresupuesto6::ConOriginales() const
{
  return asistente.ConOriginales();
}

// One copy of twenty originals can only be one of each.
bool TFormAsistenteNuevoPresupuesto6::MenosQueOriginales() const
{
  return ConOriginales() && NumeroAsistente(Texto(TIRADA)) < NumeroAsistente(Texto(ORIGINALES));
}

// The order of the tests matters: having fewer copies than originals implies a job with originals,
// so it must be tested before that more general case.
void TFormAsistenteNuevoPresupuesto6::RotularTirada()
{
  PonerTexto("LabelNumero", asistente.Trabajo() == TTrabajoNuevo::Talonario ? QStringLiteral("Number of pads")
                            : MenosQueOriginales()                          ? QStringLiteral("Copies of each original")
                            : ConOriginales()                               ? St(48)
                                                                            : St(50));
}

// The next job is for whoever was looked at last, not for the customer before.
void TFormAsistenteNuevoPresupuesto6::OlvidarCliente()
{
  // Name and code go together. A blank name also makes the next FormShow() propose a customer
  // again.
  PonerTexto(CLIENTE, {});
  PonerTexto(CODIGO, {});
}

void TFormAsistenteNuevoPresupuesto6::FormShow()
{
  const bool ot = asistente.ModoOrdenTrabajo;
  PonerTexto("LabelParrafo1", St(ot ? 45 : 43));
  PonerTexto("LabelParrafo2", St(ot ? 46 : 44));
  PonerTexto("LabelTirada", St(ConOriginales() ? 47 : 49));
  RotularTirada();
  Mostrar(ORIGINALES, ConOriginales());
  // The lists are brought up to date before the combos are filled from them.
  FormPrincipal->ActualizarListas();
  PonerElementos(CODIGO, FormPrincipal->ListaCodigosClientes);
  PonerElementos(CLIENTE, FormPrincipal->ListaNombresClientes);
  PonerElementos(TIRADA, ListaEjemplares());
  // A customer already on the page is kept, so that going back and forth in the wizard does not
  // undo the choice.
  if (Texto(CLIENTE).isEmpty()) {
    // The text last searched for in the list of quotes or orders is used if it is a customer's
    // name, in any case of letters; otherwise the last customer read is proposed. The list may not
    // have set the function, hence the test before the call.
    const auto& buscado = (ot ? lista_ots : lista_presupuestos).buscado;
    const QString cliente = buscado ? buscado() : QString();
    const bool es_cliente = FormPrincipal->ListaNombresClientes.contains(cliente, Qt::CaseInsensitive);
    PonerTexto(CLIENTE, es_cliente ? cliente : UltimoClienteLeido());
    NombreCambiado();
  }
  RellenarProductos();
  Foco(CLIENTE);
}

// The product brings the finishing operations. One that is made for this kind of job only goes before the general one;
// among several, such as stitched and bound, nobody but the user can choose.
void TFormAsistenteNuevoPresupuesto6::RellenarProductos()
{
  const int tipo = productos_de(asistente.Trabajo());
  // What remains in propios are the products of this kind of job that are not general ones too.
  QStringList productos = ProductosPorTipoTrabajo(tipo), propios = productos;
  productos.sort(Qt::CaseInsensitive);
  for (const QString& general : ProductosPorTipoTrabajo(tipo_trabajo::GENERAL)) propios.removeAll(general);
  QString producto = Texto(PRODUCTO);
  // A product already chosen stays if it is still offered and is not a general one displacing
  // those of its own kind. Otherwise one own product is proposed, two or more leave the field
  // blank, and with none it is the default product or else the first in the list.
  if (!productos.contains(producto) || (!propios.isEmpty() && !propios.contains(producto)))
    producto = propios.size() == 1                    ? propios.first()
               : propios.size() > 1                   ? QString()
               : productos.contains(producto_defecto) ? producto_defecto
                                                      : productos.value(0);
  // General work is cut; an envelope is not, and its product knows that.
  const bool sobre = asistente.formato->sobre_o_bolsa && asistente.Trabajo() == TTrabajoNuevo::General;
  // Clears the proposal only on the change to an envelope or bag. A product the user then picks
  // survives further visits, because the flag is already set. The exchange stands first so that
  // the flag is updated in every case.
  if (std::exchange(m_para_sobre, sobre) != sobre && sobre && productos.size() > 1) producto.clear();
  PonerTexto(PRODUCTO, {});
  PonerElementos(PRODUCTO, productos);
  PonerTexto(PRODUCTO, producto);
}

// Replaces whatever quantity is in the field, so it belongs to a change of job and not to each
// showing of the page.
void TFormAsistenteNuevoPresupuesto6::ProponerTirada()
{
  switch (asistente.Trabajo()) {
    case TTrabajoNuevo::GranFormato:
    case TTrabajoNuevo::Libre:
      return PonerTexto(TIRADA, "1");
    case TTrabajoNuevo::Talonario:
    case TTrabajoNuevo::Reprografia:
      return PonerTexto(TIRADA, "100");
    default:
      PonerTexto(TIRADA, "1000");
  }
}

void TFormAsistenteNuevoPresupuesto6::NombreCambiado()
{
  PonerTexto(CODIGO, CodigoPorNombre(rcl, Texto(CLIENTE).trimmed()));
}

// An agent who sees only his own customers does not quote for those of others.
bool TFormAsistenteNuevoPresupuesto6::DeOtroAgente() const
{
  // A code that is not in the table counts as nobody's and gives false here; Aceptar() rejects it
  // with its own message.
  const QString codigo = Texto(CODIGO);
  return !de_cliente("Código", codigo, "Código").isEmpty() && !VeAgente(de_cliente("Código", codigo, "Codigo Agente"));
}

void TFormAsistenteNuevoPresupuesto6::CodigoCambiado()
{
  const QString codigo = Texto(CODIGO);
  // No code is no error: a job can be for a customer known by name alone.
  if (codigo.isEmpty()) return;
  if (DeOtroAgente()) return OlvidarCliente();
  PonerTexto(CLIENTE, de_cliente("Código", codigo, "Nombre"));
}

bool TFormAsistenteNuevoPresupuesto6::Completa() const
{
  // A product is demanded only if there is one to choose; with an empty list the page can still be
  // completed.
  return !Texto(TIRADA).isEmpty() && (!Texto(PRODUCTO).isEmpty() || ElCombo(PRODUCTO)->count() == 0);
}

// Checks from the customer to the quantities and stops at the first that fails, with the focus on
// its field. The job is made by Terminar(), so whatever must hold for it has to be tested before
// that call.
bool TFormAsistenteNuevoPresupuesto6::Aceptar()
{
  AnadirASecuencia("Ejemplares: " + Texto(TIRADA));
  AnadirASecuencia("Producto: " + Texto(PRODUCTO));
  if (DeOtroAgente()) {
    OlvidarCliente();
    return Rechazar(CLIENTE);
  }
  const QString codigo = Texto(CODIGO);
  // Another customer's code in its place would take the job with the next Enter.
  if (!codigo.isEmpty() && de_cliente("Código", codigo, "Código").isEmpty())
    return Rechazar(CODIGO, "There is no customer with the ID \"" + codigo + "\".");
  // The field is hidden for other kinds of job, and what is left in it must not block them.
  if (ConOriginales() && NumeroAsistente(Texto(ORIGINALES)) <= 0) return RechazarNumero(ORIGINALES);
  if (NumeroAsistente(Texto(TIRADA)) <= 0) return RechazarNumero(TIRADA);
  return asistente.Terminar();
}

// Turns the page into answers. It checks nothing itself: Aceptar() has to have accepted the
// numbers first.
void TFormAsistenteNuevoPresupuesto6::Leer(TRespuestasAsistente& r) const
{
  r.cliente = Texto(CLIENTE).trimmed();
  r.codigo_cliente = Texto(CODIGO).trimmed();
  r.producto = Texto(PRODUCTO);
  r.ejemplares = NumeroAsistente(Texto(TIRADA));
  r.originales = ConOriginales() ? NumeroAsistente(Texto(ORIGINALES)) : 1;
  // One copy of 20 originals is taken as one of each, 20 in all, even with "Global" marked; 100
  // copies in total of the same 20 remain 100. The test for more than one original keeps an option
  // that is hidden but still marked from counting.
  r.por_original = r.originales > 1 && (Marcado("RadioButtonPorOriginal") || MenosQueOriginales());
}
