#include "quotes/wizard/UnitAsistenteNuevoPresupuestoFondo.h"

#include <QRegularExpression>

#include "common/Txt.h"
#include "estimation/pru.h"

TFormAsistenteNuevoPresupuestoFondo::TFormAsistenteNuevoPresupuestoFondo()
    : TMarcoAsistente("FormAsistenteNuevoPresupuestoFondo")
{
  trabajo = Anadir(1, new TFormAsistenteNuevoPresupuesto1(*this));
  formato = Anadir(2, new TFormAsistenteNuevoPresupuesto2(*this));
  tintas = Anadir(3, new TFormAsistenteNuevoPresupuesto3(*this));
  papel = Anadir(4, new TFormAsistenteNuevoPresupuesto4(*this));
  prensa = Anadir(5, new TFormAsistenteNuevoPresupuesto5(*this));
  cierre = Anadir(6, new TFormAsistenteNuevoPresupuesto6(*this));
  paginado = Anadir(21, new TFormAsistenteNuevoPresupuestoComponentePaginado(*this));
  mas_componentes = Anadir(29, new TFormAsistenteNuevoPresupuestoPreguntarMasComponentes(*this));
  talonario = Anadir(31, new TFormAsistenteNuevoPresupuestoTalonario(*this));
  copiativo = Anadir(35, new TFormAsistenteNuevoPresupuestoTalonarioCopiativo(*this));
  no_copiativo = Anadir(45, new TFormAsistenteNuevoPresupuestoTalonarioNoCopiativo(*this));
}

bool TFormAsistenteNuevoPresupuestoFondo::Preguntar(bool es_ot, TCrear crear)
{
  m_crear = std::move(crear);
  ModoOrdenTrabajo = es_ot;
  ComponentesAsistente.clear();
  papel->OlvidarFormato();
  prensa->OlvidarEleccion();
  cierre->OlvidarCliente();
  setWindowTitle(St(es_ot ? 10489 : 10492));
  return TMarcoAsistente::Preguntar();
}

TRespuestasAsistente TFormAsistenteNuevoPresupuestoFondo::Respuestas() const
{
  TRespuestasAsistente r;
  r.es_ot = ModoOrdenTrabajo;
  r.trabajo = Trabajo();
  r.copiativo = Copiativo();
  r.componentes = ComponentesAsistente;
  if (r.trabajo == TTrabajoNuevo::Libre) r.componentes.assign(1, {});
  cierre->Leer(r);
  return r;
}

bool TFormAsistenteNuevoPresupuestoFondo::ConOriginales() const
{
  return Trabajo() == TTrabajoNuevo::GranFormato || Trabajo() == TTrabajoNuevo::Reprografia;
}

bool TFormAsistenteNuevoPresupuestoFondo::Copiativo() const
{
  return Trabajo() == TTrabajoNuevo::Talonario && talonario->Marcado("RadioButtonCopiativo");
}

// The answers of the pages become those of one component; of all sheets of a carbonless set.
void TFormAsistenteNuevoPresupuestoFondo::GuardarComponente()
{
  TComponenteAsistente c;
  c.acabado = formato->Formato();
  c.impresion = prensa->Pliego();
  c.maquina = prensa->Maquina();
  if (Trabajo() != TTrabajoNuevo::Paginado) ComponentesAsistente.clear();
  if (Copiativo()) {
    for (int hoja = 1; hoja <= copiativo->Hojas(); ++hoja) {
      c.nombre = St(10496) + enteroat(hoja);
      c.por_talonario = copiativo->Texto("ComboBoxJuegosPorTalonario");
      c.tintas = copiativo->Texto(Num("ComboBoxTintas", hoja));
      c.tipo_soporte = copiativo->TipoPapel(hoja);
      c.gramaje = copiativo->Gramaje(hoja);
      ComponentesAsistente.push_back(c);
    }
    return;
  }
  if (Trabajo() == TTrabajoNuevo::Paginado) {
    c.nombre = paginado->Texto("EditNombreComponente");
    c.paginas = textoae(paginado->Texto("ComboBoxNumeroPaginas"));
  } else {
    c.nombre = St(10497);
    if (Trabajo() == TTrabajoNuevo::Talonario) c.por_talonario = no_copiativo->Texto("ComboBoxHojasPorTalonario");
  }
  c.tintas = tintas->Texto("ComboBoxTintas");
  c.tipo_soporte = papel->Texto("ComboBoxTipoSoporte");
  c.gramaje = papel->Gramaje();
  c.soporte = papel->Dimensiones();
  c.articulo = papel->Articulo();
  ComponentesAsistente.push_back(c);
  if (Trabajo() == TTrabajoNuevo::Paginado) papel->OlvidarFormato();
}

// ---- From page to page ----

int TFormAsistenteNuevoPresupuestoFondo::PaginaSiguiente(int pagina) const
{
  const TTrabajoNuevo t = Trabajo();
  switch (pagina) {
    case 1:
      return t == TTrabajoNuevo::Paginado ? 21 : t == TTrabajoNuevo::Talonario ? 31 : t == TTrabajoNuevo::Libre ? 6 : 2;
    case 21:
    case 31:
      return 2;
    case 2:
      return t != TTrabajoNuevo::Talonario ? 3 : Copiativo() ? 35 : 45;
    case 35:
      return 5;
    case 45:
      return 3;
    case 5:
      return t == TTrabajoNuevo::Paginado && ComponentesAsistente.size() < MAXIMO_COMPONENTES ? 29 : 6;
    case 29:
      return mas_componentes->Marcado("RadioButtonMasComponentes") ? 21 : 6;
    case 6:
      return 0;
    default:
      return pagina + 1;
  }
}

int TFormAsistenteNuevoPresupuestoFondo::PaginaAnterior(int pagina) const
{
  const TTrabajoNuevo t = Trabajo();
  if (t == TTrabajoNuevo::Paginado && (pagina == 29 || pagina == 6)) return 0;  // the component is kept already
  switch (pagina) {
    case 21:  // the components that are finished stay
      return ComponentesAsistente.empty() ? 1 : 29;
    case 31:
    case 35:
    case 45:
      return pagina == 31 ? 1 : 2;
    case 2:
      return t == TTrabajoNuevo::Paginado ? 21 : t == TTrabajoNuevo::Talonario ? 31 : 1;
    case 3:
      return t == TTrabajoNuevo::Talonario ? 45 : 2;
    case 5:
      return Copiativo() ? 35 : 4;
    case 6:
      return t == TTrabajoNuevo::Libre ? 1 : 5;
    default:
      return pagina - 1;
  }
}

void TFormAsistenteNuevoPresupuestoFondo::Aceptada(int pagina)
{
  if (pagina == 5) GuardarComponente();
}

QString TFormAsistenteNuevoPresupuestoFondo::Resumen() const
{
  const int pagina = PaginaActual();
  if (pagina == 1) return {};
  QString html = LineaResumen(trabajo->TituloResumen(), trabajo->Resumen());
  if (Trabajo() != TTrabajoNuevo::Paginado) return html + ResumenPaginas(PaginaSiguiente(1));
  for (const TComponenteAsistente& c : ComponentesAsistente) {
    const QStringList datos{enteroat(c.paginas) + QStringLiteral(" pages"), FormatoAInterfaz(c.acabado), c.tintas,
                            QString(c.tipo_soporte + u' ' + PesoDesdeGramaje(c.tipo_soporte, c.gramaje)).trimmed()};
    html += LineaResumen(c.nombre, datos.join(QStringLiteral(", ")));
  }
  return pagina == 29 || pagina == 6 ? html : html + ResumenPaginas(PaginaSiguiente(1));
}

TPaginaAsistente::TPaginaAsistente(const QString& nombre, TFormAsistenteNuevoPresupuestoFondo& asistente_)
    : TPaginaMarco(nombre, asistente_), asistente(asistente_)
{
}

int NumeroAsistente(const QString& escrito)
{
  static const QRegularExpression millares(QStringLiteral("^-?\\d{1,3}([.,]\\d{3})+$")),
      entero(QStringLiteral("^-?\\d{1,9}$"));
  QString texto = escrito.simplified().remove(u' ');
  if (millares.match(texto).hasMatch()) texto.remove(u'.').remove(u',');
  return entero.match(texto).hasMatch() ? texto.toInt() : 0;
}

QString SinMillares(const QString& escrito)
{
  const int numero = NumeroAsistente(escrito);
  return numero == 0 ? escrito : enteroat(numero);
}
