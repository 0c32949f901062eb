#pragma once
#include "invoicing/acordado.h"
#include "invoicing/campos_pago.h"
#include "invoicing/creacion.h"
#include "invoicing/wizard/marcas_uso.h"
#include "ui/asistente.h"
#include "ui/lista.h"

class TFormAsistenteNuevaFactura;

enum class TContenidoNuevo { TRABAJOS, ARTICULOS, CONCEPTOS };

class TPaginaDocumento : public TPaginaMarco
{
public:
  TPaginaDocumento(const QString& nombre, TFormAsistenteNuevaFactura& asistente);

protected:
  TFormAsistenteNuevaFactura& asistente;
};

class TFormAsistenteNuevaFactura1 : public TPaginaDocumento  // kind of content and customer
{
public:
  explicit TFormAsistenteNuevaFactura1(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  void IrALoQueFalta() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Customer"); }

  void Empezar();
  void RellenarLista();
  TContenidoNuevo Contenido() const;

protected:
  bool eventFilter(QObject* objeto, QEvent* evento) override;

private:
  void MostrarClientes();

  std::vector<TClientePendiente> m_clientes;
  QList<quint64> m_leidos;  // what was asked for them, and of which generations
  TLista* m_lista;
};

class TFormAsistenteNuevaFactura2 : public TPaginaDocumento  // works and lines of delivery notes
{
public:
  explicit TFormAsistenteNuevaFactura2(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Works"); }

  void AplicarReglas() override;

  void Pedir(const TClientePendiente& cliente, bool en_curso, bool completa);  // what is shown next
  void Olvidar();  // others may open them again; the next showing reads anew
  std::vector<TPendiente> Elegidos() const;

private:
  void RellenarLista();
  void MarcarTodos();
  void DesmarcarTodos();

  struct TPedido {
    TClientePendiente cliente;
    bool en_curso = false, completa = false;
  } m_pedido;
  std::vector<TPendiente> m_pendientes;
  int m_abiertos = 0;  // that somebody else has open
  TRegistrosEnUso m_en_uso;
  bool m_rellenada = false;
  TLista* m_lista;
};

class TFormAsistenteNuevaFactura3 : public TPaginaDocumento  // header
{
public:
  explicit TFormAsistenteNuevaFactura3(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  bool Aceptar() override;
  QString Resumen() const override;
  QString TituloResumen() const override;
  void AplicarReglas() override;

  void Empezar();   // with the first document
  void Olvidar();   // the next document begins
  void Preparar();  // for the customer
  void Leer(TNuevoDocumento& nuevo) const;

private:
  void LeerAlbaranes();
  void ProponerNumero();
  void LeerCliente(bool avisar);
  // What was typed in the boxes `antes`, for which `propuesto` had been proposed.
  void ReponerEscrito(const TNuevoDocumento& antes, const TNuevoDocumento& propuesto);
  bool ConImportes() const;  // a delivery note may go without
  void PonerTotal();
  QString OtrosDatosDeAlbaranes() const;

  TCamposPago m_pago{*this};
  TClientePendiente m_cliente;
  TAlbaranesFacturados m_albaranes;  // that this invoice takes lines from
  QStringList m_codigos_albaranes;
  double m_anticipo_pendiente = 0;  // what no invoice has taken off their deposits yet
  QString m_anticipo_propuesto;     // as the box shows it
  QString m_empresa;                // the one that the user has chosen last
  bool m_preparada = false;
  TNuevoDocumento m_propuesto;
  QString m_numero_propuesto;
  QString m_rotulo_albaran;  // before the number of a delivery note in the lines of an invoice
};

class TFormAsistenteNuevaFactura4 : public TPaginaDocumento  // created
{
public:
  explicit TFormAsistenteNuevaFactura4(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  void AplicarReglas() override;
};

// Rows that are typed: each becomes the line of its number.
class TPaginaLineas : public TPaginaDocumento
{
public:
  using TPaginaDocumento::TPaginaDocumento;
  virtual std::vector<TLineaDocumento> Lineas() const = 0;
  virtual void Vaciar() = 0;
  QString Resumen() const override;
  QString TituloResumen() const override { return QStringLiteral("Lines"); }

protected:
  bool CabenDescripciones();  // false: told, at the box
};

class TFormAsistenteNuevaFacturaConceptoLibre : public TPaginaLineas  // 50
{
public:
  explicit TFormAsistenteNuevaFacturaConceptoLibre(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  void IrALoQueFalta() override;
  std::vector<TLineaDocumento> Lineas() const override;
  void Vaciar() override;
};

class TFormAsistenteNuevaFacturaArticulos : public TPaginaLineas  // 60
{
public:
  explicit TFormAsistenteNuevaFacturaArticulos(TFormAsistenteNuevaFactura& asistente);
  void FormShow() override;
  bool Completa() const override;
  bool Aceptar() override;
  void IrALoQueFalta() override;
  std::vector<TLineaDocumento> Lineas() const override;
  void Vaciar() override;

private:
  bool Existe(int fila) const;
  void GestionarCambioArticulo(int fila);
};
