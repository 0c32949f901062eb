#pragma once
#include "invoicing/campos_pago.h"
#include "ui/ficha.h"
#include "ui/lista.h"

// What the tabs of delivery notes, invoices and purchase orders share: their lines, amounts and terms of payment. The
// window keeps its own columns, fields and rules.
class TFichaDocumento : public TFicha
{
  Q_OBJECT
public:
  using TFicha::TFicha;

protected:
  struct TRotulosLineas {
    QString grupo, anadir, editar, quitar;
  };
  ui::Pieza GrupoLineas(const TRotulosLineas& rotulos, const QList<TColumna>& columnas);
  static QLineEdit* CajaImporte(const char* nombre, bool negrita = false);  // shows an amount
  void PonerReglasLineas();
  QString Contenido() const override;

  virtual bool PuedeCambiar() const = 0;
  virtual void MostrarLineas(int elegida) = 0;
  virtual void MostrarImportes() = 0;
  TDocumentoComercial Documento() const;             // as the window shows it
  static void PonerIniciales(const QString& socio);  // on the main window

  TLista* Lineas() const { return Control<TLista>("ListViewLineas"); }

  TDocumentoComercial m_documento;  // as it was read, with the lines as they are by now
  TCamposPago m_pago{*this};

private:
  void EditarLinea(int fila);  // -1: a new one
  void BorrarLinea();
};

// State letters with their texts, for a field and its box.
using TEstados = QList<QPair<QString, QString>>;
TEstados EstadosConTexto(const QString& letras, const std::function<QString(const QString& letra)>& texto);
QStringList TextosEstados(const TEstados& estados);
