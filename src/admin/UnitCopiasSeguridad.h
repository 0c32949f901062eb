#pragma once
#include "ui/ventana.h"

class TLista;

// Backups: where and how often, making one now, and putting one back.
class TFormCopiasSeguridad : public TVentana
{
  Q_OBJECT
public:
  TFormCopiasSeguridad();
  void Editar();

private:
  void Guardar();
  void Rellenar();
  void Hacer(bool completa);
  void Restaurar();

  QMap<QString, QString> Valores() const;  // of the settings that all workstations share

  TLista* m_copias;
  QMap<QString, QString> m_leidos;
};
