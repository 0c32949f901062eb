// An offer as PDF in a company with 50,000 quotes, against its texts and its letterhead painted straight into a file.
#include <QPdfWriter>

#include "estimation/pru.h"
#include "estimation/registros.h"
#include "medir.h"
#include "printing/printing.h"
#include "puesto.h"
#include "reports/reports.h"
#include "support/papel.h"
#include "support/presupuestos.h"

namespace
{
// Orders and receipts of many years; the last ones are still to be billed and charged.
void llenar_riesgo(int registros)
{
  for (const trelacion r : {rot, rrec}) {
    r_rewrite(r);
    for (int i = 0; i < registros; ++i) {
      tvalor v;
      const bool pendiente = i > registros - 500;
      r_evp_por_nombre(v, r, "Código Cliente", QString::number(1 + i % 12));
      r_evp_por_nombre(v, r, "Estado", pendiente ? (r == rot ? "A" : "E") : r == rot ? "F" : "C");
      r_evp_por_nombre(v, r, r == rot ? "TOTAL NETO" : "Importe", "100");
      bool ok;
      r_write_valor(r, v, ok);
    }
    r_close(r);
    bool ok;
    r_indice_rehacer(r, {}, ok);
  }
}

void cargar_tablas()
{
  CargarTablas({{"pr1", &rpr1},
                {"pr2", &rpr2},
                {"cl", &rcl},
                {"cf", &rcf},
                {"op", &rop},
                {"ar", &rar},
                {"co", &rco},
                {"ot", &rot},
                {"rec", &rrec}});
  TEmpresaConPresupuestos::Llenar(50000);
  llenar_riesgo(50000);
  bloqueos_activos = marcas_bloqueo_activas = true;
}

void pintar_sin_mas(const QList<TEscrito>& textos, const QString& membrete, const QString& archivo)
{
  QPdfWriter pdf(archivo);
  pdf.setPageSize(QPageSize(QPageSize::A4));
  pdf.setPageMargins({});
  QPainter pintor(&pdf);
  const double por_mm = pdf.logicalDpiX() / 25.4;
  pintor.setRenderHint(QPainter::LosslessImageRendering);
  pintor.drawImage(QRectF(QPointF(25, 12) * por_mm, QSizeF(160, 25.4) * por_mm), QImage(membrete));
  for (const TEscrito& t : textos) {
    QFont letra(t.letra.family());
    letra.setPointSizeF(t.letra.pixelSize() / 20.0);
    letra.setBold(t.letra.bold());
    pintor.setFont(letra);
    pintor.drawText(QPointF(t.x, t.y) * por_mm, t.texto);
  }
}
}

int main(int argc, char** argv)
{
  TPuestoMedido puesto(argc, argv);
  cargar_tablas();
  CrearVersionesIniciales();

  TOferta oferta{.presupuestos = {"25000/1"}, .version = "ENGLISH", .iva = {true, "21"}};
  oferta.archivo = puesto.carpeta.filePath("oferta.pdf");
  topciones_oferta opciones;
  LeerOpcionesOferta(oferta.version, opciones);
  TCartaOferta carta;
  if (!LeerCartaOferta(oferta, opciones, carta)) qFatal("no letter");
  const QList<TEscrito> textos = LeerPagina(TPaginas(DocumentoOferta(carta, opciones, {210, 297})), 1);
  comparar(
      "offer as PDF", 40,
      [&] {
        if (!a_imprimir_oferta_cliente(oferta)) qFatal("not printed");
      },
      [&] { pintar_sin_mas(textos, RutaReal(opciones.ARCHIVO_MEMBRETE), puesto.carpeta.filePath("otro.pdf")); });

  comprobar_riesgo_presupuestos = true;
  tvalor emitido;  // those that have left already are not asked for
  if (!leer_registro(rpr1, "Estado", "E", emitido)) qFatal("no issued quote");
  tvalor cliente;
  bool ok;
  r_evp_por_nombre(cliente, rcl, "Código", r_lvp_por_nombre(emitido, rpr1, "Codigo Cliente"));
  r_evp_por_nombre(cliente, rcl, "Riesgo Maximo", "1000000000");
  r_anadir_valor(rcl, cliente, ok);
  const QStringList uno{a_leer_presupuesto_variante(rpr1, emitido)};
  comparar("Print ... to its dialog", 10, [&] { ImprimirOferta(uno); }, {});
  comparar("customer's risk", 10, [] { RiesgoCliente("3"); }, {});
}
