#include "production/desviacion.h"

#include "common/Txt.h"
#include "estimation/lineas.h"
#include "estimation/pru.h"
#include "ui/interfaz.h"

namespace
{
struct TLado {
  QString nombre;
  TPartida partida;
};
using TLados = std::vector<TLado>;

double importe(const TPartida& p)
{
  return textoan(p.importe);
}

bool iguales(const TPartida& a, const TPartida& b)
{
  return textoan(a.cantidad) == textoan(b.cantidad) && textoan(a.coste) == textoan(b.coste) && importe(a) == importe(b);
}

class TAnalisisDesviacion
{
public:
  TAnalisisDesviacion(const TComponentesConjunto& presupuesto, const TComponentesConjunto& ot,
                      TInformeDesviacion& informe)
      : m_presupuesto(presupuesto), m_ot(ot), m_informe(informe)
  {
  }

  void Hacer()
  {
    for (size_t i = 0; i < m_presupuesto.componente.size(); ++i) {
      const TComponente &p = m_presupuesto.componente[i], &o = m_ot.componente[i];
      m_nombre = m_presupuesto.componente.size() > 1 ? u' ' + p.nombre : QString();
      Fijas(p.principal, o.principal);
      Comparar(Materiales(p.principal, rpr1), Materiales(o.principal, rot), false);
      Comparar(Operaciones(p.paralelo, rpr2), Operaciones(o.paralelo, rot2), true);
    }
    std::stable_sort(m_informe.lineas.begin(), m_informe.lineas.end(),
                     [](const auto& a, const auto& b) { return a.desviacion > b.desviacion; });
  }

private:
  // The media, then films, plates and ink: each has its place in the record.
  void Fijas(const tvalor& presupuesto, const tvalor& ot)
  {
    const auto soporte = [](trelacion r, const tvalor& v) {
      return TPartida{r_lvp_por_nombre(v, r, "Nº Kgs"), r_lvp_por_nombre(v, r, "Coste Un."),
                      r_lvp_por_nombre(v, r, "Soporte")};
    };
    Fija(St(963), soporte(rpr1, presupuesto), soporte(rot, ot));
    const int primera = indice_parte_relacion_por_nombre(rpr1, "FB I") - 2,
              ultima = indice_parte_relacion_por_nombre(rpr1, "TI I") - 2,
              primera_ot = indice_parte_relacion_por_nombre(rot, "FB I") - 2;
    const auto terna = [](const tvalor& v, int i) { return TPartida{v.texto(i), v.texto(i + 1), v.texto(i + 2)}; };
    for (int i = primera; primera > 0 && primera_ot > 0 && i <= ultima; i += 3)
      Fija(TraducirNombreCampoSistema(r_descriptor(rpr1)->parte(i).nombre), terna(presupuesto, i),
           terna(ot, primera_ot + i - primera));
  }

  void Fija(const QString& concepto, const TPartida& presupuesto, const TPartida& ot)
  {
    if (importe(presupuesto) != importe(ot)) Anadir(concepto, presupuesto, ot, {});
  }

  static TLados Materiales(const tvalor& v, trelacion r)
  {
    TLados lados;
    for (const TLineaMaterial& linea : LeerLineasMaterial(v, r, 1, false))
      if (linea.clase == TLineaMaterial::OTRO)
        lados.push_back({mayusculas(linea.articulo), {linea.cantidad, linea.coste, linea.importe}});
    return lados;
  }

  static TLados Operaciones(const tvalor& v, trelacion r)
  {
    TLados lados;
    for (const TLineaOperacion& linea : LeerLineasOperacion(v, r, 1)) {
      QString coste = linea.produccion;
      if (coste.contains(u'h', Qt::CaseInsensitive)) {
        const auto horas = [](const QString& texto) {
          return textoan(texto.section(u'h', 0, 0, QString::SectionCaseInsensitiveSeps));
        };
        coste = realat_limpio(horas(linea.preparacion) + horas(linea.produccion)) + u'h';
      }
      const QString unidades = linea.unidades.trimmed() == "-" ? linea.cantidad_defecto : linea.unidades;
      lados.push_back({mayusculas(linea.operacion), {unidades, coste, linea.importe}});
    }
    return lados;
  }

  // Each line is matched once: the same operation may stand in a job twice.
  void Comparar(const TLados& presupuesto, TLados ot, bool operaciones)
  {
    for (const TLado& p : presupuesto) {
      const auto o = std::find_if(ot.begin(), ot.end(), [&](const TLado& x) { return x.nombre == p.nombre; });
      if (o == ot.end()) {
        if (!operaciones || importe(p.partida) != 0) Anadir(p.nombre, p.partida, {}, {});
        continue;
      }
      if (!iguales(p.partida, o->partida)) Anadir(p.nombre, p.partida, o->partida, operaciones ? "100%" : "");
      ot.erase(o);
    }
    for (const TLado& o : ot)
      if (!operaciones || importe(o.partida) != 0)
        Anadir(o.nombre, {}, o.partida, importe(o.partida) != 0 ? "100%" : "");
  }

  // sin_base: the percentage where the quote had no amount
  void Anadir(const QString& concepto, const TPartida& presupuesto, const TPartida& ot, const QString& sin_base)
  {
    const double antes = importe(presupuesto), desviacion = importe(ot) - antes;
    m_informe.lineas.push_back({concepto + m_nombre, presupuesto, ot, desviacion,
                                antes != 0 ? realat(0, 1, desviacion / antes * 100) + u'%' : sin_base});
  }

  const TComponentesConjunto &m_presupuesto, &m_ot;
  TInformeDesviacion& m_informe;
  QString m_nombre;
};

void sumar(const TComponentesConjunto& ot, TInformeDesviacion& informe)
{
  for (const TComponente& c : ot.componente) {
    informe.presupuesto += textoan(r_lvp_por_nombre(c.principal, rot, "Total Presupuesto"));
    informe.desviacion += textoan(r_lvp_por_nombre(c.principal, rot, "DESV."));
  }
  informe.ot =
      informe.presupuesto + informe.desviacion;  // as it was estimated: what the shop has added is told elsewhere
}

// Empty: the analysis was made.
QString analizar(const QString& numero, TInformeDesviacion& informe, QString& titulo)
{
  const TRegistro orden = LeerTrabajo(rot, numero);
  if (!orden) return St(10120) + ".";
  if (orden.texto("Pres.").isEmpty()) {
    titulo = St(10146);
    return St(10147);
  }
  const TRegistro origen = LeerTrabajo(rpr1, orden.texto("Pres."));
  if (!origen) return St(10148);
  const TCursorGuardado cursor(rpr1), cursor_ot(rot);
  origen.apuntar();
  orden.apuntar();
  TComponentesConjunto presupuesto, ot;
  if (!LeerComponentesTrabajoApuntado(rpr1, rpr2, true, presupuesto) ||
      !LeerComponentesTrabajoApuntado(rot, rot2, true, ot))
    return "The job is incomplete, so it cannot be compared.";
  if (presupuesto.componente.size() != ot.componente.size())
    return "The work order no longer has the same components as its quote, so they cannot be compared.";
  TAnalisisDesviacion(presupuesto, ot, informe).Hacer();
  sumar(ot, informe);
  return informe.lineas.empty() ? St(10150) : QString();
}
}

bool AnalizarDesviacion(const QString& ot, TInformeDesviacion& informe)
{
  informe = {};
  QString motivo, titulo;
  {
    h_espere(St(10149), 0);
    const auto acabar = qScopeGuard([] { h_espere_out(); });
    motivo = analizar(ot, informe, titulo);
  }
  if (motivo.isEmpty()) return true;
  bool ok;
  if (titulo.isEmpty())
    h_mensaje_key(motivo);
  else
    h_mensaje_box(titulo, motivo, ok);
  return false;
}
