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

void TCampoCuenta::PonerMascara()
{
  auto* cuenta = m_ventana.Control<QLineEdit>("MaskEditCuenta");
  MostrarCuenta(cuenta, NumeroCuentaQuizasVacio(cuenta->text()),
                m_ventana.Marcado("CheckBoxSinMascara") ? QString() : mascara_cuenta_bancaria_pais);
}

void MostrarCuenta(QLineEdit* caja, const QString& cuenta, const QString& mascara)
{
  caja->setInputMask(mascara);
  caja->setText(cuenta);
  if (NumeroCuentaQuizasVacio(caja->text()) == cuenta) return;
  caja->setInputMask({});
  caja->setText(cuenta);
}

void TCampoCuenta::Escribir()
{
  const bool sin_mascara = m_ventana.Marcado("CheckBoxSinMascara");
  if (sin_mascara == m_sin_mascara) return;
  const TBloqueo bloqueo(rcf);
  var_write("config.cfg", "CUENTAS_SIN_MASCARA", booleanaSiNo(sin_mascara));
  mascara_cuenta_bancaria = sin_mascara ? QString() : mascara_cuenta_bancaria_pais;
}
