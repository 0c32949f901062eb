#pragma once
#include "ui/ficha.h"
#include "ui/ventana_lista.h"

// A grade: a type of paper by its name, with the sheet on which its weight in pounds is quoted.
class TFormGradosPapel : public TFicha
{
  Q_OBJECT
public:
  TFormGradosPapel();

protected:
  void Preparar() override;
  void Escrito() override;
};

class TFormGradosPapelLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormGradosPapelLista();

protected:
  QString PerdidoAlBorrar() override;
  void Borradas(const QStringList& codigos) override;

private:
  TFormGradosPapel m_ficha;
};
