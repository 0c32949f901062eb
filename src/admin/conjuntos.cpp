#include "admin/recorrer.h"
#include "admin/servicios.h"
#include "common/Txt.h"

namespace
{

constexpr int registros_con_progreso = 100;

// Adds up the records of one set and writes each finished one.
class TSumador
{
public:
  TSumador(trelacion origen, trelacion destino) : m_destino(destino)
  {
    m_conjunto = indice_parte_relacion_por_nombre(origen, QStringLiteral("Conjunto nº"));
    for (const char* nombre : {"TOTAL NETO", "TOTAL", "Com. Agente", "DESV.", "MARGEN"})
      if (const int parte = indice_parte_relacion_por_nombre(origen, QString(nombre))) m_sumas.push_back({parte, 0});
  }

  void anadir(const tvalor& v)
  {
    const QString conjunto = m_conjunto ? v.texto(m_conjunto) : QString();
    if (!m_hay || conjunto.isEmpty() || conjunto != m_conjunto_actual) {
      escribir();
      m_actual = v;
      m_conjunto_actual = conjunto;
      m_hay = true;
      m_componentes = 0;
      for (auto& [parte, suma] : m_sumas) suma = 0;
    }
    ++m_componentes;
    for (auto& [parte, suma] : m_sumas) suma += textoan(v.texto(parte));
  }

  void escribir()
  {
    if (!m_hay) return;
    if (m_componentes > 1)
      for (const auto& [parte, suma] : m_sumas) m_actual.poner(parte, realat_limpio(suma));
    bool ok;
    r_write_valor(m_destino, m_actual, ok);
    m_ok = m_ok && ok;
    m_hay = false;
  }

  bool ok() const { return m_ok; }

private:
  trelacion m_destino;
  int m_conjunto = 0;
  std::vector<std::pair<int, double>> m_sumas;
  tvalor m_actual;
  QString m_conjunto_actual;
  bool m_hay = false, m_ok = true;
  int m_componentes = 0;
};

}

void SumarConjuntos(trelacion& destino, trelacion origen, bool& ok)
{
  destino = 0;
  std::optional<TBloqueo> bloqueo;
  if (origen == rpr1 || origen == rot) bloqueo.emplace(origen);
  trelacion nueva = 0;
  r_copiar_vacia(nueva, origen, ok);
  if (!ok) return;

  const int numero = r_cardinal(origen);
  const bool progreso = numero >= registros_con_progreso;
  int leidos = 0;
  TSumador sumador(origen, nueva);
  r_rewrite(nueva);
  const bool leido = Recorrer(origen, [&](const tvalor& v) {
    if (progreso && leidos % 500 == 0) h_espere(St(10206), double(leidos) / numero);
    ++leidos;
    sumador.anadir(v);
  });
  sumador.escribir();
  r_close(nueva);
  if (progreso) h_espere_out();

  ok = leido && sumador.ok() && !r_fallo(nueva);
  if (ok) {
    r_apuntar_primer_valor(nueva);
    destino = nueva;
  } else {
    r_eliminar(nueva);
  }
}
