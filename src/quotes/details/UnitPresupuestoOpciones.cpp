#include "quotes/details/UnitPresupuestoOpciones.h"

#include "common/Txt.h"
#include "quotes/details/satelites.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
using TOpciones = QList<QPair<QString, QChar>>;
const TOpciones tipos{{"RadioButtonImpresoGeneral", u'G'},     {"RadioButtonImpresoPaginado", u'P'},
                      {"RadioButtonTalonarioCopiativo", u'T'}, {"RadioButtonTalonarioNoCopiativo", u'N'},
                      {"RadioButtonGranFormato", u'L'},        {"RadioButtonReprografia", u'R'}};
const TOpciones medios{{"RadioButtonImpresionPliegos", u'P'}, {"RadioButtonImpresionContinuo", u'C'}};
const TOpciones tiro_retiro{
    {"RadioButtonConTiroRetiro", u'S'}, {"RadioButtonSinTiroRetiro", u'N'}, {"RadioButtonTiroRetiroAutomatico", u'A'}};
const TOpciones fibra{
    {"RadioButtonAFibra", u'S'}, {"RadioButtonAContrafibra", u'N'}, {"RadioButtonFibraAutomatico", u'M'}};
const TOpciones orientacion{{"RadioButtonOrientacionHorizontal", u'C'},
                            {"RadioButtonOrientacionVertical", u'F'},
                            {"RadioButtonOrientacionOptima", u' '}};
const TOpciones prestaciones{{"CheckBoxCuatricomia", u'E'},
                             {"CheckBoxFondosLisos", u'F'},
                             {"CheckBoxNumerado", u'U'},
                             {"CheckBoxCalidadEspecial", u'K'}};
const QStringList margenes{"ComboBoxPinza",          "ComboBoxSalida", "ComboBoxEscuadra",
                           "ComboBoxContraescuadra", "ComboBoxCalle",  "ComboBoxDesbarbado"};
constexpr int grupos = 7;  // of sheets with inks of their own, and of numbers of inks

const QString PAPEL_CLIENTE = QStringLiteral("-100");

QString unidad_medida()
{
  return medidas_pulgadas ? St(706) : QString("cm");
}

QStringList enteros(int desde, int hasta)
{
  QStringList lista;
  for (int i = desde; i <= hasta; ++i) lista << QString::number(i);
  return lista;
}

// A choice among several: one below the other in a titled card.
QGroupBox* GrupoOpciones(const QString& nombre, const QString& titulo, const TOpciones& opciones,
                         const QStringList& rotulos)
{
  Columna columna;
  columna.capa()->setSpacing(estilo::paso(2));
  for (int i = 0; i < opciones.size(); ++i) columna.Anadir(Radio(opciones[i].first, rotulos.value(i)));
  return Grupo(nombre, titulo, columna);
}

// The parts "Planas n" hold their fields between "/".
QString campos_grupo(const QString& numero, const QString& tintas)
{
  return textoan(numero) > 0 ? numero + u'/' + tintas : QString("/");
}

QString entero_o_nada(int n)
{
  return n ? QString::number(n) : QString();
}
}

TFormPresupuestoOpciones::TFormPresupuestoOpciones(TTrabajoAbierto& trabajo_, int componente_)
    : TVentana("FormPresupuestoOpciones", "Additional options of the work"), trabajo(trabajo_), componente(componente_)
{
  Componer(Columna{Titulo("LabelComponente", trabajo.Componente(componente).nombre),
                   Estirar(Pestanas("PageControl", {{"TabSheetGeneral", "General", PaginaGeneral()},
                                                    {"TabSheetMargenes", "Margins", PaginaMargenes()},
                                                    {"TabSheetPapel", "Paper / Media", PaginaPapel()},
                                                    {"TabSheetTinta", "Ink", PaginaTinta()},
                                                    {"TabSheetPrestaciones", "Features", PaginaPrestaciones()},
                                                    {"TabSheetPlanas", "Sheets", PaginaPlanas()},
                                                    {"TabSheetPlegado", "Folding", PaginaPlegado()}}))},
           {Boton("ButtonRecalcular", "Recalculate  (F5)", "recalcular", [this] { Recalcular(); }), Relleno(),
            Boton("ButtonCancelar", "Cancel", [this] { reject(); }), BotonPrincipal("ButtonAceptar", "OK", [this] {
              if (!SeLee()) return;
              EscribirOpcionesAdicionales();
              accept();
            })});
  Mostrar("LabelComponente", trabajo.EsConjunto());
  for (const QString& caja : margenes + QStringList{"ComboBoxMancha", "ComboBoxMargenPapel"}) TomaNumero(caja);
  for (const char* caja : {"ComboBoxRepeticiones", "ComboBoxPlanchasAdicionales"}) TomaNumero(caja, tnumero::ENTERO);
  for (int i = 1; i <= grupos; ++i)
    for (const char* caja : {"ComboBoxCompletos", "ComboBoxMedios", "ComboBoxDuplicados"})
      TomaNumero(Num(caja, i), tnumero::ENTERO);
  Tecla(Qt::Key_F5, [this] { Recalcular(); });
  const bool paginado = trabajo.Tipo(componente) == u'P';
  auto* pestanas = Control<QTabWidget>("PageControl");
  for (const char* hoja_paginada : {"TabSheetPlanas", "TabSheetPlegado"}) {
    const int i = pestanas->indexOf(Control(hoja_paginada));
    pestanas->setTabEnabled(i, paginado);
    if (!paginado) pestanas->setTabToolTip(i, "Only paginated printings.");
  }
  for (const auto& [control, letra] : tipos) AlCambiar(control, [this] { GestionarTipoImpreso(); });
  AlCambiar("CheckBoxPapelSinCoste", [this] {
    if (Marcado("CheckBoxPapelSinCoste"))
      PonerTexto("ComboBoxMargenPapel", PAPEL_CLIENTE);
    else if (Texto("ComboBoxMargenPapel") == PAPEL_CLIENTE)
      PonerTexto("ComboBoxMargenPapel", m_leidos.value("ComboBoxMargenPapel").remove(PAPEL_CLIENTE));
  });
  AlCambiar("ComboBoxMargenPapel",
            [this] { Marcar("CheckBoxPapelSinCoste", Texto("ComboBoxMargenPapel") == PAPEL_CLIENTE); });
}

// ---- Pages ----

Pieza TFormPresupuestoOpciones::PaginaGeneral()
{
  return Fila{
      Columna{GrupoOpciones("GroupBoxTipo", "Kind of printing", tipos,
                            {"General, not paginated", "Paginated: magazines, books", "Pads and books, carbonless",
                             "Pads and books, not carbonless", "Large-format digital (plotters)", "Reprographics"})},
      Columna{
          GrupoOpciones("GroupBoxMedio", "Printed on", medios, {"Sheets or units", "Reel (continuous)"}),
          GrupoOpciones("GroupBoxFibra", "Paper fibre", fibra, {"Along the fibre", "Across the fibre", "Best option"}),
          GrupoOpciones("GroupBoxTiroRetiro", St(11130), tiro_retiro, {"With", "Without", "Best option"})},
      Relleno()};
}

Pieza TFormPresupuestoOpciones::PaginaMargenes()
{
  const QStringList medidas =
      medidas_pulgadas
          ? QStringList{"0", "1/8", "1/4", "3/8", "1/2", "5/8", "3/4", "7/8", "1", "1-1/8", "1-1/4", "1-3/8", "1-1/2"}
          : QStringList{"0", "0.2", "0.3", "0.4", "0.5", "0.6", "0.8", "1", "1.2", "1.5", "2", "2.5", "3"};
  const auto caja = [&](int i) { return Combo(margenes[i], medidas, 8); };
  const QString u = unidad_medida();
  return Fila{
      Columna{Grupo("GroupBoxMargenes", "Minimum margins of the press sheet",
                    Formulario{{"Gripper:", caja(0), u},
                               {"Exit:", caja(1), u},
                               {"Square, left:", caja(2), u},
                               {"Square, right:", caja(3), u},
                               {"Gutter between images:", caja(4), u}})},
      Columna{GrupoOpciones("GroupBoxOrientacion", "Image orientation", orientacion,
                            {"Horizontal", "Vertical", "Best option"}),
              Grupo("GroupBoxDesbarbado", "Damaged paper", Formulario{{"Trim on all four sides:", caja(5), u}})},
      Relleno()};
}

Pieza TFormPresupuestoOpciones::PaginaPapel()
{
  return Columna{
      Formulario{{"Extra margin on the paper:",
                  Combo("ComboBoxMargenPapel", {PAPEL_CLIENTE, "0", "5", "10", "15", "20", "25", "30", "40", "50"}, 8),
                  "%"}},
      Check("CheckBoxPapelSinCoste", "The customer provides the paper")};
}

Pieza TFormPresupuestoOpciones::PaginaTinta()
{
  return Columna{
      Formulario{{"Ink coverage:", Combo("ComboBoxMancha", enteros(1, 100), 6), "%"}},
      Parrafo("LabelMancha", "Share of the paper that is covered with ink. It decides how much ink is used.")};
}

Pieza TFormPresupuestoOpciones::PaginaPrestaciones()
{
  return Columna{Parrafo("LabelPrestaciones", "Only machines that can do what is ticked here are proposed."),
                 Check("CheckBoxCuatricomia", "Four-colour printing"),
                 Check("CheckBoxFondosLisos", "Plain backgrounds"), Check("CheckBoxNumerado", "Numbering"),
                 Check("CheckBoxCalidadEspecial", "Special quality")};
}

Pieza TFormPresupuestoOpciones::PaginaPlanas()
{
  static const QStringList tintas{"1+0", "1+1", "2+0", "2+1", "2+2", "3+0", "3+3", "4+0", "4+1", "4+2", "4+4", "5+5"};
  const auto numeradas = [](QGridLayout* capa, int fila, const QString& rotulo, auto caja) {
    capa->addWidget(Etiqueta("", rotulo), fila, 0);
    for (int i = 1; i <= grupos; ++i) capa->addWidget(caja(i), fila, i);
    capa->setColumnStretch(grupos + 1, 1);
  };
  const auto cuenta = [](const QString& nombre) {
    return [nombre](int i) { return Combo(Num(nombre, i), enteros(0, 20), 4); };
  };
  const auto nota = [](const QString& texto) {
    QLabel* etiqueta = Etiqueta("", texto);
    estilo::PonerLetra(etiqueta, estilo::letra::nota);
    return etiqueta;
  };

  Rejilla completos, medios_pliegos, resumen;
  auto* capa = static_cast<QGridLayout*>(completos.capa());
  numeradas(capa, 0, "Number of sheets:", cuenta("ComboBoxCompletos"));
  numeradas(capa, 1, "Inks, front+back:", [](int i) { return Combo(Num("ComboBoxTintasCompletos", i), tintas, 4); });
  capa = static_cast<QGridLayout*>(medios_pliegos.capa());
  numeradas(capa, 0, "", [&](int i) { return nota(i == 1 ? QString("1 ink") : QString("%1 inks").arg(i)); });
  numeradas(capa, 1, "Half sheets:", cuenta("ComboBoxMedios"));
  numeradas(capa, 2, "Quarters, pages twice:", cuenta("ComboBoxDuplicados"));

  capa = static_cast<QGridLayout*>(resumen.capa());
  const QStringList cabeceras{"Plates", "Sheets per copy", "Sheets of work"};
  for (int c = 0; c < 3; ++c) capa->addWidget(nota(cabeceras[c]), 0, c + 1, Qt::AlignRight);
  const QStringList clases{"Complete sheets", "Half sheets", "Quarters", "Other sheet", "Total"};
  for (int f = 0; f < clases.size(); ++f) {
    capa->addWidget(Etiqueta("", clases[f]), f + 1, 0);
    for (int c = 0; c < 3; ++c) {
      QLabel* cifra = Etiqueta(Num("LabelPlanas", 10 * f + c));
      if (f == clases.size() - 1) estilo::PonerLetra(cifra, estilo::letra::destacada);
      capa->addWidget(cifra, f + 1, c + 1, Qt::AlignRight);
    }
  }
  capa->setHorizontalSpacing(estilo::paso(5));
  return Columna{
      Grupo("GroupBoxCompletos", "Complete sheets, front and back printed apart", completos),
      Grupo("GroupBoxMedios", "Sheets with work and turn", medios_pliegos),
      Fila{Columna{Grupo("GroupBoxOtros", "Others",
                         Formulario{{"One sheet with repeated pages, times:",
                                     Combo("ComboBoxRepeticiones", QStringList{"0"} + enteros(2, 10), 4)},
                                    {"Additional plates:", Combo("ComboBoxPlanchasAdicionales", enteros(-10, 40), 4)}}),
                   Fila{Boton("ButtonProponer", "Propose", [this] { Proponer(); }),
                        Estirar(Parrafo("LabelAutomatico", ""))}},
           Estirar(Grupo("GroupBoxResumen", "Result", resumen))}};
}

Pieza TFormPresupuestoOpciones::PaginaPlegado()
{
  return Columna{
      Formulario{{"Possible foldings, in pages:", Edit("EditPlegadosPosibles", 24), "for example 4 8 16; empty: any"},
                 {"Sheet entering the folder:",
                  Combo("ComboBoxDimPlegado", {"<Propose>", "32x44", "45x64", "65x90", "70x105", "105x130"}, 14),
                  unidad_medida()}}};
}

// ---- Reading ----

QChar TFormPresupuestoOpciones::Eleccion(const TOpciones& opciones) const
{
  for (const auto& [control, letra] : opciones)
    if (Marcado(control)) return letra;
  return {};
}

void TFormPresupuestoOpciones::Elegir(const TOpciones& opciones, QChar cual)
{
  for (const auto& [control, letra] : opciones) Marcar(control, letra == cual);
}

QStringList TFormPresupuestoOpciones::Controles() const
{
  QStringList lista;
  for (const QWidget* control : findChildren<QWidget*>()) {
    const QString nombre = control->objectName();
    if (nombre.startsWith("ComboBox") || nombre.startsWith("Edit") || nombre.startsWith("RadioButton") ||
        nombre.startsWith("CheckBox"))
      lista << nombre;
  }
  return lista;
}

bool TFormPresupuestoOpciones::AlgunoCambiado(const QStringList& controles) const
{
  return std::any_of(controles.begin(), controles.end(), [&](const QString& control) { return Cambiado(control); });
}

static QString caracteristicas(const QString& texto)
{
  return texto.size() < 2 ? QString("PG") : texto.toUpper();
}

void TFormPresupuestoOpciones::LeerOpcionesAdicionales()
{
  const tdatos_impresion& datos = trabajo.Componente(componente).datos;
  const QString letras = caracteristicas(Parte("Caracteristicas")), atributos = Parte("Atrib.").toUpper();
  const auto letra = [&](const char* parte, QChar si_falta) {
    const QString texto = Parte(parte).trimmed().toUpper();
    return texto.isEmpty() ? si_falta : texto[0];
  };
  Elegir(medios, letras[0]);
  Elegir(tipos, letras[1]);
  for (const auto& [control, rasgo] : prestaciones) Marcar(control, letras.mid(2).contains(rasgo));
  Elegir(tiro_retiro, atributos.contains(u'P') ? QChar(u'A') : letra("Tiro/Retiro", u'A'));
  Elegir(fibra, letra("A Fibra", u'M'));
  Elegir(orientacion, atributos.contains(u'C') ? u'C' : atributos.contains(u'F') ? u'F' : u' ');

  PonerTexto("ComboBoxMancha", realat_limpio(datos.mancha));
  const tmargenes& m = datos.margenes;
  const std::array<double, 6> valores{m.pinza, m.salida, m.escuadra, m.contraescuadra, m.calle, m.desbarbado};
  for (int i = 0; i < margenes.size(); ++i)
    PonerTexto(margenes[i], FormatoAInterfaz(realat_limpio(valores[size_t(i)])));
  PonerTexto("ComboBoxMargenPapel", Parte("Margen Soporte %"));
  Marcar("CheckBoxPapelSinCoste", Parte("Margen Soporte %") == PAPEL_CLIENTE);
  LeerPlanas();
  PonerTexto("ComboBoxDimPlegado", FormatoAInterfaz(Parte("Dim. Pliego")));
  PonerTexto("EditPlegadosPosibles", leer_parametro_funcion(letras.mid(2), "A"));
  GestionarTipoImpreso();

  m_leidos.clear();
  for (const QString& control : Controles()) m_leidos[control] = Texto(control);
}

void TFormPresupuestoOpciones::LeerPlanas()
{
  const tdatos_planas& p = trabajo.Componente(componente).datos.planas;
  for (int i = 1; i <= grupos; ++i) {
    PonerTexto(Num("ComboBoxCompletos", i), entero_o_nada(p.completos[i - 1].numero));
    PonerTexto(Num("ComboBoxTintasCompletos", i),
               p.completos[i - 1].numero > 0 ? p.completos[i - 1].tintas : QString());
    PonerTexto(Num("ComboBoxMedios", i), entero_o_nada(p.tr_medios[i]));
    PonerTexto(Num("ComboBoxDuplicados", i), entero_o_nada(p.tr_duplicados[i]));
  }
  PonerTexto("ComboBoxRepeticiones", QString::number(p.repeticiones));
  PonerTexto("ComboBoxPlanchasAdicionales", QString::number(p.planchas_adicionales));
  PonerTexto("LabelAutomatico", p.automatico ? "Proposed by the program. It follows the job until you change it."
                                             : "Set by hand. Propose lets the program decide again.");
  const tresumen_planas* resumenes[] = {&p.completo, &p.medio, &p.duplicado, &p.otro, &p.total};
  for (int f = 0; f < 5; ++f) {
    PonerTexto(Num("LabelPlanas", 10 * f), QString::number(resumenes[f]->planchas));
    PonerTexto(Num("LabelPlanas", 10 * f + 1), realat_limpio(resumenes[f]->pliegos_ejemplar));
    PonerTexto(Num("LabelPlanas", 10 * f + 2), QString::number(resumenes[f]->pliegos_trabajo));
  }
}

// The press sheets of a paginated job decide one by one whether they are printed with work and turn.
void TFormPresupuestoOpciones::GestionarTipoImpreso()
{
  const bool paginado = Marcado("RadioButtonImpresoPaginado");
  Habilitar("GroupBoxTiroRetiro", !paginado);
  PonerTexto("GroupBoxTiroRetiro", St(paginado ? 11131 : 11130));
}

// ---- Writing ----

void TFormPresupuestoOpciones::EscribirOpcionesAdicionales()
{
  if (!AlgunoCambiado(Controles())) return;
  EscribirImpreso();
  EscribirMargenes();
  if (Cambiado("ComboBoxMancha")) PonerParte("% Mancha", Texto("ComboBoxMancha"));
  if (Cambiado("ComboBoxMargenPapel")) PonerParte("Margen Soporte %", Texto("ComboBoxMargenPapel"));
  EscribirPlanas();
  if (Cambiado("ComboBoxDimPlegado"))
    PonerParte("Dim. Pliego", texto_quizas_vacio(FormatoADisco(Texto("ComboBoxDimPlegado"))));
}

void TFormPresupuestoOpciones::EscribirImpreso()
{
  if (const QChar tipo = Eleccion(tipos); !tipo.isNull() && tipo != trabajo.Tipo(componente))
    trabajo.PonerTipo(componente, tipo);
  QString letras = caracteristicas(Parte("Caracteristicas"));
  if (const QChar medio = Eleccion(medios); !medio.isNull()) letras[0] = medio;
  for (const auto& [control, rasgo] : prestaciones) {
    if (!Cambiado(control)) continue;
    const qsizetype lugar = letras.indexOf(rasgo, 2);
    if (Marcado(control) && lugar < 0) letras.insert(2, rasgo);
    if (!Marcado(control) && lugar >= 0) letras.remove(lugar, 1);
  }
  if (const QString plegados = Texto("EditPlegadosPosibles").trimmed(); Cambiado("EditPlegadosPosibles")) {
    QString items = letras.mid(2);
    if (plegados.isEmpty())
      borrar_parametro_funcion(items, "A");
    else
      reemplazar_parametro_funcion(items, "A", plegados);
    letras = letras.left(2) + items;
  }
  PonerParte("Caracteristicas", letras);

  const QChar vuelta = Eleccion(tiro_retiro), imagen = Eleccion(orientacion), hilo = Eleccion(fibra);
  QString atributos = Parte("Atrib.");
  if (!vuelta.isNull()) {
    atributos = ActualizarAtributo(atributos, "P", vuelta == u'A');
    PonerParte("Tiro/Retiro", vuelta);
  }
  atributos = ActualizarAtributo(atributos, "C", imagen == u'C');
  PonerParte("Atrib.", ActualizarAtributo(atributos, "F", imagen == u'F'));
  if (!hilo.isNull()) PonerParte("A Fibra", hilo);
}

void TFormPresupuestoOpciones::EscribirMargenes()
{
  if (!AlgunoCambiado(margenes)) return;  // they still follow the machine
  QStringList guardados;
  for (const QString& margen : margenes) guardados << realat_limpio(textoan(FormatoADisco(Texto(margen))));
  // The trimming belongs to the paper: the others go on following the machine.
  if (!AlgunoCambiado(margenes.mid(0, 5)) && Parte("Margenes").endsWith("/A")) guardados << "A";
  PonerParte("Margenes", guardados.join(u'/'));
  trabajo.Componente(componente).datos.margenes =
      a_leer_margenes(trabajo.Componente(componente).principal, trabajo.Principal());
}

// The distribution becomes the user's when he has changed it. Additional plates are added to whatever it is.
void TFormPresupuestoOpciones::EscribirPlanas()
{
  if (Cambiado("ComboBoxPlanchasAdicionales")) {
    QStringList planas3 = Parte("Planas 3").split(u'/');
    while (planas3.size() < 2 + grupos) planas3 << "0";
    planas3[1] = enteroat(textoae(Texto("ComboBoxPlanchasAdicionales")));
    PonerParte("Planas 3", planas3.join(u'/'));
  }
  QStringList controles{"ComboBoxRepeticiones"};
  for (int i = 1; i <= grupos; ++i)
    for (const char* caja : {"ComboBoxCompletos", "ComboBoxTintasCompletos", "ComboBoxMedios", "ComboBoxDuplicados"})
      controles << Num(caja, i);
  if (!AlgunoCambiado(controles)) return;

  const auto numero = [&](const QString& control) { return enteroat(textoae(Texto(control))); };
  const tdatos_planas& p = trabajo.Componente(componente).datos.planas;
  QStringList planas1{"N"}, planas2, planas3{numero("ComboBoxRepeticiones"), numero("ComboBoxPlanchasAdicionales")},
      planas4{enteroat(p.total.planchas), enteroat(p.duplicado.planchas)};
  for (int i = 1; i <= grupos; ++i) {
    (i <= 3 ? planas1 : planas2) << campos_grupo(Texto(Num("ComboBoxCompletos", i)),
                                                 a_tintas_normales(Texto(Num("ComboBoxTintasCompletos", i))));
    planas3 << numero(Num("ComboBoxMedios", i));
    planas4 << numero(Num("ComboBoxDuplicados", i));
  }
  PonerParte("Planas 1", planas1.join(u'/'));
  PonerParte("Planas 2", planas2.join(u'/'));
  PonerParte("Planas 3", planas3.join(u'/'));
  PonerParte("Planas 4", planas4.join(u'/'));
}

// ---- Buttons ----

bool TFormPresupuestoOpciones::SeLee()
{
  for (int i = 1; i <= grupos; ++i)
    if (const QString caja = Num("ComboBoxTintasCompletos", i); !a_tintas_validas(Texto(caja)))
      return Rechazar(caja, Texto(caja) + ": " + St(10494));
  if (!ComprobarEscrito()) return false;
  constexpr int maximo_planas = 10000;
  QStringList cajas{"ComboBoxRepeticiones", "ComboBoxPlanchasAdicionales"};
  for (int i = 1; i <= grupos; ++i)
    for (const char* caja : {"ComboBoxCompletos", "ComboBoxMedios", "ComboBoxDuplicados"}) cajas << Num(caja, i);
  for (const QString& caja : std::as_const(cajas))
    if (std::abs(textoan(Texto(caja))) > maximo_planas) return Rechazar(caja, Texto(caja) + ": " + St(1012));
  return true;
}

void TFormPresupuestoOpciones::Recalcular()
{
  if (!SeLee()) return;
  CursorEsperar();
  EscribirOpcionesAdicionales();
  trabajo.PedirPrecio();
  trabajo.Calcular();
  LeerOpcionesAdicionales();
  CursorNormal();
}

void TFormPresupuestoOpciones::Proponer()
{
  if (!SeLee()) return;
  EscribirOpcionesAdicionales();
  PonerParte("Planas 1", "S");
  for (const QString& control : Controles()) m_leidos[control] = Texto(control);
  Recalcular();
}

void EditarOpciones(TTrabajoAbierto& trabajo, int componente, pagina_opciones::tpagina pagina)
{
  // Press sheets are distributed for the press and the pages that the job has by now.
  if (trabajo.Tipo(componente) == u'P' && trabajo.FaltaPrecio()) trabajo.CalcularDePaso();
  static constexpr std::array paginas{"TabSheetGeneral", "TabSheetMargenes", "TabSheetTinta", "TabSheetPlanas"};
  TFormPresupuestoOpciones ventana(trabajo, componente);
  auto* pestanas = ventana.Control<QTabWidget>("PageControl");
  pestanas->setCurrentWidget(ventana.Control(QString::fromLatin1(paginas[size_t(pagina)])));
  ventana.MostrarModal();
}
