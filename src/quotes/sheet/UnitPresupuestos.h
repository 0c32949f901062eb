#pragma once
#include "estimation/pru.h"
#include "ui/campos.h"
#include "ui/ventana.h"

class TLista;

// The quote sheet: one job, a quote or a work order, of up to eight printed components, edited on a working copy.
//
// Records go into the controls with LeerApuntado and back with EscribirRecalcular. A window that the sheet opens
// changes ValoresPrincipales and ValoresParalelos by r_evp_por_nombre(valor, hoja.RelacionHoja, ...), sets
// ForzarRecalculo, and has the job priced and shown anew by Recalcular(). What is left unpriced when it closes is
// priced with the next change or on OK.
class TFormPresupuestos : public TVentana
{
  Q_OBJECT
public:
  // secundaria: shown over another sheet, for the job linked with it.
  explicit TFormPresupuestos(bool secundaria = false);
  ~TFormPresupuestos() override;

  // ---- The edit session ----
  struct TSesion {
    bool es_ot = false;
    bool recien_creado = false;  // by the wizard: Cancel deletes the job again
    bool solo_lectura = false;
  };
  // The job that rpr1 or rot points at. True when the user has kept it.
  bool EditarApuntado(const TSesion& sesion);
  bool EnSesion() const { return m_en_sesion; }

  // The working copy into the controls. False, and the sheet no longer writes, when it could not be read whole.
  bool LeerApuntado();
  // The controls into the working copy. False when a component could not be written.
  bool EscribirRecalcular(bool recalcular);
  // Both, as the button does: true when the sheet shows the new prices.
  bool Recalcular();
  // Prices the component ComponenteActual of the working copy, when something has changed in it.
  void RecalcularApuntado();

  // ---- The job. Components count from 1 to NumeroComponentes ----
  bool ModoOrdenTrabajo = false;
  trelacion RelacionHoja = 0, RelacionParalelaHoja = 0;                  // the working copy
  trelacion RelacionHojaOriginal = 0, RelacionParalelaHojaOriginal = 0;  // rpr1 and rpr2, or rot and rot2
  bool SoloLectura = false, RecienCreado = false;
  QString ClaveEditada;     // quote, as stored: "1500/2"
  QString NumeroOTEditado;  // work order, as stored
  QString ConjuntoEditado;
  bool EsConjunto = false;
  int NumeroComponentes = 0;
  int ComponenteActual = 1;  // that of the front tab
  std::array<tvalor, 9> ValoresPrincipales, ValoresParalelos;
  std::array<tdatos_impresion, 9> DatosImpresion;
  std::array<QString, 9> NombresComponentes;
  std::array<bool, 9> ComponentePaginado{};
  bool AlgunComponentePaginado = false;
  bool ConceptoLibre = false;           // a job without printing
  bool PrimerComponenteJuegos = false;  // the first component is a carbonless pad
  int OperacionesSinImporte = 0;        // lines of component 1 that are offered but not done
  bool ForzarRecalculo = false;
  bool TotalNetoForzado = false;  // the engine keeps the total of the component being priced
  bool DatosImpresionActualizados = false;
  bool OperacionesMostradas = false;  // their window has been opened since the sheet was shown
  bool CantidadEscaladaElegida = false;
  bool OcultarEscalado = false;

  // Part of a component's header or detail record.
  QString Parte(int componente, const QString& parte) const;
  QString ParteParalela(int componente, const QString& parte) const;
  void PonerParte(int componente, const QString& parte, const QString& texto);
  void PonerParteParalela(int componente, const QString& parte, const QString& texto);
  QChar TipoComponente(int componente) const;  // G, P, T, N, L, R or C

  // ---- Hidden costs ----
  bool OcultarCostes() const;
  QString QuizaOculto(const QString& importe) const;  // "-" while costs are hidden

  bool OcultarPrecios() const;  // the user may not see them

  // ---- Choice lists, filled anew when their table has changed ----
  void InicializarComboCodigoAgente();
  void InicializarCombosMaquinas();
  void GestionarActualizacionListas();

  void AplicarReglas() override;
  void reject() override;  // Escape or the window's own button

protected:
  void FormShow() override;
  void FormClose() override;

private:
  // Layout (UnitPresupuestos.cpp)
  ui::Pieza Trabajo();
  ui::Pieza Componentes();
  ui::Pieza Precio();
  ui::Pieza Desglose();
  void PonerCampos();
  void PonerReglas();

  // The session (hoja_sesion.cpp)
  struct TCopiaTrabajo;
  bool AbrirCopia(TCopiaTrabajo& copia);
  bool ApuntarGuardado();  // the stored job, in its own table
  bool Guardar();          // the controls into the working copy, and that into the place of the stored job
  bool ReemplazarGuardado();
  void MarcarGuardado(bool en_uso);  // for other workstations
  void EliminarAbandonado();
  void AvisarGuardado();
  void PonerInsignias();
  void ButtonAceptarClick();
  bool ClienteRegistrado();

  // Reading (hoja_leer.cpp)
  bool LeerComponentes();
  void LeerCabecera();
  void BuscarCodigoCliente();
  void LeerPlazos();
  void LeerEnlaces();
  QString ArchivoDescripcion() const;
  void LeerEjemplares();
  void LeerComponente(int i);
  void LeerNumeroPaginas(int i);
  void LeerCantidadPapel(int i);
  void LeerDatosPrensa(int i);
  void LeerOperacionesResumen();
  void LeerMaterialesResumen();
  void LeerTotales();

  // Writing (hoja_escribir.cpp)
  struct TPrecioEscrito {
    bool total = false, unitario = false;
    bool alguno() const { return total || unitario; }
  };
  TPrecioEscrito LeerPrecioEscrito();
  void DeducirMargen();
  void EscribirCabecera(int i);
  void EscribirDescripcion(int i);
  void EscribirComponente(int i);
  void ForzarTotalUltimo();
  bool GuardarComponente(int i);
  void CalcularComponente();
  void OfrecerPapel();
  QStringList LineasDescripcion(int i, bool& cabe) const;

  // What follows from a change (hoja_cambios.cpp, hoja_papel.cpp)
  void PageControlImpresionChange();
  void ComboBoxCodigoClienteChange();
  void ComboBoxClienteChange();
  void ComboBoxClienteExit();
  void TomarDatosCliente();
  void ComboBoxCodigoAgenteChange();
  void ComboBoxEstadoChange();
  void ComboBoxNumeroEjemplaresChange();
  void ComboBoxNumeroEjemplaresExit();
  void ComboBoxNumeroPaginas1Change();
  void CheckBoxSinCostesClick();
  void LabelRenombrarComponenteClick();
  void LabelBorrarComponenteClick();
  bool BorrarComponente(int borrado);
  void LabelOTPresupuestoClick();
  void LabelDesvincularPresupuestoClick();
  void LabelProductoClick();
  void LabelOrtografiaClick();
  void LinkLabelFichaClienteClick();
  void LinkLabelFichaAgenteClick();
  void MostrarConsejos();
  QString TodoLoEscrito() const;
  void OcultarLista(bool si);
  void ComboBoxTipoSoporteChange(int i);
  void ComboBoxGramajeChange(int i);
  void ComboBoxFabricanteChange(int i);
  void ComboBoxDimensionesSoporteChange(int i);
  void ComboBoxCodigoArticuloChange(int i);
  void ComboBoxDimensionesPliegoChange(int i);
  void LabelFichaArticuloClick(int i);
  void LabelFichaMaquinaClick(int i);

  TCampos m_cabecera{this}, m_componente{this};
  bool m_secundaria;
  bool m_en_sesion = false;
  QString m_clave_copia;
  QString m_al_mostrar;  // all that can be typed, as it was when the sheet was shown
  QList<QPointer<QWidget>> m_listas_ocultas;
  std::pair<bool, bool> m_medida_para;  // the window has the size of: a work order, a free concept
  bool m_legible = false;               // the working copy was read whole: the sheet may write
  bool m_estado_permite = true;
  bool m_facturada = false;
  int m_momento_listas = -1;
  QString m_margen, m_precio_unitario, m_total;  // as last shown
};

extern TFormPresupuestos* FormPresupuestos;  // made when it is first needed

// The sheet on the pointed job, in a window of its own while another job is open.
bool EditarTrabajoApuntado(const TFormPresupuestos::TSesion& sesion);
