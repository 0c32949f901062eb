// The portfolio listing: what customers still owe and what suppliers are still owed, by due date.
#include "admin/permisos.h"
#include "admin/servicios.h"
#include "common/Txt.h"
#include "tables/relacion.h"

namespace
{

struct tvencimiento {
  QString clave;  // yyyymmdd, empty without a due date
  QString fecha;
  QString documento;
  QString nombre;
  double importe = 0;
};

// Lets extraer read receipts and payments alike: which tables, what their parts are called, and
// the sign of the amounts.
struct torigen {
  trelacion relacion, socios;
  const char *documento, *codigo_socio, *nombre_socio, *pagado;
  QString cerrados;  // states in which nothing is owed; one without a state is open
  int signo;
};

QHash<QString, QString> nombres_por_codigo(trelacion socios)
{
  const int codigo = indice_parte_relacion_por_nombre(socios, QStringLiteral("Código"));
  const int nombre = indice_parte_relacion_por_nombre(socios, QStringLiteral("Nombre"));
  QHash<QString, QString> nombres;
  // With a repeated code the last name read stays.
  Recorrer(socios, [&](const tvalor& v) { nombres.insert(v.texto(codigo), v.texto(nombre)); });
  return nombres;
}

void extraer(const torigen& o, std::vector<tvencimiento>& vencimientos)
{
  const auto nombres = nombres_por_codigo(o.socios);
  const auto parte = [&](const char* nombre) { return indice_parte_relacion_por_nombre(o.relacion, QString(nombre)); };
  const int documento = parte(o.documento), fraccion = parte("Fracción"), codigo = parte(o.codigo_socio),
            nombre = parte(o.nombre_socio), fecha = parte("Fecha Vencimiento"), importe = parte("Importe"),
            pagado = parte(o.pagado), estado = parte("Estado");
  TVisibles visibles(o.relacion);
  const auto anadir = [&](const tvalor& v) {
    // With cerrados "CA" a record in state C or A is left out, whether in capitals or not. The
    // empty state is tested first because contains finds an empty text in any string.
    if ((!v.vacio(estado) && o.cerrados.contains(v.texto(estado), Qt::CaseInsensitive)) || !visibles.Ve(v)) return;
    tvencimiento t;
    t.fecha = v.texto(fecha);
    t.clave = texto_fecha_a_aaaammdd(t.fecha);
    t.documento = v.texto(documento);
    if (const QString f = v.texto(fraccion); !f.isEmpty()) t.documento += u' ' + f;
    // The name in the partner's own record wins; the one in the document serves when that is
    // missing or empty.
    t.nombre = nombres.value(v.texto(codigo));
    if (t.nombre.isEmpty()) t.nombre = v.texto(nombre);
    // A receipt of 100 with 30 collected counts 70, a payment of 100 with 30 paid counts -70.
    t.importe = o.signo * (textoan(v.texto(importe)) - textoan(v.texto(pagado)));
    vencimientos.push_back(std::move(t));
  };
  const size_t antes = vencimientos.size();
  PasadaEntera(o.relacion, [&] {
    // Drops what an earlier run over this table added, so a repeated pass does not double its
    // lines; those of the other table stay.
    vencimientos.resize(antes);
    Recorrer(o.relacion, anadir);
  });
}

// Writes the lines and keeps the balance; a month ends with its sum.
class TListadoCartera
{
public:
  void escribir(const std::vector<tvencimiento>& vencimientos)
  {
    if (vencimientos.empty()) escribir_linea(St(413));
    for (const tvencimiento& t : vencimientos) {
      // Closed before the members take the new line, since the sum is printed with the month still
      // in them. Lines without a date come first and get no month sum: m_mes is empty, so just the
      // sum is reset.
      if (t.clave.left(6) != m_mes) cerrar_mes();
      m_mes = t.clave.left(6);
      m_fecha = t.fecha;
      m_suma_mes += t.importe;
      m_saldo += t.importe;
      // 10, 18 and 24 characters with two blanks make the 54 of linea; two amounts of 12 with
      // their blanks bring it to 80.
      linea(Format(FechaAInterfaz(t.fecha), 10, 0) + u' ' + Format(t.documento, 18, 0) + u' ' + Format(t.nombre, 24, 0),
            t.importe);
    }
    cerrar_mes();
  }
  bool ok() const { return m_ok; }

private:
  void linea(const QString& texto, double importe)
  {
    escribir_linea(Format(texto, 54, 0) + u' ' + Format(realat_total(importe), 12, 1) + u' ' +
                   Format(realat_total(m_saldo), 12, 1));
  }
  void cerrar_mes()
  {
    if (!m_mes.isEmpty()) {
      linea(texto_mm_aaaa_a_nombre_mes_aaaa(texto_fecha_a_mm_aaaa(m_fecha)), m_suma_mes);
      escribir_linea({});
    }
    m_suma_mes = 0;
  }
  void escribir_linea(const QString& texto)
  {
    bool ok;
    r_listado_linea(texto, ok);
    // One failed line keeps m_ok false to the end.
    m_ok = m_ok && ok;
  }

  QString m_mes, m_fecha;
  double m_suma_mes = 0, m_saldo = 0;
  bool m_ok = true;
};

}

void p_escribir_informe_cobros_pagos(trelacion clientes, trelacion pagos, trelacion proveedores, const QString& listado,
                                     trelacion recibos, bool& ok)
{
  ok = false;
  if (pagos == 0 && recibos == 0) {
    d_track(QStringLiteral("Eve cartera sin tablas"));
    return;
  }
  std::vector<tvencimiento> vencimientos;
  // Takes the progress message away on each way out from here.
  const auto fin = qScopeGuard([] { h_espere_out(); });
  if (recibos != 0) {
    h_espere(St(10232), 0.1);
    extraer(
        {recibos, clientes, "Código Factura", "Código Cliente", "Cliente", "Importe Cobrado", QStringLiteral("CA"), 1},
        vencimientos);
  }
  if (pagos != 0) {
    h_espere(St(10233), 0.4);
    extraer({pagos, proveedores, "Código Pedido", "Código Proveedor", "Proveedor", "Importe Pagado",
             QStringLiteral("PA"), -1},
            vencimientos);
  }
  h_espere(St(10235), 0.7);
  // Text order of yyyymmdd is date order, with undated amounts first; on the same day receipts
  // stay ahead of payments.
  std::ranges::stable_sort(vencimientos, {}, &tvencimiento::clave);
  h_espere(St(10236), 0.8);
  // 938 for payments alone, 939 for receipts alone, 937 for both.
  const int titulo = recibos == 0 ? 938 : pagos == 0 ? 939 : 937;
  r_listado_inicializar(listado, St(titulo), QString(), lineas_por_pagina_listados, 80, 0, 0, 513, 0, ok);
  if (!ok) return;
  TListadoCartera salida;
  salida.escribir(vencimientos);
  bool cerrado;
  r_listado_finalizar(cerrado);
  ok = salida.ok() && cerrado;
}
