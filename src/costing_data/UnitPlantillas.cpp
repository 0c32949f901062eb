#include "costing_data/UnitPlantillas.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/pru.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
constexpr int LINEAS = 15;
const QChar MARCA = u'#';  // behind the description of a line that new jobs take by default

QString RechazoDescripcion(const QString& texto)
{
  return texto.contains(MARCA) ? texto + ": The sign \"#\" marks what new jobs take by default. Please leave it out."
                               : QString();
}
}

TFormPlantillas::TFormPlantillas()
    : TFicha("FormPlantillas", "Operations Templates", rti, tarea::TI, "plantilla", "Tipo")
{
  rotulo_ficha = St(11108);
  ComponerFicha(
      Columna{
          Formulario{{"Description:", Edit("EditDescripcion")}},
          Grupo("GroupBoxLineas", St(11109), Lineas()),
      },
      {Etiqueta("LabelMenu", "Right-click an operation to insert or to delete lines.")});
  estilo::PonerLetra(Control("LabelMenu"), estilo::letra::nota);
  campos.Poner({{"EditDescripcion", "Descripcion"}});
  const TConversion operacion{[this](const QString& codigo) {
                                const bool existe = ElCombo(Num("ComboOperacion", 1))->Elementos().contains(codigo);
                                return existe ? codigo : QString();
                              },
                              {}};
  const TConversion sin_marca{[](QString texto) { return texto.remove(MARCA); }, {}};
  const TConversion marcada{[](const QString& texto) { return booleanaSN(texto.contains(MARCA)); }, {}};
  lineas.Poner({{"ComboOperacion", "Operacion ", operacion},
                Campo("EditOperacion", "Descripcion ", sin_marca).Comprobar(RechazoDescripcion),
                Campo("CheckBox", "Descripcion ", marcada).SoloLeer()},
               LINEAS);
  for (int i = 1; i <= LINEAS; i++) {
    AlCambiar(Num("ComboOperacion", i), [this, i] { ComboOperacionChange(i); });
    Control<QLineEdit>(Num("EditOperacion", i))->setMaxLength(maximo_longitud_parte - 1);  // and the mark
    QWidget* combo = Control(Num("ComboOperacion", i));
    combo->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(combo, &QWidget::customContextMenuRequested, this, [this, i] { MostrarMenu(i); });
  }
}

Pieza TFormPlantillas::Lineas()
{
  Rejilla rejilla{{"", "Operation", "Description", "By default"}};
  for (int i = 1; i <= LINEAS; i++)
    rejilla.Anadir({QString::number(i), ComboLista(Num("ComboOperacion", i), {}, 22), Edit(Num("EditOperacion", i), 44),
                    Check(Num("CheckBox", i), {})});
  static_cast<QGridLayout*>(rejilla.capa())->setVerticalSpacing(estilo::paso(1));  // all lines at a glance
  return rejilla;
}

void TFormPlantillas::InicializarCombosOperaciones()
{
  QStringList operaciones = ListaValoresParte(rop, "Operación", true, 0, true, false);
  operaciones.removeAll(QString());
  operaciones.prepend(QString());
  for (int i = 1; i <= LINEAS; i++) PonerElementos(Num("ComboOperacion", i), operaciones);
}

// --- Lines

void TFormPlantillas::ComboOperacionChange(int linea)
{
  const QString codigo = Texto(Num("ComboOperacion", linea));
  PonerTexto(Num("EditOperacion", linea), codigo.isEmpty() ? QString() : a_leer_datos_operacion(codigo).descripcion);
}

void TFormPlantillas::MostrarMenu(int linea)
{
  QMenu menu(this);
  menu.addAction("Insert blank line", [this, linea] { InsertarEnBlanco(linea); });
  menu.addAction("Delete current line", [this, linea] { VaciarLinea(linea); });
  menu.addAction("Delete current line and bottom up", [this, linea] { BorrarSubiendo(linea); });
  menu.exec(QCursor::pos());
}

void TFormPlantillas::CopiarLinea(int desde, int hasta)
{
  for (const char* control : {"ComboOperacion", "EditOperacion"})
    PonerTexto(Num(control, hasta), Texto(Num(control, desde)));
  Marcar(Num("CheckBox", hasta), Marcado(Num("CheckBox", desde)));
}

void TFormPlantillas::VaciarLinea(int linea)
{
  for (const char* control : {"ComboOperacion", "EditOperacion"}) PonerTexto(Num(control, linea), {});
  Marcar(Num("CheckBox", linea), false);
}

void TFormPlantillas::BorrarSubiendo(int linea)
{
  for (int i = linea; i < LINEAS; i++) CopiarLinea(i + 1, i);
  VaciarLinea(LINEAS);
}

void TFormPlantillas::InsertarEnBlanco(int linea)
{
  for (int i = LINEAS; i > linea; i--) CopiarLinea(i - 1, i);
  VaciarLinea(linea);
}

// --- The record and its lines

void TFormPlantillas::ValorLeido()
{
  PonerTexto("GroupBoxLineas", St(11109) + CodigoApuntado);
  valor_lineas = {};
  if (!ApuntarPorParte(rti2, "Tipo", CodigoApuntado) || !r_leer_valor_apuntado(rti2, valor_lineas))
    d_track("Eve lineas plantilla " + CodigoApuntado);
  for (int i = 1; i <= LINEAS; i++)
    lineas.Leer([&](const QString& parte) { return r_lvp_por_nombre(valor_lineas, rti2, Num(parte, i)); }, i);
}

bool TFormPlantillas::Comprobar()
{
  for (int i = 1; i <= LINEAS; i++)
    if (!lineas.Comprobar(i)) return false;
  return true;
}

// Both records are written or none: a template without its lines cannot be stored.
void TFormPlantillas::EscribirApuntado(bool& ok)
{
  const TBloqueo bloqueo(rti), bloqueo_lineas(rti2);  // in the order of a deletion
  tvalor guardadas;
  ok = ApuntarPorParte(rti2, "Tipo", CodigoApuntado) && r_leer_valor_apuntado(rti2, guardadas);
  if (!ok) {
    d_track("Eve lineas plantilla " + CodigoApuntado);
    motivo = St(10120) + ": " + CodigoApuntado + ".";
    return;
  }
  tvalor nuevas = guardadas;
  for (int i = 1; i <= LINEAS; i++) {
    lineas.Escribir(
        [&](const QString& parte, const QString& texto) { r_evp_por_nombre(nuevas, rti2, Num(parte, i), texto); }, i);
    if (Marcado(Num("CheckBox", i)))
      r_evp_por_nombre(nuevas, rti2, Num("Descripcion ", i), Texto(Num("EditOperacion", i)) + MARCA);
  }
  ok = !PisaCambios(rti2, valor_lineas, guardadas, nuevas);
  if (ok) TFicha::EscribirApuntado(ok);
  if (ok) r_reemplazar_valor_apuntado(rti2, nuevas, ok);
}

void EditarPlantillaApuntada()
{
  TFormPlantillas ficha;
  ficha.EditarApuntado();
}
