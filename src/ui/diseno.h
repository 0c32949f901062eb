#pragma once
#include <QtWidgets>

#include "ui/controles.h"

// Layout declared in code: pieces that nest, so that a constructor reads like its window looks.
//
//   Componer(Columna{
//       Grupo("GroupBoxDatos", "Customer", {Formulario{
//           {"Name:", Edit("EditNombre")},
//           {"Town:", Fila{Combo("ComboBoxPoblacion"), Combo("ComboBoxProvincia")}},
//           {"Weight:", Edit("EditPeso", 8), "kg"},
//       }}),
//   });
//
// The first argument of a control is its name, by which code and tests find it; "" where nobody asks for it.
// A number in characters fixes a control's width; without it the control takes the room there is.
namespace ui
{
class Pieza
{
public:
  Pieza() = default;  // an empty cell
  Pieza(QWidget* control) : m_control(control) {}
  Pieza(QLayout* capa) : m_capa(capa) {}
  Pieza(const QString& texto);
  Pieza(const char* texto) : Pieza(QString::fromUtf8(texto)) {}

  bool vacia() const { return !m_control && !m_capa && !m_hueco; }
  QWidget* control() const { return m_control; }
  QLayout* capa() const { return m_capa; }
  QWidget* como_control() const;  // wraps a layout into a widget

  int estirar = 0;   // share of the free room
  int columnas = 1;  // cells taken in a Rejilla
  int m_hueco = 0;   // fixed room; -1 takes what is free

private:
  QWidget* m_control = nullptr;
  QLayout* m_capa = nullptr;
};

// Pieces below each other, or side by side.
class Columna : public Pieza
{
public:
  Columna(std::initializer_list<Pieza> piezas = {});
  Columna& Anadir(const Pieza& pieza);
};
class Fila : public Pieza
{
public:
  Fila(std::initializer_list<Pieza> piezas = {});
  Fila& Anadir(const Pieza& pieza);
};

// One row of a form: label, control and, where there is one, what stands behind it (a unit, a link). Label and unit
// come and go with the control. A row without label spans the width.
struct Renglon {
  Renglon(const Pieza& etiqueta_, const Pieza& campo_, const Pieza& detras_ = {})
      : etiqueta(etiqueta_), campo(campo_), detras(detras_)
  {
  }
  Renglon(const Pieza& entero) : campo(entero), todo_el_ancho(true) {}
  Pieza etiqueta, campo, detras;
  bool todo_el_ancho = false;
};
// Rows with aligned labels.
class Formulario : public Pieza
{
public:
  Formulario(std::initializer_list<Renglon> renglones = {});
  Formulario& Anadir(const Renglon& renglon);

private:
  int m_renglones = 0;
};

// The fields of forms below each other begin at one edge.
void Alinear(std::initializer_list<Formulario> formularios);

// Rows of equal columns, such as editable lines: Rejilla r{{"Operation", "Units"}}; r.Anadir({Combo(...), Edit(...)}).
class Rejilla : public Pieza
{
public:
  Rejilla(std::initializer_list<std::initializer_list<Pieza>> filas = {});
  Rejilla& Anadir(std::initializer_list<Pieza> fila);
  Rejilla& Estirar(int columna, int parte = 1);  // from 0

private:
  int m_filas = 0;
};

// A titled card of pieces.
QGroupBox* Grupo(const QString& nombre, const QString& titulo, std::initializer_list<Pieza> piezas);
template <class... P>
QGroupBox* Grupo(const QString& nombre, const QString& titulo, const P&... piezas)
{
  return Grupo(nombre, titulo, {Pieza(piezas)...});
}
// A nameable stretch of the window, to show and hide as one.
QWidget* Panel(const QString& nombre, const Pieza& pieza);

// Pieces of which one is shown at a time, in the same place: it has room for each of them.
Pieza EnElMismoSitio(std::initializer_list<QWidget*> paneles);

struct Pagina {
  QString nombre, titulo;
  Pieza contenido;
};
QTabWidget* Pestanas(const QString& nombre, std::initializer_list<Pagina> paginas);
QTabWidget* Pestanas(const QString& nombre, const QList<Pagina>& paginas);

Pieza Estirar(Pieza pieza, int parte = 1);  // takes the free room
Pieza Ocupar(Pieza pieza, int columnas);    // spans cells of a Rejilla
Pieza Relleno();                            // free room
Pieza Hueco(int pasos = 2);                 // fixed room
QWidget* Linea();                           // a fine line across

// Controls
QLineEdit* Edit(const QString& nombre, int letras = 0);
QLineEdit* EditFijo(const QString& nombre, int letras = 0);  // shows a value that cannot be typed
QPlainTextEdit* Memo(const QString& nombre, int renglones = 4);
TCombo* Combo(const QString& nombre, const QStringList& elementos = {}, int letras = 0);       // also typed into
TCombo* ComboLista(const QString& nombre, const QStringList& elementos = {}, int letras = 0);  // choices only
TFecha* Fecha(const QString& nombre);
TFecha* FechaOpcional(const QString& nombre);   // may be empty
TFecha* FechaDocumento(const QString& nombre);  // when it was issued: near, where its year is not typed
QCheckBox* Check(const QString& nombre, const QString& rotulo);
QRadioButton* Radio(const QString& nombre, const QString& rotulo);
// Buttons and links enter the step sequence by themselves before their work begins.
using taccion = std::function<void()>;
QPushButton* Boton(const QString& nombre, const QString& rotulo, const QString& icono, taccion al_pulsar);
QPushButton* Boton(const QString& nombre, const QString& rotulo, taccion al_pulsar = {});
QPushButton* BotonPrincipal(const QString& nombre, const QString& rotulo,
                            taccion al_pulsar = {});  // the one action that the window is for
TEnlace* Enlace(const QString& nombre, const QString& rotulo, const QString& icono, taccion al_pulsar);
TEnlace* Enlace(const QString& nombre, const QString& rotulo, taccion al_pulsar = {});
TEnlace* EnlaceManual(const QString& nombre, const QString& rotulo, const QString& pagina);  // hidden without its page
QLabel* Etiqueta(const QString& nombre, const QString& texto = {});
QLabel* Parrafo(const QString& nombre, const QString& texto);  // explanation in several lines, paler
QLabel* Titulo(const QString& nombre, const QString& texto);
QLabel* Imagen(const QString& nombre, const QString& icono, int tamano = 48);
}
