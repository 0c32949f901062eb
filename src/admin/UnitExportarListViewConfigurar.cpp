#include "admin/UnitExportarListViewConfigurar.h"

#include "admin/listas.h"
#include "admin/textos_listado.h"

using namespace ui;

namespace
{
const QString separadores = QStringLiteral(";,\t");
}

TFormExportarListViewConfigurar::TFormExportarListViewConfigurar(const TLista* lista, int opciones,
                                                                 const TExportacion& exportacion)
    : TVentana(QStringLiteral("FormExportarListViewConfigurar"), QStringLiteral("Export data")),
      m_columnas(
          Lista(QStringLiteral("ListViewColumnas"), {{QStringLiteral("Columna"), QStringLiteral("Column"), 220}}))
{
  m_columnas->PonerMarcas(true);
  m_columnas->PonerOrdenable(false);
  for (const auto& columna : exportacion.columnas)
    m_columnas->Marcar(m_columnas->Anadir(columna.titulo, {columna.titulo}), columna.incluida);

  Columna contenido{
      Radio("RadioButtonTodos", RotuloTodos(lista, opciones)),
      Radio("RadioButtonSeleccionados", RotuloSeleccionados(lista, opciones)),
      Hueco(),
      Fila{Estirar(m_columnas), Columna{Boton("ButtonSubir", "Up", [this] { Mover(-1); }),
                                        Boton("ButtonBajar", "Down", [this] { Mover(1); }), Relleno()}},
      Check("CheckBoxNombres", "Include column names"),
      Formulario{{"Separator:", ComboLista("ComboBoxSeparador", {"; (semicolon)", ", (comma)", "Tab"}, 16)}},
  };
  if (!(opciones & opcion_listado::INFORME))
    contenido.Anadir(Parrafo("LabelNota", "Only the data shown in the list are exported."));
  Fila izquierda;
  if (opciones & (opcion_listado::CORREO_CLIENTES | opcion_listado::CORREO_PROVEEDORES))
    izquierda.Anadir(Boton("ButtonCorreos", "Copy e-mail addresses", "correo", [this] {
      solo_correos = true;
      accept();
    }));
  Componer(contenido, {izquierda, Relleno(), Boton("ButtonCancelar", "Cancel", [this] { reject(); }),
                       BotonPrincipal("ButtonAceptar", "OK", [this] { accept(); })});

  Marcar("RadioButtonTodos", !exportacion.solo_seleccionados);
  Marcar("RadioButtonSeleccionados", exportacion.solo_seleccionados);
  Habilitar("RadioButtonSeleccionados", lista->NumeroSeleccionadas() > 0);
  Marcar("CheckBoxNombres", exportacion.incluir_nombres);
  ElCombo("ComboBoxSeparador")->setCurrentIndex(int(separadores.indexOf(exportacion.separador)));
  m_columnas->Seleccionar(0);
}

void TFormExportarListViewConfigurar::Mover(int pasos)
{
  const int fila = m_columnas->Seleccionada(), destino = fila + pasos;
  if (fila < 0 || destino < 0 || destino >= m_columnas->Filas()) return;
  const QString titulo = m_columnas->Id(fila);
  const bool incluida = m_columnas->Marcada(fila);
  m_columnas->Borrar(fila);
  m_columnas->Marcar(m_columnas->Insertar(destino, titulo, {titulo}), incluida);
  m_columnas->Seleccionar(destino);
}

TExportacion TFormExportarListViewConfigurar::Exportacion() const
{
  TExportacion e;
  for (int i = 0; i < m_columnas->Filas(); ++i) e.columnas += {m_columnas->Id(i), m_columnas->Marcada(i)};
  e.incluir_nombres = Marcado("CheckBoxNombres");
  e.solo_seleccionados = Marcado("RadioButtonSeleccionados");
  e.separador = separadores[ElCombo("ComboBoxSeparador")->currentIndex()];
  return e;
}
