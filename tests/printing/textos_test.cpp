// What letters and other documents say of a job, without a window.
#include "admin/admin.h"
#include "estimation/pru.h"
#include "printing/email/carta_texto.h"
#include "printing/printing.h"
#include "support/tablas.h"

namespace
{
class Textos : public testing::Test
{
protected:
  using TPartes = std::initializer_list<std::pair<const char*, const char*>>;

  void SetUp() override
  {
    CargarTablas();
    QFile::copy(carpeta_recursos() + "/inicial/config.cfg", carpeta_puesto() + "/config.cfg");
    bool ok;
    a_leer_configuracion(ok);
    CrearVersionesIniciales();
    LeerOpcionesOferta("ENGLISH", opciones);
  }
  void TearDown() override { r_vaciar_tabla_relaciones(); }

  static tvalor anadir(trelacion r, TPartes partes)
  {
    tvalor v;
    for (const auto& [parte, texto] : partes) EXPECT_TRUE(r_evp_por_nombre(v, r, parte, texto)) << parte;
    bool ok;
    r_anadir_valor(r, v, ok);
    EXPECT_TRUE(ok);
    return v;
  }
  topciones_oferta opciones;
};
}

TEST_F(Textos, JobInOneLine)
{
  const tvalor dentro = anadir(rot, {{"Nº OT", "7"},
                                     {"Conjunto nº", "7"},
                                     {"Trabajo", "Programme [Inside]"},
                                     {"Dim. Acabado", "21x10"},
                                     {"Tintas", "1+1"}});
  anadir(rot, {{"Nº OT", "8"}, {"Conjunto nº", "7"}, {"Trabajo", "Programme [Cover]"}, {"Tintas", "4+0"}});
  EXPECT_EQ(LeerDescripcionExtendidaTrabajo({}, rot, rot2, dentro),
            "Inside. Size: 21 x 10 cm. Inks: 1+1. Cover. Inks: 4+0. ");

  // Priced in grams, told in pounds.
  const tvalor metrico = anadir(rot, {{"Nº OT", "9"}, {"Tipo Soporte", "Coated matt"}, {"Gr", "115"}});
  medidas_usa = true;
  const QString en_libras = LeerDescripcionExtendidaTrabajo({}, rot, rot2, metrico);
  medidas_usa = false;
  EXPECT_TRUE(en_libras.contains(" lb. ")) << en_libras.toStdString();
}

TEST_F(Textos, SeveralQuantitiesNeedNoColumns)
{
  TTrabajoOferta trabajo;
  trabajo.numero = "1500";
  trabajo.cantidades = {{"1.000", "50,00 €", "10,50 €", "60,50 €", "0,0605 €"}};
  TCartaOferta carta;
  carta.trabajos = {trabajo};
  carta.iva = {true, "21"};
  EXPECT_TRUE(
      CartaEnTexto(carta, opciones).contains("1.000 Copies: 50,00 € + VAT 10,50 € = 60,50 € (Unit price: 0,0605 €)"));
  carta.iva = {};
  EXPECT_TRUE(CartaEnTexto(carta, opciones).contains("1.000 Copies: 50,00 € (Unit price: 0,0605 €)"));
}

// A third of 10 three times: the last one takes what rounding leaves over.
TEST_F(Textos, ItemsAddUpToTheTotal)
{
  decimales_totales = 2;
  anadir(rpr1, {{"Número", "9"},
                {"Variante", "1"},
                {"Trabajo", "Envelopes and design"},
                {"Atrib.", "S"},
                {"TOTAL NETO", "10"},
                {"Oper. Int.", "2"},
                {"Material", "1"},
                {"Variable 1", "GONE"},
                {"Cantidad 1", "500"},
                {"Importe 1", "1"}});
  anadir(rpr2, {{"Presupuesto", "9/1"},
                {"Operacion 1", "DESIGN"},
                {"Descripcion 1", "Design and layout"},
                {"Cantidad 1", "2"},
                {"Importe 1", "1"},
                {"Operacion 2", "PACKING"},
                {"Descripcion 2", "Packing"},
                {"Cantidad 2", "1"},
                {"Importe 2", "1"}});
  bool ok;
  for (const trelacion r : {rpr1, rpr2}) r_indice_rehacer(r, {}, ok);
  TTrabajoOferta trabajo;
  ASSERT_TRUE(LeerTrabajoOferta("9/1", opciones, {}, trabajo));
  ASSERT_EQ(trabajo.componentes.size(), 1);
  const TNumerosOferta numeros(opciones);
  const QStringList lineas = trabajo.componentes.first().desglose;
  ASSERT_EQ(lineas.size(), 3) << lineas.join('|').toStdString();
  EXPECT_TRUE(lineas[0].startsWith("500 GONE: " + numeros.Importe(3.33)));
  EXPECT_TRUE(lineas[2].startsWith("1 Packing: " + numeros.Importe(3.34))) << lineas[2].toStdString();
}
