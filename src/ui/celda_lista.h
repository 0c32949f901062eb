#pragma once
#include <QtWidgets>

class TModeloLista;

// Draws the cells of a TLista. Texts keep their shape from one drawing to the next, so that rows move at once.
class TCeldaLista : public QStyledItemDelegate
{
public:
  TCeldaLista(const TModeloLista& modelo, QObject* padre) : QStyledItemDelegate(padre), m_modelo(modelo) {}
  void paint(QPainter* pintor, const QStyleOptionViewItem& opcion, const QModelIndex& indice) const override;

private:
  struct TTexto {
    QString texto;
    int ancho;
    bool negrita;
    bool operator==(const TTexto&) const = default;
  };
  friend size_t qHash(const TTexto& t, size_t semilla) { return qHashMulti(semilla, t.texto, t.ancho, t.negrita); }

  const TModeloLista& m_modelo;
  mutable QCache<TTexto, QStaticText> m_textos{4000};
  mutable QFont m_letra;  // that they were shaped with
};
