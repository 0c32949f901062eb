#pragma once
#include <optional>

#include "estimation/pru.h"
#include "estimation/descripcion_ampliada.h"

// An open job, without any window: a quote or a work order, of one printed component or a set of up to eight.
//
//   TTrabajoAbierto trabajo;
//   if (!trabajo.Abrir(rpr1, "1500/1", TTrabajoAbierto::CAMBIAR)) return;
//   trabajo.PonerParte(1, "Tintas", "4+0");     // a price is due,
//   if (trabajo.Calcular()) trabajo.Guardar();  // until it has succeeded
//
// The job lives here and nowhere else. Nothing stored changes before Guardar, and what was not saved is dropped with
// the object. Whatever cannot be done is told to the user and answered with false; a disk error is thrown.
class TTrabajoAbierto
{
public:
  TTrabajoAbierto() = default;
  ~TTrabajoAbierto();
  TTrabajoAbierto(const TTrabajoAbierto&) = delete;
  TTrabajoAbierto& operator=(const TTrabajoAbierto&) = delete;

  // ---- Opening and saving ----
  enum TModo {
    LEER,
    CAMBIAR,   // with the mark "in use". When another user has it open, or this session, it can only be read
    ESTRENAR,  // the same for a job that was just made: keeping it is no modification
  };
  // tabla: rpr1 or rot; clave: of any of its components, "1500/2" or the work order's number.
  bool Abrir(trelacion tabla, const QString& clave, TModo modo = LEER);
  bool Abierto() const { return !m_componentes.empty(); }
  bool SoloLectura() const { return m_solo_lectura; }
  bool RecienCreado() const { return m_recien_creado; }

  bool Cambiado() const;  // since it was opened or saved
  // In the place of the stored job, unless that was changed by others meanwhile. The job stays open.
  bool Guardar();
  // Deletes the stored job and closes it. Its numbers are given again, unless others have taken the next ones.
  bool Eliminar();
  void Cerrar();

  // ---- What it is ----
  bool EsOT() const { return m_tabla != 0 && m_tabla == rot; }
  bool EsConjunto() const { return m_es_conjunto; }
  const QString& Clave() const { return m_clave; }  // by which it was opened
  trelacion Principal() const { return m_tabla; }   // the tables, where a routine asks for them to name its parts
  trelacion Paralela() const { return EsOT() ? rot2 : rpr2; }
  bool ApuntarGuardado() const;  // the table, at the job's first component

  // ---- Components, from 1. Whatever is changed in one, the job notices ----
  int NumeroComponentes() const { return int(m_componentes.size()); }
  TComponente& Componente(int i) { return m_componentes.at(size_t(i - 1)); }
  const TComponente& Componente(int i) const { return m_componentes.at(size_t(i - 1)); }
  // A part of its header or detail record; empty when there is no such component.
  QString Parte(int i, const QString& parte) const;
  QString ParteParalela(int i, const QString& parte) const;
  void PonerParte(int i, const QString& parte, const QString& texto);
  void PonerParteParalela(int i, const QString& parte, const QString& texto);
  double Suma(const QString& parte) const;  // over all components
  QChar Tipo(int i) const;                  // G, P, T, N, L, R or C
  void PonerTipo(int i, QChar tipo);        // with what the new kind asks for
  void PonerTintas(int i, const QString& tintas);
  bool ConceptoLibre() const;  // a job without printing
  QString Copias() const;
  bool Renombrar(int i, const QString& nombre);  // false: no room beside the description
  const QString& NombreGuardado(int i) const { return m_guardados.at(size_t(i - 1)).nombre; }
  // At once in the tables too, which nothing takes back: so the stored job decides, whatever its state box says.
  bool PuedeBorrarComponente() const;
  bool BorrarComponente(int i);

  // The job's description. False: it is too long, and nothing has changed.
  QString Descripcion() const;
  bool PonerDescripcion(const QString& texto);
  // The extended one, which is stored with the job. False: it could not be read.
  bool LeerAmpliada(TDescripcionAmpliada& descripcion);
  void PonerAmpliada(const TDescripcionAmpliada& descripcion) { m_ampliada = descripcion; }
  bool TieneAmpliada() const;

  // ---- Price ----
  bool FaltaPrecio() const;  // what is shown is older than the job
  void PedirPrecio();        // though nothing has changed in the job: cards may have
  // The user's own price, until it has become that of the job; the margin follows. Empty: there is none.
  void PonerTotal(const QString& total);
  void PonerPrecioUnitario(const QString& precio);
  // What the scaling has found for these copies. It counts as long as the job is the one that was scaled.
  void PonerTotalEscalado(const QString& total);
  QString ImporteEscalado(const QString& copias) const;  // empty: not scaled
  // Scaled amounts that the user has typed or rounded stay, whatever the others come to. marcas: "S" or "N" for each.
  bool ImporteEscrito(const QString& copias) const;
  void MarcarImportesEscritos(const QString& marcas)
  {
    MarcarImportesEscalados(Paralela(), Componente(1).paralelo, marcas);
  }
  QString TotalEscrito() const;
  QString PrecioUnitarioEscrito() const;
  void PonerMargen(const QString& porcentaje);
  // A completed job that goes on: what its completion has settled no longer holds. The customer's price stays.
  void OlvidarCierre(int i);
  // Prices what has changed. A component that cannot be priced stays as it is; Falta() tells the first.
  // avisado: what the cards lack was told a moment ago.
  bool Calcular(bool avisado = false);
  // The same while he goes on changing the job: what he has typed for its price still waits.
  bool CalcularDePaso();
  struct TFalta {
    int componente = 0;
    TParada motivo = TParada::Ninguna;
  };
  const TFalta& Falta() const { return m_falta; }
  bool ComoCalculado(int i) const { return MismoPrecio(Componente(i), m_calculados[size_t(i - 1)]); }
  bool SeProponeMaquina(int i) const;  // the press is the program's choice, made anew for the changed job
  // The price of a quote that has been sent, and of a work order as long as it is linked to its quote. It stays,
  // whatever is calculated, until the user types another or wants a new one.
  bool PrecioAcordado() const;
  QString ImporteAcordado(const QString& copias) const;         // what the customer has in his hands; empty: nothing
  bool PrecioPorDecidir() const;                                // the job is no longer the one that it was agreed for
  void DecidirPrecio(bool de_nuevo) { m_decision = de_nuevo; }  // the user's answer: holds for the next calculation
  // The job priced for other numbers of copies; nothing changes in it.
  bool Escalar(const TEscalado& escalado, std::vector<tfila_escalado>& filas) const;

private:
  enum class TPrecio { CALCULADO, TOTAL, UNITARIO, ESCALADO };
  void PonerPrecio(TPrecio clase, const QString& importe);
  using TRegistros = std::vector<TComponente>;

  QString ClaveComponente(int i) const;
  bool Apuntar(const QString& clave);
  int LeerGuardados();
  void Empezar();
  bool AbiertoAqui() const;
  bool Marcar(bool en_uso);
  void BuscarCodigoCliente();
  bool SiguenIguales() const;
  bool SigueIgual() const;
  bool PorSaldar() const;
  void QuitarComponente(TRegistros& registros, int i) const;
  void PonerDesviaciones(TRegistros& quedan) const;

  bool FaltaPrecio(int i) const;
  bool MismoPrecio(const TComponente& a, const TComponente& b) const;
  bool SeCalculaTodo() const;
  bool PrecioEscrito() const { return m_precio == TPrecio::TOTAL || m_precio == TPrecio::UNITARIO; }
  static constexpr std::array importes_escalados{"Info Escalado 2", "Info Escalado 3", "Info Escalado 4"};
  qsizetype FilaEscalada(const QString& copias) const;
  bool EsMaquinaEscalada(int i) const;
  bool SoloOtrasCopias() const;
  bool SeRenuevaMaquina(int i) const;
  void OlvidarImportesEscalados(bool tambien_escritos);
  void CuidarImportesEscalados(bool acordado, double antes);
  double TotalPedido() const;
  bool MismoImporte(double a, double b) const;
  bool Costear(int i, TModoPrecio precio = TModoPrecio::Calculado, const QString& total = {});
  void PonerComisiones();
  bool CalcularPrecio();
  bool RepartirTotal();
  QStringList Importes(const TRegistros& registros) const;  // by component
  static QStringList Repartir(const QString& total, QStringList importes);
  bool Forzar(const QStringList& importes, bool todo);

  // The agreed price (precio_acordado.cpp)
  void EmpezarAcordado();
  void AnotarAcordado();
  bool EsComo(const TRegistros& otro) const;
  void DevolverMaquinas();
  void DejarDeProbar();
  bool SeMantieneElPrecio() const;
  QString TotalAcordado() const;
  std::vector<TCantidadOfrecida> OfrecidasEnPresupuesto() const;
  void TomarMaquinasOfrecidas();
  bool CalcularCostes();

  trelacion m_tabla = 0;
  QString m_clave;
  bool m_es_conjunto = false, m_solo_lectura = false, m_recien_creado = false, m_marcado = false;
  TRegistros m_componentes;
  TRegistros m_guardados;   // as they are stored
  TRegistros m_abiertos;    // as they were shown first
  TRegistros m_calculados;  // as they were priced last
  TDescripcionAmpliada m_ampliada_guardada;
  std::optional<TDescripcionAmpliada> m_ampliada;  // changed

  bool m_pedido = false;
  bool m_otro_trabajo = false;  // than was scaled or agreed, and not priced yet
  bool m_enviado = false;       // it was a sent quote when it was opened
  struct TAcordado {
    QString copias;
    TRegistros componentes;
    bool otro_trabajo = false;  // than this one was tried since
    bool otro_escrito = false;  // price, for other copies
  } m_acordado;
  std::optional<TAcordado> m_sin_probar;  // before the user had new prices calculated
  std::optional<bool> m_decision;         // whether the agreed price gives way to a new one
  TPrecio m_precio = TPrecio::CALCULADO;
  QString m_importe;  // typed
  TFalta m_falta;
  QStringList m_avisados;  // of the cards, since he had the job priced

  static QList<const TTrabajoAbierto*> abiertos;  // for changes, in this session
};
