#pragma once
#include <QtWidgets>

#include "common/numeros_escritos.h"
#include "ui/diseno.h"

class TLista;

// The base of every window. It finds its controls by name, tells the user's changes from those of the code, keeps
// what belongs together visible and enabled, and fits the screen: what does not fit scrolls, the buttons stay.
class TVentana : public QDialog
{
  Q_OBJECT
public:
  TVentana(const QString& nombre, const QString& rotulo = {}, QWidget* padre = nullptr);

  // Controls by name, Num("ComboBoxTintas", 3) for the numbered ones. A name that the window lacks is traced and
  // gives nothing; the calls below then do nothing.
  template <class T = QWidget>
  T* Control(const QString& nombre) const
  {
    return qobject_cast<T*>(Buscar(nombre));
  }
  bool Existe(const QString& nombre) const { return Buscar(nombre, false) != nullptr; }
  TCombo* ElCombo(const QString& nombre) const { return Control<TCombo>(nombre); }

  // Text of an edit, combo, date (dd/mm/yyyy), label or button; "S" or "N" of a check box or radio button.
  QString Texto(const QString& nombre) const;
  void PonerTexto(const QString& nombre, const QString& texto);
  void PonerRotulo(const QString& nombre, const QString& texto);  // another caption, also of check boxes
  bool Marcado(const QString& nombre) const;
  void Marcar(const QString& nombre, bool si = true);
  void PonerElementos(const QString& nombre, const QStringList& elementos);
  void PermitirEscribir(const QString& nombre, bool si);  // or else one of a combo's choices
  void Habilitar(const QString& nombre, bool si = true);
  void Mostrar(const QString& nombre, bool si = true);  // its label and unit follow
  bool Visible(const QString& nombre) const;            // not hidden by the code, whatever page is in front
  void Foco(const QString& nombre);                     // brings its page to the front
  void EmpezarAEscribir();  // in the first box that may be typed into, behind the name that stands there
  QLabel* EtiquetaDe(const QString& nombre) const;  // the label in front of a control

  // Boxes that take a typed number. Left, they show what was read, and Texto gives that at any time. What is no number
  // is refused at its box, as are letters that cannot be stored: accept() asks all of them; whoever works before it, or
  // without closing, asks himself by ComprobarEscrito.
  void TomaNumero(const QString& nombre, tnumero tipo = tnumero::REAL);
  void TomaRetencion(const QString& nombre);   // such a box also refuses a number above 0, which would be charged
  double Numero(const QString& nombre) const;  // 0 while there is none
  bool SeLee(const QString& nombre) const;     // false: something was typed there that is no such number
  bool ComprobarNumero(const QString& nombre);
  bool ComprobarEscrito();
  // Brings the box to the front and tells the reason. False, to be returned.
  bool Rechazar(const QString& nombre, const QString& motivo);
  void accept() override;
  // Asked before unsaved work is dropped. True, and that is what Enter answers: the user goes on with it.
  bool SeguirTrabajando(const QString& pregunta = {});

  // What the user does. Setting a value in code fires none of these.
  void AlCambiar(const QString& nombre, std::function<void()> accion);
  void AlSalir(const QString& nombre, std::function<void()> accion);  // the control has lost the focus
  // For a box whose text looks something up: not while it is typed, when "1" may become "12", but once it is chosen
  // from the list or whole. It is whole when the box is left, or a button or key of the window pressed.
  void AlElegir(const QString& nombre, std::function<void()> accion);
  void TomarEscrito();  // the box that is being typed into counts as left; buttons and keys do it by themselves
  void AlPulsar(const QString& nombre, std::function<void()> accion);
  void Tecla(const QKeySequence& tecla, std::function<void()> accion);

  // Rules that hold by themselves: asked after every reading and every change of the user.
  void MostrarSi(const QString& nombre, std::function<bool()> regla);
  void HabilitarSi(const QString& nombre, std::function<bool()> regla);
  void UsarSi(const QString& nombre, std::function<bool()> regla);  // enabled, or else empty
  virtual void AplicarReglas();

  // Shows the window until it is closed; true when it was accepted. FormShow comes before, FormClose after.
  bool MostrarModal();
  virtual void FormShow() {}
  virtual void FormClose() {}

  // For tests: the value is set, and counts as typed, chosen or clicked by the user.
  void ComoUsuario(const QString& nombre, const QString& texto);
  void ComoUsuario(const QString& nombre);  // clicks
  // Tests take the place of the user here: called in place of the waiting loop, its answer is the result.
  static std::function<bool(TVentana&)> al_mostrar_modal;

  void setVisible(bool si) override;
  QSize sizeHint() const override;
  // Where a window stands on the screen, without its frame.
  static QRect Lugar(const QWidget* ventana);

protected:
  // The window's content and its row of buttons, which stand at the right unless Relleno() says otherwise.
  void Componer(const ui::Pieza& contenido, std::initializer_list<ui::Pieza> botones = {});
  // Controls made after Componer, so that they are found and listened to.
  void Reconocer(QWidget* contenedor);
  void PonerOrdenTabulador();  // again after controls were added
  // For windows whose texts differ each time: the next showing takes their present size.
  void AjustarAlContenido();
  bool eventFilter(QObject* objeto, QEvent* evento) override;
  void showEvent(QShowEvent* evento) override;
  void hideEvent(QHideEvent* evento) override;
  // Over the window in front, once this one is shown. MostrarModal does it by itself.
  void PonerDelante();

  bool maximizada = false;  // set by windows that open over the whole screen
  QString teclas_ajenas;    // Alt letters of the window around this one, in capitals

private:
  QWidget* Buscar(const QString& nombre, bool trazar = true) const;
  void Escuchar(QWidget* control);
  void EscucharLinea(QComboBox* combo);
  void Editado(QLineEdit* linea, QWidget* control);
  void CambiadoPorUsuario(QWidget* control);
  bool ComprobarLetras();
  void Elegido(QWidget* control);
  void Entrada(QObject* control, Qt::FocusReason motivo);
  void Pulsada(QLineEdit* linea);
  TNumeroEscrito Escrito(const QString& nombre, const QLineEdit* linea) const;
  void MostrarLeido(QObject* control);
  void PonerTeclas();
  void CrecerSiHaceFalta();
  void Medir(const QSize& medida);

  struct TRegla {
    QString nombre;
    std::function<bool()> regla;
    enum { MOSTRAR, HABILITAR, USAR } efecto;
  };
  mutable QHash<QString, QPointer<QWidget>> m_controles;
  QMultiHash<QString, std::function<void()>> m_al_cambiar, m_al_salir, m_al_elegir;
  QList<TRegla> m_reglas;
  QMap<QString, tnumero> m_numeros;
  QSet<QString> m_retenciones;
  QPointer<QLineEdit> m_pulsada;   // entered, and neither clicked nor typed into since
  QPointer<QLineEdit> m_empezada;  // until the window is shown
  QScrollArea* m_marco = nullptr;
  bool m_ajustada = false;
  std::optional<QPoint> m_pedido;  // the place that it asked for
  QElapsedTimer m_escondida;       // since it was last on the screen
};

inline QString Num(const QString& nombre, int numero)
{
  return nombre + QString::number(numero);
}
