#pragma once
#include <QString>
#include <exception>
#include <vector>

// What the program throws. The main window's exception handler shows and traces it.
class ErrorPrograma : public std::exception
{
public:
  explicit ErrorPrograma(const QString& mensaje);
  const char* what() const noexcept override { return utf8_.constData(); }
  const QString& mensaje() const { return mensaje_; }
  QStringList pila() const;  // the calls that led here, the innermost first

private:
  QString mensaje_;
  QByteArray utf8_;
  std::vector<void*> marcos_;
};

// A file could not be read or written.
class ErrorES : public ErrorPrograma
{
  using ErrorPrograma::ErrorPrograma;
};

// An operation given up on purpose; nobody is told.
class ErrorCancelado : public ErrorPrograma
{
public:
  ErrorCancelado() : ErrorPrograma(QString()) {}
};
