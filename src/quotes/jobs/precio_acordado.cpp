// The agreed price of an open job: what the customer has in his hands. Costs follow every change of the job, this price
// only the user's word.
#include "common/Txt.h"
#include "estimation/registros.h"
#include "quotes/jobs/trabajo_abierto.h"

bool TTrabajoAbierto::PrecioAcordado() const
{
  return (EsOT() ? !Parte(1, "Pres.").isEmpty() : m_enviado) && !m_acordado.importes.contains(QString());
}

// From now on the job is worth what it says. Sent is what was sent when it was opened, or saved.
void TTrabajoAbierto::AnotarAcordado()
{
  m_acordado = {Copias(), {}, m_componentes};
  for (int i = 1; i <= NumeroComponentes(); ++i) m_acordado.importes << Parte(i, "TOTAL NETO");
  m_otro_trabajo = false;
}

QString TTrabajoAbierto::TotalAcordado() const
{
  double suma = 0;
  for (const QString& importe : m_acordado.importes) suma += textoan(importe);
  return realat_total(suma);
}

QString TTrabajoAbierto::ImporteAcordado(const QString& copias) const
{
  if (!PrecioAcordado()) return {};
  if (copias == m_acordado.copias) return TotalAcordado();
  return EsOT() ? ImporteDelPresupuesto(copias) : ImporteEscalado(copias);
}

// A work order that stands at an amount of its quote may take another quantity that was offered there.
QString TTrabajoAbierto::ImporteDelPresupuesto(const QString& copias) const
{
  const QList<TRegistro> presupuesto = ComponentesTrabajo(LeerTrabajo(rpr1, Parte(1, "Pres.")));
  if (presupuesto.isEmpty()) return {};
  const TRegistro& p = presupuesto.first();
  const auto ofrecido = [&](const QString& cantidad) {
    if (cantidad == CopiasDe(p.texto("Cant. Acabado"))) return realat_total(ImporteTrabajo(p));
    const qsizetype fila = p.texto("Info Escalado").split(u'/').indexOf(cantidad);
    return fila < 0 ? QString() : p.texto("Info Escalado 2").split(u'/').value(fila);
  };
  return textoan(ofrecido(m_acordado.copias)) == textoan(TotalAcordado()) ? ofrecido(copias) : QString();
}

// On the presses for which it was offered, unless the user has chosen others.
void TTrabajoAbierto::TomarMaquinasDelPresupuesto()
{
  if (!EsOT() || ImporteAcordado(Copias()).isEmpty()) return;
  const QList<TRegistro> presupuesto = ComponentesTrabajo(LeerTrabajo(rpr1, Parte(1, "Pres.")));
  if (presupuesto.size() != NumeroComponentes()) return;
  const TRegistro& primero = presupuesto.first();
  const bool la_suya = Copias() == CopiasDe(primero.texto("Cant. Acabado"));
  const qsizetype fila = primero.texto("Info Escalado").split(u'/').indexOf(Copias());
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    const TRegistro& p = presupuesto[i - 1];
    const auto antes = [&](const char* parte) {
      return r_lvp_por_nombre(m_calculados[size_t(i - 1)].principal, Principal(), parte);
    };
    const QString maquina = la_suya    ? p.texto("Impr.")
                            : fila < 0 ? QString()
                                       : p.texto("Info Escalado 3").split(u'/').value(fila);
    if (maquina.isEmpty() || CopiasDe(antes("Cant. Acabado")) == Copias() || antes("Impr.") != Parte(i, "Impr.") ||
        misma_clave(maquina, antes("Impr.")))
      continue;
    OlvidarPropuestas(Principal(), Componente(i).principal);
    PonerParte(i, "Impr.", maquina);
  }
}

bool TTrabajoAbierto::PrecioPorDecidir() const
{
  return PrecioAcordado() && !PrecioEscrito() && (!SoloOtrasCopias() || ImporteAcordado(Copias()).isEmpty());
}

void TTrabajoAbierto::DecidirPrecio(bool de_nuevo)
{
  if (PrecioAcordado()) m_decision = de_nuevo;
}

// So does an amount that the scaling has found, until the user wants the job priced.
bool TTrabajoAbierto::SeMantieneElPrecio() const
{
  if (PrecioEscrito()) return false;
  if (!PrecioAcordado()) return m_precio == TPrecio::ESCALADO && !m_pedido && !ImportesEscritos() && SoloOtrasCopias();
  return !m_decision.value_or(false) || (m_precio == TPrecio::ESCALADO && !PrecioPorDecidir());
}

// By component. The amount of an offered quantity is that of the whole set.
QStringList TTrabajoAbierto::ImportesAcordados() const
{
  QStringList importes = m_acordado.importes;
  const QString ofrecido = !PrecioAcordado()               ? m_importe
                           : Copias() == m_acordado.copias ? QString()
                                                           : ImporteAcordado(Copias());
  if (ofrecido.isEmpty()) return importes;
  const double suma = textoan(TotalAcordado()), parte = suma != 0 ? textoan(ofrecido) / suma : 0;
  double resto = textoan(ofrecido);
  for (QString& importe : importes) {
    importe = realat_total(&importe == &importes.last() ? resto : textoan(importe) * parte);
    resto -= textoan(importe);
  }
  return importes;
}

// Whether a component, with its costs, is the one that was agreed: it was not changed, or is back again.
bool TTrabajoAbierto::EsElAcordado(int i) const
{
  TComponente ahora = Componente(i), antes = m_acordado.componentes[size_t(i - 1)];
  for (TComponente* c : {&ahora, &antes}) {
    OlvidarPropuestas(Principal(), c->principal);
    OlvidarTotalEscrito(Principal(), c->principal);
    OlvidarPorTintas(Principal(), c->principal);
  }
  return MismoPrecio(ahora, antes);
}

// The margin stays that of the job: with it a new price is made, should the user want one.
bool TTrabajoAbierto::CalcularCostes()
{
  const bool otro_trabajo = !SoloOtrasCopias();
  bool todos = true, todo = SeCalculaTodo();
  if (!PrecioAcordado()) {  // components share a scaled amount as they would today's price
    for (int i = 1; i <= NumeroComponentes(); ++i) todos = Costear(i) && todos;
    if (!todos) return false;
    AnotarAcordado();
    todo = false;
  }
  const QStringList importes = ImportesAcordados();
  TomarMaquinasDelPresupuesto();
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    const QString& importe = importes[i - 1];
    if ((todo || FaltaPrecio(i) || importe != Parte(i, "TOTAL NETO")) && !Costear(i, TModoPrecio::Forzado, importe))
      todos = false;
  }
  bool el_acordado = todos;
  for (int i = 1; i <= NumeroComponentes(); ++i) el_acordado = el_acordado && EsElAcordado(i);
  m_otro_trabajo = otro_trabajo && !el_acordado;
  if (!todos) return false;
  m_pedido = false;
  m_precio = TPrecio::CALCULADO;
  if (m_decision == false || !PrecioAcordado()) AnotarAcordado();  // his word, or no customer has another price
  m_decision.reset();
  return true;
}

// Who gets a commission, and how much, changes neither job nor price.
void TTrabajoAbierto::PonerComisiones()
{
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    tvalor& calculado = m_calculados[size_t(i - 1)].principal;
    const QString porcentaje = Parte(i, "Com. Agente %");
    if (porcentaje == r_lvp_por_nombre(calculado, Principal(), "Com. Agente %")) continue;
    r_evp_por_nombre(calculado, Principal(), "Com. Agente %", porcentaje);
    PonerParte(i, "Com. Agente", realat_total(textoan(Parte(i, "TOTAL NETO")) * textoan(porcentaje) / 100));
  }
}
