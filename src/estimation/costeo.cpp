#include "estimation/costeo.h"

#include "common/Txt.h"
#include "estimation/busqueda.h"
#include "estimation/registros.h"

int componente_error_calculo = 0;
bool falta_formato_acabado = false, falta_maquina = false, falta_formato_impresion = false;
bool recordatorio_centimetros = false;
QString maquina_elegida_propuesta;
TDialogoMotor dialogo_motor;

namespace
{
void mensaje(const QString& texto)
{
  mensaje_sin_reinicio_repeticion = true;
  h_mensaje_key(texto);
}

QString comparacion(const QString& mayor, const QString& menor)
{
  return QStringLiteral(" (") + FormatoAInterfaz(mayor) + QStringLiteral(" > ") + FormatoAInterfaz(menor) +
         QStringLiteral(").");
}

void explicar_parada(TParada parada, const TComponenteCosteo& f)
{
  const QString pliego = TextoMedida(f.entrada.impresion);
  switch (parada) {
    case TParada::FaltaAcabado:
      return mensaje(St(10041));
    case TParada::TintasIlegibles:
      return mensaje(f.texto("Tintas") + QStringLiteral(": ") + St(10494));
    case TParada::FaltaMaquina:
      if (f.maquina) return mensaje(MotivoTintas(*f.maquina, f.texto("Tintas")));
      if (const QString borrada = f.texto("Impr."); !borrada.isEmpty()) return mensaje(St(10049) + borrada + u'.');
      return mensaje(St(10042));
    case TParada::FaltaImpresion:
      return mensaje(f.maquina && !f.entrada.impresion.vacia() ? MotivoPliego(*f.maquina, f.entrada.impresion)
                                                               : St(10043));
    case TParada::ArticuloDesconocido:
      return mensaje(St(10018) + f.texto("Art.") + St(10019));
    case TParada::SinLineas:
      return mensaje(St(f.es_conjunto ? 11167 : 11168));
    case TParada::DemasiadasPiezas:
      return mensaje(f.texto("Cant. Acabado") +
                     QStringLiteral(": A job can have 500 million sheets and 2,000 million passes at most."));
    case TParada::NoCabePliego:
      return mensaje(St(853) + comparacion(pliego, f.articulo ? f.articulo->medida : f.texto("Dim. Soporte")));
    case TParada::NoCabeAcabado: {
      const QString acabado = f.texto("Dim. Acabado");
      mensaje(St(851) + comparacion(acabado, pliego));
      // Whoever types millimetres is told once.
      if (!medidas_pulgadas && !recordatorio_centimetros && a_dimensiones_mayores_del_doble(acabado, pliego))
        mensaje(St(1007));
      recordatorio_centimetros = false;
      return;
    }
    default:
      return;
  }
}

void pedir_papel(const TComponenteCosteo& f, tdatos_impresion& datos)
{
  datos.papel_no_encontrado = true;
  datos.papel_tipo = f.texto("Tipo Soporte");
  datos.papel_gramaje = f.texto("Gr");
  datos.papel_dimensiones = f.texto("Dim. Soporte");
  datos.papel_fabricante = f.texto("Proveedor");
  datos.papel_continuo =
      f.maquina && (f.maquina->continua() || f.maquina->tipo == TTipoMaquina::DigitalGrande || f.maquina->es('C'));
}

// What its user is told to change where the press cannot print the job as it is.
TParada comprobar_prensa(TComponenteCosteo& f, const TResultado& r)
{
  if (!f.maquina || f.entrada.sin_imprimir()) return TParada::Ninguna;
  if (!f.imprime_tintas()) return TParada::FaltaMaquina;
  const TMedida pliego{r.datos.pliego_alto, r.datos.pliego_ancho};
  if (f.entrada.tipo == 'L' || AdmitePliego(*f.maquina, pliego)) return TParada::Ninguna;  // banners: in panels
  f.entrada.impresion = pliego;
  return TParada::FaltaImpresion;
}

TModoPrecio modo_precio(const TComponenteCosteo& f, const TOpcionesCalculo& opciones)
{
  const bool hay = opciones.precio == TModoPrecio::Forzado || !f.texto("TOTAL NETO").trimmed().isEmpty();
  return hay ? opciones.precio : TModoPrecio::Calculado;
}
}

void AvisarTarjetas(const QStringList& avisos, QStringList& avisados)
{
  for (const QString& aviso : avisos) {
    if (avisados.contains(aviso)) continue;
    avisados << aviso;
    mensaje_sin_control_repeticion = true;  // as often as he has a job priced
    mensaje(aviso);
  }
}

TParada CalcularComponente(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones, TComponente& c)
{
  componente_error_calculo = 0;
  falta_formato_acabado = falta_maquina = falta_formato_impresion = false;
  TCatalogoCosteo catalogo;
  TComponenteCosteo f(principal, paralela, c.principal, c.paralelo, catalogo);
  f.primer_componente = opciones.primera;
  f.entrada.precio = modo_precio(f, opciones);
  f.precio_unitario_escrito = opciones.precio_unitario_escrito && !f.texto("P-U").trimmed().isEmpty();
  if (opciones.recalculo) f.renovar_propuestas();

  TResultado r;
  TParada parada = resolver(f, catalogo, r);
  // A press sheet that nobody has typed gives way to one that holds the job.
  const TMedida pliego = f.entrada.impresion;
  const bool no_cabe =
      parada == TParada::NoCabeAcabado || parada == TParada::NoCabePliego || parada == TParada::PapelNoEncontrado;
  if (no_cabe && f.olvidar_propuestas()) parada = resolver(f, catalogo, r);
  if (parada == TParada::NoCabePliego && !pliego.vacia()) f.entrada.impresion = pliego;  // the one that he sees
  if (parada == TParada::Ninguna && opciones.recalculo) parada = comprobar_prensa(f, r);
  c.datos = r.datos;
  c.datos.tipo = QChar(f.entrada.tipo);
  c.datos.papel_no_encontrado = false;
  if (parada != TParada::Ninguna) {
    if (parada == TParada::PapelNoEncontrado) pedir_papel(f, c.datos);
    falta_formato_acabado = parada == TParada::FaltaAcabado;
    falta_maquina = parada == TParada::FaltaMaquina;
    falta_formato_impresion = parada == TParada::FaltaImpresion;
    if (falta_formato_acabado || falta_maquina || falta_formato_impresion)
      componente_error_calculo = opciones.componente;
    if (opciones.recalculo) explicar_parada(parada, f);
    return parada;
  }
  if (!opciones.recalculo) return parada;
  QStringList avisados;
  AvisarTarjetas(f.avisos(r), opciones.avisados ? *opciones.avisados : avisados);
  f.escribir(r);
  c.principal = f.principal;
  c.paralelo = f.paralelo;
  return parada;
}

tdatos_impresion datos_de_componente(trelacion cabecera, trelacion lineas, const tvalor& principal,
                                     const tvalor& paralelo)
{
  TCatalogoCosteo catalogo;
  TComponenteCosteo f(cabecera, lineas, principal, paralelo, catalogo);
  TResultado r;
  resolver(f, catalogo, r);
  r.datos.tipo = QChar(f.entrada.tipo);
  return r.datos;
}

bool a_calcular_pr_valor_apuntado(trelacion principal, trelacion paralela, const TOpcionesCalculo& opciones,
                                  tdatos_impresion& datos)
{
  TComponente c;
  if (!r_leer_valor_apuntado(principal, c.principal) || !leer_paralelo(principal, c.principal, paralela, c.paralelo))
    return false;
  const TParada parada = CalcularComponente(principal, paralela, opciones, c);
  datos = c.datos;
  if (parada != TParada::Ninguna || !opciones.recalculo) return parada == TParada::Ninguna;
  bool ok = false, ok_lineas = false;
  r_reemplazar_valor_apuntado(principal, c.principal, ok);
  r_reemplazar_valor_apuntado(paralela, c.paralelo, ok_lineas);
  return ok && ok_lineas;
}
