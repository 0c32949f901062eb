#include "costing_data/UnitOperacionesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "costing_data/costing_data.h"
#include "estimation/pru.h"

TFormOperacionesLista::TFormOperacionesLista()
    : TVentanaLista("FormOperacionesLista", "Pre and post print operations", rop, tarea::OP, "Operación")
{
  PonerFicha(&m_ficha);
  textos.nombre = St(775);
  textos.nuevo = "Add a new operation";
  textos.copiar = St(10890);
  textos.copiar_elegida = St(10889);
  textos.existentes = St(10888);
  textos.borrar_titulo = St(10892);
  textos.borrar_pregunta = St(10893);
  textos.opciones_listado = opcion_listado::FEMENINO;
  ListView->PonerColumnas({
      {"Operación", "Operation ID", 140},
      {"Descripción", "Description", 300},
      TColumna("Clase", "Type of costs", 110).Desempata("Descripción"),
      TColumna("Coste", "Cost", 90, TColumna::NUMERO).Desempata("Descripción"),
      {"Fecha Costes", "Costs date", 90, TColumna::FECHA},
  });
  ListView->conserva_sentido = true;
  ComponerLista(BUSCAR | NUEVO | COPIAR | LISTAR | EXPORTAR, {});
}

// Presses stand in the same table and have a list of their own.
bool TFormOperacionesLista::Linea(const tvalor& valor, QStringList& celdas, int& estado) const
{
  return leer_en_parte(valor, rop, "Atributos:I") == "N" && TVentanaLista::Linea(valor, celdas, estado);
}

QString TFormOperacionesLista::Celda(int columna, const tvalor& valor) const
{
  const QString id = ListView->Columnas().at(columna).id;
  const bool por_unidades = leer_en_parte(valor, rop, "Atributos:U") == "S";
  if (id == "Clase") return St(por_unidades ? 10886 : 10887);
  if (id == "Coste")
    return con_separador_decimal(r_lvp_por_nombre(valor, rop, por_unidades ? "Precio 1" : "Coste Hora Prod."));
  return TVentanaLista::Celda(columna, valor);
}

void AbrirOperacionesLista()
{
  TFormOperacionesLista lista;
  lista.MostrarModal();
}

void EditarOperacionOMaquina(const QString& codigo)
{
  if (!ApuntarPorParte(rop, "Operación", codigo)) return h_mensaje_key(St(10120) + ": " + codigo + ".");
  EsOperacionImpresion(codigo) ? EditarMaquinaApuntada() : EditarOperacionApuntada();
}
