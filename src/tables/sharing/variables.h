#pragma once
// The settings that every workstation shares: config.cfg of the data folder, its flat lines and its sections, and the
// versions of the printed documents that are described there. Who changes them holds the lock of rcf.

#include "tables/tipos.h"

// Flat lines of any file of the data folder.
QString var_read(const QString& fichero, const QString& clave);
QString var_read_o_defecto(const QString& fichero, const QString& clave, const QString& defecto);
void var_write(const QString& fichero, const QString& clave, const QString& valor);

// Sections of config.cfg.
QString LeerVariableConfiguracion(const QString& seccion, const QString& clave, const QString& defecto);
int LeerVariableConfiguracionEntero(const QString& seccion, const QString& clave, const QString& defecto);
bool LeerVariableConfiguracionBoolean(const QString& seccion, const QString& clave, const QString& defecto);
void EscribirVariableConfiguracion(const QString& seccion, const QString& clave, const QString& valor);
void EscribirVariableConfiguracionBoolean(const QString& seccion, const QString& clave, bool valor);
void BorrarVariableConfiguracion(const QString& seccion, const QString& clave);
bool ExisteVariableConfiguracion(const QString& seccion, const QString& clave);
bool ExisteSeccionConfiguracion(const QString& seccion);
QStringList LeerNombresSeccionesConfiguracion();
void BorrarSeccionConfiguracion(const QString& seccion);
void CopiarSeccionConfiguracion(const QString& desde, const QString& hasta);

// Kinds of printed documents: 0 offer, 1 work order, 2 and 3 delivery note with and without prices, 4 and 5 purchase
// order with and without prices, 6 invoice.
QString TipoImpresoANombre(int tipo);
QString TipoImpresoANombreSinValorar(int tipo);
QStringList LeerVersionesImpreso(int tipo);  // never empty: the first version is made when there is none
QString PrimeraVersionImpreso(int tipo);
QString VersionImpresoPorDefecto(int tipo);
