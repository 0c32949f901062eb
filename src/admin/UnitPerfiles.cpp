#include "admin/UnitPerfiles.h"

#include "admin/administradores.h"
#include "admin/configuracion.h"
#include "admin/permisos.h"
#include "tables/relacion.h"
#include "ui/controles.h"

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

// One row an a, one column a right. A click on a heading turns its whole row or column on or off.
Rejilla TFormPerfiles::Derechos()
{
  Rejilla rejilla;
  const auto cabecera = [this](const QString& rotulo, int a, int derecho) {
    return Enlace("", rotulo, [this, a, derecho] { Alternar(a, derecho); });
  };
  rejilla.Anadir({Pieza(), cabecera(derechos[0], -1, 0), cabecera(derechos[1], -1, 1), cabecera(derechos[2], -1, 2),
                  cabecera(derechos[3], -1, 3), cabecera(derechos[4], -1, 4)});
  for (int a = 0; a < tarea::NUMERO; ++a)
    rejilla.Anadir({cabecera(areas[a], a, -1), Check(casilla(a, 0), {}), Check(casilla(a, 1), {}),
                    Check(casilla(a, 2), {}), Check(casilla(a, 3), {}), Check(casilla(a, 4), {})});
  return rejilla;
}

void TFormPerfiles::Alternar(int a, int derecho)
{
  QStringList casillas;
  for (int i = 0; i < tarea::NUMERO; ++i)
    for (int d = 0; d < derechos_mostrados; ++d)
      if (i == a || d == derecho) casillas += casilla(i, d);
  const bool todas = std::ranges::all_of(casillas, [this](const QString& c) { return Marcado(c); });
  for (const QString& c : std::as_const(casillas)) Marcar(c, !todas);
}

void TFormPerfiles::ValorLeido()
{
  for (int a = 0; a < tarea::NUMERO; ++a) {
    const QString letras = r_lvp_por_nombre(valor, rper, parte(a));
    for (int d = 0; d < derechos_mostrados; ++d)
      Marcar(casilla(a, d), letras.mid(d, 1).compare("S", Qt::CaseInsensitive) == 0);
  }
}

bool TFormPerfiles::Comprobar()
{
  bool todos = true;
  for (int a = 0; a < tarea::NUMERO; ++a)
    for (int d = 0; d < derechos_mostrados; ++d) todos = todos && Marcado(casilla(a, d));
  if (!control_acceso || todos || HayAdministrador({}, CodigoApuntado)) return true;
  h_mensaje_key(St(12009));
  return false;
}

void TFormPerfiles::AntesDeEscribir()
{
  for (int a = 0; a < tarea::NUMERO; ++a) {
    const QString guardadas = r_lvp_por_nombre(valor, rper, parte(a));
    QString letras;
    for (int d = 0; d < derechos_mostrados; ++d) letras += Marcado(casilla(a, d)) ? 'S' : 'N';
    letras += leer_texto_quizas_vacio(guardadas.mid(derechos_mostrados), "N");  // a right that nothing asks for yet
    r_evp_por_nombre(valor, rper, parte(a), letras);
  }
}
