// Whatever ends the program in the middle of an operation: whoever opens the data next finds the state before it or the
// one after it, whole. A new operation is one line in the table below.
#include <gtest/gtest.h>

#include <sys/wait.h>

#include "escrituras.h"
#include "estimation/pru.h"
#include "invoicing/invoicing.h"
#include "production/partes.h"
#include "production/production.h"
#include "purchasing/purchasing.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "estimation/trabajos_guardados.h"
#include "quotes/wizard/asistente.h"
#include "support/tablas.h"
#include "tables/operations/diario.h"
#include "tables/records/archivo_datos.h"
#include "tables/sharing/compartida.h"

namespace
{
// hacer is a plain function pointer, so a row takes a free function or a lambda without captures.
// The name also becomes part of the test's name, so it must be unique and hold only letters,
// digits and spaces.
struct TCaso {
  const char* nombre;
  void (*hacer)();
};

// ---- The company on which each begins ----

void exigir(bool ok, const char* que)
{
  // qFatal aborts the process and throws nothing. In a child of probar nothing then reaches the
  // pipe, so a step refused here is judged like a kill: the state before or the state after will
  // do.
  if (!ok) qFatal("%s", que);
}

void crear_trabajo(TTrabajoNuevo clase, int componentes)
{
  TRespuestasAsistente r;
  r.trabajo = clase;
  r.ejemplares = 1000;
  r.cliente = "Town Museum";
  r.componentes.assign(size_t(componentes),
                       {"Part", 16, "", "21x29.7", "4+4", "", "OFF52-4", "Coated matt", "115", "", {}});
  exigir(CrearPresupuestoDesdeAsistente(r), "a job of the wizard");
}

tparte_produccion parte(const QString& ot)
{
  // Machine and start are fixed, so the whole run and each cut one store the same values and their
  // states can be compared.
  tparte_produccion p;
  p.ot = ot;
  p.operacion = "OFF52-4";
  p.inicio = QDateTime({2026, 3, 5}, {8, 0});
  return p;
}

void cerrar(tparte_produccion p)
{
  // 5400 seconds after the start at 8:00: the report ends at 9:30.
  p.fin = p.inicio.addSecs(5400);
  p.conformes = 900;
  exigir(CerrarParte(p, p) == TResultadoParte::HECHO, "report closed");
}

// A delivery note or an invoice of boxes; of all that the customer has had, too.
QString crear_documento(TClaseDocumento clase, bool con_pendientes)
{
  TNuevoDocumento n;
  n.documento.clase = clase;
  n.documento.codigo_socio = "4", n.documento.socio = "Town Museum";
  n.documento.fecha = "1/12/2026", n.documento.p_iva = "21", n.documento.vencimiento = "30 60";
  n.empresa = "1";
  // Asked at the moment of the call, so what the document takes in depends on what was created
  // before it. The line of boxes is added in either case.
  if (con_pendientes) n.pendientes = PendientesDe({"4", "Town Museum"}, clase, false, false);
  TLineaDocumento cajas;
  cajas.tipo = "A", cajas.codigo = "BOX-A4", cajas.descripcion = "Boxes", cajas.cantidad = "10", cajas.importe = "25";
  n.documento.lineas = {cajas};
  const TDocumentoCreado creado = CrearDocumento(n);
  exigir(creado.resultado == TResultadoDocumento::HECHO, "a document");
  return creado.codigo;
}
void pasar(trelacion r, const char* codigo, TPasoDocumento paso)
{
  exigir(PasarDocumento(r, codigo, paso) == TResultadoDocumento::HECHO, "a document's step");
}

void cobrar(const char* fraccion)
{
  // The terms "30 60" are two due dates, so the invoice has the receipts 1/2 and 2/2. preparar
  // charges the first and leaves the second to its case.
  exigir(recibos_clientes.Pagar({"1-00000002", fraccion}, true) == TResultadoDocumento::HECHO, "a receipt");
}

void preparar()
{
  // The cases name jobs by key, so this order matters: the first job is 1/1, the three components
  // of the set take 2/1 to 4/1, and the last job is 5/1. Put new jobs after these.
  crear_trabajo(TTrabajoNuevo::General, 1);
  crear_trabajo(TTrabajoNuevo::Paginado, 3);
  crear_trabajo(TTrabajoNuevo::General, 1);
  crear_directorio_por_nombre("txt");
  exigir(ReemplazarArchivo("txt\\1.txt", QByteArray("Of the leaflet")), "description");
  exigir(ReemplazarArchivo("txt\\2.txt", QByteArray("Of the brochure")), "description");
  // One row with stock and cost, one for a code NEW, and one whose stock is blank, so that the
  // import meets each of these.
  exigir(ReemplazarArchivo("count.csv", "Código;Stock;Coste Medio\r\nBOX-A4;480;7\r\nNEW;5;1\r\nENV-C5;;0.05"),
         "count");
  QString ot;
  QStringList ninguno;
  // ApuntarTrabajo chooses the record on which the next call works, so it must stand on the left
  // of &&; if it fails, nothing is created from some other record.
  exigir(ApuntarTrabajo(rpr1, "5/1") && a_crear_ot_desde_presupuesto_apuntado(ot) == TOrdenCreada::SI, "work order");
  exigir(LanzarOT(ot, ninguno) == TResultadoOT::HECHO, "launch");
  // Two reports are opened and only the first is closed. The second, without a work order, stays
  // open for the case that closes a report and names it by its id, 2.
  tparte_produccion hecho = parte(ot), abierto = parte({});
  exigir(AbrirParte(hecho) == TResultadoParte::HECHO && AbrirParte(abierto) == TResultadoParte::HECHO, "reports");
  cerrar(hecho);
  // The copy is a second work order that is not launched here, so the launching case has one left
  // to work on.
  exigir(ApuntarTrabajo(rot, ot) && a_crear_copia_ot_apuntada(rot, rot2, ot), "issued work order");
  // Order 77 is there for three cases: receiving it, deleting it, and the purchase that names it.
  TOperacion pedido({rpe});
  TRegistro p = TRegistro::nuevo(rpe);
  for (const auto& [parte, texto] : {std::pair{"Código", "77"},
                                     {"Estado", "L"},
                                     {"Codigo Articulo 1", "BOX-A4"},
                                     {"Cantidad Pedida 1", "100"},
                                     {"Codigo Articulo 2", "INK-PROC"},
                                     {"Cantidad Pedida 2", "5"},
                                     {"Precio 2", "14"},
                                     {"Vencimiento", "30 60"}})
    p.poner(QString::fromUtf8(parte), QString::fromUtf8(texto));
  pedido.anadir(p);
  pedido.confirmar();
  // The codes are checked because the cases use them. Invoice 1 takes in what is pending, so
  // delivery note 2 has to come after it to be still free for the case of a new invoice. Invoice 1
  // stays unprinted for the printing case, while invoice 2 is printed and half charged for those
  // of charging and cancelling.
  exigir(crear_documento(TClaseDocumento::ALBARAN, false) == "1-00000001", "delivery note 1");
  exigir(crear_documento(TClaseDocumento::FACTURA, true) == "1-00000001", "invoice 1");
  exigir(crear_documento(TClaseDocumento::FACTURA, false) == "1-00000002", "invoice 2");
  pasar(rfa, "1-00000002", TPasoDocumento::IMPRESO);
  cobrar("1/2");
  exigir(crear_documento(TClaseDocumento::ALBARAN, false) == "1-00000002", "delivery note 2");
}

// ---- The operations ----

void guardar(const char* clave)
{
  TTrabajoAbierto trabajo;
  exigir(trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR), "open");
  // Components count from 1. Each gets a change in its record and one in its parallel record, and
  // the description changes too, so a single save has several places that must agree.
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    trabajo.PonerParte(i, "Trabajo 2", "Changed");
    trabajo.PonerParteParalela(i, "Descripcion 1", "Changed");
  }
  TDescripcionAmpliada descripcion;
  exigir(trabajo.LeerAmpliada(descripcion), "description");
  trabajo.PonerAmpliada({"New text", {}, {}});
  exigir(trabajo.Guardar(), "save");
}

void crear_cliente()
{
  // Without windows the question for the new code is answered from this list, so it must be filled
  // before r_apl_nuevo_valor asks.
  dialogos_sin_ventanas.entradas = {"NEW"};
  QString codigo;
  bool ok = false;
  tnuevo_valor nuevo;
  r_apl_nuevo_valor(rcl, false, "cliente", nuevo, codigo, ok);
  exigir(ok, "customer");
  // As the card does on OK.
  TOperacion guardado({rcl});
  // The record is first stored and then replaced with its name and indices. Both lie before the
  // one confirmar, so a cut between them must not leave a customer without a name.
  exigir(r_guardar_nuevo_valor(rcl, nuevo), "customer");
  r_evp_por_nombre(nuevo.valor, rcl, "Nombre", "New customer");
  r_reemplazar_valor_apuntado_con_indices(rcl, nuevo.valor, ok);
  exigir(ok, "customer");
  guardado.confirmar();
}

// Each row runs on its own copy of the company that preparar made, so rows do not see each other's
// changes: copying a set and deleting a set can both use 3/1.
const TCaso casos[] = {
    {"a new customer", crear_cliente},
    {"a new delivery note", [] { crear_documento(TClaseDocumento::ALBARAN, false); }},
    {"a new invoice over a delivery note", [] { crear_documento(TClaseDocumento::FACTURA, true); }},
    {"printing a delivery note", [] { pasar(ral, "1-00000002", TPasoDocumento::IMPRESO); }},
    {"printing an invoice", [] { pasar(rfa, "1-00000001", TPasoDocumento::IMPRESO); }},
    {"charging the last receipt", [] { cobrar("2/2"); }},
    {"cancelling an invoice", [] { pasar(rfa, "1-00000002", TPasoDocumento::ANULADO); }},
    {"a new quote", [] { crear_trabajo(TTrabajoNuevo::General, 1); }},
    {"a new set", [] { crear_trabajo(TTrabajoNuevo::Paginado, 2); }},
    {"saving a quote", [] { guardar("1/1"); }},
    {"saving a set", [] { guardar("2/1"); }},
    {"copying a set",
     [] {
       QString clave;
       exigir(ApuntarTrabajo(rpr1, "3/1") && a_crear_copia_presupuesto_apuntado_conjunto(rpr1, rpr2, clave), "copy");
     }},
    {"deleting a set",
     [] { exigir(ApuntarTrabajo(rpr1, "3/1") && a_eliminar_presupuesto_apuntado(rpr1, rpr2, false), "delete"); }},
    {"deleting the first component of a set",
     [] { exigir(ApuntarTrabajo(rpr1, "2/1") && a_eliminar_presupuesto_apuntado_simple(rpr1, rpr2), "delete"); }},
    {"deleting several quotes",
     [] {
       // No result is looked at here. Had nothing been deleted, the whole run would leave the
       // state as it was and the test would fail on that.
       EliminarTrabajos(rpr1, rpr2, {"1/1", "5/1"});
     }},
    {"a work order from a set",
     [] {
       QString ot;
       exigir(ApuntarTrabajo(rpr1, "2/1") && a_crear_ot_desde_presupuesto_apuntado(ot) == TOrdenCreada::SI, "order");
     }},
    {"launching a work order",
     [] {
       QStringList ninguno;
       exigir(LanzarOT("2", ninguno) == TResultadoOT::HECHO, "launch");
     }},
    {"opening a job report",
     [] {
       tparte_produccion nuevo = parte("1");
       exigir(AbrirParte(nuevo) == TResultadoParte::HECHO, "report opened");
     }},
    {"closing a job report",
     [] {
       tparte_produccion abierto = parte({});
       abierto.id = "2";
       cerrar(abierto);
     }},
    {"completing a work order", [] { exigir(CompletarOT("1") == TResultadoOT::HECHO, "completion"); }},
    {"receiving an order with its payments",
     [] { exigir(CompletarPedido("77", true) == TResultadoDocumento::HECHO, "receipt"); }},
    {"deleting an order",
     [] {
       QStringList borrados;
       BorrarPedidos({"77"}, true, borrados);
     }},
    {"a purchase",
     [] {
       bool ok;
       p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, "BOX-A4", "5/3/2025 10:30", "C", 60, "77", "2", "0.9", {}, {},
                                   ok);
       // An exception that is an ErrorPrograma is caught in probar and judged as FALLIDA or
       // DUDOSA, which is stricter than the abort of exigir.
       if (!ok) throw ErrorES("movement");
     }},
    {"a count from a file",
     [] {
       int escritos;
       QStringList desconocidos;
       TDetalleImportacion detalle;
       bool ok;
       ImportarArticulos("count.csv", IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok, detalle);
       if (!ok) throw ErrorES("import");
     }},
};

// ---- What whoever comes next finds ----

trelacion* const tablas[] = {&rpr1, &rpr2, &rcf, &rcl,  &rpr, &rar, &rarm, &rpe, &rpa,
                             &rot,  &rot2, &rpt, &rpth, &ral, &rfa, &rrec, &rem};

// The definitions stay loaded; of the files nothing is remembered.
void abrir()
{
  // Drops what this process holds of each table, so that the next read comes from the files, as in
  // a program just started. completar_operaciones has to come last: before that it would work with
  // what was remembered.
  for (trelacion r = 1; r <= maximo_relaciones; ++r)
    if (auto* d = r_descriptor(r)) {
      d->compartida.reset();
      d->archivo = std::make_unique<tarchivo_datos>();
    }
  tvigencia::caducar_todas();
  completar_operaciones();
}

// Every record and description, without who was at work when.
using TEstado = QMap<QString, QByteArray>;
TEstado estado()
{
  // The key is table, position and first part, so a record that has moved counts as a difference
  // too, not only one whose contents have changed.
  TEstado todo;
  abrir();
  for (const trelacion* t : tablas) {
    const trelacion r = *t;
    const tdescriptor_relacion* d = r_descriptor(r);
    QList<int> indices, sellos;
    for (int i = 1; i <= d->numero_partes(); ++i) {
      if (d->parte(i).atributos & atributo_parte::INDICE) indices << i;
      // A movement bears the minute, which may pass meanwhile.
      if (d->parte(i).nombre.startsWith("Registro ") || (r == rarm && d->parte(i).nombre == "Fecha")) sellos << i;
    }
    // v is a copy of the value, so blanking the parts in sellos changes nothing stored. The buffer
    // is filled with zeros first, so bytes that no part writes compare equal.
    r_recorrer(r, {}, [&](int n, tvalor v) {
      for (const int i : sellos) v.poner(i, {});
      QByteArray bytes(d->tamano_registro(), '\0');
      v.a_registro(*d->trazado, bytes.data());
      const QString registro = d->nombre + " " + QString::number(n) + " " + v.texto(1);
      todo[registro] = bytes;
      // A filled indexed part must lead to a record. If it does not, an extra key is added, which
      // the good states lack, and diferencia then shows it by name.
      for (const int i : indices)
        if (!v.vacio(i) && !TRegistro(r, d->parte(i).nombre, v.texto(i))) todo[registro + " lacks an index"];
      return true;
    });
  }
  for (const QString& texto : BuscarArchivos("txt\\*.txt"))
    todo[QFileInfo(texto).fileName()] = ArchivoAString(texto).toUtf8();
  // Looked for after abrir has completed the operations, so any such file still here is one that
  // nobody cleared. operator[] adds the key with an empty value.
  for (const QString& resto : BuscarArchivos("*.dia*")) todo["left behind: " + QFileInfo(resto).fileName()];
  return todo;
}

std::string diferencia(const TEstado& a, const TEstado& b)
{
  QStringList distintos;
  // value() gives an empty array for a missing key, which equals a stored empty one. Without
  // contains, the keys with no value, such as "left behind", would never show up as a difference.
  for (const QString& clave : a.keys() + b.keys())
    if (a.value(clave) != b.value(clave) || a.contains(clave) != b.contains(clave)) distintos << clave;
  // A key that both maps have and that differs has been added twice.
  distintos.removeDuplicates();
  return distintos.join(", ").toStdString();
}

void copiar(const QString& de, const QString& a, bool todo)
{
  QDirIterator i(de, QDir::Files, QDirIterator::Subdirectories);
  while (i.hasNext()) {
    // baseName ends at the first dot, so every file of a table is matched by the table's name,
    // whatever its extension.
    const QString origen = i.next(), destino = a + origen.mid(de.size()), tabla = QFileInfo(origen).baseName();
    QDir().mkpath(QFileInfo(destino).path());
    // Only what the cases change is copied; the rest is linked, which saves time on each of the
    // many runs. A table that a case writes must therefore be in tablas: written in place through
    // a link, it would change the modelo shared by all cases, and es_dato would not count the
    // write.
    const bool cambia = todo || origen.endsWith(".txt") || std::ranges::any_of(tablas, [&](const trelacion* r) {
                          return r_descriptor(*r)->nombre == tabla;
                        });
    cambia ? QFile::copy(origen, destino) : QFile::link(origen, destino);
  }
}

// The first three travel as the exit status of the child. MUERTA is never sent: it is what the
// parent assumes when it hears nothing.
enum TFin { HECHA, FALLIDA, DUDOSA, MUERTA };  // DUDOSA: the user is told to look before he repeats it
struct TPrueba {
  TFin fin;
  int escritas;
  TEstado estado;
};

// On fresh data, in a process of its own.
TPrueba probar(const TCaso& caso, const QString& modelo, escrituras::TCorte corte, int numero)
{
  const QTemporaryDir datos;
  copiar(modelo, datos.path(), false);
  qputenv("QUORVEX_PUESTO", datos.path().toUtf8());
  // Set before the fork, so that the child's relative paths and those of estado in the parent mean
  // the same folder.
  QDir::setCurrent(datos.path());
  const QByteArray carpeta = QFile::encodeName(datos.path());
  int tubo[2];
  exigir(pipe(tubo) == 0, "pipe");
  const pid_t hijo = fork();
  if (hijo == 0) {
    int fin = HECHA;
    // Before cortar, so that writes made while opening are neither counted nor cut.
    abrir();
    escrituras::carpeta = carpeta.constData();
    escrituras::cortar(corte, numero);
    try {
      const TBloqueosDeSuceso suceso;
      caso.hacer();
      // Called inside the try, so that an ErrorPrograma from this last step still becomes a
      // result.
      suceso.terminar();
    } catch (const ErrorPrograma&) {
      fin = TBloqueosDeSuceso::guardado_antes_del_fallo() ? DUDOSA : FALLIDA;
    }
    // To be read before the next line, since cortar sets the counter back to 0.
    const int escritas = escrituras::hechas();
    escrituras::cortar(escrituras::NINGUNO, 0);
    exigir(::write(tubo[1], &escritas, sizeof escritas) == sizeof escritas, "pipe");
    // _exit runs no destructors. Otherwise the child would delete the folder datos, which the
    // parent has yet to read.
    _exit(fin);
  }
  // While the parent held this end open, reading from a child that died without writing would wait
  // for ever.
  close(tubo[1]);
  TPrueba r{MUERTA, 0, {}};
  int salida = 0;
  // Waiting before reading cannot block the child, as a single int fits in the pipe.
  waitpid(hijo, &salida, 0);
  // A killed or aborted child has written nothing, so the read falls short and r keeps MUERTA with
  // 0 writes.
  if (::read(tubo[0], &r.escritas, sizeof r.escritas) == sizeof r.escritas) r.fin = TFin(WEXITSTATUS(salida));
  close(tubo[0]);
  r.estado = estado();
  return r;
}

class Enteras : public testing::TestWithParam<TCaso>
{
protected:
  static void SetUpTestSuite()
  {
    if (QFileInfo("/dev/shm").isWritable()) qputenv("TMPDIR", "/dev/shm");  // thousands of flushes
    // Done once, in the test process. The forks inherit the loaded definitions, modelo and antes,
    // and need not build the company again.
    CargarTablas();
    preparar();
    modelo = new QTemporaryDir;
    copiar(carpeta_puesto(), modelo->path(), true);
    antes = estado();
  }
  static void TearDownTestSuite()
  {
    r_vaciar_tabla_relaciones();
    delete std::exchange(modelo, nullptr);
  }

  // What is wrong after that cut.
  static std::string juzgar(const TEstado& despues, escrituras::TCorte corte, int n)
  {
    const TPrueba r = probar(GetParam(), modelo->path(), corte, n);
    // Killed, or where the user was told that it may be stored, either is right: but never something between.
    const bool hecha = r.fin == HECHA || (r.fin != FALLIDA && r.estado == despues);
    // HECHA must match the state after, FALLIDA the one before. For the other two, a state equal
    // to despues passes; any other is compared with antes, so a half-done one is reported by the
    // keys in which it differs from antes.
    return diferencia(hecha ? despues : antes, r.estado);
  }

  // A pointer, because the folder can be made only once TMPDIR has been set.
  static inline QTemporaryDir* modelo = nullptr;
  static inline TEstado antes;
};
}

TEST_P(Enteras, BeforeOrAfterAndNothingBetween)
{
  // The limit of 1 << 30 is not reached, so this run goes through uncut. It gives the state after
  // and the number of writes at which to cut.
  const TPrueba entera = probar(GetParam(), modelo->path(), escrituras::MUERTE, 1 << 30);
  ASSERT_EQ(entera.fin, HECHA);
  // If the operation changed nothing, before and after would be the same and the cuts would prove
  // little.
  ASSERT_NE(diferencia(antes, entera.estado), "");
  ASSERT_GT(entera.escritas, 5);

  // As many at once as the machine can do.
  std::map<pid_t, std::string> jueces;
  // Takes whichever judge ends first. Its status is not 0 if it found a wrong state or died
  // itself, and the map tells which cut it had.
  const auto esperar = [&jueces] {
    int salida = 0;
    const pid_t juez = wait(&salida);
    EXPECT_EQ(salida, 0) << jueces[juez];
    jueces.erase(juez);
  };
  // An operation with 20 writes gives 60 runs. After a failure no new ones start, but those under
  // way are still waited for below.
  for (const auto corte : {escrituras::MUERTE, escrituras::SIN_SITIO, escrituras::SIN_RED})
    for (int n = 1; n <= entera.escritas && !HasFailure(); ++n) {
      if (int(jueces.size()) >= QThread::idealThreadCount()) esperar();
      const std::string donde = "cut " + std::to_string(corte) + " at write " + std::to_string(n);
      // The judge is a process of its own because probar changes the current folder, the
      // environment and the open tables, which judges side by side could not share.
      const pid_t juez = fork();
      if (juez == 0) {
        const std::string mal = juzgar(entera.estado, corte, n);
        if (!mal.empty()) std::cerr << donde << ": " << mal << std::endl;
        _exit(mal.empty() ? 0 : 1);
      }
      jueces[juez] = donde;
    }
  while (!jueces.empty()) esperar();
}

// GoogleTest takes no spaces in these names: "a new quote" becomes a_new_quote.
INSTANTIATE_TEST_SUITE_P(Operaciones, Enteras, testing::ValuesIn(casos),
                         [](const auto& caso) { return QString(caso.param.nombre).replace(u' ', u'_').toStdString(); });
