#include "ui/interfaz.h"

#include <QDesktopServices>

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/estilo.h"
#include "ui/impresora.h"
#include "ui/lista.h"

namespace
{
// Text colours of the lists (1 to 5, 7 to 10) and the tint of their rows (6), by scheme.
constexpr std::array<std::array<QRgb, 10>, 4> ESQUEMAS = {{
    {0x2E7664, 0x2E7640, 0x2E7664, 0x5E9F6F, 0x7AAF94, 0xE4F3E7, 0x1F8578, 0x2E7664, 0x2E7640, 0x8FBA96},
    {0x2C6CBC, 0x3D69AB, 0x1B6081, 0x5191B7, 0x7CACC9, 0xE1F0FD, 0x5191B7, 0x498CB4, 0x5191B7, 0x8EAABB},
    {0x0C6498, 0x0C6498, 0x0C6498, 0x5E879F, 0x7A9BAF, 0xECF3F7, 0x1F5F85, 0x2E5B76, 0x2E5B76, 0x8EAABB},
    {0x383F3A, 0x505451, 0x505453, 0x7C817D, 0x939795, 0xF3F5F4, 0x4E5655, 0x4D5755, 0x4D5750, 0xA3A7A4},
}};

std::array<QColor, 11> colores_de(int esquema)
{
  std::array<QColor, 11> colores;
  for (size_t i = 1; i < colores.size(); i++)
    colores[i] = QColor::fromRgb(ESQUEMAS[size_t(esquema >= 1 && esquema <= 3 ? esquema : 4) - 1][i - 1]);
  return colores;
}

template <class T>
T* por_nombre(const QString& nombre, int numero, const QWidget* ventana, const char* falta)
{
  T* control = ventana ? ventana->findChild<T*>(nombre + QString::number(numero)) : nullptr;
  if (!control) d_track(QLatin1String(falta) + nombre + QString::number(numero));
  return control;
}

int buscar(int cuantos, const QString& texto, const std::function<QString(int)>& leer)
{
  const QString clave = mayusculas_string(texto);
  for (int i = 0; i < cuantos && !clave.isEmpty(); i++)
    if (mayusculas_string(leer(i)).contains(clave)) return i;
  return -1;
}
}

int esquema_colores = 1;
std::array<QColor, 11> colores_lista = colores_de(1);
QString ultimo_enlace;
int momento_ultimo_over = 0;

void LeerColorListas()
{
  colores_lista = colores_de(esquema_colores);
  if (qApp) AplicarEstilo(*qApp);
}

void CambiarColorListas()
{
  esquema_colores = esquema_colores % 4 + 1;
  {
    const TBloqueo bloqueo(rcf);
    EscribirVariableConfiguracionLocal("VARIA", "ColorListas", QString::number(esquema_colores));
  }
  LeerColorListas();
}

void PonerFoco(QWidget* control)
{
  if (!control || !control->isEnabled() || control->focusPolicy() == Qt::NoFocus) return;
  control->setFocus(Qt::OtherFocusReason);
  if (auto* edit = qobject_cast<QLineEdit*>(control)) edit->selectAll();
  if (auto* combo = qobject_cast<QComboBox*>(control); combo && combo->lineEdit()) combo->lineEdit()->selectAll();
}

void AsignarCombo(TCombo* combo, const QString& texto)
{
  if (combo) combo->PonerTexto(texto);
}

bool IsDateTimePickerChecked(const TFecha* fecha)
{
  return fecha && fecha->Hay();
}

TCombo* ComboPorNombre(const QString& nombre, int numero, const QWidget* ventana)
{
  return por_nombre<TCombo>(nombre, numero, ventana, "Eve A984389 ");
}
QLineEdit* EditPorNombre(const QString& nombre, int numero, const QWidget* ventana)
{
  return por_nombre<QLineEdit>(nombre, numero, ventana, "Eve A924389 ");
}
QAbstractButton* ButtonPorNombre(const QString& nombre, int numero, const QWidget* ventana)
{
  return por_nombre<QAbstractButton>(nombre, numero, ventana, "Eve A943439 ");
}
QCheckBox* CheckPorNombre(const QString& nombre, int numero, const QWidget* ventana)
{
  return por_nombre<QCheckBox>(nombre, numero, ventana, "Eve A924389 ");
}

bool AlgunItemListViewChecked(const TLista* lista)
{
  return NumeroItemsListViewChecked(lista) > 0;
}
int NumeroItemsListViewChecked(const TLista* lista)
{
  return lista->NumeroMarcadas();
}

// Nodes count from 0 in the order of the tree, each followed by what it holds.
int BuscarItemArbol(const QTreeWidget* arbol, const QString& texto)
{
  int i = 0;
  for (QTreeWidgetItemIterator nodo(const_cast<QTreeWidget*>(arbol)); *nodo && !texto.isEmpty(); ++nodo, i++)
    if (mayusculas_string((*nodo)->text(0)) == mayusculas_string(texto)) return i;
  return -1;
}

int NumeroSubitemsArbol(const QTreeWidget* arbol)
{
  int n = 0;
  for (QTreeWidgetItemIterator nodo(const_cast<QTreeWidget*>(arbol)); *nodo; ++nodo) n += (*nodo)->childCount() == 0;
  return n;
}

int BuscarEnStringList(const QStringList& lista, const QString& texto)
{
  return buscar(int(lista.size()), texto, [&](int i) { return lista.at(i); });
}

int BuscarEnListView(const TLista* lista, const QString& texto)
{
  return buscar(lista->Filas(), texto, [&](int i) { return lista->Texto(i, 0); });
}

QString TraducirNombreCampoSistema(const QString& nombre)
{
  if (misma_clave(nombre, QStringLiteral("TINTA"))) return St(708);
  if (misma_clave(nombre, QStringLiteral("SOPORTE"))) return St(963);
  if (misma_clave(nombre, QStringLiteral("PLANCHAS"))) return St(180);
  return {};
}

int ColumnaListViewPorNombre(const TLista* lista, const QString& titulo)
{
  const auto& columnas = lista->Columnas();
  for (int i = 0; i < columnas.size(); i++)
    if (columnas.at(i).titulo.trimmed() == titulo.trimmed()) return i;
  d_track("Eve A438743. Nombre columna erroneo: " + titulo);
  return -1;
}

bool ExisteColumnaListViewPorNombre(const TLista* lista, const QString& titulo)
{
  const auto& columnas = lista->Columnas();
  return std::any_of(columnas.begin(), columnas.end(), [&](const TColumna& c) { return c.titulo == titulo; });
}

bool EsUltimosItems(const QString& texto, bool hay, const TCombo* combo)
{
  return hay && combo && combo->count() && combo->itemText(0) == texto;
}

void Over(QWidget* control)
{
  if (control) control->setCursor(Qt::PointingHandCursor);
  momento_ultimo_over = tiempo_sistema_n();
}

void SalirOver(QWidget* control)
{
  if (control && !control->isWindow()) {
    const auto* boton = qobject_cast<QAbstractButton*>(control);
    const auto* etiqueta = qobject_cast<QLabel*>(control);
    QString rotulo = boton ? boton->text() : etiqueta ? etiqueta->text() : control->objectName();
    rotulo.remove(u'&');
    d_ft("Enlace: " + rotulo);
    ultimo_enlace = rotulo;
    AnadirASecuencia(rotulo);
  }
  CursorNormal();
}

void GestionarCambioPoblacion(const TCombo* poblacion, TCombo* provincia)
{
  const QString texto = poblacion->Texto().trimmed();
  if (texto.isEmpty() || !modo_local) return;  // over the network it would keep the user waiting
  for (const trelacion r : {rcl, rpr}) {
    apuntar_sin_reintento = true;
    const QString hallada = r_valor_parte_por_valor_parte_igual(r, "Población", texto, "Provincia");
    if (hallada.isEmpty()) continue;
    provincia->PonerTexto(hallada);
    return;
  }
}

static void decir_sin_programa(const QUrl& url)
{
  if (url.isLocalFile()) {
    const QString clase = QFileInfo(url.path()).suffix().toUpper();
    return h_mensaje_key("No program for " + (clase.isEmpty() ? "this file" : clase + " files") + " answered.");
  }
  h_mensaje_key("No program on this computer opens this address:$" + url.toString(QUrl::PreferLocalFile));
}

// The desktop's opener ends at once, and with an error, when no program takes the address.
static void abrir(const QUrl& url)
{
  constexpr int FALLA_ANTES_DE = 5000;
  const QString abridor = QStandardPaths::findExecutable("xdg-open");
  if (abridor.isEmpty()) {
    if (!QDesktopServices::openUrl(url)) decir_sin_programa(url);
    return;
  }
  auto* proceso = new QProcess;  // of nobody: a browser that it became outlives this program
  proceso->setStandardOutputFile(QProcess::nullDevice());
  proceso->setStandardErrorFile(QProcess::nullDevice());
  QElapsedTimer desde;
  desde.start();
  QObject::connect(proceso, &QProcess::finished, qApp, [=](int codigo) {
    proceso->deleteLater();
    if (codigo != 0 && desde.elapsed() < FALLA_ANTES_DE) decir_sin_programa(url);
  });
  proceso->start(abridor, {url.toString(QUrl::FullyEncoded)});
}

static QString archivo_manual(const QString& pagina)
{
  return carpeta_recursos() + "/manual/" + pagina;
}

bool HayPaginaManual(const QString& pagina)
{
  return QFileInfo::exists(archivo_manual(pagina));
}

void MostrarPaginaManual(const QString& pagina)
{
  abrir(QUrl::fromLocalFile(archivo_manual(pagina)));
}

std::function<void(const QString&)> AbrirArchivo = [](const QString& archivo) {
  const QString ruta = RutaReal(archivo);
  if (!QFileInfo::exists(ruta)) return h_mensaje_key(St(10298) + "$" + ruta);
  abrir(QUrl::fromLocalFile(ruta));
};

void MostrarPagina(const QString& direccion)
{
  // Addresses come from records too: only pages and mail are opened, never a local file. Of "harbour.example:8080", the
  // name is no scheme.
  static const QRegularExpression con_esquema("^([a-z][a-z0-9+.-]*://|mailto:)",
                                              QRegularExpression::CaseInsensitiveOption);
  const QString escrita = direccion.trimmed();
  const QUrl url(con_esquema.match(escrita).hasMatch() ? escrita : "https://" + escrita);
  const bool pagina = QStringList{"http", "https"}.contains(url.scheme()) && !url.host().isEmpty();
  if (!pagina && url.scheme() != QLatin1String("mailto"))
    return h_mensaje_key("Only web pages and e-mail addresses can be opened here:$" + escrita);
  abrir(url);
}

void MostrarPaginaTranslate(const QString& texto)
{
  static const QHash<int, QString> idiomas = {{0, "#es"}, {1, "#pt"}, {2, "#en"}, {3, "#it"}, {4, "#fr"}};
  const int idioma = IdiomaEjecutable();
  MostrarPagina("https://www.deepl.com/translator" + idiomas.value(idioma, "#auto") + (idioma == 2 ? "/fr/" : "/en/") +
                QString::fromLatin1(QUrl::toPercentEncoding(texto)));
}

void MostrarMapa(const QStringList& direccion)
{
  QStringList partes = direccion;
  partes.removeAll(QString());
  MostrarPagina("https://www.openstreetmap.org/search?query=" +
                QString::fromLatin1(QUrl::toPercentEncoding(partes.join(", "))));
}

QString ConvertirArchivoABodyMensajeCorreo(const QString& archivo)
{
  if (!fexiste(archivo)) return {};
  bool ok;
  const QStringList lineas = LeerLineas(archivo, ok);
  if (!ok) {
    d_track("Eve A127470");
    return {};
  }
  QString cuerpo;
  for (const QString& linea : lineas) cuerpo += QString::fromLatin1(QUrl::toPercentEncoding(linea)) + "%0d%0a";
  return cuerpo;
}

int ExportarMailsClientesProveedores(const TLista* lista, bool clientes, bool solo_seleccionados)
{
  if (!lista) return 0;
  const TEspera cursor;
  const trelacion relacion = clientes ? rcl : rpr;
  const QList<int> elegidas = solo_seleccionados ? lista->Seleccionadas() : QList<int>();
  QStringList direcciones;
  int cuantas = 0;
  for (int i = 0; i < (solo_seleccionados ? elegidas.size() : lista->Filas()); i++) {
    const QString codigo = lista->Id(solo_seleccionados ? elegidas.at(i) : i);
    if (codigo.isEmpty()) continue;
    const TRegistro socio(relacion, "Código", codigo);
    if (!socio) {
      d_track("Suc A4655428 " + codigo);
      continue;
    }
    for (int n = 1; n <= (clientes ? 9 : 4); n++) {
      const QString correo = socio.texto(n == 1 ? QString("e-mail") : "e-mail " + QString::number(n));
      const auto comas = correo.count(u',');
      if (correo.isEmpty() || (comas == 0 && !EMailValido(correo))) continue;
      direcciones << correo;
      cuantas += int(comas) + 1;
    }
  }
  if (cuantas > 0) QGuiApplication::clipboard()->setText(direcciones.join(", "));
  return cuantas;
}
