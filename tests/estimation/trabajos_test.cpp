#include "empresa.h"
#include "estimation/registros.h"

namespace
{
class Trabajos : public Empresa
{
protected:
  // A stitched brochure: cover and inside, quotes 1 and 2 of set 7.
  void revista()
  {
    anadir(rop, {{"Operación", "STITCH"}, {"Atributos", "UJ"}, {"Precio 1", "0.03"}, {"Coste Preparación", "15"}});
    presupuesto({{"Conjunto nº", "7"},
                 {"Trabajo", "Summer guide[Cover]"},
                 {"txt", "txt\\1"},
                 {"Cant. Acabado", "2000"},
                 {"Dim. Acabado", "21x29.6"},
                 {"Tintas", "4+4"},
                 {"Caracteristicas", "PGOE"},
                 {"Impr.", "OFF52-4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "300"}});
    poner_linea(0, {"STITCH", "Stitching#"});
    ASSERT_TRUE(calcular_apuntado());
    presupuesto({{"Conjunto nº", "7"},
                 {"Trabajo", "Summer guide[Inside]"},
                 {"txt", "txt\\2"},
                 {"Cant. Acabado", "2000x16"},
                 {"Dim. Acabado", "21x14.8"},
                 {"Tintas", "4+4"},
                 {"Caracteristicas", "PPE"},
                 {"Impr.", "OFF102-4"},
                 {"Tipo Soporte", "Coated matt"},
                 {"Gr", "115"}});
    poner_linea(0, {"STITCH", "Stitching#"});
    ASSERT_TRUE(calcular_apuntado());
  }
  void apuntar(const QString& clave)
  {
    ASSERT_TRUE(a_apuntar_rpr1_presupuesto_variante(rpr1, clave));
    ASSERT_TRUE(a_apuntar_rpr2_presupuesto_variante(rpr2, clave));
  }
};
}

TEST_F(Trabajos, ASetIsStitchedOnceAndSumsUp)
{
  revista();
  EXPECT_EQ(linea("STITCH", 6), "");
  EXPECT_EQ(linea("STITCH", 1), "Stitching");
  EXPECT_EQ(leer("Obs."), "32 Págs.");
  const double tripa = numero("TOTAL NETO");
  apuntar("1");
  EXPECT_EQ(linea("STITCH", 6), "75,00");
  const double cubierta = numero("TOTAL NETO");

  trelacion componentes = 0;
  ASSERT_TRUE(a_calcular_conjunto_creando_valor_valor_apuntado(rco, rpr1, componentes));
  EXPECT_EQ(r_cardinal(componentes), 2);
  EXPECT_NEAR(numero("TOTAL NETO", rco), cubierta + tripa, 1e-6);
  EXPECT_EQ(leer("Nº Ejemplares", rco), "2000");

  TEscalado e;
  e.cantidades = "2000/4000";
  std::vector<tfila_escalado> filas;
  ASSERT_TRUE(a_calcular_escalado_conjunto_valores_pasados(componentes, rpr2, e, filas));
  r_eliminar(componentes);
  ASSERT_EQ(filas.size(), 2u);
  EXPECT_NEAR(filas[0].importe, cubierta + tripa, 1e-6);
  EXPECT_EQ(filas[0].maquina[1], "OFF52-4");
  EXPECT_EQ(filas[0].maquina[2], "OFF102-4");

  // The last component takes what is left of a typed total.
  apuntar("2");
  cambiar(rpr1, {{"TOTAL NETO", "900"}});
  TOpcionesCalculo forzado;
  forzado.precio = TModoPrecio::Forzado;
  ASSERT_TRUE(calcular_apuntado(forzado));
  EXPECT_EQ(leer("TOTAL NETO"), "900,00");
  EXPECT_EQ(leer("Margen Int. %"), "40");

  TComponentesConjunto c;
  ASSERT_TRUE(LeerComponentesTrabajoApuntado(rpr1, rpr2, true, c));
  ASSERT_EQ(c.componente.size(), 2u);
  EXPECT_EQ(c.componente[0].nombre, "Cover");
  EXPECT_EQ(c.componente[1].datos.tipo, QChar('P'));
  EXPECT_EQ(leer("Número"), "2");
}

TEST_F(Trabajos, SheetsOfACarbonlessSetShareTheirPlates)
{
  for (const char* letras : {"PTH(2)O", "PTH(2)"}) {
    presupuesto({{"Conjunto nº", "8"},
                 {"Cant. Acabado", "40x50"},
                 {"Dim. Acabado", "21x14.8"},
                 {"Tintas", "1+0"},
                 {"Caracteristicas", letras},
                 {"Impr.", "OFF52-2"},
                 {"Dim. Impresión", "32x44"},
                 {"Art.", "NCR-TOP"}});
    ASSERT_TRUE(calcular_apuntado());
    EXPECT_EQ(leer("Planchas"), ultimo == 1 ? "1" : "0");
    EXPECT_EQ(leer("Obs."), "50 Juegos de 2 Hojas");
  }
}

TEST_F(Trabajos, CopiesOfAQuote)
{
  revista();
  apuntar("1");
  crear_directorio_por_nombre("txt");
  ASSERT_TRUE(ReemplazarArchivo("txt\\1.txt", QByteArray("long story")));

  // A new quote takes the next number that is free, and starts afresh.
  cambiar(rpr1, {{"Acep.", "S"}, {"Estado", "L"}});
  QString clave;
  ASSERT_TRUE(a_crear_copia_presupuesto_apuntado(rpr1, rpr2, clave));
  EXPECT_EQ(clave, "3/1");
  EXPECT_EQ(leer("Número"), "3");
  EXPECT_EQ(leer("Conjunto nº"), "");
  EXPECT_EQ(leer("Acep."), "N");
  EXPECT_EQ(leer("Estado"), "E");
  EXPECT_EQ(leer("Trabajo"), St(912) + " Summer guide[Cover]");
  EXPECT_EQ(TRegistro(rpr2, "Presupuesto", "3/1").texto("Operacion 1"),
            TRegistro(rpr2, "Presupuesto", "1/1").texto("Operacion 1"));
  EXPECT_EQ(ArchivoAString("txt\\3.txt").trimmed(), "long story");
  EXPECT_EQ(leer("Nº Presupuesto", rcf), "3");

  // A full first line keeps its end, the component's name.
  const QString larga = QString(93, 'x') + "[Cover]";
  cambiar(rpr1, {{"Trabajo", larga}});
  ASSERT_TRUE(a_crear_copia_presupuesto_apuntado(rpr1, rpr2, clave));
  EXPECT_EQ(leer("Trabajo"), larga);

  // A set, from whichever of its components. It has one description, that of the first.
  apuntar("2");
  ASSERT_TRUE(a_crear_copia_presupuesto_apuntado_conjunto(rpr1, rpr2, clave));
  EXPECT_EQ(clave, "5/1");
  EXPECT_EQ(TRegistro::todos(rpr1, "Conjunto nº", leer("Conjunto nº")).size(), 2);
  EXPECT_TRUE(fexiste("txt\\5.txt"));
  EXPECT_FALSE(fexiste("txt\\6.txt"));
}

TEST_F(Trabajos, NoImportedJobNamesAFileOutsideTheFolderOfDescriptions)
{
  tvalor v;
  r_evp_por_nombre(v, rpr1, "Número", "12");
  for (const char* ajeno : {"", "..\\cl", "txt\\..\\..\\cl", "txt/../cl", "cl\\1", "/etc/x", "txt"}) {
    r_evp_por_nombre(v, rpr1, "txt", QString(ajeno));
    EXPECT_EQ(TxtTrabajo(rpr1, v), "txt\\12") << ajeno;
  }
  r_evp_por_nombre(v, rpr1, "txt", "Txt\\OT5");
  EXPECT_EQ(TxtTrabajo(rpr1, v), "Txt\\OT5");
}

TEST_F(Trabajos, AWorkOrderOfSeveralComponentsJoinsNoneThatWasImported)
{
  anadir(rot, {{"Nº OT", "900"}, {"Conjunto nº", "7"}});
  for (const char* nombre : {"Job[Cover]", "Job[Inside]"}) presupuesto({{"Conjunto nº", "7"}, {"Trabajo", nombre}});
  QString ot;
  ASSERT_EQ(a_crear_ot_desde_presupuesto_apuntado(ot), TOrdenCreada::SI);
  EXPECT_EQ(ComponentesTrabajo(LeerTrabajo(rot, ot)).size(), 2);
  EXPECT_EQ(ComponentesTrabajo(LeerTrabajo(rot, "900")).size(), 1);
}

TEST_F(Trabajos, CopiesOfWorkOrders)
{
  for (int i = 1; i <= 2; ++i) {
    anadir(rot, {{"Nº OT", enteroat(i)},
                 {"Conjunto nº", "5"},
                 {"Estado", "C"},
                 {"Fin", "01/02/2024"},
                 {"Trabajo", "Guide"},
                 {"Material", "60"},
                 {"Oper. Int.", "40"},
                 {"TOTAL", "112"},
                 {"MARGEN", "8"},
                 {"Desviacion Real", "12"}});
    anadir(rot2, {{"Nº OT", enteroat(i)}});
  }
  QString clave;
  ASSERT_TRUE(a_crear_copia_ot_apuntada_conjunto(rot, rot2, clave));
  EXPECT_EQ(clave, "3");
  EXPECT_EQ(r_cardinal(rot), 4);
  EXPECT_EQ(r_cardinal(rot2), 4);
  EXPECT_EQ(leer("Estado", rot), "A");
  EXPECT_EQ(leer("Fin", rot), "");
  EXPECT_EQ(leer("Conjunto nº", rot), "1");
  EXPECT_EQ(textoan(leer("TOTAL", rot)), 100) << "the overrun was that of the other job";
  EXPECT_EQ(textoan(leer("MARGEN", rot)), 20);
}

TEST_F(Trabajos, ATemplateBringsItsOperations)
{
  tvalor d;
  r_evp_por_nombre(d, rpr2, "Operacion 9", "OLD");
  ASSERT_TRUE(a_actualizar_con_tipo_trabajo_valor_pasado(rpr2, d, "PAD", true));
  EXPECT_EQ(r_lvp_por_nombre(d, rpr2, "Operacion 1"), "PREPRESS");
  EXPECT_TRUE(r_lvp_por_nombre(d, rpr2, "Descripcion 1").endsWith('#'));
  EXPECT_EQ(r_lvp_por_nombre(d, rpr2, "Operacion 9"), "");
  ASSERT_TRUE(a_actualizar_con_tipo_trabajo_valor_pasado(rpr2, d, "UNKNOWN", true));
  EXPECT_EQ(r_lvp_por_nombre(d, rpr2, "Operacion 1"), "DESIGN");
}

TEST_F(Trabajos, WorkingDaysAndService)
{
  // 1 March 2024 is a Friday.
  EXPECT_EQ(a_dias_trabajo_entre_fechas("1/3/2024", "8/3/2024"), 5);
  EXPECT_EQ(a_dias_trabajo_entre_fechas("8/3/2024", "1/3/2024"), 0);
  r_apuntar_primer_valor(rca);
  cambiar(rca, {{"Fiesta 1", "4/3/2024"},
                {"Fiesta 2", "2/3/2024"},
                {"Vacaciones Desde", "7/3/2024"},
                {"Vacaciones hasta", "9/3/2024"}});
  EXPECT_EQ(a_dias_trabajo_entre_fechas("1/3/2024 10:30", "8/3/2024"), 3);
  EXPECT_EQ(a_service_level(0), 100);
  EXPECT_EQ(a_service_level(1), 95);
  EXPECT_EQ(a_service_level(2), 90);
  EXPECT_EQ(a_service_level(21), 0);
}

TEST_F(Trabajos, AlertsComeEachTimeUnlessTheyAreNotToBeRepeated)
{
  anadir(rcl, {{"Código", "99"},
               {"Alerta 1", "Asks for proofs"},
               {"Atributos Alerta 1", "PO"},
               {"Alerta 2", "Pays late"},
               {"Atributos Alerta 2", "PON"}});
  for (const int contexto : {6, 6, 7, 9}) MostrarAlertas("99", contexto);
  EXPECT_EQ(dialogos_sin_ventanas.mensajes,
            QStringList({"Asks for proofs", "Pays late", "Asks for proofs", "Asks for proofs"}));
}
