#pragma once
#include "admin/ventana_ajustes.h"
#include "printing/opciones_impreso.h"
#include "ui/documento.h"

// The first page of a document, as large as there is room.
class TVistaPagina : public QWidget
{
  Q_OBJECT
public:
  explicit TVistaPagina(const QString& nombre);
  void Poner(const TDocumento& documento);
  QSize sizeHint() const override { return {380, 540}; }

protected:
  void paintEvent(QPaintEvent* evento) override;

private:
  std::unique_ptr<const TPaginas> m_paginas;
};

// A window that changes settings of one version of a printed document. Every control bears the name of its key, so
// that reading, writing, "Restore defaults" and the page beside it need the table of settings alone.
class TVentanaDiseno : public TVentanaAjustes
{
  Q_OBJECT
public:
  using TClaves = QList<std::pair<QString, QString>>;  // every key of the section with its default
  TVentanaDiseno(const QString& nombre, const QString& rotulo, const QString& seccion, const TClaves& claves);
  void AplicarReglas() override;  // after every change: the page follows

protected:
  // To be called when the window is composed. Numbers, boxes and plain texts explain themselves.
  void UnirClaves(const QHash<QString, TConversion>& conversiones = {});
  // A button that chooses the font of a block, such as "_NUMERO".
  QPushButton* Letra(const QString& bloque, const QString& rotulo, const QString& consejo = {});
  QPushButton* BotonDefectos();
  ui::Pieza HojaYMembrete(const QStringList& hojas);  // sizes to choose from
  static QStringList HojasDocumento();                // those of offers, invoices and the like
  ui::Pieza Conversor();                              // inches to millimetres, for those who think in inches

  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;
  virtual QString SeccionLeida() const { return m_seccion; }  // a version may not have been stored yet
  virtual QString Guardado(const QString& clave, const QString& defecto) const;      // as the document reads it
  virtual QString ValorInicial(const QString& clave, const QString& defecto) const;  // for "Restore defaults"
  virtual void PintarMuestra() {}  // with the settings as they stand in the window, told by `Lector`
  TLectorOpciones Lector() const;
  // Keys that follow other settings until one of them is changed here; then all are stored.
  void GuardarJuntas(const QStringList& claves) { m_juntas = claves; }
  bool Cambiada(const QString& clave) const { return m_leidos.value(clave) != m_valores.value(clave); }
  QString Valor(const QString& clave) const { return m_valores.value(clave); }
  const QImage& Membrete();  // the picture of the letterhead that the window names
  void ReleerAjenas();       // keys that another window may have changed meanwhile

private:
  void UnirConversor();
  void ElegirMembrete();
  bool EsPropia(const QString& clave) const;  // changed in this window
  void PonerValores(const std::function<QString(const QString& clave, const QString& defecto)>& valor);

  const QString m_seccion;
  const TClaves m_claves;
  QStringList m_bloques;              // whose fonts are chosen here
  QHash<QString, QString> m_valores;  // as they will be stored
  QHash<QString, QString> m_leidos;   // as they were
  bool m_sin_guardar = false;         // they are those of another section
  QStringList m_juntas{QStringLiteral("ARCHIVO_MEMBRETE")};
  TCampos m_campos{this};
  QString m_membrete;  // the file whose picture this is
  QImage m_imagen;
};

constexpr int maximo_ancho_hoja = 210, maximo_alto_hoja = 297;

// A whole number with arrows at its end, which also answers the keys up and down. They go from 0 to the maximum; any
// number can be typed.
QLineEdit* EditFlechas(const QString& nombre, int maximo);

// "Left", "Center", "Right", stored as 0, 1 and 2.
TCombo* ComboAlineacion(const QString& nombre);
TConversion ConversionAlineacion();
