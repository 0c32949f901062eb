#pragma once
// Presses, operations and articles as the calculation wants them, each read from its table once until that changes.
#include "estimation/pru.h"

struct TArticuloCosteo {
  bool encontrado = false;
  bool sin_coste = false;  // the card does not say; a typed 0 is a cost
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

// What a priced line remembers of its card, which may be changed or deleted: what is counted, then letters, and the
// margin of its own: "JUEX;15".
QString recordar_tarjeta(const tdatos_operacion& tarjeta);
tdatos_operacion tarjeta_recordada(const QString& recuerdo);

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
  // The card of a priced line. One that was deleted is not "encontrada", but says what the line remembers of it.
  const tdatos_operacion& operacion(const QString& codigo, const QString& recuerdo);
  const TArticuloCosteo& articulo(const QString& codigo);
  const std::vector<const tdatos_operacion*>& maquinas();
  const std::vector<const TArticuloCosteo*>& papeles();  // by code

private:
  const tdatos_operacion& anadir_operacion(const QString& codigo, tdatos_operacion t);

  struct tcontenido;
  static tcontenido* contenido;
  bool propietario = false;
};
