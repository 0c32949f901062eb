#pragma once
#include <QStringList>

// What combo boxes propose.
namespace ui
{
// Numbers in the user's notation: "0 0.5 1:10 20:100:10" counts from 1 to 10, and from 20 to 100 by 10.
QStringList Serie(const QString& serie);
// The same behind a first choice such as "<General>".
QStringList Serie(const QString& primera, const QString& serie);
}
