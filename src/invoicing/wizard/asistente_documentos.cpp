#include "invoicing/wizard/asistente_documentos.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "invoicing/ventanas.h"
#include "ui/ventana_sesion.h"

TFormAsistenteNuevaFactura::TFormAsistenteNuevaFactura() : TMarcoAsistente("FormAsistenteNuevaFactura")
{
  eleccion = Anadir(1, new TFormAsistenteNuevaFactura1(*this));
  trabajos = Anadir(2, new TFormAsistenteNuevaFactura2(*this));
  cabecera = Anadir(3, new TFormAsistenteNuevaFactura3(*this));
  cierre = Anadir(4, new TFormAsistenteNuevaFactura4(*this));
  conceptos = Anadir(50, new TFormAsistenteNuevaFacturaConceptoLibre(*this));
  articulos = Anadir(60, new TFormAsistenteNuevaFacturaArticulos(*this));
}

TPaginaDocumento::TPaginaDocumento(const QString& nombre, TFormAsistenteNuevaFactura& asistente_)
    : TPaginaMarco(nombre, asistente_), asistente(asistente_)
{
}

QStringList TFormAsistenteNuevaFactura::Preguntar(TClaseDocumento clase_)
{
  clase = clase_;
  setWindowTitle(St(EsAlbaran() ? 11285 : 11296));
  cierre->Marcar("CheckBoxMas", false);
  eleccion->Marcar("CheckBoxTodas", false);  // or the next customer's running works would be taken too
  m_creados.clear();
  cabecera->Empezar();
  Empezar();
  TMarcoAsistente::Preguntar();
  trabajos->Olvidar();
  return m_creados;
}

void TFormAsistenteNuevaFactura::Empezar()
{
  cliente = {};
  creado = {};
  trabajos->Olvidar();
  cabecera->Olvidar();
  conceptos->Vaciar();
  articulos->Vaciar();
  eleccion->Empezar();
}

void TFormAsistenteNuevaFactura::reject()
{
  const bool escritas = !conceptos->Lineas().empty() || !articulos->Lineas().empty();
  if (escritas && creado.codigo.isEmpty() && SeguirTrabajando()) return;
  TMarcoAsistente::reject();
}

// ---- From page to page ----

int TFormAsistenteNuevaFactura::PaginaLineas() const
{
  return Contenido() == TContenidoNuevo::TRABAJOS ? 2 : Contenido() == TContenidoNuevo::CONCEPTOS ? 50 : 60;
}

int TFormAsistenteNuevaFactura::PaginaSiguiente(int pagina) const
{
  switch (pagina) {
    case 1:
      return PaginaLineas();
    case 3:
      return 4;
    case 4:
      return cierre->Marcado("CheckBoxMas") ? 1 : 0;
    default:
      return 3;
  }
}

int TFormAsistenteNuevaFactura::PaginaAnterior(int pagina) const
{
  switch (pagina) {
    case 1:
      return 0;
    case 3:
      return PaginaLineas();
    case 4:  // what another workstation has taken is no longer offered there
      return creado.codigo.isEmpty() ? PaginaLineas() : 0;
    default:
      return 1;
  }
}

void TFormAsistenteNuevaFactura::Aceptada(int pagina)
{
  if (pagina == 4) {
    if (PaginaSiguiente(4)) Empezar();
  } else if (pagina == PaginaLineas())
    cabecera->Preparar();
}

// ---- The document ----

TNuevoDocumento TFormAsistenteNuevaFactura::Respuestas() const
{
  TNuevoDocumento nuevo;
  nuevo.documento.clase = clase;
  nuevo.documento.codigo_socio = cliente.codigo;
  nuevo.documento.socio = cliente.nombre;
  if (Contenido() == TContenidoNuevo::TRABAJOS)
    nuevo.pendientes = trabajos->Elegidos();
  else
    nuevo.documento.lineas = Contenido() == TContenidoNuevo::CONCEPTOS ? conceptos->Lineas() : articulos->Lineas();
  cabecera->Leer(nuevo);
  return nuevo;
}

double TFormAsistenteNuevaFactura::Total() const
{
  TNuevoDocumento nuevo = Respuestas();
  for (const TPendiente& p : nuevo.pendientes) nuevo.documento.lineas.push_back(p.linea);
  return nuevo.documento.Calcular().total;
}

void TFormAsistenteNuevaFactura::Crear()
{
  {
    const TEspera cursor;
    creado = CrearDocumento(Respuestas());
  }
  if (creado.resultado == TResultadoDocumento::NUMERO_USADO ||
      creado.resultado == TResultadoDocumento::NUMERO_NO_VALIDO)
    return;
  trabajos->Olvidar();
  if (creado.codigo.isEmpty()) return eleccion->RellenarLista();  // others have changed what there is
  m_creados << creado.codigo;
  const TDocumentoComercial d = LeerDocumento(TRegistro(Relacion(), "Código", creado.codigo));
  UltimosElementosAnadir(TextoReciente(EsAlbaran() ? 163 : 165, NumeroCortoDocumento(d.codigo),
                                       {d.socio, PonerSimboloMoneda(realat_total(d.importes.total))}),
                         d.codigo);
  FormPrincipal->ActualizarListaUltimos();
}

// ---- The doors ----

static void lanzar(TClaseDocumento clase)
{
  const bool albaran = clase == TClaseDocumento::ALBARAN;
  if (!TienePermiso(albaran ? tarea::AL : tarea::FA, derecho::CREAR)) return;
  static TFormAsistenteNuevaFactura* asistente = nullptr;
  // Their list opens, so it waits until the wizard has closed.
  for (const QString& codigo : VentanaSesion(asistente).Preguntar(clase)) DocumentoCreado(albaran ? ral : rfa, codigo);
}

void CrearAlbaran()
{
  lanzar(TClaseDocumento::ALBARAN);
}
void CrearFactura()
{
  lanzar(TClaseDocumento::FACTURA);
}
