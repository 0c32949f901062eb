#pragma once
#include "ui/lista.h"
#include "ui/servicios.h"
#include "ui/ventana.h"

class TBarraAnalisis;
class TFicha;

// The window of a table: its records as rows, with search, sorting, new, copy, delete, print, export and analysis.
// A list states its columns and texts; a column shows the part of the record that bears its id.
class TVentanaLista : public TVentana
{
  Q_OBJECT
public:
  TVentanaLista(const QString& nombre, const QString& rotulo, const trelacion& relacion, int area,
                const QString& clave = QStringLiteral("Código"));

  virtual void RellenarLista(bool& ok);
  virtual void RefrescarLista();  // keeps the place and the selection
  virtual void ApuntarSeleccionado(bool& ok);
  virtual void EditarSeleccionado();
  virtual void SeleccionarApuntado();
  virtual void ActualizarLineaSeleccionada();
  virtual void AnadirLineaConValorApuntado();
  virtual void BorrarLineasSeleccionadas();
  virtual void ButtonBorrarClick();
  virtual void LabelNuevoClick();
  virtual void LabelCopiarClick();
  virtual void ButtonListarClick();
  virtual void ButtonExportarClick();
  void AbrirAnalisis(const TAperturaAnalisis& apertura = {});
  // Somebody else works here now, or his rights have changed: no list kept all session shows what it showed before.
  static void OlvidarFilas();
  virtual void ListViewChange();  // which buttons the selection allows

  void PonerFicha(TFicha* ficha);
  // The search text; empty for all records.
  virtual QString Busqueda() const;
  QString Alcance() const;  // which records it shows, for its reports; empty: all
  virtual void Buscar(const QString& texto);

  TLista* ListView;
  bool Cargada = false;
  int MomentoListas = -1;
  QString por_elegir;  // a new record: selected when the window is next shown, whatever its rows were sought by

protected:
  // What the window offers besides "View tab", "Delete" and "Close".
  enum TOpcion {
    BUSCAR = 1,
    NUEVO = 2,
    COPIAR = 4,
    LISTAR = 8,
    EXPORTAR = 16,
    ANALIZAR = 32,
    COLORES = 64,
    TODO = 127
  };
  // Composes the window around `ListView`: `enlaces` stand with its actions, `pie` below the rows, `busqueda` in front
  // of the search box.
  void ComponerLista(int opciones, const QString& explicacion, std::initializer_list<ui::Pieza> enlaces = {},
                     std::initializer_list<ui::Pieza> pie = {}, std::initializer_list<ui::Pieza> busqueda = {});
  // How the rows may be analysed, for lists with ANALIZAR; before or after the window is composed.
  void PonerAnalisis(const TAnalisis& analisis);

  // Tells who looks at many columns on a narrow screen. False: this one is wide enough.
  bool AconsejarPantalla();

  // Hooks
  // Narrows the source further; a temporary relation given back is deleted after the fill.
  virtual void Fuente(trelacion& fuente) { Q_UNUSED(fuente); }
  virtual QString Celda(int columna, const tvalor& valor) const;  // columna: position in ListView->Columnas()
  // The whole row; false leaves the record out.
  virtual bool Linea(const tvalor& valor, QStringList& textos, int& estado) const;
  virtual void Rellenada() {}  // totals, captions
  virtual QStringList ElementosBusqueda() const { return {}; }
  virtual QString Ambito() const { return {}; }  // what the rows are narrowed by besides the search
  QString ConAmbito(const QString& busqueda) const;
  virtual bool ConfirmarBorrado(int numero);
  // Why the record pointed at has to stay. The user reads it once its table is free again.
  virtual QString MotivoDeQuedarse() const { return {}; }
  virtual void Borradas(const QStringList& codigos) { Q_UNUSED(codigos); }
  // What goes along with the selected rows, or can no longer be done without them; the question says it.
  virtual QString PerdidoAlBorrar() { return {}; }
  // The selected row or rows, after the user has confirmed it.
  virtual void BorrarUno();
  virtual void BorrarVarios();
  virtual void ComboBoxBuscarChange();

  virtual bool Apuntar(const QString& id) const;  // the table, at the record of a row
  void ElegirNuevo();

  void FormShow() override;
  void keyPressEvent(QKeyEvent* evento) override;
  virtual void PonerNumero();
  void PonerNumeroCambiado();                                       // after rows have come or gone
  int Parte(int columna) const { return m_partes.value(columna); }  // part number behind a column; 0: none

  const trelacion& relacion;
  int area;
  QString clave;
  QString buscado;          // what the rows were sought by: the box may hold another text by now
  quint64 generacion = 0;   // of the table when the list was filled: shown again, it is filled anew if that has changed
  QString partes_busqueda;  // names between bars; empty: every part
  TFicha* ficha = nullptr;
  struct TTextos {
    QString nombre;  // plural, also the title of the printed list
    QString nuevo, copiar = QStringLiteral("Copy");
    QString copiar_elegida;  // while there is a row to copy
    QString existentes;      // "Existing customers: "
    QString uno;             // "customer": what is counted once rows were added or deleted
    QString buscar = QStringLiteral("Search");
    QString borrar_titulo, borrar_pregunta;  // one row
    // Before and after the number. Lists without the title delete one row at a time.
    QString borrar_varios_titulo, borrar_varios[2], borrar_seguro[2];
    QString borrando;  // "Deleting customers ..."
    int opciones_listado = 0;
  } textos;

private:
  void PonerBotonBuscar();
  void ResolverPartes(trelacion fuente) const;
  void RellenarDesde(trelacion fuente);
  bool LineaApuntada(QString& codigo, QStringList& textos, int& estado) const;

  mutable QList<int> m_partes;
  int m_opciones = 0;
  TAnalisis m_analisis;
  TBarraAnalisis* m_barra = nullptr;
};
