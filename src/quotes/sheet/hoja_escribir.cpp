// The quote sheet writes its controls into the working copy and has every component priced.
#include "admin/admin.h"
#include "common/Txt.h"
#include "purchasing/purchasing.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/jobs/trabajos_guardados.h"

namespace
{
// The costing clears what it reports at every component; the user is led to the first one that lacks something.
struct TFaltas {
  int componente = 0;
  bool maquina = false, acabado = false, impresion = false;
  void recordar()
  {
    if (!componente) *this = {componente_error_calculo, falta_maquina, falta_formato_acabado, falta_formato_impresion};
  }
  void reponer() const
  {
    componente_error_calculo = componente;
    falta_maquina = maquina;
    falta_formato_acabado = acabado;
    falta_formato_impresion = impresion;
  }
};
}

bool TFormPresupuestos::EscribirRecalcular(bool recalcular)
{
  if (!m_legible) return false;
  r_h_espere_off();
  ComboBoxNumeroEjemplaresExit();
  const QString total_escalado = CantidadEscaladaElegida ? Texto("EditImporteTotal") : QString();
  const TPrecioEscrito precio = LeerPrecioEscrito();
  const int actual = ComponenteActual;
  TFaltas faltas;
  bool escrito = true;
  for (int i = 1; i <= NumeroComponentes && escrito; ++i) {
    TotalNetoForzado = false;
    EscribirCabecera(i);
    EscribirDescripcion(i);
    EscribirComponente(i);
    if (EsConjunto && precio.alguno() && i == NumeroComponentes) ForzarTotalUltimo();
    escrito = GuardarComponente(i);
    if (!escrito || !recalcular) continue;
    ComponenteActual = i;
    RecalcularApuntado();
    faltas.recordar();
  }
  faltas.reponer();
  ComponenteActual = actual;
  if (!escrito) return false;
  r_marcar_todos_los_valores_parte_como_no_modificados(RelacionHoja);
  r_marcar_todos_los_valores_parte_como_no_modificados(RelacionParalelaHoja);
  DatosImpresionActualizados = true;
  ForzarRecalculo = false;

  if (!std::exchange(CantidadEscaladaElegida, false)) return true;
  // The chosen quantity keeps the price it was scaled to, whatever the engine makes of it now.
  if (!LeerApuntado()) return false;
  if (Texto("EditImporteTotal") == total_escalado) return true;
  PonerTexto("EditImporteTotal", total_escalado);
  return EscribirRecalcular(true);
}

// ---- A price typed by the user ----

TFormPresupuestos::TPrecioEscrito TFormPresupuestos::LeerPrecioEscrito()
{
  const QString unitario = Texto("EditCosteUnitario"), total = Texto("EditImporteTotal");
  TPrecioEscrito precio;
  precio.total = total != m_total && !total.trimmed().isEmpty() && !(EsConjunto && CantidadEscaladaElegida);
  precio.unitario = unitario != m_precio_unitario && !unitario.trimmed().isEmpty();
  if (precio.unitario)
    PonerTexto("EditImporteTotal", realat_total(textoan(unitario) * textoae(Texto("ComboBoxNumeroEjemplares"))));
  if (EsConjunto) {
    if (precio.alguno()) DeducirMargen();
    return precio;
  }
  PonerParte(1, "Margen Int. %", Texto("ComboBoxPorcentajeMargen"));
  if (!ModoOrdenTrabajo) PonerParte(1, "P-U", Texto("EditCosteUnitario"));
  PonerParte(1, "TOTAL NETO", Texto("EditImporteTotal"));
  return precio;
}

// The margin that makes the typed total of a set, applied to all costs but those with a margin of their own.
void TFormPresupuestos::DeducirMargen()
{
  double externo = 0, coste_especial = 0, margen_especial = 0;
  for (int i = 1; i <= NumeroComponentes; ++i) {
    externo += textoan(Parte(i, "Oper. Ext."));
    coste_especial += CosteExternoConMargenEspecial(RelacionParalelaHoja, ValoresParalelos[size_t(i)]);
    margen_especial += MargenExternoConMargenEspecial(RelacionParalelaHoja, ValoresParalelos[size_t(i)]);
  }
  const double coste = textoan(Texto("EditCosteTotal")), total = textoan(Texto("EditImporteTotal")),
               base = coste - coste_especial;
  if (coste - externo == 0 || base == 0) return;
  PonerTexto("ComboBoxPorcentajeMargen", realat(0, 7, ((total - coste_especial - margen_especial) / base - 1) * 100));
}

// What rounding leaves over of a typed total goes to the last component.
void TFormPresupuestos::ForzarTotalUltimo()
{
  double anteriores = 0;
  for (int i = 1; i < NumeroComponentes; ++i) {
    tvalor v;
    if (ApuntarTrabajo(RelacionHoja, LeerClaveTrabajo(RelacionHoja, ValoresPrincipales[size_t(i)])) &&
        r_leer_valor_apuntado(RelacionHoja, v))
      anteriores += textoan(r_lvp_por_nombre(v, RelacionHoja, "TOTAL NETO"));
  }
  const QString resto = realat_total(textoan(Texto("EditImporteTotal")) - anteriores);
  PonerParte(NumeroComponentes, "TOTAL NETO", resto);
  PonerParteParalela(NumeroComponentes, "TOTAL NETO", resto);
  TotalNetoForzado = true;
}

// ---- One component ----

void TFormPresupuestos::EscribirCabecera(int i)
{
  m_cabecera.Escribir(ValoresPrincipales[size_t(i)], RelacionHoja);
  const QString estado = Texto("ComboBoxEstado");
  if (ModoOrdenTrabajo) {
    PonerParte(i, "Liquidado", booleanaSN(Marcado("CheckBoxLiquidadoAgente")));
    PonerParte(i, "Fin", Texto("DateTimePickerFin"));
    PonerParte(i, "Compr.", Texto("DateTimePickerComprometida"));
    PonerParte(i, "Estado", estado_orden_trabajo_corto(estado));
    return;
  }
  PonerParte(i, "Estado", estado_presupuesto_corto(estado));
  // A number there is that of the work order made from the quote.
  if (textoan(Parte(i, "Acep.")) == 0) PonerParte(i, "Acep.", booleanaSN(Marcado("CheckBoxAceptado")));
}

QStringList TFormPresupuestos::LineasDescripcion(int i, bool& cabe) const
{
  // In a set the first line also holds the component's name, in brackets.
  const qsizetype primera =
      EsConjunto ? maximo_longitud_parte - 2 - NombresComponentes[size_t(i)].size() : maximo_longitud_parte;
  const auto cortar = [&](const QStringList& parrafos) {
    QStringList lineas;
    for (const QString& parrafo : parrafos)
      for (QString resto = parrafo.trimmed(); !resto.isEmpty();) {
        const int ancho = int(lineas.isEmpty() ? primera : maximo_longitud_parte);
        QString linea = left_palabras_completas(resto, ancho);
        if (linea.isEmpty()) linea = resto.left(ancho);
        resto = resto.mid(linea.size()).trimmed();
        lineas << linea.trimmed();
      }
    return lineas;
  };
  const QStringList parrafos = Texto("ComboBoxDescripcion").split(u'\n');
  QStringList lineas = cortar(parrafos);
  if (lineas.size() > 4) lineas = cortar({parrafos.join(u' ')});
  cabe = lineas.size() <= 4;
  return lineas;
}

void TFormPresupuestos::EscribirDescripcion(int i)
{
  bool cabe;
  const QStringList lineas = LineasDescripcion(i, cabe);
  PonerParte(i, "Trabajo", EsConjunto ? lineas.value(0) + "[" + NombresComponentes[size_t(i)] + "]" : lineas.value(0));
  for (int n = 2; n <= 4; ++n) PonerParte(i, Num("Trabajo ", n), lineas.value(n - 1));
}

void TFormPresupuestos::EscribirComponente(int i)
{
  m_componente.Escribir(ValoresPrincipales[size_t(i)], RelacionHoja, i);
  const QChar tipo = TipoComponente(i);
  QString cantidad = Texto("ComboBoxNumeroEjemplares");
  const int paginas = textoae(Texto(Num("ComboBoxNumeroPaginas", i)));
  if (tipo == u'P') cantidad += "x" + enteroat(paginas / 2);
  if (tipo == u'N' || tipo == u'T') cantidad += "x" + Texto(Num("ComboBoxNumeroPaginas", i));
  PonerParte(i, "Cant. Acabado", cantidad);
  if (tipo == u'L' || tipo == u'R') PonerParte(i, "Numero Originales", Texto(Num("ComboBoxOriginales", i)));

  const QString gramaje = texto_quizas_vacio(Texto(Num("ComboBoxGramaje", i))), soporte = Parte(i, "Tipo Soporte");
  if (medidas_usa) {
    // Converted only when changed: the basis weight shown is rounded.
    if (gramaje != PesoDesdeGramaje(soporte, Parte(i, "Gr"))) PonerParte(i, "Gr", GramajeDesdePeso(soporte, gramaje));
    PonerParte(i, "Peso", PesoDesdeGramaje(soporte, Parte(i, "Gr")));
  } else
    PonerParte(i, "Gr", gramaje);
  if (EsConjunto && Texto("ComboBoxPorcentajeMargen") != m_margen)
    PonerParte(i, "Margen Int. %", Texto("ComboBoxPorcentajeMargen"));
}

bool TFormPresupuestos::GuardarComponente(int i)
{
  const tvalor &principal = ValoresPrincipales[size_t(i)], &paralelo = ValoresParalelos[size_t(i)];
  const bool cabecera = ModoOrdenTrabajo ? a_reemplazar_rot_segun_numero_ot(RelacionHoja, principal)
                                         : a_reemplazar_rpr1_segun_presupuesto_variante(RelacionHoja, principal);
  if (!cabecera) d_track("Eve A2406501");
  const bool detalle =
      cabecera && (ModoOrdenTrabajo ? a_reemplazar_rot2_segun_numero_ot(RelacionParalelaHoja, paralelo)
                                    : a_reemplazar_rpr2_segun_presupuesto_variante(RelacionParalelaHoja, paralelo));
  if (cabecera && !detalle) d_track("Eve A2406511");
  return detalle;
}

// ---- Pricing ----

void TFormPresupuestos::CalcularComponente()
{
  TOpcionesCalculo opciones;
  opciones.total_forzado = TotalNetoForzado;
  opciones.es_ot = ModoOrdenTrabajo;
  opciones.componente = ComponenteActual;
  a_calcular_pr_valor_apuntado(RelacionHoja, RelacionParalelaHoja, opciones, DatosImpresion[size_t(ComponenteActual)]);
}

void TFormPresupuestos::RecalcularApuntado()
{
  if (!ForzarRecalculo && !r_algun_valor_parte_modificado(RelacionHoja) &&
      !r_algun_valor_parte_modificado(RelacionParalelaHoja))
    return;
  escalado_en_curso = escalado_sin_parar = false;
  if (!ConceptoLibre &&
      !a_buscar_operacion_impresion_idonea(RelacionHoja, RelacionParalelaHoja, ModoOrdenTrabajo, ComponenteActual))
    return d_track("Eve A427202");
  CalcularComponente();
  if (DatosImpresion[size_t(ComponenteActual)].papel_no_encontrado) OfrecerPapel();
}

// No paper of the list is what the component asks for.
void TFormPresupuestos::OfrecerPapel()
{
  const tdatos_impresion& d = DatosImpresion[size_t(ComponenteActual)];
  if (medidas_pulgadas || !TienePermiso(tarea::PA, derecho::CREAR)) return h_mensaje_key(St(735));
  QStringList buscado;
  for (const QString& texto : {d.papel_tipo, d.papel_gramaje, d.papel_dimensiones, d.papel_fabricante})
    if (!texto_quizas_vacio(texto).isEmpty()) buscado << texto;
  if (!h_pregunta(St(10244), St(10244), buscado.join(", ") + ". " + St(1006))) return;
  const TPapelPropuesto papel{dejar_solo_letras(d.papel_tipo).left(6) + d.papel_gramaje,
                              d.papel_tipo,
                              d.papel_gramaje,
                              d.papel_dimensiones,
                              d.papel_fabricante,
                              d.papel_continuo};
  if (CrearPapel(papel)) CalcularComponente();
}
