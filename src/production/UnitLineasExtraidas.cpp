#include "production/UnitLineasExtraidas.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "quotes/quotes.h"
#include "tables/relacion.h"
#include "tables/search/buscador.h"
#include "ui/campos.h"

using namespace ui;

namespace
{
struct TPalabras {
  const char *ventana, *titulo, *explicacion, *busca;
  int nombre, extraidas, una;  // numbers of the string table
};

const TPalabras& palabras(TFormLineasExtraidas::TClase clase)
{
  static const TPalabras todas[] = {
      {"FormOperacionesExtraidas", "Operations extracted from the work orders",
       "This window breaks down each of the operations of the WOs. It's a very practical tool for the daily management "
       "of production and, together with the analysis tool, lets get reports on ongoing or past operations.",
       "Operacion", 10885, 10878, 10879},
      {"FormMaterialesExtraidos", "Materials extracted from the work orders",
       "This window breaks down each of the materials of the WOs. It's a very practical tool for the daily management "
       "of purchasing and production and, together with the analysis tool, lets get reports on the materials needed or "
       "used.",
       "Articulo", 10872, 10870, 10871}};
  return todas[clase];
}

QList<TColumna> columnas(TFormLineasExtraidas::TClase clase)
{
  using enum TColumna::TTipo;
  const bool operaciones = clase == TFormLineasExtraidas::OPERACIONES;
  QList<TColumna> c{{"Nº OT", "No WO", 64, ENTERO},
                    {"Fecha OT", St(474), 64, FECHA},
                    {"Compr. OT", "Compr.", 64, FECHA},
                    {"Cliente", St(101), operaciones ? 120 : 170},
                    {"Producto", St(346), operaciones ? 70 : 100},
                    {"Trabajo", "Job", operaciones ? 170 : 200}};
  if (operaciones)
    return c + QList<TColumna>{{"Componente", St(481), 60},
                               {"Operacion", St(473), 100},
                               {"Cantidad", St(290), 64, NUMERO},
                               {"Horas Preparacion", St(476), 60, NUMERO},
                               {"Horas Produccion", St(477), 60, NUMERO},
                               {"Velocidad", St(638), 76, NUMERO},
                               {"Horas Total", St(475), 60, NUMERO},
                               {"Coste Unitario", St(479), 60, NUMERO},
                               {"Coste", St(288), 70, NUMERO},
                               {"Aumento", St(478), 65, NUMERO},
                               {"% Aumento", St(480), 75, NUMERO},
                               {"Atributos", "External", 60}};
  return c + QList<TColumna>{{"Componente", St(481), 60},       {"Articulo", St(689), 100},
                             {"Cantidad", St(290), 64, NUMERO}, {"Precio", St(479), 60, NUMERO},
                             {"Importe", St(288), 70, NUMERO},  {"Proveedor", St(113), 80},
                             {"Tipo Soporte", St(690), 80},     {"Gr", St(medidas_usa ? 10998 : 115), 65, NUMERO},
                             {"Dim. Soporte", St(482), 70},     {"Nº Resmas", St(483), 60, NUMERO}};
}

TAnalisis analisis(TFormLineasExtraidas::TClase clase)
{
  using I = TInforme;
  if (clase == TFormLineasExtraidas::OPERACIONES)
    return {.nombre = St(463),
            .agrupar = {"Operacion", "Producto", "Cliente"},
            .fechas = {"Fecha OT"},
            .sumar = {"Coste", "Horas Total", "Horas Preparacion", "Horas Produccion", "Cantidad", "Aumento"},
            .promediar = {"Velocidad", "Horas Total", "Horas Preparacion", "Horas Produccion", "Aumento",
                          "Coste Unitario", "Coste", "Cantidad", "% Aumento"},
            .informes = {I::SumasPromedios("Operacion"), I::SumasPromedios("Cliente"), I::Suma("Coste", "Operacion"),
                         I::Suma("Horas Total", "Cliente"), I::Suma("Coste", "Producto"),
                         I::Evolucion("Horas Total", "Fecha OT")},
            .elegir_antes = {"Cantidad", "Velocidad", "Coste Unitario"},
            .elegir_salvo = "Operacion",
            .femenino = true};
  return {
      .nombre = St(464),
      .agrupar = {"Articulo", "Producto", "Cliente", "Componente", "Proveedor", "Tipo Soporte", "Gr", "Dim. Soporte"},
      .fechas = {"Fecha OT"},
      .sumar = {"Importe", "Cantidad", "Nº Resmas"},
      .promediar = {"Precio", "Cantidad"},
      .informes = {I::SumasPromedios("Articulo"), I::SumasPromedios("Cliente"), I::Suma("Importe", "Articulo"),
                   I::Suma("Importe", "Cliente"), I::Suma("Importe", "Proveedor"), I::Promedio("Precio", "Articulo")},
      .elegir_antes = {"Cantidad", "Precio"},
      .elegir_salvo = "Articulo"};
}
}

TFormLineasExtraidas::TFormLineasExtraidas(TClase clase, std::vector<tvalor> lineas, const QString& alcance)
    : TVentanaLista(palabras(clase).ventana, palabras(clase).titulo, clase == OPERACIONES ? ropots : rarots, tarea::OT,
                    "Nº OT"),
      m_clase(clase),
      m_lineas(std::move(lineas)),
      m_alcance(alcance)
{
  const TPalabras& p = palabras(clase);
  maximizada = true;
  textos.nombre = St(p.nombre);
  textos.existentes = St(p.extraidas);
  textos.opciones_listado = clase == OPERACIONES ? opcion_listado::FEMENINO : 0;
  PonerColumnas();
  PonerAnalisis(analisis(clase));
  ComponerLista(BUSCAR | LISTAR | EXPORTAR | ANALIZAR, p.explicacion, {}, {}, {"Customer and / or work, etc.:"});
  Mostrar("ButtonBorrar", false);
  PonerTexto("ButtonEditar", "View WO");
}

// Empty cells come before those that hold a 0.
void TFormLineasExtraidas::PonerColumnas()
{
  ListView->PonerColumnas(columnas(m_clase));
  for (const TColumna& c : ListView->Columnas()) {
    if (c.tipo != TColumna::NUMERO) continue;
    const auto lleno = [this, id = c.id](int fila) { return ListView->Texto(fila, id).isEmpty() ? 0.0 : 1.0; };
    ListView->PonerCriterios(c.id, {c.id, lleno});
  }
}

QStringList TFormLineasExtraidas::ElementosBusqueda() const
{
  return FormPrincipal->ListaNombresClientes;
}

void TFormLineasExtraidas::RellenarLista(bool& ok)
{
  const QString busqueda = buscado = Busqueda();
  const QString partes =
      QString(palabras(m_clase).busca) + "/Nº OT/Cliente/Producto/Trabajo/Trabajo 2/Trabajo 3/Trabajo 4/Fecha OT";
  TBuscador buscador(relacion, partes, busqueda, ok);
  if (!ok) return;
  const QList<TColumna> columnas = ListView->Columnas();
  QList<int> lugares;
  for (const TColumna& c : columnas) lugares << indice_parte_relacion_por_nombre(relacion, c.id);
  const auto celda = [&](int i, const tvalor& v) {
    const QString texto = v.texto(lugares.at(i));
    if (columnas.at(i).id == "Atributos") return booleanaSiNo(texto.contains(u'E', Qt::CaseInsensitive));
    if (const QString& id = columnas.at(i).id; !texto.isEmpty() && (id == "Coste Unitario" || id == "Precio"))
      return realat(0, 4, textoan(texto));
    if (columnas.at(i).tipo == TColumna::FECHA) return texto_fecha_a_ddmmaa_interfaz(texto);
    return columnas.at(i).tipo == TColumna::NUMERO ? con_separador_decimal(texto) : texto;
  };
  ListView->Empezar();
  for (size_t n = 0; n < m_lineas.size(); ++n) {
    if (!busqueda.isEmpty() && !buscador.Acepta(m_lineas[n])) continue;
    QStringList celdas;
    for (int i = 0; i < columnas.size(); ++i) celdas << celda(i, m_lineas[n]);
    ListView->Anadir(QString::number(n), celdas);
  }
  ListView->Terminar();
  Cargada = true;
  PonerTexto("LabelResultado", busqueda.isEmpty() ? textos.existentes : St(10348));
  PonerNumero();
  ListViewChange();
}

void TFormLineasExtraidas::PonerNumero()
{
  TVentanaLista::PonerNumero();
  PonerTexto("LabelNumero", componer_singular_plural(St(palabras(m_clase).una), ListView->Filas()));
}

void TFormLineasExtraidas::EditarSeleccionado()
{
  const int fila = ListView->Seleccionada();
  if (fila < 0) return;
  const QString ot = ListView->Texto(fila, "Nº OT");
  if (!ApuntarTrabajo(rot, ot)) return h_mensaje_key(St(10120) + ": " + ot + ".");
  EditarOTApuntada();
}
