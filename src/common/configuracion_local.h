#pragma once
#include <QString>

// Settings of this workstation: sections of its config.cfg, and small flat files such as Splash.cfg.
QString LeerVariableConfiguracionLocal(const QString& seccion, const QString& clave, const QString& defecto);
void EscribirVariableConfiguracionLocal(const QString& seccion, const QString& clave, const QString& valor);
void BorrarVariableConfiguracionLocal(const QString& seccion, const QString& clave);
bool LeerVariableConfiguracionBooleanLocal(const QString& seccion, const QString& clave, const QString& defecto);
void EscribirVariableConfiguracionBooleanLocal(const QString& seccion, const QString& clave, bool valor);
bool ExisteSeccionConfiguracionLocal(const QString& seccion);
void BorrarSeccionConfiguracionLocal(const QString& seccion);
QString var_read_local(const QString& archivo, const QString& clave);
void var_write_local(const QString& archivo, const QString& clave, const QString& valor);
