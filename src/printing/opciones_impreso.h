#pragma once
#include <QHash>
#include <variant>

#include "ui/letra.h"

// The kinds of printed documents, as TipoImpresoANombre names them.
namespace impreso
{
enum { OFERTA, ORDEN_TRABAJO, ALBARAN_VALORADO, ALBARAN_NO_VALORADO, PEDIDO_VALORADO, PEDIDO_NO_VALORADO, FACTURA };
constexpr bool EsAlbaran(int tipo)
{
  return tipo == ALBARAN_VALORADO || tipo == ALBARAN_NO_VALORADO;
}
constexpr bool EsPedido(int tipo)
{
  return tipo == PEDIDO_VALORADO || tipo == PEDIDO_NO_VALORADO;
}
constexpr bool EsValorado(int tipo)
{
  return tipo != ALBARAN_NO_VALORADO && tipo != PEDIDO_NO_VALORADO;
}
}

// The settings of a kind of printed document as one table of key, field and default: it drives the reader, the windows
// that change them and "Restore defaults". `T` is the record that holds them.
//
//   {"X_MEMBRETE", &topciones_oferta::X_MEMBRETE, "20"},
//   {"_NUMERO", &topciones_oferta::FONT_NUMERO, "Arial/12/0/S/S"},   // a font: five keys that end so
template <class T>
struct TOpcionImpreso {
  QString clave;
  std::variant<int T::*, double T::*, bool T::*, QString T::*, TLetra T::*> campo;
  QString defecto;
};

// The keys of one font: name, size, colour, bold, italic.
QStringList ClavesLetra(const QString& bloque);
// A font as its five texts, and a colour as it is stored (0x00BBGGRR).
TLetra LetraGuardada(const QStringList& valores);
QColor ColorGuardado(int valor);
int ColorAGuardar(const QColor& color);

// Every key with its default.
template <class T>
QList<std::pair<QString, QString>> ClavesConDefecto(const QList<TOpcionImpreso<T>>& tabla)
{
  QList<std::pair<QString, QString>> claves;
  for (const TOpcionImpreso<T>& opcion : tabla) {
    if (!std::holds_alternative<TLetra T::*>(opcion.campo)) {
      claves.append({opcion.clave, opcion.defecto});
      continue;
    }
    const QStringList nombres = ClavesLetra(opcion.clave), valores = opcion.defecto.split(u'/');
    for (int i = 0; i < valores.size(); ++i) claves.append({nombres[i], valores[i]});
  }
  return claves;
}

// Fills the record; `leer` gives the stored text of a key, or the default it is handed.
using TLectorOpciones = std::function<QString(const QString& clave, const QString& defecto)>;
template <class T>
void LeerOpcionesImpreso(const QList<TOpcionImpreso<T>>& tabla, T& opciones, const TLectorOpciones& leer);

int EnteroGuardado(const QString& texto);
double RealGuardado(const QString& texto);
bool SiNoGuardado(const QString& texto);

template <class T>
void LeerOpcionesImpreso(const QList<TOpcionImpreso<T>>& tabla, T& opciones, const TLectorOpciones& leer)
{
  for (const TOpcionImpreso<T>& opcion : tabla) {
    const auto poner = [&]<class V>(V T::*campo) {
      if constexpr (std::is_same_v<V, TLetra>) {
        const QStringList claves = ClavesLetra(opcion.clave);
        QStringList valores = opcion.defecto.split(u'/');
        for (int i = 0; i < valores.size(); ++i) valores[i] = leer(claves[i], valores[i]);
        opciones.*campo = LetraGuardada(valores);
      } else {
        const QString texto = leer(opcion.clave, opcion.defecto);
        if constexpr (std::is_same_v<V, int>) opciones.*campo = EnteroGuardado(texto);
        if constexpr (std::is_same_v<V, double>) opciones.*campo = RealGuardado(texto);
        if constexpr (std::is_same_v<V, bool>) opciones.*campo = SiNoGuardado(texto);
        if constexpr (std::is_same_v<V, QString>) opciones.*campo = texto;
      }
    };
    std::visit(poner, opcion.campo);
  }
}

// The stored settings of a version's section of config.cfg. The letterhead is this workstation's own; one that has
// chosen none takes what another has chosen, if it finds that file. Whoever reads more than one key holds the lock of
// rcf.
QString LeerOpcionImpreso(const QString& seccion, const QString& clave, const QString& defecto);
QString MembreteDeEjemplo();  // the image that documents bear until the user chooses his own
void EscribirOpcionImpreso(const QString& seccion, const QString& clave, const QString& valor);
