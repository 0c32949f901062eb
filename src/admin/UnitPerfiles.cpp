#include "admin/UnitPerfiles.h"

#include "admin/administradores.h"
#include "admin/permisos.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{

constexpr int derechos_mostrados = derecho::RESERVADO;

const QStringList areas{"Customers",
                        "Suppliers",
                        "Papers and print media",
                        "Other articles",
                        "Pre and post print",
                        "Presses",
                        "Quotes",
                        "Work orders",
                        "Job reports",
                        "Delivery notes",
                        "Invoices and receipts",
                        "Purchase orders and payments",
                        "Own bank accounts",
                        "Agents",
                        "Payment methods",
                        "Products",
                        "Templates",
                        "Currency and options",
                        "Users and profiles",
                        "Import, export and backups",
                        "Own companies"};
const QStringList derechos{"Read", "Prices and costs", "Modify", "Create", "Delete"};

QString casilla(int area, int derecho)
{
  return QStringLiteral("CheckBoxPermiso%1_%2").arg(area).arg(derecho);
}

QString parte(int area)
{
  return QStringLiteral("Permisos %1").arg(area);
}

}

TFormPerfiles::TFormPerfiles() : TFicha("FormPerfiles", "Profile ", rper, tarea::US, "perfil")
{
  ComponerFicha(Columna{Formulario{{"Description:", Edit("EditDescripcion")}}, Hueco(1), Derechos()});
  campos = TCampos(this, {{"EditDescripcion", "Descripcion"}});
}

// One row an area, one column a right. A click on a heading turns its whole row or column on or off.
QLayout* TFormPerfiles::Derechos()
{
  auto* rejilla = new QGridLayout;
  rejilla->setVerticalSpacing(0);
  rejilla->setHorizontalSpacing(estilo::paso(4));
  const auto cabecera = [&](const QString& rotulo, int fila, int columna) {
    rejilla->addWidget(Enlace("", rotulo, [this, fila, columna] { Alternar(fila, columna); }), fila + 1, columna + 1,
                       columna < 0 ? Qt::AlignLeft : Qt::AlignHCenter);
  };
  for (int d = 0; d < derechos_mostrados; ++d) cabecera(derechos[d], -1, d);
  for (int a = 0; a < tarea::NUMERO; ++a) {
    cabecera(areas[a], a, -1);
    for (int d = 0; d < derechos_mostrados; ++d)
      if (DerechoOfrecido(a, d)) rejilla->addWidget(Check(casilla(a, d), {}), a + 1, d + 1, Qt::AlignHCenter);
  }
  rejilla->setColumnStretch(derechos_mostrados + 1, 1);
  return rejilla;
}

void TFormPerfiles::Alternar(int fila, int columna)
{
  QStringList casillas;
  for (int i = 0; i < tarea::NUMERO; ++i)
    for (int d = 0; d < derechos_mostrados; ++d)
      if ((i == fila || d == columna) && DerechoOfrecido(i, d)) casillas += casilla(i, d);
  const bool todas = std::ranges::all_of(casillas, [this](const QString& c) { return Marcado(c); });
  for (const QString& c : std::as_const(casillas)) Marcar(c, !todas);
}

void TFormPerfiles::ValorLeido()
{
  for (int a = 0; a < tarea::NUMERO; ++a) {
    const QString letras = r_lvp_por_nombre(valor, rper, parte(a));
    for (int d = 0; d < derechos_mostrados; ++d)
      if (DerechoOfrecido(a, d)) Marcar(casilla(a, d), letras.mid(d, 1).compare("S", Qt::CaseInsensitive) == 0);
  }
}

// The letters as they would be stored; those of rights that are not offered stay.
QString TFormPerfiles::Letras(int area) const
{
  QString letras = r_lvp_por_nombre(valor, rper, parte(area)).leftJustified(derecho::NUMERO, 'N');
  for (int d = 0; d < derechos_mostrados; ++d)
    if (DerechoOfrecido(area, d)) letras[d] = Marcado(casilla(area, d)) ? 'S' : 'N';
  return letras;
}

bool TFormPerfiles::Guardar()
{
  TCambioAccesos cambio;
  if (!TFicha::Guardar()) return false;
  Aceptado = cambio.confirmar();
  if (!Aceptado) motivo = St(12009);
  return Aceptado;
}

void TFormPerfiles::AntesDeEscribir()
{
  for (int a = 0; a < tarea::NUMERO; ++a) r_evp_por_nombre(valor, rper, parte(a), Letras(a));
}
