#include "invoicing/UnitImprimirFacturaAlbaran.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "ui/elegir.h"
#include "ui/impresora.h"
#include "ui/series.h"

using namespace ui;

TFormImprimirFacturaAlbaran::TFormImprimirFacturaAlbaran(TEmision& emision)
    : TVentana("FormImprimirFacturaAlbaran", emision.PorClase(10479, 10481, 11084)), m_emision(emision)
{
  const auto version = [this] { return Texto("ComboBoxVersion"); };
  Componer(
      Columna{Parrafo("LabelExplicacion", emision.PorClase(10480, 10482, 11085) + ' ' + emision.documento().codigo +
                                              ": " + emision.documento().socio),
              Formulario{
                  {"Copies:", Combo("ComboBoxCopias", Serie("1:7"), 6)},
                  {"Document version:",
                   Fila{ComboLista("ComboBoxVersion", LeerVersionesImpreso(emision.Tipo()), 20),
                        Boton("ButtonVistaPrevia", "Preview", [=, this] { m_emision.MostrarVistaPrevia(version()); }),
                        Boton("ButtonConfigurar", "Configure ...",
                              [=, this] { ConfigurarFacturaAlbaran(m_emision.Tipo(), version()); })}}},
              Parrafo("LabelNota", "New versions are made in \"Currency and options\" of the main window.")},
      {Boton("ButtonConfigurarImpresora", "Printer ...", [this] { ElegirImpresora(this); }), Relleno(),
       Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonImprimir", "Print", [this] { ButtonImprimirClick(); })});
  TomaNumero("ComboBoxCopias", tnumero::ENTERO);
}

void TFormImprimirFacturaAlbaran::FormShow()
{
  PonerTexto("ComboBoxCopias", "1");
  PonerTexto("ComboBoxVersion", VersionImpresoPorDefecto(m_emision.Tipo()));
}

void TFormImprimirFacturaAlbaran::ButtonImprimirClick()
{
  constexpr int maximo_copias = 100;
  if (!ComprobarEscrito()) return;
  if (Numero("ComboBoxCopias") > maximo_copias)
    return void(
        Rechazar("ComboBoxCopias", QStringLiteral("Please print %1 copies at most at once.").arg(maximo_copias)));
  if (!m_emision.Preguntar(St(10693))) return;
  TImpresionDocumento impresion = m_emision.Impresion(Texto("ComboBoxVersion"));
  impresion.copias = std::max(1, int(Numero("ComboBoxCopias")));
  if (!ImprimirFacturaAlbaran(impresion)) return;
  if (m_emision.Anotar(TPasoDocumento::IMPRESO)) accept();
}

bool ImprimirDocumentoConDialogo(trelacion r, const QString& codigo)
{
  TEmision emision(r, codigo);
  return emision && TFormImprimirFacturaAlbaran(emision).MostrarModal();
}

// The file of an invoice or an order is a copy; that of a delivery note lists it.
bool GenerarPdfDocumento(trelacion r, const QString& codigo)
{
  const TEmision emision(r, codigo);
  const bool albaran = emision.documento().EsAlbaran();
  if (!emision || (albaran && !emision.PuedeSalir())) return false;
  const QString carpeta = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation),
                propuesto = NombreDeArchivo(NombreDocumento(r, codigo)) + ".pdf";
  TImpresionDocumento impresion = emision.Impresion({});
  impresion.archivo = ElegirArchivoNuevo(QApplication::activeWindow(), emision.PorClase(10661, 10668, 966),
                                         carpeta + '/' + propuesto, "PDF (*.pdf)");
  if (impresion.archivo.isEmpty() || (albaran && !emision.PreguntarSocio()) || !ImprimirFacturaAlbaran(impresion) ||
      (albaran && !emision.Anotar(TPasoDocumento::EN_FICHERO)))
    return false;
  mensaje_sin_secuencia = true;
  h_mensaje_key(St(10692) + impresion.archivo);
  return true;
}
