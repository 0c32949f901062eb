#include "admin/tablas_programa.h"

const std::vector<ttabla_programa>& TablasPrograma()
{
  static const std::vector<ttabla_programa> tablas{{"cl", &rcl},
                                                   {"op", &rop},
                                                   {"pr1", &rpr1},
                                                   {"pr2", &rpr2},
                                                   {"ot", &rot},
                                                   {"ot2", &rot2},
                                                   {"ar", &rar},
                                                   {"arm", &rarm},
                                                   {"pt", &rpt},
                                                   {"pth", &rpth},
                                                   {"pr", &rpr},
                                                   {"al", &ral},
                                                   {"fa", &rfa},
                                                   {"rec", &rrec},
                                                   {"pe", &rpe},
                                                   {"pa", &rpa},
                                                   {"fp", &rfp},
                                                   {"ba", &rba},
                                                   {"cf", &rcf},
                                                   {"ca", &rca},
                                                   {"sl", &rsl},
                                                   {"em", &rem},
                                                   {"ag", &rag},
                                                   {"co", &rco, true},
                                                   {"ti", &rti},
                                                   {"ti2", &rti2},
                                                   {"pro", &rpro},
                                                   {"per", &rper},
                                                   {"us", &rus},
                                                   {"opots", &ropots, true},
                                                   {"arots", &rarots, true},
                                                   {"gp", &rgp}};
  return tablas;
}
