#include "printing/carta_oferta.h"

#include "common/Txt.h"
#include "estimation/medidas.h"
#include "printing/bloque_marco.h"
#include "ui/impresora.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr double interlineado = 1.2;
constexpr double margen = 10;              // left free at the foot of a sheet
constexpr double ancho_destinatario = 85;  // what a window envelope shows
constexpr double ancho_centrado = 70;
constexpr double ancho_importes = 38;  // the column of the amounts
const QColor linea_fina(0xB0, 0xB0, 0xB0);

TAlineacion lado(int alineacion)
{
  return alineacion == 0 ? TAlineacion::IZQUIERDA : alineacion == 1 ? TAlineacion::CENTRO : TAlineacion::DERECHA;
}

// Beginning at, in the middle of or ending at a place of the sheet.
TBloqueMarco bloque_en(double x, double y, int alineacion, const QSizeF& hoja)
{
  const TAlineacion a = lado(alineacion);
  const double hasta_borde = (a == TAlineacion::IZQUIERDA ? hoja.width() - x : x) - 5,
               ancho = a == TAlineacion::CENTRO ? ancho_centrado : qMin(ancho_destinatario, hasta_borde);
  return {{a == TAlineacion::DERECHA ? x - ancho : x, y}, ancho, interlineado, a};
}

TBloqueMarco destinatario(const TCartaOferta& c, const topciones_oferta& o, const QSizeF& hoja)
{
  TBloqueMarco bloque = bloque_en(o.POSICION_CLIENTE_X, o.POSICION_CLIENTE_Y, o.ALINEACION_CLIENTE, hoja);
  bloque.Poner(c.nombre, o.FONT_NOMBRE_CLIENTE);
  if (!c.nombre.contains(c.razon_social) && !c.razon_social.contains(c.nombre))
    bloque.Poner(c.razon_social, o.FONT_NOMBRE_CLIENTE);
  bloque.Poner(c.direccion, o.FONT_DIRECCION_CLIENTE);
  bloque.Poner(c.poblacion, o.FONT_DIRECCION_CLIENTE);
  if (mayusculas_string(c.provincia) != mayusculas_string(QuitarCodigoPostal(c.poblacion)))
    bloque.Poner(c.provincia, o.FONT_DIRECCION_CLIENTE);
  return bloque;
}

// The addressee and the lines that the version places around him. None covers another: it goes below instead.
QList<TBloqueMarco> bloques_cliente(const TCartaOferta& c, const topciones_oferta& o, const QSizeF& hoja)
{
  QList<TBloqueMarco> bloques{destinatario(c, o, hoja)};
  const auto linea = [&](bool incluir, const QString& nombre, const QString& valor, const TLetra& letra, int x, int y,
                         int alineacion) {
    if (!incluir || valor.trimmed().isEmpty()) return;
    TBloqueMarco bloque = bloque_en(x, y, alineacion, hoja);
    bloque.Poner((nombre + u' ' + valor).trimmed(), letra);
    for (const TBloqueMarco& otro : std::as_const(bloques))
      if (otro.Lugar().intersects(bloque.Lugar())) bloque.Bajar(otro.Lugar().bottom());
    bloques << bloque;
  };
  linea(o.INCLUIR_ID_CLIENTE, o.TEXTO_ID_CLIENTE, c.id, o.FONT_ID_CLIENTE, o.POSICION_ID_CLIENTE_X,
        o.POSICION_ID_CLIENTE_Y, o.ALINEACION_ID_CLIENTE);
  linea(o.INCLUIR_TELEFONO, o.TEXTO_TELEFONO, c.telefono, o.FONT_TELEFONO, o.POSICION_TELEFONO_X, o.POSICION_TELEFONO_Y,
        o.ALINEACION_TELEFONO);
  linea(o.INCLUIR_FAX, o.TEXTO_FAX, c.fax, o.FONT_FAX, o.POSICION_FAX_X, o.POSICION_FAX_Y, o.ALINEACION_FAX);
  linea(o.INCLUIR_CONTACTO, o.TEXTO_CONTACTO, c.contacto, o.FONT_CONTACTO, o.POSICION_CONTACTO_X, o.POSICION_CONTACTO_Y,
        o.ALINEACION_CONTACTO);
  return bloques;
}

// What stands on every page.
class TMarcoOferta
{
public:
  TMarcoOferta(const TCartaOferta& carta, const topciones_oferta& opciones, const QSizeF& hoja)
      : c(carta), o(opciones), m_hoja(hoja), m_cliente(bloques_cliente(carta, opciones, hoja))
  {
    const QRectF numero(o.POSICION_NUMERO_PRESUPUESTO_X, o.POSICION_NUMERO_PRESUPUESTO_Y,
                        AnchoTexto(o.NOMBRE_PRESUPUESTO + u' ' + c.numero, o.FONT_NUMERO), 1);
    for (const TBloqueMarco& bloque : m_cliente) {
      const QRectF lugar = bloque.Lugar();
      const auto dejar_sitio = [&](double y) {
        if (lugar.top() < y) m_bajada = qMax(m_bajada, lugar.bottom() + 2 - y);
      };
      if (lugar.left() < numero.right() && lugar.right() > numero.left()) dejar_sitio(numero.top());
      dejar_sitio(o.COMIENZO_CUERPO_Y);
    }
    m_pie.interlineado = interlineado;
    m_pie.TextoMarcado(c.pie.trimmed(), o.FONT_POST_DATA);
    const double alto = c.pie.trimmed().isEmpty() ? 0 : m_pie.Alto(ancho());
    m_y_pie = qMin(double(o.POSICION_POSTDATA_Y), hoja.height() - margen - alto);
  }

  // That of the version's own sheet: the same letter on any printer.
  double ancho() const
  {
    return qMin(HojaDeFormato(o.FORMATO_PAGINA).width(), m_hoja.width()) - 2 * o.COMIENZO_CUERPO_X;
  }
  // Between that height and the footer, or the sheet's margin when the footer leaves no room.
  QRectF cuerpo(double arriba) const
  {
    const double tres_lineas = 3 * AltoLetra(o.FONT) * interlineado;
    const double abajo = m_y_pie - arriba < tres_lineas ? m_hoja.height() - margen : m_y_pie - 2;
    return {QPointF(o.COMIENZO_CUERPO_X, arriba), QPointF(o.COMIENZO_CUERPO_X + ancho(), abajo)};
  }
  double arriba() const { return o.COMIENZO_CUERPO_Y + m_bajada; }
  double arriba_siguientes() const
  {
    return o.POSICION_NUMERO_PRESUPUESTO_Y + m_bajada + 3 * AltoLetra(o.FONT) * interlineado;
  }

  void pintar(TLienzo& lienzo, int pagina, int paginas) const
  {
    if (!c.membrete.isNull() && o.ANCHO_MEMBRETE > 0) {
      const double alto = double(o.ANCHO_MEMBRETE) * c.membrete.height() / c.membrete.width();
      lienzo.Imagen({double(o.X_MEMBRETE), double(o.Y_MEMBRETE), double(o.ANCHO_MEMBRETE), alto}, c.membrete);
    }
    for (const TBloqueMarco& bloque : m_cliente) bloque.Pintar(lienzo);
    numero_y_fecha(lienzo, pagina);
    if (pagina == paginas) m_pie.Pintar(lienzo, {double(o.COMIENZO_CUERPO_X), m_y_pie}, ancho());
  }

private:
  void numero_y_fecha(TLienzo& lienzo, int pagina) const
  {
    const QString numero = o.NOMBRE_PRESUPUESTO + u' ' + c.numero;
    const double y = o.POSICION_NUMERO_PRESUPUESTO_Y + m_bajada;
    if (pagina == 1) {
      lienzo.Texto({double(o.POSICION_NUMERO_PRESUPUESTO_X), y}, numero, o.FONT_NUMERO);
      // On a sheet too narrow for its place it ends where the body does.
      const double x = o.POSICION_FECHA_X > m_hoja.width() ? o.COMIENZO_CUERPO_X + ancho() : o.POSICION_FECHA_X;
      lienzo.Texto({x, o.POSICION_FECHA_Y + m_bajada}, c.fecha, o.FONT_FECHA, TAlineacion::DERECHA);
    } else
      lienzo.Texto({double(o.COMIENZO_CUERPO_X), y}, numero + St(10061) + QString::number(pagina) + u')',
                   o.FONT_NUMERO);
  }

  const TCartaOferta c;
  const topciones_oferta o;
  QSizeF m_hoja;
  QList<TBloqueMarco> m_cliente;
  TFlujo m_pie;
  double m_y_pie;
  double m_bajada = 0;  // of number and body, where the addressee takes more room than the version leaves him
};

// What the letter says between greeting and farewell.
class TCuerpoOferta
{
public:
  TCuerpoOferta(const TCartaOferta& carta, const topciones_oferta& opciones, double ancho)
      : c(carta),
        o(opciones),
        m_sangria(qMax(0, o.POSICION_DATOS_X - o.COMIENZO_CUERPO_X)),
        m_ancho(ancho - 2 * m_sangria),
        m_linea(AltoLetra(o.FONT) * interlineado)
  {
  }

  TFlujo componer() const
  {
    TFlujo carta = nuevo();
    if (!c.saludo.trimmed().isEmpty()) carta.TextoMarcado(c.saludo.trimmed(), o.FONT);
    double neto = 0;
    for (qsizetype i = 0; i < c.trabajos.size(); ++i) {
      trabajo(carta, c.trabajos[i], i > 0);
      neto += c.trabajos[i].neto;
    }
    if (c.con_suma) carta.Entero(suma(neto));
    if (!c.despedida.trimmed().isEmpty()) {
      carta.SeguidoDe();
      TFlujo despedida = nuevo();
      despedida.Espacio(m_linea);
      despedida.TextoMarcado(c.despedida.trimmed(), o.FONT);
      carta.Entero(despedida);
    }
    return carta;
  }

private:
  static TFlujo nuevo()
  {
    TFlujo flujo;
    flujo.interlineado = interlineado;
    return flujo;
  }
  TFlujo datos() const
  {
    TFlujo flujo = nuevo();
    flujo.sangria = flujo.sangria_derecha = m_sangria;
    return flujo;
  }

  void trabajo(TFlujo& carta, const TTrabajoOferta& t, bool con_numero) const
  {
    TFlujo titulo = datos();
    titulo.Espacio(m_linea);
    titulo.Raya(0.1, linea_fina);
    titulo.ConSiguiente();  // no rule is left behind, however small the sheet
    titulo.Espacio(m_linea / 2);
    titulo.Texto((con_numero ? u'[' + t.numero + u"] "_s : QString()) + t.descripcion, o.FONT_DESCRIPCION);
    carta.Entero(titulo);
    carta.ConSiguiente();
    if (!t.ampliada.trimmed().isEmpty()) {
      TFlujo ampliada = datos();
      ampliada.Espacio(m_linea / 3);
      ampliada.TextoMarcado(t.ampliada, o.FONT);
      carta.Flujo(ampliada);
    }
    for (const TComponenteOferta& componente : t.componentes) carta.Entero(partes(componente));
    carta.SeguidoDe();  // nobody should turn the page to learn what a price is for
    if (t.cantidades.isEmpty())
      carta.Entero(importes(t.importes, t.moneda_secundaria));
    else
      cantidades(carta, t);
  }

  TFlujo partes(const TComponenteOferta& componente) const
  {
    TFlujo flujo = datos();
    if (componente.nombre.isEmpty() && componente.datos.isEmpty() && componente.detalladas.isEmpty()) return flujo;
    flujo.Espacio(m_linea / 2);
    if (!componente.nombre.isEmpty()) flujo.Texto(componente.nombre, o.FONT_DATOS.Negrita());
    for (const QList<TDatoOferta>& lineas : {componente.datos, componente.detalladas})
      for (const TDatoOferta& dato : lineas)
        flujo.Dato(dato.nombre, o.FONT_NOMBRES, o.ANCHURA_MAXIMA_NOMBRES, dato.valor, o.FONT_DATOS);
    return flujo;
  }

  // All amounts of a letter end at one edge.
  TFlujo importes(const QList<TDatoOferta>& lineas, const QList<TDatoOferta>& en_otra_moneda) const
  {
    TFlujo flujo = datos();
    flujo.sangria += qMax(0.0, m_ancho - o.ANCHURA_MAXIMA_NOMBRES - ancho_importes);
    flujo.Espacio(m_linea / 2);
    flujo.Raya(0.1, linea_fina);
    flujo.ConSiguiente();
    flujo.Espacio(m_linea / 4);
    const auto poner = [&](const TDatoOferta& dato, const TLetra& nombre, const TLetra& valor) {
      flujo.Dato(dato.nombre, nombre, o.ANCHURA_MAXIMA_NOMBRES, dato.valor, valor, TAlineacion::DERECHA);
    };
    for (const TDatoOferta& dato : lineas) {
      if (!dato.es_total) {
        poner(dato, o.FONT_NOMBRES, o.FONT_DATOS);
        continue;
      }
      const TLetra total = o.FONT_DATOS.Negrita().De(o.FONT_DATOS.puntos + 1);
      flujo.Espacio(m_linea / 5);
      flujo.Raya(0.1, linea_fina);
      flujo.ConSiguiente();
      flujo.Espacio(m_linea / 5);
      poner(dato, total, total);
      flujo.Espacio(m_linea / 5);
    }
    for (const TDatoOferta& dato : en_otra_moneda) poner(dato, o.FONT_NOMBRES, o.FONT_DATOS);
    return flujo;
  }

  void cantidades(TFlujo& carta, const TTrabajoOferta& t) const
  {
    using TColumna = TTablaImpresa::TColumna;
    QList<QString TFilaOferta::*> campos = {&TFilaOferta::copias, &TFilaOferta::importe};
    TTablaImpresa tabla;
    const auto columna = [&](const QString& titulo, double ancho) {
      tabla.columnas.append(TColumna{titulo, ancho, TAlineacion::DERECHA});
    };
    columna(o.TEXTO_EJEMPLARES, 0.7);
    columna(o.TEXTO_IMPORTE, 1);
    if (c.iva.incluir) {
      columna(o.TEXTO_IVA + TNumerosOferta(o).Porcentaje(c.iva.porcentaje), 1);
      columna(o.TEXTO_IMPORTE_CON_IVA, 1);
      campos << &TFilaOferta::iva << &TFilaOferta::total;
    }
    const qsizetype total = campos.size() - 1;
    if (o.LISTAR_PRECIO_UNITARIO_ESCALADO) {
      columna(o.TEXTO_PRECIO_UNITARIO, 1);
      campos << &TFilaOferta::precio_unitario;
    }
    tabla.filas = int(t.cantidades.size());
    tabla.celda = [filas = t.cantidades, campos](int fila, int n) { return filas[fila].*campos[n]; };
    tabla.letra_celda = [total, letra = o.FONT_DATOS](int, int n) { return letra.Negrita(n == total); };
    tabla.letra = o.FONT_DATOS;
    tabla.letra_titulos = o.FONT_NOMBRES;
    TFlujo flujo = datos();
    flujo.Espacio(m_linea);
    flujo.Tabla(tabla);
    carta.Entero(flujo);
  }

  TFlujo suma(double neto) const
  {
    TFlujo flujo = datos();
    flujo.Espacio(m_linea);
    flujo.Raya(0.5, linea_fina);
    flujo.ConSiguiente();
    flujo.Espacio(m_linea / 2);
    flujo.Texto(RotuloSuma(c, o), o.FONT_NOMBRES, TAlineacion::DERECHA);
    const double mostrado = neto * (1 + c.iva.fraccion());
    flujo.sangria = flujo.sangria_derecha = 0;
    flujo.Flujo(importes(SumaOferta(neto, o, c.iva), EnMonedaSecundaria(mostrado, o)));
    return flujo;
  }

  const TCartaOferta& c;
  const topciones_oferta& o;
  const double m_sangria, m_ancho, m_linea;
};
}

QString RotuloSuma(const TCartaOferta& carta, const topciones_oferta& opciones)
{
  QStringList numeros;
  for (const TTrabajoOferta& t : carta.trabajos)
    if (t.cantidades.isEmpty()) numeros << t.numero;
  return opciones.NOMBRE_PRESUPUESTO + u' ' + numeros.join(u" + "_s);
}

TDocumento DocumentoOferta(const TCartaOferta& carta, const topciones_oferta& opciones, const QSizeF& hoja)
{
  const auto marco = std::make_shared<const TMarcoOferta>(carta, opciones, hoja);
  TDocumento documento;
  documento.titulo = opciones.NOMBRE_PRESUPUESTO + u' ' + carta.numero;
  documento.hoja = hoja;
  documento.cuerpo = marco->cuerpo(marco->arriba());
  documento.cuerpo_siguientes = marco->cuerpo(marco->arriba_siguientes());
  documento.marco = [marco](TLienzo& lienzo, int pagina, int paginas) { marco->pintar(lienzo, pagina, paginas); };
  documento.flujo = TCuerpoOferta(carta, opciones, marco->ancho()).componer();
  return documento;
}

QSizeF LeerHojaDeFormato(const QString& formato)
{
  const TMedida medida = LeerMedida(extraer_dimensiones(formato));
  return medida.vacia() ? QSizeF() : QSizeF(medida.ancho, medida.alto);
}

QSizeF HojaDeFormato(const QString& formato)
{
  const QSizeF hoja = LeerHojaDeFormato(formato);
  return hoja.isEmpty() ? QSizeF(210, 297) : hoja;
}

QSizeF HojaDeSalida(const QString& formato, const QString& archivo)
{
  const QSizeF hoja = HojaDeFormato(formato);
  return archivo.isEmpty() ? HojaImpresora(hoja.width() > hoja.height()) : hoja;
}
