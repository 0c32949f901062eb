#include "quotes/list/UnitPresupuestosLista.h"

#include "admin/admin.h"
#include "admin/conjuntos.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/printing.h"
#include "quotes/quotes.h"
#include "tables/search/buscador.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"

TFormPresupuestosLista* FormPresupuestosLista = nullptr;

namespace
{
constexpr int ULTIMOS = 100;             // shown as "<Last quotes>"
constexpr int MUCHOS = 500;              // from here on all are shown only when the user insists
constexpr int COPIA_TRABAJO = 99800000;  // numbers above are working copies
constexpr int PACIENCIA = 700;           // milliseconds before a filling shows how far it has come

QList<TFormPresupuestosLista*> listas;

bool algun_texto_especial(const QString& texto)
{
  return texto == St(600) || texto == St(11182);
}

QString media(double suma, double lineas, int decimales = 2)
{
  return realat(0, decimales, suma / lineas);
}
}

// ---- The window ----

TFormPresupuestosLista::TFormPresupuestosLista(const QString& cliente)
    : TVentanaLista("FormPresupuestosLista", St(11204), rpr1, tarea::PRE, "Número"), m_cliente(cliente)
{
  using namespace ui;
  maximizada = cliente.isEmpty();
  textos.nombre = cliente.isEmpty() ? St(11204) : St(11204) + " · " + cliente;
  textos.nuevo = "Prepare a new quote";
  textos.copiar = St(11190);
  textos.borrar_titulo = St(11186);
  textos.borrar_pregunta = St(11187);
  textos.borrar_varios_titulo = St(11183);
  textos.borrar_varios[0] = St(10518);
  textos.borrar_varios[1] = St(11184);
  textos.borrar_seguro[0] = St(10520);
  textos.borrar_seguro[1] = St(11185);
  const auto entregar = [this](bool (*entrega)(const QStringList&)) { return [=, this] { EntregarOferta(entrega); }; };
  ComponerLista(BUSCAR | NUEVO | COPIAR | LISTAR | EXPORTAR | COLORES, {},
                {Boton("ButtonImprimir", "Print ...", "imprimir", entregar(ImprimirOferta)),
                 Boton("ButtonGenerarPDF", "PDF ...", "pdf", entregar(GenerarPdfOferta)),
                 Boton("ButtonEnviarEMail", "Send by e-mail ...", "correo", entregar(EnviarOferta)),
                 Boton("ButtonPrepararOT", "Prepare WO", [this] { ButtonPrepararOTClick(); })},
                {Fila{Etiqueta("LabelTotales"), Relleno(), Check("CheckBoxColumnasAgente", "Agent and commission"),
                      Hueco(2), Check("CheckBoxColumnasCliente", "Details of the customer"), Hueco(2),
                      Enlace("LabelConfiguracion", "Configure currency and documents", "ajustes",
                             [] { EditarConfiguracion(pagina_configuracion::DOCUMENTOS); })}},
                {Check("CheckBoxBusquedaRapida", "Express search"), Hueco(2)});
  PonerTexto("ButtonEditar", "View quote");
  Control("CheckBoxBusquedaRapida")
      ->setToolTip("Looks only at number, customer and job. Uncheck it to search everything that a quote holds.");
  for (const char* grupo : {"CheckBoxColumnasAgente", "CheckBoxColumnasCliente"})
    AlCambiar(grupo, [this] { CambiarColumnas(); });
  Mostrar("LabelTotales", TienePermiso(area, derecho::PRECIOS));
  PonerColumnas();
  listas << this;
}

TFormPresupuestosLista::~TFormPresupuestosLista()
{
  listas.removeOne(this);
}

void TFormPresupuestosLista::FormShow()
{
  if (FormPrincipal->TocaActualizarListas(MomentoListas)) CargarComboBuscar();
  if (!Cargada) {
    const bool ultimos = m_cliente.isEmpty() && r_cardinal(rpr1) > ULTIMOS;
    Marcar("CheckBoxBusquedaRapida", r_cardinal(rpr1) > MUCHOS);
    PonerTexto("ComboBoxBuscar", !m_cliente.isEmpty() ? m_cliente : ultimos ? St(11182) : St(600));
    PonerControlesBusqueda();
    bool ok;
    RellenarLista(ok);
    if (ultimos) ListView->Ordenar("Número", -1);
    if (textoae(TiempoAcumuladoSesionesEfectivo()) > 10) MostrarSugerencia(St(1079), false);
  } else if (r_generacion(rpr1) != generacion)
    RefrescarLista();
  if (!m_por_elegir.isEmpty()) ListView->SeleccionarId(std::exchange(m_por_elegir, {}));
  Mostrar("LabelTotales", TienePermiso(area, derecho::PRECIOS));
  ListViewChange();
  PonerFoco(Control("ComboBoxBuscar"));
}

// ---- Columns ----

void TFormPresupuestosLista::PonerColumnas()
{
  ListView->PonerColumnas(
      TLineasPresupuesto::Columnas(Marcado("CheckBoxColumnasAgente"), Marcado("CheckBoxColumnasCliente")));
  const QString fecha = "Fecha", trabajo = "Trabajo";
  const auto numero = [this](int a, int b) {
    const TCifrasPresupuesto &x = Cifras(a), &y = Cifras(b);
    return x.numero != y.numero ? (x.numero < y.numero ? -1 : 1) : x.variante - y.variante;
  };
  ListView->PonerComparacion("Número", numero);
  ListView->PonerComparacion(fecha, [this, fecha, numero](int a, int b) {
    const int orden = ListView->Comparar(fecha, a, b);
    return orden ? orden : numero(a, b);
  });
  // Equal customers, jobs and states begin with the newest quote.
  for (const QString columna : {"Cliente", "Trabajo", "Estado", "Acep."}) {
    const int sentido = columna == "Estado" ? -1 : 1;
    ListView->PonerComparacion(columna, [this, columna, fecha, sentido](int a, int b) {
      const int orden = ListView->Comparar(columna, a, b) * sentido;
      return orden ? orden : ListView->Comparar(fecha, b, a);
    });
  }
  ListView->PonerComparacion("Producto", [this, trabajo](int a, int b) {
    const int orden = ListView->Comparar("Producto", a, b);
    return orden ? orden : ListView->Comparar(trabajo, a, b);
  });
}

void TFormPresupuestosLista::CambiarColumnas()
{
  const QString orden = ListView->ColumnaOrden(), elegida = ListView->IdSeleccionada();
  const int sentido = ListView->SentidoOrden();
  PonerColumnas();
  if (ListView->Columna(orden) >= 0) ListView->Ordenar(orden, sentido);
  bool ok;
  RellenarLista(ok);
  ListView->SeleccionarId(elegida);
}

// ---- Searching ----

void TFormPresupuestosLista::CargarComboBuscar()
{
  MomentoListas = FormPrincipal->ContadorListas();
  m_clientes = FormPrincipal->ListaNombresClientes;
  if (!m_cliente.isEmpty() && !m_clientes.contains(m_cliente)) m_clientes.prepend(m_cliente);
  QStringList elementos{St(600)};
  if (r_cardinal(rpr1) > ULTIMOS) elementos.prepend(St(11182));
  PonerElementos("ComboBoxBuscar", elementos + m_clientes);
}

QString TFormPresupuestosLista::Busqueda() const
{
  const QString texto = Texto("ComboBoxBuscar").trimmed();
  return texto == St(600) ? QString() : texto;
}

void TFormPresupuestosLista::PonerControlesBusqueda()
{
  const QString texto = Texto("ComboBoxBuscar");
  const bool todos = algun_texto_especial(texto);
  PonerTexto("ButtonBuscar", St(todos ? 10385 : 10387));
  Control("ButtonBuscar")->setToolTip(St(todos ? 11200 : 11201));
  Habilitar("ButtonBuscar", !todos || bloqueos_activos);
  Habilitar("CheckBoxBusquedaRapida", !todos && textoan(texto) == 0);
}

void TFormPresupuestosLista::ComboBoxBuscarChange()
{
  if (Texto("ComboBoxBuscar") == St(600) && r_cardinal(rpr1) > MUCHOS &&
      !h_pregunta(windowTitle(), windowTitle(), St(1076)))
    PonerTexto("ComboBoxBuscar", St(11182));
  PonerControlesBusqueda();
  bool ok;
  if (algun_texto_especial(Texto("ComboBoxBuscar"))) RellenarLista(ok);
}

void TFormPresupuestosLista::Buscar(const QString& texto)
{
  if (texto.trimmed().isEmpty()) PonerTexto("ComboBoxBuscar", St(r_cardinal(rpr1) > MUCHOS ? 11182 : 600));
  PonerControlesBusqueda();
  AnadirASecuencia("[Busqueda expres = " + booleanaSiNo(Marcado("CheckBoxBusquedaRapida")) + "]");
  if (algun_texto_especial(Texto("ComboBoxBuscar")))
    RefrescarLista();
  else {
    bool ok;
    RellenarLista(ok);
  }
  PonerFoco(Control("ComboBoxBuscar"));
}

// ---- Filling ----

// A quote of a set stands for the whole set.
void TFormPresupuestosLista::RecorrerNumero(const QString& numero, TUnirConjuntos& trabajos) const
{
  const auto extraer = [](const QString& parte, const QString& valor,
                          const std::function<void(const tvalor&)>& tratar) {
    trelacion hallados = 0;
    copia_con_apuntar_completo = true;
    if (!extraer_registros(rpr1, parte, valor, hallados)) return;
    Recorrer(hallados, [&](const tvalor& v) {
      tratar(v);
      return true;
    });
    r_eliminar(hallados);
  };
  const int conjunto = indice_parte_relacion_por_nombre(rpr1, "Conjunto nº");
  QStringList conjuntos;
  extraer("Número", numero, [&](const tvalor& v) {
    if (!VeRegistro(rpr1, v)) return;
    if (v.vacio(conjunto))
      trabajos.Anadir(v);
    else if (!conjuntos.contains(v.texto(conjunto)))
      conjuntos << v.texto(conjunto);
  });
  for (const QString& c : conjuntos) extraer("Conjunto nº", c, [&](const tvalor& v) { trabajos.Anadir(v); });
}

void TFormPresupuestosLista::RecorrerBusqueda(const QString& busqueda, TUnirConjuntos& trabajos) const
{
  if (textoan(busqueda) > 0) return RecorrerNumero(busqueda.section(u'/', 0, 0), trabajos);
  const bool ultimos = busqueda == St(11182);
  std::optional<TBuscador> buscador;
  if (!busqueda.isEmpty() && !ultimos) {
    const char* partes = m_clientes.contains(busqueda)       ? "Cliente"
                         : Marcado("CheckBoxBusquedaRapida") ? "Cliente/Trabajo/Trabajo 2/Trabajo 3/Trabajo 4"
                                                             : "";
    bool ok;
    buscador.emplace(rpr1, partes, busqueda, ok);
  }
  const int parte_agente = indice_parte_relacion_por_nombre(rpr1, "Codigo Agente");

  const TBloqueo bloqueo(rpr1);
  const int total = r_cardinal(rpr1), desde = ultimos ? std::max(0, total - ULTIMOS) : 0;
  if (total == 0) return;
  QElapsedTimer reloj;
  reloj.start();
  bool con_espera = false;
  r_seek(rpr1, desde);
  r_reset_en_valor_apuntado(rpr1);
  tvalor v;
  for (int i = desde; i < total && r_leer_siguiente_valor(rpr1, v); i++) {
    if (i % 256 == 0 && reloj.elapsed() > PACIENCIA) {
      h_espere(St(10515), double(i + 1) / total);
      con_espera = true;
    }
    trabajos.Anadir(v, VeAgente(v.texto(parte_agente)) && (!buscador || buscador->Acepta(v)));
  }
  r_close(rpr1);
  if (con_espera) h_espere_out();
}

void TFormPresupuestosLista::RellenarLista(bool& ok)
{
  ok = false;
  generacion = r_generacion(rpr1);
  const QString busqueda = Busqueda();
  const bool ultimos = busqueda == St(11182), libre = !busqueda.isEmpty() && !ultimos;
  CursorEsperar();
  {
    const auto cursor = qScopeGuard([] { CursorNormal(); });
    const TCursorGuardado apuntado(rpr1);
    const int inicio = tiempo_sistema_n();
    m_cifras.clear();
    ListView->Empezar();
    const auto terminar = qScopeGuard([this] { ListView->Terminar(); });
    TLineasPresupuesto lineas(Marcado("CheckBoxColumnasAgente"), Marcado("CheckBoxColumnasCliente"));
    TUnirConjuntos trabajos(rpr1, [&](const tvalor& trabajo) {
      const TLineaPresupuesto linea = lineas.Leer(trabajo);
      if (linea.cifras.numero <= COPIA_TRABAJO) ListView->Anadir(linea.clave, linea.celdas, Guardar(linea.cifras));
    });
    RecorrerBusqueda(busqueda, trabajos);
    trabajos.Terminar();
    if (const int tiempo = tiempo_sistema_n() - inicio; libre && tiempo > 0) {
      testadistica_busqueda& e = estadistica_busquedas[0];
      (e.numero++ == 0 ? e.primera : e.siguientes) += tiempo;
    }
  }
  Cargada = true;
  PonerTexto("LabelResultado", ultimos ? St(11179).remove(u':') : St(libre ? 10348 : 11178));
  Mostrar("LabelNumero", !ultimos);
  PonerNumero();
  ListViewChange();
  ok = true;
}

int TFormPresupuestosLista::Guardar(const TCifrasPresupuesto& cifras)
{
  m_cifras.push_back(cifras);
  return int(m_cifras.size()) - 1;
}

// ---- Totals and buttons ----

void TFormPresupuestosLista::PonerNumero()
{
  const int n = ListView->Filas();
  PonerTexto("LabelNumero", componer_singular_plural(St(10747), n));
  Habilitar("ButtonListar", n > 0);
  Habilitar("ButtonExportar", n > 0);
}

// Of the whole list, or of the selected rows when there are several.
void TFormPresupuestosLista::PonerTotales()
{
  QList<int> filas = ListView->Seleccionadas();
  const bool seleccion = filas.size() > 1;
  const int n = seleccion ? int(filas.size()) : ListView->Filas();
  if (n == 0) return PonerTexto("LabelTotales", {});
  TCifrasPresupuesto suma;
  int aceptados = 0;
  for (int i = 0; i < n; i++) {
    const TCifrasPresupuesto& c = Cifras(seleccion ? filas.at(i) : i);
    suma.importe += c.importe;
    suma.ejemplares += c.ejemplares;
    suma.porcentaje += c.porcentaje;
    aceptados += c.aceptado;
  }
  const QString principio = seleccion ? St(10362) + QString::number(n) + St(10363) + realat(0, 2, suma.importe)
                                      : St(10349) + realat_total(suma.importe);
  PonerTexto("LabelTotales", principio + St(10907) + media(suma.importe, n) + St(seleccion ? 10928 : 10909) +
                                 media(suma.ejemplares, n, 0) + St(10910) + media(suma.porcentaje, n) + " %" +
                                 St(11180) + media(aceptados * 100.0, n) + " %");
}

void TFormPresupuestosLista::ListViewChange()
{
  TVentanaLista::ListViewChange();
  PonerTexto("LabelCopiar", St(ListView->NumeroSeleccionadas() == 1 ? 11189 : 11190));
  for (const char* boton : {"ButtonImprimir", "ButtonGenerarPDF", "ButtonEnviarEMail"}) Habilitar(boton, UnaOferta());
  Habilitar("ButtonPrepararOT",
            ListView->NumeroSeleccionadas() == 1 && ListView->Texto(ListView->Seleccionadas().first(), "OT").isEmpty());
  PonerTotales();
}

// ---- One row ----

static bool apuntar_clave(const QString& clave)
{
  return !clave.isEmpty() && a_apuntar_rpr1_presupuesto_variante(rpr1, clave) && !r_ninguno(rpr1);
}

void TFormPresupuestosLista::ApuntarSeleccionado(bool& ok)
{
  const QString clave_ = ListView->IdSeleccionada();
  ok = apuntar_clave(clave_);
  if (!ok && !clave_.isEmpty()) h_mensaje_key(St(10120) + ": " + clave_.section(u'/', 0, 0) + ".");
}

void TFormPresupuestosLista::EditarSeleccionado()
{
  bool ok;
  ApuntarSeleccionado(ok);
  if (ok) EditarPresupuestoApuntado();
}

bool TFormPresupuestosLista::LeerApuntado(TLineaPresupuesto& linea) const
{
  tvalor v;
  if (!r_leer_valor_apuntado(rpr1, v)) return false;
  TLineasPresupuesto lineas(Marcado("CheckBoxColumnasAgente"), Marcado("CheckBoxColumnasCliente"));
  bool leida = false;
  TUnirConjuntos trabajos(rpr1, [&](const tvalor& trabajo) {
    linea = lineas.Leer(trabajo);
    leida = true;
  });
  const QString conjunto = r_lvp_por_nombre(v, rpr1, "Conjunto nº");
  trelacion componentes = 0;
  if (conjunto.isEmpty())
    trabajos.Anadir(v);
  else if (extraer_registros(rpr1, "Conjunto nº", conjunto, componentes)) {
    Recorrer(componentes, [&](const tvalor& componente) {
      trabajos.Anadir(componente);
      return true;
    });
    r_eliminar(componentes);
  }
  trabajos.Terminar();
  return leida;
}

// The first quote of a set may have changed: the set number finds it then.
int TFormPresupuestosLista::FilaDe(const TLineaPresupuesto& linea) const
{
  const int fila = ListView->Fila(linea.clave);
  if (fila >= 0 || linea.cifras.conjunto == 0) return fila;
  for (int i = 0; i < ListView->Filas(); i++)
    if (Cifras(i).conjunto == linea.cifras.conjunto) return i;
  return -1;
}

void TFormPresupuestosLista::PonerLinea(int fila, const TLineaPresupuesto& linea)
{
  if (ListView->Id(fila) == linea.clave) {
    m_cifras[size_t(ListView->Estado(fila))] = linea.cifras;
    ListView->Cambiar(fila, linea.celdas);
    return;
  }
  const bool elegida = ListView->Seleccionadas().contains(fila);
  ListView->Borrar(fila);
  ListView->Insertar(fila, linea.clave, linea.celdas, Guardar(linea.cifras));
  if (elegida) ListView->Seleccionar(fila, true);
}

void TFormPresupuestosLista::SeleccionarApuntado()
{
  TLineaPresupuesto linea;
  if (LeerApuntado(linea))
    if (const int fila = FilaDe(linea); fila >= 0) ListView->Seleccionar(fila);
}

void TFormPresupuestosLista::ActualizarLineaSeleccionada()
{
  const int fila = ListView->Seleccionada();
  bool ok;
  ApuntarSeleccionado(ok);
  TLineaPresupuesto linea;
  if (!ok || !LeerApuntado(linea)) return;
  PonerLinea(fila, linea);
  ListViewChange();
}

void TFormPresupuestosLista::AnadirLineaConValorApuntado()
{
  TLineaPresupuesto linea;
  if (!LeerApuntado(linea)) return;
  if (const int fila = FilaDe(linea); fila >= 0)
    PonerLinea(fila, linea);
  else {
    const QString orden = ListView->ColumnaOrden();
    const bool primera = (orden == "Número" || orden == "Fecha") && ListView->SentidoOrden() < 0;
    ListView->Insertar(primera ? 0 : ListView->Filas(), linea.clave, linea.celdas, Guardar(linea.cifras));
  }
  PonerNumero();
  ListViewChange();
}

void TFormPresupuestosLista::BorrarLineasSeleccionadas()
{
  TVentanaLista::BorrarLineasSeleccionadas();
  ListViewChange();
}

// ---- The sheet's jobs ----

void TFormPresupuestosLista::TrabajoCreado()
{
  bool a_la_vista = false;
  for (TFormPresupuestosLista* lista : std::as_const(listas)) {
    a_la_vista = a_la_vista || lista->isVisible();
    if (!lista->Cargada) continue;
    lista->AnadirLineaConValorApuntado();
    lista->SeleccionarApuntado();
  }
  TLineaPresupuesto linea;
  if (a_la_vista || !FormPresupuestosLista || !FormPresupuestosLista->LeerApuntado(linea)) return;
  FormPresupuestosLista->m_por_elegir = linea.clave;
  // Once the sheet has closed, so that it is free for what the user opens from the list.
  AlTerminarOperacion(FormPresupuestosLista, [] {
    if (!FormPresupuestosLista->isVisible()) FormPresupuestosLista->MostrarModal();
  });
}

void TFormPresupuestosLista::TrabajoCambiado()
{
  for (TFormPresupuestosLista* lista : std::as_const(listas)) {
    TLineaPresupuesto linea;
    if (!lista->Cargada || !lista->LeerApuntado(linea)) continue;
    const int fila = lista->FilaDe(linea);
    if (fila < 0) continue;
    lista->PonerLinea(fila, linea);
    lista->ListViewChange();
  }
}

void TFormPresupuestosLista::LabelNuevoClick()
{
  CrearPresupuesto();
}

// ---- Paper and files ----

void TFormPresupuestosLista::ButtonListarClick()
{
  if (!servicios_ventanas.listar) return;
  TListado listado;
  listado.nombre = textos.nombre;
  listado.subtitulo = texto_quizas_vacio(Texto("ComboBoxBuscar"));
  listado.totales = TienePermiso(area, derecho::PRECIOS) ? Texto("LabelTotales") : QString();
  listado.opciones = opcion_listado::TOTAL;
  bool ok;
  servicios_ventanas.listar(*ListView, listado, ok);
}

void TFormPresupuestosLista::ButtonExportarClick()
{
  if (!TienePermiso(area, derecho::PRECIOS)) return h_mensaje_key(St(10217));
  TVentanaLista::ButtonExportarClick();
}

// ---- The door ----

void IniciarPresupuestosLista()
{
  if (FormPresupuestosLista) return;
  FormPresupuestosLista = new TFormPresupuestosLista;
  // Before the application goes, whose fonts and screens it needs.
  QObject::connect(qApp, &QCoreApplication::aboutToQuit, FormPresupuestosLista,
                   [] { delete std::exchange(FormPresupuestosLista, nullptr); });
  lista_presupuestos.creado = [] { TFormPresupuestosLista::TrabajoCreado(); };
  lista_presupuestos.cambiado = [](const QString&) { TFormPresupuestosLista::TrabajoCambiado(); };
  lista_presupuestos.buscado = [] { return FormPresupuestosLista ? FormPresupuestosLista->Busqueda() : QString(); };
}

void AbrirPresupuestosLista()
{
  IniciarPresupuestosLista();
  FormPresupuestosLista->MostrarModal();
}

void AbrirPresupuestosCliente(const QString& nombre)
{
  TFormPresupuestosLista lista(nombre);
  lista.MostrarModal();
}
