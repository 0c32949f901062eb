#pragma once
#include "ui/ficha.h"
#include "ui/ventana_lista.h"

// The company's own companies: who stands on the documents, and how these are numbered.
class TFormEmpresas : public TFicha
{
  Q_OBJECT
public:
  TFormEmpresas();

protected:
  void ValorLeido() override;
  bool Comprobar() override;
  void AntesDeEscribir() override;

private:
  struct TContador {
    QString control, parte;
    const trelacion& documentos;
  };
  const std::array<TContador, 2> m_contadores;
  QHash<QString, QString> m_propuestos;  // next numbers as shown, by control
};

class TFormEmpresasLista : public TVentanaLista
{
  Q_OBJECT
public:
  TFormEmpresasLista();

protected:
  QString MotivoDeQuedarse() const override;

private:
  TFormEmpresas m_ficha;
};
