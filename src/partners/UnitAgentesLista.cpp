#include "partners/UnitAgentesLista.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "partners/UnitAgentes.h"
#include "partners/partners.h"
#include "tables/relacion.h"
#include "ui/operacion.h"

TFormAgentesLista::TFormAgentesLista()
    : TVentanaLista("FormAgentesLista", "Commercial agents tabs", rag, tarea::AG), m_ficha(new TFormAgentes)
{
  PonerFicha(m_ficha.get());
  textos.nombre = St(780);
  textos.nuevo = St(10275);
  textos.borrar_titulo = St(10319);
  textos.borrar_pregunta = St(10320);
  ListView->PonerColumnas({
      {"Código", "ID", 90},
      {"Nombre", "Name", 220},
      {"Población", "Town", 150},
      {"% Comision", "% Commission", 80, TColumna::NUMERO},
  });
  ListView->PonerSeleccion(TLista::UNA);
  ListView->PonerOrdenable(false);
  ComponerLista(NUEVO | LISTAR, {});
}

TFormAgentesLista::~TFormAgentesLista() = default;

void TFormAgentesLista::FormShow()
{
  AlVerse(this, [] { MostrarSugerencia(St(1021), false); });
  Cargada = false;
  TVentanaLista::FormShow();
}

void AbrirAgentesLista()
{
  TFormAgentesLista lista;
  lista.MostrarModal();
}
