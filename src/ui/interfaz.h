#pragma once
#include <QtWidgets>

#include "tables/tipos.h"

class TCombo;
class TFecha;
class TLista;

// Small routines of windows and controls.

extern int esquema_colores;                   // 1 to 4
extern std::array<QColor, 11> colores_lista;  // 1 to 10, of the present scheme
extern QString ultimo_enlace;                 // caption of the last link used
extern int momento_ultimo_over;
void LeerColorListas();  // colores_lista, and the look of every window, from esquema_colores

void CambiarColorListas();  // the next scheme, kept for this workstation

void PonerFoco(QWidget* control);
void AsignarCombo(TCombo* combo, const QString& texto);
bool IsDateTimePickerChecked(const TFecha* fecha);
TCombo* ComboPorNombre(const QString& nombre, int numero, const QWidget* ventana);
QLineEdit* EditPorNombre(const QString& nombre, int numero, const QWidget* ventana);
QAbstractButton* ButtonPorNombre(const QString& nombre, int numero, const QWidget* ventana);
QCheckBox* CheckPorNombre(const QString& nombre, int numero, const QWidget* ventana);
bool AlgunItemListViewChecked(const TLista* lista);
int NumeroItemsListViewChecked(const TLista* lista);
int BuscarItemArbol(const QTreeWidget* arbol, const QString& texto);
int NumeroSubitemsArbol(const QTreeWidget* arbol);
int BuscarEnStringList(const QStringList& lista, const QString& texto);
int BuscarEnListView(const TLista* lista, const QString& texto);
QString TraducirNombreCampoSistema(const QString& nombre);
int ColumnaListViewPorNombre(const TLista* lista, const QString& titulo);
bool ExisteColumnaListViewPorNombre(const TLista* lista, const QString& titulo);
bool EsUltimosItems(const QString& texto, bool hay, const TCombo* combo);

// Links do these by themselves; windows call them for other controls that act as one.
void Over(QWidget* control);
void SalirOver(QWidget* control);

// The province of the first customer, or else supplier, of that town.
void GestionarCambioPoblacion(const TCombo* poblacion, TCombo* provincia);

// Pages open in the user's browser; when there is none, he is told the address.
void MostrarPaginaManual(const QString& pagina);
bool HayPaginaManual(const QString& pagina);
void MostrarPagina(const QString& direccion);
// Any file by the program of its kind; the user is told when it is not there, or nothing opens it. Tests look here.
extern std::function<void(const QString& archivo)> AbrirArchivo;
void MostrarPaginaTranslate(const QString& texto);
void MostrarMapa(const QStringList& direccion);  // from the street to the country
QString ConvertirArchivoABodyMensajeCorreo(const QString& archivo);

// The addresses of a list of customers or suppliers, to the clipboard; how many there were.
int ExportarMailsClientesProveedores(const TLista* lista, bool clientes, bool solo_seleccionados);
