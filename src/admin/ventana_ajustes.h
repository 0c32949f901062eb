#pragma once
#include "ui/campos.h"
#include "ui/ventana_editable.h"

// A window of settings: opened with the right to read its area, stored on OK with the right to change it, and the
// program takes the new values over at once. While they cannot be written it stays open with all that was typed.
class TVentanaAjustes : public TVentanaEditable
{
  Q_OBJECT
public:
  TVentanaAjustes(const QString& nombre, const QString& rotulo, int area);
  void Editar();

protected:
  void ComponerAjustes(const ui::Pieza& contenido, std::initializer_list<ui::Pieza> izquierda = {});

  // Leer and Escribir run under the lock of the settings.
  virtual void Leer() = 0;
  virtual bool Comprobar() { return true; }  // tells the user why not
  virtual void Escribir(bool& ok) = 0;
  virtual void Escrito() {}  // the new settings are in force and the window is closed

private:
  bool Guardar();

  int m_area;
};
