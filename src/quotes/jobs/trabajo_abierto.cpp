#include "quotes/jobs/trabajo_abierto.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "production/production.h"
#include "estimation/registros.h"
#include "estimation/trabajos_guardados.h"

using namespace parte_trabajo;

QList<const TTrabajoAbierto*> TTrabajoAbierto::abiertos;

namespace
{
// Who opened, made or changed a record is no part of the job.
bool iguales(trelacion r, const tvalor& a, const tvalor& b, const QString& salvo)
{
  const tdescriptor_relacion* d = r_descriptor(r);
  for (int i = 1; i <= d->numero_partes(); ++i)
    if (a.texto(i) != b.texto(i) && !d->parte(i).nombre.startsWith(salvo)) return false;
  return true;
}

bool en_produccion(const TComponente& ot)
{
  return OTEnProduccion(r_lvp_por_nombre(ot.principal, rot, "Estado"));
}

// What a launched order knows of its plan.
const QStringList partes_desviacion{"Coste Total Previsto", "% Merma Global", "% Desviacion Ejemplares",
                                    "% Desviacion Efectiva", "Importe Desviacion Efectiva"};

// As they were, and as they are now. Job reports name the components but the first.
QList<std::pair<QString, QString>> nombres_cambiados(const std::vector<TComponente>& antes,
                                                     const std::vector<TComponente>& ahora)
{
  QList<std::pair<QString, QString>> nombres;
  for (size_t i = 1; i < ahora.size(); ++i)
    if (ahora[i].nombre != antes[i].nombre) nombres.append({antes[i].nombre, ahora[i].nombre});
  return nombres;
}

void avisar_reindexado(trelacion r)
{
  QString usuario;
  NombreUsuarioReindexandoRelacion(r, usuario);
  h_mensaje_key(St(1077) + " [" + usuario + "] [" + enteroat(std::lround(PorcentajeSeccionExclusiva(r) * 100)) + "%].");
}
}

TTrabajoAbierto::~TTrabajoAbierto()
{
  Cerrar();
}

// ---- Opening ----

bool TTrabajoAbierto::Abrir(trelacion tabla, const QString& clave, TModo modo)
{
  Cerrar();
  m_tabla = tabla;
  m_recien_creado = modo == ESTRENAR;
  const bool reindexando = ReindexandoRelacion(tabla);
  bool aqui = false, en_uso = false;
  int guardados = 0;
  {
    std::optional<TBloqueo> bloqueo;
    if (!reindexando) bloqueo.emplace(tabla);
    if (Apuntar(clave)) {
      aqui = modo != LEER && AbiertoAqui();
      en_uso = modo != LEER && !aqui && ValorApuntadoEnUso(tabla);
      m_solo_lectura = modo == LEER || reindexando || aqui || en_uso;
      if (!m_solo_lectura && !Marcar(true)) d_track("Eve A504400");
      guardados = LeerGuardados();
    }
  }
  // Others need not wait until the user has read why.
  if (!Abierto()) {
    Cerrar();
    if (m_clave.isEmpty())
      h_mensaje_key(St(10040) + "[" + clave + "]");
    else
      MensajePresupuestoOTIncompleto(EsOT());
    return false;
  }
  if (modo != LEER && reindexando) avisar_reindexado(tabla);
  if (aqui) h_mensaje_key("This job is already open in another window. Here it is shown as it is stored.");
  if (en_uso) ModificandoValorApuntado(tabla);
  if (guardados != NumeroComponentes()) {
    m_solo_lectura = true;
    h_mensaje_key("The job could not be read completely. To keep its data as they are, nothing can be saved.");
  }
  Empezar();
  return true;
}

bool TTrabajoAbierto::Apuntar(const QString& clave)
{
  const TRegistro abierto = LeerTrabajo(m_tabla, clave);
  m_clave = abierto ? LeerClaveTrabajo(m_tabla, abierto.valor) : QString();
  m_es_conjunto = !abierto.texto(CONJUNTO).isEmpty();
  const QList<TRegistro> componentes = ComponentesTrabajo(abierto);
  if (!componentes.isEmpty()) componentes.first().apuntar();
  return !componentes.isEmpty();
}

// How many components there are, of which the first eight are read.
int TTrabajoAbierto::LeerGuardados()
{
  TComponentesConjunto leidos;
  trelacion conjunto = 0;
  if (!LeerComponentesTrabajoApuntado(m_tabla, Paralela(), false, leidos, &conjunto)) return 0;
  m_componentes = leidos.componente;
  const int guardados = conjunto ? r_cardinal(conjunto) : 1;
  if (conjunto) r_eliminar(conjunto);
  return guardados;
}

void TTrabajoAbierto::Empezar()
{
  TOpcionesCalculo solo_datos;
  solo_datos.recalculo = false;
  solo_datos.primera = &Componente(1).principal;
  for (TComponente& c : m_componentes) CalcularComponente(Principal(), Paralela(), solo_datos, c);
  m_guardados = m_componentes;
  BuscarCodigoCliente();
  for (TComponente& c : m_componentes) AnotarPlanasPara(Principal(), c.principal, false);
  m_abiertos = m_calculados = m_componentes;
  for (int i = 1; i <= NumeroComponentes(); ++i)
    if (Parte(i, "TOTAL NETO").isEmpty()) m_calculados[size_t(i - 1)] = {};  // never priced
  EmpezarAcordado();
  if (!m_solo_lectura) abiertos << this;
}

// A job opened over itself would be undone by the sheet below it.
bool TTrabajoAbierto::AbiertoAqui() const
{
  return std::any_of(abiertos.begin(), abiertos.end(), [this](const TTrabajoAbierto* otro) {
    for (int i = 1; otro->m_tabla == m_tabla && i <= otro->NumeroComponentes(); ++i)
      if (otro->ClaveComponente(i) == m_clave) return true;
    return false;
  });
}

// For other workstations, at its first component.
bool TTrabajoAbierto::Marcar(bool en_uso)
{
  const TBloqueo bloqueo(m_tabla);
  bool ok = ApuntarGuardado();
  if (ok) (en_uso ? r_marcar_valor_apuntado_on : r_marcar_valor_apuntado_off)(m_tabla, marca_bloqueo, ok);
  if (ok) m_marcado = en_uso;
  return ok;
}

bool TTrabajoAbierto::ApuntarGuardado() const
{
  return ApuntarTrabajo(m_tabla, m_clave) && a_apuntar_primer_componente_conjunto(m_tabla);
}

// A job of a customer who got his card later, or of whose two cards one was deleted. Finding its code is no change of
// the job.
void TTrabajoAbierto::BuscarCodigoCliente()
{
  const QString suyo = CodigoConFicha(rcl, Parte(1, "Codigo Cliente"), Parte(1, "Cliente"));
  for (int i = 1; i <= NumeroComponentes(); ++i) PonerParte(i, "Codigo Cliente", suyo);
}

void TTrabajoAbierto::Cerrar()
{
  abiertos.removeAll(this);
  m_componentes.clear();
  m_guardados.clear();
  m_abiertos.clear();
  m_calculados.clear();
  m_ampliada.reset();
  m_pedido = m_otro_trabajo = false;
  m_precio = TPrecio::CALCULADO;
  m_decision.reset();
  m_falta = {};
  if (!std::exchange(m_marcado, false)) return;
  try {
    if (!Marcar(false)) d_track("Eve A514400");
  } catch (const std::exception& error) {  // the mark lapses by itself
    d_track("Eve A514400 " + QString::fromUtf8(error.what()));
  }
}

// ---- Saving ----

bool TTrabajoAbierto::Cambiado() const
{
  if (m_ampliada || m_precio != TPrecio::CALCULADO) return true;
  for (size_t i = 0; i < m_componentes.size(); ++i)
    if (!iguales(Principal(), m_componentes[i].principal, m_abiertos[i].principal, "Registro ") ||
        !iguales(Paralela(), m_componentes[i].paralelo, m_abiertos[i].paralelo, "Registro "))
      return true;
  return false;
}

// The stored records as they were opened: nobody else has changed them.
bool TTrabajoAbierto::SiguenIguales() const
{
  const auto sin_cierre = [this](tvalor v) {  // a job report that was closed late has settled it anew
    if (EsOT()) OlvidarDesviacion(v);
    return v;
  };
  for (const TComponente& c : m_guardados) {
    const TRegistro guardado = LeerTrabajo(m_tabla, LeerClaveTrabajo(m_tabla, c.principal));
    tvalor d;
    if (!guardado || !leer_paralelo(m_tabla, guardado.valor, Paralela(), d) ||
        !iguales(m_tabla, sin_cierre(guardado.valor), sin_cierre(c.principal), "Registro bloqueado ") ||
        !iguales(Paralela(), d, c.paralelo, "Registro bloqueado "))
      return false;
  }
  return true;
}

// A completed job costs what its reports have told. That is found anew when it is completed here, when it has another
// price or was back in production meanwhile, or when a late report has settled it since it was opened.
bool TTrabajoAbierto::PorSaldar() const
{
  return en_produccion(m_guardados.front()) || std::ranges::any_of(m_componentes, [this](const TComponente& c) {
           const TRegistro guardado = LeerTrabajo(m_tabla, LeerClaveTrabajo(m_tabla, c.principal));
           return std::ranges::any_of(QStringList{"TOTAL"} + partes_desviacion, [&](const QString& parte) {
             return guardado.texto(parte) != r_lvp_por_nombre(c.principal, Principal(), parte);
           });
         });
}

bool TTrabajoAbierto::SigueIgual() const
{
  if (!SiguenIguales()) return false;
  TDescripcionAmpliada ampliada;
  return !m_ampliada || (LeerDescripcionAmpliada(ArchivoTrabajo(m_tabla, Componente(1).principal), ampliada) &&
                         ampliada == m_ampliada_guardada);
}

bool TTrabajoAbierto::Guardar()
{
  if (m_solo_lectura || !Abierto()) return false;
  bool ok;
  if (!m_recien_creado) RegistrarModificacionValor(Principal(), Componente(1).principal, ok);
  if (EsOT())
    for (TComponente& c : m_componentes) calcular_datos_plazo_entrega(Principal(), c.principal);
  bool igual;
  QStringList sin_reservar;
  {
    const trelacion articulos = EsOT() ? rar : 0;
    const auto nombres = nombres_cambiados(m_guardados, m_componentes);
    const bool sigue = EsOT() && en_produccion(m_componentes.front()),
               vuelve = sigue && !en_produccion(m_guardados.front()), acabada = EsOT() && !sigue,
               renombrada = EsOT() && !nombres.isEmpty(), con_partes = vuelve || acabada || renombrada;
    TOperacion guardado({m_tabla, con_partes ? rpt : 0, con_partes ? rpth : 0, articulos});
    const bool por_saldar = acabada && PorSaldar();
    igual = SigueIgual() && GuardarTrabajo(m_tabla, Paralela(), m_componentes, m_ampliada ? &*m_ampliada : nullptr);
    if (igual && articulos) ActualizarReservasOT(ClaveComponente(1), sin_reservar);
    if (igual && renombrada) SeguirComponentes(ClaveComponente(1), ClaveComponente(1), nombres);
    if (igual && vuelve) TrasladarPartes(ClaveComponente(1), rpth, rpt);  // where they can be corrected
    if (igual && por_saldar) {
      TrasladarPartes(ClaveComponente(1), rpt, rpth);
      SaldarOT(ClaveComponente(1));
    }
    if (igual) guardado.confirmar();
  }
  if (!sin_reservar.isEmpty()) AvisarSinReservar(sin_reservar);
  if (!igual) {
    h_mensaje_key(
        "This job has been changed or deleted elsewhere since you opened it. To keep that work, yours was not saved: "
        "open the job again to see it, and repeat your changes there.");
    return false;
  }
  m_ampliada.reset();
  m_guardados = m_abiertos = m_componentes;
  EmpezarAcordado();
  return true;
}

bool TTrabajoAbierto::Eliminar()
{
  if (m_solo_lectura || !Abierto()) return false;
  const int primero = textoae(ClaveComponente(1).section(u'/', 0, 0)), cuantos = NumeroComponentes();
  {
    TOperacion borrado({m_tabla, rcf});
    const auto eliminar = EsOT() ? a_eliminar_ot_apuntada : a_eliminar_presupuesto_apuntado;
    if (!ApuntarGuardado() || !eliminar(m_tabla, Paralela(), false)) return false;
    a_devolver_numero(EsOT() ? "Nº OT" : "Nº Presupuesto", primero, cuantos);
    borrado.confirmar();
  }
  m_marcado = false;
  Cerrar();
  return true;
}

// ---- Components ----

QString TTrabajoAbierto::ClaveComponente(int i) const
{
  return LeerClaveTrabajo(m_tabla, Componente(i).principal);
}

QString TTrabajoAbierto::Parte(int i, const QString& parte) const
{
  return i >= 1 && i <= NumeroComponentes() ? r_lvp_por_nombre(Componente(i).principal, Principal(), parte) : QString();
}

QString TTrabajoAbierto::ParteParalela(int i, const QString& parte) const
{
  return i >= 1 && i <= NumeroComponentes() ? r_lvp_por_nombre(Componente(i).paralelo, Paralela(), parte) : QString();
}

void TTrabajoAbierto::PonerParte(int i, const QString& parte, const QString& texto)
{
  r_evp_por_nombre(Componente(i).principal, Principal(), parte, texto);
}

void TTrabajoAbierto::PonerParteParalela(int i, const QString& parte, const QString& texto)
{
  r_evp_por_nombre(Componente(i).paralelo, Paralela(), parte, texto);
}

double TTrabajoAbierto::Suma(const QString& parte) const
{
  double suma = 0;
  for (int i = 1; i <= NumeroComponentes(); ++i) suma += textoan(Parte(i, parte));
  return suma;
}

QChar TTrabajoAbierto::Tipo(int i) const
{
  const QString letras = mayusculas(Parte(i, "Caracteristicas"));
  return letras.size() < 2 ? QChar(u'G') : letras[1];
}

void TTrabajoAbierto::PonerTipo(int i, QChar tipo)
{
  QString letras = Parte(i, "Caracteristicas");
  if (letras.size() < 2) letras = "PG";
  letras[1] = tipo;
  PonerParte(i, "Caracteristicas", letras);
  // Brochures and pads are stored with their leaves.
  const bool con_hojas = QStringLiteral("PNT").contains(tipo), tenia = !HojasDe(Parte(i, "Cant. Acabado")).isEmpty();
  if (con_hojas != tenia) PonerParte(i, "Cant. Acabado", TextoCantidad(Copias(), con_hojas ? "1" : ""));
  // A press that cannot do it gives way to one that can.
  if (const QString maquina = Parte(i, "Impr."); !maquina.isEmpty())
    if (!PuedeImprimirTipo(a_leer_datos_operacion(maquina), tipo)) PonerParte(i, "Impr.", {});
}

// Whether its press must print in four colours was proposed by the inks. It follows them, unless he set it otherwise.
void TTrabajoAbierto::PonerTintas(int i, const QString& tintas)
{
  const auto letra = [](const QString& letras) { return letras.indexOf(u'E', 2, Qt::CaseInsensitive); };
  const auto son_cuatro = [](const QString& t) { return leer_tintas(a_tintas_normales(t)).cuatricromia(); };
  const auto abierto = [&](const char* parte) {
    return r_lvp_por_nombre(m_abiertos[size_t(i - 1)].principal, Principal(), parte);
  };
  const auto propuesta = [&](const QString& t) {
    return son_cuatro(t) == son_cuatro(abierto("Tintas")) ? letra(abierto("Caracteristicas")) >= 0 : son_cuatro(t);
  };
  QString letras = Parte(i, "Caracteristicas");
  if (letras.size() < 2) letras = "PG";
  const bool antes = letra(letras) >= 0, ahora = propuesta(tintas);
  if (antes != ahora && antes == propuesta(Parte(i, "Tintas")))
    PonerParte(i, "Caracteristicas", ahora ? letras + u'E' : letras.remove(letra(letras), 1));
  PonerParte(i, "Tintas", tintas);
}

bool TTrabajoAbierto::ConceptoLibre() const
{
  for (int i = 1; i <= NumeroComponentes(); ++i)
    if (Tipo(i) == u'C') return true;
  return false;
}

QString TTrabajoAbierto::Copias() const
{
  return CopiasDe(Parte(1, "Cant. Acabado"));
}

bool TTrabajoAbierto::PuedeBorrarComponente() const
{
  if (m_solo_lectura || NumeroComponentes() < 2) return false;
  const auto guardado = [this](const char* parte) {
    return r_lvp_por_nombre(m_guardados.front().principal, Principal(), QString::fromUtf8(parte));
  };
  return EsOT() ? guardado("Estado").isEmpty() || en_produccion(m_guardados.front()) : textoan(guardado("Acep.")) <= 0;
}

// What belongs to the job stays with it, and amounts of the whole set go.
void TTrabajoAbierto::QuitarComponente(TRegistros& registros, int i) const
{
  if (i == 1) HeredarTrabajoComun(Principal(), Paralela(), registros[0], registros[1]);
  registros.erase(registros.begin() + i - 1);
  if (EsOT()) return;
  for (TComponente& c : registros)
    for (const char* parte : importes_escalados)
      r_evp_por_nombre(c.principal, Principal(), QString::fromUtf8(parte), {});
  MarcarImportesEscalados(Paralela(), registros.front().paralelo, {});
}

// The plan of a launched job loses what the job has lost.
void TTrabajoAbierto::PonerDesviaciones(TRegistros& quedan) const
{
  const QString& PREVISTO = partes_desviacion.first();
  const auto coste = [this](const TRegistros& registros) {
    double suma = 0;
    for (const TComponente& c : registros) suma += textoan(r_lvp_por_nombre(c.principal, Principal(), "TOTAL"));
    return suma;
  };
  const QString previsto = r_lvp_por_nombre(quedan.front().principal, Principal(), PREVISTO);
  if (previsto.isEmpty()) return;
  const double ahora = textoan(previsto) + coste(quedan) - coste(m_guardados);
  for (TComponente& c : quedan) r_evp_por_nombre(c.principal, Principal(), PREVISTO, realat_limpio(ahora));
  const TPartesProduccion partes = LeerPartesOT(LeerClaveTrabajo(m_tabla, quedan.front().principal));
  const TResumenDesviacion resumen = CalcularDesviaciones({quedan}, partes).resumen;
  for (TComponente& c : quedan) resumen.Escribir(c.principal);
}

bool TTrabajoAbierto::BorrarComponente(int i)
{
  if (!PuedeBorrarComponente()) return false;
  m_avisados.clear();
  const QString borrado = ClaveComponente(i),
                queda = ClaveComponente(i == NumeroComponentes() ? 1 : NumeroComponentes());
  const bool acordado = PrecioAcordado(), por_decidir = PrecioPorDecidir(), cambiado = Cambiado();
  TRegistros quedan = m_guardados;
  QuitarComponente(quedan, i);
  if (i == 1) {  // stored with its price: the sheet may be left without saving
    TComponente calculado = quedan[0];
    TOpcionesCalculo opciones;
    opciones.es_ot = EsOT();
    opciones.primera = &quedan[0].principal;
    opciones.avisados = &m_avisados;
    if (acordado) opciones.precio = TModoPrecio::Forzado;
    if (CalcularComponente(Principal(), Paralela(), opciones, calculado) == TParada::Ninguna) quedan[0] = calculado;
  }
  {
    const bool ot = EsOT() && rar;  // has a quote, documents, job reports and reservations
    const auto de_ot = [=](trelacion r) { return ot ? r : 0; };
    TOperacion cambio({de_ot(rfa), de_ot(ral), de_ot(rpr1), m_tabla, de_ot(rpt), de_ot(rpth), de_ot(rar)});
    if (!SiguenIguales()) return false;
    if (ot) {
      RetirarOTDeConjunto(borrado, m_guardados[size_t(i - 1)].nombre, m_guardados[1].nombre);
      PonerDesviaciones(quedan);
    }
    const auto eliminar = EsOT() ? a_eliminar_ot_apuntada_simple : a_eliminar_presupuesto_apuntado_simple;
    if (!GuardarTrabajo(m_tabla, Paralela(), quedan, nullptr) || !ApuntarTrabajo(m_tabla, borrado) ||
        !eliminar(m_tabla, Paralela()))
      return false;
    m_clave = queda;
    if (!Marcar(true)) d_track("Eve A504400");  // the first component bears the mark, and may be the one that is gone
    cambio.confirmar();
  }
  m_guardados = m_abiertos = quedan;
  QuitarComponente(m_componentes, i);
  m_calculados.erase(m_calculados.begin() + i - 1);
  for (TRegistros* registros : {&m_componentes, &m_calculados})
    for (size_t k = 0; EsOT() && k < quedan.size(); ++k)
      for (const QString& parte : partes_desviacion)
        r_evp_por_nombre((*registros)[k].principal, rot, parte, r_lvp_por_nombre(quedan[k].principal, rot, parte));
  if (EsOT() && !cambiado)  // priced already
    m_componentes = m_calculados = quedan;
  else if (i == 1 || !EsOT())
    PedirPrecio();
  QuitarComponente(m_acordado.componentes, i);
  m_sin_probar.reset();
  m_otro_trabajo = !acordado || por_decidir;
  if (acordado && !por_decidir) m_calculados = m_componentes;  // its amount goes with it, and the others keep theirs
  return true;
}

// ---- Texts ----

QString TTrabajoAbierto::Descripcion() const
{
  return LeerDescripcionTrabajo(Componente(1).principal, Principal());
}

// Four lines. In a set the first also holds the component's name, in brackets.
bool TTrabajoAbierto::PonerDescripcion(const QString& texto)
{
  const auto cortar = [](const QStringList& parrafos, qsizetype primera) {
    QStringList lineas;
    for (const QString& parrafo : parrafos)
      for (QString resto = parrafo.trimmed(); !resto.isEmpty();) {
        const int ancho = int(lineas.isEmpty() ? primera : maximo_longitud_parte);
        QString linea = resto.left(ancho);
        if (resto.size() > ancho && resto[ancho] != u' ' && linea.contains(u' ')) linea = linea.section(u' ', 0, -2);
        resto = resto.mid(linea.size()).trimmed();
        lineas << linea.trimmed();
      }
    return lineas;
  };
  const QStringList parrafos = (m_es_conjunto ? SinCorchetes(texto) : texto).split(u'\n');
  std::vector<QStringList> textos;
  for (const TComponente& c : m_componentes) {
    const QString nombre = m_es_conjunto ? "[" + c.nombre + "]" : QString();
    const qsizetype primera = maximo_longitud_parte - nombre.size();
    QStringList lineas = cortar(parrafos, primera);
    if (lineas.size() > 4) lineas = cortar({parrafos.join(u' ')}, primera);
    if (lineas.size() > 4) return false;
    textos.push_back(QStringList{lineas.value(0) + nombre} + lineas.mid(1));
  }
  for (int i = 1; i <= NumeroComponentes(); ++i)
    for (int n = 1; n <= 4; ++n)
      PonerParte(i, n == 1 ? TRABAJO : TRABAJO + " " + enteroat(n), textos[size_t(i - 1)].value(n - 1));
  return true;
}

bool TTrabajoAbierto::Renombrar(int i, const QString& nombre)
{
  const QString texto = Descripcion(), antes = std::exchange(Componente(i).nombre, SinCorchetes(nombre));
  if (PonerDescripcion(texto)) return true;
  Componente(i).nombre = antes;
  return false;
}

bool TTrabajoAbierto::LeerAmpliada(TDescripcionAmpliada& descripcion)
{
  if (!m_ampliada && !LeerDescripcionAmpliada(ArchivoTrabajo(m_tabla, Componente(1).principal), m_ampliada_guardada))
    return false;
  descripcion = m_ampliada.value_or(m_ampliada_guardada);
  return true;
}

bool TTrabajoAbierto::TieneAmpliada() const
{
  return m_ampliada ? !m_ampliada->Vacia() : fexiste(ArchivoTrabajo(m_tabla, Componente(1).principal));
}
