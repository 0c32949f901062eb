#include "invoicing/campos_pago.h"

#include "admin/admin.h"
#include "admin/cuenta_bancaria.h"
#include "common/Txt.h"
#include "documents/plazos.h"

using namespace ui;

namespace
{
const QString FORMA = "ComboBoxCodigoFormaPago", DESCRIPCION = "ComboBoxDescripcionFormaPago",
              VENCIMIENTO = "ComboBoxVencimiento", DIAS = "ComboBoxDiasPago", BANCO = "ComboBoxNuestraCuenta",
              CUENTA = "MaskEditCuenta", ROTULO_CUENTA = "LabelCuenta", DE_QUIEN = "LabelCuentaCliente",
              ANTICIPO = "ComboBoxAnticipo";

struct TCaja {
  const QString* nombre;
  QString TDocumentoComercial::*texto;
};
const TCaja cajas[] = {
    {&FORMA, &TDocumentoComercial::forma_pago},        {&DESCRIPCION, &TDocumentoComercial::descripcion_pago},
    {&VENCIMIENTO, &TDocumentoComercial::vencimiento}, {&DIAS, &TDocumentoComercial::dias_pago},
    {&BANCO, &TDocumentoComercial::nuestra_cuenta},    {&ANTICIPO, &TDocumentoComercial::anticipo}};
}

QStringList ValoresEnUso(trelacion r, const char* parte)
{
  const TCursorGuardado cursor(r);  // a card may be about to read the record that it points at
  return ListaValoresParte(r, QString::fromUtf8(parte), true, 0, true, false);
}

Formulario TCamposPago::Renglones()
{
  QStringList anticipos;
  for (int unidad = 10; unidad <= 100000; unidad *= 10)
    for (const int veces : {1, 2, 5}) anticipos << QString::number(veces * unidad);
  return Formulario{
      {"Payment:", Fila{ComboLista(FORMA, {}, 8), Estirar(Combo(DESCRIPCION))}},
      {"Expiration:", Combo(VENCIMIENTO, {}, 14), "days after the issue, such as 30 60 90"},
      {"Paydays:", Combo(DIAS, {}, 14), "days of the month, such as 5 20"},
      {Etiqueta(ROTULO_CUENTA, "Account associate:"), Fila{ComboLista(BANCO, {}, 8), Estirar(Edit(CUENTA))},
       Etiqueta(DE_QUIEN)},
      {"Advance:", Combo(ANTICIPO, anticipos + QStringList("1000000"), 14)},
  };
}

void TCamposPago::Preparar()
{
  m_ventana.TomaNumero(ANTICIPO, tnumero::TOTAL);
  for (const auto& [caja, letras] : {std::pair(DESCRIPCION, maximo_longitud_parte), {VENCIMIENTO, 100}, {DIAS, 20}})
    m_ventana.Control<QComboBox>(caja)->lineEdit()->setMaxLength(letras);
  m_ventana.AlCambiar(FORMA, [this] { ElegirForma(m_ventana.Texto(FORMA)); });
  m_ventana.AlElegir(DESCRIPCION, [this] { DescripcionElegida(); });
  m_ventana.AlCambiar(BANCO, [this] { CuentaElegida(); });
  for (const QString& caja : {FORMA, DESCRIPCION, VENCIMIENTO, DIAS, ANTICIPO})
    m_ventana.HabilitarSi(caja, [this] { return en_uso(); });
  m_ventana.HabilitarSi(BANCO, [this] { return en_uso() && m_cuenta == NUESTRA; });
  for (const QString& caja : {CUENTA, ROTULO_CUENTA, DE_QUIEN})
    m_ventana.HabilitarSi(caja, [this] { return en_uso() && m_cuenta != NINGUNA; });
}

void TCamposPago::RellenarElementos()
{
  m_ventana.PonerElementos(FORMA, QStringList(QString()) + ValoresEnUso(rfp, "Código"));
  m_ventana.PonerElementos(DESCRIPCION, ValoresEnUso(rfp, "Descripcion"));
  m_ventana.PonerElementos(VENCIMIENTO, ValoresEnUso(rfp, "Vencimiento"));
  m_ventana.PonerElementos(DIAS, ValoresEnUso(rfp, "Dias pago"));
  m_ventana.PonerElementos(BANCO, QStringList(QString()) + ValoresEnUso(rba, "Código"));
}

// A customer's transfer comes to our account and his receipts are drawn on his; with a supplier it is the reverse.
void TCamposPago::LeerCuenta()
{
  const TRegistro forma(rfp, "Código", m_ventana.Texto(FORMA));
  const QString letras = forma ? mayusculas(forma.texto("Atributos")) : QString();
  const auto [nuestra, del_socio] = de_proveedor ? std::pair(u'R', u'T') : std::pair(u'T', u'R');
  m_cuenta = letras.contains(nuestra) ? NUESTRA : letras.contains(del_socio) ? DEL_SOCIO : NINGUNA;
  m_ventana.PonerTexto(DE_QUIEN, m_cuenta == NUESTRA     ? St(10460)
                                 : m_cuenta == DEL_SOCIO ? St(de_proveedor ? 11068 : 10461)
                                                         : QString());
}

void TCamposPago::PonerCuentaSocio()
{
  const TRegistro socio(de_proveedor ? rpr : rcl, "Código", codigo_socio);
  PonerCuenta(socio ? socio.texto("NC") : QString());
}

void TCamposPago::CambiarSocio(const QString& codigo)
{
  codigo_socio = codigo;
  if (m_cuenta == DEL_SOCIO) PonerCuentaSocio();
}

void TCamposPago::ElegirForma(const QString& codigo)
{
  m_ventana.PonerTexto(FORMA, codigo);
  LeerCuenta();
  const TRegistro forma(rfp, "Código", codigo);
  if (!forma && !codigo.isEmpty()) return;  // deleted meanwhile: what the boxes say still holds
  const auto de_forma = [&](const char* parte) { return forma ? forma.texto(parte) : QString(); };
  m_ventana.PonerTexto(DESCRIPCION, de_forma("Descripcion"));
  m_ventana.PonerTexto(VENCIMIENTO, de_forma("Vencimiento"));
  m_ventana.PonerTexto(DIAS, de_forma("Dias pago"));
  m_ventana.PonerTexto(BANCO, m_cuenta == NUESTRA ? de_forma("Nuestra Cuenta") : QString());
  m_cuenta == DEL_SOCIO ? PonerCuentaSocio() : CuentaElegida();
}

void TCamposPago::ElegirFormaDelSocio(const QString& codigo)
{
  ElegirForma({});  // else the terms of the one before would stay
  ElegirForma(codigo);
  if (!codigo.isEmpty() && !TRegistro(rfp, "Código", codigo))
    h_mensaje_key("The payment method \"" + codigo + "\" of this " + (de_proveedor ? "supplier" : "customer") +
                  " has been deleted. Please fill in when the payment is due.");
}

// The description of another method stands for that method; any other text is this document's own.
void TCamposPago::DescripcionElegida()
{
  const QString descripcion = m_ventana.Texto(DESCRIPCION);
  const QList<TRegistro> formas = TRegistro::todos(rfp, "Descripcion", descripcion);
  if (formas.isEmpty() && !descripcion.isEmpty() && TRegistro(rfp, "Código", descripcion))
    return ElegirForma(descripcion);  // its code, typed here
  if (formas.size() == 1 && !misma_clave(formas[0].texto("Código"), m_ventana.Texto(FORMA)))
    ElegirForma(formas[0].texto("Código"));
}

void TCamposPago::CuentaElegida()
{
  const TRegistro banco(rba, "Código", m_ventana.Texto(BANCO));
  PonerCuenta(banco ? banco.texto("Numero cuenta") : QString());
}

void TCamposPago::PonerCuenta(const QString& cuenta)
{
  MostrarCuenta(m_ventana.Control<QLineEdit>(CUENTA), cuenta, mascara_cuenta_bancaria);
}

void TCamposPago::Leer(const TDocumentoComercial& documento)
{
  for (const TCaja& caja : cajas) m_ventana.PonerTexto(*caja.nombre, documento.*caja.texto);
  LeerCuenta();
  PonerCuenta(documento.numero_cuenta);
}

void TCamposPago::LeerPlazos(const TDocumentoComercial& documento)
{
  ElegirForma(documento.forma_pago);
  m_ventana.PonerTexto(DESCRIPCION, documento.descripcion_pago);
  m_ventana.PonerTexto(VENCIMIENTO, documento.vencimiento);
  m_ventana.PonerTexto(DIAS, documento.dias_pago);
  if (m_cuenta != NUESTRA || documento.nuestra_cuenta.isEmpty()) return;
  m_ventana.PonerTexto(BANCO, documento.nuestra_cuenta);
  CuentaElegida();
}

void TCamposPago::Escribir(TDocumentoComercial& documento) const
{
  for (const TCaja& caja : cajas) documento.*caja.texto = m_ventana.Texto(*caja.nombre).trimmed();
  for (QString* dias : {&documento.vencimiento, &documento.dias_pago})
    *dias = dias->simplified();  // two blanks would end the list
  documento.numero_cuenta = NumeroCuentaQuizasVacio(m_ventana.Texto(CUENTA));
}

// "abc" would be due at once.
bool TCamposPago::Comprobar()
{
  for (const auto& [caja, maximo] : {std::pair(VENCIMIENTO, maximo_dias_plazo), std::pair(DIAS, 31)})
    if (const QString dias = m_ventana.Texto(caja).trimmed(); en_uso() && !SeLeenDias(dias, maximo))
      return m_ventana.Rechazar(caja, dias + ": " + St(1012));
  return true;
}
