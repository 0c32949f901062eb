#pragma once
#include <QString>

// What the operating system knows of its user.
QString UsuarioWindowsInterna();
QString UsuarioWindows();
extern QString usuario_actual;  // whose work is recorded: the system's user until a login

// Folders of the system, by the shell's identifiers; they end in "/".
QString SpecialFolder(int identificador);
QString DirectorioEscritorioUsuario();
QString DirectorioEscritorioComun();
QString DirectorioMenuInicioUsuario();
QString DirectorioMenuInicioComun();
QString DirectorioArchivosPrograma();

int MAKELCID(int idioma, int orden);
QString ObtenerPaisUsuarioIngles();
QString ObtenerPaisUsuarioNativo();
