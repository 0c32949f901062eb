#include "estimation/propuesta_maquina.h"

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"

namespace
{
bool conviene(const tdatos_operacion& m, const TComponenteCosteo& f)
{
  const TEntrada& e = f.entrada;
  if (m.es('R')) return false;
  if (!PuedeImprimirTipo(m, QChar(e.tipo)) || (m.tipo == TTipoMaquina::Serigrafia && e.tipo != 'G')) return false;
  // A web press is proposed when the paper asked for is a roll.
  const QString soporte = f.texto("Dim. Soporte");
  if (m.continua() && (soporte.isEmpty() || !AnchoFormato(soporte).isEmpty())) return false;
  const TLetras pedidas = leer_letras(f.texto("Caracteristicas").mid(2));
  for (const char letra : {'E', 'F', 'U', 'K'})
    if (pedidas.test(size_t(letra)) && !m.puede(letra)) return false;
  if (!AdmitePliego(m, e.impresion)) return false;
  const bool exacto = e.tipo == 'L' || e.tipo == 'R';  // small pieces are laid side by side
  if (!exacto && !e.impresion.vacia() && !m.minima.vacia() && !cabe_en(m.minima, e.impresion)) return false;
  return PuedeImprimirTintas(m, {e.tintas_cara, e.tintas_dorso});
}

// Whether the medium, as it is bought, goes into the press: other papers are cut for it.
bool admite(const TTarjeta& m, const TPapel& p)
{
  if (m.tipo == TTipoMaquina::DigitalGrande) {  // its card names widths alone
    const double ancho = p.bobina ? p.medida.ancho : p.medida.menor();
    return (m.maxima.alto <= 0 || ancho <= m.maxima.alto + 1e-6) &&
           (p.bobina ? ancho : p.medida.mayor()) >= m.minima.alto - 1e-6;
  }
  if (!p.tal_cual) return true;
  return (m.maxima.vacia() || cabe_en(p.medida, m.maxima)) && (m.minima.vacia() || cabe_en(m.minima, p.medida));
}

struct TOpcion {
  TCandidata fila;
  const tdatos_operacion* maquina;
  const TArticuloCosteo* articulo;
  TMedida impresion;
  bool hojas_sueltas;
  bool sin_coste() const { return articulo && articulo->sin_coste; }
  // Whatever they cost, single leaves come behind sheets that can be folded and stitched. A paper without a cost is not
  // the cheapest.
  bool operator<(const TOpcion& o) const
  {
    if (sin_coste() != o.sin_coste()) return o.sin_coste();
    return hojas_sueltas != o.hojas_sueltas ? o.hojas_sueltas : fila.coste < o.fila.coste;
  }
};

class TBusquedaMaquina
{
public:
  TBusquedaMaquina(TComponenteCosteo& componente, TCatalogoCosteo& c, TPropuestaEn d)
      : f(componente), catalogo(c), donde(d), dialogo(d == TPropuestaEn::SIN_VENTANA ? TDialogoMotor() : dialogo_motor)
  {
  }
  void analizar();
  bool elegir();

private:
  void probar(const tdatos_operacion& m);
  int preseleccion() const;
  QString estado(const QString& texto) const;
  bool excedido() const
  {
    return segundos_maximo_bucle > 0 &&
           trabajado + (reloj.isValid() ? reloj.elapsed() : 0) > 1000LL * segundos_maximo_bucle;
  }

  TComponenteCosteo& f;
  TCatalogoCosteo& catalogo;
  const TPropuestaEn donde;
  const TDialogoMotor dialogo;
  std::vector<TOpcion> opciones;  // by cost
  std::vector<TCandidata> filas;  // the same, as the window shows them
  int combinaciones = 0;
  bool cancelada = false;
  QElapsedTimer reloj;   // runs while a press is priced: time spent in windows does not count
  qint64 trabajado = 0;  // milliseconds
};

QString TBusquedaMaquina::estado(const QString& texto) const
{
  return texto + (donde == TPropuestaEn::TRABAJO ? QString() : QStringLiteral(" | ") + realat(0, 2, f.entrada.copias)) +
         (combinaciones ? QStringLiteral(" [") + enteroat(combinaciones) + u']' : QString());
}

void TBusquedaMaquina::probar(const tdatos_operacion& m)
{
  TComponenteCosteo prueba = f;
  prueba.poner_maquina(m);
  TResultado r;
  const auto seguir = [&] {
    ++combinaciones;
    return !excedido();
  };
  if (resolver(prueba, catalogo, r, seguir) != TParada::Ninguna) return;
  const TMedida& pliego = prueba.entrada.impresion;
  const TArticuloCosteo* a = prueba.articulo;
  if (a && !admite(m, a->papel)) return;
  const TOpcion opcion{{m.codigo, TextoMedida(pliego.vacia() ? prueba.entrada.acabado : pliego),
                        a ? a->medida : QString(), a ? a->codigo : QString(), r.total},
                       &m,
                       a,
                       pliego,
                       r.hojas_sueltas};
  opciones.insert(std::upper_bound(opciones.begin(), opciones.end(), opcion), opcion);
  if (opciones.size() > 100) opciones.pop_back();
  filas.clear();
  for (const TOpcion& o : opciones) filas.push_back(o.fila);
}

void TBusquedaMaquina::analizar()
{
  if (dialogo.abrir_propuesta) dialogo.abrir_propuesta(f.nombre_componente());
  for (const tdatos_operacion* m : catalogo.maquinas()) {
    if (!conviene(*m, f)) continue;
    if (dialogo.paso && !dialogo.paso(estado(St(10027) + m->codigo), filas)) {
      cancelada = true;
      return;
    }
    reloj.start();
    probar(*m);
    trabajado += reloj.elapsed();
    reloj.invalidate();
    if (excedido()) return d_track(QStringLiteral("Exceso bucle ") + enteroat(trabajado / 1000));
  }
}

// The cheapest press; for a further sheet of a carbonless set the one that the first sheet was given.
int TBusquedaMaquina::preseleccion() const
{
  if (opciones.empty()) return -1;
  if (f.entrada.tipo == 'T' && f.es_conjunto && !f.primera)
    for (size_t i = 0; i < opciones.size(); ++i)
      if (misma_clave(opciones[i].fila.maquina, maquina_elegida_propuesta)) return int(i);
  return 0;
}

bool TBusquedaMaquina::elegir()
{
  const QString componente = f.nombre_componente();
  QString final = opciones.empty() ? St(10033) : estado(St(cancelada ? 10029 : 10030));
  if (!componente.isEmpty()) final = componente.left(1).toUpper() + componente.mid(1) + QStringLiteral(": ") + final;
  if (dialogo.paso) dialogo.paso(final, filas);
  const int primera = preseleccion();
  int elegida = primera;
  if (dialogo.elegir) {
    if (!cancelada) h_espere_out();  // the user reads the list now
    elegida = dialogo.elegir(elegida, !cancelada);
  }
  if (elegida < 0 || elegida >= int(opciones.size())) return false;
  const TOpcion& o = opciones[size_t(elegida)];
  f.poner_maquina(*o.maquina);
  f.maquina_automatica = elegida == primera;
  if (o.articulo) f.poner_papel(*o.articulo);
  f.entrada.impresion = o.impresion;
  return true;
}
}

bool proponer_maquina(TComponenteCosteo& f, TCatalogoCosteo& catalogo, TPropuestaEn donde)
{
  if (f.linea_prensa < 0) return false;  // that is what the user is told
  TBusquedaMaquina busqueda(f, catalogo, donde);
  busqueda.analizar();
  return busqueda.elegir();
}

// Whether the press that another one stands in for can print the job again.
static const tdatos_operacion* maquina_que_vuelve(const TComponenteCosteo& f, const QString& codigo,
                                                  TCatalogoCosteo& catalogo)
{
  if (codigo.isEmpty() || !catalogo.operacion(codigo).es_maquina()) return nullptr;
  TComponenteCosteo prueba = f;
  prueba.quitar_maquina();
  prueba.poner_maquina(catalogo.operacion(codigo));
  TResultado r;
  return prueba.imprime_tintas() && resolver(prueba, catalogo, r) == TParada::Ninguna ? prueba.maquina : nullptr;
}

void ElegirMaquina(trelacion principal, trelacion paralela, TComponente& c, const tvalor* primera, bool de_nuevo)
{
  TCatalogoCosteo catalogo;
  TComponenteCosteo f(principal, paralela, c.principal, c.paralelo, catalogo);
  f.primer_componente = primera;
  const bool tal_cual = f.articulo && f.articulo->papel.tal_cual;
  if (f.entrada.sin_imprimir() || (f.entrada.acabado.vacia() && !tal_cual)) return;
  const QString actual = f.texto("Impr.");
  TMemoriaMaquina memoria = LeerMemoriaMaquina(principal, f.principal);
  bool falta = actual.isEmpty(), vuelve = false;
  if (const tdatos_operacion* m = maquina_que_vuelve(f, memoria.en_espera, catalogo)) {
    f.quitar_maquina();
    f.poner_maquina(*m);
    memoria = {memoria.en_espera_propuesta, {}, false};
    vuelve = true;
  } else if (f.maquina && !f.imprime_tintas()) {
    f.quitar_maquina();
    if (memoria.en_espera.isEmpty()) memoria = {false, actual, memoria.propuesta};
    falta = true;
  }
  const bool se_renueva = !falta && de_nuevo && memoria.propuesta && !(f.maquina && f.prensa_a_medida());
  if (se_renueva) f.quitar_maquina();
  if (falta || se_renueva) {
    if (!proponer_maquina(f, catalogo, falta ? TPropuestaEn::TRABAJO : TPropuestaEn::SIN_VENTANA)) return;
    memoria.propuesta = f.maquina_automatica;
  } else if (!vuelve) {
    return;
  }
  TResultado r;
  if (resolver(f, catalogo, r) != TParada::Ninguna) return;
  f.escribir_eleccion(r);
  EscribirMemoriaMaquina(principal, f.principal, memoria);
  c.principal = f.principal;
}

bool a_buscar_operacion_impresion_idonea(trelacion principal, trelacion paralela, bool, int)
{
  TComponente c;
  if (!r_leer_valor_apuntado(principal, c.principal) || !leer_paralelo(principal, c.principal, paralela, c.paralelo))
    return false;
  const bool tenia = !r_lvp_por_nombre(c.principal, principal, "Impr.").isEmpty();
  ElegirMaquina(principal, paralela, c);
  if (tenia || r_lvp_por_nombre(c.principal, principal, "Impr.").isEmpty()) return true;
  return reemplazar_cabecera(principal, c.principal);
}
