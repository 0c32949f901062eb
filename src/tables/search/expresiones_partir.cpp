// Reads one level of an expression: operand, operator, operand.
#include "common/Txt.h"
#include "tables/search/expresiones_arbol.h"

using namespace Qt::StringLiterals;

namespace
{
constexpr int maximo_texto = 250;

// Characters that would end a quoted text or be counted as parentheses travel as control characters.
constexpr char16_t marca_literal = 0x10;
// The position in this list gives the substitute: the mark is 0x10, so the double quote travels as
// 0x11, the single one as 0x12 and the parentheses as 0x13 and 0x14. Writing and reading a literal
// both depend on this order.
constexpr char16_t reservados[] = {u'"', u'\'', u'(', u')'};

bool es_operador(const QString& texto)
{
  return operador_por_nombre(mayusculas(texto)) != toperador::NINGUNO;
}

class TLector
{
public:
  explicit TLector(const QString& texto) : m_texto(texto) {}

  void saltar_blancos()
  {
    while (actual() == u' ') m_lugar++;
  }
  // Past the end this gives a null character, which matches none of the characters tested for, so
  // callers need no check of their own.
  QChar actual() const { return m_lugar < m_texto.size() ? m_texto[m_lugar] : QChar(); }
  void devolver() { m_lugar--; }

  template <typename Pertenece>
  QString mientras(Pertenece pertenece)
  {
    const qsizetype desde = m_lugar;
    while (m_lugar < m_texto.size() && pertenece(m_texto[m_lugar])) m_lugar++;
    return m_texto.mid(desde, m_lugar - desde);
  }

  // Returns the group with its outer parentheses. Those left open, for instance by the cut at the
  // maximum length, are closed at the end: "((a=1" becomes "((a=1))". Parentheses inside quotes
  // are counted too, which is why literals replace them.
  QString parentesis()
  {
    const qsizetype desde = m_lugar;
    int abiertos = 0;
    for (; m_lugar < m_texto.size(); m_lugar++) {
      if (m_texto[m_lugar] == u'(') abiertos++;
      if (m_texto[m_lugar] == u')' && --abiertos == 0) {
        m_lugar++;
        break;
      }
    }
    return m_texto.mid(desde, m_lugar - desde) + QString(abiertos, u')');
  }

  // Either kind of quote ends the text, whichever began it, and the result carries double quotes
  // in both cases.
  QString entre_comillas()
  {
    m_lugar++;
    const QString dentro = mientras([](QChar c) { return !es_comillas(c); });
    m_lugar++;
    return u'"' + dentro + u'"';
  }

  // On the left a hyphen ends the name, so that a-b can be read as a subtraction; on the right it
  // belongs to the operand, as in 01-02-2024. A sign in front is taken on both sides.
  QString operando(bool guiones_dentro)
  {
    saltar_blancos();
    if (actual() == u'(') return parentesis();
    if (es_comillas(actual())) return entre_comillas();
    if (guiones_dentro) return mientras([](QChar c) { return es_caracter_nombre(c) || c == u'-'; });
    QString signo;
    if (actual() == u'-') {
      signo = u'-';
      m_lugar++;
    }
    return signo + mientras(es_caracter_nombre);
  }

  QString operador()
  {
    saltar_blancos();
    if (actual() == u'(') return parentesis();
    if (es_comillas(actual())) return operador_entre_comillas();
    QString signos = mientras(es_caracter_operador);
    if (signos.isEmpty()) return mientras(es_caracter_nombre);
    // In 5*-3 the signs read are "*-": the operator stays "*" and the reader steps back one place,
    // so that the right operand becomes "-3".
    if (signos.size() > 1 && signos.endsWith(u'-')) {  // the sign of the right operand
      signos.chop(1);
      devolver();
    }
    return signos;
  }

private:
  // Operators may be written in quotes; any other quoted text here is an operand.
  QString operador_entre_comillas()
  {
    const qsizetype desde = m_lugar;
    const QString texto = entre_comillas();
    const QString nombre = texto.mid(1, texto.size() - 2);
    if (es_operador(nombre)) return nombre;
    // Going back leaves the quoted text to be read as the right operand.
    m_lugar = desde;
    return {};
  }

  const QString m_texto;
  qsizetype m_lugar = 0;
};
}  // namespace

bool es_comillas(QChar c)
{
  return c == u'"' || c == u'\'';
}

bool es_caracter_simbolo(QChar c)
{
  return c != u' ';
}

// Blanks and accented letters are not included, so a part whose name has them must be written in
// quotes.
bool es_caracter_nombre(QChar c)
{
  return c == u'.' || c == u'/' || c == u'_' || (c >= u'0' && c <= u'9') || (c >= u'A' && c <= u'Z') ||
         (c >= u'a' && c <= u'z');
}

bool es_caracter_operador(QChar c)
{
  return !c.isNull() && u"*+-:<=>?¿"_s.contains(c);
}

void partir_a_x_b(const QString& texto, QString& izquierda, QString& operador, QString& derecha)
{
  TLector lector(texto.left(maximo_texto));
  izquierda = lector.operando(false);
  operador = lector.operador();
  derecha = lector.operando(true);

  // The whole text stood in parentheses: one pair is taken off and the inside is read again, each
  // round with two characters less.
  if (operador.isEmpty() && izquierda.startsWith(u'(')) {
    partir_a_x_b(izquierda.mid(1, izquierda.size() - 2), izquierda, operador, derecha);
  } else if (derecha.isEmpty() && !operador.isEmpty()) {  // two tokens: the operator stands in front
    // In "NO (a=1)" the group was read as the operator; after the swap NO is the operator and the
    // group the left operand.
    std::swap(izquierda, operador);
  } else if (operador.isEmpty() && !derecha.isEmpty() && es_operador(izquierda)) {  // the same with a quoted operand
    // The old left text becomes the operator, the right operand moves to the left and the right
    // one is emptied.
    operador = std::exchange(izquierda, std::exchange(derecha, QString()));
  }
}

QString r_eval_literal(const QString& valor)
{
  QString texto = valor;
  // The replacement comes before the enclosing quotes are added, since those must remain real
  // quotes for the reader.
  for (int i = 0; i < int(std::size(reservados)); i++)
    texto.replace(QChar(reservados[i]), QChar(char16_t(marca_literal + 1 + i)));
  return u'"' + QString(QChar(marca_literal)) + texto + u'"';
}

// Expects the text without its enclosing quotes, because the mark must be the first character.
bool leer_literal(QString& texto)
{
  if (!texto.startsWith(QChar(marca_literal))) return false;
  texto.remove(0, 1);
  for (int i = 0; i < int(std::size(reservados)); i++)
    texto.replace(QChar(char16_t(marca_literal + 1 + i)), QChar(reservados[i]));
  return true;
}
