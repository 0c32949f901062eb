#include "invoicing/vinculos.h"

#include "common/Txt.h"
#include "invoicing/salidas.h"
#include "production/production.h"

namespace
{
bool abierto(const QString& estado)
{
  return estado == "E" || estado == "L";
}

// Works may name their document by its number alone.
bool es_documento(const QString& marca, const QString& codigo)
{
  return NumeroDocumento(marca).toLongLong() == NumeroDocumento(codigo).toLongLong() &&
         (!marca.contains(u'-') || misma_clave(EmpresaDocumento(marca), EmpresaDocumento(codigo)));
}

// How well a line of a delivery note fits one of an invoice, which may have added to its text; -1: it is another.
int parecido(const TLineaDocumento& suya, const TLineaDocumento& linea)
{
  if (suya.tipo != linea.tipo || suya.codigo != linea.codigo) return -1;
  return 2 * int(linea.descripcion.startsWith(suya.descripcion)) +
         int(suya.cantidad == linea.cantidad && suya.importe == linea.importe);
}

bool facturada(const TLineaDocumento& linea)
{
  return linea.EsOT() ? TRegistro(rot, "Nº OT", linea.codigo).texto("Estado") == "F" : linea.facturada;
}
}

std::vector<TLineaDocumento> LineasQueNoTiene(std::vector<TLineaDocumento> lineas, std::vector<TLineaDocumento> otras)
{
  for (const bool en_su_sitio : {true, false})
    std::erase_if(lineas, [&](const TLineaDocumento& linea) {
      const auto igual = std::ranges::find_if(otras, [&](const TLineaDocumento& otra) {
        return otra.tipo == linea.tipo && otra.codigo == linea.codigo &&
               (linea.EsOT() ||
                (otra.otro_documento == linea.otro_documento && (otra.ranura == linea.ranura || !en_su_sitio)));
      });
      if (igual == otras.end()) return false;
      if (!linea.EsOT()) otras.erase(igual);
      return true;
    });
  return lineas;
}

// ---- Taking ----

bool TVinculos::Tomar(const TPendiente& pendiente, TLineaDocumento& linea, QStringList& sin_completar)
{
  linea = {};
  linea.tipo = pendiente.linea.tipo;
  linea.codigo = pendiente.linea.codigo;
  linea.descripcion = pendiente.linea.descripcion;
  linea.cantidad = pendiente.linea.cantidad;
  linea.importe = pendiente.linea.importe;
  return pendiente.EsOT() ? tomar_ot(pendiente, linea, sin_completar) : tomar_linea(pendiente, linea);
}

bool TVinculos::tomar_ot(const TPendiente& pendiente, TLineaDocumento& linea, QStringList& sin_completar)
{
  const TRegistro ot(rot, "Nº OT", pendiente.linea.codigo);
  if (!ot || !AdmiteOT(m_documento.clase, ot, true)) return false;
  IncluirOT(linea.codigo, sin_completar);
  return true;
}

void TVinculos::IncluirOT(const QString& numero, QStringList& sin_completar)
{
  if (OTEnProduccion(TRegistro(rot, "Nº OT", numero).texto("Estado"))) {
    bool completada = false;
    try {
      completada = CompletarOT(numero, true) == TResultadoOT::HECHO;
    } catch (const TTrabajoIncompleto& error) {
      d_track(error.mensaje());
    }
    if (!completada) sin_completar << numero;
  }
  if (m_documento.EsAlbaran())
    MarcarOTComoIncluidaEnAlbaran(numero, EmpresaDocumento(m_documento.codigo), NumeroDocumento(m_documento.codigo));
  else
    MarcarOTComoFacturada(numero, m_documento.codigo);
  anotar_ot(TRegistro(rot, "Nº OT", numero));
}

bool TVinculos::tomar_linea(const TPendiente& pendiente, TLineaDocumento& linea)
{
  TRegistro registro(ral, "Código", pendiente.albaran);
  if (!registro || !m_documento.EsFactura()) return false;
  const TDocumentoComercial albaran = LeerDocumento(registro);
  const auto igual = [&](const TLineaDocumento& l) {
    return l.ranura == pendiente.linea.ranura && l.tipo == linea.tipo && l.codigo == pendiente.linea.codigo &&
           l.cantidad == linea.cantidad && l.importe == linea.importe && !l.facturada;
  };
  const auto suya = std::ranges::find_if(albaran.lineas, igual);
  if (!abierto(albaran.estado) || suya == albaran.lineas.end()) return false;

  TLineaDocumento marcada = *suya;
  linea.otro_documento = albaran.codigo;
  linea.sale_con_otro = HaSalido(albaran, *suya);
  marcada.facturada = true;
  marcada.otro_documento = m_documento.codigo;
  marcada.sale_con_otro = !linea.sale_con_otro;
  EscribirAtributosLinea(marcada, registro);
  m_operacion.escribir(registro);
  m_albaranes << albaran.codigo;
  return true;
}

// ---- Giving back ----

void TVinculos::Soltar(const TLineaDocumento& linea)
{
  m_devuelto = true;
  if (!linea.EsOT()) {
    if (!linea.otro_documento.isEmpty()) soltar_lineas(linea.otro_documento, &linea);
    return;
  }
  const TRegistro ot(rot, "Nº OT", linea.codigo);
  if (!ot) return;
  if (m_documento.EsAlbaran()) {
    if (es_documento(AlbaranDeOT(ot), m_documento.codigo)) DesmarcarOTComoIncluidaEnAlbaran(linea.codigo);
  } else if (es_documento(ot.texto("Fact."), m_documento.codigo))
    DesmarcarOTComoFacturada(linea.codigo);
  anotar_ot(ot);
}

void TVinculos::SoltarTodo()
{
  m_devuelto = true;
  for (const TLineaDocumento& linea : m_documento.lineas) {
    if (linea.EsOT())
      Soltar(linea);
    else if (!linea.otro_documento.isEmpty())
      soltar_lineas(linea.otro_documento, nullptr);
  }
}

// The lines of the other document that came from this one, or went to it; solo: the one that belongs to this line.
std::vector<TLineaDocumento> TVinculos::enlazadas(const TDocumentoComercial& otro, const TLineaDocumento* solo) const
{
  const auto parecido_a_solo = [&](const TLineaDocumento& l) {
    return m_documento.EsFactura() ? parecido(l, *solo) : parecido(*solo, l);
  };
  std::vector<TLineaDocumento> lineas = otro.lineas;
  std::erase_if(lineas, [&](const TLineaDocumento& l) {
    return !misma_clave(l.otro_documento, m_documento.codigo) || (solo && parecido_a_solo(l) < 0);
  });
  if (solo && lineas.size() > 1) lineas = {*std::ranges::max_element(lineas, {}, parecido_a_solo)};
  return lineas;
}

// From then on the lines of a delivery note are to be billed, and those of an invoice are its own.
void TVinculos::soltar_lineas(const QString& codigo, const TLineaDocumento* solo)
{
  TRegistro registro(m_documento.EsFactura() ? ral : rfa, "Código", codigo);
  if (!registro) return;
  if (m_documento.EsFactura()) m_albaranes << codigo;
  const TDocumentoComercial antes = LeerDocumento(registro);
  std::vector<TLineaDocumento> lineas = enlazadas(antes, solo);
  if (lineas.empty()) return;
  for (TLineaDocumento& linea : lineas) {
    linea.facturada = linea.sale_con_otro = false;
    linea.otro_documento.clear();
    EscribirAtributosLinea(linea, registro);
  }
  m_operacion.escribir(registro);
  AjustarArticulos(antes, LeerDocumento(registro));
}

void TVinculos::QuitarFacturada(const TLineaDocumento& linea)
{
  TRegistro registro(rfa, "Código", linea.otro_documento);
  if (!registro) {  // deleted, and its goods are still outside
    TDocumentoComercial borrada = m_documento;
    borrada.clase = TClaseDocumento::FACTURA;
    borrada.codigo = linea.otro_documento;
    return DevolverLinea(borrada, linea);
  }
  const TDocumentoComercial factura = LeerDocumento(registro);
  for (TLineaDocumento& suya : enlazadas(factura, &linea)) {
    DevolverLinea(factura, suya);
    suya.sale_con_otro = true;
    EscribirAtributosLinea(suya, registro);
  }
  m_operacion.escribir(registro);
}

// ---- Delivery notes of which everything is billed ----

void TVinculos::anotar_ot(const TRegistro& ot)
{
  if (!ot) return;
  m_ots << ot.texto("Nº OT");
  if (const QString albaran = AlbaranDeOT(ot); !albaran.isEmpty()) m_albaranes << albaran;
}

void TVinculos::RevisarAlbaranes(const QStringList& otros)
{
  if (!m_documento.EsFactura()) return;
  for (const QString& otro : otros) m_albaranes << otro;
  for (const QString& abierto : AlbaranesAbiertosCon({m_documento.codigo_socio, m_documento.socio}, m_ots))
    m_albaranes << abierto;
  for (const QString& codigo : std::as_const(m_albaranes))
    if (TRegistro registro(ral, "Código", codigo); registro) revisar(registro);
}

bool TodoFacturado(const TDocumentoComercial& albaran)
{
  return std::ranges::all_of(albaran.lineas, facturada);
}

void AnotarCierreAlbaran(TRegistro& albaran, const QString& estado)
{
  PonerLetraAlbaran(albaran, letra_albaran::EMITIDO, estado == "E");
}

void CerrarAlbaran(TOperacion& operacion, TRegistro& registro)
{
  AnotarCierreAlbaran(registro, registro.texto("Estado"));
  registro.poner("Estado", "F");
  operacion.escribir(registro);
}

void ReabrirAlbaran(TOperacion& operacion, TRegistro& registro)
{
  const TDocumentoComercial albaran = LeerDocumento(registro);
  if (albaran.estado != "F" || TodoFacturado(albaran)) return;
  const bool emitido = !TieneLetraAlbaran(albaran, letra_albaran::SALIDA) &&
                       (TieneLetraAlbaran(albaran, letra_albaran::EMITIDO) || EsperanArticulos(albaran));
  registro.poner("Estado", emitido ? "E" : "L");
  operacion.escribir(registro);
}

void TVinculos::revisar(TRegistro& registro)
{
  if (m_devuelto) ReabrirAlbaran(m_operacion, registro);  // else one that the user has closed stays closed
  const TDocumentoComercial albaran = LeerDocumento(registro);
  if (!abierto(albaran.estado) || !TodoFacturado(albaran)) return;
  CerrarAlbaran(m_operacion, registro);
}

QStringList AlbaranesAbiertosCon(const TClientePendiente& cliente, const QSet<QString>& ots)
{
  QStringList codigos;
  if (ots.isEmpty()) return codigos;
  QSet<QString> componentes;
  for (const QString& ot : ots)
    for (const TRegistro& componente : ComponentesTrabajo(TRegistro(rot, "Nº OT", ot)))
      componentes << componente.texto("Nº OT");
  for (const char* estado : {"E", "L"})
    for (const TRegistro& registro : TRegistro::todos(ral, "Estado", estado)) {
      if (!cliente.Es(registro.texto("Código Cliente"), registro.texto("Cliente"))) continue;
      const TDocumentoComercial albaran = LeerDocumento(registro);
      if (std::ranges::any_of(albaran.lineas,
                              [&](const auto& l) { return l.EsOT() && componentes.contains(l.codigo); }))
        codigos << albaran.codigo;
    }
  return codigos;
}

QStringList AlbaranesCerradosCon(const std::vector<TDocumentoComercial>& documentos)
{
  QStringList codigos;
  QSet<QString> ots;
  std::vector<TClientePendiente> clientes;
  for (const TDocumentoComercial& d : documentos) {
    if (!d.EsFactura()) continue;
    clientes.push_back({d.codigo_socio, d.socio});
    for (const TLineaDocumento& linea : d.lineas) {
      const TRegistro ot(rot, "Nº OT", linea.EsOT() ? linea.codigo : QString());
      if (!ot || ot.texto("Alb.").isEmpty()) continue;
      for (const TRegistro& componente : ComponentesTrabajo(ot)) ots << componente.texto("Nº OT");
    }
  }
  if (ots.isEmpty()) return codigos;
  const auto parte = [](const char* nombre) {
    return indice_parte_relacion_por_nombre(ral, QString::fromUtf8(nombre));
  };
  const int codigo = parte("Código"), estado = parte("Estado"), cliente = parte("Código Cliente"),
            nombre = parte("Cliente");
  QStringList cerrados;  // of those customers; only theirs are read with their lines
  Recorrer(
      ral,
      [&](const tvalor& v) {
        if (v.texto(estado) != "F") return;
        const QString suyo = v.texto(cliente), se_llama = v.texto(nombre);
        if (std::ranges::any_of(clientes, [&](const TClientePendiente& c) { return c.Es(suyo, se_llama); }))
          cerrados << v.texto(codigo);
      },
      std::max({codigo, estado, cliente, nombre}));
  for (const QString& cerrado : std::as_const(cerrados)) {
    const TRegistro registro(ral, "Código", cerrado);
    if (!registro) continue;
    const auto lineas = LeerDocumento(registro).lineas;
    if (std::ranges::any_of(lineas, [&](const auto& l) { return l.EsOT() && ots.contains(l.codigo); }))
      codigos << cerrado;
  }
  return codigos;
}
