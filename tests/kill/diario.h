#pragma once
// What the sessions of a run promised to their users, as they wrote it down: the check holds the tables against it.

#include <QtCore>

// A line is "<phase>\t<kind>\t<key>\t<state>". '?': begun; '+': reported done; 'x': reported failed; '!': a session was
// shown something wrong. A state is the mark that the record then bears, "-" for a removed one; of a movement it is its
// quantity, and its key is "<article> <document>".
class TDiario
{
public:
  explicit TDiario(const QString& fichero) : m_fichero(fichero) { m_fichero.open(QIODevice::Append); }
  void apuntar(char fase, const QString& que, const QString& clave, const QString& estado)
  {
    m_fichero.write(QStringList{QString(QChar(fase)), que, clave, estado}.join('\t').toUtf8() + '\n');
    m_fichero.flush();
  }

private:
  QFile m_fichero;
};

// Where a record bears its mark: at its beginning and at its end, so that half a record shows.
inline const QStringList marcas_cl = {"Nombre", "Alerta 3"}, marcas_pr1 = {"Obs. 3", "Info Escalado 4"},
                         marcas_pr2 = {"Descripcion 15", "Calculo 15"};
inline const QString marca_modelo = "model";  // of quote 1/1, which every new quote is a copy of
inline const QStringList articulos_movidos = {"BOX-A4", "OFF80-64", "OFF80-70", "INK-PROC"};
inline const QString parte_comun = "Alerta 2";  // of customer 1: counts its changes

QString LeerMarca(int relacion, const class tvalor& v, const QStringList& partes);  // "torn" when they differ

// A session that works until it is stopped, or for the seconds given.
void Trabajar(const QString& nombre, TDiario& diario, double segundos);
// Tells every fault; true when there is none.
bool Comprobar(const QString& diarios);
