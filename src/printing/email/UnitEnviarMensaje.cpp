#include "printing/email/UnitEnviarMensaje.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "printing/archivos_pdf.h"
#include "tables/relacion.h"
#include "ui/elegir.h"
#include "ui/interfaz.h"
#include "ui/series.h"
#include "ui/texto_marcado.h"

using namespace ui;
using namespace Qt::StringLiterals;

namespace
{
constexpr int espera_servidor = 300;  // seconds for each answer
const QString SECCION = u"VARIA"_s, REMITENTE = u"ULTIMO_REMITENTE"_s, CALIDAD = u"CALIDAD_PDF"_s;
const QString CARPETA_PDF = u"pdf"_s;  // on this workstation

QStringList direcciones(const TEnvioDocumento& envio)
{
  QStringList lista;
  for (const auto& direccion : envio.destinatarios) lista << direccion.correo;
  return lista;
}
}

TFormEnviarMensaje::TFormEnviarMensaje(const TEnvioDocumento& envio)
    : TVentana("FormEnviarMensaje", "Email"), m_envio(envio)
{
  Componer(
      Columna{
          Formulario{{"To:", Combo("ComboBox", direcciones(envio))}},
          Parrafo("LabelSugerencia", envio.sugerencia),
          Grupo("GroupBoxVersion", "Document version",
                Fila{Etiqueta("LabelVersion", St(envio.versiones.contains(u"ENGLISH"_s) ? 10582 : 10583)),
                     Estirar(ComboLista("ComboBoxVersion", envio.versiones)),
                     Boton("ButtonVistaPrevia", "Preview", [this] { ButtonVistaPreviaClick(); }),
                     Boton("ButtonConfigurar", "Document setup ...",
                           [this] {
                             m_envio.configurar(Texto("ComboBoxVersion"));
                             PonerIva();
                           })}),
          Opciones(),
          Adjunto(),
      },
      {Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "Send", [this] { ButtonAceptarClick(); })});
  Control("ComboBox")->setToolTip("You can write two or more addresses, separated by commas");
  PonerReglas();
}

Pieza TFormEnviarMensaje::Opciones()
{
  return Grupo("GroupBoxOpciones", "Options in the letter",
               Fila{Check("CheckBoxIVA", St(741) + u' ' + nombre_iva + u':'), Combo("ComboBoxIVA", Serie("0:25"), 6),
                    Etiqueta("LabelIVA", "%"), Hueco(4), Check("CheckBoxSumarTotal", "Sum total"), Relleno()});
}

Pieza TFormEnviarMensaje::Adjunto()
{
  return Grupo("GroupBoxPDF", "Attach as PDF file", Check("CheckBoxPDF", m_envio.que_pdf),
               Formulario{{"Sender:", Combo("ComboBoxRemitentePDF", CuentasCorreoEmpresas())},
                          {Check("CheckBoxCopiaRemitente", "Send copy to this address (sender)")},
                          {Check("CheckBoxIncluirNombreCliente", m_envio.en_asunto)},
                          {"PDF Quality / Resolution:",
                           ComboLista("ComboBoxCalidad", {"Very high", "High", "Medium", "Low"}, 12)}},
               Enlace("LabelServidor", "Configure the mail server data", "ajustes", [this] {
                 const bool faltaba = nombre_servidor_correo.isEmpty();
                 EditarConfiguracion(pagina_configuracion::SERVIDOR_CORREO);
                 if (faltaba) Marcar("CheckBoxPDF", !nombre_servidor_correo.isEmpty());
                 AplicarReglas();
               }));
}

void TFormEnviarMensaje::PonerReglas()
{
  const auto con_pdf = [this] { return ComoPdf(); };
  TomaNumero("ComboBoxIVA");
  AlCambiar("CheckBoxIVA", [this] { m_iva_elegido = true; });
  AlCambiar("ComboBoxVersion", [this] { PonerIva(); });
  // Who is typed is meant, also when his address is part of another one of the card.
  for (const char* direcciones : {"ComboBox", "ComboBoxRemitentePDF"}) ElCombo(direcciones)->toma_propuesta = false;
  MostrarSi("LabelSugerencia", [this] { return !m_envio.sugerencia.isEmpty(); });
  MostrarSi("ButtonConfigurar", [this] { return bool(m_envio.configurar); });
  MostrarSi("GroupBoxOpciones", [this] { return m_envio.opciones.has_value(); });
  HabilitarSi("ComboBoxIVA", [this] { return Marcado("CheckBoxIVA"); });
  HabilitarSi("CheckBoxSumarTotal", [this] { return m_envio.opciones && m_envio.opciones->puede_sumar; });
  HabilitarSi("CheckBoxPDF", [this] { return bool(m_envio.como_texto) && !nombre_servidor_correo.isEmpty(); });
  for (const char* control : {"ButtonVistaPrevia", "ComboBoxRemitentePDF", "CheckBoxCopiaRemitente", "ComboBoxCalidad"})
    MostrarSi(control, con_pdf);
  MostrarSi("LabelServidor", [this] { return ComoPdf() || nombre_servidor_correo.isEmpty(); });
}

void TFormEnviarMensaje::AplicarReglas()
{
  TVentana::AplicarReglas();
  PonerTexto("ButtonAceptar", St(ComoPdf() ? 10587 : 10588));
}

void TFormEnviarMensaje::FormShow()
{
  Marcar("CheckBoxPDF", !nombre_servidor_correo.isEmpty());
  Marcar("CheckBoxCopiaRemitente");
  Marcar("CheckBoxIncluirNombreCliente");
  if (!m_envio.destinatarios.isEmpty()) PonerTexto("ComboBox", m_envio.destinatarios.first().correo);
  PonerTexto("ComboBoxVersion", m_envio.version);
  if (m_envio.opciones) {
    PonerIva();
    PonerTexto("ComboBoxIVA", m_envio.opciones->porcentaje_iva);
  }
  const TBloqueo bloqueo(rcf);
  const QString remitente = LeerVariableConfiguracionLocal(SECCION, REMITENTE, {});
  TCombo* remitentes = ElCombo("ComboBoxRemitentePDF");
  if (!remitente.isEmpty() || remitentes->count() > 0)
    remitentes->PonerTexto(remitente.isEmpty() ? remitentes->itemText(0) : remitente);
  remitentes->setToolTip(St(remitentes->Texto().isEmpty() ? 10584 : 10585));
  const int calidad = textoae(LeerVariableConfiguracionLocal(SECCION, CALIDAD, u"1"_s));
  ElCombo("ComboBoxCalidad")->setCurrentIndex(calidad >= 0 && calidad < 4 ? calidad : 1);
}

void TFormEnviarMensaje::PonerIva()
{
  if (m_envio.opciones && !m_iva_elegido) Marcar("CheckBoxIVA", m_envio.opciones->con_iva(Texto("ComboBoxVersion")));
}

TCartaElegida TFormEnviarMensaje::Carta() const
{
  TCartaElegida carta{.version = Texto("ComboBoxVersion"),
                      .con_iva = Marcado("CheckBoxIVA"),
                      .con_suma = Marcado("CheckBoxSumarTotal") && Control("CheckBoxSumarTotal")->isEnabled(),
                      .porcentaje_iva = Texto("ComboBoxIVA"),
                      .calidad = TCalidadImagen(ElCombo("ComboBoxCalidad")->currentIndex())};
  const QString primera = DireccionesSinNombres(Texto("ComboBox")).value(0);
  for (const auto& direccion : m_envio.destinatarios)
    if (carta.contacto == 0 && DireccionesSinNombres(direccion.correo).contains(primera))
      carta.contacto = direccion.contacto;
  return carta;
}

// ---- Preview ----

void TFormEnviarMensaje::ButtonVistaPreviaClick()
{
  if (!ComprobarEscrito()) return;
  const QString archivo = ArchivoVistaPrevia();
  if (m_envio.crear_pdf(Carta(), archivo)) AbrirArchivo(archivo);
}

// ---- OK ----

void TFormEnviarMensaje::ButtonAceptarClick()
{
  if (!ComprobarDirecciones() || !ComprobarEscrito()) return;
  GuardarEleccion();
  if (ComoPdf() ? EnviarPdf() : AbrirComoTexto()) accept();
}

bool TFormEnviarMensaje::ComprobarDirecciones()
{
  if (!ComoPdf()) return true;
  for (const char* control : {"ComboBox", "ComboBoxRemitentePDF"}) {
    const QString texto = Texto(control);
    const bool varias = control == "ComboBox"_L1 && (texto.contains(u',') || texto.contains(u';'));
    if (varias || EMailValido(texto.trimmed())) continue;
    ElCombo(control)->lineEdit()->selectAll();
    return Rechazar(control, St(10424));
  }
  return true;
}

// The next message proposes the same sender, and one of the two better qualities.
void TFormEnviarMensaje::GuardarEleccion()
{
  if (!ComoPdf()) return;
  const TBloqueo bloqueo(rcf);
  const auto guardar = [](const QString& clave, const QString& texto) {
    if (LeerVariableConfiguracionLocal(SECCION, clave, {}) != texto)
      EscribirVariableConfiguracionLocal(SECCION, clave, texto);
  };
  guardar(REMITENTE, Texto("ComboBoxRemitentePDF"));
  const int calidad = ElCombo("ComboBoxCalidad")->currentIndex();
  if (calidad <= 1) guardar(CALIDAD, QString::number(calidad));
}

bool TFormEnviarMensaje::EnviarPdf()
{
  if (m_envio.preguntar && !m_envio.preguntar()) return false;
  TMensajeDocumento mensaje;
  if (!m_envio.redactar(Carta(), Marcado("CheckBoxIncluirNombreCliente"), mensaje)) return false;
  const QString archivo = CARPETA_PDF + u'/' + NombreDeArchivo(mensaje.nombre_pdf) + u".pdf"_s,
                para = Texto("ComboBox"), de = Texto("ComboBoxRemitentePDF");
  crear_directorio_por_nombre(CARPETA_PDF);
  // Anew, also after a preview: a colleague may have corrected it since.
  if (!m_envio.crear_pdf(Carta(), archivo)) return false;
  Enviado = EnviarCorreoStringList(para, {}, Marcado("CheckBoxCopiaRemitente") ? de : QString(), de, mensaje.asunto,
                                   nombre_servidor_correo, puerto_servidor_correo, usuario_servidor_correo,
                                   contrasena_servidor_correo, archivo,
                                   TextoSinMarcas(mensaje.cuerpo.join(u'\n')).split(u'\n'), espera_servidor);
  if (Enviado && m_envio.enviado) m_envio.enviado();
  mensaje_sin_control_repeticion = true;
  h_mensaje_key(Enviado            ? St(10704) + para
                : correo_rechazado ? St(10705) + para + " has NOT been sent.\n\n" + motivo_correo
                                   : St(10705) + para + St(10706) + "\n\n" + motivo_correo);
  return Enviado;
}

bool TFormEnviarMensaje::AbrirComoTexto()
{
  TMensajeDocumento mensaje;
  QStringList lineas;
  if (!m_envio.redactar(Carta(), Marcado("CheckBoxIncluirNombreCliente"), mensaje) ||
      !m_envio.como_texto(Carta(), lineas))
    return false;
  if (AbrirProgramaCorreo(Texto("ComboBox"), mensaje.asunto, lineas)) return true;
  h_mensaje_key("No mail program answered. Set one as the default of your system, or attach the document as PDF.");
  return false;
}
