#pragma once
#include "ui/ventana.h"

// A box with the text of a file that others may change while the window is open: letters, notes.
class TTextoCompartido
{
public:
  void Poner(TVentana& ventana, const QString& caja, const QString& leido)
  {
    m_ventana = &ventana;
    m_caja = caja;
    m_leido = leido;
    ventana.PonerTexto(caja, leido);
    m_puesto = ventana.Texto(caja);
  }
  bool Cambiado() const { return m_ventana && m_ventana->Texto(m_caja) != m_puesto; }  // by the user
  // ahora: the text as the file holds it. False: storing would undo what somebody else wrote, and the user knows.
  bool Comprobar(const QString& ahora) const
  {
    if (!Cambiado() || ahora == m_leido || ahora == m_ventana->Texto(m_caja)) return true;
    return m_ventana->Rechazar(
        m_caja,
        "Somebody else has changed this text since you opened it. It has not been stored, because that would undo "
        "those changes.$Copy what you have written, close with \"Cancel\" and open it again.");
  }

private:
  TVentana* m_ventana = nullptr;
  QString m_caja, m_leido, m_puesto;
};
