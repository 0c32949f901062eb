#include "invoicing/ficha_documento.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "invoicing/ventanas.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"

using namespace ui;

Pieza TFichaDocumento::GrupoLineas(const TRotulosLineas& rotulos, const QList<TColumna>& columnas)
{
  TLista* lineas = Lista("ListViewLineas", columnas);
  lineas->PonerOrdenable(false);
  lineas->PonerSeleccion(TLista::UNA);
  connect(lineas, &TLista::SeleccionCambiada, this, [this] { AplicarReglas(); });
  const auto editar = [this] { EditarLinea(Lineas()->Seleccionada()); };
  connect(lineas, &TLista::Abierta, this, editar);
  return Grupo("GroupBoxLineas", rotulos.grupo, Estirar(lineas),
               Fila{Boton("ButtonAnadirConcepto", rotulos.anadir, [this] { EditarLinea(-1); }),
                    Boton("ButtonEditarConcepto", rotulos.editar, editar),
                    Boton("ButtonBorrarConcepto", rotulos.quitar, [this] { BorrarLinea(); }), Relleno()});
}

QLineEdit* TFichaDocumento::CajaImporte(const char* nombre, bool negrita)
{
  QLineEdit* caja = EditFijo(nombre, 14);
  caja->setAlignment(Qt::AlignRight);
  QFont letra = caja->font();
  letra.setBold(negrita);
  caja->setFont(letra);
  return caja;
}

void TFichaDocumento::PonerReglasLineas()
{
  const auto elegida = [this] { return Lineas()->Seleccionada() >= 0; };
  HabilitarSi("ButtonAnadirConcepto",
              [this] { return PuedeCambiar() && m_documento.lineas.size() < maximo_lineas_documento; });
  HabilitarSi("ButtonEditarConcepto", elegida);
  HabilitarSi("ButtonBorrarConcepto", [=, this] { return PuedeCambiar() && elegida(); });
  HabilitarSi("ButtonAceptar", [this] { return PuedeCambiar(); });
}

QString TFichaDocumento::Contenido() const
{
  QStringList textos{TFicha::Contenido()};
  for (int fila = 0; fila < Lineas()->Filas(); ++fila)
    for (int columna = 0; columna < Lineas()->Columnas().size(); ++columna) textos << Lineas()->Texto(fila, columna);
  return textos.join(u'\n');
}

TDocumentoComercial TFichaDocumento::Documento() const
{
  tvalor mostrado = valor;
  campos.Escribir(mostrado, relacion);
  TDocumentoComercial documento = LeerDocumento(relacion, mostrado);
  documento.lineas = m_documento.lineas;
  m_pago.Escribir(documento);
  return documento;
}

void TFichaDocumento::PonerIniciales(const QString& socio)
{
  const QString iniciales = ExtraerInicialesEmpresa(socio);
  FormPrincipal->LabelInicialesFacturaAlbaran.setText(iniciales.isEmpty() ? "INV" : iniciales);
  FormPrincipal->LabelInicialesReciente.setText(GruposDeTres(socio));
}

void TFichaDocumento::EditarLinea(int fila)
{
  const bool nueva = fila < 0;
  if (nueva && m_documento.lineas.size() >= maximo_lineas_documento) return;
  TLineaDocumento linea;
  linea.tipo = m_documento.clase == TClaseDocumento::PEDIDO ? "A" : "L";
  if (!nueva) linea = m_documento.lineas[size_t(fila)];
  const auto editada = EditarLineaDocumento(Documento(), linea);
  if (!editada || !PuedeCambiar()) return;
  if (nueva)
    m_documento.lineas.push_back(*editada);
  else
    m_documento.lineas[size_t(fila)] = *editada;
  MostrarLineas(nueva ? int(m_documento.lineas.size()) - 1 : fila);
  MostrarImportes();
}

void TFichaDocumento::BorrarLinea()
{
  const int fila = Lineas()->Seleccionada();
  if (fila < 0 || !h_pregunta(St(10597), St(10597), St(10598))) return;
  m_documento.lineas.erase(m_documento.lineas.begin() + fila);
  MostrarLineas(fila);
  MostrarImportes();
}

TEstados EstadosConTexto(const QString& letras, const std::function<QString(const QString& letra)>& texto)
{
  TEstados estados;
  for (const QChar letra : letras) estados.append({letra, texto(letra)});
  return estados;
}

QStringList TextosEstados(const TEstados& estados)
{
  QStringList textos;
  for (const auto& [letra, texto] : estados) textos << texto;
  return textos;
}
