// The quote sheet puts its boxes into the job, and has it priced.
#include "admin/admin.h"
#include "common/Txt.h"
#include "production/production.h"
#include "quotes/sheet/UnitPresupuestos.h"

bool TFormPresupuestos::Escribir()
{
  TomarEscrito();  // by Enter or a quick click, the boxes have not been left yet
  ComboBoxNumeroEjemplaresExit();
  if (!ComprobarEscrito()) return false;
  if (const QString copias = Texto("ComboBoxNumeroEjemplares"); copias != trabajo.Copias() && textoan(copias) <= 0)
    return Rechazar("ComboBoxNumeroEjemplares", copias + ": " + St(1012));
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i)
    if (!ComprobarImpresion(i)) return false;
  if (!trabajo.PonerDescripcion(Texto("ComboBoxDescripcion")))
    return Rechazar("ComboBoxDescripcion",
                    "The description of the job is too long. Put what does not fit into the extended description.");
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    EscribirCabecera(i);
    EscribirComponente(i);
  }
  EscribirPrecio();
  return true;
}

bool TFormPresupuestos::EscribirRecalcular(bool recalcular)
{
  return Escribir() && (!recalcular || trabajo.Calcular());
}

static bool EnProduccion(const QString& estado)
{
  return estado.isEmpty() || OTEnProduccion(estado);
}

bool TFormPresupuestos::Recalcular()
{
  if (!Escribir()) return false;
  if (trabajo.EsOT()) {
    // Of an order in production only what has changed follows its cards, unless he has changed nothing: then he means
    // them. The costs of a completed one are settled.
    if (EnProduccion(Parte(1, "Estado")) && !trabajo.FaltaPrecio() && !trabajo.PrecioPorDecidir())
      trabajo.PedirPrecio();
    return MostrarCalculo(CalcularPreguntando());
  }
  trabajo.DecidirPrecio(!OcultarPrecios());  // for a sent quote too: that is what he presses it for
  CursorEsperar();
  trabajo.PedirPrecio();
  const bool calculado = trabajo.Calcular();
  CursorNormal();
  return MostrarCalculo(calculado);
}

void TFormPresupuestos::ConTrabajo(const std::function<void()>& ventana)
{
  if (!Escribir()) return;
  ventana();
  MostrarCalculo(trabajo.Calcular());
  AplicarReglas();
}

// After a calculation, successful or not.
bool TFormPresupuestos::MostrarCalculo(bool calculado)
{
  // A component that was priced keeps its scaled press, though another one could not be.
  m_antes_escalado.removeIf([&](const auto& caja) {
    const int i = caja.key().back().digitValue();
    return calculado || (i > 0 && trabajo.ComoCalculado(i));
  });
  LeerApuntado();
  if (!calculado) IrAFalta();
  return calculado;
}

void TFormPresupuestos::IrAFalta()
{
  static const QHash<TParada, const char*> cajas{{TParada::TintasIlegibles, "ComboBoxTintas"},
                                                 {TParada::FaltaAcabado, "ComboBoxDimensionesAcabado"},
                                                 {TParada::NoCabeAcabado, "ComboBoxDimensionesAcabado"},
                                                 {TParada::FaltaMaquina, "ComboBoxMaquina"},
                                                 {TParada::FaltaImpresion, "ComboBoxDimensionesPliego"},
                                                 {TParada::NoCabePliego, "ComboBoxDimensionesPliego"},
                                                 {TParada::ArticuloDesconocido, "ComboBoxCodigoArticulo"},
                                                 {TParada::PapelNoEncontrado, "ComboBoxTipoSoporte"}};
  if (trabajo.Falta().motivo == TParada::DemasiadasPiezas) return Foco("ComboBoxNumeroEjemplares");
  if (const char* caja = cajas.value(trabajo.Falta().motivo)) Foco(Num(caja, trabajo.Falta().componente));
}

// ---- The boxes ----

void TFormPresupuestos::EscribirPrecio()
{
  const QString margen = Texto("ComboBoxPorcentajeMargen"), unitario = Texto("EditCosteUnitario"),
                total = Texto("EditImporteTotal"),
                escalado = m_antes_escalado.contains("EditImporteTotal") ? trabajo.ImporteEscalado(trabajo.Copias())
                                                                         : QString();
  const bool otro_margen = textoan(margen) != textoan(m_margen);
  if (otro_margen) trabajo.PonerMargen(margen);
  const bool otro_unitario = unitario != m_precio_unitario && !unitario.trimmed().isEmpty(),
             total_despues = m_total_despues && !total.trimmed().isEmpty();
  if (otro_unitario && !total_despues)
    trabajo.PonerPrecioUnitario(unitario);
  else if (otro_unitario || total != (escalado.isEmpty() ? m_total : escalado))
    trabajo.PonerTotal(total);
  else
    trabajo.PonerTotalEscalado(otro_margen ? QString() : escalado);
}

void TFormPresupuestos::EscribirCabecera(int i)
{
  m_cabecera.Escribir(trabajo.Componente(i).principal, trabajo.Principal());
  const QString estado = Texto("ComboBoxEstado");
  if (trabajo.EsOT()) {
    trabajo.PonerParte(i, "Liquidado", booleanaSN(Marcado("CheckBoxLiquidadoAgente")));
    trabajo.PonerParte(i, "Fin", Texto("DateTimePickerFin"));
    trabajo.PonerParte(i, "Compr.", Texto("DateTimePickerComprometida"));
    const QString letra = estado_orden_trabajo_corto(estado);
    if (EnProduccion(letra) && !EnProduccion(Parte(i, "Estado"))) trabajo.OlvidarCierre(i);
    trabajo.PonerParte(i, "Estado", letra);
    return;
  }
  trabajo.PonerParte(i, "Estado", estado_presupuesto_corto(estado));
  // A number there is that of the work order made from the quote.
  if (textoan(Parte(i, "Acep.")) == 0) trabajo.PonerParte(i, "Acep.", booleanaSN(Marcado("CheckBoxAceptado")));
}

void TFormPresupuestos::EscribirComponente(int i)
{
  trabajo.PonerTintas(i, Texto(Num("ComboBoxTintas", i)));
  m_componente.Escribir(trabajo.Componente(i).principal, trabajo.Principal(), i);
  // A scaled press sheet was proposed for its press, and is again: nobody typed it, and in inches it is rounded.
  if (m_antes_escalado.contains(Num("ComboBoxDimensionesPliego", i)))
    trabajo.PonerParte(i, "Dim. Impresión", {});
  else if (m_componente.Modificado("ComboBoxDimensionesPliego", i) &&
           a_dimensiones_menores(Parte(i, "Dim. Impresión"), Parte(i, "Dim. Pliego")))
    trabajo.PonerParte(i, "Dim. Pliego", {});  // the sheet that is folded is no greater than the one that is printed
  const QChar tipo = trabajo.Tipo(i);
  QString cantidad = Texto("ComboBoxNumeroEjemplares");
  if (tipo == u'P' || tipo == u'N' || tipo == u'T') {  // an emptied box gives way to the number before
    const int paginas = textoae(Texto(Num("ComboBoxNumeroPaginas", i))), hojas = tipo == u'P' ? paginas / 2 : paginas;
    cantidad = TextoCantidad(cantidad, hojas > 0 ? enteroat(hojas) : HojasDe(Parte(i, "Cant. Acabado")));
  }
  trabajo.PonerParte(i, "Cant. Acabado", cantidad);
  if (tipo == u'L' || tipo == u'R') trabajo.PonerParte(i, "Numero Originales", Texto(Num("ComboBoxOriginales", i)));

  const QString gramaje = texto_quizas_vacio(Texto(Num("ComboBoxGramaje", i))), soporte = Parte(i, "Tipo Soporte");
  if (!medidas_usa) return trabajo.PonerParte(i, "Gr", gramaje);
  // Converted only when changed: the basis weight shown is rounded.
  if (gramaje != PesoDesdeGramaje(soporte, Parte(i, "Gr")))
    trabajo.PonerParte(i, "Gr", GramajeDesdePeso(soporte, gramaje));
  trabajo.PonerParte(i, "Peso", PesoDesdeGramaje(soporte, Parte(i, "Gr")));
}
