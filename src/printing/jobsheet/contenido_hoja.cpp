/*
 * Gathers what a job sheet shows, as texts, figures and sketches in a THojaTrabajo, and draws
 * nothing itself. LeerHojaTrabajo loads the components of the job, lets TLectorHoja turn them into
 * the parts of the sheet, and adds letterhead and picture at the end. The same reader serves
 * quotes and orders, and both the route sheet for the shop floor and the internal report, which
 * alone shows costs. Parts are written straight into the caller's sheet, so after a failure it may
 * be partly filled.
 */
#include "printing/jobsheet/contenido_hoja.h"

#include "admin/servicios.h"

#include "common/Txt.h"
#include "estimation/lineas.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "printing/textos_trabajo.h"
#include "quotes/quotes.h"

using namespace Qt::StringLiterals;

namespace
{
QString fmt(const QString& numero)
{
  return texto_numero_a_puntos(numero);
}
QString dinero(double x)
{
  return fmt(realat_total(x));
}

const QString caja = u" "_s;  // a box that is there

// Reads one job into one sheet. Components, options and sheet are held by reference and have to
// outlive the reader. Component 0 speaks for the whole job in the header and is read without a
// test, so there must be at least one.
class TLectorHoja
{
public:
  // Members are initialised in the order of their declaration, so c has to stay declared above
  // m_varios, which asks for its size.
  TLectorHoja(trelacion principal, const TComponentesConjunto& trabajo, const topciones_orden_trabajo& opciones,
              THojaTrabajo& hoja)
      : r(principal),
        c(trabajo.componente),
        o(opciones),
        h(hoja),
        m_ruta(hoja.listado == TListadoTrabajo::HojaRuta),
        m_varios(c.size() > 1),
        m_unidad(medidas_pulgadas ? u' ' + St(706) : u" Cm"_s)
  {
  }

  bool Leer()
  {
    titular();
    encabezar();
    if (!leer_ampliada()) return false;
    const bool iguales = componentes_iguales();
    // Equal components share one pair of sections, read from component 0.
    for (size_t i = 0; i < (iguales ? 1 : c.size()); ++i) {
      const TRegistro papel = articulo(parte(i, "Art."), 10063);
      // Three equal components give " (x 3" followed by text 245, several different ones their
      // name as in " (COVER):", and a single one just the colon.
      const QString cual = iguales    ? u" (x "_s + QString::number(c.size()) + St(245)
                           : m_varios ? u" ("_s + mayusculas(c[i].nombre) + u"):"_s
                                      : u":"_s;
      h.secciones << seccion_papel(i, papel, iguales, St(244) + cual) << seccion_impresion(i, papel, St(259) + cual);
    }
    // Materials and operations are read for every component, even where the sections above were
    // told once.
    for (size_t i = 0; i < c.size(); ++i) {
      leer_materiales(i);
      leer_operaciones(i);
    }
    if (!m_ruta) {
      sumar_costes();
      sumar_totales();
    }
    return true;
  }

private:
  QString parte(size_t i, const char* nombre) const
  {
    return r_lvp_por_nombre(c[i].principal, r, QString::fromUtf8(nombre));
  }
  double numero(size_t i, const char* nombre) const { return textoan(parte(i, nombre)); }
  double suma(const char* nombre) const
  {
    double total = 0;
    for (size_t i = 0; i < c.size(); ++i) total += numero(i, nombre);
    return total;
  }
  // "1000x32": so many copies, each of so many leaves or sets.
  QString copias(size_t i) const { return CopiasDe(parte(i, "Cant. Acabado")); }
  QString por_ejemplar(size_t i) const { return HojasDe(parte(i, "Cant. Acabado")); }
  QString medida(size_t i, const char* nombre) const { return FormatoImpreso(parte(i, nombre)) + m_unidad; }

  // Told once, however often it is used.
  TRegistro articulo(const QString& codigo, int texto)
  {
    TRegistro hallado(rar, u"Código"_s, codigo);
    // A code that is new to the map starts as false; exchange returns that and leaves true behind.
    // So the first miss brings the message and later ones are silent. An empty code is no miss.
    if (!hallado && !codigo.isEmpty() && !std::exchange(m_avisados[codigo], true))
      h_mensaje_key(St(texto) + codigo + St(10019));
    return hallado;
  }

  // ---- Header ----

  void titular()
  {
    h.titulo = TituloHojaTrabajo(r, parte(0, r == rot ? "Nº OT" : "Número"), h.listado, o);
    if (r == rot && !parte(0, "Compr.").isEmpty()) h.entrega = St(243) + FechaAInterfaz(parte(0, "Compr."));
  }

  void encabezar()
  {
    const auto dato = [this](int texto, const QString& valor, bool clave = false) {
      h.cabecera.append({St(texto), valor, clave});
    };
    const QString codigo_cliente = CodigoConFicha(rcl, parte(0, "Codigo Cliente"), parte(0, "Cliente"));
    const TRegistro cliente(rcl, u"Código"_s, codigo_cliente);
    // Without a card, or with no name on it, the name stored in the job is shown instead.
    const QString nombre = cliente.texto(u"Nombre"_s);  // as he is called now
    dato(226,
         (nombre.isEmpty() ? parte(0, "Cliente") : nombre) +
             (codigo_cliente.isEmpty() ? QString() : u" ("_s + codigo_cliente + u')'),
         true);
    const bool contacto = o.INCLUIR_CONTACTO || o.INCLUIR_TELEFONO || o.INCLUIR_FAX || o.INCLUIR_EMAIL;
    if (contacto && cliente)
      if (const QString linea = linea_contacto(cliente); !linea.isEmpty()) dato(229, linea);
    if (const QString codigo = parte(0, "Codigo Agente"); o.INCLUIR_AGENTE && !codigo.isEmpty())
      if (const TRegistro agente(rag, u"Código"_s, codigo); agente)
        dato(230, sin_barra(agente.texto("Nombre") + con_rotulo(227, agente.texto("Teléfono")) +
                            con_rotulo(228, agente.texto("fax"))));
    // Only what stands before the first slash is shown: "1234/2" gives "1234".
    if (r == rot && o.INCLUIR_PRESUPUESTO && !parte(0, "Pres.").isEmpty())
      dato(231, parte(0, "Pres.").section(u'/', 0, 0));
    dato(232, LeerDescripcionTrabajo(c[0].principal, r), true);
    dato(233, texto_copias(), true);
    const QChar tipo = TipoTrabajo(r, c[0].principal);
    // With several components these figures can differ, so seccion_impresion gives them for each
    // one.
    if (!m_varios) {
      if (tipo == u'P') dato(237, paginas(0));
      dato(tipo == u'P' ? 238 : tipo == u'T' || tipo == u'N' ? 239 : 240, medida(0, "Dim. Acabado"));
      dato(241, parte(0, "Tintas"));
    }
    dato(242, FechaAInterfaz(parte(0, "Fecha")));
  }

  static QString con_rotulo(int rotulo, const QString& valor) { return valor.isEmpty() ? valor : St(rotulo) + valor; }
  // " | Tel 555" where nothing stands before it.
  static QString sin_barra(const QString& linea)
  {
    const QString texto = linea.trimmed();
    return texto.startsWith(u'|') ? texto.mid(1).trimmed() : texto;
  }

  QString linea_contacto(const TRegistro& cliente) const
  {
    QString linea;
    if (o.INCLUIR_CONTACTO) linea += cliente.texto("Contacto");
    if (o.INCLUIR_TELEFONO) linea += con_rotulo(227, cliente.texto("Teléfono"));
    if (o.INCLUIR_FAX) linea += con_rotulo(228, cliente.texto("fax"));
    // Telephone and fax bring their separator in their label, but the address needs one here, and
    // only if something stands before it.
    if (const QString correo = cliente.texto("e-mail"); o.INCLUIR_EMAIL && !correo.isEmpty())
      linea += (linea.isEmpty() ? QString() : u" - "_s) + correo;
    return sin_barra(linea);
  }

  // A leaf has two pages: "1000x32" gives 64.
  QString paginas(size_t i) const { return QString::number(2 * textoae(por_ejemplar(i))); }

  QString texto_copias() const
  {
    const QString q = fmt(copias(0)), n = QString::number(textoae(por_ejemplar(0)));
    const QChar tipo = TipoTrabajo(r, c[0].principal);
    // Without a usable second number only the copies are told. "1000x3" of type T gives 1000, text
    // 234, 3 and text 235; with "1000x1" the number is left out, which type N does not do.
    if ((tipo != u'T' && tipo != u'N') || n.toInt() <= 0) return q;
    if (tipo == u'N') return q + St(234) + n + St(236);
    return n.toInt() > 1 ? q + St(234) + n + St(235) : q + St(235);
  }

  bool leer_ampliada()
  {
    TDescripcionAmpliada d;
    // A description that cannot be read stops the sheet, since instructions for production could
    // be missing from it unnoticed.
    if (!LeerDescripcionAmpliada(ArchivoTrabajo(r, c[0].principal), d)) {
      h_mensaje_key(u"The sheet was not printed, because the extended description of the job cannot be read."_s);
      return false;
    }
    // Blank parts are dropped. The route sheet has no titles, as it leaves out the customer's part
    // and needs not tell it from the others.
    const auto anadir = [this](const QString& titulo, const QString& texto) {
      if (!texto.trimmed().isEmpty()) h.ampliada.append({m_ruta ? QString() : titulo, texto});
    };
    anadir({}, d.comun);
    if (!m_ruta) anadir(u"For the customer:"_s, d.cliente);
    anadir(u"For production:"_s, d.produccion);
    return true;
  }

  // ---- Components ----

  // The sheets of a carbonless set that differ in nothing but their colour are told once.
  bool componentes_iguales() const
  {
    if (!m_varios || TipoTrabajo(r, c[0].principal) != u'T') return false;
    // Comparing each with component 0 is enough. The texts are compared as stored, and the paper
    // is not among them.
    for (size_t i = 1; i < c.size(); ++i)
      for (const char* nombre : {"Dim. Impresión", "Dim. Acabado", "Dim. Soporte", "Tintas", "Impr."})
        if (parte(i, nombre) != parte(0, nombre)) return false;
    return true;
  }

  // Margins are held in centimetres: 0.35 cm are 3.5 mm.
  static QString milimetros(double cm) { return fmt(realat(0, 1, cm * 10)) + u" mm"_s; }

  TSeccionHoja seccion_papel(size_t i, const TRegistro& papel, bool iguales, const QString& titulo)
  {
    TSeccionHoja s;
    s.titulo = titulo;
    s.croquis = CroquisPrecorte(c[i].datos);
    if (!s.croquis.sin_cortes) s.rotulo_croquis = St(246);
    if (const double desbarbado = a_leer_margenes(c[i].principal, r).desbarbado; desbarbado > 0)
      s.margenes.append({St(248), milimetros(desbarbado)});

    const auto dato = [&s](const QString& nombre, const QString& valor, bool clave = false) {
      s.datos.append({nombre, valor, clave});
    };
    const auto cantidad = [&](int texto, const char* nombre, bool clave = false) {
      if (numero(i, nombre) != 0) dato(St(texto), fmt(parte(i, nombre)), clave);
    };
    // Components told once may still be of different papers, so whatever belongs to a single paper
    // is left out here and below.
    if (!iguales) {
      dato(St(249), descripcion_articulo_soporte(r, c[i].principal), true);
      dato(St(250), parte(i, "Proveedor"));
      dato(St(251), parte(i, "Art."));
    }
    cantidad(252, "Nº Hojas", true);
    // Metres take the place of reams when the job has them, and for type L even when the field is
    // empty. With inch measures the converted length comes first as the key figure and the metres
    // follow as a plain one.
    if (const QString metros = parte(i, "Nº Metros"); !metros.isEmpty() || TipoTrabajo(r, c[i].principal) == u'L') {
      if (medidas_pulgadas) dato(St(704), fmt(MetrosAInterfaz(metros)), true);
      dato(St(254), fmt(metros), !medidas_pulgadas);
    } else
      cantidad(255, "Nº Resmas");
    if (!iguales) {
      if (medidas_usa && numero(i, "Nº Kgs") != 0) dato(St(703), fmt(KgsAInterfaz(parte(i, "Nº Kgs"))));
      cantidad(253, "Nº Kgs");
    }
    // What follows is money and paper margin, which the route sheet does not show.
    if (m_ruta) return s;
    if (const QString margen = parte(i, "Margen Soporte %"); !margen.isEmpty()) dato(St(256), fmt(margen) + u'%');
    if (iguales) return s;
    const QString unidad = papel.texto("Unidad Medida");
    // Label and figure go by the same unit of the article, so the cost is converted to what the
    // label says.
    dato(St(257) + a_texto_unidad_medida_a_texto_interfaz(unidad) + u':',
         fmt(CosteAInterfaz(parte(i, "Coste Un."), unidad)));
    cantidad(258, "Coste Resma");
    return s;
  }

  TSeccionHoja seccion_impresion(size_t i, const TRegistro& papel, const QString& titulo)
  {
    TSeccionHoja s;
    s.titulo = titulo;
    s.croquis = CroquisPliego(c[i].datos);
    s.rotulo_croquis = St(260);
    // An article with a U among its attributes gets no margins on the press sketch.
    if (!mayusculas(papel.texto("Atributos")).contains(u'U')) leer_margenes(i, s);

    const QChar tipo = TipoTrabajo(r, c[i].principal);
    const auto dato = [&s](int texto, const QString& valor, bool clave = false, bool casilla = false) {
      s.datos.append({St(texto), valor, clave, casilla});
    };
    dato(267, parte(i, "Impr."), true);
    // The header leaves pages and size out when there are several components, so they stand here.
    if (m_varios && !por_ejemplar(i).isEmpty()) {
      if (tipo == u'P') dato(237, paginas(i));
      if (u"PTN"_s.contains(tipo)) dato(tipo == u'P' ? 238 : 268, medida(i, "Dim. Acabado"));
    }
    if (m_varios) dato(241, parte(i, "Tintas"), true);
    s.datos.append({St(260) + u':', medida(i, "Dim. Impresión"), true});
    dato(269, parte(i, "Impreso De"));
    if (!parte(i, "Dim. Pliego").isEmpty()) dato(270, medida(i, "Dim. Pliego"));
    // The box stands at the last of the figures that it corrects.
    const bool casilla = m_ruta && o.INCLUIR_CASILLAS, con_aumento = !m_ruta || o.MOSTRAR_TIEMPOS;
    // An increase that is not to be shown counts as 0. That drops its line and at the same time
    // moves the box to the printed quantity.
    const double aumento = con_aumento ? numero(i, "Aumento") : 0;
    dato(271, fmt(parte(i, "Cant. Impr.")), true, casilla && aumento == 0);
    if (aumento > 0) dato(272, fmt(parte(i, "Aumento")), false, casilla);
    dato(273, booleanaSiNo(valor_si(parte(i, "Tiro/Retiro"))));
    // Types L and R and digital jobs have no line for plates.
    if (tipo != u'L' && tipo != u'R' && !c[i].datos.digital_pf) dato(274, parte(i, "Planchas"));
    if (const QStringList reparto = leer_reparto(i); !reparto.isEmpty()) dato(275, reparto.join(u'\n'));
    return s;
  }

  void leer_margenes(size_t i, TSeccionHoja& s) const
  {
    // Without a single margin defined, the heading is left out as well.
    if (!algun_margen_definido(c[i].principal, r)) return;
    s.titulo_margenes = St(261);
    const tmargenes m = a_leer_margenes(c[i].principal, r);
    const std::pair<int, double> todos[] = {
        {262, m.pinza}, {263, m.salida}, {264, m.escuadra}, {265, m.contraescuadra}, {266, m.calle}};
    for (const auto& [texto, cm] : todos)
      if (cm > 0)
        s.margenes.append(
            {St(texto), medidas_pulgadas ? FormatoImpreso(realat_limpio(cm)) + u' ' + St(706) : milimetros(cm)});
  }

  // "2 hojas completas", but "2 complete sheets": English adjectives have no plural.
  static QString adjetivo(int texto, int numero)
  {
    return IdiomaEjecutable() == IDIOMA_INGLES ? St(texto) : texto_con_numero(St(texto), numero);
  }

  // How the pages of a component lie on its different press sheets.
  QStringList leer_reparto(size_t i) const
  {
    std::array<QString, 4> partes;
    // The layout is stored in four fields, "Planas 1" to "Planas 4", which are taken apart
    // together.
    for (size_t n = 0; n < partes.size(); ++n)
      partes[n] = mayusculas(r_lvp_por_nombre(c[i].principal, r, u"Planas "_s + QString::number(n + 1)));
    tdatos_planas planas = a_leer_campos_internos(partes);
    // The totals have to be worked out before total_pliegos is tested. With none the list stays
    // empty, and the caller leaves the entry out.
    a_calcular_totales_datos_pliegos(planas);
    QStringList lineas;
    if (planas.total_pliegos <= 0) return lineas;
    for (const tgrupo_planas& grupo : planas.completos)
      if (grupo.numero > 0)
        lineas << componer_singular_plural(St(276), grupo.numero) + u' ' + adjetivo(277, grupo.numero) + St(278) +
                      grupo.tintas + St(279);
    const auto tintas = [](int k) { return St(281) + u"%1+%1"_s.arg(k) + St(279); };
    // The index is the number of colours on each side, hence the start at 1: a 2 in tr_medios[4]
    // gives a line for two with "4+4".
    for (int k = 1; k <= 7; ++k)
      if (const int n = planas.tr_medios[k]; n > 0) lineas << componer_singular_plural(St(280), n) + tintas(k);
    for (int k = 1; k <= 7; ++k)
      if (const int n = planas.tr_duplicados[k]; n > 0)
        lineas << componer_singular_plural(St(276), n) + u' ' + adjetivo(282, n) + tintas(k);
    if (planas.repeticiones > 0)
      lineas << St(283) + QString::number(planas.repeticiones) + St(284) + parte(i, "Tintas") + St(279);
    return lineas;
  }

  // ---- Materials and operations ----

  QString de_componente(size_t i) const
  {
    return m_varios && !c[i].nombre.isEmpty() ? u" ("_s + mayusculas(c[i].nombre) + u')' : QString();
  }

  void leer_materiales(size_t i)
  {
    // Papers and other articles are held back, so that within a component films, plates and inks
    // come first, then paper, then the rest.
    QList<TPartidaHoja> papeles, otros;
    // Components are counted from 1 there and from 0 here.
    for (const TLineaMaterial& linea : LeerLineasMaterial(c[i].principal, r, int(i) + 1, true)) {
      const bool papel = linea.clase == TLineaMaterial::PAPEL, otro = linea.clase == TLineaMaterial::OTRO;
      // Each kind has its own test. Films, plates and inks go when they cost nothing. Paper goes
      // only when its amount is the text "0", so an empty amount keeps it. Other articles need a
      // quantity and stay even if they cost nothing.
      if (!papel && !otro && textoan(linea.importe) == 0) continue;
      if (papel && linea.importe == u"0"_s) continue;
      if (otro && linea.cantidad.isEmpty()) continue;
      TPartidaHoja p;
      nombrar(linea, i, p);
      // Paper of a job with an A among its attributes shows the number of copies in place of its
      // own quantity.
      const QString cantidad =
          papel && mayusculas(parte(i, "Atrib.")).contains(u'A') ? fmt(copias(i)) : con_unidad(linea);
      // Each line of the same sheet has the same number of figures, two or three. Paper therefore
      // gets an empty text where the others have a box.
      if (m_ruta)
        p.cifras = {cantidad, !papel && o.INCLUIR_CASILLAS ? caja : QString()};
      else
        p.cifras = {cantidad, fmt(CosteAInterfaz(linea.coste, linea.unidad)), fmt(linea.importe)};
      p.clave = papel && m_ruta;
      (papel ? papeles : otro ? otros : h.materiales) << p;
    }
    h.materiales += papeles + otros;
  }

  // "20.5 Kg"; pieces need no word.
  static QString con_unidad(const TLineaMaterial& linea)
  {
    const QString cantidad = fmt(UnidadesAInterfaz(linea.cantidad, linea.unidad));
    // A line without a unit is treated as pieces.
    return linea.unidad.isEmpty() || a_texto_a_unidad_medida(linea.unidad) == int(TUnidad::Unidad)
               ? cantidad
               : cantidad + u' ' + a_texto_unidad_medida_a_texto_interfaz(linea.unidad);
  }

  void nombrar(const TLineaMaterial& linea, size_t i, TPartidaHoja& p)
  {
    p.codigo = linea.articulo;
    // Paper and other articles return from within the switch with their description finished.
    // Films, plates and inks leave it by break and get the component's name added at the end.
    switch (linea.clase) {
      case TLineaMaterial::PAPEL:
        // Without a paper type there is nothing to describe it by, so the job's own text and
        // remarks stand in.
        p.descripcion = parte(i, "Tipo Soporte").isEmpty() ? parte(i, "Trabajo") + u' ' + parte(i, "Obs.")
                                                           : descripcion_articulo_soporte(r, c[i].principal);
        return;
      case TLineaMaterial::FOTOLITOS:
      case TLineaMaterial::PLANCHAS:
        p.codigo = mayusculas(St(linea.clase == TLineaMaterial::PLANCHAS ? 180 : 179));
        break;
      case TLineaMaterial::TINTA:
        // An ink without a valid code is called by text 708 and looked up under that. The lookup
        // does not go through articulo, so a missing ink brings no message.
        if (!NombreValido(p.codigo)) p.codigo = St(708);
        p.descripcion = TRegistro(rar, u"Código"_s, p.codigo).texto("Descripción").left(100);
        break;
      case TLineaMaterial::OTRO: {
        const TRegistro ficha = articulo(linea.articulo, 10018);
        p.descripcion = !ficha                                  ? linea.tipo  // as the job has it
                        : ficha.texto("Tipo Soporte").isEmpty() ? ficha.texto("Descripción")
                                                                : descripcion_articulo_soporte(rar, ficha.valor);
        return;
      }
    }
    p.descripcion = (p.descripcion + de_componente(i)).trimmed();
  }

  // "2.5h" are hours, a plain number is what a unit costs.
  static QString horas(const QString& texto)
  {
    const bool son = texto.endsWith(u'h', Qt::CaseInsensitive);
    // The "h" is cut off and put back after a blank: "2.5h" gives "2.5 h". An empty text stays
    // empty, which cifras_taller relies on to leave out the box.
    return son               ? fmt(texto.chopped(1).trimmed()) + u" h"_s
           : texto.isEmpty() ? texto
                             : fmt(realat(0, 4, textoan(texto)));
  }

  void leer_operaciones(size_t i)
  {
    for (const TLineaOperacion& linea : LeerLineasOperacion(c[i].paralelo, r == rot ? rot2 : rpr2, int(i) + 1)) {
      // A line needs both a cost and units to appear.
      if (textoan(linea.importe) == 0 || linea.unidades.isEmpty()) continue;
      const tdatos_operacion ficha = TarjetaDeLinea(r == rot ? rot2 : rpr2, c[i].paralelo, linea.operacion);
      // A missing card brings one message for each operation, but the line is still printed.
      if (!ficha.encontrada && !std::exchange(m_avisados[linea.operacion], true))
        h_mensaje_key(St(10049) + linea.operacion + u'.');
      TPartidaHoja p{linea.operacion, linea.descripcion, {}};
      // Cuts the note in braces out of the description. In "Fold {by hand}" the braces stand at 5
      // and 13, so 9 characters go and the trimming below leaves "Fold". Without a closing brace
      // only the opening one is removed.
      if (const qsizetype nota = p.descripcion.indexOf(u'{'); nota >= 0)
        p.descripcion.remove(nota, qMax(nota, p.descripcion.indexOf(u'}', nota)) - nota + 1);
      p.descripcion = p.descripcion.trimmed();
      if (ficha.es('I')) p.descripcion += de_componente(i);
      p.cifras = m_ruta ? cifras_taller(linea, ficha)
                        : QStringList{fmt(linea.unidades), horas(linea.produccion), horas(linea.preparacion),
                                      fmt(linea.importe)};
      h.operaciones << p;
    }
  }

  QStringList cifras_taller(const TLineaOperacion& linea, const tdatos_operacion& ficha) const
  {
    QString unidades = fmt(linea.unidades), produccion = horas(linea.produccion),
            preparacion = horas(linea.preparacion);
    // A U operation loses its production figure here, before the boxes are decided, so it gets no
    // box for it either. The test for "1" has to look at linea, because the local text is already
    // empty.
    if (ficha.es('U')) {
      produccion.clear();
      if (!o.MOSTRAR_OPERACIONES_UNITARIAS && linea.produccion == u"1"_s) unidades.clear();
    }
    // Boxes are decided before the times are cleared below. With times hidden, the worker still
    // finds a box to fill in wherever there was a figure.
    const QString caja_produccion = o.INCLUIR_CASILLAS && !produccion.isEmpty() ? caja : QString(),
                  caja_preparacion = o.INCLUIR_CASILLAS && !preparacion.isEmpty() ? caja : QString();
    // Costed per unit, both are money, which is no business of the shop floor.
    if (!o.MOSTRAR_TIEMPOS || ficha.por_unidades()) produccion = preparacion = QString();
    // Five columns in fixed order; what does not apply is an empty text, so that the rest keep
    // their places.
    return {unidades, produccion, caja_produccion, preparacion, caja_preparacion};
  }

  // ---- Costs ----

  struct TBeneficio {
    // Amounts of money, not percentages.
    double todo, interno, externo;
  };
  TBeneficio beneficio() const
  {
    // The external profit is read as stored; which of the other two is stored and which is worked
    // out depends on the table and the number of components.
    TBeneficio b{0, 0, suma("Margen Ext.")};
    if (r == rot) {
      b.todo = suma("MARGEN");
      // An order stores its whole profit. With several components the internal part is what the
      // external one leaves; with a single one it is a percentage of material and internal
      // operations: 20 % on 300 and 200 gives 100.
      b.interno =
          m_varios ? b.todo - b.externo : numero(0, "Margen Int. %") / 100 * (suma("Material") + suma("Oper. Int."));
    } else {
      b.interno = suma("Margen Int.");
      // A single quote takes the difference between net price and cost, several components the sum
      // of both parts.
      b.todo = m_varios ? b.interno + b.externo : suma("TOTAL NETO") - suma("TOTAL");
    }
    return b;
  }

  static QString porcentaje(double de, double sobre, int decimales)
  {
    // Nothing to divide by gives an empty text and not a zero, and entre_parentesis then leaves
    // out the parentheses too.
    return sobre != 0 ? fmt(realat(0, decimales, de / sobre * 100)) : QString();
  }

  // A stored one, which holds more decimals than anybody reads.
  static QString margen(const QString& guardado)
  {
    return guardado.isEmpty() ? guardado : fmt(realat(0, 2, textoan(guardado)));
  }

  void sumar_costes()
  {
    // A heading is an entry without a value.
    const auto titulo = [this](int texto) { h.costes.append({St(texto), {}}); };
    const double total = suma("TOTAL");
    const auto entre_parentesis = [](const QString& x) { return x.isEmpty() ? x : u'(' + x + u"%) "_s; };
    // The share is that of the whole cost: 50 out of 200 is shown as 25 %, before the amount.
    const auto coste = [&](int texto, const char* nombre) {
      h.costes.append({St(texto), entre_parentesis(porcentaje(suma(nombre), total, 1)) + dinero(suma(nombre))});
    };
    titulo(296);
    coste(297, "Coste Fijo");
    coste(298, "Coste Variable");
    coste(299, "Material");
    coste(300, "Oper. Int.");
    coste(301, "Oper. Ext.");
    titulo(302);
    const TBeneficio b = beneficio();
    // Percentages of several components cannot be added up, so theirs is worked out from the sums;
    // a single component shows the stored one.
    const QString interno =
        m_varios ? porcentaje(b.interno, suma("Material") + suma("Oper. Int."), 2) : margen(parte(0, "Margen Int. %"));
    const QString guardado = parte(0, "Margen Ext. %");
    // The stored external percentage has precedence here, and only an empty one is worked out.
    const QString externo = guardado.isEmpty() ? porcentaje(b.externo, suma("Oper. Ext."), 2) : margen(guardado);
    h.costes.append({St(303), entre_parentesis(interno) + dinero(b.interno)});
    h.costes.append({St(304), entre_parentesis(externo) + dinero(b.externo)});
  }

  void sumar_totales()
  {
    const auto dato = [this](int texto, const QString& valor, bool clave = false) {
      h.totales.append({St(texto), valor, clave});
    };
    const double total = suma("TOTAL"), neto = suma("TOTAL NETO"), todo = beneficio().todo;
    dato(305, dinero(total), true);
    dato(306, dinero(todo), true);
    // Both shares are skipped when there is nothing to divide by; otherwise a bare "%" would be
    // printed.
    if (total != 0) dato(307, porcentaje(todo, total, 1) + u'%');
    if (neto != 0) dato(308, porcentaje(todo, neto, 1) + u'%');
    dato(309, dinero(neto), true);
    const double ejemplares = textoan(copias(0));
    // A quote of one component shows its stored unit price. Otherwise the net total is divided by
    // the copies of component 0, after rounding it as it is printed, so that both figures on the
    // sheet agree. With no copies the value stays empty.
    dato(310, r != rot && !m_varios ? fmt(parte(0, "P-U"))
              : ejemplares != 0     ? fmt(realat_precio_unitario(textoan(realat_total(neto)) / ejemplares))
                                    : QString());
    // Only an order that names its quote can be compared with it.
    if (r != rot || parte(0, "Pres.").isEmpty()) return;
    dato(311, dinero(suma("Total Presupuesto")), true);
    if (!parte(0, "DESV.").isEmpty()) dato(312, dinero(suma("DESV.")));
  }

  const trelacion r;
  const std::vector<TComponente>& c;
  const topciones_orden_trabajo& o;
  THojaTrabajo& h;
  const bool m_ruta, m_varios;
  const QString m_unidad;
  std::map<QString, bool> m_avisados;  // codes that are not there
};

void leer_imagen(const QString& archivo, const topciones_orden_trabajo& o, THojaTrabajo& h)
{
  if (archivo.isEmpty()) {
    if (!o.AVISAR_FALTA_IMAGEN) return;
    mensaje_sin_control_repeticion = true;
    return h_mensaje_key(St(879));
  }
  const QString tipo = QFileInfo(archivo).suffix().toUpper();
  const bool existe = fexiste(archivo);
  // An existing file of another type is passed over in silence. A name without a file goes on,
  // whatever its ending, and gets the message below.
  if (existe && tipo != u"JPG"_s && tipo != u"BMP"_s) return;  // another kind of document
  if (existe) h.imagen.load(RutaReal(archivo));
  // The image is still null both when the file is missing and when it cannot be loaded, so one
  // test covers both.
  if (h.imagen.isNull()) return h_mensaje_key(St(878) + archivo);
  // Only the file's name is shown. Backslashes become slashes first, so the part after the last
  // one is right for either kind of path.
  h.titulo_imagen = St(877) + u" ("_s + QString(archivo).replace(u'\\', u'/').section(u'/', -1) + u"):"_s;
}
}

QString TituloHojaTrabajo(trelacion principal, const QString& numero, TListadoTrabajo listado,
                          const topciones_orden_trabajo& opciones)
{
  const QString que = principal == rot ? opciones.NOMBRE + u' ' + numero : St(224) + numero;
  return listado == TListadoTrabajo::HojaRuta ? que : St(223) + que;
}

bool LeerHojaTrabajo(trelacion principal, const QString& clave, TListadoTrabajo listado,
                     const topciones_orden_trabajo& opciones, THojaTrabajo& hoja)
{
  hoja = {};
  // The reader takes m_ruta from the sheet when it is built, so the kind has to be set before that
  // and after the reset.
  hoja.listado = listado;
  TComponentesConjunto trabajo;
  {
    // Lock and cursor guard cover just this block: pointing at the job and loading its components
    // belong together, in this order. Afterwards the reader works on the components held in
    // trabajo.
    const TBloqueo bloqueo(principal);
    const TCursorGuardado cursor(principal);
    if (!ApuntarTrabajo(principal, clave)) {
      h_mensaje_key(St(10120) + u": "_s + clave + u'.');
      return false;
    }
    if (!LeerComponentesTrabajoApuntado(principal, principal == rot ? rot2 : rpr2, true, trabajo)) {
      MensajePresupuestoOTIncompleto(principal == rot);
      return false;
    }
  }
  if (!TLectorHoja(principal, trabajo, opciones, hoja).Leer()) return false;
  // A letterhead that cannot be loaded brings a message, but the sheet is still made.
  if (!opciones.ARCHIVO_MEMBRETE.isEmpty() && !hoja.membrete.load(RutaReal(opciones.ARCHIVO_MEMBRETE)))
    h_mensaje_key(St(225) + opciones.ARCHIVO_MEMBRETE);
  // The picture is the first document of component 0, and quotes do not get one.
  if (principal == rot && opciones.IMPRIMIR_IMAGEN)
    leer_imagen(r_lvp_por_nombre(trabajo.componente[0].principal, rot, u"Documento 1"_s), opciones, hoja);
  return true;
}
