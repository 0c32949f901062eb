#include "admin/estados.h"

#include "common/Txt.h"

namespace
{

// One kind of state: its letters and the numbers of their texts. Both ways are looked up thousands of times while a
// list is sorted, so the texts are read once.
class tabla_estados
{
public:
  tabla_estados(std::initializer_list<std::pair<char, int>> pares)
  {
    for (const auto& [letra, numero] : pares) {
      const QString clave = QChar(letra), texto = St(numero);
      if (!m_largos.contains(clave)) m_largos.insert(clave, texto);
      if (const QString k = mayusculas(texto); !m_cortos.contains(k)) m_cortos.insert(k, clave);
    }
  }
  QString largo(const QString& letra) const { return m_largos.value(mayusculas(letra)); }
  QString corto(const QString& texto) const { return m_cortos.value(mayusculas(texto)); }

private:
  QHash<QString, QString> m_largos, m_cortos;
};

const tabla_estados& presupuestos()
{
  static const tabla_estados t{{'E', 607}, {'L', 609}};
  return t;
}

const tabla_estados& ordenes_trabajo()
{
  static const tabla_estados t{{'A', 608}, {'R', 610}, {'C', 615}, {'L', 616}, {'F', 612}};
  return t;
}

const tabla_estados& albaranes()
{
  static const tabla_estados t{{'E', 607}, {'L', 609}, {'F', 611}, {'A', 613}};
  return t;
}

const tabla_estados& facturas()
{
  static const tabla_estados t{{'E', 608}, {'L', 610}, {'C', 859}, {'A', 860}};
  return t;
}

const tabla_estados& recibos()
{
  static const tabla_estados t{{'E', 607}, {'C', 619}, {'A', 613}};
  return t;
}

const tabla_estados& pagos()
{
  static const tabla_estados t{{'E', 607}, {'P', 618}, {'A', 613}};
  return t;
}

const tabla_estados& pedidos()
{
  static const tabla_estados t{{'E', 607}, {'L', 609}, {'C', 614}, {'P', 617}, {'G', 618}};
  return t;
}

const tabla_estados& partes()
{
  static const tabla_estados t{{'A', 1026}, {'C', 1027}};
  return t;
}

const tabla_estados& movimientos()
{
  static const tabla_estados t{{'R', 620}, {'C', 621}, {'V', 622}, {'I', 623}, {'F', 624}, {'M', 625}};
  return t;
}

}

QString estado_presupuesto_largo(const QString& letra)
{
  return presupuestos().largo(letra);
}
QString estado_presupuesto_corto(const QString& texto)
{
  return presupuestos().corto(texto);
}
QString estado_orden_trabajo_largo(const QString& letra)
{
  return ordenes_trabajo().largo(letra);
}
QString estado_orden_trabajo_corto(const QString& texto)
{
  return ordenes_trabajo().corto(texto);
}

QString estado_factura_albaran_largo(bool es_albaran, const QString& letra)
{
  return (es_albaran ? albaranes() : facturas()).largo(letra);
}

QString estado_factura_albaran_corto(const QString& texto)
{
  const QString letra = facturas().corto(texto);
  return letra.isEmpty() ? albaranes().corto(texto) : letra;
}

QString estado_recibo_largo(const QString& letra)
{
  return recibos().largo(letra);
}
QString estado_recibo_corto(const QString& texto)
{
  return recibos().corto(texto);
}
QString estado_pago_largo(const QString& letra)
{
  return pagos().largo(letra);
}
QString estado_pago_corto(const QString& texto)
{
  return pagos().corto(texto);
}
QString estado_pedido_largo(const QString& letra)
{
  return pedidos().largo(letra);
}
QString estado_pedido_corto(const QString& texto)
{
  return pedidos().corto(texto);
}
QString estado_parte_largo(const QString& letra)
{
  return partes().largo(letra);
}

QString tipo_parte_largo(int fase)
{
  static constexpr int textos[] = {292, 294, 1028, 1029, 1030};
  return fase >= 1 && fase <= 5 ? St(textos[fase - 1]) : QString();
}

QString tipo_movimiento_largo(const QString& letra)
{
  return movimientos().largo(letra);
}
QString tipo_movimiento_corto(const QString& texto)
{
  return movimientos().corto(texto);
}
