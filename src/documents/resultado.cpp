#include "documents/resultado.h"

#include "common/Txt.h"

bool RegistroEnUso(const TRegistro& registro)
{
  const TCursorGuardado cursor(registro.relacion());
  registro.apuntar();
  return ValorApuntadoEnUso(registro.relacion());
}

QString MotivoDocumento(TResultadoDocumento resultado, TClaseDocumento clase)
{
  const bool albaran = clase == TClaseDocumento::ALBARAN;
  switch (resultado) {
    case TResultadoDocumento::HECHO:
      break;
    case TResultadoDocumento::NO_ESTA:
      return St(10120) + u'.';
    case TResultadoDocumento::EN_USO:
      return St(clase == TClaseDocumento::PEDIDO ? 10678 : 10681);
    case TResultadoDocumento::OTRO_ESTADO:
      return "Its state has changed meanwhile.";
    case TResultadoDocumento::NUMERO_NO_VALIDO:
      return St(albaran ? 10456 : 10457);
    case TResultadoDocumento::NUMERO_USADO:
      return St(albaran ? 10458 : 10459);
    case TResultadoDocumento::YA_INCLUIDO:
      return "Another document has included this meanwhile, or it was changed. Nothing has been created.";
    case TResultadoDocumento::OT_EN_USO:
      return "Somebody else has a work order open that is to be added. Add it as soon as he has closed it.";
    case TResultadoDocumento::SIN_LINEAS:
      return "There is nothing to include.";
    case TResultadoDocumento::DEMASIADAS_LINEAS:
      return St(10447) + St(albaran ? 10636 : 10641) + QStringLiteral(" (%1).").arg(maximo_lineas_documento);
    case TResultadoDocumento::DEMASIADOS_PLAZOS:
      return QStringLiteral("There can be no more than %1 due dates.").arg(maximo_plazos);
  }
  return {};
}
