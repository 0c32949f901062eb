#pragma once
// The types that every table stands on: the handle, the value record, the descriptor of a relation.

#include <QtCore>
#include <array>
#include <bitset>
#include <memory>
#include <vector>

using trelacion = int;  // names a slot of the relation table; below 1: no relation

constexpr int maximo_relaciones = 200;
constexpr int maximo_partes = 760;
constexpr int maximo_longitud_parte = 100;
constexpr int maximo_tamano_registro = 75241;
constexpr QChar separador_partes = u'/';

enum class ttipo_parte : quint8 {
  ENTERO,
  REAL,
  CARACTERES,
  FECHA,
  HORA,
  FECHA_HORA,
  DIA_SEMANA_HORA,
  DIA_MES,
  FICHERO
};

enum class tvalor_inicial : quint8 { defecto, anterior, siguiente, sistema };

// Marks of a record. The record lock lives in two parts of the record, not in the mark byte.
constexpr int marca_bloqueo = 0;
constexpr int marca_general = 1;

namespace atributo_parte
{
enum : quint32 {
  ENCRIPTADO = 0x1,
  OUTPUT = 0x2,
  DERECHA = 0x4,
  REPETIDO = 0x8,
  EXACTO = 0x10,
  CAMPO_OCULTO = 0x20,
  CAMPO_FILL = 0x40,
  NOMBRE_OCULTO = 0x80,
  VALOR_OCULTO = 0x100,
  INDICE = 0x200,
  CLAVE_UNICA = 0x400,
  CLAVE = 0x800,
  ANCHURA40 = 0x1000,
  ANCHURA50 = 0x2000,
  ANCHURA55 = 0x4000,
  ANCHURA60 = 0x8000,
  ANCHURA65 = 0x10000,
  ANCHURA70 = 0x20000,
  ANCHURA75 = 0x40000,
  FONT_DEFAULT = 0x800000,
  SMALL_FONT = 0x1000000,
  NO_VACIO = 0x2000000,
  NO_COPIAR = 0x4000000,
  SELECCION_EXAUSTIVA = 0x8000000,
  COLOR_NOMBRE = 0x10000000,
  INTRO_ABAJO = 0x20000000,
  // How people write its numbers (tnumero): "1.250" is 1250 where points group thousands.
  CUENTA = 0x80000,
  TOTAL = 0x100000
};
}

namespace atributo_relacion
{
enum : quint32 {
  FEMENINA = 0x1,
  LOCAL = 0x2,  // files in the workstation's folder, not shared
  ES_HISTORICO = 0x4,
  TIENE_HISTORICO = 0x8,
  PARALELA = 0x10,
  MOSTRAR_EDITAR = 0x20,
  NUEVO_EN_SERIE = 0x40,
  MODIFICAR_EN_SERIE = 0x80,
  ANADIR = 0x100,  // r_atributos_relacion: add the bits given
  QUITAR = 0x200,  // r_atributos_relacion: remove the bits given
  SIN_FORMATOS = 0x800,
  SIN_NUEVO_AUTOMATICO = 0x8000,
  CON_NUEVO_COPIAR = 0x10000,
  SIN_PREGUNTAR_CLAVE = 0x20000,
  VENTANA_ABAJO = 0x100000,
  VENTANA_ARRIBA = 0x200000,
  VENTANA_ESQUINA_SUPERIOR_IZQUIERDA = 0x400000,
  ESTILO_VESTIDO_0 = 0x800000,
  DOS_COLUMNAS = 0x1000000,
  JUNTAR_EN_UNA_FILA = 0x2000000,
  MOSTRAR_POR_INDICE_INICIAL = 0x4000000,
  CON_NUEVO_AUTOMATICO = 0x8000000,
  NO_CONFIRMAR_ABANDONAR = 0x10000000
};
}

using tteclas = std::bitset<144>;

// Where each part lies in a record of the data file: a length byte, then the characters.
struct ttrazado {
  struct tparte {
    int inicio = 0;
    quint8 longitud = 0;
    bool relleno = false;  // a "Fill" part: always empty
  };
  std::vector<tparte> partes;
  bool con_relleno = false;
  bool principio = false;  // the first parts of a longer record, without its marks
  int tamano = 0;          // whole record, with its mark byte at the end
};

// One record on its way through the program: a row of texts, empty beyond its end, and its marks.
// A record read from a table keeps the bytes of the data file and decodes a part when it is asked for;
// parts written since lie over them. Copying one costs no more than copying a text.
// Where a pass read only the beginning of each record, whoever asks for a part behind it, or writes the record into a
// table, gets an ErrorPrograma.
class tvalor
{
public:
  // Parts count from 1. A text holds at most 100 characters.
  QString texto(int parte) const;
  void poner(int parte, const QString& texto);
  bool vacio(int parte) const;
  // The part as it stands in the files. Valid while this record is neither changed nor destroyed.
  QByteArray bytes(int parte) const;

  int marcas = 0;

  // For the data files.
  static tvalor de_registro(const QByteArray& bloque, int inicio, const std::shared_ptr<const ttrazado>& trazado);
  void situar(const QByteArray& bloque, int inicio, const std::shared_ptr<const ttrazado>& trazado);  // the same
  void a_registro(const ttrazado& trazado, char* registro) const;

private:
  struct tescrita {
    int parte;
    QString texto;
  };
  const tescrita* escrita(int parte) const;
  QByteArrayView leida(int parte) const;

  QByteArray m_bloque;
  int m_inicio = 0;
  std::shared_ptr<const ttrazado> m_trazado;
  QList<tescrita> m_escritas;  // by part
};

struct tdescriptor_parte {
  QString nombre;
  int longitud = 0;
  ttipo_parte tipo = ttipo_parte::CARACTERES;
  quint32 atributos = 0;
  tvalor_inicial valor_inicial = tvalor_inicial::defecto;
  QString defecto;
  QString formato;  // checks: keyword(argument) ...
  std::array<qint32, 4> posicion{};
  // State of the session, not of the definition
  bool modificado = false;
  qint32 cursor_indice = 0;
  bool reindexado_al_apuntar = false;
};

class tarchivo_datos;
struct tcompartida;

// By which key the pointed record was found: others may remove records before it, and its number is another then.
struct tclave_apuntada {
  QList<std::pair<QString, QString>> claves;  // part, value; none: by its number alone
  quint64 ajenos = 0;                         // changes by others noticed by then, see tcompartida
  void olvidar()
  {
    if (!claves.isEmpty()) claves = {};
  }
};

struct tdescriptor_relacion {
  tdescriptor_relacion();
  ~tdescriptor_relacion();

  bool en_uso = true;
  QString nombre;  // base name of the files, perhaps with a folder in front
  QString descripcion;
  QString deposito;                       // "$" lines of the definition
  std::vector<tdescriptor_parte> partes;  // part i is partes[i - 1]; parte(i) says it shorter
  std::array<int, 9> ventana{};
  double escala = 0;
  bool posiciones_fijas = false;
  std::array<qint32, 3> resumen{};  // used by the sums
  int estilo_vestido = 0;
  tteclas teclas_base, teclas;
  quint32 atributos = 0;
  bool disco = true;    // records in the data file; else in valores_ram
  bool binario = true;  // .vab; else .vat
  int registro = -1;    // number of the pointed record from 0; -1: none
  tclave_apuntada apuntado_por;
  int contador_copias = 0;
  QList<tvalor> valores_ram;  // records of a RAM relation; the staged new record of a disk relation
  // Result of the last operation
  bool escape = false, ninguno = false, igual = false;
  int tecla = 0;
  bool fallo = false;                              // a read or a write failed since the pass began, see r_fallo
  int registro_ilegible = -1;                      // its last read failed: it is not to be written back
  int cursor_campo = 1, cursor_campo_inicial = 0;  // a part of the new record
  bool salvada = false;
  int referencias = 1;
  bool bloqueada_esta_sesion = false;

  int numero_partes() const { return int(partes.size()); }
  tdescriptor_parte& parte(int i) { return partes[size_t(i) - 1]; }
  const tdescriptor_parte& parte(int i) const { return partes[size_t(i) - 1]; }
  // Size of a record in the data file; 0 before r_calcular_tamano_registro.
  int tamano_registro() const { return trazado ? trazado->tamano : 0; }

  std::shared_ptr<const ttrazado> trazado;
  std::shared_ptr<const ttrazado> principio;  // in a pass that reads no more than this
  std::unique_ptr<tarchivo_datos> archivo;
  std::shared_ptr<tcompartida> compartida;  // lock and indexes, see cambios.h
  mutable QHash<QString, int> numeros;      // part numbers by name, as written and as compared
};

// The descriptor of a live relation, nullptr for any other handle.
tdescriptor_relacion* r_descriptor(trelacion r);
