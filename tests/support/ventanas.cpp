/*
 * Stands in for the user while windows run in a test, and takes pictures of them. The constructor
 * hooks into modal display: a window is shown without blocking, the next action queued under its
 * object name is run on it, and its result becomes the answer. Questions and inputs go through the
 * queues of dialogos_sin_ventanas instead. The hook is global, so a second TUsuario would replace
 * that of the first.
 */
#include "support/ventanas.h"

#include <gtest/gtest.h>

#include "tables/dialogos.h"

TUsuario::TUsuario()
{
  dialogos = {};
  dialogos_sin_ventanas = {};
  TVentana::al_mostrar_modal = [this](TVentana& ventana) {
    m_ventanas << ventana.objectName();
    // Shown as it would be, so that focus, pages and hidden controls behave.
    ventana.setWindowModality(Qt::NonModal);
    ventana.show();
    auto& acciones = m_acciones[ventana.objectName()];
    if (acciones.isEmpty()) return false;
    // Taken off the queue before it runs, so a window of the same name opened from within gets the
    // next action.
    acciones.takeFirst()(ventana);
    return ventana.result() == QDialog::Accepted;
  };
}

TUsuario::~TUsuario()
{
  // The hook holds the address of this object and must not outlive it.
  TVentana::al_mostrar_modal = {};
  QMetaObject::invokeMethod(qApp, "aboutToQuit");  // windows kept all session go, with their last answers
}

void TUsuario::Responder(bool si)
{
  dialogos_sin_ventanas.respuestas.push_back(si);
}
void TUsuario::Escribir(const QString& entrada)
{
  dialogos_sin_ventanas.entradas.push_back(entrada);
}
void TUsuario::AlAbrir(const QString& ventana, std::function<void(TVentana&)> acciones)
{
  m_acciones[ventana].append(std::move(acciones));
}
QStringList TUsuario::mensajes() const
{
  return dialogos_sin_ventanas.mensajes;
}

QPixmap Fotografiar(QWidget& ventana, const QString& nombre, const QSize& tamano)
{
  ventana.setAttribute(Qt::WA_DontShowOnScreen);
  ventana.show();
  if (tamano.isValid()) ventana.resize(tamano);
  // Showing and resizing post events; these rounds let the layout settle before the picture.
  for (int i = 0; i < 3; i++) QCoreApplication::processEvents();
  const QPixmap foto = ventana.grab();
  if (const QString carpeta = qEnvironmentVariable("QUORVEX_FOTOS"); !carpeta.isEmpty()) {
    QDir().mkpath(carpeta);
    foto.save(carpeta + "/" + nombre + ".png");
  }
  ventana.hide();
  return foto;
}

void FotografiarPaginas(TVentana& ventana, const QString& paginas)
{
  auto* pestanas = ventana.Control<QTabWidget>(paginas);
  ASSERT_TRUE(pestanas);
  const QSize tamano = ventana.sizeHint().expandedTo({900, 560});
  for (int i = 0; i < pestanas->count(); i++) {
    if (!pestanas->isTabVisible(i)) continue;
    pestanas->setCurrentIndex(i);
    Fotografiar(ventana, ventana.objectName() + '_' + QString::number(i + 1), tamano);
    // Fotografiar has hidden the window again, and the scroll ranges below need it laid out at
    // this size.
    ventana.show();
    ventana.resize(1264, 680);  // less its frame
    QCoreApplication::processEvents();
    // A scroll bar whose maximum is 0 has nothing to scroll: the contents fit.
    for (const auto* marco : ventana.findChildren<QScrollArea*>())
      EXPECT_EQ(marco->verticalScrollBar()->maximum() + marco->horizontalScrollBar()->maximum(), 0)
          << pestanas->tabText(i).toStdString();
  }
}
