/*
 * Declares the pages that ask for a new job, step by step: its kind, the format, the inks, the
 * paper, the press and the customer, with further pages for paginated jobs and pads. They share no
 * data directly: each holds a reference to the wizard and reads the other pages through it, so a
 * change in an early page shows when a later one opens. FormShow() refills a page from those
 * answers, Completa() tells whether it is filled in, and Aceptar() checks it before the wizard
 * moves on. The last page's Aceptar() has the job made.
 */
#pragma once
#include "estimation/pru.h"
#include "quotes/wizard/asistente.h"
#include "quotes/sheet/listas_trabajo.h"
#include "ui/asistente.h"

// Named only as a reference here, so this is enough; the sources that use its members include the
// full class.
class TFormAsistenteNuevoPresupuestoFondo;

// Common base that gives a page its way to the others.
class TPaginaAsistente : public TPaginaMarco
{
public:
  TPaginaAsistente(const QString& nombre, TFormAsistenteNuevoPresupuestoFondo& asistente);

protected:
  // Not owned: the wizard must outlive its pages.
  TFormAsistenteNuevoPresupuestoFondo& asistente;
};

// ---- General ----

class TFormAsistenteNuevoPresupuesto1 : public TPaginaAsistente  // kind of job
{
public:
  explicit TFormAsistenteNuevoPresupuesto1(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Kind of job"); }
  // Other pages decide by this what they offer, check and label, so they have to ask again when
  // shown.
  TTrabajoNuevo Trabajo() const;
};

class TFormAsistenteNuevoPresupuesto2 : public TPaginaAsistente  // finished format
{
public:
  explicit TFormAsistenteNuevoPresupuesto2(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Finished format"); }

  // The press page takes an empty one as fitting any sheet.
  QString Formato() const;  // as stored; empty for an envelope or bag
  // Public because later pages depend on it: the press page then starts from the finished format,
  // and the last page does not propose a general product that would be cut.
  bool sobre_o_bolsa = false;

private:
  bool m_paginado = false;  // what the list was last filled for
};

// Other pages read the inks by the name of the combo, "ComboBoxTintas", so it can't be renamed
// here alone.
class TFormAsistenteNuevoPresupuesto3 : public TPaginaAsistente  // inks
{
public:
  explicit TFormAsistenteNuevoPresupuesto3(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override { return Texto("ComboBoxTintas"); }
  QString TituloResumen() const override { return QStringLiteral("Inks"); }
  void ProponerTintas();
};

// Not consulted by the press page for carbonless sets: the page of the sets gives type and
// grammage by sheet.
class TFormAsistenteNuevoPresupuesto4 : public TPaginaAsistente  // paper
{
public:
  explicit TFormAsistenteNuevoPresupuesto4(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Paper or media"); }

  void Vaciar();                // another kind of job needs other papers
  void OlvidarFormato();        // chosen for the component before
  // For a roll this is one number and not a pair, so ask EsBobina() before comparing it with a
  // format.
  QString Dimensiones() const;  // as stored; empty: to be proposed
  QString Gramaje() const;
  QString Articulo() const;  // of an envelope or bag
  // Decides in the press page whether a press format must be given and which kind of press is
  // listed.
  bool EsBobina() const;     // the size is a width

private:
  void RellenarTipos();
  void RellenarGramajesFormatos();
  void RellenarFormatos();
  QList<TPapelOfrecido> DelTipo() const;
  bool DelGramaje(const TPapelOfrecido& papel) const;
  bool ExisteAlgunPapel() const;
  bool CabeAcabado();
  bool AceptarSobre();
  void OfrecerTipoNuevo();
  bool OfrecerPapel();  // a new one was made

  QList<TPapelOfrecido> m_papeles;
  QString m_tipo_rellenado;
  bool m_formato_elegido = false;  // by the user
  bool m_tipos_de_sobre = false;
};

// Its two fields depend on each other: the format limits the presses, and both depend on the
// earlier pages. The lists are therefore made again when those change, and a choice of the user is
// kept only while it is still possible.
class TFormAsistenteNuevoPresupuesto5 : public TPaginaAsistente  // press sheet and press
{
public:
  explicit TFormAsistenteNuevoPresupuesto5(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;

  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Press"); }

  QString Pliego() const;  // as stored; empty: to be proposed
  // Empty when the program is to propose it.
  QString Maquina() const;
  // With the summary blank the next FormShow() sees a difference and begins the page anew, even if
  // format and paper are the same.
  void OlvidarEleccion() { m_elegido_para.clear(); }

private:
  void InicializarCombos();
  bool Sirve(const tdatos_operacion& maquina) const;
  void RellenarMaquinas();
  bool ContinuoPlotter() const;
  bool ContinuoMaquina() const;
  // This and SinMaquina() are not const: besides testing, they reset the format and list the
  // presses again when the test fails.
  bool CabenAcabadoYPliego();
  bool SinMaquina();
  bool ImprimeTintas();
  QString m_elegido_para;          // format and paper; for others the choice is made anew
  bool m_maquina_elegida = false;  // by the user
};

// Ends the wizard: once its checks pass the job is made, and Leer() gives this page's part of the
// answers.
class TFormAsistenteNuevoPresupuesto6 : public TPaginaAsistente  // customer, product, copies
{
public:
  explicit TFormAsistenteNuevoPresupuesto6(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  // To be called between jobs; otherwise FormShow() keeps the customer it finds.
  void OlvidarCliente();
  // Overwrites the quantity, so call it when the kind of job changes, not when the page is shown.
  void ProponerTirada();  // as is usual for the kind of job
  void Leer(TRespuestasAsistente& respuestas) const;

private:
  void NombreCambiado();
  void CodigoCambiado();
  void RellenarProductos();
  bool ConOriginales() const;
  bool MenosQueOriginales() const;
  void RotularTirada();
  // An unknown code gives false, so this alone does not prove that the customer can be used.
  bool DeOtroAgente() const;

  bool m_para_sobre = false;  // what the product was last chosen for
};

// ---- Paginated jobs ----

class TFormAsistenteNuevoPresupuestoComponentePaginado : public TPaginaAsistente  // 21
{
public:
  explicit TFormAsistenteNuevoPresupuestoComponentePaginado(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Component"); }

private:
  bool Repetido(const QString& nombre) const;
};

// Overrides neither Aceptar() nor Resumen(): what the base class does is enough for it.
class TFormAsistenteNuevoPresupuestoPreguntarMasComponentes : public TPaginaAsistente  // 29
{
public:
  explicit TFormAsistenteNuevoPresupuestoPreguntarMasComponentes(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
};

// ---- Pads ----

class TFormAsistenteNuevoPresupuestoTalonario : public TPaginaAsistente  // 31
{
public:
  explicit TFormAsistenteNuevoPresupuestoTalonario(TFormAsistenteNuevoPresupuestoFondo& asistente);
  bool Completa() const override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Pad"); }
};

// Stands in for the ink and paper pages in a carbonless pad, where these answers differ from sheet
// to sheet.
class TFormAsistenteNuevoPresupuestoTalonarioCopiativo : public TPaginaAsistente  // 35
{
public:
  explicit TFormAsistenteNuevoPresupuestoTalonarioCopiativo(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Sets"); }
  // Sheets count from 1 up to this number. The press page reads an ink combo for each of them, so
  // there must be one for every number in that range.
  int Hojas() const;
  QString TipoPapel(int hoja, const QString& color = {}) const;
  QString Gramaje(int hoja) const;

private:
  void ProponerHojas();
  // Has two results: whether there is such a paper, and through hallado, which the caller
  // provides, what was found.
  bool ExistePapelCopiativo(const QString& tipo, const QString& gramaje, QString& hallado) const;
  QString ProponerColorCopiativoExistentes(int hoja) const;
  QList<TPapelOfrecido> m_papeles;
};

class TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo : public TPaginaAsistente  // 45
{
public:
  explicit TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo(TFormAsistenteNuevoPresupuestoFondo& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Pad"); }
};
