/*
 * Builds the layout window of a version of the customer's offer, with a sample of the offer beside
 * it. The constructor joins three pages of controls to the keys of the version, and two buttons
 * open further windows for its texts and its quote data. Those windows work on the same stored
 * section, so this one reads again after each of them closes. PintarMuestra turns the current
 * options into a sample letter and shows it.
 */
#include "printing/layouts/UnitImprimirPresupuestoConfigurar.h"

#include "common/Txt.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
// Limit of the X positions in this window. The width of the names uses maximo_ancho_hoja instead.
constexpr int maximo_x = 250;

// Pairs each code from 0 to 5 with today's date written in that format. The combo shows the dates
// and the conversion of FORMATO_FECHA maps them to the codes, so both have to come from here to
// agree.
QList<QPair<QString, QString>> formatos_fecha()
{
  QList<QPair<QString, QString>> formatos;
  for (int i = 0; i < 6; ++i)
    formatos.append({QString::number(i), FechaALargoFormatoImpreso(i, tiempo_sistema_dd_mm_aaaa())});
  return formatos;
}

}

TFormImprimirPresupuestoConfigurar::TFormImprimirPresupuestoConfigurar(const QString& version)
    : TVentanaOferta("FormImprimirPresupuestoConfigurar", St(10762) + version, version), m_version(version)
{
  Columna ajustes{HojaYMembrete(HojasDocumento()),
                  Pestanas("PageControlOpciones", {PaginaCliente(), PaginaTextos(), PaginaDatos()}), Relleno()};
  if (medidas_pulgadas) ajustes.Anadir(Conversor());
  ComponerAjustes(Fila{ajustes, Hueco(4), Estirar(new TVistaPagina("VistaPagina"))}, {BotonDefectos()});
  QHash<QString, TConversion> conversiones{{"FORMATO_FECHA", como::opciones(formatos_fecha())}};
  // These are the lines that PaginaCliente gives an alignment combo. A line added there needs its
  // name here too, or its alignment is joined without ConversionAlineacion.
  for (const char* linea : {"CLIENTE", "ID_CLIENTE", "TELEFONO", "FAX", "CONTACTO"})
    conversiones.insert(u"ALINEACION_"_s + QLatin1String(linea), ConversionAlineacion());
  UnirClaves(conversiones);
}

Pagina TFormImprimirPresupuestoConfigurar::PaginaCliente()
{
  Rejilla lineas{{"", "X", "Y", "Alignment"}};
  // One word gives the three keys of a line: FAX leads to POSICION_FAX_X, POSICION_FAX_Y and
  // ALINEACION_FAX.
  const auto linea = [&](const Pieza& rotulo, const QString& clave, const Pieza& letra) {
    lineas.Anadir({rotulo, EditFlechas(u"POSICION_"_s + clave + u"_X"_s, maximo_x),
                   EditFlechas(u"POSICION_"_s + clave + u"_Y"_s, maximo_alto_hoja),
                   ComboAlineacion(u"ALINEACION_"_s + clave), letra});
  };
  // The customer's own line has no check, so its controls are not tied to any condition.
  linea("Customer data posit.:", "CLIENTE", {});
  const std::array<std::array<const char*, 3>, 4> opcionales = {
      {{"INCLUIR_ID_CLIENTE", "ID_CLIENTE", "Incl. Customer ID:"},
       {"INCLUIR_TELEFONO", "TELEFONO", "Include phone #:"},
       {"INCLUIR_FAX", "FAX", "Include FAX:"},
       {"INCLUIR_CONTACTO", "CONTACTO", "Include contact:"}}};
  for (const auto& [casilla, clave, rotulo] : opcionales) {
    const QString bloque = u'_' + QString::fromLatin1(clave), cual = QString::fromLatin1(casilla);
    linea(Check(cual, rotulo), clave, Letra(bloque, "A", "Font of this line"));
    // The font button is disabled together with the position and the alignment. The name of the
    // check is copied into the stored condition, since cual ends with each turn of the loop.
    for (const QString& control : {u"POSICION"_s + bloque + u"_X"_s, u"POSICION"_s + bloque + u"_Y"_s,
                                   u"ALINEACION"_s + bloque, u"ButtonLetra"_s + bloque})
      HabilitarSi(control, [this, cual] { return Marcado(cual); });
  }
  return {"TabSheetCliente", "Customer data",
          Columna{lineas, Hueco(),
                  Fila{Letra("_NOMBRE_CLIENTE", "Customer name format ..."),
                       Letra("_DIRECCION_CLIENTE", "Customer address format ..."), Relleno()},
                  Relleno()}};
}

Pagina TFormImprimirPresupuestoConfigurar::PaginaTextos()
{
  QStringList fechas;
  for (const auto& [codigo, fecha] : formatos_fecha()) fechas << fecha;
  Rejilla lineas{{"", "X", "Y"}};
  lineas.Anadir({"Quote Number position:", EditFlechas("POSICION_NUMERO_PRESUPUESTO_X", maximo_x),
                 EditFlechas("POSICION_NUMERO_PRESUPUESTO_Y", maximo_alto_hoja),
                 Letra("_NUMERO", "A", "Font of the number")});
  lineas.Anadir({"Date position:", EditFlechas("POSICION_FECHA_X", maximo_x),
                 EditFlechas("POSICION_FECHA_Y", maximo_alto_hoja), Letra("_FECHA", "A", "Font of the date")});
  lineas.Anadir({"Beginning of the body:", EditFlechas("COMIENZO_CUERPO_X", maximo_x),
                 EditFlechas("COMIENZO_CUERPO_Y", maximo_alto_hoja)});
  // The footer has no X of its own; the empty piece keeps its height under the Y heading.
  lineas.Anadir({"Footer position:", Pieza(), EditFlechas("POSICION_POSTDATA_Y", maximo_alto_hoja),
                 Letra("_POST_DATA", "A", "Font of the footer")});
  return {"TabSheetTextos", "Texts",
          Columna{lineas,
                  Formulario{{"Date format:", ComboLista("FORMATO_FECHA", fechas, 24)},
                             {"Font and general size:", Fila{Letra({}, "Font ..."), Relleno()}}},
                  Hueco(),
                  Fila{Boton("ButtonTextos", "Define the texts ...",
                             [this] {
                               TFormImprimirPresupuestoConfigurarTextos(m_version).Editar();
                               // The texts window may have stored keys of this same version, so
                               // they are read back before the sample can show them.
                               ReleerAjenas();
                             }),
                       Relleno()},
                  Relleno()}};
}

Pagina TFormImprimirPresupuestoConfigurar::PaginaDatos()
{
  // Only the X of the quote data is set on this page, there is no field for a height.
  return {
      "TabSheetDatos", "Quote data",
      Columna{Formulario{{"Quote data position:", EditFlechas("POSICION_DATOS_X", maximo_x)},
                         {"Maximum width of names:", EditFlechas("ANCHURA_MAXIMA_NOMBRES", maximo_ancho_hoja), "mm"}},
              Hueco(),
              Fila{Letra("_NOMBRES", "Names of fields format ..."), Letra("_DATOS", "Data format ..."), Relleno()},
              Fila{Letra("_DESCRIPCION", "Job description format ..."), Relleno()}, Hueco(),
              Fila{Boton("ButtonDatos", "Details of the quote to include ...",
                         [this] {
                           TFormImprimirPresupuestoConfigurarDatos(m_version).Editar();
                           // As with the texts, the choices made in the other window reach this
                           // one only by reading them again.
                           ReleerAjenas();
                         }),
                   Relleno()},
              Relleno()}};
}

void TFormImprimirPresupuestoConfigurar::PintarMuestra()
{
  topciones_oferta opciones;
  LeerOpcionesImpreso(TablaOpcionesOferta(), opciones, Lector());
  const QSizeF hoja = LeerHojaDeFormato(opciones.FORMATO_PAGINA);
  // An unreadable size leaves the previous page in view.
  if (hoja.isEmpty()) return;  // still being typed
  // The sample needs the version besides the options, which come from the controls. The letterhead
  // is added afterwards, before the document is made.
  TCartaOferta carta = CartaDeMuestra(m_version, opciones);
  carta.membrete = Membrete();
  Control<TVistaPagina>("VistaPagina")->Poner(DocumentoOferta(carta, opciones, hoja));
}

void ConfigurarOferta(const QString& version)
{
  TFormImprimirPresupuestoConfigurar(version).Editar();
}
