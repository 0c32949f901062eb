// Import of delimited text whose first line names the parts.
#include <QStringConverter>

#include <numeric>

#include "common/Txt.h"
#include "common/fechas_escritas.h"
#include "common/numeros_escritos.h"
#include "tables/sharing/bloqueos.h"
#include "tables/sharing/cambios.h"
#include "tables/exchange/campos_delimitados.h"
#include "tables/records/copias.h"
#include "tables/definition/tablas.h"
#include "tables/exchange/delimitados.h"
#include "tables/operations/operacion.h"
#include "tables/records/partes.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
// Other programs write Unicode, with or without saying so. Letters of the code page are no valid UTF-8.
QStringList leer_lineas_ajenas(const QString& archivo, bool& ok)
{
  const QByteArray contenido = LeerArchivo(archivo, ok);
  const auto anunciada = QStringConverter::encodingForData(contenido);
  QStringDecoder unicode(anunciada.value_or(QStringConverter::Utf8));
  const QString texto = unicode(contenido);
  if (!anunciada && unicode.hasError()) return LeerLineas(archivo, ok);
  QStringList lineas = TextoDePagina(texto).split(u'\n');
  if (lineas.last().isEmpty()) lineas.removeLast();
  for (QString& linea : lineas)
    if (linea.endsWith(u'\r')) linea.chop(1);
  return lineas;
}

// A cell may hold several lines, within its quotes. Where they never close, the line ends as it stands.
QString siguiente_registro(const QStringList& lineas, qsizetype& i)
{
  constexpr qsizetype lineas_de_celda = 50;
  QString registro = lineas[i++];
  QString junto = registro;
  TComillas comillas = ComillasDe(junto, u';');
  for (qsizetype k = i; comillas == TComillas::ABIERTAS && k < std::min(i + lineas_de_celda, lineas.size()); ++k) {
    junto += u' ' + lineas[k];
    comillas = ComillasDe(junto, u';');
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
    const QStringList lineas = leer_lineas_ajenas(archivo, ok);
    qsizetype leidas = 0;
    if (!ok || lineas.isEmpty() || !leer_cabecera(siguiente_registro(lineas, leidas))) return false;
    const int columna_clave = int(m_partes.indexOf(m_clave));
    m_detalle.falta_clave = m_clave > 0 && columna_clave < 0;
    if (m_detalle.falta_clave) return false;
    while (leidas < lineas.size()) {
      const QString texto = siguiente_registro(lineas, leidas);
      if (texto.isEmpty()) continue;
      tlinea linea{LeerCamposDelimitados(texto, u';')};
      if (m_clave > 0) {
        const QString clave = linea.campos.value(columna_clave);
        if (clave.isEmpty()) {
          m_desconocidos << texto;
          continue;
        }
        m_por_clave[clave_de(clave)] << int(m_lineas.size());
      }
      m_lineas.push_back(linea);
    }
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
    const bool leido = r_recorrer(m_r, St(10297), [&](int numero, const tvalor& v) {
      if (numero % 256 == 0) ActualizarPorcentajeBloqueoRelacion(m_r, 0.9 * numero / r_cardinal(m_r));
      return anadir(un_ajuste ? con_lineas(v, {0}) : m_clave > 0 ? con_lineas(v, lineas_de(v)) : v);
    });
    if (leido && escrito && (m_clave > 0 || tabla_vacia)) anadir_nuevos(anadir);
    r_close(copia);
    return leido && escrito && !r_fallo(copia);
  }

  int escritos = 0;

private:
  struct tlinea {
    QStringList campos;
    bool tratada = false;
  };

  QByteArray clave_de(const QString& texto) const { return clave_igualdad(texto, m_d.parte(m_clave).tipo); }

  // "Configuration" and "Service level" hold one record each, which needs no key.
  bool es_un_ajuste() const { return (m_r == rcf || m_r == rsl) && r_cardinal(m_r) == 1 && m_lineas.size() == 1; }

  // Exported headings bear the letters of old tables: "Direcc. EnvØo".
  int parte_llamada(const QString& nombre) const
  {
    if (const int parte = indice_parte_relacion_por_nombre(m_r, nombre)) return parte;
    return int(CabeceraDelimitada(m_r).indexOf(nombre)) + 1;
  }

  bool leer_cabecera(const QString& linea)
  {
    QStringList nombres = LeerCamposDelimitados(linea, u';');
    while (!nombres.isEmpty() && nombres.last().isEmpty()) nombres.removeLast();
    for (const QString& nombre : std::as_const(nombres)) {
      m_partes << parte_llamada(nombre);
      if (m_partes.last() == 0) m_detalle.rotulos_sin_parte << nombre;
    }
    m_orden.resize(m_partes.size());
    std::iota(m_orden.begin(), m_orden.end(), 0);
    std::ranges::stable_sort(m_orden, {}, [this](int columna) { return m_partes[columna]; });
    m_propio = LeerCamposDelimitados(linea, u';') == CabeceraDelimitada(m_r);  // a spreadsheet drops the quotes
    return !m_partes.isEmpty() && !m_partes.contains(0);
  }

  // Who made and changed a record, and when: these dates have a time.
  static bool es_momento(const tdescriptor_parte& parte, QString texto)
  {
    return parte.tipo == ttipo_parte::FECHA && parte.longitud > 10 && fecha_hora_valido(texto);
  }

  // An export comes with the decimal separator of its company; records show our own.
  static void traducir(const tdescriptor_parte& parte, QString& texto)
  {
    if (parte.tipo == ttipo_parte::REAL && texto.count(u'.') + texto.count(u',') == 1)
      texto.replace(texto.contains(u'.') ? u"."_s : u","_s, separador_decimal);
  }

  // What people write is read as the boxes of the cards read it. False: it is no such value, or may be two.
  bool leer_escrito(const tdescriptor_parte& parte, QString& texto) const
  {
    if (texto.trimmed().isEmpty()) return true;
    const bool cuenta = parte.atributos & atributo_parte::CUENTA, total = parte.atributos & atributo_parte::TOTAL;
    if (cuenta || parte.tipo == ttipo_parte::REAL) {
      const TNumeroEscrito leido = leer_numero_escrito(texto, cuenta  ? tnumero::CUENTA
                                                              : total ? tnumero::TOTAL
                                                                      : tnumero::REAL);
      const bool marcado = texto.trimmed().startsWith(u'\'');  // by a spreadsheet, as a text
      texto = leido.texto;
      return leido.valido && !marcado;
    }
    if (parte.tipo != ttipo_parte::FECHA || m_propio || es_momento(parte, texto)) return true;
    const QDate fecha = leer_fecha_escrita(texto, QDate::currentDate());
    texto = fecha.toString(u"dd/MM/yyyy"_s);
    return fecha.isValid();
  }

  // Decimals and the ends of long texts may go, not those of a code or a whole number.
  bool cabe(int parte, const QString& texto) const
  {
    const bool entero = parte == m_clave || m_d.parte(parte).tipo == ttipo_parte::ENTERO;
    return !entero || texto.size() <= m_d.parte(parte).longitud;
  }

  // True when a part changed. A value that its part refuses leaves the old one, and so does an empty cell.
  bool poner(tvalor& v, const tlinea& linea, bool nuevo)
  {
    bool cambiado = false;
    for (const int i : std::as_const(m_orden)) {
      if (i >= linea.campos.size()) continue;
      const int parte = m_partes[i];
      const QString antes = v.texto(parte);
      if (linea.campos[i] == antes || (!m_propio && linea.campos[i].trimmed().isEmpty())) continue;
      QString texto = linea.campos[i];
      if (m_regla && !m_regla(v, parte, texto, nuevo, m_propio)) continue;
      const bool como_esta = m_propio && nuevo;
      if (como_esta) traducir(m_d.parte(parte), texto);
      bool ok = (como_esta || leer_escrito(m_d.parte(parte), texto)) && cabe(parte, texto);
      if (ok) r_evp_por_indice(v, m_r, parte, texto, ok);
      const QString escrito = v.texto(parte);
      if (!ok || (!es_momento(m_d.parte(parte), escrito) && !tvalor_parte_valido(m_r, parte, v))) {
        v.poner(parte, antes);
        m_desconocidos << rechazado(linea, i);
      } else if (m_propio) {
        v.poner(parte, escrito);
      }
      cambiado = cambiado || v.texto(parte) != antes;
    }
    return cambiado;
  }

  // "A1, Coste Medio: x"
  QString rechazado(const tlinea& linea, int columna) const
  {
    const tdescriptor_parte& parte = m_d.parte(m_partes[columna]);
    const QString& campo = linea.campos[columna];
    const QString largo =
        cabe(m_partes[columna], campo) ? QString() : u" (longer than %1 characters)"_s.arg(parte.longitud);
    const int clave = std::max(0, int(m_partes.indexOf(m_clave)));  // without one, the first field tells the row
    return (clave == columna ? QString() : linea.campos[clave] + u", "_s) + parte.nombre + u": "_s + campo + largo;
  }

  QList<int> lineas_de(const tvalor& v) const { return m_por_clave.value(clave_de(v.texto(m_clave))); }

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
  int m_clave = 0;        // the part that names a record; 0: none
  bool m_propio = false;  // written by the export: values are spelt as they are stored
  const TReglaImportacion& m_regla;
  QList<int> m_partes, m_orden;  // of the columns; the columns in the order of their parts
  std::vector<tlinea> m_lineas;
  QHash<QByteArray, QList<int>> m_por_clave;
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
