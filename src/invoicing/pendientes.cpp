#include "invoicing/pendientes.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "estimation/pru.h"
#include "estimation/registros.h"
#include "documents/resultado.h"
#include "printing/printing.h"
#include "production/production.h"
#include "quotes/quotes.h"

namespace
{
QString estados_admitidos(TClaseDocumento clase, bool en_curso)
{
  return QStringLiteral("C") + (en_curso ? QStringLiteral("AR") : QString()) +
         (clase == TClaseDocumento::FACTURA ? QStringLiteral("L") : QString());
}

template <class F>
void recorrer_ots(TClaseDocumento clase, bool en_curso, F tratar)
{
  for (const QChar estado : estados_admitidos(clase, en_curso))
    for (const TRegistro& ot : TRegistro::todos(rot, "Estado", estado))
      if (ot.entero("Nº OT") < primera_copia_de_trabajo && VeRegistro(rot, ot.valor) && AdmiteOT(clase, ot, en_curso))
        tratar(ot);
}

// Delivery notes that an invoice may still take lines from.
template <class F>
void recorrer_albaranes(TClaseDocumento clase, F tratar)
{
  if (clase != TClaseDocumento::FACTURA) return;
  for (const char* estado : {"E", "L"})
    for (const TRegistro& albaran : TRegistro::todos(ral, "Estado", estado))
      if (VeRegistro(ral, albaran.valor)) tratar(albaran);
}

bool por_facturar(const TLineaDocumento& linea)
{
  return !linea.EsOT() && !linea.facturada;
}

void por_nombre(std::vector<TClientePendiente>& clientes)
{
  std::ranges::stable_sort(clientes, {}, [](const TClientePendiente& c) { return mayusculas(c.nombre); });
}

// By code first; records that only have a name join the customer of that name.
class TSumaClientes
{
public:
  void Anadir(const QString& suyo, const QString& nombre, double importe)
  {
    if (suyo.isEmpty() && nombre.isEmpty()) return;
    const QString codigo = con_ficha(suyo, nombre);
    auto& grupo = codigo.isEmpty() ? m_por_nombre[mayusculas(nombre)] : m_por_codigo[mayusculas(codigo)];
    if (grupo.nombre.isEmpty()) grupo = {codigo, nombre, grupo.importe};
    grupo.importe += importe;
    if (!codigo.isEmpty() && !grupo.otros_nombres.contains(nombre)) grupo.otros_nombres << nombre;
  }
  std::vector<TClientePendiente> Lista()
  {
    std::vector<TClientePendiente> lista;
    QSet<QString> nombres;  // of all cards, in one pass: they have no index
    const int parte_nombre = indice_parte_relacion_por_nombre(rcl, "Nombre");
    if (!m_por_codigo.empty())
      Recorrer(
          rcl, [&](const tvalor& v) { nombres << mayusculas(v.texto(parte_nombre)); }, parte_nombre);
    for (auto& [codigo, cliente] : m_por_codigo) {
      // The card knows what he is called now; a job keeps the name that he had.
      if (const QString nombre = TRegistro(rcl, "Código", cliente.codigo).texto("Nombre"); !nombre.isEmpty())
        cliente.nombre = nombre;
      // A name that a card bears now is that customer's.
      cliente.otros_nombres.removeIf([&](const QString& nombre) { return nombres.contains(mayusculas(nombre)); });
      for (const QString& nombre : cliente.otros_nombres + QStringList(cliente.nombre))
        if (const auto sin_codigo = m_por_nombre.find(mayusculas(nombre)); sin_codigo != m_por_nombre.end()) {
          cliente.importe += sin_codigo->second.importe;
          m_por_nombre.erase(sin_codigo);
        }
      lista.push_back(cliente);
    }
    for (const auto& [nombre, cliente] : m_por_nombre) lista.push_back(cliente);
    por_nombre(lista);
    return lista;
  }

private:
  QString con_ficha(const QString& codigo, const QString& nombre)
  {
    if (codigo.isEmpty()) return codigo;
    auto conocido = m_codigos.constFind({codigo, nombre});
    if (conocido == m_codigos.cend())
      conocido = m_codigos.insert({codigo, nombre}, CodigoConFicha(rcl, codigo, nombre));
    return *conocido;
  }

  std::map<QString, TClientePendiente> m_por_codigo, m_por_nombre;
  QHash<std::pair<QString, QString>, QString> m_codigos;
};

// What a work is made of, in the words of the customer's offers.
class TTextosCompletos
{
public:
  QString De(const TRegistro& ot)
  {
    if (!m_opciones) {
      const TRegistro cliente(rcl, "Código", ot.texto("Codigo Cliente"));
      const QString version = cliente ? cliente.texto("Version Oferta") : QString();
      LeerOpcionesOferta(version.isEmpty() ? VersionImpresoPorDefecto(impreso::OFERTA) : version, m_opciones.emplace());
    }
    return DescripcionExtendida(*m_opciones, rot, rot2, ot.valor);
  }

private:
  std::optional<topciones_oferta> m_opciones;
};
}

bool TClientePendiente::Es(const QString& otro_codigo, const QString& otro_nombre) const
{
  const bool se_llama = misma_clave(nombre, otro_nombre);
  if (otro_codigo.isEmpty()) return se_llama || otros_nombres.contains(otro_nombre, Qt::CaseInsensitive);
  return misma_clave(codigo, otro_codigo) ||
         (se_llama && !codigo.isEmpty() &&
          misma_clave(CodigoConFicha(rcl, codigo, nombre), CodigoConFicha(rcl, otro_codigo, otro_nombre)));
}

// One that is billed stays so when its state is set back, to correct its sheet.
bool AdmiteOT(TClaseDocumento clase, const TRegistro& ot, bool en_curso)
{
  return estados_admitidos(clase, en_curso).contains(mayusculas(ot.texto("Estado"))) &&
         (clase != TClaseDocumento::FACTURA || FacturaDeOT(ot).isEmpty());
}

bool OTPorCerrar(const QString& numero)
{
  const TRegistro ot(rot, "Nº OT", numero);
  return ot && OTEnProduccion(ot.texto("Estado")) && TrabajoEnUso(ComponentesTrabajo(ot));
}

std::vector<TClientePendiente> ClientesPendientes(TClaseDocumento clase, bool en_curso)
{
  TSumaClientes clientes;
  recorrer_ots(clase, en_curso, [&](const TRegistro& ot) {
    clientes.Anadir(ot.texto("Codigo Cliente"), ot.texto("Cliente"), ot.numero("TOTAL NETO"));
  });
  recorrer_albaranes(clase, [&](const TRegistro& registro) {
    const TDocumentoComercial albaran = LeerDocumento(registro);
    double importe = 0;
    bool alguna = false;
    for (const TLineaDocumento& linea : albaran.lineas) {
      if (!por_facturar(linea)) continue;
      alguna = true;
      importe += textoan(linea.importe);
    }
    if (alguna) clientes.Anadir(albaran.codigo_socio, albaran.socio, importe);
  });
  return clientes.Lista();
}

std::vector<TClientePendiente> ClientesParaDocumento()
{
  std::vector<TClientePendiente> clientes;
  const int codigo = indice_parte_relacion_por_nombre(rcl, "Código"),
            nombre = indice_parte_relacion_por_nombre(rcl, "Nombre");
  Recorrer(rcl, [&](const tvalor& v) {
    if (!v.texto(nombre).isEmpty() && VeRegistro(rcl, v)) clientes.push_back({v.texto(codigo), v.texto(nombre)});
  });
  por_nombre(clientes);
  return clientes;
}

std::vector<TPendiente> PendientesDe(const TClientePendiente& cliente, TClaseDocumento clase, bool en_curso,
                                     bool completa, int* en_uso)
{
  std::vector<TPendiente> lista;
  const auto abierto = [en_uso](const TRegistro& registro) {
    const bool si = RegistroEnUso(registro);
    if (si && en_uso) ++*en_uso;
    return si;
  };
  QSet<QString> conjuntos;
  TTextosCompletos textos;
  recorrer_ots(clase, en_curso, [&](const TRegistro& ot) {
    if (!cliente.Es(ot.texto("Codigo Cliente"), ot.texto("Cliente"))) return;
    const QString conjunto = ot.texto("Conjunto nº");
    if (conjuntos.contains(conjunto)) return;
    if (!conjunto.isEmpty()) conjuntos << conjunto;
    if (abierto(ot)) return;  // whoever has a set open marks its first component
    TPendiente p{LineaDeOT(ot), AlbaranDeOT(ot), mayusculas(ot.texto("Estado"))};
    if (const QString texto = completa ? textos.De(ot).trimmed() : QString(); !texto.isEmpty())
      p.linea.descripcion += (p.linea.descripcion.isEmpty() ? QString() : QStringLiteral(". ")) + texto;
    lista.push_back(p);
  });
  std::ranges::stable_sort(lista, {}, [](const TPendiente& p) { return textoae(p.linea.codigo); });
  recorrer_albaranes(clase, [&](const TRegistro& registro) {
    if (!cliente.Es(registro.texto("Código Cliente"), registro.texto("Cliente"))) return;
    const TDocumentoComercial albaran = LeerDocumento(registro);
    if (std::ranges::none_of(albaran.lineas, por_facturar) || abierto(registro)) return;
    for (const TLineaDocumento& linea : albaran.lineas)
      if (por_facturar(linea)) lista.push_back({linea, albaran.codigo, albaran.estado});
  });
  return lista;
}

TLineaDocumento LineaDeOT(const TRegistro& ot)
{
  TLineaDocumento linea;
  linea.tipo = QStringLiteral("O");
  linea.codigo = ot.texto("Nº OT");
  linea.descripcion = LeerDescripcionTrabajo(ot.valor, rot, QStringLiteral(" "));
  linea.cantidad = CopiasDe(ot.texto("Cant. Acabado"));
  linea.importe = ot.texto("Conjunto nº").isEmpty() ? ot.texto("TOTAL NETO") : realat_total(ImporteTrabajo(ot));
  if (const double cantidad = textoan(linea.cantidad); cantidad != 0)
    linea.precio = realat_precio_unitario(textoan(linea.importe) / cantidad);
  return linea;
}

QString DescripcionAmpliadaOT(const TRegistro& ot)
{
  constexpr int maximo = 250;
  TDescripcionAmpliada descripcion;
  if (!LeerDescripcionAmpliada(ArchivoTrabajo(rot, ot.valor), descripcion)) return {};
  const QString texto = (descripcion.comun + u'\n' + descripcion.cliente).simplified();
  if (texto.size() <= maximo) return texto;
  const QString final = QStringLiteral("...");
  const qsizetype sitio = maximo - final.size(), palabra = texto.lastIndexOf(u' ', sitio);
  return texto.left(palabra > 0 ? palabra : sitio) + final;
}
