#pragma once
#include "tables/tipos.h"
#include "ui/ventana.h"

class TFicha;
class TLista;

// "Configuring access control": whether users log in, who they are and what they may do.
class TFormConfigurarUsuariosPerfiles : public TVentana
{
  Q_OBJECT
public:
  TFormConfigurarUsuariosPerfiles();
  ~TFormConfigurarUsuariosPerfiles() override;
  void Editar();

private:
  // A table of the window with its card.
  struct TTabla {
    TLista* lista = nullptr;
    std::unique_ptr<TFicha> ficha;
    trelacion relacion = 0;
    QString clave;
  };
  QGroupBox* Tabla(TTabla& tabla, const QString& nombre, const QString& titulo);
  void Rellenar(TTabla& tabla);
  void Abrir(TTabla& tabla);
  void Nuevo(TTabla& tabla);
  void Borrar(TTabla& tabla);
  void ButtonAceptarClick();
  bool PonerControl(bool activo);

  TTabla m_usuarios, m_perfiles;
};
