#include "estimation/componente.h"

#include <QRegularExpression>

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/lineas.h"
#include "estimation/registros.h"

namespace
{
// Fields of "Calculo"
enum { PIEZAS, COSTE_UN, PLANCHAS, PC_P, TINTA, TI_P, FB_P, DIM_ACABADO, CODIGO_ARTICULO };
// Fields of "Calculo 2" after the seven costs: the sheet that is folded, when it is the one that is printed, and what
// is remembered of the press (TMemoriaMaquina)
enum { PLEGADO = 7, MAQUINA, MAQUINA_LETRAS, MAQUINA_EN_ESPERA };
// Fields of "Calculo 3" after the seven quantities
enum { TINTA_ESCRITA = 7, AUMENTO_ESCRITO, TINTA_PROPUESTA, PLIEGO_PROPUESTO, PAPEL_PROPUESTO, TOTAL_ESCRITO };

bool iguales(double a, double b)
{
  return std::abs(a - b) < 1e-9;
}
// Sizes in inches are stored with more decimals than proposed ones.
bool misma_posicion(const TMedida& a, const TMedida& b)
{
  return !a.vacia() && std::abs(a.alto - b.alto) < 1e-3 && std::abs(a.ancho - b.ancho) < 1e-3;
}
// What is remembered is parted by "/", which a code may hold.
QString recordable(QString codigo)
{
  return codigo.replace(u'/', u' ');
}
// An empty text, "-" and choices such as "<Tab>" ask the engine for the value.
bool pide_calculo(const QString& texto)
{
  const QString t = texto.trimmed();
  return t.isEmpty() || t == u'-' || t.startsWith(u'<');
}
double leer_horas(const QString& texto)
{
  return textoan(HorasSinLetra(texto));
}
QString numero(double x, int decimales = 8)
{
  return realat(0, decimales, x);
}

// A figure as it was written. Where that no longer tells what the user has typed, rounded or left out for a while, this
// follows with its basis: "0.02;1.75;3000".
QString recordar_dato(const QString& escrito, const TDato& dato, double calculado, double base)
{
  const double valor = textoan(escrito);
  const bool se_sabe =
      iguales(dato.vigente(0, base), valor) && !iguales(valor, calculado) && (base > 0 || dato.antes <= 0);
  if (!dato.puesto || se_sabe) return escrito;
  return QStringList{escrito, numero(dato.valor), numero(dato.antes > 0 ? dato.antes : base)}.join(u';');
}
QString escrito_en(const QString& recuerdo)
{
  return recuerdo.section(u';', 0, 0);
}
bool recuerda_tecleado(const QString& recuerdo, double valor)
{
  return recuerdo.contains(u';') && iguales(textoan(escrito_en(recuerdo)), valor);
}
// Where a part cannot hold it all the bases go first, then the last fields. Half a figure would count as another one.
QString unir_recuerdo(QStringList campos)
{
  const auto cabe = [&] { return campos.join(u'/').size() <= maximo_longitud_parte; };
  if (!cabe())
    for (QString& campo : campos) campo = escrito_en(campo);
  while (!cabe()) campos.removeLast();
  return campos.join(u'/');
}
// base: that of the last costing, when the figure was written as the user had typed it.
TDato leer_dato(double valor, const QString& recuerdo, double base)
{
  if (recuerdo.isEmpty() || !iguales(textoan(escrito_en(recuerdo)), valor)) return {true, valor, 0};
  if (!recuerdo.contains(u';')) return {true, valor, base};
  return {true, textoan(recuerdo.section(u';', 1, 1)), textoan(recuerdo.section(u';', 2, 2))};
}

// The card counts otherwise than when the line was last priced: 2 hours are no unit cost of 2, and 500 copies no 500
// m2. What was typed since stays. antes: see recordar_tarjeta; older records do not say.
void olvidar_otra_forma(const tdatos_operacion& t, const QString& antes, const QString& unidades_escritas,
                        const QString& coste_escrito, QString& unidades, QString& preparacion, QString& produccion)
{
  const tdatos_operacion anterior = tarjeta_recordada(antes);
  const bool por_horas = !t.por_unidades(), se_sabe = !antes.isEmpty(),
             por_horas_antes = se_sabe ? !anterior.por_unidades() : SonHoras(preparacion + produccion);
  const auto escrito = [](const QString& texto, const QString& recuerdo) {
    return iguales(textoan(texto), textoan(escrito_en(recuerdo)));
  };
  const bool otra_cuenta = se_sabe && (antes[0] != recordar_tarjeta(t)[0] || anterior.horas_a_mano != t.horas_a_mano);
  if (por_horas_antes != por_horas) {
    for (QString* texto : {&preparacion, &produccion})
      if (SonHoras(*texto) != por_horas) texto->clear();
  } else if (otra_cuenta && !por_horas && escrito(produccion, coste_escrito)) {
    produccion.clear();
  }
  // Work that was typed in hours was done once.
  const bool una_vez = anterior.horas_a_mano && sin_base(t);
  if (otra_cuenta && !una_vez && !pide_calculo(unidades) && escrito(unidades, unidades_escritas))
    unidades = QStringLiteral("-");
}
}

TComponenteCosteo::TComponenteCosteo(trelacion cabecera, trelacion lineas, const tvalor& p, const tvalor& d,
                                     TCatalogoCosteo& c)
    : rp(cabecera), rd(lineas), principal(p), paralelo(d), catalogo(c)
{
  primera_linea = indice_parte_relacion_por_nombre(rd, QStringLiteral("Operacion 1"));
  primer_articulo = indice_parte_relacion_por_nombre(rp, QStringLiteral("Variable 1"));
  es_ot = indice_parte_relacion_por_nombre(rp, QStringLiteral("Nº OT")) > 0;
  es_conjunto = !texto("Conjunto nº").trimmed().isEmpty();
  memoria = texto("Calculo").split(u'/');
  memoria_costes = texto("Calculo 2").split(u'/');
  memoria_cantidades = texto("Calculo 3").split(u'/');
  leer_cabecera();
  quitar_trabajo_comun();
  buscar_linea_prensa();
  if (prensa_cambiada || texto("Impr.").isEmpty()) olvidar_propuestas();
  papel_automatico = texto("Art.").isEmpty() && texto("Dim. Soporte").isEmpty() && texto("Proveedor").isEmpty();
  if (const QString codigo = texto("Art."); !codigo.isEmpty())
    if (const TArticuloCosteo& a = catalogo.articulo(codigo); a.encontrado) poner_papel(a);
  leer_materiales();
  if (const QString codigo = texto("Impr."); !codigo.isEmpty())
    if (const tdatos_operacion& m = catalogo.operacion(codigo); m.encontrada) poner_maquina(m);
  leer_planas();
  leer_otros_articulos();
  leer_lineas();
}

QString TComponenteCosteo::texto(const char* parte) const
{
  const int i = indice_parte_relacion_por_nombre(rp, QString::fromUtf8(parte));
  return i > 0 ? principal.texto(i) : QString();
}

void TComponenteCosteo::poner(const char* parte, const QString& t)
{
  if (const int i = indice_parte_relacion_por_nombre(rp, QString::fromUtf8(parte)); i > 0) principal.poner(i, t);
}

QString TComponenteCosteo::nombre_componente() const
{
  return es_conjunto ? coger_funcion(texto("Trabajo"), u'[', u']') : QString();
}

void OlvidarPropuestas(trelacion principal, tvalor& v)
{
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(v, principal, QString::fromUtf8(parte)); };
  const auto vaciar = [&](const char* parte) {
    v.poner(indice_parte_relacion_por_nombre(principal, QString::fromUtf8(parte)), {});
  };
  const QStringList recuerdo = leer("Calculo 3").split(u'/');
  if (misma_posicion(LeerMedida(recuerdo.value(PLIEGO_PROPUESTO)), LeerMedida(leer("Dim. Impresión"))))
    vaciar("Dim. Impresión");
  const QString papel = recuerdo.value(PAPEL_PROPUESTO);
  if (!papel.isEmpty() && misma_clave(papel, recordable(leer("Art."))))
    for (const char* parte : {"Art.", "Dim. Soporte", "Proveedor"}) vaciar(parte);
}

bool TComponenteCosteo::olvidar_propuestas(bool con_pliego)
{
  if (tiro_retiro_automatico) entrada.tiro_retiro = 'A';
  const QString antes = texto("Dim. Impresión");
  OlvidarPropuestas(rp, principal);
  if (!con_pliego) poner("Dim. Impresión", antes);
  const bool propuesta = texto("Dim. Impresión").isEmpty();
  if (propuesta) proponer_pliego();
  if (texto("Art.").isEmpty()) {
    articulo = nullptr;
    entrada.papel = {};
    papel_automatico = texto("Dim. Soporte").isEmpty() && texto("Proveedor").isEmpty();
  }
  return propuesta && !antes.isEmpty();
}

bool TComponenteCosteo::coste_papel_escrito() const
{
  return articulo && !iguales(entrada.papel.coste, coste_papel);
}

// A distribution of press sheets is made for one of them.
void TComponenteCosteo::proponer_pliego()
{
  entrada.impresion = {};
  entrada.planas.automatico = impresion_automatica = true;
}

void TComponenteCosteo::renovar_propuestas()
{
  // One that stood there and is too large for another press
  if (!entrada.sin_imprimir() && maquina && !AdmitePliego(*maquina, entrada.impresion)) proponer_pliego();
  const bool igual = memoria.size() <= CODIGO_ARTICULO || (memoria[DIM_ACABADO] == texto("Dim. Acabado") &&
                                                           memoria.mid(CODIGO_ARTICULO).join(u'/') == texto("Art."));
  // Paper that cost nothing, since the customer brought it, could be wasted.
  const bool cuesta_ahora = textoan(texto("Soporte")) == 0 && entrada.papel.coste > 0 && entrada.margen_papel > -100;
  if (entrada.sin_imprimir() || (es_ot && igual && !cuesta_ahora)) return;
  if (coste_papel_escrito() && memoria_cantidades.size() > PAPEL_PROPUESTO) {  // another paper would lose it
    memoria_cantidades[PAPEL_PROPUESTO].clear();
    poner("Calculo 3", unir_recuerdo(memoria_cantidades));
  }
  olvidar_propuestas(entrada.planas.automatico);
}

void TComponenteCosteo::recordar_propuestas(QStringList& recuerdo) const
{
  const QString pliego = texto("Dim. Impresión"), papel = recordable(texto("Art."));
  const bool del_motor = impresion_automatica ||
                         misma_posicion(LeerMedida(memoria_cantidades.value(PLIEGO_PROPUESTO)), LeerMedida(pliego));
  const bool papel_del_motor =
      !coste_papel_escrito() && (papel_automatico || misma_clave(memoria_cantidades.value(PAPEL_PROPUESTO), papel));
  while (recuerdo.size() <= PAPEL_PROPUESTO) recuerdo << QString();
  recuerdo[PLIEGO_PROPUESTO] = del_motor ? pliego : QString();
  recuerdo[PAPEL_PROPUESTO] = papel_del_motor ? papel : QString();
}

bool TotalFueEscrito(trelacion principal, const tvalor& v)
{
  const QString total =
      r_lvp_por_nombre(v, principal, QStringLiteral("Calculo 3")).section(u'/', TOTAL_ESCRITO, TOTAL_ESCRITO);
  return !total.isEmpty() && total == r_lvp_por_nombre(v, principal, QStringLiteral("TOTAL NETO"));
}

static void recordar_total(trelacion principal, tvalor& v, const QString& total)
{
  const QString parte = QStringLiteral("Calculo 3");
  QStringList recuerdo = r_lvp_por_nombre(v, principal, parte).split(u'/');
  if (recuerdo.size() <= TOTAL_ESCRITO) return;
  recuerdo[TOTAL_ESCRITO] = total;
  r_evp_por_nombre(v, principal, parte, unir_recuerdo(recuerdo));
}

void OlvidarTotalEscrito(trelacion principal, tvalor& v)
{
  recordar_total(principal, v, {});
}

TMemoriaMaquina LeerMemoriaMaquina(trelacion principal, const tvalor& v)
{
  const auto leer = [&](const char* parte) { return r_lvp_por_nombre(v, principal, QString::fromUtf8(parte)); };
  const QStringList recuerdo = leer("Calculo 2").split(u'/');
  const QString maquina = recuerdo.value(MAQUINA), letras = recuerdo.value(MAQUINA_LETRAS);
  if (maquina.isEmpty() || !misma_clave(maquina, recordable(leer("Impr.")))) return {};
  return {letras.contains(u'P'), recuerdo.mid(MAQUINA_EN_ESPERA).join(u'/'), letras.contains(u'E')};
}

void EscribirMemoriaMaquina(trelacion principal, tvalor& v, const TMemoriaMaquina& m)
{
  const QString parte = QStringLiteral("Calculo 2");
  QStringList recuerdo = r_lvp_por_nombre(v, principal, parte).split(u'/').mid(0, MAQUINA);
  if (m.propuesta || !m.en_espera.isEmpty()) {
    recuerdo.resize(MAQUINA);
    recuerdo << recordable(r_lvp_por_nombre(v, principal, QStringLiteral("Impr.")))
             << (m.propuesta ? QStringLiteral("P") : QString()) +
                    (m.en_espera_propuesta ? QStringLiteral("E") : QString());
    if (!m.en_espera.isEmpty()) recuerdo << m.en_espera;
  }
  r_evp_por_nombre(v, principal, parte, unir_recuerdo(recuerdo));
}

void ConservarPrecio(trelacion principal, tvalor& v, const tvalor& antes)
{
  const auto leer = [&](const tvalor& de, const char* parte) {
    return r_lvp_por_nombre(de, principal, QString::fromUtf8(parte));
  };
  for (const char* parte : {"Cant. Acabado", "TOTAL", "Oper. Ext.", "Margen Ext.", "Margen Int. %", "Com. Agente %"})
    if (leer(v, parte) != leer(antes, parte)) return;
  const bool escrito = TotalFueEscrito(principal, antes);
  for (const char* parte : {"TOTAL NETO", "Margen Int.", "MARGEN", "Com. Agente", "P-U"})
    if (const int i = indice_parte_relacion_por_nombre(principal, QString::fromUtf8(parte)); i > 0)
      v.poner(i, antes.texto(i));
  recordar_total(principal, v, escrito ? leer(antes, "TOTAL NETO") : QString());
}

// ---- Reading ----

void TComponenteCosteo::leer_cabecera()
{
  TEntrada& e = entrada;
  const QString caracteristicas = texto("Caracteristicas");
  const TLetras letras = leer_letras(caracteristicas.mid(2)), atributos = leer_letras(texto("Atrib."));
  const QChar tipo = caracteristicas.size() < 2 ? u'G' : caracteristicas[1].toUpper();
  e.tipo = QStringLiteral("GPNTLRC").contains(tipo) ? tipo.toLatin1() : 'G';
  primera = letras.test('O');

  const QString cantidad = texto("Cant. Acabado");
  e.copias = std::max(0.0, textoan(CopiasDe(cantidad)));
  e.hojas = std::max(1, textoae(HojasDe(cantidad)));
  e.originales = std::max(1, textoae(texto("Numero Originales")));
  e.acabado = LeerMedida(texto("Dim. Acabado"));
  e.impresion = LeerMedida(texto("Dim. Impresión"));
  // The sheet goes into the folder as it is printed, unless the user has set another one.
  e.pliego = LeerMedida(texto("Dim. Pliego"));
  if (misma_posicion(e.pliego, e.impresion) || misma_posicion(LeerMedida(memoria_costes.value(PLEGADO)), e.pliego))
    e.pliego = {};
  poner("Tintas", a_tintas_normales(texto("Tintas")));
  const TTintas tintas = leer_tintas(texto("Tintas"));
  e.tintas_cara = tintas.cara;
  e.tintas_dorso = tintas.dorso;

  const QString margenes = texto("Margenes");
  margenes_automaticos = margenes.trimmed().isEmpty() || margenes.trimmed().endsWith(QStringLiteral("/A"));
  e.margenes = leer_margenes(margenes);
  const QString tiro_retiro = texto("Tiro/Retiro").trimmed().toUpper();
  tiro_retiro_automatico = atributos.test('P') || (tiro_retiro != u'S' && tiro_retiro != u'N');
  // One that was chosen for these inks stays as long as the press sheet does.
  const bool volteado = tiro_retiro == u'S';
  const bool elegido = (volteado || tiro_retiro == u'N') &&
                       textoae(memoria.value(PLANCHAS)) == (volteado ? tintas.mayor() : tintas.suma());
  e.tiro_retiro = tiro_retiro_automatico && !elegido ? 'A' : tiro_retiro[0].toLatin1();
  e.imagen = atributos.test('C') ? 'C' : atributos.test('F') ? 'F' : ' ';
  const QString fibra = texto("A Fibra").trimmed().toUpper();
  e.fibra = fibra == u'S' || fibra == u'N' ? fibra[0].toLatin1() : 'M';
  const QString mancha = texto("% Mancha");
  e.mancha = mancha.trimmed().isEmpty() ? 10 : textoan(mancha);
  uint64_t plegados = 0;
  static const QRegularExpression entre_numeros(QStringLiteral("\\D+"));  // "4 8 16", "4, 8, 16"
  for (const QString& paginas :
       leer_parametro_funcion(caracteristicas.mid(2), QStringLiteral("A")).split(entre_numeros, Qt::SkipEmptyParts))
    plegados |= bit_paginas(paginas.toInt());
  if (plegados) e.plegados = plegados;

  // A press sheet that followed the finished size last time follows it again.
  const bool exacto = e.tipo == 'L' || e.tipo == 'R';
  if (exacto && misma_posicion(LeerMedida(memoria.value(DIM_ACABADO)), e.impresion)) e.impresion = {};
  impresion_automatica = e.impresion.vacia();

  e.margen_papel = textoan(texto("Margen Soporte %"));
  const QString margen = texto("Margen Int. %");
  e.margen = textoan(margen.trimmed().isEmpty() ? porcentaje_beneficio : margen);
  e.comision = textoan(texto("Com. Agente %"));
  e.total_neto = textoan(texto("TOTAL NETO"));
  e.decimales = decimales_totales;
}

// Only what the user has set for this job, press and press sheet holds all its pages in its inks.
void TComponenteCosteo::leer_planas()
{
  TEntrada& e = entrada;
  if (e.tipo != 'P') return;
  e.planas = a_leer_campos_internos({texto("Planas 1"), texto("Planas 2"), texto("Planas 3"), texto("Planas 4")});
  if (e.planas.automatico) return;
  const TPlanasPara para = PlanasPara(rp, principal);
  const TTintas tintas = leer_tintas(para.tintas);
  e.planas.automatico =
      textoae(para.hojas) != e.hojas || tintas.cara != e.tintas_cara || tintas.dorso != e.tintas_dorso;
  if (e.planas.automatico) return;
  planas_para = para;
  e.planas.automatico = !misma_clave(para.maquina, texto("Impr.")) || !misma_posicion(para.pliego, e.impresion);
  if (e.planas.automatico || para.paginas.isEmpty()) return;
  TResultado r;
  calcular_impresion(e, r);
  if (r.impreso_de == 0 || r.impreso_de == textoae(para.paginas)) return;
  e.planas.automatico = true;
  planas_para = {};
}

// A material figure is the user's when it differs from what the engine proposed last time. The materials window
// writes back what it shows, so figures that look alike in the units shown count as equal.
TDato TComponenteCosteo::leer_material(const char* parte, int campo, TUnidad unidad) const
{
  const QString t = texto(parte);
  if (pide_calculo(t) || memoria.size() <= CODIGO_ARTICULO) return {};
  const QString recuerdo = campo == COSTE_UN ? escrito_en(memoria.value(campo)) : memoria.value(campo);
  const double valor = textoan(t), propuesto = textoan(escrito_en(recuerdo));
  if (recuerda_tecleado(recuerdo, valor)) return leer_dato(valor, recuerdo, 0);
  if (campo == COSTE_UN && recuerdo.isEmpty()) return {true, valor, 0};  // the card said none
  if (iguales(valor, propuesto)) return {};
  const auto imperial = unidad == TUnidad::Libra ? QStringLiteral("LIBRA") : QStringLiteral("PIE");
  if ((unidad == TUnidad::Libra || unidad == TUnidad::Pie) &&
      (CosteAInterfaz(numero(valor), imperial) == CosteAInterfaz(numero(propuesto), imperial) ||
       UnidadesAInterfaz(numero(valor), imperial) == UnidadesAInterfaz(numero(propuesto), imperial)))
    return {};
  return {true, valor, 0};
}

void TComponenteCosteo::leer_materiales()
{
  TEntrada& e = entrada;
  const double piezas = textoan(memoria.value(PIEZAS));
  e.planchas = leer_material("Planchas", PLANCHAS, TUnidad::Unidad);
  e.coste_plancha = leer_material("PC P", PC_P, TUnidad::Unidad);

  // The ink follows the press until the user takes another one.
  const QString tinta = texto("Articulo Tinta");
  tinta_automatica = tinta.isEmpty() || memoria.size() <= CODIGO_ARTICULO ||
                     misma_clave(recordable(tinta), memoria_cantidades.value(TINTA_PROPUESTA));
  const TArticuloCosteo& a = catalogo.articulo(tinta);
  const TUnidad unidad = a.encontrado ? a.papel.unidad : TUnidad::Kg;
  e.tinta = leer_material("Tinta", TINTA, unidad);
  const QString tinta_escrita = memoria_cantidades.value(TINTA_ESCRITA);
  if (const double valor = textoan(texto("Tinta")); e.tinta.puesto || recuerda_tecleado(tinta_escrita, valor))
    e.tinta = leer_dato(valor, tinta_escrita, piezas);
  coste_tinta_escrito = e.coste_tinta = leer_material("TI P", TI_P, unidad);
  if (!tinta_automatica) {
    articulo_tinta = tinta;
    coste_tinta = a.encontrado ? a.papel.coste : textoan(texto("TI P"));
    if (!e.coste_tinta.puesto) e.coste_tinta = {true, coste_tinta, 0};
  }

  e.fotolitos = textoan(texto("Fotolitos"));
  const TArticuloCosteo& fotolito = catalogo.articulo(QStringLiteral("Fotolitos"));
  coste_fotolito = e.fotolitos == 0 ? 0 : fotolito.encontrado ? fotolito.papel.coste : textoan(texto("FB P"));
  e.coste_fotolito = leer_material("FB P", FB_P, TUnidad::Unidad).vigente(coste_fotolito, 0);

  const QString aumento = texto("Aumento"), calculado = texto("Aumento Automatico"),
                escrito = memoria_cantidades.value(AUMENTO_ESCRITO);
  aumento_automatico =
      pide_calculo(aumento) || (!calculado.isEmpty() && iguales(textoan(aumento), textoan(calculado)) &&
                                !recuerda_tecleado(escrito, textoan(aumento)));
  if (!aumento_automatico) e.aumento = leer_dato(textoan(aumento), escrito, piezas);
}

void TComponenteCosteo::leer_otros_articulos()
{
  const auto recuerdo = [](const QStringList& lista, double valor) {
    for (int i = 0; i < 7; ++i)
      if (const QString t = lista.value(i); !t.isEmpty() && iguales(textoan(escrito_en(t)), valor)) return t;
    return QString();
  };
  for (int i = 0; i < 7; ++i) {
    const int parte = primer_articulo + 5 * i;
    const QString codigo = principal.texto(parte);
    if (codigo.isEmpty()) continue;
    const TArticuloCosteo& a = catalogo.articulo(codigo);
    TOtroArticulo& otro = entrada.otros[size_t(i)];
    otro.usado = true;
    otro.fijo = a.es('F');
    const double cantidad = textoan(principal.texto(parte + 2));
    otro.cantidad = leer_dato(cantidad, otro.fijo ? QString() : recuerdo(memoria_cantidades, cantidad),
                              textoan(memoria.value(PIEZAS)));
    const QString coste = principal.texto(parte + 3);
    const bool hay = !pide_calculo(coste), escrito = hay && recuerdo(memoria_costes, textoan(coste)).isEmpty();
    // Of an article that was deleted the last cost is all that is known.
    double& propuesto = coste_articulo[size_t(i)];
    if (a.encontrado)
      propuesto = a.sin_coste ? qQNaN() : a.papel.coste;
    else
      propuesto = hay && !escrito ? textoan(coste) : qQNaN();
    articulo_sin_coste[size_t(i)] = !escrito && std::isnan(propuesto);
    otro.coste = escrito ? textoan(coste) : articulo_sin_coste[size_t(i)] ? 0 : propuesto;
  }
}

// The operations window packs the slots: the memory of a slot is found by its operation, the one in place first.
TComponenteCosteo::TMemoria TComponenteCosteo::memoria_de(const QString& codigo, int linea)
{
  const auto probar = [&](int i, TMemoria& m) {
    if (memoria_usada[size_t(i)]) return false;
    const QString t = r_lvp_por_nombre(paralelo, rd, QStringLiteral("Calculo ") + enteroat(i + 1));
    if (t.isEmpty() || !misma_clave(t.section(u'/', 5), codigo)) return false;
    memoria_usada[size_t(i)] = true;
    m = {t,
         textoan(escrito_en(t.section(u'/', 0, 0))),
         textoan(t.section(u'/', 2, 2)),
         t.section(u'/', 3, 3).isEmpty() ? qQNaN() : textoan(t.section(u'/', 3, 3)),  // equals no typed cost
         t.section(u'/', 1, 1),
         t.section(u'/', 4, 4),
         t.section(u'/', 0, 0).section(u';', 1)};
    return true;
  };
  TMemoria m;
  if (probar(linea, m)) return m;
  for (int i = 0; i < 15; ++i)
    if (probar(i, m)) break;
  return m;
}

// Work done once for each copy, or once for the job, belongs to the first component of a set.
void TComponenteCosteo::quitar_trabajo_comun()
{
  for (int i = 0; es_conjunto && !primera && i < 15; ++i) {
    const QString descripcion = slot_texto(i, 1);
    if (descripcion.contains(u'#') && es_trabajo_comun(catalogo.operacion(slot_texto(i, 0))))
      poner_slot(i, 1, QString(descripcion).remove(u'#'));
  }
}

// The press has a line of its own. Another press in its place was chosen there by the user when the old one is
// remembered; otherwise the line is taken over. Where none is free, the last operation that is only offered gives way.
void TComponenteCosteo::buscar_linea_prensa()
{
  const QString impresora = texto("Impr.");
  int otra = -1, libre = -1, ofrecida = -1;
  for (int i = 0; i < 15; ++i) {
    const QString codigo = slot_texto(i, 0);
    if (codigo.isEmpty()) {
      if (libre < 0) libre = i;
    } else if (misma_clave(codigo, impresora)) {
      linea_prensa = i;
      return;
    } else if (otra < 0 && TarjetaDeLinea(rd, paralelo, codigo).es_maquina()) {
      otra = i;
    } else if (!leer_linea(i, catalogo.operacion(codigo), {}).se_hace) {
      ofrecida = i;
    }
  }
  linea_prensa = otra >= 0 ? otra : libre >= 0 ? libre : ofrecida;
  if (otra < 0 || impresora.isEmpty()) return;
  prensa_cambiada = memoria.size() > CODIGO_ARTICULO;
  for (int i = 1; i <= 15; ++i)
    if (misma_clave(r_lvp_por_nombre(paralelo, rd, QStringLiteral("Calculo ") + enteroat(i)).section(u'/', 5),
                    impresora))
      return poner("Impr.", slot_texto(otra, 0));
}

TLinea TComponenteCosteo::leer_linea(int linea, const tdatos_operacion& t, const TMemoria& m) const
{
  TLinea l;
  l.tarjeta = &t;
  const QString descripcion = slot_texto(linea, 1);
  QString unidades = slot_texto(linea, 2), preparacion = slot_texto(linea, 3), produccion = slot_texto(linea, 4);
  if (!t.encontrada) {
    l.conservada = true;
    l.importe = textoan(slot_texto(linea, 6));
    l.se_hace = SeHaceOperacion(descripcion, unidades, produccion, slot_texto(linea, 6));
    return l;
  }
  if (!m.texto.isEmpty()) olvidar_otra_forma(t, m.tarjeta, m.unidades, m.escrita, unidades, preparacion, produccion);
  l.velocidad = textoan(coger_funcion(descripcion, u'{', u'}'));
  const bool recordada = !m.texto.isEmpty(), por_horas = !t.por_unidades(), fija = t.es('F') && !t.es_maquina();
  const bool a_mano = !t.es_maquina() && sin_base(t);
  const double u = textoan(unidades);
  if (!pide_calculo(unidades) && (!recordada || a_mano || !iguales(u, m.defecto) || recuerda_tecleado(m.unidades, u)))
    l.unidades = leer_dato(u, fija ? QString() : m.unidades, m.defecto);
  const double p = leer_horas(preparacion);
  if (!pide_calculo(preparacion) && (!recordada || !iguales(p, m.preparacion))) l.preparacion = {true, p, 0};
  const double h = leer_horas(produccion);
  if (!pide_calculo(produccion) &&
      (!recordada || t.horas_a_mano || !iguales(h, m.produccion) || (por_horas && recuerda_tecleado(m.escrita, h))))
    l.produccion = leer_dato(h, por_horas && !fija ? m.escrita : QString(), m.defecto);
  l.se_hace = SeHaceOperacion(descripcion, unidades, produccion, slot_texto(linea, 6));
  return l;
}

void TComponenteCosteo::leer_lineas()
{
  // An operation may stand there twice, once only offered: what is remembered of it belongs to the line that is done.
  for (const bool hechas : {true, false})
    for (int i = 0; i < 15; ++i) {
      const QString codigo = slot_texto(i, 0);
      if (codigo.isEmpty() || i == linea_prensa || slot_texto(i, 2).trimmed().isEmpty() == hechas) continue;
      TMemoria& m = memorias[size_t(i)] = memoria_de(codigo, i);
      entrada.lineas[size_t(i)] = leer_linea(i, catalogo.operacion(codigo, m.tarjeta), m);
    }
}

void TComponenteCosteo::poner_maquina(const tdatos_operacion& m)
{
  maquina = &m;
  entrada.maquina = &m;
  if (margenes_automaticos) {
    const double borde = entrada.margenes.desbarbado;
    entrada.margenes = m.margenes;
    entrada.margenes.desbarbado = borde;
  }
  // An ink that was deleted costs what it last did in this job.
  const QString coste_anterior = texto("TI P");
  tinta_borrada = tinta_automatica && !coste_tinta_escrito.puesto && !coste_anterior.isEmpty() &&
                  misma_clave(texto("Articulo Tinta"), m.articulo_tinta) &&
                  !catalogo.articulo(m.articulo_tinta).encontrado;
  if (tinta_automatica) entrada.coste_tinta = coste_tinta_escrito;
  if (tinta_borrada) entrada.coste_tinta = {true, textoan(coste_anterior), 0};
  if (!planas_para.maquina.isEmpty()) {  // a search comes to the press for which he has distributed the sheets
    const bool suya = misma_clave(planas_para.maquina, m.codigo) &&
                      (entrada.impresion.vacia() || misma_posicion(planas_para.pliego, entrada.impresion));
    entrada.planas.automatico = !suya;
    if (suya) entrada.impresion = planas_para.pliego;
  }
  entrada.prensa = {&m, true, 0, {}, {}, {}};
  if (linea_prensa < 0 || !misma_clave(slot_texto(linea_prensa, 0), m.codigo)) return;
  if (memorias[size_t(linea_prensa)].texto.isEmpty())
    memorias[size_t(linea_prensa)] = memoria_de(m.codigo, linea_prensa);
  const TMemoria& recuerdo = memorias[size_t(linea_prensa)];
  entrada.prensa = leer_linea(linea_prensa, m, recuerdo);
  if (recuerdo.texto.isEmpty()) entrada.prensa.se_hace = true;  // never costed: nobody has unticked it
}

void TComponenteCosteo::poner_papel(const TArticuloCosteo& a)
{
  articulo = &a;
  entrada.papel = a.papel;
  entrada.papel.hay = true;
  if (a.papel.gramaje == 0) entrada.papel.gramaje = textoan(texto("Gr"));
  coste_papel = a.papel.coste;
  // What was typed for a sheet is no cost of a kilogram.
  const QString unidad = memoria.value(COSTE_UN).section(u';', 1);
  const bool otra_unidad = !unidad.isEmpty() && unidad.toInt() != int(a.papel.unidad);
  TDato escrito;
  if (!otra_unidad && misma_clave(memoria.mid(CODIGO_ARTICULO).join(u'/'), a.codigo))
    escrito = leer_material("Coste Un.", COSTE_UN, a.papel.unidad);
  entrada.papel.coste = escrito.vigente(coste_papel, 0);
  papel_sin_coste = a.sin_coste && !escrito.puesto;
}

QStringList TComponenteCosteo::avisos_operaciones(const TResultado& r) const
{
  QStringList avisos;
  const auto avisar = [&](const TResultadoLinea& l, const QString& codigo) {
    if (l.aviso == TAviso::Ninguno) return;
    const int que = l.aviso == TAviso::SinUnidades ? 11146 : l.aviso == TAviso::SinVelocidad ? 11148 : 11147;
    avisos << St(que) + codigo + u'.';
  };
  if (maquina && entrada.prensa.se_hace) avisar(r.prensa, maquina->codigo);
  for (int i = 0; i < 15; ++i) {
    const TLinea& linea = entrada.lineas[size_t(i)];
    if (!linea.se_hace) continue;
    if (linea.conservada)
      avisos << St(10049) + slot_texto(i, 0) +
                    (linea.importe != 0 ? QStringLiteral(". It keeps the cost that it had, also for other copies.")
                                        : QStringLiteral(". It costs nothing.")) +
                    QStringLiteral(" Choose another one in its place, or none.");
    else
      avisar(r.lineas[size_t(i)], slot_texto(i, 0));
  }
  return avisos;
}

QStringList TComponenteCosteo::avisos(const TResultado& r) const
{
  QStringList avisos = avisos_operaciones(r);
  const auto sin_coste = [&](const QString& codigo) {
    avisos << QStringLiteral("Indicate the unit cost of the article: ") + codigo + u'.';
  };
  if (papel_sin_coste && r.cantidad_papel > 0) sin_coste(articulo->codigo);
  if (maquina && tinta_automatica && !coste_tinta_escrito.puesto && r.tinta > 0 &&
      !misma_clave(maquina->articulo_tinta, St(708))) {  // the card names one
    const TArticuloCosteo& tinta = catalogo.articulo(maquina->articulo_tinta);
    if (!tinta.encontrado)
      avisos << QStringLiteral("The card of the machine ") + maquina->codigo + QStringLiteral(" names the ink ") +
                    maquina->articulo_tinta + QStringLiteral(", which does not exist. Choose another one there.");
    else if (tinta.sin_coste)
      sin_coste(tinta.codigo);
  }
  for (int i = 0; i < 7; ++i)
    if (articulo_sin_coste[size_t(i)] && r.otros[size_t(i)].cantidad > 0)
      sin_coste(principal.texto(primer_articulo + 5 * i));
  return avisos;
}

bool TComponenteCosteo::prensa_a_medida() const
{
  const TLinea& p = entrada.prensa;
  return !p.se_hace || p.velocidad > 0 || p.unidades.puesto || p.preparacion.puesto || p.produccion.puesto ||
         entrada.planchas.puesto || entrada.coste_plancha.puesto || !entrada.planas.automatico;
}

void TComponenteCosteo::quitar_maquina()
{
  maquina = nullptr;
  entrada.maquina = nullptr;
  poner("Impr.", {});
  olvidar_propuestas();
}

// ---- Writing ----

void TComponenteCosteo::escribir(const TResultado& r)
{
  if (!entrada.sin_imprimir()) escribir_impresion(r);
  if (entrada.tipo != 'C') escribir_cantidades(r);
  if (entrada.tipo == 'P') AnotarPlanasPara(rp, principal, true);
  escribir_papel(r);
  escribir_materiales(r);
  escribir_lineas(r);
  escribir_totales(r);
}

void TComponenteCosteo::escribir_eleccion(const TResultado& r)
{
  escribir_pliego(r);
  if (articulo) {
    poner("Art.", articulo->codigo);
    poner("Dim. Soporte", articulo->medida);
  }
  QStringList recuerdo = memoria_cantidades;
  recordar_propuestas(recuerdo);
  poner("Calculo 3", unir_recuerdo(recuerdo));
}

void TComponenteCosteo::escribir_pliego(const TResultado& r)
{
  const TEntrada& e = entrada;
  if (maquina) poner("Impr.", maquina->codigo);
  if (impresion_automatica) poner("Dim. Impresión", TextoMedida({r.datos.pliego_alto, r.datos.pliego_ancho}));
  const bool pliego_propio = e.tipo == 'P' && !e.pliego.vacia() && cabe_en(e.pliego, e.impresion);
  if (!pliego_propio) poner("Dim. Pliego", texto("Dim. Impresión"));
  poner("Tiro/Retiro", r.datos.tiro_retiro ? QStringLiteral("S") : QStringLiteral("N"));
  if (tiro_retiro_automatico) poner("Atrib.", ActualizarAtributo(texto("Atrib."), QStringLiteral("P"), true));
}

void TComponenteCosteo::escribir_impresion(const TResultado& r)
{
  const TEntrada& e = entrada;
  escribir_pliego(r);
  const QString del_articulo = "0/0/0/0/0/" + numero(e.margenes.desbarbado);  // printed as it comes
  if (margenes_automaticos)
    poner("Margenes", (r.datos.articulo_u ? del_articulo : texto_margenes(e.margenes)) + "/A");
  else if (r.datos.articulo_u)
    poner("Margenes", del_articulo);
  QString letras = texto("Caracteristicas");
  if (letras.size() < 2) letras = QStringLiteral("PG");
  if (maquina) letras[0] = r.datos.continuo ? u'C' : u'P';
  poner("Caracteristicas", letras);

  if (e.tipo != 'P') {
    for (const char* parte : {"Planas 1", "Planas 2", "Planas 3", "Planas 4"}) poner(parte, {});
    return;
  }
  const tdatos_planas& p = r.datos.planas;
  if (!p.automatico) return;
  const int completos = p.completos[0].numero;
  poner("Planas 1", completos > 0 ? QStringLiteral("S/") + enteroat(completos) + u'/' + p.completos[0].tintas
                                  : QStringLiteral("S//"));
  poner("Planas 2", {});
  QString medios = enteroat(p.repeticiones) + u'/' + enteroat(p.planchas_adicionales), duplicados;
  const QString antes = texto("Planas 4");
  for (int i : {0, 1})
    duplicados += (i ? QStringLiteral("/") : QString()) + enteroat(textoae(antes.section(u'/', i, i)));
  for (int i = 1; i <= 7; ++i) {
    medios += u'/' + enteroat(p.tr_medios[i]);
    duplicados += u'/' + enteroat(p.tr_duplicados[i]);
  }
  poner("Planas 3", medios);
  poner("Planas 4", duplicados);
}

// Of paper that is only cut as well: what was printed before is not left standing.
void TComponenteCosteo::escribir_cantidades(const TResultado& r)
{
  poner("Aumento", enteroat(r.aumento));
  poner("Aumento Automatico", enteroat(r.aumento_automatico));
  poner("Cant. Impr.", enteroat(r.cantidad_impresa));
  poner("Impreso De", enteroat(r.impreso_de));
}

void TComponenteCosteo::escribir_papel(const TResultado& r)
{
  const TEntrada& e = entrada;
  const bool rollo = e.papel.hay && e.papel.bobina;
  if (articulo) {
    poner("Art.", articulo->codigo);
    if (texto("Tipo Soporte").isEmpty()) poner("Tipo Soporte", articulo->tipo);
    if (articulo->papel.gramaje > 0) poner("Gr", articulo->gramaje);
    if (medidas_usa && !articulo->peso.isEmpty()) poner("Peso", articulo->peso);
    poner("Dim. Soporte", articulo->medida);
    poner("Proveedor", articulo->proveedor);
  }
  poner("Lote", articulo ? articulo->lote : QString());
  poner("Nº Hojas", numero(r.hojas, 2));
  poner("Nº Resmas", numero(r.resmas, 2));
  poner("Nº Kgs", numero(r.kgs, 2));
  poner("Nº Metros", rollo ? numero(r.metros, 2) : QString());
  poner("Coste Un.", e.papel.hay && !papel_sin_coste ? numero(e.papel.coste) : QString());
  double resma = 0;
  if (e.papel.hay && !rollo)
    resma =
        e.papel.coste * (e.papel.unidad == TUnidad::Kg || e.papel.unidad == TUnidad::Libra ? r.datos.kgs_resma : 500);
  poner("Coste Resma", realat_total(resma));
}

void TComponenteCosteo::escribir_materiales(const TResultado& r)
{
  const TEntrada& e = entrada;
  // Other windows ask for the text "0" to leave a line out.
  const auto importe = [](double x) { return x == 0 ? QStringLiteral("0") : realat_total(x); };
  poner("Soporte", importe(r.importe_papel));
  poner("Planchas", numero(r.planchas, 2));
  const bool impreso = maquina && !e.sin_imprimir() && r.cantidad_impresa > 0;  // else its costs wait until it is
  if (impreso) poner("PC P", numero(r.coste_plancha));
  poner("PC I", importe(r.importe_planchas));
  const QString tinta_propuesta = maquina ? maquina->articulo_tinta : QString();
  if (tinta_automatica && maquina) {
    articulo_tinta = tinta_propuesta;
    coste_tinta = tinta_borrada ? r.coste_tinta : maquina->coste_tinta;
    poner("Articulo Tinta", articulo_tinta);
  }
  poner("Tinta", numero(r.tinta, 3));
  if (impreso) poner("TI P", numero(r.coste_tinta));
  poner("TI I", importe(r.importe_tinta));
  poner("FB P", e.fotolitos == 0 ? QString() : numero(e.coste_fotolito));
  poner("FB I", importe(r.importe_fotolitos));

  const double piezas = e.copias * (e.tipo == 'P' || e.tipo == 'N' || e.tipo == 'T' ? e.hojas : 1);
  QStringList costes, cantidades;
  for (int i = 0; i < 7; ++i) {
    const int parte = primer_articulo + 5 * i;
    const TOtroArticulo& otro = e.otros[size_t(i)];
    const double coste = coste_articulo[size_t(i)];
    costes << (otro.usado && !std::isnan(coste) ? numero(coste) : QString());
    const QString cantidad = numero(r.otros[size_t(i)].cantidad, 5);
    cantidades << (otro.usado && !otro.fijo ? recordar_dato(cantidad, otro.cantidad, qQNaN(), piezas) : QString());
    if (!otro.usado) continue;
    if (principal.texto(parte + 1).isEmpty()) {
      const TArticuloCosteo& a = catalogo.articulo(principal.texto(parte));
      principal.poner(parte + 1, a.tipo.isEmpty() ? a.descripcion : a.tipo);
    }
    principal.poner(parte + 2, cantidad);
    principal.poner(parte + 3, articulo_sin_coste[size_t(i)] ? QString() : numero(otro.coste));
    principal.poner(parte + 4, realat_total(r.otros[size_t(i)].importe));
  }
  const bool sin_las_suyas = e.planchas.puesto && r.planchas != e.planchas.valor;  // a press without plates
  QString papel = articulo && articulo->sin_coste ? QString() : numero(coste_papel);
  if (articulo) papel += u';' + enteroat(int(articulo->papel.unidad));
  poner("Calculo",
        QStringList{numero(piezas), papel,
                    sin_las_suyas ? recordar_dato(numero(r.planchas, 2), e.planchas, 0, 0) : numero(r.planchas_defecto),
                    impreso ? numero(maquina->coste_plancha) : memoria.value(PC_P), numero(r.tinta_defecto, 3),
                    impreso ? numero(coste_tinta) : memoria.value(TI_P), numero(coste_fotolito), texto("Dim. Acabado"),
                    texto("Art.")}
            .join(u'/'));
  const QString plegado = texto("Dim. Pliego");
  costes << (misma_posicion(LeerMedida(plegado), e.pliego) ? QString() : plegado);
  poner("Calculo 2", unir_recuerdo(costes + memoria_costes.mid(MAQUINA)));
  cantidades << recordar_dato(numero(r.tinta, 3), e.tinta, r.tinta_defecto, piezas)
             << recordar_dato(enteroat(r.aumento), e.aumento, r.aumento_automatico, piezas)
             << recordable(tinta_propuesta);
  recordar_propuestas(cantidades);
  // A typed total is the user's until the price moves.
  const QString total = realat_total(r.total_neto);
  const bool escrito = e.precio == TModoPrecio::Forzado || r.margen != e.margen;
  cantidades << (escrito || memoria_cantidades.value(TOTAL_ESCRITO) == total ? total : QString());
  poner("Calculo 3", unir_recuerdo(cantidades));
}

void TComponenteCosteo::escribir_linea(int i, const tdatos_operacion& t, const TLinea& dato, const TResultadoLinea& l,
                                       QString& recuerdo)
{
  if (dato.conservada) return;
  if (!dato.se_hace) return poner_slot(i, 6, {});
  const bool por_horas = !t.por_unidades();
  const QString hora = por_horas ? QStringLiteral("h") : QString();
  const int decimales = por_horas ? 2 : 8;
  // A cost that neither the card nor the user has given stays open, and a 0 typed for it is his.
  const bool abierta = l.sin_coste && !dato.produccion.puesto;
  const bool sin_unidades = l.aviso == TAviso::SinUnidades;  // then it stays an operation to be done
  const QString unidades = sin_unidades ? QString() : numero(l.unidades, 2),
                preparacion = numero(l.preparacion, decimales),
                produccion = abierta ? QString() : numero(l.produccion, decimales),
                propuesta = l.sin_coste ? QString() : numero(l.produccion_defecto, decimales);
  if (l.importe > 0) poner_slot(i, 1, slot_texto(i, 1).remove(u'#'));
  if (sin_unidades && !slot_texto(i, 1).contains(u'#')) poner_slot(i, 1, slot_texto(i, 1) + u'#');
  poner_slot(i, 2, unidades);
  poner_slot(i, 3, preparacion + hora);
  poner_slot(i, 4, produccion.isEmpty() ? QString() : produccion + hora);
  poner_slot(i, 5, numero(l.unidades_defecto, 2));
  poner_slot(i, 6, realat_total(l.importe));
  const double base = textoan(numero(l.unidades_defecto, 2));
  QStringList campos{numero(base, 2) + u';' + recordar_tarjeta(t),
                     recordar_dato(unidades, dato.unidades, base, base),
                     numero(l.preparacion_defecto, decimales),
                     propuesta,
                     por_horas ? recordar_dato(produccion, dato.produccion, l.produccion_defecto, base) : produccion,
                     t.codigo};
  if (campos.join(u'/').size() > maximo_longitud_parte) campos[0] = numero(base, 2);
  recuerdo = campos.join(u'/');
}

void TComponenteCosteo::escribir_lineas(const TResultado& r)
{
  const bool imprime = maquina && !entrada.sin_imprimir();
  for (int i = 0; i < 15; ++i) {
    QString recuerdo = memorias[size_t(i)].texto;
    if (i == linea_prensa && imprime) {
      if (!misma_clave(slot_texto(i, 0), maquina->codigo)) {
        for (int campo = 0; campo < 7; ++campo) poner_slot(i, campo, {});
        poner_slot(i, 0, maquina->codigo);
        poner_slot(i, 1, maquina->descripcion);
      }
      escribir_linea(i, *maquina, entrada.prensa, r.prensa, recuerdo);
    } else if (const QString codigo = slot_texto(i, 0); !codigo.isEmpty()) {
      escribir_linea(i, catalogo.operacion(codigo), entrada.lineas[size_t(i)], r.lineas[size_t(i)], recuerdo);
    }
    const int parte = indice_parte_relacion_por_nombre(rd, QStringLiteral("Calculo ") + enteroat(i + 1));
    if (parte > 0) paralelo.poner(parte, recuerdo);
  }
}

void TComponenteCosteo::escribir_totales(const TResultado& r)
{
  const TEntrada& e = entrada;
  bool articulo_acabado = articulo && articulo->es('A');
  for (int i = 0; i < 7; ++i)
    if (e.otros[size_t(i)].usado)
      articulo_acabado |= catalogo.articulo(principal.texto(primer_articulo + 5 * i)).es('A');
  poner("Atrib.", ActualizarAtributo(texto("Atrib."), QStringLiteral("A"), articulo_acabado));

  const std::pair<const char*, double> importes[] = {
      {"Material", r.material},          {"Oper. Int.", r.interno},
      {"Oper. Ext.", r.externo},         {"Coste Fijo", r.fijo},
      {"Coste Variable", r.variable},    {"TOTAL", r.total},
      {"Margen Int.", r.margen_interno}, {"Margen Ext.", r.margen_externo},
      {"Com. Agente", r.comision},       {"TOTAL NETO", r.total_neto}};
  for (const auto& [parte, importe] : importes) poner(parte, realat_total(importe));
  poner("Margen Int. %", numero(r.margen, 7));
  poner("Margen Ext. %", es_conjunto || r.externo == 0 ? QString() : numero(r.margen_externo / r.externo * 100, 2));
  if (!precio_unitario_escrito)
    poner("P-U", e.copias > 0 ? realat_precio_unitario(redondear(r.total_neto / e.copias, decimales_precio_unitario))
                              : QString());
  if (es_ot) {
    poner("MARGEN", realat_total(r.total_neto - r.total));
    poner("DESV.", texto("Pres.").isEmpty() ? QString() : realat_total(r.total - textoan(texto("Total Presupuesto"))));
    calcular_datos_plazo_entrega(rp, principal);
  }
  const QString juegos = leer_parametro_funcion(texto("Caracteristicas").mid(2), QStringLiteral("H"));
  switch (e.tipo) {
    case 'N':
      return poner("Obs.", enteroat(e.hojas) + QStringLiteral(" Hojas"));
    case 'T':
      return poner("Obs.", enteroat(e.hojas) + QStringLiteral(" Juegos de ") + juegos + QStringLiteral(" Hojas"));
    case 'P':
      return poner("Obs.", enteroat(2 * e.hojas) + QStringLiteral(" Págs."));
    default:
      return;
  }
}
