#pragma once
#include "ui/ventana.h"

// A report of plain text as sheets of paper, to read, copy and print. It shows the pages as they were when it opened:
// another session may write a report of the same name meanwhile.
class TFormInformesMostrar : public TVentana
{
  Q_OBJECT
public:
  TFormInformesMostrar(const QList<QStringList>& paginas, const QString& rotulo);
  void CargarPagina(int pagina);  // from 1

private:
  void Imprimir();

  const QList<QStringList> m_paginas;
  const QString m_titulo;
  QTextEdit* m_hoja;
};
