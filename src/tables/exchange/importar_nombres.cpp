// Import of delimited text whose first line names the parts.
#include <QStringConverter>

#include <numeric>

#include "common/Txt.h"
#include "tables/sharing/bloqueos.h"
#include "tables/sharing/cambios.h"
#include "tables/exchange/campos_delimitados.h"
#include "tables/records/copias.h"
#include "tables/definition/tablas.h"
#include "tables/exchange/delimitados.h"
#include "tables/exchange/valores_escritos.h"
#include "tables/operations/operacion.h"
#include "tables/records/partes.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
// Other programs write Unicode, with or without saying so. Letters of the code page are no valid UTF-8.
// perdidas: a program that took them for Unicode has saved them so.
QStringList leer_lineas_ajenas(const QString& archivo, bool& perdidas, bool& ok)
{
  const QByteArray contenido = LeerArchivo(archivo, ok);
  const auto anunciada = QStringConverter::encodingForData(contenido);
  QStringDecoder unicode(anunciada.value_or(QStringConverter::Utf8));
  const QString texto = QString(unicode(contenido)).replace(QChar(0x2212), u'-');  // a minus that our letters lack
  if (!anunciada && unicode.hasError()) return LeerLineas(archivo, ok);
  perdidas = texto.contains(QChar::ReplacementCharacter);
  QStringList lineas = TextoDePagina(texto).split(u'\n');
  if (lineas.size() > 1 && lineas.last().isEmpty()) lineas.removeLast();
  for (QString& linea : lineas)
    if (linea.endsWith(u'\r')) linea.chop(1);
  return lineas;
}

// A cell may hold several lines, within its quotes. Where they never close, the line ends as it stands.
QString siguiente_registro(const QStringList& lineas, qsizetype& i, QChar separador)
{
  constexpr qsizetype lineas_de_celda = 50;
  QString registro = lineas[i++];
  QString junto = registro;
  TComillas comillas = ComillasDe(junto, separador);
  for (qsizetype k = i; comillas == TComillas::ABIERTAS && k < std::min(i + lineas_de_celda, lineas.size()); ++k) {
    junto += u' ' + lineas[k];
    comillas = ComillasDe(junto, separador);
    if (comillas != TComillas::CERRADAS) continue;
    i = k + 1;
    return junto;
  }
  return registro;
}

// Reads the file, then writes the table anew with it and puts that in the table's place, so that a failure at any
// point leaves the table as it was.
class TImportacion
{
public:
  TImportacion(trelacion r, int modo, QStringList& desconocidos, TDetalleImportacion& detalle,
               const TReglaImportacion& regla)
      : m_r(r), m_d(*r_descriptor(r)), m_modo(modo), m_regla(regla), m_desconocidos(desconocidos), m_detalle(detalle)
  {
    for (int i = 1; i <= m_d.numero_partes() && m_clave == 0; i++)
      if (m_d.parte(i).atributos & atributo_parte::CLAVE_UNICA) m_clave = i;
  }

  bool leer(const QString& archivo)
  {
    bool ok = false;
    const QStringList lineas = leer_lineas_ajenas(archivo, m_detalle.letras_perdidas, ok);
    if (!ok || m_detalle.letras_perdidas) return false;
    qsizetype leidas = 0;
    const QChar separador = separador_de(lineas[0]);
    const QStringList rotulos = LeerCamposDelimitados(siguiente_registro(lineas, leidas, separador), separador);
    const bool conocidos = leer_cabecera(rotulos);
    const int columna_clave = int(m_partes.indexOf(m_clave));
    m_detalle.falta_clave = m_clave > 0 && columna_clave < 0;
    if (!conocidos || m_detalle.falta_clave) return false;
    while (leidas < lineas.size()) {
      const QString texto = siguiente_registro(lineas, leidas, separador);
      tlinea linea{LeerCamposDelimitados(texto, separador)};
      QStringList llenos = linea.campos;
      llenos.removeIf([](const QString& campo) { return campo.trimmed().isEmpty(); });
      if (llenos.isEmpty()) continue;                                   // spreadsheets keep emptied rows
      if (separador == u',' && linea.campos.size() > rotulos.size()) {  // 1,25 without quotes is two fields
        m_desconocidos << texto.left(reconocible) + u" (more commas than in the first line)"_s;
        continue;
      }
      linea.como_esta = m_exportado && texto == EscribirCamposDelimitados(linea.campos, separador);
      if (m_clave > 0) {
        QString clave = linea.campos.value(columna_clave);
        if (clave.trimmed().isEmpty()) {
          constexpr int bastan = 3;
          m_desconocidos << u"(no "_s + m_d.parte(m_clave).nombre + u") "_s + llenos.mid(0, bastan).join(u' ');
          continue;
        }
        if (!linea.como_esta) linea.campos[columna_clave] = clave = clave.trimmed();
        m_por_clave[clave_de(clave)] << int(m_lineas.size());
      }
      m_lineas.push_back(linea);
    }
    if (m_exportado) m_fechas = orden_fechas();
    return true;
  }

  // Writes the records as they will be; false when one could not be read or written.
  bool escribir(trelacion copia)
  {
    r_rewrite(copia);
    bool escrito = true;
    const auto anadir = [&](const tvalor& v) {
      r_write_valor(copia, v, escrito);
      return escrito;
    };
    const bool tabla_vacia = r_vacia(m_r), un_ajuste = es_un_ajuste();
    m_detalle.solo_vacia = m_clave == 0 && !tabla_vacia && !un_ajuste;
    const auto anotar_clave = [&](int, const tvalor& v) {
      m_claves << clave_de(v.texto(m_clave));
      return true;
    };
    if (m_clave > 0) r_recorrer(m_r, {}, anotar_clave, m_clave);
    const bool leido = r_recorrer(m_r, St(10297), [&](int numero, const tvalor& v) {
      if (numero % 256 == 0) ActualizarPorcentajeBloqueoRelacion(m_r, 0.9 * numero / r_cardinal(m_r));
      return anadir(un_ajuste ? con_lineas(v, {0}) : m_clave > 0 ? con_lineas(v, lineas_de(v)) : v);
    });
    if (leido && escrito && (m_clave > 0 || tabla_vacia)) anadir_nuevos(anadir);
    r_close(copia);
    return leido && escrito && !m_detalle.letras_perdidas && !r_fallo(copia);
  }

  int escritos = 0;

private:
  static constexpr int reconocible = 40;  // so much of a text tells which one it is

  struct tlinea {
    QStringList campos;
    bool como_esta = false;  // of an export that nobody has saved since
    bool tratada = false;
  };

  QByteArray clave_de(const QString& texto) const { return clave_igualdad(texto, m_d.parte(m_clave).tipo); }

  // "Configuration" and "Service level" hold one record each, which needs no key.
  bool es_un_ajuste() const { return (m_r == rcf || m_r == rsl) && r_cardinal(m_r) == 1 && m_lineas.size() == 1; }

  // Exported headings bear the letters of old tables: "Direcc. EnvØo".
  int parte_llamada(const QString& rotulo) const
  {
    const QString nombre = rotulo.trimmed();
    if (const int parte = indice_parte_relacion_por_nombre(m_r, nombre)) return parte;
    return int(CabeceraDelimitada(m_r).indexOf(nombre)) + 1;
  }

  // Spreadsheets write the sign of their country: the one that parts the first line into names.
  QChar separador_de(const QString& cabecera) const
  {
    const auto conocidos = [&](QChar separador) {
      return std::ranges::count_if(LeerCamposDelimitados(cabecera, separador),
                                   [this](const QString& nombre) { return parte_llamada(nombre) > 0; });
    };
    return std::max({QChar(u';'), QChar(u','), QChar(u'\t')},
                    [&](QChar uno, QChar otro) { return conocidos(uno) < conocidos(otro); });
  }

  // The dates of an export begin with the day. People and spreadsheets that write the month first may have put others
  // into it.
  TOrdenFechas orden_fechas() const
  {
    static const QRegularExpression dia_y_mes(u"^(\\d\\d?)\\D(\\d\\d?)\\D"_s);
    constexpr int meses = 12;
    bool con_dia = false, con_mes = false;
    for (const tlinea& linea : m_lineas)
      for (qsizetype i = 0; i < std::min(m_partes.size(), linea.campos.size()); ++i) {
        if (m_d.parte(m_partes[i]).tipo != ttipo_parte::FECHA) continue;
        const auto fecha = dia_y_mes.match(linea.campos[i]);
        con_dia = con_dia || fecha.captured(1).toInt() > meses;
        con_mes = con_mes || fecha.captured(2).toInt() > meses;
      }
    if (!con_mes) return TOrdenFechas::DIA_PRIMERO;
    return con_dia || !fecha_interfaz_mes_primero ? TOrdenFechas::DUDOSO : TOrdenFechas::COMO_LAS_CAJAS;
  }

  // Saved in our letters again, what was lost is "?": "Dise?o" for "Diseño".
  void buscar_letras_perdidas(const QString& guardado, const QString& escrito)
  {
    if (escrito != guardado && escrito.size() == guardado.size() &&
        std::ranges::equal(escrito, guardado, [](QChar e, QChar g) { return e == g || (e == u'?' && g > u'~'); }))
      m_detalle.letras_perdidas = true;
  }

  bool leer_cabecera(QStringList nombres)
  {
    while (!nombres.isEmpty() && nombres.last().trimmed().isEmpty()) nombres.removeLast();
    for (const QString& nombre : std::as_const(nombres)) {
      m_partes << parte_llamada(nombre);
      if (m_partes.last() > 0) continue;
      m_detalle.rotulos_sin_parte << nombre;
      for (const tdescriptor_parte& parte : m_d.partes) buscar_letras_perdidas(parte.nombre, nombre);
    }
    m_orden.resize(m_partes.size());
    std::iota(m_orden.begin(), m_orden.end(), 0);
    std::ranges::stable_sort(m_orden, {}, [this](int columna) { return m_partes[columna]; });
    m_exportado = nombres == CabeceraDelimitada(m_r);  // a spreadsheet drops the quotes
    return !m_partes.isEmpty() && !m_partes.contains(0);
  }

  bool es_largo(int parte, const QString& texto) const
  {
    static const QRegularExpression decimales(u"[.,].*"_s);  // they may go
    const bool real = m_d.parte(parte).tipo == ttipo_parte::REAL;
    return (real ? QString(texto).remove(decimales) : texto).size() > m_d.parte(parte).longitud;
  }

  static bool es_numero(const tdescriptor_parte& parte)
  {
    return parte.tipo == ttipo_parte::REAL || parte.tipo == ttipo_parte::ENTERO;
  }

  // Spreadsheets write 0 for the gaps of a price list, also in a column of texts.
  bool es_hueco(const QString& texto) const
  {
    static const QRegularExpression cero(u"^\\s*-?0+([.,]0+)?\\s*%?\\s*$"_s);
    return m_modo == IMPORTAR_SOLO_EXISTENTES && cero.match(texto).hasMatch();
  }

  // What a cell brings. False: nothing new, or nothing certain, and the part keeps what it holds.
  bool leer_celda(const tvalor& v, const tlinea& linea, int i, bool nuevo, QString& texto)
  {
    const tdescriptor_parte& parte = m_d.parte(m_partes[i]);
    const QString antes = v.texto(m_partes[i]);
    texto = linea.campos[i];
    if (!linea.como_esta) buscar_letras_perdidas(antes, texto);
    if (texto.trimmed().isEmpty() && (!m_exportado || m_modo == IMPORTAR_SOLO_EXISTENTES)) return false;
    if (es_hueco(texto)) {
      if (es_numero(parte) && textoan(antes) != 0) m_desconocidos << nombrado(linea, i);
      return false;
    }
    if (MismoValor(parte, antes, texto)) {
      texto = antes;
    } else if (!linea.como_esta && ComaPerdida(parte, antes, texto)) {
      if (!m_exportado) m_desconocidos << nombrado(linea, i);  // who has typed a list may mean it
      return false;
    }
    return (!m_regla || m_regla(v, m_partes[i], texto, nuevo, linea.como_esta)) && texto != antes;
  }

  // True when a part changed. A value that its part refuses leaves the old one.
  bool poner(tvalor& v, const tlinea& linea, bool nuevo)
  {
    bool cambiado = false;
    for (const int i : std::as_const(m_orden)) {
      QString texto;
      if (i >= linea.campos.size() || !leer_celda(v, linea, i, nuevo, texto)) continue;
      const int numero = m_partes[i];
      const tdescriptor_parte& parte = m_d.parte(numero);
      const QString antes = v.texto(numero);
      // Of a code or a number, the beginning is another one.
      const bool cortable = parte.tipo == ttipo_parte::CARACTERES && numero != m_clave;
      const bool estropeado = !linea.como_esta && parte.tipo == ttipo_parte::CARACTERES &&
                              EstropeadoPorHoja(antes, texto, m_exportado || numero == m_clave);
      bool ok = !estropeado && leer_valor(parte, texto, linea, nuevo) && (cortable || !es_largo(numero, texto));
      if (ok) r_evp_por_indice(v, m_r, numero, texto, ok);
      const QString escrito = v.texto(numero);
      if (!ok || (!EsMomento(parte, escrito) && !tvalor_parte_valido(m_r, numero, v))) {
        v.poner(numero, antes);
        m_desconocidos << nombrado(linea, i);
        if (nuevo && numero == m_clave) return false;
      } else if (linea.como_esta) {
        v.poner(numero, escrito);
      } else if (es_largo(numero, texto)) {
        m_desconocidos << nombrado(linea, i);
      }
      cambiado = cambiado || v.texto(numero) != antes;
    }
    return cambiado;
  }

  // New records of an export are as they were. Once a spreadsheet has saved it, thousands may be grouped.
  bool leer_valor(const tdescriptor_parte& parte, QString& texto, const tlinea& linea, bool nuevo) const
  {
    if (nuevo && (linea.como_esta || (m_exportado && es_numero(parte) && !texto.contains(separador_millares)))) {
      if (parte.tipo == ttipo_parte::REAL) texto = con_separador_decimal(texto);  // of another company
      return true;
    }
    return LeerValorEscrito(parte, texto, m_fechas);
  }

  // "A1, Coste Medio: x"
  QString nombrado(const tlinea& linea, int columna) const
  {
    const tdescriptor_parte& parte = m_d.parte(m_partes[columna]);
    QString campo = linea.campos[columna];
    const bool largo = es_largo(m_partes[columna], campo);
    if (campo.size() > reconocible) campo = campo.left(reconocible) + u"..."_s;
    if (largo) campo += u" (longer than %1 characters)"_s.arg(parte.longitud);
    const int clave = std::max(0, int(m_partes.indexOf(m_clave)));  // without one, the first field tells the row
    return (clave == columna ? QString() : linea.campos[clave] + u", "_s) + parte.nombre + u": "_s + campo;
  }

  // Spreadsheets drop the zeros before a code: "123" is the record "00123", unless the table or the file has both.
  QList<int> lineas_de(const tvalor& v) const
  {
    static const QRegularExpression ceros(u"^0+(?=\\d+$)"_s);
    const QString clave = v.texto(m_clave);
    QList<int> suyas = m_por_clave.value(clave_de(clave));
    const QByteArray corta = clave_de(QString(clave).remove(ceros));
    if (!suyas.isEmpty() || m_claves.contains(corta)) return suyas;
    suyas = m_por_clave.value(corta);
    suyas.removeIf([this](int i) { return m_lineas[size_t(i)].como_esta || m_lineas[size_t(i)].tratada; });
    return suyas;
  }

  tvalor con_lineas(const tvalor& v, const QList<int>& lineas)
  {
    tvalor nuevo = v;
    bool cambiado = false;
    for (int i : lineas) {
      m_lineas[size_t(i)].tratada = true;
      if (m_modo != IMPORTAR_SOLO_NUEVOS && poner(nuevo, m_lineas[size_t(i)], false)) cambiado = true;
    }
    if (!cambiado) return v;
    bool ok;
    RegistrarModificacionValor(m_r, nuevo, ok);
    escritos++;
    return nuevo;
  }

  template <typename Anadir>
  void anadir_nuevos(Anadir anadir)
  {
    const int columna_clave = int(m_partes.indexOf(m_clave));
    tvalor inicial;
    r_inicializar_valor_pasado(m_r, inicial);
    for (tlinea& linea : m_lineas) {
      if (linea.tratada) continue;
      if (m_modo == IMPORTAR_SOLO_EXISTENTES) {
        if (m_clave > 0) m_desconocidos << linea.campos[columna_clave];
        continue;
      }
      tvalor v = inicial;
      poner(v, linea, true);
      if (m_clave > 0) {
        const QByteArray clave = clave_de(linea.campos[columna_clave]);
        if (clave_de(v.texto(m_clave)) != clave) continue;  // its key was refused
        for (int i : m_por_clave.value(clave)) {            // the same key again further down
          tlinea& otra = m_lineas[size_t(i)];
          if (&otra != &linea && m_modo == IMPORTAR_NUEVOS_Y_EXISTENTES) poner(v, otra, true);
          otra.tratada = true;
        }
      }
      if (!anadir(v)) return;
      escritos++;
      m_detalle.anadidos++;
    }
  }

  trelacion m_r;
  const tdescriptor_relacion& m_d;
  int m_modo;
  int m_clave = 0;           // the part that names a record; 0: none
  bool m_exportado = false;  // written by the export, which names every part
  TOrdenFechas m_fechas = TOrdenFechas::COMO_LAS_CAJAS;
  const TReglaImportacion& m_regla;
  QList<int> m_partes, m_orden;  // of the columns; the columns in the order of their parts
  std::vector<tlinea> m_lineas;
  QHash<QByteArray, QList<int>> m_por_clave;
  QSet<QByteArray> m_claves;  // of the records that are there
  QStringList& m_desconocidos;
  TDetalleImportacion& m_detalle;
};

// Into the table as it stands, record by record.
bool pasar_registros(trelacion r, trelacion copia)
{
  const int habia = r_cardinal(r);
  bool escrito = true;
  const bool leido = r_recorrer(copia, {}, [&](int numero, const tvalor& v) {
    if (numero < habia) {
      r_seek(r, numero);
      r_reemplazar_valor_apuntado(r, v, escrito);
    } else {
      r_anadir_valor(r, v, escrito);
    }
    return escrito;
  });
  return leido && escrito;
}
}  // namespace

void ImportarPorNombres(trelacion r, const QString& archivo, int modo, int& escritos, QStringList& desconocidos,
                        bool& ok, TDetalleImportacion* detalle, const TReglaImportacion& regla)
{
  ok = false;
  escritos = 0;
  desconocidos.clear();
  TDetalleImportacion sin_detalle;
  if (!r_creada(r)) return d_track(u"Eve 202405"_s);
  TImportacion importacion(r, modo, desconocidos, detalle ? *detalle : sin_detalle, regla);
  if (!importacion.leer(archivo)) return d_track(u"Eve 202406 "_s + archivo);

  TBloqueo bloqueo(r);
  trelacion copia = 0;
  r_copiar_vacia(copia, r, ok);
  if (!ok) return d_track(u"Eve 202407"_s);
  ok = importacion.escribir(copia);
  if (ok && importacion.escritos > 0 && TOperacion::abierta()) {  // they wait for its confirmation
    ok = pasar_registros(r, copia);
    if (ok) escritos = importacion.escritos;
  } else if (ok && importacion.escritos > 0) {
    TCambio cambio(r);
    ok = bool(cambio);
    if (ok) r_sustituir_datos(r, copia, ok);
    if (ok) {
      escritos = importacion.escritos;
      r_indice_rehacer(r, {}, ok);
    }
  }
  if (!ok) d_track(u"Eve 202408 "_s + archivo);
  r_eliminar(copia);
  r_apuntar_primer_valor(r);
}
