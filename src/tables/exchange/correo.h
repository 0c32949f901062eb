#pragma once
// Sending e-mail.

#include "tables/tipos.h"

// Lists of addresses are separated by commas. puerto empty: 587. adjunto: name of a file, or empty.
// espera: seconds to wait for each answer of the server. True when the server took the message for every address; else
// motivo_correo tells the user why not.
extern QString motivo_correo;
extern bool correo_rechazado;  // by the server, whose answer is in motivo_correo: no setting cures that
// An address of the local network, as text. Elsewhere the password goes encrypted only.
bool EsDireccionPrivada(const QString& ip);
bool EnviarCorreoStringList(const QString& para, const QString& copia, const QString& copia_oculta, const QString& de,
                            const QString& asunto, const QString& servidor, const QString& puerto,
                            const QString& usuario, const QString& contrasena, const QString& adjunto,
                            const QStringList& cuerpo, int espera);
