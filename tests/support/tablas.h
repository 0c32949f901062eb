#pragma once
// Tables for tests: fresh, with their first records and the sample company.
#include <gtest/gtest.h>

#include "common/Txt.h"
#include "support/entorno.h"
#include "support/mostrar.h"
#include "tables/relacion.h"

// The global handles of the named tables; all of them without names.
inline void CargarTablas(const QStringList& nombres = {})
{
  CarpetaPuestoNueva();
  r_vaciar_tabla_relaciones();
  path_servidor.clear();
  dialogos_sin_ventanas = {};
  bloqueos_activos = marcas_bloqueo_activas = true;
  CopiarFichero(carpeta_recursos() + "/inicial/config.cfg", "config.cfg");
  const std::pair<const char*, trelacion*> tablas[] = {
      {"cl", &rcl}, {"op", &rop},   {"pr1", &rpr1}, {"pr2", &rpr2}, {"ot", &rot}, {"ot2", &rot2},
      {"ar", &rar}, {"arm", &rarm}, {"pt", &rpt},   {"pth", &rpth}, {"pr", &rpr}, {"al", &ral},
      {"fa", &rfa}, {"rec", &rrec}, {"pe", &rpe},   {"pa", &rpa},   {"fp", &rfp}, {"ba", &rba},
      {"cf", &rcf}, {"ca", &rca},   {"sl", &rsl},   {"em", &rem},   {"ag", &rag}, {"co", &rco},
      {"ti", &rti}, {"ti2", &rti2}, {"pro", &rpro}, {"per", &rper}, {"us", &rus}, {"gp", &rgp}};
  for (const QString& pedida : nombres)
    ASSERT_TRUE(std::ranges::any_of(tablas, [&](const auto& t) { return pedida == t.first; }))
        << pedida.toStdString() << " is missing in the list above";
  for (const auto& [nombre, relacion] : tablas) {
    *relacion = 0;  // it may bear the number of another by now
    if (!nombres.isEmpty() && !nombres.contains(nombre)) continue;
    bool ok = false;
    r_cargar(*relacion, QString::fromLatin1(nombre), ok);
    ASSERT_TRUE(ok) << nombre;
    for (const char* carpeta : {"inicial", "ejemplo"}) {
      const QString archivo = carpeta_recursos() + u'/' + carpeta + u'/' + nombre + ".csv";
      int escritos = 0;
      QStringList desconocidos;
      if (!QFile::exists(archivo)) continue;
      ImportarPorNombres(*relacion, archivo, IMPORTAR_NUEVOS_Y_EXISTENTES, escritos, desconocidos, ok);
      ASSERT_TRUE(ok) << archivo.toStdString();
    }
  }
}

// A part of the record with that key; a null text when the record does not exist.
inline QString LeerParte(trelacion r, const QString& codigo, const QString& parte, const QString& clave = "Código")
{
  bool ok;
  r_apuntar_por_valor_parte_igual_sin_indice(r, clave, codigo, ok);
  tvalor v;
  if (!ok || r_ninguno(r) || !r_leer_valor_apuntado(r, v)) return {};
  const QString texto = r_lvp_por_nombre(v, r, parte);
  return texto.isNull() ? QString("") : texto;
}
