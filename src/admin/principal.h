#pragma once
#include <array>
#include <functional>
#include <optional>

#include <QStringList>

// What every folder may ask of the main window. The object behind FormPrincipal always exists: without the
// window (tests, start-up) the shared lists work and the rest does nothing.

// A short text on the main window, such as the initials of the customer worked with last.
class TInsignia
{
public:
  explicit TInsignia(const QString& inicial = {}) : m_texto(inicial) {}
  void setText(const QString& texto)
  {
    m_texto = texto;
    if (al_cambiar) al_cambiar(texto);
  }
  QString text() const { return m_texto; }
  std::function<void(const QString&)> al_cambiar;

private:
  QString m_texto;
};

class TFormPrincipalBase
{
public:
  TFormPrincipalBase() = default;
  virtual ~TFormPrincipalBase() = default;
  TFormPrincipalBase(const TFormPrincipalBase&) = delete;
  TFormPrincipalBase& operator=(const TFormPrincipalBase&) = delete;

  // The lists behind the combo boxes: read from the tables, sorted, without duplicates. Where frequent
  // values matter they come first, closed by a line of dashes.
  QStringList ListaNombresClientes, ListaCodigosClientes;
  QStringList& lista_nombres_clientes = ListaNombresClientes;
  QStringList ListaSectores, ListaCategoriasClientes, ListaZonas, ListaPaises;
  QStringList ListaPoblaciones, ListaProvincias;
  QStringList ListaNombresProveedores, ListaCodigosProveedores, ListaCategoriasProveedores;
  QStringList ListaProveedoresArticulos;
  QStringList ListaCodigosPapeles, ListaCodigosOtrosArticulos, ListaCodigosArticulos;
  QStringList ListaTiposSoporte, ListaTiposHoja, ListaTiposBobina, ListaTiposUnidad;
  QStringList ListaGramajes, ListaPesos, ListaFamilias, ListaAlmacenes, ListaUbicaciones;
  QStringList ListaDimensiones, ListaDimensionesFrecuentes;
  QStringList ListaFormatosAcabado, ListaFormatosImpresion;
  QStringList ListaGradosPapel;

  void CargarListas();
  void ActualizarListas();  // when the tables have changed since, also by other workstations
  void CargarListaGradosPapel();

  // What a card has just stored and its list lacks is added in its place.
  void AnadirALista(QStringList& lista, const QString& texto);

  // A window that copies shared lists keeps ContadorListas() of that moment (at first -1) and copies them again
  // when TocaActualizarListas answers true.
  void MarcarListasModificadas() { ++m_contador_listas; }
  int ContadorListas() const { return m_contador_listas; }
  bool TocaActualizarListas(int momento) const { return momento != m_contador_listas; }

  virtual void ActualizarListaUltimos() {}
  virtual void Refrescar() {}  // after a window that the main one has not opened itself

  // Ends the program after its data were replaced: the tables are closed already.
  virtual void TerminarSinCierre() {}

  // Opens what the main window's link of that name opens, for other windows that offer it too.
  virtual void AbrirEnlace(const QString& nombre) { Q_UNUSED(nombre); }

  // Replaces all data by those of another installation's folder; the program ends afterwards.
  void ImportarBaseDatosDesdeOtraVersion(const QString& carpeta, bool& ok);

  bool ficha_abierta_bajo_lista = false;  // a card is open below a list that another card opened

  TInsignia LabelInicialesClientes{QStringLiteral("CM")};
  TInsignia LabelInicialesPresupuesto{QStringLiteral("QT")};
  TInsignia LabelInicialesOT;
  TInsignia LabelInicialesFacturaAlbaran{QStringLiteral("INV")};
  TInsignia LabelInicialesReciente;

private:
  int m_contador_listas = 0;
  std::array<std::optional<quint64>, 4> m_generaciones;  // of the tables, when the lists were read
};

extern TFormPrincipalBase* FormPrincipal;
