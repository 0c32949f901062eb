#pragma once
#include <QString>

// The extended description of a job: a text file with what all read, what the customer reads and what production reads.
struct TDescripcionAmpliada {
  QString comun, cliente, produccion;  // lines end in "\n"
  bool operator==(const TDescripcionAmpliada&) const = default;
  bool Vacia() const { return comun.isEmpty() && cliente.isEmpty() && produccion.isEmpty(); }
};
// A missing file has no text. False: it cannot be read, and is not to be written.
bool LeerDescripcionAmpliada(const QString& archivo, TDescripcionAmpliada& descripcion);
QByteArray ContenidoDescripcionAmpliada(const TDescripcionAmpliada& descripcion);  // of its file
// Without any text there is no file.
bool EscribirDescripcionAmpliada(const QString& archivo, const TDescripcionAmpliada& descripcion);

// The texts that a new description may begin with.
inline const QString PLANTILLA_DESCRIPCION = QStringLiteral("PlanDesc.tu");
