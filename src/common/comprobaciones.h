#pragma once
// Texts of the business: e-mail addresses, codes of documents, addresses, accounts, telephones, initials.
#include <QString>
#include <QStringList>

bool EMailValido(const QString& texto);
bool NombreValido(const QString& texto);
bool ContieneNumeros(const QString& texto);

QString AnadirQuizasCasilla(const QString& texto, bool anadir, bool detras);
QString ComponerCodigoFacturaAlbaran(const QString& empresa, const QString& numero);
QString CuatroLineasAString(const QString& linea1, const QString& linea2, const QString& linea3, const QString& linea4);
void StringACuatroLineas(const QString& texto, int ancho, QString& linea1, QString& linea2, QString& linea3,
                         QString& linea4);
QString NumeroCuentaQuizasVacio(const QString& cuenta);
QString SemiocultarNumeroCuenta(const QString& cuenta);
QString NormalizarNumerosTelefono(const QString& texto);
QString ExtraerInicialesEmpresa(const QString& nombre);
QString GruposDeTres(const QString& texto);

extern bool email_anulado;  // whether the last `AnularEMail` found an "@"
QString AnularEMail(const QString& texto);
QString AnularTodosEMails(const QString& texto);

QString RistraLetrasString(const QString& texto);
