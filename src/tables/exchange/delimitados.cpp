// Delimited text by position of the parts, lists of names, and tables of another installation.
#include "tables/exchange/delimitados.h"

#include "common/Txt.h"
#include "tables/sharing/cambios.h"
#include "tables/exchange/campos_delimitados.h"
#include "tables/records/copias.h"
#include "tables/records/datos.h"
#include "tables/search/recorrido.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int convertir_letras_dos = 1;

bool es_cabecera(trelacion r, const QStringList& campos)
{
  const tdescriptor_relacion& d = *r_descriptor(r);
  return d.numero_partes() > 0 && !campos.isEmpty() && texto_a_word(campos[0]) == texto_a_word(d.parte(1).nombre);
}

// One record a line; a first line with the names of the parts is none.
template <typename Separar>
void importar(trelacion r, const QString& fichero, Separar separar, bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track(u"Eve 202404"_s);
  bool leido = false;
  const QStringList lineas = LeerLineas(fichero, leido);
  if (!leido) return d_track(u"Eve 255047"_s);
  TCambio cambio(r);
  if (!cambio) return d_track(u"Eve 704704"_s);

  const int partes = r_descriptor(r)->numero_partes();
  TAvance avance(St(10297), int(lineas.size()));
  for (int i = 0; i < lineas.size(); i++) {
    avance.paso(i);
    const QStringList campos = separar(lineas[i]);
    if (lineas[i].isEmpty() || (i == 0 && es_cabecera(r, campos))) continue;
    tvalor v;
    for (int k = 0; k < std::min(partes, int(campos.size())); k++)
      v.poner(k + 1, campos[k].left(maximo_longitud_parte));
    bool anadido = false;
    r_anadir_valor(r, v, anadido);
    if (!anadido) return d_track(u"Eve 704704"_s);
  }
  ok = true;
}
}  // namespace

QStringList CabeceraDelimitada(trelacion r)
{
  QStringList nombres;
  for (const tdescriptor_parte& parte : r_descriptor(r)->partes) nombres << texto_a_word(parte.nombre);
  return nombres;
}

void r_exportar_a_texto_delimitado(trelacion r, const QString& fichero, int opciones, const QString& separador,
                                   bool& ok)
{
  ok = false;
  if (!r_creada(r)) return d_track(u"Eve 702404"_s);
  d_track(u'[' + fichero + u']');
  ok = ReemplazarArchivo(fichero, [&](QIODevice& archivo) {
    bool escrito = true;
    const auto escribir = [&](const QStringList& campos) {
      const QByteArray linea = TextoABytes(EscribirCamposDelimitados(campos, separador)) + "\r\n";
      escrito = archivo.write(linea) == linea.size();
      return escrito;
    };
    if (!escribir(CabeceraDelimitada(r))) return false;
    QStringList campos(r_descriptor(r)->numero_partes());
    const bool leido = r_recorrer(r, St(10065) + fichero, [&](int, const tvalor& v) {
      for (int i = 0; i < campos.size(); i++) {
        campos[i] = opciones & convertir_letras_dos ? texto_a_word(v.texto(i + 1)) : v.texto(i + 1);
        // A spreadsheet that groups thousands with commas takes an elder 0,075 for 75.
        if (r_descriptor(r)->parte(i + 1).tipo == ttipo_parte::REAL) campos[i] = con_separador_decimal(campos[i]);
      }
      return escribir(campos);
    });
    return leido && escrito;
  });
  if (!ok) d_track(u"Eve 266367"_s);
}

void r_importar_de_texto_delimitado(trelacion r, const QString& fichero, bool& ok)
{
  importar(r, fichero, LeerCamposEntreComillas, ok);
}

void r_importar_de_texto_delimitado_sin_comillas(trelacion r, const QString& fichero, QChar separador, bool& ok)
{
  importar(
      r, fichero, [separador](const QString& linea) { return linea.split(separador); }, ok);
}

void r_importar_de_texto_delimitado_flexible(trelacion r, const QString& fichero, bool& ok)
{
  ok = false;
  bool leido = false;
  const QStringList lineas = LeerLineas(fichero, leido);
  if (!leido) return d_track(u"Eve 2525047"_s);
  const QString primera = lineas.value(0);
  if (primera.isEmpty() || primera.startsWith(u'"'))
    r_importar_de_texto_delimitado(r, fichero, ok);
  else
    r_importar_de_texto_delimitado_sin_comillas(r, fichero, u';', ok);
}

void r_importar_desde_otra_relacion_por_nombres_partes(trelacion destino, trelacion origen, const tprogreso& barra,
                                                       bool& ok)
{
  ok = false;
  r_h_espere_off();
  const auto terminar = qScopeGuard(r_h_espere_on);
  trelacion nueva = 0;
  r_copiar_por_nombres_partes(nueva, destino, origen, barra, ok);
  if (!ok) return d_track(u"Eve 6045332"_s);
  {
    TCambio cambio(destino);
    ok = bool(cambio);
    if (ok) r_sustituir_datos(destino, nueva, ok);
    if (ok) r_indice_rehacer(destino, barra, ok);
  }
  if (!ok) d_track(u"Eve 8133912"_s);
  r_eliminar(nueva);
}

void r_lista_textos_partir(QStringList& lista, const QString& texto, bool& ok)
{
  lista = StringListDesdeTextoConSeparador(texto);
  for (QString& elemento : lista) elemento.truncate(40);
  ok = true;
}

QStringList StringListDesdeTextoConSeparador(const QString& texto)
{
  QStringList lista = texto.left(LARGO_CORTO).split(separador_partes);
  const qsizetype vacio = lista.indexOf(QString());
  return vacio < 0 ? lista : lista.mid(0, vacio);
}

void ZeroMemoryValor(tvalor& v)
{
  const int marcas = v.marcas;
  v = {};
  v.marcas = marcas;
}
