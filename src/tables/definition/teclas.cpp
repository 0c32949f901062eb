/*
 * Translates between the numbers and the texts of keys through a single list, split on first use,
 * in which the position of a text is its number.
 */
#include "tables/relacion.h"

#include "common/Txt.h"

// The keys of old definition files, by number. Most say nothing to this program any more.
static const QStringList& teclas()
{
  // The five leading bars leave 0 to 4 empty, so Esc is 5 and Definir_relacion_paralela is 11.
  // Inserting or removing an entry renumbers all those behind it.
  static const QStringList nombres =
      QString(
          "|||||Esc|Quitar_tecla|Definir_Partes_Tabla|Definir_parte_cursor_inicial|Definir_expresion_pasar_a_historico|"
          "Definir_expresion_anular_modificar|Definir_relacion_paralela|?| Ok |Anterior|Posterior|<|>|Pág. ant.|"
          "Pág. pos.|<<|>>|Inicio|Fin|Primero|Ultimo|Ant. Fich.|Pos. Fich.|PrimPág|UltPág|Justif|Agrupar|eLin|Borrar|"
          "InsLínea|ElimLínea|TBL|FCH| i |InfN|->|SLC|ORD|Mostrar_por_Indice|NUE|NueCop|MOD|ELM|->H!|KALK|CARACTER|"
          "eTxt|LST|MARGENES|PLANAS|CALCULAR|OPERAC|OPERAC|slDF|slEX|->EX|lFCH|ImprPág|ImprTodo|ImprP-LPT2|ImprT-LPT2|"
          "Tecla_Aplicacion|Menú|Todos|ASC|<>|DES|eDLM|eWRD|eTBL|Etiq|rIDX|Hist|iDLM|û|-|Rst|û TD|sl û|Acc|el û|elEX|"
          "elTD|asV!|asVA|asEX|->Hi|<-H!|[ ä ]|äEvS|äEvM|MEvS|MEvM|äDis|MDis|äC|[ESTADIST]|Std|Dsf|Arl|Arx|PRY|aABC|"
          "[GRAFICOS]|gBar|gBaC|gY|cNom|gYs|Base Cero|Base Mín.|Escala %|Esc. Común|Med. Móvil|[Med.Móv.]|gSec|gXY|"
          "Gantt|[TRANSFOR]|Extr|Expn|ExpA|ExpV|[UNIR]|Unir|UniX|Memo|UniM|Uni!|Sacar|Redef|CopN|RNom")
          .split(u'|');
  return nombres;
}

QString v_teclas_textos_estandar(int tecla)
{
  // A number outside the list gives an empty text.
  return teclas().value(tecla);
}

int v_teclas_texto_a_estandar(const QString& texto)
{
  // Starts behind the empty entries, which leaves 0 free to mean "not found". Of repeated texts,
  // such as OPERAC, the first number is returned.
  for (int tecla = 5; tecla < teclas().size(); ++tecla)
    if (misma_clave(teclas()[tecla], texto)) return tecla;
  return 0;
}
