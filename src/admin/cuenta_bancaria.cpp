#include "admin/cuenta_bancaria.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "tables/relacion.h"

ui::Renglon TCampoCuenta::Renglon(const QString& rotulo)
{
  return {rotulo, ui::Edit("MaskEditCuenta", 34), ui::Check("CheckBoxSinMascara", "Use no format")};
}

void TCampoCuenta::Preparar()
{
  m_ventana.AlCambiar("CheckBoxSinMascara", [this] { PonerMascara(); });
}

void TCampoCuenta::Leido()
{
  m_sin_mascara = SiNo_a_boolean(var_read_o_defecto("config.cfg", "CUENTAS_SIN_MASCARA", "N"));
  m_ventana.Marcar("CheckBoxSinMascara", m_sin_mascara);
  PonerMascara();
}

// An account that does not fit the country's format is shown without it: nothing of it may get lost.
void TCampoCuenta::PonerMascara()
{
  auto* cuenta = m_ventana.Control<QLineEdit>("MaskEditCuenta");
  const QString escrita = NumeroCuentaQuizasVacio(cuenta->text());
  cuenta->setInputMask(m_ventana.Marcado("CheckBoxSinMascara") ? QString() : mascara_cuenta_bancaria_pais);
  cuenta->setText(escrita);
  if (NumeroCuentaQuizasVacio(cuenta->text()) == escrita) return;
  cuenta->setInputMask({});
  cuenta->setText(escrita);
}

void TCampoCuenta::Escribir()
{
  const bool sin_mascara = m_ventana.Marcado("CheckBoxSinMascara");
  if (sin_mascara == m_sin_mascara) return;
  const TBloqueo bloqueo(rcf);
  var_write("config.cfg", "CUENTAS_SIN_MASCARA", booleanaSiNo(sin_mascara));
  mascara_cuenta_bancaria = sin_mascara ? QString() : mascara_cuenta_bancaria_pais;
}
