#include "invoicing/creacion.h"

#include "common/Txt.h"
#include "invoicing/acordado.h"
#include "invoicing/salidas.h"
#include "invoicing/recibos.h"
#include "invoicing/vinculos.h"

namespace
{
QString contador(TClaseDocumento clase)
{
  return clase == TClaseDocumento::ALBARAN ? QStringLiteral("Nº Albarán") : QStringLiteral("Nº Factura");
}

bool es_numero(const QString& numero)
{
  static const QRegularExpression cifras(QStringLiteral("^[1-9][0-9]{0,9}$"));
  return cifras.match(numero).hasMatch();
}

// A document that was deleted may have left its goods outside, or money that came in: its number stays used.
bool quedan_restos(TClaseDocumento clase, const QString& codigo)
{
  TDocumentoComercial d;
  d.clase = clase;
  d.codigo = codigo;
  return (d.EsFactura() && recibos_clientes.HayDinero(codigo)) || TieneArticulosFuera(d);
}

TResultadoDocumento comprobar(TClaseDocumento clase, const QString& empresa, const QString& numero)
{
  constexpr int maximo_codigo = 14;
  const QString codigo = ComponerCodigoFacturaAlbaran(empresa, numero);
  if (!es_numero(numero) || codigo.size() > maximo_codigo) return TResultadoDocumento::NUMERO_NO_VALIDO;
  if (TRegistro(clase == TClaseDocumento::ALBARAN ? ral : rfa, "Código", codigo))
    return TResultadoDocumento::NUMERO_USADO;
  const TRegistro propia(rem, "Código", empresa);
  const bool pasado = propia && numero.toLongLong() <= propia.texto(contador(clase)).toLongLong();
  return pasado && quedan_restos(clase, codigo) ? TResultadoDocumento::NUMERO_USADO : TResultadoDocumento::HECHO;
}

// A late document of last year takes one of its old numbers; those of this year go on. The last one tells which year
// that is; where it was deleted, one shortly before it does.
bool es_tardio(const TDocumentoComercial& d, const QString& numero, const TRegistro& propia)
{
  constexpr qint64 borrados_seguidos = 100;
  const qint64 ultimo = propia.texto(contador(d.clase)).toLongLong(),
               desde = std::max(numero.toLongLong(), ultimo - borrados_seguidos);
  for (qint64 n = ultimo; n > desde; --n)
    if (const TRegistro anterior(d.Relacion(), "Código",
                                 ComponerCodigoFacturaAlbaran(propia.texto("Código"), QString::number(n)));
        anterior)
      return d.Emision() < LeerDocumento(anterior).Emision();
  return false;
}

// ---- Texts ----

// What a line has no room for is seen to be missing; what stands behind a long text stays.
QString con_final(QString texto, QString final)
{
  if (!CabeDescripcion(texto + final)) final.prepend(QStringLiteral("..."));
  while (!texto.isEmpty() && !CabeDescripcion(texto + final))
    texto.truncate(std::max<qsizetype>(0, texto.lastIndexOf(u' ')));
  return texto + final;
}

QString texto_linea(const TNuevoDocumento& nuevo, const TPendiente& p)
{
  QString texto = p.linea.descripcion;
  if (p.EsOT() && nuevo.descripcion_ampliada)
    if (const QString ampliada = DescripcionAmpliadaOT(TRegistro(rot, "Nº OT", p.linea.codigo)); !ampliada.isEmpty())
      texto += QStringLiteral(" - ") + ampliada;
  if (nuevo.documento.EsFactura() && !nuevo.rotulo_albaran.isEmpty() && !p.albaran.isEmpty())
    return con_final(texto,
                     QStringLiteral(" (%1 %2)").arg(nuevo.rotulo_albaran.trimmed(), NumeroCortoDocumento(p.albaran)));
  return con_final(texto, {});
}

// What was typed: "CL(AA----...)".
QString clases_de_lineas(const std::vector<TLineaDocumento>& lineas)
{
  constexpr int ancho = 81;
  QString clases;
  for (const TLineaDocumento& linea : lineas) clases += linea.tipo;
  return QStringLiteral("CL(") + clases.leftJustified(ancho, u'-') + u')';
}

TDocumentoComercial cabecera(const TNuevoDocumento& nuevo, const QString& codigo)
{
  TDocumentoComercial d = nuevo.documento;
  d.codigo = codigo;
  d.estado = QStringLiteral("E");
  d.fecha = texto_fecha_a_ddmmaaaa_con_ceros(d.fecha);
  d.numero_cuenta = NumeroCuentaQuizasVacio(d.numero_cuenta);
  d.atributos = nuevo.descripcion_ampliada ? QStringLiteral("D") : QString();
  d.info_interna = nuevo.pendientes.empty() ? clases_de_lineas(d.lineas) : QString();
  for (TLineaDocumento& linea : d.lineas)
    if (linea.importe.isEmpty()) linea.importe = TextoImporte(textoan(linea.cantidad) * textoan(linea.precio));
  return d;
}
}

QString ProponerNumeroDocumento(TClaseDocumento clase, const QString& empresa)
{
  const TRegistro propia(rem, "Código", empresa);
  if (!propia) return {};
  qint64 numero = propia.texto(contador(clase)).toLongLong() + 1;
  while (comprobar(clase, empresa, QString::number(numero)) == TResultadoDocumento::NUMERO_USADO) ++numero;
  return QString::number(numero);
}

TResultadoDocumento ComprobarNumeroDocumento(TClaseDocumento clase, const QString& empresa, const QString& numero)
{
  return comprobar(clase, empresa, SinCeros(numero.trimmed()));
}

QString TextoSinCompletar(const QStringList& ots)
{
  return "These work orders could not be completed and have been included all the same: " + ots.join(", ");
}

TDocumentoCreado CrearDocumento(const TNuevoDocumento& nuevo)
{
  TDocumentoCreado creado;
  const auto rechazar = [&](TResultadoDocumento motivo) {
    creado.resultado = motivo;
    return creado;
  };
  const size_t lineas = nuevo.documento.lineas.size() + nuevo.pendientes.size();
  if (lineas == 0) return rechazar(TResultadoDocumento::SIN_LINEAS);
  if (lineas > maximo_lineas_documento) return rechazar(TResultadoDocumento::DEMASIADAS_LINEAS);

  const TClaseDocumento clase = nuevo.documento.clase;
  TOperacion alta({rfa, ral, rrec, rot, rpt, rpth, rar, rarm, rcl, rem});
  const QString numero =
      nuevo.numero.isEmpty() ? ProponerNumeroDocumento(clase, nuevo.empresa) : SinCeros(nuevo.numero.trimmed());
  if (const auto motivo = comprobar(clase, nuevo.empresa, numero); motivo != TResultadoDocumento::HECHO)
    return rechazar(motivo);

  if (TAlbaranesFacturados(nuevo.albaranes).Anticipo() != nuevo.anticipo_pendiente) {
    creado.falta = "Deposit";
    return rechazar(TResultadoDocumento::YA_INCLUIDO);
  }

  TDocumentoComercial d = cabecera(nuevo, ComponerCodigoFacturaAlbaran(nuevo.empresa, numero));
  TVinculos vinculos(alta, d);
  for (const TPendiente& p : nuevo.pendientes) {
    TLineaDocumento linea;
    if (!vinculos.Tomar(p, linea, creado.sin_completar)) {
      creado.falta = p.EsOT() ? St(153) + p.linea.codigo : p.linea.descripcion;
      return rechazar(TResultadoDocumento::YA_INCLUIDO);
    }
    linea.descripcion = texto_linea(nuevo, p);
    d.lineas.push_back(linea);
  }
  TRegistro registro = TRegistro::nuevo(d.Relacion());
  EscribirDocumento(d, registro);
  alta.anadir(registro);
  vinculos.RevisarAlbaranes();
  if (TRegistro propia(rem, "Código", nuevo.empresa); propia && !es_tardio(d, numero, propia)) {
    propia.poner(contador(clase), numero);
    alta.escribir(propia);
  }
  alta.confirmar();
  creado.codigo = d.codigo;
  return creado;
}
