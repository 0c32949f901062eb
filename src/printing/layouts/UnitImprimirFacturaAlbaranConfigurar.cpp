/*
 * Builds the window that edits the layout of one version of a delivery note, purchase order or
 * invoice and draws a sample page beside the controls. The constructor puts together the tab pages
 * that suit the kind of document and then joins the controls to their keys. Each page method
 * creates its controls and, where one setting rules others, registers the condition that enables
 * them. The layout keys are read, checked and written by the base window, while the e-mail text
 * goes its own way through m_mensaje. The letterhead gets extra steps here because it can follow
 * that of the offers.
 */
#include "printing/layouts/UnitImprimirFacturaAlbaranConfigurar.h"

#include "common/Txt.h"
#include "printing/carta_oferta.h"
#include "printing/documents/documento_impreso.h"
#include "printing/documents/factura_albaran.h"
#include "printing/documents/muestra_documento.h"
#include "printing/layouts/UnitLetraImpreso.h"
#include "printing/versiones_iniciales.h"
#include "ui/ortografia.h"
#include "ui/series.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
QString rotulo(int tipo, const QString& version)
{
  constexpr int textos[] = {10752, 10753, 10750, 10751, 10754};  // by the kind
  // The kinds must be five consecutive numbers from ALBARAN_VALORADO on, in the order of the
  // table: that kind itself gives index 0 and text 10752, the next one index 1 and text 10753. A
  // new kind needs its entry here, or the index runs past the end.
  return St(textos[tipo - impreso::ALBARAN_VALORADO]) + version;
}

// Widths such as ANCHURA_CLIENTE use this one as well, so they share the limit of the X positions;
// heights have their own limit below.
QLineEdit* posicion_x(const QString& clave)
{
  return EditFlechas(clave, maximo_ancho_hoja);
}
QLineEdit* posicion_y(const QString& clave)
{
  return EditFlechas(clave, maximo_alto_hoja);
}
}

// The base class receives the section where the version is stored and the keys of this kind with
// their defaults. The page methods read m_tipo, so they can only be called from the body, once the
// members are set.
TFormImprimirFacturaAlbaranConfigurar::TFormImprimirFacturaAlbaranConfigurar(int tipo, const QString& version)
    : TVentanaDiseno("FormImprimirFacturaAlbaranConfigurar", rotulo(tipo, version),
                     SeccionFacturaAlbaran(tipo, version), ClavesConDefecto(TablaOpcionesFacturaAlbaran(tipo))),
      m_tipo(tipo),
      m_version(version)
{
  // The order of this list is the order of the tabs. Totals and payment come in between body and
  // e-mail for valued kinds only, which gives six tabs instead of four.
  QList<Pagina> paginas{PaginaDatos(), PaginaRecuadros(), PaginaCuerpo()};
  if (impreso::EsValorado(tipo)) paginas << PaginaTotales() << PaginaPago();
  paginas << PaginaMensaje();
  Columna ajustes{HojaYMembrete(HojasDocumento()), Pestanas("PageControl", paginas), Relleno()};
  if (medidas_pulgadas) ajustes.Anadir(Conversor());
  ComponerAjustes(Fila{ajustes, Hueco(4), Estirar(new TVistaPagina("VistaPagina"))}, {BotonDefectos()});
  // These are the keys that name a conversion between control and stored value. The list is the
  // same for every kind, although the combo of PORCENTAJE_IRPF is created only on the totals page
  // and not for orders.
  UnirClaves({{u"INTERLINEADO"_s, como::numero},
              {u"GROSOR_RECUADRO"_s, como::numero},
              {u"RADIO_RECUADRO"_s, como::entero},
              {u"CEROS_NUMERO"_s, como::entero},
              {u"PORCENTAJE_IRPF"_s, como::entero},
              {u"COLOR_RECUADRO"_s, ConversionColor()}});
  TomaRetencion("PORCENTAJE_IRPF");
}

// ---- Pages ----

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaDatos()
{
  const bool pedido = impreso::EsPedido(m_tipo);
  const QStringList titulos{u"Invoice No."_s,       u"No. ALBAR"_s,         u"REFERENCE No."_s,
                            u"Delivery Note No."_s, u"Delivery note No."_s, u"ORDER No."_s};
  Rejilla lugares{{"", "X", "Y"}};
  lugares.Anadir({St(pedido ? 10741 : 10743), posicion_x("X_CLIENTE"), posicion_y("Y_CLIENTE"),
                  Fila{Etiqueta({}, "Width:"), posicion_x("ANCHURA_CLIENTE"), Relleno()}});
  const Fila otros{Check("IMPRIMIR_ID", "ID"), Check("IMPRIMIR_FAX", "Fax"), Relleno()};
  // An order has no row for the tax number, so the ID and fax checks take a row of their own
  // across three columns. The other kinds place them behind the position of that number.
  if (pedido)
    lugares.Anadir({"", Ocupar(otros, 3)});
  else
    lugares.Anadir(
        {Combo("NOMBRE_CIF", {"Tax Identification Code:", "TIN:", "EIN:", "SSN:", "RFC:", "RUT:", "RIF:"}, 16),
         posicion_x("X_CIF"), posicion_y("Y_CIF"), otros});
  // The title chosen here also has to be valid in a file name, which Comprobar verifies before
  // anything is saved.
  lugares.Anadir({Combo("NOMBRE_FACTURA_ALBARAN", titulos, 16), posicion_x("X_NUMERO"), posicion_y("Y_NUMERO"),
                  Fila{Etiqueta({}, "Digits:"), Combo("CEROS_NUMERO", Serie("0:10"), 4),
                       Letra("_TITULO", "A", "Font of title and number"), Relleno()}});
  lugares.Anadir({Edit("NOMBRE_FECHA", 16), posicion_x("X_FECHA"), posicion_y("Y_FECHA")});
  return {"TabSheetDatos", "Data",
          Columna{lugares,
                  Formulario{{"Reference:", Edit("NOMBRE_SU_REFERENCIA", 16)},
                             {"Carrier:", Edit("NOMBRE_TRANSPORTISTA", 16)}},
                  Relleno()}};
}

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaRecuadros()
{
  const QStringList interlineados = Serie("1 1.05 1.1 1.15 1.2 1.25 1.3 1.4 1.5 1.6 1.7 1.8 1.9 2 2.1 2.2 2.3 2.4 2.5"),
                    grosores = Serie("0.05 0.1 0.15 0.2 0.25 0.3 0.4 0.5 0.6 0.7 0.8 0.9 1 1.25 1.5 1.75 2");
  Rejilla cajas{{"", "X1", "Y1", "X2", "Y2"}};
  // Derives five keys from one word: NUMERO gives the check IMPRIMIR_RECUADRO_NUMERO and the
  // corners X1_RECUADRO_NUMERO, Y1_RECUADRO_NUMERO, X2_RECUADRO_NUMERO and Y2_RECUADRO_NUMERO.
  // They have to match the names in the table of options.
  const auto caja = [&](const QString& texto, const QString& cual) {
    const QString casilla = u"IMPRIMIR_RECUADRO_"_s + cual;
    const auto esquina = [&](const char* eje) { return QString::fromLatin1(eje) + u"_RECUADRO_"_s + cual; };
    cajas.Anadir({Check(casilla, texto), posicion_x(esquina("X1")), posicion_y(esquina("Y1")),
                  posicion_x(esquina("X2")), posicion_y(esquina("Y2"))});
    // The condition is stored and asked later, after this lambda has returned, so casilla is
    // captured by value.
    for (const char* eje : {"X1", "Y1", "X2", "Y2"})
      HabilitarSi(esquina(eje), [this, casilla] { return Marcado(casilla); });
  };
  caja(impreso::EsPedido(m_tipo) ? u"Supplier box:"_s : St(10744), u"CLIENTE"_s);
  caja(u"Box No.:"_s, u"NUMERO"_s);
  // IMPRIMIR_RECUADRO is a separate key from the checks of the two boxes and does not disable
  // their corners. It rules the positions on the totals and payment pages, which ask for it by
  // name.
  return {"TabSheetRecuadros", "Fonts and boxes",
          Columna{Formulario{{"Font and general size:", Fila{Letra({}, "Font ..."), Relleno()}},
                             {"Spacing:", Combo("INTERLINEADO", interlineados, 6)}},
                  Hueco(), Check("IMPRIMIR_RECUADRO", "Print headers and boxes"),
                  Parrafo("LabelPreimpreso",
                          "Without them only the data is printed: the sheet is preprinted with boxes "
                          "and headers."),
                  Hueco(), cajas,
                  Formulario{{"Line width:", Fila{Combo("GROSOR_RECUADRO", grosores, 6), Etiqueta({}, "mm"),
                                                  ComboColor("COLOR_RECUADRO"), Relleno()}},
                             {"Rounded corners:", Combo("RADIO_RECUADRO", Serie("0:7"), 6), "mm"}},
                  Relleno()}};
}

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaCuerpo()
{
  const bool valorado = impreso::EsValorado(m_tipo), pedido = impreso::EsPedido(m_tipo);
  Rejilla columnas{{"Column", "Title", "X"}};
  const auto columna = [&](const Pieza& cual, const char* titulo, const char* x, const Pieza& detras = {}) {
    columnas.Anadir({cual, Edit(titulo, 14), posicion_x(x), detras});
  };
  // Makes the check of an optional column and ties the named controls to it. It runs as an
  // argument of columna, before columna creates the title and X fields, so HabilitarSi has to
  // accept names that have no control yet. The stored condition keeps casilla as a bare pointer:
  // pass a literal, not a temporary text.
  const auto opcional = [&](const char* casilla, const char* texto, std::initializer_list<const char*> suyos) {
    for (const char* control : suyos) HabilitarSi(control, [this, casilla] { return Marcado(casilla); });
    return Check(casilla, texto);
  };
  columna(opcional("INCLUIR_CONCEPTO", "Reference", {"NOMBRE_REFERENCIA", "X_CONCEPTO"}), "NOMBRE_REFERENCIA",
          "X_CONCEPTO");
  columna("Description", "NOMBRE_DESCRIPCION", "X_DESCRIPCION",
          Fila{Etiqueta({}, "Width:"), posicion_x("ANCHURA_DESCRIPCION"), Relleno()});
  // Units and reams are offered for orders only. The other kinds pass an empty piece, so the row
  // keeps its four cells.
  columna("Quantity", "NOMBRE_CANTIDAD", "X_CANTIDAD",
          pedido ? Pieza(Fila{Check("INCLUIR_UNIDAD", "Unit"), Check("INCLUIR_RESMAS", "Reams"), Relleno()}) : Pieza());
  if (valorado) {
    // The check for included tax depends on the unit price too, so it is disabled along with the
    // title and position when the column is left out.
    columna(opcional("INCLUIR_PRECIO_UNITARIO", "Unit price",
                     {"NOMBRE_PRECIO_UNITARIO", "X_PRECIO_UNITARIO", "PRECIO_UNITARIO_CON_IVA"}),
            "NOMBRE_PRECIO_UNITARIO", "X_PRECIO_UNITARIO", Check("PRECIO_UNITARIO_CON_IVA", "Included TAX/VAT"));
    columna("Amount", "NOMBRE_IMPORTE", "X_IMPORTE");
  }
  return {
      "TabSheetCuerpo", "Body",
      Columna{Fila{Etiqueta({}, "Start body (Y):"), posicion_y("Y_INICIO_CUERPO"), Hueco(),
                   Etiqueta({}, "Final Body (Y):"), posicion_y("Y_FINAL_CUERPO"), Relleno()},
              Hueco(), columnas,
              Parrafo("LabelColumnas", "Reference and description begin at their X, figures end there."), Relleno()}};
}

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaTotales()
{
  const bool pedido = impreso::EsPedido(m_tipo);
  // Positions of the totals count only when boxes and headers are not printed. The state is asked
  // each time and not fixed here, so ticking IMPRIMIR_RECUADRO on another tab takes effect on this
  // one.
  const auto preimpreso = [this] { return !Marcado("IMPRIMIR_RECUADRO"); };
  Rejilla importes{{"Amount", "Title", "X", "Y"}};
  // Adds one total from its key: IVA gives NOMBRE_IVA, X_IVA, Y_IVA and ALINEACION_DERECHA_IVA.
  // The title stays enabled in both modes, since only the position and the alignment depend on
  // preimpreso.
  const auto importe = [&](const char* cual, const QStringList& titulos, const QString& clave) {
    const QString lado = u"ALINEACION_DERECHA_"_s + clave;
    importes.Anadir({cual, Combo(u"NOMBRE_"_s + clave, titulos, 14), posicion_x(u"X_"_s + clave),
                     posicion_y(u"Y_"_s + clave), Check(lado, "Align Right")});
    for (const QString& control : {u"X_"_s + clave, u"Y_"_s + clave, lado}) HabilitarSi(control, preimpreso);
  };
  importe("Taxable base", {}, u"BASE_IMPONIBLE"_s);
  importe("TAX / VAT", {"VAT", "TAX", "IGIC"}, u"IVA"_s);
  // The percentage has neither title nor alignment, so it cannot go through importe and gets its
  // condition separately below.
  importes.Anadir({"% VAT", Pieza(), posicion_x("X_PORCENTAJE_IVA"), posicion_y("Y_PORCENTAJE_IVA")});
  if (!pedido) importe("Withholding", {"Personal Income Tax"}, u"IRPF"_s);
  importe("Total net", {}, u"TOTAL_NETO"_s);
  for (const char* control : {"X_PORCENTAJE_IVA", "Y_PORCENTAJE_IVA"}) HabilitarSi(control, preimpreso);
  // The total in words is offered only when the program runs in Spanish. Its check is free at all
  // times, only its position depends on preimpreso.
  if (IdiomaEjecutable() == IDIOMA_ESPANOL) {
    importes.Anadir({Check("TOTAL_NETO_EN_LETRAS", St(10756)), Pieza(), posicion_x("X_TOTAL_NETO_EN_LETRAS"),
                     posicion_y("Y_TOTAL_NETO_EN_LETRAS")});
    for (const char* control : {"X_TOTAL_NETO_EN_LETRAS", "Y_TOTAL_NETO_EN_LETRAS"}) HabilitarSi(control, preimpreso);
  }
  Formulario otros;
  if (!pedido) {
    otros.Anadir({"Discount:", Edit("NOMBRE_DESCUENTO", 14)});
    // Withholding is written as a negative percentage, with 0 for none.
    otros.Anadir({"Withholding of new invoices:", Combo("PORCENTAJE_IRPF", {"0", "-1", "-15", "-18", "-35"}, 6), "%"});
  }
  return {"TabSheetTotales", "Total Amounts",
          Columna{importes, otros,
                  Parrafo("LabelTotales",
                          "Positions hold on preprinted sheets. With boxes, the totals stand below the "
                          "body, each under the other."),
                  Relleno()}};
}

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaPago()
{
  const bool siempre = m_tipo == impreso::FACTURA;
  // On invoices the payment is a fixed part and the check INCLUIR_FORMA_PAGO is never created.
  // Testing siempre first keeps Marcado from being asked for a control that is not there.
  const auto incluido = [this, siempre] { return siempre || Marcado("INCLUIR_FORMA_PAGO"); };
  Rejilla lineas{{"", "Title", "X", "Y"}};
  lineas.Anadir({"Payment", Edit("NOMBRE_FORMA_PAGO", 14), posicion_x("X_FORMA_PAGO"), posicion_y("Y_FORMA_PAGO"),
                 Fila{Etiqueta({}, "Width:"), posicion_x("ANCHURA_FORMA_PAGO"), Relleno()}});
  lineas.Anadir({"Due date", Edit("NOMBRE_VENCIMIENTOS", 14), posicion_x("X_IMPORTE_VENCIMIENTO"),
                 posicion_y("Y_IMPORTE_VENCIMIENTO")});
  // This row and the two after it have only a title, with no position keys of their own.
  lineas.Anadir({"Account", Edit("NOMBRE_CUENTA", 14)});
  lineas.Anadir({"Deposit", Edit("NOMBRE_ANTICIPO", 14)});
  lineas.Anadir({"Remaining", Edit("NOMBRE_RESTANTE", 14)});
  // A position needs both conditions. A delivery note with payment included and IMPRIMIR_RECUADRO
  // ticked keeps its titles enabled, while X, Y and width are disabled. The lambda copies incluido
  // because it is called after this method has ended.
  for (const char* control :
       {"X_FORMA_PAGO", "Y_FORMA_PAGO", "ANCHURA_FORMA_PAGO", "X_IMPORTE_VENCIMIENTO", "Y_IMPORTE_VENCIMIENTO"})
    HabilitarSi(control, [this, incluido] { return incluido() && !Marcado("IMPRIMIR_RECUADRO"); });
  for (const char* control :
       {"NOMBRE_FORMA_PAGO", "NOMBRE_VENCIMIENTOS", "NOMBRE_CUENTA", "NOMBRE_ANTICIPO", "NOMBRE_RESTANTE"})
    HabilitarSi(control, incluido);
  Columna pagina;
  if (!siempre) pagina.Anadir(Check("INCLUIR_FORMA_PAGO", "Include payment"));
  return {"TabSheetPago", "Payment", pagina.Anadir(lineas).Anadir(Relleno())};
}

Pagina TFormImprimirFacturaAlbaranConfigurar::PaginaMensaje()
{
  // MemoCuerpo belongs to no layout key: Leer fills it, and Escribir stores it by way of
  // EscribirMensajeDocumento.
  return {"TabSheetCuerpoMensaje", "E-mail body",
          Columna{Parrafo("LabelMensaje", "Body text of the message to be sent as PDF attachment:"),
                  Estirar(Memo("MemoCuerpo", 8)), Fila{Relleno(), Enlace("LabelOrtografia", "Check spelling", [this] {
                                                         QString texto = Texto("MemoCuerpo");
                                                         // The check works on a copy, and the memo is touched
                                                         // only when RevisarOrtografia returns true.
                                                         if (RevisarOrtografia(texto)) PonerTexto("MemoCuerpo", texto);
                                                       })}}};
}

// ---- Values ----

QString TFormImprimirFacturaAlbaranConfigurar::SeccionLeida() const
{
  // This may be a section other than the version's own, which is how Leer recognises a version
  // that has not been stored.
  return SeccionLeidaFacturaAlbaran(m_tipo, m_version);
}

QString TFormImprimirFacturaAlbaranConfigurar::Guardado(const QString& clave, const QString& defecto) const
{
  return LeerOpcionFacturaAlbaran(SeccionLeida(), clave, defecto);
}

// The user's own versions go back to the layout that the program brings too, and to the letterhead of the offers.
QString TFormImprimirFacturaAlbaranConfigurar::ValorInicial(const QString& clave, const QString& defecto) const
{
  // The letterhead keys must be caught first, otherwise they would be looked up in the section of
  // version_inicial like the rest.
  if (ClavesMembrete().contains(clave)) return MembreteDeOfertas(clave);
  return ValorInicialImpreso(SeccionFacturaAlbaran(m_tipo, version_inicial), clave, defecto);
}

void TFormImprimirFacturaAlbaranConfigurar::Leer()
{
  TVentanaDiseno::Leer();
  // A version that has not been stored yet takes the letterhead of the layout that it shows with it.
  const bool ajeno = SeccionLeida() != SeccionFacturaAlbaran(m_tipo, m_version);
  // The letterhead keys are handed over as a group unless two things hold at once: the section
  // being read is not this version's own, and it has a letterhead of its own. A version with its
  // own section therefore hands over the whole group.
  GuardarJuntas(ajeno && TieneMembretePropio(SeccionLeida()) ? QStringList() : ClavesMembrete());
  QString texto;
  const bool leido = LeerMensajeDocumento(m_tipo, m_version, texto);
  m_mensaje.Poner(*this, "MemoCuerpo", texto);
  // When the text cannot be read the memo is disabled, so that nothing typed over an empty box can
  // replace the stored message. The layout can still be edited.
  Habilitar("MemoCuerpo", leido);
  if (!leido) h_mensaje_key("The text of the e-mail cannot be read and stays as it is.");
}

bool TFormImprimirFacturaAlbaranConfigurar::Comprobar()
{
  if (!NombreArchivoValido(Texto("NOMBRE_FACTURA_ALBARAN")))  // PDF files bear it
    return Rechazar("NOMBRE_FACTURA_ALBARAN", St(10755));
  QString mensaje;
  // The message is read again at this point, so that m_mensaje judges it against the text as it
  // now stands. If it cannot be read, this step is skipped and the remaining checks go on.
  if (LeerMensajeDocumento(m_tipo, m_version, mensaje) && !m_mensaje.Comprobar(mensaje)) return false;
  return TVentanaDiseno::Comprobar();
}

void TFormImprimirFacturaAlbaranConfigurar::Escribir(bool& ok)
{
  // The message goes first, and only if it has changed. When writing it fails, ok turns false and
  // the layout is not written at all.
  ok = !m_mensaje.Cambiado() || EscribirMensajeDocumento(m_tipo, m_version, Texto("MemoCuerpo"));
  if (ok) TVentanaDiseno::Escribir(ok);
  // Cambiada is asked after the base has written, so it must still report the changes at that
  // moment.
  if (!ok || std::ranges::none_of(ClavesMembrete(), [this](const QString& clave) { return Cambiada(clave); })) return;
  const auto de_ofertas = [this](const QString& clave) { return Valor(clave) == MembreteDeOfertas(clave); };
  // The section is set to follow the offers only when every letterhead key equals theirs; one
  // different key is enough to leave it with its own.
  if (std::ranges::all_of(ClavesMembrete(), de_ofertas))
    SeguirMembreteDeOfertas(SeccionFacturaAlbaran(m_tipo, m_version));
}

void TFormImprimirFacturaAlbaranConfigurar::PintarMuestra()
{
  topciones_factura_albaran opciones;
  LeerOpcionesImpreso(TablaOpcionesFacturaAlbaran(m_tipo), opciones, Lector());
  // The options are adjusted to the kind before anything uses them, because the sample data, the
  // composed content and the document all take the same values.
  AjustarOpcionesFacturaAlbaran(m_tipo, opciones);
  const QSizeF hoja = LeerHojaDeFormato(opciones.FORMATO_PAGINA);
  // With no usable sheet size the view keeps the last page drawn.
  if (hoja.isEmpty()) return;  // still being typed
  TDatosDocumento muestra = MuestraDocumento(m_tipo, opciones);
  muestra.membrete = Membrete();
  Control<TVistaPagina>("VistaPagina")
      ->Poner(DocumentoFacturaAlbaran(ComponerContenido(muestra, m_tipo, opciones), opciones, hoja));
}

void ConfigurarFacturaAlbaran(int tipo, const QString& version)
{
  // The window is a temporary that lives until Editar returns, which covers the stored conditions
  // that hold its pointer.
  TFormImprimirFacturaAlbaranConfigurar(tipo, version).Editar();
}
