#pragma once
#include "quotes/details/satelites.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/ventana.h"

// One of many codes: typing any part of a code offers those that hold it. All boxes of a window share one list.
class TComboCodigos : public TCombo
{
  Q_OBJECT
public:
  TComboCodigos(const QString& nombre, QStringListModel* codigos);

  QString Codigo() const;  // what has been chosen, not a beginning of it
  void PonerCodigo(const QString& codigo);
  // Takes over what the user has typed or chosen. True when that is another code than before.
  bool Aceptar();
  std::function<void()> al_desplegar;
  void showPopup() override;

protected:
  void focusOutEvent(QFocusEvent* evento) override;
  bool focusNextPrevChild(bool siguiente) override;
  void keyPressEvent(QKeyEvent* evento) override;

private:
  void Completar();

  QString m_codigo;
};

// Lines of a job's components, one a row, each with its controls numbered from 1. Rows show what their line needs, and
// a blank row always follows the last one in use.
class TVentanaLineas : public TVentana
{
  Q_OBJECT
public:
  void reject() override;  // Escape or the frame: what was typed is kept all the same

protected:
  TVentanaLineas(TTrabajoAbierto& trabajo_, const TVistaTrabajo& vista_, const QString& nombre, const QString& rotulo,
                 const QString& combo_codigo);

  // Widths are in characters, 0: what there is. Cells of a row keep their place while they are hidden.
  static QWidget* Celda(QWidget* control, int letras);
  static QLabel* Cabecera(const QString& nombre, const QString& texto, int letras);
  static QLineEdit* Cifra(const QString& nombre, int letras);  // an amount that is only shown
  static QLineEdit* Descripcion(QLineEdit* edit);              // takes the free room
  static QLabel* CabeceraImporte(const QString& nombre, bool visible, int letras);
  static QStringList Decimales(QStringList numeros);  // with the user's decimal separator
  TComboCodigos* ComboCodigo(int fila, int letras);
  TCombo* ComboComponente(int fila);
  QLabel* CabeceraComponente();
  // The context menu of the box opens the card of its code.
  static void PonerMenu(TComboCodigos* combo, const QString& rotulo, std::function<void(const QString& codigo)> ver);
  void ComponerLineas(const ui::Pieza& cabecera, const std::function<ui::Pieza(int fila)>& fila, int filas,
                      std::initializer_list<ui::Pieza> botones);

  virtual void CambiadoCodigo(int fila) = 0;  // by the user
  // Otherwise the user is told and led to what is no number.
  virtual bool SeLeenLineas() { return ComprobarEscrito(); }
  TComboCodigos* Codigo(int fila) const;
  void Sirve(const QString& control, int fila, bool si);  // shown and enabled, or neither
  void PonerFoco(int fila, const QString& control);
  int Componente(int fila) const;
  void PonerComponente(int fila, int componente);
  void MostrarFilas();
  // Everything that the user can change, to see later whether he has.
  QStringList Textos() const;

  TTrabajoAbierto& trabajo;
  const TVistaTrabajo vista;
  const int filas_minimas = 20;
  int filas = 0;
  QStringListModel codigos;
  static constexpr int letras_componente = 12;

private:
  QString m_combo_codigo;
  QScrollArea* m_area = nullptr;  // of the rows; their headings stay
};
