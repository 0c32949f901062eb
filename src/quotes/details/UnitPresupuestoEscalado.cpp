#include "quotes/details/UnitPresupuestoEscalado.h"

#include "common/Txt.h"
#include "quotes/details/satelites.h"
#include "ui/estilo.h"

using namespace ui;

namespace
{
const QStringList multiplos{"0.05",  "0.10",  "0.20",  "0.50",   "1",      "2",     "5",    "10",
                            "20",    "50",    "100",   "200",    "500",    "1000",  "2000", "5000",
                            "10000", "20000", "50000", "100000", "200000", "500000"};
const QString AJUSTES = QStringLiteral("VARIA");
struct TAjuste {
  const char *control, *clave, *defecto;
};
constexpr TAjuste ajustes[] = {{"CheckBoxRedondeoSuperior", "REDONDEO_SUPERIOR", "Si"},
                               {"CheckBoxPreciosSicologicos", "PRECIOS_SICOLOGICOS", "No"},
                               {"CheckBoxPararEnPropuestas", "PARAR_EN_PROPUESTAS", "Si"}};
const QString EXPLICACION =
    "Type the numbers of copies required (one per line) and press the \"Calculate scaling\" button. Subsequently, and "
    "optionally, you may round the amounts or change them by hand.";
}

TFormPresupuestoEscalado::TFormPresupuestoEscalado(TTrabajoAbierto& trabajo_)
    : TVentana("FormPresupuestoEscalado", "Scaled for several amounts"), trabajo(trabajo_)
{
  Componer(Columna{Parrafo("LabelExplicacion", EXPLICACION), Fila{Estirar(Cantidades()), Redondeo()}},
           {Boton("ButtonBorrar", "Clear scaling", "borrar", [this] { Borrar(); }), Relleno(),
            Boton("ButtonCerrar", "Close", [this] { accept(); }),
            BotonPrincipal("ButtonCalcular", "Calculate scaling", [this] { Calcular(); })});

  for (int i = 1; i <= filas; ++i) {
    AlCambiar(Num("EditCantidad", i), [this, i] { BorrarResultado(i); });  // those were of another quantity
    AlSalir(Num("EditCantidad", i), [this, i] { PonerTexto(Num("EditCantidad", i), Cantidad(i)); });
    AlCambiar(Num("EditImporte", i), [this, i] {
      m_filas[size_t(i)].escrito = true;
      PonerPrecioUnitario(i);
    });
    TomaNumero(Num("EditImporte", i), tnumero::TOTAL);
  }
  // Quantities are typed one below the other, and so are amounts.
  QWidget* anterior = Control("EditCantidad1");
  for (const char* caja : {"EditCantidad", "EditImporte"})
    for (int i = 1; i <= filas; ++i) {
      QWidget* siguiente = Control(Num(caja, i));
      if (siguiente != anterior) setTabOrder(anterior, siguiente);
      anterior = siguiente;
    }
  for (const char* caja : {"ComboBoxMultiplo", "ComboBoxRestar"}) TomaNumero(caja);
  AlCambiar("ComboBoxMultiplo", [this] { CambiadoMultiplo(); });
  const auto hay_varias = [this] {
    return !Texto("EditCantidad2").trimmed().isEmpty() || Texto("EditCantidad1").contains(u'#');
  };
  HabilitarSi("ButtonCalcular", hay_varias);
  HabilitarSi("ButtonBorrar", hay_varias);
  HabilitarSi("CheckBoxProponerMaquinas", [this, hay_varias] { return hay_varias() && PuedeOptimizar(); });
  HabilitarSi("CheckBoxPararEnPropuestas",
              [this, hay_varias] { return hay_varias() && PuedeOptimizar() && Marcado("CheckBoxProponerMaquinas"); });
  HabilitarSi("ButtonRedondear", [this] { return Numero("ComboBoxMultiplo") != 0; });
  HabilitarSi("CheckBoxRedondeoSuperior", [this] { return Numero("ComboBoxMultiplo") != 0; });
  HabilitarSi("CheckBoxPreciosSicologicos", [this] { return Numero("ComboBoxMultiplo") != 0; });
  HabilitarSi("ComboBoxRestar",
              [this] { return Numero("ComboBoxMultiplo") != 0 && Marcado("CheckBoxPreciosSicologicos"); });
  for (const TAjuste& a : ajustes)
    Marcar(a.control, LeerVariableConfiguracionBooleanLocal(AJUSTES, a.clave, a.defecto));
}

Pieza TFormPresupuestoEscalado::Cantidades()
{
  const auto cabecera = [](const QString& texto, bool derecha = false) {
    QLabel* etiqueta = Etiqueta("", texto);
    estilo::PonerLetra(etiqueta, estilo::letra::nota);
    if (derecha)
      etiqueta->setAlignment(Qt::AlignRight);
    else
      etiqueta->setIndent(estilo::paso(1));  // as the texts below
    return etiqueta;
  };
  const auto derecha = [](QLineEdit* edit) {
    edit->setAlignment(Qt::AlignRight);
    return edit;
  };
  const auto fija = [](QLineEdit* edit) {
    edit->setFrame(false);
    return edit;
  };
  // Several components tell their presses one below the other.
  const auto varias = [](const QString& nombre, int letras) {
    QLabel* etiqueta = Etiqueta(nombre, {});
    etiqueta->setWordWrap(true);
    etiqueta->setIndent(estilo::paso(1));
    etiqueta->setMinimumWidth(estilo::ancho_letras(letras));
    return etiqueta;
  };
  Rejilla rejilla{{cabecera("Copies", true), cabecera("Printing machine"),
                   cabecera(medidas_pulgadas ? "Press sheet, " + St(706) : QString("Press sheet, cm")),
                   cabecera("Amount", true), cabecera("Unit price", true)}};
  for (int i = 1; i <= filas; ++i)
    rejilla.Anadir({derecha(Edit(Num("EditCantidad", i), 11)), varias(Num("EditMaquina", i), 22),
                    varias(Num("EditPliego", i), 22), derecha(Edit(Num("EditImporte", i), 11)),
                    derecha(fija(EditFijo(Num("EditPrecioUnitario", i), 10)))});
  rejilla.Estirar(1, 3).Estirar(2, 2);
  rejilla.capa()->setSpacing(estilo::paso(1));
  return Grupo("GroupBoxCantidades", "", {rejilla});
}

Pieza TFormPresupuestoEscalado::Redondeo()
{
  return Columna{Grupo("GroupBoxMaquinas", "Printing machines",
                       Columna{Check("CheckBoxProponerMaquinas", "Machine optimization (recommended)"),
                               Check("CheckBoxPararEnPropuestas", "Allow selection")}),
                 Grupo("GroupBoxRedondeo", "Rounding of amounts",
                       Formulario{{"Multiples of:", Combo("ComboBoxMultiplo", multiplos, 8)},
                                  {Check("CheckBoxRedondeoSuperior", "Only upper rounding")},
                                  {Check("CheckBoxPreciosSicologicos", "Psychological prices:")},
                                  {"Subtract:", Combo("ComboBoxRestar", QStringList{"0.01", "0.02"} + multiplos, 8)},
                                  {Boton("ButtonRedondear", "Rounding", [this] { Redondear(); })}})};
}

// ---- Rows ----

double TFormPresupuestoEscalado::Numero(const char* caja, int i) const
{
  return textoan(Texto(i ? Num(caja, i) : QString(caja)));
}

// As it was read; what is no number stays as typed.
QString TFormPresupuestoEscalado::Cantidad(int i) const
{
  const QString cantidad = Texto(Num("EditCantidad", i)).trimmed();
  const TNumeroEscrito leida = leer_numero_escrito(cantidad, tnumero::ENTERO);
  return leida.valido && !cantidad.contains(u'#') ? leida.texto : cantidad;  // "#" makes it a series
}

bool TFormPresupuestoEscalado::CantidadesValidas()
{
  for (int i = 1; i <= filas; ++i) {
    const QString cantidad = Cantidad(i);
    if (cantidad.isEmpty() || cantidad.contains(u'#')) continue;
    if (const TNumeroEscrito leida = leer_numero_escrito(cantidad, tnumero::ENTERO); !leida.valido || leida.valor <= 0)
      return Rechazar(Num("EditCantidad", i), cantidad + ": " + St(1012));
  }
  return ComprobarEscrito();
}

QStringList TFormPresupuestoEscalado::Textos() const
{
  QStringList textos;
  for (int i = 1; i <= filas; ++i)
    for (const char* caja : {"EditCantidad", "EditMaquina", "EditPliego", "EditImporte"}) textos << Texto(Num(caja, i));
  return textos;
}

void TFormPresupuestoEscalado::BorrarResultado(int i)
{
  m_filas[size_t(i)] = {};
  for (const char* caja : {"EditMaquina", "EditPliego", "EditImporte", "EditPrecioUnitario"})
    PonerTexto(Num(caja, i), {});
}

void TFormPresupuestoEscalado::MostrarPrensa(int i)
{
  QStringList maquinas, pliegos;
  for (int k = 1; k <= std::max(1, trabajo.NumeroComponentes()); ++k) {
    maquinas << m_filas[size_t(i)].maquina[size_t(k)];
    pliegos << m_filas[size_t(i)].pliego[size_t(k)];
  }
  const auto juntos = [](const QStringList& lista) {
    return lista.join(QString()).isEmpty() ? QString() : lista.join(" / ");
  };
  PonerTexto(Num("EditMaquina", i), juntos(maquinas));
  PonerTexto(Num("EditPliego", i), juntos(pliegos));
}

void TFormPresupuestoEscalado::PonerPrecioUnitario(int i)
{
  const double cantidad = textoan(Cantidad(i));
  const bool hay = cantidad > 0 && !Texto(Num("EditImporte", i)).trimmed().isEmpty();
  PonerTexto(Num("EditPrecioUnitario", i),
             hay ? realat_precio_unitario(Numero("EditImporte", i) / cantidad) : QString());
}

void TFormPresupuestoEscalado::PonerResultado(int i, const tfila_escalado& resultado)
{
  // What was typed for the job's own copies is its price, and comes back as it is.
  m_filas[size_t(i)].escrito = Cantidad(i) == trabajo.Copias() && trabajo.ImporteEscrito(Cantidad(i)) &&
                               resultado.importe == trabajo.Suma("TOTAL NETO");
  for (size_t k = 1; k <= 8; ++k) {
    m_filas[size_t(i)].maquina[k] = resultado.maquina[k];
    m_filas[size_t(i)].pliego[k] = resultado.pliego[k];
  }
  PonerTexto(Num("EditCantidad", i), realat_limpio(resultado.cantidad));
  PonerTexto(Num("EditImporte", i), realat_total(resultado.importe));
  PonerTexto(Num("EditPrecioUnitario", i), realat_precio_unitario(resultado.precio_unitario));
  MostrarPrensa(i);
}

// ---- Between the quote and the rows ----

void TFormPresupuestoEscalado::LeerCantidadesEscalado()
{
  for (int i = 1; i <= filas; ++i) {
    BorrarResultado(i);
    PonerTexto(Num("EditCantidad", i), {});
  }
  const QString guardadas = trabajo.Parte(1, "Info Escalado");
  const QStringList cantidades = (guardadas.isEmpty() ? trabajo.Copias() : guardadas).split(u'/');
  for (int i = 1; i <= filas; ++i) PonerTexto(Num("EditCantidad", i), cantidades.value(i - 1));
  const QStringList importes = trabajo.Parte(1, "Info Escalado 2").split(u'/');
  if (guardadas.isEmpty() || importes.size() != cantidades.size()) return;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k) {
    const QStringList maquinas = trabajo.Parte(k, "Info Escalado 3").split(u'/'),
                      pliegos = trabajo.Parte(k, "Info Escalado 4").split(u'/');
    for (int i = 1; i <= filas; ++i) {
      m_filas[size_t(i)].maquina[size_t(k)] = maquinas.value(i - 1);
      m_filas[size_t(i)].pliego[size_t(k)] = pliegos.value(i - 1);
    }
  }
  for (int i = 1; i <= filas; ++i) {
    MostrarPrensa(i);
    PonerTexto(Num("EditImporte", i), importes.value(i - 1));
    PonerPrecioUnitario(i);
  }
}

void TFormPresupuestoEscalado::EscribirCantidadesEscalado()
{
  QStringList cantidades, importes;
  QString escritos;
  std::array<QStringList, 9> maquinas, pliegos;
  for (int i = 1; i <= filas; ++i) {
    const QString cantidad = Cantidad(i);
    if (cantidad.isEmpty()) continue;
    cantidades << cantidad;
    importes << Texto(Num("EditImporte", i)).trimmed();
    escritos += m_filas[size_t(i)].escrito ? u'S' : u'N';
    for (size_t k = 1; k <= 8; ++k) {
      maquinas[k] << m_filas[size_t(i)].maquina[k];
      pliegos[k] << m_filas[size_t(i)].pliego[k];
    }
  }
  if (cantidades.join(u'/') == trabajo.Copias()) {  // no scaling
    cantidades.clear();
    importes.clear();
    escritos.clear();
  }
  trabajo.PonerParte(1, "Info Escalado", ListaEscalada(cantidades));
  trabajo.PonerParte(1, "Info Escalado 2", ListaEscalada(importes));
  trabajo.MarcarImportesEscritos(escritos);
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k) {
    trabajo.PonerParte(k, "Info Escalado 3", ListaEscalada(maquinas[size_t(k)]));
    trabajo.PonerParte(k, "Info Escalado 4", ListaEscalada(pliegos[size_t(k)]));
  }
}

// ---- Prices ----

bool TFormPresupuestoEscalado::Escalar(const QStringList& cantidades, bool elegir, std::vector<tfila_escalado>& filas_)
{
  TEscalado escalado;
  escalado.permitir_eleccion = elegir;
  escalado.optimizar_maquinas = Marcado("CheckBoxProponerMaquinas");
  escalado.cantidades = cantidades.join(u'/');
  return trabajo.Escalar(escalado, filas_);
}

// The amount that the customer has been told for this row's quantity; empty: none.
QString TFormPresupuestoEscalado::Ofrecido(int i) const
{
  const QString cantidad = Cantidad(i);
  return m_borrado && cantidad != trabajo.Copias() ? QString() : trabajo.ImporteAcordado(cantidad);
}

// What he has been told stays, and what the user has typed instead.
void TFormPresupuestoEscalado::PonerOfrecidos()
{
  for (int i = 1; i <= filas; ++i)
    if (const QString importe = Ofrecido(i); !importe.isEmpty() && Texto(Num("EditImporte", i)).trimmed().isEmpty()) {
      m_filas[size_t(i)].escrito = trabajo.ImporteEscrito(Cantidad(i));
      PonerTexto(Num("EditImporte", i), importe);
      PonerPrecioUnitario(i);
    }
}

// The costing starts from the sheet as it is shown.
bool TFormPresupuestoEscalado::CalcularFilas(const QList<int>& cuales, bool elegir)
{
  if (cuales.isEmpty()) return true;
  QStringList cantidades;
  for (int i : cuales) cantidades << Cantidad(i);
  CursorEsperar();
  std::vector<tfila_escalado> resultados;
  const bool hecho =
      trabajo.Calcular() && Escalar(cantidades, elegir, resultados) && qsizetype(resultados.size()) == cuales.size();
  for (qsizetype n = 0; hecho && n < cuales.size(); ++n) PonerResultado(cuales[n], resultados[size_t(n)]);
  CursorNormal();
  return hecho;
}

// "500@2000#500" becomes the quantities that it stands for.
bool TFormPresupuestoEscalado::ExtenderSerie()
{
  QString serie;
  for (int i = filas; i >= 1; --i)
    if (Cantidad(i).contains(u'#')) serie = Cantidad(i);
  if (serie.isEmpty()) return true;
  std::vector<double> cantidades;
  if (!LeerCantidadesEscaladas(serie, cantidades)) return false;
  for (int i = 1; i <= filas; ++i) {
    BorrarResultado(i);
    PonerTexto(Num("EditCantidad", i), i <= int(cantidades.size()) ? realat_limpio(cantidades[size_t(i) - 1]) : "");
  }
  return true;
}

void TFormPresupuestoEscalado::Calcular()
{
  if (!CantidadesValidas() || !ExtenderSerie()) return;
  PonerOfrecidos();
  QList<int> cuales;
  for (int i = 1; i <= filas; ++i)
    if (!Cantidad(i).isEmpty() && Ofrecido(i).isEmpty()) cuales << i;
  if (!CalcularFilas(cuales, Marcado("CheckBoxPararEnPropuestas"))) return;
  m_calculado = true;
  if (Numero("ComboBoxMultiplo") == 0) ProponerMultiplo();
  AplicarReglas();
}

// An offer must not say 0 for a quantity that was changed and not calculated.
bool TFormPresupuestoEscalado::CalcularPendientes()
{
  if (!ExtenderSerie()) return false;
  PonerOfrecidos();
  QList<int> pendientes;
  int usadas = 0;
  for (int i = 1; i <= filas; ++i) {
    if (Cantidad(i).isEmpty()) continue;
    ++usadas;
    if (Texto(Num("EditImporte", i)).trimmed().isEmpty()) pendientes << i;
  }
  const bool solo_la_suya = usadas == 1 && !pendientes.isEmpty() && Cantidad(pendientes.first()) == trabajo.Copias();
  return solo_la_suya || CalcularFilas(pendientes, false);
}

void TFormPresupuestoEscalado::Redondear()
{
  if (!ComprobarNumero("ComboBoxMultiplo") || !ComprobarNumero("ComboBoxRestar")) return;
  const double multiplo = Numero("ComboBoxMultiplo");
  if (multiplo < 0) return h_mensaje_key(St(11126));
  if (multiplo == 0) return;
  for (int i = 1; i <= filas; ++i) {
    const double importe = Numero("EditImporte", i);
    if (importe == 0 || textoan(Cantidad(i)) == 0) continue;
    double redondeado = multiplo * std::nearbyint(importe / multiplo);  // halves to the even multiple
    if (Marcado("CheckBoxRedondeoSuperior") && redondeado < importe - 1e-9) redondeado += multiplo;
    if (Marcado("CheckBoxPreciosSicologicos")) redondeado -= Numero("ComboBoxRestar");
    m_filas[size_t(i)].escrito = true;
    PonerTexto(Num("EditImporte", i), realat_total(redondeado));
    PonerPrecioUnitario(i);
  }
}

// The largest multiple, of those with round steps, that changes the first amount by no more than a hundredth.
void TFormPresupuestoEscalado::ProponerMultiplo()
{
  const double importe = Numero("EditImporte", 1);
  int cual = importe > 0 ? int(multiplos.size()) - 1 : -1;
  while (cual > 1 && (textoan(multiplos[cual]) > importe / 100 || multiplos[cual].contains(u'2'))) --cual;
  PonerTexto("ComboBoxMultiplo", cual < 0 ? QString() : multiplos[cual]);
  CambiadoMultiplo();
}

void TFormPresupuestoEscalado::CambiadoMultiplo()
{
  const QString texto = Texto("ComboBoxMultiplo");
  const double multiplo = textoan(texto);
  const int divisor = texto.contains(u'1') ? 20 : texto.contains(u'5') ? 50 : texto.contains(u'2') ? 40 : 10;
  PonerTexto("ComboBoxRestar", multiplo == 0 ? QString() : realat_subtotal(multiplo / divisor));
  AplicarReglas();
}

bool TFormPresupuestoEscalado::PuedeOptimizar() const
{
  const tdatos_impresion& datos = trabajo.Componente(1).datos;
  return !datos.continuo && !datos.gran_formato && !datos.reprografia;
}

// ---- The window ----

void TFormPresupuestoEscalado::FormShow()
{
  LeerCantidadesEscalado();
  m_leido = Textos();
  for (int i = 1; i <= filas; ++i) m_filas[size_t(i)].escrito = trabajo.ImporteEscrito(Cantidad(i));
  ProponerMultiplo();
  Marcar("CheckBoxProponerMaquinas", PuedeOptimizar() && trabajo.Tipo(1) != u'T');
  if (Texto("EditCantidad2").isEmpty()) Foco("EditCantidad2");
}

// Enter goes on to the next line while there are lines to fill, and then calculates. From an amount it goes on to the
// next one, and from a multiple it rounds: the typed ones would be calculated anew.
void TFormPresupuestoEscalado::keyPressEvent(QKeyEvent* evento)
{
  const bool intro = evento->key() == Qt::Key_Return || evento->key() == Qt::Key_Enter;
  if (intro && Control("GroupBoxRedondeo")->isAncestorOf(focusWidget())) return ComoUsuario("ButtonRedondear");
  if (intro)
    for (int i = 1; i <= filas; ++i) {
      const bool otra = i < filas && !Cantidad(i + 1).isEmpty();
      if (i < filas && focusWidget() == Control(Num("EditCantidad", i)) && !Cantidad(i).isEmpty() && !otra)
        return Foco(Num("EditCantidad", i + 1));
      if (focusWidget() == Control(Num("EditImporte", i))) return Foco(Num("EditImporte", otra ? i + 1 : i));
    }
  TVentana::keyPressEvent(evento);
}

void TFormPresupuestoEscalado::accept()
{
  if (Textos() == m_leido || (CantidadesValidas() && CalcularPendientes())) TVentana::accept();
}

void TFormPresupuestoEscalado::reject()
{
  accept();  // closing never drops what was typed
}

void TFormPresupuestoEscalado::FormClose()
{
  TEscriturasJuntas juntas;
  for (const TAjuste& a : ajustes) EscribirVariableConfiguracionBooleanLocal(AJUSTES, a.clave, Marcado(a.control));
  if (!m_calculado && Textos() == m_leido) return;  // looking changes nothing
  trabajo.Calcular();                               // a price that is still due would clear the amounts
  const bool acordado = !trabajo.ImporteAcordado(trabajo.Copias()).isEmpty();
  EscribirCantidadesEscalado();
  for (int i = 1; i <= filas; ++i)
    if (Cantidad(i) == trabajo.Copias()) LlevarAHoja(i, acordado);
}

// What the sheet's own copies cost here, the sheet says too: amount, press and press sheet. An agreed price can only
// have been typed or rounded here.
void TFormPresupuestoEscalado::LlevarAHoja(int i, bool acordado)
{
  const double importe = Numero("EditImporte", i);
  if (importe == 0) return;
  if (acordado) {
    if (importe != trabajo.Suma("TOTAL NETO")) trabajo.PonerTotal(Texto(Num("EditImporte", i)));
    return;
  }
  bool otra_prensa = false;
  for (int k = 1; k <= trabajo.NumeroComponentes(); ++k) {
    const QString &maquina = m_filas[size_t(i)].maquina[size_t(k)], &pliego = m_filas[size_t(i)].pliego[size_t(k)];
    const QString en_hoja = PliegoEscalado(LeerMedida(trabajo.Parte(k, "Dim. Impresión")));
    if (maquina.isEmpty() || (maquina == trabajo.Parte(k, "Impr.") && pliego == en_hoja)) continue;
    otra_prensa = true;
    OlvidarPropuestas(trabajo.Principal(), trabajo.Componente(k).principal);
    trabajo.PonerParte(k, "Impr.", maquina);
  }
  if (otra_prensa || importe != trabajo.Suma("TOTAL NETO")) trabajo.PonerTotalEscalado(Texto(Num("EditImporte", i)));
}

void TFormPresupuestoEscalado::Borrar()
{
  for (int i = 1; i <= filas; ++i) {
    BorrarResultado(i);
    if (i > 1) PonerTexto(Num("EditCantidad", i), {});
  }
  m_borrado = true;
  PonerTexto("ComboBoxMultiplo", {});
  CambiadoMultiplo();
  Foco("EditCantidad2");
}

void EditarEscalado(TTrabajoAbierto& trabajo)
{
  TFormPresupuestoEscalado ventana(trabajo);
  ventana.MostrarModal();
}
