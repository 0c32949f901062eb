#include "admin/UnitConfiguracion.h"

#include "admin/admin.h"
#include "admin/claves.h"
#include "admin/datos_inicio.h"
#include "admin/numeracion.h"
#include "admin/versiones_impreso.h"
#include "tables/relacion.h"
#include "ui/controles.h"
#include "ui/elegir.h"

using namespace ui;

TFormConfiguracion* FormConfiguracion = nullptr;
tventanas_documentos ventanas_documentos;

namespace
{

const QStringList decimales{"0", "1", "2", "3", "4", "5", "6"};
constexpr int longitud_version = 25;

// Secrets are stored scrambled; older files hold them in another form.
const TConversion como_secreto{[](const QString& guardado) {
                                 return todo_letras(guardado) ? s_desencriptar_linea_letras(guardado)
                                                              : s_desencriptar_linea(guardado);
                               },
                               [](const QString& mostrado) { return s_encriptar_linea_letras(mostrado); }};

const TConversion como_riesgo = como::opciones(
    {{"S", "Any user may go on"}, {"A", "Only a user with every right may go on"}, {"N", "Nobody may go on"}});
const TConversion como_medidas = como::opciones({{"0", "Metric"}, {"1", "Inches and pounds"}});

// By the kind that TipoImpresoANombre names.
const QStringList nombres_impresos{"Customer offer",
                                   "Work order",
                                   "Delivery note with prices",
                                   "Delivery note without prices",
                                   "Purchase order with prices",
                                   "Purchase order without prices",
                                   "Invoice"};

const QStringList sellos{"Do not show it", "Who created the record", "Who created it and who edited it last"};

}

TFormConfiguracion::TFormConfiguracion() : TVentanaAjustes("FormConfiguracion", "Currency and options", tarea::CF)
{
  ComponerAjustes(Pestanas("PageControl", {PaginaMoneda(), PaginaPorcentajes(), PaginaDocumentos(), PaginaServidor(),
                                           PaginaRiesgo(), PaginaCopiativos(), PaginaOpciones()}),
                  {Enlace("LabelCalendario", "Calendar", [] { EditarCalendario(); }),
                   Enlace("LabelNivelServicio", "Service level", [] { EditarNivelServicio(); }),
                   Enlace("LabelEmpresas", "Own companies", [] { EditarEmpresas(); }),
                   Enlace("LabelRed", "Network installation", [] { EditarInstalacionEnRed(); })});
  Control<QLineEdit>("EditContrasenaCorreo")->setEchoMode(QLineEdit::Password);
  for (const char* separador : {"EditSeparadorDecimal", "EditSeparadorMillares"})
    Control<QLineEdit>(separador)->setMaxLength(1);
  for (const char* numero : {"ComboBoxNumeroPresupuesto", "ComboBoxNumeroOT"}) TomaNumero(numero, tnumero::ENTERO);
  MostrarSi("CheckBoxCodigoSoporte", [] { return IdiomaEjecutable() == IDIOMA_ESPANOL; });  // it reads Spanish codes
  if (!ventanas_documentos.diseno.empty()) {
    ElCombo("ComboBoxImpreso")->setCurrentIndex(0);
    AlCambiar("ComboBoxImpreso", [this] { MostrarVersiones(); });
    AlCambiar("ComboBoxVersion", [this] { ElegirVersion(); });
    AlCambiar("CheckBoxVersionDefecto", [this] { m_versiones_defecto[Impreso()] = Texto("ComboBoxVersion"); });
    HabilitarSi("CheckBoxVersionDefecto", [this] { return !Marcado("CheckBoxVersionDefecto"); });
  }
  Mostrar("GroupBoxVersiones", Impreso() >= 0 || ventanas_documentos.plantilla_descripcion);
  HabilitarSi("CheckBoxCarpetaOT", [this] { return !Texto("EditCarpetaDocumentos").isEmpty(); });

  m_registro = TCampos(this, {
                                 {"EditMonedaPrimaria", "Moneda Primaria"},
                                 {"EditMonedaSecundaria", "Moneda Secundaria"},
                                 {"EditParidad", "Paridad", como::numero},
                                 {"ComboBoxDecimalesPrecio", "Decimales P-U"},
                                 {"CheckBoxCodigoSoporte", "Usar Código Soporte", como::si_no},
                                 {"CheckBoxAlbaranesValorados", "Albaran Valorado", como::si_no},
                             });
  m_claves = TCampos(this, {
                               {"EditSimboloMoneda", "SIMBOLO_MONEDA_PRIMARIA"},
                               {"CheckBoxPrefijoSimbolo", "PREFIJO_SIMBOLO", como::si_no},
                               {"CheckBoxEspacioSimbolo", "ESPACIO_SIMBOLO", como::si_no},
                               {"EditCentimos", "NOMBRE_CENTIMOS"},
                               {"EditSeparadorDecimal", "SEPARADOR_DECIMAL_GLOBAL"},
                               {"EditSeparadorMillares", "SEPARADOR_MILLARES_GLOBAL"},
                               {"ComboBoxDecimalesTotales", "DECIMALES_TOTALES"},
                               {"ComboBoxDecimalesSubtotales", "DECIMALES_SUBTOTALES"},
                               {"EditNombreIVA", "NOMBRE_IVA"},
                               {"EditPorcentajeIVA", "PORCENTAJE_IVA", como::porcentaje},
                               Campo("EditBeneficio", "PORCENTAJE_BENEFICIO", como::porcentaje).Obligatorio(),
                               {"EditBeneficioArticulos", "PORCENTAJE_BENEFICIO_ARTICULOS", como::porcentaje},
                               {"CheckBoxPedidosValorados", "PEDIDOS_VALORADOS", como::si_no},
                               {"CheckBoxPedidosOTs", "PEDIDOS_INCLUIR_OTS", como::si_no},
                               {"EditCarpetaDocumentos", "CARPETA_DOCUMENTOS"},
                               {"CheckBoxCarpetaOT", "ANADIR_OT_CARPETA_DOCUMENTOS", como::si_no},
                               {"EditServidorCorreo", "NOMBRE_SERVIDOR_CORREO"},
                               {"EditPuertoCorreo", "PUERTO_SERVIDOR_CORREO"},
                               {"EditUsuarioCorreo", "USUARIO_SERVIDOR_CORREO", como_secreto},
                               {"EditContrasenaCorreo", "CONTRASENA_SERVIDOR_CORREO", como_secreto},
                               {"ComboBoxRiesgo", "RIESGOPERMITIR", como_riesgo},
                               {"CheckBoxRiesgoPresupuestos", "COMPROBARRIESGOPRESUPUESTOS", como::si_no},
                               {"CheckBoxRiesgoOTs", "COMPROBARRIESGOOTS", como::si_no},
                               {"EditPrimera", "COPIATIVOS_PRIMERA"},
                               {"EditSegunda", "COPIATIVOS_SEGUNDA"},
                               {"EditTercera", "COPIATIVOS_TERCERA"},
                               {"ComboBoxMedidas", "SISTEMA_MEDIDAS", como_medidas},
                               {"ComboBoxProducto", "PRODUCTO_DEFECTO"},
                           });
}

Pagina TFormConfiguracion::PaginaMoneda()
{
  return {
      "TabSheetMoneda", "Currency",
      Columna{Fila{Grupo("GroupBoxPrimaria", "Currency",
                         {Formulario{{"Name:", Edit("EditMonedaPrimaria", 16)},
                                     {"Symbol:", Edit("EditSimboloMoneda", 6)},
                                     {Check("CheckBoxPrefijoSimbolo", "Symbol before the amount")},
                                     {Check("CheckBoxEspacioSimbolo", "Blank between symbol and amount")},
                                     {"Cents:", Edit("EditCentimos", 16)}}}),
                   Columna{Grupo("GroupBoxSecundaria", "Second currency of documents",
                                 {Formulario{{"Name:", Edit("EditMonedaSecundaria", 16), "empty: none"},
                                             {"Exchange factor:", Edit("EditParidad", 10)}}}),
                           Grupo("GroupBoxSeparadores", "Numbers",
                                 {Formulario{{"Decimal separator:", Edit("EditSeparadorDecimal", 3)},
                                             {"Thousands separator:", Edit("EditSeparadorMillares", 3)}}})}},
              Grupo("GroupBoxRedondeo", "Rounding",
                    {Formulario{{"Decimals of totals:", ComboLista("ComboBoxDecimalesTotales", decimales, 5)},
                                {"Decimals of subtotals:", ComboLista("ComboBoxDecimalesSubtotales", decimales, 5)},
                                {"Decimals of unit prices:", ComboLista("ComboBoxDecimalesPrecio", decimales, 5)}}}),
              Relleno()}};
}

Pagina TFormConfiguracion::PaginaPorcentajes()
{
  return {"TabSheetPorcentajes", "Percentages",
          Columna{Formulario{{"Name of the VAT:", Edit("EditNombreIVA", 14), "empty: " + St(763)},
                             {"VAT:", Edit("EditPorcentajeIVA", 8), "%"},
                             {"Profit on quotes:", Edit("EditBeneficio", 8), "%"},
                             {"Profit on articles:", Edit("EditBeneficioArticulos", 8), "%   empty: as quotes"}},
                  Relleno()}};
}

Pagina TFormConfiguracion::PaginaDocumentos()
{
  const auto elegir = [this] {
    const QString carpeta = ElegirCarpeta(this, "Documents folder", Texto("EditCarpetaDocumentos"));
    if (!carpeta.isEmpty()) PonerTexto("EditCarpetaDocumentos", carpeta);
    AplicarReglas();
  };
  return {"TabSheetDocumentos", "Documents",
          Columna{Grupo("GroupBoxVersiones", "Printed documents", {Versiones()}),
                  Grupo("GroupBoxValorados", "What documents show",
                        {Check("CheckBoxAlbaranesValorados", "Prices on delivery notes"),
                         Check("CheckBoxPedidosValorados", "Prices on purchase orders"),
                         Check("CheckBoxPedidosOTs", "Work orders that a purchase order is for")}),
                  Grupo("GroupBoxCarpeta", "Documents of the jobs",
                        {Formulario{{"Folder:",
                                     Fila{Edit("EditCarpetaDocumentos"), Boton("ButtonCarpeta", "Browse ...", elegir)}},
                                    {Check("CheckBoxCarpetaOT", "One sub-folder for each work order")}}}),
                  Relleno()}};
}

Pagina TFormConfiguracion::PaginaServidor()
{
  return {"TabSheetServidor", "Mail server",
          Columna{Formulario{{"Server:", Edit("EditServidorCorreo", 32)},
                             {"Port:", Edit("EditPuertoCorreo", 8), "empty: 587"},
                             {"User:", Edit("EditUsuarioCorreo", 32)},
                             {"Password:", Edit("EditContrasenaCorreo", 32)}},
                  Relleno()}};
}

Pagina TFormConfiguracion::PaginaRiesgo()
{
  return {"TabSheetRiesgo", "Risk management",
          Columna{Formulario{
                      {"When a customer exceeds his risk:",
                       ComboLista("ComboBoxRiesgo",
                                  {"Any user may go on", "Only a user with every right may go on", "Nobody may go on"},
                                  36)},
                      {"Check it:", Check("CheckBoxRiesgoPresupuestos", "Before a quote is issued")},
                      {"", Check("CheckBoxRiesgoOTs", "Before a work order is issued")}},
                  Relleno()}};
}

Pagina TFormConfiguracion::PaginaCopiativos()
{
  Rejilla colores;
  for (int i = 1; i <= 12; i += 4)
    colores.Anadir({Edit(Num("EditColor", i), 14), Edit(Num("EditColor", i + 1), 14), Edit(Num("EditColor", i + 2), 14),
                    Edit(Num("EditColor", i + 3), 14)});
  return {"TabSheetCopiativos", "Carbonless",
          Columna{Grupo("GroupBoxColores", "Colours, in the order of the sheets", {colores}),
                  Grupo("GroupBoxHojas", "Sheets of a set",
                        {Formulario{{"First:", Edit("EditPrimera", 14)},
                                    {"Middle:", Edit("EditSegunda", 14)},
                                    {"Last:", Edit("EditTercera", 14)}}}),
                  Parrafo("LabelNotaCopiativos", "Papers already stored keep the old words."), Relleno()}};
}

Pagina TFormConfiguracion::PaginaOpciones()
{
  return {"TabSheetOpciones", "Options",
          Columna{Formulario{{"Measures:", ComboLista("ComboBoxMedidas", {"Metric", "Inches and pounds"}, 20)},
                             {"Default product:", Combo("ComboBoxProducto", {}, 20)},
                             {"Record stamp in captions:", ComboLista("ComboBoxSello", sellos, 34)},
                             {"Papers:", Check("CheckBoxCodigoSoporte", "The code of a new paper fills in its data")},
                             {"Next quote number:", Combo("ComboBoxNumeroPresupuesto", {}, 12)},
                             {"Next work order number:", Combo("ComboBoxNumeroOT", {}, 12)}},
                  Relleno()}};
}

// ---- Versions of the printed documents ----

Pieza TFormConfiguracion::Versiones()
{
  Formulario versiones;
  if (!ventanas_documentos.diseno.empty()) {
    QStringList impresos;
    for (const auto& [tipo, ventana] : ventanas_documentos.diseno) impresos << nombres_impresos[tipo];
    const auto configurar = [this] { ventanas_documentos.diseno[Impreso()](Texto("ComboBoxVersion")); };
    versiones.Anadir({"Document:", ComboLista("ComboBoxImpreso", impresos, 24)});
    versiones.Anadir({"Version:", Fila{ComboLista("ComboBoxVersion", {}, 24),
                                       Boton("ButtonConfigurarVersion", "Set version ...", configurar),
                                       Boton("ButtonNuevaVersion", "New version ...", [this] { NuevaVersion(); })}});
    versiones.Anadir({"", Check("CheckBoxVersionDefecto", "Use as default the selected version")});
  }
  if (ventanas_documentos.plantilla_descripcion)
    versiones.Anadir({"", Enlace("LabelPlantillaDescripcion", "Template of the extended description",
                                 [] { ventanas_documentos.plantilla_descripcion(); })});
  return versiones;
}

int TFormConfiguracion::Impreso() const
{
  const TCombo* combo = Existe("ComboBoxImpreso") ? ElCombo("ComboBoxImpreso") : nullptr;
  return combo && combo->currentIndex() >= 0
             ? std::next(ventanas_documentos.diseno.begin(), combo->currentIndex())->first
             : -1;
}

void TFormConfiguracion::MostrarVersiones(const QString& elegida)
{
  const int tipo = Impreso();
  if (tipo < 0) return;
  if (!m_versiones_defecto.contains(tipo))
    m_versiones_defecto[tipo] = m_leidas[TipoImpresoANombre(tipo) + "_DEFECTO"] = VersionImpresoPorDefecto(tipo);
  const QStringList versiones = LeerVersionesImpreso(tipo);
  const QString version = elegida.isEmpty() ? m_versiones_defecto[tipo] : elegida;
  PonerElementos("ComboBoxVersion", versiones);
  PonerTexto("ComboBoxVersion", versiones.contains(version) ? version : versiones.value(0));
  ElegirVersion();
}

// Whoever looks at the versions of another document changes nothing.
QString TFormConfiguracion::Contenido() const
{
  QString texto = TodoLoEscrito(*this, {"ComboBoxImpreso", "ComboBoxVersion", "CheckBoxVersionDefecto"});
  for (const auto& [tipo, version] : m_versiones_defecto.asKeyValueRange())
    if (version != m_leidas.value(TipoImpresoANombre(tipo) + "_DEFECTO")) texto += u'\n' + version;
  return texto;
}

void TFormConfiguracion::ElegirVersion()
{
  Marcar("CheckBoxVersionDefecto", Texto("ComboBoxVersion") == m_versiones_defecto.value(Impreso()));
  AplicarReglas();
}

void TFormConfiguracion::NuevaVersion()
{
  if (!TienePermiso(tarea::CF, derecho::CREAR)) return;
  const int tipo = Impreso();
  const QString origen = Texto("ComboBoxVersion");
  QString nueva, motivo;
  do {
    h_input(St(766), St(766), St(767), St(768) + origen + '.', nueva, longitud_version);
    if (!input_aceptado) return;
    nueva = nueva.trimmed();
    motivo = MotivoNombreVersion(tipo, nueva);
    if (!motivo.isEmpty()) h_mensaje_key(motivo);
  } while (nueva.isEmpty() || !motivo.isEmpty());
  if (!CopiarVersionImpreso(tipo, origen, nueva)) return h_mensaje_key(St(12013) + CarpetaDatos());
  MostrarVersiones(nueva);
  ventanas_documentos.diseno[tipo](nueva);
}

void TFormConfiguracion::FormClose()
{
  Control<QTabWidget>("PageControl")->setCurrentIndex(0);
}

void TFormConfiguracion::Leer()
{
  tvalor v;
  r_apuntar_primer_valor(rcf);
  r_leer_valor_apuntado(rcf, v);
  PonerElementos("ComboBoxProducto", ListaValoresParte(rpro, "Codigo", true, 0, true, false));
  const auto clave = [this](const QString& nombre) { return m_leidas[nombre] = LeerClaveGeneral(nombre); };
  m_registro.Leer([&](const QString& parte) { return m_leidas[parte] = r_lvp_por_nombre(v, rcf, parte); });
  m_claves.Leer(clave);
  for (int i = 1; i <= 12; ++i) PonerTexto(Num("EditColor", i), clave(QStringLiteral("COPIATIVOS_COLOR_%1").arg(i)));
  m_versiones_defecto.clear();
  MostrarVersiones();
  ElCombo("ComboBoxSello")->setCurrentIndex(m_sello = registro_mostrar);
  LeerNumero("ComboBoxNumeroPresupuesto", rpr1, "Número", r_lvp_por_nombre(v, rcf, "Nº Presupuesto"));
  LeerNumero("ComboBoxNumeroOT", rot, "Nº OT", r_lvp_por_nombre(v, rcf, "Nº OT"));
}

// Proposes the number that comes next, and below it the gaps of the numbering.
void TFormConfiguracion::LeerNumero(const QString& control, trelacion relacion, const QString& parte,
                                    const QString& ultimo)
{
  QStringList huecos = ListaHuecosParteEntero(relacion, parte);
  huecos.removeIf([](const QString& numero) { return textoae(numero) >= primera_copia_de_trabajo; });
  m_numeros[control] = QString::number(textoae(ultimo) + 1);
  PonerElementos(control, huecos);
  PonerTexto(control, m_numeros[control]);
}

void TFormConfiguracion::EscribirNumero(const QString& control, const QString& ultimo, tvalor& v) const
{
  const QString siguiente = Texto(control).trimmed();
  if (siguiente != m_numeros[control] && textoae(siguiente) > 0)
    r_evp_por_nombre(v, rcf, ultimo, QString::number(textoae(siguiente) - 1));
}

bool TFormConfiguracion::Comprobar()
{
  if (!m_registro.Comprobar() || !m_claves.Comprobar()) return false;
  for (const char* control : {"ComboBoxNumeroPresupuesto", "ComboBoxNumeroOT"})
    if (!ComprobarNumeroSiguiente(*this, control, m_numeros[control])) return false;
  const QString puerto = Texto("EditPuertoCorreo").trimmed();
  if (!puerto.isEmpty() && puerto.toUShort() == 0)
    return Rechazar("EditPuertoCorreo", "The port of the mail server is a number, mostly 587 or 465.");
  const QString decimal = Texto("EditSeparadorDecimal"), millares = Texto("EditSeparadorMillares");
  // Records hold numbers in this notation: with any other sign they could not be read again.
  const QString signos = QStringLiteral(".,'");
  if (!decimal.isEmpty() && !signos.contains(decimal))
    return Rechazar("EditSeparadorDecimal", "Decimals are separated by a point or a comma.");
  if (!millares.isEmpty() && !signos.contains(millares) && !millares[0].isSpace())
    return Rechazar("EditSeparadorMillares", "Thousands are separated by a point, a comma, an apostrophe or a blank.");
  if (decimal.size() == 1 && millares.size() == 1 && decimal != millares) return true;
  Foco("EditSeparadorDecimal");
  h_mensaje_key(St(12010));
  return false;
}

void TFormConfiguracion::Escribir(bool& ok)
{
  m_otras_medidas = m_claves.Modificado("ComboBoxMedidas");
  // What this window leaves as it was may have been changed elsewhere meanwhile.
  const auto clave = [this](const QString& nombre, const QString& valor) {
    if (m_leidas[nombre] != valor) EscribirClaveGeneral(nombre, valor);
  };
  m_claves.Escribir(clave);
  for (int i = 1; i <= 12; ++i)
    clave(QStringLiteral("COPIATIVOS_COLOR_%1").arg(i), Texto(Num("EditColor", i)).trimmed());
  for (const auto& [tipo, version] : m_versiones_defecto.asKeyValueRange())
    clave(TipoImpresoANombre(tipo) + "_DEFECTO", version);
  if (const int sello = ElCombo("ComboBoxSello")->currentIndex(); sello != m_sello) {
    EscribirClaveGeneral("REGISTRO_MOSTRAR_CREACION", booleanaSN(sello == 1));
    EscribirClaveGeneral("REGISTRO_MOSTRAR_CREACION_MODIFICACION", booleanaSN(sello == 2));
  }

  // Other sessions have raised the counters of the record meanwhile.
  tvalor v;
  r_apuntar_primer_valor(rcf);
  ok = r_leer_valor_apuntado(rcf, v);
  if (!ok) return;
  m_registro.Escribir([&](const QString& parte, const QString& texto) {
    if (m_leidas[parte] != texto) r_evp_por_nombre(v, rcf, parte, texto);
  });
  EscribirNumero("ComboBoxNumeroPresupuesto", "Nº Presupuesto", v);
  EscribirNumero("ComboBoxNumeroOT", "Nº OT", v);
  r_reemplazar_valor_apuntado(rcf, v, ok);
}

void TFormConfiguracion::Escrito()
{
  if (m_otras_medidas) h_mensaje_key(St(12011));
}

void EditarConfiguracion(pagina_configuracion::tpagina pagina)
{
  if (!FormConfiguracion) FormConfiguracion = new TFormConfiguracion;
  // The first box of the page. The next time the first page is in front again.
  static const QMap<int, QString> cajas{{pagina_configuracion::DOCUMENTOS, "ComboBoxImpreso"},
                                        {pagina_configuracion::RIESGO, "ComboBoxRiesgo"},
                                        {pagina_configuracion::SERVIDOR_CORREO, "EditServidorCorreo"}};
  if (cajas.contains(pagina)) FormConfiguracion->Foco(cajas[pagina]);
  FormConfiguracion->Editar();
}
