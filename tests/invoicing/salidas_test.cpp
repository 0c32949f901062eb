// Goods leave the store once, and what was delivered is billed once, whatever road a delivery note and its invoices
// take.
#include "invoicing/fixture_libros.h"

namespace
{
// A customer with one finished work and boxes, whose documents go by one letter: "N" is a delivery note with the work
// and 10 boxes, "A" and "B" are invoices of all that is open then; "Nw", "Aw" only of the work, "Ab" only of the boxes.
// "A.print" does something with one of them.
class TCliente
{
public:
  explicit TCliente(int numero) : m_numero(numero) {}

  void Dar(const QString& paso)
  {
    const QString letra = paso.section('.', 0, 0), que = paso.section('.', 1);
    static const std::map<QString, TPasoDocumento> pasos{{"print", TPasoDocumento::IMPRESO},
                                                         {"pdf", TPasoDocumento::EN_FICHERO},
                                                         {"charge", TPasoDocumento::COBRADO},
                                                         {"cancel", TPasoDocumento::ANULADO}};
    if (que.isEmpty()) {
      crear(letra);
    } else if (const auto p = pasos.find(que); p != pasos.end()) {
      PasarDocumento(tabla(letra), codigo(letra), p->second);
    } else if (que == "delete") {
      QStringList borrados;
      BorrarDocumentos(tabla(letra), {codigo(letra)}, borrados);
    } else {
      cambiar(letra, que);
    }
  }

  std::vector<TPendiente> PorFacturar() const
  {
    return PendientesDe(cliente(), TClaseDocumento::FACTURA, false, false);
  }
  QString Codigo() const { return QString::number(m_numero); }
  QString OT() const { return QString::number(1000 + m_numero); }

private:
  static bool es_nota(const QString& letra) { return letra.startsWith('N'); }
  static trelacion tabla(const QString& letra) { return es_nota(letra) ? ral : rfa; }
  TClientePendiente cliente() const { return {Codigo(), "Customer " + Codigo()}; }
  QString numero(const QString& letra) const { return QString::number(100 * m_numero + letra.at(0).unicode()); }
  QString codigo(const QString& letra) const { return ComponerCodigoFacturaAlbaran("1", numero(letra)); }
  static TLineaDocumento cajas(const QString& cantidad)
  {
    TLineaDocumento l;
    l.tipo = "A", l.codigo = "BOX", l.descripcion = "Boxes", l.cantidad = cantidad, l.importe = "25";
    return l;
  }

  void crear(const QString& letra) const
  {
    TNuevoDocumento n;
    n.documento.clase = es_nota(letra) ? TClaseDocumento::ALBARAN : TClaseDocumento::FACTURA;
    n.documento.codigo_socio = cliente().codigo, n.documento.socio = cliente().nombre;
    n.documento.fecha = "1/12/2026";
    n.empresa = "1", n.numero = numero(letra);
    n.pendientes = PendientesDe(cliente(), n.documento.clase, false, false);
    std::erase_if(n.pendientes, [&](const TPendiente& p) { return letra.endsWith(p.EsOT() ? 'b' : 'w'); });
    if (letra == "N") n.documento.lineas = {cajas("10")};
    EXPECT_EQ(CrearDocumento(n).resultado, TResultadoDocumento::HECHO) << letra.toStdString();
  }

  // On the tab of the document
  void cambiar(const QString& letra, const QString& que) const
  {
    TDocumentoComercial d = LeerDocumento(TRegistro(tabla(letra), "Código", codigo(letra)));
    const auto linea = std::ranges::find_if(d.lineas, &TLineaDocumento::EsArticulo);
    if (que == "back")
      d.estado = "E";
    else if (que == "unbill")
      linea->facturada = false;
    else if (que == "remove")
      d.lineas.erase(linea);
    else if (que.startsWith('='))
      linea->cantidad = que.mid(1);
    else
      d.lineas.push_back(cajas(que));
    EXPECT_EQ(GuardarDocumento(d), TResultadoDocumento::HECHO) << letra.toStdString();
  }

  int m_numero;
};

class Salidas : public Libros
{
};
}

TEST_F(Salidas, OnceWhateverTheRoad)
{
  struct {
    const char* que;
    const char* camino;
    double fuera;         // boxes
    QString ot;           // the work's state
    size_t por_facturar;  // lines that the next invoice is offered
  } casos[] = {
      {"delivered, then billed", "N N.print A A.print", 10, "F", 0},
      {"billed first", "N A A.print N.print", 10, "F", 0},
      {"listed by a file", "N N.pdf A A.print", 10, "F", 0},
      {"charged before its first print", "N A A.charge A.print", 10, "F", 0},
      {"charged, set back and printed", "N A A.charge A.back A.print", 10, "F", 0},
      {"another line, then charged", "N N.print A A.5 A.charge", 15, "F", 0},
      {"invoice cancelled", "N A A.print A.cancel", 0, "L", 2},
      {"invoice cancelled, delivered at last", "N A A.print A.cancel N.print", 10, "L", 2},
      {"invoice cancelled, the goods are with the customer", "N N.print A A.print A.cancel", 10, "L", 2},
      {"billed delivery note cancelled", "N N.print A A.print N.cancel", 10, "F", 0},
      {"the same before the invoice is printed", "N N.print A N.cancel", 0, "F", 0},
      {"and then it is", "N N.print A N.cancel A.print", 10, "F", 0},
      {"both cancelled", "N N.print A A.print N.cancel A.cancel", 0, "C", 1},
      {"billed apart, both cancelled, delivered at last", "N Aw Bb A.cancel B.cancel N.print", 10, "L", 2},
      {"the same in the other order", "N Aw Bb B.cancel A.cancel N.print", 10, "L", 2},
      {"delivered after its boxes were billed, that invoice cancelled", "N Ab A.print N.print A.cancel", 10, "L", 2},
      {"delivered after all of it was billed, invoice cancelled", "N A A.print N.print A.cancel", 10, "L", 2},
      {"boxes for a delivery note whose work has left", "Nw N.print N.10 N.print", 10, "L", 2},
      {"the same after the work was billed apart", "Nw A A.cancel N.10 N.print", 10, "L", 2},
      {"line taken off, billed elsewhere", "N A A.print A.remove B B.print", 10, "F", 0},
      {"the same on one that was set back", "N A A.print A.back A.remove B B.print A.print", 10, "F", 0},
      {"line taken off the billed delivery note", "N N.print A A.print N.remove", 10, "F", 0},
      {"more than the delivery note said", "N N.print N.=12 A A.print", 12, "F", 0},
      {"less on a printed invoice", "N A A.print A.=7", 7, "F", 0},
      {"another line on a printed invoice", "N A A.print A.5 A.back A.print", 15, "F", 0},
      {"another line on a billed delivery note", "N N.print A A.print N.5", 15, "F", 1},
      {"\"Billed\" taken off, billed again, first invoice cancelled", "N A A.print N.unbill B B.print A.cancel", 10,
       "L", 1},
      {"the same after the first one was deleted", "N A A.print A.delete N.unbill B B.print", 10, "F", 0},
      {"issued invoice deleted", "N N.print A A.delete", 10, "L", 2},
      {"delivery note set back and deleted", "N N.print A A.print N.back N.delete", 10, "F", 0},
  };
  int numero = 100;
  for (const auto& caso : casos)
    for (const int veces : {1, 2}) {  // whatever can be given again changes nothing more
      SCOPED_TRACE(caso.que + (" x" + std::to_string(veces)));
      TCliente cliente(++numero);
      anadir(rcl, {{"Código", cliente.Codigo()}, {"Nombre", "Customer " + cliente.Codigo()}});
      orden(cliente.OT(), "80", {{"Codigo Cliente", cliente.Codigo()}, {"Cliente", "Customer " + cliente.Codigo()}});
      cambiar(rar, "Código", "BOX", {{"Stock", "100"}});
      for (const QString& paso : QString(caso.camino).split(' ')) {
        cliente.Dar(paso);
        if (veces > 1 && paso.contains(QRegularExpression("print|charge|cancel|delete|back"))) cliente.Dar(paso);
      }
      EXPECT_EQ(100 - textoan(stock()), caso.fuera);
      EXPECT_EQ(ot(cliente.OT()), caso.ot);
      EXPECT_EQ(cliente.PorFacturar().size(), caso.por_facturar);
    }
}
