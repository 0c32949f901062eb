#pragma once
// What is measured at every list that grows year by year, under the same names, so that their lines compare.
#include "admin/lista_registros.h"
#include "empresa.h"
#include "medir.h"

class TListaMedida
{
public:
  explicit TListaMedida(TVentanaRegistros& lista) : m_lista(lista)
  {
    lista.resize(1280, 720);
    lista.ListView->setFocus();
  }
  void Medir(const char* nombre, const std::function<void()>& trabajo, int rondas = 5)
  {
    comparar(nombre, rondas, [&] { trabajo(), Pintar(m_lista); }, {});
  }
  void Buscar(const QString& texto, bool rapida = true)
  {
    if (m_lista.Existe("CheckBoxBusquedaRapida")) m_lista.Marcar("CheckBoxBusquedaRapida", rapida);
    m_lista.PonerTexto("ComboBoxBuscar", texto);
    m_lista.Buscar(texto);
  }
  // Opening, showing all, sorting, selecting.
  void Empezar(int filas, const QStringList& columnas)
  {
    Medir("open on the last ones", [&] {
      m_lista.Cargada = false;
      m_lista.MostrarModal();
    });
    m_lista.show();
    Medir("show all", [&] { Buscar(St(600)); });
    Buscar(St(600));
    if (m_lista.ListView->Filas() < filas) qFatal("rows missing");
    for (const QString& columna : columnas)
      Medir(qPrintable("sort by " + m_lista.ListView->Columnas().at(m_lista.ListView->Columna(columna)).titulo),
            [&] { m_lista.ListView->Ordenar(columna); });
    Medir("select all", [&] {
      m_lista.ListView->clearSelection();
      m_lista.ListView->SeleccionarTodas();
    });
    Medir("select one", [&] { m_lista.ListView->Seleccionar(m_lista.ListView->Filas() / 2); });
    Medir("update a row", [&] { m_lista.ActualizarLineaSeleccionada(); });
  }
  void Encontrar(const char* nombre, const QString& texto, bool rapida = true)
  {
    Medir(nombre, [&] {
      Buscar(texto, rapida);
      if (m_lista.ListView->Filas() == 0) qFatal("nothing found");
    });
  }
  void BorrarMil()
  {
    Buscar(St(600));
    comparar("delete 1000", 1,
             [&] {
               for (int i = 0; i < 1000; i++) m_lista.ListView->Seleccionar(i * 20, i > 0);
               dialogos_sin_ventanas.respuestas = {true, true};
               m_lista.ButtonBorrarClick();
             },
             {});
    if (m_lista.ListView->NumeroSeleccionadas() > 0) qFatal("not deleted");
  }

private:
  TVentanaRegistros& m_lista;
};
