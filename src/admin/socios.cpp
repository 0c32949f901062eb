// What documents and mails need of companies and customers.
#include "admin/configuracion.h"
#include "admin/permisos.h"
#include "admin/servicios.h"
#include "common/Txt.h"
#include "tables/relacion.h"

QStringList CuentasCorreoEmpresas()
{
  std::vector<int> partes;
  for (int i = 1; i <= 20; ++i) {
    const QString nombre = i == 1 ? QStringLiteral("e-mail") : QStringLiteral("e-mail %1").arg(i);
    if (const int parte = indice_parte_relacion_por_nombre(rem, nombre)) partes.push_back(parte);
  }
  QStringList cuentas;
  Recorrer(rem, [&](const tvalor& v) {
    for (int parte : partes)
      if (!v.vacio(parte)) cuentas += v.texto(parte);
  });
  return cuentas;
}

QString PorcentajeIVAClienteOGeneral(const QString& cliente)
{
  if (cliente.isEmpty()) return porcentaje_iva;
  const QString iva = TRegistro(rcl, QStringLiteral("Código"), cliente).texto(QStringLiteral("% IVA"));
  return iva.isEmpty() ? porcentaje_iva : iva;
}

QString CodigoPorNombre(trelacion socios, const QString& nombre)
{
  const QString codigo = QStringLiteral("Código"), parte = QStringLiteral("Nombre");
  apuntar_sin_reintento = true;
  const QString exacto = r_valor_parte_por_valor_parte_igual(socios, parte, nombre, codigo);
  if (!exacto.isEmpty() || nombre.size() <= 5) return exacto;
  const TRegistro parecido(socios, codigo, r_valor_parte_por_valor_parte_contiene(socios, parte, nombre, codigo));
  return parecido && VeRegistro(socios, parecido.valor) ? parecido.texto(codigo) : QString();
}

QString CodigoConFicha(trelacion socios, const QString& codigo, const QString& nombre)
{
  const QString clave = QStringLiteral("Código");
  if (nombre.isEmpty() || (!codigo.isEmpty() && TRegistro(socios, clave, codigo))) return codigo;
  const QList<TRegistro> suyas = TRegistro::todos(socios, QStringLiteral("Nombre"), nombre);
  const bool alguna = codigo.isEmpty() ? !suyas.isEmpty() : suyas.size() == 1;  // it had a code: then no guess
  return alguna ? suyas.first().texto(clave) : codigo;
}
