#pragma once
#include "admin/ventana_ajustes.h"

// "Currency and options": the settings of the company, kept in its configuration record and in the shared file.
class TFormConfiguracion : public TVentanaAjustes
{
  Q_OBJECT
public:
  TFormConfiguracion();

protected:
  void Leer() override;
  bool Comprobar() override;
  void Escribir(bool& ok) override;
  void Escrito() override;
  void FormClose() override;
  QString Contenido() const override;

private:
  ui::Pagina PaginaMoneda();
  ui::Pagina PaginaPorcentajes();
  ui::Pagina PaginaDocumentos();
  ui::Pagina PaginaServidor();
  ui::Pagina PaginaRiesgo();
  ui::Pagina PaginaCopiativos();
  ui::Pagina PaginaOpciones();

  // Versions of the printed documents
  ui::Pieza Versiones();
  int Impreso() const;  // the kind in front, -1 without any
  void MostrarVersiones(const QString& elegida = {});
  void ElegirVersion();
  void NuevaVersion();

  void LeerNumero(const QString& control, trelacion relacion, const QString& parte, const QString& ultimo);
  void EscribirNumero(const QString& control, const QString& ultimo, tvalor& v) const;

  TCampos m_registro;  // parts of the configuration record
  TCampos m_claves;    // keys of the shared file
  bool m_otras_medidas = false;
  int m_sello = 0;                         // as it was
  QHash<QString, QString> m_leidas;        // settings and parts as they were stored when the window opened
  QMap<int, QString> m_versiones_defecto;  // by kind of document, for those that were in front
  QHash<QString, QString> m_numeros;       // proposed next numbers, by control
};

extern TFormConfiguracion* FormConfiguracion;
