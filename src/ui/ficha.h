#pragma once
#include "tables/records/altas.h"
#include "ui/campos.h"
#include "ui/servicios.h"
#include "ui/ventana_editable.h"

class TVentanaLista;

// The window of one record. It runs the whole cycle: right, mark "in use", reading, showing, checks and writing on OK,
// telling the list. It closes only when the record is stored, and never stores over what somebody else has changed
// meanwhile. A new record is stored when its card is accepted, and not before. A card states its record and its fields
// and fills in the hooks it needs.
class TFicha : public TVentanaEditable
{
  Q_OBJECT
public:
  // `entidad` is the word of the dialog that asks for a new record's ID, such as "cliente".
  TFicha(const QString& nombre, const QString& rotulo, const trelacion& relacion, int area, const QString& entidad,
         const QString& clave = QStringLiteral("Código"));

  virtual void EditarApuntado();                // the record that the table points at
  virtual void CrearNuevo(bool copia = false);  // a new one, or a copy of the record pointed at
  virtual void LeerApuntado();
  virtual void EscribirApuntado(bool& ok);  // under locks, so it tells nothing: see `motivo`
  virtual void ButtonAceptarClick();

  QString CodigoApuntado;
  bool EsNuevo = false, EsCopia = false;
  bool SoloLectura = false;
  bool Aceptado = false;           // closed with OK and stored
  int MomentoListas = -1;          // count of the shared lists when their choices were last copied
  TVentanaLista* lista = nullptr;  // told of every change; set by TVentanaLista::PonerFicha

protected:
  // Composes the content with OK and Cancel below it. `izquierda` stands at the other end of their row.
  void ComponerFicha(const ui::Pieza& contenido, std::initializer_list<ui::Pieza> izquierda = {});

  // Hooks, in the order of the cycle
  virtual QString Rotulo() const;            // caption before the record's stamp; by default `rotulo` and the code
  virtual void Preparar() {}                 // choices that the record needs, before it is read
  virtual void ValorLeido() {}               // `valor` is read and the fields are shown: the rest
  virtual bool Comprobar() { return true; }  // after the fields' own checks; tells the user why not
  virtual void AntesDeEscribir() {}          // the fields are in `valor`: the rest
  // The record and what is written with it, as a whole. False without `motivo`: a new record's code is taken.
  virtual bool Guardar();
  virtual void Escrito() {}                                      // stored; `valor` is the record as it stands now
  virtual void ActualizarLista();                                // by default the one row
  virtual void Reciente(QString& texto, QString& codigo) const;  // recent item; by default none
  QString Contenido() const override;
  virtual void Cerrada() {}                                      // in every case, last
  virtual void Creada();                                         // a new record stays; by default the list selects it

  // Points the table at the record of the card; by default the one whose `clave` is CodigoApuntado.
  virtual bool Reencontrar() const;

  void FormShow() override;

  const trelacion& relacion;
  int area;
  QString entidad, clave;
  QString rotulo_ficha;  // "Agent Card ID "
  TCampos campos{this};
  tvalor valor;    // the record on the card
  QString motivo;  // why it could not be stored, said once the locks are off
  // Other windows of the card work on `valor` while it is open, so it is stored as it stands. Otherwise the fields are
  // written into the record as it is by then.
  bool valor_compartido = false;

  // Whether storing `nuevo` would undo what somebody else has written since `abierto` was read; sets `motivo`.
  bool PisaCambios(trelacion tabla, const tvalor& abierto, const tvalor& guardado, const tvalor& nuevo);

private:
  bool PonerMarca();
  void QuitarMarca(int posicion);
  bool YaAbierta() const;
  bool LeerNuevo();
  bool OtroCodigo();

  tvalor m_abierto;  // as it was read
  tnuevo_valor m_nuevo;
};
