#include "common/Txt.h"
#include "tables/records/archivo_datos.h"
#include "tables/avance.h"
#include "tables/sharing/compartida.h"
#include "tables/relacion.h"

// Building the indexes of a table anew.

int alcance_rehacer_indices = 0;

namespace
{
bool es_indice(const tdescriptor_relacion& d, int parte)
{
  return d.parte(parte).atributos & atributo_parte::INDICE;
}

int primera_clave_unica(const tdescriptor_relacion& d)
{
  for (int parte = 1; parte <= d.numero_partes(); ++parte)
    if (es_indice(d, parte) && d.parte(parte).atributos & atributo_parte::CLAVE_UNICA) return parte;
  return 0;
}

QByteArrayView valor_en(const tdescriptor_relacion& d, int parte, const char* registro)
{
  const auto& lugar = d.trazado->partes[size_t(parte) - 1];
  const char* texto = registro + lugar.inicio;
  return {texto + 1, lugar.relleno ? 0 : qMin<qsizetype>(uchar(*texto), lugar.longitud)};
}

// The parts that no record may lack, and what a record gets that does.
class tclaves_obligadas
{
public:
  explicit tclaves_obligadas(trelacion r)
      : m_relacion(r),
        m_unica(primera_clave_unica(*r_descriptor(r))),
        m_numero(r == rpr1 ? indice_parte_relacion_por_nombre(r, "Número") : 0)
  {
  }

  bool falta(const char* registro) const
  {
    const auto& d = *r_descriptor(m_relacion);
    if (m_unica > 0 && valor_en(d, m_unica, registro).isEmpty()) return true;
    if (m_numero == 0) return false;
    const auto numero = valor_en(d, m_numero, registro);
    // Any digit but 0 in front makes a number
    return numero.isEmpty() || ((numero[0] < '1' || numero[0] > '9') && textoae(BytesATexto(numero)) == 0);
  }

  // Fills in the pointed record and saves it. False when it could not be read or saved.
  bool completar() const
  {
    tvalor v;
    if (!r_leer_valor_apuntado(m_relacion, v)) return false;
    const QString& nombre = r_descriptor(m_relacion)->nombre;
    bool cambiado = false;
    if (m_unica > 0 && v.vacio(m_unica)) {
      v.poner(m_unica, "RND" + QString::number(QRandomGenerator::global()->bounded(100000000)));
      d_track("Suc 5423285 " + nombre);
      cambiado = true;
    }
    if (m_numero > 0 && textoae(v.texto(m_numero)) == 0) {
      v.poner(m_numero, QString::number(99807744 + QRandomGenerator::global()->bounded(10000)));
      r_evp_por_nombre(v, m_relacion, "Variante", "1");
      d_track("Suc 54523285 " + nombre);
      cambiado = true;
    }
    bool ok = true;
    if (cambiado) r_reemplazar_valor_apuntado_con_indices(m_relacion, v, ok);
    return ok;
  }

private:
  trelacion m_relacion;
  int m_unica, m_numero;
};

// Closed work orders and delivery notes keep their entries in a partial rebuild.
bool esta_cerrado(trelacion r)
{
  tvalor v;
  return (r == rot || r == ral) && r_leer_valor_apuntado(r, v) && r_lvp_por_nombre(v, r, "Estado") == "F";
}

// Takes the entries of the pointed record out and puts them in again.
bool renovar_entradas(trelacion r)
{
  if (esta_cerrado(r)) return true;
  bool ok;
  r_indice_eliminar_valor_apuntado(r, ok);
  if (!ok) {
    d_track("Eve 4583073");
    return false;
  }
  r_indice_anadir_valor_apuntado(r, ok);
  if (!ok) d_track("Eve 34834");
  return ok;
}

bool renovar_parte(trelacion r, int desde, int hasta, const std::function<void(int, int)>& avance)
{
  const tclaves_obligadas claves(r);
  for (int i = desde; i < hasta; ++i) {
    avance(i - desde + 1, hasta - desde);
    r_seek(r, i);
    if (!claves.completar() || !renovar_entradas(r)) return false;
  }
  return true;
}

bool renovar_todo(trelacion r, const std::function<void(int, int)>& avance, TCambio& cambio)
{
  std::vector<int> sin_clave;
  if (!construir_indices(r, avance, &cambio, &sin_clave)) {
    d_track("Eve 54044");
    return false;
  }
  const tclaves_obligadas claves(r);
  return std::all_of(sin_clave.begin(), sin_clave.end(), [&](int registro) {
    r_seek(r, registro);
    return claves.completar();
  });
}

// Announces a rebuild to the other sessions for as long as it lasts.
class tanuncio
{
public:
  explicit tanuncio(trelacion r) : m_relacion(r), m_compartida(r_compartida(r)->de_varios)
  {
    if (m_compartida) mostrar_bloqueo(RelacionPrincipal(r), true, true);
  }
  ~tanuncio()
  {
    const trelacion principal = RelacionPrincipal(m_relacion);
    if (m_compartida) mostrar_bloqueo(principal, RelacionBloqueadaEstaSesion(principal), false);
  }

private:
  trelacion m_relacion;
  bool m_compartida;
};
}

bool construir_indices(trelacion r, const std::function<void(int, int)>& avance, TCambio* cambio,
                       std::vector<int>* sin_clave)
{
  const auto& d = *r_descriptor(r);
  struct tnuevo {
    int parte;
    std::vector<tfichero_indice::tentrada> entradas;
  };
  std::vector<tnuevo> nuevos;
  for (int parte = 1; parte <= d.numero_partes(); ++parte)
    if (es_indice(d, parte)) nuevos.push_back({parte, {}});
  if (nuevos.empty()) return true;

  tarchivo_datos archivo;  // the relation's own may be in the middle of a pass
  archivo.situar(r_compartida(r)->datos, d.tamano_registro());
  const int total = archivo.registros();
  const tclaves_obligadas claves(r);
  for (int i = 0; i < total; ++i) {
    int inicio = 0;
    const QByteArray* bloque = archivo.bloque(i, false, inicio);
    if (!bloque) return false;
    const char* registro = bloque->constData() + inicio;
    for (auto& [parte, entradas] : nuevos) {
      const auto valor = valor_en(d, parte, registro);
      if (!valor.isEmpty()) entradas.push_back({clave_de_registro(d.parte(parte).tipo, valor), i});
    }
    if (sin_clave && claves.falta(registro)) sin_clave->push_back(i);
    if (avance && i % 256 == 255) avance(i + 1, total);
  }

  if (cambio) cambio->empezar();
  for (auto& [parte, entradas] : nuevos) {
    auto* indice = r_fichero_indice(r, parte);
    if (indice && (entradas.empty() ? indice->borrar() : indice->escribir(entradas))) continue;
    r_compartida(r)->rota = true;
    return false;
  }
  r_compartida(r)->completos = true;
  return true;
}

void r_indice_rehacer(trelacion r, const tprogreso& barra, bool& ok)
{
  ok = false;
  const int alcance = std::exchange(alcance_rehacer_indices, 0);
  const auto* d = r_descriptor(r);
  if (!d) return d_track("Eve 54370");
  ok = !d->disco || !d->binario;
  if (ok) return d_track(!d->disco ? "Suc 83893" : "Suc 54893");
  ok = !r_indice_alguna_parte(r);
  if (ok) return;

  const int apuntado = r_ordinal_valor_apuntado(r);
  const TBloqueo bloqueo(r);
  // Also when relation locks are not yet switched on: tables are checked while the program starts.
  TCambio cambio(r, true);
  const tanuncio anuncio(r);
  const int n = r_cardinal(r);
  int desde = alcance > 0 ? qMax(0, n - alcance) : 0, hasta = n;
  if (alcance < 0 && n > 0) {
    const int ultimos = qMin(n, -alcance);
    desde = n - ultimos + QRandomGenerator::global()->bounded(ultimos);
    hasta = desde + 1;
  }
  d_track("[RI " + d->nombre + "]");
  TAvance progreso(St(10286), hasta - desde);
  progreso.barra = &barra;
  progreso.bloqueada = r;
  const auto avance = [&progreso](int hecho, int) { progreso.paso(hecho); };
  ok = desde == 0 && hasta == n ? renovar_todo(r, avance, cambio) : renovar_parte(r, desde, hasta, avance);
  r_seek(r, apuntado);
}
