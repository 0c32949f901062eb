#include "purchasing/pasado.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "tables/relacion.h"

namespace
{
constexpr int minutos_dia = 24 * 60;

int dia_de(int momento)
{
  return momento - momento % minutos_dia;
}

std::array<double, 3> valores(double stock, const TExistencias& costes)
{
  return {stock * costes.coste_medio, stock * costes.ultimo_coste, stock * costes.precio_venta};
}

// Most movements follow one of the same minute or day.
class TLectorMomentos
{
public:
  int operator()(const QString& fecha)
  {
    if (fecha != m_fecha) {
      m_fecha = fecha;
      m_momento = texto_fecha_hora_a_n(fecha);
    }
    return m_momento;
  }

private:
  QString m_fecha;
  int m_momento = 0;
};
}

TExistencias LeerExistencias(const tvalor& articulo)
{
  const auto numero = [&](const char* parte) { return textoan(r_lvp_por_nombre(articulo, rar, parte)); };
  return {numero("Stock"), numero("Coste Medio"), numero("Ultimo Coste"),
          textoan(a_precio_articulo_venta_valor(articulo)),
          !mayusculas(r_lvp_por_nombre(articulo, rar, "Atributos")).contains(u'V')};
}

TPasado::TPasado()
{
  const auto parte = [](const char* nombre) { return indice_parte_relacion_por_nombre(rarm, nombre); };
  const int codigo = parte("Codigo"), fecha = parte("Fecha"), cantidad = parte("Cantidad"), stock = parte("Stock"),
            medio = parte("Coste Medio"), ultimo = parte("Ultimo Coste"), venta = parte("Precio Venta");
  TLectorMomentos momento_de;
  Recorrer(rarm, [&](const tvalor& v) {
    const auto numero = [&](int p) { return v.vacio(p) ? 0 : textoan(v.texto(p)); };
    THistoria& historia = m_historias[mayusculas(v.texto(codigo))];
    TMovido m{momento_de(v.texto(fecha)), {numero(stock), numero(medio), numero(ultimo), numero(venta)}};
    // A workstation whose clock is slow does not bring the order of posting into disorder.
    if (historia.movimientos.empty())
      historia.primera = v.vacio(stock) ? 0 : numero(cantidad);  // never counted: nothing has moved it
    else
      m.momento = std::max(m.momento, historia.movimientos.back().momento);
    if (m_primero == 0 || m.momento < m_primero) m_primero = m.momento;
    historia.movimientos.push_back(m);
  });
}

// Whether the article was inventoried then is not recorded, only whether it is now. But articles begin with nothing,
// and a purchase does not end a lack that nothing had caused.
double TPasado::THistoria::Antes(bool inventariable) const
{
  const double despues = movimientos.front().despues.stock, antes = textoan(realat_limpio(despues - primera));
  return antes == 0 || (inventariable && (antes > 0 || primera < 0)) ? antes : despues;
}

bool TPasado::En(const QString& articulo, int momento, const TExistencias& ahora, TExistencias& entonces) const
{
  const auto historia = m_historias.constFind(mayusculas(articulo));
  if (historia == m_historias.cend()) return false;
  const auto& m = historia->movimientos;
  const auto despues = std::ranges::upper_bound(m, momento, {}, &TMovido::momento);
  if (despues == m.end()) {
    entonces = ahora;
  } else if (despues == m.begin()) {
    entonces = despues->despues;
    entonces.stock = historia->Antes(ahora.inventariable);
  } else {
    entonces = std::prev(despues)->despues;
  }
  return true;
}

std::vector<TPasado::TDia> TPasado::Evolucion(const std::function<bool(const QString&)>& incluido, int desde,
                                              int hasta) const
{
  // What each day adds to the value of all that stood there before.
  struct TCambio {
    std::array<double, 3> entonces{}, ahora{};
  };
  std::map<int, TCambio> cambios;
  TCambio hoy;
  const auto sumar = [](std::array<double, 3>& a, const std::array<double, 3>& b, double signo) {
    for (size_t i = 0; i < a.size(); ++i) a[i] += signo * b[i];
  };
  const auto contar = [&](const THistoria* historia, const TExistencias& ahora, bool existe) {
    sumar(hoy.entonces, valores(ahora.stock, ahora), 1);
    sumar(hoy.ahora, valores(ahora.stock, ahora), 1);
    if (!historia) return;
    double stock = historia->Antes(ahora.inventariable);
    std::array<double, 3> antes = valores(stock, historia->movimientos.front().despues);
    for (const TMovido& m : historia->movimientos) {
      const bool ultimo = &m == &historia->movimientos.back();
      const TExistencias& e = ultimo ? ahora : m.despues;
      const auto despues = valores(e.stock, e);
      TCambio& cambio = cambios[dia_de(m.momento)];
      sumar(cambio.entonces, despues, 1);
      sumar(cambio.entonces, antes, -1);
      sumar(cambio.ahora, valores(e.stock - stock, existe ? ahora : historia->movimientos.back().despues), 1);
      antes = despues;
      stock = e.stock;
    }
  };

  QSet<QString> vistos;
  Recorrer(rar, [&](const tvalor& v) {
    const QString codigo = r_lvp_por_nombre(v, rar, "Código"), clave = mayusculas(codigo);
    vistos << clave;
    if (!incluido(codigo)) return;
    const auto historia = m_historias.constFind(clave);
    contar(historia == m_historias.cend() ? nullptr : &*historia, LeerExistencias(v), true);
  });
  for (auto i = m_historias.cbegin(); i != m_historias.cend(); ++i)
    if (!vistos.contains(i.key()) && incluido(i.key())) contar(&*i, {}, false);

  // Back from today, taking off what each day brought.
  std::vector<TDia> dias;
  const int hoy_n = dia_de(tiempo_sistema_n_minutos());
  const int final = std::max(dia_de(desde), (m_primero ? dia_de(m_primero) : hoy_n) - minutos_dia);
  auto cambio = cambios.crbegin();
  for (int dia = hoy_n; dia >= final; dia -= minutos_dia) {
    // Today is as the articles stand, even if a clock ran ahead.
    for (; dia < hoy_n && cambio != cambios.crend() && cambio->first > dia; ++cambio) {
      sumar(hoy.entonces, cambio->second.entonces, -1);
      sumar(hoy.ahora, cambio->second.ahora, -1);
    }
    if (dia <= hasta) dias.push_back({dia, hoy.entonces, hoy.ahora});
  }
  return dias;
}
