#include "estimation/catalogo.h"

#include "common/Txt.h"
#include "estimation/registros.h"

namespace
{
QString parte(const tvalor& v, trelacion r, const char* nombre)
{
  return r_lvp_por_nombre(v, r, QString::fromUtf8(nombre));
}

TTipoMaquina tipo_maquina(const QString& texto, const TLetras& letras)
{
  static const QStringList tipos{QStringLiteral("OFFSET-PLI"),  QStringLiteral("OFFSET-CON"),
                                 QStringLiteral("DIGITAL-PF"),  QStringLiteral("DIGITAL-GF"),
                                 QStringLiteral("REPROGRAFIA"), QStringLiteral("SERIGRAFIA")};
  const qsizetype i = tipos.indexOf(mayusculas(texto));
  if (i >= 0) return TTipoMaquina(i);
  return letras.test('C') ? TTipoMaquina::OffsetContinuo : TTipoMaquina::OffsetPliego;
}

TBaseCoste base_coste(const QString& texto, const TLetras& letras)
{
  static const QStringList bases{QStringLiteral("HORAS"),   QStringLiteral("GOLPES"), QStringLiteral("PASADAS"),
                                 QStringLiteral("METROS2"), QStringLiteral("PIES2"),  QStringLiteral("COPIAS")};
  const qsizetype i = bases.indexOf(mayusculas(texto));
  if (i >= 0) return TBaseCoste(i);
  return letras.test('U') ? TBaseCoste::Golpes : TBaseCoste::Horas;
}

// Speeds of webs and plotters are stored in feet while the program shows inches.
double factor_velocidad(TTipoMaquina tipo)
{
  if (!medidas_pulgadas) return 1;
  return tipo == TTipoMaquina::OffsetContinuo ? METROS_PIE : tipo == TTipoMaquina::DigitalGrande ? METROS2_PIE2 : 1;
}
}

TLetras leer_letras(const QString& texto)
{
  static const QRegularExpression parametros(QStringLiteral("(tmp|cmp|dma|dmi|a|h)\\([^)]*\\)?"),
                                             QRegularExpression::CaseInsensitiveOption);
  QString sueltas = texto;
  if (sueltas.contains(u'(')) sueltas.remove(parametros);
  TLetras letras;
  for (const QChar c : mayusculas(sueltas))
    if (c.unicode() < 128) letras.set(c.unicode());
  return letras;
}

tmargenes leer_margenes(const QString& texto)
{
  const QStringList campos = texto.split(u'/');
  const auto numero = [&](int i) { return textoan(campos.value(i)); };
  return {numero(0), numero(1), numero(2), numero(3), numero(4), numero(5)};
}

QString texto_margenes(const tmargenes& m)
{
  QStringList campos;
  for (const double x : {m.pinza, m.salida, m.escuadra, m.contraescuadra, m.calle, m.desbarbado})
    campos << realat(0, 5, x);
  return campos.join(u'/');
}

tdatos_operacion leer_tarjeta(const tvalor& v)
{
  const auto texto = [&](const char* nombre) { return parte(v, rop, nombre); };
  const auto numero = [&](const char* nombre) { return textoan(parte(v, rop, nombre)); };
  tdatos_operacion t;
  t.encontrada = true;
  t.codigo = texto("Operación");
  t.descripcion = texto("Descripción");
  t.atributos = mayusculas(texto("Atributos"));
  t.caracteristicas = mayusculas(texto("Caracteristicas"));
  t.letras = leer_letras(t.atributos);
  t.capacidades = leer_letras(t.caracteristicas);
  t.tipo_maquina = texto("Tipo Maquina");
  t.tipo = tipo_maquina(t.tipo_maquina, t.letras);
  t.costes = base_coste(texto("Tipo Costes"), t.letras);
  if (t.es_maquina()) t.factor_velocidad = factor_velocidad(t.tipo);

  const QString cuerpos = texto("Conf. Cuerpos");
  const TTintas c = leer_tintas(cuerpos);
  t.cuerpos = std::max(1, c.cara);
  t.cuerpos_vuelta = c.dorso;

  const int primera = indice_parte_relacion_por_nombre(rop, QStringLiteral("Cantidad Hasta 1"));
  for (int i = 0; i < 10 && primera > 0; ++i) {
    const QString hasta = v.texto(primera + 2 * i), valor = v.texto(primera + 2 * i + 1);
    t.escala[size_t(i)] = {textoae(hasta), textoan(valor), !hasta.trimmed().isEmpty(), !valor.trimmed().isEmpty()};
  }
  t.sin_escala = !t.escala[0].acotado;
  t.horas_a_mano = !t.es_maquina() && !t.es('U') && t.sin_escala && t.escala[0].valor == 1;

  t.tiempo_preparacion = numero("Tiempo Preparación");
  t.tiempo_prep_impreso = numero("Tiempo Prep. Impreso");
  t.coste_preparacion = numero("Coste Preparacion");
  t.coste_prep_impreso = numero("Coste Prep. Impreso");
  t.unidades_max_prep = numero("Unidades Max. Prep.");
  t.coste_hora_prod = numero("Coste Hora Prod.");
  const QString hora_preparacion = texto("Coste Hora Prep.");
  t.coste_hora_prep = hora_preparacion.trimmed().isEmpty() ? t.coste_hora_prod : textoan(hora_preparacion);
  t.coste_plancha = numero("Coste Plancha");
  t.articulo_tinta = texto("Articulo Tinta");
  if (t.articulo_tinta.isEmpty()) t.articulo_tinta = St(708);
  t.metros_unidad_tinta = numero("Metros-Unid. Tinta");
  t.consumo_tinta_min = numero("Consumo Tinta Min.");
  t.aumento_fijo = textoae(texto("Aumento Fijo"));
  t.porcentaje_aumento = numero("% Aumento");
  t.margenes = leer_margenes(texto("Margenes"));
  t.margenes.desbarbado = 0;
  const QString especial = texto("Margen Especial %");
  t.con_margen_especial = !especial.trimmed().isEmpty();
  t.margen_especial = textoan(especial);
  t.tiempo_minimo = textoan(leer_parametro_funcion(t.caracteristicas, QStringLiteral("tmp")));
  t.coste_minimo = textoan(leer_parametro_funcion(t.caracteristicas, QStringLiteral("cmp")));
  const QString medidas = texto("Caracteristicas 2");
  t.maxima = LeerMedida(leer_parametro_funcion(medidas, QStringLiteral("dma")));
  t.minima = LeerMedida(leer_parametro_funcion(medidas, QStringLiteral("dmi")));
  return t;
}

// Letters of operations and of what they count are all different.
static const QString LETRAS_RECORDADAS = QStringLiteral("IUEFXY");
constexpr QChar HORAS_A_MANO = u'*', BARRA = u'\\';  // "/" parts what is remembered

QString recordar_tarjeta(const tdatos_operacion& t)
{
  QChar cuenta = t.es_maquina() ? QChar(u'0' + int(t.costes)) : QChar(unidad_operacion(t.letras).letra);
  if (cuenta == u'/') cuenta = BARRA;
  QString letras = cuenta;
  for (const QChar c : LETRAS_RECORDADAS)
    if (t.es(c.toLatin1())) letras += c;
  if (t.horas_a_mano) letras += HORAS_A_MANO;
  return t.con_margen_especial ? letras + u';' + realat(0, 2, t.margen_especial) : letras;
}

tdatos_operacion tarjeta_recordada(const QString& recuerdo)
{
  tdatos_operacion t;
  t.atributos = recuerdo.section(u';', 0, 0);
  if (t.atributos.isEmpty()) return t;
  const QChar cuenta = t.atributos[0] == BARRA ? u'/' : t.atributos[0];
  t.letras = leer_letras(t.atributos.mid(1));
  if (t.es_maquina())
    t.costes = TBaseCoste(cuenta.unicode() - u'0');
  else
    t.letras.set(cuenta.unicode());
  t.horas_a_mano = t.atributos.contains(HORAS_A_MANO);
  const QString margen = recuerdo.section(u';', 1);
  t.con_margen_especial = !margen.isEmpty();
  t.margen_especial = textoan(margen);
  return t;
}

namespace
{
TArticuloCosteo leer_articulo(const tvalor& v)
{
  const auto texto = [&](const char* nombre) { return parte(v, rar, nombre); };
  TArticuloCosteo a;
  a.encontrado = true;
  a.codigo = texto("Código");
  a.tipo = texto("Tipo Soporte");
  a.descripcion = texto("Descripción");
  a.proveedor = texto("Proveedor");
  a.medida = texto("Dim. Soporte");
  a.lote = texto("Lote");
  a.gramaje = texto("Gramaje");
  a.peso = texto("Peso");
  a.letras = leer_letras(texto("Atributos"));
  a.papel.unidad = TUnidad(a_texto_a_unidad_medida(texto("Unidad Medida")));
  const QString coste = texto("Coste Medio");
  a.sin_coste = coste.trimmed().isEmpty();
  a.papel.coste = textoan(coste);
  a.papel.lote = textoan(a.lote);
  a.papel.gramaje = textoan(a.gramaje);
  a.papel.hay = !a.tipo.isEmpty();
  a.papel.bobina = a.es('C');
  a.papel.tal_cual = a.es('U');
  a.papel.solo_ancho = a.es('S');
  a.papel.medida = LeerMedida(a.medida);
  if (a.papel.bobina) a.papel.medida = {0, a.papel.medida.alto};
  return a;
}
}

struct TCatalogoCosteo::tcontenido {
  QString sello;
  std::map<QString, tdatos_operacion> operaciones;  // by comparison key
  std::map<QString, tdatos_operacion> borradas;     // by what is remembered
  std::map<QString, TArticuloCosteo> articulos;
  std::vector<const tdatos_operacion*> maquinas;
  std::vector<const TArticuloCosteo*> papeles;
  bool maquinas_leidas = false, papeles_leidos = false;
};
TCatalogoCosteo::tcontenido* TCatalogoCosteo::contenido = nullptr;

// Says which data were read, and as whose measures. Empty: they are changing.
static QString sello_de_tablas()
{
  const quint64 operaciones = r_generacion_firme(rop), articulos = r_generacion_firme(rar);
  if (!operaciones || !articulos) return {};
  return QStringLiteral("%1 %2 %3 ").arg(operaciones).arg(articulos).arg(medidas_pulgadas) + path_servidor + u'|' +
         QDir::currentPath();
}

TCatalogoCosteo::TCatalogoCosteo()
{
  static tcontenido leido;
  if (contenido) return;
  const QString sello = sello_de_tablas();
  if (sello.isEmpty() || sello != leido.sello) {
    leido = {};
    leido.sello = sello;
  }
  contenido = &leido;
  propietario = true;
}

TCatalogoCosteo::~TCatalogoCosteo()
{
  if (propietario) contenido = nullptr;
}

// Nothing is kept before it has been read whole: reading may throw.
const TArticuloCosteo& TCatalogoCosteo::articulo(const QString& codigo)
{
  const QString clave = mayusculas(codigo);
  const auto conocido = contenido->articulos.find(clave);
  if (conocido != contenido->articulos.end()) return conocido->second;
  tvalor v;
  const bool hay = leer_registro(rar, QStringLiteral("Código"), codigo, v);
  return contenido->articulos.emplace(clave, hay ? leer_articulo(v) : TArticuloCosteo()).first->second;
}

const tdatos_operacion& TCatalogoCosteo::anadir_operacion(const QString& codigo, tdatos_operacion t)
{
  if (t.es_maquina()) t.coste_tinta = articulo(t.articulo_tinta).papel.coste;
  return contenido->operaciones.emplace(mayusculas(codigo), std::move(t)).first->second;
}

const tdatos_operacion& TCatalogoCosteo::operacion(const QString& codigo)
{
  const auto conocida = contenido->operaciones.find(mayusculas(codigo));
  if (conocida != contenido->operaciones.end()) return conocida->second;
  tvalor v;
  const bool hay = leer_registro(rop, QStringLiteral("Operación"), codigo, v);
  return anadir_operacion(codigo, hay ? leer_tarjeta(v) : tdatos_operacion());
}

const tdatos_operacion& TCatalogoCosteo::operacion(const QString& codigo, const QString& recuerdo)
{
  const tdatos_operacion& t = operacion(codigo);
  return t.encontrada ? t : contenido->borradas.try_emplace(recuerdo, tarjeta_recordada(recuerdo)).first->second;
}

const std::vector<const tdatos_operacion*>& TCatalogoCosteo::maquinas()
{
  if (contenido->maquinas_leidas) return contenido->maquinas;
  std::vector<tdatos_operacion> tarjetas;  // the inks of presses are looked for after the pass
  Recorrer(rop, [&](const tvalor& v) {
    tarjetas.push_back(leer_tarjeta(v));
    return true;
  });
  contenido->maquinas.clear();
  for (const tdatos_operacion& t : tarjetas) {
    const tdatos_operacion& anadida = anadir_operacion(t.codigo, t);
    if (anadida.es_maquina()) contenido->maquinas.push_back(&anadida);
  }
  contenido->maquinas_leidas = true;
  return contenido->maquinas;
}

const std::vector<const TArticuloCosteo*>& TCatalogoCosteo::papeles()
{
  if (contenido->papeles_leidos) return contenido->papeles;
  contenido->papeles.clear();
  Recorrer(rar, [&](const tvalor& v) {
    if (parte(v, rar, "Tipo Soporte").isEmpty()) return true;
    TArticuloCosteo a = leer_articulo(v);
    const QString clave = mayusculas(a.codigo);
    contenido->papeles.push_back(&contenido->articulos.insert_or_assign(clave, std::move(a)).first->second);
    return true;
  });
  std::sort(
      contenido->papeles.begin(), contenido->papeles.end(),
      [](const TArticuloCosteo* a, const TArticuloCosteo* b) { return mayusculas(a->codigo) < mayusculas(b->codigo); });
  contenido->papeles_leidos = true;
  return contenido->papeles;
}
