#include "ui/campos.h"

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/servicios.h"

namespace
{
constexpr auto propiedad_longitud = "longitud";  // of a control: what its part holds

using tfuncion_texto = QString (*)(const QString&);

// A service that nobody offers yet leaves the text as it is.
std::function<QString(const QString&)> servicio(std::function<QString(const QString&)> TServiciosVentanas::*cual)
{
  return [cual](const QString& texto) {
    const auto& funcion = servicios_ventanas.*cual;
    return funcion && !texto.isEmpty() && !texto.startsWith(u'<') ? funcion(texto) : texto;
  };
}

// Texts that are no number, such as "<General>" or an empty one, pass unchanged.
std::function<QString(const QString&)> si_hay(std::function<QString(double)> escribir)
{
  return [escribir](const QString& texto) {
    return texto.trimmed().isEmpty() || texto.startsWith(u'<') ? texto.trimmed() : escribir(textoan(texto));
  };
}

TConversion numero_con(std::function<QString(double)> escribir, tnumero tipo = tnumero::REAL)
{
  return {si_hay(escribir), si_hay(escribir), true, true, tipo};
}

bool falta(const QString& texto)
{
  return texto.trimmed().isEmpty() || texto.startsWith(u'<');
}

// A zero is typed as "0"; only totals are written with their decimals.
bool ilegible(const Campo& campo, const QString& texto)
{
  return campo.conversion.es_numero && campo.conversion.tipo != tnumero::TOTAL && !falta(texto) &&
         texto != QLatin1String("0") && texto != QLatin1String("0%") && textoan(texto) == 0;
}
}

namespace como
{
const TConversion texto;
const TConversion recortado{{}, [](const QString& t) { return t.trimmed(); }};
const TConversion numero{con_separador_decimal, [](const QString& t) { return t.trimmed(); }, true, true};
const TConversion entero{{}, si_hay([](double x) { return enteroat(std::llround(x)); }), true, true, tnumero::ENTERO};
const TConversion cantidad{con_separador_decimal, [](const QString& t) { return t.trimmed(); }, true, true,
                           tnumero::CUENTA};
const TConversion importe = numero_con(realat_total, tnumero::TOTAL);
const TConversion precio = numero_con(realat_precio_unitario);
const TConversion porcentaje{con_separador_decimal, [](QString t) { return t.remove(u'%').trimmed(); }, true, true};
const TConversion fecha;
const TConversion si_no{[](const QString& t) { return booleanaSN(SiNo_a_boolean(t)); },
                        [](const QString& t) { return booleanaSN(SiNo_a_boolean(t)); }};
const TConversion hay{[](const QString& t) { return booleanaSN(!t.trimmed().isEmpty()); }, {}};
const TConversion no_hay{[](const QString& t) { return booleanaSN(t.trimmed().isEmpty()); }, {}};
const TConversion no_cero{[](const QString& t) { return booleanaSN(textoan(t) != 0); }, {}};
const TConversion no_si{[](const QString& t) { return booleanaSN(!SiNo_a_boolean(t)); },
                        [](const QString& t) { return booleanaSN(!SiNo_a_boolean(t)); }};
const TConversion medida{servicio(&TServiciosVentanas::medida_a_interfaz),
                         servicio(&TServiciosVentanas::medida_a_disco), false, true};
const TConversion peso{servicio(&TServiciosVentanas::peso_a_interfaz), servicio(&TServiciosVentanas::peso_a_disco),
                       true, true};
const TConversion area{servicio(&TServiciosVentanas::area_a_interfaz), servicio(&TServiciosVentanas::area_a_disco),
                       true, true};
const TConversion minutos{si_hay([](double x) { return enteroat(std::llround(x * 60)); }),
                          si_hay([](double x) { return realat(0, 2, x / 60); }), true, true};

TConversion vacio(int st)
{
  return {[st](const QString& t) { return leer_texto_quizas_vacio(t, St(st)); }, texto_quizas_vacio};
}

TConversion sin_cero(TConversion c)
{
  const auto sin = [](const std::function<QString(const QString&)>& convertir) {
    return [convertir](const QString& t) {
      const QString sin_ceros = !t.startsWith(u'<') && textoan(t) == 0 ? QString() : t;
      return convertir ? convertir(sin_ceros) : sin_ceros;
    };
  };
  c.a_pantalla = sin(c.a_pantalla);
  c.a_disco = sin(c.a_disco);
  c.es_numero = true;
  return c;
}

TConversion opciones(const QList<QPair<QString, QString>>& codigos)
{
  const auto cambiar = [codigos](const QString& buscado, bool a_pantalla) {
    for (const auto& [codigo, rotulo] : codigos)
      if (misma_clave(buscado, a_pantalla ? codigo : rotulo)) return a_pantalla ? rotulo : codigo;
    return QString();
  };
  return {[cambiar](const QString& t) { return cambiar(t, true); },
          [cambiar](const QString& t) { return cambiar(t, false); }};
}
}

Campo& Campo::Obligatorio(int mensaje_)
{
  obligatorio = true;
  mensaje = mensaje_;
  return *this;
}

Campo& Campo::Mensaje(int st)
{
  mensaje = st;
  return *this;
}

Campo& Campo::Comprobar(std::function<QString(const QString&)> regla_)
{
  regla = std::move(regla_);
  return *this;
}

Campo& Campo::VisibleSi(std::function<bool()> regla_)
{
  visible = std::move(regla_);
  return *this;
}

Campo& Campo::SoloLeer()
{
  solo_leer = true;
  return *this;
}

Campo& Campo::EscritoSi(std::function<bool()> regla_)
{
  escrito = std::move(regla_);
  return *this;
}

Campo& Campo::Elementos(std::function<QStringList()> lista)
{
  elementos = std::move(lista);
  return *this;
}

void TCampos::Poner(std::initializer_list<Campo> campos, int numerados)
{
  m_campos += QList<Campo>(campos);
  for (const Campo& campo : campos) {
    for (int n = numerados ? 1 : 0; n <= numerados; n++) {
      if (!campo.conversion.es_numero) continue;
      const QString nombre = Nombre(campo, n);
      m_ventana->TomaNumero(nombre, campo.conversion.tipo);
      // Texts such as "<Like production>" among the numbers begin at the left.
      if (auto* combo = m_ventana->Control<QComboBox>(nombre); combo && combo->lineEdit()) {
        if (!combo->itemText(0).startsWith(u'<')) combo->lineEdit()->setAlignment(Qt::AlignRight);
      } else if (auto* edit = m_ventana->Control<QLineEdit>(nombre))
        edit->setAlignment(Qt::AlignRight);
    }
    if (campo.visible) m_ventana->MostrarSi(campo.control, campo.visible);
  }
}

QString TCampos::Nombre(const Campo& campo, int numero) const
{
  return numero ? Num(campo.control, numero) : campo.control;
}

void TCampos::Leer(const TLector& lector, int numero)
{
  for (const Campo& campo : std::as_const(m_campos)) {
    const QString nombre = Nombre(campo, numero);
    const QString guardado = lector(campo.parte);
    m_ventana->PonerTexto(nombre, campo.conversion.a_pantalla ? campo.conversion.a_pantalla(guardado) : guardado);
    m_leidos.insert(nombre, {guardado, m_ventana->Texto(nombre)});
  }
  m_ventana->AplicarReglas();
}

void TCampos::Leer(const tvalor& valor, trelacion relacion, int numero)
{
  Leer([&](const QString& parte) { return leer_en_parte(valor, relacion, parte); }, numero);
  for (const Campo& campo : std::as_const(m_campos))
    if (const int parte = indice_parte_relacion_por_nombre(relacion, campo.parte); parte > 0)
      if (QWidget* control = m_ventana->Control(Nombre(campo, numero)))
        control->setProperty(propiedad_longitud, r_descriptor(relacion)->parte(parte).longitud);
}

void TCampos::Escribir(const TEscritor& escritor, int numero) const
{
  for (const Campo& campo : m_campos) {
    if (campo.solo_leer || (campo.escrito && !campo.escrito())) continue;
    const QString nombre = Nombre(campo, numero);
    const QString mostrado = m_ventana->Texto(nombre);
    if (!m_ventana->SeLee(nombre)) continue;
    if (campo.conversion.conserva)
      if (const auto leido = m_leidos.constFind(nombre); leido != m_leidos.cend() && leido->mostrado == mostrado) {
        escritor(campo.parte, leido->guardado);
        continue;
      }
    escritor(campo.parte, campo.conversion.a_disco ? campo.conversion.a_disco(mostrado) : mostrado);
  }
}

void TCampos::Escribir(tvalor& valor, trelacion relacion, int numero) const
{
  Escribir([&](const QString& parte, const QString& texto) { escribir_en_parte(valor, relacion, parte, texto); },
           numero);
}

static QString motivo(const Campo& campo, const QString& texto)
{
  if ((campo.obligatorio && falta(texto)) || ilegible(campo, texto)) return St(campo.mensaje);
  return campo.regla ? campo.regla(texto) : QString();
}

// Why what was typed does not fit into its part, which would cut it off in silence. Decimals may go.
static QString motivo_longitud(const Campo& campo, const QWidget* control, const QString& texto)
{
  const int caben = control ? control->property(propiedad_longitud).toInt() : 0;
  QString guardado = campo.conversion.a_disco ? campo.conversion.a_disco(texto) : texto;
  if (campo.conversion.es_numero) guardado = guardado.section(separador_decimal, 0, 0).section(u'.', 0, 0);
  if (caben == 0 || guardado.size() <= caben) return {};
  return QStringLiteral("This is too long: there is room for %1 characters, and it has %2.")
      .arg(caben)
      .arg(guardado.size());
}

bool TCampos::Comprobar(int numero) const
{
  for (const Campo& campo : m_campos) {
    const QString nombre = Nombre(campo, numero);
    if (campo.solo_leer || !m_ventana->Visible(nombre)) continue;
    const QWidget* control = m_ventana->Control(nombre);
    if (control && !control->isEnabled()) continue;
    const QString texto = m_ventana->Texto(nombre);
    QString por_que = motivo(campo, texto);
    if (por_que.isEmpty() && Modificado(campo.control, numero)) por_que = motivo_longitud(campo, control, texto);
    if (!por_que.isEmpty()) return m_ventana->Rechazar(nombre, por_que);
    if (!m_ventana->ComprobarNumero(nombre)) return false;
  }
  return true;
}

bool TCampos::Modificado(const QString& control, int numero) const
{
  const QString nombre = numero ? Num(control, numero) : control;
  const auto leido = m_leidos.constFind(nombre);
  return leido == m_leidos.cend() || leido->mostrado != m_ventana->Texto(nombre);
}

void TCampos::RellenarElementos(int numero)
{
  for (const Campo& campo : std::as_const(m_campos))
    if (campo.elementos) m_ventana->PonerElementos(Nombre(campo, numero), campo.elementos());
}

QString TodoLoEscrito(const TVentana& ventana, const QStringList& salvo, const QWidget* parte)
{
  QStringList textos;
  for (const QWidget* control : (parte ? parte : &ventana)->findChildren<QWidget*>()) {
    const QString nombre = control->objectName();
    // Of several options, Tab reaches the chosen one.
    const bool alcanzable = control->focusPolicy() & Qt::TabFocus || qobject_cast<const QRadioButton*>(control);
    if (alcanzable && !nombre.isEmpty() && !salvo.contains(nombre) && !nombre.startsWith("qt_") &&
        !qobject_cast<const QAbstractItemView*>(control))
      textos << nombre + u'=' + ventana.Texto(nombre);
  }
  textos.sort();  // a page that comes to the front changes the order of the controls
  return textos.join(u'\n');
}
