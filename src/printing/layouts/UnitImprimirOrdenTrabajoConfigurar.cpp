/*
 * Builds the layout window of one version of the work order, with a sample route sheet beside the
 * settings. The constructor creates the controls and joins them to their keys. PintarMuestra reads
 * the options, lets hoja_de_muestra fill an invented job that obeys them and gives the resulting
 * document to the page view. Reading, checking and writing are left to TVentanaDiseno.
 */
#include "printing/layouts/UnitImprimirOrdenTrabajoConfigurar.h"

#include "common/Txt.h"
#include "printing/carta_oferta.h"
#include "printing/jobsheet/documento_hoja.h"

using namespace ui;
using namespace Qt::StringLiterals;

TFormImprimirOrdenTrabajoConfigurar::TFormImprimirOrdenTrabajoConfigurar(const QString& version)
    : TVentanaDiseno("FormImprimirOrdenTrabajoConfigurar", St(769) + version, SeccionOrdenTrabajo(version),
                     ClavesConDefecto(TablaOpcionesOrdenTrabajo()))
{
  // Sizes are in millimetres with the height first: A4 is 297 x 210, and A5H, lying on its side,
  // 148.5 x 210. The last entry invites the user to type a size, which PintarMuestra may meet half
  // written.
  const QStringList hojas{u"A5H 148.5 x 210"_s,         u"A4 297 x 210"_s,
                          u"Letter 279.4 x 215.9"_s,    u"StatementH 139.7 x 215.9"_s,
                          u"Executive 266.7 x 184.2"_s, u"<Other (type in)>"_s};
  // The four margins share the limit of the sheet height, the left and right ones included.
  const auto margen = [](const char* clave) { return EditFlechas(QString::fromLatin1(clave), maximo_alto_hoja); };
  const Pagina datos{
      "TabSheetDatos", "Data to show",
      Columna{Check("INCLUIR_CONTACTO", "Include contact"), Check("INCLUIR_TELEFONO", "Include Phone"),
              Check("INCLUIR_EMAIL", "Include e-mail address"), Check("INCLUIR_FAX", "Include FAX"),
              Check("INCLUIR_PRESUPUESTO", "Include No quote"), Check("INCLUIR_AGENTE", "Include agent"),
              Check("INCLUIR_CASILLAS", "Include boxes to record actual times and consumptions"),
              Check("MOSTRAR_TIEMPOS", "Show expected production and preparation times"),
              Check("MOSTRAR_OPERACIONES_UNITARIAS", "Show units of operations with unit cost = 1"), Relleno()}};
  const Pagina imagen{
      "TabSheetImagen", "Work Image",
      Columna{
          Parrafo("LabelImagen", "Prints the image of work defined in the link Image/Docs on the main tab of the WO."),
          Check("IMPRIMIR_IMAGEN", "Print image of work"), Check("IMAGEN_GRANDE", "Large size"),
          Check("AVISAR_FALTA_IMAGEN", "Warning if the image file is missing"), Relleno()}};
  Columna ajustes{HojaYMembrete(hojas),
                  Formulario{{"Top margin:", Fila{margen("MARGEN_SUPERIOR"), Etiqueta({}, "Bottom margin:"),
                                                  margen("MARGEN_INFERIOR"), Relleno()}},
                             {"Left Margin:", Fila{margen("MARGEN_IZQUIERDO"), Etiqueta({}, "Right Margin:"),
                                                   margen("MARGEN_DERECHO"), Relleno()}},
                             {"Text to display:", Edit("NOMBRE", 22)}},
                  Pestanas("PageControlOpciones", {datos, imagen}), Relleno()};
  if (medidas_pulgadas) ajustes.Anadir(Conversor());
  ComponerAjustes(Fila{ajustes, Hueco(4), Estirar(new TVistaPagina("VistaPagina"))}, {BotonDefectos()});
  // Size and warning mean nothing without the image, so both depend on its check.
  for (const char* control : {"IMAGEN_GRANDE", "AVISAR_FALTA_IMAGEN"})
    HabilitarSi(control, [this] { return Marcado("IMPRIMIR_IMAGEN"); });
  Control("NOMBRE")->setToolTip("Defines the name that is identified in the workshop");
  UnirClaves();
}

namespace
{
// A route sheet that shows a version at work.
THojaTrabajo hoja_de_muestra(const topciones_orden_trabajo& o)
{
  THojaTrabajo h;
  h.listado = TListadoTrabajo::HojaRuta;
  h.titulo = o.NOMBRE + u" 701"_s;
  h.entrega = St(243) + FechaAInterfaz(tiempo_sistema_dd_mm_aaaa());
  h.cabecera.append({St(226), u"Green Valley Farms (1024)"_s, true});
  // Contact, phone, fax and e-mail share one row. With all four off the text stays empty and the
  // row is left out. With the e-mail alone it would begin with a space, which trimmed removes.
  QString contacto;
  if (o.INCLUIR_CONTACTO) contacto += u"Ms Taylor"_s;
  if (o.INCLUIR_TELEFONO) contacto += St(227) + u"555 010 020"_s;
  if (o.INCLUIR_FAX) contacto += St(228) + u"555 010 021"_s;
  if (o.INCLUIR_EMAIL) contacto += u" - taylor@greenvalley.example"_s;
  if (!contacto.isEmpty()) h.cabecera.append({St(229), contacto.trimmed()});
  if (o.INCLUIR_AGENTE) h.cabecera.append({St(230), u"Mr Miller"_s});
  if (o.INCLUIR_PRESUPUESTO) h.cabecera.append({St(231), u"1500"_s});
  h.cabecera.append({St(232), u"Leaflet, four colours on both sides"_s, true});
  h.cabecera.append({St(233), texto_numero_a_puntos(u"5000"_s), true});
  // With INCLUIR_CASILLAS the cells hold one space instead of no text, so that they are not empty
  // for the document. The expected time is likewise present or missing as MOSTRAR_TIEMPOS says.
  const QString caja = o.INCLUIR_CASILLAS ? u" "_s : QString(), hora = o.MOSTRAR_TIEMPOS ? u"0.5 h"_s : QString();
  TSeccionHoja impresion;
  impresion.titulo = St(259) + u':';
  impresion.datos = {{St(267), u"OFFSET 52"_s, true}, {St(271), u"1300"_s, true, o.INCLUIR_CASILLAS}};
  h.secciones << impresion;
  h.materiales.append({u"GLOSS135"_s, u"Coated gloss 135 g/m²"_s, {u"650"_s, caja}});
  // Behind the quantity come two pairs, each an expected time followed by the cell for the actual
  // one.
  h.operaciones.append({u"FOLDING"_s, u"One fold"_s, {u"5000"_s, hora, caja, hora, caja}});
  if (o.IMPRIMIR_IMAGEN) {
    h.titulo_imagen = St(877) + u':';
    // A plain grey area stands in for the picture, 300 x 200 pixels when large and 60 x 200
    // otherwise. It must be filled, because QImage leaves new pixels uninitialised.
    h.imagen = QImage(o.IMAGEN_GRANDE ? 300 : 60, 200, QImage::Format_RGB32);
    h.imagen.fill(QColor(0xE0, 0xE4, 0xE8));
  }
  return h;
}
}

void TFormImprimirOrdenTrabajoConfigurar::PintarMuestra()
{
  topciones_orden_trabajo opciones;
  // The options serve twice: they decide what the sample contains and then how the document is
  // laid out.
  LeerOpcionesImpreso(TablaOpcionesOrdenTrabajo(), opciones, Lector());
  const QSizeF hoja = LeerHojaDeFormato(opciones.FORMATO_PAGINA);
  // The page already in view stays until the size can be read.
  if (hoja.isEmpty()) return;  // still being typed
  THojaTrabajo muestra = hoja_de_muestra(opciones);
  muestra.membrete = Membrete();
  Control<TVistaPagina>("VistaPagina")->Poner(DocumentoHojaTrabajo(muestra, opciones, hoja));
}

void ConfigurarOrdenTrabajo(const QString& version)
{
  TFormImprimirOrdenTrabajoConfigurar(version).Editar();
}
