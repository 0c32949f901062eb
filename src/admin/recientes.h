#pragma once
#include <QDate>
#include <QList>
#include <QString>

// The items worked with last on this workstation, newest first.
struct telemento_reciente {
  QDate fecha;
  QString texto;
  QString codigo;
};
QList<telemento_reciente> LeerUltimosElementos();
