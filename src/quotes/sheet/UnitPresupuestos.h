#pragma once
#include "quotes/details/satelites.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/campos.h"
#include "ui/ventana.h"

class TLista;

// The quote sheet: it shows an open job and hands over what the user does.
//
// What is typed stands in the boxes until Escribir puts it into the job. The windows around the sheet get the job,
// which is written before and shown anew after them (ConTrabajo).
class TFormPresupuestos : public TVentana
{
  Q_OBJECT
public:
  // secundaria: shown over another sheet, for the job linked with it.
  explicit TFormPresupuestos(bool secundaria = false);
  ~TFormPresupuestos() override;

  TTrabajoAbierto trabajo;
  int ComponenteActual = 1;  // that of the front tab
  bool OcultarEscalado = false;

  // The job that rpr1 or rot points at, from its opening to its end. True when the user has kept it.
  struct TSesion {
    bool es_ot = false;
    bool recien_creado = false;  // by the wizard: Cancel deletes the job again
    bool solo_lectura = false;
  };
  bool EditarApuntado(const TSesion& sesion);
  bool EnSesion() const { return trabajo.Abierto(); }

  // The job into the boxes.
  void LeerApuntado();
  // The boxes into the job, and its price when asked. False: it could not be priced.
  bool EscribirRecalcular(bool recalcular);
  // Both, as the button does. False: the user was led to what is missing, and the old price is pale.
  bool Recalcular();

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
  ui::Pieza Desviaciones();
  void PonerCampos();
  void PonerReglas();
  bool AlgunPaginado() const;

  // The session (hoja_sesion.cpp)
  void AvisarGuardado(bool recien_creado);
  void AvisarCambiado();
  void PonerInsignias();
  void ButtonAceptarClick();
  bool CalcularPreguntando();
  bool ClienteRegistrado();
  bool SinGuardar() const;  // something has been changed or typed since the job was opened
  bool TieneOT() const;     // a quote whose work order holds the job: it is only looked at, and tried out

  // Reading (hoja_leer.cpp)
  void LeerCabecera();
  void LeerPlazos();
  void LeerEnlaces();
  void LeerEjemplares();
  void LeerComponente(int i);
  QString CajasComponentes() const;
  void PonerNombreComponente(int i);
  void LeerNumeroPaginas(int i);
  void LeerCantidadPapel(int i);
  void LeerDatosPrensa(int i);
  void LeerOperacionesResumen();
  void LeerMaterialesResumen();
  void LeerTotales();
  void LeerDesviaciones();
  void EscribirDesviaciones();
  void LabelInformeDesviacionClick();
  void LabelPartesClick();
  void LabelOperacionesDesviacionesClick();

  // Writing (hoja_escribir.cpp)
  bool Escribir();  // false: something does not fit, and the user was led there
  void EscribirPrecio();
  void EscribirCabecera(int i);
  void EscribirComponente(int i);
  bool MostrarCalculo(bool calculado);
  void IrAFalta();

  // For a window that works on the job.
  void ConTrabajo(const std::function<void()>& ventana);
  TVistaTrabajo Vista() const { return {ComponenteActual, !OcultarCostes()}; }
  QString Parte(int i, const QString& parte) const { return trabajo.Parte(i, parte); }

  // What follows from a change (hoja_cambios.cpp, hoja_papel.cpp)
  void PageControlImpresionChange();
  void ComboBoxCodigoClienteChange();
  void ComboBoxClienteChange();
  void PonerCliente(const TRegistro& cliente);
  void TomarDatosCliente();
  void EmpezarMargenCliente();
  void ComboBoxCodigoAgenteChange();
  void ComboBoxEstadoChange();
  void ComboBoxNumeroEjemplaresChange();
  void ComboBoxNumeroEjemplaresExit();
  void ElegirEscalado();
  void ComboBoxNumeroPaginas1Change();
  void CheckBoxSinCostesClick();
  void MostrarCostes();
  bool ComprobarImpresion(int i);
  bool ComprobarMedidas(int i);
  void LabelRenombrarComponenteClick();
  void LabelBorrarComponenteClick();
  void LabelOTPresupuestoClick();
  void LabelDesvincularPresupuestoClick();
  void LabelProductoClick();
  void LabelOrtografiaClick();
  void LinkLabelDescripcionAmpliadaClick();
  void LinkLabelDocumentosClick();
  void LinkLabelFichaClienteClick();
  void LinkLabelFichaAgenteClick();
  void MostrarConsejos();
  bool ComponenteBuscado() const;
  void ComboBoxAumentoEnter();
  void PestanaElegida();
  void OcultarLista(bool si);
  void ComboBoxDimensionesAcabadoChange(int i);
  void PonerGrado(int i);
  void BuscarGramaje(int i, const std::function<bool(const QString&)>& existe);
  void EmpezarPapeles();
  void RecordarPapel(int i);
  void PonerMedidaPieza(int i, const QString& medida);
  void ProponerPapel(int i);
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
  QString m_al_mostrar;  // all that can be typed, as it was when the sheet was shown
  QString m_rotulo_sin_costes;
  bool m_costes_propuesta = true;  // as the press proposal was before this sheet
  QList<QPointer<QWidget>> m_listas_ocultas;
  std::pair<bool, bool> m_medida_para;  // the window has the size of: a work order, a free concept
  bool m_estado_permite = true;
  bool m_facturada = false;
  bool m_componentes_borrados = false;       // which Cancel does not take back
  bool m_operaciones_mostradas = false;      // their window has been opened since the sheet was shown
  QHash<QString, QString> m_antes_escalado;  // the boxes that a scaled quantity has filled, as they were
  QHash<int, QString> m_gramajes;            // by component: the weight before a paper that lacks it
  struct TPapel {
    QString tipo, gramaje, fabricante, medida;
  };
  QHash<int, TPapel> m_papeles;                    // by component: the paper whose maker or size the user has chosen
  QHash<QString, QString> m_antes_pieza;           // the boxes that an envelope has filled, as they were
  QString m_margen_cliente, m_margen_sin_cliente;  // that which the customer has brought, and the one before
  bool m_total_despues = false;                    // the total was typed after the unit price
  int m_momento_listas = -1;
  QString m_margen, m_precio_unitario, m_total, m_cajas;  // as last shown
};

extern TFormPresupuestos* FormPresupuestos;  // made when it is first needed

// The sheet on the pointed job, in a window of its own while another job is open.
bool EditarTrabajoApuntado(const TFormPresupuestos::TSesion& sesion);
