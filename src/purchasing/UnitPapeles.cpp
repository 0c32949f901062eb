#include "purchasing/UnitPapeles.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "ui/interfaz.h"
#include "ui/series.h"

using namespace ui;

namespace
{
const QString GRAMAJES = QStringLiteral(
    "45 50 51 54:57 60 63 70 71 75 80:120:10 112 115 125 135 140 150 160 170 180 200 220 225 240 245 250 260 270 280 "
    "295 300 320 325 345 350 370 375 450 500");
const QString LIMITES =
    QStringLiteral("1 2 5 10 20 50 100 200 500 1000 2000 5000 10000 20000 50000 100000 200000 500000 1000000");

QStringList lista(const char* textos)
{
  return QString(textos).split(u' ');
}

QStringList pliegos()
{
  if (medidas_pulgadas)
    return lista("8-1/2x11 11x17 12x18 13x19 17x22 19x25 20x26 23x29 23x35 24x36 25x38 26x40 28x40");
  return lista(
      "25x35 26x36 32x44 32x45 43x61 45x64 46x64 50x65 50x70 51x65 52x70 56x88 63x88 64x88 64x90 64x92 65x90 65x92 "
      "70x100 72x102 75x105 90x130 90x140 100x140 140x200");
}

QStringList anchos_rollo()
{
  if (medidas_pulgadas)
    return lista("5 6 6-1/2 7 8 9 10 11 12 13 14 15 18 20 21 24 26 30 32 36 40 42 48 50 60 70 80 90 100 150 200 250");
  return Serie("12.5 14.2 16.6 20 24 25 26 31 34 38 43 48 50 60 80 90 100 110 150 200 250 300 350 450 500 550");
}

QStringList lotes(bool en_pies)
{
  QStringList textos;
  for (int hojas : {50, 100, 125, 200, 250, 500}) textos << QStringLiteral("%1 sheets / pack").arg(hojas);
  if (en_pies)
    for (int pies : {500, 1000, 2000, 5000, 10000, 20000}) textos << QStringLiteral("%1 feet / reel").arg(pies);
  else
    for (int metros : {500, 1000, 7000, 10500}) textos << QStringLiteral("%1 meters / reel").arg(metros);
  return textos;
}

TConversion numero_o(int st, tnumero tipo = tnumero::REAL)
{
  TConversion conversion = como::vacio(st);
  conversion.es_numero = true;
  conversion.tipo = tipo;
  return conversion;
}

QStringList tipos()
{
  return medidas_usa ? FormPrincipal->ListaGradosPapel : FormPrincipal->ListaTiposSoporte;
}

bool generico(const QString& texto)
{
  return texto.trimmed().isEmpty() || texto.contains(u'<');
}
}

TFormPapeles::TFormPapeles() : TFichaArticulo("FormPapeles", "Paper or media tab", tarea::PA, "soporte")
{
  rotulo_ficha = St(10963);
  ComponerFicha(
      Columna{
          GrupoProveedor(),
          Grupo("GroupBoxSoporte", "Paper or media",
                Fila{Radio("RadioButtonPliego", "Sheet printing"), Hueco(3),
                     Radio("RadioButtonContinuo", "Coil (continuous printing, plotters, etc.)"), Hueco(3),
                     Radio("RadioButtonUnidades", "Printing of units (envelopes, bags, objects)"), Relleno()},
                Formulario{
                    {"Type (grade):", Fila{Estirar(Combo("ComboBoxTipoSoporte"), 2), Combo("ComboBoxColor", {}, 10),
                                           Combo("ComboBoxTipoHojaCopiativo", {}, 10),
                                           Check("CheckBoxCopiativo", "It is a carbonless paper")}},
                    {St(10951),
                     Fila{Combo("ComboBoxDimensiones", {}, 14),
                          Check("CheckBoxAnchuraPliegoImpresion", "Discount only the width of the press format"),
                          Relleno()}},
                    {"Weight (lb):", Combo("ComboBoxPeso", {}, 14)},
                    {medidas_usa ? St(10967) : St(10970),
                     Fila{Combo("ComboBoxGramaje", {}, 14), Etiqueta("", medidas_usa ? "" : "g/m2"), Hueco(3),
                          Estirar(EnElMismoSitio({Parrafo("LabelInformacion", St(10973))}))}},
                    {"Description:", Edit("ComboBoxDescripcion")},
                }),
          Pestanas("PageControl",
                   {{"TabSheetCoste", "Unit cost",
                     Columna{CamposCoste({{St(258), Edit("EditCosteResma", 10)}, {St(1014), Edit("EditCosteM2", 10)}}),
                             Parrafo("LabelGenerico",
                                     "If the weight is Generic, the unit should be Kg, Pound, Unit or L/M (linear "
                                     "meter)")}},
                    {"TabSheetStock", "Item stock", PaginaExistencias()},
                    {"TabSheetMaximoMinimo", "Maximum and minimum",
                     Formulario{{"Maximum stock:", Combo("ComboBoxStockMaximo", Serie(St(626), LIMITES), 12),
                                 Etiqueta("LabelUnidadMaximo")},
                                {"Minimum stock:", Combo("ComboBoxStockMinimo", Serie(St(626), LIMITES), 12),
                                 Etiqueta("LabelUnidadMinimo")}}},
                    {"TabSheetDetalles", "Optional item details", PaginaDetalles()}}),
      },
      {EnlaceManual("LabelAyuda", "Tutorial on purchase orders and warehouse", "ManualPedidosAlmacen.htm")});
  PonerCampos();
  PonerCamposComunes();
  PonerReglas();
}

void TFormPapeles::PonerCampos()
{
  // Colour and place in the set stand behind the grade of a carbonless paper.
  const TConversion tipo{{}, [this](const QString& t) {
                           QStringList palabras{t.trimmed()};
                           if (Marcado("CheckBoxCopiativo"))
                             palabras << Texto("ComboBoxColor").trimmed()
                                      << Texto("ComboBoxTipoHojaCopiativo").trimmed();
                           palabras.removeAll(QString());
                           return palabras.join(u' ');
                         }};
  const TConversion medida{FormatoAInterfaz, [](const QString& t) { return FormatoADisco(texto_quizas_vacio(t)); }};
  campos.Poner({
      Campo("ComboBoxTipoSoporte", "Tipo Soporte", tipo).Obligatorio(10964).Elementos(tipos),
      {"RadioButtonContinuo", "Atributos:C", como::si_no},
      {"RadioButtonUnidades", "Atributos:U", como::si_no},
      {"CheckBoxCopiativo", "Atributos:O", como::si_no},
      {"CheckBoxAnchuraPliegoImpresion", "Atributos:S", como::si_no},
      Campo("ComboBoxDimensiones", "Dim. Soporte", medida).Comprobar([this](const QString& t) {
        return MotivoMedida(t);
      }),
      Campo("ComboBoxGramaje", "Gramaje", numero_o(10954)).Elementos([] {
        const QStringList usados = FormPrincipal->ListaGramajes;
        return usados.size() > 5 ? QStringList{St(10954)} + usados : Serie(St(10954), GRAMAJES);
      }),
      {"ComboBoxDescripcion", "Descripción"},
      CampoCantidad("ComboBoxStockMaximo", "Stock Maximo", numero_o(626, tnumero::CUENTA)).Mensaje(1012),
      CampoCantidad("ComboBoxStockMinimo", "Stock Minimo", numero_o(626, tnumero::CUENTA)).Mensaje(1012),
  });
  if (medidas_usa)
    campos.Poner({Campo("ComboBoxPeso", "Peso", numero_o(10954)).Elementos([] {
      return QStringList{St(10954)} + FormPrincipal->ListaPesos;
    })});
}

void TFormPapeles::Preparar()
{
  TFichaArticulo::Preparar();
  PonerElementos("ComboBoxColor", LeerColoresCopiativos());
  PonerElementos("ComboBoxTipoHojaCopiativo", LeerTiposHojaCopiativos());
}

void TFormPapeles::PonerReglas()
{
  const auto copiativo = [this] { return Marcado("CheckBoxCopiativo"); };
  const auto por_hojas = [this] { return Unidad() == "HOJA"; };
  const auto por_metros = [this] { return Unidad() == "M/L"; };
  MostrarSi("ComboBoxColor", copiativo);
  MostrarSi("ComboBoxTipoHojaCopiativo", copiativo);
  MostrarSi("CheckBoxCopiativo", [] { return !medidas_usa; });
  MostrarSi("ComboBoxPeso", [] { return medidas_usa; });
  MostrarSi("CheckBoxAnchuraPliegoImpresion", [this] { return Continuo(); });
  MostrarSi("EditCosteResma", por_hojas);
  MostrarSi("EditCosteM2", por_metros);
  MostrarSi("LabelGenerico", [=, this] {
    return !por_hojas() && !por_metros() &&
           (generico(Texto("ComboBoxDimensiones")) || generico(Texto("ComboBoxGramaje")));
  });
  MostrarSi("LabelInformacion", [=, this] {
    PonerTexto("LabelInformacion", St(medidas_usa && !copiativo() ? 10974 : 10973));
    return copiativo() || medidas_usa;
  });

  for (const char* clase : {"RadioButtonPliego", "RadioButtonContinuo", "RadioButtonUnidades"})
    AlCambiar(clase, [this] { PonerMedidas(); });
  AlCambiar("CheckBoxCopiativo", [this] { SepararCopiativo(); });
  AlCambiar("ComboBoxTipoSoporte", [this] { TipoSoporteCambiado(); });
  AlElegir("ComboBoxTipoSoporte", [this] { SepararCopiativo(); });  // those in use bear their colour and place
  AlCambiar("ComboBoxDimensiones", [this] { CosteCambiado(); });
  for (const char* coste : {"EditCosteResma", "EditCosteM2"}) {
    TomaNumero(coste);
    Control<QLineEdit>(coste)->setAlignment(Qt::AlignRight);
  }
  AlCambiar("EditCosteResma", [this] { RepartirCoste(Numero("EditCosteResma") / 500); });
  AlCambiar("EditCosteM2", [this] { RepartirCoste(Numero("EditCosteM2") * AnchoRollo() / 100); });
  if (!medidas_usa) return;
  AlCambiar("ComboBoxGramaje", [this] {
    const QString gramaje = Texto("ComboBoxGramaje");
    PonerTexto("ComboBoxPeso", generico(gramaje) ? St(10954) : PesoDesdeGramaje(Texto("ComboBoxTipoSoporte"), gramaje));
  });
  AlCambiar("ComboBoxPeso", [this] {
    const QString peso = Texto("ComboBoxPeso");
    PonerTexto("ComboBoxGramaje", generico(peso) ? St(10954) : GramajeDesdePeso(Texto("ComboBoxTipoSoporte"), peso));
  });
}

// ---- Opening ----

void TFormPapeles::EditarApuntado()
{
  m_sugerencia_dada = false;
  TFichaArticulo::EditarApuntado();
  m_propuesto.reset();
}

bool TFormPapeles::CrearPropuesto(const TPapelPropuesto& propuesto)
{
  m_propuesto = propuesto;
  valor_clave_propuesto = propuesto.codigo;  // a second size of the same paper: "Coated115-2"
  for (int n = 2; TRegistro(rar, "Código", valor_clave_propuesto); ++n)
    valor_clave_propuesto = propuesto.codigo + u'-' + QString::number(n);
  CrearNuevo(false);
  valor_clave_propuesto.clear();
  m_propuesto.reset();
  return Aceptado;
}

void TFormPapeles::FormShow()
{
  PonerMedidas();
  TFichaArticulo::FormShow();
}

void TFormPapeles::ValorLeido()
{
  Marcar("RadioButtonPliego", !Continuo() && !Marcado("RadioButtonUnidades"));
  for (const char* caja : {"ComboBoxColor", "ComboBoxTipoHojaCopiativo"}) PonerTexto(caja, {});  // of the last card
  SepararCopiativo();
  PonerPropuesto();
  m_tipo_leido = Texto("ComboBoxTipoSoporte");
  TFichaArticulo::ValorLeido();
  CosteCambiado();
}

void TFormPapeles::PonerPropuesto()
{
  if (!m_propuesto) return;
  const bool conocido = !medidas_usa || tipos().contains(m_propuesto->tipo, Qt::CaseInsensitive);
  const std::pair<const char*, QString> textos[] = {{"ComboBoxTipoSoporte", conocido ? m_propuesto->tipo : QString()},
                                                    {"ComboBoxDimensiones", FormatoAInterfaz(m_propuesto->dimensiones)},
                                                    {"ComboBoxGramaje", m_propuesto->gramaje},
                                                    {"ComboBoxNombreProveedor", m_propuesto->fabricante}};
  for (const auto& [control, texto] : textos)
    if (!texto_quizas_vacio(texto).isEmpty()) PonerTexto(control, texto);
  if (!m_propuesto->fabricante.isEmpty()) BuscarCodigoProveedor();
  if (m_propuesto->continuo) Marcar("RadioButtonContinuo");
}

void TFormPapeles::PonerMedidas()
{
  if (QLabel* etiqueta = EtiquetaDe("ComboBoxDimensiones"))
    etiqueta->setText(St(Continuo() ? (medidas_pulgadas ? 10952 : 10953) : (medidas_pulgadas ? 10968 : 10951)));
  PonerElementos("ComboBoxDimensiones", Continuo() ? anchos_rollo() : pliegos());
  if (!Continuo()) Marcar("CheckBoxAnchuraPliegoImpresion", false);
  PonerGrados();
}

// The grammage is reckoned from the weight by the grade: a mistyped one would give another. A paper keeps the grade
// that it has, whatever that is.
void TFormPapeles::PonerGrados()
{
  if (!medidas_usa) return;
  const QString tipo = "ComboBoxTipoSoporte";
  const bool libre = Marcado("RadioButtonUnidades");
  QStringList grados = tipos();
  if (!m_tipo_leido.isEmpty() && !grados.contains(m_tipo_leido, Qt::CaseInsensitive)) grados << m_tipo_leido;
  if (!libre && !grados.contains(Texto(tipo), Qt::CaseInsensitive)) PonerTexto(tipo, {});
  PermitirEscribir(tipo, libre);
  PonerElementos(tipo, grados);
}

// ---- Grade ----

void TFormPapeles::SepararCopiativo()
{
  if (!Marcado("CheckBoxCopiativo")) return;
  QString grado = Texto("ComboBoxTipoSoporte"), color, posicion;
  ExtraerColorTipoHojaCopiativo(grado, color, posicion);
  PonerTexto("ComboBoxTipoSoporte", grado);
  if (!color.isEmpty()) PonerTexto("ComboBoxColor", color);
  if (!posicion.isEmpty()) PonerTexto("ComboBoxTipoHojaCopiativo", posicion);
}

// Grades know their basis weight and whether they are carbonless.
void TFormPapeles::TipoSoporteCambiado()
{
  if (!medidas_usa) return;
  const QString grado = Texto("ComboBoxTipoSoporte"), gramaje = Texto("ComboBoxGramaje");
  if (!generico(gramaje)) PonerTexto("ComboBoxPeso", PesoDesdeGramaje(grado, gramaje));
  apuntar_sin_reintento = true;
  const QString atributos = r_valor_parte_por_valor_parte_igual(rgp, "Nombre", grado, "Atributos");
  Marcar("CheckBoxCopiativo", mayusculas(atributos).contains(u'A'));
  SepararCopiativo();
}

// ---- Costs ----

double TFormPapeles::AnchoRollo() const
{
  return textoan(FormatoADisco(Texto("ComboBoxDimensiones")));
}

void TFormPapeles::CosteCambiado()
{
  const QString medio = Texto("ComboBoxCosteMedio");
  const double coste = textoan(medio), ancho = AnchoRollo();
  PonerTexto("EditCosteResma", medio.isEmpty() ? QString() : realat_significativos(7, 5, coste * 500));
  PonerTexto("EditCosteM2",
             medio.isEmpty() || ancho == 0 ? QString() : realat_significativos(7, 5, coste / ancho * 100));
}

void TFormPapeles::RotularUnidad()
{
  TFichaArticulo::RotularUnidad();
  PonerElementos("ComboBoxLote", lotes(Unidad() == "PIE"));
}

void TFormPapeles::RepartirCoste(double coste)
{
  if (coste == 0) return;
  const QString texto = realat_significativos(7, 7, coste);
  PonerTexto("ComboBoxCosteMedio", texto);
  PonerTexto("ComboBoxUltimoCoste", texto);
}

// ---- OK ----

QString TFormPapeles::MotivoMedida(const QString& medida) const
{
  if (Continuo() ? !rheal_valido(FormatoADisco(medida)) || AnchoRollo() <= 0 : !a_dimensiones_validas(medida))
    return medida + ": " + St(Continuo() ? 10966 : 10965);
  if (!medidas_pulgadas && (medida.contains(u'-') || medida.contains(u'/'))) return medida + ": " + St(848);
  return {};
}

bool TFormPapeles::Comprobar()
{
  const QString maximo = texto_quizas_vacio(Texto("ComboBoxStockMaximo")), minimo = Texto("ComboBoxStockMinimo");
  if (!maximo.isEmpty() && textoan(maximo) < textoan(minimo)) {
    Foco("ComboBoxStockMinimo");
    h_mensaje_key(minimo + " > " + maximo + ".");
    return false;
  }
  if (!TFichaArticulo::Comprobar() || SugerirUnidades()) return false;
  AvisarMedidaDudosa();
  return true;
}

// Very small sheets are most often envelopes.
bool TFormPapeles::SugerirUnidades()
{
  if (m_sugerencia_dada || !Marcado("RadioButtonPliego") ||
      !a_dimensiones_menores(Texto("ComboBoxDimensiones"), medidas_pulgadas ? "8x11" : "20x29"))
    return false;
  m_sugerencia_dada = true;
  sugerencia_sin_intervalo = true;
  if (!MostrarSugerencia(St(994), false)) return false;
  Foco("RadioButtonUnidades");
  return true;
}

// New users take millimetres for centimetres, and rolls for sheets.
void TFormPapeles::AvisarMedidaDudosa()
{
  if (medidas_pulgadas || Continuo()) return;
  const QString medida = Texto("ComboBoxDimensiones");
  if (numero_sesiones_programa < 10 && a_alguna_dimension_mayor_que(medida, 999))
    h_mensaje_key(medida + ": " + St(1009));
  else if (Marcado("RadioButtonPliego") && textoan(TiempoAcumuladoSesionesEfectivo()) < 1000 &&
           (a_dimensiones_muy_grandes(medida) || a_dimensiones_muy_pequenas(medida)))
    h_mensaje_key(medida + ": " + St(848));
}

void TFormPapeles::Escrito()
{
  TFichaArticulo::Escrito();

  FormPrincipal->AnadirALista(FormPrincipal->ListaProveedoresArticulos, r_lvp_por_nombre(valor, rar, "Proveedor"));
  if (!EsNuevo) return;
  const QString tipo = r_lvp_por_nombre(valor, rar, "Tipo Soporte");
  FormPrincipal->AnadirALista(FormPrincipal->ListaCodigosPapeles, CodigoApuntado);
  FormPrincipal->AnadirALista(FormPrincipal->ListaDimensiones, r_lvp_por_nombre(valor, rar, "Dim. Soporte"));
  FormPrincipal->AnadirALista(FormPrincipal->ListaTiposSoporte, tipo);
  FormPrincipal->AnadirALista(Continuo()                       ? FormPrincipal->ListaTiposBobina
                              : Marcado("RadioButtonUnidades") ? FormPrincipal->ListaTiposUnidad
                                                               : FormPrincipal->ListaTiposHoja,
                              tipo);
}

void TFormPapeles::Reciente(QString& texto, QString& codigo) const
{
  codigo = "PA " + CodigoApuntado;
  texto = St(193) + CodigoApuntado + ": " + descripcion_articulo_soporte(rar, valor);
}
