// Makes the records of a new quote or work order from the answers of the wizard.
#include <QScopeGuard>

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "quotes/wizard/asistente.h"

namespace
{
// One object makes one job. The records stay in memory while crear() fills and prices them, and
// guardar() is the step that adds them to the tables, so returning before it stores no job.
class TAltaTrabajo
{
public:
  explicit TAltaTrabajo(const TRespuestasAsistente& respuestas)
      : a(respuestas),
        principal(respuestas.es_ot ? rot : rpr1),
        paralela(respuestas.es_ot ? rot2 : rpr2),
        cuantos(int(respuestas.componentes.size()))
  {
  }

  // Everything is filled in and priced before anything is stored, and then stored as a whole.
  bool crear()
  {
    // Goes first: rellenar() takes the template, the margin, the agent and the commission from the
    // members set here.
    leer_producto_y_cliente();
    for (int n = 1; n <= cuantos; ++n) {
      componentes.emplace_back();
      if (!rellenar(componentes.back(), n)) return false;
    }
    // A second loop, because costear() hands out a pointer to the first component: the vector must
    // have stopped growing by then, or the pointer could dangle.
    for (int n = 1; n <= cuantos; ++n) costear(componentes[size_t(n - 1)], n);
    guardar();
    return true;
  }

private:
  // Settles the values shared by all the components. A blank field falls back to the next source:
  // with no margin in the product and 15 in the customer the job takes 15, and with both blank it
  // takes porcentaje_beneficio.
  void leer_producto_y_cliente()
  {
    const TRegistro producto(rpro, "Codigo", a.producto);
    const TRegistro cliente =
        a.codigo_cliente.isEmpty() ? TRegistro(rcl, "Nombre", a.cliente) : TRegistro(rcl, "Código", a.codigo_cliente);
    const auto o = [](const QString& texto, const QString& defecto) { return texto.isEmpty() ? defecto : texto; };
    // Without this mark among the attributes the description stays empty: a single job is then
    // stored with no title, and a component of a set with just its bracketed name.
    if (mayusculas(producto.texto("Atributos")).contains(QStringLiteral("ID")))
      producto_descripcion = producto.texto("Descripcion");
    const QString suya = producto.texto("Plantilla");
    plantilla = o(suya, producto_defecto);
    // Only a template named by the product itself is looked up, not the default one. The user is
    // told and the job goes on.
    if (!suya.isEmpty() && !TRegistro(rti, "Tipo", suya))
      h_mensaje_key("The product " + a.producto + " names the template \"" + suya +
                    "\", which does not exist. The job begins with the operations of the template GENERAL.");
    mancha = o(producto.texto("% Mancha"), QStringLiteral("10"));
    margen = o(producto.texto("% Margen"), o(cliente.texto("% Margen"), porcentaje_beneficio));
    // The user's own agent code goes before the customer's. The commission is read from whichever
    // agent results.
    agente = o(codigo_agente_usuario, cliente.texto("Codigo Agente"));
    comision = TRegistro(rag, "Código", agente).texto("% Comision");
  }

  // Adds both records of each component under one operation. Numbers and text names are written
  // into the records before they are added, and the job is noted as the current one after the
  // confirmation, by the key of its first component.
  void guardar()
  {
    TOperacion alta({principal, paralela, rcf});
    NumerarTrabajo(principal, paralela, componentes, a.es_conjunto());
    if (a.es_ot) nombrar_textos();
    for (const TComponente& c : componentes) {  // those of a set stand next to each other
      alta.anadir(principal, c.principal);
      alta.anadir(paralela, c.paralelo);
      // The model is copied only when the option is on. With the option off, or when the copy
      // fails, whatever file already bears that name is removed, so that the new job does not show
      // an old text.
      const QString modelo = QStringLiteral("PlanDesc.tu"), texto = ArchivoTrabajo(principal, c.principal);
      if (!insertar_plantilla_descripcion_ampliada || !alta.copiar_fichero(modelo, texto))
        alta.quitar_fichero(texto);  // of a number that was given back
    }
    alta.confirmar();
    ApuntarTrabajo(principal, LeerClaveTrabajo(principal, componentes.front().principal));
  }

  // The description of a work order made here is named like that of a quote, by a number of theirs.
  void nombrar_textos()
  {
    // Reserves as many numbers as there are components and counts up from the one returned: 500
    // for three components gives Txt\500, Txt\501 and Txt\502. Both records of a component get the
    // same name.
    int numero = textoae(a_numero_nuevo(QStringLiteral("Nº Presupuesto"), rpr1, QStringLiteral("Número"), cuantos));
    for (TComponente& c : componentes) {
      const QString texto = QStringLiteral("Txt\\") + enteroat(numero++);
      r_evp_por_nombre(c.principal, principal, "txt", texto);
      r_evp_por_nombre(c.paralelo, paralela, "txt", texto);
    }
  }

  // Fills in component n, counted from 1. False when the template can't be applied, which ends
  // crear() before pricing and storing.
  bool rellenar(TComponente& componente, int n)
  {
    componente = {TRegistro::nuevo(principal).valor, TRegistro::nuevo(paralela).valor, {}, {}};
    const TComponenteAsistente& c = a.componentes[size_t(n - 1)];
    tvalor& v = componente.principal;
    // Writes to the principal record only; the parallel one gets its content from the template.
    const auto poner = [&](const char* parte, const QString& valor) {
      r_evp_por_nombre(v, principal, QString::fromUtf8(parte), valor);
    };
    poner("Tipo", plantilla);
    // The sheet of a free concept shows no operations: their cost would be hidden in its price.
    const bool con_lineas = a.trabajo != TTrabajoNuevo::Libre;
    // Comes before the answers are put, so that these replace what the template has left in the
    // same fields.
    if (!plantilla.isEmpty() &&
        (!a_actualizar_con_tipo_trabajo_valor_pasado(principal, v, plantilla, false) ||
         (con_lineas && !a_actualizar_con_tipo_trabajo_valor_pasado(paralela, componente.paralelo, plantilla, true))))
      return false;
    poner("Producto", a.producto);
    poner("Cliente", a.cliente);
    poner("Codigo Cliente", a.codigo_cliente);
    if (!agente.isEmpty()) {
      poner("Codigo Agente", agente);
      poner("Com. Agente %", comision);
    }
    // Pricing runs before guardar() gives the numbers, so this provisional value is the one it
    // finds.
    if (a.es_conjunto()) poner("Conjunto nº", "1");  // until it has its number
    poner("Trabajo", descripcion(c));
    if (!margen.isEmpty()) poner("Margen Int. %", margen);
    poner("% Mancha", mancha);
    poner("Cant. Acabado", cantidad(c));
    if (con_originales()) poner("Numero Originales", enteroat(a.originales));
    poner("Caracteristicas", caracteristicas(c, n));
    // A free concept has no press, paper or sizes: they are blanked, in case the template brought
    // some, and the rest is skipped.
    if (a.trabajo == TTrabajoNuevo::Libre) {
      poner("Tintas", "0");
      for (const char* parte : {"Dim. Acabado", "Dim. Impresión", "Impr.", "Gr", "Tipo Soporte", "Dim. Soporte"})
        poner(parte, {});
      return true;
    }
    poner("Dim. Acabado", acabado(c));
    poner("Tintas", c.tintas);
    poner("Dim. Impresión", c.impresion);
    poner("Impr.", c.maquina);
    poner("Gr", c.gramaje);
    poner("Tipo Soporte", c.tipo_soporte);
    poner("Dim. Soporte", c.soporte);
    // With no press named yet this is provisional: elegir_maquina() comes later, from costear().
    poner("Articulo Tinta", tinta_de(c.maquina));
    if (!c.articulo.isEmpty()) poner("Art.", c.articulo);
    return true;
  }

  // In a set, the product's description and the component's name: "Magazine[Cover]". The name is never cut.
  QString descripcion(const TComponenteAsistente& c) const
  {
    // The 98 leaves room for the two brackets within 100 characters: with "Cover", 93 of the
    // description, 5 of the name and 2 brackets.
    if (!a.es_conjunto()) return producto_descripcion;
    return SinCorchetes(producto_descripcion).left(98 - int(c.nombre.size())) + u'[' + c.nombre + u']';
  }

  bool con_originales() const
  {
    return a.trabajo == TTrabajoNuevo::GranFormato || a.trabajo == TTrabajoNuevo::Reprografia;
  }
  // Up to 6 pages are printed open: a sheet, a leaflet, a brochure of three panels.
  bool plano(const TComponenteAsistente& c) const { return a.trabajo == TTrabajoNuevo::Paginado && c.paginas < 8; }

  // Copies, and what goes into each. 1000 copies of 48 pages are passed on as 1000 and 24 leaves;
  // a job printed open has no second figure, and a pad has its sheets or sets.
  QString cantidad(const TComponenteAsistente& c) const
  {
    const QString copias = enteroat(a.ejemplares);
    if (a.trabajo == TTrabajoNuevo::Paginado)
      return TextoCantidad(copias, plano(c) ? QString() : enteroat(c.paginas / 2));
    if (a.trabajo == TTrabajoNuevo::Talonario) return TextoCantidad(copias, c.por_talonario);
    // 200 copies of each of 5 originals are stored as 1000. The product is made in 64 bits so that
    // two large numbers don't overflow.
    return con_originales() && a.por_original ? enteroat(qint64(a.ejemplares) * a.originales) : copias;
  }
  // The open size of a folded job: the height stays and the width is multiplied by the panels.
  // With 6 pages, 210 high by 100 wide becomes 210 by 300; with 2 pages there is one panel and the
  // size stays as it is.
  QString acabado(const TComponenteAsistente& c) const
  {
    const int paneles = c.paginas / 2;
    if (!plano(c) || paneles < 2) return c.acabado;
    return AltoFormato(c.acabado) + u'x' + realat(0, 2, textoan(AnchoFormato(c.acabado)) * paneles);
  }
  // Builds a code letter by letter, in a fixed order: P, the kind of job, O for the first
  // component of a set, E for four-colour inks. A first component of 48 pages in four colours
  // gives PPOE; the second of three carbonless sheets in one ink gives PTH(3).
  QString caracteristicas(const TComponenteAsistente& c, int n) const
  {
    QString letras = QStringLiteral("P");
    switch (a.trabajo) {
      case TTrabajoNuevo::Paginado:
        letras += plano(c) ? u'G' : u'P';
        break;
      case TTrabajoNuevo::Talonario:
        letras += a.copiativo ? QStringLiteral("TH(%1)").arg(cuantos) : QStringLiteral("N");
        break;
      case TTrabajoNuevo::GranFormato:
        letras += u'L';
        break;
      case TTrabajoNuevo::Reprografia:
        letras += u'R';
        break;
      case TTrabajoNuevo::Libre:
        letras += u'C';
        break;
      default:
        letras += u'G';
    }
    if (n == 1 && a.es_conjunto()) letras += u'O';
    if (a.trabajo != TTrabajoNuevo::Libre && leer_tintas(c.tintas).cuatricromia()) letras += u'E';
    return letras;
  }

  static QString tinta_de(const QString& maquina)
  {
    return TRegistro(rop, "Operación", maquina).texto("Articulo Tinta");
  }

  // Chooses a press when the answers name none, then prices the component. A calculation that
  // stops halfway does not stop the job, which is stored all the same.
  void costear(TComponente& c, int n)
  {
    if (a.trabajo != TTrabajoNuevo::Libre && a.componentes[size_t(n - 1)].maquina.isEmpty()) elegir_maquina(c, n);
    TOpcionesCalculo opciones;
    opciones.es_ot = a.es_ot;
    opciones.componente = n;
    opciones.primera = &componentes.front().principal;
    opciones.avisados = &avisados;
    if (CalcularComponente(principal, paralela, opciones, c) != TParada::Ninguna)
      d_track("Suc A470047");  // the sheet shows what is missing
  }

  void elegir_maquina(TComponente& c, int n)
  {
    // The sheets of a carbonless set share the press chosen for the first.
    if (n == 1 || a.trabajo != TTrabajoNuevo::Talonario || maquina_elegida_propuesta.isEmpty())
      return ElegirMaquina(principal, paralela, c, &componentes.front().principal);
    // The ink goes with the press: rellenar() looked it up when the press was still blank.
    r_evp_por_nombre(c.principal, principal, "Impr.", maquina_elegida_propuesta);
    r_evp_por_nombre(c.principal, principal, "Articulo Tinta", tinta_de(maquina_elegida_propuesta));
  }

  // A reference, not a copy: the answers must outlive this object.
  const TRespuestasAsistente& a;
  const trelacion principal, paralela;
  const int cuantos;
  std::vector<TComponente> componentes;
  QStringList avisados;
  QString producto_descripcion, plantilla, mancha, margen, agente, comision;
};
}

bool CrearPresupuestoDesdeAsistente(const TRespuestasAsistente& respuestas)
{
  // This global outlives a job. Left as it was, the sheets of a new pad could take the press
  // proposed for an earlier one.
  maquina_elegida_propuesta.clear();
  const bool con_costes =
      MostrarCostesPropuesta(TienePermiso(respuestas.es_ot ? tarea::OT : tarea::PRE, derecho::PRECIOS));
  CursorEsperar();
  // Runs on every way out, also when crear() returns false, so that neither the wait cursor nor
  // the changed display of costs stays behind. It keeps its own copy of con_costes.
  const auto acabar = qScopeGuard([=] {
    MostrarCostesPropuesta(con_costes);
    h_espere_out();
    CursorNormal();
  });
  return TAltaTrabajo(respuestas).crear();
}
