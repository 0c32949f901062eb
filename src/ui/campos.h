#pragma once
#include "tables/tipos.h"
#include "ui/ventana.h"

// The fields of a window as a table: which part of its record (or which key of the configuration) a control shows,
// and how. A field may also be a letter or an item inside a part: "Atributos:R", "Caracteristicas(tmp)". Reading,
// writing, "was it changed" and the checks on OK follow from it.
//
//   campos.Poner({
//       {"EditNombre", "Nombre"},
//       {"DateTimePickerFecha", "Fecha Costes", como::fecha},
//       {"ComboBoxCosteHora", "Coste Hora Prep.", como::vacio(658)},
//       Campo("ComboBoxComision", "% Comision", como::numero).Obligatorio(),
//   });

// How a stored text is shown and how what is shown is stored. An empty function leaves the text as it is.
struct TConversion {
  std::function<QString(const QString& guardado)> a_pantalla;
  std::function<QString(const QString& mostrado)> a_disco;
  bool es_numero = false;  // stands at the right; what is typed is read as `tipo`, or refused on OK and never stored
  bool conserva = false;   // a control left untouched leaves the stored text alone: nothing is lost by rounding
  tnumero tipo = tnumero::REAL;
};

namespace como
{
extern const TConversion texto;      // as typed
extern const TConversion recortado;  // without blanks at its ends
extern const TConversion numero;     // a number as typed: amounts, quantities, percentages
extern const TConversion entero;     // whole number
extern const TConversion cantidad;   // whole as a rule: speeds
extern const TConversion importe;    // amount with the decimals of totals
extern const TConversion precio;     // unit price
extern const TConversion porcentaje;
extern const TConversion fecha;   // date controls; in a text control, the order of the user's system
extern const TConversion si_no;   // check boxes: S and N
extern const TConversion no_si;   // check boxes that mean the opposite
extern const TConversion medida;  // a size, in the units shown
extern const TConversion peso;
extern const TConversion area;
extern const TConversion minutos;  // hours stored, minutes shown
// For check boxes and radio buttons that only tell what the part holds: something, nothing, a number other than 0.
extern const TConversion hay, no_hay, no_cero;
TConversion sin_cero(TConversion conversion);  // 0 stands for nothing: it is shown and stored as empty
// An empty part shows a text such as "<General>"; any "<...>" is stored as empty.
TConversion vacio(int st);
// Stored codes and the texts that stand for them, in order. Unknown codes show the empty text.
TConversion opciones(const QList<QPair<QString, QString>>& codigos);
}

struct Campo {
  Campo(const QString& control_, const QString& parte_, const TConversion& conversion_ = como::texto)
      : control(control_), parte(parte_), conversion(conversion_)
  {
  }
  Campo& Obligatorio(int mensaje = 982);                                    // refused on OK when empty
  Campo& Mensaje(int st);                                                   // said of what is not a number
  Campo& Comprobar(std::function<QString(const QString& mostrado)> regla);  // the reason why not; empty: accepted
  Campo& VisibleSi(std::function<bool()> regla);
  Campo& SoloLeer();                                     // shown, never written
  Campo& EscritoSi(std::function<bool()> regla);         // otherwise the part stays as it is
  Campo& Elementos(std::function<QStringList()> lista);  // choices, taken anew by RellenarElementos

  QString control, parte;
  TConversion conversion;
  bool obligatorio = false, solo_leer = false;
  int mensaje = 982;
  std::function<QString(const QString&)> regla;
  std::function<bool()> visible, escrito;
  std::function<QStringList()> elementos;
};

class TCampos
{
public:
  explicit TCampos(TVentana* ventana = nullptr) : m_ventana(ventana) {}
  TCampos(TVentana* ventana, std::initializer_list<Campo> campos, int numerados = 0) : m_ventana(ventana)
  {
    Poner(campos, numerados);
  }
  // Called after the window is composed; once more to add fields. `numerados`: the table serves that many equal tabs or
  // lines, whose controls bear the number behind their name.
  void Poner(std::initializer_list<Campo> campos, int numerados = 0);

  using TLector = std::function<QString(const QString& parte)>;
  using TEscritor = std::function<void(const QString& parte, const QString& texto)>;

  // With a number, the controls are those of that tab or line: "ComboBoxTintas" stands for "ComboBoxTintas3".
  void Leer(const TLector& lector, int numero = 0);
  void Leer(const tvalor& valor, trelacion relacion, int numero = 0);
  void Escribir(const TEscritor& escritor, int numero = 0) const;
  void Escribir(tvalor& valor, trelacion relacion, int numero = 0) const;

  // Shows why the first unacceptable field cannot stay as it is and puts the focus there.
  bool Comprobar(int numero = 0) const;

  // Against what was read.
  bool Modificado(const QString& control, int numero = 0) const;

  void RellenarElementos(int numero = 0);
  const QList<Campo>& Lista() const { return m_campos; }

private:
  QString Nombre(const Campo& campo, int numero) const;

  TVentana* m_ventana;
  QList<Campo> m_campos;
  struct TLeido {
    QString guardado, mostrado;
  };
  QHash<QString, TLeido> m_leidos;  // by control
};

// What stands in the controls that a user can reach, to tell later whether he has changed something: in the whole
// window, or in one part of it.
QString TodoLoEscrito(const TVentana& ventana, const QStringList& salvo = {}, const QWidget* parte = nullptr);
