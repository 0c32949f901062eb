#pragma once
#include "ui/ventana.h"

struct ttabla_programa;

// "Import and Export": tables as text files, price lists, rebuilt indexes, sample data, other installations.
class TFormMantenimiento : public TVentana
{
  Q_OBJECT
public:
  TFormMantenimiento();
  void Editar();

private:
  const ttabla_programa* Tabla() const;  // the one chosen
  void ExportarTodas();
  void ExportarTabla();
  void ImportarTabla();
  void ImportarTarifa();
  void Importar(const ttabla_programa& tabla, int modo);
  void RehacerIndices();
  void InstalarEjemplo();
  void ImportarInstalacion();
};

// Imports articles; ImportarPorNombres does it for other tables. Set at start-up by the folder that keeps the stock.
struct TDetalleImportacion;
extern std::function<void(const QString& archivo, int modo, int& escritos, QStringList& desconocidos, bool& ok,
                          TDetalleImportacion& detalle)>
    importar_articulos;
