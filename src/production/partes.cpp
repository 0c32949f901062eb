#include "production/partes.h"

#include "common/Txt.h"
#include "production/production.h"
#include "tables/relacion.h"

namespace
{
QDateTime momento(const QString& fecha, const QString& hora)
{
  return QDateTime(QDate::fromString(fecha, "d/M/yyyy"), QTime::fromString(hora, "h:m"));
}
}

QString OperacionConComponente(const QString& operacion, const QString& componente)
{
  return componente.isEmpty() ? operacion : operacion + " [" + componente + ']';
}

tparte_produccion LeerParte(const TRegistro& r)
{
  tparte_produccion p;
  p.id = r.texto("ID");
  p.ot = r.texto("Nº OT");
  p.trabajo = r.texto("Trabajo");
  p.producto = r.texto("Producto");
  p.operacion = r.texto("Cod. Operacion");
  p.componente = r.texto("Componente");
  p.recurso = r.texto("Cod. Recurso");
  p.operario = r.texto("Cod. Operario");
  p.tipo_incidencia = r.texto("Tipo Incidencia");
  p.observaciones = r.texto("Observaciones");
  const int fase = r.entero("Tipo");
  p.fase = fase >= tparte_produccion::PRODUCCION && fase <= tparte_produccion::INCIDENCIA
               ? fase
               : int(tparte_produccion::PREPARACION);
  p.abierto = mayusculas(r.texto("Estado")) == "A";
  p.a_preparacion = mayusculas(r.texto("Atributos")).contains(u'P');
  p.inicio = momento(r.texto("Fecha Inicio"), r.texto("Inicio"));
  p.fin = momento(r.texto("Fecha Fin"), r.texto("Fin"));
  p.horas = r.numero("Tiempo");
  p.conformes = r.numero("Conforme");
  p.no_conformes = r.numero("No Conforme");
  p.planchas = r.numero("Planchas");
  p.tinta = r.numero("Tinta");
  p.productividad = r.texto("Productividad");
  p.merma = r.texto("% Merma");
  return p;
}

TPartesProduccion LeerPartesOT(const QString& numero)
{
  TPartesProduccion partes;
  QSet<QString> leidos;
  for (const trelacion r : {rpt, rpth})
    for (const TRegistro& registro : TRegistro::todos(r, "Nº OT", numero))
      if (const QString id = registro.texto("ID"); !leidos.contains(id)) {
        leidos << id;
        partes.push_back(LeerParte(registro));
      }
  return partes;
}

bool AlgunParteAbierto(const TPartesProduccion& partes)
{
  return std::any_of(partes.begin(), partes.end(), [](const tparte_produccion& p) { return p.abierto; });
}

TDatosAcumulados LeerDatosAcumuladosOperacion(const TPartesProduccion& partes, const QString& operacion,
                                              const QString& componente)
{
  TDatosAcumulados suma;
  double* const horas[] = {&suma.preparacion, &suma.produccion, &suma.limpieza, &suma.mantenimiento, &suma.incidencias};
  for (const tparte_produccion& p : partes) {
    if (!misma_clave(p.operacion, operacion) || !misma_clave(p.componente, componente)) continue;
    suma.hay = true;
    suma.abierto = suma.abierto || p.abierto;
    suma.incidencia_abierta = suma.incidencia_abierta || (p.abierto && p.fase == tparte_produccion::INCIDENCIA);
    *horas[p.FaseDeCoste() - 1] += p.horas;
    suma.conformes += p.conformes;
    suma.no_conformes += p.no_conformes;
    suma.planchas += p.planchas;
    suma.tinta += p.tinta;
  }
  return suma;
}

// ---- Changing them ----

namespace
{
void escribir(TRegistro& r, const tparte_produccion& p)
{
  const auto numero = [](double x) { return x != 0 ? realat_limpio(x) : QString(); };
  const auto dia = [](const QDateTime& t) { return t.toString("dd/MM/yyyy"); };
  const auto hora = [](const QDateTime& t) { return t.toString("HH:mm"); };
  const QString recurso = TRegistro(rop, "Operación", p.operacion).texto("Cód. Recurso");
  const double dias = double(p.inicio.msecsTo(p.fin)) / 86400000;
  const QString tiempo = !p.fin.isValid() ? QString() : dias >= 0 ? time_a_texto_hora(dias) : QString("--");
  // Read again, a moment in the night when the clocks go back may be the hour before: what was measured stays.
  const bool medido = std::abs(r.numero("Tiempo") - dias * 24) < 1.02 &&
                      r.texto("Fecha Inicio") + r.texto("Inicio") == dia(p.inicio) + hora(p.inicio) &&
                      r.texto("Fecha Fin") + r.texto("Fin") == dia(p.fin) + hora(p.fin);
  const std::pair<const char*, QString> partes[] = {{"Nº OT", p.ot},
                                                    {"Trabajo", p.trabajo},
                                                    {"Producto", p.producto},
                                                    {"Cod. Operacion", p.operacion},
                                                    {"Componente", p.componente},
                                                    {"Cod. Recurso", recurso.isEmpty() ? p.recurso : recurso},
                                                    {"Cod. Operario", p.operario},
                                                    {"Tipo", enteroat(p.fase)},
                                                    {"Tipo Incidencia", p.tipo_incidencia},
                                                    {"Atributos", p.a_preparacion ? "P" : ""},
                                                    {"Observaciones", p.observaciones},
                                                    {"Fecha Inicio", dia(p.inicio)},
                                                    {"Inicio", hora(p.inicio)},
                                                    {"Fecha Fin", dia(p.fin)},
                                                    {"Fin", hora(p.fin)},
                                                    {"Tiempo", medido ? r.texto("Tiempo") : tiempo},
                                                    {"Conforme", numero(p.conformes)},
                                                    {"No Conforme", numero(p.no_conformes)},
                                                    {"Planchas", numero(p.planchas)},
                                                    {"Tinta", numero(p.tinta)},
                                                    {"Productividad", p.productividad},
                                                    {"% Merma", p.merma},
                                                    {"Estado", p.abierto ? "A" : "C"}};
  for (const auto& [parte, texto] : partes) r.poner(QString::fromUtf8(parte), texto);
}

int mayor_id(trelacion r)
{
  int mayor = 0;
  const int parte = indice_parte_relacion_por_nombre(r, "ID");
  Recorrer(r, [&](const tvalor& v) { mayor = std::max(mayor, textoae(v.texto(parte))); });
  return mayor;
}

bool en_produccion(const QString& ot)
{
  return ot.isEmpty() || TRegistro(rot, "Nº OT", ot).texto("Estado") == "R";
}
}

TResultadoParte AbrirParte(tparte_produccion& parte)
{
  TOperacion apertura({rot, rpt, rpth});
  if (!en_produccion(parte.ot)) return TResultadoParte::OT_NO_LISTADA;
  TRegistro nuevo = TRegistro::nuevo(rpt);
  parte.id = enteroat(std::max({nuevo.entero("ID"), mayor_id(rpt) + 1, mayor_id(rpth) + 1}));
  parte.abierto = true;
  parte.fin = {};
  escribir(nuevo, parte);
  nuevo.poner("ID", parte.id);
  apertura.anadir(nuevo);
  apertura.confirmar();
  return TResultadoParte::HECHO;
}

TResultadoParte CerrarParte(const tparte_produccion& leido, const tparte_produccion& parte)
{
  TOperacion cierre({rot, rpt, rpth});
  TRegistro registro(rpt, "ID", parte.id);
  if (!registro) return TResultadoParte::NO_ESTA;
  if (mayusculas(registro.texto("Estado")) != "A") return TResultadoParte::YA_CERRADO;
  tparte_produccion cerrado = parte;
  cerrado.abierto = false;
  if (parte.ot == leido.ot && parte.componente == leido.componente) {  // it goes along when its job loses a component
    const tparte_produccion ahora = LeerParte(registro);
    cerrado.ot = ahora.ot;
    cerrado.componente = ahora.componente;
  }
  escribir(registro, cerrado);
  if (!cerrado.ot.isEmpty() && !OTEnProduccion(TRegistro(rot, "Nº OT", cerrado.ot).texto("Estado"))) {
    cierre.anadir(rpth, registro.valor);
    cierre.quitar(registro);
    try {
      SaldarOT(cerrado.ot);
    } catch (const TTrabajoIncompleto& error) {  // its report is closed all the same
      d_track(error.mensaje());
    }
  } else
    cierre.escribir(registro);
  cierre.confirmar();
  return TResultadoParte::HECHO;
}

TResultadoParte CorregirParte(const tparte_produccion& leido, const tparte_produccion& parte)
{
  TOperacion correccion({rot, rpt});
  TRegistro registro(rpt, "ID", parte.id);
  if (!registro) return TResultadoParte::NO_ESTA;
  if (LeerParte(registro) != leido) return TResultadoParte::CAMBIADO;
  if (parte.ot != registro.texto("Nº OT") && !en_produccion(parte.ot)) return TResultadoParte::OT_NO_LISTADA;
  escribir(registro, parte);
  bool ok;
  RegistrarModificacionValor(rpt, registro.valor, ok);
  correccion.escribir(registro);
  correccion.confirmar();
  return TResultadoParte::HECHO;
}

void SeguirComponentes(const QString& ot, const QString& destino, const QList<std::pair<QString, QString>>& nombres)
{
  if (!rpt || !rpth) return;
  TOperacion cambio({rpt, rpth});
  for (const trelacion r : {rpt, rpth})
    for (TRegistro& parte : TRegistro::todos(r, "Nº OT", ot)) {
      const auto nombre =
          std::ranges::find_if(nombres, [&](const auto& n) { return misma_clave(n.first, parte.texto("Componente")); });
      if (nombre != nombres.end()) parte.poner("Componente", nombre->second);
      parte.poner("Nº OT", destino);
      cambio.escribir(parte);
    }
  cambio.confirmar();
}

void TrasladarPartes(const QString& ot, trelacion de, trelacion a)
{
  if (!de || !a) return;
  TOperacion traslado({rpt, rpth});
  QList<TRegistro> pasados;
  for (const TRegistro& parte : TRegistro::todos(de, "Nº OT", ot)) {
    if (mayusculas(parte.texto("Estado")) == "A") continue;
    if (!TRegistro(a, "ID", parte.texto("ID"))) traslado.anadir(a, parte.valor);
    pasados << parte;
  }
  if (pasados.isEmpty()) return;
  traslado.quitar(pasados);
  traslado.confirmar();
}

void EliminarPartes(trelacion r, const QStringList& ids)
{
  TOperacion borrado({r});
  QList<TRegistro> registros;
  for (const QString& id : ids)
    if (TRegistro registro(r, "ID", id); registro) registros << registro;
  if (registros.isEmpty()) return;
  borrado.quitar(registros);
  borrado.confirmar();
}

QString MotivoParte(TResultadoParte resultado)
{
  switch (resultado) {
    case TResultadoParte::HECHO:
      break;
    case TResultadoParte::NO_ESTA:
      return "This job report is not there any more: it was deleted, or its work order was completed.";
    case TResultadoParte::YA_CERRADO:
      return "This job report was closed elsewhere meanwhile. Its figures stay.";
    case TResultadoParte::CAMBIADO:
      return "Somebody else has changed this job report since you opened it. It has not been stored, because that "
             "would undo those changes.$Note what you have changed, close with \"Cancel\" and open it again.";
    case TResultadoParte::OT_NO_LISTADA:
      return "This work order is no longer in production. Please choose another one.";
  }
  return {};
}
