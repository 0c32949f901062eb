#include "invoicing/UnitCobrosPagos.h"

#include "admin/admin.h"
#include "admin/lista_registros.h"
#include "common/Txt.h"
#include "invoicing/campos_pago.h"
#include "invoicing/invoicing.h"
#include "partners/partners.h"
#include "purchasing/purchasing.h"
#include "ui/interfaz.h"
#include "ui/operacion.h"

using namespace ui;

const TClaseCobrosPagos clase_recibos{.vencimientos = recibos_clientes,
                                      .area = tarea::FA,
                                      .ventana = "FormRecibosLista",
                                      .socio = "Cliente",
                                      .codigo_socio = "Código Cliente",
                                      .letras = "ECA",
                                      .estado = estado_recibo_largo,
                                      .titulo = 11343,
                                      .nombre = 11351,
                                      .ficha = 10532,
                                      .rotulo_socio = 10534,
                                      .rotulo_documento = 10536,
                                      .rotulo_abonado = 10538};
const TClaseCobrosPagos clase_pagos{.vencimientos = pagos_proveedores,
                                    .area = tarea::PE,
                                    .ventana = "FormPagosLista",
                                    .socio = "Proveedor",
                                    .codigo_socio = "Código Proveedor",
                                    .letras = "EPA",
                                    .estado = estado_pago_largo,
                                    .titulo = 617,
                                    .nombre = 10948,
                                    .ficha = 10531,
                                    .rotulo_socio = 10533,
                                    .rotulo_documento = 10535,
                                    .rotulo_abonado = 10537};

TFormCobrosPagos::TFormCobrosPagos(const TClaseCobrosPagos& clase)
    : TFicha("FormCobrosPagos", St(clase.ficha), clase.vencimientos.relacion, clase.area, {},
             clase.vencimientos.documento),
      m_clase(clase)
{
  const TVencimientos& v = clase.vencimientos;
  ComponerFicha(
      Grupo("GroupBoxRecibo", St(clase.ficha),
            Formulario{
                {St(clase.rotulo_socio), EditFijo("EditNombre", 50),
                 Enlace("LinkLabelFichaCliente", "View tab", [this] { VerSocio(); })},
                {St(clase.rotulo_documento), Fila{EditFijo("EditCodigo", 14), EditFijo("EditFraccion", 6), Relleno()},
                 Enlace("LabelVerFacturaPedido", "Display",
                        [this] { EditarDocumento(m_clase.vencimientos.documentos, m_clave.first); })},
                {"Issue date:", Fila{FechaDocumento("DateTimePickerFechaEmision"), Relleno()}},
                {"Due date:", Fila{Fecha("DateTimePickerFechaVencimiento"), Relleno()}},
                {"Amount:", Fila{Edit("EditImporte", 14), Relleno()}},
                {St(clase.rotulo_abonado), Fila{Edit("EditImporteCobrado", 14), Relleno()}},
                {"Payment:", Fila{Combo("ComboBoxCodigoFormaPago", {}, 8), Estirar(Edit("EditDescripcionFormaPago"))}},
                {"Observations:", Edit("EditObservaciones")},
            }));
  campos.Poner({
      Campo("EditNombre", m_clase.socio).SoloLeer(),
      Campo("EditCodigo", v.documento).SoloLeer(),
      Campo("EditFraccion", "Fracción").SoloLeer(),
      {"DateTimePickerFechaEmision", "Fecha Emisión", como::fecha},
      {"DateTimePickerFechaVencimiento", "Fecha Vencimiento", como::fecha},
      Campo("EditImporte", "Importe", como::importe).Mensaje(1012),
      Campo("EditImporteCobrado", v.abonado, como::importe).Mensaje(1012),
      Campo("ComboBoxCodigoFormaPago", "Cód. Forma Pago").Elementos([] { return ValoresEnUso(rfp, "Código"); }),
      {"EditDescripcionFormaPago", "Descripción"},
      {"EditObservaciones", "Observaciones"},
  });
  const auto confirmar = [this] {
    if (isVisible()) ConfirmarImporte();
  };
  AlSalir("EditImporte", [this, confirmar] { AlQuedarDelante(this, confirmar, true); });
  AlElegir("ComboBoxCodigoFormaPago", [this] { FormaPagoCambiada(); });
  HabilitarSi("LinkLabelFichaCliente", [this] { return !Texto("EditNombre").isEmpty(); });
  HabilitarSi("LabelVerFacturaPedido", [this] { return !Texto("EditCodigo").isEmpty(); });
}

void TFormCobrosPagos::Editar(const TClaveVencimiento& clave)
{
  m_clave = clave;
  if (!Reencontrar()) return h_mensaje_key(St(10120) + ": " + clave.first + " - " + clave.second + ".");
  EditarApuntado();
}

bool TFormCobrosPagos::Reencontrar() const
{
  const TRegistro vencimiento = m_clase.vencimientos.Uno(m_clave);
  if (vencimiento) vencimiento.apuntar();
  return bool(vencimiento);
}

QString TFormCobrosPagos::Rotulo() const
{
  return rotulo_ficha;
}

void TFormCobrosPagos::ValorLeido()
{
  m_importe = Texto("EditImporte");
  Control<TFecha>("DateTimePickerFechaVencimiento")->Cercana(Texto("DateTimePickerFechaEmision"));
}

void TFormCobrosPagos::FormShow()
{
  TFicha::FormShow();
  Foco("DateTimePickerFechaVencimiento");
}

// Every list that shows it, not only the one that it was opened from.
void TFormCobrosPagos::ActualizarLista()
{
  const TCursorGuardado cursor(relacion);
  if (Reencontrar()) TVentanaRegistros::RegistroCambiado(relacion);
}

// Enter stores the card without leaving the box.
bool TFormCobrosPagos::Comprobar()
{
  return ConfirmarImporte();
}

bool TFormCobrosPagos::ConfirmarImporte()
{
  if (!SeLee("EditImporte") || Numero("EditImporte") == textoan(m_importe)) return true;
  const bool si = h_pregunta(St(10539), St(10539), St(10540));
  if (si)
    m_importe = Texto("EditImporte");
  else
    PonerTexto("EditImporte", m_importe);
  return si;
}

void TFormCobrosPagos::FormaPagoCambiada()
{
  if (const TRegistro forma(rfp, "Código", Texto("ComboBoxCodigoFormaPago")); forma)
    PonerTexto("EditDescripcionFormaPago", forma.texto("Descripcion"));
}

// By its code; by its name only where the record has none.
void TFormCobrosPagos::VerSocio()
{
  const bool cliente = &m_clase == &clase_recibos;
  QString codigo = r_lvp_por_nombre(valor, relacion, QString(m_clase.codigo_socio));
  for (const char* parte : {"Nombre", "Razón Social"})
    if (codigo.isEmpty())
      if (const TRegistro socio(cliente ? rcl : rpr, parte, Texto("EditNombre")); socio) codigo = socio.texto("Código");
  if (codigo.isEmpty()) return h_mensaje_key(St(cliente ? 11169 : 910));
  cliente ? EditarCliente(codigo) : EditarProveedor(codigo);
}
