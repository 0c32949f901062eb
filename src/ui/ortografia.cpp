#include "ui/ortografia.h"

#include <hunspell/hunspell.hxx>

#include "common/Txt.h"
#include "tables/dialogos.h"
#include "ui/estilo.h"
#include "ui/ventana.h"

using namespace ui;

namespace
{
// Codes of the string table's languages, the usual country first.
QStringList prefijos_idioma()
{
  switch (IdiomaEjecutable()) {
    case 0:
      return {"es_ES", "es"};
    case 1:
      return {"pt_PT", "pt"};
    case 3:
      return {"it_IT", "it"};
    case 4:
      return {"fr_FR", "fr"};
    case 6:
      return {"ro_RO", "ro"};
    default:
      return {"en_US", "en_GB", "en"};
  }
}

// Without its ending; empty: there is none.
QString buscar_diccionario()
{
  const QStringList carpetas{RutaReal("diccionarios"), "/usr/share/hunspell", "/usr/share/myspell/dicts"};
  for (const QString& prefijo : prefijos_idioma())
    for (const QString& carpeta : carpetas)
      for (const QString& archivo : QDir(carpeta).entryList({prefijo + "*.dic"}, QDir::Files))
        if (const QString nombre = carpeta + u'/' + archivo.chopped(4); QFile::exists(nombre + ".aff")) return nombre;
  return {};
}

class TDiccionario
{
public:
  explicit TDiccionario(const QString& nombre)
      : m_hunspell(QFile::encodeName(nombre + ".aff").constData(), QFile::encodeName(nombre + ".dic").constData()),
        m_utf8(QString::fromStdString(m_hunspell.get_dict_encoding()).startsWith("UTF", Qt::CaseInsensitive))
  {
  }
  bool Conoce(const QString& palabra) { return m_hunspell.spell(a_diccionario(palabra)); }
  QStringList Sugerencias(const QString& palabra)
  {
    QStringList lista;
    for (const std::string& s : m_hunspell.suggest(a_diccionario(palabra)))
      lista << (m_utf8 ? QString::fromStdString(s) : QString::fromLatin1(s));
    return lista;
  }

private:
  std::string a_diccionario(const QString& palabra) const
  {
    return m_utf8 ? palabra.toStdString() : palabra.toLatin1().toStdString();
  }
  Hunspell m_hunspell;
  bool m_utf8;
};

class TFormOrtografia : public TVentana
{
public:
  enum TRespuesta { TERMINAR, CAMBIAR, CAMBIAR_TODAS, OMITIR, OMITIR_TODAS };

  TFormOrtografia() : TVentana("FormOrtografia", "Check spelling")
  {
    auto* contexto = new QTextEdit;
    contexto->setObjectName("MemoContexto");
    contexto->setReadOnly(true);
    contexto->setFocusPolicy(Qt::NoFocus);
    contexto->setFixedHeight(90);
    contexto->setMinimumWidth(460);
    auto* sugerencias = new QListWidget;
    sugerencias->setObjectName("ListaSugerencias");
    const auto responde = [this](TRespuesta r) {
      return [this, r] {
        respuesta = r;
        accept();
      };
    };
    connect(sugerencias, &QListWidget::currentTextChanged, this,
            [this](const QString& t) { PonerTexto("EditPalabra", t); });
    connect(sugerencias, &QListWidget::itemDoubleClicked, this, responde(CAMBIAR));
    Componer(Columna{contexto, Formulario{{"Change to:", Edit("EditPalabra")}, {"Suggestions:", sugerencias}}},
             {Boton("ButtonTerminar", "Finish", [this] { reject(); }), Relleno(),
              Boton("ButtonOmitir", "Ignore", responde(OMITIR)),
              Boton("ButtonOmitirTodas", "Ignore all", responde(OMITIR_TODAS)),
              Boton("ButtonCambiarTodas", "Change all", responde(CAMBIAR_TODAS)),
              BotonPrincipal("ButtonCambiar", "Change", responde(CAMBIAR))});
  }

  TRespuesta Preguntar(const QString& texto, const QRegularExpressionMatch& palabra, const QStringList& sugerencias)
  {
    auto* contexto = Control<QTextEdit>("MemoContexto");
    contexto->setPlainText(texto);
    QTextCursor cursor = contexto->textCursor();
    cursor.setPosition(int(palabra.capturedStart()));
    cursor.setPosition(int(palabra.capturedEnd()), QTextCursor::KeepAnchor);
    QTextEdit::ExtraSelection marcada;
    marcada.cursor = cursor;
    marcada.format.setForeground(estilo::aviso());
    marcada.format.setFontUnderline(true);
    contexto->setExtraSelections({marcada});
    cursor.clearSelection();
    contexto->setTextCursor(cursor);
    contexto->ensureCursorVisible();

    auto* lista = Control<QListWidget>("ListaSugerencias");
    lista->clear();
    lista->addItems(sugerencias);
    PonerTexto("EditPalabra", sugerencias.value(0, palabra.captured()));
    Foco("EditPalabra");
    respuesta = TERMINAR;
    return MostrarModal() ? respuesta : TERMINAR;
  }

  TRespuesta respuesta = TERMINAR;
};
}

bool RevisarOrtografia(QString& texto)
{
  const QString nombre = buscar_diccionario();
  if (nombre.isEmpty()) {
    h_mensaje_key("There is no spelling dictionary for your language on this computer.");
    return false;
  }
  TDiccionario diccionario(nombre);
  TFormOrtografia ventana;
  static const QRegularExpression palabras(QStringLiteral("\\p{L}[\\p{L}'’]*\\p{L}"));
  const QString antes = texto;
  QSet<QString> omitidas;
  QHash<QString, QString> cambios;
  qsizetype lugar = 0;
  for (auto hallada = palabras.match(texto); hallada.hasMatch(); hallada = palabras.match(texto, lugar)) {
    const QString palabra = hallada.captured();
    lugar = hallada.capturedEnd();
    if (omitidas.contains(palabra) || diccionario.Conoce(palabra)) continue;
    QString nueva = cambios.value(palabra);
    if (nueva.isNull()) {
      const auto respuesta = ventana.Preguntar(texto, hallada, diccionario.Sugerencias(palabra));
      if (respuesta == TFormOrtografia::TERMINAR) break;
      if (respuesta == TFormOrtografia::OMITIR_TODAS) omitidas << palabra;
      if (respuesta == TFormOrtografia::OMITIR || respuesta == TFormOrtografia::OMITIR_TODAS) continue;
      nueva = ventana.Texto("EditPalabra");
      if (respuesta == TFormOrtografia::CAMBIAR_TODAS) cambios[palabra] = nueva;
    }
    texto.replace(hallada.capturedStart(), palabra.size(), nueva);
    lugar = hallada.capturedStart() + nueva.size();
  }
  return texto != antes;
}
