#pragma once
#include "ui/ventana.h"

class TMarcoAsistente;

// A page of a wizard: a window of its own that lives inside the wizard's frame. Its controls keep what was answered.
class TPaginaMarco : public TVentana
{
  Q_OBJECT
public:
  TPaginaMarco(const QString& nombre, TMarcoAsistente& marco);

  virtual bool Completa() const { return true; }  // Next may be pressed
  // Next: false keeps the page, with the focus on what is to be corrected.
  virtual bool Aceptar() { return true; }
  virtual QString Resumen() const { return {}; }  // the answers, in a line
  virtual QString TituloResumen() const { return {}; }

  void AplicarReglas() override;
  // Enter where something is missing: goes there, and opens the choices.
  virtual void IrALoQueFalta();

protected:
  void keyPressEvent(QKeyEvent* evento) override;
  void showEvent(QShowEvent* evento) override;
  bool eventFilter(QObject* objeto, QEvent* evento) override;
  bool Corregir(const QString& control, const QString& texto);  // puts a better answer, and goes there: false
  bool Rechazar(const QString& control, const QString& mensaje = {});
  bool RechazarNumero(const QString& control);  // what it holds is none, or not above 0
  bool Marcada(const QStringList& opciones) const;  // one of them

private:
  TMarcoAsistente& m_marco;
};

// A wizard: one window that shows its pages in turn, and beside them what has been answered. It alone knows their
// order. Pages bear numbers from 1, where it begins.
class TMarcoAsistente : public TVentana
{
  Q_OBJECT
public:
  explicit TMarcoAsistente(const QString& nombre);

  void Siguiente();
  void Anterior();
  void ActualizarEstado();  // buttons and summary follow the page

protected:
  template <class P>
  P* Anadir(int numero, P* pagina)
  {
    Meter(numero, pagina);
    return pagina;
  }
  bool Preguntar();  // from the first page on; true when the user has finished
  TPaginaMarco* Pagina(int numero) const { return m_paginas.at(numero); }
  int PaginaActual() const { return m_pagina; }

  virtual int PaginaSiguiente(int pagina) const = 0;  // 0: this is the last one
  virtual int PaginaAnterior(int pagina) const = 0;   // 0: there is no way back
  virtual bool SePuedeCancelar() const { return true; }  // false: the work of this page is done already
  virtual void Aceptada(int pagina) { Q_UNUSED(pagina); }
  virtual QString Resumen() const;            // the answers of the pages before this one
  QString ResumenPaginas(int primera) const;  // from that page to this one
  static QString LineaResumen(const QString& titulo, const QString& texto);

  void keyPressEvent(QKeyEvent* evento) override;

private:
  void Meter(int numero, TPaginaMarco* pagina);
  void MostrarPagina(int pagina);

  std::map<int, TPaginaMarco*> m_paginas;
  QStackedWidget* m_pila;
  int m_pagina = 0;
  bool m_terminado = false;
};
