#pragma once
#include <QtWidgets>

#include "admin/admin.h"
#include "shell/enlaces.h"

class TCifra;
class TFondo;
class TGraficoMeses;
class TTarjetaGrupo;
class TTemporizador;

// The main window: what there is to do in each area of the company, how production and billing stand, and the items
// worked with last. It lives as long as the program.
class TFormPrincipal : public QWidget, public TFormPrincipalBase
{
  Q_OBJECT
public:
  TFormPrincipal();  // FormCreate
  ~TFormPrincipal() override;

  void FormShow(bool& ok);    // opens the data behind the splash window
  void FormActivate();        // once, when the window is on the screen
  bool SoloRecogida() const;  // this workstation only captures job reports: no main window
  static void MyExceptionHandler(std::exception_ptr error);

  void RellenarGrupoEstado();
  void ActualizarListaUltimos() override;
  void Refrescar() override;
  void AbrirEnlace(const QString& nombre) override;
  void TerminarSinCierre() override;

protected:
  void closeEvent(QCloseEvent* evento) override;
  void keyPressEvent(QKeyEvent* evento) override;

private:
  void Componer();
  QWidget* CrearCabecera();
  QWidget* CrearEstado();
  QWidget* CrearGrupos();
  QWidget* CrearRecientes();
  void PonerInsignias();
  void Abrir(const tenlace& enlace);
  void Trabajar(const std::function<void()>& accion);  // opens something and shows afterwards what it changed
  void AbrirReciente(QListWidgetItem* elemento);
  void CambiarFondo();
  void PonerRotulo();
  void RefrescoEstado();
  bool PuedeRefrescar() const;
  void FormClose();

  TFondo* m_fondo = nullptr;
  QLabel *m_empresa = nullptr, *m_usuario = nullptr;
  TTarjetaGrupo* m_estado = nullptr;
  std::vector<TCifra*> m_cifras;
  TGraficoMeses* m_grafico = nullptr;
  QHash<int, TTarjetaGrupo*> m_grupos;
  TTarjetaGrupo* m_recientes = nullptr;
  QListWidget* m_lista_recientes = nullptr;
  QLabel* m_sin_recientes = nullptr;
  TTemporizador *m_reloj_estado = nullptr, *m_reloj_fondo = nullptr;
  bool ocupada = false;  // working on tables itself
  bool m_datos_abiertos = false, m_cerrada = false;
};
