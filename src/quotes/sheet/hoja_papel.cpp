// The quote sheet: paper, press format and press hold together, and a choice in one clears or completes the others.
#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/registros.h"
#include "purchasing/purchasing.h"
#include "quotes/sheet/UnitPresupuestos.h"
#include "quotes/sheet/listas_trabajo.h"

namespace
{
bool elegido(const QString& texto)
{
  return !texto_quizas_vacio(texto).isEmpty();
}
}

void TFormPresupuestos::ComboBoxDimensionesAcabadoChange(int i)
{
  const QString caja = Num("ComboBoxDimensionesAcabado", i);
  m_antes_pieza.remove(caja);
  if (const QString medida = MedidaPorNombre(Texto(caja), trabajo.Tipo(i) == u'P'); !medida.isEmpty())
    PonerTexto(caja, FormatoAInterfaz(medida));
}

// In pounds the type is one of the grades. Only those that come in colours take further words.
void TFormPresupuestos::PonerGrado(int i)
{
  if (!medidas_usa) return;
  const QString caja = Num("ComboBoxTipoSoporte", i), grado = Texto(caja);
  apuntar_sin_reintento = true;
  const bool existe = !r_valor_parte_por_valor_parte_igual(rgp, "Nombre", grado, "Nombre").isEmpty();
  const QString atributos = existe ? r_valor_parte_por_valor_parte_igual(rgp, "Nombre", grado, "Atributos")
                                   : r_valor_parte_por_valor_parte_contiene(rgp, "Nombre", grado, "Atributos");
  PermitirEscribir(caja, mayusculas(atributos).contains(u'A'));
}

// A weight that the chosen paper lacks is looked for; it comes back with one that has it.
void TFormPresupuestos::BuscarGramaje(int i, const std::function<bool(const QString&)>& existe)
{
  const QString caja = Num("ComboBoxGramaje", i), suyo = m_gramajes.value(i, Texto(caja));
  const bool lo_hay = existe(suyo);
  PonerTexto(caja, lo_hay ? suyo : St(605));
  m_gramajes.remove(i);
  if (!lo_hay) m_gramajes[i] = suyo;
}

void TFormPresupuestos::RecordarPapel(int i)
{
  const auto caja = [&](const char* nombre) { return texto_quizas_vacio(Texto(Num(nombre, i))); };
  m_papeles[i] = {caja("ComboBoxTipoSoporte"), caja("ComboBoxGramaje"), caja("ComboBoxFabricante"),
                  caja("ComboBoxDimensionesSoporte")};
}

void TFormPresupuestos::EmpezarPapeles()
{
  m_gramajes.clear();
  m_papeles.clear();
  m_antes_pieza.clear();
  for (int i = 1; i <= trabajo.NumeroComponentes(); ++i) {
    tvalor sin_propuestas = trabajo.Componente(i).principal;
    OlvidarPropuestas(trabajo.Principal(), sin_propuestas);
    if (!r_lvp_por_nombre(sin_propuestas, trabajo.Principal(), "Dim. Soporte").isEmpty()) RecordarPapel(i);
  }
}

// Maker and size of another paper are proposed. Those that he has chosen come back with theirs.
void TFormPresupuestos::ProponerPapel(int i)
{
  const TPapel papel = m_papeles.value(i);
  const bool es_el_suyo =
      Texto(Num("ComboBoxTipoSoporte", i)) == papel.tipo && Texto(Num("ComboBoxGramaje", i)) == papel.gramaje;
  const auto poner = [&](const char* caja, const QString& suyo) {
    PonerTexto(Num(caja, i), es_el_suyo && !suyo.isEmpty() ? suyo : St(602));
  };
  poner("ComboBoxFabricante", papel.fabricante);
  poner("ComboBoxDimensionesSoporte", papel.medida);
}

// An article that is printed as it comes is the piece and the press sheet too. With another paper they are as before: a
// press sheet that was proposed is proposed again, once the job was priced with that article.
void TFormPresupuestos::PonerMedidaPieza(int i, const QString& medida)
{
  tvalor suyo = trabajo.Componente(i).principal;
  OlvidarPropuestas(trabajo.Principal(), suyo);
  const bool es_propuesta = r_lvp_por_nombre(suyo, trabajo.Principal(), "Dim. Impresión").isEmpty();
  const QString proponer = St(602), propuesta = es_propuesta ? FormatoAInterfaz(Parte(i, "Dim. Impresión")) : proponer;
  for (const char* nombre : {"ComboBoxDimensionesAcabado", "ComboBoxDimensionesPliego"}) {
    const QString caja = Num(nombre, i);
    if (const QString antes = m_antes_pieza.take(caja); !antes.isEmpty())
      PonerTexto(caja, antes == proponer ? propuesta : antes);
    if (medida.isEmpty()) continue;
    const bool se_propone = caja.startsWith("ComboBoxDimensionesPliego") && Texto(caja) == propuesta;
    m_antes_pieza[caja] = se_propone ? proponer : Texto(caja);
    PonerTexto(caja, medida);
  }
}

void TFormPresupuestos::ComboBoxTipoSoporteChange(int i)
{
  PonerGrado(i);
  const QString tipo = Texto(Num("ComboBoxTipoSoporte", i));
  if (!tipo.isEmpty() && !Parte(i, "Tipo Soporte").isEmpty()) {
    PonerTexto(Num("ComboBoxCodigoArticulo", i), {});
    BuscarGramaje(i, [&](const QString& gramaje) { return ExisteTipoPapelGramaje(tipo, gramaje); });
    ProponerPapel(i);
    PonerMedidaPieza(i, {});
  }
  // In large format the type alone names the article.
  tvalor articulo;
  if (!trabajo.Componente(1).datos.gran_formato || tipo.isEmpty() ||
      !leer_registro(rar, "Tipo Soporte", tipo, articulo))
    return;
  PonerTexto(Num("ComboBoxGramaje", i), r_lvp_por_nombre(articulo, rar, medidas_usa ? "Peso" : "Gramaje"));
  PonerTexto(Num("ComboBoxDimensionesSoporte", i), FormatoAInterfaz(r_lvp_por_nombre(articulo, rar, "Dim. Soporte")));
}

void TFormPresupuestos::ComboBoxGramajeChange(int i)
{
  m_gramajes.remove(i);
  const QString gramaje = Texto(Num("ComboBoxGramaje", i));
  if (gramaje.isEmpty() || Parte(i, "Gr").isEmpty() || trabajo.Componente(1).datos.gran_formato) return;
  PonerTexto(Num("ComboBoxCodigoArticulo", i), {});
  if (elegido(gramaje)) ProponerPapel(i);
}

void TFormPresupuestos::ComboBoxFabricanteChange(int i)
{
  const QString fabricante = Texto(Num("ComboBoxFabricante", i)), tipo = Texto(Num("ComboBoxTipoSoporte", i));
  if (fabricante.isEmpty() || Parte(i, "Proveedor").isEmpty() || trabajo.Componente(1).datos.gran_formato) return;
  PonerTexto(Num("ComboBoxCodigoArticulo", i), {});
  if (!elegido(fabricante)) return RecordarPapel(i);
  BuscarGramaje(i, [&](const QString& gramaje) { return ExisteTipoPapelGramajeFabricante(tipo, gramaje, fabricante); });
  PonerTexto(Num("ComboBoxDimensionesSoporte", i), St(602));
  RecordarPapel(i);
}

void TFormPresupuestos::ComboBoxDimensionesSoporteChange(int i)
{
  const QString medida = Texto(Num("ComboBoxDimensionesSoporte", i)), tipo = Texto(Num("ComboBoxTipoSoporte", i));
  if (medida.isEmpty() || Parte(i, "Dim. Soporte").isEmpty() || trabajo.Componente(1).datos.gran_formato) return;
  PonerTexto(Num("ComboBoxCodigoArticulo", i), {});
  if (!elegido(medida)) return RecordarPapel(i);
  BuscarGramaje(i, [&](const QString& gramaje) { return ExisteTipoPapelGramajeDimensiones(tipo, gramaje, medida); });
  PonerTexto(Num("ComboBoxFabricante", i), St(602));
  RecordarPapel(i);
}

void TFormPresupuestos::ComboBoxCodigoArticuloChange(int i)
{
  tvalor articulo;
  const QString codigo = Texto(Num("ComboBoxCodigoArticulo", i));
  if (codigo.contains(u'<') || !leer_registro(rar, "Código", codigo, articulo)) return;
  const auto parte = [&](const char* nombre) { return r_lvp_por_nombre(articulo, rar, QString::fromUtf8(nombre)); };
  const QString medida = FormatoAInterfaz(parte("Dim. Soporte")), gramaje = parte(medidas_usa ? "Peso" : "Gramaje");
  if (!misma_clave(parte("Tipo Soporte"), "Genérico")) PonerTexto(Num("ComboBoxTipoSoporte", i), parte("Tipo Soporte"));
  if (!parte("Proveedor").isEmpty()) PonerTexto(Num("ComboBoxFabricante", i), parte("Proveedor"));
  PonerTexto(Num("ComboBoxDimensionesSoporte", i), medida);
  if (elegido(gramaje)) PonerTexto(Num("ComboBoxGramaje", i), gramaje);
  m_gramajes.remove(i);
  RecordarPapel(i);
  PonerMedidaPieza(i, mayusculas(parte("Atributos")).contains(u'U') ? medida : QString());
}

void TFormPresupuestos::ComboBoxDimensionesPliegoChange(int i)
{
  const QString caja = Num("ComboBoxDimensionesPliego", i);
  m_antes_escalado.remove(caja);
  m_antes_pieza.remove(caja);
}

void TFormPresupuestos::LabelFichaArticuloClick(int i)
{
  if (ApuntarPorParte(rar, "Código", Texto(Num("ComboBoxCodigoArticulo", i))))
    EditarPapelApuntado();
  else
    h_mensaje_key(St(11171));
}

void TFormPresupuestos::LabelFichaMaquinaClick(int i)
{
  if (ApuntarPorParte(rop, "Operación", Texto(Num("ComboBoxMaquina", i)))) EditarMaquinaApuntada();
}

// ---- Choice lists ----

void TFormPresupuestos::GestionarActualizacionListas()
{
  InicializarCombosMaquinas();
  InicializarComboCodigoAgente();
  FormPrincipal->ActualizarListas();
  if (!FormPrincipal->TocaActualizarListas(m_momento_listas)) return;
  m_momento_listas = FormPrincipal->ContadorListas();
  const TFormPrincipalBase& p = *FormPrincipal;
  const auto con = [](const QString& primero, const QStringList& lista) { return QStringList{primero} + lista; };
  const auto medidas = [](QStringList lista) {  // the shared lists hold them as stored
    for (QString& medida : lista) medida = FormatoAInterfaz(medida);
    lista.removeDuplicates();
    return lista;
  };
  const QString proponer = St(602);
  const QStringList acabados = medidas(p.ListaFormatosAcabado), pliegos = medidas(p.ListaFormatosImpresion),
                    soportes = medidas(p.ListaDimensiones);
  PonerElementos("ComboBoxCodigoCliente", p.ListaCodigosClientes);
  PonerElementos("ComboBoxCliente", p.ListaNombresClientes);
  for (int i = 1; i <= 8; ++i) {
    PonerElementos(Num("ComboBoxDimensionesAcabado", i), acabados);
    PonerElementos(Num("ComboBoxDimensionesPliego", i), con(proponer, pliegos));
    PonerElementos(Num("ComboBoxTipoSoporte", i), medidas_usa ? p.ListaGradosPapel : p.ListaTiposSoporte);
    PonerElementos(Num("ComboBoxGramaje", i), con(St(605), medidas_usa ? p.ListaPesos : p.ListaGramajes) << "<->");
    PonerElementos(Num("ComboBoxFabricante", i), con(proponer, p.ListaProveedoresArticulos));
    PonerElementos(Num("ComboBoxCodigoArticulo", i), con(proponer, p.ListaCodigosPapeles));
    PonerElementos(Num("ComboBoxDimensionesSoporte", i), con(proponer, soportes));
  }
}

void TFormPresupuestos::InicializarCombosMaquinas()
{
  const QStringList maquinas = QStringList{St(602)} + ListaMaquinasImpresion();
  for (int i = 1; i <= 8; ++i) PonerElementos(Num("ComboBoxMaquina", i), maquinas);
}

void TFormPresupuestos::InicializarComboCodigoAgente()
{
  QStringList codigos;
  Recorrer(rag, [&](const tvalor& v) { codigos << r_lvp_por_nombre(v, rag, "Código"); });
  PonerElementos("ComboBoxCodigoAgente", codigos);
}
