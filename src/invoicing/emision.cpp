#include "invoicing/emision.h"

#include "admin/permisos.h"
#include "common/Txt.h"
#include "invoicing/perdidas.h"
#include "invoicing/recibos.h"
#include "ui/interfaz.h"

TEmision::TEmision(trelacion r, const QString& codigo) : m_relacion(r), m_codigo(codigo)
{
  Leer();
}

void TEmision::Leer()
{
  const TRegistro registro(m_relacion, "Código", m_codigo);
  m_esta = bool(registro);
  if (m_esta)
    m_documento = LeerDocumento(registro);
  else
    h_mensaje_key(St(10120) + ": " + m_codigo + ".");
}

QString TEmision::PorClase(int albaran, int factura, int pedido) const
{
  return St(m_documento.EsAlbaran() ? albaran : m_documento.EsFactura() ? factura : pedido);
}

TRegistro TEmision::Socio() const
{
  return FichaSocio(m_documento);
}

// ---- Questions ----

bool TEmision::Preguntar(const QString& mandato)
{
  Leer();
  if (!m_esta || !PuedeSalir()) return false;
  if (const auto motivo = ComprobarImpresion(m_documento); motivo != TResultadoDocumento::HECHO) {
    h_mensaje_key(MotivoDocumento(motivo, m_documento.clase));
    return false;
  }
  const QString que = ' ' + St(m_documento.EsAlbaran() ? 10694 : 10695), rotulo = mandato + que;
  if (m_documento.SacaArticulos() &&  // an order never does
      !h_pregunta(rotulo, rotulo, St(964) + ' ' + minusculas(mandato) + que + "? " + St(965)))
    return false;
  if (m_documento.EsFactura() && m_documento.estado == "E" && !h_pregunta(St(10131), St(10131), PreguntaRecibos()))
    return false;
  return PreguntarSocio();
}

// Receipts on which money has come in stay as they are: no others "shall be created".
QString TEmision::PreguntaRecibos() const
{
  QString pregunta = St(850);
  if (recibos_clientes.HayDinero(m_codigo))
    pregunta = pregunta.left(pregunta.indexOf(u'?') + 1) + u' ' + recibos_clientes.Diferencia(m_documento);
  return (pregunta.trimmed() + "\n\n" + PerdidoAlEmitir(m_documento)).trimmed();
}

// What was issued long ago is printed again by everybody who reads it.
bool TEmision::PuedeSalir() const
{
  const int area = m_documento.EsAlbaran() ? tarea::AL : m_documento.EsFactura() ? tarea::FA : tarea::PE;
  return m_documento.estado != "E" || PuedeEmitir(area);
}

bool TEmision::PreguntarSocio() const
{
  return (!m_documento.socio.isEmpty() && Socio()) || h_pregunta(St(199), St(199), PorClase(201, 201, 200));
}

// ---- Output and books ----

TImpresionDocumento TEmision::Impresion(const QString& version) const
{
  TImpresionDocumento impresion;
  impresion.relacion = m_relacion;
  impresion.codigo = m_codigo;
  impresion.version = version;
  return impresion;
}

void TEmision::MostrarVistaPrevia(const QString& version) const
{
  TImpresionDocumento copia = Impresion(version);
  copia.archivo = ArchivoVistaPrevia();
  if (ImprimirFacturaAlbaran(copia)) AbrirArchivo(copia.archivo);
}

bool TEmision::Anotar(TPasoDocumento paso) const
{
  QString motivo;
  try {
    motivo = MotivoDocumento(PasarDocumento(m_relacion, m_codigo, paso), m_documento.clase);
  } catch (const ErrorPrograma& error) {
    d_track("Eve anotar " + m_codigo + ": " + error.mensaje());
    motivo = error.mensaje().isEmpty() ? St(901) : error.mensaje();
  }
  if (motivo.isEmpty())
    DocumentoCambiado(m_relacion, m_codigo);
  else
    h_mensaje_key(
        "The document is out, but this could not be recorded, so its state has not changed. Print it to make "
        "up for it.$" +
        motivo);
  return motivo.isEmpty();
}
