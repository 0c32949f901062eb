#pragma once
// Presses, operations and articles as the calculation wants them, each read from its table once until that changes.
#include "estimation/pru.h"

struct TArticuloCosteo {
  bool encontrado = false;
  QString codigo, tipo, descripcion, proveedor, medida, lote, gramaje, peso;
  TLetras letras;
  TPapel papel;  // of a paper; unit and cost of any article
  bool es(char letra) const { return letras.test(size_t(letra)); }
};

// Letters of a text, upper-cased, without its items name(value).
TLetras leer_letras(const QString& texto);
tmargenes leer_margenes(const QString& texto);
QString texto_margenes(const tmargenes& m);
tdatos_operacion leer_tarjeta(const tvalor& registro);

// What it gives stays valid and the same as long as the outermost call of the engine lasts. The next one looks whether
// somebody has changed a price.
class TCatalogoCosteo
{
public:
  TCatalogoCosteo();
  ~TCatalogoCosteo();
  TCatalogoCosteo(const TCatalogoCosteo&) = delete;
  TCatalogoCosteo& operator=(const TCatalogoCosteo&) = delete;

  // An unknown code gives a card or an article that says so.
  const tdatos_operacion& operacion(const QString& codigo);
  const TArticuloCosteo& articulo(const QString& codigo);
  const std::vector<const tdatos_operacion*>& maquinas();
  const std::vector<const TArticuloCosteo*>& papeles();  // by code

private:
  const tdatos_operacion& anadir_operacion(const QString& codigo, tdatos_operacion t);

  struct tcontenido;
  static tcontenido* contenido;
  bool propietario = false;
};
