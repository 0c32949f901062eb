#include "estimation/operaciones.h"

#include "common/Txt.h"
#include "estimation/catalogo.h"
#include "estimation/lineas.h"
#include "estimation/registros.h"

namespace
{
const QString MARGENES = QStringLiteral("Margenes");

TCosteEspecial coste_especial(trelacion r, const tvalor& v)
{
  TCatalogoCosteo catalogo;
  const int primera = indice_parte_relacion_por_nombre(r, QStringLiteral("Operacion 1"));
  TCosteEspecial suma;
  for (int i = 0; i < 15 && primera > 0; ++i) {
    const QString codigo = v.texto(primera + 7 * i);
    const double importe = textoan(v.texto(primera + 7 * i + 6));
    if (!codigo.isEmpty() && importe != 0) suma.sumar(TarjetaDeLinea(r, v, codigo), importe);
  }
  return suma;
}
}

double CosteExternoConMargenEspecial(trelacion paralela, const tvalor& valor)
{
  return coste_especial(paralela, valor).coste;
}
double MargenExternoConMargenEspecial(trelacion paralela, const tvalor& valor)
{
  return coste_especial(paralela, valor).margen;
}

double calcular_precio_operacion(const tvalor& presupuesto, const tvalor& tarjeta, bool con_iva, double iva,
                                 double importe)
{
  const QString especial = r_lvp_por_nombre(tarjeta, rop, QStringLiteral("Margen Especial %"));
  const bool externa = mayusculas(r_lvp_por_nombre(tarjeta, rop, QStringLiteral("Atributos"))).contains(u'E');
  const QString margen = externa && !especial.trimmed().isEmpty()
                             ? especial
                             : r_lvp_por_nombre(presupuesto, rpr1, QStringLiteral("Margen Int. %"));
  return importe * (1 + textoan(margen) / 100) * (con_iva ? 1 + iva / 100 : 1);
}

tdatos_operacion a_leer_datos_operacion(const QString& codigo, const QString& descripcion, double unidades)
{
  TCatalogoCosteo catalogo;
  tdatos_operacion t = catalogo.operacion(codigo);
  const double elegida = textoan(coger_funcion(descripcion, u'{', u'}'));
  t.coste_unitario = elegida > 0 ? elegida : valor_segun_tabla(unidades, t);
  return t;
}

tdatos_operacion TarjetaDeLinea(trelacion paralela, const tvalor& detalle, const QString& codigo)
{
  TCatalogoCosteo catalogo;
  tdatos_operacion t = catalogo.operacion(codigo);
  if (t.encontrada) return t;
  for (int i = 1; i <= maximo_operaciones; ++i) {
    const QString memoria = r_lvp_por_nombre(detalle, paralela, QStringLiteral("Calculo ") + enteroat(i));
    if (!memoria.isEmpty() && misma_clave(memoria.section(u'/', 5), codigo))
      t = tarjeta_recordada(memoria.section(u'/', 0, 0).section(u';', 1));
  }
  if (t.atributos.isEmpty())  // priced before lines remembered that
    for (const TLineaOperacion& linea : LeerLineasOperacion(detalle, paralela, 1))
      if (misma_clave(linea.operacion, codigo) && !linea.EsDeHoras()) t.letras.set('U');
  return t;
}

double calcular_productividad_precio_segun_tabla(double cantidad, const tdatos_operacion& operacion)
{
  return valor_segun_tabla(cantidad, operacion);
}

bool EsOperacionImpresion(const QString& codigo)
{
  TCatalogoCosteo catalogo;
  return catalogo.operacion(codigo).es_maquina();
}

bool PuedeImprimirTipo(const TTarjeta& maquina, QChar tipo)
{
  const QChar t = tipo.toUpper();
  if (t == u'L') return maquina.tipo == TTipoMaquina::DigitalGrande;
  if (t == u'R') return maquina.tipo == TTipoMaquina::Reprografia;
  return maquina.tipo != TTipoMaquina::DigitalGrande && maquina.tipo != TTipoMaquina::Reprografia;
}

bool PuedeImprimirTintas(const TTarjeta& m, const TTintas& tintas)
{
  return !m.digital() || m.cuerpos > 1 || tintas.mayor() <= 1;
}

bool AdmitePliego(const TTarjeta& m, const TMedida& pliego)
{
  constexpr double redondeo = 0.05;
  return m.maxima.vacia() || pliego.vacia() || cabe_en(pliego, {m.maxima.alto + redondeo, m.maxima.ancho + redondeo});
}

QString MotivoTintas(const tdatos_operacion& m, const QString& tintas)
{
  if (PuedeImprimirTintas(m, leer_tintas(tintas))) return {};
  return m.codigo + QStringLiteral(" prints a single ink on each side, and the job has ") + tintas + u'.';
}

QString MotivoPliego(const tdatos_operacion& m, const TMedida& pliego)
{
  if (AdmitePliego(m, pliego)) return {};
  return FormatoAInterfaz(TextoMedida(pliego)) + QStringLiteral(": the largest sheet of ") + m.codigo +
         QStringLiteral(" is ") + FormatoAInterfaz(TextoMedida(m.maxima)) + u'.';
}

// ---- Press sheets of a paginated component ----

tdatos_planas a_leer_campos_internos(const std::array<QString, 4>& planas)
{
  tdatos_planas p;
  std::array<QStringList, 4> campos;
  for (size_t i = 0; i < 4; ++i) campos[i] = planas[i].split(u'/');
  p.automatico = planas[0].isEmpty() || mayusculas(campos[0][0].trimmed()) != u'N';
  const auto grupo = [](const QStringList& lista, int i) {
    QString tintas = lista.value(i + 1).trimmed();
    if (!tintas.isEmpty() && !tintas.contains(u'+')) tintas += QStringLiteral("+0");
    return tgrupo_planas{textoae(lista.value(i)), tintas};
  };
  for (int g = 0; g < 3; ++g) p.completos[g] = grupo(campos[0], 1 + 2 * g);
  for (int g = 0; g < 4; ++g) p.completos[3 + g] = grupo(campos[1], 2 * g);
  p.repeticiones = textoae(campos[2].value(0));
  p.planchas_adicionales = textoae(campos[2].value(1));
  for (int i = 1; i <= 7; ++i) {
    p.tr_medios[i] = textoae(campos[2].value(i + 1));
    p.tr_duplicados[i] = textoae(campos[3].value(i + 1));
  }
  a_calcular_totales_datos_pliegos(p);
  return p;
}

namespace
{
constexpr int CAMPOS_PLANAS_4 = 9;

QStringList planas_4(trelacion r, const tvalor& v)
{
  return r_lvp_por_nombre(v, r, QStringLiteral("Planas 4")).split(u'/');
}
}

TPlanasPara PlanasPara(trelacion r, const tvalor& v)
{
  const QStringList nota = planas_4(r, v).mid(CAMPOS_PLANAS_4);
  if (nota.size() > 4) return {LeerMedida(nota[0]), nota[1], nota[2], nota[3], nota.mid(4).join(u'/')};
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(v, r, QString::fromUtf8(parte)); };
  const TTintas tintas = leer_tintas(leer("Tintas"));
  return {LeerMedida(leer("Dim. Impresión")),
          HojasDe(leer("Cant. Acabado")),
          enteroat(tintas.cara) + u'+' + enteroat(tintas.dorso),
          {},
          leer("Impr.")};
}

void AnotarPlanasPara(trelacion r, tvalor& v, bool renovar)
{
  QStringList campos = planas_4(r, v);
  if (campos.size() > CAMPOS_PLANAS_4 && !renovar) return;
  if (!r_lvp_por_nombre(v, r, QStringLiteral("Planas 1")).startsWith(u'N', Qt::CaseInsensitive)) return;
  campos = campos.mid(0, CAMPOS_PLANAS_4);
  while (campos.size() < CAMPOS_PLANAS_4) campos << QStringLiteral("0");
  const int parte = indice_parte_relacion_por_nombre(r, QStringLiteral("Planas 4"));
  v.poner(parte, campos.join(u'/'));
  const TPlanasPara para = PlanasPara(r, v);
  campos << TextoMedida(para.pliego) << para.hojas << para.tintas
         << r_lvp_por_nombre(v, r, QStringLiteral("Impreso De")) << para.maquina;
  v.poner(parte, campos.join(u'/'));
}

// ---- Margins ----

tmargenes a_leer_margenes(const tvalor& valor, trelacion r)
{
  return leer_margenes(r_lvp_por_nombre(valor, r, MARGENES));
}

bool algun_margen_definido(const tvalor& valor, trelacion r)
{
  const tmargenes m = a_leer_margenes(valor, r);
  return m.pinza != 0 || m.salida != 0 || m.escuadra != 0 || m.contraescuadra != 0 || m.calle != 0 || m.desbarbado != 0;
}
