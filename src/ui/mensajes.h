#pragma once
#include "ui/ventana.h"

// The windows behind the dialog calls (tables/dialogos.h). They are made once, at start-up, and reused.

class TFormMessageBox : public TVentana
{
  Q_OBJECT
public:
  enum TFigura { INFORMACION, SUGERENCIA, FIGURA, DESCANSO };
  TFormMessageBox();
  void Poner(const QString& titulo, const QString& texto, TFigura figura);  // "$" begins the second paragraph
  void PonerSegundo(const QString& parrafo, bool resaltado);
  void FormShow() override;
};

class TFormMessagePregunta : public TVentana
{
  Q_OBJECT
public:
  TFormMessagePregunta();
  void FormShow() override;
  bool con_escape = false;  // there is a third answer
  bool respuesta = false, cancelado = true;

protected:
  void keyPressEvent(QKeyEvent* evento) override;
};

class TFormMessageInput : public TVentana
{
  Q_OBJECT
public:
  TFormMessageInput();
  void Poner(const QString& rotulo, const QString& titulo, const QString& antes, const QString& despues,
             const QString& icono);
  void FormShow() override;
  bool aceptado = false;
};

class TFormMessageEspere : public QWidget
{
  Q_OBJECT
public:
  TFormMessageEspere();
  void Poner(const QString& titulo, double fraccion);  // 0: how much is done is not known
  void PonerSegundaBarra(double fraccion);             // negative hides it
  bool HaySegundaBarra() const;
  void Mostrar();
  double fraccion = 0;

protected:
  void showEvent(QShowEvent* evento) override;
  void closeEvent(QCloseEvent* evento) override;
};

extern TFormMessageBox* FormMessageBox;
extern TFormMessagePregunta* FormMessagePregunta;
extern TFormMessageInput* FormMessageInput;
extern TFormMessageEspere* FormMessageEspere;

// Makes the windows and puts them behind the dialog calls, the wait cursor and the trace of buttons. Called by main()
// after AplicarEstilo.
void IniciarVentanas();

// Timers that keep the wait window painted, in front, and closed when its operation was broken off.
void IniciarTemporizadoresEspera(QObject* padre);

// What becomes of an exception that no one has caught: the wait ends, it is traced and told. Call it from within
// QApplication::notify; it never throws.
void TratarExcepcion(std::exception_ptr error);
