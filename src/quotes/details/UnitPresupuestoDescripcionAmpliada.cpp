#include "quotes/details/UnitPresupuestoDescripcionAmpliada.h"

#include "admin/admin.h"
#include "common/Txt.h"
#include "quotes/details/satelites.h"
#include "quotes/quotes.h"
#include "tables/relacion.h"
#include "ui/interfaz.h"
#include "ui/ortografia.h"

using namespace ui;

namespace
{
const QString PLANTILLA_POR_DEFECTO = QStringLiteral("PlanDescPorDefecto.tu");
const QString INSERTAR = QStringLiteral("INSERTAR_PLANTILLA_DESCRIPCION_AMPLIADA");

struct TSeccion {
  const char *nombre, *titulo, *nota;
  QString TDescripcionAmpliada::*texto;
};
constexpr std::array<TSeccion, 3> secciones{{
    {"Cliente", "For the customer", "Printed in the offer.", &TDescripcionAmpliada::cliente},
    {"Produccion", "For production", "Printed in the work order.", &TDescripcionAmpliada::produccion},
    {"Comun", "For both", "Printed in the offer and in the work order.", &TDescripcionAmpliada::comun},
}};
QString memo(int cual)
{
  return QStringLiteral("Memo") + secciones[size_t(cual)].nombre;
}
}

TFormPresupuestoDescripcionAmpliada::TFormPresupuestoDescripcionAmpliada(bool modo_plantilla, bool solo_lectura)
    : TVentana(modo_plantilla ? "FormPlantillaDescripcionAmpliada" : "FormPresupuestoDescripcionAmpliada",
               St(modo_plantilla ? 11120 : 11122)),
      m_modo_plantilla(modo_plantilla),
      m_solo_lectura(solo_lectura)
{
  Componer(
      Columna{Parrafo("LabelDescripcion", St(modo_plantilla ? 11121 : 11123)),
              Estirar(Fila{Estirar(Seccion(0)), Estirar(Seccion(1)), Estirar(Seccion(2))}),
              Check("CheckBoxAutomatica", "Insert the template automatically for each new quote or work order")},
      {Boton("ButtonConfigurarPlantilla", "Define template", [this] { ConfigurarPlantilla(); }),
       Boton("ButtonRestaurar", "Restore defaults", [this] { Restaurar(); }), Relleno(),
       Boton("Button2", "Cancel", [this] { done(Rejected); }), BotonPrincipal("Button1", "OK", [this] { accept(); })});
  for (const char* solo_plantilla : {"CheckBoxAutomatica", "ButtonRestaurar"}) Mostrar(solo_plantilla, modo_plantilla);
  Mostrar("ButtonConfigurarPlantilla", !modo_plantilla && !solo_lectura);
  Habilitar("Button1", !solo_lectura);
  Marcar("CheckBoxAutomatica", insertar_plantilla_descripcion_ampliada);
  LeerPlantilla();
}

Pieza TFormPresupuestoDescripcionAmpliada::Seccion(int cual)
{
  const TSeccion& s = secciones[size_t(cual)];
  const QString nombre = QString::fromLatin1(s.nombre), caja = memo(cual);
  QPlainTextEdit* texto = Memo(caja, 14);
  texto->setMinimumWidth(300);
  texto->setReadOnly(m_solo_lectura);
  const auto revisar = [this, caja] {
    QString revisado = Texto(caja);
    if (!revisado.trimmed().isEmpty() && RevisarOrtografia(revisado)) PonerTexto(caja, revisado);
  };
  QPushButton* usar = Boton("ButtonInsertarPlantilla" + nombre, "Use template", [this, cual] { UsarPlantilla(cual); });
  TEnlace* ortografia = Enlace("LabelOrtografia" + nombre, "Check spelling", revisar);
  usar->setVisible(!m_modo_plantilla && !m_solo_lectura);
  ortografia->setVisible(!m_solo_lectura);
  return Grupo(
      "GroupBox" + nombre, s.titulo,
      Columna{Parrafo("", s.nota), Estirar(texto),
              Fila{ortografia,
                   Enlace("LabelTraducir" + nombre, "Translate", [this, caja] { MostrarPaginaTranslate(Texto(caja)); }),
                   Relleno(), usar}});
}

void TFormPresupuestoDescripcionAmpliada::Poner(const TDescripcionAmpliada& descripcion)
{
  for (int i = 0; i < 3; ++i) PonerTexto(memo(i), descripcion.*secciones[size_t(i)].texto);
  m_puesto = Textos();
}

QStringList TFormPresupuestoDescripcionAmpliada::Textos() const
{
  return {Texto(memo(0)), Texto(memo(1)), Texto(memo(2))};
}

void TFormPresupuestoDescripcionAmpliada::reject()
{
  if (Textos() == m_puesto || !SeguirTrabajando()) TVentana::reject();
}

TDescripcionAmpliada TFormPresupuestoDescripcionAmpliada::Descripcion() const
{
  TDescripcionAmpliada descripcion;
  for (int i = 0; i < 3; ++i) descripcion.*secciones[size_t(i)].texto = Texto(memo(i));
  return descripcion;
}

// ---- The template ----

void TFormPresupuestoDescripcionAmpliada::LeerPlantilla()
{
  LeerDescripcionAmpliada(PLANTILLA_DESCRIPCION, m_plantilla);
  for (const TSeccion& s : secciones)
    Habilitar(QStringLiteral("ButtonInsertarPlantilla") + s.nombre, !(m_plantilla.*s.texto).isEmpty());
}

// Behind what is already there, which the user may have taken pains to write.
void TFormPresupuestoDescripcionAmpliada::UsarPlantilla(int cual)
{
  const QString nuevo = m_plantilla.*secciones[size_t(cual)].texto, antes = Texto(memo(cual));
  PonerTexto(memo(cual), antes.trimmed().isEmpty() ? nuevo : antes + u'\n' + nuevo);
  Foco(memo(cual));
}

void TFormPresupuestoDescripcionAmpliada::ConfigurarPlantilla()
{
  EditarPlantillaDescripcionAmpliada();
  LeerPlantilla();
}

void TFormPresupuestoDescripcionAmpliada::Restaurar()
{
  TDescripcionAmpliada por_defecto;
  if (!LeerDescripcionAmpliada(PLANTILLA_POR_DEFECTO, por_defecto)) return h_mensaje_key(St(901));
  Marcar("CheckBoxAutomatica", false);
  const QStringList puesto = m_puesto;
  Poner(por_defecto);
  m_puesto = puesto;  // a change like any other
}

void EditarPlantillaDescripcionAmpliada()
{
  TDescripcionAmpliada plantilla;
  if (!LeerDescripcionAmpliada(PLANTILLA_DESCRIPCION, plantilla)) return h_mensaje_key(St(901));
  TFormPresupuestoDescripcionAmpliada ventana(true);
  ventana.Poner(plantilla);
  if (!ventana.MostrarModal()) return;
  plantilla = ventana.Descripcion();
  // An empty file stays, or the one that comes with the program would take its place.
  const bool ok = plantilla.Vacia() ? ReemplazarArchivo(PLANTILLA_DESCRIPCION, QByteArray())
                                    : EscribirDescripcionAmpliada(PLANTILLA_DESCRIPCION, plantilla);
  if (!ok) h_mensaje_key(St(901));
  if (ventana.Marcado("CheckBoxAutomatica") == insertar_plantilla_descripcion_ampliada) return;
  const TBloqueo bloqueo(rcf);
  TEscriturasJuntas juntas;
  var_write("config.cfg", INSERTAR, booleanaSN(ventana.Marcado("CheckBoxAutomatica")));
  if (!juntas.Terminar()) return h_mensaje_key(St(901));
  bool leida;
  a_leer_configuracion(leida);
}

bool EditarDescripcionAmpliada(TDescripcionAmpliada& descripcion, bool solo_lectura)
{
  TFormPresupuestoDescripcionAmpliada ventana(false, solo_lectura);
  ventana.Poner(descripcion);
  if (!ventana.MostrarModal()) return false;
  descripcion = ventana.Descripcion();
  return true;
}
