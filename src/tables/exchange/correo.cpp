#include "tables/exchange/correo.h"

#include <curl/curl.h>

#include "common/Txt.h"

using namespace Qt::StringLiterals;

QString motivo_correo;
bool correo_rechazado = false;

namespace
{
constexpr auto puerto_defecto = "587";
constexpr auto puerto_tls_directo = "465";
constexpr auto nombre_saludo = "Quorvex";
constexpr int maximo_conectar = 20;  // seconds

template <auto liberar>
struct TLiberar {
  template <typename T>
  void operator()(T* p) const
  {
    liberar(p);
  }
};
using TSesion = std::unique_ptr<CURL, TLiberar<curl_easy_cleanup>>;
using TDireccionServidor = std::unique_ptr<CURLU, TLiberar<curl_url_cleanup>>;
using TMensaje = std::unique_ptr<curl_mime, TLiberar<curl_mime_free>>;

class TLineas
{
public:
  ~TLineas() { curl_slist_free_all(lista); }
  void anadir(const QByteArray& linea) { lista = curl_slist_append(lista, linea.constData()); }
  curl_slist* lista = nullptr;
};

bool es_ascii(const QString& texto)
{
  return std::all_of(texto.begin(), texto.end(), [](QChar c) { return c >= u' ' && c < QChar(0x7F); });
}

// No text may begin a header line of its own.
QString en_una_linea(QString texto)
{
  for (QChar& c : texto)
    if (c < u' ') c = u' ';
  return texto.trimmed();
}

QByteArray codificar(const QString& texto)
{
  if (es_ascii(texto)) return texto.toLatin1();
  constexpr int letras_por_palabra = 15;  // an encoded word holds 75 characters
  QByteArray palabras;
  for (qsizetype i = 0; i < texto.size(); i += letras_por_palabra) {
    if (i > 0) palabras += "\r\n ";
    palabras += "=?utf-8?B?" + texto.mid(i, letras_por_palabra).toUtf8().toBase64() + "?=";
  }
  return palabras;
}

// A list of addresses, each plain or as: name <address>. Names may hold commas, with quotation marks or without.
struct tdireccion {
  QString nombre, correo;
};

QList<tdireccion> leer_direcciones(const QString& lista)
{
  static const QRegularExpression separadas(uR"((?:"[^"]*"|[^,;"])+[,;]?)"_s);
  QList<tdireccion> direcciones;
  QString texto;
  for (auto i = separadas.globalMatch(en_una_linea(lista)); i.hasNext();) {
    texto += i.next().captured();
    if (!texto.contains(u'@') && i.hasNext()) continue;  // still the name of the next address
    while (texto.endsWith(u',') || texto.endsWith(u';')) texto.chop(1);
    const qsizetype abre = texto.lastIndexOf(u'<'), cierra = texto.lastIndexOf(u'>');
    const bool con_nombre = abre >= 0 && cierra > abre;
    const QString correo = (con_nombre ? texto.mid(abre + 1, cierra - abre - 1) : texto).trimmed();
    QString nombre = con_nombre ? texto.left(abre).trimmed() : QString();
    if (nombre.size() > 1 && nombre.startsWith(u'"') && nombre.endsWith(u'"'))
      nombre = nombre.mid(1, nombre.size() - 2);
    if (!correo.isEmpty()) direcciones << tdireccion{nombre.trimmed(), correo};
    texto.clear();
  }
  return direcciones;
}

QByteArray cabecera_nombre(const QString& nombre)
{
  static const QRegularExpression especiales(uR"([^\w !#$%&'*+/=?^`{|}~-])"_s);
  if (!es_ascii(nombre) || !nombre.contains(especiales)) return codificar(nombre);
  return '"' + QString(nombre).replace(u'\\', u"\\\\"_s).replace(u'"', u"\\\""_s).toLatin1() + '"';
}

QByteArray cabecera_direcciones(const QString& lista)
{
  QByteArrayList textos;
  for (const tdireccion& d : leer_direcciones(lista))
    textos << (d.nombre.isEmpty() ? d.correo.toUtf8() : cabecera_nombre(d.nombre) + " <" + d.correo.toUtf8() + '>');
  return textos.join(",\r\n ");
}

QByteArray entre_angulos(const QString& correo)
{
  return '<' + correo.toUtf8() + '>';
}

QByteArray direccion_servidor(const QString& servidor, const QString& puerto)
{
  const QByteArray numero = puerto.trimmed().isEmpty() ? QByteArray(puerto_defecto) : puerto.trimmed().toLatin1();
  const TDireccionServidor url(curl_url());
  char* texto = nullptr;
  if (curl_url_set(url.get(), CURLUPART_SCHEME, numero == puerto_tls_directo ? "smtps" : "smtp", 0) != CURLUE_OK ||
      curl_url_set(url.get(), CURLUPART_HOST, servidor.trimmed().toUtf8().constData(), 0) != CURLUE_OK ||
      curl_url_set(url.get(), CURLUPART_PORT, numero.constData(), 0) != CURLUE_OK ||
      curl_url_set(url.get(), CURLUPART_PATH, nombre_saludo, 0) != CURLUE_OK ||
      curl_url_get(url.get(), CURLUPART_URL, &texto, 0) != CURLUE_OK)
    return {};
  const QByteArray direccion(texto);
  curl_free(texto);
  return direccion;
}

void anadir_cuerpo(curl_mime* mensaje, const QStringList& cuerpo)
{
  const QByteArray texto = cuerpo.join(u"\r\n"_s).toUtf8();
  curl_mimepart* parte = curl_mime_addpart(mensaje);
  curl_mime_data(parte, texto.constData(), size_t(texto.size()));
  curl_mime_type(parte, "text/plain; charset=utf-8");
  curl_mime_encoder(parte, "quoted-printable");
}

bool anadir_adjunto(curl_mime* mensaje, const QString& adjunto)
{
  bool ok = false;
  const QByteArray contenido = LeerArchivo(adjunto, ok);
  if (!ok) return false;
  const QString nombre = QFileInfo(RutaReal(adjunto)).fileName();
  const QByteArray tipo = QMimeDatabase().mimeTypeForFile(nombre, QMimeDatabase::MatchExtension).name().toLatin1();
  curl_mimepart* parte = curl_mime_addpart(mensaje);
  curl_mime_data(parte, contenido.constData(), size_t(contenido.size()));
  curl_mime_type(parte, tipo.constData());
  curl_mime_encoder(parte, "base64");
  if (es_ascii(nombre)) {
    curl_mime_filename(parte, nombre.toLatin1().constData());
  } else {
    const QByteArray cabecera = "Content-Disposition: attachment; filename*=UTF-8''" + QUrl::toPercentEncoding(nombre);
    curl_mime_headers(parte, curl_slist_append(nullptr, cabecera.constData()), 1);
  }
  return true;
}

// What the server refuses, or wants later, and why: the connection, a login, a sender, a recipient, the message itself.
struct trechazo {
  QByteArray destinatario, motivo;
  bool en_mensaje = false;
};
int anotar_rechazo(CURL*, curl_infotype clase, char* texto, size_t largo, void* rechazo)
{
  auto& r = *static_cast<trechazo*>(rechazo);
  const QByteArray linea = QByteArray(texto, qsizetype(largo)).trimmed();
  if (clase == CURLINFO_HEADER_OUT && linea != "QUIT") {
    r.motivo.clear();
    r.en_mensaje = r.en_mensaje || linea.startsWith("MAIL FROM:");
    r.destinatario = linea.startsWith("RCPT TO:<") ? linea.sliced(9, linea.lastIndexOf('>') - 9) : QByteArray();
  } else if (clase == CURLINFO_HEADER_IN && (linea.startsWith('4') || linea.startsWith('5'))) {
    r.motivo += (r.motivo.isEmpty() ? "" : "\n") + linea;
  }
  return 0;
}

int procesar_mensajes(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
  if (servicios_interfaz.procesar_mensajes) servicios_interfaz.procesar_mensajes();
  return 0;
}

// Encrypted whenever the server can; without, no password leaves the house.
void preparar_conexion(CURL* sesion, const QByteArray& direccion, const QString& usuario, const QString& contrasena,
                       int espera)
{
  curl_easy_setopt(sesion, CURLOPT_URL, direccion.constData());
  curl_easy_setopt(sesion, CURLOPT_PROXY, "");
  curl_easy_setopt(sesion, CURLOPT_USE_SSL, long(usuario.isEmpty() ? CURLUSESSL_TRY : CURLUSESSL_ALL));
  const QByteArray autoridades = qgetenv("SSL_CERT_FILE");  // a certificate authority of the house
  if (!autoridades.isEmpty()) curl_easy_setopt(sesion, CURLOPT_CAINFO, autoridades.constData());
  if (!usuario.isEmpty()) {
    curl_easy_setopt(sesion, CURLOPT_USERNAME, usuario.toUtf8().constData());
    curl_easy_setopt(sesion, CURLOPT_PASSWORD, contrasena.toUtf8().constData());
    curl_easy_setopt(sesion, CURLOPT_LOGIN_OPTIONS, "AUTH=LOGIN;AUTH=PLAIN");
  }
  curl_easy_setopt(sesion, CURLOPT_CONNECTTIMEOUT, long(qMin(espera, maximo_conectar)));
  curl_easy_setopt(sesion, CURLOPT_SERVER_RESPONSE_TIMEOUT, long(espera));
  curl_easy_setopt(sesion, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(sesion, CURLOPT_LOW_SPEED_TIME, long(espera));
  curl_easy_setopt(sesion, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(sesion, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(sesion, CURLOPT_XFERINFOFUNCTION, procesar_mensajes);
}
// Asks for the certificate alone: nothing is said to a server that cannot prove who it is.
QString nombre_certificado(const QByteArray& direccion)
{
  const TSesion sesion(curl_easy_init());
  preparar_conexion(sesion.get(), direccion, {}, {}, maximo_conectar);
  curl_easy_setopt(sesion.get(), CURLOPT_CONNECT_ONLY, 1L);
  curl_easy_setopt(sesion.get(), CURLOPT_CERTINFO, 1L);
  curl_easy_setopt(sesion.get(), CURLOPT_SSL_VERIFYPEER, 0L);
  curl_easy_setopt(sesion.get(), CURLOPT_SSL_VERIFYHOST, 0L);
  curl_certinfo* cadena = nullptr;
  if (curl_easy_perform(sesion.get()) != CURLE_OK ||
      curl_easy_getinfo(sesion.get(), CURLINFO_CERTINFO, &cadena) != CURLE_OK || !cadena || cadena->num_of_certs < 1)
    return {};
  static const QRegularExpression nombre(u"^Subject:.*CN ?= ?([^,/]+)"_s);
  for (const curl_slist* linea = cadena->certinfo[0]; linea; linea = linea->next)
    if (const auto m = nombre.match(QString::fromUtf8(linea->data)); m.hasMatch()) return m.captured(1).trimmed();
  return {};
}

QString explicar(CURLcode codigo, const QString& detalle, const QString& servidor, const QByteArray& direccion)
{
  switch (codigo) {
    case CURLE_COULDNT_RESOLVE_HOST:
      return "There is no mail server called "_L1 + servidor + u'.';
    case CURLE_COULDNT_CONNECT:
    case CURLE_OPERATION_TIMEDOUT:
      return "The mail server "_L1 + servidor + " does not answer."_L1;
    case CURLE_SEND_ERROR:
    case CURLE_RECV_ERROR:
    case CURLE_GOT_NOTHING:
      return "The mail server "_L1 + servidor + " has broken off the connection."_L1;
    case CURLE_USE_SSL_FAILED:
      return "The mail server "_L1 + servidor +
             " offers no encryption. The password would be readable on its way, so the program has not logged in."_L1;
    case CURLE_LOGIN_DENIED:
      return "The mail server refuses the user name or the password: "_L1 + detalle;
    case CURLE_PEER_FAILED_VERIFICATION: {
      const QString nombre = nombre_certificado(direccion);
      return "The mail server cannot prove that it is "_L1 + servidor + ": "_L1 +
             (nombre.isEmpty() || nombre == servidor ? detalle : "its certificate bears the name "_L1 + nombre) + u'.';
    }
    default:
      return detalle;
  }
}

// Old servers of the house cannot encrypt: they still take the mail, at the very address that has answered.
bool es_de_la_casa(CURL* sesion, TLineas& direccion)
{
  const char* ip = nullptr;
  if (curl_easy_getinfo(sesion, CURLINFO_PRIMARY_IP, &ip) != CURLE_OK || !EsDireccionPrivada(ip)) return false;
  direccion.anadir(strchr(ip, ':') ? "::[" + QByteArray(ip) + "]:" : "::" + QByteArray(ip) + ':');
  return true;
}

bool fallar(const QString& motivo)
{
  motivo_correo = motivo;
  d_track("Suc 2115001 "_L1 + motivo);
  return false;
}
}  // namespace

bool EsDireccionPrivada(const QString& ip)
{
  static const QRegularExpression privadas(
      u"^(::ffff:)?(10|127|169\\.254|192\\.168|172\\.(1[6-9]|2\\d|3[01]))\\.|^::1$|^f[cd]..:|^fe[89ab].:"_s);
  return ip.contains(privadas);
}

bool EnviarCorreoStringList(const QString& para, const QString& copia, const QString& copia_oculta, const QString& de,
                            const QString& asunto, const QString& servidor, const QString& puerto,
                            const QString& usuario, const QString& contrasena, const QString& adjunto,
                            const QStringList& cuerpo, int espera)
{
  motivo_correo.clear();
  correo_rechazado = false;
  static const bool iniciado = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
  const QList<tdireccion> remitente = leer_direcciones(de);
  const QByteArray direccion = direccion_servidor(servidor, puerto);
  const TSesion sesion(curl_easy_init());
  if (!iniciado || !sesion || direccion.isEmpty()) return fallar(u"The mail server is not set correctly."_s);
  if (remitente.isEmpty()) return fallar(u"The sender's address is missing."_s);

  TLineas destinatarios;
  for (const QString& lista : {para, copia, copia_oculta})
    for (const tdireccion& d : leer_direcciones(lista)) destinatarios.anadir(entre_angulos(d.correo));
  if (!destinatarios.lista) return fallar(u"There is no address to send to."_s);

  TLineas cabeceras;
  cabeceras.anadir("Date: " + QDateTime::currentDateTime().toString(Qt::RFC2822Date).toLatin1());
  cabeceras.anadir("Message-ID: <" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces) + '@' +
                   remitente[0].correo.section(u'@', -1).toUtf8() + '>');
  cabeceras.anadir("From: " + cabecera_direcciones(de));
  cabeceras.anadir("Sender: " + cabecera_direcciones(de));
  if (!para.trimmed().isEmpty()) cabeceras.anadir("To: " + cabecera_direcciones(para));
  if (!copia.trimmed().isEmpty()) cabeceras.anadir("Cc: " + cabecera_direcciones(copia));
  cabeceras.anadir("Subject: " + codificar(en_una_linea(quitar_simbolos(quitar_acentos(asunto)))));

  const TMensaje mensaje(curl_mime_init(sesion.get()));
  anadir_cuerpo(mensaje.get(), cuerpo);
  if (!adjunto.isEmpty() && !anadir_adjunto(mensaje.get(), adjunto))
    return fallar("The attachment cannot be read: "_L1 + adjunto);

  preparar_conexion(sesion.get(), direccion, usuario, contrasena, espera);
  curl_easy_setopt(sesion.get(), CURLOPT_MAIL_FROM, entre_angulos(remitente[0].correo).constData());
  curl_easy_setopt(sesion.get(), CURLOPT_MAIL_RCPT, destinatarios.lista);
  curl_easy_setopt(sesion.get(), CURLOPT_HTTPHEADER, cabeceras.lista);
  curl_easy_setopt(sesion.get(), CURLOPT_MIMEPOST, mensaje.get());
  trechazo rechazo;
  curl_easy_setopt(sesion.get(), CURLOPT_DEBUGFUNCTION, anotar_rechazo);
  curl_easy_setopt(sesion.get(), CURLOPT_DEBUGDATA, &rechazo);
  curl_easy_setopt(sesion.get(), CURLOPT_VERBOSE, 1L);
  const TEspera cursor;
  char detalle[CURL_ERROR_SIZE] = {};
  curl_easy_setopt(sesion.get(), CURLOPT_ERRORBUFFER, detalle);
  CURLcode codigo = curl_easy_perform(sesion.get());
  TLineas de_la_casa;
  if (codigo == CURLE_USE_SSL_FAILED && es_de_la_casa(sesion.get(), de_la_casa)) {
    curl_easy_setopt(sesion.get(), CURLOPT_CONNECT_TO, de_la_casa.lista);
    curl_easy_setopt(sesion.get(), CURLOPT_USE_SSL, long(CURLUSESSL_TRY));
    codigo = curl_easy_perform(sesion.get());
  }
  if (codigo == CURLE_OK) return true;
  const QString respuesta = QString::fromUtf8(rechazo.motivo);
  const bool en_mensaje = rechazo.en_mensaje && !respuesta.isEmpty();
  correo_rechazado = en_mensaje && !respuesta.startsWith(u"53"_s);  // 53x: it wants a login
  if (en_mensaje)
    return fallar("The mail server does not take "_L1 +
                  (rechazo.destinatario.isEmpty() ? u"this message"_s
                                                  : "messages for "_L1 + QString::fromUtf8(rechazo.destinatario)) +
                  ": "_L1 + respuesta);
  const QString texto =
      !respuesta.isEmpty() ? respuesta : QString::fromUtf8(*detalle ? detalle : curl_easy_strerror(codigo));
  return fallar(explicar(codigo, texto, servidor.trimmed(), direccion));
}
