#pragma once
#include "quotes/wizard/asistente_paginas.h"

// The wizard: one window that shows its pages in turn, and beside them what has been answered.
class TFormAsistenteNuevoPresupuestoFondo : public TVentana
{
public:
  TFormAsistenteNuevoPresupuestoFondo();

  // True when the user has finished; the answers are in Respuestas(). Pages keep theirs for the next job.
  bool Preguntar(bool es_ot);
  TRespuestasAsistente Respuestas() const;

  // ---- For the pages ----
  TTrabajoNuevo Trabajo() const { return trabajo->Trabajo(); }
  bool Copiativo() const;      // a pad of carbonless sets
  bool ConOriginales() const;  // large format and copying
  void Siguiente();
  void Anterior();
  void ActualizarEstado();  // buttons and summary follow the page
  void VaciarComponentes() { ComponentesAsistente.clear(); }

  bool ModoOrdenTrabajo = false;
  bool AsistenteTerminado = false;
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
  void keyPressEvent(QKeyEvent* evento) override;

private:
  // Pages 1 to 6 are those of every job; 21 and 29 ask for components, 31 to 45 for pads.
  int PaginaSiguiente(int pagina) const;
  int PaginaAnterior(int pagina) const;
  void MostrarPagina(int pagina);
  void GuardarComponente();
  TPaginaAsistente* Pagina(int pagina) const { return m_paginas.at(pagina); }
  QString Resumen() const;

  std::map<int, TPaginaAsistente*> m_paginas;
  QStackedWidget* m_pila;
  int m_pagina = 0;
};
