#include "tables/relacion.h"

#include "common/Txt.h"

// What the trace tells of a session's times.

static QString mm_ss(double segundos)
{
  const int s = qRound(segundos);
  return enteroat_ceros(s / 60, 2) + ":" + enteroat_ceros(s % 60, 2);
}

void TextoTiemposSesion(QString& texto)
{
  texto = " || Duracion: " + enteroat(DuracionSesionMinutos()) + " min. | ";
  if (minutos_descansos > 0)
    texto += "Sin descansos (" + enteroat(numero_descansos) + "): " + enteroat(DuracionSesionMinutosSinDescansos()) +
             " min. | ";
}

static QString tiempos_de_carga()
{
  static const char* nombres[] = {"|Presupuestos: ", "|OTs: ", "|Albaranes: ", "|Facturas: "};
  int total = 0;
  for (const auto& carga : estadistica_cargas) total += carga.numero;
  const int minimo_cargas = total > 25 ? 5 : 2;
  QString texto = "Tiempos medios de carga (";
  for (int i = 0; i < 4; ++i)
    if (const auto& carga = estadistica_cargas[i]; carga.numero >= minimo_cargas)
      texto += nombres[i] + realat(0, 2, double(carga.centesimas) / carga.numero / 100) + " seg|";
  return texto + ") | ";
}

static QString tiempos_de_busqueda(const testadistica_busqueda& busqueda, const QString& nombre)
{
  QString texto;
  if (busqueda.numero >= 1)
    texto += "Tiempo de primera busqueda de " + nombre + ": " + realat(0, 2, busqueda.primera / 100.0) + " seg | ";
  if (busqueda.numero >= 2)
    texto += "Tiempo medio de siguientes busquedas de " + nombre + " (" + enteroat(busqueda.numero - 1) +
             "): " + realat(0, 2, double(busqueda.siguientes) / (busqueda.numero - 1) / 100) + " seg | ";
  return texto;
}

void TextoTiemposProceso(QString& texto)
{
  static const char* bandas[] = {" (<1: ", " 1-2: ", " 2-5: ", " 5-10: ", " 10-20: ", " 20-50: ", " >50: "};
  const auto& e = estadistica_procesos;
  texto = " | Suma procesos: " + mm_ss(e.segundos) + "/" + enteroat(e.numero);
  if (e.numero > 0) texto += " (" + realat(0, 2, e.segundos / e.numero) + " seg)";
  if (const int minutos = DuracionSesionMinutosSinDescansos(); minutos > 0)
    texto += " [" + realat(0, 1, e.segundos / 60 / minutos * 100) + "%]/[" + realat(0, 1, double(e.numero) / minutos) +
             "/min]";
  QStringList por_banda;
  for (size_t i = 0; i < 7; ++i)
    por_banda << bandas[i] + mm_ss(e.segundos_banda[i]) + "/" + enteroat(e.numero_banda[i]);
  texto += por_banda.join(", ") + ") | " + " Procesos largos: " + procesos_largos + "· | " + tiempos_de_carga() +
           tiempos_de_busqueda(estadistica_busquedas[0], "presupuestos") +
           tiempos_de_busqueda(estadistica_busquedas[1], "OTs");
}
