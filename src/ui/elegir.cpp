#include "ui/elegir.h"

#include <QFileDialog>
#include <QStandardPaths>

namespace
{
// The program's current folder is its own: dialogs begin among the user's documents, or wherever they were told to.
QString carpeta_usuario(const QString& pedida)
{
  const QString documentos = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
  for (const QString& carpeta : {pedida, documentos})
    if (QDir::isAbsolutePath(carpeta) && QDir(carpeta).exists()) return carpeta;
  return QDir::homePath();
}

// A name typed without its extension gets it before the dialog asks whether to replace: a PDF without it opens nowhere.
// What follows the last point of "Prices 26.12.2026" is none.
class TArchivoNuevo : public QFileDialog
{
public:
  using QFileDialog::QFileDialog;

protected:
  void accept() override
  {
    auto* caja = findChild<QLineEdit*>(QStringLiteral("fileNameEdit"));
    const QString nombre = caja ? caja->text().trimmed() : QString();
    const QStringList tipos = selectedNameFilter().section(u'(', -1).remove(u')').split(u' ');
    if (!nombre.isEmpty() && !QDir::match(tipos, QFileInfo(nombre).fileName()) &&
        !QFileInfo(directory().filePath(nombre)).isDir())
      caja->setText(nombre + u'.' + defaultSuffix());
    QFileDialog::accept();
  }
};
}

QString NombreDeArchivo(QString texto)
{
  for (QChar& c : texto)
    if (c < u' ' || QStringLiteral("/\\:*?\"<>|").contains(c)) c = u'-';
  return texto.trimmed();
}

std::function<QString(QWidget*, const QString&, const QString&, const QString&)> ElegirArchivoNuevo =
    [](QWidget* ventana, const QString& titulo, const QString& propuesto, const QString& filtro) {
      TArchivoNuevo dialogo(ventana, titulo, carpeta_usuario(QFileInfo(propuesto).path()), filtro);
      dialogo.setAcceptMode(QFileDialog::AcceptSave);
      dialogo.setDefaultSuffix(QFileInfo(propuesto).suffix());
      dialogo.selectFile(QFileInfo(propuesto).fileName());
      return dialogo.exec() == QDialog::Accepted ? dialogo.selectedFiles().value(0) : QString();
    };

std::function<QString(QWidget*, const QString&, const QString&, const QString&)> ElegirArchivo =
    [](QWidget* ventana, const QString& titulo, const QString& carpeta, const QString& filtro) {
      return QFileDialog::getOpenFileName(ventana, titulo, carpeta_usuario(carpeta), filtro);
    };

std::function<QString(QWidget*, const QString&, const QString&)> ElegirCarpeta =
    [](QWidget* ventana, const QString& titulo, const QString& carpeta) {
      return QFileDialog::getExistingDirectory(ventana, titulo, carpeta_usuario(carpeta));
    };
