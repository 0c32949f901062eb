// The agreed price of an open job: what the customer has in his hands. Costs follow every change of the job, this price
// only the user's word.
#include "common/Txt.h"
#include "estimation/registros.h"
#include "quotes/jobs/trabajo_abierto.h"

bool TTrabajoAbierto::PrecioAcordado() const
{
  return (EsOT() ? !Parte(1, "Pres.").isEmpty() : m_enviado) && !Importes(m_acordado.componentes).contains(QString());
}

// Sent is what was sent when the job was opened, or saved.
void TTrabajoAbierto::EmpezarAcordado()
{
  AnotarAcordado();
  m_sin_probar.reset();
  m_enviado = !EsOT() && Parte(1, "Estado") == "L";
}

// From now on the job is worth what it says.
void TTrabajoAbierto::AnotarAcordado()
{
  m_acordado = {Copias(), m_componentes};
  m_otro_trabajo = false;
}

QString TTrabajoAbierto::TotalAcordado() const
{
  double suma = 0;
  for (const QString& importe : Importes(m_acordado.componentes)) suma += textoan(importe);
  return realat_total(suma);
}

// A work order takes any quantity that its quote has offered, while it stands at one of those amounts.
std::vector<TCantidadOfrecida> TTrabajoAbierto::OfrecidasEnPresupuesto() const
{
  const std::vector<TCantidadOfrecida> ofrecidas = CantidadesOfrecidas(Parte(1, "Pres."));
  const bool sigue = std::ranges::count(ofrecidas, TotalAcordado(), &TCantidadOfrecida::importe) > 0;
  return sigue ? ofrecidas : std::vector<TCantidadOfrecida>();
}

QString TTrabajoAbierto::ImporteAcordado(const QString& copias) const
{
  if (!PrecioAcordado()) return {};
  if (copias == m_acordado.copias) return TotalAcordado();
  if (!EsOT()) return ImporteEscalado(copias);
  for (const TCantidadOfrecida& ofrecida : OfrecidasEnPresupuesto())
    if (ofrecida.copias == copias) return ofrecida.importe;
  return {};
}

// For other copies an order leaves the presses of its quote for those of that quantity. Others the user has chosen.
void TTrabajoAbierto::TomarMaquinasOfrecidas()
{
  const auto calculada = [this](int i, const char* parte) {
    return r_lvp_por_nombre(m_calculados[size_t(i - 1)].principal, Principal(), QString::fromUtf8(parte));
  };
  const std::vector<TCantidadOfrecida> ofrecidas = OfrecidasEnPresupuesto();
  const auto pedida = std::ranges::find(ofrecidas, Copias(), &TCantidadOfrecida::copias);
  if (pedida == ofrecidas.end() || pedida->maquinas.size() != NumeroComponentes()) return;
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    const QString maquina = Parte(i, "Impr."), otra = pedida->maquinas.value(i - 1);
    const bool del_presupuesto = std::ranges::any_of(
        ofrecidas, [&](const TCantidadOfrecida& o) { return misma_clave(o.maquinas.value(i - 1), maquina); });
    if (otra.isEmpty() || misma_clave(otra, maquina) || !del_presupuesto || maquina != calculada(i, "Impr.")) continue;
    OlvidarPropuestas(Principal(), Componente(i).principal);
    PonerParte(i, "Impr.", otra);
  }
}

// Another offered quantity costs an order what was offered, unless that no longer pays for it since it was changed: its
// costs are not those of the quote.
bool TTrabajoAbierto::PrecioPorDecidir() const
{
  if (!PrecioAcordado() || PrecioEscrito()) return false;
  if (!SoloOtrasCopias() || ImporteAcordado(Copias()).isEmpty()) return true;
  return EsOT() && Copias() != m_acordado.copias && Suma("TOTAL NETO") < Suma("TOTAL") &&
         std::ranges::any_of(m_acordado.componentes, [this](const TComponente& c) {
           return textoan(r_lvp_por_nombre(c.principal, Principal(), "DESV.")) != 0;
         });
}

// An offered quantity that he has just chosen costs what was offered, also when he then has it priced.
bool TTrabajoAbierto::SeMantieneElPrecio() const
{
  return PrecioAcordado() && !PrecioEscrito() &&
         (!m_decision.value_or(false) || (m_precio == TPrecio::ESCALADO && !PrecioPorDecidir()));
}

// Whether the job, with its costs, is that one: it was not changed, or is back again.
bool TTrabajoAbierto::EsComo(const TRegistros& otro) const
{
  for (int i = 1; i <= NumeroComponentes(); ++i)
    if (!MismoPrecio(Componente(i), otro[size_t(i - 1)])) return false;
  return true;
}

// The presses of another price or of other copies go with them. One that the user has chosen since stays.
void TTrabajoAbierto::DevolverMaquinas()
{
  const auto maquina = [this](const tvalor& v) { return r_lvp_por_nombre(v, Principal(), "Impr."); };
  for (size_t i = 0; i < m_componentes.size(); ++i) {
    const tvalor &antes = m_acordado.componentes[i].principal, &calculado = m_calculados[i].principal;
    tvalor& ahora = m_componentes[i].principal;
    if (maquina(antes) == maquina(calculado) || maquina(ahora) != maquina(calculado) ||
        !LeerMemoriaMaquina(Principal(), ahora).propuesta)
      continue;
    OlvidarPropuestas(Principal(), ahora);
    r_evp_por_nombre(ahora, Principal(), "Impr.", maquina(antes));
    EscribirMemoriaMaquina(Principal(), ahora, LeerMemoriaMaquina(Principal(), antes));
  }
}

// A new price was only tried when the job changes again before it is saved. The one that the customer has comes back,
// with the press and the other quantities. One that he has typed for other copies stays theirs.
void TTrabajoAbierto::DejarDeProbar()
{
  if (!m_sin_probar || (m_sin_probar->otro_escrito && Copias() != m_sin_probar->copias)) return;
  m_acordado = *std::exchange(m_sin_probar, {});
  PedirPrecio();  // until the job is priced with it
  DevolverMaquinas();
  const TRegistros& antes = m_acordado.componentes;
  const auto leer = [&](size_t i, const char* parte) {
    return r_lvp_por_nombre(antes[i].principal, Principal(), QString::fromUtf8(parte));
  };
  if (EsOT() || Parte(1, "Info Escalado") != leer(0, "Info Escalado")) return;
  for (size_t i = 0; i < antes.size(); ++i)
    for (const char* parte : importes_escalados)
      r_evp_por_nombre(m_componentes[i].principal, Principal(), parte, leer(i, parte));
  MarcarImportesEscritos(ImportesEscaladosEscritos(Paralela(), antes.front().paralelo));
}

// The margin stays that of the job: with it a new price is made, should the user want one.
bool TTrabajoAbierto::CalcularCostes()
{
  bool otro_trabajo = !SoloOtrasCopias();
  if (otro_trabajo || Copias() != m_acordado.copias) {
    otro_trabajo |= m_sin_probar && m_sin_probar->otro_trabajo;
    DejarDeProbar();
  }
  QStringList importes = Importes(m_acordado.componentes);
  if (const QString total = ImporteAcordado(Copias()); Copias() != m_acordado.copias && !total.isEmpty())
    importes = Repartir(total, importes);
  if (Copias() != CopiasDe(r_lvp_por_nombre(m_calculados.front().principal, Principal(), "Cant. Acabado"))) {
    if (Copias() == m_acordado.copias) DevolverMaquinas();
    if (EsOT()) TomarMaquinasOfrecidas();
  }
  const bool todos = Forzar(importes, SeCalculaTodo());
  m_otro_trabajo = otro_trabajo;
  if (!todos) return false;
  m_pedido = false;
  m_precio = TPrecio::CALCULADO;
  if (EsComo(m_acordado.componentes) || EsComo(m_abiertos)) AnotarAcordado();
  m_decision.reset();
  return true;
}
