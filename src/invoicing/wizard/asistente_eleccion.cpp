// The first page: what the document will contain, and for whom it is.
#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/wizard/asistente_documentos.h"

using namespace ui;

namespace
{
const QString TRABAJOS = "RadioButtonOrdenesTrabajo", ARTICULOS = "RadioButtonArticulos",
              CONCEPTOS = "RadioButtonConceptosLibres", TODAS = "CheckBoxTodas",
              COMPLETAR = "CheckBoxCompletardDescripcionOTs", BUSCAR = "EditBuscar";
const QString seccion = "GENERAL", clave = "COMPLETAR_DESCRIPCION_OTS";
}

TFormAsistenteNuevaFactura1::TFormAsistenteNuevaFactura1(TFormAsistenteNuevaFactura& a)
    : TPaginaDocumento("FormAsistenteNuevaFactura1", a)
{
  m_lista = Lista("ListViewClientes", {{"Cliente", "Customer", 300},
                                       {"Código", "ID", 60, TColumna::ENTERO},
                                       {"Importe", "Amount", 90, TColumna::NUMERO}});
  m_lista->PonerSeleccion(TLista::UNA);
  Componer(Columna{
      Titulo("LabelTitulo", St(11297)),
      Parrafo("LabelExplicacion2", St(11298)),
      Fila{Radio(TRABAJOS, St(11299)), Radio(ARTICULOS, "Articles by reference"), Radio(CONCEPTOS, "Free concepts"),
           Relleno()},
      Hueco(1),
      Fila{Estirar(Etiqueta("LabelTexto")), Etiqueta("LabelBuscar", "Seek customer:"), Edit(BUSCAR, 24)},
      Estirar(m_lista),
      Fila{Check(TODAS, "Include also customers with current WOs"), Check(COMPLETAR, "Complete description of WOs"),
           Relleno()},
      Parrafo("LabelSiguiente", {}),
  });
  QSizePolicy con_sitio = Control(BUSCAR)->sizePolicy();
  con_sitio.setRetainSizeWhenHidden(true);  // or the page would need more room than the wizard was opened with
  Control(BUSCAR)->setSizePolicy(con_sitio);
  Marcar(TRABAJOS);
  Marcar(COMPLETAR, valor_si(LeerVariableConfiguracionLocal(seccion, clave, "S")));
  for (const QString& opcion : {TRABAJOS, ARTICULOS, CONCEPTOS, TODAS}) AlCambiar(opcion, [this] { RellenarLista(); });
  AlCambiar(COMPLETAR, [this] { EscribirVariableConfiguracionLocal(seccion, clave, Texto(COMPLETAR)); });
  AlCambiar(BUSCAR, [this] { MostrarClientes(); });
  for (const QString& opcion : {TODAS, COMPLETAR})
    MostrarSi(opcion, [this] { return Contenido() == TContenidoNuevo::TRABAJOS; });
  connect(m_lista, &TLista::SeleccionCambiada, this, [this] { AplicarReglas(); });
  connect(m_lista, &TLista::Abierta, this, [this] { asistente.Siguiente(); });
}

TContenidoNuevo TFormAsistenteNuevaFactura1::Contenido() const
{
  return Marcado(ARTICULOS)   ? TContenidoNuevo::ARTICULOS
         : Marcado(CONCEPTOS) ? TContenidoNuevo::CONCEPTOS
                              : TContenidoNuevo::TRABAJOS;
}

void TFormAsistenteNuevaFactura1::FormShow()
{
  const bool albaran = asistente.EsAlbaran();
  PonerTexto("LabelTitulo", St(albaran ? 11286 : 11297));
  PonerTexto("LabelExplicacion2", St(albaran ? 11287 : 11298));
  PonerRotulo(TRABAJOS, St(albaran ? 10926 : 11299));
  Control(TRABAJOS)->setToolTip(St(albaran ? 11288 : 11300));
  Control(ARTICULOS)->setToolTip(St(albaran ? 11290 : 11301));
  Control(CONCEPTOS)->setToolTip(St(albaran ? 11291 : 11302));
  m_lista->setToolTip(St(albaran ? 11292 : 11303));
  Foco(m_clientes.size() > 1 ? BUSCAR : TRABAJOS);
}

void TFormAsistenteNuevaFactura1::Empezar()
{
  PonerTexto(BUSCAR, {});
  m_leidos.clear();
  RellenarLista();
}

void TFormAsistenteNuevaFactura1::RellenarLista()
{
  const bool trabajos = Contenido() == TContenidoNuevo::TRABAJOS, todas = Marcado(TODAS);
  AnadirASecuencia("Rellenar lista clientes [OTs/Albaranes = " + booleanaSiNo(trabajos) + " | Articulos = " +
                   booleanaSiNo(Marcado(ARTICULOS)) + " | Conceptos libres = " + booleanaSiNo(Marcado(CONCEPTOS)) +
                   " | Tambien con OTs en curso = " + booleanaSiNo(todas) + "]");
  const QList<quint64> pedidos{trabajos, trabajos && todas, r_generacion(rot), r_generacion(ral), r_generacion(rcl)};
  if (m_leidos != pedidos) {
    const TEspera cursor;
    m_clientes = trabajos ? ClientesPendientes(asistente.clase, todas) : ClientesParaDocumento();
    m_leidos = pedidos;
  }
  m_lista->Ocultar("Importe", !trabajos);
  const bool albaran = asistente.EsAlbaran();
  PonerTexto("LabelTexto", trabajos ? St(todas ? 10439 : 10440) + St(albaran ? 793 : 794) : St(10437));
  Control("LabelTexto")->setToolTip(trabajos && !albaran ? St(10441) : QString());
  MostrarClientes();
}

void TFormAsistenteNuevaFactura1::MostrarClientes()
{
  const QString buscado = mayusculas(Texto(BUSCAR).trimmed());
  m_lista->Empezar();
  for (size_t i = 0; i < m_clientes.size(); ++i) {
    const TClientePendiente& c = m_clientes[i];
    if (mayusculas(c.nombre).contains(buscado) || (!buscado.isEmpty() && mayusculas(c.codigo) == buscado))
      m_lista->Anadir(QString::number(i), {c.nombre, c.codigo, realat_total(c.importe)});
  }
  m_lista->Terminar();
  if (m_lista->Filas() == 1) m_lista->Seleccionar(0);
  const bool trabajos = Contenido() == TContenidoNuevo::TRABAJOS;
  PonerTexto("LabelSiguiente", m_clientes.size() == 1 ? St(10443)
                               : !m_clientes.empty()  ? St(10438)
                               : trabajos             ? St(10442)
                                                      : QStringLiteral("There is no customer yet."));
  Mostrar(BUSCAR, !m_clientes.empty());
  Mostrar("LabelBuscar", !m_clientes.empty());
}

bool TFormAsistenteNuevaFactura1::Completa() const
{
  return m_lista->Seleccionada() >= 0;
}

void TFormAsistenteNuevaFactura1::IrALoQueFalta()
{
  if (m_lista->Filas() == 0) return;
  m_lista->Seleccionar(0);
  m_lista->setFocus();
}

bool TFormAsistenteNuevaFactura1::Aceptar()
{
  const TClientePendiente& elegido = m_clientes[m_lista->IdSeleccionada().toUInt()];
  if (Contenido() == TContenidoNuevo::TRABAJOS)
    asistente.trabajos->Pedir(elegido, Marcado(TODAS), Marcado(COMPLETAR));
  else
    asistente.trabajos->Olvidar();
  asistente.cliente = elegido;
  return true;
}

QString TFormAsistenteNuevaFactura1::Resumen() const
{
  return asistente.cliente.nombre;
}

// The arrows choose a customer while the name is typed.
bool TFormAsistenteNuevaFactura1::eventFilter(QObject* objeto, QEvent* evento)
{
  if (evento->type() == QEvent::KeyPress && objeto == Control(BUSCAR)) {
    const int tecla = static_cast<QKeyEvent*>(evento)->key(), fila = m_lista->Seleccionada();
    if (tecla == Qt::Key_Down || tecla == Qt::Key_Up) {
      const int otra = tecla == Qt::Key_Down ? fila + 1 : fila - 1;
      if (otra >= 0 && otra < m_lista->Filas()) m_lista->Seleccionar(otra);
      return true;
    }
  }
  return TPaginaDocumento::eventFilter(objeto, evento);
}
