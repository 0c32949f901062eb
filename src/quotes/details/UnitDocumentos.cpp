#include "admin/admin.h"
#include "common/Txt.h"
#include "common/pagina_codigos.h"
#include "quotes/details/satelites.h"
#include "quotes/jobs/trabajo_abierto.h"
#include "ui/elegir.h"
#include "ui/interfaz.h"
#include "ui/ventana.h"

using namespace ui;

namespace
{
constexpr int DOCUMENTOS = 5, LETRAS_PARTE = 100;

// The files that belong to a job. The first one is its picture.
class TFormDocumentos : public TVentana
{
public:
  explicit TFormDocumentos(TTrabajoAbierto& trabajo) : TVentana("FormDocumentos", "Work documents"), m_trabajo(trabajo)
  {
    Formulario documentos;
    for (int i = 1; i <= DOCUMENTOS; ++i) {
      QLineEdit* ruta = Edit(Num("EditDocumento", i));
      ruta->setMinimumWidth(420);
      ruta->setReadOnly(trabajo.SoloLectura());
      documentos.Anadir(
          {i == 1 ? QString("Image of work / Artwork (JPG or BMP) / Document 1:") : Num("Document ", i) + ":", ruta,
           Fila{Boton(Num("ButtonExaminar", i), "Select ...", [this, i] { Elegir(i); }),
                Boton(Num("ButtonAbrir", i), "Open", [this, i] { AbrirArchivo(Ruta(i)); })}});
    }
    Componer(documentos,
             {Boton("Button2", "Cancel", [this] { reject(); }), BotonPrincipal("Button1", "OK", [this] { accept(); })});
    for (int i = 1; i <= DOCUMENTOS; ++i) {
      PonerTexto(Num("EditDocumento", i), trabajo.Parte(1, Num("Documento ", i)));
      HabilitarSi(Num("ButtonAbrir", i), [this, i] { return !Ruta(i).isEmpty(); });
      Habilitar(Num("ButtonExaminar", i), !trabajo.SoloLectura());
    }
    Habilitar("Button1", !trabajo.SoloLectura());
  }

  void accept() override
  {
    for (int i = 1; i <= DOCUMENTOS; ++i)
      if (const QString motivo = NoSeGuarda(Ruta(i)); !motivo.isEmpty()) {
        Rechazar(Num("EditDocumento", i), motivo);
        return;
      }
    for (int i = 1; i <= DOCUMENTOS; ++i) m_trabajo.PonerParte(1, Num("Documento ", i), Ruta(i));
    TVentana::accept();
  }

private:
  QString Ruta(int i) const { return Control<QLineEdit>(Num("EditDocumento", i))->text().trimmed(); }

  // A path that the job's record would cut or change leads nowhere.
  static QString NoSeGuarda(const QString& ruta)
  {
    if (ruta.size() > LETRAS_PARTE)
      return "The path is too long to be kept (" + enteroat(LETRAS_PARTE) + " characters at most):$" + ruta;
    if (TextoDePagina(ruta) != ruta) return "The path holds letters that cannot be kept:$" + ruta;
    return {};
  }

  void Elegir(int i)
  {
    const QString elegido = ElegirArchivo(this, EtiquetaDe(Num("EditDocumento", i))->text(), CarpetaInicial(i), "*.*");
    if (elegido.isEmpty()) return;
    if (const QString motivo = NoSeGuarda(elegido); !motivo.isEmpty()) return h_mensaje_key(motivo);
    PonerTexto(Num("EditDocumento", i), elegido);
    AplicarReglas();
  }

  // That of the present file; otherwise the company's documents, and there the job's own folder when it has one.
  QString CarpetaInicial(int i) const
  {
    if (!Ruta(i).isEmpty()) return QFileInfo(RutaReal(Ruta(i))).path();
    if (carpeta_documentos.isEmpty()) return {};
    const QDir carpeta(RutaReal(carpeta_documentos));
    const QString de_ot = carpeta.filePath(m_trabajo.Parte(1, "Nº OT"));
    return anadir_ot_carpeta_documentos && QFileInfo(de_ot).isDir() ? de_ot : carpeta.path();
  }

  TTrabajoAbierto& m_trabajo;
};
}

void EditarDocumentos(TTrabajoAbierto& trabajo)
{
  TFormDocumentos(trabajo).MostrarModal();
}
