#include "ui/ventana_lista.h"

#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/barra_analisis.h"
#include "ui/estilo.h"
#include "ui/ficha.h"
#include "ui/interfaz.h"

namespace
{
// A click on a text that is no link.
class TAlPulsar : public QObject
{
public:
  TAlPulsar(QWidget* control, std::function<void()> accion) : QObject(control), m_accion(std::move(accion))
  {
    control->installEventFilter(this);
    control->setCursor(Qt::PointingHandCursor);
  }
  bool eventFilter(QObject*, QEvent* evento) override
  {
    if (evento->type() != QEvent::MouseButtonRelease) return false;
    m_accion();
    return true;
  }

private:
  std::function<void()> m_accion;
};
}

TVentanaLista::TVentanaLista(const QString& nombre, const QString& rotulo, const trelacion& relacion_, int area_,
                             const QString& clave_)
    : TVentana(nombre, rotulo), ListView(new TLista), relacion(relacion_), area(area_), clave(clave_)
{
  textos.nombre = rotulo;
  textos.borrar_varios[0] = St(10518);
  textos.borrar_seguro[0] = St(10520);
}

void TVentanaLista::PonerFicha(TFicha* ficha_)
{
  ficha = ficha_;
  if (ficha) ficha->lista = this;
}

void TVentanaLista::ComponerLista(int opciones, const QString& explicacion, std::initializer_list<ui::Pieza> enlaces,
                                  std::initializer_list<ui::Pieza> pie, std::initializer_list<ui::Pieza> busqueda)
{
  using namespace ui;
  m_opciones = opciones;
  Fila cabecera{Titulo("LabelTitulo", textos.nombre), Hueco(1), Etiqueta("LabelResultado"), Etiqueta("LabelNumero"),
                Relleno()};
  if (opciones & BUSCAR) {
    for (const Pieza& pieza : busqueda) cabecera.Anadir(pieza);
    TCombo* busca = Combo("ComboBoxBuscar", {St(600)}, 34);
    busca->toma_propuesta = false;
    cabecera.Anadir(busca);
    cabecera.Anadir(Boton("ButtonBuscar", textos.buscar, "buscar", [this] { Buscar(Texto("ComboBoxBuscar")); }));
  }
  Fila acciones;
  if (opciones & NUEVO) acciones.Anadir(Boton("LabelNuevo", textos.nuevo, "nuevo", [this] { LabelNuevoClick(); }));
  if (opciones & COPIAR) acciones.Anadir(Boton("LabelCopiar", textos.copiar, "copiar", [this] { LabelCopiarClick(); }));
  for (const Pieza& enlace : enlaces) acciones.Anadir(enlace);
  acciones.Anadir(Relleno());
  if (opciones & COLORES)
    acciones.Anadir(Enlace("LabelEspacio", "Change the color of the lists", "color", [] { CambiarColorListas(); }));
  if (opciones & ANALIZAR) m_barra = new TBarraAnalisis(ListView, [this] { return Alcance(); });

  Columna contenido{cabecera};
  if (!explicacion.isEmpty()) contenido.Anadir(Parrafo("LabelExplicacion", explicacion));
  if (acciones.capa()->count() > 1)
    contenido.Anadir(acciones);
  else
    delete acciones.capa();
  if (m_barra) contenido.Anadir(m_barra);
  contenido.Anadir(Estirar(ListView));
  for (const Pieza& pieza : pie) contenido.Anadir(pieza);

  Fila izquierda;
  if (opciones & LISTAR)
    izquierda.Anadir(Boton("ButtonListar", "List ...", "imprimir", [this] { ButtonListarClick(); }));
  if (opciones & EXPORTAR)
    izquierda.Anadir(Boton("ButtonExportar", "Export data ...", "exportar", [this] { ButtonExportarClick(); }));
  Componer(contenido, {Boton("ButtonBorrar", "Delete", "borrar", [this] { ButtonBorrarClick(); }), izquierda, Relleno(),
                       Boton("ButtonCerrar", "Close", [this] { reject(); }),
                       BotonPrincipal("ButtonEditar", "View tab", [this] { EditarSeleccionado(); })});
  estilo::PonerLetra(Control("LabelResultado"), estilo::letra::nota);
  estilo::PonerLetra(Control("LabelNumero"), estilo::letra::nota);
  if (m_barra) {
    MostrarSi("BarraAnalisis", [this] { return servicios_ventanas.analizar && !m_analisis.nombre.isEmpty(); });
    PonerAnalisis(m_analisis);
    if (auto* totales = findChild<QLabel*>("LabelTotales"))
      new TAlPulsar(totales, [this] { AbrirAnalisis({.cual = TAperturaAnalisis::PRIMERO}); });
  }
  if (opciones & BUSCAR) AlCambiar("ComboBoxBuscar", [this] { ComboBoxBuscarChange(); });
  connect(ListView, &TLista::SeleccionCambiada, this, [this] { ListViewChange(); });
  connect(ListView, &TLista::Abierta, this, [this] {
    RenovarAjustes();
    EditarSeleccionado();
  });
}

void TVentanaLista::FormShow()
{
  if (m_opciones & BUSCAR) {
    const QStringList elementos = ElementosBusqueda();
    if (!elementos.isEmpty()) PonerElementos("ComboBoxBuscar", QStringList{St(600)} + elementos);
  }
  bool ok;
  if (!Cargada) {
    if (m_opciones & BUSCAR) PonerTexto("ComboBoxBuscar", St(600));
    ListView->Ordenar({});
    RellenarLista(ok);
  } else if (r_generacion(relacion) != generacion)  // kept since it was closed, while others worked
    RefrescarLista();
  ElegirNuevo();
  ListViewChange();
  if (!(m_opciones & BUSCAR)) return ListView->setFocus();
  PonerBotonBuscar();
  PonerFoco(Control("ComboBoxBuscar"));
}

bool TVentanaLista::AconsejarPantalla()
{
  if (screen()->geometry().width() >= 1280) return false;
  MostrarSugerencia(St(1047) + "$[" + windowTitle() + "].", false);
  return true;
}

bool TVentanaLista::Apuntar(const QString& id) const
{
  return ApuntarPorParte(relacion, clave, id);
}

void TVentanaLista::ElegirNuevo()
{
  const QString id = std::exchange(por_elegir, {});
  if (id.isEmpty() || ListView->SeleccionarId(id)) return;
  const TCursorGuardado apuntado(relacion);
  if (!Apuntar(id)) return;
  AnadirLineaConValorApuntado();
  ListView->SeleccionarId(id);
}

// Enter in the search box searches; anywhere else it opens the record.
void TVentanaLista::keyPressEvent(QKeyEvent* evento)
{
  const bool intro = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
  if (intro && Existe("ComboBoxBuscar") && Control("ComboBoxBuscar")->isAncestorOf(focusWidget())) {
    Buscar(Texto("ComboBoxBuscar"));
    return PonerFoco(Control("ComboBoxBuscar"));  // what is typed next is another search
  }
  if (evento->key() == Qt::Key_Delete && ListView->hasFocus() && Control("ButtonBorrar")->isEnabled())
    return ButtonBorrarClick();
  TVentana::keyPressEvent(evento);
}

// --- Searching and filling

QString TVentanaLista::Busqueda() const
{
  const QString texto = m_opciones & BUSCAR ? Texto("ComboBoxBuscar").trimmed() : QString();
  return texto == St(600) ? QString() : texto;
}

QString TVentanaLista::Alcance() const
{
  return ConAmbito(QString(buscado).remove(u'<').remove(u'>'));
}

QString TVentanaLista::ConAmbito(const QString& busqueda) const
{
  QStringList partes{busqueda, Ambito()};
  partes.removeAll(QString());
  return partes.join(" - ");
}

void TVentanaLista::Buscar(const QString& texto)
{
  PonerTexto("ComboBoxBuscar", texto.trimmed().isEmpty() ? St(600) : texto.trimmed());
  PonerBotonBuscar();
  bool ok;
  RellenarLista(ok);
  if (!Busqueda().isEmpty()) ListView->scrollToTop();  // "Update" keeps the place
}

// Whoever goes back to "<All>" need not press the button as well.
void TVentanaLista::ComboBoxBuscarChange()
{
  PonerBotonBuscar();
  bool ok;
  if (Texto("ComboBoxBuscar") != St(600)) return;
  RellenarLista(ok);
  ListView->scrollToTop();
}

void TVentanaLista::PonerBotonBuscar()
{
  const bool todos = Texto("ComboBoxBuscar") == St(600);
  PonerTexto("ButtonBuscar", todos && bloqueos_activos ? St(10385) : St(10387));
  Habilitar("ButtonBuscar", !todos || bloqueos_activos);
}

void TVentanaLista::ResolverPartes(trelacion fuente) const
{
  m_partes.clear();
  const tdescriptor_relacion* d = r_descriptor(fuente);
  for (const TColumna& c : ListView->Columnas()) {
    // Columns that stand for no part of their own are filled by the window's Celda.
    const bool existe = d && std::any_of(d->partes.begin(), d->partes.end(),
                                         [&](const tdescriptor_parte& p) { return misma_clave(p.nombre, c.id); });
    m_partes << (existe ? indice_parte_relacion_por_nombre(fuente, c.id) : 0);
  }
}

QString TVentanaLista::Celda(int columna, const tvalor& valor) const
{
  if (!Parte(columna)) return {};
  const QString texto = valor.texto(Parte(columna));
  const auto tipo = ListView->Columnas().at(columna).tipo;
  if (tipo == TColumna::NUMERO) return con_separador_decimal(texto);
  return tipo == TColumna::FECHA ? texto_fecha_a_ddmmaa_interfaz(texto) : texto;
}

bool TVentanaLista::Linea(const tvalor& valor, QStringList& celdas, int&) const
{
  const int columnas = int(ListView->Columnas().size());
  celdas.reserve(columnas);
  for (int i = 0; i < columnas; i++) celdas << Celda(i, valor);
  return true;
}

void TVentanaLista::RellenarDesde(trelacion fuente)
{
  ResolverPartes(fuente);
  const int parte_clave = indice_parte_relacion_por_nombre(fuente, clave);
  const int cuantos = r_cardinal(fuente);
  ListView->Empezar();
  const auto terminar = qScopeGuard([this] { ListView->Terminar(); });
  r_reset(fuente);
  const auto cerrar = qScopeGuard([fuente] { r_close(fuente); });
  tvalor v;
  for (int i = 0; i < cuantos && r_leer_siguiente_valor(fuente, v); i++) {
    if (cuantos > 5000 && i % 500 == 0) h_espere(St(10515), double(i + 1) / cuantos);
    QStringList celdas;
    int estado = 0;
    if (Linea(v, celdas, estado)) ListView->Anadir(v.texto(parte_clave), celdas, estado);
  }
}

void TVentanaLista::RellenarLista(bool& ok)
{
  ok = false;
  CursorEsperar();
  generacion = r_generacion(relacion);
  const auto otra_vez = qScopeGuard([&] {
    if (!ok) generacion = 0;
  });
  const QString busqueda = Busqueda();
  const int posicion = r_ordinal_valor_apuntado(relacion);
  trelacion fuente = relacion;
  if (!busqueda.isEmpty()) {
    bool copiada;
    r_copiar_por_busqueda(fuente, relacion, partes_busqueda, busqueda, copiada);
    if (!copiada) return CursorNormal();
  }
  const trelacion buscada = fuente;
  Fuente(fuente);
  if (buscada != fuente && buscada != relacion) r_eliminar(buscada);
  RellenarDesde(fuente);
  if (fuente != relacion) r_eliminar(fuente);
  if (r_cardinal(relacion) > 5000) h_espere_out();
  if (posicion >= 0) r_seek(relacion, posicion);
  buscado = busqueda;
  Cargada = true;
  PonerTexto("LabelResultado", busqueda.isEmpty() ? textos.existentes : St(10348));
  PonerNumero();
  Rellenada();
  CursorNormal();
  ListViewChange();
  ok = true;
}

void TVentanaLista::PonerNumero()
{
  PonerTexto("LabelNumero", componer_singular_plural(St(10318), ListView->Filas()));
  if (m_opciones & LISTAR) Habilitar("ButtonListar", ListView->Filas() > 0);
  if (m_opciones & EXPORTAR) Habilitar("ButtonExportar", ListView->Filas() > 0);
}

void TVentanaLista::PonerNumeroCambiado()
{
  PonerNumero();
  if (!textos.uno.isEmpty()) PonerTexto("LabelNumero", componer_singular_plural(textos.uno, ListView->Filas()));
}

void TVentanaLista::RefrescarLista()
{
  const QString id = ListView->IdSeleccionada();
  const int fila = ListView->Seleccionada();
  const int altura = ListView->verticalScrollBar()->value(), lado = ListView->horizontalScrollBar()->value();
  bool ok;
  RellenarLista(ok);
  if (fila >= 0 && !ListView->SeleccionarId(id) && fila < ListView->Filas()) ListView->Seleccionar(fila);
  ListView->verticalScrollBar()->setValue(altura);
  ListView->horizontalScrollBar()->setValue(lado);
}

void TVentanaLista::OlvidarFilas()
{
  for (QWidget* ventana : QApplication::topLevelWidgets()) {
    auto* lista = qobject_cast<TVentanaLista*>(ventana);
    if (!lista || !lista->Cargada) continue;
    lista->Cargada = false;
    lista->ListView->Empezar();
    lista->ListView->Terminar();
    bool ok;
    if (lista->isVisible()) lista->RellenarLista(ok);
  }
}

// --- One row

void TVentanaLista::ApuntarSeleccionado(bool& ok)
{
  ok = false;
  const QString codigo = ListView->IdSeleccionada();
  if (codigo.isEmpty()) return;
  ok = ApuntarPorParte(relacion, clave, codigo);
  if (ok) return;
  bool rehecho;
  r_indice_rehacer(relacion, {}, rehecho);
  ok = ApuntarPorParte(relacion, clave, codigo);
  if (!ok) h_mensaje_key(St(10120) + ": " + codigo + ".");
}

void TVentanaLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok && ficha) ficha->EditarApuntado();
}

bool TVentanaLista::LineaApuntada(QString& codigo, QStringList& celdas, int& estado) const
{
  tvalor v;
  if (!r_leer_valor_apuntado(relacion, v)) return false;
  ResolverPartes(relacion);
  codigo = r_lvp_por_nombre(v, relacion, clave);
  return Linea(v, celdas, estado);
}

void TVentanaLista::SeleccionarApuntado()
{
  tvalor v;
  if (r_leer_valor_apuntado(relacion, v)) ListView->SeleccionarId(r_lvp_por_nombre(v, relacion, clave));
}

void TVentanaLista::ActualizarLineaSeleccionada()
{
  QString codigo;
  QStringList celdas;
  int estado = 0;
  if (!LineaApuntada(codigo, celdas, estado)) return;
  const int fila = ListView->Fila(codigo);
  if (fila < 0) return;
  ListView->Cambiar(fila, celdas);
  ListView->PonerEstado(fila, estado);
}

void TVentanaLista::AnadirLineaConValorApuntado()
{
  QString codigo;
  QStringList celdas;
  int estado = 0;
  if (!LineaApuntada(codigo, celdas, estado) || ListView->Fila(codigo) >= 0) return;
  const bool primera = ListView->ColumnaOrden() == ListView->Columnas().value(0).id && ListView->SentidoOrden() < 0;
  ListView->Insertar(primera ? 0 : ListView->Filas(), codigo, celdas, estado);
  PonerNumeroCambiado();
}

void TVentanaLista::BorrarLineasSeleccionadas()
{
  ListView->BorrarSeleccionadas();
  PonerNumeroCambiado();
}

void TVentanaLista::ListViewChange()
{
  const int n = ListView->NumeroSeleccionadas();
  Habilitar("ButtonEditar", n == 1);
  Habilitar("ButtonBorrar", n == 1 || (n > 1 && !textos.borrar_varios_titulo.isEmpty()));
  if (!(m_opciones & COPIAR)) return;
  Habilitar("LabelCopiar", n == 1);
  if (!textos.copiar_elegida.isEmpty()) PonerTexto("LabelCopiar", n == 1 ? textos.copiar_elegida : textos.copiar);
}

void TVentanaLista::LabelNuevoClick()
{
  if (ficha) ficha->CrearNuevo(false);
}

void TVentanaLista::LabelCopiarClick()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok && ficha) ficha->CrearNuevo(true);
}

// --- Deleting

bool TVentanaLista::ConfirmarBorrado(int numero)
{
  const QString perdido = "\n\n" + PerdidoAlBorrar().trimmed();
  if (numero == 1)
    return h_pregunta(textos.borrar_titulo, textos.borrar_titulo, (textos.borrar_pregunta + perdido).trimmed());
  const auto pregunta = [&](const QString(&partes)[2]) {
    return partes[0].trimmed() + u' ' + QString::number(numero) + u' ' + partes[1].trimmed();
  };
  const QString& titulo = textos.borrar_varios_titulo;
  return h_pregunta(titulo, titulo, (pregunta(textos.borrar_varios) + perdido).trimmed()) &&
         h_pregunta(titulo, titulo, pregunta(textos.borrar_seguro));
}

void TVentanaLista::ButtonBorrarClick()
{
  const int numero = ListView->NumeroSeleccionadas();
  if (!numero || !PermisoVentana(area, derecho_ventana::BORRAR) || !ConfirmarBorrado(numero)) return;
  numero == 1 ? BorrarUno() : BorrarVarios();
  ListViewChange();
}

void TVentanaLista::BorrarUno()
{
  CursorEsperar();
  const QString codigo = ListView->IdSeleccionada();
  bool hallado, ok = false;
  QString motivo;
  {
    const TBloqueo bloqueo(relacion);
    ApuntarSeleccionado(hallado);
    if (hallado) motivo = ValorApuntadoEnUso(relacion) ? St(10321) : MotivoDeQuedarse();
    if (hallado && motivo.isEmpty()) {
      r_recordar_borrados(relacion, {codigo});
      r_eliminar_valor_apuntado(relacion, ok);
      if (!ok) {
        motivo = St(901);
        d_track("Eve borrar " + objectName() + " " + codigo);
      }
    }
  }
  CursorNormal();
  if (!motivo.isEmpty()) h_mensaje_key(motivo);
  if (!ok) return;
  ListView->Borrar(QStringList{codigo});
  PonerNumeroCambiado();
  Borradas({codigo});
}

// Marks what may go and deletes it in one pass, all under one lock. Only rows whose record is gone leave the list.
void TVentanaLista::BorrarVarios()
{
  const QStringList elegidos = ListView->IdsSeleccionadas();
  QStringList borrados, motivos;
  bool ok;
  {
    const TBloqueo bloqueo(relacion);
    r_marcar_valores_off(relacion, marca_general, {}, ok);
    if (!ok) return d_track("Eve desmarcar " + objectName());
    h_espere(St(10289), 0.4);
    for (int i = 0; i < elegidos.size(); i++) {
      const double hecho = double(i + 1) / double(elegidos.size());
      h_espere(textos.borrando.isEmpty() ? St(10289) : textos.borrando, hecho);
      ActualizarPorcentajeBloqueoRelacion(relacion, hecho);
      if (!ApuntarPorParte(relacion, clave, elegidos.at(i))) {
        d_track("Eve borrar " + objectName() + " " + elegidos.at(i));
        continue;
      }
      const QString motivo = ValorApuntadoEnUso(relacion) ? St(10321) : MotivoDeQuedarse();
      if (!motivo.isEmpty()) {
        if (!motivos.contains(motivo)) motivos << motivo;
        continue;
      }
      r_marcar_valor_apuntado_on(relacion, marca_general, ok);
      if (ok) borrados << elegidos.at(i);
    }
    h_espere(St(10289), 0.7);
    ok = borrados.isEmpty();
    if (!ok) r_recordar_borrados(relacion, borrados);
    if (!ok) r_eliminar_valores_marcados(relacion, marca_general, {}, ok);
  }
  h_espere_out();
  CursorNormal();
  if (!motivos.isEmpty()) h_mensaje_key(motivos.join(u' '));
  if (!ok) {
    d_track("Eve borrar marcados " + objectName());
    return h_mensaje_key(St(901));
  }
  ListView->Borrar(borrados);
  PonerNumeroCambiado();
  Borradas(borrados);
}

// --- Paper, files, analysis

void TVentanaLista::ButtonListarClick()
{
  TListado listado;
  listado.nombre = textos.nombre;
  listado.subtitulo = texto_quizas_vacio(buscado);
  listado.opciones = textos.opciones_listado;
  bool ok;
  if (servicios_ventanas.listar) servicios_ventanas.listar(*ListView, listado, ok);
}

void TVentanaLista::ButtonExportarClick()
{
  bool ok;
  if (servicios_ventanas.exportar) servicios_ventanas.exportar(*ListView, textos.nombre, textos.opciones_listado, ok);
}

void TVentanaLista::PonerAnalisis(const TAnalisis& analisis)
{
  m_analisis = analisis;
  if (m_analisis.area < 0) m_analisis.area = area;
  if (m_barra) m_barra->Poner(m_analisis);
}

void TVentanaLista::AbrirAnalisis(const TAperturaAnalisis& apertura)
{
  if (m_barra) m_barra->Abrir(apertura);
}
