#include "partners/ficha_socio.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "tables/relacion.h"
#include "ui/estilo.h"
#include "ui/interfaz.h"
#include "ui/series.h"
#include "ui/ventana_lista.h"

using namespace ui;

namespace
{
// Codes are free text: what cannot stand in a file's name is written as "%" and its number.
QString como_archivo(const QString& codigo)
{
  QString nombre;
  for (const QChar c : codigo)
    nombre += QStringLiteral("/\\:*?\"<>|%").contains(c) || c < u' '
                  ? u'%' + QString::number(c.unicode(), 16).rightJustified(2, u'0').toUpper()
                  : QString(c);
  return nombre.startsWith("..") ? "%2E" + nombre.mid(1) : nombre;
}

// Does something when the user leaves a box that he has changed.
void al_terminar(TVentana& ventana, const QString& control, std::function<void()> accion)
{
  const auto cambiado = std::make_shared<bool>(false);
  ventana.AlCambiar(control, [cambiado] { *cambiado = true; });
  ventana.AlSalir(control, [cambiado, accion] {
    if (std::exchange(*cambiado, false)) accion();
  });
}
}

TEnlace* EnlaceMapa(TVentana* ventana, const QString& nombre, const QString& sufijo)
{
  const auto texto = [ventana, sufijo](const char* control) { return ventana->Texto(control + sufijo).trimmed(); };
  ventana->HabilitarSi(nombre,
                       [texto] { return !texto("EditDireccion").isEmpty() || !texto("ComboBoxPoblacion").isEmpty(); });
  return Enlace(nombre, "Map", "mapa", [texto] {
    MostrarMapa({DejarCalleNumero(texto("EditDireccion")), texto("ComboBoxPoblacion"), texto("ComboBoxProvincia")});
  });
}

// What the user has typed is not replaced by what others have there.
static bool escrito(const TVentana& ventana, const QString& combo)
{
  return ventana.ElCombo(combo)->lineEdit()->isModified();
}

// Both look through all records, which takes too long over a network.
void CompletarProvincia(TVentana& ventana, const QString& poblacion, const QString& provincia)
{
  al_terminar(ventana, poblacion, [&ventana, poblacion, provincia] {
    if (modo_local && !escrito(ventana, provincia))
      GestionarCambioPoblacion(ventana.ElCombo(poblacion), ventana.ElCombo(provincia));
  });
}

void CompletarPais(TVentana& ventana, const QString& provincia, const QString& pais)
{
  al_terminar(ventana, provincia, [&ventana, provincia, pais] {
    const QString texto = ventana.Texto(provincia).trimmed();
    if (!modo_local || texto.isEmpty() || escrito(ventana, pais)) return;
    apuntar_sin_reintento = true;
    const QString hallado = r_valor_parte_por_valor_parte_igual(rcl, "Provincia", texto, "Pais");
    if (!hallado.isEmpty()) ventana.PonerTexto(pais, hallado);
  });
}

TFichaSocio::TFichaSocio(const trelacion& relacion_, const TClase& clase)
    : TFicha(clase.nombre, clase.rotulo, relacion_, clase.area, clase.entidad), m_clase(clase)
{
}

// ---- Layout ----

Pieza TFichaSocio::Cabecera(std::initializer_list<Pieza> enlaces)
{
  Fila nombre{Estirar(Edit("EditNombre"))};
  for (const Pieza& enlace : enlaces) nombre.Anadir(enlace);
  QLineEdit* razon = Edit("EditRazonSocial");
  razon->setMinimumWidth(estilo::ancho_letras(34));
  return Formulario{
      {"Name:", nombre},
      {"Company name:",
       Fila{Radio("RadioButtonMismoNombre", "The same name"), Radio("RadioButtonOtroNombre", "Other:"), Estirar(razon),
            Hueco(3), Etiqueta("", "Date added:"), FechaOpcional("DateTimePickerFechaAlta")}},
  };
}

static TEnlace* enlace_correo(TVentana* ventana, const QString& numero)
{
  const QString edit = "EditEMail" + numero;
  return Enlace("LabelEMail" + numero, "Write", "correo",
                [ventana, edit] { MostrarPagina("mailto:" + ventana->Texto(edit).trimmed()); });
}

Pieza TFichaSocio::PaginaContacto(const Pieza& mas)
{
  return Columna{
      Fila{Estirar(Formulario{{"Telephone:", Edit("EditTelefono1")},
                              {"Fax:", Edit("EditFax")},
                              {"Website:", Edit("EditWeb"),
                               Enlace("LabelWeb", "Open", "enlace", [this] { MostrarPagina(Texto("EditWeb")); })}}),
           Hueco(4),
           Estirar(Formulario{{"Contact:", Edit("EditContacto1")},
                              {"E-mail:", Edit("EditEMail1"), enlace_correo(this, "1")}})},
      Titulo("", "Other contacts"), OtrosContactos(2, 4), mas};
}

Pieza TFichaSocio::OtrosContactos(int desde, int hasta)
{
  Rejilla rejilla{{"Name", "E-mail", "", "Telephone"}};
  for (int i = desde; i <= hasta; i++)
    rejilla.Anadir({Edit(Num("EditContacto", i)), Edit(Num("EditEMail", i)), enlace_correo(this, QString::number(i)),
                    Edit(Num("EditTelefono", i))});
  return rejilla.Estirar(0, 3).Estirar(1, 3).Estirar(3, 2);
}

Pieza TFichaSocio::PaginaFacturacion(const QString& porcentajes_iva, std::initializer_list<Renglon> mas)
{
  Formulario impuestos{{"Tax ID:", Edit("EditCIF", 24)},
                       {rotulo_porcentaje_iva + ':', Combo("ComboBoxIVA", Serie(St(627), porcentajes_iva), 12)}};
  for (const Renglon& renglon : mas) impuestos.Anadir(renglon);
  return Columna{impuestos, Grupo("GroupBoxPago", "Payment",
                                  Formulario{{"Payment method:", Combo("ComboBoxCodigoFormaPago", {}, 12)},
                                             {"Description:", EditFijo("EditDescripcionFormaPago", 44)},
                                             {"Due days:", EditFijo("EditVencimiento", 20)},
                                             {"Payment days:", EditFijo("EditDiasPago", 20)},
                                             TCampoCuenta::Renglon("Bank account:")})};
}

void TFichaSocio::PonerTituloPagina(const QString& pagina, const QString& titulo)
{
  if (auto* paginas = Control<QTabWidget>("PageControl"))
    paginas->setTabText(paginas->indexOf(Control(pagina)), titulo);
}

void TFichaSocio::PonerCamposSocio(int contactos)
{
  TConversion iva = como::vacio(627);
  iva.a_disco = [](const QString& texto) { return texto_quizas_vacio(como::porcentaje.a_disco(texto)); };
  iva.es_numero = true;
  campos.Poner({
      {"EditNombre", "Nombre"},
      {"EditRazonSocial", "Razón Social"},
      {"DateTimePickerFechaAlta", "Fecha Alta", como::fecha},
      {"EditTelefono1", "Teléfono"},
      {"EditFax", "Fax"},
      {"EditWeb", m_clase.parte_web},
      {"EditContacto1", "Contacto"},
      {"EditEMail1", "e-mail"},
      {"EditCIF", "CIF"},
      {"ComboBoxIVA", "% IVA", iva},
      Campo("ComboBoxCodigoFormaPago", "Cód. Forma Pago").Elementos([] {
        return ListaValoresParte(rfp, "Código", true, 0, true, false);
      }),
      {"MaskEditCuenta", "NC", {{}, NumeroCuentaQuizasVacio}},
  });
  for (int i = 2; i <= contactos; i++) {
    const QString n = ' ' + QString::number(i);
    campos.Poner({{Num("EditContacto", i), "Contacto" + n},
                  {Num("EditEMail", i), "e-mail" + n},
                  {Num("EditTelefono", i), "Teléfono" + n}});
  }
  for (int i = 1; i <= contactos; i++)
    HabilitarSi(Num("LabelEMail", i), [this, i] { return EMailValido(Texto(Num("EditEMail", i))); });
  HabilitarSi("LabelWeb", [this] { return !Texto("EditWeb").trimmed().isEmpty(); });
  HabilitarSi("EditRazonSocial", [this] { return Marcado("RadioButtonOtroNombre"); });
  for (const char* control : {"EditNombre", "RadioButtonMismoNombre"}) AlCambiar(control, [this] { MismoNombre(); });
  AlCambiar("ComboBoxCodigoFormaPago", [this] { MostrarFormaPago(); });
  m_cuenta.Preparar();
}

// ---- Reading ----

void TFichaSocio::ValorLeido()
{
  if (EsCopia) PonerTexto("DateTimePickerFechaAlta", tiempo_sistema_dd_mm_aaaa());
  const QString razon = Texto("EditRazonSocial");
  const bool mismo = razon.isEmpty() || razon == Texto("EditNombre");
  Marcar(mismo ? "RadioButtonMismoNombre" : "RadioButtonOtroNombre");
  MismoNombre();
  MostrarFormaPago();
  m_cuenta.Leido();
  LeerNotas();
}

// The tax may have been given another name since the card was made.
void TFichaSocio::Preparar()
{
  TFicha::Preparar();
  QLabel* iva = EtiquetaDe("ComboBoxIVA");
  if (iva && iva->text().remove('&') != rotulo_porcentaje_iva + ':') iva->setText(rotulo_porcentaje_iva + ':');
}

void TFichaSocio::MismoNombre()
{
  if (Marcado("RadioButtonMismoNombre")) PonerTexto("EditRazonSocial", Texto("EditNombre"));
}

void TFichaSocio::MostrarFormaPago()
{
  const TRegistro forma(rfp, "Código", Texto("ComboBoxCodigoFormaPago"));
  for (const auto& [control, parte] :
       {std::pair("EditDescripcionFormaPago", "Descripcion"), std::pair("EditVencimiento", "Vencimiento"),
        std::pair("EditDiasPago", "Dias pago")})
    PonerTexto(control, forma.texto(parte));
}

// ---- Notes ----

QString TFichaSocio::ArchivoNotas() const
{
  return path_servidor + m_clase.carpeta_notas + '/' + como_archivo(CodigoApuntado) + ".txt";
}

// The file of a deleted record may still be there: it is not the new one's.
QString TFichaSocio::NotasGuardadas(bool& ok) const
{
  ok = true;
  if (EsNuevo) return {};
  const QStringList notas = LeerLineas(ArchivoNotas(), ok);
  if (!ok) ok = PresenciaEnDisco(ArchivoNotas()) == TPresencia::NO_ESTA;
  return notas.join('\n');
}

void TFichaSocio::LeerNotas()
{
  bool ok;
  const QString notas = NotasGuardadas(ok);
  m_notas.Poner(*this, "MemoObservaciones", notas);
  Habilitar("MemoObservaciones", ok);  // what cannot be read is not replaced
  PonerTituloPagina("TabSheetObservaciones", St(notas.isEmpty() ? 10339 : 10514));
}

bool TFichaSocio::Comprobar()
{
  bool ok;
  const QString ahora = NotasGuardadas(ok);
  if (!ok && m_notas.Cambiado()) throw ErrorES(St(901));
  return !ok || m_notas.Comprobar(ahora);
}

// The notes are stored with the record, or neither is.
void TFichaSocio::AntesDeEscribir()
{
  if (EsCopia) r_evp_por_nombre(valor, relacion, m_clase.parte_ultima, {});  // nothing was traded with him yet
  if (!m_notas.Cambiado() && !EsNuevo) return;
  QString notas = Texto("MemoObservaciones");
  TOperacion escritura({relacion});
  if (!notas.trimmed().isEmpty()) {
    crear_directorio_por_nombre(path_servidor + m_clase.carpeta_notas);
    escritura.escribir_fichero(ArchivoNotas(), TextoABytes(notas.replace('\n', "\r\n") + "\r\n"));
  } else {
    escritura.quitar_fichero(ArchivoNotas());
  }
  escritura.confirmar();
}

// ---- After OK ----

void TFichaSocio::Escrito()
{
  m_cuenta.Escribir();
}

QString TFichaSocio::NombreSocio() const
{
  return r_lvp_por_nombre(valor, relacion, "Nombre");
}

void TFichaSocio::Reciente(QString& texto, QString& codigo) const
{
  codigo = prefijo_reciente + CodigoApuntado;
  texto = NombreSocio().isEmpty() ? St(texto_reciente) + CodigoApuntado : St(194) + NombreSocio();
}

void TFichaSocio::Cerrada()
{
  FormPrincipal->LabelInicialesReciente.setText(GruposDeTres(NombreSocio()));
}

void TFichaSocio::Creada()
{
  TFicha::Creada();
  if (!mostrar_al_crear || !lista || lista->isVisible()) return;
  const QString codigo = CodigoApuntado;
  lista->por_elegir = codigo;
  lista->MostrarModal();
  CodigoApuntado = codigo;  // other cards may have been opened from there
  Aceptado = true;
  ApuntarPorParte(relacion, clave, codigo);
}
