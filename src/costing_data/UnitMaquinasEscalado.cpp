#include "costing_data/UnitMaquinasEscalado.h"

#include "common/Txt.h"
#include "costing_data/elecciones.h"
#include "tables/relacion.h"
#include "ui/campos.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
constexpr int FILAS = 10;

QString el_hasta(int fila)
{
  return Num("ComboBoxHasta", fila);
}
QString el_valor(int fila)
{
  return Num("ComboBoxProductividad", fila);
}
QString la_condicion(int fila)
{
  return Num("ComboBoxCondicion", fila);
}

struct TTextos {
  int titulo, parrafo, rotulo, cantidad, unidad, valor, interpolar;  // the hint of the last stands behind it
};

TTextos textos(const TClaseEscalado& c)
{
  switch (c.coste) {
    case TClaseEscalado::HORAS:
      if (!c.maquina) return {10859, 10860, 651, 652, 653, 638, 10857};
      return {10855, 10856, 686, 687, !c.continua ? 637 : medidas_pulgadas ? 10824 : 636, 638, 10857};
    case TClaseEscalado::UNIDADES:
      return {10861, 10862, 643, 654, 650, 655, 10863};
    case TClaseEscalado::PASADAS:
      return {10851, 10852, 643, 644, 647, 650, 10853};
    case TClaseEscalado::METROS2:
      return {10851, 10852, 643, 645, 648, 650, 10853};
    case TClaseEscalado::PIES2:
      return {10851, 10852, 643, 645, 10847, 650, 10853};
    default:
      return {10851, 10852, 643, 646, 649, 650, 10853};
  }
}

QStringList valores(const TClaseEscalado& c)
{
  if (c.coste == TClaseEscalado::UNIDADES) return {};
  if (c.coste != TClaseEscalado::HORAS) return eleccion::costes_unitarios();
  return c.maquina ? eleccion::velocidades() : eleccion::productividades();
}

const QStringList& cantidades()
{
  static const QStringList lista = eleccion::numeros(eleccion::CANTIDADES);
  return lista;
}
}

QString RechazoSinEscalado(const tvalor& valor)
{
  if (!r_lvp_por_nombre(valor, rop, "Cantidad Hasta 1").isEmpty()) return {};
  return "Configure the sections first, or choose one value for every quantity.";
}

void IntercambiarEscalado(tvalor& valor, QStringList& apartado)
{
  QStringList puesto;
  for (int i = 1; i <= FILAS; i++)
    for (const char* nombre : {"Cantidad Hasta ", "Precio "}) {
      const QString parte = Num(nombre, i);
      const qsizetype lugar = puesto.size();
      puesto << r_lvp_por_nombre(valor, rop, parte);
      r_evp_por_nombre(valor, rop, parte, apartado.value(lugar));
    }
  apartado = puesto;
}

TFormMaquinasEscalado::TFormMaquinasEscalado(tvalor& valor, const TClaseEscalado& clase)
    : TVentana("FormMaquinasEscalado", St(textos(clase).titulo)), m_valor(valor), m_clase(clase)
{
  const TTextos t = textos(clase);
  const bool superficie = clase.coste == TClaseEscalado::METROS2 || clase.coste == TClaseEscalado::PIES2;
  Componer(
      Columna{
          Parrafo("LabelParrafo", St(t.parrafo)),
          Panel("PanelUnidad", Formulario{{"Quantities of the sections are:",
                                           ComboLista("ComboBoxUnidadPlotters", {St(656), St(347)}, 10)}}),
          Filas(),
          Check("CheckBoxInterpolar", St(t.interpolar)),
      },
      {Boton("ButtonLimpiar", "Clear All",
             [this] {
               Limpiar(1);
               Foco(el_hasta(1));
             }),
       Relleno(), Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
       BotonPrincipal("ButtonAceptar", "OK", [this] { ButtonAceptarClick(); })});
  Control("CheckBoxInterpolar")->setToolTip(St(t.interpolar + 1));
  Habilitar("CheckBoxInterpolar", false);  // sections are always interpolated
  Mostrar("PanelUnidad", superficie);
  for (int i = 1; i <= FILAS; i++) {
    for (const QString& combo : {el_hasta(i), el_valor(i)}) ElCombo(combo)->lineEdit()->setAlignment(Qt::AlignRight);
    TomaNumero(el_hasta(i), tnumero::ENTERO);
    TomaNumero(el_valor(i), m_clase.coste == TClaseEscalado::HORAS ? tnumero::CUENTA : tnumero::REAL);
    AlCambiar(el_hasta(i), [this, i] { CantidadCambiada(i); });
    if (i > 1) AlCambiar(la_condicion(i), [this, i] { CondicionCambiada(i); });
  }
  LeerEscalado();
}

Pieza TFormMaquinasEscalado::Filas()
{
  const TTextos t = textos(m_clase);
  Rejilla filas{{"", St(t.cantidad), "", St(t.valor)}};
  for (int i = 1; i <= FILAS; i++) {
    Pieza condicion = i > 1 ? Pieza(ComboLista(la_condicion(i), {}, 20)) : Pieza("Up to:");
    filas.Anadir({condicion, Combo(el_hasta(i), cantidades(), 10), Etiqueta(Num("LabelValor", i), St(t.rotulo)),
                  Combo(el_valor(i), valores(m_clase), 10), Etiqueta(Num("LabelUnidad", i), St(t.unidad))});
  }
  return filas;
}

void TFormMaquinasEscalado::FormShow()
{
  Foco(el_hasta(1));
}

// --- The rows

int TFormMaquinasEscalado::Hasta(int fila) const
{
  return textoae(Texto(el_hasta(fila)));
}

double TFormMaquinasEscalado::Valor(int fila) const
{
  return Numero(el_valor(fila));
}

int TFormMaquinasEscalado::FilaAbierta() const
{
  for (int i = 1; i < FILAS; i++)
    if (Texto(el_hasta(i)).isEmpty()) return i;
  return FILAS;
}

void TFormMaquinasEscalado::HabilitarFila(int fila, bool cantidad, bool valor)
{
  Habilitar(el_hasta(fila), cantidad);
  if (!cantidad) PonerTexto(el_hasta(fila), {});
  Habilitar(el_valor(fila), valor);
  if (!valor) PonerTexto(el_valor(fila), {});
  Mostrar(Num("LabelValor", fila), valor);
  Mostrar(Num("LabelUnidad", fila), valor);
}

void TFormMaquinasEscalado::Limpiar(int primera)
{
  for (int i = primera; i <= FILAS; i++) {
    if (i == 1) {
      PonerTexto(el_hasta(1), {});
      PonerTexto(el_valor(1), {});
      continue;
    }
    HabilitarFila(i, false, false);
    PonerCondiciones(i);
    if (i > primera) Habilitar(la_condicion(i), false);
  }
}

// The choices of a row speak of the quantity at which the row above it ends.
void TFormMaquinasEscalado::PonerCondiciones(int fila)
{
  TCombo* combo = ElCombo(la_condicion(fila));
  const QString anterior = Texto(el_hasta(fila - 1));
  const QSignalBlocker silencio(combo);
  combo->clear();
  combo->addItem({});
  combo->addItem(St(10848) + anterior + "...");
  if (fila < FILAS) combo->addItem(St(10849) + anterior + St(10850));
  combo->setCurrentIndex(SIN_USO);
}

void TFormMaquinasEscalado::CantidadCambiada(int fila)
{
  if (fila == FILAS) return;
  TCombo* siguiente = ElCombo(la_condicion(fila + 1));
  const int condicion = siguiente->currentIndex();
  PonerCondiciones(fila + 1);
  siguiente->setCurrentIndex(condicion);
  siguiente->setEnabled(siguiente->isEnabled() || !Texto(el_hasta(fila)).isEmpty());
}

void TFormMaquinasEscalado::ElegirCondicion(int fila, TCondicion condicion)
{
  Habilitar(la_condicion(fila));
  ElCombo(la_condicion(fila))->setCurrentIndex(condicion);
  CondicionCambiada(fila);
}

void TFormMaquinasEscalado::CondicionCambiada(int fila)
{
  const int condicion = ElCombo(la_condicion(fila))->currentIndex();
  if (condicion <= SIN_USO) return Limpiar(fila);
  HabilitarFila(fila, condicion == ACOTADA, true);
  if (condicion == ABIERTA) {
    if (fila == FILAS) return;
    Limpiar(fila + 1);
    return Habilitar(la_condicion(fila + 1), false);
  }
  QStringList mayores;
  for (const QString& cantidad : cantidades())
    if (textoae(cantidad) > Hasta(fila - 1)) mayores << cantidad;
  PonerElementos(el_hasta(fila), mayores);
  Habilitar(la_condicion(fila + 1));
  if (fila == FILAS - 1) ElegirCondicion(FILAS, ABIERTA);
}

// --- The record

void TFormMaquinasEscalado::LeerEscalado()
{
  const auto parte = [this](const char* nombre, int fila) {
    return r_lvp_por_nombre(m_valor, rop, Num(QString::fromLatin1(nombre), fila));
  };
  PonerTexto("ComboBoxUnidadPlotters", SiNo_a_boolean(leer_en_parte(m_valor, rop, "Atributos:M")) ? St(656) : St(347));
  Marcar("CheckBoxInterpolar");
  Limpiar(1);
  for (int i = 1; i <= FILAS && !parte("Precio ", i).isEmpty(); i++) {
    const QString hasta = parte("Cantidad Hasta ", i);
    if (i > 1) ElegirCondicion(i, hasta.isEmpty() || i == FILAS ? ABIERTA : ACOTADA);
    PonerTexto(el_hasta(i), hasta);
    CantidadCambiada(i);
    PonerTexto(el_valor(i), con_separador_decimal(parte("Precio ", i)));
    if (i > 1 && hasta.isEmpty()) break;
  }
}

void TFormMaquinasEscalado::EscribirEscalado()
{
  for (int i = 1; i <= FILAS; i++) {
    r_evp_por_nombre(m_valor, rop, Num("Cantidad Hasta ", i), Texto(el_hasta(i)));
    r_evp_por_nombre(m_valor, rop, Num("Precio ", i), Texto(el_valor(i)));
  }
  escribir_en_parte(m_valor, rop, "Atributos:N", Texto("CheckBoxInterpolar"));
  if (Visible("PanelUnidad"))
    escribir_en_parte(m_valor, rop, "Atributos:M", booleanaSN(Texto("ComboBoxUnidadPlotters") == St(656)));
}

// --- Checks

// The last section goes on for ever, so its value cannot move away from that of the section before it.
bool TFormMaquinasEscalado::ComprobarUltima(int abierta)
{
  if (!Texto(el_hasta(abierta)).isEmpty()) return true;
  if (abierta < 3) return Rechazar(el_hasta(1), St(10865));
  const QString valor = Texto(el_valor(abierta)), anterior = Texto(el_valor(abierta - 1));
  if (valor == anterior || (!valor.isEmpty() && Valor(abierta) == Valor(abierta - 1))) return true;
  const QString pregunta = St(856) + Texto(la_condicion(abierta)) + "\" (" + valor + St(857) + anterior + St(858);
  if (h_pregunta(St(855), St(855), pregunta)) PonerTexto(el_valor(abierta), anterior);
  Foco(el_valor(abierta));
  return false;
}

bool TFormMaquinasEscalado::ComprobarTramos(int acotadas)
{
  for (int i = 1; i <= acotadas; i++)
    for (const QString& control : {el_hasta(i), el_valor(i)})
      if (textoan(Texto(control)) <= 0) return Rechazar(control, Texto(control) + ": " + St(1012) + " [>0]");
  for (int i = 2; i <= acotadas; i++)
    if (Hasta(i) <= Hasta(i - 1))
      return Rechazar(el_hasta(i), Texto(el_hasta(i - 1)) + " -> " + Texto(el_hasta(i)) + ": " + St(1018));
  for (int i = 2; i <= acotadas; i++)
    if (!TotalesCrecen(i))
      return Rechazar(el_valor(i - 1), Texto(el_valor(i - 1)) + " -> " + Texto(el_valor(i)) + ": " + St(1017));
  return true;
}

// More copies must never cost less altogether. The section up to this row is tried at a few quantities.
bool TFormMaquinasEscalado::TotalesCrecen(int fila) const
{
  const qint64 paso = (Hasta(fila) - Hasta(fila - 1)) / 10;
  double anterior = 0;
  qint64 cantidad = Hasta(fila - 1);
  for (int muestra = 0; muestra < 100 && cantidad <= Hasta(fila); muestra++, cantidad += paso) {
    const double v = calcular_productividad_precio_segun_tabla(double(cantidad));
    const bool horas = m_clase.coste == TClaseEscalado::HORAS;
    if (horas && v == 0) continue;
    const double total = horas ? double(cantidad) / v : double(cantidad) * v;
    if (total < anterior) return false;
    anterior = total;
  }
  return true;
}

double TFormMaquinasEscalado::calcular_productividad_precio_segun_tabla(double cantidad) const
{
  int i = 1;
  while (i < FILAS && !Texto(el_hasta(i)).isEmpty() && Hasta(i) < cantidad) i++;
  if (i == 1 || Texto(el_hasta(i)).isEmpty() || Hasta(i) == Hasta(i - 1)) return 0;
  return Valor(i - 1) + (Valor(i) - Valor(i - 1)) * (cantidad - Hasta(i - 1)) / (Hasta(i) - Hasta(i - 1));
}

bool TFormMaquinasEscalado::Comprobar()
{
  if (!ComprobarEscrito()) return false;
  const int abierta = FilaAbierta();
  if (!ComprobarUltima(abierta)) return false;
  return ComprobarTramos(abierta - 1);
}

void TFormMaquinasEscalado::ButtonAceptarClick()
{
  if (!Comprobar()) return;
  if (const int abierta = FilaAbierta(); abierta < FILAS) Limpiar(abierta + 1);
  EscribirEscalado();
  accept();
}
