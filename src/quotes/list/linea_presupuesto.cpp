#include "quotes/list/linea_presupuesto.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/registros.h"

QList<TColumna> TLineasPresupuesto::Columnas(bool agente, bool cliente)
{
  using enum TColumna::TTipo;
  QList<TColumna> columnas{
      {"Número", "Nº", 64, ENTERO},
      {"Fecha", St(10137), 70, FECHA},
      TColumna("Cliente", St(10615), 150).Agrupa(),
      TColumna("Producto", St(10897), 70).Agrupa(),
      {"Trabajo", St(10138), 190},
      {"Cant. Acabado", St(10898), 64, NUMERO},
      {"TOTAL NETO", St(10089), 72, NUMERO},
      {"Estado", St(10617), 50},
      {"Acep.", St(11177), 50},
      {"OT", St(801), 50, NUMERO},
      {"% PRF.", St(10394), 54, NUMERO},
  };
  if (agente)
    columnas += {TColumna("Codigo Agente", St(10900), 70).Agrupa(),
                 {"Com. Agente %", St(10901), 60, NUMERO},
                 {"Com. Agente", St(10902), 76, NUMERO}};
  if (cliente)
    columnas += {TColumna("Sector", St(10629), 150).Agrupa(),    TColumna("Tamano", St(10630), 70).Agrupa(),
                 TColumna("Categoria", St(10343), 70).Agrupa(),  TColumna("Zona Geografica", St(10631), 70).Agrupa(),
                 TColumna("Pais", St(10632), 100).Agrupa(),      TColumna("Provincia", St(10344), 100).Agrupa(),
                 TColumna("Población", St(10345), 150).Agrupa(), TColumna("Sin CP", St(10633), 150).Agrupa()};
  return columnas;
}

TLineasPresupuesto::TLineasPresupuesto(bool agente, bool cliente)
    : m_agente(agente),
      m_cliente(cliente),
      m_precios(TienePermiso(tarea::PRE, derecho::PRECIOS)),
      m_si(booleanaSiNo(true)),
      m_no(booleanaSiNo(false))
{
  const std::pair<int*, const char*> partes[] = {{&m_numero, "Número"},
                                                 {&m_variante, "Variante"},
                                                 {&m_conjunto, "Conjunto nº"},
                                                 {&m_fecha, "Fecha"},
                                                 {&m_nombre, "Cliente"},
                                                 {&m_producto, "Producto"},
                                                 {&m_trabajo, "Trabajo"},
                                                 {&m_copias, "Cant. Acabado"},
                                                 {&m_neto, "TOTAL NETO"},
                                                 {&m_total, "TOTAL"},
                                                 {&m_estado, "Estado"},
                                                 {&m_aceptado, "Acep."},
                                                 {&m_codigo_agente, "Codigo Agente"},
                                                 {&m_comision, "Com. Agente %"},
                                                 {&m_importe_comision, "Com. Agente"},
                                                 {&m_codigo_cliente, "Codigo Cliente"}};
  for (const auto& [parte, nombre] : partes) *parte = indice_parte_relacion_por_nombre(rpr1, QString(nombre));
}

TLineaPresupuesto TLineasPresupuesto::Leer(const tvalor& v)
{
  static const QString oculto = QStringLiteral("-");
  TLineaPresupuesto linea;
  TCifrasPresupuesto& c = linea.cifras;
  const QString variante = v.texto(m_variante), conjunto = v.texto(m_conjunto), aceptado = v.texto(m_aceptado);
  linea.clave = v.texto(m_numero);
  c.numero = textoae(linea.clave);
  if (variante != u"1" && !variante.isEmpty()) {
    linea.clave += u'/' + variante;
    c.variante = textoae(variante);
  }
  c.conjunto = textoae(conjunto);

  const QString copias = v.texto(m_copias).section(u'x', 0, 0, QString::SectionCaseInsensitiveSeps);
  const double coste = textoan(v.texto(m_total));
  QString importe = v.texto(m_neto), porcentaje;
  c.importe = textoan(importe);
  c.ejemplares = std::nearbyint(textoan(copias));
  if (!conjunto.isEmpty()) importe = realat_total(c.importe);
  if (coste != 0) {
    c.porcentaje = (c.importe - coste) / coste * 100;
    porcentaje = porcentaje_limpio(c.porcentaje, coste);
  }
  const bool con_ot = textoan(aceptado) > 0;
  c.aceptado = con_ot || valor_si(aceptado);

  const QString letra = v.texto(m_estado), trabajo = v.texto(m_trabajo);
  auto estado = m_estados.constFind(letra);
  if (estado == m_estados.cend()) estado = m_estados.insert(letra, estado_presupuesto_largo(letra));
  linea.celdas = {linea.clave,
                  texto_fecha_a_ddmmaa_interfaz(v.texto(m_fecha)),
                  v.texto(m_nombre),
                  v.texto(m_producto),
                  conjunto.isEmpty() ? trabajo : trabajo.section(u'[', 0, 0).trimmed(),
                  copias,
                  m_precios ? importe : oculto,
                  *estado,
                  c.aceptado ? m_si : m_no,
                  con_ot ? aceptado : QString(),
                  m_precios ? porcentaje : oculto};
  if (m_agente) {
    const double comision = textoan(v.texto(m_importe_comision));
    linea.celdas << v.texto(m_codigo_agente) << (m_precios ? v.texto(m_comision) : oculto)
                 << (!m_precios      ? oculto
                     : comision != 0 ? realat_total(comision)
                                     : QString());
  }
  if (m_cliente) linea.celdas += DatosCliente(v.texto(m_codigo_cliente));
  return linea;
}

const QStringList& TLineasPresupuesto::DatosCliente(const QString& codigo)
{
  if (const auto conocido = m_clientes.constFind(codigo); conocido != m_clientes.cend()) return *conocido;
  QStringList datos(8);
  tvalor v;
  if (leer_registro(rcl, "Código", codigo, v)) {
    int i = 0;
    for (const char* parte : {"Sector", "Tamano", "Categoria", "Zona Geografica", "Pais", "Provincia", "Población"})
      datos[i++] = r_lvp_por_nombre(v, rcl, QString(parte));
    datos[i] = QuitarCodigoPostal(datos[i - 1]);
  }
  return *m_clientes.insert(codigo, datos);
}
