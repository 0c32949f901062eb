// A session at work: customers, quotes, stock movements and settings, made, changed and deleted as windows do it.
#include "common/Txt.h"
#include "diario.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"
#include "quotes/quotes.h"
#include "tables/relacion.h"

namespace
{
class TTrabajador
{
public:
  TTrabajador(const QString& nombre, TDiario& diario) : m_nombre(nombre), m_diario(diario)
  {
    dialogos_sin_ventanas.respuestas.clear();
    usuario_actual = nombre;
  }

  void paso()
  {
    const int que = m_azar.bounded(100);
    if (que < 15 || m_clientes.size() < 3)
      cliente_nuevo();
    else if (que < 40)
      cliente(que < 32);
    else if (que < 50 || m_presupuestos.size() < 2)
      presupuesto_nuevo();
    else if (que < 70)
      que < 62 ? presupuesto_guardar() : presupuesto_borrar();
    else if (que < 85)
      movimiento();
    else if (que < 90)
      que < 87 ? ajuste() : cliente_comun();
    else
      mirar();
  }

private:
  using tpropios = QMap<QString, QString>;  // this session's own records: key and mark
  QString marca() { return m_nombre + "." + QString::number(++m_marcas); }
  const QString& uno_de(const tpropios& propios)
  {
    return std::next(propios.begin(), m_azar.bounded(int(propios.size()))).key();
  }

  // One command of a user: an event of his program, whose end is what he trusts. `hacer` may give the key.
  void mandar(const QString& que, QString clave, const QString& estado, tpropios* propios,
              const std::function<bool(QString& clave)>& hacer)
  {
    m_diario.apuntar('?', que, clave, estado);
    bool ok = false;
    try {
      const TBloqueosDeSuceso suceso;
      ok = hacer(clave);
      suceso.terminar();
    } catch (const ErrorPrograma&) {
      ok = false;
    }
    m_diario.apuntar(ok ? '+' : 'x', que, clave, estado);
    if (!ok) QThread::msleep(20);
    if (!propios) return;
    if (ok && estado != "-")
      (*propios)[clave] = estado;
    else
      propios->remove(clave);  // after a failure it is left alone: both states are right
  }
  void quejarse(const QString& que, const QString& clave) { m_diario.apuntar('!', que, clave, m_nombre); }

  // Its own record must be there, and as it was left.
  bool leer(trelacion r, const QString& clave, const QStringList& partes, const QString& esperada, tvalor& v)
  {
    bool ok = false;
    r_apuntar_por_valor_parte_igual(r, "Código", clave, ok);
    if (!ok) return false;
    const bool esta = !r_ninguno(r) && r_leer_valor_apuntado(r, v);
    if (!esta || LeerMarca(r, v, partes) != esperada) quejarse(esta ? "holds something else" : "not found", clave);
    return esta;
  }

  void cliente_nuevo()
  {
    const QString m = marca(), clave = QString::number(m_azar.bounded(100, 1000)) + m;
    mandar("customer", clave, m, &m_clientes, [&](QString&) {
      dialogos_sin_ventanas.entradas = {clave};
      QString dada;
      bool ok = false;
      tnuevo_valor nuevo;
      r_apl_nuevo_valor(rcl, false, "cliente", nuevo, dada, ok);
      for (const QString& parte : marcas_cl) r_evp_por_nombre(nuevo.valor, rcl, parte, m);
      return ok && r_guardar_nuevo_valor(rcl, nuevo);
    });
  }
  void cliente(bool cambiar)
  {
    const QString clave = uno_de(m_clientes), antes = m_clientes[clave], m = cambiar ? marca() : "-";
    mandar("customer", clave, m, &m_clientes, [&](QString&) {
      const TBloqueo bloqueo(rcl);
      tvalor v;
      if (!leer(rcl, clave, marcas_cl, antes, v)) return false;
      if (cambiar) return escribir(rcl, v, marcas_cl, m);
      bool ok = false;
      r_eliminar_valor_apuntado(rcl, ok);
      return ok;
    });
  }
  static bool escribir(trelacion r, tvalor& v, const QStringList& partes, const QString& m)
  {
    for (const QString& parte : partes) r_evp_por_nombre(v, r, parte, m);
    bool ok = false;
    r_reemplazar_valor_apuntado(r, v, ok);
    return ok;
  }

  void presupuesto_nuevo()
  {
    mandar("quote", {}, marca_modelo, &m_presupuestos, [&](QString& clave) {
      return ApuntarTrabajo(rpr1, "1/1") && a_crear_copia_presupuesto_apuntado(rpr1, rpr2, clave);
    });
  }
  void presupuesto_guardar()
  {
    const QString clave = uno_de(m_presupuestos), antes = m_presupuestos[clave], m = marca();
    mandar("quote", clave, m, &m_presupuestos, [&](QString&) {
      TTrabajoAbierto trabajo;
      if (!situar(clave) || !trabajo.Abrir(rpr1, clave, TTrabajoAbierto::CAMBIAR)) return false;
      const TComponente& componente = trabajo.Componente(1);
      if (LeerMarca(rpr1, componente.principal, marcas_pr1) != antes ||
          LeerMarca(rpr2, componente.paralelo, marcas_pr2) != antes)
        quejarse("holds something else", clave);
      for (const QString& parte : marcas_pr1) trabajo.PonerParte(1, parte, m);
      for (const QString& parte : marcas_pr2) trabajo.PonerParteParalela(1, parte, m);
      TDescripcionAmpliada descripcion;
      if (!trabajo.LeerAmpliada(descripcion)) return false;
      trabajo.PonerAmpliada({m, {}, {}});
      return trabajo.Guardar();
    });
  }
  void presupuesto_borrar()
  {
    const QString clave = uno_de(m_presupuestos);
    mandar("quote", clave, "-", &m_presupuestos, [&](QString&) {
      if (!situar(clave)) return false;
      EliminarTrabajos(rpr1, rpr2, {clave});
      return true;
    });
  }
  bool situar(const QString& clave)
  {
    if (ApuntarTrabajo(rpr1, clave)) return true;
    quejarse("not found", clave);
    return false;
  }

  void movimiento()
  {
    const QString articulo = articulos_movidos[m_azar.bounded(int(articulos_movidos.size()))], documento = marca();
    const int cantidad = m_azar.bounded(1, 50);
    const QString tipo = QStringLiteral("RVC").at(m_azar.bounded(3));
    const int n = tipo == "C" ? cantidad : -cantidad;
    mandar("movement", articulo + ' ' + documento, QString::number(n), nullptr, [&](QString&) {
      bool ok = false;
      p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, articulo, tiempo_sistema_dd_mm_aaaa_hh_mm(), tipo, n, documento,
                                  tipo == "R" ? QString() : "2", "1.5", {}, {}, ok);
      return ok;
    });
  }

  void ajuste()
  {
    const QString clave = "KILL_" + m_nombre, m = marca();
    mandar("setting", clave, m, nullptr,
           [&](QString&) { return EscribirClaveLlana(path_servidor + "config.cfg", clave, m); });
  }

  // A card that everybody wants, opened under one name: its mark "in use" alone keeps them apart.
  void cliente_comun()
  {
    mandar("card", "1", "1", nullptr, [&](QString&) {
      const QScopedValueRollback todos(usuario_actual, QString("EVERYBODY"));
      const auto marcar = [](bool en_uso) {
        const TBloqueo bloqueo(rcl);
        bool ok = ApuntarPorParte(rcl, "Código", "1") && !(en_uso && ValorApuntadoEnUso(rcl));
        if (ok) (en_uso ? r_marcar_valor_apuntado_on : r_marcar_valor_apuntado_off)(rcl, marca_bloqueo, ok);
        return ok;
      };
      if (!marcar(true)) return false;
      const auto cerrar = qScopeGuard([&] {
        try {
          marcar(false);
        } catch (const ErrorPrograma&) {  // it lapses
        }
      });
      const int veces = TRegistro(rcl, "Código", "1").entero(parte_comun);
      QThread::msleep(5);
      TOperacion cambio({rcl});
      TRegistro suyo(rcl, "Código", "1");
      suyo.poner(parte_comun, QString::number(veces + 1));
      cambio.escribir(suyo);
      cambio.confirmar();
      return true;
    });
  }

  // A card or a list opens without the lock.
  void mirar()
  {
    try {
      tvalor v;
      const QString clave = uno_de(m_clientes);
      leer(rcl, clave, marcas_cl, m_clientes[clave], v);
    } catch (const ErrorES&) {  // it could not look, and says so
    }
  }

  QString m_nombre;
  TDiario& m_diario;
  QRandomGenerator m_azar{quint32(qHash(m_nombre))};
  int m_marcas = 0;
  tpropios m_clientes, m_presupuestos;
};
}  // namespace

void Trabajar(const QString& nombre, TDiario& diario, double segundos)
{
  TTrabajador trabajador(nombre, diario);
  QElapsedTimer reloj;
  for (reloj.start(); double(reloj.elapsed()) < segundos * 1000;) trabajador.paso();
}
