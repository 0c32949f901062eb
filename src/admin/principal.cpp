#include "admin/principal.h"

namespace
{
// Stands in while there is no main window.
TFormPrincipalBase sin_ventana;
}

TFormPrincipalBase* FormPrincipal = &sin_ventana;
