#pragma once
#include "ui/operacion.h"
#include "ui/ventana_lista.h"

// The production monitor: the job reports of running jobs, which it looks up by itself now and then, or those of
// completed ones.
class TFormPartesCursoLista : public TVentanaLista
{
  Q_OBJECT
public:
  // busqueda: what it is narrowed by at first; a work order's number finds its reports wherever they stand.
  explicit TFormPartesCursoLista(const QString& busqueda = {}, bool completadas = false);

  void RellenarLista(bool& ok) override;
  void EditarSeleccionado() override;
  void ListViewChange() override;
  void Elegir(const QString& id) { m_por_elegir = id; }  // when the window is shown
  void Mirar();                                          // whether there is anything new, once the user is quiet

protected:
  void FormShow() override;
  void FormClose() override { m_reloj.Parar(); }
  bool eventFilter(QObject* objeto, QEvent* evento) override;
  void ComboBoxBuscarChange() override;
  void PonerNumero() override;
  QString Ambito() const override;
  void BorrarUno() override { BorrarVarios(); }
  void BorrarVarios() override;

private:
  struct TFila {
    QString id;
    QStringList celdas;
    int estado;  // the phase, and whether the report is open
  };

  bool Completadas() const { return Marcado("RadioButtonCompletadas"); }
  trelacion Tabla() const;
  void ElegirTabla(bool completadas);
  void RadioButtonClick();
  void BuscarTablaDeOT(const QString& numero);
  std::vector<TFila> Leer(const QString& busqueda) const;
  void PonerIncidencias();
  void LeerFrecuencia();
  void LabelNuevoClick() override;
  void LabelConfiguracionClick(bool pagina_monitor);

  QString m_por_elegir;
  QElapsedTimer m_ultima_mirada, m_ultimo_raton;
  int m_minutos = 5;
  TTemporizador m_reloj;
};
