#pragma once
#include "quotes/wizard/asistente_paginas.h"

// The wizard for a new job.
class TFormAsistenteNuevoPresupuestoFondo : public TMarcoAsistente
{
public:
  TFormAsistenteNuevoPresupuestoFondo();

  // True when the user has finished and `crear` has made the job of his answers; until then they stay before him. Pages
  // keep theirs for the next job.
  using TCrear = std::function<bool(const TRespuestasAsistente&)>;
  bool Preguntar(bool es_ot, TCrear crear = {});
  TRespuestasAsistente Respuestas() const;

  // ---- For the pages ----
  TTrabajoNuevo Trabajo() const { return trabajo->Trabajo(); }
  bool Terminar() const { return !m_crear || m_crear(Respuestas()); }
  bool Copiativo() const;      // a pad of carbonless sets
  bool ConOriginales() const;  // large format and copying
  void VaciarComponentes() { ComponentesAsistente.clear(); }

  bool ModoOrdenTrabajo = false;
  std::vector<TComponenteAsistente> ComponentesAsistente;

  TFormAsistenteNuevoPresupuesto1* trabajo;
  TFormAsistenteNuevoPresupuesto2* formato;
  TFormAsistenteNuevoPresupuesto3* tintas;
  TFormAsistenteNuevoPresupuesto4* papel;
  TFormAsistenteNuevoPresupuesto5* prensa;
  TFormAsistenteNuevoPresupuesto6* cierre;
  TFormAsistenteNuevoPresupuestoComponentePaginado* paginado;
  TFormAsistenteNuevoPresupuestoPreguntarMasComponentes* mas_componentes;
  TFormAsistenteNuevoPresupuestoTalonario* talonario;
  TFormAsistenteNuevoPresupuestoTalonarioCopiativo* copiativo;
  TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo* no_copiativo;

protected:
  // Pages 1 to 6 are those of every job; 21 and 29 ask for components, 31 to 45 for pads.
  int PaginaSiguiente(int pagina) const override;
  int PaginaAnterior(int pagina) const override;
  void Aceptada(int pagina) override;
  QString Resumen() const override;

private:
  void GuardarComponente();

  TCrear m_crear;
};

// What was typed as a number of copies, pages or sheets: "1.000" and "1,000" are a thousand. 0: no such number.
int NumeroAsistente(const QString& escrito);
QString SinMillares(const QString& escrito);  // what is no number stays as it is
