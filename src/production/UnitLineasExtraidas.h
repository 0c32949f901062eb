#pragma once
#include "ui/ventana_lista.h"

// The operations or the materials of many jobs, to be searched, sorted, printed and exported.
class TFormLineasExtraidas : public TVentanaLista
{
  Q_OBJECT
public:
  enum TClase { OPERACIONES, MATERIALES };
  TFormLineasExtraidas(TClase clase, std::vector<tvalor> lineas,
                       const QString& alcance = {});  // which jobs; empty: all

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override;  // the work order behind a line
  void ButtonBorrarClick() override {}

protected:
  QStringList ElementosBusqueda() const override;
  QString Ambito() const override { return m_alcance; }
  void PonerNumero() override;

private:
  void PonerColumnas();

  const TClase m_clase;
  const std::vector<tvalor> m_lineas;
  const QString m_alcance;
};
