#include "purchasing/calculadora_papel.h"

#include "common/Txt.h"
#include "estimation/pru.h"

using namespace ui;

namespace
{
constexpr double hojas_resma = 500;
constexpr auto KGS = "EditKgs", RESMAS = "EditResmas", HOJAS = "EditHojas";
}

Pieza TCalculadoraPapel::Grupo()
{
  QLineEdit* resmas = Edit(RESMAS, 9);
  resmas->setToolTip("1 ream is always 500 sheets");
  return ui::Grupo("GroupBoxCalculadoraPapel", "Calculator of paper and media",
                   Fila{"Kgs:", Edit(KGS, 9), "Reams:", resmas, "Sheets:", Edit(HOJAS, 9),
                        Boton("ButtonCopiarKgs", "Use as quantity",
                              [this] {
                                if (m_ventana.ComprobarNumero(KGS)) Copiar();
                              }),
                        Relleno()},
                   Parrafo("LabelKgsResma", {}));
}

void TCalculadoraPapel::Preparar()
{
  m_ventana.TomaNumero(KGS);
  m_ventana.TomaNumero(RESMAS);
  m_ventana.TomaNumero(HOJAS, tnumero::ENTERO);
  m_ventana.AlCambiar(KGS, [this] { DesdeKgs(); });
  m_ventana.AlCambiar(RESMAS, [this] { DesdeResmas(); });
  m_ventana.AlCambiar(HOJAS, [this] { DesdeHojas(); });
  m_ventana.MostrarSi("GroupBoxCalculadoraPapel", [this] { return m_kgs_resma > 0; });
  // Enter goes on to the window, which would store the quantity of before. One that is the same changes no amount.
  for (const char* caja : {KGS, RESMAS, HOJAS})
    QObject::connect(m_ventana.Control<QLineEdit>(caja), &QLineEdit::returnPressed, &m_ventana, [this, caja] {
      const bool otra = m_ventana.SeLee(caja) && m_ventana.Numero(KGS) != m_ventana.Numero(m_cantidad);
      if (otra && !m_ventana.Texto(KGS).isEmpty()) Copiar();
    });
}

void TCalculadoraPapel::Copiar()
{
  m_ventana.PonerTexto(m_cantidad, m_ventana.Texto(KGS));
  if (m_copiado) m_copiado();
  m_ventana.AplicarReglas();
}

void TCalculadoraPapel::PonerArticulo(const TRegistro& articulo)
{
  const bool en_kgs = articulo && misma_clave(articulo.texto("Unidad Medida"), "KG");
  m_kgs_resma = en_kgs ? KgsPorResma(articulo.valor) : 0;
  m_ventana.PonerTexto("LabelKgsResma", St(10613) + realat(0, 4, m_kgs_resma));
  CantidadCambiada();
}

void TCalculadoraPapel::CantidadCambiada()
{
  if (m_kgs_resma <= 0) return;
  m_ventana.PonerTexto(KGS, m_ventana.Texto(m_cantidad));
  DesdeKgs();
}

void TCalculadoraPapel::Poner(const char* caja, double valor, int decimales)
{
  m_ventana.PonerTexto(caja, valor == 0 ? QString() : realat(0, decimales, valor));
}

// Whole sheets, and the reams that they are.
void TCalculadoraPapel::DesdeKgs()
{
  const double hojas = std::round(m_ventana.Numero(KGS) / m_kgs_resma * hojas_resma);
  Poner(HOJAS, hojas, 0);
  Poner(RESMAS, hojas / hojas_resma, 4);
}

void TCalculadoraPapel::DesdeResmas()
{
  Poner(KGS, m_ventana.Numero(RESMAS) * m_kgs_resma, 2);
  Poner(HOJAS, m_ventana.Numero(RESMAS) * hojas_resma, 0);
}

void TCalculadoraPapel::DesdeHojas()
{
  const double resmas = m_ventana.Numero(HOJAS) / hojas_resma;
  Poner(RESMAS, resmas, 4);
  Poner(KGS, resmas * m_kgs_resma, 2);
}
