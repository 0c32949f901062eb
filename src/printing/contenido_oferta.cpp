#include "printing/contenido_oferta.h"

#include <QRegularExpression>

#include "admin/admin.h"
#include "common/Txt.h"
#include "common/decimal.h"
#include "common/numeros_impresos.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/email/desglose_oferta.h"
#include "printing/textos_trabajo.h"
#include "quotes/quotes.h"
#include "ui/campos.h"

using namespace Qt::StringLiterals;

namespace
{
// Temporary relations of one reading.
class TRelacionTemporal
{
public:
  ~TRelacionTemporal()
  {
    if (r) r_eliminar(r);
  }
  trelacion r = 0;
};

// Operations are often named in capitals.
QString sin_gritar(const QString& operacion)
{
  return operacion == operacion.toUpper() ? primera_mayuscula(operacion) : operacion;
}

bool relacion_con(trelacion modelo, const tvalor& v, trelacion& r)
{
  bool ok = false;
  r_copiar_vacia(r, modelo, ok);
  if (ok) r_anadir_valor(r, v, ok);
  return ok;
}

class TLectorTrabajo
{
public:
  TLectorTrabajo(const topciones_oferta& opciones, const TIvaOferta& iva, TTrabajoOferta& trabajo)
      : o(opciones), iva(iva), numeros(opciones), t(trabajo)
  {
  }

  bool leer(const QString& clave)
  {
    t = {};
    t.clave = clave;
    const TRegistro presupuesto = LeerTrabajo(rpr1, clave);
    if (!presupuesto) return false;
    const tvalor& v = presupuesto.valor;
    t.numero = NumeroPresupuesto(LeerClaveTrabajo(rpr1, v));
    t.fecha = parte(v, "Fecha");
    t.codigo_cliente = parte(v, "Codigo Cliente");
    t.cliente = parte(v, "Cliente");
    t.descripcion = LeerDescripcionTrabajo(v, rpr1);
    if (!leer_ampliada(v)) return false;
    return parte(v, "Conjunto nº").isEmpty() ? suelto(v) : conjunto(v);
  }

private:
  static QString parte(const tvalor& v, const char* nombre)
  {
    return r_lvp_por_nombre(v, rpr1, QString::fromUtf8(nombre));
  }

  void anadir_observaciones(const tvalor& v, QChar tipo)
  {
    const QString observaciones = parte(v, "Obs.");
    if (TipoTrabajo(rpr1, v) == tipo && !observaciones.isEmpty())
      t.descripcion += u' ' + ConvertirTextoObservacionesTrabajo(observaciones, o);
  }

  bool leer_ampliada(const tvalor& v)
  {
    TDescripcionAmpliada descripcion;
    if (!LeerDescripcionAmpliada(path_servidor + TxtTrabajo(rpr1, v) + u".txt"_s, descripcion)) return false;
    QStringList textos{descripcion.comun, descripcion.cliente};
    textos.removeAll(QString());
    t.ampliada = textos.join(u'\n');
    return true;
  }

  bool suelto(const tvalor& v)
  {
    anadir_observaciones(v, u'N');
    TRelacionTemporal uno;
    TComponenteOferta componente;
    if (!leer_datos(v, componente)) return false;
    t.componentes << componente;
    if (!parte(v, "Info Escalado").isEmpty()) return relacion_con(rpr1, v, uno.r) && escalar(v, uno.r);
    PonerImportes(copias(parte(v, "Cant. Acabado")), textoan(parte(v, "TOTAL NETO")), o, iva, t);
    return true;
  }

  bool conjunto(const tvalor& v)
  {
    anadir_observaciones(v, u'T');
    TRelacionTemporal componentes;
    {
      const TBloqueo bloqueo(rpr1);  // all components as they were saved together
      if (!extraer_registros(rpr1, u"Conjunto nº"_s, parte(v, "Conjunto nº"), componentes.r)) return false;
    }
    if (!leer_componentes(v, componentes.r)) return false;
    tvalor primero;
    int ejemplares = 0, leidos = 0;
    double neto = 0;
    Recorrer(componentes.r, [&](const tvalor& c) {
      if (leidos++ == 0) primero = c;
      if (ejemplares == 0) ejemplares = copias(parte(c, "Cant. Acabado"));
      neto += textoan(parte(c, "TOTAL NETO"));
      return true;
    });
    if (!parte(primero, "Info Escalado").isEmpty()) return escalar(primero, componentes.r);
    PonerImportes(ejemplares, neto, o, iva, t);
    return true;
  }

  bool leer_componentes(const tvalor& v, trelacion componentes)
  {
    const bool con_nombres = parte(v, "Trabajo").contains(u'[');
    const bool con_datos =
        o.LISTAR_DATOS_COMPONENTES && (TipoTrabajo(rpr1, v) != u'T' || o.LISTAR_DATOS_COMPONENTES_COPIATIVOS);
    if (con_nombres && !con_datos) return true;
    bool ok = true;
    Recorrer(componentes, [&](const tvalor& c) {
      TComponenteOferta componente;
      componente.nombre = con_nombres ? a_descripcion_componente_conjunto(rpr1, c, o) : parte(c, "Trabajo");
      if (o.LISTAR_DATOS_COMPONENTES) ok = leer_datos(c, componente);
      if (!con_nombres && parte(c, "Info Escalado").isEmpty()) {
        TTrabajoOferta solo;
        PonerImportes(copias(parte(c, "Cant. Acabado")), textoan(parte(c, "TOTAL NETO")), o, iva, solo);
        componente.importes = solo.importes;
      }
      t.componentes << componente;
      return ok;
    });
    return ok;
  }

  // ---- Data ----

  bool leer_datos(const tvalor& v, TComponenteOferta& c)
  {
    // The components of a set tell their size once.
    const QString medida = parte(v, "Dim. Acabado");
    const bool repetida = !parte(v, "Conjunto nº").isEmpty() && std::exchange(m_medida_anterior, medida) == medida;
    c.datos = DatosTrabajo(rpr1, rpr2, v, o, !repetida);
    return LeerDesglose(v, numeros, c.desglose) && leer_detalladas(v, c);
  }

  bool leer_detalladas(const tvalor& v, TComponenteOferta& c)
  {
    tvalor d;
    if (!leer_registro(rpr2, u"Presupuesto"_s, a_leer_presupuesto_variante(rpr1, v), d)) return true;
    const QString marcas = coger_parametro_funcion(r_lvp_por_nombre(d, rpr2, u"Info Interna"_s), u"do"_s);
    const int primera = indice_parte_relacion_por_nombre(rpr2, u"Operacion 1"_s);
    const bool escalado = !parte(v, "Info Escalado").isEmpty();
    for (int i = 0; i < qMin(15, int(marcas.size())); ++i) {
      const QString operacion = d.texto(primera + 7 * i);
      const double importe = textoan(d.texto(primera + 7 * i + 6));
      if (marcas[i] != u'S' || operacion.isEmpty() || importe == 0) continue;
      tvalor tarjeta;
      if (!leer_registro(rop, u"Operacion"_s, operacion, tarjeta)) {  // deleted: as the job was priced
        const tdatos_operacion recordada = TarjetaDeLinea(rpr2, d, operacion);
        r_evp_por_nombre(tarjeta, rop, u"Atributos"_s, recordada.atributos);
        if (recordada.con_margen_especial)
          r_evp_por_nombre(tarjeta, rop, u"Margen Especial %"_s, realat(0, 2, recordada.margen_especial));
      }
      if (escalado && !r_lvp_por_nombre(tarjeta, rop, u"Atributos"_s).toUpper().contains(u'F')) continue;
      const double precio = calcular_precio_operacion(v, tarjeta, iva.incluir, textoan(iva.porcentaje), importe);
      c.detalladas.append({sin_gritar(operacion), (numeros.Importe(precio) + u' ' + o.TEXTO_DETALLAR).trimmed()});
    }
    return true;
  }

  // ---- Amounts ----

  static int copias(const QString& texto)  // of "1000x16"
  {
    return textoae(CopiasDe(texto));
  }

  bool escalar(const tvalor& v, trelacion componentes)
  {
    std::vector<tfila_escalado> filas;
    const QString cantidades = parte(v, "Info Escalado"), guardados = parte(v, "Info Escalado 2");
    const QStringList n = cantidades.split(u'/'), importes = guardados.split(u'/');
    const bool tiene_importes = n.size() == importes.size() && !importes.contains(QString());
    if (tiene_importes)
      for (const QString& cantidad : n) filas.emplace_back().cantidad = textoan(cantidad);
    else if (!a_calcular_escalado_conjunto_valores_pasados(componentes, rpr2,
                                                           {.cantidades = cantidades, .como_la_hoja = true}, filas))
      return false;
    else
      t.escalados_ahora = filas;
    for (size_t i = 0; i < filas.size(); ++i)  // also beside those that are priced now
      if (const QString importe = importes.value(qsizetype(i)); !importe.isEmpty()) filas[i].importe = textoan(importe);
    const auto importe = [this](double x) { return numeros.EnTabla(realat_total(x)); };
    QStringList nombrados;
    for (const tfila_escalado& fila : filas) {
      nombrados << realat_total(fila.importe);
      const double impuesto = redondear(fila.importe * iva.fraccion(), decimales_totales);
      const double mostrado = iva.incluir ? fila.importe + impuesto : fila.importe;
      t.cantidades.append({numeros.Numero(realat_limpio(fila.cantidad)), importe(fila.importe), importe(impuesto),
                           importe(fila.importe + impuesto),
                           fila.cantidad > 0
                               ? numeros.EnTabla(realat_precio_unitario_dejando_decimales(mostrado / fila.cantidad))
                               : QString()});
    }
    t.escalado = cantidades;
    t.importes_escalados = tiene_importes ? guardados : nombrados.join(u'/');
    return !filas.empty();
  }

  const topciones_oferta& o;
  const TIvaOferta& iva;
  const TNumerosOferta numeros;
  TTrabajoOferta& t;
  QString m_medida_anterior;
};
}

double TIvaOferta::fraccion() const
{
  return incluir ? textoan(porcentaje) / 100 : 0;
}

QString TNumerosOferta::Numero(const QString& numero) const
{
  return texto_numero_con_separadores(numero, m_millares, m_decimal);
}

QString TNumerosOferta::Porcentaje(const QString& porcentaje) const
{
  return u" ("_s + Numero(como::porcentaje.a_disco(porcentaje)) + u"%)"_s;
}

QString TNumerosOferta::Importe(double importe) const
{
  const QString texto = Numero(realat_total(importe));
  return simbolo_moneda_primaria.isEmpty() ? PonerMoneda(texto) : PonerSimboloMoneda(texto);
}

QString TNumerosOferta::EnTabla(const QString& numero) const
{
  return PonerSimboloMoneda(Numero(numero));
}

QString TNumerosOferta::Unitario(double precio) const
{
  const QString texto = Numero(realat_precio_unitario_dejando_decimales(precio));
  return simbolo_moneda_primaria.isEmpty() ? PonerMoneda(texto) : PonerSimboloMoneda(texto);
}

QString TNumerosOferta::Medida(const QString& medida) const
{
  if (medida.trimmed().isEmpty()) return {};
  static const QRegularExpression por(u"\\s*[xX]\\s*(?=\\d)"_s);
  return FormatoImpreso(medida, m_decimal).replace(por, u" x "_s) + (medidas_pulgadas ? u" in"_s : u" cm"_s);
}

QList<TDatoOferta> DatosTrabajo(trelacion r, trelacion paralela, const tvalor& v, const topciones_oferta& o,
                                bool con_medida)
{
  const TNumerosOferta numeros(o);
  const auto parte = [&](const QString& nombre) { return r_lvp_por_nombre(v, r, nombre); };
  QList<TDatoOferta> datos;
  const auto poner = [&](bool si, const QString& nombre, const QString& valor) {
    if (si && !valor.isEmpty()) datos.append({nombre, valor});
  };
  poner(o.LISTAR_DIMENSIONES && con_medida, o.TEXTO_DIMENSIONES, numeros.Medida(parte(u"Dim. Acabado"_s)));
  poner(o.LISTAR_TIPO_SOPORTE, o.TEXTO_TIPO_PAPEL, primera_mayuscula(parte(u"Tipo Soporte"_s)));
  const QString gramaje = parte(u"Gr"_s), tintas = parte(u"Tintas"_s);
  QString peso = medidas_usa ? parte(u"Peso"_s) : gramaje;
  if (medidas_usa && peso.isEmpty()) peso = PesoDesdeGramaje(parte(u"Tipo Soporte"_s), gramaje);  // priced in grams
  poner(o.LISTAR_GRAMAJE && textoan(peso) != 0, o.TEXTO_GRAMAJE,
        numeros.Numero(peso) + (medidas_usa ? u" lb"_s : u" g/m²"_s));
  poner(o.LISTAR_TINTAS && tintas != u"0"_s, o.TEXTO_TINTAS, tintas);
  if (!o.LISTAR_ACABADOS) return datos;
  bool varios = false;
  const QString acabados = extraer_acabados(v, r, paralela, varios);
  poner(true, varios ? o.TEXTO_ACABADOS : o.TEXTO_ACABADO, sin_gritar(acabados));
  return datos;
}

bool LeerTrabajoOferta(const QString& clave, const topciones_oferta& opciones, const TIvaOferta& iva,
                       TTrabajoOferta& trabajo)
{
  const TCursorGuardado cursor(rpr1);
  return TLectorTrabajo(opciones, iva, trabajo).leer(clave);
}

void PonerImportes(int copias, double neto, const topciones_oferta& o, const TIvaOferta& iva, TTrabajoOferta& t)
{
  const TNumerosOferta numeros(o);
  const double mostrado = neto * (1 + iva.fraccion());
  t.neto = neto;
  t.importes = {{o.TEXTO_EJEMPLARES, numeros.Numero(QString::number(copias))}};
  t.importes += SumaOferta(neto, o, iva);
  if (o.LISTAR_PRECIO_UNITARIO && copias != 0)
    t.importes.append({o.TEXTO_PRECIO_UNITARIO, numeros.Unitario(mostrado / copias)});
  t.moneda_secundaria = EnMonedaSecundaria(mostrado, o);
}

QList<TDatoOferta> SumaOferta(double neto, const topciones_oferta& o, const TIvaOferta& iva)
{
  const TNumerosOferta numeros(o);
  if (!iva.incluir) return {{o.TEXTO_IMPORTE, numeros.Importe(neto), true}};
  const double impuesto = redondear(neto * iva.fraccion(), decimales_totales);
  return {{o.TEXTO_IMPORTE, numeros.Importe(neto)},
          {o.TEXTO_IVA + numeros.Porcentaje(iva.porcentaje), numeros.Importe(impuesto)},
          {o.TEXTO_IMPORTE_CON_IVA, numeros.Importe(neto + impuesto), true}};
}

QList<TDatoOferta> EnMonedaSecundaria(double importe, const topciones_oferta& o)
{
  if (moneda_secundaria.isEmpty() || paridad == 0) return {};
  const TNumerosOferta numeros(o);
  const QString cambio = o.TEXTO_MONEDA_SECUNDARIA_CAMBIO + u' ' + numeros.Numero(realat_limpio(paridad));
  return {{o.TEXTO_MONEDA_SECUNDARIA_EN + u' ' + moneda_secundaria + u" ("_s + cambio + u')',
           PonerMonedaSecundaria(numeros.Numero(a_paso_a_moneda_secundaria(realat_total(importe))))}};
}
