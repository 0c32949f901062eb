#include "ui/barra_analisis.h"

#include "common/Txt.h"
#include "ui/diseno.h"
#include "ui/estilo.h"
#include "ui/lista.h"
#include "ui/servicios.h"

namespace
{
constexpr int ENTRE = estilo::paso(2);
}

TBarraAnalisis::TBarraAnalisis(TLista* lista, std::function<QString()> alcance)
    : m_lista(lista), m_alcance(std::move(alcance))
{
  setObjectName("BarraAnalisis");
  setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
  m_todo = ui::Enlace("LabelAnalisis", "Analysis and charts", "analizar", [this] { Abrir(); });
  m_menu = new QMenu(this);
  m_mas = ui::Enlace("LabelMasInformes", "More", "abajo",
                     [this] { m_menu->popup(m_mas->mapToGlobal(m_mas->rect().bottomLeft())); });
  m_cualquiera =
      ui::Enlace("ImageCentro", {}, "sugerencia", [this] { Abrir({.cual = TAperturaAnalisis::CUALQUIERA}); });
  m_cualquiera->setToolTip("Be surprised by any of the reports");
  for (TEnlace* enlace : {m_todo, m_mas, m_cualquiera}) enlace->setParent(this);
  connect(lista->header(), &QHeaderView::sectionCountChanged, this, [this] { Rehacer(); });
}

void TBarraAnalisis::Poner(const TAnalisis& analisis)
{
  m_analisis = analisis;
  Rehacer();
}

void TBarraAnalisis::Abrir(TAperturaAnalisis apertura)
{
  if (!servicios_ventanas.analizar || m_analisis.nombre.isEmpty()) return;
  apertura.alcance = m_alcance();
  servicios_ventanas.analizar(*m_lista, m_analisis, apertura);
}

// The links follow the columns shown and the rights of who is logged in.
void TBarraAnalisis::Rehacer()
{
  const TAnalisis visible = m_analisis.Visible(m_lista->Columnas());
  QStringList rotulos;
  for (const TInforme& i : visible.informes)
    rotulos << (i.enlace.isEmpty() ? visible.Titulo(i, m_lista->Columnas()) : i.enlace);
  if (visible.informes == m_puestos && rotulos.size() == m_enlaces.size() &&
      std::equal(rotulos.cbegin(), rotulos.cend(), m_enlaces.cbegin(),
                 [](const QString& rotulo, const TEnlace* enlace) { return enlace->text() == rotulo; }))
    return;
  qDeleteAll(std::exchange(m_enlaces, {}));
  m_puestos = visible.informes;
  for (int i = 0; i < m_puestos.size(); ++i) {
    const auto abrir = [this, informe = m_puestos.at(i)] { Abrir({TAperturaAnalisis::INFORME, informe, {}}); };
    TEnlace* enlace = ui::Enlace(QStringLiteral("LabelInforme%1").arg(i + 1), rotulos.at(i), abrir);
    enlace->setParent(this);
    m_enlaces << enlace;
  }
  updateGeometry();
  Colocar();
}

QSize TBarraAnalisis::sizeHint() const
{
  int ancho = m_todo->sizeHint().width() + ENTRE + m_cualquiera->sizeHint().width();
  for (const TEnlace* enlace : m_enlaces) ancho += ENTRE + enlace->sizeHint().width();
  return {ancho, m_todo->sizeHint().height()};
}

QSize TBarraAnalisis::minimumSizeHint() const
{
  const int mas = m_enlaces.isEmpty() ? 0 : ENTRE + m_mas->sizeHint().width();
  return {m_todo->sizeHint().width() + mas + ENTRE + m_cualquiera->sizeHint().width(), m_todo->sizeHint().height()};
}

void TBarraAnalisis::Colocar()
{
  int x = 0;
  const auto poner = [&](TEnlace* enlace) {
    enlace->setGeometry(x, 0, enlace->sizeHint().width(), height());
    enlace->show();
    x += enlace->width() + ENTRE;
  };
  poner(m_todo);
  const bool caben = sizeHint().width() <= width();
  const int limite = caben ? width() : width() - (minimumSizeHint().width() - m_todo->sizeHint().width());
  m_menu->clear();
  for (TEnlace* enlace : std::as_const(m_enlaces))
    if (m_menu->isEmpty() && x + enlace->sizeHint().width() <= limite)
      poner(enlace);
    else {
      enlace->hide();
      m_menu->addAction(enlace->text(), enlace, &QToolButton::click);
    }
  m_mas->hide();
  if (!m_menu->isEmpty()) poner(m_mas);
  poner(m_cualquiera);
}

void TBarraAnalisis::resizeEvent(QResizeEvent*)
{
  Colocar();
}

void TBarraAnalisis::showEvent(QShowEvent* evento)
{
  Rehacer();
  QWidget::showEvent(evento);
}
