#pragma once
#include <QtWidgets>

// The text of a box when the code set it last, or the user had chosen it: only another one is looked up.
inline constexpr char TEXTO_SABIDO[] = "texto_sabido";

// What is typed next replaces the whole text of the box, also another one that the code sets meanwhile.
bool SeReemplaza(const QLineEdit& linea);

// The few controls that Qt's own do not cover. Code that sets a value never counts as the user's change: windows
// listen to what only the user causes (TVentana::AlCambiar).

class TCombo : public QComboBox
{
  Q_OBJECT
public:
  explicit TCombo(QWidget* padre = nullptr);

  QString Texto() const { return currentText(); }
  // Shows the text and selects its item, which is added when it is missing.
  void PonerTexto(const QString& texto);
  // Replaces the choices and keeps what is shown.
  void PonerElementos(const QStringList& elementos);
  QStringList Elementos() const;
  // Or else only its choices are taken; another text that it shows is dropped.
  void PermitirEscribir(bool si);
  // Tab and Enter take the only proposal of the open list; not in search boxes, where part of a name is a search.
  bool toma_propuesta = true;
  void showPopup() override;

protected:
  void focusInEvent(QFocusEvent* evento) override;
  void keyPressEvent(QKeyEvent* evento) override;
  void wheelEvent(QWheelEvent* evento) override;
  bool eventFilter(QObject* objeto, QEvent* evento) override;

private:
  bool TomarPropuesta();
  bool TeclaEnLista(QKeyEvent& evento);
  bool LetraCompuesta(QEvent& evento);
  void Elegir(int indice);  // as the user does

  bool m_marcada = false;  // by keys, in the open list
};

// A date in the order of the user's system.
class TFecha : public QDateEdit
{
  Q_OBJECT
public:
  explicit TFecha(bool puede_faltar = false, QWidget* padre = nullptr);

  bool Hay() const;
  void Quitar();
  // As stored, dd/mm/yyyy; empty when there is no date.
  QString Texto() const;
  void PonerTexto(const QString& fecha);
  bool SeLee() const;  // false: what was typed is no date, and the one of before still counts
  void TomarEscrito();
  QString Escrito() const { return lineEdit()->text(); }
  using QDateEdit::lineEdit;
  QString propuesta;  // where the calendar opens while there is no date; empty: today
  // A date of a document is near: without its year, 15/1 typed in December is next January, and 28/12 in January last
  // December. It lies up to ten months before the one that stands there, or else ahead; one that follows another (a
  // delivery its order), not long before that. All others keep the year that stands there.
  void Cercana(const QString& sigue_a = {});
  // One that is looked back to: 31/12 typed in January is last December.
  void Pasada() { m_pasada = true; }
  // The end of a period is the next one from its beginning on.
  void Termina(const TFecha* comienzo) { m_comienzo = comienzo; }

protected:
  void mousePressEvent(QMouseEvent* evento) override;
  void keyPressEvent(QKeyEvent* evento) override;
  void wheelEvent(QWheelEvent* evento) override;
  void focusInEvent(QFocusEvent* evento) override;
  void focusOutEvent(QFocusEvent* evento) override;
  void hideEvent(QHideEvent* evento) override;
  bool eventFilter(QObject* objeto, QEvent* evento) override;
  bool focusNextPrevChild(bool siguiente) override;
  QValidator::State validate(QString& texto, int& sitio) const override;
  QDateTime dateTimeFromText(const QString& texto) const override;

private:
  QDate Leida(const QString& texto) const;
  QDate Cerca() const;
  void Mover(int pasos);
  Q_SLOT void SinElegir();
  void Elegir(QDate fecha);

  bool m_puede_faltar;
  bool m_pasada = false;
  bool m_sin_fecha = false;            // when the calendar was opened
  QDate m_desde;                       // the earliest one that is meant without its year
  const TFecha* m_comienzo = nullptr;  // of the period that ends here
  QDate m_escrita, m_cerca;            // the last one typed, and which one it was near
};

// A link: a flat button that reads like text.
class TEnlace : public QToolButton
{
  Q_OBJECT
public:
  explicit TEnlace(const QString& rotulo = {}, QWidget* padre = nullptr);

protected:
  void keyPressEvent(QKeyEvent* evento) override;
};
