// The page of works and lines of delivery notes: all are marked at first.
#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/wizard/asistente_documentos.h"

using namespace ui;

TFormAsistenteNuevaFactura2::TFormAsistenteNuevaFactura2(TFormAsistenteNuevaFactura& a)
    : TPaginaDocumento("FormAsistenteNuevaFactura2", a)
{
  m_lista = Lista("ListViewOrdenesTrabajo", {{"Referencia", "Reference", 100},
                                             {"Cantidad", "Quantity", 70, TColumna::ENTERO},
                                             {"Descripcion", "Description", 260},
                                             {"Importe", "Amount", 80, TColumna::NUMERO},
                                             {"Estado", "State", 100},
                                             {"Documento", "Document", 90}});
  m_lista->PonerMarcas(true);
  Componer(Columna{
      Titulo("LabelTexto", {}),
      Estirar(m_lista),
      Fila{Etiqueta("LabelNumero"), Relleno(), Enlace("LabelTodas", "Check all", [this] { MarcarTodos(); }),
           Enlace("LabelNinguna", "Uncheck all", [this] { DesmarcarTodos(); })},
      EnlaceManual("LabelAyudaParciales", "Partial deliveries", "ManualEntregasParciales.htm"),
  });
  for (const char* enlace : {"LabelTodas", "LabelNinguna"}) MostrarSi(enlace, [this] { return m_lista->Filas() > 1; });
  HabilitarSi("LabelTodas", [this] { return m_lista->NumeroMarcadas() < m_lista->Filas(); });
  HabilitarSi("LabelNinguna", [this] { return m_lista->NumeroMarcadas() > 0; });
  connect(m_lista, &TLista::MarcaCambiada, this, [this] { AplicarReglas(); });
  connect(m_lista, &TLista::Abierta, this, [this] { asistente.Siguiente(); });
}

void TFormAsistenteNuevaFactura2::Pedir(const TClientePendiente& cliente, bool en_curso, bool completa)
{
  const bool mismo = m_rellenada && m_pedido.cliente.codigo == cliente.codigo &&
                     m_pedido.cliente.nombre == cliente.nombre && m_pedido.en_curso == en_curso &&
                     m_pedido.completa == completa;
  if (mismo && !m_abiertos) return;
  if (!mismo) m_lista->Vaciar();
  Olvidar();
  m_pedido = {cliente, en_curso, completa};
}

void TFormAsistenteNuevaFactura2::Olvidar()
{
  m_en_uso.Soltar();
  m_rellenada = false;
}

void TFormAsistenteNuevaFactura2::FormShow()
{
  PonerTexto("LabelTexto", St(asistente.EsAlbaran() ? 10444 : 10445));
  if (!m_rellenada) RellenarLista();
  m_lista->setFocus();
}

// What was unchecked stays so when the same is read anew.
void TFormAsistenteNuevaFactura2::RellenarLista()
{
  CursorEsperar();
  const auto fila = [this](int i) {
    return m_lista->Texto(i, "Referencia") + m_lista->Texto(i, "Documento") + m_lista->Texto(i, "Descripcion");
  };
  QStringList quitadas;
  for (int i = 0; i < m_lista->Filas(); ++i)
    if (!m_lista->Marcada(i)) quitadas << fila(i);
  const bool albaran = asistente.EsAlbaran();
  m_abiertos = 0;
  m_pendientes = PendientesDe(m_pedido.cliente, asistente.clase, m_pedido.en_curso, m_pedido.completa, &m_abiertos);
  std::ranges::stable_sort(m_pendientes, {}, &TPendiente::albaran);
  for (const TPendiente& p : m_pendientes) {  // nobody changes them until the document is made
    if (p.EsOT())
      m_en_uso.Tomar(rot, "Nº OT", p.linea.codigo);
    else
      m_en_uso.Tomar(ral, "Código", p.albaran);
  }
  m_lista->Ocultar("Documento", albaran);
  m_lista->Empezar();
  for (size_t i = 0; i < m_pendientes.size(); ++i) {
    const TPendiente& p = m_pendientes[i];
    const TLineaDocumento& l = p.linea;
    m_lista->Anadir(
        QString::number(i),
        {l.codigo.isEmpty() ? St(10446) : l.codigo, l.cantidad, l.descripcion, l.importe,
         p.EsOT() ? estado_orden_trabajo_largo(p.estado) : St(163) + estado_factura_albaran_largo(true, p.estado),
         p.albaran});
  }
  m_lista->Terminar();
  m_rellenada = true;
  MarcarTodos();
  for (int i = 0; i < m_lista->Filas(); ++i)
    if (quitadas.contains(fila(i))) m_lista->Marcar(i, false);
  AplicarReglas();
  CursorNormal();
}

void TFormAsistenteNuevaFactura2::MarcarTodos()
{
  for (int i = 0; i < m_lista->Filas(); ++i) m_lista->Marcar(i, i < maximo_lineas_documento);
  AplicarReglas();
}

void TFormAsistenteNuevaFactura2::DesmarcarTodos()
{
  for (int i = 0; i < m_lista->Filas(); ++i) m_lista->Marcar(i, false);
  AplicarReglas();
}

std::vector<TPendiente> TFormAsistenteNuevaFactura2::Elegidos() const
{
  std::vector<TPendiente> elegidos;
  for (int i = 0; i < m_lista->Filas(); ++i)
    if (m_lista->Marcada(i)) elegidos.push_back(m_pendientes[m_lista->Id(i).toUInt()]);
  return elegidos;
}

void TFormAsistenteNuevaFactura2::AplicarReglas()
{
  QStringList textos;
  if (m_lista->Filas()) textos << Resumen();
  if (m_abiertos) textos << QStringLiteral("Left out, open at another workstation: %1").arg(m_abiertos);
  PonerTexto("LabelNumero", textos.isEmpty() ? QStringLiteral("Nothing is left to include.") : textos.join(" | "));
  TPaginaDocumento::AplicarReglas();
}

QString TFormAsistenteNuevaFactura2::Resumen() const
{
  double suma = 0;
  for (const TPendiente& p : Elegidos()) suma += textoan(p.linea.importe);
  const int marcadas = m_lista->NumeroMarcadas();
  return QString::number(marcadas) + St(630) + QString::number(m_lista->Filas()) + St(633) + realat_total(suma) +
         (marcadas > maximo_lineas_documento ? St(634) + QString::number(maximo_lineas_documento) + " **" : QString());
}

bool TFormAsistenteNuevaFactura2::Completa() const
{
  return m_lista->NumeroMarcadas() > 0;
}

bool TFormAsistenteNuevaFactura2::Aceptar()
{
  const int marcadas = m_lista->NumeroMarcadas();
  if (marcadas <= maximo_lineas_documento) return true;
  h_mensaje_key(MotivoDocumento(TResultadoDocumento::DEMASIADAS_LINEAS, asistente.clase) +
                QStringLiteral(" %1 are checked now.").arg(marcadas));
  return false;
}
