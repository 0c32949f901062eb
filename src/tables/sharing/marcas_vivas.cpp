#include "tables/sharing/marcas_vivas.h"

#include "common/Txt.h"
#include "tables/relacion.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

static tmarcas_vivas propias;
tmarcas_vivas* marcas_sesion = &propias;

namespace
{
constexpr quint64 primer_lugar = quint64(1) << 60;  // far behind the contents, and before the lock of the file itself

struct flock cerrojo(short tipo, quint64 marca)
{
  struct flock c {
  };
  c.l_type = tipo;
  c.l_whence = SEEK_SET;
  c.l_start = off_t(primer_lugar + marca % primer_lugar);
  c.l_len = 1;
  return c;
}
}

tmarcas_vivas::~tmarcas_vivas()
{
  if (m_fd >= 0) close(m_fd);
}

// A restored backup, or another data folder, has another file.
bool tmarcas_vivas::abrir()
{
  const QByteArray ruta = QFile::encodeName(RutaEscritura(prefijo_sesion + ".lck"));
  struct stat presente, abierto;
  if (m_fd >= 0 && stat(ruta.constData(), &presente) == 0 && fstat(m_fd, &abierto) == 0 &&
      presente.st_ino == abierto.st_ino && presente.st_dev == abierto.st_dev)
    return true;
  if (m_fd >= 0) close(m_fd);
  m_fd = open(ruta.constData(), O_RDWR | O_CLOEXEC | O_CREAT, 0666);
  return m_fd >= 0;
}

void tmarcas_vivas::tomar(quint64 marca)
{
  auto c = cerrojo(F_WRLCK, marca);
  if (abrir()) fcntl(m_fd, F_OFD_SETLK, &c);
}

void tmarcas_vivas::soltar(quint64 marca)
{
  auto c = cerrojo(F_UNLCK, marca);
  if (abrir()) fcntl(m_fd, F_OFD_SETLK, &c);
}

tmarcas_vivas::tduenyo tmarcas_vivas::de_quien(quint64 marca)
{
  auto c = cerrojo(F_WRLCK, marca);
  if (!abrir() || fcntl(m_fd, F_OFD_GETLK, &c) != 0) return tduenyo::NO_SE_SABE;
  return c.l_type == F_UNLCK ? tduenyo::NADIE : tduenyo::OTRA;
}

quint64 marca_viva(trelacion r, const tvalor& v)
{
  // The record is known by its unique part; receipts, payments and quotes by the first two.
  const auto& partes = r_descriptor(r)->partes;
  const auto unica = std::ranges::find_if(
      partes, [](const tdescriptor_parte& parte) { return parte.atributos & atributo_parte::CLAVE_UNICA; });
  const int i = int(unica - partes.begin()) + 1;
  const QString clave = unica == partes.end() ? v.texto(1) + u'\n' + v.texto(2) : v.texto(i);
  const QStringList marca{r_descriptor(r)->nombre, clave, r_lvp_por_nombre(v, r, "Registro bloqueado por"),
                          r_lvp_por_nombre(v, r, "Registro bloqueado el")};
  const QByteArray suma = QCryptographicHash::hash(mayusculas(marca.join(u'\n')).toUtf8(), QCryptographicHash::Sha1);
  return qFromLittleEndian<quint64>(suma.constData());
}
