// The price of an open job: what it depends on, and whether the user has typed it.
#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/lineas.h"
#include "purchasing/purchasing.h"
#include "quotes/jobs/trabajo_abierto.h"

namespace
{
// Whose job it is, what it is called, how far it has come and who gets a share of its price have no influence on that.
// Nor has what the last calculation noted for the next one.
const QStringList& partes_sin_precio()
{
  static const QStringList partes{"Cliente",      "Codigo Cliente", "Codigo Agente", "Fecha",        "Fin",
                                  "Compr.",       "Estado",         "DESV.",         "Liquidado",    "Producto",
                                  "txt",          "Acep.",          "Pres.",         "Info Interna", "Plazo Entrega",
                                  "Dias Retraso", "Service Level"};
  return partes;
}

bool influye(const QString& parte)
{
  for (const char* grupo : {"Registro ", "Trabajo", "Info Escalado", "Documento ", "Com. Agente", "Calculo"})
    if (parte.startsWith(QLatin1String(grupo))) return false;
  return !partes_sin_precio().contains(parte);
}

bool mismo_precio(trelacion r, const tvalor& a, const tvalor& b)
{
  const tdescriptor_relacion* d = r_descriptor(r);
  for (int i = 1; i <= d->numero_partes(); ++i) {
    const QString& parte = d->parte(i).nombre;
    const bool mejor_fibra = parte == "A Fibra" && a.texto(i) + b.texto(i) == "M";  // so is none
    if (a.texto(i) != b.texto(i) && influye(parte) && !mejor_fibra) return false;
  }
  return true;
}

// No paper of the list is what the component asks for. True when the user has made it.
bool ofrecer_papel(const tdatos_impresion& d)
{
  if (medidas_pulgadas || !TienePermiso(tarea::PA, derecho::CREAR)) {
    h_mensaje_key(St(735));
    return false;
  }
  QStringList buscado;
  for (const QString& texto : {d.papel_tipo, d.papel_gramaje, d.papel_dimensiones, d.papel_fabricante})
    if (!texto_quizas_vacio(texto).isEmpty()) buscado << texto;
  return h_pregunta(St(10244), St(10244), buscado.join(", ") + ". " + St(1006)) &&
         CrearPapel({dejar_solo_letras(d.papel_tipo).left(6) + d.papel_gramaje, d.papel_tipo, d.papel_gramaje,
                     d.papel_dimensiones, d.papel_fabricante, d.papel_continuo});
}
}

// ---- Whether one is due ----

bool TTrabajoAbierto::MismoPrecio(const TComponente& a, const TComponente& b) const
{
  if (!mismo_precio(Principal(), a.principal, b.principal)) return false;
  tvalor de_a = a.paralelo, de_b = b.paralelo;
  if (mismo_precio(Paralela(), de_a, de_b)) return true;  // asked after each key, and most often so
  for (tvalor* detalle : {&de_a, &de_b}) DejarLoQueCuesta(*detalle, Paralela());
  return mismo_precio(Paralela(), de_a, de_b);
}

bool TTrabajoAbierto::FaltaPrecio(int i) const
{
  return m_pedido || !ComoCalculado(i);
}

bool TTrabajoAbierto::FaltaPrecio() const
{
  if (m_precio != TPrecio::CALCULADO || m_decision.value_or(false)) return true;
  for (int i = 1; i <= NumeroComponentes(); ++i)
    if (FaltaPrecio(i)) return true;
  return false;
}

// ---- Scaled amounts ----

// Place among the scaled quantities; -1: it is none of them.
qsizetype TTrabajoAbierto::FilaEscalada(const QString& copias) const
{
  return EsOT() ? -1 : Parte(1, "Info Escalado").split(u'/').indexOf(copias);
}

QString TTrabajoAbierto::ImporteEscalado(const QString& copias) const
{
  const qsizetype fila = FilaEscalada(copias);
  return fila < 0 ? QString() : Parte(1, "Info Escalado 2").split(u'/').value(fila);
}

bool TTrabajoAbierto::ImporteEscrito(const QString& copias) const
{
  const qsizetype fila = FilaEscalada(copias);
  if (fila < 0) return false;
  const QString marcas = ImportesEscaladosEscritos(Paralela(), Componente(1).paralelo);
  return !marcas.isEmpty() && marcas[qMin(fila, marcas.size() - 1)] == u'S';
}

// Whether the component stands on the press that the scaling has found for these copies.
bool TTrabajoAbierto::EsMaquinaEscalada(int i) const
{
  const qsizetype fila = FilaEscalada(Copias());
  const QString maquina = fila < 0 ? QString() : Parte(i, "Info Escalado 3").split(u'/').value(fila);
  return !maquina.isEmpty() && misma_clave(Parte(i, "Impr."), maquina);
}

// Whether nothing but the copies, and what the scaling has filled in for them, has changed since the last price.
bool TTrabajoAbierto::SoloOtrasCopias() const
{
  if (m_otro_trabajo) return false;
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    TComponente ahora = Componente(i), antes = m_calculados[size_t(i - 1)];
    const auto parte = [&](const TComponente& c, const char* nombre) {
      return r_lvp_por_nombre(c.principal, Principal(), nombre);
    };
    const auto igualar = [&](const char* nombre, const QString& texto) {
      r_evp_por_nombre(ahora.principal, Principal(), nombre, texto);
    };
    igualar("Cant. Acabado",
            TextoCantidad(CopiasDe(parte(antes, "Cant. Acabado")), HojasDe(parte(ahora, "Cant. Acabado"))));
    const QString aumento = parte(antes, "Aumento");
    if (parte(ahora, "Aumento").isEmpty() && aumento == parte(antes, "Aumento Automatico")) igualar("Aumento", aumento);
    if (EsMaquinaEscalada(i)) igualar("Impr.", parte(antes, "Impr."));
    for (const char* papel : {"Dim. Soporte", "Proveedor"})  // what was proposed is found again by its size or maker
      if (parte(ahora, "Art.").isEmpty() && parte(ahora, papel) == parte(antes, papel)) igualar(papel, {});
    for (TComponente* c : {&ahora, &antes}) OlvidarPropuestas(Principal(), c->principal);
    if (!MismoPrecio(ahora, antes)) return false;
  }
  return true;
}

// After a new price: amounts of another job, margin or cards go, unless the customer has them and one is agreed anew,
// or the user has typed them. Those that stay say for the job's copies what the job says.
void TTrabajoAbierto::CuidarImportesEscalados(bool acordado, double antes)
{
  const double total = Suma("TOTAL NETO");
  const QString escalado = ImporteEscalado(Copias());
  const bool comparable = Copias() == m_acordado.copias || PrecioEscrito();
  const double esperado = !escalado.isEmpty() ? textoan(escalado) : comparable ? antes : total;
  if ((m_otro_trabajo || realat_total(total) != realat_total(esperado)) && !(acordado && PrecioEscrito()))
    OlvidarImportesEscalados(acordado || m_otro_trabajo);
  if (const QString queda = ImporteEscalado(Copias()); queda.isEmpty() || textoan(queda) == total) return;
  QStringList importes = Parte(1, "Info Escalado 2").split(u'/');
  importes[FilaEscalada(Copias())] = realat_total(total);
  PonerParte(1, "Info Escalado 2", importes.join(u'/'));
}

void TTrabajoAbierto::OlvidarImportesEscalados(bool tambien_escritos)
{
  QString quedan;
  for (const QString& copias : Parte(1, "Info Escalado").split(u'/'))
    quedan += !tambien_escritos && ImporteEscrito(copias) ? u'S' : u'N';
  for (int i = 1; i <= NumeroComponentes(); ++i)
    for (const char* parte : importes_escalados) {
      QStringList lista = Parte(i, parte).split(u'/');
      for (qsizetype fila = 0; fila < lista.size(); ++fila)
        if (fila >= quedan.size() || quedan[fila] != u'S') lista[fila].clear();
      PonerParte(i, parte, ListaEscalada(lista));
    }
  MarcarImportesEscritos(quedan);
}

void TTrabajoAbierto::PedirPrecio()
{
  m_pedido = true;
}

// ---- The user's price ----

void TTrabajoAbierto::PonerPrecio(TPrecio clase, const QString& importe)
{
  m_precio = importe.trimmed().isEmpty() ? TPrecio::CALCULADO : clase;
  m_importe = importe;
}

void TTrabajoAbierto::PonerTotal(const QString& total)
{
  PonerPrecio(TPrecio::TOTAL, total);
}

void TTrabajoAbierto::PonerPrecioUnitario(const QString& precio)
{
  PonerPrecio(TPrecio::UNITARIO, precio);
}

void TTrabajoAbierto::PonerTotalEscalado(const QString& total)
{
  PonerPrecio(TPrecio::ESCALADO, total);
}

QString TTrabajoAbierto::TotalEscrito() const
{
  return m_precio == TPrecio::CALCULADO || m_precio == TPrecio::UNITARIO ? QString() : m_importe;
}

QString TTrabajoAbierto::PrecioUnitarioEscrito() const
{
  return m_precio == TPrecio::UNITARIO ? m_importe : QString();
}

void TTrabajoAbierto::PonerMargen(const QString& porcentaje)
{
  for (int i = 1; i <= NumeroComponentes(); ++i) PonerParte(i, "Margen Int. %", porcentaje);
}

void TTrabajoAbierto::OlvidarCierre(int i)
{
  for (TRegistros* registros : {&m_componentes, &m_calculados, &m_abiertos, &m_acordado.componentes})
    OlvidarDesviacion((*registros)[size_t(i - 1)].principal);
}

double TTrabajoAbierto::TotalPedido() const
{
  return textoan(m_importe) * (m_precio == TPrecio::UNITARIO ? textoae(Copias()) : 1);
}

// ---- Pricing ----

// A quote is priced whole, as a new one is. In a work order only what has changed follows its cards, but sheets of a
// carbonless set may be printed with the plates of the first one.
bool TTrabajoAbierto::SeCalculaTodo() const
{
  return !EsOT() || (Tipo(1) == u'T' && FaltaPrecio(1));
}

// Who gets a commission, and how much, changes neither job nor price.
void TTrabajoAbierto::PonerComisiones()
{
  for (int i = 1; i <= NumeroComponentes(); ++i) {
    tvalor& calculado = m_calculados[size_t(i - 1)].principal;
    const QString porcentaje = Parte(i, "Com. Agente %");
    if (porcentaje == r_lvp_por_nombre(calculado, Principal(), "Com. Agente %")) continue;
    r_evp_por_nombre(calculado, Principal(), "Com. Agente %", porcentaje);
    const QString comision = realat_total(textoan(Parte(i, "TOTAL NETO")) * textoan(porcentaje) / 100);
    r_evp_por_nombre(calculado, Principal(), "Com. Agente", comision);
    PonerParte(i, "Com. Agente", comision);
  }
}

bool TTrabajoAbierto::Calcular(bool avisado)
{
  if (!avisado) m_avisados.clear();
  const bool faltaba = std::exchange(m_falta, {}).componente > 0;
  PonerComisiones();
  if (!FaltaPrecio()) {  // what could not be priced was taken back, and its figures go too
    for (size_t i = 0; faltaba && i < m_componentes.size(); ++i) m_componentes[i].datos = m_calculados[i].datos;
    if (std::exchange(m_decision, {})) AnotarAcordado();
    return true;
  }
  if (SeMantieneElPrecio() ? CalcularCostes() : CalcularPrecio()) return true;
  m_decision.reset();  // it was for the job that could not be priced
  return false;
}

// That of a new quote, unless the user has typed another, or taken the amount that the scaling has found.
bool TTrabajoAbierto::CalcularPrecio()
{
  const bool acordado = PrecioAcordado();
  if (acordado && !PrecioEscrito()) m_precio = TPrecio::CALCULADO;  // he wants a new one, also for what was offered
  const double antes = Suma("TOTAL NETO");
  m_otro_trabajo = !SoloOtrasCopias();
  const bool escrito = PrecioEscrito();
  bool todos = true;
  if (escrito && !m_es_conjunto)
    todos = Costear(1, TModoPrecio::Escrito, realat_total(TotalPedido()));
  else {
    const bool todo = SeCalculaTodo() || acordado;  // of several components some may only have kept their price
    for (int i = 1; i <= NumeroComponentes(); ++i)
      if ((todo || FaltaPrecio(i)) && !Costear(i)) todos = false;
    // What rounding an agreed total had left over to one component goes with that total.
    for (int i = 1; i <= NumeroComponentes() && todos && m_es_conjunto && Suma("TOTAL NETO") != antes; ++i)
      if (TComponente& c = Componente(i); TotalFueEscrito(Principal(), c.principal)) {
        OlvidarTotalEscrito(Principal(), c.principal);
        r_evp_por_nombre(m_calculados[size_t(i - 1)].principal, Principal(), "TOTAL NETO", {});
        todos = Costear(i);
      }
  }
  // The margin of a price that did not even pay the outside work comes to less than nothing for another job.
  if (todos && !escrito && Suma("TOTAL NETO") < 0) {
    QStringList costes;
    for (int i = 1; i <= NumeroComponentes(); ++i) costes << Parte(i, "TOTAL");
    todos = Forzar(costes, true);
  }
  if (!todos || (escrito && m_es_conjunto && !RepartirTotal())) return false;
  // An amount of the scaling leaves the margin to the job. One that he has typed there stays; another gives way once he
  // has the job priced, or where it no longer pays the costs.
  QString escalado;
  if (!acordado && ImporteEscrito(Copias()))
    escalado = ImporteEscalado(Copias());
  else if (m_precio == TPrecio::ESCALADO && !m_pedido && TotalPedido() >= Suma("TOTAL"))
    escalado = m_importe;
  if (!escrito && !m_otro_trabajo && !escalado.isEmpty() && !Forzar(Repartir(escalado, Importes(m_componentes)), false))
    return false;

  if (!EsOT()) CuidarImportesEscalados(acordado, antes);
  m_pedido = false;
  m_precio = TPrecio::CALCULADO;
  m_decision.reset();
  if (acordado) {
    if (!m_sin_probar) m_sin_probar = m_acordado;
    m_sin_probar->otro_trabajo |= m_otro_trabajo;
    m_sin_probar->otro_escrito = escrito;
    if (escrito && Copias() == m_sin_probar->copias) m_sin_probar.reset();
  }
  AnotarAcordado();
  return true;
}

bool TTrabajoAbierto::CalcularDePaso()
{
  const TPrecio precio = m_precio;
  const QString importe = m_importe;
  const bool escrito = PrecioEscrito(), calculado = Calcular();
  if (escrito) PonerPrecio(precio, importe);
  return calculado;
}

// But for what rounding each component may change.
bool TTrabajoAbierto::MismoImporte(double a, double b) const
{
  return std::abs(a - b) <= 1.01 * std::pow(10, -decimales_totales) * NumeroComponentes();
}

// Whether a press that the program has proposed is proposed anew. It stays in a work order, for a customer who has his
// price, and for the sheets of a carbonless set, which share it; and that of a scaled quantity as long as its amount.
bool TTrabajoAbierto::SeRenuevaMaquina(int i) const
{
  if (EsOT() || Tipo(i) == u'T' || (PrecioAcordado() && !m_decision.value_or(false))) return false;
  return !EsMaquinaEscalada(i) || m_otro_trabajo || (m_pedido && !ImporteEscrito(Copias()));
}

bool TTrabajoAbierto::SeProponeMaquina(int i) const
{
  return SeRenuevaMaquina(i) && LeerMemoriaMaquina(Principal(), Componente(i).principal).propuesta;
}

bool TTrabajoAbierto::Costear(int i, TModoPrecio precio, const QString& total)
{
  TOpcionesCalculo opciones;
  opciones.es_ot = EsOT();
  opciones.componente = i;
  opciones.precio = precio;
  opciones.primera = &Componente(1).principal;
  opciones.avisados = &m_avisados;
  opciones.precio_unitario_escrito = !m_es_conjunto && !EsOT() && m_precio == TPrecio::UNITARIO;
  TComponente& c = Componente(i);
  const tvalor& antes = m_calculados[size_t(i - 1)].principal;
  const QString maquina = Parte(i, "Impr."), recuerdo = Parte(i, "Calculo 2");
  if (EsMaquinaEscalada(i) && maquina != r_lvp_por_nombre(antes, Principal(), "Impr."))
    EscribirMemoriaMaquina(Principal(), c.principal, {.propuesta = true});  // by the scaling
  ElegirMaquina(Principal(), Paralela(), c, opciones.primera, SeRenuevaMaquina(i));
  TComponente nuevo = c;
  if (precio != TModoPrecio::Calculado) r_evp_por_nombre(nuevo.principal, Principal(), "TOTAL NETO", total);
  if (opciones.precio_unitario_escrito) r_evp_por_nombre(nuevo.principal, Principal(), "P-U", m_importe);
  TParada parada = CalcularComponente(Principal(), Paralela(), opciones, nuevo);
  if (parada == TParada::PapelNoEncontrado && ofrecer_papel(nuevo.datos))
    parada = CalcularComponente(Principal(), Paralela(), opciones, nuevo);
  if (parada == TParada::Ninguna) {
    // Of a price that was typed the margin knows all but its rounding. One that has only stayed gives way.
    const auto neto = [this](const tvalor& v) { return textoan(r_lvp_por_nombre(v, Principal(), "TOTAL NETO")); };
    if (precio == TModoPrecio::Calculado && MismoImporte(neto(nuevo.principal), neto(antes)))
      ConservarPrecio(Principal(), nuevo.principal, antes);
    c = m_calculados[size_t(i - 1)] = nuevo;
    return true;
  }
  // The press that the scaled one stands in for may come back, and is still known as proposed.
  if (Parte(i, "Impr.") == maquina) PonerParte(i, "Calculo 2", recuerdo);
  c.datos = nuevo.datos;
  if (m_falta.componente == 0) m_falta = {i, parada};
  return false;
}

// The margin that makes the user's total of a set, applied to all costs but those with a margin of their own. What
// rounding leaves over goes to the last component.
bool TTrabajoAbierto::RepartirTotal()
{
  const double total = TotalPedido(), coste = Suma("TOTAL");
  if (realat_total(total) == realat_total(Suma("TOTAL NETO"))) return true;
  TCosteEspecial especial;
  for (const TComponente& c : m_componentes) {
    especial.coste += CosteExternoConMargenEspecial(Paralela(), c.paralelo);
    especial.margen += MargenExternoConMargenEspecial(Paralela(), c.paralelo);
  }
  if (coste != Suma("Oper. Ext.") && coste != especial.coste)
    PonerMargen(realat(0, 7, margen_del_precio(total, coste, especial)));
  const int ultimo = NumeroComponentes();
  double resto = total;
  for (int i = 1; i < ultimo; ++i) {
    if (!Costear(i)) return false;
    resto -= textoan(Parte(i, "TOTAL NETO"));
  }
  return Costear(ultimo, TModoPrecio::Forzado, realat_total(resto));
}

QStringList TTrabajoAbierto::Importes(const TRegistros& registros) const
{
  QStringList importes;
  for (const TComponente& c : registros) importes << r_lvp_por_nombre(c.principal, Principal(), "TOTAL NETO");
  return importes;
}

// Another total in the same shares.
QStringList TTrabajoAbierto::Repartir(const QString& total, QStringList importes)
{
  double suma = 0, resto = textoan(total);
  for (const QString& importe : importes) suma += textoan(importe);
  const double parte = suma != 0 ? resto / suma : 0;
  for (QString& importe : importes) {
    importe = realat_total(&importe == &importes.last() ? resto : textoan(importe) * parte);
    resto -= textoan(importe);
  }
  return importes;
}

// The components with these prices, whatever they cost.
bool TTrabajoAbierto::Forzar(const QStringList& importes, bool todo)
{
  bool todos = true;
  for (int i = 1; i <= NumeroComponentes(); ++i)
    if ((todo || FaltaPrecio(i) || importes[i - 1] != Parte(i, "TOTAL NETO")) &&
        !Costear(i, TModoPrecio::Forzado, importes[i - 1]))
      todos = false;
  return todos;
}

bool TTrabajoAbierto::Escalar(const TEscalado& escalado, std::vector<tfila_escalado>& filas) const
{
  TEscalado e = escalado;
  e.con_su_precio = !PrecioAcordado() || !ImporteAcordado(Copias()).isEmpty();  // else it is that of other copies
  e.avisados = m_avisados;
  return CalcularEscalado(Principal(), Paralela(), m_componentes, e, filas);
}
