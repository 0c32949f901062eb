#pragma once
// Whether the session that marked a record "in use" still lives. Beside the mark in the record, which names the user
// and the moment, the session holds a lock of the operating system on one byte of RT.lck, whose place stands for that
// mark. It falls with the session, and tells two workstations of one user apart.

#include "tables/tipos.h"

class tmarcas_vivas
{
public:
  tmarcas_vivas() = default;
  ~tmarcas_vivas();
  tmarcas_vivas(const tmarcas_vivas&) = delete;
  tmarcas_vivas& operator=(const tmarcas_vivas&) = delete;

  enum class tduenyo {
    NADIE,  // this session, or one that is over
    OTRA,
    NO_SE_SABE  // a disk without locks
  };
  void tomar(quint64 marca);
  void soltar(quint64 marca);
  tduenyo de_quien(quint64 marca);

private:
  bool abrir();

  int m_fd = -1;
};

extern tmarcas_vivas* marcas_sesion;  // this session's

// The mark that a record bears.
quint64 marca_viva(trelacion r, const tvalor& v);
