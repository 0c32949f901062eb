#include "quotes/sheet/listas_trabajo.h"

#include "common/Txt.h"
#include "estimation/pru.h"
#include "tables/search/recorrido.h"
#include "tables/relacion.h"

QStringList ListaTintas()
{
  return {"4+4", "4+0", "4+1", "1+0", "1+1", "2+0", "2+1", "2+2", "3+0", "3+3", "5+0", "5+5"};
}

QStringList ListaNumeroPaginas()
{
  QStringList lista;
  for (const int n : {2, 4, 6, 8, 10, 12, 16, 20, 24, 28, 30, 32, 36, 40, 48, 50, 56, 64, 80, 96, 100, 112, 128})
    lista << QString::number(n);
  for (int n = 144; n <= 512; n += 16) lista << QString::number(n);
  for (int n = 576; n <= 1024; n += 64) lista << QString::number(n);
  return lista;
}

QStringList ListaEjemplares()
{
  return {"1000", "2000", "5000", "10000", "100", "250", "500", "1500", "3000", "20000", "50000", "100000"};
}

QStringList ListaMaquinasImpresion()
{
  QStringList lista;
  const int atributos = indice_parte_relacion_por_nombre(rop, "Atributos"),
            codigo = indice_parte_relacion_por_nombre(rop, "Operación");
  Recorrer(rop, [&](const tvalor& v) {
    if (v.texto(atributos).contains(u'I', Qt::CaseInsensitive)) lista << v.texto(codigo);
  });
  lista.sort(Qt::CaseInsensitive);
  return lista;
}

namespace
{
const QHash<QString, QString>& nombres_formatos()
{
  static const QHash<QString, QString> nombres{
      {"29.7x42", "A3"}, {"21x29.7", "A4"}, {"14.8x21", "A5"}, {"10.5x14.8", "A6"}};
  return nombres;
}

QString derecha(const QString& medida, bool pagina)
{
  const TMedida m = LeerMedida(medida);
  return pagina && m.alto < m.ancho ? AnchoFormato(medida) + u'x' + AltoFormato(medida) : medida;
}
}

QString FormatoConNombre(const QString& medida, bool pagina)
{
  if (LeerMedida(medida).vacia()) return medida;
  if (medidas_pulgadas) return FormatoAInterfaz(derecha(medida, pagina));
  const QString nombre = nombres_formatos().value(medida);
  return nombre.isEmpty() ? derecha(medida, pagina) : nombre + u' ' + derecha(medida, pagina);
}

QString MedidaPorNombre(const QString& nombre, bool pagina)
{
  const QString medida = nombres_formatos().key(mayusculas(nombre.trimmed()));
  return medida.isEmpty() ? QString() : derecha(medida, pagina);
}

QList<TPapelOfrecido> ListaPapeles()
{
  QList<TPapelOfrecido> papeles;
  const auto parte = [](const char* nombre) {
    return indice_parte_relacion_por_nombre(rar, QString::fromUtf8(nombre));
  };
  const int codigo = parte("Código"), tipo = parte("Tipo Soporte"), gramaje = parte(medidas_usa ? "Peso" : "Gramaje"),
            dimensiones = parte("Dim. Soporte"), atributos = parte("Atributos");
  Recorrer(rar, [&](const tvalor& v) {
    if (!v.vacio(tipo))
      papeles.append({v.texto(codigo), v.texto(tipo), v.texto(gramaje), FormatoAInterfaz(v.texto(dimensiones)),
                      mayusculas(v.texto(atributos))});
  });
  return papeles;
}
