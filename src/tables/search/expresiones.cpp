// Builds and evaluates the tree of an expression.
#include "common/Txt.h"
#include "tables/index/fichero_indice.h"
#include "tables/search/expresiones_arbol.h"
#include "tables/records/partes.h"
#include "tables/records/relaciones.h"

#include <numbers>

using namespace Qt::StringLiterals;

QString mensaje_error_expresion;

namespace
{
constexpr int maximo_mensaje = 80;

ttipo_nodo tipo_de_parte(ttipo_parte tipo)
{
  switch (tipo) {
    case ttipo_parte::ENTERO:
    case ttipo_parte::REAL:
      return ttipo_nodo::NUMERICO;
    case ttipo_parte::FECHA:
    case ttipo_parte::FECHA_HORA:
      return ttipo_nodo::FECHA_HORA;
    case ttipo_parte::DIA_SEMANA_HORA:
      return ttipo_nodo::DIA_SEMANA_HORA;
    case ttipo_parte::DIA_MES:
      return ttipo_nodo::DIA_MES;
    default:
      return ttipo_nodo::TEXTO;
  }
}

ttipo_nodo tipo_de_literal(const QString& texto)
{
  if (rheal_valido(texto)) return ttipo_nodo::NUMERICO;
  if (fecha_hora_valido_solo_lectura(texto)) return ttipo_nodo::FECHA_HORA;
  return ttipo_nodo::TEXTO;
}

QString sin_comillas(const QString& texto)
{
  return texto.size() >= 2 && texto.startsWith(u'"') && texto.endsWith(u'"') ? texto.mid(1, texto.size() - 2) : texto;
}

bool resolver_nombre(trelacion r, toperando_expresion& operando)
{
  operando.texto = sin_comillas(operando.texto);
  if (!leer_literal(operando.texto) && !operando.texto.isEmpty())
    operando.parte = indice_parte_relacion_por_nombre(r, operando.texto);
  if (operando.parte > 0) {
    operando.tipo = tipo_de_parte(r_descriptor(r)->parte(operando.parte).tipo);
  } else {
    operando.tipo = tipo_de_literal(operando.texto);
    operando.numero = textoan(operando.texto);
  }
  return true;
}

bool construir(trelacion r, const QString& texto, texpresion& arbol);

// absorber: a single operand in parentheses stands for itself.
bool construir_operando(trelacion r, toperando_expresion& operando, bool absorber)
{
  if (!operando.texto.startsWith(u'(')) return resolver_nombre(r, operando);
  if (!construir(r, operando.texto.mid(1, operando.texto.size() - 2), operando.nodo)) return false;
  const tnodo_expresion& nodo = *operando.nodo;
  if (absorber && nodo.nombre_operador.isEmpty()) {
    toperando_expresion unico = std::move(operando.nodo->izquierda);
    operando = std::move(unico);
    return true;
  }
  operando.tipo = nodo.tipo;
  return true;
}

ttipo_nodo tipo_resultado(const tnodo_expresion& nodo)
{
  const ttipo_nodo izquierda = nodo.izquierda.tipo;
  const bool un_operando = nodo.nombre_operador.isEmpty() || es_operador_funcion_numerica(nodo.nombre_operador);
  if (izquierda == ttipo_nodo::NUMERICO && (un_operando || nodo.derecha.tipo == ttipo_nodo::NUMERICO))
    return ttipo_nodo::NUMERICO;
  return izquierda == nodo.derecha.tipo ? izquierda : ttipo_nodo::TEXTO;
}

bool comprobar_tipos(const tnodo_expresion& nodo)
{
  const QString& operador = nodo.nombre_operador;
  const bool aritmetico = !operador.isEmpty() && u"*+-:"_s.contains(operador[0]);
  if ((!aritmetico && !es_operador_funcion_numerica(operador)) || nodo.tipo == ttipo_nodo::NUMERICO) return true;
  d_track(u"Eve 88384"_s);
  const auto& culpable = nodo.izquierda.tipo == ttipo_nodo::NUMERICO ? nodo.derecha : nodo.izquierda;
  mensaje_error_expresion = (culpable.texto + u" no es numérico o campo inexistente"_s).left(maximo_mensaje);
  return false;
}

bool construir(trelacion r, const QString& texto, texpresion& arbol)
{
  texpresion nodo(new tnodo_expresion);
  partir_a_x_b(texto, nodo->izquierda.texto, nodo->nombre_operador, nodo->derecha.texto);
  nodo->operador = operador_por_nombre(nodo->nombre_operador);
  if (!construir_operando(r, nodo->izquierda, true)) {
    d_track(u"Eve 22877"_s);
    return false;
  }
  if (!construir_operando(r, nodo->derecha, false)) {
    d_track(u"Eve 91176"_s);
    return false;
  }
  nodo->tipo = tipo_resultado(*nodo);
  if (!comprobar_tipos(*nodo)) return false;
  for (toperando_expresion* operando : {&nodo->izquierda, &nodo->derecha})
    if (!operando->nodo && operando->parte == 0) operando->clave = clave_expresion(operando->texto, nodo->tipo);
  arbol = std::move(nodo);
  return true;
}

class TEvaluador
{
public:
  TEvaluador(trelacion r, const tvalor& v) : m_r(r), m_v(v) {}

  double valor(const tnodo_expresion& nodo) const
  {
    if (!mensaje_error_expresion.isEmpty()) mensaje_error_expresion.clear();
    const double resultado = operacion(nodo);
    return mensaje_error_expresion.isEmpty() ? resultado : 0;
  }

private:
  // A sub-node counts with the ten decimals that its value has as a text.
  double numero(const toperando_expresion& operando) const
  {
    if (operando.parte > 0) return numero_de(operando.parte);
    if (!operando.nodo) return operando.numero;
    const double x = evaluar_subnodo(operando);
    return x == std::floor(x) ? x : textoan(realat(0, 10, x));
  }

  // Nearly every number is digits only.
  double numero_de(int parte) const
  {
    const QByteArray escrito = m_v.bytes(parte);
    qint64 n = 0;
    for (const char c : escrito) {
      if (c < '0' || c > '9' || escrito.size() > 15) return textoan(m_v.texto(parte));
      n = n * 10 + (c - '0');
    }
    return double(n);
  }

  QString texto(const toperando_expresion& operando) const
  {
    if (operando.parte > 0) return mayusculas(m_v.texto(operando.parte));
    return operando.nodo ? realat(0, 10, evaluar_subnodo(operando)) : operando.texto;
  }

  QByteArray clave(const toperando_expresion& operando, ttipo_nodo tipo) const
  {
    if (operando.parte > 0) return clave_parte(operando, tipo);
    return operando.nodo ? clave_expresion(texto(operando), tipo) : operando.clave;
  }

  // The same dates come again and again, and each takes long to read.
  QByteArray clave_parte(const toperando_expresion& operando, ttipo_nodo tipo) const
  {
    if (tipo == ttipo_nodo::TEXTO) return clave_expresion(m_v.texto(operando.parte), tipo);
    const QByteArray escrito = m_v.bytes(operando.parte);
    const auto conocida = operando.claves.constFind(escrito);
    if (conocida != operando.claves.constEnd()) return *conocida;
    constexpr int maximo_claves = 20000;
    if (operando.claves.size() >= maximo_claves) operando.claves.clear();
    return *operando.claves.insert(QByteArray(escrito.constData(), escrito.size()),
                                   clave_expresion(m_v.texto(operando.parte), tipo));
  }

  // What went wrong inside a sub-node only makes that sub-node worth 0.
  double evaluar_subnodo(const toperando_expresion& operando) const
  {
    const double x = valor(*operando.nodo);
    mensaje_error_expresion.clear();
    return x;
  }

  int comparar(const tnodo_expresion& nodo) const
  {
    if (nodo.tipo == ttipo_nodo::NUMERICO) {
      const double a = numero(nodo.izquierda), b = numero(nodo.derecha);
      return a < b ? -1 : a > b;
    }
    const QByteArray a = clave(nodo.izquierda, nodo.tipo), b = clave(nodo.derecha, nodo.tipo);
    return a < b ? -1 : a > b;
  }

  // A part against a literal is the usual condition: decided byte by byte, without making the record's key.
  bool iguales(const tnodo_expresion& nodo) const
  {
    const bool delante = nodo.izquierda.parte > 0;
    const auto& parte = delante ? nodo.izquierda : nodo.derecha;
    const auto& literal = delante ? nodo.derecha : nodo.izquierda;
    if (nodo.tipo != ttipo_nodo::TEXTO || parte.parte == 0 || literal.parte > 0 || literal.nodo)
      return comparar(nodo) == 0;
    const QByteArray escrito = m_v.bytes(parte.parte);
    const auto& claves = claves_de_bytes();
    return std::equal(escrito.cbegin(), escrito.cend(), literal.clave.cbegin(), literal.clave.cend(),
                      [&claves](char a, char b) { return claves[uchar(a)] == b; });
  }

  static double fallo(const QString& mensaje)
  {
    mensaje_error_expresion = mensaje;
    return 0;
  }

  static double potencia(double base, double exponente)
  {
    if (base <= 0) return fallo(u"Base negativa"_s);
    const double x = std::log(base) * exponente;
    return x < 87 ? std::exp(x) : fallo(u"OverFlow"_s);
  }

  double operacion(const tnodo_expresion& nodo) const
  {
    const auto& izquierda = nodo.izquierda;
    const auto& derecha = nodo.derecha;
    switch (nodo.operador) {
      case toperador::MAYOR:
        return comparar(nodo) > 0;
      case toperador::MENOR:
        return comparar(nodo) < 0;
      case toperador::MAYOR_IGUAL:
        return comparar(nodo) >= 0;
      case toperador::MENOR_IGUAL:
        return comparar(nodo) <= 0;
      case toperador::IGUAL:
        return iguales(nodo);
      case toperador::DISTINTO:
        return !iguales(nodo);
      case toperador::EN:
        return ten(texto(izquierda), texto(derecha));
      case toperador::EX:
        return ten_fichero(texto(izquierda), texto(derecha));
      case toperador::APROXIMADO:
        return ten_aproximadamente(texto(izquierda), texto(derecha));
      case toperador::EN_REGISTRO:
        return ten_valor(m_r, texto(izquierda), m_v);
      case toperador::Y: {
        const double a = numero(izquierda);
        return a == 0 ? 0 : a * numero(derecha);
      }
      case toperador::O:
      case toperador::SUMA:
        return numero(izquierda) + numero(derecha);
      case toperador::RESTA:
        return numero(izquierda) - numero(derecha);
      case toperador::PRODUCTO:
        return numero(izquierda) * numero(derecha);
      case toperador::DIVISION: {
        const double divisor = numero(derecha);
        return divisor == 0 ? fallo(u"División por cero"_s) : numero(izquierda) / divisor;
      }
      case toperador::POTENCIA: {
        const double base = numero(izquierda);
        return potencia(base, numero(derecha));
      }
      default:
        return funcion(nodo.operador, numero(izquierda));
    }
  }

  static double funcion(toperador operador, double x)
  {
    switch (operador) {
      case toperador::NO:
        return 1 - x;
      case toperador::RAIZ:
        return x < 0 ? fallo(u"Base negativa"_s) : std::sqrt(x);
      case toperador::LN:
        return x <= 0 ? fallo(u"Base no positiva"_s) : std::log(x);
      case toperador::SEN:
        return std::sin(x);
      case toperador::COS:
        return std::cos(x);
      case toperador::TAN:
        return std::sin(x) / std::cos(x);
      case toperador::ATN:
        return std::atan(x);
      case toperador::RAD:
        return x * std::numbers::pi / 180;
      default:
        return x;
    }
  }

  trelacion m_r;
  const tvalor& m_v;
};
}  // namespace

toperador operador_por_nombre(const QString& nombre)
{
  static const QHash<QString, toperador> operadores{{u">"_s, toperador::MAYOR},
                                                    {u"<"_s, toperador::MENOR},
                                                    {u">="_s, toperador::MAYOR_IGUAL},
                                                    {u"<="_s, toperador::MENOR_IGUAL},
                                                    {u"="_s, toperador::IGUAL},
                                                    {u"<>"_s, toperador::DISTINTO},
                                                    {u"EN"_s, toperador::EN},
                                                    {u"EX"_s, toperador::EX},
                                                    {u"¿?"_s, toperador::APROXIMADO},
                                                    {u"Y"_s, toperador::Y},
                                                    {u"O"_s, toperador::O},
                                                    {u"NO"_s, toperador::NO},
                                                    {u"+"_s, toperador::SUMA},
                                                    {u"-"_s, toperador::RESTA},
                                                    {u"*"_s, toperador::PRODUCTO},
                                                    {u":"_s, toperador::DIVISION},
                                                    {u"**"_s, toperador::POTENCIA},
                                                    {u"RAIZ"_s, toperador::RAIZ},
                                                    {u"LN"_s, toperador::LN},
                                                    {u"SEN"_s, toperador::SEN},
                                                    {u"COS"_s, toperador::COS},
                                                    {u"TAN"_s, toperador::TAN},
                                                    {u"ATN"_s, toperador::ATN},
                                                    {u"RAD"_s, toperador::RAD},
                                                    {u"EN_"_s, toperador::EN_REGISTRO}};
  return operadores.value(nombre, toperador::NINGUNO);
}

void tborrar_expresion::operator()(tnodo_expresion* nodo) const
{
  delete nodo;
}

QByteArray clave_expresion(const QString& texto, ttipo_nodo tipo)
{
  QString copia = texto;
  switch (tipo) {
    case ttipo_nodo::NUMERICO:
      return {};
    case ttipo_nodo::FECHA_HORA:
      return texto_fecha_hora_a_aammddhhmm(copia).toLatin1();
    case ttipo_nodo::DIA_SEMANA_HORA:
      return texto_dia_semana_hora_a_dhhmm(copia).toLatin1();
    case ttipo_nodo::DIA_MES:
      return texto_dia_mes_a_mmdd(copia).toLatin1();
    default:
      return clave_comparacion(texto);
  }
}

bool es_operador_funcion_numerica(const QString& operador)
{
  static const QStringList funciones{u"RAIZ"_s, u"SEN"_s, u"LN"_s, u"COS"_s, u"TAN"_s, u"ATN"_s, u"RAD"_s};
  return funciones.contains(mayusculas(operador));
}

bool ten_valor(trelacion r, const QString& texto, const tvalor& v)
{
  const tdescriptor_relacion* d = r_descriptor(r);
  for (int i = 1; d && i <= d->numero_partes(); i++)
    if (ten(texto, mayusculas(v.texto(i)))) return true;
  return false;
}

void r_eval_sacar_estructura(trelacion r, const QString& expresion, texpresion& arbol, bool& ok)
{
  mensaje_error_expresion.clear();
  arbol.reset();
  ok = r_creada(r) && construir(r, mayusculas(expresion), arbol);
}

double r_eval_estructura(trelacion r, const tvalor& v, const texpresion& arbol, bool& ok)
{
  ok = bool(arbol);
  return ok ? TEvaluador(r, v).valor(*arbol) : 0;
}

void r_eval_eliminar_estructura(texpresion& arbol)
{
  if (!arbol) d_track(u"Suc 33348"_s);
  arbol.reset();
}

void r_estilo_vestido(trelacion r, int estilo)
{
  if (tdescriptor_relacion* d = r_descriptor(r)) d->estilo_vestido = estilo;
}
