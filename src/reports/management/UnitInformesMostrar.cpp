/*
 * Loads the page files of a text report into memory and shows them one sheet at a time in a modal
 * window, from which the whole report can be printed. MostrarInforme runs a generator and, if that
 * returns true, hands the name to r_listado_mostrar, which reads the pages before it opens the
 * window. The window then works on its own copy, so turning pages and printing do not go back to
 * the files.
 */
#include "reports/management/UnitInformesMostrar.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "reports/management/hoja_informe.h"
#include "reports/reports.h"
#include "tables/relacion.h"
#include "ui/estilo.h"
#include "ui/impresora.h"

using namespace ui;

namespace
{
constexpr int con_enlaces = 5;  // so many pages are chosen by links, more in a list
}

TFormInformesMostrar::TFormInformesMostrar(const QList<QStringList>& paginas, const QString& rotulo)
    : TVentana("FormInformesMostrar", rotulo.isEmpty() ? "Viewing reports" : rotulo),
      m_paginas(paginas),
      m_titulo(rotulo),
      m_hoja(new QTextEdit)
{
  maximizada = true;
  m_hoja->setObjectName("Memo");
  m_hoja->setReadOnly(true);
  m_hoja->setFixedWidth(AnchoHojaInforme());

  const int n = int(paginas.size());
  Fila eleccion{Etiqueta("LabelPagina", St(n == 1 ? 10771 : 10772))};
  if (n > con_enlaces) {
    QStringList numeros;
    for (int i = 1; i <= n; ++i) numeros << QString::number(i);
    eleccion.Anadir(ComboLista("ComboBoxPaginaActual", numeros, 4));
    eleccion.Anadir(Etiqueta("LabelPaginasTotales", "of " + QString::number(n)));
  } else if (n > 1) {
    for (int i = 1; i <= n; ++i)
      eleccion.Anadir(Enlace(Num("LabelPagina", i), QString::number(i), [this, i] { CargarPagina(i); }));
  }
  Componer(Columna{Estirar(Fila{Relleno(), m_hoja, Relleno()})},
           {Boton("ButtonConfigurarImpresora", "Printer ...", [this] { ElegirImpresora(this); }), Relleno(), eleccion,
            Relleno(), Boton("Button1", "Close", [this] { reject(); }),
            BotonPrincipal("Button2", "Print", [this] { Imprimir(); })});
  if (n > con_enlaces)
    AlCambiar("ComboBoxPaginaActual", [this] { CargarPagina(textoae(Texto("ComboBoxPaginaActual"))); });
  CargarPagina(1);
}

void TFormInformesMostrar::CargarPagina(int pagina)
{
  const int n = int(m_paginas.size());
  // At least one page is needed, or the bounds of the clamp would be reversed; r_listado_mostrar
  // opens no window for an empty list. With 7 pages, 0 becomes 1 and 9 becomes 7.
  pagina = std::clamp(pagina, 1, n);
  PonerHojaInforme(*m_hoja, m_paginas[pagina - 1]);
  // Writing the number back makes the list show the page after clamping. With links, the current
  // one turns bold instead; a single page has no links, so the loop must not look for them.
  if (n > con_enlaces) return PonerTexto("ComboBoxPaginaActual", QString::number(pagina));
  for (int i = 1; n > 1 && i <= n; ++i) {
    QFont letra = estilo::fuente(estilo::letra::normal);
    letra.setBold(i == pagina);
    Control(Num("LabelPagina", i))->setFont(letra);
  }
}

void TFormInformesMostrar::Imprimir()
{
  if (!PrepararImpresora(this, m_titulo)) return;
  EntregarDocumento(TPaginas(DocumentoInforme(m_paginas, m_titulo)), {}, "The printer did not take the report.");
}

void r_listado_mostrar(const QString& nombre, const QString& rotulo)
{
  QList<QStringList> paginas;
  const int numero = r_listado_numero_paginas(nombre);
  for (int i = 1; i <= numero; ++i) {
    bool ok;
    paginas << LeerLineas(r_listado_fichero(nombre, i), ok);
    // One unreadable page stops everything before the window exists, so a report with gaps is not
    // shown.
    if (!ok) throw ErrorES(St(901));
  }
  if (!paginas.isEmpty()) TFormInformesMostrar(paginas, rotulo).MostrarModal();
}

void MostrarInforme(const QString& nombre, const QString& rotulo, const std::function<bool()>& generar)
{
  bool hay = false;
  {
    // The inner block ends the wait before the modal window opens.
    const TEspera cursor;
    hay = generar();
  }
  if (hay) r_listado_mostrar(nombre, rotulo);
}
