#include "production/materiales.h"

#include "common/Txt.h"
#include "estimation/lineas.h"
#include "estimation/pru.h"
#include "purchasing/purchasing.h"

namespace
{
constexpr double casi_nada = 0.00005;  // movements are kept with four decimals

struct TConsumo {
  double cantidad = 0, sale = 0;  // paper that the customer brings is needed, but not ours
  QString precio;
};

// By article: one that serves twice in a job counts once, with both quantities.
std::map<QString, TConsumo> consumos(const TRegistro& ot)
{
  std::map<QString, TConsumo> todos;
  const double margen = 1 + ot.numero("Margen Int. %") / 100, soporte = ot.numero("Margen Soporte %");
  for (const TLineaMaterial& linea : LeerLineasMaterial(ot.valor, rot, 1, false)) {
    const bool papel = linea.clase == TLineaMaterial::PAPEL;
    if (!papel && linea.clase != TLineaMaterial::OTRO) continue;
    const TRegistro articulo(rar, "Código", linea.articulo);
    if (!articulo || (!papel && mayusculas(articulo.texto("Atributos")).contains(u'V'))) continue;
    TConsumo& c = todos[articulo.texto("Código")];
    c.cantidad += textoan(linea.cantidad);
    if (papel && soporte == -100) continue;
    c.sale += textoan(linea.cantidad);
    const double precio = textoan(linea.coste) * margen * (papel ? 1 + soporte / 100 : 1);
    c.precio = papel ? realat(0, 6, precio) : realat_limpio(precio);
  }
  return todos;
}

// Where this order stands reserved, whatever it uses now.
QStringList articulos_con_reserva(const QString& numero)
{
  QStringList codigos;
  const int codigo = indice_parte_relacion_por_nombre(rar, "Código"),
            reservas = indice_parte_relacion_por_nombre(rar, items_articulo::RESERVAS);
  Recorrer(rar, [&](const tvalor& v) {
    if (v.vacio(reservas)) return;
    const TItemsArticulo items = LeerItemsArticulo(v, items_articulo::RESERVAS);
    if (std::any_of(items.begin(), items.end(), [&](const auto& item) { return item.first == numero; }))
      codigos << v.texto(codigo);
  });
  return codigos;
}

// What an earlier completion has taken out, also if the order uses it no more.
QStringList articulos_con_salida(const QString& numero)
{
  QStringList codigos;
  const int codigo = indice_parte_relacion_por_nombre(rarm, "Codigo"),
            documento = indice_parte_relacion_por_nombre(rarm, "Documento"),
            tipo = indice_parte_relacion_por_nombre(rarm, "Tipo");
  Recorrer(rarm, [&](const tvalor& v) {
    if (v.texto(documento) != numero || v.texto(tipo) != "I") return;
    if (const TRegistro articulo(rar, "Código", v.texto(codigo)); articulo) codigos << articulo.texto("Código");
  });
  return codigos;
}

// What has already left the store for this order.
double salida_anterior(const QString& articulo, const QString& numero)
{
  double salida = 0;
  for (const TRegistro& m : TRegistro::todos(rarm, "Codigo", articulo))
    if (m.texto("Tipo") == "I" && m.texto("Documento") == numero) salida += m.numero("Cantidad");
  return salida;
}
}

void ReservarMateriales(const TRegistro& ot, QStringList& sin_reservar)
{
  TOperacion reserva({rot, rar});
  const QString numero = ot.texto("Nº OT");
  std::map<QString, TConsumo> ahora;
  if (ot.texto("Estado") == "R") ahora = consumos(ot);
  for (const QString& codigo : articulos_con_reserva(numero)) ahora.try_emplace(codigo);
  for (const auto& [codigo, consumo] : ahora) {
    TRegistro articulo(rar, "Código", codigo);
    // A job that was set back has had its materials: only what it needs besides is reserved.
    const double falta = consumo.cantidad != 0 ? consumo.cantidad + salida_anterior(codigo, numero) : 0;
    if (!PonerReserva(articulo.valor, numero, falta < casi_nada ? 0 : falta)) {
      sin_reservar << codigo;
      continue;
    }
    RecontarArticulo(articulo.valor);
    reserva.escribir(articulo);
  }
  reserva.confirmar();
}

void ReservarArticulo(const QString& articulo)
{
  QStringList sin_sitio;
  for (const TRegistro& orden : TRegistro::todos(rot, "Estado", "R"))
    if (consumos(orden).contains(articulo)) ReservarMateriales(orden, sin_sitio);
}

void SacarMateriales(const TRegistro& ot)
{
  const QString numero = ot.texto("Nº OT"), ahora = tiempo_sistema_dd_mm_aaaa_hh_mm();
  std::map<QString, TConsumo> usa = consumos(ot);
  for (const QString& codigo : articulos_con_salida(numero)) usa.try_emplace(codigo);
  for (const auto& [codigo, consumo] : usa) {
    const double falta = -consumo.sale - salida_anterior(codigo, numero);
    if (std::abs(falta) < casi_nada) continue;
    bool ok;
    p_hacer_movimiento_articulo(rar, rarm, rcl, rpr, codigo, ahora, "I", falta, numero, ot.texto("Cliente"),
                                consumo.precio, {}, {}, ok);
    if (!ok) throw ErrorES("The stock movement of the article \"" + codigo + "\" could not be recorded.");
  }
}
