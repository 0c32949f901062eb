#include "tables/exchange/campos_delimitados.h"

namespace
{
// Reads on from behind an opening quote to behind its closing one.
QString leer_entrecomillado(const QString& linea, qsizetype& lugar)
{
  QString campo;
  for (; lugar < linea.size(); lugar++) {
    if (linea[lugar] == u'"') {
      lugar++;
      if (lugar >= linea.size() || linea[lugar] != u'"') break;
    }
    campo += linea[lugar];
  }
  return campo;
}
}  // namespace

QString EscribirCamposDelimitados(const QStringList& campos, const QString& separador)
{
  QString linea;
  for (const QString& campo : campos) {
    if (!linea.isEmpty()) linea += separador;
    linea += u'"';
    linea += QString(campo).replace(u'"', QStringLiteral("\"\""));
    linea += u'"';
  }
  return linea;
}

QStringList LeerCamposEntreComillas(const QString& linea)
{
  QStringList campos;
  for (qsizetype lugar = 0; lugar < linea.size();) {
    if (linea[lugar++] == u'"') campos << leer_entrecomillado(linea, lugar);
  }
  return campos;
}

QStringList LeerCamposDelimitados(const QString& linea, QChar separador)
{
  QStringList campos;
  for (qsizetype lugar = 0; lugar <= linea.size(); lugar++) {
    qsizetype fin = lugar;
    if (fin < linea.size() && linea[fin] == u'"') {
      fin++;
      campos << leer_entrecomillado(linea, fin);
      while (fin < linea.size() && linea[fin] != separador) fin++;
    } else {
      while (fin < linea.size() && linea[fin] != separador) fin++;
      campos << linea.mid(lugar, fin - lugar);
    }
    lugar = fin;
  }
  return campos;
}

TComillas ComillasDe(const QString& linea, QChar separador)
{
  for (qsizetype lugar = 0; lugar < linea.size(); lugar++) {
    if (linea[lugar] == u'"') {
      const qsizetype desde = lugar++;
      leer_entrecomillado(linea, lugar);
      if (QStringView(linea).mid(desde, lugar - desde).count(u'"') % 2) return TComillas::ABIERTAS;
      if (lugar < linea.size() && linea[lugar] != separador) return TComillas::SUELTAS;
    } else {
      lugar = linea.indexOf(separador, lugar);
      if (lugar < 0) break;
    }
  }
  return TComillas::CERRADAS;
}
