#pragma once
// The peer: SQLite without forced disk flushes.
#include <QtCore>
#include <sqlite3.h>

class tbase
{
public:
  explicit tbase(const QString& ruta)
  {
    sqlite3_open(ruta.toUtf8(), &m_base);
    ejecutar("PRAGMA synchronous=OFF");
    ejecutar("PRAGMA temp_store=FILE");
    ejecutar("PRAGMA cache_size=-65536");
  }
  ~tbase()
  {
    for (auto* orden : std::as_const(m_ordenes)) sqlite3_finalize(orden);
    sqlite3_close(m_base);
  }
  void ejecutar(const QByteArray& texto)
  {
    char* error = nullptr;
    if (sqlite3_exec(m_base, texto, nullptr, nullptr, &error) != SQLITE_OK) qFatal("%s: %s", texto.data(), error);
  }
  // Runs a prepared statement; `fila` sees every row.
  void pedir(
      const QByteArray& texto, const QStringList& valores,
      const std::function<void(sqlite3_stmt*)>& fila = [](sqlite3_stmt*) {})
  {
    auto*& orden = m_ordenes[texto];
    if (!orden && sqlite3_prepare_v2(m_base, texto, -1, &orden, nullptr) != SQLITE_OK) qFatal("%s", texto.data());
    for (int i = 0; i < valores.size(); ++i) {
      const QByteArray valor = valores[i].toUtf8();
      sqlite3_bind_text(orden, i + 1, valor, int(valor.size()), SQLITE_TRANSIENT);
    }
    int estado;
    while ((estado = sqlite3_step(orden)) == SQLITE_ROW) fila(orden);
    if (estado != SQLITE_DONE) qFatal("%s: %s", texto.data(), sqlite3_errmsg(m_base));
    sqlite3_reset(orden);
  }
  static QString texto(sqlite3_stmt* fila, int columna)
  {
    return QString::fromUtf8(reinterpret_cast<const char*>(sqlite3_column_text(fila, columna)),
                             sqlite3_column_bytes(fila, columna));
  }

private:
  sqlite3* m_base = nullptr;
  QHash<QByteArray, sqlite3_stmt*> m_ordenes;
};
