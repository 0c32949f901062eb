#pragma once
#include <QtWidgets>

#include "ui/ventana.h"

// Tests drive windows by the names of their controls and take the place of the user.
//
//   TUsuario usuario;
//   usuario.Responder(true);                       // the next question: Yes
//   usuario.Escribir("AG7");                       // the next input window
//   usuario.AlAbrir("FormAgentes", [](TVentana& v) {
//     v.ComoUsuario("EditNombre", "Ana");
//     v.ComoUsuario("ButtonAceptar");
//   });
//   lista.LabelNuevoClick();
//   EXPECT_EQ(usuario.mensajes(), QStringList());
class TUsuario
{
public:
  TUsuario();
  ~TUsuario();
  TUsuario(const TUsuario&) = delete;
  TUsuario& operator=(const TUsuario&) = delete;

  void Responder(bool si);
  void Escribir(const QString& entrada);
  // What the user does in the next window of that name. A window that nobody awaits is closed with Cancel.
  void AlAbrir(const QString& ventana, std::function<void(TVentana&)> acciones);
  QStringList mensajes() const;  // messages, questions and inputs so far, in order
  QStringList ventanas() const { return m_ventanas; }

private:
  QHash<QString, QList<std::function<void(TVentana&)>>> m_acciones;
  QStringList m_ventanas;
};

// A picture of the window, to look at: written to the folder that QUORVEX_FOTOS names, nowhere without it.
// QT_SCALE_FACTOR=2 shows it at 200 %. Returns it too. Without a size, the window's own.
QPixmap Fotografiar(QWidget& ventana, const QString& nombre, const QSize& tamano = {});
// A picture of each page of a tab widget. No page may need more room than a screen of 1280 x 720 has.
void FotografiarPaginas(TVentana& ventana, const QString& paginas);
